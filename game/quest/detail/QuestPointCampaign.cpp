/*
 * Writes the LP fare of a map node into its plain label and shows at most one of three offers
 * beside it. Update hides all the offers before it asks QuestFare, so it can be called again and
 * nothing from the last call stays behind.
 */
#include "game/quest/detail/QuestPointCampaign.h"

#include "engine/ui/Label.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/QuestFare.h"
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

QuestPointCampaign::QuestPointCampaign(Node* point, Row<MMainQuestArea::One> questArea)
    : LP_Text(point->Need<Label>("Lp/LpText")),
      m_First(*point, "Lp_First", "FirstText"),
      m_LimitSmall(*point, "Lp_Limit_1", "LimitText"),
      m_LimitLarge(*point, "Lp_Limit_2", "LimitText"),
      QuestArea(std::move(questArea)) {}

void QuestPointCampaign::Update() {
  constexpr int TWO_DIGITS = 10;
  for (const Offer* offer : {&m_First, &m_LimitSmall, &m_LimitLarge}) offer->obj->SetActive(false);

  const QuestFare fare(*QuestArea);
  const bool isForAll = fare.offer == QuestFare::Offer::ALL_RUNS;
  // A reduction for all runs goes straight into the plain label. Otherwise the label keeps the
  // full fare, and an offer names the lower one.
  LP_Text->SetText(Format("{0}", isForAll ? fare.reduced : fare.full));
  if (isForAll || fare.reducedRuns < 1) return;
  const MUtility& texts = MasterData::Texts();
  // The first clear is settled here. For a limited number of runs the panel depends on the digits:
  // 9 runs left take the small one, 10 the large one.
  if (fare.offer == QuestFare::Offer::FIRST_CLEAR) return m_First.Show(texts.first_time(), fare.reduced);
  (fare.reducedRuns < TWO_DIGITS ? m_LimitSmall : m_LimitLarge)
      .Show(Format(texts.remaining_pass_count(), Util::HanToZenNum(fare.reducedRuns)), fare.reduced);
}

}  // namespace game
