"""Slips in drawings, scores and lists of pictures. The build paints whatever it finds."""

import sys
import tempfile
import unittest
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[2] / "tools/media"))

from cards import rows  # noqa: E402
from drawing import load, references  # noqa: E402
from job import SOURCE, MediaError  # noqa: E402
from sound import play  # noqa: E402


class MediaSourcesTest(unittest.TestCase):
    def test_drawings_have_all_that_they_refer_to(self):
        for file in (*SOURCE.glob("content/art/*.svg"), *SOURCE.glob("sample/art/*.svg")):
            drawing = load(file)
            with self.subTest(file.name):
                self.assertEqual({*references(drawing.root)} - drawing.ids.keys(), set())

    def test_a_slip_in_a_score_is_named(self):
        cases = {
            "a note that is none": "CDEF | CkEF |",
            "a short bar": "CDEF | CDE | CDEF |",
            "an unknown sign": "!fz!CDEF |",
            "an unknown command": "[I:MIDI=program 40 MIDI=progam 41]CDEF |",
        }
        for name, notes in cases.items():
            with self.subTest(name), tempfile.TemporaryDirectory() as folder:
                score = Path(folder, "tune.abc")
                score.write_text(f"X:1\nM:4/4\nL:1/4\nK:C\n{notes}\n")
                with self.assertRaisesRegex(MediaError, "^tune.abc:5: "):
                    play(score, Path(folder, "tune.wav"))

    def test_a_slip_in_a_list_of_pictures_is_named(self):
        cases = {
            "a lost comma": "10000,1,01,667 0.96",
            "a number that is none": "10000,1,01,667,0;96",
        }
        for name, line in cases.items():
            with self.subTest(name), tempfile.TemporaryDirectory() as folder:
                table = Path(folder, "cards.csv")
                table.write_text(f"picture,rarity,character,x,scale\n{line}\n")
                with self.assertRaisesRegex(MediaError, "^cards.csv:2: "):
                    rows(table)


if __name__ == "__main__":
    unittest.main()
