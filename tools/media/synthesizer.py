"""Plays scores with the sound font, inside this process: unpacking the font takes longer than playing most of them."""

import contextlib
import ctypes
import functools
from pathlib import Path

from job import MediaError, children, run

LIBRARY = "libfluidsynth.so.3"
SOUND_FONT = "musescore-general-soundfont-small"
RATE = 48000

PLAYING = 1
# Bank and number of the instruments that lie on the channels of every new synthesizer.
FIRST_INSTRUMENTS = [(0, 0), (128, 0)]
SETTINGS = {
    "synth.sample-rate": float(RATE),
    "synth.dynamic-sample-loading": 1,
    "synth.lock-memory": 0,
    "audio.file.type": "wav",
    "audio.file.format": "float",
}


class Handle(ctypes.c_void_p):
    """Something that the library made."""


@functools.cache
def library() -> ctypes.CDLL:
    try:
        calls = ctypes.CDLL(LIBRARY)
    except OSError:
        raise MediaError(f"{LIBRARY} is missing (tools/packages.txt lists what to install)") from None
    for name in ("settings", "synth", "player", "file_renderer"):
        getattr(calls, f"new_fluid_{name}").restype = Handle
    calls.fluid_synth_get_sfont_by_id.restype = Handle
    calls.fluid_set_log_function(2, None, None)  # a synthesizer without a font warns of each channel
    return calls


@functools.cache
def sound_font() -> Path:
    for line in run(["dpkg", "-L", SOUND_FONT]).decode().splitlines():
        if line.endswith((".sf3", ".sf2")):
            return Path(line)
    raise MediaError(f"the package {SOUND_FONT} holds no sound font")


@contextlib.contextmanager
def synthesizer(settings: dict):
    """A new one and its settings."""
    calls = library()
    chosen = calls.new_fluid_settings()
    for name, value in (SETTINGS | settings).items():
        if isinstance(value, str):
            calls.fluid_settings_setstr(chosen, name.encode(), value.encode())
        elif isinstance(value, float):
            calls.fluid_settings_setnum(chosen, name.encode(), ctypes.c_double(value))
        else:
            calls.fluid_settings_setint(chosen, name.encode(), value)
    made = calls.new_fluid_synth(chosen)
    try:
        yield made
    finally:
        calls.delete_fluid_synth(made)
        calls.delete_fluid_settings(chosen)


class Font:
    """An unpacked copy of the font. It serves one synthesizer at a time."""

    idle = []

    def __init__(self):
        calls = library()
        self.keeper = contextlib.ExitStack()  # of the synthesizer that reads further instruments when a score asks
        reader = self.keeper.enter_context(synthesizer({}))
        number = calls.fluid_synth_sfload(reader, str(sound_font()).encode(), 0)
        if number < 0:
            raise MediaError(f"{sound_font()} cannot be read")
        for bank, instrument in FIRST_INSTRUMENTS:
            calls.fluid_synth_pin_preset(reader, number, bank, instrument)
        self.handle = calls.fluid_synth_get_sfont_by_id(reader, number)
        calls.fluid_synth_remove_sfont(reader, self.handle)

    @classmethod
    @contextlib.contextmanager
    def lent(cls):
        try:
            font = cls.idle.pop()
        except IndexError:
            font = cls()
        yield font.handle
        cls.idle.append(font)


def play(notes: Path, target: Path, gain: float, hall: dict) -> None:
    """Writes the sound of a MIDI file, with everything that rings on."""
    calls = library()
    settings = {"synth.gain": gain, "audio.file.name": str(target)} | hall
    with Font.lent() as font, synthesizer(settings) as synth:
        calls.fluid_synth_add_sfont(synth, font)
        player = calls.new_fluid_player(synth)
        writer = calls.new_fluid_file_renderer(synth)
        try:
            if not writer or calls.fluid_player_add(player, str(notes).encode()) != 0:
                raise MediaError(f"cannot play {notes.name}")
            calls.fluid_player_play(player)
            while calls.fluid_player_get_status(player) == PLAYING:
                if children.is_over or calls.fluid_file_renderer_process_block(writer) != 0:
                    raise MediaError(f"{target.name} was not written to its end")
        finally:
            if writer:
                calls.delete_fluid_file_renderer(writer)
            calls.delete_fluid_player(player)
            calls.fluid_synth_remove_sfont(synth, font)
