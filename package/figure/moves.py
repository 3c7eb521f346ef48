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

from dataclasses import dataclass, field


@dataclass
class Move:
    name: str
    frames: int
    loop: bool
    base: dict
    poses: list = field(default_factory=list)


MOVES = []


def move(name, frames, base, *poses, loop=False):
    MOVES.append(Move(name, frames, loop, base, list(poses)))


def at(frame, **changes):
    return frame, changes


STAND = dict(x=0, y=-2, lean=1, twist=0, head=0, gaze=(0, 0), near=(-15, 0, 0), far=(13, 0, 0),
             right=(8, 28, -6), left=(-4, 22), eyes="open", mouth="smile")

READY = STAND | dict(x=-3, y=-16, lean=17, twist=.1, head=4, gaze=(1, 1), near=(-34, 0, 4), far=(28, 0, 0),
                     right=(28, 72, 42), left=(50, 62), eyes="fierce", mouth="firm")

move("stand_Exhibition", 120, STAND,
     at(0, y=-2, lean=1, right=(8, 28, -6), left=(-4, 22)),
     at(56, y=-4.5, lean=2.5, right=(11, 33, -2), left=(-8, 30)),
     at(84, eyes="shut"), at(89, eyes="open"), loop=True)

move("ready", 48, READY,
     at(0, y=-16), at(24, y=-22, lean=19, right=(31, 76, 46), left=(54, 66)), loop=True)

move("high", 30, READY,
     at(0, twist=-.2, right=(120, 90, 40), left=(120, 30), lean=0, eyes="fierce", mouth="shout"),
     at(2, twist=-.5, right=(205, 80, 30), left=(140, 10), lean=-8, y=-12),
     at(6, twist=.3, right=(176, 4, 4), left=(60, 60), lean=8, y=-2, near=(-34, 0, 40)),
     at(10, right=(160, 10, -25)),
     at(16, twist=.7, right=(60, 20, -10), left=(10, 80), lean=22, y=-14, near=(-20, 0, 20)),
     at(30, **{k: READY[k] for k in ("twist", "right", "left", "lean", "y", "near")}))
