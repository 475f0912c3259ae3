// The teams for battles: five performers and, at the end, the place of a friend.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/card/data/PassiveSkillParam.h"
#include "game/player/DeckMember.h"
#include "game/util/JSON2.h"

namespace game {

class HaveCard;
struct MCardOne;

class BattleDeck {
 public:
  static constexpr int SLOT_MAX = 6;

  // One place.
  class One : public DeckMember {
   public:
    int m_AssistSlotID = 0;

    One(int slot_id, int deck_id, int avatar_id);
    void Reset(int deck_id, int slot_id, int avatar_id) { *this = One(slot_id, deck_id, avatar_id); }
    void Supporter(int deck_id) { Reset(deck_id, -1, 0); }  // a friend's place

    bool IsValid() const { return m_SlotID > 0; }
    bool IsSupporter() const { return m_SlotID < 0; }
    bool IsEmpty() const { return m_SlotID == 0; }
    bool IsAssistEmpty() const { return m_AssistSlotID == 0; }
    bool operator==(const One& other) const;  // the same card, assist card and costume shown
  };

  int m_DeckIndex = 0;
  std::vector<One> m_CardSlot;  // always six
  std::string m_Name;
  bool m_IsUnsent = false;  // changed here, and the server has not heard of it

  explicit BattleDeck(int index);
  int m_DeckID() const { return m_DeckIndex + 1; }

  void LoadDB(const JSON2Object& json);
  // What is in the deck already, or another copy of it, changes places.
  void SetCardSlot(int position, int slot_id);
  void SetAssistCardSlot(int position, int assist_slot_id);
  std::vector<One> Duplicate() const { return m_CardSlot; }
  std::vector<int> ToCardList() const;
  std::vector<std::shared_ptr<HaveCard>> ToHaveCardList() const;
  std::vector<int> ToCharaList() const;
  bool EmptySlot() const;

  PassiveSkillParam GetPassiveSkill(int position) const;
  static bool CheckPassiveSkillAttr(const std::vector<int>& attributes, int support_attribute,
                                    const Row<MPassiveSkill::One>& skill);
  static bool CheckPassiveSkillTarget(const Row<MCardOne>& card, const Row<MPassiveSkill::One>& skill,
                                      bool is_own);
  int GetTotal(bool is_battle) const;  // in a battle the friend counts
};

class BattleDeckList {
 public:
  std::vector<std::shared_ptr<BattleDeck>> m_Deck;
  int m_ActiveIndex = 0;
  bool m_IsActiveUnsent = false;
};

}  // namespace game
