"""Writes the C++ that follows from lists: the registry of master tables from game/master/tables.csv, and the accessors
of texts and constants from content/text/*.csv.

    generate.py OUTPUT_FOLDER

A file whose content has not changed is not touched, so nothing is compiled again for it.
"""

import csv
import pathlib
import re
import sys

ROOT = pathlib.Path(__file__).resolve().parents[2]

# Accessors whose names are not their keys.
NAMES = {
    "stroy_se_time": "story_se_time",
    "melody": "melody_name",
    "rhythm": "rhythm_name",
    "harmony": "harmony_name",
    "lv": "lv_name",
    "comu_gacha_val": "ComuGachaId",
    "featured product": "featured_product",
    "campaign_up_exp": "campaign_exp_up",
}

# What the accessors of STR_TABLE do to a text, by the kind of its row.
CONVERSIONS = {
    "str": "{0}",
    "str-page": "{0}",
    "str-lines": "Lines({0})",
    "str-commas": "Commas({0})",
    "str-commas-lines": "Lines(Commas({0}))",
}
READERS = {
    **dict.fromkeys(CONVERSIONS, "GetString"),
    "text": "GetString",
    "page": "Page",
    "str-page": "Page",
    "int": "GetInt",
    "float": "GetFloat",
    "long": "GetLong",
}
TYPES = {"GetString": "std::string", "Page": "std::string", "GetInt": "int", "GetFloat": "float", "GetLong": "std::int64_t"}


def write(path, text):
    path.parent.mkdir(parents=True, exist_ok=True)
    if not path.exists() or path.read_text() != text:
        path.write_text(text)


def rows_of(path):
    """The rows of a list as dictionaries; lines that begin with // are notes."""
    lines = [line for line in path.read_text().splitlines() if not line.startswith("//")]
    return list(csv.DictReader(lines))


def header_of(row):
    """Where the class of a table is declared, below game/."""
    places = [f'{row["feature"]}/data/{row["class"]}.h', f'{row["feature"]}/{row["class"]}.h']
    for place in places:
        if (ROOT / "game" / place).exists():
            return place
    sys.exit(f'game/master/tables.csv: {row["address"]} has no class: game/{places[0]} is missing')


def readers(path, rows):
    """The readers of one feature's tables: all of them in one source would take minutes to compile."""
    rows = [row for row in rows if "{" not in row["address"]]
    headers = sorted({"master/TableReader.h", *map(header_of, rows)})
    lines = [f'#include "game/{header}"' for header in headers] + ["namespace game {"]
    for name in dict.fromkeys(row["class"] for row in rows):
        lines.append(f"template std::unique_ptr<TableReading> ReadInto(std::shared_ptr<{name}>&, std::string);")
    write(path, "\n".join(lines + ["}", ""]))


def tables(out):
    rows = rows_of(ROOT / "game/master/tables.csv")
    classes = sorted({row["class"] for row in rows})
    write(out / "MasterDataClasses.inc", "".join(f"class {name};\n" for name in classes))

    members = dict.fromkeys((row["class"], row["property"]) for row in rows)
    write(out / "MasterDataMembers.inc", "".join(f"std::shared_ptr<{kind}> {name};\n" for kind, name in members))

    for feature in sorted({row["feature"] for row in rows}):
        readers(out / "readers" / f"{feature}.cpp", [row for row in rows if row["feature"] == feature])

    steps = []
    for row in rows:
        if "{" in row["address"]:  # a file for each card: the loader names them
            continue
        condition = row["condition"]
        if condition.startswith("!"):
            test = f"[] {{ return !Tutorial::{condition[1:]}(); }}"
        elif condition:
            test = f"[] {{ return ConstData::ServerVersion >= {condition.split()[1]}; }}"
        else:
            test = "nullptr"
        batch = row["batch"].upper().replace("-", "_")
        required = "true" if row["presence"] == "required" else "false"
        steps.append(f'Table<&MasterData::{row["property"]}>(TableBatch::{batch}, "{row["address"]}", {required}, {test}),\n')
    write(out / "MasterDataSteps.inc", "".join(steps))


def texts(out):
    plain, forwarded = [], []
    for path in sorted((ROOT / "content/text").glob("*.csv")):
        for line in path.read_text().splitlines()[1:]:
            if not line or line.startswith("//"):
                continue
            kind, key = line.split(",")[:2]
            if kind == "special":  # written by hand
                continue
            name = NAMES.get(key, key.strip())
            if kind not in READERS or not re.fullmatch(r"\w+", name):
                sys.exit(f"{path.relative_to(ROOT)}: cannot read the line {line!r}")
            reader = READERS[kind]
            plain.append(f'{TYPES[reader]} {name}() const {{ return {reader}("{key}"); }}\n')
            if kind in CONVERSIONS:
                body = CONVERSIONS[kind].format(f"Table().{name}()")
                forwarded.append(f"static std::string {name}() {{ return {body}; }}\n")
    write(out / "MUtilityAccessors.inc", "".join(plain))
    write(out / "StrTableAccessors.inc", "".join(forwarded))


if __name__ == "__main__":
    folder = pathlib.Path(sys.argv[1])
    tables(folder)
    texts(folder)
