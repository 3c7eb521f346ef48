"""Full-screen backgrounds without a court: menus, and the line-up before and after a match."""

import random

import arenas
from _court import HEIGHT, WIDTH
from _kit import *
from _kit import shuttle


def stripes(y, colour="#fff", strength=.08):
    """Broad leaning bands across the whole picture."""
    out = ""
    for x, w in ((-120, 60), (-40, 24), (300, 190), (900, 90), (1010, 300), (1340, 34)):
        out += f'<path d="M{x + 420} 0h{w}L{x + w - 20} {y}h{-w}z" fill="{colour}" opacity="{strength}"/>'
    return out


def plain(colours, shine, seed):
    """A menu's background: light from above, bands, a court's lines far off, shuttles in flight."""
    r, h = random.Random(seed), 860
    out = fade("bg", colours) + f'<rect width="{WIDTH}" height="{h}" fill="url(#bg)"/>'
    out += glow("li", [(0, shine, .65), (1, shine, 0)]) + f'<ellipse cx="750" cy="330" rx="780" ry="470" fill="url(#li)"/>' + stripes(h)
    out += f'<g stroke="#fff" stroke-width="7" fill="none" opacity=".13"><path d="M-60 {h}L330 640H1170L1560 {h}M750 640V{h}M200 {h - 75}H1300M520 640L330 {h}M980 640L1170 {h}"/></g>'
    for _ in range(26):
        x, y, s = r.uniform(0, WIDTH), r.uniform(0, h), r.uniform(2, 7)
        out += f'<circle cx="{x:.0f}" cy="{y:.0f}" r="{s:.1f}" fill="#fff" opacity="{r.uniform(.06, .25):.2f}"/>'
    out += fade("tr", [(0, "#fff", 0), (1, "#fff", .9)], 0)
    for i, (x, y, a, s) in enumerate(((170, 170, -32, 1.5), (1330, 250, -148, 1.9), (1190, 90, -28, .8), (290, 470, -150, .8))):
        out += f'<g transform="translate({x} {y}) rotate({a}) scale({s})" opacity=".2"><path d="M-38 -20L-330 -2V2L-38 20z" fill="url(#tr)"/>{shuttle("p%d" % i)}</g>'
    out += glow("vi", [(0, NAVY, 0), (.6, NAVY, 0), (1, NAVY, .5)], r=.72) + f'<rect width="{WIDTH}" height="{h}" fill="url(#vi)"/>'
    return svg(WIDTH, h, out)


def line_up(name, hall):
    """The hall out of focus, its lights turned to a stage for two."""
    out = blur("far", 5) + f'<g filter="url(#far)">{arenas.whole(name, hall)}</g>'
    top, foot = hall["wall"]
    out += fade("over", [(0, arenas.mix(top, NAVY, .6), .55), (.5, NAVY, .12), (1, NAVY, .62)]) + f'<rect width="{WIDTH}" height="{HEIGHT}" fill="url(#over)"/>'
    out += stripes(HEIGHT, hall["lamp"], .1)
    out += glow("spot", [(0, hall["lamp"], .55), (1, hall["lamp"], 0)]) + fade("ray", [(0, hall["lamp"], .2), (1, hall["lamp"], 0)])
    for x in (410, 1090):
        out += f'<ellipse cx="{x}" cy="700" rx="270" ry="62" fill="url(#spot)"/><path d="M{x - 60} 0h120L{x + 250} 710H{x - 250}z" fill="url(#ray)"/>'
    return svg(WIDTH, 860, out, view=(0, 20, WIDTH, 860))


def pictures():
    yield "Kit/Background-Blue.png", plain(["#1b6fd6", "#1658b8", "#0c2c72"], "#59d0ff", 1)
    yield "Kit/Background-Night.png", plain(["#173a80", "#10285e", "#081536"], "#3a86e0", 2)
    yield "Kit/Background-Sun.png", plain(["#ffb92e", "#ff8a1c", "#c2400f"], "#fff0a0", 3)
    for name, hall in arenas.HALLS.items():
        if name.isdigit() or name in ("MoonFestival", "Halloween"):
            yield f"MenuBg/MenuBg{name}.png", line_up(name, hall)
    yield "MenuBg/MenuBgWorldCup.png", line_up("10", dict(arenas.HALLS["10"], rows=4, back="screen", wall=("#06301f", "#1a8a4c"), lamp="#fff3b0"))
    yield "MenuBg/new-year-Arena-ready.png", line_up("6", dict(arenas.HALLS["6"], rows=2))
