"""The tower of a city: from here one sees it all."""
import math

from cities.figure import DARK, WHITE, box, line, num
from cities.roofs import top
from cities.sights import stupa
from kit import INK, mix


def skyscraper(f, s):
    f.wall(-48, 0, 62, 128, mix(s.walls, WHITE, .25)).windows(-50, 10, 46, 108, 2, 5, s.panes).ledge(-48, 126, 68, 7, s.trim)
    f.wall(14, 0, 94, 150, s.walls).windows(14, 44, 78, 98, 4, 5, s.panes, .6).wall(14, 150, 70, 46, s.walls)
    f.windows(14, 154, 56, 40, 3, 2, s.panes, .6)
    f.ledge(14, 148, 102, 7, s.trim).ledge(14, 194, 78, 7, s.trim).ledge(14, 36, 102, 7, s.trim).door(14, 0, 30, 32, s.roof, 'box')
    return top(f, s, 14, 199, 46, 44)


def glass_sail(f, s):
    f.wall(-54, 0, 46, 112, s.walls).windows(-54, 8, 36, 98, 2, 6, 'box').ledge(-54, 110, 54, 7, s.trim)
    f.solid('M-28 0V-176Q-10 -236 52 -246Q66 -120 58 0Z', s.walls)
    f.mark('M-18 -8V-170Q-4 -218 42 -232Q54 -120 47 -8Z', f'{s.glass}', f'stroke="{DARK}" stroke-opacity=".45" stroke-width="2"')
    f.mark('M4 -8V-200Q18 -224 42 -232Q54 -120 47 -8Z', WHITE, 'opacity=".28"')
    f.mark(''.join(f'M-18 {num(-up)}H49' for up in range(24, 176, 19)), 'none', f'stroke="{WHITE}" stroke-width="3.4" stroke-opacity=".9"')
    return f.ledge(14, 0, 116, 10, s.trim)


def keep(f, s):
    f.wall(-46, 0, 58, 108, s.walls).windows(-46, 20, 44, 70, 2, 2, 'slit', 1).crenels(-46, 108, 62, s.walls)
    f.wall(18, 0, 86, 164, s.walls, 78).ledge(18, 160, 92, 10, s.trim).wall(18, 170, 88, 24, s.walls).windows(18, 172, 80, 20, 5, 1, 'slit', 1.2)
    f.windows(18, 60, 50, 92, 1, 2, 'arch', .56)
    return top(f.door(18, 0, 32, 44), s, 18, 194, 80, 54)


def campanile(f, s):
    """a slim tower with open arches for its bells, beside a chapel"""
    f.wall(-54, 0, 80, 46, s.walls).windows(-60, 12, 52, 28, 2, 1, 'arch', .6).ledge(-54, 44, 86, 6, s.trim).hip(-54, 50, 84, 24, s.roof, .5)
    f.wall(16, 0, 74, 134, s.walls).mark(''.join(box(x, 46, 8, 80) for x in (-8, 16, 40)), mix(s.walls, WHITE, .45))
    f.ledge(16, 38, 80, 6, s.trim).ledge(16, 132, 88, 9, s.trim).arches(16, 141, 68, 46, s.trim, 2, .62).bell(0, 148).bell(32, 148)
    for x in (-22, 54):
        f.ball(x, 148, 6)
    return top(f.ledge(16, 186, 80, 8, s.trim).door(16, 0, 24, 32, s.accent), s, 16, 192, 54, 48)


def pagoda(f, s):
    f.steps(0, 0, 150, 2, s.trim, 8)
    up, w = 16, 96
    for i in range(4):
        f.wall(0, up, w, 34, s.walls).windows(0, up + 4, w - 12, 26, 4 - i // 2, 1, s.panes, .6).flare(0, up + 32, w + 66, 25, s.roof, .62)
        up, w = up + 51, w - 15
    return f.door(0, 16, 26, 28, '#8A2A2E', 'box').finial(0, up - 1, 34)


def lattice(f, s):
    f.wall(0, 0, 116, 34, s.trim).windows(0, 4, 102, 26, 6, 1, 'box', .7)
    f.solid('M-46 -32Q-14 -94 -9 -218H9Q14 -94 46 -32H24Q14 -66 0 -66T-24 -32Z', s.accent)
    beams = ((74, 24, 17), (98, 17, 13), (146, 12, 9), (168, 9, 8), (190, 8, 6))
    cross = ''.join(line([(-a, up), (b, up + 20)], False) + line([(a, up), (-b, up + 20)], False) for up, a, b in beams)
    f.mark(cross, 'none', f'stroke="{WHITE}" stroke-width="3.2" stroke-opacity=".9"')
    f.ledge(0, 122, 62, 17, s.trim).windows(0, 122, 56, 17, 5, 1, 'box', .7).ledge(0, 196, 32, 10, s.trim).wall(0, 206, 9, 30, s.accent, 3)
    return f.finial(0, 228, 20)


def spire_tower(f, s):
    f.steps(0, 0, 164, 3, s.trim, 9).wall(0, 27, 104, 40, s.walls).columns(0, 27, 92, 36, 5, s.trim, mix(s.roof, INK, .3))
    f.flare(0, 66, 142, 22, s.roof, .72)
    return stupa(f, 0, 84, 88, 166)


def lighthouse(f, s):
    f.wall(-50, 0, 70, 48, s.trim).hip(-50, 48, 82, 26, s.roof, .5).windows(-56, 10, 42, 30, 2, 1, 'box')
    f.wall(16, 0, 76, 168, s.walls, 50)
    for k in (.18, .52, .84):
        w = 76 - 26 * k
        f.mark(line([(16 - w / 2 + .8, 168 * k), (16 - w / 2 + 3, 168 * k + 26), (16 + w / 2 - 3, 168 * k + 26), (16 + w / 2 - .8, 168 * k)]),
               s.accent, 'opacity=".92"')
    f.ledge(16, 166, 70, 9, s.trim).wall(16, 175, 36, 30, '#FFF0A0').mark(''.join(box(x, 175, 3, 30) for x in (4, 16, 28)), DARK, 'opacity=".6"')
    return f.dome(16, 205, 46, 26, s.roof).finial(16, 229, 16).door(16, 0, 24, 34)


def minaret(f, s):
    f.wall(-44, 0, 66, 76, s.walls).windows(-44, 14, 50, 50, 2, 1).dome(-44, 76, 62, 36, s.roof).finial(-44, 110, 16)
    f.wall(24, 0, 62, 120, s.walls, 54).ledge(24, 118, 74, 12, s.trim).wall(24, 130, 48, 60, s.walls, 44).ledge(24, 188, 60, 10, s.trim)
    f.windows(24, 20, 40, 90, 1, 2, 'point', .6).windows(24, 136, 36, 46, 2, 1, 'point', .6)
    return top(f, s, 24, 197, 40, 48)


def deco_tower(f, s):
    f.wall(-52, 0, 72, 116, mix(s.accent, WHITE, .45)).windows(-52, 12, 58, 96, 3, 4, 'box').ledge(-52, 114, 80, 8, s.trim)
    f.wall(22, 0, 88, 176, s.walls).windows(-4, 14, 28, 150, 1, 6, 'box', .9).windows(48, 14, 28, 150, 1, 6, 'box', .9).wall(22, 0, 18, 204, s.trim)
    f.ledge(22, 174, 98, 8, s.trim)
    return top(f.door(22, 0, 26, 34, s.accent), s, 22, 180, 74, 64)


def round_tower(f, s):
    """thick walls, a gallery and a pointed hat"""
    f.wall(-62, 0, 60, 54, mix(s.walls, WHITE, .3)).windows(-66, 12, 42, 32, 2, 1, s.panes, .6).hip(-62, 54, 74, 26, s.roof, .4)
    f.wall(18, 0, 108, 146, s.walls, 98).windows(18, 20, 76, 116, 2, 3, 'slit', 1).ledge(18, 144, 122, 10, s.trim)
    f.wall(18, 154, 92, 34, s.walls).windows(18, 156, 84, 30, 5, 1, 'arch', .62).ledge(18, 187, 108, 8, s.trim)
    return f.cone(18, 194, 106, 62, s.roof).finial(18, 252, 18).door(18, 0, 28, 40, s.accent)


def mill(f, s):
    """a white windmill as on the islands"""
    for x, w, h in ((-84, 66, 44), (88, 58, 56)):
        f.wall(x, 0, w, h, s.walls).windows(x + 10, 14, 22, 22, 1, 1, 'box', .9).door(x - 14, 0, 15, 27, s.accent).ledge(x, h - 2, w + 6, 7, s.trim)
    f.wall(0, 0, 110, 142, s.walls, 88).ledge(0, 140, 96, 8, s.trim).cone(0, 146, 112, 54, '#B98A4A').ball(0, 200, 6)
    f.windows(0, 70, 26, 34, 1, 1, 'box', .8).door(0, 0, 28, 42, s.accent)
    for k in range(6):
        turn = f'rotate({15 + k * 60} 0 -150)'
        f.mark('M2 -168L30 -224L2 -232Z', s.trim, f'transform="{turn}" stroke="{DARK}" stroke-opacity=".6" stroke-width="2"')
    arms = [(math.sin(a) * 84, 150 + math.cos(a) * 84) for a in (math.radians(15 + k * 60) for k in range(6))]
    f.thread(''.join(line([(0, 150), arm], False) for arm in arms), '#7A4A2A', 5).thread(line(arms), '#7A4A2A', 3)
    return f.ball(0, 150, 9)


def lantern_tower(f, s):
    """brick below, open galleries above, each smaller than the last"""
    f.wall(0, 0, 88, 116, s.walls).windows(0, 50, 56, 58, 2, 1, s.panes, .6).ledge(0, 42, 94, 6, s.trim).ledge(0, 114, 104, 9, s.trim)
    for x in (-44, 44):
        f.ball(x, 130, 7)
    f.arches(0, 123, 72, 44, s.trim, 3, .56).ledge(0, 165, 82, 7, s.trim).dome(0, 171, 72, 24, s.roof, False)
    f.arches(0, 190, 38, 26, s.trim, 2, .56).ledge(0, 214, 46, 6, s.trim).onion(0, 219, 36, 34, s.roof).finial(0, 250, 18)
    for x in (-78, 78):
        f.wall(x, 0, 62, 46, mix(s.walls, WHITE, .3)).windows(x, 10, 46, 30, 2, 1, s.panes, .6).hip(x, 46, 72, 26, s.roof, .5)
    return f.door(0, 0, 28, 38, s.accent)


TOWERS = {'skyscraper': skyscraper, 'sail': glass_sail, 'keep': keep, 'campanile': campanile, 'pagoda': pagoda, 'lattice': lattice,
          'spire': spire_tower, 'lighthouse': lighthouse, 'minaret': minaret, 'deco': deco_tower, 'round': round_tower, 'mill': mill,
          'lantern': lantern_tower}
