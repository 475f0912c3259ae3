"""The listeners of battles and the critic: small figures that wear their own sheets and know how to listen.

A kind of listener has several looks, of which the game takes one by chance.
"""

import dataclasses
import re
from typing import Iterator

import animals
import skeletons
from battle_marks import text_job
from drawing import load, picture_job
from figures import ANIMAL_ROWS, BODY_ROWS, CATS, FILE, HEAD_ROWS, SHEET, Dye, sheet, tinted
from job import Job
from motions import motions
from skeleton_xml import element

FOLDER = "Skeleton/Audience"

# What the battle asks for: the motion that shows it, and the face.
LISTENER = {"012_common_idle": ("idle", "default"), "012_common_walk": ("walk", "default"),
            "012_rhythm_b": ("happy_girl", "tojime"), "012_rhythm_c": ("clap", "egao"),
            "012_harmony_c": ("happy_02", "egao")}
CRITIC = {"012_common_walk": ("walk", "hanme"), "012_common_idle_front": ("talk_01", "default"),
          "012_common_idle_back": ("dis_01", "fuman")}
CAT = {"012_common_idle": "012_common_tail", "012_common_walk": "012_common_walk", "012_rhythm_b": "012_common_sit",
       "012_rhythm_c": "012_common_tail", "012_harmony_c": "012_common_sit"}

# figure: its looks, as a wearer and the dye of the clothes
PEOPLE = {
    "Mob_2101": (("2101", None), ("2101", Dye(18, .5)), ("2101", Dye(150, .3)), ("2000", None), ("2000", Dye(285, .35))),
    "Mob_2102": (("2102", None), ("2102", Dye(150, .4)), ("2102", Dye(345, .45))),
    "Reviewer_21": (("critic", None),),
}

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


def people_motions(wanted: dict) -> list:
    poses = {motion.name: motion for motion in motions()}
    return [skeletons.body_motion(dataclasses.replace(poses[pose], face=face, traits=poses[pose].traits | {"own-face": ""}),
                                  name, skeletons.Base()) for name, (pose, face) in wanted.items()]


def cat_motions() -> list:
    return [re.search(f'<motion name="{like}".*?</motion>', animals.MOTIONS, re.S)[0].replace(like, name)
            for name, like in CAT.items()]


def figure_job(name: str, looks: list) -> Job:
    return text_job(f"sample/assets/live_mob/{name}.xml", FIGURE.format(name=name, looks=", ".join(f"{FOLDER}/{look}" for look in looks)))


def jobs() -> Iterator[Job]:
    drawing = load(FILE)
    base = skeletons.Base()
    body = element("skeleton", [
        skeletons.sheet_element("item_item3", "item3", SHEET), skeletons.sheet_element("item_item4", "item4", SHEET),
        skeletons.sheet_element("shadow", "shadow", skeletons.SHADOW[2:]), skeletons.bone_tree(skeletons.BONES, "root"),
        *skeletons.people_slots(base), "<motion/>"])
    for name, wardrobe in PEOPLE.items():
        repertoire = people_motions(CRITIC if name.startswith("Reviewer") else LISTENER)
        looks = [f"{name}-{count + 1}" for count in range(len(wardrobe))]
        for look, (wearer, dye) in zip(looks, wardrobe):
            yield picture_job(f"content/{FOLDER}/{look}-item3.png", halved(sheet(drawing, wearer, HEAD_ROWS)), FILE)
            yield picture_job(f"content/{FOLDER}/{look}-item4.png", halved(sheet(drawing, wearer, BODY_ROWS, dye)), FILE)
            yield text_job(f"content/{FOLDER}/{look}.skeleton.xml", dressed(body, look, repertoire))
        yield figure_job(name, looks)

    cat = sheet(drawing, "2103", ANIMAL_ROWS)
    for figure, colours in CATS.items():
        yield picture_job(f"content/{FOLDER}/Mob_{figure}-item.png", tinted(cat, colours) if colours else cat, FILE)
        yield text_job(f"content/{FOLDER}/Mob_{figure}.skeleton.xml", dressed(animals.skeleton(), f"Mob_{figure}", cat_motions()))
    for figure, colours in CATS.items():
        yield figure_job(f"Mob_{figure}", [f"Mob_{one}" for one in ([figure] if colours else CATS)])
