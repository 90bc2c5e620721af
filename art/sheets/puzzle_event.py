"""The puzzles: the browser, the covers of a picture's twenty pieces, and the level bar."""
import random

from kit import *
from pictures.winter import cloud, fir
from sheets.cityBuild import three_steps

# ---- covers. The game lays them over a picture of 989 x 685 by their sizes alone: PLACES says where each frame's corner comes to lie

COLUMNS, ROWS = (0, 197, 397, 592, 792, 989), (0, 172, 343, 514, 685)
PLACES = {'A': ((0, 196, 324, 591, 719), (0, -.5)), 'B': ((0, 126.5, 393.5, 521.5, 789), (109.5, 169)),
          'C': ((0, 196, 324, 591, 719), (341, 279.5)), 'I': ((0, 126.5, 393.5, 521.5, 789), (451.5, 512))}


KNOB = (((-.15, 0), (-.10, .20), (-.22, .34)), ((-.44, .58), (-.36, 1), (0, 1)),
        ((.36, 1), (.44, .58), (.22, .34)), ((.10, .20), (.15, 0), (.32, 0)))


def side(x0, y0, x1, y1, out):
    """one side of a piece from corner to corner; in its middle a knob reaches out to the right, or to the left if out is below 0"""
    if not out:
        return f'L{x1} {y1}'
    long = abs(x1 - x0) + abs(y1 - y0)
    ux, uy, size = (x1 - x0) / long, (y1 - y0) / long, abs(out)

    def place(along, away):
        a, d = long / 2 + along * size, away * out
        return f'{num(x0 + ux * a - uy * d)} {num(y0 + uy * a + ux * d)}'
    return f'L{place(-.32, 0)}' + ''.join('C' + ' '.join(place(*point) for point in curve) for curve in KNOB) + f'L{x1} {y1}'


def cover(w, h, row, column):
    """Wide pieces have knobs at their sides, narrow ones above and below; their neighbours' knobs fit in."""
    r, wide = 'ABCI'.index(row), ('ABCI'.index(row) + column) % 2 == 0
    xs, ys = PLACES[row]
    left, right, top, bottom = COLUMNS[column], COLUMNS[column + 1], ROWS[r], ROWS[r + 1]
    beside, above = (70, -59) if wide else (-70, 59)                     # a knob of one's own, or the neighbour's
    shape = f'M{left} {top}' + side(left, top, right, top, -above if r else 0) + side(right, top, right, bottom, -beside if column < 4 else 0)
    shape += side(right, bottom, left, bottom, -above if r < 3 else 0) + side(left, bottom, left, top, -beside if column else 0) + 'Z'
    light, full, line = ('#A06AF0', '#6A2FCB', '#2F0E66') if wide else ('#DDBEFF', '#A678EE', '#4A1E9E')
    x, y = (left + right) / 2, (top + bottom) / 2
    inside = path(shape, gradient(light, full)) + at(-4, 6, path(shape, outline=('#fff', 12), stroke_opacity=.28))
    inside += at(x, y, path(star_path(20, 10.5), '#fff', ('#fff', 6), opacity=.32))
    drawing = clipped(path(shape, '#000'), inside + path(shape, outline=(mix(full, line, .4), 7))) + path(shape, outline=(line, 3))
    return clipped(box(0, 0, w, h, 0, '#000'), at(-xs[column], -ys[column % 2], drawing))


# ---- the browser

def winter(w, h):
    """hills in the snow; a page covers the middle"""
    dice = random.Random(8)
    drawing = box(0, 0, w, h, 0, gradient('#4FA6F2', (.3, '#A9DCFF'), (.5, '#EAF8FF')))
    drawing += circle(1500, 210, 330, radial((0, '#FFFFFF', .95), (.3, '#FFF6CE', .55), (1, '#FFF6CE', 0), cx=.5, cy=.5, r=.5))
    for x, y, s in ((260, 150, 1.1), (760, 90, .8), (1180, 170, .9), (1760, 330, .7)):
        drawing += cloud(x, y, s)
    for y, high, light, low, trees in ((470, 120, '#D6ECFB', '#A8CDEB', 150), (600, 110, '#E8F5FF', '#BCDCF4', 230),
                                       (780, 100, '#FFFFFF', '#CBE4F8', 330)):
        bend = [y + dice.uniform(-high, high) * .5 for _ in range(7)]
        d = f'M-10 {h + 10}V{num(bend[0])}'
        d += ''.join(f'S{num(w / 6 * i + 120)} {num(bend[i + 1])} {num(w / 6 * (i + 1))} {num(bend[i + 1])}' for i in range(6)) + f'V{h + 10}Z'
        drawing += path(d, gradient(light, low))
        places = sorted((dice.choice((dice.uniform(0, .2), dice.uniform(.8, 1), dice.uniform(0, 1))) * w for _ in range(9)),
                        key=lambda x: -abs(x - w / 2))
        drawing += ''.join(fir(x, y + high * .55 + dice.uniform(0, 40), trees * dice.uniform(.75, 1.1)) for x in places)
    flakes = ''.join(circle(dice.uniform(0, w), dice.uniform(0, h), dice.uniform(2.5, 7), '#fff', opacity=.85) for _ in range(120))
    return clipped(box(0, 0, w, h, 0, '#000'), drawing + flakes)


def title(w, h):
    return ribbon(w, h, 'blue') + emoji('snowflake', 98, h * .43, 92, 3, 3, BUTTON['blue'][3], paint=tinted('#FFFFFF', .82))


def page(w, h):
    """the picture shows through its window; words and buttons stand in the column beside it"""
    x, y, wide, high = 40, 24, 980, 676
    window = box_path(x, y, wide, high, 16)
    body = panel(w, h, 'blue', 40) + at(x + wide + 22, y, sheet(w - x - wide - 44, high, PANEL['blue'][2], 24))
    drawing = clipped(path(f'M0 0H{w}V{h}H0Z' + window, '#000', clip_rule='evenodd'), body)
    return drawing + path(window, outline=(PANEL['blue'][2], 9)) + path(window, outline=('#8FC4FF', 3))


def back(w, h, pressed=False):
    sign = 'M34 16V4Q34 -14 16 -14H-24M-8 -32L-28 -14L-8 4'
    return button(w, h, 'orange', pressed=pressed, content=strokes(sign, BUTTON['orange'][3], thick=11, edge=9))


def turn(w, h, way):
    s = -1 if way == 'left' else 1
    return button(w, h, 'blue', radius=32, content=strokes(f'M{-14 * s} -30L{16 * s} 0L{-14 * s} 30', BUTTON['blue'][3], thick=15, edge=11))


def found(w, h):
    """how many pieces have been found"""
    return (box(2, 6, w - 4, h - 6, 24, INK, opacity=.35) + box(0, 0, w, h - 4, 24, '#0A1444') + box(3, 3, w - 6, h - 10, 21, '#8FC4FF')
            + box(7, 7, w - 14, h - 18, 17, gradient('#2A3FB0', '#16237C')))


def level_strip(w, h):
    """stands on the lower edge of the screen"""
    shape = lambda inset, colour: box(inset, inset, w - 2 * inset, h + 60, 44 - inset * .8, colour)
    return clipped(box(0, 0, w, h, 0, '#000'), shape(0, INK) + shape(5, gradient(GOLD[0], (.2, GOLD[1]), GOLD[2])) + shape(13, '#8A4304')
                   + shape(16, gradient('#2A3FB0', (.75, '#16237C'))))


def sparkling(w, h):
    """the greatest gift"""
    sparks = ''.join(at(x * w - s, y * h - s, sparkle(2 * s, 2 * s, '#FFFBD0'))
                     for x, y, s in ((.12, .2, 12), (.87, .16, 15), (.90, .66, 10), (.08, .72, 9)))
    return at(w * .10, h * .10, gift_box(w * .80, h * .80, 'gold', 'red')) + sparks


def draw(frame):
    frame('puzzlebg', winter)
    frame('puzzletitle', title)
    frame('puzzlebaselarge', page)
    for row in PLACES:
        for column in range(5):
            frame(f'{row}{column + 1}', cover, row, column)
    frame('piecesfound', found)
    frame('tokenreward', coin)
    frame('cashreward', cash)
    frame.pair('claimpup', 'claimpdown', button, 'green')
    frame('claimpgrey', button, 'grey')
    frame('tick', done_tick)

    frame('levelupbase', level_strip)
    frame('levelupbar', rimmed_fill, 'green', '#FFFFFF')
    frame('giftbox', gift_box, 'red')
    frame('giftboxbig', sparkling)

    frame('arrowleft', turn, 'left')
    frame('arrowright', turn, 'right')
    frame.pair('puzzlebackup', 'puzzlebackdown', back)
    frame.pair('puzzleinfoup', 'puzzleinfodown', info)
    frame('puzzleinfo', three_steps, 'night', ticket, puzzle_piece, gift_box)
    frame.pair('goplay_up', 'goplay_down', button, 'green')
