"""The halls that matches are played in: one building, dressed ten ways, and the training hall.

Each comes in two parts, with the crowd between them: Back (wall, stand, lamps) and Front (floor and
boards). Both are 1500 wide; Front stands on the window's lower edge, Back begins BACK_FROM above it.
"""

import random

from _court import *
from _court import face, floor_strip, project, scale_at
from _kit import *
from _kit import shuttle
from _signs import SIGNS

BACK_FROM, BOARD_Z, BOARD_HEIGHT = 270, 5.2, .92
FRONT_HEIGHT = 312
ROWS = [(6.4 + 1.15 * i, 1.0 + .74 * i) for i in range(5)]     # depth and height of the seats

# how far the scene hangs down, rows of seats, mat, apron round it, hall floor; wall top and foot; boards; seats; what stands behind; the lamps
HALLS = {
    "1": dict(rows=2, mat="#1fa37a", apron="#157a78", floor="#e0a763", wall=("#9fd8f5", "#3f7fb8"), boards=("#1c6fe0", "#0c3f9a"), seat="#35639c", back="windows", lamp="#fff7d6"),
    "2": dict(rows=3, mat="#2f8fe8", apron="#1a63b8", floor="#d89a58", wall=("#f7d99a", "#c9784a"), boards=("#f2542f", "#a81f28"), seat="#8d4c3c", back="windows", lamp="#fff2c4"),
    "3": dict(drop=105, rows=2, mat="#27ae5c", apron="#1b7c4c", floor="#1d5fa8", wall=("#17407f", "#2d74c0"), boards=("#13a557", "#0a6b3c"), seat="#1d3e78", back="banners", lamp="#d8f2ff"),
    "4": dict(drop=60, rows=2, mat="#2b86e0", apron="#e0763a", floor="#f0c987", wall=("#4aa7f0", "#ffd9a0"), boards=("#ff9a1f", "#d9541a"), seat="#2f6ca8", back="beach", lamp="#ffffff"),
    "5": dict(drop=100, rows=3, mat="#7a4fe0", apron="#4b2a9f", floor="#2b2566", wall=("#170f45", "#5a2f9e"), boards=("#b047ff", "#5a1fb0"), seat="#37237a", back="neon", lamp="#ff9cf2"),
    "6": dict(drop=180, rows=2, mat="#d8433c", apron="#8f1f2f", floor="#59262c", wall=("#3c0f22", "#a8352f"), boards=("#ffb61f", "#c96a0c"), seat="#6b2030", back="lanterns", lamp="#ffd98a"),
    "7": dict(rows=2, mat="#1596b8", apron="#0f6a92", floor="#cfe4f2", wall=("#3b7fc9", "#d9f0ff"), boards=("#24b9e8", "#0f6fae"), seat="#4b86b8", back="mountains", lamp="#ffffff"),
    "8": dict(rows=3, mat="#2aa35a", apron="#1f3f78", floor="#16305e", wall=("#0c1a44", "#e0628a"), boards=("#ff4f7a", "#a8205a"), seat="#243a78", back="city", lamp="#ffe0ec"),
    "9": dict(drop=66, rows=2, mat="#2479d8", apron="#14264f", floor="#0c1a38", wall=("#050d26", "#124a8f"), boards=("#18c0ff", "#0a5fb8"), seat="#142a5c", back="screen", lamp="#bfeaff"),
    "10": dict(drop=110, rows=2, mat="#178a5c", apron="#5a1430", floor="#3a0f22", wall=("#2a0a1c", "#8f2a3c"), boards=("#ffd447", "#c47d10"), seat="#6e1c34", back="royal", lamp="#ffeeb0"),
    # For as long as a festival lasts
    "MoonFestival": dict(drop=165, rows=2, mat="#2f7fd0", apron="#7a2f5a", floor="#2a2f66", wall=("#0a1646", "#4a5cb8"), boards=("#e0524a", "#8f1f3a"), seat="#28407c", back="moonlit", lamp="#ffe9a8"),
    "Halloween": dict(drop=165, rows=2, mat="#5a3ca0", apron="#2f1a5a", floor="#3a1f3c", wall=("#1c0a38", "#a8481c"), boards=("#ff8a2a", "#a83a10"), seat="#4a2468", back="haunted", lamp="#ffc46a"),
    # A tournament's cup colours its court; see lobby.py for the cups.
    "Cup-0": dict(rows=2, mat="#d8783a", apron="#8f4a1c", floor="#e6b27a", wall=("#ffe2b8", "#c97a3c"), boards=("#f09a4a", "#9c4e18"), seat="#8a5230", back="windows", lamp="#fff2d0"),
    "Cup-1": dict(rows=2, mat="#5f86b0", apron="#33506f", floor="#a9bacb", wall=("#33486a", "#e9a890"), boards=("#b9cadc", "#5d7894"), seat="#3c5474", back="city", lamp="#eef6ff"),
    "Cup-2": dict(rows=2, mat="#2fa84a", apron="#17683a", floor="#8fcf7a", wall=("#5fb8e8", "#e2fbe8"), boards=("#57d65a", "#16823a"), seat="#2f7a4c", back="mountains", lamp="#f4ffe0"),
    "Cup-3": dict(drop=105, rows=2, mat="#1f9be8", apron="#0f5aa8", floor="#123c78", wall=("#0d3a80", "#35a0e8"), boards=("#35c6ff", "#0a6cc0"), seat="#184a88", back="banners", lamp="#d0f2ff"),
    "Cup-4": dict(drop=100, rows=2, mat="#8a4ae0", apron="#4a1f9c", floor="#24123f", wall=("#150a30", "#6a2fb8"), boards=("#c47aff", "#6a2fd0"), seat="#3a1c70", back="neon", lamp="#f0c8ff"),
    "Cup-5": dict(drop=110, rows=2, mat="#1a2f6e", apron="#c9921c", floor="#0e1636", wall=("#1c1030", "#7a4a10"), boards=("#ffdf5a", "#c98a10"), seat="#4c3210", back="royal", lamp="#fff0a8"),
    # The world cup's regions
    "Region-0": dict(drop=60, rows=2, mat="#2b7fe0", apron="#123f8f", floor="#1b3566", wall=("#2a66b8", "#cfeaff"), boards=("#ffffff", "#8fb4e0"), seat="#274f92", back="mountains", lamp="#eaf6ff"),
    "Region-1": dict(drop=60, rows=2, mat="#12a58c", apron="#0b6a70", floor="#e8b868", wall=("#3fc0d8", "#fff0b8"), boards=("#7be05a", "#16883a"), seat="#1c7a78", back="beach", lamp="#ffffff"),
    "Region-2": dict(drop=180, rows=2, mat="#2f9a5c", apron="#a8242e", floor="#5a1f2a", wall=("#5a1028", "#e0524a"), boards=("#ff6a4a", "#a81830"), seat="#7a2034", back="lanterns", lamp="#ffe0a0"),
    "Region-3": dict(drop=110, rows=2, mat="#5a3cc0", apron="#d99a1c", floor="#1a1450", wall=("#140c3c", "#6a46d8"), boards=("#ffdf5a", "#c98a10"), seat="#3a2a8a", back="royal", lamp="#fff0b0"),
    "Training": dict(rows=0, mat="#2fa86a", apron="#2477b8", floor="#e3b070", wall=("#e8f2fb", "#9fbdd9"), boards=("#8fa9c4", "#5f7c9c"), seat="#7f9cba", back="gym", lamp="#ffffff"),
}


def mix(a, b, t):
    a, b = ([int(c[i:i + 2], 16) for i in (1, 3, 5)] for c in (a, b))
    return "#" + "".join(f"{round(x + (y - x) * t):02x}" for x, y in zip(a, b))


def box(x, y, w, h, fill, extra=""):
    return f'<rect x="{x:.1f}" y="{y:.1f}" width="{w:.1f}" height="{h:.1f}" fill="{fill}" {extra}/>'


def up(y):
    return HEIGHT - y


# ---------------------------------------------------------------- behind the stand

def windows(h, r):
    """A bright hall with tall windows and trees outside."""
    out = fade("sky", ["#58b8ff", "#e6fbff"]) + fade("tree", ["#5cc96a", "#1f8a5a"])
    for i in range(-1, 8):
        x = 20 + i * 212 - 4
        out += box(x - 8, up(828), 176, 290, mix(h["wall"][1], NAVY, .35), 'rx="12"')
        out += box(x, up(820), 160, 274, "url(#sky)", 'rx="6"')
        for _ in range(6):
            cx, cy, s = x + r.uniform(18, 142), up(r.uniform(560, 610)), r.uniform(20, 34)
            out += f'<circle cx="{cx:.0f}" cy="{min(cy, up(546) - s):.0f}" r="{s:.0f}" fill="url(#tree)"/>'
        out += f'<path d="M{x + 16} {up(820)}h50l-70 274h-0V{up(700)}z" fill="#fff" opacity=".28"/>'
        out += box(x + 77, up(820), 6, 274, "#fff") + box(x, up(690), 160, 6, "#fff")
        out += box(x - 12, up(548), 184, 12, "#fff", 'rx="3"')
    return out


def gym(h, r):
    """The training hall: wall bars, a board, windows high up."""
    out = fade("sky", ["#7cc8ff", "#eafaff"]) + fade("wood", ["#e9b06a", "#c17d3c"]) + fade("mats", ["#3d8fe8", "#1f5cb0"])
    for i in range(8):
        x = 10 + i * 190
        out += box(x, up(815), 160, 120, "#5f7c9c", 'rx="8"') + box(x + 6, up(809), 148, 108, "url(#sky)", 'rx="4"')
        out += box(x + 77, up(809), 6, 108, "#fff") + f'<path d="M{x + 20} {up(809)}h40l-30 108h-24z" fill="#fff" opacity=".35"/>'
    for x in (60, 230, 1110, 1280):
        out += box(x, up(640), 12, 370, "url(#wood)") + box(x + 138, up(640), 12, 370, "url(#wood)")
        for k in range(12):
            out += box(x + 4, up(630 - k * 28), 142, 9, "#f3c88a", f'rx="4" stroke="#9a6530" stroke-width="1.5"')
    out += box(470, up(650), 560, 210, NAVY, 'rx="14"') + box(480, up(640), 540, 190, "#1f7a5a", 'rx="8"')
    out += '<g stroke="#e9fff5" stroke-width="5" fill="none" stroke-linecap="round" opacity=".85">'
    out += f'<path d="M540 {up(500)}h180M630 {up(500)}v60M548 {up(530)}q90 -120 150 10M790 {up(600)}h180M790 {up(560)}h140M790 {up(520)}h160"/><path d="M690 {up(552)}l9 22l12 -20"/></g>'
    out += box(0, up(400), 1500, 160, "url(#mats)") + "".join(box(i * 125, up(400), 3, 160, NAVY, 'opacity=".3"') for i in range(13))
    return out


def banners(h, r):
    """Long cloths with the shuttle, and roof beams. No shuttle in a hall is as bright as the one in play."""
    out = trusses(h)
    for i, colour in enumerate(["Blue", "Green", "Sun", "Red", "Sun", "Green", "Blue"]):
        top, bottom, foot, rim = COLOURS[colour]
        x = 95 + i * 200
        out += fade(f"ba{i}", [top, bottom]) + f'<path d="M{x} {up(1020)}h110v390l-55 34l-55 -34z" fill="url(#ba{i})" stroke="{NAVY}" stroke-opacity=".5" stroke-width="4"/>'
        out += f'<path d="M{x + 86} {up(900)}h24l-110 230v-50z" fill="#fff" opacity=".2"/>'
        out += f'<g transform="translate({x + 55} {up(674)}) rotate(60) scale(.75)" opacity=".4">{shuttle("u%d" % i)}</g>'
    return out


def trusses(h, r=None):
    out = ""
    for y, w in ((858, 7), (838, 5)):
        out += box(0, up(y), 1500, w, mix(h["wall"][1], "#ffffff", .25), 'opacity=".55"')
    out += '<path d="' + "".join(f"M{x} {up(855)}l24 18l24 -18" for x in range(0, 1500, 48)) + f'" transform="translate(0 0)" fill="none" stroke="{mix(h["wall"][1], "#ffffff", .25)}" stroke-width="4" opacity=".5"/>'
    return out


def beach(h, r):
    out = glow("sun", [(0, "#fffbe0", 1), (.25, "#fff0a8", .9), (1, "#ffd27a", 0)]) + fade("sea", ["#2ec4d8", "#1280c4"]) + fade("sand", ["#ffe6b0", "#e9b878"])
    out += f'<circle cx="1000" cy="{up(662)}" r="150" fill="url(#sun)"/><circle cx="1000" cy="{up(662)}" r="30" fill="#fffdf0"/>'
    for x, y, s in ((180, 760, 1.2), (520, 668, .5), (760, 680, .4), (1290, 780, 1.3)):
        out += f'<g transform="translate({x} {up(y)}) scale({s})" fill="#fff" opacity=".85"><ellipse rx="70" ry="16" cy="14"/><circle cx="-22" r="24"/><circle cx="14" cy="-10" r="30"/><circle cx="44" cy="4" r="18"/></g>'
    out += box(0, up(628), 1500, 133, "url(#sea)")
    for _ in range(60):
        x, y = r.uniform(0, 1500), r.uniform(530, 622)
        out += box(x, up(y), r.uniform(14, 60), 2.5, "#fff", f'rx="1" opacity="{r.uniform(.25, .7):.2f}"')
    for x, flip, s in ((60, 1, 1.25), (300, -1, .95), (1180, 1, .95), (1430, -1, 1.3)):
        leaf = "".join(f'<path d="M0 0Q45 -34 96 14Q44 -8 0 6z" transform="rotate({a}) scale({q} 1)"/>' for a, q in ((-50, .9), (-16, 1), (18, .95), (-130, .9), (-164, 1), (162, .95), (-90, .7)))
        out += (f'<g transform="translate({x} {up(690)}) scale({flip * s} {s})"><path d="M-4 0Q14 90 -10 190H10Q30 90 8 0z" fill="#a86a3a"/>'
                f'<g fill="#157a4c" transform="translate(0 5)">{leaf}</g><g fill="#34b85c">{leaf}</g></g>')
    return out


def mountains(h, r):
    out = fade("m1", ["#9cc8ee", "#c9e6fa"]) + fade("m2", ["#5c9ad6", "#a8d4f2"]) + fade("pine", ["#2f8a7a", "#1c5f6a"])
    for fill, peaks in (("url(#m1)", [(-80, 560), (140, 740), (330, 640), (560, 810), (800, 640), (1010, 770), (1230, 650), (1420, 760), (1620, 560)]),
                        ("url(#m2)", [(-80, 540), (60, 660), (260, 570), (420, 690), (660, 560), (900, 680), (1110, 570), (1320, 700), (1620, 540)])):
        out += '<path d="M-80 %d' % up(400) + "".join(f"L{x} {up(y)}" for x, y in peaks) + f'L1620 {up(400)}z" fill="{fill}"/>'
        for x, y in peaks[1:-1]:
            if y > 655:
                out += f'<path d="M{x} {up(y)}l-36 {44}l14 -4l12 12l14 -14l12 10l20 -6z" fill="#fff"/>'
    for i in range(52):
        x, s = i * 30 + r.uniform(-9, 9), r.uniform(.8, 1.5)
        out += f'<path transform="translate({x:.0f} {up(500)}) scale({s:.2f})" d="M0 -66L16 -36H9L22 -12H12L26 14H-26L-12 -12H-22L-9 -36H-16z" fill="url(#pine)"/><path transform="translate({x:.0f} {up(500)}) scale({s:.2f})" d="M0 -66L8 -50L0 -54L-8 -50z" fill="#fff"/>'
    return out


def city(h, r):
    """An open court on a roof at dusk."""
    out = glow("moon", [(0, "#fff3d0", 1), (.2, "#ffd9a8", .55), (1, "#ff9aa0", 0)])
    out += f'<circle cx="430" cy="{up(735)}" r="180" fill="url(#moon)"/><circle cx="430" cy="{up(735)}" r="34" fill="#fff6dc"/>'
    for layer, (fill, low, high, lit) in enumerate((("#7a3f84", 600, 760, .25), ("#3f2a6e", 560, 700, .6), ("#1e1c50", 530, 640, .9))):
        x = -10
        while x < 1500:
            w, t = r.choice((54, 70, 88)), r.uniform(low, high)
            out += box(x, up(t), w, t - 400, fill)
            if r.random() < .3:
                out += box(x + w / 2 - 2, up(t + 26), 4, 28, fill)
            for wx in range(8, w - 10, 13):
                for wy in range(10, int(t - 470), 17):
                    if r.random() < .5:
                        out += box(x + wx, up(t - wy), 7, 9, r.choice(("#ffd977", "#ffe9b0", "#8fe0ff")), f'opacity="{lit}"')
            x += w + r.choice((0, 4, 14))
    return out


def neon(h, r):
    out = trusses(h) + blur("n", 7)
    for i, (colour, x, w) in enumerate((("#ff4fd8", 750, 620), ("#3fd8ff", 750, 460), ("#ffd84f", 750, 300))):
        shape = f'<path d="M{x - w} {up(520)}L{x - w * .62} {up(846 - i * 44)}H{x + w * .62}L{x + w} {up(520)}" fill="none" stroke-linejoin="round" '
        out += shape + f'stroke="{colour}" stroke-width="16" opacity=".6" filter="url(#n)"/>' + shape + f'stroke="{mix(colour, "#ffffff", .55)}" stroke-width="6"/>'
    star = f'<path d="{rounded([(750 + x, up(680) + y) for x, y in ring(0, 0, 74, 5, inner=34)], 8)}" fill="none" stroke-linejoin="round" '
    out += star + 'stroke="#ffd84f" stroke-width="16" opacity=".6" filter="url(#n)"/>' + star + 'stroke="#fff0b8" stroke-width="6"/>'
    return out


def lanterns(h, r):
    out = fade("roof", ["#5a1a24", "#2f0c18"]) + glow("lg", [(0, "#ffd56a", .75), (1, "#ff8a2a", 0)]) + fade("la", ["#ff6a3c", "#c41f28"], 0) + fade("goldp", ["#8f2018", "#d8442c", "#7a1818"], 0)
    for x in range(30, 1500, 240):
        out += box(x, up(850), 34, 400, "url(#goldp)") + box(x - 8, up(800), 50, 14, "#ffc94a", 'rx="3"') + box(x - 8, up(560), 50, 14, "#ffc94a", 'rx="3"')
    out += f'<path d="M0 -200H1500V{up(822)}Q750 {up(790)} 0 {up(822)}z" fill="url(#roof)"/><path d="M0 {up(822)}Q750 {up(790)} 1500 {up(822)}" stroke="#ffc94a" stroke-width="7" fill="none"/>'
    for i in range(12):
        x, y = 100 + i * 120, 735 - 22 * (i % 2)
        out += f'<circle cx="{x}" cy="{up(y)}" r="86" fill="url(#lg)"/><path d="M{x} {up(y)}V{up(808)}" stroke="#ffc94a" stroke-width="3"/>'
        out += f'<rect x="{x - 36}" y="{up(y) - 27}" width="72" height="54" rx="26" fill="url(#la)"/><path d="M{x - 18} {up(y) - 25}q-10 25 0 50M{x + 18} {up(y) - 25}q10 25 0 50M{x} {up(y) - 27}v54" stroke="#ffb24a" stroke-width="2.5" fill="none"/>'
        out += box(x - 16, up(y) - 33, 32, 8, "#ffc94a", 'rx="3"') + box(x - 16, up(y) + 25, 32, 8, "#ffc94a", 'rx="3"') + f'<path d="M{x} {up(y) + 33}v24" stroke="#ffc94a" stroke-width="5"/>'
    return out


def screen(h, r):
    out = trusses(h) + fade("scr", ["#0a3f94", "#18a0f0"]) + blur("n", 10)
    out += box(520, up(722), 460, 156, "#2fc4ff", 'rx="16" filter="url(#n)" opacity=".55"') + box(520, up(722), 460, 156, "#0a1430", 'rx="14"')
    out += box(530, up(713), 440, 138, "url(#scr)", 'rx="7"')
    out += f'<path d="M600 {up(713)}h80l-76 138h-74v-12zM720 {up(713)}h34l-76 138h-34z" fill="#fff" opacity=".14"/>'
    out += f'<g transform="translate(880 {up(652)}) rotate(-30) scale(1)" opacity=".6">{shuttle("v")}</g>' + f'<path d="M560 {up(606)}Q680 {up(700)} 826 {up(668)}" stroke="#ffd12e" stroke-width="6" fill="none" stroke-linecap="round" stroke-dasharray="20 13"/>'
    for x in (190, 340, 1030, 1180):
        out += fade(f"b{x}", ["#1668d0", "#0b2a68"]) + f'<path d="M{x + 24} {up(722)}h96l-24 156h-96z" fill="url(#b{x})" stroke="#3fd0ff" stroke-width="3"/><path d="M{x + 76} {up(722)}h22l-24 156h-22z" fill="#fff" opacity=".2"/>'
    return out


def royal(h, r):
    out = fade("dr", ["#d8344c", "#8a1030", "#c22a44", "#7a0c28"], 0) + fade("go", ["#fff0a0", "#e0a020"]) + trusses(h)
    for i in range(7):
        x = i * 250 - 125
        out += f'<path d="M{x} {up(1100)}h250v260q-125 150 -250 0z" fill="url(#dr)"/><path d="M{x} {up(840)}q125 150 250 0" stroke="url(#go)" stroke-width="9" fill="none"/>'
        out += box(x + 112, up(850), 26, 350, "url(#go)") + box(x + 102, up(850), 46, 18, "#fff0b0", 'rx="4"')
    out += f'<g transform="translate(750 {up(675)}) scale(1.5)">{glyph(SIGNS["Trophy"], ("#fff6b8", "#f0a818"), 2)}</g>'
    for x in (640, 860):
        out += f'<g transform="translate({x} {up(668)}) scale(.95)">{glyph(SIGNS["Star"], ("#fff6b8", "#f0a818"), 2)}</g>'
    return out


def moonlit(h, r):
    """The Moon Festival: a full moon between clouds, and lanterns on strings."""
    out = glow("mo", [(0, "#fff6d0", .8), (.35, "#ffe9a8", .3), (1, "#ffe9a8", 0)]) + glow("lg", [(0, "#ffd56a", .75), (1, "#ff8a2a", 0)]) + fade("la", ["#ff7a4c", "#c41f28"], 0)
    out += "".join(f'<circle cx="{r.uniform(0, 1500):.0f}" cy="{up(r.uniform(560, 880)):.0f}" r="{r.uniform(1, 2.6):.1f}" fill="#fff" opacity=".8"/>' for _ in range(90))
    out += f'<circle cx="750" cy="{up(680)}" r="190" fill="url(#mo)"/><circle cx="750" cy="{up(680)}" r="62" fill="#fff8dc"/>'
    out += "".join(f'<circle cx="{x}" cy="{up(y)}" r="{size}" fill="#ecdca8"/>' for x, y, size in ((730, 696, 11), (772, 668, 14), (748, 646, 7), (776, 708, 6)))
    for x, y, size in ((560, 610, 1.1), (900, 640, .9), (300, 700, .8), (1180, 690, .9)):
        out += f'<path transform="translate({x} {up(y)}) scale({size})" d="M-110 0Q-112 -26 -80 -26Q-70 -54 -36 -44Q-10 -70 22 -48Q58 -58 64 -28Q104 -30 106 0Z" fill="#7d93d8" opacity=".55"/>'
    for x0 in range(-60, 1500, 270):
        out += f'<path d="M{x0} {up(830)}q135 100 270 0" fill="none" stroke="#ffc94a" stroke-width="4"/>'
        for dx, dy in ((45, 30), (135, 50), (225, 30)):
            x, y = x0 + dx, up(830) + dy + 26
            out += f'<circle cx="{x}" cy="{y}" r="70" fill="url(#lg)"/><circle cx="{x}" cy="{y}" r="25" fill="url(#la)"/><path d="M{x - 11} {y - 22}q-8 22 0 44M{x + 11} {y - 22}q8 22 0 44" stroke="#ffb24a" stroke-width="3" fill="none"/><path d="M{x} {y + 25}v18" stroke="#ffc94a" stroke-width="4"/>'
    return out


BAT = "M0 -6L6 -14L10 -6Q34 -26 62 -14Q48 -8 46 8Q34 0 24 10Q14 4 5 18Q-4 4 -14 10Q-24 0 -36 8Q-38 -8 -52 -14Q-24 -26 0 -6Z"


def haunted(h, r):
    """Halloween: bats before an orange moon, bare trees and grinning pumpkins."""
    out = glow("mo", [(0, "#ffd08a", .8), (.4, "#ff9a3a", .35), (1, "#ff8a2a", 0)]) + fade("pu", ["#ffa63a", "#d9541a"]) + glow("lg", [(0, "#ffb04a", .7), (1, "#ff8a2a", 0)])
    out += f'<circle cx="750" cy="{up(690)}" r="200" fill="url(#mo)"/><circle cx="750" cy="{up(690)}" r="66" fill="#ffdf9c"/>'
    for x, y, size, turn in ((680, 730, .9, -12), (850, 770, .7, 14), (470, 790, .8, 10), (1080, 730, .9, -10), (250, 720, .7, -16), (1300, 800, .8, 12)):
        out += f'<path transform="translate({x} {up(y)}) rotate({turn}) scale({size})" d="{BAT}" fill="#1a0a2c"/>'
    for x, side in ((60, 1), (1440, -1), (400, -1), (1110, 1)):
        out += f'<path transform="translate({x} {up(560)}) scale({side} 1)" d="M0 60V-120M0 -40Q40 -90 90 -100M50 -82Q64 -120 100 -140M0 -80Q-36 -130 -70 -136M0 -110Q14 -170 52 -196M0 -120Q-10 -170 -40 -200" fill="none" stroke="#1a0a2c" stroke-width="15" stroke-linecap="round"/>'
    for i in (0, 1, 2, 3, 5, 6, 7, 8):      # none before the moon
        x, y = 60 + i * 172, up(752 - 24 * (i % 2))
        out += f'<path d="M{x} {up(1100)}V{y}" stroke="#1a0a2c" stroke-width="4"/><circle cx="{x}" cy="{y}" r="74" fill="url(#lg)"/>'
        out += f'<ellipse cx="{x}" cy="{y}" rx="35" ry="28" fill="url(#pu)" stroke="{NAVY}" stroke-width="3"/><path d="M{x - 13} {y - 27}q-13 27 0 54M{x + 13} {y - 27}q13 27 0 54" stroke="#b8430f" stroke-width="2.500" fill="none"/>'
        out += f'<path d="M{x - 18} {y - 4}l7 -12l7 12zM{x + 4} {y - 4}l7 -12l7 12zM{x - 20} {y + 5}q20 20 40 0l-8 1l-4 6l-5 -4l-5 4l-5 -4l-5 4z" fill="#fff0a0"/><path d="M{x} {y - 28}q0 -9 8 -11" stroke="#2f7a3c" stroke-width="6" fill="none" stroke-linecap="round"/>'
    return out


def lamps(h):
    """Two rows of spotlights under the roof, with their beams."""
    out = glow("lamp", [(0, "#ffffff", 1), (.22, h["lamp"], .85), (1, h["lamp"], 0)])
    out += fade("beam", [(0, h["lamp"], .30), (1, h["lamp"], 0)])
    for x in (150, 450, 750, 1050, 1350):
        lean = (750 - x) * .22
        out += f'<path d="M{x - 26} {up(868)}h52L{x + 150 + lean} {up(390)}H{x - 150 + lean}z" fill="url(#beam)"/>'
    for x in (150, 450, 750, 1050, 1350):
        out += f'<rect x="{x - 62}" y="{up(888)}" width="124" height="20" rx="6" fill="#22345c"/>'
        for dx in (-40, 0, 40):
            out += f'<circle cx="{x + dx}" cy="{up(866)}" r="38" fill="url(#lamp)"/><circle cx="{x + dx}" cy="{up(867)}" r="11" fill="#fff"/>'
    return out


def stand(h):
    """Steps of seats; the crowd sits on them."""
    out = ""
    for i in reversed(range(h["rows"])):
        z, y = ROWS[i]
        top, foot = project(0, y + .42, z)[1], project(0, y - .5, z)[1]
        shade = mix(h["seat"], NAVY, .12 * i)
        out += box(0, top, WIDTH, foot - top + 30, mix(shade, NAVY, .35))
        s = scale_at(z)
        step = s * .62
        out += '<path d="' + "".join(f"M{x:.1f} {top + s * .42:.1f}v{-s * .34:.1f}q0 -6 6 -6h{step - 17:.1f}q6 0 6 6v{s * .34:.1f}z"
                                     for x in (k * step - (i % 2) * step / 2 for k in range(int(WIDTH / step) + 2))) + f'" fill="{mix(shade, "#ffffff", .22)}"/>'
        out += box(0, top + s * .42, WIDTH, 5, mix(shade, "#ffffff", .35), 'opacity=".7"')
    return out


def back(name, h):
    r = random.Random(name)
    out = fade("wall", list(h["wall"])) + box(0, 0, WIDTH, HEIGHT, "url(#wall)")
    scene = globals()[h["back"]](h, r)
    if not h["rows"]:
        out += scene
    else:
        # Behind a low stand the scene reaches further down.
        lower = (len(ROWS) - h["rows"]) * 42
        size = 1 + lower / 360
        out += f'<g transform="translate(750 {h.get("drop", 0)}) scale({size:.3f}) translate(-750 0)">{scene}</g>'
        out += fade("haze", [(0, h["wall"][1], 0), (1, mix(h["wall"][1], NAVY, .45), .75)])
        out += box(0, up(620 - lower), WIDTH, 130, "url(#haze)")
        out += stand(h)
    return out + lamps(h)


def front(name, h):
    """Floor, court and the boards behind it."""
    out = fade("fl", [mix(h["floor"], "#ffffff", .12), h["floor"], mix(h["floor"], NAVY, .38)])
    top = project(0, 0, BOARD_Z)[1]
    out += box(0, top - 1, WIDTH, HEIGHT - top + 1, "url(#fl)")
    # Planks run along the court and close up towards the wall.
    planks, z = "", -12.2
    while z < BOARD_Z:
        planks += f"M0 {project(0, 0, z)[1]:.1f}H1500"
        z += .55
    out += f'<path d="{planks}" stroke="{mix(h["floor"], NAVY, .5)}" stroke-width="1.3" opacity=".28"/>'
    out += fade("ap", [mix(h["apron"], "#ffffff", .1), mix(h["apron"], NAVY, .12)]) + fade("ma", [mix(h["mat"], "#ffffff", .18), h["mat"], mix(h["mat"], NAVY, .1)])
    edge = floor_strip(-8.6, 8.6, -4.6, 4.5)
    out += f'<path d="{edge}" fill="{NAVY}" opacity=".35" transform="translate(0 3)"/><path d="{edge}" fill="url(#ap)"/>'
    out += f'<path d="{floor_strip(-6.7, 6.7, -BREADTH, BREADTH)}" fill="url(#ma)"/>'
    # Diagonal bands on the apron, the kit's mark.
    for x in (-8.3, -7.7, 7.2, 7.8):
        out += f'<path d="{face((x, 0, -4.6), (x + .32, 0, -4.6), (x + .32, 0, 4.5), (x, 0, 4.5))}" fill="#fff" opacity=".13"/>'
    # Lamps shine back from the polished mat.
    out += glow("sh", [(0, "#ffffff", .34), (1, "#ffffff", 0)]) + glow("dk", [(0, NAVY, 0), (.62, NAVY, 0), (1, NAVY, .45)], r=.62)
    for x in (150, 450, 750, 1050, 1350):
        out += f'<ellipse cx="{750 + (x - 750) * .86}" cy="{HEIGHT - 196}" rx="105" ry="40" fill="url(#sh)"/>'
    out += f'<path d="{court_lines()}" fill="#fff"/>'
    out += box(0, top, WIDTH, HEIGHT - top, "url(#dk)")

    b0, b1 = project(0, 0, BOARD_Z)[1], project(0, BOARD_HEIGHT, BOARD_Z)[1]
    out += fade("bs", [(0, NAVY, .5), (1, NAVY, 0)]) + box(0, b0, WIDTH, 13, "url(#bs)")
    out += fade("bo", list(h["boards"])) + box(0, b1, WIDTH, b0 - b1, "url(#bo)")
    for i in range(5):
        x = 150 + i * 300
        out += f'<path d="M{x - 150} {b1}h16l-16 {b0 - b1}h-16zM{x - 126} {b1}h7l-16 {b0 - b1}h-7z" fill="#fff" opacity=".5"/>'
        if name != "Training":
            out += f'<g transform="translate({x - 66} {(b0 + b1) / 2}) rotate(-30) scale(.42)" opacity=".55">{shuttle("q%d" % i)}</g>'
            out += (f'<text x="{x + 26}" y="{b0 - 15}" font-family="Bebas Neue" font-weight="bold" font-size="36" '
                    f'text-anchor="middle" letter-spacing="2" fill="#fff">{("BADMINTON", "SMASH!")[i % 2]}</text>')
    out += box(0, b1 - 4, WIDTH, 5, mix(h["boards"][0], "#ffffff", .6)) + box(0, b1, WIDTH, 16, "#fff", 'opacity=".13"')
    out += box(0, b0 - 5, WIDTH, 5, mix(h["boards"][1], NAVY, .5))
    return out


SKINS = ("#f3c9a0", "#e0a878", "#b97a4c", "#8a5634", "#f7d7b8")
HAIR = ("#2b1c18", "#4a2c1c", "#1a1a24", "#8a5a2a", "#d8a84a", "#5a3a6a")
SHIRTS = ("#ff5a4e", "#ffc62e", "#35a8ff", "#46cf5a", "#ffffff", "#b56bff", "#ff8f2e", "#2f5fc0", "#ff7ab0", "#24c4b8")


def crowd(row):
    """One row of the crowd across the hall, alone, so that rows can bob against each other; and where
    its seats lie."""
    r = random.Random(row * 7 + 3)
    z, y = ROWS[row]
    s, seat = scale_at(z), project(0, y, z)[1]
    out, x = "", -10.0
    while x < WIDTH + 20:
        skin, hair, shirt = r.choice(SKINS), r.choice(HAIR), r.choice(SHIRTS)
        skin, hair, shirt = (mix(c, "#1c3468", .5 + .06 * row) for c in (skin, hair, shirt))
        lift, w = r.uniform(0, 5), .25 * s
        px, py = x + r.uniform(-3, 3), seat - .52 * s - lift
        pose = r.random()
        if pose < .30:       # both arms up
            for side in (-1, 1):
                out += f'<path d="M{px + side * w * .8:.1f} {py + 8:.1f}l{side * 7} {-.42 * s:.1f}" stroke="{skin}" stroke-width="{s * .10:.1f}" stroke-linecap="round"/>'
                if pose < .12:
                    out += f'<rect x="{px + side * (w * .8 + 9) - 4:.1f}" y="{py - .62 * s:.1f}" width="8" height="20" rx="4" fill="{mix(r.choice(SHIRTS), "#1c3468", .5)}" transform="rotate({side * 14} {px + side * w:.1f} {py:.1f})"/>'
        elif pose < .36:     # a flag
            out += f'<path d="M{px + w:.1f} {py + 10:.1f}l8 {-.72 * s:.1f}" stroke="#e8eefc" stroke-width="3"/><path d="M{px + w + 8:.1f} {py + 10 - .72 * s:.1f}q12 -6 20 0t18 0v20q-9 5 -18 0t-20 0z" fill="{mix(r.choice(SHIRTS), "#1c3468", .5)}"/>'
        out += f'<path d="M{px - w:.1f} {seat + 40:.1f}V{py + w * .7:.1f}q0 {-w * .8:.1f} {w:.1f} {-w * .8:.1f}t{w:.1f} {w * .8:.1f}V{seat + 40:.1f}z" fill="{shirt}"/>'
        out += f'<path d="M{px - w:.1f} {py + w * .7:.1f}q0 {-w * .8:.1f} {w:.1f} {-w * .8:.1f}t{w:.1f} {w * .8:.1f}" stroke="#fff" stroke-opacity=".22" stroke-width="2" fill="none"/>'
        head = .145 * s
        hy = py - head * .9
        out += f'<circle cx="{px:.1f}" cy="{hy:.1f}" r="{head:.1f}" fill="{skin}"/>'
        out += f'<path d="M{px - head * 1.08:.1f} {hy + 1:.1f}a{head * 1.08:.1f} {head * 1.1:.1f} 0 0 1 {head * 2.16:.1f} 0q{-head:.1f} {-head * .9:.1f} {-head * 2.16:.1f} 0z" fill="{hair}"/>'
        if r.random() < .5:
            out += f'<path d="M{px - head * .4:.1f} {hy + head * .42:.1f}q{head * .4:.1f} {head * .42:.1f} {head * .8:.1f} 0z" fill="#c9d3e8"/>'
        x += s * r.uniform(.52, .62)
    return out, seat


def whole(name, h):
    """Wall, crowd and floor, as a match shows them."""
    return back(name, h) + "".join(crowd(row)[0] for row in reversed(range(h["rows"]))) + front(name, h)


def pictures():
    for name, hall in HALLS.items():
        yield f"GameBg/Arena{name}-Back.png", svg(WIDTH, HEIGHT - BACK_FROM, back(name, hall))
        yield f"GameBg/Arena{name}-Front.png", svg(WIDTH, FRONT_HEIGHT, front(name, hall), view=(0, HEIGHT - FRONT_HEIGHT, WIDTH, FRONT_HEIGHT))
    for row in range(len(ROWS)):
        people, seat = crowd(row)
        yield f"GameBg/Crowd{row + 1}.png", svg(WIDTH, 130, people, view=(0, seat - 88, WIDTH, 130))


if __name__ == "__main__":
    for row in range(len(ROWS)):
        print(f"Crowd{row + 1}: lower edge at window y {up(crowd(row)[1] + 42):.0f}")
