"""The offer to become a VIP."""
from kit import *


def crowned(w, h):
    """the lower half is free for the offer"""
    light = clipped(box(20, 20, w - 40, h - 54, 38, '#000'), at(w / 2 - 800, 250 - 800, rays(1600, 1600, 20, '#FFE9A0', .55)))
    letters = text(w / 2, 330, 'VIP', 210, gradient('#FFFBD0', (.45, '#FFD23A'), '#F08A10'), '#5E2A04', line=26, letter_spacing=14)
    stars = ''.join(at(x - 50, y - 50, star(100, 100)) for x, y in ((w / 2 - 330, 330), (w / 2 + 330, 330), (w / 2 - 450, 250), (w / 2 + 450, 250)))
    return panel(w, h, 'violet', 56) + light + stars + emoji('crown', w / 2, 140, 230, 4, 5) + letters


def draw(frame):
    frame('vip', crowned)
    frame('shine_strip', shine)
    frame.pair('tryforfree_up', 'tryforfree_down', button, 'green')
    frame.pair('restorepurchase_up', 'restorepurchase_down', button, 'blue')
    frame.pair('privacypolicyup', 'privacypolicydown', button, 'violet')
    frame.pair('termsofuseup', 'termsofusedown', button, 'violet')


def shine(w, h):
    """a streak of light that runs over the picture"""
    fade = gradient((0, '#fff', 0), (.5, '#fff', .75), (1, '#fff', 0), sideways=True)
    return clipped(box(0, 0, w, h, 0, '#000'), group(box(-34, 0, 68, h, 0, fade), transform=f'translate({w - 34} 0) skewX(-7)'))
