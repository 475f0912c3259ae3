// What the shop recommends once a month: the pass, or a pack to those who hold it.
#pragma once

#include <string>

#include "game/ui/DialogScene.h"

namespace game {

struct MPaymentOne;

class RecommendDialog : public DialogScene {
 public:
  enum class TYPE { LIMITED_ITEM = 0, MONTHLY_PASS = 1 };

  TYPE m_type = TYPE::LIMITED_ITEM;
  SimpleDialogKinds::Result m_Result = SimpleDialogKinds::Result::NONE;  // OK: to the shop

  void SetType(TYPE type) { m_type = type; }
  void SetShopItem(const MPaymentOne* pack);
  Step Drive() override;

 private:
  enum class MainExec { NONE, CANCEL, TO_SHOP };

  Ref<engine::Animator> InitMain();

  MainExec m_MainExec = MainExec::NONE;
  std::string m_PaymentName;
  int m_IconNum = 0;
};

}  // namespace game
