/*
 * Shows the line rewards of the bingo sheets, one sheet to a page, starting with the player's own.
 * Drive learns the number of pages, fills the window and waits for OK. Each press in the pager
 * sets m_CurrentNum and calls UpdateListContents, which loads that sheet's rows and then redraws
 * both pager and list, binding the pager's buttons anew.
 */
#include "game/event/bingo/BingoRewardDialog.h"

#include "game/card/data/MCard.h"
#include "game/event/data/MEventSchedule.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/master/data/MItem.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/UserData.h"
#include "game/ui/Caption.h"
#include "game/ui/TextExtensions.h"
#include "game/ui/WaitForOk.h"

namespace game {

ENGINE_COMPONENT(BingoRewardDialog);

namespace {

// The starting values describe a reward with nothing in it; a count of 0 shows no number.
struct Thing {
  int kind = 0, id = 0, count = 0;
  std::string name;
};

// The first kind that fits wins, in the order item, money, dia, card: a row with both an item and
// money shows the item. An item that is not in the tables shows its number as a name, and a card
// that is not there has none.
Thing ThingOf(const RewardBase& reward) {
  if (reward.item_id >= 1) {
    const Row<MItem::One> item = MasterData::Find(&MasterData::mItem, reward.item_id);
    return {ItemType::ITEM, reward.item_id, reward.item_num,
            item ? item->name : std::to_string(reward.item_id)};
  }
  if (reward.money >= 1) return {ItemType::MONEY, 0, reward.money, MasterData::Texts().unit_text_money()};
  if (reward.dia >= 1) return {ItemType::DIA, 0, reward.dia, MasterData::Texts().unit_text_dia()};
  if (reward.card_id < 1) return {};
  const Row<MCard::One> card = MasterData::Find(&MasterData::mCard, reward.card_id);
  return {ItemType::CARD, reward.card_id, 1, card ? card->Name() : ""};
}

}  // namespace

// Looks up the labels once, so that OnNodeUpdate can fill a line without searching.
BingoRewardDialog::RewardNode::RewardNode(Node& node)
    : IconImage(node.Need<RewardIcon>("Icon")),
      LineText(node.Need<Label>("txt_Line")),
      NameText(node.Need<Label>("txt_ItemTitle")),
      NumText(node.Need<Label>("txt_ItemNum")),
      BodyText(node.Need<Label>("txt_ItemBody")) {}

void BingoRewardDialog::InitEventData() {
  const auto run = TemporaryData::Get()->SelectedEventRun();
  m_EventID = run ? run->event_id : 0;
  // The first sheet is loaded just to learn which bingoroulette_id to count the sheets of.
  // UpdateListContents loads the right one later.
  if (!FindSheet(m_EventID, 1)) return;
  m_SheetMax = MasterData::Get()->mBingorouletteSheets->MaxSheetNum(m_BingoGroup->bingoroulette_id, 0);
  // Sheets past the last listed one repeat its rewards, so with 5 listed a player on sheet 8
  // starts on page 5.
  m_CurrentNum = std::clamp(UserData::Get()->m_BingoEventState.sheetnum, 1, m_SheetMax);
}

Step BingoRewardDialog::Drive() {
  // Comes first, since the texts below name m_SheetMax.
  InitEventData();
  m_WindowAnim = Need<Animator>("UICanvas/BingoRewardList");
  m_WindowAnim->Need<Label>("label/txt_Title")->SetText(STR_TABLE::EVENT_DIALOG_BINGO_REWARD());
  m_WindowAnim->Need<Caption>("PageNum/Prev")->SetText(STR_TABLE::SYS_TXT_PREV());
  m_WindowAnim->Need<Caption>("PageNum/Next")->SetText(STR_TABLE::SYS_TXT_NEXT());
  m_WindowAnim->Need<Label>("PageNum/Last")->SetText(Format("{0}～", m_SheetMax));
  m_WindowAnim->Need<Label>("Info")->SetText(
      Format("※第{0}張卡之後，\n只會獲得相同的賓果獎勵。", m_SheetMax));
  UpdateListContents();
  co_await Open(m_WindowAnim);
  co_await WaitForOk(m_WindowAnim->Need<UIOCommonButton>("Btn_OK"));
  PlaySe(Se::CHOICE);
  co_await Close(m_WindowAnim);
}

void BingoRewardDialog::UpdateListContents() {
  // The list reads m_BingoDrops when it draws a line, so the rows must be replaced before it is
  // shown.
  FindSheet(m_EventID, m_CurrentNum);
  UpdatePager();
  m_ScrollView.Show(m_WindowAnim->Need("ScrollV/ScrollV"), m_Nodes, m_BingoDrops.size(),
                    [this](const RewardNode& node, int line) { OnNodeUpdate(node, *m_BingoDrops[line]); });
}

// Three page buttons stand around the current sheet. On sheet 5 of 8 they read 4, 5 and 6, Prev
// leads to 2 and Next to 8, and both the dots and the last page are shown on the right.
void BingoRewardDialog::UpdatePager() {
  constexpr int LEAP = 3;
  const int shown = m_CurrentNum, last = m_SheetMax;
  const Ref<Node> pager = m_WindowAnim->Need("PageNum");
  const auto leadTo = [&](const std::string& button, int sheet) {
    // The sheet is captured by value, so each button keeps the target it was given until the next
    // update binds it again.
    pager->Need<UIOCommonButton>(button)->SetOnClick([this, sheet] {
      PlaySe(Se::TAB);
      // A leap may pass either end: Prev on sheet 2 aims at -1 and lands on 1.
      m_CurrentNum = std::clamp(sheet, 1, m_SheetMax);
      UpdateListContents();
    });
  };
  leadTo("Prev", shown - LEAP);
  leadTo("Next", shown + LEAP);
  for (int page = 1; page <= 3; ++page) {
    const int sheet = shown - 2 + page;
    leadTo(Format("Page{0}", page), sheet);
    // The last number gets a "～", as its rewards hold for all later sheets too. Numbers below 1 or
    // past the end are written as well, but the table below hides their buttons.
    pager->Need<Caption>(Format("Page{0}", page))->SetText(Format(sheet < last ? "{0}" : "{0}～", sheet));
  }
  for (const auto& [part, isShown] : {std::pair("Prev", shown > 1),
                                      {"First", shown > 2},
                                      {"PointPrev", shown > 3},
                                      {"Page1", shown > 1},
                                      {"Page3", shown < last},
                                      {"PointNext", shown < last - 2},
                                      {"Last", shown < last - 1},
                                      {"Next", shown < last}})
    pager->Need(part)->SetActive(isShown);
  // The note about repeated rewards matters on the last page alone.
  m_WindowAnim->Need("Info")->SetActive(shown >= last);
}

void BingoRewardDialog::OnNodeUpdate(const RewardNode& node, const MBingoDrop::One& reward) {
  const Thing thing = ThingOf(reward);
  node.IconImage->Show(OwnLoader(), thing.kind, thing.id, 0);
  node.LineText->SetText(Format(STR_TABLE::EVENT_AUTO_RESULT_BINGO_COUNT(), reward.line));
  node.NameText->SetText(thing.name);
  // An empty text also clears what an earlier reward left in a reused line.
  TextExtensions::SetScaledText(*node.NumText, thing.count > 0 ? Format("×{0}", thing.count) : "");
  node.BodyText->SetText(reward.dialog_comment);
}

}  // namespace game
