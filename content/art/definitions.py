"""Reads the game's definitions, on which some pictures depend."""
import json
import pathlib
import sys

FOLDER = pathlib.Path(__file__).parent.parent / "definitions"


def parse(file):
    try:
        return json.loads(file.read_text(encoding="utf-8-sig"))
    except ValueError as error:  # not JSON, or not UTF-8
        sys.exit(f"{file}: {error}")


# Reads all files when a script is loaded, so that a typing error ends the build with one line that names its place.
# Hidden files are an editor's.
FILES = {file.relative_to(FOLDER).with_suffix("").as_posix(): parse(file) for file in FOLDER.rglob("[!.]*.json")}


def read(name):
    return FILES[name]


def level(location):
    return next(it for name, it in FILES.items() if name.startswith("LevelDefs/") and it["Id"] == location)


def objects(location):
    """Returns what a level places: the type, the name of the drawing, x, y and the angle of each."""
    obstacles = {it["Id"]: it["Name"] for it in read("ObstacleDefs")}
    return [(it["Type"], obstacles[it["DefId"]] if it["Type"] == "Obstacle" else it["DefName"], *it["Position"],
             it.get("Rotation", 0)) for it in level(location)["Objects"]]
