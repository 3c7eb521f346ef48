"""Chests in pieces, for the moment when they open: the box, the lid on it, and the lid open behind it."""

from _kit import *
from _things import *

# Wood, metal, gem, and how grand it is. The numbers are those of the shop's pictures; what a chest is
# worth shows in its colour: 2, 6, 5, 3, 4.
CHESTS = {
    "1": (ROSE, STEEL, GOLD, 1), "2": (WOOD, STEEL, GRASS), "6": (GRASS, STEEL, GOLD), "5": (SKY, STEEL, GOLD, 1),
    "3": (PLUM, GOLD, GRASS, 2), "4": (("#ffe98a", "#ff9d1e", "#c4560a"), GOLD, ROSE, 3), "7": (INK, STEEL, SKY),
    "Blue": (("#8fd0ff", "#2c7ff0", "#143f9c"), GOLD, ROSE, 1), "Striped": (ROSE, GOLD, GRASS, 1),
}


def part(thing):
    return svg(256, 288, thing, view=(-64, -86, 128, 144))


def pictures():
    for name, look in CHESTS.items():
        striped = name == "Striped"
        yield f"Chest/{name}-Box.png", part(chest_box(*look, stripes=striped))
        yield f"Chest/{name}-Lid.png", part(chest_lid(*look, stripes=striped))
        yield f"Chest/{name}-Open.png", part(chest_open(*look, stripes=striped))
    for name, gold in (("Envelope", False), ("GoldenEnvelope", True)):
        yield f"Chest/{name}-Box.png", part(packet_box(gold))
        yield f"Chest/{name}-Lid.png", part(packet_lid(gold))
        yield f"Chest/{name}-Open.png", part(packet_open(gold))
