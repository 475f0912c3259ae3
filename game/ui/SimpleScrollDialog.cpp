/*
 * Builds a scrolling list of notices from texts collected beforehand and shows it until the button
 * or the back key ends it. The opener sets the title and adds the texts before it runs Drive,
 * because the rows are made once, at its start, and a text added later gets none. The button only
 * sets a flag, which Drive looks at once a frame.
 */
#include "game/ui/SimpleScrollDialog.h"

#include "game/frame/ScreenParts.h"
#include "game/ui/TextExtensions.h"
#include "game/ui/UIOCommonButton.h"
#include "game/ui/UIOScrollView.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(SimpleScrollDialog);

void SimpleScrollDialog::SetUp() {
  DialogScene::SetUp();
  m_Animator = Need<Animator>("UICanvas/BG/SimpleScrollDialog/window_037");
  m_Animator->Need<UIOCommonButton>("Btn_OK/button_036_normal")->SetOnClick([this] {
    // A second press while the window is closing makes no second sound.
    if (!m_IsClosed) PlaySe(Se::CANCEL);
    m_IsClosed = true;
  });
}

void SimpleScrollDialog::SetTitle(std::string_view title) {
  m_Animator->Need<Label>("label/txt_Title")->SetText(title);
}

void SimpleScrollDialog::AddText(TitleDetailType type, std::string title, std::string detail) {
  m_TextList.push_back({type, std::move(title), std::move(detail)});
}

// The texts differ in height, so each has a row of its own.
void SimpleScrollDialog::CreateScroll() {
  const Ref<UIOScrollView> list = m_Animator->Need<UIOScrollView>("ScrollV/ScrollV/Scroll");
  for (const TitleDetailText& text : m_TextList) {
    const Ref<Node> row = Instantiate(list->goPrefab, list->Need("Content"));
    const bool isTitle = text.Type == TitleDetailType::TITLE;
    const std::string title = ReplaceAll(text.Title, "|", "\n");
    row->Need("Title")->SetActive(isTitle);
    row->Need("Detail")->SetActive(!isTitle);
    // A row has both forms and shows one. The Detail of a heading is not shown anywhere.
    if (isTitle) {
      TextExtensions::SetScaledText(*row->Need<Label>("Title/txt_Item"), title);
    } else {
      row->Need<Label>("Detail/Title/txt_DetailTitle")->SetText(title);
      row->Need<Label>("Detail/Detail/txt_Detail")->SetText(ReplaceAll(text.Detail, "|", "\n"));
    }
  }
}

Step SimpleScrollDialog::Drive() {
  if (m_TextList.empty()) co_return;
  CreateScroll();
  PlaySe(Se::MENU);
  co_await Open(m_Animator);
  while (!m_IsClosed && !Util::IsPressEscape()) co_await NextFrame();
  co_await Close(m_Animator);
}

}  // namespace game
