// The box of an event: its prizes are drawn until the key prize is out or the box is empty, and then the next
// box opens. The screen shows the state that its opener has fetched.
//
//   box->SetEvent(schedule);
//   co_await box->Drive();   // then read m_CommonStatus
#pragma once

#include <array>
#include <vector>

#include "engine/ui/Canvas.h"
#include "game/event/data/MEventSchedule.h"
#include "game/frame/SubScene.h"
#include "game/gacha/box/BoxPrize.h"
#include "game/gacha/data/MBoxGachaGroup.h"

#include "game/ui/UIOCommonButton.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class BoxGachaTop : public SubScene {
 public:
  using BoxGachaResult = game::BoxGachaResult;

  void SetEvent(Row<MEventSchedule::One> eventSchedule);
  Step Drive() override;

 private:
  enum class MainExec {
    NONE,
    CLOSE,
    ADD_DIA,
    HEAL_STAMINA,
    HOW_TO_PLAY,
    REWARD_LIST,
    BOXGACHA_PLAY,
    NEXT_BOX,
    SEALED_NEXT_BOX
  };
  // The last: as many as possible.
  enum class GachaType { RUN_GACHA_1 = 0, RUN_GACHA_2 = 1, RUN_GACHA_3 = 2 };
  static constexpr int NUM_GACHA_BUTTONS = 3;

  struct GachaButton {
    GachaType Type = GachaType::RUN_GACHA_1;
    int lot_count = 0;
    Ref<UIOCommonButton> m_Button;
  };

  // --- BoxGachaTop.cpp: what the player asks for ---

  void SetUp() override;
  void InitMain();
  Step ExecStep(MainExec exec);
  bool IsInPeriod() const;
  Step NoticeStep(std::string text);
  Step EventEndStep();
  engine::StepOf<bool> ConfirmDialogStep();
  engine::StepOf<bool> AskToDraw();
  Step BoxGachaPlayStep();
  engine::StepOf<bool> Succeeds(Step call);  // false when the event is over
  Step BoxGachaPlayConnect();
  engine::StepOf<bool> ResultStep();  // true for another draw
  Step NextBoxStep();
  Step RewardListStep();
  const GachaButton& Selected() const { return m_GachaButtons[selectedGahcaIndex_]; }

  Row<MEventSchedule::One> m_EventSchedule;
  Row<MBoxGachaGroup::One> m_BoxGachaGroup;
  MainExec m_MainExec = MainExec::NONE;
  int selectedGahcaIndex_ = 0;
  std::optional<bool> m_IsAgreed;  // to a draw
  std::vector<BoxGachaResult> m_BoxGachaResult;
  bool m_NextSheet = false;  // the last draw has emptied the box

  // --- BoxGachaTopDisplay.cpp ---

  struct BoxGachaItemNode {
    explicit BoxGachaItemNode(engine::Node& row) : parts(row.Need("Button/Button")) {}
    Ref<engine::Node> parts;
  };

  void BindDisplay();
  void Refresh();
  void UpdateEvent();
  void UpdateItemNum();
  void UpdateRequiredItem();
  void ShowRequiredCard(const MCardOne& card);
  void SetGachaButton(GachaButton& button);
  bool IsRunGacha(const GachaButton& button) const;
  int RequiredPrize() const;
  int Held() const;
  void CreateItemScroll();
  void FillRow(const BoxGachaItemNode& row, int prize_id);
  Step TopFadeIn();
  Step TopFadeOut();

  int m_SheetNum = 0, m_RemainTotal = 0;
  Ref<engine::Node> m_Top, m_Required, m_Points;
  Ref<engine::CanvasGroup> m_UICanvasGroup;
  Ref<UIOCommonButton> m_NextBoxButton;
  std::array<GachaButton, NUM_GACHA_BUTTONS> m_GachaButtons;
  std::vector<int> m_ItemList;
  std::vector<BoxGachaItemNode> m_ItemListNode;
  UIOScrollViewWrapper m_ItemListScrollView;
};

}  // namespace game
