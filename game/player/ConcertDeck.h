// The ensembles for concerts: five places in front, which may have an assist card, and ten behind.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/card/data/PassiveSkillParam.h"
#include "game/util/JSON2.h"

namespace game {

class HaveCard;
struct MCardOne;

class ConcertDeck {
 public:
  static constexpr int SLOT_MAX = 15;

  struct One {
    int m_SlotID = 0;  // of the collection; 0 empty
    int m_AssistSlotID = 0;
    bool operator==(const One& other) const = default;
  };

  int m_DeckIndex = 0;
  std::vector<One> m_Slots;  // always fifteen
  std::string m_Name;
  bool m_IsUnsent = false;  // changed here, and the server has not heard of it

  explicit ConcertDeck(int index);
  int m_DeckID() const { return m_DeckIndex + 51; }
  std::vector<int> m_CardSlot() const;
  std::vector<int> m_AssistCardSlot() const;

  void LoadDB(const JSON2Object& json);
  void SetCardSlot(int position, int slot_id);  // as in a battle deck
  void SetAssistCardSlot(int position, int assist_slot_id);
  std::vector<One> Duplicate() const { return m_Slots; }
  std::vector<int> ToCardList() const;  // with 0 for every place without a card
  std::vector<std::shared_ptr<HaveCard>> ToHaveCardList() const;
  std::vector<int> ToCharaList() const;
  bool EmptySlot(int count) const;
  void TruncationSlot(int count);       // takes the cards behind these places out
  ConcertDeck Seated(int count) const;  // as it plays where there are only so many seats

  PassiveSkillParam GetPassiveSkill(int position, int member_count) const;
  static bool CheckPassiveSkillAttr(const std::vector<int>& attributes, int support_attribute,
                                    const Row<MPassiveSkill::One>& skill, int member_count);
  static bool CheckPassiveSkillTarget(const Row<MCardOne>& card, const Row<MPassiveSkill::One>& skill,
                                      bool is_own);
  // With what helps in a concert: campaigns, the attribute of the music, assist cards.
  int GetTotal(int questType, int attr, float buffRate, int member_count) const;
};

class ConcertDeckList {
 public:
  std::vector<std::shared_ptr<ConcertDeck>> m_Deck;
  int m_ActiveIndex = 0;
  bool m_IsActiveUnsent = false;
};

}  // namespace game
