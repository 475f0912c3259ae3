// What the player has reached with one card of the game. It outlives the owned card.
//
// Trust counts from the last trust level on, like experience. `Total` speaks of all trust since the first.
#pragma once

#include <vector>

#include "game/card/data/MCard.h"
#include "game/util/JSON2.h"

namespace game {

class CardStatus {
 public:
  Row<MCard::One> m_MCardOne;  // without it all trust is 0
  int m_CardID = 0;
  int m_CardLv = 1;  // the highest so far
  int m_TrustLv = 0;
  int m_Trust = 0;  // since that level
  bool m_Get = false;
  int m_Blooming = 0;                 // the most so far
  std::vector<int> m_SkillRoadPanel;  // opened panels
  int m_TrustLvUp = 0;                // trust levels that they add to the highest one

  CardStatus(int card_id, bool get);

  int m_StoryOpenStatus() const { return m_CardLv; }
  void UpdateLvExp(const JSON2Object& json);
  void UpdateLvExp(int tlv, int texp);
  void UpdateLv(int lv);
  void UpdateBlooming(int limit_over);
  void AddSkillRoadPanel(int panel_id);
  void OpenTrustLvUpSkillRoad(int trustLvUp) { m_TrustLvUp = trustLvUp; }

  int GetTrustType() const { return m_MCardOne ? m_MCardOne->trust_type : 0; }
  int MaxTrustLevel() const;
  int MaxTrust() const;             // the total that the highest level needs
  void AddTrust(int add);           // the level comes with the server's next reply
  int GetTrustLv(int trust) const;  // that a total reaches
  int GetNextVal(int lv) const;     // the total that a level needs
  int NextTrust() const;            // from this level to the next; 0 at the highest
  int NextTrust(int lv) const;      // likewise from another level
  int TrustThisLevel() const;       // gathered since this level
  int GetTrustTotalExp() const;     // gathered since the first
  int TrustThisPt() const;          // missing to the highest level
};

}  // namespace game
