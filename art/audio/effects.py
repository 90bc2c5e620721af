"""What the game sounds like: a recipe for each short sound, named after its file.

A recipe gives one sound, or two for the left and the right ear. Length and loudness are seen to later (finish.py).
A phone's speaker has no bass: what a sound is known by lies above 300 Hz."""
import random
import tempfile
from array import array

from audio.caller import crowd
from audio.finish import finish, interleaved, read
from audio.score import (BRASS, CELESTA, GLOCKENSPIEL, HARP, MARIMBA, STRINGS, TIMPANI, TRUMPET, VIBRAPHONE, Part, key,
                         perform)
from audio.sound import (BELL, COIN, GLASS, GONG, WOOD, hum, mix, noise, shaped, softened, struck)

# How much softer or louder than the others, in dB. What is heard hundreds of times an hour stays back.
LOUDNESS = {
    'button_sub': -5, 'button_misc': -6, 'button_misc2': -6, 'button_sleeve': -5, 'citychange': -4, 'ingame_daub': -3,
    'dailyspin_spin': -3, 'reward_cash_update': -3, 'reward_bingotoken_update': -3, 'reward_misc2': -2, 'building': -3,
    'ingame_badcall': -3, 'ingame_reward_daub': -4, 'ingame_powerup_ready': -4, 'button_misc3': -4, 'ingame_lastbingos': -3,
    'rollgame_button_roll': -4, 'ingame_finalbingo': 1, 'city_complete': 2,
}


def make(mp3, ms):
    sound = globals()[mp3.stem]()
    ears = sound if isinstance(sound, list) else [sound]
    finish(interleaved(ears), mp3, ms, -18 + LOUDNESS.get(mp3.stem, 0), len(ears))


# ---- what several recipes share

def hz(name):
    return 440 * 2 ** ((key(name) - 69) / 12)


def notes(names, step, length, first=0, force=.8):
    """notes for the band, one after the other or, joined with +, together: 'C5 E5 G5+C6'"""
    return [((first + i * step) / 1000, length / 1000, key(name), force)
            for i, together in enumerate(names.split()) for name in together.split('+')]


def band(ms, *parts):
    """an instrument or several, as one sound"""
    with tempfile.NamedTemporaryFile(suffix='.wav') as wav:
        perform([Part(instrument, room=.25, notes=played) for instrument, played in parts], ms / 1000, wav.name)
        return read(wav.name)


def sparkle(names, step=35, ring=.5):
    return mix(*((i * step, struck(hz(name), GLASS, ring), .8) for i, name in enumerate(names.split())))


def coin(pitch=3100):
    return mix(struck(pitch, COIN, .55), (9, struck(pitch * 1.12, COIN, .5), .6))


def stamp():
    """a rubber stamp on a card: a soft thud and a little wet ink"""
    thud = hum([(0, 430), (20, 260), (90, 130)], [1, .5, .25, .1], [(0, 0), (2, 1), (25, .5), (110, 0)])
    ink = noise(1, [(0, 0), (3, .6), (18, .2), (60, 0)], [(0, 1900), (60, 700)], .8)
    return mix((0, thud, .7), (0, ink, 1.2), (0, struck(640, WOOD, .5), .3))


def knock(pitch=330, force=1.0):
    """a hammer on a plank"""
    return mix((0, struck(pitch, WOOD, 1.3), .8 * force), (0, struck(pitch * 3.1, WOOD, .5), .3 * force),
               (0, noise(2, [(0, 0), (1, .9), (14, 0)], [(0, 2600), (14, 1200)], .6), .5 * force))


def pop(low=260, high=900):
    return hum([(0, low), (45, high), (60, high)], [1, .2], [(0, 0), (4, 1), (30, .7), (60, 0)])


def clicks(times, pitch, thing=WOOD, ring=.3, seed=3):
    """the same small thing again and again, never quite alike"""
    chance = random.Random(seed)
    kinds = [struck(pitch * chance.uniform(.93, 1.07), thing, ring) for _ in range(5)]
    return mix(*((time, chance.choice(kinds), chance.uniform(.75, 1)) for time in times))


# ---- buttons

def button_sub():
    return softened(mix(struck(880, WOOD, .7), (0, struck(330, WOOD, .5), .5)), 3800)


def button_main():
    first, second = (mix(struck(hz(name), BELL, .35), (0, struck(hz(name), WOOD, 1.5), .9)) for name in ('G5', 'C6'))
    return mix((0, first, .8), (75, second), (0, knock(300), .25))


def button_misc():
    return mix(struck(2350, GLASS, .45), (0, struck(1180, WOOD, .4), .3))


def button_misc2():
    return softened(mix(struck(420, WOOD, .9), (0, struck(210, WOOD, .6), .5)), 2200)


def button_misc3():
    whoosh = noise(4, [(0, 0), (200, .6), (270, 1), (330, 0)], [(0, 350), (290, 5200), (330, 6000)], 1.4)
    return mix(whoosh, (262, sparkle('E6 B6 E7', 14, .5), .8))


def button_collect():
    chord = mix(*((i * 8, struck(hz(name), BELL, .32)) for i, name in enumerate('C5 E5 G5 C6'.split())))
    return mix((0, coin(), .8), (85, chord, .4), (85, sparkle('C7', ring=.6), .2))


def button_purchase():
    lever = mix(knock(260, .8), (18, struck(1450, COIN, .2), .35))
    drawer = noise(5, [(0, 0), (15, .5), (95, .3), (105, .9), (130, 0)], [(0, 700), (130, 1500)], .7)
    bell = mix(struck(2093, BELL, .8), (0, struck(2637, BELL, .7), .5))
    return mix((0, lever, .9), (30, drawer, 1.6), (130, knock(260), .7), (110, bell, .55))


def button_sleeve():
    slide = noise(6, [(0, 0), (40, .6), (95, .9), (115, 0)], [(0, 1700), (115, 4600)], .7)
    return mix((0, slide, .5), (105, struck(980, WOOD, .6), .45))


def boost_active():
    overtones = [1, .6, .45, .3, .22, .15, .1, .06]
    electric = hum([(0, 95), (480, 390), (540, 400)], overtones, [(0, 0), (60, .5), (450, .9), (540, 0)])
    flutter = array('d', (1 + .35 * value for value in hum([(0, 18), (540, 46)], [1], [(0, 1), (540, 1)])))
    return mix((0, array('d', map(float.__mul__, electric, flutter)), .4), (470, sparkle('A6 E7', 18, .8), .5))


# ---- ways and wheels

def citychange():
    wind = noise(7, [(0, 0), (200, .9), (300, .8), (500, 0)], [(0, 600), (230, 2300), (500, 800)], .9)
    return [shaped(wind, *side) for side in ([(0, 1), (130, 1), (400, .15), (500, .1)], [(0, .1), (100, .15), (370, 1), (500, 1)])]


def dailyspin_spin():
    """Follows the wheel: every tenth of a second it turns by a tenth of the way that is left, and a second's glide ends it."""
    to_go, times, last = 3600.0, [], -1000
    for ms in range(0, 6900):
        before, to_go = to_go, to_go * .9 ** .01 if ms < 6000 else to_go - to_go / (7000 - ms)
        if (before + 3) // 6 != (to_go + 3) // 6 and ms - last > 42:       # a peg every six degrees, told apart by the ear
            times.append(last := ms)
    times.append(6930)
    return mix(clicks(times, 1250, ring=.6), (0, clicks(times, 420, ring=.5, seed=8), .5))


# ---- in the round

def ingame_daub():
    return stamp()


def ingame_reward_daub():
    return mix(stamp(), (70, sparkle('C6 G6 C7 E7', 38, .55), .33))


def ingame_badcall():
    overtones = [1, 0, .42, 0, .2, 0, .09]
    high = hum([(0, 392), (230, 376)], overtones, [(0, 0), (12, 1), (190, .8), (230, 0)])
    low = hum([(0, 294), (320, 270)], overtones, [(0, 0), (12, 1), (220, .8), (320, 0)])
    return softened(mix(high, (260, low)), 1700)


def ingame_powerup_ready():
    rise = band(700, (MARIMBA, notes('G5 C6 E6', 85, 200, force=.9)), (GLOCKENSPIEL, notes('G5 C6 E6', 85, 350, force=.6)))
    shimmer = mix(*((190 + i * 42, sparkle(name, ring=.7), .3 - i * .025) for i, name in enumerate('E7 G7 E7 C7 E7 G7 E7 G7'.split())))
    return mix((0, rise, 2.5), (0, shimmer, .6))


def ingame_lastbingos():
    return mix(struck(2093, GLASS, .5), (0, struck(1046, WOOD, .8), .6))


def ingame_finalbingo():
    gong = mix(struck(131, GONG, .9, attack=6), (0, struck(197, GONG, .8, attack=30), .8))      # it blooms after the stroke
    return mix((0, shaped(gong, (0, 1), (500, .8), (900, 0)), .5), (0, knock(260), .5),
               (0, noise(9, [(0, 0), (60, .25), (500, 0)], [(0, 1400), (500, 600)], .5), .5))


# ---- rewards

def ingame_rewardscreen_open():
    call = notes('C5 E5 G5', 140, 120, force=.85) + notes('C6+G5+E5', 0, 640, first=420, force=1)
    return band(1200, (TRUMPET, call), (BRASS, call), (GLOCKENSPIEL, notes('C6 E6 G6 C7', 140, 500, force=.5)),
                (TIMPANI, notes('C3 G2 G2 C3', 140, 300, force=.7)), (STRINGS, notes('C4+E4+G4', 0, 700, first=420, force=.6)))


def ingame_rewardscreen_reward_appear():
    return mix((0, pop(), .8), (55, sparkle('G5 C6 E6 G6 C7 E7 G7', 34, .55), .4))


def reward_bingotoken_update():
    pitches = [2900, 3250, 3000, 3400, 3120, 3550]
    return mix(*((i * 80, coin(pitch), .8) for i, pitch in enumerate(pitches)))


def reward_cash_update():
    flicks = (mix(noise(20 + i, [(0, 0), (3, 1), (16, .45), (48, 0)], [(0, 2300 + 200 * (i % 3)), (48, 4800)], .8), (0, struck(520, WOOD, .3), .2))
              for i in range(7))
    return mix(*((i * 70, flick) for i, flick in enumerate(flicks)))


def reward_misc():
    chance, slips, now = random.Random(11), [], 0.0
    while now < 330:                                # a hinge sticks and slips, faster and faster
        slips.append(now)
        now += (30 - 18 * now / 330) * chance.uniform(.85, 1.15)
    creak = mix((0, clicks(slips, 610, ring=.45, seed=12)), (0, clicks(slips, 1330, ring=.4, seed=13), .5))
    chord = band(900, (VIBRAPHONE, notes('C4+G4+C5+E5+G5', 0, 500, force=.8)), (HARP, notes('C4 G4 C5 E5', 25, 500, force=.8)),
                 (STRINGS, notes('C4+E4+G4+C5', 0, 450, force=.8)))
    return shaped(mix((0, creak, .3), (345, knock(210), .25), (360, chord, 1.6)), (0, 1), (520, 1), (700, .4), (900, .02))


def reward_misc2():
    return mix(*((i * 55, struck(hz(name), BELL, .4), .5 + .08 * i) for i, name in enumerate('C6 D6 E6 G6 C7'.split())))


def reward_misc3():
    melody = notes('G4 C5 E5', 110, 100, force=.85) + notes('G5', 0, 180, first=340, force=.9) + notes('C6+G5+E5', 0, 600, first=540, force=1)
    bells = notes('G5 C6 E6', 110, 300, force=.7) + notes('G6', 0, 300, first=340, force=.7) + notes('C7+E7 G7 C7 G7 E7 C7', 95, 300, first=540, force=.6)
    drums = notes('G2 G2 G2', 110, 200, force=.6) + notes('C3', 0, 500, first=540)
    fanfare = band(1200, (BRASS, melody), (TRUMPET, melody), (GLOCKENSPIEL, bells), (TIMPANI, drums))
    return shaped(fanfare, (0, 1), (740, 1), (960, .4), (1200, .02))


# ---- in the city

def btn_build():
    return knock()


def building():
    """Hammer on the beat, then two strokes of a saw. The next round begins on the beat again."""
    def stroke(seed, low, high, ms=210):
        teeth = noise(seed, [(0, 0), (40, .8), (ms - 40, 1), (ms, 0)], [(0, low), (ms, high)], 1.2)
        bite = array('d', (.6 + .4 * value for value in hum([(0, 55), (ms, 75)], [1], [(0, 1), (ms, 1)])))
        return array('d', map(float.__mul__, teeth, bite))
    hits = ((0, 330, 1), (200, 345, .8), (400, 325, 1))
    return mix(*((time, knock(pitch, force)) for time, pitch, force in hits), (540, stroke(14, 1500, 2300), .45), (770, stroke(15, 2200, 1300), .4))


def starfill():
    run = notes('C4 E4 G4 B4 C5 E5 G5 B5 C6 E6 G6', 38, 400, force=.9)
    return mix((0, band(700, (HARP, run), (CELESTA, run[5:]))), (430, sparkle('C7 G7', 20, 1), .25))


def city_complete():
    high = notes('G4 C5 E5 G5', 130, 115, force=.9) + notes('E5', 0, 115, first=600, force=.9) + notes('C6+G5+E5', 0, 1000, first=740, force=1)
    tune = band(2000, (TRUMPET, high), (BRASS, high), (GLOCKENSPIEL, notes('C7 G6 E6 C6 E6 G6 C7', 90, 400, first=740, force=.6)),
                (STRINGS, notes('C4+E4+G4+C5', 0, 1000, first=740, force=.8)),
                (TIMPANI, notes('G2 G2 C3 G2', 130, 200, force=.7) + notes('C3 C3', 130, 700, first=740, force=.9)))
    rocket = hum([(0, 500), (420, 1900)], [1, .1], [(0, 0), (200, .25), (400, .35), (430, 0)])
    chance = random.Random(16)
    crackle = clicks(sorted(chance.uniform(60, 650) for _ in range(45)), 2900, COIN, .07, seed=17)
    burst = mix((0, softened(noise(18, [(0, 0), (4, 1), (120, .35), (500, 0)], [(0, 420), (500, 120)], .5), 900), 1.6), (0, crackle, .2))
    return mix((0, tune, 1.5), (500, crowd(), .5), (420, rocket, .2), (900, burst, .7))


# ---- the dice board

def rollgame_button_roll():
    return softened(mix(struck(310, WOOD, 1.3), (0, struck(180, WOOD, 1), .8), (0, knock(280), .4)), 1800)


def rollgame_diceroll():
    chance = random.Random(19)
    rattle = [0, *sorted(chance.uniform(20, 820) for _ in range(33))]
    table = [930, 1040, 1125, 1195, 1250, 1292, 1322]
    return mix((0, clicks(rattle, 1150, ring=.35, seed=20), .5), (0, softened(clicks(rattle, 520, ring=.6, seed=21), 1800), .6),
               *((time, knock(700, 1 - i * .12), .8) for i, time in enumerate(table)))


def rollgame_reward_appear():
    return softened(pop(220, 640), 2500)


def rollgame_reward_appear2():
    return mix((0, softened(pop(220, 640), 2500), .9), (60, band(640, (CELESTA, notes('C5 E5 G5 C6 E6', 60, 500)), (HARP, notes('C4 G4 C5', 60, 500))), 2))
