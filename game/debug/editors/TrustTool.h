// What the two trust tools share: a character to pick, the list of that character's cards, and edits of all
// characters that go to the server together, with OK.
#pragma once

#include <vector>

#include "game/debug/editors/data/TrustSheet.h"
#include "game/debug/kit/DebugTool.h"
#include "game/debug/kit/EditList.h"

namespace game {

class TrustTool : public DebugTool {
 protected:
  enum class MainExec { NONE, CLOSE, OK, GET_CARD, GET_ALL_CARDS, STATUS_MAX, ALL, CHARA };

  struct EditListOne {
    explicit EditListOne(engine::Node& row);
    void UpdateTrust(const TrustSheet::Card& card) const;

    Ref<engine::Node> node;
    Ref<engine::Label> Id, Name, TrustNum, TrustMaxNum;
  };

  void SetUp() override;
  Step MainStep() override;

  virtual void BindCommands() = 0;
  virtual Step Serve() = 0;
  virtual Step Send() = 0;
  // Which cards are listed, and which of them come first.
  virtual bool IsListed(const TrustSheet::Card& card) const = 0;
  virtual bool IsInFront(const TrustSheet::Card& card) const = 0;
  virtual void ShowRows() = 0;

  int m_SelectedCharaId() const;
  void ReadCard(int card_id);  // as the player's state has it now
  void UpdateCharaCardData();
  void UpdateCharaTrust();
  engine::OrderedMap<int, int> ChangedLevelsBySlot() const;
  static Step CallAndReloadCards(Step call);

  MainExec m_MainExec = MainExec::NONE;
  TrustSheet m_Sheet;
  std::vector<int> m_EditScrollItemList;  // cards
  Ref<engine::Node> m_SafeArea;
  Ref<EditList> m_List;

 private:
  void SetInitialData();
  void UpdateCardList();

  std::vector<int> m_CharaIds;
  int m_SelectedCharaIndex = 0;
  Ref<engine::Node> m_Chara;
};

}  // namespace game
