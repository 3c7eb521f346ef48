"""Every small coloured picture that lists, shops and pop-ups name."""

import arenas
from _court import HEIGHT
from _kit import *
from _signs import SIGNS
from _things import *
from _things import at, disc, solid
from chests import CHESTS
from match import SKILLS


def icon(thing, size):
    return svg(size, size, thing, view=(-56, -56, 112, 112))


def bar(colour):
    top, bottom, foot, rim = COLOURS[colour]
    return svg(400, 60, fade("f", [top, bottom]) + f'<path d="{leaning(3, 3, 394, 54, 9, 8)}" fill="url(#f)" stroke="{NAVY}" stroke-width="3"/>'
               f'<path d="{leaning(9, 7, 383, 20, 4, 6)}" fill="#fff" opacity=".2"/>', "40 20 40 20")


# What a talent adds to, in the order of its numbers.
TALENTS = ["Heart", "Retry", "Bolt", "Racket", "Star", "Right", "Cross", "Eye", "Tick", "Clock", "Bolt", "Continue", "Play",
           "Plus", "Trophy", "People", "Info", "Bolt"]
TALENT_COLOURS = [ROSE, GRASS, SKY, GOLD, ROSE, GRASS, INK, PLUM, GRASS, SKY, PLUM, SKY, GRASS, GOLD, GOLD, SKY, INK, PLUM]


def skill(name):
    colour, sign = SKILLS[name]
    top, bottom, foot, rim = COLOURS[colour]
    return solid((disc(0, 0, 42), (rim, top, bottom))) + at(0, 0, 1.05, glyph(sign))


def pictures():
    for number in range(1, 8):
        yield f"shop_chest_{number}.png", icon(at(0, 5, .92, chest(*CHESTS[str(number)])), 230)
    yield "shop_chest_51.png", icon(at(0, 5, .92, chest(ROSE, STEEL, GOLD, 2)), 230)
    yield "shop_chest_HongBao.png", icon(packet(False), 230)
    yield "shop_chest_HongBaoGolden.png", icon(packet(True), 230)
    heaps = [[(0, 0, 1)], [(-20, 8, .72), (20, 4, .8)], [(-24, 16, .62), (24, 16, .62), (0, -12, .8)], [(-28, 20, .56), (28, 20, .56), (0, 22, .6), (-13, -14, .66), (16, -16, .66)]]
    for number in range(4):
        yield f"shop_diamond_{number}.png", icon("".join(at(x, y, s, diamond()) for x, y, s in heaps[number]), 180)
    yield "shop_diamond_4.png", icon(at(0, -24, .74, diamond()) + at(-24, -14, .5, diamond(), -16) + at(24, -14, .5, diamond(), 16) + at(0, 17, .84, chest(SKY, GOLD, GOLD)), 180)
    yield "shop_diamond_5.png", icon(at(0, -30, .9, diamond()) + at(-30, -16, .6, diamond(), -18) + at(30, -16, .6, diamond(), 18) + at(0, 15, .98, chest(PLUM, GOLD, GOLD, 1)), 180)

    things = {
        "Icon-Golds": (coins(), 110), "Icon-Coin": (coin(), 110), "Icon-Coin-small": (coin(), 56), "smallICON_golds": (coins(), 52),
        "Ticket Icon": (ticket(), 104), "smallICON_ticket": (ticket(), 56), "diamondCOIN": (diamond(), 72),
        "equipmentsCOIN": (piece(), 72), "smallICON_equipment": (piece(), 52),
        "badminton-ball-icon": (bird(), 50), "badminton-ball-icon-grey": (bird(True), 50),
        "Equipement-icon-Racket": (racket(), 56), "Equipement-icon-Bady": (head(), 56), "Equipement-icon-clothes": (shirt(), 56),
        "Equipement-icon-short": (shorts(), 56), "Equipement-icon-socks": (socks(), 56), "Equipement-icon-shoes": (shoe(), 56),
        "Equipement-icon-skin": (badge(PLUM, "Person"), 56), "Equipement-icon-skill": (badge(GOLD, "Bolt"), 56),
        "equipmentsSTAR0": (star(INK), 24), "equipmentsSTAR1": (star(), 24),
        "EquipHint_locked": (padlock(), 44), "EquipHint_equipped": (badge(GRASS, "Tick"), 44), "EquipHint_new": (badge(ROSE, "Star"), 44),
        "newyearbox": (gift(ROSE, GOLD), 260), "Icon-ChristmasGift": (gift(GRASS, ROSE), 260),
        "smallICON_lv-middle": (solid((rounded(ring(0, 0, 50, 6), 9), SKY), (rounded(ring(0, 0, 39, 6), 7), ("#1268dc", "#2f9cf5"))), 64),
        "smallICON_chest01": (chest(*CHESTS["2"]), 56), "Icon_Help": (badge(SKY, "Help"), 52), "Icon-Lock": (padlock(), 60),
        "Icon-Ranking-small": (trophy(), 52), "Icon-Power": (bolt(), 56), "Drink": (drink(), 230), "rk": (badge(GOLD, "Play"), 44),
        "achivement/Achievement-points-icon": (trophy(), 56), "achivement/Achievement-points-gary-icon": (trophy(STEEL), 56),
        "achivement/Checkmark-icon": (badge(GRASS, "Tick"), 48), "achivement/gold-medal": (medal(GOLD, 1), 72),
        "achivement/silver-medal": (medal(STEEL, 2), 72), "achivement/bronze-medal": (medal(("#ffd0a0", "#d9803c", "#8f4a1c"), 3), 72),
        "level_activity_lock": (padlock(), 52), "level_activity_OK": (badge(GRASS, "Tick"), 52),
        "Menu/newUI/shareFacebook": (badge(SKY, "Share"), 84), "Anniversary2019/icon-return": (badge(SKY, "Back"), 76),
        "Anniversary2019/2nd-anniversary-icon": (gift(PLUM, GOLD), 90),
    }
    for name, (thing, size) in things.items():
        yield f"{name}.png", icon(thing, size)
    half = star(INK) + '<clipPath id="hf"><path d="M-56 -56H0V56H-56Z"/></clipPath>' + f'<g clip-path="url(#hf)">{star()}</g>'
    yield "equipmentsSTAR2.png", icon(half, 24)
    for number, colours in enumerate((STEEL, GRASS, SKY, PLUM, GOLD)):
        yield f"smallICON_equipment0{number}.png", icon(shirt(colours), 52)
    for number, (sign, colours) in enumerate(zip(TALENTS, TALENT_COLOURS)):
        hexagon = solid((rounded(ring(0, 0, 50, 6), 9), colours), shine="M-30 -20L-8 -33")
        yield f"Talent_{number}.png", icon(hexagon + at(0, 0, 1.05, glyph(SIGNS[sign])), 96)
    tasks = [badge(PLUM, "Video"), trophy(), trophy(), badge(GRASS, "Tick"), skill("StrongSmash"), skill("Multi"), skill("SlowDown"), bird(), chest(*CHESTS["6"]), badge(ROSE, "Shop"),
             shirt(), shoe(), head(), racket(), star(), skill("Agility"), skill("Endurance"), skill("Technic")]
    for number, thing in enumerate(tasks):
        yield f"task{number}.png", icon(thing, 84)
    for name, sign in (("Daily", "Clock"), ("Games", "Racket"), ("Social", "People"), ("Growth", "Star")):
        for tone, fill in (("gray", ("#8ea2c4", "#5d7299")), ("white", PAPER)):
            yield f"achivement/Trophy{name}_{tone}.png", icon(at(0, 0, 1.6, glyph(SIGNS[sign], fill)), 52)
    for name, woman in (("Male", False), ("Female", True)):
        face = (solid((disc(0, 0, 48), SKY if not woman else ("#ffd0e4", "#ff7ab0", "#c42f7a"))) + '<clipPath id="fc"><circle r="46"/></clipPath><g clip-path="url(#fc)">'
                + at(0, 52, .9, shirt(GOLD)) + at(0, 4, .86, head(woman=woman, hair=("#ffcf6a", "#b8742a") if woman else ("#7a4a2a", "#3a2014"))) + "</g>"
                + '<circle r="46" fill="none" stroke="#fff" stroke-width="5"/>')
        yield f"headIcon{name}.png", icon(face, 96)

    # What a new player chooses from
    hairs = {"black": ("#4c4860", "#26242f"), "yellow": ("#ffdf7a", "#f0ae22"), "orange": ("#ff8a55", "#d6521a")}
    skins = {"white": ("#ffe0c2", "#f7c096"), "brown": ("#e2a26c", "#bd7c48"), "black": ("#9a6440", "#70422a")}
    for name, hair in hairs.items():
        yield f"Look/Hair-{name}.png", icon(head(hair=hair), 84)
    for name, skin in skins.items():
        yield f"Look/Skin-{name}.png", icon(head(hair=hairs["black"], skin=skin), 84)
    for name, woman in (("male", False), ("female", True)):
        yield f"Look/Sex-{name}.png", icon(head(woman=woman), 84)

    yield "Buy-Button_ON.png", button(220, 84, "Sun")
    yield "Buy-Button_OFF.png", button(220, 84, "Night")
    # Code writes on these two in dark letters.
    yield "Buy-Button_RED.png", button(220, 84, "Red")
    yield "Back-Button_ON.png", button(220, 84, "Blue")
    yield "Button_Ability_Technic.png", button(220, 84, "Violet")
    yield "Shorcut-Bar-Button-OFF.png", button(220, 84, "Slate", "Off")
    yield "Info-Bar-blue.png", bar("Blue")
    yield "Info-Bar-red.png", bar("Red")
    yield "Info-Bar.png", bar("Night")
    yield "task_tips_panel.png", panel(460, 110, slices="40 30 40 34")
    yield "task_tips_panel-green.png", panel(460, 110, "#3fbf5a", "#0f7a3a", rim="#c6ffb0", slices="40 30 40 34")
    yield "Abilities-XP-bar.png", svg(220, 20, fade("f", ["#eac0ff", "#9a48f0"]) + '<rect x="1" y="1" width="218" height="18" rx="8" fill="url(#f)"/>'
                                      '<rect x="6" y="4" width="208" height="5" rx="2.500" fill="#fff" opacity=".5"/>', "10 6 10 6")
    yield "DotCercle.png", svg(56, 56, '<circle cx="28" cy="28" r="25" fill="#fff" stroke="#0a1a3c" stroke-width="3"/>')
    yield "Shop-Button-Special.png", panel(152, 152, "#ffe27a", "#f08a10", 18, "#fff8c8")
    yield "Equipement-Slot0.png", panel(152, 152, "#3a74c8", "#16356f", 18, "#9cc8ff")
    for number in range(1, 11):
        hall = arenas.HALLS[str(number)]
        # The middle of the hall, small, in a frame.
        view = (f'<svg x="6" y="5" width="208" height="132" viewBox="300 {HEIGHT - 680} 900 571" preserveAspectRatio="xMidYMid slice">{arenas.whole(str(number), hall)}</svg>')
        yield f"Backgroundsicon-{number}.png", svg(220, 144, f'<clipPath id="fr"><rect x="6" y="5" width="208" height="132" rx="14"/></clipPath><rect x="4" y="5" width="212" height="137" rx="16" fill="{NAVY}"/>'
                                                   f'<g clip-path="url(#fr)">{view}</g><rect x="7.500" y="6.500" width="205" height="129" rx="12.500" fill="none" stroke="#fff" stroke-width="4"/>')
