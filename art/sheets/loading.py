"""The loading screen and the first sign-in.

The picture is wider than most screens: what long phones show beside its middle are frames of their own. Its other languages
are sheets of their own, so that nobody loads them all."""
import random

from cities import sights, skyline
from cities.atlas import City
from cities.scene import balloon, bank
from kit import *

WIDE, SIDE = 2560, 320  # the whole picture, and what lies beside its middle
SHORE = 692        # below it only calm water: there the bar and the buttons stand
EVENING = City('evening', '#C85AB8', '#6A4AA8', '#FF5F8F', light='dusk', far='hills towers gables')
# sight, middle, size
ROW = ((sights.rome, -180, .80), (sights.istanbul, 120, .84), (sights.london, 330, .88), (sights.paris, 505, .98), (sights.moscow, 655, .60),
       (sights.sydney, 845, .58), (sights.venice, 1035, .56), (sights.amsterdam, 1195, .60), (sights.new_york, 1345, .92),
       (sights.seoul, 1510, .72), (sights.tokyo, 1745, .62),
       (sights.madrid, 2070, .74))


def evening(w):
    """the cities of the game side by side before the setting sun"""
    dice = random.Random(3)
    drawing = box(0, 0, w, SHORE + 20, 0, gradient('#2A1A86', (.34, '#7A35C0'), (.62, '#F0609A'), (.84, '#FFA85A'), '#FFE08A'))
    drawing += ''.join(circle(dice.uniform(0, w), dice.uniform(0, 260), dice.choice((1.6, 2.2, 3.2)), '#FFFFFF',
                              opacity=round(dice.uniform(.4, .95), 2)) for _ in range(95))
    drawing += at(w / 2 - 1400, 500 - 1400, rays(2800, 2800, 20, '#FFE9A8', .42))
    drawing += circle(w / 2, 500, 560, radial((0, '#FFF6C8', .9), (.35, '#FFD08A', .5), (1, '#FFD08A', 0), cx=.5, cy=.5, r=.5))
    drawing += circle(w / 2, 520, 200, gradient('#FFFDE8', '#FFD65C'))
    drawing += ''.join(bank(SIDE + x, y, wide, '#FFC0D0', .55) for x, y, wide in ((-280, 250, 300), (-60, 330, 420), (250, 420, 340), (620, 480, 260),
                                                                                  (1330, 400, 380), (1560, 300, 460), (2040, 390, 280)))
    drawing += skyline.behind(EVENING, w, SHORE - 10)
    drawing += oval(w / 2, SHORE + 14, w * .62, 34, '#5A2F96') + oval(w / 2, SHORE + 18, w * .62, 30, gradient('#8A55C8', '#4A2488'))
    drawing += ''.join(sight().svg(SIDE + x, SHORE + 2 + (6 if i % 2 else 0), size, '#2A1450', 3.2) for i, (sight, x, size) in enumerate(ROW))
    return drawing + ''.join(balloon(EVENING, SIDE + x, y, size, i) for i, (x, y, size) in enumerate(((232, 190, .92), (1716, 168, 1.02), (1560, 300, .5))))


def water(w, h):
    top = SHORE + 22
    drawing = path(f'M0 {top}Q{w / 2} {top + 26} {w} {top}V{h}H0Z', gradient('#7A3FB8', (.16, '#4A2A9E'), '#1E1466'))
    drawing += path(f'M0 {top}Q{w / 2} {top + 26} {w} {top}', outline=('#FFC98A', 5), stroke_opacity=.8)
    mirrored = ''.join(sight().svg(SIDE + x, 0, size, '#2A1450', 3.2) for sight, x, size in ROW)
    waves = ''.join(box(0, top + 24 + y, w, 9 - y / 50, 0, '#000') for y in range(0, 330, 12))
    drawing += clipped(waves, group(group(mirrored, transform=f'translate(0 {top + 10}) scale(1 -.95)'), opacity=.22))
    return (drawing
            + ''.join(box(w / 2 - wide / 2, top + 22 + i * 11, wide, 4, 2, '#FFD890', opacity=round(.5 - i * .09, 2))
                      for i, wide in enumerate((420, 300, 340, 200, 120))))


def loading_screen(w, h, second='BINGO', face=ROUND, left=SIDE):
    """the part of the picture that begins so far from its left edge"""
    drawing = evening(WIDE) + water(WIDE, h)
    for letter, number, x, y, size, turn in (('B', 9, 214, 624, 150, -10), ('N', 38, 352, 668, 116, 12), ('G', 54, 98, 680, 104, 8),
                                             ('O', 71, 1424, 674, 112, -8)):
        drawing += at(SIDE + x, y, at(-size / 2, -size / 2, ball(size, size, letter, number)), turn=turn)
    return clipped(box(0, 0, w, h, 0, '#000'), at(-left, 0, drawing + at(WIDE / 2, 250, logo(second, face), .94)))


def adrift(w, h):
    """floating balls, for the water that only tablets show"""
    drawing = ''
    for letter, number, x, y, size, turn in (('I', 22, 190, 190, 190, -14), ('O', 64, 520, 110, 120, 12), ('B', 5, 820, 210, 150, 9),
                                             ('G', 49, 1130, 120, 116, -12), ('N', 41, 1420, 215, 170, -8), ('I', 17, 1740, 140, 140, 14)):
        ripples = ''.join(oval(0, 0, size * r, size * r * .17, 'none', ('#C9A8FF', 4), stroke_opacity=o) for r, o in ((.52, .7), (.72, .4), (.92, .2)))
        above = path(f'M{-size} {-size}H{size}V0H{size * .42}Q0 {size * .13} {-size * .42} 0H{-size}Z', '#000')
        drawing += at(x, y, ripples + clipped(above, at(0, -size * .3, at(-size / 2, -size / 2, ball(size, size, letter, number)), turn=turn)))
    return drawing


def guest(w, h, pressed=False):
    """violet with a white rim"""
    return button(w, h, 'violet', pressed=pressed, content=box(-w / 2 + 10, -h * .36, w - 20, h * .72, h * .24, 'none', ('#fff', 3),
                                                               stroke_opacity=.85))


def draw(frame):
    frame('Loadingscreen', loading_screen)
    frame('Loadingscreen_left', loading_screen, left=0)
    frame('Loadingscreen_right', loading_screen, left=WIDE - SIDE - 2)
    frame('wexley', wexley)
    frame('adrift', adrift)
    frame('loading_basebar', trough, ('#2A1668', '#4A2CA8'), rim=True)
    frame('loading_yellowbar', fill, 'gold')
    for name, account in (('fb', 'f'), ('google', 'G'), ('apple', 'apple')):
        frame.pair(f'login{name}up', f'login{name}down', sign_in, account)
    frame('loginbonusicon', gift_box, 'gold', 'red')
    frame.pair('continueasguestup', 'continueasguestdown', guest)
