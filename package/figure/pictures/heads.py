"""Hair and what is worn on it, over the faces of body.py. A head's outline is (39..123, 36..124) here,
the eyes look out from about (96, 88), the ear lies at (47, 89)."""

from _canvas import CANVAS, HAIR
from _drawing import Drawing, INK, items, light, shade, star

HAIRS = {"black": "#33303f", "yellow": "#ffc93c", "orange": "#f0692b"}

# From the brow over the top and the back of the head to the nape, then round the ear.
SHORT = ("M125 78 C126 52 112 30 82 30 C50 28 32 52 34 82 C35 98 40 108 48 114 C50 106 47 100 45 94 "
         "C42 84 50 76 56 82 C60 86 60 90 62 94 C68 88 70 80 71 70 C84 74 100 70 108 62 C114 66 121 70 125 78 Z")
# Without a hat on it: hers with locks at the temples, his swept up in front, with a tuft at the crown.
LOCKS = ("M124 86 C131 68 130 50 120 40 C124 38 127 35 128 30 C119 31 110 28 102 25 C84 18 62 20 50 32 C36 42 30 62 33 86 C35 98 38 106 43 112 "
         "C46 102 46 90 49 80 C54 84 58 93 57 106 C64 97 69 86 71 73 C79 80 97 77 104 61 C106 72 113 79 119 81 "
         "C121 88 120 95 117 102 C122 98 124 92 124 86 Z")
STYLED = ("M124 81 C129 66 128 55 123 47 C128 45 132 40 133 33 C123 36 114 32 106 27 C92 18 70 18 57 26 C51 23 45 22 38 25 "
          "C42 28 43 32 42 37 C33 47 30 60 32 75 C28 77 25 80 21 85 C27 85 31 87 34 92 C36 102 41 109 49 115 "
          "C50 106 47 100 45 94 C42 84 50 76 56 82 C60 86 60 90 62 94 C68 88 70 80 71 69 C77 74 84 75 91 72 "
          "C92 75 92 78 90 82 C99 77 105 70 107 62 C110 70 117 77 124 81 Z")
TOP = ("M125 76 C126 52 112 30 82 30 C50 28 32 52 35 84 C38 92 41 94 45 90 C43 80 50 74 56 80 C60 84 60 88 62 92 "
       "C68 86 70 78 71 70 C84 74 100 70 108 62 C114 66 121 70 125 76 Z")
FRINGE = ("M125 80 C127 50 112 28 82 28 C50 27 31 52 34 84 C35 94 38 100 42 104 C44 92 46 80 54 76 C60 82 60 92 60 100 "
          "C68 92 72 82 73 70 C80 76 96 74 103 60 C106 70 116 74 125 80 Z")


def strands(d, colour, lines):
    for line in lines:
        d.line(line, shade(colour, .45), 2, 'opacity=".55"')


def gloss(d, colour):
    d.line("M58 50 C66 41 78 38 90 40", light(colour, .5), 5, 'opacity=".65"')
    d.line("M99 43 L103 45", light(colour, .5), 5, 'opacity=".65"')


def hang(d, shape, colour, lines=()):
    """What hangs behind the head."""
    with d.moved(HAIR["back"][0]):
        d.solid(shape, colour, depth=(5, -2))
        strands(d, colour, lines)


PONYTAIL = "M44 62 C26 52 8 62 8 86 C7 106 14 122 26 130 C24 116 28 112 34 104 C44 92 50 78 44 62 Z"
BOB = "M40 60 C28 78 26 104 34 126 C46 132 60 130 66 120 L70 80 Z"
LONG = ("M44 52 C22 62 24 92 16 112 C10 126 12 136 4 144 C14 146 20 144 24 140 C24 146 22 150 18 154 C30 154 38 150 42 144 "
        "C44 148 44 150 42 154 C58 150 68 138 72 122 C76 106 74 96 72 84 Z")


def man(d, hair, shape):
    d.solid(STYLED if shape in ("short", "headband") else SHORT, hair, depth=(6, -3))
    gloss(d, hair)
    strands(d, hair, ["M44 70 C48 58 54 52 60 50", "M84 62 C94 60 100 54 104 48"])


def woman(d, hair, shape, back=PONYTAIL):
    d.solid(LOCKS if shape == "short" else FRINGE, hair, depth=(6, -3))
    gloss(d, hair)
    strands(d, hair, ["M48 70 C50 58 58 50 66 48", "M78 68 C90 66 98 56 100 46"])
    hang(d, back, hair, ["M22 74 C16 88 18 104 22 116"] if back is PONYTAIL else [])


def head(hair, male, first, second, shape):
    d = Drawing(*CANVAS["hair"][:2])
    base = man if male else woman
    if shape == "short":
        if male:
            man(d, hair, shape)
        else:
            woman(d, hair, shape)
            with d.moved(HAIR["back"][0]):
                d.line("M44 60 L40 72", "#ff5a4e", 8)
    elif shape == "headband":
        if not male:
            woman(d, hair, shape, BOB)
        else:
            man(d, hair, shape)
        band = "M34 72 C50 58 104 52 125 68 L126 80 C106 64 56 68 35 86 Z"
        d.solid(band, first, lambda d: d.line("M34 80 C52 63 104 58 126 74", second, 3))
        # Its knot and ends
        with d.moved(HAIR["back"][0]):
            d.solid("M38 74 C24 70 14 76 6 90 C16 88 18 92 18 100 C28 96 36 88 40 82 Z", first)
    elif shape == "cap":
        base(d, hair, shape)
        d.solid("M33 72 C32 42 52 20 84 20 C110 21 124 38 125 60 C106 52 60 54 33 72 Z", first, depth=(6, -3))
        d.line("M82 20 C94 28 98 40 98 54", shade(first, .5), 2, 'opacity=".5"')
        d.solid("M78 58 C96 48 122 48 126 52 C144 54 155 64 154 70 C134 66 100 62 78 66 Z", second, depth=(3, -3))
        d.path(star(64, 44, 10), second)
        d.ellipse(84, 20, 5, 3.5, second)
    elif shape == "spiky":
        d.solid("M125 78 C124 66 121 62 132 50 C124 51 120 48 117 46 C120 36 120 28 124 18 C112 22 106 26 100 30 "
                "C98 20 94 12 86 6 C82 14 76 20 72 28 C64 22 54 18 42 18 C46 26 46 32 46 38 C36 36 28 38 20 42 "
                "C28 48 32 54 33 62 C26 66 22 72 18 80 C26 80 32 84 35 90 C36 102 40 110 48 114 C50 106 47 100 45 94 "
                "C42 84 50 76 56 82 C60 86 60 90 62 94 C68 88 70 80 71 70 L82 76 L88 66 L98 72 L106 60 L114 70 Z", hair, depth=(6, -3))
        gloss(d, hair)
        if not male:
            d.solid("M60 46 C52 34 44 40 46 48 C40 54 48 62 56 54 C62 62 72 56 66 48 C72 40 66 34 60 46 Z", "#ff5a9e", depth=(2, -1))
            hang(d, BOB, hair)
    elif shape == "visor":
        base(d, hair, shape)
        d.solid("M33 74 C50 56 104 50 124 62 L125 74 C104 60 56 66 35 88 Z", second)
        d.solid("M76 62 C96 50 122 52 127 58 C146 62 156 74 154 80 C134 74 100 70 76 74 Z", first, depth=(3, -3))
    elif shape == "curly":
        bumps = [(118, 66, 11), (104, 46, 15), (82, 36, 17), (58, 42, 17), (42, 60, 15), (38, 82, 13), (42, 100, 11), (80, 60, 14), (100, 60, 12), (62, 64, 13)]
        blob = " ".join(f"M{x - r} {y} a{r} {r} 0 1 1 {2 * r} 0 a{r} {r} 0 1 1 {-2 * r} 0 Z" for x, y, r in bumps)
        d.solid(blob, hair, depth=(5, -3))
        for x, y, r in bumps:
            d.line(f"M{x - r * .5} {y - r * .1} a{r * .55} {r * .55} 0 0 1 {r * .9} {-r * .25}", light(hair, .3), 2.4, 'opacity=".7"')
        if not male:
            back = " ".join(f"M{x - r} {y} a{r} {r} 0 1 1 {2 * r} 0 a{r} {r} 0 1 1 {-2 * r} 0 Z"
                            for x, y, r in [(32, 80, 18), (26, 104, 19), (36, 124, 18), (56, 120, 16)])
            hang(d, back, hair)
    elif shape == "topknot":
        d.solid("M62 26 C56 6 102 2 100 24 C100 36 66 38 62 26 Z", hair, depth=(5, -3))
        d.solid(TOP, hair, depth=(6, -3))
        strands(d, hair, ["M50 72 C56 52 68 40 80 34", "M74 68 C78 52 82 42 84 34", "M106 60 C104 48 96 38 88 34"])
        d.solid("M66 27 C74 34 92 33 98 25 L99 32 C90 40 74 40 66 34 Z", first)
        if not male:
            d.line("M116 78 C120 86 120 96 117 104", hair, 5)
    elif shape == "beanie":
        base(d, hair, shape)
        d.ellipse(78, 14, 12, 11, second)
        d.ellipse(81, 11, 7, 6, light(second, .5))
        d.solid("M32 74 C30 40 50 18 82 18 C112 20 126 42 126 66 Z", first, lambda d: [
            d.line(f"M{40 + i * 13} 80 Q{50 + i * 10} 40 {76 + i * 2} 16", shade(first, .4), 2.2) for i in range(7)], depth=(6, -3))
        d.solid("M29 72 C54 56 104 50 128 62 L129 76 C104 64 56 68 32 88 Z", second)
    elif shape == "headphones":
        base(d, hair, shape)
        d.line("M46 86 C34 44 56 22 84 22 C100 22 110 28 116 38", INK, 12)
        d.line("M46 86 C34 44 56 22 84 22 C100 22 110 28 116 38", first, 7)
        d.line("M44 62 C46 42 62 28 82 27", second, 2.2)
        d.solid("M36 76 C36 68 60 68 62 78 C64 92 62 104 54 106 C42 108 34 96 36 76 Z", first, depth=(3, -2))
        d.ellipse(50, 89, 8, 10, second)
        d.ellipse(50, 89, 4, 5.5, first)
    elif shape == "crown":
        base(d, hair, shape)
        d.solid("M40 54 L34 18 L56 34 L74 6 L92 30 L118 14 L118 50 C98 40 62 42 40 54 Z", first, depth=(5, -3))
        d.solid("M40 54 C62 42 98 40 118 50 L118 40 C98 30 62 32 39 44 Z", light(first, .35))
        for x, y, r in ((60, 42, 4), (80, 37, 5.5), (101, 40, 4)):
            d.ellipse(x, y, r, r, second)
            d.ellipse(x + 1.5, y - 1.5, r * .35, r * .35, "#ffffff")
        for x, y in ((34, 18), (74, 6), (118, 14)):
            d.ellipse(x, y, 5, 5, light(first, .4))
    elif shape == "long":
        d.solid(LOCKS, hair, depth=(6, -3))
        gloss(d, hair)
        strands(d, hair, ["M48 70 C50 58 58 50 66 48", "M78 68 C90 66 98 56 100 46"])
        hang(d, BOB if male else LONG, hair, [] if male else ["M34 80 C28 100 30 120 24 140", "M50 90 C48 110 50 126 44 146"])
    else:
        raise ValueError(f'no look "{shape}" for a head')
    return d.svg()


def pictures():
    for item in items("Head"):
        for name, colour in HAIRS.items():
            yield f"equips/Heads/M-{name}-{item['Name']}.png", head(colour, True, *item["look"])
            yield f"equips/Heads/F-{name}-{item['Name']}.png", head(colour, False, *item["look"])
