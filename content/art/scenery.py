"""Scenery that several locations use. The origin of each drawing is the middle of its foot."""
import math
import random

from pen import INK, WHITE, blob, box, drawn, mix, oval, poly

NIGHT = "#241a4a"
STONE, WOOD, IRON = "#9391bd", "#c07a4e", "#5b5f8f"


def cloud(x, y, rx, ry, count, bulge=0.4):
    """A round crown of leaves."""
    turns = [2 * math.pi * i / count + 0.3 for i in range(count)]
    return leafy([(x + rx * math.cos(turn), y + ry * math.sin(turn)) for turn in turns], 999, bulge)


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


def bumpy(x0, y0, x1, y1):
    return leafy([(x0, y0), (x1, y0), (x1, y1), (x0, y1)])


def leaves(pen, x0, y0, x1, y1, count, colour, seed=1):
    dice = random.Random(seed)
    for _ in range(count):
        x, y = dice.uniform(x0, x1), dice.uniform(y0, y1)
        pen.stroke([(x - 4, y - 1), (x, y + 2.5), (x + 4, y - 1)], 2.4, colour)


def shade(pen, path):
    """The shadow of a thing."""
    pen.fill(path, INK, 0.3)


def block(half, deep, high, top, front, decorate_top=None, decorate_front=None, r=4):
    """A long thing with a top and a front. `half` and `deep` are half of its width and of its depth."""
    def draw(pen):
        left, right, foot, edge = 3 - half, half - 3, 3 - deep, high - deep
        shade(pen, box(-half - 3, -deep - 7, half + 9, deep, 12))
        face = box(left, foot, right, edge + 4, r)
        pen.draw(face, front, line=3, shade=0, light=0)
        if decorate_front:
            with pen.inside(face):
                decorate_front(pen, left, foot, right, edge)
            pen.line(face, 3)
        roof = box(left, edge, right, deep + high - 6, r)
        pen.draw(roof, top, line=3, shade=5, light=3)
        if decorate_top:
            with pen.inside(roof):
                decorate_top(pen, left, edge, right, deep + high - 6)
            pen.line(roof, 3)
    return draw


def hedge(half, deep=50, leaf="#3fa673", blossoms=("#ff8fa3", "#ffc93c", WHITE)):
    def draw(pen):
        left, right, foot, edge, top = 6 - half, half - 6, 4 - deep, 50 - deep, deep + 34
        shade(pen, box(-half - 4, -deep - 10, half + 10, deep - 40, 20))
        pen.draw(bumpy(left, foot, right, edge + 10), mix(leaf, "#2a4a7a", 0.45), line=3, shade=0, light=0)
        leaves(pen, left + 10, foot + 8, right - 10, foot + 34, int(half / 12), mix(leaf, "#2a4a7a", 0.65), 2)
        pen.draw(bumpy(left, edge, right, top), leaf, line=3, shade=7, light=4)
        count = half * deep / 250
        leaves(pen, left + 14, edge + 14, right - 14, top - 10, int(count), mix(leaf, WHITE, 0.3))
        leaves(pen, left + 14, edge + 14, right - 14, top - 10, int(count), mix(leaf, INK, 0.25), 7)
        dice = random.Random(half + deep)
        for _ in range(int(count / 6)):
            x, y = dice.uniform(left + 18, right - 18), dice.uniform(edge + 16, top - 14)
            pen.draw(oval(x, y, 5), dice.choice(blossoms), line=1.8, shade=1.5, light=0)
    return draw


def crate(x=0.0, y=0.0, wood=WOOD):
    def draw(pen):
        shade(pen, box(x - 46, y - 56, x + 56, y + 10, 10))
        pen.draw(box(x - 46, y - 48, x + 46, y + 14, 4), mix(wood, INK, 0.2), line=3, shade=5)
        for dx in (-16, 15):
            pen.stroke([(x + dx, y - 46), (x + dx, y + 4)], 2.2)
        brace = poly([(x - 42, y - 40), (x - 30, y - 46), (x + 42, y - 4), (x + 42, y + 6), (x + 30, y + 6)], 2)
        pen.draw(brace, wood, line=2.4, shade=2)
        pen.draw(box(x - 46, y + 6, x + 46, y + 60, 4), mix(wood, WHITE, 0.15), line=3, shade=3, light=3)
        pen.draw(box(x - 34, y + 16, x + 34, y + 50, 2), wood, line=2.2, shade=2, light=0)
        for dx in (-11, 11):
            pen.stroke([(x + dx, y + 18), (x + dx, y + 48)], 2)
    return draw


def crates(wood=WOOD):
    return drawn(crate(-50, wood=wood), crate(50, wood=wood))


def tree(leaf="#3fa673", fruit="#ff6b5e", trunk="#8a5a5a"):
    def draw(pen):
        shade(pen, oval(8, -6, 66, 26))
        pen.draw(poly([(-22, -14), (-12, 4), (-11, 96), (13, 96), (13, 4), (26, -12), (6, -8)], 4), trunk, line=3,
                 shade=6)
        crown = cloud(2, 148, 70, 60, 9)
        pen.draw(crown, leaf, line=3.4, shade=18, light=7)
        with pen.inside(crown):
            leaves(pen, -52, 112, 48, 198, 18, mix(leaf, WHITE, 0.35), 3)
            leaves(pen, -52, 94, 60, 180, 14, mix(leaf, INK, 0.25), 5)
        for x, y in [(-38, 134), (6, 182), (42, 144), (-2, 114)]:
            pen.draw(oval(x, y, 8), fruit, line=2.4, shade=3)
    return draw


def rock(moss="#3fa673", stone=STONE):
    def draw(pen):
        shade(pen, oval(6, -20, 96, 40))
        shape = blob((-84, -30), (-86, 16), (-48, 62), (10, 76), (62, 56), (86, 10), (72, -36), (0, -46))
        pen.draw(shape, stone, line=3.2, shade=14, light=6)
        with pen.inside(shape):
            pen.fill(blob((-90, 10), (-44, 62), (10, 78), (30, 40), (-20, 20)), mix(stone, WHITE, 0.3))
            pen.fill(blob((-96, -50), (-80, -14), (-30, -26), (-10, -60)), moss, 0.7)
        pen.line(shape, 3.2)
        pen.stroke([(30, 40), (40, 12), (28, -10)], 2.6)
    return draw


def fountain(stone=STONE, water="#7fe0ee", crown=None):
    def draw(pen):
        shade(pen, oval(8, -18, 124, 112))
        pen.draw(oval(0, -14, 112, 100), mix(stone, INK, 0.25), line=3.4, shade=0, light=0)
        pen.draw(oval(0, 6, 112, 100), mix(stone, WHITE, 0.25), line=3.2, shade=8, light=4)
        pen.draw(oval(0, 4, 90, 80), mix(water, "#2a6fb0", 0.4), line=3, shade=0, light=0)
        with pen.inside(oval(0, 4, 90, 80)):
            pen.fill(oval(0, -10, 92, 80), water)
            for rx in (66, 44):
                pen.line(oval(0, -4, rx, rx * 0.7), 2.4, WHITE, 0.7)
        pen.line(oval(0, 4, 90, 80), 3)
        pen.draw(poly([(-16, -8), (-10, 46), (10, 46), (16, -8), (0, -14)], 3), stone, line=3, shade=5)
        pen.draw(blob((-40, 58), (-28, 40), (0, 34), (28, 40), (40, 58), (0, 50)), stone, line=3, shade=4)
        pen.draw(oval(0, 58, 40, 12), water, line=3, shade=0, light=0)
        if crown:
            crown(pen)
    return draw


def bench(wood=WOOD, iron=IRON):
    def draw(pen):
        shade(pen, box(-70, -34, 76, 6, 12))
        for x in (-54, 54):
            pen.draw(box(x - 6, -26, x + 6, 50, 2), iron, line=2.6, shade=2)
        for y in (48, 34, 10, -2):
            pen.draw(box(-70, y - 6, 70, y + 6, 4), wood, line=2.6, shade=2.5)
    return draw


def flowers(colours=("#ff8fa3", "#ffc93c", WHITE, "#c58fff"), leaf="#3fa673"):
    def draw(pen):
        dice = random.Random(4)
        for x, y, colour in zip((-26, 2, 26, -4), (2, 14, -2, -10), colours):
            pen.stroke([(x, y), (x + 1, y + 12)], 2.4, mix(leaf, INK, 0.3))
            pen.fill(oval(x - 5, y + 4, 5, 2.4, 30), leaf)
            spin = dice.random()
            for radius, shown in ((4, mix(colour, NIGHT, 0.62)), (3, colour)):
                for i in range(5):
                    a = spin + i * 2 * math.pi / 5
                    pen.fill(oval(x + 4.6 * math.cos(a), y + 16 + 4.6 * math.sin(a), radius), shown)
            pen.fill(oval(x, y + 16, 2.8), "#ff9f43")
    return draw


def lamp(iron="#4b4478", glass="#fff0b0", light="#ffc24a"):
    def draw(pen):
        shade(pen, oval(0, 0, 22, 9))
        pen.draw(poly([(-12, -2), (-5, 12), (-4, 120), (4, 120), (5, 12), (12, -2)], 2), iron, line=3, shade=3)
        pen.glow(0, 140, 80, light, 0.6)
        pen.draw(poly([(-14, 122), (-18, 154), (18, 154), (14, 122)], 3), glass, line=3, shade=0, light=0)
        pen.fill(oval(0, 136, 8, 11), light)
        pen.draw(poly([(-22, 154), (0, 174), (22, 154)], 3), iron, line=3, shade=3)
    return draw


def bush(leaf="#3fa673"):
    def draw(pen):
        shade(pen, oval(4, -4, 50, 18))
        shape = cloud(0, 20, 42, 22, 8)
        pen.draw(shape, leaf, line=3, shade=9, light=4)
        with pen.inside(shape):
            leaves(pen, -30, 4, 30, 38, 9, mix(leaf, WHITE, 0.3), 8)
    return draw


def barrel(wood=WOOD, hoop=IRON):
    def draw(pen):
        shade(pen, oval(3, 0, 34, 13))
        shape = blob((-24, 0), (-30, 28), (-24, 58), (0, 62), (24, 58), (30, 28), (24, 0), (0, -7))
        pen.draw(shape, wood, line=3, shade=6)
        with pen.inside(shape):
            for y in (12, 42):
                pen.stroke([(-32, y), (0, y - 6), (32, y)], 6, hoop)
        pen.line(shape, 3)
        pen.draw(oval(0, 58, 24, 9), mix(wood, INK, 0.3), line=2.8, shade=0, light=0)
    return draw


def flag(cloth, high=150):
    """A flag on a slim pole, so that it doesn't hide figures behind it."""
    def draw(pen):
        shade(pen, oval(0, 0, 14, 6))
        pen.draw(box(-3, -3, 3, high, 2), "#d8cfe0", line=2.6, shade=2)
        shape = blob((3, high - 4), (26, high + 3), (50, high - 6), (66, high - 2), (62, high - 40), (40, high - 46),
                     (20, high - 38), (3, high - 42))
        pen.draw(shape, cloth, line=3, shade=5)
        with pen.inside(shape):
            pen.fill(oval(32, high - 22, 11), mix(cloth, WHITE, 0.75))
        pen.line(shape, 3)
        pen.draw(oval(0, high + 3, 6), "#ffc93c", line=2.6, shade=2)
    return draw


# --- The ground ---

def scatter(seed, width, height, count):
    """`count` random places all over the ground."""
    dice = random.Random(seed)
    return [(dice.uniform(-width / 2, width / 2), dice.uniform(-height / 2, height / 2), dice) for _ in range(count)]


def clouded(pen, width, height, colours, seed=11, count=60, alpha=0.3):
    """Large soft spots, so that all parts of the ground look different."""
    for x, y, dice in scatter(seed, width, height, count):
        pen.glow(x, y, dice.uniform(120, 330), dice.choice(colours), alpha)


# Paths have no outline. They are drawn several times, each time narrower and more in their own colour.
SOFT_EDGE = [(40 - 4 * step, (step / 10) ** 1.6) for step in range(11)]


def pebbles(pen, points, spread, colour, count, seed=3):
    dice = random.Random(seed)
    for _ in range(count):
        x, y = dice.choice(points)
        x, y = x + dice.uniform(-spread, spread), y + dice.uniform(-spread, spread)
        pen.fill(oval(x, y, dice.uniform(4, 15), dice.uniform(3, 8)),
                 mix(colour, dice.choice([WHITE, "#7a4a7a"]), dice.uniform(0.08, 0.22)))


def tufts(pen, places, colour):
    for x, y, dice in places:
        shade_of = mix(colour, dice.choice([WHITE, INK]), dice.uniform(0.15, 0.3))
        for dx in (-4, 0, 4):
            pen.stroke([(x + dx * 0.5, y), (x + dx, y + 8 - abs(dx))], 2.2, shade_of)
