/*
 * Fills the panel of an event stage and opens the screens behind its buttons. What it shows
 * follows the run selected in TemporaryData, which RunningEvent turns into an event row.
 * BindEventPanel has to come first, because InitEvent, UpdateEvent and UpdateTradeNewBadge look up
 * their parts under the m_EventGroup it picks. The trade, box and ranking screens go through
 * EventScreenStep, which hands their m_CommonStatus on to the map and refreshes the title and
 * counts when the player comes back; the reward dialog is simply driven over the map.
 */
#include "game/event/EventParts.h"
#include "game/event/EventPointRewardDialog.h"
#include "game/event/data/MEventList.h"
#include "game/event/data/MEventSchedule.h"
#include "game/event/ranking/EventRanking.h"
#include "game/frame/Common.h"
#include "game/frame/ScreenParts.h"
#include "game/gacha/box/BoxGachaTop.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/player/JumpData.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/UserData.h"
#include "game/quest/map/MainQuestTop.h"
#include "game/shop/trade/TradeShop.h"
#include "game/ui/Caption.h"
#include "game/util/Clocks.h"
#include "game/util/Texts.h"

namespace game {
namespace {

// Null without a selected run, so callers test the result before they read it.
Row<MEventList::One> RunningEvent() {
  const Row<MEventSchedule::One> schedule = TemporaryData::Get()->SelectedEventRun();
  return schedule ? MasterData::Find(&MasterData::mEventList, schedule->event_id) : nullptr;
}

}  // namespace

// --- The panel ---

void MainQuestTop::BindEventPanel() {
  const Row<MEventSchedule::One> schedule = TemporaryData::Get()->SelectedEventRun();
  const Row<MEventList::One> event = RunningEvent();
  const bool hasRanking = schedule && schedule->exist_ranking;
  const bool hasBox = event && event->type == EventType::BOXGACHA;
  // A missing schedule counts as a run without ranking. The loop below shows the chosen group and
  // hides its siblings, and RankingButton is bound further down under the same condition.
  m_EventGroup = m_EventUIObj->Need(hasRanking ? "PointTicket" : "PointTicket_noRanking");
  for (const Ref<Node>& group : m_EventUIObj->Children()) group->SetActive(group == m_EventGroup);

  const auto bind = [this](const char* name, MainExec exec, const std::string& text) {
    BindButton(m_EventGroup->Need("Buttons"), name, m_MainExec, exec)->Get<Caption>()->SetText(text);
  };
  bind("RewardButton", MainExec::EVENT_REWARD, STR_TABLE::BUTTON_REWARED_LIST());
  // One node serves two kinds of event: for BOXGACHA it leads to the box and takes that text,
  // otherwise it leads to the trade shop.
  bind("TradeButton", hasBox ? MainExec::EVENT_BOXGACHA : MainExec::EVENT_TRADE,
       hasBox ? MasterData::Texts().box_scout() : STR_TABLE::BUTTON_TRADE());
  if (hasRanking) bind("RankingButton", MainExec::EVENT_RANKING, STR_TABLE::BUTTON_RANKING());
}

void MainQuestTop::InitEvent() {
  const Ref<RawImage> ticket = m_EventGroup->Need<RawImage>("Ticket/Icon"),
                      point = m_EventGroup->Need<RawImage>("Point/Icon");
  // Cleared before the lookup, so without an event row no icon is loaded over the empty pictures.
  ClearPicture(ticket);
  ClearPicture(point);
  if (const Row<MEventList::One> event = RunningEvent()) {
    LoadAddressableItemIcon(OwnLoader(), ticket, event->ticket_id);
    LoadAddressableItemIcon(OwnLoader(), point, event->happiness_id);
  }
  UpdateEvent();
}

void MainQuestTop::UpdateEvent() {
  const Row<MEventList::One> event = RunningEvent();
  // AfterPlayStep calls this on the main road as well, where m_EventGroup is not set, so this test
  // must stay ahead of the first Need.
  if (!IsEventStage() || !event) return;
  const UserData& user = *UserData::Get();
  const std::string tickets = Util::CommaString(user.HaveItemNum(event->ticket_id));
  m_EventGroup->Need<Label>("Ticket/Text")
      ->SetText(Format(MasterData::Texts().bonus_magnification(), tickets));
  m_EventGroup->Need<Label>("Point/Text")->SetText(Util::CommaString(user.HaveItemNum(event->happiness_id)));
  m_EventGroup->Need<Label>("Total/Text")->SetText(Util::CommaString(user.TotalItemNum(event->happiness_id)));
}

void MainQuestTop::UpdateTradeNewBadge() {
  const Row<MEventList::One> event = RunningEvent();
  m_EventGroup->Need("Buttons/TradeButton/Badge")->SetActive(event && HasNewTradeGoods(*event));
}

// --- Where its buttons lead ---

Step MainQuestTop::EventRewardStep() {
  const Ref<EventPointRewardDialog> dialog = CreateSubScene<EventPointRewardDialog>();
  dialog->SetEvent(TemporaryData::Get()->SelectedEventRun(), EventPointRewardDialog::Tab::POINT);
  co_await DriveSubScene(dialog);
}

Step MainQuestTop::EventTradeStep() {
  // The trade data is fetched only if the user data does not hold it yet.
  if (!UserData::Get()->m_IsLoadTradeItem()) co_await CheckTradeShop();
  co_await m_Common->HeaderLeftAnimOUT2();
  const Ref<TradeShop> shop = CreateSubScene<TradeShop>();
  shop->ShortcutEvent(TemporaryData::Get()->m_SelectEventSchedule);
  co_await EventScreenStep(shop);
  // EventScreenStep has set the status by now; anything but 0 means the player is leaving the map,
  // and the badge is left alone.
  if (m_CommonStatus == 0) UpdateTradeNewBadge();
}

Step MainQuestTop::EventBoxGacha() {
  co_await m_Common->HeaderLeftAnimOUT2();
  const Ref<BoxGachaTop> box = CreateSubScene<BoxGachaTop>();
  box->SetEvent(TemporaryData::Get()->SelectedEventRun());
  co_await EventScreenStep(box);
}

Step MainQuestTop::EventRankingStep() {
  co_await m_Common->HeaderLeftAnimOUT2();
  const Ref<EventRanking> ranking = CreateSubScene<EventRanking>();
  ranking->SetEvent(TemporaryData::Get()->m_SelectEventSchedule);
  co_await EventScreenStep(ranking);
}

// After a jump the screen stays until the map goes, so that the map is not seen again.
Step MainQuestTop::EventScreenStep(Ref<SubScene> screen) {
  // A mission jump that is still pending is put aside while the screen runs, and taken up again
  // only if the player returns to this map.
  const JumpData::Mission jump = JumpData::PutAside();
  co_await screen->Drive();
  m_CommonStatus = screen->m_CommonStatus;
  if (m_CommonStatus != 0) co_return;
  JumpData::TakeUp(jump);
  ReleaseSubScene(screen);
  SetTitle();
  UpdateEvent();
}

}  // namespace game
