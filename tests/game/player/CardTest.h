// A player with tables of cards, in which each test writes its own rows.
#pragma once

#include "game/card/data/CardInfo.h"
#include "game/card/data/MCardLimitOverParam.h"
#include "game/card/data/MCardTrustExp.h"
#include "game/card/data/MPassiveSkill.h"
#include "game/card/data/MSkillRoadGroup.h"
#include "game/master/data/MChara.h"
#include "game/player/CardStatus.h"
#include "game/player/CharaStatus.h"
#include "game/player/HaveCard.h"
#include "tests/game/player/PlayerTest.h"

namespace game {

// Fixture for tests that need cards: derived classes fill mCard first, then call the helpers,
// which look up or refer to its rows.
class CardTest : public PlayerTest {
 protected:
  CardTest() { tables->mChara = MChara::Create("id,school\n1,5\n2,6\n"); }

  // The factors have to be linked after the skills exist, because the effects of a skill come from
  // its factor row.
  void Skills(std::string skills, std::string factors) {
    tables->mPassiveSkill = MPassiveSkill::Create(std::move(skills));
    tables->mPassiveSkill->Link(*MSkillFactor::Create(std::move(factors)));
  }
  // The card must already be in mCard. Calls for several cards collect in one group.
  void Road(int card_id, std::string panels) {
    if (!tables->mSkillRoad) tables->mSkillRoad = std::make_shared<MSkillRoadGroup>();
    tables->mSkillRoad->Load(*tables->mCard->Get(card_id), std::move(panels));
  }
  // The player's map shares ownership, so the pointer holds only while the card keeps its slot.
  HaveCard* Own(std::string record) {
    const auto card = std::make_shared<HaveCard>(Json(std::move(record)));
    user->haveCard.Set(card->slot_, card);
    return card.get();
  }

  MasterData* tables = MasterData::Get();
};

}  // namespace game
