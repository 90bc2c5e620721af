"""The prize wheels, the daily reward and great wins."""
from kit import *

from ..moves import *
from ..pictures import *
from ..skeleton import Picture, skeleton


def knocks(ms):
    """A pointer that the wheel's pegs push aside, ever slower: turn keys."""
    keys, time, gap = [(0, 0)], 120, 62
    while time + gap < ms - 420:
        push = min(26, 12 + gap * .05)
        keys += [(time, push, 'out'), (time + gap * .62, 4 if gap < 160 else 0, 'in')]
        time += gap
        gap *= 1.052
    return [*keys, (ms - 380, 17, 'out'), (ms - 220, -5), (ms - 90, 2), (ms, 0)]


@skeleton('arrow')
def pointers(s):
    hub = s.part('pointer', y=-28, size=.94)                              # hangs on its hub
    for colour, idle, spin in (('blue', 'Basicspinnerarrowidle', 'basicspinnerarrowspin'),
                               ('gold', 'goldenspinnerarrowidle', 'goldenspinnerarrowspin'),
                               ('green', 'fortunewheelidle', 'fortunewheelspin')):
        top, bottom, _, line = BUTTON[colour]
        d = 'M-27 -4C-27 -38 27 -38 27 -4C27 22 10 56 0 84C-10 56 -27 22 -27 -4Z'
        drawing = at(0, 5, path(d, INK, (INK, 9), opacity=.35)) + path(d, line, (line, 11)) + path(d, '#fff', ('#fff', 4))
        drawing += path(d, gradient(top, bottom), (bottom, 1))
        drawing += circle(0, -5, 13, line) + circle(0, -5, 9.5, gradient('#FFFFFF', '#C9D2EA'))
        drawing += path('M17 -16C20 0 12 24 6 42', outline=('#fff', 5), stroke_opacity=.55)
        picture = s.picture(colour, Picture(drawing, 44, 100))
        c = s.clip(idle, 500, (110, 130))
        c.move(hub, picture=picture, turn=[(0, 12), (160, -7), (320, 3), (500, 0)])
        c = s.clip(spin, 6950, (110, 130))
        c.move(hub, picture=picture, turn=knocks(6950))


@skeleton('lightaniamtion')
def rim_bulbs(s):
    bulb = lambda light, full, halo: Picture((circle(0, 0, 21, radial((0, full, .85), (1, full, 0), cx=.5, cy=.5, r=.5)) if halo else '')
                                             + circle(0, 0, 11.5, '#713004') + circle(0, 0, 9, radial(light, full))
                                             + circle(2.5, -3.5, 2.2, '#fff'), 22)
    off, on = s.picture('off', bulb('#F6C98A', '#B8742E', False)), s.picture('on', bulb('#FFFFFF', '#FFD23A', True))
    c = s.clip('light', 800, (710, 710), loop=True)
    for i in range(24):
        a = math.radians(i * 15)
        part = s.part(f'bulb{i}', off, x=333 * math.cos(a), y=333 * math.sin(a))
        c.move(part, picture=[(0, on if i % 2 else off), (400, off if i % 2 else on), (800, on if i % 2 else off)],
               size=[(0, 1), (60, 1.12), (200, 1), (400, 1), (460, 1.12), (600, 1), (800, 1)])


@skeleton('spinning_effect')
def wheel_streaks(s):
    streaks = s.part('streaks', whirl(3, ((292, 62, 16, .75), (248, 44, 10, .6), (206, 54, 13, .65), (150, 40, 8, .5))))
    c = s.clip('spinning_effect', 1750, (640, 640), loop=True)
    c.move(streaks, turn=turn(1750, 1080), alpha=.85)


@skeleton('light')
def wheel_rays(s):
    light = s.part('light', glow(860))
    wide_, narrow = s.part('wide', beams(900, 12, '#FFC933', density=.4)), s.part('narrow', beams(820, 20, '#FFF3A6', density=.4))
    c = s.clip('animation', 3000, (900, 900), loop=True)
    c.move(light, alpha=fade((0, .8), (1500, 1), (3000, .8)))
    c.move(wide_, turn=turn(3000, 60))
    c.move(narrow, turn=turn(3000, -36))


@skeleton('specialwin')
def mega_win(s):
    light, turning = s.part('light', glow(820)), s.part('rays', beams(420, 14), size=1.9)
    coins_behind = s.parts_like('coin', [piece(coin, 62)], 16, y=60)
    words = [s.part(name, lettering(text_, 190), x=x, y=y) for name, text_, x, y in (('mega', 'MEGA', 0, -88), ('win', 'WIN', 0, 92))]
    coins_before = s.parts_like('front', [piece(coin, 76)], 10, y=110)
    c = s.clip('Megawin', 2500, (900, 420))
    c.move(light, size=[(0, .2), (400, 1, 'out')], alpha=fade((0, 0), (200, 1), (2100, .8), (2500, 0)))
    c.move(turning, turn=turn(2500, 80), size=[(0, .2), (420, 1, 'out')], alpha=fade((0, 0), (200, 1), (2100, 1), (2400, 0)))
    for i, part in enumerate(words):
        start = 60 + i * 190
        c.move(part, size=[(start, 2.4), (start + 230, .9, 'in'), (start + 330, 1.07, 'out'), (start + 430, 1), (1250, 1.05), (1650, 1),
                           (2120, 1.04), (2500, .4, 'in')],
               turn=[(start, -12 + i * 24), (start + 230, 0), (start + 300, 3 - i * 6), (start + 400, 0)],
               alpha=fade((start, 0), (start + 90, 1), (2250, 1), (2480, 0)))
    burst(c, coins_behind, 260, 1500, 430, fall=330, start=-172, arc=164, spin=300, seed=3, stagger=300)
    burst(c, coins_before, 480, 1450, 400, fall=300, start=-170, arc=160, spin=300, seed=7, stagger=300)


@skeleton('sparkle')
def single_sparkle(s):
    c = s.clip('animation', 700, (120, 120))
    c.move(s.part('spark', spark(116)), size=[(0, 0), (280, 1, 'out'), (700, 0, 'in')], turn=[(0, -45), (700, 45, 'linear')])


@skeleton('daily rewards')
def daily_reward(s):
    """the amounts stand left and right of the chest, for a VIP also above it"""
    light, turning = s.part('light', glow(600)), s.part('rays', beams(460, 14))
    looks = {}
    for vip, colour in (('', 'blue'), ('vip', 'violet')):
        places = ((-390, 60), (390, 60)) + (((0, -180),) if vip else ())
        drawing = at(-590, -320, panel(1180, 650, colour, 60))
        for x, y in places:
            w, h = (300, 210) if y > 0 else (330, 104)
            drawing += at(x - w / 2, y - h / 2, sheet(w, h, PANEL[colour][2], 34))
        s.picture(f'panel{vip}', Picture(drawing, 600, 345))
        s.picture(f'title{vip}', piece(ribbon, 720, 140, 'gold' if vip else 'red'))
    ground = s.part('panel', 'panel')
    title = s.part('title', 'title', y=-296)
    crown = s.part('crown', piece(icon, 130, 130, 'crown'), x=470, y=-292, turn=16)
    s.parts['light'], s.parts['rays'] = s.parts.pop('light'), s.parts.pop('rays')   # in front of the panel
    box_ = s.part('chest', y=160)
    for name, picture in chest_parts(270, 'gold', 'red').items():
        s.picture(f'gold-{name}', picture)
    for name, picture in chest_parts(270, 'wood', 'gold').items():
        s.picture(f'wood-{name}', picture)
    hinge = -40 / 92 * 270
    opened, inside = s.part('open', None, box_, y=hinge), s.part('coins', None, box_, y=hinge + 6)
    body, lid, lock = s.part('body', None, box_), s.part('lid', None, box_, y=hinge), s.part('lock', None, box_, y=hinge + 6)
    glints = s.parts_like('spark', [spark(60)], 6)
    flying = s.parts_like('coin', [piece(coin, 46)], 12, y=40)
    for vip, look in (('', 'wood'), ('vip', 'gold')):
        c = s.clip(f'animation{vip}', 1000, (1200, 700))
        c.move(ground, picture=f'panel{vip}', wide=[(0, .15), (200, 1.03, 'out'), (300, 1)],
               high=[(0, .04), (120, .12), (330, 1.03, 'out'), (420, 1)], alpha=fade((0, 0), (40, 1)))
        c.move(title, picture=f'title{vip}', size=pop(250, 260, 1.12))
        if vip:
            c.move(crown, size=pop(380, 260, 1.3))
        c.move(box_, size=[(260, 0), (430, 1.08, 'out'), (510, 1)],
               wide=[(260, 0), (430, 1.08, 'out'), (540, 1.08), (620, .95, 'out'), (720, 1)],
               high=[(260, 0), (430, 1.08, 'out'), (540, .86), (620, 1.08, 'out'), (720, 1)])
        c.move(body, picture=f'{look}-body')
        c.move(lid, picture=f'{look}-lid', high=[(540, 1), (600, .25, 'in')], alpha=[(0, 1), (600, 0, 'jump')])
        c.move(lock, picture=f'{look}-lock', alpha=[(0, 1), (570, 0, 'jump')])
        c.move(opened, picture=f'{look}-open', high=[(600, .2), (690, 1.16, 'out'), (770, 1)], alpha=[(0, 0), (600, 1, 'jump')])
        c.move(inside, picture=f'{look}-coins', size=[(600, .7), (720, 1.06, 'out'), (790, 1)], alpha=[(0, 0), (600, 1, 'jump')])
        c.move(light, size=[(590, .3), (780, 1, 'out')], alpha=fade((590, 0), (680, .9), (1000, .8)))
        c.move(turning, size=[(590, .3), (800, 1, 'out')], alpha=fade((590, 0), (700, 1), (1000, .8)))
        burst(c, flying, 600, 400, 190, fall=60, start=-165, arc=150, seed=4)
        c = s.clip(f'idle{vip}', 2000, (1200, 700), loop=True)
        c.move(ground, picture=f'panel{vip}')
        c.move(title, picture=f'title{vip}')
        if vip:
            c.move(crown, turn=sway(2000, 4))
        c.show(box_)
        c.move(body, picture=f'{look}-body')
        c.move(opened, picture=f'{look}-open')
        c.move(inside, picture=f'{look}-coins')
        c.move(light, size=beat(2000, .1), alpha=fade((0, .8), (1000, 1), (2000, .8)))
        c.move(turning, turn=turn(2000, 360 / 14), alpha=fade((0, .8), (1000, 1), (2000, .8)))
        for i, part in enumerate(glints):
            part.x, part.y = ((-60, 26), (48, 18), (0, 4), (96, 34), (-96, 40), (24, 44))[i]
            twinkle(c, part, i * 260, 520)
