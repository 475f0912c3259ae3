"""Events with points: the parts of their hub, total and standings as art/festival/NAME, and their logos."""

import re
from typing import Iterator

from drawing import load, picture_job
from interface import ART, borders_job
from job import Job

THINGS, SCENES = ART / "things-events.svg", ART / "things-events-scenes.svg"
PART = re.compile(
    r"<!-- ((?:logo|total|rank|hub|medal|crown)-[\w-]+|icon-reload): (\d+) x (\d+), margin (\d+)(?:, insets (\d+ \d+ \d+ \d+))?"
)

ADDRESSES = {
    **{f"logo-{n}": f"banner/sc_ban_{n:04}" for n in range(1, 100)},
    **{f"total-button-{n}": f"parts_sumpoint_01{n:02}" for n in range(1, 6)},
    "total-button-base": "parts_sumpoint_01_base",
}


def jobs() -> Iterator[Job]:
    things = load(THINGS)
    borders = {}
    for name, width, height, margin, border in PART.findall(things.text):
        target = f"sample/assets/{ADDRESSES[name]}" if name in ADDRESSES else f"content/art/festival/{name}"
        yield picture_job(f"{target}.png", things.picture([name], (-int(margin), -int(margin), int(width), int(height))), THINGS)
        borders[name] = border
    yield borders_job("art/festival", borders)
    yield picture_job("content/art/festival/ground.png", load(SCENES).picture(["festival-ground"], (0, 0, 1334, 750)), SCENES)
