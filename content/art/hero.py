"""The hero: a body from the front and from the back, its skins, and what it carries."""
from pen import INK, WHITE, blob, box, mix, oval, poly, turned
from rig import Rig


# --- Skins ---

class Look:
    def __init__(self, top, trousers, shoes, hair, front, back, skin="#ffc199", eye=INK):
        self.top, self.trousers, self.shoes, self.hair = top, trousers, shoes, hair
        self.front, self.back, self.skin, self.eye = front, back, skin, eye


HEAD = blob((-24, 77), (-20, 95), (3, 104), (25, 95), (30, 77), (23, 60), (4, 54), (-17, 60))
NAPE = blob((-27, 84), (-28, 68), (-15, 57), (3, 54), (21, 57), (32, 68), (31, 84), (3, 96))


def kid(pen, look):
    pen.draw(blob((-15, 91), (-17, 78), (-20, 72), (-28, 66), (-31, 76), (-27, 90)), look.hair, shade=3)
    crown = blob((-28, 82), (-24, 99), (-6, 110), (14, 110), (29, 99), (34, 83), (22, 88), (2, 90), (-16, 87))
    pen.draw(crown, "#ffc93c", shade=5)
    with pen.inside(crown):
        pen.draw(blob((-12, 84), (-8, 100), (3, 112), (17, 112), (24, 98), (25, 84), (8, 90)), WHITE, line=1.6)
    pen.line(crown, 2.6)
    pen.draw(oval(3, 110, 4, 3), "#ff6b5e")
    pen.draw(poly([(-20, 91), (-41, 85), (-44, 78), (-22, 82)], 5), "#ff6b5e", shade=3)


def kid_back(pen, look):
    pen.draw(NAPE, look.hair, shade=5)
    pen.draw(blob((-29, 80), (-25, 99), (-6, 110), (12, 110), (31, 99), (34, 80), (19, 77), (3, 76), (-14, 77)),
             "#ffc93c", shade=6)
    pen.draw(blob((-14, 80), (-17, 68), (3, 63), (22, 68), (20, 80), (3, 84)), "#ff6b5e", shade=3)
    pen.draw(oval(3, 110, 4, 3), "#ff6b5e")


def pirate(pen, look):
    pen.draw(poly([(-22, 88), (-38, 84), (-34, 76), (-42, 70), (-30, 68), (-20, 80)], 3), "#e0435c", shade=3)
    scarf = blob((-27, 84), (-24, 99), (-6, 109), (14, 109), (29, 99), (33, 86), (18, 90), (0, 90), (-16, 86))
    pen.draw(scarf, "#e0435c", shade=5)
    with pen.inside(scarf):
        for x, y in [(-14, 94), (2, 100), (17, 96), (28, 92), (-5, 107), (12, 107)]:
            pen.fill(oval(x, y, 2.4), WHITE)
    pen.stroke([(-22, 84), (4, 80), (29, 84)], 2.2)
    pen.draw(blob((-4, 80), (12, 80), (11, 69), (4, 66), (-3, 69)), "#3a2a55", shade=2)


def pirate_back(pen, look):
    pen.draw(NAPE, look.hair, shade=5)
    scarf = blob((-29, 76), (-25, 99), (-6, 109), (12, 109), (31, 99), (34, 76), (19, 73), (3, 72), (-14, 73))
    pen.draw(scarf, "#e0435c", shade=6)
    with pen.inside(scarf):
        for x, y in [(-18, 84), (-6, 96), (3, 82), (14, 98), (24, 84), (3, 107)]:
            pen.fill(oval(x, y, 2.4), WHITE)
    pen.draw(poly([(0, 78), (-12, 62), (-3, 64), (2, 57), (10, 64), (18, 62), (8, 78)], 3), "#e0435c", shade=3)


def robot(pen, look):
    pen.stroke([(3, 100), (3, 114)], 4)
    pen.draw(oval(3, 115, 4.5), "#ff6b5e", shade=2)
    pen.draw(box(-28, 68, -19, 84, 3), "#7d8bb5", shade=2)
    pen.draw(box(-22, 56, 29, 104, 13), look.skin, shade=7)
    pen.draw(box(-9, 63, 27, 87, 8), "#2b2f55", shade=0, light=0)
    pen.stroke([(-12, 97), (2, 99)], 2.4, WHITE, 0.8)


def robot_back(pen, look):
    pen.stroke([(3, 100), (3, 114)], 4)
    pen.draw(oval(3, 115, 4.5), "#ff6b5e", shade=2)
    pen.draw(box(-24, 56, 30, 104, 13), look.skin, shade=7)
    for y in (70, 77, 84):
        pen.stroke([(-8, y), (14, y)], 2.6)


def rival(pen, look):
    pen.draw(poly([(-17, 76), (-32, 70), (-27, 79), (-40, 84), (-28, 89), (-37, 101), (-22, 100), (-22, 113),
                   (-8, 106), (2, 118), (11, 107), (25, 113), (26, 101), (36, 98), (29, 88), (19, 92), (15, 84),
                   (7, 93), (-2, 85), (-8, 93), (-14, 85)], 2.5), look.hair, shade=5)


def rival_back(pen, look):
    pen.draw(poly([(-18, 62), (-32, 66), (-28, 76), (-40, 82), (-29, 88), (-37, 101), (-22, 100), (-20, 113),
                   (-7, 106), (3, 118), (12, 107), (26, 113), (27, 100), (40, 98), (33, 88), (43, 80), (33, 76),
                   (36, 65), (23, 62), (14, 52), (3, 60), (-8, 51)], 2.5), look.hair, shade=6)


LOOKS = {
    "Kid": Look("#ff6b5e", "#3d5a98", WHITE, "#7a3f35", kid, kid_back),
    "Pirate": Look("#f4ead8", "#6a3f5c", "#5a3a3a", "#3a2a3f", pirate, pirate_back, skin="#e8a070"),
    "Robot": Look("#6fc3d8", "#7d8bb5", "#ffc93c", "#9fb0d8", robot, robot_back, skin="#b9c8e6", eye="#7dffe0"),
    "Rival": Look("#4b3a8c", "#2f2a4f", "#ff9f43", "#8be04e", rival, rival_back, skin="#ffd0a8"),
}


# --- The body ---

def leg(x, look):
    def draw(pen):
        pen.limb([(x, 29), (x, 9)], 15, look.trousers)
        pen.draw(blob((x - 8, 1), (x - 7, 10), (x + 1, 12), (x + 9, 8), (x + 13, 2), (x + 10, -2), (x - 5, -2)),
                 look.shoes, shade=3)
    return draw


def leg_from_behind(x, look):
    def draw(pen):
        pen.limb([(x, 29), (x, 9)], 15, look.trousers)
        pen.draw(blob((x - 9, 1), (x - 8, 9), (x, 12), (x + 8, 9), (x + 9, 1), (x, -2)), look.shoes, shade=3)
    return draw


TORSO = blob((-16, 53), (0, 57), (17, 53), (21, 36), (17, 22), (0, 20), (-17, 22), (-20, 36))


def body(look):
    def draw(pen):
        pen.draw(TORSO, look.top, shade=6)
        with pen.inside(TORSO):
            pen.draw(poly([(-9, 32), (14, 32), (18, 18), (-13, 18)], 4), look.top, line=1.6, shade=2)
        pen.draw(blob((-15, 51), (2, 47), (19, 51), (14, 59), (-10, 59)), mix(look.top, WHITE, 0.2), shade=3)
        pen.stroke([(-3, 48), (-4, 40)], 1.8, WHITE)
        pen.stroke([(7, 48), (8, 41)], 1.8, WHITE)
    return draw


def body_from_behind(look):
    def draw(pen):
        pen.draw(TORSO, look.top, shade=6)
        pen.draw(blob((-15, 50), (0, 40), (17, 50), (12, 59), (-10, 59)), mix(look.top, WHITE, 0.2), shade=3)
    return draw


def arm(points, look):
    def draw(pen):
        pen.limb(points, 13, look.top)
        pen.draw(oval(*points[-1], 6.5), look.skin, shade=2.5, light=1)
    return draw


def head(look):
    def draw(pen):
        pen.draw(oval(-21, 73, 6, 7), look.skin, shade=2)
        pen.draw(HEAD, look.skin, shade=6)
        with pen.inside(HEAD):
            pen.fill(oval(-5, 65, 5, 3), "#ff7a7a", 0.5)
            pen.fill(oval(28, 65, 4, 3), "#ff7a7a", 0.5)
        pen.stroke([(9, 62), (14, 60), (19, 62)], 2.2)
        look.front(pen, look)
    return draw


def head_from_behind(look):
    def draw(pen):
        pen.draw(HEAD, look.skin, shade=6)
        look.back(pen, look)
    return draw


def eyes(look):
    def draw(pen):
        for x in (4, 22) if look.front != pirate else (22,):
            pen.fill(oval(x, 74, 4, 6.2), look.eye)
            pen.fill(oval(x + 1.4, 76.5, 1.6, 2), WHITE)
    return draw


def closed_eyes(look):
    def draw(pen):
        for x in (4, 22) if look.front != pirate else (22,):
            pen.stroke([(x - 4, 73), (x, 71.5), (x + 4, 73)], 2.4, look.eye)
    return draw


def shadow(pen):
    pen.fill(oval(0, 0, 27, 10), INK, 0.35)


# --- How it moves ---

# From the lowest to the highest; what a slot holds that isn't here comes with the equipment.
FRONT = {"shadow": "main", "range_on_back": "body", "melee_on_back": "body", "backpack": "body",
         "leg_back": "leg_back", "leg_front": "leg_front", "arm_back": "arm_back", "body": "body",
         "front_melee_down": "weapon", "head": "head", "eyes": "head", "front_range": "weapon",
         "front_melee_side": "weapon", "front_melee_menu": "weapon", "front_melee_down_dropped": "weapon",
         "arm_front": "arm_front", "spare_1": "body", "spare_2": "body", "spare_3": "head"}
BACK = {"shadow": "main", "back_range": "weapon", "back_melee_up": "weapon", "arm_back": "arm_back",
        "arm_front": "arm_front", "leg_back": "leg_back", "leg_front": "leg_front", "body": "body",
        "back_melee_up_dropped": "weapon", "head": "head", "backpack": "body", "range_on_back": "body",
        "melee_on_back": "body", "spare_1": "body", "spare_2": "body", "spare_3": "head"}
OWN = ("shadow", "leg_back", "leg_front", "arm_back", "body", "head", "eyes", "arm_front")


def skeleton(name, slots, atlas):
    rig = Rig(name, atlas)
    rig.bone("body", 0, 28)
    rig.bone("leg_back", 9, 27)
    rig.bone("leg_front", -9, 27)
    rig.bone("head", 2, 54, "body")
    rig.bone("arm_back", 14, 47, "body")
    rig.bone("arm_front", -14, 47, "body")
    rig.bone("weapon", 4, 33, "arm_front")
    for slot, bone in slots.items():
        rig.slot(slot, bone, slot if slot in OWN else None)
    rig.part("shadow", shadow)

    breath = {"scale": [(1, 1), (1.02, 0.97)]}
    blink = {"attachment": ["eyes"] * 14 + ["eyes_closed"]} if "eyes" in slots else None
    for idle in ("idle", "idle_down"):
        rig.loop(idle, 1.6, body=breath, head={"at": [(0, 0), (0, -1.2)], "angle": [0, 1]},
                 arm_front={"angle": [0, -3]}, **({"eyes": blink} if blink else {}))
    for run, lean in (("run", -6), ("run_front", -4), ("run_down", 0), ("run_back", 5), ("run_back_down", 3)):
        step = 38 if lean else 20
        lift = [(0, 0), (0, 5), (0, 0), (0, 0)]
        rig.loop(run, 0.46, leg_front={"angle": [-step, 0, step, 0], "at": lift},
                 leg_back={"angle": [step, 0, -step, 0], "at": lift[2:] + lift[:2]},
                 body={"at": [(0, 0), (0, 4), (0, 0), (0, 4)], "angle": [lean]},
                 head={"angle": [-lean / 2 - 2, -lean / 2 + 2], "at": [(0, 0), (0, -2), (0, 0), (0, -2)]},
                 arm_front={"angle": [4, -4]}, arm_back={"angle": [-10, 10]},
                 shadow={"color": [(1, 1, 1, 1), (1, 1, 1, 0.8)] * 2})
    for shoot, turn in (("", 0), ("_side_top", 25), ("_side_bottom", -30), ("_bottom", -55)):
        kick = {"angle": [turn, turn + 16, turn], "at": [(0, 0), (-5, 0), (0, 0)]}
        rig.once("range_shoot" + shoot, 0.28, arm_front=kick, head={"angle": [0, 3, 0]})
    for suffix, turn in (("", 0), ("_top", 25), ("_bottom", -45)):
        rig.still("range_aim" + suffix, arm_front={"angle": [turn]})
        rig.still("range_aim_run" + suffix, arm_front={"angle": [turn]})
        rig.once("range_reload" + suffix, 0.5, arm_front={"angle": [turn, turn - 35, turn - 25, turn - 35, turn]})
    rig.once("damage", 0.3, body={"angle": [0, 12, 0], "at": [(0, 0), (-4, 0), (0, 0)]}, head={"angle": [0, 14, 0]})
    rig.once("die", 0.7, main={"angle": [0, 25, 88], "at": [(0, 0), (-4, 14), (-12, 8)]})
    rig.once("appear", 0.4, main={"scale": [(0.2, 0.2), (0.85, 1.2), (1.08, 0.92), (1, 1)]})
    return rig


def make(atlas):
    front = skeleton("rigs_hero_base_front", FRONT, atlas)
    back = skeleton("rigs_hero_base_back", BACK, atlas)
    for skin, look in LOOKS.items():
        near, far = [(-14, 46), (-15, 35), (3, 32)], [(14, 46), (22, 38), (27, 34)]
        front.part("leg_back", leg(9, look), skin=skin)
        front.part("leg_front", leg(-9, look), skin=skin)
        front.part("body", body(look), skin=skin)
        front.part("head", head(look), skin=skin)
        front.part("eyes", eyes(look), skin=skin)
        front.part("eyes", closed_eyes(look), "eyes_closed", skin=skin)
        front.part("arm_back", arm(far, look), skin=skin)
        front.part("arm_front", arm(near, look), skin=skin)
        behind = {"leg_back": leg_from_behind(9, look), "leg_front": leg_from_behind(-9, look),
                  "body": body_from_behind(look), "head": head_from_behind(look),
                  "arm_back": arm([(15, 46), (21, 38), (20, 31)], look),
                  "arm_front": arm([(-15, 46), (-21, 38), (-20, 31)], look)}
        for slot, draw in behind.items():
            back.part(slot, draw, skin=skin, sprite=f"{skin}/{slot}_from_behind")
    return front, back


# --- What it carries ---

def pistol(pen):
    pen.draw(poly([(0, 36), (-3, 25), (6, 24), (9, 36)], 2), "#4b3a8c", shade=2)
    pen.draw(poly([(-5, 35), (-5, 43), (2, 46), (24, 46), (24, 35)], 3), "#4fc3e0", shade=3.5)
    pen.draw(box(24, 36.5, 36, 44.5, 2), "#ffc93c", shade=3)
    pen.draw(box(34, 35, 39, 46, 2), "#ff6b5e", shade=2)
    pen.stroke([(4, 41), (17, 41)], 2.4, WHITE)


def minigun(pen):
    pen.draw(box(-12, 27, 14, 47, 5), "#ff9f43", shade=5)
    pen.draw(poly([(-4, 29), (-7, 19), (3, 19), (5, 29)], 2), "#4b3a8c", shade=2)
    for y in (30, 36, 42):
        pen.draw(box(13, y - 2.6, 47, y + 2.6, 1), "#b9c8e6", shade=1.6, light=0.8)
    pen.draw(box(40, 26, 46, 46, 2), "#7d8bb5", shade=3)
    pen.draw(oval(0, 38, 6), "#ffc93c", shade=2)


WEAPONS = {"pistol": pistol, "minigun": minigun}


def carry_weapon(name, draw, front, back, atlas):
    """The pictures of a ranged weapon in each direction, for both sides of the hero."""
    from_front = Rig(f"rigs_hero_weapons_{name}_front", atlas, front)
    from_front.part("front_range", draw, name + "_side")
    from_front.part("front_range", turned(draw, -40, 4, 33), name + "_diagonal")
    from_front.part("front_range", turned(draw, -75, 4, 33), name + "_down")
    from_front.part("range_on_back", turned(draw, 125, 2, 42), name + "_on_back")
    from_behind = Rig(f"rigs_hero_weapons_{name}_back", atlas, back)
    from_behind.part("back_range", turned(draw, 70, 8, 40), name + "_up")
    from_behind.part("range_on_back", turned(draw, 125, 4, 38), name + "_on_back",
                     sprite=name + "_on_back_from_behind")
    return from_front, from_behind


def schoolbag(pen):
    pen.draw(blob((-19, 55), (0, 59), (20, 55), (23, 34), (17, 19), (0, 17), (-16, 19), (-22, 34)), "#3fb8a0", shade=6)
    pen.draw(blob((-18, 55), (0, 59), (19, 55), (20, 43), (1, 37), (-18, 43)), "#5fd6b4", shade=4)
    pen.draw(box(-10, 21, 12, 33, 4), "#5fd6b4", shade=3)
    pen.draw(box(-3, 36, 5, 44, 2), "#ffc93c", shade=2)


def schoolbag_seen_from_front(pen):
    pen.draw(blob((-17, 56), (-27, 50), (-29, 32), (-22, 20), (0, 20), (18, 24), (20, 54)), "#3fb8a0", shade=5)


BACKPACKS = {"schoolbag": (schoolbag_seen_from_front, schoolbag)}


def carry_backpack(name, draws, front, back, atlas):
    rigs = []
    for side, draw, rig in zip(("front", "back"), draws, (front, back)):
        rigs.append(Rig(f"rigs_hero_backpacks_{name}_{side}", atlas, rig))
        rigs[-1].part("backpack", draw, f"{name}_{side}")
    return rigs
