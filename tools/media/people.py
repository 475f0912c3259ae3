"""The members' hub and what lies behind it: the lounge, the fitting booth, the posters, and a banner for each member."""
from functools import partial
from typing import Iterator

from banners import CODE, ground, person
from cards import ASSETS, SHIPPED
from drawing import Path, embedded, load, picture_job, render
from job import Job

POSTER_STILLS = {1: 90100, 2: 90200}
BANNER = (390, 128)
HOMES = {17: 9}
"""The place behind somebody whose number has none."""
LOOKS = {"on": ("day", 1), "02_on": ("evening", 1), "off": ("night", 0)}
"""The hour of each banner, and how much of its colours is left."""


def scenery() -> Iterator[Job]:
    hub, closet = SHIPPED / "hub-room.svg", SHIPPED / "fitting-booth.svg"
    yield picture_job("content/art/people/room.png", load(hub).picture(["room"]), hub)
    yield picture_job("content/art/people/handrail.png", load(hub).picture(["handrail"], (-200, 0, 600, 130)), hub)
    yield picture_job("content/art/people/booth.png", load(closet).picture(["booth"], (0, 0, 700, 750)), closet)


def posters() -> Iterator[Job]:
    file = SHIPPED / "things-cards.svg"
    for number, still in POSTER_STILLS.items():
        for start, size in (("", (1334, 750)), ("ms_", (416, 234))):
            source = load(file).picture([f"poster-{number}"], (0, 0, 667, 375), size)
            yield picture_job(f"{ASSETS}/{start}bg_ev_{still:09}.png", source, file)


def draw_banner(layers: list, colours: int, target: Path) -> None:
    place, member = (embedded(layer, f'width="{BANNER[0]}" height="{BANNER[1]}"') for layer in layers)
    plate = f'x="1.5" y="1.5" width="{BANNER[0] - 3}" height="{BANNER[1] - 3}" rx="16"'
    render(f'<svg xmlns="http://www.w3.org/2000/svg" width="{BANNER[0]}" height="{BANNER[1]}">'
           f'<clipPath id="plate"><rect {plate}/></clipPath>'
           f'<filter id="tone"><feColorMatrix type="saturate" values="{colours}"/></filter>'
           f'<linearGradient id="shade"><stop offset=".2" stop-color="#0F1B3D" stop-opacity=".9"/>'
           f'<stop offset=".7" stop-color="#0F1B3D" stop-opacity="0"/></linearGradient>'
           f'<g filter="url(#tone)"><g clip-path="url(#plate)">{place}<rect {plate} fill="url(#shade)"/>{member}</g>'
           f'<rect {plate} fill="none" stroke="#E8B64C" stroke-width="3"/></g></svg>', target)


def member_banners() -> Iterator[Job]:
    for number in (*range(1, 10), *HOMES):
        member = person({"character": f"{number:02}", "face": "01", "accessories": "", "scale": 0.34, "x": 288, "y": 66},
                        BANNER)
        for look, (hour, colours) in LOOKS.items():
            place = ground(f"place-{HOMES.get(number, number):02} {hour}", BANNER)
            yield Job(f"{ASSETS}/bana_mem_{number:02}_{look}.png", partial(draw_banner, [place[0], member[0]], colours),
                      inputs=[place[1], member[1], Path(__file__), *CODE], recipe=look)


def jobs() -> Iterator[Job]:
    yield from scenery()
    yield from posters()
    yield from member_banners()
