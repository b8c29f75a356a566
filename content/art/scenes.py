"""The pictures of each location: its ground, its map, and everything that its level places there."""
import functools
import random

import cairo

import definitions
import garden
import harbour
import suburb
import funfair
from atlas import SCENERY, Atlas, Picture, Text
from pen import INK, WHITE, box, mix, oval, placed, rgba

LOCATIONS = {1: garden, 2: harbour, 3: funfair, 7: suburb}


def size_of(location):
    return [side * 100 for side in definitions.level(location)["Rect"][2:]]


def things(location, kind, drawings, table):
    """An atlas of the things that a level can place. The definitions have their pivots."""
    atlas = Atlas(f"atlases_scenes_{location}_{kind.lower()}s", SCENERY, scenery=True)
    for it in definitions.read(table):
        if it["Name"] in drawings:
            atlas.add(it["Name"], drawings[it["Name"]], pivot=it["Pivot"])
    return atlas


def decals(location):
    atlas = Atlas(f"atlases_scenes_{location}_decals", SCENERY, scenery=True)
    for name, draw in LOCATIONS[location].DECALS.items():
        atlas.add(name, draw)
    return atlas


def ground(location):
    width, height = size_of(location)
    return Picture(f"textures_scenes_{location}_base_hugeback", LOCATIONS[location].ground(width, height), width,
                   height, min(1.28, 4096 / width), scenery=True)


def arena(location):
    """The whole arena without figures."""
    place = LOCATIONS[location]
    standing = []
    for kind, name, x, y, angle in definitions.objects(location):
        drawings = {"Obstacle": place.OBSTACLES, "Decor": place.DECORS, "Decal": place.DECALS}[kind]
        order = float("inf") if kind == "Decal" else y
        standing.append((order, placed(drawings[name], 100 * x, 100 * y, degrees=angle)))

    def draw(pen):
        place.ground(*size_of(location))(pen)
        for _, thing in sorted(standing, key=lambda it: -it[0]):
            thing(pen)
    return draw


def small_map(location):
    """The map: the arena, darkened so that the icons on it stand out."""
    width, height = size_of(location)

    def draw(pen):
        arena(location)(pen)
        pen.fill(box(-width / 2, -height / 2, width / 2, height / 2), LOCATIONS[location].SKY[0], 0.35)
    return Picture(f"textures_scenes_{location}_base_minimap", draw, width, height, 0.2, scenery=True)


def vista(location, width, height, near=1.0):
    """A view of the arena, with its sky above and its best-known things in the middle."""
    place = LOCATIONS[location]

    def draw(pen):
        sky = cairo.LinearGradient(0, height, 0, height * 0.4)
        for at, colour in enumerate(place.SKY):
            sky.add_color_stop_rgb(at, *rgba(colour)[:3])
        pen.c.rectangle(0, 0, width, height)
        pen.c.clip_preserve()
        pen.c.set_source(sky)
        pen.c.fill()
        pen.glow(width * 0.7, height * 0.7, height * 0.5, place.LIGHT, 0.8)
        pen.fill(oval(width * 0.7, height * 0.72, height * 0.09), place.LIGHT)
        size = near * height / 620
        with pen.inside(box(0, 0, width, height * 0.52)):
            placed(place.ground(2400, 1400), width / 2, height * 0.1, size)(pen)
        for x in range(-1200, 1300, 400):
            placed(place.OBSTACLES["Hedge"], width / 2 + x * size, height * 0.52 + 8 * size, size)(pen)
        for thing, x, y in place.VIEW:
            placed({**place.OBSTACLES, **place.DECORS}[thing], width / 2 + x * size, height * 0.2 + y * size, size)(pen)
    return draw


def meta(location):
    """The pictures of a location for the menus."""
    atlas = Atlas(f"atlases_scenes_{location}_meta", 1, scenery=True)
    return atlas.fill(Background=vista(location, 1280, 720), Icon=medal(location, 150))


def medal(location, radius):
    def draw(pen):
        pen.fill(oval(0, -5, radius + 4), INK, 0.5)
        with pen.inside(oval(0, 0, radius)):
            placed(vista(location, 4 * radius, 2.4 * radius, 1.5), -2 * radius, -1.1 * radius)(pen)
        pen.line(oval(0, 0, radius - 5), 6, WHITE, 0.85)
        pen.line(oval(0, 0, radius), 6, INK)
    return draw


def fog():
    """Hides what lies beyond the edges of the arena: it goes from clear on the left to dark on the right,
    with banks of clouds. The game stretches it upwards to more than twice its height."""
    dark, dice = "#1c143d", random.Random(2)

    def strip(pen):
        pen.c.rectangle(-512, -1000, 1024, 2000)
        pen.c.clip()
        pen.c.push_group()
        shade = cairo.LinearGradient(-512, 0, 512, 0)
        for at, alpha in ((0, 0), (0.1, 0.3), (0.18, 0.78), (0.25, 1), (1, 1)):
            shade.add_color_stop_rgba(at, *rgba(dark, alpha))
        pen.c.set_source(shade)
        pen.c.paint()
        for x, light in ((-150, 0.2), (-10, 0.36), (140, 0.5), (300, 0.62)):
            colour = mix(dark, "#4a3a8c", light)
            pen.fill(box(x, -1000, 512, 1000), colour)
            for y in range(-1000, 1050, 44):
                pen.fill(oval(x + dice.uniform(-8, 8), y, dice.uniform(36, 76), dice.uniform(24, 36)), colour)
        # Only very wide screens show its outer end.
        fade = cairo.LinearGradient(300, 0, 490, 0)
        fade.add_color_stop_rgba(0, 0, 0, 0, 1)
        fade.add_color_stop_rgba(1, 0, 0, 0, 0)
        pen.c.pop_group_to_source()
        pen.c.mask(fade)
    return [Atlas("atlases_scenes_common_fog", 0.4).add("Fog", strip),
            Text("prefabs_scenes_common_borderfog.template.json",
                 {
                     "Name": "BorderFog",
                     "Components": [{"Type": "SpriteRenderer", "Sprite": "atlases_scenes_common_fog/Fog",
                                     "Mode": "Sliced", "Size": [10.24, 10], "SortingOrder": -3}]})]


def big_icons():
    atlas = Atlas("atlases_scenes_common_bigicons", 1, scenery=True)
    for location in LOCATIONS:
        atlas.add(f"BigIcon_{location}", medal(location, 190))

    def soon(pen):
        pen.fill(oval(0, -5, 194), INK, 0.5)
        pen.draw(oval(0, 0, 190), "#4b3a8c", line=6, shade=22)
        pen.line(oval(0, 0, 170), 5, WHITE, 0.4)
        pen.limb([(-44, 44), (-20, 88), (34, 80), (46, 34), (8, 2), (0, -34)], 34, "#ffc93c", 6)
        pen.draw(oval(0, -86, 20), "#ffc93c", line=6, shade=4)
    return atlas.add("BigIcon_SOON", soon)


SHEETS = {"fog": fog, "atlases_scenes_common_bigicons": big_icons}
for _location, _place in LOCATIONS.items():
    for _name, _make in {
        "ground": ground, "map": small_map, "decals": decals, "meta": meta,
        "obstacles": functools.partial(things, kind="Obstacle", drawings=_place.OBSTACLES, table="ObstacleDefs"),
        "decors": functools.partial(things, kind="Decor", drawings=_place.DECORS, table="DecorDefs")}.items():
        SHEETS[f"scene {_location}: {_name}"] = functools.partial(_make, _location)
