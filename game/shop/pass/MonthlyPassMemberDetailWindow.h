// Questions about the pass, which open to show their answers.
#pragma once

#include <vector>

#include "game/ui/DialogScene.h"
#include "game/util/Table.h"

namespace game {

class FlexibleScrollView;
struct MHelpContensOne;

class MonthlyPassMemberDetailWindow : public DialogScene {
 public:
  static constexpr int CATEGORY_MONTHLYPASS_ID = 9000;
  // In seconds, about 0.27: eight frames at 30 a second.
  static constexpr float NODE_OPEN_TIME_MAX = 8 / 30.0f;

  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  enum class MainExec { NONE, CLOSE, OPEN_CONTENT, CLOSE_CONTENT };

  void ShowEntry(int index);
  Step ToggleStep(bool isOpen);
  Step FollowStep();

  // One slot for all the buttons. Drive empties it after each toggle, and headers write to it only
  // while it is NONE.
  MainExec m_MainExec = MainExec::NONE;
  std::vector<Row<MHelpContensOne>> ContentItems;
  // Runs parallel to ContentItems: an index means the same question in both, and in the nodes of
  // the list.
  std::vector<bool> m_IsOpen;
  int SelectContentIndex = 0;
  Ref<FlexibleScrollView> Questions;
  Ref<engine::Animator> FadeAnimator;
};

}  // namespace game
