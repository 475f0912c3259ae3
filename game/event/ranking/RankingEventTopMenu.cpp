// Where the buttons of an event's entrance lead.
#include "game/event/EventParts.h"
#include "game/event/EventSelectDialog.h"
#include "game/event/RewardCardDialog.h"
#include "game/event/ranking/EventRanking.h"
#include "game/event/ranking/RankingEventTop.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/gacha/box/BoxGachaTop.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/mission/MissionWindow.h"
#include "game/player/JumpData.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/quest/map/MainQuestTop.h"
#include "game/shop/trade/TradeShop.h"
#include "game/ui/SimpleWebDialog.h"
#include "game/ui/UIHelper.h"
#include "game/util/Clocks.h"

namespace game {

// Runs one action from Drive's loop. Only the ranking, reward and reward card buttons are gated by
// the card choice here; QuestStep asks for itself, since it must first see whether the event is
// over.
Step RankingEventTop::ExecStep() {
  const bool isSilent = m_MainExec == MainExec::ADD_DIA || m_MainExec == MainExec::HEAL_STAMINA ||
                        (m_MainExec == MainExec::QUEST && m_IsMissionJump);
  if (!isSilent) PlaySe(Se::CATEGORY_OK);
  const bool needsChoice = m_MainExec == MainExec::RANKING || m_MainExec == MainExec::REWARD ||
                           m_MainExec == MainExec::REWARD_CARD;
  // Backing out of the choice drops the action, but the lines below still run.
  if (!needsChoice || co_await SelectRewardCardStep()) co_await ActionStep();
  // Cleared only after the action, because ScreenStep still compares m_MainExec with QUEST while
  // it runs. Left set, it would start the same action again on the next frame.
  m_MainExec = MainExec::NONE;
  UpdateCampaign();
}

// Hands back the step for ExecStep to await. HOW_TO_PLAY has no case of its own and falls to the
// default.
Step RankingEventTop::ActionStep() {
  switch (m_MainExec) {
    case MainExec::ADD_DIA:
      return BuyDialog();
    case MainExec::HEAL_STAMINA:
      return HealStaminaStep();
    case MainExec::QUEST:
      return QuestStep();
    case MainExec::STORY:
      return StoriesStep();
    case MainExec::TRADE:
      return TradeStep();
    case MainExec::RANKING:
      return RankingStep();
    case MainExec::REWARD:
      return RewardStep();
    case MainExec::BOX_GACHA:
      return BoxGachaStep();
    case MainExec::MISSION:
      return DriveSubScene<MissionWindow>();
    case MainExec::REWARD_CARD:
      return ChoiceOfCardStep();
    case MainExec::BANNER_LINK:
      return EventLinkWebView();
    case MainExec::TOTAL_POINT:
      return TotaPointStep();
    case MainExec::DUET:
      return DuetGiftStep();
    default:
      return HowToPlayStep(m_EventListOne->howto_id);
  }
}

// On the way from a mission the hub has not shown itself yet.
Step RankingEventTop::EventOverStep() {
  // Both flags guard against doing the work twice: a mission jump arrives with neither step done,
  // while a button press finds both finished and goes straight to the message.
  if (!m_InitUILoad) co_await InitUILoad(false);
  while (m_Reserve.Any()) co_await NextFrame();
  if (!m_InitUIFadeIn) co_await InitUIFadeIn();
  co_await SimpleDialogStep(EventOverText());
}

// Runs a screen over the hub and takes over its m_CommonStatus. A pending mission stays in
// JumpData only when it is what sent the player on, so the screen can follow it; in other cases it
// is put aside and handed back afterwards.
StepOf<bool> RankingEventTop::ScreenStep(Ref<SubScene> screen) {
  // A mission sends her on to the quests before the hub has shown itself.
  const bool isSentOn = m_MainExec == MainExec::QUEST && m_UICanvasGroup->Alpha() == 0;
  const JumpData::Mission jump = isSentOn ? JumpData::Mission() : JumpData::PutAside();
  co_await screen->Drive();
  m_CommonStatus = screen->m_CommonStatus;
  // On a jump the mission is not handed back, and the caller must stop at once instead of
  // redrawing the hub.
  if (m_CommonStatus >= 1) co_return false;
  JumpData::TakeUp(jump);
  co_return true;
}

// --- Quests ---

Step RankingEventTop::QuestStep() {
  // An event without any stage is treated like one whose end has passed.
  if (!m_MainQuest || m_EventSchedule->event_end < Util::JapaneseDate()) {
    co_await EventOverStep();
    co_return;
  }
  // After a mission jump the choice was settled in EntryStep, so this normally passes without a
  // dialog.
  if (!co_await SelectRewardCardStep()) co_return;
  if (!JumpData::IsValidMission()) co_await m_Common->HeaderLeftAnimOUT2();
  // Must come before the asset check, which takes the stage written here.
  SelectStageAndArea();
  bool isReady = false;
  // Only the callback sets isReady. If the check ends without calling it, the map is not created
  // and the player stays where she was.
  co_await MainQuestTop::CheckMapAsset(UserData::Get()->m_SelectStage, [&isReady] { isReady = true; });
  if (!isReady) co_return;

  const Ref<MainQuestTop> map = CreateSubScene<MainQuestTop>();
  // The hub is hidden only once the map has faded in, so no gap shows between them.
  map->SetFadeCompleteFunc([this] { m_UICanvasGroup->SetAlpha(0); });
  if (!co_await ScreenStep(map)) co_return;

  co_await m_Common->HeaderLeftAnimOUT2();
  // The hub is rebuilt in the dark and then faded in. Passing false to InitUILoad gives the story
  // background full alpha, since EntryStep's fade of it is not repeated.
  m_UICanvasGroup->SetAlpha(0);
  co_await InitUILoad(false);
  while (m_Reserve.Any()) co_await NextFrame();
  // Points and trade goods may have changed during the quests, so these parts are worked out again
  // before the fade.
  UpdateNextReward();
  UpdateTradeNewBadge();
  PlayMusic();
  // Taken before the map is released, as it decides the fade at the very end.
  const bool hasEnded = map->m_Result == MainQuestTop::Result::EVENT_END;
  ReleaseSubScene(map);
  SetTitle();
  co_await TopFadeIn();
  co_await RefreshStandingStep();
  if (hasEnded) co_await Root::Get()->FadeIn();
}

// The map opens where the player was last, or else where there is something left to do.
void RankingEventTop::SelectStageAndArea() const {
  UserData& user = *UserData::Get();
  const MMainQuest& stages = *MasterData::Get()->mMainQuest;
  const int base = m_MainQuest->stage_id, last = user.m_LastEventStage;
  int stage = base;
  // Until the first stage is cleared it is the one chosen, whatever was played last. Say the base
  // is 101 and its hard stage 201: with 101 cleared, last 201 reopens 201, last 0 also moves on to
  // 201, and a last stage from another event leaves 101.
  if (user.IsClearStage(base)) {
    if (last > 0 && stages.ChangeNormalStage(last) == base) stage = last;
    if (last == 0 && stages.ChangeHardStage(base) > 0) stage = stages.ChangeHardStage(base);
  }
  user.m_SelectStage = stage;
  user.m_SelectArea = 1;
  // The stored area belongs to the last stage, so it is used only when that very stage was chosen.
  if (stage == last && user.m_LastEventArea > 0) {
    user.m_SelectArea = user.m_LastEventArea;
    return;
  }
  // Each area is selected before its quest is tested, so the loop stops on the first one not
  // cleared. With areas 1, 2 and 3 and only 1 cleared it picks 2; with all cleared it ends on 3;
  // with no areas the 1 set above remains.
  for (const auto& node : OrEmpty(MasterData::Get()->mMainQuestArea).GetStageAreaList(stage, false)) {
    user.m_SelectArea = node->area_id;
    if (!user.IsClearMap(node->quest_id)) break;
  }
}

// --- Stories ---

// The two stages of a revival may each bring back another event.
StepOf<int> RankingEventTop::StorySourceStep() {
  // An ordinary event opens its own stories. Only a revival may have two sources, one from each
  // stage, and the dialog appears only if those differ.
  if (m_EventListOne->type != EventType::REVIVAL) co_return m_EventSchedule->event_id;
  const int usual = m_EventSchedule->revival_id > 0 ? m_EventSchedule->revival_id : m_EventSchedule->event_id;
  // Without a first stage there is no pair to compare, so the usual source is used.
  if (!m_MainQuest || Tutorial::SealDualRevivalEvent()) co_return usual;
  const MMainQuest& stages = *MasterData::Get()->mMainQuest;
  // May be null when the event has no hard stage; the second lookup then falls back to the usual
  // source.
  const Row<MMainQuest::One> twin = stages.Get(stages.ChangeHardStage(m_MainQuest->stage_id));
  const auto first = MasterData::Find(
      &MasterData::mEventSchedule, m_MainQuest->revival_event_id > 0 ? m_MainQuest->revival_event_id : usual);
  const auto second = MasterData::Find(&MasterData::mEventSchedule, twin ? twin->revival_event_id : usual);
  if (!first || !second) co_return usual;
  if (first == second) co_return first->schedule_id;

  const Ref<EventSelectDialog> picker = CreateSubScene<EventSelectDialog>();
  picker->SetEvent({first, second});
  picker->SetBlurActive(true);
  picker->SetTitle(MasterData::Texts().select_event_story());
  co_await picker->Drive();
  // Must be read before the release. A value below 1 makes StoriesStep return without having faded
  // anything.
  const int picked = picker->m_SelectEventSchedule;
  ReleaseSubScene(picker);
  co_return picked;
}

Step RankingEventTop::StoriesStep() {
  const int source = co_await StorySourceStep();
  if (source < 1) co_return;
  m_Common->HeaderLeftAnimOUT();
  co_await TopFadeOut();
  co_await StoryMenuStep(source);
  // After a jump the hub stays dark, since ReturnStep would bring it back over the place the
  // player is going to.
  if (m_CommonStatus < 1) co_await ReturnStep();
}

Step RankingEventTop::DuetGiftStep() {
  co_await TopFadeOut();
  co_await DuetStep();
  if (m_CommonStatus < 1) co_await ReturnStep();
}

// From a screen that has ended in the dark.
Step RankingEventTop::ReturnStep() {
  // Tickets and points may have changed on the screen that ended, so the numbers are set before
  // anything becomes visible.
  UpdateItemNum();
  PlayMusic();
  m_Common->ChangeHeaderNormal();
  // The whole screen is lit first and the hub's interface second, because TopFadeIn touches only
  // the interface canvas.
  co_await Root::Get()->FadeIn();
  SetTitle();
  co_await TopFadeIn();
}

// --- Rewards and standings ---

Step RankingEventTop::TradeStep() {
  // The goods are fetched once and kept in UserData; the shop is created only after that.
  if (!UserData::Get()->m_IsLoadTradeItem()) co_await CheckTradeShop();
  co_await m_Common->HeaderLeftAnimOUT2();
  const Ref<TradeShop> shop = CreateSubScene<TradeShop>();
  shop->ShortcutEvent(m_EventSchedule->schedule_id);
  if (!co_await ScreenStep(shop)) co_return;
  ReleaseSubScene(shop);
  // The hub was not faded out for the shop, so only the title, the numbers, the badge and the
  // music are restored, with no TopFadeIn.
  SetTitle();
  UpdateItemNum();
  UpdateTradeNewBadge();
  PlayMusic();
}

Step RankingEventTop::RankingStep() {
  co_await m_Common->HeaderLeftAnimOUT2();
  const Ref<EventRanking> ranking = CreateSubScene<EventRanking>();
  ranking->SetEvent(m_EventSchedule->schedule_id);
  if (!co_await ScreenStep(ranking)) co_return;
  // Uses the place that the ranking screen holds and so spares the hub a request. It must be read
  // before the release.
  UpdateRanking(ranking->m_MyRank());
  ReleaseSubScene(ranking);
  SetTitle();
}

// The choice can be changed until the first of the cards is reached.
Step RankingEventTop::ChoiceOfCardStep() {
  // TotalItemNum is compared here instead of HaveItemNum, the same figure that UpdateNextReward
  // measures against its rewards.
  const int event = m_EventListOne->event_id,
            points = UserData::Get()->TotalItemNum(m_EventListOne->happiness_id);
  const bool isSelectable = HasCardToChoose(event);
  // One reached reward is enough to close the choice. With cards at 5000 and 20000 points, a
  // player at exactly 5000 can no longer change it.
  const bool isReached =
      isSelectable && std::ranges::any_of(MasterData::Get()->mEventPointReward->GetSelectableRewards(event),
                                          [=](const auto& reward) { return points >= reward->point; });
  const Ref<RewardCardDialog> dialog = CreateSubScene<RewardCardDialog>();
  dialog->SetEvent(m_EventListOne);
  dialog->SetOkButtonDisable(isReached);
  co_await dialog->Drive();
  const bool wantsChange = isSelectable && dialog->m_Result == RewardCardDialog::Result::OK;
  ReleaseSubScene(dialog);
  if (wantsChange && isReached) co_await ChoiceIsFinalStep();
  // Passing true is needed, since a stored choice would otherwise end SelectRewardCardStep before
  // its dialog opens.
  if (wantsChange && !isReached) co_await SelectRewardCardStep(true);
}

Step RankingEventTop::BoxGachaStep() {
  // Checked against reward_end, not event_end as the quests are, so the boxes follow the reward
  // period.
  if (m_EventSchedule->reward_end < Util::JapaneseDate()) {
    co_await EventOverStep();
    co_return;
  }
  m_Common->HeaderLeftAnimOUT();
  co_await TopFadeOut();
  const Ref<BoxGachaTop> box = CreateSubScene<BoxGachaTop>();
  box->SetEvent(m_EventSchedule);
  if (!co_await ScreenStep(box)) co_return;
  ReleaseSubScene(box);
  // Draws may have emptied prizes or moved on to another sheet, so the featured prize is looked up
  // again.
  UpdateBoxgachaReward();
  co_await ReturnStep();
}

Step RankingEventTop::TotaPointStep() {
  const Ref<TotalHappinessPointTop> screen = CreateSubScene<TotalHappinessPointTop>();
  m_Common->HeaderLeftAnimOUT();
  co_await TopFadeOut();
  screen->SetEvent(m_Total);
  const bool staysHere = co_await ScreenStep(screen);
  // The screen works on the total given by SetEvent, so its value is taken back before the
  // release, even when the player has jumped elsewhere.
  m_Total = screen->m_Total;
  ReleaseSubScene(screen);
  if (!staysHere) co_return;
  SetTitle();
  UpdateTotalPoint();
  co_await TopFadeIn();
}

Step RankingEventTop::EventLinkWebView() {
  const Ref<SimpleWebDialog> page = CreateSubScene<SimpleWebDialog>();
  page->url = m_EventSchedule->banner_link;
  page->m_isBlurActive = page->m_isOutside = true;
  page->SetTitle(m_EventSchedule->name);
  co_await DriveSubScene(page);
}

}  // namespace game
