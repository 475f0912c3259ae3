// The card editor before DebugCardAll: without picker and trust, and with pictures only on request. No menu
// opens it.
#pragma once

#include "game/debug/cards/CardEditor.h"

namespace game {

class DebugCardStatus : public CardEditor {
 private:
  void SetUp() override;
  const Texts& Words() const override;
  void UpdateCardInformation() override;
  bool SendsNegativeExp() const override { return true; }
  Step TopUpLevel(int exp) override { return GrowCard(exp, true); }

  Step GrowCard(int exp, bool isOver);  // by a real lesson
};

}  // namespace game
