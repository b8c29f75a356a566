"""The location of the tutorial: a quiet street at sunset, with white fences, yellow lawns and a house."""
import scenery
from pen import INK, WHITE, blob, box, mix, oval, poly

LAWN, LEAF, ROAD, ROOF = "#a3a650", "#7fae45", "#b99a8c", "#d8694f"
SKY, LIGHT = ("#e08a6a", "#ffd98a"), "#ffe0a0"
# What stands in the location's picture for the menus, and where; the farthest first.
VIEW = [("House", 0, 200), ("Lamp", 240, 110), ("Bush", -260, 60),
        ("Flowers", 170, -40), ("Crate", 420, -30)]
# A place with room for a fight, for `sheet`: the x and y of its middle, and a factor for its height.
FIGHT = -11.8, 0.2, 0.5


def fenced_hedge(half, deep=50):
    green = scenery.hedge(half, deep, LEAF, ("#ff8fa3", WHITE))

    def draw(pen):
        green(pen)
        left, foot = 6 - half, 2 - deep
        for y in (foot + 10, foot + 26):
            pen.draw(box(left, y, half - 6, y + 6, 1), WHITE, line=2.2, shade=1.5, light=0)
        for x in range(int(left) + 3, int(half) - 16, 21):
            pen.draw(poly([(x, foot - 3), (x, foot + 32), (x + 6.5, foot + 41), (x + 13, foot + 32),
                           (x + 13, foot - 3)], 1), WHITE, line=2.4, shade=2.5, light=0)
    return draw


def house(pen):
    """The house at the end of the street. Zombies look out of its windows."""
    scenery.shade(pen, box(-108, -272, 124, -60, 16))
    pen.draw(box(-96, -266, 102, 40, 4), "#f0d3a8", line=3.2, shade=9)
    for y in range(-252, 30, 22):
        pen.stroke([(-92, y), (98, y)], 1.6, mix("#f0d3a8", INK, 0.2))
    pen.draw(poly([(-122, 28), (-88, 118), (94, 118), (128, 28)], 5), ROOF, line=3.4, shade=9, light=4)
    for y in (48, 70, 92):
        for x in range(-96 + (y // 22 % 2) * 14, 96, 28):
            pen.stroke([(x, y + 5), (x + 2, y - 3), (x + 12, y - 6), (x + 22, y - 3), (x + 24, y + 5)], 2,
                       mix(ROOF, INK, 0.35))
    pen.draw(box(46, 96, 74, 144, 2), "#9f6f68", line=3, shade=4)
    pen.draw(box(40, 140, 80, 152, 2), "#c08a7c", line=2.8, shade=2)
    for x, y in ((-28, -232), (39, -188), (31, -11)):
        pen.draw(box(x - 28, y - 5, x + 28, y + 48, 3), WHITE, line=2.6, shade=3)
        pen.draw(box(x - 22, y, x + 22, y + 42, 2), "#6a8fb0", line=2.2, shade=0, light=0)
        pen.stroke([(x, y), (x, y + 42)], 3, WHITE)
    pen.draw(box(58, -266, 96, -192, 4), "#5f8fa0", line=3, shade=4)  # the door
    pen.draw(oval(89, -230, 3.6), "#ffc93c", line=1.8, shade=0)
    pen.draw(box(50, -276, 104, -264, 2), scenery.STONE, line=2.6, shade=2)


def hopscotch(pen):
    """A hopscotch court, drawn with chalk on the street."""
    colours = [WHITE, "#ffd9e0", "#fff0b0", "#c8f0e0"]
    fields = [(-150, 0), (-96, 0), (-42, 27), (-42, -27), (12, 0), (66, 27), (66, -27), (120, 0)]
    for i, (x, y) in enumerate(fields):
        for wobble in (0, 1.6):
            corners = [(x - 24 + wobble, y - 24), (x + 24, y - 23 + wobble), (x + 23, y + 24),
                       (x - 24, y + 23 - wobble)]
            pen.line(poly(corners, 3), 3, colours[i % 4], 0.6)
    for x, y, size in ((-150, 0, 8), (120, 0, 10)):
        pen.line(oval(x, y, size), 3, WHITE, 0.7)


def chalk_kelpo(pen):
    for path in (blob((-52, -40), (-44, 20), (0, 40), (44, 20), (52, -40), (0, -66)),
                 blob((-4, 40), (-50, 60), (-66, 96), (-20, 84)), blob((4, 40), (40, 60), (62, 100), (24, 88)),
                 blob((-8, 42), (-6, 84), (2, 108), (10, 80))):
        pen.line(path, 4, "#d8fff0", 0.6)
    for x in (-18, 20):
        pen.stroke([(x - 9, -16), (x, -22), (x + 9, -16)], 4, WHITE, 0.6)
    pen.stroke([(-8, -36), (1, -40), (10, -36)], 4, WHITE, 0.6)


def crossing(pen):
    """A worn zebra crossing."""
    for y in range(-116, 150, 52):
        pen.fill(poly([(-66, y), (64, y + 2), (66, y + 27), (-64, y + 26)], 4), WHITE, 0.5)


OBSTACLES = {
    "Hedge": fenced_hedge(200), "HedgeShort": fenced_hedge(100), "HedgeCorner": fenced_hedge(50),
    "HedgeSide": fenced_hedge(50, 200), "HedgeSideShort": fenced_hedge(50, 100),
    "Crate": scenery.crate(wood="#cf9a5a"), "House": house}
DECALS = {"Hopscotch": hopscotch, "ChalkKelpo": chalk_kelpo, "Crossing": crossing}
DECORS = {"Flowers": scenery.flowers(leaf=LEAF), "Lamp": scenery.lamp("#5f5a78", "#fff4d0", "#ffd27a"),
          "Bush": scenery.bush(LEAF)}


def ground(width, height):
    def draw(pen):
        x0, y0 = -width / 2, -height / 2
        pen.fill(box(x0, y0, -x0, -y0), LAWN)
        scenery.clouded(pen, width, height, ["#c0b458", "#7f9a4a", "#d0a860"], 41, 70, 0.36)
        pen.fill(box(x0, -190, -x0, 210), mix(ROAD, INK, 0.2))  # kerb, then street
        pen.fill(box(x0, -180, -x0, 206), "#d8c4b4")
        pen.fill(box(x0, -128, -x0, 152), mix(ROAD, INK, 0.25))
        pen.fill(box(x0, -132, -x0, 146), ROAD)
        for x in range(int(x0), int(-x0), 100):
            for low, high in ((-178, -134), (154, 204)):
                pen.fill(box(x + 1, low, x + 3, high), mix(ROAD, INK, 0.2), 0.6)
        for x in range(int(x0) + 40, int(-x0), 220):
            pen.fill(box(x, 4, x + 110, 15, 4), WHITE, 0.65)
        for x, y, dice in scenery.scatter(6, width, 250, 90):
            pen.fill(oval(x, y + 10, dice.uniform(10, 40), dice.uniform(4, 12)),
                     mix(ROAD, dice.choice([WHITE, INK]), 0.08), 0.6)
        scenery.tufts(pen,
                      [(x, y, dice) for x, y, dice in scenery.scatter(7, width, height, 900) if not -200 < y < 215],
                      LAWN)
    return draw
