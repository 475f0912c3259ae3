// Grows a card as far as it goes, by the calls that a player would make. No menu opens it.
#pragma once

#include "game/debug/cards/CardBrowser.h"
#include "game/debug/cards/Supplies.h"

namespace game {

class DebugCardTraining : public CardBrowser {
 public:
  static Step MasterRodeOpenEffect(std::shared_ptr<HaveCard> card);

 private:
  void SetUp() override;
  Step Serve(MainExec command) override;
  void UpdateCardInformation() override { SetLine("Number/Text", NumberLine()); }
  bool KeepsCardWhenSorted() const override { return false; }
  CardPictures::Style PictureStyle() const override { return {.figure = "Card"}; }

  Step GetCardStep(int copies, const char* done);  // says nothing without a text
  static Step GetCard();
  Step GrowAll();
  Step GrowInTurns();

  Step GetCardLevel();
  int AddItemCheck() const;

  Step GetCardPanell();
  void SetItemNum(const road::LinkMap& dictNode);
  road::StoryStates CreateRoadPanel(const road::LinkMap& dictNode) const;
  road::PanelIDs SkillRoadPanelClick(int panel_id, const road::StoryStates& stories) const;
  Step OpenCardPanels(road::PanelIDs panels);

  // What the openable panels of all runs so far have cost.
  cardtools::Items countItems_;
  int coin = 0;
};

}  // namespace game
