"""The round and its reward screen."""
import random

from cities.atlas import CITY_NUMBERS
from cities.sights import SIGHTS
from kit import *


# ---- the bar of called balls, along the upper edge of the screen

def rimmed(shape, body):
    """the layers of a panel that hangs on the screen's edge; shape(inset, colour) draws its outline"""
    return shape(0, INK) + shape(5, gradient(GOLD[1], (.8, '#F9A51B'), GOLD[2])) + shape(14, '#8A4304') + shape(17, body)


def number_bar(w, h):
    """a box for the bingos that are left, and a trough in which the balls roll"""
    drawing = box(5, -60, w - 10, h + 56, 52, INK, opacity=.35)
    drawing += rimmed(lambda inset, colour: box(inset, -60, w - 2 * inset, h + 50 - inset, 52 - inset * .8, colour), gradient('#4C8DFF', '#2B45C4'))
    drawing += box(28, 10, 196, 132, 30, '#1D2E93') + box(31, 13, 190, 126, 28, gradient(CREAM[0], '#FFE6B0'))
    drawing += box(34, 16, 184, 50, 25, '#fff', opacity=.5)
    drawing += box(236, 22, w - 262, 110, 55, '#16237C') + box(236, 27, w - 262, 107, 54, gradient('#22349E', '#3552CC'))
    drawing += box(270, 123, w - 330, 4, 2, '#fff', opacity=.25)
    return clipped(box(0, 0, w, h, 0, '#000'), drawing)


# ---- bingo

PATTERNS = {'row': (10, 11, 12, 13, 14), 'column': (3, 8, 13, 18, 23), 'diagonal': (0, 6, 12, 18, 24), 'corners': (0, 4, 20, 24)}


def pattern_grid(size, squares):
    """one way to win, on a small card"""
    s = size / 5.4
    drawing = box(0, 4, size, size, size * .09, INK, opacity=.3) + box(0, 0, size, size, size * .09, '#0A2B70')
    drawing += box(3, 3, size - 6, size - 6, size * .08, gradient('#4C8DFF', '#2B45C4'))
    for i in range(25):
        x, y = size * .037 + s * (i % 5) * 1.0 + s * .03 * (i % 5), size * .037 + s * (i // 5) * 1.03
        drawing += at(x, y, cell(s * .96, s * .96, state='daub' if i in squares else ''))
    return drawing


def patterns(w, h):
    """possible bingos; the game writes the title on the blue band and two lines under it"""
    k = w / 700
    drawing = panel(w, h, 'cream', 24 * k, band=(55 * k + 10, 'blue'))
    size = 146 * k
    gap = (w - 40 - 4 * size) / 5
    return drawing + ''.join(at(20 + gap + (size + gap) * i, 205 * k, pattern_grid(size, squares)) for i, squares in enumerate(PATTERNS.values()))


def bingo_button(w, h, pressed=False):
    """the letters jump while it can be pressed"""
    drawing = box(0, 0, w, h - 4, h / 2, '#713004') + box(3, 3, w - 6, h - 10, h / 2 - 3, gradient(*GOLD))
    drawing += box(9, 9, w - 18, h - 20, h / 2 - 9, '#5E0820')
    letters = ''
    for i, letter in enumerate('BINGO'):
        x = (i - 2) * 45 + (0, 8, 4, -1, -1)[i] * .6
        letters += at(x, abs(i - 2) * 3 - 3, text(0, 0, letter, 68, '#FFE95A' if i % 2 == 0 else '#FFFFFF', '#5E0820', line=10), turn=(i - 2) * 4)
    face = button(w - 18, h - 16, 'red', radius=h / 2, pressed=pressed, content=letters)
    return drawing + clipped(box(0, 0, w, h, 0, '#000'), at(9, 9, face))


def shadow_card(w, h):
    glow = box(14, 14, w - 28, h - 28, 26, '#D9B8FF', filter=blurred(7), opacity=.9)
    drawing = box(20, 20, w - 40, h - 40, 20, '#1A0B40') + box(24, 24, w - 48, h - 48, 17, gradient('#6A3FC0', '#2C1366'))
    side = (w - 64) / 5
    drawing += ''.join(text(32 + side * (i + .5), 43, letter, 25, '#E9D6FF', '#1A0B40', line=5) for i, letter in enumerate('BINGO'))
    drawing += ''.join(box(34 + side * (i % 5), 62 + (h - 96) / 5 * (i // 5), side - 4, (h - 96) / 5 - 4, 5, '#A77BF0' if i != 12 else '#FFD65C',
                           opacity=.55 if i != 12 else 1) for i in range(25))
    return glow + drawing


IRON, BANDS_BLUE, BANDS_RED = ('#E8EDF8', '#8F9AB5', '#4A5470'), ('#8FE3FF', '#1F7FF0', '#0E3FA8'), ('#FF9A8A', '#E62A40', '#A0122E')


def banknote(w, h):
    """fills a square of the card, and leaves its middle to the number"""
    drawing = box(1, 1, w - 2, h - 2, 15, '#0B6A2A') + box(4, 4, w - 8, h - 8, 12, gradient('#5FDC5A', '#1FA83C'))
    drawing += oval(w / 2, h / 2, w * .42, h * .33, '#E4FFD0', ('#0B6A2A', 2))
    return drawing + ''.join(text(x, y, '$', 25, '#fff', '#0B4A20', line=4, drop=False) for x in (16, w - 16) for y in (17, h - 17))


# ---- meter, boosts and pages beside the cards

def meter(w, h, colour):
    """a round socket for the power-up, and an upright slot that fills"""
    light, full, deep = {'violet': ('#7A4FE0', '#34187E', '#1C0A4C'), 'gold': ('#FFE27A', '#F08A14', '#8A4304')}[colour]
    drawing = box(3, 8, w - 6, h - 8, 40, INK, opacity=.35) + box(0, 0, w, h - 6, 42, INK) + box(4, 4, w - 8, h - 14, 38, gradient(*GOLD))
    drawing += box(10, 10, w - 20, h - 26, 33, INK)
    drawing += box(12, 12, w - 24, h - 30, 31, gradient(light, full)) + box(14, 14, w - 28, h - 34, 29, 'none', ('#fff', 2.5), stroke_opacity=.35)
    x, y = 88, (h - 6) / 2
    drawing += circle(x, y, 65, deep) + circle(x, y + 2, 61, radial((0, mix(full, INK, .1)), (1, mix(full, INK, .55)), cx=.5, cy=.6, r=.6))
    drawing += circle(x, y, 63, 'none', ('#fff', 2.5), stroke_opacity=.3)
    return drawing + box(166, y - 74, 52, 148, 26, deep) + box(169, y - 70, 46, 142, 23, gradient(mix(full, INK, .6), mix(full, INK, .3)))


def upright(w, h, colour):
    light, full = FILL[colour]
    return (box(0, 0, w, h, w / 2, mix(full, INK, .3)) + box(2, 2, w - 4, h - 4, w / 2 - 2, gradient(light, full, sideways=True))
            + box(w * .62, h * .1, w * .17, h * .8, w * .08, '#fff', opacity=.65)
            + box(2, 2, w - 4, h - 4, w / 2 - 2, gradient((0, '#fff', .25), (1, full, 0))))


def pill(w, h, colour):
    light, full, dark, line = BUTTON[colour]
    return (box(0, 0, w, h, h / 2, line) + box(3, 3, w - 6, h - 6, h / 2 - 3, gradient(light, full))
            + box(8, 5, w - 16, (h - 6) * .4, h * .2, '#fff', opacity=.45))


def booster_panel(w, h):
    """hangs from the left edge of the screen"""
    shape = lambda inset, colour: box(-60, inset, w + 60 - inset, h - 8 - 2 * inset, 40 - inset * .8, colour)
    return clipped(box(0, 0, w, h, 0, '#000'), box(-60, 10, w + 58, h - 10, 40, INK, opacity=.35) + rimmed(shape, gradient('#3A62E0', '#2338A8')))


def page_labels(w, h):
    """one label a page, each a quarter of the height"""
    return ''.join(text(w / 2, h * (i + .5) / 4, label, 50, '#24348F') for i, label in enumerate(('1-2', '3-4', '5-6', '7-8')))


def page_window(w, h):
    """the pages' labels roll behind its clear middle"""
    hole = box_path((w - 100) / 2, (h - 100) / 2, 100, 100, 14)
    ring = box_path(0, 0, w, h - 4, 22) + hole
    drawing = path(ring, INK, fill_rule='evenodd')
    drawing += clipped(path(ring, '#000', clip_rule='evenodd'), box(4, 4, w - 8, h - 12, 18, gradient('#4C8DFF', '#2B45C4')))
    return drawing + path(hole, 'none', ('#A9C8FF', 2.5), stroke_opacity=.6)


def white_plate(w, h):
    return box(0, 0, w, h - 4, 22, '#24348F') + box(3, 3, w - 6, h - 10, 19, gradient('#FFFFFF', '#DCE8FF'))


def page_button(w, h, label):
    return button(w, h, 'blue', label, size=50)


def photo_ground(w, h):
    """under a player's picture"""
    r = w / 2 - 2
    return at(w / 2, h / 2 - 1, circle(0, 2, r, INK, opacity=.35) + circle(0, 0, r, '#24348F') + circle(0, 0, r - 3, gradient('#FFFFFF', '#B9C8F0'))
              + circle(0, 0, r - 15, '#16237C')
              + circle(0, 0, r - 18, radial((0, '#3552CC'), (1, '#1B2A86'), cx=.5, cy=.4, r=.6)))


# ---- reward screen

def night(w, h):
    """deep blue, with soft light from above the middle"""
    dice = random.Random(11)
    drawing = box(0, 0, w, h, 0, gradient('#16124E', (.5, '#2A2F98'), '#4A4FC8'))
    drawing += at(w / 2 - 1100, h * .42 - 1100, rays(2200, 2200, 18, '#8FB0FF', .34))
    drawing += circle(w / 2, h * .42, 620, radial((0, '#8FC0FF', .55), (1, '#8FC0FF', 0), cx=.5, cy=.5, r=.5))
    for i in range(90):
        x, y, s = dice.uniform(0, w), dice.uniform(0, h * .85), dice.uniform(1.4, 3.6)
        if i % 6:
            drawing += circle(x, y, s, '#FFFFFF', opacity=round(dice.uniform(.35, .9), 2))
        else:
            drawing += at(x - 4 * s, y - 4 * s, sparkle(8 * s, 8 * s, '#FFF6C8'))
    return clipped(box(0, 0, w, h, 0, '#000'), drawing)


def side_panel(w, h):
    drawing = box(0, 0, w, h, 0, INK) + box(4, 0, w - 8, h, 0, gradient(GOLD[0], GOLD[1], GOLD[2], GOLD[1], GOLD[0], sideways=True))
    drawing += box(15, 0, w - 30, h, 0, '#2A0E60')
    return (drawing + box(18, 0, w - 36, h, 0, gradient('#6A3FC8', (.5, '#47239A'), '#2C1366')) + box(20, 0, 3, h, 0, '#fff', opacity=.25)
            + box(w - 23, 0, 3, h, 0, '#fff', opacity=.25))


def payout(w, h):
    """double payout"""
    pile = ''.join(at(x, y, picture(s, s)) for x, y, s, picture in ((40, 130, 190, cash), (250, 130, 190, cash), (130, 100, 220, cash)))
    heap = ''.join(at(x - s / 2, y - s / 2, coin(s, s)) for x, y, s in ((70, 290, 96), (410, 290, 96), (150, 306, 100), (330, 306, 100),
                                                                        (240, 300, 112)))
    return (oval(w / 2, h - 18, 210, 14, INK, opacity=.3) + at(w / 2 - 175, -8, rays(350, 350, 14, '#FFF3A6', .9)) + pile + heap
            + text(w / 2, 112, '2X', 200, gradient('#FFF6A8', (.5, '#FFC933'), '#F4920C'), '#713004', line=22))


def skip(w, h):
    arrows = ''.join(strokes(f'M{x} -17L{x + 17} 0L{x} 17', BUTTON['orange'][3], thick=10, edge=8) for x in (-20, 4))
    return button(w, h, 'orange', content=arrows)


def level_badge(w, h, rim, middle, wreath=False):
    """takes the level's number"""
    light, full, dark = rim
    r = 52 if wreath else 66
    drawing = circle(0, 5, r, INK, opacity=.35) + circle(0, 0, r, mix(dark, INK, .5)) + circle(0, 0, r - 4, gradient(light, full, dark))
    drawing += circle(0, 0, r - 15, mix(dark, INK, .5)) + circle(0, 0, r - 18, gradient(*middle))
    drawing += path(f'M{r * .3:g} {-r * .85:g}A{r * .9:g} {r * .9:g} 0 0 1 {r * .78:g} {-r * .45:g}', outline=('#fff', 5), stroke_opacity=.85)
    return at(w / 2, h / 2 - 2, (laurel(58) if wreath else '') + drawing)


def option(w, h, colour):
    """a plate for words, with an empty tick box at its right end"""
    light, full, line = {'blue': ('#3A55CC', '#16237C', '#0A1444'), 'green': ('#2F9A48', '#0F5A28', '#062E14')}[colour]
    size = h - 26
    drawing = box(2, 5, w - 4, h - 5, h / 2, INK, opacity=.35) + box(0, 0, w, h - 4, h / 2, line)
    drawing += box(3, 3, w - 6, h - 10, h / 2 - 3, gradient(light, full))
    return drawing + box(w - size - 24, 11, size, size, 10, line) + box(w - size - 21, 14, size - 6, size - 6, 8, gradient('#E4E9F8', '#FFFFFF'))


def sight(w, h, city):
    """a city by its best known building"""
    size = w * .89 / 320
    return SIGHTS[city - 1]().svg(w / 2, (h + 300 * size) / 2, size, width=2.5)


def draw(frame):
    frame('numberbar', number_bar)
    for letter in 'BINGO':
        frame(f'{letter}_ball', ball, letter)
    frame('avatar_icon', person, icon='busts-in-silhouette')
    frame('bingopatterns', patterns)
    frame('card', card, free=False)
    frame.pair('Bingo_on', 'Bingo_off', bingo_button)
    frame('card_arrow', arrow, 'down')
    frame('doub', daub, '#FFFFFF')
    frame('doubgloss', gloss)
    frame('star', star)
    frame('treasureboxicon', chest, 'wood', IRON)
    frame('treasureboxicon2', chest, 'silver', BANDS_BLUE)
    frame('treasureboxicon3', chest, 'gold', BANDS_RED)
    frame('money', cash)
    frame('moneysquare', banknote)
    frame('puzzle', icon, 'puzzle-piece', paint=tinted('#FFC070', .9), outline=3, drop=0, colour='#C8560A')  # lies under a black number
    frame('shadowcard', shadow_card)

    # power-ups and boosts
    frame('powerupbase', meter, 'violet')
    frame('powerupbase2', meter, 'gold')
    frame('autodoubicon1', upright, 'green')
    frame('powerupbarfill2', upright, 'orange')
    frame('autoicon', tray, radius=20)
    frame('autoon', pill, 'green')
    frame('autooff', pill, 'grey')
    frame('Singledaub', daub_square)
    frame('Doubledaub', daub_square, 2)
    frame('3Daub', daub_square, 3)
    frame('Treasure square', treasure_square)
    frame('MoneySquare', money_square)
    frame('DoubleXP', xp_star)
    frame('DoubleWinnings', double_winnings)
    frame('Instantwin', instant_win)
    frame('Supercharger', super_charger)
    frame('WildDaub', wild_daub)
    frame('boosterbase', booster_panel)
    frame('2xxpicon', double_xp)
    frame('doubalert', daub_alert)
    frame('autodoubicon', auto_daub)
    frame('autobingoicon', auto_bingo)
    frame('2xpayouticon', double_winnings)

    # pages of cards, and who has won
    frame('pageswap_base', white_plate)
    frame('page_num', page_labels)
    frame('over_frame', page_window)
    frame('arrow_up', arrow, 'up')
    frame('arrow_down', arrow, 'down')
    for label in ('1-2', '3', '3-4'):
        frame('pagenumber' + label, page_button, label)
    frame('frame', photo_ground)
    frame('winner_arrow', arrow, 'up')
    for digit in '0123456789':
        frame(digit, glyph, digit)
    for ending in ('st', 'nd', 'rd', 'th'):
        frame(ending, glyph, ending, widest='nd')

    # reward screen
    frame('ingamerewardbg', night)
    frame('ingamerewardsidebar', side_panel)
    frame('money_icon', cash)
    frame('token_icon', coin)
    frame('powerups_icon', bolt)
    frame('potionicon', flask, 'violet')
    frame('collectionitem_icon', icon, 'luggage', paint=hue(170))
    frame('2xpayout', payout)
    frame('fastforword_off', skip)
    frame('xpicon', level_badge, GOLD, ('#FFFDF2', '#FBE6B8'))
    frame('xpicon2', level_badge, ('#8FE3FF', '#1F7FF0', '#0E3FA8'), ('#2A3FB0', '#16237C'))
    frame('xpicon3', level_badge, GOLD, ('#FFFDF2', '#FBE6B8'), wreath=True)
    for number, colour in (('', 'green'), ('2', 'blue')):
        frame('levelprogressbase' + number, trough, rim=True)
        frame('levelprogressbar' + number, fill, colour, inset=10)
    for city in CITY_NUMBERS:
        frame(f'collection{city}', collectible, city)
        frame(f'city{city}', sight, city)
    frame('Invite_text', option, 'blue')
    frame('share', option, 'green')
    frame('checkmark', green_tick)
    frame.pair('continue_off', 'continue_on', button, 'green')
