// A meeting: its script, a story in the middle of it, and the gift at its end.
#include "game/assets/ItemLooks.h"
#include "game/frame/Common.h"
#include "game/frame/SceneBase.h"
#include "game/master/MUtility.h"
#include "game/player/StoryGains.h"
#include "game/player/Tables.h"
#include "game/server/calls/StoryCalls.h"
#include "game/story/StorySubEvent.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Kinds.h"
#include "game/walk/data/MWalkCharaSet.h"
#include "game/walk/script/TrggerDrive.h"

namespace game {

// EndMeeting runs this too, so a finished meeting and one that never began look the same: no ids,
// not on, not started, ended.
void WalkScene::Trgger::Init() {
  tag_id = chara_id = target_id = -1;
  isOn = isStarted = false;
  isEnd = true;
}

// Null means a meeting without a gift: nobody has this tag_id, the id is below 1, or isFanFlag is
// down. Update asks twice, before the script to choose its start text and after it to decide on
// the reward, so the flag has to stay up in between.
WalkScene::CharaList* WalkScene::Trgger::Giver() const {
  CharaList* met = Parent.GetCharaOne(tag_id);
  return met && met->id >= 1 && met->isFanFlag ? met : nullptr;
}

// The list owns the drive, and the routine started here runs on that same object. The entry
// therefore has to stay in the list until its work is over, which is why Update drops it only once
// CheckAllFin() says so. The story is set before Drive() begins.
void WalkScene::Trgger::AddStory(const StoryData& data) {
  TrggerDrive& run = *Parent.storyList_.emplace_back(std::make_unique<TrggerDrive>(Parent));
  run.SetStory(data);
  Parent.StartRoutine(run.Drive());
}

Step WalkScene::Trgger::Update() {
  constexpr int FIRST_EVENT_STAGE = 200000;  // scripts count the other stages from 0
  const MUtility& constants = MasterData::Texts();
  // Chapter 5 becomes stage 4, while chapter 200003 stays 200003.
  const int stage = Parent.chapter_id - (Parent.chapter_id < FIRST_EVENT_STAGE ? 1 : 0);
  Parent.SetStory(constants.WalkScriptType(),
                  Giver() ? constants.WalkItemScriptStart() : constants.WalkScriptStart(),
                  std::to_string(stage), std::to_string(target_id));
  AddStory(*Parent.firstStoryData_);
  // The meeting lasts until the list is empty, not just until its first script ends, since
  // AddStory may put further stories into the same list. Each round waits a frame first, so a new
  // drive is not asked in the frame that started it.
  while (!Parent.storyList_.empty()) {
    co_await NextFrame();
    std::erase_if(Parent.storyList_, [](const auto& run) { return run->CheckAllFin(); });
  }
  // A script may have broken off with its balloon open.
  Parent.balloons.front().SetActive(false);
  Parent.touchButton->GetNode()->SetActive(false);

  // The giver is looked up afresh, as a whole script has run since the first time. The flag goes
  // down even when RewardStep came back early without a gift.
  if (CharaList* giver = Giver()) {
    co_await RewardStep();
    giver->isFanFlag = false;
  }
  EndMeeting();
}

// The row is sought first, so a character without one costs no request. The reply decides what
// enters the player's data, whereas the dialog shows item and number from the row. A reply without
// items leaves the data as it was and opens no dialog.
Step WalkScene::Trgger::RewardStep() {
  const Row<MWalkCharaSet::One> row = MasterData::Find(&MasterData::mWalkCharaSet, tag_id);
  if (!row) co_return;
  const JSON2Object reply =
      co_await Checked(DBConnect::Get()->Quest_ReceiveWalkReward(tag_id, Parent.walkCharaList->DBG_Fan_Flag));
  const JSON2Array items = reply.getJSON2Array("items");
  if (items.size() == 0) co_return;
  for (int i = 0; i < items.size(); ++i) {
    const JSON2Object item = items.getJSON2Object(i);
    UserData::Get()->SetItem(item.getInt("id"), item.getInt("qty"));
  }
  UserData::Get()->AddWalkItemGet(tag_id);
  co_await ItemDialogStep(row->item_id, row->num);
}

// Shows the gift above whatever scene is current. With a common depth of 10 the UI camera goes to
// 11 and the dialog's to 12, which keeps the dialog in front. Without a current scene both stay
// where they are.
Step WalkScene::Trgger::ItemDialogStep(int item_id, int num) {
  const float uiDepth = Parent.UICamera->Depth(), dialogDepth = Parent.DialogCamera->Depth();
  if (const Ref<SceneBase> scene = SceneBase::m_CurrentScene) {
    Parent.UICamera->SetDepth(scene->m_CommonDepth() + 1);
    Parent.DialogCamera->SetDepth(scene->m_CommonDepth() + 2);
  }
  GachaPointSelectCheck& dialog = *Parent.gachaPointSelectCheck;
  dialog.SetActive(true);
  Parent.LoadAddressableItemIcon(Parent.OwnLoader(), dialog.Icon, item_id);
  dialog.SetItemText(ItemType::GetItemName(ItemType::ITEM, item_id));
  dialog.SetItemNum(num);
  Parent.UIBlur->SetEnabled(true);
  // The step rests here until the dialog's own step has ended. The blur lies under it for just
  // that time, and then both cameras get back the depths noted at the start.
  co_await dialog.Update();
  Parent.UIBlur->SetEnabled(false);
  Parent.UICamera->SetDepth(uiDepth);
  Parent.DialogCamera->SetDepth(dialogDepth);
  dialog.SetActive(false);
}

// Takes back what the scripts did to the figures, by the lists of the scene: emotes, faces,
// motions.
void WalkScene::Trgger::EndMeeting() {
  constexpr int STAND = StoryMiniChara::MOTION_TYPE_DEFAULT_STAND;
  for (const int figure : Parent.EmoteChangeCharaID) Parent.EraseCharaEmocon(figure);
  for (const int figure : Parent.FaceChangeId) Parent.SetCharaFace(figure, StoryMiniChara::FACE_TYPE_DEFAULT);
  for (const int figure : Parent.CharaMtnId) {
    // Somebody from an earlier talk may be playing by now, and the stem would go on without them.
    if (CharaList* slot = Parent.GetChara(figure)) slot->CutPerformance();
    Parent.SetCharaSigleAction(figure, STAND, STAND);
  }
  // From here on tag_id is -1, so whatever needs the character that was met has to happen before
  // this.
  Init();
  Parent.SetDateEvent();  // the talk has taken the sign of a story that still waits
  Parent.m_Common->SetActiveTitle(true);
  Parent.ShowArrow();
  Parent.IsEnableBackButton = true;
}

// --- A story in between ---

Step WalkScene::TrggerDrive::StoryStep(const Command* c) {
  StoryData& storyData = *c->storyData_;
  constexpr float MUSIC_FADE = 1;
  // An unknown name ends the step before anything is faded or released, so the walk simply goes
  // on.
  const Row<MStorySubEventData::One> story =
      OrEmpty(MasterData::Get()->mStorySubEventData).Get(c->Attribute_.text);
  if (!story) {
    storyData.Warn("the story " + c->Attribute_.text + " is not listed");
    co_return;
  }
  // The fade is awaited before the walk is halted and its music released. All of this is set up
  // again below, before the screen comes back.
  co_await Root::Get()->TitleFadeOut();
  Parent.isUpdate = false;
  Parent.InstForcedStop();
  co_await Sound::Get()->FadeOutBgm(MUSIC_FADE);
  Parent.ReleasemBgAssetMgr();
  Parent.EraseCharaEmocon2(Parent.trgger->tag_id);

  const auto argument = [&](const char* key) { return c->Attribute_.argment_.Get(key); };
  const Ref<StorySubEvent> host = Parent.CreateSubScene<StorySubEvent>();
  host->SetStoryByName(story->subEventName_, argument("引数1"), argument("引数2"),
                       {.isDebug = storyData.isDebugFlag_,
                        .isSimpleTest = storyData.isSimpleTestFlag_,
                        .isBlackBase = storyData.isBlackBaseFlag_});
  co_await host->Drive();
  std::vector<DBConnect::SendReceiveChoice> choices;
  std::vector<DBConnect::SendRewardItem> items;
  // The choices and items have to be fetched while the scene still exists, for it is released on
  // the next line.
  host->RefSendData(choices, items);
  Parent.ReleaseSubScene(host);

  const int type = story->subEventType_, id = story->subEventID_;
  // Asked before OpenStory and ReadStory touch the player's data. Only a first reading goes to the
  // server, with the choices and items of the scene. A repeated one is noted locally and brings no
  // gains.
  const bool wasRead = UserData::Get()->IsReadStory(type, id);
  UserData::Get()->OpenStory(type, id, true);
  StoryGains gains;
  if (wasRead) {
    UserData::Get()->ReadStory(type, id);
  } else {
    const JSON2Object reply = co_await Checked(DBConnect::Get()->ReadStory(type, id, 1, choices, items, {}));
    gains = StoryGains::Take(reply, type, id);
    Root::Get()->SendAchievement(reply, false);
  }

  // Music, background and positions are ready before the fade in, and the dialogs come after it,
  // when they can be seen. Items need the test for a first reading, since the scene may hand them
  // over again. Jewels come from the server's reply alone.
  Parent.SetVolumeBGM();
  Parent.PlayBGM();
  Parent.isUpdate = true;
  Parent.InitBg();
  co_await Parent.ReserveWait();
  Parent.SetMapPos();
  co_await Root::Get()->FadeIn();
  const OrderedMap<int, int> found = StoryGains::Sum(items);
  if (!wasRead && !found.IsEmpty()) co_await Parent.StoryRewardDialogStepItem(found);
  if (gains.jewels > 0) co_await Parent.StoryRewardDialogStepDia(gains.jewels);
}

}  // namespace game
