"""Icons of the icon set, with the game's outline, and country flags."""
import functools
import json
import re

from . import packages
from .svg import INK, at, define, group, num, outlined, sticker


@functools.cache
def _icons():
    return json.loads(packages.ICONS.read_text())['icons']


def _own_names(body, prefix):
    """gradients of different icons must not share a name"""
    body = re.sub(r'id="([^"]+)"', rf'id="{prefix}-\1"', body)
    return re.sub(r'(url\(#|href="#)([^)"]+)', rf"\g<1>{prefix}-\2", body)


@functools.cache
def _symbol(name):
    body = _own_names(_icons()[name]['body'], name).replace('0 0 0 127 0', '0 0 0 1 0')      # keeps its edges smooth
    return define(f'<g id="@">{body}</g>')


def emoji(name, cx, cy, size, outline=3, drop=4, colour=INK, turn=0, paint=None):
    """The icon with its middle at cx, cy. outline = width (0: none), drop = how far the shadow lies below,
    paint = a filter for the icon itself, as greyed() or tinted(...)."""
    drawing = group(f'<use href="#{_symbol(name)}"/>', transform=f'translate({num(cx)} {num(cy)})' + (f' rotate({turn})' if turn else '')
                    + f' scale({num(size / 32)}) translate(-16 -16)')
    if paint:
        drawing = group(drawing, filter=paint)
    return group(drawing, filter=outlined(outline, colour, drop)) if outline else drawing


def icon(w, h, name, **how):
    """an icon that fills a frame, outline and shadow included"""
    size = min(w, h)
    line = how.pop('outline', 2 if size < 50 else 3 if size < 200 else 4)
    drop = how.pop('drop', 2 if size < 50 else 4)
    return emoji(name, w / 2, (h - drop) / 2, size - 2 * line - drop, outline=line, drop=drop, **how)


def placed(name, cx, cy, size, outline=3, drop=0, turn=0, **how):
    """emoji() for large pictures, where filters would take long"""
    room = round(size * (1.4 if turn else 1.04) + 4 * outline + 2 * drop + 4)
    return sticker(cx - room / 2, cy - room / 2, room, room, emoji(name, room / 2, room / 2, size, outline, drop, turn=turn, **how))


@functools.cache
def _flag(country):
    text = (packages.FLAGS / f'{country}.svg').read_text()
    return define(f'<g id="@">{_own_names(re.search(r"<svg[^>]*>(.*)</svg>", text, re.S)[1], "flag-" + country)}</g>')


def flag(w, h, country):
    """a country's flag without edge; country = its two letters"""
    return group(f'<use href="#{_flag(country)}"/>', transform=f'scale({num(w / 640)} {num(h / 480)})')
