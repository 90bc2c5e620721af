"""The shop: its window, and the packs of tokens, cash, power-ups and boosts."""
from kit import *


def window(w, h):
    """the ribbon for the title rides on its upper edge"""
    return at(0, 46, panel(w, h - 46, 'blue', 56)) + at(w / 2 - 300, 0, ribbon(600, 122, 'red'))


def signed_tab(w, h, picture, on):
    """the game writes its name beside the picture"""
    return tab(w, h, on=on) + set_at(picture, 52, 44 if on else 48, 58)


def rocket(w, h):
    return icon(w, h, 'rocket')


# ---- what lies on the cards, around 0, 0

def bolts(rows, size):
    return heap(rows, size, bolt, 18, .48)


def with_bell(drawing):
    return drawing + emoji('bell', 140, -42, 92, 3, 3, turn=10)


def treasure(size, inside=None, wood='violet'):
    """an open chest"""
    foot = oval(0, size * .42, size * .56, size * .07, INK, opacity=.18)
    return foot + at(-size / 2, -size / 2, chest(size, size, wood, opened=True, inside=inside))


INSIDE = (-28, -10, -24), (28, -10, 22), (-10, -16, -8), (13, -15, 12), (0, -4, 0), (-21, 1, -14), (21, 1, 16)
BOLTS_INSIDE = ''.join(at(x, y, at(-17, -17, bolt(34, 34)), turn=turn) for x, y, turn in INSIDE)


def set_at(piece, x, y, size):
    """with its middle at x, y"""
    return at(x - size / 2, y - size / 2, piece(size, size))


def suitcase():
    """full of banknotes"""
    line = '#3A1606'
    shape, handle = 'M-112 -14L-122 -112Q-122 -124 -110 -124H110Q122 -124 122 -112L112 -14Z', 'M-26 46Q-26 66 -14 66H14Q26 66 26 46'
    lid = path(shape, line, (line, 9)) + path(shape, gradient('#7A3E1C', '#5A2A10'))
    lid += path('M-98 -18L-107 -108H107L98 -18Z', gradient('#F2604E', '#A8142E'))
    notes = ''.join(emoji('dollar-banknote', x, y, 84, 2.5, 2) for x, y in ((-62, -44), (0, -50), (62, -44), (-70, -16), (70, -16), (0, -18)))
    body = box(-118, -2, 236, 100, 20, line) + box(-113, 3, 226, 90, 16, gradient('#E0853C', '#A84E1B'))
    body += box(-108, 8, 216, 26, 11, '#fff', opacity=.22) + box(-113, 34, 226, 7, 0, line, opacity=.5)
    locks = ''.join(box(x - 17, 22, 34, 32, 7, line) + box(x - 13, 26, 26, 24, 4, gradient(*GOLD)) for x in (-70, 70))
    return (oval(0, 98, 140, 15, INK, opacity=.18) + lid + notes + body + locks + path(handle, outline=(line, 17))
            + path(handle, outline=('#F2B46E', 8)))


def safe():
    """its door stands open, banknotes up to the edge"""
    line, steel = '#2E3757', gradient('#E8EEFB', (.5, '#B4C0DC'), '#8490B2')
    drawing = oval(0, 118, 150, 16, INK, opacity=.18) + ''.join(box(x, 96, 34, 24, 6, line) for x in (-98, 34))
    drawing += box(-118, -116, 206, 220, 22, line) + box(-112, -110, 194, 208, 17, steel) + box(-96, -94, 162, 176, 10, line)
    drawing += box(-92, -90, 154, 168, 8, '#1A2038')
    rows = ''.join(emoji('dollar-banknote', x, y, 78, 2, 1.5) for y in (-50, -16, 18, 52) for x in (-54, 24, -15))
    door = path('M92 -106L142 -130Q150 -133 150 -124V112Q150 121 142 118L92 94Z', line, (line, 8)) + path('M94 -102L144 -126V114L94 90Z', steel)
    door += path('M104 -84L134 -98V86L104 72Z', line, opacity=.25)
    wheel_ = oval(119, -6, 17, 27, line) + oval(119, -6, 12, 21, gradient(*GOLD)) + path('M119 -27V15M108 -6H130', outline=(line, 5))
    return at(-14, 0, drawing + clipped(box(-92, -90, 154, 168, 8, '#000'), rows) + door + wheel_)


# ---- badges

def pumpkins(w, h, count):
    places = {1: ((0, 0, 62),), 2: ((-17, 4, 42), (17, 4, 42)), 3: ((-18, 13, 38), (18, 13, 38), (0, -15, 40)),
              4: ((0, -21, 34), (-21, 1, 34), (21, 1, 34), (0, 21, 36))}[count]
    return disc(w, h, 'violet', ''.join(emoji('jack-o-lantern', x, y, size, 2, 1.5) for x, y, size in places))


def more_bell(w, h, colour):
    """a bell comes with the pack"""
    line = BUTTON[colour][3]
    light, full = BUTTON[colour][:2]
    ground = circle(0, 3, 46, INK, opacity=.35) + circle(0, 0, 46, '#fff') + circle(0, 0, 43, line) + circle(0, 0, 40, gradient(light, full))
    return square(w, h, at(0, -1, ground + emoji('bell', 11, 3, 54, 2, 2, line) + strokes('M-24 -15V9M-36 -3H-12', line, thick=8, edge=6)))


def rarities(w, h):
    """a column for each kind of power-ups, named in the dark head"""
    colours = (('#6CCB4A', '#1C7E34', '#0B4A20'), ('#4FA8F5', '#1B52C4', '#0A2B70'), ('#A56BEE', '#5A24B4', '#2F0E66'),
               ('#F9B233', '#CC6A08', '#713004'))
    wide = (w - 18) / 4
    drawing = ''
    for i, (light, full, line) in enumerate(colours):
        body = box(3, 8, wide - 6, h - 8, 26, INK, opacity=.35) + box(0, 0, wide, h - 6, 28, line)
        body += box(4, 4, wide - 8, h - 14, 24, gradient(light, full))
        body += clipped(box(4, 4, wide - 8, h - 14, 24, '#000'), box(0, 0, wide, 54, 0, line, opacity=.75)
                        + box(0, 54, wide, 3, 0, '#fff', opacity=.35))
        drawing += at(i * (wide + 6), 0, body + box(5.5, 5.5, wide - 11, h - 17, 23, 'none', ('#fff', 2.5), stroke_opacity=.35))
    return drawing


def strip(w, h):
    light, full, _, line = BUTTON['red']
    return (box(2, 5, w - 4, h - 5, h / 2, INK, opacity=.35) + box(0, 0, w, h - 3, h / 2, line)
            + box(3, 3, w - 6, h - 9, h / 2, gradient(light, full)) + box(16, 7, w - 32, 9, 5, '#fff', opacity=.35))


def boost(w, h, picture, free=False):
    """the boost's picture at the left; words and a button stand beside it"""
    return goods_card(w, h, 'green' if free else 'white', at(-105, -105, picture(210, 210)), (146, 148), rim='gold' if free else None)


def running(w, h):
    """marks a boost that is on"""
    light, full, dark, line = BUTTON['green']
    r = (h - 6) / 2
    drawing = box(3, 8, w - 6, h - 8, r, INK, opacity=.35) + box(0, 0, w, h - 6, r, line)
    drawing += box(4, 4, w - 8, h - 14, r, gradient(mix(full, dark, .4), full))
    drawing += box(5.5, 5.5, w - 11, h - 17, r, 'none', (light, 3), stroke_opacity=.7)
    return drawing + tick(r + 8, r, h * .5)


def draw(frame):
    frame('shop_base', window)
    frame('shop_inner_base', sheet)
    frame.pair('Close_up', 'Close_down', close)
    for off, on, picture in (('token_off', 'token_on_state', coin), ('cash_off', 'cash_on_state', cash),
                             ('powerup_off', 'power-up_on_state', bolt), ('boost_off', 'boost_on_state', rocket)):
        frame(off, signed_tab, picture, False)
        frame(on, signed_tab, picture, True)

    # tokens and cash. A pack's title stands low in its band, so that the ribbons leave it free
    riches = treasure(274) + set_at(coin, -116, 96, 72) + set_at(coin, 118, 96, 72)
    tokens = heap((1, 2), 128), heap((1, 2, 3), 114), heap((1, 2, 3, 4), 100), riches
    for number, goods in enumerate(tokens, 1):
        frame(f'tokenpack{number}', goods_card, 'gold' if number == 3 else 'blue', goods, (200, 312), 118)
    frame('tokenfree', goods_card, 'green', at(-135, -135, gift_box(270, 270)), (200, 322), 118)
    bundles = set_at(cash, -68, 34, 150) + set_at(cash, 68, 34, 150) + set_at(cash, 0, -40, 160)
    money = set_at(cash, 0, 0, 190), bundles, suitcase(), safe()
    for number, goods in enumerate(money, 1):
        frame(f'cashpack{number}', goods_card, 'gold' if number == 3 else 'green', goods, (200, 306), 118)
        frame(f'pumkinpack{number}', pumpkins, number)
    for percent, colour in ((10, 'blue'), (30, 'orange'), (50, 'red')):
        frame(f'{percent}percent', corner_ribbon, colour)
    frame('popular', ribbon, 'red')
    for name in ('shop_token_button_green', 'shop_cash-button_green', 'shop_powerup_button_green', 'shop_boost_button_green'):
        frame.pair(f'{name}_up', f'{name}_down', button, 'green')
    frame('X ', glyph, 'X')
    for number, name in enumerate(('zero', 'one', 'two', 'three', 'four', 'five', 'six', 'seven', 'eight', 'nine')):
        for frame_name in (str(number), name):
            frame(frame_name, glyph, str(number), widest='1' if number == 1 else '0')
    frame('$', glyph, '$')
    frame('dot', glyph, '.', widest='.')

    # power-ups
    packs = {3: bolts((2, 3), 122), 4: bolts((2, 3, 4), 114), 5: with_bell(at(-20, 0, bolts((3, 4, 5), 100))),
             20: with_bell(at(-14, 0, treasure(188, BOLTS_INSIDE)))}
    for count, goods in packs.items():
        frame(f'power-up_{count}_pack', goods_card, 'blue', goods, (184, 222), 100)
        frame(f'power-up_{count}_pack_2', goods_card, 'red', goods, (184, 222), 100)
    frame('plusdaubalert', more_bell, 'red')
    frame('plusdaubalert2', more_bell, 'gold')
    frame('power_category', rarities)
    frame('shop_offer_strip', strip)
    frame('Singledaub', daub_square)
    frame('Doubledaub', daub_square, 2)
    frame('3Daub', daub_square, 3)
    frame('Instantwin', instant_win)
    frame('Supercharger', super_charger)
    frame('WildDaub', wild_daub)
    frame('DoubleXP', xp_star)
    frame('DoubleWinnings', double_winnings)
    frame('MoneySquare', money_square)
    frame('TreasureSquare', treasure_square)

    # boosts
    for name, picture in (('daub_alert', daub_alert), ('double_xp', double_xp), ('auto_bingo', auto_bingo), ('auto_daub', auto_daub)):
        frame(f'{name}_pack', boost, picture)
    frame('daub_alert_free', boost, daub_alert, free=True)
    frame('auto_bingo_free', boost, auto_bingo, free=True)
    frame('boost_active_icon', running)
