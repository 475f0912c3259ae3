"""Pictures that ship inside the application: the interface kit, its icons, the logo."""

import re
from typing import Iterator

from drawing import SVG, load, picture_job, tree
from job import SOURCE, Job

ART = SOURCE / "content/art"

PART = re.compile(r"<!-- ([\w-]+): (\d+) x (\d+), margin (\d+)(?:, insets (\d+ \d+ \d+ \d+))?[^>]*-->")
"""The comment before each part of a kit drawing."""

COMPOSED = {"dialog", "header", "footer"}
"""Parts that only show others at work."""

INDEX_HEAD = """<!--
  Pictures of this folder that stretch: border = the parts that keep their size, in pixels from the picture's
  left, top, right and bottom edge. A picture without an entry is drawn whole. Made from the comments in content/art.
-->
"""


def kit_jobs() -> Iterator[Job]:
    index = []
    files = [ART / "interface-kit.svg", ART / "interface-more.svg"]
    for file in files:
        drawing = load(file)
        for name, width, height, margin, border in PART.findall(drawing.text):
            if name in COMPOSED:
                continue
            box = (-int(margin), -int(margin), int(width), int(height))
            yield picture_job(f"content/art/kit/{name}.png", drawing.picture([name], box), file)
            if border:
                index.append(f'  <picture name="{name}" border="{border}"/>\n')
    text = INDEX_HEAD + "<pictures>\n" + "".join(sorted(index)) + "</pictures>\n"
    yield Job("content/art/kit/pictures.xml", lambda target: target.write_text(text), inputs=files, recipe=text)


def icon_jobs() -> Iterator[Job]:
    """Signs on 48 x 48, white for tinting and in gold. The second tone is the first at half strength, which is
    darker on blue and paler on paper, as it should be."""
    file = ART / "interface-kit.svg"
    drawing = load(file)
    looks = {"": {"main": "#FFFFFF", "second": "rgba(255,255,255,.55)"},
             "-gold": {"main": "url(#gold-icon)", "second": "#B57F2E"}}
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


def jobs() -> Iterator[Job]:
    yield from kit_jobs()
    yield from icon_jobs()
