"""The kiosk: its wall and boards as art/shop/NAME, the pictures of goods and of the pass, and the trade shop's counters."""

import copy
import xml.etree.ElementTree as tree
from typing import Iterator

from drawing import load, picture_job
from interface import ART
from job import Job

SCREEN, ICONS, EVENTS = ART / "screen-shop.svg", ART / "icons.svg", ART / "things-events.svg"
SVG = "{http://www.w3.org/2000/svg}"

GOODS = {
    1001: ("item-3201", "item-2003"),
    1002: ("icon-coin", "item-9000"),
    1004: ("icon-music", "icon-poster"),
    1005: ("item-2004", "item-4001"),
    2001: ("item-1001",),
    2002: ("item-5001",),
    2003: ("item-2003",),
    2004: ("item-3201",),
    2005: ("item-12001",),
    3200: ("icon-pass",),
    30001: ("icon-mission-open",),
}
"""By the column icon of csv/payment_item. Of two things the second stands in front."""

DAY_PASSES = {200001: ("icon-jewel", "item-5001")}
BENEFITS = ("icon-jewel", "icon-lp", "item-5001", "item-4001", "icon-pack-100001", "icon-pack-6")
PASS_FOLDER = "content/uioTool/CommonUI/icon"


def arranged(names: tuple) -> str:
    places = ("",) if len(names) == 1 else ("translate(44 6) scale(.66)", "translate(0 26) scale(.8)")
    uses = [tree.Element(SVG + "use", href=f"#{name}", transform=place) for name, place in zip(names, places)]
    return load(ICONS).picture(uses, (0, 0, 128, 128))


def kiosk_jobs() -> Iterator[Job]:
    drawing = load(SCREEN)
    bare, shelves, sign = (copy.deepcopy(drawing.part("sp-kiosk")) for _ in range(3))
    bare[:], shelves[:], sign[:] = bare[:2], shelves[2:-1], sign[-1:]
    sign[0][-1].text = "馬上回來"
    pictures = {
        "wall": ([bare, "sp-awning"], (0, 0, 1334, 750)),
        "corner": (["sp-kiosk", "sp-awning", "sp-lamp-light"], (0, 0, 660, 590)),
        "shelf": ([shelves], (0, 190, 206, 214)),
        "lamp": (["sp-lamp-light"], (316, 26, 340, 340)),
        "sign": ([sign], (26, 126, 116, 84)),
        "counter": (["sp-bar-top"], (0, 588, 1334, 74)),
        "board": (["sp-shelves"], (546, 300, 754, 24)),
    }
    for name, (parts, box) in pictures.items():
        yield picture_job(f"content/art/shop/{name}.png", drawing.picture(parts, box), SCREEN)


def jobs() -> Iterator[Job]:
    yield from kiosk_jobs()
    for icon, names in GOODS.items():
        yield picture_job(f"sample/assets/shop_item_icon_{icon}.png", arranged(names), ICONS)
    for icon, names in DAY_PASSES.items():
        yield picture_job(f"sample/assets/dia_icon_{icon}.png", arranged(names), ICONS)
    for index, name in enumerate(BENEFITS):
        yield picture_job(f"{PASS_FOLDER}/icon_{index:03}_parts_lirra_pass.png", arranged((name,)), ICONS)
        yield picture_job(f"{PASS_FOLDER}/parts_lirra_pass_{index + 1:02}_new.png", arranged(("icon-emotion-joy", name)), ICONS)
    yield picture_job(f"{PASS_FOLDER}/shop_item_icon_3200.png", arranged(("icon-pass",)), ICONS)
    yield picture_job(f"{PASS_FOLDER}/shop_item_icon_3200_new.png", arranged(("icon-emotion-joy", "icon-pass")), ICONS)
    counters = load(EVENTS)
    for name in sorted(name for name in counters.ids if name.startswith("trade-")):
        source = counters.picture([name], (0, 0, 280, 200))
        yield picture_job(f"sample/assets/trade_thumb_{name.removeprefix('trade-')}.png", source, EVENTS)
