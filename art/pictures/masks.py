"""Masks: what is white shows, what is black hides. Each is as large as the frame that it lies on."""
from kit import box, circle, group, infinity, path, tinted

# bars with round ends
BARS = {'loadingMask.png': (880, 36), 'profileprogressmask.png': (218, 24), 'profileprogress1mask.png': (398, 26),
        'levelprogressbarmask.jpg': (864, 64), 'achievementprogressmask.jpg': (318, 40),
        'collectionprogressmask.jpg': (244, 38), 'levelupbarmask.jpg': (326, 44), 'puzzleMask.jpg': (240, 44), 'dailyprogressbarmask.png': (252,
                36), 'weeklyprogressbar1mask.png': (232, 34),
        'weeklyprogressbar2mask.png': (332, 56), 'Unlockprogressmask.png': (914, 70), 'levelprogressbarmask.png': (800,
                70), 'levelprogressmask2.png': (800, 70), 'dailychallangesbarmask.jpg': (692, 62),
        'tierprogressmask.jpg': (50, 290)}
# discs: size of the picture, width of the disc
DISCS = {'ingameframemask.png': (160, 150), 'avatarmaskmainmenu.jpg': (120, 120), 'avatarmasksidemenu.jpg': (120, 120),
         'avatarmaskstats.jpg': (240, 240), 'avatar_tab_mask.png': (170, 170),
         'avatarmaskdaily1.jpg': (180, 180), 'avatarmaskpastresult1.png': (180, 180), 'avatarmaskpastresult2.png': (62, 62)}
# windows that show all
OPEN = {'pageswap_mask.png': (100, 100), 'ranking_mask.jpg': (796, 298), 'rankinglist_mask.png': (345, 144), 'tutorialtxtmask.jpg': (2000, 160)}


def on_black(w, h, shape):
    return w, h, box(0, 0, w, h, 0, '#000') + shape


def plate(w, h, radius):
    return on_black(w, h, box(0, 0, w, h, radius, '#fff'))


def streak(w, h):
    """a slanted streak of light with soft edges"""
    steps = 16
    return (w, h, ''.join(path(f'M{w * .36 + i:g} 0H{w - 2 - i:g}L{w * .64 - i:g} {h}H{2 + i:g}Z', '#fff', opacity=round(1.6 / steps, 3))
                          for i in range(steps // 2 + 4)))


def pictures():
    masks = {name: plate(w, h, min(w, h) / 2) for name, (w, h) in BARS.items()}
    masks |= {name: on_black(size, size, circle(size / 2, size / 2, disc / 2, '#fff')) for name, (size, disc) in DISCS.items()}
    masks |= {name: (w, h, box(0, 0, w, h, 0, '#fff')) for name, (w, h) in OPEN.items()}
    masks['infinitymask.jpg'] = on_black(96, 50, group(infinity(96, 50), filter=tinted('#FFFFFF')))
    masks['rollButtonmask.jpg'] = on_black(320, 140, box(0, 0, 320, 134, 36, '#fff'))
    masks['rollButtonmaskshine.png'] = streak(80, 140)
    masks['vipmask.jpg'] = on_black(1500, 900, box(0, 0, 1500, 886, 56, '#fff'))
    found = {f'images/mask/{name}': mask for name, mask in masks.items()}
    return found | {'images/game/powerupbarfillmask.jpg': plate(44, 140, 22)}
