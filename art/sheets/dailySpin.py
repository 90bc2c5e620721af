"""The prize wheels of the day, and the tiers of the power-up wheel."""
import math

from kit import *
from tables import wheels

# what a wheel's prizes look like
PRIZE = {'credits': coin, 'cash': cash, 'singleDaub': daub_square,
         'doubleDaub': lambda w, h: daub_square(w, h, 2),
         'tripleDaubs': lambda w, h: daub_square(w, h, 3),
         'wildDaub': lambda w, h: wild_daub(w, h, star=True),
         'doubleXp': xp_star, 'doublePayOut': double_winnings,
         'instantWin': instant_win,
         'superCharger': super_charger}
# light, full
BLUE, VIOLET, GREEN, RED = ('#6CBBFF', '#1F63E0'), ('#BD86FF', '#6A2FCB'), ('#8BE05A', '#1F9640'), ('#FF7A6A', '#CE1E3C')
WHITE, YELLOW = ('#FFFFFF', '#D6E2F8'), ('#FFF3A0', '#FFB31E')


def sector(degrees, wide, r):
    """path text of a piece of a cake around 0, 0; degrees from the top"""
    a, b = (math.radians(degrees - 90 + side * wide / 2) for side in (-1, 1))
    return f'M0 0L{num(r * math.cos(a))} {num(r * math.sin(a))}A{r} {r} 0 0 1 {num(r * math.cos(b))} {num(r * math.sin(b))}Z'


def wheel_of_prizes(w, h, wheel, first, second, best, jackpot=15):
    """It turns, so no side of it is lit. Number 15 is at the top; two colours take turns, except at the best prize."""
    line, r, dealt = '#16104A', w / 2 - 8, wheels()[wheel]
    step = 360 / len(dealt)
    drawing = circle(0, 0, w / 2 - 2, line)
    for i in range(len(dealt)):
        number = (jackpot + i - 1) % len(dealt) + 1
        light, full = best if i == 0 else first if i % 2 else second
        drawing += path(sector(number * step, step, r), around(0, 0, r, (.3, light), (1, full)), (line, 3))
    for number, (amount, prize) in enumerate(dealt, 1):
        words = amount if prize in ('credits', 'cash') else f'x{amount}'
        drawing += at(0, 0, text(0, -274, words, 50, '#fff', line, line=9, fit=86) + at(0, -196, at(-43, -43, PRIZE[prize](86, 86))),
                      turn=number * step)
    pegs = ''.join(at(0, 0, circle(0, -r, 6.5, line) + circle(0, -r, 4.5, '#FFE27A'), turn=(i + .5) * step) for i in range(len(dealt)))
    return at(w / 2, h / 2, drawing + pegs)


def rim(w, h, colours, flag):
    """the wheel turns in it, 80 below its middle; the title stands on the ribbon"""
    light, full, line = colours
    r, x, y = 354, w / 2, h / 2 + 80
    drawing = circle(x, y, r, line) + circle(x, y, r - 4, gradient(light, full)) + circle(x, y, r - 6, 'none', ('#fff', 3), stroke_opacity=.5)
    drawing += circle(x, y, 320, line) + circle(x, y, 316, mix(line, '#000000', .35))
    for i in range(24):
        a = math.radians(i * 15)
        bulb = circle(0, 0, 11.5, '#713004') + circle(0, 0, 9, radial('#FFF3CF', '#E0A24A')) + circle(2.5, -3.5, 2.2, '#fff')
        drawing += at(x + 333 * math.cos(a), y + 333 * math.sin(a), bulb)
    return drawing + at(x, 106, at(-276, -78, ribbon(552, 156, flag)), turn=-10)


def title_plate(w, h):
    """lies over the ribbon's middle"""
    light, full, _, line = BUTTON['green']
    plate_ = box(-214, -62, 428, 124, 26, line) + box(-209, -57, 418, 114, 21, gradient(*GOLD)) + box(-201, -49, 402, 98, 15, line)
    plate_ += box(-198, -46, 396, 92, 12, gradient(light, full)) + box(-192, -42, 384, 32, 10, '#fff', opacity=.28)
    return at(w / 2, h / 2, plate_, turn=-10)


def hub(w, h, colour, edge, pressed=False):
    """the button in the middle of a wheel"""
    light, full, _, line = BUTTON[edge]
    r = w / 2 - 2
    ring = circle(w / 2, h / 2, r, line) + circle(w / 2, h / 2, r - 4, gradient(*GOLD) if edge == 'gold' else gradient(light, full))
    ring += circle(w / 2, h / 2, r - 5.5, 'none', ('#fff', 2.5), stroke_opacity=.55) + circle(w / 2, h / 2, r - 15, line)
    return ring + at(17, 17, button(w - 34, h - 28, colour, radius=w, pressed=pressed))


def close_120(w, h, pressed=False):
    """120 wide in a larger frame, easy to hit"""
    return at((w - 120) / 2, (h - 124) / 2, close(120, 124, pressed=pressed))


def arrow_button(w, h, colour, way):
    s = -1 if way == 'up' else 1
    sign = strokes(f'M0 {-22 * s}V{20 * s}M-19 {2 * s}L0 {22 * s}L19 {2 * s}', BUTTON[colour][3], thick=12, edge=9)
    return round_button(w, h, colour, content=sign)


def tier(w, h, league, number, state):
    """a step of the power-up wheel: 'now' glows, 'passed' has a tick, 'locked' a padlock"""
    if state == 'now':
        glow = path(SHIELD, METAL[league][0], (METAL[league][0], 12), filter=blurred(3.5))
        return square(w, h, glow, 114) + at(w / 2 - h * .46, h * .04, shield(h * .92, h * .92, league, number=number))
    if state == 'passed':
        return group(shield(w, h, league, number=number), filter=tinted('#5A4E78', .34)) + at(w * .52, h * .50, green_tick(w * .46, h * .46))
    return group(shield(w, h, 'silver', number=number), filter=greyed()) + emoji('locked', w * .72, h * .70, w * .46, 2.5, 2)


def perks(w, h):
    """what a higher tier brings"""
    drawing = panel(w, h, 'night', 40, band=(92, 'blue')) + text(w / 2, 55, 'TIER PERKS', 42, '#fff', BUTTON['blue'][3], fit=w - 56)
    for i, picture in enumerate((gift_box, coin, bolt)):
        y = 116 + i * 138
        drawing += at(34, y, tray(w - 68, 126, 'blue', 24)) + at(52, y + 13, picture(96, 96))
        drawing += at(204, y + 60, path('M0 -38L36 2H16V36H-16V2H-36Z', gradient(*BUTTON['green'][:2]), (BUTTON['green'][3], 5)) + glint(6, -14, 8))
    return drawing


def metal_word(w, h, words, league):
    light, full, dark, line = METAL[league]
    return word(w, h, words, gradient('#FFFFFF', (.3, light), (.55, full), (1, mix(full, light, .5))), line)


def draw(frame):
    frame('bg', wide_frame, 'night', at(50, 50, starlight(1360, 620)))
    frame.pair('Close_up', 'Close_down', close_120)

    # the free wheel, the doubled one, the golden one, and the one for power-ups
    frame('basicspinner', wheel_of_prizes, 'free', BLUE, WHITE, YELLOW)
    frame('spinner2', wheel_of_prizes, 'free', VIOLET, WHITE, YELLOW)
    frame('spinner', wheel_of_prizes, 'golden', YELLOW, RED, VIOLET, 1)
    frame('powerupspinner', wheel_of_prizes, 'powerups', GREEN, WHITE, YELLOW)
    for base, collection, colour, rim_colours in (
            ('basicspinnerbase', 'basicspinnercollection', 'blue', ('#8FD8FF', '#1554CE', '#0A2B70')),
            ('spinnerbase2', 'spinnercollection2', 'violet', ('#DDB0FF', '#5E24C0', '#2F0E66')),
            ('spinnerbase', 'spinnercollection', 'gold', ('#FFF3A6', '#EE8A10', '#713004'))):
        frame(base, rim, rim_colours, 'gold' if colour == 'gold' else 'red')
        frame(collection, panel, 'cream', 44, rim=colour)
    frame('FortuneWheeltext', title_plate)
    frame.pair('basicspinnerbutton_off', 'basicspinnerbutton_on', hub, 'red', 'gold')
    frame.pair('button_off', 'button_on', hub, 'gold', 'red')
    frame.pair('collectbutton_off', 'collectbutton_on', button, 'green')
    for name in ('textbar', 'textbar2', 'topbar'):
        frame(name, plate, 'night')

    for name, picture in PRIZE.items():
        frame({'credits': 'token'}.get(name, name), picture)
    frame('videoadicon', camera)
    gold = {'line': '#713004', 'fill': gradient('#FFF6A8', (.5, '#FFD23A'), '#F7A01A')}
    frame('500', glyph, '500', widest='500', **gold)
    for digit in '0123456789':
        frame(digit, glyph, digit, **gold)

    # the offer to double the prizes
    frame('upgradebase', tray, 'blue', 36)
    frame('upgrade', arrow_button, 'green', 'up')
    frame('downgrade', arrow_button, 'orange', 'down')
    frame('upgradeprogressbase', trough)
    frame('upgradeprogressfill', fill, inset=4)

    # tiers
    frame('arrowprogress', arrow, 'left')
    for name, league, number, state in (
            ('tierdown', 'bronze', 1, 'now'), ('tier1up', 'bronze', 1, 'passed'),
            ('tier2down', 'silver', 2, 'now'), ('tier2up', 'silver', 2, 'passed'), ('tier2lock', 'silver', 2, 'locked'),
            ('tierd3down', 'gold', 3, 'now'), ('tier3lock', 'gold', 3, 'locked')):
        frame(name, tier, league, number, state)
    for base, bar in (('tierprogressbase', 'tierprogress1'), ('tierprogress2base', 'tierprogress2')):
        frame(base, standing, trough)
        frame(bar, standing, fill, inset=5)
    frame('tierprogresstext', word, 'PROGRESS')
    frame('timerbase', tray, 'white', 24)
    frame('tierperks', perks)
    for name, words, league in (('tier1title', 'TIER 1', 'bronze'), ('tier2title', 'TIER 2', 'silver'),
                                ('upgradetotier2', 'UPGRADED TO TIER 2', 'silver'), ('upgradetotier3', 'UPGRADED TO TIER 3', 'gold')):
        frame(name, metal_word, words, league)
