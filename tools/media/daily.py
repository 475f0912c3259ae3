"""Login bonuses, birthdays and missions as art/daily/NAME; the plates of titles and the headings that the server hands out."""

import re
from typing import Iterator

from drawing import Drawing, load, picture_job
from interface import ART
from job import SOURCE, Job

PART = re.compile(r"<!-- ([\w-]+): (\d+) x (\d+) -->")
DATES = [(f"month-{n}", f"{n}月") for n in range(1, 13)] + [(f"day-{n}", f"{n}日") for n in range(1, 32)]


def parts(drawing: Drawing) -> Iterator[tuple]:
    for name, width, height in PART.findall(drawing.text):
        yield name, (0, 0, int(width), int(height))


def shipped(name: str, drawing: Drawing, part, box: tuple) -> Job:
    return picture_job(f"content/art/daily/{name}.png", drawing.picture([part], box), drawing.file)


def thing_jobs() -> Iterator[Job]:
    drawing = load(ART / "things-daily.svg")
    for name, box in parts(drawing):
        if name != "date":
            yield shipped(name, drawing, name, box)
            continue
        for picture, words in DATES:
            date = drawing.part(name)
            date[0].text = words
            yield shipped(picture, drawing, date, box)


def screen_jobs() -> Iterator[Job]:
    login = load(ART / "screen-login.svg")
    stamper = login.part("lg-stamp")
    del stamper.attrib["transform"]  # upright
    yield shipped("stamper", login, stamper, (-120, -320, 240, 350))
    yield shipped("driver", login, "lg-driver", (1170, 500, 150, 250))

    missions = load(ART / "screen-friends-or-mission.svg")
    road = missions.part("ms-round")
    for parent in road.iter():  # the screen writes on the sign
        parent[:] = [child for child in parent if not child.tag.endswith("}text")]
    yield shipped("road", missions, road, (84, 168, 336, 496))


def address(name: str) -> str:
    kind, number, *rest = name.split("-")
    if kind == "title":
        return f"shogo_{int(number):08}_{int(rest[0]):02}"
    return "_".join([f"parts_stamp_title{int(number):02}", *rest])


def jobs() -> Iterator[Job]:
    yield from thing_jobs()
    yield from screen_jobs()
    titles = load(SOURCE / "sample/art/titles.svg")
    for name, box in parts(titles):
        yield picture_job(f"sample/assets/{address(name)}.png", titles.picture([name], box), titles.file)
