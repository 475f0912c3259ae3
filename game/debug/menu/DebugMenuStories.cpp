/*
 * Plays a story chosen by type and number, and marks the open main stories as read. For playing, a
 * sub scene is built, told not to connect, and driven to its end, again and again while the panel
 * asks for it. For marking, one call per story goes to the server, and what the reply grants is
 * copied into UserData before the story counts as read there. Marking also moves on the one-time
 * guide to the branching story, which depends on that story being read.
 */
#include "game/debug/menu/DebugMenu.h"
#include "game/frame/Root.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/calls/GiftCalls.h"
#include "game/server/calls/StoryCalls.h"
#include "game/story/StorySubEvent.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Kinds.h"

namespace game {

// --- Any story, by its number ---

Step DebugMenu::DebugStoryStep() {
  bool isRecollection = false;
  OpenPanel("StoryTest");
  // The readers capture nothing, which works because storyType_ and storyNumber_ are static. The
  // last choice therefore outlives the panel and is offered again the next time.
  BindPicker("Window/Type", [] { return storyType_; }, [this](int by) { OnStoryTypePlus(by); });
  BindPicker("Window/StoryNumber", [] { return storyNumber_; }, [this](int by) { OnStoryNumberPlus(by); });
  BindCheck("Window/RecollectionToggle", isRecollection);
  BindRequest("Window/StartButton", Request::PLAY);
  UpdateStoryNumber();

  while (co_await NextRequest() == Request::PLAY) {
    // A new scene is made for each start, with the type, number and toggle as they stand at that
    // moment.
    const Ref<StorySubEvent> host = CreateSubScene<StorySubEvent>();
    host->SetStory(
        storyType_, storyNumber_, {"2", "0", "0", "0", "0"},
        {.isDebug = true, .isSimpleTest = true, .isConnect = false, .isRecollection = isRecollection});
    co_await host->BeforeConnect(false, true);
    co_await DriveSubScene(host);
    co_await Root::Get()->FadeIn();
  }
}

void DebugMenu::OnStoryTypePlus(int value) {
  // The type stops at the ends instead of wrapping: 95 and a step of 10 give 99.
  storyType_ = std::clamp(storyType_ + value, 1, 99);
  UpdateStoryNumber();
}

void DebugMenu::OnStoryNumberPlus(int value) {
  storyNumber_ = std::clamp(storyNumber_ + value, 0, 99'999'999);
  UpdateStoryNumber();
}

void DebugMenu::UpdateStoryNumber() {
  // A story without a row just changes the label. The number stays as chosen, and the start button
  // is not blocked.
  const auto story = OrEmpty(MasterData::Get()->mStorySubEventData).Get(storyType_, storyNumber_);
  SetText("Window/StoryName/Text", story ? story->subEventName_ : "查無該故事(於清單上)");
}

// --- The open main stories count as read ---

Step DebugMenu::ReadMainStoryStep() {
  const Ids unread = UserData::Get()->CheckOpendMainStory();
  if (unread.empty()) {
    co_await Tell("確認", {"", "已解放劇情已全數標示為已讀。"});
  } else if (co_await Ask({"", "是否將未讀的主線劇情設為已讀？"})) {
    Root::Get()->SetConnectingEffect(true);
    bool areAllRead = true;
    // With &= the call is made for every story, even after one has failed; a short-circuiting &&
    // would skip the rest.
    for (const int story_id : unread) areAllRead &= co_await ReadMainStory(story_id);
    Root::Get()->SetConnectingEffect(false);
    co_await Tell(areAllRead ? "結束" : "確認",
                  {"", areAllRead ? "已將未讀的主線劇情設為已讀。" : "有無法設為已讀的的主線劇情。"});
  }
  // Reached on all paths, also when nothing was unread or the tester declined, so a guide left
  // over from earlier is still moved on.
  co_await EndStoryBranchGuide();
}

StepOf<bool> DebugMenu::ReadMainStory(int story_id) {
  UserData& user = *UserData::Get();
  DBConnect& connect = *DBConnect::Get();
  // A refused call returns before UserData is changed, so the story stays unread on the device as
  // well.
  if (!co_await Completes(connect.ReadStory(StoryType::MAIN, story_id, 1, {}, {}, {}))) co_return false;
  const DBConnect::ReceiveReadStory reply(connect.m_ResponseJson);
  user.SetMc(reply.fgem);
  for (const auto& [id, count] : reply.items) user.SetItem(id, count);
  for (const int id : reply.musicIDs) user.AddGalleryMusic(id);
  for (const int id : reply.bgIDs) user.AddMypageBg(id);
  user.AddPosters(reply.posterIDs);
  user.ReadStory(StoryType::MAIN, story_id);
  SendAchievement(connect.m_ResponseJson, false);
  // Has to come after user.ReadStory, because the guide is left alone until the branching story
  // counts as read.
  co_await EndStoryBranchGuide();
  co_return true;
}

Step DebugMenu::EndStoryBranchGuide() {
  constexpr int BRANCHING_STORY = 805'000;
  UserData& user = *UserData::Get();
  // A reference into UserData: the value sent below is the field as it stands after
  // CheckOneTimeTutorialNext.
  int& step = user.m_OneTimeStoryBranchStep;
  if (step == Tutorial::OneTimeStep::END || !user.IsReadStory(StoryType::MAIN, BRANCHING_STORY)) co_return;
  UserData::CheckOneTimeTutorialNext(step);
  co_await SetTutorialStep(Tutorial::STORY_BRANCH, step);
}

}  // namespace game
