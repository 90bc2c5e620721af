"""The building that shows a city the time."""
import math

from cities.figure import DARK, GOLD, WHITE, box, disc, line, trace
from cities.roofs import low_top, top
from kit import INK, mix


def between_wings(f, s):
    """over the middle of a town hall"""
    for x in (-62, 62):
        f.wall(x, 0, 86, 66, s.walls).windows(x * 1.1, 12, 62, 44, 3, 1, s.panes)
        low_top(f, s, x, 66, 86, 28)
    f.wall(0, 0, 74, 108, s.walls).windows(0, 48, 54, 52, 2, 1, s.panes, .6).ledge(0, 104, 86, 8, s.trim)
    f.wall(0, 112, 78, 64, s.trim).clock(0, 144, 23, s.accent).ledge(0, 174, 90, 8, s.trim)
    return top(f.door(0, 0, 28, 40, s.accent), s, 0, 181, 62, 54)


def slender(f, s):
    """high above a long low house, with a needle on top"""
    f.wall(48, 0, 176, 54, s.walls).windows(58, 8, 140, 40, 7, 1, 'point', .56).ledge(48, 52, 184, 7, s.trim)
    for x in range(12, 140, 24):
        f.gable(x, 58, 10, 20, s.trim)
    f.hip(74, 58, 104, 22, s.roof, .86, False)
    f.wall(-46, 0, 58, 126, s.walls).mark(''.join(box(x, 10, 6, 108) for x in (-64, -46, -28)), mix(s.walls, WHITE, .45))
    f.windows(-46, 16, 44, 98, 2, 3, 'slit', 1.1).ledge(-46, 124, 70, 8, s.trim).wall(-46, 132, 66, 56, s.trim).clock(-46, 160, 23, GOLD)
    f.ledge(-46, 187, 76, 7, s.trim).wall(-46, 194, 54, 12, s.walls).gable(-46, 206, 60, 42, s.roof)
    return f.finial(-46, 244, 14)


def in_the_gable(f, s):
    """a merchants' hall with a stepped gable"""
    f.wall(0, 0, 172, 104, s.walls).windows(0, 54, 150, 44, 5, 1, s.panes, .56).windows(-54, 8, 50, 38, 2, 1, 'box', .6)
    f.windows(54, 8, 50, 38, 2, 1, 'box', .6)
    f.ledge(0, 48, 180, 7, s.trim).ledge(0, 102, 184, 8, s.trim)
    for i, w in enumerate((152, 120, 88, 56)):
        f.wall(0, 110 + i * 23, w, 24, s.walls).ledge(0, 130 + i * 23, w + 8, 6, s.trim)
        for x in (-w / 2 + 4, w / 2 - 4):
            f.ball(x, 141 + i * 23, 5, s.trim)
    f.clock(0, 146, 23, s.accent).wall(0, 200, 24, 20, s.trim).passage(0, 202, 11, 14).dome(0, 219, 32, 20, s.roof, False).finial(0, 236, 20)
    for x in (-100, 100):
        f.wall(x, 0, 34, 70, mix(s.walls, s.accent, .28)).windows(x, 12, 24, 48, 1, 2, 'box', .7)
        f.gable(x, 70, 40, 34, s.roof)
    return f.steps(0, 0, 58, 2, s.trim, 6).door(0, 12, 26, 30, s.accent)


def over_an_arch(f, s):
    """the street leads through, two bells hang above the clock"""
    for x in (-98, 98):
        f.arches(x, 0, 88, 56, s.walls, 2).ledge(x, 54, 94, 8, s.trim).wall(x, 62, 82, 30, s.walls).windows(x, 66, 74, 22, 4, 1, s.panes, .6)
        low_top(f, s, x, 92, 82, 20)
    f.arches(0, 0, 112, 92, s.walls, 1, .54).ledge(0, 90, 122, 9, s.trim).wall(0, 99, 92, 62, s.walls).clock(0, 130, 25, s.accent)
    f.ledge(0, 160, 102, 8, s.trim).arches(0, 168, 76, 38, s.walls, 2, .62)
    for x in (-19, 19):
        f.bell(x, 174)
    return top(f.ledge(0, 205, 86, 7, s.trim), s, 0, 212, 52, 38)


def station(f, s):
    """a window as large as a train's hall, the clock above it"""
    f.wall(0, 0, 262, 74, s.walls).ledge(0, 72, 272, 8, s.trim).solid('M-92 -78A92 92 0 0 1 92 -78Z', s.walls)
    f.mark('M-76 -78A76 76 0 0 1 76 -78Z', s.glass, f'stroke="{s.trim}" stroke-width="7"')
    f.mark(''.join(trace('M', 0, -78, 'L', math.cos(a) * 76, -78 - math.sin(a) * 76) for a in (math.pi * k / 7 for k in range(1, 7)))
           + 'M-38 -78A38 38 0 0 1 38 -78', 'none', f'stroke="{s.trim}" stroke-width="4"')
    for x in (-109, 109):
        f.wall(x, 0, 46, 118, s.walls).windows(x, 14, 32, 94, 1, 3, s.panes, .6).ledge(x, 116, 54, 8, s.trim)
        top(f, s, x, 123, 36, 46)
    for x in (-52, 0, 52):
        f.passage(x, 0, 36, 54, mix(s.accent, INK, .35))
    f.solid('M-46 -158Q-42 -176 -24 -178V-196H24V-178Q42 -176 46 -158Q0 -176 -46 -158Z', s.trim).solid(disc(0, 196, 33), s.trim)
    return f.clock(0, 196, 25, s.accent).finial(0, 226, 18)


def drum_house(f, s):
    """two hollow roofs over a high stone base; the clock hangs as a drum"""
    stone = mix(s.trim, '#B8A88E', .45)
    f.wall(0, 0, 216, 74, stone, 196).mark(''.join(line([(-104 + k * .09, k), (104 - k * .09, k)], False) for k in (19, 37, 56)), 'none',
                                           f'stroke="{mix(stone, INK, .4)}" stroke-width="2.4" stroke-opacity=".6"')
    f.passage(0, 0, 50, 56).ledge(0, 72, 208, 9, s.trim)
    f.wall(0, 81, 160, 52, mix(s.roof, INK, .2)).colonnade(0, 81, 160, 52, 6, s.accent, .3).solid(disc(0, 107, 27), s.accent).clock(0, 107, 21, GOLD)
    f.flare(0, 130, 256, 44, s.roof, .6).wall(0, 170, 108, 28, s.walls).windows(0, 172, 98, 24, 5, 1, 'box', .6)
    return f.flare(0, 196, 184, 50, s.roof, .44).ledge(0, 244, 88, 7, s.trim)


def bell_wall(f, s):
    """a white wall with bells in its windows, beside a small church"""
    f.wall(52, 0, 132, 70, s.walls).ledge(52, 68, 140, 8, s.trim).windows(64, 16, 88, 40, 3, 1, 'arch', .5).wall(52, 76, 74, 14, s.walls)
    f.dome(52, 90, 88, 60, s.roof).finial(52, 147, 22)
    f.wall(-52, 0, 92, 132, s.walls).clock(-52, 104, 22, s.accent).door(-52, 0, 30, 46, s.accent).ledge(-52, 130, 102, 8, s.trim)
    f.arches(-52, 138, 88, 50, s.walls, 2, .6).ledge(-52, 186, 96, 7, s.trim).arches(-52, 193, 46, 40, s.walls, 1, .5)
    f.solid(trace('M', -76, -232, 'Q', -52, -262, -28, -232, 'Z'), s.roof)
    for x, up in ((-73, 148), (-31, 148), (-52, 200)):
        f.bell(x, up)
    return f


def neon(f, s):
    """a fin with a great round clock over a streamlined hall"""
    f.solid(box(0, 0, 264, 64, 30), s.walls).mark(box(0, 42, 262, 6) + box(0, 53, 250, 4), s.accent).windows(-74, 8, 92, 36, 1, 1, 'band')
    f.windows(74, 8, 92, 36, 1, 1, 'band').solid(box(0, 62, 180, 42, 20), mix(s.accent, WHITE, .5)).windows(-52, 70, 56, 28, 3, 1, 'round', .8)
    f.windows(52, 70, 56, 28, 3, 1, 'round', .8)
    for i, (w, h) in enumerate(((66, 168), (46, 206), (24, 236))):
        f.solid(trace('M', -w / 2, 0, 'V', -h, 'Q', 0, -h - 12, w / 2, -h, 'V', 0, 'Z'), (s.walls, s.trim, s.roof)[i])
    f.mark(''.join(box(0, up, 14, 8, 4) for up in range(58, 110, 15)), s.accent)
    f.solid(disc(0, 156, 42), s.accent).mark(disc(0, 156, 37), WHITE).clock(0, 156, 29, s.roof)
    return f.door(0, 0, 34, 42, s.accent, 'box').finial(0, 240, 16)


def wind_tower(f, s):
    """slots that catch the wind for the rooms below"""
    for x, w, h in ((-84, 98, 70), (86, 92, 86)):
        f.wall(x, 0, w, h, s.walls).windows(x, 14, w - 24, h - 34, 3, 1, 'point', .5).ledge(x, h - 2, w + 6, 8, s.trim)
        f.crenels(x, h + 6, w + 4, s.walls, 12)
    f.wall(0, 0, 98, 214, s.walls, 84).ledge(0, 212, 94, 9, s.trim)
    for x in (-26, 0, 26):
        f.mark(box(x, 142, 15, 62, 3), mix(s.walls, INK, .62), f'stroke="{DARK}" stroke-opacity=".6" stroke-width="2"')
    for up in (150, 196):                                  # beams that stick out
        for x in (-50, 50):
            f.solid(box(x, up, 18, 7, 3), '#9A623A')
    f.crenels(0, 220, 90, s.walls, 14).clock(0, 106, 25, s.accent).passage(0, 0, 38, 62, mix(s.accent, INK, .2), 'point')
    return f.flag(0, 226, s.accent, 32)


def star_clock(f, s):
    """two dials, one for the hours and one for the stars"""
    f.wall(74, 0, 104, 78, mix(s.walls, s.accent, .22)).windows(80, 14, 78, 52, 3, 1, s.panes, .5).gable(74, 78, 116, 50, s.roof)
    f.wall(-74, 0, 84, 60, mix(s.walls, WHITE, .4)).windows(-84, 14, 54, 34, 2, 1, s.panes, .5).gable(-74, 60, 96, 42, s.roof)
    f.wall(-4, 0, 100, 176, s.walls).ledge(-4, 174, 110, 9, s.trim)
    f.mark(box(-4, 20, 76, 142, 10), mix(s.trim, GOLD, .35), f'stroke="{DARK}" stroke-opacity=".6" stroke-width="2"')
    f.mark(disc(-4, 120, 34), GOLD, f'stroke="{DARK}" stroke-width="2"').mark(disc(-4, 120, 28), '#2F66D8').mark(disc(-4, 112, 17), '#7CC4FF')
    f.mark(line([(-22, 104), (-4, 120), (10, 140)], False), 'none', f'stroke="{GOLD}" stroke-width="4" stroke-linecap="round"')
    f.mark(disc(10, 141, 5) + disc(-22, 104, 4), '#FFF3A0').clock(-4, 54, 21, s.accent)
    f.gable(-4, 183, 82, 66, s.roof).finial(-4, 246, 16)
    for x in (-50, 42):
        f.wall(x, 176, 17, 22, s.walls).gable(x, 198, 23, 34, s.roof).finial(x, 230, 10)
    return f


CLOCK_TOWERS = {'wings': between_wings, 'slender': slender, 'gable': in_the_gable, 'arch': over_an_arch, 'station': station, 'drum': drum_house,
                'bells': bell_wall, 'neon': neon, 'wind': wind_tower, 'stars': star_clock}
