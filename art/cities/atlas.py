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
    trim: str = '#FFF6E4'
    roof: str = '#D8653E'
    stripe: str = None
    top: str = 'gable'             # the roof on everything
    panes: str = 'arch'
    tower: str = 'skyscraper'
    hall: str = 'portico'
    gate: str = 'town'

    @property
    def glass(self):
        return '#FFD65C' if self.light == 'dusk' else GLASS


CITIES = [
    City('London', '#7CC4F2', '#7FC35A', '#E2324B', far='gables spires', trees='round plane', boats='ferry', life='bus', walls='#DDAF7C',
         roof='#5F7EA6', top='spire', tower='keep', gate='ropes'),
    City('Miami', '#5FD3F7', '#F4D48A', '#FF5FA2', light='morning', far='towers deco', land='sand', trees='palm palm', beds='stones flowers',
         air='kite', boats='cruise', life='flamingo', walls='#8FE6DE', trim='#FFFFFF', roof='#FF8FC0', top='deco', panes='box', tower='deco',
         hall='round', gate='ropes'),
    City('Rio', '#56CDF2', '#6CC75B', '#FFB81C', far='peaks towers', trees='palm jungle', air='glider', boats='sail', life='soccer-ball',
         walls='#FFE08A', roof='#2FAE7A', top='hip', tower='skyscraper', hall='round', gate='triumph'),
    City('Berlin', '#8CC8EE', '#86C25F', '#FFB300', far='mansards gables', trees='round linden', boats='ferry', life='bear', walls='#E6D3AE',
         roof='#6FA08E', top='mansard', panes='box', tower='lattice', hall='portico', gate='triumph'),
    City('Paris', '#94C6FF', '#93CC5C', '#F0609E', far='mansards mansards', trees='plane cone', beds='rows flowers', boats='ferry', life='poodle',
         walls='#FBE6C4', roof='#7C93C8', top='mansard', tower='campanile', hall='round', gate='triumph'),
    City('Moscow', '#A8C8F8', '#DCEBF5', '#D8324A', light='winter', far='onions towers', land='snow', trees='snowpine snowpine', beds='snow snow',
         air='snow', boats='none', life='sled', walls='#E2604A', trim='#FFFFFF', roof='#2F9E86', stripe='#FFD84A', top='onion', tower='keep',
         hall='three', gate='town'),
    City('Venice', '#FFC9A0', '#F7CF9C', '#E0563A', light='golden', far='campaniles gables', land='paving', trees='cypress pot', air='gulls',
         boats='gondola', walls='#F2A86E', roof='#C8573A', top='hip', tower='campanile', hall='portico', gate='covered'),
    City('Istanbul', '#FFC4B0', '#A6D06A', '#1FA5A8', light='golden', far='minarets domes', trees='cypress judas', beds='rows flowers', air='gulls',
         boats='ferry', life='cat', walls='#F4E3C4', roof='#5F9EB8', top='dome', panes='point', tower='minaret', hall='three', gate='ropes'),
    City('Hongkong', '#8FB8F7', '#5FBF8C', '#E3263C', light='dusk', far='peaks towers towers', trees='jungle bamboo', beds='flowers pond',
         air='kite', boats='junk', life='dragon', walls='#7FA8E0', trim='#E8F0FF', roof='#D8433A', top='garden', panes='box', tower='sail',
         hall='heaven', gate='paifang'),
    City('Bangalore', '#FFD79A', '#8DC95B', '#FF8A1E', light='morning', far='temples gables', trees='banyan palm',  air='kite', boats='none',
         life='elephant', walls='#F7C08A', roof='#E8684A', top='dome', panes='point', tower='skyscraper', hall='three', gate='town'),
    City('Amsterdam', '#8FD0F2', '#84C95C', '#FF7A1E', far='steps steps', land='meadow', trees='round poplar', beds='rows flowers', air='balloon',
         boats='barge', life='bicycle', walls='#C8643E', roof='#7A4A3A', top='step', panes='box', tower='campanile', hall='market', gate='covered'),
    City('Prague', '#B5D0FF', '#B7C658', '#C8472E', light='morning', far='spires gables', trees='gold round', boats='swan', life='tram',
         walls='#F4DDA4', roof='#D8583A', top='spire', tower='keep', hall='portico', gate='covered'),
    City('New York', '#84BDF7', '#A6CB5C', '#2E7BF0', far='towers towers', trees='gold round', air='blimp', boats='ferry', life='taxi',
         walls='#C98A6A', roof='#6FC0A8', top='deco', panes='box', tower='skyscraper', hall='portico', gate='ropes'),
    City('Jamaica', '#48DDE0', '#F2D27E', '#22A84A', far='hills palms', land='sand', trees='palm jungle', beds='stones flowers', air='gulls',
         boats='sail', life='parrot', walls='#FFCF5A', trim='#FFF6DC', roof='#C98F3E', top='thatch', panes='box', tower='lighthouse', hall='market',
         gate='town'),
    City('Athens', '#6CC6F5', '#E3D08E', '#2F7BE0', far='hills cubes', land='paving', trees='olive cypress', beds='stones flowers', air='gulls',
         boats='sail', life='owl', walls='#FFFFFF', trim='#EAF2FF', roof='#3F8BE8', top='dome', tower='lighthouse', hall='portico', gate='triumph'),
    City('Dublin', '#9ADBE8', '#62BF58', '#16964A', light='mist', far='hills gables', land='meadow', trees='round oak', air='balloon', boats='swan',
         life='sheep', walls='#BDB7AC', trim='#F0EBDD', roof='#5C7484', top='crenel', panes='slit', tower='keep', hall='portico', gate='town'),
    City('Rome', '#FFD2A0', '#F0C98C', '#B8402E', light='golden', far='pines domes', land='paving', trees='umbrella cypress', air='gulls',
         boats='none', life='motor-scooter', walls='#F0BE84', roof='#C8603E', top='hip', tower='campanile', hall='round', gate='triumph'),
    City('Mexico', '#63CDEB', '#E8C274', '#E8437A', far='volcano cubes', land='sand', trees='cactus agave', beds='stones flowers', air='balloon',
         boats='none', life='piata', walls='#FF9E5C', trim='#FFF0C8', roof='#3FB8A0', top='crenel', tower='campanile', hall='round', gate='town'),
    City('Singapore', '#86DCF5', '#4CC48A', '#E53A4C', far='towers towers', trees='super palm', beds='flowers pond', air='cable', boats='cruise',
         life='otter', walls='#DDEBFA', trim='#FFFFFF', roof='#4FA8D8', top='garden', panes='band', tower='sail', hall='market', gate='ropes'),
    City('Toronto', '#9CC9FF', '#B9C95A', '#E02E3C', light='morning', far='towers gables', trees='maple pine', air='geese', boats='sail',
         life='beaver', walls='#D8836A', roof='#4F6E8F', top='mansard', panes='box', tower='lattice', hall='market', gate='ropes'),
    City('Los Angeles', '#FFC58A', '#E9CF8C', '#F25C8A', light='golden', far='hills palms', land='sand', trees='palm palm', beds='stones flowers',
         air='blimp', boats='sail', life='skateboard', walls='#FFE9CC', trim='#FFFFFF', roof='#E8704A', top='hip', tower='deco', hall='round',
         gate='triumph'),
    City('Dubai', '#7FD0F2', '#F2D596', '#C89A2E', far='needles dunes', land='sand', trees='palm palm', beds='flowers pond', air='balloon',
         boats='dhow', life='camel', walls='#F6E8CC', trim='#FFFFFF', roof='#3FA0D0', top='cone', panes='band', tower='sail', hall='three',
         gate='town'),
    City('Cairo', '#FFD08A', '#F0CC82', '#D98A1E', light='golden', far='minarets dunes', land='sand', trees='palm agave', beds='stones flowers',
         air='balloon', boats='dhow', life='camel', walls='#F0CE94', trim='#FFF0CC', roof='#D99A3E', top='onion', panes='point', tower='minaret',
         hall='three', gate='town'),
    City('Bangkok', '#FFDA94', '#8FCB66', '#F0A21E', light='morning', far='stupas towers', trees='palm frangipani', beds='flowers pond', air='kite',
         boats='longtail', life='auto-rickshaw', walls='#FFF0D8', trim='#FFFFFF', roof='#E8582E', top='stupa', panes='point', tower='spire',
         hall='heaven', gate='paifang'),
    City('Madrid', '#7CCBF5', '#F2D08A', '#D83A32', far='hills gables', land='paving', trees='olive round', beds='rows flowers', air='balloon',
         boats='none', life='ox', walls='#FFD9A0', roof='#C8543A', top='cone', tower='campanile', hall='portico', gate='triumph'),
    City('Sydney', '#62CBF5', '#84CA6A', '#F08A2E', far='cliffs towers', trees='gum jacaranda', air='gulls', boats='sail', life='kangaroo',
         walls='#F0D8A8', trim='#FFFFFF', roof='#4F9E8A', top='mansard', panes='box', tower='skyscraper', hall='market', gate='ropes'),
    City('Seoul', '#BFD0FF', '#86C86E', '#3A6FE0', light='morning', far='peaks pagodas', trees='blossom pine', beds='flowers pond', air='kite',
         boats='swan', life='blackbird', walls='#D8583E', trim='#EFF0E4', roof='#4A6E96', top='flare', panes='box', tower='pagoda', hall='heaven',
         gate='paifang'),
    City('Milan', '#D8C6FF', '#8DC667', '#C2366E', light='morning', far='alps mansards', trees='poplar pot', beds='rows flowers', air='balloon',
         boats='none', life='tram', walls='#FBE9DC', trim='#FFFFFF', roof='#9A7FB8', top='spire', tower='campanile', hall='market', gate='triumph'),
    City('Vienna', '#FFC6D6', '#8ACB6A', '#D64A5A', light='golden', far='domes mansards', trees='cone blossom', beds='rows flowers', air='notes',
         boats='swan', life='horse', walls='#FFE09A', trim='#FFFFFF', roof='#5FAE92', top='dome', tower='campanile', hall='portico', gate='triumph'),
    City('Tokyo', '#C9C4FF', '#8FCB74', '#F0567A', light='dusk', far='fuji towers', trees='blossom blossom', beds='flowers pond', air='petals',
         boats='raft', life='train', walls='#FFF3EC', trim='#F0E4FF', roof='#5F5FB0', top='flare', panes='box', tower='lattice', hall='heaven',
         gate='paifang'),
    City('Chiang mai', '#FFC8C0', '#78C15C', '#E88A1E', light='dusk', far='hills stupas', land='terraces', trees='bamboo frangipani',
         beds='flowers pond', air='lanterns', boats='longtail', life='elephant', walls='#A8623A', trim='#FFE9C0', roof='#D8703A', top='stupa',
         panes='box', tower='spire', hall='heaven', gate='paifang'),
    City('Jakarta', '#8AE0DC', '#7DC562', '#E0442E', far='volcano towers', land='terraces', trees='palm banyan', beds='flowers pond', air='kite',
         boats='junk', life='tiger', walls='#F7E2BE', roof='#B85A34', top='flare', panes='point', tower='skyscraper', hall='three', gate='paifang'),
    City('Guilin', '#A6EBDD', '#4FBF8E', '#18A08A', light='mist', far='karst karst', land='terraces', trees='bamboo willow', beds='flowers pond',
         air='cranes', boats='raft', life='water-buffalo', walls='#F4F0E2', trim='#DDEBE0', roof='#4F7E86', top='flare', panes='round',
         tower='pagoda', hall='heaven', gate='paifang'),
    City('Abu dhabi', '#FFCBB0', '#F0D9A0', '#1E9E8E', light='dusk', far='domes dunes', land='sand', trees='palm palm', beds='flowers pond',
         air='eagle', boats='dhow', life='racing-car', walls='#FFFFFF', trim='#FFF0D8', roof='#E8EEF8', top='dome', panes='point', tower='sail',
         hall='three', gate='triumph'),
    City('Krakow', '#FFCFA6', '#88C65E', '#C03A48', light='golden', far='spires gables', trees='gold oak', air='balloon', boats='swan',
         life='dragon', walls='#DD7A54', roof='#4F9E86', top='cone', tower='keep', hall='market', gate='town'),
]
