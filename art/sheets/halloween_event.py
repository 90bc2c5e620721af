"""The potion event: the witch's kitchen, her potions, and the level bar."""
import math
import random

from kit import *
from sheets.cityBuild import three_steps

NIGHT = '#1A0B40'
WOOD = ('#F2D2A0', '#CE9A5E', '#7A4A22')         # pale: light, full, line


# ---- the kitchen

def stones(w, h):
    """a wall of large stones"""
    dice, drawing, y = random.Random(5), box(0, 0, w, h, 0, '#2B1C5E'), -20
    while y < h:
        high, x = dice.randint(74, 92), -dice.randint(0, 120)
        while x < w:
            wide, tone = dice.randint(110, 200), dice.uniform(0, 1)
            colour = mix('#5A479E', '#46367F', tone)
            drawing += box(x + 4, y + 4, wide - 8, high - 8, 20, mix(colour, NIGHT, .35)) + box(x + 4, y + 4, wide - 8, high - 14, 18, colour)
            drawing += box(x + 18, y + 10, wide - 44, 7, 3, '#fff', opacity=.10)
            x += wide
        y += high
    return drawing


def moon(x, y, r, light=2):
    """full, in its own light"""
    craters = ''.join(circle(x + r * dx, y + r * dy, r * size, '#F2CE6A', opacity=.6)
                      for dx, dy, size in ((-.3, -.3, .18), (.34, .28, .24), (.1, -.5, .11)))
    halo = circle(x, y, r * light, radial((0, '#FFF6C8', .7), (1, '#FFF6C8', 0), cx=.5, cy=.5, r=.5))
    return halo + circle(x, y, r, gradient('#FFFDEB', '#FFE48A')) + craters


def arched_window(x, y):
    """a moon behind bars; x, y = the middle of its sill"""
    outer, pane = 'M-190 0V-250A190 190 0 0 1 190 -250V0Z', 'M-150 -8V-250A150 150 0 0 1 150 -250V-8Z'
    sky = box(-160, -420, 320, 420, 0, gradient('#16206E', (.6, '#3A3FB0'), '#7A5AD8'))
    sky += moon(40, -270, 74)
    sky += ''.join(circle(a, b, r, '#fff', opacity=.9)
                   for a, b, r in ((-110, -320, 3), (-70, -250, 4), (-120, -180, 3), (-40, -340, 3), (120, -170, 3), (-20, -170, 2.5),
                                   (110, -350, 3)))
    sky += path('M-160 -60Q-60 -120 20 -80T170 -110V0H-160Z', '#2A1C66')
    sky += path('M-110 -84L-96 -150L-80 -92M-40 -96V-136L-30 -150L-20 -136V-90', '#2A1C66', ('#2A1C66', 8))
    bars = path('M0 -400V-8M-150 -130H150M-150 -260H150', outline=('#2B1608', 20))
    bars += path('M0 -400V-8M-150 -130H150M-150 -260H150', outline=('#8A5428', 10))
    stone = path(outer, NIGHT, (NIGHT, 14)) + path(outer, gradient('#9A86DC', '#6A55B4'))
    joints = ''.join(f'M{num(151 * math.cos(a))} {num(-250 - 151 * math.sin(a))}L{num(189 * math.cos(a))} {num(-250 - 189 * math.sin(a))}'
                     for a in (math.pi * i / 7 for i in range(8)))
    joints += ''.join(f'M{side * 151} {height}H{side * 189}' for side in (-1, 1) for height in (-170, -90))
    stone += path(joints, outline=(NIGHT, 4), opacity=.6)
    sill = box(-225, -10, 450, 46, 12, NIGHT) + box(-219, -5, 438, 35, 9, gradient('#B8A4F0', '#7A64C4'))
    return at(x, y, stone + path(pane, NIGHT, (NIGHT, 8)) + clipped(path(pane, '#000'), sky + bars) + sill)


def floor(w, top, h):
    """planks that run towards the player"""
    drawing = box(0, top, w, h - top, 0, gradient('#7A4426', '#A8683A'))
    for i in range(-9, 10):
        drawing += path(f'M{num(w / 2 + i * 118)} {top}L{num(w / 2 + i * 245)} {h}', outline=('#3A1A10', 6))
    for i, y in ((-5, 60), (-2, 130), (1, 44), (3, 160), (6, 90), (-7, 180)):
        a, b = (w / 2 + j * (118 + 127 * y / (h - top)) for j in (i, i + 1))
        drawing += path(f'M{num(a)} {top + y}H{num(b)}', outline=('#3A1A10', 5))
    return (drawing + box(0, top - 16, w, 26, 0, NIGHT) + box(0, top - 12, w, 17, 0, gradient('#B47A48', '#7A4626'))
            + box(0, top + 10, w, 40, 0, gradient((0, NIGHT, .5), (1, NIGHT, 0))))


def candle_light(x, y, size):
    return (circle(x, y - size * .4, size * 2.4, radial((0, '#FFC85A', .55), (.4, '#FF9A3A', .2), (1, '#FF9A3A', 0), cx=.5, cy=.5, r=.5))
            + placed('candle', x, y, size, 3, 2, colour=NIGHT))


def kitchen(w, h):
    ground = 850
    drawing = stones(w, ground) + box(0, 0, w, ground, 0, radial((0, '#7A5AE0', .28), (1, NIGHT, .62), cx=.5, cy=.55, r=.65))
    drawing += arched_window(930, 706)
    beam = box(-10, 176, w + 20, 44, 8, NIGHT) + box(-10, 180, w + 20, 34, 6, gradient('#9A5E34', '#6A3A1E'))
    hanging = ''.join(path(f'M{x} 210V{y - 40}', outline=('#E8C48A', 4)) + placed(name, x, y, size, 3, 2, turn, colour=NIGHT)
                      for name, x, y, size, turn in (('herb', 1190, 312, 92, 180), ('herb', 1270, 292, 76, 170), ('garlic', 1366, 304, 78, 180)))
    board = box(1490, 630, 400, 34, 8, NIGHT) + box(1494, 634, 392, 24, 6, gradient(*WOOD[:2]))
    board += path('M1530 664V700L1556 664M1850 664V700L1824 664', '#6A3A1E', (NIGHT, 5))
    on_board = ''.join(placed(name, x, 628 - size * .46, size, 3, 0, colour=NIGHT)
                       for name, x, size in (('books', 1552, 100), ('crystal-ball', 1656, 100), ('skull', 1750, 78)))
    web = placed('spider-web', 740, 276, 130, 0, 0, paint=tinted('#FFFFFF', .9))
    drawing += floor(w, ground, h) + web + beam + hanging + board + on_board + candle_light(1832, 586, 92) + candle_light(758, 656, 92)
    drawing += placed('black-cat', 1066, 642, 118, 3, 0, colour=NIGHT)
    things = oval(1800, 960, 110, 14, NIGHT, opacity=.5) + placed('jack-o-lantern', 1800, 890, 160, 3, 0, colour=NIGHT)
    return clipped(box(0, 0, w, h, 0, '#000'), drawing + things)


def rack(w, h):
    """potions stand on its boards, their numbers are written on the edges"""
    light, full, line = WOOD
    back_ = box(26, 20, w - 52, h - 40, 10, line) + box(34, 26, w - 68, h - 56, 6, gradient('#A8743E', '#8A5A2C'))
    back_ += ''.join(box(34 + i * 114, 26, 4, h - 56, 0, line, opacity=.45) for i in range(1, 5))
    posts = ''.join(box(x, 0, 46, h - 6, 12, line) + box(x + 5, 5, 36, h - 16, 8, gradient(light, full))
                    + box(x + 29, 12, 7, h - 40, 3, '#fff', opacity=.4) for x in (0, w - 46))
    boards = ''.join(box(0, y, w, 56, 12, line) + box(5, y + 5, w - 10, 46, 8, gradient('#FFF0CF', light))
                     + box(5, y + 5, w - 10, 9, 5, '#fff', opacity=.7)
                     + box(46, y + 56, w - 92, 12, 0, line, opacity=.35) for y in (300, 670))
    return back_ + posts + boards


def glow_plate(w, h):
    """a potion stands on it"""
    light = radial((0, '#F6D0FF', .9), (.6, '#B45AF5', .7), (1, '#B45AF5', 0), cx=.5, cy=.5, r=.5)
    x, y, rx, ry = w / 2, h / 2, w * .38, h * .30
    return (oval(x, y, x - 1, y - 1, light) + oval(x, y + 2, rx, ry, '#4A129E') + oval(x, y - 1, rx, ry, gradient('#F0B8FF', '#9A3AEE'))
            + oval(x, y - 2, w * .27, h * .18, '#FFF0FF', opacity=.85))


def small_flask(w, h, colour):
    return at(-.12 * w, (h - 1.24 * w) / 2, flask(1.24 * w, 1.24 * w, colour))


def pointing(w, h):
    """the tip of its finger lies in the upper left corner"""
    return at(13, 14, at(0, 0, glove(), .84), turn=-52)


def parchment(w, h):
    """its ends are curled"""
    line, paper = '#7A4A22', gradient('#FFF6DC', '#EFD6A4')
    sheet_ = box(26, 20, w - 52, h - 22, 6, INK, opacity=.3) + box(20, 12, w - 40, h - 30, 4, line) + box(20, 16, w - 40, h - 38, 2, paper)
    roll = box(0, 2, 44, h - 10, 22, line) + box(4, 6, 36, h - 18, 18, gradient('#C9985A', (.35, '#FFF0CC'), '#D8AE6E', sideways=True))
    roll += oval(22, 16, 12, 6, line, opacity=.5)
    return sheet_ + roll + at(w - 44, 0, roll)


def mix_button(w, h, pressed=False):
    light, full, _, line = BUTTON['violet']
    r = 38
    rim = box(2, 5, w - 4, h - 5, r, INK, opacity=.35) + box(0, 0, w, h - 3, r, line) + box(4, 4, w - 8, h - 11, r - 4, gradient(light, full))
    rim += box(5.5, 5.5, w - 11, h - 14, r - 5, 'none', ('#fff', 2.5), stroke_opacity=.5)
    return rim + at(12, 11, button(w - 24, h - 20, 'green', pressed=pressed))


# ---- the level bar

def strip(w, h):
    """lies along the upper edge of the screen, twice side by side"""
    return (box(0, 0, w, h, 0, gradient('#2E1470', (.8, '#4A24A0'), '#3A1A86')) + box(0, h - 12, w, 12, 0, NIGHT)
            + box(0, h - 10, w, 7, 0, gradient(*GOLD)))


def gift_slot(w, h):
    return disc(w, h, 'violet', at(-31, -34, gift_box(62, 62, 'orange', 'violet')))


def pointed_hat(stars=False):
    """a witch's hat, or a wizard's with stars"""
    top, low, band = ('#5C8FF5', '#1E3FB0', '#FFC933') if stars else ('#7A58C8', '#2C1670', '#F4720C')
    cone = 'M-24 12Q-14 -14 -4 -34Q2 -44 16 -40Q8 -34 11 -24Q17 -6 24 12Z'
    drawing = path(cone, NIGHT, (NIGHT, 6)) + oval(0, 14, 40, 9, NIGHT, (NIGHT, 6)) + oval(0, 14, 40, 9, gradient(top, low))
    drawing += path(cone, gradient(top, low)) + path('M-24 12L-21 4Q0 11 21 4L24 12Q0 20 -24 12Z', band)
    if stars:
        drawing += ''.join(at(x, y, path(star_path(r, r * .5), '#FFE27A')) for x, y, r in ((1, -10, 8), (-8, -1, 4), (9, -24, 4)))
    return drawing


def rank(w, h, colour, sign):
    """the rank is written on the dark band"""
    light, full, line = DISC[colour]
    ground = circle(0, 3, 56, INK, opacity=.35) + circle(0, 0, 56, line) + circle(0, 0, 52, gradient(*GOLD) if colour != 'grey' else '#C6CCDC')
    ground += circle(0, 0, 45, line) + circle(0, 0, 43, gradient(light, full))
    band = box(-60, -3, 120, 42, 12, line) + box(-57, 0, 114, 36, 9, mix(line, '#000000', .45)) + box(-54, 0, 108, 3, 1, light, opacity=.6)
    return at(w / 2, h / 2 - 1.5, ground + at(0, -3, sign) + band)


# ---- panels

def cauldron(w, h):
    """full of green brew"""
    line = '#15173A'
    feet = ''.join(path(f'M{s * 24} 36L{s * 31} 46H{s * 20}L{s * 14} 38Z', line, (line, 4)) for s in (-1, 1))
    pot = path('M-42 -12C-50 22 -28 40 -20 40H20C28 40 50 22 42 -12Z', line, (line, 8))
    pot += path('M-42 -12C-50 22 -28 40 -20 40H20C28 40 50 22 42 -12Z', gradient('#6A7098', '#2B2E52'))
    pot += path('M33 0Q35 18 23 29', outline=('#fff', 5), stroke_opacity=.35)
    brew = oval(0, -13, 46, 11, line, (line, 6)) + oval(0, -13, 46, 11, gradient('#8A90B8', '#4A4E78')) + oval(0, -12, 38, 7.5, '#0F3A1A')
    brew += oval(0, -11.5, 37, 6.5, gradient('#D0FF7A', '#3DBB2E'))
    bubbles = ''.join(circle(x, y, r, '#0F3A1A') + circle(x, y, r - 2, radial('#F0FFC0', '#4FC83A'))
                      + circle(x + r * .3, y - r * .35, r * .22, '#fff')
                      for x, y, r in ((-15, -20, 10), (10, -24, 13), (24, -16, 7), (-2, -42, 7), (18, -47, 5)))
    return square(w, h, oval(0, 45, 40, 5, INK, opacity=.35) + feet + brew + bubbles + pot, 106)


def congratulations(w, h):
    """stars above and below the two lines of words"""
    return wide_frame(w, h, 'black', ''.join(at(60, y, starlight(w - 120, 60, 12, y)) for y in (50, h - 120)))


def invitation(w, h):
    """a cauldron at the left, the moon above; the right half is free for words"""
    inside = box(20, 20, w - 40, h - 54, 38, '#000')
    scene = moon(w * .76, 170, 92, 3)
    scene += at(40, 30, starlight(w - 80, 360, 40)) + path(f'M0 {h - 190}Q{w * .25} {h - 260} {w * .5} {h - 190}T{w} {h - 230}V{h}H0Z', '#1C0C4C')
    scene += ''.join(emoji('bat', x, y, size, 2.5, 2, NIGHT, turn, tinted('#4A2A8E', .75))
                     for x, y, size, turn in ((w * .55, 120, 74, -12), (w * .90, 250, 60, 14), (w * .45, 230, 52, 8)))
    light = circle(w * .25, h * .50, 330, radial((0, '#B8FF6A', .5), (1, '#B8FF6A', 0), cx=.5, cy=.5, r=.5))
    return (panel(w, h, 'dusk', 56) + clipped(inside, scene + light) + at(88, h * .28, cauldron(520, 520))
            + emoji('jack-o-lantern', 600, h - 150, 150, 3, 4, NIGHT))


def draw(frame):
    frame('witchbg', kitchen)
    frame('shelf', rack)
    for colour in ('yellow', 'red', 'green', 'pink', 'blue'):
        frame(f'potion_{colour}', tall_flask, colour)
        frame(f'potion_{colour}2', small_flask, colour)
    for number in range(1, 6):
        frame(f'sel_pot{number}', glow_plate)
    frame('finger', pointing)
    frame.pair('helpup', 'helpdown', info, 'violet')
    frame.pair('backup', 'backdown', button, 'orange')
    frame('tipmessage', parchment)
    frame.pair('mixup', 'mixupdown', mix_button)
    frame('mixdisable', button, 'black')

    frame('levelupbase', strip)
    frame('levelupbar', rimmed_fill, 'green', gradient(*GOLD))
    frame('giftslot', gift_slot)
    frame('tick', done_tick)
    signs = (('green', at(0, -20, pointed_hat(), .52)), ('blue', emoji('magic-wand', 0, -20, 38, 2, 1.5)),
             ('violet', emoji('crystal-ball', 0, -20, 38, 2, 1.5)), ('red', emoji('open-book', 0, -20, 42, 2, 1.5)),
             ('gold', at(0, -20, pointed_hat(stars=True), .52)))
    for number, (colour, sign) in enumerate(signs, 1):
        frame(f'rank{number}', rank, colour, sign)
    frame('ranksoon', rank, 'grey', emoji('hourglass-not-done', 0, -21, 34, 2, 1.5))
    frame('lvl', plate, 'dusk', 14, rim=False)

    frame('congrats', congratulations)
    frame('halloweeninfo', three_steps, 'dusk', ticket, cauldron, lambda w, h: chest(w, h, opened=True))
    frame('halloweenpopup', invitation)
    frame.pair('letsgoup', 'letsgodown', button, 'orange')
