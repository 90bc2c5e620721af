"""Skeletons of screens that stand ready but are not opened yet: the dice board, the great treasure, the VIP popup."""
from kit import *

from ..moves import *
from ..pictures import *
from ..skeleton import Picture, skeleton
from .treasure import GOODS, Treasure


@skeleton('specialtreasure', atlas='treasures')
def great_treasure(s):
    t = Treasure(s, 320, 208, (600, 480))
    t.look('blue', {name: picture for name, picture in chest_parts(t.d, 'blue', 'gold').items() if name != 'lock'})
    locks = [padlock(s, 76, x=x, y=92 if x else 100, name=f'{i}-') for i, x in enumerate((-78, 78, 0))]
    c = s.clip('idle', 2000, (600, 480), loop=True)
    c.show(t.shade)
    c.move(t.all, turn=sway(2000, 1.6))
    t.closed(c, 'blue')
    for shackle, body in locks:
        c.move(shackle, body, x=bob(2000, 3, 2))
    c = s.clip('treasureopenanimation', 1200, (600, 480))
    c.show(t.shade)
    c.move(t.body, picture='blue-body')
    t._lift_lid(c, 'blue', 820)
    c.move(t.all, x=shake(0, 560, 12, 11), wide=[(760, 1), (820, 1.06, 'out'), (900, 1)], high=[(760, 1), (820, .92, 'out'), (900, 1)])
    for i, (shackle, body) in enumerate(locks):
        start = 330 + i * 110
        fall = dict(y=[(start, 0), (start + 90, -16, 'out'), (start + 430, 260, 'in')], alpha=fade((start + 330, 1), (start + 430, 0)))
        c.move(shackle, **fall, turn=[(start, 0), (start + 70, 40, 'out')])
        c.move(body, **fall, x=shake(0, start, 9, 7))
    t.shines('treasureidleanimation', 'blue')
    t.leaves('treasurecloseanimation', 'blue', 700)


@skeleton('Treasure', atlas='treasures')
def chest_in_three_skins(s):
    t = Treasure(s, 290, 176, (500, 400))
    for i, (wood, metal) in enumerate((('wood', 'iron'), ('silver', 'blue'), ('gold', 'red'))):
        t.look(f'treasurebox_{i + 1}', chest_parts(t.d, wood, metal))
    first = 'treasurebox_1'
    for skin in (first, 'treasurebox_2', 'treasurebox_3'):
        s.skin(skin, {name: name.replace(first, skin) for name in s.pictures if name.startswith(first)})
    c = s.clip('treasure_shake', 2000, (500, 400), loop=True)
    c.show(t.shade)
    c.move(t.all, turn=shake(300, 1000, 5, 10))
    t.closed(c, first)
    c = s.clip('treasure_open', 1000, (500, 400))
    c.show(t.shade)
    c.move(t.all, turn=shake(0, 420, 5, 7), wide=[(420, 1), (500, 1.08, 'out'), (600, 1)], high=[(420, 1), (500, .9, 'out'), (600, 1)])
    c.move(t.body, picture=f'{first}-body')
    t._lift_lid(c, first, 500)
    burst(c, t.flying, 580, 420, t.d * .7, fall=60, start=-165, arc=150, spin=200)
    t.shines('treasure_glow', first)


@skeleton('Gameindicator')
def pawn(s):
    shape = 'M-24 52H24Q28 40 14 34Q10 8 12 -8H-12Q-10 8 -14 34Q-28 40 -24 52Z'
    drawing = path(shape, '#5E0820', ('#5E0820', 12)) + circle(0, -26, 27, '#5E0820') + path(shape, gradient('#FF8A78', '#D8243F'))
    drawing += circle(0, -26, 21, radial('#FFB0A0', (.6, '#E62A40'), (1, '#A81132')))
    drawing += oval(8, -34, 7, 4.5, '#fff', opacity=.9) + path('M-8 2Q-6 20 -10 34', outline=('#fff', 4), stroke_opacity=.4)
    shade, figure = s.part('shade', shadow(74), y=62), s.part('pawn', Picture(at(0, -58, drawing), 44, 130), y=62)
    c = s.clip('idel', 1600, (120, 150), loop=True)
    c.move(shade, size=beat(1600, -.12))
    c.move(figure, y=bob(1600, -12), high=beat(1600, .03))
    c = s.clip('jump', 800, (120, 150))
    c.move(shade, size=[(0, 1), (130, 1.1), (360, .6, 'out'), (590, 1, 'in'), (800, 1)])
    c.move(figure, y=[(130, 0), (360, -30, 'out'), (590, 0, 'in'), (670, -5, 'out'), (750, 0, 'in')],
           wide=[(0, 1), (130, 1.15), (260, .9, 'out'), (590, 1), (630, 1.14, 'out'), (720, 1)],
           high=[(0, 1), (130, .8), (260, 1.1, 'out'), (590, 1.04), (630, .84, 'out'), (720, 1)])


@skeleton('ArrowDice')
def die_arrow(s):
    d = 'M-22 -48H22V-4H42L0 48L-42 -4H-22Z'
    drawing = at(0, 5, path(d, INK, (INK, 10), opacity=.35)) + path(d, '#713004', ('#713004', 11))
    drawing += path(d, gradient('#FFF08A', '#FFC21E', '#FF9A1E'), ('#FFC933', 2))
    arrow = s.part('arrow', Picture(drawing + path('M-12 -38V-8', outline=('#fff', 5), stroke_opacity=.7), 52, 60), size=.86)
    c = s.clip('idle', 800, (100, 120), loop=True)
    c.move(arrow, y=[(0, 6), (330, -8, 'out'), (720, 6, 'in'), (800, 6)], high=[(0, .95), (120, 1.03), (640, 1.03), (720, .95), (800, .95)])


@skeleton('Dice')
def dice(s):
    for n in range(1, 7):
        s.picture(f'side{n}', die(150, n))
    shade, cube = s.part('shade', shadow(150), y=112), s.part('die', 'side1', y=34)
    for n in range(1, 7):
        c = s.clip(f'{n}up', 400, (300, 300))
        c.move(shade, size=[(0, 1), (60, 1.06), (400, .55, 'out')], alpha=fade((0, 1), (400, .5)))
        c.move(cube, picture=[(0, f'side{n}'), (240, f'side{n % 6 + 1}'), (330, f'side{(n + 2) % 6 + 1}')],
               y=[(0, 0), (70, 8), (400, -88, 'out')], turn=[(70, 0), (400, 190, 'in')],
               wide=[(0, 1), (70, 1.12), (160, .94), (240, .8), (300, 1)], high=[(0, 1), (70, .84), (160, 1.08), (300, 1)])
        c = s.clip(f'{n}down', 600, (300, 300))
        c.move(shade, size=[(0, .55), (260, 1, 'in'), (390, .85, 'out'), (510, 1, 'in')], alpha=fade((0, .5), (260, 1)))
        c.move(cube, picture=[(0, f'side{(n + 2) % 6 + 1}'), (110, f'side{n % 6 + 1}'), (200, f'side{n}')],
               y=[(0, -88), (260, 0, 'in'), (390, -34, 'out'), (510, 0, 'in')],
               turn=[(0, -170), (260, -12, 'linear'), (510, 0)],
               wide=[(0, 1), (110, .8), (200, 1), (258, 1), (310, 1.12, 'out'), (390, 1), (510, 1), (545, 1.05), (600, 1)],
               high=[(0, 1), (258, 1.04), (310, .84, 'out'), (390, 1.03), (510, 1), (545, .94), (600, 1)])
    c = s.clip('rolling', 500, (300, 300), loop=True)
    c.move(shade, size=.55, alpha=.5)
    c.move(cube, y=[(0, -88), (250, -98), (500, -88)], turn=turn(500),
           picture=[(i * 83, f'side{(i * 2) % 6 + 1 + i // 3}') for i in range(6)] + [(500, 'side1')],
           wide=after(*[[(i * 83, 1), (i * 83 + 40, .78), (i * 83 + 83, 1)] for i in range(6)]))


@skeleton('Rollingeffect')
def rolling_streaks(s):
    c = s.clip('animation2', 800, (500, 500), loop=True)
    c.move(s.part('streaks', whirl(4, ((225, 55, 15, .85), (180, 44, 10, .85)))), turn=turn(800), size=beat(800, -.08))


def key_picture(d):
    drawing = ''
    for colour, width_ in (('#713004', 22), ('#FFC21E', 11)):
        drawing += path('M0 -4V54M0 32H20M0 50H16', outline=(colour, width_)) + circle(0, -30, 22, 'none', (colour, width_))
    return Picture(at(0, 0, drawing + path('M14 -44A20 20 0 0 0 -6 -50', outline=('#FFF9C8', 5)) + path('M-3 0V50', outline=('#FFF3A6', 3)),
                      d / 130), d * .5, d * .6)


@skeleton('keyanimation')
def golden_key(s):
    key_ = s.part('key', key_picture(140))
    c = s.clip('keyidle', 800, (120, 160))
    c.move(key_, turn=[(0, 0), (180, 22, 'out'), (400, -15), (600, 6), (800, 0)])
    c = s.clip('keyin', 1000, (120, 160))
    c.move(key_, turn=[(0, 0), (1000, 360)])
    c = s.clip('keyin2', 1000, (120, 160))
    c.move(key_, turn=[(0, 0), (800, 360)], size=[(0, 1), (600, 1.05), (860, .78), (1000, .82)])


@skeleton('keyeffect')
def shining_key(s):
    light, key_ = s.part('light', glow(138)), s.part('key', key_picture(104))
    sparks = s.parts_like('spark', [spark(30)], 7)
    c = s.clip('keyloop', 1200, (140, 140), loop=True)
    c.move(light, size=beat(1200, .08, full=.9), alpha=fade((0, .6), (600, 1), (1200, .6)))
    c.move(key_, turn=sway(1200, 7))
    for i, part in enumerate(sparks):
        part.x, part.y = 52 * math.cos(i * 2.3), 52 * math.sin(i * 2.3)
        twinkle(c, part, i * 130, 400)


@skeleton('CollectingrewardsDice', atlas='goods')
def board_gains(s):
    trail, bits = s.parts_like('spark', [spark(42)], 10), s.parts_like('bit', [spark(48), piece(star, 26)], 14)
    light, gain = s.part('light', glow(190)), s.part('gain', size=.8)
    clips = {'token': 'token', 'money': 'cash', 'singledaub': 'dot1', 'treasuresquare': 'treasure', 'moneysquare': 'note',
             'doubledaub': 'dot2', 'doublexp': 'star',
             'doublewinnings': 'hand', 'Instantwin': 'cup', 'supercharger': 'battery', 'wilddaub': 'splash', 'tripledaubs': 'dot3'}
    for name, picture in clips.items():
        s.picture(picture, thing(GOODS[picture], 200))
        c = s.clip(name, 1050, (200, 200))
        c.move(gain, picture=picture, turn=[(0, 0), (120, -14), (820, 368), (1050, 360)])
        for i, part in enumerate(trail):
            part.x, part.y = 64 * math.cos(i * 2.4), 64 * math.sin(i * 2.4)
            twinkle(c, part, 60 + i * 66, 380)
    for name, picture in (('collecttoken', 'token'), ('collectmoney', 'cash'), ('collectpowerup', 'powerup')):
        s.picture(picture, thing(GOODS[picture], 200))
        c = s.clip(name, 450, (200, 200))
        c.move(gain, picture=picture, size=[(0, 1), (70, 1.14, 'out'), (200, 0, 'in')])
        c.move(light, size=[(60, .3), (220, 1, 'out')], alpha=fade((60, 0), (140, 1), (400, 0)))
        burst(c, bits, 90, 360, 84, spin=120, seed=2)


@skeleton('starshine')
def shine(s):
    light, star_ = s.part('light', glow(280)), s.part('spark', spark(290))
    c = s.clip('starshine', 1500, (300, 300), loop=True)
    c.move(light, size=[(0, .1), (600, 1, 'out'), (1400, .3, 'in')], alpha=fade((0, 0), (300, .9), (900, .8), (1400, 0)))
    c.move(star_, size=[(0, 0), (600, 1, 'out'), (1400, 0, 'in')], turn=[(0, -40), (1400, 50, 'linear')])


@skeleton('vipcongratulationstext')
def congratulations(s):
    letters = s.part('word', lettering('CONGRATULATIONS', 144))
    sparks = s.parts_like('spark', [spark(70)], 9)
    c = s.clip('animation', 2500, (1200, 300))
    c.move(letters, x=[(0, -1300), (380, 40, 'out'), (520, 0), (2050, 0), (2150, -30), (2500, 1300, 'in')],
           wide=[(0, 1.1), (340, 1.04), (430, .95), (560, 1)],
           alpha=fade((0, 0), (80, 1), (2400, 1), (2500, 0)))
    for i, part in enumerate(sparks):
        part.x, part.y = -480 + i * 120, (-52, 48)[i % 2]
        twinkle(c, part, 560 + i * 130, 420)


@skeleton('popupglow')
def prize_rays(s):
    light, turning = s.part('light', glow(380)), s.part('rays', beams(500, 14, opacity=1))
    c = s.clip('treasure_final', 6000, (500, 500), loop=True)
    c.move(light, size=beat(6000, .1, 3, full=.92))
    c.move(turning, turn=turn(6000))
