"""The two pieces that are heard while the balls are called: 32 bars each at 120 beats a minute, made to go round for ever.

A line of a score is bars between |, and each bar is cut into as many equal steps as it has signs:
a key such as C5 (several with +), - to let it ring on, . for silence."""
import random
import tempfile

from audio.finish import finish
from audio.score import (ACOUSTIC_BASS, BRUSHES, FINGERED_BASS, GLOCKENSPIEL, JAZZ_GUITAR, MARIMBA, NYLON_GUITAR,
                         PIZZICATO, STANDARD_KIT, VIBRAPHONE, Part, key, perform)

BAR, BEAT = 2.0, .5         # seconds
CHORDS = {'': (0, 4, 7), 'm': (0, 3, 7), '6': (0, 4, 7, 9), 'm6': (0, 3, 7, 9), '7': (0, 4, 7, 10), 'm7': (0, 3, 7, 10), 'dim7': (0, 3, 6, 9)}
KICK, STICK, SNARE, CLAP, SWIRL, CLOSED_HAT, PEDAL_HAT, TAMBOURINE, SHAKER = 36, 37, 38, 39, 40, 42, 44, 54, 70


# ---- reading the score

def line(score, force=.8, swing=.5, first_bar=0, legato=.95):
    """the notes of a line; swing is where the second half of a beat begins"""
    def moment(beats):
        whole, part = divmod(beats, 1)
        return (whole + (part * 2 * swing if part < .5 else swing + (part - .5) * 2 * (1 - swing))) * BEAT
    notes = []
    for bar, signs in enumerate(score.strip().strip('|').split('|'), first_bar):
        signs = signs.split()
        for step, sign in enumerate(signs):
            start, end = (moment(bar * 4 + 4 * at / len(signs)) for at in (step, step + 1))
            if sign == '-':
                notes = [(a, end - a if ringing else b, c, d, ringing) for a, b, c, d, ringing in notes]
            else:
                notes = [(*note[:4], False) for note in notes]
                if sign != '.':
                    accent = 1 if step * 4 % len(signs) == 0 else .88
                    notes += [(start, end - start, key(name), force * accent, True) for name in sign.split('+')]
    return [(start, length * legato, pitch, force) for start, length, pitch, force, _ in notes]


def chords(score):
    """for each beat of a line such as 'F6 | Gm7 C7', the tones of its chord, the root first"""
    beats = []
    for bar in score.strip().strip('|').split('|'):
        names = bar.split()
        for name in names:
            root = name[:2] if name[1:2] in ('#', 'b') else name[:1]
            tones = [(key(root + '0') + step) % 12 for step in CHORDS[name[len(root):]]]
            beats += [tones] * (4 // len(names))
    return beats


def voiced(tones, lowest):
    """the tones within the octave above the lowest key"""
    return sorted(lowest + (tone - lowest) % 12 for tone in tones)


def second_voice(notes, harmony):
    """a voice below the melody, on the tone of the chord that lies at least a third lower"""
    def below(start, pitch):
        tones = harmony[int(start / BEAT + .01) % len(harmony)]
        return next(lower for lower in range(pitch - 3, 0, -1) if lower % 12 in tones)
    return [(start, length, below(start, pitch), force * .8) for start, length, pitch, force in notes]


def beats(bars, pattern):
    """a drum pattern for some bars: (drum, beat in the bar, force)"""
    return [(bar * BAR + beat * BEAT, .1, drum, force) for bar in bars for drum, beat, force in pattern]


# ---- "ingame_bg1": a stroll through town. Swing in F, with a bridge in the middle.

def ingame_bg1():
    swing = .64
    harmony = chords('''
        F6 | Dm7 | Gm7 | C7 | F6 F7 | Bb6 Bdim7 | F6 D7 | Gm7 C7 |
        F6 | Dm7 | Gm7 | C7 | F6 F7 | Bb6 Bbm6 | F6 C7 | F6 |
        Bb6 | Bdim7 | F6 | D7 | G7 | G7 | Gm7 | C7 |
        F6 | Dm7 | Gm7 | C7 | F6 F7 | Bb6 Bdim7 | F6 C7 | F6 C7 |''')
    bass = line('''
        F2 A2 C3 A2 | D2 F2 A2 C3 | G2 Bb2 D3 Bb2 | C3 Bb2 G2 E2 | F2 A2 C3 Eb3 | D3 Bb2 B2 D3 | C3 A2 D2 F#2 | G2 D2 C2 E2 |
        F2 C3 A2 C3 | D3 A2 F2 A2 | G2 D3 Bb2 D3 | C2 E2 G2 Bb2 | A2 F2 Eb2 F2 | D2 F2 Db2 F2 | C2 F2 E2 C2 | F2 C2 F2 A2 |
        Bb2 D3 F3 D3 | B2 D3 F3 D3 | C3 A2 F2 A2 | D2 F#2 A2 C3 | B2 G2 D2 F2 | G2 A2 B2 D3 | G2 Bb2 D3 Bb2 | C3 Bb2 G2 E2 |
        F2 A2 C3 A2 | D2 F2 A2 C3 | G2 Bb2 D3 Bb2 | C3 G2 E2 C2 | F2 A2 C3 Eb3 | D3 Bb2 B2 D3 | C3 F2 C2 E2 | F2 D2 G2 C2 |''', .8)
    marimba = line('''
        A4 . C5 . D5 C5 . A4 | . A4 C5 . D5 . . . | G4 . Bb4 . D5 Bb4 . G4 | . G4 Bb4 . C5 . . . |
        C5 . F5 . E5 . Eb5 . | D5 . F5 D5 . B4 . D5 | C5 . A4 . F#4 . A4 . | Bb4 . G4 . E4 . . . |
        A4 . C5 . D5 C5 . A4 | . A4 C5 . F5 . D5 . | G4 . Bb4 . D5 Bb4 . G4 | . G4 Bb4 . E5 . C5 . |
        F5 . F5 E5 . Eb5 . C5 | D5 . D5 C5 . Db5 . Bb4 | A4 . C5 . G4 Bb4 . E4 | F4 . . C5 . F5 . . |''', .8, swing)
    vibraphone = line('''
        D5 - - . F5 - G5 - | F5 - D5 - . . . . | C5 - - . D5 - F5 - | F#5 - - - . . . . |
        B4 - - . D5 - F5 - | E5 - D5 - B4 - . . | Bb4 - D5 - F5 - D5 - | E5 - C5 - Bb4 - G4 - |''', .75, swing, first_bar=16)
    answers = line('''
        . . . . . . . . | . . . . B4 D5 F5 Ab5 | . . . . . . . . | . . . . F#4 A4 C5 D5 |
        . . . . . . . . | . . . . . . G4 B4 | . . . . . . . . | . . . . . C5 D5 E5 |''', .62, swing, first_bar=16)
    last = line('''
        F5 . C5 . D5 C5 . A4 | . A4 C5 . D5 . F5 . | G5 . D5 . F5 D5 . Bb4 | . Bb4 D5 . E5 . G5 . |
        F5 . A5 . G5 . Eb5 . | D5 . F5 D5 . B4 . D5 | C5 . A4 C5 . G4 . E4 | F4 . A4 . C5 . E5 . |''', .8, swing, first_bar=24)

    chance = random.Random(21)
    comping = []
    for bar in range(32):       # short chords off the beat, seldom twice the same way
        for beat in chance.choice([(0, 1 + swing), (swing, 2 + swing), (1, 2 + swing), (1 + swing, 3), (swing, 2, 3 + swing)]):
            tones = voiced(harmony[bar * 4 + int(beat)][1:], key('C4') + 2)
            comping += [(bar * BAR + beat * BEAT, .22, pitch, .55) for pitch in tones]
    guitar = [(beat * BEAT + i * .006, .16, pitch, .6 if beat % 2 else .42)
              for beat, tones in enumerate(harmony) for i, pitch in enumerate(voiced(tones, key('F3')))]

    swung = [(0, .6), (1, .75), (1 + swing, .45), (2, .6), (3, .75), (3 + swing, .45)]
    time = [(PEDAL_HAT, 1, .8), (PEDAL_HAT, 3, .8), (KICK, 0, .5), (KICK, 2, .42), (SWIRL, 0, .7), (SWIRL, 2, .7)]
    drums = beats(range(32), time + [(CLOSED_HAT, beat, force) for beat, force in swung]) \
        + beats([*range(8, 16), *range(24, 32)], [(STICK, 1, .5), (STICK, 3, .55)] + [(SHAKER, beat, force * .7) for beat, force in swung]) \
        + beats([7, 23], [(SNARE, 2 + swing, .5), (SNARE, 3, .6), (SNARE, 3 + swing, .7)]) \
        + beats([15, 31], [(SNARE, 2, .5), (SNARE, 2 + 1 / 3, .45), (SNARE, 2 + 2 / 3, .55), (SNARE, 3 + swing, .7)])
    return [
        Part(MARIMBA, .8, -.15, .35, notes=marimba + answers + last),
        Part(MARIMBA, .66, .25, .35, notes=second_voice([note for note in marimba if note[0] >= 8 * BAR] + last, harmony)),
        Part(VIBRAPHONE, .95, .2, .4, notes=vibraphone),
        Part(VIBRAPHONE, .78, .4, .4, notes=comping),
        Part(JAZZ_GUITAR, .6, -.45, .2, notes=guitar),
        Part(ACOUSTIC_BASS, .78, 0, .1, notes=bass),
        Part(BRUSHES, 1, .05, .25, drums=True, notes=drums),
    ]


# ---- "ingame_bg2": an afternoon at the beach. Ukulele, hand claps and a whistling tune on strings and bells.

UKULELE = {     # the strings as they are fretted, from the thumb down
    'C': 'G4 C4 E4 C5', 'C7': 'G4 C4 E4 Bb4', 'Em': 'G4 E4 G4 B4', 'F': 'A4 C4 F4 A4', 'G': 'G4 D4 G4 B4', 'G7': 'G4 D4 F4 B4',
    'Am': 'A4 C4 E4 A4', 'Dm': 'A4 D4 F4 A4', 'D7': 'A4 D4 F#4 C5',
}
STRUMS = {      # (eighth of the bar, stroke down?, force)
    'full': [(0, True, .85), (2, True, .75), (3, False, .55), (5, False, .6), (6, True, .75), (7, False, .55)],
    'light': [(0, True, .7), (3, False, .5), (4, True, .6), (6, True, .6)],
}


def strummed(names, patterns):
    notes = []
    for bar, both in enumerate(names.strip().strip('|').split('|')):
        both = both.split()
        strokes = STRUMS[patterns[bar]]
        for (eighth, down, force), following in zip(strokes, [stroke[0] for stroke in strokes[1:]] + [8]):
            strings = UKULELE[both[eighth * len(both) // 8]].split()
            if not down:
                strings = strings[:0:-1]
            notes += [(bar * BAR + eighth * BEAT / 2 + i * .011, (following - eighth) * BEAT / 2 * .9, key(string), force * (1 - .05 * i))
                      for i, string in enumerate(strings)]
    return notes


def ingame_bg2():
    names = '''
        C | Em | F | G | C | Em | F G | C |
        Am | Em | F | C | Am | Em | D7 | G7 |
        F | G | Em | Am | F | G | C | G7 |
        C | Em | F | G | C | Am | F G | C G7 |'''
    harmony = chords(names)
    tune = line('''
        E5 . G5 . A5 G5 . E5 | . G5 . E5 . D5 . . | C5 . D5 . F5 . A5 . | G5 - . . . D5 E5 . |
        E5 . G5 . C6 B5 . G5 | . G5 . B5 . G5 . . | A5 . G5 F5 . D5 . B4 | C5 . . G4 . C5 . . |''', .8)
    guitar = line('''
        A4 - C5 - E5 - D5 C5 | B4 - - - G4 - . . | A4 - C5 - F5 - E5 D5 | E5 - - - . . . . |
        A4 - C5 - E5 - G5 - | G5 - E5 - B4 - . . | F#5 - E5 - D5 - A4 - | B4 - D5 - F5 - . . |''', .85, first_bar=8)
    bridge = line('''
        A5 - - - G5 - F5 - | G5 - - - D5 - . . | B5 - - - G5 - E5 - | A5 - E5 - C5 - . . |
        F5 - A5 - C6 - A5 - | B5 - G5 - D5 - G5 - | E5 . G5 . C6 . G5 . | F5 . D5 . B4 . G4 . |''', .9, first_bar=16)
    last = line('''
        E5 . G5 . A5 G5 . E5 | . G5 . B5 . G5 . E5 | F5 . A5 . C6 A5 . F5 | . D5 . G5 . B5 . . |
        C6 . B5 . G5 E5 . G5 | . A5 . E5 . C5 . . | A5 . G5 F5 . D5 . B4 | C5 . E5 . D5 . B4 . |''', .8, first_bar=24)

    bass = []
    for bar in range(32):
        for beat, step, length, force in ((0, 0, .65, .8), (1.5, 0, .2, .6), (2, 2, .45, .7), (3, 0, .4, .65)):
            tone = harmony[bar * 4 + int(beat)][step]
            bass.append((bar * BAR + beat * BEAT, length, key('A1') + (tone - key('A1')) % 12, force))

    claps = [(CLAP, 1, .75), (CLAP, 1.03, .45), (CLAP, 3, .8), (CLAP, 3.025, .5)]
    shaker = [(SHAKER, eighth / 2, (.55, .3, .42, .3)[eighth % 4]) for eighth in range(8)]
    kick = [(KICK, 0, .6), (KICK, 1.5, .35), (KICK, 2, .55)]
    drums = beats(range(32), shaker) + beats([*range(0, 16), *range(24, 32)], kick) \
        + beats([*range(4, 16), *range(20, 32)], claps) + beats(range(24, 32), [(TAMBOURINE, 1, .4), (TAMBOURINE, 3, .45)]) \
        + beats([7, 15, 23, 31], [(CLAP, 2.5, .6), (CLAP, 3.5, .6)])
    picked = tune + last
    return [
        Part(NYLON_GUITAR, .62, -.2, .25, notes=strummed(names, ['full'] * 16 + ['light'] * 8 + ['full'] * 8)),
        Part(PIZZICATO, .9, .15, .4, notes=picked),
        Part(GLOCKENSPIEL, .75, .3, .5, notes=[(start, length, pitch + 12, force * .6) for start, length, pitch, force in last]),
        Part(NYLON_GUITAR, .97, .2, .35, notes=guitar),
        Part(VIBRAPHONE, 1, .25, .45, notes=bridge),
        Part(MARIMBA, .68, -.3, .35, notes=second_voice(last + bridge, harmony)),
        Part(FINGERED_BASS, .75, 0, .1, notes=bass),
        Part(STANDARD_KIT, .82, 0, .25, drums=True, notes=drums),
    ]


# ---- from the score to the file

def make(mp3, ms):
    """Plays the piece twice and keeps the second time: what still rings at its end is heard at its beginning."""
    seconds, chance, parts = ms / 1000, random.Random(1), globals()[mp3.stem]()
    for part in parts:
        played = [(max(0, start + chance.gauss(0, .003)), length, pitch, force * chance.uniform(.93, 1.05)) for start, length, pitch, force in part.notes]
        part.notes = played + [(start + seconds, *rest) for start, *rest in played]
    with tempfile.NamedTemporaryFile(suffix='.wav') as twice:
        perform(parts, 2 * seconds, twice.name)
        finish(twice.name, mp3, ms, -16, 2, window=3, effects=['trim', str(seconds), str(seconds)], seamless=True)
