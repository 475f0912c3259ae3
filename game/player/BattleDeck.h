// The teams for battles: five performers and, at the end, the place of a friend.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/card/data/PassiveSkillParam.h"
#include "game/util/JSON2.h"

namespace game {

class HaveCard;
struct MCardOne;

class BattleDeck {
 public:
  static constexpr int SLOT_MAX = 6;

  // One place. What a member wears comes in layers: the costume that a campaign forces, a lent one, the one
  // that the server knows, that of the card.
  class One {
   public:
    int m_DeckID = 0;
    int m_SlotID = 0;  // of the collection; 0 empty, -1 the friend
    int m_AssistSlotID = 0;
    mutable int m_avatar_id = 0;  // the server's; 0 until a reader derives it from the card

    One(int slot_id, int deck_id, int avatar_id);
    One(int slot_id, int assist_slot_id, int avatar_id, int server_avatar_id, int deck_id);
    void Reset(int deck_id, int slot_id, int avatar_id);
    void Supporter(int deck_id);

    bool IsValid() const { return m_SlotID > 0; }
    bool IsSupporter() const { return m_SlotID < 0; }
    bool IsEmpty() const { return m_SlotID == 0; }
    bool IsAssistEmpty() const { return m_AssistSlotID == 0; }
    bool operator==(const One& other) const;  // the same card, assist card and costume shown

    int GetAvatarId() const;
    void SetAvatarId(int avatar_id);
    int GetServerAvatarID() const;
    void SetServerAvatarID(int avatar_id) { m_avatar_id = avatar_id; }
    int GetCharaID() const;
    int GetSDID() const;
  };

  int m_DeckIndex = 0;
  std::vector<One> m_CardSlot;  // always six
  std::string m_Name;

  explicit BattleDeck(int index);
  int m_DeckID() const { return m_DeckIndex + 1; }

  void LoadDB(const JSON2Object& json);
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
};

}  // namespace game
