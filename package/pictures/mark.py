"""The game's mark, on the splash and on title screens."""

from _kit import *
from _kit import shuttle


def mark():
    out = glow("ha", [(0, "#59d0ff", .55), (1, "#59d0ff", 0)]) + '<ellipse cx="380" cy="200" rx="375" ry="200" fill="url(#ha)"/>'
    # The streak of a smash carries the shuttle over the name.
    out += fade("st", [(0, "#ff8a00", 0), (.5, "#ff9d14", .9), (1, "#fff3a0", 1)], 0)
    for d, o in (("M60 196Q250 30 520 92L512 132Q270 74 60 196Z", 1), ("M130 222Q300 96 505 140L500 160Q300 124 130 222Z", .7), ("M40 130Q200 30 500 70L498 82Q220 50 40 130Z", .6)):
        out += f'<path d="{d}" fill="url(#st)" opacity="{o}"/>'
    out += f'<g transform="translate(590 122) rotate(14) scale(2.05)">{shuttle("mk")}</g>'
    out += f'<g transform="translate(380 318) skewX(-10)">{title("BADMINTON", 168, 0, 0, ("#ffffff", "#ffffff", "#bfe2ff"), 9, "mt")}</g>'
    out += (f'<path d="{leaning(150, 346, 470, 16, 3, 4)}" fill="{NAVY}" stroke="{NAVY}" stroke-width="7" stroke-linejoin="round"/>'
            + fade("un", ["#ffe04a", "#ff8a00"]) + f'<path d="{leaning(150, 346, 470, 16, 3, 4)}" fill="url(#un)"/>')
    return out


def pictures():
    yield "kelvo.png", svg(760, 390, mark())
