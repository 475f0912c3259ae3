/*
 * Puts a player who is still in the first run back at the point where they stopped. ResumeTutorial
 * plays the stories and the movie that are due, moves the step on after each, and then either
 * hands over to another scene or lets FirstTutorialStep choose the screen to begin on. The step
 * lives both on the server and in UserData, and the story, movie and gift steps report it to the
 * server before the local copy moves. StoryStep is the common path for a story: play it, report
 * it, then show its rewards, unless the tutorial still seals the screens.
 */
#include <array>

#include "game/assets/MoviePlay.h"
#include "game/assets/Sound.h"
#include "game/frame/Common.h"
#include "game/frame/Main.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/player/StoryGains.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/ReplyLists.h"
#include "game/story/StorySubEvent.h"
#include "game/story/select/StoryRewardDialog.h"
#include "game/title/StartDLCheck.h"

namespace game {
namespace {

namespace At = Tutorial::Step;

// Sent to the server and set locally once the gift card has been taken. It is also in QUEST_STEPS,
// so a restart at this step opens the quest screen again.
constexpr int AFTER_GIFT = At::MAP_11_TOP;

// Steps of the first run that begin on a screen other than the home screen.
constexpr std::array QUEST_STEPS = {
    At::MAP_2_TOP,      At::MAP_3_TOP,          At::MAP_3_START, At::GET_CARD_1,
    At::GET_CARD_2,     At::PRE_GACHA_2_STORY,  At::PRE_GACHA_2, At::SET_DEFAULT_DECK,
    At::PUSH_GIFT_ITEM, At::RELEASE_TRANSITION, At::WALK,        At::MAP_9_TOP,
    At::PRE_SKILL_ROAD, At::PRE_GIFT,           At::MAP_11_TOP,  At::STAGE_1_CLEAR,
    At::PRE_NEXT_STAGE, At::NEXT_STAGE,         At::MAP_102_TOP};

}  // namespace

// Returns false when another scene has been requested, and true when step_ holds the screen to
// open. The common parts stay hidden until the true path shows them again.
StepOf<bool> Main::ResumeTutorial() {
  UserData* user = UserData::Get();
  m_CommonObj->SetActive(false);
  Root::Get()->SetConnectingEffect(false);

  // Each of these checks reads m_TutorialStep afresh, so one call can run on from a story into the
  // next part when TutorialNext lands on it.
  if (user->m_TutorialStep == At::STORY_1) {
    co_await MoviePlay::FirstMovie();
    // CheckTutorialNext supplies the step that is sent with the story. TutorialNext moves the
    // local copy after the await, so a story that was not reported is not counted as done.
    co_await StoryStep(Tutorial::Story::MAIN_1_1, Tutorial::CHANNEL_MAIN, user->CheckTutorialNext());
    user->TutorialNext();
  }
  if (user->m_TutorialStep == At::STORY_2) {
    co_await StoryStep(Tutorial::Story::MAIN_1_2, Tutorial::CHANNEL_MAIN, user->CheckTutorialNext());
    user->TutorialNext();
  }
  if (user->m_TutorialStep == At::STORY_3) {
    co_await StoryStep(Tutorial::Story::MAIN_1_3, Tutorial::CHANNEL_MAIN, user->CheckTutorialNext());
    user->TutorialNext();
  }
  if (user->m_TutorialStep == At::OP_MOVIE) co_await OpeningMovieStep();
  if (user->m_TutorialStep == At::OP_AFTER_DL) {
    Sound::instance_->PlayBgm(Sound::Address::TITLE);
    co_await Root::Get()->FadeIn();
    co_await DriveSubScene<StartDLCheck>();
    RequestScene(Scene::MAIN_LOAD);
    // step_ is left unset here, because the main scene is on its way out.
    co_return false;
  }
  // A result that was on the screen has been seen.
  for (const int result :
       {At::BATTLE_1_RESULT, At::BATTLE_2_RESULT, At::BATTLE_3_RESULT, At::BATTLE_4_RESULT}) {
    // The break matters: TutorialNext changes the value being compared, and a later entry of the
    // list could otherwise match too and skip a second step.
    if (user->m_TutorialStep != result) continue;
    user->TutorialNext();
    break;
  }
  step_ = co_await FirstTutorialStep();
  FilterFooter();
  Root::Get()->TitleFadeActive(true);
  m_CommonObj->SetActive(true);
  co_return true;
}

engine::Step Main::OpeningMovieStep() {
  bool played = false;
  // The callback sets the flag, so a movie that could not be played is noticed here. The step is
  // recorded in both cases, and the player is not held at the movie.
  co_await MoviePlay::OpeningMovie(false, [&played] { played = true; }, false);
  if (!played) {
    co_await Root::Get()->FadeIn();  // who comes back here is still behind the title's cover
    co_await NotEnoughMovieCapacityDialogStep();
  }
  co_await Tutorial_RecordNext();
}

StepOf<Main::Step> Main::FirstTutorialStep() {
  const int at = UserData::Get()->m_TutorialStep;
  if (std::ranges::find(QUEST_STEPS, at) != QUEST_STEPS.end()) co_return Step::QUEST;
  // The range takes in both ends and relies on the skill road steps being numbered in order.
  if (at == At::PRACTICE_START || (at >= At::SKILL_ROAD_ROOT && at <= At::SKILL_ROAD_OPENED_PANEL))
    co_return Step::DECK;
  if (at == At::GACHA_2) co_return Step::GACHA;
  if (at != At::GET_GIFT) co_return Step::MYPAGE;

  bool waits = false;
  // At GET_GIFT the present list decides. If the card still waits there, the home screen opens so
  // that it can be collected; if not, the step jumps to AFTER_GIFT and the quest screen opens.
  co_await CheckTutorialCardInPresent([&waits] { waits = true; });
  if (waits) co_return Step::MYPAGE;
  co_await SetTutorialStep(Tutorial::CHANNEL_MAIN, AFTER_GIFT);
  UserData::Get()->SetTutorial(AFTER_GIFT);
  co_return Step::QUEST;
}

void Main::FilterFooter() {
  using Tab = Common::FooterName;
  if (!Tutorial::SealTransition()) return;
  // The card and gacha tabs have conditions of their own, while story, shop and menu stay filtered
  // for as long as transitions are sealed.
  if (Tutorial::SealTransitionCard()) m_Common->SetFooterFilterOn(Tab::CARD);
  if (Tutorial::SealTransitionGacha()) m_Common->SetFooterFilterOn(Tab::GACHA);
  for (const char* tab : {Tab::STORY, Tab::SHOP, Tab::MENU}) m_Common->SetFooterFilterOn(tab);
}

// --- Stories ---

engine::Step Main::StoryStep(Tutorial::Story story, int tutchn, int tutstep) {
  return StoryStep(story.m_StoryType, story.m_StoryID, story.m_Arg1, story.m_Arg2, tutchn, tutstep);
}

engine::Step Main::StoryStep(int type, int id, std::string args1, std::string args2, int tutchn,
                             int tutstep) {
  // A caller may arrive with the screen already covered, and then no second fade is run.
  if (!Root::Get()->IsFade()) co_await Root::Get()->TitleFadeOut();
  std::vector<DBConnect::SendReceiveChoice> choices;
  std::vector<DBConnect::SendRewardItem> items;
  Ref<StorySubEvent> host = CreateSubScene<StorySubEvent>();
  host->SetStory(type, id, args1, args2);
  co_await host->Drive();
  // The choices and items must be taken out before the sub scene is released.
  host->RefSendData(choices, items);
  ReleaseSubScene(host);

  DBConnect* connect = DBConnect::Get();
  // 1 marks a first reading and 0 a repeat.
  const int read = UserData::Get()->IsReadStory(type, id) ? 0 : 1;
  // A channel below 1 sends the plain call. Otherwise the tutorial step travels in the same
  // request as the story.
  const JSON2Object json = co_await Checked(
      tutchn < 1 ? connect->ReadStory(type, id, read, choices, items, {})
                 : connect->TutorialReadStory(type, id, read, choices, items, {}, tutchn, tutstep));
  const StoryGains gains = StoryGains::Take(json, type, id);
  Root::Get()->SendAchievement(json, false);
  co_await Root::Get()->FadeIn();
  // The gains have been taken from the reply by now, so only the reward dialogs are left out
  // during the tutorial.
  if (Tutorial::SealTransition()) co_return;

  // Items are summed from what the story itself handed over, while jewels and avatars come from
  // the reply. Each kind gets its own dialog, one after the other.
  const OrderedMap<int, int> sums = StoryGains::Sum(items);
  if (!sums.IsEmpty()) co_await StoryRewardDialogStepItem(sums);
  if (gains.jewels > 0) co_await StoryRewardDialogStepDia(gains.jewels);
  for (const int avatar : gains.avatars) co_await StoryRewardDialogStepAvatar(avatar);
}

engine::Step Main::StoryRewardDialogStepItem(OrderedMap<int, int> items) {
  Ref<StoryRewardDialog> dialog = CreateSubScene<StoryRewardDialog>();
  dialog->Set(std::move(items));
  co_await DriveSubScene(dialog);
}

engine::Step Main::StoryRewardDialogStepDia(int num) {
  Ref<StoryRewardDialog> dialog = CreateSubScene<StoryRewardDialog>();
  dialog->Set(num);
  co_await DriveSubScene(dialog);
}

engine::Step Main::StoryRewardDialogStepAvatar(int avatar_id) {
  Ref<StoryRewardDialog> dialog = CreateSubScene<StoryRewardDialog>();
  dialog->SetAvatar(avatar_id);
  co_await DriveSubScene(dialog);
}

engine::Step Main::CheckTutorialCardInPresent(SimpleFunc OkFunk) {
  constexpr int CARD = 3;
  const JSON2Object reply = co_await Checked(DBConnect::Get()->GetGiftList());
  // Stops at the first match, so OkFunk runs at most once however many such cards are in the list.
  // Without a match it is not called.
  for (const JSON2Object& gift : ReadObjects(reply, "giftList")) {
    if (gift.getInt("type") != CARD || gift.getInt("itid") != Tutorial::TUTORIAL_GIFT_CARD) continue;
    OkFunk();
    break;
  }
}

}  // namespace game
