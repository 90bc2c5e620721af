"""Rewards that wait for the player: leagues, rankings, refunds, friends and updates."""
from kit import *
from kit.people import GROUND


def window(w, h):
    return celebration(w, h, title=1000)


def panel_with(w, h, picture, x, y, size):
    """a window with a picture in its lower left quarter"""
    return window(w, h) + at(x, y, picture(size, size))


def referral(w, h):
    """two friends on a card, beside the reward"""
    wide, high = 500, 330
    inside = box(15, 15, wide - 30, high - 36, 19, '#000')
    picture = goods_card(wide, high, 'gold', at(-32, -32, star(64, 64)), (wide / 2, 66))
    return window(w, h) + at(180, 372, picture + clipped(inside, at(20, 14, friends(wide - 40, high - 22))))


def faces(w, h):
    """players' pictures in their rings"""
    drawing = window(w, h) + clipped(box(60, 200, w - 120, 520, 0, '#000'), at(w / 2 - 430, 550 - 430, rays(860, 860, 16, '#FFC933', .5)))
    for x, size, face, colour, ground in ((-290, 250, 'girl-light', 'violet', 'koala'), (290, 250, 'boy-medium-dark', 'blue', 'dog'),
                                          (0, 320, 'smiling-face-with-sunglasses', 'gold', 'penguin')):
        drawing += at(w / 2 + x - size / 2, 550 - size / 2, avatar(size, size, face, colour, GROUND[ground]))
    return drawing + ''.join(at(w / 2 + x, y, sparkle(size, size, '#FFB51E')) for x, y, size in ((-470, 430, 48), (-186, 396, 36), (150, 660, 40),
                                                                                               (420, 420, 54)))


def ticked(w, h, pressed=False):
    return button(w, h, 'green', pressed=pressed, content=tick(-w / 2 + h * .62, 0, h * .42))


def draw(frame):
    frame('collect_base', window)
    frame('refundpopup', panel_with, lambda w, h: coins(w, h, 6), 220, 370, 340)
    frame('referralbonus', referral)
    frame('newupdate', faces)
    frame('ranking_congratspopup', window)
    frame('rankingslot1', plate, 'night', 34)
    frame('rankingslot2', tray, 'blue', 34)
    frame('rankingslot3', plate, 'night', 18)
    frame('payOutToken', coin)
    frame('payOutCash', cash)
    frame('payOutPowerUp', bolt)
    for stars, league in enumerate(METAL, 1):
        frame(league, shield, league, stars)
        frame(league + '_small', shield, league, stars)
    frame.pair('collect_green_button_up', 'collect_green_button_down', ticked)
    frame.pair('acceptup', 'acceptdown', button, 'green')
    frame.pair('awesome_btnup', 'awesome_btndown', button, 'orange')
