"""The music. A piece is written as a list of sections; each has chords, a tune and a band.

In a tune each sign is half a beat: a degree of the scale, with ' or , behind it for the octave above or
below, - to hold the last note, and . for a rest. All music is soft, since players may hear it for an hour.
"""
import functools
import itertools

import numpy as np

from synth import RATE, Bank, add_at, band, band_pass, fade, noise, tone

MAJOR, MINOR, DORIAN = (0, 2, 4, 5, 7, 9, 11), (0, 2, 3, 5, 7, 8, 10), (0, 2, 3, 5, 7, 9, 10)


# --- Instruments: functions of a length and a pitch ---

def kalimba(seconds, pitch):
    return tone(1.4, pitch, (1, 0, 0.16, 0, 0, 0.06), power=4)


def marimba(seconds, pitch):
    return tone(0.7, pitch, (1, 0, 0, 0.22), power=4)


def pluck(seconds, pitch):
    return tone(1.1, pitch, (1, 0.5, 0.3, 0.16, 0.08), power=5)


def flute(seconds, pitch):
    return tone(seconds + 0.15, pitch, (1, 0.22, 0.05), shake=5, attack=0.07, power=1, hold=0.7) * 0.8


def reeds(seconds, pitch):
    """An accordion: two reeds that are slightly out of tune with each other."""
    return 0.4 * sum(tone(seconds + 0.08, pitch * detune, (1, 0.6, 0.5, 0.3, 0.2, 0.1), attack=0.05, power=0.8,
                          hold=0.8) for detune in (0.997, 1.004))


def organ(seconds, pitch):
    return 0.5 * tone(seconds + 0.04, pitch, (1, 0.6, 0.2, 0.4, 0, 0.1, 0, 0.2), shake=6, attack=0.015, power=0.5,
                      hold=0.9)


def pad(seconds, pitch):
    return 0.4 * sum(tone(seconds + 0.6, pitch * detune, (1, 0.3, 0.12), attack=0.5, power=1, hold=0.6)
                     for detune in (0.996, 1, 1.005))


def bass(seconds, pitch):
    return 0.75 * tone(min(seconds, 0.8) + 0.1, pitch, (1, 0.6, 0.4, 0.2, 0.1), attack=0.008, power=1.5, hold=0.2)


def kick(*_):
    return tone(0.2, [120, 50, 42], power=2)


def brush(*_):
    return noise(0.13, 1500, 7000, attack=0.01, power=2)


def shaker(*_):
    return noise(0.06, 5000, 11000, attack=0.015, power=1.5)


def wood(*_):
    return tone(0.07, [880, 820], (1, 0.3), power=4)


@functools.cache
def note(instrument, seconds, pitch):
    """Makes a note. It's cached, as the same notes are played often."""
    return instrument(seconds, pitch)


def parse_notes(line):
    """Yields the position, the sign and the length of each note."""
    signs = line.replace("|", " ").split()
    for i, sign in enumerate(signs):
        if sign not in (".", "-"):
            held = itertools.takewhile(lambda other: other == "-", signs[i + 1:])
            yield i, sign, 1 + len(list(held))


class Piece:
    """A piece of music. `tempo` is in beats per minute, `key` is the MIDI number of the scale's first note, `form`
    names the sections in the order in which they are played, and `beats` is their number in a bar."""

    def __init__(self, tempo, key, scale, form, sections, beats=4, room=0.25, swing=0.0):
        self.tempo, self.key, self.scale, self.form, self.sections = tempo, key, scale, form, sections
        self.beats, self.room, self.swing = beats, room, swing

    def pitch(self, degree, octave=0):
        step = degree - 1
        return 440 * 2 ** ((self.key + self.scale[step % 7] + 12 * (step // 7 + octave) - 69) / 12)

    def play(self):
        """Returns both channels. The end of the last notes is mixed into the beginning, so that the piece can
        be repeated."""
        # The number of samples has only small prime factors, so that the Fourier transform is fast.
        beat = 2 * round(30 / self.tempo * RATE / 100) * 100 / RATE
        bars = sum(len(self.sections[name]["chords"].split()) for name in self.form)
        self.left, self.right = np.zeros((2, round(bars * self.beats * beat * RATE)))
        self.dice, bar = np.random.default_rng(3), 0
        for name in self.form:
            section = self.sections[name]
            chords = [int(chord) for chord in section["chords"].split()]
            if "tune" in section:
                self.sing(section, bar * self.beats * beat, beat)
            for chord in chords:
                self.accompany(section, chord, bar * self.beats * beat, beat)
                bar += 1
        return self.add_reverb()

    def sing(self, section, start, beat):
        for i, sign, length in parse_notes(section["tune"]):
            octave = sign.count("'") - sign.count(",") + section.get("high", 1)
            samples = note(section.get("voice", kalimba), length * beat / 2, self.pitch(int(sign[0]), octave))
            self.add(start + self.swing_delay(i * beat / 2, beat), samples, section.get("loud", 0.3), 0.1)

    def accompany(self, section, chord, start, beat):
        """Each instrument has a pattern: 1, 3, 5, 8 are notes of the chord, x is a stroke."""
        for instrument, octave, loud, side, pattern in section["band"]:
            for i, sign, length in parse_notes(pattern):
                pitch = 0 if sign == "x" else self.pitch(chord + int(sign) - 1, octave)
                soft = loud * self.dice.uniform(0.8, 1)
                self.add(start + self.swing_delay(i * beat / 2, beat), note(instrument, length * beat / 2, pitch),
                         soft, side)

    def swing_delay(self, time, beat):
        """Notes off the beat are played a little later (swing), and all of them slightly inexactly."""
        is_off = round(time / (beat / 2)) % 2
        return time + is_off * self.swing * beat + self.dice.uniform(0, 0.006)

    def add(self, start, samples, loud, side):
        add_at(self.left, start, loud * (1 - side) * samples)
        add_at(self.right, start, loud * (1 + side) * samples)

    def add_reverb(self):
        """Adds the reverberation of a room."""
        count, channels = len(self.left), []
        through = band_pass(count, 45, 9000)
        for seed, dry in ((1, self.left), (2, self.right)):
            echo = band(fade(np.random.default_rng(seed).normal(size=int(1.6 * RATE)), 0.01, power=5), 250, 4500)
            echo *= self.room / np.sqrt((echo ** 2).sum())
            channels.append(np.fft.irfft(np.fft.rfft(dry) * (1 + np.fft.rfft(echo, count)) * through, count))
        return np.stack(channels, axis=1)


# --- The pieces ---

CALM = [(bass, -2, 0.3, 0, "1 - - - . . 5 -"), (pluck, 0, 0.1, -0.3, ". 3 5 8 . 5 3 5"),
        (pad, -1, 0.05, 0.2, "1 - - - - - - -"), (pad, -1, 0.04, -0.2, "5 - - - - - - -")]
BRUSHES = [(kick, 0, 0.3, 0, "x . . . x . . ."), (brush, 0, 0.1, 0.1, ". . x . . . x ."),
           (shaker, 0, 0.05, -0.3, "x x x x x x x x")]

MENU = Piece(88, 53, MAJOR, "ABACDB",
             {
                 "A": {"chords": "1 6 4 5", "band": CALM + BRUSHES,
                       "tune": "5 - 3 5 6 - 5 . | 3 - 1 3 5 - . . | 6 - 4 6 1' - 6 . | 5 - - . 2 3 5 ."},
                 "B": {"chords": "4 5 3 6", "band": CALM + BRUSHES, "voice": flute, "loud": 0.16, "high": 0,
                       "tune": "1' - - 6 - - 4 - | 2' - - 7 - - 5 - | 7 - 5 - 3 - 5 7 | 1' - - - - - . ."},
                 "C": {"chords": "2 5 1 6", "band": CALM,
                       "tune": "4 . 6 . 1' . . . | 7 . 5 . 2 . . . | 3 . 5 . 1' . . . | . . . . . . . ."},
                 "D": {"chords": "4 4 1 5", "band": CALM + BRUSHES[:1]}}, swing=0.06)

GARDEN = Piece(100, 57, MINOR, "ABACABDC",
               {
                   "A": {"chords": "1 6 3 7", "voice": marimba,
                         "band": [(marimba, 0, 0.15, -0.25, "1 . 5 3 . 5 3 ."),
                                  (bass, -2, 0.34, 0, "1 - . 1 - . 5 -"), *BRUSHES],
                         "tune": "5 - . 3' . 2' - . | 1' - . 5 . . . . | 3' - . 5 . 3' 2' . | 7 - - . . . . ."},
                   "B": {"chords": "4 1 5 1", "voice": flute, "loud": 0.15, "high": 0,
                         "band": [(marimba, 0, 0.14, -0.25, "1 5 3 5 8 5 3 5"),
                                  (bass, -2, 0.32, 0, "1 - . 1 - . 5 -"), *BRUSHES],
                         "tune": "1' - - 2' 1' - 6 - | 5 - - - . . . . | 2' - - 3' 2' - 7 - | 1' - - - - . . ."},
                   "C": {"chords": "6 7 1 1", "voice": kalimba,
                         "band": [(pad, -1, 0.07, 0, "1 - - - - - - -"), (pad, 0, 0.04, 0.3, "3 - - - - - - -"),
                                  (bass, -2, 0.3, 0, "1 - - - - - . ."), (shaker, 0, 0.04, -0.3, "x . x . x . x .")],
                         "tune": "6 . . 1' . . 3' . | 7 . . 2' . . 4' . | 5 . . . 1' . . . | . . . . . . . ."},
                   "D": {"chords": "1 3 6 7",
                         "band": [(marimba, 0, 0.16, -0.25, "1 . 5 3 . 5 8 ."),
                                  (marimba, 1, 0.08, 0.3, ". 5 . . 3 . . 5"), (bass, -2, 0.34, 0, "1 - . 1 - . 5 -"),
                                  *BRUSHES]}})

HARBOUR = Piece(112, 50, DORIAN, "AABACB", {  # a slow sway in three
    "A": {"chords": "1 7 1 5 1 7 4 1", "voice": reeds, "loud": 0.1, "high": 1, "band": [
        (bass, -1, 0.32, 0, "1 - . . . ."), (pluck, 0, 0.11, -0.3, ". . 3 - 5 -"),
        (pluck, 0, 0.09, -0.2, ". . 5 - 8 -"), (kick, 0, 0.22, 0, "x . . . . ."),
        (brush, 0, 0.07, 0.2, ". . x . x .")],
          "tune": "1 - 3 - 5 - | 4 - 2 - 7, - | 1 - 3 - 5 - | 5 - - - . . | "
                  "1' - 7 - 5 - | 4 - 5 - 2 - | 4 - 3 - 2 - | 1 - - - . ."},
    "B": {"chords": "3 7 4 1 3 7 5 5", "voice": flute, "loud": 0.16, "high": 0, "band": [
        (bass, -1, 0.3, 0, "1 - . . 5 ."), (pluck, 0, 0.1, -0.3, ". 3 5 8 5 3"), (pad, -1, 0.05, 0.2, "1 - - - - -"),
        (shaker, 0, 0.04, 0.3, "x . x . x .")],
          "tune": "5 - - - 3' - | 2' - - - 7 - | 6 - - - 1' - | 5 - - - - - | "
                  "3' - - - 5' - | 4' - - - 2' - | 2' - - - - - | . . . . . ."},
    "C": {"chords": "1 4 1 5 1 4 7 1", "band": [
        (reeds, -1, 0.05, 0.2, "1 - - - - -"), (reeds, -1, 0.04, -0.2, "5 - - - - -"),
        (bass, -1, 0.3, 0, "1 - . . . ."), (wood, 0, 0.06, 0.3, ". . x . x .")]}}, beats=3, room=0.35)

FUN_FAIR = Piece(126, 55, MAJOR, "ABACAB", {  # the organ of an old merry-go-round
    "A": {"chords": "1 1 5 5 2 5 1 1", "voice": organ, "loud": 0.11, "high": 0, "band": [
        (bass, -2, 0.34, 0, "1 - . . . ."), (organ, 0, 0.05, -0.3, ". . 3 . 3 ."),
        (organ, 0, 0.05, 0.3, ". . 5 . 5 ."), (kick, 0, 0.24, 0, "x . . . . ."), (brush, 0, 0.08, 0.1, ". . x . x .")],
          "tune": "5 - 3 - 5 - | 1' - - 7 6 5 | 4 - 2 - 4 - | 7 - - - . . | "
                  "6 - 4 - 6 - | 5 - 7, - 2 - | 3 - 1 - 5, - | 1 - - - . ."},
    "B": {"chords": "4 4 1 1 2 2 5 5", "voice": kalimba, "loud": 0.3, "high": 1, "band": [
        (bass, -2, 0.32, 0, "1 - . . 5 ."), (marimba, 0, 0.13, -0.3, ". . 3 5 8 5"),
        (shaker, 0, 0.05, 0.3, "x . x . x ."), (kick, 0, 0.2, 0, "x . . . . .")],
          "tune": "6 . 4 . 1 . | 6 . 1' . 6 . | 5 . 3 . 1 . | 5 - - . . . | "
                  "4 . 6 . 1' . | 6 . 4 . 2 . | 7 . 5 . 2 . | 5 - - . . ."},
    "C": {"chords": "6 6 3 3 4 4 5 5", "band": [
        (pad, -1, 0.07, 0, "1 - - - - -"), (kalimba, 1, 0.14, 0.3, "1 . 5 . 3 ."),
        (kalimba, 1, 0.1, -0.3, ". 8 . . . 5"), (bass, -2, 0.28, 0, "1 - - - . .")]}}, beats=3, room=0.35)

SUBURB = Piece(96, 60, MAJOR, "ABAC",
               {
                   "A": {"chords": "1 4 1 5", "voice": pluck, "loud": 0.2,
                         "band": [(pluck, -1, 0.13, -0.25, "1 . 5 . 3 . 5 ."), (bass, -2, 0.3, 0, "1 - - . 5 - . ."),
                                  *BRUSHES[1:]],
                         "tune": "3 - 5 - 1' - . . | 6 - 5 - 4 - . . | 3 - 5 - 3 - 1 - | 2 - - - . . . ."},
                   "B": {"chords": "6 4 1 5", "voice": flute, "loud": 0.15, "high": 0, "band": CALM + BRUSHES[2:],
                         "tune": "1' - - - 3' - 2' - | 1' - - - 6 - . . | 5 - - - 1' - 7 - | 2' - - - - - . ."},
                   "C": {"chords": "4 5 6 1", "band": CALM,
                         "tune": "6 . 1' . . . . . | 7 . 2' . . . . . | 1' . 3' . . . . . | . . . . . . . ."}},
               swing=0.08)


def result(key, scale, chords, tune, tempo, lively):
    players = [(bass, -2, 0.32, 0, "1 - . 1 5 - . ."), (pluck, 0, 0.11, -0.3, "1 5 3 5 8 5 3 5"),
               *(BRUSHES if lively else [(pad, -1, 0.07, 0, "1 - - - - - - -")])]
    return Piece(tempo, key, scale, "AB",
                 {"A": {"chords": chords, "tune": tune, "voice": kalimba, "band": players},
                  "B": {"chords": chords, "band": players}})


RESULTS = {1: result(60, MAJOR, "1 5 4 5",
                     "1 3 5 1' - 1' 7 1' | 2' - 7 - 5 - . . | 1' 6 4 6 1' - 2' 1' | 7 - 5 - 2' - . .", 126, True),
           2: result(58, MAJOR, "1 4 2 5", "5 - 3 5 1' - . . | 6 - 4 6 1' - . . | 4 - 6 - 2' - . . | 7 - 5 - - . . .",
                     112, True),
           3: result(57, MAJOR, "1 6 4 5", "3 - - 5 3 - . . | 1 - - 3 1 - . . | 4 - - 6 5 - 4 - | 2 - - - . . . .",
                     92, False),
           4: result(57, MINOR, "1 6 4 5", "5 - - 3 - - 1 - | 6 - - 5 - - 3 - | 4 - - 3 - - 1 - | 2 - - - . . . .",
                     76, False)}


def bank(name, decibels, **pieces):
    return lambda: Bank(name, {f"event:/Music/{title}": {"sound": piece.play} for title, piece in pieces.items()},
                        bus="bus:/Music", fadeOut=1.2, loop=True, isMusic=True, decibels=decibels)


SHEETS = {f"sounds_music_scenes_{location}": bank(f"sounds_music_scenes_{location}", -23, **{f"Arena_{location}": piece})
          for location, piece in {1: GARDEN, 2: HARBOUR, 3: FUN_FAIR, 7: SUBURB}.items()}
SHEETS |= {"sounds_music_menu": bank("sounds_music_menu", -19, Menu=MENU),
           "sounds_music_matchresult": bank("sounds_music_matchresult", -18,
                                            **{f"Result_{place}": piece for place, piece in RESULTS.items()})}
