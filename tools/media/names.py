"""The signs that a player's name may hold: those that a Taiwanese keyboard writes, and kana."""

from pathlib import Path

from job import Job


def signs() -> str:
    rows = (bytes((high, low)) for high in range(0xA1, 0xFA) for low in (*range(0x40, 0x7F), *range(0xA1, 0xFF)))
    big5 = "".join(row.decode("big5", "ignore") for row in rows)
    ascii_signs = "".join(map(chr, range(0x20, 0x7F)))
    kana = "".join(map(chr, (*range(0x3041, 0x3097), *range(0x30A1, 0x30FF))))
    full_width = "".join(map(chr, range(0xFF01, 0xFF5F)))
    return "".join(sorted(set(ascii_signs + big5 + kana + full_width)))


def jobs():
    def write(target: Path) -> None:
        target.write_text(signs(), encoding="utf-8")

    yield Job("content/Default/enable_text.txt", write, inputs=[Path(__file__)])
