// A lucky bag: a wheel of eight prizes, which turns for one bag and stops on what the server has chosen.
// Several bags at once are listed instead.
//
//   bag->SetItemGacha(group_id);
//   co_await bag->Drive();
#pragma once

#include <vector>

#include "engine/skeleton/SkeletonFigure.h"
#include "engine/ui/Image.h"
#include "game/gacha/bag/WheelHost.h"
#include "game/gacha/data/MItemGachaDrop.h"
#include "game/gacha/data/MItemGachaGroup.h"
#include "game/ui/DialogScene.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

class RouletteDialog : public DialogScene {
 public:
  void SetItemGacha(int item_gacha_id);
  Step Drive() override;
  void Release() override;
  void OnUpdate() override;

 private:
  enum class MainExec {
    NONE,
    CLOSE,
    ROULETTE_PLAY,
    TIMES_PLUS,
    TIMES_MINUS,
    TIMES_MAX,
    HOW_TO_PLAY,
    PROVIDE
  };
  using Drop = Row<MItemGachaDropOne>;
  using MiniChara = WheelHost;
  using GoesOn = engine::StepOf<bool>;  // false closes the bag

  // --- RouletteDialog.cpp: how many, and the server ---

  void SetUp() override;
  bool HasPrizes() const;
  void InitMain();
  void BindButtons();
  void ShowPrize(const engine::Node& parts, const char* frame, const MItemGachaDropOne& drop);
  int Held() const;
  bool IsEnoughSourceItem(int playTimes) const;
  bool CanAddOne() const;
  int AffordableTimes() const;
  void UpdateItemNum();
  GoesOn ExecStep(MainExec exec);
  Step ChangeTimes(bool isAllowed, int times, std::string refusal);
  GoesOn RoulettePlayStep();
  GoesOn RoulettePlayConnect();
  void TakeReply(const JSON2Object& reply);
  Step ProvideRatioStep();

  Row<MItemGachaGroupOne> m_ItemGachaGroup;
  std::vector<Drop> m_ItemGachaDrops, m_RouletteResult;
  int m_PlayTimesNum = 1;
  MainExec m_MainExec = MainExec::NONE;
  Ref<engine::Animator> m_Window;
  Ref<engine::Node> m_Roulette, m_RouletteRotateRect, m_Counts, m_CoverObj2, m_Light;
  std::vector<Ref<engine::Node>> m_BingoRouletteOneList;  // by position
  Ref<UIOCommonButton> m_PlayButton, m_SkipButton, m_PlusButton, m_MinusButton, m_MaxButton;

  // --- RouletteDialogSpin.cpp: the wheel, the prize and the two who watch ---

  int PrizePosition() const;
  Step RewardSingleStep();
  void PlayButtonSkip(bool skip);
  Step GetItemStep();
  Step RewardAutoStep(bool hideThisWindow);
  Step RouletteAutoStep();
  Step OutAnim();
  Step WaitForSeconds(float seconds);
  void ExecuteSkip();
  void CreateMiniChara();
  Step WaitMiniChara();
  const MiniChara* AnyMiniChara() const;
  void AllMiniCharaPlayMotion_Default();
  void StopAloneWait();
  Step AloneSDCharaWait(std::size_t index);

  bool m_IsSkipResult = false, m_IsSkipSpin = false;
  Ref<engine::Animator> m_GetItemAnim;
  Ref<engine::SkeletonGraphic> m_GetItemSpine;
  Ref<engine::Node> m_FullScreenButton;
  std::vector<MiniChara> m_MiniCharaList;
  std::vector<engine::Routine> m_AloneSDCharaMotions;
};

}  // namespace game
