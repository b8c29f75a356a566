"""The sounds of the game, made of a few waves and some noise."""
import array
import math
import pathlib
import random
import wave

from atlas import write_json

RATE = 22050


class Sound:
    def __init__(self, seconds):
        self.samples = array.array("f", bytes(4 * int(seconds * RATE)))

    def tone(self, start, seconds, pitch, volume=0.5, to=None, colour=0.0, attack=0.004, hold=0.0):
        """A note that fades away. It may slide to another pitch; the colour adds overtones."""
        first, count, phase = int(start * RATE), int(seconds * RATE), 0.0
        size, slide = len(self.samples), (to or pitch) / pitch
        for i in range(count):
            part = i / count
            phase += 2 * math.pi * pitch * slide ** part / RATE
            fade = min(1, i / (attack * RATE)) * (1 if part < hold else ((1 - part) / (1 - hold)) ** 2)
            value = math.sin(phase) + colour * math.sin(2 * phase) + colour * colour * math.sin(3 * phase)
            self.samples[(first + i) % size] += volume * fade * value  # a loop's last notes end in its beginning
        return self

    def noise(self, start, seconds, volume=0.5, soft=0.5):
        """Noise that fades away, the softer the duller."""
        dice, first, count, last = random.Random(int(start * 1000) + 7), int(start * RATE), int(seconds * RATE), 0.0
        for i in range(count):
            last += (dice.uniform(-1, 1) - last) * (1 - soft)
            self.samples[(first + i) % len(self.samples)] += volume * (1 - i / count) ** 2 * last
        return self

    def write(self, path):
        with wave.open(str(path), "wb") as file:
            file.setnchannels(1)
            file.setsampwidth(2)
            file.setframerate(RATE)
            clip = (math.tanh(sample) * 32000 for sample in self.samples)
            file.writeframes(array.array("h", map(int, clip)).tobytes())


def evening():
    """Eight calm bars that lead back to their beginning."""
    beat = 60 / 96
    sound = Sound(32 * beat)
    pitch = lambda key: 440 * 2 ** ((key - 69) / 12)
    chords = [(57, 60, 64, 67), (53, 57, 60, 64), (48, 55, 59, 64), (55, 59, 62, 69)] * 2
    melody = {0: 76, 1.5: 79, 3: 81, 6: 79, 8: 76, 9.5: 74, 11: 72, 13: 74, 16: 76, 17.5: 79, 19: 84, 22: 83, 24: 79,
              25.5: 76, 27: 74, 30: 71}
    for bar, chord in enumerate(chords):
        at = bar * 4 * beat
        for i in range(8):
            key = chord[(0, 2, 1, 3, 2, 1, 3, 2)[i]]
            sound.tone(at + i * beat / 2, 0.55, pitch(key), 0.1, colour=0.3)
        for step in (0, 1.5, 2.5):
            sound.tone(at + step * beat, 0.5, pitch(chord[0] - 12), 0.22, colour=0.2)
        for step in range(4):
            sound.noise(at + (step + 0.5) * beat, 0.06, 0.09, 0.1)
            if step % 2 == 0:
                sound.tone(at + step * beat, 0.16, 110, 0.4, to=45)
    for step, key in melody.items():
        sound.tone(step * beat, 1.1, pitch(key), 0.13, colour=0.15, attack=0.02)
    return sound


class Bank:
    def __init__(self, name, events):
        self.name, self.events = name, events

    def write(self, folder):
        place = pathlib.Path(folder, self.name + ".bank")
        place.mkdir(parents=True)
        entries = {}
        for path, (settings, sound) in self.events.items():
            file = path.split("/")[-1].lower() + ".wav"
            sound.write(place / file)
            part = {"file": file, "loop": settings.get("bus") == "bus:/Music"}
            entries[path] = {"bus": "bus:/SFX", **settings, "parts": [part]}
        write_json(place, "bank.json", entries)


def common():
    return Bank("sounds_common", {
        "event:/Player/Steps": ({"volume": 0.35, "space": [3, 12]},
                                Sound(0.12).noise(0, 0.1, 0.9, 0.8).tone(0, 0.07, 130, 0.4, to=70)),
        "event:/Player/Take": ({"volume": 0.5}, Sound(0.4).tone(0, 0.18, 660, 0.4, colour=0.2)
                               .tone(0.07, 0.3, 990, 0.4, colour=0.2)),
        "event:/Enemies/Hit": ({"volume": 0.6, "space": [3, 12]},
                               Sound(0.3).tone(0, 0.25, 210, 0.6, to=70, colour=0.5).noise(0, 0.1, 0.5, 0.5)),
        "event:/UI/Click": ({"volume": 0.5}, Sound(0.08).tone(0, 0.07, 900, 0.5, to=500, colour=0.2))})


def weapons():
    return Bank("sounds_weapons", {"event:/Weapons/Pistol": (
        {"volume": 0.5, "space": [3, 14]}, Sound(0.25).tone(0, 0.2, 900, 0.5, to=160, colour=0.6).noise(0, 0.12, 0.6, 0.3))})


def music():
    return Bank("sounds_music_scenes_1", {"event:/Music/Garden": ({"bus": "bus:/Music"}, evening())})


SHEETS = {"sounds_common": common, "sounds_weapons": weapons, "sounds_music_scenes_1": music}
