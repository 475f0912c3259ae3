"""The waist-up figures of the sample world, cut into the parts that stories put together.

A face has the address wu_ID with ID = kind 0, character (3 digits), costume (2), face (2), variant (1). That address
holds the layout, wu_ID_PART the pictures. In the layout x and y are the middle of a part, counted from the middle of
the canvas, y upwards. Accessories lie over everything else, the third lowest.
"""

import json
import re
from pathlib import Path
from typing import Iterator

from drawing import CODE as DRAWING_CODE, drawn_box, load, picture_job, render
from job import SOURCE, Job, MediaError

ART = SOURCE / "sample/art"
ASSETS = "sample/assets"
CODE = (Path(__file__), *DRAWING_CODE)

FACE = re.compile(r"^\s+(\d\d) [a-z ]+? +b(\d) e(\d) m(\d)$", re.MULTILINE)
"""The table of faces in a character's comment: brows, eyes and mouth of each."""

EYES = {"0": ("e0", "e1", "e2"), "1": ("e1", "e1", "e2"), "2": ("e2", "e2", "e2")}
SHOP_CLERK = 20
GUIDE = 30
GUIDE_BOX = (315, 180, 525, 695)
"""The whole of her, sprout and tail included."""


def face_parts(brows: str, eyes: str, mouth: str) -> dict:
    """Groups of the drawing for each part of a face. Eyes close and open again on the way 0 1 2; mouth 4 rests, 0 ends
    a word, 1 to 3 speak."""
    open_eyes, half_eyes, shut_eyes = EYES[eyes]
    return {
        "body": ("hair-back", "body"),
        "e0": (open_eyes,), "e1": (half_eyes,), "e2": (shut_eyes,),
        "m0": (f"m{mouth}",), "m1": ("m1",), "m2": ("m2",), "m3": ("m0",), "m4": (f"m{mouth}",),
        "hair": ("hair-front", f"brows/b{brows}"),
        "acce1_inst": ("a1",), "acce2_tears": ("a2",), "acce3_cheek": ("a3",),
    }


def addresses(character: int, face: str) -> list:
    """Screens ask for costume 0, variant 0; stories for costume 1, variant 1."""
    ids = [f"0{character:03}00{face}0", f"0{character:03}01{face}1"]
    if character == SHOP_CLERK:
        ids.append(f"0{character:03}01{face}0")
    return [f"{ASSETS}/wu_{name}" for name in ids]


def layout(drawing, parts: dict) -> str:
    left, top, width, height = drawing.box
    attachments = {}
    for name, groups in parts.items():
        box = drawn_box(drawing, groups)
        if box:
            x, y, part_width, part_height = box
            attachments[name] = {name: {"x": x + part_width / 2 - left - width / 2,
                                        "y": top + height / 2 - y - part_height / 2,
                                        "width": int(part_width), "height": int(part_height)}}
    return json.dumps({"skeleton": {"width": int(width), "height": int(height)}, "skins": {"default": attachments}})


def waist_up_jobs(file, character: int) -> Iterator[Job]:
    drawing = load(file)
    faces = FACE.findall(drawing.text)
    if len(faces) != 5:
        raise MediaError(f"{file.name}: its comment should list five faces")
    for face, brows, eyes, mouth in faces:
        parts = face_parts(brows, eyes, mouth)
        for address in addresses(character, face):
            yield Job(f"{address}.json", lambda target, parts=parts: target.write_text(layout(drawing, parts)),
                      inputs=[file, *CODE], recipe=f"layout {parts}")
            for name, groups in parts.items():
                def draw(target, groups=groups):
                    box = drawn_box(drawing, groups) or drawing.box[:2] + (8, 8)
                    render(drawing.picture(groups, box), target)

                yield Job(f"{address}_{name}.png", draw, inputs=[file, *CODE], recipe=f"part {groups}")


def head_place(drawing) -> tuple:
    """The point between the eyes."""
    place = re.search(r"translate\(([\d.-]+)[ ,]([\d.-]+)\)", drawing.ids["e0"].get("transform", ""))
    if not place:
        raise MediaError(f"{drawing.file.name}: the group e0 should be moved to the head by its transform")
    return float(place[1]), float(place[2])


def balloon_jobs(file, character: int) -> Iterator[Job]:
    """The face alone, for speech balloons."""
    drawing = load(file)
    x, y = head_place(drawing)
    for face, brows, eyes, mouth in FACE.findall(drawing.text):
        parts = face_parts(brows, eyes, mouth)
        shown = [*parts["body"], *parts["m4"], *parts["e0"], *parts["hair"], "a3", "a2"]
        source = drawing.picture(shown, (x - 180, y - 190, 360, 360), (128, 128))
        yield picture_job(f"{ASSETS}/sb_wu_0{character:03}01{face}1.png", source, file)


def guide_jobs(file, character: int) -> Iterator[Job]:
    """Who explains the first run ships inside the application, faces numbered from 1."""
    drawing = load(file)
    for face, brows, eyes, mouth in FACE.findall(drawing.text):
        parts = face_parts(brows, eyes, mouth)
        shown = [*parts["body"], *parts["m4"], *parts["e0"], *parts["hair"], "a3", "a2", "a1"]
        source = drawing.picture(shown, GUIDE_BOX, (174, 230))
        name = f"tutorial_cha{character:02}_{int(face) + 1:02}"
        yield picture_job(f"content/2D/AtlasImage/TutorialAtlas/{name}.png", source, file)


def placeholder_jobs() -> Iterator[Job]:
    """The silhouette of somebody without a drawing: a body and nothing else."""
    file = ART / "character-shadow.svg"
    parts = {"body": ("body",)}
    address = f"{ASSETS}/wu_099900000"
    yield Job(f"{address}.json", lambda target: target.write_text(layout(load(file), parts)), inputs=[file, *CODE])
    source = load(file).picture(["body"], drawn_box(load(file), ("body",)))
    yield picture_job(f"{address}_body.png", source, file)


def jobs() -> Iterator[Job]:
    yield from placeholder_jobs()
    for file in sorted(ART.glob("character-*-*.svg")):
        character = int(file.stem.split("-")[1])
        yield from waist_up_jobs(file, character)
        yield from balloon_jobs(file, character)
        if character == GUIDE:
            yield from guide_jobs(file, character)
