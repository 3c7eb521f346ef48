"""What the winner of a tournament stands on."""

from _kit import *


def podium():
    """Seen a little from above, as the court is."""
    w = 380
    out = fade("p", ["#ffe27a", "#f0a01c", "#a85c08"]) + fade("t", ["#fff6c8", "#ffd84a"]) + fade("b", [(0, NAVY, .5), (1, NAVY, 0)]) + blur("s", 6)
    out += f'<ellipse cx="{w / 2}" cy="136" rx="186" ry="14" fill="{NAVY}" opacity=".45" filter="url(#s)"/>'
    out += f'<path d="M24 40H{w - 24}L{w - 10} 132Q{w - 10} 138 {w - 18} 138H18Q10 138 10 132z" fill="url(#p)" stroke="{NAVY}" stroke-width="4" stroke-linejoin="round"/>'
    out += f'<path d="M58 12H{w - 58}L{w - 24} 42H24z" fill="url(#t)" stroke="{NAVY}" stroke-width="4" stroke-linejoin="round"/>'
    out += f'<path d="M30 50H{w - 30}V56H30z" fill="#fff" opacity=".45"/>'
    for x in (64, 92, w - 112, w - 84):
        out += f'<path d="M{x} 44h14l-6 92h-14z" fill="#fff" opacity=".22"/>'
    out += title("1", 84, w / 2, 124, outline=8)
    return svg(w, 156, out)


def pictures():
    yield "Tournament/Podium.png", podium()
