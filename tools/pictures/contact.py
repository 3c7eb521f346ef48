#!/usr/bin/env python3
"""Shows made pictures side by side on one page, to judge them together.

    contact.py --rasterise PROGRAM ResourcesV300 OUT.png [PATTERN...] [--size N] [--back COLOUR]
"""

import argparse
import fnmatch
import pathlib
import re
import subprocess
import tempfile

options = argparse.ArgumentParser()
options.add_argument("--rasterise", required=True)
options.add_argument("--size", type=int, default=130)
options.add_argument("--columns", type=int, default=11)
options.add_argument("--back", default="#4a76b0")
options.add_argument("resources", type=pathlib.Path)
options.add_argument("out")
options.add_argument("patterns", nargs="*", default=["*"])
options = options.parse_args()

text = (options.resources / "pictures.plist").read_text().split("<key>slices")[0]
found = [(n, v.split()) for n, v in re.findall(r"<key>([^<]*)</key><string>([^<]*)</string>", text)
         if any(fnmatch.fnmatchcase(n, p) for p in options.patterns)]
size, columns = options.size, options.columns
rows = (len(found) + columns - 1) // columns
body = f'<rect width="100%" height="100%" fill="{options.back}"/>'
for i, (name, v) in enumerate(found):
    x, y, w, h, left, top, full_w, full_h = map(int, v[1:9])
    scale = min((size - 6) / full_w, (size - 22) / full_h, 1)
    body += (f'<g transform="translate({i % columns * size + 3} {i // columns * size + 3})">'
             f'<rect width="{full_w * scale}" height="{full_h * scale}" fill="#fff" opacity=".08"/>'
             f'<svg x="{left * scale}" y="{top * scale}" width="{w * scale}" height="{h * scale}" viewBox="{x} {y} {w} {h}">'
             f'<image href="{v[0]}"/></svg>'
             f'<text y="{size - 8}" font-family="DejaVu Sans" font-size="9" fill="#fff">{name[-24:-4]}</text></g>')
# Pictures may only be drawn from below the page's own folder.
with tempfile.TemporaryDirectory() as folder, \
        tempfile.NamedTemporaryFile("w", suffix=".svg", dir=options.resources) as page:
    page.write(f'<svg xmlns="http://www.w3.org/2000/svg" width="{columns * size}" height="{rows * size}">{body}</svg>')
    page.flush()
    pathlib.Path(f"{folder}/list").write_text(f"{folder}/page.pix 2 2\n")
    subprocess.run([options.rasterise], text=True, check=True, input=f"draw\t{page.name}\t1\t{folder}/page.pix")
    subprocess.run([options.rasterise], text=True, check=True,
                   input=f"sheet\t{options.out}\t{columns * size + 4}\t{rows * size + 4}\t{folder}/list")
