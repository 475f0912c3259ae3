"""Cuts pictures out of SVG drawings that hold many parts.

A part is named by its id. It is drawn with the definitions that it refers to and the drawing's style, but without the
groups around it: their transforms only lay out the sheet.
"""

import base64
import copy
import functools
import re
import xml.etree.ElementTree as tree
import zlib
from functools import partial
from pathlib import Path

from job import Job, MediaError
from painter import paint

CODE = (Path(__file__),)
"""Inputs of every picture whose source is only put together while it is made."""

SVG = "http://www.w3.org/2000/svg"
REFERENCE = re.compile(r"url\(\s*['\"]?#([^)'\"]+)['\"]?\s*\)")
LINKS = ("href", "{http://www.w3.org/1999/xlink}href")
SIZE = ("width", "height", "viewBox")

tree.register_namespace("", SVG)


def number(value: float) -> str:
    return f"{value:.3f}".rstrip("0").rstrip(".")


class Drawing:
    def __init__(self, file: Path):
        self.file = file
        try:
            self.text = file.read_text(encoding="utf-8")
            self.root = tree.fromstring(self.text)
        except (OSError, UnicodeDecodeError, tree.ParseError) as error:
            raise MediaError(f"{file.name}: {error}") from None
        self.ids = {node.get("id"): node for node in self.root.iter() if node.get("id")}
        self.styles = [node for node in self.root.iter(f"{{{SVG}}}style")]
        box = [float(part) for part in re.split(r"[\s,]+", self.root.get("viewBox", "").strip()) if part]
        if len(box) != 4:
            raise MediaError(f"{file.name}: the drawing has no viewBox")
        self.box = tuple(box)

    def part(self, name: str) -> tree.Element:
        """A copy of a part, shown even if the drawing hides it. "brows/b1" is the group brows with b1 alone."""
        outer, _, inner = name.partition("/")
        for wanted in filter(None, (outer, inner)):
            if wanted not in self.ids:
                raise MediaError(f"{self.file.name}: there is no part \"{wanted}\"")
        group = copy.deepcopy(self.ids[outer])
        group.attrib.pop("display", None)
        if inner:
            for child in list(group):
                if child.get("id") == inner:
                    child.attrib.pop("display", None)
                elif child.get("id"):
                    group.remove(child)
        return group

    def picture(self, parts=None, box=None, size=None, hide=(), hour: str = "", wrap: dict = None) -> str:
        """The source of a picture: these parts (all of the drawing by default) in a window of the canvas.

        A part is a name or a new element. `hide` names groups to leave out, `hour` is the class of the root element,
        `wrap` holds attributes of a group around everything.
        """
        left, top, width, height = box or self.box
        out_width, out_height = size or (width, height)
        attributes = {key: value for key, value in self.root.attrib.items() if key not in SIZE}
        attributes |= {"width": number(out_width), "height": number(out_height),
                       "viewBox": " ".join(number(value) for value in (left, top, width, height))}
        if hour:
            attributes["class"] = hour
        root = tree.Element(f"{{{SVG}}}svg", attributes)

        if parts is None:
            shown = [copy.deepcopy(node) for node in self.root]
        else:
            shown = [self.part(part) if isinstance(part, str) else part for part in parts]
        for group in shown:
            for parent in group.iter():
                for child in [child for child in parent if child.get("id") in hide]:
                    parent.remove(child)
        shown = [node for node in shown if node.get("id") not in hide]

        if parts is not None:
            root.extend(self.styles)
            definitions = self.definitions(shown)
            if definitions:
                tree.SubElement(root, f"{{{SVG}}}defs").extend(definitions)
        if wrap:
            group = tree.SubElement(root, f"{{{SVG}}}g", wrap)
            group.extend(shown)
        else:
            root.extend(shown)
        return tree.tostring(root, encoding="unicode")

    def definitions(self, shown: list) -> list:
        """Everything that the shown groups refer to, directly or not, in the order of the drawing."""
        inside = {node.get("id") for group in shown for node in group.iter()}
        waiting = [name for group in shown + self.styles for name in references(group)]
        found = {}
        while waiting:
            name = waiting.pop()
            if name in inside or name in found or name not in self.ids:
                continue
            found[name] = self.ids[name]
            waiting.extend(references(self.ids[name]))
        nested = {id(inner) for node in found.values() for inner in node.iter() if inner is not node}
        return [node for node in self.root.iter() if found.get(node.get("id")) is node and id(node) not in nested]


def references(group: tree.Element) -> list:
    names = []
    for node in group.iter():
        for key, value in node.attrib.items():
            if key in LINKS:
                names.append(value.lstrip("#"))
            elif "url(" in value:
                names.extend(REFERENCE.findall(value))
        if node.tag.endswith("}style") and node.text:
            names.extend(REFERENCE.findall(node.text))
    return names


@functools.lru_cache(maxsize=None)
def load(file: Path) -> Drawing:
    return Drawing(file)


def render(source: str, target: Path) -> None:
    target.write_bytes(paint(source))


def embedded(source: str, attributes: str) -> str:
    """A picture as an element of another one."""
    return f'<image {attributes} href="data:image/png;base64,{base64.b64encode(paint(source)).decode()}"/>'


@functools.lru_cache(maxsize=None)
def drawn_box(drawing: Drawing, parts: tuple, step: int = 10) -> tuple:
    """The window (left, top, width, height) that the parts' paint fits into, in whole steps, or none without paint.

    It is found on a small rendering, and one step wider than what shows there.
    """
    left, top, width, height = drawing.box
    columns, rows = int(width // step), int(height // step)
    source = drawing.picture(parts, (left, top, columns * step, rows * step), (columns, rows))
    alpha = alpha_rows(paint(source))
    filled_rows = [index for index, row in enumerate(alpha) if any(row)]
    filled_columns = [index for index, column in enumerate(zip(*alpha)) if any(column)]
    if not filled_rows:
        return None
    first_x, last_x = max(0, filled_columns[0] - 1), min(width, (filled_columns[-1] + 2) * step)
    first_y, last_y = max(0, filled_rows[0] - 1), min(height, (filled_rows[-1] + 2) * step)
    return (left + first_x * step, top + first_y * step, last_x - first_x * step, last_y - first_y * step)


def alpha_rows(png: bytes) -> list:
    """The opacity of each pixel of a picture as it is painted: 8 bits, not interlaced, four channels, or
    three if it is opaque."""
    width, height, colours = int.from_bytes(png[16:20], "big"), int.from_bytes(png[20:24], "big"), png[25]
    if colours != 6:
        return [b"\xff" * width] * height
    data, place = b"", 8
    while place < len(png):
        length = int.from_bytes(png[place:place + 4], "big")
        if png[place + 4:place + 8] == b"IDAT":
            data += png[place + 8:place + 8 + length]
        place += length + 12
    data = zlib.decompress(data)
    rows, above = [], bytes(width + 1)
    for start in range(0, len(data), width * 4 + 1):
        kind, raw = data[start], data[start + 4:start + 1 + width * 4:4]
        row = bytearray(width + 1)  # the last one stands for the missing pixel on the left
        for x, value in enumerate(raw):
            a, b, c = row[x - 1], above[x], above[x - 1]
            if kind == 1:
                value += a
            elif kind == 2:
                value += b
            elif kind == 3:
                value += (a + b) // 2
            elif kind == 4:
                guess = a + b - c
                value += min((a, b, c), key=lambda near: abs(guess - near))
            row[x] = value & 255
        rows.append(row[:width])
        above = row
    return rows


def picture_job(output: str, source: str, file: Path) -> Job:
    """A picture whose source is complete: it is made anew exactly when that source changes."""
    return Job(output, partial(render, source), inputs=[file], recipe=source)
