"""What players collect in each city, in the order of the cities."""
from .icons import icon
from .svg import INK, at, gradient, hue, path, points
from .goods import square


def pyramid(w, h):
    left, right = points((0, -40), (-44, 36), (12, 36)), points((0, -40), (12, 36), (44, 30))
    whole = points((0, -40), (-44, 36), (12, 36), (44, 30))
    layers = ''.join(f'M{-44 * k:g} {-40 + 76 * k:g}H{12 * k:g}L{44 * k:g} {-40 + 70 * k:g}' for k in (.25, .5, .75))
    drawing = at(0, 4, path(whole, INK, (INK, 8), opacity=.35)) + path(whole, INK, (INK, 8)) + path(left, '#E8A23A') + path(right, '#FFD974')
    return square(w, h, drawing + path(layers, outline=('#8A5210', 2.5), stroke_opacity=.5))


def umbrella(w, h):
    canopy = 'M-44 4A44 42 0 0 1 44 4Q33 -7 22 4Q11 -7 0 4Q-11 -7 -22 4Q-33 -7 -44 4Z'
    stick = 'M0 -43V32A9 9 0 0 1 -18 32'
    pale = 'M0 -38Q-22 -26 -22 4Q-11 -7 0 4ZM0 -38A44 42 0 0 1 44 4Q33 -7 22 4Q22 -26 0 -38Z'
    drawing = path(stick, outline=(INK, 12)) + path(stick, outline=('#F2B46E', 5.5))
    drawing += path(canopy, INK, (INK, 7)) + path(canopy, gradient('#FF7A6E', '#D81F3C')) + path(pale, gradient('#FFFFFF', '#FFE0D8'))
    return square(w, h, at(0, 1, drawing, .96, 12))


ITEMS = [umbrella, 'palm-tree', 'soccer-ball', 'pretzel', 'croissant', 'nesting-dolls', 'performing-arts', 'nazar-amulet',
         'red-paper-lantern', 'elephant', 'tulip', 'mantelpiece-clock', 'taxi', 'long-drum', 'amphora', 'four-leaf-clover', 'classical-building',
         'cactus', 'lion', 'maple-leaf', 'clapper-board', 'camel', pyramid, ('auto-rickshaw', hue(85)), ('guitar', hue(48)), 'kangaroo',
         'steaming-bowl', 'high-heeled-shoe', 'violin', 'cherry-blossom', 'lotus', 'hot-beverage', 'panda', 'eagle', 'dragon']


def collectible(w, h, city):
    """the thing that is collected in a city, numbered from 1"""
    item = ITEMS[city - 1]
    if callable(item):
        return item(w, h)
    name, paint = item if isinstance(item, tuple) else (item, None)
    return icon(w, h, name, paint=paint)
