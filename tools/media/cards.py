"""Cards of the sample world: the layers of the large picture, the middle picture and the icon.

The SSR cards are drawings of their own. All others put a figure of the cast before a ground; sample/art/cards.csv
says which: a ground is a colour or a place and its hour.
"""

import csv
import re
from typing import Iterator

from cast import FACE, face_parts, head_place
from drawing import CODE as DRAWING_CODE, Drawing, Path, embedded, load, picture_job, render
from job import SOURCE, Job, MediaError

ART = SOURCE / "sample/art"
SHIPPED = SOURCE / "content/art"
ASSETS = "sample/assets"
CODE = (Path(__file__), Path(__file__).with_name("cast.py"), *DRAWING_CODE)

SIZE = (1334, 750)
MIDDLE = (240, 320)
ICON = (160, 160)

GROUNDS = {"rose": ("#F7CFC2", "#EFA695", "#F3B9A9"), "aqua": ("#D3E9F5", "#9CCBE6", "#B9DBEE"),
           "violet": ("#E4DAF3", "#BDAADF", "#D0C2E9"), "gold": ("#FBE7B5", "#F0C264", "#F6D48B")}
"""Ground, the slanting plane over it, the pattern."""

HEADS = {13000: 606}
"""Where a drawn card's head is, when it is not in the middle of its thumbnail."""

ONE_LAYER = {3093000}
FERMATA = "M0 22a22 22 0 0 1 44 0h-4a18 16 0 0 0-36 0zM16.6 18a5.4 5.4 0 1 0 10.8 0 5.4 5.4 0 1 0-10.8 0z"
NUMBERS = {"picture", "rarity", "icon", "background", "width", "height", "font", "x", "y", "scale"}


def rows(table: Path) -> list:
    """The lines of a list, each with all of its fields. Where nobody stands, numbers are empty."""
    with open(table, encoding="utf-8-sig") as lines:
        reader = csv.DictReader(lines)
        found = []
        for row in reader:
            if None in row or None in row.values():
                raise MediaError(f"{table.name}:{reader.line_num}: {len(reader.fieldnames)} fields, please")
            for field in NUMBERS & row.keys():
                if not re.fullmatch(r"(-?\d+(\.\d+)?)?", row[field]):
                    raise MediaError(f"{table.name}:{reader.line_num}: {field} should be a number, not {row[field]}")
            found.append(row)
        return found


def chosen_face(drawing: Drawing, row: dict) -> dict:
    """The parts of the face that a line names."""
    faces = {face: parts for face, *parts in FACE.findall(drawing.text)}
    if row["face"] not in faces:
        line = next(iter(row.values()))
        raise MediaError(f"{line}: {drawing.file.name} has the faces {' '.join(faces)}, and no {row['face']}")
    return face_parts(*faces[row["face"]])


# --- Cards put together from the cast ---

def colour_ground(name: str, head: int) -> str:
    """One colour, a lighter plane, fermatas and a disc behind the head."""
    ground, plane, sign = GROUNDS[name]
    return (f'<svg xmlns="http://www.w3.org/2000/svg" width="1334" height="750">'
            f'<defs><pattern id="signs" width="120" height="96" patternUnits="userSpaceOnUse" fill="{sign}">'
            f'<path d="{FERMATA}" transform="translate(8 10)"/><path d="{FERMATA}" transform="translate(68 58)"/>'
            f'</pattern></defs><rect width="1334" height="750" fill="{ground}"/>'
            f'<path d="M{head - 60} 750L{head + 420} 0H1334V750Z" fill="{plane}" fill-opacity=".75"/>'
            f'<rect width="1334" height="750" fill="url(#signs)"/>'
            f'<circle cx="{head}" cy="260" r="236" fill="#FFFDF6" fill-opacity=".62"/></svg>')


def place_ground(ground: str) -> tuple:
    """A place a little larger than life, and its file."""
    name, _, hour = ground.partition(" ")
    files = [*ART.glob(f"{name}-*.svg"), *SHIPPED.glob(f"{name}-*.svg")]
    if not files:
        raise MediaError(f"cards.csv: there is no drawing of {name}")
    return load(files[0]).picture(box=(60, 45, SIZE[0] / 1.1, SIZE[1] / 1.1), size=SIZE, hour=hour), files[0]


def figure(drawing: Drawing, row: dict) -> str:
    """The figure fills the height; its eyes lie near y 250."""
    parts = chosen_face(drawing, row)
    accessories = {"3": "a3", "2": "a2", "1": "a1"}
    shown = [*parts["body"], *parts["m4"], *parts["e0"], *parts["hair"]]
    shown += [group for number, group in accessories.items() if number in row["accessories"].split()]
    scale = float(row["scale"])
    width, height = SIZE[0] / scale, SIZE[1] / scale
    x, y = head_place(drawing)
    # Drawings end at the waist: a head that lies high must not lift their lower edge into the picture.
    top = min(y - 256 / scale, drawing.box[3] - height)
    return drawing.picture(shown, (x - float(row["x"]) / scale, top, width, height), SIZE)


def crop(layers: list, box: tuple, size: tuple) -> str:
    """Part of a picture that lies in several layers."""
    images = "".join(embedded(layer, f'width="{SIZE[0]}" height="{SIZE[1]}"') for layer in layers)
    source = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{size[0]}" height="{size[1]}" '
              f'viewBox="{" ".join(map(str, box))}">{images}</svg>')
    return source


def composed_jobs() -> Iterator[Job]:
    table = ART / "cards.csv"
    for row in rows(table):
        picture, rarity, head = int(row["picture"]), int(row["rarity"]), int(row["x"])
        file = next(ART.glob(f"character-{row['character']}-*.svg"), None)
        if not file:
            raise MediaError(f"cards.csv: card {picture} shows character {row['character']}, who has no drawing")
        person = figure(load(file), row)
        if row["ground"] in GROUNDS:
            ground, ground_file = colour_ground(row["ground"], head), table
        else:
            ground, ground_file = place_ground(row["ground"])
        ground_name = f"bg_card_{picture:09}" if rarity < 4 else f"card_{picture:07}_bg"
        yield picture_job(f"{ASSETS}/{ground_name}.png", ground, ground_file)
        yield picture_job(f"{ASSETS}/card_{picture:07}_chara.png", person, file)
        for name, box, size in (("middle", (head - 273, 12, 546, 728), MIDDLE),
                                ("icon", (head - 190, 60, 380, 380), ICON)):
            def draw(target, layers=(ground, person), box=box, size=size):
                render(crop(layers, box, size), target)

            yield Job(f"{ASSETS}/card_{name}_{picture:07}.png", draw, inputs=[file, table, ground_file, *CODE],
                      recipe=f"{name} {row}")


# --- Cards drawn as a whole ---

def drawn_jobs() -> Iterator[Job]:
    for file in sorted(ART.glob("card-*.svg")):
        drawing = load(file)
        number = int(file.stem.split("-")[1])
        card = f"{number:07}"
        thumbnail = re.search(r'Thumbnail: viewBox="([\d. ]+)"', drawing.text)
        box = [float(part) for part in thumbnail[1].split()] if thumbnail else (248, 2, 546, 728)
        head = HEADS.get(number, box[0] + box[2] / 2)
        for name, window, size in (("middle", box, MIDDLE), ("icon", (head - 200, 60, 400, 400), ICON)):
            yield picture_job(f"{ASSETS}/card_{name}_{card}.png", drawing.picture(box=window, size=size), file)
        layers = {"bg": drawing.picture()} if number in ONE_LAYER else card_layers(drawing)
        for layer, source in layers.items():
            yield picture_job(f"{ASSETS}/card_{card}_{layer}.png", source, file)


def card_layers(drawing: Drawing) -> dict:
    """What lies behind the figure, the figure with what is near, and the groups front and effect that may move.

    The shade at the edges is white in the middle and multiplies, so it needs the opaque ground.
    """
    groups = [node for node in drawing.root if not node.tag.endswith(("defs", "title", "style"))]
    names = [node.get("id") for node in groups]
    start = names.index("scarf") if "scarf" in names else names.index("figure")
    moving = [name for name in ("front", "effect") if name in names] if "effect" in names else []
    shades = [node for node in groups[start:] if "multiply" in node.get("style", "")]
    layers = {"bg": groups[:start] + shades,
              "chara": [node for node in groups[start:] if node not in shades and node.get("id") not in moving]}
    layers |= {name: [groups[names.index(name)]] for name in moving}
    return {name: drawing.picture(nodes) for name, nodes in layers.items()}


def frame_jobs() -> Iterator[Job]:
    file = ART / "patterns.svg"
    for rarity in (1, 2, 3):
        yield picture_job(f"{ASSETS}/card_waku_{rarity}.png", load(file).picture([f"pattern-{rarity}"]), file)


def jobs() -> Iterator[Job]:
    yield from frame_jobs()
    yield from composed_jobs()
    yield from drawn_jobs()
