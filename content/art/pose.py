"""Draws sprites and skeletons as the game shows them, from the files that make has written."""
import functools
import json
import pathlib

import cairo


class Folder:
    """The files that make has written."""

    def __init__(self, path):
        self.path = pathlib.Path(path)

    @functools.cache
    def read(self, file):
        return json.loads((self.path / file).read_text(encoding="utf-8"))

    @functools.cache
    def picture(self, name):
        return cairo.ImageSurface.create_from_png(str(self.path / f"{name}.png"))

    def names(self, ending):
        return sorted(file.name.removesuffix(ending) for file in self.path.glob(f"*{ending}"))

    def sprite(self, context, atlas, name, unit, alpha=1.0):
        """Draws a sprite with its pivot at the origin, y up. `unit` is the length of one unit of the
        arena."""
        data = self.read(f"{atlas}.atlas.json")
        x, y, width, height = data["sprites"][name]["area"]
        px, py = data["sprites"][name]["pivot"]
        context.save()
        size = unit / data["pixelsPerUnit"]
        context.scale(size, -size)
        context.rectangle(-px * width, (py - 1) * height, width, height)
        context.clip()
        context.set_source_surface(self.picture(atlas), -px * width - x, (py - 1) * height - y)
        context.paint_with_alpha(alpha)
        context.restore()


class Figure:
    """A skeleton that consists of one or more files, each with its atlas."""

    def __init__(self, folder, *names, side=None, skin=None, shows=None):
        self.folder, self.shows = folder, shows or {}
        self.bones, self.slots, self.animations, self.attachments = {}, [], {}, {}
        for name in names:
            data = folder.read(f"{name}_{side}.json" if side else f"{name}.skeleton.json")
            self.bones |= {bone["name"]: bone for bone in data["bones"]}
            self.slots += data["slots"]
            self.animations |= data["animations"]
            skins = [it for it in data["skins"] if it != "default"]
            for chosen in ("default", skin or (skins[0] if skins else "default")):
                for slot, attachments in data["skins"].get(chosen, {}).items():
                    for attachment, it in attachments.items():
                        self.attachments[slot, attachment] = name, it

    def draw(self, context, unit, animation, part):
        """Draws the figure at a point of the animation, from 0 to 1."""
        clip = self.animations.get(animation, {"duration": 1, "bones": {}, "slots": {}})
        time = part * clip["duration"]
        places = {None: cairo.Matrix()}
        for name, bone in self.bones.items():
            curves = clip["bones"].get(name, {})
            (angle,), (x, y), (sx, sy) = (at(curves.get(kind), time, still)
                                          for kind, still in (("angle", [0]), ("at", [0, 0]), ("scale", [1, 1])))
            own = cairo.Matrix(x0=bone["at"][0] + x, y0=bone["at"][1] + y)
            own.rotate((angle + bone.get("angle", 0)) * 3.14159265 / 180)
            own.scale(sx or 1e-6, sy or 1e-6)
            places[name] = own * places[bone.get("parent")]
        for slot in self.slots:
            curves = clip["slots"].get(slot["name"], {})
            shown = self.shows.get(slot["name"], slot.get("attachment"))
            for when, attachment in curves.get("attachment", []):
                if when <= time:
                    shown = attachment
            if (slot["name"], shown) not in self.attachments:
                continue
            atlas, it = self.attachments[slot["name"], shown]
            scale = self.folder.read(f"{atlas}.atlas.json")["pixelsPerUnit"]
            context.save()
            context.scale(unit / scale, unit / scale)
            context.transform(places[slot["bone"]])
            context.translate(*it["at"])
            alpha = at(curves.get("color"), time, [1, 1, 1, 1])[3]
            self.folder.sprite(context, atlas, it.get("sprite", shown), scale, alpha)
            context.restore()


def at(keys, time, still):
    """The value of a curve at a time; `still` if it has no keys."""
    if not keys:
        return still
    size = len(still)
    before = [key for key in keys if key[0] <= time][-1:] or keys[:1]
    after = [key for key in keys if key[0] > time][:1] or before
    (start, *first), (end, *second) = before[0], after[0]
    part = (time - start) / (end - start) if end > start else 0
    if first[-1] == "smooth":
        part = part * part * (3 - 2 * part)
    return [a + (b - a) * part for a, b in zip(first[:size], second[:size])]


def hero(folder, skin, weapon, backpack="schoolbag", side="front", direction=None, back=None):
    """A dressed hero with a weapon in the hand, and maybe another one on the back."""
    melee = weapon in ("bat", "hammer")
    slot = {"front": "front_melee_side" if melee else "front_range",
            "back": "back_melee_up_dropped" if melee else "back_range"}
    ending = direction or {"front": "_side", "back": "_up_dropped" if melee else "_up"}[side]
    shows = {slot[side]: weapon + ending, "backpack": f"{backpack}_{side}"}
    names = ["rigs_hero_base", f"rigs_hero_weapons_{weapon}", f"rigs_hero_backpacks_{backpack}"]
    if back:
        shows["melee_on_back" if back in ("bat", "hammer") else "range_on_back"] = f"{back}_on_back"
        names.append(f"rigs_hero_weapons_{back}")
    return Figure(folder, *names, side=side, skin=skin, shows=shows)
