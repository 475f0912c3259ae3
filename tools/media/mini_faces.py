"""The small faces that a story can show in its talk window in place of a waist-up figure: wu_ID with kind 9."""

from typing import Iterator

from cast import ART, ASSETS, FACE, face_parts, head_place
from drawing import load, picture_job
from job import Job

HEROINE = 0


def jobs() -> Iterator[Job]:
    for file in ART.glob("character-*-*.svg"):
        if int(file.stem.split("-")[1]) != HEROINE:
            continue
        drawing = load(file)
        x, y = head_place(drawing)
        for face, *features in FACE.findall(drawing.text):
            parts = face_parts(*features)
            shown = [group for part in ("body", "m4", "e0", "hair") for group in parts[part]]
            source = drawing.picture(shown, (x - 230, y - 220, 460, 460), (300, 300))
            yield picture_job(f"{ASSETS}/wu_9{HEROINE:03}01{face}1.png", source, file)
