"""Makes every sound, piece of music and voice of sounds.tsv."""
import re
from concurrent.futures import ProcessPoolExecutor
from itertools import product

from audio import caller, effects, music
from workshop import ART

HERE = ART / 'audio'
SHARED = ['build.py', 'finish.py', 'score.py', 'sound.py']
ROOMS = {       # who makes each kind, and from which files here
    'music': (music.make, [*SHARED, 'music.py']),
    'sound': (effects.make, [*SHARED, 'effects.py', 'caller.py', 'say.cpp']),
    'voice': (caller.make, [*SHARED, 'caller.py', 'say.cpp']),
}


def build(shop):
    rows = [line.split('\t') for line in (ART / 'sounds.tsv').read_text().splitlines()[1:]]
    caller.speaker()
    with ProcessPoolExecutor(shop.jobs) as workers:
        results = [workers.submit(build_one, shop, kind, file, int(ms))
                   for kind, files, ms in sorted(rows) for file in each(files)]        # music takes longest and goes first
        for result in results:
            result.result()


def build_one(shop, kind, file, ms):
    make, sources = ROOMS[kind]
    shop.kept([file], [*(HERE / name for name in sources), file, ms], lambda: make(shop.out / file, ms))


def each(files):
    """all files that a line stands for: x{1-3} is x1, x2 and x3"""
    pieces = re.split(r'\{(\d+)-(\d+)\}', files)
    ranges = [map(str, range(int(a), int(b) + 1)) for a, b in zip(pieces[1::3], pieces[2::3])]
    return [''.join(a + b for a, b in zip(pieces[::3], (*numbers, ''))) for numbers in product(*ranges)]
