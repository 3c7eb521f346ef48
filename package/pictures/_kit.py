"""The hand that draws every picture: palette, rounded shapes, buttons, panels, glyphs. See LOOK.md."""

import math
import re

NAVY = "#0a1a3c"
PAPER = ("#ffffff", "#d7e6fb")
# top, bottom, foot, rim
COLOURS = {
    "Sun": ("#ffda38", "#ff8f06", "#b84f00", "#fff3a8"),
    "Green": ("#7bea55", "#17a640", "#0b6a30", "#d3ffb4"),
    "Blue": ("#46c6ff", "#1273e0", "#0a3f94", "#b9ecff"),
    "Red": ("#ff7c64", "#d9243c", "#8a1030", "#ffd0bd"),
    "Violet": ("#c98bff", "#7433dc", "#43168f", "#eed6ff"),
    "Night": ("#3a74c8", "#1b3f86", "#0c2150", "#9cc8ff"),
    "Slate": ("#8b9bb4", "#66768f", "#414e66", "#b4c1d4"),
}


def svg(width, height, body, slices=None, defs="", view=None):
    borders = f' data-slices="{slices}"' if slices else ""
    view = view or (0, 0, width, height)
    return (f'<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink"{borders} '
            f'width="{width}" height="{height}" viewBox="{" ".join(f"{v:g}" for v in view)}">'
            f"<defs>{defs}</defs>{body}</svg>")


def fade(name, stops, angle=90, units=None):
    """A linear gradient. stops: colours, or (offset, colour, opacity). 90 runs downwards."""
    stops = [s if isinstance(s, tuple) else (i / max(1, len(stops) - 1), s, 1) for i, s in enumerate(stops)]
    x, y = math.cos(math.radians(angle)) / 2, math.sin(math.radians(angle)) / 2
    where = f'x1="{.5 - x:.3f}" y1="{.5 - y:.3f}" x2="{.5 + x:.3f}" y2="{.5 + y:.3f}"'
    if units:
        where = 'gradientUnits="userSpaceOnUse" x1="{}" y1="{}" x2="{}" y2="{}"'.format(*units)
    return f'<linearGradient id="{name}" {where}>' + "".join(
        f'<stop offset="{o:.3f}" stop-color="{c}" stop-opacity="{a}"/>' for o, c, a in stops) + "</linearGradient>"


def glow(name, stops, cx=.5, cy=.5, r=.5):
    return f'<radialGradient id="{name}" cx="{cx}" cy="{cy}" r="{r}">' + "".join(
        f'<stop offset="{o}" stop-color="{c}" stop-opacity="{a}"/>' for o, c, a in stops) + "</radialGradient>"


def blur(name, amount):
    return (f'<filter id="{name}" x="-50%" y="-50%" width="200%" height="200%">'
            f'<feGaussianBlur stdDeviation="{amount}"/></filter>')


def rounded(points, radius):
    """Path of a polygon with rounded corners."""
    path, count = "", len(points)
    for i, (x, y) in enumerate(points):
        (ax, ay), (bx, by) = points[i - 1], points[(i + 1) % count]
        la, lb = math.hypot(ax - x, ay - y), math.hypot(bx - x, by - y)
        r = min(radius[i] if isinstance(radius, (list, tuple)) else radius, la / 2, lb / 2)
        path += (f"{'L' if path else 'M'}{x + (ax - x) * r / la:.2f} {y + (ay - y) * r / la:.2f}"
                 f"Q{x:.2f} {y:.2f} {x + (bx - x) * r / lb:.2f} {y + (by - y) * r / lb:.2f}")
    return path + "Z"


def leaning(x, y, w, h, lean, radius):
    return rounded([(x + lean, y), (x + w, y), (x + w - lean, y + h), (x, y + h)], radius)


def ring(cx, cy, r, n, start=-90, inner=None):
    """Corners of a regular shape, or of a star when inner is given."""
    points = []
    for i in range(n * (2 if inner else 1)):
        a = math.radians(start + i * 360 / (n * (2 if inner else 1)))
        q = inner if inner and i % 2 else r
        points.append((cx + q * math.cos(a), cy + q * math.sin(a)))
    return points


def button(width, height, colour, state="", body="", lean=None):
    """A leaning push button, in a colour of the palette or in four of its own. Its picture has 4 units
    of room around it for the shadow."""
    top, bottom, foot, rim = colour if isinstance(colour, tuple) else COLOURS["Slate" if state == "Off" else colour]
    lean = (height - 14) * math.tan(math.radians(10)) if lean is None else lean
    x, y, w, h, deep = 5, 4, width - 10, height - 17, 7
    down = 5 if state == "Down" else 0
    face = leaning(x, y + down, w, h, lean, 10)
    base = leaning(x, y + down, w, h + deep - down, lean, 10)
    defs = (fade("f", [top, bottom]) + blur("s", 2.4) + fade("r", [(0, rim, 1), (.5, rim, .25), (1, rim, 0)])
            + fade("g", [(0, "#fff", .5), (1, "#fff", .06)]) + f'<clipPath id="c"><path d="{face}"/></clipPath>')
    shade = '<path d="{}" fill="{}" fill-opacity="{}"/>'
    out = f'<path d="{base}" transform="translate(0 4)" fill="{NAVY}" opacity=".5" filter="url(#s)"/>'
    out += f'<path d="{base}" fill="{foot}" stroke="{NAVY}" stroke-width="3" stroke-linejoin="round"/>'
    out += f'<path d="{face}" fill="url(#f)"/><g clip-path="url(#c)">'
    if state != "Off":
        # The diagonal shine of the kit, and a gloss on the upper half.
        out += shade.format(f"M{x} {y + down}h{w}v{h * .46}q{-w / 2} {h * .1} {-w} 0z", "url(#g)", 1)
        a = x + w * .12
        for wide, at in ((14, 0), (6, 20)):
            out += shade.format(f"M{a + at + h * .5} {y}h{wide}l{-h * .5} {h + 8}h{-wide}z", "#fff", .16)
    if state == "Down":
        out += shade.format(face, "#0a1a3c", .2)
    out += f'</g><path d="{leaning(x + 2, y + down + 2, w - 4, h - 4, lean * (h - 4) / h, 8)}" fill="none" stroke="url(#r)" stroke-width="2.4"/>'
    if body:
        out += f'<g transform="translate({width / 2} {y + down + h / 2})" opacity="{.6 if state == "Off" else 1}">{body}</g>'
    edge = round(lean + 14)
    return svg(width, height, out, f"{edge} 16 {edge} 18", defs)


def round_button(size, colour, state="", body=""):
    top, bottom, foot, rim = COLOURS["Slate" if state == "Off" else colour]
    r, c, down = size / 2 - 7, size / 2, 4 if state == "Down" else 0
    defs = (fade("f", [top, bottom]) + blur("s", 2.4) + fade("r", [(0, rim, 1), (.6, rim, .1)])
            + fade("g", [(0, "#fff", .55), (1, "#fff", .05)]))
    cy = c - 4 + down
    out = (f'<circle cx="{c}" cy="{c + 5}" r="{r}" fill="{NAVY}" opacity=".5" filter="url(#s)"/>'
           f'<path d="M{c - r} {cy}v{6 - down}a{r} {r} 0 0 0 {2 * r} 0v{down - 6}a{r} {r} 0 0 0 {-2 * r} 0z" '
           f'fill="{foot}" stroke="{NAVY}" stroke-width="3"/>'
           f'<circle cx="{c}" cy="{cy}" r="{r}" fill="url(#f)"/>')
    if state != "Off":
        out += f'<ellipse cx="{c}" cy="{cy - r * .45}" rx="{r * .78}" ry="{r * .45}" fill="url(#g)"/>'
    if state == "Down":
        out += f'<circle cx="{c}" cy="{cy}" r="{r}" fill="{NAVY}" opacity=".2"/>'
    out += f'<circle cx="{c}" cy="{cy}" r="{r - 2}" fill="none" stroke="url(#r)" stroke-width="2.4"/>'
    if body:
        out += f'<g transform="translate({c} {cy})" opacity="{.6 if state == "Off" else 1}">{body}</g>'
    return svg(size, size, out, None, defs)


def panel(width, height, top="#2360b4", bottom="#12306a", radius=18, rim="#6cc4ff", opacity=1, stripes=True,
          header=0, slices=None):
    """An upright panel; with a header its top part is a lighter band for the title."""
    x, y, w, h = 6, 4, width - 12, height - 14
    defs = (fade("f", [top, bottom]) + blur("s", 3) + fade("r", [(0, rim, 1), (.4, rim, .35), (1, rim, .15)])
            + fade("h", [rim, "#1a7ce0"])
            + f'<clipPath id="c"><rect x="{x}" y="{y}" width="{w}" height="{h}" rx="{radius}"/></clipPath>'
            + fade("d", [(0, "#fff", .10), (1, "#fff", 0)], 45))
    out = (f'<rect x="{x}" y="{y + 5}" width="{w}" height="{h}" rx="{radius}" fill="{NAVY}" opacity=".5" filter="url(#s)"/>'
           f'<g opacity="{opacity}"><rect x="{x}" y="{y}" width="{w}" height="{h}" rx="{radius}" fill="url(#f)"/></g>'
           '<g clip-path="url(#c)">')
    if stripes:
        for at, wide in ((.62, .12), (.80, .30)):
            out += f'<path d="M{x + w * at} {y}h{w * wide}l{-h * .45} {h}h{-w * wide}z" fill="url(#d)"/>'
    if header:
        out += f'<rect x="{x}" y="{y}" width="{w}" height="{header}" fill="url(#h)"/>'
        out += f'<rect x="{x}" y="{y}" width="{w}" height="{header * .45}" fill="#fff" opacity=".18"/>'
        out += f'<rect x="{x}" y="{y + header}" width="{w}" height="4" fill="{NAVY}" opacity=".35"/>'
    out += "</g>"
    out += f'<rect x="{x}" y="{y}" width="{w}" height="{h}" rx="{radius}" fill="none" stroke="{NAVY}" stroke-width="3"/>'
    out += f'<rect x="{x + 2.5}" y="{y + 2.5}" width="{w - 5}" height="{h - 5}" rx="{radius - 2.5}" fill="none" stroke="url(#r)" stroke-width="2.5"/>'
    return svg(width, height, out, slices or f"{radius + 10} {max(header, radius) + 10} {radius + 10} {radius + 14}", defs)


def glyph(shape, fill=PAPER, outline=3.0, name=None, drop=2.5):
    """A solid sign: navy outline and foot, gradient face. shape must not set fill or stroke;
    parts with class "line" are strokes of their own width."""
    name = name or "sign" + "".join(fill).replace("#", "")
    lines = shape.replace('class="line"', f'fill="none" data-line=""')
    def widen(match):
        return match[0].replace(match[1], f'{float(match[1]) + 2 * outline:g}')
    wide = re.sub(r'stroke-width="([\d.]+)"', widen, lines)
    face = lines.replace('data-line=""', f'stroke="url(#{name})"')
    return (fade(name, list(fill), units=(0, -32, 0, 32))
            + f'<g fill="{NAVY}" stroke="{NAVY}" stroke-width="{2 * outline}" stroke-linejoin="round" stroke-linecap="round">'
            + f'<g transform="translate(0 {drop})">{wide}</g>{wide}</g>'
            + f'<g fill="url(#{name})" stroke-linejoin="round" stroke-linecap="round">{face}</g>')


def line(path, width):
    return f'<path d="{path}" class="line" stroke-width="{width}"/>'


def shuttle(name="b"):
    """The shuttle from the side, cork towards +x, 88 x 60 round the origin."""
    defs = (fade(name + "f", ["#ffffff", "#e9f2ff", "#a9c3e6"]) + fade(name + "c", ["#ffffff", "#f1e3c8", "#b99a6a"])
            + fade(name + "t", ["#57e06a", "#12803a"]))
    out = defs + f'<g stroke-linejoin="round" stroke-linecap="round">'
    # Feathers: five blades from the collar, fanning to the open end.
    skirt = "M20 -11L-30 -27Q-37 -28 -41 -22L-38 -14L-43 -9L-39 0L-43 9L-38 14L-41 22Q-37 28 -30 27L20 11Z"
    out += f'<path d="{skirt}" fill="{NAVY}" stroke="{NAVY}" stroke-width="5"/>'
    out += f'<path d="M20 -11H30Q43 -9 43 0Q43 9 30 11H20Z" fill="{NAVY}" stroke="{NAVY}" stroke-width="5"/>'
    out += f'<path d="{skirt}" fill="url(#{name}f)"/>'
    for y0, y1 in ((-6.5, -15.5), (-2.2, -5), (2.2, 5), (6.5, 15.5)):
        out += f'<path d="M20 {y0}L-37 {y1}" stroke="#7f9cc7" stroke-width="1.7" fill="none"/>'
    for y0, y1 in ((-9, -21), (-4.5, -10.5), (0, 0), (4.5, 10.5), (9, 21)):
        out += f'<path d="M18 {y0}L-36 {y1}" stroke="#fff" stroke-width="1.5" fill="none"/>'
    for x, y in ((2, 16.6), (-8, 19.8)):
        out += f'<path d="M{x} {-y}Q{x - 5} 0 {x} {y}" stroke="#6f8fbd" stroke-width="1.8" fill="none"/>'
    out += f'<path d="M23 -11H30Q42 -9 42 0Q42 9 30 11H23Z" fill="url(#{name}c)"/>'
    out += f'<path d="M18 -11H25V11H18Z" fill="url(#{name}t)"/><path d="M28 -7.5Q36 -6.5 38 -2" stroke="#fff" stroke-width="2.4" fill="none"/>'
    return out + "</g>"


def title(text, size, x=0, y=0, fill=("#ffffff", "#cfe4ff"), outline=6, name="t", anchor="middle", extra=""):
    """Lettering for marks and badges; labels of screens are text nodes, not pictures."""
    style = (f'x="{x}" y="{y}" font-family="Bebas Neue" font-weight="bold" font-size="{size}" '
             f'text-anchor="{anchor}" {extra}')
    text = text.replace("&", "&amp;")
    return (fade(name, list(fill)) + f'<g stroke-linejoin="round">'
            f'<text {style} transform="translate(0 {outline * .6})" fill="{NAVY}" stroke="{NAVY}" stroke-width="{outline * 2}">{text}</text>'
            f'<text {style} fill="{NAVY}" stroke="{NAVY}" stroke-width="{outline * 2}">{text}</text>'
            f'<text {style} fill="url(#{name})">{text}</text></g>')
