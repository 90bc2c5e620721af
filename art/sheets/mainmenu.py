"""The main menu: top bar, bottom bar, the list of cities, signing in and choosing a name."""
import random

from kit import *


def corner(w, h, colour='blue', pressed=False):
    """a button that hangs in the screen's upper left corner"""
    return clipped(box(0, 0, w, h, 0, '#000'), at(-44, -40, button(w + 44, h + 40, colour, pressed=pressed, radius=36)))


def top_plate(w, h, colour):
    """hangs under a counter of the top bar"""
    light, full, _, line = BUTTON[colour]
    drawing = box(3, -24, w - 6, h + 24, 24, INK, opacity=.35) + box(0, -24, w, h + 20, 24, line)
    drawing += box(4, -24, w - 8, h + 16, 20, gradient(light, full))
    drawing += box(9, h * .2, w - 18, h * .28, 10, '#fff', opacity=.22)
    return clipped(box(0, 0, w, h, 0, '#000'), drawing)


def silhouette(w, h):
    """a player without a picture"""
    r = w / 2 - 5
    head = clipped(circle(0, 0, r - 7, '#000'), circle(0, -14, 25, '#E9DBFF') + oval(0, 56, 46, 40, '#E9DBFF'))
    return at(w / 2, h / 2 - 2, circle(0, 4, r, INK, opacity=.35) + circle(0, 0, r, DISC['violet'][2])
              + circle(0, 0, r - 4, gradient('#B58CFF', '#6A2FCB')) + head)


def level(w, h):
    """a plate for the level's number"""
    r = w / 2 - 2
    return at(w / 2, h / 2 - 1, circle(0, 2, r, INK, opacity=.4) + circle(0, 0, r, '#713004') + circle(0, 0, r - 2, gradient(*GOLD))
              + circle(0, 0, r - 6, DISC['violet'][2]) + circle(0, 0, r - 8, gradient('#A566FF', '#5A22B8')))


def streak(w, h):
    """a streak of light that runs over the infinity sign"""
    fade = gradient((0, '#fff', 0), (.5, '#fff', .95), (1, '#fff', 0), sideways=True)
    return clipped(box(0, 0, w, h, 0, '#000'), at(w / 2, h / 2, oval(0, 0, 11, h * .46, fade, filter=blurred(2)), turn=18))


def bottom_bar(w, h):
    """the foot of the lobby; its gold edge rises towards PLAY in the middle"""
    def wave(y, fill):
        low = y + 22
        return path(f'M0 {low}Q480 {low} 700 {y + 8}Q740 {y} 790 {y}H1130Q1180 {y} 1220 {y + 8}Q1440 {low} {w} {low}V{h}H0Z', fill)
    return (wave(0, INK) + wave(4, gradient(GOLD[0], (.12, GOLD[1]), '#F08F10')) + wave(13, '#8A4304')
            + wave(16, gradient('#5A96FF', (.45, '#2C4BCB'), '#1F3199')))


def parting_line(w, h):
    """a groove between two icons"""
    fade = lambda colour: gradient((0, colour, 0), (.25, colour), (.75, colour), (1, colour, 0))
    return box(0, 0, w - 2, h, 0, fade('#14206E')) + box(w - 2, 0, 2, h, 0, fade('#6FA0FF'))


def play(w, h, pressed=False):
    stitches = '' if pressed else box(-w / 2 + 22, -h / 2 + 24, w - 44, h - 62, 46, 'none', ('#fff', 4), stroke_opacity=.5, stroke_dasharray='2 16')
    return button(w, h, 'gold', radius=62, pressed=pressed, content=stitches)


def gift_button(w, h, pressed=False):
    return round_button(w, h, 'orange', pressed=pressed, content=at(-h * .24, -h * .36, gift_box(h * .48, h * .48, 'gold', 'red')))


def quests(w, h):
    """a clipboard with finished tasks"""
    ticks = ''.join(tick(-23, y, 20, '#0B4A20', '#5BD63F') + box(-5, y - 3, 36, 6, 3, '#B9AEDC') for y in (-18, 6, 30))
    board = box(-46, -49, 92, 108, 13, '#6A2A10') + box(-42, -45, 84, 100, 10, gradient('#E8964A', '#B45A1E'))
    board += box(-35, -36, 70, 84, 5, gradient('#FFFFFF', '#EFE6FF'))
    clip = box(-20, -60, 40, 22, 8, '#3E4460') + box(-16, -56, 32, 14, 5, gradient('#FFFFFF', '#A9B6D0'))
    return at(w / 2 - 8, h / 2 + 1, oval(4, 59, 46, 4, INK, opacity=.3) + board + clip + ticks + at(22, 2, star(60, 60)))


def side_tab(w, h, pressed=False):
    """stands at the right edge of the screen"""
    inner = at(0, h, button(h, w + 34, 'orange', pressed=pressed, radius=24), turn=-90)
    return clipped(box(0, 0, w, h, 0, '#000'), inner)


def city_row(w, h, colour, chosen=False, locked=False):
    """a row of the list of cities; the dark part at the left of a locked one takes its level"""
    drawing = button(w, h, colour, radius=22)
    if locked:
        drawing += clipped(box(4, 4, w - 8, h - 19, 18, '#000'), box(0, 0, 160, h, 0, '#4A5270', opacity=.55))
    if chosen:
        drawing += box(4, 4, w - 8, h - 14, 20, 'none', ('#713004', 8)) + box(4, 4, w - 8, h - 14, 20, 'none', (GOLD[1], 5))
    return drawing


def locked_city(w, h):
    dice = random.Random(4)
    houses, x = '', 14
    while x < w - 34:
        wide, high = dice.randint(24, 38), dice.randint(36, 88)
        houses += box(x, h - 20 - high, wide, high + 4, 4, gradient('#C3CBE0', '#8D97B8'))
        houses += ''.join(box(a, b, 5, 7, 1, '#EEF2FF', opacity=.8) for a in range(x + 6, x + wide - 8, 10) for b in range(h - 12 - high, h - 32, 14))
        x += wide + 2
    ground = oval(w / 2, h - 18, w / 2 - 10, 9, '#7B85A6')
    return ringed(ground + houses, 3, drop=3) + emoji('locked', w / 2, h * .55, 88, 3, 4)


def draw(frame):
    # top bar
    frame.pair('menuup', 'menudown', corner)
    frame('profilepic1', silhouette)
    frame('levelbase1', level)
    frame('profileprogressbase1', trough, ('#2A1668', '#4A2CA8'), rim=True)
    frame('profileprogress1', fill, 'blue')
    frame('profileprogress', fill, 'blue')
    frame('rankingstrip', plate, 'violet', rim=False)
    for league in METAL:
        frame(f'{league}_icon', shield, league)
    frame('rankup', arrow, 'up', 'green')
    frame('bingotokensbase', counter, coin)
    frame('cashbase', counter, cash)
    frame('powerupbase', counter, bolt)
    frame.pair('plusup', 'plusdown', plus)
    frame('buy1get1', top_plate, 'orange')
    frame('freepowerupbase', top_plate, 'violet')
    frame('infinityicon', infinity)
    frame('infinityshine', streak)

    frame('boostersbase', plate, 'violet')
    for name, boost in (('doublexp', double_xp), ('daubalert', daub_alert), ('autobingo', auto_bingo), ('autodaub', auto_daub)):
        frame(name, boost)
        frame(name + 'inactive', boost, running=False)

    # bottom bar
    frame('bottombar', bottom_bar)
    frame('partingline.png', parting_line)
    frame.pair('playup', 'playdown', play)
    frame.pair('loginup', 'logindown', gift_button)
    frame('loginbase', plate, 'violet', 24, rim=False)
    frame('dailyquesticon', quests)
    frame('Puzzleicon', puzzle_piece)

    # list of cities
    frame.pair('citiesup', 'citiesdown', side_tab)
    frame('citiesbase', panel, 'violet', 36)
    frame('active_citybutton', city_row, 'orange', chosen=True)
    frame('citybutton', city_row, 'blue')
    frame('selecteddisabledbutton', city_row, 'grey', chosen=True, locked=True)
    frame('disabledbutton', city_row, 'grey', locked=True)
    frame('arrowup1', arrow, 'up')
    frame('arrowdown', arrow, 'down')
    frame('lockedcity', locked_city)

    # signing in, and a name
    frame.pair('closeup', 'closedown', close)
    frame('login', panel, 'violet', 50)
    frame.pair('loginfbup', 'loginfbdown', sign_in, 'f')
    frame.pair('logingoogleup', 'logingoogledown', sign_in, 'G')
    frame('base', dialog)
    frame('ChooseYourUsername', word, 'Choose Your Username', '#FFFFFF', '#0A2B70')
    frame('username_sleeve', field)
    frame('confirm_sleeve', field)
    frame.pair('okay_button_green_up', 'okay_button_green_down', button, 'green')
    frame.pair('cancel_button_red_up', 'cancel_button_red_down', button, 'red')
    frame.pair('Load old progress_button_up', 'Load old progress_button_down', button, 'blue')
    frame.pair('replace button_orange_up', 'replace button_orange_down', button, 'orange')
