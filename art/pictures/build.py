"""All pictures that aren't sprites or cities: what the app ships (images/), and what the file storage serves (storage/)."""
from kit import BUTTON, GOLD, INK, at, box, circle, clipped, emoji, gradient, group, oval, panel, radial, rays, text, wexley
from pictures import events, masks, offers, players, winter


def notification(w, h):
    """a red disc for a number"""
    light, full, _, line = BUTTON['red']
    r = (h - 3) / 2
    return at(w / 2, r, circle(0, 3, r, INK, opacity=.35) + circle(0, 0, r, '#fff') + circle(0, 0, r - 3, line)
              + circle(0, 0, r - 5.5, gradient(light, full)))


def white_patch(w, h):
    """behind a large word, to lift it from a busy ground"""
    return oval(w / 2, h / 2, w / 2, h / 2, radial((0, '#fff', .95), (.55, '#fff', .8), (1, '#fff', 0), cx=.5, cy=.5, r=.5))


def cloud_bank(w, h):
    """clouds along the lower edge"""
    def row(dy, colour, opacity):
        puffs = ''.join(circle(i * w / 16, h * .58 + dy + (i * 37 % 5) * 9, 74 + (i * 53 % 4) * 12, colour) for i in range(17))
        return group(puffs + box(0, h * .6 + dy, w, h, 0, colour), opacity=opacity)
    return clipped(box(0, 0, w, h, 0, '#000'), row(-10, '#DDEBFB', .8) + row(26, '#FFFFFF', 1))


def vip_offer(w, h):
    drawing = panel(w, h, 'violet', 56) + at(60, 40, rays(w - 120, h - 90, 16, '#FFE88A', .5)) + emoji('crown', w / 2, 168, 230, 4, 5)
    return drawing + text(w / 2, 334, 'VIP', 128, gradient(GOLD[0], GOLD[1]), '#5E2A04', line=18)


def build(shop):
    puzzles = {f'storage/puzzle/puzzle{n}.jpg': winter.picture(n) for n in range(1, 41)}
    small = {'icon.png': (256, 256, wexley(256, 256)), 'images/notificationicon.png': (50, 50, notification(50, 50)), 'images/whitepatch.png': (360, 130, white_patch(360, 130)),
             'images/cities/bottomcloud.png': (1920, 260, cloud_bank(1920, 260)),
             'images/puzzle1.jpg': winter.picture(1), 'storage/popups/vip_click_android.png': (750, 450, vip_offer(750, 450))}
    shop.draw(puzzles | small | masks.pictures() | events.pictures() | players.pictures())
    shop.draw(offers.pictures(), kind='card')
