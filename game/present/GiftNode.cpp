/*
 * Writes the state of presents into nodes that already exist: the box window, its rows and the
 * window for a single received present. The constructors find the parts by path and keep them, so
 * the setters just set texts and switch parts on or off. A row is filled by separate calls for
 * number, mode, texts and remaining time. Pictures are not loaded by these setters; SingleGet
 * keeps its image parts so that its caller can load into them.
 */
#include "game/present/GiftNode.h"

#include "engine/base/Format.h"
#include "game/card/CardIcon.h"
#include "game/master/StrTable.h"
#include "game/player/HaveAssistCard.h"
#include "game/player/HaveCard.h"
#include "game/player/UserData.h"
#include "game/ui/TextExtensions.h"
#include "game/util/Texts.h"

namespace game {

namespace {

// Used for the count label alone; ChangeGiftBox does not cut a larger count down to it.
constexpr int BOX_SIZE = 100;

// A number below 1 gives an empty text, so a present without a count shows no "0".
std::string Pieces(int number) {
  return number < 1 ? "" : Format(STR_TABLE::SYS_FMT_PIECEL(), Util::CommaString(number));
}

// The text is set even when the label is hidden, so a number from an earlier present cannot come
// back with it.
void ShowPieces(Node& part, std::string_view label, int number) {
  part.Need(label)->SetActive(number > 0);
  TextExtensions::SetScaledText(*part.Need<Label>(label), Pieces(number));
}

// val_ is taken as a card id. The answer comes from what the player holds at the time of the call,
// not from the present, and is 0 for a card that is not held.
int BloomingsOf(const GiftInfo& gift) {
  const UserData& user = *UserData::Get();
  std::shared_ptr<TrainingElemBase> card = user.GetHaveCardId(gift.val_);
  if (gift.Type == GiftInfo::GiftTypeAssistCard) card = user.GetHaveAssistCardFromCardId(gift.val_);
  return card ? card->limitOver : 0;
}

}  // namespace

// --- A row ---

GiftNodeOne::GiftNodeOne(Node& node) : Obj(&node) {
  const Ref<Node> row = node.Need("window_005_a");
  GiftIconImage = row->Need<RawImage>("Icon/icon_000_present");
  GiftIconRarity = row->Need<ImageControl>("Icon/icon_000_present/Rarity");
  GiftNum = row->Need<Label>("txt_ItemNum_5");
  GitAcquired = row->Need("txt_Recieve2");
  GiftItemName = row->Need<Label>("txt_ItemTitle");
  GiftItemStr = row->Need<Label>("txt_ItemBody");
  GiftRemainingTime = row->Need<Label>("txt_Day");
  GiftGetTime = row->Need<Label>("txt_RecieveDay");
  GiftGetButton = row->Need<UIOCommonButton>("Btn_Recieve/button_008_normal");
  GiftGetButton->SetDragDistance(true);
}

void GiftNodeOne::SetGiftNum(int number) {
  GiftNum->SetText(Pieces(number));
}

// The four parts work as two pairs: a received row shows its mark and date of receipt, a waiting
// one its button and remaining time.
void GiftNodeOne::SetGetMode(bool isReceived) {
  GitAcquired->SetActive(isReceived);
  GiftGetTime->GetNode()->SetActive(isReceived);
  GiftGetButton->GetNode()->SetActive(!isReceived);
  GiftRemainingTime->GetNode()->SetActive(!isReceived);
}

void GiftNodeOne::SetItemString(const GiftInfo& gift) {
  GiftItemName->SetText(gift.name);
  GiftItemStr->SetText(gift.describe1 + "\n" + gift.describe2);
}

// Without a limit the fixed text is set and no difference is taken. Otherwise DifferenceTime fills
// both number and unit, which the format joins.
void GiftNodeOne::SetRemainingTime(const GiftInfo& gift, const Date& now) {
  if (!gift.HasLimit()) return GiftRemainingTime->SetText(STR_TABLE::SYS_TXT_KIGENNASHI());
  int number = 0;
  std::string unit;
  Date::DifferenceTime(now, gift.limit, number, unit);
  GiftRemainingTime->SetText(Format(STR_TABLE::PBOX_FMT_ATO(), number, unit));
}

// --- The list window ---

GiftNode::GiftNode(Node& window)
    : Window(&window),
      Anim(window.Get<Animator>()),
      AllButton(window.Need<UIOCommonButton>("ButtonMove/Btn_All/button_036_normal")),
      HistoryTab(window.Need<UIOCommonButton>("ButtonMove/tab_1/Recieve_btn/tab_004_inactive")),
      BoxTab(window.Need<UIOCommonButton>("ButtonMove/tab_1/NotRecieve_btn/tab_002_inactive")) {
  window.Need<Label>("txt_NumDelete")->SetText(STR_TABLE::PBOX_TXT_PRESENT_WARNING());
}

// At most one of the three notices shows, and none while count is above 0. An empty list under a
// filter gets txt_noMatch in box and history alike; an empty history without a filter gets
// txt_noHistory.
void GiftNode::ChangeGiftBox(bool isHistory, int count, bool isFiltered) {
  AcquiredType = isHistory;
  Window->Need("txt_noMatch")->SetActive(count == 0 && isFiltered);
  Window->Need("txt_noPresent")->SetActive(count == 0 && !isFiltered && !isHistory);
  Window->Need("txt_noHistory")->SetActive(count == 0 && !isFiltered && isHistory);
  Window->Need("txt_HistoryDelete")->SetActive(isHistory);
  Window->Need("txt_NumDelete")->SetActive(!isHistory);
  // With 37 presents this reads "37/100 件".
  Window->Need<Label>("txt_ItemNum2")->SetText(Format("{0}/{1} 件", count, BOX_SIZE));
  AllButton->SetDisable(count == 0);
  AllButton->GetNode()->SetActive(!isHistory);
  // The tab that leads to the other list is the active one, so HistoryTab is active while the box
  // is shown.
  HistoryTab->SetActive(!isHistory);
  BoxTab->SetActive(isHistory);
}

void GiftNode::SetSortButton(bool isAscending) {
  Window->Need("ButtonMove/Btn_StoL")->SetActive(isAscending);
  Window->Need("ButtonMove/Btn_LtoS")->SetActive(!isAscending);
}

// --- What was received ---

SingleGet::SingleGet(Node& window)
    : SingleGetObj(&window),
      ItemObj(window.Need("Icon")),
      CardObj(window.Need("card")),
      CoinObj(window.Need("coin")),
      ItemIcon(window.Need<RawImage>("Icon/icon_000_present")) {
  const Ref<Node> card = CardObj->Need("GachaResultIcon/Card/icon_002_charathum");
  CardStarObj = card->Need("AwakeningStar");
  CardIcon = card->Need<RawImage>("IconButton/Button/Normal");
  CardRarity = card->Need<ImageControl>("IconButton/imgctl_006");
}

// Shows exactly one of the coin, card and item parts. The picture is left to the caller, which
// must load it into CardIcon or ItemIcon to match the part chosen here.
void SingleGet::SetInfo(const GiftInfo& gift) {
  SingleGetObj->Need<Label>("txt_Info")->SetText(Format(STR_TABLE::PBOX_FMT_SINGLE_GET(), gift.name));
  const bool isMoney = gift.Type == GiftInfo::GiftTypeMoney;
  CoinObj->SetActive(isMoney);
  CardObj->SetActive(gift.IsCard());
  ItemObj->SetActive(!isMoney && !gift.IsCard());
  ShowPieces(*CoinObj, "txt_itemNum", gift.number);
  ShowPieces(*ItemObj, "txt_ItemNum_1", gift.number);
  ItemObj->Need("label_069_normal")->SetActive(gift.number > 0);
  // Anything but a card passes 0, which hides the stars and resets them too.
  const int stars = gift.IsCard() ? BloomingsOf(gift) : 0;
  CardStarObj->SetActive(stars > 0);
  ShowCardStars(*CardStarObj, stars);
}

}  // namespace game
