"""What a recipe module needs to describe its work: Job, text_job, run and MediaError (make.py tells how they serve)."""

import concurrent.futures
import contextlib
import os
import subprocess
import threading
from dataclasses import dataclass, field
from pathlib import Path
from typing import Callable, Sequence, Union

SOURCE = Path(__file__).resolve().parents[2]
"""The project's folder."""


class MediaError(Exception):
    """A source that cannot be rendered; its text is shown beside the names of the job's inputs."""


@dataclass(frozen=True)
class Job:
    """One step of the build: inputs in, outputs out, nothing else read and nothing else written."""

    outputs: Union[str, Sequence[str]]
    """Path below the output folder, or several that one step makes together."""

    make: Callable[..., None]
    """Called with the path to write for each output, in order. Runs in a process beside others."""

    inputs: Sequence[Path] = field(default_factory=tuple)
    """Every file that the result depends on."""

    recipe: str = ""
    """Whatever else the result depends on: parameters, the generated source, a version to raise by hand."""

    def output_list(self) -> list:
        return [self.outputs] if isinstance(self.outputs, str) else list(self.outputs)


def text_job(output: str, text: str) -> Job:
    """A file whose text the recipe has worked out already."""
    return Job(output, lambda target: target.write_text(text, encoding="utf-8"), recipe=text)


class Children:
    """The programs at work. They do not hear Ctrl+C: sox would end as if it had finished, with half a sound."""

    def __init__(self):
        self.lock = threading.Lock()
        self.running = set()
        self.is_over = False

    def run(self, command: Sequence[str], stdin: bytes = b"") -> subprocess.CompletedProcess:
        with self.lock:
            if self.is_over:
                raise MediaError("interrupted")
            child = subprocess.Popen(command, stdin=subprocess.PIPE, stdout=subprocess.PIPE, stderr=subprocess.PIPE,
                                     start_new_session=True)
            self.running.add(child)
        try:
            out, complaint = child.communicate(stdin)
        except KeyboardInterrupt:
            child.kill()
            raise
        finally:
            self.running.discard(child)
        return subprocess.CompletedProcess(command, child.returncode, out, complaint)

    def end(self) -> None:
        with self.lock:
            self.is_over = True
            for child in list(self.running):
                child.kill()


children = Children()


def places() -> int:
    """How many processes may work side by side: one a core, but no more than there are GB of memory."""
    memory = os.sysconf("SC_PAGE_SIZE") * os.sysconf("SC_PHYS_PAGES")
    return max(min(len(os.sched_getaffinity(0)), round(memory / 2**30)), 1)  # the kernel keeps a little for itself


@contextlib.contextmanager
def working(threads: int):
    """Threads that wait for programs. An interruption ends those, and what has not begun is dropped."""
    workers = concurrent.futures.ThreadPoolExecutor(threads)
    try:
        yield workers
    except KeyboardInterrupt:
        children.end()
        raise
    finally:
        workers.shutdown(cancel_futures=True)


def run(words: Sequence[object], stdin: bytes = b"") -> bytes:
    """Runs a command without a shell and returns what it prints; its complaint becomes the error."""
    command = [str(word) for word in words]
    try:
        done = children.run(command, stdin)
    except FileNotFoundError:
        raise MediaError(f"the program {command[0]} is missing (tools/packages.txt lists what to install)") from None
    complaint = done.stderr.decode("utf-8", "replace").strip() or "no message"
    if done.returncode != 0 or "sox FAIL" in complaint:  # on a full disk sox ends with 0 and half a sound
        raise MediaError(f"{command[0]} ended with {done.returncode}: {complaint}")
    return done.stdout
