"""Faces of the animals that the icon set shows only from head to foot. Each is a drawing of 100 x 100 around 0, 0, whose neck
runs out of the picture below."""
from .svg import INK, at, circle, oval, paired, path, radial

LINE = (INK, 1.6)


def _eye(x, y, r=4):
    return oval(x, y, r, r * 1.2, '#2A1C3E') + circle(x + r * .3, y - r * .45, r * .36, '#fff')


def _eyes(x, y, white=0):
    return ''.join((oval(side * x, y, white, white * 1.15, '#fff') if white else '') + _eye(side * x, y) for side in (-1, 1))


def _wool(middles, r):
    return ''.join(circle(x, y, r + LINE[1], INK) for x, y in middles) + ''.join(circle(x, y, r, radial('#FFFFFF', '#E2D8F6')) for x, y in middles)


def flamingo():
    pink = radial('#FFB4D8', '#F7509E')
    drawing = path('M14 -30Q24 -42 30 -34Q26 -32 25 -28Q34 -32 36 -24Q30 -24 27 -18Z', '#F7509E', LINE)
    drawing += path('M-16 -12Q-14 -33 8 -33Q31 -32 31 -6Q30 10 18 24Q10 36 26 54H0Q-10 34 2 18Q8 10 4 7Q-14 6 -16 -12Z', pink, LINE)
    drawing += path('M-12 -19Q-36 -16 -37 6Q-36 18 -29 21Q-27 6 -8 1Q-4 -10 -12 -19Z', radial('#FFFFFF', '#FFD8C8'), LINE)
    drawing += path('M-36.6 0Q-38 17 -29 21Q-28 12 -22 7Q-27 0 -36.6 0Z', '#3A2C54', LINE) + path('M-8 -6Q-22 -6 -28 3', outline=(INK, 1.1))
    return drawing + oval(6, -15, 6.5, 7.5, '#fff') + _eye(5, -15) + oval(16, -3, 5, 3.4, '#E5266F', opacity=.4)


def sheep():
    skin = radial('#FFE2BC', '#F2A866')
    drawing = _wool(((-22, 44), (22, 44), (0, 46), (0, 30), (-24, 18), (24, 18), (-14, 30), (14, 30), (-26, 2), (26, 2), (-22, -16), (22, -16)), 12)
    drawing += paired(at(31, -3, oval(0, 0, 12, 6.5, skin, LINE) + oval(1, 0, 7, 3, '#FF9FB0'), turn=22))
    drawing += path('M-21 -14H21Q25 12 14 24Q0 34 -14 24Q-25 12 -21 -14Z', skin, LINE)
    drawing += _wool(((-16, -20), (16, -20), (-8, -28), (8, -28), (0, -22), (-6, -18), (6, -18)), 8.5) + _eyes(10, 2)
    return drawing + path('M-4 12H4L0 16.5Z', '#E5607E', ('#E5607E', 2)) + path('M0 17V19M-6 20Q-3 24 0 19Q3 24 6 20', outline=('#8A4318', 1.4))


def eagle():
    drawing = path('M-42 56Q-40 24 -20 18H20Q40 24 42 56Z', radial('#B8703C', '#6B3414'), LINE)
    feathers = 'M0 -35Q29 -35 29 -4Q30 12 35 26L24 24L22 36L11 30L0 41L-11 30L-22 36L-24 24L-35 26Q-30 12 -29 -4Q-29 -35 0 -35Z'
    drawing += path(feathers, radial('#FFFFFF', '#D2D8F0'), LINE) + paired(circle(13, -7, 6.6, '#FFD23A', (INK, 1))) + _eyes(12.5, -7)
    drawing += paired(path('M5 -12Q14 -18 23 -15', outline=('#5A5488', 2.8)))
    drawing += path('M-13 8Q0 26 13 8Z', '#D9780A', LINE) + path('M0 -4Q10 -3 13 8Q5 12 0 25Q-5 12 -13 8Q-10 -3 0 -4Z', radial('#FFE958', '#FFA316'), LINE)
    return drawing + paired(oval(3.6, 3, 1, 1.6, '#8A4304'))


def camel():
    coat = radial('#FFCB80', '#E08E3A')
    drawing = path('M-15 10H15Q15 38 22 56H-22Q-15 38 -15 10Z', '#D9853A', LINE)
    drawing += path('M-17 38Q0 46 17 38L19 46Q0 55 -19 46Z', '#E6263F', LINE)
    drawing += paired(at(27, -22, oval(0, 0, 9, 5.5, coat, LINE) + oval(0, 0, 5, 2.4, '#B8622A'), turn=-28))
    drawing += path('M0 -31Q24 -31 24 -8Q22 4 18 12H-18Q-22 4 -24 -8Q-24 -31 0 -31Z', coat, LINE)
    drawing += path('M-11 -27Q-13 -37 -5 -35Q0 -42 5 -35Q14 -37 11 -27Q6 -22 0 -25Q-6 -22 -11 -27Z', '#A85A24', LINE)
    drawing += oval(0, 25, 13, 8, '#F0B878', LINE) + path('M0 -1Q22 -1 22 15Q20 27 8 25Q2 24 0 21Q-2 24 -8 25Q-20 27 -22 15Q-22 -1 0 -1Z',
                                                         radial('#FFF0D0', '#F6C488'), LINE)
    return drawing + _eyes(12, -11) + paired(path('M4 10L10 7', outline=('#8A4318', 2.6)) + path('M15 -14L19 -16.5', outline=(INK, 1.2))) + path(
        'M0 14V21', outline=('#8A4318', 1.3))


def bull():
    coat = radial('#7A7098', '#332A50')
    drawing = path('M-38 56Q-36 20 -16 12H16Q36 20 38 56Z', '#332A50', LINE)
    drawing += paired(path('M16 -24Q32 -22 31 -38Q44 -16 20 -12Z', radial('#FFFDF0', '#E8CC98'), LINE)
                     + at(30, -5, oval(0, 0, 10, 5.5, coat, LINE) + oval(1, 0, 5.5, 2.5, '#E88A9E'), turn=14))
    drawing += path('M0 -27Q25 -27 25 -4Q24 8 19 18H-19Q-24 8 -25 -4Q-25 -27 0 -27Z', coat, LINE)
    drawing += path('M-11 -25Q-6 -35 0 -30Q7 -35 11 -25Q8 -17 3 -21Q-3 -14 -11 -25Z', '#2A2244', LINE) + _eyes(11, -6, 6)
    drawing += oval(0, 17, 22, 13.5, radial('#FFC8BC', '#E08A8A'), LINE) + paired(oval(9, 14, 3, 4, '#7A2E4A'))
    ring = 'M-5 22A7.5 7.5 0 1 0 5 22'
    return drawing + path(ring, outline=(INK, 5.4)) + path(ring, outline=('#FFC933', 3))


def elephant():
    hide = radial('#DCD8F0', '#9690BC')
    drawing = path('M-32 56Q-32 16 -14 10H14Q32 16 32 56Z', '#8C86B2', LINE)
    drawing += paired(path('M16 -20Q44 -36 44 -6Q42 24 18 14Z', hide, LINE) + path('M22 -15Q38 -24 38 -6Q36 14 22 9Z', '#F6B0C8'))
    drawing += paired(path('M9 14Q12 26 22 27Q19 20 17 10Z', '#FFFDF0', LINE))
    drawing += path('M0 -31Q25 -31 24 -4Q22 12 8 17Q6 28 12 30Q16 36 10 39Q-8 40 -8 17Q-22 12 -24 -4Q-25 -31 0 -31Z', hide, LINE)
    return drawing + _eyes(11, -7) + path('M-5 7Q0 9 5 7M-4 14Q0 16 4 14M-3 21Q0 23 3 21', outline=('#6C6696', 1.3))
