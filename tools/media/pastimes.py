"""Walks and free practice: small parts as art/pastimes/NAME, and the last bus, in which the members practise."""

import re
from typing import Iterator

from drawing import load, picture_job
from interface import ART, borders_job
from job import Job
from stages import GROUND, SKY, TOP

THINGS, SCENES = ART / "things-events.svg", ART / "things-events-scenes.svg"
PART = re.compile(r"<!-- ((?:walk|practice|step)-[\w-]+): (\d+) x (\d+), margin (\d+)(?:, insets (\d+ \d+ \d+ \d+))?")

LAST_BUS = {
    "livebg_sky_00_051_00_02": ("practice-outside", SKY),
    "livebg_top_01_051_00_02": ("practice-cabin", TOP),
    "livebg_bot_152_02": ("practice-floor", GROUND),
}


def jobs() -> Iterator[Job]:
    things = load(THINGS)
    borders = {}
    for name, width, height, margin, border in PART.findall(things.text):
        box = (-int(margin), -int(margin), int(width), int(height))
        yield picture_job(f"content/art/pastimes/{name}.png", things.picture([name], box), THINGS)
        borders[name] = border
    yield borders_job("art/pastimes", borders)

    for address, (group, box) in LAST_BUS.items():
        yield picture_job(f"sample/assets/{address}.png", load(SCENES).picture([group], box), SCENES)
