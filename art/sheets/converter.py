"""Tokens are changed into cash here."""
from kit import *


def two_purses(w, h):
    """a coin at the left becomes banknotes at the right; the amounts are written below them"""
    drawing = panel(w, h, 'violet', 56)
    for x, picture in ((w * .25, coin), (w * .75, cash)):
        drawing += at(x - 170, 30, rays(340, 340, 14, '#FFF3C0', .5)) + at(x - 92, 108, picture(184, 184))
    return drawing


def step(w, h, way, pressed=False, colour='green'):
    """one token more or less"""
    s = -1 if way == 'up' else 1
    sign = strokes(f'M0 {-15 * s}V{16 * s}M-16 {2 * s}L0 {18 * s}L16 {2 * s}', BUTTON[colour][3], thick=10, edge=8)
    return button(w, h, colour, radius=22, pressed=pressed, content=sign)


def draw(frame):
    frame('base_converter', two_purses)
    frame.pair('arrow_top_up', 'arrow_top_down', step, 'up')
    frame.pair('arrow_bottom_up', 'arrow_bottom_down', step, 'down')
    frame('arrow_bottom_deactivated', step, 'down', colour='grey')
    frame.pair('convert_button_up', 'convert_button_down', button, 'green')
    frame.pair('closeup', 'closedown', close)
