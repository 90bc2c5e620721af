"""The data files beside the texts, checked on the way into the packs."""
import tables
from workshop import ART


def build(shop):
    tables.offer_prices()
    tables.wheels()
    target = shop.out / 'data'
    target.mkdir(parents=True, exist_ok=True)
    for source in tables.DATA / 'remote_config.json', tables.DATA / 'offer_prices.tsv', ART / 'wheels.tsv':
        (target / source.name).write_bytes(source.read_bytes())
