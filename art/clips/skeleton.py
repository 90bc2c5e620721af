"""Skeletons: parts with a picture each, and clips that move them.

A clip shows exactly the parts that it moves. Movements are relative to how a part rests: x and y add to its place,
turn adds degrees, size (or wide and high) multiplies, alpha fades. Parents carry their parts along, alpha included.
A movement is a number, or keys: time in ms, value, and how the value is reached from the key before.

    c.move(lid, turn=[(0, 0), (200, -8), (500, 0, 'bounce')], alpha=.8)
"""
import math

from kit import at

ALL = {}                                                        # name to skeleton, drawn by the scenes
MOVEMENTS = ('x', 'y', 'turn', 'wide', 'high', 'alpha', 'picture')


def skeleton(name, atlas=None, middle=(0, 0)):
    """For a function that draws the skeleton and its clips. Skeletons with many pictures in common share an atlas.
    middle = where the middle of its clips lies from the origin."""
    def register(draw):
        assert name not in ALL, f'two skeletons are called {name}'
        ALL[name] = Skeleton(name, atlas or name, middle)
        draw(ALL[name])
        return draw
    return register


def _bounce(t):
    for until, middle, height in ((.3636, 0, 0), (.7273, .5455, .75), (.9091, .8182, .9375), (2, .9545, .9844)):
        if t < until:
            return height + 7.5625 * (t - middle) ** 2


# The curves by which a key is reached. engine/clips.cpp knows the same ones.
CURVES = {
    'smooth': lambda t: t * t * (3 - 2 * t),
    'linear': lambda t: t,
    'in': lambda t: t * t,
    'out': lambda t: t * (2 - t),
    'back': lambda t: 1 + 2.70158 * (t - 1) ** 3 + 1.70158 * (t - 1) ** 2,
    'bounce': _bounce,
    'jump': lambda t: 0,
}


class Picture:
    """A drawing around its own origin, the point that a part turns and grows around. reach = how far it spreads at most;
    what stays empty is cut away when it is packed. density = pixels for a unit: less than 1 for soft light.
    alike = the turn after which it looks the same."""

    def __init__(self, drawing, reach, reach_y=None, density=1, alike=360):
        self.drawing, self.density, self.alike = drawing, density, alike
        self.reach = math.ceil(reach) + 8, math.ceil(reach_y or reach) + 8

    def frame(self):
        """width, height and drawing, as the workshop draws it"""
        x, y = (reach * self.density for reach in self.reach)
        return math.ceil(2 * x), math.ceil(2 * y), at(x, y, self.drawing, float(self.density))


class Part:
    def __init__(self, name, picture, carrier, x, y, turn, size):
        self.name, self.picture, self.carrier = name, picture, carrier
        self.x, self.y, self.turn, self.size = x, y, turn, size


class Clip:
    def __init__(self, name, ms, size, loop):
        self.name, self.ms, self.size, self.loop = name, ms, size, loop
        self.tracks = {}                                        # (part, movement) to keys

    def move(self, *parts, **movements):
        """Moves parts; what was said before about the same movement no longer counts."""
        size = movements.pop('size', None)
        if size is not None:
            movements = {'wide': size, 'high': size, **movements}
        for part in parts:
            self.tracks.setdefault((part, 'alpha'), [(0, 1, 'smooth')])
            for movement, keys in movements.items():
                self.tracks[part, movement] = self._keys(part, movement, keys)

    def _keys(self, part, movement, keys):
        assert movement in MOVEMENTS, movement
        if not isinstance(keys, list):
            keys = [(0, keys)]
        keys = [(round(time), value, *(curve or ['smooth'])) for time, value, *curve in keys]
        times = [key[0] for key in keys]
        assert times == sorted(times) and times[-1] <= self.ms, f'{self.name}: {part.name} {movement} {keys}'
        return keys

    def show(self, *parts):
        """parts that don't move"""
        self.move(*parts)

    def value(self, part, movement, time):
        keys = self.tracks.get((part, movement))
        if not keys:
            return {'wide': 1, 'high': 1, 'picture': part.picture}.get(movement, 0)
        before = keys[0]
        for key in keys[1:]:
            if time < key[0]:
                if movement == 'picture' or time <= before[0]:
                    return before[1]
                return before[1] + (key[1] - before[1]) * CURVES[key[2]]((time - before[0]) / (key[0] - before[0]))
            before = key
        return before[1]


class Skeleton:
    def __init__(self, name, atlas, middle):
        self.name, self.atlas, self.middle = name, atlas, middle
        self.parts, self.clips, self.pictures, self.skins = {}, {}, {}, {}

    def picture(self, name, picture):
        """a picture that parts can change to"""
        self.pictures.setdefault(name, picture)
        return name

    def part(self, name, picture=None, carrier=None, x=0, y=0, turn=0, size=1):
        """a part in front of all earlier ones; picture = a Picture, or the name of one that the skeleton has"""
        assert name not in self.parts, f'{self.name}: two parts are called {name}'
        if isinstance(picture, Picture):
            picture = self.picture(name, picture)
        self.parts[name] = Part(name, picture, carrier, x, y, turn, size)
        return self.parts[name]

    def parts_like(self, name, pictures, count, **rest):
        """count parts for sparks, bits and drops, which take the pictures in turn"""
        names = [self.picture(f'{name}-{i}' if len(pictures) > 1 else name, picture) for i, picture in enumerate(pictures)]
        return [self.part(f'{name}{i + 1}', names[i % len(names)], **rest) for i in range(count)]

    def skin(self, name, pictures):
        """another look: {picture: the one that shows in its place}"""
        self.skins[name] = pictures

    def clip(self, name, ms, size, loop=False):
        assert name not in self.clips, f'{self.name}: two clips are called {name}'
        self.clips[name] = Clip(name, ms, size, loop)
        return self.clips[name]

    def pose(self, clip, time):
        """what shows at a moment: (picture, its matrix, alpha) from back to front"""
        places = {}
        for part in self.parts.values():
            if (part, 'alpha') not in clip.tracks:
                places[part] = (1, 0, 0, 1, 0, 0), 0
                continue
            x, y, turn, wide, high, alpha, picture = (clip.value(part, movement, time) for movement in MOVEMENTS)
            alike = self.pictures[picture].alike if picture else 360
            angle = math.radians(math.remainder(part.turn + turn, alike))
            cos, sin, wide, high = math.cos(angle), math.sin(angle), wide * part.size, high * part.size
            own = cos * wide, sin * wide, -sin * high, cos * high, part.x + x, part.y + y
            if part.carrier:
                (a, b, c, d, e, f), carried = places[part.carrier]
                own = (a * own[0] + c * own[1], b * own[0] + d * own[1], a * own[2] + c * own[3], b * own[2] + d * own[3],
                       a * own[4] + c * own[5] + e, b * own[4] + d * own[5] + f)
                alpha *= carried
            places[part] = own, alpha
            if picture and alpha > .004 and abs(own[0] * own[3] - own[1] * own[2]) > 1e-4:
                yield picture, own, min(1, alpha)
