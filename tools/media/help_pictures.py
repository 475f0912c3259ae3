"""The pictures of a story's help window. They ship inside the application: <ヘルプ 画像="300001">."""

from typing import Iterator

from drawing import load, picture_job
from job import SOURCE, Job
from world import SIGNS, signs

FOLDER = "content/Story/ms_help"
SHOWN_BY_STORIES = {120001}
"""Signs of the guide that somebody holds up in a story, too."""


def jobs() -> Iterator[Job]:
    for file in sorted((SOURCE / "sample/art").glob("howto-*.svg")):
        name = file.stem.removeprefix("howto-")
        yield picture_job(f"{FOLDER}/ms_help_{name}.png", load(file).picture(), file)
    for page, picture in signs():
        if page in SHOWN_BY_STORIES:
            yield picture_job(f"{FOLDER}/ms_help_{page}.png", picture, SIGNS)
