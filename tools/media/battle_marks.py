"""The signs that break into a battle, as skeletons: the turn, the bonuses, the finale, success and failure.

Each is put together from the groups of one picture of things-stage.svg, cut to their paint. A row of the tables
below is one such layer: when it appears, and the keys of its bone, in seconds (docs/skeletons.md).
"""

from dataclasses import dataclass, field
from functools import partial
from pathlib import Path
from typing import Iterator

from drawing import CODE, alpha_rows, load, paint, picture_job, render
from job import SOURCE, Job, text_job
from skeleton_xml import element, number
from stage_things import FILE, PART

FOLDER = "Skeleton/Battle"
SHOWN, HIDDEN = "#FFFFFF", "#FFFFFF00"
FADE = 0.15


@dataclass(frozen=True)
class Layer:
    group: str
    appears: float
    keys: dict = field(default_factory=dict)
    only: slice = field(default_factory=lambda: slice(None))
    """The children of the group that belong to it."""
    hinge: float = 0.5
    """Where it turns and grows, from its top (0) to its foot (1)."""

    @property
    def name(self) -> str:
        return self.group + ("-end" if self.only.start else "")


@dataclass(frozen=True)
class Motion:
    name: str
    picture: str
    seconds: float
    layers: tuple
    leaves: bool = True
    """It fades out at its end."""


def stamp(time: float, size: float = 1.8, seconds: float = 0.2) -> dict:
    return {"scale": f"{time} {size}, {time + seconds:.2f} 0.96 in, {time + seconds + 0.12:.2f} 1"}


def pop(time: float, seconds: float = 0.3) -> dict:
    return {"scale": f"{time} 0.3, {time + seconds:.2f} 1 out-back"}


def slide(time: float, x: float, y: float, seconds: float = 0.25, ease: str = "out") -> dict:
    return {"at": f"{time} {x} {y}, {time + seconds:.2f} 0 0 {ease}"}


def swing(time: float, degrees: float, times: int, beat: float) -> dict:
    """To and fro, less and less."""
    turns = [f"{time + beat * (step + 1):.2f} {degrees * (-1) ** step * (1 - step / times):.1f} sine" for step in range(times + 1)]
    return {"turn": ", ".join([f"{time} 0", *turns])}


def turn_start(turn: int) -> Motion:
    part = f"turn-start-{turn}"
    return Motion(f"spi_start_{turn}", part, 3.1, (
        Layer(f"{part}-box", 0, slide(0, 0, 90, 0.2)),
        Layer(f"{part}-roll", 0.2, slide(0.2, 0, -34, 0.33, "out-back")),
        Layer(f"{part}-route", 0.2, only=slice(-1)),
        Layer(f"{part}-route", 0.5, slide(0.5, -70 if turn == 1 else -250, 0, 1.5, "in-out"), only=slice(-1, None))))


def bonus(style: str) -> tuple:
    part = f"bonus-band-{style}"
    hops = ", ".join(f"{0.3 + 0.25 * step:.2f} 0 {12 * (step % 2)} {'out' if step % 2 else 'in'}" for step in range(9))
    return (Motion("spi_start", part, 2.5, (
        Layer(f"{part}-road", 0, slide(0, -1334, -46, 0.17) | {"scale": "0 1.3 1"}),
        Layer(f"{part}-notes", 0.3, {"at": hops}),
        Layer(f"{part}-word", 0.15, {"scale": "0.15 1.5, 0.35 1.02 in, 0.47 1.07, 2.5 1 linear"})), leaves=False),)


def finale(name: str, part: str) -> Motion:
    return Motion(name, part, 2.5, (
        Layer(f"{part}-light", 0.5, {"turn": "0 0, 2.5 -30", "scale": "0.5 0.4, 1 1.1 out"}),
        Layer(f"{part}-arc", 0, {"scale": "0 0.2 0, 0.4 1 1 out-back"}, hinge=1),
        Layer(f"{part}-moon", 0.3, slide(0.3, 0, 150, 0.3, "out-back")),
        Layer(f"{part}-word", 0.5, stamp(0.5)),
        Layer(f"{part}-ticket", 0.85, slide(0.85, 0, 30))))


def success(part: str, bells: str, lands: float) -> tuple:
    """`lands`: when the word is there and the bits fly."""
    start = round(lands - 0.2, 2)
    return (Motion("spi_start", part, 2.6, (
        Layer(f"{part}-roof", 0, {"scale": "0 0.7 0, 0.33 1 1 out-back"}, hinge=1),
        Layer(f"{part}-{bells}", 0.2, swing(0.2, 24, 9, 0.18), hinge=0),
        Layer(f"{part}-word", start, stamp(start)),
        Layer(f"{part}-ticket", lands + 0.2, slide(lands + 0.2, 0, 30)),
        Layer(f"{part}-bits", lands, {"scale": f"{lands} 0.5, {lands + 0.4:.2f} 1 out, 2.6 1.08"}))),)


def success_light(part: str) -> tuple:
    return (Motion("spi_start", part, 2.6, (Layer(f"{part}-light", 0.2, {"turn": "0 0, 2.6 -24", "scale": "0.2 0.5, 0.8 1.3 out"}),)),)


def repeat(kind: str) -> tuple:
    part = f"mark-{kind}"
    return (Motion(f"spi_start_{kind}", part, 0.3, (Layer(f"{part}-tickets", 0, pop(0, 0.27), hinge=1),
                                                   Layer(f"{part}-word", 0, stamp(0, 1.5, 0.15))), leaves=False),
            Motion(f"spi_loop_{kind}", part, 1.2, (
                Layer(f"{part}-tickets", -1, {"turn": "0 0, 0.3 3 sine, 0.9 -3 sine, 1.2 0 sine"}, hinge=1),
                Layer(f"{part}-word", -1)), leaves=False))


LINK = ("link-mark-left", "link-mark-right", "link-mark-word")

SKELETONS = {
    "TurnStart": tuple(turn_start(turn) for turn in (1, 2, 3)),
    **{f"Bonus{style.title()}": bonus(style) for style in ("melody", "rhythm", "harmony", "solo")},
    "Finale": (finale("spi_start", "finale-opening"), finale("spi_start2", "finale-opening-full")),
    "Success": success("mark-success", "bell", 0.7), "SuccessLight": success_light("mark-success"),
    "Bravo": success("mark-bravo", "bells", 0.35), "BravoLight": success_light("mark-bravo"),
    "Failure": (Motion("spi_start", "mark-failure", 2.6, (
        Layer("mark-failure-stop", 0, {"turn": "0.5 0, 0.7 7 out, 1.1 3 sine"}, hinge=1),
        Layer("mark-failure-bus", 0, {"at": "0 -420 0, 0.7 0 0 linear, 2.6 110 0 out"}),
        Layer("mark-failure-word", 0.65, slide(0.65, 0, 12, 1)),
        Layer("mark-failure-ticket", 1.1))),),
    "DoubleTriple": repeat("double") + repeat("triple"),
    "PassMark": (Motion("spi_start", "pass-mark", 0.5, (
        Layer("pass-mark-light", 0, pop(0)),
        Layer("pass-mark-sign", -1, {"scale": "0 0.6, 0.15 1.25 out, 0.33 1 sine"}, hinge=1),
        Layer("pass-mark-word", 0.1, slide(0.1, 0, 22))), leaves=False),),
    "Link": (Motion("spi_start", "link-mark", 0.4, (
                 Layer(LINK[0], 0, slide(0.1, 190, 0, 0.25)), Layer(LINK[1], 0, slide(0.1, -190, 0, 0.25)),
                 Layer(LINK[2], 0.1, {"scale": "0.1 0 1, 0.35 1 1 out"})), leaves=False),
             Motion("spi_loop", "link-mark", 1.2, (Layer(LINK[0], -1, swing(0, 5, 3, 0.3)), Layer(LINK[1], -1, swing(0, -5, 3, 0.3)),
                                                   Layer(LINK[2], -1)), leaves=False),
             Motion("spi_end", "link-mark", 0.35, tuple(Layer(group, -1) for group in LINK))),
}


def layers_of(motions: tuple) -> dict:
    """Each once, with the picture that it belongs to."""
    return {layer.name: (layer, motion.picture) for motion in motions for layer in motion.layers}


def cut(layer: Layer, size: tuple, target: Path) -> tuple:
    """Renders the layer, and gives its window in the picture."""
    drawing, step = load(FILE), 4
    group = drawing.part(layer.group)
    group[:] = list(group)[layer.only]
    columns, rows = -(-size[0] // step), -(-size[1] // step)
    small = drawing.picture([group], (0, 0, columns * step, rows * step), (columns, rows))
    alpha = alpha_rows(paint(small))

    def extent(lines, limit: int) -> tuple:
        painted = [index for index, line in enumerate(lines) if any(line)]
        first = max(0, painted[0] - 1) * step
        return first, min(limit, (painted[-1] + 2) * step) - first

    (left, width), (top, height) = extent(zip(*alpha), size[0]), extent(alpha, size[1])
    render(drawing.picture([group], (left, top, width, height)), target)
    return left, top, width, height


def motion_element(motion: Motion) -> str:
    lines = []
    for layer in motion.layers:
        colors = [f"0 {SHOWN}"] if layer.appears < 0 else [f"{number(layer.appears)} {HIDDEN}", f"{number(layer.appears + FADE)} {SHOWN}"]
        if motion.leaves:
            colors += [f"{number(motion.seconds - 0.25)} {SHOWN}", f"{number(motion.seconds)} {HIDDEN}"]
        if layer.appears > 0:
            colors.insert(0, f"0 {HIDDEN}")
        lines.append(element("slot", name=layer.name, color=", ".join(colors)))
        if layer.keys:
            lines.append(element("bone", name=layer.name, **{key: from_start(keys) for key, keys in layer.keys.items()}))
    return element("motion", lines, name=motion.name, seconds=number(motion.seconds))


def from_start(keys: str) -> str:
    """The first value also holds before its time."""
    time, value = keys.split(",")[0].split(maxsplit=1)
    return keys if float(time) == 0 else f"0 {value}, {keys}"


def write(motions: tuple, skeleton: Path, *pictures: Path) -> None:
    sizes = {name: (int(width), int(height)) for name, width, height, _ in PART.findall(load(FILE).text)}
    sheets, bones, slots = [], [], []
    for (name, (layer, picture)), target in zip(layers_of(motions).items(), pictures):
        whole = sizes[picture]
        left, top, width, height = cut(layer, whole, target)
        joint = (left + width / 2 - whole[0] / 2, whole[1] / 2 - top - height * layer.hinge)
        sheets.append(element("sheet", name=name, picture=f"{FOLDER}/{name}", size=f"{width} {height}"))
        bones.append(element("bone", name=name, at=" ".join(map(number, joint))))
        slots.append(element("slot", [element("region", name=name, sheet=name, area=f"0 0 {width} {height}",
                                              at=f"0 {number(height * (layer.hinge - 0.5))}")],
                             name=name, bone=name, color=HIDDEN))
    content = [*sheets, element("bone", bones, name="root"), *slots, *map(motion_element, motions)]
    skeleton.write_text(element("skeleton", content) + "\n", encoding="utf-8")


# --- The leader's cut-in of a finale

CUTIN = """<skeleton>
  <sheet name="person" picture="{folder}/cutin-{id}" size="1334 420"/>
  <bone name="root"/>
  <slot name="person" bone="root"><region name="person" sheet="person" area="0 0 1334 420" scale="1.12"/></slot>
  <motion name="cut_in"><bone name="root" at="0 900 0, 0.2 50 0 out, 1.2 -50 0" scale="0 1 0.3, 0.2 1 1 out"/></motion>
</skeleton>
"""
CUTIN_FIGURE = """<node name="Cutin">
  <FinaleCutinParam/>
  <node name="cin"><SkeletonFigure skeleton="{folder}/CutinLine"/></node>
  <node name="wu"><SkeletonFigure skeleton="{folder}/Cutin{id}"/></node>
</node>
"""


def jobs() -> Iterator[Job]:
    for name, motions in SKELETONS.items():
        outputs = [f"content/{FOLDER}/{name}.skeleton.xml", *(f"content/{FOLDER}/{layer}.png" for layer in layers_of(motions))]
        yield Job(outputs, partial(write, motions), inputs=[FILE, Path(__file__), *CODE], recipe=name)
    for file in sorted((SOURCE / "sample/art").glob("concert-cutin-*.svg")):
        names = {"folder": FOLDER, "id": int(file.stem.split("-")[2])}
        yield picture_job(f"content/{FOLDER}/cutin-{names['id']}.png", load(file).picture(), file)
        yield text_job(f"content/{FOLDER}/Cutin{names['id']}.skeleton.xml", CUTIN.format(**names))
        yield text_job(f"sample/assets/spine_finale/live_cutin_{names['id']}.xml", CUTIN_FIGURE.format(**names))
