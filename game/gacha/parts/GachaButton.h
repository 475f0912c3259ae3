// One of the four buttons that buy draws: a plate that says how many, a price, and labels that take turns.
#pragma once

#include <array>

#include "engine/animation/Animator.h"
#include "engine/base/Step.h"
#include "game/gacha/data/MGachaGoods.h"
#include "game/gacha/parts/GachaPanels.h"
#include "game/gacha/rules/GachaLabels.h"
#include "game/ui/ImageControl.h"

namespace game::recruit {

class GachaButton {
 public:
  using Goods = MGachaGoods::One;
  // The value itself goes to m_Plate->Change as a number, so the order has to match the pictures
  // that the ImageControl holds.
  enum class Plate {
    ONCE_A_DAY,
    ONCE,
    TEN_TIMES,
    TICKET,
    TEN_TIMES_A_DAY,
    FREE_ONCE_A_DAY,
    FREE_TEN_TIMES_A_DAY,
    FREE_THIRTY_TIMES,
    MULTIPLE_TIMES,
  };

  enum class BTN_STATE {
    NONE,
    MEMBERS_ONLY,
    RANK_SR,
    RANK_SSR,
    BIRTHDAY,
    RESET_05,
    ONLY_ONCE,
    EXPIRABLE_TICKET
  };

  GachaButton(Node& root, ShowPicture show);
  static BTN_STATE GetButtonState(const Goods& goods);  // the most telling thing about it

  void SetActive(bool isActive) { tf->SetActive(isActive); }
  bool IsActive() const { return tf->Active(); }
  void SetButton(SimpleFunc func) { button->SetOnClick(std::move(func)); }
  // Leaves a running label routine alone; call RestartLabels afterwards, which reads whether the
  // animator was enabled here.
  void SetGachaBtnIcon(const Goods& goods, bool isTutorial);
  void RestartLabels();  // once the labels of all buttons are in step

  Ref<Node> tf;
  // Filled by SetGachaBtnIcon and read by the running routine at each turn. It includes
  // LABEL_ANIM_DEFAULT entries, which show no part but still take a turn.
  Labels LabelAnimNames;

 private:
  void Reset();
  void Change(Plate plate);
  void ShowCount(const Goods& goods);
  void AddLabel(LabelAnim label);
  void ShowLimit(const Goods& goods);
  void ShowDaily(const Goods& goods);
  void ShowPrice(const Goods& goods, bool isTutorial);
  void ShowFriendPrice(const Goods& goods);
  void ShowJewelPrice(const Goods& goods, bool isTutorial);
  void ShowPaidPrice(const Goods& goods);
  void ShowFree(bool isUsedUp);
  void SetGachaMax(const Goods& goods);
  void ShowBirthdayItem(const Goods& goods);
  engine::Step PlayLabelAnimation();

  ShowPicture m_Show;
  // Declared in the order they are found: button before m_Parts, Friend before FriendIcon and
  // m_FriendPt, and that before m_FriendPtX. Moving one up would read a field that is not yet set.
  Ref<UIOCommonButton> button;
  Ref<Node> m_Parts;
  Ref<engine::Animator> CampaignAnim;
  Ref<ImageControl> m_Plate;
  Ref<engine::Image> m_Face, reset_5_label;
  Ref<Node> PayDia, Dia, Friend, FriendIcon, onetime_day_free, Multiple;
  Ref<Label> m_Count, m_FriendPt;
  float m_FriendPtX;
  BirthdayIcon m_BirthdayIcon;
  // Kept so that RestartLabels can stop the running routine before it starts another.
  engine::Routine m_Cycle;
};

}  // namespace game::recruit
