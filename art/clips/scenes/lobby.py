"""Waiting, the clouds before the lobby, and the icons on it."""
from kit import *

from ..moves import *
from ..pictures import *
from ..skeleton import Picture, skeleton


@skeleton('progresscirlce')
def progress_circle(s):
    ring = s.part('ring', Picture(circle(0, 0, 44, 'none', (INK, 20), stroke_opacity=.3) + circle(0, 0, 44, 'none', ('#FFFFFF', 13), stroke_opacity=.8), 56))
    arc = path('M0 -44A44 44 0 0 1 38.1 22', outline=('#E8820C', 14)) + path('M0 -44A44 44 0 0 1 38.1 22', outline=('#FFD23A', 10))
    arc += circle(38.1, 22, 3.4, '#FFFFFF')
    arc = s.part('arc', Picture(arc, 56))
    for name in ('progress', 'progress2'):
        c = s.clip(name, 10000, (120, 120), loop=True)
        c.show(ring)
        c.move(arc, turn=[(i * 1000, i * 360, 'linear') for i in range(11)])


@skeleton('loading_final')
def loading_star(s):
    gold = s.part('star', piece(star, 74))
    glint = s.part('glint', spark(26), x=20, y=-16)
    c = s.clip('loading_star', 1000, (80, 80), loop=True)
    c.move(gold, turn=sway(1000, 14), size=beat(1000, .06, 2, full=.94))
    twinkle(c, glint, 250, 600)


# ---- the curtain of clouds

def bank(w, h, seed):
    """a long bank of cloud, puffy on top and soft below"""
    dice = random.Random(seed)
    heads = ((-.36, .10, .20), (.37, .11, .19), (-.22, -.04, .29), (.25, -.02, .27), (-.02, -.13, .36), (.12, .08, .26), (-.13, .10, .26))
    puffs = [(x * w + dice.uniform(-.03, .03) * w, y * h + dice.uniform(-.03, .03) * h, r * h * dice.uniform(.92, 1.06)) for x, y, r in heads]
    lit = radial('#FFFFFF', (.6, '#F4F9FF'), (1, '#C2DBF6'), cx=.6, cy=.22, r=.86)
    drawing = ''.join(circle(x, y + 7, r + 4, '#7FB0E6', opacity=.45) for x, y, r in puffs) + ''.join(circle(x, y, r, lit) for x, y, r in puffs)
    base = gradient((0, '#D3E5F9', 0), (.45, '#D3E5F9', .95), (1, '#BCD7F4', 0))
    shape = ''.join(circle(x, y, r, '#000') for x, y, r in puffs)
    return Picture(drawing + clipped(shape, oval(0, h * .19, w * .6, h * .22, base)), w * .56, h * .54, density=.6)


@skeleton('clouds')
def clouds(s):
    """Two halves of a sky, each with banks of cloud that come and go at their own pace."""
    dice = random.Random(4)
    sky = s.picture('sky', Picture(box(-60, -60, 120, 120, 0, gradient('#86C2F7', '#CFE8FF')), 60))
    banks = [s.picture(f'bank{i}', bank(860, 420, i + 2)) for i in range(3)]
    halves = []
    for side in (-1, 1):
        half = [(s.part(f'sky{side}', sky, x=side * 700), 0)]
        for row in range(6):
            for column in range(3):
                x = side * (60 + column * 520 + (row % 2) * 170) + dice.uniform(-60, 60)
                half.append((s.part(f'cloud{side}-{row}-{column}', banks[(row + column * 2) % 3], x=x, y=-640 + row * 262 + dice.uniform(-40, 40),
                                    size=dice.uniform(1.05, 1.35)), dice.random()))
        halves.append((side, half))

    def sky_size(c, part):
        c.move(part, wide=1420 / 120, high=1510 / 120)

    static = s.clip('static', 300, (2670, 1502))
    for side, half in halves:
        for part, pace in half:
            static.move(part, x=bob(300, side * 6 * pace))
        sky_size(static, half[0][0])
    away = 2300
    inwards = s.clip('cloudanimationin', 1500, (2670, 1502))
    outwards = s.clip('cloudanimationout', 1400, (2670, 1502))
    for side, half in halves:
        for part, pace in half:
            inwards.move(part, x=[(pace * 200, side * away), (1100 + pace * 200, -side * 24 * pace, 'out'), (1500, 0)])
            outwards.move(part, x=[(0, 0), (160 + 120 * pace, -side * 22), (1400 - (1 - pace) * 250, side * away, 'in')])
        sky = half[0][0]                                        # comes last and leaves first, so that only clouds have an edge
        inwards.move(sky, x=[(250, side * away), (1400, 0, 'out')])
        outwards.move(sky, x=[(60, 0), (1000, side * away, 'in')])
        for c in (inwards, outwards):
            sky_size(c, sky)
