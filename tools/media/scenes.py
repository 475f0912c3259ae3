"""Large pictures that ship inside the application, cut out of the finished screens, and what the loading screen shows.

A layer reaches from one group of the drawing to the next one named. It is cut to what it holds; pictures.xml beside the
pictures tells where each lies on the screen: at = its left and top edge.
"""

from typing import Iterator

from drawing import CODE as DRAWING_CODE, SVG, Drawing, Path, drawn_box, load, picture_job, render, tree
from interface import parts
from job import SOURCE, Job
from world import HIDDEN_IN_SKY, HOURS, ROOMS, scenery

ART = SOURCE / "content/art"
CODE = (Path(__file__), *DRAWING_CODE)

LAYERS = {
    "title": {"ground": ("sky", "orchestra"), "orchestra": ("orchestra", "seats"), "seats": ("seats", "logo")},
    "gacha": {"ground": ("gc-bus", "gc-people")},
    "draw-1": {"sky": ("d1-sky", "d1-town"), "town": ("d1-town", "d1-street"), "street": ("d1-street", "d1-bus"),
               "bus": ("d1-bus", "d1-light"), "stop": ("d1-stop", "d1-tickets")},
    "draw-2": {"rays": ("d2-rays", "d2-people")},
}

def between(drawing: Drawing, first: str, end: str) -> tuple:
    nodes = [node for node in drawing.root if not node.tag.endswith(("defs", "title"))]
    names = [node.get("id") for node in nodes]
    return tuple(nodes[names.index(first) if first else 0:names.index(end) if end else None])


def layer_jobs() -> Iterator[Job]:
    cut = []
    files = []
    for screen, layers in LAYERS.items():
        file = ART / f"screen-{screen}.svg"
        drawing = load(file)
        files.append(file)
        for name, (first, end) in layers.items():
            nodes = between(drawing, first, end)
            cut.append((f"{screen}-{name}", drawing, nodes))

            def draw(target, drawing=drawing, nodes=nodes):
                render(drawing.picture(nodes, drawn_box(drawing, nodes)), target)

            yield Job(f"content/art/scene/{screen}-{name}.png", draw, inputs=[file, *CODE], recipe=f"{first} {end}")

    def write_index(target):
        places = [(name, drawn_box(drawing, nodes)) for name, drawing, nodes in cut]
        lines = [f'  <picture name="{name}" at="{box[0]:.0f} {box[1]:.0f}"/>\n' for name, box in places]
        target.write_text("<pictures>\n" + "".join(lines) + "</pictures>\n")

    yield Job("content/art/scene/pictures.xml", write_index, inputs=[*files, *CODE])


def home_jobs() -> Iterator[Job]:
    """The home screen's first place without who stands there, for the menu also without the sign that would look out
    between its buttons, and the festival's notice without its words."""
    file = ART / "screen-home.svg"
    drawing = load(file)
    yield picture_job("content/art/scene/home-ground.png", drawing.picture(["scene"], hide=("wen",)), file)
    quiet = drawing.picture(["scene"], hide=("wen", "bus-stop"))
    yield picture_job("content/art/scene/menu-ground.png", quiet, file)
    banner = drawing.part("banner")
    banner.attrib.pop("transform")
    for words in [child for child in banner if child.tag.endswith("text")]:
        banner.remove(words)
    yield picture_job("content/art/scene/home-banner.png", drawing.picture([banner], (-12, -12, 424, 224)), file)


def loading_jobs() -> Iterator[Job]:
    """Places that the loading screen knows by itself, and the clouds for them and for the stories."""
    for file in sorted(ART.glob("place-*-*.svg")):
        drawing = load(file)
        place = int(file.stem.split("-")[1])
        for index, hour in enumerate(HOURS):
            name = f"bg_talk_{place * 10000 + index * 10:09}"
            if place in ROOMS:
                yield picture_job(f"content/loading/bg/{name}.png", drawing.picture(hour=hour), file)
            else:
                sky = drawing.picture(hour=hour, hide=HIDDEN_IN_SKY)
                yield picture_job(f"content/loading/bg/{name}.png", scenery(file, hour), file)
                yield picture_job(f"content/loading/bg_sky/{name}_sky.png", sky, file)
    # The hall has no roof and no story yet, so it is one still picture.
    file = ART / "screen-title.svg"
    drawing = load(file)
    yield picture_job("content/loading/bg/bg_talk_000090030.png", drawing.picture(between(drawing, "sky", "logo")), file)
    file = ART / "clouds.svg"
    drawing = load(file)
    for hour, short in zip(HOURS, ("day", "eve", "nig")):
        for season in ("spau", "sum", "win"):
            for number, band in enumerate(("near", "far")):
                source = drawing.picture([f"{band}-{season}"], hour=hour)
                name = f"cloud_{short}_{season}_{number:02}"
                yield picture_job(f"content/loading/bg_cloud/{name}.png", source, file)
                yield picture_job(f"sample/assets/story_{name}.png", source, file)


def card_get_jobs() -> Iterator[Job]:
    """What a drawn card is shown with; each kind has a folder of its own."""
    folder = "content/uioTool/GachaEffect"
    file = ART / "card-get.svg"
    for name, source, _ in parts(file):
        yield picture_job(f"{folder}/{name.rpartition('_')[0]}/{name}.png", source, file)
    file = ART / "icons.svg"
    drawing = load(file)
    for number, rarity in enumerate(("n", "r", "sr", "ssr"), 1):
        source = drawing.picture([f"icon-rarity-{rarity}"], (0, 0, 128, 128), (176, 176))
        yield picture_job(f"{folder}/parts_gacha_rea/parts_gacha_rea_{number}.png", source, file)
    file = ART / "interface-kit.svg"
    drawing = load(file)
    for number, attribute in enumerate(("qingli", "caihua", "chouqing"), 1):
        source = drawing.picture([f"attr-{attribute}"], (0, 0, 32, 32), (96, 96))
        yield picture_job(f"{folder}/icon_zoku/icon_zoku_{number:02}.png", source, file)
    for number, colour in enumerate(("#3A4C82", "url(#gold-icon)")):
        star = tree.Element(f"{{{SVG}}}use", {"href": "#icon-star", "fill": colour})
        source = drawing.picture([star], (0, 0, 48, 48), (64, 64))
        yield picture_job(f"{folder}/star_img/parts_chara_star_{number}.png", source, file)


def missing_jobs() -> Iterator[Job]:
    """What stories show where a picture is missing."""
    black = f'<svg xmlns="{SVG}" width="1334" height="750"><rect width="1334" height="750"/></svg>'
    yield picture_job("content/Story/bg/bg_talk_999999999.png", black, Path(__file__))
    yield picture_job("sample/assets/bg_talk_999999999.png", black, Path(__file__))
    file = ART / "interface-kit.svg"
    drawing = load(file)
    yield picture_job("content/Story/bg_ev/bg_ev_999.png", drawing.picture(["ground"], (0, 0, 1334, 750)), file)
    small = drawing.picture(["ground"], (27, 15, 1280, 720), (640, 360))
    yield picture_job("content/Story/ms_ev/ms_ev_cutin_999.png", small, file)


def jobs() -> Iterator[Job]:
    yield from layer_jobs()
    yield from home_jobs()
    yield from loading_jobs()
    yield from card_get_jobs()
    yield from missing_jobs()
