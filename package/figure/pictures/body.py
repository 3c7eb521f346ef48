"""Bare bodies in three skins, and the faces with their looks."""

from _canvas import CANVAS, EYES, MOUTHS
from _drawing import Drawing, INK, capsule, mix, shade

SKINS = {"white": "#ffd5b0", "brown": "#d6945f", "black": "#8b5637"}


def drawing(slot):
    return Drawing(*CANVAS[slot][:2])


def limb(slot, colour, pattern=None):
    d = drawing(slot)
    shape = {
        "backarm": capsule(15, 11, 45, 9.5, 7.5, .6),
        "forearm": capsule(15, 10, 42, 8, 6, 1.2, .3),
        "leg_thigh": capsule(22, 17, 60, 14.5, 10, 1.5, .3),
        "leg": capsule(18, 13, 57, 10, 6.5, 2.2, .28),
    }[slot]
    d.solid(shape, colour, pattern, depth=(3, 0), flat=True)
    return d.svg()


def open_hand(colour):
    d = drawing("hand")
    d.solid("M9 8 C9 2 23 2 23 8 C26 13 26 18 24 22 C23 29 19 30 18 24 C17 31 12 31 12 24 "
            "C9 27 7 24 8 18 C7 14 8 11 9 8 Z", colour, depth=(2, 0), flat=True)
    # The thumb
    d.solid("M22 9 C27 10 30 15 28 18 C26 20 22 17 20 14 Z", colour, depth=(1, -1), flat=True)
    return d.svg()


def fist(colour):
    d = drawing("hand")
    d.solid("M8 9 C8 2 24 2 24 9 C28 12 27 22 22 24 C17 27 10 26 8 22 C5 18 6 12 8 9 Z", colour, depth=(2, 0), flat=True)
    for y in (13, 17, 21):
        d.line(f"M15 {y} C19 {y - .5} 22 {y - .5} 25 {y}", shade(colour, .45), 1.2)
    return d.svg()


def torso(colour, male):
    d = drawing("body")
    # Neck first; the chest lies over its foot.
    d.solid("M30 -4 L51 -4 L52 20 L30 20 Z", shade(colour, .14), depth=(4, 0))
    if male:
        shape = ("M42 12 C54 12 66 15 68 24 C70 38 64 52 62 66 C61 78 62 88 60 94 "
                 "C50 99 32 99 23 94 C21 86 23 76 21 64 C18 48 13 36 15 24 C18 15 30 12 42 12 Z")
    else:
        shape = ("M42 13 C52 13 62 16 64 24 C67 36 64 44 60 54 C56 64 58 76 62 92 "
                 "C50 99 32 99 21 92 C24 78 26 66 23 56 C18 44 16 34 18 24 C21 16 32 13 42 13 Z")
    d.solid(shape, colour)
    return d.svg()


# The head, three-quarter turned to the right

def eyes(d, look, male, skin):
    """Around (0, 0), between the eyes."""
    iris = "#4a2c20"
    near, far = (-13.5, 0, 8.6, 11), (13.5, 0, 7, 10.6)
    brow = mix(INK, "#3a2018", .6)
    heavy = 3.6 if male else 2.4
    if look in ("open", "fierce", "wide", "sad"):
        for x, y, rx, ry in (near, far):
            tall = {"wide": 1.14, "fierce": .9, "sad": .9}.get(look, 1)
            shape = (f"M{x - rx} {y} C{x - rx} {y - ry * 1.3 * tall} {x + rx} {y - ry * 1.3 * tall} {x + rx} {y} "
                     f"C{x + rx} {y + ry * 1.2} {x - rx} {y + ry * 1.2} {x - rx} {y} Z")
            d.path(shape, "#ffffff")
            with d.clipped(shape):
                r = rx * (.62 if look == "wide" else .78)
                d.ellipse(x + 1.6, y + .5, r, r * 1.28, iris)
                d.ellipse(x + 1.6, y + 3.5, r * .7, r * .6, "#a8683c", 'opacity=".8"')
                d.ellipse(x + 1.6, y, r * .5, r * .7, "#160d18")
                if look == "sad":
                    d.path(f"M{x - 14} -20 H{x + 14} V{-3} L{x - 14} {-1.5} Z", shade(skin, .08))
                if look == "fierce":
                    tilt = 3 if x < 0 else -3
                    d.path(f"M{x - 14} -20 H{x + 14} V{-7 + tilt} L{x - 14} {-7 - tilt} Z", shade(skin, .08))
            d.ellipse(x + 3.8, y - 3.6, 2.2, 2.8, "#ffffff")
            top = -ry * 1.02 * tall
            lid = {"sad": -2.2, "fierce": -6.5}.get(look)
            if lid is None:
                d.line(f"M{x - rx - .4} {y - 1} C{x - rx + .5} {top} {x + rx - .5} {top} {x + rx + .4} {y - 1}", INK,
                       2.4 if male else 3)
            else:
                tilt = {"sad": 0, "fierce": 3}[look] * (1 if x < 0 else -1)
                d.line(f"M{x - rx} {lid - tilt + .5} L{x + rx} {lid + tilt + .5}", INK, 2.8)
            if not male:
                side = -1 if x < 0 else 1
                d.line(f"M{x + side * rx} {y - 2} l{side * 3.4} -2.6 M{x + side * (rx - 1.2)} {y - 5} l{side * 3} -3.2", INK, 1.8)
    elif look == "shut":
        for x, _, rx, _ in (near, far):
            d.line(f"M{x - rx} 2 C{x - rx / 2} 6 {x + rx / 2} 6 {x + rx} 2", INK, 2.8)
    elif look == "happy":
        for x, _, rx, _ in (near, far):
            d.line(f"M{x - rx} 4 C{x - rx / 2} -7 {x + rx / 2} -7 {x + rx} 4", INK, 3.2)
    lift, tilt = {"open": (0, 0), "shut": (1, 0), "happy": (-2, -1), "fierce": (5, 4), "wide": (-4, -1),
                  "sad": (0, -4)}[look]
    d.line(f"M-24 {-14.5 + lift - tilt} C-18 {-18 + lift} -12 {-18 + lift} -6 {-15 + lift + tilt}", brow, heavy)
    d.line(f"M7 {-15 + lift + tilt} C12 {-18 + lift} 17 {-17.5 + lift} 21 {-14 + lift - tilt}", brow, heavy)


def mouth(d, look, male):
    """Around (0, 0)."""
    lip = INK if male else "#a8324a"
    inside, tongue = "#6b1530", "#f0707c"

    def opened(shape, teeth=None, with_tongue=True):
        d.path(shape, inside)
        with d.clipped(shape):
            if with_tongue:
                d.ellipse(1, 9, 7, 5, tongue)
            if teeth:
                d.path(teeth, "#ffffff")
        d.line(shape, lip, 2)

    if look == "smile":
        d.line("M-8 -2 C-4 4 5 4 10 -4", lip, 2.6)
    elif look == "laugh":
        opened("M-11 -5 C-4 -3 6 -4 12 -7 C13 4 7 10 0 10 C-7 10 -11 3 -11 -5 Z", "M-14 -9 H14 V-2.5 C4 0 -6 0 -14 -1.5 Z")
    elif look == "teeth":
        opened("M-9 -4 C-3 -5 5 -6 11 -6 C13 0 11 4 6 5 C0 6 -7 6 -9 3 C-10.5 1 -10 -2 -9 -4 Z", "M-14 -9 H14 V9 H-14 Z", False)
        d.line("M-9 .5 C-3 .5 5 0 11 -1 M-3.5 -4 V5 M2 -4.5 V5 M7 -5 V4", "#9aa4c8", 1)
    elif look == "shout":
        opened("M-6 -4 C-4 -9 7 -9 9 -4 C11 4 7 10 1 10 C-5 10 -8 3 -6 -4 Z", "M-14 -12 H14 V-4 H-14 Z")
    elif look == "down":
        d.line("M-7 4 C-3 -2 5 -2 9 3", lip, 2.6)
    elif look == "pant":
        opened("M-6 -3 C-2 -5 5 -5 8 -3 C9 3 6 7 1 7 C-4 7 -7 3 -6 -3 Z")
    elif look == "firm":
        d.line("M-6 1 C-1 0 4 0 9 -1.5", lip, 2.6)


HEAD_SHAPE = ("M48 6 C74 5 91 24 92 50 C93 64 88 78 76 87 C68 94 54 95 45 90 C24 84 9 68 9 46 C9 22 25 7 48 6 Z")


def face(colour, male):
    d = drawing("head")
    d.solid(HEAD_SHAPE, colour, depth=(6, -4), strength=.24)
    # Warm cheeks, the nose, and the ear
    blush = mix(colour, "#f0405a", .45)
    d.ellipse(44, 73, 8, 5, blush, 'opacity=".4"')
    with d.clipped(HEAD_SHAPE):
        d.ellipse(86, 72, 6, 4.5, blush, 'opacity=".35"')
    d.line("M74 62 C78 65 79 68 75 69.5", shade(colour, .42), 2.4)
    d.solid("M20 50 C12 46 8 54 11 62 C14 70 22 72 25 67 Z", colour, depth=(2, -1))
    d.line("M15 56 C18 55 20 59 19 64", shade(colour, .42), 1.8)
    for look, (x, y, w, h) in EYES.items():
        with d.moved(x + w / 2, y + h / 2 + 3, 0, 1.14):
            eyes(d, look, male, colour)
    for look, (x, y, w, h) in MOUTHS.items():
        with d.moved(x + w / 2 - 1, y + h / 2, 0, 1.05):
            mouth(d, look, male)
    return d.svg()


def arms_and_legs(folder, colours):
    """`colours` maps backarm, forearm, hand, leg_thigh and leg to one colour each."""
    for side in ("left", "right"):
        for part in ("backarm", "forearm", "leg_thigh", "leg"):
            yield f"equips/{folder}/{side}_{part}.png", limb(part, colours[part])
    yield f"equips/{folder}/left_hand.png", open_hand(colours["hand"])
    yield f"equips/{folder}/right_hand.png", open_hand(colours["hand"])
    yield f"equips/{folder}/right_hand_Close.png", fist(colours["hand"])


def pictures():
    for name, colour in SKINS.items():
        yield from arms_and_legs(name, dict.fromkeys(("backarm", "forearm", "hand", "leg_thigh", "leg"), colour))
        yield f"equips/{name}/body.png", torso(colour, False)
        yield f"equips/{name}/bodyMale.png", torso(colour, True)
        yield f"equips/{name}/faceM.png", face(colour, True)
        yield f"equips/{name}/faceF.png", face(colour, False)
