"""The five backpacks: the parts that are visible beside the shoulders, and the view from behind."""
import functools

from hero_bones import equip
from pen import WHITE, blob, box, oval, poly


def schoolbag(pen):
    pen.draw(blob((-19, 55), (0, 59), (20, 55), (23, 34), (17, 19), (0, 17), (-16, 19), (-22, 34)), "#3fb8a0", shade=6)
    pen.draw(blob((-18, 55), (0, 59), (19, 55), (20, 43), (1, 37), (-18, 43)), "#5fd6b4", shade=4)
    pen.draw(box(-10, 21, 12, 33, 4), "#5fd6b4", shade=3)
    pen.draw(box(-3, 36, 5, 44, 2), "#ffc93c", shade=2)


def hikingbag(pen):
    """A hiking backpack, with a mat, a bag and a mug on the outside."""
    pen.draw(box(-25, 12, 27, 22, 5), "#ff9f43", shade=3)  # the mat
    pen.draw(oval(27, 17, 4.5, 5), "#ffc98a", line=2, shade=0)
    pen.draw(blob((-20, 60), (0, 66), (21, 60), (24, 38), (19, 22), (0, 20), (-18, 22), (-23, 38)), "#d8694f", shade=6)
    pen.draw(blob((-21, 62), (0, 70), (22, 62), (21, 51), (0, 47), (-20, 51)), "#e08a6a", shade=4)
    pen.draw(box(-24, 27, -12, 44, 4), "#b9503f", shade=2.5)
    pen.draw(box(14, 27, 27, 44, 4), "#b9503f", shade=2.5)
    pen.draw(oval(24, 50, 5, 6), "#b9c8e6", shade=2)  # the mug


def rocketbag(pen):
    for x in (-11, 13):
        pen.draw(blob((x - 6, 20), (x, 4), (x + 6, 20)), "#ffc93c", line=2.2, shade=0)
        pen.draw(poly([(x - 11, 18), (x - 8, 28), (x + 8, 28), (x + 11, 18)], 2), "#7d8bb5", shade=2)
        pen.draw(blob((x - 9, 26), (x - 9, 48), (x, 64), (x + 9, 48), (x + 9, 26)), "#f4ead8", shade=4)
        pen.draw(blob((x - 8, 52), (x, 65), (x + 8, 52), (x, 50)), "#ff6b5e", shade=2)
    pen.draw(box(-9, 35, 11, 44, 2), "#4b3a8c", shade=2)


def medicbag(pen):
    pen.draw(box(-22, 18, 24, 56, 7), "#f4ead8", shade=6)
    pen.limb([(-8, 56), (-6, 63), (8, 63), (10, 56)], 5, "#e0435c")
    pen.draw(oval(1, 37, 12), "#e0435c", line=2.4, shade=3)
    pen.fill(box(-1.8, 30, 3.8, 44, 1), WHITE)
    pen.fill(box(-6, 34.2, 8, 39.8, 1), WHITE)


def turtleshell(pen):
    shell = blob((-24, 38), (-18, 56), (1, 63), (20, 56), (26, 38), (20, 20), (1, 14), (-18, 20))
    pen.draw(shell, "#7fae45", shade=6)
    with pen.inside(shell):
        for points in ([(1, 26), (12, 32), (12, 45), (1, 51), (-10, 45), (-10, 32)],):
            pen.draw(poly(points, 2), "#a0c860", line=2.2, shade=2.5)
        for a, b in (((12, 32), (28, 22)), ((12, 45), (28, 54)), ((-10, 32), (-26, 22)), ((-10, 45), (-26, 54)),
                     ((1, 26), (1, 10)), ((1, 51), (1, 66))):
            pen.stroke([a, b], 2.2)
    pen.line(shell, 2.8)
    pen.line(shell, 1.2, "#d8c47a")


def beside(colour, high=56, wide=27):
    """The part that is visible behind the shoulders."""
    return lambda pen: pen.draw(blob((-17, high), (-wide, high - 6), (-wide - 2, 34), (-22, 20), (0, 20), (18, 24),
                                     (20, high - 2)), colour, shade=5)


def rockets_beside(pen):
    for x in (-23, 21):
        pen.draw(blob((x - 5, 20), (x, 8), (x + 5, 20)), "#ffc93c", line=2.2, shade=0)
        pen.draw(blob((x - 8, 20), (x - 8, 48), (x, 66), (x + 8, 48), (x + 8, 20)), "#f4ead8", shade=4)
        pen.draw(blob((x - 7, 53), (x, 67), (x + 7, 53), (x, 51)), "#ff6b5e", shade=2)


def mat_and_bag(pen):
    pen.draw(box(-30, 13, 26, 23, 5), "#ff9f43", shade=3)
    beside("#d8694f", 64, 28)(pen)
    pen.draw(oval(-28, 46, 5, 6), "#b9c8e6", shade=2)


BACKPACKS = {"schoolbag": (beside("#3fb8a0"), schoolbag), "hikingbag": (mat_and_bag, hikingbag),
             "rocketbag": (rockets_beside, rocketbag), "medicbag": (beside("#f4ead8", 57, 25), medicbag),
             "turtleshell": (beside("#7fae45", 60, 28), turtleshell)}



def bag(name, front, back):
    return equip(f"rigs_hero_backpacks_{name}", {
        "front": {("backpack", name + "_front"): front}, "back": {("backpack", name + "_back"): back}})


SHEETS = {f"rigs_hero_backpacks_{name}": functools.partial(bag, name, *parts) for name, parts in BACKPACKS.items()}
