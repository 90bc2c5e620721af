"""The game's texts in all languages, from data/texts, checked on the way into the packs."""
import re

from workshop import ART, Trouble

LANGUAGES = ['en', 'de', 'ja', 'fr', 'it', 'es_latin', 'pt', 'ru', 'es', 'th', 'ko']
BLANK = re.compile(r'\S  +\S| [,;)]| \.(?!\.)|\( |[,.;:!?)][^\W\d_]{2}|\d[a-z]{3}')
BEFORE_SIGN = re.compile(r'\S [!?:]')      # as only French writes them


def build(shop):
    faults = []
    target = shop.out / 'data/texts'
    target.mkdir(parents=True, exist_ok=True)
    sources = sorted((ART.parent / 'data/texts').glob('*.tsv'))
    for source in sources:
        faults += check(source)
        (target / source.name).write_bytes(source.read_bytes())
    faults += twice(sources)
    for folder in target, shop.packs / 'data/texts':
        for old in set(folder.glob('*.tsv')) - {folder / source.name for source in sources}:
            old.unlink()
    if faults:
        raise Trouble('\n'.join(faults))


def check(source):
    lines = source.read_text(encoding='utf-8').split('\n')
    if lines[0].split('\t') != ['text', *LANGUAGES]:
        yield f'{source.name}: the first line must name the columns: text {" ".join(LANGUAGES)}'
    for number, line in enumerate(lines[1:], 2):
        cells = line.split('\t')
        if not line:
            continue
        if len(cells) != len(LANGUAGES) + 1 or not all(cells):
            yield f'{source.name}:{number}: a text and its {len(LANGUAGES)} languages belong here: {cells[0]}'
            continue
        forms = [(language, form) for language, cell in zip(LANGUAGES, cells[1:]) for form in cell.split('|')]
        if any(places(form) != places(cells[0]) for _, form in forms):
            yield f'{source.name}:{number}: each language needs all places for values that the text has: {cells[0]}'
        for language, form in forms:
            if language != 'ja' and BLANK.search(form) or language != 'fr' and BEFORE_SIGN.search(form):
                yield f'{source.name}:{number}: a blank is missing or too much: {form}'
        if '|' not in cells[1] and any(cell.count('|') == 1 for cell in cells):
            yield f'{source.name}:{number}: English has one form for one and for several: {cells[0]}'


def twice(sources):
    """a text that several rooms need belongs into common.tsv"""
    seen = {}
    for source in sources:
        for line in source.read_text(encoding='utf-8').splitlines()[1:]:
            text = line.split('\t')[0]
            if text in seen:
                yield f'{source.name}: "{text}" stands in {seen[text]} already'
            seen[text] = source.name


def places(text):
    return sorted(re.findall(r'%[sd]|\{\w*\}', text))
