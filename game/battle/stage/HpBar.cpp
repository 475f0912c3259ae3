/*
 * Shows how far a listener is won over, as the share of hit points already gone. New values pass
 * through Take, which gives the fill; FixHp shows it at once, while Hp leaves a rise to Update.
 * Update has to run each frame for the gauge to move and to report that it is full.
 */
#include "game/battle/stage/HpBar.h"

#include "game/util/Objects.h"

namespace game {

HpBar::HpBar(Node* obj, int index, int maxHp)
    : m_Index(index),
      m_Obj(obj),
      m_DebugObj(obj->Need("Hp/Debug")),
      m_HpImage(obj->Need<Image>("Hp/Gauge")),
      m_BarImageCtrl(obj->Need<ImageControl>("Hp/Gauge")),
      m_NumberText(obj->Need<Label>("Hp/Debug/HpText")),
      m_MaxHp(maxHp) {
  FixHp(maxHp);
  DebugMode(false);
}

float HpBar::Take(int hp) {
  if (std::exchange(m_Hp, hp) != hp) m_NumberText->SetText(Format("{0}/{1}", hp, m_MaxHp));
  // 30 of 100 points left fill 0.7 of the gauge; without a maximum it stays empty.
  return m_MaxHp < 1 ? 0 : 1 - static_cast<float>(hp) / static_cast<float>(m_MaxHp);
}

void HpBar::FixHp(int hp) {
  m_FixedHpRate = Take(hp);
  m_HpImage->SetFillAmount(m_FixedHpRate);
}

void HpBar::Hp(int hp) {
  const float fill = Take(hp);
  // The whole gap becomes the speed for a second: from 0.1 shown to 0.4 it is 0.3.
  if (fill > m_FixedHpRate) m_HpMove = fill - m_HpImage->FillAmount();
  if (fill < m_FixedHpRate) m_HpImage->SetFillAmount(fill);
  m_FixedHpRate = fill;
}

bool HpBar::Update(Vec2 position, float deltaTime) {
  if (!m_IsActive) return false;
  m_Obj->SetAnchoredPosition(position);
  m_HpImage->SetFillAmount(std::min(m_HpImage->FillAmount() + m_HpMove * deltaTime, m_FixedHpRate));
  const bool isFull = m_HpImage->FillAmount() >= 1;
  m_BarImageCtrl->Change(isFull);
  return isFull;
}

void HpBar::Apper() {
  // Update moves nothing while hidden, so the gauge catches up here.
  if (!std::exchange(m_IsActive, true)) m_HpImage->SetFillAmount(m_FixedHpRate);
  m_Obj->SetActive(true);
}

void HpBar::Hide() {
  m_IsActive = false;
  m_Obj->SetActive(false);
}

void HpBar::Release() {
  m_IsActive = false;
  Util::DestroyGameObject(m_Obj);
}

}  // namespace game
