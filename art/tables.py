"""Tables that operators edit, checked where they are read: a slip ends in a line with the file, the line's number and what
belongs there."""
import json
import re

from workshop import ART, Trouble

DATA = ART.parent / 'data'
POWER_UPS = 'singleDaub', 'doubleDaub', 'tripleDaubs', 'wildDaub', 'doubleXp', 'doublePayOut', 'instantWin', 'superCharger'
WHEELS = {'free': ('credits', 'cash', *POWER_UPS), 'golden': ('credits',), 'powerups': POWER_UPS}   # what may stand on each
SEGMENTS = 15


def remote_config():
    try:
        return json.loads((DATA / 'remote_config.json').read_text(encoding='utf-8'))
    except ValueError as fault:
        raise Trouble(f'remote_config.json: {fault}') from None


def offers():
    """the records of offers that are sold: product, place, picture, "purchase\""""
    return [record for record in remote_config().values() if isinstance(record, list) and record[3:] == ['purchase']]


def offer_prices():
    """{product: price}"""
    known, charged, faults = {product for product, *_ in offers()}, {}, []
    for number, line in enumerate((DATA / 'offer_prices.tsv').read_text(encoding='utf-8', errors='replace').splitlines(), 1):
        product, _, price = line.partition('\t')
        if not re.fullmatch(r'\$\d+\.\d\d', price):
            faults.append(f'offer_prices.tsv:{number}: an offer, a tab and a price such as $4.99 belong here: {line}')
        elif product not in known:
            faults.append(f'offer_prices.tsv:{number}: remote_config.json sells no offer "{product}"')
        elif product in charged:
            faults.append(f'offer_prices.tsv:{number}: "{product}" has a price already')
        charged[product] = price
    if faults:
        raise Trouble('\n'.join(faults))
    return charged


def wheels():
    """{wheel: [(amount, prize) of each segment, clockwise]}"""
    head, *lines = (ART / 'wheels.tsv').read_text(encoding='utf-8', errors='replace').splitlines()
    if head.split('\t') != ['segment', *WHEELS]:
        raise Trouble(f'wheels.tsv:1: the first line must name the columns: segment {" ".join(WHEELS)}')
    if len(lines) != SEGMENTS:
        raise Trouble(f'wheels.tsv: a wheel has {SEGMENTS} segments, not {len(lines)}')
    dealt, faults = {wheel: [] for wheel in WHEELS}, []
    for number, line in enumerate(lines, 1):
        segment, *prizes = line.split('\t')
        if segment != str(number) or len(prizes) != len(WHEELS):
            faults.append(f'wheels.tsv:{number + 1}: the segment {number} and its {len(WHEELS)} prizes belong here, with tabs between them: {line}')
            continue
        for (wheel, allowed), prize in zip(WHEELS.items(), prizes):
            if not re.fullmatch(rf'[1-9]\d* ({"|".join(allowed)})', prize):
                faults.append(f'wheels.tsv:{number + 1}: on the wheel "{wheel}" stands an amount of {", ".join(allowed)}, not "{prize}"')
            dealt[wheel].append(prize.split())
    if faults:
        raise Trouble('\n'.join(faults))
    return dealt
