import csv
import pathlib
import sys
import unittest

ROOT = pathlib.Path(__file__).resolve().parents[2]
sys.path.insert(0, str(ROOT / "tools/media"))

import world  # noqa: E402


class SignsTest(unittest.TestCase):
    def test_every_page_has_its_picture(self):
        drawn = {job.outputs for job in [*world.sign_jobs(), *world.whole_jobs()]}
        lines = (ROOT / "sample/tables/csv/how_to_play.csv").read_text().splitlines()
        for page in csv.DictReader(line for line in lines if not line.startswith("//")):
            with self.subTest(page["title"]):
                self.assertIn(f"sample/assets/how_to_play_{int(page['image_id']):06}.png", drawn)


if __name__ == "__main__":
    unittest.main()
