/*
 * Swaps the pages of the showroom and keeps footer, header and part tabs in agreement with them.
 * Every change of page goes through Open, whether it comes from the footer, the part tabs or the
 * back key; it replaces the page node, then brings the tabs and the header up to date. m_Tab and
 * m_Part say which entry of PARTS is shown. Dialogs live under a node of their own and are closed
 * by a routine of the showroom.
 */
#include "game/showroom/Showroom.h"

#include "engine/animation/Animator.h"
#include "engine/scene/Description.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Label.h"
#include "engine/ui/Pointer.h"
#include "game/showroom/Served.h"
#include "game/ui/Caption.h"
#include "game/ui/TabRow.h"

namespace game {

ENGINE_COMPONENT(Showroom);

namespace {

struct PageEntry {
  const char* name;  // on its tab; none for one that fills its part of the showroom alone
  const char* path;
};
struct Part {
  const char* title;
  // 首頁 gives one page, so its second entry holds null pointers; tab 0 may only be opened with page
  // 0.
  PageEntry pages[2];
};
constexpr Part PARTS[] = {
    {"首頁", {{"", "Showroom/Home"}}},
    {"故事", {{"文字", "Showroom/Text"}, {"影片", "Showroom/Film"}}},
    {"卡片", {{"清單", "Showroom/List"}, {"排版", "Showroom/Layout"}}},
    {"招募", {{"動畫", "Showroom/Motion"}, {"粒子", "Showroom/Particles"}}},
    {"演出", {{"人物", "Showroom/Figures"}, {"聲音", "Showroom/Sound"}}},
    {"商店", {{"遮罩", "Showroom/Masks"}, {"濾鏡", "Showroom/Filters"}}},
    {"選單", {{"元件", "Showroom/Controls"}, {"視窗", "Showroom/Windows"}}},
};

}  // namespace

void Showroom::Describe(Description& description) {
  description.Field("pages", &Showroom::m_Pages);
  description.Field("header", &Showroom::m_Header);
  description.Field("dialogs", &Showroom::m_Dialogs);
  description.Field("footer", &Showroom::m_Footer);
  description.Field("parts", &Showroom::m_Parts);
  description.Method("OnBack", &Showroom::OnBack);
}

Ref<Showroom> Showroom::Current() {
  const std::vector<Ref<Showroom>> all = scenes::All<Showroom>();
  return all.empty() ? nullptr : all.front();
}

void Showroom::OnCreated() {
  const Ref<Showroom> showroom(this);
  m_Footer->SetOnChoose([showroom](int tab) {
    if (showroom) showroom->Open(tab);
  });
  m_Parts->SetOnChoose([showroom](int page) {
    if (showroom) showroom->Open(showroom->m_Tab, page);
  });
  StartRoutine(Start());
}

Step Showroom::Start() {
  // The home page is opened before the catalog is fetched, so there is something to see during the
  // download.
  Open(0);
  co_await FetchCatalog();
}

void Showroom::OnUpdate() {
  // The back key does nothing here while a dialog is open or the home page is shown.
  if (pointer::BackReleased() && m_Dialogs->ChildCount() == 0 && m_Tab != 0) OnBack();
}

void Showroom::Open(int tab, int page) {
  // m_Tab begins at -1, so the first Open(0) gets past this test.
  if (tab == m_Tab && page == m_Part) return;
  // Loaded before the old page is destroyed: if the template is missing, the current page and its
  // tabs stay as they are.
  const TemplatePtr original = LoadTemplate(PARTS[tab].pages[page].path);
  if (!original) return;
  // Has to be worked out before m_Tab and m_Part are overwritten. From tab 2 to tab 4, or from the
  // first to the second page of one tab, the new page comes from the right; from 4 to 1 it comes
  // from the left.
  const bool fromRight = tab > m_Tab || (tab == m_Tab && page > m_Part);
  const bool isFirst = m_Tab < 0;
  if (m_Page) Destroy(m_Page);
  m_Tab = tab;
  m_Part = page;
  m_Page = Instantiate(original, m_Pages);
  if (!isFirst) {
    if (const Ref<Animator> animator = m_Page->GetBelow<Animator>()) {
      animator->Play(fromRight ? "FromRight" : "FromLeft", 0);
    }
  }
  if (m_Footer->Chosen() != tab) m_Footer->Show(tab);
  ShowHeader();
}

void Showroom::ShowHeader() {
  const Part& part = PARTS[m_Tab];
  m_Header->SetActive(m_Tab != 0);
  // The home page has no header, and its empty second entry must not reach the captions below.
  if (m_Tab == 0) return;
  m_Header->Need<Label>("Title")->SetText(part.title);
  for (int page = 0; page < 2; ++page) {
    m_Parts->GetNode()->Need<Caption>(page == 0 ? "First" : "Second")->SetText(part.pages[page].name);
  }
  if (m_Parts->Chosen() != m_Part) m_Parts->Show(m_Part);
}

Ref<Node> Showroom::ShowDialog(const TemplatePtr& original) {
  const Ref<Node> dialog = Instantiate(original, m_Dialogs);
  if (!dialog) return nullptr;
  const Ref<Showroom> showroom(this);
  for (const Ref<Button>& button : dialog->GetAllBelow<Button>()) {
    // Added beside whatever else a button does on a click. The routine runs on the showroom and
    // not on the dialog, which it destroys at its end.
    button->AddOnClick([showroom, dialog] {
      if (showroom) showroom->StartRoutine(showroom->CloseDialog(dialog));
    });
  }
  return dialog;
}

Step Showroom::CloseDialog(Ref<Node> dialog) {
  const Ref<Animator> animator = dialog ? dialog->GetBelow<Animator>() : nullptr;
  // A second click while the dialog is on its way out changes nothing; the first routine goes on
  // and destroys it.
  if (!animator || animator->IsIn("Out")) co_return;
  animator->Play("Out", 0);
  while (animator && !animator->HasEnded()) co_await NextFrame();
  Destroy(dialog);
}

}  // namespace game
