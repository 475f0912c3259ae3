// What is heard under the lines of the stories: music, or a sound of the place that lasts. Longer silence is
// a mistake, unless a comment that begins with 安靜 says that it is meant. Walks and concerts have music of
// their own.
#pragma once

#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "game/story/script/StoryTree.h"
#include "sample/check/Report.h"
#include "sample/check/StoryFile.h"

namespace sample {

class SoundCheck {
 public:
  SoundCheck(Report& report, const std::vector<StoryFile>& files) : m_Report(report), m_Files(files) {}

  void Listen();
  int Lines() const { return m_Lines; }
  int LinesWithMusic() const { return m_LinesWithMusic; }

 private:
  using Node = game::SubEvent::child;
  static constexpr float SILENT = -100;  // all levels are in decibels below full scale

  struct Heard {
    float music = SILENT;
    bool isMusicPaused = false;
    std::array<float, 2> places = {SILENT, SILENT};
    int silentLines = 0;    // up to here
    int lastSoundLine = 0;  // before them
    bool hasLeft = false;   // for another block, or for good

    auto operator<=>(const Heard&) const = default;
    float Music() const { return isMusicPaused ? SILENT : music; }
    float Loudest() const;
    bool IsQuieterThan(const Heard& other) const;
  };

  bool IsOnlyCalled(const std::string& block) const;
  void ReadBlock(const std::string& block, Heard& heard);
  void ReadNodes(const StoryFile& file, const std::vector<std::unique_ptr<Node>>& nodes, Heard& heard);
  void ReadNode(const StoryFile& file, const Node& node, Heard& heard);
  void ReadLines(const StoryFile& file, const Node& node, Heard& heard);
  float RecordingLevel(const std::string& sound);

  Report& m_Report;
  const std::vector<StoryFile>& m_Files;
  std::map<std::string, float> m_Levels;  // of recordings
  // What is heard at the end of each block, by what was heard before it.
  std::map<std::string, std::map<Heard, Heard>> m_Read;
  int m_Lines = 0, m_LinesWithMusic = 0;
};

}  // namespace sample
