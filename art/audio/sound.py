"""Short sounds are built here from struck things, noise and hums, laid over each other.

A sound is a list of samples between -1 and 1, 44100 a second. Times are in milliseconds, pitches in hertz."""
import math
import random
from array import array

RATE = 44100

# What a struck thing rings with: (pitch to its lowest tone, loudness, time to die away).
WOOD = [(1, 1, 90), (2.57, .4, 45), (4.95, .2, 25), (7.4, .1, 12)]
GLASS = [(1, 1, 300), (2.32, .5, 200), (4.25, .3, 120), (6.63, .15, 60)]
COIN = [(1, 1, 260), (1.49, .55, 230), (2.13, .7, 190), (2.84, .5, 150), (3.96, .35, 110), (5.1, .2, 60)]
BELL = [(.5, .3, 900), (1, 1, 900), (1.19, .35, 600), (1.5, .3, 500), (2, .6, 500), (2.74, .25, 300), (4.1, .15, 160)]
GONG = [(1, 1, 1900), (1.48, .7, 1500), (1.97, .8, 1300), (2.61, .6, 1100), (3.25, .5, 900), (4.07, .4, 700), (5.3, .3, 500), (6.9, .2, 350)]


def samples(ms):
    return round(ms * RATE / 1000)


def mix(*parts):
    """lays parts over each other; each is a sound, or (start, sound), or (start, sound, loudness)"""
    result = array('d')
    for part in parts:
        start, sound, gain = (*part, 1)[:3] if isinstance(part, tuple) else (0, part, 1)
        first = samples(start)
        if len(result) < first + len(sound):
            result.extend([0.0] * (first + len(sound) - len(result)))
        for i, value in enumerate(sound, first):
            result[i] += gain * value
    return result


def curve(*points):
    """a value for each sample on the lines between (time, value) points"""
    result = array('d')
    for (start, a), (end, b) in zip(points, points[1:]):
        count = samples(end) - len(result)
        result.extend(a + (b - a) * i / max(1, count) for i in range(count))
    return result


def shaped(sound, *points):
    """the sound with its loudness led along a curve; it ends with the curve"""
    return array('d', map(float.__mul__, sound, curve(*points)))


def struck(pitch, thing, ring=1, attack=1):
    """something that is hit once; ring stretches how long it sounds"""
    sound = array('d', bytes(8 * samples(max(time for *_, time in thing) * ring)))
    for ratio, gain, time in thing:
        angle = 2 * math.pi * pitch * ratio / RATE
        if angle > 2.7:
            continue                                        # too high to be heard
        fall = .001 ** (1 / (samples(time * ring)))         # down by 60 dB in its time
        a, b = 2 * fall * math.cos(angle), fall * fall
        last, value = 0.0, gain * math.sin(angle)
        for i in range(samples(time * ring)):
            sound[i] += value
            last, value = value, a * value - b * last
    for i in range(samples(attack)):
        sound[i] *= i / samples(attack)
    return sound


def noise(seed, loudness, band, narrow=1):
    """Air, paper, gravel: noise around a pitch. loudness and band are points of curves; narrow 0.5 is wide, 5 whistles."""
    chance, low, middle, low2, middle2 = random.Random(seed), 0.0, 0.0, 0.0, 0.0
    sound = array('d')
    for level, pitch in zip(curve(*loudness), curve(*band)):
        f = 2 * math.sin(math.pi * min(pitch, 7000) / RATE)
        low += f * middle                                               # two filters, one after the other
        middle += f * (chance.uniform(-1, 1) - low - middle / narrow)
        low2 += f * middle2
        middle2 += f * (middle - low2 - middle2 / narrow)
        sound.append(level * middle2)
    return sound


def hum(pitch, overtones, loudness):
    """a steady tone that can glide. pitch and loudness are points of curves; overtones = loudness of the tone, its octave, ..."""
    turn, sound = 0.0, array('d')
    for level, hertz in zip(curve(*loudness), curve(*pitch)):
        turn += 2 * math.pi * hertz / RATE
        sound.append(level * sum(gain * math.sin(turn * (i + 1)) for i, gain in enumerate(overtones) if gain))
    return sound


def softened(sound, pitch):
    """without what lies above a pitch"""
    share, value, result = 1 - math.exp(-2 * math.pi * pitch / RATE), 0.0, array('d')
    for sample in sound:
        value += share * (sample - value)
        result.append(value)
    return result
