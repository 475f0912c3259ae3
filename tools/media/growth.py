"""The card scene: the grounds of its three panels, cut from the finished screens, and the signs of skill roads."""

import csv
import re
from typing import Iterator

from card_things import PART
from drawing import load, picture_job
from interface import ART
from job import SOURCE, Job

PANEL = (334, 230, 1000, 430)
"""The window of the screen in which the panels lie."""

TOP, GROUND = (0, 0, 1334, 510), (0, 508, 1334, 374)
"""Where the growth hub lays the two layers of its scenery."""

SIGN = re.compile(r"<!-- (panel-(\d\d)-(\w+)): ")
WITH_PERSON = ("01", "02", "05")
"""Signs that are asked for by character. One drawing serves them all."""


def characters() -> list:
    lines = (SOURCE / "sample/tables/csv/chara.csv").read_text(encoding="utf-8").splitlines()
    return [int(row[0]) for row in csv.reader(lines[1:]) if row and row[0].isdigit()]


def grounds() -> Iterator[Job]:
    def cut(name: str, screen: str, parts, box: tuple) -> Job:
        file = ART / f"screen-{screen}.svg"
        drawing = load(file)
        return picture_job(f"content/art/growth/{name}.png", drawing.picture(parts(drawing), box), file)

    yield cut("bus", "lesson", lambda drawing: ["bus-body"], PANEL)
    yield cut("shelter", "skill-road", lambda drawing: [shelter_and_hall(drawing)[0]], PANEL)
    yield cut("hall", "skill-road", lambda drawing: [shelter_and_hall(drawing)[1]], (716, 8, 148, 112))
    yield cut("planter", "blooming", lambda drawing: ["planter", "arch", stem(drawing)], PANEL)
    yield cut("mascot", "blooming", lambda drawing: ["mascot"], (754, 206, 140, 104))
    yield cut("ticket", "lesson", lambda drawing: [node for node in drawing.part("card") if node.tag.endswith("path")],
              (-24, -16, 348, 580))


def scenery() -> Iterator[Job]:
    """The terrace by day and in the evening, and the glasshouse. The ground is asked for by day only."""
    for place, hour, screen, part in ((1, 0, "lesson", "terrace"), (1, 1, "skill-road", "terrace"),
                                      (2, 0, "blooming", "glasshouse")):
        file = ART / f"screen-{screen}.svg"
        for layer, box in (("top", TOP), ("bot", GROUND))[:1 if hour else 2]:
            yield picture_job(f"sample/assets/homebg_{layer}_{place:02}_001_00_{hour:02}.png",
                              load(file).picture([part], box), file)


def shelter_and_hall(drawing):
    """The map stands still, but the hall drawn last on it belongs to the end of the road, which scrolls."""
    shelter = drawing.part("shelter")
    land = shelter.find(".//*[@id='map']")[0]
    hall = land[-1]
    land.remove(hall)
    return shelter, hall


def stem(drawing):
    """The flower without its petals, which the screen sets."""
    flower = drawing.part("flower")
    flower.remove(flower[-1])
    return flower


def signs() -> Iterator[Job]:
    file = ART / "things-cards.svg"
    drawing = load(file)

    def cut(output: str, part: str, width: int, height: int) -> Job:
        return picture_job(f"{output}.png", drawing.picture([part], (0, 0, width, height)), file)

    served = "sample/assets/skill_road_icon_skill"
    people = characters()
    for part, kind, state in SIGN.findall(drawing.text):
        yield cut(f"{served}_{kind}_{state}", part, 128, 128)
        for person in people if kind in WITH_PERSON else ():
            yield cut(f"{served}_{kind}_{person:02}_{state}", part, 128, 128)
    for frame in (1, 2, 3):
        yield cut(f"{served}_sentaku_{frame:02}", f"panel-frame-{frame}", 160, 160)
    for line in (1, 2):
        yield cut(f"content/2D/SkillRoad/line_{line}", f"road-line-{line}", 184, 32)
    yield cut("content/art/growth/maestro", "panel-maestro", 176, 176)
    yield cut("content/art/growth/lock", "panel-lock", 104, 32)


def small_parts() -> Iterator[Job]:
    file = ART / "growth.svg"
    drawing = load(file)
    for name, width, height, _ in PART.findall(drawing.text):
        yield picture_job(f"content/art/growth/{name}.png", drawing.picture([name], (0, 0, int(width), int(height))), file)


def jobs() -> Iterator[Job]:
    yield from grounds()
    yield from scenery()
    yield from signs()
    yield from small_parts()
