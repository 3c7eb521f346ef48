#!/usr/bin/env python3
"""Draws the game's pictures and packs them into sheets.

    make.py --rasterise PROGRAM --cache DIR --out ResourcesV300 FOLDER...

Each FOLDER holds a sheets.txt, and pictures in two forms:

  *.svg   one picture; its path below FOLDER, ending in .png, is the name that code opens
  *.py    a recipe: its function pictures() yields (name, svg text); files starting with "_" are
          helpers that recipes import

An SVG's width and height are design units. `data-slices="left top right bottom"` on its root names
the borders that stay unscaled when a button or panel is stretched.

sheets.txt sends pictures to sheets; the first line whose pattern fits a name counts:

  PATTERN  PX_PER_UNIT  SHEET  [LIST.plist ...]

Pictures of one SHEET share sheets/SHEET0.png, SHEET1.png and so on; "*" in SHEET gives every picture
its own. A screen loads whole pages for the few pictures that it shows, so pages are small. SHEET+ is
for pictures that are all shown together: its pages are large, which saves draw calls.

pictures.plist lists every picture; each LIST.plist lists those of its lines again.
"""

import argparse
import concurrent.futures
import fnmatch
import hashlib
import importlib.util
import os
import pathlib
import re
import struct
import subprocess
import sys
from xml.sax.saxutils import escape

EDGE = 2        # as in rasterise.cpp
SMALL, LARGE = 512, 2048    # the longest side of a page that pictures share


def run_recipe(path):
    """All pictures of one recipe. Runs in a process of its own, so recipes run side by side."""
    sys.dont_write_bytecode = True
    sys.path.insert(0, str(path.parent))
    spec = importlib.util.spec_from_file_location("recipe_" + path.stem, path)
    module = importlib.util.module_from_spec(spec)
    spec.loader.exec_module(module)
    return list(module.pictures())


def read_rules(folder):
    rules = []
    for number, line in enumerate((folder / "sheets.txt").read_text().splitlines(), 1):
        words = line.split("#")[0].split()
        if not words:
            continue
        if len(words) < 3:
            sys.exit(f"{folder}/sheets.txt:{number}: wants PATTERN PX_PER_UNIT SHEET")
        rules.append((words[0], float(words[1]), words[2], words[3:]))
    return rules


def collect(folders):
    """{name: (svg text, scale, sheet, lists)} of all folders."""
    recipes = [path for folder in folders for path in sorted(folder.rglob("*.py"))
               if not path.name.startswith("_")]
    with concurrent.futures.ProcessPoolExecutor() as pool:
        drawn = dict(zip(recipes, pool.map(run_recipe, recipes)))
    pictures = {}
    for folder in folders:
        rules = read_rules(folder)
        found = [(path.relative_to(folder).with_suffix(".png").as_posix(), path.read_text())
                 for path in sorted(folder.rglob("*.svg"))]
        for path in recipes:
            if folder in path.parents:
                found += drawn[path]
        for name, svg in found:
            if name in pictures:
                sys.exit(f"{folder}: {name} is drawn twice")
            rule = next((r for r in rules if fnmatch.fnmatchcase(name, r[0])), None)
            if not rule:
                sys.exit(f"{folder}/sheets.txt: no line fits {name}")
            sheet = rule[2].replace("*", re.sub(r"[^A-Za-z0-9]+", "-", name[:-4]))
            pictures[name] = (svg, rule[1], sheet, rule[3])
    return pictures


def pack(sizes, width, height):
    """Places boxes on shelves of a skyline, the tallest first. [(x, y)] in the order given, and the
    height they take; None when they need more."""
    order = sorted(range(len(sizes)), key=lambda i: (-sizes[i][1], -sizes[i][0], i))
    places, line = [None] * len(sizes), [(0, 0, width)]
    for i in order:
        w, h = sizes[i]
        best = None
        for start in range(len(line)):
            x, y, end = line[start][0], 0, start
            if x + w > width:
                break
            while True:
                y = max(y, line[end][1])
                if line[end][0] + line[end][2] >= x + w:
                    break
                end += 1
            if y + h <= height and (best is None or y < best[1]):
                best = (x, y)
        if not best:
            return None
        places[i] = x, y = best
        later = []
        for sx, sy, sw in line:
            if sx < x:
                later.append((sx, sy, min(sw, x - sx)))
            if sx <= x < sx + sw:
                later.append((x, y + h, w))
            if sx + sw > x + w:
                later.append((max(sx, x + w), sy, sx + sw - max(sx, x + w)))
        line = later
    return places, max(y for _, y, _ in line)


def paginate(sizes, side):
    """Spreads boxes over pages: [(page, x, y)] in the order given, and each page's width and height.

    Neighbours in the order share pages, and a picture that is larger has its own.
    """
    places, pages, shared = [None] * len(sizes), [], []
    for i, (w, h) in enumerate(sizes):
        if max(w, h) > side:
            places[i] = (len(pages), 0, 0)
            pages.append((w, h))
            continue
        packed = pack([sizes[n] for n in shared + [i]], side, side) if shared else None
        if not packed:
            shared, number = [], len(pages)
            pages.append(None)
            packed = pack([(w, h)], side, side)
        shared.append(i)
        for n, (x, y) in zip(shared, packed[0]):
            places[n] = (number, x, y)
        pages[number] = (max(places[n][1] + sizes[n][0] for n in shared), packed[1])
    return places, pages


def write_if_changed(path, text):
    if not path.exists() or path.read_text() != text:
        path.parent.mkdir(parents=True, exist_ok=True)
        path.write_text(text)


def write_list(path, frames, slices):
    def entries(table):
        return "".join(f"<key>{escape(k)}</key><string>{v}</string>\n" for k, v in sorted(table.items()))
    text = ('<?xml version="1.0" encoding="UTF-8"?>\n<plist version="1.0"><dict>\n<key>frames</key><dict>\n'
            + entries(frames) + "</dict>\n")
    used = {name: slices[name] for name in frames if name in slices}
    if used:
        text += "<key>slices</key><dict>\n" + entries(used) + "</dict>\n"
    write_if_changed(path, text + "</dict></plist>\n")


def main():
    options = argparse.ArgumentParser()
    options.add_argument("--rasterise", required=True)
    options.add_argument("--cache", type=pathlib.Path, required=True)
    options.add_argument("--out", type=pathlib.Path, required=True)
    options.add_argument("folders", type=pathlib.Path, nargs="+")
    options = options.parse_args()
    options.cache.mkdir(parents=True, exist_ok=True)
    (options.out / "sheets").mkdir(parents=True, exist_ok=True)
    program = hashlib.sha256(pathlib.Path(options.rasterise).read_bytes()).hexdigest()

    def rasterise(orders):
        if orders and subprocess.run([options.rasterise], input="\n".join(orders), text=True).returncode:
            sys.exit("some pictures could not be made")

    pictures = collect(options.folders)
    drawn, orders = {}, set()
    for name, (svg, scale, _, _) in pictures.items():
        key = hashlib.sha256(f"{program} {scale} {svg}".encode()).hexdigest()[:32]
        drawn[name] = options.cache / (key + ".pix")
        if not drawn[name].exists():
            drawn[name].with_suffix(".svg").write_text(svg)
            orders.add(f"draw\t{drawn[name].with_suffix('.svg')}\t{scale}\t{drawn[name]}")
    rasterise(sorted(orders))

    sheets = {}
    for name in sorted(pictures):
        sheets.setdefault(pictures[name][2], []).append(name)
    frames, lists, slices, orders, kept = {}, {}, {}, [], set()
    for sheet, names in sheets.items():
        boxes = {name: struct.unpack("6i", drawn[name].open("rb").read(24)) for name in names}
        # Equal pictures under several names lie on the sheet once.
        single = list({drawn[name]: name for name in names}.values())
        places, pages = paginate(
            [(boxes[n][2] + 2 * EDGE, boxes[n][3] + 2 * EDGE) for n in single],
            LARGE if sheet.endswith("+") else SMALL)
        places = {drawn[name]: place for name, place in zip(single, places)}
        sheet = sheet.removesuffix("+")
        contents = [""] * len(pages)
        for pixels, (page, x, y) in places.items():
            contents[page] += f"{pixels} {x + EDGE} {y + EDGE}\n"
        for name in names:
            page, x, y = places[drawn[name]]
            svg, scale, _, extra = pictures[name]
            left, top, w, h, full_w, full_h = boxes[name]
            x, y = x + EDGE, y + EDGE
            frames[name] = f"sheets/{sheet}{page}.png {x} {y} {w} {h} {left} {top} {full_w} {full_h} {scale:g}"
            borders = re.search(r'data-slices="([^"]*)"', svg[:500])
            if borders:
                left, top, right, bottom = (round(float(b) * scale) for b in borders[1].split())
                # The game's list has the sideways pair first.
                slices[name] = f"{left} {right} {top} {bottom}"
            for extra_list in extra:
                lists.setdefault(extra_list, {})[name] = frames[name]
        for page, content in enumerate(contents):
            path = options.out / "sheets" / f"{sheet}{page}.png"
            kept.add(path)
            # A sheet is made again when what lies on it, or where, has changed.
            record = options.cache / f"{sheet}{page}.sheet"
            width, height = pages[page]
            plan = f"{program} {width} {height} {path}\n{content}"
            if path.exists() and record.exists() and record.read_text() == plan:
                continue
            listing = options.cache / f"{sheet}{page}.list"
            listing.write_text(content)
            orders.append((f"sheet\t{path}\t{width}\t{height}\t{listing}", record, plan))
    rasterise([order for order, _, _ in orders])
    for _, record, plan in orders:
        record.write_text(plan)

    for path in (options.out / "sheets").glob("*.png"):
        if path not in kept:
            path.unlink()
    for name, table in lists.items():
        write_list(options.out / name, table, slices)
    write_list(options.out / "pictures.plist", frames, slices)
    os.utime(options.out / "pictures.plist")
    for path in options.cache.glob("*.pix"):
        if path not in drawn.values():
            path.unlink()
            path.with_suffix(".svg").unlink(missing_ok=True)


if __name__ == "__main__":
    main()
