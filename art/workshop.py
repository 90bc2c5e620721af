"""What the rooms of the workshop share: where results go, what is kept from earlier runs, and the drawing of pictures."""
import base64
import fcntl
import filecmp
import hashlib
import os
import re
import shutil
import subprocess
import threading
import time
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

from kit import document, packages, stickers

ART = Path(__file__).resolve().parent
STICKER = re.compile(r'href="(sticker-[0-9a-f]{12})"')
MARGIN = 8      # the drawing tool looks around each frame for art that would be cut off


class Trouble(Exception):
    """something in the art has to be mended"""


class Workshop:
    def __init__(self, out):
        self.packs = Path(out).resolve()                                # what games read, also while we work
        self.out = self.packs.with_name(f'{self.packs.name}-made')      # where everything is made first
        self.out.mkdir(parents=True, exist_ok=True)
        self.cache = packages.CACHE
        self.packages = packages.MODULES        # icons, flags and fonts from npm
        self.jobs = int(os.environ.get('JOBS') or os.cpu_count())

    def alone(self):
        """waits until nobody else makes the same packs, and keeps them away until this program ends"""
        self.door = os.open(self.out, os.O_RDONLY)
        try:
            fcntl.flock(self.door, fcntl.LOCK_EX | fcntl.LOCK_NB)
        except BlockingIOError:
            print('Waiting for another art/make, which makes the same.', flush=True)
            fcntl.flock(self.door, fcntl.LOCK_EX)

    def publish(self):
        """Files that have changed take their place in the packs, each in one step: a running game reads the old or the new one."""
        for made in self.out.rglob('*'):
            placed = self.packs / made.relative_to(self.out)
            if made.is_file() and not (placed.exists() and filecmp.cmp(made, placed)):
                placed.parent.mkdir(parents=True, exist_ok=True)
                side = placed.with_name(f'.{placed.name}.part')
                shutil.copy2(made, side)
                side.replace(placed)

    # ---- results of earlier runs

    def kept(self, outputs, made_from, make):
        """Makes files only when something changed. outputs = their paths in the output folder; made_from = all that they
        depend on, as texts, bytes or paths of files; make() writes them."""
        key = fingerprint(made_from)
        if not self._fetch(key, outputs):
            for name in outputs:
                (self.out / name).parent.mkdir(parents=True, exist_ok=True)
            make()
            self._keep(key, outputs)

    def _fetch(self, key, outputs):
        store = self.cache / 'results' / key
        if not store.exists():
            return False
        os.utime(store)
        for i, name in enumerate(outputs):
            source, target = store / str(i), self.out / name
            if not target.exists() or (target.stat().st_size, target.stat().st_mtime) != (source.stat().st_size, source.stat().st_mtime):
                target.parent.mkdir(parents=True, exist_ok=True)
                shutil.copy2(source, target)
        return True

    def _keep(self, key, outputs):
        store = self.cache / 'results' / key
        unfinished = store.with_name(f'{key}.{threading.get_native_id()}')
        unfinished.mkdir(parents=True)
        for i, name in enumerate(outputs):
            shutil.copy2(self.out / name, unfinished / str(i))
        if store.exists():
            shutil.rmtree(unfinished)       # another checkout was faster
        else:
            unfinished.rename(store)

    def tidy(self, days=14):
        """forgets results that no run has used for some time"""
        for store in (self.cache / 'results').glob('*'):
            if store.stat().st_mtime < time.time() - days * 86400:
                shutil.rmtree(store, ignore_errors=True)

    # ---- pictures

    def draw(self, pictures, kind='picture'):
        """Draws pictures on all cores. pictures = {path in the output folder, .png or .jpg: (width, height, drawing)};
        kind='card' keeps 256 colours, for pictures of which there are very many"""
        self._draw({path: (kind, [path], {'picture': picture}) for path, picture in pictures.items()})

    def draw_sheets(self, sheets):
        """Draws and packs sprite sheets. sheets = {path in the output folder, without ending: {frame: (width, height, drawing)}}"""
        self._draw({path: ('sheet', [path + '.png', path + '.tsv'], frames) for path, frames in sheets.items()})
        self._cut(sheets)

    def draw_atlases(self, atlases):
        """As draw_sheets, for art that moves: empty edges are cut away, and the table's last columns tell how much, left and top."""
        self._draw({path: ('atlas', [path + '.png', path + '.tsv'], frames) for path, frames in atlases.items()})
        self._cut(atlases)

    def _cut(self, sheets):
        """The game reads a sheet frame by frame, from a file of its own; the picture of the whole is for contact pages."""
        tool = self.tool('cut', 'libpng', 'liblz4')

        def cut(path):
            whole = [self.out / f'{path}.png', self.out / f'{path}.tsv']
            self.kept([f'{path}.frames'], [tool.name, *whole],
                      lambda: subprocess.run([tool, *whole, self.out / f'{path}.frames'], check=True))

        with ThreadPoolExecutor(self.jobs) as pool:
            list(pool.map(cut, sheets))

    def _draw(self, wanted):
        new, keys = {}, {}
        for path, (kind, files, frames) in wanted.items():
            texts = {name: (width, height, document(width, height, drawing, MARGIN)) for name, (width, height, drawing) in frames.items()}
            key = fingerprint([ART / 'tool/draw.cpp', kind, Path(path).suffix, texts])
            if not self._fetch(key, files):
                new[path], keys[path] = texts, key
                for file in files:
                    (self.out / file).parent.mkdir(parents=True, exist_ok=True)
        if not new:
            return
        stuck = self._stickers({name for texts in new.values() for *_, svg in texts.values() for name in STICKER.findall(svg)})
        orders = []
        for path, texts in new.items():
            orders.append(f'{wanted[path][0]}\t{self.out / path}\t{len(texts)}\n'.encode())
            for name, (width, height, svg) in texts.items():
                svg = STICKER.sub(lambda found: stuck[found[1]], svg).encode()
                orders.append(f'{name}\t{width}\t{height}\t{len(svg)}\n'.encode() + svg)
        self.out.mkdir(parents=True, exist_ok=True)
        tool = self.tool('draw', 'librsvg-2.0', 'libpng', 'libjpeg')
        run = subprocess.run([tool, str(self.jobs)], input=b''.join(orders), stdout=subprocess.PIPE, cwd=self.out,
                             env=os.environ | {'FONTCONFIG_FILE': str(self._fonts())})
        faults = [line.split('\t') for line in run.stdout.decode().splitlines()]
        for path, key in keys.items():
            if not run.returncode and str(self.out / path) not in (fault[1] for fault in faults):
                self._keep(key, wanted[path][1])
        if run.returncode or faults:
            told = {'cut': 'is cut off at the edge of its frame', 'empty': 'shows nothing'}
            raise Trouble('\n'.join(sorted(f'{Path(path).name}: {name!r} {told[what]}' for what, path, name in faults)) or 'The drawing tool failed.')

    def _stickers(self, names):
        """paints pictures that are parts of others, and gives them as attributes that hold the whole file"""
        files = {name: self.cache / f'{name}.{os.getpid()}.png' for name in names}
        if files:
            self._draw({str(file): ('picture', [str(file)], {'sticker': stickers[name]}) for name, file in files.items()})
        found = {name: f'href="data:image/png;base64,{base64.b64encode(file.read_bytes()).decode()}"' for name, file in files.items()}
        for file in files.values():
            file.unlink()
        return found

    def tool(self, name, *libraries):
        """a program of art/tool, compiled when its source changed"""
        source = ART / f'tool/{name}.cpp'
        program = self.cache / f'{name}-{fingerprint([source])[:12]}'
        if not program.exists():
            flags = subprocess.run(['pkg-config', '--cflags', '--libs', *libraries], check=True, capture_output=True, text=True).stdout.split()
            new = program.with_suffix(f'.{os.getpid()}')
            subprocess.run([os.environ.get('CXX', 'clang++-19'), '-std=c++20', '-O2', '-Wno-deprecated-declarations', source, '-o', new, *flags],
                           check=True)      # Debian 12's std::stable_sort calls what is deprecated
            new.rename(program)
        return program

    def _fonts(self):
        """shows the drawing tool the workshop's own fonts only, so that pictures look the same on every machine"""
        config = self.packages.parent / 'fonts.conf'
        if not config.exists():
            config.write_text(f'<?xml version="1.0"?><!DOCTYPE fontconfig SYSTEM "fonts.dtd"><fontconfig><dir>{packages.FONTS}</dir>'
                              f'<cachedir>{self.packages.parent / "fonts-cache"}</cachedir></fontconfig>')
        return config


def fingerprint(things):
    key = hashlib.sha256()
    for thing in things:
        data = thing.read_bytes() if isinstance(thing, Path) else thing if isinstance(thing, bytes) else str(thing).encode()
        key.update(len(data).to_bytes(8, 'big') + data)
    return key.hexdigest()
