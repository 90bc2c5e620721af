"""The welcome gifts of a new player, and the popup that asks to sign in."""
from kit import *


def signal(w, h, colour, drawing):
    return disc(w, h, colour, ringed(drawing, 2.5, DISC[colour][2], 2))


SHARE = path('M-17 0L16 -19M-17 0L16 19', outline=('#fff', 8)) + circle(-18, 0, 11, '#fff') + circle(17, -19, 10, '#fff') + circle(17, 19, 10, '#fff')


def sync(w, h):
    half = path('M-24 -5A25 25 0 0 1 20 -15', outline=('#fff', 9)) + path(points((29, -27), (28, -3), (8, -10)), '#fff', ('#fff', 2))
    return signal(w, h, 'green', half + at(0, 0, half, turn=180))


def gift(w, h, drawing, size=.62):
    """a violet tile with light behind a gift; its amount is written under it"""
    body = box(4, 12, w - 8, h - 12, 44, INK, opacity=.35) + box(0, 0, w, h - 8, 46, DISC['violet'][2])
    body += box(4, 4, w - 8, h - 16, 42, gradient(*GOLD))
    body += box(12, 12, w - 24, h - 32, 35, DISC['violet'][2]) + box(15, 15, w - 30, h - 38, 32, gradient('#C08BFF', '#6A2FCB'))
    body += box(17, 17, w - 34, h - 42, 30, 'none', ('#fff', 3), stroke_opacity=.35)
    light = clipped(box(15, 15, w - 30, h - 38, 32, '#000'), at(-w * .1, -h * .12, rays(w * 1.2, h * 1.2, 14, '#FFFFFF', .6)))
    s = w * size
    return body + light + at((w - s) / 2, (h - s) / 2 - 5, drawing(s, s))


def bolts_in_box(w, h):
    """an open wooden box"""
    many = ''.join(at(x, y, bolt(s, s), turn=t) for x, y, s, t in ((-48, -44, 52, -14), (-4, -46, 52, 14), (-29, -52, 60, 0)))
    front = box(-42, 3, 84, 40, 7, '#3A1606') + box(-38, 7, 76, 32, 4, gradient('#E0853C', '#A84E1B')) + box(-38, 21, 76, 3, 0, '#6B2A0C')
    front += box(-38, 7, 76, 4, 2, '#FFC48A', opacity=.7)
    back = path('M-42 8L-34 -8H34L42 8Z', '#3A1606', ('#3A1606', 5)) + path('M-36 7L-30 -4H30L36 7Z', '#6B2A0C')
    return square(w, h, at(0, 4, oval(0, 43, 44, 5, INK, opacity=.35) + back + many + front))


def day(w, h):
    """for a whole day"""
    clock = circle(0, 4, 43, INK, opacity=.3) + circle(0, 0, 43, '#0A2B70') + circle(0, 0, 38.5, gradient('#8FE3FF', '#1765E0'))
    clock += circle(0, 0, 31, gradient('#FFFFFF', '#E4EEFF'))
    clock += ''.join(at(0, 0, box(-1.5, -29, 3, 6, 1, '#0A2B70'), turn=a) for a in range(0, 360, 30))
    clock += path('M0 -18V0L10 6', outline=('#0A2B70', 4.5))
    return square(w, h, at(0, -8, clock, .88) + at(-43, 0, infinity(86, 45)) + text(0, 48, '24H', 23, '#fff', DISC['violet'][2]), 116)


def lucky(w, h):
    return instant_win(w, h)


def shine(w, h):
    glow = circle(w / 2, h / 2, w * .42, radial((0, '#FFF9D0', .95), (.45, '#FFF3A6', .42), (1, '#FFF3A6', 0), cx=.5, cy=.5, r=.5))
    return rays(w, h, 16, '#FFF6B8', .75) + glow


def privileges(w, h):
    """a dialog with a card for each thing that signing in brings, and a sticker between them"""
    cards = ''.join(at(w / 2 + x - 280, 240, goods_card(560, 360, colour, middle=(280, 115))) for x, colour in ((-300, 'blue'), (300, 'green')))
    return dialog(w, h) + cards + at(w / 2 - 125, 230, sticker_star(250, 250))


def draw(frame):
    frame('loginbonus', privileges)
    frame('goods_card', gift, lambda w, h: '')
    frame.pair('closeup', 'closedown', close)
    frame('shareicon', signal, 'blue', SHARE)
    frame('syncicon', sync)
    for name, account in (('fb', 'f'), ('google', 'G'), ('apple', 'apple')):
        frame.pair(f'login{name}up', f'login{name}down', sign_in, account)
    frame('welcomebanner', ribbon, 'red')
    frame('shine', shine)
    frame('tokenbonus', gift, lambda w, h: coins(w, h, 6))
    frame('boxpowerups', gift, bolts_in_box)
    frame('24hourpowerups', gift, day, .66)
    frame('tokenbonus2', gift, coins)
    frame('singledaube', gift, daub_square, .56)
    frame('doubledaub', gift, lambda w, h: daub_square(w, h, 2), .66)
    frame('instantwin', gift, lucky)
    frame.pair('collectup', 'collectdown', button, 'green')
