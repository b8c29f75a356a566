"""The third arena: a fun fair at night. Violet ground, striped tents, lights everywhere."""
import math

import scenery
from pen import INK, WHITE, blob, box, mix, oval, poly

FLOOR, PINK, GOLD, MINT = "#6f4f96", "#ff6f91", "#ffc93c", "#4fd0c0"
SKY, LIGHT = ("#3a1f6a", "#e0568f"), "#ff9fd0"
# What stands in the location's picture for the menus, and where; the farthest first.
VIEW = [("Tree", -380, 110), ("Flag", 210, 130), ("Kiosk", 0, 20),
        ("Car", 330, -40), ("Bench", -330, -50)]
# A place with room for a fight, for `sheet`: the x and y of its middle, and a factor for its height.
FIGHT = 0, -0.1, 1


def bulbs(pen, points, colours=("#fff0b0", "#ffb0c8", "#b0f4e8")):
    for i, (x, y) in enumerate(points):
        pen.glow(x, y, 16, colours[i % len(colours)], 0.7)
        pen.fill(oval(x, y, 5), mix(colours[i % len(colours)], INK, 0.5))
        pen.fill(oval(x, y, 3.8), colours[i % len(colours)])


def stall(half, deep, colour):
    """A row of stalls under striped cloth."""
    def counter(pen, left, foot, right, edge):
        pen.fill(box(left, foot, right, edge + 9), "#4a2f7a")
        for x in range(int(left) + 8, int(right) - 8, 30):
            pen.fill(box(x, foot + 6, x + 22, edge - 14, 3), "#5f3f92")

    def cloth(pen, left, edge, right, top):
        if right - left >= top - edge:
            for i, x in enumerate(range(int(left), int(right), 26)):
                pen.fill(box(x, edge, x + 26, top), [colour, WHITE][i % 2])
        else:
            for i, y in enumerate(range(int(edge), int(top), 26)):
                pen.fill(box(left, y, right, y + 26), [colour, WHITE][i % 2])
        pen.fill(box(left, edge, right, edge + 12), INK, 0.16)
        middle = (left + right) / 2
        pen.fill(box(left, (edge + top) / 2 + 8, right, top) if right - left >= top - edge
                 else box(middle, edge, right, top), INK, 0.1)

    def draw(pen):
        scenery.block(half, deep, 52, WHITE, "#4a2f7a", cloth, counter, r=5)(pen)
        left, edge = 3 - half, 52 - deep
        for i, x in enumerate(range(int(left), int(half) - 12, 26)):  # the cloth's hem
            pen.draw(blob((x, edge + 3), (x + 2, edge - 9), (x + 13, edge - 14), (x + 24, edge - 9),
                          (x + 26, edge + 3)), [colour, WHITE][i % 2], line=2.2, shade=0, light=0)
        bulbs(pen, [(x, edge + 3) for x in range(int(left) + 13, int(half) - 8, 52)])
    return draw


def kiosk(pen):
    """Sells candy floss."""
    scenery.shade(pen, box(-96, -82, 104, 20, 14))
    pen.draw(box(-82, -66, 82, 36, 5), "#8f5fc0", line=3, shade=6)
    pen.draw(box(-64, -26, 64, 26, 4), "#3a2460", line=2.8, shade=0, light=0)
    for x, colour in ((-40, PINK), (-6, MINT), (30, "#ffd9f0")):  # candy floss
        pen.draw(box(x + 6, -24, x + 10, -6, 1), WHITE, line=1.8, shade=0)
        pen.draw(scenery.cloud(x + 8, 4, 13, 12, 6), colour, line=2.4, shade=3)
    pen.draw(box(-90, -38, 90, -22, 4), GOLD, line=2.8, shade=3)
    roof = poly([(-98, 30), (-68, 108), (68, 108), (98, 30)], 8)
    pen.draw(roof, WHITE, line=3.2, shade=7)
    with pen.inside(roof):
        for i in range(-3, 4, 2):
            pen.fill(poly([(i * 28 - 14, 28), (i * 20 - 10, 110), (i * 20 + 10, 110), (i * 28 + 14, 28)]), PINK)
        pen.fill(box(-100, 28, 100, 42), INK, 0.18)
    pen.line(roof, 3.2)
    for i in range(7):
        x = -98 + i * 28
        pen.draw(blob((x, 33), (x + 2, 20), (x + 14, 14), (x + 26, 20), (x + 28, 33)), [PINK, WHITE][i % 2], line=2.4,
                 shade=0)
    pen.draw(oval(0, 116, 14), GOLD, line=3, shade=4)
    bulbs(pen, [(-84, 34), (-42, 34), (0, 34), (42, 34), (84, 34)])


def bumper_car(pen):
    scenery.shade(pen, oval(4, -20, 136, 50))
    pen.draw(blob((-124, -30), (-126, 8), (-60, 26), (70, 24), (126, 6), (124, -32), (60, -48), (-64, -48)),
             "#3a2f5a", line=3.2, shade=6)
    body = blob((-112, -20), (-110, 20), (-62, 46), (-14, 30), (40, 34), (92, 30), (114, 4), (108, -22), (0, -34))
    pen.draw(body, "#ff8a3f", line=3.2, shade=9, light=4)
    with pen.inside(body):
        pen.fill(poly([(-130, -12), (130, -12), (130, 0), (-130, 0)]), WHITE, 0.85)
    pen.line(body, 3.2)
    pen.draw(blob((-58, 34), (-50, 62), (-20, 62), (-14, 34), (-36, 26)), "#6a3f8c", line=2.8, shade=4)
    pen.draw(blob((-14, 30), (10, 38), (44, 34), (38, 20), (4, 18)), "#3a2460", line=2.6, shade=0, light=0)
    pen.limb([(28, 30), (20, 46)], 6, "#b9c8e6")
    pen.draw(oval(16, 48, 14, 6, 20), "#3a2f5a", line=2.4, shade=0)
    pen.draw(oval(92, 8, 12, 10), "#fff0b0", line=2.8, shade=2)
    pen.limb([(-76, 36), (-82, 116)], 5, "#b9c8e6")
    pen.draw(poly([(-82, 116), (-52, 106), (-80, 94)], 2), MINT, line=2.6, shade=2)


def star(pen):
    points = [(math.sin(i * math.pi / 5) * (96, 42)[i % 2], math.cos(i * math.pi / 5) * (80, 35)[i % 2])
              for i in range(10)]
    pen.fill(poly([(x * 1.14, y * 1.14) for x, y in points], 6), mix(FLOOR, INK, 0.25), 0.5)
    pen.fill(poly(points, 6), mix(FLOOR, GOLD, 0.62))
    pen.fill(poly([(x * 0.6, y * 0.6) for x, y in points], 4), mix(FLOOR, GOLD, 0.85))


def confetti(pen):
    for x, y, dice in scenery.scatter(9, 230, 140, 60):
        pen.fill(oval(x, y, dice.uniform(4, 7), dice.uniform(2, 4), dice.uniform(0, 180)),
                 dice.choice([PINK, GOLD, MINT, WHITE, "#b08fff"]), 0.9)


def swan(pen):
    """The swan on top of the fountain."""
    pen.draw(blob((-26, 66), (-18, 84), (6, 82), (24, 92), (22, 70), (0, 60)), WHITE, line=2.8, shade=4)
    pen.limb([(-16, 78), (-28, 96), (-16, 110)], 9, WHITE)
    pen.draw(oval(-14, 110, 8, 7), WHITE, line=2.4, shade=2)
    pen.draw(poly([(-7, 112), (5, 107), (-7, 105)], 1), "#ff9f43", line=2, shade=0)


OBSTACLES = {
    "Hedge": stall(200, 50, PINK), "HedgeShort": stall(100, 50, MINT), "HedgeSide": stall(50, 200, "#8f6fe0"),
    "HedgeSideShort": stall(50, 100, GOLD), "Crate": scenery.crate(wood="#8f6fe0"),
    "Tree": scenery.tree("#4f7fc0", GOLD, "#6a4a8a"), "Fountain": scenery.fountain("#b08fd8", "#ffa8cc", swan),
    "Bench": scenery.bench(MINT, "#4a2f7a"), "Kiosk": kiosk, "Car": bumper_car}
DECALS = {"Star": star, "Confetti": confetti}
DECORS = {"Flag": scenery.flag(PINK), "Lamp": scenery.lamp("#5a3a8a", "#ffe4f4", LIGHT),
          "Flowers": scenery.flowers((PINK, GOLD, MINT, "#c58fff"), "#4f9a8a")}


def ground(width, height):
    def draw(pen):
        x0, y0 = -width / 2, -height / 2
        pen.fill(box(x0, y0, -x0, -y0), FLOOR)
        size = 200
        for row, y in enumerate(range(int(y0), int(-y0), size)):  # chequered
            for column, x in enumerate(range(int(x0), int(-x0), size)):
                pen.fill(box(x + 2, y + 2, x + size - 2, y + size - 2, 8),
                         mix(FLOOR, ("#8f6fb4", "#553a80")[(row + column) % 2], 0.42))
        scenery.clouded(pen, width, height, ["#3f2f86", "#b0568f", "#5a4fa8"], 31, 70, 0.32)
        for radius in (560, 300):  # rings of a merry-go-round that stood here
            pen.line(oval(0, 0, radius, radius * 0.86), 16, "#ffd9a0", 0.16)
        for x, y in [(-900, 0), (900, 0), (0, 520), (0, -520), (-500, 300), (500, -300)]:  # spots of light
            pen.glow(x, y, 300, "#ffb0d8", 0.3)
        for x, y, dice in scenery.scatter(17, width, height, 240):
            pen.fill(oval(x, y, 6, 3, dice.uniform(0, 180)), dice.choice([PINK, GOLD, MINT, WHITE]), 0.5)
    return draw
