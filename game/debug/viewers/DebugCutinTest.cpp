// Pages through the small pictures that scripts can put before a story, on black or white.
#include "game/battle/stage/Cutins.h"
#include "game/debug/kit/Stepper.h"
#include "game/debug/viewers/PictureViewer.h"
#include "game/frame/ScreenParts.h"
#include "game/player/Tables.h"
#include "game/story/data/MStoryExchangeData.h"

namespace game {

// Steps and jumps change m_Index, and UpdateText then shows the picture at that index. The
// background colour is kept apart from it and survives paging.
class DebugCutinTest : public PictureViewer {
 private:
  enum class MainExec {
    NONE,
    CLOSE,
    PLUS,
    PLUS10,
    PLUS50,
    MINUS,
    MINUS10,
    MINUS50,
    BGCOLOR,
    MSEVITEM,
    MSEVCUTIN,
    MSWU
  };
  // The script's word for a picture and the asset address it stands for.
  struct MiniStill {
    std::string id, address;
  };

  void SetUp() override;
  Step MainStep() override;
  void InitMain();
  void MainStepLoop();
  void Move(int step);
  void JumpTo(std::string_view marker);  // the first whose address holds it
  void UpdateText();
  void UpdateBgColor();

  // Optional because it needs a node of the scene, which is looked up in SetUp; later methods use
  // it without a check.
  std::optional<CutinBg> m_CutinBg;
  std::vector<MiniStill> m_Pairs;
  int m_Index = 0;
  bool b_BgColor = true;  // black
  MainExec m_MainExec = MainExec::NONE;
};

ENGINE_COMPONENT(DebugCutinTest);

void DebugCutinTest::SetUp() {
  PictureViewer::SetUp();
  m_CutinBg.emplace(*Need("CutinBg"));
}

Step DebugCutinTest::MainStep() {
  InitMain();
  co_await ServeCommands(m_MainExec, [this] { MainStepLoop(); });
}

void DebugCutinTest::InitMain() {
  constexpr char LEFT_OUT[] = "ms/cs_cutin_";
  BindButton(m_AllObj, "BackButton", m_MainExec, MainExec::CLOSE);
  BindButton(m_AllObj, "BgColorButton", m_MainExec, MainExec::BGCOLOR);
  BindButton(m_AllObj, "MsEvItemButton", m_MainExec, MainExec::MSEVITEM);
  BindButton(m_AllObj, "MsEvCutinButton", m_MainExec, MainExec::MSEVCUTIN);
  BindButton(m_AllObj, "MsWuButton", m_MainExec, MainExec::MSWU);
  BindStep(m_AllObj, "Number/Plus", m_MainExec, MainExec::PLUS);
  BindStep(m_AllObj, "Number/Plus10", m_MainExec, MainExec::PLUS10);
  BindStep(m_AllObj, "Number/Plus50", m_MainExec, MainExec::PLUS50);
  BindStep(m_AllObj, "Number/Minus", m_MainExec, MainExec::MINUS);
  BindStep(m_AllObj, "Number/Minus10", m_MainExec, MainExec::MINUS10);
  BindStep(m_AllObj, "Number/Minus50", m_MainExec, MainExec::MINUS50);

  // If the table or this group of words is missing, m_Pairs stays empty and the tool opens without
  // a picture.
  if (const auto* words = OrEmpty(MasterData::Get()->mStoryExchangeData).GetTypes().Find("ミニスチルID")) {
    for (const auto& [id, address] : *words) {
      // The marker is searched for anywhere in the address, not just at its beginning.
      if (address.find(LEFT_OUT) == std::string::npos) m_Pairs.push_back({id, address});
    }
  }
  UpdateText();
  UpdateBgColor();
}

// The methods called here return void, so each return just leaves the switch. Paging and jumping
// refresh the picture themselves.
void DebugCutinTest::MainStepLoop() {
  switch (m_MainExec) {
    case MainExec::PLUS:
      return Move(1);
    case MainExec::PLUS10:
      return Move(10);
    case MainExec::PLUS50:
      return Move(50);
    case MainExec::MINUS:
      return Move(-1);
    case MainExec::MINUS10:
      return Move(-10);
    case MainExec::MINUS50:
      return Move(-50);
    case MainExec::MSEVITEM:
      return JumpTo("ms_ev_item_");
    case MainExec::MSEVCUTIN:
      return JumpTo("ms_ev_cutin");
    case MainExec::MSWU:
      return JumpTo("ms_wu_cutin_");
    case MainExec::BGCOLOR:
      b_BgColor = !b_BgColor;
      return UpdateBgColor();
    default:
      return;
  }
}

void DebugCutinTest::Move(int step) {
  m_Index = WrappedIndex(m_Index, step, m_Pairs.size());
  UpdateText();
}

void DebugCutinTest::JumpTo(std::string_view marker) {
  // The search starts at the front of the list, not at the current picture, so pressing the same
  // button again leads back to the same place.
  const auto found = std::ranges::find_if(
      m_Pairs, [marker](const MiniStill& one) { return one.address.find(marker) != std::string::npos; });
  // Without a match the current picture simply stays.
  if (found == m_Pairs.end()) return;
  m_Index = static_cast<int>(found - m_Pairs.begin());
  UpdateText();
}

void DebugCutinTest::UpdateText() {
  // Besides having nothing to show, an empty list would make the unsigned size() - 1 below wrap to
  // a huge number.
  if (m_Pairs.empty()) return;
  const MiniStill& one = m_Pairs[m_Index];
  // Counted from 0: of 120 pictures the first is shown as (0/119) and the last as (119/119).
  SetText("Number/Text", Format("({0}/{1}) {2}", m_Index, m_Pairs.size() - 1, one.address));
  SetText("Number/Text_Name", one.id);
  // Pending loads are dropped and the old picture cleared before the new load starts. Otherwise a
  // slow earlier picture could arrive late and appear under the wrong caption.
  m_Reserve.RemoveAll();
  m_CutinBg->Clear();
  m_CutinBg->LoadCutin(OwnLoader(), m_Reserve, one.address);
}

void DebugCutinTest::UpdateBgColor() {
  // The label names the colour in use now, not the one that a press would bring.
  SetText("BgColorButton/Text", b_BgColor ? "背景:黑" : "背景:白");
  m_CutinBg->m_Camera->SetClearColor(b_BgColor ? Color{0, 0, 0, 1} : Color{1, 1, 1, 1});
}

}  // namespace game
