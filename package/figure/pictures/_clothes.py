"""The cuts of shirts, pants, socks and shoes; clothes.py and outfits.py colour them."""

from _canvas import CANVAS, SLEEVE_JOINT, SLEEVES
from _drawing import Drawing, INK, Looks, light, mix, shade
from _patterns import PATTERNS

TORSO = ("M33 15 C36 21 48 21 52 14 C60 15 68 19 70 25 C71 40 66 54 65 68 C64 80 64 88 64 95 "
         "C52 101 32 101 19 96 C20 86 21 76 19 66 C16 50 12 38 13 26 C15 19 24 16 33 15 Z")
WOMANS_TORSO = ("M33 16 C36 22 48 22 52 15 C58 16 65 19 66 25 C69 38 66 46 62 56 C59 66 61 80 65 94 "
                "C52 101 32 101 18 95 C22 80 24 68 21 57 C17 46 14 36 16 26 C18 19 24 17 33 16 Z")


def shirt(colour, second, pattern, womans=False, long=False, trim=None):
    d = Drawing(*CANVAS["shirt"][:2])
    print_ = PATTERNS[pattern]
    shape = WOMANS_TORSO if womans else TORSO
    d.solid(shape, colour, lambda d: print_(d, second, 13, 15, 58, 82), depth=(5, -2))
    with d.clipped(shape):
        d.line("M31 13 C36 23 48 23 54 12", trim or shade(second, .1), 4.5)
        d.line("M20 92 C34 98 52 98 64 91", shade(colour, .5), 1.6, 'opacity=".45"')
    for side, (x, y, _, _) in SLEEVES.items():
        with d.moved(x, y):
            a, b = SLEEVE_JOINT
            end = b + (31 if long else 17)
            half = 10.5 if womans else 12
            sleeve = (f"M{a - half} {b} C{a - half} {b - half * 1.25} {a + half} {b - half * 1.25} {a + half} {b} "
                      f"L{a + half + .5} {end} Q{a} {end + 4} {a - half - .5} {end} Z")
            d.solid(sleeve, colour, lambda d: pattern in ("stripes", "fade", "aurora", "tiger", "leaves", "stars", "flames")
                    and print_(d, second, a - half, b - half, half * 2, end - b + half), depth=(4, 0))
            with d.clipped(sleeve):
                d.line(f"M{a - half - 3} {end - 1} Q{a} {end + 3} {a + half + 3} {end - 1}", trim or second, 5)
    return d.svg()


def shorts(colour, second, pattern):
    """The picture for each thigh, and the one between."""
    print_ = PATTERNS[pattern]
    for side in "LR":
        d = Drawing(*CANVAS["short"][:2])
        x, y = CANVAS["short"][2:]
        shape = (f"M{x - 17} {y} C{x - 17} {y - 20} {x + 17} {y - 20} {x + 17} {y} L{x + 18} {y + 29} "
                 f"Q{x} {y + 34} {x - 18} {y + 29} Z")
        d.solid(shape, colour, lambda d: print_(d, second, x - 18, y - 10, 36, 40), depth=(4, 0), flat=True)
        with d.clipped(shape):
            d.line(f"M{x - 20} {y + 28} Q{x} {y + 33} {x + 20} {y + 28}", shade(colour, .35), 4)
        yield side, d.svg()
    d = Drawing(*CANVAS["pelvis"][:2])
    x, y = CANVAS["pelvis"][2:]
    d.solid(f"M{x - 22} {y - 14} Q{x} {y - 18} {x + 22} {y - 14} C{x + 27} {y} {x + 25} {y + 10} {x + 16} {y + 14} "
            f"Q{x} {y + 20} {x - 16} {y + 14} C{x - 26} {y + 10} {x - 28} {y} {x - 22} {y - 14} Z", colour, depth=(4, 0), flat=True)
    yield "M", d.svg()


def skirt(colour, second, pattern):
    d = Drawing(*CANVAS["skirt"][:2])
    shape = "M28 4 Q50 9 72 4 C77 20 85 38 90 56 C80 63 70 60 62 65 C54 61 46 66 38 62 C30 65 20 62 10 56 C15 38 23 20 28 4 Z"
    d.solid(shape, colour, lambda d: PATTERNS[pattern](d, second, 12, 4, 76, 58), depth=(5, -2))
    with d.clipped(shape):
        d.line("M26 6 Q50 12 74 6", shade(colour, .3), 6)
        if pattern not in ("pleats", "petals"):
            PATTERNS["pleats"](d, second, 12, 4, 76, 58)
    return d.svg()


def sock(colour, second, pattern, quality=1):
    """The better, the higher."""
    d = Drawing(*CANVAS["socks"][:2])
    top = (36, 34, 31, 27, 22)[quality - 1]
    half = 10 + (36 - top) * .12
    d.solid(f"M{18 - half} {top} Q18 {top - 3} {18 + half} {top} C{18 + half} 44 26 54 25.5 60 Q18 68 10.5 60 C10 54 {18 - half} 44 {18 - half} {top} Z",
            colour, lambda d: PATTERNS[pattern](d, second, 7, top - 1, 22, 63 - top), depth=(3, 0))
    d.line(f"M{18.5 - half} {top + 2} Q18 {top - 1} {17.5 + half} {top + 2}", second if quality > 3 else shade(colour, .3), 3 if quality > 3 else 2)
    return d.svg()


def shoe(colour, second, shape, skin=None, quality=1):
    d = Drawing(*CANVAS["shoe"][:2])
    sole = "M7 24 C8 22 52 22 56 25 C58 31 55 31 50 31 L12 31 C7 31 6 28 7 24 Z"
    top = Looks(low=4, high=-1, boot=-4, sandal=0)[shape]
    if shape == "sandal":
        d.solid("M14 4 C20 0 28 2 30 7 C36 14 48 16 53 20 C56 25 52 27 46 27 L14 27 C10 26 11 12 14 4 Z", skin, depth=(2, -1), flat=True)
        d.solid(sole, second)
        d.line("M33 26 C34 18 42 15 49 22", colour, 5)
        return d.svg()
    upper = (f"M10 {top + 3} C16 {top - 1} 28 {top - 1} 32 {top + 3} C35 11 44 14 51 17 C57 20 57 25 55 27 L10 27 C7 22 8 {top + 10} 10 {top + 3} Z")
    d.solid(upper, colour, depth=(4, -2))
    with d.clipped(upper):
        d.path("M8 27 C10 16 18 14 24 20 C30 26 40 24 58 20 V30 H8 Z", second, 'opacity=".9"')
        d.path("M46 12 C50 17 49 24 46 30 H60 V10 Z", light(colour, .2))
    for x, y in ((32, 9), (36, 12), (40, 14)):
        d.line(f"M{x - 3} {y + 4} l5 -3", "#ffffff" if colour != "#ffffff" else second, 2)
    trim = second if second != "#ffffff" else "#ffd54f"
    if quality >= 3:
        with d.clipped(upper):
            d.line("M16 27 Q30 23 43 12 M22 28 Q36 24 47 14", trim, 2.4)
    d.solid(sole, "#ffffff" if second != "#ffffff" else mix(colour, "#ffffff", .82), depth=(0, -3))
    if quality >= 4:
        d.line("M9 28.5 H53", trim, 3)
    if quality == 5:
        for reach, up in ((18, 15), (15, 9), (11, 4)):
            d.path(f"M21 17 Q{21 - reach * .4} {17 - up * 1.3} {21 - reach} {17 - up} Q{21 - reach * .9} {20 - up * .5} 21 21 Z", "#ffffff",
                   f'stroke="{INK}" stroke-width="1.6" stroke-linejoin="round"')
    return d.svg()
