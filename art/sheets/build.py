"""Draws every sprite sheet. A sheet is the module of its name; frames.tsv tells which frames it holds, at which size."""
import importlib
from pathlib import Path

from workshop import ART, Trouble


def sizes():
    """{sheet: {frame: (width, height)}}"""
    table = {}
    for line in (ART / 'frames.tsv').read_text().splitlines()[1:]:
        sheet, name, width, height = line.split('\t')
        table.setdefault(sheet, {})[name] = int(width), int(height)
    return table


class Frames:
    """What a sheet module draws into: frame(name, piece, further arguments of the piece)."""

    def __init__(self, sheet, sizes):
        self.sheet, self.sizes, self.drawn = sheet, sizes, {}

    def __call__(self, name, piece, *args, **options):
        if name not in self.sizes:
            raise Trouble(f'{self.sheet}: no frame is called {name!r}')
        self.drawn[name] = (*self.sizes[name], piece(*self.sizes[name], *args, **options))

    def pair(self, released, pressed, piece, *args, **options):
        """a button's two pictures"""
        self(released, piece, *args, **options)
        self(pressed, piece, *args, pressed=True, **options)


def build(shop):
    sheets = {}
    for sheet, frames in sizes().items():
        if not (Path(__file__).parent / f'{sheet}.py').exists():
            raise Trouble(f'sheets/{sheet}.py is missing')
        frame = Frames(sheet, frames)
        importlib.import_module(f'sheets.{sheet}').draw(frame)
        if missing := frames.keys() - frame.drawn.keys():
            raise Trouble(f'{sheet}: not drawn yet: {", ".join(map(repr, sorted(missing)))}')
        sheets[f'sheets/{sheet}'] = {name: frame.drawn[name] for name in frames}
    shop.draw_sheets(sheets)
