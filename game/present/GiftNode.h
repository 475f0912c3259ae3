// The parts of the present box: its list window, a row of it, and the windows that tell what was received.
#pragma once

#include <vector>

#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/present/GiftInfo.h"
#include "game/ui/ImageControl.h"
#include "game/ui/UIOCommonButton.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

// Handles to the parts of one row. It holds no present itself, so the same row can be filled again
// for another one.
struct GiftNodeOne {
  explicit GiftNodeOne(engine::Node& node);

  void SetGiftNum(int number);
  void SetGetMode(bool isReceived);
  void SetItemString(const GiftInfo& gift);
  void SetRemainingTime(const GiftInfo& gift, const Date& now);

  // Obj is the node given to the constructor; the other parts are looked up beneath its child
  // window_005_a.
  engine::Ref<engine::Node> Obj, GitAcquired;
  engine::Ref<engine::RawImage> GiftIconImage;
  engine::Ref<ImageControl> GiftIconRarity;
  engine::Ref<engine::Label> GiftNum, GiftItemName, GiftItemStr, GiftRemainingTime, GiftGetTime;
  engine::Ref<UIOCommonButton> GiftGetButton;
};

// The list window with its tabs, scroll view and rows. ChangeGiftBox records which list is on show
// in AcquiredType.
struct GiftNode {
  explicit GiftNode(engine::Node& window);

  void ChangeGiftBox(bool isHistory, int count, bool isFiltered);
  void SetSortButton(bool isAscending);

  engine::Ref<engine::Node> Window;
  engine::Ref<engine::Animator> Anim;
  engine::Ref<UIOCommonButton> AllButton, HistoryTab, BoxTab;
  UIOScrollViewWrapper ScrollV;
  std::vector<GiftNodeOne> Rows;
  bool AcquiredType = false;  // the history is on show
};

// The window for a single result. ItemObj, CardObj and CoinObj are alternatives, and CardStarObj
// lies inside CardObj, so it is hidden along with it.
struct SingleGet {
  explicit SingleGet(engine::Node& window);
  void SetInfo(const GiftInfo& gift);

  engine::Ref<engine::Node> SingleGetObj, ItemObj, CardObj, CardStarObj, CoinObj;
  engine::Ref<engine::RawImage> ItemIcon, CardIcon;
  engine::Ref<ImageControl> CardRarity;
};

}  // namespace game
