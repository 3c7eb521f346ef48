"""What the festivals bring: the lucky wheel, and what hangs in the halls."""

import math
import re

import arenas
from _kit import *
from _kit import title as words

GOLD, PLUM, SKY = ("#ffe477", "#ff9a12"), ("#a85cff", "#5a23bf"), ("#46b4ff", "#1460c8")
ONCE = (0, 1, 8, 9)  # fields whose prize can be won once


def sector(index, outer, inner):
    """Field `index` lies (index + 1) * 36 degrees to the right of straight up."""
    a, b = (math.radians((index + 1) * 36 + turn) for turn in (-18, 18))
    def point(angle, r):
        return f"{r * math.sin(angle):.2f} {-r * math.cos(angle):.2f}"
    return (f"M{point(a, inner)}L{point(a, outer)}A{outer} {outer} 0 0 1 {point(b, outer)}L{point(b, inner)}"
            f"A{inner} {inner} 0 0 0 {point(a, inner)}Z")


def wheel():
    defs = blur("s", 5) + "".join(
        f'<radialGradient id="{name}" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="216"><stop offset=".3" stop-color="{top}"/>'
        f'<stop offset="1" stop-color="{bottom}"/></radialGradient>' for name, (top, bottom) in (("g", GOLD), ("p", PLUM), ("b", SKY)))
    defs += fade("rim", ["#ff7c64", "#b3162f"])
    out = f'<circle cy="9" r="231" fill="{NAVY}" opacity=".5" filter="url(#s)"/>'
    out += f'<circle r="231" fill="url(#rim)" stroke="{NAVY}" stroke-width="4"/>'
    for i in range(10):
        colour = "g" if i in ONCE else "pb"[i % 2]
        out += f'<path d="{sector(i, 206, 40)}" fill="url(#{colour})" stroke="{NAVY}" stroke-width="3" stroke-linejoin="round"/>'
    out += '<path d="M-150 -150A212 212 0 0 1 150 -150A260 260 0 0 0 -150 -150" fill="#fff" opacity=".16"/>'
    out += '<circle r="206" fill="none" stroke="#fff" stroke-opacity=".35" stroke-width="3"/>'
    return svg(480, 480, out, defs=defs, view=(-240, -240, 480, 480))


def lamps():
    """Ten lamps on the rim; the wheel has them twice, half a step apart."""
    out = ""
    for i in range(10):
        a = math.radians(i * 36 + 9)
        x, y = 218.5 * math.sin(a), -218.5 * math.cos(a)
        out += (f'<circle cx="{x:.1f}" cy="{y:.1f}" r="13" fill="#ffd12e" opacity=".45" filter="url(#s)"/>'
                f'<circle cx="{x:.1f}" cy="{y:.1f}" r="6.500" fill="#fff6c8" stroke="#b84f00" stroke-width="2"/>')
    return svg(480, 480, out, defs=blur("s", 4), view=(-240, -240, 480, 480))


def pointer():
    """Stands upwards; it lights its field."""
    defs = fade("f", ["#fff6b0", "#ff9a12"]) + blur("s", 3) + blur("l", 3)
    beam = sector(9, 204, 42)
    hand = rounded([(0, -132), (20, -84), (9, -88), (9, -30), (-9, -30), (-9, -88), (-20, -84)], 5)
    return svg(480, 480, f'<path d="{beam}" fill="#fff" opacity=".26" filter="url(#l)"/><path d="{beam}" fill="none" stroke="#fff" stroke-width="6"/>'
               f'<path d="{hand}" transform="translate(0 4)" fill="{NAVY}" opacity=".5" filter="url(#s)"/>'
               f'<path d="{hand}" fill="url(#f)" stroke="{NAVY}" stroke-width="3.500" stroke-linejoin="round"/>', defs=defs, view=(-240, -240, 480, 480))


def hub():
    defs = fade("f", ["#ffe477", "#ff8f06"]) + blur("s", 3)
    star = rounded(ring(0, 0, 20, 5, inner=9), 3)
    return svg(120, 120, f'<circle cy="5" r="42" fill="{NAVY}" opacity=".5" filter="url(#s)"/><circle r="42" fill="url(#f)" stroke="{NAVY}" stroke-width="4"/>'
               f'<circle r="37" fill="none" stroke="#fff3a8" stroke-width="3" opacity=".8"/><path d="{star}" fill="#fff" stroke="{NAVY}" stroke-width="3" stroke-linejoin="round"/>',
               defs=defs, view=(-60, -60, 120, 120))


def letter():
    """An open envelope; its sheet has room for what it brings."""
    defs = (blur("s", 5) + fade("back", ["#d9455c", "#8f1430"]) + fade("front", ["#ff7c6c", "#d3233f"]) + fade("side", ["#f05a5e", "#b81c3a"])
            + fade("sheet", ["#ffffff", "#dbe8fb"]))
    edge = f'stroke="{NAVY}" stroke-width="4" stroke-linejoin="round"'
    out = f'<path d="M-210 -30H210V170H-210Z" transform="translate(0 8)" fill="{NAVY}" opacity=".5" filter="url(#s)"/>'
    out += f'<path d="{rounded([(-210, -30), (0, -176), (210, -30), (210, 170), (-210, 170)], 14)}" fill="url(#back)" {edge}/>'
    out += f'<path d="{rounded([(-178, -150), (178, -150), (178, 120), (-178, 120)], 12)}" fill="url(#sheet)" {edge}/>'
    out += '<path d="M-150 -122H150M-150 12H150" stroke="#9ec2ec" stroke-width="4" stroke-dasharray="2 12" stroke-linecap="round"/>'
    out += f'<path d="{rounded([(-210, -26), (0, 92), (-210, 170)], 10)}" fill="url(#side)" {edge}/>'
    out += f'<path d="{rounded([(210, -26), (0, 92), (210, 170)], 10)}" fill="url(#side)" {edge}/>'
    out += f'<path d="{rounded([(-210, 170), (0, 46), (210, 170)], 16)}" fill="url(#front)" {edge}/>'
    return svg(460, 400, out, defs=defs, view=(-230, -200, 460, 400))


def lantern():
    defs = blur("s", 3) + fade("f", ["#8f1020", "#ff6a4a", "#8f1020"], 0) + fade("g", ["#ffe477", "#ff9a12"])
    edge = f'stroke="{NAVY}" stroke-width="3" stroke-linejoin="round"'
    out = f'<path d="M0 -66V-46" stroke="{NAVY}" stroke-width="4"/><ellipse cy="6" rx="42" ry="34" fill="{NAVY}" opacity=".45" filter="url(#s)"/>'
    out += f'<ellipse rx="42" ry="34" fill="url(#f)" {edge}/>'
    for rx in (26, 9):
        out += f'<ellipse rx="{rx}" ry="33" fill="none" stroke="#ffc84a" stroke-width="2" opacity=".8"/>'
    out += f'<rect x="-20" y="-42" width="40" height="12" rx="4" fill="url(#g)" {edge}/><rect x="-20" y="30" width="40" height="12" rx="4" fill="url(#g)" {edge}/>'
    for x in (-9, 0, 9):
        out += f'<path d="M{x} 42V66" stroke="#ffb01e" stroke-width="4" stroke-linecap="round"/>'
    return svg(110, 150, out, defs=defs, view=(-55, -72, 110, 150))


def twig(x, y, angle, long, size=1):
    """A fir twig from its stem on: needles on both sides, outlined as a whole, the upper ones lit."""
    needles = ""
    for i in range(int(long / 5)):
        t = i * 5
        short = 15 - 7 * t / long
        needles += f"M{t} 0L{t + short * .7:.1f} {-short:.1f}M{t} 0L{t + short * .7:.1f} {short:.1f}"
    shape = f"M0 0H{long + 6}{needles}"
    lit = re.sub(r"M\d+ 0L[\d.]+ \d[\d.]*", "", needles)
    return (f'<g transform="translate({x:.1f} {y:.1f}) rotate({angle:.1f}) scale({size:.2f})" fill="none" stroke-linecap="round" stroke-linejoin="round">'
            f'<path d="{shape}" stroke="{NAVY}" stroke-width="8"/><path d="{shape}" stroke="#14803c" stroke-width="3.800"/><path d="{lit}" stroke="#52cf62" stroke-width="2.600"/></g>')


def bauble(x, y, r, colour, shade):
    return (f'<path d="M{x} {y - r - 5}V{y - r}" stroke="{NAVY}" stroke-width="5"/><circle cx="{x}" cy="{y}" r="{r}" fill="{colour}" stroke="{NAVY}" stroke-width="3"/>'
            f'<path d="M{x - r * .7:.1f} {y + r * .5:.1f}A{r} {r} 0 0 0 {x + r * .85:.1f} {y}A{r * 1.2:.1f} {r * 1.2:.1f} 0 0 1 {x - r * .7:.1f} {y + r * .5:.1f}" fill="{shade}"/>'
            f'<circle cx="{x - r * .35:.1f}" cy="{y - r * .35:.1f}" r="{r * .24:.1f}" fill="#fff"/>')


def bow(x, y, size):
    edge = f'stroke="{NAVY}" stroke-width="3.500" stroke-linejoin="round"'
    return (f'<g transform="translate({x} {y}) scale({size})"><path d="M-4 4L-18 30L-7 27L0 34L4 6ZM4 4L18 30L7 27L0 34Z" fill="#c81f35" {edge}/>'
            f'<path d="M0 0Q-14 -20 -28 -12Q-32 2 -26 12Q-12 14 0 0ZM0 0Q14 -20 28 -12Q32 2 26 12Q12 14 0 0Z" fill="#ff5a4e" {edge}/><circle r="7" fill="#ff8a78" {edge}/></g>')


RED, SUN, SEA = ("#ff5a4e", "#c81f35"), ("#ffd12e", "#ff8a00"), ("#29c7ff", "#1273e0")


def sprig():
    """Fir in a corner."""
    out = "".join(twig(0, 0, angle, long) for angle, long in ((168, 50), (12, 50), (206, 38), (-26, 38), (136, 34), (44, 34)))
    return svg(150, 100, out + bauble(-19, 24, 9, *SUN) + bauble(20, 25, 9, *SEA) + bow(0, 0, .95), view=(-75, -42, 150, 100))


def garland(width):
    """Fir that hangs along an upper edge, in two bows."""
    def low(x):
        t = abs(2 * x / width) * 2 - 1
        return 15 * (1 - t * t)
    out, steps = "", int(width / 22)
    for side in (-1, 1):
        for i in range(steps // 2, -1, -1):
            x = side * width / 2 * i / (steps // 2)
            ahead = x - side * 8
            out += twig(x, low(x), math.degrees(math.atan2(low(ahead) - low(x), ahead - x)), 26, .82)
    for i, x in enumerate((-.38, -.25, -.12, .12, .25, .38)):
        out += bauble(round(x * width), round(low(x * width)) + 15, 8, *(RED, SUN, SEA)[i % 3])
    return svg(width + 60, 90, out + bow(-width / 2, 2, .8) + bow(width / 2, 2, .8) + bow(0, 4, 1), view=(-width / 2 - 30, -30, width + 60, 90))


def pictures():
    yield "Festival/FirPlate.png", sprig()
    yield "Festival/FirButton.png", garland(372)
    for number, name in ((6, "MoonFestival"), (7, "Halloween")):
        yield f"Background-Arena-{number}.png", svg(arenas.WIDTH, arenas.HEIGHT, arenas.whole(name, arenas.HALLS[name]) + f'<rect width="{arenas.WIDTH}" height="{arenas.HEIGHT}" fill="{NAVY}" opacity=".14"/>')
    yield "Festival/Bat.png", svg(130, 60, f'<path d="{arenas.BAT}" fill="#1a0a2c" stroke="#ff9a3a" stroke-opacity=".35" stroke-width="2"/>', view=(-60, -32, 130, 60))
    yield "Festival/Lantern.png", lantern()
    yield "Festival/Letter.png", letter()
    yield "Festival/Wheel.png", wheel()
    yield "Festival/WheelLamps.png", lamps()
    yield "Festival/WheelPointer.png", pointer()
    yield "Festival/WheelHub.png", hub()
    yield "Festival/Twice.png", svg(130, 90, words("x2", 64, 65, 66, ("#fff6b0", "#ff9a12"), 7))
