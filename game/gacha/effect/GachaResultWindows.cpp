/*
 * Runs the three result windows and fills their cells. Each follows the same path: OpenWindow
 * fills the hidden cells and plays the way in, the cells appear, the buttons and the text follow,
 * and CloseStep waits for the answer. The buttons write that answer into result. pageCount decides
 * which entries FillCells takes, so it must be set before the cells are filled.
 */
#include "game/card/data/MCard.h"
#include "game/card/data/MCardBloomingItemList.h"
#include "game/gacha/effect/GachaResultDialog.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/master/data/MItem.h"
#include "game/ui/Caption.h"
#include "game/ui/UIHelper.h"
#include "game/util/ScreenPoints.h"

namespace game {

namespace {

// A full page takes 10 × 0.07 = 0.7 seconds until its last cell starts, and then 0.04 + 0.2 more
// until the buttons come.
constexpr float CELL_INTERVAL = 0.07f, MARKS_DELAY = 0.04f, AFTER_ONE = 0.03f, AFTER_PAGE = 0.2f;
constexpr float BESIDE_AGAIN = -118.5f, ALONE = -238;  // where the button that closes stands

void Show(const Component& part, bool isShown) {
  part.GetNode()->SetActive(isShown);
}

// The picture of its frame; none for a result that no table knows.
std::optional<int> FrameOf(int mny, int card_id, int item_id) {
  // The order matters: money is settled by its amount alone, before any table is asked, and a card
  // goes before an item if both numbers are known.
  if (mny >= 1) return GachaIcon::ITEM_FRAME;
  if (const Row<MCardOne> card = MasterData::Find(&MasterData::mCard, card_id)) return card->rarity;
  if (MasterData::Find(&MasterData::mItem, item_id)) return GachaIcon::ITEM_FRAME;
  return std::nullopt;
}

}  // namespace

// --- Cells ---

void GachaResultDialog::FillCells(Window& window) {
  // With 23 results page 3 covers 20 to 29. The cells from 23 on get an empty Entry, which wipes
  // what the page before had left in them.
  int index = (pageCount - 1) * PAGE;
  for (GachaIcon& cell : window.gachaIcons) {
    FillCell(cell, index < resultCount() ? m_Entries[index] : Entry{});
    // First noted, then hidden: the other way round there would be no visible marks left to note.
    cell.SaveCardInfoFlag();
    cell.SetCardInfoFlag(false);
    ++index;
  }
}

// Leaves the cell inactive, so whoever fills it also has to show it, through Appear or directly.
// Since cells are used again for other pages, every part is set, also when it is to be off.
void GachaResultDialog::FillCell(GachaIcon& cell, const Entry& entry) {
  const std::optional<int> frame =
      entry.textureNo >= 0 ? FrameOf(entry.mny, entry.cardID, entry.itemId) : std::nullopt;
  cell.SetActive(false);
  cell.SetCardStatus(frame && entry.isNew && entry.mny < 1, frame.value_or(0), true);
  cell.CardIcon->SetTexture(frame ? entry.img : nullptr);

  // Stricter than the test for the frame above: a picture number of 0 still gets a frame and a
  // picture but no marks.
  const bool hasMarks = entry.textureNo >= 1;
  const int value = hasMarks ? entry.bloomingVal : 0;
  const bool isItems = value >= TURNED_INTO_ITEMS;
  // An amount is shown only for a result without a blooming stage, so stars and amount do not meet
  // in one cell.
  const bool hasCount = hasMarks && value < 1 && entry.itemCnt >= 1;
  cell.SetBlooming(isItems ? 0 : value);
  cell.CardNumObject->SetActive(value >= 1 && !isItems);
  // The gain of this draw: from stage 2 to 5 it says ＋3. The stage is capped at the number of
  // stars first, so nothing beyond the seventh is counted.
  cell.SetCardNum(std::min(value, GachaIcon::STARS) - start_blooming.Get(entry.cardID));
  ClearPicture(cell.BloomingItem);
  Show(*cell.BloomingItem, isItems || hasCount);
  cell.ItemNumObject->SetActive(hasCount);
  cell.SetItemNum(entry.itemCnt);
  // Must come last, because it switches the amount on again and overwrites it with that of the
  // items received.
  if (isItems) ShowItemsInstead(cell, entry.cardID);
}

void GachaResultDialog::ShowItemsInstead(const GachaIcon& cell, int card_id) {
  const Row<MCardOne> card = MasterData::Find(&MasterData::mCard, card_id);
  // The first run's cards are not the player's until she keeps them.
  if (!card || !(IsTutorialMode || UserData::Get()->GetHaveCard_id(card_id))) return;
  // All rows write into the same cell, so with several of them the amount of the last one stays.
  // With no rows the amount remains hidden.
  for (const auto& row : MasterData::Get()->mCardBloomingItemList->GetList(card->blooming_get_item_type)) {
    cell.ItemNumObject->SetActive(true);
    cell.SetItemNum(row->item_cnt);
    if (const Row<MItemOne> item = MasterData::Find(&MasterData::mItem, row->item_id))
      LoadAddressableItemIconID(OwnLoader(), cell.BloomingItem, item->icon);
  }
}

Step GachaResultDialog::AppearEachCardThumbnail(const GachaIcon* cell) {
  // The cell lies on the canvas and the effect before another camera, so its place is converted.
  // This is done when the cell appears, after the window has come to rest.
  cell->m_AppearEffect->GetNode()->SetPosition(
      Util::CanvasToWorld(*cell->holdDC->GetNode(), *m_UICamera, *m_UICanvas, *m_EFCamera));
  cell->Appear();
  cell->m_AppearEffect->Play();
  PlaySe(Se::GET_ITEM);
  co_await Seconds(MARKS_DELAY);
  cell->SetCardInfoFlag(true);
}

// The cells are started and not waited for, so their animations overlap. The pointers handed to
// the routines stay good only as long as the window's list of cells is not changed.
Step GachaResultDialog::AppearPage(Window* window) {
  const std::vector<GachaIcon>& cells = window->gachaIcons;
  for (const GachaIcon& cell : cells) {
    // Asked anew for each cell, so a tap halfway shows the rest without any delay. Those already
    // started finish by themselves.
    if (isPushedInstantlyShowThumnails_) {
      cell.SetActive(true);
      cell.SetCardInfoFlag(true);
      continue;
    }
    co_await Seconds(CELL_INTERVAL);
    StartRoutine(AppearEachCardThumbnail(&cell));
    // The last routine is not awaited either; this pause gives its marks time to come before the
    // caller shows the buttons.
    if (&cell == &cells.back()) co_await Seconds(MARKS_DELAY + AFTER_PAGE);
  }
  m_UICanvas->Need("FullScreenButton2")->SetActive(false);
}

// --- What the windows share ---

Step GachaResultDialog::OpenWindow(Window* window) {
  // Filled before the window is switched on, so the cells of an earlier opening are not seen.
  FillCells(*window);
  for (const Ref<UIOCommonButton>& button : window->buttons) Show(*button, false);
  Show(*window->InfoText, false);
  window->tf->SetActive(true);
  co_await UIHelper::WaitAnimation(window->anim, "In");
}

void GachaResultDialog::SetDrawButton(const Window& window, const char* closePath) {
  const Ref<Node> parts = window.anim->GetNode();
  // A tap only writes OK or NG into result. CloseStep reads it in its loop and closes the window.
  const Ref<UIOCommonButton> again = BindButton(parts, "Btn_Again/button_037_normal", result, Result::OK);
  again->Get<Caption>()->SetText(IsTutorialMode ? STR_TABLE::GACHA_TXT_REDRAW()
                                                : STR_TABLE::GACHA_TXT_ONCE_AGAIN());
  Show(*again, RunOk);
  const Ref<UIOCommonButton> close = BindButton(parts, closePath, result, Result::NG);
  Show(*close, true);
  // The button moves to its lone place when no further draw is offered, as the other one is then
  // hidden.
  close->GetNode()->SetLocalX(RunOk ? BESIDE_AGAIN : ALONE);
}

void GachaResultDialog::ShowInfoText(const Window& window) const {
  std::string text;
  // One card among the results is enough for this line; only a draw of nothing but items goes
  // without it. The line break below is added only if both texts are there.
  if (!std::ranges::all_of(m_Entries, &Entry::isItem)) text = MasterData::Texts().scout_autoblooming();
  if (isWithOmake) text += (text.empty() ? "" : "\n") + MasterData::Texts().scout_omake();
  window.InfoText->SetText(text);
  Show(*window.InfoText, true);
}

// --- The three of them ---

Step GachaResultDialog::SingleStep() {
  Window& window = gachaResultSingle;
  PlaySe(Se::MENU);
  co_await OpenWindow(&window);
  // Awaited here, unlike on a page, so the marks are out before the pause and the buttons.
  co_await AppearEachCardThumbnail(&window.gachaIcons.front());
  co_await Seconds(AFTER_ONE);
  SetDrawButton(window, "Btn_OK/button_036_normal");
  Show(*window.InfoText, !m_Entries.front().isItem);
  co_await CloseStep(&window);
}

Step GachaResultDialog::TenStep() {
  Window& window = gachaResult;
  co_await OpenWindow(&window);
  co_await AppearPage(&window);
  // This window has two nodes for closing, one for each layout. The one not chosen stays hidden
  // from OpenWindow.
  SetDrawButton(window, RunOk ? "Btn_OK_1/button_036_normal" : "Btn_OK_2/button_036_normal");
  ShowInfoText(window);
  co_await CloseStep(&window);
}

Step GachaResultDialog::MultiPageStep() {
  Window& window = gachaResult_Count;
  ShowButtons();  // for the label; they are hidden until the cells are there
  co_await OpenWindow(&window);
  co_await AppearPage(&window);
  // Needed a second time, because OpenWindow has hidden every button that the first call had
  // shown.
  ShowButtons();
  ShowInfoText(window);
  co_await CloseStep(&window);
}

void GachaResultDialog::ShowButtons() {
  const Ref<Node> parts = gachaResult_Count.anim->GetNode();
  // Rounded up: 23 results give 32 / 10 = 3 pages, and 20 give 29 / 10 = 2.
  const int maxPageCount = (resultCount() + PAGE - 1) / PAGE;
  const bool isFirst = pageCount == 1, isLast = pageCount == maxPageCount;
  const auto turner = [&](const char* path, int way, bool isShown) {
    Show(parts->Need<UIOCommonButton>(path)->SetOnClick([this, way] { OnDialogPageChanged(way); }), isShown);
  };
  // The closing button comes only on the last page, so all pages are passed on the way to it; the
  // back key works on any.
  Show(*BindButton(parts, "Btn_OK/button_036_normal", result, Result::NG), isLast);
  turner("Btn_Back/button_037_normal", -1, !isFirst);
  // Two nodes do the same, one for the first page and one for those that also have a way back.
  // With a single page neither is shown, only the closing button.
  turner("Btn_Next_1/button_036_normal", 1, isFirst && !isLast);
  turner("Btn_Next_2/button_036_normal", 1, !isFirst && !isLast);
  parts->Need<Label>("label/txt_Count")->SetText(Format("{0}／{1}", pageCount, maxPageCount));
}

void GachaResultDialog::OnDialogPageChanged(int way) {
  // Not checked against the limits here. ShowButtons keeps it in range by hiding the way back on
  // the first page and the way on at the last.
  pageCount += way;
  PlaySe(Se::TAB);
  FillCells(gachaResult_Count);
  ShowButtons();
  // FillCells leaves the cells and their marks hidden. After a turn of the page they come back
  // together at once, without the effects of the first showing.
  for (const GachaIcon& cell : gachaResult_Count.gachaIcons) {
    cell.SetActive(true);
    cell.SetCardInfoFlag(true);
  }
}

}  // namespace game
