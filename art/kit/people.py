"""Wexley, the mascot, and the pictures of players."""
from .bingo import star_path
from .icons import emoji
from .pieces import GOLD
from .svg import INK, at, box, circle, clipped, gradient, num, oval, path, radial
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
    ink = '#2A1C5E'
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


def presenter(w, h):
    """the woman in the red dress who presents offers; drawn at 360 x 880"""
    skin, dark = gradient('#FFC6A2', '#F2A27C'), '#7A2E1E'
    red, fold, line = gradient('#FF6A6A', (.4, '#E6263F'), '#B81434'), '#8E0F2C', ('#5E0820', 6)
    limb = lambda d, wide: path(d, outline=(dark, wide + 10)) + path(d, outline=('#F8B08A', wide))

    drawing = oval(176, 862, 104, 12, INK, opacity=.3)
    for x, side in ((148, -1), (208, 1)):                                                       # legs and shoes
        drawing += limb(f'M{x} 640L{x + side * 2} 826', 26)
        drawing += path(f'M{x - 16} 822Q{x} 834 {x + 16} 822L{x + side * 20 + 12} 856H{x + side * 20 - 12}Q{x - 18} 850 {x - 16} 822Z', red, line)
    drawing += limb('M122 300Q58 352 72 402T128 432', 25)                                       # a hand on her hip
    drawing += path('M92 726Q120 560 136 440H218Q238 560 274 726Q252 744 230 728Q206 746 182 730Q158 746 136 728Q112 744 92 726Z', red, line)
    drawing += path('M160 470Q146 600 140 712M198 470Q214 600 226 712', outline=(fold, 6), stroke_opacity=.55)
    drawing += path('M160 226H196V280H160Z', skin, (dark, 5))                                   # neck
    drawing += path('M112 300Q114 268 150 264Q178 300 206 264Q242 268 246 300Q236 380 220 446H136Q122 380 112 300Z', red, line)
    drawing += path('M150 264Q178 300 206 264L196 256H160Z', skin)
    drawing += box(132, 432, 92, 26, 10, '#713004') + box(136, 436, 84, 18, 7, gradient(*GOLD))
    drawing += path('M226 300Q226 340 212 372', outline=('#FFB0B0', 7), stroke_opacity=.8)
    drawing += limb('M240 300Q306 296 304 226T312 166', 25) + emoji('raised-hand-medium-light', 314, 134, 86, 4, 0, dark, turn=12)
    drawing += emoji('woman-red-hair-medium-light', 178, 146, 214, 4, 3, dark)
    drawing += ''.join(circle(178 + s * 74, 208, 9, '#713004') + circle(178 + s * 74, 208, 6.5, GOLD[1]) for s in (-1, 1))
    return at((w - 360 * h / 880) / 2, 0, drawing, h / 880)
