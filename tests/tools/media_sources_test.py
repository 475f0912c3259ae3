"""Slips that the build would pass over: it paints whatever it finds."""

import sys
import unittest
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[2] / "tools/media"))

from drawing import load, references  # noqa: E402
from job import SOURCE  # noqa: E402


class MediaSourcesTest(unittest.TestCase):
    def test_drawings_have_all_that_they_refer_to(self):
        for file in (*SOURCE.glob("content/art/*.svg"), *SOURCE.glob("sample/art/*.svg")):
            drawing = load(file)
            with self.subTest(file.name):
                self.assertEqual({*references(drawing.root)} - drawing.ids.keys(), set())


if __name__ == "__main__":
    unittest.main()
