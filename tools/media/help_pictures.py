"""The pictures of a story's help window. They ship inside the application: <ヘルプ 画像="300001">."""

import csv
from typing import Iterator

from drawing import load, picture_job
from job import Job
from world import ART, SHIPPED, sign

SIGNS = ("300001", "300002", "300003")
"""The signs that explain a battle."""


def jobs() -> Iterator[Job]:
    table = ART / "signs.csv"
    board, icons = load(ART / "sign.svg"), load(SHIPPED / "icons.svg")
    with table.open(encoding="utf-8") as rows:
        for row in csv.DictReader(rows):
            if row["picture"] in SIGNS:
                picture = sign(board, icons, row["emblems"].split())
                yield picture_job(f"content/Story/ms_help/ms_help_{row['picture']}.png", picture, table)
