// What the player orders with: the cards in the hand, the three slots, the cards that come next, and the
// light on whoever is chosen.
#pragma once

#include <array>

#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/Label.h"
#include "game/battle/rules/StyleOrder.h"
#include "game/ui/ImageControl.h"
#include "game/util/Callbacks.h"

namespace game {

// What the cards in the hand and the coming ones have in common.
class SkillCardFace {
 public:
  engine::Ref<engine::Node> m_Obj;
  engine::Ref<engine::RawImage> m_CardImage;
  std::array<engine::Ref<engine::RawImage>, 3> m_SkillIcons;

  void ChangeDefault() { m_Anim->Play("Default", 0); }
  void ChangeDown() { m_Anim->Play("ChangeDown", 0); }
  void DownWait() { m_Anim->Play("DownWait", 0); }
  void ChangeUp() { m_Anim->Play("ChangeUp", 0); }

 protected:
  SkillCardFace(engine::Node& obj, const engine::Node& card, engine::Node* guest);
  void Show(const CommandSkillSet& card);

  engine::Ref<engine::Animator> m_Anim;

 private:
  engine::Ref<ImageControl> m_CommandTypeIconCtrl, m_RarityIconCtrl;
  engine::Ref<engine::Node> m_GuestObj;
};

class OrderSkillCard : public SkillCardFace {
 public:
  OrderSkillCard(engine::Node& obj, SimpleFunc onTap, SimpleFunc onHold);

  CommandSkillSet m_Command;
  bool m_Select = false;    // it is in the order
  int m_OrderIndex = 0;     // and there the first, second or third
  bool m_InitTurn = false;  // dealt, and not yet turned up

  void SetOrderSkill(const CommandSkillSet& card);
  void Select(bool select, int orderIndex);
  void ChangeUp();
  void UpdateStatus(const StageCard* chara);  // for testers; none hides it

 private:
  engine::Ref<ImageControl> m_InstIconCtrl, m_OrderIconCtrl;
  engine::Ref<engine::Node> m_DebugObj;
  engine::Ref<engine::Label> m_StatusText;
};

class NextOrderCard : public SkillCardFace {
 public:
  explicit NextOrderCard(engine::Node& obj);
  void SetOrderSkill(const CommandSkillSet& card);
  void Hide() { m_Obj->SetActive(false); }
};

// One of the three places of the order. It shows the style of its card.
class SelectSkillCard {
 public:
  explicit SelectSkillCard(const engine::Node& obj);

  OrderSkillCard* m_OrderSkillCard = nullptr;  // the hand outlives the slots

  bool IsEmpty() const { return !m_OrderSkillCard; }
  bool IsPair(const OrderSkillCard& card) const { return m_OrderSkillCard == &card; }
  void SetSelectSkill(OrderSkillCard& card, int orderIndex);
  void SetSelectEmpty();
  void Move(SelectSkillCard& source);  // from the slot behind this one

 private:
  void Hold(OrderSkillCard* card);

  engine::Ref<ImageControl> m_StyleIconCtrl;
  engine::Ref<engine::Animator> m_Anim;
};

// The light on a member of the order: a beam for each card played.
struct SelectStyleEffect {
  engine::Ref<engine::Node> m_SpotLightRect, m_ParticleObj;
  int m_Cnt = 0;

  void CountCommit(int count);
  void Release();
};

// Around a member whom the music suits.
struct AttrParticle {
  engine::Ref<engine::Node> m_Obj;
  std::vector<engine::Ref<engine::ParticleSystem>> m_Effect;
};

}  // namespace game
