"""The maps of the world cup, one for each region, and the cards from which a region is chosen."""

import math

from _kit import *
from _lands import lands

# Degrees in the middle, units for a degree east and north, size, sea from far to near, land, its foot and rim.
REGIONS = [
    (17, 48.5, 16, 22, 1500, 860, ("#0b2f86", "#1256b8", "#1b78dc"), ("#d2f1ff", "#58bcf5"), "#1f6fb8", "#ffffff"),
    (108, 6.5, 16, 13.5, 1500, 860, ("#066a72", "#0a9a94", "#16c2a8"), ("#e2ff9a", "#6fdc52"), "#1c8a3e", "#fbffd8"),
    (109, 6, 7.8, 6.2, 1500, 860, ("#5a1436", "#9c2440", "#d2414a"), ("#ffe2a0", "#ff9a4a"), "#b8452c", "#fff6d8"),
    (66, 14, 11, 10, 2040, 1240, ("#1a1450", "#31248a", "#5a3cc0"), ("#fff0a0", "#ffb92e"), "#b8620c", "#fffbe0"),
]


def place(region, east, north):
    """In the picture, from its upper left corner."""
    middle_east, middle_north, wide, high, width, height, *_ = REGIONS[region]
    return width / 2 + (east - middle_east) * wide, height / 2 - (north - middle_north) * high


def coast(corners):
    """Through the middles of the sides, so that every cape is round."""
    path = ""
    for i, (x, y) in enumerate(corners):
        after = corners[(i + 1) % len(corners)]
        middle = f"{(x + after[0]) / 2:.1f} {(y + after[1]) / 2:.1f}"
        path += f"Q{x:.1f} {y:.1f} {middle}" if path else f"M{middle}"
    x, y = corners[0]
    return path + f"Q{x:.1f} {y:.1f} {path[1:].split('Q')[0]}Z"


def world(region):
    _, _, _, _, width, height, sea, land, foot, rim = REGIONS[region]
    path = "".join(coast([place(region, *corner) for corner in corners]) for corners in lands())
    out = fade("se", sea) + f'<rect width="{width}" height="{height}" fill="url(#se)"/>'
    out += glow("li", [(0, "#fff", .28), (1, "#fff", 0)]) + f'<ellipse cx="{width / 2}" cy="{height * .4}" rx="{width * .5}" ry="{height * .5}" fill="url(#li)"/>'
    out += '<g stroke="#fff" stroke-width="2" fill="none" opacity=".09">'
    for i in range(1, 12):
        x, y = width * i / 12, height * i / 12
        out += f'<path d="M{x:.0f} 0Q{x + (x - width / 2) * .12:.0f} {height / 2} {x:.0f} {height}M0 {y:.0f}H{width}"/>'
    out += "</g>"
    # Shallow water, then the land: its foot, its face and the light on its edge.
    for wide, strength in ((46, .10), (24, .16)):
        out += f'<path d="{path}" fill="#fff" stroke="#fff" stroke-width="{wide}" stroke-linejoin="round" opacity="{strength}"/>'
    out += f'<path d="{path}" transform="translate(0 9)" fill="{foot}" stroke="{NAVY}" stroke-width="5" stroke-linejoin="round"/>'
    out += f'<path d="{path}" fill="{NAVY}" stroke="{NAVY}" stroke-width="5" stroke-linejoin="round"/>'
    out += fade("la", land, units=(0, 0, 0, height)) + f'<path d="{path}" fill="url(#la)"/><clipPath id="c"><path d="{path}"/></clipPath>'
    out += f'<g clip-path="url(#c)"><path d="{path}" fill="none" stroke="{rim}" stroke-width="5" opacity=".8"/><g fill="#fff" opacity=".13">'
    for x in range(-int(height), width, 210):
        out += f'<path d="M{x + height * .6:.0f} 0h90L{x + 90:.0f} {height}h-90z"/>'
    out += "</g></g>"
    out += glow("vi", [(0, NAVY, 0), (.62, NAVY, 0), (1, NAVY, .55)], r=.72) + f'<rect width="{width}" height="{height}" fill="url(#vi)"/>'
    return svg(width, height, out)


def globe(r):
    """The earth from above India."""
    east, north = math.radians(78), math.radians(14)
    path = ""
    for corners in lands():
        seen, points = 0, []
        for x, y in corners:
            x, y = math.radians(x) - east, math.radians(y)
            depth = math.sin(north) * math.sin(y) + math.cos(north) * math.cos(y) * math.cos(x)
            px, py = math.cos(y) * math.sin(x), math.cos(north) * math.sin(y) - math.sin(north) * math.cos(y) * math.cos(x)
            far = math.hypot(px, py) if depth < 0 else 1
            seen += depth > 0
            points.append((px / far * r, -py / far * r))
        if seen:
            path += coast(points)
    return (glow("gs", [(0, "#6fe0ff", 1), (.6, "#1f8ce8", 1), (1, "#0b2f86", 1)], .36, .3, .75) + f'<clipPath id="gc"><circle r="{r}"/></clipPath>'
            f'<circle r="{r + 5}" fill="{NAVY}"/><circle r="{r}" fill="url(#gs)"/><g clip-path="url(#gc)"><path d="{path}" transform="translate(0 4)" fill="#b8620c"/>'
            + fade("gl", ["#fff0a0", "#ffb92e"]) + f'<path d="{path}" fill="url(#gl)" stroke="#fffbe0" stroke-width="1.5"/><path d="M{-r} {r * .2}A{r} {r} 0 0 0 {r} {r * .2}L{r} {r}H{-r}Z" fill="{NAVY}" opacity=".22"/></g>'
            f'<path d="M{-r * .78} {-r * .35}Q{-r * .6} {-r * .75} {-r * .2} {-r * .88}" fill="none" stroke="#fff" stroke-width="7" stroke-linecap="round" opacity=".7"/>')


def shape(path, colours, line=2.5):
    name = "s" + "".join(colours).replace("#", "")
    return fade(name, list(colours)) + f'<path d="{path}" fill="url(#{name})" stroke="{NAVY}" stroke-width="{line}" stroke-linejoin="round"/>'


def alps():
    """A castle before snowy mountains."""
    out = shape("M-10 190L44 74L74 118L112 44L160 130L186 92L260 200Z", ("#8fb8e8", "#4a7cc0"))
    out += '<path d="M44 74L28 108L42 100L52 110L62 100ZM112 44L88 92L104 84L116 98L128 84L141 96ZM186 92L172 112L186 106L198 116Z" fill="#fff"/>'
    out += shape("M-10 186Q60 152 130 178T260 166V260H-10Z", ("#7be06a", "#1f9a4c"))
    wall = ("#ffffff", "#b9cdea")
    for x, y, w in ((74, 120, 24), (150, 112, 24)):
        out += shape(f"M{x} {y}h{w}v80h{-w}z", wall) + shape(f"M{x - 5} {y}L{x + w / 2} {y - 38}L{x + w + 5} {y}Z", ("#ff7c64", "#c8203c"))
    out += shape("M98 146h52v54h-52z", wall) + shape("M110 104h28v42h-28z", wall) + shape("M104 104L124 58L144 104Z", ("#ff7c64", "#c8203c"))
    out += f'<path d="M116 200v-22a8 8 0 0 1 16 0v22zM120 118h8v14h-8zM82 136h8v14h-8zM158 128h8v14h-8z" fill="{NAVY}" opacity=".75"/>'
    return out


def palm(x, y, size, turn=1):
    leaves = "".join(f'<path d="M0 0Q{22 * math.cos(math.radians(a)):.0f} {22 * math.sin(math.radians(a)) - 14:.0f} {46 * math.cos(math.radians(a)):.0f} {46 * math.sin(math.radians(a)) + 6:.0f}Q{16 * math.cos(math.radians(a)):.0f} {16 * math.sin(math.radians(a)) - 2:.0f} 0 0Z"/>' for a in (-170, -130, -85, -45, -5, 25, 160))
    return (f'<g transform="translate({x} {y}) scale({size * turn} {size})">' + shape("M-5 96Q-14 40 -2 0L6 2Q0 44 8 96Z", ("#d99a5a", "#8a5324"))
            + f'<g fill="#1fa348" stroke="{NAVY}" stroke-width="2.5" stroke-linejoin="round">{leaves}</g></g>')


def beach():
    """A temple by the sea, under palms."""
    out = '<circle cx="122" cy="108" r="42" fill="#fff3a8"/><circle cx="122" cy="108" r="58" fill="#fff3a8" opacity=".3"/>'
    out += shape("M-10 140H260V260H-10Z", ("#46e0d0", "#0c8f9c"))
    out += '<path d="M20 156h60M150 150h70M96 168h40M190 170h40" stroke="#fff" stroke-width="4" stroke-linecap="round" opacity=".6"/>'
    out += shape("M-10 188Q70 160 140 184T260 180V260H-10Z", ("#ffe9a8", "#e8b45a"))
    gold, red = ("#fff0a0", "#f0a010"), ("#ff8a5c", "#c83a2c")
    out += shape("M84 160h76v34h-76z", ("#fff6dc", "#e0c090"))
    for w, y in ((116, 160), (88, 134), (58, 110)):
        out += shape(f"M{122 - w / 2} {y + 4}Q{122 - w * .28} {y - 2} {122 - w * .24} {y - 20}H{122 + w * .24}Q{122 + w * .28} {y - 2} {122 + w / 2} {y + 4}Z", red if y != 134 else gold)
    out += shape("M116 92L122 52L128 92Z", gold) + f'<path d="M113 194v-20a9 9 0 0 1 18 0v20z" fill="{NAVY}" opacity=".75"/>'
    return out + palm(38, 104, .95) + palm(212, 116, .8, -1)


def pagoda():
    """A pagoda before the mountain and the red sun."""
    out = '<circle cx="84" cy="84" r="46" fill="#fff" opacity=".3"/><circle cx="84" cy="84" r="38" fill="#ff4a3c"/>'
    out += shape("M20 200Q88 160 106 84Q122 72 140 84Q160 160 250 200Z", ("#8a6fd0", "#4a2f86")) + '<path d="M106 84Q122 72 140 84L148 116L136 108L126 122L114 108L98 118Z" fill="#fff"/>'
    out += shape("M-10 190Q70 170 130 186T260 180V260H-10Z", ("#ffb08a", "#d0503c"))
    wall, roof = ("#fff6e0", "#e8b890"), ("#ff5a4e", "#a81830")
    for w, y in ((84, 172), (70, 142), (56, 114)):
        out += shape(f"M{176 - w * .32} {y}h{w * .64}v26h{-w * .64}z", wall)
        out += shape(f"M{176 - w * .62} {y + 4}Q{176 - w * .4} {y} {176 - w * .3} {y - 14}H{176 + w * .3}Q{176 + w * .4} {y} {176 + w * .62} {y + 4}Z", roof)
    out += shape("M172 100L176 66L180 100Z", ("#fff0a0", "#f0a010"))
    for x, y, s in ((34, 176, 1), (62, 190, .8), (10, 196, .8)):
        out += f'<g transform="translate({x} {y}) scale({s})">' + shape("M-3 30V0H3V30Z", ("#8a5324", "#5a3214")) + "".join(f'<circle cx="{a}" cy="{b}" r="14" fill="{c}" stroke="{NAVY}" stroke-width="2.5"/>' for a, b, c in ((-10, 2, "#ff9ac0"), (11, 0, "#ff9ac0"), (0, -10, "#ffc0d8"))) + "</g>"
    return out


def from_space():
    stars = "".join(f'<circle cx="{(i * 67) % 244}" cy="{(i * 41) % 210}" r="{1 + i % 3}" fill="#fff" opacity=".8"/>' for i in range(26))
    return stars + f'<g transform="translate(122 112)">{globe(82)}</g>'


CARDS = [("Blue", ("#7fd4ff", "#e6f8ff"), alps), ("Green", ("#ffb45a", "#ffe9a8"), beach),
         ("Red", ("#ffcf8a", "#fff0c8"), pagoda), ("Violet", ("#1a1450", "#5a3cc0"), from_space)]


def card(colour, sky, scene):
    top, bottom, foot, rim = COLOURS[colour]
    out = blur("s", 4) + f'<rect x="8" y="14" width="244" height="392" rx="22" fill="{NAVY}" opacity=".55" filter="url(#s)"/>'
    out += f'<rect x="8" y="12" width="244" height="388" rx="22" fill="{foot}" stroke="{NAVY}" stroke-width="4"/>'
    out += fade("f", [top, bottom]) + f'<rect x="8" y="6" width="244" height="384" rx="22" fill="url(#f)"/>'
    out += fade("sky", list(sky)) + '<clipPath id="w"><rect x="18" y="66" width="224" height="196" rx="12"/></clipPath><g clip-path="url(#w)"><rect x="18" y="66" width="224" height="196" fill="url(#sky)"/>'
    out += f'<g transform="translate(8 62)">{scene()}</g></g>'
    out += f'<rect x="18" y="66" width="224" height="196" rx="12" fill="none" stroke="{NAVY}" stroke-width="4"/>'
    out += f'<rect x="18" y="272" width="224" height="106" rx="14" fill="{NAVY}" opacity=".42"/>'
    out += fade("r", [(0, rim, 1), (.6, rim, .2)]) + '<rect x="10.500" y="8.500" width="239" height="379" rx="20" fill="none" stroke="url(#r)" stroke-width="3"/>'
    return svg(260, 412, out)


def pictures():
    for region in range(len(REGIONS)):
        yield f"WorldCup/map/{region}.png", world(region)
        yield f"WorldCup/region/{region}.png", card(*CARDS[region])
    # What moves on the maps, and the way from cup to cup.
    yield "WorldCup/map/Dot.png", svg(20, 20, f'<circle cx="10" cy="11.500" r="7.500" fill="{NAVY}" opacity=".6"/><circle cx="10" cy="9" r="7" fill="#fff"/>')
    yield "WorldCup/map/Glow.png", svg(120, 80, glow("f", [(0, "#fff", .95), (.55, "#fff", .5), (1, "#fff", 0)]) + '<ellipse cx="60" cy="40" rx="60" ry="40" fill="url(#f)"/>')
    yield "WorldCup/map/Cloud.png", svg(150, 70, fade("f", [(0, "#fff", .95), (1, "#fff", .6)]) + f'<path d="M22 62Q2 62 6 46Q10 34 26 38Q30 14 56 20Q72 2 94 16Q112 12 118 32Q144 30 144 48Q144 62 126 62Z" fill="{NAVY}" opacity=".22" transform="translate(0 6)"/>'
                                                '<path d="M22 58Q2 58 6 42Q10 30 26 34Q30 10 56 16Q72 -2 94 12Q112 8 118 28Q144 26 144 44Q144 58 126 58Z" fill="url(#f)"/>')
    yield "WorldCup/map/Ship.png", svg(80, 70, shape("M8 42H72L60 60H20Z", ("#ff7c64", "#c8203c")) + shape("M38 38V6L64 36Z", ("#ffffff", "#cfe0f6")) + shape("M33 38V12L14 36Z", ("#ffffff", "#cfe0f6"))
                                               + '<path d="M2 62Q12 56 22 62T42 62T62 62T78 62" fill="none" stroke="#fff" stroke-width="4" stroke-linecap="round" opacity=".9"/>')
    yield "WorldCup/map/Plane.png", svg(90, 70, shape("M44 34L20 4H32L62 30M44 38L24 62H36L62 38", ("#cfe0f6", "#8fb0dc")) + shape("M6 14H16L26 29H66Q84 30 84 36Q82 42 66 42H20Q12 40 6 14Z", ("#ffffff", "#cfe0f6"))
                                                + '<path d="M70 33h8" stroke="#1273e0" stroke-width="5" stroke-linecap="round"/><path d="M30 36h30" stroke="#ff8f06" stroke-width="4"/>')
    # What the players stand on.
    steps = blur("b", 6) + f'<ellipse cx="170" cy="78" rx="160" ry="26" fill="{NAVY}" opacity=".5" filter="url(#b)"/>'
    for y, rx, colours in ((58, 150, ("#2f6cd0", "#12306a")), (38, 128, ("#ffda38", "#e07a08"))):
        name = "p" + colours[0][1:]
        steps += fade(name, list(colours)) + f'<path d="M{170 - rx} {y}v16a{rx} {rx * .17} 0 0 0 {2 * rx} 0v-16z" fill="url(#{name})" stroke="{NAVY}" stroke-width="3"/>'
        steps += f'<ellipse cx="170" cy="{y}" rx="{rx}" ry="{rx * .17}" fill="{colours[0]}" stroke="{NAVY}" stroke-width="3"/><ellipse cx="170" cy="{y}" rx="{rx - 8}" ry="{rx * .17 - 4}" fill="#fff" opacity=".25"/>'
    yield "WorldCup/Podium.png", svg(340, 110, steps)
