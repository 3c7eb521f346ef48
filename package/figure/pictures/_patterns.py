"""What is printed on cloth. Each takes the drawing, the second colour and the cloth's frame
(left, top, width, height), and draws inside whatever is being clipped."""

from _drawing import Looks, mix, star


def plain(d, colour, x, y, w, h):
    pass


def collar(d, colour, x, y, w, h):
    d.line(f"M{x + w * .28} {y - 1} Q{x + w * .55} {y + h * .2} {x + w * .8} {y - 1}", colour, 6)


def stripes(d, colour, x, y, w, h):
    for i in range(1, 8, 2):
        d.path(f"M{x - 5} {y + h * i / 8} h{w + 10} v{h / 9} h{-w - 10} Z", colour)


def ring(d, colour, x, y, w, h):
    d.path(f"M{x - 5} {y + h * .16} h{w + 10} v{h * .16} h{-w - 10} Z "
           f"M{x - 5} {y + h * .42} h{w + 10} v{h * .08} h{-w - 10} Z", colour)


def piping(d, colour, x, y, w, h):
    d.path(f"M{x + w * .08} {y - 5} q{w * .2} {h * .5} {w * .02} {h + 10} h{w * .13} q{w * .2} {-h * .5} {-w * .02} {-h - 10} Z", colour)
    d.path(f"M{x + w * .84} {y - 5} q{w * .1} {h * .5} {0} {h + 10} h{w * .1} q{w * .1} {-h * .5} {0} {-h - 10} Z", colour)


def sash(d, colour, x, y, w, h):
    d.path(f"M{x - 2} {y + h * .62} L{x + w + 4} {y + h * .05} V{y + h * .38} L{x - 2} {y + h * .95} Z", colour)


def fade(d, colour, x, y, w, h):
    name = d.name()
    d.add(f'<linearGradient id="{name}" x1=".2" y1="1" x2=".6" y2="0"><stop offset=".1" stop-color="{colour}"/>'
          f'<stop offset=".75" stop-color="{colour}" stop-opacity="0"/></linearGradient>')
    d.add(f'<rect x="{x - 5}" y="{y - 5}" width="{w + 10}" height="{h + 10}" fill="url(#{name})"/>')


def aurora(d, colour, x, y, w, h):
    """Lights that wave over a night sky"""
    fade(d, colour, x, y, w, h)
    for i, tint in enumerate((colour, "#ff6ad5", "#ffe14d")):
        a = y + h * (.22 + .2 * i)
        d.line(f"M{x - 4} {a + h * .16} Q{x + w * .3} {a - h * .12} {x + w * .55} {a + h * .06} T{x + w + 4} {a - h * .08}", tint, h * .05)
    for a, b, r in ((.2, .12, .05), (.75, .1, .07), (.5, .2, .04), (.88, .3, .04)):
        d.path(star(x + w * a, y + h * b, h * r, .35, 4), "#ffffff")


def leaves(d, colour, x, y, w, h):
    for i, (a, b, turn) in enumerate([(.25, .3, 20), (.65, .2, -30), (.5, .55, 35), (.85, .55, -15), (.2, .75, -40), (.7, .85, 10)]):
        with d.moved(x + w * a, y + h * b, turn, w / 70):
            d.path("M0 -13 C9 -4 7 8 0 13 C-7 8 -9 -4 0 -13 Z", colour)
            d.line("M0 -8 V10", mix(colour, "#2f6b1f", .5), 1.4)


def flames(d, colour, x, y, w, h):
    for tall, tint in ((.62, colour), (.4, "#fff06a")):
        top = y + h * (1 - tall)
        d.path(f"M{x - 5} {y + h + 5} V{top + h * .15} Q{x + w * .1} {top + h * .2} {x + w * .14} {top} "
               f"Q{x + w * .3} {top + h * .12} {x + w * .3} {top + h * .3} Q{x + w * .42} {top + h * .15} {x + w * .46} {top - h * .1} "
               f"Q{x + w * .68} {top + h * .08} {x + w * .66} {top + h * .3} Q{x + w * .8} {top + h * .2} {x + w * .84} {top + h * .02} "
               f"Q{x + w} {top + h * .2} {x + w + 5} {top + h * .25} V{y + h + 5} Z", tint)


def tiger(d, colour, x, y, w, h):
    for i in range(5):
        b = y + h * (.14 + i * .18)
        d.path(f"M{x - 3} {b} Q{x + w * .25} {b + h * .02} {x + w * .42} {b + h * .09} Q{x + w * .2} {b + h * .1} {x - 3} {b + h * .09} Z", colour)
        d.path(f"M{x + w + 3} {b - h * .04} Q{x + w * .78} {b - h * .02} {x + w * .62} {b + h * .06} Q{x + w * .8} {b + h * .07} {x + w + 3} {b + h * .05} Z", colour)


def bolt(d, colour, x, y, w, h):
    with d.moved(x + w * .55, y + h * .52, 8, min(w, h) / 44):
        d.path("M4 -24 L-13 4 H-2 L-6 24 L13 -6 H2 L10 -24 Z", colour)


def one_star(d, colour, x, y, w, h):
    d.path(star(x + w * .56, y + h * .45, min(w, h) * .3), colour)


def stars(d, colour, x, y, w, h):
    for a, b, r in ((.2, .25, .1), (.55, .15, .07), (.8, .35, .11), (.4, .55, .12), (.7, .75, .09), (.18, .8, .08)):
        d.path(star(x + w * a, y + h * b, min(w, h) * r * 1.3), colour)


def dots(d, colour, x, y, w, h):
    r = min(w, h) * .11
    for row in range(4):
        for column in range(4):
            d.ellipse(x + w * (column + .3 + row % 2 * .5) / 3.4, y + h * (row + .5) / 4, r, r, colour)


def pleats(d, colour, x, y, w, h):
    for i in range(1, 7):
        a = x + w * i / 7
        d.line(f"M{x + w * .5 + (a - x - w * .5) * .55} {y + h * .12} L{a} {y + h + 4}", "#0a1a3c", 1.8, 'opacity=".28"')
    d.line(f"M{x - 4} {y + h * .86} Q{x + w / 2} {y + h * 1.06} {x + w + 4} {y + h * .86}", colour, 3.5)


def petals(d, colour, x, y, w, h):
    for row, count in ((1.0, 5), (.62, 4)):
        for i in range(count):
            d.add(f'<ellipse cx="{x + w * (i + .5) / count}" cy="{y + h * row - h * .18}" rx="{w / count * .56}" ry="{h * .3}" '
                  f'fill="{colour}" opacity="{.55 if row == 1 else .9}" stroke="#0a1a3c" stroke-opacity=".2" stroke-width="1.5"/>')


def wings(d, colour, x, y, w, h):
    for i in range(3):
        d.path(f"M{x + w * .15} {y + h * (.3 + .14 * i)} Q{x + w * .6} {y + h * (.16 + .14 * i)} {x + w * (1 - i * .14)} {y + h * (.04 + .14 * i)} "
               f"Q{x + w * .8} {y + h * (.42 + .12 * i)} {x + w * .15} {y + h * (.4 + .14 * i)} Z", colour)


PATTERNS = Looks({name: shape for name, shape in globals().items()
                  if callable(shape) and getattr(shape, "__module__", "") == __name__} | {"star": one_star})
