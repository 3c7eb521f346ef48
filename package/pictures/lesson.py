"""The small pictures of the lessons: the court as in a match, a player, and the shuttle's way."""

import re

import arenas
from _court import net_pictures, project
from _kit import *
from _signs import poly
from title import figure

PLAYER = ["M", "white", "black", "Head-Basic"]
OPPONENT = ["F", "white", "orange", "Head-Basic", "Shirt-Sunset"]


def net(names):
    """Parts of the net where they stand on the court; each keeps its own gradients."""
    out = ""
    for name, picture in net_pictures():
        part = re.search(r"Net_(\w+)", name)[1]
        if part in names:
            body = re.search(r"<svg[^>]*>(.*)</svg>", picture, re.S)[1]
            out += re.sub(r'(id="|url\(#)', rf"\1{part}", body)
    return out


def way(points, width):
    """Where the shuttle flies, in metres from the net: a bow from one place to the next."""
    (x0, y0), (x1, y1), (x2, y2) = (project(x, y, 0) for x, y in points)
    bow = f"M{x0:.1f} {y0:.1f}Q{x1:.1f} {y1:.1f} {x2:.1f} {y2:.1f}"
    stroke = f'<path d="{bow}" fill="none" stroke-linecap="round" stroke-dasharray="{width * .2} {width * 2}" '
    return f'{stroke}stroke="{NAVY}" stroke-width="{width * 1.8}"/>{stroke}stroke="#ffd12e" stroke-width="{width}"/>'


def zone(x0, x1, y0, y1, colour):
    """A part of the air over the court, in metres."""
    (left, top), (right, bottom) = project(x0, y1, 0), project(x1, y0, 0)
    return (f'<rect x="{left:.1f}" y="{top:.1f}" width="{right - left:.1f}" height="{bottom - top:.1f}" rx="12" '
            f'fill="{colour}" fill-opacity=".5" stroke="#fff" stroke-opacity=".8" stroke-width="3"/>')


def card(width, height, left, metres, players, over="", below=.55):
    """A window on the court, `metres` wide from `left` of the net, in a frame like a panel's."""
    x0, foot = project(left, 0, 0)
    x1, _ = project(left + metres, 0, 0)
    scale = (x1 - x0) / width
    y0 = foot + below * 78 - height * scale
    body = "<g>" + arenas.whole("1", arenas.HALLS["1"]) + "</g>" + net(("Shadow", "Back", "MiddleNet")) + over
    for i, (looks, move, frame, x, y, flip) in enumerate(players):
        fx, fy = project(x, y, 0)
        _, ground = project(x, 0, 0)
        body += f'<ellipse cx="{fx:.1f}" cy="{ground:.1f}" rx="46" ry="9" fill="{NAVY}" opacity=".45"/>'
        body += figure(looks, move, frame, .8, (fx, fy), flip, f"f{i}")
    body += net(("Front",))
    frame = f'x="2" y="2" width="{width - 4}" height="{height - 4}" rx="12"'
    return svg(width, height, f'<clipPath id="card"><rect {frame}/></clipPath><g clip-path="url(#card)">'
               f'<g transform="scale({1 / scale:.5f}) translate({-x0:.2f} {-y0:.2f})">{body}</g></g>'
               f'<rect {frame} fill="none" stroke="{NAVY}" stroke-width="3"/>')


def pictures():
    small = (196, 122)
    arrow = poly([(-30, 0), (0, -26), (0, -10), (26, -10), (26, 10), (0, 10), (0, 26)], 5)
    arrows = ""
    for x, flip in ((-5.4, 1), (-1.4, -1)):
        ax, ay = project(x, 1.1, 0)
        arrows += f'<g transform="translate({ax} {ay}) scale({1.3 * flip} 1.3)">{glyph(arrow, ("#fff6c8", "#ffd12e"))}</g>'
    yield "Lesson/Run.png", card(*small, -6.4, 6, [(PLAYER, "move", 5, -3.4, 0, False)], arrows)
    yield "Lesson/Short.png", card(*small, -4.6, 7, [(PLAYER, "low_front", 10, -2.9, 0, False)],
                                   way([(-1.15, 1.3), (.1, 3.9), (1.6, 0)], 12))
    yield "Lesson/Long.png", card(*small, -4, 10, [(PLAYER, "high", 10, -2.6, 0, False)],
                                  way([(-1.9, 3.3), (2, 7.4), (5.2, 0)], 15), .8)
    yield "Lesson/Smash.png", card(*small, -4.4, 8, [(PLAYER, "smash", 22, -2.9, .2, False)],
                                   way([(-2.1, 3.9), (0, 2.9), (2.6, 0)], 14))
    big = (620, 250)
    opponent = (OPPONENT, "ready", 10, 3.3, 0, True)
    flight = way([(2.5, 1.9), (0, 4.6), (-2.45, 1.45)], 11)
    player = (PLAYER, "middle", 10, -3.95, 0, False)
    yield "Lesson/Middle.png", card(*big, -5.2, 10.2, [player, opponent], zone(-3.1, -1.8, 1.0, 1.9, "#4fdc4a") + flight)
    smasher = (PLAYER, "smash", 22, -3.4, -.35, False)
    yield "Lesson/Skill.png", card(*big, -5.2, 10.2, [smasher, opponent], way([(-2.4, 3.1), (0, 2.2), (2.3, .1)], 9))
    yield "Lesson/Place.png", card(*big, -5.2, 10.2, [player, opponent],
                                   zone(-3.5, -3, .1, 2.6, "#ff5a4e") + zone(-2.9, -2, .1, 2.6, "#4fdc4a")
                                   + zone(-1.9, -1.3, .1, 2.6, "#ff5a4e") + flight)
