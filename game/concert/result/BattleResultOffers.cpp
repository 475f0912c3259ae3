// The end of a battle's result: what is offered after the third page has counted, and the way out.
#include "game/concert/result/BattleResult.h"
#include "game/player/LocalSave.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/present/PlayerRankUpDialog.h"
#include "game/quest/detail/CampaignLinkDialog.h"
#include "game/quest/detail/QuestAfterFriendOrder.h"
#include "game/shop/GuideToShop.h"
#include "game/shop/data/MPaymentItem.h"
#include "game/story/select/StoryUnlock.h"
#include "game/util/ScreenPoints.h"

namespace game {

// Runs the third page from its counts to the exit and tells whether it got that far. The counts
// run beside the page's animation; after it come the rank-up dialog, a guide or a friend offer,
// and then the shop, story and campaign offers in turn. If the shop offer leaves a common status
// set, or the story unlock keeps its status, the page ends early with false. Otherwise ServePage3
// waits for a button, sets m_Result and plays the page out.
StepOf<bool> BattleResult::Page3Step() {
  constexpr float HALF_HEIGHT = 7;
  m_EffectCamera2->SetPerspective(false);
  m_EffectCamera2->SetHalfHeight(HALF_HEIGHT);
  // Loaded first, because ResetPage3 starts the voice.
  if (m_Page3Voice) co_await LoadWUAsync(m_Page3Voice);
  ResetPage3();
  // Cleared before the counts start, or a tap on an earlier page would hurry them too.
  m_ResultSkip = false;
  m_Page3Exec = Page3Exec::NONE;
  m_Page3Anim->Play("Play", 0);
  StartRoutine(UpdatePlayer());
  StartRoutine(UpdateCard());
  co_await PlayThrough({m_Page3Anim});

  co_await RankupStep();
  if (IsGuided()) {
    co_await Tutorial_Navigation_Page3();
    // The player has already pressed the guide's copy of the button, so ServePage3 need not wait
    // for another press.
    m_Page3Exec = Page3Exec::NEXT;
  } else if (UserData::Get()->m_TutorialStep == Tutorial::Step::BATTLE_4_RESULT) {
    co_await Tutorial_Navigation_4_3();
  } else if (QuestAfterFriendOrder::IsDue()) {
    co_await DriveSubScene<QuestAfterFriendOrder>();
  }
  co_await ShopGuideToShopStep();
  if (m_CommonStatus > 0) co_return false;
  co_await StoryUnlockDialog(static_cast<int>(StoryUnlock::KeepStatus::QUEST_END));
  if (StoryUnlock::IsKeepStatus()) co_return false;
  co_await CampaignLinkStep();
  co_await ServePage3();
  co_return true;
}

Step BattleResult::RankupStep() {
  const int now = UserData::Get()->playerLv;
  // Compares the level before the battle with the present one, so going from 11 to 12 opens the
  // dialog once. A preview opens it without any rise.
  if (now <= m_Player.level && !IsResultCheck()) co_return;
  const Ref<PlayerRankUpDialog> dialog = CreateSubScene<PlayerRankUpDialog>();
  dialog->SetPlayerRank(m_Player.level, now);
  co_await DriveSubScene(dialog);
}

Step BattleResult::ShopGuideToShopStep() {
  // Both levels are passed so the offer can depend on the levels just gained; without an item the
  // step ends at once.
  const auto item =
      OrEmpty(MasterData::Get()->mPaymentItem).CheckGuideToShop(m_Player.level, UserData::Get()->playerLv);
  if (!item) co_return;
  const Ref<GuideToShop> offer = CreateSubScene<GuideToShop>();
  offer->SetShopItem(*item);
  co_await FollowSubScene(offer);
}

void BattleResult::FindCampaignLink() {
  m_CampaignQuestLink = CampaignLinkDialog::FindDue(m_MainQuestArea->stage_id);
  // A rank below B drops the link, even when one is due.
  if (m_ResultRank < ScoreRank::B) m_CampaignQuestLink = nullptr;
}

Step BattleResult::CampaignLinkStep() {
  if (Tutorial::SealCampaignQuestLink()) co_return;
  if (m_CampaignQuestLink) {
    const Ref<CampaignLinkDialog> dialog = CreateSubScene<CampaignLinkDialog>();
    dialog->m_CampaignQuestLink = m_CampaignQuestLink;
    co_await DriveSubScene(dialog);
  }
  // Also saved when no link was due, but not while the tutorial seals the links.
  LocalSave::SaveCampaignLinkSkipInfo();
}

Step BattleResult::ServePage3() {
  // In a preview the encore button sets NONE, so pressing it does not end the wait.
  const Page3Exec encore = IsResultCheck() ? Page3Exec::NONE : Page3Exec::RETRY;
  BindButton(m_Page3Anim->GetNode(), "EncoreButton", m_Page3Exec, encore, Se::CATEGORY_OK);
  BindButton(m_Page3Anim->GetNode(), "NextButton", m_Page3Exec, Page3Exec::NEXT);
  co_await Until([this] { return m_Page3Exec != Page3Exec::NONE || Util::IsPressEscape(); });
  // Leaving by the escape key keeps NONE, which counts as a normal end.
  m_Result = m_Page3Exec == Page3Exec::RETRY ? Result::RETRY : Result::NORMAL;
  // The encore button brings its own sound through its binding, so only the normal way out plays
  // one here.
  if (m_Result == Result::NORMAL) PlaySe(Se::CHOICE);
  m_Page3Anim->Play("End", 0);
  m_Page3Effect.Stop();
  co_await Seconds(EXIT_TIME);
  m_Page3Effect.Release();
}

}  // namespace game
