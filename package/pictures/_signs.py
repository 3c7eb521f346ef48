"""Signs on a field of 64 x 64 round the origin, for glyph()."""

import math

from _kit import line, ring, rounded


def path(d):
    return f'<path d="{d}"/>'


def poly(points, r=3):
    return path(rounded(points, r))


def circle(x, y, r):
    return f'<circle cx="{x}" cy="{y}" r="{r}"/>'


def hole(outer, *inner):
    """One path whose inner parts are cut out."""
    return f'<path fill-rule="evenodd" d="{outer}{"".join(inner)}"/>'


def disc(x, y, r):
    return f"M{x - r} {y}a{r} {r} 0 1 0 {2 * r} 0a{r} {r} 0 1 0 {-2 * r} 0Z"


def gear():
    points = []
    for i in range(8):
        for a, r in ((-15, 17), (-10, 24), (10, 24), (15, 17)):
            q = math.radians(i * 45 + a)
            points.append((r * math.cos(q), r * math.sin(q)))
    return hole(rounded(points, 2), disc(0, 0, 8))


def wifi(bars):
    out = circle(0, 17, 4.5)
    for i, r in enumerate((12, 22, 32)):
        if i < bars:
            d = r * math.sin(math.radians(45))
            out += line(f"M{-d:.1f} {17 - d:.1f}A{r} {r} 0 0 1 {d:.1f} {17 - d:.1f}", 6)
    return f'<g transform="translate(0 -2)">{out}</g>'


SPEAKER = path("M-24 -8h9l13 -11q3 -2 3 2v34q0 4 -3 2l-13 -11h-9q-3 0 -3 -3v-10q0 -3 3 -3z")
NOTE = path("M-10 -20l28 -6v33a8 7 0 1 1 -6 -6.700v-16l-16 3.500v24a8 7 0 1 1 -6 -6.700z")
SLASH = line("M-22 -22L22 22", 6)
PERSON = circle(0, -11, 11) + path("M-22 24q0 -20 22 -20t22 20q0 2 -2 2h-40q-2 0 -2 -2z")

SIGNS = {
    "Play": poly([(-14, -23), (24, 0), (-14, 23)], 6),
    "Continue": poly([(-25, -20), (0, 0), (-25, 20)], 4) + poly([(0, -20), (25, 0), (0, 20)], 4),
    "Pause": poly([(-18, -22), (-5, -22), (-5, 22), (-18, 22)], 4) + poly([(5, -22), (18, -22), (18, 22), (5, 22)], 4),
    "Back": poly([(-26, 0), (-2, -23), (-2, -10), (24, -10), (24, 10), (-2, 10), (-2, 23)], 4),
    "Quit": line("M4 -20h-20q-4 0 -4 4v32q0 4 4 4h20", 7)
    + poly([(26, 0), (10, -14), (10, -5), (-8, -5), (-8, 5), (10, 5), (10, 14)], 2),
    "Settings": gear(),
    "Sound": SPEAKER + line("M9 -8q6 8 0 16", 5) + line("M17 -15q12 15 0 30", 5),
    "SoundOff": SPEAKER + line("M10 -8l14 16m0 -16l-14 16", 5.5),
    "Music": NOTE,
    "MusicOff": f'<g opacity="1">{NOTE}</g>' + SLASH,
    "Language": hole(disc(0, 0, 24), disc(0, 0, 19)) + line("M-22 0h44M0 -22v44M-18 -12h36M-18 12h36", 3.2)
    + line("M0 -22q-18 22 0 44M0 -22q18 22 0 44", 3.2),
    "Trophy": path("M-15 -24h30v14q0 16 -11 20v6h8q3 0 3 3v5h-30v-5q0 -3 3 -3h8v-6q-11 -4 -11 -20z")
    + line("M-15 -18h-9q0 17 11 18M15 -18h9q0 17 -11 18", 4.5),
    "Shop": path("M-26 -22h7q3 0 4 3l1.500 5h37l-5 20q-1 3 -4 3h-24l-9 -25h-8z") + circle(-7, 18, 5.5) + circle(13, 18, 5.5),
    "Star": poly(ring(0, 2, 27, 5, inner=12.5), 3),
    "Lock": hole("M-19 -3q0 -3 3 -3h32q3 0 3 3v24q0 4 -4 4h-30q-4 0 -4 -4z", disc(0, 7, 4.5), "M-2 9h4l1.500 8h-7z")
    + line("M-11 -6v-7q0 -10 11 -10t11 10v7", 6.5),
    "Info": circle(0, -19, 6) + poly([(-9, -8), (5.5, -8), (5.5, 16), (10, 16), (10, 24), (-10, 24), (-10, 16), (-4.5, 16), (-4.5, 0), (-9, 0)], 1.5),
    "Help": line("M-11 -11q0 -11 11 -11t11 10q0 6 -6 9.500t-5 8.500", 8) + circle(0, 20, 5.2),
    "Tick": line("M-20 2l13 13L20 -14", 11),
    "Cross": line("M-16 -16L16 16M16 -16L-16 16", 11),
    "Plus": line("M-19 0H19M0 -19V19", 11),
    "Minus": line("M-19 0H19", 11),
    "Left": line("M9 -20L-11 0L9 20", 11),
    "Right": line("M-9 -20L11 0L-9 20", 11),
    "Wifi": wifi(3), "Wifi2": wifi(2), "Wifi1": wifi(1), "WifiOff": wifi(3) + SLASH,
    "Retry": line("M15 -13A20 20 0 1 0 20 3", 7.5) + poly([(22, -25), (23, -5), (4, -8)], 2),
    "Home": path("M0 -25L26 -2q2 3 -2 3h-5v19q0 3 -3 3h-9v-13h-14v13h-9q-3 0 -3 -3v-19h-5q-4 0 -2 -3z"),
    "Share": circle(-15, 0, 8) + circle(14, -16, 8) + circle(14, 16, 8) + line("M14 -16L-15 0L14 16", 5),
    "Person": PERSON,
    "People": f'<g transform="translate(-13 1) scale(.72)">{PERSON}</g><g transform="translate(13 1) scale(.72)">{PERSON}</g>',
    "Gift": path("M-24 -12h21v9h-21zM3 -12h21v9h-21zM-21 1h18v23h-15q-3 0 -3 -3zM3 1h18v20q0 3 -3 3h-15z")
    + line("M0 -13q-16 0 -14 -8t14 8q16 0 14 -8t-14 8", 4.5),
    "Mail": path("M-25 -17h50l-25 20z") + path("M-26 -11l26 21l26 -21v25q0 4 -4 4h-44q-4 0 -4 -4z"),
    "Link": line("M-4 4q-6 -6 0 -12l8 -8q6 -5 12 0t0 12l-4 4M4 -4q6 6 0 12l-8 8q-6 5 -12 0t0 -12l4 -4", 6.5),
    "Racket": f'<g transform="rotate(40)">' + '<path fill-rule="evenodd" d="M0 -31a14 17 0 1 0 .1 0zM0 -26a9.500 12.500 0 1 1 -.1 0z"/>'
    + line("M-4 -25v22M4 -25v22M-9 -18h18M-9 -10h18", 1.8) + line("M0 4V14", 4) + line("M0 14V29", 7) + "</g>",
    "Bolt": poly([(6, -28), (-17, 4), (-3, 4), (-7, 28), (17, -6), (3, -6)], 2),
    "Heart": path("M0 23C-38 -3 -22 -26 -8 -22Q-2 -20 0 -13Q2 -20 8 -22C22 -26 38 -3 0 23z"),
    "Medal": path("M-16 -27h11l5 12l5 -12h11l-9 20h-14z") + hole(disc(0, 9, 17), disc(0, 9, 10)) + circle(0, 9, 6),
    "Clock": hole(disc(0, 0, 24), disc(0, 0, 17.5)) + line("M0 -11V1L8 7", 5),
    "Eye": hole("M-28 0Q0 -32 28 0Q0 32 -28 0Z", disc(0, 0, 11)) + circle(0, 0, 6),
    "Search": hole(disc(-5, -5, 18), disc(-5, -5, 11.5)) + line("M10 10L22 22", 8.5),
    "Chat": path("M-26 -16q0 -6 6 -6h40q6 0 6 6v20q0 6 -6 6h-22l-14 13v-13h-4q-6 0 -6 -6z"),
    "Video": path("M-26 -14q0 -5 5 -5h27q5 0 5 5v28q0 5 -5 5h-27q-5 0 -5 -5z") + poly([(14, -4), (27, -14), (27, 14), (14, 4)], 2),
    "Swap": poly([(-26, -9), (8, -9), (8, -20), (26, -3), (-26, -3)], 1.5) + poly([(26, 9), (-8, 9), (-8, 20), (-26, 3), (26, 3)], 1.5),
    "Versus": poly([(-28, -15), (-19, -15), (-14, 5), (-9, -15), (0, -15), (-10, 17), (-18, 17)], 1.5)
    + line("M21 -9q-5 -5 -11 -2t0 9t5 11t-12 0", 7),
}
