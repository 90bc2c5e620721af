"""Offer cards, in every language of the game. The game shows them at twice their size, so they have few and large words."""
import math
from pathlib import Path

import tables
from kit import (BUTTON, GOLD, INK, JAPANESE, KOREAN, PLAIN, ROUND, THAI, at, auto_bingo, auto_daub, bolt, box, button, chest, circle, clipped, coin,
                 daub_alert, daub_square, double_winnings, double_xp, emoji, gift_box, gradient, instant_win, mix, path, points, sticker,
                 super_charger, text, width, wild_daub)

W, H = 700, 400
FACES = {'ja': JAPANESE, 'ko': KOREAN, 'th': THAI, 'ru': PLAIN}
# top, bottom, line around words
GROUND = {'violet': ('#B57BFF', '#6A2FCB', '#2F0E66'), 'blue': ('#6FC8FF', '#2460E0', '#0A2B70'), 'green': ('#A8EE5A', '#1F9E48', '#0B4A20'),
          'red': ('#FF7A8A', '#C4184A', '#5E0820')}


def words():
    """{English: {language: words}}"""
    head, *rows = [line.split('\t') for line in (Path(__file__).parent / 'offers.tsv').read_text().splitlines()]
    return {row[0]: dict(zip(head, row)) for row in rows}


WORDS = words()
DAUB1, DAUB2, DAUB3 = (lambda w, h, n=n: daub_square(w, h, n) for n in (1, 2, 3))


def prices():
    """{picture: what the store charges for the product that it is placed for}"""
    charged = tables.offer_prices()
    return {Path(picture).stem: charged.get(product) for product, _, picture, _ in tables.offers()}


# ---- what lies on the left, 260 x 260

def notes(w, h, count):
    rows = {1: ((0, 26, 150),), 2: ((-44, 40, 130), (44, 40, 130), (0, -18, 140)),
            3: ((-62, 56, 116), (0, 60, 116), (62, 56, 116), (-32, 4, 116), (32, 4, 116), (0, -50, 120))}[count]
    return at(w / 2, h / 2, ''.join(emoji('dollar-banknote', x, y, size, 3, 4) for x, y, size in rows))


def heap(w, h, count=9):
    places = ((-78, 62), (-26, 70), (26, 70), (78, 62), (-52, 22), (0, 26), (52, 22), (-26, -20), (26, -20), (0, -62))
    return at(w / 2, h / 2, ''.join(at(x - 42, y - 42, coin(84, 84)) for x, y in places))


def crate(w, h, count):
    """power-ups in a wooden crate; the more there are, the more look out"""
    things = ((wild_daub, -88, -104, 72), (double_winnings, 86, -104, 74), (DAUB3, -44, -112, 72), (DAUB2, 44, -112, 72), (instant_win, -80, -48, 92),
              (super_charger, 80, -46, 92), (bolt, 0, -86, 104), (wild_daub, 36, -38, 84), (DAUB1, -30, -32, 84))[-count:]
    drawing = ''.join(at(x - size / 2, y - size / 2, piece(size, size)) for piece, x, y, size in things)
    drawing += box(-112, -4, 224, 122, 12, '#3A1606') + box(-107, 1, 214, 112, 9, gradient('#E8A05A', '#B0662A'))
    for y in (30, 66):
        drawing += path(f'M-104 {y}H104', outline=('#7A3E14', 5))
    drawing += ''.join(box(x - 13, 1, 26, 112, 4, gradient('#F2B46E', '#C07836'), ('#5A2A0E', 3)) for x in (-92, 92))
    return at(w / 2, h / 2 + 4, drawing + at(-30, 26, bolt(60, 60)))


def treasure(w, h, size):
    drawing = at(8, 0, chest(w - 16, h - 16, ('wood', 'blue', 'violet')[size - 1], opened=True))
    return drawing + at(0, h - 84, coin(78, 78)) + emoji('dollar-banknote', w - 50, h - 46, 92, 3, 3) + at(w - 118, h - 74, bolt(70, 70))


def gift(w, h, bell=False):
    """something free with a ribbon"""
    if bell:
        return at(w / 2 - 112, h / 2 - 124, daub_alert(224, 224)) + emoji('ribbon', w / 2, h * .82, 104, 3, 3)
    return (at(w / 2 - 96, 0, coin(88, 88)) + at(w / 2 + 8, 0, coin(88, 88)) + at(w / 2 - 44, -22, coin(92, 92))
            + at(w / 2 - 104, h * .62 - 104, gift_box(208, 208, 'gold', 'red')))


def shield(w, h, piece):
    """a boost on a shield"""
    d = 'M0 -124Q52 -96 108 -96V-6Q106 88 0 128Q-106 88 -108 -6V-96Q-52 -96 0 -124Z'
    drawing = path(d, INK, (INK, 12)) + path(d, GOLD[1], (GOLD[1], 3)) + path(d, gradient('#FFFFFF', '#BFD9FF'), transform='scale(.88)')
    return at(w / 2, h / 2, drawing + at(-76, -82, piece(152, 152)))


# name: ground, art and its arguments, headline, lines of text. A line: words, or (amount, words)
def _offers():
    big = {}
    for name, amount, size in (('1', 5, 2), ('2', 15, 4), ('3', 40, 7), ('11', 10, 3), ('12', 20, 5), ('13', 50, 8), ('14', 100, 9)):
        big[f'powerup_pack_{name}'] = 'blue', (crate, size), None, [(amount, 'power-ups')]
    big['booster_pack_1'] = 'blue', (shield, daub_alert), None, ['Daub Alert', '1 hour']
    boosts = ('Double XP', double_xp), ('Auto Bingo', auto_bingo), ('Auto Daub', auto_daub)
    for i, (boost, piece) in enumerate(boosts):
        big[f'booster_pack_{i + 2}'] = 'blue', (shield, piece), None, [boost, '1 hour']
        big[f'booster_pack_{i + 12}'] = 'blue', (shield, piece), None, [boost, '3 hours']
    big['booster_pack_11'] = 'blue', (shield, daub_alert), None, ['Daub Alert', '3 hours']
    for name, amount, size in (('1', 2000, 1), ('2', 8000, 2), ('3', 20000, 3), ('11', 5000, 1), ('12', 15000, 2), ('13', 50000, 3)):
        big[f'cash_pack_{name}'] = 'violet', (notes, size), None, [(amount, 'cash')]
    bundles = {'1': (20, 2000, 5, 1), '2': (60, 6000, 15, 2), '11': (50, 5000, 10, 2), '12': (100, 10000, 25, 3), '13': (200, 20000, 50, 3)}
    heads = {'': None, '_dr': 'DAILY OFFER', '_lu': 'LEVEL UP OFFER', '_ru': 'RANKING OFFER', '_rr': 'RANK REWARD OFFER'}
    for name, ending in (('1', ''), ('2', ''), ('11', ''), ('12', ''), ('13', ''), ('11', '_dr'), ('13', '_dr'), ('11', '_lu'), ('12', '_lu'), ('13', '_lu'),
                         ('1', '_ru'), ('2', '_ru'), ('11', '_ru'), ('12', '_ru'), ('13', '_ru')):
        tokens, cash, powers, size = bundles[name]
        big[f'bundle_pack_{name}{ending}'] = 'red', (treasure, size), heads[ending], [(tokens, 'tokens'), (cash, 'cash'), (powers, 'power-ups')]
    misc = {3: (wild_daub, 10, 'Wild Daub'), 4: (double_winnings, 10, 'Double Payout'), 5: (heap, 100, 'tokens'),
            6: (lambda w, h: daub_square(w, h, 3), 5, 'Triple Daubs'),
            7: (instant_win, 10, 'Instant Win'), 8: (lambda w, h: daub_square(w, h, 2), 10, 'Double Daub'),
            9: (super_charger, 10, 'Supercharger')}
    for number, ending in ((3, ''), (4, ''), (5, ''), (6, ''), (7, ''), (8, ''), (9, ''), (5, '_dr'), (5, '_lu'), (6, '_lu'), (8, '_lu'), (9, '_lu'),
                           (6, '_rr'), (7, '_rr'), (8, '_rr'), (9, '_rr')):
        piece, amount, what = misc[number]
        big[f'misc_pack_{number}{ending}'] = 'violet' if number == 5 else 'blue', (piece,), heads[ending], [(amount if number == 5 else f'x{amount}', what)]
    big['after_purchase_daub_free'] = big['freedaub_pack'] = 'green', (gift, True), None, ['FREE DAUB ALERT']
    big['freetoken_pack'] = 'green', (gift,), None, ['FREE TOKENS']
    return big


# cards that show their contents in a row. Contents: picture, words, amount
POWERS = {'Single Daub': DAUB1, 'Double Daub': DAUB2, 'Triple Daubs': DAUB3, 'Instant Win': instant_win, 'Double Payout': double_winnings,
          'Wild Daub': wild_daub, 'Supercharger': super_charger,
          'Daub Alert': daub_alert, 'Double XP': double_xp, 'Auto Bingo': auto_bingo, 'Auto Daub': auto_daub}
ALL_BOOSTS = ('Daub Alert', 'Double XP', 'Auto Bingo', 'Auto Daub')
ROWS = {
    'booster_pack_5': ('blue', None, ('Daub Alert', 'Auto Bingo'), None, '3 hours each'), 'booster_pack_15': ('blue', None,
            ('Daub Alert', 'Auto Bingo'), None, '9 hours each'),
    'booster_pack_6': ('blue', None, ALL_BOOSTS, None, '3 hours each'), 'booster_pack_16': ('blue', None, ALL_BOOSTS, None, '9 hours each'),
    'misc_pack_1': ('violet', (15, 'power-ups'), ('Single Daub', 'Double Daub', 'Instant Win', 'Triple Daubs', 'Double Payout'), (3,) * 5, None),
    'misc_pack_2': ('violet', (100, 'power-ups'), ('Triple Daubs', 'Wild Daub', 'Double Daub', 'Single Daub', 'Instant Win', 'Double Payout',
            'Supercharger'), (10, 10, 20, 30, 10, 10, 10), None),
    'misc_pack_7_lu': ('violet', 'LEVEL UP OFFER', ('Instant Win', 'Triple Daubs', 'Wild Daub', 'Supercharger'), None, 'MORE POWER-UPS IN THE SHOP')}


def grouped(amount, language):
    """as the game writes it; "x10" stays"""
    if isinstance(amount, str):
        return amount
    mark = {'de': '.', 'it': '.', 'pt': '.', 'es': '.', 'fr': '\u00A0', 'ru': '\u00A0'}.get(language, ',')
    return f'{amount:,}'.replace(',', mark)


def said(what, language):
    """a line in a language: words, or an amount with its words"""
    if isinstance(what, tuple):
        return f'{grouped(what[0], language)} {WORDS[what[1]][language]}'
    return WORDS[what][language] if what in WORDS else what


def ground(colour):
    top, bottom, line = GROUND[colour]
    rim = (box(3, 10, W - 6, H - 10, 46, INK, opacity=.35) + box(0, 0, W, H - 6, 46, INK)
           + box(5, 5, W - 10, H - 16, 42, gradient(GOLD[0], (.12, GOLD[1]), (.75, '#F9A51B'), GOLD[2])))
    body, half = box(19, 19, W - 38, H - 44, 30, '#000'), math.pi / 20
    beams = ''.join(points((184, 216), (184 + math.cos(a - half) * 700, 216 + math.sin(a - half) * 700),
                           (184 + math.cos(a + half) * 700, 216 + math.sin(a + half) * 700)) for a in (math.pi / 5 * (i + .5) for i in range(10)))
    flat = box(0, 0, W, H, 0, mix(top, bottom, .55)) + path(beams, mix(top, bottom, .28))                  # plain colours: 256 are enough for them
    return rim + box(16, 16, W - 32, H - 38, 33, line) + clipped(body, flat) + box(21, 21, W - 42, H - 48, 28, 'none', (top, 4))


def headline(words, face, line):
    """a band under the upper rim"""
    return box(36, 30, W - 72, 66, 30, line) + text(W / 2, 63, words, 46, '#FFE45C', line, face=face, fit=W - 130, line=9)


def price_button(x, price, face=ROUND, colour='green'):
    label = text(0, 0, price, 46, '#fff', BUTTON[colour][3], face=face, fit=175) if price else ''
    return at(x - 110, 294, button(220, 74, colour, content=label)) if price else ''


def big_card(colour, art, head, lines, language, price):
    line, face = GROUND[colour][2], FACES.get(language, ROUND)
    piece, *more = art
    high = 250 if head else 290
    top = 106 if head else 54
    halo = ''.join(circle(184, top + high / 2, high * r, '#FFF6D0', opacity=.2) for r in (.52, .43, .34))
    drawing = ground(colour) + halo + sticker(14, top - 30, 340, 340, at((340 - high) / 2, 28, piece(high, high - 8, *more)))
    if head:
        drawing += headline(said(head, language), face, line)
    room, middle, left = 304, (top + (290 if price else 362)) / 2 - 4, 506
    drawing += price_button(left, price, face, 'gold') if colour == 'green' else price_button(left, price)
    if len(lines) == 1 and isinstance(lines[0], tuple):               # one amount: as large as possible, its words below
        amount, what = lines[0]
        return (drawing + text(left, middle - 40, grouped(amount, language), 124 if not head else 96, '#FFFFFF', line, face=ROUND, fit=room, line=17)
                + text(left, middle + 54, WORDS[what][language], 58, '#FFE45C', line, face=face, fit=room, line=10))
    rows = [said(what, language) for what in lines] if len(lines) > 1 else halved(said(lines[0], language))
    full = {1: 92, 2: 70, 3: 54}[len(rows)] * (.86 if head else 1)
    size = min(full, *(room / width(words, 1, face) for words in rows))                  # the same for all rows
    apart = max(size * 1.25, full * 1.05)
    for i, words in enumerate(rows):
        colour = '#FFE45C' if i % 2 and len(lines) > 1 else '#FFFFFF'
        drawing += text(left, middle + (i - (len(rows) - 1) / 2) * apart, words, size, colour, line, face=face, line=max(8, size * .16))
    return drawing


def halved(words):
    """long words in two rows of about the same length"""
    parts = words.split(' ')
    if len(words) < 11 or len(parts) == 1:
        return [words]
    cut = min(range(1, len(parts)), key=lambda i: abs(len(' '.join(parts[:i])) - len(words) / 2))
    return [' '.join(parts[:cut]), ' '.join(parts[cut:])]


def row_card(colour, head, things, amounts, foot, language, price):
    line, face = GROUND[colour][2], FACES.get(language, ROUND)
    drawing = ground(colour)
    top, bottom = (104 if head else 34), (294 if foot or price else 362)
    if head:
        drawing += headline(said(head, language), face, line)
    rows = [things] if len(things) < 6 else [things[:4], things[4:]]
    beside = len(rows) > 1                                          # the price stands in the place that the second row leaves free
    high = ((362 if beside else bottom) - top) / len(rows)
    for r, row in enumerate(rows):
        wide = 134 if beside and r else min(230, (W - 70) / len(row))
        size = round(min(wide - 26, high - 46))
        spare = (high - size - 46) / 2                              # the row stands in the middle of its height
        caption = min(30, *((wide - 22) / width(WORDS[thing][language], 1, face) for thing in row))        # the same in a row
        for i, thing in enumerate(row):
            x, y = (240 if beside and r else W / 2) + (i - (len(row) - 1) / 2) * wide, top + high * r + spare
            drawing += sticker(x - size / 2 - 6, y + 6, size + 12, size + 12, at(6, 6, POWERS[thing](size, size)))
            drawing += text(x, y + size + 28, WORDS[thing][language], caption, '#FFFFFF', line, face=face, line=5)
            if amounts:
                drawing += text(x + size * .42, y + 20, f'x{amounts[things.index(thing)]}', 36, '#FFE45C', line, line=8)
    if foot:
        drawing += text(236 if price else W / 2, 330, said(foot, language), 50, '#FFE45C', line, face=face, fit=370 if price else W - 110, line=9)
    return drawing + price_button(556 if foot or beside else W / 2, price)


def pictures():
    found, price = {}, prices()
    for language in WORDS['cash']:
        folder = f'storage/popup--translation/{language}'
        for name, card in _offers().items():
            free = WORDS['FREE'][language] if card[0] == 'green' else None
            found[f'{folder}/{name}.png'] = W, H, big_card(*card, language, price.get(name, free))
        for name, card in ROWS.items():
            found[f'{folder}/{name}.png'] = W, H, row_card(*card, language, price.get(name))
    return found
