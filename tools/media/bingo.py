"""The bingo night: its wheel, its bus and its lettering as art/bingo/NAME, and the ground of its hub."""

import re
import xml.etree.ElementTree as tree
from typing import Iterator

from drawing import SVG, load, picture_job
from interface import ART
from job import Job

PART = re.compile(r"<!-- ((?:bingo|spin|confetti|prize)-[\w-]+|word-arrived): (\d+) x (\d+)")
EVENT = 2
DUET_ICON = 1


def jobs() -> Iterator[Job]:
    for file in (ART / "things-events.svg", ART / "things-events-scenes.svg"):
        drawing = load(file)
        for name, width, height in PART.findall(drawing.text):
            source = drawing.picture([name], (0, 0, int(width), int(height)))
            yield picture_job(f"content/art/bingo/{name.removeprefix('bingo-')}.png", source, file)
    file = ART / "things-quests.svg"
    yield picture_job(f"sample/assets/parts_quest_circle_{EVENT:02}.png", load(file).picture(["globe"], (0, 0, 940, 940)), file)
    file = ART / "interface-kit.svg"
    gift = tree.Element(f"{{{SVG}}}use", {"href": "#icon-gift", "fill": "url(#gold-icon)", "color": "#B57F2E",
                                          "transform": "translate(14 13) scale(.75)"})
    source = load(file).picture(["button-round", gift], (-16, -16, 96, 96), size=(192, 192))
    yield picture_job(f"sample/assets/btn_quest_topmenu{DUET_ICON:02}.png", source, file)
