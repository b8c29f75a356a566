"""The three chests, closed and opening."""
from pen import INK, blob, box, drawn, mix, oval, poly
from rig import Rig

CHESTS = {"Simple": ("#c07a4e", "#7d8bb5", "#ffc93c"), "Gold": ("#ffc93c", "#e08a3f", "#ff6b5e"),
          "Black": ("#4b3a7c", "#9a7ae8", "#8be04e")}


def base(name):
    wood, iron, _ = CHESTS[name]

    def draw(pen):
        pen.draw(box(-70, 0, 70, 62, 9), wood, line=4, shade=12)
        for y in (20, 40):
            pen.stroke([(-66, y), (66, y)], 2.4, mix(wood, INK, 0.35))
        for x in (-52, 52):
            pen.draw(box(x - 11, -2, x + 11, 62, 3), iron, line=3.6, shade=5)
    return draw


def lid(name):
    wood, iron, lock = CHESTS[name]

    def draw(pen):
        shape = blob((-74, 58), (-70, 90), (-40, 108), (40, 108), (70, 90), (74, 58), (0, 56), bend=0.85)
        pen.draw(shape, wood, line=4, shade=9, light=4)
        with pen.inside(shape):
            pen.stroke([(-70, 84), (70, 84)], 2.4, mix(wood, INK, 0.35))
            for x in (-52, 52):
                pen.draw(box(x - 11, 40, x + 11, 120), iron, line=3.6, shade=3)
        pen.line(shape, 4)
        pen.draw(box(-17, 42, 17, 76, 7), lock, line=4, shade=5)
        pen.fill(oval(0, 62, 5), INK)
        pen.fill(poly([(-3, 62), (3, 62), (5, 49), (-5, 49)]), INK)
    return draw


def closed(name):
    return drawn(base(name), lid(name))


def make():
    """One skeleton; the kind of chest is its skin."""
    rig = Rig("rigs_ui_chests", 2)
    rig.bone("body", 0, 0)
    rig.bone("lid", -70, 60, "body")
    rig.bone("light", 0, 60, "body")
    rig.show("shadow", lambda pen: pen.fill(oval(0, -2, 92, 16), INK, 0.35))
    rig.slot("light", "light", "light")

    def light(pen):
        for i in range(9):
            pen.beam(0, 60, 20 * (i + 0.5), 10, 210, "#fff0b0", 0.8)
        pen.glow(0, 66, 150, "#fff0b0", 0.9)
    rig.part("light", light)
    rig.slot("inside", "body", "inside")
    rig.part("inside", lambda pen: pen.draw(box(-66, 44, 66, 74, 6), "#ffe08a", line=4, shade=0, light=0))
    rig.slot("base", "body", "base")
    rig.slot("lid", "lid", "lid")
    for name in CHESTS:
        rig.part("base", base(name), skin=name)
        rig.part("lid", lid(name), skin=name)
    dark = {"light": {"color": [(1, 1, 1, 0)]}}
    bright = {"light": {"color": [(1, 1, 1, 1), (1, 1, 1, 0.7)], "angle": [-3, 3]}}
    rig.once("appear", 0.7, dark,
             body={"at": [(0, 420), (0, 0), (0, 40), (0, 0), (0, 0)],
                   "scale": [(0.9, 1.15), (1.2, 0.76), (0.96, 1.06), (1.05, 0.95), (1, 1)]})
    rig.loop("idle", 1.6, dark, body={"scale": [(1, 1), (1, 1), (1.05, 0.93), (0.97, 1.05)], "angle": [0, 0, -2, 2]},
             lid={"angle": [0, 0, 4, 0]})
    rig.once("open", 0.6, body={"scale": [(1, 1), (1.12, 0.84), (0.94, 1.1), (1, 1)]},
             lid={"angle": [0, -4, 118, 104, 108]},
             light={"color": [(1, 1, 1, 0), (1, 1, 1, 0), (1, 1, 1, 1)], "scale": [(0.3, 0.3), (0.3, 0.3), (1, 1)]})
    rig.loop("open_idle", 1.8, bright, lid={"angle": [108, 105]})
    return rig


SHEETS = {"rigs_ui_chests": make}
