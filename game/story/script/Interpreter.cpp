/*
 * Drives a story as a coroutine: it goes through the tags in order and, within a tag, looks up and
 * runs one command after another. The table of commands is filled by the registration macros
 * before any story runs. A command's Turn decides whether it is asked again and whether a frame
 * passes first; a step left through WaitFor is awaited in between. Commands read their attributes
 * through the methods at the end, which work on the active node, so they need a command to be
 * running.
 */
#include "game/story/script/Interpreter.h"

#include <unordered_map>

#include "engine/base/Clock.h"
#include "engine/scene/Node.h"
#include "game/assets/Sound.h"
#include "game/story/stage/StorySelectWindowManager.h"
#include "game/util/ScreenPoints.h"

namespace game {

namespace detail {
namespace {

using CommandTable = std::unordered_map<std::string, CommandMaker, engine::TextHash, std::equal_to<>>;

CommandTable& Commands() {
  // Registrations run while static objects are set up, in no fixed order between source files. A
  // local static exists as soon as the first of them asks for it.
  static CommandTable commands;
  return commands;
}

// Commands that do their work at once.
class FunctionCommand : public StoryCommand {
 public:
  using Function = Turn (*)(Interpreter&);
  explicit FunctionCommand(Function run) : m_Run(run) {}
  Turn Run(Interpreter& story) override { return m_Run(story); }

 private:
  Function m_Run;
};

}  // namespace

bool RegisterCommand(const char* name, CommandMaker make) {
  // The first command of a name stays; a second one changes nothing and gets false.
  return Commands().emplace(name, std::move(make)).second;
}

bool RegisterCommand(const char* name, Turn (*run)(Interpreter&)) {
  // The table stores makers, so a plain function is wrapped, and each use of a tag gets a fresh
  // object whose members start anew.
  return RegisterCommand(
      name, [run]() -> std::unique_ptr<StoryCommand> { return std::make_unique<FunctionCommand>(run); });
}

const CommandMaker* FindCommand(std::string_view name) {
  const auto place = Commands().find(name);
  return place == Commands().end() ? nullptr : &place->second;
}

}  // namespace detail

Interpreter::Interpreter(std::shared_ptr<SubEvent::StoryData> data) : m_Data(std::move(data)) {}

engine::Step Interpreter::Proc(std::shared_ptr<SubEvent::StoryData> data) {
  // The interpreter lives in this coroutine's frame, so it outlasts the steps that Run waits on.
  Interpreter story(std::move(data));
  co_await story.Run();
}

engine::Step Interpreter::Run() {
  for (int index = 0; index < static_cast<int>(m_Data->tags_.size()); ++index) {
    if (m_Data->CheckFin()) co_return;
    if (m_Data->IsRun(*m_Data->tags_[index])) co_await RunTag(index);
  }
}

// Finds and runs one command after the other, until nothing is left to do.
engine::Step Interpreter::RunTag(int index) {
  SubEvent::Tag& tag = *m_Data->tags_[index];
  m_Data->tagIdx_ = index;
  // Neither value may reach over into the next tag.
  recorded_voice_id = -1;
  bNovelNext = false;
  ShowBase(tag);

  std::unique_ptr<StoryCommand> command;
  std::int64_t served = -1;  // the frame whose back key has been looked at
  for (;;) {
    // Several commands can run in one frame. Without this check a single key press would be served
    // again for each of them, and could close what it had just opened.
    if (served != engine::clock::FrameNumber()) {
      if (Scene().TakeDebugReplay()) co_await Scene().StartEffect(0);
      // Read after the wait above, which may have ended in a later frame.
      served = engine::clock::FrameNumber();
      ServeBackKey();
    }
    if (m_Data->CheckFin()) break;
    // A command that goes on keeps its object, and with it its progress; a new node is looked for
    // only after the last one finished.
    if (!command) {
      m_Active = SubEvent::child::SearchSiblings(tag.child_, tag.searchedTo_);
      if (!m_Active) break;
      m_Active->scene_ = m_Data->scene_;
      if (IsNewFacePending()) {
        co_await engine::NextFrame();
        if (m_Data->CheckFin()) break;
      }
      if (m_Active->Attribute_.name == "顔表示" && !Scene().CheckSkip()) m_Data->setNewFaceFlag_ = true;
      const detail::CommandMaker* make = detail::FindCommand(m_Active->Attribute_.name);
      // Finished without a frame passing, so unknown tags do not slow the story.
      if (!make) {
        Finish();
        continue;
      }
      command = (*make)();
    }

    Scene().activeTagName_.clear();
    Turn turn = RunCommand(*command);
    if (m_Wait) {
      // Taken out and cleared before waiting, or the next turn would find the same step again.
      engine::Step wait = std::move(*m_Wait);
      m_Wait.reset();
      const std::int64_t frame = engine::clock::FrameNumber();
      try {
        co_await std::move(wait);
      } catch (const std::exception& error) {
        // A wait that fails ends its command, whatever Turn it had returned.
        turn = GiveUp(error);
      }
      // A wait that ends at once must not ask its command again and again in one frame.
      if (turn == Turn::AGAIN && frame == engine::clock::FrameNumber()) co_await engine::NextFrame();
      // The wait has already let time pass, so the command is asked again directly. One that is
      // done falls through and is finished below.
      if (turn == Turn::AGAIN || turn == Turn::AGAIN_NOW) continue;
    }
    if (turn == Turn::NOW || turn == Turn::NEXT_FRAME) {
      // The object goes before its node is marked as finished.
      command.reset();
      Finish();
    }
    // AGAIN_NOW and NOW go round the loop without giving up the frame.
    if (turn == Turn::NEXT_FRAME || turn == Turn::AGAIN) co_await engine::NextFrame();
  }
  m_Active = nullptr;
}

void Interpreter::Finish() {
  // Marks the node as worked off, so that the next search passes it.
  m_Active->isWorkEnd_ = true;
  ++Scene().procID_;
}

Turn Interpreter::RunCommand(StoryCommand& command) {
  try {
    return command.Run(*this);
  } catch (const std::exception& error) {
    return GiveUp(error);
  }
}

// One broken command must not leave the reader before a stage that never goes on.
Turn Interpreter::GiveUp(const std::exception& error) {
  LogError("{0}: the command {1} failed: {2}", m_Data->eventName_, m_Active->Attribute_.name, error.what());
  // A step left by the failed command must not be awaited on behalf of the next one.
  m_Wait.reset();
  return Turn::NEXT_FRAME;
}

// Faces that change together are shown together: the stage takes them after the last one of a row.
bool Interpreter::IsNewFacePending() {
  // Further faces leave the flag up, so a row of them costs one frame in total, taken before the
  // first command of another kind.
  if (Scene().CheckSkip() || !m_Data->setNewFaceFlag_ || m_Active->Attribute_.name == "顔表示") return false;
  m_Data->setNewFaceFlag_ = false;
  return true;
}

void Interpreter::ShowBase(const SubEvent::Tag& tag) {
  const std::string* background = tag.Attribute_.Find("背景");
  const bool isWithout = background && *background == "なし";
  if (const Ref<engine::Node> camera = Scene().Find("Camera/BackCamera")) camera->SetActive(true);
  if (const Ref<engine::Node> base = Scene().Find("BaseCanvas/MiddleMiddle/BaseBlack"))
    base->SetActive(!isWithout || m_Data->isBlackBaseFlag_);
}

void Interpreter::ServeBackKey() {
  if (!Util::IsPressEscape()) return;
  SubEvent& scene = Scene();
  const auto isShown = [&](std::string_view button) {
    const Ref<engine::Node> node =
        scene.Find(Format("FrontCanvas/safe_area/BottomRight/Menu/{0}/button", button));
    return node && node->ActiveInTree();
  };
  // The order decides what one press does: an open dialog, back log or dictionary is closed first.
  // While choices are shown the key opens the back log, and only then does skipping come into
  // question.
  if (scene.IsSkipDialog()) {
    Sound* sound = Sound::Get();
    if (sound) sound->PlaySeChannel(Sound::Se::CLOSE, SubEvent::CONTROL_CHANNEL, false);
    scene.EndSkipDialog();
  } else if (scene.IsBackLog()) {
    scene.CloseBackLog();
  } else if (scene.IsDictionary()) {
    scene.CloseDictionary();
  } else if (scene.selectWindowManager_->procFlag_) {
    if (isShown("BackLogOpenButton")) scene.OpenBackLog();
  } else if (isShown("SkipButton")) {
    // The usual dialog appears unless a concert is running and the host was loaded from one.
    if (!State().concertFlag_ || !Host().isLoadFromConcert) {
      scene.SetSkipDialog();
    } else if (Host().enableConcertSkip_) {
      scene.StartSkip();
    } else {
      scene.StartRoutine(scene.ConcertFirstSkipStep());
    }
  }
}

// --- What commands read ---

std::string Interpreter::Attribute(const std::string& key, std::string_view absent) const {
  const std::string* value = m_Active->Attribute_.Find(key);
  // An attribute that is present but empty counts as present, so the default is not used.
  return value ? *value : std::string(absent);
}

std::string Interpreter::Exchanged(const std::string& key, std::string_view absent) const {
  const std::string* value = m_Active->Attribute_.Find(key);
  // The default is returned as given, without passing through the table of words.
  return value ? Scene().Exchange(*value) : std::string(absent);
}

int Interpreter::Number(std::string_view text) {
  return ReadInt(SubEvent::Exchange(text)).value_or(0);
}

float Interpreter::Decimal(std::string_view text) {
  return ReadFloat(SubEvent::Exchange(text)).value_or(0);
}

int Interpreter::Number(const std::string& key, int absent) const {
  const std::string* value = m_Active->Attribute_.Find(key);
  // The default covers a missing attribute only: with a default of 1, text that is no number still
  // gives 0.
  return value ? Number(*value) : absent;
}

float Interpreter::Decimal(const std::string& key, float absent) const {
  const std::string* value = m_Active->Attribute_.Find(key);
  return value ? Decimal(*value) : absent;
}

SubEvent::MethodData Interpreter::Value(std::string text) const {
  SubEvent::MethodData value;
  Scene().CheckTextFilter(*m_Data, std::move(text), value);
  return value;
}

}  // namespace game
