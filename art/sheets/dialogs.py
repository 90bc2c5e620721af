"""What dialogs and celebrations of all screens share: Wexley in his moods, light, confetti, and cards for rewards."""
from kit import *


def confetti(w, h):
    """white, for the game to tint"""
    return box(1, 1, w - 2, h - 2, 3, gradient('#FFFFFF', '#D8D8D8'))


def video_notice(w, h):
    """a dialog whose band is a strip of film, with a camera in place of a title"""
    holes = ''.join(box(w / 2 + side * x - 17, y, 34, 22, 6, '#DDEBFF', (BUTTON['blue'][3], 3))
                    for side in (-1, 1) for x in range(150, w // 2 - 60, 68) for y in (36, 110))
    return at(0, 50, dialog(w, h - 50) + holes) + at(w / 2 - 115, 0, disc(230, 230, 'orange') + at(40, 34, camera(150, 150)))


def draw(frame):
    for mood in ('wave', 'cheer', 'worried', 'asking', 'busy'):
        frame('wexley_' + mood, wexley, mood)
    frame('video_notice', video_notice)
    frame('rays', rays, 18, '#FFE88A', .55)
    frame('confetti', confetti)
    frame('sparkle', sparkle)
    frame('speech', hint, 'left', .5, 44, 70, 44)
    for colour in ('blue', 'green', 'violet', 'gold'):
        frame('card_' + colour, reward_card, colour)
    frame('tokens', coins, 3)
    frame('cash', cash)
    frame('powerUps', bolt)
