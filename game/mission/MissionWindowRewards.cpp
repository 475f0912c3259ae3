/*
 * Claims mission rewards from the server, shows what came of it and brings the player's data up to
 * date. SingleReceive takes the mission chosen by a tap, while AllRecive gathers the achieved ones
 * from the tabs; both send the ids, open a dialog that fits the reply and then pass the reply to
 * ApplyStep. ApplyStep writes the new values into UserData, runs the dialogs for event points and
 * stories, and puts a new mission list into the window. It comes after the result dialog because
 * it replaces the list on which the claim was based.
 */
#include "game/assets/Sound.h"
#include "game/assets/data/MSystemVoice.h"
#include "game/event/EventRewardDialog.h"
#include "game/event/data/MEventPointReward.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/mission/MissionWindow.h"
#include "game/player/HaveCard.h"
#include "game/player/HomeDecks.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/story/select/MissionStoryDialog.h"
#include "game/util/Today.h"

namespace game {
namespace {

using State = DBConnect::MISSION_STATE;

// Older servers do not list what they have paid.
constexpr int TELLS_RECEIVED_VERSION = ConstData::Version_1_16_00;

// A further line for what has gone to the present box: cards, and jewels in place of what she had already.
std::string PresentsLine(const DBConnect::MissionReceive& reply) {
  if (!reply.EvtPtRwdIds.empty()) return "";  // an event's gifts are among them, and its window says the same
  std::string things;
  for (const auto& [kind, name] :
       {std::pair(ItemType::CARD, "MISN_CARDS"), {ItemType::DIA, "MISN_INSTEAD"}}) {
    // Each kind is named once, however many gifts of it there are: three cards and one jewel gift
    // give two texts joined by "、".
    if (std::ranges::count(reply.Gifts, kind, &DBConnect::MissionReceive::Gift::type) == 0) continue;
    things += (things.empty() ? "" : "、") + MasterData::Texts().GetString(name);
  }
  return things.empty() ? things : "\n" + things + STR_TABLE::EVENT_REWARED_PRESENT_BOX();
}

}  // namespace

// --- Receiving ---

Step MissionWindow::SingleReceive() {
  PlaySe(Se::CHOICE);
  // The shared pointer keeps the entry alive during the waits below, even if the window's lists
  // are replaced meanwhile.
  const std::shared_ptr<MissionData> entry = TakeSelected();
  if (!entry) co_return;
  const JSON2Object json =
      co_await Checked(DBConnect::Get()->SendMissionRewards(std::vector(1, entry->MissionID), false));
  if (const auto reply = DBConnect::GetMissionRewardsReceive(json)) {
    if (reply->Unreceive.empty()) {
      co_await SingleRewardDlg(entry->MissionID, PresentsLine(*reply));
      entry->State = State::RECEIVED_REWARD;
      PlayReciveVoice();
    } else {
      // One id was sent, so a filled Unreceive means that this mission was refused. If its time
      // has not run out, lack of room is given as the reason.
      co_await (m_Tabs.IsRecieveLimitTime(entry.get()) ? NotReceivableStep() : NoRoomStep());
    }
    // Applied after a refusal too, so that window and player data follow the reply in both cases.
    co_await ApplyStep(*reply);
  }
  SendAchievement(json, false);
}

Step MissionWindow::AllRecive() {
  PlaySe(Se::CHOICE);
  // A list from an earlier day, by Japanese time, may be out of date, so it is fetched anew before
  // ids are gathered from it.
  if (!Util::IsOfToday(m_Tabs.ServerTime + Date::JAPANESE_TIMEZONE)) co_await PickMissionList();
  std::vector<int> ids;
  for (const MissionTabs::List& list : m_Tabs.MissionLists) {
    for (const auto& entry : list) {
      if (entry->State == State::ACHIEVED) ids.push_back(entry->MissionID);
    }
  }
  if (ids.empty()) co_return co_await NothingToReceiveStep();
  const JSON2Object json = co_await Checked(DBConnect::Get()->SendMissionRewards(ids, true));
  if (const auto reply = DBConnect::GetMissionRewardsReceive(json)) {
    RewardTally tally;
    // Where the reply cannot tell what was paid, the ids that were asked for stand in for it.
    for (const int id : Tutorial::IsOlder(TELLS_RECEIVED_VERSION) ? ids : reply->Received) {
      for (const auto& reward : MasterData::Get()->mMissionReward->Get(id)) tally.RewardAllSum(*reward);
    }
    std::string info = STR_TABLE::MISN_CONTENT_OVER_LIMIT1();
    if (!reply->Unreceive.empty()) info += "\n" + STR_TABLE::MISN_CONTENT_OVER_LIMIT2();
    info += PresentsLine(*reply);
    // With 5 ids sent and 5 refused there is nothing to list, so the no-room dialog opens; with 2
    // refused the rewards are listed, with the further line added above. Just the chosen call is
    // made, which matters because AllRewardDlg already fills its window when called.
    co_await (reply->Unreceive.size() == ids.size() ? NoRoomStep()
                                                    : AllRewardDlg(tally.MakeAllReciveItems(), info));
    PlayReciveVoice();
    co_await ApplyStep(*reply);
  }
  SendAchievement(json, false);
}

// The reply is taken by value, so the coroutine holds its own copy across its waits.
Step MissionWindow::ApplyStep(MissionReceive reply) {
  UserData& user = *UserData::Get();
  for (const auto& total : reply.TotalList) user.SetTotalItem(total.id, total.addup);
  co_await EventPointRewardStep(reply.EvtPtRwdIds);
  user.SetMoney(reply.mny);
  user.SetMc(reply.fgem);
  user.SetFriendPoint(reply.frpt);
  for (const auto& item : reply.Items) user.SetItem(item.id, item.qty);
  for (const int avatar : reply.avatarIDs) co_await user.AddAvatarWithConnectCheck(avatar);
  for (const int piece : reply.musicIDs) user.AddGalleryMusic(piece);
  if (!reply.Gifts.empty()) m_UpdatePresentBox = true;

  // Without stories to read, the list in the reply can be shown directly and no second request is
  // needed.
  if (reply.Storys.empty()) {
    PickMissionList(reply.missionList);
    MissionCount = reply.missionCount;
    co_return;
  }
  co_await RewardStoryStep(reply.Storys);
  co_await PickMissionList();  // reading may have moved other missions on
  MissionCount = m_Tabs.NewTotal();
}

// Opens one dialog per event with that event's gifts together: ids 1 and 2 of one event and 3 of
// another give two dialogs, one after the other. Ids that the table lacks are passed over.
Step MissionWindow::EventPointRewardStep(std::vector<int> rewardIDs) {
  OrderedMap<int, std::vector<int>> byEvent;
  for (const int id : rewardIDs) {
    if (const auto reward = MasterData::Find(&MasterData::mEventPointReward, id))
      byEvent[reward->event_id].push_back(id);
  }
  for (const auto& [event_id, ids] : byEvent) {
    const Ref<EventRewardDialog> dialog = CreateSubScene<EventRewardDialog>();
    dialog->SetEventReward(event_id, ids);
    co_await DriveSubScene(dialog);
    m_UpdatePresentBox = true;
    co_await NextFrame();
  }
}

Step MissionWindow::RewardStoryStep(std::vector<std::pair<int, int>> stories) {
  PlaySe(Se::OPEN);
  const Ref<MissionStoryDialog> dialog = CreateSubScene<MissionStoryDialog>();
  dialog->SetUnlockStory(stories);
  co_await DriveSubScene(dialog);
}

// Picks a random card from the home deck, then one of the mission voices found for its character.
// Slot values below 1 are dropped first, as they name no card. Nothing is played if no slot
// remains, GetHave finds no card or the character has neither voice.
void MissionWindow::PlayReciveVoice() {
  std::vector<int> slots = UserData::Get()->m_HomeDeck->GetCardSlot();
  std::erase_if(slots, [](int slot) { return slot < 1; });
  random::Shuffle(slots);
  const std::shared_ptr<HaveCard> card = slots.empty() ? nullptr : UserData::Get()->GetHave(slots.front());
  if (!card) return;
  std::vector<Row<MSystemVoice::One>> voices;
  for (const int type : {MSystemVoice::Type::Mission_1, MSystemVoice::Type::Mission_2}) {
    if (const auto voice = MasterData::Get()->mSystemVoice->Get(card->chara_id(), type))
      voices.push_back(voice);
  }
  random::Shuffle(voices);
  if (!voices.empty()) Sound::Get()->LoadAndPlayVoice(OwnLoader(), voices.front()->address(), false);
}

// --- What was received ---

Step MissionWindow::NoRoomStep() {
  const MUtility& texts = MasterData::Texts();
  return NormalDialogStep(texts.common_confirmation(), ReplaceAll(texts.impossible_get_item(), "|", "\n"));
}

// A single reward has its picture; several are listed, as those of all missions are.
Step MissionWindow::SingleRewardDlg(int mission_id, std::string presents) {
  const auto& rewards = MasterData::Get()->mMissionReward->Get(mission_id);
  // Not a coroutine: it returns the Step of the dialog it chose, or an empty one for a mission
  // without rewards.
  if (rewards.empty()) return {};
  RewardTally tally;
  for (const auto& reward : rewards) tally.RewardAllSum(*reward);
  const std::vector<AllRewardItem> items = tally.MakeAllReciveItems();
  // The larger count decides, so two reward rows that add up to a single item still go to the
  // list.
  if (std::max(rewards.size(), items.size()) > 1)
    return AllRewardDlg(items, STR_TABLE::MISN_CONTENT_OVER_LIMIT1() + presents);

  const MMissionReward::One& reward = *rewards.front();
  const Ref<Node> dialog = Need("DLGCanvas/SingleGet_Reward1"), window = dialog->Need("window_001");
  const std::string number = RewardNumber(reward);
  const bool isCoin = reward.money > 0;
  window->Need<Label>("txt_Info")
      ->SetText(Format(STR_TABLE::MISN_GET_REWARD(), RewardName(reward)) + presents);
  window->Need("coin")->SetActive(isCoin);
  window->Need("Icon")->SetActive(!isCoin);
  window->Need<Label>(isCoin ? "coin/txt_itemNum" : "Icon/txt_ItemNum_1")->SetText(number);
  window->Need("Icon/label_069_normal")->SetActive(!number.empty());
  // Coins appear under a node of their own, so a texture is needed for the other kinds alone.
  if (!isCoin) LoadTexture(window->Need<RawImage>("Icon/icon_000_present"), reward);
  return OwnDialogStep(dialog, window->Need<UIOCommonButton>("Btn_OK/button_036_normal"));
}

Step MissionWindow::AllRewardDlg(std::vector<AllRewardItem> items, std::string info) {
  const Ref<Node> dialog = Need("DLGCanvas/AllGet_Reward1"), window = dialog->Need("window_001");
  dialog->SetActive(true);
  window->Need<Label>("txt_Info")->SetText(info);
  // The row callback outlives this call and reads the items by index, so they must live in the
  // window and not in the parameter.
  AllRewardWin.Items = std::move(items);
  AllRewardWin.ScrollView.Show(window->Need("ScrollV/ScrollV"), AllRewardWin.Nodes, AllRewardWin.Items.size(),
                               [this](const NodeAllReward& node, int index) {
                                 const AllRewardItem& item = AllRewardWin.Items[index];
                                 node.Show(
                                     OwnLoader(), item.kind, item.id, item.name,
                                     item.value > 0 ? Format(STR_TABLE::SYS_FMT_PIECEL(), item.value) : "");
                               });
  return OwnDialogStep(dialog, window->Need<UIOCommonButton>("Btn_OK/button_001_normal"));
}

}  // namespace game
