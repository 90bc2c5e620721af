"""Buttons, panels, ribbons, bars: what every screen is made of.
Every piece is called as piece(w, h, ...) and fills a frame of that size, shadow included."""
from .icons import emoji
from .svg import INK, at, box, circle, clipped, gradient, group, mix, num, oval, path, points
from .words import text, width

CREAM = ('#FFFAEC', '#FCE9C4')
BROWN = '#873B21'
GOLD = ('#FFF3A6', '#FFC933', '#E8820C')
# top, bottom, lip, outline
BUTTON = {
    'green': ('#A5EE3E', '#27B03A', '#147F2B', '#0B4A20'),
    'gold': ('#FFE958', '#FFA316', '#CB6506', '#713004'),
    'orange': ('#FFBE4D', '#F4720C', '#B84A06', '#682603'),
    'blue': ('#62D6FF', '#1A7FEF', '#0E52B8', '#0A2B70'),
    'red': ('#FF8A78', '#E62A40', '#A81132', '#5E0820'),
    'violet': ('#D49BFF', '#8338E4', '#5A1FAE', '#2F0E66'),
    'grey': ('#DDE0EA', '#9DA4BA', '#737A93', '#3E4460'),
    'black': ('#6A6E80', '#23252F', '#0F1016', '#000000'),
}
# top, bottom, edge of a sheet that is let into it
PANEL = {'blue': ('#4C8DFF', '#2B45C4', '#1D2E93'), 'violet': ('#A566FF', '#6A2FCB', '#45198F'), 'cream': (*CREAM, '#B98A4A'),
         'night': ('#3A55CC', '#16237C', '#0E1652'), 'dusk': ('#6A45C8', '#2C1670', '#1C0C4C'), 'red': ('#F2604E', '#B5163A', '#7A0C28'),
         'black': ('#2E2650', '#0E0A1E', '#07040F')}


# ---- buttons

def _lip(h):
    return max(5, round((h - 6) * .1))


def face_middle(h, pressed=False):
    """where a button's words and icons sit"""
    return (h - 6 - _lip(h)) / 2 + (_lip(h) - 2 if pressed else 0)


def button(w, h, colour='green', word=None, icon=None, pressed=False, size=None, radius=None, content=''):
    """word and icon stand side by side; content = any drawing around the middle of the face"""
    top, bottom, lip_colour, line = BUTTON[colour]
    thin = h < 60
    edge, gap, lip, body = 3 if thin else 4, 3 if thin else 4, _lip(h), h - 6
    r = min(body * .36, 36) if radius is None else min(radius, w / 2, body / 2)
    down = lip - 2 if pressed else 0
    face_y, face_h = down + edge, body - 2 * edge - lip
    drawing = box(3, 8 + down, w - 6, body - 2 - down, r, INK, opacity=.38)
    drawing += box(0, down, w, body - down, r, line)
    drawing += box(edge, face_y, w - 2 * edge, body - down - 2 * edge, r - edge, lip_colour)
    drawing += box(edge, face_y, w - 2 * edge, face_h, r - edge, bottom if pressed else gradient(top, bottom))
    if pressed:
        drawing += box(edge, face_y, w - 2 * edge, face_h, r - edge, gradient((0, line, .55), (.5, line, 0), (1, line, 0)))
    else:
        inset = edge + gap + max(0, (r - edge - face_h * .22) * .42)
        drawing += box(inset, face_y + gap, w - 2 * inset, face_h * .45, r - edge - gap, gradient((0, '#fff', .62), (1, '#fff', .12)))
        drawing += box(edge + 1.5, face_y + 1.5, w - 2 * edge - 3, face_h - 3, r - edge - 1, 'none', (top, 3), stroke_opacity=.75)
        if not thin and colour != 'grey':
            drawing += at(w - edge - r * .55, face_y + gap + face_h * .13, oval(0, 0, 11, 5, '#fff', opacity=.95), turn=24)
    return drawing + at(w / 2, face_middle(h, pressed), content + _label(w, h, line, word, icon, size))


def _label(w, h, line, word, icon, size):
    icon_size, pad = h * .62, h * .3
    if not word:
        return emoji(icon, 0, 0, icon_size, 2.5, 3, line) if icon else ''
    size = size or h * .46
    if not icon:
        return text(0, 0, word, size, '#fff', line, fit=w - 2 * pad)
    room = w - 2 * pad - icon_size - 10
    left = -(min(width(word, size), room) + icon_size + 10) / 2
    return (emoji(icon, left + icon_size / 2, 0, icon_size, 2.5, 3, line)
            + text(left + icon_size + 10, 0, word, size, '#fff', line, 'start', fit=room))


def round_button(w, h, colour='blue', icon=None, pressed=False, content=''):
    d = min(w, h)
    return at((w - d) / 2, (h - d) / 2, button(d, d, colour, radius=d / 2, pressed=pressed,
              content=content + (emoji(icon, 0, 0, d * .56, 2.5, 3, BUTTON[colour][3]) if icon else '')))


def strokes(d, line, colour='#fff', thick=10, edge=8):
    """a white sign (cross, plus, arrow) with an edge"""
    return path(d, outline=(line, thick + edge)) + path(d, outline=(colour, thick))


def close(w, h, pressed=False):
    a = min(w, h) * .15
    cross = f'M{num(-a)} {num(-a)}L{num(a)} {num(a)}M{num(a)} {num(-a)}L{num(-a)} {num(a)}'
    return round_button(w, h, 'red', pressed=pressed, content=strokes(cross, BUTTON['red'][3], thick=a * .73, edge=a * .53))


def plus(w, h, colour='green', pressed=False, minus=False):
    a = min(w, h) * .17
    sign = f'M{num(-a)} 0H{num(a)}' + ('' if minus else f'M0 {num(-a)}V{num(a)}')
    return round_button(w, h, colour, pressed=pressed, content=strokes(sign, BUTTON[colour][3], thick=a * .76, edge=a * .65))


def letter_i(h, line):
    """for a button of that height"""
    return strokes(f'M0 {num(-.04 * h)}V{num(.20 * h)}M0 {num(-.23 * h)}V{num(-.229 * h)}', line, thick=h * .125, edge=h * .085)


def info(w, h, colour='blue', pressed=False):
    return round_button(w, h, colour, pressed=pressed, content=letter_i(h, BUTTON[colour][3]))


def tick(cx, cy, size, line='#0B4A20', colour='#fff'):
    """a tick, without ground"""
    s = size / 2
    d = f'M{num(cx - .75 * s)} {num(cy + .08 * s)}L{num(cx - .2 * s)} {num(cy + .6 * s)}L{num(cx + .75 * s)} {num(cy - .6 * s)}'
    return strokes(d, line, colour, thick=size * .2, edge=size * .18)


def green_tick(w, h):
    """a tick that stands alone"""
    return tick(w / 2, h / 2, min(w, h) * .88, '#0B4A20', gradient('#A5EE3E', '#27B03A'))


def done_tick(w, h):
    """a tick with a white edge, for what lies on pictures"""
    size = min(w, h) * .84
    return tick(w / 2, h / 2, size, '#0B4A20', '#0B4A20') + tick(w / 2, h / 2, size, '#fff', gradient('#8FE83A', '#27B03A'))


# ---- panels

def panel(w, h, colour='blue', radius=44, inner=None, rim='gold', shadow=True, band=None):
    """A body in a gold rim. inner = (top, side, bottom): how far a cream sheet is let into it;
    band = (height, colour of PANEL or BUTTON) of a strip for the title along the top."""
    top, bottom, deep = PANEL[colour]
    foot = 14 if shadow else 0
    h -= foot
    edge = gradient(GOLD[0], (.12, GOLD[1]), (.75, '#F9A51B'), GOLD[2]) if rim == 'gold' else gradient(BUTTON[rim][0], BUTTON[rim][1], BUTTON[rim][2])
    groove = '#8A4304' if rim == 'gold' else BUTTON[rim][3]
    drawing = box(4, 16, w - 8, h - 4, radius, INK, opacity=.32) if shadow else ''
    drawing += box(0, 0, w, h, radius, INK) + box(5, 5, w - 10, h - 10, radius - 5, edge)
    drawing += box(7, 7, w - 14, h - 14, radius - 7, 'none', ('#fff', 2.5), stroke_opacity=.55)
    drawing += box(17, 17, w - 34, h - 34, radius - 16, groove) + box(20, 20, w - 40, h - 40, radius - 18, gradient(top, bottom))
    if band:
        high, (light, full, *_) = band[0], (PANEL | BUTTON)[band[1]]
        strip = box(20, 20, w - 40, high, 0, mix(full, INK, .45)) + box(20, 20, w - 40, high - 25, 0, gradient(light, full))
        strip += box(20, 20, w - 40, (high - 20) * .45, 0, '#fff', opacity=.16)
        drawing += clipped(box(20, 20, w - 40, h - 40, radius - 18, '#000'), clipped(box(20, 20, w - 40, high - 20, 0, '#000'), strip))
    drawing += box(22, 22, w - 44, h - 44, radius - 20, 'none', ('#fff', 3), stroke_opacity=.35 if colour != 'cream' else .8)
    if inner:
        over, side, under = inner
        drawing += at(side, over, sheet(w - 2 * side, h - over - under, deep, radius - 14))
    return drawing


def wide_frame(w, h, colour, content=''):
    """a window in a wide gold frame with studs; content = a drawing inside, behind its edge"""
    top, bottom, deep = PANEL[colour]
    drawing = box(6, 16, w - 12, h - 16, 60, INK, opacity=.35) + box(0, 0, w, h - 12, 60, deep)
    drawing += box(5, 5, w - 10, h - 22, 56, gradient(GOLD[0], (.12, GOLD[1]), (.7, '#F9A51B'), GOLD[2]))
    drawing += box(8, 8, w - 16, h - 28, 53, 'none', ('#fff', 3), stroke_opacity=.6) + box(34, 34, w - 68, h - 80, 34, '#8A4304')
    drawing += ''.join(circle(x, y + 1, 6, '#9A5206') + circle(x, y, 5, '#FFF6C0') for y in (20, h - 32) for x in range(80, w - 60, 76))
    inside = box(38, 38, w - 76, h - 88, 30, '#000')
    return (drawing + box(38, 38, w - 76, h - 88, 30, gradient(top, bottom)) + (clipped(inside, content) if content else '')
            + box(40, 40, w - 80, h - 92, 28, 'none', ('#fff', 3), stroke_opacity=.3))


def sheet(w, h, edge='#1D2E93', radius=28):
    """a cream sheet let into a panel"""
    return (box(0, 0, w, h, radius, edge) + box(3, 5, w - 6, h - 7, radius - 3, '#E9C98F')
            + box(3, 9, w - 6, h - 11, radius - 3, gradient(*CREAM)))


TRAY = {'yellow': ('#FFFBE0', '#FFE9A0'), 'blue': ('#F0F9FF', '#BFE0FF'), 'white': ('#FFFFFF', '#F3EBDC'), 'violet': ('#FBF5FF', '#DEC8FF')}


def tray(w, h, colour='yellow', radius=28):
    """a pale plate with a thin gold rim, for brown words and icons"""
    return (box(2, 6, w - 4, h - 6, radius, INK, opacity=.25) + box(0, 0, w, h - 4, radius, '#8A4304')
            + box(2.5, 2.5, w - 5, h - 9, radius - 2, gradient(*GOLD))
            + box(7, 7, w - 14, h - 18, radius - 7, '#B9701C') + box(8.5, 9.5, w - 17, h - 21.5, radius - 8, gradient(*TRAY[colour])))


def plate(w, h, colour='blue', radius=None, rim=True):
    """A plain plate for a word or a number: a colour of PANEL, with a thin gold rim or a plain edge."""
    top, bottom, deep = PANEL[colour]
    r = h / 2 if radius is None else radius
    drawing = box(2, 6, w - 4, h - 6, r, INK, opacity=.35) + box(0, 0, w, h - 4, r, INK)
    if rim:
        drawing += box(3, 3, w - 6, h - 10, r - 3, gradient(GOLD[0], GOLD[1], GOLD[2]))
        drawing += box(7, 7, w - 14, h - 18, r - 7, '#8A4304' if colour == 'cream' else INK)
    inset = 9 if rim else 3
    drawing += box(inset, inset, w - 2 * inset, h - 4 - 2 * inset, r - inset, gradient(top, bottom))
    return drawing + box(inset + 1, inset + 1, w - 2 * inset - 2, h - 6 - 2 * inset, r - inset - 1, 'none', ('#fff', 2), stroke_opacity=.3)


def ribbon(w, h, colour='red', word=None, size=None, colours=None):
    """a title ribbon with folded ends; colours = top, bottom, fold, line of one's own"""
    top, bottom, fold_colour, line = colours or {
        'red': ('#FF7A68', '#E0243F', '#A00E30', '#5E0820'), 'violet': ('#C987FF', '#7C34DC', '#4F1BA0', '#2F0E66'),
        'gold': ('#FFE45C', '#FF9E14', '#C45D05', '#6E2E04'), 'blue': ('#62D6FF', '#1A7FEF', '#0E52B8', '#0A2B70'),
        'green': ('#A5EE3E', '#27B03A', '#147F2B', '#0B4A20')}[colour]
    edge = 5
    w, h = w - 2 * edge, (h - 2 * edge) / 1.245          # the body; the tails hang lower
    y0, y1, fall, bend, tail = h * .045, h * 1.045, h * .2, h * .09, h * .85
    left, right = tail * .62, w - tail * .62

    def end(side, outer, inner):
        d = (f'M{num(inner)} {num(y0 + fall)}H{num(outer)}L{num(outer + side * tail * .34)} {num((y0 + y1) / 2 + fall)}'
             f'L{num(outer)} {num(y1 + fall)}H{num(inner)}Z')
        return path(d, line, (line, 9)) + path(d, gradient(bottom, fold_colour))

    def fold(outer, inner):
        return path(f'M{num(outer)} {num(y1)}L{num(inner)} {num(y1 + fall)}V{num(y1 - 2)}Z', line, (line, 3))

    body = f'M{num(left)} {num(y0 + bend)}Q{num(w / 2)} {num(y0 - bend)} {num(right)} {num(y0 + bend)}V{num(y1)}'
    body += f'Q{num(w / 2)} {num(y1 - 2 * bend)} {num(left)} {num(y1)}Z'
    shine = f'M{num(left + 4)} {num(y0 + bend + 6)}Q{num(w / 2)} {num(y0 - bend + 6)} {num(right - 4)} {num(y0 + bend + 6)}'
    seam = f'M{num(left + 6)} {num(y1 - 9)}Q{num(w / 2)} {num(y1 - 2 * bend - 9)} {num(right - 6)} {num(y1 - 9)}'
    drawing = end(1, 0, tail) + end(-1, w, w - tail) + fold(left, tail) + fold(right, w - tail)
    drawing += path(body, line, (line, 9)) + path(body, gradient(top, (.5, bottom), bottom))
    drawing += path(shine, outline=('#fff', 4), stroke_opacity=.55) + path(seam, outline=(GOLD[1], 4))
    if word:
        drawing += text(w / 2, (y0 + y1) / 2 - h * .05, word, size or h * .56, '#fff', line, fit=right - left - h * .35)
    return at(edge, edge, drawing)


def row(w, h, on=False):
    """a row of a list, on = the chosen one"""
    top, bottom, foot, line = ('#FFF0A0', '#FFD24A', '#C9780B', '#8A4304') if on else ('#FFFFFF', '#F3E3C6', '#D2AE74', '#8A5A2B')
    r = min(24, h * .3)
    return box(0, 0, w, h, r, line) + box(3, 3, w - 6, h - 6, r - 3, foot) + box(3, 3, w - 6, h - 12, r - 3, gradient(top, bottom))


def tab(w, h, word=None, on=True, icon=None):
    """a tab on the upper edge of a sheet: gold in front, violet behind"""
    r, y = 24, 0 if on else 8

    def shape(a):
        return (f'M{a} {num(h)}V{y + r}Q{a} {y + a} {r} {y + a}H{num(w - r)}Q{num(w - a)} {y + a} {num(w - a)} {y + r}V{num(h)}Z')
    drawing = path(shape(0), '#713004' if on else '#2A1470')
    drawing += path(shape(4), gradient('#FFF08A', (.5, '#FFC933'), '#FFDF80') if on else gradient('#8A62E8', '#5634B4'))
    drawing += path(f'M{r} {y + 8}H{num(w - r)}', outline=('#fff', 4 if on else 3), stroke_opacity=.8 if on else .35)
    middle, size, icon_size = (y + h) / 2 + 2, h * .42, h * .62
    fill, line = (BROWN, None) if on else ('#fff', '#2A1470')
    if icon:
        room = w - icon_size - 50
        left = (w - (min(width(word, size), room) if word else 0) - icon_size - 8) / 2
        drawing += emoji(icon, left + icon_size / 2, middle, icon_size, 2.5, 2)
        return drawing + (text(left + icon_size + 8, middle, word, size, fill, line, 'start', fit=room) if word else '')
    return drawing + (text(w / 2, middle, word, size, fill, line, fit=w - 40) if word else '')


# ---- bars, badges, counters

FILL = {'gold': ('#FFF27A', '#FFA51A'), 'green': ('#B6F24A', '#2BB23C'), 'blue': ('#7BE0FF', '#1E86F0'), 'pink': ('#FF9FD0', '#F03A93'),
        'orange': ('#FFD05A', '#F4720C')}


def trough(w, h, colours=('#1B2A86', '#3B55CC'), rim=False):
    """the base of a progress bar, rim = with a gold edge"""
    drawing, inset, r = box(0, 0, w, h, h / 2, INK), 4, h / 2
    if rim:
        inset = max(6, round(h * .14))
        drawing += box(2, 2, w - 4, h - 4, r - 2, gradient(GOLD[0], GOLD[1], GOLD[2]))
        drawing += box(inset - 2, inset - 2, w - 2 * inset + 4, h - 2 * inset + 4, r, INK)
    return drawing + box(inset, inset, w - 2 * inset, h - 2 * inset, r - inset, gradient(*colours))


def rimmed_fill(w, h, colour, rim):
    """a full bar that needs no trough"""
    return box(0, 0, w, h, h / 2, INK) + box(3, 3, w - 6, h - 6, h / 2, rim) + at(7, 7, fill(w - 14, h - 14, colour))


def standing(w, h, piece, *args, **options):
    """a bar that stands and fills from its foot"""
    return at(w, 0, piece(h, w, *args, **options), turn=90)


def fill(w, h, colour='gold', inset=0):
    """the fill of a progress bar alone; inset = how much of its trough's edge stays free when both have the same size"""
    if inset:
        return at(inset, inset, fill(w - 2 * inset, h - 2 * inset, colour))
    return (box(0, 0, w, h, h / 2, gradient(*FILL[colour])) + box(h * .25, h * .12, w - h * .5, h * .3, h / 2, '#fff', opacity=.6)
            + box(1, 1, w - 2, h - 2, h / 2 - 1, 'none', (mix(FILL[colour][1], INK, .3), 2), stroke_opacity=.5))


def badge(w, h, word, colour='red'):
    """a small round sign: a count, NEW, !"""
    top, bottom, _, line = BUTTON[colour]
    r = min(w, h - 3) / 2
    return at(w / 2, r, circle(0, 3, r, INK, opacity=.35) + circle(0, 0, r, '#fff') + circle(0, 0, r - 3, line)
              + circle(0, 0, r - 5.5, gradient(top, bottom))
              + text(0, 0, word, r * 1.12, '#fff', line, drop=False, line=r * .18, fit=r * 1.32))


def counter(w, h, picture):
    """a plate for a number in the top bar; picture = piece at its left end, called with (h, h)"""
    r = h / 2
    drawing = box(14, 15, w - 14, h - 20, r, INK, opacity=.35) + box(14, 8, w - 14, h - 16, r, INK)
    drawing += box(18, 12, w - 22, h - 24, r, gradient(*GOLD)) + box(23, 17, w - 32, h - 34, r, '#D9A865')
    return drawing + box(23, 20, w - 32, h - 37, r, gradient('#FFF3D6', '#FFFCF3')) + picture(h, h)


def switch(w, h, on=True, word=True):
    k, r = (1 if on else -1), h / 2
    drawing = box(0, 0, w, h, r, INK) + box(3, 3, w - 6, h - 6, r, gradient('#2BA63A', '#7CE04A') if on else gradient('#6E78A6', '#A6AECB'))
    knob = w / 2 + k * (w / 2 - r)
    if word:
        drawing += text(w / 2 - k * h * .38, r, 'ON' if on else 'OFF', h * .58, '#fff', INK, line=4)
    return drawing + circle(knob, r + 2, r - 4, INK, opacity=.4) + circle(knob, r, r - 5, gradient('#FFFFFF', '#D5DCF2'))


def hint(w, h, side=None, place=.5, size=26, wide=60, radius=30):
    """A cream speech bubble with an orange edge. Its tail of that size grows out of a side (up, down, left)
    at a place along it, from 0 to 1; wide = its width at the bubble."""
    edge = 7
    left, right = edge + (size if side == 'left' else 0), w - edge
    top, bottom = edge + (size if side == 'up' else 0), h - edge - 5 - (size if side == 'down' else 0)
    if side == 'left':
        y = h * place
        tail = points((left + 14, y - wide / 2), (left, y - wide / 2), (edge, y), (left, y + wide / 2), (left + 14, y + wide / 2))
    elif side:
        root, tip, inner = (top, edge, 14) if side == 'up' else (bottom, h - edge - 5, -14)
        x = max(left + radius + wide / 2, min(right - radius - wide / 2, w * place))
        tail = points((x - wide / 2, root + inner), (x - wide / 2, root), (w * place, tip), (x + wide / 2, root), (x + wide / 2, root + inner))

    def layer(colour, grow):
        outline = (colour, grow) if grow else None
        return box(left, top, right - left, bottom - top, radius, colour, outline) + (path(tail, colour, outline) if side else '')
    return at(0, 5, group(layer(INK, 12), opacity=.3)) + layer('#682603', 13) + layer('#F7861A', 9) + layer('#FFF6DE', 0)


def bubble(w, h, tail=.2, radius=34):
    """a speech bubble; tail = place of its tip along the lower edge, which points down and left"""
    x, y, W, H, r = 6, 6, w - 12, h - 54, radius
    t = x + W * tail
    d = (f'M{x + r} {y}H{num(x + W - r)}Q{num(x + W)} {y} {num(x + W)} {y + r}V{num(y + H - r)}Q{num(x + W)} {num(y + H)} {num(x + W - r)} {num(y + H)}'
         f'H{num(t + 46)}Q{num(t + 10)} {num(y + H + 26)} {num(t - 22)} {num(y + H + 36)}Q{num(t + 2)} {num(y + H + 16)} {num(t + 2)} {num(y + H)}'
         f'H{x + r}Q{x} {num(y + H)} {x} {num(y + H - r)}V{y + r}Q{x} {y} {x + r} {y}Z')
    return at(0, 6, path(d, INK, opacity=.35)) + path(d, '#fff', (INK, 10)) + path(d, gradient('#FFFFFF', '#EAF3FF'))
