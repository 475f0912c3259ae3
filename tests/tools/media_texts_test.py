"""The table of texts: nothing that its reader would misread gets into it."""

import sys
import tempfile
import unittest
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[2] / "tools/media"))

from job import MediaError  # noqa: E402
from texts import joined  # noqa: E402


class MediaTextsTest(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.folder = Path(folder.name)

    def join(self, *texts):
        files = [self.folder / f"{number}.csv" for number in range(len(texts))]
        for file, text in zip(files, texts):
            file.write_text("kind,key,value,note\n" + text)
        return joined(files)

    def test_joins_without_notes(self):
        table = self.join("// a note\ntext,a ,1{0:#ξ0},{0} count\n", "\nint,b,2,\n")
        self.assertEqual(table, "kind,key,value\ntext,a ,1{0:#ξ0}\nint,b,2\n")

    def test_names_the_line_of_a_mistake(self):
        cases = {
            "a comma in a value": ("text,a,1,2,\n", "0.csv:2"),
            "a key twice": ("text,a,1,\n", "text,b,1,\ntext,a,2,\n", "1.csv:3"),
            "a place that nobody fills": ("text,a,{0}{1:00},{0} count\n", "0.csv:2"),
            "a place without an end": ("text,a,{0,{0} count\n", "0.csv:2"),
            "a place that is none": ("text,a,{O},{0} count\n", "0.csv:2"),
            "a number that is none": ("int,a,1O,\n", "0.csv:2"),
            "a fraction where none can be": ("int,a,1.5,\n", "0.csv:2"),
        }
        for name, (*texts, where) in cases.items():
            with self.subTest(name), self.assertRaisesRegex(MediaError, where):
                self.join(*texts)


if __name__ == "__main__":
    unittest.main()
