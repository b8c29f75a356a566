"""The pen that draws the whole game: flat shapes with a bold outline, lit by a low sun.

All drawings have the same scale: 100 is one unit of the arena, y goes up. A shape is a function that adds its
path to a cairo context; the pen gives it colour, light and outline.
"""
import math

import cairo

INK = "#2b1a40"
WHITE = "#fff4e4"
DUSK = "#4a2a7a"  # the tone of shadows
SUN = "#ffdf9e"  # the tone of light


def rgba(colour, alpha=1.0):
    value = int(colour[1:7], 16)
    return (value >> 16) / 255, (value >> 8 & 255) / 255, (value & 255) / 255, alpha


def mix(colour, other, part):
    pairs = zip(rgba(colour)[:3], rgba(other)[:3])
    return "#" + "".join(f"{round(255 * (a + (b - a) * part)):02x}" for a, b in pairs)


def oval(x, y, rx, ry=None, turn=0):
    def path(c):
        c.save()
        c.translate(x, y)
        c.rotate(math.radians(turn))
        c.scale(rx, rx if ry is None else ry)
        c.new_sub_path()
        c.arc(0, 0, 1, 0, 2 * math.pi)
        c.close_path()
        c.restore()
    return path


def box(x0, y0, x1, y1, r=0):
    return poly([(x0, y0), (x1, y0), (x1, y1), (x0, y1)], r)


def poly(points, r=0):
    """Straight sides and round corners."""
    def path(c):
        c.new_sub_path()
        for i, corner in enumerate(points):
            ends = []
            for other in (points[i - 1], points[(i + 1) % len(points)]):
                length = math.dist(corner, other) or 1
                part = min(r / length, 0.5)
                ends.append([a + (b - a) * part for a, b in zip(corner, other)])
            c.line_to(*ends[0])
            control = [[e + (p - e) * 0.6 for e, p in zip(end, corner)] for end in ends]
            c.curve_to(*control[0], *control[1], *ends[1])
        c.close_path()
    return path


def blob(*points, bend=1.0):
    """A smooth closed curve through the points."""
    def path(c):
        count = len(points)
        c.move_to(*points[0])
        for i in range(count):
            before, start, end, after = (points[(i + k) % count] for k in (-1, 0, 1, 2))
            first = [s + (e - b) * bend / 6 for b, s, e in zip(before, start, end)]
            second = [e - (a - s) * bend / 6 for s, e, a in zip(start, end, after)]
            c.curve_to(*first, *second, *end)
        c.close_path()
    return path


def starlike(radius, inner, points=9, turn=0.2):
    return poly([(math.sin(turn + i * math.pi / points) * (radius, inner)[i % 2],
                  math.cos(turn + i * math.pi / points) * (radius, inner)[i % 2]) for i in range(2 * points)], 2)


def ring(radius, wobble=0.0, count=14, deep=0.8):
    """Points around the middle, every second one further out."""
    return [(radius * (1 + wobble * (-1) ** i) * math.cos(2 * math.pi * i / count),
             radius * deep * (1 + wobble * (-1) ** i) * math.sin(2 * math.pi * i / count)) for i in range(count)]


def rotated(draw, degrees, x=0, y=0):
    """The same drawing, rotated about a point."""
    return placed(draw, x, y, 1, degrees, about=(x, y))


def placed(draw, x=0, y=0, size=1.0, degrees=0, about=(0, 0), flip=False):
    """The same drawing elsewhere: moves its point `about` to x, y."""
    def place(pen):
        pen.c.save()
        pen.c.translate(x, y)
        pen.c.rotate(math.radians(degrees))
        pen.c.scale(-size if flip else size, size)
        pen.c.translate(-about[0], -about[1])
        draw(pen)
        pen.c.restore()
    return place


def drawn(*drawings):
    """Several drawings as one, the lowest first."""
    def draw(pen):
        for drawing in drawings:
            drawing(pen)
    return draw


def shadow(width):
    return lambda pen: pen.fill(oval(0, 2, width, width * 0.4), INK, 0.35)


class Pen:
    """Draws outlined shapes. Figures get a dark, thick line, scenery a thinner one in its own tone."""

    def __init__(self, context, scenery=False):
        self.c = context
        self.scenery = scenery
        self.ink = INK  # the outline's colour of the last shape
        context.set_line_join(cairo.LINE_JOIN_ROUND)
        context.set_line_cap(cairo.LINE_CAP_ROUND)

    def draw(self, path, colour, line=2.6, shade=4.0, light=1.6):
        """A shape with its shadow on the lower right, a bright rim on the upper left, and its outline."""
        c = self.c
        if self.scenery:
            self.ink = mix(colour, "#241a4a", 0.62)
        self.fill(path, colour)
        c.save()
        path(c)
        c.clip()
        if shade:
            self._outside(path, -0.55 * shade, shade, mix(colour, DUSK, 0.3))
        if light:
            self._outside(path, 0.7 * light, -light, mix(colour, SUN, 0.5))
        c.restore()
        if line:
            self.line(path, line)

    def fill(self, path, colour, alpha=1.0):
        path(self.c)
        self.c.set_source_rgba(*rgba(colour, alpha))
        self.c.fill()

    def line(self, path, width=2.0, colour=None, alpha=1.0):
        path(self.c)
        self._stroke(width, colour, alpha)

    def stroke(self, points, width=2.0, colour=None, alpha=1.0):
        """An open smooth line through the points."""
        c = self.c
        c.move_to(*points[0])
        for i in range(len(points) - 1):
            before, start, end = points[max(i - 1, 0)], points[i], points[i + 1]
            after = points[min(i + 2, len(points) - 1)]
            first = [s + (e - b) / 6 for b, s, e in zip(before, start, end)]
            second = [e - (a - s) / 6 for s, e, a in zip(start, end, after)]
            c.curve_to(*first, *second, *end)
        self._stroke(width, colour, alpha)

    def limb(self, points, width, colour, line=2.6):
        """An arm, a leg, a pipe: a thick line with an outline."""
        self.stroke(points, width + line, mix(colour, "#241a4a", 0.62) if self.scenery else INK)
        self.stroke(points, width - line, mix(colour, DUSK, 0.3))
        self.stroke([(x - 0.08 * width, y + 0.1 * width) for x, y in points], width * 0.72 - line, colour)

    def glow(self, x, y, radius, colour, alpha=1.0):
        gradient = cairo.RadialGradient(x, y, 0, x, y, radius)
        for at in (0, 0.25, 0.5, 0.75, 1):
            gradient.add_color_stop_rgba(at, *rgba(colour, alpha * (1 - at) ** 2))
        self.c.set_source(gradient)
        oval(x, y, radius)(self.c)
        self.c.fill()

    def beam(self, x, y, degrees, width, length, colour, alpha=1.0):
        """A ray of light, which fades on its way."""
        gradient = cairo.RadialGradient(x, y, 0, x, y, length)
        gradient.add_color_stop_rgba(0, *rgba(colour, alpha))
        gradient.add_color_stop_rgba(1, *rgba(colour, 0))
        self.c.set_source(gradient)
        edges = [math.radians(degrees + side * width / 2) for side in (-1, 1)]
        poly([(x, y), *((x + length * math.cos(a), y + length * math.sin(a)) for a in edges)])(self.c)
        self.c.fill()

    def inside(self, path):
        """with pen.inside(shape): clips what is drawn there to the shape."""
        return _Clip(self.c, path)

    def _stroke(self, width, colour, alpha):
        self.c.set_line_width(width * 0.8 if self.scenery and colour is None else width)
        self.c.set_source_rgba(*rgba(colour or self.ink, alpha))
        self.c.stroke()

    def _outside(self, path, dx, dy, colour):
        """Fills everything outside of the shape, after moving the shape by dx, dy."""
        c = self.c
        c.save()
        c.translate(dx, dy)
        c.rectangle(-9999, -9999, 19998, 19998)
        path(c)
        c.set_fill_rule(cairo.FILL_RULE_EVEN_ODD)
        c.set_source_rgba(*rgba(colour))
        c.fill()
        c.restore()


class _Clip:
    def __init__(self, context, path):
        self.c, self.path = context, path

    def __enter__(self):
        self.c.save()
        self.path(self.c)
        self.c.clip()

    def __exit__(self, *_):
        self.c.restore()
