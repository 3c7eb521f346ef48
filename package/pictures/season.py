"""What stands on the season's map: its levels, and those who wait there."""

import pathlib
import sys

from _kit import *
from _things import GOLD, GRASS, PLUM, SKY, at, bolt, disc, solid
from title import player

PACKAGE = pathlib.Path(__file__).parents[1]
TABLES = PACKAGE / "tables"
sys.path.insert(0, str(PACKAGE.parent / "tools" / "tables"))

# A level's ring: the colour of its kind, around whoever or whatever waits there.
RINGS = {"1": GRASS, "2": PLUM, "3": SKY, "4": GOLD}


def ring_of(colours):
    rim, top, foot = colours
    out = fade("r", [rim, top, foot]) + blur("s", 2)
    out += f'<g fill="none"><circle cx="46" cy="50" r="38" stroke="{NAVY}" stroke-width="11" opacity=".45" filter="url(#s)"/>'
    out += f'<circle cx="46" cy="46" r="37.500" stroke="{NAVY}" stroke-width="12"/><circle cx="46" cy="46" r="37.500" stroke="url(#r)" stroke-width="7.500"/>'
    return svg(92, 92, out + '<path d="M15 30A36 36 0 0 1 50 9.500" stroke="#fff" stroke-width="2.600" stroke-linecap="round" opacity=".8"/></g>')


def well(top, bottom):
    """What a ring stands around where nobody does."""
    return svg(92, 92, glow("w", [(0, top, 1), (1, bottom, 1)], .5, .4, .6) + '<circle cx="46" cy="46" r="37" fill="url(#w)"/>')


def portrait(looks):
    """Somebody's head and shoulders, cut round."""
    drawn = player(looks, "stand_Exhibition", 0, .46, (92, 92), (42, 151))
    body = re.search(r"<svg[^>]*>(.*)</svg>", drawn, re.S)[1]
    return svg(92, 92, glow("w", [(0, "#9fe2ff", 1), (1, "#2a62c4", 1)], .5, .35, .7)
               + f'<clipPath id="round"><circle cx="46" cy="46" r="37"/></clipPath><g clip-path="url(#round)"><circle cx="46" cy="46" r="37" fill="url(#w)"/>{body}</g>')


def opponents():
    """Who waits on each level: its number in the tables, and the looks."""
    from rules import ITEM_KINDS, expand
    from tabletext import read_tables

    blocks = [block for path in sorted(TABLES.rglob("*.table")) for block in read_tables(path)]
    names = read_tables(PACKAGE / "texts" / "names.table")[0].rows
    tables = {table.name: table.rows for table in expand(blocks, names)}
    dresses = {row["ID"]: row for row in tables["AIDress"]}
    called = {kind: {row["ID"]: row["Name"] for row in tables[f"{kind}Info"]} for kind in ITEM_KINDS}
    for number in sorted({row["AIDressID"] for row in tables["LevelActivityLevel_SF2020"]}):
        dress = dresses[number]
        yield number, ["M" if dress["isMale"] else "F", ("black", "brown", "white")[dress["SkinColor"]],
                       ("black", "orange", "yellow")[dress["HairColor"]], f'Head-{called["Head"][dress["headwear"]]}',
                       f'Shirt-{called["Shirt"][dress["shirt"]]}']


def flake():
    arms = "".join(f'<g transform="rotate({60 * i})"><path d="M0 0V-26M0 -17L-7 -24M0 -17L7 -24"/></g>' for i in range(6))
    return svg(64, 64, f'<g transform="translate(32 32)" fill="none" stroke="#fff" stroke-width="4.500" stroke-linecap="round">{arms}</g>')


def power():
    """The season's stamina: a bolt on a flake."""
    return svg(132, 132, at(0, 0, 1, solid((disc(0, 0, 46), SKY), (disc(0, 0, 36), ("#2a62c4", "#123a8c"))) + '<g stroke="#bfe6ff" stroke-width="4" stroke-linecap="round" opacity=".55">'
               + "".join(f'<path d="M0 -14V-31M0 -23L-6 -29M0 -23L6 -29" fill="none" transform="rotate({60 * i})"/>' for i in range(6)) + "</g>" + at(0, 0, .78, bolt())), view=(-56, -56, 112, 112))


def link(colours, wide):
    body = fade("f", colours) + f'<rect x="1.500" y="1.500" width="45" height="{wide - 3}" rx="{(wide - 3) / 2}" fill="url(#f)" stroke="{NAVY}" stroke-width="3"/>'
    return svg(48, wide, body, f"{wide // 2 + 2} {wide // 3} {wide // 2 + 2} {wide // 3}")


def pictures():
    for number, looks in opponents():
        yield f"Season/Opponent-{number}.png", portrait(looks)
    for name, colours in RINGS.items():
        yield f"level_activity_circle_{name}.png", ring_of(colours)
    yield "level_activity_circle_white.png", svg(116, 116, glow("g", [(0, "#fff", 0), (.74, "#fff", 0), (.8, "#fff6c8", .9), (1, "#ffd12e", 0)])
                                                 + '<circle cx="58" cy="58" r="58" fill="url(#g)"/><circle cx="58" cy="58" r="45.500" fill="none" stroke="#fff" stroke-width="5"/>')
    yield "level_activity_gray.png", svg(92, 92, f'<circle cx="46" cy="46" r="43.500" fill="{NAVY}" opacity=".56"/>')
    yield "level_activity_well.png", well("#b9a2ff", "#4a2aa0")
    yield "level_activity_power.png", power()
    yield "Season/Plate.png", svg(52, 26, f'<rect x="1.500" y="1.500" width="49" height="23" rx="11.500" fill="{NAVY}" stroke="#6cc4ff" stroke-width="2"/>', "14 8 14 8")
    yield "Season/Arrow.png", svg(56, 52, fade("a", ["#ffe45e", "#ff8f06"]) + f'<path d="M18 5H38V22H50L28 45L6 22H18Z" transform="translate(0 3)" fill="{NAVY}" stroke="{NAVY}" stroke-width="6" stroke-linejoin="round"/>'
                                  f'<path d="M18 5H38V22H50L28 45L6 22H18Z" fill="url(#a)" stroke="{NAVY}" stroke-width="4" stroke-linejoin="round"/><path d="M22 9V25H15" fill="none" stroke="#fff" stroke-width="3" stroke-linecap="round" opacity=".8"/>')
    yield "Season/Flake.png", flake()
    yield "Season/Link.png", link(("#132a5e", "#0b1a40"), 14)
    yield "Season/Link-Full.png", link(("#fff0a0", "#ffa81e"), 14)
