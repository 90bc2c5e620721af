"""The lost connection, rating the game, and inviting friends."""
from kit import *


def wood(w, h):
    """a wooden plate under a large button"""
    drawing = box(3, 8, w - 6, h - 8, 40, INK, opacity=.35) + box(0, 0, w, h - 6, 42, '#4A1E08')
    drawing += box(4, 4, w - 8, h - 14, 38, gradient('#D58A4A', '#8A4A1E'))
    grain = ''.join(path(f'M20 {y}Q{w * .3:g} {y - 9} {w * .55:g} {y}T{w - 20} {y - 4}', outline=('#5E2A0C', 3), stroke_opacity=.35)
                    for y in range(34, h - 20, 28))
    return drawing + grain + box(6, 6, w - 12, h - 18, 36, 'none', ('#FFD9A8', 3), stroke_opacity=.6)


def quiet(w, h, pressed=False):
    """a button that doesn't ask for attention"""
    drop = 3 if pressed else 0
    return (box(2, 5, w - 4, h - 5, 26, INK, opacity=.22) + box(0, drop, w, h - 4 - drop, 26, '#A8744A')
            + box(3, 3 + drop, w - 6, h - 10 - drop, 23, gradient('#F0DDB8', '#E6CC9C') if pressed else gradient('#FFFCF2', '#F8E8C8')))


def five_stars(w, h):
    return ''.join(at(w / 5 * i + 4, 0, star(w / 5 - 8, h)) for i in range(5))


def draw(frame):
    frame('reconnectpopup', dialog)
    frame('cautionpopup', dialog)
    frame.pair('continueup', 'continuedown', button, 'green')
    frame.pair('contactdown', 'contactup', button, 'blue')      # the other way round than all others
    frame.pair('noup', 'nodown', button, 'red')
    frame.pair('yesup', 'yesdown', button, 'green')

    frame('popup_base', dialog)
    frame.pair('Close_up', 'Close_down', close)
    frame('buttonbase', wood)
    frame.pair('nobuttonup', 'nobuttondown', button, 'red')
    frame.pair('yesbuttonup', 'yesbuttondown', button, 'green')
    frame.pair('ratebuttonup', 'ratedown', button, 'green')
    frame('5starimg', five_stars)
    frame('smiley', icon, 'smiling-face-with-smiling-eyes')
    for name in ('laterbutton', 'neveraskagainbutton', 'meybelater'):
        frame.pair(name + 'up', name + 'down', quiet)
    frame.pair('sendfeedbackup', 'sendfeedbackdown', button, 'green')

    frame('friendsinvite_popup', panel, 'cream', 56, rim='violet')
    frame.pair('invite_btnup', 'invite_btndown', button, 'green')
