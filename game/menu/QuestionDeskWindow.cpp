#include "game/menu/QuestionDeskWindow.h"

#include "engine/base/Clock.h"
#include "game/assets/Sound.h"
#include "game/frame/Common.h"
#include "game/frame/WebPages.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/ui/UIHelper.h"
#include "game/util/Objects.h"
#include "game/util/Texts.h"

namespace game {

ENGINE_COMPONENT(QuestionDeskWindow);

namespace {

constexpr float DRAG_DISTANCE = 20;

template <class T>
T& At(std::vector<T>& list, int index) {
  return list[static_cast<std::size_t>(index)];
}

}  // namespace

// --- The lists ---

QuestionDeskWindow::NodeContents::NodeContents(Node& node)
    : NodeRTrn(&node),
      Open{node.Need("Open"), node.Need<Label>("Open/Header/txt_Question"),
           node.Need<Label>("Open/QuestionDetail/txt_QuestionDetail"),
           node.Need<UIOCommonButton>("Open/Header/Btn_Close/button_083_normal")},
      Close{node.Need("Close"), node.Need<Label>("Close/txt_Question"),
            node.Need<UIOCommonButton>("Close/Btn_Open/button_083_normal")} {
  Open.CloseButton->SetDragDistance(true, DRAG_DISTANCE);
  Close.OpenButton->SetDragDistance(true, DRAG_DISTANCE);
}

QuestionDeskWindow::NodeTitle::NodeTitle(Node& node, ScrollArea* list)
    : WindowButton(node.Need<UIOCommonButton>("window")),
      Noraml(node.Need<Label>("window/Button/Normal/Text")),
      Press(node.Need<Label>("window/Button/Press/Text")),
      Disable(node.Need<Label>("window/Button/Disable/Text")) {
  WindowButton->SetScrollRect(list);
  WindowButton->SetDragDistance(true, DRAG_DISTANCE);
}

void QuestionDeskWindow::NodeTitle::SetTitle(const std::string& title) {
  for (const Ref<Label>& label : {Noraml, Press, Disable}) label->SetText(title);
}

void QuestionDeskWindow::InitLeftList() {
  Content.ScrollObj = FadeAnimator->Need("Left/ScrollV/ScrollV");
  Content.Questions = Content.ScrollObj->Need<FlexibleScrollView>("");
  Content.Questions->Initialize(
      Content.ScrollObj, Content.ScrollObj->Need<UIOScrollView>("Scroll")->goPrefab,
      [this](int nodeID) { OnNodeUpdate_Left(nodeID); }, [this](int count) { OnInitialize_Left(count); },
      [this](int nodeID, Node& obj) { OnNodeInitialize_Left(nodeID, obj); });
}

void QuestionDeskWindow::InitRightList() {
  if (Title.ScrollObj) return UpdateResizeListRight();
  Title.ScrollObj = FadeAnimator->Need("Right/ScrollV/ScrollV");
  Title.ScrollRect = Title.ScrollObj->Need<ScrollArea>("Scroll");
  Title.ScrollView.mUIOScrollView = Title.ScrollObj->Need<UIOScrollView>("Scroll");
  Title.ScrollView.Initialize(
      Title.ScrollObj, static_cast<int>(TitelItems.size()),
      [this](int baseID, int nodeID, Node&) { OnNodeUpdate_Right(baseID, nodeID); },
      [this](int count) { OnInitialize_Right(count); },
      [this](int baseID, Node& obj) { OnNodeInitialize_Right(baseID, obj); }, NODE_NUM);
}

void QuestionDeskWindow::UpdateResizeListRight() {
  Title.ScrollView.resize(
      static_cast<int>(TitelItems.size()),
      [this](int baseID, int nodeID, Node&) { OnNodeUpdate_Right(baseID, nodeID); }, NODE_NUM);
}

void QuestionDeskWindow::SetContentItems() {
  ContentItems = MasterData::Get()->mQuestionDeskContents->Get(At(TitelItems, SelectTitleIndex)->category_id);
}

void QuestionDeskWindow::OnInitialize_Left(int) {
  Content.Nodes.clear();
}

void QuestionDeskWindow::OnNodeInitialize_Left(int, Node& obj) {
  Content.Nodes.emplace_back(obj);
}

void QuestionDeskWindow::OnNodeUpdate_Left(int nodeID) {
  const NodeContents& node = At(Content.Nodes, nodeID);
  const MQuestionDeskContents::One& item = *At(ContentItems, nodeID);
  node.Open.OpenObj->SetActive(node.bOpen);
  node.Close.CloseObj->SetActive(!node.bOpen);
  const auto bind = [&](UIOCommonButton& button, MainExec exec) {
    button.SetOnClick([this, nodeID, exec] {
      SelectContentIndex = nodeID;
      m_MainExec = exec;
    });
  };
  if (node.bOpen) {
    node.Open.Question->SetText(item.title);
    node.Open.Answer->SetText(ReplaceAll(item.text, "|", "\n"));
    bind(*node.Open.CloseButton, MainExec::CLOSE_CONTENT);
  } else {
    node.Close.Question->SetText(item.title);
    bind(*node.Close.OpenButton, MainExec::OPEN_CONTENT);
  }
}

void QuestionDeskWindow::OnInitialize_Right(int) {
  Title.Nodes.clear();
}

void QuestionDeskWindow::OnNodeInitialize_Right(int, Node& obj) {
  Title.Nodes.emplace_back(obj, Title.ScrollRect);
}

void QuestionDeskWindow::OnNodeUpdate_Right(int baseID, int nodeID) {
  NodeTitle& node = At(Title.Nodes, baseID);
  node.SetTitle(At(TitelItems, nodeID)->title);
  node.WindowButton->SetDisable(nodeID == SelectTitleIndex);
  node.WindowButton->SetOnClick([this, baseID, nodeID] {
    for (const NodeTitle& other : Title.Nodes) other.WindowButton->SetDisable(false);
    At(Title.Nodes, baseID).WindowButton->SetDisable(true);
    SelectTitleIndex = nodeID;
    m_MainExec = MainExec::DECIDE_TITILE;
  });
}

// --- The screen ---

void QuestionDeskWindow::SetUp() {
  const float front = Util::LargestCameraDepth();
  BlurCamera = Need<Camera>("Camera/BlurCamera");
  BlurCamera->SetDepth(front);
  UICamera = Need<Camera>("Camera/UICamera");
  UICamera->SetDepth(front + 1);
}

void QuestionDeskWindow::InitMain() {
  m_MainExec = MainExec::NONE;
  if (m_Common) {
    m_Common->SetSceneName(STR_TABLE::QUSTNDSK_TXT_NAME(), true);
    m_Common->HeaderLeftAnimDefaultOUT();
    m_Common->InitSelect();
    if (bTitleMenu) m_Common->SetActiveFooter(false);
  }
  FadeAnimator = Need<Animator>("UICanvas/QuestionDesk");
  if (bTitleMenu) BlurCamera->SetEnabled(false);
  DeskButton = FadeAnimator->Need<UIOCommonButton>("Right/Btn_OtherQuestion/button_005_normal");
  DeskButton->SetOnClick([this] {
    Sound::Get()->PlaySe(Sound::Se::CATEGORY_OK);
    m_MainExec = MainExec::JUMP_DESK;
  });
  TitelItems = MasterData::Get()->mQuestionDeskTitle->Get();
  SelectTitleIndex = 0;
  SelectContentIndex.reset();
  SetContentItems();
  InitLeftList();
  InitRightList();
}

Step QuestionDeskWindow::Drive() {
  return MainStep();
}

Step QuestionDeskWindow::MainStep() {
  InitMain();
  co_await Content.Questions->InitNode(static_cast<int>(ContentItems.size()));
  Sound::Get()->PlaySe(Sound::Se::MENU);
  if (m_Common) m_Common->HeaderLeftAnimIN();
  co_await UIHelper::WaitAnimation(FadeAnimator, "In");
  while (!ProcCommon() && m_MainExec != MainExec::CLOSE) {
    if (m_MainExec != MainExec::NONE) {
      co_await ExecStep(m_MainExec);
      m_MainExec = MainExec::NONE;
    }
    co_await NextFrame();
  }
  if (m_Common) m_Common->HeaderLeftAnimOUT();
  Need<Animator>("Camera")->Play("Out", 0);
  co_await UIHelper::WaitAnimation(FadeAnimator, "Out");
}

Step QuestionDeskWindow::ExecStep(MainExec exec) {
  switch (exec) {
    case MainExec::JUMP_DESK:
      Util::OpenBrowserContactForm();
      break;
    case MainExec::DECIDE_TITILE:
      return StepDecideTitile();
    case MainExec::OPEN_CONTENT:
      return StepOpenContent();
    case MainExec::CLOSE_CONTENT:
      return StepCloseContent();
    case MainExec::NONE:
    case MainExec::CLOSE:
      break;
  }
  return {};
}

Step QuestionDeskWindow::StepDecideTitile() {
  Sound::Get()->PlaySe(Sound::Se::START);
  SetContentItems();
  co_await Content.Questions->InitNode(static_cast<int>(ContentItems.size()));
}

// The question goes to the top, or the list to its end when there is not enough below it.
Step QuestionDeskWindow::StepOpenContent() {
  if (!SelectContentIndex) {
    bOpenContent = false;
    co_return;
  }
  Sound::Get()->PlaySe(Sound::Se::START);
  At(Content.Nodes, *SelectContentIndex).bOpen = true;
  const Ref<FlexibleScrollView> list = Content.Questions;
  co_await list->UpdateNode();

  float offset = 0;
  for (int i = 0; i < *SelectContentIndex; ++i) {
    offset += At(Content.Nodes, i).NodeRTrn->Height() + list->Spacing;
  }
  const float view = list->ScrollRTrns->Height(), content = list->ContentRTrns->Height();
  const float top = std::abs(list->ScrollRTrns->Area().y);
  bOpenContent = view < content - offset;
  if (bOpenContent) {
    ScrollTime = 0;
    ScrollStart = list->ContentRTrns->LocalPosition().y;
    ScrollGoal = offset + top;
  } else {
    list->ContentRTrns->SetLocalY(std::max(content - view, 0.0f) + top);
  }
  co_await Until([this] { return !bOpenContent; });
  SelectContentIndex.reset();
}

Step QuestionDeskWindow::StepCloseContent() {
  if (SelectContentIndex) {
    Sound::Get()->PlaySe(Sound::Se::START);
    At(Content.Nodes, *SelectContentIndex).bOpen = false;
    co_await Content.Questions->UpdateNode();
  }
  SelectContentIndex.reset();
}

void QuestionDeskWindow::OnUpdate() {
  if (!bOpenContent || !SelectContentIndex) return;
  const float share = ScrollTime / NODE_OPEN_TIME_MAX;
  ScrollTime += clock::FrameSeconds();
  bOpenContent = ScrollTime <= NODE_OPEN_TIME_MAX;
  Content.Questions->ContentRTrns->SetLocalY(bOpenContent ? ScrollStart + (ScrollGoal - ScrollStart) * share
                                                          : ScrollGoal);
}

}  // namespace game
