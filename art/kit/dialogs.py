"""The two families of popups: dialogs, which tell or ask, and celebrations. Every piece is called as piece(w, h, ...)."""
from .bingo import rays
from .offers import CARD
from .pieces import panel, ribbon
from .svg import INK, at, box, clipped, gradient

BAND = 150      # of a dialog's title


def dialog(w, h):
    """cream in a gold rim, under a blue band for the title"""
    return panel(w, h, 'cream', 56, band=(BAND, 'blue'))


def celebration(w, h, title=1060, under=176):
    """A blue panel with a cream sheet, under a red ribbon whose middle lies 76 below the upper edge. under = room for buttons"""
    return at(0, 62, panel(w, h - 62, 'blue', 60, inner=(112, 44, under))) + at((w - title) / 2, 0, ribbon(title, 184))


def reward_card(w, h, colour):
    """for one reward: its picture on the light, and its amount below"""
    light, low, edge, line = CARD[colour]
    inside = box(11, 11, w - 22, h - 29, 22, '#000')
    drawing = box(3, 9, w - 6, h - 9, 32, INK, opacity=.3) + box(0, 0, w, h - 7, 32, line) + box(3, 3, w - 6, h - 13, 29, edge)
    drawing += box(7, 7, w - 14, h - 21, 25, '#FFFFFF') + box(11, 11, w - 22, h - 29, 22, gradient(light, low))
    return drawing + clipped(inside, at(w / 2 - w * .8, h * .38 - w * .8, rays(w * 1.6, w * 1.6, 14, '#FFFFFF', 1)))
