"""What a stop's ticket shows beside its own parts: the express ticket, and the places of concerts."""

from typing import Iterator

from drawing import load, picture_job
from interface import ART
from job import SOURCE, Job

CONCERT_PLACES = (2, 3, 5, 9)


def jobs() -> Iterator[Job]:
    file = ART / "icons.svg"
    yield picture_job("content/art/quests/express.png", load(file).picture(["item-5001"], (0, 0, 128, 128)), file)

    for place in CONCERT_PLACES:
        file = next((SOURCE / "sample/art").glob(f"place-{place:02}-*.svg"))
        source = load(file).picture(size=(684, 384), hour="night")
        yield picture_job(f"sample/assets/con_shousai_bg_{place:02}.png", source, file)
