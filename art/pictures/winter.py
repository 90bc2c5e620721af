"""The winter pictures that players put together from 20 pieces: ten subjects in four lights, full of small things."""
import math
import random
from dataclasses import dataclass

from cities import plants, sights
from cities.figure import DARK, WHITE, Figure, disc, line, trace
from cities.figure import box as plate
from kit import INK, at, box, circle, clipped, gradient, group, mix, oval, path, placed, radial

W, H, LAND = 989, 685, 330


@dataclass
class Light:
    """one of the four lights that the pictures come in"""
    sky: tuple
    snow: tuple
    far: str
    accent: str
    second: str
    night: bool = False


LIGHTS = (Light(('#2F7BEA', '#8FD0FF', '#EAF8FF'), ('#FFFFFF', '#B9DCF8'), '#9CC4F0', '#E8304A', '#FFC02E'),
          Light(('#5B3FB8', '#F08AB8', '#FFE0B8'), ('#FFF4F6', '#D9B4E8'), '#B98AD0', '#2F9EDC', '#FFE27A'),
          Light(('#F0A04A', '#FFD98A', '#FFF6D0'), ('#FFFDF2', '#F0CFA8'), '#E0B08A', '#2FA85A', '#E8433A'),
          Light(('#14206E', '#1F6FA8', '#5FD0B0'), ('#E8F4FF', '#7FA8E0'), '#3F6FB8', '#F2722E', '#FFD23A', True))


def cloud(x, y, size):
    puffs = circle(-50, 6, 28, WHITE) + circle(-16, -12, 38, WHITE) + circle(30, -4, 34, WHITE) + box(-80, 0, 150, 34, 17, WHITE)
    return group(at(x, y, puffs, size), opacity=.85)


def backdrop(light, dice):
    top, middle, low = light.sky
    drawing = box(0, 0, W, H, 0, gradient(top, (.36, middle), (.56, low)))
    if light.night:
        drawing += ''.join(circle(dice.uniform(0, W), dice.uniform(0, 230), dice.choice((1.6, 2.2, 3)), WHITE, opacity=.85) for _ in range(70))
        for k, colour in enumerate(('#5FFFB0', '#6FE8FF', '#B48AFF')):                              # northern lights
            y = 60 + k * 34
            drawing += path(trace('M', -20, y + 60, 'Q', 160, y - 60, 330, y + 30, 'T', 680, y + 10, 'T', 1010, y - 30, 'V', y + 60, 'Q', 840, y
                                  + 130, 680, y + 90, 'T', 330, y + 120, 'T', -20, y + 150, 'Z'),
                            gradient((0, colour, 0), (.4, colour, .36), (1, colour, 0)))
        drawing += (circle(800, 90, 88, radial((0, '#FFF6C8', .6), (1, '#FFF6C8', 0), cx=.5, cy=.5, r=.5))
                    + circle(800, 90, 36, gradient('#FFFDF0', '#FFE9A8')))
    else:
        drawing += (circle(800, 110, 190, radial((0, WHITE, .9), (.3, '#FFF6C8', .6), (1, '#FFF6C8', 0), cx=.5, cy=.5, r=.5))
                    + circle(800, 110, 42, '#FFFDF0'))
        for x, y, s in ((150, 80, .7), (470, 50, .5), (620, 130, .6)):
            drawing += cloud(x, y, s)
    x = -60
    while x < W:                                                                                  # mountains
        w, h = dice.randint(210, 330), dice.randint(120, 210)
        m, y = x + w / 2, LAND + 20 - h
        drawing += path(trace('M', x, LAND + 40, 'L', m, y, 'L', x + w, LAND + 40, 'Z'), gradient(light.far, mix(light.far, WHITE, .45)))
        k = w * .19
        drawing += path(trace('M', m, y, 'L', m + k, y + h * .36, 'L', m + k * .4, y + h * .27, 'L', m, y + h * .42, 'L', m - k * .4, y + h * .27,
                              'L', m - k, y + h * .36, 'Z'),
                        WHITE, opacity=.95)
        x += int(w * .66)
    for _ in range(34):                                                                           # the forest
        x, s = dice.uniform(-10, W + 10), dice.uniform(.34, .62)
        drawing += at(x, LAND + dice.uniform(14, 34), path('M0 -98L30 -8H-30Z', mix(light.far, '#1F6F6A', .55))
                      + path('M0 -98L13 -58L4 -64L-2 -54L-13 -58Z', WHITE, opacity=.9), s)
    white, blue = light.snow
    drawing += path(trace('M', 0, LAND + 30, 'Q', 200, LAND - 8, 460, LAND + 24, 'T', W, LAND + 10, 'V', H, 'H', 0, 'Z'), gradient(white, blue))
    drawing += path(trace('M', 0, LAND + 150, 'Q', 260, LAND + 70, 560, LAND + 132, 'T', W, LAND + 100, 'V', H, 'H', 0, 'Z'),
                    gradient(WHITE, mix(white, blue, .75)))
    return (drawing + path(trace('M', 0, H - 70, 'Q', 300, H - 130, 620, H - 70, 'T', W, H - 90, 'V', H, 'H', 0, 'Z'),
                           gradient(WHITE, mix(white, blue, .55))))


def fir(x, y, size):
    return oval(x, y, size * .3, size * .06, INK, opacity=.2) + plants.tree('snowpine').svg(x, y, size / 100, '#24406E', 3)


def thing(name, x, y, size, turn=0):
    """an icon that stands in the snow"""
    return oval(x, y, size * .4, size * .08, INK, opacity=.2) + placed(name, x, y - size * .45, size, 2.5, 0, colour='#2A2A6E', turn=turn)


def stand(figure, x, y, size=1, flip=False):
    return figure.svg(x, y, size, '#2A2A6E', 4, flip)


# ---- the subjects. Each is drawn over the backdrop and brings its own company

def snowman(light, dice):
    f = Figure()
    f.solid(disc(0, 74, 78), '#F2F8FF').solid(disc(0, 186, 58), '#F7FBFF').solid(disc(0, 276, 46), WHITE)
    f.stroke('M-52 -200L-112 -246M-96 -234L-104 -262M-90 -229L-118 -226M52 -200L112 -250M96 -237L102 -266M92 -234L122 -230', '#8A5A34', 8)
    f.solid('M-50 -238Q0 -210 50 -238L48 -216Q0 -188 -48 -216Z', light.accent).solid('M16 -214L42 -222L58 -150L30 -146Z', light.accent)
    f.mark('M34 -170L54 -174M38 -190L48 -192', 'none', f'stroke="{WHITE}" stroke-width="6"')
    f.solid(plate(0, 308, 110, 14, 7), DARK).solid(plate(0, 318, 72, 62, 8), DARK).mark(plate(0, 322, 72, 16), light.accent)
    f.mark(disc(-17, 288, 6) + disc(17, 288, 6) + disc(0, 196, 6) + disc(0, 168, 6) + disc(0, 110, 7), DARK)
    f.solid('M-2 -282L44 -270L0 -264Z', '#FF8A1E')
    f.mark('M-22 -262Q0 -242 20 -258', 'none', f'stroke="{DARK}" stroke-width="5" stroke-linecap="round" stroke-dasharray="1 9"')
    drawing = fir(90, 470, 210) + fir(210, 430, 150) + fir(880, 480, 230) + fir(770, 424, 140) + stand(f, 490, 640, 1.12)
    return (drawing + thing('rabbit', 250, 610, 104) + thing('wrapped-gift', 690, 630, 96) + thing('bird', 380, 668, 56)
            + thing('sled', 800, 606, 120) + placed('broom', 644, 440, 150, 3, 0, colour='#2A2A6E', turn=12))


def sledge(light, dice):
    f = Figure()
    f.stroke('M-170 -14H120Q176 -16 172 -74Q166 -104 138 -96', '#C8873E', 14).stroke('M-120 -14V-62M-10 -14V-62M90 -14V-62', '#C8873E', 11)
    f.solid('M-160 -62H120Q150 -66 158 -100L176 -92Q166 -40 126 -40H-160Z', light.accent)
    f.mark('M-150 -52H124', 'none', f'stroke="{light.second}" stroke-width="6"')
    drawing = (path('M0 560Q330 470 700 600T989 640V655Q700 640 560 600T0 580Z', mix(light.snow[1], '#5F8FD8', .3), opacity=.5) + fir(70, 420, 160)
               + fir(930, 470, 220) + fir(830, 410, 130) + fir(190, 400, 110))
    drawing += (placed('wrapped-gift', 404, 446, 130, 3, 0, colour='#2A2A6E', turn=-6) + placed('teddy-bear', 516, 420, 170, 3, 0, colour='#2A2A6E')
                + placed('wrapped-gift', 622, 450, 110, 3, 0, colour='#2A2A6E', turn=8) + stand(f, 500, 560, 1.15))
    return (drawing + thing('dog', 800, 640, 150) + thing('chipmunk', 190, 560, 90) + thing('evergreen-tree', 300, 470, 100)
            + thing('bell', 120, 660, 70, -14) + thing('candy', 360, 660, 66))


def pond(light, dice):
    ice = (oval(500, 520, 400, 124, mix(light.snow[1], '#3F8FE0', .45)) + oval(500, 512, 392, 116, gradient('#DDF6FF', '#7FCBF5'))
           + path('M200 500Q330 450 450 500M520 560Q640 600 760 540M300 570Q380 540 420 580M600 470Q690 440 760 470', outline=(WHITE, 4), opacity=.8))
    f = Figure(light.second).wall(0, 0, 96, 62, light.accent).windows(22, 16, 34, 30, 1, 1, 'box', .9).door(-22, 0, 24, 40, '#7A4520').hip(0, 62,
            124, 46, WHITE, .4)
    drawing = fir(60, 440, 200) + fir(170, 400, 130) + fir(920, 450, 210) + stand(f, 760, 398, 1.1) + fir(640, 392, 100) + fir(330, 392, 110) + ice
    drawing += (thing('penguin', 330, 540, 120) + thing('swan', 520, 524, 120) + thing('seal', 690, 574, 130) + thing('duck', 470, 608, 70)
                + thing('rabbit', 230, 640, 96))
    return (drawing + thing('ice-skate', 880, 650, 96, -10) + thing('ice-hockey', 90, 630, 90) + thing('hot-beverage', 780, 668, 64)
            + thing('bird', 400, 440, 44))


def lights(light, dice):
    drawing = fir(90, 450, 190) + fir(900, 450, 200) + fir(210, 410, 120) + fir(790, 405, 120) + oval(495, 628, 190, 26, INK, opacity=.2)
    f = Figure().wall(0, 0, 44, 50, '#9A623A')
    for up, w, h in ((34, 360, 170), (146, 286, 150), (244, 206, 132), (332, 128, 116)):
        f.solid(trace('M', 0, -up - h, 'Q', w * .2, -up - h * .4, w / 2, -up, 'Q', w * .25, -up + 18, 0, -up + 8, 'T', -w / 2, -up, 'Q', -w * .2,
                      -up - h * .4, 0, -up - h, 'Z'),
                '#2F9E5E')
        f.mark(trace('M', -w * .42, -up - 12, 'Q', 0, -up + 24, w * .42, -up - 12), 'none',
               f'stroke="{light.second}" stroke-width="5" stroke-dasharray="3 9" stroke-linecap="round"')
    drawing += stand(f, 495, 624)
    for i in range(46):
        up = dice.uniform(50, 410)
        reach = (450 - up) * .33
        x, c = dice.uniform(-reach, reach), ('#FF4F5E', '#FFD23A', '#3FC0FF', '#FF8AD0', WHITE)[i % 5]
        drawing += (circle(495 + x, 624 - up, 22, radial((0, c, .55), (1, c, 0), cx=.5, cy=.5, r=.5))
                    + circle(495 + x, 624 - up, 7.5, c, (mix(c, INK, .5), 2)))
    drawing += placed('glowing-star', 495, 170, 108, 3, 0, colour='#8A4304')
    return (drawing + thing('wrapped-gift', 350, 640, 110) + thing('wrapped-gift', 640, 644, 90) + thing('teddy-bear', 560, 664, 90)
            + thing('drum', 250, 660, 84) + thing('rabbit', 760, 650, 92) + thing('cat', 140, 630, 100)
            + thing('snowman-without-snow', 870, 640, 130))


def cabin(light, dice):
    f = Figure('#FFD65C')
    f.wall(0, 0, 330, 150, '#B5703A')
    f.mark(''.join(line([(-165, up), (165, up)], False) for up in range(24, 150, 24)), 'none', 'stroke="#7A4520" stroke-width="4"')
    f.windows(-96, 40, 84, 80, 1, 1, 'box', .9).windows(96, 40, 84, 80, 1, 1, 'box', .9).door(0, 0, 62, 102, light.accent)
    f.mark(disc(0, 72, 13), '#2F9E5E').mark(disc(0, 72, 6), light.accent)
    f.wall(104, 190, 44, 110, '#C8A08A').hip(0, 150, 400, 130, light.accent, .46)
    f.mark('M-206 -150Q-190 -176 -160 -196L-92 -282Q0 -300 92 -282L160 -196Q190 -176 206 -150Q170 -172 140 -156Q100 -184 60 -158Q20 -186 -20 -158Q-70 -188 -110 -156Q-160 -176 -206 -150Z',
           
           
           WHITE, f'stroke="{DARK}" stroke-opacity=".25" stroke-width="3"')
    smoke = ''.join(circle(640 + i * 16, 150 - i * 30, 15 + i * 7, WHITE, opacity=round(.8 - i * .13, 2)) for i in range(5))
    drawing = fir(80, 460, 230) + fir(200, 420, 160) + fir(890, 470, 240) + fir(790, 420, 150) + smoke + stand(f, 495, 540, 1.04)
    drawing += path('M460 540Q430 610 300 690H620Q520 610 530 540Z', mix(light.snow[1], '#C8A078', .4), opacity=.8)
    return (drawing + thing('snowman-without-snow', 250, 620, 140) + thing('wood', 720, 580, 96) + thing('axe', 790, 586, 70, 20)
            + thing('deer', 850, 650, 130) + thing('cat', 640, 640, 84) + thing('potted-plant', 402, 560, 60) + thing('skis', 130, 600, 110))


def reindeer(light, dice):
    drawing = fir(70, 450, 200) + fir(930, 450, 210) + fir(190, 400, 120) + fir(800, 400, 110) + oval(470, 630, 210, 26, INK, opacity=.2)
    drawing += placed('deer', 460, 420, 440, 5, 0, colour='#3A2A5E') + circle(292, 330, 17, '#FF3A4E', ('#7A1020', 4)) + circle(298, 324, 5, WHITE)
    drawing += (path('M348 398Q392 436 432 396L438 420Q392 466 344 424Z', light.accent, ('#3A2A5E', 5))
                + placed('bell', 392, 448, 48, 2.5, 0, colour='#3A2A5E'))
    return (drawing + thing('deer', 780, 560, 160) + thing('rabbit', 170, 620, 100) + thing('sled', 720, 662, 120) + thing('owl', 880, 660, 80)
            + thing('carrot', 262, 668, 60) + thing('wrapped-gift', 610, 668, 76) + thing('chipmunk', 90, 560, 70))


def train(light, dice):
    drawing = fir(60, 430, 180) + fir(170, 400, 120) + fir(930, 430, 190) + fir(560, 390, 110) + fir(700, 396, 120)
    drawing += (path('M-10 590H1000', outline=('#6A4A3A', 16)) + ''.join(box(x, 582, 16, 34, 4, '#8A5A34', ('#3A2A5E', 3))
            for x in range(6, 989, 44)) + path('M-10 588H1000M-10 606H1000', outline=('#5F6F94', 6)))
    f = Figure('#FFD65C')
    f.solid(plate(40, 54, 260, 96, 30), light.accent).mark(plate(40, 120, 250, 12, 6), WHITE, 'opacity=".45"').wall(-116, 40, 120, 150, light.accent)
    f.windows(-116, 106, 90, 66, 2, 1, 'box', .8).ledge(-116, 188, 146, 18, '#2A3A7E')
    f.wall(120, 148, 30, 56, '#2A3A7E', 46).ledge(120, 200, 56, 12, light.second).dome(30, 148, 50, 28, light.second, False)
    f.dome(-26, 148, 34, 20, light.second, False)
    f.solid('M166 -30L236 0H150Z', '#8A94B8').wall(20, 36, 330, 22, '#2A3A7E').ball(176, 100, 18, '#FFE27A')
    for x, r in ((-136, 40), (-48, 40), (40, 40), (124, 28)):
        f.solid(disc(x, r, r), '#2A3A7E').mark(disc(x, r, r * .66), light.second).mark(disc(x, r, r * .24), '#2A3A7E')
    f.stroke('M-136 -40H44', '#E6ECFA', 9)
    cars = ''
    for i, colour in enumerate((light.second, '#3FA0F0')):
        c = Figure('#FFD65C').wall(0, 34, 170, 104, colour).windows(0, 70, 150, 54, 3, 1, 'box', .7).ledge(0, 136, 184, 16, WHITE)
        for x in (-50, 50):
            c.solid(disc(x, 26, 26), '#2A3A7E').mark(disc(x, 26, 13), '#DDE4F4')
        cars += stand(c, 300 - i * 200, 592)
    smoke = ''.join(circle(762 - i * 62, 316 - i * 26, 28 + i * 13, WHITE, opacity=round(.95 - i * .13, 2)) for i in range(6))
    drawing += cars + smoke + stand(f, 640, 592)
    return (drawing + thing('deer', 890, 678, 100) + thing('snowman-without-snow', 90, 676, 96) + thing('rabbit', 330, 676, 64)
            + thing('wrapped-gift', 540, 680, 60) + thing('evergreen-tree', 730, 684, 90))


def market(light, dice):
    drawing, colours = fir(495, 420, 250), (light.accent, light.second, '#3FA0F0', '#2FA85A')
    for i, (x, s) in enumerate(((130, 1.05), (340, .92), (650, .92), (860, 1.05))):
        c = colours[i]
        f = Figure('#FFD65C').wall(0, 0, 176, 70, '#B5703A').mark(''.join(line([(-88, up), (88, up)], False) for up in (18, 36, 54)), 'none',
                'stroke="#7A4520" stroke-width="3"')
        f.wall(-78, 70, 10, 84, '#9A623A').wall(78, 70, 10, 84, '#9A623A').mark(plate(0, 70, 146, 82), gradient('#FFE9A0', '#FFB84A'))
        f.solid('M-104 -150H104L86 -206H-86Z', c)
        for k in range(0, 6, 2):
            a, b = -1 + k / 3, -1 + (k + 1) / 3
            f.mark(trace('M', 104 * a, -150, 'L', 86 * a, -206, 'H', 86 * b, 'L', 104 * b, -150, 'Z'), WHITE, 'opacity=".9"')
        f.mark('M-92 -200Q-60 -226 -30 -210Q0 -232 34 -210Q66 -228 92 -200Q40 -208 0 -202T-92 -200Z', WHITE)
        drawing += stand(f, x, 560, s)
        for k, good in enumerate((('pretzel', 'cookie', 'candy'), ('teddy-bear', 'drum', 'nesting-dolls'), ('hot-beverage', 'doughnut', 'chestnut'),
                                  ('wrapped-gift', 'bell', 'candle'))[i]):
            drawing += placed(good, x + (k - 1) * 50 * s, 560 - 96 * s, 46 * s, 2, 0, colour='#3A2A5E')
    rope = 'M0 190Q130 270 260 210T500 214T740 208T989 190'
    drawing += (path(rope, outline=(DARK, 3)) + ''.join(circle(x, 214 + 22 * math.sin(x / 80), 9, c, (mix(c, INK, .5), 2)) for x,
            c in ((20 + i * 48, colours[i % 4]) for i in range(21))))
    return (drawing + thing('woman-walking-medium', 262, 664, 118) + thing('man-standing-light', 420, 670, 110) + thing('dog', 560, 664, 100)
            + thing('snowman-without-snow', 740, 668, 120) + thing('sled', 120, 672, 96) + thing('cat', 900, 668, 80))


def penguins(light, dice):
    drawing = (path('M0 430Q240 380 520 424T989 410V520Q700 560 420 520T0 540Z', gradient('#5FC3F2', '#1F7FD0'))
               + path('M60 470h90M300 450h120M620 470h140M180 500h80M820 450h90M480 500h60', outline=(WHITE, 4), opacity=.7))
    for x, y, s in ((150, 450, 1), (800, 440, 1.2), (480, 430, .7)):
        f = Figure().solid('M-70 0L-56 -60L-20 -96L10 -70L34 -110L66 -40L78 0Z', '#DDF3FF').mark('M-20 -96L-8 -40L10 -70M34 -110L30 -50', 'none',
                'stroke="#8FC8EE" stroke-width="4"')
        drawing += stand(f, x, y, s)
    for i, (x, y, s) in enumerate(((300, 600, 190), (470, 640, 250), (660, 596, 180), (800, 650, 150), (150, 650, 140), (566, 520, 90),
                                   (400, 510, 80), (730, 512, 76))):
        drawing += thing('penguin', x, y, s)
        if s > 130:
            drawing += path(trace('M', x - s * .2, y - s * .53, 'Q', x, y - s * .43, x + s * .2, y - s * .53, 'L', x + s * .2, y - s * .46, 'Q', x,
                                  y - s * .35, x - s * .2, y - s * .46, 'Z'),
                            (light.accent, light.second, '#2FA85A', '#B45AF0', '#3FA0F0')[i], ('#2A2A6E', 3))
    return (drawing + thing('seal', 910, 590, 110) + thing('fish', 270, 672, 54) + thing('fish', 610, 676, 50, 20) + thing('tent', 60, 560, 110)
            + thing('whale', 640, 470, 90))


def castle(light, dice):
    wall = mix(light.accent, WHITE, .80)
    f = Figure('#FFD65C')
    f.put(sights.hill(700, 120, '#EAF4FF'), 0)
    for x, up, w, h in ((-176, 60, 62, 150), (176, 60, 62, 150), (-92, 84, 70, 214), (92, 84, 70, 190), (0, 84, 90, 290)):
        f.wall(x, up, w, h, wall).windows(x, up + 40, w * .7, h - 60, 1, 3 if h > 200 else 2, 'arch', .55).ledge(x, up + h - 6, w + 12, 12, WHITE)
        f.cone(x, up + h + 6, w + 6, w * 1.3, light.accent)
        f.mark(trace('M', x - w * .16, -up - h - 6 - w * .84, 'L', x, -up - h - 6 - w * 1.28, 'L', x + w * .16, -up - h - 6 - w * .84, 'Q', x,
                     -up - h - w * .7, x - w * .16, -up - h - 6 - w * .84, 'Z'),
               WHITE)
        f.flag(x, up + h + w * 1.3, light.second, 36)
    f.wall(0, 60, 300, 92, wall).crenels(0, 152, 300, wall, 18).passage(0, 60, 70, 80).windows(-96, 84, 80, 46, 2, 1).windows(96, 84, 80, 46, 2, 1)
    drawing = stand(f, 495, 548, .96) + path('M466 490Q420 560 300 690H640Q560 570 524 490Z', mix(light.snow[1], '#C8A078', .35), opacity=.85)
    drawing += fir(60, 480, 220) + fir(170, 520, 150) + fir(930, 490, 230) + fir(820, 530, 150)
    return (drawing + thing('horse', 700, 640, 130) + thing('man-dancing-light', 250, 650, 124) + thing('woman-dancing-medium', 372, 668, 120)
            + thing('snowman-without-snow', 880, 668, 110) + thing('rabbit', 110, 660, 80) + thing('owl', 600, 676, 56))


SUBJECTS = (castle, snowman, sledge, pond, lights, cabin, reindeer, train, market, penguins)      # by the last digit


def picture(number):
    light, dice = LIGHTS[(number - 1) // 10], random.Random(number)
    drawing = backdrop(light, dice) + SUBJECTS[number % 10](light, dice)
    flakes = ''.join(circle(dice.uniform(0, W), dice.uniform(0, H), dice.uniform(2, 6), WHITE, opacity=.8) for _ in range(90))
    return W, H, clipped(box(0, 0, W, H, 0, '#000'), drawing + flakes)
