"""Words as pictures, and how wide they are."""
import functools
import struct

from .svg import num
from . import packages

ROUND = 'Ranchers'                # titles, buttons, numbers
PLAIN = 'Roboto Condensed'        # long small texts; has Cyrillic
JAPANESE, KOREAN, THAI = 'RocknRoll One', 'Jua', 'Pridi'
_FILES = {ROUND: 'ranchers/400Regular/Ranchers_400Regular.ttf', PLAIN: 'roboto-condensed/700Bold/RobotoCondensed_700Bold.ttf',
          JAPANESE: 'rocknroll-one/400Regular/RocknRollOne_400Regular.ttf', KOREAN: 'jua/400Regular/Jua_400Regular.ttf',
          THAI: 'pridi/Pridi_700Bold.ttf'}


@functools.cache
def _advances(face):
    """width of each letter, for a size of 1"""
    font = (packages.FONTS / _FILES[face]).read_bytes()
    u16 = lambda place: struct.unpack_from('>H', font, place)[0]
    u32 = lambda place: struct.unpack_from('>I', font, place)[0]
    tables = {font[i:i+4].decode(): u32(i + 8) for i in range(12, 12 + 16 * u16(4), 16)}
    em, last = u16(tables['head'] + 18), u16(tables['hhea'] + 34) - 1
    widths, cmap = {}, tables['cmap']
    for i in range(u16(cmap + 2)):
        table = cmap + u32(cmap + 8 + 8 * i)
        if u16(table) != 4:
            continue
        n = u16(table + 6) // 2
        for j in range(n):
            end, start, delta = (u16(table + at + 2 * j) for at in (14, 16 + 2 * n, 16 + 4 * n))
            offset_at = table + 16 + 6 * n + 2 * j
            for letter in range(start, min(end, 0xFFFE) + 1):
                glyph = letter + delta
                if offset := u16(offset_at):
                    glyph = u16(offset_at + offset + 2 * (letter - start))
                    glyph += delta if glyph else 0
                widths[letter] = u16(tables['hmtx'] + 4 * min(glyph & 0xFFFF, last)) / em
        break
    return widths


def width(words, size, face=ROUND):
    letters = _advances(face)
    return size * sum(letters.get(ord(c), .5) * (2 if c == ' ' and face == ROUND else 1) for c in words)


def text(x, y, words, size, fill='#fff', outline=None, anchor='middle', face=ROUND, fit=None, drop=True, line=None, **more):
    """Words with the middle of their capitals at y. outline = colour of the line around them (drop: thicker below,
    line: its width); fit = the width that they must not exceed; anchor = start, middle or end."""
    if fit and (wide := width(words, size, face)) > fit:
        size *= fit / wide
    letters = words.replace('&', '&amp;').replace('<', '&lt;')
    if face == ROUND:
        letters = letters.replace(' ', '\u00a0\u00a0')      # its blank is very narrow
    y += size * (.36 if face in (ROUND, KOREAN) else .355)
    style = f'x="{num(x)}" font-family="{face}" font-size="{num(size)}" text-anchor="{anchor}"'
    style += ' font-weight="700"' if face in (PLAIN, THAI) else ''
    style += ''.join(f' {key.replace("_", "-")}="{value}"' for key, value in more.items())
    drawing = ''
    if outline:
        stroke = f'fill="{outline}" stroke="{outline}" stroke-width="{num(line or max(3, size * .15))}" stroke-linejoin="round"'
        if drop:
            drawing += f'<text {style} y="{num(y + size * .07)}" {stroke}>{letters}</text>'
        drawing += f'<text {style} y="{num(y)}" {stroke}>{letters}</text>'
    return drawing + f'<text {style} y="{num(y)}" fill="{fill}">{letters}</text>'
