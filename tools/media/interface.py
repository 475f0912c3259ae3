"""Pictures that ship inside the application: the interface kit, its icons, the logo."""

import re
from typing import Iterator

from drawing import SVG, load, picture_job, tree
from job import SOURCE, Job, text_job

ART = SOURCE / "content/art"

PART = re.compile(r"<!-- ([\w-]+): (\d+) x (\d+), margin (\d+)(?:, insets (\d+ \d+ \d+ \d+))?[^>]*-->")
"""The comment before each part of a kit drawing."""

COMPOSED = {"dialog", "header", "footer"}
"""Parts that only show others at work."""

KITS = {"interface-kit": "art/kit", "interface-more": "art/kit", "small-things": "art/effect"}

INDEX_HEAD = """<!--
  Pictures of this folder that stretch: border = the parts that keep their size, in pixels from the picture's
  left, top, right and bottom edge. A picture without an entry is drawn whole. Made from the comments in content/art.
-->
"""


def borders_job(folder: str, borders: dict) -> Job:
    """The index of a folder of pictures, from the border of each; those without one are left out."""
    lines = [f'  <picture name="{name}" border="{border}"/>\n' for name, border in borders.items() if border]
    return text_job(f"content/{folder}/pictures.xml", f"{INDEX_HEAD}<pictures>\n{''.join(lines)}</pictures>\n")


def parts(file) -> Iterator[tuple]:
    """Name, source and stretching border of each part that a comment notes."""
    drawing = load(file)
    for name, width, height, margin, border in PART.findall(drawing.text):
        if name not in COMPOSED:
            yield name, drawing.picture([name], (-int(margin), -int(margin), int(width), int(height))), border


def kit_jobs() -> Iterator[Job]:
    borders = {}
    for kit, folder in KITS.items():
        file = ART / f"{kit}.svg"
        for name, source, border in parts(file):
            yield picture_job(f"content/{folder}/{name}.png", source, file)
            borders[name] = border
    frames = ART / "card-frame.svg"
    drawing = load(frames)
    for rarity in ("n", "r", "sr", "ssr"):
        frame = drawing.part(f"frame-{rarity}")
        frame.attrib.pop("transform")
        yield picture_job(f"content/art/kit/card-{rarity}.png", drawing.picture([frame], (0, 0, 240, 320)), frames)
    yield borders_job("art/kit", dict(sorted(borders.items())))


def logo_job() -> Job:
    """Without its ground."""
    file = ART / "logo.svg"
    return picture_job("content/art/logo.png", load(file).picture(["dark"], (70, 50, 527, 300), hide=("dark-ground",)), file)


def icon_jobs() -> Iterator[Job]:
    """Signs on 48 x 48, white for tinting and in gold. The second tone is the first at half strength, which is
    darker on blue and paler on paper, as it should be."""
    looks = {"": {"main": "#FFFFFF", "second": "rgba(255,255,255,.55)"},
             "-gold": {"main": "url(#gold-icon)", "second": "#B57F2E"}}
    for file in (ART / "interface-more.svg", ART / "interface-kit.svg"):
        drawing = load(file)
        for name in (name for name in drawing.ids if name.startswith("icon-")):
            line = drawing.ids[name].get("fill") == "none"
            for suffix, look in looks.items():
                paint = {"stroke" if line else "fill": look["main"], "color": look["second"]}
                use = tree.Element(f"{{{SVG}}}use", {"href": f"#{name}"} | paint)
                source = drawing.picture([use], (0, 0, 48, 48))
                yield picture_job(f"content/art/icon/{name[5:]}{suffix}.png", source, file)
    for name in (name for name in drawing.ids if name.startswith(("attr-", "style-"))):
        source = drawing.picture([name], (0, 0, 32, 32))
        yield picture_job(f"content/art/icon/{name}.png", source, file)
    for name in ("coin", "gem", "silver-bell"):
        yield picture_job(f"content/art/icon/{name}.png", drawing.picture([name], (0, 0, 48, 48)), file)


def emblem_jobs() -> Iterator[Job]:
    """Coloured signs on 128 x 128."""
    file = ART / "icons.svg"
    drawing = load(file)
    for name in (name for name in drawing.ids if name.startswith("icon-")):
        source = drawing.picture([name], (0, 0, 128, 128))
        yield picture_job(f"content/art/emblem/{name[5:]}.png", source, file)


def effect_jobs() -> Iterator[Job]:
    """The pieces that an effect throws about: eight to a drawing, each in a cell of its own."""
    for file in sorted(ART.glob("effect-*.svg")):
        drawing = load(file)
        pieces = [name for name in drawing.ids if re.fullmatch(r"\w\w-\d", name)]
        for index, name in enumerate(pieces):
            cell = (index % 4 * 256, index // 4 * 256, 256, 256)
            source = drawing.picture([name], cell, (160, 160))
            yield picture_job(f"content/art/effect/{file.stem.removeprefix('effect-')}-{index + 1}.png", source, file)


def jobs() -> Iterator[Job]:
    yield from kit_jobs()
    yield from effect_jobs()
    yield logo_job()
    yield from emblem_jobs()
    yield from icon_jobs()
