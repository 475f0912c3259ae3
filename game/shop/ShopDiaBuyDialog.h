// The packs of jewels on offer, over whatever screen is open.
#pragma once

#include <vector>

#include "game/shop/Shelf.h"
#include "game/ui/DialogScene.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

// Buttons write m_ChosenPack and m_Step, and Drive reads them on a later frame. The shelves show
// tags by their index in Dialist, so the list must stay unchanged between two calls of CreateList,
// which refills it and refreshes the shelves.
class ShopDiaBuyDialog : public DialogScene {
 public:
  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  enum class STEP { NONE = 0, END = 2, SUBSC = 3, INFO = 5, BUYDIA = 6 };

  void CreateList();
  void BindPlace(const ShelfPlace& place, const PriceTag& tag);
  Step OpenWindow();
  Step ExecStep(STEP step);
  Step SubscDialog();
  Step InfoDialog();

  STEP m_Step = STEP::NONE;
  int m_ChosenPack = 0;
  std::vector<PriceTag> Dialist;
  Ref<engine::Animator> m_Window;
  UIOScrollViewWrapper ScrollV;
  std::vector<Shelf> nodeDiaLists;
};

}  // namespace game
