"""Stickers: a kelpo that shows different feelings."""
import scenery
from kelpo import BULB, kelpo_leaves
from pen import INK, WHITE, blob, drawn, oval
from rig import Rig

def big_kelpo(pen):
    kelpo_leaves(pen)
    pen.draw(BULB, "#5fe0b8", line=2.8, shade=5)
    pen.fill(oval(-12, 17, 3, 2), "#ff7a7a", 0.7)
    pen.fill(oval(13, 17, 3, 2), "#ff7a7a", 0.7)


def eyes(points):
    return lambda pen: [pen.stroke([(x + side * dx, 24 + dy) for dx, dy in points], 2.4)
                        for x, side in ((-6, 1), (8, -1))]


def round_eyes(pen):
    for x in (-6, 8):
        pen.fill(oval(x, 24, 2.8, 4), INK)
        pen.fill(oval(x + 0.9, 25.6, 1.1), WHITE)


def laughing_mouth(pen):
    pen.draw(blob((-6, 17), (1, 16), (8, 17), (5, 10), (1, 8.5), (-3, 10)), "#8f2f4a", line=2, shade=0, light=0)


def frown(pen):
    pen.stroke([(-4, 12), (1, 15), (6, 12)], 2.2)


def hand(pen):
    pen.limb([(20, 16), (30, 28)], 6, "#5fe0b8", 2.4)
    pen.draw(oval(32, 31, 5.5), "#5fe0b8", line=2.4, shade=2)


def tears(pen):
    for x in (-10, 12):
        pen.draw(blob((x, 20), (x - 4, 9), (x, 5), (x + 4, 9)), "#7fd8ff", line=2, shade=0)


def steam(pen):
    for side in (-1, 1):
        pen.draw(scenery.cloud(side * 29, 38, 7, 5.5, 6), WHITE, line=2, shade=1.5)


def glasses(pen):
    pen.stroke([(-16, 25), (18, 25)], 3)
    for x in (-6, 9):
        pen.draw(blob((x - 7, 28), (x + 6, 28), (x + 5, 20), (x - 4, 19)), "#3a2a66", line=2.2, shade=0, light=0)
        pen.stroke([(x - 3, 26), (x - 1, 22)], 1.6, WHITE)


def snoring(pen):
    for x, y, size in ((22, 36, 5), (30, 46, 7)):
        pen.stroke([(x - size, y + size), (x + size, y + size)], 3, WHITE)
        pen.stroke([(x + size, y + size), (x - size, y - size)], 3, WHITE)
        pen.stroke([(x - size, y - size), (x + size, y - size)], 3, WHITE)


def smile(pen):
    pen.stroke([(-4, 14), (1, 11), (6, 14)], 2.2)


def breath(pen):
    pen.draw(oval(2, 12, 2.6, 2), "#8f2f4a", line=2, shade=0)


STICKERS = {  # the face, and what moves beside it
    "hello": (drawn(round_eyes, laughing_mouth), hand),
    "laugh": (drawn(eyes([(-4, -1), (0, 3), (4, -1)]), laughing_mouth), tears),
    "angry": (drawn(round_eyes, eyes([(-5, 9), (4, 5)]), frown), steam),
    "cry": (drawn(eyes([(-4, 0), (0, -2), (4, 0)]), frown), tears),
    "cool": (smile, glasses),
    "sleep": (drawn(eyes([(-4, 0), (0, -2), (4, 0)]), breath), snoring)}
MOVES = {
    "hello": {"extra": {"angle": [-20, 24] * 3}, "body": {"angle": [-5, 5] * 3}},
    "laugh": {"body": {"scale": [(1.05, 0.92), (0.96, 1.06)] * 4}, "extra": {"at": [(0, 0), (0, -3)] * 4}},
    "angry": {"body": {"at": [(-1.5, 0), (1.5, 0)] * 6, "scale": [(1, 1), (1.06, 1.02)]},
              "extra": {"scale": [(0.8, 0.8), (1.3, 1.3)] * 3}},
    "cry": {"body": {"scale": [(1, 1), (1.03, 0.94)] * 3}, "extra": {"at": [(0, 2), (0, -8)] * 3}},
    "cool": {"extra": {"at": [(0, 26), (0, 0), (0, 0), (0, 0)]}, "body": {"angle": [0, 0, 8, 8]}},
    "sleep": {"body": {"scale": [(1, 1), (1.05, 0.93)] * 2},
              "extra": {"at": [(-3, -4), (4, 8)] * 2, "scale": [(0.7, 0.7), (1.1, 1.1)] * 2}}}


def still(name):
    return drawn(big_kelpo, *STICKERS[name])


def make():
    rig = Rig("rigs_ui_stickers", 4)
    rig.bone("body", 0, 6)
    rig.bone("extra", 6, 22, "body")
    rig.show("kelpo", big_kelpo, "body")
    rig.slot("face", "body", "face")
    rig.slot("extra", "extra", "extra")
    for name, (face, extra) in STICKERS.items():
        rig.part("face", face, skin=name)
        rig.part("extra", extra, skin=name)
        rig.once(f"{name}_move", 1.8, MOVES[name],
                 main={"scale": [(0.1, 0.1), (1.15, 1.15)] + [(1, 1)] * 8 + [(0.1, 0.1)]})
    return rig


SHEETS = {"rigs_ui_stickers": make}
