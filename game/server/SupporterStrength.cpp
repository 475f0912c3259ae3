/*
 * Works out the strength of a supporter's card from the player's entry in a reply.
 * SupporterStrength fills a temporary SupportUser, lets UpdateCard work out the card's values, and
 * adds the campaign bonus on top.
 */
#include "game/server/SupporterStrength.h"

#include "game/card/data/MCardPowerup.h"
#include "game/master/MasterData.h"
#include "game/player/SupportUser.h"
#include "game/server/ReplyLists.h"
#include "game/util/Clocks.h"
#include "game/util/Kinds.h"

namespace game {
namespace {

struct Values {
  int melody = 0, rhythm = 0, harmony = 0;

  int Sum() const { return melody + rhythm + harmony; }
};

// Rounds down, so 15 per cent of 333 is 49, not 50.
int Share(float per_cent, int value) {
  return FloorToInt(per_cent * static_cast<float>(value) / 100);
}

// Campaigns boost cards in some kinds of quests. A supporter is worth what it gains in all of them.
Values CampaignBonus(const Values& values, int card_id) {
  std::optional<Values> least;
  for (const int quests : {QuestType::Main, QuestType::Local, QuestType::Event}) {
    // The table is held in a local because rates may point into it.
    const auto cards = MasterData::Get()->GetCardPowerupCampaign(Util::JapaneseDate(), quests);
    const PowerupOne* rates = cards.Find(card_id);
    // A card that is missing from one kind of quest gets no bonus at all, whatever the other kinds
    // give.
    if (!rates) return {};
    const Values bonus{Share(rates->melody_rate, values.melody), Share(rates->rhythm_rate, values.rhythm),
                       Share(rates->harmony_rate, values.harmony)};
    // The least is taken for each value on its own: bonuses of 10/40/5 and 20/30/5 leave 10/30/5.
    least = !least ? bonus
                   : Values{std::min(least->melody, bonus.melody), std::min(least->rhythm, bonus.rhythm),
                            std::min(least->harmony, bonus.harmony)};
  }
  return *least;
}

}  // namespace

int SupporterStrength(const JSON2Object& player) {
  SupportUser user;
  user.m_CardID = player.getInt("supcdid");
  user.m_CardLv = player.getInt("supcdlv");
  user.m_LimitOver = player.getInt("suplmov");
  user.m_EquipSkill = player.getInt("supeskid1");
  user.m_StatusBonus = player.getInt("perfbonus");
  // The fields above must be set before this call, and the card and its values are read only after
  // it.
  user.UpdateCard(ReadNumbers(player, "suppnids"));
  if (!user.m_CardOne) return 0;
  const Values skilled{user.m_Melody, user.m_Rhythm, user.m_Harmony};
  return user.m_TotalPracticeBonus() + user.m_CardTotal + CampaignBonus(skilled, user.m_CardID).Sum();
}

}  // namespace game
