"""What screens are built from: buttons, panels, bars, signs."""

from _kit import *
from _signs import SIGNS

# Buttons that carry their sign are round; leaning ones get a text label from the screen.
SIZES = {"S": (140, 66), "M": (220, 84), "L": (320, 108)}


def pictures():
    for colour in ("Sun", "Green", "Blue", "Red", "Violet", "Night"):
        for size, (w, h) in SIZES.items():
            for state in ("", "Down"):
                yield f"Kit/Button-{colour}-{size}{'-' if state else ''}{state}.png", button(w, h, colour, state)
        for state in ("", "Down"):
            yield f"Kit/Round-{colour}{'-' if state else ''}{state}.png", round_button(84, colour, state)
    for size, (w, h) in SIZES.items():
        yield f"Kit/Button-{size}-Off.png", button(w, h, "Slate", "Off")
    yield "Kit/Round-Off.png", round_button(84, "Slate", "Off")

    def sign(name, scale=1.0, fill=PAPER):
        return f'<g transform="scale({scale})">{glyph(SIGNS[name], fill)}</g>'

    for name, colour in (("Back", "Blue"), ("Pause", "Blue"), ("Settings", "Blue"), ("Close", "Red"), ("Info", "Blue"),
                         ("Help", "Blue"), ("Plus", "Green"), ("Minus", "Blue"), ("Left", "Blue"), ("Right", "Blue"),
                         ("Home", "Blue"), ("Retry", "Sun"), ("Play", "Sun"), ("Share", "Green"), ("Eye", "Violet"),
                         ("Shop", "Sun"), ("Trophy", "Violet"), ("Mail", "Blue"), ("Gift", "Red")):
        for state in ("", "Down"):
            yield (f"Kit/Button-{name}{'-' if state else ''}{state}.png",
                   round_button(84, colour, state, sign("Cross" if name == "Close" else name, .82)))
    for name in ("Plus", "Minus"):
        yield f"Kit/Button-{name}-Off.png", round_button(84, "Slate", "Off", sign(name, .82))

    for name in SIGNS:
        yield f"Kit/Sign-{name}.png", svg(72, 72, glyph(SIGNS[name]), view=(-36, -36, 72, 72))

    yield "Kit/Panel.png", panel(200, 200, stripes=False)
    yield "Kit/Panel-Light.png", panel(200, 200, "#ffffff", "#cfe0f6", rim="#ffffff", stripes=False)
    # The tail of a speech bubble, pointing up.
    yield "Kit/Tail.png", svg(48, 44, f'<path d="M7 42L24 6L41 42" fill="#dbe7f7" '
                              f'stroke="{NAVY}" stroke-width="3.5" stroke-linejoin="round"/>')
    yield "Kit/Ball.png", svg(24, 24, glow("f", [(0, "#fff3a8", 1), (.5, "#ffd12e", 1), (1, "#ff8a00", 1)]) + f'<circle cx="12" cy="12" r="10" fill="url(#f)"/>')
    yield "Kit/Panel-Dark.png", panel(200, 200, "#163a78", "#0b1d46", rim="#3f8fe0", opacity=.86, stripes=False)
    yield "Kit/Panel-Titled.png", panel(240, 240, radius=26, header=72, stripes=False)
    yield "Kit/PopUp.png", panel(760, 480, radius=26, header=78, slices="60 100 60 60")
    yield "Kit/PopUp-Plain.png", panel(760, 480, radius=26, slices="60 60 60 60")
    # Slides over whatever is open, so it has colours of its own.
    yield "Kit/Notice.png", panel(200, 150, "#13285c", "#081536", rim="#ffd12e", stripes=False)
    for name, (top, bottom, foot, rim) in COLOURS.items():
        yield f"Kit/Card-{name}.png", panel(152, 200, top, bottom, 14, rim)
    yield "Kit/Slot.png", svg(120, 120, '<rect x="3" y="3" width="114" height="114" rx="16" fill="#0b1d46" fill-opacity=".62" '
                              'stroke="#6cc4ff" stroke-opacity=".5" stroke-width="2.5"/>', "22 22 22 22")
    # White, for code to colour; and what goes round the chosen one.
    yield "Kit/Tile.png", svg(64, 64, '<rect x="2" y="2" width="60" height="60" rx="13" fill="#fff"/>', "20 20 20 20")
    yield "Kit/Chosen.png", svg(96, 96, blur("s", 3) + '<rect x="7" y="7" width="82" height="82" rx="17" fill="none" stroke="#ffd12e" stroke-width="10" opacity=".7" filter="url(#s)"/>'
                                '<rect x="7" y="7" width="82" height="82" rx="17" fill="none" stroke="#fff3a8" stroke-width="5"/>', "30 30 30 30")
    yield "Kit/Field.png", svg(200, 64, fade("f", ["#c4d5ec", "#ffffff"]) + f'<rect x="3" y="3" width="194" height="58" rx="12" '
                               f'fill="url(#f)" stroke="{NAVY}" stroke-width="3.5"/>', "20 20 20 20")

    # A leaning ribbon for titles and names, fading out at its far end.
    for name, (top, bottom, foot, rim) in COLOURS.items():
        body = fade("f", [top, bottom]) + fade("r", [(0, rim, 1), (1, rim, 0)])
        body += f'<path d="{leaning(4, 4, 392, 60, 11, 8)}" fill="url(#f)" stroke="{NAVY}" stroke-width="3"/>'
        body += f'<path d="{leaning(7, 7, 386, 54, 10, 6)}" fill="none" stroke="url(#r)" stroke-width="2"/>'
        body += f'<path d="M30 6h26l-10 56h-26zM64 6h10l-10 56h-10z" fill="#fff" opacity=".2"/>'
        yield f"Kit/Ribbon-{name}.png", svg(400, 68, body, "90 20 28 20")

    # A dark strip for numbers that always show; there is room above and below it for a finger.
    body = blur("s", 2.4) + fade("f", ["#0b1f4a", "#1d4688"]) + fade("r", [(0, "#0a1a3c", .9), (.5, "#6cc4ff", .35), (1, "#9ad8ff", .9)])
    body += f'<path d="{leaning(5, 12, 150, 44, 8, 10)}" fill="{NAVY}" opacity=".5" filter="url(#s)"/>'
    body += f'<path d="{leaning(5, 8, 150, 44, 8, 10)}" fill="url(#f)" stroke="{NAVY}" stroke-width="3"/>'
    body += f'<path d="{leaning(7.5, 10.5, 145, 39, 7, 8)}" fill="none" stroke="url(#r)" stroke-width="2"/>'
    yield "Kit/Strip.png", svg(160, 64, body, "30 26 30 26")

    # Bars: the trough, and a fill of the same size that the loading bar cuts off.
    for size, (w, h) in {"S": (180, 22), "M": (300, 30), "L": (460, 40)}.items():
        lean = h * .18
        yield f"Kit/Bar-{size}.png", svg(w, h, fade("f", ["#081634", "#1b3c78"]) + f'<path d="{leaning(2, 2, w - 4, h - 4, lean, 6)}" '
                                       f'fill="url(#f)" stroke="{NAVY}" stroke-width="3"/>', f"{h // 2 + 4} {h // 3} {h // 2 + 4} {h // 3}")
        for name in ("Sun", "Green", "Blue", "Red", "Violet"):
            top, bottom, foot, rim = COLOURS[name]
            body = fade("f", [top, bottom]) + f'<path d="{leaning(4.500, 4.500, w - 9, h - 9, lean * .8, 4)}" fill="url(#f)"/>'
            body += f'<path d="{leaning(7 + lean * .5, 6, w - 14 - lean * .5, (h - 9) * .34, lean * .3, 3)}" fill="#fff" opacity=".45"/>'
            yield f"Kit/Bar-{size}-{name}.png", svg(w, h, body, f"{h // 2 + 4} {h // 3} {h // 2 + 4} {h // 3}")
        body = fade("f", ["#ffffff", "#cfdcf0"]) + f'<path d="{leaning(4.500, 4.500, w - 9, h - 9, lean * .8, 4)}" fill="url(#f)"/>'
        yield f"Kit/Bar-{size}-White.png", svg(w, h, body, f"{h // 2 + 4} {h // 3} {h // 2 + 4} {h // 3}")
    # A bar that code stretches: the fill has no ends of its own, and the frame on top gives it some.
    body = fade("f", COLOURS["Sun"][:2]) + '<path d="M0 0H16V40H0Z" fill="url(#f)"/><path d="M0 5H16V15H0Z" fill="#fff" opacity=".45"/>'
    yield "Kit/Fill-Sun.png", svg(16, 40, body, "4 4 4 4")
    ring = leaning(4, 3, 192, 46, 8, 11) + leaning(14, 12, 172, 28, 5, 5)
    yield "Kit/Frame.png", svg(200, 56, blur("s", 2) + fade("r", [(0, "#b9ecff", 1), (.6, "#46c6ff", .5), (1, "#46c6ff", .2)])
                               + f'<path d="{ring}" transform="translate(0 4)" fill="{NAVY}" fill-rule="evenodd" opacity=".45" filter="url(#s)"/>'
                               + f'<path d="{ring}" fill="{NAVY}" fill-rule="evenodd"/>'
                               + f'<path d="{leaning(6.5, 5.5, 187, 41, 7.500, 9)}" fill="none" stroke="url(#r)" stroke-width="2.2"/>', "30 10 30 10")
    yield "Kit/Knob.png", round_button(64, "Sun")

    yield "Kit/Dot-Red.png", svg(44, 44, fade("f", ["#ff7a66", "#d61f3a"]) + '<circle cx="22" cy="22" r="18" fill="url(#f)" stroke="#fff" stroke-width="4"/>')
    yield "Kit/Shine.png", svg(400, 400, glow("f", [(0, "#fff6c0", .9), (.35, "#ffd84a", .45), (1, "#ffb020", 0)]) + "".join(
        f'<path d="M0 0L-17 -200H17Z" fill="url(#f)" transform="rotate({a})"/>' for a in range(0, 360, 30))
        + '<circle r="200" fill="url(#f)" opacity=".7"/>', defs="", view=(-200, -200, 400, 400)).replace(
            '<radialGradient id="f" cx="0.5" cy="0.5" r="0.5">', '<radialGradient id="f" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="200">')
    yield "Kit/Glow.png", svg(200, 200, glow("f", [(0, "#ffffff", .9), (.5, "#fff6d0", .45), (1, "#fff6d0", 0)]) + '<circle cx="100" cy="100" r="100" fill="url(#f)"/>')
    # Lies over a hall: light from the roof on who stands there, and dusk around him.
    yield "Kit/Limelight.png", svg(1500, 900, glow("d", [(0, NAVY, 0), (.45, NAVY, .12), (1, NAVY, .78)], .5, .55, .62) + fade("r", [(0, "#ffffff", .34), (.8, "#fff6d0", .08), (1, "#fff6d0", 0)])
                                   + blur("s", 10) + '<rect width="1500" height="900" fill="url(#d)"/><path d="M640 -20H860L1060 790H440Z" fill="url(#r)" filter="url(#s)"/>'
                                   + '<path d="M705 -20H795L900 790H600Z" fill="url(#r)" filter="url(#s)"/>')
    yield "Kit/White.png", svg(8, 8, '<path d="M0 0H8V8H0Z" fill="#fff"/>', "2 2 2 2")
    yield "Kit/Dim.png", svg(8, 8, f'<path d="M0 0H8V8H0Z" fill="{NAVY}"/>', "2 2 2 2")
