"""The pictures of battles, as art/stage/NAME."""

from typing import Iterator

from drawing import load, picture_job
from interface import ART, INDEX_HEAD
from job import Job
import re

FILE = ART / "things-stage.svg"
PART = re.compile(r"<!-- ([\w-]+): (\d+) x (\d+), margin 0(?:, insets (\d+ \d+ \d+ \d+))?")


def jobs() -> Iterator[Job]:
    drawing = load(FILE)
    index = []
    for name, width, height, border in PART.findall(drawing.text):
        yield picture_job(f"content/art/stage/{name}.png", drawing.picture([name], (0, 0, int(width), int(height))), FILE)
        if border:
            index.append(f'  <picture name="{name}" border="{border}"/>\n')
    text = INDEX_HEAD + "<pictures>\n" + "".join(index) + "</pictures>\n"
    yield Job("content/art/stage/pictures.xml", lambda target: target.write_text(text), recipe=text)
