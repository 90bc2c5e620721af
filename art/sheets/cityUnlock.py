"""New levels, new cities and finished collections; offers for watching an advert; bought packs."""
from kit import *


def share(w, h, ticked):
    """the choice to tell friends"""
    size = h * .5
    tick_box = box(-size / 2 - 3, -size / 2 - 3, size + 6, size + 6, 12, BUTTON['gold'][3])
    tick_box += box(-size / 2, -size / 2, size, size, 9, gradient('#FFFFFF', '#FFF3D0'))
    return button(w, h, 'gold', content=at(-w / 2 + h * .58, 0, tick_box + (tick(0, 0, size * .95, '#0B4A20', '#5BD63F') if ticked else '')))


def big_star(w, h):
    """takes the new level's number"""
    outer, inner = star_path(47, 28), star_path(34, 20)
    drawing = at(0, 4, path(outer, INK, (INK, 11), opacity=.35)) + path(outer, '#8A4304', ('#8A4304', 11))
    drawing += path(outer, gradient(*GOLD), ('#FFB92A', 5))
    return square(w, h, at(0, 4, drawing + path(inner, '#B9701C', ('#B9701C', 9)) + path(inner, gradient('#FFFDF0', '#FBE6B8'), ('#FFF6DA', 5))
                           + glint(17, -22, 6, 38)), 112)


def skyline_badge(w, h):
    houses = 'M-34 22V-4H-24V-20H-12V4H-8V-30L0 -38L8 -30V-8H14V-22H26V2H34V22Z'
    windows = ''.join(f'M{x} {y}h4v5h-4z' for x, y in ((-20, -14), (-20, -4), (-20, 6), (-2, -26), (-2, -15), (-2, -4), (-2, 7), (18, -16), (18, -6),
                                                       (18, 4), (-31, 3), (-31, 13), (28, 9)))
    return disc(w, h, 'blue', path(houses, '#FFFFFF', ('#0A2B70', 4)) + path(houses, gradient('#FFFFFF', '#DCEBFF')) + path(windows, '#1765E0')
                + path('M-36 27Q0 19 36 27', outline=('#fff', 5)))


def three_bolts(w, h):
    return ''.join(at(x * w, y * h, bolt(s * w, s * h), turn=t) for x, y, s, t in ((-.04, .16, .62, -10), (.42, .05, .62, 10), (.16, .17, .74, 0)))


def power_card(size):
    """a pale tile with a bolt"""
    return (box(0, 0, size * .78, size, size * .14, '#2F0E66') + box(3, 3, size * .78 - 6, size - 6, size * .12, '#FFFFFF')
            + box(7, 7, size * .78 - 14, size - 14, size * .09, gradient('#FFF6DE', '#FFD27A'))
            + at(size * .08, size * .19, bolt(size * .62, size * .62)))


def three_pack(w, h):
    return ''.join(at(w / 2 + x, h * .56, at(-39, -50, power_card(100)), turn=t) for x, t in ((-25, -14), (25, 14), (0, 0)))


def fifteen_pack(w, h):
    cards = ''.join(at(w / 2 + x, h * .42 + abs(t) * .4, at(-29, -38, power_card(76)), turn=t)
                    for x, t in ((-32, -17), (32, 17), (-16, -8), (16, 8), (0, 0)))
    crate = box(12, h * .50, w - 24, h * .42, 12, '#3A1606') + box(17, h * .50 + 5, w - 34, h * .42 - 10, 8, gradient('#E0853C', '#A84E1B'))
    crate += box(17, h * .70, w - 34, 4, 0, '#6B2A0C')
    return oval(w / 2, h * .93, w * .44, 6, INK, opacity=.35) + cards + crate


def potions(w, h):
    return ''.join(at(220 * i, 0, flask(110, h, colour)) for i, colour in enumerate(('yellow', 'red', 'green', 'pink', 'blue')))


def curtain(w, h):
    """a theatre curtain, drawn to both sides"""
    folds = gradient(*((i / 12, '#C4182F' if i % 2 else '#6E0A1E') for i in range(13)), sideways=True)
    side = f'M0 0H{w * .40}Q{w * .36} {h * .34} {w * .17} {h * .55}Q{w * .15} {h * .8} {w * .20} {h}H0Z'
    half = path(side, folds) + path(f'M{w * .40} 0Q{w * .36} {h * .34} {w * .17} {h * .55}Q{w * .15} {h * .8} {w * .20} {h}', outline=('#FFC933', 7))
    half += box(0, h * .53, w * .185, 18, 9, '#713004') + box(0, h * .53 + 3, w * .183, 12, 6, gradient(*GOLD))
    top = ''.join(path(f'M{x} 0Q{x + w / 12} {h * .30} {x + w / 6} 0Z', gradient('#E02A44', '#8E0F2C'), ('#FFC933', 6))
                  for x in (i * w / 6 for i in range(6)))
    stage = box(0, 0, w, h, 0, radial((0, '#7A1530'), (1, '#2A0414'), cx=.5, cy=.5, r=.7))
    stage += at(w / 2 - 330, h / 2 - 330, rays(660, 660, 16, '#FFD98A', .35))
    return clipped(box(0, 0, w, h, 0, '#000'), stage + half + at(w, 0, half, flip=True) + top)


def free_bonus(w, h):
    """a gift for watching"""
    play = circle(0, 0, 21, '#fff', (INK, 4)) + path('M-6 -10L11 0L-6 10Z', '#E6263F', ('#E6263F', 3))
    return gift_box(w, h, 'gold', 'red') + at(w * .72, h * .72, play, min(w, h) / 110)


def prize_card(w, h, colour):
    light, full, _, line = BUTTON[colour]
    drawing = box(3, 10, w - 6, h - 10, 40, INK, opacity=.35) + box(0, 0, w, h - 8, 42, line)
    drawing += box(5, 5, w - 10, h - 18, 37, gradient('#FFFFFF', '#EEF3FF'))
    head = clipped(box(5, 5, w - 10, h - 18, 37, '#000'), box(5, 5, w - 10, 79, 0, gradient(light, full))
                   + box(5, 5, w - 10, 34, 0, '#fff', opacity=.3) + box(5, 80, w - 10, 4, 0, line))
    return drawing + head


def price_tag(w, h):
    shape = f'M28 4H{w - 12}Q{w - 4} 4 {w - 4} 12V{h - 18}Q{w - 4} {h - 10} {w - 12} {h - 10}H28L5 {h / 2 - 3}Z'
    drawing = at(0, 5, path(shape, INK, (INK, 4), opacity=.35)) + path(shape, '#5E0820', ('#5E0820', 7)) + path(shape, gradient('#FF8A78', '#E62A40'))
    return (drawing + path(f'M32 11H{w - 14}', outline=('#fff', 4), stroke_opacity=.55) + circle(25, h / 2 - 3, 6.5, '#5E0820')
            + circle(25, h / 2 - 3, 4, '#FFF1E0'))


def stroke(w, h):
    """crosses out an old price"""
    return path(f'M8 {h - 9}L{w - 8} 9', outline=('#E62A40', 9))


def times(w, h, words):
    light, full, _, line = BUTTON['red']
    return (box(1, 4, w - 2, h - 4, 15, INK, opacity=.35) + box(0, 0, w, h - 4, 15, line) + box(3, 3, w - 6, h - 10, 12, gradient(light, full))
            + box(7, 5, w - 14, (h - 10) * .4, 8, '#fff', opacity=.3)
            + text(w / 2, h / 2 - 2, words, 32, '#fff', line, line=7, fit=w - 18))


def draw(frame):
    # a new level
    frame('unlocklevelupbase', celebration)
    frame.pair('continue_button_up', 'continue_button_down', button, 'green')
    frame('unlockshareoff', share, True)
    frame('unlockshareon', share, False)
    frame('unlockstar', big_star)
    frame('Unlockprogressbase', trough, rim=True)
    frame('Unlockprogress', fill, 'green', inset=4)
    frame('unlockcolectionbace', goods_card, 'gold', middle=(490, 165))
    frame('payOutToken', coin)
    frame('payOutCash', cash)
    frame('payOutPowerUp', bolt)

    # a new city, a collection
    frame('cityicon', skyline_badge)
    frame('treasureicon', chest)
    frame.pair('Stay_Complete_button_up', 'Stay_Complete_button_down', button, 'gold')
    frame.pair('continuenewcity_button_up', 'continuenewcity_button_down', button, 'gold')
    frame('Collection Completed', word, 'Collection Completed')

    # what was bought
    frame('pc_base2', tray)
    frame('pc_powerups', three_bolts)
    frame('pc_daubalert', daub_alert)
    frame('pc_autodaub', auto_daub)
    frame('pc_autobingo', auto_bingo)
    frame('pc_doublexp', double_xp)
    frame('potions', potions)

    # adverts
    frame('curtainbg', curtain)
    frame('rectangle', panel, 'cream', 50)
    frame('ribbon', ribbon, 'red')
    frame('girlAd', presenter)
    frame.pair('skipup', 'skipdown', button, 'grey')
    frame.pair('graspup', 'graspdown', button, 'green')
    frame.pair('yellowbuttonup', 'yellowbuttondown', button, 'gold')
    frame('videoicon', camera)
    frame('freebonusicon', free_bonus)
    frame('topbanne', ribbon, 'red')
    frame('cardframe', prize_card, 'blue')
    frame('cardframe2', prize_card, 'green')
    frame.pair('buttonup', 'buttondown', button, 'green')
    frame('freetag', price_tag)
    frame('slash', stroke)
    frame('3pack', three_pack)
    frame('15pack', fifteen_pack)
    frame('doubleDaub', daub_square, 2)
    frame('tripleDaubs', daub_square, 3)
    frame('instantWin', instant_win)
    frame('superCharger', super_charger)
    for words in ('x1', 'x2', 'x5', 'x10'):
        frame(words, times, words)
