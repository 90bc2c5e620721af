"""The side menu with the player's card, its rows and the settings."""
from kit import *


def menu(w, h):
    """stands at the left edge of the screen; its darker top takes the player"""
    drawing = box(0, 0, w, h, 0, gradient('#9A5CF5', '#5A28B8')) + box(0, 0, w, 180, 0, gradient('#4E2698', '#3A1A78'))
    drawing += box(0, 180, w, 4, 0, INK, opacity=.5)
    drawing += box(0, 184, w, 3, 0, '#fff', opacity=.25)
    drawing += box(w - 18, 0, 18, h, 0, INK) + box(w - 14, 0, 11, h, 0, gradient(GOLD[0], GOLD[1], GOLD[2], sideways=True))
    drawing += box(w - 21, 0, 3, h, 0, '#2A0E60')
    return clipped(box(0, 0, w, h, 0, '#000'), drawing)


def face(w, h):
    """behind the player's picture"""
    return at(w / 2, h / 2, circle(0, 0, w / 2 - 1, '#3A1A78') + circle(0, 0, w / 2 - 4, gradient('#E3D0FF', '#B890F5')))


def level(w, h):
    return disc(w, h, 'violet', circle(0, 0, 43, 'none', ('#713004', 9)) + circle(0, 0, 43, 'none', (GOLD[1], 5)))


def flag_plate(w, h):
    """a country's flag lies on it, 5 from each edge"""
    return box(0, 0, w, h, 8, '#8A4304') + box(1.5, 1.5, w - 3, h - 3, 7, gradient(*GOLD)) + box(5, 5, w - 10, h - 10, 3, '#fff')


def entry(w, h, picture, pressed=False):
    size = h * .68
    return button(w, h, 'blue', pressed=pressed, radius=24, content=at(-w / 2 + h * .62 - size / 2, -size / 2, picture(size, size)))


def sign(name, **how):
    return lambda w, h: icon(w, h, name, outline=2.5, drop=3, **how)


def draw(frame):
    frame('menuframe', menu)
    frame.pair('closemenuup', 'closemenudown', close)
    frame('profilepic2', face)
    frame('levelbase2', level)
    frame('cuntryflag1', flag_plate)
    frame('profileprogressbase2', trough, ('#170A38', '#33186E'), rim=True)
    frame('profileprogress2', fill, 'blue')
    frame('profileprogress1', fill, 'blue')

    for name, picture in (('return', sign('cityscape')), ('dailytournament', instant_win), ('profile', person),
                          ('changelang', sign('globe-showing-europe-africa'))):
        frame.pair(name + 'up', name + 'down', entry, picture)
    frame('soundup', entry, sign('speaker-high-volume'))
    frame('musicup', entry, sign('musical-notes', paint=tinted('#FFFFFF', .9)))
    frame('voicieup', entry, sign('studio-microphone'))
    frame('supportup', entry, sign('headphone'))
    frame('onbutton', switch, True, word=False)
    frame('offbutton', switch, False, word=False)
