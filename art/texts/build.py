"""The game's texts in all languages, from data/texts, checked on the way into the packs."""
import re

from workshop import ART, Trouble

LANGUAGES = ['en', 'de', 'ja', 'fr', 'it', 'es_latin', 'pt', 'ru', 'es', 'th', 'ko']


def build(shop):
    faults = []
    target = shop.out / 'data/texts'
    target.mkdir(parents=True, exist_ok=True)
    sources = sorted((ART.parent / 'data/texts').glob('*.tsv'))
    for source in sources:
        faults += check(source)
        (target / source.name).write_bytes(source.read_bytes())
    faults += twice(sources)
    for old in set(target.glob('*.tsv')) - {target / source.name for source in sources}:
        old.unlink()
    if faults:
        raise Trouble('\n'.join(faults))


def check(source):
    lines = source.read_text(encoding='utf-8').split('\n')
    if lines[0].split('\t') != ['text', *LANGUAGES]:
        yield f'{source.name}: the first line must name the columns: text {" ".join(LANGUAGES)}'
    for number, line in enumerate(lines[1:], 2):
        cells = line.split('\t')
        if line and (len(cells) != len(LANGUAGES) + 1 or not all(cells)):
            yield f'{source.name}:{number}: a text and its {len(LANGUAGES)} languages belong here: {cells[0]}'
        elif line and any(places(cell) != places(cells[1]) for cell in cells[1:]):
            yield f'{source.name}:{number}: the languages differ in their places for values: {cells[0]}'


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
