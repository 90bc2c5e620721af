"""In the city: its arrows, building, and the fireworks when it is done."""
from kit import *

from ..moves import *
from ..pictures import *
from ..skeleton import Picture, skeleton


@skeleton('arrowanimation')
def city_arrows(s):
    shape = 'M-34 -52Q-34 -66 -20 -60L46 -14Q60 0 46 14L-20 60Q-34 66 -34 52Z'
    drawing = at(0, 7, path(shape, INK, (INK, 18), opacity=.35)) + path(shape, '#713004', ('#713004', 18))
    drawing += path(shape, gradient('#FFF08A', '#FFC21E', '#FF9A1E'), ('#FFB51E', 5))
    drawing += path('M-22 -44L28 -10', outline=('#fff', 8), stroke_opacity=.7)
    arrow = s.part('arrow', Picture(at(0, 0, drawing, 1.25), 100))
    for name, side in (('arrowleft', -1), ('arrowright', 1)):
        c = s.clip(name, 1000, (240, 240), loop=True)
        c.move(arrow, x=[(0, 0), (420, side * 20, 'out'), (1000, 0)],
               wide=[(0, side), (160, side * .94), (420, side * 1.05, 'out'), (1000, side)])


@skeleton('Buildbutton')
def build_button_light(s):
    """lies around a button, so its middle is empty"""
    rim = box(-150, -42, 300, 84, 32, 'none', ('#FFC21E', 16), filter=blurred(6)) + box(-150, -42, 300, 84, 32, 'none', ('#FFF0A0', 5))
    light = s.part('light', Picture(rim, 172, 64))
    c = s.clip('animation', 1200, (340, 120), loop=True)
    c.move(light, wide=beat(1200, .03, full=.97), high=beat(1200, .07, full=.95), alpha=fade((0, .4), (600, 1), (1200, .4)))


@skeleton('iconfinal')
def build_badges(s):
    def badge_(colour):
        top, bottom, _, line = BUTTON[colour]
        return Picture(circle(0, 3, 34, INK, opacity=.35) + circle(0, 0, 34, line) + circle(0, 0, 31, '#fff')
                       + circle(0, 0, 27, gradient(top, bottom)) + emoji('hammer', 0, 0, 38, 2.5, 2, line), 38)
    ring = s.part('ring', hoop(84, 6))
    badges = s.part('badge')
    for colour, end in (('blue', ''), ('red', 'red')):
        picture = s.picture(colour, badge_(colour))
        c = s.clip(f'icon_animation{end}', 1000, (90, 90), loop=True)
        c.move(badges, picture=picture, y=[(0, 5), (460, -7, 'out'), (940, 5, 'in'), (1000, 5)],
               wide=[(0, 1.02), (140, .99), (860, .99), (940, 1.02), (1000, 1.02)],
               high=[(0, .97), (140, 1.01), (860, 1.01), (940, .97), (1000, .97)])
        c = s.clip(f'icon_selectedin{end}', 1000, (90, 90), loop=True)
        c.move(ring, size=[(0, .8), (800, 1.05, 'out')], alpha=fade((0, 0), (120, 1), (800, 0)))
        c.move(badges, picture=picture, size=1.15)
        c = s.clip(f'icon_notselectedin{end}', 1000, (90, 90), loop=True)
        c.move(badges, picture=picture, size=.7, alpha=.5)


@skeleton('build_progressfinal')
def building_works(s):
    beam = lambda x, y, w, h: box(x, y, w, h, 4, '#5A2A08') + box(x + 3, y + 3, w - 6, h - 6, 3, gradient('#F3BE70', '#CA8032'))
    poles = ''.join(beam(x, -140, 18, 290) for x in (-158, -58, 40, 140)) + ''.join(beam(-172, y, 344, 16) for y in (-122, -34, 54, 138))
    braces = ''.join(path(f'M{x} {y}L{x + 82} {y + 70}', outline=('#5A2A08', 14))
                     + path(f'M{x} {y}L{x + 82} {y + 70}', outline=('#E0A04A', 8))
                     for x, y in ((-140, -106), (58, -106), (-42, -18), (-140, 70), (58, 70)))
    frame = s.part('scaffold', Picture(at(0, -150, braces + poles), 186, 320), y=170)
    clouds_ = s.parts_like('dust', [puff(170)], 10)
    hammers = [s.part(f'hammer{i}', Picture(at(-52, -52, emoji('hammer', 0, 0, 136, 4, 4)), 150) if not i else 'hammer0', x=x, y=70)
               for i, x in enumerate((-150, 150))]
    bits = s.parts_like('spark', [spark(60)], 6)
    c = s.clip('buildprogressfinal', 2000, (420, 360))
    c.move(frame, high=[(0, 0), (260, 1.06, 'out'), (380, 1), (1550, 1), (1760, 0, 'in')],
           alpha=fade((0, 0), (50, 1), (1700, 1), (1800, 0)))
    for i, part in enumerate(clouds_):
        part.x, part.y, part.size = ((-140, 120, .8), (130, 126, .85), (-60, 132, .9), (50, 128, .95), (-110, 40, .7), (105, 46, .72),
                                     (0, 66, .95), (-50, -20, .75), (60, -24, .72),
                                     (0, -80, .6))[i]
        start = i * 40
        c.move(part, size=[(start, 0), (start + 260, 1.1, 'out'), *[(start + 260 + j * 330, 1 + (-1) ** j * .1) for j in (1, 2, 3)],
                           (1560 + i * 14, 1.05), (1860 + i * 14, .4, 'in')],
               x=[(1500, 0), (2000, part.x * .35, 'in')], y=bob(2000, -16),
               alpha=fade((start, 0), (start + 120, .96), (1640, .96), (1860 + i * 14, 0)))
    strikes = (330, 630, 930, 1230)
    for i, part in enumerate(hammers):
        side, keys = (1, -1)[i], [(150, -30)]
        for strike in strikes:
            at_ = strike + i * 150
            keys += [(at_ - 60, -46), (at_, 34, 'in'), (at_ + 60, 10, 'out')]
        c.move(part, wide=-side, turn=[(t, side * v, *e) for t, v, *e in [*keys, (1550, -30)]],
               alpha=fade((150, 0), (260, 1), (1500, 1), (1620, 0)))
    for i, part in enumerate(bits):
        strike = strikes[i // 2] + i % 2 * 150
        part.x, part.y = (-30, 30)[i % 2], 10
        twinkle(c, part, strike, 200)


@skeleton('star_effectfinal')
def star_burst(s):
    light, ring = s.part('light', glow(180)), s.part('ring', hoop(150, 10, '#FFD23A', soft=4))
    turning = s.part('rays', beams(176, 12, density=1))
    sparks = s.parts_like('spark', [spark(44), piece(star, 26)], 14)
    c = s.clip('stareffectfinal', 700, (180, 180))
    c.move(light, size=[(0, .2), (160, 1, 'out'), (500, .7)], alpha=fade((0, 0), (70, 1), (450, 0)))
    c.move(turning, turn=turn(700, 40), size=[(0, .2), (240, 1, 'out')], alpha=fade((0, 0), (90, 1), (550, 0)))
    c.move(ring, size=[(60, .2), (480, 1, 'out')], alpha=fade((60, 0), (110, 1), (520, 0)))
    burst(c, sparks, 50, 650, 82, spin=150, seed=6)


# ---- fireworks

ROCKETS = {'gold': ('#FFF3A6', '#FFC21E'), 'red': ('#FFC0B8', '#FF3B55'), 'blue': ('#C8F2FF', '#2F9BFF')}


def firework(colour):
    """a burst of light with drops at its ends"""
    light, full = ROCKETS[colour]
    drawing = circle(0, 0, 30, radial((0, '#fff', 1), (.4, light, .9), (1, full, 0), cx=.5, cy=.5, r=.5))
    for ring, count, reach in ((0, 12, 104), (1, 12, 70)):
        for i in range(count):
            a = math.radians(360 / count * (i + ring / 2))
            x, y = math.cos(a), math.sin(a)
            drawing += path(f'M{num(x * reach * .42)} {num(y * reach * .42)}L{num(x * reach)} {num(y * reach)}', outline=(full, 6 - ring))
            drawing += circle(x * reach, y * reach, 7 - ring * 1.5, full) + circle(x * reach, y * reach, 3.6 - ring * .6, light)
    return Picture(drawing, 116)


def fireworks(s, c, places, ms=900):
    """places = (x, y, size, colour, start)"""
    tail = Picture(box(-3, 0, 6, 90, 3, gradient((0, '#fff', 1), (.3, '#FFE27A', .9), (1, '#FFC21E', 0))), 6, 92)
    for i, (x, y, size, colour, start) in enumerate(places):
        name = f'rocket{i}'
        if name not in s.parts:
            s.part(f'tail{i}', s.picture('tail', tail), x=x, y=y)
            s.part(name, s.picture(colour, firework(colour)), x=x, y=y)
        c.move(s.parts[f'tail{i}'], y=[(start, 150 * size), (start + 230, 0, 'out')],
               alpha=fade((start, 0), (start + 60, 1), (start + 200, 1), (start + 260, 0)), size=size)
        c.move(s.parts[name], size=[(start + 210, .06 * size), (start + 560, size, 'out'), (start + ms, size * 1.1)],
               turn=[(start + 210, -12), (start + ms, 8)],
               y=[(start + 450, 0), (start + ms, 22 * size, 'in')],
               alpha=fade((start + 210, 0), (start + 230, 1), (start + 600, 1), (start + ms, 0)))


@skeleton('city_completedfinal')
def city_completed(s):
    c = s.clip('animation', 2000, (700, 460))
    fireworks(s, c, ((-220, -90, 1, 'gold', 0), (215, -110, 1.1, 'red', 170), (0, -130, 1.05, 'blue', 340), (-270, 90, .8, 'red', 560),
                     (270, 80, .85, 'gold', 700), (-100, -150, .7, 'blue', 900)))
    light = s.part('light', glow(560))                          # behind the ribbon that the screen drops, with its word
    bits = s.parts_like('bit', paper_bits(), 24)
    c.move(light, size=[(900, .3), (1250, 1, 'out')], alpha=fade((900, 0), (1150, .9), (2000, 0)))
    burst(c, bits, 1110, 890, 330, fall=150, start=-180, arc=180, spin=400, seed=9)


@skeleton('Congrats_final')
def promotion(s):
    places = []
    for i in range(6):
        a = math.radians(i * 60 - 120)
        places.append((238 * math.cos(a), 238 * math.sin(a), .96, ('gold', 'red', 'blue')[i % 3], i * 350))
    c = s.clip('Congratulation_animation', 2800, (700, 700))
    fireworks(s, c, places, 1000)


# ---- locked rewards

@skeleton('lockanimation')
def reward_lock(s):
    shackle, body = padlock(s, 88, y=24)
    sparks = s.parts_like('spark', [spark(28)], 6, x=-10, y=-14)
    opened = dict(y=-5, turn=30)
    c = s.clip('unlock', 700, (90, 110))
    c.move(body, x=shake(0, 340, 5, 7), wide=[(340, 1), (400, 1.08, 'out'), (520, 1)], high=[(340, 1), (400, .92, 'out'), (520, 1)])
    c.move(shackle, x=shake(0, 340, 5, 7), y=[(340, 0), (400, 4), (480, opened['y'] * 2, 'out'), (620, opened['y'])],
           turn=[(400, 0), (560, opened['turn'], 'back')])
    burst(c, sparks, 400, 300, 34, spin=90, seed=3)
    c = s.clip('idleunlock', 1600, (90, 110), loop=True)
    c.move(body, x=bob(1600, 1.5, 2))
    c.move(shackle, x=bob(1600, 1.5, 2), y=opened['y'], turn=[(t, v + opened['turn'], *e) for t, v, *e in sway(1600, 6)])
