"""Popups that tell of maintenance, a new version, and the choice of a language."""
from kit import *


def language_row(w, h):
    return button(w, h, 'violet', radius=h / 2)


def checkbox(w, h):
    """white, for a tick over it"""
    return (box(2, 5, w - 4, h - 5, 14, INK, opacity=.35) + box(0, 0, w, h - 4, 14, BUTTON['violet'][3])
            + box(4, 4, w - 8, h - 12, 11, gradient('#D49BFF', '#8338E4')) + box(9, 9, w - 18, h - 22, 8, gradient('#E9E4F8', '#FFFFFF')))


def draw(frame):
    frame('base', dialog)
    frame('languagepanel', panel, 'cream', 56)
    frame.pair('greenokaybutton_up', 'greenokaybutton_down', button, 'green')
    frame.pair('greenupdatebutton_up', 'greenupdatebutton_down', button, 'green')
    frame.pair('laterup', 'laterdown', button, 'orange')
    frame.pair('selectup', 'selectdown', button, 'green')
    frame('languagebase', language_row)
    frame('checkbox', checkbox)
    frame('selecttick', green_tick)
