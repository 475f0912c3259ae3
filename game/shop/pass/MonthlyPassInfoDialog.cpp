/*
 * Shows a title and a text until the button is pressed. SetUp has to run first, since the setters
 * and Drive all work through the m_Animator that it finds.
 */
#include "game/shop/pass/MonthlyPassInfoDialog.h"

namespace game {

ENGINE_COMPONENT(MonthlyPassInfoDialog);

void MonthlyPassInfoDialog::SetUp() {
  DialogScene::SetUp();
  m_Animator = Need<Animator>("UICanvas/window_011");
  BindButton(m_Animator->GetNode(), "Btn_OK/button_036_normal", m_IsClosed, true, Se::DECISION);
}

void MonthlyPassInfoDialog::SetTitle(std::string_view title) {
  m_Animator->Need<Label>("label/txt_Title")->SetText(title);
}

void MonthlyPassInfoDialog::SetContent(std::string_view text) {
  m_Animator->Need<Label>("ContentText")->SetText(ReplaceAll(std::string(text), "|", "\n"));
}

Step MonthlyPassInfoDialog::Drive() {
  PlaySe(Se::OPEN);
  co_await Open(m_Animator);
  // Nothing here sets m_IsClosed back, so a dialog serves for one showing; InfoStep creates a new
  // one each time.
  co_await Until([this] { return m_IsClosed; });
  co_await Close(m_Animator);
}

}  // namespace game
