"""What lies on the court and in the player's hands: shuttle, streak, touch buttons, skill signs."""

import kit
from _kit import *
from _kit import shuttle
from _signs import SIGNS, circle, line, path, poly
from _court import net_pictures

# What a match shows of the kit, once more: the kit's own sheets need not stay in memory for it.
FROM_KIT = {"Slot", "Bar-S", "Bar-S-Violet", "Bar-M", "Bar-M-White", "Button-Pause", "Button-Pause-Down",
            "Ribbon-Blue", "Ribbon-Night", "Ribbon-Red", "Ribbon-Sun", "Sign-Eye", "Sign-Search", "Sign-Star",
            "Sign-Trophy", "Sign-Versus", "Knob", "Tail", "Shine", "Dim"}

SKILLS = {
    "Agility": ("Blue", f'<g transform="translate(3 0)">{line("M-30 -9h12M-33 2h13M-28 13h12", 4)}'
                + path("M-14 6q6 -4 8 -18q8 6 13 4l3 9q2 4 9 5q9 1 10 9q0 5 -5 5h-34q-6 0 -6 -6z") + "</g>"),
    "Technic": ("Green", path("M0 -27a27 27 0 1 0 .1 0zM0 -20a20 20 0 1 1 -.1 0z").replace("<path", '<path fill-rule="evenodd"')
                + circle(0, 0, 9) + line("M0 -29v13M0 29v-13M-29 0h13M29 0h-13", 5)),
    "Endurance": ("Red", SIGNS["Heart"]),
    "StrongSmash": ("Sun", path("M5 -30Q4 -14 14 -10Q18 -14 17 -20Q28 -6 24 9Q19 27 0 27Q-20 26 -23 9Q-25 -4 -13 -15Q-12 -7 -7 -6Q-8 -20 5 -30Z")),
    "Multi": ("Violet", "".join(f'<g transform="translate({x} {y}) scale(.62) rotate(-35)">'
                                + poly([(8, -9), (-26, -20), (-22, 0), (-26, 20), (8, 9)], 3) + path("M13 -9q14 0 14 9t-14 9z") + "</g>"
                                for x, y in ((-10, -13), (13, -5), (-6, 15)))),
    "SlowDown": ("Blue", path("M-18 -27h36q3 0 3 3v3q0 2 -3 2q0 12 -12 19q12 7 12 19q3 0 3 2v3q0 3 -3 3h-36q-3 0 -3 -3v-3q0 -2 3 -2q0 -12 12 -19q-12 -7 -12 -19q-3 0 -3 -2v-3q0 -3 3 -3z")),
}


def touch(width, height, colour, sign, down=False, scale=1.6):
    """A large glassy button: the court stays visible through it."""
    top, bottom, foot, rim = COLOURS[colour]
    r = min(width, height) * .3
    defs = (fade("f", [(0, top, .62), (1, bottom, .5)] if not down else [(0, rim, .9), (1, top, .8)])
            + fade("r", [(0, "#fff", 1), (1, rim, .6)]) + fade("g", [(0, "#fff", .42), (1, "#fff", .02)]) + blur("s", 3))
    x, y, w, h = 5, 4, width - 10, height - 12
    out = f'<rect x="{x}" y="{y + 4}" width="{w}" height="{h}" rx="{r}" fill="{NAVY}" opacity=".35" filter="url(#s)"/>'
    out += f'<rect x="{x}" y="{y}" width="{w}" height="{h}" rx="{r}" fill="url(#f)"/>'
    out += f'<rect x="{x + 6}" y="{y + 5}" width="{w - 12}" height="{h * .42}" rx="{r * .8}" fill="url(#g)"/>'
    out += f'<rect x="{x + 1}" y="{y + 1}" width="{w - 2}" height="{h - 2}" rx="{r - 1}" fill="none" stroke="{NAVY}" stroke-opacity=".55" stroke-width="5"/>'
    out += f'<rect x="{x + 2}" y="{y + 2}" width="{w - 4}" height="{h - 4}" rx="{r - 2}" fill="none" stroke="url(#r)" stroke-width="3"/>'
    size = scale * (.94 if down else 1)
    out += f'<g transform="translate({width / 2} {y + h / 2}) scale({size})">{sign}</g>'
    return svg(width, height, out, None, defs)


def flight(curve, head, angle):
    """The sign of a stroke: the path of the shuttle over the net."""
    return (glyph(line("M0 24V0", 4.5) + line(curve, 5.5), outline=2.4)
            + f'<g transform="translate({head[0]} {head[1]}) rotate({angle}) scale(.36)">{shuttle("h")}</g>')


def pictures():
    # A dark glow keeps it in sight before white walls.
    shade = ('<path d="M24 -11L-32 -27L-42 0L-32 27L24 11L42 0Z" stroke-width="10" stroke-linejoin="round" '
             f'fill="{NAVY}" stroke="{NAVY}" opacity=".6" filter="url(#s)"/>')
    yield "Birdie.png", svg(56, 42, blur("s", 3) + shade + shuttle(), view=(-56, -42, 112, 84))
    # The streak runs along the picture's height: bright core, soft hot edges.
    body = fade("x", [(0, "#ff7a1a", 0), (.3, "#ffb327", .75), (.5, "#ffffff", 1), (.7, "#ffb327", .75), (1, "#ff7a1a", 0)], 0)
    yield "fire.png", svg(16, 32, body + '<path d="M0 0H16V32H0Z" fill="url(#x)"/>')
    body = fade("x", [(0, "#ff3a12", 0), (.25, "#ff6a18", .9), (.5, "#fff2a0", 1), (.75, "#ff6a18", .9), (1, "#ff3a12", 0)], 0)
    yield "TailFire.png", svg(16, 32, body + '<path d="M0 0H16V32H0Z" fill="url(#x)"/>')

    yield from net_pictures()
    for name, picture in kit.pictures():
        if name[len("Kit/"):-len(".png")] in FROM_KIT:
            yield name.replace("Kit/", "GameUI/"), picture

    arrow = poly([(-27, 0), (4, -27), (4, -11), (26, -11), (26, 11), (4, 11), (4, 27)], 5)
    for side, flip in (("Left", 1), ("Right", -1)):
        sign = f'<g transform="scale({flip} 1)">{glyph(arrow)}</g>'
        yield f"GameUI/IG-{side}Btn.png", touch(168, 148, "Blue", sign)
        yield f"GameUI/IG-{side}Btn-OFF.png", touch(168, 148, "Blue", sign, True)
    strokes = {
        "Short": ("Green", flight("M-25 10Q-8 -20 9 2", (14, 10), 62), 1.55),
        "Long": ("Blue", flight("M-26 14Q-10 -34 18 -8", (24, 0), 55), 1.55),
        "Smash": ("Sun", glyph(line("M-22 -22L8 8", 9) + line("M-4 -26L10 -12M-26 -4L-12 10", 5), ("#fff6c8", "#ffe07a"), 2.4)
                  + f'<g transform="translate(14 14) rotate(45) scale(.5)">{shuttle("h")}</g>', 1.7),
    }
    for name, (colour, sign, scale) in strokes.items():
        size = (168, 148) if name == "Smash" else (140, 132)
        yield f"GameUI/Hit{name}.png", touch(*size, colour, sign, False, scale)
        yield f"GameUI/Hit{name}-Down.png", touch(*size, colour, sign, True, scale)

    for name, (colour, sign) in SKILLS.items():
        yield f"Skill-{name}.png", round_button(96, colour, "", f'<g transform="scale(.9)">{glyph(sign)}</g>')
        yield f"SkillOFF-{name}.png", round_button(96, "Slate", "", f'<g transform="scale(.9)" opacity=".8">{glyph(sign, ("#dfe7f4", "#a9b6cb"))}</g>')
    yield "Continue-Button.png", round_button(124, "Sun", "", f'<g transform="scale(1.25)">{glyph(SIGNS["Play"])}</g>')
    yield "Quit-Button.png", round_button(124, "Red", "", f'<g transform="scale(1.2)">{glyph(SIGNS["Quit"])}</g>')

    # The score board of the match and the frames of the two players' bars.
    for name, lean in (("Left", 1), ("Right", -1)):
        top, bottom, foot, rim = COLOURS["Blue" if lean == 1 else "Red"]
        w, h = 330, 92
        shape = rounded([(4, 4), (w - 4, 4), (w - 30, h - 8), (4, h - 8)], [12, 8, 8, 12])
        body = (fade("f", [(0, "#123a80", .88), (1, "#081a44", .8)]) + fade("r", [(0, rim, 1), (1, rim, .2)])
                + f'<g transform="{"" if lean == 1 else f"translate({w} 0) scale(-1 1)"}"><path d="{shape}" fill="url(#f)" stroke="{NAVY}" stroke-width="3"/>'
                + f'<path d="{shape}" fill="none" stroke="url(#r)" stroke-width="2"/>'
                + f'<path d="M4 {h - 16}H{w - 27}L{w - 30} {h - 8}H14Q4 {h - 8} 4 {h - 16}Z" fill="{top}"/></g>')
        yield f"GameUI/Bars-{name}.png", svg(w, h, body, "40 20 60 24" if lean == 1 else "60 20 40 24")
    w, h = 300, 92
    shape = rounded([(4, 4), (w - 4, 4), (w - 34, h - 8), (34, h - 8)], 12)
    body = (fade("f", ["#1d57ad", "#0b2152"]) + fade("r", [(0, "#9fdcff", 1), (1, "#9fdcff", .2)]) + blur("s", 3)
            + f'<path d="{shape}" transform="translate(0 4)" fill="{NAVY}" opacity=".5" filter="url(#s)"/>'
            + f'<path d="{shape}" fill="url(#f)" stroke="{NAVY}" stroke-width="3"/><path d="{rounded([(8, 7), (w - 8, 7), (w - 36, h - 11), (36, h - 11)], 10)}" '
            'fill="none" stroke="url(#r)" stroke-width="2.5"/>')
    yield "GameUI/ScorePanel.png", svg(w, h, body)
    # The line of the floor where the shuttle will land, for the help mode and the lessons.
    body = glow("f", [(0, "#ffe23c", .1), (.6, "#ffe23c", .5), (.85, "#fff6b0", .95), (1, "#ffe23c", 0)])
    yield "GameUI/Target.png", svg(180, 56, body + '<ellipse cx="90" cy="28" rx="89" ry="27" fill="url(#f)"/>')

    # The hand that shows a newcomer what to press. Its fingertip is the picture's middle.
    glove = ("M-8 2q0 -9 8 -9t8 9v34q2 -5 8 -5t8 6q2 -4 7.500 -4t7.500 6q2 -3 6.500 -3t6.500 8v20q0 22 -22 22h-14q-9 0 -15 -7"
             "l-20 -25q-5 -7 1 -11t12 1l8 7z")
    hand = (fade("f", ["#ffffff", "#d7e6fb"]) + fade("c", COLOURS["Sun"][:2]) + blur("s", 3)
            + f'<g transform="rotate(-32)"><path d="{glove}" transform="translate(3 6)" fill="{NAVY}" opacity=".45" filter="url(#s)"/>'
            + f'<path d="M2 80h40v16h-40z" fill="url(#c)" stroke="{NAVY}" stroke-width="4" stroke-linejoin="round"/>'
            + f'<path d="{glove}" fill="url(#f)" stroke="{NAVY}" stroke-width="4" stroke-linejoin="round"/>'
            + f'<path d="M8 38v12M24 38v11M39 42v8" stroke="{NAVY}" stroke-width="3" stroke-linecap="round" fill="none"/></g>')
    yield "GameUI/Hand.png", svg(220, 220, hand, view=(-110, -110, 220, 220))
