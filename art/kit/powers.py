"""Power-ups and boosts, the same picture wherever they are shown. Every piece is called as piece(w, h, ...)."""
import math

from .bingo import blot, chest, glint, star, star_path
from .goods import disc
from .icons import emoji
from .pieces import GOLD
from .svg import INK, at, box, circle, clipped, gradient, group, mix, outlined, path, points, radial, tinted
from .words import text

BOLT = 'M12 -48L-30 6H-6L-14 48L30 -12H5Z'
BOLTS = {'violet': ('#B866FF', '#5A14C8'), 'green': ('#B8F56A', '#1F9E3C'), 'blue': ('#8FE3FF', '#1765E0'), 'gold': ('#FFF59A', '#FFA91E'),
         'yellow': ('#FFFBB0', '#FFC81E')}
RED = '#F23A4E'


def _fit(w, h, drawing, size=100):
    """a drawing around 0, 0 that is size wide and high"""
    return at(w / 2, h / 2, drawing, min(w, h) / size)


def _bolt(colour, rim=GOLD[1]):
    light, dark = BOLTS[colour]
    return (path(BOLT, INK, (INK, 15)) + path(BOLT, rim, (rim, 8)) + path(BOLT, gradient(light, dark))
            + path('M8 -36L-18 0', outline=('#fff', 4), opacity=.7))


def bolt(w, h, colour='violet'):
    """a power-up of any kind"""
    return _fit(w, h, _bolt(colour), 114)


def _blot(colour, seed=5):
    """a spot of ink as the dauber leaves it"""
    d = blot(46, 18, .05, seed)
    dark = mix(colour, INK, .55)
    return (path(d, dark, (dark, 7)) + path(d, radial(mix(colour, '#FFFFFF', .4), (.5, colour), mix(colour, INK, .22)))
            + circle(0, 0, 34, 'none', ('#fff', 3.5), stroke_opacity=.45) + glint(20, -25, 10))


PLACES = {1: ((0, 0, .98),), 2: ((-18, -10, .66), (18, 12, .66)), 3: ((-21, 16, .55), (21, 16, .55), (0, -19, .55))}


def blots(w, h, count=1):
    return _fit(w, h, ''.join(at(x, y, _blot(RED, i + 4), s) for i, (x, y, s) in enumerate(PLACES[count])), 104)


def tile(w, h, content='', colour='white'):
    """a square of the card that a power-up works on; content = a drawing of about 60 x 60 around its middle"""
    top, bottom, edge = {'white': ('#FFFFFF', '#E6EAFB', '#7B8CC8'), 'green': ('#B8F06A', '#2FB048', '#147F2B'),
                         'violet': ('#C98CFF', '#7A34DE', '#4A189E')}[colour]
    line = mix(edge, INK, .6)
    return _fit(w, h, box(-44, -41, 88, 88, 20, INK, opacity=.35) + box(-46, -46, 92, 90, 20, line) + box(-42.5, -42.5, 85, 83, 17, edge)
                + box(-42.5, -42.5, 85, 77, 17, gradient(top, bottom))
                + box(-38, -39, 76, 25, 12, '#fff', opacity=.45) + at(0, -4, content))


def daub_square(w, h, count=1):
    """single, double and triple daub"""
    return tile(w, h, ''.join(at(x * .74, y * .74, _blot(RED, i + 4), s * .64) for i, (x, y, s) in enumerate(PLACES[count])))


def money_square(w, h, colour='white'):
    return tile(w, h, emoji('dollar-banknote', 0, 0, 62, 2, 2), colour)


def treasure_square(w, h):
    return tile(w, h, at(-31, -31, chest(62, 62)))


def instant_win(w, h):
    return _fit(w, h, emoji('trophy', 0, -1, 90, 3, 3))


def super_charger(w, h):
    light, dark = BOLTS['green']
    line = mix(dark, INK, .65)
    cell = (box(-30, -38, 60, 84, 14, INK, opacity=.3) + box(-12, -48, 24, 16, 5, line) + box(-8, -44, 16, 10, 3, '#E6ECFA')
            + box(-32, -38, 64, 84, 15, line))
    cell += (box(-28, -34, 56, 76, 12, gradient('#F4F7FF', '#B4C0DC')) + box(-22, -16, 44, 52, 8, gradient(light, dark))
             + box(-23, -30, 12, 66, 6, '#fff', opacity=.45))
    return _fit(w, h, at(0, 0, cell) + at(1, 6, _bolt('yellow', '#FFFDE8'), .58), 104)


def wild_daub(w, h, star=False):
    """a splash of paint in all colours"""
    colours = ('#FF4D5E', '#FF8A1F', '#FFD91F', '#7BDB3A', '#22C78A', '#2FB4F5', '#4A5CFF', '#A04BF0', '#F254B8')
    reach = (42, 32, 43, 35, 40, 31, 43, 36, 41)            # a splash has long and short arms
    arms, spread, step = '', '', 2 * math.pi / len(colours)
    for i, (colour, r) in enumerate(zip(colours, reach)):
        a = i * step - math.pi / 2
        x, y = math.cos(a), math.sin(a)
        drop = 6.5 if r > 37 else 4
        arms += path(points((-y * 13, x * 13), (y * 13, -x * 13), (x * r + y * 2.5, y * r - x * 2.5), (x * r - y * 2.5, y * r + x * 2.5)), colour)
        arms += circle(x * (r - drop / 2), y * (r - drop / 2), drop, colour)
        spread += path(points((0, 0), *((40 * math.cos(a + s), 40 * math.sin(a + s)) for s in (-step / 2, step / 2))), colour, (colour, .6))
    splash = group(arms + clipped(path(blot(29, 9, .06, 3), '#000'), spread), filter=outlined(3, INK, 3))
    return _fit(w, h, at(0, -1, splash + (path(star_path(17, 9), '#fff', (INK, 4)) if star else glint(9, -14, 8, 30) + glint(-2, -18, 3, 0))), 104)


def xp_star(w, h, words='2XP'):
    """experience; doubled, as a power-up"""
    star = (path(star_path(45, 27), '#0A2B70', ('#0A2B70', 14)) + path(star_path(45, 27), '#4FB4FF', ('#4FB4FF', 6))
            + path(star_path(45, 27), gradient('#8FE0FF', '#1F74EC')))
    return _fit(w, h, at(0, 4, star) + text(0, 3, words, 33 if len(words) > 2 else 42, '#fff', '#0A2B70', line=7), 112)


def _boost(w, h, colour, sign, running):
    """Boosts are discs; one that isn't running is grey."""
    return disc(w, h, colour, sign) if running else disc(w, h, 'grey', group(sign, filter=tinted('#4E5674', .6)))


def double_xp(w, h, running=True):
    return _boost(w, h, 'violet', at(-33, -35, star(66, 66)) + text(0, 4, '2X', 32, '#fff', '#2F0E66', line=8), running)


def daub_alert(w, h, running=True):
    return _boost(w, h, 'red', emoji('bell', 0, -1, 56, 2.5, 2), running)


def auto_bingo(w, h, running=True):
    ball = circle(0, 2, 27, INK, opacity=.4) + circle(0, 0, 27, '#0B4A20') + circle(0, 0, 24, gradient('#FFFFFF', '#E2EAFF'))
    return _boost(w, h, 'green', ball + text(0, 0, 'B', 40, '#1765E0'), running)


def auto_daub(w, h, running=True):
    return _boost(w, h, 'blue', at(-9, 10, _blot(RED), .40) + emoji('paintbrush', 7, -7, 50, 2.5, 2), running)
