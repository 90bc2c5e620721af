"""What dialogs and celebrations of all screens share: Wexley in his moods, light, confetti, and cards for rewards."""
from kit import *


def confetti(w, h):
    """white, for the game to tint"""
    return box(1, 1, w - 2, h - 2, 3, gradient('#FFFFFF', '#D8D8D8'))


def draw(frame):
    for mood in ('wave', 'cheer', 'worried', 'asking', 'busy'):
        frame('wexley_' + mood, wexley, mood)
    frame('rays', rays, 18, '#FFE88A', .55)
    frame('confetti', confetti)
    frame('sparkle', sparkle)
    frame('speech', hint, 'left', .5, 44, 70, 44)
    for colour in ('blue', 'green', 'violet', 'gold'):
        frame('card_' + colour, reward_card, colour)
    frame('tokens', coins, 3)
    frame('cash', cash)
    frame('powerUps', power_disc)
