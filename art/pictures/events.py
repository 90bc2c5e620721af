"""What the two events give away: avatars, rings, and shapes for the dauber. Their names are keys that the server sends."""
from cities.figure import disc
from kit import INK, at, circle, emoji, gradient, path, portrait, ring

ICING = '#FFF8EC'
GINGERBREAD = ('M0 -46C16 -46 23 -34 20 -22C18 -14 14 -11 16 -9C30 -12 42 -14 46 -4C49 6 38 10 20 12C16 20 20 26 26 36C30 46 16 52 9 43L0 28L-9 43C-16 52 -30 46 -26 36'
               'C-20 26 -16 20 -20 12C-38 10 -49 6 -46 -4C-42 -14 -30 -12 -16 -9C-14 -11 -18 -14 -20 -22C-23 -34 -16 -46 0 -46Z')


def gingerbread():
    """a gingerbread man, 100 high around 0, 0"""
    drawing = path(GINGERBREAD, '#5A2A0E', ('#5A2A0E', 6)) + path(GINGERBREAD, gradient('#E89A4E', '#B5622A'))
    drawing += path('M-40 -8q2 6 -1 11M40 -8q-2 6 1 11M-24 36q6 -1 9 4M24 36q-6 -1 -9 4', outline=(ICING, 3))
    drawing += circle(-7, -28, 2.8, INK) + circle(7, -28, 2.8, INK) + path('M-9 -19Q0 -11 9 -19', outline=('#C81A38', 3))
    return drawing + ''.join(circle(0, y, 3.4, c) for y, c in ((-3, '#E8304A'), (8, '#2FA84A'), (19, '#E8304A')))


def elf():
    """a Christmas elf: pointed ears and a green hat"""
    ears = ''.join(path(f'M{s * 26} -4L{s * 45} -18L{s * 29} 14Z', '#F0B48A', (INK, 3)) for s in (-1, 1))
    hat = (path('M-31 -17Q-20 -50 14 -50Q34 -50 42 -34Q26 -40 29 -16Z', gradient('#6FDB5A', '#1F8E3C'), (INK, 3.4))
           + circle(42, -32, 7, '#FFE27A', (INK, 3)))
    return ears + emoji('boy-light', 0, 2, 64, 1.4, .6) + hat + path('M-33 -17Q0 -30 32 -17V-8Q0 -20 -33 -8Z', '#F2304A', (INK, 3))


# the subject (an icon or a drawing) and its size, the ground of its avatar, the colours of its ring
E1 = (('jack-o-lantern', 1.08, 'night', 'orange', 'black'), ('ghost', 1.1, 'purple', 'white', 'violet'), ('bat', 1.1, 'orange', 'violet', 'black'),
      ('black-cat', 1.12, 'yellow', 'black', 'orange'), ('skull', 1.08, 'teal', 'lime', 'black'))
P = (('snowman-without-snow', 1.1, 'blue', 'sky', 'white'), ('deer', 1.1, 'green', 'red', 'white'), ('penguin', 1.14, 'turquoise', 'blue', 'white'),
     (elf, .84, 'red', 'green', 'red'), (gingerbread, .82, 'yellow', 'white', 'red'))


def face(w, h, subject, size, ground):
    if isinstance(subject, str):
        return portrait(w, h, subject, ground, size)
    return portrait(w, h, None, ground, more=at(0, 2, subject(), size))


def event_ring(w, h, subject, first, second):
    return ring(w, h, first, subject if isinstance(subject, str) else at(0, -57, subject(), .42), second)


# ---- shapes for the dauber: white, for the game to tint; eyes and lines in grey, so that they show in every tint

GREY = '#B9BFCE'
# outline, marks, lines
E1_DAUBS = (
    ('M0 -30C14 -38 46 -34 46 4C46 38 18 44 0 40C-18 44 -46 38 -46 4C-46 -34 -14 -38 0 -30ZM-6 -30Q-6 -46 8 -46L10 -38Q4 -38 5 -30Z',
     'M-28 -2L-16 -18L-6 -2ZM28 -2L16 -18L6 -2ZM-30 10Q0 24 30 10Q22 32 0 32Q-22 32 -30 10Z', ''),
    ('M-34 42V-8C-34 -58 34 -58 34 -8V42L22 32L11 42L0 32L-11 42L-22 32Z', disc(-12, 12, 6) + disc(12, 12, 6)
     + 'M-8 4a8 10 0 1 0 16 0a8 10 0 1 0 -16 0Z', ''),
    ('M0 -12L8 -24L12 -14Q28 -34 47 -24Q40 -14 42 4Q30 -2 24 10Q14 6 0 28Q-14 6 -24 10Q-30 -2 -42 4Q-40 -14 -47 -24Q-28 -34 -12 -14L-8 -24Z',
     disc(-5, 4, 2.6) + disc(5, 4, 2.6), ''),
    ('M-32 -44L-14 -28H14L32 -44L38 4C38 50 -38 50 -38 4Z', disc(-15, 4, 6) + disc(15, 4, 6) + 'M-5 8H5L0 14Z',
     'M0 18Q-8 28 -14 20M0 18Q8 28 14 20M-34 12L-22 14M34 12L22 14'),
    ('M-18 26C-54 18 -48 -44 0 -44C48 -44 54 18 18 26V40H-18Z', disc(-17, 2, 11) + disc(17, 2, 11) + 'M0 8L6 18H-6Z', 'M-7 30V39M7 30V39'))
P_DAUBS = (
    ('M-16 -46H16V-32H23V-26H12C26 -16 22 0 17 4C42 18 34 46 0 46S-42 18 -17 4C-22 0 -26 -16 -12 -26H-23V-32H-16Z', disc(-6, 14, 3.2)
     + disc(6, 14, 3.2) + disc(0, -17, 3.4) + disc(0, -29, 3.4) + 'M0 -9L14 -5L0 -3Z', ''),
    ('M-20 -10C-40 -8 -44 -24 -42 -42L-36 -30L-28 -44L-27 -26C-24 -20 -18 -20 -14 -18H14C18 -20 24 -20 27 -26L28 -44L36 -30L42 -42C44 -24 40 -8 20 -10C24 14 18 46 0 46S-24 14 -20 -10Z',
     
     
     disc(-9, 0, 4.4) + disc(9, 0, 4.4) + disc(0, -32, 8), ''),
    ('M0 -46C24 -46 26 -20 26 -10C40 4 46 22 34 24L28 16C28 40 16 44 0 44S-28 40 -28 16L-34 24C-46 22 -40 4 -26 -10C-26 -20 -24 -46 0 -46Z',
     disc(-9, 26, 4) + disc(9, 26, 4) + 'M-8 -18H8L0 -8Z', 'M-16 0Q0 -10 16 0Q20 30 0 32Q-20 30 -16 0Z'),
    ('M-28 -2C-24 -40 4 -50 26 -44L40 -30L22 -26Q28 -14 28 -2L44 -10L30 16C28 34 16 44 0 44S-28 34 -30 16L-44 -10Z', disc(-11, -12, 4.4)
     + disc(11, -12, 4.4), 'M-26 2Q0 -8 26 2M-10 26Q0 34 10 26'),
    (GINGERBREAD, disc(-7, 28, 3) + disc(7, 28, 3) + disc(0, 3, 3.4) + disc(0, -9, 3.4), 'M-9 -20Q0 -12 9 -20'))


def daub(w, h, outline, marks, lines):
    shape = (path(outline, GREY, (GREY, 3), transform='translate(0 2)') + path(outline, '#FFFFFF', ('#FFFFFF', 2)) + path(marks, GREY)
             + path(lines, outline=(GREY, 4)))
    return at(w / 2, h / 2 - 1, shape, min(w, h) / 104)


def pictures():
    """{path: (width, height, drawing)}; each avatar lies at every address from which a screen or the server takes it"""
    found = {}
    for event, things, daubs in (('e1', E1, E1_DAUBS), ('p', P, P_DAUBS)):
        for n, ((subject, size, ground, first, second), shape) in enumerate(zip(things, daubs), 1):
            own = {f'{event}_a{n}.png': (300, 300, face(300, 300, subject, size, ground)),
                   f'{event}_f{n}.png': (256, 256, event_ring(256, 256, subject, first, second)),
                   f'{event}_d{n}.png': (100, 100, daub(100, 100, *shape))}
            for name, picture in own.items():
                folders = ['event'] + ['avatars'] * ('_a' in name) + ['puzzle/puzzle_assets'] * (event == 'p')
                found |= {f'storage/{folder}/{name}': picture for folder in folders}
    return found
