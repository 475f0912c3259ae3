#!/usr/bin/env python3
"""Makes the films of the sample world: tools/film/films.py --program build/dev/film --out build/media

A film is a template in sample/film/ with its animation, played and written down by the program. Like all media it is made
once a machine and kept in the cache, under a key that covers everything its template names.
"""

import argparse
import base64
import hashlib
import json
import os
import re
import subprocess
import sys
import tempfile
from pathlib import Path

HERE = Path(__file__).resolve().parent
sys.path.insert(0, str(HERE.parent / "media"))

from drawing import render  # noqa: E402
from job import SOURCE, places, working  # noqa: E402  (needs the path above)
from make import MANIFEST, cache_folder, is_whole, keep, place, run_until_interrupted, settle  # noqa: E402

FILMS = {
    "Harbour": (20, "content/Movie/harbour.mp4"),
    "FirstStart": (22, "content/Movie/Tutorial/mv_ev_0100000000.mp4"),
    "Opening": (30, "sample/assets/tutorial/op.mp4"),
    "Stories": (16, "sample/assets/progress_movie_1.mp4"),
    "Bridge": (4, "sample/assets/progress_movie_2.mp4"),
    "EightStops": (10.6, "sample/assets/mv_ev_0400000101.mp4"),
    "FlowerClock": (8, "sample/assets/sc_mov_002.mp4"),
    "FlowerClockSong": (8, "sample/assets/mv_ev_0200005001.mp4"),
    "Spring": (10, "sample/assets/card_0033000_LP.mp4"),
    "SpringOnce": (5, "sample/assets/card_0033000_long.mp4"),
    "SpringSong": (10, "sample/assets/mv_ev_0200003001.mp4"),
}
"""Template: seconds, place of the film. A Song is the same film with music."""

ALBUM = {
    "Opening": (1, 27),
    "FirstStart": (100000000, 12),
    "Bridge": (100003000, 2),
    "Stories": (100013000, 4),
    "Harbour": (200001001, 6),
    "SpringSong": (200003001, 3),
    "FlowerClockSong": (200005001, 7),
    "EightStops": (400000101, 9),
}
"""Template: the film's number in the gallery (csv/movie), and the second that its small picture shows."""
OPENING = 1
"""The gallery plays this one from its own place."""

VERSION = "1"
"""To be raised when the same templates shall be filmed anew."""

STAMP = ".films.json"
ROOTS = ("content/", "sample/assets/", "sample/")
NAME = re.compile(r"\w[\w/-]*")


def resource_name(path: str) -> str:
    """How templates name a file: below its root and without endings."""
    root = next(root for root in ROOTS if path.startswith(root))
    folder, _, file = path.removeprefix(root).rpartition("/")
    return f"{folder}/{file.split('.')[0]}".lstrip("/")


def made_media(out: Path) -> dict:
    """The keys of all pictures, sounds and skeletons, by the names that templates may use."""
    keys = {}
    for path, key in json.loads((out / MANIFEST).read_text()).items():
        name = resource_name(path)
        # A wearer stands for the sheets of a costume.
        for word in (name, name.split("/")[0].removeprefix("minichara_")) if "minichara_" in name else (name,):
            keys.setdefault(word, []).append(key)
    return keys


def key_of(film: str, seconds: int, media: dict) -> str:
    state = hashlib.sha256(f"{VERSION} {seconds}".encode())
    waiting, seen = [f"film/{film}"], set()
    while waiting:
        name = waiting.pop()
        if name in seen:
            continue
        seen.add(name)
        for key in sorted(media.get(name, ())):
            state.update(key.encode())
        written = [file for root in ("sample", "content") for file in sorted((SOURCE / root).glob(f"{name}.*xml"))]
        for file in written:
            text = file.read_text(encoding="utf-8")
            state.update(text.encode())
            waiting += sorted(word for word in set(NAME.findall(text)) if "/" in word or word in media)
    return state.hexdigest()


def shoot(film: str, seconds: int, target: Path, program: Path) -> None:
    subprocess.run([program, f"film/{film}", str(seconds), target], cwd=SOURCE, check=True,
                   env=os.environ | {"SDL_VIDEODRIVER": "offscreen"})


def shoot_small_picture(film: str, second: int, target: Path, program: Path) -> None:
    picture = target.with_suffix(".large.png")
    shoot(film, second, picture, program)
    data = base64.b64encode(picture.read_bytes()).decode()
    size = 'width="320" height="180"'
    render(f'<svg xmlns="http://www.w3.org/2000/svg" {size}><image {size} preserveAspectRatio="none" '
           f'href="data:image/png;base64,{data}"/></svg>', target)


def results(film: str) -> list:
    """What is made of a template: its place, how, of how many seconds, and the ending of its name in the cache."""
    seconds, path = FILMS[film]
    found = {path: (shoot, seconds, "0")}
    if film in ALBUM:
        number, second = ALBUM[film]
        found[f"sample/assets/ms_mv_ev_{number:010}.png"] = (shoot_small_picture, second, f"at-{second}")
        if number != OPENING:
            found[f"sample/assets/mv_ev_{number:010}.mp4"] = found[path]
    return [(path, *way) for path, way in found.items()]


def bring(film: str, make, seconds: int, key: str, target: Path, program: Path) -> None:
    kept = cache_folder() / key[:2] / key[2:]
    if not is_whole(kept):
        print(f"films: filming {film}", flush=True)
        kept.parent.mkdir(parents=True, exist_ok=True)
        with tempfile.TemporaryDirectory(dir=cache_folder(), prefix="making-") as folder:
            made = Path(folder) / target.name
            make(film, seconds, made, program)
            keep(made, kept)
    place(kept, target)


def main() -> int:
    parser = argparse.ArgumentParser(description="Makes the films of the sample world.")
    parser.add_argument("--program", type=Path, required=True, help="what films a template")
    parser.add_argument("--out", type=Path, required=True, help="folder for the results, such as build/media")
    words = parser.parse_args()
    out, program = words.out.resolve(), words.program.resolve()
    stamp = out / STAMP
    try:
        before = json.loads(stamp.read_text())
    except (OSError, ValueError):  # none yet, or spoilt
        before = {}
    media = made_media(out)
    keys = {film: key_of(film, seconds, media) for film, (seconds, _) in FILMS.items()}
    now = {film: f"{key} {ALBUM.get(film)}" for film, key in keys.items()}
    stale = [film for film in FILMS
             if before.get(film) != now[film] or not all(is_whole(out / path) for path, *_ in results(film))]

    def make(film: str) -> bool:
        try:
            for path, way, seconds, ending in results(film):
                bring(film, way, seconds, f"{keys[film]}-{ending}", out / path, program)
            return True
        except (OSError, subprocess.CalledProcessError) as error:
            print(f"films: {film} cannot be made: {error}", file=sys.stderr)
            return False

    with working(max(places() // 2, 1)) as workers:
        if not all(list(workers.map(make, stale))):
            return 1
    if stale:
        settle(out)
        stamp.write_text(json.dumps(now, indent=0))
    return 0


if __name__ == "__main__":
    run_until_interrupted(main)
