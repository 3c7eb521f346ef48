"""The court seen from its side, a little from above: where every point of the hall lies in the picture.

Metres: x along the court from the net, z towards the back wall from the court's middle line, where the
players stand, y up. A picture is WIDTH x HEIGHT design units, its lower edge the window's lower edge and
its middle the net.
"""

from _kit import *

WIDTH, HEIGHT = 1500, 900
SCALE = 78.0        # units a metre on the players' line
DISTANCE = 20.0     # from the eye to that line
EYE = (-.86, 3.69)  # left of the net and above the floor
FEET = 183          # window height of the players' line
BREADTH = 3.05
NET_MIDDLE = {"Back": (-11, 303), "MiddleNet": (0, 301), "Front": (10, 215), "Shadow": (3, 180)}


def project(x, y, z):
    s = SCALE * DISTANCE / (DISTANCE + z)
    horizon = FEET + SCALE * EYE[1]
    return WIDTH / 2 + SCALE * EYE[0] + (x - EYE[0]) * s, HEIGHT - (horizon + (y - EYE[1]) * s)


def scale_at(z):
    return SCALE * DISTANCE / (DISTANCE + z)


def face(*points):
    """Path of a flat shape in the hall."""
    return "M" + "L".join("%.2f %.2f" % project(*p) for p in points) + "Z"


def floor_strip(x0, x1, z0, z1):
    return face((x0, 0, z0), (x1, 0, z0), (x1, 0, z1), (x0, 0, z1))


def court_lines():
    """All lines of a badminton court, 4 cm wide (a little more towards the eye, to stay visible)."""
    w, path = .035, ""
    for x in (-6.7, -5.94, -1.98, 1.98, 5.94, 6.7):
        path += floor_strip(x - w, x + w, -BREADTH, BREADTH)
    for z in (-3.05, -2.59, 2.59, 3.05):
        path += floor_strip(-6.7, 6.7, z - w * 1.8, z + w * 1.8)
    for x0, x1 in ((-6.7, -1.98), (1.98, 6.7)):
        path += floor_strip(x0, x1, -w * 1.8, w * 1.8)
    return path


def net_pictures():
    """Each is placed by its middle at a fixed spot of the court file, so its sheet-side room is clear."""
    def place(name, width, height, body, defs=""):
        cx, cy = NET_MIDDLE[name]
        view = (WIDTH / 2 + cx - width / 2, HEIGHT - cy - height / 2, width, height)
        return f"GameUI/Net_{name}.png", svg(width, height, body, None, defs, view)

    post = fade("p", ["#ffffff", "#ffd12e", "#e07a00"], 0)
    for name, z in (("Back", BREADTH), ("Front", -BREADTH)):
        x0, y0 = project(0, 0, z)
        top = project(0, 1.6, z)[1]
        w = scale_at(z) * .05
        body = (f'<path d="M{x0 - w * 3.4} {y0}q0 {-w * 1.6} {w * 3.4} {-w * 1.6}t{w * 3.4} {w * 1.6}q0 {w * 1.5} {-w * 3.4} {w * 1.5}t{-w * 3.4} {-w * 1.5}z" '
                f'fill="#23406f" stroke="{NAVY}" stroke-width="1.6"/>'
                f'<rect x="{x0 - w}" y="{top}" width="{2 * w}" height="{y0 - top}" rx="{w * .8}" fill="url(#p)" stroke="{NAVY}" stroke-width="1.8"/>'
                f'<rect x="{x0 - w * 1.25}" y="{top - 2}" width="{w * 2.5}" height="{w * 1.6}" rx="{w * .6}" fill="#fff" stroke="{NAVY}" stroke-width="1.6"/>')
        yield place(name, 60, 220, body, post)

    # The mesh hangs from the tape down to 0.76 m above the floor.
    def at(y, z, shift=0):
        x, py = project(0, y, z)
        return f"{x + shift:.2f} {py:.2f}"
    mesh = ""
    for i in range(25):
        z = -BREADTH + 2 * BREADTH * i / 24
        mesh += f"M{at(.76, z)}L{at(1.5, z)}"
    for i in range(9):
        y = .76 + i * .0925
        mesh += f"M{at(y, -BREADTH)}L{at(y, BREADTH)}"
    tape = f"M{at(1.55, -BREADTH, -2.2)}L{at(1.55, BREADTH, -1.6)}L{at(1.55, BREADTH, 1.6)}L{at(1.55, -BREADTH, 2.2)}L{at(1.46, -BREADTH, 2.2)}L{at(1.46, BREADTH, 1.6)}L{at(1.46, BREADTH, -1.6)}L{at(1.46, -BREADTH, -2.2)}Z"
    body = (f'<path d="M{at(.76, -BREADTH)}L{at(1.5, -BREADTH)}L{at(1.5, BREADTH)}L{at(.76, BREADTH)}Z" fill="#0a1a3c" opacity=".45"/>'
            f'<path d="{mesh}" stroke="#e4efff" stroke-width=".7" fill="none" opacity=".75"/>'
            f'<path d="{tape}" fill="#fff" stroke="{NAVY}" stroke-width="1.4" stroke-linejoin="round"/>')
    yield place("MiddleNet", 80, 240, body)
    body = f'<path d="{floor_strip(-.16, .34, -BREADTH - .1, BREADTH)}" fill="{NAVY}" opacity=".42" filter="url(#b)"/>'
    yield place("Shadow", 110, 170, body, blur("b", 3))
