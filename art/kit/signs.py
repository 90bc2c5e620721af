"""Small signs: arrows, digits, words as pictures, and the marks of the sign-in buttons."""
from .icons import emoji
from .pieces import BUTTON, GOLD, button
from .svg import INK, at, box, gradient, group, num, path, tinted
from .words import PLAIN, text, width

TURN = {'up': 0, 'right': 90, 'down': 180, 'left': 270}


def arrow(w, h, way='up', colour='gold'):
    """a filled arrowhead"""
    light, full, _, line = BUTTON[colour]
    long, high = (w, h) if way in ('up', 'down') else (h, w)
    edge = max(4, min(w, h) * .14)
    a, b = long / 2 - edge / 2 - 2, high / 2 - edge / 2 - 2
    d = f'M{num(-a)} {num(b)}L0 {num(-b)}L{num(a)} {num(b)}Z'
    return at(w / 2, h / 2, path(d, line, (line, edge + 2)) + path(d, gradient(light, full) if way == 'up' else full, (full, 1)), turn=TURN[way])


def glyph(w, h, letter, widest='0', line=INK, fill='#fff'):
    """One letter of a number. All digits have the same size; widest = the letter that sets it."""
    edge = h * .14
    size = min((h - edge) / .82, (w - edge) / width(widest, 1))
    return text(w / 2, h / 2 - size * .02, letter, size, fill, line, line=edge, drop=False)


def word(w, h, words, fill='#fff', line=INK):
    """words alone, as large as the frame allows"""
    size = min(h / 1.3, w / (width(words, 1) + .2))
    return text(w / 2, h / 2 - size * .04, words, size, fill, line)


def person(w, h, colour='#FFFFFF', icon='bust-in-silhouette', **how):
    """the outline of somebody"""
    size = min(w, h)
    return emoji(icon, w / 2, h / 2, size - 6, 2.5 if size > 40 else 2, 2, paint=tinted(colour, .94), **how)


def mark(name, cx, cy, size):
    """the sign of somebody else's account: f, G or apple, in white"""
    if name == 'apple':
        return emoji('red-apple', cx, cy - size * .02, size, 0, paint=tinted('#FFFFFF'))
    return text(cx, cy, name, size * 1.12, '#fff', face=PLAIN)


SIGN_IN = {'f': 'blue', 'G': 'red', 'apple': 'black'}


def sign_in(w, h, account, words=None, pressed=False):
    """a button with an account's sign at its left end"""
    x, size = -w / 2 + h * .62, h * .56
    line = BUTTON[SIGN_IN[account]][3]
    content = mark(account, x, 0, size) + box(x + h * .46, -h * .24, 3, h * .48, 1.5, '#fff', opacity=.35)
    if words:
        content += text(h * .36, 0, words, h * .38, '#fff', line, fit=w - h * 1.6)
    return button(w, h, SIGN_IN[account], content=content, pressed=pressed)


def infinity(w, h):
    k = min(w / 96, h / 50)
    d = 'M0 0C10 -14 20 -18 28 -16C40 -13 40 13 28 16C20 18 10 14 0 0C-10 -14 -20 -18 -28 -16C-40 -13 -40 13 -28 16C-20 18 -10 14 0 0'
    lines = ((at(0, 2.5, path(d, outline=(INK, 17))), .35), (path(d, outline=('#713004', 17)), 1), (path(d, outline=(GOLD[2], 11)), 1), (at(0, -1, path(d, outline=(GOLD[1], 8))), 1),
             (at(0, -2, path(d, outline=(GOLD[0], 3))), .9))
    return at(w / 2, h / 2 - k, ''.join(group(line, opacity=o) for line, o in lines), k * .9)


def field(w, h, colour='violet'):
    """a white field to write in"""
    light, full, dark, line = BUTTON[colour]
    return (box(0, 0, w, h, h / 2, line) + box(4, 4, w - 8, h - 8, h / 2 - 4, gradient(light, full)) + box(9, 9, w - 18, h - 18, h / 2 - 9, line)
            + box(11, 11, w - 22, h - 22, h / 2 - 11, '#D8CCF0') + box(11, 16, w - 22, h - 27, h / 2 - 13, gradient('#F6F2FF', '#FFFFFF')))
