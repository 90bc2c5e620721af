"""Cards and chests before a round, and what the player gets after it."""
from kit import *

from ..moves import *
from ..pictures import *
from ..skeleton import Picture, skeleton


def bingo_card(w, paint=None):
    h = w * 1.24
    drawing = at(-w / 2, -h / 2, ticket(w, h))
    return Picture(group(drawing, filter=paint) if paint else drawing, w / 2, h / 2)


def card_back(w):
    h = w * 1.27
    drawing = box(-w / 2, -h / 2, w, h, w * .09, INK) + box(-w / 2 + 2, -h / 2 + 2, w - 4, h - 4, w * .06, gradient(*GOLD))
    drawing += box(-w / 2 + 5, -h / 2 + 5, w - 10, h - 10, w * .05, gradient(*PANEL['violet'][:2]))
    drawing += at(-w * .3, -w * .3, star(w * .6, w * .6))
    return Picture(drawing, w / 2, h / 2)


def fan(count, spread, lean, rise):
    """places of cards in a hand: (x, y, turn)"""
    for i in range(count):
        t = i / (count - 1) * 2 - 1 if count > 1 else 0
        yield t * spread, t * t * rise, t * lean


# ---- card selection

@skeleton('8card')
def eight_cards(s):
    pictures = [s.picture('card', bingo_card(104)), s.picture('grey', bingo_card(104, greyed()))]
    cards = [s.part(f'card{i}', pictures[0], x=x, y=y + 78, turn=turn_) for i, (x, y, turn_) in enumerate(fan(8, 44, 27, 6))]
    for picture in pictures:                                    # a hand of cards turns around its lower edge
        s.pictures[picture].drawing = at(0, -70, s.pictures[picture].drawing)
        s.pictures[picture].reach = 70, 150
    glint = s.part('glint', spark(46), x=82, y=-40)
    shackle, body = padlock(s, 84, y=30)
    c = s.clip('8card_idle', 2400, (300, 210), loop=True)
    for i, part in enumerate(cards):
        c.move(part, turn=bob(2400, (i - 3.5) * 1.5), y=bob(2400, -3))
    twinkle(c, glint, 700, 800)
    c = s.clip('inactive', 2400, (300, 210), loop=True)
    c.move(*cards, picture='grey')
    c.move(shackle, body, y=bob(2400, 2))


@skeleton('treasurebox_final')
def jumping_chests(s):
    box_ = s.part('chest', y=47)
    for i, name in enumerate(('treasure_box1jumpanimation', 'treasure_box2jumpanimation2', 'treasure_box3jumpanimation3')):
        picture = s.picture(f'chest{i + 1}', thing(f'game/treasureboxicon{i + 1 if i else ""}', 84, stands=True))
        c = s.clip(name, 700, (110, 100))
        c.move(box_, picture=picture, y=[(120, 0), (290, -15, 'out'), (440, 0, 'in'), (520, -4, 'out'), (590, 0, 'in')],
               turn=[(120, 0), (220, -9), (350, 7), (440, 0)],
               wide=[(0, 1), (110, 1.12), (200, .94, 'out'), (440, 1), (480, 1.1, 'out'), (560, 1), (700, 1)],
               high=[(0, 1), (110, .84), (200, 1.08, 'out'), (440, 1.02), (480, .88, 'out'), (560, 1.02), (700, 1)])


@skeleton('cardselection_final3')
def bought_cards(s):
    light = s.part('light', glow(270))
    face, back = s.picture('card', bingo_card(172)), s.picture('back', card_back(156))
    violet = s.picture('violet', bingo_card(172, tinted('#A03CFF', .42)))
    cards = [s.part(f'card{i + 1}', face) for i in range(8)]
    sparks = s.parts_like('spark', [spark(44)], 8)
    for name, count, size, spread, lean in (('card1_selection', 1, 1, 0, 0), ('card2_selection', 2, .9, 38, 9),
                                            ('card3_selection', 3, .84, 50, 12),
                                            ('card4_1stshadowcard', 4, .78, 56, 14), ('card8_selection', 8, .68, 66, 20)):
        c = s.clip(name, 1400, (280, 260))
        step = 0 if count == 1 else 420 / (count - 1)
        c.move(light, size=[(0, .2), (500, 1, 'out')], alpha=fade((0, 0), (250, .9), (900, .6), (1400, 0)))
        for i, (x, y, turn_) in enumerate(fan(count, spread, lean, 9)):
            picture, start = violet if i == 0 and count == 4 else face, step * i
            moves = {'x': [(start, 0), (start + 560, x, 'back')], 'y': [(start, 70), (start + 380, y - 12, 'out'), (start + 640, y)],
                     'turn': [(start, 0), (start + 560, turn_, 'back')],
                     'high': times([(start, 0), (start + 360, 1.06, 'out'), (start + 560, .98), (start + 700, 1)], size),
                     'picture': picture}
            wide = [(start, 0), (start + 360, 1.06, 'out'), (start + 560, .98), (start + 700, 1)]
            if count == 1:
                wide = [(0, 0), (330, 1.05, 'out'), (480, 0, 'in'), (630, 1, 'out'), (780, 0, 'in'), (930, 1.05, 'out'), (1060, 1)]
                moves['picture'] = [(0, face), (480, back), (780, face)]
                moves['high'] = [(0, 0), (330, 1.05, 'out'), (930, 1.05), (1060, 1)]
            c.move(cards[i], wide=times(wide, size), **moves)
        burst(c, sparks, 620, 700, 120, spin=90, size=1, seed=count)


# ---- after the round

@skeleton('Reward')
def played_cards(s):
    face = s.picture('card', bingo_card(212))
    cards = [s.part(f'card{i + 1}', face) for i in range(8)]
    for word_, count, size, spread in (('one', 1, 1, 0), ('two', 2, 1, 112), ('three', 3, .92, 198), ('four', 4, .74, 222),
                                       ('eight', 8, .6, 236)):
        plural = 's' if count > 1 else ''
        come, go = s.clip(f'{word_}card{plural}in', 800, (620, 320)), s.clip(f'{word_}card{plural}out', 500, (620, 320))
        for i, (x, y, turn_) in enumerate(fan(count, spread, 7 if count > 1 else 0, 12)):
            wait = 120 / count * i
            come.move(cards[i], size=[(0, size * .7), (420, size)], x=[(0, 0), (250 + wait, 0), (680, x, 'back')],
                      turn=[(250 + wait, 0), (680, turn_, 'back')],
                      y=[(wait, 330), (wait + 340, -14, 'out'), (wait + 480, 0), (680, y), (800, y)], alpha=fade((wait, 0), (wait + 90, 1)))
            go.move(cards[i], size=size, x=[(0, x), (230, x * .12, 'in')], turn=[(0, turn_), (230, 0)],
                    y=[(0, y), (210, -12), (500, 320, 'in')], alpha=fade((330, 1), (500, 0)))


@skeleton('collectinganimations', atlas='winnings')
def flying_gains(s):
    """full size from first to last, since the screen flies them"""
    trail = s.parts_like('spark', [spark(34)], 10)
    gain = s.part('gain')
    for name, picture in (('xp', piece(xp_star, 112, 112, 'XP')), ('money', thing('game/money_icon', 112)),
                          ('token', thing('game/token_icon', 112)), ('powerups', thing('game/powerups_icon', 112))):
        s.picture(name, picture)
        c = s.clip(f'{name}collectinganimation', 1200, (140, 140))
        c.move(gain, picture=name, turn=[(0, 0), (250, -16), (620, 14), (950, -5), (1200, 0)])
        for i, part in enumerate(trail):
            part.x, part.y = 44 * math.cos(i * 2.4), 44 * math.sin(i * 2.4)
            twinkle(c, part, 40 + i * 82, 420, x=[(40 + i * 82, 0), (460 + i * 82, part.x * .4, 'out')],
                    y=[(40 + i * 82, 0), (460 + i * 82, 14)])


@skeleton('starfalinganimation')
def falling_stars(s):
    dice = random.Random(8)
    stars = s.parts_like('star', [piece(star, 44)], 22)
    c = s.clip('animation', 2500, (760, 320))
    for i, part in enumerate(stars):
        part.x, part.y, part.size = -350 + 700 * ((i * 9 % 22) / 21), -150, dice.uniform(.55, 1)
        start, ms = 1250 * i / 21, dice.uniform(950, 1200)
        c.move(part, y=[(start, 0), (start + ms, dice.uniform(230, 300), 'in')], x=[(start, 0), (start + ms, dice.uniform(-30, 30))],
               turn=[(start, 0), (start + ms, dice.choice((-1, 1)) * dice.uniform(160, 330), 'linear')],
               size=[(start, 0), (start + 130, 1, 'out')], alpha=fade((start, 1), (start + ms * .7, 1), (start + ms, 0)))


@skeleton('Placebingotext')
def places_ribbon(s):
    """the screen writes on it"""
    band = s.part('ribbon', Picture(at(-310, -58, ribbon(620, 116, 'red')), 312, 60))
    c = s.clip('in', 500, (640, 120))
    c.move(band, wide=[(0, .02), (330, 1.04, 'out'), (420, .985), (500, 1)], high=[(0, .7), (200, 1.05), (420, 1)],
           alpha=fade((0, 0), (70, 1)))
    c = s.clip('out', 400, (640, 120))
    c.move(band, wide=[(0, 1), (90, 1.03), (400, 0, 'in')], high=[(0, 1), (400, .8)], alpha=fade((330, 1), (400, 0)))


# where the screen writes the places, and how large
LABELS = ((0, -200, 113), (0, 75, 90), (-230, -10, 90), (-165, 16, 90), (170, 16, 90), (10, 120, 52.5), (280, -130, 65), (-285, -145, 65),
          (240, -325, 65), (-230, -340, 65))


def label_places(count):
    if count == 1:
        return LABELS[:1]
    if count == 2:
        return (0, -200, 113), (0, 80, 90)
    if count == 3:
        return LABELS[0], LABELS[2], LABELS[1]
    return LABELS[0], *LABELS[3:3 + count - 1]


@skeleton('PlaceBingo')
def medals(s):
    """a medal under each place that the screen writes; the writing is brown, so its middle is bright"""
    face = path(star_path(100, 88, 16), '#8A4304', ('#8A4304', 10)) + path(star_path(100, 88, 16), gradient(*GOLD), ('#FFC933', 3))
    face += circle(0, 0, 74, '#D9780A') + circle(0, 2, 73, gradient('#FFE268', '#FFF6C8'))
    face += at(54, -58, oval(0, 0, 16, 8, '#fff', opacity=.9), turn=42)
    tail = 'M20 60L66 138L40 134L24 152L-4 80Z'
    tail = path(tail, '#0A2B70', ('#0A2B70', 9)) + path(tail, gradient('#62D6FF', '#1A7FEF'))
    tails = tail + at(0, 0, tail, flip=True)
    medal = s.picture('medal', Picture(at(0, 0, tails + face, 113 / 110), 120, 165))
    parts = [s.part(f'medal{i + 1}', medal) for i in range(8)]
    sparks = s.parts_like('spark', [spark(54)], 8)
    for count in range(1, 9):
        come, go = s.clip(f'{count}bingoin', 800, (720, 840)), s.clip(f'{count}bingoout', 500, (720, 840))
        for i, (x, y, size) in enumerate(label_places(count)):
            start = 380 * i / count
            come.move(parts[i], x=x, y=y, size=times(pop(start, 400), size / 113), turn=[(start, -24), (start + 400, 0, 'back')])
            twinkle(come, sparks[i], start + 230, 180, x=x + size * .6, y=y - size * .6)
            go.move(parts[i], x=x, y=y, size=times(shrink(180 * i / count, 300), size / 113),
                    turn=[(180 * i / count, 0), (180 * i / count + 300, 40, 'in')])


@skeleton('2xpayout')
def double_payout(s):
    letters = s.part('letters', lettering('2X', 102))
    sparks = s.parts_like('spark', [spark(34)], 8)
    c = s.clip('animation', 1000, (200, 150))
    c.move(letters, size=[(0, 0), (200, 1.15, 'out'), (300, .96), (380, 1)], turn=[(380, 0), (880, 360)], alpha=fade((900, 1), (1000, 0)))
    burst(c, sparks, 180, 720, 88, spin=90, seed=5, stagger=200)


@skeleton('star1')
def level_rays(s):
    light, turning = s.part('light', glow(400)), s.part('rays', beams(520, 14))
    c = s.clip('staranimation1', 6000, (520, 520), loop=True)
    c.move(light, size=beat(6000, .1, 3, full=.92))
    c.move(turning, turn=turn(6000))


@skeleton('star2')
def city_rays(s):
    light, turning = s.part('light', glow(460)), s.part('rays', beams(640, 16))
    stars = [s.part(f'star{i}', piece(star, 46) if not i else 'star0', x=230 * math.cos(i * .785 + .3), y=230 * math.sin(i * .785 + .3))
             for i in range(8)]
    c = s.clip('staranimation2', 6000, (640, 640), loop=True)
    c.move(light, size=beat(6000, .1, 3, full=.92))
    c.move(turning, turn=turn(6000))
    for i, part in enumerate(stars):
        start = i * 3 % 8 * 560
        c.move(part, size=after(pop(start, 500, 1.25), shrink(start + 1400, 400)), turn=[(start, -40), (start + 1800, 40, 'linear')])


@skeleton('ranking')
def scrolling_ranks(s):
    """rows of the league's list, too fast to read; a mask lies around them"""
    bar = box(-168, -14, 336, 28, 14, gradient(*BUTTON['blue'][:2])) + circle(-140, 0, 9, '#fff', opacity=.8)
    bar += box(-112, -5, 130, 10, 5, '#fff', opacity=.8) + box(100, -5, 40, 10, 5, '#fff', opacity=.8)
    blur = '<filter id="@" x="-5%" y="-40%" width="110%" height="180%"><feGaussianBlur stdDeviation=".6 4"/></filter>'
    row_ = s.picture('row', Picture(group(bar, filter=f'url(#{define(blur)})'), 172, 34))
    count, high = 6, 38.4
    c = s.clip('scrolling', 600, (345, 144), loop=True)
    for i in range(count):                                      # each row leaves at the top and comes again from below
        part, above = s.part(f'row{i}', row_, y=(i - count / 2) * high), 600 * (i + .5) / count
        c.move(part, y=[(0, 0), (above, -(i + .5) * high, 'linear'), (above, (count - i - .5) * high, 'jump'), (600, 0, 'linear')])
