/*
 * Runs the two windows over the member list: the notice for a member who cannot be picked, and the
 * sorting of the schools. Both open through OpenWindow and close through CloseWindow, which share
 * the Front node. Sorting works on a SchoolOrder of its own that starts from the player's records;
 * only SAVE writes it back, and SetSchoolData then moves the groups of the list.
 */
#include "game/character/MemberList.h"

#include "engine/render/Camera.h"
#include "game/character/data/SchoolOrder.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/data/MSchoolTable.h"
#include "game/player/LocalSave.h"
#include "game/player/UserData.h"
#include "game/ui/ButtonHold.h"
#include "game/ui/ImageControl.h"
#include "game/ui/UIHelper.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"
#include "game/util/Texts.h"

namespace game {

namespace {

constexpr int LINES = 3, IN_LINE = 3;

SchoolOrder::Records PlayersOrder() {
  const UserData* user = UserData::Get();
  SchoolOrder::Records records;
  // The two lists pair up by position and need the same length; SetPlayersOrder fills both in one
  // loop to keep it so.
  for (std::size_t i = 0; i < user->member_index.size(); ++i)
    records.push_back({user->member_school_id[i], user->member_index[i]});
  return records;
}

void SetPlayersOrder(const SchoolOrder::Records& records) {
  UserData* user = UserData::Get();
  user->member_index.clear();
  user->member_school_id.clear();
  for (const MemberSchoolRecord& record : records) {
    user->member_index.push_back(record.Index);
    user->member_school_id.push_back(record.ID);
  }
}

SchoolOrder::Records DefaultOrder() {
  SchoolOrder::Records records;
  // The size is taken before the record goes in, so the numbers run 1, 2, 3 in the table's order.
  for (const auto& school : MasterData::Get()->mSchoolTable->GetSortIDList())
    records.push_back({school->id, static_cast<int>(records.size()) + 1});
  return records;
}

}  // namespace

// Over the header, too.
Step MemberList::OpenWindow(Ref<Animator> window) {
  const float front = Util::LargestCameraDepth();
  Need<Camera>("Front/BlurCamera")->SetDepth(front);
  // One above the blur camera, so that the window is drawn after the blur and stays sharp.
  Need<Camera>("Front/UICamera")->SetDepth(front + 1);
  Need("Front")->SetActive(true);
  Need<Animator>("Front")->Play("In", 0);
  window->GetNode()->SetActive(true);
  PlaySe(Se::MENU);
  return UIHelper::WaitAnimation(window, "In");
}

Step MemberList::CloseWindow(Ref<Animator> window) {
  // Both animations run side by side, but only the window's is awaited before the nodes are
  // switched off.
  Need<Animator>("Front")->Play("Out", 0);
  co_await UIHelper::WaitAnimation(window, "Out");
  window->GetNode()->SetActive(false);
  Need("Front")->SetActive(false);
}

Step MemberList::NoCardDialogStep() {
  const Ref<Animator> window = Need<Animator>("Front/DialogCanvas/noCard");
  const MUtility& texts = MasterData::Texts();
  window->Need<Label>("label/txt_Title")->SetText(IsFreePractice ? texts.free_practice21() : "未所持");
  window->Need<Label>("txt_Info")
      ->SetText(IsFreePractice ? ReplaceAll(texts.free_practice22(), "|", "\n") : "未持有這個角色的卡片。");
  // The wait below lasts while m_MainExec is DIALOG, the value with which ExecStep comes here; OK
  // ends it by setting NONE.
  BindButton(window->GetNode(), "Btn_OK/button_019_normal", m_MainExec, MainExec::NONE);
  co_await OpenWindow(window);
  while (m_MainExec == MainExec::DIALOG && !Util::IsPressEscape()) co_await NextFrame();
  PlaySe(Se::CHOICE);
  co_await CloseWindow(window);
}

// --- The order of the schools ---

void MemberList::Repaint(const std::vector<Ref<Node>>& slots, const SchoolOrder& order) {
  for (int place = 0; place < static_cast<int>(slots.size()); ++place) {
    const bool isUsed = place < static_cast<int>(order.MemberSchoolList.size());
    slots[place]->SetActive(isUsed);
    if (!isUsed) continue;
    const Ref<Node> slot = slots[place]->Need("window_013_a");
    slot->Need("Chosen")->SetActive(order.SwapFrom() == place);
    slot->Need<Label>("txt_SchoolNum")->SetText(Util::UTF8circleNum(order.NumberAt(place)));
    const auto school = MasterData::Find(&MasterData::mSchoolTable, order.MemberSchoolList[place].ID);
    if (!school) continue;
    slot->Need<ImageControl>("icon_000_ScoolDummy")->Change(school->id - 1);
    slot->Need<Label>("txt_SchoolName")->SetText(school->name);
  }
}

Step MemberList::SortStep() {
  co_await UIHelper::WaitAnimation(m_Window, "Out");
  const Ref<Animator> window = Need<Animator>("Front/DialogCanvas/SortSchool");
  BindButton(window->GetNode(), "Btn_OK/button_036_normal", sortScene, SortScene::SAVE, Se::CHOICE);
  BindButton(window->GetNode(), "Btn_Cancel/button_038_normal", sortScene, SortScene::CANCEL, Se::CANCEL);
  BindButton(window->GetNode(), "Btn_Swap/button_036_normal", sortScene, SortScene::CHANGE, Se::TAB);
  BindButton(window->GetNode(), "Btn_Reset/button_013_normal", sortScene, SortScene::INIT, Se::TAB);

  // A copy, so that CANCEL leaves the player's records alone. Shared, since the tap handlers on
  // the slots hold on to it as well.
  const auto order = std::make_shared<SchoolOrder>(PlayersOrder());
  std::vector<Ref<Node>> slots;
  for (int place = 0; place < LINES * IN_LINE; ++place) {
    slots.push_back(window->Need(
        Format("Content/Node_SchoolLine_{0}/Node_School_{1}", place / IN_LINE + 1, place % IN_LINE + 1)));
    slots.back()->Need("window_013_a")->GetOrAdd<ButtonHoldDC>()->SetOnClick([order, place] {
      PlaySe(Se::CHECK);
      order->Tap(place);
    });
  }
  const auto show = [&] {
    window->Need("txt_Number")->SetActive(!order->IsSwapMode());
    window->Need("txt_Swap")->SetActive(order->IsSwapMode());
    Repaint(slots, *order);
  };
  show();
  co_await OpenWindow(window);

  // The buttons write sortScene while the loop waits for the next frame. Each pass carries out one
  // request, clears it before the wait so that it runs once, and redraws. Escape is read last and
  // so overrides a SAVE from the same frame.
  for (sortScene = SortScene::NONE; sortScene != SortScene::SAVE && sortScene != SortScene::CANCEL;) {
    if (sortScene == SortScene::CHANGE) order->ToggleSwapMode();
    if (sortScene == SortScene::INIT) order->Reset(DefaultOrder());
    sortScene = SortScene::NONE;
    show();
    co_await NextFrame();
    if (Util::IsPressEscape()) sortScene = SortScene::CANCEL;
  }
  if (sortScene == SortScene::SAVE) {
    const auto tableOrder = MasterData::Get()->mSchoolTable->KeysWhere([](const auto&) { return true; });
    // An order with numbers goes through SortMemberIndex, which is given the table's keys; one
    // without is stored as it stands.
    SetPlayersOrder(order->HasNumbers() ? order->SortMemberIndex(tableOrder) : order->MemberSchoolList);
    LocalSave::SaveMemberListNumber();
  }
  co_await CloseWindow(window);
  // Runs after a cancel, too, and then finds the old order. The list is still out of sight, so the
  // groups move unseen.
  SetSchoolData();
  co_await UIHelper::WaitAnimation(m_Window, "In");
}

}  // namespace game
