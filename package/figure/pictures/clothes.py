"""Everything that the item tables say can be worn below the head."""

from _clothes import shirt, shoe, shorts, skirt, sock
from _drawing import items
from body import SKINS


def pictures():
    for item in items("Shirt"):
        yield f"equips/Shirts/Shirt-{item['Name']}.png", shirt(*item["look"])
        if item["Name"] == "Basic":
            yield "equips/Shirts/Shirt-Woman-Basic.png", shirt(*item["look"], womans=True)
    for item in items("Pants"):
        if item["Sex"] == 2:
            yield f"equips/Pants/Skirt-{item['Name']}.png", skirt(*item["look"])
        else:
            for part, svg in shorts(*item["look"]):
                yield f"equips/Pants/Short-{item['Name']}-{part}.png", svg
    for item in items("Socks"):
        for side in "LR":
            yield f"equips/Socks/Socks-{item['Name']}-{side}.png", sock(*item["look"], item["Quality"])
    for item in items("Shoes"):
        skins = {"": "white", "B": "black", "BR": "brown"} if item["look"][2] == "sandal" else {"": "white"}
        for mark, skin in skins.items():
            for side in "LR":
                yield f"equips/Shoes/Shoes-{item['Name']}{mark}-{side}.png", shoe(*item["look"], SKINS[skin], item["Quality"])
