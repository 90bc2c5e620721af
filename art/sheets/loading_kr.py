"""The loading screen in Korean."""
from kit import *
from sheets.loading import loading_screen


def draw(frame):
    frame('Loadingscreen_kr', loading_screen, '빙고', KOREAN)
