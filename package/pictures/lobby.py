"""The cards of the game lobby: for each way to play a colour, a place and somebody who plays there."""

import robot
from _kit import *
from _kit import shuttle
from _things import GOLD, GRASS, PLUM, SKY, STEEL, at, chest, disc, solid, trophy
from chests import CHESTS
from title import player
from worldcup import flag

WIDE, HIGH = 760, 130
SCENE = 172  # the height that the scenes are drawn for


def card(colours, scene):
    """A panel as the kit's, on whose right half the scene is seen. The words stand on its left."""
    top, bottom, rim = colours
    x, y, w, h = 6, 4, WIDE - 12, HIGH - 14
    frame = f'<rect x="{x}" y="{y}" width="{w}" height="{h}" rx="18" '
    out = (fade("f", [top, bottom], 60) + blur("s", 3) + fade("e", [(0, rim, 1), (.5, rim, .4), (1, rim, .2)])
           + glow("li", [(0, rim, .75), (1, rim, 0)]) + fade("b", [(0, "#fff", .2), (1, "#fff", .03)])
           + fade("w", [(0, bottom, .9), (.45, bottom, .5), (.7, bottom, 0)], 0) + f'<clipPath id="card">{frame}/></clipPath>')
    out += f'{frame} transform="translate(0 5)" fill="{NAVY}" opacity=".5" filter="url(#s)"/>{frame} fill="url(#f)"/><g clip-path="url(#card)">'
    out += '<ellipse cx="560" cy="70" rx="270" ry="130" fill="url(#li)"/>'
    for a, wide in ((310, 60), (392, 16), (640, 110)):
        out += f'<path d="M{a + 60} 0h{wide}l-40 {HIGH}h{-wide}z" fill="url(#b)"/>'
    size = HIGH / SCENE + .06
    out += f'<g transform="translate({WIDE * (1 - size) - 12:.1f} 0) scale({size:.3f})">{scene}</g><rect width="470" height="{HIGH}" fill="url(#w)"/></g>'
    out += f'{frame} fill="none" stroke="{NAVY}" stroke-width="3"/>'
    out += f'<rect x="{x + 2.5}" y="{y + 2.5}" width="{w - 5}" height="{h - 5}" rx="15.500" fill="none" stroke="url(#e)" stroke-width="2.500"/>'
    return svg(WIDE, HIGH, out)


def placed(picture, x, y, size=1):
    """One whole picture in another."""
    return f'<g transform="translate({x} {y}) scale({size})">{picture}</g>'


def streak(x, y, angle, length, size, name):
    return (fade(name + "t", [(0, "#fff", 0), (1, "#fff", .85)], 0)
            + at(x, y, size, f'<path d="M-38 -20L{-length} -3V3L-38 20z" fill="url(#{name}t)"/>{shuttle(name)}', angle))


def hero(looks, move, frame, zoom, foot, flip=False):
    """Somebody from the knees up; the card's edge cuts the rest."""
    return player(looks, move, frame, zoom, (WIDE, SCENE), foot, flip)


def training():
    floor = f'<path d="M0 134H{WIDE}V{HIGH}H0z" fill="{NAVY}" opacity=".22"/><path d="M300 146H{WIDE}" stroke="#fff" stroke-width="4" opacity=".5"/>'
    drawn = dict(robot.pictures())
    machine = placed(drawn["Machine/Body.png"], 622, 56) + placed(drawn["Machine/Head.png"], 622, -22)
    return floor + machine + streak(566, 34, 200, 96, .46, "a") + hero(
        ["M", "white", "black", "Head-Headband"], "middle_front", 10, .82, (430, 232))


def tournament():
    tree = "".join(f"M{x} {y - s}H{x + 34}V{y + s}H{x}M{x + 34} {y}H{x + 62}" for x, y, s in
                   ((520, 38, 16), (520, 122, 16), (582, 80, 42)))
    lines = f'<path d="{tree}" fill="none" stroke="{{}}" stroke-width="{{}}" stroke-linejoin="round" stroke-linecap="round"/>'
    return (lines.format(NAVY, 12) + lines.format("#f0d8ff", 5) + at(690, 80, 1.12, trophy())
            + hero(["F", "white", "yellow", "Head-Crown", "Shirt-Aurora", "Pants-Starlight"], "taunt", 60, .8, (432, 246)))


def world_cup():
    """The cup of this mode is the globe itself, on a foot of gold."""
    lines = "M-56 0H56M-49 -28H49M-49 28H49M0 -56V56M0 -56Q-50 0 0 56M0 -56Q50 0 0 56"
    cup = (solid(("M-40 44Q0 78 40 44L30 62Q12 72 10 82H24Q32 82 32 94H-32Q-32 82 -24 82H-10Q-12 72 -30 62Z", GOLD)) + solid((disc(0, 0, 56), SKY))
           + f'<path d="{lines}" fill="none" stroke="#fff" stroke-width="3.500" opacity=".7"/><path d="M-40 -20Q-30 -42 -10 -46" fill="none" stroke="#fff" stroke-width="6" stroke-linecap="round" opacity=".8"/>')
    flags = "".join(placed(flag(country).replace('id="', f'id="{country}').replace("url(#", f"url(#{country}"), x, y, .27)
                    for country, x, y in (("Denmark", 506, 70), ("Japan", 506, 118), ("Spain", 676, 70), ("Malaysia", 676, 118)))
    return flags + at(624, 68, .92, cup) + hero(["M", "brown", "black", "Skin-China"], "won", 40, .8, (426, 246))


def activity():
    road = "M470 150Q520 80 570 112T650 66T730 40"
    path = f'<path d="{road}" fill="none" stroke="{{}}" stroke-width="{{}}" stroke-linecap="round" {{}}/>'
    stops = "".join(at(x, y, .42, solid((disc(0, 0, 42), GOLD), (disc(0, 0, 30), c))) for x, y, c in
                    ((522, 104, GRASS), (588, 108, GRASS), (644, 70, SKY)))
    return (path.format(NAVY, 20, "") + path.format("#ffe9a8", 11, 'stroke-dasharray="2 20"') + stops + at(702, 66, .92, chest(*CHESTS["6"]))
            + hero(["F", "white", "orange", "Head-Headphones", "Shirt-Sunset"], "wave", 40, .8, (420, 240)))


def pictures():
    yield "Lobby/Training.png", card(("#3fca56", "#0d7a3c", "#c8ffae"), training())
    yield "Lobby/Tournament.png", card(("#a45cf5", "#4a1f9c", "#eed0ff"), tournament())
    yield "Lobby/WorldCup.png", card(("#ff8a3c", "#b3212f", "#ffe08a"), world_cup())
    yield "Lobby/Activity.png", card(("#2fb4f2", "#0d4fa8", "#c4f2ff"), activity())
    # What each tournament is played for
    for number, colours in enumerate((("#ffd0a0", "#d9803c", "#8f4a1c"), STEEL, GRASS, SKY, PLUM, GOLD)):
        yield f"Tournament/Cup-{number}.png", svg(190, 190, trophy(colours), view=(-56, -56, 112, 112))
