"""The title screen: two players in the middle of a rally, and the hall behind them."""

import pathlib
import random
import re
import sys

import arenas
from _court import WIDTH
from _kit import *

sys.path.insert(0, str(pathlib.Path(__file__).parents[2] / "tools" / "figure"))
import preview  # noqa: E402


def figure(looks, move, frame, zoom, foot, flip=False, name="p"):
    """A figure in its clothes at one frame of a move, its parts as lines, not pixels. Several in one
    picture have names of their own."""
    images = {}

    def part(picture, tint):
        mark = f"{name}{len(images)}"
        body = re.search(r"<svg[^>]*>(.*)</svg>", preview.PICTURES[picture], re.S)[1]
        body = re.sub(r'(id="|url\(#|href="#)', rf"\1{mark}", body)
        r, g, b = (int(tint[i:i + 2], 16) / 255 for i in (1, 3, 5))
        if tint == "#ffffff":
            return body
        return (f'<filter id="{mark}t" color-interpolation-filters="sRGB"><feColorMatrix '
                f'values="{r} 0 0 0 0 0 {g} 0 0 0 0 0 {b} 0 0 0 0 0 1 0"/></filter><g filter="url(#{mark}t)">{body}</g>')

    drawn = preview.figure(preview.make.make(), move, frame / 60, preview.dressed(looks), images, part)
    drawn = drawn.replace('href="#i', f'href="#{name}i')
    defs = "".join(f'<g id="{name}{mark}">{body}</g>' for mark, _, _, body in images.values())
    return (f'<defs>{defs}</defs><g transform="translate({foot[0]} {foot[1]}) '
            f'scale({-zoom if flip else zoom} {-zoom})">{drawn}</g>')


def player(looks, move, frame, zoom, size, foot, flip=False):
    return svg(*size, figure(looks, move, frame, zoom, foot, flip))


def hall():
    """The great hall at night, out of focus, light breaking in from behind the mark."""
    high, r = 860, random.Random(4)
    colours = dict(arenas.HALLS["9"], back="trusses", wall=("#0a2a6c", "#1a62c8"))
    out = blur("far", 6) + f'<g filter="url(#far)">{arenas.whole("9", colours)}</g>'
    out += fade("over", [(0, "#1a6ad8", .45), (.5, "#1658b8", .15), (.75, NAVY, .1), (1, NAVY, .7)]) + f'<rect width="{WIDTH}" height="{high}" fill="url(#over)"/>'
    out += glow("burst", [(0, "#8fe6ff", .95), (.35, "#2fb4ff", .6), (1, "#2fb4ff", 0)]) + f'<ellipse cx="750" cy="360" rx="640" ry="400" fill="url(#burst)"/>'
    return svg(WIDTH, high, out, view=(0, 20, WIDTH, high))


def pictures():
    yield "Title/Hall.png", hall()
    yield "Title/Smasher.png", player(
        ["M", "white", "black", "Head-Spiky", "Shirt-Sunset", "Pants-Lightning", "Shoes-Rocket", "Racket-Ember"],
        "smash", 18, 1.8, (500, 700), (255, 640))
    yield "Title/Returner.png", player(
        ["F", "white", "black", "Head-Headband", "Shirt-Aurora", "Pants-Starlight", "Shoes-Cloud", "Racket-Frost"],
        "serve_ready_short", 20, 1.8, (560, 500), (305, 480), True)
