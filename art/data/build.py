"""The data files beside the texts, checked on the way into the packs."""
import json

from workshop import ART, Trouble


def build(shop):
    source, target = ART.parent / 'data', shop.out / 'data'
    try:
        json.loads((source / 'remote_config.json').read_text(encoding='utf-8'))
    except ValueError as fault:
        raise Trouble(f'remote_config.json: {fault}')
    target.mkdir(parents=True, exist_ok=True)
    for name in ('remote_config.json', 'offer_prices.tsv'):
        (target / name).write_bytes((source / name).read_bytes())
    (target / 'wheels.tsv').write_bytes((ART / 'wheels.tsv').read_bytes())
