"""The small things of the card screens, as art/cards/NAME, and the skills' signs, which the server hands out."""

import re
from typing import Iterator

from cards import ICON, MIDDLE, SIZE
from drawing import load, picture_job
from interface import ART, borders_job
from job import SOURCE, Job

PART = re.compile(r"<!-- ([\w-]+): (\d+) x (\d+)(?:; insets (\d+ \d+ \d+ \d+))?")

SERVED = ("panel-", "poster-", "skill-")
"""Parts that do not ship inside the application."""

SIGNS = "content/uioTool/CommonUI/imgctl"
ATTRIBUTES = {1: "qingli", 4: "caihua", 5: "chouqing"}

ASSIST_CARDS = {1: ("place-02-yushichang", "evening"), 2: ("place-03-shanchapo", "day"),
                3: ("place-06-hailuotan", "night")}
"""The feature is closed, so no table names them; players of the tests own them. Each shows a place."""


def thing_jobs() -> Iterator[Job]:
    file = ART / "things-cards.svg"
    drawing = load(file)
    borders = {}
    for name, width, height, border in PART.findall(drawing.text):
        source = drawing.picture([name], (0, 0, int(width), int(height)))
        if name.startswith("skill-"):
            yield picture_job(f"sample/assets/icon_active_skill_{name.removeprefix('skill-')}.png", source, file)
        if not name.startswith(SERVED):
            yield picture_job(f"content/art/cards/{name}.png", source, file)
        if name.startswith("ticket-short-"):  # the frames of assist cards
            large = drawing.picture([name], (0, 0, int(width), int(height)), (3 * int(width), 3 * int(height)))
            yield picture_job(f"content/art/cards/{name.replace('short', 'large')}.png", large, file)
        borders[name] = border
    yield borders_job("art/cards", borders)


def sign_jobs() -> Iterator[Job]:
    """What the filters show in place of words: attributes, and the families of instruments."""
    file = ART / "icons.svg"
    for number, name in ATTRIBUTES.items():
        source = load(file).picture([f"icon-attribute-{name}"], (0, 0, 128, 128), (64, 64))
        yield picture_job(f"{SIGNS}/imgctl_002_{number}.png", source, file)
    file = ART / "instrument-types.svg"
    for number in range(1, 5):
        source = load(file).picture([f"type-{number}"], (0, 0, 64, 64))
        yield picture_job(f"{SIGNS}/icon_zoku_1{number}.png", source, file)


def assist_jobs() -> Iterator[Job]:
    for number, (place, hour) in ASSIST_CARDS.items():
        file = SOURCE / f"sample/art/{place}.svg"
        for name, size in (("assist", SIZE), ("assist_middle", MIDDLE), ("assist_icon", ICON)):
            width = SIZE[1] * size[0] / size[1]
            source = load(file).picture(box=((SIZE[0] - width) / 2, 0, width, SIZE[1]), size=size, hour=hour)
            yield picture_job(f"sample/assets/{name}_{number:06}.png", source, file)


def jobs() -> Iterator[Job]:
    yield from thing_jobs()
    yield from sign_jobs()
    yield from assist_jobs()
