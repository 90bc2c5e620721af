"""The game's name as it stands on its loading screen."""
from .pieces import GOLD, ribbon
from .svg import INK, at, gradient
from .words import ROUND, text, width


def arched(words, size, bend, space, draw):
    """letters on a shallow arc around 0, 0; draw(letter) makes one"""
    wide = [width(letter, size) + space for letter in words]
    x, drawing = -sum(wide) / 2, ''
    for letter, w in zip(words, wide):
        part = (x + w / 2) / (sum(wide) / 2)                # -1 to 1
        drawing += at(x + w / 2, bend * part * part, draw(letter), turn=part * bend * .16)
        x += w
    return drawing


def logo(second='BINGO', face=ROUND):
    """PELLORY over a ribbon with the second word, around 0, 0: about 960 wide and 420 high"""
    size = 270
    layers = ((INK, 62, 12), ('#8A4304', 50, 4), (gradient(*GOLD), 44, 0), ('#16237C', 24, 4), ('#2F5FE8', 15, 0))
    name = ''.join(arched('PELLORY', size, 46, 6, lambda letter: text(0, drop, letter, size, colour, colour, line=line, drop=False))
                   for colour, line, drop in layers)
    face_colours = gradient('#FFFFFF', (.45, '#FFFBE6'), (.55, '#FFE38A'), '#FFC02E')
    name += arched('PELLORY', size, 46, 6, lambda letter: text(0, 0, letter, size, face_colours))
    word_size = 118 if face == ROUND else 104
    band = at(-330, 98, ribbon(660, 172, 'red')) + text(0, 169, second, word_size, gradient('#FFFBD0', '#FFD23A'), '#5E0820', face=face, line=20)
    return at(0, -66, name) + band
