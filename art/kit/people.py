"""Wexley, the mascot, the people who present things, and the pictures of players."""
from .bingo import ball, star_path
from .icons import emoji
from .pieces import GOLD
from .svg import INK, at, box, circle, clipped, gradient, num, oval, paired, path, radial
from .words import text

# behind the animal: light, dark
GROUND = {
    'fox': ('#FFE08A', '#FF9A3C'), 'panda': ('#B8F0C0', '#3DBE7A'), 'koala': ('#FFC4DE', '#F06AA8'), 'owl': ('#CBB8FF', '#7E57E8'),
    'penguin': ('#A8E8FF', '#2F9BEF'), 'lion': ('#BDF3F0', '#22B5B0'), 'tiger-face': ('#C9F2A8', '#5DBB3A'), 'bear': ('#FFD0B0', '#F0784A'),
    'frog': ('#FFE9A0', '#FFB51F'), 'unicorn': ('#FFD0EC', '#E060C0'), 'wolf': ('#BFD6FF', '#4C7DF0'), 'raccoon': ('#FFE0A8', '#F09A2A'),
    'monkey-face': ('#B8E8FF', '#3AA6E8'), 'parrot': ('#D0F5B0', '#52B848'), 'alien': ('#D8C0FF', '#8A4BE8'), 'robot': ('#FFC8B8', '#EF5A50'),
    'cat': ('#C8E4FF', '#5A93F0'), 'dog': ('#D6F4C0', '#5FBE50')}
# light, dark, line
RING = {'gold': (GOLD[0], '#E8820C', '#713004'), 'blue': ('#8FE3FF', '#1765E0', '#0A2B70'), 'violet': ('#DDB0FF', '#7430D0', '#2F0E66'),
        'plain': ('#FFFFFF', '#AEBBE0', '#3E4460'), 'red': ('#FF9A8A', '#D8243F', '#5E0820')}
FIGURE = '#2A1C5E'      # the line around all who are drawn by hand
LINE = (FIGURE, 6)
# light, full, shade
SKIN = {'fair': ('#FFE0C4', '#FFBF98', '#E8946C'), 'brown': ('#E0A26E', '#BE7A48', '#8E5028')}
HAIR = {'copper': ('#FFA24A', '#E0561A', '#A8340E'), 'black': ('#6A5498', '#3A2A6E', '#241850')}


def avatar(w, h, animal='fox', ring='gold', ground=None):
    """a round picture in a ring, whose open middle is 116 of 160"""
    d = min(w, h) / 1.04
    r, middle = d / 2, d / 2 * .75
    light, dark, line = RING[ring]
    ground = ground or GROUND.get(animal, ('#C8E4FF', '#5A93F0'))
    drawing = circle(0, d * .035, r, INK, opacity=.4) + circle(0, 0, r, line) + circle(0, 0, r - d * .028, gradient(light, dark))
    drawing += circle(0, 0, middle + d * .022, line) + circle(0, 0, middle, radial(*ground, cx=.5, cy=.35, r=.7))
    drawing += clipped(circle(0, 0, middle, '#000'), emoji(animal, 0, d * .06, d * .66, max(2, d * .018), 3))
    drawing += path(f'M{num(r * .30)} {num(-r * .80)}A{num(r * .86)} {num(r * .86)} 0 0 1 {num(r * .76)} {num(-r * .40)}',
                    outline=('#fff', d * .035), stroke_opacity=.85)
    return at(w / 2, r + (h - d * 1.04) / 2, drawing)


def wexley(w, h, pose='wave'):
    """a pelican in a captain's cap who carries a bingo ball in his bill; his poses are wave, cheer, worried, asking, busy and rest"""
    ink = FIGURE
    line = (ink, 5)
    white, orange = gradient('#FFFFFF', '#D9E4FF'), gradient('#FFC84A', '#FF8A14')
    drawing = oval(0, 95, 52, 5, INK, opacity=.3)
    for s in (-1, 1):                                                                       # feet
        x = s * 17
        drawing += path(f'M{x - 4} 80V90H{x - 16}Q{x - 20} 97 {x - 10} 97H{x + 13}Q{x + 19} 97 {x + 13} 91L{x + 5} 86V80Z', orange, line)
    raised = path('M40 28Q66 12 74 -18Q84 -14 82 0Q92 0 88 14Q94 20 84 28Q70 48 44 50Z', white, line)
    if pose == 'cheer':
        drawing += at(-6, 26, raised, flip=True)
    if pose == 'busy':
        drawing += emoji('wrench', 76, -30, 46, 2, 0, ink, turn=-40)
    drawing += path('M38 62Q66 60 72 44Q54 44 40 40Z', white, line)                         # tail
    drawing += path('M-46 40Q-46 2 -8 -4H14Q50 6 50 44Q50 86 2 86Q-46 86 -46 40Z', white, line)
    drawing += path('M-30 52Q-26 76 2 77Q30 76 36 54Q20 68 2 67Q-18 67 -30 52Z', '#B9C9F7', opacity=.55)
    if pose in ('wave', 'cheer', 'busy'):
        drawing += raised
    else:
        drawing += path('M20 26Q48 22 52 44Q48 64 26 66Q12 50 20 26Z', white, line)
    drawing += path('M-30 8Q2 26 36 6L40 20Q4 42 -34 22Z', gradient('#FF7A68', '#E0243F'), line)      # scarf
    drawing += path('M22 20L40 44L28 48L12 28Z', gradient('#FF6A5C', '#C81A38'), line)
    drawing += path('M-28 8Q-34 -58 6 -62Q46 -60 38 8Q4 24 -28 8Z', white, line)            # head and neck
    drawing += path('M-82 -22Q-78 26 -38 28Q-8 28 -2 -14Z', gradient('#FFB43A', '#F4720C'), line)     # pouch with its ball
    drawing += circle(-43, 3, 17, '#7A3104', opacity=.35) + circle(-43, 2, 14.5, '#FFE3A8', opacity=.55) + text(-43, 2, '7', 20, '#9A4305')
    drawing += path('M2 -32Q-40 -30 -92 -22Q-98 -17 -90 -12Q-40 -4 0 -10Q8 -20 2 -32Z', orange, line)
    drawing += path('M-8 -27Q-42 -26 -80 -20', outline=('#fff', 4), stroke_opacity=.65)
    for x, r in ((-6, 12), (20, 12.5)):                                                     # eyes
        drawing += oval(x, -38, r, r + 2, '#fff', (ink, 4))
        if pose == 'cheer':
            drawing += path(f'M{x - 7} -34Q{x} -47 {x + 7} -34', outline=(ink, 4.5))
            continue
        dx, dy = {'asking': (3, -41), 'worried': (-1, -33)}.get(pose, (-3, -36))
        drawing += oval(x + dx, dy, 6.5, 8, ink) + circle(x + dx - 2.5, dy - 4, 2.8, '#fff')
        if pose == 'worried':                                                               # lids that hang outwards
            side = 1 if x > 0 else -1
            lid = f'M{x - side * 15} -51L{x + side * 15} -38V-56H{x - side * 15}Z'
            drawing += clipped(oval(x, -38, r, r + 2, '#000'), path(lid, '#B9C9F7', (ink, 3))) + oval(x, -38, r, r + 2, 'none', (ink, 4))
    if pose == 'worried':
        drawing += path('M54 -46Q66 -28 60 -22Q54 -17 48 -22Q44 -28 54 -46Z', gradient('#D8FAFF', '#4FC3F5'), ('#0A2B70', 3))
    if pose == 'asking':
        drawing += at(70, -56, text(0, 0, '?', 58, '#FFD23A', ink, line=9), turn=14)
    drawing += oval(28, -16, 8, 5, '#FF9FB0', opacity=.75)
    cap = path('M-20 -62Q-30 -88 6 -92Q48 -90 42 -60Q10 -70 -20 -62Z', gradient('#4C8DFF', '#2340B8'), line)
    cap += path('M-22 -60Q10 -72 43 -58L42 -50Q10 -62 -20 -52Z', gradient(GOLD[0], GOLD[1]), line)
    cap += path('M-24 -54Q-4 -62 16 -58Q0 -46 -30 -46Q-32 -50 -24 -54Z', '#1D2E93', line)
    cap += at(10, -77, path(star_path(9, 4.6), '#8A4304', ('#8A4304', 3)) + path(star_path(9, 4.6), '#FFD23A'))
    return at(w / 2, h / 2, drawing + at(2, -6, cap), min(w, h) / 204)


def _limb(d, wide, colour):
    return path(d, outline=(FIGURE, wide + 12)) + path(d, outline=(colour, wide))


def _mane(hair):
    """long hair behind a head"""
    light, full, shade = HAIR[hair]
    waves = 'M0 -116Q98 -118 108 -22Q112 14 122 40Q138 78 108 98Q96 128 58 114H-58Q-96 128 -108 98Q-138 78 -122 40Q-112 14 -108 -22Q-98 -118 0 -116Z'
    return path(waves, gradient(light, (.5, full), shade), LINE) + paired(path('M100 36Q116 72 90 92', outline=(shade, 5)))


def _head(skin, hair, lady):
    """a smiling head around 0, 0, 180 wide"""
    light, full, shade = SKIN[skin]
    shine, colour, dark = HAIR[hair]
    drawing = paired(oval(82, 14, 14, 18, full, LINE))
    drawing += path('M-82 -16Q-84 -92 0 -92Q84 -92 82 -16Q86 44 50 72Q26 90 0 90Q-26 90 -50 72Q-86 44 -82 -16Z', radial(light, full), LINE)
    drawing += paired(oval(54, 38, 16, 10, '#FF6F8E', opacity=.5))
    for x in (-34, 34):
        drawing += oval(x, 4, 18, 22, '#fff', (FIGURE, 4)) + oval(x + 3, 6, 12.5, 16, gradient('#1765E0', '#62D6FF') if lady else '#7A3E1A')
        drawing += oval(x + 3, 6, 7.5, 10.5, FIGURE) + circle(x + 8, -2, 4.8, '#fff')
    drawing += paired(path('M20 -30Q36 -40 52 -29', outline=(dark, 5 if lady else 8)))
    drawing += path('M-6 33Q0 39 6 33', outline=(shade, 4.5))
    mouth = 'M-27 47Q0 54 27 47Q22 76 0 76Q-22 76 -27 47Z'
    drawing += clipped(path(mouth, '#000'), path(mouth, '#7A1030') + oval(0, 77, 15, 11, '#FF7A8E') + box(-28, 44, 56, 15, 4, '#fff'))
    drawing += path(mouth, outline=('#D81E44', 5) if lady else (FIGURE, 4))
    if lady:
        drawing += paired(path('M17 -4Q22 -19 36 -18Q48 -17 52 -4L61 -10M49 -11L56 -19', outline=(FIGURE, 5)) + circle(84, 40, 9, gradient(*GOLD), (FIGURE, 4)))
        fringe = 'M-90 6Q-108 -104 0 -108Q106 -106 90 6Q72 -22 66 -44Q44 -50 30 -70Q-4 -36 -66 -38Q-74 -14 -90 6Z'
    else:
        fringe = 'M-82 0Q-104 -66 -66 -92Q-52 -124 -4 -114Q40 -132 66 -98Q104 -76 82 0Q70 -22 68 -50Q10 -40 -40 -62Q-52 -46 -68 -44Q-70 -20 -82 0Z'
    return drawing + path(fringe, gradient(shine, colour), LINE) + path('M38 -92Q62 -84 72 -62', outline=('#fff', 7), stroke_opacity=.55)


def _open_hand(colour):
    """a wrist at 0, 0 and fingers above it"""
    fingers = 'M-10 -14L-29 -27M-9 -26L-15 -54M0 -28V-60M9 -26L14 -55M14 -20L26 -42'
    return (circle(1, -19, 24, FIGURE) + _limb(fingers, 11, colour) + circle(1, -19, 18, colour))


def presenter(w, h):
    """the woman in the red dress who presents offers; drawn at 380 x 790 around her middle line"""
    _, skin, shade = SKIN['fair']
    red = gradient('#FF7A68', (.45, '#E6263F'), '#B81434')
    drawing = oval(0, 774, 110, 13, INK, opacity=.3) + at(0, 128, _mane('copper'))
    leg = path('M12 600H58Q60 668 42 716L44 752H18L20 716Q10 668 12 600Z', gradient(shade, (.4, skin), skin), LINE)
    shoe = path('M15 736Q30 750 46 734Q68 750 68 764Q66 774 40 774Q12 774 12 760Z', red, LINE) + oval(52, 755, 7, 4, '#fff', opacity=.7)
    drawing += paired(leg + shoe)

    frills = ''.join(circle(x, 628 - x * x / 560, 21, '#F1F4FF', LINE) for x in (-136, 136, -104, 104, -70, 70, -35, 35, 0))
    skirt = 'M-42 384Q-128 440 -158 580Q-96 626 0 626Q96 626 158 580Q128 440 42 384Z'
    dots = ''.join(circle((i - 4 + row % 2 / 2) * (38 + row * 7), 424 + row * 44 - (i - 4) ** 2 * row * .9, 6 + row, '#FFF1E8')
                   for row in range(5) for i in range(9))
    folds = paired(path('M14 400Q50 500 54 630H84Q66 490 14 400Z', '#7A0C28', opacity=.22)) + path('M-42 384Q-128 440 -158 580L-124 604Q-108 470 -42 384Z', '#7A0C28', opacity=.25)
    drawing += frills + path(skirt, red) + clipped(path(skirt, '#000'), dots + folds) + path(skirt, outline=LINE)

    drawing += _limb('M66 280Q112 322 134 306Q152 288 152 236', 25, skin) + at(152, 240, _open_hand(skin), turn=2)
    drawing += path('M-20 200H20V246L56 258V310H-56V258L-20 246Z', gradient(shade, (.4, skin), skin), LINE)
    drawing += path('M-60 256L-38 250Q-30 292 0 296Q30 292 38 250L60 256Q70 320 42 390H-42Q-70 320 -60 256Z', red, LINE)
    drawing += path('M46 312Q44 338 36 358', outline=('#fff', 6), stroke_opacity=.55)
    drawing += ''.join(circle(x, 268 - x * x / 34, 6, '#fff', (FIGURE, 2.5)) for x in (-23, 23, -12, 12, 0))
    drawing += box(-48, 374, 96, 26, 11, gradient(*GOLD), LINE) + at(0, 388, path(star_path(21, 11), '#FFE958', (FIGURE, 5)))

    drawing += _limb('M-68 280Q-84 356 -100 370Q-114 378 -136 366', 25, skin) + at(-186, 262, ball(104, 104, 'B', 7))
    drawing += _limb('M-112 371Q-140 378 -162 360', 17, skin)
    drawing += paired(path('M46 254Q78 240 94 272Q98 284 90 292Q74 306 56 304Q44 280 46 254Z', red, LINE))
    drawing += at(0, 128, _head('fair', 'copper', True) + at(-66, -76, path(star_path(24, 13), gradient(*GOLD), (FIGURE, 5)), turn=-16), turn=-4)
    scale = min(w / 392, h / 790)
    return at(w / 2, h - 790 * scale, drawing, scale)


def friends(w, h):
    """two who shake hands, down to their waists; drawn at 600 x 420"""
    def friend(skin, hair, lady, shirt):
        _, full, shade = SKIN[skin]
        drawing = (_mane(hair) if lady else '') + path('M-98 310Q-104 128 -26 112H26Q96 126 92 310Z', gradient(*shirt), LINE)
        drawing += path('M-24 70V112Q0 146 24 112V70Z', gradient(shade, full), LINE) + path('M-58 200V306', outline=LINE)
        return drawing + at(0, 0, _head(skin, hair, lady), turn=5)

    def arm(skin, shirt):
        return _limb('M92 226L150 232', 30, SKIN[skin][1]) + _limb('M52 164Q58 216 88 224', 42, shirt[0])

    pink, blue = ('#FF8FC4', '#E5307E'), ('#62C6FF', '#1765E0')
    fair, brown = SKIN['fair'][1], SKIN['brown'][1]
    drawing = at(-160, 0, friend('fair', 'copper', True, pink)) + at(160, 0, friend('brown', 'black', False, blue), flip=True)
    drawing += at(-160, 0, arm('fair', pink)) + at(160, 0, arm('brown', blue), flip=True)
    drawing += oval(8, 230, 34, 27, brown, LINE) + path('M-34 216Q-10 204 12 214L30 240Q22 260 0 258Q-22 256 -34 246', fair, LINE)
    drawing += path('M4 234L14 252M-9 240L-1 256', outline=(FIGURE, 4)) + _limb('M18 210Q2 200 -14 210', 11, brown)
    return at(w / 2, h * .29, drawing, min(w / 600, h / 420))
