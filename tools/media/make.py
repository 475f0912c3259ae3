#!/usr/bin/env python3
"""Renders the project's pictures and sounds: tools/media/make.py --out build/media

Two trees come out: OUT/content/ holds what ships inside the application (a resource's path is its place below
content/, without the ending), OUT/sample/ what the sample world's server hands out.

The work itself is described by recipe modules, the files beside this one that define jobs(). To add a kind of media,
write a module like this; nothing needs to be registered:

    from job import SOURCE, Job, run

    def jobs():
        for score in sorted((SOURCE / "sample/music").glob("*.abc")):
            def render(target, score=score):
                run(["abc2midi", score, "-o", target])
            yield Job(f"sample/music/{score.stem}.mid", render, inputs=[score], recipe="1")

A job's result is known by the bytes of its inputs, the endings of its outputs' names and its recipe text: change that
text when the way of making it changes, or list the recipe's own file among the inputs. Results are kept under that key
in a cache that all copies of the project share (MEDIA_CACHE, else XDG_CACHE_HOME/silver-bell-media), so each is made
once a machine; the cache may be deleted at any time. A function writes only the paths it is given: they lie in folders
of their own, where it may also keep files that it needs on the way.
"""

import argparse
import contextlib
import hashlib
import importlib
import json
import multiprocessing.connection
import os
import shutil
import signal
import sys
import tempfile
import time
from pathlib import Path

HERE = Path(__file__).resolve().parent
sys.path.insert(0, str(HERE))

from job import SOURCE, Job, MediaError, places, run  # noqa: E402  (needs the path above)

MANIFEST = ".manifest.json"
STAMP = ".sources"
CACHE_VERSION = "2"  # to be raised when old results can't be trusted; some of the first were half sounds
FORK = multiprocessing.get_context("fork")  # a Python that begins anew could not be sent the functions of jobs

ENDINGS = (signal.SIGHUP, signal.SIGINT, signal.SIGTERM)  # the terminal is closed, Ctrl+C, the build is ended


def cache_folder() -> Path:
    own = os.environ.get("MEDIA_CACHE")
    if own:
        return Path(own)
    return Path(os.environ.get("XDG_CACHE_HOME") or Path.home() / ".cache") / "silver-bell-media"


def clear_up(cache: Path) -> None:
    """Removes what starts that were ended by force have left. No job is at work for a day."""
    for folder in cache.glob("making-*"):
        with contextlib.suppress(OSError):  # another start removes it too, or it is not ours
            if time.time() - folder.stat().st_mtime > 24 * 60 * 60:
                shutil.rmtree(folder)


def recipe_jobs() -> list:
    found = []
    for file in sorted(HERE.glob("*.py")):
        if file.name != Path(__file__).name:
            module = importlib.import_module(file.stem)
            found.extend(module.jobs() if hasattr(module, "jobs") else ())
    return found


def place(source: Path, target: Path) -> None:
    """Puts a finished file in its place in one step, sharing its storage where the file system allows it."""
    target.parent.mkdir(parents=True, exist_ok=True)
    handle, beside = tempfile.mkstemp(dir=target.parent, prefix=".new-")
    os.close(handle)
    os.unlink(beside)
    try:
        os.link(source, beside)
    except OSError:
        shutil.copyfile(source, beside)
    # Renaming a file over another name of itself does nothing and leaves both.
    os.replace(beside, target)
    Path(beside).unlink(missing_ok=True)


def keep(made: Path, kept: Path) -> None:
    """Puts a result into the cache. Its bytes go first: a power cut could leave a name without them."""
    with made.open("rb") as file:
        os.fsync(file.fileno())
    os.replace(made, kept)


def settle(out: Path) -> None:
    """Comes before a note of what is in a folder: a power cut could halve copies that it already names."""
    with contextlib.suppress(MediaError):  # not every file system can
        run(["sync", "-f", out])


def is_whole(file: Path) -> bool:
    """No result is empty. Files that a power cut has emptied are made anew."""
    return file.is_file() and file.stat().st_size > 0


def in_processes(work, items: list) -> list:
    """What `work` returns for each item. Threads would not do: Python lets only one of them run its own lines."""
    results = [None] * len(items)
    waiting = iter(range(len(items)))
    helpers = []
    lines = []
    busy = {}

    def help_out(line) -> None:
        signal.signal(signal.SIGINT, signal.SIG_IGN)  # Ctrl+C reaches all of them, but their parent ends them
        signal.signal(signal.SIGTERM, signal.default_int_handler)
        for parents_end in lines:
            parents_end.close()  # or a helper would never hear that its parent is gone
        try:
            signal.pthread_sigmask(signal.SIG_UNBLOCK, ENDINGS)
            for index in iter(line.recv, None):
                line.send(work(items[index]))
        except (KeyboardInterrupt, EOFError, OSError):
            sys.exit(130)

    def hand_out(line) -> None:
        busy[line] = next(waiting, None)
        line.send(busy[line])
        if busy[line] is None:
            del busy[line]

    signal.pthread_sigmask(signal.SIG_BLOCK, ENDINGS)  # nobody could end a helper that is half made
    try:
        for _ in range(min(places(), len(items))):
            line, far_end = FORK.Pipe()
            lines.append(line)
            helpers.append(FORK.Process(target=help_out, args=[far_end], daemon=True))
            helpers[-1].start()
            far_end.close()
            hand_out(line)
        signal.pthread_sigmask(signal.SIG_UNBLOCK, ENDINGS)
        while busy:
            for line in multiprocessing.connection.wait(busy):
                results[busy[line]] = line.recv()
                hand_out(line)
    except BaseException as reason:
        for helper in helpers:
            helper.terminate()
        if isinstance(reason, (EOFError, OSError)):
            raise MediaError("a process that made media has died") from None
        raise
    finally:
        signal.pthread_sigmask(signal.SIG_UNBLOCK, ENDINGS)
        for helper in helpers:
            helper.join()
    return results


def run_until_interrupted(program) -> None:
    for ending in ENDINGS:
        signal.signal(ending, signal.default_int_handler)
    try:
        sys.exit(program())
    except KeyboardInterrupt:
        sys.exit(130)


class Maker:
    """Brings an output folder up to date with a list of jobs."""

    def __init__(self, out: Path, cache: Path):
        self.out = out
        self.cache = cache
        self.digests = {}
        self.made = 0
        self.fetched = 0

    def build(self, jobs: list) -> list:
        """Returns the errors, one text for each job that failed."""
        owners = {}
        for job in jobs:
            for output in job.output_list():
                if output in owners:
                    raise MediaError(f"two jobs write {output}: {inputs_text(owners[output])}; {inputs_text(job)}")
                owners[output] = job

        before = self.read_manifest()
        after = {}
        errors = []
        alike = {}
        for job in jobs:
            try:
                alike.setdefault(self.key(job), []).append(job)
            except MediaError as error:
                errors.append(error_text(job, error))

        def bring(entry: tuple) -> tuple:
            key, same = entry
            try:
                return self.bring(key, same, before), None
            except Exception as error:  # one bad source must not hide the others
                return None, error_text(same[0], error)

        for (key, same), (way, error) in zip(alike.items(), in_processes(bring, list(alike.items()))):
            self.made += way == "made"
            self.fetched += way == "fetched"
            if error:
                errors.append(error)
            else:
                after.update({output: key for job in same for output in job.output_list()})

        for output in before.keys() - owners.keys():
            self.remove(output)
        self.write_manifest(after)
        return sorted(errors)

    def bring(self, key: str, same: list, manifest: dict) -> str:
        """Serves all jobs of one key, which have one result: parts that several pictures share are made once."""
        stale = [job for job in same if not all(
            manifest.get(output) == key and is_whole(self.out / output) for output in job.output_list())]
        if not stale:
            return "kept"
        kept = [self.cache / key[:2] / f"{key[2:]}-{index}" for index in range(len(stale[0].output_list()))]
        is_made = all(is_whole(file) for file in kept)
        if not is_made:
            self.render(stale[0], kept)
        for job in stale:
            for file, output in zip(kept, job.output_list()):
                place(file, self.out / output)
        return "fetched" if is_made else "made"

    def render(self, job: Job, kept: list) -> None:
        self.cache.mkdir(parents=True, exist_ok=True)
        with tempfile.TemporaryDirectory(dir=self.cache, prefix="making-") as folder:
            # The real names, since many tools choose a format by the ending.
            targets = [Path(folder) / str(index) / Path(output).name for index, output in enumerate(job.output_list())]
            for target in targets:
                target.parent.mkdir()
            job.make(*targets)
            for target, file in zip(targets, kept):
                if not is_whole(target):
                    raise MediaError(f"the recipe wrote no {target.name}")
                file.parent.mkdir(parents=True, exist_ok=True)
                keep(target, file)

    def key(self, job: Job) -> str:
        parts = [CACHE_VERSION, job.recipe] + [Path(output).suffix for output in job.output_list()]
        parts += [self.digest(Path(file)) for file in job.inputs]
        return hashlib.sha256("\0".join(parts).encode()).hexdigest()

    def digest(self, file: Path) -> str:
        if file not in self.digests:
            try:
                self.digests[file] = hashlib.sha256(file.read_bytes()).hexdigest()
            except OSError as error:
                raise MediaError(f"cannot read {file}: {error.strerror}") from None
        return self.digests[file]

    def remove(self, output: str) -> None:
        file = self.out / output
        file.unlink(missing_ok=True)
        for folder in file.parents:
            if folder == self.out or not folder.is_dir() or any(folder.iterdir()):
                break
            folder.rmdir()

    def is_complete(self) -> bool:
        manifest = self.read_manifest()
        return bool(manifest) and all(is_whole(self.out / output) for output in manifest)

    def read_manifest(self) -> dict:
        try:
            entries = json.loads((self.out / MANIFEST).read_text())
            return entries if isinstance(entries, dict) else {}
        except (OSError, ValueError):
            return {}

    def write_manifest(self, entries: dict) -> None:
        self.out.mkdir(parents=True, exist_ok=True)
        settle(self.out)
        fresh = self.out / f"{MANIFEST}.{os.getpid()}"  # another build may write its own
        fresh.write_text(json.dumps(entries, indent=0, sort_keys=True))
        os.replace(fresh, self.out / MANIFEST)


def error_text(job: Job, error: Exception) -> str:
    kind = "" if isinstance(error, MediaError) else f"{type(error).__name__}: "
    return f"{inputs_text(job)}: cannot make {job.output_list()[0]}: {kind}{error}"


def sources_state() -> str:
    """Changes whenever a file that jobs may read has changed; far cheaper than asking the recipes."""
    state = hashlib.sha256()
    for folder in (HERE, SOURCE / "content", SOURCE / "sample"):
        for file in sorted(folder.rglob("*")):
            if file.is_file() and "__pycache__" not in file.parts:
                facts = file.stat()
                state.update(f"{file.relative_to(SOURCE)} {facts.st_size} {facts.st_mtime_ns}\n".encode())
    return state.hexdigest()


def inputs_text(job: Job) -> str:
    names = [os.path.relpath(file, SOURCE) for file in job.inputs if Path(file).suffix != ".py"]
    return ", ".join(names) or "(no source file)"


def main() -> int:
    parser = argparse.ArgumentParser(description="Renders the project's pictures and sounds.")
    parser.add_argument("--out", type=Path, required=True, help="folder for the results, such as build/media")
    out = parser.parse_args().out.resolve()
    maker = Maker(out, cache_folder())
    clear_up(maker.cache)
    stamp = out / STAMP
    state = sources_state()
    if stamp.is_file() and stamp.read_text() == state and maker.is_complete():
        print("media: nothing has changed")
        return 0
    stamp.unlink(missing_ok=True)
    try:
        jobs = recipe_jobs()
        errors = maker.build(jobs)
    except (MediaError, OSError) as error:
        print(f"media: {error}", file=sys.stderr)
        return 1
    for error in errors:
        print(f"media: {error}", file=sys.stderr)
    if not errors:
        stamp.write_text(state)
    print(f"media: {len(jobs)} jobs, {maker.made} made, {maker.fetched} from the cache, {len(errors)} failed")
    return 1 if errors else 0


if __name__ == "__main__":
    run_until_interrupted(main)
