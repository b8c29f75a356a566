"""The weapons. Each is drawn once, pointing to the right and held at 4, 33.

The same drawing is used in the hand in every direction, on the back, on the ground and for the icon.
"""
import functools
import math

from hero_bones import equip, held_up
from pen import INK, WHITE, blob, box, mix, oval, placed, poly, rotated

VIOLET, BLUE, YELLOW, RED, STEEL, WOOD = "#4b3a8c", "#4fc3e0", "#ffc93c", "#ff6b5e", "#b9c8e6", "#c07a4e"


def grip(pen, x=3, colour=VIOLET):
    pen.draw(poly([(x - 3, 36), (x - 7, 23), (x + 3, 22), (x + 6, 36)], 2), colour, shade=2)


def pistol(pen):
    """A small, trusty toy."""
    pen.draw(poly([(0, 36), (-3, 25), (6, 24), (9, 36)], 2), VIOLET, shade=2)
    pen.draw(poly([(-5, 35), (-5, 43), (2, 46), (24, 46), (24, 35)], 3), BLUE, shade=3.5)
    pen.draw(box(24, 36.5, 36, 44.5, 2), YELLOW, shade=3)
    pen.draw(box(34, 35, 39, 46, 2), RED, shade=2)
    pen.stroke([(4, 41), (17, 41)], 2.4, WHITE)


def shotgun(pen):
    """Two wide barrels and a wooden stock."""
    pen.draw(blob((-24, 34), (-25, 24), (-14, 25), (-1, 34), (3, 43), (-10, 43)), WOOD, shade=3.5)
    pen.draw(box(-3, 33, 14, 45, 3), "#7d8bb5", shade=3)
    for y in (42, 36):
        pen.draw(box(10, y - 3.6, 46, y + 3.6, 2), STEEL, shade=2.4, light=1)
        pen.fill(oval(45, y, 1.8, 2.4), INK)
    pen.draw(box(17, 29.5, 34, 37, 3), mix(WOOD, WHITE, 0.12), shade=2.5)
    pen.draw(oval(5, 39, 3), YELLOW, line=2, shade=1)


def sprayer(pen):
    """A garden sprayer with a fat round tank on top."""
    grip(pen)
    pen.draw(oval(7, 53, 15, 12), "#5fd68a", shade=5)
    pen.fill(oval(2, 58, 5, 2.4, 30), WHITE, 0.8)
    pen.draw(box(2, 62, 11, 68, 2), RED, shade=1.5)
    pen.draw(box(-8, 33, 22, 45, 4), "#ff9f43", shade=3.5)
    pen.limb([(21, 39), (34, 39)], 7, STEEL)
    pen.draw(poly([(31, 36), (31, 42), (42, 47), (42, 31)], 2), "#3fa673", shade=2.5)
    for y in (35, 39, 43):
        pen.fill(oval(40.5, y, 1.1), INK)


def crossbow(pen):
    """A crossbow that shoots suction cups."""
    pen.draw(blob((-20, 36), (-20, 27), (-8, 29), (2, 33), (2, 41), (-10, 42)), WOOD, shade=3)
    grip(pen, 2, WOOD)
    pen.draw(box(-6, 34, 32, 41, 2), mix(WOOD, WHITE, 0.15), shade=2.5)
    pen.stroke([(22, 60), (8, 39), (22, 16)], 2, WHITE)
    pen.limb([(21, 61), (31, 52), (34, 38), (31, 24), (21, 15)], 7.5, "#6fc3d8")
    pen.limb([(8, 43), (40, 43)], 4.5, "#d8a060", 2)
    pen.draw(blob((38, 48), (41, 43), (38, 38), (46, 37), (47, 43), (46, 49)), RED, shade=2)


def boomerang(pen):
    arms = poly([(2, 28), (24, 41), (20, 66), (30, 68), (38, 36), (30, 28), (6, 18)], 6)
    pen.draw(arms, RED, shade=4)
    with pen.inside(arms):
        pen.fill(box(-4, 14, 9, 40), YELLOW)
        pen.fill(box(16, 56, 44, 62), YELLOW)
        pen.fill(oval(29, 36, 4), WHITE)
    pen.line(arms, 2.6)


def bat(pen):
    """An old baseball bat with a plaster on it."""
    pen.draw(blob((-8, 31), (14, 30), (34, 25), (54, 25), (60, 33), (54, 41), (34, 41), (14, 36), (-8, 35)),
             "#e0a060", shade=4)
    pen.draw(oval(-9, 33, 4, 5), "#8a5a3a", shade=1.5)
    pen.draw(box(-6, 29.5, 11, 36.5, 2), RED, shade=1.5)
    pen.draw(box(36, 28, 49, 34, 2.5), "#ffd9b0", line=1.8, shade=0, light=0)
    pen.stroke([(41, 31), (44, 31)], 1.6)


def minigun(pen):
    """Six barrels and a drum."""
    pen.draw(box(-18, 26, 12, 50, 6), "#ff9f43", shade=5)
    pen.draw(poly([(-6, 29), (-9, 17), (2, 17), (5, 29)], 2), VIOLET, shade=2)
    pen.limb([(-12, 51), (-4, 58), (6, 51)], 6, VIOLET)
    for y in (30, 38, 46):
        pen.draw(box(11, y - 3, 48, y + 3, 1.5), STEEL, shade=1.8, light=0.8)
    for x in (22, 40):
        pen.draw(box(x, 25, x + 6, 51, 2), "#7d8bb5", shade=3)
    pen.draw(oval(-4, 36, 8), YELLOW, shade=2.5)
    pen.fill(oval(-4, 36, 2.6), INK)


def hammer(pen):
    """An oversized squeaking mallet."""
    pen.limb([(-10, 33), (36, 33)], 8, "#e0a060")
    pen.draw(box(30, 8, 58, 58, 7), "#c58fff", shade=6)
    pen.draw(box(28, 5, 60, 16, 5), YELLOW, shade=3)
    pen.draw(box(28, 50, 60, 61, 5), YELLOW, shade=3)
    star = [(44 + math.sin(i * math.pi / 5) * (9, 4)[i % 2], 33 + math.cos(i * math.pi / 5) * (9, 4)[i % 2])
            for i in range(10)]
    pen.fill(poly(star, 1), WHITE)


def bubblegun(pen):
    """A ring for bubbles, fed from a bottle."""
    grip(pen)
    pen.draw(blob((-14, 44), (-14, 60), (-7, 64), (0, 60), (1, 44)), "#ff9fc0", shade=3)
    pen.draw(box(-11, 62, -3, 68, 1.5), WHITE, shade=1)
    pen.draw(blob((-18, 35), (-16, 45), (0, 47), (22, 44), (26, 39), (20, 34), (0, 32)), "#6fd8d0", shade=4)
    pen.draw(oval(36, 39, 10, 14), "#ff6f91", shade=3)
    pen.draw(oval(36, 39, 6, 9.5), "#c8f4ff", line=2, shade=0, light=0)
    pen.fill(oval(34, 43, 1.6, 3, 20), WHITE)
    pen.draw(oval(46, 54, 5), "#c8f4ff", line=1.8, shade=0, light=0)


def heatray(pen):
    """A ray gun with rings around a needle, and a small glowing ball at its back."""
    grip(pen)
    pen.glow(-10, 41, 22, "#ff8a3f", 0.8)
    pen.draw(oval(-10, 41, 13), "#ff8a3f", shade=4)
    pen.draw(oval(-10, 41, 6.5), "#fff0b0", line=2, shade=0, light=0)
    pen.draw(poly([(0, 34), (0, 47), (22, 43), (44, 41.5), (44, 38.5), (22, 36)], 2), "#e0435c", shade=3)
    for x, high in ((9, 12), (20, 9), (30, 6.5)):
        pen.draw(oval(x, 40, 3, high), YELLOW, line=2.2, shade=2)
    pen.draw(oval(45, 40, 4.2), "#fff0b0", line=2.2, shade=0)


def rocketlauncher(pen):
    """A rocket launcher made of a drainpipe. The rocket sticks out of it."""
    pen.draw(blob((36, 56), (50, 52), (57, 45), (50, 38), (36, 34)), RED, shade=3)
    pen.fill(oval(46, 47, 2.4), WHITE)
    pen.draw(box(-30, 34, 38, 56, 4), "#5f9a5a", shade=6)
    pen.draw(poly([(-30, 33), (-40, 28), (-40, 62), (-30, 57)], 3), "#4a7a4a", shade=3)
    pen.draw(box(28, 31, 39, 59, 3), "#4a7a4a", shade=4)
    pen.draw(box(-12, 33, -2, 57, 1), YELLOW, shade=4)
    pen.draw(poly([(1, 36), (-2, 23), (8, 22), (11, 36)], 2), VIOLET, shade=2)
    pen.limb([(8, 57), (8, 65), (18, 65)], 5, "#7d8bb5")


def foamblaster(pen):
    """A fire extinguisher with a trumpet."""
    pen.draw(box(-22, 14, -2, 52, 9), "#e0435c", shade=6)
    pen.draw(box(-22, 27, -2, 38, 0), WHITE, line=2, shade=3)
    pen.draw(box(-17, 51, -7, 58, 2), VIOLET, shade=2)
    pen.limb([(-10, 57), (4, 58), (10, 46), (18, 40)], 6, VIOLET)
    grip(pen, 5)
    pen.draw(poly([(6, 36), (6, 43), (22, 45), (46, 55), (46, 26), (22, 34)], 3), "#3a3260", shade=4)
    pen.draw(blob((42, 52), (50, 57), (55, 48), (58, 40), (54, 32), (49, 25), (42, 30)), WHITE, line=2.4, shade=4)


RANGED = {"pistol": pistol, "shotgun": shotgun, "sprayer": sprayer, "crossbow": crossbow, "boomerang": boomerang,
          "minigun": minigun, "bubblegun": bubblegun, "heatray": heatray, "rocketlauncher": rocketlauncher,
          "foamblaster": foamblaster}
MELEE = {"bat": bat, "hammer": hammer}
ALL = {**RANGED, **MELEE}


def held(draw, degrees):
    return rotated(draw, degrees, 4, 33)


def ranged(name, draw):
    on_back = placed(draw, -12, 45, 0.92, 148, about=(10, 39))
    return {"front": {("front_range", name + "_side"): draw, ("front_range", name + "_diagonal"): held(draw, -40),
                      ("front_range", name + "_down"): held(draw, -75),
                      ("range_on_back", name + "_on_back"): on_back},
            "back": {("back_range", name + "_up"): held_up(draw), ("range_on_back", name + "_on_back"): on_back}}


def melee(name, draw):
    on_back = placed(draw, -12, 47, 0.92, 140, about=(28, 33))
    return {"front": {("front_melee_side", name + "_side"): held(draw, 24),
                      ("front_melee_down", name + "_down"): held(draw, 4),
                      ("front_melee_down_dropped", name + "_down_dropped"): held(draw, -38),
                      ("front_melee_menu", name + "_menu"): held(draw, 20),
                      ("melee_on_back", name + "_on_back"): on_back},
            "back": {("back_melee_up", name + "_up"): held_up(draw, 100),
                     ("back_melee_up_dropped", name + "_up_dropped"): held_up(draw, 126),
                     ("melee_on_back", name + "_on_back"): on_back}}


SHEETS = {f"rigs_hero_weapons_{name}": functools.partial(equip, f"rigs_hero_weapons_{name}", make(name, draw))
          for make, drawings in ((ranged, RANGED), (melee, MELEE)) for name, draw in drawings.items()}
