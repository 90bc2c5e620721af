"""Chests and gifts that drop in, open, shine, and leave with what was in them."""
from cities.atlas import CITY_NUMBERS
from kit import *

from ..moves import *
from ..pictures import *
from ..skeleton import skeleton


class Treasure:
    """A chest d wide that stands at the height `floor`. Clips of several looks can share one skeleton: look = its name there."""

    hinge = -40 / 92                                            # the lid's lower edge, for a width of 1

    def __init__(self, s, d, floor, size, name=''):
        self.s, self.d, self.floor, self.size = s, d, floor, size
        hinge = self.hinge * d
        part = lambda own, picture=None, carrier=None, **place: s.part(name + own, picture, carrier, **place)
        parts = lambda own, picture, count, **place: s.parts_like(name + own, [picture], count, **place)
        self.shade = part('shade', shadow(d * 1.1), y=floor)
        self.all = part('box', y=floor)                         # carries everything that belongs to it
        self.rays = part('rays', beams(min(size) * 1.02, 12, opacity=.85), self.all, y=-d * .5)
        self.light = part('light', glow(d * 1.5), self.all, y=-d * .5)
        self.open = part('open', None, self.all, y=hinge)
        self.cone = part('cone', light_cone(d * 1.25, d * .95), self.all, y=hinge)
        self.inside = part('inside', None, self.all, y=hinge + d * .02)
        self.flying = parts('coin', piece(coin, d * .17), 12, carrier=self.all, y=hinge)
        self.stars = parts('star', piece(star, d * .16), 6, carrier=self.all, y=hinge)
        self.body = part('body', None, self.all)
        self.lid = part('lid', None, self.all, y=hinge)
        self.lock = part('lock', None, self.all, y=hinge + d * .02)
        self.glints = parts('glint', spark(d * .2), 5, carrier=self.all)
        self.dust = parts('dust', puff(d * .3), 6, y=floor)

    def look(self, name, parts):
        for part, picture in parts.items():
            self.s.picture(f'{name}-{part}', picture)

    def closed(self, c, look, **how):
        c.move(self.body, picture=f'{look}-body', **how)
        c.move(self.lid, picture=f'{look}-lid', **how)
        self._lock(c, look, **how)

    def _lock(self, c, look, **how):
        if f'{look}-lock' in self.s.pictures:
            c.move(self.lock, picture=f'{look}-lock', **how)

    def _land(self, c, ms):
        fall = self.floor + self.size[1] * .62
        land(c, self.all, 0, ms, fall, alpha=fade((0, 0), (60, 1)))
        c.move(self.shade, size=[(0, .4), (ms * .42, 1, 'in')], alpha=fade((0, 0), (ms * .42, 1)))
        for i, part in enumerate(self.dust):
            side, part.size = (i - 2.5) / 2.5, (.95, .6, .4, .45, .7, .85)[i]
            c.move(part, x=[(ms * .41, side * self.d * .4), (ms * .41 + 300, side * self.d * .82, 'out')],
                   size=[(ms * .41, 0), (ms * .41 + 110, 1, 'out'), (ms * .41 + 300, .1, 'in')],
                   alpha=fade((ms * .41 + 100, .9), (ms * .41 + 300, 0)))

    def _lift_lid(self, c, look, at_):
        """the lid springs open: it flattens as it turns towards us, and stands up behind"""
        c.move(self.lid, picture=f'{look}-lid', high=[(at_, 1), (at_ + 70, .25, 'in')], alpha=[(0, 1), (at_ + 70, 0, 'jump')])
        self._lock(c, look, alpha=[(0, 1), (at_ + 40, 0, 'jump')])
        c.move(self.open, picture=f'{look}-open', high=[(at_ + 70, .2), (at_ + 170, 1.16, 'out'), (at_ + 250, 1)],
               alpha=[(0, 0), (at_ + 70, 1, 'jump')])
        c.move(self.inside, picture=f'{look}-coins', size=[(at_ + 70, .7), (at_ + 200, 1.06, 'out'), (at_ + 280, 1)],
               alpha=[(0, 0), (at_ + 70, 1, 'jump')])
        self._light_up(c, at_ + 70)

    def _light_up(self, c, at_):
        """ends as shines() starts"""
        c.move(self.cone, high=[(at_ + 20, .1), (at_ + 190, 1, 'out')], alpha=fade((at_ + 20, 0), (at_ + 90, .8)))
        c.move(self.light, size=[(at_, .3), (at_ + 190, 1, 'out')], alpha=fade((at_, 0), (at_ + 80, .9)))
        c.move(self.rays, size=[(at_, .3), (at_ + 190, 1, 'out')], alpha=fade((at_, 0), (at_ + 190, .7)))

    def comes(self, name, look, ms, springs_open=False):
        c = self.s.clip(name, ms, self.size)
        self._land(c, ms * .6 if springs_open else ms)
        self.closed(c, look)
        if springs_open:
            self._lift_lid(c, look, ms * .62)
            burst(c, self.flying, round(ms * .7), round(ms * .3), self.d * .72, fall=self.d * .2, start=-165, arc=150, spin=200)

    def shines(self, name, look, ms=1600, coins=True):
        c = self.s.clip(name, ms, self.size, loop=True)
        c.show(self.shade)
        c.move(self.all, wide=beat(ms, .012), high=beat(ms, -.012))
        c.move(self.rays, turn=turn(ms, 30), alpha=fade((0, .7), (ms / 2, 1), (ms, .7)))
        c.move(self.light, size=beat(ms, .12), alpha=fade((0, .9), (ms / 2, 1), (ms, .9)))
        c.move(self.cone, high=beat(ms, .1), alpha=fade((0, .8), (ms / 2, 1), (ms, .8)))
        self.opened(c, look)
        places = ((-.24, -.5), (.2, -.56), (-.02, -.62), (.3, -.48), (-.12, -.47))
        for i, (part, (x, y)) in enumerate(zip(self.glints, places)):
            part.x, part.y = x * self.d, y * self.d
            twinkle(c, part, i * ms * .17, ms * .3)
        return c

    def opened(self, c, look):
        c.move(self.body, picture=f'{look}-body')
        c.move(self.open, picture=f'{look}-open')
        c.move(self.inside, picture=f'{look}-coins')

    def leaves(self, name, look, ms=600):
        """shuts, gathers itself, drops out of sight"""
        c = self.s.clip(name, ms, self.size)
        shut = ms * .2
        c.move(self.body, picture=f'{look}-body')
        c.move(self.open, picture=f'{look}-open', high=[(0, 1), (shut, .2, 'in')], alpha=[(0, 1), (shut, 0, 'jump')])
        c.move(self.inside, picture=f'{look}-coins', alpha=[(0, 1), (shut, 0, 'jump')])
        c.move(self.lid, picture=f'{look}-lid', high=[(shut, .25), (shut + 60, 1.05, 'out'), (shut + 110, 1)],
               alpha=[(0, 0), (shut, 1, 'jump')])
        self._lock(c, look, alpha=[(0, 0), (shut + 30, 1, 'jump')])
        for part in (self.cone, self.light, self.rays):
            c.move(part, alpha=fade((0, .8), (shut, 0)))
        self._drop_out(c, ms, shut + 60)

    def _drop_out(self, c, ms, from_):
        c.move(self.all, y=[(from_, 0), (from_ + ms * .2, -self.d * .14, 'out'), (ms, self.size[1], 'in')],
               wide=[(from_, 1.1), (from_ + ms * .2, .95), (ms, .9)], high=[(from_, .88), (from_ + ms * .2, 1.06), (ms, 1.12)],
               alpha=fade((ms * .8, 1), (ms, 0)))
        c.move(self.shade, size=[(from_, 1), (ms, .5)], alpha=fade((from_, 1), (ms * .7, 0)))


class Gift(Treasure):
    """a box whose lid flies off"""

    hinge = -62 / 102

    def _lift_lid(self, c, look, at_):
        ms = c.ms
        c.move(self.lid, picture=f'{look}-lid', y=[(at_, 0), (at_ + 60, self.d * .04), (ms, -self.d * .85, 'out')],
               x=[(at_ + 60, 0), (ms, self.d * .5, 'linear')],
               turn=[(at_ + 60, 0), (ms, 70, 'linear')], alpha=fade((ms - 90, 1), (ms, 0)))
        self._light_up(c, at_ + 60)

    def opened(self, c, look):
        c.move(self.body, picture=f'{look}-body')
        for i, part in enumerate(self.stars):
            ms, wait = c.ms, c.ms * i / 14
            part.x = (-.3 + i * .37 % .62) * self.d * .8
            c.move(part, y=[(wait, 0), (wait + ms * .62, -self.d * (.55 + i % 3 * .12), 'linear')],
                   turn=[(wait, -30), (wait + ms * .62, 50, 'linear')],
                   size=[(wait, 0), (wait + ms * .2, 1, 'out'), (wait + ms * .4, .9), (wait + ms * .62, 0, 'in')])

    def leaves(self, name, look, ms=600):
        c, shut = self.s.clip(name, ms, self.size), ms * .22
        c.move(self.body, picture=f'{look}-body')
        c.move(self.lid, picture=f'{look}-lid', y=[(0, -self.d * .5), (shut, 0, 'in')], turn=[(0, 25), (shut, 0)],
               alpha=fade((0, 0), (60, 1)))
        for part in (self.cone, self.light, self.rays):
            c.move(part, alpha=fade((0, .8), (shut, 0)))
        self._drop_out(c, ms, shut)


@skeleton('treasurebox', atlas='treasures')
def won_chests(s):
    """closed until the first reward leaves it"""
    t = Treasure(s, 236, 158, (420, 360))
    for suffix, wood, metal in (('', 'wood', 'iron'), ('2', 'silver', 'blue'), ('3', 'gold', 'red')):
        t.look(wood, chest_parts(t.d, wood, metal))
        t.comes(f'in{suffix}', wood, 800)
        t.shines(f'idle{suffix}', wood)
        t.leaves(f'out{suffix}', wood)


@skeleton('buildmode_treasurefinal', atlas='treasures')
def city_treasure(s):
    t = Treasure(s, 270, 174, (480, 400))
    t.look('gold', chest_parts(t.d, 'gold', 'red'))
    t.comes('reward_treasurein', 'gold', 900, springs_open=True)
    t.shines('reward_treasureidle', 'gold')
    t.leaves('reward_treasureout', 'gold')


@skeleton('giftbox', atlas='treasures')
def puzzle_gift(s):
    t = Gift(s, 250, 174, (480, 400))
    t.look('red', gift_parts(t.d, 'red', 'gold'))
    t.comes('reward_boxin', 'red', 900, springs_open=True)
    t.shines('reward_boxidle', 'red')
    t.leaves('reward_boxout', 'red')


@skeleton('daily_weekly_rewards', atlas='treasures')
def task_rewards(s):
    t = Treasure(s, 270, 174, (480, 400))
    for suffix, look, parts in (('', 'chest1', chest_parts(t.d, 'wood', 'iron')), ('2', 'chest2', chest_parts(t.d, 'blue', 'silver')),
                                ('3', 'chest3', chest_parts(t.d, 'red', 'gold', jewel=True))):
        t.look(look, parts)
        t.comes(f'in{suffix}', look, 900, springs_open=True)
        t.shines(f'idle{suffix}', look)
        t.leaves(f'out{suffix}', look)
    t = Gift(s, 250, 174, (480, 400), 'gift-')
    t.look('gift', gift_parts(t.d, 'blue', 'white'))
    t.comes('in4', 'gift', 900, springs_open=True)
    t.shines('idle4', 'gift')
    t.leaves('out4', 'gift')


@skeleton('reward_framefinal')
def reward_rays(s):
    turning = s.part('rays', beams(400, 12, opacity=1))
    ground = s.part('ground', Picture(circle(0, 0, 122, radial('#6FB4FF', '#2B45C4', cx=.5, cy=.4, r=.6)), 124))    # no rays through a frame
    ring = s.part('ring', hoop(250, 16, '#FFE070', soft=9))
    c = s.clip('rotating_animation', 6000, (400, 400), loop=True)
    c.move(turning, turn=turn(6000))
    c.move(ground, size=beat(6000, .06, 4))
    c.move(ring, size=beat(6000, .06, 4), alpha=.8)


# ---- what comes out of chests

@skeleton('treasurebox_collectionitems', atlas='collection')
def out_of_the_chest(s):
    """leaps up, hovers while the amount is told, shrinks when it flies on"""
    light, turning = s.part('light', glow(250)), s.part('rays', beams(250, 12, density=.7))
    item = s.part('item')
    glints = s.parts_like('spark', [spark(46)], 6)
    pictures = {'token': piece(coins, 200, 200, 6), 'money': thing('game/money', 200), 'powerups': thing('game/powerups_icon', 200)}
    pictures |= {f'shadowcard{city}': thing(f'game/collection{city}', 200) for city in CITY_NUMBERS}
    pictures |= {f'potion_{colour}': piece(flask, 200, 200, colour) for colour in ('yellow', 'red', 'green', 'pink', 'blue')}
    for name, picture in pictures.items():
        s.picture(name, picture)
        c = s.clip(name, 1450, (260, 260))
        c.move(light, size=[(150, .3), (480, 1, 'out'), (950, .95), (1350, 0, 'in')], alpha=fade((150, 0), (300, 1), (1000, 1), (1350, 0)))
        c.move(turning, turn=turn(1450, 60), size=[(180, .3), (520, 1, 'out'), (950, 1), (1300, 0, 'in')],
               alpha=fade((180, 0), (400, 1), (1000, 1), (1300, 0)))
        c.move(item, picture=name, y=[(0, 130), (300, -26, 'out'), (480, 0, 'in'), (700, -8), (900, 0), (1000, -6, 'out'),
                                      (1450, 20, 'in')],
               wide=[(0, 0), (260, .94, 'out'), (480, 1.08), (600, 1), (900, 1), (1030, 1.1, 'out'), (1450, 0, 'in')],
               high=[(0, 0), (260, 1.1, 'out'), (480, .9), (600, 1), (900, 1), (1030, 1.1, 'out'), (1450, 0, 'in')],
               turn=[(0, -12), (480, 0)])
        for i, part in enumerate(glints):
            part.x, part.y = 88 * math.cos(i * 2.3 + .5), 82 * math.sin(i * 2.3 + .5)
            twinkle(c, part, 420 + i * 75, 330)


# ---- rewards that fly to the top bar; one atlas holds them all

GOODS = {'token': 'game_items/token', 'cash': 'game_items/cash', 'powerup': 'game_items/powerup', 'dot1': 'game_items/singledaub',
         'dot2': 'game_items/doubledaub',
         'dot3': 'game_items/tripledaubs', 'treasure': 'game_items/treasure', 'note': 'game_items/2x', 'star': 'game_items/2xp',
         'hand': 'dailySpin/doublePayOut',
         'cup': 'game_items/Instantwin', 'battery': 'game_items/supercharger', 'splash': 'game_items/wild', 'bell': 'game_items/daubalert',
         'ball': 'game_items/autobingo', 'brush': 'game_items/autodaub', 'boost': 'game_items/doublexp'}


def goods(s, names):
    for name in names:
        s.picture(name, thing(GOODS[name], 200))


@skeleton('collectingrewards2', atlas='goods')
def collected(s):
    sparks = s.parts_like('spark', [spark(34)], 9)
    reward = s.part('reward', size=.62)
    clips = {'credits': 'token', 'cash': 'cash', 'powerup': 'powerup', 'singleDaub': 'dot1', 'treasure': 'treasure', 'money': 'note',
             'doubleDaub': 'dot2', 'doubleXp': 'star',
             'doublePayOut': 'hand', 'instantWin': 'cup', 'superCharger': 'battery', 'wildDaub': 'splash', 'tripleDaubs': 'dot3'}
    goods(s, clips.values())
    for name, picture in clips.items():
        c = s.clip(name, 700, (150, 150))
        c.move(reward, picture=picture, size=pop(0, 330, 1.16), turn=[(0, -20), (250, 9, 'out'), (480, -5), (700, 0)])
        for i, part in enumerate(sparks):
            start = 130 + i * 40
            part.x, part.y = 46 * math.cos(i * 2.4), 46 * math.sin(i * 2.4)
            twinkle(c, part, start, 240, x=[(start, 0), (start + 240, part.x * .3, 'out')], y=[(start, 0), (start + 240, 12)])


def reward_game(s, clips):
    """clips = {picture: (clip that flies in, clip that rests)}; the reward stands at the end, since the screen flies it on"""
    light = s.part('light', glow(256))
    reward = s.part('reward')
    glints = s.parts_like('spark', [spark(50)], 5)
    goods(s, clips)
    for picture, (grows, rests) in clips.items():
        c = s.clip(grows, 450, (260, 260))
        c.move(reward, picture=picture, size=[(0, 0), (450, 1, 'out')], turn=[(0, -40), (450, 0, 'out')])
        c = s.clip(rests, 1500, (260, 260))
        c.move(light, alpha=fade((0, 0), (250, 1), (1000, .8), (1350, 0)), size=[(0, .6), (300, 1, 'out'), (1350, .7)])
        c.move(reward, picture=picture, y=[(0, 0), (380, -22, 'out'), (760, 0, 'in'), (1500, 0)],
               wide=[(0, 1), (60, 1.1, 'out'), (220, .97), (760, 1), (810, 1.07, 'out'), (930, 1)],
               high=[(0, 1), (60, .9, 'out'), (220, 1.05), (760, 1), (810, .93, 'out'), (930, 1)])
        for i, part in enumerate(glints):
            part.x, part.y = 84 * math.cos(i * 2.5), 80 * math.sin(i * 2.5)
            twinkle(c, part, 180 + i * 130, 380)


@skeleton('buildgamereward', atlas='goods')
def building_rewards(s):
    reward_game(s, {name: (f'{name}in', f'{name}idle') for name in ('token', 'cash', 'powerup')})


@skeleton('Boardgamereward', atlas='goods')
def board_rewards(s):
    reward_game(s, {'token': ('tokenin', 'tokenidle'), 'cash': ('cashin', 'cashidle'), 'bell': ('daubalertin', 'daubalertidle'),
                    'ball': ('autobingoin', 'autobingo'),
                    'brush': ('autodaubin', 'autodaubidle'), 'boost': ('doublexpin', 'doublexpidle'), 'dot1': ('1doubin', '1doubidle'),
                    'dot2': ('2doubin', '2doubidle'),
                    'dot3': ('3doubin', '3doubidle'), 'treasure': ('treasurein', 'treasureidle'),
                    'note': ('moneysqarein', 'moneysqareidle'),
                    'cup': ('Instantwinin', 'Instantwinidle'), 'battery': ('superchargerin', 'superchargeridle'),
                    'splash': ('wildin', 'wildidle'),
                    'hand': ('doublewinningsin', 'doublewinningsidle')})
    c = s.clip('glowidle', 1500, (260, 260))
    c.move(s.parts['light'], size=[(0, .5), (600, 1, 'out'), (1500, .8)], alpha=fade((0, 0), (450, 1), (800, 1), (1500, 0)))
