// Commands that steer a story: its end, other blocks, variables, waits and the season.
#include "game/story/script/Interpreter.h"

namespace game {
namespace {

// A block whose callDepth_ is 50 can call nothing more. One at 49 still can, and the block it
// calls gets 50.
constexpr int DEEPEST_CALL = 50;

STORY_COMMAND("サブイベント終了", [](Interpreter& story) {
  story.Data().StoryFin();
  return Turn::NEXT_FRAME;
});

STORY_COMMAND("サブイベントジャンプ", [](Interpreter& story) {
  SubEvent::StoryData& data = story.Data();
  data.StoryFin();
  // Cleared first, so that the test after CallSubEvent sees what this jump has found and not a
  // block left by an earlier call.
  data.callStoryData_ = nullptr;
  story.Scene().CallSubEvent(data, story.Node());
  // A jump keeps the depth where a call adds one, so blocks that jump to each other in turn don't
  // run into DEEPEST_CALL.
  if (data.callStoryData_) data.callStoryData_->callDepth_ = data.callDepth_;
  data.isSubEventJumpFlag_ = true;
  return Turn::NEXT_FRAME;
});

// The called block runs to its end before the next command.
STORY_COMMAND("サブイベント呼び出し", [](Interpreter& story) {
  SubEvent::StoryData& data = story.Data();
  data.callStoryData_ = nullptr;
  if (data.callDepth_ >= DEEPEST_CALL) {
    LogError("{0} calls {1}, which calls it again without end", data.eventName_, story.Text());
    return Turn::NEXT_FRAME;
  }
  story.Scene().CallSubEvent(data, story.Node());
  if (!data.callStoryData_) return Turn::NEXT_FRAME;
  // Set before the block starts, because its own calls are measured against this depth.
  data.callStoryData_->callDepth_ = data.callDepth_ + 1;
  story.WaitFor(story.Scene().StartSubEvent(data.callStoryData_));
  return Turn::NEXT_FRAME;
});

// The new value travels as text in argsStr1_, numbers too.
void Store(Interpreter& story, SubEvent::MethodData& variable, std::string text) {
  variable.argsStr1_ = std::move(text);
  story.Scene().SetReferData(variable);
}

STORY_COMMAND("代入", [](Interpreter& story) {
  SubEvent::MethodData variable = story.Value(story.Attribute("変数名"));
  Store(story, variable, story.Text());
  return Turn::NOW;
});

Turn Add(Interpreter& story, int sign) {
  const std::optional<int> amount = ReadInt(story.ExchangedText());
  // An amount that is no number leaves the variable as it was.
  if (!amount) return Turn::NEXT_FRAME;
  SubEvent::MethodData variable = story.Value(story.Attribute("変数名"));
  // Added in 64 bits, because an int could overflow before the clamp: 2147483647 + 1 is 2147483648
  // here, and only then is it brought back into the range of an int.
  const std::int64_t sum = variable.ansInt1_ + static_cast<std::int64_t>(sign) * *amount;
  Store(story, variable, std::to_string(ClampToInt(sum)));
  return Turn::NEXT_FRAME;
}
STORY_COMMAND("加算", [](Interpreter& story) { return Add(story, 1); });
STORY_COMMAND("減算", [](Interpreter& story) { return Add(story, -1); });

STORY_COMMAND("季節", [](Interpreter& story) {
  // Text that is no number keeps the season that was set before.
  if (const std::optional<int> season = ReadInt(story.Text())) story.State().nowSeasonID_ = *season;
  return Turn::NOW;
});

// In tenths of a second; a tap ends it early.
class TimedWait : public StoryCommand {
  Turn Run(Interpreter& story) override {
    SubEvent& scene = story.Scene();
    if (!m_IsStarted) {
      if (scene.CheckSkip() || scene.CheckHighSpeedAuto()) return Turn::NOW;
      // "15" gives 1.5 seconds. The countdown starts with the next run, so this frame isn't taken
      // off.
      m_Rest = Interpreter::Decimal(story.Text()) / 10;
      m_IsStarted = true;
      return Turn::AGAIN;
    }
    m_Rest -= scene.GetTime(1, true);
    if (!scene.CheckNextButton(false, SubEvent::AUTO_TIMER) && m_Rest > 0) return Turn::AGAIN;
    // The tap that ended the wait is used up here, so that the next command doesn't take it for
    // its own.
    scene.isPush_ = false;
    return Turn::NEXT_FRAME;
  }

  bool m_IsStarted = false;
  float m_Rest = 0;
};
STORY_COMMAND_CLASS("時間待ち", TimedWait);

}  // namespace
}  // namespace game
