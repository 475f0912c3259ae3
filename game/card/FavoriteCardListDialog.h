// Chooses the card for a place on the home screen.
#pragma once

#include <optional>
#include <vector>

#include "game/card/list/CardCell.h"
#include "game/card/list/CardEntries.h"
#include "game/card/list/UiCardList.h"
#include "game/frame/SubScene.h"

namespace game {

class HaveCard;

class FavoriteCardListDialog : public SubScene {
 public:
  // Stands for nobody in SettingCardSlot and for no card in OutputCardSlot.
  static constexpr int INVALID_SLOT = -1;
  // Also the number of cell nodes that each row of the layout must have.
  static constexpr int CARD_NUM_PROF = 8;  // in a row

  int SettingCardSlot = INVALID_SLOT;  // who stands there now
  // Only marks cards as in use; it doesn't keep them out of the list.
  std::vector<int> DeckCardSlots;      // who stands anywhere
  bool isSetRemoveFlag = false;        // offers to leave the place empty

  // What was chosen, if anything.
  int OutputCardSlot = INVALID_SLOT, OutputCardID = -1;
  // True only after the remove entry was chosen. Check it before taking an invalid OutputCardSlot
  // for a cancel.
  bool setEmptyFlag = false;

  void SetRemoveFlag(bool isOffered) { isSetRemoveFlag = isOffered; }
  // Set the fields above before it starts, as it builds the list at once, and read the outputs
  // when it has ended.
  Step Drive() override;
  bool IsCommonTitleActive() const override { return false; }
  bool IsCommonTitleLabelActive() const override { return false; }
  bool IsCommonHeaderActive() const override { return false; }
  bool IsCommonFooterActive() const override { return false; }

 protected:
  void SetUp() override;

 private:
  // CLOSE and DECIDE end the dialog; FILTER and SORT return to the list.
  enum class MainExec { NONE = 0, CLOSE = 1, DECIDE = 2, FILTER = 3, SORT = 4 };

  struct CharacterCard : CardCell {
    explicit CharacterCard(Node& node);
    void SetData(const HaveCard& card, bool isSet);
    void SetRemove(bool isRemove);

    Ref<Node> ChangeObj, SettingImg;
  };
  struct NodecharacterCard {
    explicit NodecharacterCard(engine::Node& row);
    std::vector<CharacterCard> nodes;
  };

  void PickHaveItemList();
  void UpdataListContents();
  void DrawEntry(CharacterCard& cell, const CardTypeSlot& entry);
  void Choose(int slot, int card_id);
  Step StepFilter();
  void StepSort();

  // Empty until SetUp, because it needs the scene's nodes.
  std::optional<UiCardList> m_Window;
  std::vector<NodecharacterCard> Nodes;
  // Cells ask for entries by index, so each change here needs UpdataListContents after it.
  CardEntries Items;
  MainExec m_MainExec = MainExec::NONE;
};

}  // namespace game
