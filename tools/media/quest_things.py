"""The way from the quest tab to the first note: small parts as art/quests/NAME, and the maps that the server hands out."""

import copy
import re
import xml.etree.ElementTree as tree
from typing import Iterator

from drawing import load, picture_job
from interface import ART, borders_job
from job import SOURCE, Job

FILE = ART / "things-quests.svg"
PART = re.compile(r"<!-- ([\w-]+): (\d+) x (\d+)(?:; insets (\d+ \d+ \d+ \d+))?")
ICON = "parts_point_map_01_{:03}".format

WORDLESS = re.compile(r"campaign-(?!pickup).*|marker-fare|marker-visit|mark-bonus|point-fare.*|point-name")
"""Parts whose words the screen writes. With their own words they are NAME-worded."""

ADDRESSES = {
    **{f"node-{n}": [ICON(100 + n)] for n in range(1, 16)},
    **{f"node-{n}": [ICON(15 + n)] for n in range(101, 104)},
    **{f"stop-{n}": [ICON(n), ICON(n) + "_01", ICON(n) + "_02"] for n in range(1, 10)},
    **{f"city-{n}": [f"local_quest/parts_quest_gotouchi_{n:02}"] for n in range(1, 9)},
    **{f"chapter-{n}": [f"ms_que_map_{n:03}"] for n in range(1, 4)},
    **{f"backdrop-{n}": [f"{n}_quest_bg"] for n in (1, 2, 3, 9)},
    **{f"backdrop-{n}-hard": [f"{n}_01_quest_bg"] for n in (1, 3)},
    "event-1": [ICON(119)],
    "event-2": [ICON(120)],
    "lost-shelf": [ICON(121)],
    "claim-window": [ICON(122)],
    "bench-left": [ICON(123)],
    "bench-right": [ICON(124)],
    "node-16": ["parts_point_map_con_09"],
    "node-104": ["parts_point_map_con_02"],
    "event-concert": ["parts_point_map_con_03"],
}
ADDRESSES["stop-5"].append("parts_point_map_con_05")

EVENT_PLACES = {5: (5, "evening"), 10: (10, "evening"), 43: (43, "evening"), 30: (3, "night")}
"""Events without a backdrop of their own take place here."""


def wordless(part: tree.Element) -> tree.Element:
    part = copy.deepcopy(part)
    for parent in part.iter():
        parent[:] = [child for child in parent if not child.tag.endswith("}text")]
    return part


def jobs() -> Iterator[Job]:
    drawing = load(FILE)
    borders = {}
    for name, width, height, border in PART.findall(drawing.text):
        box = (0, 0, int(width), int(height))
        source = drawing.picture([name], box)
        if name in ADDRESSES:
            for address in ADDRESSES[name]:
                yield picture_job(f"sample/assets/{address}.png", source, FILE)
            continue
        if WORDLESS.fullmatch(name):
            if name.startswith("campaign-"):
                yield picture_job(f"content/art/quests/{name}-worded.png", source, FILE)
            source = drawing.picture([wordless(drawing.part(name))], box)
        yield picture_job(f"content/art/quests/{name}.png", source, FILE)
        borders[name] = border
    yield borders_job("art/quests", borders)

    for number, (place, hour) in EVENT_PLACES.items():
        file = next(file for art in (ART, SOURCE / "sample/art") for file in art.glob(f"place-{place:02}-*.svg"))
        source = load(file).picture(size=(1334, 750), hour=hour)
        yield picture_job(f"sample/assets/{number}_quest_bg.png", source, file)
