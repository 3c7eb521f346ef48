"""Pieces that effects are put together from. The white ones take their colour from the scene file."""

import random

from _kit import *


def soft(width, height, stops):
    return svg(width, height, glow("f", stops) + f'<ellipse cx="{width / 2}" cy="{height / 2}" rx="{width / 2}" ry="{height / 2}" fill="url(#f)"/>')


def lightning(seed):
    """A closed, jagged ring of light round a button."""
    r = random.Random(seed)
    points = ring(0, 0, 44, 17)
    path = "M" + "L".join(f"{x * (1 + r.uniform(-.13, .17)):.1f} {y * (1 + r.uniform(-.13, .17)):.1f}" for x, y in points) + "Z"
    body = blur("b", 3.5)
    for width, colour, extra in ((9, "#2fc4ff", 'filter="url(#b)" opacity=".8"'), (4.5, "#7fe4ff", ""), (2, "#ffffff", "")):
        body += f'<path d="{path}" fill="none" stroke="{colour}" stroke-width="{width}" stroke-linejoin="round" {extra}/>'
    return svg(130, 130, body, view=(-65, -65, 130, 130))


def pictures():
    # The game loads this one ahead of a match, and with it the sheet of all the others.
    yield "VFX/IMAGES/ATLAS/VFX_Atlas.png", soft(8, 8, [(0, "#fff", 1), (1, "#fff", 0)])
    yield "VFX/Glow.png", soft(160, 160, [(0, "#fff", 1), (.25, "#fff", .6), (1, "#fff", 0)])
    yield "VFX/Ring.png", soft(200, 200, [(0, "#fff", 0), (.70, "#fff", 0), (.86, "#fff", .95), (.92, "#fff", .9), (1, "#fff", 0)])
    yield "VFX/Dust.png", svg(90, 70, fade("f", [(0, "#fff", .95), (1, "#dbe6f6", .55)])
                              + '<path d="M14 58Q-2 54 5 40Q8 28 22 31Q24 10 42 12Q58 6 64 24Q84 22 84 40Q90 56 72 58Z" fill="url(#f)"/>')
    burst = rounded(ring(0, 0, 96, 11, inner=44), 2)
    yield "VFX/Burst.png", svg(210, 210, glow("f", [(0, "#ffffff", 1), (.45, "#fff2a0", 1), (1, "#ff9a14", .9)])
                               + f'<path d="{burst}" fill="url(#f)" stroke="#ff6a14" stroke-width="4" stroke-linejoin="round"/>', view=(-105, -105, 210, 210))
    small = rounded(ring(0, 0, 52, 6, inner=17), 2)
    yield "VFX/Flash.png", svg(110, 110, glow("f", [(0, "#fff", 1), (1, "#d8f4ff", .9)]) + f'<path d="{small}" fill="url(#f)"/>', view=(-55, -55, 110, 110))
    yield "VFX/Streak.png", svg(120, 14, fade("f", [(0, "#fff", 0), (.8, "#fff", .9), (1, "#fff", 1)], 0) + '<path d="M0 7L104 0Q120 2 120 7Q120 12 104 14Z" fill="url(#f)"/>')
    yield "VFX/Beam.png", svg(90, 240, fade("f", [(0, "#fff", 0), (1, "#fff", .75)]) + fade("e", [(0, "#fff", 0), (.5, "#fff", 1), (1, "#fff", 0)], 0)
                              + '<mask id="m"><rect width="90" height="240" fill="url(#e)"/></mask><rect width="90" height="240" fill="url(#f)" mask="url(#m)"/>')
    # Light that comes out of something below and spreads.
    yield "VFX/Ray.png", svg(150, 190, fade("f", [(0, "#fff", 0), (.35, "#fff", .25), (1, "#fff", .95)]) + blur("s", 5)
                             + '<path d="M48 190H102L142 -4H8Z" fill="url(#f)" filter="url(#s)"/><path d="M62 190H88L104 -4H46Z" fill="url(#f)" filter="url(#s)"/>')
    yield "VFX/Rays.png", svg(400, 400, glow("f", [(0, "#fff", .95), (.35, "#fff", .5), (1, "#fff", 0)]).replace('cx="0.5" cy="0.5" r="0.5"', 'gradientUnits="userSpaceOnUse" cx="0" cy="0" r="200"')
                              + "".join(f'<path d="M0 0L-19 -200H19Z" fill="url(#f)" transform="rotate({a})"/>' for a in range(0, 360, 30))
                              + '<circle r="200" fill="url(#f)" opacity=".7"/>', view=(-200, -200, 400, 400))
    yield "VFX/Chevron.png", svg(70, 46, fade("f", [(0, "#fff", 1), (1, "#fff", .5)]) + '<path d="M35 2L68 30V44L35 18L2 44V30Z" fill="url(#f)"/>')
    yield "VFX/Floor.png", soft(220, 64, [(0, "#fff", .25), (.62, "#fff", .5), (.84, "#fff", 1), (1, "#fff", 0)])
    for number in (1, 2, 3):
        yield f"VFX/Lightning{number}.png", lightning(number)
    speed = "".join(f'<path d="M{x} {y}h{w}" stroke="#fff" stroke-width="{s}" stroke-linecap="round" opacity="{o}"/>'
                    for x, y, w, s, o in ((20, 14, 60, 4, .7), (4, 30, 84, 6, .95), (26, 46, 50, 4, .7)))
    yield "VFX/Speed.png", svg(100, 60, speed)
