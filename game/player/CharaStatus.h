// What the player has with one character.
#pragma once

#include "game/util/JSON2.h"

namespace game {

class CharaStatus {
 public:
  int ComuPt = 0;  // communication points
  int m_CharaID = 0;
  bool m_Get = false;        // a card of the character has been obtained
  bool m_OpenChara = false;  // the character's stories begin without a warning about what they give away

  CharaStatus(int chara_id, bool get) : m_CharaID(chara_id), m_Get(get) {}
  explicit CharaStatus(const JSON2Object& json) : CharaStatus(json.getInt("id"), json.getInt("get") > 0) {}
  JSON2Object Save() const;

  // Summed over all cards of the character that the player has ever held.
  int m_TrustLv() const;
  int getTrustLv() const { return m_TrustLv(); }
  int GetMaxTrustLv() const;
  int getTrustExp() const;
  int GetRemainingExp() const;  // since the last level

  void SetOpenChara(bool isOpen) { m_OpenChara = isOpen; }
};

}  // namespace game
