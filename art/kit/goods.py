"""Money, league shields, potions: what players win and collect. Every piece is called as piece(w, h, ...) and is drawn in a square of 100 units."""
import math

from .bingo import coin, star_path
from .icons import emoji, icon
from .pieces import BUTTON
from .svg import INK, at, box, circle, clipped, gradient, group, mix, num, outlined, oval, path, tinted
from .words import text


def square(w, h, drawing, units=100):
    """a drawing around 0, 0 of that many units, in the middle of a frame"""
    return at(w / 2, h / 2, drawing, min(w, h) / units)


def ringed(drawing, width=3, colour=INK, drop=3):
    """one outline around several things together"""
    return group(drawing, filter=outlined(width, colour, drop))


def cash(w, h):
    """a stack of banknotes"""
    notes = ''.join(emoji('dollar-banknote', x, y, 76, 0) for x, y in ((3, 9), (-3, -3), (2, -15)))
    return square(w, h, ringed(notes))


def coins(w, h, count=3):
    """a heap of coins: 3 or 6"""
    heap = {3: ((-23, 12, 50), (23, 12, 50), (0, -12, 54)), 6: ((-31, 22, 38), (31, 22, 38), (-16, -2, 40), (16, -2, 40), (0, -28, 38),
                                                                (0, 22, 46))}[count]
    return square(w, h, ''.join(at(x - d / 2, y - d / 2, coin(d, d)) for x, y, d in heap))


# light, full, line
DISC = {'violet': ('#D49BFF', '#7430D0', '#2F0E66'), 'blue': ('#8FE3FF', '#1765E0', '#0A2B70'), 'green': ('#B9F56A', '#27A036', '#0B4A20'),
        'orange': ('#FFD05A', '#F4720C', '#682603'), 'red': ('#FF9A8A', '#D8243F', '#5E0820'), 'grey': ('#DDE0EA', '#8A92AC',
                '#3E4460'), 'gold': ('#FFF08A', '#FFA91E', '#713004')}


def disc(w, h, colour, drawing=''):
    """a glossy round ground for a sign"""
    light, full, line = DISC[colour]
    ground = circle(0, 3, 46, INK, opacity=.35) + circle(0, 0, 46, line) + circle(0, 0, 42, gradient(light, full))
    ground += path('M-33 -14A36 36 0 0 1 33 -14Q0 -27 -33 -14Z', '#fff', opacity=.35) + circle(0, 0, 40.5, 'none', (light, 2.5), stroke_opacity=.8)
    return square(w, h, at(0, -1, ground + drawing))


def puzzle_piece(w, h):
    return icon(w, h, 'puzzle-piece', paint=tinted('#FF8A14', .72))


def double_winnings(w, h):
    """a heap of coins under 2X"""
    return square(w, h, at(-47, -50, coins(94, 94, 6)) + text(0, 20, '2X', 46, '#fff', '#713004', line=9))


def gift_halves(paper='red', ribbon='gold'):
    """a gift box's body on the ground at 0, 0, and its lid, whose lower edge belongs 62 above the ground; 94 wide"""
    top, middle, bottom, line = BUTTON[paper]
    band = {'gold': ('#FFF3A6', '#FFC933', '#E8820C'), 'white': ('#FFFFFF', '#EAF0FF', '#B9C6E4'), 'red': ('#FF8A78', '#E62A40', '#A81132'),
            'violet': ('#D49BFF', '#8338E4', '#5A1FAE')}[ribbon]
    edge = {'gold': '#8A4304', 'white': '#3E4E86', 'red': '#5E0820', 'violet': '#2F0E66'}[ribbon]
    body = 'M-40 -62H40V-8Q40 0 32 0H-32Q-40 0 -40 -8Z'
    whole = path(body, line, (line, 8)) + path(body, gradient(mix(middle, top, .35), middle, bottom))
    whole += path('M-40 -62H40V-52H-40Z', line, opacity=.28)
    whole += path('M-10 -62H10V0H-10Z', gradient(*band), (edge, 2.5)) + path('M-34 -48V-12', outline=('#fff', 4), stroke_opacity=.35)
    cover = 'M-47 -18Q-47 -22 -42 -22H42Q47 -22 47 -18V-3Q47 2 42 2H-42Q-47 2 -47 -3Z'
    lid = path(cover, line, (line, 8)) + path(cover, gradient(top, middle)) + path('M-12 -22H12V2H-12Z', gradient(*band), (edge, 2.5))
    lid += path('M-40 -16H-18', outline=('#fff', 4), stroke_opacity=.6)
    loop = 'M0 -24C-10 -50 -40 -52 -38 -34C-37 -22 -14 -20 0 -24Z'
    for flip in (False, True):
        lid += at(0, 0, path(loop, edge, (edge, 8)) + path(loop, gradient(band[0], band[1], band[2]))
                  + path('M-8 -28C-16 -38 -28 -40 -30 -33C-28 -27 -18 -26 -8 -28Z', edge, opacity=.45), flip=flip)
    lid += circle(0, -25, 9, edge) + circle(0, -25, 6.5, gradient(band[0], band[1]))
    return whole, lid


def gift_box(w, h, paper='red', ribbon='gold'):
    """a closed gift"""
    body, lid = gift_halves(paper, ribbon)
    return square(w, h, oval(0, 55, 40, 5, INK, opacity=.35) + at(0, 53, body) + at(0, -9, lid), 120)


# ---- leagues

# light, full, dark, line
METAL = {'bronze': ('#FFC79A', '#C8713A', '#8A4318', '#4E210A'), 'silver': ('#FFFFFF', '#A9B6D0', '#6D7B9C', '#2E3757'),
         'gold': ('#FFF6A8', '#FFB51E', '#D07606', '#6E3004'), 'platinum': ('#F4FBFF', '#8FC0D8', '#4D83A6', '#143A58'),
         'diamond': ('#5C8FF5', '#1E3FB0', '#14246E', '#0A1444')}
SHIELD = 'M0 -43Q18 -33 37 -33V-2Q37 30 0 44Q-37 30 -37 -2V-33Q-18 -33 0 -43Z'
GEM = 'M-18 -17H18L29 -3L0 27L-29 -3Z'


def gem(size=1):
    drawing = path(GEM, '#0A2B70', ('#0A2B70', 7)) + path(GEM, gradient('#D8FAFF', '#4FC3F5'))
    drawing += path('M-29 -3H29M-18 -17L-10 -3L0 27L10 -3L18 -17M-10 -3L0 -17L10 -3', outline=('#fff', 2), stroke_opacity=.85)
    return at(0, 0, drawing, size)


def shield(w, h, league, stars=1, number=None):
    """a league's shield with its stars; the diamond league has a gem. number = a number in their place"""
    light, full, dark, line = METAL[league]
    drawing = at(0, 4, path(SHIELD, INK, (INK, 6), opacity=.35)) + path(SHIELD, line, (line, 8)) + path(SHIELD, gradient(light, full, dark))
    drawing += path(SHIELD, gradient((0, full), (1, dark)), transform='scale(.80)')
    drawing += path('M-25 -24Q-12 -25 0 -31', outline=('#fff', 3.5), stroke_opacity=.75)
    if number:
        return square(w, h, at(0, -2, drawing + text(0, -1, str(number), 50, '#fff', line, line=9)))
    if league == 'diamond':
        return square(w, h, at(0, -2, drawing + at(0, -1, gem(.92))))
    places = {1: ((0, 0, 24),), 2: ((-13, 0, 14), (13, 0, 14)), 3: ((0, -12, 13), (-14, 9, 13), (14, 9, 13)),
              4: ((0, -18, 10.5), (-16, -1, 10.5), (16, -1, 10.5), (0, 16, 10.5))}[stars]
    for x, y, r in places:
        shape = star_path(r, r * .52)
        drawing += at(x, y, path(shape, line, (line, max(4, r * .36))) + path(shape, gradient('#FFFFFF', mix(light, '#FFFFFF', .3)), ('#fff', 1)))
    return square(w, h, at(0, -2, drawing))


def laurel(radius, leaf=20, colours=BUTTON['green'], low=80, high=-56):
    """a wreath around 0, 0, open at the top; low and high = where its branches begin and end, in degrees from the side"""
    light, full, _, line = colours
    shape = f'M0 {num(leaf * .1)}Q{num(leaf * .42)} {num(-leaf * .4)} 0 {-leaf}Q{num(-leaf * .42)} {num(-leaf * .4)} 0 {num(leaf * .1)}Z'
    one = path(shape, line, (line, leaf * .25)) + path(shape, gradient(light, full))
    leaves, step = '', max(1, round(math.degrees(leaf * 1.1 / radius)))
    for angle in range(low, high, -step):
        for side in (-1, 1):
            x, y = side * math.cos(math.radians(angle)) * radius, math.sin(math.radians(angle)) * radius
            leaves += at(x, y, one, turn=side * (angle + 28)) + at(x, y, one, turn=side * (angle - 32))
    return leaves


# ---- potions

# light, full, dark
POTION = {'yellow': ('#FFF27A', '#FFB51E', '#8A4A04'), 'red': ('#FF9A8A', '#E5264F', '#6E0A26'), 'green': ('#B9F56A', '#27A036', '#0B4A20'),
          'pink': ('#FFC0E4', '#F254B8', '#7A1458'), 'blue': ('#8FE3FF', '#1F7FF0', '#0A2B70'), 'violet': ('#D49BFF', '#8338E4', '#2F0E66')}
# round ones, and tall ones for a shelf: outline of the glass, surface of the potion, upper end of the neck
ROUND_FLASK = 'M-10 -34V-15Q-34 -5 -34 16Q-34 42 0 42Q34 42 34 16Q34 -5 10 -15V-34Z', 8, -46
TALL_FLASK = 'M-11 -44V-26Q-15 -12 -28 8Q-41 30 -38 50Q-36 62 -22 62H22Q36 62 38 50Q41 30 28 8Q15 -12 11 -26V-44Z', 2, -58


def _potion(colour, glass, surface, top):
    light, full, dark = POTION[colour]
    liquid = f'M-46 {surface}Q-18 {surface - 7} 0 {surface}T46 {surface}V70H-46Z'
    drawing = at(0, 3, path(glass, INK, (INK, 7), opacity=.35)) + path(glass, dark, (dark, 8)) + path(glass, gradient('#F2FBFF', '#C4DEF5'))
    bubbles = ''.join(circle(x, surface + y, r, light, opacity=.8) for x, y, r in ((-12, 16, 4.5), (8, 22, 3), (14, 11, 3.6)))
    drawing += clipped(path(glass, '#000'), path(liquid, gradient(light, (.25, full), mix(full, dark, .35))) + bubbles)
    return drawing + box(-13, top, 26, 14, 5, dark) + box(-9.5, top + 3, 19, 8, 3, gradient('#E8A052', '#A85E20'))


def flask(w, h, colour):
    """a round flask with a potion"""
    return square(w, h, at(0, 1, _potion(colour, *ROUND_FLASK) + path('M24 4Q28 18 19 30', outline=('#fff', 5), stroke_opacity=.8)))


def tall_flask(w, h, colour):
    """half as high again as wide"""
    shine = path('M18 2Q31 22 29 42', outline=('#fff', 5), stroke_opacity=.8)
    return at(w / 2, h / 2 - .015 * h, _potion(colour, *TALL_FLASK) + shine, min(w / 94, h / 134))
