"""Rewards that wait for the player: leagues, rankings, refunds, friends and updates."""
from kit import *


def window(w, h):
    return celebration(w, h, title=1000)


def panel_with(w, h, picture, x, y, size):
    """a window with a picture in its lower left quarter"""
    return window(w, h) + at(x, y, picture(size, size))


def handshake(w, h):
    """two players who know each other"""
    faces = emoji('woman-light', w * .24, h * .30, w * .46, 4, 4) + emoji('man-medium', w * .76, h * .30, w * .46, 4, 4)
    return faces + emoji('handshake', w / 2, h * .72, w * .52, 4, 4)


def faces(w, h):
    names = ('smiling-face-with-smiling-eyes', 'star-struck', 'smiling-face-with-sunglasses')
    return (window(w, h)
            + ''.join(emoji(name, w / 2 + (i - 1) * 250, h * .60 + abs(i - 1) * 16, 210 if i == 1 else 180, 4, 5) for i, name in enumerate(names)))


def ticked(w, h, pressed=False):
    return button(w, h, 'green', pressed=pressed, content=tick(-w / 2 + h * .62, 0, h * .42))


def draw(frame):
    frame('collect_base', window)
    frame('refundpopup', panel_with, lambda w, h: coins(w, h, 6), 220, 370, 340)
    frame('referralbonus', panel_with, handshake, 190, 356, 370)
    frame('newupdate', faces)
    frame('ranking_congratspopup', window)
    frame('rankingslot1', plate, 'night', 34)
    frame('rankingslot2', tray, 'blue', 34)
    frame('rankingslot3', plate, 'night', 18)
    frame('payOutToken', coin)
    frame('payOutCash', cash)
    frame('payOutPowerUp', power_disc)
    for stars, league in enumerate(METAL, 1):
        frame(league, shield, league, stars)
        frame(league + '_small', shield, league, stars)
    frame.pair('collect_green_button_up', 'collect_green_button_down', ticked)
    frame.pair('acceptup', 'acceptdown', button, 'green')
    frame.pair('awesome_btnup', 'awesome_btndown', button, 'orange')
