"""The express ticket, which the quest detail shows without asking the server for its picture."""

from typing import Iterator

from drawing import load, picture_job
from interface import ART
from job import Job


def jobs() -> Iterator[Job]:
    file = ART / "icons.svg"
    yield picture_job("content/art/quests/express.png", load(file).picture(["item-5001"], (0, 0, 128, 128)), file)
