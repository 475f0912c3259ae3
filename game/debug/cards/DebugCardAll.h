// The testers' card editor. Beside what every editor does, it tells where a card comes from, finds cards by
// their character, sets trust and takes a card away again.
#pragma once

#include <array>

#include "game/debug/cards/CardEditor.h"

namespace engine {
class ScrollArea;
}

namespace game {

class DebugCardAll : public CardEditor {
 private:
  // --- DebugCardAll.cpp: its lines, and the commands ---

  void SetUp() override;
  Step Serve(MainExec command) override;
  const Texts& Words() const override;
  void UpdateCardInformation() override;
  void UpdateCardStatusText();
  void UpdateButtonView();
  Step ResetCard() override;

  Step DropCard();
  engine::StepOf<bool> Confirm(std::string first, std::string second);
  std::string ReasonsToKeep() const;

  Step EditTrust();
  Step ChangeTrustLevelConnect(int Lv);
  Step RaiseTrustCap(int Lv);
  Step RestoreTrust(int level) override;

  Ref<engine::Node> m_GrowEditMenuWindow;

  // --- DebugCardAllPicker.cpp: characters, then the cards of one ---

  static constexpr int OTHERS = 999;  // all characters that lists put among the others

  void BindPicker();
  void BindFilter(std::string_view button, bool& flag);
  void InitCharaCoiceWindow();
  void CloseCharaChoiceWindow();
  void ChooseChara(int chara_id);
  void CreateCharaList();
  void CreateCharaCardList();
  void ClearRows();
  void AddRow(int id, std::string_view name, std::string_view note, const std::string& icon,
              SimpleFunc choose);
  bool PassesFilters(const MCardOne& card) const;

  Ref<engine::Node> m_CharaScrollWindow;
  Ref<engine::ScrollArea> m_ScrollRect;
  int m_CharaID = 0;
  float m_ScrollPosition = 1;                                  // of the list of characters
  std::array<bool, 4> m_RaritySelect{true, true, true, true};  // N to SSR
  bool m_HaveSelect = false;
};

}  // namespace game
