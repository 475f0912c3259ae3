"""The draw screen: a banner and a logo for each line of sample/art/draw_cases.csv, the side of the bus with the people of
draw_passengers.csv in its windows, the stills of preview films, and what stands on the buttons."""

from html import escape
from typing import Iterator

from banners import CODE as BANNER_CODE, person
from cards import ART, ASSETS, SHIPPED, rows
from drawing import Path, embedded, load, picture_job, render
from job import Job
from scenes import between

HERE = Path(__file__)
SCREEN = SHIPPED / "screen-gacha.svg"
SIZE = (1334, 750)
SILL = 449
"""People are cut off here."""
DRAWN_BACKGROUND = 2
"""The one whose passengers are part of the screen's drawing."""
FILM_STILLS = {2: "card-53000.svg"}
PLATES = ("每日一次", "招募一次", "招募十次", "使用車票", "每日十次", "每日一次", "每日招募", "招募三十次", "")
"""In the order in which buttons number them. The last one leaves the room to a count."""
TICKET_PLATE = 3


def svg(width: int, height: int, body: str) -> str:
    return (f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" '
            f'font-family="Noto Sans CJK TC">{body}</svg>')


def banner(row: dict) -> str:
    emblem = load(SCREEN).picture([f"gc-{row['emblem']}"], (0, 0, 128, 128), (72, 72))
    return svg(188, 88, (
        f'<linearGradient id="ground" y2="1"><stop stop-color="{row["light"]}"/><stop offset="1" stop-color="{row["dark"]}"/>'
        '</linearGradient><rect x="1" y="1" width="186" height="86" rx="14" fill="url(#ground)" stroke="#FBF4E2" '
        'stroke-width="2" stroke-opacity=".6"/>' + embedded(emblem, 'x="8" y="8" width="72" height="72"') +
        '<text x="90" y="53" font-size="26" font-weight="700" fill="#FBF4E2" stroke="#0F1B3D" stroke-opacity=".55" '
        f'stroke-width="5" paint-order="stroke" stroke-linejoin="round">{escape(row["short"])}</text>'))


def logo(row: dict) -> str:
    return svg(420, 130, (
        '<linearGradient id="gold" x2="0" y2="1"><stop stop-color="#FFF3C4"/><stop offset=".55" stop-color="#F7CF70"/>'
        '<stop offset="1" stop-color="#DDA03C"/></linearGradient><text y="70" font-size="64" font-weight="700" '
        f'letter-spacing="6" fill="url(#gold)">{escape(row["title"])}</text>'
        f'<text x="2" y="114" font-size="22" letter-spacing="1" fill="#FBF4E2">{escape(row["note"])}</text>'))


def case_jobs() -> Iterator[Job]:
    table = ART / "draw_cases.csv"
    for row in rows(table):
        number = int(row["icon"])
        yield Job(f"{ASSETS}/banner/sc_ban_{number:04}.png", lambda target, row=row: render(banner(row), target),
                  inputs=[SCREEN, HERE], recipe=str(row))
        yield picture_job(f"{ASSETS}/banner/sc_logo_{number:04}.png", logo(row), table)


def background_jobs() -> Iterator[Job]:
    screen = load(SCREEN)
    people, *sill = between(screen, "gc-people", "gc-logo")
    yield picture_job("content/art/draws/sill.png", screen.picture(sill, (0, SILL, SIZE[0], 15)), SCREEN)
    yield picture_job(f"{ASSETS}/sc_bg_{DRAWN_BACKGROUND:03}.png", screen.picture([people]), SCREEN)
    yield picture_job("content/art/draws/notice.png", screen.picture(["gc-notice"], (692, 466, 160, 106)), SCREEN)
    passengers = rows(ART / "draw_passengers.csv")
    for number in sorted({row["background"] for row in passengers}):
        aboard = [row for row in passengers if row["background"] == number]

        def draw(target, aboard=aboard):
            above = f'width="{SIZE[0]}" height="{SILL}"'
            render(svg(*SIZE, "".join(embedded(person(row, (SIZE[0], SILL))[0], above) for row in aboard)), target)

        drawings = [next(ART.glob(f"character-{row['character']}-*.svg")) for row in aboard]
        yield Job(f"{ASSETS}/sc_bg_{int(number):03}.png", draw, inputs=[SCREEN, HERE, *drawings, *BANNER_CODE],
                  recipe=str(aboard))
    for number, name in FILM_STILLS.items():
        yield picture_job(f"{ASSETS}/parts_mov_{number:03}.png", load(ART / name).picture(size=(320, 180)), ART / name)


def plate_jobs() -> Iterator[Job]:
    for kind, font, spacing in (("small", 22, 0), ("large", 34, 4)):
        width, height = font * 6, font * 3
        for number, words in enumerate(PLATES):
            text = (f'<text x="{(width + spacing) / 2}" y="{font * 1.12:.1f}" font-size="{font}" font-weight="700" '
                    f'letter-spacing="{spacing}" text-anchor="middle" fill="#2B2440">{words}</text>')

            def draw(target, text=text, size=(width, height), font=font, has_ticket=number == TICKET_PLATE):
                ticket = load(SCREEN).picture(["gc-item-4001"], (0, 0, 128, 128), (font * 2, font * 2))
                place = f'x="{font * 2}" y="{font}" width="{font * 2}" height="{font * 2}"'
                render(svg(*size, text + (embedded(ticket, place) if has_ticket else "")), target)

            yield Job(f"content/art/draws/plate-{kind}-{number}.png", draw, inputs=[SCREEN, HERE], recipe=text)
    play = '<circle cx="24" cy="24" r="22" fill="#0F1B3D" fill-opacity=".7" stroke="#FBF4E2" stroke-width="2.5"/>'
    yield picture_job("content/art/draws/play.png", svg(48, 48, play + '<path d="M19 14l16 10-16 10z" fill="#FBF4E2"/>'), HERE)
    frame = '<rect x="2" y="2" width="188" height="88" rx="15" fill="none" stroke="#E8B64C" stroke-width="4"/>'
    yield picture_job("content/art/draws/chosen.png", svg(192, 92, frame), HERE)


def jobs() -> Iterator[Job]:
    yield from case_jobs()
    yield from background_jobs()
    yield from plate_jobs()
