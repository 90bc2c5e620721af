"""What stands in a city: the five buildings that players raise, the palace at the shore and the small houses.

Each comes in many forms, and the atlas says which a city has; its style (walls, trim, roofs, windows) makes them its own.
All are about 250 high and at most 300 wide, with the middle of the foot at 0.
"""
from cities import sights
from cities.atlas import CITIES
from cities.clock_towers import CLOCK_TOWERS
from cities.figure import WHITE, Figure
from cities.gates import GATES
from cities.halls import HALLS
from cities.palaces import HOUSES, PALACES
from cities.towers import TOWERS
from kit import mix


def _figure(city):
    return Figure(city.glass, (city.walls, city.stuff, city.accent))


def building(city, number):
    """one of the five: tower, hall, clock tower, sight, gate"""
    if number == 4:
        return sights.SIGHTS[CITIES.index(city)]()
    forms, name = {1: (TOWERS, city.tower), 2: (HALLS, city.hall), 3: (CLOCK_TOWERS, city.clock), 5: (GATES, city.gate)}[number]
    return forms[name](_figure(city), city)


def palace(city):
    return PALACES[city.palace](_figure(city), city)


def house(city, n=0):
    """one of the small houses around"""
    walls = (city.walls, mix(city.walls, WHITE, .35), mix(city.accent, WHITE, .45))[n % 3]
    return HOUSES[city.house](_figure(city), city, walls, n)
