"""The first arena: a garden at dusk, with a lawn, hedges and a fountain."""
import math

import scenery
from pen import INK, WHITE, blob, box, mix, oval

GRASS, LEAF, PATH = "#3f8273", "#3fa673", "#c99a86"
SKY, LIGHT = ("#5a3f8c", "#ff9f7a"), "#ffc97a"
# What stands in the location's picture for the menus, and where; the farthest first.
VIEW = [("Tree", -330, 90), ("Lamp", 290, 110), ("Tree", 480, 40),
        ("Fountain", 0, 0), ("Bench", -300, -90)]
# A place with room for a fight, for `sheet`: the x and y of its middle, and a factor for its height.
FIGHT = 0, 0.2, 1


def path(pen):
    """A round place of trodden earth."""
    points = [(-130, -18), (-96, 52), (10, 72), (112, 44), (136, -12), (78, -64), (-36, -70)]
    for more, part in scenery.SOFT_EDGE:
        size = 1 + more / 260
        pen.fill(blob(*((x * size, y * size) for x, y in points)), PATH, 1 if part == 1 else 0.16)
    scenery.pebbles(pen, [(-60, 0), (0, 10), (60, -10), (10, -30)], 34, PATH, 26)


def fallen_leaves(pen):
    for x, y, dice in scenery.scatter(5, 190, 110, 26):
        colour = dice.choice(["#ff9f43", "#ffc93c", "#e0635c", LEAF])
        pen.fill(oval(x + 1.5, y - 2, 8, 4, dice.uniform(0, 180)), INK, 0.2)
        pen.fill(oval(x, y, 8, 4, dice.uniform(0, 180)), colour)


OBSTACLES = {
    "Hedge": scenery.hedge(200), "HedgeShort": scenery.hedge(100), "HedgeCorner": scenery.hedge(50),
    "HedgeSide": scenery.hedge(50, 200), "HedgeSideShort": scenery.hedge(50, 100), "Crate": scenery.crate(),
    "Crates": scenery.crates(), "Tree": scenery.tree(), "Rock": scenery.rock(), "Fountain": scenery.fountain(),
    "Bench": scenery.bench()}
DECALS = {"Path": path, "Leaves": fallen_leaves}
DECORS = {"Flowers": scenery.flowers(), "Lamp": scenery.lamp(), "Bush": scenery.bush(), "Barrel": scenery.barrel()}


def ground(width, height):
    def draw(pen):
        x0, y0 = -width / 2, -height / 2
        pen.fill(box(x0, y0, -x0, -y0), GRASS)
        scenery.clouded(pen, width, height, ["#2a5f78", "#57a07a", "#3a5a8a"])
        across = [(x, 16 * math.sin(x / 170)) for x in range(int(x0) - 100, int(-x0) + 200, 100)]
        down = [(14 * math.sin(y / 150), y) for y in range(int(y0) - 100, int(-y0) + 200, 100)]
        for more, part in scenery.SOFT_EDGE:
            colour = mix(GRASS, PATH, part)
            pen.stroke(across, 125 + more, colour)
            pen.stroke(down, 125 + more, colour)
            pen.fill(oval(0, 0, 235 + more / 2, 215 + more / 2), colour)
        scenery.pebbles(pen, across, 50, PATH, 230)
        scenery.pebbles(pen, down, 50, PATH, 230, 4)
        off_the_way = [(x, y, dice) for x, y, dice in scenery.scatter(12, width, height, 900)
                       if math.hypot(x, y) > 260 and abs(x) > 92 and abs(y) > 92]
        scenery.tufts(pen, off_the_way, GRASS)
        for x, y, dice in off_the_way[::9]:  # daisies
            pen.fill(oval(x, y, 4, 3.4), dice.choice([WHITE, "#ffd9e0", "#ffe28a"]), 0.8)
    return draw
