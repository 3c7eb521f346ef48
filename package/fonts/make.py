#!/usr/bin/env python3
"""Copies the fonts that fonts.txt names to the names that the game opens.

    make.py fonts.txt ResourcesV300

A face of a collection becomes a font file of its own, because the game opens the first face of a file.
"""

import pathlib
import os
import struct
import sys

FOLDERS = ["/usr/share/fonts", "/usr/local/share/fonts"]


def find(name):
    for folder in FOLDERS:
        for path in sorted(pathlib.Path(folder).rglob(name)):
            return path
    sys.exit(f"{name} is not installed; packages.txt lists the packages that hold the fonts")


def tables(data, start):
    count = struct.unpack_from(">H", data, start + 4)[0]
    return [struct.unpack_from(">4sIII", data, start + 12 + 16 * i) for i in range(count)]


def full_name(data, start):
    offset = next(t[2] for t in tables(data, start) if t[0] == b"name")
    _, count, texts = struct.unpack_from(">HHH", data, offset)
    for i in range(count):
        platform, _, _, kind, size, at = struct.unpack_from(">6H", data, offset + 6 + 12 * i)
        if platform == 3 and kind == 4:
            return data[offset + texts + at:offset + texts + at + size].decode("utf-16-be")
    return ""


def take_face(data, wanted):
    starts = struct.unpack_from(f">{struct.unpack_from('>I', data, 8)[0]}I", data, 12)
    start = next((s for s in starts if full_name(data, s) == wanted), None)
    if start is None:
        sys.exit(f"no face {wanted}; there are {[full_name(data, s) for s in starts]}")
    entries = tables(data, start)
    head, body = data[start:start + 12], b""
    at = 12 + 16 * len(entries)
    for tag, check, offset, size in entries:
        head += struct.pack(">4sIII", tag, check, at + len(body), size)
        body += data[offset:offset + size] + bytes(-size % 4)
    return head + body


def main():
    made = {}
    for line in pathlib.Path(sys.argv[1]).read_text().splitlines():
        if not line.strip() or line.startswith("#"):
            continue
        name, source = (part.strip() for part in line.split("="))
        target = pathlib.Path(sys.argv[2]) / name
        target.parent.mkdir(parents=True, exist_ok=True)
        target.unlink(missing_ok=True)
        if source in made:
            os.link(made[source], target)
            continue
        file, _, face = (part.strip() for part in source.partition(":"))
        data = find(file).read_bytes()
        target.write_bytes(take_face(data, face) if face else data)
        made[source] = target


if __name__ == "__main__":
    main()
