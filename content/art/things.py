"""Small things in the arena: drops, bullets and traps."""
import functools
import math

import definitions
import weapons
from atlas import extent
from kelpo import kelpo_bulb, kelpo_leaves
from pen import INK, WHITE, blob, box, oval, placed, poly, ring, shadow, starlike
from rig import Rig

# --- Drops ---

def health(pen):
    """A small case with a big heart."""
    pen.limb([(-8, 38), (-6, 46), (7, 46), (9, 38)], 5, "#e0435c")
    pen.draw(box(-23, 6, 24, 40, 6), "#f4ead8", line=2.8, shade=5)
    pen.draw(blob((0, 13), (-12, 24), (-9, 33), (0, 30), (9, 33), (12, 24)), "#ff5f6f", line=2.4, shade=2)


def ammo(pen):
    """Three fat cartridges in their box."""
    for x, colour in ((-12, "#ffc93c"), (1, "#ff9f43"), (14, "#ffc93c")):
        pen.draw(blob((x - 5.5, 20), (x - 5.5, 36), (x, 45), (x + 5.5, 36), (x + 5.5, 20)), colour, line=2.4, shade=2.5)
    pen.draw(box(-23, 5, 25, 27, 4), "#4b6a9c", line=2.8, shade=5)
    pen.draw(box(-12, 10, 14, 21, 3), "#ffc93c", line=2, shade=0)


def lying(weapon):
    """A weapon on the ground, larger than in the hand, so that players notice it."""
    left, bottom, right, _ = extent(weapon)
    return placed(weapon, 0, 10, 1.25, 12, about=((left + right) / 2, bottom))


def drop(name, draw, glow, wide=20):
    rig = Rig("rigs_drops_" + name)
    rig.bone("body", 0, 6)
    rig.show("glow", lambda pen: pen.glow(0, 24, 62, glow, 0.55))
    rig.show("shadow", shadow(wide))
    if name == "kelpo":
        rig.bone("leaves", 0, 40, "body")
        rig.show("leaves", kelpo_leaves, "leaves")
    rig.show("drop", draw, "body")
    leaves = {"leaves": {"angle": [-8, 8]}} if name == "kelpo" else {}
    rig.loop("idle", 1.2, body={"at": [(0, 0), (0, 7)], "scale": [(1.05, 0.93), (0.97, 1.04)]},
             shadow={"color": [(1, 1, 1, 1), (1, 1, 1, 0.6)]}, glow={"color": [(1, 1, 1, 0.6), (1, 1, 1, 1)]},
             **leaves)
    rig.once("appear", 0.4, main={"scale": [(0.1, 0.1), (1.2, 1.2), (1, 1)]})
    rig.once("disappear", 0.2, main={"scale": [(1, 1), (1.3, 1.3), (0.1, 0.1)], "at": [(0, 0), (0, 20), (0, 50)]})
    return rig


# --- Bullets; they point to the right ---

def pellet(pen):
    pen.glow(0, 0, 26, "#ffd27a", 0.7)
    pen.draw(blob((-22, 0), (-2, 8), (8, 6), (11, 0), (8, -6), (-2, -8)), "#ffc93c", line=2.4, shade=2.5)


def flying_boomerang(pen):
    placed(weapons.boomerang, 0, 0, 1.05, about=(24, 42))(pen)


def rocket(pen):
    pen.glow(-30, 0, 26, "#ff9f43", 0.9)
    pen.draw(blob((-46, 0), (-24, 7), (-20, 0), (-24, -7)), "#ffc93c", line=2, shade=0, light=0)
    for y in (1, -1):
        pen.draw(poly([(-10, 5 * y), (-24, 16 * y), (-24, 5 * y)], 2), "#4b3a8c", line=2.4, shade=1)
    pen.draw(box(-22, -8, 12, 8, 3), "#f4ead8", line=2.6, shade=4)
    pen.draw(blob((8, 9), (20, 7), (29, 0), (20, -7), (8, -9)), "#ff6b5e", line=2.6, shade=3)
    pen.draw(oval(-2, 1, 4), "#4fc3e0", line=2, shade=0)


def foam(pen):
    """Foam as it leaves the weapon. It grows while it flies."""
    for x, y, r in ((-9, 3, 8), (-3, -6, 8), (7, -5, 8), (9, 5, 8), (0, 8, 9)):
        pen.fill(oval(x, y, r + 2.2), INK)
    for x, y, r in ((-9, 3, 8), (-3, -6, 8), (7, -5, 8), (9, 5, 8), (0, 8, 9)):
        pen.fill(oval(x, y, r), "#d8ecff")
    pen.fill(oval(1, 1, 11), WHITE)
    for x, y in ((-6, 6), (6, 7), (1, -3)):
        pen.line(oval(x, y, 3), 1.4, "#a8c8ea")


def splash(colour, heart=WHITE):
    def draw(pen):
        pen.draw(starlike(34, 15), colour, line=2.6, shade=0)
        pen.fill(oval(0, 0, 9), heart)
    return draw


def blast(pen):
    pen.glow(0, 0, 90, "#ff9f43", 0.8)
    pen.draw(starlike(74, 42, 10), "#ff8a3f", line=3.4, shade=0)
    pen.fill(starlike(50, 30, 9, 0.5), "#ffc93c")
    pen.fill(oval(0, 0, 20), "#fff4c8")


def foam_burst(pen):
    for i in range(9):
        a = i * 2 * math.pi / 9
        pen.draw(oval(30 * math.cos(a), 26 * math.sin(a), 13), "#e8f4ff", line=2.4, shade=3)
    pen.fill(oval(0, 0, 28, 24), WHITE)


def bullet(name, flying, hit, spin=0, seconds=0.18):
    rig = Rig("rigs_bullets_" + name)
    rig.slot("bullet", "main", "flying")
    rig.part("bullet", flying, "flying")
    rig.part("bullet", hit, "hit")
    turn = {"angle": [0, 120, 240]} if spin else {"scale": [(1, 1), (1.1, 0.9)]}
    if spin:
        rig.loop("idle", spin, main=turn)
        rig.animations["idle"]["bones"]["main"]["angle"] = [[0, 0], [spin, -360]]
    else:
        rig.loop("idle", 0.2, main=turn)
    rig.once("hit", seconds, main={"scale": [(0.4, 0.4), (1, 1), (1.15, 1.15)], "angle": [0, 14, 26]},
             bullet={"attachment": ["hit", "hit"], "color": [(1, 1, 1, 1), (1, 1, 1, 1), (1, 1, 1, 0)]})
    return rig


def bolt():
    """The bolt of a crossbow. It hits at once, so its flight is the animation of its end."""
    def draw(pen):
        pen.fill(poly([(-90, 0), (-20, 4), (-20, -4)]), WHITE, 0.6)
        pen.draw(box(-24, -2, 18, 2), "#b9855a", line=2.2, shade=0, light=0)
        pen.draw(poly([(16, -6), (16, 6), (32, 0)], 1), "#d8e4f4", line=2.2, shade=0, light=0)
        for side in (-1, 1):
            pen.draw(poly([(-14, 2 * side), (-28, 8 * side), (-28, 2 * side)]), "#e0435c", line=2, shade=0, light=0)
    crossbow = next(it for it in definitions.read("WeaponDefs") if it["Name"] == "Crossbow")
    barrel = 50
    far = 100 * crossbow["AttributeBaseValues"]["WeaponShootDistance"] - barrel
    rig = Rig("rigs_bullets_bolt")
    rig.show("bolt", draw)
    rig.still("idle")
    rig.once("flight", 0.24, main={"at": [(0, 0), (far, 0)]}, bolt={"color": [(1, 1, 1, 1)] * 6 + [(1, 1, 1, 0)]})
    return rig


# --- Traps, which the game stretches to the size in their definition ---

def embers(pen):
    pen.glow(0, 0, 108, "#ff7a3f", 0.75)
    pen.fill(blob(*ring(88, 0.07)), "#4a2038", 0.75)
    pen.fill(blob(*ring(76, 0.06)), "#8f2f35")
    pen.fill(blob(*ring(64, 0.09)), "#e8613a")
    pen.fill(blob(*ring(46, 0.12)), "#ff9f43")
    pen.fill(blob(*ring(24, 0.12, 10)), "#ffd24a")


def ice(pen):
    sheet = blob(*ring(166, 0.035, 22, 0.79))
    pen.fill(blob(*ring(176, 0.05, 26, 0.79)), WHITE, 0.55)
    pen.draw(sheet, "#a8e4f6", line=2.4, shade=9, light=5)
    with pen.inside(sheet):
        for x, y, long in ((-96, 44, 70), (-62, 22, 40), (48, 70, 60), (20, -62, 90), (84, -40, 36)):
            pen.stroke([(x, y), (x + long, y + long * 0.34)], 8, WHITE, 0.55)
        for crack in ([(-150, -10), (-104, -24), (-84, -58), (-40, -74)], [(-104, -24), (-64, -18), (-34, -34)],
                      [(160, 24), (118, 16), (96, 40), (60, 34)], [(118, 16), (104, -12), (66, -8)]):
            pen.stroke(crack, 2.2, "#5fa8d0")
    pen.line(sheet, 2.4, "#4f86b0")


def flame(pen):
    pen.draw(blob((-12, 0), (-15, 16), (-5, 30), (1, 50), (12, 31), (16, 14), (11, -1), (0, -5)), "#ff7a3f", line=2.4,
             shade=0, light=0)
    pen.fill(blob((-6, 1), (-7, 13), (2, 32), (9, 13), (6, 0)), "#ffd24a")


def crystals(pen):
    for x, high, turn in ((-11, 26, 16), (11, 30, -14), (0, 44, 0)):
        placed(lambda pen, high=high: [
            pen.draw(poly([(-8, 0), (-8, high * 0.62), (-1, high), (8, high * 0.66), (8, 0), (0, -5)], 1.5), "#c8f2ff",
                     line=2.4, shade=5, light=0),
            pen.stroke([(-1, high * 0.9), (-2, 3)], 1.8, WHITE)], x, 0, degrees=turn)(pen)


def trap(name, ground, growth, places, moves):
    """The skeleton of a trap: `growth` is drawn at each of the places, and these move one after the other."""
    told = next(it for it in definitions.read("TrapDefs") if it["Name"].lower() == name)
    outline = [[point[axis] for point in told["Polygon"]["Points"]] for axis in (0, 1)]
    wide, high = (size / (max(side) - min(side)) for size, side in zip(told["Size"], outline))

    def shrunk(draw):
        def small(pen):
            pen.c.save()
            pen.c.scale(1 / wide, 1 / high)
            draw(pen)
            pen.c.restore()
        return small
    rig = Rig("rigs_traps_" + name, 1.5 * wide)
    rig.show("ground", shrunk(ground))
    names = []
    for i, (x, y, size) in enumerate(sorted(places, key=lambda it: -it[1])):
        names.append(f"growth_{i}")
        rig.bone(names[-1], x / wide, y / high)
        rig.slot(names[-1], names[-1], names[-1])
        rig.part(names[-1], shrunk(placed(growth, x, y, size)))
    rig.loop("idle", 0.7,
             **{name: {kind: values[i % 3:] + values[:i % 3] for kind, values in moves.items()}
                for i, name in enumerate(names)})
    rig.once("appear", 0.4, main={"scale": [(0.1, 0.1), (1.15, 1.15), (1, 1)]})
    rig.once("disappear", 0.4, main={"scale": [(1, 1), (1.05, 1.05), (0.1, 0.1)]})
    return rig


DROPS = {"kelpo": (kelpo_bulb, "#5fe0b8"), "health": (health, "#ff8f9f"), "ammo": (ammo, "#ffd27a"),
         "pistol": (lying(weapons.pistol), "#7fe0ff"), "minigun": (lying(weapons.minigun), "#ffb04a")}
BULLETS = {"pellet": (pellet, splash("#ffc93c")), "boomerang": (flying_boomerang, splash("#ff8a6a"), 0.45),
           "rocket": (rocket, blast, 0, 0.35), "foam": (foam, foam_burst, 0, 0.25)}
TRAPS = {"firepuddle": (embers, flame, [(-56, 4, 0.9), (-30, 30, 0.8), (12, 38, 0.9), (48, 18, 0.8), (-8, 8, 1.2),
                                        (30, -12, 1), (-36, -26, 1), (2, -40, 0.9), (64, -8, 0.7)],
                        {"scale": [(1, 1), (0.85, 1.25), (1.1, 0.8)]}),
         "frostpuddle": (ice, crystals, [(-128, 36, 1), (-70, 88, 0.8), (24, 104, 0.9), (104, 72, 1), (142, 0, 0.8),
                                         (-148, -24, 0.7), (-92, -78, 1), (-14, -112, 0.8), (72, -92, 1.1)],
                         {"scale": [(1, 1), (1, 1.06), (1, 0.96)]})}
SHEETS = {f"rigs_{kind}s_{name}": functools.partial(make, name, *parts)
          for kind, make, table in (("drop", drop, DROPS), ("bullet", bullet, BULLETS), ("trap", trap, TRAPS))
          for name, parts in table.items()}
SHEETS["rigs_bullets_bolt"] = bolt
