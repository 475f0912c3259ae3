"""How musicians play: with the whole body, on the beat, for a phrase of eight beats.

A gesture tells what body and instrument do. The hands stay on the instrument and the feet on the ground by themselves.
"""

from dataclasses import dataclass

from limbs import SIDES, difference, joint, moved, reach, turned
from motions import Motion, stance

BEAT = 0.5
"""Seconds. Whoever knows the tempo of the music plays the motions faster or slower."""

# instrument  near arm | far arm | instrument: x y on the canvas, its turn | what carries it | gesture, how far the bow goes
PLAYS = """
violin     22 -103 | -42 -87  | 378 250 82  | chin  | fiddle 62
viola      22 -103 | -42 -87  | 378 250 82  | chin  | viola 62
cello      -22 -4  | -1 -130  | 328 399 5   | floor | cello 66
doublebass -22 -4  | -1 -130  | 328 399 5   | floor | bass 56
flute      48 117  | 82 84    | 245 236 94  | mouth | flute
clarinet   -26 -36 | -20 -129 | 305 330 22  | mouth | clarinet
oboe       -26 -36 | -20 -129 | 305 330 22  | mouth | oboe
bassoon    -26 -36 | -20 -129 | 305 330 22  | mouth | bassoon
trumpet    -101 -46 | -52 -127 | 321 219 -92 | mouth | trumpet
trombone   -122 -4 | -67 -130 | 341 207 -94 | mouth | trombone
horn       10 -83  | 11 -128  | 312 304 8   | mouth | horn
tuba       -51 -78 | 5 -101   | 326 280 6   | mouth | tuba
piano      -51 -4  | -39 56   | 282 399 0   | stand | piano
"""
OWN_INSTRUMENTS = {"trumpet": ["trumpet_gold"], "cello": ["cello_gold"], "violin": ["silentviolin_red", "silentviolin_blue"]}
"""Those that some characters play in place of the common one."""

BOWS = {"chin": -140, "floor": -100}
"""Where the bow points from the hand, by what carries the instrument."""

MOUTH, CHIN, PIN = (283, 236), (290, 262), (318, 600)
"""Around what an instrument turns, by its carrier."""

# at beat  torso head | hips forward, knees | instrument | near and far hand
#          The last group is the place of the bow from 0 to 1, or how far the pianist's hands are lifted.
GESTURES = """
fiddle
0    6 3   | 6 2  | 1  | 0
2    -3 -2 | -4 1 | -2 | 1
4    7 5   | 7 4  | 2  | 0.1
5    2 1   | 1 1  | 0  | 0.75
6    6 4   | 5 3  | 2  | 0
7    -6 -6 | -6 0 | -9 | 1

viola
0    -3 3  | -4 1 | 0  | 1
1    3 5   | 3 3  | 2  | 0.4
2    -3 2  | -4 1 | 0  | 1
4    6 8   | 6 5  | 4  | 0
6    -5 -4 | -6 0 | -7 | 1
7    0 2   | 0 2  | 0  | 0.5

cello
0    6 6   | -4 3 | 2  | 0
1    -2 0  | 2 1  | -1 | 0.9
2    5 5   | -4 3 | 1  | 0.1
4    -7 -8 | 6 1  | -4 | 1
6    7 9   | -6 5 | 3  | 0
7    1 2   | 0 1  | 0  | 0.5

bass
0    4 4   | -4 4 | 1  | 0
1    -3 -2 | 4 1  | -1 | 0.8
2    4 5   | -4 4 | 1  | 0.1
3    -3 -2 | 4 1  | -1 | 0.9
4    4 4   | -4 4 | 1  | 0
5    -3 -2 | 4 1  | -1 | 0.8
6    6 8   | -5 6 | 2  | 0.1
7    -5 -6 | 5 0  | -3 | 1

flute
0    -4 -3 | -5 0 | -2
2    5 4   | 6 3  | 4
3    1 0   | 1 1  | 0
4    6 6   | 6 4  | 5
6    -7 -7 | -7 0 | -8
7    -5 -4 | -5 0 | -5

clarinet
0    4 4   | 5 4  | 0
1    -1 -1 | -1 1 | -5
2    5 5   | 5 4  | 0
4    -6 -6 | -6 0 | -16
5    -3 -3 | -3 1 | -9
6    6 6   | 6 5  | 2

oboe
0    -3 -2 | -4 1 | -3
2    6 6   | 6 4  | 3
4    -5 -5 | -5 1 | -10
5    0 0   | 0 2  | -3
6    5 6   | 5 5  | 2
7    -6 -5 | -6 0 | -12

bassoon
0    5 4   | 5 4  | 1
1    0 0   | 0 1  | -1
2    5 5   | 5 4  | 2
3    0 0   | 0 1  | -1
4    6 6   | 6 5  | 3
6    -7 -7 | -6 0 | -7
7    -2 -2 | -2 1 | -2

trumpet
0    3 2   | -3 5 | 3
0.5  -5 -3 | 4 0  | -4
2    2 1   | -2 4 | 2
2.5  -5 -3 | 4 0  | -4
4    4 3   | -4 6 | 4
5    -8 -6 | 7 0  | -10
7    -7 -5 | 6 0  | -8

trombone
0    -5 -3 | 5 1  | -3
1    4 2   | -4 4 | 3
2    -5 -3 | 5 1  | -3
3    4 2   | -4 4 | 3
4    -6 -4 | 6 1  | -6
6    6 4   | -6 6 | 5
7    -1 0  | 1 2  | 0

horn
0    -2 -2 | -3 1 | 0
2    6 5   | 6 4  | 3
4    -3 -3 | -4 1 | -3
6    -7 -7 | -7 0 | -10
7    2 2   | 2 3  | 0

tuba
0    4 2   | -5 6 | 1
1    -4 -2 | 5 1  | -1
2    4 2   | -5 6 | 1
3    -4 -2 | 5 1  | -1
4    4 2   | -5 6 | 1
5    -4 -2 | 5 1  | -1
6    6 4   | -6 8 | 3
7    -6 -4 | 6 0  | -5

piano
0    6 5   | -3 3 | 0 | 0 12
1    1 1   | 0 1  | 0 | 14 0
2    6 4   | -3 3 | 0 | 0 12
3    1 2   | 0 1  | 0 | 14 0
4    8 9   | -4 4 | 0 | 0 0
5    -4 -4 | 3 1  | 0 | 34 26
6    7 8   | -4 4 | 0 | 0 0
7    0 0   | 0 1  | 0 | 12 14
"""


@dataclass(frozen=True)
class Instrument:
    name: str
    near: tuple
    far: tuple
    """The turns of the arms that hold it."""
    place: tuple
    """Its joint on the canvas, and its turn."""
    carrier: str
    gesture: str
    bow: float = 0
    """How far the bow goes."""


def instruments() -> list:
    found = []
    for line in PLAYS.strip().splitlines():
        first, far, place, carrier, gesture = line.split("|")
        name, *near = first.split()
        gesture, *bow = gesture.split()
        found.append(Instrument(name, *(tuple(map(float, part)) for part in (near, far.split(), place.split())),
                                carrier.strip(), gesture, *map(float, bow)))
    return found


def gestures() -> dict:
    """By name, as motions of what the columns tell."""
    columns = (("torso", "head"), ("forward", "knees"), ("lift",), ("near", "far"))
    found = {}
    for block in GESTURES.strip().split("\n\n"):
        name, *rows = block.splitlines()
        found[name] = motion = Motion(name, 8 * BEAT, loops=True)
        for row in rows:
            beat, rest = row.split(maxsplit=1)
            values = {column: float(value) for names, group in zip(columns, rest.split("|"))
                      for column, value in zip(names, group.split())}
            motion.rows.append((float(beat) * BEAT, values))
    return found


def rest(instrument: Instrument, count: int) -> Motion:
    """With the instrument at the ready, each at another moment of the same breath."""
    away = (22, 40) if instrument.carrier == "mouth" else (0, 0)
    motion = Motion("rest", 8 * BEAT, loops=True)
    for row, (lean, nod, forward, knees, lift) in enumerate(((0, 1, -4, 1, 1), (2, -3, 0, 0, -1), (0, 0, 4, 1, 1), (-2, 3, 0, 0, 0))):
        beat = (2 * row + 3 * count) % 8
        motion.rows.append((beat * BEAT, {"torso": lean, "head": nod, "forward": forward, "knees": knees,
                                          "lift": lift + away[0], "lower": away[1]}))
    motion.rows.sort(key=lambda row: row[0])
    return motion


def pose(instrument: Instrument, gesture: Motion, seconds: float) -> tuple:
    """The places of hip and instrument, as ways from where they rest, and the turns of all bones."""
    lift, lower, near, far = (gesture.at(column, seconds) for column in ("lift", "lower", "near", "far"))
    places, turns = stance(gesture, seconds)
    lean, nod = turns["torso"], turns["head"]
    waist = joint("torso")

    def on_body(point: tuple) -> tuple:
        return moved(turned(point, waist, lean), places["hip"])

    if instrument.carrier == "mouth":
        whole = lean + nod + lift

        def carried(point: tuple) -> tuple:
            return on_body(moved(turned(turned(point, MOUTH, lift), joint("head"), nod), (0, lower)))
    elif instrument.carrier == "chin":
        whole = lean + lift

        def carried(point: tuple) -> tuple:
            return on_body(turned(point, CHIN, lift))
    elif instrument.carrier == "floor":
        whole = 0.4 * lean + lift

        def carried(point: tuple) -> tuple:
            return turned(point, PIN, whole)
    else:
        whole = 0

        def carried(point: tuple) -> tuple:
            return point

    *place, angle = instrument.place
    back = tuple(-way for way in places["hip"])
    places["instrument"] = difference(turned(moved(carried(place), back), waist, -lean), joint("instrument"))
    turns["instrument"] = angle + whole - lean

    for side, arm, way in zip(SIDES, (instrument.near, instrument.far), (near, far)):
        limb = (f"arm-upper-{side}", f"arm-lower-{side}", f"hand-{side}")
        goal = resting_hand(limb, arm)
        if side == "near" and instrument.bow:
            goal = moved(goal, turned((0, instrument.bow * way), (0, 0), BOWS[instrument.carrier]))
        goal = carried(goal)
        if instrument.carrier == "stand":
            goal = moved(goal, (0, -way))
        turns[limb[0]], turns[limb[1]] = reach(limb, on_body(joint(limb[0])), goal, lean, arm)
        # The hand keeps its hold while the forearm goes along.
        turns[limb[2]] = sum(arm) + whole - lean - turns[limb[0]] - turns[limb[1]]
    if instrument.bow:
        turns["prop-2"] = BOWS[instrument.carrier] - sum(instrument.near)
    return places, turns


def resting_hand(limb: tuple, arm: tuple) -> tuple:
    """Where the hand is on a body that stands straight."""
    upper, lower, hand = map(joint, limb)
    elbow = turned(lower, upper, arm[0])
    return moved(elbow, turned(difference(hand, lower), (0, 0), sum(arm)))
