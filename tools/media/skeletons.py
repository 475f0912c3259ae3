"""The skeletons of the small figures: one for everybody who wears two texture sheets, one for the animals.

figures.py cuts the sheets, motions.py holds the poses; docs/skeletons.md describes the format that comes out.
"""

import functools
import math
from dataclasses import dataclass
from functools import partial
from typing import Iterator

import animals
from drawing import load, picture_job
from figures import ANIMAL_ROWS, BODY_ROWS, EYES, FILE as WEARERS, HEAD_ROWS, SHEET, sheet
from job import SOURCE, Job, text_job
from limbs import BONES, SOLES, moved, turned
from motions import Motion, motions, stance, thinned
from playing import OWN_INSTRUMENTS, gestures, instruments, pose, rest
from skeleton_xml import GROUND, SHADOW, bone_tree, cells, element, keys, number, region, shadow_slot, sheet_element

BODY = SOURCE / "sample/art/mini-body.svg"
CONTENT = "content/Skeleton"
ASSETS = "sample/assets/mini_chara"

PLACEHOLDER = "2000"
"""The wearer who stands in until a figure's own sheets have arrived."""

FAR_ARM = ("hand-far", "arm-lower-far", "arm-upper-far")
# slot: bone, region; back to front. Eyes and mouths have slots of their own, since faces fade them in and out.
SLOTS = (
    ("09_shadow", "shadow"), ("back", "back"), ("hair-back", "hair-back"), ("tails", "tails"),
    *((part, part) for part in FAR_ARM), ("prop", "prop"),
    *((f"{part}-{side}", f"{part}-{side}") for side in ("far", "near") for part in ("foot", "leg-lower", "leg-upper")),
    ("skirt", "skirt"), ("torso", "torso"), ("instrument", "instrument"), ("head", "head"), ("hair-front", "head"),
    ("MOUTHS", "head"), ("EYES", "head"), ("hat", "hat"), ("prop-2", "prop-2"),
    ("hand-near", "hand-near"), ("arm-lower-near", "arm-lower-near"), ("arm-upper-near", "arm-upper-near"),
)

# mouth slot: its picture and size
MOUTHS = {"default": ("n", 1), "default_a": ("a", 1), "default_i": ("i", 1), "default_u": ("u", 1), "down": ("p", 1),
          "egao": ("a", 1), "fuman": ("p", 1), "hissatu": ("i", 1), "odoroki": ("u", 1.6), "tere": ("n", 1)}
# face: near eye, far eye, mouth
FACES = {eye: (eye, eye, eye if eye in MOUTHS else "default") for eye in EYES} | {"wink": ("egao", "default", "default")}
BLINK = (("hanme", 0), ("tojime", 0.05), ("hanme", 0.1))

SHOWN, HIDDEN = "#FFFFFF", "#FFFFFF00"


# --- People

@dataclass(frozen=True)
class Base:
    """What sets the skeletons of people apart."""
    scale: float = 1
    carries: bool = True
    """The thing in the far hand is always there; otherwise only while it is played."""
    sleeves: bool = False
    """The hands are sleeves that never go away."""


BASES = {"Mini": Base(), "MiniPianist": Base(scale=0.93, carries=False), "MiniSleeves": Base(sleeves=True)}

def people_slots(base: Base) -> list:
    head, body = cells(HEAD_ROWS), cells(BODY_ROWS)
    written = []

    def slot(name: str, bone: str, regions: list, **more):
        written.append(element("slot", regions, name=name, bone=bone, **more))

    for name, bone in SLOTS:
        joint = BONES[bone][1:]
        if name == "EYES":
            for eye in EYES:
                for side in "lr":
                    cell = head[f"me-{eye}-{side}"]
                    slot(f"01_eye_{eye}_{side}", bone, [region(eye, "item_item3", cell, joint)],
                         color=None if eye == "default" else HIDDEN)
        elif name == "MOUTHS":
            for mouth, (picture, size) in MOUTHS.items():
                slot(f"01_mouth_{mouth}", bone, [region(mouth, "item_item3", head[f"mm-{picture}"], joint, size)],
                     color=None if mouth == "default" else HIDDEN)
        elif name == "09_shadow":
            written.append(shadow_slot(bone))
        elif name.startswith("hand-"):
            open_hand = name.replace("hand", "hand-open")
            slot(name, bone, [region("fist", "item_item4", body[name], joint),
                              region("open", "item_item4", body[open_hand], joint)])
        elif name in ("prop", "instrument"):
            slot(name, bone, [region("prop", "item_item4", body["prop"], joint)],
                 shows="prop" if name == "prop" and base.carries else "")
        else:
            sheet_name = "item_item3" if name in head else "item_item4"
            slot(name, bone, [region(name, sheet_name, (head | body)[name], joint)])
    return written


def face_keys(near: str, far: str = "", mouth: str = "") -> list:
    """Shows one eye on each side, or one mouth, and hides all others."""
    lines = []
    for side, shown in (("r", near), ("l", far)):
        lines += [element("slot", name=f"01_eye_{eye}_{side}", color=f"0 {SHOWN if eye == shown else HIDDEN}")
                  for eye in EYES if shown]
    return lines + [element("slot", name=f"01_mouth_{one}", color=f"0 {SHOWN if one == mouth else HIDDEN}")
                    for one in MOUTHS if mouth]


def face_motions() -> list:
    found = []
    for face, (near, far, mouth) in FACES.items():
        found.append(element("motion", face_keys(near, far), name=f"011_common_{face}_eye"))
        found.append(element("motion", face_keys("", "", mouth), name=f"011_common_{face}_mouth"))
    for mouth, slot in (("a", "default_a"), ("i", "default_i"), ("u", "default_u"), ("n", "default")):
        found.append(element("motion", face_keys("", "", slot), name=f"011_common_mouth_{mouth}"))
    blink = []
    for eye in EYES:
        colors = [(time, SHOWN if eye == shut else HIDDEN) for shut, time in BLINK]
        colors.append((0.15, SHOWN if eye == "default" else HIDDEN))
        blink += [element("slot", name=f"01_eye_{eye}_{side}", color=keys(colors)) for side in "lr"]
    return found + [element("motion", blink, name="011_common_mepachi", ease="hold", seconds="0.2")]


def wished_face(face: str, own: bool) -> list:
    """A body motion asks for a face by keying the near eyes of all faces before it. One with a face of its own keys all."""
    if own:
        return face_keys(*FACES[face])
    return [element("slot", name=f"01_eye_{eye}_r", color=f"0 {HIDDEN}") for eye in EYES[:EYES.index(face)]]


def sinking(motion: Motion, seconds: float) -> float:
    """How far the hip has to go down until a sole stands on the ground."""
    lowest = 0
    for side, sole in SOLES.items():
        for point in sole:
            for part in (f"foot-{side}", f"leg-lower-{side}", f"leg-upper-{side}"):
                point = turned(point, BONES[part][1:], motion.at(part, seconds))
            lowest = max(lowest, point[1])
    return GROUND - lowest


def lifted(motion: Motion, seconds: float) -> float:
    """A jump: up and down again around its highest moment."""
    if "lift" not in motion.traits:
        return 0
    top, height = map(float, motion.traits["lift"].split("="))
    return max(0.0, 1 - ((seconds - top) / top) ** 2) * height


def hanging(motion: Motion, seconds: float, side: str) -> float:
    """What is carried hangs down, mostly; a baton points up with the arm that lifts it."""
    if side == "near" and "baton" in motion.traits:
        highest = max(angles["arm-upper-near"] for _, angles in motion.rows)
        return float(motion.traits["baton"]) * motion.at("arm-upper-near", seconds) / highest
    return -0.75 * sum(motion.at(part, seconds) for part in ("torso", f"arm-upper-{side}", f"arm-lower-{side}"))


HANGING = (("prop", "far"), ("prop-2", "near"))


def skirt_turn(motion: Motion, seconds: float) -> float:
    return 0.4 * (motion.at("leg-upper-near", seconds) + motion.at("leg-upper-far", seconds))


def tails_turn(motion: Motion, seconds: float) -> float:
    return 0.6 * motion.at("torso", seconds)


def turn_line(motion: Motion, bone: str, value) -> str:
    """Degrees on the canvas run clockwise, those of bones the other way."""
    if motion.curved():
        points = thinned([(time, (-value(time),)) for time in motion.steps()], 0.5)
        ease = "linear"
    else:
        times = [time for time, _ in motion.rows] + ([motion.seconds] if motion.loops else [])
        points = [(time, (-value(time),)) for time in times]
        ease = None
    if all(abs(turn) < 0.05 for _, (turn,) in points):
        return ""
    if len({number(turn) for _, (turn,) in points}) == 1:
        points = points[:1]
    return element("bone", name=bone, ease=ease, turn=keys(points))


def posed_lines(poses: list) -> dict:
    """Bones by the places and turns that they have at each time."""
    lines = {}
    for bone in sorted({bone for _, places, turns in poses for bone in (*places, *turns)}):
        # A small fault of an arm is not seen, one of a leg moves the foot.
        close = 1 if bone.startswith(("arm", "hand")) else 0.5
        turns = thinned([(time, (-turns.get(bone, 0),)) for time, _, turns in poses], close)
        ways = thinned([(time, (places[bone][0], -places[bone][1])) for time, places, _ in poses if bone in places], 0.5)
        turning = any(abs(turn) > 0.3 for _, (turn,) in turns)
        if turning or ways:
            lines[bone] = element("bone", name=bone, ease="linear", turn=keys(turns) if turning else None,
                                  at=keys(ways) if ways else None)
    return lines


def body_lines(motion: Motion) -> list:
    if "stands" in motion.traits:
        poses = [(time, *stance(motion, time)) for time in motion.steps()]
        for time, places, turns in poses:
            places["hip"] = moved(places["hip"], (0, -lifted(motion, time)))
            turns |= {bone: motion.at(bone, time) for bone in motion.rows[0][1] if bone.startswith("arm")}
            turns |= {bone: hanging(motion, time, side) for bone, side in HANGING}
        return list(posed_lines(poses).values())
    lines = [turn_line(motion, bone, partial(motion.at, bone)) for bone in motion.rows[0][1]]
    lines.append(turn_line(motion, "tails", partial(tails_turn, motion)))
    lines += [turn_line(motion, bone, partial(hanging, motion, side=side)) for bone, side in HANGING]
    hip = [(time, (0, lifted(motion, time) - sinking(motion, time))) for time in motion.steps()]
    if any(abs(height) > 0.05 for _, (_, height) in hip):
        lines.append(element("bone", name="hip", ease="linear", at=keys(thinned(hip, 0.4))))
    skirt = turn_line(motion, "skirt", partial(skirt_turn, motion))
    lines.append(skirt.replace("/>", ' scale="0 0.7 1.3"/>') if "seat" in motion.traits else skirt)
    return [line for line in lines if line]


def trait_lines(motion: Motion, base: Base) -> list:
    lines = []
    if "open-hands" in motion.traits:
        lines += [element("slot", name=f"hand-{side}", region="0 open") for side in ("near", "far")]
    if not base.sleeves and motion.traits.keys() & {"open-hands", "free-hands", "seat"}:
        lines += [element("slot", name=prop, region="0") for prop in ("prop", "prop-2")]
    if "squash" in motion.traits:
        time, seconds = map(float, motion.traits["squash"].split("="))
        lines.append(element("bone", name="00_ALL", ease="sine", scale=keys(
            [(time - seconds / 2, (1, 1)), (time, (1.08, 0.86)), (time + seconds / 2, (1, 1))])))
    if "turns" in motion.traits:
        # A flat figure turns by growing thin and wide again, the other way round in between.
        curve = [(time, (math.cos(math.tau * min(1, time / 0.4)), 1)) for time in motion.steps()]
        lines.append(element("bone", name="00_ALL", ease="linear", scale=keys(thinned(curve, 0.02))))
    if "hold" in motion.traits:
        lines += [element("event", time=time, name=name)
                  for time, name in zip(motion.traits["hold"].split("-"), ("loop_start", "loop_end"))]
    return lines


def body_motion(motion: Motion, name: str, base: Base) -> str:
    lines = body_lines(motion) + trait_lines(motion, base) + wished_face(motion.face, "own-face" in motion.traits)
    return element("motion", lines, name=name, ease="sine", seconds=number(motion.seconds))


# --- Playing


@functools.cache
def playing_bones() -> list:
    """Instruments, whether they sound, the bones of whoever holds them, and the seconds of a round."""
    found = []
    for count, instrument in enumerate(instruments()):
        for gesture in (gestures()[instrument.gesture], rest(instrument, count)):
            poses = [(time, *pose(instrument, gesture, time)) for time in gesture.steps()]
            found.append((instrument, gesture.name != "rest", posed_lines(poses), gesture.seconds))
    return found


def play_motions(base: Base) -> list:
    found = []
    for instrument, sounding, bones, seconds in playing_bones():
        lines = [line for bone, line in bones.items() if bone != "instrument" or not base.sleeves]
        lines.append(element("order", time=0, slots=" ".join(FAR_ARM), above="hat"))
        if not base.sleeves:
            lines += [element("slot", name="prop", region="0"), element("slot", name="instrument", region="0 prop")]
            if not instrument.bow:
                lines.append(element("slot", name="prop-2", region="0"))
            if instrument.carrier == "mouth":
                lines.append(element("order", time=0, slots="instrument", above=FAR_ARM[-1]))
        lines += wished_face("tojime" if sounding and instrument.bow else "default", False)
        for side, mirrored in (("R", []), ("L", [element("bone", name="00_ALL", scale="0 -1 1")])):
            for like in [instrument.name, *OWN_INSTRUMENTS.get(instrument.name, [])]:
                name = f"032_common_{like}_{side}" + ("" if sounding else "_idle")
                found.append(element("motion", lines + mirrored, name=name, seconds=number(seconds)))
    return found


def people(base: Base) -> str:
    content = [sheet_element("item_item3", "item3", SHEET), sheet_element("item_item4", "item4", SHEET),
               sheet_element("shadow", "shadow", SHADOW[2:]),
               bone_tree(BONES, "root", base.scale), *people_slots(base), *face_motions()]
    prefixes = {"closet": "013_", "unique": "022_"}
    for motion in motions():
        prefix = prefixes.get(motion.name.split("_")[0], "012_common_")
        content.append(body_motion(motion, prefix + motion.name, base))
    return element("skeleton", content + play_motions(base)) + "\n"


def jobs() -> Iterator[Job]:
    written = {name: people(base) for name, base in BASES.items()} | {"MiniAnimal": animals.skeleton()}
    for name, text in written.items():
        yield text_job(f"{CONTENT}/{name}.skeleton.xml", text)
    wearers = load(WEARERS)
    yield picture_job(f"{CONTENT}/item3.png", sheet(wearers, PLACEHOLDER, HEAD_ROWS), WEARERS)
    yield picture_job(f"{CONTENT}/item4.png", sheet(wearers, PLACEHOLDER, BODY_ROWS), WEARERS)
    yield picture_job(f"{CONTENT}/item.png", sheet(wearers, "2103", ANIMAL_ROWS), WEARERS)
    yield picture_job(f"{CONTENT}/shadow.png", load(BODY).picture(["mb-09_shadow"], SHADOW), BODY)
    for base, skeleton in {"0": "Mini", "9": "MiniPianist", "17": "MiniSleeves", "cat": "MiniAnimal"}.items():
        text = (f'<node name="SpineBase">\n  <node name="Spine">\n    <SkeletonFigure skeleton="Skeleton/{skeleton}"/>\n'
                "  </node>\n</node>\n")
        yield text_job(f"{ASSETS}/{base}/SpineBase.xml", text)
