"""The hero: a body from the front and from the back, and its skins."""
import math

from atlas import FIGURES, Atlas
from hero_bones import BACK, FRONT, bones, held_up
from hero_moves import Moves
from pen import INK, WHITE, blob, box, mix, oval, poly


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
    "Rival": Look("#4b3a8c", "#2f2a4f", "#ff9f43", "#8be04e", rival, rival_back, skin="#ffd0a8")}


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
        look.front(pen, look)
    return draw


def head_from_behind(look):
    def draw(pen):
        pen.draw(HEAD, look.skin, shade=6)
        look.back(pen, look)
    return draw


def eye_positions(look):
    """The x positions of the eyes."""
    return (22,) if look.front == pirate else (4, 22)


def eyes(look):
    def draw(pen):
        for x in eye_positions(look):
            pen.fill(oval(x, 74, 4, 6.2), look.eye)
            pen.fill(oval(x + 1.4, 76.5, 1.6, 2), WHITE)
        if look.front == rival:
            pen.stroke([(-3, 84), (9, 80)], 2.8)
            pen.stroke([(17, 80), (27, 84)], 2.8)
    return draw


def lines_for_eyes(left, right):
    """Eyes that are only lines, around the middle of each."""
    def of(look):
        def draw(pen):
            for x, points in zip(eye_positions(look), (left, right)[-len(eye_positions(look)):]):
                pen.stroke([(x + dx, 73 + dy) for dx, dy in points], 2.6, look.eye)
        return draw
    return of


def lips(*points):
    """A mouth that is only a line."""
    return lambda look: lambda pen: pen.stroke(points, 2.2, look.eye if look.front == robot else INK)


def grin(pen):
    shape = blob((6, 64.5), (14, 63), (22, 64.5), (19, 58), (14, 56.5), (9, 58))
    pen.draw(shape, "#8f2f4a", line=2.2, shade=0, light=0)
    with pen.inside(shape):
        pen.fill(box(4, 62, 24, 68), WHITE)
    pen.line(shape, 2.2)


def gasp(pen):
    pen.draw(oval(14, 61, 4, 4.6), "#8f2f4a", line=2.2, shade=0, light=0)


FACES = {
    "eyes": {"eyes": eyes, "eyes_closed": lines_for_eyes([(-4, 0), (0, -1.5), (4, 0)], [(-4, 0), (0, -1.5), (4, 0)]),
             "eyes_happy": lines_for_eyes([(-4.5, -1), (0, 4), (4.5, -1)], [(-4.5, -1), (0, 4), (4.5, -1)]),
             "eyes_hurt": lines_for_eyes([(-4, 4), (4, 0), (-4, -4)], [(4, 4), (-4, 0), (4, -4)])},
    "mouth": {"mouth": lips((9, 62), (14, 60), (19, 62)), "mouth_sad": lips((9, 60), (14, 62.5), (19, 60)),
              "mouth_open": lambda look: gasp, "mouth_grin": lambda look: grin}}


def flash(pen):
    """Fire from the muzzle of a weapon that is held at 4, 33."""
    pen.glow(54, 40, 26, "#ffd27a", 0.9)
    pen.draw(poly([(42, 40), (50, 48), (54, 45), (62, 54), (64, 45), (78, 40), (64, 35), (62, 26), (54, 35),
                   (50, 32)], 1.5), "#ffc93c", line=2, shade=0, light=0)
    pen.fill(oval(54, 40, 8, 4), WHITE)


def shock(pen):
    """A ring of dust around the place that the hammer hits, with a radius of half a unit."""
    pen.fill(oval(0, 0, 46, 39), "#ffe0a0", 0.15)
    pen.line(oval(0, 0, 46, 39), 5, "#ffe0a0", 0.5)
    pen.line(oval(0, 0, 47, 40), 2, WHITE, 0.9)
    for i in range(11):
        size = 3.5 + 2.5 * (i * 0.618 % 1)
        pen.fill(oval(45 * math.cos(i * 0.571), 39 * math.sin(i * 0.571), size * 1.3, size), "#f4dcc4", 0.8)


def ink(*blots):
    """Blots of ink on a hero who was hit by it."""
    def draw(pen):
        for x, y, size in blots:
            pen.draw(blob((x - size, y), (x - size * 0.4, y + size * 0.8), (x + size * 0.7, y + size * 0.6),
                          (x + size, y - size * 0.3), (x + size * 0.2, y - size * 1.3), (x - size * 0.6, y - size * 0.8)),
                     "#4a2f8a", line=1.6, shade=2)
    return draw


def shadow(pen):
    pen.fill(oval(0, 0, 27, 10), INK, 0.35)


def skeleton(name, slots, atlas):
    rig = bones(name, slots, atlas)
    rig.part("shadow", shadow)
    rig.part("shock", shock)
    if "eyes" in slots:
        rig.part("flash", flash)
    else:
        rig.part("flash", held_up(flash), sprite="flash_up")
    moves = Moves(rig, "eyes" in slots)
    for family in (moves.stand, moves.run, moves.shoot, moves.strike, moves.suffer, moves.pose):
        family()
    return rig


def make():
    atlas = Atlas("rigs_hero_base", FIGURES)
    front = skeleton("rigs_hero_base_front", FRONT, atlas)
    back = skeleton("rigs_hero_base_back", BACK, atlas)
    for slot, name, blots in (("spare_1", "ink_1", [(-6, 44, 8), (8, 30, 5)]), ("spare_2", "ink_2", [(9, 45, 5)]),
                              ("spare_3", "ink_3", [(-12, 88, 8), (16, 70, 6), (2, 100, 5)])):
        front.part(slot, ink(*blots), name)
    for skin, look in LOOKS.items():
        near, far = [(-14, 46), (-15, 35), (3, 32)], [(14, 46), (22, 38), (27, 34)]
        front.part("leg_back", leg(9, look), skin=skin)
        front.part("leg_front", leg(-9, look), skin=skin)
        front.part("body", body(look), skin=skin)
        front.part("head", head(look), skin=skin)
        for slot, faces in FACES.items():
            for name, draw in faces.items():
                front.part(slot, draw(look), name, skin=skin)
        front.part("arm_back", arm(far, look), skin=skin)
        front.part("arm_front", arm(near, look), skin=skin)
        behind = {"leg_back": leg_from_behind(9, look), "leg_front": leg_from_behind(-9, look),
                  "body": body_from_behind(look), "head": head_from_behind(look),
                  "arm_back": arm([(15, 46), (21, 38), (20, 31)], look),
                  "arm_front": arm([(-15, 46), (-21, 38), (-20, 31)], look)}
        for slot, draw in behind.items():
            back.part(slot, draw, skin=skin, sprite=f"{skin}/{slot}_from_behind")
    return atlas, front, back


SHEETS = {"rigs_hero_base": make}
