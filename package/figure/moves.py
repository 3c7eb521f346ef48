"""How the player moves: each animation is a few poses, at 60 frames a second.

A pose changes some of these parts; the others run on to the next pose that names them.

  x, y         the hips, off their place when standing straight
  lean         the trunk forward, in degrees; head likewise, but against the ground
  twist        -1 to 1: the near shoulder back or forward
  gaze         where the face looks: right, up
  near, far    the feet: place along the ground, height, degrees of heel up (below 0: toes up)
  right        the near arm, which holds the racket: upper arm (0 hangs, 90 forward, 180 up, 270 back),
               bend of the elbow, turn of the racket against the forearm
  left         the far arm
  eyes, mouth  names in pictures/_canvas.py
"""

import math
from dataclasses import dataclass, field


@dataclass
class Move:
    name: str
    frames: int
    loop: bool
    base: dict
    poses: list = field(default_factory=list)
    speed: float = 0        # at which the game moves the player meanwhile
    holds: int = 0          # for so many frames the far hand holds the shuttle


MOVES = []


def move(name, frames, base, *poses, loop=False, speed=0, holds=0):
    MOVES.append(Move(name, frames, loop, base, list(poses), speed, holds))


def at(frame, **changes):
    return frame, changes


def back(frame, base):
    """Everything as at the start."""
    return frame, dict(base)


def steps(frames, speed, cycle, stance=.38, lift=16, heel=45, bob=5, low=-14, near=-6, far=6, start=0.0):
    """Feet that stay where they stand while the game moves the player by `speed` a frame: both legs
    step once in `cycle` frames, and are on the ground for a share `stance` of it. The hips rise
    between two steps."""
    half = speed * cycle * stance / 2
    poses = []
    for frame in range(frames + 1):
        changes = {}
        for foot, centre, shift in (("near", near, 0), ("far", far, .5)):
            u = (frame / cycle + shift + start) % 1
            if u < stance:
                place = half - speed * cycle * u
                changes[foot] = (centre + place, 0, heel * max(0, u / stance - .6) if speed > 0 else heel * .3)
            else:
                t = (u - stance) / (1 - stance)
                smooth = t * t * (3 - 2 * t)
                up = math.sin(math.pi * t)
                tilt = heel * (.4 + 1.2 * t) * (1 - t) ** 1.5 * 2 - 12 * t * t if speed > 0 else heel * (.3 + .3 * up)
                changes[foot] = (centre - half + 2 * half * smooth, lift * up, tilt)
        changes["y"] = low - bob * math.cos(4 * math.pi * (frame / cycle + start - stance / 2))
        poses.append((frame, changes))
    return poses


def over(poses, *others):
    """Arms and looks of `others` on the feet of `poses`."""
    return [*poses, *others]


# How far the game moves a player in one frame, in the skeleton's units
FORWARD, BACKWARD, TIRED, DRIFT = 10.5, -8, 3.4, 5.5

# The far hand rests on the hip.
STAND = dict(x=0, y=-5, lean=-1, twist=-.15, head=0, gaze=(0, 0), near=(-30, 0, 0), far=(24, 0, 0),
             right=(0, 44, 32), left=(42, -104), eyes="open", mouth="smile")

READY = STAND | dict(x=-3, y=-18, lean=17, twist=.1, head=4, gaze=(1, 1), near=(-36, 0, 6), far=(30, 0, 0),
                     right=(28, 72, 42), left=(50, 62), eyes="fierce", mouth="firm")

TIRED_READY = READY | dict(y=-22, x=2, lean=34, head=14, right=(6, 36, 20), left=(22, 28), gaze=(0, -2),
                           eyes="sad", mouth="pant")

# The far hand holds the shuttle up, the racket waits behind.
SERVE_LONG = STAND | dict(x=2, y=-8, lean=6, twist=-.35, head=-2, gaze=(4, 3), near=(-30, 0, 8), far=(26, 0, 0),
                          right=(-40, 26, -18), left=(124, 6), eyes="fierce", mouth="smile")
SERVE_SHORT = SERVE_LONG | dict(lean=12, twist=.25, right=(58, 48, -74), near=(-18, 0, 10), far=(20, 0, 0), y=-6)

# At ease

move("stand_Exhibition", 150, STAND,
     at(0, x=-3, y=-5, lean=-1, right=(0, 44, 32), left=(42, -104), gaze=(0, 0), head=0),
     at(38, y=-8, lean=1, right=(4, 49, 36), left=(45, -100)),
     at(75, x=4, y=-5, lean=-2, right=(0, 44, 32), left=(42, -104), gaze=(2, 0), head=-2),
     at(112, y=-8, lean=1, right=(4, 49, 36), left=(45, -100)),
     at(96, eyes="shut"), at(102, eyes="open"), loop=True)

move("stretch", 150, STAND,
     at(20, right=(150, 30, 20), left=(150, 40), twist=-.6, y=-6, lean=-2, gaze=(2, 4), eyes="shut", mouth="laugh"),
     at(45, right=(186, 12, 10), left=(178, 8), y=1, lean=-12, near=(-30, 0, 26), far=(24, 0, 26), head=-14),
     at(70, right=(180, 14, 24), left=(184, 10), lean=-9, y=1, near=(-30, 0, 22), far=(24, 0, 22)),
     at(90, right=(70, 30, 20), left=(80, 20), lean=8, y=-6, near=(-30, 0, 0), far=(24, 0, 0), head=4, eyes="happy", mouth="smile"),
     at(104, right=(20, 70, 40), left=(4, 60), lean=4), at(112, right=(10, 46, 20)),
     at(122, eyes="open"), back(149, STAND))

move("spin_racket", 130, STAND,
     at(16, right=(44, 62, 70), left=(-14, 60), gaze=(4, -3), lean=4),
     at(26, right=(48, 66, 20), eyes="happy"),
     at(62, right=(52, 70, 760), twist=.15, y=-5),
     at(70, right=(44, 60, 752), mouth="laugh"),
     at(84, right=(60, 84, 742), lean=-3, gaze=(2, 1)), at(104, right=(56, 80, 746)),
     at(112, eyes="open", mouth="smile"),
     at(130, **{**STAND, "right": (4, 42, 750)}))

move("look_around", 140, STAND,
     at(18, gaze=(-12, 1), head=-3, twist=-.15), at(50, gaze=(-12, 2)),
     at(66, gaze=(7, 4), head=2, twist=.12, eyes="wide", mouth="firm"), at(100, gaze=(7, 5)),
     at(112, eyes="shut"), at(118, eyes="open", mouth="smile"), back(140, STAND))

move("tap_feet", 120, STAND,
     at(10, far=(27, 0, -4), lean=-3, gaze=(2, -3)),
     *[pose for i in range(5) for pose in (at(16 + i * 16, far=(27, 0, -26), y=-6), at(24 + i * 16, far=(27, 0, 0), y=-5))],
     at(60, mouth="firm", gaze=(4, 2)), at(100, mouth="smile"), back(120, STAND))

# Poses

move("taunt", 110, STAND,
     at(12, right=(-30, 60, 20), lean=-4, twist=-.3, y=-8),
     at(24, right=(92, 4, 0), lean=8, twist=.4, y=-4, eyes="fierce", mouth="smile", far=(26, 0, 0), near=(-24, 0, 8)),
     at(50, right=(94, 2, 2)),
     at(60, left=(64, 20), mouth="laugh"), at(68, left=(50, 100)), at(76, left=(64, 20)), at(84, left=(50, 100)),
     at(90, right=(88, 6, 0)), at(98, eyes="open", mouth="smile"), back(110, STAND))

move("wave", 100, STAND,
     at(14, left=(116, 6), y=-5, lean=-3, gaze=(3, 3), eyes="happy", mouth="laugh"),
     at(24, left=(118, 42), y=0), at(34, left=(116, 0)), at(44, left=(118, 42), y=0, near=(-30, 0, 14)),
     at(54, left=(116, 0), y=-4), at(64, left=(116, 40)), at(74, left=(100, 20), near=(-30, 0, 0)),
     at(84, eyes="open", mouth="smile"), back(100, STAND))

move("cheer", 100, STAND,
     at(10, y=-30, lean=20, right=(-20, 60, 30), left=(-30, 50), eyes="shut", mouth="teeth"),
     at(20, y=22, lean=-6, twist=-.4, right=(196, 8, 0), left=(128, 14), near=(-22, 34, 40), far=(16, 26, 30), eyes="happy", mouth="laugh", gaze=(2, 5)),
     at(25, y=27, near=(-26, 40, 44), far=(18, 32, 30)),
     at(32, y=-4, near=(-20, 0, 10), far=(18, 0, 10)),
     at(37, y=-22, lean=12, right=(186, 30, -20), left=(100, 40), near=(-20, 0, 0), far=(18, 0, 0)),
     at(48, y=-4, lean=-4, right=(194, 12, -4), left=(118, 60)), at(60, left=(80, 90), y=-8), at(70, left=(120, 60), y=-3),
     at(84, eyes="open", mouth="smile"), back(100, STAND))

move("set_won", 120, READY,
     at(8, y=-34, lean=30, left=(10, 80), right=(-10, 50, 30), eyes="shut", mouth="teeth"),
     at(18, y=16, lean=-10, left=(126, 30), right=(36, 70, 60), near=(-26, 24, 40), far=(12, 46, 20), eyes="happy", mouth="shout", head=-10),
     at(24, y=18, left=(130, 24)),
     at(32, y=-20, lean=10, near=(-30, 0, 0), far=(26, 0, 0), left=(70, 90), head=0),
     at(38, y=-24), at(48, y=-8, lean=-2, left=(34, 112), right=(20, 62, 40), mouth="laugh"),
     at(58, left=(74, 92), y=-13), at(66, left=(34, 114), y=-8), at(76, left=(74, 92), y=-13), at(84, left=(38, 110), y=-8),
     at(104, y=-10, lean=4, left=(50, 90)), at(112, eyes="open", mouth="smile"), back(120, READY))

move("won", 150, STAND,
     *[pose for i in range(3) for pose in (
         at(50 * i, y=-20, lean=10, twist=-.4, right=(190, 26, -10), left=(104, 44), near=(-18, 0, 0), far=(18, 0, 0), head=2, gaze=(1, 1)),
         at(50 * i + 9, y=8, lean=-5, near=(-18, 4, 40), far=(18, 4, 40)),
         at(50 * i + 17, y=34, lean=-8, right=(198, 6, 0 if i != 1 else 24), left=(130, 8), near=(-30, 52, 50), far=(10 + 8 * i, 36, 30), head=-10, gaze=(2, 5)),
         at(50 * i + 27, y=2, near=(-18, 0, 20), far=(18, 0, 20)),
         at(50 * i + 32, y=-20, lean=8, right=(192, 20, -8), left=(110, 44), near=(-18, 0, 0), far=(18, 0, 0)),
         at(50 * i + 42, y=-8, lean=0, right=(196, 10, -4), left=(122, 24)))],
     at(0, eyes="happy", mouth="laugh"), loop=True)

move("lost", 150, STAND | dict(eyes="sad", mouth="down"),
     at(0, y=-8, lean=22, head=24, gaze=(1, -6), right=(0, 14, 40), left=(10, 8), near=(-14, 0, 0), far=(14, 0, 0)),
     at(40, y=-12, lean=27, head=29, right=(4, 17, 43), left=(13, 10), eyes="shut"),
     at(75, y=-8, lean=22, head=18, gaze=(-7, -5)), at(95, gaze=(7, -5), head=20), at(84, eyes="sad"),
     at(118, y=-12, lean=26, head=28, gaze=(1, -6), right=(4, 17, 43), left=(13, 10)), loop=True)

# On the court

move("ready", 44, READY,
     at(0, y=-17, near=(-36, 0, 8)), at(22, y=-24, lean=20, right=(31, 77, 47), left=(55, 67), near=(-36, 0, 2)), loop=True)

# After a rally
move("point_won", 66, READY,
     at(7, y=-30, lean=26, left=(20, 96), right=(10, 60, 30), eyes="shut", mouth="teeth"),
     at(15, y=22, lean=-8, left=(150, 30), right=(150, 40, 20), near=(-32, 34, 40), far=(22, 26, 30), mouth="shout", head=-8),
     at(24, y=-16, lean=8, left=(56, 116), right=(34, 80, 56), near=(-34, 0, 0), far=(30, 0, 0)),
     at(28, y=-6, left=(86, 100), lean=0, eyes="happy", mouth="laugh"), at(35, y=-13, left=(54, 118), lean=5),
     at(50, y=-12, lean=6, head=0, left=(52, 110)), at(58, eyes="fierce", mouth="firm"), back(66, READY))
move("point_lost", 84, READY,
     at(8, y=-8, lean=-6, head=-16, right=(12, 40, 30), left=(16, 40), eyes="shut", mouth="teeth", gaze=(0, 3)),
     at(20, y=-7, lean=-8, head=-18, right=(8, 32, 36), left=(10, 30)),
     at(29, y=-24, lean=34, head=24, right=(52, 20, 10), left=(24, 60), eyes="sad", mouth="down", gaze=(1, -5)),
     at(34, right=(36, 26, 22)), at(54, y=-20, lean=30, head=26, right=(24, 30, 30), left=(16, 40)),
     at(66, head=8, eyes="fierce", mouth="firm"), back(84, READY))

move("ready_tired", 64, TIRED_READY,
     at(0, y=-22, lean=34, right=(6, 36, 20)), at(30, y=-26, lean=41, head=20, right=(0, 44, 24), left=(15, 34)),
     loop=True)

move("move", 20, READY, *over(
    steps(20, FORWARD, 20),
    at(0, lean=31, x=5, head=8, right=(46, 66, 36), left=(-14, 84)), at(10, lean=28, right=(12, 84, 46), left=(62, 62))), loop=True, speed=FORWARD)

move("move_back", 20, READY, *over(
    steps(20, BACKWARD, 20, lift=11, heel=36, low=-16),
    at(0, lean=5, head=-2, right=(44, 62, 40), left=(84, 40)), at(10, lean=8, right=(40, 68, 44), left=(74, 52))), loop=True, speed=BACKWARD)

move("move_tired", 36, TIRED_READY, *over(
    steps(36, TIRED, 36, stance=.6, lift=8, heel=30, bob=3, low=-18),
    at(0, lean=32, right=(-4, 34, 22), left=(26, 24)), at(18, lean=36, right=(16, 30, 22), left=(0, 30))), loop=True, speed=TIRED)

move("move_back_tired", 36, TIRED_READY, *over(
    steps(36, -TIRED, 36, stance=.6, lift=7, heel=22, bob=3, low=-18),
    at(0, lean=20, right=(0, 34, 22), left=(24, 24)), at(18, lean=24, right=(14, 34, 22), left=(4, 30))), loop=True, speed=-TIRED)

# Strokes: the racket meets the shuttle at frame 6, and is still out at frame 10.

HIT = dict(eyes="fierce", mouth="shout")

move("high", 30, READY | HIT,
     at(3, twist=-.5, right=(205, 84, 34), left=(140, 8), lean=-9, head=-8, gaze=(4, 6), y=-20),
     at(6, twist=-.25, right=(174, 4, 6), left=(84, 50), lean=8, y=6, near=(-32, 12, 40), far=(26, 8, 24), head=-10),
     at(10, right=(158, 6, -8), twist=0, lean=14, left=(40, 80)),
     at(13, y=-12, near=(-18, 0, 10), far=(26, 0, 0)),
     at(16, right=(52, 18, -14), twist=.7, lean=26, left=(-10, 70), head=4, gaze=(5, 0), y=-22, near=(-18, 0, 4)),
     at(19, right=(30, 30, 0), mouth="firm"),
     at(24, near=(-27, 8, 10)), back(30, READY))

move("middle", 30, READY | HIT,
     at(3, twist=-.55, right=(50, 128, 56), left=(80, 20), lean=4, far=(34, 6, -10), gaze=(5, 1)),
     at(6, twist=.45, right=(92, 8, 8), left=(0, 50), lean=18, x=6, y=-22, far=(44, 0, 0), near=(-36, 0, 30)),
     at(10, right=(100, 10, 6), twist=.6, x=7),
     at(15, right=(92, 62, 30), twist=.75, lean=22, left=(-24, 60)),
     at(20, right=(70, 80, 40), mouth="firm"), at(23, far=(37, 7, 0), x=2), back(30, READY))

move("low", 30, READY | HIT,
     at(3, right=(14, 50, -16), near=(10, 16, -12), twist=-.3, left=(10, 40), lean=18, gaze=(4, -5), head=8),
     at(6, right=(52, 8, 0), left=(-60, 20), lean=30, x=20, y=-42, near=(58, 0, -8), far=(-22, 0, 40), twist=.35),
     at(8, near=(58, 0, 0)),
     at(10, right=(70, 6, 6), lean=26),
     at(14, right=(128, 24, 16), left=(-50, 30), lean=14, y=-40, head=0, gaze=(4, 4)),
     at(18, right=(112, 50, 30), x=16, y=-38, far=(-22, 0, 34), mouth="firm"),
     at(24, near=(10, 12, 0), far=(-4, 6, 10), x=2, y=-20), back(30, READY))

# The same when the shuttle is out of place: a stretch forward, or a fall back. The game moves the
# player meanwhile.
LATE = dict(eyes="wide", mouth="teeth")
UPRIGHT = at(30, **{part: READY[part] for part in ("x", "lean", "twist", "head", "gaze", "right", "left")})
AHEAD = dict(stance=.42, lift=12, heel=40, bob=4, low=-20)
BEHIND = dict(stance=.42, lift=12, heel=34, bob=4, low=-18)

move("high_front", 30, READY | LATE, *over(
    steps(30, DRIFT, 15, **AHEAD),
    at(3, twist=-.3, right=(160, 60, 30), left=(60, 40), lean=14, head=-4, gaze=(6, 5)),
    at(6, twist=.55, right=(140, 2, 0), left=(-30, 30), lean=34, x=8), at(10, right=(128, 4, -10)),
    at(16, right=(60, 16, -10), lean=40, left=(-60, 20)), at(22, left=(60, 30), lean=28),
    UPRIGHT), speed=DRIFT)

move("high_behind", 30, READY | LATE, *over(
    steps(30, -DRIFT, 15, **BEHIND),
    at(3, twist=-.6, right=(236, 60, 40), left=(130, 10), lean=-16, head=-16, gaze=(-2, 8)),
    at(6, twist=-.3, right=(204, 6, 14), left=(110, 20), lean=-26, head=-26, x=-8), at(10, right=(188, 8, 4)),
    at(16, right=(110, 30, 0), left=(70, 10), lean=-14, head=-10), at(22, right=(50, 60, 20), left=(100, 20), lean=2),
    UPRIGHT), speed=-DRIFT)

move("middle_front", 30, READY | LATE, *over(
    steps(30, DRIFT, 15, **AHEAD),
    at(3, twist=-.3, right=(40, 96, 30), left=(30, 40), lean=22, gaze=(7, 1)),
    at(6, twist=.7, right=(96, 2, -2), left=(-50, 20), lean=42, x=12, head=6), at(10, right=(100, 2, 4)),
    at(16, right=(70, 30, 20), lean=38, left=(-70, 10)), at(22, left=(40, 40), lean=28),
    UPRIGHT), speed=DRIFT)

move("middle_behind", 30, READY | LATE, *over(
    steps(30, -DRIFT, 15, **BEHIND),
    at(3, twist=-.8, right=(-70, 6, -34), left=(70, 30), lean=-6, head=-4, gaze=(-10, 1)),
    at(6, twist=-.7, right=(-62, 4, 0), left=(90, 10), lean=-14, x=-6), at(10, right=(-44, 10, 20), twist=-.4),
    at(16, right=(30, 50, 20), lean=-4, left=(100, 20), gaze=(0, 1)), at(22, left=(80, 30), lean=4),
    UPRIGHT), speed=-DRIFT)

move("low_front", 30, READY | LATE, *over(
    steps(30, DRIFT, 15, **(AHEAD | dict(low=-34))),
    at(3, twist=0, right=(16, 52, -10), left=(10, 40), lean=30, gaze=(6, -5), head=12),
    at(6, twist=.6, right=(56, 2, 2), left=(-80, 10), lean=52, x=12), at(10, right=(74, 2, 8)),
    at(16, right=(100, 20, 20), lean=44, left=(-70, 20)), at(22, left=(30, 40), lean=30, head=6),
    UPRIGHT), speed=DRIFT)

move("low_behind", 30, READY | LATE, *over(
    steps(30, -DRIFT, 15, **(BEHIND | dict(low=-26))),
    at(3, twist=-.7, right=(-64, 4, -30), left=(60, 40), lean=8, head=4, gaze=(-10, -5)),
    at(6, twist=-.5, right=(-28, 4, -4), left=(80, 10), lean=-4, x=-4), at(10, right=(-4, 46, 40)),
    at(16, right=(50, 40, 20), left=(94, 20), lean=-8, gaze=(0, 2)), at(22, left=(80, 40), lean=4),
    UPRIGHT), speed=-DRIFT)

# The game lifts the player from frame 7 on, and sets him down again about frame 49.
move("smash", 60, READY | HIT,
     at(4, head=-6, gaze=(3, 6), y=-44, lean=28, right=(-34, 70, 80), left=(-30, 30), near=(-30, 0, 14), far=(26, 0, 8), mouth="teeth"),
     at(8, y=2, lean=-2, right=(110, 90, 30), left=(120, 20), near=(-30, 0, 48), far=(20, 0, 40)),
     at(13, y=0, lean=-20, twist=-.6, right=(214, 92, 40), left=(150, 4), near=(-52, 46, 70), far=(-4, 26, 50), head=-14),
     at(16, lean=-18, right=(216, 80, 30)),
     at(19, lean=12, twist=-.2, right=(172, 4, 4), left=(70, 60), near=(-44, 40, 60), far=(20, 30, 20), mouth="shout", head=-4),
     at(25, right=(150, 4, -6), lean=24, twist=.2, left=(20, 80)),
     at(30, right=(40, 14, -20), lean=38, twist=.75, left=(-50, 40), near=(-30, 20, 40), far=(34, 14, 0), head=8, gaze=(5, -2)),
     at(36, right=(14, 20, -10), lean=34, left=(-60, 30)),
     at(45, lean=22, near=(-32, 6, 24), far=(30, 6, 16), y=-6, right=(20, 50, 20), left=(40, 30), twist=.3),
     at(49, y=-20, near=(-34, 0, 10), far=(30, 0, 0)),
     at(53, y=-38, lean=30, right=(20, 62, 34), left=(60, 40), mouth="firm", near=(-36, 0, 6)),
     back(60, READY))

# Serving

move("serve_ready_long", 60, SERVE_LONG,
     at(0, y=-8), at(30, y=-11, right=(-44, 30, -16), left=(126, 8), lean=7), loop=True, holds=60)
move("serve_ready_short", 60, SERVE_SHORT,
     at(0, y=-6), at(30, y=-9, right=(56, 50, -70), left=(126, 8), lean=13), loop=True, holds=60)
move("serve_move", 20, SERVE_LONG, *over(steps(20, FORWARD, 20, lift=10, low=-12, heel=34),
     at(0, lean=8), at(10, lean=6, right=(-36, 30, -14))), loop=True, speed=FORWARD, holds=20)
move("serve_move_back", 20, SERVE_LONG, *over(steps(20, BACKWARD, 20, lift=9, low=-12, heel=30),
     at(0, lean=0), at(10, lean=2, right=(-36, 30, -14))), loop=True, speed=BACKWARD, holds=20)

move("serve_long", 30, SERVE_LONG | HIT,
     at(0, right=(-30, 14, -30), lean=8, twist=-.3),
     at(2, right=(-10, 10, -40), left=(118, 10)),
     at(6, right=(72, 30, 44), left=(60, 50), twist=.4, lean=4, y=-4, near=(-30, 0, 34)), at(9, right=(116, 24, 36)),
     at(14, right=(168, 30, 30), left=(10, 60), lean=-6, twist=.6, gaze=(5, 6), head=-8, near=(-24, 0, 40)),
     at(20, right=(130, 60, 40), mouth="firm"), back(30, READY), holds=4)
move("serve_short", 30, SERVE_SHORT | dict(mouth="firm"),
     at(0, right=(52, 46, -60)), at(3, right=(44, 58, -70), left=(118, 14)),
     at(6, right=(72, 34, 40), left=(90, 40), lean=14, x=5), at(10, right=(80, 28, 34), left=(60, 50)),
     at(16, right=(62, 50, 40)), back(30, READY), holds=4)
