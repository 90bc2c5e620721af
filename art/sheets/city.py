"""The city pages, and the board game of dice on them."""
from cities.atlas import CITIES
from kit import *


def roll(w, h, colour='green', pressed=False):
    """the price of a throw stands below the word"""
    return button(w, h, colour, pressed=pressed, content=text(0, -h * .13, 'ROLL', 50, '#fff', BUTTON[colour][3]))


def die(w, h):
    """one side of a die, and its thick lower edge"""
    line = '#3E4460'
    drawing = (box(-40, -34, 84, 86, 20, INK, opacity=.35) + box(-46, -46, 92, 94, 22, line) + box(-42, -42, 84, 86, 18, '#A9B3D2')
               + box(-42, -42, 84, 76, 18, gradient('#FFFFFF', '#E2E8F8')))
    return square(w, h, drawing + circle(0, -3, 16, '#8E0F2C') + circle(0, -4, 14, radial('#FF9A9A', (.6, '#F0283F'), '#B81434'))
                  + glint(27, -33, 7), 106)


def glow(w, h):
    return oval(w / 2, h / 2, w / 2, h / 2, radial((0, '#fff', .95), (.35, '#fff', .55), (1, '#fff', 0), cx=.5, cy=.5, r=.5))


def price(w, h, amount):
    """a banknote and what a throw costs"""
    wide = width(str(amount), 32)
    left = (w - 42 - wide) / 2
    return emoji('dollar-banknote', left + 18, h / 2 - 1, 36, 2, 1.5) + text(left + 42, h / 2 - 1, str(amount), 32, '#fff', INK, 'start', line=6)


def treasure(w, h, city):
    """the same size for all cities, with room for a g"""
    return text(w / 2, h * .45, f'{city.name} Treasure', 51, '#fff', INK, fit=w - 20)


def vault(w, h):
    """light for the chest, and a board for its three keys"""
    light = at(358 - 420, 470 - 420, rays(840, 840, 16, '#FFE88A', .8)) + at(60, 150, starlight(700, 520, 24))
    return panel(w, h, 'night', 56) + clipped(box(22, 22, w - 44, h - 54, 36, '#000'), light) + at(w / 2 + 358 - 90, 136, plate(180, 452, 'blue', 60))


def draw(frame):
    frame('map_lockicon', lambda w, h: emoji('locked', w / 2, h / 2 - 3, 186, 4, 5))
    frame.pair('Close_up', 'Close_down', close)
    frame.pair('rollbutton_off', 'rollbutton_on', roll)
    frame('rollbutton_off2', roll, 'grey')
    frame('Dice_one', die)
    frame('keypng', icon, 'key')
    frame('money1', coin)
    frame('bgglow', glow)
    frame('base', vault)
    frame('tittlebase', ribbon, 'red')
    frame.pair('collectoff', 'collecton', button, 'green', 'Collect', size=54)
    for number in range(1, 31):
        amount = 200 + 100 * number
        frame(f'cashforcity{number}', price, amount)
        frame(f'cashforcity{number}_1', price, amount // 2)          # for VIPs
        frame(f'citycache{number}', treasure, CITIES[number - 1])
