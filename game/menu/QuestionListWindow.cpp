/*
 * Runs a screen with categories on one side and unfolding questions on the other. Taps record an
 * index and a MainExec; MainStep takes that up once a frame and awaits the matching step, so one
 * action runs at a time. Choosing a category replaces ContentItems and rebuilds the left list,
 * whose nodes share their index with the questions. Opening a question also starts a scroll, which
 * OnUpdate moves and StepOpenContent waits for.
 */
#include "game/menu/QuestionListWindow.h"

#include "engine/base/Clock.h"
#include "game/frame/Common.h"
#include "game/frame/ScreenParts.h"
#include "game/ui/UIHelper.h"
#include "game/util/Texts.h"

namespace game {
namespace {

constexpr float DRAG_DISTANCE = 20;

}  // namespace

// --- The lists ---

QuestionListWindow::NodeContents::NodeContents(Node& node, const char* word)
    : NodeRTrn(&node),
      Open{node.Need("Open"), node.Need<Label>(Format("Open/Header/txt_{0}", word)),
           node.Need<Label>(Format("Open/{0}Detail/txt_{0}Detail", word)),
           node.Need<UIOCommonButton>("Open/Header/Btn_Close/button_083_normal")},
      Close{node.Need("Close"), node.Need<Label>(Format("Close/txt_{0}", word)),
            node.Need<UIOCommonButton>("Close/Btn_Open/button_083_normal"),
            node.Need<UIOCommonButton>("Close/Btn_Info/button_058_normal")} {
  // The buttons lie inside a scrolling list, where a finger may land on them to drag it.
  for (const Ref<UIOCommonButton>& button : {Open.CloseButton, Close.OpenButton, Close.InfoButton})
    button->SetDragDistance(true, DRAG_DISTANCE);
}

QuestionListWindow::NodeTitle::NodeTitle(Node& node)
    : WindowButton(node.Need<UIOCommonButton>("window")),
      Noraml(node.Need<Label>("window/Button/Normal/Text")),
      Press(node.Need<Label>("window/Button/Press/Text")),
      Disable(node.Need<Label>("window/Button/Disable/Text")) {
  WindowButton->SetDragDistance(true, DRAG_DISTANCE);
}

void QuestionListWindow::InitLeftList() {
  const Ref<Node> list = FadeAnimator->Need("Left/ScrollV/ScrollV");
  Content.Questions = list->Need<FlexibleScrollView>("");
  // Nodes are appended as the list creates them, so that nodeID indexes Content.Nodes and
  // ContentItems alike. Clearing them also forgets bOpen, which is why a new category starts
  // folded.
  Content.Questions->Initialize(
      list, list->Need<UIOScrollView>("Scroll")->goPrefab, [this](int nodeID) { OnNodeUpdate_Left(nodeID); },
      [this](int) { Content.Nodes.clear(); },
      [this](int, Node& node) { Content.Nodes.emplace_back(node, m_Word); });
}

void QuestionListWindow::InitRightList() {
  const Ref<Node> list = FadeAnimator->Need("Right/ScrollV/ScrollV");
  Title.ScrollView.Show(list, Title.Nodes, TitelItems.size(),
                        [this](NodeTitle& node, int nodeID) { OnNodeUpdate_Right(node, nodeID); });
  // Show has to come first, since it fills Title.Nodes.
  for (const NodeTitle& node : Title.Nodes)
    node.WindowButton->SetScrollRect(list->Need<ScrollArea>("Scroll"));
}

void QuestionListWindow::OnNodeUpdate_Left(int nodeID) {
  const NodeContents& node = Content.Nodes[nodeID];
  const Question& item = ContentItems[nodeID];
  node.Open.OpenObj->SetActive(node.bOpen);
  node.Close.CloseObj->SetActive(!node.bOpen);
  // Only the half that is visible gets its texts and clicks; the other is filled when bOpen
  // changes and the node is updated.
  if (node.bOpen) {
    node.Open.Question->SetText(item.title);
    node.Open.Answer->SetText(ReplaceAll(item.text, "|", "\n"));
    BindQuestion(*node.Open.CloseButton, nodeID, MainExec::CLOSE_CONTENT);
  } else {
    node.Close.Question->SetText(item.title);
    // A folded question shows one of the two buttons, depending on whether it unfolds or opens
    // pages.
    node.Close.OpenButton->GetNode()->SetActive(!item.opensPages);
    node.Close.InfoButton->GetNode()->SetActive(item.opensPages);
    BindQuestion(*node.Close.OpenButton, nodeID, MainExec::OPEN_CONTENT);
    BindQuestion(*node.Close.InfoButton, nodeID, MainExec::OPEN_HOW_TO_PLAY);
  }
}

// m_MainExec keeps its value until the running step has ended, so further taps on questions are
// ignored for that long.
void QuestionListWindow::BindQuestion(UIOCommonButton& button, int nodeID, MainExec exec) {
  button.SetOnClick([this, nodeID, exec] {
    // The list may be about to get other questions, or be moving under the finger.
    if (m_MainExec != MainExec::NONE) return;
    SelectContentIndex = nodeID;
    m_MainExec = exec;
  });
}

void QuestionListWindow::OnNodeUpdate_Right(NodeTitle& node, int nodeID) {
  for (const Ref<Label>& label : {node.Noraml, node.Press, node.Disable})
    label->SetText(TitelItems[nodeID].title);
  node.WindowButton->SetDisable(nodeID == SelectTitleIndex);
  // The node is captured by reference and compared by address, so Title.Nodes must not be
  // reallocated while its buttons are in use.
  node.WindowButton->SetOnClick([this, &node, nodeID] {
    for (const NodeTitle& other : Title.Nodes) other.WindowButton->SetDisable(&other == &node);
    SelectTitleIndex = nodeID;
    // Unlike a question's tap this one is not held back by a running action; MainStep compares the
    // indices afterwards so that it isn't lost.
    m_MainExec = MainExec::DECIDE_TITILE;
  });
}

Step QuestionListWindow::ShowQuestions() {
  // Replaced before InitNode, as updating the nodes reads it. Without categories it stays empty
  // and the list gets 0 nodes.
  if (!TitelItems.empty()) ContentItems = GetContentItems(TitelItems[SelectTitleIndex].category_id);
  return Content.Questions->InitNode(static_cast<int>(ContentItems.size()));
}

// --- The screen ---

void QuestionListWindow::InitHeader(const std::string& title) {
  if (!m_Common) return;
  m_Common->SetSceneName(title, true);
  m_Common->HeaderLeftAnimDefaultOUT();
  m_Common->InitSelect();
}

Step QuestionListWindow::MainStep() {
  // InitMain comes first because both lists are found below FadeAnimator, and the right one needs
  // TitelItems.
  InitMain();
  InitLeftList();
  InitRightList();
  co_await ShowQuestions();
  PlaySe(Se::MENU);
  if (m_Common) m_Common->HeaderLeftAnimIN();
  co_await UIHelper::WaitAnimation(FadeAnimator, "In");
  while (!ProcCommon() && m_MainExec != MainExec::CLOSE) {
    if (const MainExec exec = m_MainExec; exec != MainExec::NONE) {
      // Category taps still get through during this wait. If category 2 is tapped while a question
      // of category 0 opens, the indices are 2 and 0, and the next round runs DECIDE_TITILE.
      co_await ExecStep(exec);
      // A category that was chosen meanwhile is lit already, so it must follow, whatever was tapped after it.
      m_MainExec = m_ShownTitleIndex == SelectTitleIndex ? MainExec::NONE : MainExec::DECIDE_TITILE;
    }
    co_await NextFrame();
  }
  if (m_Common) m_Common->HeaderLeftAnimOUT();
  Need<Animator>("Camera")->Play("Out", 0);
  co_await UIHelper::WaitAnimation(FadeAnimator, "Out");
}

Step QuestionListWindow::ExecStep(MainExec exec) {
  switch (exec) {
    case MainExec::JUMP:
      return StepJump();
    case MainExec::DECIDE_TITILE:
      return StepDecideTitile();
    case MainExec::OPEN_CONTENT:
      return StepOpenContent();
    case MainExec::CLOSE_CONTENT:
      return StepCloseContent();
    case MainExec::OPEN_HOW_TO_PLAY:
      return StepHowtToDialog(ContentItems[SelectContentIndex].id);
    case MainExec::NONE:
    case MainExec::CLOSE:
      break;
  }
  return {};
}

Step QuestionListWindow::StepDecideTitile() {
  PlaySe(Se::START);
  // Noted before the questions are built, so a category tapped during that wait shows up as a
  // difference.
  m_ShownTitleIndex = SelectTitleIndex;
  return ShowQuestions();
}

// The question goes to the top, or the list to its end when there is not enough below it.
Step QuestionListWindow::StepOpenContent() {
  PlaySe(Se::START);
  Content.Nodes[SelectContentIndex].bOpen = true;
  const Ref<FlexibleScrollView> list = Content.Questions;
  // Awaited so that the heights read below include the unfolded answer.
  co_await list->UpdateNode();

  float offset = 0;
  // Two questions of height 100 above this one with a spacing of 10 give an offset of 220.
  for (int i = 0; i < SelectContentIndex; ++i) offset += Content.Nodes[i].NodeRTrn->Height() + list->Spacing;
  const float view = list->ScrollRTrns->Height(), content = list->ContentRTrns->Height();
  const float top = std::abs(list->ScrollRTrns->Area().y);
  // With content 1000 and offset 220, 780 remain. A view of 600 fits, so the question glides to
  // the top; a view of 800 does not, so the list jumps to its end at 1000 - 800 = 200, plus top.
  bOpenContent = view < content - offset;
  if (bOpenContent) {
    ScrollTime = 0;
    ScrollStart = list->ContentRTrns->LocalPosition().y;
    ScrollGoal = offset + top;
  } else {
    // The maximum keeps a list shorter than its view at the top rather than pulling it below.
    list->ContentRTrns->SetLocalY(std::max(content - view, 0.0f) + top);
  }
  // Returns when OnUpdate has reached the goal; after a jump the flag is already false.
  co_await Until([this] { return !bOpenContent; });
}

Step QuestionListWindow::StepCloseContent() {
  PlaySe(Se::START);
  Content.Nodes[SelectContentIndex].bOpen = false;
  return Content.Questions->UpdateNode();
}

void QuestionListWindow::OnUpdate() {
  if (!bOpenContent) return;
  // Taken before the time advances, so the first frame still shows the start. Halfway through the
  // time, a way from 0 to 220 stands at 110.
  const float share = ScrollTime / NODE_OPEN_TIME_MAX;
  ScrollTime += clock::FrameSeconds();
  // Once the time has run out the goal itself is set, so the list neither overshoots nor stops
  // short, however long the last frame was.
  bOpenContent = ScrollTime <= NODE_OPEN_TIME_MAX;
  Content.Questions->ContentRTrns->SetLocalY(bOpenContent ? ScrollStart + (ScrollGoal - ScrollStart) * share
                                                          : ScrollGoal);
}

}  // namespace game
