"""Strips of several moments of every clip, to look through: python3 art/clips/strips.py 9 300 witch draws nine, 300 high."""
import sys
from pathlib import Path

if __name__ == '__main__':
    sys.path.insert(0, str(Path(__file__).resolve().parent.parent))

from kit import PLAIN, at, box, clipped, group, text                # noqa: E402
from workshop import Workshop, fingerprint                  # noqa: E402

WIDTH, HEIGHT, LABEL, GAP = 1500, 1000, 20, 10


def strip(skeleton, clip, frames, moments, high):
    """the moments side by side, each framed by the clip's size"""
    wide, tall = clip.size
    scale = min(((WIDTH - GAP) / len(moments) - GAP) / wide, high / tall)
    drawing = ''
    for i, moment in enumerate(moments):
        shown = ''
        for picture, matrix, alpha in skeleton.pose(clip, clip.ms * moment):
            x, y, w, h, left, top = frames[f'{skeleton.name}/{picture}']
            drawn = skeleton.pictures[picture]
            unit = 1 / drawn.density
            left, top = left * unit - drawn.reach[0], top * unit - drawn.reach[1]
            view = (f'<svg x="{left:.2f}" y="{top:.2f}" width="{w * unit:.2f}" height="{h * unit:.2f}" viewBox="{x} {y} {w} {h}">'
                    f'<use href="#{skeleton.atlas.replace(" ", "_")}"/></svg>')
            shown += group(view, transform=f'matrix({" ".join(f"{v:.4f}" for v in matrix)})', opacity=f'{alpha:.3f}')
        x = i * (wide * scale + GAP)
        drawing += box(x, 0, wide * scale, tall * scale, 0, '#6E8FB4')
        shown = at(x + wide * scale / 2, tall * scale / 2, at(-skeleton.middle[0], -skeleton.middle[1], shown), scale)
        drawing += clipped(box(x - GAP / 2, -GAP / 2, wide * scale + GAP, tall * scale + GAP, 0, '#000'), shown)
    return drawing, len(moments) * (wide * scale + GAP), tall * scale


def atlas(shop, name):
    """the whole packed picture, to cut parts out, and {frame: (x, y, width, height, what was cut away left and top)}"""
    size, *rows = [row.split('\t') for row in (shop.out / f'clips/{name}.tsv').read_text().splitlines()]
    version = fingerprint([shop.out / f'clips/{name}.png'])
    image = f'<image id="{name.replace(" ", "_")}" href="clips/{name}.png" width="{size[0]}" height="{size[1]}"/>'
    image = f'<desc>{version}</desc><defs>{image}</defs>'
    return image, {frame: tuple(map(int, rest)) for frame, *rest in rows}


def pages(shop, skeletons, moments, high):
    """(width, height, drawing) of each page, with the strips in lines"""
    x, y, line, images, drawing = GAP, GAP, 0, {}, ''
    finished = lambda: (WIDTH, y + line, clipped(box(0, 0, WIDTH, y + line, 0, '#000'), box(0, 0, WIDTH, y + line, 0, '#B9D2E8')
                                                 + ''.join(images.values()) + drawing))
    for skeleton in skeletons:
        if not skeleton.pictures:
            continue
        image, frames = atlas(shop, skeleton.atlas)
        for clip in skeleton.clips.values():
            row, wide, tall = strip(skeleton, clip, frames, moments, high)
            if x + wide > WIDTH + GAP:
                x, y, line = GAP, y + line, 0
            if y + tall + LABEL > HEIGHT and drawing:
                yield finished()
                x, y, line, images, drawing = GAP, GAP, 0, {}, ''
            name = f'{skeleton.name}: {clip.name}, {clip.ms} ms{", loop" if clip.loop else ""}'
            drawing += at(x, y, text(0, LABEL / 2, name, 15, '#101830', anchor='start', face=PLAIN, fit=wide) + at(0, LABEL, row))
            images[skeleton.atlas] = image
            x, line = x + wide + GAP, max(line, round(tall + LABEL + GAP))
    if drawing:
        yield finished()


def write(shop, names=(), moments=(.03, .27, .46, .72, 1), high=125):
    from clips.build import skeletons
    for old in (shop.out.parent / 'contact').glob('clips-*.png'):
        old.unlink()
    chosen = [skeleton for skeleton in skeletons() if not names or skeleton.name in names]
    shop.draw({f'../contact/clips-{i + 1:02}.png': page for i, page in enumerate(pages(shop, chosen, moments, high))})


if __name__ == '__main__':
    from clips import build
    shop = Workshop(Path(__file__).resolve().parent.parent.parent / 'build/packs')
    build.build(shop)
    numbers = [int(word) for word in sys.argv[1:] if word.isdigit()]
    count, high = (numbers + [5, 125][len(numbers):])[:2]
    write(shop, [word for word in sys.argv[1:] if not word.isdigit()], [i / (count - 1) for i in range(count)], high)
