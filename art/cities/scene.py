"""A city from above, 2670 x 1502: sky, skylines, water, and the ground with its buildings, houses and trees."""
import functools
import math
import random

from cities import buildings, plants, sights, skyline
from cities.atlas import CITIES
from cities.figure import DARK, WHITE, Figure, disc, num, trace
from kit import INK, at, box, circle, clipped, define, gradient, group, mix, oval, path, placed, radial, text

W, H, SHORE = 2670, 1502, 600
SQUARE = 1335, 830                                         # the round square in the middle, where all roads meet
# The five building places. The game lays its signs and the dark shape of an unbuilt building on the point;
# the building itself stands within 200 x 170 of it: middle of its foot, and its size. The fourth is the city's sight.
POINTS = ((1853.5, 543), (1519, 1101.5), (1147, 460.5), (995.5, 1022.5), (726.5, 677.5))
PLACES = ((1856, 643, .95), (1605, 1136, .74), (1080, 564, .88), (988, 1132, .88), (726, 806, 1.10))
OUTLINE = 4


def ink(city):
    return mix(city.accent, INK, .72)


# ---- sky

SKIES = {                                                  # top, middle and horizon are moved to these colours
    'noon': ('#2F6FE8', .50, '#FFFFFF', .62), 'morning': ('#5B8CF0', .60, '#FFF3C8', .70), 'golden': ('#6A6AE0', .62, '#FFE9A8', .60),
    'dusk': ('#3B2F9E', .80, '#FFB8A8', .55), 'winter': ('#4F86E0', .50, '#FFFFFF', .75), 'mist': ('#6FB4E0', .40, '#FFFFFF', .80)}


def sky(city):
    top, top_part, low, low_part = SKIES[city.light]
    middle = mix(city.sky, '#8A6AE8', .42) if city.light == 'dusk' else city.sky
    drawing = box(0, 0, W, SHORE + 60, 0, gradient(mix(city.sky, top, top_part), (.52, middle), mix(city.sky, low, low_part)))
    if city.light == 'dusk':
        dice = random.Random(city.name)
        drawing += ''.join(circle(dice.uniform(0, W), dice.uniform(0, 330), dice.choice((2, 2.6, 3.6)), WHITE,
                                  opacity=round(dice.uniform(.4, .95), 2)) for _ in range(90))
        drawing += (circle(2080, 150, 170, radial((0, '#FFF6C8', .55), (1, '#FFF6C8', 0), cx=.5, cy=.5, r=.5))
                    + circle(2080, 150, 64, gradient('#FFFCE8', '#FFE9A0')))
        return (drawing + ''.join(circle(2080 + x, 150 + y, r, '#F0CF7C', opacity=.5) for x, y,
                                  r in ((-22, -14, 12), (18, 20, 16), (22, -26, 8), (-16, 28, 7))))
    x, y, size, warm = {'golden': (2190, 470, 92, '#FFD65C'), 'morning': (2130, 330, 78, '#FFF0A0'),
                        'mist': (2060, 190, 70, '#FFFDF0')}.get(city.light, (2060, 40, 0, '#FFF7C8'))
    drawing += rays(x, y, 1500, 16, WHITE if not size else warm, .34 if not size else .30)
    drawing += circle(x, y, 330 if not size else size * 4.4, radial((0, WHITE, .95), (.3, warm, .6), (1, warm, 0), cx=.5, cy=.5, r=.5))
    return drawing + (circle(x, y, size, gradient('#FFFEF2', warm)) if size else '')


def rays(cx, cy, r, count, colour, opacity):
    half = math.pi / count * .52
    d = ''.join(trace('M', cx, cy, 'L', cx + r * math.cos(a - half), cy + r * math.sin(a - half), 'L', cx + r * math.cos(a + half), cy
                      + r * math.sin(a + half), 'Z')
                for a in (2 * math.pi * i / count for i in range(count)))
    fade = define(f'<radialGradient id="@" gradientUnits="userSpaceOnUse" cx="{cx}" cy="{cy}" r="{r}"><stop offset="0" stop-color="{colour}" stop-opacity="{opacity}"/>'
                  f'<stop offset="1" stop-color="{colour}" stop-opacity="0"/></radialGradient>')
    return path(d, f'url(#{fade})')


def cloud(x, y, size, colour=WHITE, shade='#C4DCF8', opacity=.95):
    puffs = ((-70, 8, 40), (-30, -14, 50), (28, -20, 58), (76, 6, 42))
    shape = lambda dy, c: ''.join(circle(a, b + dy, r, c) for a, b, r in puffs) + box(-108, dy - 2, 224, 50, 25, c)
    return group(at(x, y, shape(8, shade) + shape(0, colour), size), opacity=opacity)


def bank(x, y, w, colour, opacity):
    """a long thin cloud of the evening"""
    return group(box(x, y, w, 20, 10, colour) + box(x + w * .18, y - 15, w * .55, 20, 10, colour) + box(x + w * .42, y + 14, w * .5, 16, 8, colour),
                 opacity=opacity)


def clouds(city):
    dice = random.Random(city.name + 'clouds')
    if city.light in ('golden', 'dusk'):
        colour = mix(city.sky, '#FFF0DC' if city.light == 'golden' else '#FF9CC0', .6)
        return ''.join(bank(dice.uniform(-100, W - 300), y, dice.uniform(300, 620), colour, .62) for y in (110, 180, 262, 330, 388, 210, 300))
    if city.light == 'mist':
        return ''.join(bank(dice.uniform(-200, W - 300), y, dice.uniform(500, 900), WHITE, .5) for y in (150, 240, 330, 420, 470))
    places = [(x + dice.uniform(-70, 70), dice.uniform(*span), size, opacity) for x, span, size, opacity in
              ((160, (220, 280), 1, .9), (480, (380, 430), 1.1, .95), (1035, (250, 320), .62, .85), (1690, (350, 400), .8, .95),
               (1880, (230, 270), .6, .7), (2360, (360, 420), 1.2, .95))]
    return ''.join(cloud(*place[:3], opacity=place[3], shade=mix(city.sky, WHITE, .55)) for place in places)


# ---- water and boats

def water(city):
    dice = random.Random(city.name + 'water')
    far, near = {'golden': ('#D2E8E2', '#58B8D4'), 'dusk': ('#C9A8F0', '#5A5FD4')}.get(city.light,
            (mix(city.sky, WHITE, .6), mix(city.sky, '#1E86E0', .5)))
    drawing = box(0, SHORE - 6, W, 130, 0, gradient(far, near))
    drawing += ''.join(box(dice.randint(0, W), SHORE + 6 + i * 2.6, dice.randint(40, 130), 4, 2, WHITE, opacity=.5) for i in range(30))
    if city.boats == 'none':
        return drawing
    boat = BOATS[city.boats]
    return drawing + ''.join(boat(city).svg(x, y, size, ink(city), 3, flip) for x, y, size, flip in MOORINGS)


MOORINGS = ((318, 640, .62, False), (2400, 646, .7, True), (2176, 628, .44, False))


def _hull(f, w, h, colour, trim=WHITE):
    f.solid(trace('M', -w / 2, -h, 'H', w / 2 + 14, 'Q', w * .42, 0, w * .3, 0, 'H', -w * .38, 'Q', -w * .48, 0, -w / 2, -h, 'Z'),
            colour)
    return f.mark(trace('M', -w / 2 + 3, -h + 6, 'H', w / 2 + 5), 'none', f'stroke="{trim}" stroke-width="4"')


def sail(city):
    f = _hull(Figure(), 96, 24, city.accent).wall(2, 24, 5, 100, '#8A5A34')
    return f.solid('M8 -34Q60 -60 8 -120Z', WHITE).solid('M-4 -34Q-48 -56 -4 -108Z', mix(city.accent, WHITE, .55))


def ferry(city):
    f = _hull(Figure(), 150, 26, city.accent).wall(-6, 26, 116, 26, WHITE).windows(-6, 28, 104, 22, 7, 1, 'box', .7).wall(-10, 52, 76, 20,
            WHITE).windows(-10, 53, 68, 18, 4, 1, 'box', .7)
    return f.wall(-26, 72, 16, 24, '#FFC02E').ledge(-26, 88, 18, 7, DARK)


def cruise(city):
    f = _hull(Figure(), 210, 34, '#FFFFFF', city.accent)
    for i in range(3):
        f.wall(-10 - i * 6, 34 + i * 20, 168 - i * 34, 20, WHITE).windows(-10 - i * 6, 35 + i * 20, 156 - i * 34, 18, 11 - i * 2, 1, 'box', .6)
    return f.wall(-40, 94, 20, 26, city.accent).wall(-6, 94, 20, 26, city.accent)


def barge(city):
    return _hull(Figure(), 170, 24, '#2F6E5A').wall(-16, 24, 104, 24, '#C8643E').windows(-16, 27, 94, 18, 5, 1, 'round', .7).ledge(-16, 46, 112, 7,
            WHITE).ball(56, 32, 9, '#FF6FA8').ball(70, 30, 8, '#FFD23A')


def swan(city):
    f = Figure().solid('M-46 -8Q-52 -34 -22 -38Q10 -46 30 -26Q38 -60 26 -76Q20 -88 34 -90Q50 -88 46 -66Q46 -30 40 -14Q24 4 -14 2Q-38 2 -46 -8Z',
                       WHITE)
    f.solid('M42 -84L62 -76L42 -72Z', '#FF9A2E').mark('M-30 -14Q-12 -34 14 -22', 'none', 'stroke="#B9C9F7" stroke-width="5" stroke-linecap="round"')
    return f.mark(disc(38, 81, 3), DARK)


def dhow(city):
    return Figure().solid('M-92 -30Q-40 -14 40 -22L104 -48Q84 2 40 4H-46Q-84 0 -92 -30Z', '#B9723A').wall(0, 18, 6, 104,
            '#8A5A34').solid('M-58 -42Q-10 -92 18 -140Q52 -80 46 -42Q0 -26 -58 -42Z', '#FFF6E4').mark('M-40 -50Q10 -80 26 -116', 'none',
            f'stroke="{city.accent}" stroke-width="5"')


def longtail(city):
    return Figure().solid('M-100 -14Q-40 0 50 -8Q84 -18 104 -60Q108 0 50 8H-52Q-92 6 -100 -14Z', '#B5652E').solid('M-48 -44Q-8 -64 36 -44V-36H-48Z',
            city.accent).mark('M-40 -38V-8M28 -38V-8', 'none', f'stroke="{DARK}" stroke-width="4"').ball(102, 58, 7, '#FF6FA8')


BOATS = {'sail': sail, 'ferry': ferry, 'cruise': cruise, 'barge': barge, 'swan': swan, 'dhow': dhow, 'longtail': longtail,
         'gondola': lambda city: sights.gondola(city.accent), 'junk': lambda city: sights.junk(city.accent), 'raft': lambda city: sights.raft()}


# ---- the ground

def ground(city):
    g = city.ground if city.light != 'dusk' or city.land == 'sand' else mix(city.ground, '#2FB08E', .35)
    deep = {'sand': '#C07A34', 'snow': '#5C8FD0', 'paving': '#A87848'}.get(city.land, '#0E6A48')
    edge = trace('M', 0, SHORE + 84, 'Q', 420, SHORE + 34, 900, SHORE + 62, 'T', 1800, SHORE + 66, 'T', W, SHORE + 60, 'V', H, 'H', 0, 'Z')
    drawing = (at(0, -11, path(edge, '#FFF3CF' if city.land != 'snow' else WHITE))
               + path(edge, gradient(mix(g, WHITE, .28), (.35, g), mix(g, deep, .40))))
    dice, marks = random.Random(city.name + 'ground'), ''
    if city.land in ('lawn', 'meadow'):
        for i in range(9):                                 # mown stripes
            y = SHORE + 100 + i * i * 12
            marks += path(trace('M', 0, y + 26, 'Q', W / 2, y - 30, W, y + 26, 'V', y + 62 + i * 9, 'Q', W / 2, y + 6 + i * 9, 0, y + 62 + i * 9,
                                'Z'), WHITE,
                          opacity=.09)
    if city.land == 'meadow':
        marks += ''.join(circle(dice.uniform(0, W), y, 3 + (y - SHORE) * .004, dice.choice((WHITE, '#FFE45C', mix(city.accent, WHITE, .3))),
                                opacity=.9) for y in (SHORE + 90 + 800 * dice.random() ** 1.4 for _ in range(420)))
    if city.land == 'sand':
        for i in range(64):                                # ripples of the wind
            x, y = dice.uniform(-60, W), SHORE + 90 + i * 12.5
            w = dice.uniform(90, 230)
            marks += path(trace('M', x, y, 'q', w / 4, -12, w / 2, 0, 't', w / 2, 0), outline=(mix(g, '#A8642E', .38), 5), opacity=.42)
            marks += path(trace('M', x, y + 6, 'q', w / 4, -12, w / 2, 0, 't', w / 2, 0), outline=(WHITE, 4), opacity=.4)
    if city.land == 'snow':
        for i in range(26):
            x, y = dice.uniform(-80, W), SHORE + 100 + i * 31
            w = dice.uniform(190, 420)
            marks += path(trace('M', x, y, 'q', w / 2, -w * .16, w, 0, 'q', -w / 2, w * .05, -w, 0, 'Z'), WHITE, opacity=.75)
    if city.land == 'paving':                              # great flagstones that grow towards the viewer
        rows, tiles, y = '', '', SHORE + 74.
        step = 17.
        while y < H:
            rows += f'M0 {num(y)}H{W}'
            gap = step * 2.6
            shift = (len(rows) % 2) * gap / 2
            for k in range(-int(W / gap / 2) - 2, int(W / gap / 2) + 3):
                x0, x1 = W / 2 + (k * gap + shift), W / 2 + (k * gap + shift) * (1 + step / (y - 250))
                rows += trace('M', x0, y, 'L', x1, y + step)
                if dice.random() < .22:
                    grow = 1 + step / (y - 250)
                    tiles += trace('M', x0, y, 'h', gap, 'L', W / 2 + (k * gap + shift + gap) * grow, y + step, 'H', x1, 'Z')
            y, step = y + step, step * 1.13
        marks += clipped(path(edge, '#000'), path(tiles, mix(g, '#FFF6DC', .6), opacity=.4)
                         + path(rows, outline=(mix(g, '#8A4A34', .5), 3), opacity=.42))
    if city.land == 'terraces':                            # steps of rice fields
        for i in range(8):
            y = SHORE + 96 + i * i * 13.5
            d = trace('M', -20, y, 'q', W * .12, -22 - i * 2, W * .25, 0, 't', W * .27, 0, 't', W * .26, 0, 't', W * .26, 0)
            marks += (path(d + f'v{num(16 + i * 5)}H-20Z', mix(g, '#0B6A5A', .22), opacity=.36)
                      + path(d, outline=(mix(g, '#FFF6A0', .62), 5 + i), opacity=.7))
    return drawing + marks


def roads(city):
    x0, y0 = SQUARE
    d = trace('M', x0, y0, 'C', x0 - 60, 1050, x0 + 50, 1260, x0, H + 40)
    for x, y, _ in PLACES:
        d += trace('M', x, y, 'C', x + (x0 - x) * .35, y + (24 if y < y0 else 40), x + (x0 - x) * .6, y0 + (y - y0) * .25, x0, y0)
    stone, edge, inner = {'snow': ('#F3F7FF', '#A9BFE0', '#DCE8FA'), 'paving': ('#FFF1DC', '#C8966A', '#F7CFA4'),
                          'terraces': ('#FFE9C4', '#B98A5A', '#F5CF9A')}.get(city.land, ('#FFF3D4', '#D9B274', '#FFE9BC'))
    ring = lambda grow, dy, colour: oval(x0, y0 + dy, 330 + grow, 150 + grow * .6, colour)
    lane = lambda colour, w: path(d, outline=(colour, w))
    dark = mix(city.ground, INK, .4)
    drawing = group(at(0, 12, lane(dark, 84) + ring(8, 0, dark)), opacity=.4)
    drawing += (lane(edge, 82) + ring(8, 4, edge) + lane(stone, 66) + ring(0, 0, stone) + ring(-34, 2, edge) + ring(-42, 0, inner)
                + ring(-120, 0, edge) + ring(-126, -1, stone))
    return drawing + mosaic(city, stone, inner)


def mosaic(city, stone, inner):
    """the pattern of the square, in the city's colour"""
    x0, y0 = SQUARE
    flat = lambda a, r: (x0 + math.sin(a) * r, y0 - math.cos(a) * r * .455)                # seen from the side
    points, deep, marks = ((8, .35, 24), (6, .5, 18), (12, .62, 36), (5, .42, 20), (10, .3, 30))[CITIES.index(city) % 5]
    star = 'M' + 'L'.join('{:.1f} {:.1f}'.format(*flat(math.pi * i / points, 188 * (deep if i % 2 else 1 if i % 4 == 0 or points % 2 else .74)))
                          for i in range(2 * points)) + 'Z'
    drawing = path(star, mix(stone, city.accent, .30)) + oval(x0, y0, 44, 20, stone) + oval(x0, y0, 30, 13.6, mix(stone, city.accent, .5))
    for i in range(marks):
        x, y = flat(2 * math.pi * i / marks, 250)
        colour, size = mix(inner, city.accent, .42), 156 / marks + 6
        drawing += (oval(x, y, size, size * .5, colour) if marks % 4 == 0
                    else path(trace('M', x - size, y, 'L', x, y - size * .5, 'L', x + size, y, 'L', x, y + size * .5, 'Z'), colour))
    return drawing


def place(city, x, y, w):
    """round building place: lawn, cream path, rim in the city's colour"""
    h = w * .36
    lawn = mix(city.ground, '#6CC75B', .0 if city.land in ('lawn', 'meadow', 'terraces', 'snow') else .75)
    drawing = oval(x, y + 18, w / 2 + 16, h / 2 + 12, mix(city.ground, INK, .6), opacity=.32)
    drawing += (oval(x, y + 14, w / 2 + 4, h / 2 + 4, mix(city.accent, INK, .45)) + oval(x, y + 7, w / 2 + 4, h / 2 + 2, city.accent)
                + oval(x, y, w / 2 + 2, h / 2, '#FFF6DC'))
    return (drawing + oval(x, y, w / 2 - 15, h / 2 - 9, '#E2C48C') + oval(x, y + 3, w / 2 - 15, h / 2 - 11,
            gradient(mix(lawn, WHITE, .34), mix(lawn, WHITE, .08))))


# ---- what stands on it

def _shadow(x, y, w):
    return oval(x - w * .08, y, w * .56, w * .13, INK, opacity=.22)


def _tree_ink(kind):
    return {'gold': '#6A3A12', 'maple': '#6A2410', 'blossom': '#6A2A5A', 'judas': '#6A2A5A', 'jacaranda': '#3A2478', 'super': '#4A1F5A',
            'snowpine': '#2A4A7A', 'pot': '#4A2A1E'}.get(kind, '#14503A')


@functools.cache
def _stamp(kind, scale):
    """a tree, drawn once and set many times; outlines keep about the same strength at every size"""
    return define(f'<g id="@">{plants.tree(kind).svg(0, 0, 1, _tree_ink(kind), 2.6 / scale)}</g>')


def tree(kind, x, y, size):
    scale = size / 100
    return (_shadow(x, y, size * .62) + group(f'<use href="#{_stamp(kind, .9 if size < 105 else 1.25)}"/>',
            transform=f'translate({num(x)} {num(y)}) scale({num(scale)})'))


def _near_building(x, y, size):
    """would it stand in front of a building, or half hidden behind one?"""
    for i, (bx, by, scale) in enumerate(PLACES):
        b = 270 * scale * (1.22 if i == 3 else 1)          # sights are wide
        if abs(x - bx) < b * .78 + size * .3 and by - b * .5 < y and y - size * .9 < by + b * .28:
            return True
        if abs(x - bx) < b * .58 + size * .5 and by - b * 1.1 < y <= by:
            return True
    return False


def _free(x, y, size):
    x0, y0 = SQUARE
    if _near_building(x, y, size) or (1760 < x < 2210 and 830 < y < 1240):          # Wexley's lawn
        return False
    if ((x - x0) / 500) ** 2 + ((y - size * .4 - y0) / 265) ** 2 <= 1 or (abs(x - x0) < 330 and y < 720) or (abs(x - x0) < 130 and y > y0):
        return False
    return not (760 < abs(x - x0) < 1010 and 640 < y < 950)                         # the arrows to the next city


def things(city, built):
    """everything upright, as (foot, drawing): the far ones are drawn first"""
    dice, out = random.Random(city.name), []
    taken = [(x, y, 190 * size) for x, y, size, _ in MOORINGS]
    kinds, beds = city.trees.split(), city.beds.split()

    def add(y, x, size, drawing):
        out.append((y, drawing))
        taken.append((x, y, size))

    def hides(x, y, size):
        """would it cover too much of something behind it, or be covered itself?"""
        if any(abs(x - a) < size * .5 + s * .6 and -60 < y - b < size + 20 for a, b, s, _ in life(city)):
            return True
        for a, b, s in taken:
            (back, high), (front, tall) = sorted(((y, size), (b, s)))
            low = back > 1100                              # beds only lie side by side
            if abs(x - a) < (size + s) * (.56 if low else .42) and (front - back < 62 if low else front - tall < back - high * .30):
                return True
        return False

    for x, y, size, drawing in life(city):
        add(y, x, size, _shadow(x, y, size * .8) + drawing)
    add(SHORE + 70, 1412, 300, oval(1404, SHORE + 72, 180, 20, INK, opacity=.25)
        + buildings.palace(city).svg(1412, SHORE + 70, 1, ink(city), OUTLINE))
    for i, (x, y, scale) in enumerate(PLACES):
        b = 270 * scale
        figure = buildings.building(city, i + 1)
        shape = figure.svg(x, y, scale, ink(city), OUTLINE) if i + 1 in built else figure.outline(DARK, OUTLINE, scale)
        add(y, x, b, place(city, x, y, b * 1.30) + oval(x - 8, y + 2, b * .52, b * .07, INK, opacity=.28) + shape)
        for dx, dy, size, n in ((-.78 if i == 3 else -.70, 1, .44, 0), ((.71, .71, .62, .77, .71)[i], b * .13, .38, 1)):
            out.append((y + dy, tree(kinds[n], x + b * dx, y + dy, b * size)))
        for dx, dy, size, n in ((-.42, .17, .34, i), (.40, .18, .30, i + 7)):
            out.append((y + b * dy, plants.bed(beds[0], city.accent, n).svg(x + b * dx, y + b * dy, b * size / 100, width=0)))
    for n in range(1400):                                                            # quiet neighbourhood
        y, x = dice.uniform(SHORE + 78, 1440), dice.uniform(30, W - 30)
        size, flat = 92 + (y - SHORE) * .17, y > 1140                                # only low beds near the lower edge: bars lie there
        if not _free(x, y, size) or hides(x, y, size) or (flat and sum(b > 1140 for _, b, _ in taken) > 14):
            continue
        pick = dice.random()
        if flat or pick < .12:
            size *= dice.uniform(.6, 1.1) if flat else .6
            add(y, x, size, plants.bed(beds[n % 3 == 0], city.accent, n).svg(x, y, size / 110, width=0))
        elif pick < .40 and y < 1010:
            add(y, x, size, _shadow(x, y, size * .9) + buildings.house(city, n).svg(x, y, size / 92, ink(city), 3))
        else:
            add(y, x, size, tree(kinds[n % 2], x, y, size * dice.uniform(.95, 1.2)))
    return ''.join(drawing for _, drawing in sorted(out, key=lambda thing: thing[0]))


LIFE = {'bear': 'teddy-bear', 'horse': 'carousel-horse', 'train': 'bullet-train', 'camel': 'two-hump-camel', 'sheep': 'ewe', 'taxi': 'oncoming-taxi'}


@functools.cache
def _life(number):
    city, found = CITIES[number], []
    for x, y, size in ((604, 968, 92), (2330, 1096, 104)) if city.life else ():
        if city.life == 'bus':
            drawing = sights.bus().svg(x, y, size / 128, ink(city), 3)
        else:
            drawing = placed(LIFE.get(city.life, city.life), x, y - size * .44, size, 2.5, 0, colour=ink(city))
        found.append((x, y, size, drawing))
    return found


def life(city):
    """who or what is out in the streets: place, size, drawing"""
    return _life(CITIES.index(city))


# ---- the air

def air(city):
    spots = ((520, 450, .9), (2015, 432, .62), (820, 420, .6))          # below the top bar, and clear of the lobby's gift
    return ''.join(AIR[city.air](city, x, y, size, i) for i, (x, y, size) in enumerate(spots))


def balloon(city, x, y, size, n):
    """painted like a bingo ball"""
    accent = (city.accent, '#FFB01F', mix(city.accent, '#3A7BFF', .7))[n]
    edge = mix(accent, INK, .65)
    drawing = (''.join(path(f'M{a * 2.1} 44L{a} 84', outline=(edge, 3)) for a in (-15, 15))
               + path('M-20 82H20L16 106H-16Z', gradient('#E8A052', '#A85E20'), (edge, 4)))
    drawing += path('M0 -62C42 -62 62 -32 62 -2C62 30 34 44 26 62H-26C-34 44 -62 30 -62 -2C-62 -32 -42 -62 0 -62Z',
                    radial(mix(accent, WHITE, .45), (.6, accent), (1, mix(accent, INK, .3))), (edge, 5))
    drawing += (path('M-26 62C-20 20 -22 -40 0 -62C22 -40 20 20 26 62Z', WHITE, opacity=.28) + circle(0, -6, 30, WHITE)
                + text(0, -6, 'BNG'[n], 40, mix(accent, INK, .2)))
    return at(x, y, drawing, size)


def kite(city, x, y, size, n):
    colour = (city.accent, '#FFC02E', '#3FA0F0')[n]
    edge = mix(colour, INK, .65)
    bows = ''.join(trace('M', a, b, 'l', -13, -8, 'v', 16, 'ZM', a, b, 'l', 13, -8, 'v', 16, 'Z') for a, b in ((-4, 84), (4, 116), (0, 146)))
    drawing = path('M0 50Q-20 80 4 104T-4 156', outline=(WHITE, 3)) + path(bows, colour, (edge, 2))
    return at(x, y, drawing + path('M0 -62L46 -8L0 54L-46 -8Z', colour, (edge, 6)) + path('M0 -62L46 -8H0ZM0 54L-46 -8H0Z', WHITE, opacity=.45)
              + path('M0 -62V54M-46 -8H46', outline=(edge, 3)), size, turn=(14, -12, 20)[n])


def paper_light(city, x, y, size, n):
    dice, drawing = random.Random(f'{city.name}{n}'), ''
    for _ in range(11):
        s = dice.uniform(.7, 1.5)
        px, py = dice.uniform(60, W - 60), dice.uniform(120, 430)
        drawing += (circle(px, py - 14 * s, 46 * s, radial((0, '#FFD65C', .6), (1, '#FFD65C', 0), cx=.5, cy=.5, r=.5))
                    + sights.paper_lantern('#FF9A3A').svg(px, py, s, '#8A3A12', 2))
    return drawing


def _scattered(draw, count, low, high):
    """many small things all over the sky, drawn with the first spot only"""
    def drawing(city, x, y, size, n):
        dice = random.Random(city.name + 'air')
        return '' if n else ''.join(draw(city, dice.uniform(20, W - 20), dice.uniform(low, high), dice) for _ in range(count))
    return drawing


def gull(city, x, y, dice):
    s = dice.uniform(14, 26)
    wings = trace('M', x - s, y - s * .2, 'Q', x - s * .5, y - s * .8, x, y, 'Q', x + s * .5, y - s * .8, x + s, y - s * .2)
    return path(wings, outline=(mix(city.sky, INK, .55), 5)) + path(wings, outline=(WHITE, 2.4))


def flake(city, x, y, dice):
    return circle(x, y, dice.uniform(2.5, 7), WHITE, opacity=.85)


def petal(city, x, y, dice):
    return at(x, y, oval(0, 0, 9, 4.5, '#FFB8D8' if dice.random() < .7 else WHITE, opacity=.9), turn=dice.randint(0, 180))


def note(city, x, y, dice):
    return at(x, y, path('M0 0V-34L22 -40V-8', outline=(WHITE, 5)) + oval(-6, 0, 8, 6, WHITE) + oval(16, -7, 8, 6, WHITE), dice.uniform(.8, 1.3),
              turn=dice.randint(-20, 20))


def flyer(name, turn=0, big=120):
    return lambda city, x, y, size, n: placed(name, x, y, big * size, 3, 0, colour=ink(city), turn=turn) if n < 2 else ''


def blimp(city, x, y, size, n):
    if n > 1:
        return ''
    edge = ink(city)
    drawing = (path('M-92 -6L-126 -34H-104L-78 -16ZM-92 6L-126 34H-104L-78 16Z', city.accent, (edge, 5))
               + box(-24, 34, 54, 20, 8, '#FFC02E', (edge, 5)))
    drawing += (oval(0, 0, 104, 42, gradient(WHITE, mix(city.sky, '#8FA3D8', .5)), (edge, 5))
                + path('M-98 -12Q0 -24 98 -12V10Q0 22 -98 10Z', city.accent) + text(0, 0, 'BINGO', 34, WHITE))
    return at(x, y, drawing, size)


def cable(city, x, y, size, n):
    if n:
        return ''
    drawing = path('M0 250Q1300 420 2670 190', outline=(mix(city.sky, INK, .5), 4))
    for k, colour in ((.17, city.accent), (.31, '#FFC02E'), (.64, '#3FA0F0'), (.86, city.accent)):
        px, py = 2670 * k, (1 - k) ** 2 * 250 + 2 * k * (1 - k) * 420 + k * k * 190
        drawing += (path(f'M{num(px)} {num(py)}v30', outline=(ink(city), 6))
                    + box(px - 30, py + 28, 60, 48, 14, gradient(mix(colour, WHITE, .4), colour), (ink(city), 5))
                    + box(px - 22, py + 37, 44, 18, 5, '#BDEBFF'))
    return drawing


AIR = {'balloon': balloon, 'kite': kite, 'lanterns': paper_light, 'gulls': _scattered(gull, 16, 130, 440), 'snow': _scattered(flake, 150, 0, 1100),
       'petals': _scattered(petal, 120, 60, 1300),
       'notes': _scattered(note, 9, 130, 400), 'glider': flyer('parachute'), 'geese': _scattered(gull, 20, 150, 380),
       'cranes': _scattered(gull, 12, 150, 420), 'blimp': blimp, 'cable': cable, 'eagle': flyer('eagle', 0, 110)}


# ---- the whole picture

def light(city):
    """the mood that lies over everything"""
    if city.light == 'dusk':
        lamps = ''.join(lamp(SQUARE[0] + math.cos(a) * 372, SQUARE[1] + math.sin(a) * 176)
                        for a in (-.58, .24, .96, math.pi - .96, math.pi - .24, math.pi + .58))
        return box(0, SHORE - 40, W, H - SHORE + 40, 0, gradient((0, '#5A3FC8', 0), (.1, '#5A3FC8', .08), (1, '#3A2AA8', .26))) + lamps
    if city.light == 'golden':
        return box(0, SHORE - 40, W, H - SHORE + 40, 0, gradient((0, '#FFB03A', 0), (.1, '#FFB03A', .14), (1, '#E8508A', .08)))
    return ''


def lamp(x, y):
    """a street lamp and its light"""
    post = Figure().wall(0, 0, 12, 8, '#4A3A8E').wall(0, 8, 5, 62, '#4A3A8E').ball(0, 80, 12, '#FFE27A')
    return (_shadow(x, y, 26) + circle(x, y - 80, 66, radial((0, '#FFE27A', .75), (1, '#FFE27A', 0), cx=.5, cy=.5, r=.5))
            + oval(x, y, 74, 26, radial((0, '#FFE9A0', .5), (1, '#FFE9A0', 0), cx=.5, cy=.5, r=.5)) + post.svg(x, y, 1, '#2A1A5E', 3))


def city_picture(city, built=(1, 2, 3, 4, 5)):
    mist = ''.join(bank(x, y, w, WHITE, .55) for x, y, w in ((-120, 548, 900), (760, 570, 700), (1900, 552, 900))) if city.light == 'mist' else ''
    near = city.air in ('snow', 'petals')          # these float before the houses too
    drawing = (sky(city) + clouds(city) + skyline.behind(city, W, SHORE) + mist + ('' if near else air(city)) + water(city) + ground(city)
               + roads(city))
    drawing += things(city, built) + light(city) + (air(city) if near else '')
    return clipped(box(0, 0, W, H, 0, '#000'), drawing)


def dark_shape(city, number):
    """building 1 to 5 in dark blue, 400 x 340 around its building point"""
    (px, py), (x, y, scale) = POINTS[number - 1], PLACES[number - 1]
    figure = buildings.building(city, number)
    return at(200 + x - px, 170 + y - py, group(figure.outline('#262058', OUTLINE, scale), transform=f'scale({scale})'))
