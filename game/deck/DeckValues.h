// What a card is worth in a deck. The order counts, and every step is cut to a whole number: passive skills,
// campaign, the music's attribute, assist card, practice.
#pragma once

#include "engine/base/OrderedMap.h"
#include "game/card/data/MCardPowerup.h"
#include "game/quest/data/MMainQuestBgm.h"

namespace game {

class HaveAssistCard;
class HaveCard;
class PassiveSkillParam;
class SupportUser;
struct MMainQuestOne;

struct CardValues {
  int melody = 0, rhythm = 0, harmony = 0;

  int Total() const { return melody + rhythm + harmony; }
  CardValues operator+(const CardValues& o) const {
    return {melody + o.melody, rhythm + o.rhythm, harmony + o.harmony};
  }
  CardValues operator-(const CardValues& o) const {
    return {melody - o.melody, rhythm - o.rhythm, harmony - o.harmony};
  }
  bool operator==(const CardValues&) const = default;
};

struct SlotValues {
  CardValues base;  // with the passive skills of the deck
  CardValues plus;  // what all else adds
};

// What holds for all cards of a deck.
struct DeckConditions {
  engine::OrderedMap<int, PowerupOne> powerups;  // by card id
  int attr = 0;                                  // of the music; 0 outside a quest
  float boost = 0;                               // per cent, for cards of that attribute

  // As well as the player knows the piece that is chosen for the run. None leaves no boost.
  void SetMusic(const Row<MMainQuestBgm::One>& piece);

  CardValues CardPowerupByCampaign(int card_id, CardValues values) const;
  SlotValues ValuesOf(const HaveCard& card, const PassiveSkillParam& passive,
                      const HaveAssistCard* assist) const;
  SlotValues ValuesOf(const SupportUser& guest, const PassiveSkillParam& passive) const;

 private:
  CardValues Raised(int card_id, int card_attr, CardValues values) const;
};

CardValues AssistValues(const SupportUser& guest);
CardValues PracticeValues(const SupportUser& guest);

// Per cent: by the stage's event, or else by its campaign.
int SpecialAttackOf(const SupportUser& guest, const MMainQuestOne& stage);

}  // namespace game
