"""What sells: cards with goods on them, heaps, sunbursts and stickers. Every piece is called as piece(w, h, ...)."""
import math

from .bingo import coin, glint, rays, star_path
from .pieces import BUTTON, GOLD, PANEL
from .svg import INK, at, box, clipped, gradient, mix, num, oval, path, points, radial

# light, low, rim, line
CARD = {'blue': ('#E2F5FF', '#8FCBFF', '#1765E0', '#0A2B70'), 'green': ('#EEFCD8', '#9BE070', '#1E9438', '#0B4A20'),
        'gold': ('#FFF9D6', '#FFD25A', '#E8820C', '#713004'), 'violet': ('#F8EEFF', '#CFA8FF', '#7430D0', '#2F0E66'),
        'red': ('#FFEDE0', '#FFA08C', '#D8243F', '#5E0820'), 'white': ('#FFFFFF', '#EEE4FF', '#7430D0', '#2F0E66')}


def goods_card(w, h, colour='blue', art='', middle=None, band=0, rim=None):
    """A pale card with light behind the goods; the words are written by the game. art = a drawing around 0, 0 that stands at
    middle, band = height of a strip for a white title, rim = another colour for its edge."""
    light, low, edge, line = CARD[colour]
    if rim:
        edge, line = CARD[rim][2:]
    r = min(40, h * .1)
    drawing = box(3, 10, w - 6, h - 10, r, INK, opacity=.35) + box(0, 0, w, h - 6, r, line)
    drawing += box(4, 4, w - 8, h - 14, r - 4, gradient(mix(edge, '#FFFFFF', .25), edge) if edge != GOLD[2] else gradient(*GOLD))
    inside = box(15, 15, w - 30, h - 36, r - 14, '#000')
    drawing += box(11, 11, w - 22, h - 28, r - 10, '#FFFFFF') + box(15, 15, w - 30, h - 36, r - 14, gradient(light, low))
    x, y = middle or (w / 2, h / 2)
    if art or middle:
        reach = min(w, h) * .62
        drawing += clipped(inside, at(x - reach, y - reach, rays(2 * reach, 2 * reach, 14, '#FFFFFF', .95)))
    if band:
        drawing += clipped(inside, box(0, 0, w, band, 0, gradient((0, mix(edge, '#FFFFFF', .42)), (.9, edge))) + box(0, band, w, 4, 0, '#fff'))
    return drawing + at(x, y, art)


def heap(rows, size, piece=coin, turn=0, apart=.72):
    """a heap around 0, 0, narrow above; rows = how many lie in each row, from the top; turn = how far they may lean;
    apart = from one to the next, in parts of their size"""
    drawing, step = '', size * apart * .72
    for i, count in enumerate(rows):
        for j in sorted(range(count), key=lambda j: -abs(j - (count - 1) / 2)):             # the middle ones in front
            x, y = (j - (count - 1) / 2) * size * apart, (i - (len(rows) - 1) / 2) * step
            lean = turn * math.sin(5 * i + 2.4 * j) if turn else 0
            drawing += at(x, y, at(-size / 2, -size / 2, piece(size, size)), turn=lean)
    foot = (len(rows) - 1) / 2 * step + size * .48
    return oval(0, foot, (rows[-1] - 1) * size * apart / 2 + size * .55, size * .12, INK, opacity=.18) + drawing


def sunburst(w, h, colour='violet', count=18):
    """covers the screen"""
    top, bottom, deep = PANEL[colour]
    reach, step = math.hypot(w, h) / 2, math.pi / count
    edge = lambda i: (w / 2 + reach * math.cos(i * step), h / 2 + reach * math.sin(i * step))
    beams = ''.join(points((w / 2, h / 2), edge(i), edge(i + 1)) for i in range(0, 2 * count, 2))
    ground = box(0, 0, w, h, 0, radial((0, mix(top, '#FFFFFF', .35)), (.45, top), (1, bottom), cx=.5, cy=.5, r=.62))
    ground += path(beams, '#FFFFFF', opacity=.13)
    return clipped(box(0, 0, w, h, 0, '#000'), ground + box(0, 0, w, h, 0, radial((.5, deep, 0), (1, deep, .6), cx=.5, cy=.5, r=.75)))


def offer_strip(w, h, colours):
    """a wide card for things side by side with white words; colours = light, full, line"""
    light, full, line = colours
    drawing = box(4, 12, w - 8, h - 12, 46, INK, opacity=.35) + box(0, 0, w, h - 8, 48, line) + box(4, 4, w - 8, h - 16, 44, gradient(*GOLD))
    drawing += box(12, 12, w - 24, h - 32, 37, line)
    inside = box(14, 14, w - 28, h - 36, 35, '#000')
    beams = at(w * .34 - w * .6, h / 2 - w * .6, rays(w * 1.2, w * 1.2, 20, '#FFFFFF', .2))
    drawing += box(14, 14, w - 28, h - 36, 35, gradient(light, full))
    stage = points((0, 0), (w * .668, 0), (w * .652, h), (0, h))          # the goods stand on night blue, whatever their colour
    drawing += clipped(inside, path(stage, gradient('#3A56D8', '#1E1C78'), (GOLD[1], 6)) + clipped(path(stage, '#000'), beams))
    return drawing + box(16, 16, w - 32, h - 40, 33, 'none', ('#fff', 3), stroke_opacity=.4)


def sticker_star(w, h, colour='red'):
    """a starburst for a word or a discount"""
    light, full, _, line = BUTTON[colour]
    star = star_path(44, 38, 16)
    drawing = at(0, 3.5, path(star, INK, (INK, 6), opacity=.35)) + path(star, line, (line, 7)) + path(star, '#FFFFFF', ('#FFFFFF', 2.5))
    drawing += path(star_path(40, 34.5, 16), gradient(light, full), (full, 1))
    return at(w / 2, h / 2 - 1, drawing + glint(17, -22, 6, 38, .8), min(w, h) / 104)


def corner_ribbon(w, h, colour):
    """Folded around the upper left corner of a card whose edges lie 12 inside the frame. It rises by 40 degrees; two short lines of words fit."""
    light, full, dark, line = BUTTON[colour]
    rise, low, high = math.tan(math.radians(40)), h - 37, 36           # heights of its edges at the frame's left side
    y, x = (lambda at_x, edge: edge - at_x * rise), (lambda at_y, edge: (edge - at_y) / rise)
    band = points((4, y(4, low)), (x(4, low), 4), (x(4, high), 4), (4, y(4, high)))
    folds = points((4, y(4, low)), (12, y(4, low) + 5), (12, y(12, low))) + points((x(4, low), 4), (x(4, low) + 5, 12), (x(12, low), 12))
    seam = ''.join(f'M{num(8)} {num(y(8, edge))}L{num(x(8, edge))} 8' for edge in (low - 7, high + 7))
    return (path(folds, line, (line, 4)) + path(band, line, (line, 5)) + path(band, gradient(light, full, dark, sideways=True))
            + path(seam, outline=('#fff', 2.5), stroke_opacity=.7))
