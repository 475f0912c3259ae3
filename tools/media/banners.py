"""Banners: a place or the festival, somebody in front of it, and a title on its dark side. sample/art/banners.csv has a
line for each; x and y are where the point between the eyes comes to lie. Names below content/ ship inside the
application."""

from html import escape
from typing import Iterator

from cards import ART, ASSETS, SHIPPED, chosen_face, rows
from cast import head_place
from drawing import CODE as DRAWING_CODE, Path, embedded, load, picture_job, render
from job import Job, MediaError

CODE = (Path(__file__), Path(__file__).with_name("cast.py"), *DRAWING_CODE)
FESTIVAL = SHIPPED / "screen-home.svg"
FESTIVAL_BOX = (5, 5, 390, 186)
PLACE_SIZE = (1334, 750)
PAGES = (("notice_dummy_1", "公告", (820, 760, 420)), ("notice_dummy_2", "公告", (820, 300, 780, 640)),
         ("notice_dummy_3", "公告", (520, 820, 820, 700, 260)), ("scout_detail_dummy", "招募內容", (820, 640, 780, 380)),
         ("scout_detail_dummy_jewel", "寶石招募", (820, 780, 460)), ("scout_detail_dummy_normal", "友情招募", (760, 820, 340)),
         ("scout_provide_dummy", "出現機率", (300, 820, 820, 820, 820, 820)))


def covering(box: tuple, size: tuple) -> tuple:
    """The largest part of the box in the form of the picture, about its middle."""
    left, top, width, height = box
    scale = max(size[0] / width, size[1] / height)
    part = (size[0] / scale, size[1] / scale)
    return (left + (width - part[0]) / 2, top + (height - part[1]) / 2, *part)


def ground(name: str, size: tuple) -> tuple:
    if name == "festival":
        drawing = load(FESTIVAL)
        scene = next(node for node in drawing.part("banner") if node.get("clip-path"))
        for words in [child for child in scene if child.tag.endswith("text")]:
            scene.remove(words)
        return drawing.picture([scene], covering(FESTIVAL_BOX, size), size), FESTIVAL
    place, _, hour = name.partition(" ")
    files = [*ART.glob(f"{place}-*.svg"), *SHIPPED.glob(f"{place}-*.svg")]
    if not files:
        raise MediaError(f"banners.csv: there is no drawing of {place}")
    return load(files[0]).picture(box=covering((0, 0, *PLACE_SIZE), size), size=size, hour=hour), files[0]


def person(row: dict, size: tuple) -> tuple:
    file = next(ART.glob(f"character-{row['character']}-*.svg"), None)
    if not file:
        raise MediaError(f"banners.csv: character {row['character']} has no drawing")
    drawing = load(file)
    parts = chosen_face(drawing, row)
    accessories = [f"a{number}" for number in row["accessories"].split()]
    shown = [*parts["body"], *parts["m4"], *parts["e0"], *parts["hair"], *accessories]
    scale, (x, y) = float(row["scale"]), head_place(drawing)
    box = (x - float(row["x"]) / scale, y - float(row["y"]) / scale, size[0] / scale, size[1] / scale)
    return drawing.picture(shown, box, size), file


def banner(row: dict, layers: list, size: tuple) -> str:
    width, height = size
    images = "".join(embedded(layer, f'width="{width}" height="{height}"') for layer in layers)
    font = int(row["font"])
    line = int(font * 0.62)  # of the note
    # Wide banners have their words on the left, others along the lower edge.
    is_wide = width > 3 * height
    shade = 'x2="1" y2="0"' if is_wide else 'x2="0" y1="1" y2="0"'
    left = 42 if is_wide else 26  # beside the arrow of the strip, and above its marks
    bottom = height * 0.42 if is_wide else height - font * 0.65
    note_at = bottom + line * 1.4 if is_wide else bottom - font * 1.2
    return (f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" font-family="Noto Sans CJK TC">'
            f'<defs><linearGradient id="shade" {shade}><stop stop-color="#0F1B3D" stop-opacity=".92"/>'
            f'<stop offset=".42" stop-color="#0F1B3D" stop-opacity="{.62 if is_wide else .3}"/>'
            f'<stop offset=".7" stop-color="#0F1B3D" stop-opacity="0"/></linearGradient></defs>'
            f'{images}<rect width="{width}" height="{height}" fill="url(#shade)"/>'
            f'<text x="{left}" y="{bottom:.1f}" font-size="{font}" letter-spacing="2" fill="#FBF4E2">{escape(row["title"])}'
            f'</text><text x="{left + 1}" y="{note_at:.1f}" font-size="{line}" fill="#F6D98B">{escape(row["note"])}</text></svg>')


def mark_jobs() -> Iterator[Job]:
    """The dots below a strip of banners: one for each, and the lit one."""
    for name, colour, line in (("parts_maru", "#F3CF80", "#9A6A1E"), ("parts_maru_base", "#0F1B3D", "#C9D2EA")):
        source = (f'<svg xmlns="http://www.w3.org/2000/svg" width="16" height="16">'
                  f'<circle cx="8" cy="8" r="4.75" fill="{colour}" stroke="{line}" stroke-width="1.5"/></svg>')
        yield picture_job(f"content/2D/Mypage/parts/{name}.png", source, Path(__file__))


def page_jobs() -> Iterator[Job]:
    """What lies in the window of a page while that is on its way: its heading, and lines where its words will be."""
    for name, heading, lines in PAGES:
        rows = "".join(f'<rect x="28" y="{92 + 38 * row}" width="{width}" height="14" rx="7" fill="#E9DFC6"/>'
                       for row, width in enumerate(lines))
        source = (f'<svg xmlns="http://www.w3.org/2000/svg" width="944" height="450" font-family="Noto Sans CJK TC">'
                  f'<text x="28" y="52" font-size="26" font-weight="700" fill="#6F6A86">{heading}</text>{rows}</svg>')
        yield picture_job(f"content/var/web_dummy/{name}.png", source, Path(__file__))


def jobs() -> Iterator[Job]:
    yield from mark_jobs()
    yield from page_jobs()
    table = ART / "banners.csv"
    for row in rows(table):
        size = (int(row["width"]), int(row["height"]))
        layers = [ground(row["ground"], size)]
        if row["character"]:
            layers.append(person(row, size))

        def draw(target, row=row, sources=[source for source, _ in layers], size=size):
            render(banner(row, sources, size), target)

        name = row["banner"]
        place = name if name.startswith("content/") else f"{ASSETS}/{name}"
        yield Job(f"{place}.png", draw, inputs=[table, *(file for _, file in layers), *CODE], recipe=str(row))
