"""Cards that a treasure chest may hold, and the strip on which they roll by."""
from kit import *
from sheets.dailyQuest import palette


def strip(w, h):
    drawing = box(0, 0, w, h, 0, '#2A0F04') + box(3, 0, w - 6, h, 0, gradient(GOLD[2], GOLD[1], GOLD[0], GOLD[1], GOLD[2], sideways=True))
    drawing += box(12, 0, w - 24, h, 0, '#2A0F04')
    return drawing + box(15, 0, w - 30, h, 0, gradient('#4E2410', '#7A3E1C', '#4E2410', sideways=True)) + box(15, 0, 5, h, 0, INK, opacity=.3)


def pointers(w, h):
    """point at the chosen card from both sides"""
    return arrow(46, h, 'right') + at(w - 46, 0, arrow(46, h, 'left'))


def selection(w, h):
    ring = lambda colour, width, **how: box(14, 14, w - 28, h - 28, 30, 'none', (colour, width), **how)
    return ring('#FFF27A', 14, filter=blurred(5)) + ring('#713004', 15) + ring(gradient(*GOLD), 11) + ring('#FFFBD0', 3)


def congratulations(w, h):
    return word(w, h, 'CONGRATULATIONS!', gradient('#FFF6A8', (.5, '#FFD23A'), '#F49A14'), '#8E0F2C')


def prize(w, h, colours, drawing, rays_colour='#FFFFFF'):
    light, full, line = colours
    body = box(3, 8, w - 6, h - 8, 30, INK, opacity=.35) + box(0, 0, w, h - 6, 32, line) + box(4, 4, w - 8, h - 14, 28, '#FFFFFF')
    body += box(11, 11, w - 22, h - 28, 22, line) + box(13, 13, w - 26, h - 32, 20, gradient(light, full))
    shine = clipped(box(13, 13, w - 26, h - 32, 20, '#000'), at(w / 2 - 190, h / 2 - 196, rays(380, 380, 14, rays_colour, .6)))
    return body + shine + at((w - 168) / 2, (h - 174) / 2, drawing(168, 168))


def no_adverts(w, h):
    return forbidden(w, h, emoji('television', 0, 0, 70))


def player(w, h):
    return avatar(w, h, 'smiling-face-with-smiling-eyes', 'gold', ('#C8F0FF', '#3AA0F0'))


def painted(name, **how):
    return lambda w, h: icon(w, h, name, **how)


def tools(w, h):
    return square(w, h, emoji('paintbrush', 0, 0, 88, 3, 4) + emoji('pencil', 0, 0, 88, 3, 4, turn=-90))


def draw(frame):
    frame('rewardstrip', strip)
    frame('rewardpointer', pointers)
    frame('selection', selection)
    frame('congraz', congratulations)
    frame('card_adfree', prize, ('#FF9A8A', '#D8243F', '#5E0820'), no_adverts)
    frame('card_avatar', prize, ('#8FE3FF', '#1765E0', '#0A2B70'), player)
    frame('card_coin', prize, ('#FFF08A', '#FFA91E', '#713004'), lambda w, h: coins(w, h, 6))
    frame('card_colourset', prize, ('#FFFFFF', '#DCE6FA', '#4A5A8C'), palette, '#BFD2F5')
    frame('card_life', prize, ('#FFC8E4', '#F0609E', '#7A1458'), painted('red-heart'))
    frame('card_title', prize, ('#D49BFF', '#7430D0', '#2F0E66'), painted('military-medal'))
    frame('card_tools', prize, ('#B9F56A', '#27A036', '#0B4A20'), tools)
