// What help and help desk have in common: categories on the right, and on the left their questions, which
// unfold where they stand.
#pragma once

#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/ui/Label.h"
#include "game/frame/SubScene.h"
#include "game/ui/FlexibleScrollView.h"
#include "game/ui/UIOCommonButton.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class QuestionListWindow : public SubScene {
 public:
  static constexpr float NODE_OPEN_TIME_MAX = 0.26666668f;  // that an opened question takes to the top

  bool IsCommonHeaderActive() const override { return false; }
  Step Drive() override { return MainStep(); }
  void OnUpdate() override;

 protected:
  enum class MainExec { NONE, CLOSE, JUMP, DECIDE_TITILE, OPEN_CONTENT, CLOSE_CONTENT, OPEN_HOW_TO_PLAY };

  struct Category {
    int category_id = 0;
    std::string title;
  };
  struct Question {
    int id = 0;
    std::string title, text;
    bool opensPages = false;  // instead of unfolding
  };

  // The parts of a question are named after `word`: "txt_Help", "HelpDetail".
  explicit QuestionListWindow(const char* word) : m_Word(word) {}
  void SetUp() override { RaiseCameras(); }

  virtual void InitMain() = 0;  // header, FadeAnimator, DeskButton and TitelItems
  virtual std::vector<Question> GetContentItems(int category_id) const = 0;
  virtual Step StepJump() = 0;  // of the button below the categories
  virtual Step StepHowtToDialog(int question_id) { return {}; }

  void InitHeader(const std::string& title);

  Ref<engine::Animator> FadeAnimator;
  Ref<UIOCommonButton> DeskButton;
  std::vector<Category> TitelItems;
  MainExec m_MainExec = MainExec::NONE;

 private:
  using Node = engine::Node;
  using Label = engine::Label;

  // A question, folded or with its answer.
  struct OpenItem {
    Ref<Node> OpenObj;
    Ref<Label> Question, Answer;
    Ref<UIOCommonButton> CloseButton;
  };
  struct CloseItem {
    Ref<Node> CloseObj;
    Ref<Label> Question;
    Ref<UIOCommonButton> OpenButton, InfoButton;
  };
  struct NodeContents {
    NodeContents(Node& node, const char* word);
    bool bOpen = false;
    Ref<Node> NodeRTrn;
    OpenItem Open;
    CloseItem Close;
  };
  struct LeftList {
    Ref<FlexibleScrollView> Questions;
    std::vector<NodeContents> Nodes;
  };

  struct NodeTitle {
    explicit NodeTitle(Node& node);
    Ref<UIOCommonButton> WindowButton;
    Ref<Label> Noraml, Press, Disable;
  };
  struct RightList {
    UIOScrollViewWrapper ScrollView;
    std::vector<NodeTitle> Nodes;
  };

  void InitLeftList();
  void InitRightList();
  void OnNodeUpdate_Left(int nodeID);
  void OnNodeUpdate_Right(NodeTitle& node, int nodeID);
  void BindQuestion(UIOCommonButton& button, int nodeID, MainExec exec);
  Step ShowQuestions();  // of the chosen category, all folded

  Step MainStep();
  Step ExecStep(MainExec exec);
  Step StepDecideTitile();
  Step StepOpenContent();
  Step StepCloseContent();

  const char* m_Word;
  LeftList Content;
  RightList Title;
  std::vector<Question> ContentItems;
  int SelectTitleIndex = 0, m_ShownTitleIndex = 0;
  int SelectContentIndex = 0;  // the question that m_MainExec is about

  // The way of an opened question to the top.
  float ScrollTime = NODE_OPEN_TIME_MAX;
  float ScrollStart = 0, ScrollGoal = 0;
  bool bOpenContent = false;
};

}  // namespace game
