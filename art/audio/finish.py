"""The last steps of everything that is heard: length, clean ends, even loudness, MP3."""
import math
import subprocess
import tempfile
import wave
from array import array
from itertools import accumulate

from audio.sound import RATE
from workshop import Trouble

LOUDEST = -1            # dB of the highest peak

# How the ear weighs pitches (ITU-R BS.1770), as two filters at 44100 samples a second.
EAR = ('biquad 1.5308412300498355 -2.6509799951536985 1.1690790799210682 1 -1.6636551132560204 0.7125954280732254 '
       'biquad 0.9995600645425144 -1.999120129085029 0.9995600645425144 1 -1.9891696736297957 0.9891990357870394').split()


def sox(source, channels, effects):
    """what a file, or samples between -1 and 1 with all ears in turn, sound like after sox's effects"""
    raw = ['-t', 'f32', '-r', str(RATE), '-c', str(channels), '-']
    data = None
    if isinstance(source, array):
        source, data = raw, source.tobytes()
    else:
        source = [source]
    done = subprocess.run(['sox', '-V2', *source, *raw, *effects], input=data, check=True, capture_output=True)
    if b'clipped' in done.stderr:
        raise Trouble(f'too loud for sox {" ".join(effects)}\n{done.stderr.decode()}')
    return array('f', done.stdout)


def read(wav):
    """the samples of a file, both ears in one"""
    return array('d', sox(wav, 1, []))


def interleaved(sounds):
    """one sound, or one for each ear, as samples at half of full loudness"""
    length, gain = max(map(len, sounds)), .5 / max(max(max(sound), -min(sound)) for sound in sounds)
    samples = array('f', bytes(4 * length * len(sounds)))
    for i, sound in enumerate(sounds):
        samples[i:len(sound) * len(sounds):len(sounds)] = array('f', (gain * value for value in sound))
    return samples


def loudness(samples, channels, window):
    """the loudest stretch of so many seconds, as the ear hears it, in dB"""
    heard, block = sox(samples, channels, ['gain', '-6', *EAR]), RATE // 100 * channels
    energy = [0.0] + [sum(map(float.__mul__, part, part)) for part in (heard[i:i + block] for i in range(0, len(heard), block))]
    sums, steps = list(accumulate(energy)), round(window * 100)
    loudest = max(sums[min(i + steps, len(sums) - 1)] - sums[i] for i in range(len(sums)))
    return 10 * math.log10(loudest / (steps * block)) + 6


def finish(source, mp3, ms, target, channels=1, window=.2, effects=(), quality=3, seamless=False):
    """Cuts to the length, brings to the loudness and writes the MP3. A seamless sound keeps its ends as they are."""
    seconds = ms / 1000
    ends = [] if seamless else ['fade', 't', '0.001', str(seconds), str(min(.04, seconds / 4))]
    samples = sox(source, channels, [*effects, 'pad', '0', str(seconds), 'trim', '0', str(seconds), *ends])
    peak = 20 * math.log10(max(max(samples), -min(samples)))
    gain = 32768 * 10 ** (min(target - loudness(samples, channels, window), LOUDEST - peak) / 20)
    whole = array('h', (round(gain * value) for value in samples))
    with tempfile.NamedTemporaryFile(suffix='.wav') as done:
        with wave.open(done.name, 'wb') as wav:
            wav.setparams((channels, 2, RATE, 0, 'NONE', None))
            wav.writeframes(whole.tobytes())
        subprocess.run(['lame', '--quiet', '-V', str(quality), '--resample', '44.1', done.name, mp3], check=True)
