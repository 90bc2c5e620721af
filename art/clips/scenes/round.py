"""On the cards and around them while a round is played."""
from cities.atlas import CITY_NUMBERS
from kit import *

from ..moves import *
from ..pictures import *
from ..skeleton import Picture, skeleton


def collection(s):
    """the cities' collection items; skeletons that show them share one atlas"""
    return [s.picture(f'collection{city}', thing(f'game/collection{city}', 200)) for city in CITY_NUMBERS]


@skeleton('bingo_pattern')
def patterns(s):
    """a row, a column, a diagonal and the four corners"""
    plate = box(-53, -53, 106, 106, 16, INK) + box(-49, -49, 98, 98, 12, gradient(*PANEL['blue'][:2]))
    plate += ''.join(box(-45 + 18.2 * x, -45 + 18.2 * y, 16.6, 16.6, 4, gradient('#FFFFFF', '#FFEFD0')) for x in range(5) for y in range(5))
    ground = s.part('plate', Picture(plate, 54))
    mark = s.picture('mark', Picture(box(-8.3, -8.3, 16.6, 16.6, 4, '#B01A6A')
                                     + box(-6.8, -6.8, 13.6, 13.6, 3, gradient('#FF9FD0', '#F03A93')) + circle(2, -3, 1.6, '#fff'), 10))
    shapes = [[(x, 2) for x in range(5)], [(3, y) for y in range(5)], [(i, i) for i in range(5)], [(0, 0), (4, 0), (4, 4), (0, 4)]]
    c = s.clip('animation', 4000, (110, 110), loop=True)
    c.show(ground)
    lit = {}
    for i, shape in enumerate(shapes):
        for j, cell_ in enumerate(shape):
            start = i * 1000 + 60 + j * 70
            lit.setdefault(cell_, []).append([*pop(start, 200, 1.3), (i * 1000 + 860, 1), (i * 1000 + 990, 0, 'in')])
    for (x, y), moves in lit.items():
        part = s.part(f'mark{x}{y}', mark, x=-36.7 + 18.2 * x, y=-36.7 + 18.2 * y)
        c.move(part, size=after(*moves))


@skeleton('numberbar_dice')
def ball_die(s):
    sides = [s.picture(f'side{n}', die(92, n)) for n in (5, 3, 6)]
    cube = s.part('die', sides[0])
    c = s.clip('idle', 350, (120, 120))
    c.move(cube, turn=[(0, 0), (290, 360, 'smooth')], picture=[(0, sides[0]), (90, sides[1]), (180, sides[2]), (250, sides[0])],
           wide=[(0, 1), (90, .72), (130, 1), (180, .74), (250, 1.02), (300, 1.08, 'out'), (350, 1)],
           high=[(0, 1), (130, 1.06), (250, 1), (300, .9, 'out'), (350, 1)], y=[(0, 0), (150, -8, 'out'), (290, 0, 'in')])


@skeleton('shadowcard', atlas='collection')
def shadow_card(s):
    wins = {f'city{city}': picture for city, picture in zip(CITY_NUMBERS, collection(s))}
    wins['cash'] = s.picture('money', thing('game/money', 200))        # where all items are found
    shade = s.part('shade', Picture(box(-345, -420, 690, 840, 44, gradient('#9A4BFF', '#5A1FC8')), 345, 420, density=.25))
    light = s.part('light', glow(600, '#F2DCFF'))
    item = s.part('item')
    for win, picture in wins.items():
        c = s.clip(f'shadowcard{win}', 800, (690, 840))
        c.move(shade, size=[(0, .05), (300, 1, 'out')], alpha=fade((0, 0), (120, .72), (430, .72), (800, .38)))
        c.move(light, size=[(120, .2), (380, 1, 'out')], alpha=fade((120, 0), (300, .9), (700, 0)))
        c.move(item, picture=picture, size=times(pop(130, 380, 1.2), 2.1), turn=[(130, -25), (420, 4, 'out'), (560, 0)],
               alpha=fade((130, 1), (500, 1), (800, .3)))


# ---- claims

@skeleton('bingo')
def claim(s):
    light = s.part('light', glow(620))
    size, letters = 168, []
    x = -width('BINGO!', size) * .53
    for i, letter in enumerate('BINGO!'):
        w = width(letter, size)
        letters.append(s.part(f'letter{i}', Picture(at(0, -size * .40, lettering(letter, size).drawing), size * .6, size), x=x + w * .53,
                              y=66))
        x += w * 1.06
    bits = s.parts_like('bit', paper_bits(), 30, y=20)
    c = s.clip('bingo', 1200, (640, 320))
    c.move(light, size=[(60, .2), (360, 1, 'out'), (1200, .8)], alpha=fade((60, 0), (260, 1), (700, .5), (1200, 0)))
    for i, letter in enumerate(letters):
        start = i * 55
        c.move(letter, y=[(start, 110), (start + 230, -42, 'out'), (start + 430, 0, 'in'), (start + 530, -12, 'out'),
                          (start + 630, 0, 'in')],
               wide=[(start, .5), (start + 200, .92, 'out'), (start + 430, 1), (start + 475, 1.14, 'out'), (start + 600, 1)],
               high=[(start, .3), (start + 200, 1.12, 'out'), (start + 430, 1.04), (start + 475, .84, 'out'), (start + 600, 1)],
               turn=[(start, -14 + i * 5), (start + 430, 0)], alpha=fade((start, 0), (start + 50, 1)))
    burst(c, bits, 160, 1030, 330, fall=150, start=-180, arc=180, spin=420, seed=2, stagger=130)

    a = 74
    strokes_ = [path(d, outline=('#5E0820', 62)) + path(d, outline=('#E62A40', 44))
                + path(d, outline=('#FF8A78', 12), transform='translate(6 -9)')
                for d in (f'M{-a} {-a}L{a} {a}', f'M{a} {-a}L{-a} {a}')]
    cross = [s.part(f'cross{i}', Picture(stroke, 112)) for i, stroke in enumerate(strokes_)]
    c = s.clip('badcall', 900, (640, 320))
    for i, part in enumerate(cross):
        start = i * 110
        c.move(part, size=[(start, 1.9), (start + 130, .92, 'in'), (start + 200, 1)],
               x=[(start + 130, 0), *[(280 + j * 50, (-1) ** j * (26 - j * 4)) for j in range(5)], (540, 0)],
               alpha=fade((start, 0), (start + 60, 1), (680, 1), (900, 0)))


# ---- rewards on a cell

CHESTS = ('game/treasureboxicon', 'game/treasureboxicon2', 'game/treasureboxicon3')


@skeleton('doub')
def cell_rewards(s):
    reward = s.part('reward', y=54.5)                           # rests in the middle of the cell
    coins_ = s.parts_like('coin', [piece(coin, 30)], 9, y=2)
    s.picture('money', thing('game/money', 90, 109, stands=True))
    for i, frame in enumerate(CHESTS):
        s.picture(f'chest{i + 1}', thing(frame, 109, stands=True))
        s.picture(f'open{i + 1}', thing(frame, 109, stands=True, opened=True))
    ring = s.part('ring', hoop(120, 13, '#7FDCFF', soft=3))
    sparks = s.parts_like('spark', [spark(34)], 8)
    dust = s.parts_like('dust', [puff(30)], 4, y=50)

    def falls(name, picture):
        c = s.clip(name, 500, (134, 134))
        land(c, reward, 0, 500, 110, bounces=1, squash=.22, picture=picture, alpha=fade((0, 0), (70, 1)))
        for i, part in enumerate(dust):
            c.move(part, x=[(205, 0), (450, (i - 1.5) * 30, 'out')], size=[(205, 0), (320, .9, 'out'), (460, 0, 'in')],
                   alpha=fade((300, .9), (460, 0)))
    falls('addmoney', 'money')
    for i in range(3):
        falls(f'addtreasure{i + 1 if i else ""}', f'chest{i + 1}')

    for i in range(3):
        c = s.clip(f'doubtreasure{i + 1 if i else ""}', 600, (134, 134))
        c.move(reward, picture=[(0, f'chest{i + 1}'), (130, f'open{i + 1}')], wide=[(0, 1), (120, 1.12), (210, .94, 'out'), (300, 1)],
               high=[(0, 1), (120, .84), (210, 1.12, 'out'), (300, 1)], alpha=fade((0, 1), (400, 1), (600, 0)))
        burst(c, coins_, 130, 450, 62, fall=26, start=-170, arc=160, seed=4, size=.95)
    c = s.clip('doubmoney', 500, (134, 134))
    c.move(reward, picture='money', y=[(0, 0), (90, 4), (500, -44, 'in')], turn=[(90, 0), (500, 360, 'in')],
           size=[(0, 1), (90, 1.08), (500, .35, 'in')],
           alpha=fade((0, 1), (360, 1), (500, 0)))
    c = s.clip('freedoubeffect', 400, (134, 134))
    c.move(ring, size=[(0, .15), (400, 1, 'out')], alpha=fade((0, 0), (60, 1), (200, 1), (400, 0)))
    c = s.clip('doubeffect', 400, (134, 134))
    for i, part in enumerate(sparks):
        fling(c, part, 0, 400, i * 45, 48, size=1, spin=60, fade_at=.5)


def prize_star(w, h):
    """a gold rim around a dark face, plump enough for two white digits"""
    shape = star_path(59, 35)
    drawing = path(shape, '#713004', ('#713004', 19)) + path(shape, GOLD[1], (gradient(*GOLD), 14))
    return at(w / 2, h / 2 + 1, drawing + path(shape, '#6A2FCB', ('#6A2FCB', 5)), w / 136)


@skeleton('instantwin')
def instant_win(s):
    light = s.part('light', glow(130))
    gold = s.part('star', piece(prize_star, 132))
    sparks = s.parts_like('spark', [spark(30)], 8)
    c = s.clip('in', 500, (130, 130))
    c.move(gold, size=[(0, 2.6), (300, .88, 'in'), (400, 1.08, 'out'), (500, 1)], turn=[(0, -400), (300, 0, 'smooth')],
           alpha=fade((0, 0), (110, 1)))
    c.move(light, alpha=fade((280, 0), (320, 1), (500, 0)))
    for i, part in enumerate(sparks):
        fling(c, part, 290, 210, i * 45 + 20, 52, spin=60, fade_at=.4)
    c = s.clip('idle', 1600, (130, 130), loop=True)
    c.move(gold, size=beat(1600, .07, full=1))


# ---- the power-up meter

def round_plate(light, dark, line, d=124):
    drawing = circle(0, 2, d / 2 - 1, INK, opacity=.4) + circle(0, 0, d / 2 - 2, line) + circle(0, 0, d / 2 - 6, gradient(light, dark))
    shine = at(0, 0, path('M-33 -14A36 36 0 0 1 33 -14Q0 -27 -33 -14Z', '#fff', opacity=.2), d / 100)
    return Picture(drawing + shine, d / 2 + 3)


def rim_bolt(seed, d=112):
    """a piece of lightning that follows the rim"""
    dice = random.Random(seed)
    way = [(math.radians(a), d / 2 + dice.uniform(-6, 5)) for a in range(-30, 31, 10)]
    line = 'M' + 'L'.join(f'{num(math.cos(a) * r)} {num(math.sin(a) * r)}' for a, r in way)
    return Picture(path(line, outline=('#FFB51E', 8), stroke_opacity=.5) + path(line, outline=('#FFE04A', 4.5))
                   + path(line, outline=('#FFFFFF', 1.8)), 70)


@skeleton('powerup')
def ready_plate(s):
    ground = s.part('plate', round_plate('#3B3F86', '#15174A', '#0A0B2E'))
    bolts = [s.picture(f'bolt{i}', rim_bolt(i)) for i in range(3)]
    flickers = [s.part(f'flicker{i}', bolts[0], turn=i * 120) for i in range(3)]
    c = s.clip('idle', 1200, (130, 130), loop=True)
    c.show(ground)
    for i, part in enumerate(flickers):
        c.move(part, turn=[(j * 100, (j // 3 * 83 + j * 17) % 360 if j < 12 else 0, 'jump') for j in range(13)],
               picture=[(j * 100, bolts[(i + j) % 3]) for j in range(12)] + [(1200, bolts[i % 3])],
               alpha=[(j * 100, 0 if (i + j) % 4 == 3 else 1, 'jump') for j in range(12)] + [(1200, 0 if i % 4 == 3 else 1, 'jump')])


@skeleton('powercharged')
def charging(s):
    ground = s.part('plate', round_plate('#3B3F86', '#15174A', '#0A0B2E', 112))
    light = s.part('light', glow(130, '#FFE070'))
    lines = ''.join(path(arc(60, a, a + 86), outline=('#1A7FEF', 7)) + path(arc(60, a, a + 86), outline=('#8FE6FF', 3.5)) for a in (0, 120, 240))
    ring = s.part('ring', Picture(lines, 65, alike=120))
    flare = s.part('flare', hoop(124, 7, '#FFE070', soft=2))
    c = s.clip('poweridle', 1600, (130, 130), loop=True)
    c.show(ground)
    c.move(ring, turn=turn(1600, 120))
    c = s.clip('powercharged', 500, (130, 130))
    c.show(ground)
    c.move(light, alpha=fade((0, 0), (130, 1), (500, 0)))
    c.move(ring, alpha=fade((0, 1), (300, .35)))
    c.move(flare, size=[(0, .82), (180, 1, 'out'), (500, .96)], alpha=fade((0, 0), (110, 1), (260, 1), (500, 0)))


@skeleton('powerupbariconeffect')
def icon_light(s):
    ring = s.part('ring', hoop(136, 12, '#FFD23A', soft=6))
    c = s.clip('effect', 1000, (160, 160), loop=True)
    c.move(ring, size=beat(1000, .1, full=.86), alpha=fade((0, .45), (500, 1), (1000, .45)))


@skeleton('powerupbar_bubbles')
def meter_bubbles(s):
    bubbles = s.parts_like('bubble', [bubble_ball(12, '#FFFFFF', '#FFE9A8')], 6)
    c = s.clip('cooldowneffect', 900, (44, 24), loop=True)
    for i, part in enumerate(bubbles):
        part.x = -15 + i * 6
        start = i * 5 % 6 * 105
        c.move(part, y=[(start, 10), (start + 300, -4, 'out')],
               size=[(start, 0), (start + 230, .6 + i % 3 * .2), (start + 300, 1.25, 'out'), (start + 330, 0)],
               alpha=fade((start, 1), (start + 250, 1), (start + 330, 0)))


@skeleton('powerupbareffect')
def meter_flash(s):
    flash_ = s.part('flash', Picture(box(-23, -34, 46, 68, 23,
                                         gradient((0, '#fff', 0), (.35, '#fff', 1), (.65, '#fff', 1), (1, '#fff', 0))), 24, 36))
    sparks = s.parts_like('spark', [spark(22)], 5, y=-54)
    c = s.clip('powerbaranimation', 600, (54, 150))
    c.move(flash_, y=[(0, 44), (330, -42, 'out')], high=[(0, .5), (160, 1.2), (400, .6)], alpha=fade((0, 0), (60, 1), (300, 1), (480, 0)))
    for i, part in enumerate(sparks):
        part.x = -18 + i * 9
        twinkle(c, part, 240 + i * 35, 210, y=[(240 + i * 35, 8), (450 + i * 35, -6, 'out')])


@skeleton('powerupbuy')
def buy_plate(s):
    ground = s.part('plate', round_plate('#FF8A78', '#D8243F', '#5E0820'))
    c = s.clip('idle2', 1200, (130, 130), loop=True)
    c.move(ground, size=beat(1200, .05, full=.95))


@skeleton('electricity')
def supercharged(s):
    bolts = [s.picture(f'bolt{i}', lightning(130, i + 3)) for i in range(4)]
    flickers = [s.part(f'flicker{i}', bolts[i], x=x) for i, x in enumerate((16, 32, 46))]
    c = s.clip('animation', 600, (120, 150), loop=True)
    for i, part in enumerate(flickers):
        shown = [(0, 1, 1, 0, 1, 1, 0, 1), (1, 0, 1, 1, 0, 1, 1, 0), (1, 1, 0, 1, 1, 0, 0, 1)][i]
        c.move(part, picture=[(j * 75, bolts[(i + j) % 4]) for j in range(8)] + [(600, bolts[i])],
               alpha=[(j * 75, shown[j], 'jump') for j in range(8)] + [(600, shown[0], 'jump')],
               wide=[(j * 75, (-1) ** (i + j // 2), 'jump') for j in range(8)] + [(600, (-1) ** i, 'jump')])


@skeleton('powerupsanimation')
def announcements(s):
    light = s.part('light', glow(900))
    turning = s.part('rays', beams(600, 14, opacity=.9), size=1)
    sign = s.part('sign', y=-88)
    letters = s.part('letters', y=150)
    sparks = s.parts_like('spark', [spark(60)], 10)
    for name, words, picture in (('doublexp', 'DOUBLE XP', 'game_items/2xp'), ('2xpayout', '2X PAYOUT', 'game_items/cash'),
                                 ('wilddaub', 'WILD DAUB', 'game_items/wild')):
        s.picture(name, thing(picture, 300))
        s.picture(f'{name}-word', lettering(words, 190))
        c = s.clip(name, 1500, (1200, 600))
        c.move(light, size=[(0, .3), (320, 1, 'out')], alpha=fade((0, 0), (200, .9), (1200, .9), (1500, 0)))
        c.move(turning, turn=turn(1500, 50), size=[(0, .2), (330, 1, 'out')], alpha=fade((0, 0), (200, 1), (1180, 1), (1450, 0)))
        c.move(sign, picture=name, size=[(0, .1), (260, 1.16, 'out'), (380, .96), (460, 1), (1200, 1.03, 'linear'), (1500, 1.35, 'in')],
               turn=[(0, -20), (300, 3, 'out'), (420, 0)], alpha=fade((0, 0), (90, 1), (1230, 1), (1480, 0)))
        c.move(letters, picture=f'{name}-word', size=[(90, 2.2), (320, .94, 'in'), (410, 1.04, 'out'), (480, 1), (1200, 1.02, 'linear'),
                                                      (1500, 1.25, 'in')],
               alpha=fade((90, 0), (210, 1), (1230, 1), (1480, 0)))
        for i, part in enumerate(sparks):
            fling(c, part, 310, 620, i * 36 + 10, 330 if i % 2 else 250, spin=90, size=1)


@skeleton('textanimaton')
def nothing(s):
    """a screen holds this one without ever playing a clip"""
