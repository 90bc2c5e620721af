"""Small signs: arrows, digits, words as pictures, and the marks of the sign-in buttons."""
from .icons import emoji, icon
from .pieces import BUTTON, GOLD, button
from .svg import INK, at, box, circle, gradient, group, num, path, points, tinted
from .words import PLAIN, text, width

def glove():
    """a white hand, 120 high, whose finger points up; its tip is 10 above 0, 0"""
    line = (INK, 6)
    white = gradient('#FFFFFF', '#DCE6FF')
    drawing = path('M-9 0Q-9 -10 0 -10Q9 -10 9 0V34L36 40Q44 42 43 52L38 82Q36 92 26 92H-8Q-16 92 -20 85L-36 60Q-40 52 -33 48Q-28 45 -22 50L-9 60Z',
                   white, line)
    drawing += path('M9 34V50M21 37V51M33 40V52', outline=('#A9B6DC', 4)) + path('M-8 92V104H28V92Z', gradient('#62D6FF', '#1A7FEF'), line)
    return drawing


# corners of an arrowhead that fills -1 to 1
HEAD = {'up': ((-1, 1), (0, -1), (1, 1)), 'right': ((-1, -1), (1, 0), (-1, 1)), 'down': ((-1, -1), (0, 1), (1, -1)),
        'left': ((1, -1), (-1, 0), (1, 1))}


def arrow(w, h, way='up', colour='gold'):
    """a filled arrowhead"""
    light, full, _, line = BUTTON[colour]
    edge = max(4, min(w, h) * .14)
    a, b = w / 2 - edge / 2 - 2, h / 2 - edge / 2 - 2
    head = points(*((x * a, y * b) for x, y in HEAD[way]))
    return at(w / 2, h / 2, path(head, line, (line, edge + 2)) + path(head, gradient(light, full)))


def glyph(w, h, letter, widest='0', line=INK, fill='#fff'):
    """One letter of a number. All digits have the same size; widest = the letter that sets it."""
    edge = h * .14
    size = min((h - edge - 1) / .85, (w - edge) / width(widest, 1))
    return text(w / 2, h / 2 + size * .05, letter, size, fill, line, line=edge, drop=False)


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


def camera(w, h):
    """for watching an advert"""
    return icon(w, h, 'movie-camera', paint=tinted('#FFFFFF', .82))


def forbidden(w, h, drawing=''):
    """a red ring with a slash over a drawing of 100 x 100 around 0, 0"""
    ring = lambda colour, thick: circle(0, 0, 44, 'none', (colour, thick)) + path('M-31 -31L31 31', outline=(colour, thick))
    return at(w / 2, h / 2, drawing + ring('#5E0820', 14) + ring('#FF4D5E', 8), min(w, h) / 106)


def infinity(w, h):
    k = min(w / 96, h / 50)
    d = 'M0 0C10 -14 20 -18 28 -16C40 -13 40 13 28 16C20 18 10 14 0 0C-10 -14 -20 -18 -28 -16C-40 -13 -40 13 -28 16C-20 18 -10 14 0 0'
    lines = ((at(0, 2.5, path(d, outline=(INK, 17))), .35), (path(d, outline=('#713004', 17)), 1), (path(d, outline=(GOLD[2], 11)), 1),
             (at(0, -1, path(d, outline=(GOLD[1], 8))), 1),
             (at(0, -2, path(d, outline=(GOLD[0], 3))), .9))
    return at(w / 2, h / 2 - k, ''.join(group(line, opacity=o) for line, o in lines), k * .9)


def field(w, h, colour='violet'):
    """a white field to write in"""
    light, full, dark, line = BUTTON[colour]
    return (box(0, 0, w, h, h / 2, line) + box(4, 4, w - 8, h - 8, h / 2 - 4, gradient(light, full)) + box(9, 9, w - 18, h - 18, h / 2 - 9, line)
            + box(11, 11, w - 22, h - 22, h / 2 - 11, '#D8CCF0') + box(11, 16, w - 22, h - 27, h / 2 - 13, gradient('#F6F2FF', '#FFFFFF')))
