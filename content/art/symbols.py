"""Symbols for perks, for the values of items, and for goods."""
import math

import effects
import things
import weapons
from atlas import fitted
from kelpo import whole_kelpo
from pen import INK, WHITE, blob, box, drawn, mix, oval, placed, poly, starlike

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
    """A magnet. Only its ends are bare metal."""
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


# --- The values of items ---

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
    pen.draw(starlike(44, 23, 8), RED, line=4, shade=0, light=0)
    pen.fill(starlike(22, 12, 8), YELLOW)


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
    pen.draw(blob((-30, 8), (-58, 20), (-50, 28), (-56, 40), (-26, 26)), WHITE, line=3.4, shade=3)  # a wing


def shield(colour):
    def draw(pen):
        pen.draw(blob((0, -44), (-32, -14), (-36, 28), (0, 38), (36, 28), (32, -14)), colour, line=4, shade=8)
        pen.fill(blob((0, -32), (-24, -8), (-27, 20), (0, 28)), WHITE, 0.3)
    return draw


def unload(pen):
    placed(whole_kelpo, -16, -34, 0.9)(pen)
    placed(arrow, 32, 4, 0.5, 90)(pen)


def bag_of_kelpos(pen):
    placed(whole_kelpo, 0, -10, 0.84)(pen)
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
    "WeaponShootDistance": arrow, "WeaponAimDelay": with_clock(target), "WeaponBurstDelay": with_clock(pellets(2)),
    "WeaponBurstCount": pellets(3), "WeaponDotDamage": things.flame, "WeaponDotDelay": with_clock(things.flame),
    "WeaponDotDuration": drawn(placed(things.flame, -20, -30, 1.9), placed(hourglass, 24, -18, 0.56)),
    "WeaponClipCells": cells, "WeaponClipCellRecoveryDelay": again, "WeaponThrowOffVelocity": glove,
    "WeaponThrowOffDecelerationVelocity": slide, "PlayerMaxHealth": heart, "PlayerMovementSpeed": shoe,
    "PlayerKelpoSpeed": unload, "PlayerKelpoCapacity": bag_of_kelpos,
    "PlayerOthersPerkDuration": drawn(shield("#9a7ae8"), lambda pen: pen.fill(starlike(20, 9, 5, 0), YELLOW)),
    "PlayerArmor": shield(STEEL), "PlayerMedKitCapacity": things.health,
    "PlayerAmmoKitCapacity": drawn(things.ammo, placed(arrow, 34, 44, 0.3, 90)), "PerkDuration": hourglass,
    "PerkCooldown": with_clock(again), "PerkRadius": radius, "PerkDistance": throw}


# --- Goods ---

def star(pen):
    pen.draw(starlike(48, 23, 5, 0), YELLOW, line=4, shade=7)
    pen.fill(oval(-10, 14, 5, 3, 40), WHITE, 0.9)


def bolt(pen):
    pen.draw(poly([(8, 46), (-26, -4), (-4, -4), (-12, -46), (28, 10), (6, 10), (20, 46)], 2), YELLOW, line=4, shade=4)


def crossed(pen):
    """A bat and a mallet, the symbol for points."""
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
