#!/usr/bin/env python3
"""Draws animations as sheets of frames, to look at while working on them. Needs rsvg-convert.

    preview.py OUT.png [WORD...]

    MOVE[:FRAME,FRAME...]   a row of a move's frames; without them, eight from the whole move.
                            Joined by + several share a row.
    wear=F,brown,orange,Head-Cap,Pants-Pleats,Skin-China...
                            dresses the rows that follow: M or F, skin, hair, then items
    SLOT=PICTURE            the same for one picture
    zoom=2                  larger
"""

import base64
import functools
import hashlib
import importlib
import math
import pathlib
import re
import subprocess
import sys
import tempfile

import make

sys.path.insert(0, str(pathlib.Path(__file__).parents[2] / "package" / "figure" / "pictures"))
PICTURES = {}
for recipe in sorted((pathlib.Path(__file__).parents[2] / "package" / "figure" / "pictures").glob("[!_]*.py")):
    PICTURES.update(importlib.import_module(recipe.stem).pictures())
CACHE = pathlib.Path(tempfile.gettempdir()) / "figure-preview"
CACHE.mkdir(exist_ok=True)
ZOOM = 3


@functools.cache
def raster(picture, tint):
    svg = PICTURES[picture]
    r, g, b = (int(tint[i:i + 2], 16) / 255 for i in (1, 3, 5))
    svg = re.sub(r"(<svg[^>]*>)(.*)</svg>", lambda m: (
        f'{m[1]}<filter id="tint" color-interpolation-filters="sRGB"><feColorMatrix values="{r} 0 0 0 0 0 {g} 0 0 0 0 0 {b} 0 0 0 0 0 1 0"/>'
        f'</filter><g filter="url(#tint)">{m[2]}</g></svg>'), svg, flags=re.S)
    path = CACHE / (hashlib.sha256(svg.encode()).hexdigest() + ".png")
    if not path.exists():
        subprocess.run(["rsvg-convert", "-z", str(ZOOM), "-o", path], input=svg.encode(), check=True)
    return base64.b64encode(path.read_bytes()).decode()


def transform(place):
    a = math.radians(place.get("rotation", 0))
    sx, sy = place.get("scaleX", 1), place.get("scaleY", 1)
    return (math.cos(a) * sx, math.sin(a) * sx, -math.sin(a) * sy, math.cos(a) * sy, place.get("x", 0), place.get("y", 0))


def times(m, n):
    return (m[0] * n[0] + m[2] * n[1], m[1] * n[0] + m[3] * n[1], m[0] * n[2] + m[2] * n[3], m[1] * n[2] + m[3] * n[3],
            m[0] * n[4] + m[2] * n[5] + m[4], m[1] * n[4] + m[3] * n[5] + m[5])


def value(keys, time):
    found = keys[1]
    for i in range(0, len(keys), 2):
        if keys[i] > time:
            if isinstance(found, str):
                return found
            share = (time - keys[i - 2]) / (keys[i] - keys[i - 2]) if i else 0
            return keys[i - 1] + (keys[i + 1] - keys[i - 1]) * share if i else found
        found = keys[i + 1]
    return found


def figure(data, name, time, worn, images, draw=raster):
    animation = data["animations"][name]
    places = {}
    for bone in data["bones"]:
        place = dict(bone)
        for what, keys in animation["bones"].get(bone["name"], {}).items():
            place[what] = value(keys, time)
        m = transform(place)
        places[bone["name"]] = times(places[bone["parent"]], m) if "parent" in bone else m
    slots = {slot["name"]: slot for slot in data["slots"]}
    out = []
    for slot in data["slots"]:
        shown = value(animation["slots"][slot["name"]], time) if slot["name"] in animation["slots"] else slot["attachments"][0]["name"]
        part = next((a for a in slot["attachments"] if a["name"] == shown), None)
        if not part:  # an empty hand, for one
            continue
        owner = part.get("of", slot["name"])
        picture = worn[owner] if owner in worn else make.body.ATLAS.get(slots[owner]["attachments"][0]["name"])
        if picture not in PICTURES:  # nothing, or the match's own shuttle
            continue
        tint = slot.get("color", "#ffffff")
        key = picture + tint
        if key not in images:
            w, h = re.search(r'width="(\S+)" height="(\S+)"', PICTURES[picture]).groups()
            images[key] = (f"i{len(images)}", float(w), float(h), draw(picture, tint))
        image, w, h, _ = images[key]
        x, y, cw, ch = part.get("cut", (0, 0, 1, 1))
        m = times(places[slot["bone"]], transform({k: part.get(k, 0) for k in ("x", "y", "rotation")}))
        o = part.get("outline", 0)
        for dx, dy in ([(-o, -o), (-o, o), (o, -o), (o, o)] if o else [(0, 0)]):
            n = times(times(m, (1, 0, 0, 1, dx, dy)), (1, 0, 0, -1, 0, 0))
            out.append(f'<g transform="matrix({" ".join(f"{v:.4f}" for v in n)})"><svg x="{-part["width"] / 2}" y="{-part["height"] / 2}" '
                       f'width="{part["width"]}" height="{part["height"]}" viewBox="{x * w} {y * h} {cw * w} {ch * h}"><use xlink:href="#{image}"/></svg></g>')
    return "".join(out)


def dressed(words):
    """What the game puts on a figure for these looks and items."""
    sex, skin, hair, *things = words
    male = sex == "M"
    worn = {slot: f"equips/{skin}/{slot}.png" for slot in
            ("left_backarm", "left_forearm", "left_hand", "left_leg", "left_leg_thigh",
             "right_backarm", "right_forearm", "right_hand", "right_leg", "right_leg_thigh")}
    worn |= {"body": f"equips/{skin}/body{'Male' if male else ''}.png", "face": f"equips/{skin}/face{sex}.png",
             "right_hand": f"equips/{skin}/right_hand_Close.png"}
    names = dict(Head="Basic", Shirt="Basic", Pants="Basic", Socks="Basic", Shoes="Basic", Racket="Basic")
    names |= dict(thing.split("-") for thing in things)
    if "Skin" in names:
        names |= dict.fromkeys(("Shirt", "Pants", "Socks", "Shoes", "Racket"), names["Skin"])

    def wear(slot, *choices):
        found = next((f"equips/{choice}.png" for choice in choices if f"equips/{choice}.png" in PICTURES), None)
        if found:
            worn[slot] = found
    wear("hair", f"Heads/{sex}-{hair}-{names.get('Skin')}", f"Heads/{sex}-{hair}-{names['Head']}")
    wear("body_shirt", *([] if male else [f"Shirts/Shirt-Woman-{names['Shirt']}"]), f"Shirts/Shirt-{names['Shirt']}")
    wear("racket", f"Rackets/Racket-{names['Racket']}")
    for side, mark in (("left", "L"), ("right", "R")):
        wear(f"{side}_socks", f"Socks/Socks-{names['Socks']}-{mark}")
        wear(f"{side}_shoe", f"Shoes/Shoes-{names['Shoes']}-{mark}")
    if f"equips/Pants/Short-{names['Pants']}-M.png" in PICTURES and not ("Skin" in names and not male):
        for slot, mark in (("leg_left_short", "L"), ("leg_right_short", "R"), ("body_pelvis", "M")):
            wear(slot, f"Pants/Short-{names['Pants']}-{mark}")
    else:
        wear("body_female_skirt", f"Pants/Skirt-{names['Pants']}")
        worn |= dict.fromkeys(("leg_left_short", "leg_right_short"))
    return worn


def main():
    out, *words = sys.argv[1:]
    data = make.make()
    zoom, worn, rows = 1, {}, []
    for word in words or list(data["animations"]):
        key, _, value_ = word.partition("=")
        if key == "zoom":
            zoom = float(value_)
        elif key == "wear":
            worn = dressed(value_.split(","))
        elif value_:
            worn = worn | {key: value_}
        else:
            rows.append((word, worn))
    images, cells, wide = {}, [], 0
    for row, (word, worn) in enumerate(rows):
        chosen = []
        for part in word.split("+"):
            name, _, frames = part.partition(":")
            last = round(data["animations"][name]["duration"] * 60)
            chosen += [(name, int(f)) for f in frames.split(",")] if frames else [(name, round(last * i / 7)) for i in range(8)]
        wide = max(wide, len(chosen))
        for column, (name, frame) in enumerate(chosen):
            x, y = 130 + column * 250, 340 + row * 360
            cells.append(f'<path d="M{x - 120} {y} h240" stroke="#5b7fa8" stroke-width="2"/><text x="{x - 115}" y="{y + 16}" font-size="15">{name} {frame}</text>'
                         f'<g transform="translate({x} {y}) scale(1 -1)">{figure(data, name, frame / 60, worn, images)}</g>')
    defs = "".join(f'<image id="{i}" width="{w}" height="{h}" xlink:href="data:image/png;base64,{png}"/>' for i, w, h, png in images.values())
    width, height = wide * 250 + 10, len(rows) * 360
    svg = (f'<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="{width}" height="{height}"><defs>{defs}</defs>'
           f'<rect width="100%" height="100%" fill="#a9cfe8"/>{"".join(cells)}</svg>')
    subprocess.run(["rsvg-convert", "--unlimited", "-w", str(min(round(width * zoom), 2000)), "-o", out], input=svg.encode(), check=True)


if __name__ == "__main__":
    main()
