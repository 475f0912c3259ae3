// What a draw from a box has brought: one or ten prizes as pictures, any other number summed up in a list.
#pragma once

#include <vector>

#include "game/gacha/box/BoxPrize.h"
#include "game/ui/DialogScene.h"
#include "game/ui/RewardRow.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class BoxGachaResultDialog : public DialogScene {
 public:
  enum class Result { NONE = 0, AGAIN = 1, OK = 2 };

  Result result = Result::NONE;  // stays so when the back key closes it

  void SetReward(std::vector<BoxGachaResult> prizes) { m_BoxGachaResult = std::move(prizes); }
  void SetDrawRunButton(bool isOffered) { RunOk = isOffered; }
  Step Drive() override;

 private:
  using GachaResultList = RewardRow;

  void SetUp() override;
  void ChooseLayout(const char* name, std::string info);
  void SetDrawButton(bool isRunOk);
  BoxPrize Prize(int index) const;
  Ref<engine::Node> Icon(int index) const;
  void SetGachaResultItem(int index);
  Step AppearIconEffect(int index);
  Step ResultStep();
  void SetResultListInfo();
  Step ListResultStep();
  Step WaitForAnswer();
  Step CardDetailStep(int card_id);

  std::vector<BoxGachaResult> m_BoxGachaResult;
  bool RunOk = true;
  std::optional<int> selectedIconIndex_;
  Ref<engine::Animator> m_Window;
  Ref<engine::Camera> m_EFCamera;
  std::vector<BoxPrize> resultListInfo;
  std::vector<GachaResultList> gachaResultList;
  UIOScrollViewWrapper ScrollView;
};

}  // namespace game
