"""How large each slot's picture is, and where on it the joint lies that the picture turns about.

All pictures of a slot share this, so any of them fits. Units are the skeleton's own; a standing
player is about 260 of them tall. (width, height, joint x, joint y)
"""

CANVAS = {
    "backarm": (30, 56, 15, 11),
    "forearm": (30, 52, 15, 10),
    "hand": (32, 32, 16, 9),
    "leg_thigh": (44, 76, 22, 17),
    "leg": (36, 68, 18, 13),
    "socks": (36, 68, 18, 13),       # lies on the lower leg
    "shoe": (60, 38, 22, 15),
    "short": (56, 64, 28, 22),       # lies on the thigh
    "body": (84, 100, 42, 84),       # the joint is the waist
    "shirt": (150, 100, 42, 84),     # the sleeves stand at the right
    "pelvis": (64, 48, 32, 22),
    "skirt": (100, 70, 50, 18),
    "head": (292, 126, 44, 92),      # the head at the left, its looks beside and below it
    "hair": (320, 160, 74, 122),     # what lies over the head at the left, what hangs behind it right
    "racket": (56, 130, 28, 116),
}

# Parts of the larger ones: left, top, width, height
HEAD = (0, 0, 100, 100)
EYES = {name: (100 + 64 * (i % 3), 46 * (i // 3), 64, 46)
        for i, name in enumerate(["open", "shut", "happy", "fierce", "wide", "sad"])}
MOUTHS = {name: (40 * i, 100, 40, 26)
          for i, name in enumerate(["smile", "laugh", "teeth", "shout", "down", "pant", "firm"])}
SHIRT = (0, 0, 84, 100)
SLEEVES = {"right": (86, 0, 60, 50), "left": (86, 50, 60, 50)}
SLEEVE_JOINT = (30, 15)
HAIR = {"front": (0, 0, 160, 160), "back": (160, 0, 160, 160)}
# Where the features' middle lies on the head
FEATURES = (66, 58)
