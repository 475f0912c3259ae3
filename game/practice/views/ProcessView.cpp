/*
 * Drives the screen of a running practice, where items can be picked to shorten the time left, and
 * the short screen that follows once the time is up. The pickers write their counts into one
 * shared node group, and Update draws clock, gauges, labels and button states from that group and
 * the practice. Init has to fill the group before the pickers are bound, since they address its
 * nodes by index, and has to count the bag before the first Update draws it. Actions that leave
 * the screen go to the parent through Ask.
 */
#include "game/practice/views/ProcessView.h"

#include "engine/base/Clock.h"
#include "game/master/MUtility.h"
#include "game/player/HaveItem.h"
#include "game/player/Tables.h"
#include "game/practice/data/MFreePracticeItem.h"
#include "game/ui/Gauge.h"
#include "game/ui/ImageControl.h"
#include "game/ui/TextExtensions.h"
#include "game/util/Clocks.h"
#include "game/util/Maths.h"

namespace game {
namespace {

// The scene has this many picker nodes, so an item beyond the fourth in the list gets none.
constexpr int PICKERS = 4;
constexpr char MINUS[] = "btn_ItemMinus/button_035_normal", PLUS[] = "btn_ItemPlus/button_034_normal",
               MOST[] = "btn_ItemMax/button_059_normal",
               TO_RESULT[] = "FinishProcess/FinishProcess/Btn_Result/button";

// Between a half and 1, once in two seconds.
float Pulse() {
  // The root turns the raised cosine into |cos(pi * t / 2)|, so the value lingers near 1 and turns
  // sharply at the half: 1 at 0 s, about 0.85 at 0.5 s, 0.5 at 1 s.
  return (std::sqrt((std::cos(Util::PI * static_cast<float>(clock::GameSeconds())) + 1) / 2) + 1) / 2;
}

}  // namespace

FreePractice::ProcessView::ProcessView(FreePractice& parent, Node& root)
    : BaseView(parent, root),
      _nodeGroup([this] { return Practice.LeftTime(); }),
      _resetButton(root.Need<UIOCommonButton>("Buttons/Reset")),
      _skipButton(Bind("Buttons/Skip", MainExec::ProcessSkip, Se::DECISION)) {
  AnimatorList = {root.Need<Animator>("Time"), root.Need<Animator>("Pickers"),
                  root.Need<Animator>("Buttons")};
  for (int number = 1; number <= PICKERS; ++number)
    _nodeTfList.push_back(root.Need(Format("Pickers/Node_FreePracticeItem_{0}", number)));

  Bind("Buttons/Stop", MainExec::ProcessConfirm, Se::DECISION);
  Bind("Time/Info", MainExec::ProcessInfo);
  // Only the counts change here; the labels and the time follow at the next Update.
  _resetButton->SetOnClick([this] {
    Sound::Get()->LoadAndPlaySe(Parent.OwnLoader(), Se::ADD_ITEM_BUTTON, false);
    InitUseItem();
  });
  // UpdateTime disables both buttons while nothing is picked, so a tap on a disabled one explains
  // that an item must be chosen first.
  for (const Ref<UIOCommonButton>& button : {_resetButton, _skipButton}) {
    button->SetOnDisableClick([this] {
      PlaySe(Se::CANCEL);
      Ask(MainExec::ErrorItemNotSelected);
    });
  }
}

void FreePractice::ProcessView::Init() {
  SetCaption("Buttons/Stop", MasterData::Texts().voluntary_practice_command2());
  SetCaption("Buttons/Skip", MasterData::Texts().voluntary_practice_command1());
  const MFreePracticeItem& items = OrEmpty(MasterData::Get()->mFreePracticeItem);
  // Init can run again for a later practice, and without the clear the same items would be listed
  // twice.
  _nodeGroup.NodeList.clear();
  for (const int id : items.GetItemIDList())
    _nodeGroup.NodeList.push_back({.ItemID = id, .UnitValue = items.GetByItemID(id)->SavingTime});
  // A picker without an item is hidden and not bound, because BindPicker reads the node at its
  // index: with two items, pickers 3 and 4 go dark.
  for (int index = 0; index < PICKERS; ++index) {
    _nodeTfList[index]->SetActive(index < std::ssize(_nodeGroup.NodeList));
    if (_nodeTfList[index]->Active()) BindPicker(index);
  }
  InitUseItem();
  Update();
}

void FreePractice::ProcessView::InitUseItem() {
  for (NumberPickerNode& node : _nodeGroup.NodeList) {
    // An item the player has no record of counts as none held.
    const std::shared_ptr<HaveItem> held = UserData::Get()->GetHaveItem(node.ItemID);
    node.HaveNum = held ? held->num : 0;
    node.ItemCount = 0;
  }
}

// --- Pickers ---

void FreePractice::ProcessView::BindPicker(int index) {
  Node& slot = *_nodeTfList[index];
  Parent.LoadAddressableItemIcon(Parent.OwnLoader(), slot.Need<RawImage>("icon_001_devitem"),
                                 _nodeGroup.NodeList[index].ItemID);
  // A change of 1 or -1 is a step; 0 stands for as many as the group's limit allows. With 3
  // picked, plus asks for 4 and minus for 2.
  const auto bind = [&](const char* path, int change, MainExec refusal) {
    const Ref<UIOCommonButton> button = slot.Need<UIOCommonButton>(path);
    // Captured by value, because it runs long after BindPicker has returned.
    const auto refuse = [this, button, refusal] {
      button->OnReset();
      PlaySe(Se::DISABLE);
      Ask(refusal);
    };
    button->SetOnDisableClick(refuse);
    // The index is kept instead of a reference to the node, since Init rebuilds the list and would
    // leave a reference dangling.
    button->SetOnKeepHold([this, index, change, button] {
      // An earlier step may have disabled the button, and then the press ends in the refusal and
      // changes nothing.
      if (button->m_IsDisable) return button->OnDisableClick();
      NumberPickerNode& node = _nodeGroup.NodeList[index];
      Sound::Get()->LoadAndPlaySe(Parent.OwnLoader(), Se::ADD_ITEM_BUTTON, false);
      _nodeGroup.SetItemCount(node, change == 0 ? _nodeGroup.Limit(node) : node.ItemCount + change);
      // Redrawing at once brings the disabled state up to date, so the next step is judged by the
      // new count.
      Update();
    });
  };
  bind(MINUS, -1, MainExec::ErrorMinusDisabled);
  bind(PLUS, 1, MainExec::ErrorPlusDisabled);
  bind(MOST, 0, MainExec::ErrorPlusDisabled);
}

void FreePractice::ProcessView::UpdatePicker(int index) {
  constexpr int MAX_ITEM_COUNT = 9999;
  constexpr Color INK = Util::GetColor(43, 36, 64, 255), FEWER = Util::GetColor(200, 69, 59, 255);
  const NumberPickerNode& node = _nodeGroup.NodeList[index];
  Node& slot = *_nodeTfList[index];
  // Only the display stops at 9999. With 12000 held and 1 picked, both the held and the remaining
  // number read 9999, while the node keeps the true count.
  const auto show = [&](const char* path, int count) {
    TextExtensions::SetScaledText(*slot.Need<Label>(path), std::to_string(std::min(count, MAX_ITEM_COUNT)));
  };
  show("ItemNum/txt_ItemNum", node.ItemCount);
  show("txt_HoldItemNum", node.HaveNum);
  show("txt_AfterItemNum", node.HaveNum - node.ItemCount);
  slot.Need<Label>("txt_AfterItemNum")->SetColor(node.ItemCount > 0 ? FEWER : INK);
  slot.Need<UIOCommonButton>(MINUS)->SetDisable(node.ItemCount < 1);
  for (const char* path : {PLUS, MOST})
    slot.Need<UIOCommonButton>(path)->SetDisable(node.ItemCount >= _nodeGroup.Limit(node));
}

// --- Each frame ---

void FreePractice::ProcessView::Update() {
  // Tested before anything else, because UpdateTime is not reached any more: the text and the full
  // gauges are set here, and the pickers and buttons disappear.
  if (Practice.IsEnded()) {
    ShowAreas(true, false);
    Show("Time/Board/Fix", true);
    Show("Time/Board/Change", false);
    SetText("Time/Board/Fix", MasterData::Texts().common_completion());
    ShowGauges(1, 1, true);
    Ask(MainExec::End);
    return;
  }
  ShowAreas(!Practice.IsIdle(), !Practice.IsIdle());
  if (Practice.IsIdle()) return;
  // Comes before the drawing, so that time and pickers show the group as this call leaves it.
  _nodeGroup.Update();
  UpdateTime();
  for (int index = 0; index < PICKERS && index < std::ssize(_nodeGroup.NodeList); ++index)
    UpdatePicker(index);
}

void FreePractice::ProcessView::ShowAreas(bool showsTime, bool showsControls) {
  Show("Time", showsTime);
  Show("Pickers", showsControls);
  Show("Buttons", showsControls);
}

void FreePractice::ProcessView::UpdateTime() {
  // The sum is kept in 64 bits, so many items cannot overflow it, and the rest stops at zero: 600
  // s left with 900 s saved gives 0.
  const std::int64_t saved = _nodeGroup.TotalValue();
  const int left = Practice.LeftTime(), after = ClampToInt(std::max<std::int64_t>(0, left - saved));
  Show("Time/Board/Fix", saved < 1);
  Show("Time/Board/Change", saved > 0);
  SetText("Time/Board/Fix", Util::SecondToHMMSS(left));
  SetText("Time/Board/Change/Before", Util::SecondToHMMSS(left));
  SetText("Time/Board/Change/After", Util::SecondToHMMSS(after));
  for (const Ref<UIOCommonButton>& button : {_resetButton, _skipButton}) button->SetDisable(saved < 1);

  const Row<MFreePracticeMenu::One> menu = MenuOf(Practice.MenuID);
  // Without a menu row the practice's own time serves as the whole.
  const int required = menu ? menu->RequiredTime : Practice.ActualTime();
  // The part of the whole that has passed. With 3600 s required, 900 left and 600 saved, Spent
  // stands at 2700/3600 = 0.75 and Expected at 3300/3600, about 0.92.
  const auto share = [=](int rest) {
    return Util::NormalizeValue(static_cast<float>(required - rest), static_cast<float>(required));
  };
  ShowGauges(share(left), share(after), after == 0);
}

void FreePractice::ProcessView::ShowGauges(float spent, float expected, bool isFull) {
  Node& road = *Transform->Need("Time/Road");
  for (const auto& [name, value] : {std::pair("Spent", spent), std::pair("Expected", expected)}) {
    road.Need<Gauge>(name)->SetValue(value);
    road.Need(name)->Need<ImageControl>("Fill")->Change(isFull);
  }
  road.Need<CanvasGroup>("Expected")->SetAlpha(Pulse());
  // Shown only when the picked items would carry the gauge past the time already spent.
  road.Need("Expected/Fill/Bus")->SetActive(expected > spent);
  road.Need("Full")->SetActive(isFull);
}

// --- The end ---

FreePractice::EndView::EndView(FreePractice& parent, Node& root) : BaseView(parent, root) {
  AnimatorList = {root.Need<Animator>("FinishProcess/FinishProcess")};
  // Init captions the button through the same path, so the click and the text stay on one button.
  Bind(TO_RESULT, MainExec::Finish, Se::DECISION);
}

void FreePractice::EndView::Init() {
  SetText("FinishProcess/FinishProcess/Time/txt_Finish", MasterData::Texts().common_completion());
  SetCaption(TO_RESULT, MasterData::Texts().voluntary_practice_to_result());
}

}  // namespace game
