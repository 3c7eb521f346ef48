"""The game's mark, on the splash and on title screens."""

from _kit import *
from _kit import shuttle


def lettering(text, size):
    """A name cut out of one solid block: face, thin line, lit rim, foot."""
    style = (f'font-family="Bebas Neue" font-weight="bold" font-size="{size}" text-anchor="middle" '
             f'letter-spacing="{size * .045:g}" stroke-linejoin="round"')

    def layer(width, paint, drop=0, fill=None):
        return (f'<text {style} y="{drop}" fill="{fill or paint}" stroke="{paint}" '
                f'stroke-width="{width}">{text}</text>')

    high = size * .7
    out = fade("rim", ["#ffe65a", "#ff9a12", "#f0640a"], units=(0, -high, 0, 8))
    out += fade("face", [(0, "#ffffff", 1), (.52, "#ffffff", 1), (.53, "#dcecff", 1), (1, "#b7d6ff", 1)], units=(0, -high, 0, 0))
    return (out + layer(42, NAVY, 13) + layer(42, NAVY) + layer(28, "#b84a00", 7) + layer(28, "url(#rim)")
            + layer(11, NAVY, 3) + layer(11, NAVY) + layer(0, "none", 0, "url(#face)"))


def mark():
    # The streak of a smash carries the shuttle over the name.
    out = fade("st", [(0, "#ff8a00", 0), (.45, "#ff9d14", 1), (1, "#fff3a0", 1)], 0)
    out += fade("se", [(0, "#29c7ff", 0), (.5, "#29c7ff", .9), (1, "#d4f6ff", 1)], 0)
    for d, paint in (("M30 190Q210 8 560 74L556 96Q250 40 30 190Z", "se"),
                     ("M70 214Q270 34 566 92L556 146Q300 88 70 214Z", "st")):
        out += f'<path d="{d}" fill="url(#{paint})"/>'
    out += f'<g transform="translate(400 336) rotate(-4) skewX(-10)">{lettering("BADMINTON", 176)}</g>'
    return out + f'<g transform="translate(640 128) rotate(16) scale(2.3)">{shuttle("mk")}</g>'


def pictures():
    yield "kelvo.png", svg(800, 400, mark())
