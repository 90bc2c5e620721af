"""The offer to play without adverts."""
from kit import *


def riches(w, h):
    """coins lie along the foot of the panel"""
    behind = [(i * 84, 92, -34 + abs(i) * 7) for i in range(-5, 6)]
    before = [((i + .5) * 84, 100, 10 + abs(i + .5) * 3) for i in range(-6, 6)]
    row = ''.join(at((w - size) / 2 + x, h - 92 - size / 2 + y, coin(size, size)) for x, size, y in behind + before)
    light = clipped(box(20, 20, w - 40, h - 54, 38, '#000'), at(w / 2 - 700, h - 800, rays(1400, 1400, 20, '#FFE9A0', .5)))
    return panel(w, h, 'violet', 56) + light + clipped(box(20, 0, w - 40, h - 34, 38, '#000'), row)


def no_adverts(w, h):
    return forbidden(w, h, text(0, 0, 'ADS', 46, '#fff', INK, line=9))


def draw(frame):
    frame('removeadsbg', sunburst, 'blue')
    frame('removeadsbanner', riches)
    frame.pair('closeup', 'closedown', close)
    frame.pair('buttonup', 'buttondown', button, 'green')
    frame('noadsicon', no_adverts)
