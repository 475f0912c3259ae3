// Marks cards whose trust is to begin anew.
#include "game/card/data/MCard.h"
#include "game/debug/editors/TrustTool.h"
#include "game/server/DBConnect.h"

namespace game {

// Marks are kept in m_Sheet as changes of level, and nothing is sent until Send. A card counts as
// marked when the sheet says it has changed.
class DebugTrustReset : public TrustTool {
  void BindCommands() override;
  Step Serve() override;
  Step Send() override;
  bool IsListed(const TrustSheet::Card& card) const override { return card.isOwned; }
  // Cards that have trust to lose come in front. The others are listed as well, but TakeCard hides
  // their Reset node.
  bool IsInFront(const TrustSheet::Card& card) const override { return card.before > 0; }
  void ShowRows() override;

  void TakeCard(EditListOne& row, int card_id);
};

ENGINE_COMPONENT(DebugTrustReset);

void DebugTrustReset::BindCommands() {
  BindButton(m_SafeArea, "BottomLeft/AllResetButton", m_MainExec, MainExec::ALL);
  BindButton(m_SafeArea, "BottomLeft/CharaResetButton", m_MainExec, MainExec::CHARA);
}

Step DebugTrustReset::Serve() {
  // Either command toggles a whole group, everybody's cards or the selected character's, and
  // leaves the server alone.
  m_Sheet.ToggleAllResets(m_MainExec == MainExec::ALL ? TrustSheet::EVERYBODY : m_SelectedCharaId());
  UpdateCharaTrust();
  return {};
}

Step DebugTrustReset::Send() {
  std::vector<int> slots;
  // Only the slots are passed on; the call takes no levels. Without marks the dialog ends with no
  // call.
  for (const auto& [slot, level] : ChangedLevelsBySlot()) slots.push_back(slot);
  if (slots.empty()) return {};
  std::ranges::sort(slots);
  return Connecting(CallAndReloadCards(DBConnect::Get()->DebugResetTrustLevel(slots)));
}

void DebugTrustReset::ShowRows() {
  m_List->Show<EditListOne>(
      "Prefab/Debug/TrustResetRow", m_EditScrollItemList.size(),
      [this](EditListOne& row, int item) { TakeCard(row, m_EditScrollItemList[item]); },
      [this](EditListOne& row, int item) {
        // The tick is drawn from the sheet, so it follows single taps and group commands alike.
        const TrustSheet::Card card = m_Sheet.Get(m_EditScrollItemList[item]);
        row.UpdateTrust(card);
        row.node->Need("Reset/Button/Check")->SetActive(card.IsChanged());
      });
}

void DebugTrustReset::TakeCard(EditListOne& row, int card_id) {
  row.Id->SetText(std::to_string(card_id));
  row.Name->SetText(MasterData::Find(&MasterData::mCard, card_id)->name);
  row.node->Need("Reset")->SetActive(m_Sheet.Get(card_id).before > 0);
  row.node->Need<UIOCommonButton>("Reset")->SetOnClick([this, card_id] {
    m_Sheet.ToggleReset(card_id);
    UpdateCharaTrust();
  });
}

}  // namespace game
