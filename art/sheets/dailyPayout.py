"""Rewards that wait for the player: leagues, rankings, refunds, friends and updates."""
from kit import *


def confetti_panel(w, h):
    """confetti along the top, under the title"""
    paper = clipped(box(22, 22, w - 44, h - 60, 30, '#000'), at(22, 16, confetti(w - 44, 110, 90, 6)))
    return panel(w, h, 'cream', 50) + paper


def panel_with(w, h, picture, x, y, size):
    """a panel with a picture in its lower left quarter"""
    return panel(w, h, 'cream', 50) + at(x, y, picture(size, size))


def handshake(w, h):
    """two players who know each other"""
    faces = emoji('woman-light', w * .24, h * .30, w * .46, 4, 4) + emoji('man-medium', w * .76, h * .30, w * .46, 4, 4)
    return faces + emoji('handshake', w / 2, h * .72, w * .52, 4, 4)


def faces(w, h):
    names = ('smiling-face-with-smiling-eyes', 'star-struck', 'smiling-face-with-sunglasses')
    return (panel(w, h, 'cream', 50)
            + ''.join(emoji(name, w / 2 + (i - 1) * 250, h * .64 + abs(i - 1) * 16, 210 if i == 1 else 180, 4, 5) for i, name in enumerate(names)))


def crowned(w, h):
    """a panel with a laurel wreath behind its upper edge"""
    wreath = laurel(118, 40, BUTTON['gold'], 20, -64) + at(-70, -96, star(140, 140))
    return at(w / 2, 150, wreath) + at(0, 130, panel(w, h - 130, 'cream', 50))


def ticked(w, h, pressed=False):
    return button(w, h, 'green', pressed=pressed, content=tick(-w / 2 + h * .62, 0, h * .42))


def draw(frame):
    frame('collect_base', confetti_panel)
    frame('refundpopup', panel_with, lambda w, h: coins(w, h, 6), 100, 480, 340)
    frame('referralbonus', panel_with, handshake, 100, 468, 400)
    frame('newupdate', faces)
    frame('ranking_congratspopup', crowned)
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
