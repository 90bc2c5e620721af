"""The three callers of the balls: who they are, and how they call each thing."""
import functools
import os
import random
import subprocess
import tempfile
from dataclasses import dataclass, replace

from audio.finish import finish, read
from audio.score import Part, perform
from audio.sound import RATE, mix
from kit import packages
from workshop import ART, fingerprint

SOURCE = ART / 'audio/say.cpp'
APPLAUSE = 126
LOUDNESS = -17
HEADROOM = 'gain -12'       # the callers' effects raise the voice
# Even words, and a little of the hall around them.
ROOM = 'highpass 90 compand 0.005,0.08 6:-72,-62,-42,-30,-24,-21,-12,-18,0,-15 0 -90 0.008 reverb 18 60 30 100 4 -7 remix -'


def soft_s(loud, loudest):
    """keeps a sharp "s" below the vowels: only what lies above 4000 Hz is held back, and only while it is loud"""
    return ('mcompand', '0.001,0.05 -90,-90,0,0', '4000', f'0.001,0.04 -90,-90,{loud},{loud},-10,{loudest}')


@dataclass
class Caller:
    voice: str
    pitch: float            # the middle of the voice, in hertz
    lively: float           # how far it goes up and down; 1 is reading aloud
    pace: float             # more is slower
    size: float = 1         # of the throat: below 1 a larger person
    effects: str = ''
    last: tuple = ()        # more effects, once the words are even


CALLERS = {
    '1': Caller('slt', 212, 1.5, 1.08, effects='equalizer 230 1q -5 equalizer 1100 0.8q 6 equalizer 3000 1q 2', last=soft_s(-37, -26)),       # a cheerful woman
    '2': Caller('rms', 128, 1.6, .95, effects='equalizer 160 1q -5 equalizer 1000 0.8q 7 equalizer 2800 1q 2', last=soft_s(-42, -32)),        # a friendly man
    '3': Caller('awb', 116, 1.9, 1.12, .95, effects='equalizer 180 1q -5 equalizer 1000 0.8q 6 equalizer 2400 1q 3'),                         # an old showman
}

# The melody of a call, as half tones over its time. A letter stays up, since its number follows; a number comes home.
LETTERS = ['0:0 .3:3 1:1', '0:3 .4:5 1:2', '0:-2 .5:1 1:-1']
TEENS = '0:-1 .5:1 .75:4 1:-2'         # up at the end, or fifteen sounds like fifty
NUMBERS = ['0:1 .3:3 .6:1 1:-5', '0:2 .4:2 1:-4', '0:0 .5:4 1:-4']
CALLS = {
    'bingo': ['0:3 .35:8 1:1', '0:0 .3:2 .7:9 1:7', '0:6 .3:7 .5:3 1:-2'],
    'ready': ['0:2 .4:5 1:4', '0:0 .5:2 1:7', '0:4 .4:6 1:1'],
    'go': ['0:5 .3:7 1:1', '0:2 .4:8 1:5', '0:7 1:-1'],
    'roundover': ['0:2 .3:3 1:-5', '0:0 .4:2 1:-4', '0:3 .5:0 1:-5'],
}
PHRASES = {'bingo': 'Bingo!', 'ready': 'Ready!', 'go': 'Go!', 'roundover': 'Round over!'}
SMALL = 'zero one two three four five six seven eight nine ten eleven twelve thirteen fourteen fifteen sixteen seventeen eighteen nineteen'.split()
TENS = '- - twenty thirty forty fifty sixty seventy'.split()


def number(n):
    return SMALL[n] if n < 20 else TENS[n // 10] + (' ' + SMALL[n % 10] if n % 10 else '')


@functools.cache
def speaker():
    """the program that speaks, compiled when its source changed"""
    program = packages.CACHE / f'say-{fingerprint([SOURCE])[:12]}'
    if not program.exists():
        new = program.with_suffix(f'.{os.getpid()}')
        libraries = ['flite_cmu_us_slt', 'flite_cmu_us_rms', 'flite_cmu_us_awb', 'flite_usenglish', 'flite_cmulex', 'flite']
        subprocess.run([os.environ.get('CXX', 'clang++-19'), '-std=c++20', '-O2', SOURCE, '-o', new, *('-l' + name for name in libraries)], check=True)
        new.rename(program)
    return program


def speak(caller, phrase, melody, ms, wav):
    """says a phrase at the caller's pace, or as fast as it takes to be done in time"""
    def said(stretch):
        order = [speaker(), wav, caller.voice, stretch * caller.size, caller.pitch / caller.size, caller.lively, melody, phrase]
        return float(subprocess.run(map(str, order), check=True, capture_output=True).stdout) / caller.size
    taken = said(caller.pace)
    if taken > ms:
        said(caller.pace * ms / taken)


def make(mp3, ms):
    """One clip of a caller. Its file is named by what is said: 17.mp3, or b2.mp3 for the second take of B."""
    caller, clip = CALLERS[mp3.parent.name], mp3.stem
    if clip.isdigit():
        n = int(clip)
        phrase, melody = number(n).capitalize() + '!', TEENS if 13 <= n <= 19 else NUMBERS[n % len(NUMBERS)]
    else:
        word, take = clip[:-1], int(clip[-1]) - 1
        phrase, melody = PHRASES.get(word, word.upper()), CALLS.get(word, LETTERS)[take]
        if word not in PHRASES:
            caller = replace(caller, pace=min(1, caller.pace))         # drawn out, a B becomes a G
    with tempfile.NamedTemporaryFile(suffix='.wav') as wav:
        speak(caller, phrase, melody, ms - 30, wav.name)
        finish(wav.name, mp3, ms, LOUDNESS, effects=[*HEADROOM.split(), 'speed', str(caller.size), 'rate', str(RATE), *caller.effects.split(), *ROOM.split(), *caller.last], quality=4)


def crowd():
    """people who cheer and clap"""
    chance = random.Random(5)
    with tempfile.NamedTemporaryFile(suffix='.wav') as wav:
        voices = []
        for i in range(9):
            who = Caller(chance.choice(['slt', 'rms', 'awb']), chance.uniform(170, 330), 1, 1.3)
            speak(who, chance.choice(['Hooray!', 'Yeah!', 'Woo!']), '0:-2 .4:4 1:-3', 900, wav.name)
            voices.append((i * 45, read(wav.name), .35))
        perform([Part(APPLAUSE, notes=[(0, 1.4, 60, 1), (.05, 1.3, 64, .8)])], 1.4, wav.name)
        return mix(*voices, (0, read(wav.name), 2))
