"""Music, effects and voices: scores in ABC notation and sox commands become 48,000 Hz FLAC.

NAME-intro.abc and NAME-loop.abc make NAME and NAME-loop, which follow each other without a gap: the loop begins with
what still rings of its end. Any other score plays once. The pieces of a battle come apart into their voices as well.
"""

import functools
import math
import re
import shlex
import shutil
from pathlib import Path

import synthesizer
from job import SOURCE, Job, MediaError, children, run, working
from synthesizer import RATE

SHIPPED = SOURCE / "content/music"
SAMPLE = SOURCE / "sample/music"
VERSION = "4"
VERSION_ONCE = "5"  # of pieces and calls that do not repeat

SEED = "motif"  # what all pieces grow from; it is not played
PHRASES = "phrases"  # effects that instruments play, in one score
SHIPPED_MUSIC = ["BGM001"]
SHIPPED_EFFECTS = ["SESY0001", "SESY0056", "SESY0057", "SESY0058", "SESY0060", "SESY0062"]

LOUDNESS = -18.0  # of every piece, in LUFS
HIGHEST_PEAK = -1.0  # in decibels
SEAM = 2400  # samples
VOICE_GAIN = 3.8  # the phrases are balanced against one another in their score
HALL = {"synth.chorus.active": 0, "synth.reverb.room-size": 0.6, "synth.reverb.damp": 0.25, "synth.reverb.width": 0.8}

STEMS = ["Vn1", "Vn2", "Vla", "Vc", "Cb", "Fl", "Ob", "Cl", "Bsn", "Tp", "Hr", "Tb", "Tu", "Pf"]

# The title calls a number and answers with one of the next three. They are shared out among the characters 0 to 9, who
# play them in the key of the title's music and as loud as that.
TITLE_CALLS = [13806, 8556, 14190, 14342, 8972, 9294, 12923, 13071, 13219, 14683, 9602, 15059, 15441, 15802, 13367,
               17666, 17894]
GREETING, JOY = 1, 2
TITLE_PHRASES = [GREETING, JOY, GREETING, JOY]
TITLE_KEY = 3  # half steps above that of the phrases
STORY_VOICES = {267: 2000 + JOY}


def jobs():
    scores = {file.stem: file for folder in (SHIPPED, SAMPLE) for file in sorted(folder.glob("*.abc"))}
    voices = scores.pop("voices")
    phrases = scores.pop(PHRASES)
    scores.pop(SEED, None)
    for name, score in scores.items():
        if name.endswith("-intro"):
            continue
        piece = name.removesuffix("-loop")
        if piece == name:
            yield Job(asset(name), functools.partial(make_single, score), [score], VERSION_ONCE)
            continue
        outputs = [asset(piece), asset(name)]
        if piece in SHIPPED_MUSIC:
            outputs += [f"content/Sound/Bgm/{part}.flac" for part in (piece, name)]
        if piece.startswith("HMS"):
            outputs += [asset(f"{piece}_99_all")]
            outputs += [asset(f"{piece}_{number:02}_{voice}") for number, voice in enumerate(STEMS)]
        intro = scores.get(piece + "-intro")
        if not intro:
            raise MediaError(f"{score.name} has no {piece}-intro.abc before it")
        yield Job(outputs, functools.partial(make_pair, intro, score), [intro, score], VERSION)
    yield from effect_jobs(SHIPPED / "effects.md")
    yield from effect_jobs(SAMPLE / "effects.md")
    yield from phrase_jobs(phrases)
    yield from voice_jobs(voices)


def asset(address: str) -> str:
    return f"sample/assets/{address}.flac"


# --- Music ---


def play(score: Path, target: Path, number: int = 1, gain: float = 0.5, is_altered: bool = False) -> int:
    """Writes the sound of a score with everything that rings on, and returns the samples up to its last bar line.

    A slip is an error, but not in an altered copy: that lacks voices, or its lines have other numbers."""
    notes, readable = target.with_suffix(".mid"), target.with_suffix(".abc")
    # Newer versions of abc2midi pass over [I:MIDI=first MIDI=second].
    readable.write_text(score.read_text("utf-8-sig").replace(" MIDI=", "][I:MIDI=").replace("I:MIDI=", "I:MIDI "))
    command = ["abc2midi", readable, number, "-o", notes]
    # A fermata makes its bar too long, so bars are counted without any. With them, it may part the voices.
    said = run([*command, "-NFER"]) + re.sub(rb".* Bar .*", b"", run(command))
    # Where a repeat has no beginning, it says what it assumes or puts there.
    slip = re.search(r"(?:Error|Warning) in line-char (\d+)-\d+ : (?!Assuming|replacing)(.*)",
                     said.decode("utf-8", "replace"))
    if slip and not is_altered:
        raise MediaError(f"{score.name}:{slip[1]}: {slip[2]}")
    synthesizer.play(notes, target, gain, HALL if score.name.startswith(("BGM", "story")) else {})
    return round(length_of(notes.read_bytes()) * RATE)


def length_of(midi: bytes) -> float:
    """The seconds up to the last whole eighth: abc2midi ends tracks a moment late, that of the tempo even more."""
    beat = int.from_bytes(midi[12:14], "big")
    tempos = [(0, 500000)]
    end = 0
    place = 14
    while place < len(midi):
        following = place + 8 + int.from_bytes(midi[place + 4:place + 8], "big")
        time = 0
        place += 8
        status = 0
        plays = False
        while place < following:
            wait, place = variable_number(midi, place)
            time += wait
            if midi[place] & 0x80:
                status = midi[place]
                place += 1
            if status in (0xFF, 0xF0, 0xF7):
                kind = midi[place]
                size, place = variable_number(midi, place + (status == 0xFF))
                if status == 0xFF and kind == 0x51:
                    tempos.append((time, int.from_bytes(midi[place:place + 3], "big")))
                place += size
            else:
                place += 1 if status >> 4 in (0xC, 0xD) else 2
                plays = plays or status >> 4 == 9
        end = max(end, time * plays)
    end -= end % (beat // 2)
    tempos = sorted((tempo for tempo in tempos if tempo[0] < end), key=lambda tempo: tempo[0]) + [(end, 0)]
    return sum((after[0] - now[0]) * now[1] for now, after in zip(tempos, tempos[1:])) / beat / 1e6


def variable_number(midi: bytes, place: int) -> tuple:
    value = 0
    while True:
        value = value << 7 | midi[place] & 0x7F
        place += 1
        if midi[place - 1] < 0x80:
            return value, place


def levels(sound: Path) -> tuple:
    """Loudness in LUFS, ungated, and the highest peak in decibels."""
    # The two filters of the standard's weighting, at 48,000 Hz.
    ear = ["biquad", 1.53512485958697, -2.69169618940638, 1.19839281085285, 1, -1.69065929318241, 0.73248077421585,
           "biquad", 1, -2, 1, 1, -1.99004745483398, 0.99007225036621]
    weighted = statistics(sound, ear)["RMS lev dB"][1:]
    power = sum(10 ** (level / 10) for level in weighted)
    return 10 * math.log10(max(power, 1e-10)) - 0.691, statistics(sound, [])["Pk lev dB"][0]


def statistics(sound: Path, filters: list) -> dict:
    # A quiet copy: what the filters lift above full level would be cut.
    command = ["sox", "-v", "0.25", sound, "-n", *filters, "stats"]
    done = children.run([str(word) for word in command])
    done.check_returncode()
    rows = {}
    for line in done.stderr.decode().splitlines():
        name, values = line[:10].strip(), line[10:].split()
        if name.endswith("dB"):
            rows[name] = [float(value) + 12.0412 for value in values]
    return rows


def gain_for(sound: Path) -> float:
    loudness, peak = levels(sound)
    return min(LOUDNESS - loudness, HIGHEST_PEAK - peak)


def finish(source: Path, target: Path, gain: float, *effects: object) -> None:
    run(["sox", "-D", source, "-b", 16, target, *effects, "gain", f"{gain:.2f}"])


def wrap(sound: Path, length: int) -> Path:
    """Cuts a loop at its last bar line and lays what rings on over its beginning."""
    body, rest, loop = (sound.with_suffix(ending) for ending in (".body.wav", ".rest.wav", ".loop.wav"))
    run(["sox", sound, body, "pad", "0s", f"{length}s", "trim", "0s", f"{length}s"])
    run(["sox", sound, rest, "trim", f"{length}s", f"{length}s"])
    run(["sox", "-m", "-v", 1, body, "-v", 1, rest, loop])
    return loop


def lead_in(intro: Path, length: int, loop: Path, loop_length: int) -> Path:
    """Cuts an intro at its last bar line. Its last moment passes into that of the loop, from which the loop's first
    sample follows; both ring with the same chord."""
    own, following, joined = (intro.with_suffix(ending) for ending in (".own.wav", ".next.wav", ".joined.wav"))
    run(["sox", intro, own, "trim", "0s", f"{length}s", "fade", "t", 0, f"{length}s", f"{SEAM}s"])
    run(["sox", loop, following, "trim", f"{loop_length - SEAM}s", "fade", "t", f"{SEAM}s", "pad", f"{length - SEAM}s"])
    run(["sox", "-m", "-v", 1, own, "-v", 1, following, joined])
    return joined


def closing(silence: float) -> list:
    """Ends a sound where it falls below so many per cent of full level."""
    return ["reverse", "silence", 1, 0.01, f"{silence:.4g}%", "fade", 0.2, "reverse"]


def finish_once(raw: Path, target: Path, silence: float) -> None:
    """For what plays once: it rings on until it is silent at the loudness that it is heard with."""
    whole = target.with_suffix(".whole.wav")
    run(["sox", raw, whole, *closing(silence)])
    gain = gain_for(whole)
    finish(raw, target, gain, *closing(silence / 10 ** (gain / 20)))


def make_single(score: Path, target: Path) -> None:
    raw = target.with_suffix(".raw.wav")
    play(score, raw)
    finish_once(raw, target, 0.2)


def make_pair(intro_score: Path, loop_score: Path, intro: Path, loop: Path, *more: Path) -> None:
    raw = loop.with_suffix(".raw.wav")
    length = play(loop_score, raw)
    whole = wrap(raw, length)
    gain = gain_for(whole)
    finish(whole, loop, gain)

    raw = intro.with_suffix(".raw.wav")
    finish(lead_in(raw, play(intro_score, raw), whole, length), intro, gain)

    copies = [target for target in more if target.name in (intro.name, loop.name)]
    for target in copies:
        shutil.copyfile(intro if target.name == intro.name else loop, target)
    stems = [target for target in more if target not in copies]
    if stems:
        shutil.copyfile(loop, stems.pop(0))
        with working(4) as workers:
            list(workers.map(functools.partial(make_stem, loop_score, length, gain), STEMS, stems))


def make_stem(score: Path, length: int, gain: float, voice: str, target: Path) -> None:
    part = target.with_name(score.name)
    lines = score.read_text().splitlines(keepends=True)
    part.write_text("".join(line for line in lines if not line.startswith("[") or line.startswith(f"[V:{voice}]")))
    raw = target.with_suffix(".raw.wav")
    play(part, raw, is_altered=True)
    finish(wrap(raw, length), target, gain)


# --- Voices ---


def numbers_in(score: Path) -> list:
    return [int(number) for number in re.findall(r"^X:\s*(\d+)", score.read_text(), re.MULTILINE)]


def voice_jobs(score: Path):
    numbers = numbers_in(score)
    outputs = {number: [asset(f"sys_voice/{number:08}")] for number in numbers}
    for number, phrase in STORY_VOICES.items():
        outputs[phrase].append(asset(f"story_voice_{number:08}"))
    for number, targets in outputs.items():
        yield Job(targets, functools.partial(make_voice, score, number), [score], f"{VERSION} {number}")
    calls = {}
    for index, call in enumerate(TITLE_CALLS):
        for step, phrase in enumerate(TITLE_PHRASES):
            name = f"content/Sound/sys_voice/{call + step:08}.flac"
            calls.setdefault(index % 10 * 1000 + phrase, []).append(name)
    for number, targets in calls.items():
        recipe = f"{VERSION_ONCE} {number} {TITLE_KEY}"
        yield Job(targets, functools.partial(make_title_call, score, number), [score], recipe)


def make_voice(score: Path, number: int, target: Path, *copies: Path) -> None:
    raw = target.with_suffix(".raw.wav")
    play(score, raw, number, VOICE_GAIN)
    finish(raw, target, 0, *closing(0.5))
    for copy in copies:
        shutil.copyfile(target, copy)


def make_title_call(score: Path, number: int, target: Path, *copies: Path) -> None:
    tuned = target.with_name(score.name)
    tuned.write_text(re.sub(r"(?m)^K:.*$", rf"\g<0>\n%%MIDI transpose {TITLE_KEY}", score.read_text()))
    raw = target.with_suffix(".raw.wav")
    play(tuned, raw, number, is_altered=True)
    finish_once(raw, target, 0.5)
    for copy in copies:
        shutil.copyfile(target, copy)


# --- Effects ---


def effect_jobs(source: Path):
    for number, line in enumerate(source.read_text().splitlines(), 1):
        if not line.startswith("sox "):
            continue
        place = f"{source.relative_to(SOURCE)}:{number}"
        written = re.search(r"\b(SESY\d{4})\.wav\b", line)
        if not written:
            raise MediaError(f"{place}: the line writes no SESY and four digits")
        name = written[1]
        outputs = [asset(name)]
        if name in SHIPPED_EFFECTS:
            outputs.append(f"content/Sound/Se/{name}.flac")
        yield Job(outputs, functools.partial(make_effect, line, name, place), [], f"{VERSION} {line}")


def phrase_jobs(score: Path):
    for number in numbers_in(score):
        yield Job(asset(f"SESY{number:04}"), functools.partial(make_voice, score, number), [score], f"{VERSION} {number}")


def make_effect(line: str, name: str, place: str, target: Path, *copies: Path) -> None:
    words = ["sox", "-D"]
    try:
        for word in shlex.split(line)[1:]:
            if word.startswith("|sox "):
                # sox would hand this to a shell; its sound goes through a file instead.
                layer = target.with_name(f"layer-{len(words)}.sox")
                run([layer if part == "-p" else part for part in shlex.split(word[1:])])
                word = layer
            words.append(target if word == f"{name}.wav" else word)
        run(words)
    except (MediaError, ValueError) as error:
        raise MediaError(f"{place}: {error}") from None
    for copy in copies:
        shutil.copyfile(target, copy)
