"""Shapes, gradients and filters as SVG text. A drawing is a string, and drawings are joined with +."""
import hashlib
import re

INK = '#1E1450'      # outlines and shadows


def num(value):
    return f'{value:.2f}'.rstrip('0').rstrip('.') if isinstance(value, float) else str(value)


def mix(a, b, part):
    """the colour between a and b"""
    return '#' + ''.join('%02X' % round(int(a[i:i+2], 16) * (1 - part) + int(b[i:i+2], 16) * part) for i in (1, 3, 5))


# ---- definitions: each is kept once, under a name made from its own text

_definitions = {}


def define(text):
    """keeps a gradient, filter, clip or symbol; '@' in its text stands for its name, which is returned"""
    name = 'd' + hashlib.md5(text.encode()).hexdigest()[:12]
    _definitions.setdefault(name, text.replace('@', name))
    return name


def document(width, height, drawing, margin=0):
    """the SVG file of a drawing, with the definitions that it uses"""
    used, new = {}, drawing
    while names := [n for n in dict.fromkeys(re.findall(r'#(d[0-9a-f]{12})\b', new)) if n not in used]:
        used |= {n: _definitions[n] for n in names}
        new = ''.join(used[n] for n in names)
    w, h = width + 2 * margin, height + 2 * margin
    return (f'<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="{w}" height="{h}" '
            f'viewBox="{-margin} {-margin} {w} {h}"><defs>{"".join(used.values())}</defs>{drawing}</svg>')


# ---- pictures in pictures

stickers = {}


def sticker(x, y, w, h, drawing):
    """A drawing that is painted on its own first and then set in as a picture, with its corner at x, y. Filters cost by the
    size of the whole picture, so icons on a large one are set in this way."""
    name = 'sticker-' + hashlib.md5(document(w, h, drawing).encode()).hexdigest()[:12]
    stickers[name] = w, h, drawing
    return f'<image x="{round(x)}" y="{round(y)}" width="{w}" height="{h}" href="{name}"/>'


# ---- paint

def _stops(stops):
    text = ''
    for i, stop in enumerate(stops):
        offset, colour, *opacity = (i / (len(stops) - 1), stop) if isinstance(stop, str) else stop
        text += f'<stop offset="{num(float(offset))}" stop-color="{colour}"' + (f' stop-opacity="{opacity[0]}"' if opacity else '') + '/>'
    return text


def gradient(*stops, sideways=False):
    """from top to bottom; a stop is a colour, or (place from 0 to 1, colour, opacity)"""
    end = 'x2="1" y2="0"' if sideways else 'x2="0" y2="1"'
    return f'url(#{define(f"""<linearGradient id="@" x1="0" y1="0" {end}>{_stops(stops)}</linearGradient>""")})'


def radial(*stops, cx=.64, cy=.26, r=.86):
    """from a point outwards; by default lit from the upper right"""
    return f'url(#{define(f"""<radialGradient id="@" cx="{cx}" cy="{cy}" r="{r}">{_stops(stops)}</radialGradient>""")})'


def around(x, y, r, *stops):
    """from a point of the drawing outwards, the same for all shapes painted with it"""
    place = f'gradientUnits="userSpaceOnUse" cx="{num(x)}" cy="{num(y)}" r="{num(r)}"'
    return f'url(#{define(f"""<radialGradient id="@" {place}>{_stops(stops)}</radialGradient>""")})'


# ---- shapes. Further attributes as keywords: opacity=.5, filter=..., outline=(colour, width)

def _style(fill, outline, more):
    text = f'fill="{fill}"'
    if outline:
        text += f' stroke="{outline[0]}" stroke-width="{num(outline[1])}" stroke-linejoin="round" stroke-linecap="round"'
    return text + ''.join(f' {key.replace("_", "-")}="{value}"' for key, value in more.items())


def box(x, y, w, h, r, fill, outline=None, **more):
    r = max(0, min(r, w / 2, h / 2))
    return f'<rect x="{num(x)}" y="{num(y)}" width="{num(w)}" height="{num(h)}" rx="{num(r)}" {_style(fill, outline, more)}/>'


def box_path(x, y, w, h, r):
    """path text of a box with round corners, for holes"""
    corner = lambda dx, dy: f'a{num(r)} {num(r)} 0 0 1 {num(dx)} {num(dy)}'
    return (f'M{num(x + r)} {num(y)}h{num(w - 2 * r)}{corner(r, r)}v{num(h - 2 * r)}{corner(-r, r)}'
            f'h{num(2 * r - w)}{corner(-r, -r)}v{num(2 * r - h)}{corner(r, -r)}Z')


def circle(cx, cy, r, fill, outline=None, **more):
    return f'<circle cx="{num(cx)}" cy="{num(cy)}" r="{num(r)}" {_style(fill, outline, more)}/>'


def oval(cx, cy, rx, ry, fill, outline=None, **more):
    return f'<ellipse cx="{num(cx)}" cy="{num(cy)}" rx="{num(rx)}" ry="{num(ry)}" {_style(fill, outline, more)}/>'


def path(d, fill='none', outline=None, **more):
    return f'<path d="{d}" {_style(fill, outline, more)}/>'


def points(*xy):
    """path text of straight lines through the points, closed"""
    return 'M' + 'L'.join(f'{num(x)} {num(y)}' for x, y in xy) + 'Z'


def group(drawing, **more):
    return '<g' + ''.join(f' {key.replace("_", "-")}="{value}"' for key, value in more.items()) + f'>{drawing}</g>'


def at(x, y, drawing, scale=1, turn=0, flip=False):
    """the drawing moved to x, y, and there turned, scaled and flipped from left to right"""
    text = f'translate({num(x)} {num(y)})' + (f' rotate({num(turn)})' if turn else '')
    if flip or scale != 1:
        text += f' scale({num(float(-scale if flip else scale))} {num(float(scale))})'
    return group(drawing, transform=text)


def paired(drawing):
    """a right half and its mirror image"""
    return drawing + at(0, 0, drawing, flip=True)


def clipped(shape, drawing):
    """only what lies inside the shape"""
    return group(drawing, clip_path=f'url(#{define(f"""<clipPath id="@">{shape}</clipPath>""")})')


# ---- filters

def _filter(steps, grow=20, colours='sRGB'):
    box_ = f'x="-{grow}%" y="-{grow}%" width="{100 + 2 * grow}%" height="{100 + 2 * grow}%"'
    return f'url(#{define(f"""<filter id="@" {box_} color-interpolation-filters="{colours}">{steps}</filter>""")})'


def _matrix(*rows):
    return f'<feColorMatrix values="{" ".join(" ".join(num(v) for v in row) for row in rows)}"/>'


def blurred(amount):
    return _filter(f'<feGaussianBlur stdDeviation="{amount}"/>', 30)


def greyed():
    """for what can't be used now"""
    return _filter('<feColorMatrix type="saturate" values="0"/>'
                   + _matrix((.72, 0, 0, 0, .2), (0, .73, 0, 0, .21), (0, 0, .78, 0, .24), (0, 0, 0, 1, 0)))


def tinted(colour, amount=1):
    """moves every colour towards this one; 1 leaves only the shape"""
    keep = 1 - amount
    r, g, b = (int(colour[i:i+2], 16) / 255 * amount for i in (1, 3, 5))
    return _filter(_matrix((keep, 0, 0, 0, r), (0, keep, 0, 0, g), (0, 0, keep, 0, b), (0, 0, 0, 1, 0)))


def whitened(dark=.8):
    """white with soft shadows, for art that the game tints; dark = what black becomes"""
    part = 1 - dark
    row = (.33 * part, .45 * part, .22 * part, 0, dark)
    return _filter(_matrix(row, row, row, (0, 0, 0, 1, 0)))


def hue(degrees):
    return _filter(f'<feColorMatrix type="hueRotate" values="{degrees}"/>')


def outlined(width=3, colour=INK, drop=4, shade=.35):
    """an even outline around any picture, stronger colours, and a shadow below it"""
    r, g, b = (int(colour[i:i+2], 16) / 255 for i in (1, 3, 5))
    return _filter(
        f'<feMorphology in="SourceAlpha" operator="dilate" radius="{num(width * .55)}"/>'
        f'<feGaussianBlur stdDeviation="{num(width * .55)}"/>'
        f'<feComponentTransfer><feFuncA type="linear" slope="{num(max(2.5, width * 1.6))}" intercept="-0.25"/></feComponentTransfer>'
        f'<feColorMatrix values="0 0 0 0 {r:.3f} 0 0 0 0 {g:.3f} 0 0 0 0 {b:.3f} 0 0 0 1 0" result="line"/>'
        '<feColorMatrix in="SourceGraphic" type="saturate" values="1.28"/><feComponentTransfer result="art">'
        + ''.join(f'<feFunc{c} type="linear" slope="1.07" intercept=".015"/>' for c in 'RGB') + '</feComponentTransfer>'
        f'<feOffset in="line" dy="{drop}"/><feColorMatrix values="1 0 0 0 0 0 1 0 0 0 0 0 1 0 0 0 0 0 {shade} 0" result="shadow"/>'
        '<feMerge><feMergeNode in="shadow"/><feMergeNode in="line"/><feMergeNode in="art"/></feMerge>')
