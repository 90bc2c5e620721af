"""Scores and the band that plays them: notes become a MIDI file, fluidsynth plays it with a sound font."""
import re
import subprocess
import tempfile
from dataclasses import dataclass, field
from pathlib import Path

FONT = Path('/usr/share/sounds/sf2/FluidR3_GM.sf2')
TICKS = 960             # a second, at 120 beats a minute
DRUMS = 9               # the channel whose keys are drums

# Instruments of General MIDI, counted from 0.
CELESTA, GLOCKENSPIEL, VIBRAPHONE, MARIMBA, XYLOPHONE = 8, 9, 11, 12, 13
NYLON_GUITAR, JAZZ_GUITAR, ACOUSTIC_BASS, FINGERED_BASS = 24, 26, 32, 33
PIZZICATO, HARP, TIMPANI, STRINGS, TRUMPET, BRASS, CLARINET = 45, 46, 47, 48, 56, 61, 71
STANDARD_KIT, BRUSHES = 0, 40


@dataclass
class Part:
    """what one player of the band plays: notes as (start, length, key, force), times in seconds, force 0 to 1"""
    instrument: int
    volume: float = 1
    pan: float = 0                          # -1 left to 1 right
    room: float = .3                        # share of the reverb
    drums: bool = False
    notes: list = field(default_factory=list)


def key(name):
    """the number of a key: key('C4') is 60"""
    letter, sign, octave = re.fullmatch(r'([A-G])([#b]?)(-?\d)', name).groups()
    return 'C D EF G A B'.index(letter) + {'#': 1, 'b': -1, '': 0}[sign] + 12 * (int(octave) + 1)


def perform(parts, seconds, wav):
    """plays all parts together and writes what is heard to a WAV file"""
    with tempfile.NamedTemporaryFile(suffix='.mid') as midi:
        midi.write(midi_file(parts, seconds))
        midi.flush()
        subprocess.run(['fluidsynth', '-niq', '-F', wav, '-T', 'wav', '-O', 's24', '-r', '44100', '-g', '0.6', '-C', 'no',
                        '-o', 'synth.dynamic-sample-loading=1', '-o', 'synth.polyphony=256',
                        '-o', 'synth.reverb.room-size=0.5', '-o', 'synth.reverb.damp=0.4', '-o', 'synth.reverb.width=0.8',
                        '-o', 'synth.reverb.level=0.7', FONT, midi.name], check=True, capture_output=True)


def midi_file(parts, seconds):
    events = []
    channels = [channel for channel in range(16) if channel != DRUMS]
    for part in parts:
        channel = DRUMS if part.drums else channels.pop(0)
        settings = {7: part.volume, 10: (part.pan + 1) / 2, 91: part.room}
        events.append((0, 0, bytes([0xC0 | channel, part.instrument])))
        events += [(0, 0, bytes([0xB0 | channel, control, round(value * 127)])) for control, value in settings.items()]
        for start, length, pitch, force in part.notes:
            events.append((round(start * TICKS), 2, bytes([0x90 | channel, pitch, max(1, min(127, round(force * 127)))])))
            events.append((round((start + length) * TICKS), 1, bytes([0x80 | channel, pitch, 0])))
    track, now = b'', 0
    for tick, _, event in sorted(events):           # at the same moment old notes end before new ones begin
        track += variable_length(tick - now) + event
        now = tick
    track += variable_length(max(0, round(seconds * TICKS) - now)) + b'\xFF\x2F\x00'
    return b'MThd' + b''.join(n.to_bytes(size, 'big') for n, size in ((6, 4), (0, 2), (1, 2), (TICKS // 2, 2))) \
        + b'MTrk' + len(track).to_bytes(4, 'big') + track


def variable_length(number):
    groups = [number & 127]
    while number := number >> 7:
        groups.insert(0, number & 127 | 128)
    return bytes(groups)
