"""Cuts drawings into sprites and puts these together on one picture."""
import json
import math
import pathlib

import cairo

from pen import Pen


class Sprite:
    """A drawing cut to what is seen of it, however far from the zero point it was drawn."""

    def __init__(self, draw, scale, border=None):
        record = cairo.RecordingSurface(cairo.CONTENT_COLOR_ALPHA, None)
        context = cairo.Context(record)
        context.scale(scale, -scale)
        draw(Pen(context))
        left, top, width, height = record.ink_extents()
        self.x, self.y = math.floor(left) - 1, math.floor(top) - 1
        self.width = math.ceil(left + width) + 1 - self.x
        self.height = math.ceil(top + height) + 1 - self.y
        self.border = border
        self.surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, self.width, self.height)
        context = cairo.Context(self.surface)
        context.set_source_surface(record, -self.x, -self.y)
        context.paint()

    def pivot(self, x=0.0, y=0.0):
        """Where a point of the drawing (in pixels, y up) lies, in parts of the sprite."""
        return [round((x - self.x) / self.width, 5), round((self.y + self.height + y) / self.height, 5)]


class Atlas:
    PADDING = 4

    def __init__(self, name, scale=2.0):
        self.name, self.scale = name, scale
        self.sprites = {}

    def add(self, name, draw, border=None):
        """The zero point of the drawing becomes the pivot."""
        self.sprites[name] = Sprite(draw, self.scale, border)
        return self.sprites[name]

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
        write_json(folder, self.name + ".atlas.json", {"pixelsPerUnit": 100 * self.scale, "sprites": sprites})

    def _pack(self):
        """Rows, the high ones first, on a picture that is about as wide as high."""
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


def write_picture(folder, name, draw, width, height, scale):
    """A drawing as it is around its zero point, without an atlas."""
    surface = cairo.ImageSurface(cairo.FORMAT_RGB24, round(width * scale), round(height * scale))
    context = cairo.Context(surface)
    context.scale(scale, -scale)
    context.translate(width / 2, -height / 2)
    draw(Pen(context))
    surface.write_to_png(str(pathlib.Path(folder, name + ".png")))


def write_json(folder, name, data):
    pathlib.Path(folder, name).write_text(json.dumps(data, separators=(",", ":")), encoding="utf-8")
