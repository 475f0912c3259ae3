"""Pictures of the bus, of the reveal of a card and of the result of a draw, as art/draw/NAME."""

from typing import Iterator

from drawing import SVG, load, picture_job, tree
from interface import ART, parts
from job import Job
from scenes import between

FOLDER = "content/art/draw"
SCREEN = (0, 0, 1334, 750)
WIDE = (-213, 0, 1760, 750)
"""Reaches the edges of the longest phones."""
STOP = (-12, 160, 352, 590)
ARRIVING_BUS = (190, 70, 1020, 720)
COAT = (-90, -250, 190, 260)

NO_STARS = {"url(#d1-night)": "url(#d1-warm)", "#141A52": "#3F66B0", "#FFF3C8": "none", "#FFD97E": "none"}
WINDOWS = {"plain": NO_STARS | {"#C27A28": "#3F66B0"}, "amber": NO_STARS, "night": {}}
"""The windows of a bus promise no better coat than it brings: paints that give way to others."""

COATS = {1: ("#E4E6F0", "#7C829C", "#565B76"), 2: ("#BFE2FF", "url(#d2-cr)", "#1E3A7A"),
         3: ("#FFE9A4", "url(#d2-cs)", "#74431A")}
"""By rarity: rim, cloth, shade. The best one is cut out as it is drawn."""


def svg(source: str) -> tree.Element:
    return tree.fromstring(f'<g xmlns="{SVG}">{source}</g>')


def bus_jobs() -> Iterator[Job]:
    file = ART / "last-bus.svg"
    for name, source, _ in parts(file):
        folder = "content/uioTool/GachaEffect/bus/gachaEffectBg" if name == "parts_tsunagi" else FOLDER
        yield picture_job(f"{folder}/{name}.png", source, file)
    file = ART / "screen-draw-1.svg"
    drawing = load(file)
    for name, paints in WINDOWS.items():
        bus = drawing.part("d1-bus")
        for path in bus.findall(f"{{{SVG}}}path[@fill]"):
            path.set("fill", paints.get(path.get("fill"), path.get("fill")))
        yield picture_job(f"{FOLDER}/arriving-{name}.png", drawing.picture([bus], ARRIVING_BUS), file)
    yield picture_job(f"{FOLDER}/quay.png", drawing.picture(["d1-sky", "d1-town", "d1-street"], WIDE), file)
    yield picture_job(f"{FOLDER}/waiting.png", drawing.picture(["d1-stop"], STOP), file)
    yield picture_job(f"{FOLDER}/skip.png", drawing.picture(["d1-skip"], (1148, 16, 146, 84)), file)
    yield picture_job(f"{FOLDER}/small-ticket.png", drawing.picture(["d1-item-4001"], (0, 0, 128, 128)), file)


def coat_jobs() -> Iterator[Job]:
    file = ART / "screen-draw-2.svg"
    drawing = load(file)
    yield picture_job(f"{FOLDER}/flank.png", drawing.picture(between(drawing, "", "d2-rays"), WIDE), file)
    ticket = '<use href="#d2-ticket" fill="#FFFDF0"/>'
    for rarity, (rim, cloth, shade) in COATS.items():
        coat = svg(f'<use href="#d2-out" fill="{rim}" stroke="{rim}" stroke-width="6" stroke-linejoin="round"/>'
                   f'<use href="#d2-in1" fill="{cloth}" color="{shade}"/>{ticket}')
        yield picture_job(f"{FOLDER}/coat-{rarity}.png", drawing.picture([coat], COAT), file)
    best = [drawing.part(group)[1] for group in ("d2-people", "d2-tickets")]
    for part in best:
        part.attrib.pop("transform")
    yield picture_job(f"{FOLDER}/coat-4.png", drawing.picture(best, COAT), file)


def reveal_jobs() -> Iterator[Job]:
    """The night around a card of the highest rarity, with a window for its picture."""
    file = ART / "screen-reveal.svg"
    drawing = load(file)
    glow, _, edge, _, line, _ = drawing.part("rv-picture")
    window = line.get("d").partition("Z")[0]
    night = svg(f'<clipPath id="around"><path clip-rule="evenodd" d="M0 0H1334V750H0Z{window}Z"/></clipPath>')
    around = tree.SubElement(night, f"{{{SVG}}}g", {"clip-path": "url(#around)"})
    around.extend([drawing.part("rv-ground-night"), glow])
    yield picture_job(f"{FOLDER}/mount.png", drawing.picture([night, edge, line]), file)
    file = ART / "screen-result.svg"
    drawing = load(file)
    yield picture_job(f"{FOLDER}/result-ground.png", drawing.picture(["rs-bus"], SCREEN), file)
    yield picture_job(f"{FOLDER}/conductor.png", drawing.picture(["rs-conductor"], (1184, 510, 150, 240)), file)


def jobs() -> Iterator[Job]:
    yield from bus_jobs()
    yield from coat_jobs()
    yield from reveal_jobs()
