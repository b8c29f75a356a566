"""The zombies in the street of the tutorial. None of them can leave their place."""
import zombies
from pen import INK, WHITE, blob, box, oval, placed, poly
from rig import Rig

WALKER, RUNNER, FAT = (zombies.BUILDS[name] for name in ("walker", "runner", "fat"))


def rig_of(name, **bones):
    rig = Rig("rigs_environment_" + name)
    for bone, place in bones.items():
        rig.bone(bone, *place)
    return rig


def bust(build, x, y, size=0.8):
    """The face of a zombie, above a window sill."""
    return placed(zombies.face(build), x, y, size, about=(2, 52))


def hands(build, x, y, wide=20):
    def draw(pen):
        for dx in (-wide, wide):
            pen.draw(oval(x + dx, y, 6.5, 5.5), build.skin, line=2.6, shade=2)
            for finger in (-3, 0, 3):
                pen.stroke([(x + dx + finger, y - 1), (x + dx + finger, y - 5)], 1.6)
    return draw


def window(name, build, wide, high, boards):
    """A zombie who looks out of a badly boarded window."""
    rig = rig_of(name, head=(0, high * 0.3))

    def hole(pen):
        pen.draw(box(-wide - 6, -6, wide + 6, high + 6, 4), "#f4ead8", line=3, shade=4)
        pen.draw(box(-wide, 0, wide, high, 2), "#3a2a5a", line=2.6, shade=0, light=0)

    def planks(pen):
        for y, tilt in boards:
            pen.draw(poly([(-wide - 9, y), (wide + 9, y + tilt), (wide + 9, y + tilt + 10), (-wide - 9, y + 10)], 1),
                     "#c07a4e", line=2.6, shade=2)
            for x, dy in ((-wide - 3, 5), (wide + 3, tilt + 5)):
                pen.fill(oval(x, y + dy, 1.8), INK)
        hands(build, 0, 4, wide * 0.6)(pen)
    rig.show("hole", hole)
    rig.show("head", bust(build, 0, high * 0.26, wide / 36), "head")
    rig.show("planks", planks)
    rig.loop("idle", 2.2, head={"at": [(-3, -6), (2, 2), (4, -2), (0, 1)], "angle": [-6, 4, 8, -2]})
    return rig


def behind_fence(name, build, seconds):
    """A zombie behind a hedge, which hides the lower half."""
    rig = rig_of(name, body=(0, 0), arm=(-13, 18, "body"))

    def torso(pen):
        placed(zombies.body(build), 0, 0, 0.9, about=(0, 25))(pen)
        placed(zombies.face(build, wide=True), 0, 25, 0.9, about=(2, 52))(pen)
    rig.show("far_arm",
             lambda pen: placed(zombies.arm([(13, 45), (26, 56), (30, 72)], build), 0, 0, 0.9, about=(0, 25))(pen),
             "body")
    rig.show("torso", torso, "body")
    rig.show("arm",
             lambda pen: placed(zombies.arm([(-13, 43), (-24, 56), (-26, 74)], build), 0, 0, 0.9, about=(0, 25))(pen),
             "arm")
    rig.loop("idle", seconds, body={"angle": [-7, 7], "at": [(0, 0), (0, 5), (0, 0), (0, 5)]},
             arm={"angle": [-18, 22, -8, 16]})
    return rig


def balloons():
    rig = rig_of("baloons", left=(0, 0), middle=(0, 0), right=(0, 0))

    def balloon(x, y, colour):
        def draw(pen):
            pen.stroke([(0, 0), (x * 0.4, y * 0.4), (x, y - 24)], 2, "#f4ead8")
            pen.draw(poly([(x - 5, y - 26), (x, y - 19), (x + 5, y - 26)], 1), colour, line=2.2, shade=0)
            pen.draw(blob((x - 20, y + 2), (x, y + 25), (x + 20, y + 2), (x, y - 22)), colour, line=2.8, shade=6)
            pen.fill(oval(x - 8, y + 10, 3.4, 6, 30), WHITE, 0.8)
        return draw
    for bone, x, y, colour in (("left", -24, 96, "#ff6b5e"), ("right", 26, 92, "#4fc3e0"),
                               ("middle", 2, 118, "#ffc93c")):
        rig.show("balloon_" + bone, balloon(x, y, colour), bone)
    rig.loop("idle", 3.0, left={"angle": [4, -3]}, middle={"angle": [-3, 4]}, right={"angle": [-5, 2]})
    return rig


def in_the_car():
    """A zombie in a car. The car stands behind a hedge, so all of it is drawn higher."""
    rig = rig_of("carzombie", raised=(0, 0), head=(6, 40, "raised"), car=(0, 14, "raised"))

    def car(pen):
        pen.fill(oval(2, 2, 96, 18), INK, 0.35)
        shape = blob((-88, 14), (-92, 36), (-60, 46), (-40, 76), (34, 78), (58, 46), (90, 38), (90, 14), (0, 8),
                     bend=0.8)
        pen.draw(shape, "#e08a4f", line=3.2, shade=9)
        pen.draw(poly([(-34, 46), (-26, 70), (26, 71), (40, 46)], 4), "#4a3a6a", line=2.8, shade=0, light=0)
        pen.draw(oval(-80, 32, 7), "#fff0b0", line=2.4, shade=2)
        for x in (-54, 54):
            pen.draw(oval(x, 12, 17), "#3a3260", line=3, shade=3)
            pen.draw(oval(x, 12, 7), "#f4ead8", line=2.2, shade=1)

    def frame(pen):
        pen.stroke([(3, 46), (3, 70)], 5, "#b96a3a")
        pen.stroke([(-34, 46), (40, 46)], 3.2)
        hands(RUNNER, 4, 46, 18)(pen)
    rig.show("car", car, "car")
    rig.show("head", bust(RUNNER, 6, 44, 0.5), "head")
    rig.show("frame", frame, "car")
    rig.loop("idle", 1.4, head={"angle": [-8, 10], "at": [(-6, 0), (8, 2)]}, car={"angle": [-0.8, 0.8]},
             raised={"at": [(0, 46)]})
    return rig


def on_the_chair():
    """A fat zombie on a chair, with a sausage."""
    rig = rig_of("fatzombie", body=(0, 22), arm=(-16, 46, "body"))

    def chair(pen):
        pen.fill(oval(0, -2, 54, 15), INK, 0.35)
        pen.draw(poly([(-44, 8), (-38, 70), (34, 70), (42, 8)], 5), "#4fc3a0", line=3, shade=5)
        for x in (-40, 38):
            pen.limb([(x, -4), (x, 22)], 6, "#d8cfe0")

    def whole_zombie(pen):
        zombies.leg(-16, FAT)(pen)
        zombies.leg(18, FAT)(pen)
        zombies.body(FAT)(pen)
        zombies.face(FAT)(pen)

    def sausage_arm(pen):
        pen.limb([(24, 36), (44, 44)], 8, "#e0705c")
        zombies.arm([(-20, 42), (-8, 32), (20, 35)], FAT)(pen)
    rig.show("chair", chair)
    rig.show("body", whole_zombie, "body")
    rig.show("arm", sausage_arm, "arm")
    rig.loop("idle", 3.0, body={"scale": [(1, 1), (1.04, 0.95)]}, arm={"angle": [0, 0, 34, 30, 34, 0]})
    return rig


def in_the_pool():
    rig = rig_of("poolzombie", ring=(0, 20))

    def pool(pen):
        pen.fill(oval(3, -4, 84, 46), INK, 0.3)
        pen.draw(oval(0, 0, 80, 46), "#ff9fc0", line=3.2, shade=6)
        pen.draw(oval(0, 5, 66, 35), "#5fc8e0", line=2.8, shade=0, light=0)
        pen.line(oval(0, 3, 50, 24), 2.4, WHITE, 0.7)

    def swimmer(pen):
        placed(zombies.body(WALKER), 0, 20, 0.8, about=(0, 30))(pen)
        placed(zombies.face(WALKER, wide=True), 0, 36, 0.8, about=(2, 52))(pen)
        pen.draw(oval(0, 16, 34, 14), "#ffc93c", line=2.8, shade=5)
        pen.draw(blob((26, 18), (36, 34), (42, 44), (52, 38), (44, 30), (42, 16)), "#ffc93c", line=2.6,
                 shade=3)  # a duck
        pen.fill(oval(44, 38, 2), INK)
        pen.draw(poly([(50, 40), (60, 36), (50, 34)], 1), "#ff8a3f", line=2, shade=0)
    rig.show("pool", pool)
    rig.show("swimmer", swimmer, "ring")
    rig.loop("idle", 2.6, ring={"at": [(-8, 0), (0, 3), (8, 0), (0, -3)], "angle": [-6, 0, 6, 0]})
    return rig


SHEETS = {"rigs_environment_" + name: make for name, make in {
    "baloons": balloons, "carzombie": in_the_car, "fatzombie": on_the_chair, "poolzombie": in_the_pool,
    "downwindowzombie1": lambda: window("downwindowzombie1", WALKER, 24, 44, [(10, 8)]),
    "downwindowzombie2": lambda: window("downwindowzombie2", RUNNER, 24, 44, [(26, -6)]),
    "topwindowzombie": lambda: window("topwindowzombie", WALKER, 30, 54, [(8, 4), (36, -8)]),
    "fancezombie1": lambda: behind_fence("fancezombie1", WALKER, 1.9),
    "fancezombie2": lambda: behind_fence("fancezombie2", RUNNER, 1.1),
    "fancezombie3": lambda: behind_fence("fancezombie3", WALKER, 2.5)}.items()}
