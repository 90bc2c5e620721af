"""The palace at the shore, and the small houses around: what stands in a city from the first day."""
from cities.figure import DARK, GOLD, WHITE, box, line, trace
from cities.plants import tree
from cities.roofs import top
from cities.sights import stupa
from kit import INK, mix


def winged(f, s):
    """three proud roofs over long rows of windows"""
    f.wall(0, 0, 270, 96, s.walls).ledge(0, 46, 276, 6, s.trim).ledge(0, 94, 280, 8, s.trim)
    for x in (-84, 84):
        f.windows(x, 52, 70, 42, 3, 1, s.panes, .5).windows(x, 6, 70, 38, 3, 1, 'box', .5)
    if s.top not in ('crenel', 'garden', 'deco', 'dome', 'onion'):
        f.hip(0, 102, 268, 26, s.roof, .92)
    else:
        f.mark(''.join(box(x, 102, 6, 11, 3) for x in range(-128, 132, 16)), s.trim, f'stroke="{DARK}" stroke-opacity=".45" stroke-width="1.6"')
    for x in (-118, 118):
        f.wall(x, 0, 46, 122, s.walls).windows(x, 10, 34, 106, 1, 3, s.panes, .6).ledge(x, 120, 54, 7, s.trim)
        top(f, s, x, 125, 36, 44)
    f.wall(0, 0, 92, 132, s.walls).columns(0, 50, 82, 60, 4, s.trim, mix(s.walls, INK, .45)).ledge(0, 110, 100, 7, s.trim)
    f.ledge(0, 130, 104, 8, s.trim)
    return top(f, s, 0, 137, 74, 62).steps(0, 0, 92, 2, s.trim, 6).door(0, 12, 30, 34, s.accent)


def halls(f, s):
    """hall upon hall under hollow roofs"""
    f.steps(0, 0, 284, 3, s.trim, 9).columns(0, 27, 224, 48, 8, s.walls, mix(s.roof, INK, .35)).flare(0, 74, 292, 46, s.roof, .62)
    f.wall(0, 116, 130, 34, s.walls).windows(0, 120, 118, 26, 5, 1, s.panes, .6).flare(0, 148, 200, 50, s.roof, .46)
    if s.top == 'stupa':
        return stupa(f, 0, 190, 46, 62).passage(0, 27, 36, 44, '#7A1F2E', 'point')
    return f.ledge(0, 196, 88, 7, s.trim).passage(0, 27, 36, 44, '#7A1F2E', 'box')


def gothic(f, s):
    """long, with a needle on every pillar"""
    f.wall(0, 0, 296, 74, s.walls).ledge(0, 36, 300, 5, s.trim).ledge(0, 72, 302, 7, s.trim)
    f.windows(0, 40, 280, 32, 14, 1, 'point', .5).windows(0, 4, 280, 30, 14, 1, 'box', .5).hip(0, 79, 290, 24, s.roof, .94, False)
    for x in range(-140, 141, 28):
        f.wall(x, 0, 8, 84, s.trim).gable(x, 84, 11, 24, s.trim)
    f.wall(-112, 0, 62, 142, s.walls).windows(-112, 20, 46, 112, 2, 3, 'point', .6).ledge(-112, 140, 70, 7, s.trim).crenels(-112, 147, 66, s.trim, 12)
    for x in (-143, -81):
        f.gable(x, 142, 12, 36, s.trim)
    f.flag(-112, 150, s.accent, 40).wall(30, 70, 46, 56, s.walls).windows(30, 78, 34, 42, 2, 1, 'point', .6).ledge(30, 125, 54, 6, s.trim)
    f.gable(30, 131, 48, 70, s.roof).finial(30, 197, 18)
    f.wall(120, 0, 44, 116, s.walls).windows(120, 14, 32, 94, 2, 3, 'point', .6).ledge(120, 115, 52, 6, s.trim).gable(120, 121, 46, 54, s.roof)
    return f.finial(120, 171, 16).passage(30, 0, 32, 34, kind='point')


def fort(f, s):
    """round towers on thick walls"""
    f.wall(0, 60, 132, 66, mix(s.walls, WHITE, .25)).windows(0, 82, 112, 36, 5, 1, s.panes, .5).ledge(0, 125, 142, 7, s.trim)
    top(f, s, 0, 131, 92, 58)
    f.wall(0, 0, 262, 70, s.walls).ledge(0, 68, 266, 6, s.trim).crenels(0, 74, 250, s.walls, 14)
    for x in (-118, -52, 52, 118):
        w, h = (62, 112) if abs(x) > 60 else (40, 86)
        f.wall(x, 0, w, h, s.walls, w * .88).windows(x, h * .4, w * .6, h * .5, 1, 1, 'slit', 1).ledge(x, h - 2, w + 4, 9, s.trim)
        f.crenels(x, h + 7, w, s.walls, 14)
        if abs(x) > 60:
            f.flag(x, h + 12, s.accent, 44)
    return f.passage(0, 0, 44, 56, mix(s.roof, INK, .3))


def terraces(f, s):
    """a house on steps, with awnings and trees"""
    f.arches(0, 0, 292, 48, s.walls, 9, .62).ledge(0, 46, 300, 8, s.trim)
    f.wall(14, 54, 214, 46, s.walls).windows(14, 58, 196, 40, 7, 1, 'arch', .56).ledge(14, 98, 222, 7, s.trim)
    for i in range(7):
        x = -70 + i * 28
        f.mark(line([(x - 12, 84), (x - 15, 74), (x + 15, 74), (x + 12, 84)]), s.accent if i % 2 else WHITE,
               f'stroke="{DARK}" stroke-opacity=".5" stroke-width="1.6"')
    f.wall(34, 105, 118, 40, s.walls).windows(34, 110, 102, 30, 4, 1, 'arch', .56).hip(34, 145, 138, 28, s.roof, .62)
    f.wall(96, 105, 36, 74, s.walls).windows(96, 128, 24, 44, 1, 1, 'arch', .8).hip(96, 179, 50, 24, s.roof, .2).finial(96, 201, 16)
    for x, up, size in ((-122, 52, 1), (-78, 104, .62), (134, 52, .8)):
        f.put(tree(s.trees.split()[0]), x, up, size)
    f.ledge(-66, 104, 60, 5, s.accent)
    return f.steps(0, 0, 70, 2, s.trim, 6).passage(0, 12, 24, 30, s.accent)


def pavilions(f, s):
    """a crowd of small domes on columns around a great one"""
    f.wall(0, 0, 284, 82, s.walls).ledge(0, 40, 290, 5, s.trim).ledge(0, 80, 294, 8, s.trim)
    for x in (-92, 92):
        f.windows(x, 46, 92, 32, 4, 1, 'point', .6).windows(x, 4, 92, 32, 4, 1, 'point', .6)
    for x, up, w in ((-126, 88, 36), (126, 88, 36), (-80, 88, 30), (80, 88, 30)):
        f.colonnade(x, up, w, 26, 3, s.trim, .36).ledge(x, up + 25, w + 10, 6, s.trim).dome(x, up + 30, w + 2, w * .7, s.roof)
        f.finial(x, up + 29 + w * .68, 16)
    f.wall(0, 0, 98, 116, s.walls).ledge(0, 114, 108, 8, s.trim).wall(0, 122, 76, 18, s.trim).windows(0, 123, 70, 16, 6, 1, 'arch', .6)
    f.onion(0, 139, 88, 76, s.roof, s.stripe).finial(0, 211, 24)
    for x in (-48, 48):
        f.wall(x, 0, 13, 140, s.trim).dome(x, 140, 19, 14, s.roof, False)
    f.mark(box(0, 0, 66, 96), mix(s.accent, WHITE, .35), f'stroke="{DARK}" stroke-opacity=".5" stroke-width="2"')
    return f.passage(0, 0, 44, 78, kind='point')


def slabs(f, s):
    """two curved towers with gardens between them"""
    for x, w, up, n in ((0, 290, 0, 3), (6, 216, 66, 2)):
        for i in range(n):
            f.solid(box(x, up + i * 22, w - i * 8, 23, 9), s.trim).windows(x, up + i * 22 + 5, w - i * 8 - 18, 12, 1, 1, 'band')
        for i in range(round(w / 24)):
            if abs(x - w / 2 + 16 + i * 24) > 52:
                f.ball(x - w / 2 + 16 + i * 24, up + n * 22 + 4, 9, '#43B05A' if i % 2 else '#6CCB5A')
    for side, h in ((-1, 186), (1, 154)):
        f.solid(trace('M', side * 16, 0, 'V', -h, 'Q', side * 70, -h * .94, side * 62, -h * .5, 'Q', side * 58, -h * .2, side * 66, 0, 'Z'),
                mix(s.walls, WHITE, .4))
        f.mark(''.join(trace('M', side * 21, -up, 'H', side * (60 - abs(up / h - .5) * 8)) for up in range(24, h - 20, 15)), 'none',
               f'stroke="{s.glass}" stroke-width="7"')
    return f.dome(0, 0, 76, 46, s.accent).finial(-22, 182, 26).flag(24, 152, s.accent, 34)


def stronghold(f, s):
    """white floors under hollow roofs, on a base of great stones"""
    stone = '#A9A4B8'
    f.wall(0, 0, 250, 62, stone, 206)
    f.mark(''.join(line([(x - 2 * (up // 20), up), (x + 24 - 2 * (up // 20), up), (x + 24 - 2 * (up // 20), up + 20)], False)
                                                   for up in (0, 20, 40) for x in range(-104 + up % 40 // 2, 90, 27)), 'none',
                                           f'stroke="{mix(stone, INK, .45)}" stroke-width="2.4" stroke-opacity=".6"')
    for x in (-112, 112):
        f.wall(x, 0, 52, 44, s.trim).windows(x, 12, 40, 24, 3, 1, 'slit', 1).flare(x, 42, 92, 28, s.roof, .5)
    up = 62
    for w, h in ((168, 36), (128, 34), (88, 32)):
        f.wall(0, up, w, h, s.trim).windows(0, up + 6, w - 16, h - 12, round(w / 24), 1, 'box', .5).flare(0, up + h - 2, w + 60, 26, s.roof, .66)
        up += h + 20
    f.gable(0, 84, 62, 30, s.roof).gable(0, 87, 40, 19, s.trim).gable(0, up - 20, 74, 34, s.roof)
    for side in (-1, 1):                                   # golden fish on the ridge
        f.solid(trace('M', side * 30, -up + 4, 'q', side * 4, -14, side * 14, -20, 'q', side * 2, 10, side * -2, 20, 'Z'), GOLD)
    return f.passage(0, 0, 32, 42, mix(s.accent, INK, .3), 'box')


PALACES = {'winged': winged, 'halls': halls, 'stronghold': stronghold, 'gothic': gothic, 'fort': fort, 'terraces': terraces,
            'pavilions': pavilions, 'slabs': slabs}


# ---- the small houses, about 95 high. c is the colour of this one's walls

def cottage(f, s, c, n):
    f.wall(0, 0, 84, 54, c).windows(20, 14, 30, 28, 1, 1, 'box', .8).door(-20, 0, 21, 34, mix(s.accent, INK, .2))
    return f.wall(24, 60, 13, 40, c).hip(0, 52, 100, 42, s.roof, .5 if n % 2 else .12)


def row(f, s, c, n):
    """three narrow ones, each with a gable of its own"""
    for i, (x, h, colour) in enumerate(((-31, 58, s.walls), (0, 68, mix(s.accent, WHITE, .25)), (31, 54, mix(s.walls, '#FFE9A0', .55)))):
        f.wall(x, 0, 31, h, colour).windows(x, 26, 24, h - 28, 2, 1, s.panes if s.panes != 'band' else 'box', .6)
        f.door(x, 0, 12, 22, mix(s.roof, INK, .2))
        if (i + n) % 3 == 0:
            f.wall(x, h, 21, 9, colour).wall(x, h + 9, 11, 9, colour).ledge(x, h - 1, 34, 4, s.trim)
        elif (i + n) % 3 == 1:
            f.gable(x, h, 35, 26, s.roof)
        else:
            f.dome(x, h, 29, 19, colour, False).ledge(x, h - 1, 34, 4, s.trim)
    return f


def cubes(f, s, c, n):
    """white boxes on boxes, with stairs outside"""
    f.wall(-10, 0, 72, 44, c).wall(34, 0, 40, 30, mix(c, WHITE, .3)).wall(-20, 44, 44, 32, c).ledge(-10, 42, 76, 5, s.trim)
    f.ledge(34, 29, 44, 5, s.trim)
    f.ledge(-20, 75, 48, 5, s.trim).door(-26, 0, 18, 30, s.accent).windows(8, 14, 20, 20, 1, 1, 'box', .9).windows(-20, 52, 30, 18, 2, 1, 'box', .7)
    return f.solid('M34 -34L16 -48V-34Z', mix(c, WHITE, .3)).dome(-20, 79, 34, 18, s.roof, False) if n % 2 else f.ball(20, 54, 8, '#4FB85A')


def on_posts(f, s, c, n):
    wood = '#9A623A'
    for x in (-32, 0, 32):
        f.wall(x, 0, 7, 22, wood)
    f.wall(0, 20, 78, 32, c).mark(''.join(box(x, 20, 2.4, 32) for x in range(-32, 36, 9)), mix(c, INK, .3)).ledge(0, 18, 92, 6, wood)
    f.windows(18, 26, 24, 20, 1, 1, 'box', .9).door(-16, 20, 17, 27, s.accent, 'box')
    return f.hip(0, 50, 110, 50, s.roof, .16).stroke('M-9 -104L0 -96L9 -104', wood, 4)


def eaves(f, s, c, n):
    f.wall(0, 0, 84, 54, c).windows(20, 14, 30, 28, 1, 1, 'box', .8).door(-20, 0, 21, 34, mix(s.accent, INK, .2))
    return f.flare(0, 52, 126, 38, s.roof, .5)


def flat(f, s, c, n):
    f.solid(box(0, 0, 92, 50, 12), c).ledge(0, 48, 100, 8, s.trim).solid(box(16, 56, 50, 30, 10), mix(c, WHITE, .4)).ledge(16, 84, 58, 7, s.roof)
    f.windows(20, 16, 42, 22, 1, 1, 'band').windows(16, 62, 36, 16, 2, 1, 'round', .8).mark(box(0, 40, 90, 4), s.accent)
    return f.door(-24, 0, 20, 33, s.accent, 'box')


def domed(f, s, c, n):
    f.wall(0, 0, 84, 54, c).windows(22, 14, 28, 30, 1, 1, 'point', .8).door(-20, 0, 22, 36, mix(s.accent, INK, .2)).ledge(0, 52, 92, 8, s.trim)
    return f.dome(0, 60, 66, 34, s.roof).finial(0, 91, 12)


def timbered(f, s, c, n):
    """beams in white walls under a steep roof"""
    white, beam = mix(c, WHITE, .62), mix(s.roof, INK, .35)
    f.wall(0, 0, 80, 46, white).gable(0, 44, 100, 58, s.roof).solid(line([(-24, 46), (0, 78), (24, 46)]), white)
    f.mark('M-37 -2V-44M37 -2V-44M-38 -25H38M0 -25V-44M14 -25L36 -44M-14 -25L-36 -44M-14 -47L0 -70L14 -47', 'none',
           f'stroke="{beam}" stroke-width="4.4"')
    f.door(-18, 0, 18, 23, s.accent, 'box').windows(17, 4, 26, 18, 1, 1, 'box', .9)
    return f.wall(30, 66, 11, 30, s.walls)


HOUSES = {'cottage': cottage, 'row': row, 'cubes': cubes, 'posts': on_posts, 'eaves': eaves, 'flat': flat, 'domed': domed, 'timbered': timbered}
