"""Build mode: what a building needs, the stars of a city, and its treasure."""
from cities.atlas import CITY_NUMBERS
from kit import *

STARS = (-20, -10, 0, 10, 20)          # how far each of the five is tilted


def tilted_star(w, h, turn):
    return at(w / 2, h / 2, at(-w * .47, -h * .47, star(w * .94, h * .94)), turn=turn)


def labelled(w, h, picture, size=.86):
    """a plate with a picture at its left end; the rest is free"""
    return plate(w, h, 'night', 28) + at(h * .16, h * (1 - size) / 2 - 2, picture(h * size, h * size))


def back(w, h, pressed=False):
    """an arrow at the left end; the rest is free"""
    x = -w / 2 + 62
    return button(w, h, 'blue', pressed=pressed, content=strokes(f'M{x + 24} 0H{x - 20}M{x - 2} -20L{x - 22} 0L{x - 2} 20', BUTTON['blue'][3],
            thick=12, edge=9))


def complete(w, h):
    return at(0, h * .36, ribbon(w, h * .62, 'gold')) + emoji('crown', w / 2, h * .24, 74, 3, 2)


def requirements(w, h):
    top, bottom, lip, line = BUTTON['blue']
    return (box(4, 10, w - 8, h - 10, 36, INK, opacity=.35) + box(0, 0, w, h - 8, 36, line) + box(4, 4, w - 8, h - 16, 32, gradient(top, bottom))
            + box(11, 11, w - 22, h - 30, 26, line)
            + box(13, 13, w - 26, h - 34, 24, gradient('#FFFFFF', '#E6F2FF')))


def strip(w, h):
    """from one side of the screen to the other"""
    return ((box(0, 0, w, h, 0, '#8A4304') + box(0, 2, w, h - 4, 0, gradient(*GOLD)) + box(0, 9, w, h - 18, 0, '#B9701C')
             + box(0, 11, w, h - 22, 0, gradient(*CREAM))))


def three_steps(w, h, colour, *pictures):
    """how a game goes, in three framed pictures; words stand above and below"""
    middle, size = h / 2 - 4, 350
    drawing = panel(w, h, colour, 56)
    top, bottom, _ = PANEL['blue' if colour == 'night' else 'violet']
    for x, picture in zip((350, 860, 1370), pictures):
        drawing += circle(x, middle, 218, gradient(top, bottom), (GOLD[1], 7)) + at(x - 210, middle - 210, rays(420, 420, 14, '#FFFFFF', .5))
        drawing += at(x - size / 2, middle - size / 2, picture(size, size))
    for x in (605, 1115):
        drawing += at(x, middle, strokes('M-22 -34L20 0L-22 34', '#713004', GOLD[1], thick=20, edge=14))
    return drawing


def draw(frame):
    for city in CITY_NUMBERS:
        frame(f'collectionicons/collection{city}', collectible, city)
    for number, turn in enumerate(STARS, 1):
        frame(f'star{number}', tilted_star, turn)
    frame('requirement_sleeve', plate, 'night')
    frame('buildmode', labelled, lambda w, h: icon(w, h, 'hammer'))
    frame('cityrewardsbase', labelled, chest)
    frame('city_complete', complete)
    frame.pair('build_up', 'build_down', button, 'green')
    frame('build_disabled', button, 'grey')
    frame.pair('claim_up', 'claim_down', button, 'orange')
    frame('claim_up_grey', button, 'grey')
    frame.pair('backtocities_up', 'backtocities_down', back)
    frame.pair('infoup', 'infodown', info)

    frame('requirement_base', requirements)
    frame('cash', cash)
    frame('cashsmall', cash)
    frame.pair('req_buildup', 'req_builddown', button, 'green')
    frame('req_buildup_grey', button, 'grey')

    frame('tipsframe', strip)
    frame('info', three_steps, 'night', ticket, lambda w, h: icon(w, h, 'house-with-garden'), lambda w, h: chest(w, h, opened=True))
    frame.pair('goplay_up', 'goplay_down', button, 'green')
