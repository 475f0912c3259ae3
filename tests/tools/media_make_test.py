"""The media build makes what changed, once, and cleans up after itself."""

import os
import select
import signal
import sys
import tempfile
import time
import unittest
from functools import partial
from pathlib import Path
from unittest import mock

sys.path.insert(0, str(Path(__file__).resolve().parents[2] / "tools/media"))

from job import Job, MediaError, run  # noqa: E402
from make import FORK, Maker  # noqa: E402
from painter import paint  # noqa: E402


class MediaMakeTest(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.root = Path(folder.name)
        self.source = self.root / "source.svg"
        self.source.write_text("one")
        self.diary = self.root / "diary"
        self.diary.touch()

    def note(self):
        with self.diary.open("a") as diary:  # other processes render
            diary.write(".")

    @property
    def renderings(self):
        return self.diary.stat().st_size

    def job(self, output="content/a.png", recipe="1"):
        def render(*targets):
            self.note()
            for target in targets:
                target.write_text(self.source.read_text() + recipe)

        return Job(output, render, inputs=[self.source], recipe=recipe)

    def build(self, jobs, out="out"):
        return Maker(self.root / out, self.root / "cache").build(jobs)

    def read(self, output, out="out"):
        return (self.root / out / output).read_text()

    def test_an_interruption_drops_what_has_not_begun(self):
        test = os.getpid()
        # What a script runs in the background begins deaf to Ctrl+C.
        self.addCleanup(signal.signal, signal.SIGINT, signal.signal(signal.SIGINT, signal.default_int_handler))

        def render(number, target):
            self.note()
            if number == 0:
                time.sleep(0.2)
                os.kill(test, signal.SIGINT)
            for _ in range(600):  # in one sleep a signal that comes just before it would be overslept
                time.sleep(0.1)

        jobs = [Job(f"content/{i}.png", partial(render, i), recipe=str(i)) for i in range(500)]
        with self.assertRaises(KeyboardInterrupt):
            self.build(jobs)
        self.assertLess(self.renderings, len(jobs) / 2)

    def test_an_interruption_ends_painting(self):
        self.addCleanup(signal.signal, signal.SIGALRM, signal.signal(signal.SIGALRM, signal.default_int_handler))
        with self.assertRaises(KeyboardInterrupt):
            signal.setitimer(signal.ITIMER_REAL, 0.2)
            paint('<svg xmlns="http://www.w3.org/2000/svg" width="4000" height="4000"/>')

    def test_helpers_end_when_their_parent_is_killed(self):
        def render(target):
            signal.alarm(30)  # the longest that a helper stays should this test fail
            self.note()
            time.sleep(0.2)

        all_ended, held = os.pipe()
        parent = FORK.Process(target=self.build, args=[[Job("content/a.png", render)]])
        parent.start()
        os.close(held)
        while parent.is_alive() and not self.renderings:
            time.sleep(0.01)
        parent.kill()
        self.assertTrue(select.select([all_ended], [], [], 10)[0])

    def test_renders_only_what_changed(self):
        steps = [
            ("first time", lambda: self.job(), 1, "one1"),
            ("nothing changed", lambda: self.job(), 1, "one1"),
            ("recipe changed", lambda: self.job(recipe="2"), 2, "one2"),
            ("recipe changed back", lambda: self.job(), 2, "one1"),
        ]
        for name, job, renderings, text in steps:
            with self.subTest(name):
                self.assertEqual(self.build([job()]), [])
                self.assertEqual((self.renderings, self.read("content/a.png")), (renderings, text))

        self.source.write_text("two")
        self.build([self.job()])
        self.assertEqual((self.renderings, self.read("content/a.png")), (3, "two1"))

        (self.root / "out/content/a.png").unlink()
        self.build([self.job()])
        self.build([self.job()], out="second")
        self.assertEqual((self.renderings, self.read("content/a.png", "second")), (3, "two1"))
        self.assertEqual(self.read("content/a.png"), "two1")

    def test_makes_anew_what_a_power_cut_has_emptied(self):
        self.build([self.job()])
        for folder in ("cache", "out/content"):
            for file in (self.root / folder).rglob("*"):
                if file.is_file():
                    file.write_bytes(b"")
        self.assertFalse(Maker(self.root / "out", self.root / "cache").is_complete())
        self.assertEqual(self.build([self.job()]), [])
        self.assertEqual(self.read("content/a.png"), "one1")

    def test_two_builds_may_end_together(self):
        def end(times):
            with mock.patch("make.settle"):  # hundreds of times would take minutes
                for _ in range(times):
                    Maker(self.root / "out", self.root / "cache").write_manifest({})

        other = FORK.Process(target=end, args=[300])
        other.start()
        end(300)
        other.join()
        self.assertEqual(other.exitcode, 0)

    def test_removes_outputs_without_a_job(self):
        self.build([self.job(["content/deep/a.png", "content/b.png"])])
        self.build([self.job("content/b.png")])
        left = [str(file.relative_to(self.root / "out")) for file in (self.root / "out/content").rglob("*")]
        self.assertEqual(left, ["content/b.png"])

    def test_a_failure_names_its_source_and_is_tried_again(self):
        def fail(target):
            raise MediaError("bad path data")

        broken = Job("content/bad.png", fail, inputs=[self.source])
        for _ in range(2):
            errors = self.build([broken, self.job()])
            self.assertEqual(len(errors), 1)
            self.assertIn("source.svg", errors[0])
            self.assertIn("bad path data", errors[0])
        self.assertEqual(self.read("content/a.png"), "one1")

        with self.assertRaisesRegex(MediaError, "content/a.png"):
            self.build([self.job(), self.job()])

    def test_a_full_disk_is_a_failure(self):
        with self.assertRaisesRegex(MediaError, "sox FAIL"):
            run(["sox", "-n", "-t", "flac", "/dev/full", "synth", 1])


if __name__ == "__main__":
    unittest.main()
