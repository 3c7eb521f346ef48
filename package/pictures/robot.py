"""The machine that throws shuttles in training, seen from its side, throwing to the left."""

from _kit import *
from _kit import shuttle
from _things import GOLD, GRASS, INK, SKY, STEEL, disc, solid


def pictures():
    # The feet are at the lower edge, the neck 74 above it.
    wheels = "".join(solid((disc(x, -13, 13), INK), (disc(x, -13, 6), STEEL), outline=2.6) for x in (-34, 34))
    body = (solid((rounded([(-40, -26), (40, -26), (28, -12), (-28, -12)], 5), INK), (rounded([(-13, -78), (13, -78), (20, -22), (-20, -22)], 4), STEEL),
                  (rounded([(-34, -62), (34, -62), (42, -24), (-42, -24)], 9), SKY), outline=3)
            + '<path d="M-8 -60H10L-2 -26H-22Z" fill="#fff" opacity=".35"/>' + solid((disc(22, -42, 6.5), GRASS), outline=2) + wheels)
    yield "Machine/Body.png", svg(120, 100, body, view=(-60, -94, 120, 100))
    # The head turns about its middle; its muzzle looks left.
    tube = "".join(f'<g transform="translate(20 {y}) rotate(90) scale(.42)">{shuttle("r%d" % i)}</g>' for i, y in enumerate((-66, -54, -42)))
    head = (f'<rect x="5" y="-82" width="30" height="62" rx="8" fill="#dff4ff" opacity=".4" stroke="{NAVY}" stroke-width="3"/>' + tube
            + solid((rounded([(-52, -15), (-26, -12), (-26, 12), (-52, 15)], 4), INK), (rounded([(-30, -22), (38, -24), (38, 22), (-30, 20)], 12), GOLD), outline=3)
            + '<path d="M-20 -15Q6 -19 30 -17" stroke="#fff" stroke-width="5" fill="none" stroke-linecap="round" opacity=".7"/>'
            + solid((disc(-4, 1, 11.5), STEEL), (disc(-6, 1, 6), SKY), outline=2.4) + '<circle cx="-8" cy="-2" r="2.200" fill="#fff"/>'
            + f'<path d="M-49 -11L-49 11" stroke="{NAVY}" stroke-width="6" stroke-linecap="round"/>')
    yield "Machine/Head.png", svg(124, 180, head, view=(-62, -90, 124, 180))
