#!/usr/bin/env python3
"""Joins sources into units that are compiled at one go: tools/units.py FOLDER SOURCE...

Headers are then read once a unit, which saves whoever builds everything a third of the time. A unit holds sources of one
folder. What one of them keeps to itself, in a nameless namespace or as a constant, alias or macro, no other may even
mention, or the two would clash: such sources land in different units. Writes the units into FOLDER and prints what is to
be compiled.
"""

import re
import sys
from pathlib import Path

LARGEST = 8
"""Sources in a unit. With more of them the last units would keep a few cores busy while the others wait."""

PARAMETERS = re.compile(r"<[^<>()]*>")
DECLARED = re.compile(r"(?:struct|class|enum class|enum|union|using) (\w+)|(?!template|namespace|using)\w.*?(\w+) *(?:[({=;[]|$)")

KEPT = re.compile(r"static |inline |constexpr |using \w+ =|const (?![^=({]*[&*] \S*\()")
"""Begins a line outside nameless namespaces that other sources may repeat. Functions may return something const, too."""

HEAD = "// Compiled at one go. If an error shows only here, two of these sources use one name: give one of them another.\n"


def own_names(text: str) -> set:
    """What a source declares for itself. The formatter puts each such name on a line that begins at the margin."""
    names = set(re.findall(r"^#define (\w+)", text, re.MULTILINE))
    is_nameless = False
    for line in text.replace("[[maybe_unused]] ", "").splitlines():
        if line in ("namespace {", "}  // namespace"):
            is_nameless = line == "namespace {"
        elif is_nameless or KEPT.match(line):
            declared = DECLARED.match(PARAMETERS.sub("", PARAMETERS.sub("", line)))
            if declared:
                names.add(declared[1] or declared[2])
    return names


class Unit:
    def __init__(self):
        self.sources = []
        self.own = set()
        self.words = set()

    def takes(self, source: str, own: set, words: set) -> bool:
        if len(self.sources) == LARGEST or self.own & words or self.words & own:
            return False
        self.sources.append(source)
        self.own |= own
        self.words |= words
        return True


def join(sources: list) -> dict:
    """The units, by folder."""
    rooms = {}
    for source in sources:
        text = Path(source).read_text(encoding="utf-8")
        own, words = own_names(text), set(re.findall(r"\w+", text))
        units = rooms.setdefault(str(Path(source).parent), [])
        if not any(unit.takes(source, own, words) for unit in units):
            units.append(Unit())
            units[-1].takes(source, own, words)
    return rooms


def main() -> None:
    folder, *sources = sys.argv[1:]
    Path(folder).mkdir(parents=True, exist_ok=True)
    compiled = []
    for room, units in join(sources).items():
        for number, unit in enumerate(units):
            file = Path(folder) / f"{room.replace('/', '-')}-{number}.cpp"
            text = HEAD + "".join(f'#include "{source}"\n' for source in unit.sources)
            if not file.is_file() or file.read_text() != text:
                file.write_text(text)
            compiled.append(str(file))
    print(";".join(compiled), end="")


if __name__ == "__main__":
    main()
