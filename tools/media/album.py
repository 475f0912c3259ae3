"""Stills for the gallery that are put together from other drawings: each member playing where their first story is set,
and the festival's roof once its lamps are lit."""

from typing import Iterator

from banners import PLACE_SIZE, ground
from cards import ART, ASSETS
from drawing import Path, embedded, load, picture_job, render
from job import Job

THUMBNAIL = (320, 180)
FIRST_MEMBER_STILL = 200
"""And the member's number."""
PLACES = {1: "place-01 night", 2: "place-02 day", 3: "place-03 day", 4: "place-04 evening", 5: "place-05 night",
          6: "place-06 evening", 7: "place-07 evening", 8: "place-10 night", 9: "place-08 day"}
PLAYER = (318, -26, 698, 392.4)
"""The part of a concert cut-in that is taken: it ends above the line that cuts the player off."""


def layer(source: str, more: str = "") -> str:
    return embedded(source, f'width="{PLACE_SIZE[0]}" height="{PLACE_SIZE[1]}" {more}')


def member_jobs() -> Iterator[Job]:
    for member, place in PLACES.items():
        cutin = load(next(ART.glob(f"concert-cutin-{member:02}-*.svg")))
        figure = [part for part in cutin.root if part.get("clip-path", "").endswith("-floor)")]
        scenery, player = ground(place, PLACE_SIZE)[0], cutin.picture(figure, PLAYER, PLACE_SIZE)

        def draw(whole: Path, small: Path, scenery=scenery, player=player) -> None:
            # The sharp one fills the rim.
            layers = layer(scenery) + layer(scenery, 'filter="url(#far)"') + layer(player)
            for target, (width, height) in ((whole, PLACE_SIZE), (small, THUMBNAIL)):
                render(f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" viewBox="8 8 1318 734" '
                       f'preserveAspectRatio="none"><filter id="far"><feGaussianBlur stdDeviation="3"/></filter>{layers}</svg>', target)

        address = f"bg_ev_{(FIRST_MEMBER_STILL + member) * 100:09}"
        yield Job([f"{ASSETS}/{address}.png", f"{ASSETS}/ms_{address}.png"], draw, inputs=[Path(__file__)], recipe=scenery + player)


def jobs() -> Iterator[Job]:
    yield from member_jobs()
    roof = ART / "still-101.svg"
    for start, size in (("", PLACE_SIZE), ("ms_", THUMBNAIL)):
        yield picture_job(f"{ASSETS}/{start}bg_ev_000010101.png", load(roof).picture(size=size, hour="lit"), roof)
