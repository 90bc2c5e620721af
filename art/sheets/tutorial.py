"""Hints for the first round and the first steps in the menu."""
from kit import *
from sheets.game import patterns


def hand(w, h):
    return at(w / 2, h * .13, glove(), min(w, h) / 130)


def glow(w, h):
    """light around the BINGO button, with a clear middle"""
    x, y = (w - 300) / 2, (h - 110) / 2
    hole = f'M0 0H{w}V{h}H0ZM{x + 55:g} {y:g}A55 55 0 0 0 {x + 55:g} {y + 110:g}H{x + 245:g}A55 55 0 0 0 {x + 245:g} {y:g}Z'
    light = box(x - 10, y - 6, 320, 122, 61, '#FFE45C', filter=blurred(6)) + box(x - 5, y - 4, 310, 118, 59, '#FFF9C8', filter=blurred(2))
    return clipped(path(hole, '#000', clip_rule='evenodd'), light)


def collection_hint(w, h):
    """the first three things that can be collected"""
    return hint(w, h, 'down', .12, 40) + ''.join(at(w / 2 - 55 + x, 42, collectible(110, 110, city)) for city, x in ((1, -150), (2, 0), (3, 150)))


def pointing_right(w, h):
    return group(hint(w, h, 'left', .5, 44), transform=f'translate({w} 0) scale(-1 1)')


def draw(frame):
    frame.pair('skiptutorialup', 'skiptutorialdown', button, 'blue')
    frame('hinticon', hand)
    frame('bingopatterns', patterns)
    frame('bingoeffect', glow)

    # the round
    frame('hint_startgame', hint, 'down', .5, 26)
    frame('hint_card', hint)
    frame('hint_powerup', hint, 'up', .5, 22, 40)
    frame('hint_shadowcard', hint, 'up', .5, 16)

    # the menu
    frame('hint_dailyreward', hint, 'down', .15, 32)
    frame('hint_roll', hint, 'down', .5, 50)
    frame('hint_menu', hint, 'up', .08, 43)
    frame('hint_unlockcity', hint, 'down', .97, 37)
    frame('hint_booster', hint, 'up', .9, 43)
    frame('hint_collection', collection_hint)
    frame('hint_navigate', pointing_right)
    frame('hint_dailytour', hint, 'down', .5, 37)
