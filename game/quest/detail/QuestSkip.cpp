/*
 * Runs the result screen of a skipped quest. Drive looks up the selected node, fills the window
 * and lets ResultStep list the runs; the total it returns goes to the ticket dialogs, and the
 * dialogs for event, rank, friend, shop, story and campaign follow in a fixed order. The buttons
 * do no work of their own: they set m_IsClosed, m_Result and m_IsSkipResult, which the waiting
 * coroutines look at frame by frame.
 */
#include "game/quest/detail/QuestSkip.h"

#include "engine/animation/Animator.h"
#include "engine/base/Random.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollArea.h"
#include "game/assets/Sound.h"
#include "game/assets/data/MSystemVoice.h"
#include "game/event/EventRewardDialog.h"
#include "game/event/data/MEventSchedule.h"
#include "game/figure/SpineControl.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/player/BattleDeck.h"
#include "game/player/HaveCard.h"
#include "game/player/LocalSave.h"
#include "game/player/QuestSkipReward.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/present/PlayerRankUpDialog.h"
#include "game/quest/detail/CampaignLinkDialog.h"
#include "game/quest/detail/QuestAfterFriendOrder.h"
#include "game/quest/detail/StagePictures.h"
#include "game/shop/GuideToShop.h"
#include "game/shop/data/MPaymentItem.h"
#include "game/story/select/StoryUnlock.h"
#include "game/ui/UIHelper.h"
#include "game/util/ConstData.h"
#include "game/util/Maths.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

constexpr float MIX = 0.2f;
constexpr int START_VOICE = 119;

const QuestSkipReward& Skipped() {
  // The pointer is used without a check, so m_QuestSkipReward must be set before Drive starts and
  // stay set until the scene has ended.
  return *TemporaryData::Get()->m_QuestSkipReward;
}

}  // namespace

ENGINE_COMPONENT(QuestSkip);

void QuestSkip::Describe(Description& description) {
  description.Field("run", &QuestSkip::m_ScrollNodeObj);
  description.Field("row", &QuestSkip::m_RewardItemObj);
}

void QuestSkip::SetUp() {
  RaiseCameras();
  m_UICanvasGroup = Need<CanvasGroup>("UICanvas");
  m_ForeButton = Need("UICanvas/Fore");
  m_Window = Need("UICanvas/Window");
  m_WindowAnim = m_Window->Get<Animator>();
  m_ScrollRect = m_Window->Need<ScrollArea>("List/Scroll");
  m_ScrollContentRect = m_Window->Need("List/Scroll/Content");
}

void QuestSkip::Release() {
  m_SpineChara = nullptr;
  SubScene::Release();
}

void QuestSkip::OnAfterFrame() {
  SubScene::OnAfterFrame();
  // Frames can come before Drive has found the node, and there is no stage ID to ask about until
  // then.
  if (!m_MainQuestArea) return;
  const Ref<Node> icon = m_Window->Need("VisitIcon");
  UserData::Get()->SetEventServiceTimeObj(m_MainQuestArea->stage_id, icon, icon->Need<Label>("txt_time"));
}

Step QuestSkip::Drive() {
  m_MainQuestArea = Nodes().Get(UserData::Get()->m_SelectQuest);
  // Without a node there is nothing to show, so the scene reports itself closed and ends.
  // m_CloseFunc must therefore be set before Drive.
  if (!m_MainQuestArea) co_return m_CloseFunc();
  InitMain();
  co_await UIHelper::WaitAnimation(m_WindowAnim, "In");
  CreateFigure();
  QuestReward total = co_await ResultStep();
  // There is no figure when CreateFigure found no usable card in the deck.
  if (m_SpineChara)
    m_SpineChara->m_Spine->Play(SpineMotion::Body::win, true, MIX)
        .SetFace(SpineMotion::Face::egao)
        .SetEyeAnim(false, false);
  for (const char* button : {"Btn_OK", "Btn_Encore"}) m_Window->Need(button)->SetActive(true);

  co_await EventRewardStep(std::move(total));
  co_await RankUpStep();
  if (QuestAfterFriendOrder::IsDue()) co_await DriveSubScene<QuestAfterFriendOrder>();
  co_await ShopOfferStep();
  // A status above 0 after the shop offer ends the scene at once. CloseStep is passed over, so
  // m_CloseFunc is not called.
  if (m_CommonStatus > 0) co_return;
  co_await StoryUnlockDialog(static_cast<int>(StoryUnlock::KeepStatus::QUEST_END));

  m_Result = Result::NORMAL;
  // While a story status is kept, the window closes without waiting for a button, and m_Result
  // stays NORMAL.
  if (!StoryUnlock::IsKeepStatus()) {
    co_await CampaignLinkStep();
    // The buttons are already active during the dialogs. A press from that time is forgotten here,
    // so the window waits for a new choice.
    m_IsClosed = false;
    m_Result = Result::NORMAL;
    while (!m_IsClosed && !Util::IsPressEscape()) co_await NextFrame();
    // Leaving by Escape does not touch m_Result, so it counts as NORMAL, like OK.
    PlaySe(m_Result == Result::RETRY ? Se::CATEGORY_OK : Se::CHOICE);
  }
  co_await CloseStep();
}

void QuestSkip::InitMain() {
  const StagePictures stage(*m_MainQuestArea);
  const AssetLoader& loader = Root::Get()->m_QuestSvrAssetMgr;
  // Either address may be empty; the window then keeps the picture it has.
  if (!stage.sky.empty()) LoadAddressableSprite(loader, m_Window->Need<Image>("Mask/BgSky"), stage.sky);
  if (!stage.top.empty()) LoadAddressableSprite(loader, m_Window->Need<Image>("Mask/BgTop"), stage.top);
  // Tickets are counted by runs: three entries in m_Reward read as three tickets.
  m_Window->Need<Label>("SkipTicket/txt_SkipTicket_Num")->SetText(Format("{0}張", Skipped().m_Reward.size()));

  // One press hides the button and blocks input, so it cannot be repeated. The flag cuts short the
  // pauses in Wait, and ResultStep gives the input back when the list is complete.
  m_ForeButton->Get<Button>()->SetOnClick([this] {
    m_ForeButton->SetActive(false);
    m_UICanvasGroup->SetTakesInput(false);
    m_IsSkipResult = true;
  });
  for (const auto& [path, result] :
       {std::pair("Btn_OK", Result::NORMAL), std::pair("Btn_Encore", Result::RETRY)}) {
    // The result is captured by value, because the pair it comes from is gone once the loop ends.
    m_Window->Need<UIOCommonButton>(path)->SetOnClick([this, result] {
      m_IsClosed = true;
      m_Result = result;
    });
  }
}

// Any member of the deck plays while the rewards come.
void QuestSkip::CreateFigure() {
  const Ref<Node> layer = Need("Stage/Spine");
  Util::SetObjectScaleScreenRaito(*layer);

  const UserData& user = *UserData::Get();
  // This is a copy, so taking out the slots without a card leaves the player's deck as it is.
  // After that the card of the picked member can be dereferenced.
  std::vector<BattleDeck::One> members = user.GetBattleDeck()->m_CardSlot;
  std::erase_if(members, [&](const BattleDeck::One& one) { return !user.GetHaveCard_Slot(one.m_SlotID); });
  if (members.empty()) return;
  const BattleDeck::One& member = members[Util::RandInt(0, static_cast<int>(members.size()) - 1)];
  const MCardOne& card = *user.GetHaveCard_Slot(member.m_SlotID)->master;

  m_SpineChara = SpineControl::CreateCostume(layer->Need("Place"), card.chara_id, member.GetSDID());
  Util::SetLayer(*m_SpineChara->m_Transform, ConstData::Layer_Order());
  const auto& motions = SpineMotion::Body::InstrumentsList;
  // Instruments count from 1 and the list from 0. The clamp turns an instrument of 0 into the
  // first entry and one past the end into the last.
  m_SpineChara->m_Spine
      ->Play(motions[std::clamp(card.instruments - 1, 0, static_cast<int>(motions.size()) - 1)][0], true, MIX)
      .SetFace(SpineMotion::Face::f_default)
      .SetEyeAnim(true, false);
  if (const auto voice = OrEmpty(MasterData::Get()->mSystemVoice).Get(card.chara_id, START_VOICE))
    Sound::Get()->LoadAndPlayVoice(Root::Get()->m_QuestSvrAssetMgr, voice->address(), false);
}

// --- What follows ---

Step QuestSkip::EventRewardStep(QuestReward total) {
  const int runs = static_cast<int>(Skipped().m_Reward.size());
  // The division comes last so that fractions of single runs add up. With 50 fans, 3 tickets and 2
  // runs, 300 / 100 gives 3; divided run by run it would be 1 + 1.
  const int base = m_MainQuestArea->skip_get_fan * m_MainQuestArea->get_event_ticket * runs / 100;
  const std::string localTitle = MasterData::Texts().special_gotouchi_rewards();
  for (const QuestReward::ItemList* tickets : {&total.m_EventTicket, &total.m_CampaignTicket}) {
    for (const QuestRewardItem& ticket : *tickets) {
      const Ref<EventRewardDialog> dialog = CreateSubScene<EventRewardDialog>();
      dialog->SetConcertTicket(ticket.m_ItemID, ticket.m_ItemNum, base);
      // Comparing the pointers tells which of the two lists is being shown. The local title is for
      // campaign tickets, and an empty one leaves the dialog's title alone.
      if (tickets == &total.m_CampaignTicket && !localTitle.empty()) dialog->SetTicketDialogTitle(localTitle);
      co_await DriveSubScene(dialog);
    }
  }

  const auto schedule = TemporaryData::Get()->SelectedEventRun();
  // The event ID comes from the schedule, so without an event run there is no dialog even if
  // rewards are there.
  if (Skipped().m_EventReward.empty() || !schedule) co_return;
  const Ref<EventRewardDialog> dialog = CreateSubScene<EventRewardDialog>();
  dialog->SetEventReward(schedule->event_id, Skipped());
  co_await DriveSubScene(dialog);
}

Step QuestSkip::RankUpStep() {
  // UserData must already hold the level after the skip; an equal level means no rise and no
  // dialog.
  if (Skipped().m_BeforePlayerLv >= UserData::Get()->playerLv) co_return;
  const Ref<PlayerRankUpDialog> dialog = CreateSubScene<PlayerRankUpDialog>();
  dialog->SetPlayerRank(Skipped().m_BeforePlayerLv, UserData::Get()->playerLv);
  co_await DriveSubScene(dialog);
}

Step QuestSkip::ShopOfferStep() {
  const auto offer = OrEmpty(MasterData::Get()->mPaymentItem)
                         .CheckGuideToShop(Skipped().m_BeforePlayerLv, UserData::Get()->playerLv);
  if (!offer) co_return;
  const Ref<GuideToShop> dialog = CreateSubScene<GuideToShop>();
  dialog->SetShopItem(*offer);
  co_await FollowSubScene(dialog);
}

Step QuestSkip::CampaignLinkStep() {
  // This returns before the save below, so a sealed link leaves no record. Otherwise the save is
  // made whether or not a link was due.
  if (Tutorial::SealCampaignQuestLink()) co_return;
  if (const auto link = CampaignLinkDialog::FindDue(m_MainQuestArea->stage_id)) {
    const Ref<CampaignLinkDialog> dialog = CreateSubScene<CampaignLinkDialog>();
    dialog->SetCampaignQuestLink(link);
    co_await DriveSubScene(dialog);
  }
  LocalSave::SaveCampaignLinkSkipInfo();
}

Step QuestSkip::CloseStep() {
  m_SpineChara = nullptr;
  m_UICanvasGroup->SetTakesInput(false);
  // After RETRY the close function is not called; the choice stays in m_Result for the owner of
  // the scene to read.
  if (m_Result == Result::NORMAL) m_CloseFunc();
  co_await UIHelper::WaitAnimation(m_WindowAnim, "Out");
}

}  // namespace game
