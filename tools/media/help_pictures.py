"""The pictures of a story's help window. They ship inside the application: <ヘルプ 画像="300001">."""

from typing import Iterator

from drawing import load, picture_job
from job import SOURCE, Job


def jobs() -> Iterator[Job]:
    for file in sorted((SOURCE / "sample/art").glob("howto-*.svg")):
        name = file.stem.removeprefix("howto-")
        yield picture_job(f"content/Story/ms_help/ms_help_{name}.png", load(file).picture(), file)
