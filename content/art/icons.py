"""Icons: a thing on a plate in the colour of its kind; in grey if it can't be used now."""
import functools
import math

import backpacks
import chests
import definitions
import hero
import stickers
import symbols
import things
import weapons
import zombies
from atlas import SCREEN, Atlas, fitted
from kelpo import whole_kelpo
from pen import INK, WHITE, blob, box, drawn, mix, oval, placed

KINDS = {"StandardWeapon": "#4f9fe0", "UltimateWeapon": "#ff9f43", "Backpacks": "#4fc3a0", "Perks": "#9a7ae8",
         "Skins": "#ff8fa3"}


def on_plate(draw, colour, size=176):
    """A square tile with a soft sun behind the thing."""
    half = size / 2

    def tile(pen):
        pen.fill(box(-half, -half - 5, half, half, 34), INK, 0.45)
        pen.draw(box(-half, -half, half, half, 34), mix(colour, INK, 0.3), line=5, shade=0, light=0)
        inner = box(-half + 4, -half + 12, half - 4, half - 4, 30)
        pen.fill(inner, colour)
        with pen.inside(inner):
            for i in range(8):
                a = i * math.pi / 4 + 0.2
                pen.fill(blob((0, 0), (size * math.cos(a), size * math.sin(a)),
                              (size * math.cos(a + 0.36), size * math.sin(a + 0.36)), bend=0), WHITE, 0.1)
            pen.glow(0, 0, half * 1.1, WHITE, 0.5)
        pen.line(box(-half, -half, half, half, 34), 5)
        fitted(draw, size * 0.76, size * 0.76)(pen)
    return tile


def on_round_plate(draw, colour, radius=64):
    def coin(pen):
        pen.fill(oval(0, -5, radius + 2), INK, 0.5)
        pen.draw(oval(0, 0, radius), colour, line=5, shade=9, light=3)
        fitted(draw, radius * 1.36, radius * 1.36)(pen)
    return coin


# --- Portraits ---

def face(skin, eyes="eyes", mouth="mouth"):
    look = hero.LOOKS[skin]
    return drawn(hero.head(look), hero.FACES["eyes"][eyes](look), hero.FACES["mouth"][mouth](look))


def portrait(head, colour, radius=60):
    """A portrait in a round window. The hair may reach over its edge."""
    def draw(pen):
        pen.fill(oval(0, -4, radius + 2), INK, 0.45)
        pen.draw(oval(0, 0, radius), colour, line=5, shade=0, light=3)
        with pen.inside(box(-radius - 30, -radius * 0.2, radius + 30, radius + 60)):
            placed(head, 0, -radius * 0.72, radius / 40, about=(2, 52))(pen)
        with pen.inside(oval(0, 0, radius - 2.5)):
            placed(head, 0, -radius * 0.72, radius / 40, about=(2, 52))(pen)
        pen.c.save()
        pen.c.rectangle(-radius - 9, -radius - 9, 2 * radius + 18, radius * 0.8)
        pen.c.clip()
        pen.line(oval(0, 0, radius), 5)
        pen.c.restore()
    return draw


WALKER = zombies.face(zombies.BUILDS["walker"])
BEHIND = {"Kid": "#4fc3e0", "Pirate": "#ffc93c", "Robot": "#ff9fc0", "Rival": "#c8a0ff"}


def avatars():
    atlas = Atlas("atlases_avatars", SCREEN, per_unit=200)
    for skin in hero.LOOKS:
        atlas.add(skin, portrait(face(skin), BEHIND[skin]))
        atlas.add(skin + "_inactive", portrait(face(skin, "eyes_hurt", "mouth_open"), BEHIND[skin]), grey=True)
    return atlas.add("zombie", portrait(WALKER, "#8a6fc0"))


def half_hero(skin):
    """A hero from the waist up."""
    look = hero.LOOKS[skin]
    return drawn(hero.body(look), hero.arm([(-14, 46), (-15, 35), (3, 32)], look), face(skin, "eyes", "mouth_grin"))


# --- Items that players can own ---

def items():
    """The drawings of all items, by the folder and the name that their definitions give to the icon."""
    found = {}
    for it in definitions.read("WeaponDefs"):
        found[it["Info"]["Icon"]] = placed(weapons.ALL[it["Name"].lower()], degrees=24)
    for it in definitions.read("BackPackDefs"):
        found[it["Info"]["Icon"]] = backpacks.BACKPACKS[it["SkeletonDescription"]["ResourceName"]][1]
    for it in definitions.read("PerkDefs"):
        found[it["Info"]["Icon"]] = symbols.PERKS[it["Name"]]
    for it in definitions.read("SkinDefs"):
        found[it["Info"]["Icon"]] = half_hero(it["Name"])
    return found


def kind(folder):
    atlas = Atlas(f"atlases_icons_{folder.lower()}", SCREEN)
    for path, draw in items().items():
        if path.startswith(folder + "/"):
            atlas.add(path.split("/")[1], on_plate(draw, KINDS[folder]))
    return atlas


def menu():
    """Smaller icons of all items, for the slots and for the weapons in a match."""
    atlas = Atlas("atlases_icons_menu", SCREEN)
    for path, draw in items().items():
        folder, name = path.split("/")
        tile = on_plate(draw, KINDS[folder], 128)
        atlas.add(f"{folder}-{name}", tile)
        if "Weapon" in folder:
            atlas.add(f"{folder}-{name}_disabled", tile, grey=True)
    return atlas


# --- Numbers and goods ---

def stats():
    atlas = Atlas("atlases_icons_stats", SCREEN)
    for it in definitions.read("Atributes"):
        name = it["Info"]["Icon"].split("/")[1]
        atlas.add(name, fitted(symbols.STATS[name], 72, 72))
    return atlas.add("PerkTarget", fitted(symbols.target, 72, 72))


GOODS = {
    "Kelpos": whole_kelpo, "GoldKelpos": lambda pen: whole_kelpo(pen, "#ffd24a", "#ff9f43"),
    "BattlePoints": symbols.crossed, "BattlePointsBP": symbols.ticket, "Experience": symbols.star,
    "Rating": symbols.cup}


def goods():
    atlas = Atlas("atlases_icons_gameresources", SCREEN)
    for it in definitions.read("ResourceDefs"):
        name = it["Info"]["Icon"].split("/")[1]
        atlas.add(name, fitted(GOODS[name], 120, 120))
    return atlas


def all_chests():
    atlas = Atlas("atlases_icons_chests", SCREEN)
    for name in chests.CHESTS:
        atlas.add(f"Chests_{name}", fitted(chests.closed(name), 200, 200))
    return atlas


def all_stickers():
    atlas = Atlas("atlases_icons_stickers", SCREEN)
    for it in definitions.read("MatchmakingStickerDefs"):
        atlas.add(it["Name"], fitted(stickers.still(it["Name"]), 130, 130))
    return atlas


# --- In the match ---

DEAD_BY = {"zombie": WALKER, "fire": things.flame, "electric": symbols.bolt, "trap": symbols.jaws}


def add_to_match(atlas):
    """Perks, for their sticks and over the players' heads, and the causes of a player's death."""
    for it in definitions.read("PerkDefs"):
        name, draw = it["Info"]["Icon"].replace("/", "-"), symbols.PERKS[it["Name"]]
        button = on_round_plate(draw, it["FlyingEffectColor"].lower())
        atlas.add(name + "_enabled", button).add(name + "_disabled", button, grey=True)
        atlas.add(name + "_assist", fitted(draw, 60, 60))
    for name, draw in DEAD_BY.items():
        atlas.add(f"Icons-dead_by_{name}", fitted(draw, 60, 60))
    return atlas


SHEETS = {"atlases_avatars": avatars, "atlases_icons_menu": menu, "atlases_icons_stats": stats,
          "atlases_icons_gameresources": goods, "atlases_icons_chests": all_chests,
          "atlases_icons_stickers": all_stickers,
          **{f"atlases_icons_{folder.lower()}": functools.partial(kind, folder) for folder in KINDS}}
