"""A small picture of each city with the sight that it is known for."""
from cities import buildings, plants, scene, sights, skyline
from cities.atlas import CITIES
from cities.figure import WHITE, Figure, trace
from kit import INK, at, box, clipped, gradient, mix, oval, path

W, H, SHORE = 640, 472, 400                                # drawn at twice the size
BY_THE_WATER = ('Miami', 'Venice', 'Hongkong', 'Singapore', 'Toronto', 'Dubai', 'Bangkok', 'Sydney', 'Guilin', 'Abu dhabi', 'Dublin', 'Prague')
SIZE = {'Rome': 1.05, 'Sydney': 1.08, 'Cairo': 1.05, 'Mexico': 1.05, 'Berlin': 1.0, 'Venice': 1, 'London': 1}


def london(city):
    return Figure().put(buildings.clock_tower(city), -90, 0, 1.12).put(sights.bus(), 118, -22, 1)


def venice(city):
    f = Figure()
    for x, w, h, c in ((-250, 110, 230, '#F2A86E'), (-150, 96, 190, '#F7D08A'), (158, 100, 206, '#E8845A'), (258, 108, 246, '#F5B98A')):
        f.wall(x, 0, w, h, c).windows(x, 50, w - 24, h - 60, 2, 3, 'arch', .5).hip(x, h, w + 12, 30, '#C8573A', .7).door(x, 0, 24, 40, '#2F7E6E')
    return f.put(sights.venice(), 0, 26, .62).put(scene.gondola(city), 6, -14, 1.1)


def amsterdam(city):
    f = sights.amsterdam()
    for row, colour in enumerate(('#FF5A4E', '#FFD23A', '#FF8AC0')):
        f.mark(''.join(f'M{x} {14 + row * 20}q-9 -16 -5 -22l5 6l5 -6q4 6 -5 22Z' for x in range(-306 + row * 9, 320, 18)), colour,
               f'stroke="{mix(colour, INK, .45)}" stroke-width="1.6"')
    return f


def bangalore(city):
    return Figure().put(plants.tree('palm'), -150, 0, 1.9).put(sights.bangalore(), 0).put(plants.tree('palm'), 146, 0, 1.6, True)


SPECIAL = {'London': london, 'Venice': venice, 'Amsterdam': amsterdam, 'Bangalore': bangalore}


def postcard(w, h, number):
    """The city of that number; the dark band along the top takes its name."""
    city = CITIES[number - 1]
    top, part, low, low_part = scene.SKIES[city.light]
    drawing = (box(0, 0, W, H, 0, gradient(mix(city.sky, top, part), (.5, city.sky), (.85, mix(city.sky, low, low_part))))
               + at(320, 210, scene.rays(0, 0, 520, 14, WHITE, .34)))
    drawing += at(-90, (SHORE - 8) * .28, skyline.behind(city, 1120, SHORE - 8), .72)
    water = city.name in BY_THE_WATER
    if water:
        drawing += (box(0, SHORE - 12, W, 90, 0, gradient('#8FE0FA', '#2F8FE0'))
                    + path('M40 424h90M210 446h70M420 430h110M560 456h50M110 458h60', outline=(WHITE, 5), opacity=.7))
    else:
        ground = city.ground
        drawing += path(trace('M', 0, SHORE - 6, 'Q', 320, SHORE - 40, 640, SHORE - 6, 'V', H, 'H', 0, 'Z'),
                        gradient(mix(ground, WHITE, .25), mix(ground, '#0E6A48' if city.land in ('lawn', 'meadow', 'terraces') else '#B8702E', .28)))
        kinds = city.trees.split()
        if city.name not in SPECIAL:
            drawing += plants.tree(kinds[0]).svg(58, SHORE + 22, 1.25, '#14503A', 4) + plants.tree(kinds[1]).svg(588, SHORE + 20, 1.15, '#14503A', 4)
    sight = SPECIAL[city.name](city) if city.name in SPECIAL else sights.SIGHTS[number - 1]()
    drawing += (oval(320, SHORE + 16, 176, 12, INK, opacity=0 if water else .22)
                + sight.svg(320, SHORE + 14, SIZE.get(city.name, .93), scene.ink(city), 6))
    drawing += box(0, 0, W, 112, 0, '#24104E', opacity=.86) + box(0, 109, W, 5, 0, '#FFC933')
    body = (clipped(box(0, 0, W, H, 44, '#000'), drawing) + box(5, 5, W - 10, H - 10, 40, 'none', (INK, 10))
            + box(12, 12, W - 24, H - 24, 33, 'none', (WHITE, 5), stroke_opacity=.85))
    return at(0, 0, body, w / W)
