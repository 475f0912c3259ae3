// A concert's rating, and the show that its skills make after the first bow.
#include "game/assets/data/Address.h"
#include "game/battle/stage/ParadeParticle.h"
#include "game/concert/Concert.h"
#include "game/quest/data/MMainQuest.h"
#include "game/util/DebugFlag.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

// By the place in the deck.
constexpr const char* CUTIN_MOTIONS[ConcertRules::SKILL_MEMBERS] = {"cin_center", "cin_R_up", "cin_L_up",
                                                                    "cin_L_low", "cin_R_low"};

}  // namespace

// The pointers are borrowed from m_DeckCharaObj and keep its order, so they are good no longer
// than its objects are.
ConcertRules::Cards Concert::StageCards() const {
  ConcertRules::Cards cards;
  for (const auto& chara : m_DeckCharaObj) cards.push_back(chara.get());
  return cards;
}

void Concert::PreConcertSkill() {
  constexpr int LEAST_MEMBERS = 5;
  int members = m_MainQuestArea->concert_member;
  // An event counts no more members than the player has cards, but does not go below five for lack
  // of them: with concert_member at 10, seven cards give 7 and three cards give 5.
  if (m_IsEvent())
    members = std::min(members, std::max(LEAST_MEMBERS, static_cast<int>(UserData::Get()->haveCard.Count())));
  ConcertRules::AddBuffs(StageCards(), *m_MainQuestArea, m_MainQuest->type, members);
  for (std::size_t i = 0; i < m_DeckCharaObj.size() && i < ConcertRules::SKILL_MEMBERS; ++i) {
    const std::string cutin = Address::SpineConcertCutin(m_DeckCharaObj[i]->m_Card->chara_id);
    // The empty callback builds nothing. The load is asked for early because ConcertSkillStep
    // wants the same address later.
    m_Reserve.Add(OwnLoader()->ReserveLoadGameObject(cutin, [](const TemplatePtr&) {}));
  }
}

void Concert::CheckResult() {
  constexpr int TESTED_NODES[] = {815, 816};
  m_Score = ConcertRules::Rate(StageCards(), m_SelectQuest, m_FanRate);
  m_Reward.m_Fan = UserData::Get()->GetAllFan(m_MainQuestArea->fan_area);
  // With the test flag on, quests 815 and 816 are lifted to at least B, which the next line counts
  // as a win; a better rank stays.
  if (DebugFlag::Value(DebugFlag::Type::STAGE9_TEST) && std::ranges::count(TESTED_NODES, m_SelectQuest) > 0)
    m_Score.m_TotalRank = std::max(m_Score.m_TotalRank, ScoreRank::B);
  m_Result = m_Score.m_TotalRank < ScoreRank::B ? Result::LOSE : Result::WIN;
}

// It waits, unseen, at the start of its motion.
void Concert::LoadSkillCutin(std::string_view address, std::string anchor, const char* motion) {
  const Ref<Node> parent = Need("UICanvas/SkillCutin")->Need(anchor);
  // The motion is kept as a bare pointer until the template arrives, so it must live that long;
  // the callers pass string literals.
  m_Reserve.Add(OwnLoader()->ReserveLoadGameObject(address, [this, parent, motion](const TemplatePtr& base) {
    const Ref<SkeletonGraphic> cutin = Instantiate<SkeletonGraphic>(base, parent);
    if (!cutin) return;
    // Frozen and transparent, each cut-in waits for the others, so that ConcertSkillStep can start
    // them all together.
    cutin->SetTimeScale(0);
    cutin->SetAlpha(0);
    cutin->Set(0, motion, false);
    m_SkillCutins.push_back(cutin);
  }));
}

Step Concert::ConcertSkillStep() {
  constexpr float CUTINS = 2.5f, BUFFS = 3;
  const ConcertRules::Cards cards = StageCards();
  // A set, so that a card reached by several skills still gets a single effect.
  std::set<const StageCard*> buffed;
  for (std::size_t i = 0; i < cards.size() && i < ConcertRules::SKILL_MEMBERS; ++i) {
    StageCard& card = *cards[i];
    if (const auto skill = ConcertRules::SkillOf(card)) {
      for (const StageCard* target : ConcertRules::CheckConcertSkillTarget(cards, card, *skill))
        buffed.insert(target);
    }
    // Keeps the index inside the table of motions. Anchors count from 1, so index 0 takes anchor
    // "1" and cin_center.
    if (card.m_Index < std::ssize(CUTIN_MOTIONS))
      LoadSkillCutin(Address::SpineConcertCutin(card.m_Card->chara_id), std::to_string(card.m_Index + 1),
                     CUTIN_MOTIONS[card.m_Index]);
  }
  LoadSkillCutin(Address::SpineConcertCutinLine, "Line", "cin_line");
  // The load callbacks fill m_SkillCutins, so the loop below would miss cut-ins without this wait.
  co_await WaitLoads();

  if (!m_Skip) {
    m_Cover2DObj->SetActive(true);
    for (const auto& cutin : m_SkillCutins) {
      cutin->SetTimeScale(1);
      cutin->SetAlpha(1);
    }
    PlaySe(Se::CONCERT_SKILL);
  }
  co_await WaitUnlessSkipped(CUTINS, false);
  // Runs after a skip too, since the hidden cut-ins were created all the same. The exchange leaves
  // the member empty for the next show.
  for (const auto& cutin : std::exchange(m_SkillCutins, {})) Destroy(cutin->GetNode());
  m_Cover2DObj->SetActive(false);
  for (const auto& chara : m_DeckCharaObj) {
    if (!m_Skip && buffed.contains(chara.get())) CreateBuffEffect(r_BuffBaseObj, *chara);
  }
  co_await WaitUnlessSkipped(BUFFS, false);
}

void Concert::CreateBuffEffect(const TemplatePtr& baseObj, const SpineChara& chara) {
  constexpr Vec3 CHEST{0, 1, 0};
  const Ref<Node> obj = Instantiate(baseObj, m_EffectLayer);
  // Carries a point one unit above the figure's position from the 3D camera's view into that of
  // the effect camera, so that the effect lies over the figure.
  obj->SetPosition(Util::WorldToWorld(chara.WorldPosition() + CHEST, *Need<Camera>("Camera/3DCamera"),
                                      *Need<Camera>("Camera/EffectCamera")));
  m_Effect.push_back(std::make_unique<ParadeParticle>(obj));
}

}  // namespace game
