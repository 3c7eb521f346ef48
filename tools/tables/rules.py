"""Turns the blocks that say things in short (a chest's pay, an opponent's strength, an item's growth)
into the rows that the game reads."""

import re
from pathlib import Path

from tabletext import Block, TableError

# The words under which the names of items are looked up, by the kind.
NAME_WORDS = dict(re.findall(r'\{"(\w+)", "(\w+)"\}',
                             (Path(__file__).parents[2] / "package/tables/items/Kinds.h").read_text()))
ITEM_KINDS = [kind for kind in NAME_WORDS if kind != "Skill"]


def table(name, columns, rows, where=""):
    """columns: names, with ":real" or ":text" where they are no whole numbers."""
    split = [(c.partition(":")[0], c.partition(":")[2] or "int") for c in columns.split()]
    return Block("table", [name], where, split, rows)


def refuse_unknown_columns(block, known):
    for name, kind in block.columns:
        if kind not in ("name", "note") and name not in known.split():
            raise TableError(f'{block.where}: nothing reads the column "{name}"')


def start_state(item):
    """A new player has what is free from level 1, and wears the first item of each kind. What is for
    sale is unlocked and no news."""
    worn = int(item["ID"] == 0)
    owned = int(worn or item["BuyValue"] == 0 and item["UnlockType"] == 0 and item["UnlockValue"] <= 1)
    unlocked = int(owned or item["UnlockType"] in (1, 2))
    return {"ID": item["ID"], "Level": 1, "UseState": worn, "ActiveState": unlocked,
            "OwnState": owned, "UnlockState": unlocked, "BuyState": owned, "SkillPoints": 0}


def costs(upgrades, quality, level, points, price):
    cost = next((row for row in upgrades.rows if row["Quality"] == quality), None)
    if cost is None:
        raise TableError(f"{upgrades.where}: no costs for quality {quality}")
    more = level - 1
    return (cost[points] + more * cost["more" + points[0].upper() + points[1:]],
            cost[price] + more * cost["morePrice"])


DESIGN = "ID Name Desc SortID Quality UnlockType UnlockValue BuyType BuyValue "


def item_tables(kind, block, upgrades):
    refuse_unknown_columns(block, DESIGN + ("Sex" if kind == "Skin" else "Sex gives first step"))
    for row in block.rows:
        row.setdefault("Desc", "")
        row.setdefault("SortID", row["ID"])
    yield table(f"{kind}Info", "ID Name:text Desc:text Sex Quality UnlockType UnlockValue BuyType "
                "BuyValue:real SortID", block.rows, block.where)
    level_column = "" if kind == "Skin" else "Level "
    yield table(f"User{kind}Info", f"ID {level_column}UseState ActiveState OwnState UnlockState BuyState",
                [start_state(row) for row in block.rows], block.where)
    if kind == "Skin":
        return
    levels = []
    for row in block.rows:
        for level in range(1, 2 * row["Quality"] + 1):
            pieces, price = costs(upgrades, row["Quality"], level, "pieces", "price")
            levels.append({f"{kind}ID": row["ID"], f"{kind}Level": level, "TalentType": row["gives"],
                           "TalentValue": round(row["first"] + (level - 1) * row["step"], 3),
                           "UpgradeLevel": 1, "UpgradeBlock": pieces, "UpgradeCurrency": 0,
                           "UpgradePrice": price})
    yield table(f"{kind}LevelInfo", f"{kind}ID {kind}Level TalentType TalentValue:real UpgradeLevel "
                "UpgradeBlock UpgradeCurrency UpgradePrice", levels, block.where)


def skill_tables(block, upgrades):
    refuse_unknown_columns(block, DESIGN + "first step")
    for row in block.rows:
        row.setdefault("Desc", "")
        row.setdefault("SortID", row["ID"])
    yield table("SkillInfo", "ID Name:text Desc:text Quality UnlockType UnlockValue BuyType "
                "BuyValue:real SortID", block.rows, block.where)
    yield table("UserSkillInfo", "ID Level UseState ActiveState OwnState UnlockState BuyState SkillPoints",
                [start_state(row) for row in block.rows], block.where)
    levels = []
    for row in block.rows:
        for level in range(1, 2 * row["Quality"] + 1):
            points, price = costs(upgrades, row["Quality"], level, "points", "price")
            levels.append({"SkillID": row["ID"], "SkillLevel": level, "SkillType": row["ID"],
                           "SkillValue": round(row["first"] + (level - 1) * row["step"], 3),
                           "UpgradeLevel": 1, "UpgradePoint": points, "UpgradeCurrency": 0,
                           "UpgradePrice": price})
    yield table("SkillLevelInfo", "SkillID SkillLevel SkillType SkillValue:real UpgradeLevel UpgradePoint "
                "UpgradeCurrency UpgradePrice", levels, block.where)


# A chest's column, the reward's table and key, its own columns, and how the game names the link.
REWARDS = [
    ("coins", "PropCoins", "propCoinsId", "PropCoinsId"),
    ("tickets", "PropTickets", "propTicketsId", "PropTicketsId"),
    ("diamonds", "PropDiamonds", "propDiamondsId", "PropDiamondsId"),
    ("pieces", "PropEquipPieces", "propEquipPiecesId", "PropEquipPiecesId"),
    ("item", "PropEquipSpecific", "propEquipSpecificId", "PropEquipSpecificId"),
    ("clothes", "PropEquipQuality", "equipQualityId", "PropEquipQualityId"),
]
REWARD = re.compile(r"(?:quality (?P<quality>[1-5]): )?(?P<least>\d+)-(?P<most>\d+)(?:@(?P<chance>\d+))?")
ITEM = re.compile(r"(?P<kind>[0-6]):(?P<id>\d+)(?:@(?P<chance>\d+))?")


def chest_tables(block):
    rewards = {name: [] for name, *_ in REWARDS}
    chests = []
    for row in block.rows:
        chest = {key: row[key] for key in ("chestId", "chestStyle", "unlockTime")}
        for name, _, key, link in REWARDS:
            if row[name] == "-":
                chest[link] = 0
                continue
            match = (ITEM if name == "item" else REWARD).fullmatch(row[name])
            if not match or (name == "clothes") != bool(match.groupdict().get("quality")):
                raise TableError(f'{block.where}: chest {row["chestId"]}: {name} "{row[name]}"')
            said = match.groupdict()
            chest[link] = len(rewards[name]) + 1
            reward = {key: chest[link], "outPutChance": int(said["chance"] or 100),
                      "minimumOutputCount": int(said.get("least") or 1),
                      "maximumOutPutCount": int(said.get("most") or 1)}
            if name == "item":
                reward |= {"equipType": int(said["kind"]), "equipId": int(said["id"])}
            if name == "clothes":
                reward |= {"equipQualityType": int(said["quality"])}
            if reward["minimumOutputCount"] > reward["maximumOutPutCount"]:
                raise TableError(f'{block.where}: chest {row["chestId"]}: {name} "{row[name]}"')
            rewards[name].append(reward)
        chest |= {f"PropExtra0{i}Id": 0 for i in range(6)}
        chests.append(chest)
    yield table("ChestInfo", "chestId chestStyle unlockTime "
                + " ".join(link for *_, link in REWARDS)
                + " " + " ".join(f"PropExtra0{i}Id" for i in range(6)), chests, block.where)
    for name, reward_table, key, _ in REWARDS:
        own = {"item": " equipType equipId", "clothes": " equipQualityType"}.get(name, "")
        yield table(reward_table, f"{key} outPutChance minimumOutputCount maximumOutPutCount{own}",
                    rewards[name], block.where)


def on_curve(row, strength):
    points = [row[f"at{at}"] for at in (0, 25, 50, 75, 100)]
    below = min(int(strength * 4), 3)
    return points[below] + (points[below + 1] - points[below]) * (strength * 4 - below)


REAL_COLUMNS = {"AIBehaviour_new": {"reactMin", "reactMax", "smashReactmin", "smashReactmax",
                                    "middleBallReactMin", "middleBallReactMax", "hitMoveMin", "hitMoveMax"},
                "AIProperty": {"GoodBallCostEndurance", "HitBallRecoverEnergy"}}
DRESS = "isMale headwear shirt socks racket pants shoe skinId skill HairColor SkinColor nickNameCn"
WORN = {"headwear": "Head", "shirt": "Shirt", "socks": "Socks", "racket": "Racket", "pants": "Pants",
        "shoe": "Shoes"}
WORLD_CUP_LOOKS = range(512, 572)
# Ten for each rank level, who wear more from one to the next, though the first levels play alike.
RANKED = range(1, 101)


def drawn_face(number, strength, items, names):
    """The same number always gives the same face."""
    if number in RANKED:
        strength = number / RANKED[-1]
    male = (number * 7 + number // 10) % 2
    face = {"ID": number, "isMale": male, "skinId": 0, "skill": min(4, int(strength * 5)),
            "HairColor": (0, 0, 2, 0, 1)[number * 3 % 5], "SkinColor": (2, 1, 2, 0)[number * 5 % 7 % 4],
            "nickNameCn": names[number * 37 % len(names)]["male" if male else "female"]}
    best = 1 + strength * 4
    for place, (column, kind) in enumerate(WORN.items()):
        fits = [row for row in items[kind].rows
                if best - 2 <= row["Quality"] <= best + 0.5 and row["UnlockType"] in (0, 1)
                and (kind != "Pants" or row["Sex"] == (1 if male else 2))]
        face[column] = fits[(number * (3 + 2 * place) + place) % len(fits)]["ID"]
    if number in WORLD_CUP_LOOKS:
        team = next(row for row in items["Skin"].rows
                    if row["ID"] == 3 + (number - WORLD_CUP_LOOKS.start) % 15)
        face |= {"skinId": team["ID"], "nickNameCn": team["cn"]}
    return face


# Whom the player meets in a cup, by the place there, and how strong he is between the cup's first
# opponent and the final's.
CUP_PLACES = ((0, 0), (2, 0.25), (4, 0.5), (12, 0.75), (8, 1))


def opponent_tables(block, cups, curves, faces, items, names):
    strengths = {}
    for row in block.rows:
        count = row["last"] - row["first"]
        for place in range(count + 1):
            share = place / count if count else 0
            strengths[row["first"] + place] = row["weakest"] + (row["strongest"] - row["weakest"]) * share
    for cup in cups.rows:
        for place, share in CUP_PLACES:
            strengths[cup["first"] + place] = cup["weakest"] + (cup["strongest"] - cup["weakest"]) * share
    by_hand = {row["ID"]: row for row in faces.rows}
    if unknown := by_hand.keys() - strengths.keys():
        raise TableError(f"{faces.where}: no opponents {sorted(unknown)}")
    rows = []
    for number, strength in strengths.items():
        face = drawn_face(number, strength, items, names)
        for column, value in by_hand.get(number, {}).items():
            if value != -1:
                face[column] = value
        rows.append(face)
    yield table("AIDress", "ID " + DRESS + ":text", rows, block.where)
    for curve in curves:
        reals = REAL_COLUMNS[curve.name]
        rows = []
        for number, strength in strengths.items():
            row = {"ID": number}
            for line in curve.rows:
                value = on_curve(line, strength)
                row[line["column"]] = round(value, 3) if line["column"] in reals else round(value)
            rows.append(row)
        yield table(curve.name, "ID " + " ".join(
            line["column"] + (":real" if line["column"] in reals else "") for line in curve.rows), rows,
            curve.where)


def expand(blocks, names):
    """Every table of the game's database, in the order of the files."""
    def only(kind, name=None):
        found = [b for b in blocks if b.kind == kind and name in (None, b.name)]
        if len(found) != 1:
            raise TableError(f'expected one "{kind} {name or ""}", found {len(found)}')
        return found[0]

    items = {kind: only("table", f"{kind}Info") for kind in ITEM_KINDS}
    skills = only("table", "SkillInfo")
    for block in blocks:
        if block.kind == "table":
            kind = next((k for k, b in items.items() if b is block), None)
            if kind:
                yield from item_tables(kind, block, only("upgrades", "items"))
            elif block is skills:
                yield from skill_tables(block, only("upgrades", "skills"))
            elif block.name == "TalentInfo":
                yield block
                yield table("UserTalentInfo", "ID ActiveState OwnState",
                            [{"ID": row["ID"], "ActiveState": 0, "OwnState": 0} for row in block.rows])
            else:
                yield block
        elif block.kind == "chests":
            yield from chest_tables(block)
        elif block.kind == "opponents":
            yield from opponent_tables(block, only("cups"), [b for b in blocks if b.kind == "curves"], only("faces"),
                                       items, names)
        elif block.kind not in ("upgrades", "curves", "faces", "cups"):
            raise TableError(f'{block.where}: nothing is done with "{block.kind}"')
