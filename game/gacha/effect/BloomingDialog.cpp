/*
 * Shows which cards gained blooming from a draw, as a single card or a scrolling list, and lets
 * the player open the details of each. SetUp finds the nodes, SetBloomingList supplies the
 * entries, and Drive runs the dialog until it is closed. Buttons only write to result, which the
 * loop in Drive reads once a frame; a pressed card also leaves its slot in InfoCardSlot for
 * DetailStep. During two tutorial steps the background is hidden and the OK button moves onto the
 * tutorial's layer.
 */
#include "game/gacha/effect/BloomingDialog.h"

#include "game/card/data/MAssistCard.h"
#include "game/card/data/MCard.h"
#include "game/card/list/AssistCardDetail.h"
#include "game/card/list/CardDetail.h"
#include "game/master/StrTable.h"
#include "game/player/HaveAssistCard.h"
#include "game/player/HaveCard.h"
#include "game/player/Tutorial.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(BloomingDialog);

bool BloomingDialog::IsGuided() {
  const int step = UserData::Get()->m_TutorialStep;
  return step == Tutorial::Step::GET_GIFT_DIALOG || step == Tutorial::Step::GET_GIFT_DIALOG_SELECT;
}

void BloomingDialog::SetUp() {
  DialogScene::SetUp();
  FadeAnim = Need<Animator>("UICanvas/RectMask/UIO_Dialog");
  SetActiveBackGround(!IsGuided());
  Need("UICanvas/Tutorial")->SetActive(IsGuided());
}

void BloomingDialog::SetActiveBackGround(bool isActive) {
  Need("Camera/BackGround")->SetActive(isActive);
}

void BloomingDialog::SetType(DialogType type) {
  dialogType_ = type;
  if (type == DialogType::NORMAL) return;
  yesBtnText_ = "是";
  noBtnText_ = "否";
}

void BloomingDialog::SetBloomingList(const DialogDrawList& bloomingLists) {
  bloomingResultLists.clear();
  // Only the entries are kept, in the order of the map; the list's index is the row number from
  // here on.
  for (const auto& [card_id, entry] : bloomingLists.drawOnes) bloomingResultLists.push_back(entry);
}

// Switches between the two layouts, picks the text that fits the entries, and returns the window
// that Drive fills.
Ref<Node> BloomingDialog::SetOneDialog(bool isActive) {
  constexpr Vec3 ABOVE_ONE_CARD{0, 125.8f, 0};
  const Ref<Node> one = FadeAnim->Need("Dialog_one"), list = FadeAnim->Need("Dialog"),
                  texts = FadeAnim->Need("ResultText");
  one->SetActive(isActive);
  list->SetActive(!isActive);
  if (isActive) texts->SetLocalPosition(ABOVE_ONE_CARD);

  const auto withItems = std::ranges::count_if(bloomingResultLists,
                                               [](const DrawOne& entry) { return !entry.itemNum.IsEmpty(); });
  if (withItems > 0) {
    texts->Need("txt_Info")->SetActive(false);
    // One text is for when every entry brought items, the other for a mix: 2 of 3 entries with
    // items show "Text".
    texts->Need(withItems == std::ssize(bloomingResultLists) ? "txt_Infolimit" : "Text")->SetActive(true);
  }
  return (isActive ? one : list)->Need("win_var9_004");
}

Step BloomingDialog::Drive() {
  // An empty list also takes the layout for one card.
  const Ref<Node> window = SetOneDialog(bloomingResultLists.size() < 2);
  BloomingResultScl.Show(window->Need("ScrollV/ScrollV"), ResultNodes, bloomingResultLists.size(),
                         [this](BloomingResultNode& row, int item) {
                           FillRow(row, bloomingResultLists[item]);
                           // The last row has no line below it.
                           row.LineObj->SetActive(item + 1 < std::ssize(bloomingResultLists));
                         });
  const Ref<Node> ok = BindButton(window, "Btn_OK/button_036_normal", result, Result::OK)->GetNode();
  // Remembered because the tutorial moves the button away from this parent.
  const Ref<Node> okParent = ok->Parent();
  result = Result::NONE;
  PlaySe(Se::MENU);
  co_await Open(FadeAnim);
  // Moved only after the opening animation has finished, keeping its place on the screen.
  if (IsGuided()) ok->SetParent(Need("UICanvas/Tutorial/Mask"), Keep::PLACE);

  while (result != Result::OK && result != Result::COMMON && result != Result::NG) {
    co_await NextFrame();
    if (Util::IsPressEscape()) result = Result::OK;
    if (result != Result::INFO && result != Result::INFO_ASSIST) continue;
    // The result is cleared as it is read, so the same press does not open the details again on
    // return.
    co_await DetailStep(std::exchange(result, Result::NONE) == Result::INFO_ASSIST);
    // Leaves at once, and the sound and closing animation below are skipped as well.
    if (m_CommonStatus > 0) break;
  }
  // Back under the window, where the next Drive looks it up by path. Without the tutorial this
  // changes nothing.
  ok->SetParent(okParent, Keep::PLACE);
  if (m_CommonStatus <= 0) {
    PlaySe(result == Result::NG ? Se::CANCEL : Se::CHOICE);
    co_await Close(FadeAnim);
  }
  window->SetActive(false);
  BloomingResultScl.Release();
  pre_pro = false;
}

Step BloomingDialog::DetailStep(bool isAssist) {
  Ref<SubScene> detail;
  if (isAssist) {
    const Ref<AssistCardDetail> assist = CreateSubScene<AssistCardDetail>();
    assist->SetAssistCardSlot(InfoCardSlot);
    detail = assist;
  } else {
    const Ref<CardDetail> card = CreateSubScene<CardDetail>();
    card->SetCardSlot(InfoCardSlot);
    detail = card;
  }
  // Waits until the detail screen is done, so Drive does not react to input meanwhile.
  co_await FollowSubScene(detail);
}

// --- Rows ---

BloomingDialog::BloomingResultNode::BloomingResultNode(Node& row)
    : CardIcon(*row.Need("base/GachaResultIcon")),
      BollminUpObj(row.Need("base/BloomingUp")),
      MaxBloomingItemObj(row.Need("base/MaxBloomingItem")),
      LineObj(row.Need("base/line_003")),
      itemIcon(MaxBloomingItemObj->Need<RawImage>("bloomingitem/icon_Blooming_1")),
      itemNum(MaxBloomingItemObj->Need<Label>("bloomingitem/itemNum")) {}

// Reused rows may still show another entry, so both markers are set each time and not only the one
// that applies.
void BloomingDialog::FillRow(BloomingResultNode& row, const DrawOne& entry) {
  const bool hasItems = !entry.itemNum.IsEmpty();
  ShowCard(row, entry);
  row.BollminUpObj->SetActive(!hasItems);
  row.MaxBloomingItemObj->SetActive(hasItems);
  if (!hasItems) return;
  // Has to follow ShowCard, which sets the stars and the number that an entry with items does not
  // show.
  row.CardIcon.SetBlooming(0);
  row.CardIcon.CardNumObject->SetActive(false);
  // Only the first kind of item is shown; hasItems ensures that there is one.
  const auto& [item_id, count] = *entry.itemNum.begin();
  row.itemNum->SetText(Format(STR_TABLE::SYS_FMT_PIECEL(), count));
  LoadAddressableItemIcon(Root::Get()->m_CardSvrAssetMgr, row.itemIcon, item_id);
}

void BloomingDialog::ShowCard(BloomingResultNode& row, const DrawOne& entry) {
  const UserData* user = UserData::Get();
  const AssetLoader& loader = Root::Get()->m_CardSvrAssetMgr;
  const GachaIcon& icon = row.CardIcon;
  const int id = entry.card_id;
  std::shared_ptr<TrainingElemBase> owned;
  int rarity = 0;
  if (const auto assist = entry.isAssist ? MasterData::Find(&MasterData::mAssistCard, id) : nullptr) {
    owned = user->GetHaveAssistCardFromCardId(id);
    rarity = assist->rarity;
    LoadAddressableAssistCardIcon(loader, icon.CardIcon, id);
  } else if (const auto card = entry.isAssist ? nullptr : MasterData::Find(&MasterData::mCard, id)) {
    const std::shared_ptr<HaveCard> have = user->GetHaveCard_id(id);
    owned = have;
    rarity = card->rarity;
    // A card the player does not hold is shown with its first picture.
    LoadAddressableCardIcon(loader, icon.CardIcon, id, have ? have->imageNo : 1);
  } else {
    // An id missing from its table leaves rarity at 0, which also hides the number below.
    ClearPicture(icon.CardIcon);
  }

  // Blooming that rose from 1 to 3 shows a 2; no gain, or more than the icon has stars, hides the
  // number.
  const int gained = entry.blooming_val - entry.before_blooming_val;
  icon.SetCardStatus(false, rarity, true);
  icon.SetBlooming(owned ? owned->limitOver : 0);
  icon.CardNumObject->SetActive(rarity > 0 && gained >= 1 && gained <= GachaIcon::STARS);
  icon.SetCardNum(gained);
  // 0 marks a card that is not held, and pressing its icon then does nothing.
  row.slot = owned ? owned->slot_ : 0;
  row.isAssist = entry.isAssist;
  // The row is captured by reference, so a press reads the slot it holds at that time.
  icon.SetButton([this, &row] {
    InfoCardSlot = row.slot;
    if (row.slot > 0) result = row.isAssist ? Result::INFO_ASSIST : Result::INFO;
  });
}

}  // namespace game
