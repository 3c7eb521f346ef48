"""How the figure and its things are drawn: plain shapes with a lit and a shaded side.

Light comes from the front and above. Shapes have no outline of their own: the skeleton draws one
around each limb as a whole, so joints stay seamless.
"""

import colorsys
import itertools
import math
import pathlib
import sys

INK = "#0a1a3c"


def rgb(colour):
    return [int(colour[i:i + 2], 16) for i in (1, 3, 5)]


def mix(a, b, share):
    return "#" + "".join(f"{round(x + (y - x) * share):02x}" for x, y in zip(rgb(a), rgb(b)))


def shade(colour, share=.3):
    """Cooler and darker; white turns a light blue-grey."""
    r, g, b = (c / 255 for c in rgb(colour))
    h, l, s = colorsys.rgb_to_hls(r, g, b)
    if l > .85 and s < .5 or s < .08 and l > .5:
        return mix(colour, "#8fa0d0", share * 1.5)
    # Skin and other warm colours stay warm.
    return mix(colour, "#7a1440" if .02 < h < .15 else "#2a1060", share)


def light(colour, share=.35):
    return mix(colour, "#ffffff", share)


class Drawing:
    """Collects SVG elements; a picture's x goes right and y down."""

    def __init__(self, width, height):
        self.width, self.height = width, height
        self.parts, self.numbers = [], itertools.count()

    def add(self, text):
        self.parts.append(text)

    def name(self):
        return f"n{next(self.numbers)}"

    def path(self, d, fill, more=""):
        self.add(f'<path d="{d}" fill="{fill}" {more}/>')

    def line(self, d, colour=INK, width=2.5, more=""):
        self.add(f'<path d="{d}" fill="none" stroke="{colour}" stroke-width="{width}" '
                 f'stroke-linecap="round" stroke-linejoin="round" {more}/>')

    def ellipse(self, x, y, rx, ry, fill, more=""):
        self.add(f'<ellipse cx="{x}" cy="{y}" rx="{rx}" ry="{ry}" fill="{fill}" {more}/>')

    def clipped(self, d):
        """with drawing.clipped(shape): what is drawn stays inside the shape."""
        drawing, name = self, self.name()

        class Inside:
            def __enter__(self):
                drawing.add(f'<clipPath id="{name}"><path d="{d}"/></clipPath><g clip-path="url(#{name})">')

            def __exit__(self, *_):
                drawing.add("</g>")
        return Inside()

    def moved(self, x=0, y=0, turn=0, scale=1, scale_y=None):
        drawing = self

        class Moved:
            def __enter__(self):
                drawing.add(f'<g transform="translate({x} {y}) rotate({turn}) '
                            f'scale({scale} {scale if scale_y is None else scale_y})">')

            def __exit__(self, *_):
                drawing.add("</g>")
        return Moved()

    def solid(self, d, colour, pattern=None, depth=(3.5, -2), strength=.3, flat=False):
        """A rounded body: lit where the light falls, shaded on the other side. `pattern` draws on
        the cloth before the shade falls on it. Flat ones have one colour from end to end, so that
        two limbs meet without a seam."""
        with self.clipped(d):
            if flat:
                self.path(d, colour)
            else:
                top = self.name()
                self.add(f'<linearGradient id="{top}" x1=".75" y1="0" x2=".3" y2="1">'
                         f'<stop offset="0" stop-color="{light(colour, .18)}"/>'
                         f'<stop offset=".45" stop-color="{colour}"/>'
                         f'<stop offset="1" stop-color="{shade(colour, .1)}"/></linearGradient>')
                self.path(d, f"url(#{top})")
            if pattern:
                pattern(self)
            # All of the shape that the same shape, moved towards the light, leaves free.
            hole = self.name()
            self.add(f'<mask id="{hole}" maskUnits="userSpaceOnUse" x="-50" y="-50" width="500" height="500">'
                     f'<rect x="-50" y="-50" width="500" height="500" fill="#fff"/>'
                     f'<path d="{d}" fill="#000" transform="translate({depth[0]} {depth[1]})"/></mask>')
            dark = shade(colour, .75)
            self.path(d, dark, f'opacity="{strength}" mask="url(#{hole})"')

    def svg(self):
        return (f'<svg xmlns="http://www.w3.org/2000/svg" width="{self.width}" height="{self.height}" '
                f'viewBox="0 0 {self.width} {self.height}">' + "".join(self.parts) + "</svg>")


def capsule(x, top, bottom, r1, r2, bulge=0, bulge_at=.35):
    """A limb: from a round end of radius r1 at `top` to one of r2 at `bottom`, fuller by `bulge`."""
    k = .56
    m = top + (bottom - top) * bulge_at
    b = max(r1, r2) + bulge
    return (f"M{x - r1} {top} C{x - r1} {top - r1 * k} {x - r1 * k} {top - r1} {x} {top - r1} "
            f"C{x + r1 * k} {top - r1} {x + r1} {top - r1 * k} {x + r1} {top} "
            f"C{x + b} {m} {x + r2} {bottom - (bottom - m) * .35} {x + r2} {bottom} "
            f"C{x + r2} {bottom + r2 * k} {x + r2 * k} {bottom + r2} {x} {bottom + r2} "
            f"C{x - r2 * k} {bottom + r2} {x - r2} {bottom + r2 * k} {x - r2} {bottom} "
            f"C{x - r2} {bottom - (bottom - m) * .35} {x - b} {m} {x - r1} {top} Z")


def star(x, y, r, inner=.45, points=5, turn=-90):
    spots = []
    for i in range(points * 2):
        radius = r if i % 2 == 0 else r * inner
        angle = math.radians(turn + i * 180 / points)
        spots.append(f"{x + radius * math.cos(angle):.2f} {y + radius * math.sin(angle):.2f}")
    return "M" + " L".join(spots) + " Z"


class Looks(dict):
    """What the last word of a table's look may be."""

    def __missing__(self, look):
        raise ValueError(f'no look "{look}": there are {", ".join(self)}')


ROOT = pathlib.Path(__file__).parents[3]
sys.path.insert(0, str(ROOT / "tools" / "tables"))


def items(kind):
    """The rows of one kind's table; look is a list of words."""
    from tabletext import read_tables

    [table] = read_tables(ROOT / "package" / "tables" / "items" / f"{kind}.table")
    return [{**row, "look": row["look"].split()} for row in table.rows]
