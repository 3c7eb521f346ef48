"""The land of the season's map: a winter evening, and five places of a tour through it. The ground of a page
is as wide as the page; the way lies where the levels stand."""

import json
import pathlib
import random

from _kit import *
from _things import GOLD, at, gift, trophy
from title import player

WIDE, HIGH = 1700, 860                   # the sky and the mountains
PAGE, GROUND, TOP = 864, 580, 398        # a page's ground, and its height above the page's lower edge
BULBS = ("#ffd12e", "#ff7c64", "#7be0ff", "#9bff8a")
LAYOUTS = [[(place["x"], TOP - place["y"]) for place in layout] for layout in json.loads(
    (pathlib.Path(__file__).parents[1] / "tables/files/LevelActivityPositions.json").read_text())["levelActivityPositions"]]
EDGE = f'stroke="{NAVY}" stroke-width="4" stroke-linejoin="round"'
WARM = glow("warm", [(0, "#ffe9a8", .75), (.35, "#ffc04a", .28), (1, "#ffb030", 0)])


def ridge(y, rise, step, seed):
    """A mountain line from left to right, down to the picture's foot, and the snow on its tops."""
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


def sky():
    r = random.Random(20)
    out = fade("sky", [(0, "#0a1240", 1), (.14, "#1c2a7a", 1), (.27, "#5a4cb0", 1), (.36, "#c76a9a", 1), (.42, "#ffb27a", 1)]) + f'<rect width="{WIDE}" height="{HIGH}" fill="url(#sky)"/>'
    for _ in range(150):
        x, y = r.uniform(0, WIDE), r.uniform(0, 250)
        out += f'<circle cx="{x:.0f}" cy="{y:.0f}" r="{r.uniform(.8, 2.6):.1f}" fill="#fff" opacity="{r.uniform(.25, .95) * (1 - y / 320):.2f}"/>'
    # Northern lights
    out += blur("au", 16) + fade("gr", [(0, "#6affd0", 0), (.6, "#6affd0", .5), (1, "#7bb0ff", .05)])
    out += '<path d="M120 250Q360 90 640 190T1130 120T1700 210V130Q1400 40 1130 50T640 110T120 150Z" fill="url(#gr)" filter="url(#au)" opacity=".75"/>'
    out += (glow("mo", [(0, "#fff", .6), (.4, "#d8e4ff", .22), (1, "#d8e4ff", 0)]) + '<g transform="translate(-670 -146)"><circle cx="1190" cy="214" r="170" fill="url(#mo)"/>'
            '<circle cx="1190" cy="214" r="44" fill="#fffaf0"/><circle cx="1176" cy="204" r="8" fill="#e4dcec"/><circle cx="1204" cy="228" r="6" fill="#e4dcec"/><circle cx="1202" cy="200" r="4" fill="#e4dcec"/></g>')
    for y, rise, step, seed, colours, cap, strength in ((356, 190, 130, 5, ("#8c74c4", "#5a58b0"), "#ffd9cc", .85), (376, 130, 110, 11, ("#4f5ab4", "#35479c"), "#dfe6ff", .9)):
        path, caps = ridge(y, rise, step, seed)
        out += fade(f"m{seed}", colours) + f'<path d="{path}" fill="url(#m{seed})"/><path d="{caps}" fill="{cap}" opacity="{strength}"/>'
    return svg(WIDE, HIGH, out)


# Things of the land; (x, y) is their foot.


def fir(x, y, size, light="#4f86d0", dark="#16306e", snow="#e8f2ff", bulbs=0):
    out = f'<g transform="translate({x:.0f} {y:.0f}) scale({size:.2f})"><ellipse cx="6" cy="2" rx="40" ry="7" fill="{NAVY}" opacity=".3"/><path d="M-6 4V-18H6V4Z" fill="#3a2440"/>'
    for w, foot, top in ((44, -12, -66), (35, -46, -96), (25, -78, -128)):
        out += f'<path d="M0 {top}L{w} {foot}Q{w * .5} {foot + 8} 0 {foot + 5}Q{-w * .5} {foot + 8} {-w} {foot}Z" fill="{dark}"/>'
        out += f'<path d="M0 {top}L{-w} {foot}Q{-w * .6} {foot + 6} {-w * .25} {foot + 5}Z" fill="{light}"/>'
        out += f'<path d="M0 {top}L{w * .52} {top + (foot - top) * .52:.0f}L{w * .24:.0f} {top + (foot - top) * .44:.0f}L0 {top + (foot - top) * .62:.0f}L{-w * .26:.0f} {top + (foot - top) * .44:.0f}L{-w * .56:.0f} {top + (foot - top) * .56:.0f}Z" fill="{snow}"/>'
    for i in range(bulbs):
        h = -20 - i * 92 / bulbs
        x = ((i * 37) % 100 / 100 - .5) * 1.3 * (44 + h * .3)
        out += f'<circle cx="{x:.0f}" cy="{h:.0f}" r="7" fill="{BULBS[i % 4]}" opacity=".35"/><circle cx="{x:.0f}" cy="{h:.0f}" r="3.2" fill="{BULBS[i % 4]}"/>'
    return out + "</g>"


def lantern(x, y, size=1):
    return (f'<g transform="translate({x:.0f} {y:.0f}) scale({size})"><circle cy="-52" r="54" fill="url(#warm)"/><ellipse cy="2" rx="44" ry="12" fill="url(#warm)"/><ellipse cy="3" rx="12" ry="3" fill="{NAVY}" opacity=".4"/>'
            f'<path d="M-2.500 2V-44H2.500V2Z" fill="{NAVY}"/><path d="M-9 -44H9L7 -64H-7Z" fill="#ffe9a8" stroke="{NAVY}" stroke-width="3" stroke-linejoin="round"/>'
            f'<path d="M-12 -63L0 -75L12 -63Z" fill="#f4f9ff" stroke="{NAVY}" stroke-width="3" stroke-linejoin="round"/></g>')


def string(x0, y0, x1, y1, sag, count):
    """Coloured lamps between two places."""
    mx, my = (x0 + x1) / 2, (y0 + y1) / 2 + sag * 2
    out = f'<path d="M{x0} {y0}Q{mx} {my} {x1} {y1}" fill="none" stroke="{NAVY}" stroke-width="3" opacity=".8"/>'
    for i in range(1, count):
        t = i / count
        x = (1 - t) ** 2 * x0 + 2 * t * (1 - t) * mx + t * t * x1
        y = (1 - t) ** 2 * y0 + 2 * t * (1 - t) * my + t * t * y1 + 6
        out += f'<circle cx="{x:.0f}" cy="{y:.0f}" r="11" fill="{BULBS[i % 4]}" opacity=".3"/><circle cx="{x:.0f}" cy="{y:.0f}" r="4.500" fill="{BULBS[i % 4]}"/>'
    return out


def snowman(x, y, size):
    """He plays, too."""
    return (f'<g transform="translate({x} {y}) scale({size})"><ellipse cy="2" rx="46" ry="9" fill="{NAVY}" opacity=".3"/>' + fade("sn", ["#ffffff", "#b5cdf2"])
            + f'<circle cy="-30" r="32" fill="url(#sn)" {EDGE}/><circle cy="-76" r="23" fill="url(#sn)" {EDGE}/>'
            f'<path d="M-22 -62Q0 -48 22 -62L20 -52Q0 -40 -20 -52ZM10 -52L24 -30L14 -26L4 -48Z" fill="#e2334a" stroke="{NAVY}" stroke-width="3" stroke-linejoin="round"/>'
            f'<path d="M-18 -92H18L14 -98V-116H-14V-98Z" fill="#27408c" {EDGE}/><path d="M-14 -103H14V-98H-14Z" fill="#ffd12e"/>'
            f'<circle cx="-8" cy="-80" r="3" fill="{NAVY}"/><circle cx="8" cy="-80" r="3" fill="{NAVY}"/><path d="M0 -75L20 -70L0 -68Z" fill="#ff8f2a" stroke="{NAVY}" stroke-width="2"/>'
            f'<circle cy="-38" r="3" fill="{NAVY}"/><circle cy="-24" r="3" fill="{NAVY}"/><path d="M28 -42L52 -62M-28 -42L-50 -30" stroke="#4a2c34" stroke-width="5" stroke-linecap="round"/>'
            f'<path d="M48 -58L60 -72" stroke="{NAVY}" stroke-width="7" stroke-linecap="round"/><ellipse cx="72" cy="-88" rx="15" ry="20" transform="rotate(38 72 -88)" fill="#dff0ff" fill-opacity=".5" stroke="#e2334a" stroke-width="5"/></g>')


# The five places, each with its foot at (0, 0)


def windows(xs, y, w, h, cross=True):
    out = ""
    for x in xs:
        out += f'<path d="M{x} {y}V{y - h * .7}Q{x + w / 2} {y - h} {x + w} {y - h * .7}V{y}Z" fill="url(#wi)" stroke="{NAVY}" stroke-width="4"/>'
        if cross:
            out += f'<path d="M{x + w / 2} {y - h * .85}V{y}M{x} {y - h * .4}H{x + w}" stroke="{NAVY}" stroke-width="3" opacity=".55"/>'
    return out


LIT = fade("wi", ["#fff6c8", "#ffb640"])


def pool(rx=330, ry=36):
    return f'<ellipse cy="4" rx="{rx}" ry="{ry}" fill="#fff0c4" opacity=".8" filter="url(#so)"/><ellipse cy="6" rx="{rx * .7:.0f}" ry="{ry * .4:.0f}" fill="{NAVY}" opacity=".2"/>'


def hall():
    """The sport hall where the tour begins, lit for an evening match."""
    out = pool() + LIT + fade("wl", ["#3a5cb4", "#1b2f74"]) + f'<path d="M-190 0V-92H190V0Z" fill="url(#wl)" {EDGE}/>'
    out += windows([-170, -120, -70, 30, 80, 130], -20, 40, 62)
    out += f'<path d="M-22 0V-58Q0 -78 22 -58V0Z" fill="#fff3b8" {EDGE}/><path d="M0 -68V0" stroke="{NAVY}" stroke-width="3"/>'
    out += fade("ro", ["#ff8a70", "#b8243e"]) + f'<path d="M-212 -88Q-120 -182 0 -186Q120 -182 212 -88Z" fill="url(#ro)" {EDGE}/>'
    out += '<path d="M-186 -112Q-110 -184 0 -188Q110 -184 186 -112Q170 -120 156 -112Q138 -132 118 -122Q96 -146 70 -134Q40 -154 10 -142Q-24 -158 -52 -138Q-84 -150 -106 -126Q-130 -136 -146 -114Q-168 -122 -186 -112Z" fill="#f2f8ff"/>'
    out += f'<circle cy="-108" r="25" fill="{NAVY}"/><circle cy="-108" r="21" fill="#ffd12e"/><g transform="translate(0 -108) rotate(-35) scale(.36)">{shuttle("hb")}</g>'
    for side in (-1, 1):
        out += f'<path d="M{side * 150} -150V-204" stroke="{NAVY}" stroke-width="5"/><path d="M{side * 150} -204L{side * 150 + 44} -194L{side * 150} -180Z" fill="#46c6ff" stroke="{NAVY}" stroke-width="3.500" stroke-linejoin="round"/>'
    return out


def rink():
    """A court on a frozen pond."""
    out = fade("ice", ["#e6f8ff", "#8fd0f4"]) + f'<ellipse cy="-44" rx="214" ry="66" fill="#5c86cc"/><ellipse cy="-50" rx="210" ry="64" fill="#f6fbff"/><ellipse cy="-48" rx="196" ry="56" fill="url(#ice)"/>'
    out += '<path d="M-150 -22L-116 -78H116L150 -22ZM0 -78V-22M-134 -48H134" fill="none" stroke="#2f86d8" stroke-width="4" stroke-linejoin="round" opacity=".7"/>'
    out += '<path d="M-170 -56Q-130 -84 -70 -92M110 -14Q160 -24 178 -46" fill="none" stroke="#fff" stroke-width="6" stroke-linecap="round" opacity=".8"/>'
    # Its net, and lamps from post to post
    out += f'<path d="M0 -26V-74L2 -118M0 -26V-66" stroke="{NAVY}" stroke-width="5" fill="none" stroke-linecap="round"/>'
    out += f'<path d="M-2 -22V-62L4 -128V-90Z" fill="#fff" opacity=".75" stroke="{NAVY}" stroke-width="3" stroke-linejoin="round"/>'
    for x in (-186, 186):
        out += f'<path d="M{x} -40V-170" stroke="{NAVY}" stroke-width="7" stroke-linecap="round"/><circle cx="{x}" cy="-176" r="40" fill="url(#warm)"/><circle cx="{x}" cy="-176" r="10" fill="#fff3b8" {EDGE}/>'
    return out + string(-186, -166, 186, -166, 17, 16)


def stall(x, colours, goods):
    """A market booth with a striped roof under snow."""
    out = f'<g transform="translate({x} 0)">' + f'<path d="M-62 0V-84H62V0Z" fill="#6a3a2c" {EDGE}/><path d="M-52 -36V-78H52V-36Z" fill="url(#wi)"/>' + goods
    out += f'<path d="M-68 -36H68V-20H-68Z" fill="#a85c3a" {EDGE}/>'
    for i in range(6):
        out += f'<path d="M{-54 + i * 18} -124H{-36 + i * 18}L{-50 + i * 25 + 0.5} -82Q{-62.500 + i * 25} -70 {-75 + i * 25} -82Z" fill="{colours[i % 2]}"/>'
    return out + f'<path d="M-54 -124H54L75 -82H-75Z" fill="none" {EDGE}/><path d="M-60 -116Q-58 -134 -36 -132Q-10 -142 14 -133Q44 -140 58 -120Q60 -110 48 -112Q36 -104 24 -112Q4 -102 -14 -112Q-30 -104 -42 -112Q-58 -104 -60 -116Z" fill="#f2f8ff" stroke="{NAVY}" stroke-width="3"/></g>'


def market():
    """A winter market around its tree."""
    shuttles = "".join(f'<g transform="translate({x} -52) rotate(-90) scale(.2)">{shuttle(f"m{i}")}</g>' for i, x in enumerate((-30, 0, 30)))
    presents = at(-26, -50, .3, gift()) + at(14, -50, .3, gift(("#7be0ff", "#1a78d8")))
    out = pool(250) + LIT + fir(0, 0, 1.72, "#3f9a78", "#0f5a4c", "#f2faff", 16)
    star = rounded(ring(0, -224, 22, 5, inner=10), 3)
    out += f'<circle cy="-224" r="54" fill="url(#warm)"/><path d="{star}" fill="#ffe14a" {EDGE}/>'
    return out + string(-160, -112, 0, -196, 6, 8) + string(0, -196, 160, -112, 6, 8) + stall(-130, ("#e2334a", "#fff4f0"), shuttles) + stall(130, ("#1f8ae0", "#f0f8ff"), presents)


def castle():
    """A castle of ice, in which kings and queens of the court wait."""
    out = glow("cold", [(0, "#bff4ff", .7), (1, "#6fd0ff", 0)]) + '<circle cy="-90" r="210" fill="url(#cold)"/><ellipse cy="4" rx="220" ry="26" fill="#c8f4ff" opacity=".4"/>'
    out += fade("ca", ["#f2fdff", "#8fd4f6", "#4a94dc"]) + fade("cb", ["#bfeaff", "#3f7ecc"]) + fade("cr", ["#7a8cff", "#3a2fb8"]) + LIT

    def tower(x, w, top, face):
        roof = f'<path d="M{x - w / 2 - 9} {-top}L{x} {-top - w * 1.5}L{x + w / 2 + 9} {-top}Z" fill="url(#cr)" {EDGE}/>'
        flag = f'<path d="M{x} {-top - w * 1.5}v-26" stroke="{NAVY}" stroke-width="4"/><path d="M{x} {-top - w * 1.5 - 26}l26 8l-26 9z" fill="#ffd12e" stroke="{NAVY}" stroke-width="3" stroke-linejoin="round"/>'
        snow = f'<path d="M{x - w * .26:.0f} {-top - w * .85:.0f}L{x} {-top - w * 1.5}L{x + w * .26:.0f} {-top - w * .85:.0f}Q{x + w * .1:.0f} {-top - w:.0f} {x} {-top - w * .8:.0f}Q{x - w * .12:.0f} {-top - w:.0f} {x - w * .26:.0f} {-top - w * .85:.0f}Z" fill="#f2f8ff"/>'
        light = f'<path d="M{x - 8} {-top + 44}V{-top + 26}Q{x} {-top + 14} {x + 8} {-top + 26}V{-top + 44}Z" fill="url(#wi)" stroke="{NAVY}" stroke-width="3"/>'
        return f'<path d="M{x - w / 2} 0V{-top}H{x + w / 2}V0Z" fill="url(#{face})" {EDGE}/><path d="M{x - w / 2 + 7} -8V{-top + 8}" stroke="#fff" stroke-width="5" stroke-linecap="round" opacity=".7"/>' + light + roof + snow + flag

    out += tower(-64, 44, 142, "cb") + tower(64, 44, 142, "cb") + tower(0, 56, 172, "cb")
    wall = "M-150 0V-84" + "".join(f"h15v-16h15v16" for _ in range(10)) + "V0Z"
    out += f'<path d="{wall}" fill="url(#ca)" {EDGE}/><path d="M-140 -70L-96 -8M-120 -74L-104 -52M100 -70L138 -20" stroke="#fff" stroke-width="5" stroke-linecap="round" opacity=".6"/>'
    out += f'<path d="M-32 0V-42Q0 -78 32 -42V0Z" fill="url(#wi)" {EDGE}/><path d="M-16 -56V0M0 -60V0M16 -56V0M-32 -24H32" stroke="{NAVY}" stroke-width="3" opacity=".6"/>'
    return out + tower(-158, 50, 112, "ca") + tower(158, 50, 112, "ca")


def arena():
    """Where the last match is played."""
    out = pool(300, 34) + fade("aw", ["#5a6ae0", "#2a2f8c"]) + fade("ar", ["#ffe477", "#ff9a12"]) + LIT
    out += f'<path d="M-206 0L-222 -96Q0 -150 222 -96L206 0Z" fill="url(#aw)" {EDGE}/>'
    out += windows([-186, -142, -98, 62, 106, 150], -16, 34, 56, False)
    out += f'<path d="M-46 0V-60Q0 -92 46 -60V0Z" fill="#fff3b8" {EDGE}/><path d="M-15 -72V0M15 -72V0" stroke="{NAVY}" stroke-width="3" opacity=".6"/>'
    out += f'<path d="M-232 -92Q0 -152 232 -92L222 -122Q0 -196 -222 -122Z" fill="url(#ar)" {EDGE}/><path d="M-214 -112Q0 -176 214 -112" fill="none" stroke="#fff" stroke-width="6" opacity=".6"/>'
    out += f'<path d="M-190 -133Q-100 -188 0 -190Q100 -188 190 -133Q0 -186 -190 -133Z" fill="#f2f8ff" {EDGE}/>'
    return out + f'<circle cy="-206" r="90" fill="url(#warm)"/>' + at(0, -220, 1.05, trophy())


PLACES = [(hall, .58), (rink, .56), (market, .62), (castle, .62), (arena, .56)]


def ground(page):
    """Snow with the way over it. Both ends fit any other page."""
    r = random.Random(30 + page)

    def hill(base, waves, shift=0):
        line = []
        for x in range(-12, PAGE + 13, 12):
            turn = 2 * math.pi * x / PAGE
            line.append(f"{x} {base + sum(high * math.sin(n * turn + start) for n, high, start in waves) + shift:.1f}")
        return f"M{'L'.join(line)}L{PAGE + 12} {GROUND + 9}H-12Z"

    def around(draw, x, *rest):
        """Once more beyond the edge that it crosses."""
        return draw(x, *rest) + (draw(x + PAGE, *rest) if x < 60 else draw(x - PAGE, *rest) if x > PAGE - 60 else "")

    crest = [(1, 7, .4), (2, 5, 2)]

    def top(x):
        return 66 + sum(high * math.sin(n * 2 * math.pi * x / PAGE + start) for n, high, start in crest)

    out = fade("s0", ["#c2d9fb", "#8db2ee", "#5b86d4", "#3a5fb6", "#2a4a9c"]) + WARM
    same = random.Random(7)  # The woods are the same on every page, or they wouldn't meet.
    for i in range(38):
        x = (i + same.uniform(-.3, .3)) * PAGE / 38
        out += around(fir, x, top(x) + 6 + same.uniform(0, 8), same.uniform(.3, .5), "#3f68b8", "#22408c", "#a9c4f0")
    out += f'<path d="{hill(66, crest)}" fill="url(#s0)"/>'
    for base, waves, light, dark in ((156, [(1, 16, 3), (2, 9, 1)], .3, .1), (262, [(1, 20, 1), (3, 7, 0)], .24, .12), (384, [(1, 14, 4.4), (2, 12, 3)], .2, .16)):
        out += f'<path d="{hill(base, waves)}" fill="#1c3a8c" opacity="{dark}"/><path d="{hill(base, waves)}{hill(base, waves, 9)}" fill="#fff" fill-rule="evenodd" opacity="{light}"/>'
    # The way, from the last level of the page before to the first one of the page behind
    here, other = LAYOUTS[page % 2], LAYOUTS[(page + 1) % 2]
    way = [(other[-1][0] - PAGE, other[-1][1]), *here, (other[0][0] + PAGE, other[0][1])]
    path = "M" + "L".join(f"{x} {y + 10}" for x, y in way)
    for colour, width, strength, low in (("#3f66b4", 70, .5, 5), ("#f4f8ff", 68, .75, 0), ("#ffdca0", 54, .75, 0), ("#fff0cf", 38, .55, 0)):
        out += f'<path d="{path}" transform="translate(0 {low})" fill="none" stroke="{colour}" stroke-width="{width}" stroke-linejoin="round" opacity="{strength}"/>'
    for _ in range(46):
        x, y = r.uniform(0, PAGE), r.uniform(110, GROUND)
        out += f'<circle cx="{x:.0f}" cy="{y:.0f}" r="{r.uniform(1, 2.4):.1f}" fill="#fff" opacity="{r.uniform(.3, .8):.2f}"/>'
    return svg(PAGE, GROUND, out)


def skater(looks, move, frame, flip=False):
    return player(looks, move, frame, .3, (110, 110), (55, 96), flip)


def pictures():
    yield "Season/Map.png", sky()
    for page in range(2):
        yield f"Season/Ground-{page}.png", ground(page)
    for number, (place, size) in enumerate(PLACES):
        yield f"Season/Place-{number}.png", svg(300, 240, WARM + blur("so", 9) + f'<g transform="scale({size})">{place()}</g>', view=(-150, -200, 300, 240))
    yield "Season/Firs.png", svg(170, 150, "".join(fir(x, y, s, "#3a68b8", "#122860") for x, y, s in ((36, 116, .7), (128, 118, .78), (84, 136, 1))))
    yield "Season/Lamp.png", svg(110, 120, WARM + lantern(55, 104, .9))
    yield "Season/Skater-0.png", skater(["M", "white", "orange", "Head-Headband", "Shirt-Sunset"], "stand_Exhibition", 0)
    yield "Season/Skater-1.png", skater(["F", "brown", "black", "Head-Headphones", "Shirt-Aurora"], "stand_Exhibition", 0, True)
    yield "Season/Beam.png", svg(90, 170, fade("be", [(0, "#fff6c8", 0), (1, "#fff6c8", .7)]) + '<path d="M39 170L8 0H82L51 170Z" fill="url(#be)"/>')
    yield "Season/Twinkle.png", svg(44, 44, '<path d="M22 0Q24 20 44 22Q24 24 22 44Q20 24 0 22Q20 20 22 0Z" fill="#fff"/>')
    yield "Season/Snowman.png", svg(150, 130, snowman(54, 118, .9))
