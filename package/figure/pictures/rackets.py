"""Rackets: frame, strings and grip as the item table says."""

from _canvas import CANVAS
from _drawing import Drawing, INK, items, light, mix, shade

HEADS = {
    "oval": "M28 6 C42 6 48 20 48 33 C48 48 38 60 28 62 C18 60 8 48 8 33 C8 20 14 6 28 6 Z",
    "round": "M28 8 C41 8 49 18 49 32 C49 46 40 57 28 59 C16 57 7 46 7 32 C7 18 15 8 28 8 Z",
    "square": "M28 6 C46 5 49 14 49 32 C49 46 38 60 28 63 C18 60 7 46 7 32 C7 14 10 5 28 6 Z",
}


def gem(d, x, y, r, colour):
    d.path(f"M{x} {y - r} L{x + r} {y} L{x} {y + r} L{x - r} {y} Z", colour, f'stroke="{INK}" stroke-width="1.6" stroke-linejoin="round"')
    d.path(f"M{x} {y - r * .7} L{x + r * .5} {y} L{x} {y + r * .1} Z", "#ffffff", 'opacity=".8"')


def racket(frame, second, head, quality=3):
    """The better, the richer: a stripe along the shaft, a frame of two colours, a jewel, and wings."""
    d = Drawing(*CANVAS["racket"][:2])
    ring = HEADS[head]
    with d.clipped(ring):
        d.path(ring, light(second, .5), 'opacity=".28"')
        for x in range(8, 50, 5):
            d.line(f"M{x} 4 V64", light(second, .3), 1)
        for y in range(8, 64, 5):
            d.line(f"M6 {y} H50", light(second, .3), 1)
    d.line("M28 62 V94", INK, 9)
    d.line(ring, INK, 10)
    if quality == 5:
        for side in (1, -1):
            with d.moved(28, 66, scale=side, scale_y=1):
                for reach, drop in ((25, 17), (20, 23), (14, 28)):
                    d.path(f"M3 -2 C{reach * .5} 0 {reach} -2 {reach} {drop - 24} C{reach + 2} {drop - 12} {reach * .6} {drop - 6} 3 {drop - 10} Z",
                           second, f'stroke="{INK}" stroke-width="2.2" stroke-linejoin="round"')
    d.line("M28 60 V94", mix(frame, "#ffffff", .25), 4)
    if quality >= 3:
        d.line("M28 74 V88", second, 4, 'stroke-dasharray="3 5"')
    d.line(ring, frame, 5)
    if quality >= 4:
        with d.clipped("M0 0 H56 V30 L0 16 Z M0 50 L56 36 V44 L0 58 Z"):
            d.line(ring, second, 5)
    d.line("M11 22 C13 12 20 8.5 28 8", light(frame if quality < 4 else second, .65), 2)
    # Where shaft and head join, and two marks on the frame
    d.path("M22 61 Q28 56 34 61 L30 72 H26 Z", second)
    if quality in (2, 3):
        d.line("M47 30 V38 M9 30 V38", second, 3.4)
    if quality >= 4:
        gem(d, 28, 66, 6, "#ffe14d" if quality == 5 else light(frame, .4))
    d.add(f'<rect x="22.5" y="90" width="11" height="34" rx="4" fill="{second}" stroke="{INK}" stroke-width="2.6"/>')
    d.path("M28 91 H32.5 V123 H28 Z", shade(second, .3), 'opacity=".6"')
    for y in (97, 104, 111, 118):
        d.line(f"M23.5 {y + 3} L32.5 {y - 1}", shade(second, .5), 1.4)
    d.add(f'<rect x="21.5" y="119" width="13" height="7" rx="3" fill="{frame}" stroke="{INK}" stroke-width="2.2"/>')
    return d.svg()


def pictures():
    for item in items("Racket"):
        yield f"equips/Rackets/Racket-{item['Name']}.png", racket(*item["look"], item["Quality"])
