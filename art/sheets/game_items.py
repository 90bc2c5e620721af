"""Rewards of the events and of reward popups."""
from kit import *


def draw(frame):
    frame('token', coin)
    frame('cash', cash)
    frame('powerup', bolt)
    frame('singledaub', daub_square)
    frame('doubledaub', daub_square, 2)
    frame('tripledaubs', daub_square, 3)
    frame('Instantwin', instant_win)
    frame('supercharger', super_charger)
    frame('treasure', chest)
    frame('wild', wild_daub)
    frame('2x', money_square)
    frame('2xp', xp_star)
    frame('daubalert', daub_alert)
    frame('doublexp', double_xp)
    frame('autobingo', auto_bingo)
    frame('autodaub', auto_daub)
