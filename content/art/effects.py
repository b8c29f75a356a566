"""Effects, such as shields, explosions and graves; the wall that a perk raises; particle systems."""
import functools
import math

import scenery
from atlas import Atlas, Text
from pen import INK, WHITE, blob, box, mix, oval, poly, shadow, starlike
from rig import Rig

POP = {"scale": [(0.1, 0.1), (1.2, 1.2), (0.95, 0.95), (1, 1)]}
VANISH = {"scale": [(1, 1), (1.1, 1.1), (0.1, 0.1)]}


def ghost(pen):
    """A dead hero's ghost, which waves."""
    pen.draw(blob((-20, 46), (-14, 74), (4, 82), (22, 72), (25, 46), (27, 20), (16, 28), (6, 17), (-3, 28), (-13, 17),
                  (-21, 26)), "#e8f4ff", line=2.6, shade=6)
    for x in (-3, 12):
        pen.fill(oval(x, 56, 3.2, 5), INK)
    pen.draw(oval(5, 45, 3.4, 4), "#5a4a8a", line=1.8, shade=0, light=0)


def playerdeath():
    rig = Rig("rigs_effects_playerdeath")
    rig.bone("soul", 0, 20)
    rig.show("soul", ghost, "soul")
    for i in range(8):
        rig.bone(f"puff_{i}", 0, 20)
        rig.show(f"puff_{i}", lambda pen, r=16 + 5 * (i % 2): pen.draw(oval(0, 20, r), "#f4ead8", line=2.4, shade=4),
                 f"puff_{i}")
    puffs = {f"puff_{i}": {"at": [(0, 0), (44 * math.cos(i * math.pi / 4), 34 * math.sin(i * math.pi / 4)),
                                  (58 * math.cos(i * math.pi / 4), 46 * math.sin(i * math.pi / 4) + 10)],
                           "scale": [(0.4, 0.4), (1, 1), (0.3, 0.3)],
                           "color": [(1, 1, 1, 1), (1, 1, 1, 0.9), (1, 1, 1, 0)]} for i in range(8)}
    rig.once("appear", 1.1,
             soul={"at": [(0, 0), (6, 30), (-6, 66), (0, 104)], "scale": [(0.2, 0.2), (1, 1), (1, 1), (0.8, 0.8)],
                   "color": [(1, 1, 1, 1), (1, 1, 1, 1), (1, 1, 1, 0.9), (1, 1, 1, 0)]}, **puffs)
    gone = {"color": [(1, 1, 1, 0)]}
    for name in ("idle", "disappear"):
        rig.still(name, soul=gone, **{puff: gone for puff in puffs})
    return rig


def grave():
    """The grave of a dead hero: a stone and a drooping flower."""
    def stone(pen):
        shadow(30)(pen)
        pen.draw(blob((-22, 2), (-24, 34), (-16, 52), (0, 58), (17, 52), (25, 34), (23, 2), (0, -2)), "#a8a4cc",
                 line=2.8, shade=7)
        pen.draw(oval(0, 36, 10), "#8d8bb8", line=2, shade=0, light=0)
        for x in (-4, 4):
            pen.stroke([(x - 2, 38), (x + 2, 34)], 2)
            pen.stroke([(x + 2, 38), (x - 2, 34)], 2)
        pen.stroke([(-10, 18), (10, 18)], 2.2)
        pen.stroke([(-7, 12), (7, 12)], 2.2)
        pen.draw(blob((-32, -2), (-18, 7), (0, 5), (20, 8), (34, -2), (0, -7)), "#8a6a5a", line=2.4, shade=3)

    def flower(pen):
        pen.limb([(30, 0), (32, 14), (27, 24)], 3.6, "#3fa673", 2)
        pen.draw(scenery.cloud(24, 26, 8, 7, 6), "#ff8fa3", line=2, shade=2)
        pen.fill(oval(24, 26, 3), "#ffc93c")
    rig = Rig("rigs_effects_grave")
    rig.bone("flower", 30, 0)
    rig.show("stone", stone)
    rig.show("flower", flower, "flower")
    rig.once("appear", 0.4,
             main={"at": [(0, 70), (0, 0), (0, 8), (0, 0)], "scale": [(0.9, 1.1), (1.15, 0.8), (0.98, 1.03), (1, 1)]})
    rig.loop("idle", 1.6, flower={"angle": [-6, 8]})
    rig.once("disappear", 0.5, main={"scale": [(1, 1), (1.05, 0.9), (1, 0.02)]})
    return rig


def shield():
    def bubble(pen):
        pen.fill(oval(0, 52, 66, 68), "#7fd8ff", 0.22)
        pen.line(oval(0, 52, 66, 68), 5, "#d8f6ff", 0.9)
        pen.line(oval(0, 52, 61, 63), 2, WHITE, 0.5)

    def gleam(pen):
        pen.stroke([(-46, 78), (-34, 96), (-14, 106)], 7, WHITE, 0.9)
        pen.fill(oval(-50, 64, 4), WHITE, 0.9)
    rig = Rig("rigs_effects_shield")
    rig.bone("bubble", 0, 52)
    rig.show("bubble_picture", bubble, "bubble")
    rig.show("gleam", gleam, "bubble")
    rig.once("appear", 0.4, bubble=POP)
    rig.loop("idle", 1.4, bubble={"scale": [(1, 1), (1.03, 0.97), (0.98, 1.02)]},
             gleam={"color": [(1, 1, 1, 1), (1, 1, 1, 0.5)]})
    warning = {"color": [(1, 1, 1, 1), (1, 1, 1, 0.35)] * 5 + [(1, 1, 1, 0)]}
    rig.once("disappear", 1.8, bubble_picture=warning, gleam=warning,
             bubble={"scale": [(1, 1), (1.04, 1.04)] * 5 + [(1.3, 1.3)]})
    return rig


def sausage(pen):
    pen.draw(blob((-18, 8), (-13, 17), (0, 13), (13, 17), (19, 8), (12, 0), (0, -2), (-12, 0)), "#e0705c", line=2.6,
             shade=4)
    pen.stroke([(-8, 4), (-5, 9)], 2)
    pen.stroke([(1, 3), (4, 8)], 2)
    for x, y in ((-20, 10), (21, 10)):
        pen.draw(oval(x, y, 3), "#b9503f", line=2, shade=0)


def smell(pen):
    for width, colour in ((6, INK), (3.2, "#ffb04a")):
        for x in (-9, 1, 11):
            pen.stroke([(x, 22), (x - 4, 28), (x + 3, 34), (x - 1, 41)], width, colour)


def bait():
    """The smell of sausages over the head of a hero who is the bait."""
    rig = Rig("rigs_effects_bait")
    rig.bone("steam", 0, 20)
    rig.show("glow", lambda pen: pen.glow(0, 12, 40, "#ff9f43", 0.6))
    rig.show("steam", smell, "steam")
    rig.show("sausage", sausage)
    rig.once("appear", 0.35, main=POP)
    rig.loop("idle", 0.9, main={"at": [(0, 0), (0, 5)], "angle": [-6, 6]},
             steam={"scale": [(1, 0.8), (1.1, 1.2)], "color": [(1, 1, 1, 1), (1, 1, 1, 0.4)]})
    rig.once("disappear", 0.25, main=VANISH)
    return rig


def enemyexplosion():
    """Five splashes on the ground, below all figures, and two clouds above them, in several variants."""
    def liquid(i):
        def draw(pen):
            size = 9 + 3 * (i % 3)
            pen.fill(blob((-size * 1.3, 0), (-size * 0.4, size * 0.7), (size, size * 0.5), (size * 1.4, -size * 0.1),
                          (size * 0.2, -size * 0.7)), ("#8fd66a", "#a8e07a", "#7ac85f")[i % 3], 0.95)
            pen.fill(oval(-size * 0.4, size * 0.25, size * 0.35, size * 0.16, 20), WHITE, 0.6)
        return draw

    def smoke(pen):
        pen.draw(scenery.cloud(0, 40, 30, 24, 8), "#c8f0a0", line=2.6, shade=7)
    rig = Rig("rigs_effects_enemyexplosion")
    slots = [f"Liquid_{i}" for i in range(1, 6)] + ["smoke", "smoke_1"]
    for i, slot in enumerate(slots):
        rig.bone("bone_" + slot, 0, 0)
        rig.slot(slot, "bone_" + slot, slot)
        rig.part(slot, liquid(i) if i < 5 else smoke)
    for kind in range(3):
        moves = {}
        for i in range(5):
            a = i * 1.2566 + kind * 0.45
            x, y = math.cos(a) * (46 + 9 * ((i + kind) % 3)), math.sin(a) * (30 + 6 * ((i + kind) % 2))
            moves[f"bone_{slots[i]}"] = {"at": [(0, 30), (x * 0.6, y * 0.6 + 34), (x, y), (x, y)],
                                         "scale": [(0.3, 0.3), (0.8, 1.2), (1.3, 0.9), (1.4, 0.8)]}
            moves[slots[i]] = {"color": [(1, 1, 1, 1)] * 5 + [(1, 1, 1, 0)]}
        for slot, way in (("smoke", -1), ("smoke_1", 1)):  # thickest when the zombie disappears
            moves["bone_" + slot] = {"at": [(0, 0), (way * 9, 4), (way * 15, 14), (way * 18, 32), (way * 20, 52)],
                                     "scale": [(0.5, 0.5), (1.3, 1.3), (1.2, 1.2), (0.9, 0.9), (0.5, 0.5)],
                                     "angle": [0, way * 30]}
            moves[slot] = {"color": [(1, 1, 1, 1), (1, 1, 1, 1), (1, 1, 1, 0.9), (1, 1, 1, 0.5), (1, 1, 1, 0)]}
        rig.once(f"explosion_{kind + 1}", 0.45, **moves)
    return rig


def ink():
    """Ink that runs down the whole screen except for its middle, where the player is. The screen shows it
    at double size: 100 are 200 units of the canvas."""
    def blot(x, y, size, run):
        shape = blob((x - size, y), (x - size * 0.7, y + size * 0.8), (x + size * 0.2, y + size),
                     (x + size, y + size * 0.4), (x + size * 0.8, y - size * 0.6), (x + size * 0.2, y - size * 0.8),
                     (x + size * 0.12, y - size - run), (x - size * 0.1, y - size - run),
                     (x - size * 0.2, y - size * 0.8))

        def draw(pen):
            pen.fill(shape, "#2b1a55")
            pen.fill(blob((x - size * 0.7, y + size * 0.1), (x - size * 0.5, y + size * 0.6), (x, y + size * 0.76),
                          (x - size * 0.3, y + size * 0.4)), "#6a4fb8", 0.8)
        return draw
    rig = Rig("rigs_effects_overlays_ink", 1)
    blots = [(-280, 140, 130, 110), (-170, -70, 90, 60), (230, 170, 140, 120), (350, -40, 110, 70), (480, 210, 90, 50),
             (-330, -190, 80, 30), (170, -210, 100, 40)]
    names = []
    for i, (x, y, size, run) in enumerate(blots):
        names.append(f"blot_{i}")
        rig.bone(names[-1], x, y)
        rig.slot(names[-1], names[-1], names[-1])
        rig.part(names[-1], blot(x, y, size, run))
    rig.once("appear", 0.4,
             **{name: {"scale": [(0.05, 0.05)] * (1 + i % 3) + [(1.25, 1.25), (1, 1)]}
                for i, name in enumerate(names)})
    rig.loop("idle", 2.4, **{name: {"scale": [(1, 1), (1.02, 1.06)], "at": [(0, 0), (0, -10)]} for name in names})
    rig.once("disappear", 0.5, **{name: {"scale": [(1, 1), (0, 0)]} for name in names})
    return rig


def fence(i):
    """A piece of the wall that a perk raises. The middle of its foot is at the origin."""
    def draw(pen):
        high, wide = (74, 82, 70, 86)[i], (26, 24, 28, 25)[i]
        colour = ("#8bd450", "#7cc648", "#98de5c", "#84cc4a")[i]
        pen.draw(blob((-wide / 2, -4), (-wide / 2 - 2, high * 0.6), (-4 + i, high), (wide / 2, high * 0.66),
                      (wide / 2 + 2, -4), (0, -8)), colour, line=2.8, shade=6)
        for y in (high * 0.25, high * 0.5):
            pen.draw(poly([(-wide / 2 - 1, y), (-wide / 2 - 10, y + 7), (-wide / 2, y + 9)], 1), WHITE, line=2, shade=0)
            pen.draw(poly([(wide / 2 + 1, y + 6), (wide / 2 + 10, y + 13), (wide / 2, y + 15)], 1), WHITE, line=2,
                     shade=0)
        pen.stroke([(-2, 8), (-3, high * 0.6)], 2, mix(colour, INK, 0.35))
    return draw


def walls():
    atlas = Atlas("atlases_effects_wallperk")
    for i in range(4):
        atlas.add(f"Thorn_{i}", fence(i))
    return atlas


# --- Particles ---

def ray(pen):
    """A ray that is one unit long. The game stretches it."""
    for width, colour, alpha in ((15, "#ff5a4d", 0.25), (11, "#ff8a3d", 0.6), (7, "#ffc93c", 1), (3.5, WHITE, 1)):
        pen.fill(box(0, -width, 100, width), colour, alpha)


def bubble(pen):
    pen.fill(oval(0, 0, 15), "#c8f4ff", 0.55)
    pen.line(oval(0, 0, 14), 2.6, "#e8fbff")
    pen.line(oval(0, 0, 15.6), 1.8, INK, 0.8)
    pen.fill(oval(-5, 6, 3.6, 2.2, 40), WHITE)


PARTICLES = {
    "dust": lambda pen: pen.fill(oval(0, 0, 16), "#e8c9b0"), "spark": lambda pen: pen.glow(0, 0, 16, "#ffe9a0"),
    "drop": lambda pen: pen.fill(oval(0, 0, 8), "#bff2f8"),
    "leaf": lambda pen: pen.draw(blob((-9, 0), (0, 6), (10, 0), (0, -5)), "#5fd68a", line=1.8, shade=2),
    "light": lambda pen: pen.glow(0, 0, 200, "#ffc97a", 0.6), "bubble": bubble, "ray": ray,
    "flame": lambda pen: [pen.glow(0, 0, 22, "#ff9f43", 0.8),
                          pen.fill(blob((-7, -6), (-6, 6), (0, 18), (7, 6), (6, -6)), "#ffd24a")],
    "star": lambda pen: pen.draw(starlike(14, 6, 5, 0), WHITE, line=2, shade=0, light=0),
    "ring": lambda pen: [pen.line(oval(0, 0, 96), 7, WHITE, 0.8), pen.fill(oval(0, 0, 96), WHITE, 0.12)],
    "magnet": lambda pen: [pen.stroke([(-8, -8), (8, 8)], 4, WHITE), pen.stroke([(8, -8), (-8, 8)], 4, WHITE)],
    "confetti": lambda pen: pen.fill(box(-7, -4, 7, 4, 1), WHITE)}


def particles():
    atlas = Atlas("atlases_effects", 1)
    for name, draw in PARTICLES.items():
        atlas.add(name, draw)
    return atlas


def system(sprite, children=(), name=None, **settings):
    """A particle system in a template, with further ones as its children."""
    it = {"Components": [{"Type": "ParticleSystem", "Sprite": f"atlases_effects/{sprite}", **settings}]}
    return {**({"Name": name} if name else {}), **it, **({"Children": list(children)} if children else {})}


FX = {
    "fx_bubblesburn": system("bubble", Shape="Circle", Radius=0.35, Rate=14, Speed=0.4, Lifetime=0.9,
                             StartSize=[0.2, 0.2], Acceleration=[0, 1.4], EndSize=1.4, SortingOrder=2,
                             UsesWorldSpace=True,
                             children=[
                                 system("flame", name="Flames", Shape="Circle", Radius=0.25, Rate=8, Speed=0.2,
                                        Lifetime=0.5, StartSize=[0.22, 0.26], Acceleration=[0, 2], SortingOrder=2)]),
    "fx_bubblesgun": {"Children": [
        system("bubble", name="Particle System", Shape="Cone", Length=2.2, Angle=20, Rate=70, Speed=1.2,
               Lifetime=0.7, StartSize=[0.24, 0.24], EndSize=2, Randomness=0.5, UsesWorldSpace=True)]},
    "fx_fireburn": {"Components": [{"Type": "SortingGroup", "Shines": True}], "Children": [
        {"Name": "Ray", "Components": [{"Type": "SpriteRenderer", "Sprite": "atlases_effects/ray"}]},
        system("spark", name="Muzzle", Shape="Point", Rate=30, Speed=0, Lifetime=0.12, StartSize=[0.5, 0.5],
               StartColor="#FFC93CFF", IsGlowing=True, SortingOrder=1),
        {"Name": "End", "Children": [
            system("spark", name="Heat", Shape="Point", Rate=30, Speed=0, Lifetime=0.12, StartSize=[0.8, 0.8],
                   StartColor="#FFC93CFF", IsGlowing=True, SortingOrder=1),
            system("flame", name="Flames", Shape="Point", Rate=40, Speed=2, Lifetime=0.3, StartSize=[0.2, 0.2],
                   IsGlowing=True, SortingOrder=1)]}]},
    "fx_magnet": {"Children": [
        system("ring", name="part_circle", Shape="Point", Rate=1.4, Speed=0, Lifetime=1.4, StartSize=[6, 4.2],
               StartColor="#FFD23D90", Randomness=0, EndSize=0.2, SortingOrder=-1,
               children=[
                   system("dust", name="part_clouds", Shape="Circle", Radius=2.8, Rate=18, Speed=-1.4, Lifetime=1.2,
                          StartSize=[0.3, 0.2], StartColor="#FFE9A0A0", SortingOrder=-1),
                   system("magnet", name="part_in_c", Shape="Circle", Radius=2.4, Rate=16, Speed=-2, Lifetime=1,
                          StartSize=[0.2, 0.2], StartColor="#FFD23DFF", SortingOrder=-1)])]},
    "perk": {"Children": [
        system("spark", name="Particle System", Rate=60, Speed=0.5, Lifetime=0.5, StartSize=[0.9, 0.9],
               IsGlowing=True, UsesWorldSpace=True, SortingOrder=5,
               children=[system("star", name="SubEmitter0", Rate=24, Speed=1.2, Lifetime=0.6, StartSize=[0.34, 0.34],
                                Spin=200, UsesWorldSpace=True, SortingOrder=5)]),
        system("dust", name="Particle System (1)", Rate=8, Speed=0, Lifetime=0.2, StartSize=[0.7, 0.7], EndSize=0.8,
               SortingOrder=5)]},
    "perk_fin": system("ring", Shape="Point", IsLooping=False, Rate=0, Burst=2, Speed=0, Lifetime=0.6,
                       StartSize=[3, 2.1], EndSize=2.6, SortingOrder=-2,
                       children=[
                           system("star", name="Stars", IsLooping=False, Rate=0, Burst=14, Speed=5, Lifetime=0.6,
                                  StartSize=[0.6, 0.6], Spin=300, SortingOrder=-2)])}


def fx(name):
    return Text(f"fxs_prefabs_battle_{name}.template.json", {"Name": name, **FX[name]})


SHEETS = {f"rigs_effects_{make.__name__}": make for make in (playerdeath, grave, shield, bait, enemyexplosion)}
SHEETS |= {"rigs_effects_overlays_ink": ink, "atlases_effects_wallperk": walls, "atlases_effects": particles,
           **{f"fxs_prefabs_battle_{name}": functools.partial(fx, name) for name in FX}}
