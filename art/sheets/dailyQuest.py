"""Daily tasks and the chests of the week."""
from kit import *

BROWN_TROUGH = ('#5A2A12', '#8A4A22')


def side_tab(w, h, chosen):
    """hangs at the left of the window"""
    light, full, rim, line = ('#FF7A5E', '#D81F3C', gradient(*GOLD), '#5E0820') if chosen else ('#FFFBE6', '#FFE7A0', '#D9A04A', '#8A4304')
    shape = lambda inset, r: f'M{w} {inset}H{r + inset}Q{inset} {inset} {inset} {r + inset}V{h - 6 - inset - r}Q{inset} {h - 6 - inset} {r + inset} {h - 6 - inset}H{w}Z'
    edge = 9 if chosen else 6
    drawing = (at(0, 6, path(shape(2, 36), INK, opacity=.35)) + path(shape(0, 38), line) + path(shape(3, 35), rim) + path(shape(edge, 30), line)
               + path(shape(edge + 2, 28), gradient(light, full)))
    return drawing + path(f'M{edge + 34} {edge + 9}H{w - 12}', outline=('#fff', 5), opacity=.5)


def band(w, h):
    """a dark strip for a clock"""
    return (box(3, 8, w - 6, h - 8, h / 2, INK, opacity=.35) + box(0, 0, w, h - 6, h / 2, '#4A0618')
            + box(4, 4, w - 8, h - 14, h / 2, gradient(*GOLD)) + box(8, 8, w - 16, h - 22, h / 2, '#4A0618')
            + box(10, 10, w - 20, h - 26, h / 2, gradient('#A81C3A', '#6E0A26')))


def headed(w, h, high, colours=CREAM, radius=30):
    """a card with a red header"""
    line = '#6E2A0C'
    body = (box(4, 10, w - 8, h - 10, radius, INK, opacity=.35) + box(0, 0, w, h - 6, radius, line) + box(4, 4, w - 8, h - 14, radius - 4, '#D9A04A')
            + box(4, 4, w - 8, h - 20, radius - 4, gradient(*colours)))
    header = (box(0, 0, w, high, 0, gradient('#FF7A62', '#D81F3C')) + box(0, 0, w, high * .42, 0, '#fff', opacity=.2)
              + box(0, high, w, 4, 0, '#8E0F2C'))
    return (body + clipped(box(4, 4, w - 8, h - 20, radius - 4, '#000'), header)
            + box(5.5, 5.5, w - 11, h - 23, radius - 5, 'none', ('#fff', 2.5), stroke_opacity=.5))


def cover(w, h, radius=30):
    """darkens a card that isn't open yet"""
    return box(0, 0, w, h - 6, radius, '#000', opacity=.55)


# ---- pictures of the tasks

def palette(w, h):
    d = 'M0 -38C34 -38 50 -14 46 8C43 24 28 18 20 22C10 27 20 42 2 42C-30 42 -48 22 -48 0C-48 -22 -28 -38 0 -38Z'
    drawing = at(0, 5, path(d, INK, (INK, 7), opacity=.35)) + path(d, '#5A2A0E', ('#5A2A0E', 8)) + path(d, gradient('#F2B46E', '#C07836'))
    blots_ = ''.join(circle(x, y, 11, mix(c, INK, .5)) + circle(x, y, 9, radial(mix(c, '#FFFFFF', .45), c, cx=.6, cy=.3, r=.7))
                     for x, y, c in ((-24, -8, '#F23A4E'), (0, -21, '#FFC81E'), (26, -8, '#2F9BFF')))
    return square(w, h, at(0, -2, drawing + blots_ + circle(-18, 20, 8, '#5A2A0E')) + emoji('paintbrush', 24, 22, 52, 2, 1.5), 112)


def building_site(w, h):
    return icon(w, h, 'house') + emoji('building-construction', w * .73, h * .30, w * .52, 3, 3)


def cage(w, h):
    """a round cage full of balls"""
    gold = (GOLD[1], 4.5)
    drawing = (path('M-34 46L0 4L34 46', outline=('#713004', 15)) + path('M-34 46L0 4L34 46', outline=('#F59A14', 8)) + circle(0, -6, 42, '#713004')
               + circle(0, -6, 38, gradient('#DDF3FF', '#8FC8FF')))
    for x, y, letter, number in ((-18, 10, 'O', 63), (18, 10, 'G', 52), (0, 18, 'B', 7), (-21, -12, 'N', 41), (20, -13, 'I', 24), (0, -6, 'B', 12)):
        drawing += at(x - 12.5, y - 12.5, ball(25, 25, letter, number))
    bars = ''.join(f'M0 -44C{k} -34 {k} 22 0 32' for k in (-50, -22, 22, 50)) + 'M-38 -6H38'
    drawing += (path(bars, outline=('#713004', 5), opacity=.65) + path(bars, outline=(GOLD[1], 2.6)) + circle(0, -6, 40, 'none', ('#713004', 9))
                + circle(0, -6, 40, 'none', gold))
    return square(w, h, drawing + path('M42 -6H50V-24', outline=('#713004', 9)) + path('M42 -6H50V-24', outline=gold)
                  + circle(50, -27, 5, '#F23A4E', ('#5E0820', 2.5)), 116)


def pressing_finger(w, h):
    return at(w * .08, h * .20, blots(w * .78, h * .78)) + emoji('backhand-index-pointing-down-medium-light', w * .60, h * .34, w * .62, 3, 3)


def bingo_card(w, h):
    """a full row of stars"""
    row = ''.join(at(-33 + 16.5 * i - 10, 11 - 10, path(star_path(9, 4.8), '#8E0F2C', ('#8E0F2C', 5), transform='translate(10 10)')
                     + path(star_path(9, 4.8), '#FF3A4E', ('#FF3A4E', 1), transform='translate(10 10)')) for i in range(5))
    return ticket(w, h, 'red', ()) + at(w / 2, h / 2 - 1, row, min(w / 102, h / 132))


def shadow_card(w, h):
    return group(ticket(w, h, 'black', ()), filter=tinted('#3A3A52', .62)) + emoji('ghost', w / 2, h * .57, w * .52, 3, 3)


# ---- chests

IRON, SILVER = ('#DDE3F0', '#8D97B4', '#4E5778'), ('#FFFFFF', '#C4D0EA', '#7F8DB0')


def great_chest(w, h):
    jewel = (path('M-13 -16H13L22 -4L0 21L-22 -4Z', '#0A2B70', ('#0A2B70', 7))
             + path('M-13 -16H13L22 -4L0 21L-22 -4Z', gradient('#D8FAFF', '#35B6F2'))
             + path('M-22 -4H22M-13 -16L-7 -4L0 21L7 -4L13 -16', outline=('#fff', 1.8), opacity=.8))
    return chest(w, h, 'red') + at(w / 2, h * .47, jewel, h / 150)


def draw(frame):
    frame('dailyframe', wide_frame, 'red')
    frame('dailytitle', ribbon, colours=('#D8304E', '#9E1232', '#6E0A22', '#3E0412'))
    frame.pair('closeup', 'closedown', close)
    frame('sidebuttonup', side_tab, True)
    frame('sidebuttondown', side_tab, False)
    frame('weeklytimerbar', band)

    # tasks
    frame('dailycard', headed, 100)
    frame('usechangedaub', palette)
    frame('usetournament', icon, 'trophy')
    frame('usebuilding', building_site)
    frame('usegames', cage)
    frame('usepowerups', bolt)
    frame('usedaub', pressing_finger)
    frame('usetreasure', chest, opened=True)
    frame('usecards', fan, 3, 'red', spread=30, size=112)
    frame('usebingo', bingo_card)
    frame('useshadowcard', shadow_card)
    frame('usesingedaub', daub_square)
    frame('usedoubledaub', daub_square, 2)
    frame('useinstantwin', instant_win)
    frame('usedoublexp', xp_star)
    frame('usemoneysquare', money_square, 'green')
    frame('usesupercharge', super_charger)
    frame('dailyprogressbase', trough, BROWN_TROUGH)
    frame('dailyprogressbar', fill, 'green')
    frame('smallgift', gift_box, 'gold', 'red')
    frame.pair('claimup', 'claimdown', button, 'green')
    frame.pair('playnowup', 'playnowdown', button, 'green')
    frame('playnowgrey', button, 'grey')

    # chests of the week
    frame('weeklycard1', headed, 60)
    frame('weeklycard2', headed, 110, ('#FFF3B0', '#FFC84A'))
    frame('chest1', chest, 'wood', IRON)
    frame('chest2', chest, 'blue', SILVER)
    frame('chest3', great_chest)
    for number, rim in ((1, False), (2, True)):
        frame(f'weeklyprogressbase{number}', trough, BROWN_TROUGH, rim=rim)
    frame('weeklyprogressbar1', fill, 'green')
    frame('weeklyprogressbar2', fill, 'orange', inset=5)
    frame.pair('claimtaskup', 'claimtaskdown', button, 'green')
    frame('chestbigoverlay', cover)
    frame('chestsmalloverlay', cover)
    frame('lockicon', icon, 'locked')
