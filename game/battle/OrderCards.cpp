/*
 * Drives the widgets of the order screen. Cards and slots look up their nodes once, in their
 * constructors, and afterwards swap icons and play animation states. The tie between them is
 * one-way: a slot points to the hand card it holds, while the card keeps only its own number,
 * which the slot sets through Select. Hand cards and coming cards share one face, filled by Show.
 */
#include "game/battle/OrderCards.h"

#include "game/player/Tutorial.h"
#include "game/ui/ButtonHold.h"
#include "game/util/Objects.h"

namespace game {

namespace {
constexpr float HOLD_SECONDS = 1;
}

SkillCardFace::SkillCardFace(Node& obj, const Node& card, Node* guest)
    : m_Obj(&obj),
      m_CardImage(card.Get<RawImage>()),
      m_Anim(obj.Get<Animator>()),
      m_CommandTypeIconCtrl(card.Need<ImageControl>("CommandType")),
      m_RarityIconCtrl(card.Need<ImageControl>("Rarity")),
      m_GuestObj(guest) {
  // The nodes are numbered from 1, so index 0 takes Skill_1. The tutorial's seal is read once,
  // when the card is built.
  for (int index = 0; index < std::ssize(m_SkillIcons); ++index) {
    m_SkillIcons[index] = card.Need<RawImage>(Format("Skill_{0}", index + 1));
    m_SkillIcons[index]->GetNode()->SetActive(!Tutorial::SealBattleSkill());
  }
}

void SkillCardFace::Show(const CommandSkillSet& card) {
  m_CommandTypeIconCtrl->Change(card.m_CommandType);
  m_RarityIconCtrl->Change(card.m_Rarity);
  m_GuestObj->SetActive(card.m_IsSupportUser);
}

// --- In the hand ---

OrderSkillCard::OrderSkillCard(Node& obj, SimpleFunc onTap, SimpleFunc onHold)
    : SkillCardFace(obj, *obj.Need("All/Card"), obj.Need("All/Guest")),
      m_InstIconCtrl(obj.Need<ImageControl>("All/Card/Instruments")),
      m_OrderIconCtrl(obj.Need<ImageControl>("All/Order")),
      m_DebugObj(obj.Need("All/Debug")),
      m_StatusText(obj.Need<Label>("All/Debug/StatusText")) {
  m_DebugObj->SetActive(false);
  const Ref<ButtonHoldDC> button = obj.Need<ButtonHoldDC>("All/Card");
  button->SetOnClick(std::move(onTap));
  button->SetOnHold(std::move(onHold), HOLD_SECONDS, true);
}

void OrderSkillCard::SetOrderSkill(const CommandSkillSet& card) {
  m_Command = card;
  m_Select = false;
  m_OrderIndex = 0;
  m_InitTurn = true;
  Show(card);
  m_InstIconCtrl->Change(card.m_Inst);
}

void OrderSkillCard::Select(bool select, int orderIndex) {
  // The former state decides the animation: "Back" plays only for a card that leaves the order,
  // "Default" for one that was not in it.
  const bool wasChosen = std::exchange(m_Select, select);
  m_OrderIndex = select ? orderIndex : 0;
  m_OrderIconCtrl->Change(m_OrderIndex);
  m_Anim->Play(select ? "Select" : wasChosen ? "Back" : "Default");
}

// Hides the base method, which is not virtual. Called through a SkillCardFace, it would leave
// m_InitTurn set.
void OrderSkillCard::ChangeUp() {
  m_InitTurn = false;
  SkillCardFace::ChangeUp();
}

void OrderSkillCard::UpdateStatus(const StageCard* chara) {
  m_DebugObj->SetActive(chara != nullptr);
  if (!chara) return;
  m_StatusText->SetText(
      Format("<color=#00FF00FF>{0}</color>\n<color=#FF0000FF>{1}</color>\n<color=#0000FFFF>{2}</color>",
             chara->m_Harmony(), chara->m_Rhythm(), chara->m_Melody()));
}

// --- Coming next ---

NextOrderCard::NextOrderCard(Node& obj) : SkillCardFace(obj, *obj.Need("Card"), obj.Need("Card/Guest")) {}

void NextOrderCard::SetOrderSkill(const CommandSkillSet& card) {
  m_Obj->SetActive(true);
  Show(card);
}

// --- The slots ---

SelectSkillCard::SelectSkillCard(const Node& obj)
    : m_StyleIconCtrl(obj.Get<ImageControl>()), m_Anim(obj.Get<Animator>()) {}

// Changes the slot alone; telling the card is left to the callers. Style 0 goes with an empty
// slot.
void SelectSkillCard::Hold(OrderSkillCard* card) {
  m_OrderSkillCard = card;
  m_StyleIconCtrl->Change(card ? card->m_Command.m_CommandType : 0);
}

// A card held before is not told that it lost its place, so the slot has to be emptied or moved
// first.
void SelectSkillCard::SetSelectSkill(OrderSkillCard& card, int orderIndex) {
  Hold(&card);
  card.Select(true, orderIndex);
  m_Anim->Play("Land", 0);
}

void SelectSkillCard::SetSelectEmpty() {
  if (m_OrderSkillCard) m_OrderSkillCard->Select(false, 0);
  Hold(nullptr);
}

// The source lets go without Select(false), because its card stays in the order and only moves up:
// index 3 becomes 2. An empty source leaves this slot empty too.
void SelectSkillCard::Move(SelectSkillCard& source) {
  Hold(source.m_OrderSkillCard);
  source.Hold(nullptr);
  if (m_OrderSkillCard) m_OrderSkillCard->Select(true, m_OrderSkillCard->m_OrderIndex - 1);
}

// --- On the stage ---

void SelectStyleEffect::CountCommit(int count) {
  m_ParticleObj->SetActive(count > 1);
  // The particles are set on every call, the beams only when the count changes. One card lights
  // the centre, two light left and right, three light all.
  if (std::exchange(m_Cnt, count) == count) return;
  m_SpotLightRect->Get<Animator>()->Play("Play", 0);
  m_SpotLightRect->Need("Center")->SetActive(count != 2);
  m_SpotLightRect->Need("Left")->SetActive(count > 1);
  m_SpotLightRect->Need("Right")->SetActive(count > 1);
}

void SelectStyleEffect::Release() {
  Util::DestroyGameObject(m_SpotLightRect);
  Util::DestroyGameObject(m_ParticleObj);
}

}  // namespace game
