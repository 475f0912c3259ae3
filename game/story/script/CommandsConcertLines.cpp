// What people say during a concert: it appears in time with the performance and goes by itself.
#include "game/story/script/MessageCommand.h"
#include "game/story/script/TimedCommand.h"
#include "game/story/stage/StoryBoxWindowManager.h"
#include "game/story/stage/StoryHelpWindowManager.h"
#include "game/story/stage/StoryTalkWindowManager.h"

namespace game {
namespace {

// A missing attribute counts as 0 seconds; one that is there is evaluated, not merely parsed.
float Seconds(Interpreter& story, const char* key) {
  return story.Has(key) ? story.Value(story.Attribute(key)).ansFloat1_ : 0;
}

// Holds MessageCommand::Run back until the start time has come. From then on the base runs the
// line, while GoesOn lets the clocks decide when it ends.
class ConcertLine : public MessageCommand {
 public:
  Turn Run(Interpreter& story) override {
    // The start time is evaluated once, on the first turn, and not again while waiting.
    if (!m_IsTimeKnown) {
      m_IsTimeKnown = true;
      m_Start = {Seconds(story, "開始時間"), Seconds(story, "開始BGM時間")};
    }
    // Once begun, a line stays begun: the start time is not asked again, even if a clock were to
    // be reset.
    m_HasBegun = m_HasBegun || m_Start.HasCome(story, MusicPlace::Of::STORY);
    return m_HasBegun ? MessageCommand::Run(story) : Turn::AGAIN;
  }

 protected:
  explicit ConcertLine(Voices voices) : m_Voices(voices) { m_IsInConcert = true; }

 private:
  bool Prepare(Interpreter& story) override {
    // Each end fills only one of the two clocks, concert time or music time, so that GoesOn can
    // demand both.
    m_End = {Seconds(story, "コンサート時間待ち"), 0};
    m_MusicEnd = {0, Seconds(story, "BGM時間待ち")};
    story.Scene().talkWindowManager_->SetLineSec(Seconds(story, "表示時間"));
    return Divide(story, m_Voices);
  }
  void Open(Interpreter& story) override {
    story.Scene().talkWindowManager_->SetActive();
    ShowPage(story);
  }
  void ShowPage(Interpreter& story) override {
    story.Scene().talkWindowManager_->SetClearMessage();
    story.Scene().talkWindowManager_->SetTalkText(Page().text);
  }
  // Presses do not turn the page, as the line has to keep pace with the performance.
  bool TakesInput() const override { return false; }
  bool GoesOn(Interpreter& story) override {
    return m_End.HasCome(story, MusicPlace::Of::STORY) && m_MusicEnd.HasCome(story, MusicPlace::Of::STORY);
  }

  Voices m_Voices;
  bool m_IsTimeKnown = false, m_HasBegun = false;
  StartTime m_Start, m_End, m_MusicEnd;
};

struct SpokenLine : ConcertLine {
  SpokenLine() : ConcertLine(Voices::BY_TEXT) {}
};
struct QuotedLine : ConcertLine {
  QuotedLine() : ConcertLine(Voices::QUOTED) {}
};
STORY_COMMAND_CLASS("ＣＯＮセリフ表示", SpokenLine);
STORY_COMMAND_CLASS("ＣＯＮ音声引用", QuotedLine);

struct CloseLine : TimedPlainCommand {
  CloseLine() : TimedPlainCommand("ウィンドウ消去") {}
};
STORY_COMMAND_CLASS("ＣＯＮセリフ消去", CloseLine);

}  // namespace
}  // namespace game
