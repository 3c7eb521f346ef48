"""The season's map: a winter evening, its path, and those who wait on it."""

import pathlib
import random
import sys

from _kit import *
from _things import GOLD, GRASS, PLUM, SKY, at, bolt, disc, solid
from title import player

PACKAGE = pathlib.Path(__file__).parents[1]
TABLES = PACKAGE / "tables"
sys.path.insert(0, str(PACKAGE.parent / "tools" / "tables"))

WIDE, HIGH = 1700, 860


def ridge(y, rise, step, seed, sharp=True):
    """A mountain line from left to right, down to the picture's foot."""
    r = random.Random(seed)
    points, x, up = [(-40, y)], -40, True
    while x < WIDE + 40:
        x += r.uniform(.6, 1.4) * step
        points.append((x, y - (r.uniform(.45, 1) if up else r.uniform(0, .3)) * rise))
        up = not up
    path = f"M-40 {HIGH}L" + "L".join(f"{x:.0f} {y:.0f}" for x, y in points) + f"L{WIDE + 40} {HIGH}Z"
    caps = ""
    for (ax, ay), (x, y), (bx, by) in zip(points, points[1:], points[2:]):
        if y < ay and y < by:
            def down(tx, ty, share):
                return x + (tx - x) * share, y + (ty - y) * share
            (lx, ly), (rx, ry) = down(ax, ay, .42), down(bx, by, .5)
            w = rx - lx
            caps += (f"M{x:.0f} {y:.0f}L{rx:.0f} {ry:.0f}L{x + w * .2:.0f} {(y + ry) / 2 + 4:.0f}L{x + w * .06:.0f} {ry + 4:.0f}"
                     f"L{x - w * .12:.0f} {(y + ly) / 2 + 8:.0f}L{lx:.0f} {ly:.0f}Z")
    return path, caps


def fir(x, y, size, light="#4f86d0", dark="#16306e", snow="#e8f2ff", lamps=0):
    """A tree under snow; (x, y) is its foot."""
    out = f'<g transform="translate({x:.0f} {y:.0f}) scale({size:.2f})"><ellipse cx="6" cy="2" rx="40" ry="7" fill="{NAVY}" opacity=".3"/><path d="M-6 4V-18H6V4Z" fill="#3a2440"/>'
    for w, foot, top in ((44, -12, -66), (35, -46, -96), (25, -78, -128)):
        out += f'<path d="M0 {top}L{w} {foot}Q{w * .5} {foot + 8} 0 {foot + 5}Q{-w * .5} {foot + 8} {-w} {foot}Z" fill="{dark}"/>'
        out += f'<path d="M0 {top}L{-w} {foot}Q{-w * .6} {foot + 6} {-w * .25} {foot + 5}Z" fill="{light}"/>'
        out += f'<path d="M0 {top}L{w * .52} {top + (foot - top) * .52:.0f}L{w * .24:.0f} {top + (foot - top) * .44:.0f}L0 {top + (foot - top) * .62:.0f}L{-w * .26:.0f} {top + (foot - top) * .44:.0f}L{-w * .56:.0f} {top + (foot - top) * .56:.0f}Z" fill="{snow}"/>'
    for i in range(lamps):
        a = (i * 37) % 100 / 100
        h = -20 - i * 92 / lamps
        colour = ("#ffd12e", "#ff7c64", "#7be0ff", "#9bff8a")[i % 4]
        lx = (a - .5) * 1.3 * (44 - (-h) * .3)
        out += f'<circle cx="{lx:.0f}" cy="{h:.0f}" r="7" fill="{colour}" opacity=".35"/><circle cx="{lx:.0f}" cy="{h:.0f}" r="3.2" fill="{colour}"/>'
    return out + "</g>"


def lantern(x, y, size=1):
    return (f'<g transform="translate({x:.0f} {y:.0f}) scale({size})"><circle cy="-52" r="54" fill="url(#warm)"/><ellipse cy="2" rx="40" ry="10" fill="#ffd98a" opacity=".35"/>'
            f'<path d="M-2.500 2V-44H2.500V2Z" fill="{NAVY}"/><path d="M-9 -44H9L7 -64H-7Z" fill="#ffe9a8" stroke="{NAVY}" stroke-width="3" stroke-linejoin="round"/>'
            f'<path d="M-12 -63L0 -75L12 -63Z" fill="#f4f9ff" stroke="{NAVY}" stroke-width="3" stroke-linejoin="round"/></g>')


def hall(x, y, size):
    """The sport hall, lit for an evening match."""
    out = f'<g transform="translate({x} {y}) scale({size})"><ellipse cx="0" cy="4" rx="330" ry="36" fill="#ffd98a" opacity=".34"/><circle cy="-60" r="300" fill="url(#warm)"/>'
    out += fade("wl", ["#3a5cb4", "#1b2f74"]) + f'<path d="M-190 0V-92H190V0Z" fill="url(#wl)" stroke="{NAVY}" stroke-width="5" stroke-linejoin="round"/>'
    out += fade("wi", ["#fff6c8", "#ffb640"])
    for i in range(7):
        wx = -170 + i * 50
        if i == 3:
            continue
        out += f'<path d="M{wx} -20V-64Q{wx + 20} -82 {wx + 40} -64V-20Z" fill="url(#wi)" stroke="{NAVY}" stroke-width="4"/><path d="M{wx + 20} -76V-20M{wx} -44H{wx + 40}" stroke="{NAVY}" stroke-width="3" opacity=".55"/>'
    out += f'<path d="M-22 0V-58Q0 -78 22 -58V0Z" fill="#fff3b8" stroke="{NAVY}" stroke-width="4"/><path d="M0 -68V0" stroke="{NAVY}" stroke-width="3"/>'
    out += fade("ro", ["#ff8a70", "#b8243e"]) + f'<path d="M-212 -88Q-120 -182 0 -186Q120 -182 212 -88Z" fill="url(#ro)" stroke="{NAVY}" stroke-width="5" stroke-linejoin="round"/>'
    out += '<path d="M-186 -112Q-110 -184 0 -188Q110 -184 186 -112Q170 -120 156 -112Q138 -132 118 -122Q96 -146 70 -134Q40 -154 10 -142Q-24 -158 -52 -138Q-84 -150 -106 -126Q-130 -136 -146 -114Q-168 -122 -186 -112Z" fill="#f2f8ff"/>'
    out += f'<circle cy="-108" r="25" fill="{NAVY}"/><circle cy="-108" r="21" fill="#ffd12e"/><g transform="translate(0 -108) rotate(-35) scale(.36)">{shuttle("hb")}</g>'
    for side in (-1, 1):
        out += f'<path d="M{side * 150} -150V-204" stroke="{NAVY}" stroke-width="5"/><path d="M{side * 150} -204L{side * 150 + 44} -194L{side * 150} -180Z" fill="#46c6ff" stroke="{NAVY}" stroke-width="3.500" stroke-linejoin="round"/>'
    return out + "</g>"


def lamps(x0, y0, x1, y1, sag, count):
    """A string of coloured lamps between two places."""
    mx, my = (x0 + x1) / 2, (y0 + y1) / 2 + sag * 2
    out = f'<path d="M{x0} {y0}Q{mx} {my} {x1} {y1}" fill="none" stroke="{NAVY}" stroke-width="3" opacity=".8"/>'
    for i in range(1, count):
        t = i / count
        x = (1 - t) ** 2 * x0 + 2 * t * (1 - t) * mx + t * t * x1
        y = (1 - t) ** 2 * y0 + 2 * t * (1 - t) * my + t * t * y1 + 6
        colour = ("#ffd12e", "#ff7c64", "#7be0ff", "#9bff8a")[i % 4]
        out += f'<circle cx="{x:.0f}" cy="{y:.0f}" r="13" fill="{colour}" opacity=".28"/><circle cx="{x:.0f}" cy="{y:.0f}" r="5" fill="{colour}"/>'
    return out


def land():
    r = random.Random(20)
    out = fade("sky", [(0, "#0a1240", 1), (.2, "#1c2a7a", 1), (.38, "#5a4cb0", 1), (.5, "#c76a9a", 1), (.58, "#ffb27a", 1)]) + f'<rect width="{WIDE}" height="{HIGH}" fill="url(#sky)"/>'
    out += glow("warm", [(0, "#ffe9a8", .75), (.35, "#ffc04a", .28), (1, "#ffb030", 0)])
    for _ in range(130):
        x, y = r.uniform(0, WIDE), r.uniform(0, 300)
        out += f'<circle cx="{x:.0f}" cy="{y:.0f}" r="{r.uniform(.8, 2.6):.1f}" fill="#fff" opacity="{r.uniform(.25, .95) * (1 - y / 420):.2f}"/>'
    # Northern lights
    out += blur("au", 16) + fade("gr", [(0, "#6affd0", 0), (.6, "#6affd0", .5), (1, "#7bb0ff", .05)])
    for path in ("M120 250Q360 90 640 190T1130 120T1700 210V130Q1400 40 1130 50T640 110T120 150Z",):
        out += f'<path d="{path}" fill="url(#gr)" filter="url(#au)" opacity=".75"/>'
    out += glow("mo", [(0, "#fff", .6), (.4, "#d8e4ff", .22), (1, "#d8e4ff", 0)]) + '<circle cx="1190" cy="214" r="170" fill="url(#mo)"/><circle cx="1190" cy="214" r="44" fill="#fffaf0"/><circle cx="1176" cy="204" r="8" fill="#e4dcec"/><circle cx="1204" cy="228" r="6" fill="#e4dcec"/><circle cx="1202" cy="200" r="4" fill="#e4dcec"/>'
    for y, rise, step, seed, colours, cap, strength in ((480, 190, 130, 5, ("#8c74c4", "#5a58b0"), "#ffd9cc", .85), (520, 150, 110, 11, ("#4f5ab4", "#35479c"), "#dfe6ff", .9)):
        path, caps = ridge(y, rise, step, seed)
        out += fade(f"m{seed}", colours) + f'<path d="{path}" fill="url(#m{seed})"/><path d="{caps}" fill="{cap}" opacity="{strength}"/>'
    # Woods below the mountains
    for i in range(70):
        x = i * 25 + r.uniform(-9, 9)
        out += fir(x, 522 + 12 * math.sin(x / 190), r.uniform(.34, .56), "#3f68b8", "#22408c", "#a9c4f0")
    slope = fade("s1", ["#a9c8f6", "#4a76c8"]) + fade("s2", ["#8fb4ee", "#3458ac"]) + fade("s3", ["#6f98de", "#1f3a86"])
    out += slope + f'<path d="M-10 520Q240 470 520 512T1060 500T1710 520V{HIGH}H-10Z" fill="url(#s1)"/>'
    out += hall(760, 540, .62)
    for x, y, s, n in ((560, 552, .8, 9), (952, 556, .74, 8), (520, 566, .6, 0), (1010, 566, .56, 0), (240, 556, .72, 0), (290, 566, .56, 0), (1330, 560, .74, 0), (1390, 556, .6, 0), (1470, 572, .8, 0), (90, 574, .8, 0)):
        out += fir(x, y, s, lamps=n)
    out += lamps(560, 452, 655, 470, 10, 7) + lamps(866, 470, 952, 462, 10, 7)
    out += f'<path d="M-10 610Q300 540 640 596T1240 580T1710 606V{HIGH}H-10Z" fill="url(#s2)"/>'
    # The path to the hall
    out += fade("pa", [(0, "#ffe9b8", .9), (.5, "#ffd890", .5), (1, "#ffd890", .12)])
    out += '<path d="M748 541H772Q800 580 880 606T1000 700T760 800T700 870H1010Q980 830 1090 770T1110 640T900 578T784 541Z" fill="url(#pa)"/>'
    for x, y, s in ((842, 574, .5), (982, 626, .66), (1130, 704, .86), (930, 806, 1.06)):
        out += lantern(x, y, s)
    out += f'<path d="M-10 726Q240 640 520 716T1010 790T1710 700V{HIGH}H-10Z" fill="url(#s3)" opacity=".82"/>'
    out += '<g fill="#fff" opacity=".28"><path d="M-10 610Q300 540 640 596Q300 552 -10 620ZM-10 726Q240 640 520 716Q240 652 -10 738ZM1240 580Q1480 552 1710 606Q1480 566 1240 580Z"/></g>'
    for x, y, s in ((70, 800, 1.5), (180, 838, 1.2), (330, 852, .9), (1640, 790, 1.5), (1530, 834, 1.25), (1400, 856, .9)):
        out += fir(x, y, s, "#3a68b8", "#122860")
    for _ in range(60):
        x, y = r.uniform(0, WIDE), r.uniform(560, HIGH)
        out += f'<circle cx="{x:.0f}" cy="{y:.0f}" r="{r.uniform(1, 2.4):.1f}" fill="#fff" opacity="{r.uniform(.3, .8):.2f}"/>'
    return svg(WIDE, HIGH, out)


# A level's ring: the colour of its kind, around whoever or whatever waits there.
RINGS = {"1": GRASS, "2": PLUM, "3": SKY, "4": GOLD}


def ring_of(colours):
    rim, top, foot = colours
    out = fade("r", [rim, top, foot]) + blur("s", 2)
    out += f'<g fill="none"><circle cx="46" cy="50" r="38" stroke="{NAVY}" stroke-width="11" opacity=".45" filter="url(#s)"/>'
    out += f'<circle cx="46" cy="46" r="37.500" stroke="{NAVY}" stroke-width="12"/><circle cx="46" cy="46" r="37.500" stroke="url(#r)" stroke-width="7.500"/>'
    return svg(92, 92, out + '<path d="M15 30A36 36 0 0 1 50 9.500" stroke="#fff" stroke-width="2.600" stroke-linecap="round" opacity=".8"/></g>')


def well(top, bottom):
    """What a ring stands around where nobody does."""
    return svg(92, 92, glow("w", [(0, top, 1), (1, bottom, 1)], .5, .4, .6) + '<circle cx="46" cy="46" r="37" fill="url(#w)"/>')


def portrait(looks):
    """Somebody's head and shoulders, cut round."""
    drawn = player(looks, "stand_Exhibition", 0, .46, (92, 92), (42, 151))
    body = re.search(r"<svg[^>]*>(.*)</svg>", drawn, re.S)[1]
    return svg(92, 92, glow("w", [(0, "#9fe2ff", 1), (1, "#2a62c4", 1)], .5, .35, .7)
               + f'<clipPath id="round"><circle cx="46" cy="46" r="37"/></clipPath><g clip-path="url(#round)"><circle cx="46" cy="46" r="37" fill="url(#w)"/>{body}</g>')


def opponents():
    """Who waits on each level: its number in the tables, and the looks."""
    from rules import ITEM_KINDS, expand
    from tabletext import read_tables

    blocks = [block for path in sorted(TABLES.rglob("*.table")) for block in read_tables(path)]
    names = read_tables(PACKAGE / "texts" / "names.table")[0].rows
    tables = {table.name: table.rows for table in expand(blocks, names)}
    dresses = {row["ID"]: row for row in tables["AIDress"]}
    called = {kind: {row["ID"]: row["Name"] for row in tables[f"{kind}Info"]} for kind in ITEM_KINDS}
    for number in sorted({row["AIDressID"] for row in tables["LevelActivityLevel_SF2020"]}):
        dress = dresses[number]
        yield number, ["M" if dress["isMale"] else "F", ("black", "brown", "white")[dress["SkinColor"]],
                       ("black", "orange", "yellow")[dress["HairColor"]], f'Head-{called["Head"][dress["headwear"]]}',
                       f'Shirt-{called["Shirt"][dress["shirt"]]}']


def flake():
    arms = "".join(f'<g transform="rotate({60 * i})"><path d="M0 0V-26M0 -17L-7 -24M0 -17L7 -24"/></g>' for i in range(6))
    return svg(64, 64, f'<g transform="translate(32 32)" fill="none" stroke="#fff" stroke-width="4.500" stroke-linecap="round">{arms}</g>')


def power():
    """The season's stamina: a bolt on a flake."""
    return svg(132, 132, at(0, 0, 1, solid((disc(0, 0, 46), SKY), (disc(0, 0, 36), ("#2a62c4", "#123a8c"))) + '<g stroke="#bfe6ff" stroke-width="4" stroke-linecap="round" opacity=".55">'
               + "".join(f'<path d="M0 -14V-31M0 -23L-6 -29M0 -23L6 -29" fill="none" transform="rotate({60 * i})"/>' for i in range(6)) + "</g>" + at(0, 0, .78, bolt())), view=(-56, -56, 112, 112))


def link(colours, wide):
    body = fade("f", colours) + f'<rect x="1.500" y="1.500" width="45" height="{wide - 3}" rx="{(wide - 3) / 2}" fill="url(#f)" stroke="{NAVY}" stroke-width="3"/>'
    return svg(48, wide, body, f"{wide // 2 + 2} {wide // 3} {wide // 2 + 2} {wide // 3}")


def pictures():
    yield "Season/Map.png", land()
    for number, looks in opponents():
        yield f"Season/Opponent-{number}.png", portrait(looks)
    for name, colours in RINGS.items():
        yield f"level_activity_circle_{name}.png", ring_of(colours)
    yield "level_activity_circle_white.png", svg(116, 116, glow("g", [(0, "#fff", 0), (.74, "#fff", 0), (.8, "#fff6c8", .9), (1, "#ffd12e", 0)])
                                                 + '<circle cx="58" cy="58" r="58" fill="url(#g)"/><circle cx="58" cy="58" r="45.500" fill="none" stroke="#fff" stroke-width="5"/>')
    yield "level_activity_gray.png", svg(92, 92, f'<circle cx="46" cy="46" r="43.500" fill="{NAVY}" opacity=".56"/>')
    yield "level_activity_well.png", well("#b9a2ff", "#4a2aa0")
    yield "level_activity_power.png", power()
    yield "Season/Plate.png", svg(52, 26, f'<rect x="1.500" y="1.500" width="49" height="23" rx="11.500" fill="{NAVY}" stroke="#6cc4ff" stroke-width="2"/>', "14 8 14 8")
    yield "Season/Arrow.png", svg(56, 52, fade("a", ["#ffe45e", "#ff8f06"]) + f'<path d="M18 5H38V22H50L28 45L6 22H18Z" transform="translate(0 3)" fill="{NAVY}" stroke="{NAVY}" stroke-width="6" stroke-linejoin="round"/>'
                                  f'<path d="M18 5H38V22H50L28 45L6 22H18Z" fill="url(#a)" stroke="{NAVY}" stroke-width="4" stroke-linejoin="round"/><path d="M22 9V25H15" fill="none" stroke="#fff" stroke-width="3" stroke-linecap="round" opacity=".8"/>')
    yield "Season/Flake.png", flake()
    yield "Season/Link.png", link(("#132a5e", "#0b1a40"), 14)
    yield "Season/Link-Full.png", link(("#fff0a0", "#ffa81e"), 14)
