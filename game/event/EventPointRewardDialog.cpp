/*
 * Shows the rewards of an event in a window: a list by points and, where the run has a ranking,
 * lists by place behind tabs. SetEvent comes before Drive, which ends at once without an event
 * row. Buttons only write to m_MainExec; the loop in Drive reads it each frame and has
 * CreateScroll fill the list of the chosen tab. The scroll views reuse their rows, so each row
 * remembers in m_Shown which item it holds, and a row with more items than slots has a routine
 * that turns its pages.
 */
#include "game/event/EventPointRewardDialog.h"

#include "engine/ui/Image.h"
#include "game/event/EventParts.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/ui/RewardIcon.h"
#include "game/ui/TextExtensions.h"
#include "game/util/ScreenPoints.h"
#include "game/util/Texts.h"

namespace game {

ENGINE_COMPONENT(EventPointRewardDialog);

namespace {

constexpr std::size_t COIN_SLOTS = 2, ITEM_SLOTS = 5;

// Slots are named from 1: index 0 is RewardItem_1.
Ref<Node> ItemSlot(Node& slots, std::size_t index) {
  return slots.Need(Format("RewardItem_{0}", index + 1));
}

}  // namespace

void EventPointRewardDialog::SetEvent(Row<MEventSchedule::One> eventSchedule, Tab defaultTab) {
  m_EventSchedule = std::move(eventSchedule);
  if (m_EventSchedule) m_EventListOne = MasterData::Find(&MasterData::mEventList, m_EventSchedule->event_id);
  // The player's points are the number of the event's happiness item held. They are read once, so
  // the order of the list and the marks for rewards already got stay the same while the dialog is
  // open.
  if (m_EventListOne) m_EventPoint = UserData::Get()->TotalItemNum(m_EventListOne->happiness_id);
  m_Tab = defaultTab;
}

void EventPointRewardDialog::InitMain() {
  const bool isRankingKind = EventType::HasRanking(m_EventListOne->type);
  m_Window = Need("UICanvas/Holder/EventRewardList");
  m_Window->Need<Label>("label/txt_Title")
      ->SetText(isRankingKind ? STR_TABLE::EVENT_REWARED_LIST()
                              : STR_TABLE::EVENT_DIALOG_TOTAL_POINT_REWARD());
  BindButton(m_Window, "Btn_Close", m_MainExec, MainExec::CLOSE);
  // Without a ranking there are no tabs: m_TabButtons stays empty and the lists keep their full
  // height.
  if (!isRankingKind || !m_EventSchedule->exist_ranking) return;

  const MUtility& texts = MasterData::Texts();
  std::vector<std::string> captions{texts.event_reward_point(), texts.ranking_sp_rank()};
  // A ranking by season needs five tabs, points and four periods; otherwise there are two. The
  // captions must stand in the order of Tab, because their index becomes the tab.
  if (m_EventSchedule->IsExistSeasonRanking()) {
    captions = {texts.event_reward_point(), texts.ranking_sp_period0(), texts.ranking_sp_period1(),
                texts.ranking_sp_period2(), texts.ranking_sp_period3()};
  }
  const Ref<Node> bar = m_Window->Need("Column/Tabs");
  bar->SetActive(true);
  for (int tab = 0; tab < std::ssize(captions); ++tab) {
    // The tab values of MainExec have to follow each other from TAB_POINT on: tab 2 becomes
    // TAB_POINT + 2 here, and Drive subtracts TAB_POINT to get 2 back.
    const auto exec = static_cast<MainExec>(static_cast<int>(MainExec::TAB_POINT) + tab);
    const Ref<Node> button =
        m_TabButtons.emplace_back(BindButton(bar, Format("Tab_{0}", tab), m_MainExec, exec))->GetNode();
    button->SetActive(true);
    // A button may carry several labels, and all of them get the caption.
    for (const Ref<Label>& label : button->GetAllBelow<Label>()) label->SetText(captions[tab]);
  }
  const Ref<Node> lists = m_Window->Need("Column/Lists");
  // The bar takes its room from the lists: with lists 900 high and a bar of 80, 820 remain.
  lists->SetHeight(lists->Height() - bar->Height());
  UpdateTabState();
}

void EventPointRewardDialog::UpdateTabState() {
  // The button of the open tab is disabled, so the list in view cannot be asked for again.
  for (int tab = 0; tab < std::ssize(m_TabButtons); ++tab)
    m_TabButtons[tab]->SetDisable(tab == static_cast<int>(m_Tab));
}

Step EventPointRewardDialog::Drive() {
  if (!m_EventListOne) co_return;
  InitMain();
  // The choice has to be known before the list is built, because PointPrize turns it into the card
  // that a row shows.
  co_await FetchCardChoice(m_EventListOne->event_id);
  co_await CreateScroll();
  // The holder is made opaque only now, so nobody looks at an unfilled window while the server
  // answers.
  Need<CanvasGroup>("UICanvas/Holder")->SetAlpha(1);
  co_await Open(m_Window->Get<Animator>());
  while (m_MainExec != MainExec::CLOSE) {
    if (m_MainExec != MainExec::NONE) {
      PlaySe(Se::TAB);
      m_Tab = static_cast<Tab>(static_cast<int>(m_MainExec) - static_cast<int>(MainExec::TAB_POINT));
      UpdateTabState();
      co_await CreateScroll();
      m_MainExec = MainExec::NONE;
    }
    co_await NextFrame();
    if (Util::IsPressEscape()) m_MainExec = MainExec::CLOSE;
  }
  PlaySe(Se::CHOICE);
  co_await Close(m_Window->Get<Animator>());
}

Step EventPointRewardDialog::CreateScroll() {
  // The same index means another tier in another season, so ranking rows must forget what they
  // showed, or they would keep the old prizes. Their page routines are stopped too, as they would
  // go on writing to the slots. Point rows may keep theirs: event and points do not change here,
  // so an index stays the same reward.
  for (RankingNode& row : m_RankingNode) {
    row.m_ItemFadeCoroutine.Stop();
    row.m_Shown = -1;
  }
  const MasterData& master = *MasterData::Get();
  const int event = m_EventListOne->event_id;
  const Ref<Node> points = m_Window->Need("Column/Lists/Point"),
                  places = m_Window->Need("Column/Lists/Ranking");
  points->SetActive(m_Tab == Tab::POINT);
  places->SetActive(m_Tab != Tab::POINT);
  if (m_Tab == Tab::POINT) {
    m_PointRewardList = InOrderOfInterest(OrEmpty(master.mEventPointReward).GetList(event), m_EventPoint);
    m_PointScroll.Show(points->Need("ScrollV"), m_PointNode, m_PointRewardList.size(),
                       [this](PointNode& row, int item) {
                         // A row is filled only when its item changes: one that holds 4 and is
                         // given 4 again is left alone, given 7 it is filled anew.
                         if (std::exchange(row.m_Shown, item) != item)
                           SetPointNode(*row.m_Obj, *m_PointRewardList[item]);
                       });
  } else {
    // Counted from the first ranking tab, which is season 0; a ranking without seasons uses that
    // group as well.
    const int season = static_cast<int>(m_Tab) - static_cast<int>(Tab::RANKING);
    m_RankingRewardList = OrEmpty(master.mEventRankingReward).GetGroup(event, season);
    m_RankingScroll.Show(places->Need("ScrollV"), m_RankingNode, m_RankingRewardList.size(),
                         [this](RankingNode& row, int item) {
                           if (std::exchange(row.m_Shown, item) != item)
                             SetRankingNode(row, m_RankingRewardList[item]);
                         });
  }
  // The new rows need a frame to be laid out before FitMovement compares the heights.
  co_await NextFrame();
  FitMovement(m_Tab == Tab::POINT ? m_PointScroll : m_RankingScroll);
}

void EventPointRewardDialog::SetPointNode(Node& node, const MEventPointRewardOne& reward) {
  const EventPrize prize =
      PointPrize(reward, {ItemType::MONEY, ItemType::DIA, ItemType::FRIEND_POINT, ItemType::ITEM,
                          ItemType::CARD, ItemType::AVATAR, ItemType::STORY, ItemType::ACHIEVEMENT});
  // Kinds that are not counted show no number at all.
  std::string amount = prize.IsCounted() ? Util::CommaString(prize.count) : "";
  if (prize.kind == ItemType::ITEM) amount = Format(STR_TABLE::SYS_FMT_PIECEL(), amount);
  ShowPrize(*node.Need("Icon"), OwnLoader(), prize);
  // Reaching the mark exactly is enough: 500 points get the reward set at 500.
  node.Need<RewardIcon>("Icon")->SetGot(m_EventPoint >= reward.point);
  node.Need<Label>("Name")->SetText(Util::NoBreakSpace(PrizeName(prize)));
  TextExtensions::SetScaledText(*node.Need<Label>("Num"), amount);
  node.Need<Label>("Point")->SetText(Format("{0}Pt", Util::CommaString(reward.point)));
  LoadAddressableItemIcon(OwnLoader(), node.Need<RawImage>("PointIcon"), m_EventListOne->happiness_id);
}

void EventPointRewardDialog::SetRankingNode(RankingNode& row, const MEventRankingReward::RankingGroup& tier) {
  Node& node = *row.m_Obj;
  node.Need<Label>("Upper")->SetText(Format("{0}～", Util::CommaString(tier.ranking_upper)));
  // A tier with a lower place under 1 has no lower bound to show, so the label is emptied; a
  // reused row would otherwise keep the former one.
  node.Need<Label>("Lower")->SetText(
      tier.ranking_lower < 1 ? "" : Format("{0}名～", Util::CommaString(tier.ranking_lower)));

  const TierPrizes prizes(tier.m_List);
  for (std::size_t i = 0; i < COIN_SLOTS; ++i) {
    const Ref<Node> slot = node.Need(Format("Coins/Coin_And_FP_{0}", i + 1));
    slot->SetActive(i < prizes.coins.size());
    if (i >= prizes.coins.size()) continue;
    ShowPrize(*slot->Need("Icon"), OwnLoader(), prizes.coins[i]);
    TextExtensions::SetScaledText(*slot->Need<Label>("Num"), TimesText(prizes.coins[i].count));
  }
  const Ref<RawImage> title = node.Need<RawImage>("Achievement");
  // The row may still show the title of another tier, and a tier without one loads nothing over
  // it.
  ClearPicture(title);
  if (prizes.title > 0) LoadAddressableAchievement(OwnLoader(), title, prizes.title);

  const Ref<Node> slots = node.Need("Items");
  // The routine of the row's former tier has to end before the slots are filled, or it would put
  // its own items back.
  row.m_ItemFadeCoroutine.Stop();
  for (std::size_t i = 0; i < ITEM_SLOTS; ++i) {
    ItemSlot(*slots, i)->SetActive(i < prizes.items.size());
    ItemSlot(*slots, i)->Get<Animator>()->Play("Appear", 0);
  }
  ShowItemPage(*slots, prizes.items, 0);
  // Five items fit and stay still; from the sixth on they take turns. The routine gets its own
  // copy of the items, because prizes is gone when this method returns.
  if (prizes.items.size() > ITEM_SLOTS)
    row.m_ItemFadeCoroutine = StartRoutine(UpdateNodeItems(slots, prizes.items));
}

void EventPointRewardDialog::ShowItemPage(Node& slots, const std::vector<EventPrize>& items,
                                          std::size_t first) {
  // The last page may be short. Slots past the end of the items are not touched here, so the
  // caller has to hide them.
  for (std::size_t i = 0; i < ITEM_SLOTS && first + i < items.size(); ++i) {
    const EventPrize& prize = items[first + i];
    const Ref<Node> slot = ItemSlot(slots, i);
    ShowPrize(*slot->Need("Icon"), OwnLoader(), prize);
    slot->Need<Label>("Num")->SetText(prize.kind == ItemType::AVATAR ? "" : TimesText(prize.count));
  }
}

// More items than slots take turns. The first page is there already, so it only fades out.
Step EventPointRewardDialog::UpdateNodeItems(Ref<Node> slots, std::vector<EventPrize> items) {
  constexpr float FULLY_SHOWN = 0.5f;
  std::size_t first = 0;
  // Runs until the slots are gone or the row stops it. Only the first round starts in the middle
  // of the animation; later ones start at 0 and fade in too.
  for (float from = FULLY_SHOWN; slots; from = 0) {
    ShowItemPage(*slots, items, first);
    for (std::size_t i = 0; i < ITEM_SLOTS; ++i)
      ItemSlot(*slots, i)->Get<Animator>()->Play(first + i < items.size() ? "FadeInOut" : "Hide", from);
    const Ref<Animator> last = ItemSlot(*slots, ITEM_SLOTS - 1)->Get<Animator>();
    // At least one frame passes before the animator is asked, so it can take up the new animation,
    // and the loop cannot spin without yielding.
    do co_await NextFrame();
    while (last && !last->HasEnded());
    // With 12 items the pages begin at 0, 5 and 10 and then at 0 again; the page from 10 shows two
    // items and hides three slots.
    first = first + ITEM_SLOTS < items.size() ? first + ITEM_SLOTS : 0;
  }
}

}  // namespace game
