"""The loading screen in Japanese."""
from kit import *
from sheets.loading import loading_screen


def draw(frame):
    frame('Loadingscreen_jp', loading_screen, 'ビンゴ', JAPANESE)
