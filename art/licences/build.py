"""Puts the licences of what others have made beside the fonts, icons, flags and sounds that come from it."""
import json
from pathlib import Path

DEBIAN = {      # what the packs hold: the package that it comes from
    'font-dejavu': 'fonts-dejavu-core', 'font-droid': 'fonts-droid-fallback', 'font-nanum': 'fonts-nanum',
    'font-noto': 'fonts-noto-core', 'instruments': 'fluid-soundfont-gm', 'voices': 'libflite1',
}
FONTS = ['ranchers', 'rocknroll-one', 'm-plus-1p', 'roboto-condensed', 'jua']


def build(shop):
    texts = {name: (Path('/usr/share/doc') / package / 'copyright').read_text() for name, package in DEBIAN.items()}
    texts |= {f'font-{name}': (shop.packages / '@expo-google-fonts' / name / 'LICENSE_FONT').read_text() for name in FONTS}
    texts['flags'] = (shop.packages / 'flag-icons/LICENSE').read_text()

    # Three packages name their licence without bringing its text.
    texts['font-droid'] += '\n' + Path('/usr/share/common-licenses/Apache-2.0').read_text()
    texts['font-pridi'] = 'Copyright (c) 2015, Cadson Demak\n\n' + tail(texts['font-jua'], 'This Font Software')
    icons = json.loads((shop.packages / '@iconify-json/fluent-emoji/info.json').read_text())
    texts['icons'] = f'MIT License\n\nCopyright (c) {icons["author"]["name"]}\n\n' + tail(texts['flags'], 'Permission is hereby')

    target = shop.out / 'licences'
    target.mkdir(parents=True, exist_ok=True)
    for name, text in texts.items():
        (target / f'{name}.txt').write_text(text)


def tail(text, start):
    return text[text.index(start):]
