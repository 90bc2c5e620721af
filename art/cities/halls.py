"""The hall of a city: where people meet, listen or trade. About 250 high and at most 290 wide, as all buildings here."""
import math

from cities.figure import DARK, GOLD, WHITE, box, disc, line, trace
from cities.roofs import top
from kit import INK, mix


def drum(f, s):
    """a ring of columns under a dome"""
    f.steps(0, 0, 236, 3, s.trim, 8).wall(0, 24, 196, 66, s.walls).columns(0, 26, 186, 58, 8, s.trim, mix(s.walls, INK, .4))
    f.ledge(0, 88, 210, 10, s.trim).dome(0, 98, 176, 88, s.roof).ledge(0, 180, 34, 8, s.trim).wall(0, 188, 22, 16, s.trim)
    return f.dome(0, 204, 26, 16, s.roof, False).finial(0, 218, 18).passage(0, 24, 36, 50)


def three_domes(f, s):
    f.wall(0, 0, 250, 78, s.walls).ledge(0, 76, 260, 9, s.trim).windows(-84, 14, 66, 52, 3, 1, s.panes).windows(84, 14, 66, 52, 3, 1, s.panes)
    for x in (-86, 86):
        f.wall(x, 85, 50, 16, s.walls).onion(x, 101, 58, 56, s.roof, s.stripe).finial(x, 154, 18)
    f.wall(0, 0, 98, 104, s.walls).ledge(0, 102, 108, 8, s.trim).onion(0, 110, 108, 106, s.roof, s.stripe).finial(0, 212, 28)
    return f.passage(0, 0, 46, 72, kind='point')


def heaven(f, s):
    """a round hall under hollow eastern roofs"""
    f.steps(0, 0, 262, 3, s.trim, 9).columns(0, 27, 174, 46, 8, s.walls, mix(s.roof, INK, .25)).flare(0, 72, 236, 40, s.roof, .58)
    f.columns(0, 106, 112, 28, 6, s.walls, mix(s.roof, INK, .25)).flare(0, 133, 168, 66, s.roof, .16, 12)
    return f.ball(0, 204, 13).finial(0, 210, 22)


def market(f, s):
    """long and of glass, under a barrel roof"""
    f.wall(0, 0, 256, 64, s.walls).ledge(0, 62, 266, 9, s.trim).windows(0, 10, 242, 44, 9, 1, s.panes, .6).dome(0, 71, 236, 74, s.roof, False)
    f.mark('M-98 -71V-104Q0 -176 98 -104V-71Z', s.glass, f'opacity=".9" stroke="{DARK}" stroke-opacity=".5" stroke-width="2"')
    f.mark(''.join(line([(x, 71), (x * .86, 138 - abs(x) * .28)], False) for x in (-72, -36, 0, 36, 72)), 'none',
           f'stroke="{WHITE}" stroke-width="4"')
    f.wall(0, 0, 84, 92, s.walls).ledge(0, 90, 94, 8, s.trim).gable(0, 98, 94, 30, s.trim).clock(0, 110, 9).passage(0, 0, 42, 62)
    return f.dome(0, 146, 40, 26, s.roof).finial(0, 170, 26)


def portico(f, s):
    """columns and a gable before a dome"""
    f.steps(0, 0, 264, 2, s.trim, 7).wall(0, 14, 242, 70, s.walls).windows(-88, 26, 56, 46, 2, 1, s.panes).windows(88, 26, 56, 46, 2, 1, s.panes)
    f.ledge(0, 82, 254, 9, s.trim)
    f.columns(0, 14, 108, 70, 5, s.trim, mix(s.walls, INK, .45)).ledge(0, 84, 118, 8, s.trim).gable(0, 92, 118, 28, s.trim)
    f.wall(0, 106, 100, 28, s.walls).windows(0, 110, 92, 22, 7, 1, 'arch', .6).ledge(0, 132, 112, 7, s.trim).dome(0, 139, 104, 66, s.roof)
    return f.wall(0, 200, 18, 14, s.trim).dome(0, 214, 22, 12, s.roof, False).finial(0, 224, 22)


def opera(f, s):
    """arcades, a loggia and golden figures on the roof"""
    f.steps(0, 0, 274, 3, s.trim, 7).wall(0, 21, 250, 56, s.walls)
    for x in range(-105, 106, 35):
        f.passage(x, 21, 20, 38, mix(s.accent, INK, .3))
    f.ledge(0, 76, 260, 8, s.trim).columns(0, 84, 176, 48, 8, s.trim, mix(s.walls, INK, .42))
    for x in (-108, 108):
        f.wall(x, 84, 46, 54, s.walls).windows(x, 90, 30, 42, 1, 1, 'arch', .9).ledge(x, 137, 54, 7, s.trim)
        f.solid(trace('M', x - 7, -144, 'L', x - 4, -162, 'L', x + 4, -162, 'L', x + 7, -144, 'Z'), GOLD).ball(x, 168, 6)
        f.solid(trace('M', x, -160, 'Q', x - 18, -172, x - 20, -152, 'ZM', x, -160, 'Q', x + 18, -172, x + 20, -152, 'Z'), GOLD)
    f.wall(0, 131, 186, 18, s.walls).ledge(0, 147, 194, 7, s.trim).hip(0, 154, 178, 34, s.roof, .62)
    f.wall(0, 150, 92, 14, s.trim).dome(0, 164, 92, 48, s.roof)
    return f.stroke('M-11 -236Q-17 -218 0 -214Q17 -218 11 -236M-5 -232V-216M5 -232V-216', GOLD, 4)         # a lyre


def glasshouse(f, s):
    """palms under three vaults of glass"""
    f.ledge(0, 0, 288, 16, s.trim)
    for x, w, h in ((-94, 100, 92), (94, 100, 92), (0, 126, 148)):
        vault = trace('M', x - w / 2, -16, 'V', -16 - h * .42, 'C', x - w / 2, -16 - h * 1.12, x + w / 2, -16 - h * 1.12, x + w / 2, -16 - h * .42,
                      'V', -16, 'Z')
        f.solid(vault, '#BFF0F4')
        for dx, r, green in ((-w * .26, w * .15, '#3FAE5A'), (w * .24, w * .17, '#5CC45A'), (0, w * .2, '#2F9A52')):
            f.mark(disc(x + dx, 20 + r * 1.2 + (h * .2 if not dx else 0), r), green, 'opacity=".85"')
        ribs = ''.join(trace('M', x + w * k, -16, 'V', -16 - h * .42, 'Q', x + w * k, -16 - h * .84, x, -16 - h * .93) for k in (-.3, -.1, .1, .3))
        f.mark(ribs + trace('M', x - w / 2, -16 - h * .42, 'h', w), 'none', f'stroke="{WHITE}" stroke-width="4"')
        f.mark(trace('M', x + w * .3, -16 - h * .5, 'Q', x + w * .28, -16 - h * .7, x + w * .14, -16 - h * .8), 'none',
               f'stroke="{WHITE}" stroke-width="6" stroke-linecap="round" stroke-opacity=".8"')
    f.ledge(0, 150, 56, 8, s.trim).dome(0, 158, 46, 34, s.roof).finial(0, 189, 24)
    return f.wall(0, 16, 46, 46, s.walls).gable(0, 62, 58, 22, s.roof).passage(0, 16, 24, 34, mix(s.accent, INK, .2))


def horned(f, s):
    """a house on posts whose roofs end in horns"""
    wood = mix(s.roof, INK, .25)
    for x in (-92, -46, 0, 46, 92):
        f.wall(x, 0, 11, 32, wood)
    f.wall(0, 30, 226, 50, s.walls).ledge(0, 26, 240, 9, wood).mark(''.join(box(x, 36, 6, 42) for x in range(-108, 112, 24)), s.accent)
    f.windows(0, 40, 206, 32, 7, 1, 'box', .44)
    for up, w, h in ((78, 282, 92), (128, 184, 96)):
        f.solid(trace('M', -w * .36, -up, 'L', -w / 2, -up - h, 'Q', -w * .26, -up - h * .34, 0, -up - h * .42, 'Q', w * .26, -up - h * .34, w / 2,
                      -up - h, 'L', w * .36, -up, 'Z'), s.roof)
        f.mark(''.join(trace('M', w * k * .9, -up, 'L', w * k * 1.1, -up - h * (.42 + abs(k) * .3)) for k in (-.3, -.2, -.1, 0, .1, .2, .3)), 'none',
               f'stroke="{mix(s.roof, INK, .5)}" stroke-opacity=".5" stroke-width="2.4"')
        for x in (-w / 2, w / 2):
            f.finial(x, up + h - 4, 22)
    f.wall(0, 78, 62, 42, s.walls).gable(0, 118, 92, 34, s.accent).windows(0, 84, 48, 30, 2, 1, 'box', .6)
    return f.solid(line([(-26, 0), (-17, 34), (17, 34), (26, 0)]), s.trim).door(0, 34, 24, 36, s.accent, 'box')


def arena(f, s):
    """a round stadium, seen a little from above"""
    f.solid('M-126 0L-142 -84Q0 -116 142 -84L126 0Q0 20 -128 0Z', s.walls)
    for k in range(-5, 6):
        x = math.sin(k * .26) * 138
        f.mark(trace('M', x * .90, 6 - abs(k), 'L', x, -74 - (5 - abs(k)) * .8), 'none', f'stroke="{s.trim}" stroke-width="9"')
    f.mark('M-136 -40Q0 -16 136 -40', 'none', f'stroke="{s.accent}" stroke-width="11"')
    ring = lambda rx, ry, up: trace('M', -rx, -up, 'a', rx, ry, 0, 1, 0, 2 * rx, 0, 'a', rx, ry, 0, 1, 0, -2 * rx, 0, 'Z')
    f.solid(ring(146, 42, 92), s.trim).mark(ring(116, 27, 94), mix(s.accent, INK, .2)).mark(ring(96, 20, 90), '#4FC45A')
    f.mark('M0 -109V-71M-94 -90H94', 'none', f'stroke="{WHITE}" stroke-width="2.6"')
    f.mark(ring(20, 7, 90), 'none', f'stroke="{WHITE}" stroke-width="2.6"')
    for x, up in ((-126, 108), (-50, 126), (28, 126), (104, 108)):
        f.flag(x, up, s.roof if abs(x) > 60 else s.accent, 44)
    return f.passage(0, -8, 40, 44)


def minster(f, s):
    """a church with two towers and a rose of glass"""
    f.wall(0, 0, 104, 112, s.walls).gable(0, 112, 112, 56, s.roof)
    for x in (-118, 118):
        f.wall(x, 0, 44, 62, s.walls).windows(x, 12, 32, 44, 1, 1, 'point', .7).gable(x, 62, 50, 34, s.roof)
    for x in (-76, 76):
        f.wall(x, 0, 56, 144, s.walls).windows(x, 20, 38, 110, 1, 2, 'point', .6).ledge(x, 78, 62, 6, s.trim).ledge(x, 143, 64, 8, s.trim)
        top(f, s, x, 150, 46, 70)
    f.mark(disc(0, 100, 27), s.trim, f'stroke="{DARK}" stroke-width="2"').mark(disc(0, 100, 21), s.glass)
    petals = ''.join(disc(math.sin(a) * 13, 100 + math.cos(a) * 13, 5) for a in (k * math.pi / 4 for k in range(8)))
    return f.mark(petals, mix(s.accent, WHITE, .2)).mark(disc(0, 100, 6), GOLD).steps(0, 0, 84, 2, s.trim, 5).passage(0, 10, 38, 52, kind='point')


def bazaar(f, s):
    """a row of small domes, and a high gate with a pointed arch"""
    f.wall(0, 0, 288, 66, s.walls).ledge(0, 64, 294, 8, s.trim)
    for x in (-120, -76, 76, 120):
        f.dome(x, 72, 42, 30, s.roof, False).finial(x, 99, 13).passage(x, 0, 27, 48, mix(s.accent, INK, .35), 'point')
        f.mark(trace('M', x - 18, -44, 'h', 36, 'l', -6, 12, 'h', -24, 'Z'), s.accent, f'stroke="{DARK}" stroke-opacity=".5" stroke-width="1.6"')
    f.wall(0, 0, 104, 128, s.walls).mark(box(0, 0, 84, 112), mix(s.accent, WHITE, .2), f'stroke="{DARK}" stroke-opacity=".5" stroke-width="2"')
    f.mark(''.join(disc(x, up, 3) for x in (-36, 36) for up in range(10, 112, 14)) + ''.join(disc(x, 104, 3) for x in range(-24, 30, 12)), WHITE)
    f.passage(0, 0, 56, 92, kind='point').ledge(0, 126, 114, 9, s.trim).wall(0, 135, 66, 16, s.walls).dome(0, 151, 82, 54, s.roof).finial(0, 202, 26)
    for x in (-48, 48):
        f.wall(x, 135, 9, 30, s.trim).dome(x, 165, 15, 12, s.roof, False)
    return f


HALLS = {'drum': drum, 'domes': three_domes, 'heaven': heaven, 'market': market, 'portico': portico, 'opera': opera, 'glasshouse': glasshouse,
         'horned': horned, 'arena': arena, 'minster': minster, 'bazaar': bazaar}
