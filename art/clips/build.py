"""Writes every skeleton as clips/NAME.clips, a text that engine/clips reads, and packs the pictures of its parts.

    atlas icons                             the sheet with its pictures
    picture lid -40 -62 1                   name, left and upper edge from the origin, units for a pixel
    part lid 0 -40 0 1 box lid              name, x, y, turn and size at rest, the part that carries it or -, picture or -
    skin treasurebox_2 lid silver-lid       name, then pairs: a picture, and the one that shows in its place
    clip icon_gift 2000 -100 -100 100 100   name, milliseconds, and the area that it fills: left, top, right, bottom
    lid turn 0 0 150 -8 300 0 out           part, movement, then its keys: time, value and curve (smooth if none is named)
"""
import importlib
from pathlib import Path

from workshop import ART, Trouble

from .skeleton import ALL


def number(value):
    return f'{value:.3f}'.rstrip('0').rstrip('.') if isinstance(value, float) else str(value)


def written(skeleton, cut):
    """the skeleton's text; cut = what was cut away of each picture, left and top"""
    lines = [f'atlas {skeleton.atlas}'] if skeleton.pictures else []
    for name, picture in skeleton.pictures.items():
        edges = (number(cut[f'{skeleton.name}/{name}'][i] / picture.density - picture.reach[i]) for i in (0, 1))
        lines.append(f'picture {name} {" ".join(edges)} {number(1 / picture.density)}')
    for part in skeleton.parts.values():
        place = ' '.join(number(value) for value in (part.x, part.y, part.turn, part.size))
        lines.append(f'part {part.name} {place} {part.carrier.name if part.carrier else "-"} {part.picture or "-"}')
    for name, pictures in skeleton.skins.items():
        lines.append(f'skin {name} ' + ' '.join(f'{shown} {instead}' for shown, instead in pictures.items()))
    for clip in skeleton.clips.values():
        (x, y), (wide, high) = skeleton.middle, clip.size
        lines.append(f'clip {clip.name} {clip.ms} '
                     + ' '.join(number(edge) for edge in (x - wide / 2, y - high / 2, x + wide / 2, y + high / 2)))
        order = list(skeleton.parts.values())
        for (part, movement), keys in sorted(clip.tracks.items(), key=lambda track: order.index(track[0][0])):
            lines.append(f'{part.name} {movement} ' + ' '.join(
                f'{time} {number(value)}' + (f' {curve}' if i and curve != 'smooth' and movement != 'picture' else '')
                for i, (time, value, curve) in enumerate(keys)))
    return '\n'.join(lines) + '\n'


def check(skeleton):
    """pictures have to exist, and a loop has to end as it starts, else the player sees it jump"""
    for clip in skeleton.clips.values():
        for (part, movement), keys in clip.tracks.items():
            if movement == 'picture' and (missing := {key[1] for key in keys} - skeleton.pictures.keys()):
                raise Trouble(f'{skeleton.name}: {clip.name} shows {", ".join(missing)}, which it does not have')
        if clip.loop:
            first, last = (list(skeleton.pose(clip, time)) for time in (0, clip.ms))
            same = len(first) == len(last) and all(
                p == q and abs(a - b) < .02 and all(abs(u - v) < .02 for u, v in zip(m, n)) for (p, m, a), (q, n, b) in zip(first, last))
            if not same:
                raise Trouble(f'{skeleton.name}: {clip.name} ends unlike it starts')


def skeletons():
    for scene in sorted(Path(__file__).parent.glob('scenes/*.py')):
        importlib.import_module(f'clips.scenes.{scene.stem}')
    return ALL.values()


def compare(skeletons):
    """with art/clips.tsv, which tells what the screens ask for"""
    asked, faults = {}, []
    for row in (ART / 'clips.tsv').read_text().splitlines()[1:]:
        skeleton, clip, loop, ms, wide, high = row.split('\t')
        clips = asked.setdefault(skeleton, {})
        if clip != '-':
            clips[clip] = int(ms), (int(wide), int(high)), loop
    made = {skeleton.name: skeleton.clips for skeleton in skeletons}
    for skeleton in sorted(asked.keys() | made.keys()):
        wanted, found = asked.get(skeleton, {}), made.get(skeleton, {})
        for clip in sorted(wanted.keys() | found.keys()):
            if clip not in found:
                faults.append(f'{skeleton}: {clip} is missing')
            elif clip not in wanted:
                faults.append(f'{skeleton}: {clip} is not in clips.tsv')
            else:
                ms, size, loop = wanted[clip]
                if (ms, size) != (found[clip].ms, found[clip].size) or loop != 'both' and (loop == 'yes') != found[clip].loop:
                    faults.append(f'{skeleton}: {clip} differs from clips.tsv in length, size or looping')
    if faults or asked.keys() != made.keys():
        raise Trouble('\n'.join(faults) or f'skeletons differ from clips.tsv: {", ".join(asked.keys() ^ made.keys())}')


def build(shop):
    compare(skeletons())
    atlases = {}
    for skeleton in skeletons():
        check(skeleton)
        for name, picture in skeleton.pictures.items():
            atlases.setdefault(f'clips/{skeleton.atlas}', {})[f'{skeleton.name}/{name}'] = picture.frame()
    shop.draw_atlases(atlases)
    cut = {}
    for atlas in atlases:
        for row in (shop.out / f'{atlas}.tsv').read_text().splitlines()[1:]:
            name, *_, left, top = row.split('\t')
            cut[name] = int(left), int(top)
    for skeleton in ALL.values():
        (shop.out / 'clips').mkdir(parents=True, exist_ok=True)
        (shop.out / f'clips/{skeleton.name}.clips').write_text(written(skeleton, cut))
