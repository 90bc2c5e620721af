"""What tells players apart: their faces, the rings around these, and the flags of their countries."""
from kit import *
from kit import animals

GREEN_FEATHERS, WHITE_HAIR = hue(140), tinted('#FFFFFF', .62)

# avatar1, avatar2 ...: icon (none: the face is among the EXTRAS), ground, and how much of the icon shows
FACES = [
    (None, 'grey'), ('guard-medium-light', 'pink', 1.06, 0, 4), (None, 'green'), ('parrot', 'violet', 1.75, 30, 32), ('bear',
            'orange'),
    ('poodle', 'teal', 1.85, 26, 32), ('nesting-dolls', 'yellow', 1.12), ('dove', 'red', 1.08), ('cat-face', 'turquoise'), ('dragon-face', 'purple'),
    (None, 'blue'), ('cow-face', 'pink'), ('hedgehog', 'green', 1.16), ('chipmunk', 'violet', 1.16), ('turtle', 'orange', 1.2, 0,
            -6),
    ('owl', 'teal', 1.08), (None, 'yellow'), ('wolf', 'red'), ('dog-face', 'turquoise'), ('lion', 'purple', 1.06),
    ('beaver', 'blue', 1.2), ('smiling-face-with-sunglasses', 'pink'), (None, 'green'), (None, 'violet'), ('monkey-face', 'orange', 1.06),
    (None, 'teal'), ('koala', 'yellow', 1.04), ('tiger-face', 'red'), ('peacock', 'yellow', 1.1), ('horse-face', 'purple', 1.1),
    ('fox', 'blue', 1.04), ('boy-medium-light', 'pink'), ('girl-light', 'orange'), ('man-beard-medium-light',
            'red'), ('woman-curly-hair-medium-dark', 'blue', 1.06),
    ('old-man-light', 'violet'), ('old-woman-medium', 'yellow'), ('man-cook-medium', 'purple', 1.1, 0, 6), ('farmer-medium-light', 'green', 1.1, 0,
            6), ('singer-light', 'teal', 1.1, 0, 6),
    ('artist-medium-light', 'turquoise', 1.1, 0, 6), ('pilot-medium', 'pink', 1.1, 0, 6), ('astronaut-light', 'orange', 1.1, 0,
            6), ('firefighter-medium-dark', 'red', 1.1, 0, 6), ('police-officer-medium-light', 'blue', 1.1, 0, 6),
    ('detective-light', 'violet', 1.1, 0, 6), ('construction-worker-medium', 'blue', 1.1, 0, 6), ('health-worker-medium-dark', 'purple', 1.1, 0,
            6), ('scientist-light', 'green', 1.1, 0, 6), ('mechanic-medium', 'teal', 1.1, 0, 6),
    ('ninja-medium-light', 'turquoise', 1.1, 0, 6), ('princess-medium-light', 'pink', 1.1, 0, 6), ('prince-medium-dark', 'orange', 1.1, 0,
            6), ('man-mage-light', 'red', 1.1, 0, 4), ('woman-fairy-medium', 'blue', 1.12, 0, 2),
    ('woman-merpeople-medium-light', 'violet', 1.14), ('robot', 'yellow', 1.04), ('alien', 'purple', 1.04), ('snowman', 'green', 1.1),
    ('clown-face', 'teal'), ('ghost', 'turquoise', 1.1)]

SMILE = circle(0, 0, 31, '#FFFFFF', (INK, 3)) + circle(-11, -5, 4.2, INK) + circle(11, -5, 4.2, INK) + path('M-15 8Q0 24 15 8', outline=(INK, 4.4))
EXTRAS = {1: SMILE, 3: animals.flamingo(), 11: animals.elephant(), 17: animals.sheep(), 23: animals.eagle(), 24: animals.camel(),
          26: animals.bull(), 32: emoji('billed-cap', 4, -27, 50, 1.4, .6), 36: emoji('glasses', 0, -1, 44, 0, 0), 42: emoji('goggles', 0, -24, 30, 1.2, .4)}
PAINTS = {4: GREEN_FEATHERS, 30: WHITE_HAIR}

# frame1, frame2 ...: the ring of each city's collection. Frame 101 and on are the same with beads
FRAMES = [
    ('silver',), ('red', 'crown'), ('pink', 'palm-tree'), ('green', 'long-drum'), ('black', 'paw-prints'), ('dark blue', 'croissant'), ('crimson',
            'snowflake'), ('teal', 'performing-arts'),
    ('turquoise', 'tulip'), ('scarlet', 'red-paper-lantern'), ('orange', 'lotus'), ('yellow', 'bicycle'), ('maroon', 'castle'), ('blue',
            'red-apple'), ('lime', 'pineapple'), ('white', 'amphora', 'blue'),
    ('emerald', 'four-leaf-clover'), ('sandstone', 'motor-scooter'), ('bright green', 'hot-pepper'), ('white', 'hibiscus', 'red'), ('dark red',
            'maple-leaf'), ('gold', 'clapper-board'), ('sand', 'gem-stone', 'gold'),
    ('ochre', 'beetle'), ('purple', 'auto-rickshaw'), ('red', 'guitar', 'yellow'), ('sky', 'boomerang'), ('violet', 'steaming-bowl'),
    ('silver', 'handbag'), ('cream', 'violin', 'gold'), ('rose', 'cherry-blossom')]

# flag1, flag2 ...: the states by their English names
COUNTRIES = '''af al dz ad ao ag ar am au at az bs bh bd bb by be bz bj bt bo ba bw br bn bg bf bi cv kh cm ca cf td cl cn co km cg cr hr cu cy cz cd dk dj dm do ec eg sv gq er ee sz et fj fi fr ga gm ge de gh gr gd gt gn gw gy
ht hn hu is in id ir iq ie il it ci jm jp jo kz ke ki kw kg la lv lb ls lr ly li lt lu mg mw my mv ml mt mh mr mu mx fm md mc mn me ma mz mm na nr np nl nz ni ne ng kp mk no om pk pw ps pa pg py pe ph pl pt qa ro ru rw
kn lc vc ws sm st sa sn rs sc sl sg sk si sb so za kr ss es lk sd sr se ch sy tj tz th tl tg to tt tn tr tm tv ug ua ae gb us uy uz vu va ve vn ye zm zw'''.split()


def neutral(w, h):
    """of a player who hasn't chosen a country: a globe on blue"""
    r, line = h * .32, ('#fff', 5)
    lines = f'M{-r} 0H{r}M0 {-r}V{r}M0 {-r}A{r * .55} {r} 0 0 0 0 {r}A{r * .55} {r} 0 0 0 0 {-r}'
    return box(0, 0, w, h, 0, '#3D8FE8') + at(w / 2, h / 2, circle(0, 0, r, 'none', line) + path(lines, outline=line))


def country(w, h, cloth):
    """a flag with a soft edge and a little light, like all else in the game"""
    shape = box(0, 0, w, h, 12, '#000')
    drawing = (box(0, 0, w, h, 0, '#fff') + cloth(w, h) + box(0, 0, w, h * .46, 0, gradient((0, '#fff', .34), (1, '#fff', .06)))
               + box(0, h * .8, w, h * .2, 0, gradient((0, INK, 0), (1, INK, .16))))
    return clipped(shape, drawing) + box(1.5, 1.5, w - 3, h - 3, 10.5, 'none', (INK, 3), stroke_opacity=.45)


def flag_stroke(w, h):
    return box(2.5, 2.5, w - 5, h - 5, 13, 'none', ('#fff', 5))


def vip(w, h):
    return (box(1, 3, w - 2, h - 3, 14, INK, opacity=.35) + box(0, 0, w, h - 3, 14, '#713004')
            + box(3, 3, w - 6, h - 9, 11, gradient('#FFF6A8', '#FFC933', '#F59A14'))
            + box(6, 5, w - 12, (h - 12) * .42, 8, '#fff', opacity=.5) + text(w / 2, (h - 3) / 2, 'VIP', 31, '#8E1230'))


def cash(w, h):
    return icon(w, h, 'dollar-banknote')


def calendar_coin(w, h):
    return icon(w, h, 'spiral-calendar') + at(w * .40, h * .40, coin(w * .56, h * .56))


def draw(frame):
    for number, (face, ground, *part) in enumerate(FACES, 1):
        frame(f'avatar{number}', portrait, face, ground, *part, paint=PAINTS.get(number), more=EXTRAS.get(number, ''))
    for number, (colour, *sign) in enumerate(FRAMES, 1):
        frame(f'frame{number}', ring, colour, *sign)
        if number > 1:
            frame(f'frame{number + 100}', ring, colour, *sign, beads=True)
    frame('flag0', country, neutral)
    for number, code in enumerate(COUNTRIES, 1):
        frame(f'flag{number}', country, lambda w, h, code=code: flag(w, h, code))
    frame('flag_stroke', flag_stroke)
    frame('vipbadge', vip)
    frame('token', coin)
    frame('cash', cash)
    frame('powerup', bolt)
    frame('dailytoken', calendar_coin)
    for name, pressed in (('fastforword_off', False), ('fastforword_on', True)):
        arrows = ''.join(strokes(f'M{x} -24L{x + 24} 0L{x} 24', BUTTON['blue'][3], thick=13, edge=9) for x in (-30, 2))
        frame(name, round_button, 'blue', pressed=pressed, content=arrows)
