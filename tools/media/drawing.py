"""Cuts pictures out of SVG drawings that hold many parts.

A part is named by its id. It is drawn with the definitions that it refers to and the drawing's style, but without the
groups around it: their transforms only lay out the sheet.
"""

import copy
import functools
import re
import xml.etree.ElementTree as tree
from pathlib import Path

from job import MediaError, run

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
        if name not in self.ids:
            raise MediaError(f"{self.file.name}: there is no part \"{name}\"")
        return self.ids[name]

    def picture(self, parts=None, box=None, size=None, hide=(), hour: str = "", wrap: dict = None) -> str:
        """The source of a picture: these parts (all of the drawing by default) in a window of the canvas.

        Every part is shown, even one that the drawing hides; `hide` names inner groups to leave out. `hour` is the
        class of the root element, `wrap` holds attributes of a group around everything.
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
            shown = [copy.deepcopy(self.part(part) if isinstance(part, str) else part) for part in parts]
            for node in shown:
                node.attrib.pop("display", None)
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
    run(["rsvg-convert", "--format", "png", "--output", target], stdin=source.encode())
