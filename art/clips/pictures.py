"""The pictures that clips move: lights and bits that all share, and toys that come apart (chests, gifts, locks)."""
import functools
import importlib
import math
import random

from kit import *
from sheets.build import Frames
from sheets.dailyQuest import SILVER
from sheets.game import BANDS_BLUE, BANDS_RED, IRON

from .skeleton import Picture


def piece(drawn, w, h=None, *args, stands=False, **options):
    """a piece of the kit around its middle, or on its foot if it stands"""
    h = h or w
    return Picture(at(-w / 2, -h if stands else -h / 2, drawn(w, h, *args, **options)), w / 2, h if stands else h / 2)


class _Pieces(Frames):
    """notes which piece a sheet draws for each frame"""

    def __call__(self, name, piece, *args, **options):
        self.drawn[name] = functools.partial(piece, **options), args


@functools.cache
def _pieces(sheet):
    pieces = _Pieces(sheet, {})
    importlib.import_module(f'sheets.{sheet}').draw(pieces)
    return pieces.drawn


def thing(frame, w, h=None, **options):
    """what a sheet shows under that name ('game/money'), drawn anew in this size"""
    sheet, name = frame.split('/', 1)
    drawn, args = _pieces(sheet)[name]
    return piece(drawn, w, h, *args, **options)


# ---- light, sparks and bits

def glow(d, colour='#FFE070', strength=.95):
    """soft light; drawn small, since it has no edges"""
    light = radial((0, '#FFFFFF', strength), (.22, mix(colour, '#FFFFFF', .4), strength * .8), (.55, colour, strength * .3), (1, colour, 0),
                   cx=.5, cy=.5, r=.5)
    return Picture(circle(0, 0, d / 2, light), d / 2, density=min(1, 110 / d))


def spark(d=40, colour='#FFFFFF'):
    """a four-pointed star with a faint halo"""
    halo = circle(0, 0, d * .34, radial((0, '#FFF3A0', .8), (1, '#FFE070', 0), cx=.5, cy=.5, r=.5))
    r, waist = d / 2, d * .035
    tips = ((0, -r), (r * .8, 0), (0, r), (-r * .8, 0), (0, -r))
    arms = ''.join(f'C{num(sx * waist)} {num(sy * waist)} {num(sx * waist)} {num(sy * waist)} {num(x)} {num(y)}'
                   for (x, y), (sx, sy) in zip(tips[1:], ((1, -1), (1, 1), (-1, 1), (-1, -1))))
    return Picture(halo + path(f'M0 {num(-r)}{arms}Z', colour), d / 2)


def hoop(d, thick, colour='#FFFFFF', soft=0):
    """a ring, glowing if soft"""
    drawing = circle(0, 0, (d - thick) / 2, 'none', (colour, thick))
    if soft:
        drawing = group(drawing, filter=blurred(soft)) + circle(0, 0, (d - thick) / 2, 'none', ('#FFFFFF', thick * .35), stroke_opacity=.9)
    return Picture(drawing, d / 2 + soft * 3, density=1 if d < 200 else .6)


def beams(d, count=12, colour='#FFDF6A', opacity=.95, density=.5):
    """rays of light from a middle; after a turn by 360 / count they look the same"""
    return Picture(at(-d / 2, -d / 2, rays(d, d, count, colour, opacity)), d / 2, density=density, alike=360 / count)


def arc(r, start, end):
    """path text of a piece of a circle around the origin; degrees count clockwise from the right"""
    (x, y), (u, v) = ((r * math.cos(math.radians(a)), r * math.sin(math.radians(a))) for a in (start, end))
    return f'M{num(x)} {num(y)}A{r} {r} 0 0 1 {num(u)} {num(v)}'


def whirl(count, rings, steps=10):
    """white streaks that run clockwise and fade towards their tails; rings = (radius, degrees, thickness, opacity)"""
    drawing = ''
    for i in range(count):
        for r, length, thick, alpha in rings:
            start = i * 360 / count + r * .9
            for j in range(steps):
                piece_ = path(arc(r, start + length * j / steps, start + length * (j + 1.15) / steps), stroke='#fff',
                              stroke_width=num(thick * (.25 + .75 * j / steps)), stroke_opacity=num(alpha * (j + 1) / steps))
                drawing += piece_
    return Picture(drawing, max(ring[0] for ring in rings) + 12, density=.5, alike=360 / count)


def paper_bits():
    """five bits of confetti in the letters' colours"""
    return [Picture(box(-9, -6, 18, 12, 3, LETTER[c][1]) + box(-9, -6, 18, 6, 3, LETTER[c][0]), 10) for c in 'BINGO']


def puff(d=90, colour='#FFFFFF', shade='#CFDDF2'):
    """a ball of dust or steam"""
    balls = ((-.22, .08, .2), (.22, .06, .22), (-.04, -.12, .26), (.02, .14, .22))
    return Picture(''.join(circle(x * d, (y + .05) * d, r * d, shade) for x, y, r in balls)
                   + ''.join(circle(x * d, y * d, r * d * .97, colour) for x, y, r in balls), d / 2)


def bubble_ball(d, colour='#FFFFFF', edge='#BFE6FF', opacity=.8):
    return Picture(circle(0, 0, d * .42, colour, (edge, d * .12), fill_opacity=opacity)
                   + at(d * .13, -d * .15, oval(0, 0, d * .13, d * .08, '#fff'), turn=40), d / 2)


def lightning(length, seed, colour='#5FD2FF', thick=5, wild=9):
    """a jagged bolt that stands upright around its middle"""
    dice, steps = random.Random(seed), max(3, round(length / 16))
    way = [(0, -length / 2)] + [(dice.uniform(-wild, wild), length * (i / steps - .5)) for i in range(1, steps)] + [(0, length / 2)]
    d = 'M' + 'L'.join(f'{num(float(x))} {num(float(y))}' for x, y in way)
    return Picture(path(d, outline=(colour, thick * 2.4), stroke_opacity=.35) + path(d, outline=(colour, thick))
                   + path(d, outline=('#FFFFFF', thick * .45)),
                   wild + thick * 2, length / 2 + thick * 2)


def lettering(words, size, colours=('#FFF6A8', '#FFC21E', '#FF8A0A'), line='#7A2E04', rim='#FFFFFF'):
    """large lettering: white edge, dark line, coloured face"""
    w = width(words, size)
    outer = text(0, 0, words, size, rim, rim, drop=True, line=size * .3) if rim else ''
    return Picture(outer + text(0, 0, words, size, gradient(*colours), line, line=size * .17), w / 2 + size * .25, size * .75)


# ---- chests and boxes that open: each stands on its origin

FITTINGS = {'gold': GOLD, 'iron': IRON, 'silver': SILVER, 'blue': BANDS_BLUE, 'red': BANDS_RED}


def _straps(from_y, to_y, metal, line):
    return ''.join(path(f'M{s * 31} {from_y}H{s * 21}V{to_y}H{s * 31}Z', metal, (line, 2.5)) for s in (-1, 1))


def chest_parts(d, wood='wood', metal='gold', jewel=False):
    """A chest d wide in the style of the kit's: {body, lid, open, coins, lock}. The hinge line is 40 of 100 above the ground."""
    (top, middle, bottom, line), fitting = CHEST[wood], gradient(*FITTINGS[metal])
    base = 'M-42 -40H42V-8Q42 0 34 0H-34Q-42 0 -42 -8Z'
    body = path(base, line, (line, 8)) + path(base, gradient(middle, bottom)) + path('M-42 -40H42V-31H-42Z', fitting, (line, 2.5))
    body += _straps(-40, -1, fitting, line)
    shut = 'M-42 0V-10Q-42 -34 -18 -34H18Q42 -34 42 -10V0Z'
    lid = path(shut, line, (line, 8)) + path(shut, gradient(top, middle))
    lid += path('M-36 -12Q-35 -28 -17 -29H17Q30 -29 34 -20', outline=('#fff', 4), stroke_opacity=.5)
    lid += path('M-42 -5H42V3H-42Z', fitting, (line, 2.5)) + _straps(-32, -4, fitting, line)
    raised = 'M-40 0L-46 -24Q-45 -42 -28 -42H28Q45 -42 46 -24L40 0Z'
    opened = path(raised, line, (line, 8)) + path(raised, gradient(top, middle))
    opened += path('M-34 0L-38 -22Q-37 -33 -26 -33H26Q37 -33 38 -22L34 0Z', line)
    opened += path('M-46 -24Q-45 -42 -28 -42H28Q45 -42 46 -24', outline=(FITTINGS[metal][1], 5))
    heap = ''.join(circle(x, y, r, '#A85806') + circle(x, y, r - 2, gradient(GOLD[0], GOLD[1])) + circle(x, y, r * .5, '#FFA81C')
                   for x, y, r in ((-24, -5, 12), (22, -6, 12), (0, -12, 14), (-11, 0, 11), (13, 1, 11), (-31, 3, 9), (31, 3, 9)))
    lock = box(-12, -12, 24, 26, 7, line) + box(-9.5, -9.5, 19, 21, 5, fitting) + circle(0, -1, 4, line) + path('M-2 0H2L3 8H-3Z', line)
    if jewel:
        lock += gem(.62)
    k = d / 92
    parts = {'body': body, 'lid': lid, 'open': opened, 'coins': heap, 'lock': lock}
    return {name: Picture(at(0, 0, drawing, k), 54 * k, 54 * k) for name, drawing in parts.items()}


def gift_parts(d, paper='red', ribbon_colour='gold'):
    """a gift box d wide: {body, lid}; the lid's lower edge lies 62 of 100 above the ground"""
    body, lid = gift_halves(paper, ribbon_colour)
    k = d / 102
    return {'body': Picture(at(0, 0, body, k), 50 * k, 70 * k), 'lid': Picture(at(0, 0, lid, k), 54 * k, 60 * k)}


def light_cone(w, h, colour='#FFE884'):
    """light that pours upwards out of something w/2 wide at its origin"""
    d = f'M{num(-w * .28)} 0L{num(-w / 2)} {num(-h)}H{num(w / 2)}L{num(w * .28)} 0Z'
    shine = gradient((0, colour, 0), (.55, colour, .42), (1, '#FFFFFF', .95))
    return Picture(group(path(d, shine), filter=blurred(w * .03)), w / 2 + w * .1, h * 1.05, density=.4)


def shadow(w):
    """on the ground, under what stands there"""
    return Picture(oval(0, 0, w / 2, w * .07, INK, opacity=.35), w / 2, w * .08, density=.5)


# ---- locks, dice, hands

def padlock(s, d, x=0, y=0, metal='gold', name=''):
    """Adds a padlock's shackle and body, x and y = the body's middle. The shackle turns open around its right end."""
    top, middle, bottom, line = BUTTON[metal]
    body = box(-30, -24, 60, 52, 14, line) + box(-26, -20, 52, 44, 11, gradient(top, middle))
    body += box(-21, -16, 42, 14, 8, '#fff', opacity=.45)
    body += circle(0, 0, 6.5, line) + path('M-3.5 2H3.5L5 14H-5Z', line)
    bow = 'M-17 -16V-34C-17 -58 17 -58 17 -34V-16'
    shackle = path(bow, outline=('#3E4460', 15)) + path(bow, outline=('#AEB9D6', 8))
    shackle += path('M-17 -34C-17 -52 2 -54 8 -48', outline=('#FFFFFF', 3), stroke_opacity=.8)
    k = d / 92
    return (s.part(f'{name}shackle', Picture(at(-17 * k, 16 * k, shackle, k), 44 * k, 50 * k), x=x + 17 * k, y=y - 16 * k),
            s.part(f'{name}lock', Picture(at(0, 0, body, k), 34 * k, 34 * k), x=x, y=y))


def die(d, spots):
    """a white die from the front"""
    places = {1: ((0, 0),), 2: ((-1, 1), (1, -1)), 3: ((-1, 1), (0, 0), (1, -1)), 4: ((-1, -1), (1, -1), (-1, 1), (1, 1)),
              5: ((-1, -1), (1, -1), (-1, 1), (1, 1), (0, 0)), 6: ((-1, -1), (1, -1), (-1, 1), (1, 1), (-1, 0), (1, 0))}[spots]
    drawing = box(-46, -46, 92, 92, 22, INK) + box(-42, -42, 84, 84, 18, '#A9B6DC')
    drawing += box(-42, -42, 84, 77, 18, gradient('#FFFFFF', '#E4EBFF'))
    r = 13 if spots == 1 else 8.5
    drawing += ''.join(circle(x * 22, y * 22 - 3, r, '#E62A40' if spots == 1 else INK)
                       + circle(x * 22 + r * .3, y * 22 - 3 - r * .35, r * .25, '#fff', opacity=.8) for x, y in places)
    return Picture(at(0, 0, drawing, d / 94), d / 2)


def hand(d):
    """a white glove whose finger points up; its tip is the origin"""
    return Picture(at(0, 10 * d / 120, glove(), d / 120), d * .5, d)
