/*
 * Runs the gallery screen: parts are picked in the footer, and most of them have two pages picked
 * in a second row of tabs. Both rows lead to Open, which puts one page at a time under m_Pages,
 * and ShowHeader then matches the header to it. m_Tab and m_Part hold the place in view and are
 * what a new choice is compared with, so they are set before the rows are brought in step. Dialogs
 * lie apart from the pages, under m_Dialogs, and while one is there the back key does nothing
 * here.
 */
#include "game/gallery/Gallery.h"

#include "engine/animation/Animator.h"
#include "engine/scene/Description.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Label.h"
#include "engine/ui/Pointer.h"
#include "game/gallery/Served.h"
#include "game/ui/Caption.h"
#include "game/ui/TabRow.h"

namespace game {

using namespace engine;

ENGINE_COMPONENT(Gallery);

namespace {

struct PageEntry {
  const char* name;  // on its tab; none for one that fills its part of the gallery alone
  const char* path;
};
struct Part {
  const char* title;
  PageEntry pages[2];
};
// The index is the footer's tab number, and the order decides from which side a page slides in.
// The first part fills one entry and its second holds null pointers, so tab 0 goes with page 0.
constexpr Part PARTS[] = {
    {"首頁", {{"", "Gallery/Home"}}},
    {"故事", {{"文字", "Gallery/Text"}, {"影片", "Gallery/Film"}}},
    {"卡片", {{"清單", "Gallery/List"}, {"排版", "Gallery/Layout"}}},
    {"招募", {{"動畫", "Gallery/Motion"}, {"粒子", "Gallery/Particles"}}},
    {"演出", {{"人物", "Gallery/Figures"}, {"聲音", "Gallery/Sound"}}},
    {"商店", {{"遮罩", "Gallery/Masks"}, {"濾鏡", "Gallery/Filters"}}},
    {"選單", {{"元件", "Gallery/Controls"}, {"視窗", "Gallery/Windows"}}},
};

}  // namespace

void Gallery::Describe(Description& description) {
  description.Field("pages", &Gallery::m_Pages);
  description.Field("header", &Gallery::m_Header);
  description.Field("dialogs", &Gallery::m_Dialogs);
  description.Field("footer", &Gallery::m_Footer);
  description.Field("parts", &Gallery::m_Parts);
  description.Method("OnBack", &Gallery::OnBack);
}

Ref<Gallery> Gallery::Current() {
  const std::vector<Ref<Gallery>> all = scenes::All<Gallery>();
  return all.empty() ? nullptr : all.front();
}

void Gallery::OnCreated() {
  const Ref<Gallery> gallery(this);
  m_Footer->SetOnChoose([gallery](int tab) {
    if (gallery) gallery->Open(tab);
  });
  m_Parts->SetOnChoose([gallery](int page) {
    if (gallery) gallery->Open(gallery->m_Tab, page);
  });
  StartRoutine(Start());
}

Step Gallery::Start() {
  Open(0);
  co_await FetchCatalog();
}

void Gallery::OnUpdate() {
  // A dialog counts until CloseDialog destroys it, so back is ignored during its closing animation
  // too.
  if (pointer::BackReleased() && m_Dialogs->ChildCount() == 0 && m_Tab != 0) OnBack();
}

void Gallery::Open(int tab, int page) {
  if (tab == m_Tab && page == m_Part) return;
  const TemplatePtr original = LoadTemplate(PARTS[tab].pages[page].path);
  // Without a template the page in view stays, as nothing has been changed yet.
  if (!original) return;
  // Worked out before m_Tab and m_Part change. Going from part 2, page 1 to part 3, page 0 comes
  // from the right, since 3 > 2; the page numbers matter just within one part.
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

void Gallery::ShowHeader() {
  const Part& part = PARTS[m_Tab];
  m_Header->SetActive(m_Tab != 0);
  if (m_Tab == 0) return;
  m_Header->Need<Label>("Title")->SetText(part.title);
  for (int page = 0; page < 2; ++page) {
    m_Parts->GetNode()->Need<Caption>(page == 0 ? "First" : "Second")->SetText(part.pages[page].name);
  }
  // After a move from a second page to another part, the row still has 1 chosen while m_Part is 0.
  if (m_Parts->Chosen() != m_Part) m_Parts->Show(m_Part);
}

Ref<Node> Gallery::ShowDialog(const TemplatePtr& original) {
  const Ref<Node> dialog = Instantiate(original, m_Dialogs);
  if (!dialog) return nullptr;
  const Ref<Gallery> gallery(this);
  for (const Ref<Button>& button : dialog->GetAllBelow<Button>()) {
    button->AddOnClick([gallery, dialog] {
      if (gallery) gallery->StartRoutine(gallery->CloseDialog(dialog));
    });
  }
  return dialog;
}

Step Gallery::CloseDialog(Ref<Node> dialog) {
  const Ref<Animator> animator = dialog ? dialog->GetBelow<Animator>() : nullptr;
  // A second click during the animation finds "Out" playing and ends here, so the dialog is
  // destroyed once.
  if (!animator || animator->IsIn("Out")) co_return;
  animator->Play("Out", 0);
  while (animator && !animator->HasEnded()) co_await NextFrame();
  Destroy(dialog);
}

}  // namespace game
