"""Several offers below each other."""
from kit import *

# light, full, line
STRIPS = {'offerbundle1': ('#B57BFF', '#5E24C0', '#2F0E66'), 'offerbundle2': ('#FFB04A', '#D9560A', '#682603'),
          'offerbundle3': ('#4FD8CC', '#0C7C88', '#053F4A'), 'offertoken': ('#FFCF4A', '#D07A06', '#713004'),
          'offercash': ('#8FE05A', '#1C8A3C', '#0B4A20'), 'offerautodaub': ('#6FC8FF', '#1F58D8', '#0A2B70'),
          'offerdaubalert': ('#FF9CCB', '#D02E7E', '#6E0A40')}


def slash(w, h):
    """crosses out an old price"""
    return path(f'M8 {h - 8}L{w - 8} 8', outline=('#E62A40', 5))


def draw(frame):
    frame('offerbg', sunburst, 'violet')
    frame('multiofferframe', panel, 'dusk', 60)
    frame.pair('closeup', 'closedown', close)
    for name, colours in STRIPS.items():
        frame(name, offer_strip, colours)
    for rarity, colour in (('common', 'green'), ('uncommon', 'blue'), ('rare', 'violet'), ('epic', 'gold')):
        frame(rarity, bolt, colour)
    frame('tokenbig', coin)
    frame('cashbig', cash)
    frame('autodaubbig', auto_daub)
    frame('daubalertbig', daub_alert)
    frame('autobingo', auto_bingo)
    frame('doublexpbig', double_xp)
    frame('multislash', slash)
    frame.pair('buyup', 'buydown', button, 'green')
    frame('offertag', sticker_star)
