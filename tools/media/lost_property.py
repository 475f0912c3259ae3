"""The box of an event and the lucky bag: their parts as art/lost/NAME, and the looks of a bag that the server hands out."""

import re
from typing import Iterator

from drawing import load, picture_job
from interface import ART, borders_job
from job import Job
from puppets import Puppet, bone, fade, slot

PART = re.compile(r"<!-- ((?:box|bag|spin)-[\w-]+|prize-rays|word-found): (\d+) x (\d+), margin 0(?:, insets (\d+ \d+ \d+ \d+))?")
ADDRESSES = {"bag-ground": "parts_item_gacha_bg_01", "bag-part-1": "parts_item_gacha_roulette_01",
             "bag-part-2": "parts_item_gacha_roulette_01_02"}


def found() -> Puppet:
    """The word that pops up below a prize."""
    puppet = Puppet()
    puppet.part("word", "art/lost/word-found", (360, 120))
    puppet.motion("spi_start", bone("word", scale="0 0.4, 0.2 1 out-back"), slot("word", color=fade("0 0, 0.1 1")), seconds=0.6)
    return puppet


def jobs() -> Iterator[Job]:
    borders = {}
    for file in (ART / "things-events.svg", ART / "things-events-scenes.svg"):
        for name, width, height, border in PART.findall(load(file).text):
            output = f"sample/assets/{ADDRESSES[name]}" if name in ADDRESSES else f"content/art/lost/{name}"
            yield picture_job(f"{output}.png", load(file).picture([name], (0, 0, int(width), int(height))), file)
            borders[name] = border
    yield borders_job("art/lost", borders)
    yield found().job("Lost/Found")
