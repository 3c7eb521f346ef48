"""Whole outfits: festival dress, the snowman, the blue suit and fifteen national teams."""

from _canvas import CANVAS
from _clothes import shirt, shoe, shorts, skirt, sock
from _drawing import Drawing, INK, items, light, shade
from body import SKINS, arms_and_legs, limb, torso
from heads import HAIRS, PONYTAIL, man, woman
from rackets import racket

# What is printed on shirt and pants, and which of the outfit's colours prints it
TEAMS = {
    "France": "sash", "Denmark": "stripes", "Spain": "piping", "England": "collar", "Korea": "fade",
    "China": "stars", "Japan": "dots", "Thailand": "ring", "Singapore": "fade", "Malaysia": "stripes",
    "Indonesia": "sash", "Vietnam": "star", "Australia": "piping", "India": "sash", "Germany": "ring",
}


def wear(name, top, bottom, shoes, socks, bat, womans_skirt=None):
    """Pants for men and women, shoes, socks and racket. Each is a list: two colours and a pattern."""
    for part, svg in shorts(*bottom):
        yield f"equips/Pants/Short-{name}-{part}.png", svg
    yield f"equips/Pants/Skirt-{name}.png", skirt(*(womans_skirt or [*bottom[:2], "pleats"]))
    for side in "LR":
        yield f"equips/Shoes/Shoes-{name}-{side}.png", shoe(*shoes)
        if socks:
            yield f"equips/Socks/Socks-{name}-{side}.png", sock(*socks)
    yield f"equips/Rackets/Racket-{name}.png", racket(*bat)
    if top:
        yield f"equips/Shirts/Shirt-{name}.png", shirt(*top)


def new_year(first, second, third):
    yield from wear("NewYear", None, [first, second, "ring"], [first, second, "low"], [third, second, "ring"],
                    [first, second, "round"])
    yield "equips/Shirts/Shirt-NewYear-man.png", tunic(first, second, False)
    yield "equips/Shirts/Shirt-NewYear-Woman.png", tunic(first, second, True)
    yield from arms_and_legs("NewYear", {"backarm": first, "forearm": first, "hand": "#fff6e0",
                                         "leg_thigh": first, "leg": first})
    yield "equips/NewYear/body.png", torso(first, False)
    yield "equips/NewYear/bodyMale.png", torso(first, True)
    for hair, colour in HAIRS.items():
        for male in (True, False):
            d = Drawing(*CANVAS["hair"][:2])
            if male:
                man(d, colour, "")
                d.solid("M34 66 C34 38 54 20 82 20 C108 20 124 38 125 60 C100 46 60 48 34 66 Z", first, depth=(6, -3))
                d.solid("M33 66 C56 46 104 44 126 58 L126 68 C104 54 58 58 34 76 Z", second)
                d.ellipse(82, 18, 7, 6, second)
            else:
                woman(d, colour, "", "M0 0 Z")
                for x in (46, 108):
                    d.solid(f"M{x - 17} 28 a17 16 0 1 1 34 0 a17 16 0 1 1 -34 0 Z", colour)
                    d.solid(f"M{x - 15} 37 Q{x} 46 {x + 15} 37 L{x + 12} 45 Q{x} 52 {x - 12} 45 Z", first)
                    d.ellipse(x, 44, 4, 4, second)
            yield f"equips/Heads/{'M' if male else 'F'}-{hair}-NewYear.png", d.svg()


def tunic(first, second, womans):
    svg = shirt(first, second, "plain", womans, long=True, trim=second)
    knots = "".join(f'<path d="M46 {y} h14" stroke="{second}" stroke-width="3.5" stroke-linecap="round"/>'
                    f'<circle cx="53" cy="{y}" r="3" fill="{second}"/>' for y in (36, 50, 64, 78))
    return svg.replace("</svg>", f'<path d="M53 18 V96" stroke="{second}" stroke-width="2"/>{knots}</svg>')


def christmas(first, second, third):
    fur = "#ffffff"
    yield from wear("Christmas", None, [first, fur, "plain"], ["#3b2a2a", fur, "boot"], [fur, third, "stripes"],
                    [first, fur, "oval"])
    belt = ('<path d="M10 74 h66 v11 h-66 Z" fill="#2a2024"/><path d="M44 71 h16 v17 h-16 Z" fill="#ffd12e"/>'
            '<path d="M48 75 h8 v9 h-8 Z" fill="#2a2024"/>')
    for name, womans in (("SANTA", False), ("SANTA-Woman", True)):
        svg = shirt(first, fur, "plain", womans, long=True, trim=fur)
        clip = '<clipPath id="belt"><path d="M17 60 H64 V100 H17 Z"/></clipPath>'
        yield f"equips/Shirts/Shirt-{name}.png", svg.replace(
            "</svg>", f'{clip}<path d="M50 20 C54 44 54 66 52 74" stroke="{fur}" stroke-width="9" fill="none"/>'
                      f'<g clip-path="url(#belt)">{belt}</g></svg>')
    for name, svg in arms_and_legs("Christmas", dict.fromkeys(("backarm", "forearm", "hand", "leg_thigh", "leg"), first)):
        if "hand" not in name:
            yield name, svg
    yield "equips/Christmas/body.png", torso(first, False)
    yield "equips/Christmas/bodyMale.png", torso(first, True)
    for hair, colour in HAIRS.items():
        for male in (True, False):
            d = Drawing(*CANVAS["hair"][:2])
            (man if male else woman)(d, colour, "")
            d.solid("M34 66 C32 30 62 6 92 14 C66 12 34 14 20 52 C14 60 18 66 24 64 C30 62 32 62 34 66 L126 62 "
                    "C124 36 112 16 90 12 C64 4 38 22 34 66 Z", first, depth=(5, -3))
            d.solid("M30 64 C54 46 104 42 128 56 C134 62 130 74 122 71 C100 58 60 60 40 80 C30 82 24 72 30 64 Z", fur)
            d.solid("M10 62 a12 12 0 1 1 24 0 a12 12 0 1 1 -24 0 Z", fur)
            yield f"equips/Heads/{'M' if male else 'F'}-{hair}-Christmas.png", d.svg()


def halloween(first, second, third):
    bone = "#f2ead6"
    yield from wear("Halloween", None, [first, second, "flames"], [first, second, "boot"], [second, first, "stripes"],
                    [first, second, "round"], [third, second, "stars"])
    for side in ("left", "right"):
        for part, x, ends in (("backarm", 15, (12, 44)), ("forearm", 15, (12, 42)), ("leg_thigh", 22, (20, 58)), ("leg", 18, (16, 56))):
            def long_bone(d):
                d.line(f"M{x} {ends[0]} V{ends[1]}", bone, 4.5)
                for y in ends:
                    d.ellipse(x - 3, y, 3.6, 3.4, bone)
                    d.ellipse(x + 3, y, 3.6, 3.4, bone)
            yield f"equips/Halloween/{side}_{part}.png", limb(part, "#2b2740", long_bone)
    for name, svg in arms_and_legs("Halloween", dict.fromkeys(("backarm", "forearm", "hand", "leg_thigh", "leg"), bone)):
        if "hand" in name:
            yield name, svg
    yield "equips/Halloween/body.png", torso("#2b2740", False)
    yield "equips/Halloween/bodyMale.png", torso("#2b2740", True)
    grin = (f'<g fill="{second}"><path d="M30 44 l12 0 l-6 -11 Z M50 42 l12 -2 l-8 -9 Z"/>'
            '<path d="M26 54 l8 5 l5 -5 l6 5 l6 -6 l5 4 l9 -6 C62 68 34 74 26 54 Z"/></g>')
    yield "equips/Shirts/Shirt-Halloween.png", shirt(first, second, "plain", trim=second).replace("</svg>", grin + "</svg>")
    yield "equips/Shirts/Shirt-Halloween-Woman.png", shirt(third, second, "plain", True, trim=second).replace("</svg>", grin + "</svg>")
    d = Drawing(*CANVAS["hair"][:2])
    man(d, HAIRS["black"], "")
    d.solid("M30 62 C30 22 56 12 80 12 C106 12 130 26 128 60 C100 46 56 48 30 62 Z", second, lambda d: [
        d.line(f"M{x} 66 Q{(x + 80) / 2 - (80 - x) * .3} 30 80 12", shade(second, .45), 3) for x in (44, 62, 98, 114)], depth=(6, -3))
    d.solid("M74 16 C74 4 82 -2 92 2 C86 6 86 12 88 18 Z", "#4c8a34", depth=(2, -1))
    yield "equips/Heads/M-black-Halloween.png", d.svg()
    d = Drawing(*CANVAS["hair"][:2])
    woman(d, HAIRS["black"], "", PONYTAIL)
    d.solid("M40 60 C46 34 50 10 34 2 C62 -2 92 16 112 54 Z", third, depth=(6, -3))
    d.solid("M18 66 C40 42 112 36 146 56 C150 64 140 66 128 64 C96 54 60 60 34 78 C22 78 14 74 18 66 Z", third, depth=(3, -3))
    d.solid("M42 58 C64 46 92 44 111 52 L108 42 C90 36 64 38 44 48 Z", second)
    yield "equips/Heads/F-black-Halloween.png", d.svg()


def snowman(first, second, third):
    yield from wear("Snowman", None, [first, second, "plain"], ["#37474f", third, "boot"], None, [second, first, "round"],
                    [first, second, "dots"])
    for name, svg in arms_and_legs("Snowman", dict.fromkeys(("backarm", "forearm", "hand", "leg_thigh", "leg"), third)):
        if "hand" in name:
            yield name, svg
    for mark, scarf in (("M", second), ("F", "#ff5a9e")):
        coal = "".join(f'<circle cx="48" cy="{y}" r="4" fill="#2a2f45"/>' for y in (46, 62, 78))
        yield f"equips/Shirts/Shirt-Snowman-{mark}.png", shirt(first, scarf, "plain", mark == "F", long=True, trim=scarf).replace(
            "</svg>", f'{coal}<path d="M22 22 Q42 34 64 20" stroke="{scarf}" stroke-width="10" fill="none" stroke-linecap="round"/>'
                      f'<path d="M58 24 l6 26" stroke="{scarf}" stroke-width="9" stroke-linecap="round"/></svg>')
        for side in "LR":
            yield f"equips/Socks/Socks-Snowman-{mark}-{side}.png", sock(first, scarf, "stripes")
        d = Drawing(*CANVAS["hair"][:2])
        d.solid("M30 82 C28 46 52 28 82 28 C114 28 132 52 130 84 C128 114 108 130 80 130 C50 130 32 112 30 82 Z", first, depth=(8, -5))
        for x, ry in ((82, 9), (110, 8.5)):
            d.ellipse(x, 80, 6.5, ry, "#2a2f45")
            d.ellipse(x + 2, 77, 2, 3, "#ffffff")
        d.solid("M96 90 C96 84 104 84 110 88 L142 100 L104 102 C97 101 95 96 96 90 Z", "#ff8a2a", depth=(2, -2))
        for x, y in ((72, 102), (80, 109), (90, 113), (101, 113)):
            d.ellipse(x, y, 3, 3, "#2a2f45")
        if mark == "M":
            d.solid("M50 42 L48 4 C66 -2 92 -2 106 4 L108 38 Z", "#37415f", depth=(6, 0))
            d.solid("M49 28 C70 22 90 22 107 26 L108 38 L50 42 Z", second)
            d.solid("M34 46 C54 32 106 28 126 38 C128 46 122 47 116 45 C92 38 64 42 44 54 C36 54 32 52 34 46 Z", "#37415f")
        else:
            d.line("M36 74 C34 40 56 20 84 20 C100 20 112 28 120 42", INK, 11)
            d.line("M36 74 C34 40 56 20 84 20 C100 20 112 28 120 42", light(scarf, .2), 6)
            d.solid("M24 84 a16 18 0 1 1 32 0 a16 18 0 1 1 -32 0 Z", scarf)
        yield f"equips/Heads/{mark}-snowman.png", d.svg()


def blue_vitality(first, second, third):
    yield from wear("BlueVitality", None, [first, second, "bolt"], [first, second, "high"], [third, second, "ring"],
                    [first, second, "square"])
    yield "equips/Shirts/Shirt-BlueVitalityM.png", shirt(first, second, "bolt", trim=third)
    yield "equips/Shirts/Shirt-BlueVitalityF.png", shirt(first, second, "wings", True, trim=third)
    for skin, colour in SKINS.items():
        def band(d):
            d.path("M0 29 H30 V38 H0 Z", first)
            d.path("M0 32 H30 V34.5 H0 Z", second)
        for side in ("left", "right"):
            yield f"equips/BlueVitality/{side}_backarm-{skin}.png", limb("backarm", colour, band)
    for hair, colour in HAIRS.items():
        for male in (True, False):
            d = Drawing(*CANVAS["hair"][:2])
            (man if male else woman)(d, colour, "")
            d.solid("M34 72 C50 57 104 52 125 66 L126 77 C106 63 56 68 35 86 Z", first, depth=(3, -2))
            d.path("M92 46 L82 66 H91 L86 82 L104 60 H95 L102 46 Z", second, f'stroke="{INK}" stroke-width="2"')
            yield f"equips/Heads/{'M' if male else 'F'}-{hair}-BlueVitality.png", d.svg()


FESTIVE = {"NewYear": new_year, "Christmas": christmas, "Halloween": halloween, "Snowman": snowman,
           "BlueVitality": blue_vitality}


def pictures():
    for item in items("Skin"):
        name, (first, second, third) = item["Name"], item["look"]
        if name in FESTIVE:
            yield from FESTIVE[name](first, second, third)
        elif name != "NONE":
            print_ = second if second != first else third
            lower = third if third != first else second
            yield from wear(name, [first, print_, TEAMS.get(name, "sash")], [lower, first, "piping"], [first, print_, "low"],
                            [first, print_, "ring"], [first, print_, "oval"])
