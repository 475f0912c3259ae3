"""What each story needs on the device before it plays: lists that the game fetches, made from the scripts.

A list holds the stories of one division (kind × 100,000,000 + number, in hundred thousands); story_csv_material_all
holds all of them, for the download of everything. What a script names and no table knows is left out here and
reported by the checker of scripts.
"""

import csv
import re
from pathlib import Path
from typing import Iterator

from job import SOURCE, Job

TABLES = SOURCE / "sample/tables"
SCRIPTS = SOURCE / "sample/stories"
LABELS = SOURCE / "sample/labels.txt"
KIND = 100_000_000
DIVISION = 100_000

TEXT, PLACE, STILL, MINI_STILL, PEOPLE, FILM, PLAYERS, OTHER = 0, 3, 4, 5, 8, 10, 11, 12
"""Categories of a list, as the game counts them."""

COMMENT = re.compile(r"<!--.*?-->", re.DOTALL)
COMMAND = re.compile(r"<([^<>/\s]+)([^<>]*)>([^<>]*)(?=<)")
ATTRIBUTE = re.compile(r'([^\s="]+)="([^"]*)"')


def table(name: str) -> list:
    lines = (TABLES / name).read_text(encoding="utf-8-sig").splitlines()
    return list(csv.DictReader(line for line in lines if line and not line.startswith("//")))


def index() -> list:
    return table("story_csv_story_sub_event_data.csv")


def padded(text: str, zeros: str) -> str:
    return f"{int(text):0{len(zeros or '0')}}" if text.isdigit() else text


class World:
    """The tables through which the words of scripts become pictures."""

    def __init__(self):
        self.words = {}
        for row in table("story_csv_script_define.csv"):
            self.words.setdefault(row["def_str"], row["conv_str"])
        self.places = {row["id"]: row["image_id"] for row in table("story_csv_talk_back_ground.csv")}
        self.stills = {row["id"]: row["image_id"] for row in table("story_csv_still.csv")}
        self.stages = {row["id"]: row for row in table("csv/mini_chara_background.csv")}
        self.files = {row["sub_event_name"]: row["file_name"] for row in index()}
        self.blocks = {row["id"]: row["sub_title"].split(";") for row in table("story_csv_story_info_list.csv")}
        rules = (line.split() for line in LABELS.read_text(encoding="utf-8").splitlines())
        self.labels = [rule for rule in rules if len(rule) == 2 and rule[0] != "#"]

    def label(self, address: str) -> str:
        """Under which an asset is published; sample/server/Publisher.h explains the rules."""
        for label, pattern in self.labels:
            caught = re.fullmatch(pattern, address)
            if caught:
                return re.sub(r"\{(\d)(?::(0+))?\}", lambda place: padded(caught[int(place[1]) + 1], place[2]), label)
        return address

    def materials(self, script: str) -> Iterator[tuple]:
        """Category, label and file of everything that a script shows."""
        people = set()
        for name, attributes, text in COMMAND.findall(COMMENT.sub("", script)):
            value = self.words.get(text.strip(), text.strip())
            if name in ("背景", "ＣＯＮ背景切替") and value in self.places:
                yield PLACE, self.places[value], ""
            elif name == "ＭＣ背景" and value in self.stages:
                for layer in ("top", "bot", "sky"):
                    yield OTHER, self.label(self.stages[value][layer]), ""
            elif name in ("スチル表示", "ＣＯＮスチル表示") and value in self.stills:
                yield STILL, self.stills[value], self.stills[value]
            elif name == "ミニスチル表示":
                yield MINI_STILL, value, value
            elif name == "ＣＯＮ演奏顔表示":
                yield PLAYERS, "", value
            elif name == "ムービー再生" and value.startswith("mv_ev_"):
                yield FILM, str(int(value.removeprefix("mv_ev_"))), ""
            elif name == "ページ":
                picture = dict(ATTRIBUTE.findall(attributes)).get("画像", "0")
                yield OTHER, self.label(f"how_to_play_{int(picture):06}"), ""
            elif name == "顔表示" and re.fullmatch(r"\d{9}", value):
                people.add(value[:6])
        for person in sorted(people):
            yield PEOPLE, str(int(person)), ""


def lists() -> dict:
    """All lists by their address."""
    world = World()
    found = {}
    for story in index():
        kind, number = divmod(int(story["id"]), KIND)
        blocks = [story["sub_event_name"], *world.blocks.get(story["id"], ())]
        files = dict.fromkeys(world.files[block] for block in blocks if block in world.files)
        rows = {}
        for file in files:
            script = SCRIPTS / f"{file}.txt"
            if script.exists():
                rows[TEXT, world.label(file).removeprefix("story_text_"), file] = None
                rows.update(dict.fromkeys(world.materials(script.read_text(encoding="utf-8"))))
        division = (kind * KIND + number) // DIVISION
        for address in (f"story_csv_material_{division:05}", "story_csv_material_all"):
            lines = found.setdefault(address, ["id,story_id,category,label,file_name,path"])
            for category, label, file in rows:
                lines.append(f"{len(lines)},{number},{category},{label},{file},")
    return found


def jobs() -> Iterator[Job]:
    sources = [*sorted(TABLES.glob("story_csv_*.csv")), TABLES / "csv/mini_chara_background.csv", LABELS,
               *sorted(SCRIPTS.glob("*.txt")), Path(__file__)]
    divisions = sorted({int(story["id"]) // DIVISION for story in index()})
    addresses = [*(f"story_csv_material_{division:05}" for division in divisions), "story_csv_material_all"]

    def write(*targets: Path) -> None:
        found = lists()
        for address, target in zip(addresses, targets):
            target.write_text("\n".join(found[address]) + "\n", encoding="utf-8")

    yield Job([f"sample/assets/{address}.csv" for address in addresses], write, inputs=sources)
