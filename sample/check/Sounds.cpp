/*
 * Follows the stories as a player would hear them and reports where too many lines pass in
 * silence. Listen starts a fresh Heard for each block where a player may begin. ReadBlock parses
 * the block, and ReadNodes and ReadNode carry that state from command to command, back into
 * ReadBlock at calls and jumps. Results are kept by block and starting state, which ends loops and
 * counts the lines of each such pair once. Loudness comes from the volumes in the scripts and, for
 * lasting sounds, from the recordings, so the master tables must be loaded.
 */
#include "sample/check/Sounds.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/SoundClip.h"
#include "engine/base/Number.h"
#include "engine/device/Files.h"
#include "game/master/MasterData.h"
#include "game/player/data/Config.h"
#include "game/story/data/MStorySeConstData.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Kinds.h"

namespace sample {
namespace {

constexpr float AUDIBLE = -31;
constexpr float MUSIC = -18;  // the build makes all pieces as loud as this
constexpr int MOST_SILENT_LINES = 4;

// The floor keeps the logarithm finite: a share of 0 gives -100, the same as SILENT, and 0.5 gives
// about -6.
float Decibels(float share) {
  return 20 * std::log10(std::max(share, 1e-5f));
}

std::string Exchanged(const std::string* value, const char* absent) {
  return value ? game::SubEvent::Exchange(*value) : absent;
}

// As loud as a new player hears it, whose volumes for music and sounds are the same.
float LevelFor(const game::SubEvent::Attribute& command, float recording) {
  // A missing volume counts as 100, an unreadable one as 0. Volume 50 takes about 6 decibels off
  // the recording, before the player's own setting takes its share.
  const float volume = engine::ReadFloat(Exchanged(command.Find("音量"), "100")).value_or(0);
  return recording + Decibels(volume / 100 * game::records::Config().se_volume_rate());
}

bool IsOneOf(std::string_view name, std::initializer_list<std::string_view> names) {
  return std::ranges::find(names, name) != names.end();
}

}  // namespace

float SoundCheck::Heard::Loudest() const {
  return std::max(Music(), std::ranges::max(places));
}

// The count of silent lines decides first, and the levels only when it is equal. With three silent
// lines on both sides, -40 is quieter than -20.
bool SoundCheck::Heard::IsQuieterThan(const Heard& other) const {
  return std::pair(silentLines, other.Loudest()) > std::pair(other.silentLines, Loudest());
}

void SoundCheck::Listen() {
  for (const StoryFile& file : m_Files) {
    for (const std::string& block : file.blocks) {
      Heard heard;
      if (!IsOnlyCalled(block)) ReadBlock(block, heard);
    }
  }
}

// Players begin with all other kinds of stories, whoever else leads there.
bool SoundCheck::IsOnlyCalled(const std::string& block) const {
  // A block of another kind than SYSTEM is always a beginning. One of that kind, or one missing
  // from the table, is passed over only if some script leads to it.
  const auto story = game::MasterData::Get()->mStorySubEventData->Get(block);
  if (story && story->subEventType_ != game::StoryType::SYSTEM) return false;
  const std::string call = ">" + block + "</サブイベント";  // or jumped to
  return std::ranges::any_of(
      m_Files, [&](const StoryFile& file) { return file.text.find(call) != std::string::npos; });
}

void SoundCheck::ReadBlock(const std::string& block, Heard& heard) {
  const auto file = std::ranges::find_if(m_Files, [&](const StoryFile& one) {
    return std::ranges::find(one.blocks, block) != one.blocks.end();
  });
  if (file == m_Files.end()) return;
  // Line numbers of the calling file mean nothing here, and would make equal states look different
  // in m_Read.
  heard.lastSoundLine = 0;
  heard.silentLines = std::min(heard.silentLines, MOST_SILENT_LINES + 1);  // or a loop would never end
  // The entry exists before the block is read. A loop that returns with the same state finds it
  // and stops there, with that state as its provisional result.
  const auto [read, isNew] = m_Read[block].try_emplace(heard, heard);
  if (!isNew) {
    heard = read->second;
    return;
  }
  game::SubEvent::StoryData data;
  data.eventName_ = block;
  game::ParseStory(data, file->text);
  for (const auto& tag : data.tags_) {
    if (!data.IsRun(*tag)) continue;
    heard.lastSoundLine = LineOf(file->text, tag->Attribute_.place_);
    ReadNodes(*file, tag->child_, heard);
    // Leaving ends this block alone. The caller goes on after a call, and ReadNode sets the flag
    // again after a jump.
    heard.hasLeft = false;
  }
  read->second = heard;
}

// Of the ways that a story may take, each begins with what was heard before the first of them. It goes on
// with the one that has been silent for longest, or ends most quietly.
void SoundCheck::ReadNodes(const StoryFile& file, const std::vector<std::unique_ptr<Node>>& nodes,
                           Heard& heard) {
  Heard before = heard;
  bool isAfterWay = false;
  for (const std::unique_ptr<Node>& node : nodes) {
    const std::string& name = node->Attribute_.name;
    const bool isOtherWay = IsOneOf(name, {"場合", "場合外", "他条件実行"});
    if (!isOtherWay) before = heard;
    Heard after = before;
    ReadNode(file, *node, after);
    // The command itself jumped or ended, so the nodes behind it are not reached.
    if (after.hasLeft && node->childlen.empty()) {
      heard = after;
      return;
    }
    if (after.hasLeft) {  // nobody who took this way hears what follows
      // If the first way has left, this becomes false, and the next way is taken without
      // comparison. If a later one has left, the result of the earlier ways stands.
      isAfterWay = isAfterWay && isOtherWay;
      continue;
    }
    if (!isOtherWay || !isAfterWay || after.IsQuieterThan(heard)) heard = after;
    isAfterWay = isOtherWay || name == "条件実行";
  }
}

void SoundCheck::ReadNode(const StoryFile& file, const Node& node, Heard& heard) {
  const game::SubEvent::Attribute& command = node.Attribute_;
  const std::string& name = command.name;
  float& place = heard.places[Exchanged(command.Find("識別ID"), "0") == "1" ? 1 : 0];
  if (name == "曲再生") {
    heard.music = LevelFor(command, MUSIC);
    heard.isMusicPaused = false;
  } else if (IsOneOf(name, {"曲停止", "ムービー再生"})) {
    heard.music = SILENT;
  } else if (IsOneOf(name, {"曲中断", "曲再開"})) {
    heard.isMusicPaused = name == "曲中断";
  } else if (name == "曲音量変更" && heard.music > SILENT) {
    heard.music = LevelFor(command, MUSIC);
  } else if (name == "ループ音再生") {
    const int id = engine::ReadInt(Exchanged(&command.text, "")).value_or(0);
    const auto sound = game::MasterData::Find(&game::MasterData::mStorySeConstData, id);
    place = sound ? LevelFor(command, RecordingLevel(sound->filename_)) : SILENT;
  } else if (name == "ループ音停止") {
    place = SILENT;
  } else if (name == "ループ音全停止") {
    heard.places.fill(SILENT);
  } else if (IsOneOf(name, {"サブイベントジャンプ", "サブイベント終了"})) {
    ReadBlock(command.text, heard);  // an end names none
    heard.hasLeft = true;
  } else if (name == "サブイベント呼び出し") {
    ReadBlock(command.text, heard);
    // The called block has put lines of its own file here, so the line of the call takes their
    // place.
    heard.lastSoundLine = LineOf(file.text, command.place_);
  } else if (!node.childlen.empty()) {
    ReadNodes(file, node.childlen, heard);
  } else if (!name.starts_with("ＣＯＮ") && name != "ＭＣ吹き出し") {
    ReadLines(file, node, heard);
  }
}

void SoundCheck::ReadLines(const StoryFile& file, const Node& node, Heard& heard) {
  const std::string& text = node.Attribute_.text;
  // Searching from the place of the command avoids an equal text further up.
  const std::size_t start = file.text.find(text, node.Attribute_.place_);
  std::string_view rest = text;
  while (!rest.empty()) {
    constexpr std::u32string_view ENDS = U"▼■▽□";
    if (ENDS.find(engine::TakeCharacter(rest)) == ENDS.npos) continue;
    const int line = LineOf(file.text, start + text.size() - rest.size());
    ++m_Lines;
    m_LinesWithMusic += heard.Music() >= AUDIBLE;
    if (heard.Loudest() >= AUDIBLE) {
      heard.silentLines = 0;
      // Only the fifth silent line is told, not the sixth, so one silence gives one report. A
      // comment excuses it if it stands after the last line with sound and no later than this one.
      heard.lastSoundLine = line;
    } else if (++heard.silentLines == MOST_SILENT_LINES + 1) {
      const bool isMeant = std::ranges::any_of(
          file.silences, [&](int silence) { return silence > heard.lastSoundLine && silence <= line; });
      if (!isMeant)
        m_Report.Add(file.path, line, "the {0}th line without music or a sound of the place",
                     heard.silentLines);
    }
  }
}

// That of its loudest moments, if there is one every other second: a clock is heard, a single drop is not.
float SoundCheck::RecordingLevel(const std::string& sound) {
  // The entry starts as SILENT, so a missing recording is reported once, however many commands
  // play it.
  const auto [level, isNew] = m_Levels.try_emplace(sound, SILENT);
  if (!isNew) return level->second;
  const std::string path = "build/media/sample/assets/" + sound + ".flac";
  const engine::SoundClipPtr clip = engine::SoundClip::Decode(engine::files::Read(path).value_or(""), path);
  if (!clip) {
    m_Report.Add(path, 0, "the build has not made this sound");
    return SILENT;
  }
  constexpr std::size_t MOMENT = engine::SOUND_RATE / 10 * 2;
  const std::vector<std::int16_t> samples = clip->Samples();
  std::vector<float> moments;
  // Takes the mean power of each full window. A remainder shorter than a window is dropped, and a
  // clip without one full window counts as silent.
  for (std::size_t start = 0; start + MOMENT <= samples.size(); start += MOMENT) {
    double power = 0;
    for (std::size_t i = start; i < start + MOMENT; ++i) power += std::pow(samples[i] / 32768.0, 2);
    moments.push_back(Decibels(static_cast<float>(std::sqrt(power / MOMENT))));
  }
  std::ranges::sort(moments, std::greater());
  // The loudest come first, and a twentieth of them is passed over: of 200 moments the one at
  // index 10 counts. With fewer than 20 it is the loudest.
  return level->second = moments.empty() ? SILENT : moments[moments.size() / 20];
}

}  // namespace sample
