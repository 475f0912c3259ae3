"""The texts and constants of the application: content/text/ holds one file a feature, the game reads one table."""

import re
from pathlib import Path

from job import SOURCE, Job, MediaError


PLACE = r"\{([0-9]+)[^{}]*\}"
"""What a pattern fills: {0}, {1:00}."""
NUMBERS = {"int": "-?[0-9]+", "long": "-?[0-9]+", "float": r"-?[0-9]+(\.[0-9]+)?"}


def places(text: str) -> set:
    """The numbers of the places that a pattern fills."""
    return set(re.findall(PLACE, text))


def joined(files: list) -> str:
    """All rows as one table, without their notes. What its reader would misread in silence is an error here."""
    lines = ["kind,key,value"]
    known = {}
    for file in files:
        for number, line in enumerate(file.read_text(encoding="utf-8").splitlines(), 1):
            where = f"{file.name}:{number}"
            if number == 1 or not line or line.startswith("//"):
                continue
            fields = line.split(",")
            if len(fields) != 4:
                raise MediaError(f'{where}: four fields, please; a comma inside a text is written "ξ"')
            kind, key, value, note = fields
            if key in known:
                raise MediaError(f"{where}: {key} stands in {known[key]} already")
            if not places(value) <= places(note):
                raise MediaError(f"{where}: {key} has a place that its note does not explain")
            if kind in NUMBERS and not re.fullmatch(NUMBERS[kind], value):
                raise MediaError(f"{where}: {value} is no number of the kind {kind}")
            if re.search("[{}]", re.sub(PLACE, "", value)):
                raise MediaError(f"{where}: {key} has a place without an end or a number")
            known[key] = where
            lines.append(f"{kind},{key},{value}")
    return "\n".join(lines) + "\n"


def jobs():
    files = sorted((SOURCE / "content/text").glob("*.csv"))

    def write(target: Path) -> None:
        target.write_text(joined(files), encoding="utf-8")

    yield Job("content/csv_local/utility.csv", write, inputs=[*files, Path(__file__)])
