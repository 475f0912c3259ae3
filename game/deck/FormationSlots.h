// The places of a deck as the formation editor draws them. They decide nothing.
#pragma once

#include <array>
#include <memory>
#include <string>

#include "engine/scene/Node.h"
#include "game/deck/DeckValues.h"
#include "game/util/Callbacks.h"

namespace engine {
class Animator;
class EventTrigger;
class Label;
class RawImage;
}  // namespace engine

namespace game {

class BattleDeck;
class IconBonusValue;
class SpineControl;
class SvrAssetManager;
class UIOCommonButton;
struct MCardOne;

// A seat of the bus. A swipe that begins on it goes on to `slide`, if there is one.
class LiveDeckSlot {
 public:
  class AssistCard {
   public:
    static constexpr int BLANK = 4;  // among the frames

    explicit AssistCard(engine::Node& root);
    void SetActive(bool isActive) { m_Obj->SetActive(isActive); }
    void SetBlank();
    void SetRarity(int rarity);
    void SetLimitOver(int count);

    engine::Ref<engine::Node> m_Obj;
    engine::Ref<UIOCommonButton> m_Button;
    engine::Ref<engine::RawImage> m_Image;
  };

  LiveDeckSlot(engine::Node& root, engine::EventTrigger* slide);

  void SetButton(SimpleFunc tap, SimpleFunc hold);
  void SetAssistButton(SimpleFunc tap, SimpleFunc hold);

  // With `showsAssist` the assist card takes the place of the three values.
  LiveDeckSlot& Param(const HaveCard& card, const HaveAssistCard* assist, bool showsAssist);
  LiveDeckSlot& Param(const SupportUser& guest, bool showsAssist);
  LiveDeckSlot& Status(const SlotValues& values);
  LiveDeckSlot& Bonus(int specialAttack, int dropPlus, int coinUp);
  LiveDeckSlot& IsEmpty(bool isEmpty);
  LiveDeckSlot& Leader(bool isShown);
  LiveDeckSlot& Guest(bool isShown);
  LiveDeckSlot& AttrOrder(bool isShown);
  LiveDeckSlot& SetTrustGaugeDraw(bool isShown);
  LiveDeckSlot& SetTrustGauge(int now, int max, int card_id);

  engine::Ref<engine::Node> m_BaseObj, m_AttrObj, m_LeaderObj, m_GuestObj;
  engine::Ref<engine::RawImage> m_Image;
  AssistCard m_Assist;
  int m_CardSlot = 0;  // of the collection; 0 empty, -1 the guest

 private:
  void ShowCard(const MCardOne& card, bool canChange, int limitOver, int level, int maxLevel,
                bool showsAssist);
  void ShowValue(const char* name, int base, int plus);

  engine::Ref<UIOCommonButton> m_Button;
  engine::Ref<engine::Node> m_Face;
  engine::Ref<IconBonusValue> m_Bonus;
};

// A music stand of a concert. The five in front may have an assist card.
class ConcertDeckSlot {
 public:
  ConcertDeckSlot(engine::Node& root, engine::EventTrigger* slide, bool isMain);

  void SetButton(SimpleFunc tap, SimpleFunc hold);
  void SetActive(bool isActive) { m_Obj->SetActive(isActive); }
  void SetEmptyCard();
  void SetActiveCard(const std::shared_ptr<SvrAssetManager>& loader, const HaveCard& card);
  void SetEventBonus(bool isShown, int perCent);
  void AttrOrder(bool isShown);
  void SetAssistActive(bool isActive);
  void SetAssistFrame(int index);

  engine::Ref<engine::Node> m_Obj, m_AttrObj;
  engine::Ref<engine::RawImage> m_AssistImage;  // none behind the front row

 private:
  engine::Ref<engine::Node> m_AssistObj;
};

// The heroine and the five members in their costumes, each with a button.
class LiveDeckCostumeChangePanel {
 public:
  static constexpr int SLOT_MAX = 5;
  static constexpr float CLIPPING_LIMIT = 8.15f;

  LiveDeckCostumeChangePanel(engine::Node& root, engine::EventTrigger* slide);

  void SetActive(bool isActive) { m_Transform->SetActive(isActive); }
  bool m_IsActive() const { return m_Transform->Active(); }
  UIOCommonButton& HeroineButton() const { return *m_Heroine.button; }
  UIOCommonButton& MemberButton(int index) const { return *m_Members[index].button; }

  void SetHeroineSpine(int avatar_id);
  void SetMemberSpine(const BattleDeck& deck);
  void SetMemberSpine(int avatar_id, int index);
  void SetSpineAlpha(float alpha);
  void ReleaseSpine();

 private:
  struct Place {
    engine::Ref<UIOCommonButton> button;
    engine::Ref<engine::Node> position;
    std::shared_ptr<SpineControl> figure;
    std::pair<int, int> wears;  // character and costume
  };

  void Dress(Place& place, int chara_id, int costume) const;

  engine::Ref<engine::Node> m_Transform;
  float m_ClippingLimit;
  Place m_Heroine;
  std::array<Place, SLOT_MAX> m_Members;
};

}  // namespace game
