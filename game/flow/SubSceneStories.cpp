/*
 * Plays stories and shows the player what they brought. The StoryStep overloads translate their
 * arguments and end in StoryStepParam, which runs the story, reports its choices and rewards to
 * the server and then opens the reward dialogs one after another. Items come from the rewards
 * collected in the story itself; jewels, avatars and cards come from StoryGains, which is filled
 * from the server's reply. UpdateReadEventStory stands apart: it finds out whether the opening
 * stories of running events are read and leaves the answer in UserData.
 */
#include "game/assets/Sound.h"
#include "game/card/data/MCard.h"
#include "game/event/data/MEventList.h"
#include "game/event/data/MEventSchedule.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/frame/SubScene.h"
#include "game/gacha/effect/GachaEffect.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/StoryGains.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/data/MMainQuest.h"
#include "game/server/calls/StoryCalls.h"
#include "game/story/StorySubEvent.h"
#include "game/story/TryStory.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/story/select/StoryRewardDialog.h"
#include "game/util/Clocks.h"
#include "game/util/DebugFlag.h"

namespace game {

// A coroutine, so param is taken by value: the frame keeps it and its callbacks alive after the
// overload that built it has returned.
Step SubScene::StoryStepParam(int storyType, int storyID, StoryStepParams param) {
  UserData* user = UserData::Get();
  Root* root = Root::Get();
  // Asked before the story runs, since the story may change the music; it is needed again for
  // isReplayBgm.
  const std::string music = Sound::instance_->GetPlayBgm();
  if (param.isFadeOutAtStart) co_await root->TitleFadeOut();

  std::vector<DBConnect::SendReceiveChoice> choices;
  std::vector<DBConnect::SendRewardItem> rewards;
  Ref<StorySubEvent> host = CreateSubScene<StorySubEvent>();
  host->SetStory(storyType, storyID, param.arg1, param.arg2);
  co_await host->Drive();
  // Choices and rewards must be fetched before ReleaseSubScene gives up the host. endFunc still
  // runs while the host is held.
  host->RefSendData(choices, rewards);
  param.endFunc();
  ReleaseSubScene(host);
  if (param.isReplayBgm) Sound::instance_->PlayBgm(music);

  DBConnect* connect = DBConnect::Get();
  // A first reading is reported as 1, a repeat as 0.
  const int read = user->IsReadStory(storyType, storyID) ? 0 : 1;
  if (param.tutchn < 1) {
    co_await connect->ReadStory(storyType, storyID, read, choices, rewards, {});
  } else {
    co_await connect->TutorialReadStory(storyType, storyID, read, choices, rewards, {}, param.tutchn,
                                        param.tutstep);
  }
  const bool isTest = DebugFlag::Value(DebugFlag::Type::STAGE9_TEST);
  StoryGains gains;
  // Outside the test a call that did not complete leaves gains empty, so jewels, avatars and cards
  // are skipped after the error dialog. Under STAGE9_TEST a failure opens no dialog, and the test
  // rewards are added whether the call completed or not.
  if (connect->IsCompleted()) {
    gains = StoryGains::Take(connect->m_ResponseJson, storyType, storyID);
    SendAchievement(connect->m_ResponseJson, false);
    user->missionCount += connect->GetCommonConnectData().CountCleared();
  } else if (!isTest) {
    co_await ConnectErrorDialogStep(connect);
  }
  if (isTest) gains.AddTestRewards(storyType, storyID);

  // Settled before the reward dialogs, so that they open on an uncovered screen. Without
  // isFadeInAtEnd both covers go at once; with it the fade in is awaited, but only if a fade is
  // on.
  if (!param.isFadeInAtEnd) {
    root->FadeActive(false);
    root->TitleFadeActive(false);
  } else if (root->IsFade()) {
    co_await root->FadeIn();
  }

  // While SealTransition holds, items and jewels get no dialog; avatars and cards below are shown
  // all the same.
  if (!Tutorial::SealTransition()) {
    const OrderedMap<int, int> sums = StoryGains::Sum(rewards);
    if (!rewards.empty()) param.itemGetFunc();
    if (!sums.IsEmpty()) co_await StoryRewardDialogStepItem(sums);
    if (gains.jewels > 0) co_await StoryRewardDialogStepDia(gains.jewels);
  }
  // Called once ahead of the whole row of avatars, not once for each.
  if (!gains.avatars.empty()) param.itemGetFunc();
  for (const int avatar : gains.avatars) co_await StoryRewardDialogStepAvatar(avatar);
  co_await CardGetStep(gains.cards);
  co_await GetStoryList();
}

Step SubScene::StoryStep(int storyType, int storyID) {
  return StoryStepParam(storyType, storyID, {});
}

// The combined ID is type * DIGITS + story, so division gives back the type and the remainder the
// story: 3 * DIGITS + 12 becomes type 3, story 12.
Step SubScene::StoryStep(std::int64_t typeAndStoryID) {
  return StoryStep(static_cast<int>(typeAndStoryID / MStorySubEventData::DIGITS),
                   static_cast<int>(typeAndStoryID % MStorySubEventData::DIGITS));
}

Step SubScene::DueStoryStep(std::int64_t typeAndStoryID) {
  co_await TryStory(typeAndStoryID, StoryStep(typeAndStoryID));
}

// No coroutine itself: it only fills the parameters and moves them into the one that
// StoryStepParam starts.
Step SubScene::StoryStep(Tutorial::Story story, int tutchn, int tutstep, SimpleFunc endFunc) {
  StoryStepParams param;
  param.arg1 = story.m_Arg1;
  param.arg2 = story.m_Arg2;
  param.isFadeOutAtStart = story.m_IsFadeOutAtStart;
  param.isFadeInAtEnd = story.m_IsFadeInAtEnd;
  param.isReplayBgm = story.m_IsReplayBgm;
  param.tutchn = tutchn;
  param.tutstep = tutstep;
  param.endFunc = std::move(endFunc);
  return StoryStepParam(story.m_StoryType, story.m_StoryID, std::move(param));
}

// A tutchn of 0 makes StoryStepParam report through the ordinary ReadStory.
Step SubScene::StoryStep(Tutorial::Story story, SimpleFunc endFunc) {
  return StoryStep(std::move(story), 0, 0, std::move(endFunc));
}

// --- What it brought ---

Step SubScene::StoryRewardDialogStepItem(OrderedMap<int, int> items) {
  Ref<StoryRewardDialog> dialog = CreateSubScene<StoryRewardDialog>();
  dialog->Set(std::move(items));
  co_await DriveSubScene(dialog);
}

Step SubScene::StoryRewardDialogStepDia(int num) {
  Ref<StoryRewardDialog> dialog = CreateSubScene<StoryRewardDialog>();
  dialog->Set(num);
  co_await DriveSubScene(dialog);
}

Step SubScene::StoryRewardDialogStepAvatar(int avatar_id) {
  Ref<StoryRewardDialog> dialog = CreateSubScene<StoryRewardDialog>();
  dialog->SetAvatar(avatar_id);
  co_await DriveSubScene(dialog);
}

// They wait in the present box, where nobody would look for a card that has just been revealed.
Step SubScene::CardGetStep(std::vector<int> cards) {
  for (const int card_id : cards) {
    const Row<MCard::One> card = MasterData::Get()->mCard->Get(card_id);
    Ref<GachaEffect> reveal = CreateSubScene<GachaEffect>();
    reveal->InitList();
    reveal->isTutorial = false;
    reveal->SetSelfWipeSpine();
    // A card without a master row is still revealed, but without voice, and the dialog that needs
    // its name is left out.
    reveal->gachaEffecLists.emplace_back(card_id, card && !card->voice_name.empty(), false, 0, 0);
    co_await DriveSubScene(reveal);
    co_await NextFrame();
    if (card)
      co_await SimpleDialogStep(DialogText(STR_TABLE::SYS_HEADING_CHECK(),
                                           Lines{card->name, STR_TABLE::EVENT_REWARED_PRESENT_BOX()}));
  }
}

// --- Opening stories of events ---

Step SubScene::UpdateReadEventStory() {
  // Older servers are not asked at all; the flag in UserData then keeps its value.
  if (ConstData::ServerVersion < ConstData::Version_1_13_00) co_return;
  UserData* user = UserData::Get();
  DBConnect* connect = DBConnect::Get();
  const MasterData& master = *MasterData::Get();
  const auto schedules = OrEmpty(master.mEventSchedule).GetOpendSchedule(Util::JapaneseDate());
  for (const auto& schedule : schedules) {
    const Row<MEventList::One> event = OrEmpty(master.mEventList).Get(schedule->event_id);
    if (!event) continue;
    // An event with a start story of its own is judged by that alone; its stages are not looked
    // at. If the request does not complete, the flag as it stood decides.
    if (event->start_story > 0) {
      co_await connect->GetIsReadEventStory(
          event->event_id, static_cast<int>(event->start_story % MStorySubEventData::DIGITS));
      if (connect->IsCompleted()) user->GetReadEventStory(connect->m_ResponseJson);
      if (!user->isReadEventStory) co_return;
      continue;
    }
    const auto stages = event->GetEventQuestStages(*master.mMainQuest);
    for (const auto& stage : stages) {
      if (stage->start_event_story <= 0) continue;
      const int story = static_cast<int>(stage->start_event_story % MStorySubEventData::DIGITS);
      // Stories already noted as read cost no request; a positive reply is noted below for the
      // next time.
      if (!user->IsReadEventStory(event->event_id, story)) {
        const JSON2Object reply = co_await Checked(connect->GetIsReadEventStory(event->event_id, story));
        // The first unread story ends the whole walk. Going on would let a later story that is
        // read turn the flag back on.
        if (reply.getInt("read") != 1) {
          user->SetIsReadEventStory(false);
          co_return;
        }
        user->AddReadEventStory(event->event_id, story);
      }
      user->SetIsReadEventStory(true);
    }
  }
}

}  // namespace game
