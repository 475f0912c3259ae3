/*
 * Drives the story selection from fade-in to exit. MainStep either goes straight to one event's
 * episodes or shows the top, then polls mainExec_ and awaits the step that ExecStep returns for
 * it. ChapterListStep splits by selectStoryType_ into events and campaigns, characters, cards and
 * main chapters, and BackToTopStep restores the top afterwards. m_CommonStatus is shared by these
 * steps: above zero, the player is leaving for another screen and the way back to the top is
 * skipped.
 */
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/JumpData.h"
#include "game/player/LocalSave.h"
#include "game/player/UserData.h"
#include "game/story/select/StorySelect.h"
#include "game/ui/UIHelper.h"

namespace game {

Step StorySelect::MainStep() {
  fade_->SetActive(false);
  co_await Root::Get()->FadeIn();
  // This way has no loop: when the event's episode list ends, so does the screen, without saving
  // the scroll position.
  if (IsFromEvent()) {
    co_await EventEntryStep();
    co_return;
  }
  co_await EnterTopStep();
  for (;;) {
    if (TakeCommonRequest(mainExec_)) break;
    if (mainExec_ == MainExec::RETURN) break;
    if (mainExec_ != MainExec::NONE) {
      const bool isSentOn = m_MissionJump != MMission::Transition::NONE;
      // A mission that the player picks up here is put aside while a sub-step runs. If a mission
      // led here, it is left in JumpData, because CardStoryStep still reads its slot.
      const JumpData::Mission jump = isSentOn ? JumpData::Mission() : JumpData::PutAside();
      co_await ExecStep(mainExec_);
      // Given back only when staying, so that a jump to another screen is not overwritten.
      if (m_CommonStatus < 1) JumpData::TakeUp(jump);
      // Cleared after the step, so the same choice doesn't run twice.
      mainExec_ = MainExec::NONE;
    }
    if (m_CommonStatus > 0) break;
    co_await NextFrame();
  }
  LocalSave::SaveScroll();
}

// An event shows nothing but its own episodes.
Step StorySelect::EventEntryStep() {
  storyTop.SetActive(false);
  selectStoryType_ = selectStorySubType_ = StoryType::EVENT;
  // For events the chapter is the event's id, which StoryListStep finds in the shared fields.
  selectStoryChapter_ = m_FromEventID;
  SetCommonTitle(CommonTitleType::MAIN_STORY_EP, true);
  m_Common->HeaderLeftAnimIN();
  co_await StoryListStep(true);
  co_await backMovies[Movie1].MovieOut();
}

// A mission leads straight on; the top shows itself only to those who come by themselves.
Step StorySelect::EnterTopStep() {
  const int mission = JumpData::MissionPoint();
  if (mission == MMission::Transition::CARD_STORY_CARD || mission == MMission::Transition::CHARA_STORY) {
    m_MissionJump = mission;
    selectStoryType_ = mission == MMission::Transition::CHARA_STORY ? StoryType::CHARA : StoryType::CARD;
    // Stands in for a tap: the first pass of MainStep's loop runs ChapterListStep, and the top's
    // buttons never slide in. That is why the steps for characters and cards don't slide them out
    // on this way.
    mainExec_ = MainExec::CHAPTER_LIST;
    co_return;
  }
  m_Common->HeaderLeftAnimIN();
  co_await storyTop.ButtonInAnim();
  co_await TutoDialog(true);
}

Step StorySelect::ExecStep(MainExec exec) {
  switch (exec) {
    case MainExec::ADD_DIA:
      return BuyDialog();
    case MainExec::HEAL_STAMINA:
      return HealStaminaStep();
    case MainExec::CHAPTER_LIST:
      return ChapterListStep();
    case MainExec::NONE:
    case MainExec::RETURN:
      break;
  }
  // MainStep handles NONE and RETURN before it calls, so the empty step is just the fallback.
  return {};
}

Step StorySelect::ChapterListStep() {
  if (selectStoryType_ == StoryType::EVENT || selectStoryType_ == StoryType::CANPAIGN) {
    co_await EventChapterStep();
    // EventChapterStep goes back to the top by itself, so falling through would play the return
    // twice.
    co_return;
  }
  // A mission arrives without a tap and therefore without its sound.
  if (m_MissionJump == MMission::Transition::NONE) PlaySe(Se::DECISION);
  if (selectStoryType_ == StoryType::CHARA) {
    co_await CharaStoryStep();
  } else if (selectStoryType_ == StoryType::CARD) {
    co_await CardStoryStep();
  } else {
    co_await MainChapterStep();
  }
  co_await BackToTopStep();
}

Step StorySelect::EventChapterStep() {
  const bool isEvent = selectStoryType_ == StoryType::EVENT;
  // Built before anything moves, so that with an empty list the dialog appears over the untouched
  // top and there is nothing to restore. EventSelectStep builds it again for its scroll.
  CreateChapterList(selectStoryType_);
  if (chapterList_.empty()) {
    const MUtility& texts = MasterData::Texts();
    co_await SimpleDialogStep({texts.common_confirmation(),
                               isEvent ? texts.not_exist_event_story() : texts.not_exist_extra_story()},
                              DialogType::NORMAL);
    co_return;
  }
  PlaySe(Se::CATEGORY_OK);
  co_await HideCommonTitle();
  SetCommonTitle(isEvent ? CommonTitleType::EVENT_SELECT : CommonTitleType::CANPAIGN_SELECT, true);
  co_await EventSelectStep();
  // The window and title stay as they are when another screen follows.
  if (m_CommonStatus > 0) co_return;
  co_await mainStory_Chapter.SetWindowOutAnim();
  mainStory_Chapter.SetActive(false);
  SetCommonTitle(CommonTitleType::TITLE, true);
  co_await BackToTopStep();
}

Step StorySelect::MainChapterStep() {
  co_await HideCommonTitle();
  SetCommonTitle(CommonTitleType::MAIN_STORY, true);
  MainBackMovie_id = UserData::Get()->GetMovieOpenId(StoryType::MAIN);
  BackMovie& movie = backMovies[Movie2];
  movie.Show(m_SvrAssetMgr);
  co_await StoryChapterListStep();
  // The movie and the window leave even when a jump was asked for; that check comes later, in
  // BackToTopStep.
  co_await movie.Leave();
  m_Common->HeaderLeftAnimOUT(true);
  co_await mainStory_Chapter.SetWindowOutAnim();
  mainStory_Chapter.SetActive(false);
  SetCommonTitle(CommonTitleType::TITLE, true);
}

Step StorySelect::BackToTopStep() {
  if (m_CommonStatus > 0) co_return;
  // The place behind the list leaves first, and only if it is showing; then InitMain resets the
  // screen before the buttons return.
  if (const Ref<Node> place = BackImage1->GetNode(); place->Active())
    co_await UIHelper::WaitAnimation(place->Get<Animator>(), "Out");
  InitMain();
  co_await storyTop.ButtonInAnim();
}

// Switches off every movie, whichever is in use. Callers await MovieOut first, or the picture
// would vanish in mid-animation.
void StorySelect::MovieStop() {
  for (BackMovie& movie : backMovies) movie.SetActive(false);
}

// Counterpart of MovieStop; it has to run before MovieIn, which needs an active movie to animate.
void StorySelect::MoviePlay() {
  for (BackMovie& movie : backMovies) movie.SetActive(true);
}

}  // namespace game
