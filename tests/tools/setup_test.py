"""A start keeps a build that it can trust, and begins anew any other."""

import os
import pty
import shutil
import subprocess
import tempfile
import time
import unittest
from pathlib import Path

SETUP = Path(__file__).resolve().parents[2] / "tools/setup.sh"


class SetupTest(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.root = Path(folder.name)
        (self.root / "tools").mkdir()
        shutil.copy(SETUP, self.root / "tools")
        self.build = self.root / "build/dev"
        self.build.mkdir(parents=True)
        self.ninja = self.build / "build.ninja"
        self.mark = self.build / ".under-way"
        self.run_setup("begin dev; trap - EXIT")

    def write_home(self, folder):
        (self.build / "CMakeCache.txt").write_text(f"CMAKE_HOME_DIRECTORY:INTERNAL={folder}\n")

    def run_setup(self, lines):
        environment = {**os.environ, "CDPATH": "."}  # some shells export it, and cd then says where it went
        return subprocess.run(["bash", "-c", f"source tools/setup.sh; {lines}"], cwd=self.root, check=True,
                              env=environment, stdout=subprocess.PIPE, text=True).stdout

    def test_keeps_only_builds_that_can_be_trusted(self):
        cases = [
            ("nothing has changed", lambda: None, True),
            ("another start was ended by force", lambda: self.run_setup("begin dev; trap - EXIT"), True),
            ("the computer went down meanwhile", lambda: self.mark.symlink_to("another-boot.1"), False),
            ("the project was moved", lambda: self.write_home(self.root / "tools"), False),
            ("the compiler was installed again", lambda: os.utime(self.ninja, (0, 0)), True),
            ("the compiler is another one", lambda: (self.build / ".compiler").write_text("0"), False),
        ]
        for name, happen, is_kept in cases:
            with self.subTest(name):
                self.mark.unlink(missing_ok=True)
                self.write_home(self.root)
                self.ninja.touch()
                happen()
                self.run_setup("begin dev; trap - EXIT")
                self.assertEqual(self.ninja.exists(), is_kept)

    def test_an_end_takes_away_only_its_own_mark(self):
        self.run_setup("begin dev; trap - EXIT; settle dev; wait")
        self.assertFalse(self.mark.is_symlink())
        self.run_setup("begin dev; trap - EXIT; ln -sfn another.1 build/dev/.under-way; settle dev; wait")
        self.assertTrue(self.mark.is_symlink())

    def test_a_closed_terminal_leaves_no_mark(self):
        child, terminal = pty.fork()
        if child == 0:
            os.chdir(self.root)
            os.execvp("bash", ["bash", "-c", "source tools/setup.sh; begin dev"])
        os.waitpid(child, 0)
        os.close(terminal)
        end = time.monotonic() + 60  # a busy disk may take its time
        while self.mark.is_symlink() and time.monotonic() < end:
            time.sleep(0.1)
        self.assertFalse(self.mark.is_symlink())

    def test_headers_that_go_with_newer_libraries_are_installed_once(self):
        (self.root / "tools/packages.txt").write_text("libsdl2-dev\n")
        # apt knows nothing without a list, and repeats itself when the newer library is held back.
        system = """
            sudo() { :; }
            env() { :; }  # with which root would install
            dpkg-query() { :; }
            apt-get() {
              [[ ! -e list ]] || echo " libgbm-dev : Depends: libgbm1 (= 22.3) but 25.0~bpo12+1 is to be installed"
            }
            apt_get() {
              [[ $1 != update ]] || touch list
              [[ $1 != install ]] || echo "${@:4}" >installed
            }
            install_packages"""
        for name in ("without a list", "with a list"):
            with self.subTest(name):
                told = self.run_setup(system)
                packages = (self.root / "installed").read_text().split()
                self.assertEqual([package.split("/")[0] for package in packages], ["libsdl2-dev", "libgbm-dev"])
                for package in packages:
                    self.assertEqual(told.count(package), 1, told)


if __name__ == "__main__":
    unittest.main()
