"""The listeners of battles and the critic: small figures that wear their own sheets and know how to listen.

A kind of listener has several looks, of which the game takes one by chance.
"""

import dataclasses
import re
from typing import Callable, Iterator

import animals
import skeletons
from drawing import load, picture_job
from figures import ANIMAL_ROWS, BODY_ROWS, CATS, FILE, HEAD_ROWS, SHEET, Dye, sheet, tinted
from job import Job, text_job
from motions import motions
from playing import BEAT
from skeleton_xml import element

FOLDER = "Skeleton/Audience"

# The way of writing is that of motions.py. A beat lasts half a second.
LISTENING = """
listen 2 loop stands
0    -4 4  | 4 -12  | -2 -16 | 11 3  | 16 0
0.5  0 1   | -4 -8  | 6 -12  | 0 0   | 0 0
1    5 -3  | -14 -4 | 16 -8  | -11 3 | 0 16
1.5  1 -1  | -4 -8  | 6 -12  | 0 0   | 0 0

listen_child 1 loop stands
0    -6 6  | 18 -14  | -22 -12 | 14 6  | 26 0
0.25 0 0   | -4 -10  | 4 -14   | 0 0   | 0 0
0.5  7 -5  | -26 -10 | 30 -8   | -14 6 | 0 26
0.75 0 0   | -4 -10  | 4 -14   | 0 0   | 0 0

dream 2 loop stands free-hands
0    -7 8  | -30 -112 | -44 -108 | 13 4  | 18 0
0.5  0 2   | -32 -114 | -42 -112 | 0 0   | 0 0
1    8 -5  | -34 -116 | -38 -116 | -13 4 | 0 18
1.5  1 0   | -32 -114 | -42 -112 | 0 0   | 0 0

clap_along 1 loop stands free-hands
0    4 5   | -42 -78  | 28 -132 | -8 7  | 0 0
0.25 -3 -4 | -12 -114 | 8 -112  | -3 0  | 8 8
0.5  4 5   | -42 -78  | 28 -132 | 8 7   | 0 0
0.75 -3 -4 | -12 -114 | 8 -112  | 3 0   | 8 8

wave_along 2 loop stands open-hands
0    -6 6  | 124 -24 | -146 18 | 12 3  | 18 0
0.5  0 -6  | 136 -16 | -132 16 | 0 1   | 0 0
1    7 -8  | 148 -26 | -112 10 | -12 3 | 0 18
1.5  0 -5  | 136 -16 | -132 16 | 0 1   | 0 0

hop_along 0.5 loop stands open-hands lift:0.17=34
0    3 4   | 130 -50 | -118 34 | 0 2  | 14 14
0.17 -3 -8 | 158 -22 | -150 10 | 0 6  | 40 40
0.34 2 0   | 136 -44 | -124 28 | 0 3  | 10 10
0.42 5 7   | 118 -60 | -108 44 | 0 13 | 0 0

judge 2 loop stands free-hands
0    -3 -4 | 40 -104 | -56 84 | -3 1 | 0 0
0.25 -3 -7 | 40 -105 | -56 84 | -3 0 | 0 16
0.5  -3 -4 | 41 -105 | -57 85 | -3 1 | 0 0
0.75 -4 -7 | 42 -106 | -57 86 | -3 0 | 0 16
1    -4 -4 | 42 -106 | -58 86 | -3 1 | 0 0
1.25 -4 -8 | 42 -106 | -58 86 | -3 0 | 0 16
1.5  -4 -4 | 41 -105 | -57 85 | -3 1 | 0 0
"""

IDLE = "012_common_idle"
# What the battle asks for: the motion that shows it, and the face.
ADULT = {IDLE: ("listen", "default"), "012_common_walk": ("run", "default"), "012_rhythm_b": ("dream", "tojime"),
         "012_rhythm_c": ("clap_along", "egao"), "012_harmony_c": ("wave_along", "egao")}
CHILD = ADULT | {IDLE: ("listen_child", "default"), "012_harmony_c": ("hop_along", "egao")}
CRITIC = {"012_common_walk": ("walk", "hanme"), "012_common_idle_front": ("talk_01", "default"),
          "012_common_idle_back": ("judge", "fuman")}


def instead(colours: dict) -> Callable:
    """A dye that puts some colours in the place of others."""
    return lambda colour: colours.get(colour, colour)


BROWN_HAIR = instead({"#332E3A": "#5A3526", "#4E4850": "#86523A", "#857C88": "#B98262"})
GREY_HAIR = instead({"#332E3A": "#7C7888", "#4E4850": "#A9A5B3", "#857C88": "#D6D2DE"})
PINK_CAP = instead({"#8C9BD6": "#DE93B4", "#CFCBE4": "#EBCBD8"})
RED_CAP = instead({"#F6C945": "#E8695C", "#DC9D3B": "#C24B49", "#C98A2B": "#A33A3C", "#3C5C9C": "#FBF4E2",
                   "#402B28": "#2B2733", "#5E4034": "#463F4C"})
BLUE_CAP = instead({"#F6C945": "#7FB4DC", "#DC9D3B": "#5B8FC0", "#C98A2B": "#3F6C9E", "#3C5C9C": "#FBF4E2",
                    "#402B28": "#7A4A30", "#5E4034": "#A36B45"})
# figure: its motions; its looks, as a wearer and the dyes of clothes and hair
PEOPLE = {
    "Mob_2101": (ADULT, (("2101", None, None), ("2101", Dye(18, .5), BROWN_HAIR), ("2101", Dye(150, .3), GREY_HAIR),
                         ("2000", None, None), ("2000", Dye(285, .35), PINK_CAP))),
    "Mob_2102": (CHILD, (("2102", None, None), ("2102", Dye(150, .4), RED_CAP), ("2102", Dye(345, .45), BLUE_CAP))),
    "Reviewer_21": (CRITIC, (("critic", None, None),)),
}

WALKER = {"012_common_walk_girl": ("walk_girl", "default")}
"""She walks on the spot in the button of the quest map that leads to a walk."""

# On the stage everybody is scaled by 0.15 and expected to look to the left.
FIGURE = """<node name="{name}">
  <node name="Spine" scale="-2.1 2.1 2.1"><SkeletonFigure mix="0.15"/><AnyOfSkeletons skeletons="{looks}"/></node>
</node>
"""


def halved(source: str) -> str:
    """They are never seen at more than a third of their size."""
    width, height = SHEET
    return source.replace(f'width="{width}" height="{height}"', f'width="{width // 2}" height="{height // 2}"', 1)


def dressed(skeleton: str, look: str, repertoire: list) -> str:
    """The bones and slots of a skeleton, with the sheets of this look and these motions."""
    body = skeleton[:skeleton.index("<motion")].rstrip()
    body = re.sub(r'picture="Skeleton/(item\d?)"', rf'picture="{FOLDER}/{look}-\1"', body)
    return "\n".join([body, *repertoire, "</skeleton>\n"])


def people_motions(wanted: dict, look: int) -> list:
    """They all listen from the same moment on, so each look begins at another beat."""
    poses = {motion.name: motion for motion in motions() + motions(LISTENING)}
    found = []
    for name, (pose, face) in wanted.items():
        motion = dataclasses.replace(poses[pose], face=face, traits=poses[pose].traits | {"own-face": ""})
        if name == IDLE:
            motion.rows = sorted((((time + look * BEAT) % motion.seconds, angles) for time, angles in motion.rows),
                                 key=lambda row: row[0])
        found.append(skeletons.body_motion(motion, name, skeletons.Base()))
    return found


def cat_motions() -> list:
    walk = re.search('<motion name="012_common_walk".*?</motion>', animals.MOTIONS, re.S)[0]
    return [walk, animals.LISTENING.strip()]


def look_jobs(drawing, body: str, look: str, wearer: str, repertoire: list, dye: Dye = None, hair=None) -> Iterator[Job]:
    yield picture_job(f"content/{FOLDER}/{look}-item3.png", halved(sheet(drawing, wearer, HEAD_ROWS, hair)), FILE)
    yield picture_job(f"content/{FOLDER}/{look}-item4.png", halved(sheet(drawing, wearer, BODY_ROWS, dye)), FILE)
    yield text_job(f"content/{FOLDER}/{look}.skeleton.xml", dressed(body, look, repertoire))


def figure_job(name: str, looks: list) -> Job:
    return text_job(f"sample/assets/live_mob/{name}.xml", FIGURE.format(name=name, looks=", ".join(f"{FOLDER}/{look}" for look in looks)))


def jobs() -> Iterator[Job]:
    drawing = load(FILE)
    base = skeletons.Base()
    body = element("skeleton", [
        skeletons.sheet_element("item_item3", "item3", SHEET), skeletons.sheet_element("item_item4", "item4", SHEET),
        skeletons.sheet_element("shadow", "shadow", skeletons.SHADOW[2:]), skeletons.bone_tree(skeletons.BONES, "root"),
        *skeletons.people_slots(base), "<motion/>"])
    for name, (wanted, wardrobe) in PEOPLE.items():
        looks = [f"{name}-{count + 1}" for count in range(len(wardrobe))]
        for number, (look, (wearer, dye, hair)) in enumerate(zip(looks, wardrobe)):
            yield from look_jobs(drawing, body, look, wearer, people_motions(wanted, number), dye, hair)
        yield figure_job(name, looks)
    yield from look_jobs(drawing, body, "Walker", "00", people_motions(WALKER, 0))

    cat = sheet(drawing, "2103", ANIMAL_ROWS)
    for figure, colours in CATS.items():
        yield picture_job(f"content/{FOLDER}/Mob_{figure}-item.png", tinted(cat, colours) if colours else cat, FILE)
        yield text_job(f"content/{FOLDER}/Mob_{figure}.skeleton.xml", dressed(animals.skeleton(), f"Mob_{figure}", cat_motions()))
    for figure, colours in CATS.items():
        yield figure_job(f"Mob_{figure}", [f"Mob_{one}" for one in ([figure] if colours else CATS)])
