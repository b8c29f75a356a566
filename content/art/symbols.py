"""Drawings that stand for something: perks, numbers of a weapon, chests, stickers."""
import math

import effects
import scenery
import things
import weapons
from atlas import fitted
from pen import INK, WHITE, blob, box, drawn, mix, oval, placed, poly
from rig import Rig

RED, BLUE, YELLOW, GREEN, STEEL = "#ff6b5e", "#4fc3e0", "#ffc93c", "#5fd68a", "#b9c8e6"


def ring(points, turn, radius):
    angles = [turn + i * 2 * math.pi / points for i in range(points)]
    return [(radius * math.cos(angle), radius * math.sin(angle)) for angle in angles]


# --- Perks ---

def snowflake(pen):
    for width, colour in ((15, INK), (8.5, "#e8fbff")):
        for x, y in ring(6, math.pi / 6, 42):
            pen.stroke([(0, 0), (x, y)], width, colour)
            for side in (-1, 1):
                pen.stroke([(x * 0.58, y * 0.58), (x * 0.82 - side * y * 0.3, y * 0.82 + side * x * 0.3)], width,
                           colour)
    pen.fill(oval(0, 0, 9), "#7fe3ff")


def inkwell(pen):
    pen.draw(blob((-34, -34), (-40, -6), (-22, 12), (22, 12), (40, -6), (34, -34)), "#7a5fd0", line=3.4, shade=8)
    pen.draw(box(-16, 10, 16, 24, 3), STEEL, line=3, shade=3)
    pen.draw(blob((-18, 22), (-26, 34), (-14, 46), (0, 38), (16, 48), (27, 32), (18, 21)), "#2f1f6a", line=3, shade=0,
             light=0)
    pen.fill(oval(14, 36, 4, 3), WHITE, 0.8)
    pen.draw(blob((22, 24), (19, 8), (24, 0), (30, 9)), "#2f1f6a", line=2.6, shade=0, light=0)
    pen.fill(oval(-20, -10, 5, 9, -20), WHITE, 0.6)


def horseshoe(pen):
    """Only the ends of a magnet are bare."""
    arc = [(-24, -30), (-26, 6), (0, 34), (26, 6), (24, -30)]
    pen.stroke(arc, 26, INK)
    pen.stroke(arc, 19, "#e0435c")
    pen.stroke([(x - 2, y + 2) for x, y in arc[1:4]], 6, mix("#e0435c", WHITE, 0.4))
    for x in (-24, 24):
        pen.draw(box(x - 13, -44, x + 13, -24, 2), "#f4ead8", line=3.2, shade=4)
    for x, turn in ((-52, 1), (52, -1)):
        pen.stroke([(x, 22), (x + turn * 8, 34), (x + turn * 2, 44)], 4.6, YELLOW)


def thorns(pen):
    for i, x in enumerate((-34, -2, 30)):
        placed(effects.fence((0, 3, 1)[i]), x, (-8, 0, -8)[i], 1.0)(pen)


PERKS = {"Bait": drawn(effects.sausage, effects.smell), "Freeze": snowflake, "Ink": inkwell, "Magnet": horseshoe,
         "Wall": thorns}


# --- Numbers: what a thing can do ---

def clock(pen):
    pen.draw(box(-5, 34, 5, 46, 2), STEEL, line=3, shade=2)
    pen.draw(oval(0, 0, 36), "#f4ead8", line=4.6, shade=6)
    pen.stroke([(0, 20), (0, 0), (14, -8)], 5.4)


def with_clock(draw):
    return drawn(fitted(draw, 84, 84), placed(clock, 30, -28, 0.66))


def hourglass(pen):
    pen.draw(blob((-22, 34), (-18, 12), (-4, 0), (-18, -12), (-22, -34), (22, -34), (18, -12), (4, 0), (18, 12),
                  (22, 34)), "#d8f4ff", line=3.6, shade=0)
    pen.fill(poly([(-14, 14), (14, 14), (0, 0)]), YELLOW)
    pen.fill(poly([(-18, -32), (18, -32), (0, -12)], 3), YELLOW)
    for y in (38, -38):
        pen.draw(box(-30, y - 6, 30, y + 6, 4), "#c07a4e", line=3.4, shade=3)


def hit(pen):
    pen.draw(things.starlike(44, 23, 8), RED, line=4, shade=0, light=0)
    pen.fill(things.starlike(22, 12, 8), YELLOW)


def pellets(count):
    def draw(pen):
        for i in range(count):
            placed(things.pellet, 0, 22 * (i - (count - 1) / 2), 1.5)(pen)
    return draw


def arrow(pen):
    pen.draw(poly([(-44, -8), (10, -8), (10, -26), (46, 0), (10, 26), (10, 8), (-44, 8)], 3), GREEN, line=4, shade=5)


def spread(pen):
    pen.draw(poly([(-40, 0), (34, 40), (44, 14), (44, -14), (34, -40)], 5), "#ffd98a", line=4, shade=0)
    for y in (26, 0, -26):
        pen.stroke([(-30, 0), (34, y)], 4.4, "#e0705c")
    pen.draw(oval(-38, 0, 9), STEEL, line=3.4, shade=2)


def target(pen):
    for radius, colour in ((44, RED), (29, WHITE), (15, RED)):
        pen.draw(oval(0, 0, radius), colour, line=3.6, shade=0, light=0)


def cells(pen):
    for i, x in enumerate((-33, -11, 11, 33)):
        pen.draw(box(x - 9, -26, x + 9, 26, 5), YELLOW if i < 3 else "#5a45a0", line=3.6, shade=4)


def again(pen):
    arc = [(32 * math.cos(a / 10), 32 * math.sin(a / 10)) for a in range(5, 56, 5)]
    pen.stroke(arc, 19, INK)
    pen.stroke(arc, 11, BLUE)
    pen.draw(poly([(22, -36), (50, -26), (28, -4)], 2), BLUE, line=4, shade=0)


def glove(pen):
    pen.draw(blob((-8, -28), (-16, 4), (-4, 32), (24, 36), (44, 16), (40, -14), (20, -30)), RED, line=4, shade=8)
    pen.draw(blob((-2, 16), (8, 26), (18, 18), (10, 6)), RED, line=3.4, shade=3)
    pen.draw(box(-24, -30, -8, 22, 4), "#f4ead8", line=3.8, shade=4)
    for y in (-20, 0, 18):
        pen.stroke([(-46, y), (-32, y)], 4.4, WHITE)


def slide(pen):
    pen.fill(oval(0, -32, 46, 9), BLUE, 0.8)
    placed(shoe, 6, 4, 0.8)(pen)


def heart(pen):
    pen.draw(blob((0, -38), (-42, 2), (-36, 32), (-10, 34), (0, 20), (10, 34), (36, 32), (42, 2)), RED, line=4, shade=8)
    pen.fill(oval(-20, 18, 8, 5, 40), WHITE, 0.8)


def shoe(pen):
    pen.draw(blob((-36, -24), (-36, 26), (-14, 28), (0, 6), (34, -4), (44, -24), (0, -30)), BLUE, line=4, shade=6)
    pen.draw(box(-38, -34, 46, -22, 5), WHITE, line=3.6, shade=3)
    pen.draw(blob((-30, 8), (-58, 20), (-50, 28), (-56, 40), (-26, 26)), WHITE, line=3.4, shade=3)  # it can fly


def shield(colour):
    def draw(pen):
        pen.draw(blob((0, -44), (-32, -14), (-36, 28), (0, 38), (36, 28), (32, -14)), colour, line=4, shade=8)
        pen.fill(blob((0, -32), (-24, -8), (-27, 20), (0, 28)), WHITE, 0.3)
    return draw


def unload(pen):
    placed(things.whole_kelpo, -16, -34, 0.9)(pen)
    placed(arrow, 32, 4, 0.5, 90)(pen)


def bag_of_kelpos(pen):
    placed(things.whole_kelpo, 0, -10, 0.84)(pen)
    pen.draw(blob((-34, -40), (-40, -6), (-26, 10), (26, 10), (40, -6), (34, -40)), "#d8a060", line=4, shade=7)
    pen.stroke([(-28, 2), (0, -2), (28, 2)], 3.4)


def radius(pen):
    pen.draw(oval(0, 0, 44, 40), "#9a7ae8", line=4, shade=0, light=0)
    pen.line(oval(0, 0, 34, 30), 2.4, WHITE, 0.7)
    pen.stroke([(0, 0), (36, 0)], 5, WHITE)
    pen.draw(oval(0, 0, 7), YELLOW, line=3, shade=0)


def throw(pen):
    for i in range(6):
        a = math.pi * (1 - i / 7)
        pen.fill(oval(36 * math.cos(a), -22 + 52 * math.sin(a), 6.4), INK)
        pen.fill(oval(36 * math.cos(a), -22 + 52 * math.sin(a), 4), WHITE)
    pen.draw(oval(36, -26, 15, 11), RED, line=3.6, shade=3)


STATS = {
    "WeaponDamage": hit, "WeaponMaxAmmo": things.ammo, "WeaponShootDelay": clock, "WeaponShootScatter": spread,
    "WeaponShootDistance": arrow,
    "WeaponAimDelay": with_clock(target), "WeaponBurstDelay": with_clock(pellets(2)), "WeaponBurstCount": pellets(3),
    "WeaponDotDamage": things.flame, "WeaponDotDelay": with_clock(things.flame),
    "WeaponDotDuration": drawn(placed(things.flame, -20, -30, 1.9), placed(hourglass, 24, -18, 0.56)),
    "WeaponClipCells": cells,
    "WeaponClipCellRecoveryDelay": again, "WeaponThrowOffVelocity": glove,
    "WeaponThrowOffDecelerationVelocity": slide, "PlayerMaxHealth": heart,
    "PlayerMovementSpeed": shoe, "PlayerKelpoSpeed": unload, "PlayerKelpoCapacity": bag_of_kelpos,
    "PlayerOthersPerkDuration": drawn(shield("#9a7ae8"), lambda pen: pen.fill(things.starlike(20, 9, 5, 0), YELLOW)),
    "PlayerArmor": shield(STEEL), "PlayerMedKitCapacity": things.health,
    "PlayerAmmoKitCapacity": drawn(things.ammo, placed(arrow, 34, 44, 0.3, 90)),
    "PerkDuration": hourglass, "PerkCooldown": with_clock(again), "PerkRadius": radius, "PerkDistance": throw}


# --- Goods ---

def star(pen):
    pen.draw(things.starlike(48, 23, 5, 0), YELLOW, line=4, shade=7)
    pen.fill(oval(-10, 14, 5, 3, 40), WHITE, 0.9)


def bolt(pen):
    pen.draw(poly([(8, 46), (-26, -4), (-4, -4), (-12, -46), (28, 10), (6, 10), (20, 46)], 2), YELLOW, line=4, shade=4)


def crossed(pen):
    """A bat and a mallet: so one earns points."""
    placed(weapons.hammer, 0, 0, 1.1, 52, about=(20, 33))(pen)
    placed(weapons.bat, 0, 0, 1.1, 128, about=(24, 33))(pen)


def ticket(pen):
    pen.c.save()
    pen.c.rotate(0.24)
    pen.draw(box(-46, -27, 46, 27, 6), "#9a7ae8", line=4, shade=6)
    for x in (-46, 46):
        pen.draw(oval(x, 0, 9), "#6a4fb8", line=3.4, shade=0, light=0)
    placed(star, 0, 0, 0.42)(pen)
    pen.c.restore()


def cup(pen):
    for side in (-1, 1):
        pen.limb([(side * 24, 28), (side * 44, 26), (side * 36, 2), (side * 16, -4)], 10, YELLOW, 4)
    pen.draw(blob((-30, 40), (-28, 6), (0, -16), (28, 6), (30, 40), (0, 42)), YELLOW, line=4, shade=8)
    pen.draw(poly([(-7, -12), (7, -12), (10, -32), (-10, -32)], 2), "#ffb04a", line=3.6, shade=3)
    pen.draw(box(-24, -46, 24, -30, 4), "#c07a4e", line=4, shade=4)
    pen.fill(oval(-14, 26, 5, 10, 10), WHITE, 0.8)


def jaws(pen):
    """A trap that snaps."""
    for side in (1, -1):
        for x in range(-30, 31, 15):
            pen.draw(poly([(x - 8, side * 20), (x, side * 1), (x + 8, side * 20)], 1), WHITE, line=3, shade=0, light=0)
        pen.limb([(-42, side * 12), (-24, side * 26), (24, side * 26), (42, side * 12)], 12, STEEL, 4)
    pen.draw(oval(-46, 0, 9), RED, line=3.4, shade=2)
    pen.draw(oval(46, 0, 9), RED, line=3.4, shade=2)


# --- Chests ---

CHESTS = {"Simple": ("#c07a4e", "#7d8bb5", YELLOW), "Gold": ("#ffc93c", "#e08a3f", RED),
          "Black": ("#4b3a7c", "#9a7ae8", "#8be04e")}


def chest_base(name):
    wood, iron, _ = CHESTS[name]

    def draw(pen):
        pen.draw(box(-70, 0, 70, 62, 9), wood, line=4, shade=12)
        for y in (20, 40):
            pen.stroke([(-66, y), (66, y)], 2.4, mix(wood, INK, 0.35))
        for x in (-52, 52):
            pen.draw(box(x - 11, -2, x + 11, 62, 3), iron, line=3.6, shade=5)
    return draw


def chest_lid(name):
    wood, iron, lock = CHESTS[name]

    def draw(pen):
        lid = blob((-74, 58), (-70, 90), (-40, 108), (40, 108), (70, 90), (74, 58), (0, 56), bend=0.85)
        pen.draw(lid, wood, line=4, shade=9, light=4)
        with pen.inside(lid):
            pen.stroke([(-70, 84), (70, 84)], 2.4, mix(wood, INK, 0.35))
            for x in (-52, 52):
                pen.draw(box(x - 11, 40, x + 11, 120), iron, line=3.6, shade=3)
        pen.line(lid, 4)
        pen.draw(box(-17, 42, 17, 76, 7), lock, line=4, shade=5)
        pen.fill(oval(0, 62, 5), INK)
        pen.fill(poly([(-3, 62), (3, 62), (5, 49), (-5, 49)]), INK)
    return draw


def chest(name):
    return drawn(chest_base(name), chest_lid(name))


def chest_rig():
    """One skeleton; the kind of chest is its skin."""
    rig = Rig("rigs_ui_chests", 2)
    rig.bone("body", 0, 0)
    rig.bone("lid", -70, 60, "body")
    rig.bone("light", 0, 60, "body")
    rig.show("shadow", lambda pen: pen.fill(oval(0, -2, 92, 16), INK, 0.35))
    rig.slot("inside", "body", "inside")
    rig.part("inside", lambda pen: pen.draw(box(-66, 44, 66, 74, 6), "#3a2460", line=4, shade=0, light=0))
    rig.slot("light", "light", "light")

    def light(pen):
        for i in range(9):
            a = math.pi * (i + 0.5) / 9
            pen.fill(poly([(0, 60), (190 * math.cos(a - 0.09), 60 + 190 * math.sin(a - 0.09)),
                           (190 * math.cos(a + 0.09), 60 + 190 * math.sin(a + 0.09))]),
                     "#fff0b0", 0.5)
        pen.glow(0, 66, 150, "#fff0b0", 0.9)
    rig.part("light", light)
    rig.slot("base", "body", "base")
    rig.slot("lid", "lid", "lid")
    for name in CHESTS:
        rig.part("base", chest_base(name), skin=name)
        rig.part("lid", chest_lid(name), skin=name)
    dark, bright = {"light": {"color": [(1, 1, 1, 0)]}}, {"light": {"color": [(1, 1, 1, 1), (1, 1, 1, 0.7)],
                                                                    "angle": [-3, 3]}}
    rig.once("appear", 0.7, dark, body={"at": [(0, 420), (0, 0), (0, 40), (0, 0), (0, 0)],
                                        "scale": [(0.9, 1.15), (1.2, 0.76), (0.96, 1.06), (1.05, 0.95), (1, 1)]})
    rig.loop("idle", 1.6, dark, body={"scale": [(1, 1), (1, 1), (1.05, 0.93), (0.97, 1.05)], "angle": [0, 0, -2, 2]},
             lid={"angle": [0, 0, 4, 0]})
    rig.once("open", 0.6, body={"scale": [(1, 1), (1.12, 0.84), (0.94, 1.1), (1, 1)]},
             lid={"angle": [0, -4, 118, 104, 108]},
             light={"color": [(1, 1, 1, 0), (1, 1, 1, 0), (1, 1, 1, 1)], "scale": [(0.3, 0.3), (0.3, 0.3), (1, 1)]})
    rig.loop("open_idle", 1.8, bright, lid={"angle": [108, 105]})
    return rig


# --- Stickers: a kelpo with feelings ---

def big_kelpo(pen):
    things.kelpo_leaves(pen)
    pen.draw(blob((-20, 18), (-14, 36), (0, 44), (14, 36), (20, 18), (12, 5), (-12, 5)), "#5fe0b8", line=2.8, shade=5)
    pen.fill(oval(-12, 17, 3, 2), "#ff7a7a", 0.7)
    pen.fill(oval(13, 17, 3, 2), "#ff7a7a", 0.7)


def eyes(points):
    return lambda pen: [pen.stroke([(x + side * dx, 24 + dy) for dx, dy in points], 2.4) for x,
                        side in ((-6, 1), (8, -1))]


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


STICKERS = {  # the face, and what moves beside it
    "hello": (drawn(round_eyes, laughing_mouth), hand),
    "laugh": (drawn(eyes([(-4, -1), (0, 3), (4, -1)]), laughing_mouth), tears),
    "angry": (drawn(round_eyes, eyes([(-5, 9), (4, 5)]), frown), steam),
    "cry": (drawn(eyes([(-4, 0), (0, -2), (4, 0)]), frown), tears),
    "cool": (smile, glasses),
    "sleep": (drawn(eyes([(-4, 0), (0, -2), (4, 0)]), lambda pen: pen.draw(oval(2, 12, 2.6, 2), "#8f2f4a", line=2,
                                                                           shade=0)), snoring)}
STICKER_MOVES = {
    "hello": {"extra": {"angle": [-20, 24] * 3}, "body": {"angle": [-5, 5] * 3}},
    "laugh": {"body": {"scale": [(1.05, 0.92), (0.96, 1.06)] * 4}, "extra": {"at": [(0, 0), (0, -3)] * 4}},
    "angry": {"body": {"at": [(-1.5, 0), (1.5, 0)] * 6, "scale": [(1, 1), (1.06, 1.02)]},
              "extra": {"scale": [(0.8, 0.8), (1.3, 1.3)] * 3}},
    "cry": {"body": {"scale": [(1, 1), (1.03, 0.94)] * 3}, "extra": {"at": [(0, 2), (0, -8)] * 3}},
    "cool": {"extra": {"at": [(0, 26), (0, 0), (0, 0), (0, 0)]}, "body": {"angle": [0, 0, 8, 8]}},
    "sleep": {"body": {"scale": [(1, 1), (1.05, 0.93)] * 2}, "extra": {"at": [(-3, -4), (4, 8)] * 2,
                                                                       "scale": [(0.7, 0.7), (1.1, 1.1)] * 2}}}


def sticker(name):
    return drawn(big_kelpo, *STICKERS[name])


def sticker_rig():
    rig = Rig("rigs_ui_stickers", 4)
    rig.bone("body", 0, 6)
    rig.bone("extra", 6, 22, "body")
    rig.show("kelpo", big_kelpo, "body")
    rig.slot("face", "body", "face")
    rig.slot("extra", "extra", "extra")
    for name, (face, extra) in STICKERS.items():
        rig.part("face", face, skin=name)
        rig.part("extra", extra, skin=name)
        rig.once(f"{name}_move", 1.8, STICKER_MOVES[name], main={"scale": [(0.1, 0.1), (1.15, 1.15)] + [(1, 1)] * 8
                                                                 + [(0.1, 0.1)]})
    return rig


SHEETS = {"rigs_ui_chests": chest_rig, "rigs_ui_stickers": sticker_rig}
