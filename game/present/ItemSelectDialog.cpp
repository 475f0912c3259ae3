/*
 * Shows the items of m_ItemIDList in a scrolling list and waits until a row is pressed or the
 * player cancels. The list has to be filled before Drive runs. A press on a row stores the id and
 * the result and sets m_MainExec to CLOSE, which ends the wait in Drive; m_Result and
 * m_SelectedItemID then hold the outcome.
 */
#include "game/present/ItemSelectDialog.h"

#include "engine/base/Text.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/data/MItem.h"
#include "game/player/UserData.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(ItemSelectDialog);

namespace {

constexpr float DRAG_DISTANCE = 15;

}  // namespace

ItemSelectDialog::ItemNode::ItemNode(Node& node) : m_Button(node.Need<UIOCommonButton>("window_005_a")) {
  m_Button->SetDragDistance(true, DRAG_DISTANCE);
  const Ref<Node> face = m_Button->Need("Button/Normal");
  m_Icon = face->Need<RawImage>("Icon/icon_000_present");
  m_TitleText = face->Need<Label>("txt_ItemTitle");
  m_InfoText = face->Need<Label>("txt_ItemBody");
  m_NumText = face->Need<Label>("txt_ItemNum");
}

void ItemSelectDialog::SetUp() {
  DialogScene::SetUp();
  m_Animator = Need<Animator>("UICanvas/BG/ItemList/window_001");
  BindButton(m_Animator->GetNode(), "Btn_Cancel/button_038_normal", m_MainExec, MainExec::CLOSE, Se::CANCEL);
}

Step ItemSelectDialog::Drive() {
  m_SelectedItemID = -1;
  m_List.Show(m_Animator->Need("ScrollV/ScrollV"), m_Rows, m_ItemIDList.size(),
              [this](ItemNode& row, int index) { FillRow(row, m_ItemIDList[index]); });
  co_await Open(m_Animator);
  co_await Until([this] { return m_MainExec == MainExec::CLOSE || Util::IsPressEscape(); });
  // Escape ends the wait without setting this. Set here, it makes the rows ignore presses while
  // the closing animation runs.
  m_MainExec = MainExec::CLOSE;
  co_await Close(m_Animator);
}

void ItemSelectDialog::FillRow(ItemNode& row, int item_id) {
  const MUtility& texts = MasterData::Texts();
  const auto item = MasterData::Find(&MasterData::mItem, item_id);
  // The number shown stops at item_max: with 120 held and a limit of 99, the row says 99.
  const int held = std::min(texts.item_max(), UserData::Get()->HaveItemNum(item_id));
  row.m_TitleText->SetText(item ? item->name : "無");
  row.m_InfoText->SetText(item ? ReplaceAll(item->info, "|", "\n") : "不選擇道具");
  row.m_NumText->SetText(item ? Format(texts.bonus_magnification(), held) : "");
  // Cleared first, so that a row filled before does not keep its old picture when the new id has
  // no item.
  ClearPicture(row.m_Icon);
  if (item) LoadAddressableItemIcon(OwnLoader(), row.m_Icon, item_id);
  row.m_Button->SetOnClick([this, item_id] {
    if (m_MainExec == MainExec::CLOSE) return;
    PlaySe(Se::DECISION);
    m_SelectedItemID = item_id;
    m_Result = Result::OK;
    m_MainExec = MainExec::CLOSE;
  });
}

}  // namespace game
