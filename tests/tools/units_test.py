"""Sources that each compile by themselves also do so when players compile them in units."""

import sys
import tempfile
import unittest
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[2] / "tools"))

from units import join  # noqa: E402


class UnitsTest(unittest.TestCase):
    def test_what_two_sources_may_both_declare_keeps_them_apart(self):
        cases = [
            ("namespace {\nint Least() {", 2),
            ("constexpr int LEAST = 3;", 2),
            ("inline constexpr int LEAST = 3;", 2),
            ("const char* const NAMES[] = {", 2),
            ("const Vec2 CORNER(3, 4);", 2),
            ("const float WIDTH = 2 * std::sqrt(3.0f);", 2),
            ("[[maybe_unused]] static const bool IN_FIELDS = Register();", 2),
            ("using Place = int;", 2),
            ("using game::Row;", 1),
            ("const Row& Scene::Find(int id) const {", 1),
        ]
        with tempfile.TemporaryDirectory() as folder:
            sources = [Path(folder) / name for name in ("a.cpp", "b.cpp")]
            for text, units in cases:
                with self.subTest(text):
                    for source in sources:
                        source.write_text(text)
                    self.assertEqual(len(join(sources)[folder]), units)


if __name__ == "__main__":
    unittest.main()
