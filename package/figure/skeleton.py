"""The player's bones and slots. Feet at the origin, facing +x; limbs hang straight down and the trunk
stands upright when a bone isn't turned. "right" is the side near to the player of the game."""

from pictures._canvas import (CANVAS, EYES, FEATURES, HAIR, HEAD, MOUTHS, SHIRT, SLEEVE_JOINT, SLEEVES)

THIGH, SHIN, ANKLE = 45, 46, 15      # ANKLE is its height over the sole
HIPS = 108                           # standing straight
UPPER_ARM, FOREARM = 34, 32
HIP_SIDE, SHOULDER = 8, 52           # SHOULDER is its height over the waist
WAIST, NECK = 8, 64

BONES = [
    # name, parent, x, y
    ("root", None, 0, 0),
    ("hips", "root", 0, HIPS),
    ("skirt", "hips", 0, 4),
    ("torso", "hips", 0, WAIST),
    ("head", "torso", 2, NECK),
    ("features", "head", FEATURES[0] - CANVAS["head"][2], CANVAS["head"][3] - FEATURES[1]),
]
# What hangs behind the head swings about the place where a ponytail is tied.
TIED = (-30, 58)
BONES.append(("hair_back", "head", *TIED))
for side, sign in (("left", 1), ("right", -1)):
    BONES += [
        (f"{side}_backarm", "torso", sign * 18, SHOULDER),
        (f"{side}_forearm", f"{side}_backarm", 0, -UPPER_ARM),
        (f"{side}_hand", f"{side}_forearm", 0, -FOREARM),
        (f"{side}_leg_thigh", "hips", sign * HIP_SIDE, -4),
        (f"{side}_leg", f"{side}_leg_thigh", 0, -THIGH),
        (f"{side}_foot", f"{side}_leg", 0, -SHIN),
    ]
BONES.append(("racket", "right_hand", 0, -9))

OUTLINE, INK = 2.3, "#0a1a3c"
FAR = "#dcd8ee"                      # what is farther away is a little darker


def attachment(name, canvas, cut=None, joint=None, of=None, turn=0):
    """A picture, or a cut of one, whose joint lies on the bone."""
    width, height, x, y = CANVAS[canvas]
    left, top, w, h = cut or (0, 0, width, height)
    if joint:
        x, y = left + joint[0], top + joint[1]
    made = {"name": name, "x": left + w / 2 - x, "y": y - top - h / 2, "width": w, "height": h}
    if turn:
        made["x"], made["y"], made["rotation"] = -made["x"], -made["y"], turn
    if cut:
        made["cut"] = [left / width, top / height, w / width, h / height]
    if of:
        made["of"] = of
    return made


def limb(side, part, canvas):
    return f"{side}_{part}", f"{side}_{part}", [attachment(f"{side}_{part}", canvas)]


def leg(side):
    short = f"leg_{side}_short"
    return [
        limb(side, "leg_thigh", "leg_thigh"),
        limb(side, "leg", "leg"),
        (f"{side}_socks", f"{side}_leg", [attachment(f"{side}_socks", "socks")]),
        (f"{side}_shoe", f"{side}_foot", [attachment(f"{side}_shoe", "shoe")]),
        (short, f"{side}_leg_thigh", [attachment(short, "short")]),
    ]


def sleeve(side):
    return (f"{side}_sleeve", f"{side}_backarm",
            [attachment(f"{side}_sleeve", "shirt", SLEEVES[side], SLEEVE_JOINT, "body_shirt")])


def looks(slot, cells):
    # The features bone is the middle of the eyes; the mouth lies below.
    drop = 0 if slot == "eyes" else -20
    made = []
    for name, cut in cells.items():
        made.append(attachment(name, "head", cut, (cut[2] / 2, cut[3] / 2 + drop), "face"))
    return slot, "features", made


def hair(slot, part):
    left, top = HAIR[part][:2]
    joint = CANVAS["hair"][2], CANVAS["hair"][3]
    if slot == "hair":
        return slot, "head", [attachment(slot, "hair", HAIR[part], joint)]
    tied = joint[0] + TIED[0], joint[1] - TIED[1]
    return slot, slot, [attachment(slot, "hair", HAIR[part], tied, "hair")]


SHUTTLE = {"name": "shuttle", "x": 2, "y": -24, "rotation": 140, "width": 64, "height": 44}

# From the back to the front. Each group is outlined as a whole: first dark copies of its pictures, a
# little to every side, then the pictures.
GROUPS = [
    ("far", [
        limb("left", "backarm", "backarm"), limb("left", "forearm", "forearm"),
        # Before a serve: the feathers between the fingers, the cork down
        ("shuttle", "left_hand", [SHUTTLE]), limb("left", "hand", "hand"),
        sleeve("left")]),
    ("far", [hair("hair_back", "back")]),
    ("far", leg("left")),
    ("near", leg("right") + [
        ("body_pelvis", "hips", [attachment("body_pelvis", "pelvis")]),
        ("body_female_skirt", "skirt", [attachment("body_female_skirt", "skirt")]),
        ("body", "torso", [attachment("body", "body")]),
        ("body_shirt", "torso", [attachment("body_shirt", "shirt", SHIRT, CANVAS["shirt"][2:])])]),
    ("near", [
        ("face", "head", [attachment("face", "head", HEAD, CANVAS["head"][2:])]),
        looks("eyes", EYES), looks("mouth", MOUTHS),
        hair("hair", "front")]),
    ("near", [
        ("racket", "racket", [attachment("racket", "racket", turn=180)]),
        limb("right", "backarm", "backarm"), limb("right", "forearm", "forearm"),
        ("right_hand", "right_hand", [attachment("right_hand_Close", "hand"), attachment("right_hand", "hand")]),
        sleeve("right")]),
]
NOT_OUTLINED = {"racket", "shuttle", "eyes", "mouth"}

# The near shoulder runs into the shirt: round the shoulder the sleeve is outlined with the trunk, and
# sleeve and arm over the trunk only from this far below the joint.
OPEN = 4


def below(slot, canvas, area, joint, of=None):
    x, y, w, h = area
    down = joint[1] + OPEN
    return attachment(slot, canvas, (x, y + down, w, h - down), (joint[0], -OPEN), of)


PARTLY = {
    "right_sleeve": below("right_sleeve", "shirt", SLEEVES["right"], SLEEVE_JOINT, "body_shirt"),
    "right_backarm": below("right_backarm", "backarm", (0, 0, *CANVAS["backarm"][:2]), CANVAS["backarm"][2:]),
}


def edge(name, bone, part):
    return {"name": name, "bone": bone, "color": INK,
            "attachments": [dict(part, name=name, outline=OUTLINE, of=part.get("of", name.removesuffix("_edge")))]}


def slots():
    made = []
    for depth, group in GROUPS:
        if any(name == "body" for name, *_ in group):
            _, bone, [whole] = sleeve("right")
            made.append(edge("right_shoulder_edge", bone, whole))
        for name, bone, attachments in group:
            if name not in NOT_OUTLINED:
                made.append(edge(name + "_edge", bone, PARTLY.get(name, attachments[0])))
        for name, bone, attachments in group:
            slot = {"name": name, "bone": bone, "attachments": attachments}
            if depth == "far":
                slot["color"] = FAR
            made.append(slot)
    return made


# What a figure wears before anybody dresses it
ATLAS = {
    **{f"{side}_{part}": f"equips/white/{side}_{part}.png"
       for side in ("left", "right") for part in ("backarm", "forearm", "hand", "leg_thigh", "leg")},
    "right_hand_Close": "equips/white/right_hand_Close.png",
    "body": "equips/white/bodyMale.png",
    "face": "equips/white/faceM.png",
    "hair": "equips/Heads/M-black-Basic.png",
    "body_shirt": "equips/Shirts/Shirt-Basic.png",
    "body_pelvis": "equips/Pants/Short-Basic-M.png",
    "leg_left_short": "equips/Pants/Short-Basic-L.png",
    "leg_right_short": "equips/Pants/Short-Basic-R.png",
    "left_socks": "equips/Socks/Socks-Basic-L.png",
    "right_socks": "equips/Socks/Socks-Basic-R.png",
    "left_shoe": "equips/Shoes/Shoes-Basic-L.png",
    "right_shoe": "equips/Shoes/Shoes-Basic-R.png",
    "racket": "equips/Rackets/Racket-Basic.png",
    "shuttle": "Birdie.png",
}
