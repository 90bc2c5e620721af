"""The sight that each city is known for, about 300 high, foot in the middle.

They stand at the back of the city pictures and on the cards of the collection.
"""
import math

from cities.figure import DARK, GOLD, GLASS, WHITE, Figure, box, disc, line, trace
from kit import INK, gradient, mix

BRICK, SANDSTONE, MARBLE, LEAF = '#D9734A', '#F0CF95', '#F6F1EA', '#4FB84A'


# ---- small things that several sights share

def palm(h=150, lean=16, green='#37B24A'):
    p = Figure()
    d = trace('M', -7, 0, 'Q', lean * .2, -h * .5, lean - 3, -h, 'H', lean + 4, 'Q', lean * .2 + 10, -h * .5, 8, 0, 'Z')
    p.solid(d, '#B9783F')
    p.mark(''.join(line([(lean * k * k - 6, h * k), (lean * k * k + 7, h * k + 3)], False) for k in (.15, .3, .45, .6, .75, .88)), 'none',
           'stroke="#7A4520" stroke-width="2.4" stroke-opacity=".6"')
    size = h * .42
    for angle, k in ((200, 1), (340, 1), (165, .95), (15, .95), (130, .8), (50, .8), (90, .7)):
        a = math.radians(angle)
        tx, ty = math.cos(a) * size * k, math.sin(a) * size * .62 * k
        nx, ny = math.cos(a) * size * .5 * k, math.sin(a) * size * .5 * k + size * .34
        p.solid(trace('M', lean, -h, 'Q', lean + nx, -h - ny, lean + tx, -h - ty + size * .12, 'Q', lean + nx * .9, -h - ny + size * .26, lean, -h,
                      'Z'),
                green)
    p.ball(lean - 5, h - 5, 5, '#8A4A20').ball(lean + 6, h - 6, 5, '#8A4A20')
    return p


def hill(w, h, colour, lean=0):
    """a round green hill"""
    p = Figure()
    return p.solid(trace('M', -w / 2, 0, 'C', -w * .36, -h * .3, -w * .26 + lean, -h, lean, -h, 'S', w * .36, -h * .36, w / 2, 0, 'Z'),
                   colour)


def wheel(colour, cabin, size=300, cabins=12, legs='#D8E0F4'):
    """a giant wheel"""
    f = Figure()
    r, up = size * .41, size * .56
    f.stroke(line([(-size * .26, 8), (0, up), (size * .26, 8)], False), legs, 11)
    spokes = ''.join(line([(0, up), (math.cos(a) * r, up + math.sin(a) * r)], False) for a in (math.pi * 2 * i / cabins for i in range(cabins)))
    f.mark(disc(0, up, r), WHITE, 'opacity=".24"')
    f.mark(spokes, 'none', f'stroke="{mix(colour, INK, .25)}" stroke-width="3"')
    f.stroke(disc(0, up, r), colour, 9).stroke(disc(0, up, r * .80), mix(colour, WHITE, .35), 4)
    for i in range(cabins):
        a = math.pi * 2 * (i + .5) / cabins
        x, y = math.cos(a) * (r + 2), up + math.sin(a) * (r + 2)
        f.solid(box(x, y - 13, 24, 22, 8), cabin if i % 2 else mix(cabin, WHITE, .45))
        f.mark(box(x, y - 5, 17, 9, 3), gradient('#BDEBFF', GLASS), f'stroke="{DARK}" stroke-opacity=".5" stroke-width="1.5"')
    return f.ball(0, up, 15, GOLD)


def pool(f, w):
    """water at the foot of a sight, for what swims there"""
    f.solid(trace('M', -w / 2, -15, 'Q', -w / 2, -30, 0, -30, 'T', w / 2, -15, 'Q', w / 2, 0, 0, 0, 'T', -w / 2, -15, 'Z'), '#5FCDEE')
    return f.mark(trace('M', -w * .36, -12, 'h', w * .2, 'M', w * .12, -8, 'h', w * .24), 'none',
                  f'stroke="{WHITE}" stroke-width="3.4" stroke-linecap="round"')


# ---- the sights, in the order of the cities

def bus():
    """a red double-decker"""
    f = Figure().solid(box(0, 10, 168, 104, 16), '#E8283E').mark(box(0, 62, 168, 7), WHITE)
    f.windows(0, 74, 152, 34, 5, 1, 'box', .82).windows(-16, 26, 118, 34, 4, 1, 'box', .82)
    f.mark(box(62, 16, 24, 44, 4), '#BDEBFF', f'stroke="{DARK}" stroke-width="3"')
    for x in (-48, 48):
        f.solid(disc(x, 14, 16), '#3A3A5E').mark(disc(x, 14, 7), '#DDE4F4')
    return f


def london():
    return wheel('#4F8DF0', '#E2324B', cabins=14)


def miami():
    f = Figure()
    f.put(palm(210, -22), -122)
    f.wall(58, 0, 112, 176, '#FF9CC6').ledge(58, 176, 122, 9, WHITE).windows(58, 14, 96, 150, 4, 5, 'box')
    f.wall(-20, 0, 92, 226, '#7FE3DC').wall(-20, 226, 66, 18, '#7FE3DC').ledge(-20, 222, 100, 8, WHITE).ledge(-20, 244, 74, 8, WHITE)
    f.wall(-20, 0, 20, 284, '#FFF3DC').ledge(-20, 284, 28, 8, '#FF6FB0').finial(-20, 290, 26)
    f.windows(-49, 18, 30, 190, 1, 6, 'box').windows(9, 18, 30, 190, 1, 6, 'box')
    f.mark(''.join(box(-20, 60 + i * 34, 9, 22, 4) for i in range(6)), '#FF6FB0')
    f.door(-20, 0, 26, 34, '#FF6FB0').ledge(58, 42, 118, 8, '#FFE27A')
    return f.put(palm(150, 18), 126)


def rio():
    f = Figure()
    f.put(hill(190, 128, '#5DB455', 8), -92).put(hill(214, 262, '#8E7B78', 10), 40)
    f.mark('M-10 -196Q8 -254 46 -260Q24 -214 20 -150Z', WHITE, 'opacity=".22"')
    f.solid('M-70 0Q-60 -70 -34 -84Q-10 -60 10 -66Q44 -96 70 -66Q96 -70 104 -44Q128 -30 146 0Z', '#47A84C')
    f.solid(box(50, 258, 40, 15, 5), '#F4F0E6').mark(box(50, 262, 30, 6, 2), GLASS)
    f.mark('M-84 -128Q-20 -166 36 -262', 'none', f'stroke="{DARK}" stroke-width="3"')
    f.solid(box(-30, 148, 44, 27, 9), '#FFB81C').mark(box(-30, 158, 34, 11, 4), gradient('#BDEBFF', GLASS), f'stroke="{DARK}" stroke-width="1.6"')
    return f.mark(line([(-30, 175), (-30, 187)], False), 'none', f'stroke="{DARK}" stroke-width="3"')


def berlin():
    f = Figure()
    f.wall(96, 120, 13, 130, '#DCE3EE', 8).ball(96, 236, 21, '#CBD8EC').mark(box(96, 233, 42, 6), '#8FA3C8').wall(96, 254, 6, 50, '#E2324B', 2)
    f.steps(0, 0, 290, 2, '#D8C7A2', 7).columns(0, 14, 262, 104, 6, '#F0DFB8', '#9A8560')
    f.wall(0, 118, 278, 26, '#F0DFB8').ledge(0, 114, 288, 8, '#FFF0CF').ledge(0, 144, 296, 8, '#FFF0CF').wall(0, 152, 150, 26, '#E8D4A8')
    f.ledge(0, 178, 160, 7, '#FFF0CF')
    f.mark(''.join(box(x, 123, 26, 15, 2) for x in (-112, -67, -22, 22, 67, 112)), mix('#F0DFB8', INK, .22))
    horse = Figure().solid('M-15 0L-11 -16Q-18 -22 -15 -30Q-8 -38 -4 -28L10 -27Q16 -24 15 -14L16 0H10L7 -13H-3L-8 0Z', '#3FA98F')
    for x in (-40, -14, 12):
        f.put(horse, x, 184, 1.05)
    f.wall(44, 185, 26, 18, '#3FA98F', 32).solid('M38 -202Q36 -222 44 -228Q54 -222 52 -202Z', '#3FA98F').ball(45, 232, 6, '#3FA98F')
    return f.finial(58, 200, 42, '#3FA98F')


def paris():
    c, f = '#C98A54', Figure()
    f.solid('M-92 0Q-34 -56 -14 -292H14Q34 -56 92 0H54Q44 -52 0 -54Q-44 -52 -54 0Z', c)
    cross = ''
    for up in range(74, 280, 22):
        a, b = 70 * math.exp(-up / 110) + 6, 70 * math.exp(-(up + 22) / 110) + 6
        cross += line([(-a, up), (b, up + 22)], False) + line([(a, up), (-b, up + 22)], False)
    f.mark(cross, 'none', f'stroke="{mix(c, INK, .45)}" stroke-width="3.4"')
    f.mark('M-74 -10L-42 -44M-56 -6L-58 -36M74 -10L42 -44M56 -6L58 -36', 'none', f'stroke="{mix(c, INK, .45)}" stroke-width="3.4"')
    f.ledge(0, 62, 106, 13, '#E8AE72').ledge(0, 140, 62, 11, '#E8AE72').ledge(0, 262, 34, 10, '#E8AE72')
    f.mark(''.join(box(x, 65, 7, 7) for x in range(-44, 50, 11)), mix(c, INK, .5))
    return f.dome(0, 272, 22, 16, c, False).finial(0, 284, 26, '#E8AE72')


def moscow():
    f, red = Figure(), '#D9523A'
    f.wall(0, 0, 214, 58, red).ledge(0, 54, 224, 8, WHITE)
    f.mark(''.join(box(x, 12, 22, 30, 10) for x in (-84, -44, 44, 84)), '#FFE9D0', f'stroke="{DARK}" stroke-opacity=".5" stroke-width="2"')
    for x, h, w, dome, stripe in ((-82, 76, 42, '#2FA56B', '#FFD84A'), (82, 84, 42, '#2F7BE0', WHITE), (-42, 120, 40, '#F2A01E', '#D93A4A'),
                                  (42, 114, 40, '#8A4BE0', '#FFD84A')):
        f.wall(x, 58, w - 8, h - 6, red).ledge(x, 58 + h - 10, w, 8, WHITE).windows(x, 66, w - 18, h - 22, 1, 2, 'slit', .9)
        f.onion(x, 58 + h - 2, w + 8, 56, dome, stripe).finial(x, 58 + h + 50, 16)
    f.wall(0, 58, 58, 116, red).ledge(0, 172, 66, 8, WHITE).windows(0, 68, 44, 96, 2, 2, 'slit', .9)
    f.hip(0, 180, 54, 62, '#E8674C', .34, False).ledge(0, 240, 24, 6, WHITE).onion(0, 246, 36, 44, GOLD).finial(0, 286, 18)
    return f.passage(0, 0, 34, 42)


def venice():
    f = Figure()
    f.wall(70, 0, 150, 84, '#F7D9B0').columns(70, 6, 130, 40, 6, '#FFF2DC', '#B98560').ledge(70, 84, 160, 8, WHITE)
    f.dome(70, 92, 74, 54, '#9CC7D6').finial(70, 142, 22).dome(26, 92, 42, 30, '#9CC7D6').finial(26, 120, 16).dome(114, 92, 42, 30, '#9CC7D6')
    f.finial(114, 120, 16)
    f.wall(-56, 0, 62, 190, '#D4683E').mark(''.join(box(x, 8, 7, 176) for x in (-72, -56, -40)), '#F09A6A').ledge(-56, 190, 72, 9, WHITE)
    f.wall(-56, 199, 54, 36, '#F7E6CC').windows(-56, 200, 48, 34, 3, 1, 'arch', .6).ledge(-56, 235, 66, 8, WHITE)
    return f.gable(-56, 243, 56, 54, '#4FB08A').finial(-56, 292, 18)


def istanbul():
    f, c = Figure(), '#F3EBDC'
    for x, h in ((-132, 232), (132, 232), (-92, 196), (92, 196)):
        f.wall(x, 0, 15, h, c, 12).ledge(x, h * .55, 23, 7, WHITE).ledge(x, h * .82, 22, 7, WHITE).cone(x, h, 15, 46, '#5C8FB8').finial(x, h + 42, 14)
    f.wall(0, 0, 196, 84, c).ledge(0, 82, 204, 8, WHITE).dome(-62, 90, 66, 34, '#86AEC8').dome(62, 90, 66, 34, '#86AEC8')
    f.wall(0, 88, 112, 34, c).windows(0, 94, 100, 22, 7, 1, 'arch', .6).ledge(0, 120, 124, 7, WHITE)
    f.dome(0, 127, 116, 74, '#86AEC8').finial(0, 197, 34)
    return f.windows(-68, 14, 50, 56, 3, 2).windows(68, 14, 50, 56, 3, 2).passage(0, 0, 46, 64, '#1F7F86', 'point')


def junk(sail='#E23A3A'):
    """a boat with ribbed sails"""
    f = Figure()
    f.solid('M-94 -34Q-88 0 -60 0H54Q88 -2 98 -46Q60 -26 4 -26T-94 -34Z', '#A8582A')
    f.mark('M-84 -18Q0 -4 88 -24', 'none', 'stroke="#FFD27A" stroke-width="4"')
    for x, h, w in ((-52, 92, 52), (12, 152, 84), (68, 82, 40)):
        f.wall(x, 24, 6, h + 18, '#7A4520')
        f.solid(trace('M', x - w * .5, -36, 'Q', x - w * .62, -36 - h * .6, x - w * .1, -36 - h, 'Q', x + w * .46, -36 - h * .8, x + w * .54, -44,
                      'Q', x, -28, x - w * .5, -36, 'Z'),
                sail)
        f.mark(''.join(trace('M', x - w * .5, -36 - h * k, 'Q', x, -30 - h * k, x + w * (.52 - k * .16), -44 - h * k * .94)
                       for k in (.2, .4, .6)), 'none', f'stroke="{mix(sail, INK, .45)}" stroke-width="3"')
    return f


def hongkong():
    f = Figure()
    f.wall(-102, 0, 52, 168, '#7FB4E8').windows(-102, 8, 42, 152, 3, 8, 'box').wall(-102, 168, 30, 18, '#7FB4E8')
    f.wall(96, 0, 58, 196, '#A6C8F0').windows(96, 8, 46, 180, 3, 9, 'box').dome(96, 196, 58, 18, '#E8F2FF', False)
    f.wall(-34, 0, 62, 262, '#5B8FE0', 40)
    f.mark(''.join(line([(-62, a), (-8, a + 44), (-62, a + 88)], False) for a in (20, 108)), 'none', 'stroke="#DCEBFF" stroke-width="4"')
    f.finial(-42, 258, 38, WHITE).finial(-26, 258, 46, WHITE)
    f.wall(34, 0, 52, 226, '#F0C87A').windows(34, 8, 40, 206, 2, 9, 'box').cone(34, 226, 48, 34, '#F0C87A').finial(34, 256, 26)
    return pool(f, 250).put(junk(), 6, 10, .78)


def bangalore():
    f, colours = Figure(), ('#F2A83A', '#F07C5A', '#5CBFB0', '#F2C84A', '#E8688A', '#5C9FE0')
    f.wall(0, 0, 190, 62, '#F5DDB0').ledge(0, 58, 200, 9, '#E8884A').columns(-62, 0, 56, 58, 3, '#FFF0CF', '#B87848')
    f.columns(62, 0, 56, 58, 3, '#FFF0CF', '#B87848')
    up, w = 67, 172
    for i, c in enumerate(colours):
        f.wall(0, up, w, 27, c, w - 17).ledge(0, up + 25, w - 8, 7, mix(c, WHITE, .55))
        n = 7 - i if i < 5 else 3
        f.mark(''.join(box((k - (n - 1) / 2) * (w - 30) / n, up + 4, 11, 17, 5) for k in range(n)), '#FFF3D6',
               f'stroke="{DARK}" stroke-opacity=".45" stroke-width="1.6"')
        up, w = up + 31, w - 24
    f.solid(trace('M', -36, -up, 'Q', -40, -up - 28, 0, -up - 30, 'Q', 40, -up - 28, 36, -up, 'Z'), '#F2A83A')
    for x in (-22, 0, 22):
        f.finial(x, up + 24, 20)
    return f.passage(0, 0, 40, 52, '#A8402A')


def amsterdam():
    f = Figure()
    f.wall(0, 0, 128, 62, '#C8643C').windows(-40, 14, 34, 34, 1, 1, 'box').windows(40, 14, 34, 34, 1, 1, 'box').door(0, 0, 28, 42, '#1F7F5A')
    f.ledge(0, 60, 168, 9, '#FFF0CF')
    f.mark(''.join(line([(x, 69), (x, 82)], False) for x in range(-80, 84, 16)) + line([(-80, 82), (80, 82)], False), 'none',
           f'stroke="{WHITE}" stroke-width="4"')
    f.wall(0, 69, 106, 112, '#8A5A3A', 70)
    f.mark(''.join(line([(-53 + k * 18, 69 + k * 112), (53 - k * 18, 69 + k * 112)], False) for k in (.25, .5, .75)), 'none',
           'stroke="#5A341E" stroke-width="2.4" stroke-opacity=".6"')
    f.windows(0, 88, 30, 34, 1, 1, 'box', .8).dome(0, 181, 78, 42, '#3E8E5A')
    for turn in (28, 118, 208, 298):
        a = math.radians(turn)
        ex, ey = math.cos(a), math.sin(a)
        point = lambda r, s: (ex * r - ey * s, 192 + ey * r + ex * s)
        f.solid(line([point(26, 2), point(116, 2), point(116, 28), point(26, 28)]), '#FFF6E4')
        f.mark(''.join(line([point(r, 2), point(r, 28)], False) for r in range(41, 112, 15)) + line([point(26, 15), point(116, 15)], False), 'none',
               'stroke="#C88A4A" stroke-width="2.4"')
        f.stroke(line([point(0, 0), point(118, 0)], False), '#A8642E', 7)
    return f.ball(0, 192, 11, '#E2B04A')


def prague():
    f = Figure()
    f.put(hill(330, 112, '#6DB85A'), 0)
    f.wall(0, 92, 196, 56, '#F7E3B8').windows(0, 98, 184, 44, 9, 2, 'box').hip(0, 148, 206, 30, '#D9603A', .9)
    for x, h in ((-26, 78), (18, 78)):
        f.wall(x, 172, 30, h, '#D8CDB8').windows(x, 184, 22, h - 22, 1, 2, 'slit', 1).gable(x, 172 + h, 30, 50, '#4F8F7E').finial(x, 218 + h, 14)
    f.wall(-4, 172, 20, 44, '#D8CDB8').wall(72, 148, 26, 44, '#F7E3B8').cone(72, 192, 34, 40, '#D9603A').wall(-84, 148, 26, 34, '#F7E3B8')
    f.cone(-84, 182, 34, 36, '#D9603A')
    f.wall(0, 0, 326, 50, '#D2BE98')
    for x in (-118, -40, 38, 116):
        f.passage(x, 0, 52, 34, '#3F8FD8')
    f.ledge(0, 48, 334, 9, '#EBDAB4')
    for x in (-130, -78, 78, 130):
        f.solid(box(x, 56, 9, 16, 3) + disc(x, 76, 6), '#A89A84')
    return f


def new_york():
    f, c = Figure(), '#63C9A8'
    f.wall(0, 0, 150, 20, '#D9C6A0').wall(0, 20, 118, 26, '#E8D8B4', 104).wall(0, 46, 80, 62, '#E8D8B4', 68).ledge(0, 106, 82, 9, '#F7ECD2')
    f.windows(0, 54, 56, 44, 3, 1, 'slit', .7)
    f.solid('M-34 -115Q-30 -170 -22 -204Q-10 -220 10 -218Q28 -214 30 -196Q38 -150 36 -115Z', c)
    f.mark('M-18 -116Q-14 -170 -4 -204M-2 -116Q2 -160 10 -196M16 -116Q18 -150 22 -184', 'none',
           f'stroke="{mix(c, INK, .4)}" stroke-width="3" stroke-opacity=".7"')
    f.solid('M-26 -178Q-40 -160 -34 -146L-14 -140L-8 -166Z', '#8FE0C4')                       # the book arm
    f.solid('M12 -214Q26 -232 30 -262L42 -260Q42 -222 30 -200Z', c)                             # the torch arm
    f.solid(disc(0, 231, 15), '#8FE0C4')
    f.mark('M-6 -232h3M5 -232h3M-3 -224Q1 -221 5 -224', 'none', f'stroke="{DARK}" stroke-width="2.6" stroke-linecap="round"')
    for a in (-64, -32, 0, 32, 64):
        s, k = math.sin(math.radians(a)), math.cos(math.radians(a))
        f.solid(line([(s * 12 - k * 3, 235 + k * 12 + s * 3), (s * 31, 235 + k * 29), (s * 12 + k * 3, 235 + k * 12 - s * 3)]), c)
    f.solid(line([(26, 262), (24, 274), (48, 274), (46, 262)]), GOLD)
    return f.solid('M24 -274Q22 -292 36 -306Q38 -296 46 -292Q52 -282 48 -274Z', '#FF9A1E').mark('M31 -275Q32 -286 38 -292Q44 -284 42 -275Z',
            '#FFF08A')


def jamaica():
    f = Figure()
    f.put(palm(236, -26), -98).put(palm(196, 24), 118)
    f.wall(0, 0, 128, 20, '#B9783F').wall(0, 20, 112, 84, '#F7C95A').mark(''.join(box(x, 20, 3, 84) for x in range(-48, 52, 16)), '#D99A2E')
    f.windows(34, 44, 30, 36, 1, 1, 'box', 1).door(-20, 20, 32, 56, '#1F9E5A')
    f.hip(0, 98, 172, 72, '#D9A24A', .22).mark(''.join(f'M{x} -98l5 10l5 -10' for x in range(-84, 80, 10)), '#B57A2A')
    f.solid('M-120 -8Q-96 -30 -70 -10L-72 -2Q-96 -18 -118 0Z', '#E2504A')
    f.stroke(line([(92, 0), (100, 78)], False), WHITE, 5).solid('M46 -74Q58 -120 104 -116Q148 -108 152 -66Q126 -78 98 -76Q70 -82 46 -74Z', '#F25A4A')
    return f.mark('M78 -78Q84 -108 104 -116Q114 -100 118 -77Q98 -80 78 -78Z', '#FFE27A')


def athens():
    f = Figure()
    f.put(hill(330, 120, '#B9B56A'), 0).solid('M-124 -40Q-110 -92 -86 -104H92Q118 -88 128 -40Q70 -24 0 -30T-124 -40Z', '#D9CBA4')
    f.steps(0, 102, 226, 3, '#FFF6E2', 8).columns(0, 126, 182, 92, 7, '#FFFAF0', '#7C93C8').ledge(0, 216, 198, 10, WHITE)
    f.wall(0, 226, 190, 14, '#FFF2D8').ledge(0, 238, 204, 8, WHITE)
    f.gable(0, 246, 200, 46, '#FFF6E2').mark(line([(-66, 251), (0, 282), (66, 251)]), '#8FB4E8').mark(disc(0, 262, 8), GOLD)
    return f.put(cypress(74), -136, 20).put(cypress(62), 138, 16)


def cypress(h=90, green='#2E8A52'):
    return Figure().wall(0, 0, 7, 14,
                         '#8A5A34').solid(trace('M', 0, -h, 'C', h * .22, -h * .62, h * .19, -8, 0, -8, 'C', -h * .19, -8, -h * .22, -h * .62, 0, -h,
                                                'Z'),
            green)


def dublin():
    f, c = Figure(), '#B9B4A8'
    f.put(hill(240, 170, '#5CB85A', -10), -70).put(hill(230, 138, '#79C95A', 10), 84)
    f.wall(-58, 90, 54, 124, c).crenels(-58, 214, 62, c, 15).windows(-58, 108, 34, 90, 1, 3, 'slit', 1).flag(-62, 226, '#16964A', 40)
    f.wall(4, 90, 84, 74, mix(c, WHITE, .2)).crenels(4, 164, 88, c).windows(6, 104, 66, 44, 3, 1, 'slit')
    f.wall(0, 0, 320, 62, '#CFC7B4').solid('M-164 -58Q0 -112 164 -58V-44Q0 -96 -164 -44Z', '#E8E0CC')
    f.wall(0, 44, 150, 30, '#CFC7B4')
    for x, w, h in ((-108, 58, 40), (0, 88, 62), (108, 58, 40)):
        f.passage(x, 0, w, h, '#3F8FD8')
    return f


def rome():
    f, c = Figure(), '#E8C38A'
    f.solid('M-158 0V-132Q-150 -150 -110 -154L-86 -204Q0 -226 92 -200L158 -168V0Q0 24 -158 0Z', c)
    f.mark('M-150 -130Q0 -112 150 -132M-156 -88Q0 -70 156 -90M-158 -44Q0 -26 158 -46M-84 -180Q0 -168 100 -178', 'none',
           f'stroke="#FFE9C0" stroke-width="9"')
    for row, (up, n, reach) in enumerate(((10, 8, 142), (56, 8, 140), (99, 8, 136), (146, 5, 82))):
        for i in range(n):
            k = (i + .5) / n * 2 - 1
            x = math.sin(k * 1.25) / math.sin(1.25) * reach + (8 if row == 3 else 0)
            w = 23 * math.cos(k * .95) + 2
            bend = -15 * (1 - k * k)
            f.mark(trace('M', x - w / 2, -up - bend, 'v', -18, 'a', w / 2, w / 2, 0, 0, 1, w, 0, 'v', 18, 'Z'), gradient('#7A3E2A', '#A85E3A'))
    return f


def mexico():
    f, c = Figure(), '#E9B468'
    for i in range(7):
        w = 308 - i * 36
        f.wall(0, i * 27, w, 24, c, w - 20).ledge(0, i * 27 + 21, w - 12, 7, '#FFDA9A')
    f.wall(0, 0, 62, 190, '#F7D9A2', 46)
    f.mark(''.join(line([(-30 + k * .04, k), (30 - k * .04, k)], False) for k in range(10, 190, 11)), 'none', 'stroke="#B87A3A" stroke-width="3"')
    f.wall(0, 189, 86, 44, '#F2C47E').ledge(0, 232, 100, 10, '#E8437A').wall(0, 242, 66, 12, '#FFDA9A').passage(0, 189, 24, 32)
    cactus = Figure().solid('M-9 0V-84Q0 -98 9 -84V0ZM-9 -34H-24Q-32 -36 -32 -44V-62Q-25 -70 -18 -62V-48H-9ZM9 -46H22Q30 -48 30 -56V-72Q23 -80 16 -72V-60H9Z',
                            
                            
                            '#3FA857')
    return f.put(cactus, -146, 0, 1.15).put(cactus, 150, 0, .9, True)


def lion(c='#F4F7FF'):
    """a lion with a fish's tail that spouts water"""
    f = Figure()
    f.solid('M-26 0Q-50 -30 -30 -62Q-20 -84 -24 -112H30Q40 -70 34 -40Q32 -14 48 0Z', c)
    f.mark('M-26 -22q10 -12 20 0q10 -12 20 0q10 -12 20 0M-30 -44q10 -12 20 0q10 -12 20 0q10 -12 22 0M-22 -66q10 -12 18 0q10 -12 18 0q8 -12 18 0',
           'none', 'stroke="#9FB2DC" stroke-width="3.4"')
    f.solid('M-34 -112Q-44 -150 -12 -168Q30 -174 40 -140Q44 -112 30 -100Q0 -92 -34 -112Z', '#E6ECFA')
    f.solid('M-30 -118Q-44 -118 -44 -130Q-42 -142 -30 -146Q-22 -162 0 -158Q14 -148 10 -126Q0 -108 -30 -118Z', c)
    f.mark(disc(-16, 141, 4), DARK).mark('M-42 -132q8 -4 12 2M-38 -122q10 4 20 0', 'none', f'stroke="{DARK}" stroke-width="3" stroke-linecap="round"')
    return f.stroke('M-44 -124Q-84 -128 -92 -30', '#8FE0FF', 11).stroke('M-44 -124Q-84 -128 -92 -30', WHITE, 3)


def singapore():
    f = Figure()
    for x in (-64, 12, 88):
        f.wall(x, 0, 44, 214, '#8FC4EA', 34).windows(x, 10, 32, 196, 2, 9, 'box')
    f.solid('M-116 -214Q-110 -240 -70 -240H120Q152 -238 160 -222Q140 -212 100 -210H-96Q-110 -208 -116 -214Z', '#F0F5FF')
    f.mark('M-104 -222H146', 'none', 'stroke="#5C9FD8" stroke-width="4"')
    for x in (-70, -36, 16, 62, 104):
        f.put(cypress(26, '#3FAE5A'), x, 236)
    f.wall(-78, 0, 84, 20, '#D8E2F4').put(lion(), -70, 18, .92)
    return f


def toronto():
    f, c = Figure(), '#DDE3EF'
    f.wall(72, 0, 60, 118, '#86B4E8').windows(72, 8, 48, 102, 3, 6, 'box').wall(-70, 0, 56, 92, '#F0B27A').windows(-70, 8, 44, 76, 3, 4, 'box')
    f.dome(-8, 0, 118, 46, '#F4F7FF').solid('M-34 0Q-8 -50 -8 -196H8Q8 -50 34 0Z', c).mark('M0 -4V-190', 'none', 'stroke="#9FAECC" stroke-width="4"')
    f.hip(0, 190, 62, 12, c, 1.22, False).ledge(0, 200, 80, 14, '#E02E3C').windows(0, 200, 70, 14, 7, 1, 'box', .7).dome(0, 214, 66, 18, c, False)
    return f.wall(0, 226, 13, 32, c, 9).ledge(0, 256, 18, 7, '#E02E3C').wall(0, 262, 7, 44, c, 2)


def los_angeles():
    f = Figure()
    f.put(hill(250, 150, '#8DB85A', -10), -58).put(hill(240, 126, '#A6C468', 20), 76)
    f.wall(-34, 140, 130, 44, '#FFF3DC').ledge(-34, 182, 138, 7, WHITE).windows(-34, 146, 116, 32, 7, 1, 'arch', .5).wall(-34, 184, 60, 16, '#FFF3DC')
    f.dome(-34, 200, 58, 38, '#4FA08A').finial(-34, 235, 16)
    f.dome(-88, 189, 26, 16, '#4FA08A', False).dome(20, 189, 26, 16, '#4FA08A', False)
    f.solid('M-26 0Q-12 -60 -6 -108H12Q22 -60 54 0Z', '#8A86A8')
    f.mark('M12 -6L5 -100', 'none', f'stroke="#FFE27A" stroke-width="4" stroke-dasharray="12 9"')
    for x, h, lean in ((-140, 232, 12), (-74, 160, 8), (140, 244, -12), (78, 166, -8)):
        f.put(palm(h, lean), x)
    return f


def dubai():
    f = Figure()
    f.ledge(10, 0, 200, 14, '#F5E2B8').solid('M-50 -14V-290Q88 -238 92 -14Z', '#F4F9FF')
    f.mark('M-40 -24V-262Q66 -206 72 -24Z', gradient('#8FD6FF', '#2F8FE0'))
    f.mark(''.join(trace('M', -40, -up, 'Q', 14 - up * .05, -up - 10, 72 - (up / 262) ** 2 * 100, -up + 2)
                   for up in range(46, 240, 24)), 'none', f'stroke="{WHITE}" stroke-width="4"')
    f.wall(-52, 14, 12, 290, '#F4F9FF', 6).mark('M-44 -266Q76 -206 82 -16', 'none', 'stroke="#F4F9FF" stroke-width="7"')
    f.solid('M-46 -214Q-92 -210 -96 -196H-46Z', '#E8F0FC')
    return f.put(palm(78, 8), -96, 8).put(palm(66, -6), 124, 8)


def cairo():
    f = Figure()
    for x, w, h, c in ((-78, 170, 142, '#E8B45A'), (116, 130, 104, '#E8B45A'), (28, 250, 212, '#F4C66A')):
        f.solid(line([(x - w / 2, 0), (x, h), (x + w / 2, 0)]), c)
        f.mark(line([(x - w / 2 + 1, 1), (x, h - 2), (x - w * .12, 1)]), mix(c, '#A85E1E', .42), 'opacity=".75"')
        rows = ''.join(line([(x - w / 2 * (1 - k), h * k), (x + w / 2 * (1 - k), h * k)], False) for k in (.12, .24, .36, .48, .6, .72, .84))
        f.mark(rows, 'none', f'stroke="{mix(c, INK, .4)}" stroke-opacity=".38" stroke-width="2.4"')
    return f.put(palm(104, -12), -138).put(palm(84, 8), -112)


def stupa(f, x, up, w, h, c=GOLD):
    """bell-shaped tower drawn out into a needle"""
    f.ledge(x, up, w, h * .05, c).ledge(x, up + h * .05, w * .86, h * .05, c)
    d = (trace('M', x - w * .38, -up - h * .1, 'Q', x - w * .36, -up - h * .36, x - w * .13, -up - h * .44, 'Q', x - w * .05, -up - h * .7, x,
               -up - h, 'Q', x + w * .05, -up - h * .7, x + w * .13, -up - h * .44, 'Q', x + w * .36, -up - h * .36, x + w * .38, -up - h * .1, 'Z'))
    f.solid(d, c)
    lines = ''.join(line([(x - w * k, up + h * at), (x + w * k, up + h * at)], False) for at,
                    k in ((.17, .36), (.25, .33), (.46, .11), (.52, .09), (.58, .07), (.64, .06)))
    return f.mark(lines, 'none', f'stroke="{mix(c, "#A84E1B", .6)}" stroke-width="3"').shine(x + w * .17, up + h * .27, w * .05, h * .05)


def bangkok():
    f = Figure()
    f.wall(0, 0, 260, 30, '#FFF3DC').ledge(0, 28, 268, 7, '#F0A21E')
    for x, w, h in ((-98, 62, 152), (98, 62, 152), (-54, 62, 178), (54, 62, 178)):
        stupa(f, x, 35, w, h, '#FFCB45')
    f.wall(0, 30, 96, 44, '#FFF3DC', 86).flare(0, 74, 112, 20, '#E2504A', .7)
    stupa(f, 0, 92, 86, 214, '#FFC02E')
    f.passage(0, 30, 24, 34, '#A8402A', 'point')
    f.mark(''.join(box(x, 6, 12, 18, 5) for x in range(-110, 120, 22) if abs(x) > 16), '#8FC7E0',
           f'stroke="{DARK}" stroke-opacity=".4" stroke-width="1.6"')
    return f


def fountain(w=90, h=66):
    f = Figure()
    f.solid(trace('M', -w / 2, -16, 'H', w / 2, 'Q', w * .44, 0, w * .3, 0, 'H', -w * .3, 'Q', -w * .44, 0, -w / 2, -16, 'Z'), '#EFE4D0')
    f.wall(0, 14, 9, h * .46, '#EFE4D0')
    f.solid(trace('M', -w * .26, -h * .68, 'H', w * .26, 'Q', w * .16, -h * .5, 0, -h * .5, 'T', -w * .26, -h * .68, 'Z'),
            '#EFE4D0')
    jets = (''.join(trace('M', 0, -h * .68, 'Q', k * w * .2, -h * 1.12, k * w * .42, -18) for k in (-1, 1))
            + ''.join(trace('M', 0, -h * .68, 'Q', k * w * .1, -h * 1.02, k * w * .2, -h * .7) for k in (-1, 1)))
    f.mark(jets, 'none', 'stroke="#7FD8FF" stroke-width="6" stroke-linecap="round"')
    return f.mark(jets, 'none', f'stroke="{WHITE}" stroke-width="2.4" stroke-linecap="round"')


def madrid():
    f, c = Figure(), '#FFF0D8'
    f.wall(0, 0, 310, 130, c).ledge(0, 58, 316, 7, WHITE).ledge(0, 130, 320, 9, WHITE).windows(-98, 66, 100, 58, 5, 1, 'arch', .5)
    f.windows(98, 66, 100, 58, 5, 1, 'arch', .5).windows(-98, 8, 100, 46, 5, 1, 'box', .5).windows(98, 8, 100, 46, 5, 1, 'box', .5)
    f.mark(''.join(box(x, 139, 7, 14, 3) for x in range(-148, 152, 18)), WHITE, f'stroke="{DARK}" stroke-opacity=".4" stroke-width="1.6"')
    f.wall(0, 0, 102, 158, c).columns(0, 62, 92, 62, 5, WHITE, '#D8A078').ledge(0, 158, 112, 9, WHITE).gable(0, 167, 100, 30, c).clock(0, 145, 9)
    f.wall(0, 186, 42, 24, c).dome(0, 210, 46, 38, '#6E8FC0').finial(0, 246, 24)
    for x in (-137, 137):
        f.wall(x, 139, 40, 28, c).hip(x, 167, 48, 24, '#6E8FC0', .4).finial(x, 189, 16)
    return f.passage(0, 0, 34, 46).put(fountain(120, 74), 0, -12)


def sydney():
    f = Figure()
    f.ledge(0, 0, 320, 20, '#E8C49A').wall(0, 20, 292, 18, '#F5DDB8').windows(0, 21, 280, 15, 18, 1, 'box', .7)
    def shell(x, w, h, turn):
        d = trace('M', x, -38, 'Q', x + turn * w * .02, -38 - h * .75, x + turn * w, -38 - h, 'Q', x + turn * w * .94, -38 - h * .34, x
                  + turn * w * .74, -38, 'Z')
        f.solid(d, '#FBFCFF')
        f.mark(''.join(trace('M', x + turn * w * k, -38, 'Q', x + turn * w * (k + .06), -38 - h * .62, x + turn * w, -38 - h)
                       for k in (.2, .38, .56)), 'none', 'stroke="#A9B8DA" stroke-width="2.6" stroke-opacity=".8"')
    shell(-150, 70, 72, 1), shell(-118, 96, 130, 1), shell(-66, 116, 196, 1)
    shell(152, 66, 70, -1), shell(126, 80, 118, -1)
    shell(26, 84, 152, 1)
    return f


def seoul():
    f = Figure()
    f.wall(0, 0, 296, 88, '#D9D2C4')
    f.mark(''.join(line([(-146, up), (146, up)], False) for up in (22, 44, 66)), 'none', 'stroke="#A89E8C" stroke-width="2.6" stroke-opacity=".7"')
    for x in (-86, 0, 86):
        f.passage(x, 0, 46 if x else 56, 58 if x else 66)
    f.ledge(0, 86, 304, 9, '#EFE8DA').columns(0, 95, 234, 44, 8, '#D8432E', '#2F9E78').ledge(0, 137, 246, 8, '#3FB58A')
    f.flare(0, 142, 308, 50, '#4A6E8A', .62)
    f.columns(0, 190, 170, 28, 6, '#D8432E', '#2F9E78').ledge(0, 216, 180, 7, '#3FB58A').flare(0, 220, 238, 58, '#4A6E8A', .5)
    return f.ledge(0, 276, 124, 8, '#EFE8DA')


def milan():
    f, c = Figure(), '#FBF1EA'
    f.solid(line([(-150, 0), (-150, 96), (-98, 128), (-98, 140), (0, 206), (98, 140), (98, 128), (150, 96), (150, 0)]), c)
    for x, h in ((-150, 142), (-100, 182), (-50, 216), (50, 216), (100, 182), (150, 142)):
        f.wall(x, 0, 16, h - 30, c).gable(x, h - 30, 16, 36, '#FFFDF8').finial(x, h + 2, 14)
    for x, h in ((-125, 128), (-75, 164), (-25, 202), (25, 202), (75, 164), (125, 128)):
        f.gable(x, h - 32, 9, 30, '#FFFDF8')
    f.wall(0, 190, 26, 40, c).gable(0, 230, 24, 50, '#FFFDF8').finial(0, 276, 26)
    f.windows(0, 70, 38, 80, 1, 1, 'arch', .9)
    for x, w, h in ((-125, 22, 32), (-75, 26, 40), (0, 36, 54), (75, 26, 40), (125, 22, 32)):
        f.passage(x, 0, w, h, '#8A4A5E')
    return f.windows(-75, 62, 26, 50, 1, 1, 'arch', .8).windows(75, 62, 26, 50, 1, 1, 'arch', .8)


def vienna():
    f = wheel('#D64A5A', '#E8505A', 290, 10, '#8A5A6E')
    f.wall(0, 0, 250, 52, '#FFE3A0').ledge(0, 50, 258, 7, WHITE).windows(-76, 8, 80, 38, 5, 1).windows(76, 8, 80, 38, 5, 1)
    f.wall(0, 0, 56, 68, '#FFE3A0').gable(0, 68, 68, 20, WHITE).passage(0, 0, 24, 38)
    return f.hip(-82, 57, 90, 16, '#5FAE92', .8, False).hip(82, 57, 90, 16, '#5FAE92', .8, False)


def tokyo():
    f, red = Figure(), '#F0482E'
    for x in (-104, 104):
        f.wall(x, 0, 27, 214, red, 22).ledge(x, 0, 38, 20, '#3A2A4E')
    f.wall(0, 148, 252, 20, red).wall(0, 166, 24, 40, red).mark(box(0, 172, 15, 28, 2), GOLD)
    return f.solid('M-162 -206Q0 -190 162 -206L172 -236Q0 -216 -172 -236Z', red).solid('M-172 -234Q0 -214 172 -234L182 -256Q0 -232 -182 -256Z',
            '#3A2A4E')


def paper_lantern(c='#FFB03A'):
    return Figure().solid('M-11 0Q-16 -14 -10 -28H10Q16 -14 11 0Z', c).mark('M-6 -3Q-8 -14 -5 -25H5Q8 -14 6 -3Z', '#FFF3B0', 'opacity=".8"')


def chiang_mai():
    f = Figure()
    f.steps(0, 0, 240, 3, '#FFF3DC', 9).wall(0, 27, 168, 66, '#FFF3DC').columns(0, 27, 148, 62, 6, '#E8433A', '#8A2A3A')
    for up, w, h in ((88, 236, 52), (120, 190, 56), (154, 144, 66)):
        f.solid(trace('M', -w / 2, -up + 4, 'Q', -w * .26, -up - h * .4, 0, -up - h, 'Q', w * .26, -up - h * .4, w / 2, -up + 4, 'L', w * .4, -up
                      + 2, 'Q', w * .2, -up - h * .2, 0, -up - h * .72, 'Q', -w * .2, -up - h * .2, -w * .4, -up + 2, 'Z'),
                GOLD)
        f.solid(trace('M', -w * .4, -up + 2, 'Q', -w * .2, -up - h * .2, 0, -up - h * .72, 'Q', w * .2, -up - h * .2, w * .4, -up + 2, 'Z'),
                '#D8502E')
    f.finial(0, 216, 34).passage(0, 27, 30, 50, '#6A1E2E', 'point')
    for x, up, s in ((-118, 196, 1.1), (-74, 250, .9), (88, 236, 1.05), (128, 178, .9), (46, 282, .8), (-30, 288, .7)):
        f.put(paper_lantern(), x, up, s)
    return f


def jakarta():
    f = Figure()
    f.steps(0, 0, 216, 3, '#E8EDF4', 8).solid('M-86 -62Q-44 -54 -28 -24H28Q44 -54 86 -62L92 -78H-92Z', '#F7FAFF')
    f.wall(0, 76, 36, 172, '#FBFCFF', 20).mark(line([(0, 80), (0, 244)], False), 'none', 'stroke="#B4C2DC" stroke-width="3"')
    f.ledge(0, 246, 44, 10, '#E8EDF4')
    f.solid('M-22 -256Q-30 -276 -10 -290Q-8 -280 0 -276Q-2 -294 12 -308Q12 -292 22 -284Q30 -268 22 -256Z', GOLD)
    return f.mark('M-9 -258Q-12 -270 0 -280Q12 -270 9 -258Z', '#FFF3A0')


def raft():
    f = Figure()
    f.solid('M-70 -8Q-78 -16 -70 -20H76Q88 -26 92 -34Q92 -12 70 -8Z', '#D9B24A').mark('M-66 -14H78', 'none', 'stroke="#8A6A1E" stroke-width="2.6"')
    f.solid('M-10 -20Q-14 -46 0 -48Q14 -46 12 -20Z', '#E2504A').ball(1, 55, 8, '#F7C9A0').solid('M-18 -58Q0 -78 20 -58Z', '#E8C878')
    return f.stroke(line([(26, -2), (8, 84)], False), '#A8742E', 4)


def guilin():
    f = Figure()
    def karst(x, w, h, c):
        f.solid(trace('M', x - w / 2, 0, 'C', x - w * .52, -h * .5, x - w * .34, -h, x, -h, 'S', x + w * .52, -h * .5, x + w / 2, 0, 'Z'),
                c)
        f.mark(trace('M', x - w * .2, -h * .2, 'Q', x - w * .26, -h * .5, x - w * .08, -h * .8, 'M', x + w * .1, -h * .14, 'Q', x + w * .2, -h * .44,
                     x + w * .06, -h * .7),
               'none', f'stroke="{mix(c, INK, .45)}" stroke-opacity=".45" stroke-width="5" stroke-linecap="round"')
    karst(-108, 104, 176, '#6FC79A'), karst(112, 100, 198, '#6FC79A'), karst(-34, 122, 286, '#4FB07A'), karst(54, 96, 218, '#5CBF86')
    return pool(f, 300).put(raft(), 6, 8, 1.05)


def abu_dhabi():
    f, c = Figure(), '#FBFCFF'
    for x, h in ((-140, 240), (140, 240)):
        f.wall(x, 0, 22, h * .4, c).wall(x, h * .4, 16, h * .34, c).wall(x, h * .74, 11, h * .2, c).ledge(x, h * .4, 28, 6, GOLD)
        f.ledge(x, h * .74, 20, 6, GOLD).onion(x, h * .94, 14, 22, GOLD).finial(x, h * 1.03, 14)
    f.wall(0, 0, 236, 76, c).ledge(0, 74, 244, 8, '#E4EAF6')
    for x, w, h in ((-82, 62, 54), (82, 62, 54)):
        f.wall(x, 82, w - 12, 14, c).onion(x, 96, w, h, c).finial(x, 94 + h, 20)
    f.wall(0, 82, 104, 28, c).windows(0, 86, 92, 20, 7, 1, 'arch', .6).onion(0, 108, 126, 116, c).finial(0, 220, 34)
    for x in (-92, -56, 56, 92):
        f.passage(x, 0, 24, 52, '#2F9FB0', 'point')
    f.passage(0, 0, 44, 66, '#2F9FB0', 'point')
    return f.solid('M-118 6H118L140 -8H-140Z', '#5FD0E8').mark('M-100 0H-40M20 2H90', 'none',
            f'stroke="{WHITE}" stroke-width="3.4" stroke-linecap="round"')


def krakow():
    f, c = Figure(), '#D5694A'
    f.wall(0, 0, 84, 128, c).gable(0, 128, 92, 62, '#8A4A3A').windows(0, 60, 44, 60, 1, 1, 'arch', .8)
    f.wall(-66, 0, 64, 196, c).ledge(-66, 104, 70, 6, '#FFE0C0').ledge(-66, 194, 72, 7, '#FFE0C0').windows(-66, 112, 50, 76, 2, 2, 'slit', 1)
    f.windows(-66, 14, 50, 80, 2, 2, 'slit', 1)
    f.hip(-66, 200, 54, 24, '#4F9E86', .5, False)
    for x in (-90, -42):
        f.gable(x, 201, 12, 32, '#4F9E86').finial(x, 230, 10)
    f.gable(-66, 224, 30, 58, '#4F9E86').ledge(-66, 240, 28, 8, GOLD).finial(-66, 278, 26)
    f.wall(66, 0, 60, 158, c).ledge(66, 156, 68, 7, '#FFE0C0').windows(66, 100, 46, 50, 2, 1, 'slit', 1).windows(66, 14, 46, 76, 2, 2, 'slit', 1)
    f.wall(66, 163, 48, 14, c).dome(66, 177, 54, 34, '#4F9E86').wall(66, 206, 16, 14, '#FFE0C0').dome(66, 220, 20, 14, '#4F9E86', False)
    f.finial(66, 232, 18)
    return f.passage(0, 0, 32, 46)


SIGHTS = [london, miami, rio, berlin, paris, moscow, venice, istanbul, hongkong, bangalore, amsterdam, prague, new_york, jamaica, athens, dublin,
          rome, mexico,
          singapore, toronto, los_angeles, dubai, cairo, bangkok, madrid, sydney, seoul, milan, vienna, tokyo, chiang_mai, jakarta, guilin,
          abu_dhabi, krakow]
