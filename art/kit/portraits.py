"""Pictures of players: a face on a coloured ground, and the rings that go around it."""
import math

from .icons import emoji
from .pieces import GOLD
from .svg import INK, box, circle, clipped, gradient, group, mix, num, path, radial

# the ground behind a face: middle, edge
GROUNDS = {'grey': ('#D9DEEA', '#8E97B4'), 'pink': ('#FFD3E8', '#F272AE'), 'green': ('#D4F7B0', '#55B844'), 'violet': ('#DCCBFF', '#8458E8'),
           'orange': ('#FFE0A8', '#FB8E2E'),
           'teal': ('#B8F2EA', '#1FA898'), 'yellow': ('#FFF6B8', '#FFC024'), 'red': ('#FFC4B4', '#E8463E'), 'turquoise': ('#C0FAF6',
                   '#2CC4D0'), 'purple': ('#EBC4FF', '#A43CD8'),
           'blue': ('#C4E4FF', '#3F86F0'), 'white': ('#FFFFFF', '#D6E4F8'), 'night': ('#7A62D8', '#34207E')}


def portrait(w, h, face, ground='blue', zoom=1, dx=0, dy=0, paint=None, more=''):
    """A face on a disc that reaches the edges. zoom, dx, dy choose the part of the icon to show, in hundredths of the
    picture; paint = a filter for the icon; more = a drawing of 100 x 100 over it, around its middle."""
    light, dark = GROUNDS[ground]
    s = w / 100
    drawing = box(0, 0, w, h, 0, radial(light, (.62, mix(light, dark, .62)), dark, cx=.5, cy=.42, r=.72))
    half = math.pi / 14 * .5
    beams = ''.join(f'M{num(w / 2)} {num(h * .46)}L{num(w / 2 + w * math.cos(a - half))} {num(h * .46 + w * math.sin(a - half))}L{num(w / 2 + w * math.cos(a + half))} {num(h * .46 + w * math.sin(a + half))}Z'
                    for a in (math.pi * 2 * i / 14 for i in range(14)))
    drawing += path(beams, '#fff', opacity=.13)
    if face:
        drawing += emoji(face, w / 2 + dx * s, h / 2 + (dy + 1) * s, 72 * s * zoom, max(2, w * .014), w * .012, paint=paint)
    if more:
        drawing += group(more, transform=f'translate({num(w / 2)} {num(h / 2)}) scale({num(s)})')
    return clipped(circle(w / 2, h / 2, w / 2, '#000'), drawing + circle(w / 2, h / 2, w / 2, 'none', (mix(dark, INK, .6), 4 * s)))


# light, dark of the rings that players choose
RINGS = {'silver': ('#FFFFFF', '#A7B2CC'), 'red': ('#FF8A78', '#DC2A3E'), 'pink': ('#FFB8DC', '#F0529E'), 'green': ('#A5EE6A', '#23A03E'),
         'black': ('#7C7F92', '#1E2030'),
         'dark blue': ('#6E8CF0', '#1F2F9E'), 'crimson': ('#FF7A94', '#B3123E'), 'teal': ('#6FE0D0', '#0F8278'), 'turquoise': ('#9AF7F4',
                 '#18B4C4'), 'scarlet': ('#FF9A70', '#F0301A'),
         'orange': ('#FFD06A', '#F67C0E'), 'yellow': ('#FFF79A', '#FFC60A'), 'maroon': ('#D0667A', '#701230'), 'blue': ('#7CC8FF',
                 '#1F6FE8'), 'lime': ('#E6FF7A', '#8CCB14'),
         'white': ('#FFFFFF', '#D5DEF2'), 'emerald': ('#6FEAA6', '#068A55'), 'sandstone': ('#FFE6BC', '#C99A5E'), 'bright green': ('#B4FF6A',
                 '#3CC81E'), 'dark red': ('#E87060', '#8E1220'),
         'gold': (GOLD[0], '#EE9A12'), 'sand': ('#FFF0CC', '#DDB678'), 'ochre': ('#FFD27A', '#B8740E'), 'purple': ('#E3A0FF',
                 '#8A2CC8'), 'sky': ('#C6EEFF', '#58B4F0'),
         'violet': ('#D2B4FF', '#7036D8'), 'cream': ('#FFFCF0', '#EAD6AC'), 'rose': ('#FFD0DC', '#F07C9C')}


def _arc(a, b, r):
    """a piece of the ring's middle line"""
    x0, y0, x1, y1 = math.sin(a) * r, -math.cos(a) * r, math.sin(b) * r, -math.cos(b) * r
    return f'M{num(x0)} {num(y0)}A{num(r)} {num(r)} 0 0 1 {num(x1)} {num(y1)}'


def ring(w, h, colour, sign=None, second=None, beads=False, turn=0, paint=None):
    """A ring whose open middle is 116 of 160. second = another colour in turn with the first, beads = of gold, sign = a
    small icon on top (paint = a filter for it, or a drawing around 0, 0 in place of the icon's name)."""
    light, dark = RINGS[colour]
    line = mix(dark, INK, .62)
    drawing = (circle(0, 1.4, 67.5, 'none', (INK, 19), opacity=.28) + circle(0, 0, 67.5, 'none', (line, 19))
               + circle(0, 0, 67.5, 'none', (gradient(light, dark), 13.5)))
    if second:
        a, b = RINGS[second]
        pieces = ''.join(_arc(math.pi / 6 * i + math.pi / 12, math.pi / 6 * (i + 1) + math.pi / 12, 67.5) for i in range(0, 12, 2))
        drawing += f'<path d="{pieces}" fill="none" stroke="{mix(a, b, .6)}" stroke-width="13.5"/>'
    drawing += circle(0, 0, 62.6, 'none', (dark, 2), stroke_opacity=.55) + circle(0, 0, 72, 'none', ('#fff', 2), stroke_opacity=.35)
    if beads:
        for i in range(12):
            x, y = math.sin(math.pi / 6 * (i + .5)) * 67.5, -math.cos(math.pi / 6 * (i + .5)) * 67.5
            drawing += circle(x, y + .8, 6.6, '#7A3A04') + circle(x, y, 5.2, radial('#FFFBD0', (.5, GOLD[1]), '#E07C0A'))
    else:
        drawing += path(_arc(.42, 1.02, 69.5), outline=('#fff', 4), opacity=.9)
    if sign:
        drawing += sign if sign.startswith('<') else emoji(sign, 0, -56, 41, 2, 1.5, turn=turn, paint=paint)
    return group(drawing, transform=f'translate({num(w / 2)} {num(h / 2)}) scale({num(min(w, h) / 160)})')
