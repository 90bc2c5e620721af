"""The five buildings of every city: tower, domed hall, clock tower, palace and bridge gate.

A city's style (walls, trim, roofs, windows) makes them its own. All are about 250 high and at
most 300 wide, with the middle of the foot at 0.
"""
from cities.figure import DARK, GOLD, WHITE, Figure, box, disc, line, num
from cities.sights import stupa
from kit import INK, mix


def top(f, s, x, up, w, h):
    """the roof that this city puts on everything"""
    kind, c = s.top, s.roof
    if kind == 'gable':
        f.gable(x, up, w + 12, h, c)
    elif kind == 'hip':
        f.hip(x, up, w + 14, h * .72, c, .45)
    elif kind == 'mansard':
        f.hip(x, up, w + 6, h * .62, c, .82).ledge(x, up + h * .62, w * .80, 6, s.trim)
        if w > 60:
            f.windows(x, up + 2, w * .76, h * .56, max(2, round(w / 34)), 1, 'round', .5)
    elif kind == 'step':                                   # stepped gable of old merchants
        for i in range(4):
            f.wall(x, up + i * h / 4, w * (1 - i * .24), h / 4 + 1, s.walls).ledge(x, up + (i + 1) * h / 4 - 3, w * (1 - i * .24) + 4, 5, s.trim)
    elif kind == 'dome':
        f.ledge(x, up, w + 8, 7, s.trim).dome(x, up + 7, w * .92, h * .72, c).finial(x, up + h * .72, h * .34)
    elif kind == 'onion':
        f.ledge(x, up, w + 8, 7, s.trim).onion(x, up + 7, w * .92, h * .96, c, s.stripe).finial(x, up + h * .94, 20)
    elif kind == 'flare':
        f.flare(x, up, w * 1.42 + 10, h * .62, c, .5)
    elif kind == 'stupa':
        f.flare(x, up, w * 1.22 + 8, h * .34, c, .7)
        stupa(f, x, up + h * .30, w * .56, h * .92)
    elif kind == 'spire':
        f.ledge(x, up, w + 8, 7, s.trim).gable(x, up + 7, w * .88, h * 1.05, c).finial(x, up + h * 1.02, 20)
    elif kind == 'cone':
        f.ledge(x, up, w + 8, 7, s.trim).cone(x, up + 7, w * 1.04, h * .9, c).finial(x, up + h * .88, 18)
    elif kind == 'crenel':
        f.ledge(x, up, w + 10, 8, s.trim).crenels(x, up + 8, w + 8, s.walls, max(10, h * .18))
    elif kind == 'deco':                                   # rounded steps with a fin
        f.wall(x, up, w * .76, h * .28, s.walls).ledge(x, up + h * .28, w * .84, 6, s.roof).wall(x, up + h * .28, w * .16 + 4, h * .5, s.roof)
        f.finial(x, up + h * .76, 18)
    elif kind == 'garden':                                 # flat roof with trees on it
        f.ledge(x, up, w + 10, 8, s.trim)
        for i in range(max(2, round(w / 26))):
            f.ball(x + (i - (max(2, round(w / 26)) - 1) / 2) * 22, up + 16, 10, '#43B05A')
    else:                                                  # thatch
        f.hip(x, up, w + 26, h * .7, c, .2)
        f.mark(''.join(f'M{num(x + k * (w + 26) / 2)} {num(-up)}l4 8l4 -8' for k in (-.98, -.8, -.6, -.4, -.2, 0, .2, .4, .6, .8)), mix(c, INK, .3))
    return f


# ---- 1: the tower

def tower(s):
    f = Figure(s.glass)
    return TOWERS[s.tower](f, s)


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
    f.wall(0, 0, 78, 148, s.walls).mark(''.join(box(x, 8, 9, 130) for x in (-24, 0, 24)), mix(s.walls, WHITE, .35)).ledge(0, 146, 90, 9, s.trim)
    f.wall(0, 155, 72, 38, s.trim).windows(0, 158, 62, 34, 3, 1, 'arch', .62).ledge(0, 192, 84, 8, s.trim).door(0, 0, 26, 38)
    return top(f, s, 0, 198, 58, 50)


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


TOWERS = {'skyscraper': skyscraper, 'sail': glass_sail, 'keep': keep, 'campanile': campanile, 'pagoda': pagoda, 'lattice': lattice,
          'spire': spire_tower,
          'lighthouse': lighthouse, 'minaret': minaret, 'deco': deco_tower}


# ---- 2: the domed hall

def hall(s):
    f, kind = Figure(s.glass), s.hall
    if kind == 'round':                                    # a drum with a ring of columns: concert hall, temple
        f.steps(0, 0, 236, 3, s.trim, 8).wall(0, 24, 196, 66, s.walls).columns(0, 26, 186, 58, 8, s.trim, mix(s.walls, INK, .4))
        f.ledge(0, 88, 210, 10, s.trim)
        f.dome(0, 98, 176, 88, s.roof).ledge(0, 180, 34, 8, s.trim).wall(0, 188, 22, 16, s.trim).dome(0, 204, 26, 16, s.roof, False)
        f.finial(0, 218, 18)
        return f.passage(0, 24, 36, 50)
    if kind == 'three':                                    # a great dome between two small ones
        f.wall(0, 0, 250, 78, s.walls).ledge(0, 76, 260, 9, s.trim).windows(-84, 14, 66, 52, 3, 1, s.panes).windows(84, 14, 66, 52, 3, 1, s.panes)
        for x in (-86, 86):
            f.wall(x, 85, 50, 16, s.walls).onion(x, 101, 58, 56, s.roof, s.stripe).finial(x, 154, 18)
        f.wall(0, 0, 98, 104, s.walls).ledge(0, 102, 108, 8, s.trim).onion(0, 110, 108, 106, s.roof, s.stripe).finial(0, 212, 28)
        return f.passage(0, 0, 46, 72, kind='point')
    if kind == 'heaven':                                   # round hall under hollow eastern roofs
        f.steps(0, 0, 262, 3, s.trim, 9).columns(0, 27, 174, 46, 8, s.walls, mix(s.roof, INK, .25)).flare(0, 72, 236, 40, s.roof, .58)
        return f.columns(0, 106, 112, 28, 6, s.walls, mix(s.roof, INK, .25)).flare(0, 133, 168, 66, s.roof, .16, 12).ball(0, 204, 13).finial(0, 210,
                22)
    if kind == 'market':                                   # long glass hall with a barrel roof
        f.wall(0, 0, 256, 64, s.walls).ledge(0, 62, 266, 9, s.trim).windows(0, 10, 242, 44, 9, 1, s.panes, .6).dome(0, 71, 236, 74, s.roof, False)
        f.mark('M-98 -71V-104Q0 -176 98 -104V-71Z', s.glass, f'opacity=".9" stroke="{DARK}" stroke-opacity=".5" stroke-width="2"')
        f.mark(''.join(line([(x, 71), (x * .86, 138 - abs(x) * .28)], False) for x in (-72, -36, 0, 36, 72)), 'none',
               f'stroke="{WHITE}" stroke-width="4"')
        f.wall(0, 0, 84, 92, s.walls).ledge(0, 90, 94, 8, s.trim).gable(0, 98, 94, 30, s.trim).clock(0, 110, 9).passage(0, 0, 42, 62)
        return f.dome(0, 146, 40, 26, s.roof).finial(0, 170, 26)
    f.steps(0, 0, 264, 2, s.trim, 7).wall(0, 14, 242, 70, s.walls).windows(-88, 26, 56, 46, 2, 1, s.panes).windows(88, 26, 56, 46, 2, 1, s.panes)
    f.ledge(0, 82, 254, 9, s.trim)
    f.columns(0, 14, 108, 70, 5, s.trim, mix(s.walls, INK, .45)).ledge(0, 84, 118, 8, s.trim).gable(0, 92, 118, 28, s.trim)
    f.wall(0, 106, 100, 28, s.walls).windows(0, 110, 92, 22, 7, 1, 'arch', .6).ledge(0, 132, 112, 7, s.trim).dome(0, 139, 104, 66, s.roof)
    return f.wall(0, 200, 18, 14, s.trim).dome(0, 214, 22, 12, s.roof, False).finial(0, 224, 22)


# ---- 3: the clock tower

def clock_tower(s):
    f = Figure(s.glass)
    f.wall(-62, 0, 86, 70, s.walls).wall(62, 0, 86, 70, s.walls).windows(-68, 14, 62, 44, 3, 1, s.panes).windows(68, 14, 62, 44, 3, 1, s.panes)
    if s.top in ('flare', 'stupa'):
        f.flare(-66, 68, 122, 26, s.roof, .6).flare(66, 68, 122, 26, s.roof, .6)
    elif s.top in ('crenel', 'garden', 'deco', 'dome', 'onion'):
        f.ledge(-62, 68, 94, 8, s.trim).ledge(62, 68, 94, 8, s.trim)
    else:
        f.hip(-62, 70, 98, 28, s.roof, .74).hip(62, 70, 98, 28, s.roof, .74)
    f.wall(0, 0, 74, 120, s.walls).windows(0, 52, 54, 60, 2, 1, s.panes, .6).ledge(0, 116, 86, 8, s.trim)
    f.wall(0, 124, 78, 66, s.trim).clock(0, 157, 23, s.accent).ledge(0, 188, 90, 8, s.trim)
    return top(f.door(0, 0, 28, 42, s.accent), s, 0, 195, 62, 56)


# ---- 4: the palace

def palace(s):
    f, flat = Figure(s.glass), s.top in ('crenel', 'garden', 'deco')
    if s.top in ('flare', 'stupa'):                        # halls upon halls
        f.steps(0, 0, 284, 3, s.trim, 9).columns(0, 27, 224, 48, 8, s.walls, mix(s.roof, INK, .35)).flare(0, 74, 292, 46, s.roof, .62)
        f.wall(0, 116, 130, 34, s.walls).windows(0, 120, 118, 26, 5, 1, s.panes, .6).flare(0, 148, 200, 50, s.roof, .46)
        if s.top == 'stupa':
            stupa(f, 0, 190, 46, 62)
        return (f.ledge(0, 196, 88, 7, s.trim).passage(0, 27, 36, 44, '#7A1F2E', 'box') if s.top == 'flare'
                else f.passage(0, 27, 36, 44, '#7A1F2E', 'point'))
    f.wall(0, 0, 270, 96, s.walls).ledge(0, 46, 276, 6, s.trim).ledge(0, 94, 280, 8, s.trim)
    for x in (-84, 84):
        f.windows(x, 52, 70, 42, 3, 1, s.panes, .5).windows(x, 6, 70, 38, 3, 1, 'box', .5)
    if not flat and s.top not in ('dome', 'onion'):
        f.hip(0, 102, 268, 26, s.roof, .92)
    else:
        f.mark(''.join(box(x, 102, 6, 11, 3) for x in range(-128, 132, 16)), s.trim, f'stroke="{DARK}" stroke-opacity=".45" stroke-width="1.6"')
    for x in (-118, 118):
        f.wall(x, 0, 46, 122, s.walls).windows(x, 10, 34, 106, 1, 3, s.panes, .6).ledge(x, 120, 54, 7, s.trim)
        top(f, s, x, 125, 36, 44)
    f.wall(0, 0, 92, 132, s.walls).columns(0, 50, 82, 60, 4, s.trim, mix(s.walls, INK, .45)).ledge(0, 110, 100, 7, s.trim)
    f.ledge(0, 130, 104, 8, s.trim)
    top(f, s, 0, 137, 74, 62)
    f.steps(0, 0, 92, 2, s.trim, 6).door(0, 12, 30, 34, s.accent)
    return f


# ---- 5: the bridge gate

def gate(s):
    f, kind = Figure(s.glass), s.gate
    if kind == 'ropes':                                    # two towers that carry the road on ropes
        f.thread(''.join(line([(x, 40), (x, up)], False) for x, up in ((-124, 72), (-104, 98), (-46, 128), (-24, 114), (0, 110), (24, 114),
                (46, 128), (104, 98), (124, 72))), mix(s.accent, INK, .35), 3.4)
        f.stroke('M-150 -34Q-110 -92 -74 -150M150 -34Q110 -92 74 -150M-74 -150Q0 -70 74 -150', s.accent, 6)
        for x in (-74, 74):
            f.wall(x, 0, 50, 168, s.walls, 46).windows(x, 62, 36, 94, 1, 3, s.panes, .6).ledge(x, 166, 58, 8, s.trim)
            top(f, s, x, 173, 38, 50)
        return f.solid(box(0, 30, 304, 20, 6), s.trim).mark(box(0, 34, 296, 5), s.accent).wall(0, 150, 104, 13, s.trim)
    if kind == 'paifang':                                  # three gates under hollow roofs
        for x in (-120, -46, 46, 120):
            f.wall(x, 0, 17, 118 if abs(x) > 60 else 160, s.accent).ledge(x, 0, 29, 20, s.trim)
        f.wall(-84, 84, 78, 26, s.walls).wall(84, 84, 78, 26, s.walls).wall(0, 112, 106, 34, s.walls)
        f.mark(box(0, 118, 74, 22, 4), GOLD, f'stroke="{DARK}" stroke-width="2"')
        return f.flare(-88, 114, 118, 34, s.roof, .55).flare(88, 114, 118, 34, s.roof, .55).flare(0, 152, 176, 48, s.roof, .5).ball(0, 206, 9)
    if kind == 'triumph':                                  # one great arch
        f.wall(0, 0, 232, 152, s.walls).ledge(0, 0, 246, 14, s.trim).ledge(0, 150, 250, 12, s.trim).wall(0, 162, 214, 38, s.walls)
        f.ledge(0, 198, 232, 10, s.trim)
        for x in (-98, -52, 52, 98):
            f.wall(x, 14, 15, 128, s.trim).ledge(x, 136, 23, 8, s.trim)
        f.mark(box(0, 168, 130, 24, 4), mix(s.walls, INK, .25)).passage(0, 0, 70, 122, '#4F8FD8')
        for x in (-88, 0, 88):
            f.ball(x, 216, 10, s.accent)
        return f
    if kind == 'covered':                                  # stone bridge with houses on it
        f.wall(0, 0, 296, 66, s.trim)
        for x, w in ((-94, 60), (0, 84), (94, 60)):
            f.passage(x, 0, w, 46 if x else 56, '#3F8FD8')
        f.ledge(0, 64, 304, 9, s.trim)
        for x, w, h, c in ((-102, 66, 50, mix(s.walls, WHITE, .3)), (-36, 62, 62, s.accent), (36, 62, 56, mix(s.walls, '#FFD23A', .35)),
                           (102, 66, 48, s.walls)):
            f.wall(x, 73, w, h, c).windows(x, 82, w - 14, h - 16, 2, 1, s.panes, .56).gable(x, 73 + h, w + 8, 34, s.roof)
        return f.wall(0, 73, 38, 108, s.trim).passage(0, 73, 20, 32).clock(0, 152, 11, s.accent).cone(0, 181, 48, 40, s.roof).finial(0, 218, 16)
    for x in (-88, 88):                                    # a town gate between two towers
        f.wall(x, 0, 78, 142, s.walls, 72).windows(x, 54, 52, 74, 1, 2, s.panes, .5).ledge(x, 140, 86, 9, s.trim)
        top(f, s, x, 148, 62, 58)
    f.wall(0, 0, 112, 106, s.walls).ledge(0, 104, 118, 8, s.trim).crenels(0, 112, 112, s.walls, 13).passage(0, 0, 58, 82)
    return f.solid(disc(0, 96, 10), s.accent)


def house(s, n=0):
    """one of the small houses around"""
    f, c = Figure(s.glass), (s.walls, mix(s.walls, WHITE, .35), mix(s.accent, WHITE, .45))[n % 3]
    f.wall(0, 0, 84, 54, c).windows(20, 14, 30, 28, 1, 1, 'box', .8).door(-20, 0, 21, 34, mix(s.accent, INK, .2))
    if s.top == 'flare' or s.top == 'stupa':
        return f.flare(0, 52, 126, 38, s.roof, .5)
    if s.top == 'step':
        return top(f, s, 0, 52, 84, 44)
    if s.top in ('garden', 'deco', 'crenel'):
        return f.ledge(0, 52, 94, 8, s.trim).wall(18, 60, 42, 26, c).ledge(18, 85, 50, 7, s.trim)
    if s.top in ('dome', 'onion'):
        return f.ledge(0, 52, 92, 8, s.trim).dome(0, 60, 66, 34, s.roof)
    if s.top == 'thatch':
        return top(f, s, 0, 50, 80, 56)
    return f.wall(24, 60, 13, 40, c).hip(0, 52, 100, 42, s.roof, .5 if n % 2 else .12)


BUILDINGS = [tower, hall, clock_tower, palace, gate]
