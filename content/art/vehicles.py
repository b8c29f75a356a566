"""The van that collects kelpos, the rival's car, and the barrier in the street."""
from kelpo import whole_kelpo
from pen import INK, WHITE, blob, box, mix, oval, placed, poly, shadow
from rig import Rig


def wheel(pen):
    pen.draw(oval(0, 0, 19), "#3a3260", line=3, shade=3)
    pen.draw(oval(0, 0, 9), "#f4ead8", line=2.4, shade=2)
    for x, y in ((0, 5), (5, 0), (0, -5), (-5, 0)):
        pen.fill(oval(x, y, 1.6), INK)


def van_body(colour, roof, sign=None):
    """The body of a van that faces left, with two round eyes."""
    def draw(pen):
        shape = blob((-112, 24), (-116, 60), (-96, 72), (-80, 116), (-40, 126), (70, 126), (108, 114), (116, 70),
                     (114, 24), (60, 18), (-60, 18), bend=0.8)
        pen.draw(shape, colour, line=3.4, shade=12, light=5)
        with pen.inside(shape):
            pen.fill(box(-130, 68, 130, 140), roof)
            pen.fill(box(-130, 116, 130, 140), WHITE, 0.35)
            pen.fill(box(-130, 10, 130, 28), mix(colour, INK, 0.28))
            pen.stroke([(-130, 68), (130, 68)], 2.6)
        pen.line(shape, 3.4)
        pen.draw(poly([(-84, 76), (-72, 110), (-46, 110), (-46, 76)], 6), "#bfeaf4", line=3, shade=0, light=3)
        pen.draw(box(-38, 76, 4, 110, 6), "#bfeaf4", line=3, shade=0, light=3)
        for x in (-74, -28):
            pen.stroke([(x, 80), (x + 12, 106)], 5, WHITE, 0.7)
        pen.stroke([(-42, 28), (-42, 70)], 2.4)
        pen.stroke([(10, 28), (10, 70)], 2.4)
        pen.draw(oval(-104, 50, 11, 12), "#fff0b0", line=2.8, shade=2)
        pen.fill(oval(-107, 50, 4, 5), INK)
        pen.draw(box(-120, 24, -88, 33, 4), "#f4ead8", line=2.6, shade=2)
        if sign:
            placed(sign, 58, 26, 0.86)(pen)
    return draw


def rolling(*degrees):
    return {f"wheel_{side}": {"angle": list(degrees)} for side in ("left", "right")}


def fade(rig, *alphas):
    return {slot: {"color": [(1, 1, 1, alpha) for alpha in alphas]} for slot, _, _ in rig.slots}


def arrow(pen):
    """An arrow that points down at (0, 0)."""
    pen.draw(poly([(0, 0), (-20, 22), (-8, 22), (-8, 42), (8, 42), (8, 22), (20, 22)], 3), "#5fe0b8", line=3, shade=3)


def collector():
    """The collector: a van with a funnel for kelpos on its roof."""
    rig = Rig("rigs_collectors_van_idle")
    for name, x, y, parent in (("van", 0, 20, "main"), ("funnel", 40, 126, "van"), ("wheel_left", -66, 20, "main"),
                               ("wheel_right", 66, 20, "main")):
        rig.bone(name, x, y, parent)

    def funnel(pen):
        pen.draw(box(28, 118, 52, 142, 3), "#7d8bb5", line=3, shade=4)
        pen.draw(poly([(24, 140), (4, 170), (76, 170), (56, 140)], 5), "#ffc93c", line=3.2, shade=6)
        pen.draw(oval(40, 170, 36, 10), "#8f5a2f", line=3, shade=0, light=0)
    rig.show("shadow", lambda pen: pen.fill(oval(4, 4, 128, 26), INK, 0.35))
    for slot, x in (("wheel_left", -66), ("wheel_right", 66)):
        rig.show(slot, placed(wheel, x, 20), slot)
    rig.show("funnel", funnel, "funnel")
    rig.show("van", van_body("#5fc8b0", "#f4ead8", whole_kelpo), "van")
    rig.bone("arrow", 40, 180, "van")
    rig.show("arrow", placed(arrow, 40, 182), "arrow")
    still = {"arrow": {"color": [(1, 1, 1, 1)], "at": [(0, 0), (0, -12)]}}
    rig.loop("passive", 1.2, van={"scale": [(1, 1), (1.01, 0.985)]}, **still)
    rig.loop("active", 0.3, van={"at": [(-1, 0), (1, 2)], "angle": [-0.6, 0.6]},
             funnel={"scale": [(1, 1), (1.08, 0.9)], "angle": [-4, 4]}, arrow={"color": [(1, 1, 1, 0)]})
    rig.once("get", 0.3, van={"scale": [(1, 1), (1.05, 0.93), (0.98, 1.03), (1, 1)]},
             funnel={"scale": [(1, 1), (1.3, 0.7), (0.9, 1.15), (1, 1)]})
    rig.once("appear", 0.9, fade(rig, 0, 1, 1), rolling(540, 0, 0), main={"at": [(420, 0), (0, 0), (0, 0)]},
             van={"angle": [-2, 4, -1, 0]})
    rig.once("disappear", 0.8, fade(rig, 1, 1, 0), rolling(0, 0, 600), main={"at": [(0, 0), (12, 0), (-460, 0)]},
             van={"angle": [0, 3, -3]})
    return rig


def waiting_place():
    """The ring on the ground in which players deliver kelpos. That works up to 130 from its middle, so the ring
    must not be larger."""
    rig = Rig("rigs_collectors_van_blink")

    def ring(pen):
        pen.fill(oval(0, 0, 130, 104), "#5fe0b8", 0.2)
        pen.line(oval(0, 0, 130, 104), 6, "#b0ffe4", 0.8)
        for i in range(12):
            pen.c.save()
            pen.c.scale(1, 0.8)
            pen.c.rotate(i * 0.5236)
            pen.fill(box(105, -8, 116, 8, 3), "#d8fff0", 0.7)
            pen.c.restore()
    rig.show("ring", ring)
    rig.once("appear", 0.9, main={"scale": [(0.1, 0.1), (0.1, 0.1), (1.1, 1.1), (1, 1)]})
    rig.loop("passive", 1.6, ring={"color": [(1, 1, 1, 0.9), (1, 1, 1, 0.45)]})
    rig.loop("active", 0.6, ring={"color": [(1, 1, 1, 1), (1, 1, 1, 0.6)]}, main={"scale": [(1, 1), (1.05, 1.05)]})
    rig.once("get", 0.3, main={"scale": [(1, 1), (1.08, 1.08), (1, 1)]})
    rig.once("disappear", 0.5, main={"scale": [(1, 1), (0.1, 0.1)]}, ring={"color": [(1, 1, 1, 1), (1, 1, 1, 0)]})
    return rig


def rivals_car():
    """The rival's car: it comes, opens its door, waits with its engine running, and leaves."""
    rig = Rig("rigs_environment_van2")
    for name, x, y, parent in (("van", 0, 20, "main"), ("door", -42, 48, "van"), ("wheel_left", -66, 20, "main"),
                               ("wheel_right", 66, 20, "main")):
        rig.bone(name, x, y, parent)

    def bolt(pen):
        pen.draw(poly([(6, 62), (-14, 30), (-2, 30), (-8, 4), (16, 38), (3, 38), (14, 62)], 2), "#8be04e", line=2.8,
                 shade=2)
    rig.show("shadow", lambda pen: pen.fill(oval(4, 4, 128, 26), INK, 0.35))
    for slot, x in (("wheel_left", -66), ("wheel_right", 66)):
        rig.show(slot, placed(wheel, x, 20), slot)
    rig.show("van", van_body("#6a4fb8", "#3d2f7a", bolt), "van")
    rig.show("inside", lambda pen: pen.draw(box(-38, 30, 6, 110, 4), "#241740", line=3, shade=0, light=0), "van")
    rig.show("door", lambda pen: pen.draw(box(-42, 28, 8, 112, 5), "#7a5fc8", line=3, shade=6), "door")
    rig.bone("arrow", -16, 136, "van")
    rig.show("arrow", placed(arrow, -16, 136), "arrow")
    no_arrow = {"arrow": {"color": [(1, 1, 1, 0)]}}
    rig.once("1", 0.9, rolling(900, 0), no_arrow, main={"at": [(520, 0), (-8, 0), (0, 0)]}, van={"angle": [0, 5, 0]})
    rig.once("2", 0.4, no_arrow, door={"at": [(0, 0), (52, 0)]}, van={"at": [(0, 0), (0, -4), (0, 0)]})
    rig.loop("3", 0.96, door={"at": [(52, 0)]}, van={"at": [(0, 0), (0, 1.5)] * 4},
             arrow={"color": [(1, 1, 1, 1)], "at": [(0, 0), (0, 12)]})
    # The driver gets in, the engine starts, and the car passes the collector. After 9 seconds, when it leaves the
    # picture, the match follows.
    rig.once("4", 9, rolling(0, 0, 0, -20, 40, 180, 380, 640, 960, 1320), no_arrow,
             door={"at": [(52, 0)] + [(0, 0)] * 9},
             main={"at": [(0, 0)] * 3 + [(12, 0), (-20, -10), (-90, -40), (-190, -70), (-320, -70), (-480, -70),
                                         (-680, -70)]},
             van={"angle": [0] * 3 + [4, -2, 0, 0, 0, 0, 0],
                  "at": [(0, 0), (0, -5), (0, 3)] + [(0, 0), (0, 2)] * 3 + [(0, 0)]})
    return rig


def barrier():
    """A bar across the street, from its upper left to its lower right: up, coming down, down."""
    rig = Rig("rigs_environment_kelposign")
    rig.bone("bar", -95, 92)
    rig.bone("sign", 18, 92, "bar")

    def post(x, y, high):
        def draw(pen):
            placed(shadow(18), x, y)(pen)
            pen.draw(box(x - 10, y - 6, x + 10, y + high, 4), "#7d8bb5", line=3, shade=4)
            pen.draw(oval(x, y + high + 4, 8), "#ff6b5e", line=2.6, shade=2)
        return draw

    def bar(pen):
        stripes = box(-103, 84, 134, 100, 6)
        pen.draw(stripes, WHITE, line=3, shade=4)
        with pen.inside(stripes):
            for x in range(-103, 140, 34):
                pen.fill(poly([(x, 82), (x + 17, 82), (x + 25, 102), (x + 8, 102)]), "#ff6b5e")
        pen.line(stripes, 3)

    def sign(pen):
        pen.draw(box(-10, 64, 46, 120, 8), "#ffc93c", line=3, shade=4)
        placed(whole_kelpo, 18, 69, 0.66)(pen)
    rig.show("post", post(-95, 50, 46))
    rig.show("rest", post(102, -62, 34))
    rig.show("bar", bar, "bar")
    rig.show("sign", sign, "sign")
    rig.loop("1", 1.6, bar={"angle": [62, 65]}, sign={"angle": [-62, -65]})
    rig.once("2", 0.5, bar={"angle": [62, -35, -27, -30]}, sign={"angle": [-62, 45, 24, 30]})
    rig.loop("3", 1.6, bar={"angle": [-30, -29.4]}, sign={"angle": [28, 32]})
    return rig


SHEETS = {"rigs_collectors_van_idle": collector, "rigs_collectors_van_blink": waiting_place,
          "rigs_environment_van2": rivals_car, "rigs_environment_kelposign": barrier}
