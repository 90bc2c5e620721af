"""What stands behind a city: pale rows of roofs and towers, hills, dunes or peaks, as one shape each."""
import random

from cities.figure import WHITE, trace
from kit import gradient, mix, path


def behind(city, width, shore):
    rows = city.far.split()
    drawing = ''
    for k, kind in enumerate(rows):
        near = (k + 1) / len(rows)
        dice = random.Random(f'{city.name}{k}')
        land = kind in LAND
        tone = mix(mix(city.sky, WHITE, .30), mix(city.ground if land else city.accent, '#4A5FC8', .45 if land else .35), .20 + .28 * near)
        if city.light == 'dusk':
            tone = mix(tone, '#4A35A8', .45)
        top = 260 - 105 * k if len(rows) > 1 else 200
        d, lights, caps = LAND[kind](dice, width, shore, top) if land else _houses(kind, dice, width, shore, top)
        drawing += path(d, gradient(tone, mix(tone, WHITE if city.light != 'dusk' else '#FF9CB8', .42)))
        if lights:
            drawing += path(lights, '#FFE27A' if city.light == 'dusk' else WHITE, opacity=.85 if city.light == 'dusk' else .42)
        if caps:
            drawing += path(caps, WHITE, opacity=.8)
    return drawing


# ---- rows of houses: the roof line of one house, from its left wall to its right wall

def _houses(kind, dice, width, shore, top):
    roof, (thin, wide), low = ROOFS[kind]
    x, d, lights = -20, '', ''
    while x < width:
        w, h = dice.randint(thin, wide), dice.randint(int(top * low), top)
        y = shore - h + 20
        d += trace('M', x, shore + 60, 'V', y) + roof(x, y, w, dice) + f'V{shore + 60}Z'
        for wy in range(y + 22, shore - 10, 34):
            for wx in range(x + 14, x + w - 18, 26):
                if dice.random() < .75:
                    lights += f'M{wx} {wy}h10v14h-10z'
        x += w + dice.randint(-2, 16)
    return d, lights, ''


def gable(x, y, w, dice):
    return trace('L', x + w / 2, y - 34, 'L', x + w, y)


def flat(x, y, w, dice):
    t = dice.random()
    if t < .3:
        return trace('H', x + w * .3, 'V', y - 26, 'H', x + w * .45, 'V', y - 70, 'h', 5, 'V', y - 26, 'H', x + w * .75, 'V', y, 'H', x + w)
    return f'L{x + w} {y - 34}' if t < .45 else f'H{x + w}'


def deco(x, y, w, dice):
    return trace('h', w * .2, 'v', -18, 'h', w * .2, 'v', -18, 'h', w * .07, 'v', -30, 'h', w * .06, 'v', 30, 'h', w * .07, 'v', 18, 'h', w * .2,
                 'v', 18, 'H', x + w)


def step(x, y, w, dice):
    s = w / 8
    return trace('v', -12, 'h', s) * 3 + trace('v', -12, 'h', 2 * s) + trace('v', 12, 'h', s) * 3 + f'V{y}'


def mansard(x, y, w, dice):
    chimney = f'h{w * .5}v-16h12v16' if dice.random() < .6 else ''
    return f'L{x + 9} {y - 32}{chimney}L{x + w - 9} {y - 32}L{x + w} {y}'


def dome(x, y, w, dice):
    if dice.random() < .4:
        return f'H{x + w}'
    return trace('h', w * .1, 'C', x + w * .1, y - w * .62, x + w * .9, y - w * .62, x + w * .9, y) + f'H{x + w}'


def onion(x, y, w, dice):
    if dice.random() < .35:
        return trace('L', x + w / 2, y - 30, 'L', x + w, y)
    m, e = x + w / 2, w * .34
    return trace('H', m - e * .6, 'C', m - e * 1.5, y - 26, m - e, y - 46, m, y - 78, 'C', m + e, y - 46, m + e * 1.5, y - 26, m + e * .6, y, 'H', x
                 + w)


def minaret(x, y, w, dice):
    if dice.random() < .5:
        return dome(x, y, w, random.Random(1))
    m = x + w / 2
    return trace('H', m - 7, 'V', y - 66, 'L', m, y - 100, 'L', m + 7, y - 66, 'V', y, 'H', x + w)


def spire(x, y, w, dice):
    m = x + w / 2
    return (trace('L', m - 10, y - 16, 'V', y - 44, 'L', m, y - 108, 'L', m + 10, y - 44, 'V', y - 16, 'L', x + w, y) if dice.random() < .4
            else gable(x, y, w, dice))


def campanile(x, y, w, dice):
    m = x + w / 2
    return (trace('L', m - 13, y - 12, 'V', y - 80, 'L', m, y - 112, 'L', m + 13, y - 80, 'V', y - 12, 'L', x + w, y) if dice.random() < .35
            else trace('L', x + w * .25, y - 18, 'H', x + w * .75, 'L', x + w, y))


def eaves(x, y, w, dice):
    return trace('l', -12, -9, 'Q', x + w * .2, y - 6, x + w * .34, y - 32, 'H', x + w * .66, 'Q', x + w * .8, y - 6, x + w + 12, y - 9, 'L', x + w,
                 y)


def stupa(x, y, w, dice):
    m = x + w / 2
    return (eaves(x, y, w, dice) if dice.random() < .45
            else trace('h', w * .12, 'Q', x + w * .2, y - 44, m - 5, y - 52, 'L', m, y - 120, 'L', m + 5, y - 52, 'Q', x + w * .8, y - 44, x
                       + w * .88, y, 'H', x + w))


def temple(x, y, w, dice):
    s = w / 10
    return (trace('l', s, -24, 'h', s, 'l', s / 2, -22, 'h', s, 'l', s / 2, -20, 'h', 2 * s, 'l', s / 2, 20, 'h', s, 'l', s / 2, 22, 'h', s, 'L', x
                  + w, y) if dice.random() < .5 else f'H{x + w}')


def cube(x, y, w, dice):
    return trace('h', w * .3, 'v', -20, 'h', w * .4, 'v', 20, 'H', x + w) if dice.random() < .5 else f'H{x + w}'


def needle(x, y, w, dice):
    m = x + w / 2
    return (trace('L', m - 6, y - 44, 'L', m, y - 120, 'L', m + 6, y - 44, 'L', x + w, y) if dice.random() < .4
            else trace('Q', x + w, y - 40, x + w, y))


# kind: roof, narrowest and widest house, lowest height as a part of the highest
ROOFS = {'gables': (gable, (74, 130), .5), 'towers': (flat, (60, 112), .45), 'deco': (deco, (86, 132), .5), 'steps': (step, (64, 92), .72),
         'mansards': (mansard, (96, 156), .72),
         'domes': (dome, (90, 150), .5), 'onions': (onion, (86, 132), .5), 'minarets': (minaret, (84, 140), .42), 'spires': (spire, (76, 126),
                 .48), 'campaniles': (campanile, (84, 130), .5),
         'pagodas': (eaves, (96, 150), .45), 'stupas': (stupa, (90, 140), .42), 'temples': (temple, (96, 150), .5), 'cubes': (cube, (70, 124), .34),
         'needles': (needle, (56, 96), .5)}


# ---- land: one long shape, and its snow

def _swell(dice, width, shore, top, step, low, sharp):
    x, d = -60, f'M-60 {shore + 60}V{shore - 20}'
    while x < width:
        w, h = dice.uniform(*step), dice.uniform(top * low, top)
        a = w * (.5 - sharp)
        d += trace('C', x + a, shore - 20 - h * .1, x + w / 2 - a * .8, shore - h, x + w / 2, shore - h, 'S', x + w - a, shore - 20 - h * .1, x + w,
                   shore - 20)
        x += w
    return d + f'V{shore + 60}Z', '', ''


def hills(dice, width, shore, top):
    return _swell(dice, width, shore, top * .72, (420, 760), .55, .22)


def dunes(dice, width, shore, top):
    return _swell(dice, width, shore, top * .5, (480, 900), .5, .16)


def peaks(dice, width, shore, top):
    return _swell(dice, width, shore, top * 1.05, (230, 420), .55, .30)


def karst(dice, width, shore, top):
    """steep round hills, close together"""
    x, d = -80, f'M-80 {shore + 60}V{shore - 20}'
    while x < width:
        w, h = dice.uniform(120, 230), dice.uniform(top * .55, top * 1.2)
        d += trace('C', x - w * .02, shore - h * .55, x + w * .16, shore - h, x + w / 2, shore - h, 'S', x + w * 1.02, shore - h * .55, x + w,
                   shore - 20)
        x += w * .94
    return d + f'V{shore + 60}Z', '', ''


def cliffs(dice, width, shore, top):
    x, d = -40, f'M-40 {shore + 60}V{shore - 80}'
    while x < width:
        w, y = dice.randint(130, 330), shore - dice.randint(int(top * .4), int(top * .7))
        d += trace('L', x + 24, y, 'H', x + w - 30, 'L', x + w, y + 46)
        x += w
    return d + f'V{shore + 60}Z', '', ''


def alps(dice, width, shore, top):
    x, d, snow = -80, f'M-80 {shore + 60}V{shore - 40}', ''
    while x < width:
        w, h = dice.randint(240, 420), dice.randint(int(top * .8), int(top * 1.3))
        m, y = x + w / 2, shore - h
        d += trace('L', m, y, 'L', x + w, shore - 40)
        k = .36 * w / 2 * (h * .36) / (h - 40) * 2.6
        snow += trace('M', m, y, 'L', m + k, y + h * .36, 'L', m + k * .4, y + h * .27, 'L', m, y + h * .4, 'L', m - k * .45, y + h * .27, 'L',
                      m - k, y + h * .36, 'Z')
        x += int(w * .82)
    return d + f'V{shore + 60}Z', '', snow


def volcano(dice, width, shore, top):
    d, snow = f'M-60 {shore + 60}V{shore - 30}', ''
    for m, w, h in ((430, 860, top * 1.15), (1980, 1180, top * 1.5)):
        y = shore - h
        d += trace('L', m - w / 2, shore - 30, 'Q', m - w * .14, shore - h * .3, m - 52, y, 'Q', m, y + 26, m + 52, y, 'Q', m + w * .14,
                   shore - h * .3, m + w / 2, shore - 30)
        snow += trace('M', m - 52, y, 'Q', m, y + 26, m + 52, y, 'L', m + 84, y + h * .24, 'L', m + 36, y + h * .17, 'L', m, y + h * .3, 'L', m - 34,
                      y + h * .17, 'L', m - 84, y + h * .24, 'Z')
    return d + trace('L', width + 60, shore - 30, 'V', shore + 60, 'Z'), '', snow


def fuji(dice, width, shore, top):
    m, w, h = 560, 1240, top * 1.55
    y = shore - h
    d = trace('M', -60, shore + 60, 'V', shore - 40, 'Q', m - w * .16, shore - h * .22, m - 66, y, 'Q', m, y - 14, m + 66, y, 'Q', m + w * .16,
              shore - h * .22, m + w / 2, shore - 40, 'H', width + 60, 'V', shore + 60, 'Z')
    snow = trace('M', m - 66, y, 'Q', m, y - 14, m + 66, y, 'L', m + 128, y + h * .32, 'L', m + 78, y + h * .22, 'L', m + 34, y + h * .36, 'L',
                 m - 8, y + h * .22, 'L', m - 52, y + h * .36, 'L', m - 84, y + h * .22, 'L', m - 128, y + h * .32, 'Z')
    return d, '', snow


def pines(dice, width, shore, top):
    """umbrella pines on low hills"""
    d = hills(dice, width, shore, top * .8)[0]
    for _ in range(26):
        x, y = dice.uniform(0, width), shore - dice.uniform(top * .35, top * .62)
        d += trace('M', x - 4, shore, 'V', y, 'H', x - 40, 'Q', x - 44, y - 26, x, y - 30, 'Q', x + 44, y - 26, x + 40, y, 'H', x + 4, 'V', shore,
                   'Z')
    return d, '', ''


def palms(dice, width, shore, top):
    d = trace('M', -20, shore + 60, 'V', shore - 24, 'H', width + 20, 'V', shore + 60, 'Z')
    for i in range(44):
        x, h, lean = i * 62 + dice.uniform(-20, 20), dice.uniform(top * .55, top), dice.uniform(-24, 24)
        tx, ty = x + lean, shore - h
        d += trace('M', x - 5, shore, 'Q', x, shore - h * .5, tx - 3, ty, 'h', 6, 'Q', x + 8, shore - h * .5, x + 6, shore, 'Z')
        for dx, dy in ((-44, 14), (44, 14), (-38, -12), (38, -12), (-14, -30), (16, -30)):
            d += trace('M', tx, ty, 'q', dx * .5, dy - 22, dx, dy, 'q', -dx * .4, -8, -dx, -dy, 'Z')
    return d, '', ''


LAND = {'hills': hills, 'dunes': dunes, 'peaks': peaks, 'karst': karst, 'cliffs': cliffs, 'alps': alps, 'volcano': volcano, 'fuji': fuji,
        'pines': pines, 'palms': palms}
