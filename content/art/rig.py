"""Builds skeletons. Parts are drawn at their place on the standing figure, and attached to their bones there."""
from atlas import Atlas, write_json


class Rig:
    """Bones, slots and animations; the pictures go to the atlas, which is written along with it.

    With another rig as the `base`, its bones can be used, too: for files that the game adds to that skeleton.
    """

    def __init__(self, name, scale=2, atlas=None, base=None, ending=".skeleton.json"):
        self.name, self.base, self.ending = name, base, ending
        self.owned = atlas is None
        self.atlas = atlas or Atlas(name, scale)
        self.bones = dict(base.bones) if base else {"main": (None, 0, 0)}
        self.slots, self.skins, self.animations = [], {}, {}

    def bone(self, name, x, y, parent="main"):
        self.bones[name] = parent, x, y

    def slot(self, name, bone, attachment=None):
        self.slots.append((name, bone, attachment))

    def part(self, slot, draw, name=None, skin="default", sprite=None):
        """Adds a picture that a slot can show, drawn at its place on the standing figure."""
        name = name or slot
        sprite = sprite or (name if skin == "default" else f"{skin}/{name}")
        if sprite not in self.atlas.sprites:
            self.atlas.add(sprite, draw)
        _, x, y = self.bones[self._bone_of(slot)]
        at = [-x * self.atlas.scale, -y * self.atlas.scale]  # the pivot is the figure's origin
        self.skins.setdefault(skin, {}).setdefault(slot, {})[name] = {"sprite": sprite, "at": at}

    def show(self, name, draw, bone="main"):
        """A slot of its own for one drawing."""
        self.slot(name, bone, name)
        self.part(name, draw)

    def loop(self, name, seconds, *more, **moves):
        """Adds a loop of evenly spaced values: loop("walk", 0.6, leg={"angle": [20, -20]}).

        `attachment` and `color` change slots, everything else changes bones. Dictionaries of such moves may
        stand before the keyword arguments. An attachment of None hides a slot for a while; an Ellipsis (written ...)
        leaves it as it is.
        """
        self._animate(name, seconds, (*more, moves), True)

    def once(self, name, seconds, *more, **moves):
        self._animate(name, seconds, (*more, moves), False)

    def still(self, name, *more, **moves):
        self._animate(name, 0.3, (*more, moves), True)

    def _animate(self, name, seconds, sets, is_loop):
        bones, slots = {}, {}
        for target, curves in (move for moves in sets for move in moves.items()):
            for kind, values in curves.items():
                values = values + values[:1] if is_loop else values
                step = seconds / max(len(values) - 1, 1)
                keys = []
                for i, value in enumerate(values):
                    if value is ...:
                        continue
                    numbers = list(value) if isinstance(value, (tuple, list)) else [value]
                    if kind == "at":
                        numbers = [n * self.atlas.scale for n in numbers]
                    ease = [] if kind == "attachment" else ["smooth"]
                    keys.append([round(i * step, 4), *numbers, *ease])
                place = slots if kind in ("attachment", "color") else bones
                place.setdefault(target, {})[kind] = keys
        self.animations[name] = {"duration": seconds, "bones": bones, "slots": slots}

    def _bone_of(self, slot):
        slots = self.slots + (self.base.slots if self.base else [])
        return next(bone for name, bone, _ in slots if name == slot)

    def write(self, folder):
        if self.owned:
            self.atlas.write(folder)
        scale = self.atlas.scale
        known = self.base.bones if self.base else {}
        bones = []
        for name, (parent, x, y) in self.bones.items():
            if name in known:
                continue
            _, px, py = self.bones.get(parent, (None, 0, 0))
            bone = {"name": name, "at": [(x - px) * scale, (y - py) * scale]}
            bones.append({**bone, "parent": parent} if parent else bone)
        slots = [{"name": n, "bone": b, **({"attachment": a} if a else {})} for n, b, a in self.slots]
        write_json(folder, self.name + self.ending,
                   {
                       "name": self.name, "mix": 0.12, "bones": bones, "slots": slots, "skins": self.skins,
                       "animations": self.animations})
