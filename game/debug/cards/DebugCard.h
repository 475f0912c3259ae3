// The smallest of the card tools: gives a card and shows how it would arrive. No menu opens it.
#pragma once

#include "game/debug/cards/CardBrowser.h"

namespace game {

class DebugCard : public CardBrowser {
 private:
  void SetUp() override;
  Step MainStep() override;
  Step Serve(MainExec command) override;
  void UpdateCardInformation() override;
  bool KeepsCardWhenSorted() const override { return false; }
  CardPictures::Style PictureStyle() const override { return {.figure = "Card", .hasOwnFrames = true}; }

  Step GetCardStep(bool isGift);

  bool m_HasGranted = false;  // the player's cards are read again only when the tool closes
};

}  // namespace game
