"""Small things of the arena: what is collected, what flies, and what glows."""
from pen import INK, WHITE, blob, box, mix, oval, poly
from rig import Rig


def kelpo(body, leaf, atlas):
    """A sleepy bulb that grows where the sea was."""
    rig = Rig(atlas.name, atlas)
    rig.bone("body", 0, 6)
    rig.bone("leaves", 0, 40, "body")

    def bulb(pen):
        pen.draw(blob((-20, 18), (-14, 36), (0, 44), (14, 36), (20, 18), (12, 5), (-12, 5)), body, line=2.8, shade=5)
        for x in (-6, 8):
            pen.stroke([(x - 3.5, 21), (x, 18.5), (x + 3.5, 21)], 2.2)
        pen.stroke([(-1, 14), (1, 13), (3, 14)], 1.8)
        pen.fill(oval(-11, 16, 3, 2), "#ff7a7a", 0.6)
        pen.fill(oval(13, 16, 3, 2), "#ff7a7a", 0.6)

    def leaves(pen):
        pen.draw(blob((0, 40), (-14, 46), (-26, 62), (-10, 60)), leaf, line=2.6, shade=3)
        pen.draw(blob((0, 40), (6, 54), (22, 66), (18, 48)), leaf, line=2.6, shade=3)
        pen.draw(blob((-5, 40), (-3, 58), (0, 70), (5, 57), (5, 40)), mix(leaf, WHITE, 0.2), line=2.6, shade=2)

    def glow(pen):
        pen.glow(0, 24, 60, body, 0.5)

    def shadow(pen):
        pen.fill(oval(0, 2, 18, 7), INK, 0.35)

    for slot, bone, draw in [("glow", "main", glow), ("shadow", "main", shadow), ("leaves", "leaves", leaves),
                             ("body", "body", bulb)]:
        rig.slot(slot, bone, slot)
        rig.part(slot, draw)
    rig.loop("idle", 1.2, body={"at": [(0, 0), (0, 6)], "scale": [(1.06, 0.92), (0.96, 1.05)]},
             leaves={"angle": [-8, 8]}, shadow={"color": [(1, 1, 1, 1), (1, 1, 1, 0.6)]})
    rig.once("appear", 0.4, main={"scale": [(0.1, 0.1), (1.2, 1.2), (1, 1)]})
    rig.once("disappear", 0.2, main={"scale": [(1, 1), (1.3, 1.3), (0.1, 0.1)], "at": [(0, 0), (0, 20), (0, 50)]})
    return rig


def pellet(atlas):
    rig = Rig(atlas.name, atlas)

    def ball(pen):
        pen.glow(0, 0, 26, "#ffd27a", 0.7)
        pen.draw(blob((-22, 0), (-2, 8), (8, 6), (11, 0), (8, -6), (-2, -8)), "#ffc93c", line=2.4, shade=2.5)

    def splash(pen):
        pen.draw(poly([(0, 34), (8, 13), (28, 20), (17, 3), (34, -8), (13, -11), (8, -32), (-4, -14), (-24, -24),
                       (-16, -3), (-33, 8), (-12, 12)], 2), "#ffc93c", line=2.6, shade=0)
        pen.fill(oval(0, 0, 9), WHITE)

    rig.slot("bullet", "main", "pellet")
    rig.part("bullet", ball, "pellet")
    rig.part("bullet", splash, "splash")
    rig.loop("idle", 0.2, main={"scale": [(1, 1), (1.1, 0.9)]})
    rig.once("hit", 0.18, main={"scale": [(0.4, 0.4), (1, 1), (1.15, 1.15)], "angle": [0, 20, 40]},
             bullet={"attachment": ["splash", "splash"], "color": [(1, 1, 1, 1), (1, 1, 1, 1), (1, 1, 1, 0)]})
    return rig


PARTICLES = {
    "dust": lambda pen: pen.fill(oval(0, 0, 16), "#e8c9b0"),
    "spark": lambda pen: pen.glow(0, 0, 16, "#ffe9a0"),
    "drop": lambda pen: pen.fill(oval(0, 0, 8), "#bff2f8"),
    "leaf": lambda pen: pen.draw(blob((-9, 0), (0, 6), (10, 0), (0, -5)), "#5fd68a", line=1.8, shade=2),
    "light": lambda pen: pen.glow(0, 0, 200, "#ffc97a", 0.6),
}
