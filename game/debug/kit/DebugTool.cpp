/*
 * Gives the tools their shared start and message box. SetUp finds the canvas that OpenMessage
 * needs. ShowDialog and ShowDialogFor reuse the one Dialog node on it, so both set its click
 * handler anew.
 */
#include "game/debug/kit/DebugTool.h"

#include "game/assets/AssetTableSource.h"
#include "game/assets/data/Address.h"

namespace game {

std::string DebugTool::InRed(std::string_view text) {
  return Format("<color=#FF0000FF>{0}</color>", text);
}

void DebugTool::SetUp() {
  RaiseCameras();
  m_Canvas = Need("UICanvas");
  m_UIObj = GetNode()->Find("UICanvas/UI");
}

Ref<Node> DebugTool::OpenMessage(std::string_view text) {
  constexpr float LEAST_HEIGHT = 240, MARGINS = 96;
  const Ref<Node> dialog = m_Canvas->Need("Dialog");
  dialog->SetIndex(m_Canvas->ChildCount());  // in front of what the tool has added to the frame
  dialog->SetActive(true);
  const Ref<Label> label = dialog->Need<Label>("Window/Text");
  label->SetText(text);
  // Measured after SetText: a text 100 high keeps the least height of 240, one 300 high gives 396.
  dialog->Need("Window")->SetHeight(std::max(LEAST_HEIGHT, label->PreferredHeight() + MARGINS));
  return dialog;
}

Step DebugTool::ShowDialog(std::string text) {
  const Ref<Node> dialog = OpenMessage(text);
  dialog->Get<UIOCommonButton>()->SetOnClick([dialog] { dialog->SetActive(false); });
  while (dialog->Active()) co_await NextFrame();
}

Step DebugTool::ShowDialogFor(std::string text, float seconds) {
  const Ref<Node> dialog = OpenMessage(text);
  // Replaces the handler that an earlier ShowDialog left, so a tap does not close the box early.
  dialog->Get<UIOCommonButton>()->SetOnClick({});
  co_await Seconds(seconds);
  dialog->SetActive(false);
}

Step DebugTool::LoadFigureTables() {
  co_await Root::Get()->m_SpineSvrAssetMgr->CheckCatalog();
  co_await ServerAssetManager::ShortLoad(Lines{Address::Label::SpineMiniChara, Address::Label::DataTable});
  MasterData& tables = *MasterData::Get();
  // One missing table is enough to start the load; when all five are there, it is skipped.
  if (!tables.mChara || !tables.mMiniCharaList || !tables.mMiniCharaListMain || !tables.mMiniCharaNumber ||
      !tables.mLiveMobSD) {
    co_await tables.DebugLoadSpineCsv(std::make_shared<AssetTableSource>());
  }
}

}  // namespace game
