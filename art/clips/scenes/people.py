"""Wexley, who shows the city to new players, and the witch of the potion event."""
from kit import *

from ..moves import *
from ..pictures import *
from ..skeleton import Picture, skeleton

FEATHERS = '#2A1C5E'
WHITE = ('#FFFFFF', '#D9E4FF')


# of a hop: when, how high, how stretched, and the curve
HOP = ((0, 0, 1), (.12, .1, .93), (.3, -.7, 1.04, 'out'), (.42, -1, 1.02, 'out'), (.74, 0, 1.02, 'in'), (.82, 0, .95), (1, 0, 1))


# ---- Wexley. His shapes are those of the kit's wexley, turned to the right, with a longer neck and arms that can talk.

def wing(hand):
    """an arm that hangs down from its shoulder; hand = open, point, thumb or fist"""
    line = (FEATHERS, 5)
    arm = 'M-12 -4Q-19 22 -15 46Q0 56 15 46Q19 22 12 -4Q0 -14 -12 -4Z'
    drawing = ''
    if hand == 'open':
        drawing += ''.join(path(f'M{x} 44Q{x * 1.5} 60 {x * 1.9} {y}', outline=(FEATHERS, 19)) for x, y in ((-8, 66), (0, 74), (8, 66)))
        drawing += path(arm, gradient(*WHITE), line)
        drawing += ''.join(path(f'M{x} 40Q{x * 1.5} 58 {x * 1.9} {y}', outline=('#F1F5FF', 9.5)) for x, y in ((-8, 66), (0, 74), (8, 66)))
        return drawing
    if hand == 'point':
        drawing += path('M0 50V80', outline=(FEATHERS, 19)) + path('M0 50V80', outline=('#F1F5FF', 10))
    if hand == 'thumb':
        drawing += path('M6 54Q20 52 24 34', outline=(FEATHERS, 18)) + path('M6 54Q20 52 24 34', outline=('#F1F5FF', 9))
    drawing += path(arm, gradient(*WHITE), line) + circle(0, 52, 15, '#F1F5FF', line)
    return drawing + path('M-8 58Q0 62 8 57M-7 50Q0 54 9 49', outline=('#A9B6DC', 2.5))


class Wexley:
    K = 1.38                                                    # units for one of the kit's

    def __init__(self, s):
        self.s, line, k = s, (FEATHERS, 5), self.K
        self.shade = s.part('shade', shadow(150))
        self.all = s.part('wexley')                             # stands on his feet
        foot = 'M-4 56V90H-16Q-20 97 -10 97H13Q19 97 13 91L5 86V56Z'
        self.legs = [self.limb(f'leg{i}', (x, 97), at(x, 0, path(foot, gradient('#FFC84A', '#FF8A14'), line)), self.all)
                     for i, x in enumerate((-17, 17))]
        self.trunk = s.part('trunk', carrier=self.all, y=-33 * k)
        self.tail = self.limb('tail', (40, 50), path('M38 62Q66 60 72 44Q54 44 40 40Z', gradient(*WHITE), line), self.trunk)
        belly = path('M-46 40Q-46 2 -8 -4H14Q50 6 50 44Q50 86 2 86Q-46 86 -46 40Z', gradient(*WHITE), line)
        self.body = self.limb('body', (0, 71), belly
                              + path('M-30 52Q-26 76 2 77Q30 76 36 54Q20 68 2 67Q-18 67 -30 52Z', '#B9C9F7', opacity=.55), self.trunk)
        self.pockets = [self.limb(f'pocket{i}', (x, 52),
                                  path(f'M{x - 9} 50H{x + 9}L{x + 7} 72Q{x} 78 {x - 7} 72Z', gradient('#FFFFFF', '#C9D6F5'), (FEATHERS, 4)),
                                  self.trunk) for i, x in enumerate((-34, 36))]
        for hand in ('open', 'point', 'thumb', 'fist'):
            s.picture(hand, Picture(at(0, 0, wing(hand), k * .84), 44 * k, 98 * k))
        self.right = s.part('right', None, self.trunk, x=36 * k, y=-48 * k)
        self.head = s.part('head', None, self.trunk, x=-4 * k, y=-62 * k)
        neck = path('M-28 34Q-32 -58 6 -62Q46 -60 38 34Q4 50 -28 34Z', gradient(*WHITE), line)
        self.neck = self.limb('neck', (4, 9), at(0, -24, neck), self.head)
        scarf = path('M-30 8Q2 26 36 6L40 20Q4 42 -34 22Z', gradient('#FF7A68', '#E0243F'), line)
        self.scarf = self.limb('scarf', (4, 9), scarf, self.trunk)
        self.scarf_end = self.limb('scarf-end', (26, 18), path('M22 14L44 42L30 48L12 24Z', gradient('#FF6A5C', '#C81A38'), line),
                                   self.trunk)
        bill = lambda drawing: at(2, -24, f'<g transform="scale(.8 1)">{drawing}</g>')
        pouch = path('M-82 -22Q-78 26 -38 28Q-8 28 -2 -14Z', gradient('#FFB43A', '#F4720C'), line)
        pouch += circle(-43, 3, 17, '#7A3104', opacity=.35) + circle(-43, 2, 14.5, '#FFE3A8', opacity=.55)
        pouch += at(-43, 2, text(0, 0, '7', 20, '#9A4305'), flip=True)
        self.pouch = self.limb('pouch', (0, -42), bill(pouch), self.head)
        upper = path('M2 -32Q-40 -30 -92 -22Q-98 -17 -90 -12Q-40 -4 0 -10Q8 -20 2 -32Z', gradient('#FFC84A', '#FF8A14'), line)
        self.bill = self.limb('bill', (0, -42), bill(upper + path('M-8 -27Q-42 -26 -80 -20', outline=('#fff', 4), stroke_opacity=.65)),
                              self.head)
        eyes, lids = '', ''
        for x, r in ((-6, 12), (20, 12.5)):
            eyes += oval(x, -62, r, r + 2, '#fff', (FEATHERS, 4)) + oval(x - 3, -60, 6.5, 8, FEATHERS) + circle(x - 5.5, -64, 2.8, '#fff')
            lids += oval(x, -62, r + 1, r + 3, '#DCE6FF', (FEATHERS, 3)) + path(f'M{x - r} -60Q{x} -52 {x + r} -60', outline=(FEATHERS, 4))
        self.eyes = self.limb('eyes', (7, -62), eyes + oval(28, -40, 8, 5, '#FF9FB0', opacity=.75), self.head)
        self.lids = self.limb('lids', (7, -62), lids, self.head)
        brows = ''.join(path(f'M{x - s_ * 10} {-80}L{x + s_ * 9} {-72}', outline=(FEATHERS, 6)) for x, s_ in ((-7, -1), (21, 1)))
        self.brows = self.limb('brows', (7, -76), at(0, 0, brows), self.head)
        cap = path('M-20 -62Q-30 -88 6 -92Q48 -90 42 -60Q10 -70 -20 -62Z', gradient('#4C8DFF', '#2340B8'), line)
        cap += path('M-22 -60Q10 -72 43 -58L42 -50Q10 -62 -20 -52Z', gradient(*GOLD[:2]), line)
        cap += path('M-24 -54Q-4 -62 16 -58Q0 -46 -30 -46Q-32 -50 -24 -54Z', '#1D2E93', line)
        cap += at(10, -77, path(star_path(9, 4.6), '#8A4304', ('#8A4304', 3)) + path(star_path(9, 4.6), '#FFD23A'))
        self.cap = self.limb('cap', (10, -80), at(2, -30, cap), self.head)
        self.left = s.part('left', None, self.trunk, x=-40 * k, y=-46 * k)
        self.hammer = s.part('hammer', Picture(at(-35, -35, emoji('hammer', 0, 0, 96, 4, 3, FEATHERS)), 100), self.left, y=44 * k, turn=-70)

    def limb(self, name, pivot, drawing, carrier):
        """a piece drawn as the kit has it, facing left, that turns around its pivot; it's turned to the right here"""
        x, y = pivot
        zero = {'wexley': (0, 97), 'trunk': (0, 71), 'head': (4, 9)}[carrier.name]
        place = dict(x=-(x - zero[0]) * self.K, y=(y - zero[1]) * self.K)
        return self.s.part(name, Picture(at(pivot[0] * self.K, -pivot[1] * self.K, drawing, self.K, flip=True), 150, 190), carrier, **place)

    def clip(self, name, right, left, ms=2000, hands=('open', 'open'), head=0, hop=0, bounce=2, blink=1300, brows=False, hammer=False):
        """right and left = turn keys of his arms, as we see them; down is 0, outwards is positive"""
        c = self.s.clip(name, ms, (280, 420), loop=True)
        breath = beat(ms, .022, bounce)
        c.move(self.shade, size=beat(ms, -.12 if hop else 0, bounce))
        c.move(self.all)
        if hop:
            jumps = [[(ms * (i + t) / bounce, *key) for t, *key in HOP] for i in range(bounce)]
            c.move(self.all, y=after(*[[(t, y * hop, *curve) for t, y, high, *curve in jump] for jump in jumps]),
                   high=after(*[[(t, high) for t, y, high, *curve in jump] for jump in jumps]))
        c.show(*self.legs, self.scarf, self.neck, self.pouch, self.bill, self.eyes, self.cap)
        c.move(self.trunk, high=breath, wide=beat(ms, -.008, bounce))
        c.move(self.tail, turn=sway(ms, 9, 2))
        c.show(self.body)
        c.move(self.scarf_end, turn=sway(ms, 7, 1))
        c.move(self.head, turn=head if isinstance(head, list) else sway(ms, head or 2.5, 1))
        c.move(self.pouch, high=beat(ms, .05, 4))
        c.move(self.right, picture=hands[0], turn=[(t, -v, *e) for t, v, *e in right])
        c.move(self.left, picture=hands[1], turn=left)
        c.move(self.lids, alpha=[(0, 0), (blink, 1, 'jump'), (blink + 110, 0, 'jump')])
        if brows:
            c.show(self.brows)
        if hammer:
            c.show(self.hammer)
        return c


def hold(turn_, ms=2000, by=3):
    """an arm that rests, not quite still"""
    return [(t, v + turn_, *e) for t, v, *e in sway(ms, by)]


def wave(from_, to, beats=4, ms=2000):
    return [(ms * i / (beats * 2), (from_, to)[i % 2]) for i in range(beats * 2 + 1)]


@skeleton('Character_animationfinal', middle=(0, -210))
def wexley_clips(s):
    """he stands at the left edge of the screen and talks to the text on his right"""
    w, rest = Wexley(s), hold(14)
    nod = [(0, 0), (250, 7), (500, -2), (750, 7), (1050, 0), (2000, 0)]
    w.clip('intro1', rest, wave(128, 166))
    w.clip('intro2', [(0, 20), (420, 104, 'back'), (1500, 98), (2000, 20)], [(0, 20), (420, 112, 'back'), (1500, 106), (2000, 20)], head=4)
    w.clip('intro3', rest, [(0, 150), (260, 172, 'out'), (520, 156), (780, 170, 'out'), (1040, 156), (2000, 150)], hands=('open', 'point'))
    w.clip('intro4', [(0, 78), (300, 96, 'out'), (600, 80), (900, 96, 'out'), (1250, 84), (2000, 78)], rest, hands=('point', 'open'),
           head=nod)
    w.clip('intro5', [(0, 92), (500, 108, 'out'), (1000, 92), (1500, 108, 'out'), (2000, 92)], hold(30), hands=('thumb', 'open'), hop=44)
    c = w.clip('build', hold(30), after(*[[(i * 500, 104), (i * 500 + 250, 134, 'out'), (i * 500 + 400, 96, 'in'), (i * 500 + 500, 104)]
                                          for i in range(4)]), hands=('open', 'fist'), hammer=True, bounce=4)
    c.move(w.all, x=28)
    w.clip('welcome', wave(100, 126), wave(132, 164), hop=10, bounce=4)
    w.clip('direct1', [(0, 104), (350, 118, 'out'), (700, 104), (1050, 118, 'out'), (2000, 104)], rest, hands=('point', 'open'), head=3)
    w.clip('direct2', rest, [(0, 160), (300, 176, 'out'), (600, 162), (1400, 164), (2000, 160)], hands=('open', 'point'),
           head=[(0, 0), (900, -4), (1150, 8), (1400, -2), (1650, 8), (2000, 0)])
    clap = after(*[[(i * 250, 6), (i * 250 + 110, -50, 'in'), (i * 250 + 250, 6)] for i in range(8)])
    w.clip('appreciation_building', clap, clap, bounce=4, hop=8)
    w.clip('appreciation_city', wave(96, 128, 4), wave(166, 128, 4), head=9, hop=34, bounce=4)
    shaking = [(0, 0), (200, -8), (500, 8), (800, -8), (1100, 8), (1400, 0), (2000, 0)]
    w.clip('angry1', hold(-62, by=1), hold(-66, by=1), hands=('fist', 'fist'), head=shaking, brows=True)
    c = w.clip('angry2', [(0, 40), (500, 74, 'back'), (1400, 72), (2000, 40)], [(0, 40), (500, 74, 'back'), (1400, 72), (2000, 40)], head=5,
               brows=True)
    c.move(*w.pockets, turn=sway(2000, 5, 2))


# ---- the witch

INK_V = '#2A1250'


@skeleton('witch', middle=(0, -300))
def witch(s):
    """friendly, behind her cauldron"""
    line, skin = (INK_V, 6), ('#FFE0C2', '#F5B58C')
    robe, hat = gradient('#A566FF', '#6A2FCB', '#45198F'), gradient('#8F52EE', '#4A1E9E')
    shade = s.part('shade', shadow(420), y=-16)
    trunk = s.part('trunk', Picture(path('M-104 0Q-112 -110 -58 -140Q0 -162 58 -140Q112 -110 104 0Z', robe, line)
                                    + path('M-34 -144Q0 -116 34 -144L22 -104Q0 -92 -22 -104Z', gradient('#FFC933', '#F4720C'), line)
                                   + circle(0, -104, 11, '#FFE98A', line), 130, 170), y=-170)
    hair = path('M-84 -20Q-100 60 -72 92Q-46 104 -30 78V-30H30V78Q46 104 72 92Q100 60 84 -20Q60 -80 0 -80Q-60 -80 -84 -20Z',
                gradient('#FF9A4A', '#D8541A'), line)
    head = s.part('head', None, trunk, y=-134)
    s.part('hair', Picture(at(0, -74, hair), 112, 200), head)
    face = path('M-58 -18Q-60 52 0 60Q60 52 58 -18Q50 -56 0 -56Q-50 -56 -58 -18Z', gradient(*skin), line)
    face += oval(-36, 22, 12, 8, '#FF8F8F', opacity=.6) + oval(36, 22, 12, 8, '#FF8F8F', opacity=.6)
    face += path('M-5 2Q8 10 2 18', outline=('#C97A52', 5)) + path('M-20 30Q0 48 22 29Q4 38 -20 30Z', '#B8243F', (INK_V, 4.5))
    s.part('face', Picture(at(0, -70, face), 80, 140), head)
    eyes = ''.join(oval(x, -8, 12, 15, '#fff', (INK_V, 4)) + oval(x + 1, -5, 6.5, 8.5, '#2E7A3A') + circle(x + 1, -5, 4, INK_V)
                   + circle(x + 4, -9, 2.8, '#fff') for x in (-25, 25))
    s.part('eyes', Picture(eyes, 50, 30), head, y=-70)
    s.part('lids', Picture(''.join(oval(x, -8, 14, 17, skin[0]) + path(f'M{x - 12} -4Q{x} 6 {x + 12} -4', outline=(INK_V, 5))
                                   for x in (-25, 25)), 50, 30), head, y=-70)
    fringe = path('M-62 -34Q-30 -64 0 -40Q34 -66 62 -34Q50 -84 0 -86Q-50 -84 -62 -34Z', gradient('#FF9A4A', '#E8661E'), line)
    cone = path('M-66 -2Q-40 -100 -6 -158Q18 -180 46 -160Q28 -150 36 -118Q52 -50 66 -2Z', hat, line)
    cone += path('M-64 -14Q0 12 64 -14L58 -40Q0 -18 -54 -42Z', gradient('#FFC933', '#F4720C'), line)
    cone += box(-17, -38, 34, 30, 6, '#8A4304') + box(-13, -34, 26, 22, 4, gradient(*GOLD)) + box(-6, -28, 12, 10, 2, '#8A4304')
    brim = oval(0, 2, 128, 25, hat, line) + path('M-108 -3Q0 16 108 -3', outline=('#fff', 4), stroke_opacity=.3)
    s.part('hat', Picture(at(0, -82, fringe), 80, 180), head)
    s.part('cone', Picture(brim + cone, 136, 190), head, y=-122)
    steam = s.parts_like('steam', [puff(120, '#E9FFDD', '#B5EDA0')], 6, y=-250)
    ladle = s.part('ladle', Picture(path('M0 -100V40', outline=(INK_V, 20)) + path('M0 -100V40', outline=('#C98A4A', 10))
                                    + path('M-3 -94V30', outline=('#F0C088', 3)), 14, 116), x=96, y=-214)
    arms = []
    for name, side in (('left', -1), ('right', 1)):
        sleeve = path('M-14 -16Q-36 40 -40 92Q0 112 40 92Q34 36 16 -14Q0 -28 -14 -16Z', robe, line) + oval(0, 92, 38, 13, '#45198F', line)
        hand_ = path('M-15 92Q-20 122 -4 128Q14 130 17 92Z', gradient(*skin), line)
        arms.append(s.part(name, Picture(hand_ + sleeve, 60, 140) if side < 0 else 'left', x=side * 84, y=-286))
    pot = path('M-196 -190Q-216 -60 -120 -26H120Q216 -60 196 -190Z', gradient('#5A5F86', '#2B2E52', '#15173A'), (INK_V, 8))
    pot += ''.join(path(f'M{x * 118} -34L{x * 138} -4H{x * 104}L{x * 84} -28Z', '#15173A', (INK_V, 7)) for x in (-1, 1))
    pot += path('M150 -158Q160 -90 112 -56', outline=('#fff', 12), stroke_opacity=.28)
    pot += path('M-216 -196A216 46 0 0 0 216 -196A216 46 0 0 1 -216 -196Z', '#15173A') 
    rim_back = oval(0, -196, 214, 46, gradient('#4A4E78', '#23264A'), (INK_V, 8)) + oval(0, -192, 188, 34, '#0F3A1A')
    rim_back += oval(0, -188, 184, 31, gradient('#C8FF6A', '#3DBB2E')) + oval(-40, -194, 80, 9, '#F2FFC8', opacity=.6)
    rim_front = path('M-214 -196A214 46 0 0 0 214 -196L188 -192A188 34 0 0 1 -188 -192Z', gradient('#7A80A8', '#34375E'), (INK_V, 7))
    order = list(s.parts)
    liquid = s.part('liquid', Picture(rim_back, 226, 250))
    bubbles = s.parts_like('bubble', [bubble_ball(44, '#C8FF8A', '#27A036')], 8, y=-200)
    s.part('pot', Picture(pot + rim_front, 226, 250))
    light = s.part('light', glow(480, '#A8FF5A'), y=-250)
    stars = s.parts_like('spark', [spark(60), piece(star, 40)], 10, y=-230)
    # the ladle stands in the liquid, the arms reach in front of the pot's edge
    for name in ('liquid', 'ladle', *(part.name for part in bubbles), 'pot', *(part.name for part in steam), 'left', 'right', 'light',
                 *(part.name for part in stars)):
        s.parts[name] = s.parts.pop(name)

    def stands(c, beats=1, blink=1500):
        c.show(shade, liquid, *(s.parts[name] for name in ('hair', 'face', 'eyes', 'hat', 'cone', 'pot')))
        c.move(trunk, high=beat(c.ms, .018, beats))
        c.move(head, turn=sway(c.ms, 2.5), y=bob(c.ms, 2, beats))
        if blink:
            c.move(s.parts['lids'], alpha=[(0, 0), (blink, 1, 'jump'), (blink + 120, 0, 'jump')])

    def boils(c, speed, high=60):
        for i, part in enumerate(bubbles):
            part.x = -140 + i * 40
            start, ms = i * 3 % 8 / 8 * (c.ms - speed), speed
            c.move(part, y=[(start, 14), (start + ms, -high * (.5 + i % 3 * .25), 'out')],
                   size=[(start, 0), (start + ms * .6, .6 + i % 3 * .2), (start + ms * .94, 1), (start + ms, 0)])
        for i, part in enumerate(steam):
            part.x = -150 + i * 60
            start = i * 5 % 6 / 6 * c.ms * .4
            c.move(part, y=[(start, 0), (start + c.ms * .6, -110)], x=[(start, 0), (start + c.ms * .6, (-1) ** i * 22)],
                   size=[(start, .3), (start + c.ms * .6, 1.1)],
                   alpha=fade((start, 0), (start + c.ms * .2, .55), (start + c.ms * .6, 0)))

    left, right = arms
    c = s.clip('idle', 2400, (520, 600), loop=True)
    stands(c)
    boils(c, 900, 40)
    c.move(ladle, turn=sway(2400, 3), x=bob(2400, -6))
    c.move(left, turn=[(t, 16 + v, *e) for t, v, *e in sway(2400, 3)])
    c.move(right, turn=[(t, 10 + v, *e) for t, v, *e in sway(2400, 3)], x=bob(2400, -6))

    c = s.clip('mixing', 1000, (520, 600), loop=True)
    stands(c, 2, 0)
    boils(c, 420, 120)
    c.move(ladle, x=[(0, 0), (250, -70), (500, -140), (750, -70), (1000, 0)], y=[(0, 0), (250, 12), (500, 0), (750, -10), (1000, 0)],
           turn=[(0, 8), (500, -8), (1000, 8)])
    c.move(right, turn=[(0, 4), (250, 26), (500, 48), (750, 26), (1000, 4)])
    c.move(left, turn=[(0, -18), (250, -6), (500, 14), (750, -6), (1000, -18)])
    c.move(trunk, x=bob(1000, -10), turn=sway(1000, 3))

    c = s.clip('mixed', 1000, (520, 600))
    stands(c, 2, 0)
    boils(c, 420, 60)
    c.move(light, size=[(0, .2), (200, 1, 'out'), (700, .8)], alpha=fade((0, 0), (100, 1), (300, .9), (750, 0)))
    c.move(ladle, y=[(0, 0), (200, 14), (1000, 0)])
    c.move(left, turn=[(0, 16), (240, 148, 'back'), (640, 142), (1000, 16)])
    c.move(right, turn=[(0, 10), (240, -148, 'back'), (640, -142), (1000, 10)])
    c.move(trunk, y=[(0, 0), (90, 8), (260, -22, 'out'), (480, 0, 'in'), (1000, 0)])
    burst(c, stars, 80, 900, 240, fall=90, start=-170, arc=160, spin=160, seed=3)
