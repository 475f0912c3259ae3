/*
 * Fills the question list with the help desk's categories and questions from master data and sends
 * the button for other questions to the contact form. The base class runs the screen and calls
 * these overrides.
 */
#include "game/menu/QuestionDeskWindow.h"

#include "engine/render/Camera.h"
#include "game/frame/Common.h"
#include "game/frame/ScreenParts.h"
#include "game/frame/WebPages.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/menu/data/MQuestionDeskContents.h"
#include "game/menu/data/MQuestionDeskTitle.h"

namespace game {

ENGINE_COMPONENT(QuestionDeskWindow);

void QuestionDeskWindow::InitMain() {
  InitHeader(STR_TABLE::QUSTNDSK_TXT_NAME());
  // From the title there may be no common frame, hence the check.
  if (bTitleMenu) {
    if (m_Common) m_Common->SetActiveFooter(false);
    Need<Camera>("Camera/BlurCamera")->SetEnabled(false);
  }
  FadeAnimator = Need<Animator>("UICanvas/QuestionDesk");
  // The tap only sets JUMP; the base's loop then calls StepJump.
  DeskButton = BindButton(FadeAnimator->GetNode(), "Right/Btn_OtherQuestion/button_005_normal", m_MainExec,
                          MainExec::JUMP, Se::CATEGORY_OK);
  // Has to be done in InitMain, as the base builds the category list right after it.
  for (const auto& row : MasterData::Get()->mQuestionDeskTitle->Get())
    TitelItems.push_back({row->category_id, row->title});
}

std::vector<QuestionDeskWindow::Question> QuestionDeskWindow::GetContentItems(int category_id) const {
  std::vector<Question> questions;
  // opensPages is left false, so these questions unfold in place.
  for (const auto& row : MasterData::Get()->mQuestionDeskContents->Get(category_id))
    questions.push_back({row->id, row->title, row->text});
  return questions;
}

Step QuestionDeskWindow::StepJump() {
  Util::OpenBrowserContactForm();
  // An empty step: there is nothing to wait for.
  return {};
}

}  // namespace game
