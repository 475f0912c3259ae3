// The command that lets the reader pick a character. It ends a skip.
#include "game/frame/Root.h"
#include "game/story/script/Interpreter.h"

namespace game {
namespace {

// Runs the choice in three phases: it stops a skip, starts the selection and has the interpreter
// wait for it, then writes the result into a script variable. NOTE reads selectCharaID_, so it
// must come after the selection step.
class PickCharacter : public StoryCommand {
  Turn Run(Interpreter& story) override {
    SubEvent& scene = story.Scene();
    switch (m_Phase) {
      case Phase::START:
        m_Phase = Phase::ASK;
        if (scene.CheckSkip()) story.StopSkip();
        return Turn::AGAIN_NOW;
      case Phase::ASK:
        Root::Get()->FadeActive(false);
        story.WaitFor(scene.StoryCharaSelectStep(story.ExchangedText(), story.Exchanged("条件数")));
        m_Phase = Phase::NOTE;
        return Turn::AGAIN_NOW;
      case Phase::NOTE:
        break;
    }
    SubEvent::MethodData variable = story.Value(story.Exchanged("結果変数名"));
    // The number is stored as text: character 12 becomes "12".
    variable.argsStr1_ = std::to_string(scene.selectCharaID_);
    scene.SetReferData(variable);
    return Turn::NOW;
  }

  enum class Phase { START, ASK, NOTE };
  Phase m_Phase = Phase::START;
};
STORY_COMMAND_CLASS("人物選択", PickCharacter);

}  // namespace
}  // namespace game
