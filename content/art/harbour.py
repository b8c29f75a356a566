"""The second arena: a quay in blue fog, with containers, boats and ropes."""
import math

import scenery
from pen import INK, WHITE, blob, box, mix, oval

QUAY, WATER, PLANK, RUST = "#5f7391", "#3f7fae", "#a8866f", "#d8694f"
SKY, LIGHT = ("#2f4f86", "#8fd0e0"), "#ffd08a"
# What stands in the location's picture for the menus, and where; the farthest first.
VIEW = [("Crates", -330, 110), ("Lamp", 250, 120), ("Flag", 420, 80),
        ("Boat", 0, 0), ("Barrel", -250, -60), ("Crate", 380, -60)]
# A place with room for a fight, for `sheet`: the x and y of its middle, and a factor for its height.
FIGHT = -7.2, -0.4, 1


def container(half, deep, colour):
    def ribs(pen, left, foot, right, edge):
        for x in range(int(left) + 14, int(right), 22):
            pen.fill(box(x, foot, x + 9, edge + 4), mix(colour, INK, 0.36))
        pen.fill(box(left, edge - 7, right, edge + 4), mix(colour, WHITE, 0.12))

    def roof(pen, left, edge, right, top):
        if right - left > top - edge:
            grooves = [(x, edge + 9, x + 8, top - 9) for x in range(int(left) + 16, int(right), 26)]
        else:
            grooves = [(left + 9, y, right - 9, y + 8) for y in range(int(edge) + 16, int(top), 26)]
        for groove in grooves:
            pen.fill(box(*groove, 3), mix(colour, INK, 0.16))
        for x, y in ((left + 8, edge + 8), (right - 8, edge + 8), (left + 8, top - 8), (right - 8, top - 8)):
            pen.fill(oval(x, y, 4), mix(colour, INK, 0.5))
    return scenery.block(half, deep, 62, mix(colour, WHITE, 0.08), mix(colour, INK, 0.22), roof, ribs, r=3)


def boat(pen):
    """A boat from above, as levels can turn it in any direction."""
    scenery.shade(pen, blob((-158, -44), (-158, 44), (60, 60), (166, 0), (60, -60)))
    hull = blob((-148, -34), (-152, 0), (-148, 34), (-40, 50), (80, 38), (158, 0), (80, -38), (-40, -50), bend=0.9)
    pen.draw(hull, "#f4ead8", line=3.4, shade=0, light=3)
    inside = blob((-134, -26), (-137, 0), (-134, 26), (-38, 39), (70, 29), (134, 0), (70, -29), (-38, -39), bend=0.9)
    pen.draw(inside, PLANK, line=2.8, shade=0, light=0)
    with pen.inside(inside):
        for y in (-24, -12, 0, 12, 24):
            pen.stroke([(-140, y), (140, y * 0.9)], 2, mix(PLANK, INK, 0.3))
        pen.fill(blob((-134, -10), (-40, -2), (80, -8), (134, 0), (70, -34), (-38, -42)), INK, 0.14)
    for x in (-92, -18, 54):
        pen.draw(box(x - 11, -38 + abs(x) / 16, x + 11, 38 - abs(x) / 16, 3), mix(PLANK, WHITE, 0.3), line=2.8, shade=3)
    for y, turn in ((20, 8), (-20, -8)):  # oars
        pen.limb([(-70, y), (40, y + turn)], 7, "#d8a060")
        pen.draw(oval(52, y + turn, 20, 7, turn), RUST, line=2.6, shade=2)
    pen.draw(box(-20, 46, 20, 54, 4), RUST, line=2.4, shade=0)
    pen.draw(box(-20, -54, 20, -46, 4), RUST, line=2.4, shade=0)


def puddle(pen):
    shape = blob((-84, -6), (-50, 34), (6, 28), (52, 42), (90, 8), (58, -30), (8, -22), (-44, -38))
    pen.fill(shape, mix(QUAY, "#2a4a86", 0.55))
    with pen.inside(shape):
        pen.fill(blob((-90, 10), (-40, 40), (20, 34), (60, 50), (70, 20), (0, 12), (-50, 18)), "#8fc6e0", 0.45)
        pen.line(oval(20, -6, 22, 10), 2, WHITE, 0.5)


def rope(pen):
    for turn in range(3):
        pen.limb([(math.cos(a / 8) * (46 - 13 * turn), math.sin(a / 8) * (28 - 8 * turn)) for a in range(0, 52, 4)],
                 9, "#d8b07a", 2)
    pen.limb([(44, 2), (74, -14), (104, 2), (128, -8)], 9, "#d8b07a", 2)


def planks(pen):
    """An old pontoon in the ground of the quay."""
    for i, y in enumerate(range(-84, 84, 24)):
        left = -150 + (i * 37) % 22
        pen.fill(box(left, y, left + 290, y + 21, 3), mix(PLANK, INK, 0.16 + 0.1 * (i % 2)))
        pen.stroke([(left + 12, y + 9), (left + 130, y + 12), (left + 270, y + 9)], 1.8, mix(PLANK, INK, 0.4), 0.6)
        for x in (left + 10, left + 280):
            pen.fill(oval(x, y + 10, 3), INK, 0.5)


OBSTACLES = {
    "Hedge": container(200, 50, "#4f9a9a"), "HedgeSide": container(50, 200, RUST),
    "HedgeSideShort": container(50, 100, "#e0a84f"), "Crate": scenery.crate(wood="#b98a5e"),
    "Crates": scenery.crates("#b98a5e"), "Rock": scenery.rock(moss="#3f8f8a", stone="#8093b3"), "Boat": boat}
DECALS = {"Puddle": puddle, "Rope": rope, "Path": planks}
DECORS = {"Barrel": scenery.barrel("#4f86b0", "#e8dcc8"), "Flag": scenery.flag("#3f7fae"),
          "Lamp": scenery.lamp("#3f4f78", "#fff4c8", LIGHT)}


def ground(width, height):
    def draw(pen):
        x0, y0 = -width / 2, -height / 2
        pen.fill(box(x0, y0, -x0, -y0), QUAY)
        for row, y in enumerate(range(int(y0), int(-y0), 100)):  # slabs
            for column, x in enumerate(range(int(x0) - 100 * (row % 2), int(-x0), 200)):
                lot = (row * 7 + column * 13) % 5
                pen.fill(box(x + 3, y + 3, x + 197, y + 97, 9), mix(QUAY, [WHITE, INK, "#7fb0c0"][lot % 3], 0.03 * lot))
        scenery.clouded(pen, width, height, ["#2f4f86", "#6fa0b8", "#4a4f8a"], 21, 70, 0.34)
        for y in (470, -470):  # rails for the crane
            pen.fill(box(x0, y - 34, -x0, y + 34), mix(QUAY, INK, 0.22))
            for dy in (-22, 14):
                pen.fill(box(x0, y + dy, -x0, y + dy + 8), "#a9bccb")
                pen.fill(box(x0, y + dy - 4, -x0, y + dy), INK, 0.3)
        for x in range(int(x0), int(-x0), 120):  # a yellow line keeps people from the edge
            for y in (-612, 600):
                pen.fill(box(x, y, x + 70, y + 12, 4), "#ffc93c", 0.5)
        for x, y, dice in scenery.scatter(8, width, height, 160):
            pen.stroke([(x, y), (x + dice.uniform(-20, 20), y + 12), (x + dice.uniform(-30, 30), y + 26)], 2,
                       mix(QUAY, INK, 0.35), 0.5)
    return draw
