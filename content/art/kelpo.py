"""The kelpo, which players collect."""
from pen import WHITE, blob, mix, oval

BULB = blob((-20, 18), (-14, 36), (0, 44), (14, 36), (20, 18), (12, 5), (-12, 5))


def kelpo_bulb(pen, body="#5fe0b8"):
    """A kelpo: a sleepy bulb."""
    pen.draw(BULB, body, line=2.8, shade=5)
    for x in (-6, 8):
        pen.stroke([(x - 3.5, 21), (x, 18.5), (x + 3.5, 21)], 2.2)
    pen.stroke([(-1, 14), (1, 13), (3, 14)], 1.8)
    pen.fill(oval(-11, 16, 3, 2), "#ff7a7a", 0.6)
    pen.fill(oval(13, 16, 3, 2), "#ff7a7a", 0.6)


def kelpo_leaves(pen, leaf="#3fa673"):
    pen.draw(blob((0, 40), (-14, 46), (-26, 62), (-10, 60)), leaf, line=2.6, shade=3)
    pen.draw(blob((0, 40), (6, 54), (22, 66), (18, 48)), leaf, line=2.6, shade=3)
    pen.draw(blob((-5, 40), (-3, 58), (0, 70), (5, 57), (5, 40)), mix(leaf, WHITE, 0.2), line=2.6, shade=2)


def whole_kelpo(pen, body="#5fe0b8", leaf="#3fa673"):
    kelpo_leaves(pen, leaf)
    kelpo_bulb(pen, body)
