"""Waiting, the clouds before the lobby, and the icons on it."""
from kit import *

from ..moves import *
from ..pictures import *
from ..skeleton import Picture, skeleton


@skeleton('progresscirlce')
def progress_circle(s):
    ring = s.part('ring', Picture(circle(0, 0, 44, 'none', (INK, 20), stroke_opacity=.3)
                                  + circle(0, 0, 44, 'none', ('#FFFFFF', 13), stroke_opacity=.8), 56))
    bright = arc(44, -90, 30)
    bright = path(bright, outline=('#E8820C', 14)) + path(bright, outline=('#FFD23A', 10)) + circle(38.1, 22, 3.4, '#FFFFFF')
    bright = s.part('bright', Picture(bright, 56))
    for name in ('progress', 'progress2'):
        c = s.clip(name, 10000, (120, 120), loop=True)
        c.show(ring)
        c.move(bright, turn=[(i * 1000, i * 360, 'linear') for i in range(11)])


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
    puffs = [(x * w + dice.uniform(-.03, .03) * w, y * h + dice.uniform(-.03, .03) * h, r * h * dice.uniform(.92, 1.06))
             for x, y, r in heads]
    lit = radial('#FFFFFF', (.6, '#F4F9FF'), (1, '#C2DBF6'), cx=.6, cy=.22, r=.86)
    drawing = ''.join(circle(x, y + 7, r + 4, '#7FB0E6', opacity=.45) for x, y, r in puffs)
    drawing += ''.join(circle(x, y, r, lit) for x, y, r in puffs)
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
                half.append((s.part(f'cloud{side}-{row}-{column}', banks[(row + column * 2) % 3], x=x, y=-640 + row * 262
                                    + dice.uniform(-40, 40),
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


# ---- icons that call the player

@skeleton('dailytournament')
def tournament(s):
    cup = s.part('cup', piece(icon, 104, 104, 'trophy', stands=True), y=52)
    grey = s.part('grey', piece(icon, 104, 104, 'trophy', paint=greyed(), stands=True), y=52)
    glint = s.part('glint', spark(30), x=27, y=-28)
    second = s.part('glint2', 'glint', x=-24, y=-8, size=.7)
    c = s.clip('dailytournament', 2000, (120, 105), loop=True)
    c.move(cup, turn=sway(2000, 3.5), size=beat(2000, .03, 2, full=.97))
    twinkle(c, glint, 200, 700)
    twinkle(c, second, 1100, 600)

    shackle, body = padlock(s, 50, y=26)
    c = s.clip('dailytourlocked', 2000, (120, 105), loop=True)
    c.show(grey)
    c.move(shackle, body, x=bob(2000, 2, 2))


@skeleton('dailyicon')
def daily_challenge(s):
    board = box(-37, -50, 74, 100, 12, INK) + box(-33, -46, 66, 92, 9, gradient('#E8A052', '#B5652A'))
    board += box(-26, -36, 52, 76, 5, gradient('#FFFFFF', '#F3ECDC'))
    board += ''.join(box(-2, y - 3, 22, 6, 3, '#C9B48E') + box(-20, y - 7, 14, 14, 4, '#E4D8BE', ('#B98A4A', 1.5)) for y in (-20, 1, 22))
    board += box(-17, -56, 34, 18, 7, INK) + box(-13, -52, 26, 10, 4, gradient('#FFFFFF', '#A9B6D4'))
    clipboard = s.part('board', Picture(board, 45, 62), x=-8, y=2)
    tick = Picture(path('M-7 0L-2 6L9 -8', outline=('#0B4A20', 9)) + path('M-7 0L-2 6L9 -8', outline=('#4CCB3C', 5)), 14)
    ticks = [s.part(f'tick{i + 1}', tick if not i else 'tick1', carrier=clipboard, x=-13, y=y) for i, y in enumerate((-21, 0, 21))]
    gold = s.part('star', piece(star, 50), x=36, y=26)
    glint = s.part('glint', spark(24), x=44, y=14)
    c = s.clip('idle2', 2000, (160, 130), loop=True)
    c.move(clipboard, y=bob(2000, -4), turn=sway(2000, 2))
    for i, part in enumerate(ticks):
        c.move(part, size=[*pop(200 + i * 320, 300, 1.35), (1800, 1), (2000, 0, 'in')])
    c.move(gold, turn=sway(2000, 10), size=[(0, 1), (1080, 1), (1200, 1.2, 'out'), (1400, 1), (2000, 1)])
    twinkle(c, glint, 1200, 600)


@skeleton('halloweenicon')
def potion_event(s):
    bottle = s.part('bottle', piece(flask, 112, 112, 'green', stands=True), y=60)
    drops = s.parts_like('bubble', [bubble_ball(20, '#C8FF8A', '#27A036')], 5, x=0, y=-44)
    c = s.clip('idle', 2000, (160, 130), loop=True)
    c.move(bottle, turn=sway(2000, 6))
    for i, drop in enumerate(drops):
        start = i * 300
        c.move(drop, x=[(start, 0), (start + 350, (-1) ** i * 9), (start + 700, (-1) ** i * 3 + 4)],
               y=[(start, 10), (start + 700, -16, 'linear')],
               size=[(start, 0), (start + 250, .7 + i % 3 * .15), (start + 560, .9), (start + 700, 0, 'out')])


@skeleton('wheel_spin_final')
def prize_wheel(s):
    colours = ('#FF5C7A', '#FFC933', '#36C5FF', '#8A4BF0', '#5BD63F', '#FF9A2B')
    slices = ''.join(path(f'{arc(42, i * 60 - 90, i * 60 - 30)}L0 0Z', colour, ('#FFFFFF', 1.8)) for i, colour in enumerate(colours))
    bulbs = ''.join(circle(47 * math.cos(math.radians(i * 30)), 47 * math.sin(math.radians(i * 30)), 2.5, '#FFFFFF') for i in range(12))
    rim = circle(0, 0, 53, '#713004') + circle(0, 0, 50.5, gradient(*GOLD)) + circle(0, 0, 43.5, '#713004')
    s.part('rim', Picture(rim, 54))
    disc_ = s.part('wheel', Picture(bulbs + slices, 52))
    hub = path('M-34 -10A36 36 0 0 1 34 -10Q0 -24 -34 -10Z', '#fff', opacity=.3) + circle(0, 0, 12, '#713004')
    hub += circle(0, 0, 9, gradient(GOLD[0], GOLD[2]))
    hub += path('M-9 -54H9L0 -36Z', '#5E0820', ('#5E0820', 4)) + path('M-9 -54H9L0 -36Z', '#E62A40')
    s.part('hub', Picture(hub, 58))
    c = s.clip('idle', 1000, (150, 110), loop=True)
    c.show(s.parts['rim'])
    c.move(disc_, turn=turn(1000), size=.96)
    c.show(s.parts['hub'])


@skeleton('icons')
def gift(s):
    parts = gift_parts(126)
    shade = s.part('shade', shadow(120), y=82)
    light = s.part('light', glow(150), y=10)
    body = s.part('body', parts['body'], y=82)
    stars = s.parts_like('star', [piece(star, 34)], 5, y=0)
    lid = s.part('lid', parts['lid'], carrier=body, y=-76)
    c = s.clip('icon_gift', 2000, (200, 200), loop=True)
    c.show(shade)
    c.move(body, turn=shake(150, 750, 7, 8), wide=[(900, 1), (1000, 1.08, 'out'), (1120, .96), (1300, 1)],
           high=[(900, 1), (1000, .9, 'out'), (1120, 1.06), (1300, 1)])
    c.move(lid, y=[(1000, 0), (1200, -30, 'out'), (1420, 0, 'in'), (1500, -7, 'out'), (1580, 0, 'in')],
           turn=[(1000, 0), (1200, 9), (1420, 0), (2000, 0)])
    c.move(light, alpha=fade((1000, 0), (1180, 1), (1450, 0)))
    burst(c, stars, 1050, 850, 92, fall=46, start=-165, arc=190, spin=120, size=1, seed=3)


@skeleton('pointer')
def pointing_hand(s):
    finger = s.part('hand', hand(84))
    ring = s.part('ring', hoop(50, 6))
    for name, x, y, degrees in (('pointer_left', -50, 0, -90), ('pointer_up', 0, -50, 0)):
        c = s.clip(name, 800, (120, 120), loop=True)
        aim = [(0, 1), (300, 0, 'in'), (380, 0), (800, 1)]
        c.move(finger, turn=degrees, x=[(t, (x * .72) * (1 - v * .35), *e) for t, v, *e in aim],
               y=[(t, (y * .72) * (1 - v * .35), *e) for t, v, *e in aim],
               size=[(0, .94), (300, .86), (380, .86), (800, .94)])
        c.move(ring, x=x * .72, y=y * .72, size=[(290, .2), (700, 1, 'out')], alpha=fade((290, 0), (310, .9), (700, 0)))


# ---- boosts in the top bar

@skeleton('boostereffect')
def boost_glint(s):
    streak = path('M-16 40L8 -40H34L10 40Z', gradient((0, '#fff', .95), (.5, '#fff', .75), (1, '#fff', .95)))
    streak += path('M20 40L44 -40H52L28 40Z', '#fff', opacity=.7)
    glint = s.part('glint', Picture(at(-18, 0, streak), 46, 42))
    c = s.clip('boostereffect', 900, (390, 80))
    c.move(glint, x=[(0, -160), (900, 160, 'smooth')], alpha=fade((0, 0), (160, .85), (700, .85), (900, 0)))


@skeleton('boost_panel')
def boost_frame(s):
    frame = box(-196, -42, 392, 84, 42, 'none', ('#FFD23A', 12), filter=blurred(5)) + box(-196, -42, 392, 84, 42, 'none', ('#FFC21E', 8))
    frame += box(-196, -42, 392, 84, 42, 'none', ('#FFFBD0', 3))
    rim = s.part('frame', Picture(frame, 212, 62))
    sparks = s.parts_like('spark', [spark(34)], 8)
    c = s.clip('boost_panel', 800, (420, 110))
    c.move(rim, alpha=fade((0, 0), (120, 1), (420, 1), (800, 0)), wide=[(0, .95), (220, 1.01, 'out'), (800, .98)],
           high=[(0, .9), (220, 1.05, 'out'), (800, 1)])
    for i, part in enumerate(sparks):
        x, y = (-150 + i * 43, -38 if i % 2 else 38)
        part.x, part.y = x, y
        twinkle(c, part, 80 + (i * 3 % 8) * 45, 360)


@skeleton('boost_icon')
def boost_light(s):
    light = s.part('light', glow(118))
    rays_ = s.part('rays', beams(118, 10, density=1))
    boost = s.part('boost')
    for name, frame in (('daub_alert', 'daubalert'), ('double_xp', 'doublexp'), ('auto_bingo', 'autobingo'), ('auto_daub', 'autodaub')):
        picture = s.picture(name, thing(f'mainmenu/{frame}', 86))
        c = s.clip(name, 800, (120, 120))
        c.move(light, size=[(0, .3), (260, 1, 'out'), (800, .6)], alpha=fade((0, 0), (120, 1), (400, .9), (720, 0)))
        c.move(rays_, turn=turn(800, 60), size=[(0, .3), (300, 1, 'out'), (800, .8)], alpha=fade((0, 0), (160, 1), (450, .8), (700, 0)))
        c.move(boost, picture=picture, size=[(0, .6), (240, 1.22, 'out'), (420, .95), (560, 1), (800, .7, 'in')],
               alpha=fade((0, 0), (80, 1), (600, 1), (800, 0)))


@skeleton('vipicon')
def vip(s):
    crown = s.part('crown', piece(icon, 104, 104, 'crown'), y=-24)
    letters = s.part('letters', lettering('VIP', 54), y=40)
    glint = s.part('glint', spark(44), x=24, y=-44)
    c = s.clip('vipicon', 2000, (150, 150), loop=True)
    c.move(crown, turn=sway(2000, 4), y=bob(2000, -3))
    c.move(letters, size=beat(2000, .04))
    twinkle(c, glint, 500, 700)
    c.move(glint, x=[(500, -70), (1200, 10, 'linear')])
