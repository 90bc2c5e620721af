"""Puts the fonts where the game asks for them."""
import shutil
from pathlib import Path

FONTS = {
    'Ranchers2.ttf': 'ranchers/400Regular/Ranchers_400Regular.ttf',
    'Ranchers2': 'ranchers/400Regular/Ranchers_400Regular.ttf',         # also asked for without its ending
    'RocknRollOne-Regular.ttf': 'rocknroll-one/400Regular/RocknRollOne_400Regular.ttf',
    'MPLUS1p-ExtraBold.ttf': 'm-plus-1p/800ExtraBold/MPLUS1p_800ExtraBold.ttf',
    'RobotoCondensed-Bold.ttf': 'roboto-condensed/700Bold/RobotoCondensed_700Bold.ttf',
    'Pridi-Bold.ttf': 'pridi/Pridi_700Bold.ttf',
    'Jua-Regular.ttf': 'jua/400Regular/Jua_400Regular.ttf',
}

# Names of players come in every script. The first of these that has a letter draws it:
# default.ttf, default-2.ttf, default-3.ttf, ...
DEBIAN = Path('/usr/share/fonts/truetype')
DEFAULT = [
    DEBIAN / 'dejavu/DejaVuSans.ttf',                   # Latin, Greek, Cyrillic, Arabic, Hebrew, Armenian, Georgian, signs, faces
    DEBIAN / 'droid/DroidSansFallbackFull.ttf',         # Chinese, Japanese
    DEBIAN / 'nanum/NanumGothicBold.ttf',               # Korean
    *(DEBIAN / f'noto/NotoSans{script}-Bold.ttf' for script in (
        'Thai', 'Devanagari', 'Bengali', 'Tamil', 'Telugu', 'Kannada', 'Malayalam', 'Gujarati', 'Gurmukhi', 'Oriya', 'Sinhala', 'Khmer', 'Lao', 'Myanmar', 'Ethiopic')),
]


def build(shop):
    faces = {f'default{f"-{i}" if i > 1 else ""}.ttf': file for i, file in enumerate(DEFAULT, 1)}
    target = shop.out / 'data/fonts'
    target.mkdir(parents=True, exist_ok=True)
    for name, file in (FONTS | faces).items():
        shutil.copyfile(shop.packages / '@expo-google-fonts' / file, target / name)
