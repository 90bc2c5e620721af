"""Balls, cards, daubs, coins, chests: the things of the game itself. Every piece is called as piece(w, h, ...)."""
import math
import random

from .pieces import BUTTON, GOLD
from .svg import INK, around, at, blurred, box, circle, gradient, group, num, oval, path, points, radial
from .words import text

# light, full, dark
LETTER = {'B': ('#5CC2FF', '#1765E0', '#0A2F80'), 'I': ('#FF8C9C', '#E5264F', '#6E0A26'), 'N': ('#C99BFF', '#7B35DE', '#36107A'),
          'G': ('#9BE84B', '#219E3C', '#0B4A20'), 'O': ('#FFD15C', '#F47A0A', '#7A3104')}
PINK = '#FF6FB4'


def _fitted(w, h, drawing, size):
    """a drawing around 0, 0 that is size wide and high"""
    return at(w / 2, h / 2, drawing, min(w, h) / size)


def glint(x, y, length, turn=42, opacity=.85):
    return at(x, y, oval(0, 0, length, length * .52, '#fff', opacity=opacity), turn=turn)


def ball(w, h, letter, number=None):
    """the letter in the upper part, a white disc for the number 20 of 130 below the middle"""
    light, full, dark = LETTER[letter]
    drawing = oval(0, 59, 46, 5, INK, opacity=.28) + circle(0, 0, 62, dark) + circle(0, 0, 58, radial(light, (.65, full), (1, dark)))
    drawing += oval(0, 48, 30, 7, '#fff', opacity=.22, filter=blurred(3))
    drawing += circle(0, 20, 35.5, dark, opacity=.55) + circle(0, 19, 33, gradient('#FFFFFF', '#EAF0FF'))
    drawing += text(0, -34, letter, 40, '#fff', dark, line=6) + glint(32, -34, 13)
    if number is not None:
        drawing += text(0, 20, str(number), 45, '#15102E')
    return _fitted(w, h, drawing, 130)


def blot(radius=46, bumps=18, uneven=.035, seed=5):
    """path text of a round ink blot around 0, 0"""
    dice = random.Random(seed)
    rim = []
    for i in range(bumps):
        angle, r = 2 * math.pi * i / bumps, radius * (1 + dice.uniform(-uneven, uneven))
        rim.append((math.cos(angle) * r, math.sin(angle) * r))
    d = f'M{num((rim[-1][0] + rim[0][0]) / 2)} {num((rim[-1][1] + rim[0][1]) / 2)}'
    for (x, y), (u, v) in zip(rim, rim[1:] + rim[:1]):
        d += f'Q{num(x)} {num(y)} {num((x + u) / 2)} {num((y + v) / 2)}'
    return d + 'Z'


def daub(w, h, colour=PINK):
    """white for the game to tint"""
    shade = lambda part: '#' + ''.join('%02X' % int(int(colour[i:i+2], 16) * part) for i in (1, 3, 5))
    drawing = path(blot(), shade(.70), transform='translate(0 3)')
    drawing += path(blot(), radial(shade(1), (.7, shade(.97)), (1, shade(.86)), cx=.5, cy=.45, r=.55))
    drawing += circle(0, 0, 36, 'none', ('#fff', 3.5), stroke_opacity=.5) + glint(24, -27, 10, 40, .8)
    return _fitted(w, h, drawing, 100)


def star_path(outer, inner, points_=5, first=-90):
    return points(*((math.cos(math.radians(first + i * 180 / points_)) * (inner if i % 2 else outer),
                     math.sin(math.radians(first + i * 180 / points_)) * (inner if i % 2 else outer)) for i in range(2 * points_)))


def star(w, h, on=True):
    light, full, pale, line = ('#FFF27A', '#FFAE14', '#FFE04A', '#8A4304') if on else ('#C6CCDF', '#8D95B4', '#B4BBD3', '#3E4460')
    outer, inner = star_path(43, 23), star_path(31, 17)
    drawing = at(0, 4.5, path(outer, line, (line, 12))) + path(outer, line, (line, 12)) + path(outer, full, (full, 5))
    drawing += path(inner, gradient(light, pale), (light, 6))
    return _fitted(w, h, at(0, 1, drawing + (glint(13, -10, 6, 38, .95) if on else '')), 102)


def coin(w, h):
    drawing = circle(0, 4, 46, '#8A4304') + circle(0, 0, 46, '#8A4304') + circle(0, 0, 42, gradient(GOLD[0], GOLD[1], '#F08F10'))
    drawing += circle(0, 0, 32, '#D9780A') + circle(0, 2, 31, gradient('#FFC02E', '#FFE268'))
    drawing += path(star_path(20, 10), '#C96A08', ('#C96A08', 5)) + path(star_path(20, 10), '#FFF9D0') + glint(25, -28, 9, 42, .9)
    return _fitted(w, h, at(0, -2, drawing), 100)


def cell(w, h, number=None, state='', free=False):
    """one square of a card; state: '', 'daub' or 'flash' (called, not daubed yet)"""
    r = w * .14
    paper = gradient('#FFF7A8', '#FFD84A') if state == 'flash' else gradient('#FFFFFF', '#FFF4DC')
    drawing = box(0, 0, w, h, r, '#C9B48E') + box(1.5, 1, w - 3, h - 6, r - 1, paper)
    if state == 'daub' or free:
        drawing += at(w * .06, w * .06 - 2, daub(w * .88, h * .88))
    if free:
        drawing += at(w * .15, w * .15 - 3, star(w * .7, h * .7))
    elif number is not None:
        drawing += text(w / 2, h / 2 - 1, str(number), w * .56, '#15102E')
    return drawing


def card(w, h, numbers=None, daubed=(), rim='gold', free=True):
    """A bingo card, drawn at 690 x 840 and scaled from there: first square's middle at 75, 168, 134 from square to square."""
    drawing = box(4, 10, 682, 830, 44, INK, opacity=.38) + box(0, 0, 690, 832, 44, INK)
    drawing += box(4, 4, 682, 824, 40, gradient(GOLD[0], (.1, GOLD[1]), (.8, '#F9A51B'), GOLD[2]) if rim == 'gold' else rim)
    drawing += box(6, 6, 678, 820, 38, 'none', ('#fff', 2.5), stroke_opacity=.6)
    drawing += box(9, 9, 672, 814, 35, '#8A4304') + box(11, 11, 668, 810, 33, gradient('#4C8DFF', (.25, '#3560E0'), '#2B45C4'))
    for i, letter in enumerate('BINGO'):
        light, full, dark = LETTER[letter]
        x = 75 + 134 * i
        drawing += box(x - 58, 20, 116, 78, 24, dark) + box(x - 54, 24, 108, 66, 20, gradient(light, full))
        drawing += box(x - 49, 28, 98, 26, 16, '#fff', opacity=.28)
        drawing += text(x, 55, letter, 61, '#fff', dark, line=8)
    for i in range(25):
        number = numbers[i] if numbers and i != 12 else None
        drawing += at(75 + 134 * (i % 5) - 60, 168 + 134 * (i // 5) - 60, cell(120, 120, number, 'daub' if i in daubed else '', free and i == 12))
    scale = min(w / 690, h / 840)
    return drawing if scale == 1 else at((w - 690 * scale) / 2, (h - 840 * scale) / 2, drawing, scale)


def ticket(w, h, colour='blue', daubed=(6, 12, 18)):
    """the card of the rounds, small and without numbers; colour of its body"""
    light, full, _, line = BUTTON[colour]
    drawing = box(-46, -57, 96, 122, 12, INK, opacity=.3) + box(-48, -62, 96, 122, 12, INK) + box(-46, -60, 92, 118, 10, gradient('#FFF3A6', '#FFC933', '#E8820C'))
    drawing += box(-43, -57, 86, 112, 8, gradient('#4C8DFF', '#2B45C4') if colour == 'blue' else gradient(light, full), (line, 1))
    for i, (letter, tab) in enumerate(zip('BINGO', ('blue', 'red', 'violet', 'green', 'orange'))):
        x = -32.4 + 16.2 * i
        drawing += box(x - 7.3, -54, 14.6, 16, 4, gradient(*BUTTON[tab][:2])) + text(x, -46, letter, 13, '#fff', BUTTON[tab][3], line=2.5, drop=False)
    for i in range(25):
        x, y = -32.4 + 16.2 * (i % 5), -27 + 17.6 * (i // 5)
        drawing += box(x - 7.2, y - 7.8, 14.4, 15.6, 3, '#FFFAEC') + (circle(x, y, 6.2, gradient('#FF8FC4', '#F0408F')) if i in daubed else '')
    return at(w / 2, h / 2 - 1, drawing, min(w / 102, h / 132))


def fan(w, h, count, colour='blue', spread=None, size=None):
    """several cards like in a hand"""
    spread = spread or 11 * (count - 1)
    high = size or h * .84
    turns = [spread * (i / (count - 1) - .5) if count > 1 else 0 for i in range(count)]
    reach = high * 1.5
    return ''.join(at(w / 2 + reach * math.sin(math.radians(t)), h * .49 + reach * (1 - math.cos(math.radians(t))),
                      at(-high * .39, -high / 2, ticket(high * .78, high, colour,
                                                        {0: (6, 12, 18), 1: (2, 7, 12, 17, 22), 2: (4, 8, 12)}[i % 3])), turn=t)
                   for i, t in enumerate(turns))


CHEST = {'wood': ('#E0853C', '#A84E1B', '#6B2A0C', '#3A1606'), 'blue': ('#5CC2FF', '#1C6BE0', '#0B358C', '#0A1F5C'),
         'violet': ('#D08CFF', '#7A30D8', '#3C1288', '#260A5C'), 'silver': ('#F1F5FF', '#A9B6D4', '#66748F', '#2B3350'),
         'gold': ('#FFF08A', '#FFB31E', '#C26A06', '#6B2E04'), 'red': ('#FF8A6E', '#D81F3C', '#7E0C26', '#45061A')}


def chest(w, h, wood='wood', bands=None, opened=False, inside=None):
    """a treasure chest; bands = light, full and dark colour of its fittings, gold by default. An open one holds coins, or a
    drawing of what is inside, up to 40 to each side and 30 above its edge."""
    top, middle, bottom, line = CHEST[wood]
    metal = gradient(*(bands or GOLD))
    shade = oval(0, 40, 44, 7, INK, opacity=.35)
    base = 'M-42 0H42V32Q42 40 34 40H-34Q-42 40 -42 32Z'
    if not opened and not inside:
        lid = 'M-42 0V-10Q-42 -34 -18 -34H18Q42 -34 42 -10V0Z'
        whole = 'M-42 -10Q-42 -34 -18 -34H18Q42 -34 42 -10V32Q42 40 34 40H-34Q-42 40 -42 32Z'
        drawing = path(whole, line, (line, 8)) + path(base, gradient(middle, bottom)) + path(lid, gradient(top, middle))
        drawing += path('M-36 -12Q-35 -28 -17 -29H17Q30 -29 34 -20', outline=('#fff', 4), stroke_opacity=.5)
        drawing += path('M-42 -5H42V5H-42Z', metal, (line, 2.5))
        drawing += ''.join(path(f'M{s * 31} -32H{s * 21}V39H{s * 31}Z', metal, (line, 2.5)) for s in (-1, 1))
        drawing += box(-12, -13, 24, 27, 7, line) + box(-9.5, -10.5, 19, 22, 5, metal) + circle(0, -2, 4, line) + path('M-2 -1H2L3 8H-3Z', line)
        return _fitted(w, h, at(0, -3, shade + drawing), 96)
    lid = 'M-40 -6L-46 -30Q-45 -46 -28 -46H28Q45 -46 46 -30L40 -6Z'
    drawing = path(lid, line, (line, 8)) + path(lid, gradient(middle, bottom)) + path('M-34 -8L-38 -28Q-37 -38 -26 -38H26Q37 -38 38 -28L34 -8Z', line)
    drawing += path('M-46 -30Q-45 -46 -28 -46H28Q45 -46 46 -30', outline=((bands or GOLD)[1], 5)) + path(base, line, (line, 8))
    drawing += inside or ''
    for x, y, r in () if inside else ((-24, -6, 12), (22, -7, 12), (0, -12, 14), (-11, -1, 11), (13, 0, 11)):
        drawing += circle(x, y, r, '#A85806') + circle(x, y, r - 2, gradient(GOLD[0], GOLD[1])) + circle(x, y, r * .5, '#FFA81C')
    drawing += path(base, gradient(middle, bottom)) + path('M-42 0H42V9H-42Z', metal, (line, 2.5))
    drawing += ''.join(path(f'M{s * 31} 0H{s * 21}V39H{s * 31}Z', metal, (line, 2.5)) for s in (-1, 1))
    drawing += box(-11, 1, 22, 20, 6, line) + box(-8.5, 3.5, 17, 15, 4, metal) + circle(0, 10, 3.6, line)
    return _fitted(w, h, at(0, 2, shade + drawing), 106)


def wheel(w, h, colours=('#FF5C7A', '#FFC933', '#36C5FF', '#8A4BF0', '#5BD63F', '#FF9A2B', '#F254B8', '#2F7BFF')):
    """a prize wheel with its pointer"""
    turn = lambda degrees, r: f'{num(math.cos(math.radians(degrees)) * r)} {num(math.sin(math.radians(degrees)) * r)}'
    drawing = circle(0, 3, 48, '#5E0820', opacity=.4) + circle(0, 0, 48, '#713004') + circle(0, 0, 45, gradient(*GOLD)) + circle(0, 0, 38, '#713004')
    for i, colour in enumerate(colours):
        drawing += path(f'M0 0L{turn(i * 45 - 90, 36.5)}A36.5 36.5 0 0 1 {turn(i * 45 - 45, 36.5)}Z', colour, ('#fff', 1.6))
        drawing += at(*(float(v) for v in turn(i * 45 - 67.5, 41.5).split()), circle(0, 0, 2.4, '#fff'))
    drawing += path('M-36 -8A37 37 0 0 1 36 -8Q0 -22 -36 -8Z', '#fff', opacity=.25)
    drawing += circle(0, 0, 12, '#713004') + circle(0, 0, 9.5, gradient(GOLD[0], GOLD[2]))
    drawing += path('M-9 -52H9L0 -33Z', '#5E0820', ('#5E0820', 4)) + path('M-9 -52H9L0 -33Z', '#E62A40')
    return _fitted(w, h, at(0, 2, drawing), 112)


def rays(w, h, count=14, colour='#FFF3A6', opacity=.5):
    """light that spreads from the middle and fades"""
    cx, cy, r = w / 2, h / 2, min(w, h) / 2
    d, half = '', math.pi / count * .52
    for i in range(count):
        a = 2 * math.pi * i / count
        d += points((cx, cy), *((cx + r * math.cos(a + s), cy + r * math.sin(a + s)) for s in (-half, half)))
    return path(d, around(cx, cy, r, (0, colour, opacity), (1, colour, 0)))


def sparkle(w, h, colour='#fff'):
    r = min(w, h) / 2
    q = r * .14
    right, left = f'Q{num(q)} {num(-q)} {num(r)} 0Q{num(q)} {num(q)} 0 {num(r)}', f'Q{num(-q)} {num(q)} {num(-r)} 0Q{num(-q)} {num(-q)} 0 {num(-r)}'
    return at(w / 2, h / 2, path(f'M0 {num(-r)}{right}{left}Z', colour))


def gloss(w, h):
    """lies over a daub, whose own whites the game tints"""
    rim = path('M-30 -24A38 38 0 0 1 36 -12', outline=(gradient((0, '#fff', .15), (1, '#fff', .75), sideways=True), 5))
    return at(w / 2, h / 2, oval(2, -22, 29, 16, gradient((0, '#fff', .42), (1, '#fff', 0))) + rim + glint(27, -28, 7, 44, .95)
              + path('M-28 27A39 39 0 0 0 14 36', outline=('#fff', 3.5), stroke_opacity=.3))


def starlight(w, h, count=60, seed=3):
    """small stars, strewn evenly"""
    drawing, columns = '', round(math.sqrt(count * w / h))
    rows = round(count / columns)
    for i in range(columns * rows):
        x, y = ((i % columns + .5 + .36 * math.sin(seed + 7 * i)) / columns * w, (i // columns + .5 + .36 * math.cos(seed + 5 * i)) / rows * h)
        size = (5, 9, 16, 7, 12)[i % 5]
        small = circle(x, y, size / 2, '#FFFFFF', opacity=.8)
        drawing += small if size < 8 else at(x - size, y - size, sparkle(2 * size, 2 * size, '#FFF3B0' if i % 3 else '#FFFFFF'))
    return group(drawing, opacity=.75)


def confetti(w, h, count=70, seed=1):
    dice = random.Random(seed)
    colours = ('#FF5C7A', '#FFC933', '#36C5FF', '#A566FF', '#7BE04A', '#FFFFFF')
    drawing = ''
    for i in range(count):
        s, colour = dice.uniform(10, 20), colours[i % 6]
        piece = box(-s / 2, -s / 4, s, s / 2, 2, colour) if i % 3 else circle(0, 0, s * .36, colour)
        drawing += at(dice.uniform(12, w - 12), dice.uniform(12, h - 12), piece, turn=dice.randint(0, 180))
    return drawing
