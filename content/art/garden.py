"""The first arena: a garden at dusk. What stands in it is placed by the middle of its foot."""
import math
import random

from pen import INK, WHITE, blob, box, mix, oval, poly

GRASS, LEAF, PATH, STONE, WOOD = "#3f8273", "#3fa673", "#c99a86", "#8d8bb8", "#c07a4e"


def cloud(x, y, rx, ry, count, bulge=0.4):
    """A round crown of leaves."""
    turns = [2 * math.pi * i / count + 0.3 for i in range(count)]
    return leafy([(x + rx * math.cos(turn), y + ry * math.sin(turn)) for turn in turns], 999, bulge)


def bumpy(x0, y0, x1, y1):
    return leafy([(x0, y0), (x1, y0), (x1, y1), (x0, y1)])


def leafy(corners, size=22, bulge=0.45):
    """A shape whose edge is made of leaves of that size."""
    def path(c):
        c.move_to(*corners[0])
        for (ax, ay), (bx, by) in zip(corners, corners[1:] + corners[:1]):
            count = max(1, round(math.dist((ax, ay), (bx, by)) / size))
            dx, dy = (bx - ax) / count, (by - ay) / count
            ox, oy = dy * bulge, -dx * bulge  # outwards
            for i in range(count):
                px, py = ax + dx * i, ay + dy * i
                c.curve_to(px + ox, py + oy, px + dx + ox, py + dy + oy, px + dx, py + dy)
        c.close_path()
    return path


def leaves(pen, x0, y0, x1, y1, count, colour, seed=1):
    dice = random.Random(seed)
    for _ in range(count):
        x, y = dice.uniform(x0, x1), dice.uniform(y0, y1)
        pen.stroke([(x - 4, y - 1), (x, y + 2.5), (x + 4, y - 1)], 2.4, colour)


def hedge(half, deep=50):
    """Half as wide and half as deep as told."""
    def draw(pen):
        left, right, foot, edge, top = 6 - half, half - 6, 4 - deep, 50 - deep, deep + 34
        pen.fill(box(-half - 4, -deep - 10, half + 10, deep - 40, 20), INK, 0.3)
        pen.draw(bumpy(left, foot, right, edge + 10), mix(LEAF, "#2a4a7a", 0.45), line=3, shade=0, light=0)
        leaves(pen, left + 10, foot + 8, right - 10, foot + 34, int(half / 12), mix(LEAF, "#2a4a7a", 0.65), 2)
        pen.draw(bumpy(left, edge, right, top), LEAF, line=3, shade=7, light=4)
        count = half * deep / 250
        leaves(pen, left + 14, edge + 14, right - 14, top - 10, int(count), mix(LEAF, WHITE, 0.3))
        leaves(pen, left + 14, edge + 14, right - 14, top - 10, int(count), mix(LEAF, INK, 0.25), 7)
        dice = random.Random(half + deep)
        for _ in range(int(count / 6)):
            x, y = dice.uniform(left + 18, right - 18), dice.uniform(edge + 16, top - 14)
            pen.draw(oval(x, y, 5), dice.choice(["#ff8fa3", "#ffc93c", WHITE]), line=1.8, shade=1.5, light=0)
    return draw


def crate(x=0.0, y=0.0):
    def draw(pen):
        pen.fill(box(x - 46, y - 56, x + 56, y + 10, 10), INK, 0.3)
        pen.draw(box(x - 46, y - 48, x + 46, y + 14, 4), mix(WOOD, INK, 0.2), line=3, shade=5)
        for dx in (-16, 15):
            pen.stroke([(x + dx, y - 46), (x + dx, y + 4)], 2.2)
        brace = poly([(x - 42, y - 40), (x - 30, y - 46), (x + 42, y - 4), (x + 42, y + 6), (x + 30, y + 6)], 2)
        pen.draw(brace, WOOD, line=2.4, shade=2)
        pen.draw(box(x - 46, y + 6, x + 46, y + 60, 4), mix(WOOD, WHITE, 0.15), line=3, shade=3, light=3)
        pen.draw(box(x - 34, y + 16, x + 34, y + 50, 2), WOOD, line=2.2, shade=2, light=0)
        for dx in (-11, 11):
            pen.stroke([(x + dx, y + 18), (x + dx, y + 48)], 2)
    return draw


def crates(pen):
    crate(-50)(pen)
    crate(50)(pen)


def tree(pen):
    pen.fill(oval(8, -6, 78, 30), INK, 0.3)
    trunk = poly([(-24, -14), (-14, 4), (-13, 90), (15, 90), (15, 4), (28, -12), (6, -8)], 4)
    pen.draw(trunk, "#8a5a5a", line=3, shade=6)
    crown = cloud(2, 146, 82, 66, 9)
    pen.draw(crown, LEAF, line=3.4, shade=18, light=7)
    with pen.inside(crown):
        leaves(pen, -62, 110, 56, 200, 20, mix(LEAF, WHITE, 0.35), 3)
        leaves(pen, -62, 90, 70, 180, 14, mix(LEAF, INK, 0.25), 5)
    for x, y in [(-46, 132), (6, 184), (48, 142), (-4, 112)]:
        pen.draw(oval(x, y, 8), "#ff6b5e", line=2.4, shade=3)


def rock(pen):
    pen.fill(oval(6, -20, 96, 40), INK, 0.3)
    shape = blob((-84, -30), (-86, 16), (-48, 62), (10, 76), (62, 56), (86, 10), (72, -36), (0, -46))
    pen.draw(shape, STONE, line=3.2, shade=14, light=6)
    with pen.inside(shape):
        pen.fill(blob((-90, 10), (-44, 62), (10, 78), (30, 40), (-20, 20)), mix(STONE, WHITE, 0.3))
        pen.fill(blob((-96, -50), (-80, -14), (-30, -26), (-10, -60)), LEAF, 0.7)
    pen.line(shape, 3.2)
    pen.stroke([(30, 40), (40, 12), (28, -10)], 2.6)


def fountain(pen):
    pen.fill(oval(8, -18, 124, 112), INK, 0.3)
    pen.draw(oval(0, -14, 112, 100), mix(STONE, INK, 0.25), line=3.4, shade=0, light=0)
    pen.draw(oval(0, 6, 112, 100), mix(STONE, WHITE, 0.25), line=3.2, shade=8, light=4)
    pen.draw(oval(0, 4, 90, 80), "#4fc3e0", line=3, shade=0, light=0)
    with pen.inside(oval(0, 4, 90, 80)):
        pen.fill(oval(0, -10, 92, 80), "#7fe0ee")
        for rx in (66, 44):
            pen.line(oval(0, -4, rx, rx * 0.7), 2.4, WHITE, 0.7)
    pen.line(oval(0, 4, 90, 80), 3)
    pen.draw(poly([(-16, -8), (-10, 46), (10, 46), (16, -8), (0, -14)], 3), STONE, line=3, shade=5)
    pen.draw(blob((-40, 58), (-28, 40), (0, 34), (28, 40), (40, 58), (0, 50)), STONE, line=3, shade=4)
    pen.draw(oval(0, 58, 40, 12), "#7fe0ee", line=3, shade=0, light=0)


def bench(pen):
    pen.fill(box(-70, -34, 76, 6, 12), INK, 0.3)
    for x in (-54, 54):
        pen.draw(box(x - 6, -26, x + 6, 50, 2), "#5b5f8f", line=2.6, shade=2)
    for y in (48, 34, 10, -2):
        pen.draw(box(-70, y - 6, 70, y + 6, 4), WOOD, line=2.6, shade=2.5)


def flowers(pen):
    dice = random.Random(4)
    for x, y, colour in [(-26, 2, "#ff8fa3"), (2, 14, "#ffc93c"), (26, -2, WHITE), (-4, -10, "#c58fff")]:
        pen.stroke([(x, y), (x + 1, y + 12)], 2.4, "#2f7a5a")
        pen.fill(oval(x - 5, y + 4, 5, 2.4, 30), LEAF)
        for i in range(5):
            a = i * 2 * math.pi / 5 + dice.random()
            pen.fill(oval(x + 5 * math.cos(a), y + 16 + 5 * math.sin(a), 4), INK)
        for i in range(5):
            a = i * 2 * math.pi / 5
            pen.fill(oval(x + 4.4 * math.cos(a), y + 16 + 4.4 * math.sin(a), 3.2), colour)
        pen.fill(oval(x, y + 16, 2.6), "#ff9f43")


def lamp(pen):
    pen.fill(oval(0, 0, 22, 9), INK, 0.35)
    pen.draw(poly([(-12, -2), (-5, 12), (-4, 120), (4, 120), (5, 12), (12, -2)], 2), "#4b4478", line=3, shade=3)
    pen.glow(0, 140, 80, "#ffd27a", 0.6)
    pen.draw(poly([(-14, 122), (-18, 154), (18, 154), (14, 122)], 3), "#fff0b0", line=3, shade=0, light=0)
    pen.fill(oval(0, 136, 8, 11), "#ffc24a")
    pen.draw(poly([(-22, 154), (0, 174), (22, 154)], 3), "#4b4478", line=3, shade=3)


def bush(pen):
    pen.fill(oval(4, -4, 50, 18), INK, 0.3)
    shape = cloud(0, 20, 42, 22, 8)
    pen.draw(shape, LEAF, line=3, shade=9, light=4)
    with pen.inside(shape):
        leaves(pen, -30, 4, 30, 38, 9, mix(LEAF, WHITE, 0.3), 8)


def barrel(pen):
    pen.fill(oval(3, 0, 34, 13), INK, 0.3)
    shape = blob((-24, 0), (-30, 28), (-24, 58), (0, 62), (24, 58), (30, 28), (24, 0), (0, -7))
    pen.draw(shape, WOOD, line=3, shade=6)
    with pen.inside(shape):
        for y in (12, 42):
            pen.stroke([(-32, y), (0, y - 6), (32, y)], 6, "#5b5f8f")
    pen.line(shape, 3)
    pen.draw(oval(0, 58, 24, 9), mix(WOOD, INK, 0.3), line=2.8, shade=0, light=0)


OBSTACLES = {"Hedge": hedge(200), "HedgeShort": hedge(100), "HedgeCorner": hedge(50),
             "HedgeSide": hedge(50, 200), "HedgeSideShort": hedge(50, 100), "Crate": crate(),
             "Crates": crates, "Tree": tree, "Rock": rock, "Fountain": fountain, "Bench": bench}
DECORS = {"Flowers": flowers, "Lamp": lamp, "Bush": bush, "Barrel": barrel}


def ground(width, height):
    """The lawn with its paths, as large as the arena."""
    def draw(pen):
        dice = random.Random(11)
        x0, y0 = -width / 2, -height / 2
        pen.fill(box(x0, y0, -x0, -y0), GRASS)
        for left in range(int(x0), int(-x0), 400):  # mown in stripes
            pen.fill(box(left, y0, left + 200, -y0), mix(GRASS, WHITE, 0.07))
        for _ in range(60):
            pen.glow(dice.uniform(x0, -x0), dice.uniform(y0, -y0), dice.uniform(120, 330),
                     dice.choice(["#2a5f78", "#57a07a", "#3a5a8a"]), 0.3)

        across = [(x, 16 * math.sin(x / 170)) for x in range(int(x0) - 100, int(-x0) + 200, 100)]
        down = [(14 * math.sin(y / 150), y) for y in range(int(y0) - 100, int(-y0) + 200, 100)]
        for more, colour in ((26, mix(GRASS, INK, 0.3)), (0, PATH)):
            pen.stroke(across, 125 + more, colour)
            pen.stroke(down, 125 + more, colour)
            pen.fill(oval(0, 0, 235 + more / 2, 215 + more / 2), colour)
        for way in (across, down):
            for i in range(230):
                x, y = dice.choice(way)
                x, y = x + dice.uniform(-50, 50), y + dice.uniform(-50, 50)
                pen.fill(oval(x, y, dice.uniform(4, 15), dice.uniform(3, 8)),
                         mix(PATH, dice.choice([WHITE, "#7a4a7a"]), dice.uniform(0.08, 0.22)))
        for _ in range(700):  # tufts
            x, y = dice.uniform(x0, -x0), dice.uniform(y0, -y0)
            if math.hypot(x, y) < 260 or abs(x) < 92 or abs(y) < 92:
                continue
            colour = mix(GRASS, dice.choice([WHITE, INK]), dice.uniform(0.15, 0.3))
            for dx in (-4, 0, 4):
                pen.stroke([(x + dx * 0.5, y), (x + dx, y + 8 - abs(dx))], 2.2, colour)
    return draw
