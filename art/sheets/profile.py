"""The profile window: the player, dauber styles, frames, the cities' collections, achievements, and the choice of a picture and a flag."""
from cities.atlas import CITY_NUMBERS
from cities.postcard import postcard
from kit import *

BLUE = BUTTON['blue'][3]


def window(w, h):
    """the tabs stand left of the sheet"""
    return panel(w, h, 'blue', 56) + at(300, 88, sheet(w - 340, h - 140, radius=36))


def picker(w, h):
    """a sheet for the pictures, and one for the flags"""
    return panel(w, h, 'blue', 56) + at(38, 88, sheet(w - 76, 410, radius=36)) + at(38, 514, sheet(w - 76, 434, radius=36))


def tall_close(w, h, pressed=False):
    """with free room around it, easy to hit"""
    return at((w - 130) / 2, (h - 134) / 2, close(130, 134, pressed=pressed))


def side_tab(w, h, icon, on):
    """the game writes its name under the picture"""
    line = BUTTON['orange' if on else 'violet'][3]
    face = gradient('#FFF6A8', '#FFD23A', '#FFE9A0') if on else gradient('#9A6CF0', '#5F35C8')
    body = box(0, 0, w + 40, h, 28, line) + box(4, 4, w + 40, h - 8, 24, face) + box(22, 10, w, 4, 2, '#fff', opacity=.45)
    if not on:
        body += box(w - 10, 4, 10, h - 8, 0, INK, opacity=.25)
    return clipped(box(0, 0, w, h, 0, '#000'), body) + emoji(icon, w / 2, h * .36, h * .5, 2.5, 3, line)


def player_card(w, h):
    """light shines from behind the picture"""
    x, y = 215, h / 2 - 10
    beams = ''.join(at(x, y, path('M0 0L1400 -130V130Z', '#fff', opacity=.13), turn=turn) for turn in range(0, 360, 20))
    inside = box(5, 5, w - 10, h - 10, 29, gradient('#6CC4FF', '#2F6FE4'))
    return box(0, 0, w, h, 34, '#B98A4A') + inside + clipped(box(5, 5, w - 10, h - 10, 29, '#000'), beams)


def pale_disc(w, h):
    r = w / 2 - 3
    return at(w / 2, h / 2 - 1, circle(0, 4, r, INK, opacity=.35) + circle(0, 0, r, BLUE) + circle(0, 0, r - 4, gradient('#FFFFFF', '#CFE8FF')))


def flag_slot(w, h):
    return (box(3, 8, w - 6, h - 8, 20, INK, opacity=.35) + box(0, 0, w, h - 5, 20, '#713004') + box(3, 3, w - 6, h - 11, 17, gradient(*GOLD))
            + box(10, 10, w - 20, h - 25, 11, '#8A4304') + box(12, 12, w - 24, h - 29, 9, gradient('#FFFFFF', '#EDE6F8')))


def card(w, h, band, grey=False):
    """pale, with a name in the band that is so high"""
    light, low, top, line = ('#F4F5FA', '#CDD2E0', '#6B7394', '#3E4460') if grey else ('#FFFFFF', '#CFE8FF', '#2F6FE4', BLUE)
    body = box(3, 8, w - 6, h - 8, 28, INK, opacity=.25) + box(0, 0, w, h - 5, 28, line) + box(4, 4, w - 8, h - 13, 24, gradient(light, low))
    if band:
        body += clipped(box(4, 4, w - 8, h - 13, 24, '#000'), box(0, 0, w, band, 0, gradient(mix(top, '#FFFFFF', .25), top))
                        + box(0, band, w, 3, 0, line, opacity=.5))
    return body + box(5.5, 5.5, w - 11, h - 16, 23, 'none', ('#fff', 2.5), stroke_opacity=.55)


def fact(w, h, piece, *look):
    """its number stands right of the picture"""
    return card(w, h, 56) + at(26, 74, piece(94, 94, *look))


def item_card(w, h, locked=False):
    """a dauber style or a frame stands on it"""
    return card(w, h, 60, locked)


def picture_card(w, h):
    """a silver rim for a picture of 170"""
    x, y = w / 2, h / 2 - 42
    return card(w, h, 0) + circle(x, y, 95, '#3E4460') + circle(x, y, 92.5, gradient('#FFFFFF', '#A7B2CC')) + circle(x, y, 86, '#3E4460')


def buy(w, h, pressed=False):
    """the price stands right of the banknotes"""
    size = h * .66
    return button(w, h, 'green', pressed=pressed, content=emoji('dollar-banknote', -w / 2 + size * .5 + 16, 0, size, 2, 1.5, BUTTON['green'][3]))


def chosen(w, h):
    """drawn a little tall; the game flattens it to a disc"""
    disc_ = circle(0, 2, 29, INK, opacity=.35) + circle(0, 0, 29, '#0B4A20') + circle(0, 0, 26, '#fff') + tick(0, 0, 36, '#0B4A20', '#3CC848')
    return group(disc_, transform=f'translate({w / 2} {h / 2 - 1}) scale({w / 64:.3f} {h / 66:.3f})')


def colour_disc(w, h, colour):
    return circle(w / 2, h / 2, w / 2 - 1, INK, opacity=.35) + circle(w / 2, h / 2, w / 2 - 2, '#fff') + circle(w / 2, h / 2, w / 2 - 5, colour)


def chosen_colour(w, h):
    r = w / 2 - 5
    return (circle(w / 2, h / 2, r, 'none', (INK, 9), opacity=.5) + circle(w / 2, h / 2, r, 'none', ('#fff', 6))
            + at(w - 28, h - 28, green_tick(28, 28)))


def crane(w, h):
    """a yellow building crane"""
    beams = 'M-14 44V-38M-14 -30H44M-14 -30H-40M-14 -44L30 -30M-14 -44L-36 -30'
    drawing = (path(beams, outline=(INK, 17)) + path('M30 -30V4', outline=(INK, 11)) + box(-46, -30, 20, 18, 3, INK, (INK, 6))
               + box(-28, 36, 28, 12, 3, INK, (INK, 6)) + box(18, 4, 24, 20, 3, INK, (INK, 6)))
    drawing += (path(beams, outline=(GOLD[1], 8)) + path('M30 -30V4', outline=('#E6ECFA', 3)) + box(-46, -30, 20, 18, 3, '#8A94B8')
                + box(-28, 36, 28, 12, 3, '#8A94B8'))
    return square(w, h, drawing + box(18, 4, 24, 20, 3, '#F2704A'), 114)


def achievement(w, h, done=False):
    light, low, line = ('#8FE05A', '#2A9E3E', '#0B4A20') if done else ('#5AA6FF', '#2B5BD8', BLUE)
    rim = gradient(*GOLD) if done else '#BFE0FF'
    return (box(3, 8, w - 6, h - 8, 30, INK, opacity=.35) + box(0, 0, w, h - 5, 30, line) + box(3, 3, w - 6, h - 11, 27, rim)
            + box(7, 7, w - 14, h - 19, 23, line) + box(8.5, 8.5, w - 17, h - 22, 22, gradient(light, low))
            + box(12, 11, w - 24, (h - 24) * .4, 18, '#fff', opacity=.14))


def count_badge(w, h):
    return (box(2, 6, w - 4, h - 6, h / 2, INK, opacity=.35) + box(0, 0, w, h - 4, h / 2, '#713004')
            + box(4, 4, w - 8, h - 12, h / 2, gradient('#FFF6A8', (.5, '#FFC933'), '#F59A14'))
            + box(h * .3, 8, w - h * .6, h * .2, h, '#fff', opacity=.6))


def white_tick(w, h):
    return tick(w / 2, h / 2, min(w, h) * .92)


def grey_plate(w, h):
    """says why something can't be chosen"""
    return box(0, 0, w, h - 3, 18, '#23283C') + box(3, 3, w - 6, h - 9, 15, gradient('#6E7694', '#4A5170')) + box(3, h - 9, w - 6, 3, 2, '#30364E')


def chosen_flag(w, h):
    """outline 196 wide around a flag, a tick over its right edge"""
    frame = box(5, 5, 186, h - 10, 18, 'none', ('#713004', 10)) + box(5, 5, 186, h - 10, 18, 'none', (GOLD[1], 6))
    return frame + at(w - 54, h / 2 - 27, chosen(54, 54))


COLOURS = ('#B19500', '#7EBA01', '#3DC000', '#02A5B8', '#0098FF', '#0040FF', '#8616FF', '#C400C8', '#FF0A2D', '#FF5421', '#00B75A', '#585858')


def draw(frame):
    frame('daubgloss', gloss)
    frame('profilebase', window)
    frame.pair('closeup', 'closedown', tall_close)
    for on, off, icon_name in (('statson', 'statsoff', 'bar-chart'), ('daubstyleson', 'daubstylesoff', 'artist-palette'),
                               ('frameson', 'framesoff', 'framed-picture'), ('collecctionon', 'collectionoff', 'cityscape'),
                               ('achievementon', 'achievementoff', 'sports-medal')):
        frame(on, side_tab, icon_name, True)
        frame(off, side_tab, icon_name, False)

    # the player
    frame('profilepic', pale_disc)
    frame('level', star)          # its middle takes the number
    frame.pair('changeavatarup', 'changeavatardown', button, 'green')
    frame('profileprogressbase', trough, ('#141F70', '#2A3CA8'), rim=True)
    frame('profileprogress', fill, 'green')
    frame('countryflagslot', flag_slot)
    frame('playercard', player_card)
    frame('dailycredits', fact, coin)
    for name, icon_name in (('totalbingos', 'trophy'), ('dailycash', 'dollar-banknote'), ('joineddate', 'spiral-calendar'),
                            ('achievements', 'sports-medal'), ('citiescompleted', 'cityscape'), ('cardsplayed', 'admission-tickets')):
        frame(name, fact, icon, icon_name)

    # styles, frames, collections
    for name in ('statstitle', 'avatartitle', 'daubstitle', 'frametitle', 'collectiontitle', 'achievementtitle'):
        frame(name, ribbon, 'red')
    frame('arrowleft', arrow, 'left')
    frame('arrowright', arrow, 'right')
    frame.pair('selectup', 'selectdown', button, 'orange')
    frame.pair('buydaubup', 'buydaubdown', buy)
    frame('activedaub', chosen)
    for name, locked in (('daubframe', False), ('daublocked', True), ('frameslot', False), ('lockedframeslot', True)):
        frame(name, item_card, locked)
    for name in ('daub_lockedbutton', 'frames_lockedbutton'):
        frame(name, button, 'grey')
    frame('changecolourbase', plate, 'blue')
    for number, colour in enumerate(COLOURS, 1):
        frame(f'colour{number}', colour_disc, colour)
    frame('activecolour', chosen_colour)
    for number in CITY_NUMBERS:
        frame(f'collectioncity{number}', postcard, number)
    frame('collectionicon1', crane)
    frame('collectionprogressbase', trough, ('#141F70', '#2A3CA8'))
    frame('collectionprogressbar', fill, 'green')

    # achievements
    frame('achievementcount', count_badge)
    frame('achievementlist', achievement)
    frame('achievementlistcomplete', achievement, done=True)
    frame('achievementprogressbase', trough, ('#141F70', '#2A3CA8'))
    frame('achievementprogressbar', fill, 'gold')
    frame('tick', white_tick)
    frame('achievementbingotoken', chest, opened=True)
    frame('arrowup', arrow, 'up')
    frame('arrowdown', arrow, 'down')

    # choosing a picture and a flag
    frame('avatar_flag_base', picker)
    frame('avatar_frame1', picture_card)
    frame('avatar_lockedbutton', grey_plate)
    frame('collectionreward', icon, 'locked')
    frame.pair('avatar_select_button_orange_up', 'avatar_select_button_orange_down', button, 'orange')
    frame('flag selection_frame', chosen_flag)
    for name, way in (('previous', 'left'), ('next', 'right')):
        frame(f'{name}_active', arrow, way)
        frame(f'{name}_inactive', arrow, way, 'grey')
