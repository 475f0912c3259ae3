// Commands that ask the reader: choices and how-to pages. Both end a skip.
#include "game/frame/Root.h"
#include "game/story/cast/StoryCharacterManager.h"
#include "game/story/script/Interpreter.h"
#include "game/story/stage/StoryBackGroundManager.h"
#include "game/story/stage/StoryHowToWindowManager.h"
#include "game/story/stage/StoryScreenFilterManager.h"
#include "game/story/stage/StorySelectWindowManager.h"
#include "game/story/stage/StoryTalkWindowManager.h"

namespace game {
namespace {

constexpr float VEIL_TIME = 0.3f;

// The shared pointer is taken by value so that the data outlives every suspension of this
// coroutine; the scene reference is reached through it.
engine::Step StopSkipStep(std::shared_ptr<SubEvent::StoryData> data, bool isBlurred) {
  SubEvent& scene = *data->scene_;
  co_await data->StopSkipUpdate();
  scene.talkWindowManager_->SetNonActive(false);
  if (isBlurred) scene.selectWindowManager_->SetStageBlur(true);
  // The veil stays up until background, characters and screen transition have settled, so the fade
  // does not uncover a picture that is still changing.
  while (scene.backGroundManager_->ShouldWait() || scene.charaManager_->procFlag_ ||
         scene.screenFilterManager_->ShouldWaitScreenTrasition())
    co_await engine::NextFrame();
  for (float time = 0; time < VEIL_TIME; time += scene.GetTime(1, false)) {
    // Opacity falls from 1 towards 0: after 0.15 of the 0.3 seconds it is 0.5. The loop ends
    // before 0 is ever set, so HideSkipFade has to finish the job.
    scene.SetSkipFade(1 - time / VEIL_TIME);
    co_await engine::NextFrame();
  }
  scene.HideSkipFade();
  scene.SetSkip(false, false);
}

// A missing node reads as an empty string, so callers may pass the result of FindChild unchecked.
std::string TrimmedText(const SubEvent::child* node) {
  return node ? std::string(engine::TrimBlanks(node->Attribute_.text)) : "";
}

// Looks at direct children only and returns the first match or null. The node keeps ownership of
// what is returned.
const SubEvent::child* FindChild(const SubEvent::child& node, std::string_view name) {
  for (const auto& child : node.childlen)
    if (child->Attribute_.name == name) return child.get();
  return nullptr;
}

// START reads the options and decides whether the choice may be passed over, SHOW opens the
// window, and WAIT polls it until the reader has chosen. Take records the result on either path.
class Choice : public StoryCommand {
  Turn Run(Interpreter& story) override {
    SubEvent& scene = story.Scene();
    SubEvent::StorySelectWindowManager& window = *scene.selectWindowManager_;
    switch (m_Phase) {
      case Phase::START: {
        ReadCases(story);
        // Only "選択肢実行" can be passed during a skip, and only with the flag set. "スキップ不可選択肢実行"
        // stops the skip whenever it has options.
        const bool mayPass = story.Node().Attribute_.name == "選択肢実行" && story.State().isDialogSkipFlag_;
        // A choice without options is passed even when nobody skips, since no button could end it.
        // Passing takes option 0 and logs it with an empty question.
        if (m_Options.empty() || (scene.CheckSkip() && mayPass)) {
          m_Question.clear();
          Take(story, 0);
          return Turn::NOW;
        }
        // The phase moves on before the skip is stopped, because a second pass through START would
        // append every option again.
        m_Phase = Phase::SHOW;
        if (scene.CheckSkip()) story.StopSkip(true);
        return Turn::AGAIN_NOW;
      }
      case Phase::SHOW:
        Root::Get()->FadeActive(false);
        scene.talkWindowManager_->SetNonActive(false);
        window.SetStageBlur(true);
        window.StartProc(story.Node(), m_Options);
        m_Phase = Phase::WAIT;
        return Turn::AGAIN;
      case Phase::WAIT:
        scene.activeTagName_ = story.Node().Attribute_.name;
        if (window.procFlag_) return Turn::AGAIN;
        // The button number is read only after procFlag_ has dropped, when the window has
        // finished.
        Take(story, scene.selectButtonNo_);
        // If the front blur of the screen filter is on, the blur stays.
        if (!scene.screenFilterManager_->IsFrontBlurOn()) window.SetStageBlur(false);
        return Turn::NEXT_FRAME;
    }
    return Turn::NOW;
  }

  // Children other than "場合" are ignored. A "場合" without a "選択肢" still adds an entry, so the
  // numbers of the options after it do not shift.
  void ReadCases(Interpreter& story) {
    m_Question = TrimmedText(FindChild(story.Node(), "質問"));
    for (const auto& option : story.Node().childlen) {
      if (option->Attribute_.name != "場合") continue;
      const std::string written = engine::ReplaceAll(TrimmedText(FindChild(*option, "選択肢")), "\r\n", "");
      m_Options.push_back(story.Scene().ExchangeMessage(story.Data(), written));
    }
    constexpr int MOST = SubEvent::StorySelectWindowManager::MAX_OPTIONS;
    // This only warns; m_Options keeps its full length and goes to the window and the log as it
    // is.
    if (std::ssize(m_Options) > MOST)
      story.Data().Warn(Format("a choice shows only {0} of its options", MOST));
  }

  // CaseIndex turns the option's number into the index of its case. A negative index is still
  // stored in the node, but nothing is passed to the host or the log.
  void Take(Interpreter& story, int number) {
    SubEvent::child& node = story.Node();
    node.selectID_ = node.CaseIndex(number);
    if (node.selectID_ < 0) return;
    story.Host().AddSelectOption(story.Data().eventName_, node.blockID_, node.selectID_);
    story.Host().PushBackLogSelectionElem(m_Question, m_Options, number);
  }

  enum class Phase { START, SHOW, WAIT };
  Phase m_Phase = Phase::START;
  std::string m_Question;
  std::vector<std::string> m_Options;
};
STORY_COMMAND_CLASS("選択肢実行", Choice);
STORY_COMMAND_CLASS("スキップ不可選択肢実行", Choice);

// Stops a skip first, then gathers the pages and opens the window, then waits until they are read
// and plays the closing animation.
class HowTo : public StoryCommand {
  Turn Run(Interpreter& story) override {
    SubEvent::StoryHowToWindowManager& window = *story.Scene().howToWindowManager_;
    switch (m_Phase) {
      case Phase::START:
        m_Phase = Phase::OPEN;
        if (story.Scene().CheckSkip()) story.StopSkip();
        return Turn::AGAIN_NOW;
      case Phase::OPEN: {
        std::vector<SubEvent::StoryHowToWindowManager::PageInfo> pages;
        for (const auto& page : story.Node().childlen) {
          if (page->Attribute_.name != "ページ") continue;
          const std::string* title = page->Attribute_.Find("見出し");
          const std::string* picture = page->Attribute_.Find("画像");
          // A picture that is no number only causes a warning; the page is still shown with its
          // text.
          if (picture && !ReadInt(*picture))
            story.Data().Warn("the picture of a page is no number: " + *picture);
          pages.push_back({title ? *title : "", picture ? *picture : "", TrimmedText(page.get())});
        }
        // Without a single page the window never opens, so there is nothing to wait for or close.
        if (pages.empty()) return Turn::NOW;
        window.StartProc(std::move(pages));
        story.WaitFor(window.DialogInAnim());
        m_Phase = Phase::READ;
        return Turn::AGAIN;
      }
      case Phase::READ:
        if (window.procFlag_) return Turn::AGAIN;
        story.WaitFor(window.DialogOutAnim());
        return Turn::NEXT_FRAME;
    }
    return Turn::NOW;
  }

  enum class Phase { START, OPEN, READ };
  Phase m_Phase = Phase::START;
};
STORY_COMMAND_CLASS("ハウツー", HowTo);

}  // namespace

// Hands the whole sequence to WaitFor, so the command that calls this goes on in its next phase.
void Interpreter::StopSkip(bool isBlurred) {
  WaitFor(StopSkipStep(m_Data, isBlurred));
}

}  // namespace game
