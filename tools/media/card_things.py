"""The small things of the card screens, as art/cards/NAME, and the skills' signs, which the server hands out."""

import re
from typing import Iterator

from drawing import load, picture_job
from interface import ART, INDEX_HEAD
from job import Job

PART = re.compile(r"<!-- ([\w-]+): (\d+) x (\d+)(?:; insets (\d+ \d+ \d+ \d+))?")

SERVED = ("panel-", "poster-", "skill-")
"""Parts that do not ship inside the application."""


def jobs() -> Iterator[Job]:
    file = ART / "things-cards.svg"
    drawing = load(file)
    index = []
    for name, width, height, border in PART.findall(drawing.text):
        source = drawing.picture([name], (0, 0, int(width), int(height)))
        if name.startswith("skill-"):
            yield picture_job(f"sample/assets/icon_active_skill_{name.removeprefix('skill-')}.png", source, file)
        if not name.startswith(SERVED):
            yield picture_job(f"content/art/cards/{name}.png", source, file)
        if border:
            index.append(f'  <picture name="{name}" border="{border}"/>\n')
    text = INDEX_HEAD + "<pictures>\n" + "".join(index) + "</pictures>\n"
    yield Job("content/art/cards/pictures.xml", lambda target: target.write_text(text), recipe=text)
