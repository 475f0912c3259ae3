/*
 * Leads the player through giving an item to a character: a list of fitting items, then a step for
 * cards, a birthday cake or a duet item, depending on m_GiftDialogMode. Drive runs one step after
 * another for as long as a step asks for a change through isChangeStep. Click handlers only note a
 * request in a member, which the waiting coroutine reads on a later frame. SelectItem carries the
 * choice from the list to the next step, and what the server answers is left in members when the
 * dialog ends.
 */
#include "game/character/CharaGiftDialog.h"

#include "engine/scene/Description.h"
#include "game/event/data/MEventDuet.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MItem.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/server/ReplyLists.h"
#include "game/server/calls/CardCalls.h"
#include "game/ui/CountStepper.h"
#include "game/ui/UIHelper.h"
#include "game/util/Clocks.h"
#include "game/util/Kinds.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(CharaGiftDialog);

namespace {

constexpr int MIN_NUM = 9999;           // no row shows more
constexpr int LIMIT_DAYS_DISP_MAX = 7;  // "and more"
constexpr int CAKE_KINDS = 100;         // the last two digits of a cake name its character
constexpr int FIRST_GIVEN = 1;          // a character's state in a duet event
constexpr float TAP_DISTANCE = 15;
constexpr float EVERY_FRAME = 0.02f;  // what a held button repeats after, in seconds

Row<MItem::One> ItemRow(int item_id) {
  return MasterData::Find(&MasterData::mItem, item_id);
}

// Gives a default row when no event run is selected or the run has no duet, so callers always get
// a reference that stays valid.
const MEventDuet::One& Duet() {
  static const MEventDuet::One NONE;
  const auto run = TemporaryData::Get()->SelectedEventRun();
  const auto duet = run ? OrEmpty(MasterData::Get()->mEventDuet).OfRun(*run) : nullptr;
  return duet ? *duet : NONE;
}

// A cake may name its receiver in brackets.
std::string ReceiverOf(const std::string& cake, const std::string& otherwise) {
  // Without an opening bracket the second search starts past the end and finds nothing either, so
  // one test covers both. In "Cake [Mika]" the brackets are at 5 and 10, which cuts out four
  // characters from 6.
  const std::size_t open = cake.find('['), close = cake.find(']', open);
  return close == std::string::npos ? otherwise : cake.substr(open + 1, close - open - 1);
}

}  // namespace

void CharaGiftDialog::Describe(Description& description) {
  description.Field("levelUp", &CharaGiftDialog::r_CardLvup_Effect);
}

void CharaGiftDialog::SetUp() {
  DialogScene::SetUp();
  m_NumWindow = Need<Animator>("UICanvas/BG/Charagift_ItemNum/window_001");
  m_Stepper = m_NumWindow->Need<CountStepper>("Item/UseNum");
  m_Ok = BindButton(m_NumWindow->GetNode(), "Btn_OK/button_036_normal", selectItemCheck,
                    SelectItemCheck::SELECT);
  // A click on the disabled button is reported as a request of its own, so the step can answer it
  // instead of ignoring it.
  m_Ok->SetOnDisableClick([this] { selectItemCheck = SelectItemCheck::ERROR_SELECT; });
  BindButton(m_NumWindow->GetNode(), "Btn_Cancel/button_038_normal", selectItemCheck, SelectItemCheck::CLOSE);
  m_Stepper->Bind(
      [this](int way) { selectItemCheck = way > 0 ? SelectItemCheck::PLUS : SelectItemCheck::MINUS; },
      [this] { selectItemCheck = SelectItemCheck::MAX; }, [this] { selectItemCheck = SelectItemCheck::MAX; },
      EVERY_FRAME);
}

Step CharaGiftDialog::Drive() {
  m_Veil->Play("In", 0);
  do {
    // Cleared before each step, so a step that simply returns ends the dialog. Only GoTo keeps the
    // loop running.
    isChangeStep = false;
    co_await NextStep();
    // Each step switches on its own panel, so all are switched off between steps.
    for (const Ref<Node>& panel : Need("UICanvas/BG")->Children()) panel->SetActive(false);
  } while (isChangeStep);
  co_await UIHelper::WaitAnimation(m_Veil, "Out");
}

void CharaGiftDialog::GoTo(GIFTDIALOG_TYPE step) {
  // This does not leave the running step; it only names the one that Drive starts after it. A
  // later call, or clearing isChangeStep, overrides it.
  gIFTDIALOG_TYPE = step;
  isChangeStep = true;
}

Step CharaGiftDialog::NextStep() {
  switch (gIFTDIALOG_TYPE) {
    case GIFTDIALOG_TYPE::ITEM_SELECT:
      return ItemSelectStep();
    case GIFTDIALOG_TYPE::CARD_SELECT:
      return CardSelectStep();
    case GIFTDIALOG_TYPE::ITEM_CHECK:
      return ItemCheckStep();
    case GIFTDIALOG_TYPE::BIRTHDAY_CHECK:
      return BirthdayCheckStep();
    case GIFTDIALOG_TYPE::DUET_CHECK:
      return DuetCheckStep();
  }
  return {};
}

// --- The list of items ---

bool CharaGiftDialog::Qualifies(const MItemOne& item) const {
  // A duet takes just the items that its event lists, whatever their type. What is left after the
  // gift mode is the birthday mode, where spoilt cakes are kept out.
  if (m_GiftDialogMode == GiftDialogMode::DUET)
    return std::ranges::count(Duet().duet_item_list, item.item_id) > 0;
  if (m_GiftDialogMode == GiftDialogMode::GIFT) return item.item_type == UseItemType::NEXUS_UP;
  return item.item_type == UseItemType::BIRTHDAY_CAKE && !item.IsExpire();
}

void CharaGiftDialog::createGiftItemList() {
  // Made anew on every visit to the list, so an item that was used up in a check step is gone on
  // return. The order is that of GetHaveItemsSort.
  giftItems.clear();
  for (const auto& held : UserData::Get()->GetHaveItemsSort()) {
    const auto item = ItemRow(held->item_id);
    if (item && held->num > 0 && Qualifies(*item)) giftItems.push_back(held->item_id);
  }
}

CharaGiftDialog::GiftItemNode::GiftItemNode(Node& node) : button(node.Need<UIOCommonButton>("window_005_a")) {
  const Ref<Node> face = button->Need("Button/Face");
  icon = face->Need<RawImage>("Icon");
  Title = face->Need<Label>("txt_ItemTitle");
  Info = face->Need<Label>("txt_ItemBody");
  Num = face->Need<Label>("txt_ItemNum");
  Limit = face->Need<Label>("txt_RecieveDay");
  LockObj = face->Need("Lock");
  button->SetDragDistance(true, TAP_DISTANCE);
}

std::string CharaGiftDialog::LimitText(int seconds) {
  // 90,000 seconds are 1 day, 1 hour and 0 minutes. From seven days on, only "7 days" and the
  // words for "or more" are shown.
  const int days = seconds / Date::DAY, hours = seconds % Date::DAY / Date::HOUR;
  const int minutes = seconds % Date::HOUR / Date::MINUTE;
  std::string text = STR_TABLE::SYS_TXT_ATO();
  if (days >= LIMIT_DAYS_DISP_MAX)
    return text + Format(STR_TABLE::SYS_FMT_DAY(), LIMIT_DAYS_DISP_MAX) + STR_TABLE::SYS_TXT_IJOU();
  if (days > 0) text += Format(STR_TABLE::SYS_FMT_DAY(), days);
  // Tests the whole time and not the hours left over, so 1 day and 5 minutes still shows its 0
  // hours.
  if (seconds >= Date::HOUR) text += Format(STR_TABLE::SYS_FMT_HOUR(), hours);
  // Anything under a minute, even a time already past, is shown as 1 minute.
  return text + Format(STR_TABLE::SYS_FMT_MINUTE(), seconds >= Date::MINUTE ? minutes : 1);
}

// The two items of a duet are given one after the other.
bool CharaGiftDialog::IsLocked(int item_id) const {
  // Two comparisons against each other: in the state FIRST_GIVEN the first item is locked and the
  // other open, and in any other state it is the reverse.
  return m_GiftDialogMode == GiftDialogMode::DUET &&
         (item_id == Duet().duet_item_list[0]) == (state == FIRST_GIVEN);
}

void CharaGiftDialog::onNodeGiftItemUpdate(GiftItemNode& row, int item_id) {
  const auto item = ItemRow(item_id);
  // Rows are reused while scrolling. The picture is loaded only when the row gets another item,
  // and the old one is cleared first so that it does not stand beside the new name. Texts and lock
  // are written each time, as they can change for the same item.
  if (std::exchange(row.ItemId, item_id) != item_id) {
    ClearPicture(row.icon);
    LoadAddressableItemIcon(OwnLoader(), row.icon, item_id);
  }
  row.Title->SetText(item->name);
  row.Info->SetText(
      ReplaceAll(m_GiftDialogMode == GiftDialogMode::DUET ? item->info2 : item->info, "|", "\n"));
  row.Num->SetText(
      Format(STR_TABLE::SYS_FMT_PIECEL(), std::min(MIN_NUM, UserData::Get()->HaveItemNum(item_id))));
  // Only cakes with an end date show the time left, counted from Japanese time. Other rows get an
  // empty text, which also wipes what a reused row showed before.
  const bool spoils = m_GiftDialogMode == GiftDialogMode::BIRTHDAY && item->expire;
  row.Limit->SetText(spoils ? LimitText(item->expire->SubSecond(Util::JapaneseDate())) : "");
  row.LockObj->SetActive(IsLocked(item_id));
  // The id is captured by value and the lock is tested at the click, so the handler does not
  // depend on what the row shows later.
  row.button->SetOnClick([this, item_id] {
    SelectItem = item_id;
    selectItemStep = IsLocked(item_id) ? SelectItemStep::LOCK : SelectItemStep::SELECT;
  });
}

void CharaGiftDialog::ShowHeading(const Node& window) const {
  const bool isDuet = m_GiftDialogMode == GiftDialogMode::DUET;
  const Ref<Node> question = window.Need("txt_Info"), list = window.Need("ScrollV");
  question->SetActive(isDuet);
  if (!isDuet) return;
  constexpr float GAP = 12;
  // The question takes room above the list, so the list's upper edge moves to 12 below the
  // question's lower edge. The other modes keep the layout of the prefab.
  list->SetOffsetMax({list->OffsetMax().x, question->OffsetMin().y - GAP});
  const MUtility& texts = MasterData::Texts();
  const auto chara = MasterData::Find(&MasterData::mChara, giveItemCharaID);
  window.Need<Label>("label/txt_Title")->SetText(Format(texts.duet_gift_choose(), Duet().duet_item_name));
  question->Get<Label>()->SetText(
      Format(texts.duet_gift_whom(), chara ? chara->name : "", Duet().duet_item_name));
}

Step CharaGiftDialog::ItemSelectStep() {
  const bool isCake = m_GiftDialogMode == GiftDialogMode::BIRTHDAY;
  const Ref<Node> panel = Need(isCake ? "UICanvas/BG/Charagift_Birthday" : "UICanvas/BG/Charagift");
  const Ref<Animator> window = panel->Need<Animator>("window_001");
  panel->SetActive(true);
  BindButton(window->GetNode(), "Btn_Cancel/button_038_normal", selectItemStep, SelectItemStep::CLOSE);
  // A SELECT left from the last visit would otherwise end the waiting loop below at once.
  selectItemStep = SelectItemStep::NONE;
  ShowHeading(*window->GetNode());
  createGiftItemList();
  // Read before the list is filled again and put back afterwards, so a player who returns from a
  // check step finds the list where it was.
  const float place = m_ScrollV.Place();
  m_ScrollV.Show(window->Need("ScrollV/ScrollV"), giftItemNodes, giftItems.size(),
                 [this](GiftItemNode& row, int item) { onNodeGiftItemUpdate(row, giftItems[item]); });
  m_ScrollV.GoOnAt(place);
  PlaySe(Se::MENU);
  co_await UIHelper::WaitAnimation(window, "In");

  // LOCK does not end the loop: LockedDialogStep explains the lock and sets the request back to
  // NONE. Escape is read after the frame and so wins over a row chosen in that same frame.
  while (selectItemStep != SelectItemStep::SELECT && selectItemStep != SelectItemStep::CLOSE) {
    if (selectItemStep == SelectItemStep::LOCK) co_await LockedDialogStep();
    co_await NextFrame();
    if (Util::IsPressEscape()) selectItemStep = SelectItemStep::CLOSE;
  }
  const bool isChosen = selectItemStep == SelectItemStep::SELECT;
  PlaySe(isChosen ? Se::CHOICE : Se::CANCEL);
  if (isChosen) {
    // Indexed by the value of GiftDialogMode, so the entries must stand in the order of that enum.
    // A closed list does not get here, calls no GoTo and thereby ends the dialog.
    constexpr std::array NEXT{GIFTDIALOG_TYPE::CARD_SELECT, GIFTDIALOG_TYPE::BIRTHDAY_CHECK,
                              GIFTDIALOG_TYPE::DUET_CHECK};
    GoTo(NEXT[static_cast<int>(m_GiftDialogMode)]);
  }
  window->Need<CanvasGroup>("")->SetTakesInput(false);  // another row must not change the choice
  co_await UIHelper::WaitAnimation(window, "Out");
  // The same window is shown again when a check step returns to the list, so it has to take input
  // again.
  window->Need<CanvasGroup>("")->SetTakesInput(true);
}

Step CharaGiftDialog::LockedDialogStep() {
  const MUtility& texts = MasterData::Texts();
  const auto first = ItemRow(Duet().duet_item_list[0]);
  // Both texts name the first item; which one is used depends on whether the first item or the
  // second was tapped.
  const std::string pattern =
      SelectItem == Duet().duet_item_list[0] ? texts.duet_item_01() : texts.duet_item_02();
  co_await SimpleDialogStep({texts.common_confirmation(), Format(pattern, first ? first->name : "")});
  // Forgets the locked item, so that it cannot pass for a choice, and lets the list go on waiting.
  SelectItem = 0;
  selectItemStep = SelectItemStep::NONE;
}

// --- Cakes and duet items ---

Step CharaGiftDialog::BirthdayCheckStep() {
  // The way back to the list is set before anything else, so each early co_return below leads
  // there. Only the success at the end clears isChangeStep and lets Drive finish.
  GoTo(GIFTDIALOG_TYPE::ITEM_SELECT);
  const auto cake = ItemRow(SelectItem);
  // A cake with the id 3012 belongs to character 12.
  const auto chara = MasterData::Find(&MasterData::mChara, SelectItem % CAKE_KINDS);
  if (!cake || !chara) co_return;
  bool isSure = false;
  const std::string question =
      Format(STR_TABLE::BIRTHDAYCAKE_CONTENT_CHECK(), ReceiverOf(cake->name, chara->name));
  // Only the answer "yes" runs the callback; any other way out leaves isSure false.
  co_await YesNoDialogStep({STR_TABLE::SYS_HEADING_CHECK(), question}, [&] { isSure = true; });
  if (!isSure) co_return;

  const auto reply = DBConnect::GetGiveCakeReceive(
      co_await Checked(Connecting(DBConnect::Get()->GiveCake({SelectItem, 1}))));
  // Without a usable reply nothing held by the player is changed here, and the list opens again
  // after the message.
  if (!reply) {
    co_await SimpleDialogStep({STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::BIRTHDAYCAKE_CONTENT_ERROR()});
    co_return;
  }
  // The reply holds the counts that are left, so they replace the held ones and nothing is
  // subtracted here.
  for (const auto& [item_id, left] : reply->afterItems) UserData::Get()->SetItem(item_id, left);
  GivenCakeNum = reply->givenCakes.Get(SelectItem);
  ItemAddCharaId = chara->chara_id;
  ItemAddId = SelectItem;
  isChangeStep = false;
}

Step CharaGiftDialog::DuetCheckStep() {
  // As with a cake, every early exit goes back to the list, and only a finished gift ends the
  // dialog.
  GoTo(GIFTDIALOG_TYPE::ITEM_SELECT);
  const auto item = ItemRow(SelectItem);
  if (!item) co_return;
  bool isSure = false;
  co_await YesNoDialogStep({STR_TABLE::SYS_HEADING_CHECK(), Format("要給{0}嗎？", item->name)},
                           [&] { isSure = true; });
  if (!isSure) co_return;

  const int event = TemporaryData::Get()->m_SelectEventSchedule;
  const JSON2Object reply =
      co_await Checked(Connecting(DBConnect::Get()->UseDuetItem(event, giveItemCharaID, SelectItem)));
  // Stories are grouped by their type: one with type 2 and id 15 is appended to unlock_stories[2].
  for (const JSON2Object& story : ReadObjects(reply, "unlockedStories"))
    unlock_stories[story.getInt("type")].push_back(story.getInt("id"));
  // The counts left are only collected in use_items here, while the cake step writes its counts to
  // UserData itself.
  for (const JSON2Object& left : ReadObjects(reply, "items"))
    use_items.Set(left.getInt("id"), left.getInt("qty"));
  isChangeStep = false;
}

}  // namespace game
