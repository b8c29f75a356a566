"""The zombies. Each kind has its own body and walk."""
import copy
import functools

import definitions
from pen import INK, WHITE, blob, box, drawn, mix, oval, poly, ring, starlike
from rig import Rig


class Build:
    """The body and look of a kind of zombie. `reach` is how far it gets in one round of the animation walk1.
    Variants of the kind (`others`) only wear other clothes."""

    def __init__(self, skin, shirt, trousers, hat, moves, reach, arms=None, belly=0, tall=1.0, wide=1.0,
                 eye="#fff06a", others=None):
        self.skin, self.shirt, self.trousers, self.hat = skin, shirt, trousers, hat
        self.moves, self.reach = moves, reach
        self.belly, self.tall, self.wide, self.eye, self.others = belly, tall, wide, eye, others or {}
        self.arms = arms or ([(13, 45), (26, 46), (37, 44)], [(-13, 42), (6, 38), (24, 35)])  # behind and in front

    def dressed(self, **clothes):
        other = copy.copy(self)
        vars(other).update(clothes)
        return other


# --- What they wear on their heads ---

def tuft(pen):
    pen.draw(poly([(-14, 93), (-20, 104), (-8, 99), (-4, 109), (3, 100), (13, 106), (12, 95)], 2), "#6a4a7a", shade=3)
    pen.draw(blob((-26, 78), (-20, 84), (-15, 77), (-21, 72)), "#ffb0b8", line=2, shade=1)  # a plaster


def bun(pen):
    """An old lady's bun."""
    pen.draw(oval(-4, 111, 11, 9), "#c8c0d8", shade=3)
    pen.draw(blob((-25, 82), (-22, 97), (2, 106), (25, 97), (29, 83), (14, 92), (-10, 92)), "#c8c0d8", shade=4)
    for x, size in ((3, 12), (22, 9)):
        pen.line(oval(x, 75, size, size), 2.6, "#e0708f")
    pen.stroke([(-9, 76), (-20, 80)], 2.6, "#e0708f")


def postmans_cap(pen):
    pen.draw(blob((-24, 88), (-27, 104), (0, 111), (27, 104), (26, 88)), "#4f7fc0", shade=5)
    pen.draw(box(-25, 86, 27, 94, 3), "#35568c", shade=2)
    pen.draw(blob((8, 90), (34, 89), (40, 82), (12, 83)), "#35568c", shade=2)
    pen.draw(oval(2, 99, 5), "#ffc93c", line=2, shade=1)


def headband(pen, cloth="#ff6b5e", hair="#4a3a2f"):
    pen.draw(poly([(-24, 84), (-40, 92), (-36, 83), (-44, 76), (-24, 78)], 2), cloth, shade=2)
    pen.draw(blob((-26, 76), (-24, 86), (2, 90), (27, 86), (29, 77), (3, 82)), cloth, shade=3)
    pen.draw(poly([(-12, 94), (-16, 106), (-4, 99), (2, 110), (8, 99), (18, 105), (16, 93)], 2), hair, shade=2)


def ponytail(pen):
    pen.draw(blob((-18, 92), (-40, 100), (-52, 82), (-42, 66), (-38, 84), (-22, 84)), "#e08a3f", shade=4)
    pen.draw(blob((-25, 80), (-22, 97), (2, 105), (25, 97), (29, 82), (14, 91), (-10, 90)), "#e08a3f", shade=4)
    pen.draw(oval(-22, 90, 5), "#4fc3e0", line=2.2, shade=1)


def chef_hat(pen):
    pen.draw(blob((-18, 94), (-30, 108), (-16, 120), (3, 123), (22, 120), (34, 107), (22, 94)), WHITE, shade=6)
    pen.stroke([(-7, 100), (-9, 112)], 2, mix(WHITE, INK, 0.3))
    pen.stroke([(10, 100), (12, 112)], 2, mix(WHITE, INK, 0.3))
    pen.draw(box(-17, 88, 22, 97, 3), WHITE, shade=3)


def pot(pen):
    """A cooking pot as a hat."""
    pen.draw(box(-27, 88, 30, 114, 6), "#9fb0d8", shade=6)
    pen.draw(box(-31, 85, 34, 93, 3), "#7d8bb5", shade=2)
    pen.limb([(33, 106), (56, 110)], 6, "#4b3a5c")


def hood(pen, horn="#ff6b5e", cloth="#3d3263"):
    """A hood with horns, which leaves little more than the eyes free."""
    pen.draw(poly([(-20, 92), (-36, 116), (-4, 104)], 3), horn, shade=3)
    pen.draw(poly([(24, 93), (40, 115), (10, 104)], 3), horn, shade=3)
    pen.draw(blob((-28, 60), (-31, 84), (-14, 104), (6, 107), (27, 98), (34, 78), (29, 58), (24, 66), (22, 84),
                  (4, 91), (-12, 84), (-14, 64)), cloth, shade=6)


# --- Their parts ---

def leg(x, build):
    def draw(pen):
        pen.limb([(x, 27), (x, 10)], 14, build.trousers)
        pen.draw(blob((x - 7, 0), (x - 7, 8), (x, 11), (x + 9, 7), (x + 12, 1), (x, -2)), build.skin, shade=3)
        for toe in (5, 9):
            pen.stroke([(x + toe, 1), (x + toe + 0.5, 4)], 1.6)
    return draw


def body(build):
    b = build.belly

    def draw(pen):
        torso = blob((-16, 52), (0, 56), (17, 52), (21 + b, 34), (15 + b, 21), (0, 17), (-16 - b, 21), (-20 - b, 34))
        pen.draw(torso, build.shirt, shade=7)
        with pen.inside(torso):  # torn at the hem
            hem = [(-40, 8), (-30, 26), (-18, 20), (-7, 29), (3, 20), (14, 28), (24, 21), (40, 27), (40, 8)]
            pen.draw(poly(hem, 1), build.skin, shade=0, light=0, line=2)
            if b:  # buttons that hold, and a spot of sauce
                for y in (46, 38, 30):
                    pen.draw(oval(8, y, 2.4), "#e0635c", line=1.6, shade=0, light=0)
                pen.fill(blob((-20, 34), (-14, 42), (-6, 38), (-9, 30)), "#e0635c", 0.8)
            else:
                pen.stroke([(-12, 44), (-4, 38)], 2)
                pen.stroke([(-11, 38), (-5, 44)], 2)
        pen.line(torso, 2.6)
    return draw


def cloak(build):
    """The cloak of a zombie without legs, with smoke at its hem."""
    def draw(pen):
        pen.draw(blob((-18, 54), (0, 58), (19, 54), (25, 34), (30, 10), (21, 17), (14, 3), (5, 13), (-4, -1),
                      (-11, 12), (-20, 4), (-24, 15), (-27, 34)), build.shirt, shade=8)
        pen.stroke([(-8, 46), (-11, 22)], 2)
        pen.stroke([(8, 44), (11, 20)], 2)
    return draw


def arm(points, build, claws=False):
    def draw(pen):
        pen.limb(points, 12, build.skin)
        (x, y), (sx, sy) = points[-1], points[0]
        if claws:
            for dy in (-6, 0, 6):
                pen.draw(poly([(x + 2, y + dy - 3), (x + 14, y + dy * 1.4 - 3), (x + 2, y + dy + 3)], 1), WHITE,
                         line=2, shade=0, light=0)
        pen.draw(oval(x, y, 6.5), build.skin, shade=2.5)
        if not claws:
            for dy in (-3.5, 0.5):
                pen.stroke([(x + 3, y + dy), (x + 7, y + dy - 0.5)], 1.8)
        pen.draw(oval(sx, sy - 1, 8), build.shirt, shade=3)
    return draw


def ladle(pen):
    """The ladle with which the fat zombie hits."""
    pen.limb([(20, 34), (44, 52)], 5, "#b9c8e6")
    pen.draw(oval(50, 57, 9, 8, 30), "#7d8bb5", shade=3)


def head(build):
    def draw(pen):
        skull = blob((-24, 74), (-19, 92), (2, 99), (23, 93), (29, 75), (25, 58), (5, 51), (-16, 57))
        pen.draw(oval(-21, 71, 5, 6.5), build.skin, shade=2)
        pen.draw(skull, build.skin, shade=7)
        with pen.inside(skull):
            pen.fill(oval(-10, 86, 7, 4, 20), mix(build.skin, "#4a7a5a", 0.5), 0.6)
            pen.fill(oval(-14, 62, 4, 3), mix(build.skin, "#4a7a5a", 0.5), 0.6)
        pen.draw(oval(3, 75, 8.5, 9), build.eye, line=2.2, shade=2, light=0)
        pen.draw(oval(22, 76, 6, 7), build.eye, line=2.2, shade=2, light=0)
        pen.fill(oval(5, 74, 2.6, 3.2), INK)
        pen.fill(oval(23.5, 75, 2.2, 2.8), INK)
        pen.stroke([(-6, 86), (9, 82)], 2.8)
        pen.stroke([(16, 84), (28, 86)], 2.8)
        build.hat(pen)
    return draw


def mouth(wide):
    """A mouth. A closed one only shows two teeth."""
    def draw(pen):
        low = 49 if wide else 53
        pen.draw(blob((0, 63), (12, 65), (25, 62), (22, low + 1), (11, low), (2, low + 3)), "#5a2540", line=2.2,
                 shade=0, light=0)
        if wide:
            pen.fill(oval(12, 52, 6, 3), "#e0637a")
        for x in (5, 17):
            pen.fill(poly([(x, 64), (x + 5, 64), (x + 4, 58.5), (x + 1, 58.5)], 1), WHITE)
    return draw


def face(build, wide=False):
    """The head with its mouth."""
    return drawn(head(build), mouth(wide))


# --- How they move ---
#
# Attacks hurt the victim after about two thirds of their time, so that is when the blow is drawn.

GRUNT = {"attachment": ["mouth_wide", "mouth_wide", "mouth"]}


def shamble(rig, attack):
    """The walker's moves: one leg walks and drags the other one along; the head follows late."""
    def walk(name, seconds, sway):
        rig.loop(name, seconds, leg_front={"angle": [-24, -8, 24, 4], "at": [(0, 0), (0, 5), (0, 0), (0, 0)]},
                 leg_back={"angle": [14, 6, -10, -16], "at": [(0, 0), (0, 0), (0, 1), (0, 0)]},
                 body={"angle": [-sway, 2, sway / 2, -2], "at": [(0, 0), (0, 4), (0, -1), (0, 1)]},
                 head={"angle": [sway, 0, -sway, -2]}, arm_front={"angle": [-8, 6, 8, -4]},
                 arm_back={"angle": [6, -8, -6, 8]})
    walk("walk1", 0.95, 8)
    walk("walk2", 0.95, 12)
    walk("slow_walk", 1.7, 5)
    rig.once("attack", attack, arm_front={"angle": [0, ..., 78, ..., -44, -20, 0]},
             arm_back={"angle": [0, ..., 70, ..., -44, -20, 0]},
             body={"angle": [0, ..., 14, ..., -18, -6, 0], "at": [(0, 0), ..., (-4, 0), ..., (9, 0), (3, 0), (0, 0)]},
             head={"angle": [0, 12, -10, 0]}, mouth=GRUNT)


def sprint(rig, attack):
    """The runner's moves: the body leans far forward, and the arms fly behind."""
    def run(name, seconds, lean, step):
        lift = [(0, 0), (2, 11), (0, 2), (-2, 3)]
        rig.loop(name, seconds, leg_front={"angle": [-step, -10, step, 20], "at": lift},
                 leg_back={"angle": [step, 20, -step, -10], "at": lift[2:] + lift[:2]},
                 body={"angle": [-lean, 4 - lean], "at": [(4, 0), (4, 8), (4, 0), (4, 8)]},
                 head={"angle": [lean - 6, lean + 8]}, arm_front={"angle": [-130, -165]},
                 arm_back={"angle": [-160, -125]})
    run("walk1", 0.46, 20, 52)
    run("walk2", 0.46, 24, 56)
    run("slow_walk", 0.9, 10, 30)
    rig.once("attack", attack,
             body={"angle": [0, ..., 16, ..., -34, -10, 0],
                   "at": [(0, 0), ..., (-8, 0), ..., (18, 8), (8, 0), (0, 0)]},
             head={"angle": [0, -10, 24, 0]}, arm_front={"angle": [0, 90, 20, 0]}, arm_back={"angle": [0, 80, 20, 0]},
             mouth=GRUNT)


def waddle(rig, attack):
    """The fat zombie's moves: the whole body sways from side to side, and the belly a little later."""
    def walk(name, seconds, sway):
        rig.loop(name, seconds, main={"angle": [0, -sway, 0, sway], "at": [(0, 0), (0, 3), (0, 0), (0, 3)]},
                 leg_front={"angle": [-12, 0, 12, 0], "at": [(0, 0), (0, 6), (0, 0), (0, 0)]},
                 leg_back={"angle": [12, 0, -12, 0], "at": [(0, 0), (0, 0), (0, 0), (0, 6)]},
                 body={"scale": [(1.04, 0.95), (0.98, 1.03)] * 2, "angle": [0, sway / 2, 0, -sway / 2]},
                 head={"angle": [0, sway, 0, -sway]}, arm_front={"angle": [10, -16]}, arm_back={"angle": [-16, 10]})
    walk("walk1", 1.1, 7)
    walk("walk2", 1.1, 9)
    walk("slow_walk", 1.9, 5)
    rig.once("attack", attack, main={"at": [(0, 0), (0, 0), ..., (0, 46), (0, 0), (0, 0), (0, 0)],
                                   # it jumps, and the ground shakes
                                   "scale": [(1, 1), (1.14, 0.8), ..., (0.92, 1.12), (1.25, 0.72), (1.04, 0.96),
                                             (1, 1)]},
             arm_front={"angle": [0, 20, 110, -30, 0]}, arm_back={"angle": [0, 20, 100, -30, 0]}, mouth=GRUNT)


def glide(rig, attack):
    """The moves of the black zombie, which floats above the ground."""
    def float_on(name, seconds, lean):
        rig.loop(name, seconds, main={"at": [(0, 8), (0, 16)]},
                 body={"angle": [-lean, -lean - 5], "scale": [(1, 1), (0.96, 1.05)]},
                 head={"angle": [lean - 3, lean + 1]}, arm_front={"angle": [-34, -22]},
                 arm_back={"angle": [-24, -36]}, shadow={"color": [(1, 1, 1, 0.8), (1, 1, 1, 0.5)]})
    float_on("walk1", 0.8, 14)
    float_on("walk2", 0.8, 18)
    float_on("slow_walk", 1.8, 5)
    rig.once("attack", attack,
             body={"angle": [0, ..., 20, ..., -40, -14, 0],
                   "at": [(0, 6), ..., (-10, 12), ..., (22, 4), (8, 6), (0, 6)]},
             arm_front={"angle": [0, ..., 120, ..., -60, -20, 0]},
             arm_back={"angle": [0, ..., 100, ..., -70, -20, 0]},
             head={"angle": [0, -10, 26, 0]}, mouth=GRUNT)


BUILDS = {
    "walker": Build("#9ad07a", "#8a6fc0", "#5b5f8f", tuft, shamble, reach=88,
                    others={
                        "grandmother": {"shirt": "#e08fa8", "trousers": "#8a5f7a", "hat": bun},
                        "postman": {"shirt": "#5f8fd0", "trousers": "#35568c", "hat": postmans_cap}}),
    "runner": Build("#c4dc62", "#f2a65a", "#3f6f8f", headband, sprint, reach=84, tall=0.95, wide=0.86,
                    arms=([(13, 45), (24, 39), (33, 44)], [(-13, 44), (0, 35), (16, 38)]),
                    others={
                        "sprinter": {"shirt": "#5fc8c0", "trousers": "#4b3a7c", "hat": ponytail},
                        "champion": {"shirt": "#f4ead8", "trousers": "#c0435c",
                                     "hat": functools.partial(headband, cloth="#4f9fe0", hair="#7a3f35")}}),
    "fat": Build("#7fc4a0", "#f4ead8", "#6a5f8a", chef_hat, waddle, reach=80, belly=14, tall=1.02, wide=1.14,
                 arms=([(15, 45), (30, 36), (36, 26)], [(-20, 42), (-8, 32), (20, 33)]),
                 others={"dishwasher": {"shirt": "#f0c0b0", "trousers": "#4f6f9f", "hat": pot}}),
    "black": Build("#7d6fa8", "#3d3263", "#2f2a4f", hood, glide, reach=104, eye="#ff8a5e",
                   arms=([(14, 46), (28, 42), (38, 34)], [(-14, 44), (4, 34), (24, 30)]),
                   others={
                       "midnight": {"shirt": "#28405f", "eye": "#7de0ff",
                                    "hat": functools.partial(hood, horn="#8fd0e8", cloth="#28405f")}})}


def looks(name):
    return next(it for it in definitions.read("EnemyViewDefs") if it["Name"].lower() == name)


def seconds(name, time):
    """The duration of an action in the definitions."""
    return looks(name)[time] / 1000


def figure(name, build):
    """The parts of a zombie in drawing order: {slot: (bone, drawing)}."""
    ghost, wide = name == "black", build.belly / 2
    parts = {"shadow": ("main", lambda pen: pen.fill(oval(0, 0, 26 + build.belly, 10), INK, 0.35)),
             "arm_back": ("arm_back", arm(build.arms[0], build, ghost))}
    if not ghost:
        parts |= {"leg_back": ("leg_back", leg(9 + wide, build)), "leg_front": ("leg_front", leg(-9 - wide, build))}
    parts |= {"body": ("body", cloak(build) if ghost else body(build)), "head": ("head", head(build)),
              "mouth": ("head", mouth(False))}
    if name == "fat":
        parts["ladle"] = "arm_front", ladle
    return parts | {"arm_front": ("arm_front", arm(build.arms[1], build, ghost))}


def make(name):
    build = BUILDS[name]
    rig = Rig(f"rigs_enemies_{name}_body")
    ghost = name == "black"

    def sized(draw):
        def scaled(pen):
            pen.c.scale(build.wide, build.tall)
            draw(pen)
        return scaled

    for bone, x, y, parent in [("body", 0, 25, "main"), ("leg_back", 9, 25, "main"), ("leg_front", -9, 25, "main"),
                               ("head", 2, 52, "body"), ("arm_back", 13, 45, "body"), ("arm_front", -13, 43, "body")]:
        rig.bone(bone, x * build.wide, y * build.tall, parent)
    parts = figure(name, build)
    for slot, (bone, draw) in parts.items():
        rig.slot(slot, bone, slot)
        rig.part(slot, sized(draw))
    rig.part("mouth", sized(mouth(True)), "mouth_wide")
    rig.skins["first"] = {}  # the game picks any skin but the default one; this one keeps the default clothes
    for other, clothes in build.others.items():
        for slot, (_, draw) in figure(name, build.dressed(**clothes)).items():
            if slot not in ("shadow", "mouth", "ladle"):
                rig.part(slot, sized(draw), skin=other)
    build.moves(rig, seconds(name, "AttackAnimationDurationMs"))

    pace = rig.animations["walk1"]["duration"]
    # These two move as far as the zombie's steps reach. The game only computes the walking speed from them.
    rig.once("walk_ref", pace, main={"at": [(0, 0), (build.reach, 0)]})
    rig.once("slow_walk_ref", rig.animations["slow_walk"]["duration"], main={"at": [(0, 0), (build.reach * 0.8, 0)]})
    rig.loop("idle", 2.0, body={"scale": [(1, 1), (1.025, 0.95)], "at": [(0, 6 * ghost), (0, 9 * ghost)]},
             head={"angle": [-4, 5, -2, 7]}, arm_front={"angle": [-14, -4]}, arm_back={"angle": [-2, -12]})
    rig.once("agro", 0.7, body={"angle": [0, 14, 10, 12, 0], "scale": [(1, 1), (0.94, 1.1), (1.04, 0.97), (1, 1)]},
             head={"angle": [0, 18, 10, 18, 10, 0]}, arm_front={"angle": [0, 60, 50, 0]},
             arm_back={"angle": [0, 50, 60, 0]}, mouth={"attachment": ["mouth_wide"] * 4 + ["mouth"]})
    rig.once("damage", seconds(name, "DamageAnimationDurationMs"),
             body={"angle": [0, 18, 0], "at": [(0, 0), (-6, 0), (0, 0)]}, head={"angle": [0, 22, 0]}, mouth=GRUNT)
    rig.once("appear", seconds(name, "AppearAnimationDurationMs"),
             main={"at": [(0, -46), (0, -10), (0, 14), (0, 0)],
                   "scale": [(0.8, 0.1), (1.1, 0.7), (0.9, 1.15), (1, 1)]}, arm_front={"angle": [80, 90, 30, 0]},
             arm_back={"angle": [90, 80, 30, 0]})
    gone = {slot: {"color": [(1, 1, 1, 1), (1, 1, 1, 1), (1, 1, 1, 0)]} for slot in parts}
    rig.once("death", seconds(name, "DeathDelay"),
             main={"angle": [0, 20, 85], "scale": [(1, 1), (1.1, 1.1), (0.6, 0.6)],
                   "at": [(0, 0), (-8, 16), (-18, 4)]}, **gone)
    if ghost:
        explode(rig, parts)
    return rig


def explode(rig, parts):
    """The death of the black zombie: it catches fire, and bursts when the explosion hurts the players around it."""
    reach = 100 * definitions.read("CommonSettings")["ExplosionEffect"]["Radius"] + 15  # half the width of a player
    reach /= looks("black").get("Scale", 1)  # the game draws the whole zombie in this size

    def blast(pen):  # at half its size, as it is only seen for a moment
        pen.c.scale(0.5, 0.425)
        pen.glow(0, 0, reach * 1.15, "#ff7a3f", 0.7)
        for size, colour, alpha in ((1, "#ff8a3f", 0.8), (0.8, "#ffc93c", 0.85), (0.45, "#fff4c8", 0.9)):
            pen.fill(starlike(reach * size, reach * size * 0.82, 15), colour, alpha)
    rig.bone("blast", 0, 0, None)
    rig.slots.insert(0, ("blast", "blast", None))  # behind the zombie
    rig.part("blast", blast)
    vanishes = {"color": [(1, 1, 1, 1)] * 4 + [(1, 1, 1, 0)]}
    rig.once("death", seconds("black", "DeathDelay"), {slot: vanishes for slot in parts},
             main={"scale": [(1, 1), (1.1, 0.94), (1.06, 1.12), (1.2, 1.06), (1.35, 1.35)],
                   "at": [(0, 8), (-2, 8), (3, 8), (-3, 8), (0, 0)]},
             blast={"scale": [(size, size) for size in (0.2, 0.2, 0.2, 0.4, 0.5, 0.4, 0.6, 1.4, 2)],
                    "attachment": [None] * 3 + ["blast"] * 6})


def shock():
    """The ground around the fat zombie when it has jumped, and when it is hit: soon afterwards, it gives a shock to the
    players inside the sparks."""
    rig = Rig("rigs_enemies_fat_attack", 1.5)

    def circle(radius, width, colour, alpha):
        return lambda pen: pen.line(oval(0, 0, radius, radius * 0.85), width, colour, alpha)

    def cracks(pen):
        for x, y in ((60, 16), (-56, 22), (20, -52), (-30, -46), (92, -20), (-96, -12), (6, 60)):
            pen.stroke([(x * 0.4, y * 0.4), (x * 0.7, y * 0.55), (x, y)], 4, INK, 0.45)

    def sparks(pen):
        zigzag = poly(ring(138, 0.06, 44, 0.85), 1)
        for width, colour, alpha in ((14, "#7fe3ff", 0.35), (7, "#ffe14a", 0.9), (3, WHITE, 1)):
            pen.line(zigzag, width, colour, alpha)

    rig.bone("spread", 0, 0)
    rig.show("cracks", cracks, "spread")
    rig.show("wave", lambda pen: [circle(140, 16, "#ffe0a0", 0.5)(pen), circle(140, 7, WHITE, 0.9)(pen)], "spread")
    rig.show("dust",
             lambda pen: [pen.fill(oval(x, y, 17, 13), "#e8d4c0", 0.7)
                          for x, y in ((130, 10), (-128, 14), (70, -90), (-72, -88), (66, 104), (-60, 106))], "spread")
    rig.show("sparks", sparks, "spread")
    hidden = {slot: {"color": [(1, 1, 1, 0)]} for slot in ("cracks", "wave", "dust", "sparks")}
    lands = {slot: {"color": [(1, 1, 1, 0)] * 4 + [(1, 1, 1, 1), (1, 1, 1, 0.8), (1, 1, 1, 0)]}
             for slot in ("cracks", "wave", "dust")}
    rig.once("attack", seconds("fat", "AttackAnimationDurationMs"), {**hidden, **lands},
             spread={"scale": [(0.1, 0.1)] * 4 + [(0.6, 0.6), (1, 1), (1.1, 1.1)]})
    charges = {"color": [(1, 1, 1, alpha) for alpha in (0.8, 0.4, 0.8, 0.4, 0.8, 1, 0)]}
    rig.once("damage", 5, {**hidden, "sparks": charges},  # the game speeds it up, so that the shock comes near its end
             spread={"scale": [(0.8, 0.8), (1, 1), (0.97, 0.97), (1, 1), (0.97, 0.97), (1.06, 1.06), (1.1, 1.1)]})
    for name in ("idle", "death"):
        rig.still(name, hidden)
    return rig


SHEETS = {**{f"rigs_enemies_{name}_body": functools.partial(make, name) for name in BUILDS},
          "rigs_enemies_fat_attack": shock}
