"""Slips in drawings, scores and lists of pictures. The build paints whatever it finds."""

import sys
import tempfile
import unittest
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[2] / "tools/media"))

from cards import rows  # noqa: E402
from drawing import load, references  # noqa: E402
from job import SOURCE, MediaError  # noqa: E402
from sound import RATE, play  # noqa: E402


class MediaSourcesTest(unittest.TestCase):
    def test_drawings_have_all_that_they_refer_to(self):
        for file in (*SOURCE.glob("content/art/*.svg"), *SOURCE.glob("sample/art/*.svg")):
            drawing = load(file)
            with self.subTest(file.name):
                self.assertEqual({*references(drawing.root)} - drawing.ids.keys(), set())

    def test_fermatas_and_repeats_are_none(self):
        with tempfile.TemporaryDirectory() as folder:
            file = Path(folder, "tune.abc")
            file.write_text("\ufeffX:1\nM:4/4\nL:1/4\nQ:1/4=240\nK:C\n"
                            "V:1\nCDEF | G4 :| [Q:1/4=120]GFED | !fermata!C4 |\nV:2\nC4 | E4 :| D4 | !fermata!C4 |\n")
            self.assertEqual(play(file, Path(folder, "tune.wav")), 10 * RATE)

    def test_slips_are_named_with_their_line(self):
        score, pictures = "X:1\nM:4/4\nL:1/4\nK:C\n", "picture,rarity,character,x,scale\n"
        cases = {
            "a note that is none": ("tune.abc:5", score + "CDEF | CkEF |"),
            "a short bar": ("tune.abc:5", score + "CDEF | CDE | CDEF |"),
            "an unknown sign": ("tune.abc:5", score + "!fz!CDEF |"),
            "a fermata in one voice": ("tune.abc:9", score + "V:1\nCDEF | !fermata!C4 |\nV:2\nC4 | C4 |"),
            "an unknown command": ("tune.abc:5", score + "[I:MIDI=program 40 MIDI=progam 41]CDEF |"),
            "a lost comma": ("cards.csv:2", pictures + "10000,1,01,667 0.96"),
            "a number that is none": ("cards.csv:2", pictures + "10000,1,01,667,0;96"),
        }
        for name, (place, text) in cases.items():
            with self.subTest(name), tempfile.TemporaryDirectory() as folder:
                file = Path(folder, place.split(":")[0])
                file.write_text(text + "\n")
                with self.assertRaisesRegex(MediaError, f"^{place}: "):
                    rows(file) if file.suffix == ".csv" else play(file, Path(folder, "tune.wav"))


if __name__ == "__main__":
    unittest.main()
