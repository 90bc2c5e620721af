"""A figure is a building, a boat or a tree, put together from walls, roofs and domes.

Everything is placed by the middle of its foot and its height above the ground, as one would
build it. A figure knows its own outline: it is drawn around all solid parts together, and the
same outline gives the dark shape of a building that isn't built yet.
"""
import math

from kit import INK, gradient, mix

WHITE = '#FFFFFF'
GOLD = '#FFC02E'
GLASS = '#63C6FF'
DARK = '#3A2A6E'


def num(value):
    return f'{value:.1f}'.rstrip('0').rstrip('.')


def trace(*steps):
    """path text from letters and numbers: trace('M', x, y, 'L', x + w, y, 'Z')"""
    return ''.join(step if isinstance(step, str) else ' ' + num(step) for step in steps)


def line(points, close=True):
    """path through (x, height) points"""
    return 'M' + 'L'.join(f'{num(x)} {num(-up)}' for x, up in points) + ('Z' if close else '')


def shadow(colour):
    """what a colour turns to in the shade: greens to teal, all others to violet, so that they stay fresh"""
    r, g, b = (int(colour[i:i+2], 16) for i in (1, 3, 5))
    return '#0B5A78' if g > r + 12 and g >= b else '#6A2A9C'


def shade(colour):
    """light above, a little darker below"""
    return gradient(mix(colour, WHITE, .26), colour, mix(colour, shadow(colour), .16))


def side_light(colour):
    """the light comes from the right: laid over every solid part"""
    dark = mix(colour, shadow(colour), .62)
    return gradient((0, dark, .46), (.42, dark, 0), (.72, WHITE, 0), (1, WHITE, .32), sideways=True)


class Figure:
    def __init__(self, glass=GLASS, stuff=None):
        self.glass = glass
        self.stuff = stuff         # what shows on walls: (their colour; brick, stone, wood or tiles; the tiles' colour)
        self.parts = []            # (outline path or None, svg, place)

    # ---- the three ways to add something

    def solid(self, d, colour, fill=None):
        """a body that belongs to the outline"""
        edge = f'stroke="{mix(colour, INK, .48)}" stroke-width="1.8" stroke-linejoin="round"'
        svg = f'<path d="{d}" fill="{fill or shade(colour)}"/><path d="{d}" fill="{side_light(colour)}" {edge}/>'
        self.parts.append((d, svg, (0, 0, 1, 1)))
        return self

    def mark(self, d, fill, extra=''):
        """something painted on a body: a window, a line, a shadow"""
        self.parts.append((None, f'<path d="{d}" fill="{fill}" {extra}/>', (0, 0, 1, 1)))
        return self

    def put(self, other, x, up=0, size=1, flip=False):
        """another figure as a part of this one"""
        turn = -1 if flip else 1
        for d, svg, (px, pup, psize, pturn) in other.parts:
            self.parts.append((d, svg, (x + px * size * turn, up + pup * size, size * psize, turn * pturn)))
        return self

    # ---- walls

    def wall(self, x, up, w, h, colour, top=None):
        """top: another width at its upper edge"""
        t = w if top is None else top
        self.solid(line([(x - w / 2, up), (x - t / 2, up + h), (x + t / 2, up + h), (x + w / 2, up)]), colour)
        return self._surface(x, up, min(w, t), h) if self.stuff and self.stuff[0] == colour and min(w, t, h) > 30 else self

    def _surface(self, x, up, w, h):
        colour, stuff, paint = self.stuff
        left, right, rows = x - w / 2, x + w / 2, int(h / 8)
        if stuff == 'brick':                               # here and there some of them show
            spots = [(row, i) for row in range(rows) for i in range(round(w / 44) + 1) if (row // 2 + i) % 3]
            return self.mark(''.join(box(left + 9 + (i * 37 + row % 2 * 7) % (w - 18), up + 3 + row * 8, 10, 5, 1) for row, i in spots),
                             mix(colour, INK, .3), 'opacity=".5"')
        if stuff == 'stone':                               # large blocks at the corners
            sides = (left, 1), (right, -1)
            return self.mark(''.join(box(side + turn * (4 + row % 2 * 2), up + 2 + row * 8, 8 + row % 2 * 4, 6, 1)
                                     for row in range(rows) for side, turn in sides), mix(colour, WHITE, .5),
                             f'stroke="{mix(colour, INK, .4)}" stroke-opacity=".6" stroke-width="1"')
        if stuff == 'wood':
            return self.mark(''.join(line([(left + 1, up + row * 8), (right - 1, up + row * 8)], False) for row in range(1, rows + 1)), 'none',
                             f'stroke="{mix(colour, INK, .5)}" stroke-opacity=".4" stroke-width="1.8"')
        if stuff == 'tiles':                               # a painted band below the roof
            count, middle = round(w / 13), up + h - 10
            return self.mark(''.join(line([(px - 5, middle), (px, middle + 5), (px + 5, middle), (px, middle - 5)])
                                     for px in (left + w * (i + .5) / count for i in range(count))), paint, 'opacity=".85"')
        return self

    def arches(self, x, up, w, h, colour, count, part=.6, high=.78):
        """a wall with open arches; part = how much of its width they take, high = how far up they reach"""
        step = w / count
        return self.solid(box(x, up, w, h) + ''.join(opening(x - w / 2 + step * (i + .5), up, step * part, h * high) for i in range(count)), colour)

    def ledge(self, x, up, w, h, colour):
        """cornice, plinth or step: a thin plate with round corners"""
        return self.solid(box(x, up, w, h, min(h / 2, 4)), colour)

    def steps(self, x, up, w, count, colour, h=6):
        for i in range(count):
            self.ledge(x, up + i * h, w - i * 16, h, colour)
        return self

    def columns(self, x, up, w, h, count, colour, behind=None):
        """a row of columns before a shady wall"""
        return self.solid(box(x, up, w, h), behind or mix(colour, INK, .55)).colonnade(x, up, w, h, count, colour)

    def colonnade(self, x, up, w, h, count, colour, part=.50):
        """a row of columns that one can look through; part = how much of it is stone"""
        thick = w / count * part
        for i in range(count):
            cx = x - w / 2 + thick / 2 + (w - thick) * i / max(1, count - 1)
            self.solid(box(cx, up, thick, h), colour)
            self.solid(box(cx, up + h - 5, thick + 5, 5, 1.5) + box(cx, up, thick + 5, 5, 1.5), colour)
        return self

    def crenels(self, x, up, w, colour, h=12):
        count = max(3, round(w / 18) | 1)
        step = w / (2 * count - 1) * 2
        for i in range(count):
            self.solid(box(x - w / 2 + step / 4 + i * step, up - 1, step / 2, h), colour)
        return self

    # ---- openings

    def windows(self, x, up, w, h, columns, rows, kind='arch', fill=.52):
        """a grid of windows inside w x h; kinds: arch, box, slit, round, band"""
        if kind == 'band':
            columns = 1
        cw, ch = w / columns, h / rows
        ww, wh = cw * (fill if kind != 'band' else 1), ch * (.62 if kind != 'slit' else .74)
        if kind == 'slit':
            ww = min(ww * .6, wh * .4)
        if kind == 'round':
            ww = wh = min(ww, wh)
        panes = glints = ''
        for row in range(rows):
            for column in range(columns):
                cx, cup = x - w / 2 + cw * (column + .5), up + ch * (row + .5) - wh / 2
                panes += opening(cx, cup, ww, wh, kind)
                if ww > 6:
                    glints += box(cx + ww * .20, cup + wh * .42, ww * .28, wh * .34, 1)
        frame = f'stroke="{DARK}" stroke-opacity=".75" stroke-width="2"'
        return self.mark(panes, gradient(mix(self.glass, WHITE, .35), mix(self.glass, '#1E58D8' if self.glass == GLASS else '#FF8A1E', .38)),
                         frame).mark(glints, WHITE, 'opacity=".65"')

    def door(self, x, up, w, h, colour='#8A4A2A', kind='arch'):
        self.mark(opening(x, up, w + 8, h + 5, kind), mix(colour, WHITE, .62), f'stroke="{DARK}" stroke-opacity=".6" stroke-width="1.6"')
        self.mark(opening(x, up, w, h, kind), gradient(mix(colour, INK, .35), colour))
        return self.mark(line([(x, up), (x, up + h)], False), 'none', f'stroke="{INK}" stroke-opacity=".45" stroke-width="1.6"')

    def passage(self, x, up, w, h, colour=DARK, kind='arch'):
        """a way through, dark inside"""
        self.mark(opening(x, up, w + 9, h + 5, kind), WHITE, f'fill-opacity=".55" stroke="{DARK}" stroke-opacity=".5" stroke-width="1.6"')
        return self.mark(opening(x, up, w, h, kind), gradient(mix(colour, INK, .45), mix(colour, WHITE, .10)))

    def clock(self, x, up, r, rim=GOLD):
        self.mark(disc(x, up, r + 3.5), rim, f'stroke="{DARK}" stroke-width="2"').mark(disc(x, up, r), '#FFFDF2')
        ticks = ''.join(line([(x + math.sin(a) * r * .74, up + math.cos(a) * r * .74), (x + math.sin(a) * r * .9, up + math.cos(a) * r * .9)], False)
                        for a in (math.pi / 6 * i for i in range(12)))
        self.mark(ticks, 'none', f'stroke="{DARK}" stroke-width="{num(r * .08)}"')
        return self.mark(line([(x - r * .36, up + r * .36), (x, up), (x + r * .16, up + r * .62)], False), 'none',
                         f'stroke="{DARK}" stroke-width="{num(max(2, r * .15))}" stroke-linecap="round" stroke-linejoin="round"')

    # ---- roofs

    def gable(self, x, up, w, h, colour):
        return self.solid(line([(x - w / 2, up), (x, up + h), (x + w / 2, up)]), colour)

    def hip(self, x, up, w, h, colour, top=.6, seams=True):
        """sloping roof with a flat ridge"""
        t = w * top
        self.solid(line([(x - w / 2, up), (x - t / 2, up + h), (x + t / 2, up + h), (x + w / 2, up)]), colour)
        if seams and h > 14:
            rows = ''.join(line([(x - (w + (t - w) * k) / 2, up + h * k), (x + (w + (t - w) * k) / 2, up + h * k)], False) for k in (.34, .67))
            self.mark(rows, 'none', f'stroke="{mix(colour, INK, .4)}" stroke-opacity=".55" stroke-width="2"')
        return self

    def flare(self, x, up, w, h, colour, ridge=.42, tip=None):
        """eastern roof: hollow slopes, eaves that turn up at the corners"""
        e, t, r = w / 2, w * ridge / 2, (tip or h * .34)
        d = (trace('M', x - e, -up - r, 'Q', x - e * .72, -up - 2, x - t, -up - h, 'H', x + t, 'Q', x + e * .72, -up - 2, x + e, -up - r, 'Q', x
                   + e * .8, -up + h * .1, x + e * .5, -up, 'H', x - e * .5, 'Q', x - e * .8, -up + h * .1, x - e, -up - r, 'Z'))
        self.solid(d, colour)
        seams = ''.join(trace('M', x + t * k, -up - h, 'Q', x + e * .46 * k, -up - h * .3, x + e * .66 * k, -up - 2)
                        for k in (-.8, -.4, 0, .4, .8))
        return self.mark(seams, 'none', f'stroke="{mix(colour, INK, .5)}" stroke-opacity=".5" stroke-width="2"')

    def dome(self, x, up, w, h, colour, ribs=True):
        d = trace('M', x - w / 2, -up, 'C', x - w / 2, -up - h * 1.28, x + w / 2, -up - h * 1.28, x + w / 2, -up, 'Z')
        self.solid(d, colour)
        if ribs:
            self.mark(''.join(trace('M', x + w * k, -up, 'Q', x + w * k * 1.05, -up - h * .7, x, -up - h * .955) for k in (-.26, 0, .26)), 'none',
                      f'stroke="{mix(colour, INK, .5)}" stroke-opacity=".4" stroke-width="2"')
        return self.shine(x + w * .22, up + h * .58, w * .08, h * .17)

    def onion(self, x, up, w, h, colour, stripes=None):
        """bulbous dome that ends in a point"""
        e = w / 2
        d = (trace('M', x - e * .62, -up, 'C', x - e * 1.45, -up - h * .34, x - e * .92, -up - h * .62, x - e * .34, -up - h * .76, 'Q', x - e * .06,
                   -up - h * .85, x, -up - h, 'Q', x + e * .06, -up - h * .85, x + e * .34, -up - h * .76, 'C', x + e * .92, -up - h * .62, x
                   + e * 1.45, -up - h * .34, x + e * .62, -up, 'Z'))
        self.solid(d, colour)
        if stripes:
            for k in (-.72, -.1, .52):
                a, b = k, k + .30
                self.mark(trace('M', x + e * .6 * a, -up, 'Q', x + e * 1.25 * a, -up - h * .42, x, -up - h * .92, 'Q', x + e * 1.25 * b,
                                -up - h * .42, x + e * .6 * b, -up, 'Z'), stripes)
        return self.shine(x + e * .46, up + h * .46, w * .08, h * .12)

    def cone(self, x, up, w, h, colour):
        """round pointed roof"""
        d = trace('M', x - w / 2, -up, 'L', x, -up - h, 'L', x + w / 2, -up, 'Q', x, -up + w * .13, x - w / 2, -up, 'Z')
        return self.solid(d, colour)

    # ---- ornaments

    def ball(self, x, up, r, colour=GOLD):
        return self.solid(disc(x, up, r), colour).shine(x + r * .3, up + r * .35, r * .22, r * .22)

    def bell(self, x, up, colour=GOLD):
        d = trace('M', x - 9, -up, 'q', 3, -4, 3, -12, 'q', 1, -8, 6, -8, 'q', 5, 0, 6, 8, 'q', 0, 8, 3, 12, 'Z')
        return self.solid(d, colour)

    def finial(self, x, up, h, colour=GOLD):
        """a needle with a ball: the end of every proud roof"""
        self.solid(line([(x - 2.6, up - 1), (x - .8, up + h), (x + .8, up + h), (x + 2.6, up - 1)]), colour)
        return self.solid(disc(x, up + h * .36, max(3.4, h * .15)), colour)

    def flag(self, x, up, colour, h=34):
        self.solid(box(x, up, 3.6, h), '#8A6A4A')
        return self.solid(trace('M', x + 1, -up - h, 'Q', x + 11, -up - h - 6, x + 18, -up - h + 1, 'T', x + 32, -up - h + 2, 'V', -up - h + 17, 'Q',
                                x + 24, -up - h + 20, x + 17, -up - h + 15, 'T', x + 1, -up - h + 15, 'Z'), colour)

    def shine(self, x, up, rx, ry):
        return self.mark(trace('M', x - rx, -up, 'a', rx, ry, 0, 1, 1, 2 * rx, 0, 'a', rx, ry, 0, 1, 1, -2 * rx, 0, 'Z'), WHITE,
                         'opacity=".55"')

    def stroke(self, d, colour, width):
        """a rope, rail or beam, with the outline around it"""
        path = f'fill="none" stroke-linecap="round" stroke-linejoin="round"'
        self.parts.append((('stroke', d, width), f'<path d="{d}" {path} stroke="{colour}" stroke-width="{num(width)}"/>', (0, 0, 1, 1)))
        return self

    def thread(self, d, colour, width):
        """something too thin for an outline, which still belongs to the dark shape"""
        self.parts.append((('thread', d, width), f'<path d="{d}" fill="none" stroke="{colour}" stroke-width="{num(width)}"/>', (0, 0, 1, 1)))
        return self

    # ---- drawing

    def outline(self, colour, width, size=1):
        """the shape of all solid parts together, grown by width"""
        out = ''
        for d, _, (x, up, s, turn) in self.parts:
            if d is None:
                continue
            place = f'transform="translate({num(x)} {num(-up)}) scale({s * turn:.3f} {s:.3f})"' if (x, up, s, turn) != (0, 0, 1, 1) else ''
            grow = 2 * width / s / size
            if isinstance(d, tuple):
                out += f'<path {place} d="{d[1]}" fill="none" stroke-width="{num(d[2] + (grow if d[0] == "stroke" else 0))}"/>'
            else:
                out += f'<path {place} d="{d}" stroke-width="{num(grow)}"/>'
        return f'<g fill="{colour}" stroke="{colour}" stroke-linejoin="round" stroke-linecap="round">{out}</g>'

    def svg(self, x, y, size=1, outline=INK, width=4, flip=False):
        """drawn with the middle of its foot at (x, y)"""
        body = ''
        for _, svg, (px, up, s, turn) in self.parts:
            body += (svg if (px, up, s, turn) == (0, 0, 1, 1)
                     else f'<g transform="translate({num(px)} {num(-up)}) scale({s * turn:.3f} {s:.3f})">{svg}</g>')
        turn = '-' if flip else ''
        return f'<g transform="translate({num(x)} {num(y)}) scale({turn}{size:.3f} {size:.3f})">{self.outline(outline, width, size) if width else ""}{body}</g>'


def box(x, up, w, h, r=0):
    if r:
        r = min(r, w / 2, h / 2)
        return (trace('M', x - w / 2 + r, -up, 'h', w - 2 * r, 'a', r, r, 0, 0, 0, r, -r, 'v', 2 * r - h, 'a', r, r, 0, 0, 0, -r, -r, 'h', 2 * r - w,
                      'a', r, r, 0, 0, 0, -r, r, 'v', h - 2 * r, 'a', r, r, 0, 0, 0, r, r, 'Z'))
    return trace('M', x - w / 2, -up, 'h', w, 'v', -h, 'h', -w, 'Z')


def disc(x, up, r):
    return trace('M', x - r, -up, 'a', r, r, 0, 1, 0, 2 * r, 0, 'a', r, r, 0, 1, 0, -2 * r, 0, 'Z')


def opening(x, up, w, h, kind='arch'):
    """the shape of a window, door or passage"""
    if kind == 'round':
        return disc(x, up + h / 2, w / 2)
    if kind in ('arch', 'slit'):
        r = w / 2
        return trace('M', x - r, -up, 'V', -up - max(0, h - r), 'a', r, r, 0, 0, 1, w, 0, 'V', -up, 'Z')
    if kind == 'point':                                  # pointed, as in the east and in old churches
        return trace('M', x - w / 2, -up, 'V', -up - h * .55, 'Q', x - w / 2, -up - h * .82, x, -up - h, 'Q', x + w / 2, -up - h * .82, x + w / 2,
                     -up - h * .55, 'V', -up, 'Z')
    return box(x, up, w, h, min(3, w * .2))
