"""The small figures of the sample world: two texture sheets a costume, one for animals, and their faces as icons.

Every part has a fixed window on the wearer's canvas, the same for all, so one skeleton serves everybody. The windows
lie side by side on the sheet, from the left, in the order of the tables below; sample/art/mini-recipe.md explains them.
"""

import colorsys
import re
from dataclasses import dataclass
from typing import Iterator

from drawing import SVG, Drawing, load, picture_job, tree
from job import SOURCE, Job, text_job

FILE = SOURCE / "sample/art/mini-wearers.svg"
ASSETS = "sample/assets"
SHEET = (1024, 512)

EYES = ("default", "down", "egao", "fuman", "hanme", "hissatu", "odoroki", "tere", "tojime")
MOUTHS = ("n", "a", "i", "u", "p")
EYE_NEAR, EYE_FAR, MOUTH = (204, 127, 64, 92), (282, 127, 56, 92), (262, 216, 42, 32)

HEAD_ROWS = (
    (0, (("hair-back", (140, 55, 242, 326)), ("hair-front", (136, 2, 254, 280)), ("hat", (102, 0, 344, 248)),
         ("head", (168, 71, 180, 219)))),
    (326, tuple((f"me-{eye}-r", EYE_NEAR) for eye in EYES) + tuple((f"mm-{mouth}", MOUTH) for mouth in MOUTHS)),
    (418, tuple((f"me-{eye}-l", EYE_FAR) for eye in EYES)),
)
LIMBS = (("leg-upper", (203, 366, 63, 130), 37), ("leg-lower", (205, 443, 58, 132), 37),
         ("foot", (208, 538, 75, 66), 37), ("arm-upper", (176, 256, 70, 102), 87),
         ("arm-lower", (171, 314, 64, 84), 110), ("hand", (169, 368, 56, 62), 123),
         ("hand-open", (169, 368, 56, 62), 123))
"""Part, window of the near one, and how much further right the far one lies."""

BODY_ROWS = (
    (0, (("prop", (234, 236, 264, 368)), ("tails", (174, 294, 160, 234)), ("skirt", (170, 366, 170, 174)),
         ("torso", (182, 235, 143, 186)), ("back", (106, 258, 136, 150)), ("prop-2", (152, 371, 77, 232)))),
    (370, tuple((f"{name}-{side}", (x + (shift if side == "far" else 0), y, width, height))
                for name, (x, y, width, height), shift in LIMBS for side in ("near", "far"))),
)

ANIMAL_ROWS = (
    (0, (("body", (150, 450, 192, 140)), ("head", (226, 366, 204, 196)), ("tail", (100, 454, 122, 112)),
         ("tail-tip", (98, 386, 58, 124)), ("prop", (62, 290, 132, 176)))),
    (200, (("leg-back-near", (162, 502, 80, 108)), ("leg-front-near", (258, 518, 72, 92)),
           ("leg-back-far", (194, 514, 72, 94)), ("leg-front-far", (282, 514, 72, 94)),
           ("eyes/eyes-open", (282, 446, 120, 56)), ("eyes/eyes-shut", (282, 446, 120, 56)),
           ("mouth/mouth-shut", (314, 482, 88, 60)), ("mouth/mouth-open", (314, 482, 88, 60)))),
)
SHEETS = {"item3": HEAD_ROWS, "item4": BODY_ROWS, "item": ANIMAL_ROWS}

PEOPLE = {"00": 0, "01": 1, "02": 2, "03": 3, "04": 4, "05": 5, "06": 6, "07": 7, "08": 8, "09": 9, "17": 17}
"""Wearers with costumes, and their character ids."""

EXTRAS = {"20": 20, "critic": 21, "2000": 2000, "2101": 2101, "2102": 2102}

CATS = {2103: "", 2113: ".3 .3 .1 0 .36 .3 .3 .1 0 .35 .3 .3 .1 0 .36 0 0 0 1 0",
        2123: ".16 .16 .05 0 .06 .15 .16 .05 0 .06 .17 .18 .08 0 .1 0 0 0 1 0"}
"""The cat and its friends in white and black, by colour matrix."""


@dataclass(frozen=True)
class Dye:
    """Gives cloth another hue. Ink, white and gold keep theirs."""

    hue: int
    saturation: float
    only: tuple = (0, 360)
    """The hues that it changes."""

    def __call__(self, colour: str) -> str:
        red, green, blue = (int(colour[place:place + 2], 16) / 255 for place in (1, 3, 5))
        hue, light, saturation = colorsys.rgb_to_hls(red, green, blue)
        hue *= 360
        pale = light > .82 or light > .6 and saturation < .2
        if light < .2 or pale or colour in GOLD or not self.only[0] <= hue <= self.only[1]:
            return colour
        changed = colorsys.hls_to_rgb(self.hue / 360, .1 + .62 * light if self.only == (0, 360) else light,
                                      self.saturation)
        return "#" + "".join(f"{round(value * 255):02X}" for value in changed)


GOLD = {"#E8B64C", "#C9A25A", "#F6D98B"}
BLUES = (195, 250)
COSTUMES = {0: None, 3000: Dye(224, .5)}
HEROINE_COSTUMES = {0: None, 1000: Dye(155, .45, BLUES), 3000: Dye(324, .45, BLUES), 4000: Dye(356, .55, BLUES),
                    5000: Dye(282, .4, BLUES), 6000: Dye(184, .5, BLUES), 7000: Dye(260, .08, BLUES)}
"""Figure codes: 0 everyday, 3000 stage."""

RAINCOAT = 2000
"""The heroine's wide sleeves come from the singer's body."""

CLOSET = {1: 0, 2: RAINCOAT, 3: 3000, 4: 4000, 5: 5000, 6: 6000, 7: 7000, 8: 1000}
"""The heroine's outfits by the number of their icon."""

SUITS = {("02", 3000): "08"}
"""Whose clothes somebody borrows for a costume, in its colours: no dye makes a suit of an apron."""

HELD = {"prop", "prop-2"}

COLOUR = re.compile("#[0-9A-Fa-f]{6}")


def cell(drawing: Drawing, wearer: str, name: str):
    """What is drawn for a part of this wearer, or none where a sleeve or a robe hides it."""
    own = f"mw-{wearer}-"
    if "/" in name:
        outer, inner = name.split("/")
        return drawing.part(f"{own}{outer}/{own}{inner}") if own + inner in drawing.ids else None
    if name.startswith(("me-", "mm-")):
        like = drawing.ids[own + ("eyes" if name.startswith("me-") else "mouth")]
        return tree.Element(f"{{{SVG}}}use", dict(like.attrib) | {"id": "", "href": f"#{name}"})
    if name.startswith("hand-open"):
        side = name.removeprefix("hand-open-")
        hand = drawing.ids.get(f"{own}hand-{side}")
        return None if hand is None else tree.Element(f"{{{SVG}}}use", dict(hand.attrib) | {
            "id": "", "href": f"#mb-{name}"})
    return drawing.part(own + name) if own + name in drawing.ids else None


def skin(drawing: Drawing, wearer: str) -> set:
    """The colours of hands and neck, which bare arms and legs share."""
    hands = [drawing.ids.get(f"mw-{wearer}-hand-{side}") for side in ("near", "far")]
    return {hand.get("fill") for hand in hands if hand is not None} | {drawing.ids[f"mw-{wearer}-torso"][0].get("fill")}


def dyed(part: tree.Element, dye: Dye, keep: set) -> tree.Element:
    for node in part.iter():
        for key, value in node.attrib.items():
            if COLOUR.fullmatch(value) and value not in keep:
                node.set(key, dye(value.upper()))
    return part


def sheet(drawing: Drawing, wearer: str, rows: tuple, dye: Dye = None, clothes: str = None) -> str:
    """`clothes` names another wearer who lends all but hands and what they hold."""
    cells = []
    keep = skin(drawing, wearer) | skin(drawing, clothes or wearer) if dye else set()
    for top, parts in rows:
        place = 0
        for name, (x, y, width, height) in parts:
            owner = wearer if name in HELD or name.startswith("hand") else clothes or wearer
            drawn = cell(drawing, owner, name)
            if drawn is not None:
                window = tree.Element(f"{{{SVG}}}svg", {
                    "x": str(place), "y": str(top), "width": str(width), "height": str(height),
                    "viewBox": f"{x} {y} {width} {height}", "overflow": "hidden"})
                window.append(dyed(drawn, dye, keep) if dye and name not in HELD else drawn)
                cells.append(window)
            place += width
    return drawing.picture(cells, (0, 0, *SHEET))


def tinted(source: str, colours: str) -> str:
    """A finished picture through a colour matrix."""
    root = tree.fromstring(source)
    groups = [node for node in root if not node.tag.endswith("defs")]
    tint = tree.SubElement(root, f"{{{SVG}}}filter", {"id": "tint", "color-interpolation-filters": "sRGB"})
    tree.SubElement(tint, f"{{{SVG}}}feColorMatrix", {"values": colours})
    picture = tree.SubElement(root, f"{{{SVG}}}g", {"filter": "url(#tint)"})
    for node in groups:
        root.remove(node)
        picture.append(node)
    return tree.tostring(root, encoding="unicode")


def regions() -> str:
    """The cells of all sheets for whoever builds a skeleton: where they lie, and their window on the canvas."""
    lines = ["<regions>\n"]
    for name, rows in SHEETS.items():
        for top, parts in rows:
            place = 0
            for part, (x, y, width, height) in parts:
                lines.append(f'  <region sheet="{name}" name="{part.split("/")[-1]}" x="{place}" y="{top}" '
                             f'width="{width}" height="{height}" canvas="{x} {y}"/>\n')
                place += width
    return "".join(lines) + "</regions>\n"


def face_icon(drawing: Drawing, wearer: str) -> str:
    figure = drawing.part(f"mw-{wearer}")
    figure.attrib.pop("transform", None)
    return drawing.picture([figure], (126, 10, 270, 270), (128, 128))


def costume_icon(drawing: Drawing, code: int) -> str:
    """The outfit from the shoulders to the knees."""
    wearer, dye = ("17", Dye(46, .85)) if code == RAINCOAT else ("00", HEROINE_COSTUMES[code])
    clothes = [cell(drawing, wearer, name) for name in ("tails", "skirt", "arm-upper-far", "arm-lower-far", "torso",
                                                        "arm-lower-near", "arm-upper-near")]
    worn = [dyed(part, dye, skin(drawing, wearer)) if dye else part for part in clothes if part is not None]
    return drawing.picture(worn, (142, 236, 224, 224), (128, 128))


def jobs() -> Iterator[Job]:
    drawing = load(FILE)
    yield text_job(f"{ASSETS}/minichara_regions.xml", regions())

    def costume(folder: str, head: str, body: str, dye: Dye = None, clothes: str = None):
        yield picture_job(f"{ASSETS}/{folder}/item3.png", sheet(drawing, head, HEAD_ROWS), FILE)
        yield picture_job(f"{ASSETS}/{folder}/item4.png", sheet(drawing, body, BODY_ROWS, dye, clothes), FILE)

    for wearer, character in PEOPLE.items():
        for code, dye in (HEROINE_COSTUMES if character == 0 else COSTUMES).items():
            yield from costume(f"minichara_{character:03}{code:04}", wearer, wearer, dye, SUITS.get((wearer, code)))
        yield picture_job(f"{ASSETS}/icon_st_charaface_{character:02}.png", face_icon(drawing, wearer), FILE)
    yield from costume(f"minichara_000{RAINCOAT:04}", "00", "17", Dye(46, .85))
    for icon, code in CLOSET.items():
        yield picture_job(f"{ASSETS}/closet_icon_{icon}.png", costume_icon(drawing, code), FILE)
    yield picture_job(f"{ASSETS}/shop_item_icon_1003.png", costume_icon(drawing, RAINCOAT), FILE)
    for wearer, character in EXTRAS.items():
        yield from costume(f"minichara_M{character}", wearer, wearer)
    yield picture_job(f"{ASSETS}/minichara_M2080/item.png", sheet(drawing, "2080", ANIMAL_ROWS), FILE)
    for character, colours in CATS.items():
        cat = sheet(drawing, "2103", ANIMAL_ROWS)
        yield picture_job(f"{ASSETS}/minichara_M{character}/item.png", tinted(cat, colours) if colours else cat, FILE)
