"""The bridge or gate through which one comes into a city."""
from cities.figure import DARK, GOLD, WHITE, box, disc, line, trace
from cities.roofs import top
from kit import INK, mix


def ropes(f, s):
    """two towers that carry the road on ropes"""
    f.thread(''.join(line([(x, 40), (x, up)], False) for x, up in ((-124, 72), (-104, 98), (-46, 128), (-24, 114), (0, 110), (24, 114),
            (46, 128), (104, 98), (124, 72))), mix(s.accent, INK, .35), 3.4)
    f.stroke('M-150 -34Q-110 -92 -74 -150M150 -34Q110 -92 74 -150M-74 -150Q0 -70 74 -150', s.accent, 6)
    for x in (-74, 74):
        f.wall(x, 0, 50, 168, s.walls, 46).windows(x, 62, 36, 94, 1, 3, s.panes, .6).ledge(x, 166, 58, 8, s.trim)
        top(f, s, x, 173, 38, 50)
    return f.solid(box(0, 30, 304, 20, 6), s.trim).mark(box(0, 34, 296, 5), s.accent).wall(0, 150, 104, 13, s.trim)


def paifang(f, s):
    """three gates under hollow roofs"""
    for x in (-120, -46, 46, 120):
        f.wall(x, 0, 17, 118 if abs(x) > 60 else 160, s.accent).ledge(x, 0, 29, 20, s.trim)
    f.wall(-84, 84, 78, 26, s.walls).wall(84, 84, 78, 26, s.walls).wall(0, 112, 106, 34, s.walls)
    f.mark(box(0, 118, 74, 22, 4), GOLD, f'stroke="{DARK}" stroke-width="2"')
    return f.flare(-88, 114, 118, 34, s.roof, .55).flare(88, 114, 118, 34, s.roof, .55).flare(0, 152, 176, 48, s.roof, .5).ball(0, 206, 9)


def triumph(f, s):
    """one great arch"""
    f.arches(0, 0, 232, 152, s.walls, 1, .32, .84).ledge(-78, 0, 86, 14, s.trim).ledge(78, 0, 86, 14, s.trim).ledge(0, 150, 250, 12, s.trim)
    f.wall(0, 162, 214, 38, s.walls).ledge(0, 198, 232, 10, s.trim)
    for x in (-98, -52, 52, 98):
        f.wall(x, 14, 15, 128, s.trim).ledge(x, 136, 23, 8, s.trim)
    f.mark(box(0, 168, 130, 24, 4), mix(s.walls, INK, .25))
    for x in (-88, 0, 88):
        f.ball(x, 216, 10, s.accent)
    return f


def covered(f, s):
    """a stone bridge with houses on it"""
    f.wall(0, 0, 296, 66, s.trim)
    for x, w in ((-94, 60), (0, 84), (94, 60)):
        f.passage(x, 0, w, 46 if x else 56, '#3F8FD8')
    f.ledge(0, 64, 304, 9, s.trim)
    for x, w, h, c in ((-102, 66, 50, mix(s.walls, WHITE, .3)), (-36, 62, 62, s.accent), (36, 62, 56, mix(s.walls, '#FFD23A', .35)),
                       (102, 66, 48, s.walls)):
        f.wall(x, 73, w, h, c).windows(x, 82, w - 14, h - 16, 2, 1, s.panes, .56).gable(x, 73 + h, w + 8, 34, s.roof)
    return f.wall(0, 73, 38, 108, s.trim).passage(0, 73, 20, 32).clock(0, 152, 11, s.accent).cone(0, 181, 48, 40, s.roof).finial(0, 218, 16)


def town(f, s):
    """between two towers"""
    for x in (-88, 88):
        f.wall(x, 0, 78, 142, s.walls, 72).windows(x, 54, 52, 74, 1, 2, s.panes, .5).ledge(x, 140, 86, 9, s.trim)
        top(f, s, x, 148, 62, 58)
    f.wall(0, 0, 112, 106, s.walls).ledge(0, 104, 118, 8, s.trim).crenels(0, 112, 112, s.walls, 13).passage(0, 0, 58, 82)
    return f.solid(disc(0, 96, 10), s.accent)


def steel(f, s):
    """a bow of steel between towers of stone"""
    hang = ''.join(line([(x, 56), (x, 190 - (x / 116) ** 2 * 104)], False) for x in range(-100, 101, 20))
    f.thread(hang, mix(s.accent, INK, .3), 4)
    f.stroke('M-124 -48Q0 -332 124 -48', s.accent, 9).stroke('M-118 -56Q0 -270 118 -56', mix(s.accent, INK, .18), 6)
    f.thread(''.join(line([(x, 150 - (x / 118) ** 2 * 92 + 8), (x + 12, 188 - ((x + 12) / 122) ** 2 * 138)], False)
                     + line([(x + 24, 150 - ((x + 24) / 118) ** 2 * 92 + 8), (x + 12, 188 - ((x + 12) / 122) ** 2 * 138)], False)
                     for x in range(-84, 80, 24)), mix(s.accent, INK, .1), 4)
    for x in (-122, 122):
        f.wall(x, 0, 52, 118, s.walls, 44).ledge(x, 116, 54, 9, s.trim).wall(x, 125, 34, 14, s.trim).passage(x, 62, 18, 34)
    return f.solid(box(0, 42, 300, 17, 5), s.trim).mark(box(0, 46, 292, 5), s.roof)


def drawbridge(f, s):
    """of white beams, half open for a ship"""
    for x, w in ((-110, 84), (110, 84)):
        f.wall(x, 0, w, 48, s.walls).ledge(x, 46, w + 6, 8, s.trim)
    for side in (-1, 1):
        f.stroke(line([(side * 66, 54), (side * 66, 158)], False) + line([(side * 92, 54), (side * 92, 158)], False), WHITE, 9)
        f.stroke(line([(side * 136, 148), (side * 10, 196)], False), WHITE, 10).stroke(line([(side * 70, 52), (side * 8, 84)], False), s.accent, 10)
        f.thread(line([(side * 12, 194), (side * 12, 84)], False), DARK, 3.4).solid(box(side * 136, 128, 34, 24, 5), s.accent)
        f.stroke(line([(side * 56, 158), (side * 102, 158)], False), WHITE, 8)
    f.wall(126, 54, 44, 42, mix(s.walls, WHITE, .2)).windows(126, 62, 30, 26, 1, 1, 'box', .9).gable(126, 96, 56, 34, s.roof)
    return f.mark(line([(-148, 66), (-96, 66)], False) + line([(-148, 54), (-148, 66)], False) + line([(-122, 54), (-122, 66)], False), 'none',
                  f'stroke="{WHITE}" stroke-width="4"')


def moon(f, s):
    """a round bridge that its mirror image closes to a moon, with a pavilion on top"""
    stone = mix(s.trim, '#C8B89A', .3)
    f.solid('M-150 0Q-124 -4 -104 -50Q-64 -122 0 -122Q64 -122 104 -50Q124 -4 150 0H58A58 58 0 0 0 -58 0Z', stone)
    f.mark('M-62 0A62 62 0 0 1 62 0', 'none', f'stroke="{mix(stone, INK, .3)}" stroke-width="4"')
    rail = [(-138, 12), (-112, 46), (-82, 88), (-46, 112), (46, 112), (82, 88), (112, 46), (138, 12)]
    f.thread(line([(x, up + 15) for x, up in rail[:4]], False) + line([(x, up + 15) for x, up in rail[4:]], False), s.accent, 6)
    for x, up in rail:
        f.solid(box(x, up - 6, 8, 28, 3), s.accent).ball(x, up + 24, 5)
    f.colonnade(0, 118, 92, 46, 4, s.accent, .36).flare(0, 162, 156, 40, s.roof, .5)
    return f.wall(0, 200, 42, 12, s.walls).flare(0, 210, 92, 34, s.roof, .2, 8).ball(0, 248, 8)


def split(f, s):
    """a tower cut in two: the way leads through the middle"""
    f.steps(0, 0, 104, 3, s.trim, 8)
    for side in (-1, 1):
        f.wall(side * 120, 0, 66, 44, s.walls).ledge(side * 120, 42, 72, 8, s.trim).wall(side * 146, 50, 18, 18, s.trim)
        f.cone(side * 146, 68, 26, 22, s.accent)
        for i, (w, h) in enumerate(((84, 58), (70, 44), (56, 38), (42, 34), (28, 30), (14, 24))):
            up = sum((58, 44, 38, 34, 30, 24)[:i])
            f.solid(box(side * (24 + w / 2), up, w, h), s.walls).ledge(side * (24 + w / 2 + 3), up + h - 7, w + 8, 8, s.trim if i % 2 else s.roof)
            f.solid(trace('M', side * (24 + w), -up - h, 'q', side * 14, -2, side * 12, -18, 'q', side * -10, 4, side * -18, 18, 'Z'), GOLD)
        f.mark(disc(side * 62, 28, 13), s.accent, f'stroke="{DARK}" stroke-opacity=".6" stroke-width="2"').mark(disc(side * 62, 28, 6), GOLD)
    return f


def keyhole(f, s):
    """a horseshoe arch in stripes"""
    for x in (-112, 112):
        f.wall(x, 0, 66, 116, s.walls).windows(x, 26, 42, 66, 1, 1, 'point', .7).ledge(x, 114, 74, 8, s.trim)
        f.dome(x, 122, 56, 36, s.roof).finial(x, 155, 20)
    f.solid(box(0, 0, 160, 172) + 'M-27 0V-58A44 44 0 1 1 27 -58V0Z', s.walls)
    for i in range(11):                                    # stones around the arch
        f.mark('M-10 -141L-14 -157H14L10 -141Z', s.accent if i % 2 else s.trim, f'transform="rotate({-125 + i * 25} 0 -93)"')
    f.ledge(0, 170, 172, 10, s.trim)
    return f.crenels(0, 180, 166, s.walls, 18)


def pier(f, s):
    """a merry-go-round over the water, behind an arch of lamps"""
    for x in range(-132, 140, 33):
        f.wall(x, 0, 9, 32, '#A8743E')
    f.solid(box(0, 28, 300, 14, 4), '#D9A25A').wall(0, 42, 150, 12, s.trim).colonnade(0, 54, 140, 48, 5, s.trim, .2)
    for x, up in ((-46, 66), (-14, 74), (18, 64), (48, 74)):
        f.solid(trace('M', x - 13, -up, 'Q', x - 12, -up - 14, x, -up - 12, 'L', x + 6, -up - 24, 'L', x + 16, -up - 17, 'L', x + 10, -up - 12, 'L',
                      x + 11, -up, 'L', x + 5, -up - 5, 'H', x - 6, 'Z'), (s.accent, WHITE, GOLD, s.walls)[round(x) % 4])
    f.solid('M-92 -100Q-40 -120 0 -176Q40 -120 92 -100Q0 -84 -92 -100Z', s.accent)
    f.mark('M-60 -96Q-20 -124 0 -174Q-6 -124 -24 -92ZM60 -96Q20 -124 0 -174Q6 -124 24 -92Z', WHITE).flag(0, 172, s.roof, 34)
    for x in (-124, 124):
        f.wall(x, 42, 30, 92, s.walls).ledge(x, 132, 40, 8, s.trim).ball(x, 150, 12, '#FFE27A').windows(x, 60, 18, 60, 1, 3, 'round', .9)
    return f


def aqueduct(f, s):
    """two rows of arches, and a small yellow tram on top"""
    f.arches(0, 0, 300, 82, s.walls, 4, .66, .84).ledge(0, 80, 306, 8, s.trim).arches(0, 88, 292, 66, s.walls, 5, .62, .8)
    f.ledge(0, 152, 300, 9, s.trim)
    f.solid(box(24, 168, 96, 42, 9), '#FFB81C').mark(box(24, 170, 94, 8, 3), s.accent).windows(24, 180, 86, 22, 5, 1, 'box', .76)
    f.ledge(24, 208, 104, 7, WHITE).thread(line([(24, 214), (40, 232)], False), DARK, 4)
    for x in (-10, 58):
        f.solid(disc(x, 167, 8), DARK)
    return f


GATES = {'ropes': ropes, 'paifang': paifang, 'triumph': triumph, 'covered': covered, 'town': town, 'steel': steel, 'draw': drawbridge, 'moon': moon,
         'split': split, 'keyhole': keyhole, 'pier': pier, 'aqueduct': aqueduct}
