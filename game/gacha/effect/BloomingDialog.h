// The cards that have bloomed when presents were received, and the items that came for those in full bloom.
#pragma once

#include <vector>

#include "game/gacha/effect/GachaIcon.h"
#include "game/player/ReceivedGifts.h"
#include "game/ui/DialogScene.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class HaveCard;

class BloomingDialog : public DialogScene {
 public:
  enum class Result { NONE = 0, OK = 1, NG = 2, COMMON = 3, INFO = 4, INFO_ASSIST = 5 };

  Result result = Result::NONE;

  void SetBloomingList(const DialogDrawList& bloomingLists);
  void SetActiveBackGround(bool isActive);
  Step Drive() override;  // the player may ask to go elsewhere: read m_CommonStatus

  // --- Taken as by the general dialogs; this one shows none of it ---

  enum class DialogType { NORMAL = 0, CHECK = 1, COMMON = 2 };
  using FedeType = SimpleDialogKinds::FedeType;
  using SubTitleType = SimpleDialogKinds::SubTitleType;
  struct BloomingList {
    int item_id = -1, item_cnt = -1;
    std::shared_ptr<HaveCard> card;
    int pre_over_num = -1;
  };

  DialogType dialogType_ = DialogType::NORMAL;
  FedeType FedeType_ = FedeType::IN_NORMAL;
  SubTitleType SubTitleType_ = SubTitleType::SUBTITLE;
  std::string title_, sub_title_, okBtnText_, yesBtnText_, noBtnText_, CommonBtnText_;
  Lines texts_;
  bool pre_pro = false;  // until it closes

  void SetType(DialogType type);
  void SetFlag(bool flag_) { pre_pro = flag_; }
  static int SheetNum(int cnt, int limit_) { return cnt == limit_ ? 4 : cnt + 1; }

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
