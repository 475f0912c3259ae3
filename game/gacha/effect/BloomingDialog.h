// The cards that have bloomed when presents were received, and the items that came for those in full bloom.
#pragma once

#include <vector>

#include "game/gacha/effect/GachaIcon.h"
#include "game/player/ReceivedGifts.h"
#include "game/ui/DialogScene.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class BloomingDialog : public DialogScene {
 public:
  enum class Result { NONE = 0, OK = 1, NG = 2, COMMON = 3, INFO = 4, INFO_ASSIST = 5 };

  Result result = Result::NONE;

  void SetBloomingList(const DialogDrawList& bloomingLists);
  void SetActiveBackGround(bool isActive);
  Step Drive() override;  // the player may ask to go elsewhere: read m_CommonStatus

 private:
  using DrawOne = DialogDrawList::DrawOne;
  struct BloomingResultNode {
    explicit BloomingResultNode(engine::Node& row);

    GachaIcon CardIcon;
    Ref<engine::Node> BollminUpObj, MaxBloomingItemObj, LineObj;
    Ref<engine::RawImage> itemIcon;
    Ref<engine::Label> itemNum;
    int slot = 0;  // of the card that it shows
    bool isAssist = false;
  };

  void SetUp() override;
  static bool IsGuided();
  Ref<engine::Node> SetOneDialog(bool isActive);  // gives the window
  void FillRow(BloomingResultNode& row, const DrawOne& entry);
  void ShowCard(BloomingResultNode& row, const DrawOne& entry);
  Step DetailStep(bool isAssist);

  std::vector<DrawOne> bloomingResultLists;
  std::vector<BloomingResultNode> ResultNodes;
  UIOScrollViewWrapper BloomingResultScl;
  Ref<engine::Animator> FadeAnim;
  int InfoCardSlot = 0;
};

}  // namespace game
