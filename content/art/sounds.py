"""The sounds, and when they are played: all banks with their events, and the map from game events to sounds.

The game can add the end of an event's path: the name of a weapon or an enemy, or the player's place.
"""
import functools

import numpy as np

from atlas import Text
from synth import RATE, Bank, mix, noise, normalized, swish, tone, voice

# Settings for sounds in space: full volume up to the first distance, silent from the second one on. Players
# see 5 units to each side.
NEAR, FAR, OWN = {"space": [2, 10]}, {"space": [3, 13]}, {"space": [1, 4]}


def one(make, **settings):
    return {"sound": make, "settings": settings}


# --- Weapons: players can tell them apart by their sounds ---

def pew():
    return mix((0, 0.8, tone(0.2, [1700, 620, 210], (1, 0.4, 0.2))), (0, 0.4, noise(0.05, 1500, 9000)))


def boom():
    return mix((0, 1.0, tone(0.4, [190, 60, 38], (1, 0.5))), (0, 0.9, noise(0.45, 120, 3800, power=3)),
               (0, 0.5, noise(0.05, 2000, 10000)))


def pump():
    """The pump of a shotgun."""
    return mix((0, 0.6, noise(0.06, 900, 5000)), (0, 0.3, tone(0.05, [420, 260])),
               (0.16, 0.8, noise(0.07, 600, 4200, seed=2)), (0.16, 0.4, tone(0.06, [330, 190])))


def boom_and_pump():
    """A shot with a shotgun, and the pump after it, which is as loud."""
    return mix((0, 1, normalized(boom(), -24)), (0.3, 1, normalized(pump(), -24)))


def spray():
    """A water sprayer: ten drops a second, and a hiss."""
    return mix(*[(i * 0.1, 1, noise(0.085, 1300, 6000, seed=i, power=1.4)) for i in range(8)],
               *[(i * 0.1, 0.35, tone(0.05, [900 + 130 * (i * 5 % 4), 1500])) for i in range(8)], seconds=0.8)


def drip():
    return mix(*[(t, 0.6, tone(0.07, [700 + 300 * i, 1500 + 200 * i])) for i, t in enumerate((0, 0.13, 0.3))])


def home_run():
    return mix((0, 0.7, swish(0.24, [300, 1100, 500])), (0.15, 1.0, tone(0.12, [980, 760], (1, 0.5, 0.3), power=4)),
               (0.15, 0.8, noise(0.05, 500, 5000)), (0.15, 0.3, tone(0.3, [240, 200], power=4)))


def twang():
    """A crossbow: its string, and a suction cup that sticks."""
    return mix((0, 0.9, tone(0.4, [330, 210, 196], (1, 0.7, 0.5, 0.3), shake=24, power=3)),
               (0, 0.4, noise(0.04, 800, 6000)), (0.26, 0.8, tone(0.09, [260, 900], power=1)))


def whirl():
    """Something that whirls through the air, there and back."""
    beats = 0.5 + 0.5 * np.cos(2 * np.pi * 9 * np.linspace(0, 0.9, int(0.9 * RATE)))
    return swish(0.9, [420, 700, 380], wide=0.3, attack=0.05) * beats ** 2 + 0.3 * tone(0.9, [260, 330, 240]) * beats


def rattle():
    """A minigun: ten shots a second, and its motor."""
    return mix(*[(i * 0.1, 0.9,
                  mix((0, 1, tone(0.08, [420 + 25 * (i % 3), 110], (1, 0.6, 0.3))),
                      (0, 0.7, noise(0.06, 700, 7000, seed=i)))) for i in range(8)],
               (0, 0.16, tone(0.8, 110, (1, 0.8, 0.6, 0.4, 0.3), attack=0, power=0)), seconds=0.8)


def motor(*pitches):
    return lambda: tone(0.5, pitches, (0.6, 0.8, 1, 0.8, 0.6, 0.4, 0.3), attack=0.02, power=0.7)


def squeak():
    """A heavy squeaking mallet. The second part is timed to its blow in the animation."""
    return mix((0, 1.0, swish(0.4, [300, 900], attack=0.02)),
               (0.34, 0.8, tone(0.16, [900, 1500, 1100], (1, 0.6, 0.4), power=1)),
               (0.36, 1.0, tone(0.5, [120, 45], (1, 0.4))), (0.36, 0.5, noise(0.2, 80, 1500)),
               (0.58, 0.4, tone(0.14, [1300, 800], (1, 0.6, 0.4))))


def bubbles():
    dice = np.random.default_rng(5)
    return mix(*[(i * 0.07, 0.7, tone(0.09, [p, p * 2.1], power=1))
                 for i, p in enumerate(dice.uniform(350, 1000, 16))], seconds=1.12)


def last_bubble():
    return mix((0, 0.7, tone(0.12, [400, 1200], power=1)), (0.14, 0.5, noise(0.03, 2000, 9000)))


def hum():
    """A shimmering chord, which can be repeated after a second."""
    t = np.arange(RATE) / RATE
    chord = sum(loud * np.sin(2 * np.pi * pitch * t)
                for pitch, loud in ((220, 1), (330, 0.7), (441, 0.5), (660, 0.3), (1323, 0.12)))
    return chord * (0.8 + 0.2 * np.sin(2 * np.pi * 11 * t)) + 0.06 * np.sign(np.sin(2 * np.pi * 110 * t))


def cool_down():
    return mix((0, 0.5, tone(0.35, [660, 180], (1, 0.5))), (0, 0.3, noise(0.4, 3000, 9000)))


def whoosh():
    """A rocket that is fired and flies away."""
    return mix((0, 1.0, noise(0.8, 200, 3000, attack=0.05, power=1.6)), (0, 0.6, tone(0.25, [90, 60])),
               (0.05, 0.5, tone(0.9, [500, 1500, 900], shake=14, attack=0.2)))


def pfft():
    """Foam that is sprayed under pressure."""
    return mix((0, 0.8, noise(0.3, 700, 5000, attack=0.02, power=1)),
               (0.03, 0.7, tone(0.3, [150, 320, 130], (1, 0.6, 0.3), shake=30)), (0.26, 0.5, tone(0.08, [300, 800])),
               (0.34, 0.4, tone(0.08, [380, 950])))


def shots(fire, loops=False, aim=None, rest=None):
    """The sound event of a weapon. Its parameter is the weapon's state, 0 to 4: taken up, idle, aiming,
    reloading, firing. It is silent until the game triggers the cue."""
    parts = [(0, None, False), (1, rest, False), (2, aim, False), (3, None, False), (4, fire, loops)]
    return {"parts": parts,
            "settings": {**NEAR, "parameter": "WeaponState", "waitsForCue": True, "fadeOut": 0.1, "decibels": -24,
                         "often": not loops}}


WEAPONS = {
    "Pistol": shots(pew), "Shotgun": shots(boom_and_pump), "Sprayer": shots(spray, loops=True, rest=drip),
    "Bat": shots(home_run), "Crossbow": shots(twang), "Boomerang": shots(whirl),
    "Minigun": shots(rattle, loops=True, aim=motor(60, 110), rest=motor(110, 40)), "Hammer": shots(squeak),
    "BubbleGun": shots(bubbles, loops=True, rest=last_bubble), "HeatRay": shots(hum, loops=True, rest=cool_down),
    "RocketLauncher": shots(whoosh), "FoamBlaster": shots(pfft)}


# --- Perks and their effects ---

def sparkle(*pitches, gap=0.07, colour=(1, 0.3), length=0.4):
    return mix(*[(i * gap, 0.6, tone(length, pitch, colour, power=3)) for i, pitch in enumerate(pitches)])


def freeze():
    return mix((0, 0.6, sparkle(2093, 1568, 2349, 1760, 2637, gap=0.045, colour=(1, 0, 0.4), length=0.5)),
               (0, 0.5, noise(0.5, 4000, 12000)))


def crackle():
    """Ice that spreads over a figure."""
    return mix((0, 0.5, noise(0.6, 2500, 9000, attack=0.1)),
               *[(0.07 * i, 0.5, tone(0.06, 1200 + 310 * (i * 4 % 7), power=3)) for i in range(8)])


def splat():
    return mix((0, 0.9, noise(0.2, 200, 2200, power=1)), (0, 0.7, tone(0.16, [320, 90])),
               (0.2, 0.5, tone(0.1, [200, 480])), (0.32, 0.4, tone(0.1, [260, 560])))


def grow():
    return mix(*[(i * 0.05, 0.6, tone(0.14, [180 + 50 * i, 300 + 70 * i], (1, 0.5, 0.3))) for i in range(7)],
               (0, 0.4, noise(0.4, 300, 2500)))


def fire(seconds=0.7):
    return lambda: mix((0, 0.8, noise(seconds, 150, 1800, attack=0.08)),
                       *[(0.05 + 0.09 * i, 0.6, noise(0.03, 1500, 8000, seed=i)) for i in range(int(seconds * 9))])


def murmur(make, *pitches):
    """A quiet loop of two seconds under everything else."""
    return lambda: mix(*[(i * 2 / len(pitches), 0.5, make(pitch)) for i, pitch in enumerate(pitches)], seconds=2)


def soft(pitch):
    return tone(1.2, pitch, (1, 0.3), attack=0.2, power=1)


EFFECTS = {
    "Bait_On": lambda: mix((0, 0.7, noise(0.4, 3000, 9000, attack=0.05)), (0, 0.6, sparkle(392, 466, 554, gap=0.09))),
    "Bait_Off": lambda: sparkle(554, 466, 392), "Freeze_On": freeze,
    "Freeze_Off": lambda: mix(*[(i * 0.03, 0.6, tone(0.12, 1900 + 370 * (i * 3 % 5), power=3)) for i in range(7)],
                              (0, 0.7, noise(0.12, 2500, 11000))), "Ink_On": splat,
    "Ink_Off": lambda: mix((0, 0.6, tone(0.2, [500, 1300])), (0.1, 0.4, noise(0.2, 2000, 8000))),
    "Shield_On": lambda: mix((0, 0.6, tone(0.6, [330, 660], (1, 0.4, 0.2), attack=0.05)),
                             (0.1, 0.4, sparkle(988, 1319, 1976))),
    "Shield_Off": lambda: tone(0.5, [660, 300], (1, 0.4, 0.2)),
    "Stun_On": lambda: sparkle(1319, 1175, 1319, 1175, 1319, gap=0.1, length=0.2)}
EFFECT_LOOPS = {"Bait_Loop": murmur(soft, 196, 208, 196, 185), "Freeze_Loop": murmur(soft, 1568, 1976, 1760, 2093),
                "Ink_Loop": murmur(soft, 220, 262, 208, 247)}
SKILLS_ON = {"FirePuddle": fire(), "FrostPuddle": crackle, "Wall": grow,
             "Magnet": lambda: tone(0.7, [110, 440, 330], (1, 0.8, 0.5, 0.3), shake=17, attack=0.05)}
SKILLS_OFF = {"FirePuddle": lambda: noise(0.5, 1300, 6000), "FrostPuddle": lambda: sparkle(2637, 2093, 1568),
              "Wall": lambda: mix(*[(i * 0.05, 0.6, tone(0.12, [420 - 40 * i, 200 - 15 * i])) for i in range(6)])}


# --- Zombies ---

def groan(pitches, vowels, seconds, rough=0.12):
    return lambda: voice(seconds, pitches, vowels, rough)


def mutter():
    """A zombie's voice when it appears. It doesn't loop, as there are many zombies."""
    return mix((0, 1, voice(1.3, [105, 120, 82], "moa", 0.1)),
               (1.0, 0.5, voice(0.9, [92, 80, 98], "mua", 0.14, seed=2)))


def quake():
    return mix((0, 0.6, voice(0.6, [130, 220], "oa", 0.1)), (0.56, 1, tone(0.7, [150, 55], (1, 0.7, 0.4))),
               (0.56, 0.7, noise(0.6, 120, 1400)))


ZOMBIES = {
    "Voice": one(mutter, decibels=-31, space=[2, 8], fadeOut=0.3),
    "ZombieAttack": one(groan([140, 210, 110], "aea", 0.5)),
    "ZombieDeath": one(lambda: mix((0, 0.8, voice(0.45, [190, 90], "ao", 0.12)), (0.12, 0.9, splat()))),
    "FatAttack": one(quake, decibels=-25, atOnce=2),
    "FatDeath": one(lambda: mix((0, 0.9, voice(0.8, [100, 140, 50], "aou", 0.1)), (0.4, 1, boom())), decibels=-25),
    "BlackAttack": one(lambda: mix((0, 0.8, swish(0.5, [900, 2200, 500])),
                                   (0, 0.6, voice(0.5, [300, 420, 260], "ie", 0.2)))),
    "BlackDeath": one(lambda: mix((0, 0.8, voice(1.0, [420, 260, 70], "iau", 0.2)),
                                  (0, 0.5, noise(0.9, 200, 2500, attack=0.2))))}


# --- Heroes and what they do ---

def steps():
    """Four different steps."""
    return mix(*[(i * 0.21, 1,
                  mix((0, 0.9, noise(0.09, 120 + 60 * i % 100, 1300, seed=i)),
                      (0, 0.6, tone(0.07, [130 + 12 * (i % 2), 70])))) for i in range(4)], seconds=0.84)


def heartbeat():
    """A heartbeat, high enough for the speakers of a laptop."""
    return mix(*[(t, 1, tone(0.2, [110, 70], (0.5, 0.8, 1, 0.8, 0.6, 0.4), power=1.3)) for t in (0, 0.22, 0.75, 0.97)])


HEROES = {
    "Steps": one(steps, loop=True, decibels=-33, space=[2, 9], fadeOut=0.05),
    "Hurt": one(lambda: voice(0.22, [420, 300], "ao", 0.02), often=True, decibels=-24, space=[1, 6]),
    "LowHealth": one(heartbeat, decibels=-20, atOnce=1, space=[2.5, 3.5]),
    "Died": one(lambda: mix((0, 0.8, voice(0.7, [480, 360, 180], "aou")),
                            (0.4, 0.5, sparkle(392, 311, 262, gap=0.13)))),
    "Delivers": one(lambda: mix((0, 0.8, tone(0.1, [330, 140], (1, 0.4))),
                                (0.04, 0.6, sparkle(1568, colour=(1, 0, 0.5, 0, 0.2))))),
    "Appears": one(lambda: mix((0, 0.6, swish(0.4, [300, 1400])), (0.25, 0.6, sparkle(659, 988)))),
    "Taunt": one(lambda: voice(0.5, [330, 440, 420, 330], "eaea")),
    "Empty": one(lambda: mix((0, 0.7, noise(0.03, 2000, 8000)), (0.07, 0.5, noise(0.03, 1200, 5000))), **OWN),
    "Scared": one(lambda: voice(0.7, [380, 620, 520], "iia", 0.05)),
    "Frozen": one(lambda: voice(0.8, [300, 310, 290], "uiui", 0.2)),
    "Annoyed": one(lambda: voice(0.5, [260, 320, 210], "ue"))}
PICKUPS = {"Kelpo": lambda: sparkle(880, 1319, gap=0.06, length=0.25),
           "Health": lambda: sparkle(523, 659, 784, gap=0.08), "Ammo": pump,
           "Weapon": lambda: mix((0, 0.8, pump()), (0.2, 0.6, sparkle(659, 988, 1319)))}


# --- The match, and the menus ---

def press(*pitches):
    return lambda: mix((0, 0.7, tone(0.09, pitches, (1, 0.3), power=3)), (0, 0.25, noise(0.02, 1500, 7000)))


def suction():
    return mix((0, 0.8, swish(0.9, [260, 520, 260], wide=0.4, attack=0.3, power=0.4)),
               (0, 0.25, tone(1, 130, (1, 0.5, 0.3), attack=0.3, power=0.5)), seconds=0.9)


def change():
    """Another weapon is taken from the back: a swish and a click."""
    return mix((0, 0.6, swish(0.14, [500, 1100], attack=0.01)), (0.1, 0.6, noise(0.04, 900, 4000)),
               (0.1, 0.4, tone(0.07, [520, 390], (1, 0.5))))


AFTER_WHISTLE = 0.45  # seconds


def whistle():
    """The whistle at the end of a match."""
    blown = {"attack": 0.015, "power": 1, "hold": 0.85}
    return mix((0, 0.6, tone(0.5, 2150, (1, 0.15), shake=28, **blown)), (0, 0.5, tone(0.5, 2300, shake=28, **blown)),
               (0, 0.1, noise(0.5, 2000, 7000, **blown)))


def whistle_then(tune):
    """The whistle is louder than the tune, so that it is heard over the music of the match."""
    return one(lambda: mix((0, 1, normalized(whistle(), -19)), (AFTER_WHISTLE, 1, normalized(tune(), -23))),
               decibels=-19)


MATCH = {
    # The first second is counted for a moment only, so its tone covers the next one.
    "Countdown": one(lambda: tone(0.25, 523, (1, 0.4, 0.2), power=3), atOnce=1),
    # Begins with the last second of the countdown; the high tone comes when players can walk.
    "Start": one(lambda: mix((0, 1, tone(0.25, 523, (1, 0.4, 0.2), power=3)),
                             (0.9, 1, tone(0.8, 1047, (1, 0.5, 0.3), power=1.5)))),
    "Good": whistle_then(lambda: sparkle(523, 659, 784, 1047, 1319, gap=0.1, colour=(1, 0.5, 0.3), length=0.7)),
    "Bad": whistle_then(lambda: sparkle(440, 415, 392, 330, gap=0.16, colour=(1, 0.5), length=0.6)),
    "WeaponChange": one(change, decibels=-25),
    "Collector": one(suction, loop=True, decibels=-28, fadeOut=0.3, **NEAR)}
BUTTONS = {"Click": press(900, 600), "Back": press(600, 420),
           "Battle": lambda: mix((0, 0.8, press(500, 900)()), (0.05, 0.6, sparkle(523, 784, 1047))),
           "Select": lambda: sparkle(784, 1175, length=0.2),
           "Upgrade": lambda: sparkle(523, 659, 784, 1047, gap=0.05)}
CHESTS = {
    "Appear": lambda size: mix((0, 0.6, swish(0.3, [900, 300])), (0.24, 1, tone(0.3, [170 / size, 60], (1, 0.5))),
                               (0.24, 0.6, noise(0.2, 100, 2000))),
    "Open": lambda size: mix((0, 0.5, noise(0.08, 900, 5000)),
                             (0.08, 0.5, tone(0.35, [220, 330], (1, 0.7, 0.5, 0.4), shake=28)),
                             (0.3, 0.7, sparkle(523 * size, 659 * size, 784 * size, 1047 * size))),
    "Loot": lambda size: sparkle(784 * size, 1175 * size),
    "Final": lambda size: sparkle(523, 659, 784, 1047, 1047 * size, gap=0.09, length=0.8)}
STICKERS = {"hello": ([300, 420, 360], "ao"), "laugh": ([380, 480, 380, 480, 360], "eaeaea"),
            "angry": ([200, 170, 230], "ueu"), "cry": ([460, 520, 300], "uau"), "cool": ([240, 200], "eu"),
            "sleep": ([140, 120, 150], "omu")}


def reaction(*how):
    return lambda: mix((AFTER_WHISTLE, 1, voice(*how)))


REACTIONS = {  # the heroes' reactions to their place in a match
    "1": reaction(1.1, [330, 560, 500, 620], "eaea"), "2": reaction(0.7, [330, 480, 420], "eae"),
    "3": reaction(0.6, [300, 340, 260], "mea"), "4": reaction(1.0, [300, 240, 170], "aou")}


# --- Banks ---

def events_in(folder, table, **settings):
    """Makes a folder's events from a table. A plain function is a sound without settings of its own."""
    events = {f"event:/{folder}/{name}": it if isinstance(it, dict) else one(it) for name, it in table.items()}
    return {path: {**it, "settings": {**settings, **it["settings"]}} for path, it in events.items()}


def chest(name, size):
    """The sounds of a chest; `size` multiplies the pitch, which is higher for better chests."""
    steps = {f"{name}Chest_{step}": functools.partial(make, size) for step, make in CHESTS.items()}
    sleep = murmur(soft, 392 * size, 523 * size, 494 * size, 440 * size)
    idle = one(sleep, loop=True, decibels=-32, fadeOut=0.2)
    return events_in(f"Chests/{name}", {**steps, f"{name}Chest_Idle": idle}, decibels=-20)


BANKS = {
    "weapons": events_in("Weapons", {f"{name}_Attack": it for name, it in WEAPONS.items()}),
    "perks": {**events_in("Effects", EFFECTS, decibels=-25, **FAR),
              **events_in("SkillsOn", SKILLS_ON, decibels=-25, **FAR),
              **events_in("SkillsOff", SKILLS_OFF, decibels=-25, **FAR)},
    "zombies_simple": events_in("Zombies", ZOMBIES, decibels=-27, often=True, space=[1.5, 7]),
    "ingameevent": {**events_in("Match", MATCH),
                    **events_in("Pickups", PICKUPS, decibels=-26, often=True, space=[1, 6]),
                    **events_in("EffectLoops", EFFECT_LOOPS, loop=True, decibels=-29, fadeOut=0.4)},
    "heroreaction": events_in("Heroes", HEROES, decibels=-26, **NEAR),
    "matchresultplayerreaction": events_in("Reactions", REACTIONS),
    "buttons": events_in("Buttons", BUTTONS, decibels=-24),
    "stickers": events_in("Stickers", {name: functools.partial(voice, 0.7, *how) for name, how in STICKERS.items()},
                          decibels=-24),
    "meta_chests": {**chest("Simple", 1.0), **chest("Gold", 1.12), **chest("Black", 1.26)},
    "master": {"event:/Silence": one(lambda: np.zeros(4410))},
    "music_videotutorial": {"event:/Music/Lesson": one(lambda: np.zeros(4410))}}  # is loaded, never played

# --- The map from game events to sounds ---

FLAT, PLACED, CARRIED, MUSIC = "OneShot2D", "OneShot3D", "OneShot3DAttached", "BackgroundMusic"
SOUND_OF_EVENT = {  # event: (path, kind); if the path ends with / or _, the game event adds the rest
    "BattleMusic": ("Music/Arena_", MUSIC), "MusicInMeta": ("Music/Menu", MUSIC),
    "MatchResultMusic": ("Music/Result_", MUSIC), "MatchResultPlayerReaction": ("Reactions/", FLAT),
    "MatchResultGood": ("Match/Good", FLAT), "MatchResultBad": ("Match/Bad", FLAT),
    "MatchStartCountdownChanged": ("Match/Countdown", FLAT), "MatchStartCountdownZero": ("Match/Start", FLAT),
    "WeaponChanged": ("Match/WeaponChange", FLAT), "WeaponAttackLoop": ("Weapons/", "Loop3DAttached"),
    "CollectorActive": ("Match/Collector", "Loop3D"), "EnemyVoice": ("Zombies/Voice", "Loop3DAttached"),
    "EnemyAttack": ("Zombies/", PLACED), "EnemyDeath": ("Zombies/", PLACED),
    "PlayerFootsteps": ("Heroes/Steps", "Loop3DAttached"), "PlayerDamaged": ("Heroes/Hurt", PLACED),
    "PlayerLowHP": ("Heroes/LowHealth", PLACED), "PlayerDied": ("Heroes/Died", PLACED),
    "PlayerKelpoCollected": ("Heroes/Delivers", PLACED), "PlayerSpawn": ("Heroes/Appears", PLACED),
    "PlayerTaunt": ("Heroes/Taunt", PLACED), "PlayerNoAmmo": ("Heroes/Empty", PLACED),
    "PlayerPickup": ("Pickups/", PLACED), "PlayerAffectActivate": ("Effects/", CARRIED),
    "PlayerAffectDeactivate": ("Effects/", CARRIED), "PlayerAffectReaction": ("Heroes/", CARRIED),
    "PlayerAffectLoop": ("EffectLoops/", "Loop2D"), "SkillActivate": ("SkillsOn/", PLACED),
    "SkillDeactivate": ("SkillsOff/", PLACED), "OpenChests": ("Chests/", FLAT), "OpenChestLoop": ("Chests/", "Loop2D"),
    "StickerShown": ("Stickers/", FLAT), "BackButtonClick": ("Buttons/Back", FLAT),
    "BattleButtonClick": ("Buttons/Battle", FLAT)}
for _name in ("Forward", "Standard", "Unknown", "ShareFeedback", "MatchmakingExit"):
    SOUND_OF_EVENT[f"{_name}ButtonClick"] = "Buttons/Click", FLAT
for _item in ("BackPack", "Perk", "StandardWeapon", "UltimateWeapon"):
    for _action in ("Select", "Upgrade"):
        SOUND_OF_EVENT[f"{_item}{_action}ButtonClick"] = f"Buttons/{_action}", FLAT


def sound_map():
    def entry(name, path, kind):
        return {"AudioEventId": f"event:/{path}", "AudioEventType": kind, "HasPathPostfix": path[-1] in "/_",
                "GameEventType": f"Game.Client.Plinth.GameViewEvents.GameViewEvent{name}"}
    events = [entry(name, *heard) for name, heard in SOUND_OF_EVENT.items()]
    return Text("sounds_audioeventmapperconfig.json", {"MaintenanceDelay": 60, "Events": events})


SHEETS = {f"sounds_{name}": functools.partial(Bank, f"sounds_{name}", events) for name, events in BANKS.items()}
SHEETS["sounds_audioeventmapperconfig"] = sound_map
