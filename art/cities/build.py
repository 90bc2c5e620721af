"""The pictures of all cities, the dark shapes of their buildings, and where these stand; and a postcard of each."""
from cities.atlas import CITIES
from cities.postcard import postcard
from cities.scene import H, POINTS, W, city_picture, dark_shape
from workshop import Trouble

FORMS = 'tower', 'hall', 'clock', 'gate', 'palace', 'house'


def build(shop):
    for last, city in zip(CITIES, CITIES[1:]):             # who has built one city wants to see another
        same = [form for form in FORMS if getattr(last, form) == getattr(city, form)]
        if len(same) > 1:
            raise Trouble(f'{last.name} and {city.name} have the same {" and ".join(same)}')
    pictures, points = {}, 'city\tbuilding\tx\ty\n'
    for number, city in enumerate(CITIES, 1):
        folder = f'images/allcities/city{number}'
        pictures[f'{folder}/city{number}.jpg'] = W, H, city_picture(city)
        pictures[f'{folder}/postcard.png'] = 640, 472, postcard(640, 472, number)
        for building, (x, y) in enumerate(POINTS, 1):
            pictures[f'{folder}/city{number}_b{building}.png'] = 400, 340, dark_shape(city, building)
            points += f'{number}\t{building}\t{x}\t{y}\n'
    shop.draw(pictures)
    (shop.out / 'images/allcities/points.tsv').write_text(points)
