// The card that an event gives, or the two between which the player chooses. It only shows and asks:
// whoever opens it tells the server.
#pragma once

#include "game/event/data/MEventList.h"
#include "game/event/data/MEventSelectedReward.h"
#include "game/ui/DialogScene.h"

namespace game {

class RewardCardDialog : public DialogScene {
 public:
  enum class Mode { DISPLAY = 0, SELECT = 1, SELECT_RESULT = 2 };
  enum class Result { NONE = 0, OK = 1, CANCEL = 2 };

  Mode m_Mode = Mode::DISPLAY;
  Result m_Result = Result::NONE;  // stays so when there is no card to show
  int m_SelectedChoiceId = 0;      // 0: none is ticked

  void SetEvent(Row<MEventList::One> eventList);
  void SetMode(Mode mode) { m_Mode = mode; }
  void SetOkButtonDisable(bool isDisable) { m_IsDisableOk = isDisable; }  // it still answers OK
  Step Drive() override;

 private:
  using Node = engine::Node;

  bool m_IsSelectable() const { return !m_SelectRewards.empty(); }
  void SetCard();
  void InitUI();
  void ShowCard(Node& slot, int card_id);
  void SetCheckButtons();
  int TickedChoice() const;

  Row<MEventList::One> m_EventListOne;
  std::vector<Row<MEventSelectedReward::One>> m_SelectRewards;
  std::vector<int> m_RewardCardIds;
  bool m_IsDisableOk = false;
  Result m_MainExec = Result::NONE;

  Ref<Node> m_Dialog;
  std::vector<Ref<Node>> m_Slots;
  bool m_HasCancelButton = false;
  int m_SelectedIndex = -1;
};

}  // namespace game
