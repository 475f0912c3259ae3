/*
 * Works out what an order of cards yields and which order to recommend. Evaluate clears the active
 * buffs, lists the styles, adds their factors and the firing skills, lets bonuses change the style
 * buffs, and only then counts fever, which depends on all of these. RecommendedOrder narrows the
 * hand to one member, else to one style, else keeps it whole, and picks the strongest places
 * without changing the battle.
 */
#include "game/battle/rules/BattleState.h"
#include "game/master/MasterData.h"
#include "game/player/HaveCard.h"
#include "game/util/Kinds.h"

namespace game {

namespace {

using One = StyleOrder::One;
using Factor = StatusBuff::Factor;

struct Style {
  int type, bonusFactor, bonusBit;
};
constexpr Style STYLES[] = {{CommandType::MELODY, StyleFactor::MELODY_BONUS, StyleBonus::Melody},
                            {CommandType::RHYTHM, StyleFactor::RHYTHM_BONUS, StyleBonus::Rhythm},
                            {CommandType::HARMONY, StyleFactor::HARMONY_BONUS, StyleBonus::Harmony}};

Factor FactorOf(int id) {
  return MasterData::Find(&MasterData::mSkillFactor, id);
}

void AddStyleBuffs(One& style, const Factor& factor) {
  style.m_StatusBuff.push_back(StatusBuff::Buff(factor, 1, 1, 0));
  style.m_StatusBuff.push_back(StatusBuff::Debuff(factor, 1, 1));
}

template <class Test>
std::vector<int> PlacesWith(BattleState::Commands hand, Test test) {
  std::vector<int> places;
  for (int place = 0; place < std::ssize(hand); ++place) {
    if (test(hand[place])) places.push_back(place);
  }
  return places;
}

}  // namespace

// --- An order ---

void BattleState::Evaluate(Commands order) {
  // Only the Active type is reset: buffs of the order before must not add to the new ones, while
  // the Passive and Link ones are meant for the whole battle.
  for (const std::shared_ptr<StageCard>& card : m_Cards) card->ResetSatatusBuff(BuffType::Active);
  for (const std::shared_ptr<Listener>& listener : m_Listeners) listener->ResetSatatusBuff(BuffType::Active);
  InitTurn();

  // The conditions of skills ask about all three, so these stand first.
  std::vector<One>& styles = m_StyleOrder.m_Styles;
  for (const CommandSkillSet& command : order)
    styles.push_back({command.m_CommandType, m_Cards.at(command.m_CharaIndex), {}});

  float orderRate = 0, skillRate = 0;
  for (One& style : styles) {
    // A style without a factor in the tables adds no buff and no rate, but the skill of its card
    // is still tried.
    if (const Factor factor = FactorOf(style.m_CommandType)) {
      AddStyleBuffs(style, factor);
      orderRate += factor->FinaleRate(1);
    }
    // Runs for each card and not for each member, so a member with two cards in the order can fire
    // twice.
    skillRate += AddActiveBuffs(*style.m_Chara);
  }
  if (styles.size() == StyleOrder::SLOTS) orderRate = AddBonuses(orderRate);
  // Needs a loop of its own: the skill of the third card may strengthen the first, so no fever can
  // be counted before all buffs are in place.
  for (const One& style : styles) CountFever(style);
  // Each sum is rounded down by itself: 1.6 and 1.6 give 2, not 3.
  m_StyleOrder.AddTp(FloorToInt(orderRate) + FloorToInt(skillRate));
}

// Gives the skill's finale rate, or 0 if none fires. The skill's target limits which members get
// the buff; the debuff goes to all listeners.
float BattleState::AddActiveBuffs(const StageCard& card) {
  const Row<MActiveSkill::One> skill = FiringSkill(card);
  if (!skill) return 0;
  const int level = card.ActiveSkillLv();
  for (const std::shared_ptr<StageCard>& target : CheckActiveSkillTarget(card, *skill))
    target->AddSatatusBuff(BuffType::Active, StatusBuff::Buff(skill->factor, level, 1, m_Turn));
  for (const std::shared_ptr<Listener>& listener : m_Listeners)
    listener->AddSatatusBuff(BuffType::Active, StatusBuff::Debuff(skill->factor, level, 1));
  return skill->factor->FinaleRate(level);
}

// A style bonus takes the place of what the three styles give, a solo comes on top. One that the tables lack
// is not given.
float BattleState::AddBonuses(float orderRate) {
  std::vector<One>& styles = m_StyleOrder.m_Styles;
  for (const Style& kind : STYLES) {
    const Factor bonus = FactorOf(kind.bonusFactor);
    // The caller has made sure of exactly three styles, so at most one kind can reach the count.
    if (!bonus || std::ranges::count(styles, kind.type, &One::m_CommandType) < StyleOrder::SLOTS) continue;
    for (One& style : styles) {
      // Clears only what the style itself carries; buffs that skills put on the members stay.
      style.m_StatusBuff.clear();
      AddStyleBuffs(style, bonus);
    }
    orderRate = bonus->FinaleRate(1);
    m_StyleOrder.Mode(kind.bonusBit);
  }
  const Factor solo = FactorOf(StyleFactor::SOLO_BONUS);
  if (solo && std::ranges::count(styles, styles[0].m_Chara, &One::m_Chara) == StyleOrder::SLOTS) {
    for (One& style : styles) AddStyleBuffs(style, solo);
    orderRate += solo->FinaleRate(1);
    m_StyleOrder.Mode(StyleBonus::Solo);
  }
  return orderRate;
}

void BattleState::CountFever(const One& style) {
  const StageCard& card = *style.m_Chara;
  const int fever = card.FeverRate(style.Status(), style.m_FeverRate());
  m_AddFever += fever;
  // Such a card has no slot in the damage history, but its fever is already in the total.
  if (!card.m_HaveCard) return;
  const auto in = [&](int type) { return style.m_CommandType == type ? fever : 0; };
  m_Score.m_DamageHistory[card.m_HaveCard->slot_]->Add(m_Turn, in(CommandType::MELODY),
                                                       in(CommandType::RHYTHM), in(CommandType::HARMONY));
}

// --- The recommended one ---

std::vector<int> BattleState::RecommendedOrder(Commands hand) const {
  // An empty list means that a step found nothing, and the next, weaker one is tried.
  std::vector<int> places = RecommendSolo(hand);
  if (places.empty()) places = RecommendStyleBonus(hand);
  if (places.empty()) places = PlacesWith(hand, [](const CommandSkillSet&) { return true; });
  return RecommendParam(hand, std::move(places));
}

std::vector<int> BattleState::RecommendSolo(Commands hand) const {
  // The first member in stage order with enough cards wins, even if a later one is stronger.
  for (int member = 0; member < std::ssize(m_Cards); ++member) {
    std::vector<int> places =
        PlacesWith(hand, [=](const CommandSkillSet& card) { return card.m_CharaIndex == member; });
    if (places.size() >= StyleOrder::SLOTS) return places;
  }
  return {};
}

std::vector<int> BattleState::RecommendStyleBonus(Commands hand) const {
  for (const Style& kind : STYLES) {
    std::vector<int> places =
        PlacesWith(hand, [&](const CommandSkillSet& card) { return card.m_CommandType == kind.type; });
    if (places.size() >= StyleOrder::SLOTS) return places;
  }
  return {};
}

// Of two that are equally strong the one that the audience has not asked for comes first.
std::vector<int> BattleState::RecommendParam(Commands hand, std::vector<int> places) const {
  // Sorts upwards by three keys. The negated status puts the strongest first; false comes before
  // true, so at 500 each the style that the area does not ask for leads; then the lower card_id
  // decides. Cards equal in all three keep their order in the hand.
  std::ranges::stable_sort(places, {}, [&](int place) {
    const CommandSkillSet& card = hand[place];
    return std::tuple(-SortRecommend(card), card.m_CommandType == m_MainQuestArea->target_style,
                      m_Cards[card.m_CharaIndex]->m_Card->card_id);
  });
  // A hand with fewer cards gives a shorter list.
  places.resize(std::min<std::size_t>(places.size(), StyleOrder::SLOTS));
  return places;
}

int BattleState::SortRecommend(const CommandSkillSet& card) const {
  return m_Cards.at(card.m_CharaIndex)->Status(card.m_CommandType);
}

}  // namespace game
