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
STONE = '#E9DFCB'
DARK = '#3A2A6E'


def num(value):
    return f'{value:.1f}'.rstrip('0').rstrip('.')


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
    def __init__(self, glass=GLASS):
        self.glass = glass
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
        return self.solid(line([(x - w / 2, up), (x - t / 2, up + h), (x + t / 2, up + h), (x + w / 2, up)]), colour)

    def ledge(self, x, up, w, h, colour):
        """cornice, plinth or step: a thin plate with round corners"""
        return self.solid(box(x, up, w, h, min(h / 2, 4)), colour)

    def steps(self, x, up, w, count, colour, h=6):
        for i in range(count):
            self.ledge(x, up + i * h, w - i * 16, h, colour)
        return self

    def columns(self, x, up, w, h, count, colour, behind=None):
        """a row of columns before a shady wall"""
        self.solid(box(x, up, w, h), behind or mix(colour, INK, .55))
        thick = w / count * .50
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
        return self.mark(panes, gradient(mix(self.glass, WHITE, .35), mix(self.glass, '#1E58D8' if self.glass == GLASS else '#FF8A1E', .38)), frame).mark(glints, WHITE, 'opacity=".65"')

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
        d = (f'M{num(x - e)} {num(-up - r)}Q{num(x - e * .72)} {num(-up - 2)} {num(x - t)} {num(-up - h)}H{num(x + t)}'
             f'Q{num(x + e * .72)} {num(-up - 2)} {num(x + e)} {num(-up - r)}Q{num(x + e * .8)} {num(-up + h * .10)} {num(x + e * .5)} {num(-up)}'
             f'H{num(x - e * .5)}Q{num(x - e * .8)} {num(-up + h * .10)} {num(x - e)} {num(-up - r)}Z')
        self.solid(d, colour)
        seams = ''.join(f'M{num(x + t * k)} {num(-up - h)}Q{num(x + e * .46 * k)} {num(-up - h * .3)} {num(x + e * .66 * k)} {num(-up - 2)}' for k in (-.8, -.4, 0, .4, .8))
        return self.mark(seams, 'none', f'stroke="{mix(colour, INK, .5)}" stroke-opacity=".5" stroke-width="2"')

    def dome(self, x, up, w, h, colour, ribs=True):
        d = f'M{num(x - w / 2)} {num(-up)}C{num(x - w / 2)} {num(-up - h * 1.28)} {num(x + w / 2)} {num(-up - h * 1.28)} {num(x + w / 2)} {num(-up)}Z'
        self.solid(d, colour)
        if ribs:
            self.mark(''.join(f'M{num(x + w * k)} {num(-up)}Q{num(x + w * k * 1.05)} {num(-up - h * .7)} {num(x)} {num(-up - h * .955)}' for k in (-.26, 0, .26)), 'none',
                      f'stroke="{mix(colour, INK, .5)}" stroke-opacity=".4" stroke-width="2"')
        return self.shine(x + w * .22, up + h * .58, w * .08, h * .17)

    def onion(self, x, up, w, h, colour, stripes=None):
        """bulbous dome that ends in a point"""
        e = w / 2
        d = (f'M{num(x - e * .62)} {num(-up)}C{num(x - e * 1.45)} {num(-up - h * .34)} {num(x - e * .92)} {num(-up - h * .62)} {num(x - e * .34)} {num(-up - h * .76)}'
             f'Q{num(x - e * .06)} {num(-up - h * .85)} {num(x)} {num(-up - h)}Q{num(x + e * .06)} {num(-up - h * .85)} {num(x + e * .34)} {num(-up - h * .76)}'
             f'C{num(x + e * .92)} {num(-up - h * .62)} {num(x + e * 1.45)} {num(-up - h * .34)} {num(x + e * .62)} {num(-up)}Z')
        self.solid(d, colour)
        if stripes:
            for k in (-.72, -.1, .52):
                a, b = k, k + .30
                self.mark(f'M{num(x + e * .6 * a)} {num(-up)}Q{num(x + e * 1.25 * a)} {num(-up - h * .42)} {num(x)} {num(-up - h * .92)}'
                          f'Q{num(x + e * 1.25 * b)} {num(-up - h * .42)} {num(x + e * .6 * b)} {num(-up)}Z', stripes)
        return self.shine(x + e * .46, up + h * .46, w * .08, h * .12)

    def cone(self, x, up, w, h, colour):
        """round pointed roof"""
        d = f'M{num(x - w / 2)} {num(-up)}L{num(x)} {num(-up - h)}L{num(x + w / 2)} {num(-up)}Q{num(x)} {num(-up + w * .13)} {num(x - w / 2)} {num(-up)}Z'
        return self.solid(d, colour)

    # ---- ornaments

    def ball(self, x, up, r, colour=GOLD):
        return self.solid(disc(x, up, r), colour).shine(x + r * .3, up + r * .35, r * .22, r * .22)

    def finial(self, x, up, h, colour=GOLD):
        """a needle with a ball: the end of every proud roof"""
        self.solid(line([(x - 2.6, up - 1), (x - .8, up + h), (x + .8, up + h), (x + 2.6, up - 1)]), colour)
        return self.solid(disc(x, up + h * .36, max(3.4, h * .15)), colour)

    def flag(self, x, up, colour, h=34):
        self.solid(box(x, up, 3.6, h), '#8A6A4A')
        return self.solid(f'M{num(x + 1)} {num(-up - h)}Q{num(x + 11)} {num(-up - h - 6)} {num(x + 18)} {num(-up - h + 1)}T{num(x + 32)} {num(-up - h + 2)}'
                          f'V{num(-up - h + 17)}Q{num(x + 24)} {num(-up - h + 20)} {num(x + 17)} {num(-up - h + 15)}T{num(x + 1)} {num(-up - h + 15)}Z', colour)

    def shine(self, x, up, rx, ry):
        return self.mark(f'M{num(x - rx)} {num(-up)}a{num(rx)} {num(ry)} 0 1 1 {num(2 * rx)} 0a{num(rx)} {num(ry)} 0 1 1 {num(-2 * rx)} 0Z', WHITE, 'opacity=".55"')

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
            body += svg if (px, up, s, turn) == (0, 0, 1, 1) else f'<g transform="translate({num(px)} {num(-up)}) scale({s * turn:.3f} {s:.3f})">{svg}</g>'
        turn = '-' if flip else ''
        return f'<g transform="translate({num(x)} {num(y)}) scale({turn}{size:.3f} {size:.3f})">{self.outline(outline, width, size) if width else ""}{body}</g>'


def box(x, up, w, h, r=0):
    if r:
        r = min(r, w / 2, h / 2)
        return (f'M{num(x - w / 2 + r)} {num(-up)}h{num(w - 2 * r)}a{num(r)} {num(r)} 0 0 0 {num(r)} {num(-r)}v{num(2 * r - h)}a{num(r)} {num(r)} 0 0 0 {num(-r)} {num(-r)}'
                f'h{num(2 * r - w)}a{num(r)} {num(r)} 0 0 0 {num(-r)} {num(r)}v{num(h - 2 * r)}a{num(r)} {num(r)} 0 0 0 {num(r)} {num(r)}Z')
    return f'M{num(x - w / 2)} {num(-up)}h{num(w)}v{num(-h)}h{num(-w)}Z'


def disc(x, up, r):
    return f'M{num(x - r)} {num(-up)}a{num(r)} {num(r)} 0 1 0 {num(2 * r)} 0a{num(r)} {num(r)} 0 1 0 {num(-2 * r)} 0Z'


def opening(x, up, w, h, kind='arch'):
    """the shape of a window, door or passage"""
    if kind == 'round':
        return disc(x, up + h / 2, w / 2)
    if kind in ('arch', 'slit'):
        r = w / 2
        return f'M{num(x - r)} {num(-up)}V{num(-up - max(0, h - r))}a{num(r)} {num(r)} 0 0 1 {num(w)} 0V{num(-up)}Z'
    if kind == 'point':                                  # pointed, as in the east and in old churches
        return f'M{num(x - w / 2)} {num(-up)}V{num(-up - h * .55)}Q{num(x - w / 2)} {num(-up - h * .82)} {num(x)} {num(-up - h)}Q{num(x + w / 2)} {num(-up - h * .82)} {num(x + w / 2)} {num(-up - h * .55)}V{num(-up)}Z'
    return box(x, up, w, h, min(3, w * .2))
