/*
 * Runs a dialog in which the player picks a count between m_MinCount and m_MaxCount(). The buttons
 * change the count at once, but closing and error messages are just noted in m_MainExec, which the
 * loop in Drive reads once a frame. The owner sets the item, minimum and bound before Drive and
 * reads m_Result after it.
 */
#include "game/present/ItemConsumeDialog.h"

#include "engine/base/Text.h"
#include "engine/ui/Image.h"
#include "game/assets/Sound.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MItem.h"
#include "game/player/UserData.h"
#include "game/util/ScreenPoints.h"
#include "game/util/Util.h"

namespace game {

ENGINE_COMPONENT(ItemConsumeDialog);

void ItemConsumeDialog::SetUp() {
  DialogScene::SetUp();
  const Ref<Node> window = Need("UICanvas/BG/NumberPicker/window_011");
  m_Animator = window->Get<Animator>();
  m_Stepper = window->Need<CountStepper>("UseNum");
  // The single steps and the jump by m_MaxCount() both go through ButtonProc, where Change decides
  // how far the count really moves.
  m_Stepper->Bind(
      [this](int way) { ButtonProc(way, way < 0 ? MainExec::ERROR_MINUS : MainExec::ERROR_PLUS); },
      [this] { ButtonProc(m_MaxCount(), MainExec::ERROR_PLUS); },
      [this] { m_MainExec = MainExec::ERROR_PLUS; });
  BindButton(window, "Btn_Cancel/button_038_normal", m_MainExec, MainExec::CLOSE, Se::CANCEL);
  m_OKButton = window->Need<UIOCommonButton>("Btn_OK/button_036_normal");
  m_OKButton->SetOnClick([this] {
    // Once the dialog is closing, a late press must not turn a cancelled result into a count.
    if (m_MainExec == MainExec::CLOSE) return;
    PlaySe(Se::DECISION);
    m_Result = m_ItemCount;
    m_MainExec = MainExec::CLOSE;
  });
  m_OKButton->SetOnDisableClick([this] {
    PlaySe(Se::CANCEL);
    m_MainExec = MainExec::ERROR_OK;
  });
}

// Worked out at each call from the current holdings: a bound of 10 with 4 held gives 4.
int ItemConsumeDialog::m_MaxCount() const {
  return std::min(m_Bound, UserData::Get()->HaveItemNum(m_ItemID));
}

// Called from Drive, not SetUp, because the owner sets the item and minimum in between. An unknown
// item leaves the texts empty and loads no icon.
void ItemConsumeDialog::InitMain() {
  const auto item = MasterData::Find(&MasterData::mItem, m_ItemID);
  const Ref<Node> row = m_Animator->Need("Item");
  if (item)
    LoadAddressableItemIcon(OwnLoader(), row->Need<RawImage>("parts_var3_shopbase_02/icon"), m_ItemID);
  row->Need<Label>("txt_ItemName")->SetText(item ? item->name : "");
  row->Need<Label>("txt_Info_1")->SetText(item ? ReplaceAll(item->info, "|", "") : "");
  m_Result = 0;
  SetItemCount(m_MinCount);
}

Step ItemConsumeDialog::Drive() {
  InitMain();
  co_await Open(m_Animator);
  for (; m_MainExec != MainExec::CLOSE; co_await NextFrame()) {
    // The back key wins over an error noted in the same frame, and m_Result stays 0.
    if (Util::IsPressEscape()) m_MainExec = MainExec::CLOSE;
    if (m_MainExec == MainExec::NONE || m_MainExec == MainExec::CLOSE) continue;
    co_await ErrorStep();
    // Presses noted while the error dialog was open are dropped here.
    m_MainExec = MainExec::NONE;
  }
  co_await Close(m_Animator);
}

Step ItemConsumeDialog::ErrorStep() {
  if (m_MainExec == MainExec::ERROR_OK)
    return SimpleDialogStep({STR_TABLE::PRACTICE_HEADING_ERROR1(), STR_TABLE::PRACTICE_CONTENT_ERROR1()});
  const MUtility& texts = MasterData::Texts();
  const bool isMinus = m_MainExec == MainExec::ERROR_MINUS;
  return SimpleDialogStep(
      {texts.common_confirmation(), isMinus ? texts.DISABLE_MINUS_BUTTON() : texts.DISABLE_PLUS_BUTTON()});
}

// Gives the change that is possible, with 0 meaning refused. SetItemCount uses it with -1 and 1 to
// see which buttons still work.
int ItemConsumeDialog::Change(int amount) const {
  return Util::NumberPickerButtonProc(m_ItemCount, m_MinCount, m_MaxCount(), amount);
}

void ItemConsumeDialog::ButtonProc(int amount, MainExec refusal) {
  if (const int change = Change(amount)) {
    Sound::Get()->LoadAndPlaySe(OwnLoader(), Se::ADD_ITEM_BUTTON, false);
    SetItemCount(m_ItemCount + change);
  } else {
    // A held button would otherwise go on repeating into the refusal.
    m_Stepper->StopRepeating();
    m_MainExec = refusal;
  }
}

void ItemConsumeDialog::SetItemCount(int count) {
  // Must be set first, since both Change calls below start from m_ItemCount.
  m_ItemCount = count;
  m_Stepper->Show(count, Change(-1) != 0, Change(1) != 0);
  // The second test matters when the player holds fewer than the minimum: with a minimum of 1 and
  // none held, 0 < 1 disables OK.
  m_OKButton->SetDisable((m_IsOKDisableAtMin && count == m_MinCount) || m_MaxCount() < count);
}

}  // namespace game
