// Runs a script: each time a command has finished, the first node that has work to do becomes the next one.
//
// A command is a function, when it does its work at once, or a class, when it goes on over frames. It is
// named by its tag where it is written (Commands*.cpp):
//
//   STORY_COMMAND("季節", [](Interpreter& story) {
//     story.State().nowSeasonID_ = story.Number(story.Text());
//     return Turn::NEXT_FRAME;
//   });
//
//   class WaitTime : public StoryCommand {
//     Turn Run(Interpreter& story) override {  // once a frame, until it says that it is done
//       m_Time += story.Scene().GetTime(1, true);
//       return m_Time < m_End ? Turn::AGAIN : Turn::NEXT_FRAME;
//     }
//   };
//   STORY_COMMAND_CLASS("時間待ち", WaitTime);
//
// A tag that names no command is done at once.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "game/story/StorySubEvent.h"
#include "game/story/SubEvent.h"
#include "game/story/script/ConditionData.h"
#include "game/story/script/StoryTree.h"

namespace game {

class Interpreter;

// How a command's turn ends.
enum class Turn {
  NOW,         // done; the next command runs in this frame
  NEXT_FRAME,  // done; the next command runs in the next frame
  AGAIN,       // goes on in the next frame
  AGAIN_NOW,   // goes on at once
};

class StoryCommand {
 public:
  virtual ~StoryCommand() = default;
  virtual Turn Run(Interpreter& story) = 0;
};

class Interpreter {
 public:
  explicit Interpreter(std::shared_ptr<SubEvent::StoryData> data);

  static engine::Step Proc(std::shared_ptr<SubEvent::StoryData> data);  // from the first tag to the last

  // --- What commands use ---

  SubEvent& Scene() const { return *m_Data->scene_; }
  StorySubEvent& Host() const { return *Scene().parent_; }
  StorySubEvent::ConditionData& State() const { return *Host().conditionData_; }
  StorySubEvent::SkipStackData& SkipStack() const { return State().skipStackData_; }
  SubEvent::StoryData& Data() const { return *m_Data; }
  SubEvent::child& Node() const { return *m_Active; }

  const std::string& Text() const { return m_Active->Attribute_.text; }
  bool Has(const std::string& key) const { return m_Active->Attribute_.Find(key) != nullptr; }
  // An attribute as written, and through the table of words; what stands for it when it is absent.
  std::string Attribute(const std::string& key, std::string_view absent = "") const;
  std::string Exchanged(const std::string& key, std::string_view absent = "") const;
  std::string ExchangedText() const { return Scene().Exchange(Text()); }
  // Numbers: through the table of words; 0 when it is none, the last argument when the attribute is absent.
  static int Number(std::string_view text);
  static float Decimal(std::string_view text);
  int Number(const std::string& key, int absent) const;
  float Decimal(const std::string& key, float absent) const;
  // A value with functions, parameters and variables resolved.
  SubEvent::MethodData Value(std::string text) const;

  // The routine waits on `step` before it asks the command again, or goes on when the command is done.
  void WaitFor(engine::Step step) { m_Wait = std::move(step); }
  // The same, for a command that needs the reader while he skips: the stage becomes what the skipped part
  // would have left, and shows; blurred when a window is to lie over it.
  void StopSkip(bool isBlurred = false);
  // One shot is done without costing a frame while the reader skips.
  Turn Done() const { return Scene().CheckSkip() ? Turn::NOW : Turn::NEXT_FRAME; }

  // --- What one command leaves to a later one ---

  int recorded_voice_id = -1;  // for the next message; -1 for none
  bool bNovelNext = false;     // a block of a novel has shown its first message

 private:
  engine::Step Run();
  engine::Step RunTag(int index);
  void ShowBase(const SubEvent::Tag& tag);
  bool IsNewFacePending();
  Turn RunCommand(StoryCommand& command);
  Turn GiveUp(const std::exception& error);
  void Finish();
  void ServeBackKey();

  std::shared_ptr<SubEvent::StoryData> m_Data;
  SubEvent::child* m_Active = nullptr;
  std::optional<engine::Step> m_Wait;
};

namespace detail {
using CommandMaker = std::function<std::unique_ptr<StoryCommand>()>;
bool RegisterCommand(const char* name, CommandMaker make);
bool RegisterCommand(const char* name, Turn (*run)(Interpreter&));
const CommandMaker* FindCommand(std::string_view name);  // null for a name without a command
}  // namespace detail

#define STORY_JOIN_(a, b) a##b
#define STORY_JOIN(a, b) STORY_JOIN_(a, b)
#define STORY_COMMAND(name, ...)                                         \
  [[maybe_unused]] static const bool STORY_JOIN(command_, __COUNTER__) = \
      ::game::detail::RegisterCommand(name, __VA_ARGS__)
#define STORY_COMMAND_CLASS(name, Class)                                                                  \
  [[maybe_unused]] static const bool STORY_JOIN(command_, __COUNTER__) = ::game::detail::RegisterCommand( \
      name, [] { return std::unique_ptr<::game::StoryCommand>(std::make_unique<Class>()); })

}  // namespace game
