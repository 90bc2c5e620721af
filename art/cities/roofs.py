"""The roof that a city puts on everything: on its towers, halls, gates and houses."""
from cities.figure import num
from cities.sights import stupa
from kit import INK, mix


def top(f, s, x, up, w, h):
    """s.top over a wall so wide that ends at that height"""
    kind, c = s.top, s.roof
    if kind == 'gable':
        f.gable(x, up, w + 12, h, c)
    elif kind == 'hip':
        f.hip(x, up, w + 14, h * .72, c, .45)
    elif kind == 'mansard':
        f.hip(x, up, w + 6, h * .62, c, .82).ledge(x, up + h * .62, w * .80, 6, s.trim)
        if w > 60:
            f.windows(x, up + 2, w * .76, h * .56, max(2, round(w / 34)), 1, 'round', .5)
    elif kind == 'step':                                   # stepped gable of old merchants
        for i in range(4):
            f.wall(x, up + i * h / 4, w * (1 - i * .24), h / 4 + 1, s.walls).ledge(x, up + (i + 1) * h / 4 - 3, w * (1 - i * .24) + 4, 5, s.trim)
    elif kind == 'dome':
        f.ledge(x, up, w + 8, 7, s.trim).dome(x, up + 7, w * .92, h * .72, c).finial(x, up + h * .72, h * .34)
    elif kind == 'onion':
        f.ledge(x, up, w + 8, 7, s.trim).onion(x, up + 7, w * .92, h * .96, c, s.stripe).finial(x, up + h * .94, 20)
    elif kind == 'flare':
        f.flare(x, up, w * 1.42 + 10, h * .62, c, .5)
    elif kind == 'stupa':
        f.flare(x, up, w * 1.22 + 8, h * .34, c, .7)
        stupa(f, x, up + h * .30, w * .56, h * .92)
    elif kind == 'spire':
        f.ledge(x, up, w + 8, 7, s.trim).gable(x, up + 7, w * .88, h * 1.05, c).finial(x, up + h * 1.02, 20)
    elif kind == 'cone':
        f.ledge(x, up, w + 8, 7, s.trim).cone(x, up + 7, w * 1.04, h * .9, c).finial(x, up + h * .88, 18)
    elif kind == 'crenel':
        f.ledge(x, up, w + 10, 8, s.trim).crenels(x, up + 8, w + 8, s.walls, max(10, h * .18))
    elif kind == 'deco':                                   # rounded steps with a fin
        f.wall(x, up, w * .76, h * .28, s.walls).ledge(x, up + h * .28, w * .84, 6, s.roof).wall(x, up + h * .28, w * .16 + 4, h * .5, s.roof)
        f.finial(x, up + h * .76, 18)
    elif kind == 'garden':                                 # flat roof with trees on it
        f.ledge(x, up, w + 10, 8, s.trim)
        for i in range(max(2, round(w / 26))):
            f.ball(x + (i - (max(2, round(w / 26)) - 1) / 2) * 22, up + 16, 10, '#43B05A')
    else:                                                  # thatch
        f.hip(x, up, w + 26, h * .7, c, .2)
        f.mark(''.join(f'M{num(x + k * (w + 26) / 2)} {num(-up)}l4 8l4 -8' for k in (-.98, -.8, -.6, -.4, -.2, 0, .2, .4, .6, .8)), mix(c, INK, .3))
    return f


def low_top(f, s, x, up, w, h):
    """what the same city lays over a wide low wing"""
    if s.top in ('flare', 'stupa'):
        return f.flare(x, up - 2, w * 1.2 + 20, h, s.roof, .62)
    if s.top in ('crenel', 'garden', 'deco', 'dome', 'onion'):
        return f.ledge(x, up - 2, w + 8, 8, s.trim)
    return f.hip(x, up, w + 12, h, s.roof, .76)
