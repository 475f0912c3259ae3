/*
 * Lists the help entries about the pass, whose answers fold out below their headers. Drive loads
 * the entries, fills the list and then looks at m_MainExec once a frame, which the buttons set.
 * ToggleStep changes one entry and has the list updated. ShowEntry, the callback of the list,
 * draws from ContentItems and m_IsOpen, so both must be filled before InitNode.
 */
#include "game/shop/pass/MonthlyPassMemberDetailWindow.h"

#include "engine/base/Clock.h"
#include "game/menu/data/MHelpContens.h"
#include "game/shop/MonthlyPassUtils.h"
#include "game/ui/FlexibleScrollView.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(MonthlyPassMemberDetailWindow);

void MonthlyPassMemberDetailWindow::SetUp() {
  DialogScene::SetUp();
  FadeAnimator = Need<Animator>("UICanvas/window_011");
  Questions = FadeAnimator->Need<FlexibleScrollView>("Help/ScrollV");
  Questions->Initialize(Questions->GetNode(), LoadTemplate("Prefab/Shop/Question"),
                        [this](int index) { ShowEntry(index); });
  BindButton(FadeAnimator->GetNode(), "Btn_OK/button_036_normal", m_MainExec, MainExec::CLOSE, Se::DECISION);
}

Step MonthlyPassMemberDetailWindow::Drive() {
  ContentItems = MasterData::Get()->mHelpContens->Get(CATEGORY_MONTHLYPASS_ID);
  MonthlyPassUtils::FixHelpContentList(ContentItems);
  // Sized from the list as FixHelpContentList leaves it. Every question starts closed.
  m_IsOpen.assign(ContentItems.size(), false);
  co_await Questions->InitNode(static_cast<int>(ContentItems.size()));
  PlaySe(Se::MENU);
  co_await Open(FadeAnimator);
  for (; m_MainExec != MainExec::CLOSE; co_await NextFrame()) {
    if (Util::IsPressEscape()) {
      PlaySe(Se::CHOICE);
      break;
    }
    // The loop still passes through NextFrame on continue, so waiting never blocks the game.
    if (m_MainExec == MainExec::NONE) continue;
    co_await ToggleStep(m_MainExec == MainExec::OPEN_CONTENT);
    // CLOSE may arrive while ToggleStep is running. It must survive, or the press on the button
    // would be lost.
    if (m_MainExec != MainExec::CLOSE) m_MainExec = MainExec::NONE;
  }
  co_await Close(FadeAnimator);
}

void MonthlyPassMemberDetailWindow::ShowEntry(int index) {
  const MHelpContensOne& entry = *ContentItems[index];
  const Node& node = *Questions->Nodes[index].rectTransform;
  const bool isOpen = m_IsOpen[index];
  node.Need<Label>("Header/txt_Help")->SetText(entry.title);
  node.Need("Header/Open")->SetActive(!isOpen);
  node.Need("Header/Close")->SetActive(isOpen);
  node.Need("HelpDetail")->SetActive(isOpen);
  node.Need<Label>("HelpDetail/txt_HelpDetail")
      ->SetText(ReplaceAll(entry.text_2.empty() ? entry.text : entry.text_2, "|", "\n"));
  node.Need<UIOCommonButton>("Header")->SetDragDistance(true).SetOnClick([this, index, isOpen] {
    // Taps on headers are ignored until the last one is dealt with, which keeps SelectContentIndex
    // steady while ToggleStep and FollowStep use it. The handler asks for the opposite of the
    // isOpen it was drawn with, so an entry must be drawn again after each change.
    if (m_MainExec != MainExec::NONE) return;
    SelectContentIndex = index;
    m_MainExec = isOpen ? MainExec::CLOSE_CONTENT : MainExec::OPEN_CONTENT;
  });
}

Step MonthlyPassMemberDetailWindow::ToggleStep(bool isOpen) {
  PlaySe(Se::START);
  m_IsOpen[SelectContentIndex] = isOpen;
  // Comes before FollowStep, which measures the nodes with the answer already unfolded.
  co_await Questions->UpdateNode();
  if (isOpen) co_await FollowStep();
}

// Brings the opened question to the top. One that cannot get there takes the list to its end at once.
Step MonthlyPassMemberDetailWindow::FollowStep() {
  const Ref<Node> content = Questions->ContentRTrns;
  float goal = 0;
  // Adds up all that lies above the question: behind two nodes 100 high with a spacing of 10, the
  // goal is 220.
  for (int index = 0; index < SelectContentIndex; ++index)
    goal += Questions->Nodes[index].rectTransform->Height() + Questions->Spacing;
  // How far the list can scroll: 300 for a content of 900 in a window of 600, and 0 if everything
  // fits.
  const float end = std::max(content->Height() - Questions->ScrollRTrns->Height(), 0.0f);
  const float start = content->AnchoredPosition().y;
  for (float time = 0; goal < end && time < NODE_OPEN_TIME_MAX; time += clock::FrameSeconds()) {
    content->SetAnchoredY(std::lerp(start, goal, time / NODE_OPEN_TIME_MAX));
    co_await NextFrame();
  }
  // The last step of the loop stops short of the goal, so the exact place is set here.
  content->SetAnchoredY(std::min(goal, end));
}

}  // namespace game
