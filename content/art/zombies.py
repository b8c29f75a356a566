"""Those who come out of the ground at dusk. One body in several builds."""
from pen import INK, WHITE, blob, box, mix, oval, poly
from rig import Rig


class Build:
    def __init__(self, skin, shirt, trousers, wide=1.0, tall=1.0, belly=0, pace=0.9, hat=None, eye="#fff06a"):
        self.skin, self.shirt, self.trousers = skin, shirt, trousers
        self.wide, self.tall, self.belly, self.pace, self.hat, self.eye = wide, tall, belly, pace, hat, eye


def tuft(pen, build):
    pen.draw(poly([(-14, 93), (-20, 104), (-8, 99), (-4, 109), (3, 100), (13, 106), (12, 95)], 2), "#6a4a7a", shade=3)


def headband(pen, build):
    pen.draw(poly([(-24, 84), (-38, 88), (-34, 81), (-40, 74), (-24, 78)], 2), "#ff6b5e", shade=2)
    pen.draw(blob((-26, 76), (-24, 86), (2, 90), (27, 86), (29, 77), (3, 82)), "#ff6b5e", shade=3)


def chef_hat(pen, build):
    pen.draw(blob((-18, 94), (-28, 106), (-14, 115), (3, 118), (20, 115), (32, 106), (22, 94)), WHITE, shade=6)
    pen.draw(box(-17, 88, 22, 97, 3), WHITE, shade=3)


def horns(pen, build):
    pen.draw(poly([(-18, 91), (-32, 112), (-6, 101)], 3), "#ff6b5e", shade=3)
    pen.draw(poly([(24, 91), (37, 112), (12, 101)], 3), "#ff6b5e", shade=3)


BUILDS = {
    "walker": Build("#9ad07a", "#8a6fc0", "#5b5f8f", hat=tuft),
    "runner": Build("#b7d968", "#f2a65a", "#3f6f8f", wide=0.86, tall=0.94, pace=0.6, hat=headband),
    "fat": Build("#86c49a", "#f4ead8", "#6a5f8a", wide=1.15, tall=1.05, belly=13, pace=1.2, hat=chef_hat),
    "black": Build("#6a5f8f", "#3d3263", "#2f2a4f", pace=0.7, hat=horns, eye="#ff8a5e"),
}


def leg(x, build):
    def draw(pen):
        pen.limb([(x, 27), (x, 10)], 14, build.trousers)
        pen.draw(blob((x - 7, 0), (x - 7, 8), (x, 11), (x + 9, 7), (x + 12, 1), (x, -2)), build.skin, shade=3)
    return draw


def body(build):
    b = build.belly

    def draw(pen):
        torso = blob((-16, 52), (0, 56), (17, 52), (21 + b, 34), (15 + b, 21), (0, 17), (-16 - b, 21), (-20 - b, 34))
        pen.draw(torso, build.shirt, shade=7)
        with pen.inside(torso):  # torn at the hem
            hem = [(-40, 8), (-30, 26), (-18, 20), (-7, 29), (3, 20), (14, 28), (24, 21), (40, 27), (40, 8)]
            pen.draw(poly(hem, 1), build.skin, shade=0, light=0, line=2)
        pen.line(torso, 2.6)
    return draw


def arm(points, build):
    def draw(pen):
        pen.limb(points, 12, build.skin)
        (x, y), (sx, sy) = points[-1], points[0]
        pen.draw(oval(x, y, 6.5), build.skin, shade=2.5)
        for dy in (-3.5, 0.5):
            pen.stroke([(x + 3, y + dy), (x + 7, y + dy - 0.5)], 1.8)
        pen.draw(oval(sx, sy - 1, 8), build.shirt, shade=3)
    return draw


def head(build):
    def draw(pen):
        skull = blob((-24, 74), (-19, 92), (2, 99), (23, 93), (29, 75), (25, 58), (5, 51), (-16, 57))
        pen.draw(oval(-21, 71, 5, 6.5), build.skin, shade=2)
        pen.draw(skull, build.skin, shade=7)
        with pen.inside(skull):
            pen.fill(oval(-10, 86, 7, 4, 20), mix(build.skin, "#4a7a5a", 0.5), 0.6)
            pen.fill(oval(-14, 62, 4, 3), mix(build.skin, "#4a7a5a", 0.5), 0.6)
        pen.draw(blob((0, 63), (12, 65), (25, 62), (22, 54), (11, 53), (2, 56)), "#5a2540", line=2.2, shade=0, light=0)
        for x in (5, 17):
            pen.fill(poly([(x, 64), (x + 5, 64), (x + 4, 58.5), (x + 1, 58.5)], 1), WHITE)
        pen.draw(oval(3, 75, 8.5, 9), build.eye, line=2.2, shade=2, light=0)
        pen.draw(oval(22, 76, 6, 7), build.eye, line=2.2, shade=2, light=0)
        pen.fill(oval(5, 74, 2.6, 3.2), INK)
        pen.fill(oval(23.5, 75, 2.2, 2.8), INK)
        pen.stroke([(-6, 86), (9, 82)], 2.8)
        pen.stroke([(16, 84), (28, 86)], 2.8)
        build.hat(pen, build)
    return draw


def make(name, atlas):
    build = BUILDS[name]
    rig = Rig(atlas.name, atlas)

    def sized(draw):
        def scaled(pen):
            pen.c.scale(build.wide, build.tall)
            draw(pen)
        return scaled

    def bone(bone, x, y, parent="main"):
        rig.bone(bone, x * build.wide, y * build.tall, parent)

    bone("body", 0, 25)
    bone("leg_back", 9, 25)
    bone("leg_front", -9, 25)
    bone("head", 2, 52, "body")
    bone("arm_back", 13, 45, "body")
    bone("arm_front", -13, 45, "body")
    wide = build.belly / 2
    parts = {"shadow": ("main", lambda pen: pen.fill(oval(0, 0, 26 + build.belly, 10), INK, 0.35)),
             "arm_back": ("arm_back", arm([(13, 45), (26, 46), (37, 44)], build)),
             "leg_back": ("leg_back", leg(9 + wide, build)), "leg_front": ("leg_front", leg(-9 - wide, build)),
             "body": ("body", body(build)), "head": ("head", head(build)),
             "arm_front": ("arm_front", arm([(-13 - wide, 42), (6, 38), (24, 35)], build))}
    for slot, (on, draw) in parts.items():
        rig.slot(slot, on, slot)
        rig.part(slot, sized(draw))

    rig.loop("idle", 1.8, body={"scale": [(1, 1), (1.02, 0.96)]}, head={"angle": [-3, 4]},
             arm_front={"angle": [-12, -4]}, arm_back={"angle": [-2, -10]})
    for walk, sway in (("walk1", 7), ("walk2", 11)):
        lift = [(0, 0), (0, 4), (0, 0), (0, 0)]
        rig.loop(walk, build.pace, leg_front={"angle": [-26, 0, 26, 0], "at": lift},
                 leg_back={"angle": [26, 0, -26, 0], "at": lift[2:] + lift[:2]},
                 body={"angle": [-sway, sway / 3], "at": [(0, 0), (0, 3), (0, 0), (0, 3)]},
                 head={"angle": [sway, -sway]}, arm_front={"angle": [-6, 8]}, arm_back={"angle": [8, -6]})
    rig.once("walk_ref", build.pace, main={"at": [(0, 0), (90, 0)]})  # how far its steps carry it
    rig.once("attack", 0.6, arm_front={"angle": [0, 70, -40, 0]}, arm_back={"angle": [0, 60, -40, 0]},
             body={"angle": [0, 12, -16, 0]}, head={"angle": [0, 10, -8, 0]})
    rig.once("damage", 0.3, body={"angle": [0, 16, 0], "at": [(0, 0), (-5, 0), (0, 0)]}, head={"angle": [0, 18, 0]})
    rig.once("appear", 0.7, main={"at": [(0, -40), (0, 10), (0, 0)], "scale": [(0.7, 0.1), (0.9, 1.15), (1, 1)]})
    rig.once("death", 0.5, main={"angle": [0, 20, 85], "scale": [(1, 1), (1.1, 1.1), (0.6, 0.6)],
                                 "at": [(0, 0), (-8, 16), (-18, 4)]},
             **{slot: {"color": [(1, 1, 1, 1), (1, 1, 1, 1), (1, 1, 1, 0)]} for slot in parts})
    return rig
