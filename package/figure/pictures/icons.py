"""The pictures of things to wear in menus and chests: the thing itself, large, outlined, as worn."""

import re

from _canvas import CANVAS, EYES, FEATURES, HAIR, MOUTHS, SHIRT, SLEEVE_JOINT, SLEEVES
from _clothes import sock
from _drawing import Drawing, INK, items

SIZE = 128


class Icon(Drawing):
    def __init__(self):
        super().__init__(SIZE, SIZE)

    def put(self, svg, x, y, scale, turn=0, cut=None, joint=None):
        """A worn thing's picture, or a cut of it, with its joint at (x, y)."""
        mark = self.name()
        inner = re.sub(r"^<svg[^>]*>|</svg>$", "", svg)
        inner = re.sub(r'(id="|url\(#)', rf"\g<1>{mark}", inner)
        left, top, w, h = cut or (0, 0, *map(float, re.search(r'width="(\S+)" height="(\S+)"', svg).groups()))
        jx, jy = joint or (w / 2, h / 2)
        self.add(f'<g transform="translate({x} {y}) rotate({turn}) scale({scale}) translate({-jx} {-jy})">'
                 f'<svg width="{w}" height="{h}" viewBox="{left} {top} {w} {h}">{inner}</svg></g>')

    def svg(self):
        inside = "".join(self.parts)
        self.parts = [
            '<filter id="edge" x="-10%" y="-10%" width="120%" height="125%">'
            '<feMorphology in="SourceAlpha" operator="dilate" radius="2.2" result="wide"/>'
            '<feGaussianBlur in="wide" stdDeviation=".7" result="soft"/>'
            '<feComponentTransfer in="soft" result="firm"><feFuncA type="linear" slope="3" intercept="-1"/></feComponentTransfer>'
            f'<feFlood flood-color="{INK}"/><feComposite in2="firm" operator="in" result="ink"/>'
            '<feOffset in="ink" dy="3" result="low"/><feGaussianBlur in="low" stdDeviation="2" result="blurred"/>'
            '<feComponentTransfer in="blurred" result="shadow"><feFuncA type="linear" slope=".45"/></feComponentTransfer>'
            '<feMerge><feMergeNode in="shadow"/><feMergeNode in="ink"/><feMergeNode in="SourceGraphic"/></feMerge></filter>'
            f'<g filter="url(#edge)">{inside}</g>']
        return super().svg()


def shirt_on(icon, svg, x, y, scale):
    """(x, y) is the waist."""
    for side, sign in (("left", 1), ("right", -1)):
        icon.put(svg, x + sign * 19 * scale, y - 53 * scale, scale, -sign * 34, SLEEVES[side], SLEEVE_JOINT)
    icon.put(svg, x, y, scale, 0, SHIRT, CANVAS["shirt"][2:])


def shorts_on(icon, parts, x, y, scale):
    icon.put(parts["M"], x, y, scale, 0, None, CANVAS["pelvis"][2:])
    for side, sign in (("L", 1), ("R", -1)):
        icon.put(parts[side], x + sign * 12.5 * scale, y + 6 * scale, scale, -sign * 12, None, CANVAS["short"][2:])
    icon.line(f"M{x} {y + 2 * scale} V{y + 22 * scale}", INK, 2 * scale ** .5)


def head_on(icon, face, hair, x, y, scale):
    """(x, y) is the neck."""
    neck = CANVAS["hair"][2:]
    icon.put(hair, x, y, scale, 0, HAIR["back"], neck)
    if face:
        icon.put(face, x, y, scale, 0, (0, 0, 100, 100), CANVAS["head"][2:])
        fx, fy = (x + (FEATURES[0] - CANVAS["head"][2]) * scale, y + (FEATURES[1] - CANVAS["head"][3]) * scale)
        icon.put(face, fx, fy, scale, 0, EYES["open"])
        icon.put(face, fx, fy + 20 * scale, scale, 0, MOUTHS["smile"])
    icon.put(hair, x, y, scale, 0, HAIR["front"], neck)


def pictures():
    import body
    import clothes
    import heads
    import outfits
    import rackets
    worn = {}
    for recipe in (body, clothes, heads, outfits, rackets):
        worn.update(recipe.pictures())

    def one(kind, name):
        return worn[f"equips/{kind}-{name}.png"]

    for item in items("Racket"):
        icon = Icon()
        icon.put(one("Rackets/Racket", item["Name"]), 64, 62, 1.02, 38)
        yield f"Racket-{item['Name']}.png", icon.svg()
    for item in items("Shirt"):
        icon = Icon()
        shirt_on(icon, one("Shirts/Shirt", item["Name"]), 64, 98, 1.18)
        yield f"Shirt-{item['Name']}.png", icon.svg()
    for item in items("Pants"):
        icon = Icon()
        if item["Sex"] == 2:
            icon.put(one("Pants/Skirt", item["Name"]), 64, 66, 1.32)
        else:
            shorts_on(icon, {part: one("Pants/Short", f"{item['Name']}-{part}") for part in "LRM"}, 64, 50, 1.58)
        yield f"Pants-{item['Name']}.png", icon.svg()
    for item in items("Socks"):
        icon = Icon()
        for x, y in ((66, 40), (34, 50)):
            # The foot, which a shoe would hide, and a line between the two
            foot = f"M{x - 17} {y + 18} C{x - 20} {y + 40} {x - 18} {y + 58} {x} {y + 58} H{x + 36} C{x + 52} {y + 56} {x + 50} {y + 34} {x + 34} {y + 32} L{x + 17} {y + 22} Z"
            icon.line(foot, INK, 5)
            icon.solid(foot, item["look"][0], depth=(3, -4))
            icon.put(sock(*item["look"]), x, y, 2.1, 0, (0, 28, 36, 40))
            icon.path(f"M{x + 32} {y + 34} C{x + 50} {y + 36} {x + 50} {y + 54} {x + 32} {y + 57} Q{x + 26} {y + 46} {x + 32} {y + 34} Z", item["look"][1])
        yield f"Socks-{item['Name']}.png", icon.svg()
    for item in items("Shoes"):
        icon = Icon()
        icon.put(one("Shoes/Shoes", f"{item['Name']}-L"), 74, 46, 1.55, -8)
        icon.put(one("Shoes/Shoes", f"{item['Name']}-R"), 58, 82, 1.75, -4)
        yield f"Shoes-{item['Name']}.png", icon.svg()
    for item in items("Head"):
        icon = Icon()
        head_on(icon, worn["equips/white/faceM.png"], one("Heads/M-black", item["Name"]), 56, 112, .8)
        yield f"Body-{item['Name']}.png", icon.svg()

    for item in items("Skin"):
        name = item["Name"]
        for mark in ("M", "F") if name == "BlueVitality" else ("M",):
            icon = Icon()
            if name == "NONE":
                icon.put(worn["equips/white/bodyMale.png"], 64, 98, 1.1, 0, None, CANVAS["body"][2:])
                yield f"Body-{name}.png", icon.svg()
                continue
            shirts = {"NewYear": "NewYear-man", "Christmas": "SANTA", "Snowman": "Snowman-M", "BlueVitality": f"BlueVitality{mark}"}
            icon.put(one("Rackets/Racket", name), 98, 58, .62, 24)
            folder = name if f"equips/{name}/left_backarm.png" in worn else "white"
            for sign, upper, lower in ((1, -30, -74), (-1, 24, 8)):
                elbow = 60 + sign * 13 + sign * 13, 67 + (14 if sign > 0 else 20)
                icon.put(worn[f"equips/{folder}/left_backarm.png"], 60 + sign * 13, 67, .66, upper, None, CANVAS["backarm"][2:])
                icon.put(worn[f"equips/{folder}/left_forearm.png"], *elbow, .66, lower, None, CANVAS["forearm"][2:])
            shorts_on(icon, {part: one("Pants/Short", f"{name}-{part}") for part in "LRM"}, 60, 106, .62)
            shirt_on(icon, one("Shirts/Shirt", shirts.get(name, name)), 60, 102, .66)
            hair = {"Snowman": f"{mark}-snowman", "Halloween": "M-black-Halloween"}.get(name)
            hair = hair or f"{mark}-black-{name if name in outfits.FESTIVE else 'Basic'}"
            head_on(icon, worn[f"equips/white/face{mark}.png"] if name != "Snowman" else None, worn[f"equips/Heads/{hair}.png"], 60, 62, .6)
            yield f"Body-{name}{mark if name == 'BlueVitality' else ''}.png", icon.svg()
