"""The pictures of the screens: sticks, buttons, panels and menus. 1 is one unit of the canvas."""
import functools
import math

import cairo

import chests
import icons
import scenes
import symbols
import things
import weapons
import zombies
from atlas import SCREEN, Atlas, Picture, Sprite, fitted
from kelpo import whole_kelpo
from pen import INK, WHITE, blob, box, drawn, mix, oval, placed, poly, rgba, starlike

NIGHT, VIOLET, YELLOW, GREEN, BLUE, RED = "#3a2a66", "#5a45a0", "#ffc93c", "#4fc3a0", "#4f9fe0", "#ff6b5e"


# --- Controls ---

def stick_ring(pen):
    pen.fill(oval(0, 0, 170), INK, 0.35)
    pen.line(oval(0, 0, 166), 8, WHITE, 0.55)
    for turn in range(4):
        pen.c.rotate(math.pi / 2)
        pen.fill(poly([(136, 0), (118, 16), (118, -16)], 4), WHITE, 0.55)


def knob(colour, radius):
    def draw(pen):
        pen.fill(oval(0, -8, radius + 3), INK, 0.5)
        pen.draw(oval(0, 0, radius), colour, line=7, shade=radius * 0.16, light=radius * 0.06)
        pen.fill(oval(-radius * 0.3, radius * 0.5, radius * 0.3, radius * 0.14, 28), WHITE, 0.75)
    return draw


def plate(colour, width=96, height=96, lip=8, r=24):
    """A button or panel that may be stretched between its corners."""
    def draw(pen):
        pen.draw(box(0, 0, width, height, r), mix(colour, INK, 0.45), line=5, shade=0, light=0)
        pen.draw(box(0, lip, width, height, r), colour, line=0, shade=0, light=4)
        pen.line(box(0, 0, width, height, r), 5)
    return draw


def panel(pen):
    pen.fill(box(0, 0, 96, 96, 28), NIGHT, 0.95)
    pen.line(box(4, 4, 92, 92, 24), 3, "#8f7ad6", 0.5)
    pen.line(box(0, 0, 96, 96, 28), 5)


def sheet_of_paper(pen):
    """A panel for long texts: light, with a plain edge."""
    pen.draw(box(0, 0, 96, 96, 28), "#fff4e4", line=5, shade=7, light=0)
    pen.line(box(8, 8, 88, 88, 20), 2.4, "#e0c8b0")


def field(pen):
    pen.fill(box(0, 0, 96, 72, 20), "#241740")
    pen.line(box(0, 0, 96, 72, 20), 5)
    pen.line(box(4, 4, 92, 68, 17), 2.5, "#8f7ad6", 0.6)


def bar(colour):
    def draw(pen):
        pen.fill(box(0, 0, 64, 36, 16), colour)
        pen.fill(box(6, 21, 58, 30, 5), WHITE, 0.35)
    return draw


def bar_back(pen):
    pen.fill(box(0, 0, 72, 44, 20), "#241740")
    pen.line(box(0, 0, 72, 44, 20), 4)


def frame(colour):
    """A frame around the selected item."""
    def draw(pen):
        pen.line(box(8, 8, 92, 92, 28), 14, INK)
        pen.line(box(8, 8, 92, 92, 28), 8, colour)
    return draw


# --- Signs on buttons ---

def icon_shoot(pen):
    pen.line(oval(0, 0, 30), 8, WHITE)
    for turn in range(4):
        pen.c.rotate(math.pi / 2)
        pen.stroke([(20, 0), (44, 0)], 8, WHITE)
    pen.fill(oval(0, 0, 6), WHITE)


def icon_music(pen):
    pen.stroke([(-14, -18), (-14, 26)], 7, WHITE)
    pen.stroke([(20, -10), (20, 34)], 7, WHITE)
    pen.fill(poly([(-17, 18), (-17, 32), (23, 40), (23, 26)], 2), WHITE)
    pen.fill(oval(-23, -20, 12, 9, 20), WHITE)
    pen.fill(oval(11, -12, 12, 9, 20), WHITE)


def weak_signal(pen):
    """The sign for a weak connection: three bars, of which only the first is coloured."""
    for i, colour in enumerate((RED, "#a49cb8", "#a49cb8")):
        pen.draw(box(-34 + i * 24, -28, -14 + i * 24, -4 + i * 16, 4), colour, line=5, shade=0, light=0)


def strokes(*lines, width=9):
    """A sign made of white lines that can be seen on any colour."""
    def draw(pen):
        for more, colour in ((7, INK), (0, WHITE)):
            for line in lines:
                pen.stroke(line, width + more, colour)
    return draw


def sound(is_on):
    waves = [[(16, -10), (21, 0), (16, 10)], [(28, -20), (37, 0), (28, 20)]]
    cross = [[(16, -11), (36, 11)], [(36, -11), (16, 11)]]

    def draw(pen):
        strokes(*(waves if is_on else cross), width=7)(pen)
        pen.draw(poly([(-34, -11), (-20, -11), (4, -30), (4, 30), (-20, 11), (-34, 11)], 3), WHITE, line=4, shade=0)
    return draw


def lock(pen):
    pen.limb([(-15, 2), (-15, 24), (0, 36), (15, 24), (15, 2)], 12, "#b9c8e6", 4)
    pen.draw(box(-27, -32, 27, 8, 7), YELLOW, line=4.4, shade=6)
    pen.fill(oval(0, -9, 5), INK)
    pen.fill(poly([(-3, -9), (3, -9), (5, -22), (-5, -22)]), INK)


def loader(pen):
    for i in range(8):
        a = i * math.pi / 4
        pen.fill(oval(34 * math.cos(a), 34 * math.sin(a), 6 + i * 0.6), INK, 0.5)
        pen.fill(oval(34 * math.cos(a), 34 * math.sin(a), 4 + i * 0.6), WHITE, 0.3 + 0.09 * i)


def badge(pen):
    pen.draw(oval(0, 0, 24), RED, line=4.4, shade=4)


def dusk(pen):
    """Darkens the corners of the screen, over which it is stretched."""
    edges(pen, INK, ((0, 0), (0.5, 0.12), (1, 0.55)))


def hurt(left, right):
    """The red edge on one side of a hurt player's screen. The clear middle is left out to save time."""
    def draw(pen):
        with pen.inside(box(left, 0, right, 180)):
            edges(pen, "#e0203c", ((0, 0), (0.62, 0), (0.85, 0.6), (1, 1)))
    return draw


def edges(pen, colour, steps):
    gradient = cairo.RadialGradient(160, 90, 40, 160, 90, 185)
    for at, alpha in steps:
        gradient.add_color_stop_rgba(at, *rgba(colour, alpha))
    pen.c.set_source(gradient)
    pen.c.rectangle(0, 0, 320, 180)
    pen.c.fill()


def pointing_hand(pressed):
    """A hand with its fingertip at the origin."""
    def draw(pen):
        if pressed:
            for radius, alpha in ((40, 0.5), (60, 0.25)):
                pen.line(oval(0, 0, radius), 7, WHITE, alpha)
        pen.c.rotate(0.3)
        y = -6 if pressed else 0
        pen.draw(blob((-13, y - 4), (0, y + 8), (13, y - 4), (14, -54), (40, -62), (58, -82), (56, -126), (32, -154),
                      (-16, -154), (-40, -118), (-52, -88), (-40, -76), (-18, -92), (-14, -60), bend=0.8), WHITE,
                 line=6, shade=12)
        for x in (16, 34):
            pen.stroke([(x, -62), (x, -84)], 4.4)
        pen.draw(box(-22, -186, 38, -150, 8), RED, line=6, shade=6)
    return draw


# --- Atlases ---

WIDGETS = {  # with the width of the border that isn't stretched
    "panel": (panel, 32), "paper": (sheet_of_paper, 32), "field": (field, 26), "button": (plate(YELLOW), 30),
    "button_green": (plate(GREEN), 30),
    "button_blue": (plate(BLUE), 30), "button_red": (plate(RED), 30), "button_grey": (plate("#a49cb8"), 30),
    "row": (plate(VIOLET, lip=6, r=20), 26),
    "row_own": (plate("#ff9f43", lip=6, r=20), 26), "chip": (plate(GREEN), 30),
    "tile": (plate("#6f5ab8", lip=10, r=28), 34),
    "frame": (frame(YELLOW), 34), "bar_back": (bar_back, 20), "bar_fill": (bar(WHITE), 17),
    "bar_green": (bar(GREEN), 17),
    "bar_yellow": (bar(YELLOW), 17), "bar_red": (bar(RED), 17)}
SIGNS = {
    "icon_music": icon_music, "icon_sound_on": sound(True), "icon_sound_off": sound(False), "icon_lock": lock,
    "icon_loader": loader, "badge": badge,
    "icon_back": strokes([(16, 28), (-14, 0)], [(-14, 0), (16, -28)], width=11),
    "icon_forward": strokes([(-16, 28), (14, 0)], [(14, 0), (-16, -28)], width=11),
    "icon_close": strokes([(-20, 20), (20, -20)], [(20, 20), (-20, -20)], width=11),
    "icon_check": strokes([(-24, 0), (-6, -20)], [(-6, -20), (26, 22)], width=11),
    "icon_plus": strokes([(0, 24), (0, -24)], [(24, 0), (-24, 0)], width=11),
    "icon_edit": strokes([(-22, -22), (12, 12)], [(20, 20), (22, 22)], width=13), "round": knob(YELLOW, 48),
    "round_blue": knob(BLUE, 48), "round_red": knob(RED, 48)}


CONTROLS = {
    "dusk": dusk, "hurt_left": hurt(0, 68), "hurt_right": hurt(252, 320), "stick_ring": stick_ring,
    "stick_grip": knob(YELLOW, 74), "shoot": knob(RED, 92),
    "icon_shoot": icon_shoot, "icon_music": icon_music, "weak_signal": weak_signal,
    "perk_ring": lambda pen: pen.line(oval(0, 0, 74), 9, WHITE, 0.8),
    "perk_wait": lambda pen: pen.fill(oval(0, 0, 66), INK, 0.62),
    "clip": lambda pen: pen.draw(box(0, 0, 22, 10, 3), YELLOW, line=2.6, shade=0)}


def head_up_display():
    return icons.add_to_match(Atlas("atlases_mainhud", SCREEN).fill(CONTROLS).fill(WIDGETS))


def common():
    """The sprites that all screens share. `per_unit` only matters for the van on the map."""
    van = icons.on_round_plate(whole_kelpo, YELLOW, 32)
    return Atlas("atlases_common", SCREEN, per_unit=400).fill(SIGNS).fill(WIDGETS, collector=van)


def tutorial():
    return Atlas("atlases_tutorial", SCREEN).fill(
        Panel=(sheet_of_paper, 32), Hand=pointing_hand(False), Hand_tap=pointing_hand(True))


# --- Pictures of the menus ---

def emblem(pen):
    """The game's emblem: a kelpo in front of a bat and a mallet."""
    pen.draw(starlike(210, 172, 14, 0), RED, line=9, shade=16)
    pen.draw(oval(0, 0, 150), YELLOW, line=7, shade=14)
    placed(weapons.hammer, 0, 0, 4.4, 52, about=(22, 33))(pen)
    placed(weapons.bat, 0, 0, 4.4, 128, about=(26, 33))(pen)
    placed(whole_kelpo, 0, -110, 3.3)(pen)


def letter(pen):
    pen.draw(box(-46, -30, 46, 34, 6), WHITE, line=5, shade=6)
    pen.stroke([(-42, 29), (-2, -4), (2, -4), (42, 29)], 5)
    placed(symbols.heart, 0, -6, 0.34)(pen)


def stall(pen, is_open=True):
    pen.draw(box(-66, -66, 66, 30, 4), "#8f5fc0", line=5, shade=8)
    if is_open:
        pen.draw(box(-50, -26, 50, 22, 3), "#3a2460", line=4, shade=0, light=0)
        placed(whole_kelpo, -20, -24, 0.6)(pen)
        placed(things.health, 22, -28, 0.8)(pen)
    else:
        pen.draw(box(-52, -30, 52, 24, 3), "#b9a0d8", line=4, shade=5)
        for y in range(-22, 22, 9):
            pen.stroke([(-48, y), (48, y)], 2.6, mix("#b9a0d8", INK, 0.4))
        placed(lock, 0, -6, 0.5)(pen)
    pen.draw(box(-74, -38, 74, -24, 4), YELLOW, line=4.4, shade=4)
    for i in range(6):
        x = -78 + i * 26
        pen.draw(blob((x, 62), (x, 28), (x + 13, 16), (x + 26, 28), (x + 26, 62), bend=0.7), (RED, WHITE)[i % 2],
                 line=4.4, shade=0)


def showcase(pen):
    """The heads that players can't wear yet, behind glass."""
    pen.draw(box(-90, -80, 90, 56, 6), "#8f5fc0", line=5, shade=8)
    glass = box(-80, -22, 80, 46, 4)
    pen.draw(glass, "#5a45a0", line=4, shade=0, light=0)
    with pen.inside(glass):
        for x, skin in ((-52, "Robot"), (52, "Rival"), (0, "Pirate")):
            placed(icons.face(skin), x, -14, 0.74, about=(0, 52))(pen)
        pen.fill(glass, INK, 0.3)
        for x, wide in ((-62, 12), (-42, 4), (34, 8)):
            pen.fill(poly([(x, -22), (x + wide, -22), (x + wide + 36, 46), (x + 36, 46)]), WHITE, 0.14)
    pen.line(glass, 4)
    placed(lock, 0, -24, 0.4)(pen)


ENTRIES = {  # the entries of the title screen
    "Battle": symbols.crossed, "Arsenal": placed(weapons.minigun, degrees=20), "Shop": stall,
    "Skins": icons.face("Pirate"), "Chests": chests.closed("Gold"), "Locations": scenes.medal(1, 60),
    "Tutorial": pointing_hand(False), "Feedback": letter}


def title():
    entries = {name: fitted(draw, 120, 120) for name, draw in ENTRIES.items()}
    return Atlas("atlases_titlescreen", SCREEN).fill(entries, Emblem=emblem)


def backdrop(low, high, sign):
    """The background of all menus, with faint signs."""
    mark = Sprite(fitted(sign, 34, 34), 2)

    def draw(pen):
        pen.c.rectangle(0, 0, 960, 540)
        pen.c.clip()
        sky = cairo.LinearGradient(0, 0, 0, 540)
        sky.add_color_stop_rgb(0, *rgba(low)[:3])
        sky.add_color_stop_rgb(1, *rgba(high)[:3])
        pen.c.rectangle(0, 0, 960, 540)
        pen.c.set_source(sky)
        pen.c.fill()
        for row in range(8):
            for column in range(13):
                pen.c.save()
                pen.c.translate(column * 80 + 40 * (row % 2), row * 76 + 6)
                pen.c.rotate(-0.25)
                pen.c.scale(0.5, -0.5)
                pen.c.set_source_surface(mark.surface, mark.x, mark.y)
                pen.c.paint_with_alpha(0.1)
                pen.c.restore()
        pen.glow(480, 300, 460, WHITE, 0.22)
    return draw


def rays(pen):
    """Rays that turn slowly behind a reward."""
    for i in range(16):
        pen.beam(0, 0, i * 22.5, 11.5, 520, WHITE, 0.3)


def backgrounds():
    return Atlas("atlases_backgrounds", SCREEN).fill(
        Menu=backdrop("#6a3f8c", "#3a2a66", whole_kelpo), Rays=rays,
        Chests=backdrop("#a8603f", "#5a2f5a", chests.closed("Simple")),
        Arsenal=backdrop("#2f6a8c", "#2f2f6a", symbols.crossed),
        ClosedStall=placed(functools.partial(stall, is_open=False), size=3), Showcase=placed(showcase, size=3))


NUMERALS = {  # Roman numerals, as strokes around the middle
    1: [[(0, 15), (0, -15)]], 2: [[(x, 15), (x, -15)] for x in (-7, 7)], 3: [[(x, 15), (x, -15)] for x in (-14, 0, 14)],
    4: [[(-18, 15), (-18, -15)], [(-3, 15), (8, -15)], [(8, -15), (19, 15)]]}


def medal(place, colour):
    def draw(pen):
        for side in (-1, 1):
            ribbon = [(side * x, y) for x, y in ((4, -10), (34, -70), (20, -66), (12, -80), (0, -30))]
            pen.draw(poly(ribbon, 2), RED, line=5, shade=4)
        pen.draw(oval(0, 0, 44), colour, line=6, shade=8)
        pen.line(oval(0, 0, 33), 3, WHITE, 0.7)
        strokes(*NUMERALS[place], width=7)(pen)
    return draw


def results():
    """For the results of a match: medals, and a step to stand on."""
    colours = enumerate((YELLOW, "#c8d4e8", "#e0905c", "#9a8fc0"), 1)
    return Atlas("atlases_final", SCREEN).fill(
        {f"Place_{place}": medal(place, colour) for place, colour in colours},
        Step=(plate("#7a5fc8", 220, 90, 0, 14), 24), Cup=fitted(symbols.cup, 190, 190))


def masks():
    return Atlas("atlases_masks", SCREEN).fill(
        Round=lambda pen: pen.fill(oval(0, 0, 128), WHITE), Soft=lambda pen: pen.glow(0, 0, 128, WHITE),
        Box=(lambda pen: pen.fill(box(0, 0, 96, 96, 28), WHITE), 32))


def tips():
    """Pictures that explain the game without words."""
    def pair(left, right):
        return drawn(placed(fitted(left, 90, 90), -60, 0), placed(fitted(right, 90, 90), 60, 0))
    van = icons.on_round_plate(whole_kelpo, YELLOW)
    return Atlas("atlases_tips", SCREEN).fill(
        Kelpos=drawn(placed(fitted(whole_kelpo, 90, 90), -90, 0), placed(symbols.arrow, 0, 0, 0.7),
                     placed(fitted(van, 90, 90), 90, 0)), Zombies=pair(icons.WALKER, symbols.hit),
        Perks=pair(icons.face("Rival"), symbols.snowflake))


def card(pen):
    """The back of the cards that come out of a chest."""
    pen.draw(box(-70, -96, 70, 96, 18), VIOLET, line=6, shade=10)
    pen.line(box(-56, -82, 56, 82, 12), 4, "#9a7ae8")
    placed(whole_kelpo, 0, -48, 1.4)(pen)


def arsenal():
    """Marks on the player's items."""
    return Atlas("atlases_arsenal", SCREEN).fill(
        Lock=lock, Card=card, Chosen=drawn(knob(GREEN, 30), SIGNS["icon_check"]),
        Upgrade=drawn(knob(YELLOW, 30), placed(symbols.arrow, 0, 0, 0.4, 90)))


def running_zombies(pen):
    """Zombies for the loading screen, which appear as the bar fills."""
    for i, build in enumerate(zombies.BUILDS.values()):
        placed(zombies.face(build, wide=i % 2 == 0), i * 96, 0, 1.2, about=(2, 52))(pen)


def preloader():
    return Atlas("atlases_preloader", SCREEN).fill(Zombies=running_zombies, Emblem=placed(emblem, size=1.6))


SHEETS = {
    "atlases_mainhud": head_up_display, "atlases_common": common, "atlases_tutorial": tutorial,
    "atlases_titlescreen": title, "atlases_backgrounds": backgrounds, "atlases_final": results,
    "atlases_masks": masks, "atlases_tips": tips, "atlases_arsenal": arsenal, "atlases_preloader": preloader,
    "textures_loading": lambda: Picture(  # what is shown before anything is loaded
        "textures_loading", placed(backdrop("#6a3f8c", "#3a2a66", whole_kelpo), -480, -270), 960, 540, 2)}
