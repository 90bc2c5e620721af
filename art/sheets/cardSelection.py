"""Choosing cards before a round, boosting them, and the rules of the room."""
from kit import *

SEGMENT = 180      # the boost bar is three of these side by side


def info(w, h):
    return disc(w, h, 'blue', letter_i(104, DISC['blue'][2]))


def buy(w, h, pressed=False):
    """the price stands beside the coin"""
    return button(w, h, 'green', pressed=pressed, content=at(-w / 2 + 16, -h * .28, coin(h * .56, h * .56)))


def boost_bar(w, h, part, filled=False, lock=False):
    """one of the bar's three segments"""
    whole = 3 * SEGMENT
    drawing = box(0, 0, whole, h, h / 2, INK) + box(4, 4, whole - 8, h - 8, h / 2 - 4, gradient('#3C4160', '#5D6488'))
    if filled:
        dull = lock and part > 1
        drawing += box(6, 6, whole - 12, h - 12, h / 2 - 6, gradient('#A9BE8A', '#5E8A55') if dull else gradient('#B6F24A', '#2BB23C'))
        drawing += box(18, 11, whole - 36, h * .22, h * .11, '#fff', opacity=.25 if dull else .55)
    drawing += ''.join(box(SEGMENT * i - 2, 4, 4, h - 8, 0, INK, opacity=.8) for i in (1, 2))
    drawing = clipped(box(0, 0, w, h, 0, '#000'), at(-SEGMENT * (part - 1), 0, drawing))
    return drawing + (emoji('locked', w / 2, h / 2 - 1, 42, 2.5, 2) if lock else '')


def eight_cards(w, h):
    """an offer: the badge's middle is 215 below the upper edge"""
    drawing = panel(w, h, 'blue', 50) + clipped(box(24, 24, w - 48, h - 62, 28, '#000'), at(w / 2 - 420, -205, rays(840, 840, 16, '#FFFFFF', .5)))
    cards = at(w / 2 - 400, 44, fan(800, 190, 8, spread=62, size=200))
    return drawing + cards + at(w / 2 - 82, 133, disc(164, 164, 'blue'))


def rules_with_boosts(w, h):
    """three boxes for the three steps of a boost"""
    drawing = panel(w, h, 'cream', 50, band=(130, 'blue'))
    return drawing + ''.join(at(70 + i * 460, 430, tray(440, 350, 'white')) for i in range(3))


def page_button(w, h, way, on=True):
    x = -9 if way == 'left' else 9
    colour = 'green' if on else 'grey'
    sign = strokes(f'M{-x * .6:g} -18L{x:g} 0L{-x * .6:g} 18', BUTTON[colour][3], '#fff' if on else '#EEF1F8', thick=11, edge=9)
    return round_button(w, h, colour, content=sign)


def draw(frame):
    frame('Base', panel, 'blue', 50, band=(124, 'night'))
    frame('Nextround_bar', plate, 'night')
    for name in ('Close_', 'close'):
        frame.pair(name + 'up', name + 'down', close)
    frame('Info', info)

    frame('1card', ticket)
    frame('2card', fan, 2, spread=22, size=165)
    frame('4card', fan, 4, 'blue', spread=36, size=142)
    frame('4card_2', fan, 4, 'violet', spread=36, size=142)
    frame('4card_3', fan, 4, 'gold', spread=36, size=142)
    frame('8card_info', tray)

    frame.pair('greenbutton_up', 'greenbutton_down', buy)
    frame.pair('greenfreebutton_up', 'greenfreebutton_down', button, 'green')
    frame.pair('emptygreenbutton_up', 'emptygreenbutton_down', button, 'green')
    for sign in '0123456789$':
        frame(sign, glyph, sign)
    frame('.', glyph, '.', widest='.')

    frame.pair('Boost_-_button_up', 'Boost_-_button_down', plus, 'orange', minus=True)
    frame.pair('Boost_+_button_up', 'Boost_+_button_down', plus, 'orange')
    frame('boostbar1_active', boost_bar, 1, filled=True)
    for part in (2, 3):
        frame(f'boostbar{part}_disabled', boost_bar, part)
        frame(f'boostbar{part}_active', boost_bar, part, filled=True)
        frame(f'boostbar{part}_inactive', boost_bar, part, lock=True)
        frame(f'boostbar{part}_activelocked', boost_bar, part, filled=True, lock=True)
    frame('booster_locked', icon, 'locked')

    frame('8cardsunlock', eight_cards)
    frame.pair('unlockup', 'unlockdown', button, 'green')
    frame('base_2', panel, 'cream', 50, band=(130, 'blue'))
    frame('base_1', rules_with_boosts)
    for name, way in (('active-1', 'left'), ('active', 'right')):
        frame(name, page_button, way)
        frame('in' + name, page_button, way, on=False)

    frame('Boost your cards  ', word, 'Boost your cards')
    frame('Card selection', word, 'Card selection')
    frame('room &amp; card Information', word, 'ROOM & CARD INFORMATION')
    frame('1 card', word, '1 card')
    frame('Guaranteed _  2 Shadow cards,', word, 'Guaranteed 2 Shadow cards')
