// The gauge over a listener. It fills as the listener is won over.
#pragma once

#include "engine/ui/Label.h"
#include "game/ui/ImageControl.h"

namespace game {

class HpBar {
 public:
  HpBar(engine::Node* obj, int index, int maxHp);

  int m_Index;  // of its listener

  void FixHp(int hp);  // at once
  void Hp(int hp);     // within a second of Update; what is given back shows at once
  bool Update(engine::Vec2 position, float deltaTime);  // true while it is shown and full
  void Apper();
  void Hide();
  void DebugMode(bool isApper) { m_DebugObj->SetActive(isApper); }
  void Release();

 private:
  float Take(int hp);  // gives the fill for it

  bool m_IsActive = true;
  engine::Ref<engine::Node> m_Obj, m_DebugObj;
  engine::Ref<engine::Image> m_HpImage;
  engine::Ref<ImageControl> m_BarImageCtrl;
  engine::Ref<engine::Label> m_NumberText;
  float m_FixedHpRate = 1;  // where the fill is going
  float m_HpMove = 0;       // a second
  int m_MaxHp, m_Hp = -1;
};

}  // namespace game
