"""Writes the parts of a skeleton file (docs/skeletons.md) for figures that are drawn on a canvas.

The canvas of all small figures is 512 by 640 with y down; they stand on its ground line.
"""

from xml.sax.saxutils import quoteattr

GROUND = 600
MIDDLE = 256
"""The figure's origin on the canvas is between its feet."""

SHADOW = (176, 586, 172, 32)
"""The window of the shadow, which has a sheet of its own."""


def number(value: float) -> str:
    return f"{round(value, 2) + 0:g}"


def element(tag: str, content: list = None, /, **attributes) -> str:
    """One element a line; what is none is left out."""
    written = "".join(f" {key.replace('_', '-')}={quoteattr(str(value))}" for key, value in attributes.items()
                      if value is not None)
    if content is None:
        return f"<{tag}{written}/>"
    inner = "".join(f"\n  {line}" for block in content for line in block.splitlines())
    return f"<{tag}{written}>{inner}\n</{tag}>"


def keys(points: list) -> str:
    return ", ".join(f"{number(time)} {value if isinstance(value, str) else ' '.join(map(number, value))}"
                     for time, value in points)


def cells(rows: tuple) -> dict:
    """Where each part lies on its sheet, and its window on the canvas."""
    found = {}
    for top, parts in rows:
        place = 0
        for name, (x, y, width, height) in parts:
            found[name.split("/")[-1]] = ((place, top, width, height), (x + width / 2, y + height / 2))
            place += width
    return found


def region(name: str, sheet_name: str, cell: tuple, joint: tuple, scale: float = 1) -> str:
    area, (x, y) = cell
    return element("region", name=name, sheet=sheet_name, area=" ".join(map(str, area)),
                   at=f"{number(x - joint[0])} {number(joint[1] - y)}", scale=number(scale) if scale != 1 else None)


def bone_tree(bones: dict, name: str, scale: float = 1) -> str:
    parent, x, y = bones[name]
    left, top = bones[parent][1:] if parent else (x, y)
    children = [bone_tree(bones, child, scale) for child, (above, *_) in bones.items() if above == name]
    return element("bone", children or None, name=name,
                   at=f"{number(x - left)} {number(top - y)}" if (x, y) != (left, top) else None,
                   scale=number(scale) if name == "00_ALL" and scale != 1 else None)


def shadow_slot(bone: str) -> str:
    middle = (0, 0)
    return element("slot", [region("shadow", "shadow", ((0, 0, *SHADOW[2:]), middle), middle)], name="09_shadow", bone=bone)


def sheet_element(name: str, picture: str, size: tuple) -> str:
    return element("sheet", name=name, picture=f"Skeleton/{picture}", size=" ".join(map(str, size)))
