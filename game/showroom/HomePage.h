// The home screen as it was drawn, with everything at work: 小路 speaks when she is touched, the main button
// drives on to the next stop, LP can be bought, presents taken.
#pragma once

#include "engine/base/Step.h"
#include "engine/scene/Component.h"
#include "engine/scene/Template.h"

namespace game {

class HomePage : public engine::Component {
 public:
  static void Describe(engine::Description& description);
  void OnCreated() override;

  void OnTalk();
  void OnNextStop();
  void OnRefill();
  void OnGift();
  void OnNews();
  void OnOpen(int page);  // footer tab × 10 + page

 private:
  engine::Step Travel();
  void Refill();
  void ShowMoney();

  engine::TemplatePtr m_RefillDialog, m_NewsDialog;
  int m_Line = 0;
  int m_Stop = 0;  // where the bus stands; 0 before the first one
  int m_Lp = 46;
  int m_Jewels = 1500;
  int m_Gifts = 5;
  bool m_Travelling = false;
};

// On a small figure: walks to and fro between two places.
class Stroll : public engine::Component {
 public:
  static void Describe(engine::Description& description);
  void OnUpdate() override;

 private:
  float m_Left = 0, m_Right = 0;  // anchored x
  float m_Speed = 60;             // units a second
  bool m_Back = false;
};

}  // namespace game
