/*
 * Shows what a player has gained in an event, one window after the other. A setter stores the data
 * together with its kind, and Drive picks the steps for that kind. Each step fills a window found
 * under UICanvas with title, icon and amount, then hands it to WindowStep, which opens it, waits
 * for OK and closes it again. The windows are reused from one reward to the next, so a step has to
 * reset whatever the previous one may have left. Longer reward lists go into a single scrolling
 * window instead.
 */
#include "game/event/EventRewardDialog.h"

#include "game/card/data/MCard.h"
#include "game/concert/ConcertScore.h"
#include "game/event/data/MEventList.h"
#include "game/event/data/MEventPointReward.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/master/data/MItem.h"
#include "game/player/QuestSkipReward.h"
#include "game/player/TemporaryData.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/ui/ImageControl.h"
#include "game/ui/TextExtensions.h"
#include "game/ui/WaitForOk.h"
#include "game/util/ConstData.h"
#include "game/util/Texts.h"

namespace game {
namespace {

constexpr char TITLE[] = "label/txt_Title";

void Write(Node& window, std::string_view path, const std::string& text) {
  window.Need<Label>(path)->SetText(text);
}

// Zero and negative amounts hide the whole line. The text is written in either case, but is only
// seen while the line is active.
void ShowBonus(Node& window, std::string_view line, const char* pattern, int more) {
  window.Need(line)->SetActive(more > 0);
  Write(*window.Need(line), "Text", Format(pattern, Util::CammaText(more)));
}

std::string Pieces(int number) {
  return Format(STR_TABLE::SYS_FMT_PIECEL(), Util::CammaText(number));
}

const SubScene::AssetLoader& Loader() {
  return Root::Get()->m_QuestSvrAssetMgr;
}

}  // namespace

ENGINE_COMPONENT(EventRewardDialog);

// Writes the texts that do not depend on the reward. The ticket title is only a default here, so
// SetTicketDialogTitle has to come after this or its text is overwritten.
void EventRewardDialog::SetUp() {
  DialogScene::SetUp();
  Write(*Window("Ticket"), TITLE, STR_TABLE::EVENT_DIALOG());
  for (const char* window : {"Item", "Coin", "Card"})
    Write(*Window(window), "txt_Notice", STR_TABLE::EVENT_REWARED_PRESENT_BOX());
  Write(*Window("Coin"), "txt_StoryNotice", STR_TABLE::EVENT_REWARED_STORY());
}

void EventRewardDialog::SetConcertTicket(int item_id, int item_num, int base_num) {
  m_RewardType = RewardType::CONCERT_TICKET;
  m_ItemID = item_id;
  m_ItemNum = item_num;
  m_ItemBaseNum = base_num;
}

// Writes straight into the window and stores nothing. An empty text keeps the title from SetUp.
void EventRewardDialog::SetTicketDialogTitle(const std::string& titleText) {
  if (!titleText.empty()) Write(*Window("Ticket"), TITLE, titleText);
}

// Copies the rank and the reward, so the caller's score and reward need not outlive the call. The
// area may be null; ExpectedPoints then answers 0.
void EventRewardDialog::SetEventPoint(int event_id, Row<MMainQuestAreaOne> area, const ConcertScore& score,
                                      const QuestReward& reward) {
  m_RewardType = RewardType::EVENT_POINT;
  m_EventID = event_id;
  m_MainQuestArea = std::move(area);
  m_TotalRank = score.m_TotalRank;
  m_Reward = reward;
}

void EventRewardDialog::SetEventReward(int event_id, const QuestReward& reward) {
  SetEventReward(event_id, reward.m_EventReward);
}

void EventRewardDialog::SetEventReward(int event_id, const QuestSkipReward& reward) {
  SetEventReward(event_id, reward.m_EventReward);
}

// The other two overloads end here. The ids are rows of mEventPointReward, not items or cards, and
// are looked up only when the windows are made.
void EventRewardDialog::SetEventReward(int event_id, std::vector<int> rewardIDs) {
  m_RewardType = RewardType::EVENT_REWARD;
  m_EventID = event_id;
  m_RewardList = std::move(rewardIDs);
}

// Points get a window for each entry, and up to three rewards a window each, in list order. From
// four rewards on, one list window shows them together. An empty reward list opens nothing, as the
// loop then has no turns.
Step EventRewardDialog::Drive() {
  if (m_RewardType == RewardType::CONCERT_TICKET) {
    co_await ConcertTicketStep();
  } else if (m_RewardType == RewardType::EVENT_POINT) {
    for (const QuestRewardItem& points : m_Reward.m_EventPoint) co_await EventPointStep(points);
  } else if (m_RewardList.size() >= NUM_REWARD_LIST) {
    co_await EventRewardListStep();
  } else {
    for (const int id : m_RewardList)
      co_await EventRewardStep(MasterData::Find(&MasterData::mEventPointReward, id));
  }
}

// --- What the windows share ---

std::string EventRewardDialog::PointName() const {
  // Goes from the event to the item that stands for its points. If either row is missing the name
  // is empty, and the titles are still written, just without it.
  const auto event = MasterData::Find(&MasterData::mEventList, m_EventID);
  const auto item = event ? MasterData::Find(&MasterData::mItem, event->happiness_id) : nullptr;
  return item ? item->name : "";
}

Ref<Node> EventRewardDialog::Window(std::string_view name) const {
  return Need("UICanvas")->Need(name);
}

// A null reward means the list window: its text names the points but no threshold, since the
// listed rewards may each have their own.
Ref<Node> EventRewardDialog::RewardWindow(std::string_view name, const Reward& one) const {
  const Ref<Node> window = Window(name);
  Write(*window, TITLE, Format(STR_TABLE::EVENT_TOTAL_REWARD_TITLE(), PointName()));
  Write(*window, "txt_Info",
        one ? Format(STR_TABLE::EVENT_TOTAL_REWARD_INFO(), PointName(), Util::CammaText(one->point))
            : Format(STR_TABLE::EVENT_TOTAL_REWARD_LIST_INFO(), PointName()));
  return window;
}

// Clears the picture before any load. Where no load follows, as with a card id of 0, the previous
// reward's picture would otherwise remain in the reused window.
Ref<RawImage> EventRewardDialog::EmptyIcon(Node& window, std::string_view path) {
  const Ref<RawImage> icon = window.Need<RawImage>(path);
  ClearPicture(icon);
  return icon;
}

// Expects a window that is already filled. It is made active before the opening animation and
// hidden only after the closing one has ended, so the next step can take the same window again.
// Event rewards are confirmed with a different sound from tickets and points.
Step EventRewardDialog::WindowStep(Ref<Node> window) {
  PlaySe(Se::OPEN);
  window->SetActive(true);
  co_await Open(window->Get<Animator>());
  co_await WaitForOk(window->Need<UIOCommonButton>("Btn_OK"));
  PlaySe(m_RewardType == RewardType::EVENT_REWARD ? Se::DECISION : Se::CHOICE);
  co_await Close(window->Get<Animator>());
  window->SetActive(false);
}

// --- Tickets and points ---

Step EventRewardDialog::ConcertTicketStep() {
  const Ref<Node> window = Window("Ticket");
  LoadAddressableItemIcon(Loader(), EmptyIcon(*window), m_ItemID);
  Write(*window, "txt_Num", Pieces(m_ItemNum));
  if (const auto item = MasterData::Find(&MasterData::mItem, m_ItemID))
    Write(*window, "txt_Info", Format(MasterData::Texts().special_gotouchi_rewards_info(), item->name));
  // The total already contains the boost, so the difference is shown: 12 tickets with a base of 10
  // give +2, and equal numbers hide the line.
  ShowBonus(*window, "Boost", "已包含提升效果 +{0}", m_ItemNum - m_ItemBaseNum);
  // There is no co_await in this function, so it is not a coroutine itself: the window is filled
  // during the call, and the caller awaits the step of WindowStep. The other window steps work the
  // same way.
  return WindowStep(window);
}

// Older servers do not tell the bonus: it is what exceeds these.
int EventRewardDialog::ExpectedPoints() const {
  // Without an area, or with a rank below B, there is no base amount to read.
  if (!m_MainQuestArea || m_TotalRank < ScoreRank::B) return 0;
  const MMainQuestAreaOne& node = *m_MainQuestArea;
  // Ordered from rank B up to SSS and indexed by the distance from B, so the ranks from B to SSS
  // must stay consecutive and in this order.
  const int points[] = {node.get_happiness, node.get_happiness_A, node.get_happiness_S, node.get_happiness_SS,
                        node.get_happiness_SSS};
  // A rank above SSS is held at the last entry, which keeps the index within 0 to 4. With rank S
  // the index is 2; if that entry is 150 and m_UseSkipTicket is 3, the result is 450.
  return points[std::min(m_TotalRank, ScoreRank::SSS) - ScoreRank::B] * TemporaryData::Get()->m_UseSkipTicket;
}

Step EventRewardDialog::EventPointStep(QuestRewardItem points) {
  // From this version on the card bonus comes from the server. Before it, the bonus is worked out:
  // 520 points received with 400 expected show +120.
  const bool tellsBonus = ConstData::ServerVersion >= ConstData::Version_1_07_00;
  // Only a positive boss bonus from a server that tells it selects the window with the extra line.
  // Otherwise the plain window is used, and its BossBonus line is never asked for.
  const bool withBoss = tellsBonus && m_Reward.m_EvtPtUpBoss > 0;
  const Ref<Node> window = Window(withBoss ? "BossPoint" : "Point");
  Write(*window, TITLE, Format("獲得{0}", PointName()));
  LoadAddressableItemIcon(Loader(), EmptyIcon(*window), points.m_ItemID);
  Write(*window, "txt_Num", Util::CammaText(points.m_ItemNum));
  ShowBonus(*window, "CardBonus", "+{0}",
            tellsBonus ? m_Reward.m_EvtPtUpCard : points.m_ItemNum - ExpectedPoints());
  if (withBoss) ShowBonus(*window, "BossBonus", "+{0}", m_Reward.m_EvtPtUpBoss);
  return WindowStep(window);
}

// --- Rewards ---

Step EventRewardDialog::EventRewardStep(Reward one) {
  // The first positive field decides, so a row with both money and a card opens only the coin
  // window. A null row, or one with none of these fields set, gives an empty step and no window.
  if (!one) return {};
  if (one->money > 0 || one->dia > 0 || one->fp > 0) return EventRewardCoinGetStep(one);
  if (one->item_id > 0 || one->achievement_id > 0) return EventRewardItemGetStep(one);
  if (one->card_id > 0) return EventRewardCardGetStep(one, false);
  if (one->avatar_id > 0) return EventRewardAvatarGetStep(one);
  // Stories share the coin window, which has labels of its own for them.
  if (one->story_id > 0) return EventRewardCoinGetStep(one);
  if (one->selected_reward_id > 0) return EventRewardCardGetStep(one, true);
  return {};
}

Step EventRewardDialog::EventRewardItemGetStep(Reward one) {
  const Ref<Node> window = RewardWindow("Item", one);
  // An achievement goes before an item when both are set, and always counts as one piece, whatever
  // item_num says.
  if (one->achievement_id > 0) {
    LoadAddressableAchievementIcon(Loader(), EmptyIcon(*window), one->achievement_id);
  } else {
    LoadAddressableItemIcon(Loader(), EmptyIcon(*window), one->item_id);
  }
  Write(*window, "txt_Num", Pieces(one->achievement_id > 0 ? 1 : one->item_num));
  return WindowStep(window);
}

Step EventRewardDialog::EventRewardAvatarGetStep(Reward one) {
  const Ref<Node> window = RewardWindow("Item", one);
  LoadAddressableAvatar(Loader(), EmptyIcon(*window), one->avatar_id);
  Write(*window, "txt_Num", Format("×{0}", 1));
  return WindowStep(window);
}

Step EventRewardDialog::EventRewardCoinGetStep(Reward one) {
  const Ref<Node> window = RewardWindow("Coin", one);
  // Takes the first positive amount of money, dia and fp. EventRewardStep sends rows here only
  // with one of these or a story, so 0 means a story.
  const int amount = one->money > 0 ? one->money : one->dia > 0 ? one->dia : one->fp;
  // The two loops switch opposite pairs of labels, and both run each time because the window may
  // still show the state of an earlier reward.
  for (const char* part : {"txt_Notice", "txt_Num"}) window->Need(part)->SetActive(amount > 0);
  for (const char* part : {"txt_StoryNotice", "txt_Story"}) window->Need(part)->SetActive(amount <= 0);
  TextExtensions::SetScaledText(*window->Need<Label>("txt_Num"), Util::CammaText(amount));

  const Ref<RawImage> icon = EmptyIcon(*window);
  if (one->money > 0) {
    LoadAddressableMoneyIcon(Loader(), icon);
  } else if (one->dia > 0) {
    LoadAddressableDiaIcon(Loader(), icon);
  } else if (one->fp > 0) {
    LoadAddressableFpIcon(Loader(), icon);
  } else {
    LoadAddressableStoryIcon(Loader(), icon);
    if (const auto story = MasterData::Get()->mStorySubEventData->GetEventTypeAndID(one->story_id))
      Write(*window, "txt_Story", story->storyMainTitle_ + story->storySubTitle_);
  }
  return WindowStep(window);
}

Step EventRewardDialog::EventRewardCardGetStep(Reward one, bool isSelectable) {
  const Ref<Node> window = RewardWindow("Card", one);
  // A selectable reward names no card itself; it is resolved through the player's choice for
  // m_EventID. The result may be 0, and then no icon is loaded.
  const int card_id = isSelectable ? SelectedCard(m_EventID, *one) : one->card_id;
  const Ref<RawImage> icon = EmptyIcon(*window);
  if (card_id > 0) LoadAddressableCardIcon(Loader(), icon, card_id, 1);
  if (const auto card = MasterData::Find(&MasterData::mCard, card_id)) {
    // The table counts rarity and attribute from 1, while the value passed on starts at 0: rarity
    // 4 passes 3.
    window->Need<ImageControl>("Icon/Rarity")->Change(card->rarity - 1);
    window->Need<ImageControl>("Icon/Attr")->Change(card->attr - 1);
  }
  return WindowStep(window);
}

Step EventRewardDialog::EventRewardListStep() {
  const Ref<Node> window = RewardWindow("List", nullptr);
  // Has to be filled before Show, because the row callback reads it by line number, and must stay
  // unchanged while the list is on screen. Equal rewards are merged, so it can have fewer lines
  // than m_RewardList has ids.
  rewardInfo = SetRewardInfo(m_EventID, m_RewardList);
  window->SetActive(true);
  m_ScrollV.Show(window->Need("ScrollV/ScrollV"), resultList, rewardInfo.size(),
                 [this](ResultList& row, int line) {
                   // A number of 0, as stories have, leaves the amount blank instead of showing
                   // ×0.
                   const RewardInfo& one = rewardInfo[line];
                   row.Show(Loader(), one.Type, one.id, one.name,
                            one.number > 0 ? Format("×{0}", Util::CammaText(one.number)) : "");
                 });
  return WindowStep(window);
}

}  // namespace game
