"""Solid, coloured things on a field of 100 x 100 round the origin: money, chests, clothes, medals."""

from _kit import *
from _kit import shuttle
from _signs import SIGNS, disc

GOLD = ("#fff3a0", "#ffc21e", "#e88a06")
STEEL = ("#ffffff", "#c7d6ea", "#7f97ba")
SKY = ("#b8f2ff", "#35b8ff", "#1268dc")
GRASS = ("#b6f58a", "#3ccf4e", "#138a3c")
ROSE = ("#ffb0a0", "#ff5348", "#b91733")
PLUM = ("#e6c2ff", "#a558f5", "#5a22b8")
WOOD = ("#e9ae6a", "#b06f34", "#6e3d18")
INK = ("#5a76ac", "#2c4680", "#152650")


def tint(colours, angle=90):
    """A gradient of its own name, and the reference to it."""
    name = "c" + "".join(colours).replace("#", "") + f"a{angle}".replace("-", "m")
    return fade(name, list(colours), angle), f"url(#{name})"


def solid(*parts, outline=3.4, shine=""):
    """Parts are (path, colours[, angle]); the navy outline runs round all of them together."""
    edge = "".join(f'<path d="{p[0]}" fill-rule="evenodd"/>' for p in parts)
    out = (f'<g fill="{NAVY}" stroke="{NAVY}" stroke-width="{2 * outline}" stroke-linejoin="round">'
           f'<g transform="translate(0 3)">{edge}</g>{edge}</g>')
    for p in parts:
        defs, ref = tint(p[1], *p[2:3])
        out += defs + f'<path d="{p[0]}" fill="{ref}" fill-rule="evenodd"/>'
    if shine:
        out += f'<path d="{shine}" fill="none" stroke="#fff" stroke-width="4" stroke-linecap="round" opacity=".75"/>'
    return out


def at(x, y, size, thing, turn=0):
    return f'<g transform="translate({x} {y}) rotate({turn}) scale({size})">{thing}</g>'


def rect(x, y, w, h, r=6):
    return rounded([(x, y), (x + w, y), (x + w, y + h), (x, y + h)], r)


def coin():
    star = rounded(ring(0, 1, 19, 5, inner=9), 2)
    return solid((disc(0, 0, 40), GOLD), (disc(0, 0, 31), ("#f0a010", "#ffd23c")), outline=3.6) + \
        fade("cst", ["#fffbe0", "#ffe06a"]) + \
        f'<path d="{star}" fill="#b86a00" transform="translate(0 2.500)"/><path d="{star}" fill="url(#cst)"/>' + \
        '<path d="M-30 -18A35 35 0 0 1 -8 -34" fill="none" stroke="#fff" stroke-width="4.500" stroke-linecap="round" opacity=".85"/>'


def coins():
    return at(-19, 17, .62, coin()) + at(20, 19, .62, coin()) + at(1, -13, .74, coin())


def diamond():
    top, left, mid, right = "M-24 -28H24L40 -8H-40Z", "M-40 -8H-15L0 36Z", "M-15 -8H15L0 36Z", "M15 -8H40L0 36Z"
    return solid((top, ("#e8fbff", "#7fe0ff")), (left, ("#4fc6ff", "#1a86ee")), (mid, ("#a8ecff", "#37a8ff")), (right, ("#2c9cf5", "#0f5fd0"))) + \
        '<path d="M-24 -28L-15 -8L0 -28L15 -8L24 -28" fill="none" stroke="#fff" stroke-width="2.500" opacity=".8" stroke-linejoin="round"/><path d="M-28 -2L-8 24" stroke="#fff" stroke-width="4" opacity=".5" stroke-linecap="round"/>'


def ticket():
    body = "M-42 -24H42V-9a9 9 0 0 0 0 18V24H-42V9a9 9 0 0 0 0 -18Z"
    return f'<g transform="rotate(-14)">{solid((body, ("#ffb45a", "#ff5f3a", "#d42c3a")))}' \
        '<path d="M21 -20V20" stroke="#fff" stroke-width="3" stroke-dasharray="5 5" opacity=".9"/>' \
        '<path d="M-36 -19H36" stroke="#fff" stroke-width="3" opacity=".45" stroke-linecap="round"/>' + at(-10, 0, .5, glyph(SIGNS["Star"], outline=0, drop=0)) + "</g>"


def piece(colours=SKY):
    """A spare part: what equipment is upgraded with."""
    shape = ("M-32 -18Q-32 -26 -24 -26H-9Q-13 -42 0 -42Q13 -42 9 -26H24Q32 -26 32 -18V-5Q46 -9 46 4Q46 16 32 12V26Q32 34 24 34H-24Q-32 34 -32 26V12"
             "Q-20 16 -20 4Q-20 -9 -32 -5Z")
    return solid((shape, colours), shine="M-23 -17H-12") + at(8, 6, .5, glyph(SIGNS["Bolt"], outline=0, drop=0))


def straps(metal, y, h):
    defs, ref = tint(metal)
    return defs + f'<path d="M-32 {y}h11v{h}h-11zM21 {y}h11v{h}h-11z" fill="{ref}"/>'


def chest_box(wood, metal=GOLD, gem=SKY, grand=0, stripes=False):
    """A chest without its lid; grander ones get wings of metal."""
    wings = [("M-38 -14L-52 -34L-46 -8L-54 4L-40 8ZM38 -14L52 -34L46 -8L54 4L40 8Z", metal)] if grand > 1 else []
    out = solid(*wings, (rect(-42, 0, 84, 38, 7), wood))
    if stripes:
        out += '<path d="M-14 8h10l-12 29h-10zM8 8h10l-12 29h-10z" fill="#fff" opacity=".6"/>'
    defs, ref = tint(metal)
    return out + straps(metal, 3, 35) + defs + f'<path d="M-42 2H42V9H-42Z" fill="{ref}"/><path d="M-42 9H42V13H-42Z" fill="{NAVY}" opacity=".3"/>'


def chest_lid(wood, metal=GOLD, gem=SKY, grand=0, stripes=False):
    """Lies on the box; the grandest wear a crown."""
    crown = [("M-18 -30L-22 -50L-9 -38L0 -54L9 -38L22 -50L18 -30Z", GOLD)] if grand > 2 else []
    out = solid(*crown, ("M-44 3V-8Q-44 -34 -18 -34H18Q44 -34 44 -8V3Z", wood))
    if stripes:
        out += '<path d="M-6 -34h10l-15 37h-10zM16 -34h4q6 0 11 3l-13 34h-10z" fill="#fff" opacity=".6"/>'
    defs, ref = tint(metal)
    out += straps(metal, -31, 34) + defs + f'<path d="M-44 -4H44V3H-44Z" fill="{ref}"/>'
    out += '<path d="M-36 -16Q-32 -27 -18 -28" stroke="#fff" stroke-width="4" fill="none" opacity=".5" stroke-linecap="round"/>'
    return out + solid((rounded(ring(0, 3, 15, 6), 3), metal), outline=2) + solid((disc(0, 3, 7.5), gem), outline=1)


def chest_open(wood, metal=GOLD, gem=SKY, grand=0, stripes=False):
    """The lid standing open behind the box, and the dark inside."""
    crown = [("M-16 -58L-20 -74L-8 -65L0 -78L8 -65L20 -74L16 -58Z", GOLD)] if grand > 2 else []
    dark = (wood[2], wood[1])
    return solid(*crown, ("M-44 0V-36Q-44 -62 -20 -62H20Q44 -62 44 -36V0Z", metal), ("M-37 0V-34Q-37 -55 -18 -55H18Q37 -55 37 -34V0Z", dark)) + \
        f'<path d="M-37 4V-12H37V4Z" fill="{NAVY}" opacity=".75"/><path d="M-30 -36Q-28 -48 -16 -49" stroke="#fff" stroke-width="3" fill="none" opacity=".35" stroke-linecap="round"/>'


def chest(*look, **more):
    return chest_box(*look, **more) + chest_lid(*look, **more)


def paper_of(gold):
    return ("#ffd95a", "#f0a010", "#b86a08") if gold else ("#ff6a58", "#d9263a", "#8f1030")


def packet_box(gold):
    """An envelope of red or golden paper with money in it."""
    return solid((rect(-32, -42, 64, 84, 8), paper_of(gold))) + at(0, 12, .42, coin())


def packet_lid(gold):
    return solid(("M-32 -38Q-32 -42 -26 -42H26Q32 -42 32 -38Q0 4 -32 -38Z", ROSE if gold else GOLD), outline=2)


def packet_open(gold):
    return solid(("M-31 -36Q0 -82 31 -36Z", ROSE if gold else GOLD), ("M-27 -34H27V-46H-27Z", ("#fffbe8", "#ffe9a0")))


def packet(gold):
    return packet_box(gold) + packet_lid(gold)


def gift(box_colours=ROSE, ribbon=GOLD):
    return solid(("M0 -22C-40 -20 -34 -48 -18 -44Q-6 -41 0 -22Q6 -41 18 -44C34 -48 40 -20 0 -22Z", ribbon), (rect(-36, -8, 72, 48, 5), box_colours),
                 (rect(-42, -23, 84, 20, 5), box_colours), (rect(-9, -23, 18, 63, 1), ribbon), shine="M-34 -16H-20")


def shirt(colours=SKY):
    return solid(("M-18 -36Q0 -24 18 -36L44 -20L34 2L24 -3V36Q0 42 -24 36V-3L-34 2L-44 -20Z", colours), ("M-18 -36Q0 -24 18 -36L12 -39Q0 -33 -12 -39Z", STEEL)) + \
        '<path d="M-24 12L24 -8V4L-24 24Z" fill="#fff" opacity=".85"/><path d="M-34 -19L-24 -25" stroke="#fff" stroke-width="4" stroke-linecap="round" opacity=".6"/>'


def shorts(colours=SKY):
    return solid(("M-30 -30H30L40 32H6L0 2L-6 32H-40Z", colours), (rect(-31, -34, 62, 12, 4), STEEL)) + '<path d="M-29 -20L-37 30H-30L-23 -20ZM29 -20L37 30H30L23 -20Z" fill="#fff" opacity=".75"/>'


def socks():
    one = "M-10 -34H10V8L26 18Q32 30 20 32H2Q-10 30 -10 16Z"
    return at(-16, -2, .98, solid((one, STEEL), ("M-10 -27H10V-20H-10ZM-10 -15H10V-8H-10Z", SKY))) + at(12, 6, .98, solid((one, STEEL), ("M-10 -27H10V-20H-10ZM-10 -15H10V-8H-10Z", SKY)))


def shoe(colours=SKY):
    return solid(("M-40 -18Q-30 -10 -16 -26L2 -8Q14 2 34 6Q46 10 44 24H-42Q-46 0 -40 -18Z", colours), ("M-43 22H45Q46 34 36 34H-36Q-44 34 -43 22Z", STEEL)) + \
        '<path d="M-12 -15l9 -7M-4 -8l9 -7M4 -1l9 -6" stroke="#fff" stroke-width="4.500" stroke-linecap="round"/><path d="M-36 10Q-8 16 14 14" stroke="#fff" stroke-width="5" fill="none" opacity=".8" stroke-linecap="round"/>'


def racket(frame=ROSE):
    strings = "".join(f"M{x} -44V2" for x in range(-16, 17, 8)) + "".join(f"M-22 {y}H22" for y in range(-36, 2, 8))
    return ('<g transform="rotate(38) translate(0 -4)"><ellipse cx="0" cy="-21" rx="21" ry="25" fill="#dff0ff" opacity=".35"/>'
            f'<path d="{strings}" stroke="#fff" stroke-width="1.500" opacity=".9"/>'
            + solid(("M0 -52a27 31 0 1 0 .1 0zM0 -46a20 25 0 1 1 -.1 0z", frame), ("M-3 8H3V28H-3Z", STEEL), (rect(-5, 26, 10, 28, 3), INK), outline=2.8) + "</g>")


def head(hair=("#7a4a2a", "#3a2014"), woman=False, skin=("#ffe0bd", "#f0b88a")):
    tail = [("M-26 -18Q-48 10 -30 34Q-14 24 -16 -6ZM26 -18Q48 10 30 34Q14 24 16 -6Z", hair)] if woman else []
    face = "M-27 -14Q-27 34 0 36Q27 34 27 -14Z"
    top = ("M-32 -2Q-38 -42 0 -44Q38 -42 32 -2Q26 -4 24 -16Q4 -8 -10 -20Q-18 -10 -24 -12Q-28 -4 -32 -2Z")
    out = solid(*tail, ("M-33 2a8 8 0 1 0 8 -6zM33 2a8 8 0 1 1 -8 -6z", skin), (face, skin), (top, hair))
    out += f'<path d="M-29 -17Q0 -27 29 -17L28 -26Q0 -36 -28 -26Z" fill="{"#ff6aa0" if woman else "#1a86ee"}"/>'
    out += f'<ellipse cx="-11" cy="4" rx="4" ry="5.500" fill="{NAVY}"/><ellipse cx="11" cy="4" rx="4" ry="5.500" fill="{NAVY}"/><path d="M-8 19Q0 27 8 19Z" fill="#fff" stroke="{NAVY}" stroke-width="2" stroke-linejoin="round"/>'
    return out + '<circle cx="-9.500" cy="2" r="1.500" fill="#fff"/><circle cx="12.500" cy="2" r="1.500" fill="#fff"/>'


def star(colours=GOLD):
    return solid((rounded(ring(0, 3, 46, 5, inner=22), 5), colours), shine="M-9 -20L-2 -33")


def medal(colours, number=""):
    text = f'<text y="27" text-anchor="middle" font-family="Bebas Neue" font-weight="bold" font-size="34" fill="{NAVY}" opacity=".75">{number}</text>'
    return solid(("M-30 -46H-8L6 -10H-14ZM30 -46H8L-6 -10H14Z", SKY), (disc(0, 14, 30), colours), (disc(0, 14, 22), colours[::-1]), shine="M-20 4Q-14 -8 -4 -9") + text


def trophy(colours=GOLD):
    return solid(("M-26 -40H26V-14Q26 12 7 18V26H16Q21 26 21 32V40H-21V32Q-21 26 -16 26H-7V18Q-26 12 -26 -14Z", colours),
                 ("M-26 -32H-44Q-44 -2 -20 2L-22 -6Q-34 -8 -35 -24H-26ZM26 -32H44Q44 -2 20 2L22 -6Q34 -8 35 -24H26Z", colours), shine="M-17 -32V-12") + at(0, -13, .36, glyph(SIGNS["Star"], outline=0, drop=0))


def padlock():
    return solid(("M-24 -6V-18Q-24 -42 0 -42Q24 -42 24 -18V-6H13V-17Q13 -31 0 -31Q-13 -31 -13 -17V-6Z", STEEL), (rect(-32, -8, 64, 46, 9), GOLD), shine="M-23 0H-8") + \
        f'<path d="M0 5a7 7 0 0 1 4 13l3 11h-14l3 -11a7 7 0 0 1 4 -13z" fill="{NAVY}"/>'


def badge(colours, sign, size=.95, radius=42):
    return solid((disc(0, 0, radius), colours), shine="M-27 -17Q-20 -29 -8 -32") + at(0, 0, size, glyph(SIGNS[sign]))


def bird(grey=False):
    out = at(0, 0, 1.02, shuttle("bd"), -45)
    return f'<g filter="url(#gy)"><filter id="gy"><feColorMatrix type="saturate" values="0"/></filter>{out}</g>' if grey else out


def drink(colours=GRASS):
    """A sportsman's bottle."""
    return solid((rect(-13, -48, 26, 16, 5), ROSE), ("M-22 -32H22Q26 -18 22 -4Q18 4 22 14V36Q22 46 12 46H-12Q-22 46 -22 36V14Q-18 4 -22 -4Q-26 -18 -22 -32Z", colours), shine="M-13 -22V-8") + \
        at(0, 16, .62, glyph(SIGNS["Bolt"], outline=0, drop=0))


def bolt():
    return solid((rounded([(9, -44), (-27, 6), (-5, 6), (-11, 44), (27, -9), (5, -9)], 4), ("#d8ff7a", "#4fd84a", "#0f9a4a")), shine="M3 -31L-12 -9")
