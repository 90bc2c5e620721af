"""A small picture of each city with the sight that it is known for."""
from cities import plants, scene, sights, skyline
from cities.atlas import CITIES
from cities.figure import WHITE, trace
from kit import INK, at, box, clipped, gradient, mix, oval, path

W, H, SHORE = 640, 472, 400                                # drawn at twice the size
BY_THE_WATER = ('Miami', 'Venice', 'Hongkong', 'Singapore', 'Toronto', 'Dubai', 'Bangkok', 'Sydney', 'Guilin', 'Abu dhabi', 'Prague')
LOW = ('Rome', 'Sydney', 'Cairo', 'Mexico', 'Los Angeles')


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
        drawing += plants.tree(kinds[0]).svg(58, SHORE + 22, 1.25, '#14503A', 4) + plants.tree(kinds[1]).svg(588, SHORE + 20, 1.15, '#14503A', 4)
    drawing += (oval(320, SHORE + 16, 176, 12, INK, opacity=0 if water else .22)
                + sights.SIGHTS[number - 1]().svg(320, SHORE + 14, 1.08 if city.name in LOW else .93, scene.ink(city), 6))
    drawing += box(0, 0, W, 112, 0, '#24104E', opacity=.86) + box(0, 109, W, 5, 0, '#FFC933')
    body = (clipped(box(0, 0, W, H, 44, '#000'), drawing) + box(5, 5, W - 10, H - 10, 40, 'none', (INK, 10))
            + box(12, 12, W - 24, H - 24, 33, 'none', (WHITE, 5), stroke_opacity=.85))
    return at(0, 0, body, w / W)
