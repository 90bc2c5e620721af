"""The weekly league's panel."""
from kit import *

# light, full, fold, line
RIBBON = {'bronze': ('#E8A06A', '#A85A2A', '#6E3410', '#3A1806'), 'silver': ('#AEBBD4', '#6A7896', '#46526E', '#1E2740'),
          'gold': ('#F5C04A', '#B87A0C', '#7E4E04', '#402602'), 'platinum': ('#5FD0C4', '#14908C', '#0A5E60', '#053436'),
          'diamond': ('#5A8CF0', '#1C46B4', '#102C7C', '#081848')}


def strip(w, h, colour):
    light, full, dark, line = BUTTON[colour]
    return (box(1, 3, w - 2, h - 3, h / 2, INK, opacity=.3) + box(0, 0, w, h - 3, h / 2, line)
            + box(3, 3, w - 6, h - 9, h / 2 - 4, gradient(light, full))
            + box(h * .3, 7, w - h * .6, (h - 9) * .32, h * .2, '#fff', opacity=.4))


def draw(frame):
    for league, colours in RIBBON.items():
        frame(f'{league}_title', ribbon, colours=colours)
    frame('reward_base', plate, 'night', rim=False)
    frame('powerup', bolt)
    frame('token', coin)
    frame('cash', cash)
    frame('user_sleeve', strip, 'gold')
    frame('oppenent_user sleeve', strip, 'blue')
