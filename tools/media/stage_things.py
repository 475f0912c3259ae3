"""The pictures of battles, as art/stage/NAME."""

import re
from typing import Iterator

from drawing import load, picture_job
from interface import ART, borders_job
from job import Job

FILE = ART / "things-stage.svg"
PART = re.compile(r"<!-- ([\w-]+): (\d+) x (\d+), margin 0(?:, insets (\d+ \d+ \d+ \d+))?")

NEVER_WHOLE = re.compile(r"mark-|link-mark|pass-mark|turn-start|finale-opening|finale-arc|stage-wall-(day|evening)")
"""battle_marks.py takes most of them apart; a finale is played at night."""

PARTICLE = 56
"""The size of the notes that rise and fall in swarms: what is drawn far below its size gets ragged."""

ROAD = ('<svg xmlns="http://www.w3.org/2000/svg" width="412" height="412"><circle cx="206" cy="206" r="201" fill="none" '
        'stroke="#FBF4E2" stroke-opacity=".7" stroke-width="3" stroke-linecap="round" stroke-dasharray="9 12.05"/></svg>')
"""The dashes that turn under the little bus of the audience's meter."""

STAFF_COLOURS = {"melody": "#E57FB1", "rhythm": "#F0A92E", "harmony": "#3FAE8F", "finale": "#F2B95A"}


def staff(colour: str) -> str:
    """Five light lines on a band of colour that fades at both ends. The game bends it."""
    lines = "".join(f'<rect y="{y}" width="512" height="3" fill="#FFF8EC"/>' for y in range(10, 51, 10))
    return ('<svg xmlns="http://www.w3.org/2000/svg" width="512" height="64"><linearGradient id="ends">'
            '<stop stop-color="#000"/><stop offset=".2" stop-color="#fff"/><stop offset=".93" stop-color="#fff"/>'
            '<stop offset="1" stop-color="#000"/></linearGradient><mask id="fade"><rect width="512" height="64" fill="url(#ends)"/></mask>'
            f'<g mask="url(#fade)"><rect y="1" width="512" height="62" fill="{colour}" opacity=".3"/>'
            f'<rect y="7" width="512" height="50" fill="{colour}" opacity=".8"/>{lines}</g></svg>')


def jobs() -> Iterator[Job]:
    drawing = load(FILE)
    borders = {}
    yield picture_job("content/art/stage/meter-road.png", ROAD, FILE)
    for name, colour in STAFF_COLOURS.items():
        yield picture_job(f"content/art/stage/staff-{name}.png", staff(colour), FILE)
    for name, width, height, border in PART.findall(drawing.text):
        if NEVER_WHOLE.match(name):
            continue
        box = (0, 0, int(width), int(height))
        yield picture_job(f"content/art/stage/{name}.png", drawing.picture([name], box), FILE)
        if name.startswith("note-"):
            small = drawing.picture([name], box, (PARTICLE, PARTICLE))
            yield picture_job(f"content/art/stage/{name}-small.png", small, FILE)
        borders[name] = border
    yield borders_job("art/stage", borders)
