"""A task for the day, and its reward."""
from kit import *


def task(w, h):
    """the task is written on the strip across the middle"""
    y, high = h * .40, 92
    strip = box(20, y, w - 40, high, 0, '#2F0E66') + box(20, y + 3, w - 40, high - 6, 0, gradient('#FFFFFF', '#F1E8FF'))
    strip += box(20, y + 3, w - 40, 3, 0, GOLD[1]) + box(20, y + high - 6, w - 40, 3, 0, GOLD[1])
    return panel(w, h, 'violet', 56) + strip


def clock(w, h):
    """the time that is left stands beside the clock"""
    size = h - 20
    return plate(w, h, 'cream') + emoji('alarm-clock', h * .62, h / 2 - 3, size, 2.5, 2)


def draw(frame):
    frame('popup', task)
    frame('girl', presenter)
    frame.pair('closeup', 'closedown', close)
    frame('timer', clock)
    frame('dailychallangesbarbase', trough, rim=True)
    frame('dailychallangesprogress', fill, 'green', inset=5)
    frame.pair('collectbuttonup', 'collectbuttondown', button, 'green')
