"""The pictures of battles, as art/stage/NAME."""

import re
from typing import Iterator

from drawing import load, picture_job
from interface import ART, INDEX_HEAD
from job import Job

FILE = ART / "things-stage.svg"
PART = re.compile(r"<!-- ([\w-]+): (\d+) x (\d+), margin 0(?:, insets (\d+ \d+ \d+ \d+))?")

ROAD = ('<svg xmlns="http://www.w3.org/2000/svg" width="412" height="412"><circle cx="206" cy="206" r="201" fill="none" '
        'stroke="#FBF4E2" stroke-opacity=".7" stroke-width="3" stroke-linecap="round" stroke-dasharray="9 12.05"/></svg>')
"""The dashes that turn under the little bus of the audience's meter."""


def jobs() -> Iterator[Job]:
    drawing = load(FILE)
    index = []
    yield picture_job("content/art/stage/meter-road.png", ROAD, FILE)
    for name, width, height, border in PART.findall(drawing.text):
        yield picture_job(f"content/art/stage/{name}.png", drawing.picture([name], (0, 0, int(width), int(height))), FILE)
        if border:
            index.append(f'  <picture name="{name}" border="{border}"/>\n')
    text = INDEX_HEAD + "<pictures>\n" + "".join(index) + "</pictures>\n"
    yield Job("content/art/stage/pictures.xml", lambda target: target.write_text(text), recipe=text)
