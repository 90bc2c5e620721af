"""The daily tournament: its window, its cards, and its results."""
from kit import *


def avatar_ground(w, h):
    """a dark disc in a gold rim 20 wide; the player's picture lies in it"""
    r = w / 2 - 3
    return at(w / 2, h / 2 - 1, circle(0, 4, r, INK, opacity=.35) + circle(0, 0, r, '#713004') + circle(0, 0, r - 3, gradient(*GOLD))
              + circle(0, 0, r - 16, '#713004') + circle(0, 0, r - 18, gradient('#2A3FB0', '#16237C')))


def step(w, h, light, full, dark):
    """of the podium: name and score stand on its plaque, the place below"""
    line = mix(dark, INK, .55)
    return (box(3, 8, w - 6, h - 8, 26, INK, opacity=.35) + box(0, 0, w, h - 4, 26, line) + box(4, 4, w - 8, h - 12, 22, dark)
            + box(4, 4, w - 8, h - 20, 22, gradient(full, mix(full, dark, .6))) + box(11, 11, w - 22, 112, 16, dark, opacity=.55)
            + box(13, 12, w - 26, 107, 14, gradient(light, mix(light, full, .55))) + box(20, 17, w - 40, 26, 10, '#fff', opacity=.4))


def pointed(w, h, way, colour):
    """a button that points to the next or the previous page"""
    top, bottom, lip, line = BUTTON[colour]

    def shape(inset, high):
        tip, flat, r = h * .42, w - inset, 14
        return (f'M{inset + 2} {num(inset + (high - inset) / 2)}L{num(tip)} {inset}H{flat - r}Q{flat} {inset} {flat} {inset + r}V{num(high - r)}Q{flat} {num(high)} {flat - r} {num(high)}H{num(tip)}Z')
    drawing = (at(0, 5, path(shape(4, h - 8), INK, (INK, 2), opacity=.35)) + path(shape(3, h - 6), line, (line, 5))
               + path(shape(6, h - 8), lip, (lip, 2)) + path(shape(6, h - 15), gradient(top, bottom), (bottom, 1)))
    drawing += path(f'M{num(h * .46)} 14H{w - 22}', outline=('#fff', 6), opacity=.6)
    return drawing if way == 'left' else at(w, 0, drawing, flip=True)


def trophy_panel(w, h):
    """the winner's trophy shows faintly behind the results"""
    return panel(w, h, 'violet', 56, band=(134, 'dusk')) + group(emoji('trophy', w / 2, h * .55, 640, 0, paint=tinted('#F0D8FF', .9)), opacity=.20)


def choice(w, h, cards):
    """cards to play with above, their price below"""
    line = BUTTON['violet'][3]
    body = (box(3, 10, w - 6, h - 10, 34, INK, opacity=.35) + box(0, 0, w, h - 7, 34, line) + box(4, 4, w - 8, h - 15, 30, gradient(*GOLD))
            + box(10, 10, w - 20, h - 27, 25, line))
    body += box(12, 12, w - 24, h - 31, 23, gradient('#B57BFF', '#6A2FCB'))
    light = clipped(box(12, 12, w - 24, h - 31, 23, '#000'), at(w / 2 - 210, -84, rays(420, 420, 14, '#FFFFFF', .5)))
    hand = (at(w / 2 - 78, 28, ticket(156, 202, 'violet')) if cards == 1
            else at(0, 24, fan(w, 212, cards, 'violet', spread={2: 20, 3: 30, 4: 38}[cards], size={2: 158, 3: 146, 4: 136}[cards])))
    return body + light + hand + at(16, h - 114, button(w - 32, 92, 'green'))


def draw(frame):
    frame('tournament_base', panel, 'violet', 56, band=(134, 'dusk'))
    frame('avatar_base', avatar_ground)
    frame('step1', step, '#FFF6B8', '#FFC933', '#D9820E')
    frame('step2', step, '#FFFFFF', '#C4D0EA', '#7F8DB0')
    frame('step3', step, '#FFE6CC', '#E8A06A', '#A85A24')
    for name, colour in (('green_button', 'green'), ('play_green_button', 'green'), ('blue_button', 'blue'), ('return_blue_button', 'blue'),
                         ('dt_rr_green_button', 'green')):
        frame.pair(f'{name}_up', f'{name}_down', button, colour)
    frame('locked_button', button, 'grey')
    frame('info_button', info)
    frame.pair('closeup', 'closedown', close)
    frame('tournament rules_base', panel, 'cream', 50, band=(134, 'violet'))

    # results
    frame('daily-tournament_result_ui', trophy_panel)
    frame('result_base', panel, 'violet', 56, band=(134, 'dusk'))
    for name, way in (('previous', 'left'), ('next', 'right')):
        frame(f'{name}_active', pointed, way, 'green')
        frame(f'{name}_inactive', pointed, way, 'grey')
    frame('global_rank_token', coin)
    frame('global_rank_cash', cash)

    # choosing cards, and the end of a round
    frame('dt-card_selct_base', panel, 'violet', 50, band=(124, 'dusk'))
    for cards in range(1, 5):
        frame(f'dt_{cards}card', choice, cards)
    frame('dt_rr_base', panel, 'violet', 50, band=(124, 'dusk'))
    frame('dt_rr_cash', cash)
    frame('dt_room&amp;cardInformation', word, 'ROOM & CARD INFORMATION')
