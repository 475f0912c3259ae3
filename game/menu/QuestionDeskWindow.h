// The help desk: categories on the right, their questions on the left, and the support's page for all others.
#pragma once

#include <optional>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/render/Camera.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollArea.h"
#include "game/frame/SubScene.h"
#include "game/menu/data/MQuestionDeskContents.h"
#include "game/menu/data/MQuestionDeskTitle.h"
#include "game/ui/FlexibleScrollView.h"
#include "game/ui/UIOCommonButton.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class QuestionDeskWindow : public SubScene {
 public:
  using Node = engine::Node;
  using Label = engine::Label;

  enum class MainExec {
    NONE = 0,
    CLOSE = 1,
    JUMP_DESK = 2,
    DECIDE_TITILE = 3,
    OPEN_CONTENT = 4,
    CLOSE_CONTENT = 5
  };
  static constexpr int NODE_NUM = 10;                       // categories in view, at most
  static constexpr float NODE_OPEN_TIME_MAX = 0.26666668f;  // that an opened question takes to the top

  // A question, folded or with its answer.
  struct OpenItem {
    Ref<Node> OpenObj;
    Ref<Label> Question, Answer;
    Ref<UIOCommonButton> CloseButton;
  };
  struct CloseItem {
    Ref<Node> CloseObj;
    Ref<Label> Question;
    Ref<UIOCommonButton> OpenButton;
  };
  struct NodeContents {
    explicit NodeContents(Node& node);
    bool bOpen = false;
    Ref<Node> NodeRTrn;
    OpenItem Open;
    CloseItem Close;
  };
  struct LeftList {
    Ref<Node> ScrollObj;
    Ref<FlexibleScrollView> Questions;
    std::vector<NodeContents> Nodes;
  };

  // A category.
  struct NodeTitle {
    NodeTitle(Node& node, engine::ScrollArea* list);
    void SetTitle(const std::string& title);
    Ref<UIOCommonButton> WindowButton;
    Ref<Label> Noraml, Press, Disable;
  };
  struct RightList {
    Ref<Node> ScrollObj;
    UIOScrollViewWrapper ScrollView;
    Ref<engine::ScrollArea> ScrollRect;
    std::vector<NodeTitle> Nodes;
  };

  bool bTitleMenu = false;  // opened before the game has begun

  bool IsCommonHeaderActive() const override { return false; }
  Step Drive() override;
  void OnUpdate() override;

 protected:
  void SetUp() override;

 private:
  void InitMain();
  void InitLeftList();
  void InitRightList();
  void UpdateResizeListRight();
  void SetContentItems();  // of the chosen category

  void OnInitialize_Left(int count);
  void OnNodeInitialize_Left(int nodeID, Node& obj);
  void OnNodeUpdate_Left(int nodeID);
  void OnInitialize_Right(int count);
  void OnNodeInitialize_Right(int baseID, Node& obj);
  void OnNodeUpdate_Right(int baseID, int nodeID);

  Step MainStep();
  Step ExecStep(MainExec exec);
  Step StepDecideTitile();
  Step StepOpenContent();
  Step StepCloseContent();

  Ref<engine::Camera> BlurCamera, UICamera;
  Ref<engine::Animator> FadeAnimator;
  Ref<UIOCommonButton> DeskButton;
  LeftList Content;
  RightList Title;
  std::vector<Row<MQuestionDeskTitle::One>> TitelItems;
  std::vector<Row<MQuestionDeskContents::One>> ContentItems;
  MainExec m_MainExec = MainExec::NONE;
  int SelectTitleIndex = 0;
  std::optional<int> SelectContentIndex;  // being opened or closed

  // The way of an opened question to the top.
  float ScrollTime = NODE_OPEN_TIME_MAX;
  float ScrollStart = 0, ScrollGoal = 0;
  bool bOpenContent = false;
};

}  // namespace game
