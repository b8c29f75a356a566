"""What lies on the glass: sticks, buttons, panels and icons. 1 is one unit of the canvas."""
import math

import cairo

from atlas import SCREEN, Atlas
from pen import INK, WHITE, box, mix, oval, poly, rgba

NIGHT = "#3a2a66"


def stick_ring(pen):
    pen.fill(oval(0, 0, 170), INK, 0.35)
    pen.line(oval(0, 0, 166), 8, WHITE, 0.55)
    for turn in range(4):
        pen.c.rotate(math.pi / 2)
        pen.fill(poly([(136, 0), (118, 16), (118, -16)], 4), WHITE, 0.55)


def knob(colour, radius):
    def draw(pen):
        pen.fill(oval(0, -8, radius + 3), INK, 0.5)
        pen.draw(oval(0, 0, radius), colour, line=7, shade=radius * 0.16, light=radius * 0.06)
        pen.fill(oval(-radius * 0.3, radius * 0.5, radius * 0.3, radius * 0.14, 28), WHITE, 0.75)
    return draw


def plate(colour, width=96, height=96, lip=8, r=24):
    """A button or panel that may be stretched between its corners."""
    def draw(pen):
        pen.draw(box(0, 0, width, height, r), mix(colour, INK, 0.45), line=5, shade=0, light=0)
        pen.draw(box(0, lip, width, height, r), colour, line=0, shade=0, light=4)
        pen.line(box(0, 0, width, height, r), 5)
    return draw


def panel(pen):
    pen.fill(box(0, 0, 96, 96, 28), NIGHT, 0.88)
    pen.line(box(4, 4, 92, 92, 24), 3, "#8f7ad6", 0.5)
    pen.line(box(0, 0, 96, 96, 28), 5)


def field(pen):
    pen.fill(box(0, 0, 96, 72, 20), "#241740")
    pen.line(box(0, 0, 96, 72, 20), 5)
    pen.line(box(4, 4, 92, 68, 17), 2.5, "#8f7ad6", 0.6)


def icon_shoot(pen):
    pen.line(oval(0, 0, 30), 8, WHITE)
    for turn in range(4):
        pen.c.rotate(math.pi / 2)
        pen.stroke([(20, 0), (44, 0)], 8, WHITE)
    pen.fill(oval(0, 0, 6), WHITE)


def icon_music(pen):
    pen.stroke([(-14, -18), (-14, 26)], 7, WHITE)
    pen.stroke([(20, -10), (20, 34)], 7, WHITE)
    pen.fill(poly([(-17, 18), (-17, 32), (23, 40), (23, 26)], 2), WHITE)
    pen.fill(oval(-23, -20, 12, 9, 20), WHITE)
    pen.fill(oval(11, -12, 12, 9, 20), WHITE)


def dusk(pen):
    """Darkens the corners; it is stretched over the whole screen."""
    gradient = cairo.RadialGradient(160, 90, 70, 160, 90, 185)
    for at, alpha in ((0, 0), (0.5, 0.12), (1, 0.55)):
        gradient.add_color_stop_rgba(at, *rgba(INK, alpha))
    pen.c.set_source(gradient)
    pen.c.rectangle(0, 0, 320, 180)
    pen.c.fill()


PICTURES = {"dusk": dusk, "stick_ring": stick_ring, "stick_grip": knob("#ffc93c", 74), "shoot": knob("#ff6b5e", 92),
            "icon_shoot": icon_shoot, "icon_music": icon_music}
STRETCHED = {"panel": (panel, 32), "field": (field, 26), "button": (plate("#ffc93c"), 30),
             "row": (plate("#5a45a0", lip=6, r=20), 26), "chip": (plate("#4fc3a0"), 30)}


def head_up_display():
    atlas = Atlas("atlases_mainhud", SCREEN)
    for name, draw in PICTURES.items():
        atlas.add(name, draw)
    for name, (draw, border) in STRETCHED.items():
        atlas.add(name, draw, border)
    return atlas


SHEETS = {"atlases_mainhud": head_up_display}
