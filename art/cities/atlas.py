"""The cities: how each is built, what grows there and in which light it lies."""
from dataclasses import dataclass

from cities.figure import GLASS


@dataclass
class City:
    name: str
    # light and land
    sky: str
    ground: str
    accent: str
    light: str = 'noon'            # noon, morning, golden, dusk, winter, mist
    far: str = 'gables'            # the skylines behind, far to near
    land: str = 'lawn'             # lawn, sand, snow, paving, terraces, meadow
    trees: str = 'round pine'
    beds: str = 'flowers rows'     # flowers, rows, stones, snow, pond: the usual and the rare one
    air: str = 'balloon'           # what flies
    boats: str = 'sail'
    life: str = ''                 # who or what is out in the streets
    # houses
    walls: str = '#F2D7A8'
    stuff: str = 'plaster'         # what they are made of: plaster, brick, stone, wood, tiles
    trim: str = '#FFF6E4'
    roof: str = '#D8653E'
    stripe: str = None
    top: str = 'gable'             # the roof on everything
    panes: str = 'arch'
    # forms of the buildings; the fourth is the sight
    tower: str = 'skyscraper'
    hall: str = 'portico'
    clock: str = 'wings'
    gate: str = 'town'
    palace: str = 'winged'
    house: str = 'cottage'

    @property
    def glass(self):
        return '#FFD65C' if self.light == 'dusk' else GLASS


CITIES = [
    City('London', '#7CC4F2', '#7FC35A', '#E2324B', far='gables spires', trees='round plane', boats='ferry', life='bus', walls='#DDAF7C',
         stuff='brick', roof='#5F7EA6', top='spire', tower='keep', hall='glasshouse', clock='slender', gate='ropes', palace='gothic',
         house='cottage'),
    City('Miami', '#5FD3F7', '#F4D48A', '#FF5FA2', light='morning', far='towers deco', land='sand', trees='palm palm', beds='stones flowers',
         air='kite', boats='cruise', life='flamingo', walls='#8FE6DE', trim='#FFFFFF', roof='#FF8FC0', top='deco', panes='box', tower='lighthouse',
         hall='drum', clock='neon', gate='pier', palace='terraces', house='flat'),
    City('Rio', '#56CDF2', '#6CC75B', '#FFB81C', far='peaks towers', trees='palm jungle', air='glider', boats='sail', life='soccer-ball',
         walls='#FFE08A', roof='#2FAE7A', top='hip', tower='skyscraper', hall='arena', clock='arch', gate='aqueduct', palace='winged', house='row'),
    City('Berlin', '#8CC8EE', '#86C25F', '#FFB300', far='mansards gables', trees='round linden', boats='ferry', life='bear', walls='#E6D3AE',
         stuff='stone', roof='#6FA08E', top='mansard', panes='box', tower='lattice', hall='portico', clock='gable', gate='covered', palace='fort',
         house='timbered'),
    City('Paris', '#94C6FF', '#93CC5C', '#F0609E', far='mansards mansards', trees='plane cone', beds='rows flowers', boats='ferry', life='poodle',
         walls='#FBE6C4', stuff='stone', roof='#7C93C8', top='mansard', tower='campanile', hall='opera', clock='station', gate='triumph',
         palace='winged', house='cottage'),
    City('Moscow', '#A8C8F8', '#DCEBF5', '#D8324A', light='winter', far='onions towers', land='snow', trees='snowpine snowpine', beds='snow snow',
         air='snow', boats='none', life='sled', walls='#E2604A', stuff='brick', trim='#FFFFFF', roof='#2F9E86', stripe='#FFD84A', top='onion',
         tower='keep', hall='domes', clock='slender', gate='town', palace='fort', house='domed'),
    City('Venice', '#FFC9A0', '#F7CF9C', '#E0563A', light='golden', far='campaniles gables', land='paving', trees='cypress pot', air='gulls',
         boats='gondola', walls='#F2A86E', stuff='brick', roof='#C8573A', top='hip', tower='lantern', hall='drum', clock='arch', gate='covered',
         palace='terraces', house='row'),
    City('Istanbul', '#FFC4B0', '#A6D06A', '#1FA5A8', light='golden', far='minarets domes', trees='cypress judas', beds='rows flowers', air='gulls',
         boats='ferry', life='cat', walls='#F4E3C4', stuff='tiles', roof='#5F9EB8', top='dome', panes='point', tower='round', hall='bazaar',
         clock='wings', gate='ropes', palace='pavilions', house='domed'),
    City('Hongkong', '#8FB8F7', '#5FBF8C', '#E3263C', light='dusk', far='peaks towers towers', trees='jungle bamboo', beds='flowers pond',
         air='kite', boats='junk', life='dragon', walls='#7FA8E0', trim='#E8F0FF', roof='#D8433A', top='garden', panes='box', tower='sail',
         hall='heaven', clock='slender', gate='paifang', palace='slabs', house='flat'),
    City('Bangalore', '#FFD79A', '#8DC95B', '#FF8A1E', light='morning', far='temples gables', trees='banyan palm', air='kite', boats='none',
         life='elephant', walls='#F7C08A', stuff='stone', roof='#E8684A', top='dome', panes='point', tower='skyscraper', hall='portico',
         clock='arch', gate='town', palace='pavilions', house='posts'),
    City('Amsterdam', '#8FD0F2', '#84C95C', '#FF7A1E', far='steps steps', land='meadow', trees='round poplar', beds='rows flowers', air='balloon',
         boats='barge', life='bicycle', walls='#C8643E', stuff='brick', roof='#7A4A3A', top='step', panes='box', tower='lantern', hall='market',
         clock='gable', gate='draw', palace='gothic', house='row'),
    City('Prague', '#B5D0FF', '#B7C658', '#C8472E', light='morning', far='spires gables', trees='gold round', boats='swan', life='tram',
         walls='#F4DDA4', stuff='stone', roof='#D8583A', top='spire', tower='keep', hall='minster', clock='stars', gate='covered', palace='winged',
         house='cottage'),
    City('New York', '#84BDF7', '#A6CB5C', '#2E7BF0', far='towers towers', trees='gold round', air='blimp', boats='ferry', life='taxi',
         walls='#C98A6A', stuff='brick', roof='#6FC0A8', top='deco', panes='box', tower='skyscraper', hall='portico', clock='station', gate='ropes',
         palace='slabs', house='flat'),
    City('Jamaica', '#48DDE0', '#F2D27E', '#22A84A', far='hills palms', land='sand', trees='palm jungle', beds='stones flowers', air='gulls',
         boats='sail', life='parrot', walls='#FFCF5A', stuff='wood', trim='#FFF6DC', roof='#C98F3E', top='thatch', panes='box', tower='lighthouse',
         hall='arena', clock='bells', gate='pier', palace='terraces', house='posts'),
    City('Athens', '#6CC6F5', '#E3D08E', '#2F7BE0', far='hills cubes', land='paving', trees='olive cypress', beds='stones flowers', air='gulls',
         boats='sail', life='owl', walls='#FFFFFF', trim='#EAF2FF', roof='#3F8BE8', top='dome', tower='mill', hall='drum', clock='bells',
         gate='triumph', palace='winged', house='cubes'),
    City('Dublin', '#9ADBE8', '#62BF58', '#16964A', light='mist', far='hills gables', land='meadow', trees='round oak', air='balloon', boats='swan',
         life='sheep', walls='#BDB7AC', stuff='stone', trim='#F0EBDD', roof='#5C7484', top='crenel', panes='slit', tower='round', hall='glasshouse',
         clock='gable', gate='steel', palace='fort', house='cottage'),
    City('Rome', '#FFD2A0', '#F0C98C', '#B8402E', light='golden', far='pines domes', land='paving', trees='umbrella cypress', air='gulls',
         boats='none', life='motor-scooter', walls='#F0BE84', stuff='brick', roof='#C8603E', top='hip', tower='campanile', hall='drum', clock='arch',
         gate='aqueduct', palace='terraces', house='row'),
    City('Mexico', '#63CDEB', '#E8C274', '#E8437A', far='volcano cubes', land='sand', trees='cactus agave', beds='stones flowers', air='balloon',
         boats='none', life='piata', walls='#FF9E5C', stuff='tiles', trim='#FFF0C8', roof='#3FB8A0', top='crenel', tower='deco', hall='arena',
         clock='bells', gate='keyhole', palace='fort', house='cubes'),
    City('Singapore', '#86DCF5', '#4CC48A', '#E53A4C', far='towers towers', trees='super palm', beds='flowers pond', air='cable', boats='cruise',
         life='otter', walls='#DDEBFA', trim='#FFFFFF', roof='#4FA8D8', top='garden', panes='band', tower='sail', hall='glasshouse', clock='wings',
         gate='steel', palace='slabs', house='row'),
    City('Toronto', '#9CC9FF', '#B9C95A', '#E02E3C', light='morning', far='towers gables', trees='maple pine', air='geese', boats='sail',
         life='beaver', walls='#D8836A', stuff='brick', roof='#4F6E8F', top='mansard', panes='box', tower='lattice', hall='arena', clock='station',
         gate='ropes', palace='gothic', house='timbered'),
    City('Los Angeles', '#FFC58A', '#E9CF8C', '#F25C8A', light='golden', far='hills palms', land='sand', trees='palm palm', beds='stones flowers',
         air='blimp', boats='sail', life='skateboard', walls='#FFE9CC', trim='#FFFFFF', roof='#E8704A', top='hip', tower='deco', hall='opera',
         clock='neon', gate='pier', palace='terraces', house='flat'),
    City('Dubai', '#7FD0F2', '#F2D596', '#C89A2E', far='needles dunes', land='sand', trees='palm palm', beds='flowers pond', air='balloon',
         boats='dhow', life='camel', walls='#F6E8CC', stuff='tiles', trim='#FFFFFF', roof='#3FA0D0', top='cone', panes='band', tower='skyscraper',
         hall='market', clock='wind', gate='town', palace='pavilions', house='cubes'),
    City('Cairo', '#FFD08A', '#F0CC82', '#D98A1E', light='golden', far='minarets dunes', land='sand', trees='palm agave', beds='stones flowers',
         air='balloon', boats='dhow', life='camel', walls='#F0CE94', stuff='stone', trim='#FFF0CC', roof='#3FAE8A', top='onion', panes='point',
         tower='minaret', hall='bazaar', clock='wings', gate='keyhole', palace='fort', house='domed'),
    City('Bangkok', '#FFDA94', '#8FCB66', '#F0A21E', light='morning', far='stupas towers', trees='palm frangipani', beds='flowers pond', air='kite',
         boats='longtail', life='auto-rickshaw', walls='#FFF0D8', trim='#FFFFFF', roof='#E8582E', top='stupa', panes='point', tower='spire',
         hall='horned', clock='drum', gate='paifang', palace='halls', house='posts'),
    City('Madrid', '#7CCBF5', '#F2D08A', '#D83A32', far='hills gables', land='paving', trees='olive round', beds='rows flowers', air='balloon',
         boats='none', life='ox', walls='#FFD9A0', stuff='stone', roof='#C8543A', top='cone', tower='campanile', hall='glasshouse', clock='wings',
         gate='triumph', palace='winged', house='row'),
    City('Sydney', '#62CBF5', '#84CA6A', '#F08A2E', far='cliffs towers', trees='gum jacaranda', air='gulls', boats='sail', life='kangaroo',
         walls='#F0D8A8', stuff='stone', trim='#FFFFFF', roof='#4F9E8A', top='mansard', panes='box', tower='lighthouse', hall='market',
         clock='slender', gate='steel', palace='slabs', house='flat'),
    City('Seoul', '#BFD0FF', '#86C86E', '#3A6FE0', light='morning', far='peaks pagodas', trees='blossom pine', beds='flowers pond', air='kite',
         boats='swan', life='blackbird', walls='#D8583E', stuff='wood', trim='#EFF0E4', roof='#4A6E96', top='flare', panes='box', tower='pagoda',
         hall='heaven', clock='drum', gate='paifang', palace='halls', house='eaves'),
    City('Milan', '#D8C6FF', '#8DC667', '#C2366E', light='morning', far='alps mansards', trees='poplar pot', beds='rows flowers', air='balloon',
         boats='none', life='tram', walls='#FBE9DC', stuff='stone', trim='#FFFFFF', roof='#9A7FB8', top='spire', tower='lantern', hall='market',
         clock='arch', gate='triumph', palace='fort', house='row'),
    City('Vienna', '#FFC6D6', '#8ACB6A', '#D64A5A', light='golden', far='domes mansards', trees='cone blossom', beds='rows flowers', air='notes',
         boats='swan', life='horse', walls='#FFE09A', trim='#FFFFFF', roof='#5FAE92', top='dome', tower='campanile', hall='opera', clock='gable',
         gate='covered', palace='winged', house='timbered'),
    City('Tokyo', '#C9C4FF', '#8FCB74', '#F0567A', light='dusk', far='fuji towers', trees='blossom blossom', beds='flowers pond', air='petals',
         boats='raft', life='train', walls='#FFF3EC', stuff='wood', trim='#F0E4FF', roof='#5F5FB0', top='flare', panes='box', tower='lattice',
         hall='heaven', clock='station', gate='moon', palace='stronghold', house='eaves'),
    City('Chiang mai', '#FFC8C0', '#78C15C', '#E88A1E', light='dusk', far='hills stupas', land='terraces', trees='bamboo frangipani',
         beds='flowers pond', air='lanterns', boats='longtail', life='elephant', walls='#A8623A', stuff='wood', trim='#FFE9C0', roof='#D8703A',
         top='stupa', panes='box', tower='spire', hall='glasshouse', clock='drum', gate='town', palace='halls', house='posts'),
    City('Jakarta', '#8AE0DC', '#7DC562', '#E0442E', far='volcano towers', land='terraces', trees='palm banyan', beds='flowers pond', air='kite',
         boats='junk', life='tiger', walls='#F7E2BE', stuff='wood', roof='#B85A34', top='flare', panes='point', tower='skyscraper', hall='horned',
         clock='wings', gate='split', palace='winged', house='eaves'),
    City('Guilin', '#A6EBDD', '#4FBF8E', '#18A08A', light='mist', far='karst karst', land='terraces', trees='bamboo willow', beds='flowers pond',
         air='cranes', boats='raft', life='water-buffalo', walls='#F4F0E2', stuff='wood', trim='#DDEBE0', roof='#4F7E86', top='flare', panes='round',
         tower='pagoda', hall='heaven', clock='drum', gate='moon', palace='terraces', house='posts'),
    City('Abu dhabi', '#FFCBB0', '#F0D9A0', '#1E9E8E', light='dusk', far='domes dunes', land='sand', trees='palm palm', beds='flowers pond',
         air='eagle', boats='dhow', life='racing-car', walls='#FFFFFF', stuff='tiles', trim='#FFF0D8', roof='#E8EEF8', top='dome', panes='point',
         tower='sail', hall='bazaar', clock='wind', gate='keyhole', palace='pavilions', house='domed'),
    City('Krakow', '#FFCFA6', '#88C65E', '#C03A48', light='golden', far='spires gables', trees='gold oak', air='balloon', boats='swan',
         life='dragon', walls='#DD7A54', stuff='brick', roof='#4F9E86', top='cone', tower='round', hall='market', clock='slender', gate='town',
         palace='gothic', house='timbered'),
]
CITY_NUMBERS = range(1, len(CITIES) + 1)     # as the game counts them
