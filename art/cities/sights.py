"""The sight that each city is known for: the building that players raise as their fourth.

At most 320 wide and 310 high, foot in the middle. Each must be known by its dark shape alone, so what one sees through
(between columns, under arches) is left open.
"""
import math

from cities.figure import DARK, GOLD, GLASS, WHITE, Figure, box, disc, line, trace
from kit import INK, gradient, mix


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


def wheel(colour, cabin, size=300, cabins=12, legs='#D8E0F4', wide=24, high=22):
    """a giant wheel with cabins so wide and high"""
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
        f.solid(box(x, y - high * .6, wide, high, min(8, high * .3)), cabin if i % 2 else mix(cabin, WHITE, .45))
        f.mark(box(x, y - high * .22, wide - 7, high * .42, 3), gradient('#BDEBFF', GLASS), f'stroke="{DARK}" stroke-opacity=".5" stroke-width="1.5"')
    return f.ball(0, up, 15, GOLD)


def tiers(f, x, up, w, floors, wall, roof, high=44, narrower=.84):
    """a pagoda: floors under hollow roofs, each smaller than the one below; gives the height of its top"""
    for i in range(floors):
        f.wall(x, up, w, high * .62, wall).windows(x, up + 3, w - 8, high * .5, max(1, 3 - i // 2), 1, 'box', .6)
        f.flare(x, up + high * .6, w * 1.34 + 24, high * .48, roof, .6)
        up, w, high = up + high, w * narrower, high * .96
    return up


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
    f = wheel('#4F8DF0', '#E2324B', cabins=14)
    return f.ledge(0, 0, 196, 12, '#EAF0FC').wall(0, 12, 84, 18, '#4F8DF0').windows(0, 13, 76, 16, 6, 1, 'box', .7).ledge(0, 29, 96, 7, WHITE)


def miami():
    f = Figure()
    f.put(palm(172, 16), -112).wall(56, 0, 104, 176, '#FF9CC6').ledge(56, 176, 114, 9, WHITE).windows(56, 14, 90, 150, 4, 5, 'box')
    f.wall(-20, 0, 92, 226, '#7FE3DC').wall(-20, 226, 66, 18, '#7FE3DC').ledge(-20, 222, 100, 8, WHITE).ledge(-20, 244, 74, 8, WHITE)
    f.wall(-20, 0, 20, 284, '#FFF3DC').ledge(-20, 284, 28, 8, '#FF6FB0').finial(-20, 290, 16)
    f.windows(-49, 18, 30, 190, 1, 6, 'box').windows(9, 18, 30, 190, 1, 6, 'box')
    f.mark(''.join(box(-20, 60 + i * 34, 9, 22, 4) for i in range(6)), '#FF6FB0')
    f.door(-20, 0, 26, 34, '#FF6FB0').ledge(56, 42, 110, 8, '#FFE27A').ledge(56, 86, 110, 5, '#FFE27A')
    return f.put(palm(118, -8), 118)


def rio():
    f = Figure()
    f.thread('M-106 -120L52 -272', DARK, 4.4).put(hill(130, 104, '#5DB455', 0), -94).put(hill(196, 262, '#8E7B78', 10), 58)
    f.mark('M16 -196Q30 -252 64 -260Q44 -214 40 -150Z', WHITE, 'opacity=".22"')
    f.solid('M-70 0Q-56 -52 -30 -66Q-8 -48 14 -56Q48 -88 76 -60Q102 -66 116 -40Q140 -28 156 0Z', '#47A84C')
    for x, up, w in ((58, 258, 46), (-106, 100, 40)):
        f.solid(box(x, up, w, 17, 5), '#F4F0E6').mark(box(x, up + 4, w - 12, 7, 2), GLASS).ledge(x, up + 15, w + 8, 6, '#E8504A')
    f.thread('M-46 -178V-158', DARK, 4.4).solid(box(-46, 128, 46, 32, 10), '#FFB81C')
    return f.mark(box(-46, 140, 36, 13, 4), gradient('#BDEBFF', GLASS), f'stroke="{DARK}" stroke-width="1.6"')


def berlin():
    f = Figure()
    f.wall(96, 120, 13, 130, '#DCE3EE', 8).ball(96, 236, 21, '#CBD8EC').mark(box(96, 233, 42, 6), '#8FA3C8').wall(96, 254, 6, 50, '#E2324B', 2)
    f.steps(0, 0, 290, 2, '#D8C7A2', 7).colonnade(0, 14, 262, 104, 6, '#F0DFB8')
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


def gondola(colour='#E0563A'):
    f = Figure().solid('M-92 -44Q-84 -12 -50 -2H50Q86 -12 98 -52L106 -50Q100 0 58 8H-52Q-96 4 -100 -42Z', '#3A2A5E')
    f.solid('M-16 -4Q-18 -26 0 -26H22Q28 -14 24 -4Z', colour).solid('M-60 -4Q-64 -44 -52 -46Q-42 -44 -42 -4Z', WHITE)
    f.mark('M-60 -16H-43M-61 -28H-44', 'none', f'stroke="{colour}" stroke-width="4"')
    return f.ball(-52, 54, 9, '#F7C9A0').ledge(-52, 61, 26, 5, '#FFE27A').stroke('M-44 -34L-20 16', '#8A5A34', 4)


def venice():
    f, c, lead = Figure(), '#FFF2DC', '#8FC0D2'
    for x, w, up in ((-24, 50, 98), (114, 50, 98), (45, 66, 112)):
        f.wall(x, 80, w * .72, up - 78, c).dome(x, up, w, w * .74, lead).finial(x, up + w * .7, 22)
    f.wall(45, 0, 200, 88, '#F7D9B0').ledge(45, 42, 206, 7, WHITE)
    for x, w in ((-34, 36), (5, 38), (45, 46), (85, 38), (124, 36)):
        f.solid(trace('M', x - w / 2, -84, 'V', -90, 'Q', x - w / 2, -104, x, -112, 'Q', x + w / 2, -104, x + w / 2, -90, 'V', -84, 'Z'), GOLD)
        f.mark(disc(x, 94, w * .2), '#3F7FD8').passage(x, 0, w - 14, 36, '#A8502E').windows(x, 50, w - 12, 30, 1, 1, 'arch', .9)
    f.wall(-108, 0, 58, 192, '#D4683E').mark(''.join(box(x, 8, 7, 178) for x in (-124, -108, -92)), '#F09A6A').ledge(-108, 190, 70, 9, WHITE)
    f.wall(-108, 199, 54, 36, '#F7E6CC').windows(-108, 200, 48, 34, 3, 1, 'arch', .6).ledge(-108, 235, 66, 8, WHITE)
    f.gable(-108, 243, 56, 54, '#4FB08A').finial(-108, 292, 16)
    for x, h in ((-146, 52), (132, 58), (146, 44)):        # mooring posts
        f.wall(x, 0, 8, h, WHITE).mark(''.join(box(x, up, 8, 6) for up in range(6, h - 6, 13)), '#E0563A').ball(x, h + 3, 5)
    f.solid(box(45, 0, 214, 17, 8), '#5FCDEE').mark('M-40 -10h46M84 -6h40', 'none', f'stroke="{WHITE}" stroke-width="3.4" stroke-linecap="round"')
    return f.put(gondola(), 42, 13, .66)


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
    """a ship with ribbed sails, lanterns and a house on its high stern"""
    f = pool(Figure(), 318)
    f.wall(112, 84, 62, 34, '#F7D08A').windows(112, 88, 54, 26, 3, 1, 'box', .6).flare(112, 116, 104, 30, '#2F9E86', .5)
    f.put(junk(), -14, 8, 1.52).solid('M-158 -66Q-146 -92 -124 -84L-112 -58Q-134 -66 -150 -54Z', GOLD).mark(disc(-138, 76, 4), DARK)
    f.flag(4, 298 - 34, GOLD, 34)
    f.mark('M-92 -74Q-40 -50 4 -60T88 -84', 'none', f'stroke="{DARK}" stroke-width="2.4"')
    for x, up in ((-66, 62), (-30, 56), (6, 60), (44, 66)):
        f.put(paper_lantern('#FFC02E'), x, up - 30, .8)
    return f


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
    f.wall(0, 0, 128, 62, '#C8643C').windows(-40, 18, 34, 34, 1, 1, 'box').windows(40, 18, 34, 34, 1, 1, 'box').door(0, 0, 28, 46, '#1F7F5A')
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
    f.ball(0, 192, 11, '#E2B04A')
    for side in (-1, 1):                                   # tulips
        f.solid(box(side * 108, 0, 92, 13, 6), '#3FA04A')
        for k, colour in enumerate(('#FF5A4E', '#FFD23A', '#FF8AC0')):
            f.mark(''.join(f'M{side * 108 + x + k * 8} -8q-9 -12 -5 -19l5 5l5 -5q4 7 -5 19Z' for x in (-38, -12, 14)), colour,
                   f'stroke="{mix(colour, INK, .45)}" stroke-width="1.6"')
    return f


def prague():
    f = Figure()
    f.put(hill(310, 112, '#6DB85A'), 0)
    f.wall(0, 92, 196, 56, '#F7E3B8').windows(0, 98, 184, 44, 9, 2, 'box').hip(0, 148, 206, 30, '#D9603A', .9)
    for x, h in ((-26, 78), (18, 78)):
        f.wall(x, 172, 30, h, '#D8CDB8').windows(x, 184, 22, h - 22, 1, 2, 'slit', 1).gable(x, 172 + h, 30, 50, '#4F8F7E').finial(x, 218 + h, 14)
    f.wall(-4, 172, 20, 44, '#D8CDB8').wall(72, 148, 26, 44, '#F7E3B8').cone(72, 192, 34, 40, '#D9603A').wall(-84, 148, 26, 34, '#F7E3B8')
    f.cone(-84, 182, 34, 36, '#D9603A')
    f.wall(0, 0, 308, 50, '#D2BE98')
    for x in (-112, -38, 38, 112):
        f.passage(x, 0, 50, 34, '#3F8FD8')
    f.ledge(0, 48, 316, 9, '#EBDAB4')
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
    f.put(palm(206, 34), -114).put(palm(160, -20), 118)
    f.wall(-6, 0, 128, 20, '#B9783F').wall(-6, 20, 112, 84, '#F7C95A').mark(''.join(box(x, 20, 3, 84) for x in range(-54, 46, 16)), '#D99A2E')
    f.windows(26, 44, 30, 36, 1, 1, 'box', 1).door(-28, 20, 32, 56, '#1F9E5A')
    f.hip(-6, 98, 168, 72, '#D9A24A', .22).mark(''.join(f'M{x} -98l5 10l5 -10' for x in range(-88, 70, 10)), '#B57A2A')
    f.solid('M-150 -6Q-128 -30 -98 -10L-100 -2Q-126 -18 -148 0Z', '#1F9E5A')
    f.stroke(line([(90, 0), (98, 78)], False), WHITE, 5).solid('M46 -74Q58 -120 102 -116Q146 -108 150 -66Q124 -78 96 -76Q70 -82 46 -74Z', '#F25A4A')
    return f.mark('M76 -78Q82 -108 102 -116Q112 -100 116 -77Q96 -80 76 -78Z', '#FFE27A')


def athens():
    f = Figure()
    f.put(hill(312, 96, '#B9B56A'), 0).solid('M-122 -30Q-118 -72 -104 -86H106Q122 -70 126 -30Q70 -18 0 -22T-122 -30Z', '#D9CBA4')
    f.mark('M-84 -44L-70 -70M-20 -40L-8 -64M52 -42L62 -72', 'none', 'stroke="#A8966A" stroke-width="4" stroke-linecap="round" stroke-opacity=".7"')
    f.steps(0, 84, 246, 3, '#FFF6E2', 8).colonnade(0, 108, 204, 96, 6, '#FFFAF0', .44).ledge(0, 202, 220, 10, WHITE)
    f.wall(0, 212, 212, 16, '#FFF2D8').mark(''.join(box(x, 214, 9, 12) for x in range(-90, 98, 20)), '#E8B46A').ledge(0, 226, 228, 8, WHITE)
    f.gable(0, 234, 224, 52, '#FFF6E2').mark(line([(-74, 239), (0, 274), (74, 239)]), '#8FB4E8').mark(disc(0, 251, 9), GOLD)
    return f.put(cypress(74), -138, 8).put(cypress(62), 140, 6)


def cypress(h=90, green='#2E8A52'):
    return Figure().wall(0, 0, 7, 14,
                         '#8A5A34').solid(trace('M', 0, -h, 'C', h * .22, -h * .62, h * .19, -8, 0, -8, 'C', -h * .19, -8, -h * .22, -h * .62, 0, -h,
                                                'Z'),
            green)


def dublin():
    """a round tower, a small castle and a stone cross on a green hill"""
    f, c, moss = Figure(), '#BDB7AC', '#9FB08A'
    f.wall(10, 54, 112, 78, mix(c, WHITE, .2)).crenels(10, 132, 116, c, 14).windows(22, 66, 66, 54, 3, 1, 'slit', 1)
    f.passage(-18, 50, 26, 42, '#4A3A5E')
    f.wall(48, 54, 48, 116, c).crenels(48, 170, 56, c, 13).windows(48, 120, 26, 40, 1, 1, 'slit', 1).flag(48, 180, '#16964A', 42)
    f.wall(-72, 50, 50, 176, c, 38).ledge(-72, 224, 48, 8, WHITE).cone(-72, 231, 48, 60, '#7E8E98')
    f.windows(-72, 188, 26, 32, 1, 1, 'arch', .6).windows(-72, 96, 26, 80, 1, 2, 'slit', 1)
    f.solid('M-158 0Q-140 -40 -96 -56Q-30 -74 40 -62Q120 -62 158 0Z', '#5CB85A')
    f.solid('M-158 0Q-110 -34 -30 -30Q50 -22 158 0Z', '#79CB5A')
    f.wall(110, 14, 20, 138, moss, 15).ledge(110, 12, 48, 12, moss).solid(box(110, 108, 76, 16, 3), moss)
    f.stroke(disc(110, 116, 23), mix(moss, WHITE, .2), 8).mark(disc(110, 116, 7), mix(moss, INK, .3))
    return f.mark('M106 -34h8M106 -50h8M106 -66h8M106 -82h8M80 -116h10M130 -116h10', 'none', f'stroke="{mix(moss, INK, .4)}" stroke-width="3"')


def rome():
    f, c = Figure(), '#E8C38A'
    arches = []                                            # one can look through them
    for row, (up, n, reach) in enumerate(((10, 8, 142), (56, 8, 140), (99, 8, 136), (146, 5, 82))):
        for i in range(n):
            k = (i + .5) / n * 2 - 1
            x = math.sin(k * 1.25) / math.sin(1.25) * reach + (8 if row == 3 else 0)
            w = 23 * math.cos(k * .95) + 2
            arches.append((x - w / 2, -up + 15 * (1 - k * k), w))
    f.solid('M-158 0V-132Q-150 -150 -110 -154L-86 -204Q0 -226 92 -200L158 -168V0Q0 24 -158 0Z'
            + ''.join(trace('M', x, y, 'h', w, 'v', -18, 'a', w / 2, w / 2, 0, 0, 0, -w, 0, 'Z') for x, y, w in arches), c)
    f.mark('M-150 -130Q0 -112 150 -132M-156 -88Q0 -70 156 -90M-158 -44Q0 -26 158 -46M-84 -180Q0 -168 100 -178', 'none',
           f'stroke="#FFE9C0" stroke-width="9"')
    for x, y, w in arches:
        f.mark(trace('M', x, y, 'v', -18, 'a', w / 2, w / 2, 0, 0, 1, w, 0, 'v', 18, 'Z'), gradient('#7A3E2A', '#A85E3A'))
    return f


def mexico():
    f, c = Figure(), '#E9B468'
    for i in range(7):
        w = 312 - i * 36
        f.wall(0, i * 27, w, 24, c, w - 20).ledge(0, i * 27 + 21, w - 12, 7, '#FFDA9A')
    f.wall(0, 0, 66, 190, '#F7D9A2', 48)
    f.mark(''.join(line([(-31 + k * .04, k), (31 - k * .04, k)], False) for k in range(10, 190, 11)), 'none', 'stroke="#B87A3A" stroke-width="3"')
    f.wall(0, 189, 92, 48, '#F2C47E').windows(0, 198, 80, 30, 3, 1, 'box', .5).ledge(0, 236, 108, 10, '#E8437A').wall(0, 246, 72, 13, '#FFDA9A')
    f.ledge(0, 258, 82, 8, '#3FB8A0').passage(0, 189, 22, 34)
    for side in (-1, 1):                                   # snakes' heads beside the stairs
        f.put(Figure().solid('M0 0V-26Q2 -42 20 -40Q36 -38 40 -26L24 -22L38 -14L30 0Z', '#3FB8A0').mark(disc(20, 31, 3.4), WHITE),
              side * 36, 0, 1, side < 0)
    return f


def lion(c='#F4F7FF'):
    """a lion with a fish's tail that spouts water"""
    f, edge = Figure(), '#8FA3D8'
    f.solid('M-26 0Q-50 -30 -30 -62Q-20 -84 -24 -112H30Q44 -74 40 -48Q40 -22 62 -16Q66 -4 48 0Z', c)
    for x, up, w in ((-30, 16, 12), (-36, 32, 12), (-34, 48, 11), (-28, 64, 10)):
        f.mark(f'M{x} {-up}' + f'q{w} -12 {2 * w} 0' * 3, 'none', f'stroke="{edge}" stroke-width="3"')
    curl = lambda i, r: (6 + math.cos(i * math.pi / 10) * r, -132 - math.sin(i * math.pi / 10) * r)
    f.solid(trace('M', *curl(-8, 40)) + ''.join(trace('Q', *curl(i, 62), *curl(i + 1, 40)) for i in range(-7, 10, 2)) + 'Z', '#C9D6F6')
    f.mark(''.join(trace('M', *curl(i, 30), 'L', *curl(i, 42)) for i in range(-6, 9, 2)), 'none',
           f'stroke="{edge}" stroke-width="3.4" stroke-linecap="round"')
    f.solid(disc(20, 158, 9), c).solid(disc(-24, 159, 8), c)
    f.solid('M-32 -140Q-28 -162 -4 -162Q24 -160 24 -132Q22 -104 -6 -102H-30Q-46 -104 -46 -118Q-46 -134 -32 -140Z', c)
    f.mark('M-49 -126Q-46 -137 -32 -135Q-34 -124 -43 -121Z', DARK).mark(disc(-14, 141, 4.6), DARK)
    f.mark(disc(-26, 116, 1.8) + disc(-20, 112, 1.8) + disc(-20, 119, 1.8), edge)
    f.mark('M-43 -121Q-40 -110 -28 -108M-22 -152Q-14 -156 -6 -151', 'none', f'stroke="{DARK}" stroke-width="3.4" stroke-linecap="round"')
    return f.stroke('M-45 -110Q-82 -116 -94 -24', '#6FD0FF', 11).mark('M-45 -111Q-82 -117 -94 -24', 'none',
            f'stroke="{WHITE}" stroke-width="3.4" stroke-linecap="round"')


def singapore():
    """the lion with a fish's tail, before gardens as high as houses"""
    f = Figure()
    for x, h, w in ((112, 214, 78), (64, 150, 60), (-118, 120, 56)):
        f.solid(trace('M', x - 11, 0, 'Q', x - 4, -h * .55, x - w * .42, -h * .9, 'H', x + w * .42, 'Q', x + 4, -h * .55, x + 11, 0, 'Z'), '#B45AA8')
        f.mark(trace('M', x - 5, -4, 'Q', x, -h * .6, x - w * .24, -h * .88, 'M', x, -4, 'V', -h * .88, 'M', x + 5, -4, 'Q', x, -h * .6, x + w * .24,
                     -h * .88), 'none', 'stroke="#7CE08A" stroke-width="3.4"')
        f.solid(trace('M', x - w * .56, -h * .88, 'Q', x, -h * .78, x + w * .56, -h * .88, 'Q', x + w * .44, -h, x, -h, 'T', x - w * .56, -h * .88,
                      'Z'),
                '#4FC46A')
    return pool(f, 316).ledge(0, 12, 130, 16, '#DCE6F8').put(lion(), -2, 27, 1.52)


def toronto():
    f, c = Figure(), '#DDE3EF'
    f.wall(72, 0, 60, 118, '#86B4E8').windows(72, 8, 48, 102, 3, 6, 'box').wall(-70, 0, 56, 92, '#F0B27A').windows(-70, 8, 44, 76, 3, 4, 'box')
    f.dome(-8, 0, 118, 46, '#F4F7FF').solid('M-34 0Q-8 -50 -8 -196H8Q8 -50 34 0Z', c).mark('M0 -4V-190', 'none', 'stroke="#9FAECC" stroke-width="4"')
    f.hip(0, 190, 62, 12, c, 1.22, False).ledge(0, 200, 80, 14, '#E02E3C').windows(0, 200, 70, 14, 7, 1, 'box', .7).dome(0, 214, 66, 18, c, False)
    return f.wall(0, 226, 13, 32, c, 9).ledge(0, 256, 18, 7, '#E02E3C').wall(0, 262, 7, 44, c, 2)


def los_angeles():
    """white letters on a green hill, and the stargazers' house below them"""
    f = Figure()
    f.solid('M-160 0Q-140 -16 -135 -70Q-130 -124 -108 -138Q-60 -168 0 -170Q60 -168 108 -138Q130 -124 135 -70Q140 -16 160 0Z', '#9CC25C')
    for d, x, up in (('M0 0V-58H16Q32 -58 32 -44T16 -30H0M16 -30Q36 -30 36 -15T16 0H0', -112, 137), ('M0 0V-58', -54, 160),
                     ('M0 0V-58L32 0V-58', -30, 166), ('M32 -46Q27 -58 16 -58Q0 -58 0 -29T16 0Q32 0 32 -25H19', 27, 160),
                     ('M16 -58Q33 -58 33 -29T16 0T-1 -29T16 -58Z', 84, 138)):
        f.put(Figure().stroke(d, '#FFFDF4', 11), x, up)
    f.solid('M-160 0Q-110 -30 -92 -64Q-60 -98 0 -98Q60 -98 92 -64Q110 -30 160 0Z', '#74AC4E')
    f.wall(0, 42, 158, 44, '#FFF3DC').ledge(0, 84, 166, 7, WHITE).windows(0, 48, 144, 34, 7, 1, 'arch', .5).wall(0, 86, 66, 16, '#FFF3DC')
    f.dome(0, 102, 66, 42, '#4FA08A').finial(0, 141, 12).dome(-62, 91, 32, 20, '#4FA08A', False).dome(62, 91, 32, 20, '#4FA08A', False)
    f.solid('M-36 0Q-16 -24 -11 -44H11Q16 -24 36 0Z', '#FFE9BC').door(0, 42, 22, 30, '#8A5A3E')
    for x, h, lean in ((-128, 112, 8), (-98, 78, -6), (130, 100, -8), (100, 74, 6)):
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
    for x, w, h, c in ((26, 224, 214, '#F4C66A'), (110, 98, 88, '#E8B45A')):
        f.solid(line([(x - w / 2, 0), (x, h), (x + w / 2, 0)]), c)
        f.mark(line([(x - w / 2 + 1, 1), (x, h - 2), (x - w * .12, 1)]), mix(c, '#A85E1E', .42), 'opacity=".75"')
        rows = ''.join(line([(x - w / 2 * (1 - k), h * k), (x + w / 2 * (1 - k), h * k)], False) for k in (.12, .24, .36, .48, .6, .72, .84))
        f.mark(rows, 'none', f'stroke="{mix(c, INK, .4)}" stroke-opacity=".38" stroke-width="2.4"')
    sphinx = Figure().solid('M-62 0Q-66 -18 -52 -20H-26Q-30 -44 -20 -50H8Q40 -48 66 -46Q92 -40 94 -14L98 0Z', '#E2A04A')
    sphinx.mark('M46 0Q40 -26 62 -30M-24 -2H40', 'none', 'stroke="#9A5E24" stroke-width="3" stroke-linecap="round"')
    sphinx.solid('M-42 -34L-36 -84Q-30 -104 -8 -104Q14 -104 20 -84L26 -34Q14 -38 8 -54H-24Q-30 -38 -42 -34Z', '#F7C85A')
    sphinx.mark('M-36 -70L-27 -72M-38 -56L-27 -58M-39 -44L-30 -46M20 -70L11 -72M22 -56L11 -58M23 -44L14 -46M-24 -94L-20 -86M8 -94L4 -86M-8 -103V-92',
                'none', 'stroke="#3F7FD8" stroke-width="5"')
    sphinx.solid('M-24 -74Q-24 -90 -8 -90T8 -74Q8 -50 -8 -48Q-24 -50 -24 -74Z', '#EDB464')
    sphinx.mark('M-16 -72h4M-4 -72h4M-13 -58h10', 'none', f'stroke="{DARK}" stroke-width="3" stroke-linecap="round"')
    return f.put(sphinx, -78, 0, 1.22)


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
    f, c, roof = Figure(), '#FFF4E2', '#6E8FC0'
    f.wall(0, 0, 310, 104, c).ledge(0, 50, 316, 7, WHITE).ledge(0, 104, 318, 8, WHITE)
    for x in (-98, 98):
        f.windows(x, 56, 84, 46, 4, 1, 'arch', .5).windows(x, 8, 84, 40, 4, 1, 'box', .5)
    for x, up, h in ((-66, 112, 30), (-88, 112, 24), (66, 112, 30), (88, 112, 24), (-48, 164, 26), (48, 164, 26)):
        f.wall(x, up, 9, h * .6, c).gable(x, up + h * .6, 11, h * .8, WHITE)
    for x in (-132, 132):
        f.wall(x, 104, 46, 52, c).windows(x, 112, 36, 38, 2, 1, 'arch', .6).ledge(x, 155, 54, 7, WHITE).gable(x, 162, 42, 44, roof).finial(x, 202, 18)
    f.wall(0, 0, 108, 158, c).columns(0, 56, 96, 62, 5, WHITE, '#D8A078').ledge(0, 156, 116, 9, WHITE).clock(0, 138, 10, '#D83A32')
    f.wall(0, 164, 70, 52, c).windows(0, 172, 58, 38, 3, 1, 'arch', .6).ledge(0, 215, 80, 8, WHITE).dome(0, 222, 58, 40, roof)
    f.flag(0, 252, '#F2B01E', 48)
    f.solid(box(0, 0, 168, 12, 6), '#E2D2B4').put(fountain(132, 84), 0, 4)
    for side in (-1, 1):                                   # two lions draw the fountain's chariot
        beast = Figure().solid('M-22 0V-16Q-20 -28 -4 -28H12Q22 -26 22 -12V0H14V-10H-12V0Z', '#F2C47A').ball(-18, 30, 11, '#D8923E')
        f.put(beast, side * -84, 4, 1, side < 0)
    return f


def sydney():
    f = Figure()
    f.ledge(0, 0, 320, 20, '#E8C49A').wall(0, 20, 292, 18, '#F5DDB8').windows(0, 21, 280, 15, 18, 1, 'box', .7)
    def shell(x, w, h, turn):
        d = trace('M', x, -38, 'Q', x + turn * w * .02, -38 - h * .75, x + turn * w, -38 - h, 'Q', x + turn * w * .94, -38 - h * .34, x
                  + turn * w * .74, -38, 'Z')
        f.solid(d, '#FBFCFF')
        f.mark(''.join(trace('M', x + turn * w * k, -38, 'Q', x + turn * w * (k + .06), -38 - h * .62, x + turn * w, -38 - h)
                       for k in (.2, .38, .56)), 'none', 'stroke="#A9B8DA" stroke-width="2.6" stroke-opacity=".8"')
    shell(-4, 92, 196, -1), shell(-52, 62, 118, -1), shell(-98, 46, 66, -1)
    shell(4, 84, 158, 1), shell(52, 62, 96, 1), shell(98, 46, 54, 1)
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
    f = wheel('#9A5A6E', '#E23A4A', 276, 8, '#7A4A66', 42, 30)
    f.wall(0, 0, 250, 46, '#FFE3A0').ledge(0, 44, 258, 7, WHITE).windows(-76, 6, 80, 36, 5, 1).windows(76, 6, 80, 36, 5, 1)
    f.hip(-82, 51, 90, 16, '#5FAE92', .8, False).hip(82, 51, 90, 16, '#5FAE92', .8, False)
    return f.wall(0, 0, 60, 62, '#FFE3A0').gable(0, 62, 74, 24, WHITE).passage(0, 0, 26, 40)


def tokyo():
    """a gate of red beams before a pagoda with five roofs"""
    f, red, slate = Figure(), '#F0482E', '#5F5FB0'
    f.steps(-84, 0, 132, 2, '#EDE6DA', 8)
    f.finial(-84, tiers(f, -84, 16, 80, 5, '#FFF3EC', slate, 49, .86) - 4, 44)
    f.mark(box(-84, 16, 22, 24, 3), '#8A2A2E')
    for x in (36, 126):
        f.wall(x, 0, 19, 148, red, 15).ledge(x, 0, 28, 14, '#3A2A4E')
    f.wall(81, 104, 130, 15, red).wall(81, 118, 18, 26, red).mark(box(81, 120, 11, 20, 2), GOLD)
    f.solid('M2 -144Q81 -132 160 -144L166 -164Q81 -150 -4 -164Z', red)
    return f.solid('M-4 -162Q81 -148 166 -162L172 -178Q81 -160 -10 -178Z', '#3A2A4E')


def paper_lantern(c='#FFB03A'):
    return Figure().solid('M-11 0Q-16 -14 -10 -28H10Q16 -14 11 0Z', c).mark('M-6 -3Q-8 -14 -5 -25H5Q8 -14 6 -3Z', '#FFF3B0', 'opacity=".8"')


def chiang_mai():
    f = Figure()
    f.steps(0, 0, 296, 3, '#FFF3DC', 9).wall(0, 27, 184, 66, '#FFF3DC').columns(0, 27, 164, 62, 6, '#E8433A', '#8A2A3A')
    for x in (-118, 118):
        stupa(f, x, 27, 54, 128)
    for up, w, h in ((88, 262, 58), (124, 210, 62), (162, 156, 74)):
        f.solid(trace('M', -w / 2, -up + 4, 'Q', -w * .26, -up - h * .4, 0, -up - h, 'Q', w * .26, -up - h * .4, w / 2, -up + 4, 'L', w * .4, -up
                      + 2, 'Q', w * .2, -up - h * .2, 0, -up - h * .72, 'Q', -w * .2, -up - h * .2, -w * .4, -up + 2, 'Z'),
                GOLD)
        f.solid(trace('M', -w * .4, -up + 2, 'Q', -w * .2, -up - h * .2, 0, -up - h * .72, 'Q', w * .2, -up - h * .2, w * .4, -up + 2, 'Z'),
                '#D8502E')
        for x in (-w / 2, w / 2):                          # horns at the ends of the eaves
            f.stroke(trace('M', x, -up + 2, 'Q', x * 1.1, -up - 2, x * 1.1, -up - 15), GOLD, 5)
    f.finial(0, 232, 40).passage(0, 27, 32, 54, '#6A1E2E', 'point')
    for side in (-1, 1):                                   # white elephants beside the stairs
        elephant = Figure().stroke('M-24 -28Q-38 -24 -36 -8', '#FFF6EA', 7).solid('M-22 0V-18Q-24 -38 0 -38Q26 -38 26 -14V0H14V-10H-8V0Z', '#FFF6EA')
        elephant.ball(-20, 32, 12, '#FFF6EA').mark('M-16 -42Q-4 -38 -8 -22Q-18 -22 -18 -34Z', '#E8D2C4').mark(disc(-26, 34, 2.4), DARK)
        f.put(elephant.mark(box(6, 22, 20, 16, 3), '#E8433A'), side * 58, 4, 1, side > 0)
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
    """steep green hills behind two pagodas that stand in the lake"""
    f = Figure()
    for x, w, h, c in ((-62, 120, 216, '#6FC79A'), (126, 64, 150, '#7FD0A6'), (40, 142, 298, '#4FB07A')):
        f.solid(trace('M', x - w / 2, 0, 'C', x - w * .52, -h * .5, x - w * .34, -h, x, -h, 'S', x + w * .52, -h * .5, x + w / 2, 0, 'Z'), c)
        f.mark(trace('M', x - w * .2, -h * .3, 'Q', x - w * .26, -h * .55, x - w * .08, -h * .84, 'M', x + w * .1, -h * .24, 'Q', x + w * .2, -h * .5,
                     x + w * .06, -h * .74), 'none', f'stroke="{mix(c, INK, .45)}" stroke-opacity=".4" stroke-width="5" stroke-linecap="round"')
        f.mark(''.join(disc(x + dx * w, h * up, r) for dx, up, r in ((-.12, .9, 9), (.04, .95, 11), (.14, .87, 8), (-.24, .62, 8), (.26, .5, 9))),
               mix(c, '#2F9A4A', .5), 'opacity=".8"')
    pool(f, 318)
    for x, w, floors, high, roof in ((-104, 64, 5, 43, '#E8A23A'), (98, 50, 4, 36, '#B8C4D8')):
        f.ledge(x, 12, w + 36, 11, '#E8E2D2')
        f.finial(x, tiers(f, x, 23, w, floors, '#F7EEDC', roof, high, .87) - 3, 30)
    return f.put(raft(), 0, 2, .96)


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
