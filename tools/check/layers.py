#!/usr/bin/env python3
"""Names every include that points upwards: tools/check/layers.py [FOLDER]

    engine <- util <- every data/ <- master, player, server, publisher <- assets, ui, figure, frame <- screens

A file may include its own layer and those below it.
"""

import pathlib
import re
import sys

INCLUDE = re.compile(r'\s*#\s*include "((?:engine|game)/[^"]+)"')
ENGINE, UTIL, DATA, STATE, FRAME, SCREENS = range(6)
FOLDERS = {
    "util": UTIL,
    **dict.fromkeys(("master", "player", "server", "publisher"), STATE),
    **dict.fromkeys(("assets", "ui", "figure", "frame"), FRAME),
}


def layer_of(path: str) -> int:
    top, *folders, _ = path.split("/")
    if top == "engine":
        return ENGINE
    if path == "game/Precompiled.h":
        return UTIL
    if "data" in folders:
        return DATA
    return FOLDERS.get(folders[0], SCREENS) if folders else SCREENS


def upward_includes(root: pathlib.Path):
    for file in sorted(file for top in ("engine", "game") for file in (root / top).rglob("*")):
        if file.suffix not in (".h", ".cpp", ".inc"):
            continue
        path = file.relative_to(root).as_posix()
        for number, line in enumerate(file.read_text(encoding="utf-8").splitlines(), 1):
            included = INCLUDE.match(line)
            if included and layer_of(included[1]) > layer_of(path):
                yield f"{path}:{number}: {included[1]} lies in a higher layer"


if __name__ == "__main__":
    folder = pathlib.Path(sys.argv[1]) if len(sys.argv) > 1 else pathlib.Path(__file__).resolve().parents[2]
    faults = list(upward_includes(folder))
    print("\n".join(faults) or "No include points upwards.")
    sys.exit(1 if faults else 0)
