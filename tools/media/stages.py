"""Small stages: every stop seen from the side, in three layers (sky, top, ground), for the small figures."""

from typing import Iterator

from drawing import load, picture_job
from job import Job
from world import ART, ASSETS, HOURS

FILE = ART / "stages.svg"
SKY, TOP, GROUND = (0, 0, 1334, 750), (0, 0, 1334, 510), (0, 0, 1334, 374)
PLACES = (*range(1, 11), 43)
DEPOT = 4

MORE_TOPS = {DEPOT: ("livebg_top_01_016_00",)}
"""Scenery that more than one address names."""

STREET = ART / "walk-street.svg"
WALKS = {1: (STREET, "walk-street", "day"), 2: (FILE, "walk-02", "evening")}
"""The two halves of a walk by place: drawing, group and hour, which the address does not hold."""


def jobs() -> Iterator[Job]:
    def cut(address: str, group: str, box: tuple, hour: str, file=FILE) -> Job:
        return picture_job(f"{ASSETS}/{address}.png", load(file).picture([group], box, hour=hour), file)

    for index, hour in enumerate(HOURS):
        yield cut(f"livebg_sky_00_000_00_{index:02}", "stage-sky", SKY, hour)
        yield cut(f"livebg_top_01_011_00_{index:02}", "top-11", TOP, hour, STREET)
        for place in PLACES:
            for name in (f"livebg_top_01_{place:03}_00", *MORE_TOPS.get(place, ())):
                yield cut(f"{name}_{index:02}", f"top-{place:02}", TOP, hour)
            ground = 2 if place == DEPOT else 100 + place
            yield cut(f"livebg_bot_{ground:03}_{index:02}", f"ground-{place:02}", GROUND, hour)
    for place, (file, group, hour) in WALKS.items():
        for side in range(2):
            yield cut(f"walkbg_top_01_{place:02}_{side:02}", f"{group}-{side}", SKY, hour, file)
    yield cut("livebg_bot_151_00", "walk-ground", GROUND, "day", STREET)
