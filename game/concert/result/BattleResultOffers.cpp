// The end of a battle's result: what is offered after the third page has counted, and the way out.
#include "game/concert/result/BattleResult.h"
#include "game/player/LocalSave.h"
#include "game/player/SupportUser.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/present/PlayerRankUpDialog.h"
#include "game/quest/CampaignLinkDialog.h"
#include "game/quest/QuestAfterFriendOrder.h"
#include "game/quest/data/MCampaignQuestLink.h"
#include "game/shop/GuideToShop.h"
#include "game/shop/data/MPaymentItem.h"
#include "game/story/select/StoryUnlock.h"
#include "game/util/ScreenPoints.h"

namespace game {

StepOf<bool> BattleResult::Page3Step() {
  constexpr float HALF_HEIGHT = 7;
  m_EffectCamera2->SetPerspective(false);
  m_EffectCamera2->SetHalfHeight(HALF_HEIGHT);
  if (m_Page3Voice) co_await LoadWUAsync(m_Page3Voice);
  ResetPage3();
  m_ResultSkip = false;
  m_Page3Exec = Page3Exec::NONE;
  m_Page3Anim->Play("Play", 0);
  StartRoutine(UpdatePlayer());
  StartRoutine(UpdateCard());
  co_await PlayThrough({m_Page3Anim});

  co_await RankupStep();
  if (IsGuided()) {
    co_await Tutorial_Navigation_Page3();
    m_Page3Exec = Page3Exec::NEXT;
  } else if (UserData::Get()->m_TutorialStep == Tutorial::Step::BATTLE_4_RESULT) {
    co_await Tutorial_Navigation_4_3();
  } else {
    co_await FriendStep();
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
  if (now <= m_Player.level && !IsResultCheck()) co_return;
  const Ref<PlayerRankUpDialog> dialog = CreateSubScene<PlayerRankUpDialog>();
  dialog->SetPlayerRank(m_Player.level, now);
  co_await dialog->Drive();
  ReleaseSubScene(dialog);
}

Step BattleResult::FriendStep() {
  const TemporaryData& run = *TemporaryData::Get();
  const std::shared_ptr<SupportUser>& guest = run.m_SelectSupportUser;
  const bool isStranger = guest && guest->m_Type == SupportUser::Type::OTHER && !guest->m_IsOrderingFriend;
  if (!isStranger || !run.m_IsOrderableFriend || run.m_FrinedCnt >= run.m_FrinedMax) return {};
  return DriveSubScene<QuestAfterFriendOrder>();
}

Step BattleResult::ShopGuideToShopStep() {
  const auto item =
      OrEmpty(MasterData::Get()->mPaymentItem).CheckGuideToShop(m_Player.level, UserData::Get()->playerLv);
  if (!item) co_return;
  const Ref<GuideToShop> offer = CreateSubScene<GuideToShop>();
  offer->SetShopItem(*item);
  co_await offer->Drive();
  m_CommonStatus = offer->m_CommonStatus;
  ReleaseSubScene(offer);
}

void BattleResult::FindCampaignLink() {
  m_CampaignQuestLink = nullptr;
  if (Tutorial::SealCampaignQuestLink()) return;
  LocalSave::LoadCampaignLinkSkipInfo();  // also after a lost battle: the record is saved either way
  const auto link = OrEmpty(MasterData::Get()->mCampaignQuestLink).GetFromStageID(m_MainQuestArea->stage_id);
  if (m_ResultRank >= ScoreRank::B && link && link->IsValid() &&
      !UserData::Get()->campaignlink_info.IsSkip(link->id))
    m_CampaignQuestLink = link;
}

Step BattleResult::CampaignLinkStep() {
  if (Tutorial::SealCampaignQuestLink()) co_return;
  if (m_CampaignQuestLink) {
    const Ref<CampaignLinkDialog> dialog = CreateSubScene<CampaignLinkDialog>();
    dialog->m_CampaignQuestLink = m_CampaignQuestLink;
    co_await dialog->Drive();
    ReleaseSubScene(dialog);
  }
  LocalSave::SaveCampaignLinkSkipInfo();
}

Step BattleResult::ServePage3() {
  const Page3Exec encore = IsResultCheck() ? Page3Exec::NONE : Page3Exec::RETRY;
  BindButton(m_Page3Anim->GetNode(), "EncoreButton", m_Page3Exec, encore, Se::CATEGORY_OK);
  BindButton(m_Page3Anim->GetNode(), "NextButton", m_Page3Exec, Page3Exec::NEXT);
  co_await Until([this] { return m_Page3Exec != Page3Exec::NONE || Util::IsPressEscape(); });
  m_Result = m_Page3Exec == Page3Exec::RETRY ? Result::RETRY : Result::NORMAL;
  if (m_Result == Result::NORMAL) PlaySe(Se::CHOICE);
  m_Page3Anim->Play("End", 0);
  m_Page3Effect.Stop();
  co_await Seconds(EXIT_TIME);
  m_Page3Effect.Release();
}

}  // namespace game
