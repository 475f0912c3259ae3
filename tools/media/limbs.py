"""The joints of a person's body, and how arms and legs reach a place.

Places are those of the canvas, y down; degrees run clockwise from the rest pose.
"""

import math

from skeleton_xml import GROUND, MIDDLE

# bone: parent, x and y of its joint on the canvas
BONES = {
    "root": (None, MIDDLE, GROUND), "00_ALL": ("root", MIDDLE, GROUND), "shadow": ("00_ALL", 262, 602),
    "hip": ("00_ALL", 252, 394), "torso": ("hip", 252, 384), "head": ("torso", 252, 250), "hair-back": ("head", 240, 120),
    "hat": ("head", 262, 80), "back": ("torso", 236, 276),
    "arm-upper-near": ("torso", 216, 286), "arm-lower-near": ("arm-upper-near", 204, 340),
    "hand-near": ("arm-lower-near", 199, 388), "prop-2": ("hand-near", 197, 404),
    "arm-upper-far": ("torso", 291, 284), "arm-lower-far": ("arm-upper-far", 305, 337),
    "hand-far": ("arm-lower-far", 317, 383), "prop": ("hand-far", 322, 399), "instrument": ("torso", 322, 399),
    "skirt": ("hip", 252, 384), "tails": ("hip", 252, 384),
    "leg-upper-near": ("hip", 234, 394), "leg-lower-near": ("leg-upper-near", 234, 472),
    "foot-near": ("leg-lower-near", 234, 552),
    "leg-upper-far": ("hip", 271, 394), "leg-lower-far": ("leg-upper-far", 271, 472), "foot-far": ("leg-lower-far", 271, 552),
}
SOLES = {"near": ((217, GROUND), (281, GROUND)), "far": ((254, GROUND), (318, GROUND))}
SIDES = ("near", "far")

BALL = 30
"""How far the ball of a foot lies before the ankle."""

FORWARD_KNEE = (-10, 20)


def joint(bone: str) -> tuple:
    return BONES[bone][1:]


def turned(point: tuple, pivot: tuple, degrees: float) -> tuple:
    angle = math.radians(degrees)
    x, y = point[0] - pivot[0], point[1] - pivot[1]
    return pivot[0] + x * math.cos(angle) - y * math.sin(angle), pivot[1] + x * math.sin(angle) + y * math.cos(angle)


def moved(point: tuple, way: tuple) -> tuple:
    return point[0] + way[0], point[1] + way[1]


def difference(point: tuple, start: tuple) -> tuple:
    return point[0] - start[0], point[1] - start[1]


def direction(start: tuple, end: tuple) -> float:
    return math.degrees(math.atan2(end[1] - start[1], end[0] - start[0]))


def near(angle: float, like: float) -> float:
    return like + math.remainder(angle - like, 360)


def reach(limb: tuple, start: tuple, goal: tuple, around: float, like: tuple) -> tuple:
    """The turns of a limb's two parts that bring its end to the goal, or as near as it goes.

    The limb is named by its three joints and begins at `start`, on a body that is turned by `around`. It bends to the
    same side as the turns `like` do.
    """
    upper, lower, end = map(joint, limb)
    first, second = math.dist(upper, lower), math.dist(lower, end)
    away = min(max(math.dist(start, goal), abs(first - second) + 0.01), first + second - 0.01)
    opening = math.degrees(math.acos((first ** 2 + away ** 2 - second ** 2) / (2 * first * away)))
    found = []
    for side in (-opening, opening):
        thigh = direction(start, goal) + side
        knee = moved(start, (first * math.cos(math.radians(thigh)), first * math.sin(math.radians(thigh))))
        whole = thigh - direction(upper, lower)
        found.append((near(whole - around, like[0]), near(direction(knee, goal) - direction(lower, end) - whole, like[1])))
    return min(found, key=lambda turns: abs(turns[1] - like[1]))


def standing(forward: float, down: float, heels: tuple) -> tuple:
    """The legs of somebody whose hips move while the feet stay, with the heels lifted by so many degrees.

    Gives the way of the hips, lower than asked for where a leg would be too short, and the turns by bone.
    """
    legs = {side: (f"leg-upper-{side}", f"leg-lower-{side}", f"foot-{side}") for side in SIDES}
    ankles = {}
    for side, heel in zip(SIDES, heels):
        ankle = joint(f"foot-{side}")
        ankles[side] = turned(ankle, (ankle[0] + BALL, GROUND), heel)
        upper, lower, end = map(joint, legs[side])
        length = math.dist(upper, lower) + math.dist(lower, end) - 0.1
        aside = ankles[side][0] - upper[0] - forward
        down = max(down, ankles[side][1] - upper[1] - math.sqrt(length ** 2 - aside ** 2))
    turns = {}
    for side, heel in zip(SIDES, heels):
        upper, lower, foot = legs[side]
        turns[upper], turns[lower] = reach(legs[side], moved(joint(upper), (forward, down)), ankles[side], 0, FORWARD_KNEE)
        turns[foot] = heel - turns[upper] - turns[lower]
    return (forward, down), turns
