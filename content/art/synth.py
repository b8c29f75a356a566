"""Sounds made of a few waves and some noise. A sound is an array of samples between -1 and 1."""
import pathlib
import subprocess
import tempfile
import wave

import numpy as np

from atlas import write_json

RATE = 44100


def clock(seconds):
    return np.arange(int(seconds * RATE)) / RATE


def curve(seconds, points):
    """Interpolates linearly between evenly spaced points; `glide` does so by ratios, for pitches."""
    points = np.atleast_1d(np.asarray(points, float))
    return np.interp(np.linspace(0, len(points) - 1, int(seconds * RATE)), np.arange(len(points)), points)


def glide(seconds, pitches):
    return np.exp(curve(seconds, np.log(np.atleast_1d(pitches))))


def fade(samples, attack=0.003, power=2.0, hold=0.0):
    """Fades a sound in and out; `hold` is the part of it that passes before it begins to fade out."""
    part = np.linspace(0, 1, len(samples))
    end = np.clip((1 - part) / max(1 - hold, 1e-6), 0, 1) ** power
    return samples * end * np.clip(np.arange(len(samples)) / max(attack * RATE, 1e-3), 0, 1)


def tone(seconds, pitch, colour=(1,), shake=0.0, attack=0.003, power=2.0, hold=0.0):
    """A note, or a slide through several pitches. `colour` has the loudness of its overtones; `shake` is a
    vibrato, in times a second."""
    pitches = glide(seconds, pitch)
    if shake:
        pitches = pitches * (1 + 0.025 * np.sin(2 * np.pi * shake * clock(seconds)))
    phase = 2 * np.pi * np.cumsum(pitches) / RATE
    return fade(sum(loud * np.sin((i + 1) * phase) for i, loud in enumerate(colour)), attack, power, hold)


def band_pass(count, low, high):
    """The gain for each frequency of a spectrum: a band-pass filter with soft edges."""
    pitches = np.maximum(np.fft.rfftfreq(count, 1 / RATE), 1)
    return 1 / np.sqrt((1 + (low / pitches) ** 4) * (1 + (pitches / high) ** 4))


def band(samples, low, high):
    return np.fft.irfft(np.fft.rfft(samples) * band_pass(len(samples), low, high), len(samples))


def noise(seconds, low=60, high=12000, attack=0.002, power=2.0, hold=0.0, seed=1):
    samples = band(np.random.default_rng(seed).uniform(-1, 1, int(seconds * RATE)), low, high)
    return fade(samples / np.abs(samples).max(), attack, power, hold)


def swish(seconds, pitches, wide=0.5, seed=1, **more):
    """Moving air: a narrow band of noise that slides through some pitches."""
    slow = np.random.default_rng(seed).normal(size=int(seconds * RATE))
    around = band(slow, 1, 400 * wide)
    around /= np.abs(around).max()
    return fade(around * np.sin(2 * np.pi * np.cumsum(glide(seconds, pitches)) / RATE),
                **{"attack": 0.3 * seconds, **more})


VOWELS = {"a": (800, 1250, 2700), "e": (480, 1900, 2600), "i": (300, 2300, 3000), "o": (480, 850, 2600),
          "u": (320, 720, 2300), "m": (220, 900, 2200)}


def voice(seconds, pitches, vowels, rough=0.0, seed=1, **more):
    """A voice that speaks vowels, without words."""
    pitch = glide(seconds, pitches)
    if rough:
        pitch = pitch * (1 + rough * band(np.random.default_rng(seed).normal(size=len(pitch)), 20, 90) * 8)
    formants = [curve(seconds, [VOWELS[vowel][i] for vowel in vowels]) for i in range(3)]
    phase, samples = 2 * np.pi * np.cumsum(pitch) / RATE, 0
    for overtone in range(1, int(min(48, 5000 / pitch.min()))):
        at = pitch * overtone
        loud = sum(gain / (1 + ((at - formant) / (90 + 40 * i)) ** 2)
                   for i, (formant, gain) in enumerate(zip(formants, (1, 0.6, 0.25))))
        samples = samples + (loud + 0.02) * np.sin(overtone * phase)
    return fade(samples / np.abs(samples).max(), **{"attack": 0.03, "power": 1.2, "hold": 0.5, **more})


def add_at(whole, start, samples):
    """Adds samples at a time. What would go beyond the end is added at the beginning."""
    first = int(start * RATE) % len(whole)
    now, later_on = samples[:len(whole) - first], samples[len(whole) - first:len(whole)]
    whole[first:first + len(now)] += now
    whole[:len(later_on)] += later_on


def mix(*layers, seconds=None):
    """Mixes layers of (start, loudness, samples). With a length, the result is a loop."""
    whole = np.zeros(int((seconds or max(start + len(samples) / RATE for start, _, samples in layers)) * RATE) + 1)
    for start, loud, samples in layers:
        add_at(whole, start, loud * samples)
    return whole


# --- Loudness ---

def loudness(samples):
    """The loudness of the loudest 0.4 seconds, weighted as ears do, in decibels relative to full scale."""
    samples = np.atleast_2d(samples.T).T
    pitches = np.fft.rfftfreq(len(samples), 1 / RATE)
    gain = (pitches / 70) ** 2 / (1 + (pitches / 70) ** 2) * (1 + 0.58 / (1 + (1500 / np.maximum(pitches, 1)) ** 4))
    heard = np.fft.irfft(np.fft.rfft(samples, axis=0) * gain[:, None], len(samples), axis=0)
    power = np.cumsum(np.concatenate([[0], (heard ** 2).sum(axis=1)]))
    window = int(0.4 * RATE)
    steps = np.arange(0, max(len(samples) - window, 0) + 1, RATE // 10)
    return 10 * np.log10(max((power[np.minimum(steps + window, len(samples))] - power[steps]).max() / window, 1e-12))


def normalized(samples, decibels):
    """Brings samples to a loudness. Peaks are compressed, not cut off."""
    samples = samples * 10 ** ((decibels - loudness(samples)) / 20)
    peaks = np.abs(samples)
    return np.where(peaks < 0.6, samples, np.sign(samples) * (0.6 + 0.38 * np.tanh((peaks - 0.6) / 0.38)))


def takes(samples, is_often):
    """Returns the takes of a sound by the endings of their file names. A sound that is heard often has
    several, with different pitches."""
    def at(pitch):
        return np.interp(np.arange(0, len(samples) - 1, pitch), np.arange(len(samples)), samples)
    return {"": samples, "_high": at(1.06), "_low": at(0.94)} if is_often else {"": samples}


# --- Banks ---

class Bank:
    """A sound bank, which the game loads as one resource. Its sounds are made when it is written.

    An event is one sound, or a list of (from, sound, loops), from which a parameter chooses.
    """

    def __init__(self, name, events, **settings):
        self.name, self.events, self.settings = name, events, settings

    def write(self, folder):
        place = pathlib.Path(folder, f"{self.name}.group", f"{self.name.removeprefix('sounds_')}.bank")
        place.mkdir(parents=True)
        entries = {}
        for path, event in self.events.items():
            settings = {"bus": "bus:/SFX", **self.settings, **(event.get("settings", {}))}
            decibels, loops = settings.pop("decibels", -23), settings.pop("loop", False)
            is_often = settings.pop("often", False)
            parts = []
            for start, make, goes_on in event.get("parts", [(0, event.get("sound"), loops)]):
                part = {"from": start} if start else {}
                if make:
                    name = f"{path.removeprefix('event:/').replace('/', '_')}{start or ''}".lower()
                    files = {f"{name}{end}.ogg": samples for end, samples in takes(make(), is_often).items()}
                    for file, samples in files.items():
                        encode(normalized(samples, decibels), place / file)
                    part |= {"file": list(files), "loop": goes_on}
                parts.append(part)
            entries[path] = {**settings, "parts": parts}
        write_json(place, "bank.json", entries)


def encode(samples, path):
    samples = np.atleast_2d(samples.T).T
    with tempfile.NamedTemporaryFile(suffix=".wav") as plain:
        with wave.open(plain, "wb") as file:
            file.setnchannels(samples.shape[1])
            file.setsampwidth(2)
            file.setframerate(RATE)
            file.writeframes((samples * 32767).astype("<i2").tobytes())
        plain.flush()
        subprocess.run(["oggenc", "--quiet", "--serial", "1", "--quality", "3", "--output", path, plain.name],
                       check=True)
