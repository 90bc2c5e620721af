"""The faces of players: the photos of those who sign in, those of simulated players, and one as if taken with a camera."""
from kit import INK, blurred, box, circle, clipped, emoji, gradient, group, oval, path, portrait, radial

PHOTOS = ('woman-curly-hair-medium', 'man-beard-light', 'woman-blonde-hair-light', 'man-bald-dark', 'woman-red-hair-light',
        'man-curly-hair-medium-dark', 'old-woman-light', 'woman-with-headscarf-medium',
        'man-white-hair-medium-light', 'woman-medium-dark', 'man-blonde-hair-medium-light', 'woman-curly-hair-dark', 'man-red-hair-light',
        'woman-white-hair-medium', 'old-man-medium-dark', 'woman-light',
        'person-beard-medium', 'man-wearing-turban-medium', 'woman-bald-dark', 'man-medium-light')
GROUNDS = ('teal', 'yellow', 'violet', 'orange', 'blue', 'pink', 'green', 'turquoise', 'red', 'purple')


# Simulated players, each with a face of its own: two for each name, in the order in which server/rivals.cpp counts them.
RIVALS = {
    'Marco': ('man-medium', 'man-pilot-medium-light'), 'Aiko': ('girl-light', 'woman-student-light'),
    'Sofia': ('woman-curly-hair-light', 'woman-singer-medium'), 'Pavel': ('man-blonde-hair-light', 'man-mechanic-light'),
    'Nina': ('woman-red-hair-medium-light', 'woman-detective-light'), 'Diego': ('man-beard-medium-dark', 'man-cook-medium'),
    'Emma': ('woman-blonde-hair-medium-light', 'woman-farmer-light'), 'Yuki': ('boy-light', 'woman-scientist-light'),
    'Hugo': ('man-curly-hair-light', 'man-teacher-medium-light'), 'Clara': ('old-woman-medium', 'woman-artist-light'),
    'Tomas': ('man-bald-medium-light', 'man-firefighter-light'), 'Mia': ('woman-curly-hair-medium-dark', 'woman-mechanic-medium'),
    'Luca': ('boy-medium', 'man-singer-light'), 'Zoe': ('woman-dark', 'woman-astronaut-medium-dark'),
    'Ivan': ('old-man-light', 'man-police-officer-light'), 'Ana': ('woman-medium', 'woman-cook-medium-dark'),
    'Felix': ('man-red-hair-medium-light', 'man-student-light'), 'Maya': ('woman-with-headscarf-medium-dark', 'woman-pilot-medium-dark'),
    'Oscar': ('man-white-hair-light', 'man-judge-medium-light'), 'Ruth': ('old-woman-dark', 'woman-judge-light'),
    'Sam': ('man-dark', 'man-construction-worker-dark'), 'Vera': ('woman-white-hair-light', 'woman-teacher-medium-light'),
    'Theo': ('man-beard-dark', 'man-artist-medium-dark'), 'Isla': ('girl-medium-light', 'woman-firefighter-medium-light'),
    'Noah': ('man-curly-hair-dark', 'man-astronaut-medium'), 'Greta': ('woman-blonde-hair-medium', 'woman-health-worker-light'),
    'Paolo': ('old-man-medium', 'man-farmer-medium'), 'Kim': ('man-light', 'man-health-worker-light'),
    'Rosa': ('woman-curly-hair-medium-light', 'woman-construction-worker-medium'), 'Lena': ('woman-red-hair-medium', 'woman-police-officer-medium-light')}

FACES = *PHOTOS, *(first for first, _ in RIVALS.values()), *(second for _, second in RIVALS.values())


def bot(w, h, number):
    face = FACES[number - 1]
    bust = 'headscarf' in face or 'turban' in face
    zoom, dy = (1.6, 17) if number > len(PHOTOS) + len(RIVALS) else (1.12, 5) if bust else (1.04, 0)
    return portrait(w, h, face, GROUNDS[(number * 3) % 10], zoom, 0, dy)


def photo(w, h):
    """somebody at the beach: soft light, blurred distance, no outlines"""
    far = box(-20, -20, w + 40, h + 40, 0, gradient('#8FCBF2', (.48, '#E9F3F5'), (.5, '#3F9FC4'), (.66, '#6FC3D0'), (.68, '#E8CFA0'), '#D9B47C'))
    far += ''.join(circle(x, y, r, c, opacity=.55) for x, y, r, c in ((40, 60, 26, '#FFF3C0'), (250, 40, 34, '#FFFFFF'), (270, 130, 18, '#FFE0A0'),
            (26, 190, 22, '#BFE8F0'), (200, 20, 16, '#FFF3C0')))
    far += (path('M-10 300Q10 160 -4 60L16 60Q24 170 30 300Z', '#7A5A3A')
            + path('M4 66Q60 20 96 66Q50 50 4 66ZM4 66Q30 90 60 120Q14 110 4 66ZM4 66Q-30 30 -50 70Z', '#4F8A4A'))
    person = (path('M30 300Q40 216 110 204H190Q262 216 272 300Z', gradient('#F4F0E6', '#CFC6B4'))
              + path('M116 206Q150 246 186 206L176 192H126Z', '#D9A07C'))
    person += emoji('woman-curly-hair-medium-light', w / 2, 134, 176, 0)
    light = (box(0, 0, w, h, 0, radial((0, '#FFE9B0', .34), (.6, '#FFE9B0', 0), (1, '#FFE9B0', 0), cx=.9, cy=.05, r=1))
             + box(0, 0, w, h, 0, radial((0, INK, 0), (.66, INK, 0), (1, INK, .42), cx=.5, cy=.5, r=.74)))
    return clipped(box(0, 0, w, h, 0, '#000'), group(far, filter=blurred(7)) + oval(w / 2, h, 130, 20, INK, opacity=.2) + person + light)


def pictures():
    found = {f'storage/avatars/bot{n}.jpg': (300, 300, bot(300, 300, n)) for n in range(1, len(FACES) + 1)}
    return found | {'storage/photos/sample.jpg': (300, 300, photo(300, 300))}
