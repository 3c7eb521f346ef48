#!/usr/bin/env python3
"""Makes the player's skeleton file from package/figure.

    make.py OUT_FOLDER     writes REF_Body.json and REF_Body.atlas

skeleton.py there holds bones and slots, moves.py the animations as a few poses each. Between poses
everything runs on smooth curves; feet are placed on the ground, and the legs follow from them.
"""

import json
import math
import pathlib
import sys

sys.dont_write_bytecode = True
sys.path.insert(0, str(pathlib.Path(__file__).parents[2] / "package" / "figure"))
import moves
import skeleton as body

FRAME = 1 / 60


def flat(value):
    return value if isinstance(value, tuple) else (value,)


def slopes(times, values, loop):
    """Tangents that neither overshoot a pose nor stop at the ones passed through."""
    n = len(times)
    if n == 1:
        return [0]
    rise = [(values[i + 1] - values[i]) / (times[i + 1] - times[i]) for i in range(n - 1)]

    def through(a, b, wa, wb):
        return 0 if a * b <= 0 else (wa + wb) / (wa / a + wb / b)
    steps = [times[i + 1] - times[i] for i in range(n - 1)]
    inner = [through(rise[i - 1], rise[i], 2 * steps[i] + steps[i - 1], steps[i] + 2 * steps[i - 1]) for i in range(1, n - 1)]
    end = through(rise[-1], rise[0], 1, 1) if loop else 0
    return [end] + inner + [end]


def curve(keys, loop, length):
    """keys: [(frame, number)]; a function of the frame."""
    if loop and keys[-1][0] < length:
        keys = keys + [(length, keys[0][1])]
    times, values = zip(*keys)
    tangents = slopes(times, values, loop)

    def at(time):
        if time <= times[0]:
            return values[0]
        if time >= times[-1]:
            return values[-1]
        i = max(i for i in range(len(times) - 1) if times[i] <= time)
        h = times[i + 1] - times[i]
        t = (time - times[i]) / h
        return ((2 * t ** 3 - 3 * t * t + 1) * values[i] + (t ** 3 - 2 * t * t + t) * h * tangents[i]
                + (3 * t * t - 2 * t ** 3) * values[i + 1] + (t ** 3 - t * t) * h * tangents[i + 1])
    return at


def turned(x, y, degrees):
    c, s = math.cos(math.radians(degrees)), math.sin(math.radians(degrees))
    return c * x - s * y, s * x + c * y


def ankle(x, lift, heel):
    """Where the ankle is when the foot stands at x, lifted, with the heel up by so many degrees (or
    the toes, below 0)."""
    pivot = (22, -body.ANKLE) if heel > 0 else (-12, -body.ANKLE)
    dx, dy = turned(-pivot[0], -pivot[1], -heel)
    return x + pivot[0] + dx, body.ANKLE + pivot[1] + dy + lift


def place(pose):
    """Bone numbers (x, y, rotation...) of one pose."""
    feet = {side: ankle(*pose[name]) for side, name in (("right", "near"), ("left", "far"))}
    reach = (body.THIGH + body.SHIN) * .992
    x, y = pose["x"], body.HIPS + pose["y"]
    joints = {"right": -body.HIP_SIDE, "left": body.HIP_SIDE}
    for side, (fx, fy) in feet.items():
        # A hip sinks rather than lift a foot off its place.
        across = min(abs(fx - x - joints[side]), reach)
        y = min(y, fy + math.sqrt(reach ** 2 - across ** 2) + 4)
    out = {("hips", "x"): x, ("hips", "y"): y}

    thighs = []
    for side, (fx, fy) in feet.items():
        dx, dy = fx - x - joints[side], fy - (y - 4)
        far = min(math.hypot(dx, dy), reach)
        down = math.degrees(math.atan2(dx, -dy))       # of the line from hip to ankle; 0 hangs down
        a, b = body.THIGH, body.SHIN
        hip = math.degrees(math.acos((a * a + far * far - b * b) / (2 * a * far)))
        knee = 180 - math.degrees(math.acos((a * a + b * b - far * far) / (2 * a * b)))
        thigh = down + hip
        thighs.append(thigh)
        heel = pose["near" if side == "right" else "far"][2]
        out[f"{side}_leg_thigh", "rotation"] = thigh
        out[f"{side}_leg", "rotation"] = -knee
        out[f"{side}_foot", "rotation"] = -heel - (thigh - knee)
    spread = abs(thighs[0] - thighs[1])
    out["skirt", "rotation"] = sum(thighs) * .16
    out["skirt", "scaleX"] = 1 + min(spread, 110) / 330

    lean = -pose["lean"]
    out["torso", "rotation"] = lean
    out["head", "rotation"] = -pose["head"] - lean
    gx, gy = pose["gaze"]
    out["features", "x"] = body.BONES[5][2] + gx
    out["features", "y"] = body.BONES[5][3] + gy
    for side, sign in (("left", 1), ("right", -1)):
        shoulder, elbow = pose[side][:2]
        out[f"{side}_backarm", "x"] = sign * (18 - 24 * pose["twist"])
        # Raised arms bring the shoulder along.
        out[f"{side}_backarm", "y"] = body.SHOULDER + 5 * max(0, -math.cos(math.radians(shoulder)))
        out[f"{side}_backarm", "rotation"] = shoulder - lean
        out[f"{side}_forearm", "rotation"] = elbow
    out["racket", "rotation"] = pose["right"][2]
    return out


def swinging(move, poses):
    """The turn of the hair behind the head in each frame: it lags behind the head and swings on."""
    def head(pose):
        dx, dy = turned(0, body.NECK + 50, pose["torso", "rotation"])
        return pose["hips", "x"] + dx, pose["hips", "y"] + dy
    places = [head(pose) for pose in poses]
    angle = speed = 0
    turns = []
    # A loop has swung for a while when it begins.
    for lap in range(5 if move.loop else 1):
        turns = []
        for i, (x, y) in enumerate(places):
            before = places[i - 1] if i else places[-2] if move.loop else places[0]
            wanted = max(-50, min(28, -3.2 * (x - before[0] + move.speed * .7) + 4.5 * (y - before[1])))
            speed = speed * .86 + (wanted - angle) * .05
            angle += speed
            turns.append(angle)
    if move.loop:
        turns[-1] = turns[0]
    return turns


def simplified(keys, tolerance):
    """Leaves out keys that a straight line between others meets."""
    if len(keys) < 3:
        return keys
    (t0, v0), (t1, v1) = keys[0], keys[-1]
    off, worst = max((abs(v - v0 - (v1 - v0) * (t - t0) / (t1 - t0)), i) for i, (t, v) in enumerate(keys))
    if off <= tolerance:
        return [keys[0], keys[-1]]
    return simplified(keys[:worst + 1], tolerance)[:-1] + simplified(keys[worst:], tolerance)


TOLERANCE = {"rotation": .4, "x": .15, "y": .15, "scaleX": .004, "scaleY": .004}


def pose_curves(move):
    """{name of a pose's part: function of the frame}"""
    curves = {}
    for part, start in move.base.items():
        keys = sorted((frame, flat(pose[part])) for frame, pose in move.poses if part in pose)
        if not keys or keys[0][0] > 0:
            keys.insert(0, (0, flat(start)))
        if part in ("eyes", "mouth"):
            curves[part] = keys
            continue
        numbers = [curve([(frame, value[i]) for frame, value in keys], move.loop, move.frames)
                   for i in range(len(keys[0][1]))]
        curves[part] = numbers
    return curves


def bake(move):
    curves = pose_curves(move)
    tracks, poses = {}, []
    for frame in range(move.frames + 1):
        pose = {}
        for part, numbers in curves.items():
            if part not in ("eyes", "mouth"):
                value = tuple(at(frame) for at in numbers)
                pose[part] = value if isinstance(move.base[part], tuple) else value[0]
        poses.append(place(pose))
        for key, value in poses[-1].items():
            tracks.setdefault(key, []).append((frame, value))
    tracks["hair_back", "rotation"] = list(enumerate(swinging(move, poses)))
    bones = {}
    for (bone, what), keys in tracks.items():
        if what == "rotation":
            # Between two frames a bone turns the short way.
            for i in range(1, len(keys)):
                before = keys[i - 1][1]
                keys[i] = keys[i][0], before + math.remainder(keys[i][1] - before, 360)
        kept = simplified(keys, TOLERANCE[what])
        if all(value == kept[0][1] for _, value in kept):
            kept = kept[:1]
        bones.setdefault(bone, {})[what] = [number for frame, value in kept
                                            for number in (round(frame * FRAME, 4), round(value, 2 if "scale" not in what else 3))]
    slots = {part: [entry for frame, value in curves[part] for entry in (round(frame * FRAME, 4), value[0])]
             for part in ("eyes", "mouth")}
    slots["shuttle"] = [0, "shuttle" if move.holds else None]
    if 0 < move.holds < move.frames:
        slots["shuttle"] += [round(move.holds * FRAME, 4), None]
    return {"duration": round(move.frames * FRAME, 4), "bones": bones, "slots": slots}


def make():
    bones = [{"name": name, "x": x, "y": y} | ({"parent": parent} if parent else {}) for name, parent, x, y in body.BONES]
    return {"bones": bones, "slots": body.slots(), "animations": {move.name: bake(move) for move in moves.MOVES}}


def main():
    out = pathlib.Path(sys.argv[1])
    out.mkdir(parents=True, exist_ok=True)
    (out / "REF_Body.json").write_text(json.dumps(make(), separators=(",", ":")))
    (out / "REF_Body.atlas").write_text("".join(f"{name} = {picture}\n" for name, picture in body.ATLAS.items()))


if __name__ == "__main__":
    main()
