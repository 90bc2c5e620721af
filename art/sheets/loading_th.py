"""The loading screen in Thai."""
from kit import *
from sheets.loading import loading_screen


def draw(frame):
    frame('Loadingscreen_th', loading_screen, 'บิงโก', THAI)
