"""Places, stills, cut-ins, signs and items of the sample world, by the addresses that the game asks for."""

import csv
import re
from typing import Iterator

from drawing import SVG, load, number, picture_job, tree
from job import SOURCE, Job

ART = SOURCE / "sample/art"
SHIPPED = SOURCE / "content/art"
ASSETS = "sample/assets"
HOURS = ("day", "evening", "night")
SIGNS = ART / "signs.csv"
ROOMS = {10, 43}
"""Places without a sky of their own: one picture holds everything."""

PLANES = ("far", "middle", "near")
HIDDEN_IN_SKY = (*PLANES, "lamps", "windows")

WHOLE = {"still": lambda number: f"bg_ev_{number * 100:09}",
         "cutin": lambda number: f"ms_ev_cutin_{number:03}",
         "concert-cutin": lambda number: f"ms_wu_cutin_{number:03}",
         "howto": lambda number: f"how_to_play_{number:06}",
         "chapter": lambda number: f"chapter_{number}"}
"""Drawings that become one picture: file name and address."""

SKILLS = ("melody", "rhythm", "harmony", "damage", "fever", "attract", "defence", "audience", "finale", "turn",
          "target", "link")
COMMON = ("coin", "jewel", "friend-point", "costume", "music", "voice", "story", "background", "poster", "film",
          "card", "jewel-paid")


def place_files() -> list:
    return sorted([*ART.glob("place-*-*.svg"), *SHIPPED.glob("place-*-*.svg")], key=lambda file: file.name)


def scenery(file, hour: str) -> str:
    """A place without its sky, to lie over clouds that move.

    Lamps and sun shine on the planes with blend modes that need an opaque ground, so the finished picture is cut out
    along the planes instead of drawn without its sky.
    """
    drawing = load(file)
    whole = drawing.picture(hour=hour)
    white = tree.Element(f"{{{SVG}}}filter", {"id": "cut-white"})
    tree.SubElement(white, f"{{{SVG}}}feColorMatrix", {"values": "0 0 0 0 1 0 0 0 0 1 0 0 0 0 1 0 0 0 1 0"})
    mask = tree.Element(f"{{{SVG}}}mask", {"id": "cut", "maskUnits": "userSpaceOnUse", "x": "0", "y": "0",
                                           "width": "1334", "height": "750"})
    shapes = tree.SubElement(mask, f"{{{SVG}}}g", {"filter": "url(#cut-white)"})
    shapes.extend(drawing.part(plane) for plane in PLANES)
    root = tree.fromstring(whole)
    groups = [node for node in root if node.tag in (f"{{{SVG}}}g", f"{{{SVG}}}rect", f"{{{SVG}}}path")]
    picture = tree.Element(f"{{{SVG}}}g", {"mask": "url(#cut)"})
    for node in groups:
        root.remove(node)
        picture.append(node)
    for node in shapes.iter():
        node.attrib.pop("id", None)
    root.extend([white, mask, picture])
    return tree.tostring(root, encoding="unicode")


def place_jobs() -> Iterator[Job]:
    for file in place_files():
        drawing = load(file)
        place = int(file.stem.split("-")[1])
        for index, hour in enumerate(HOURS):
            number = place * 10000 + index * 10
            whole = drawing.picture(hour=hour)
            thumbnail = drawing.picture(size=(320, 180), box=(0, 0, 1334, 750), hour=hour)
            yield picture_job(f"{ASSETS}/ms_bg_talk_{number:09}.png", thumbnail, file)
            if place in ROOMS:
                yield picture_job(f"{ASSETS}/bg_talk_{number:09}.png", whole, file)
                continue
            yield picture_job(f"{ASSETS}/bg_talk_{number:09}.png", scenery(file, hour), file)
            yield picture_job(f"{ASSETS}/bg_talk_{number:09}_sky.png",
                              drawing.picture(hour=hour, hide=HIDDEN_IN_SKY), file)
            yield picture_job(f"{ASSETS}/bg_talk_{number + 1:09}.png", whole, file)


def pattern_jobs() -> Iterator[Job]:
    pattern = ART / "home-pattern.svg"
    yield picture_job(f"{ASSETS}/parts_home_shitaji.png", load(pattern).picture(), pattern)


def whole_jobs() -> Iterator[Job]:
    for file in sorted(ART.glob("*.svg")):
        match = re.fullmatch(r"(\D+)-(\d+)(-[a-z]+)?", file.stem)
        if not match or match[1] not in WHOLE:
            continue
        address = WHOLE[match[1]](int(match[2]))
        drawing = load(file)
        yield picture_job(f"{ASSETS}/{address}.png", drawing.picture(), file)
        if match[1] == "still":
            yield picture_job(f"{ASSETS}/ms_{address}.png", drawing.picture(size=(320, 180)), file)


def sign(board, icons, emblems: list) -> str:
    """A wooden sign with up to three emblems in a row; ">" puts an arrow between two of them."""
    count = sum(emblem != ">" for emblem in emblems)
    arrow, gap = 50, 10
    size = min(220, (520 - arrow * emblems.count(">")) // count)
    left = (board.box[2] - count * size - (count - 1) * gap - emblems.count(">") * arrow) / 2
    parts = [board.part("board")]
    for emblem in emblems:
        if emblem == ">":
            mark = board.part("arrow")
            mark.set("transform", f"translate({number(left + (arrow - gap) / 2)} 180)")
            parts.append(mark)
            left += arrow
            continue
        picture = tree.fromstring(icons.picture([emblem], (0, 0, 128, 128), (size, size)))
        picture.set("x", number(left))
        picture.set("y", number(180 - size / 2))
        parts.append(picture)
        left += size + gap
    return board.picture(parts)


def signs() -> Iterator[tuple[int, str]]:
    board, icons = load(ART / "sign.svg"), load(SHIPPED / "icons.svg")
    with SIGNS.open(encoding="utf-8-sig") as rows:
        for row in csv.DictReader(rows):
            yield int(row["picture"]), sign(board, icons, row["emblems"].split())


def sign_jobs() -> Iterator[Job]:
    for page, picture in signs():
        yield picture_job(f"{ASSETS}/{WHOLE['howto'](page)}.png", picture, SIGNS)


def icon_jobs() -> Iterator[Job]:
    file = SHIPPED / "icons.svg"
    drawing = load(file)
    addresses = {name: f"item_{name[5:]}" for name in drawing.ids if name.startswith("item-")}
    addresses |= {f"icon-skill-{name}": f"icon_active_skill_{index:02}" for index, name in enumerate(SKILLS, 1)}
    addresses |= {f"icon-{name}": f"common_{index}" for index, name in enumerate(COMMON, 1)}
    addresses |= {f"icon-title-{rank}": f"shogo_icon_{rank:04}" for rank in range(1, 5)}
    addresses |= {name: f"dia_icon_{name[10:]}" for name in drawing.ids if name.startswith("icon-pack-")}
    for name, address in addresses.items():
        yield picture_job(f"{ASSETS}/{address}.png", drawing.picture([name], (0, 0, 128, 128)), file)


def jobs() -> Iterator[Job]:
    yield from place_jobs()
    yield from pattern_jobs()
    yield from whole_jobs()
    yield from sign_jobs()
    yield from icon_jobs()
