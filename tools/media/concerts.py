"""Concerts and results: their pictures, the halls, and the skeletons of ranks, conductor and skills."""

from typing import Iterator

from drawing import SVG, load, picture_job, tree
from interface import borders_job, parts
from job import SOURCE, Job, text_job

STAGE = SOURCE / "content/art/things-stage.svg"
MORE = SOURCE / "content/art/things-stage-more.svg"
WORLD = SOURCE / "sample/art"
ASSETS = "sample/assets"

HALL = 9
OPEN_AIR = (2, 3, 5)
"""Places that get a platform for the evening."""

RANKS = ("c", "b", "a", "s", "ss", "sss")
RANK_SIZE, RANK_PIVOT = (400, 344), (200, 212)
RANK_ENTRANCES = {
    "wings": '<bone name="wings" scale="0 0 0, 0.4 0 0, 0.7 1 1 out-back"/>',
    "roof": '<bone name="roof" scale="0 0 0, 0.1 0 0, 0.11 1.15 0.2, 0.37 1 1 out-back"/>',
    "bells": '<bone name="bells" scale="0 0 0, 0.45 0 0, 0.46 0.8 0.8, 0.7 1 1 out-back"/>',
    "disc": '<bone name="disc" scale="0 0 0, 0.14 1 1 out"/>',
    "letter": '<bone name="letter" scale="0 0 0, 0.24 0 0, 0.25 2.2 2.2, 0.4 1 1 in" at="0.4 0 0, 0.44 3 -3, 0.5 -3 2, 0.56 0 0"/>',
    "ticket": '<bone name="ticket" scale="0 0 1, 0.6 0 1, 0.8 1 1 out-back"/>',
    "sparks": '<bone name="sparks" scale="0 0 0, 0.4 0 0, 0.41 0.6 0.6, 0.8 1 1 out"/>'}
"""The groups of a rank, back to front, and how each arrives."""

CONDUCTOR_SIZE, CONDUCTOR_FEET = (240, 268), (120, 236)
CONDUCTOR_JOINTS = {"podium": CONDUCTOR_FEET, "legs": CONDUCTOR_FEET, "left": (96, 124), "right": (144, 122),
                    "body": CONDUCTOR_FEET, "head": (120, 106)}

CONDUCTOR_BOB = "0 0 -5 in, 0.25 -1 1 out, 0.5 -4 -3 in, 0.75 0 1 out, 1 4 -4 in, 1.25 1 1 out, 1.5 2 -2 in, 1.75 0 4 out, 2 0 -5 in"
"""A bar of four beats, half a second each: he gives the first with all his weight."""

SKILL_SIZE = (800, 252)
SKILL_ENTRANCES = {"cin_center": (0, 0, 1), "cin_R_up": (900, 0.12, 0.8), "cin_L_up": (-900, 0.24, 0.8),
                   "cin_L_low": (-900, 0.36, 0.8), "cin_R_low": (900, 0.48, 0.8)}
"""From which side a face comes, how much later than the first, and how large."""


def skeleton_job(name: str, pieces: list, motions: str) -> Job:
    """Each piece (name, picture, size, place of its bone, place of its middle on the bone) has a bone of its own."""
    sheets = "".join(f'<sheet name="{piece}" picture="{picture}" size="{width} {height}"/>\n'
                     for piece, picture, (width, height), _, _ in pieces)
    bones = "".join(f'<bone name="{piece}" at="{x} {y}"/>' for piece, _, _, (x, y), _ in pieces)
    slots = "".join(f'<slot name="{piece}" bone="{piece}"><region name="{piece}" sheet="{piece}" '
                    f'area="0 0 {width} {height}" at="{x} {y}"/></slot>\n'
                    for piece, _, (width, height), _, (x, y) in pieces)
    text = f'<skeleton>\n{sheets}<bone name="root">{bones}</bone>\n{slots}{motions}\n</skeleton>\n'
    return text_job(f"content/Skeleton/{name}.skeleton.xml", text)


def middle_from(joint: tuple, size: tuple) -> tuple:
    return size[0] / 2 - joint[0], joint[1] - size[1] / 2


def thing_jobs() -> Iterator[Job]:
    borders = {}
    for name, source, border in parts(MORE):
        if not name.startswith(("concert-", "conductor")):
            yield picture_job(f"content/art/stage-more/{name}.png", source, MORE)
        borders[name] = border
    yield borders_job("art/stage-more", borders)


def rank_jobs() -> Iterator[Job]:
    drawing = load(STAGE)
    for rank in RANKS:
        groups = [group for group in RANK_ENTRANCES if f"rank-{rank}-{group}" in drawing.ids]
        for group in groups:
            source = drawing.picture([f"rank-{rank}-{group}"], (0, 0, *RANK_SIZE))
            yield picture_job(f"content/art/rank/{rank}-{group}.png", source, STAGE)
        pieces = [(group, f"art/rank/{rank}-{group}", RANK_SIZE, (0, 0), middle_from(RANK_PIVOT, RANK_SIZE)) for group in groups]
        start = "".join(RANK_ENTRANCES[group] for group in groups)
        loop = ""
        if "sparks" in groups:
            pieces.insert(0, ("rays", "art/stage/rank-rays", (560, 560), (0, 0), (0, 0)))
            start += '<bone name="rays" scale="0 0 0, 0.4 0 0, 0.7 1 1 out" turn="0 0, 600 -7200"/>'
            loop = ('<bone name="rays" turn="0 0, 24 -360"/><bone name="bells" ease="sine" at="'
                    + ", ".join(f"{beat / 2} 0 {beat % 2 * 5}" for beat in range(49)) + '"/><slot name="sparks" color="'
                    + ", ".join(f"{beat * 0.75} #FFFFFF{'40' if beat % 2 else 'FF'}" for beat in range(33)) + '"/>')
        yield skeleton_job(f"Rank/{rank}", pieces,
                           f'<motion name="spi_start">{start}</motion>\n<motion name="spi_loop">{loop}</motion>')


def platform() -> tree.Element:
    lamps = "".join(f'<circle cx="{667 + step * 52}" cy="{508 + 128 * (1 - (step * 52 / 650) ** 2) ** 0.5:.0f}" r="4" '
                    'fill="#FFE9A8"/>' for step in range(-12, 13))
    return tree.fromstring(
        f'<g xmlns="{SVG}"><radialGradient id="boards"><stop stop-color="#F0B478"/><stop offset=".7" stop-color="#B9744F"/>'
        '<stop offset="1" stop-color="#7C4A48"/></radialGradient><rect y="600" width="1334" height="150" fill="#150F2E"/>'
        '<ellipse cx="667" cy="516" rx="650" ry="132" fill="#4A1F3A"/><ellipse cx="667" cy="494" rx="650" ry="128" '
        f'fill="url(#boards)" stroke="#E8B64C" stroke-width="3"/>{lamps}</g>')


def open_air_stage(place: int) -> Job:
    file = next(WORLD.glob(f"place-{place:02}-*.svg"))
    window = (0, 130, 1334, 750)
    scene = tree.fromstring(load(file).picture(box=window, hour="night"))
    front = tree.SubElement(scene, f"{{{SVG}}}g", {"transform": f"translate(0 {window[1]})"})
    front.append(platform())
    return picture_job(f"{ASSETS}/bg_con_{place:02}.png", tree.tostring(scene, encoding="unicode"), file)


def hall_jobs() -> Iterator[Job]:
    def screen(address: str, group: str) -> Job:
        return picture_job(f"{ASSETS}/{address}.png", load(MORE).picture([group], (0, 0, 1334, 750)), MORE)

    field = '<use template="Prefab/Concert/MaestroField" name="Field"/>\n'
    for place in (HALL, *OPEN_AIR):
        yield screen(f"bg_con_{place:02}", "concert-ground") if place == HALL else open_air_stage(place)
        yield screen(f"img_con_cutin{place:03}", "concert-field")
        yield text_job(f"{ASSETS}/ef_con_cutin{place:03}.xml", field)
        for seats in (30, 60, 80, 100):
            yield screen(f"bg_con_audie_{place:02}_{seats:03}", f"concert-audience-{seats}" + ("" if place == HALL else "-stalls"))


def conductor_jobs() -> Iterator[Job]:
    pieces = []
    for group, joint in CONDUCTOR_JOINTS.items():
        source = load(MORE).picture([f"conductor-{group}"], (0, 0, *CONDUCTOR_SIZE))
        yield picture_job(f"content/art/conductor/{group}.png", source, MORE)
        bone = (joint[0] - CONDUCTOR_FEET[0], CONDUCTOR_FEET[1] - joint[1])
        pieces.append((group, f"art/conductor/{group}", CONDUCTOR_SIZE, bone, middle_from(joint, CONDUCTOR_SIZE)))
    upper = "".join(f'<bone name="{piece}" at="{CONDUCTOR_BOB}"/>' for piece in ("left", "right", "body", "head"))
    yield skeleton_job("Conductor", pieces, f"""<motion name="012_common_play" ease="sine">
<bone name="right" turn="0 -60, 0.25 2 out, 0.5 -30 in, 0.75 6 out, 1 -42 in, 1.25 8 out, 1.5 -24 in, 1.75 20 out, 2 -60 in"/>
<bone name="left" turn="0 58, 0.25 0 out, 0.5 34 in, 0.8 0 out, 1.4 -14, 1.75 -20, 2 58 in"/>
<bone name="head" turn="0 -4, 0.5 3, 1 -5, 1.5 4, 2 -4"/>
{upper}</motion>
<motion name="012_common_idle" ease="sine">
<bone name="left" turn="0 70, 1.5 74, 3 70"/><bone name="right" turn="0 -70, 1.5 -74, 3 -70"/>
<bone name="head" turn="0 -2, 1.5 2, 3 -2"/></motion>""")


def skill_motion(name: str, side: int, delay: float, size: float) -> str:
    drift = -side / 40
    return (f'<motion name="{name}"><bone name="face" at="{delay} {side} 0, {delay + 0.3:.2f} 0 0 out, 2.15 {drift} 0, '
            f'2.45 {-side} 0 in" scale="0 {size} {size * (side != 0)}, 0.25 {size} {size} out-back"/><slot name="face" '
            f'color="{delay} #FFFFFF00, {delay + 0.15:.2f} #FFFFFF, 2.2 #FFFFFF, 2.4 #FFFFFF00"/></motion>\n')


def skill_jobs() -> Iterator[Job]:
    motions = "".join(skill_motion(name, *entrance) for name, entrance in SKILL_ENTRANCES.items())
    for file in sorted(WORLD.glob("concert-cutin-*.svg")):
        character = int(file.stem.split("-")[2])
        picture = f"art/concert-skill/{character}"
        yield picture_job(f"content/{picture}.png", load(file).picture(size=SKILL_SIZE), file)
        yield skeleton_job(f"ConcertSkill/{character}", [("face", picture, SKILL_SIZE, (0, 0), (0, 0))], motions)
        yield text_job(f"{ASSETS}/spine_concert/concert_cutin_{character}.xml",
                       f'<node name="Cutin" layer="UI" size="0 0"><SkeletonGraphic skeleton="Skeleton/ConcertSkill/{character}"/></node>\n')


def jobs() -> Iterator[Job]:
    yield from thing_jobs()
    yield from rank_jobs()
    yield from hall_jobs()
    yield from conductor_jobs()
    yield from skill_jobs()
