"""Trees, about 100 high, and what grows or lies in the beds."""
import math
import random

from cities.figure import WHITE, Figure, disc, line, num, trace
from cities.sights import cypress, palm
from kit import INK, mix

TRUNK = '#9A623A'
CLOUDS = {                                                 # crowns: circles (x, height, radius)
    'round': ((-17, 50, 21), (17, 50, 21), (0, 68, 26)),
    'wide': ((-28, 54, 19), (28, 54, 19), (-9, 68, 23), (13, 66, 23)),
    'tall': ((-9, 40, 17), (9, 40, 17), (-8, 60, 17), (8, 62, 17), (0, 80, 15)),
    'flat': ((-30, 74, 13), (30, 74, 13), (-10, 80, 17), (12, 80, 17)),
}
LEAVES = {                                                 # tree: crown, colour, dots of blossom or fruit
    'round': ('round', '#4FBF4A', None), 'plane': ('wide', '#6BC84E', None), 'oak': ('wide', '#3FA04A', None), 'linden': ('tall', '#7CCB4A', None),
    'gold': ('round', '#F7B42E', '#FFE27A'), 'maple': ('wide', '#F2682E', '#FFB03A'), 'blossom': ('wide', '#FF9CC8', '#FFE4F0'), 'judas': ('round',
            '#E878B8', '#FFD0EA'),
    'jacaranda': ('wide', '#A67CF0', '#D9C4FF'), 'olive': ('round', '#9DB872', '#5F7A4A'), 'gum': ('tall', '#7FB88A', None), 'jungle': ('wide',
            '#2FA85A', '#8FE06A'),
    'banyan': ('wide', '#3FAE5A', None), 'frangipani': ('round', '#4FB85A', '#FFF6D0'), 'umbrella': ('flat', '#3F9E5A', None), 'poplar': ('tall',
            '#5FB84A', None),
}


def tree(kind):
    f = Figure()
    if kind in LEAVES:
        shape, green, dots = LEAVES[kind]
        crown = CLOUDS[shape]
        low = min(up - r for _, up, r in crown)
        f.solid(trace('M', -7, 0, 'Q', -3, -low, -5, -low - 20, 'H', 5, 'Q', 3, -low, 8, 0, 'Z'), TRUNK)
        if shape in ('wide', 'flat'):
            f.solid(line([(-4, low - 8), (-17, low + 14), (-12, low + 16), (2, low), (14, low + 16), (19, low + 13), (5, low - 8)]), TRUNK)
        f.solid(''.join(disc(*c) for c in crown), mix(green, '#0E5A5A', .28))
        for x, up, r in crown:
            f.mark(disc(x + 1.5, up + 3, r - 3.5), green)
        for x, up, r in crown:
            f.mark(disc(x + r * .22, up + r * .34, r * .42), mix(green, '#FFFBC0', .42), 'opacity=".75"')
        if dots:
            rnd = random.Random(kind)
            f.mark(''.join(disc(x + rnd.uniform(-.7, .7) * r, up + rnd.uniform(-.6, .7) * r, 2.7) for x, up, r in crown for _ in range(5)), dots)
        return f
    if kind in ('pine', 'snowpine', 'cone'):
        green = {'pine': '#2F9E62', 'snowpine': '#4F9E96', 'cone': '#4FB04A'}[kind]
        f.wall(0, 0, 11, 20, TRUNK)
        if kind == 'cone':
            return f.solid('M0 -98Q30 -40 28 -18Q0 -6 -28 -18Q-30 -40 0 -98Z', green).shine(9, 48, 4, 13)
        for up, w, h in ((14, 62, 38), (36, 50, 36), (58, 36, 36)):
            f.solid(trace('M', 0, -up - h, 'Q', w * .2, -up - h * .4, w / 2, -up - 2, 'Q', 0, -up + 7, -w / 2, -up - 2, 'Q', -w * .2, -up - h * .4,
                          0, -up - h, 'Z'),
                    green)
            if kind == 'snowpine':
                f.mark(trace('M', 0, -up - h, 'Q', w * .2, -up - h * .4, w * .4, -up - 8, 'Q', w * .2, -up - 16, w * .1, -up - 9, 'Q', -w * .06,
                             -up - 18, -w * .16, -up - 9, 'Q', -w * .2, -up - 16, -w * .36, -up - 8, 'Q', -w * .2, -up - h * .4, 0, -up - h, 'Z'),
                       WHITE)
        return f
    if kind == 'palm':
        return f.put(palm(150, 14), 0, 0, .72)
    if kind == 'cypress':
        return f.put(cypress(110), 0)
    if kind == 'bamboo':
        for x, h, lean in ((-16, 92, -8), (-5, 106, 2), (7, 98, 8), (17, 82, 16)):
            f.solid(line([(x - 2.6, 0), (x + lean - 2, h), (x + lean + 2, h), (x + 2.6, 0)]), '#7CC24A')
            f.mark(''.join(line([(x + lean * k - 3, h * k), (x + lean * k + 3, h * k)], False) for k in (.2, .4, .6, .8)), 'none',
                   'stroke="#3F7A2E" stroke-width="1.8"')
            for k, turn in ((.98, 1), (.9, -1), (.74, 1), (.62, -1)):
                cx, cy = x + lean * k, h * k
                f.solid(trace('M', cx, -cy, 'Q', cx + turn * 11, -cy - 11, cx + turn * 22, -cy + 3, 'Q', cx + turn * 9, -cy + 2, cx, -cy, 'Z'),
                        '#5DB84A')
        return f
    if kind == 'willow':
        f.solid('M-6 0Q-2 -40 -5 -62H6Q3 -40 8 0Z', TRUNK)
        f.solid('M-40 -14Q-46 -82 0 -90Q46 -82 42 -16Q34 -8 30 -24Q26 -6 18 -10Q14 -24 10 -28Q2 -22 -6 -30Q-12 -8 -18 -12Q-24 -28 -26 -24Q-32 -6 -40 -14Z',
                
                
                '#7CCB6A')
        return f.mark('M-30 -24Q-34 -60 -12 -80M-12 -32Q-14 -60 -2 -84M12 -32Q14 -60 4 -84M28 -26Q32 -60 14 -80', 'none',
                      'stroke="#3F9A52" stroke-width="2.4" stroke-opacity=".6"')
    if kind == 'cactus':
        f.solid('M-9 0V-78Q0 -92 9 -78V0ZM-9 -30H-22Q-30 -32 -30 -40V-58Q-23 -66 -16 -58V-44H-9ZM9 -42H20Q28 -44 28 -52V-68Q21 -76 14 -68V-56H9Z',
                '#3FA85A')
        return f.ball(0, 87, 5, '#FF6FA8').ball(-23, 64, 4, '#FF6FA8')
    if kind == 'agave':
        for a in (-72, 72, -48, 48, -24, 24, 0):
            s, k = math.sin(math.radians(a)), math.cos(math.radians(a))
            f.solid(trace('M', -k * 7, -s * 7 if s < 0 else s * 7, 'Q', s * 30 - k * 9, -k * 30, s * 56, -k * 56 - 3, 'Q', s * 30 + k * 9, -k * 30,
                          k * 7, 0, 'Z'),
                    '#6FBFA0')
        return f
    if kind == 'super':                                    # garden towers by the bay
        f.solid('M-10 0Q-3 -50 -34 -88H34Q3 -50 10 0Z', '#C45A9E')
        f.mark('M-6 0Q0 -50 -20 -86M0 0V-86M6 0Q0 -50 20 -86', 'none', 'stroke="#7CE08A" stroke-width="3"')
        return f.solid('M-42 -86Q0 -70 42 -86Q34 -102 0 -102T-42 -86Z', '#5FCB6A')
    if kind == 'pot':                                      # clipped ball in a pot
        f.solid(line([(-17, 24), (-12, 0), (12, 0), (17, 24)]), '#C8643E').ledge(0, 22, 42, 8, '#E08A5C').wall(0, 30, 6, 18, TRUNK)
        return f.ball(0, 64, 24, '#4FB04A')
    raise KeyError(kind)


def bed(kind, accent, seed):
    """a low bed, 120 wide, its middle at 0"""
    rnd, f = random.Random(seed), Figure()
    oval = lambda rx, ry, up=0: trace('M', -rx, -up, 'a', rx, ry, 0, 1, 0, 2 * rx, 0, 'a', rx, ry, 0, 1, 0, -2 * rx, 0, 'Z')
    if kind == 'pond':
        f.mark(oval(62, 25, -3), mix('#2F8FC8', INK, .2)).mark(oval(60, 23), '#5FCBEA').mark(oval(44, 14, 3), '#8FE3F7')
        for i in range(5):
            x, up = rnd.uniform(-38, 38), rnd.uniform(-9, 12)
            f.mark(f'M{num(x)} {num(-up)}m-11 0a11 5 0 1 0 22 0a11 5 0 1 0 -22 0', '#3FB06A')
            if i % 2 == 0:
                f.mark(trace('M', x - 8, -up - 1, 'q', 8, -16, 16, 0, 'q', -8, 6, -16, 0, 'ZM', x - 3, -up - 1, 'q', 3, -18, 6, 0, 'Z'), '#FF8FC4',
                       f'stroke="{WHITE}" stroke-width="1.2"')
        return f
    if kind == 'snow':
        f.mark(oval(58, 20, -4), '#A9C4E4').mark('M-58 2Q-50 -18 -26 -18Q-10 -34 14 -26Q44 -28 58 0Q30 14 0 14T-58 2Z', WHITE)
        return f.mark('M-34 -6Q-16 -20 6 -12', 'none', 'stroke="#C9DDF2" stroke-width="4" stroke-linecap="round"')
    if kind == 'stones':
        f.mark(oval(56, 18, -4), INK, 'opacity=".16"')
        for x, up, r, c in ((-32, 0, 15, '#D9C4A0'), (24, 2, 19, '#C9B594'), (-4, -6, 12, '#EBDCBC')):
            f.mark(trace('M', x - r, -up, 'Q', x - r * .9, -up - r * 1.1, x, -up - r * 1.1, 'T', x + r, -up, 'Q', x, -up + r * .4, x - r, -up, 'Z'),
                   c, f'stroke="{mix(c, INK, .45)}" stroke-width="2"')
        for x, up in ((-46, -6), (6, 8), (44, -6)):
            f.mark(f'M{x} {-up}q-12 -12 -14 -24q10 6 14 18q0 -16 4 -30q6 14 2 30q6 -12 16 -16q-4 16 -16 22Z', '#4FB05A')
        return f.mark(disc(12, 25, 5) + disc(-42, 12, 4.5), accent)
    f.mark(oval(62, 25, -6), mix('#1F5A34', INK, .2), 'opacity=".35"').mark(oval(60, 24), '#3E9A48').mark(oval(56, 21, 3), '#5BBF55')
    if kind == 'rows':
        colours = (accent, '#FFD23A', '#FFFFFF', mix(accent, '#FF8AC0', .5))
        for row in range(4):
            up = 15 - row * 9
            reach = 48 * math.sqrt(max(.1, 1 - ((up - 3) / 21) ** 2))
            n = int(reach / 5.6)
            f.mark(''.join(disc((k - (n - 1) / 2) * 11, up, 4.6) for k in range(n)), colours[row],
                   f'stroke="{mix(colours[row], INK, .35)}" stroke-width="1" stroke-opacity=".6"')
        return f
    for i in range(13):
        x, up = rnd.uniform(-46, 46), rnd.uniform(-11, 16)
        c = (accent, WHITE, '#FFD23A', mix(accent, WHITE, .5))[i % 4]
        f.mark(disc(x, up - 2, 6), '#1F5A34', 'opacity=".3"')
        f.mark(''.join(disc(x + math.cos(a) * 3.7, up + math.sin(a) * 3.7, 3.4) for a in (k * 1.257 for k in range(5))), c)
        f.mark(disc(x, up, 2.3), '#FF9A1E' if c != '#FFD23A' else WHITE)
    return f
