"""Where one learns to play: a quiet street in the last sun. White fences, yellow lawns, a house."""
import scenery
from pen import INK, WHITE, blob, box, mix, oval, poly

NAME = "Suburb"
LAWN, LEAF, ROAD, ROOF = "#a3a650", "#7fae45", "#b99a8c", "#d8694f"
SKY, LIGHT = ("#e08a6a", "#ffd98a"), "#ffe0a0"


def fenced_hedge(half, deep=50):
    green = scenery.hedge(half, deep, LEAF, ("#ff8fa3", WHITE))

    def draw(pen):
        green(pen)
        left, foot = 6 - half, 2 - deep
        for y in (foot + 10, foot + 26):
            pen.draw(box(left, y, half - 6, y + 6, 1), WHITE, line=2.2, shade=1.5, light=0)
        for x in range(int(left) + 3, int(half) - 16, 21):
            pen.draw(poly([(x, foot - 3), (x, foot + 32), (x + 6.5, foot + 41), (x + 13, foot + 32), (x + 13, foot - 3)], 1),
                     WHITE, line=2.4, shade=2.5, light=0)
    return draw


def house(pen):
    """It stands at the end of the street; who lives there comes to the windows."""
    scenery.shade(pen, box(-108, -272, 124, -60, 16))
    pen.draw(box(-96, -266, 102, 40, 4), "#f0d3a8", line=3.2, shade=9)
    for y in range(-252, 30, 22):
        pen.stroke([(-92, y), (98, y)], 1.6, mix("#f0d3a8", INK, 0.2))
    pen.draw(poly([(-122, 28), (-88, 118), (94, 118), (128, 28)], 5), ROOF, line=3.4, shade=9, light=4)
    for y in (48, 70, 92):
        for x in range(-96 + (y // 22 % 2) * 14, 96, 28):
            pen.stroke([(x, y + 5), (x + 2, y - 3), (x + 12, y - 6), (x + 22, y - 3), (x + 24, y + 5)], 2, mix(ROOF, INK, 0.35))
    pen.draw(box(46, 96, 74, 144, 2), "#9f6f68", line=3, shade=4)
    pen.draw(box(40, 140, 80, 152, 2), "#c08a7c", line=2.8, shade=2)
    pen.draw(box(52, -266, 92, -186, 4), "#5f8fa0", line=3, shade=4)  # the door
    pen.draw(oval(84, -228, 3.6), "#ffc93c", line=1.8, shade=0)
    pen.draw(box(44, -276, 100, -264, 2), scenery.STONE, line=2.6, shade=2)


def garden_path(pen):
    for x, y, size in [(-140, 6, 40), (-70, -14, 46), (6, 8, 44), (80, -10, 46), (148, 8, 36)]:
        slab = blob((x - size * 0.8, y - 8), (x - size * 0.5, y + 22), (x + size * 0.5, y + 24), (x + size * 0.8, y - 4),
                    (x + size * 0.3, y - 26), (x - size * 0.5, y - 24))
        pen.fill(slab, mix(LAWN, INK, 0.25), 0.7)
        pen.c.save()
        pen.c.translate(-1, 3)
        pen.fill(slab, mix(ROAD, WHITE, 0.25))
        pen.c.restore()


OBSTACLES = {
    "Hedge": fenced_hedge(200), "HedgeShort": fenced_hedge(100), "HedgeCorner": fenced_hedge(50),
    "HedgeSide": fenced_hedge(50, 200), "HedgeSideShort": fenced_hedge(50, 100), "Crate": scenery.crate(wood="#cf9a5a"),
    "House": house}
DECALS = {"Path": garden_path}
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
            pen.fill(oval(x, y + 10, dice.uniform(10, 40), dice.uniform(4, 12)), mix(ROAD, dice.choice([WHITE, INK]), 0.08), 0.6)
        scenery.tufts(pen, [(x, y, dice) for x, y, dice in scenery.scatter(7, width, height, 900) if not -200 < y < 215], LAWN)
    return draw
