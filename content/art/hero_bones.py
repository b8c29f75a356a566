"""The hero's bones and slots, and the equipment that is attached to them."""
from atlas import FIGURES, Atlas
from pen import placed
from rig import Rig

# The slots and their bones, in drawing order. Slots that aren't in OWN are empty until equipment, a shot or ink
# fills them.
FRONT = {"shock": "shock", "shadow": "main", "range_on_back": "body", "melee_on_back": "body", "backpack": "body",
         "leg_back": "leg_back", "leg_front": "leg_front", "arm_back": "arm_back", "body": "body",
         "front_melee_down": "weapon", "head": "head", "eyes": "head", "mouth": "head", "flash": "muzzle",
         "front_range": "weapon", "front_melee_side": "weapon", "front_melee_menu": "weapon",
         "front_melee_down_dropped": "weapon", "arm_front": "arm_front", "spare_1": "body", "spare_2": "body",
         "spare_3": "head"}
BACK = {"shock": "shock", "shadow": "main", "flash": "muzzle", "back_range": "weapon", "back_melee_up": "weapon",
        "arm_back": "arm_back", "arm_front": "arm_front", "leg_back": "leg_back", "leg_front": "leg_front",
        "body": "body", "back_melee_up_dropped": "weapon", "head": "head", "backpack": "body",
        "range_on_back": "body", "melee_on_back": "body", "spare_1": "body", "spare_2": "body", "spare_3": "head"}
OWN = ("shadow", "leg_back", "leg_front", "arm_back", "body", "head", "eyes", "mouth", "arm_front")


def bones(name, slots, atlas):
    """A rig with a hero's bones and slots, and nothing to show yet."""
    rig = Rig(name, atlas=atlas, ending=".json")
    rig.bone("body", 0, 28)
    rig.bone("leg_back", 9, 27)
    rig.bone("leg_front", -9, 27)
    rig.bone("head", 2, 54, "body")
    rig.bone("arm_back", 14, 47, "body")
    rig.bone("arm_front", -14, 47, "body")
    rig.bone("weapon", 4, 33, "arm_front")
    rig.bone("muzzle", 4, 33, "weapon")
    rig.bone("blow", 0, 0)
    rig.bone("shock", 0, 0, "blow")
    for slot, bone in slots.items():
        rig.slot(slot, bone, slot if slot in OWN else None)
    return rig


def equip(name, parts):
    """The files of a piece of equipment; `parts` is {side: {(slot, attachment): drawing}}."""
    atlas = Atlas(name, FIGURES)
    rigs = []
    for side, slots in (("front", FRONT), ("back", BACK)):
        rig = Rig(f"{name}_{side}", atlas=atlas, base=bones("", slots, Atlas("", FIGURES)), ending=".json")
        for (slot, attachment), draw in parts[side].items():
            rig.part(slot, draw, attachment, sprite=f"{attachment}_{slot}_{side}")
        rigs.append(rig)
    return atlas, *rigs


def held_up(draw, degrees=108):
    """A weapon in the hand on the back view, beside the head. The game mirrors this view."""
    return placed(draw, -22, 33, 1, degrees, about=(4, 33))
