"""Makes sprites of drawings and packs them into one picture."""
import json
import math
import pathlib

import cairo
import numpy

from pen import Pen, placed

FIGURES, SCENERY, SCREEN = 3, 2, 1  # pixels for 1/100 unit of the arena, or for a unit of the canvas


def extent(draw, scale=1.0):
    """Returns left, bottom, right and top of the visible part of a drawing."""
    record, _ = _record(draw, scale, False)
    left, top, width, height = record.ink_extents()
    return left / scale, -(top + height) / scale, (left + width) / scale, -top / scale


def _record(draw, scale, scenery):
    record = cairo.RecordingSurface(cairo.CONTENT_COLOR_ALPHA, None)
    context = cairo.Context(record)
    context.scale(scale, -scale)
    draw(Pen(context, scenery))
    return record, context


def fitted(draw, width, height):
    """Returns the drawing around the origin, as large as fits into this width and height."""
    left, bottom, right, top = extent(draw)
    size = min(width / (right - left), height / (top - bottom))
    return placed(draw, size=size, about=((left + right) / 2, (bottom + top) / 2))


class Sprite:
    """A drawing, cropped to its visible part, which needn't be near the origin."""

    def __init__(self, draw, scale, border=None, pivot=None, scenery=False, grey=False):
        record, _ = _record(draw, scale, scenery)
        left, top, width, height = record.ink_extents()
        right, bottom = left + width, top + height
        if pivot:  # adds room around the drawing, so that its origin is at the pivot
            wide, high = max(-left / pivot[0], right / (1 - pivot[0])), max(bottom / pivot[1], -top / (1 - pivot[1]))
            left, right, top, bottom = -wide * pivot[0], wide * (1 - pivot[0]), -high * (1 - pivot[1]), high * pivot[1]
        self.x, self.y = math.floor(left) - 1, math.floor(top) - 1
        self.width, self.height = math.ceil(right) + 1 - self.x, math.ceil(bottom) + 1 - self.y
        self.border, self.given_pivot = border, pivot
        self.surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, self.width, self.height)
        context = cairo.Context(self.surface)
        context.set_source_surface(record, -self.x, -self.y)
        context.paint()
        if grey:
            _turn_grey(self.surface)

    def pivot(self, x=0.0, y=0.0):
        """Returns the position of a point of the drawing (in pixels, y up), relative to the sprite's size."""
        if self.given_pivot:
            return self.given_pivot
        return [round((x - self.x) / self.width, 5), round((self.y + self.height + y) / self.height, 5)]


def _turn_grey(surface):
    surface.flush()
    pixels = numpy.ndarray((surface.get_height(), surface.get_width(), 4), numpy.uint8, surface.get_data(),
                           strides=(surface.get_stride(), 4, 1))
    light = pixels[..., :3] @ numpy.array([0.11, 0.59, 0.3])  # blue, green, red
    pixels[..., :3] = pixels[..., :3] * 0.12 + light[..., None] * [0.84, 0.76, 0.78]
    surface.mark_dirty()


class Atlas:
    PADDING = 4

    def __init__(self, name, scale=SCENERY, scenery=False, per_unit=None):
        self.name, self.scale, self.scenery = name, scale, scenery
        self.per_unit = per_unit or 100 * scale  # pixels for a unit of the arena
        self.sprites = {}

    def add(self, name, draw, border=None, **more):
        """The drawing's origin becomes the pivot, unless another one is given. `border` is the width of the edges
        that keep their size when the sprite is stretched: one for all, or left, bottom, right and top."""
        if isinstance(border, (int, float)):
            border = [border] * 4
        self.sprites[name] = Sprite(draw, self.scale, border, scenery=self.scenery, **more)
        return self

    def fill(self, drawings=None, **more):
        """Adds several sprites: each is a drawing, or a drawing and its border."""
        for name, it in {**(drawings or {}), **more}.items():
            self.add(name, *it) if isinstance(it, tuple) else self.add(name, it)
        return self

    def write(self, folder):
        places, width, height = self._pack()
        surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, width, height)
        context = cairo.Context(surface)
        sprites = {}
        for name, sprite in self.sprites.items():
            x, y = places[name]
            context.set_source_surface(sprite.surface, x, y)
            context.paint()
            sprites[name] = {"area": [x, y, sprite.width, sprite.height], "pivot": sprite.pivot()}
            if sprite.border:
                sprites[name]["border"] = [round(side * self.scale) + 1 for side in sprite.border]
        surface.write_to_png(str(pathlib.Path(folder, self.name + ".png")))
        write_json(folder, self.name + ".atlas.json", {"pixelsPerUnit": self.per_unit, "sprites": sprites})

    def _pack(self):
        """Places the sprites in rows, the highest ones first, on a picture that is about as wide as high."""
        pad = self.PADDING
        order = sorted(self.sprites, key=lambda name: (-self.sprites[name].height, name))
        area = sum((s.width + pad) * (s.height + pad) for s in self.sprites.values())
        widest = max(s.width for s in self.sprites.values()) + 2 * pad
        width = max(widest, math.ceil(math.sqrt(area) * 1.08))
        places, x, y, row = {}, pad, pad, 0
        for name in order:
            sprite = self.sprites[name]
            if x + sprite.width + pad > width:
                x, y, row = pad, y + row + pad, 0
            places[name] = x, y
            x += sprite.width + pad
            row = max(row, sprite.height)
        return places, width, y + row + pad


class Picture:
    """A picture of its own, without an atlas. The drawing's origin is in its middle."""

    def __init__(self, name, draw, width, height, scale, scenery=False):
        self.name, self.draw, self.scenery = name, draw, scenery
        self.width, self.height, self.scale = width, height, scale

    def write(self, folder):
        surface = cairo.ImageSurface(cairo.FORMAT_RGB24, round(self.width * self.scale),
                                     round(self.height * self.scale))
        context = cairo.Context(surface)
        context.scale(self.scale, -self.scale)
        context.translate(self.width / 2, -self.height / 2)
        self.draw(Pen(context, self.scenery))
        surface.write_to_png(str(pathlib.Path(folder, self.name + ".png")))


class Text:
    """A JSON file, such as a template."""

    def __init__(self, name, data):
        self.name, self.data = name, data

    def write(self, folder):
        write_json(folder, self.name, self.data)


def write_json(folder, name, data):
    pathlib.Path(folder, name).write_text(json.dumps(data, separators=(",", ":")), encoding="utf-8")
