"""The world cup: flags, cups and backgrounds; and what matches between two devices need."""

import arenas
from _court import HEIGHT, WIDTH
from _kit import *
from _signs import SIGNS, wifi
from _things import INK, STEEL, medal, star, trophy
from backgrounds import line_up


def bands(colours, upright=False, shares=None):
    out, place = "", 0
    shares = shares or [1] * len(colours)
    for colour, share in zip(colours, shares):
        size = share / sum(shares)
        x, y, w, h = (place * 240, 0, size * 240, 160) if upright else (0, place * 160, 240, size * 160)
        out += f'<rect x="{x:.2f}" y="{y:.2f}" width="{w + .5:.2f}" height="{h + .5:.2f}" fill="{colour}"/>'
        place += size
    return out


def stars(places, colour, extra=""):
    return f'<g fill="{colour}" {extra}>' + "".join(f'<path d="{rounded(ring(x, y, r, n, a, r * .42), 0)}"/>' for x, y, r, n, a in places) + "</g>"


UNION = ('<clipPath id="uj"><path d="M0 0H120V80H0Z"/></clipPath><g clip-path="url(#uj)"><path d="M0 0H120V80H0Z" fill="#12296b"/>'
         '<path d="M0 0L120 80M120 0L0 80" stroke="#fff" stroke-width="16"/><path d="M0 0L120 80M120 0L0 80" stroke="#d01c35" stroke-width="6"/>'
         '<path d="M60 0V80M0 40H120" stroke="#fff" stroke-width="26"/><path d="M60 0V80M0 40H120" stroke="#d01c35" stroke-width="15"/></g>')


def wheel():
    return '<g transform="translate(120 80)" stroke="#1a3a8f" fill="none"><circle r="22" stroke-width="3.500"/><circle r="4" fill="#1a3a8f"/>' + \
        "".join(f'<path d="M0 0V-21" stroke-width="1.500" transform="rotate({a})"/>' for a in range(0, 360, 15)) + "</g>"


def trigrams():
    out = ""
    for x, y, a, rows in ((52, 38, -56, (1, 1, 1)), (188, 38, 56, (0, 1, 0)), (52, 122, 56, (1, 0, 1)), (188, 122, -56, (0, 0, 0))):
        out += f'<g transform="translate({x} {y}) rotate({a})">'
        for i, whole in enumerate(rows):
            out += f'<path d="{"M-15 %d h30" % (i * 9 - 9) if whole else "M-15 %d h13m4 0h13" % (i * 9 - 9)}" stroke="#18181f" stroke-width="5.500"/>'
        out += "</g>"
    return out


FLAGS = {
    "France": bands(["#1f3fa8", "#fff", "#e3263a"], True),
    "Denmark": '<path d="M0 0H240V160H0Z" fill="#d3203a"/><path d="M84 0V160M0 80H240" stroke="#fff" stroke-width="24"/>',
    "Spain": bands(["#c9202c", "#ffc61e", "#c9202c"], shares=[1, 2, 1]) + '<path d="M52 62h32v22q0 16 -16 20q-16 -4 -16 -20z" fill="#c9202c" stroke="#a06a10" stroke-width="3"/>',
    "England": '<path d="M0 0H240V160H0Z" fill="#fff"/><path d="M120 0V160M0 80H240" stroke="#d3203a" stroke-width="30"/>',
    "Korea": '<path d="M0 0H240V160H0Z" fill="#fff"/><g transform="translate(120 80) rotate(33)"><path d="M-38 0a38 38 0 0 1 76 0a19 19 0 0 1 -38 0a19 19 0 0 0 -38 0z" fill="#d3203a"/>'
             '<path d="M38 0a38 38 0 0 1 -76 0a19 19 0 0 1 38 0a19 19 0 0 0 38 0z" fill="#1f4fa8"/></g>' + trigrams(),
    "China": '<path d="M0 0H240V160H0Z" fill="#dd2a1c"/>' + stars([(44, 42, 26, 5, -90), (84, 16, 9, 5, -60), (100, 34, 9, 5, -80), (100, 58, 9, 5, -100), (84, 76, 9, 5, -70)], "#ffdc1e"),
    "Japan": '<path d="M0 0H240V160H0Z" fill="#fff"/><circle cx="120" cy="80" r="46" fill="#c8102e"/>',
    "Thailand": bands(["#d3203a", "#fff", "#28306b", "#fff", "#d3203a"], shares=[1, 1, 2, 1, 1]),
    "Singapore": bands(["#e0243a", "#fff"]) + '<circle cx="48" cy="40" r="28" fill="#fff"/><circle cx="60" cy="40" r="26" fill="#e0243a"/>'
                 + stars([(72 + 15 * x, 40 + 15 * y, 6.5, 5, -90) for x, y in ((0, -1), (.95, -.31), (.59, .81), (-.59, .81), (-.95, -.31))], "#fff"),
    "Malaysia": bands(["#d3203a", "#fff"] * 7) + '<path d="M0 0H124V91.500H0Z" fill="#14296b"/><circle cx="48" cy="46" r="30" fill="#ffd01e"/><circle cx="58" cy="46" r="26" fill="#14296b"/>'
                + stars([(82, 46, 23, 14, -90)], "#ffd01e"),
    "Indonesia": bands(["#e0242c", "#fff"]),
    "Vietnam": '<path d="M0 0H240V160H0Z" fill="#dd2a1c"/>' + stars([(120, 84, 50, 5, -90)], "#ffe01e"),
    "Australia": '<path d="M0 0H240V160H0Z" fill="#12296b"/>' + UNION + stars([(60, 120, 20, 7, -90), (180, 30, 10, 7, -90), (180, 134, 10, 7, -90), (152, 72, 10, 7, -90), (208, 62, 10, 7, -90), (194, 88, 6, 5, -90)], "#fff"),
    "India": bands(["#ff9a30", "#fff", "#148a3a"]) + wheel(),
    "Germany": bands(["#1a1a20", "#dd2222", "#ffce1e"]),
}
ORDER = ["Denmark", "England", "France", "Spain", "Indonesia", "Malaysia", "Thailand", "Singapore", "Vietnam", "Japan", "Korea", "India", "Australia", "China"]


def flag(country):
    cloth = (fade("w", [(0, "#fff", .22), (.22, "#fff", 0), (.45, NAVY, .20), (.7, "#fff", .16), (1, NAVY, .16)], 8)
             + f'<clipPath id="f"><rect x="6" y="5" width="228" height="150" rx="12"/></clipPath><rect x="4" y="5" width="232" height="154" rx="13" fill="{NAVY}"/>'
             + f'<g clip-path="url(#f)">{FLAGS[country]}<path d="M0 0H240V160H0Z" fill="url(#w)"/></g>'
             + '<rect x="7.500" y="6.500" width="225" height="147" rx="10.500" fill="none" stroke="#fff" stroke-width="3" opacity=".85"/>')
    return svg(240, 162, cloth)


def whole_hall(name, below=0):
    """Wall, crowd and floor in one picture, with some floor below the window's edge."""
    hall = arenas.HALLS[name]
    floor = arenas.mix(hall["floor"], NAVY, .62)
    body = arenas.whole(name, hall) + f'<rect y="{HEIGHT}" width="{WIDTH}" height="{below + 1}" fill="{floor}"/>'
    return svg(WIDTH, HEIGHT + below, body)


def pictures():
    for country in FLAGS:
        yield f"WorldCup/banner/{country}.png", flag(country)
    for number, country in enumerate(ORDER, 1):
        yield f"WorldCup/banner/banner_{number}.png", flag(country)

    def square(thing, size):
        return svg(size, size, thing, view=(-56, -56, 112, 112))
    # How far the player came, from the first round to the title.
    bronze = ("#ffd0a0", "#d9803c", "#8f4a1c")
    cups = [star(INK), star(STEEL), star(), medal(bronze, 3), trophy(STEEL), trophy()]
    for number, thing in enumerate(cups):
        yield f"WorldCup/schedule/cup_{number}.png", square(thing, 200)
    yield "WorldCup/clear/cup_2.png", square(trophy(STEEL), 260)
    yield "WorldCup/clear/cup_3.png", square(trophy(bronze), 260)
    for number, colour in ((1, "Night"), (2, "Sun")):
        top, bottom, foot, rim = COLOURS[colour]
        yield f"WorldCup/levelSelect/arrow_{number}.png", svg(170, 56, fade("f", [top, bottom]) + f'<path d="{rounded([(4, 4), (166, 4), (166, 40), (96, 40), (85, 52), (74, 40), (4, 40)], 7)}" '
                                                              f'fill="url(#f)" stroke="{NAVY}" stroke-width="3"/><path d="M12 9H158" stroke="{rim}" stroke-width="3" stroke-linecap="round" opacity=".8"/>')
    # The cup's hall without colours: each region lends it its own.
    bare = dict(arenas.HALLS["10"], rows=4, back="screen", wall=("#8c9cba", "#f4f8ff"), lamp="#ffffff", seat="#a8b6d0", boards=("#ffffff", "#b4c4de"), floor="#c8d4e8", mat="#e8eefa", apron="#a4b4d0")
    yield "Background-WorldCup_0.png", line_up("10", bare)
    yield "Background-Arena-3.png", line_up("9", arenas.HALLS["9"])
    # Bunting across the front of the hall.
    cord = '<path d="M0 4Q375 84 750 30T1500 4" fill="none" stroke="#fff" stroke-width="4"/>'
    for i in range(30):
        t = (i + .5) / 30
        u = t * 2 if t < .5 else t * 2 - 1
        y = ((1 - u) ** 2 * 4 + 2 * u * (1 - u) * 84 + u * u * 30) if t < .5 else ((1 - u) ** 2 * 30 + 2 * u * (1 - u) * -24 + u * u * 4)
        top, bottom, foot, rim = COLOURS[("Red", "Sun", "Green", "Blue", "Violet")[i % 5]]
        cord += f'<path d="M{t * 1500 - 17:.0f} {y:.0f}h34l-17 36z" fill="{top}" stroke="{foot}" stroke-width="2"/>'
    yield "GameBg/Epic Center FirstPlan.png", svg(1500, 110, cord)
    yield "Menu/Panels/League-Flag-OFF.png", svg(120, 150, fade("f", ["#8b9bb4", "#4c5a74"]) + f'<path d="M8 6H112V112L60 144L8 112Z" fill="url(#f)" stroke="{NAVY}" stroke-width="4"/>'
                                                 + f'<g transform="translate(60 62)" opacity=".6">{glyph(SIGNS["Trophy"])}</g>')

    yield "SportCenter.png", whole_hall("3", 120)
    room = "NetVersusImages/NetVerusRoom/Icon-Wifi-"
    for name, bars, colours in (("Gray-Empty", 0, ("#c3cede", "#8796b0")), ("Orange-Partial", 2, ("#ffc46a", "#ff8a14")),
                                ("Green-Full", 3, ("#a8f58a", "#26b848")), ("Blue-Full", 3, ("#a8e6ff", "#2a92f0"))):
        faint = f'<g opacity=".35">{glyph(wifi(3), ("#c3cede", "#8796b0"))}</g>'
        yield room + name + ".png", svg(60, 60, faint + (glyph(wifi(bars), colours) if bars else ""), view=(-36, -36, 72, 72))
