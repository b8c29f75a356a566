"""Reads the game's definitions, on which some pictures depend."""
import json
import pathlib

FOLDER = pathlib.Path(__file__).parent.parent / "definitions"


def read(name):
    return json.loads((FOLDER / f"{name}.json").read_text(encoding="utf-8"))


def level(location):
    return read(f"LevelDefs/{next(FOLDER.glob(f'LevelDefs/{location}-*')).stem}")
