/*
 * Fills the inherited question list with help topics from the master tables and opens what lies
 * behind a question or the rules button. InitMain lists the categories, and GetContentItems then
 * supplies the questions of one of them. StepJump shows the licence page in a web dialog, while
 * StepHowtToDialog turns a question id into a range of guide pages for HowToPlay2.
 */
#include "game/menu/HelpWindow.h"

#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/menu/HowToPlay2.h"
#include "game/menu/data/MHelpContens.h"
#include "game/menu/data/MHelpTitle.h"
#include "game/menu/data/MHelpTutorial.h"
#include "game/shop/MonthlyPassUtils.h"
#include "game/ui/SimpleWebDialog.h"

namespace game {

ENGINE_COMPONENT(HelpWindow);

void HelpWindow::InitMain() {
  InitHeader(STR_TABLE::HELP_TXT_NAME());
  FadeAnimator = Need<Animator>("UICanvas/Help");
  DeskButton =
      BindButton(FadeAnimator->GetNode(), "Right/Btn_Rule/button_005_normal", m_MainExec, MainExec::JUMP);
  for (const auto& row : MasterData::Get()->mHelpTitle->Get())
    TitelItems.push_back({row->category_id, row->title});
}

std::vector<HelpWindow::Question> HelpWindow::GetContentItems(int category_id) const {
  std::vector<Row<MHelpContens::One>> rows = MasterData::Get()->mHelpContens->Get(category_id);
  // Has to run before the loop, since the questions are copied from what it leaves in rows.
  MonthlyPassUtils::FixHelpContentList(rows);
  std::vector<Question> questions;
  for (const auto& row : rows) {
    // text_2 takes the place of text as soon as it holds anything.
    questions.push_back({row->id, row->title, row->text_2.empty() ? row->text : row->text_2,
                         category_id == CATEGORY_TUTORIAL_ID});
  }
  return questions;
}

Step HelpWindow::StepJump() {
  PlaySe(Se::START);
  PlaySe(Se::MENU);
  const Ref<SimpleWebDialog> terms = CreateSubScene<SimpleWebDialog>();
  terms->SetTitle(STR_TABLE::SYS_HEADING_RULE());
  terms->url = ConstData::GetWebInfoUrl(ConstData::URL_TYPE::LICENSE);
  co_await DriveSubScene(terms);
}

Step HelpWindow::StepHowtToDialog(int question_id) {
  PlaySe(Se::START);
  PlaySe(Se::MENU);
  const Row<MHelpTutorial::One> range = MasterData::Find(&MasterData::mHelpTutorial, question_id);
  // A question without a range of pages ends here: the sounds have played, but no dialog opens.
  if (!range) co_return;
  const Ref<HowToPlay2> pages = CreateSubScene<HowToPlay2>();
  pages->SetHelpData(range->start_id, range->end_id);
  co_await DriveSubScene(pages);
}

}  // namespace game
