"""The signs that a player's name may hold: what a Taiwanese keyboard writes, kana, and what real names need."""

from pathlib import Path

from job import Job

RANGES = [
    (0x20, 0x7E),  # ASCII
    (0xC0, 0x24F),  # Latin letters with accents
    (0x1EA0, 0x1EF9),  # those of Vietnamese
    (0x3041, 0x3096),  # kana
    (0x30A1, 0x30FE),
    (0x3400, 0x4DB5),  # Chinese characters, rare ones first, up to the last that the font has
    (0x4E00, 0x9FEF),
    (0xFF01, 0xFF5E),  # full width
]


def signs() -> str:
    rows = (bytes((high, low)) for high in range(0xA1, 0xFA) for low in (*range(0x40, 0x7F), *range(0xA1, 0xFF)))
    big5 = "".join(row.decode("big5", "ignore") for row in rows)
    letters = (chr(sign) for first, last in RANGES for sign in range(first, last + 1))
    return "".join(sorted({*big5, *letters, *"♪♡♥"}))


def jobs():
    def write(target: Path) -> None:
        target.write_text(signs(), encoding="utf-8")

    yield Job("content/Default/enable_text.txt", write, inputs=[Path(__file__)])
