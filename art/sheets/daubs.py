"""The dauber's marks, all in white: the game tints them, and the number shows through their calm middle."""
from kit import *

GREY = '#6A6A6A'        # becomes a soft line


def shape(body, lines=''):
    """a mark of its own, around 0, 0 in a square of 100"""
    return at(50, 50, path(body, '#FFFFFF') + (path(lines, outline=(GREY, 3)) if lines else ''))


def round_(x, y, r):
    return f'M{x - r:g} {y:g}a{r:g} {r:g} 0 1 1 {2 * r:g} 0a{r:g} {r:g} 0 1 1 {-2 * r:g} 0Z'


BUS = ('M-44 -30Q-44 -40 -34 -40H36Q44 -40 44 -32V28Q44 34 38 34H-38Q-44 34 -44 28Z' + round_(-24, 34, 11) + round_(24, 34, 11),
       'M-36 -30H36V-14H-36ZM-18 -30V-14M0 -30V-14M18 -30V-14M-36 -2H20V14H-36ZM-18 -2V14M2 -2V14M-44 -8H44')
SCALLOP = ('M-9 43Q-14 34 -24 26Q-50 6 -42 -14Q-40 -26 -28 -27Q-24 -38 -12 -37Q0 -46 12 -37Q24 -38 28 -27Q40 -26 42 -14Q50 6 24 26Q14 34 9 43Z',
           'M0 34V-34M-5 34L-19 -28M5 34L19 -28M-9 34L-34 -14M9 34L34 -14')
TULIP = ('M0 44C-30 44 -44 22 -42 -8Q-41 -30 -34 -42Q-22 -36 -16 -24Q-10 -38 0 -46Q10 -38 16 -24Q22 -36 34 -42Q41 -30 42 -8C44 22 30 44 0 44Z',
         'M-16 -24Q-26 4 -14 36M16 -24Q26 4 14 36')
ELEPHANT = ('M0 -38Q14 -38 22 -30Q46 -40 47 -14Q47 14 30 18Q26 18 23 14Q20 24 12 25Q12 44 1 45Q-12 46 -12 36Q-2 37 -3 25Q-18 26 -23 14Q-26 18 -30 18Q-47 14 -47 -14Q-46 -40 -22 -30Q-14 -38 0 -38Z',
            'M-23 14Q-30 -8 -22 -30M23 14Q30 -8 22 -30M-12 -8V-7M12 -8V-7M-2 8H10M0 16H11')
CLOG = ('M-45 2Q-46 -24 -26 -22Q-16 -22 -10 -12Q8 6 30 -6Q46 -14 46 4Q46 28 12 30H-34Q-45 30 -45 18Z',
        'M-34 -10Q-22 -6 -12 4Q-24 12 -36 6M6 12Q22 14 34 4')
SHIELD = (round_(0, 0, 45), round_(0, 0, 34) + round_(0, 0, 13) + 'M0 -34V-13M0 13V34M-34 0H-13M13 0H34')
STRAW_HAT = ('M-47 10Q-46 0 -26 -3Q-24 -34 0 -34Q24 -34 26 -3Q46 0 47 10Q46 26 0 27Q-46 26 -47 10Z', 'M-26 -3Q0 10 26 -3M-25 -12Q0 0 25 -12')
BULL = ('M-16 -22Q-34 -20 -38 -40Q-52 -22 -40 -6Q-34 0 -27 0Q-24 10 -20 16Q-20 42 0 44Q20 42 20 16Q24 10 27 0Q34 0 40 -6Q52 -22 38 -40Q34 -20 16 -22Q0 -28 -16 -22Z', 'M-12 -4V-2M12 -4V-2M-14 22Q0 12 14 22M-6 32V33M6 32V33')
FAN = ('M-5 46V32Q-44 26 -44 -6Q-42 -44 0 -45Q42 -44 44 -6Q44 26 5 32V46Z', 'M0 32V-40M0 32L-22 -34M0 32L22 -34M0 32L-37 -16M0 32L37 -16')

MARKS = [None, BUS, 'sun', 'soccer-ball', 'bear', 'red-heart', 'nesting-dolls', SCALLOP, TULIP, 'red-paper-lantern', ELEPHANT, CLOG, 'beer-mug',
         'red-apple', 'long-drum', 'amphora', 'four-leaf-clover', SHIELD, STRAW_HAT, 'lion', 'maple-leaf', 'star', 'gem-stone', 'beetle', 'lotus',
         BULL, 'koala', FAN, 'handbag', 'bell', 'cherry-blossom']


def stamp(w, h, mark):
    drawing = emoji(mark, 50, 49, 97, 0) if isinstance(mark, str) else at(3, 2, shape(*mark), .94)
    return square(w, h, at(-50, -50, group(group(drawing, filter=whitened(.4)), filter=outlined(2, '#9C9C9C', 2, .6))))


def draw(frame):
    frame('daub1', daub, '#FFFFFF')
    for number, mark in enumerate(MARKS[1:], 2):
        frame(f'daub{number}', stamp, mark)
