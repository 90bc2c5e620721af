"""Movements with weight, as keys for Clip.move: things pop, drop, squash, sway, settle and shine."""
import math
import random


def after(*moves):
    """One movement after the other; each takes over where the one before ends."""
    keys = []
    for move in moves:
        keys += [k for k in move if not keys or k[0] > keys[-1][0]]
    return keys


def times(keys, factor):
    return [(k[0], k[1] * factor, *k[2:]) for k in keys]


def pop(at=0, ms=400, peak=1.18, full=1):
    """Size: out of nothing, over the goal and back."""
    return [(at, 0), (at + ms * .5, peak * full, 'out'), (at + ms * .76, full - (peak - 1) * .4 * full), (at + ms, full)]


def shrink(at, ms=250, full=1):
    """Size: swells a little, then is gone."""
    return [(at, full), (at + ms * .35, full * 1.12, 'out'), (at + ms, 0, 'in')]


def beat(ms, by=.08, beats=1, full=1):
    """Size: swells and shrinks, ends as it starts."""
    keys = [(0, full)]
    for i in range(beats):
        keys += [(ms * (i + .5) / beats, full * (1 + by)), (ms * (i + 1) / beats, full)]
    return keys


def sway(ms, by, beats=1, start=0):
    """To one side, to the other, back: ends as it starts."""
    keys, beat_ms = [(start, 0)], (ms - start) / beats
    for i in range(beats):
        at = start + beat_ms * i
        keys += [(at + beat_ms * .25, by), (at + beat_ms * .75, -by), (at + beat_ms, 0)]
    return keys


def bob(ms, by, beats=1):
    """There and back."""
    keys = [(0, 0)]
    for i in range(beats):
        keys += [(ms * (i + .5) / beats, by), (ms * (i + 1) / beats, 0)]
    return keys


def shake(at, ms, by, swings=5):
    """A rattle that dies away."""
    keys = [(at, 0)]
    for i in range(1, swings):
        keys.append((at + ms * i / swings, by * (1 - (i - 1) / swings) * (1 if i % 2 else -1)))
    return keys + [(at + ms, 0)]


def turn(ms, degrees=360, at=0):
    return [(at, 0), (at + ms, degrees, 'linear')]


def fade(*keys):
    """Alpha keys that change evenly."""
    return [(at, value, 'linear') for at, value in keys]


def flash(at, ms, full=1, rise=.3):
    """Alpha: nothing, full, nothing."""
    return [(at, 0), (at + ms * rise, full, 'out'), (at + ms, 0, 'smooth')]


def drop(at, ms, height, bounces=2):
    """y: falls from above, bounces, rests. The first landing comes at 42 % of the time."""
    fall = ms * .42
    keys, time, hop = [(at, -height), (at + fall, 0, 'in')], at + fall, height * .16
    share = ms * .58 / sum(.6 ** i for i in range(bounces))
    for i in range(bounces):
        half = share * .6 ** i / 2
        keys += [(time + half, -hop, 'out'), (time + 2 * half, 0, 'in')]
        time, hop = time + 2 * half, hop * .3
    return keys


def land(clip, part, at, ms, height, bounces=2, squash=.16, **more):
    """Drops a part that stands on its origin: it falls, squashes when it lands, bounces, rests."""
    keys = drop(at, ms, height, bounces)
    wide, high = [(at, 1 - squash * .5)], [(at, 1 + squash * .6)]
    for n, (time, value, *_) in enumerate(k for k in keys[1:] if k[1] == 0):
        much = squash * .5 ** n
        room = min(45, ms * .06)
        wide += [(time - 1, wide[-1][1]), (time + room, 1 + much, 'out'), (time + room * 2.4, 1)]
        high += [(time - 1, high[-1][1]), (time + room, 1 - much, 'out'), (time + room * 2.4, 1)]
    end = clip.ms
    clip.move(part, y=keys, wide=[k for k in wide if k[0] <= end], high=[k for k in high if k[0] <= end], **more)


def fling(clip, part, at, ms, angle, distance, fall=0, spin=0, size=1, fade_at=.6):
    """Throws a bit from the middle: it flies out, falls, spins and fades."""
    x, y = math.cos(math.radians(angle)) * distance, math.sin(math.radians(angle)) * distance
    moves = {'x': [(at, 0), (at + ms, x, 'out')],
             'size': [(at, 0), (at + ms * .15, size, 'out'), (at + ms * fade_at, size), (at + ms, 0, 'in')]}
    if fall:
        top = at + ms * .4
        moves['y'] = [(at, 0), (top, y, 'out'), (at + ms, y + fall, 'in')]
    else:
        moves['y'] = [(at, 0), (at + ms, y, 'out')]
    if spin:
        moves['turn'] = [(at, 0), (at + ms, spin, 'linear')]
    clip.move(part, **moves)


def burst(clip, parts, at=0, ms=600, distance=100, fall=0, spin=180, size=1, start=0, arc=360, seed=1, stagger=0):
    """Throws parts out of the middle, evenly round but not too evenly."""
    chance = random.Random(seed)
    for i, part in enumerate(parts):
        wait = round(stagger * i / len(parts))
        angle = start + arc * i / len(parts) + chance.uniform(-.3, .3) * arc / len(parts)
        fling(clip, part, at + wait, ms - stagger, angle, distance * chance.uniform(.72, 1), fall * chance.uniform(.8, 1.2),
              spin * chance.choice((-1, 1)), size * chance.uniform(.7, 1.1))


def twinkle(clip, part, at, ms, size=1, **more):
    """A small star grows, turns and is gone."""
    clip.move(part, size=[(at, 0), (at + ms * .4, size, 'out'), (at + ms, 0, 'in')], turn=[(at, -30), (at + ms, 60, 'linear')], **more)


def twinkles(clip, parts, ms, each=500, size=1, start=0):
    """Small stars that come one after the other for as long as a loop takes."""
    step = (ms - each - start) / max(1, len(parts) - 1)
    for i, part in enumerate(parts):
        twinkle(clip, part, start + step * i, each, size)
