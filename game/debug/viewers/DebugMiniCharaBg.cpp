// Pages through the stages of the small figures and names the pictures of their layers.
#include "game/debug/kit/Stepper.h"
#include "game/debug/viewers/PictureViewer.h"
#include "game/debug/viewers/StageList.h"
#include "game/frame/ScreenParts.h"

namespace game {

// The position lives in StageList, which moves, captions and shows the stages. This class turns
// buttons into moves and writes the names of the three layers.
class DebugMiniCharaBg : public PictureViewer {
 private:
  enum class MainExec { NONE, CLOSE, PLUS, PLUS10, MINUS, MINUS10 };

  void SetUp() override;
  Step MainStep() override;
  void InitMain();
  void MainStepLoop();
  void UpdateText();

  // Filled in SetUp, once its node can be looked up; UpdateText dereferences it without a check.
  std::optional<SeparateBg> m_SeparateBg;
  StageList m_Stages;
  MainExec m_MainExec = MainExec::NONE;
};

ENGINE_COMPONENT(DebugMiniCharaBg);

void DebugMiniCharaBg::SetUp() {
  PictureViewer::SetUp();
  m_SeparateBg.emplace(Need("SeparateBg"));
}

Step DebugMiniCharaBg::MainStep() {
  InitMain();
  co_await ServeCommands(m_MainExec, [this] { MainStepLoop(); });
}

void DebugMiniCharaBg::InitMain() {
  BindButton(m_AllObj, "BackButton", m_MainExec, MainExec::CLOSE);
  BindStep(m_AllObj, "Number/Plus", m_MainExec, MainExec::PLUS);
  BindStep(m_AllObj, "Number/Plus10", m_MainExec, MainExec::PLUS10);
  BindStep(m_AllObj, "Number/Minus", m_MainExec, MainExec::MINUS);
  BindStep(m_AllObj, "Number/Minus10", m_MainExec, MainExec::MINUS10);
  // The list has to be in place before UpdateText, which shows the first stage without waiting for
  // a command.
  m_Stages = StageList::OfMasterData();
  UpdateText();
}

void DebugMiniCharaBg::MainStepLoop() {
  switch (m_MainExec) {
    case MainExec::PLUS:
      m_Stages.Move(1);
      break;
    case MainExec::PLUS10:
      m_Stages.Move(10);
      break;
    case MainExec::MINUS:
      m_Stages.Move(-1);
      break;
    case MainExec::MINUS10:
      m_Stages.Move(-10);
      break;
    default:
      break;
  }
  // Runs after any command that arrives here, so one without a case of its own just shows the same
  // stage again.
  UpdateText();
}

void DebugMiniCharaBg::UpdateText() {
  // An empty list has no current stage to ask for names; the labels then keep the text they had.
  if (m_Stages.IsEmpty()) return;
  SetText("Sky/Text", m_Stages.Current().sky_);
  SetText("Top/Text", m_Stages.Current().top_);
  SetText("Bot/Text", m_Stages.Current().bot_);
  SetText("Number/Text", m_Stages.Caption());
  // Uses the shared m_Reserve, so the loads of the stage's layers are tracked with the viewer's
  // others.
  m_Stages.Show(*m_SeparateBg, OwnLoader(), m_Reserve);
}

}  // namespace game
