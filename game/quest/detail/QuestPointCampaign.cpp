#include "game/quest/detail/QuestPointCampaign.h"

#include "engine/ui/Label.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/TemporaryData.h"
#include "game/player/UserData.h"
#include "game/util/Texts.h"

namespace game {

QuestPointCampaign::Offer::Offer(const Node& point, const char* name, const char* reason)
    : obj(point.Need(name)), reasonText(obj->Need<Label>(reason)), lpText(obj->Need<Label>("LpText")) {
  obj->SetActive(true);
}

void QuestPointCampaign::Offer::Show(const std::string& why, int fare) const {
  obj->SetActive(true);
  reasonText->SetText(why);
  lpText->SetText(Format("{0}", fare));
}

QuestPointCampaign::QuestPointCampaign(Node* point, int questType, Row<MMainQuestArea::One> questArea)
    : LP_Text(point->Need<Label>("Lp/LpText")),
      m_First(*point, "Lp_First", "FirstText"),
      m_LimitSmall(*point, "Lp_Limit_1", "LimitText"),
      m_LimitLarge(*point, "Lp_Limit_2", "LimitText"),
      m_QuestType(questType),
      QuestArea(std::move(questArea)) {}

void QuestPointCampaign::Update(int rate) {
  constexpr int FULL = TemporaryData::CAMPAIGN_BASE_RATE, TWO_DIGITS = 10;
  for (const Offer* offer : {&m_First, &m_LimitSmall, &m_LimitLarge}) offer->obj->SetActive(false);

  const UserData& user = *UserData::Get();
  const auto campaign = user.CheckGeneralCampaignLpDown(m_QuestType, QuestArea->stage_id);
  const bool lowers = campaign && campaign->rate < FULL;
  const bool isFirst = lowers && campaign->IsFirstLPDown();
  const bool isLimited = lowers && campaign->IsLimitCountLPDown();
  const int fare = rate * QuestArea->stamina / FULL;
  LP_Text->SetText(Format("{0}", isFirst || isLimited ? QuestArea->stamina : fare));

  const MUtility& texts = MasterData::Texts();
  if (isFirst && !user.IsClearMap(QuestArea->quest_id)) m_First.Show(texts.first_time(), fare);
  const int left = isLimited ? user.CheckGeneralCampaignLpDownCount(QuestArea->quest_id) : 0;
  if (left < 1) return;
  (left < TWO_DIGITS ? m_LimitSmall : m_LimitLarge)
      .Show(Format(texts.remaining_pass_count(), Util::HanToZenNum(left)), fare);
}

}  // namespace game
