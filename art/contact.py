"""Contact sheets: every frame of the packed sprite sheets with its name, on a ground that shows clipped shadows and pale edges,
and all cities side by side."""
from clips import strips
from kit import PLAIN, box, num, text, width
from workshop import fingerprint

WIDTH, HEIGHT, GAP, LABEL = 1500, 1030, 16, 20


def cells(frames, largest):
    """lays the frames out in rows: yields page, x, y, width of the cell, scale, frame"""
    page, x, y, row = 0, GAP, GAP, 0
    for name, fx, fy, w, h in frames:
        scale = min(1, largest / w, largest * .8 / h)
        wide, high = max(w * scale, min(width(name, 15, PLAIN) + 4, 150)), h * scale + LABEL
        if x + wide + GAP > WIDTH:
            x, y, row = GAP, y + row + GAP, 0
        if y + high + GAP > HEIGHT:
            page, x, y, row = page + 1, GAP, GAP, 0
        yield page, x, y, wide, scale, (name, fx, fy, w, h)
        x, row = x + wide + GAP, max(row, high)


def pages(sheet, table, version):
    (sheet_w, sheet_h), *rows = [line.split('\t') for line in table.splitlines()]
    frames = [(name, *map(int, rest)) for name, *rest in rows]
    drawings, image = {}, f'<desc>{version}</desc><image id="sheet" href="sheets/{sheet}.png" width="{sheet_w}" height="{sheet_h}"/>'
    for page, x, y, wide, scale, (name, fx, fy, w, h) in cells(frames, 400):
        left = x + (wide - w * scale) / 2
        view = (f'<svg x="{num(left)}" y="{num(y)}" width="{num(w * scale)}" height="{num(h * scale)}" viewBox="{fx} {fy} {w} {h}">'
                f'<use href="#sheet"/></svg>')
        drawings[page] = drawings.get(page, '') + box(left, y, w * scale, h * scale, 0, '#8FB0CE') + view + text(
            x + wide / 2, y + h * scale + 10, name, 15, '#101830', face=PLAIN, fit=wide)
    for page, drawing in drawings.items():
        yield page, f'<defs>{image}</defs>' + box(0, 0, WIDTH, HEIGHT, 0, '#B9D2E8') + drawing


def cities(folder):
    """the finished cities in their order, as much of each as most screens show"""
    drawing, wide, high = '', 480, 270
    for number in range(1, len(list(folder.glob('city*'))) + 1):
        x, y, name = (number - 1) % 5 * (wide + 4), (number - 1) // 5 * (high + 4), f'city{number}/city{number}.jpg'
        drawing += (f'<desc>{fingerprint([folder / name])}</desc><svg x="{x}" y="{y}" width="{wide}" height="{high}" viewBox="375 211 1920 1080">'
                    f'<image href="images/allcities/{name}" width="2670" height="1502"/></svg>')
    return 5 * (wide + 4), (number + 4) // 5 * (high + 4), drawing


def write(shop):
    pictures = {}
    if (shop.out / 'images/allcities').exists():
        pictures['../contact/cities.png'] = cities(shop.out / 'images/allcities')
    for table in sorted((shop.out / 'sheets').glob('*.tsv')):
        for page, drawing in pages(table.stem, table.read_text(), fingerprint([table.with_suffix('.png')])):
            pictures[f'../contact/{table.stem}{f"-{page + 1}" if page else ""}.png'] = WIDTH, HEIGHT, drawing
    shop.draw(pictures)
    if (shop.out / 'clips').exists():
        strips.write(shop)
    print(f'contact sheets: {shop.out.parent / "contact"}')
