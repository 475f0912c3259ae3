/*
 * Changes the items, passive skills and money of the player. The two editors that go one by one
 * alter UserData at each step and send the complete holdings when the panel is left; if the server
 * refuses, they load its list to undo the local edits. The two actions that work at once go the
 * other way: they send first and then fetch the items again. In both directions a request names
 * each item with its new count, so an item that is to vanish has to be listed with 0.
 */
#include <set>

#include "game/card/data/MPassiveSkill.h"
#include "game/debug/data/EditorLists.h"
#include "game/debug/menu/DebugMenu.h"
#include "game/event/data/MEventList.h"
#include "game/frame/ScreenParts.h"
#include "game/player/HaveSkillItem.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/server/calls/DebugCalls.h"
#include "game/shop/data/MTradeGroup.h"
#include "game/util/Clocks.h"

namespace game {

using namespace EditorLists;

namespace {

using DebugItems = std::vector<DBConnect::DebugItem>;

// By kind, from OTHER_KIND on.
constexpr const char* TABS[] = {"OtherItemTab",   "StaminaHealTab", "GrowCardTab",     "GrowSkillTab",
                                "GachaTicketTab", "SkipTicketTab",  "LevelPieceTab",   "NexusUpTab",
                                "TradeTab",       "LimitOverTab",   "BirthdayCakeTab", "StoryKeyTab"};
// By OtherItemType.
constexpr const char* OTHER_TABS[] = {"BirthdayPtTab", "BirthdayItemTab", "EventItemTab", "BingoPtTab",
                                      "OtherOtherTab"};

// --- What a row says below an item's name ---

struct Note {
  // Shown in the line that the template uses for an expiry date.
  std::string text;
  Color tint = EditRow::PLAIN;
};

Note NoteOfRun(const MEventSchedule::One& run, const Date& now) {
  return {run.name, IsRunning(run, now) ? EditRow::CURRENT : EditRow::PLAIN};
}

Note BirthdayNote(int item_id, const Date& now) {
  const auto group = OrEmpty(MasterData::Get()->mTradeGroup).GetItemGroup(item_id);
  // A missing date is replaced by now, so it leaves that side of the period open. An item without
  // a trade group is never marked as current.
  const bool isOpen = group && group->start_date.value_or(now) <= now && now <= group->end_date.value_or(now);
  // The year is in the fifth and sixth digits from the right: 3210012 / 10000 is 321, and 321 %
  // 100 is 21, which gives 2021.
  return {Format("20{0}年用", item_id / 10'000 % 100), isOpen ? EditRow::CURRENT : EditRow::PLAIN};
}

Note EventNote(int item_id, const Date& now) {
  const auto event = OrEmpty(MasterData::Get()->mEventList).First([=](const MEventList::One& one) {
    // The id is matched against the column of its own kind, so a point item is not found through a
    // ticket with the same number.
    return (IsEventPoint(item_id) && one.happiness_id == item_id) ||
           (IsEventTicket(item_id) && one.ticket_id == item_id);
  });
  if (!event) return {"対応データがmaster_event>event_listに記載されていません"};
  // The first run of the event in the table counts. An event without a run gets an empty note.
  const auto run = OrEmpty(MasterData::Get()->mEventSchedule).First([&](const MEventSchedule::One& one) {
    return one.event_id == event->event_id;
  });
  return run ? NoteOfRun(*run, now) : Note();
}

// The last digit of the id counts the bingo events.
Note BingoNote(int item_id, const Date& now) {
  // The integer division keeps event ids from 5000 to 5999.
  const auto isBingo = [](const MEventSchedule::One& one) { return one.event_id / 1000 == 5; };
  const auto runs =
      SortedBy(OrEmpty(MasterData::Get()->mEventSchedule).Where(isBingo), &MEventSchedule::One::event_id);
  // An item id ending in 2 belongs to the run with the second lowest event id, which is runs[1]. A
  // last digit of 0, or one beyond the number of runs, gives an empty note instead of a bad index.
  const int number = item_id % 10;
  return number >= 1 && number <= std::ssize(runs) ? NoteOfRun(*runs[number - 1], now) : Note();
}

Note NoteOf(const MItem::One& item) {
  const Date now = Util::JapaneseDate();
  // A date on the item itself goes before the notes by type. An item that expires exactly now
  // still counts as obtainable.
  if (item.expire) {
    const std::string limit = "期限：" + item.expire->ToString();
    return *item.expire >= now ? Note{limit}
                               : Note{limit + "<color=#FF0000FF>取得不可</color>", EditRow::EXPIRED};
  }
  switch (OtherTypeOf(item)) {
    case OtherItemType::BIRTHDAY_PT:
    case OtherItemType::BIRTHDAY_ITEM:
      return BirthdayNote(item.item_id, now);
    case OtherItemType::EVENT_ITEM:
      return EventNote(item.item_id, now);
    case OtherItemType::BINGO_PT:
      return BingoNote(item.item_id, now);
    default:
      return {};
  }
}

// --- What is sent ---

template <class Holdings>
std::vector<int> IdsOf(const Holdings& holdings) {
  // Called before editing starts. An item that is used up may leave the map, and its id would then
  // be unknown when the counts are sent.
  std::vector<int> ids;
  for (const auto& [id, holding] : holdings) ids.push_back(id);
  return ids;
}

// Those of `ids` that are not among the items follow them, with this count.
DebugItems Completed(DebugItems items, const std::vector<int>& ids, int count) {
  // Items {5: 3} with ids 5 and 8 and a count of 0 become {5: 3} and {8: 0}. The search includes
  // entries just added, so an id that appears twice is still appended once.
  for (const int id : ids) {
    if (std::ranges::count(items, id, &DBConnect::DebugItem::itemID) == 0) items.push_back({id, count});
  }
  return items;
}

DebugItems HeldItems() {
  DebugItems items;
  for (const auto& item : UserData::Get()->GetHaveItems()) items.push_back({item->item_id, item->num});
  return items;
}

// The check boxes of "all items".
struct Wishes {
  static constexpr const char* KIND_BUTTONS[] = {
      "StaminaBtn", "CardGrowBtn", "SkillGrowBtn", "GachaTicketBtn", "SkipTicketBtn", "LevelPieceBtn",
      "NexusUpBtn", "TradeBtn",    "LimitOverBtn", "CakeBtn",        "StoryKeyBtn"};
  static constexpr int KINDS = std::size(KIND_BUTTONS);

  // Each box starts ticked, so pressing the button right away asks for everything on offer.
  Wishes() { kinds.fill(true); }

  // The order is that of KIND_BUTTONS, so a new button has to stand at the place of its item type.
  std::array<bool, KINDS> kinds;  // from kind 1 on
  bool birthdayItems = true, birthdayPoints = true, eventTickets = true, eventPoints = true;
  bool freeJewels = true, paidJewels = true, money = true;

  bool HasKind(const MItem::One& item) const {
    // The range test comes first because it guards the index. Type 0 and types above KINDS are
    // left to HasOther.
    return item.item_type >= 1 && item.item_type <= KINDS && kinds[item.item_type - 1];
  }
  bool HasOther(const MItem::One& item) const {
    const OtherItemType type = OtherTypeOf(item);
    // Event items with ids from 100000 to 199999 are split into tickets and points, each with its
    // own box. Event items outside that range match none of the tests below and are left out.
    if (type == OtherItemType::EVENT_ITEM && item.item_id / 100'000 == 1)
      return (eventTickets && IsEventTicket(item.item_id)) || (eventPoints && IsEventPoint(item.item_id));
    return (birthdayItems && type == OtherItemType::BIRTHDAY_ITEM) ||
           (birthdayPoints && type == OtherItemType::BIRTHDAY_PT) ||
           (eventPoints && type == OtherItemType::BINGO_PT);
  }

  // Whoever holds more keeps it.
  DebugItems RaisedTo(int count) const {
    std::vector<int> ids;
    const auto rows = SortedBy(OrEmpty(MasterData::Get()->mItem).Rows(), &MItem::One::item_id);
    // Two passes put the items of the numbered kinds ahead of the others, each part in the order
    // of the ids.
    for (const auto isWished : {&Wishes::HasKind, &Wishes::HasOther}) {
      for (const auto& item : rows) {
        if ((this->*isWished)(*item)) ids.push_back(item->item_id);
      }
    }
    DebugItems items = HeldItems();
    // Held items that are not wished for are dropped from the request, so it does not mention
    // them.
    std::erase_if(items, [&](const auto& item) { return std::ranges::count(ids, item.itemID) == 0; });
    // With a count of 9,999, a holding of 12,000 stays, one of 50 rises to 9,999, and Completed
    // adds the wished items that the player does not have.
    for (auto& item : items) item.itemQty = std::max(item.itemQty, count);
    return Completed(std::move(items), ids, count);
  }
};

}  // namespace

// --- One by one. The player's state changes at once, and the server hears of it at the end ---

void DebugMenu::ShowUseItems(int kind, OtherItemType other) {
  m_Panel->Need("Bars/TabContainer")->SetActive(true);
  m_Panel->Need("Bars/OtherTabContainer")->SetActive(kind == OTHER_KIND);
  // The handler copies its values, since it is pressed long after this call is over. A press runs
  // the whole method again, which marks the tabs and binds them anew.
  const auto tab = [&](const std::string& path, int itsKind, OtherItemType itsOther, bool isChosen) {
    MarkTab(path, isChosen);
    m_Panel->Need<UIOCommonButton>(path)->SetOnClick([=, this] { ShowUseItems(itsKind, itsOther); });
  };
  for (int i = 0; i < std::ssize(TABS); ++i) {
    // The tab of the other items keeps the sub-tab now chosen. The remaining tabs pass
    // BIRTHDAY_PT, so coming back from one of them starts at the first sub-tab.
    tab(Format("Bars/TabContainer/{0}", TABS[i]), i, i == OTHER_KIND ? other : OtherItemType::BIRTHDAY_PT,
        i == kind);
  }
  for (int i = 0; i < std::ssize(OTHER_TABS); ++i)
    tab(Format("Bars/OtherTabContainer/{0}", OTHER_TABS[i]), OTHER_KIND, OtherItemType(i),
        OtherItemType(i) == other);

  // Rows and choices are indexes into m_Items, so it must be replaced before the list is shown.
  m_Items = ItemsOfTab(OrEmpty(MasterData::Get()->mItem), kind, other);
  const auto take = [this](EditRow& row, int index) {
    const MItem::One& item = *m_Items[index];
    const Note note = NoteOf(item);
    LoadAddressableItemIcon(OwnLoader(), row.picture, item.item_id);
    row.id->SetText(std::to_string(item.item_id));
    row.name->SetText(item.name);
    row.expire->SetText(note.text);
    row.ground->SetColor(note.tint);
  };
  ShowList(EditRow::TEMPLATE, m_Items.size(), take, [this](int index) {
    return std::to_string(UserData::Get()->HaveItemNum(m_Items[index]->item_id));
  });
}

Step DebugMenu::UseItemEditStep() {
  UserData& user = *UserData::Get();
  DBConnect& connect = *DBConnect::Get();
  // Remembered so that items that are gone at the end can be sent with 0.
  const Ids heldBefore = IdsOf(user.haveItem);
  OpenPanel("ItemEdit", "道具數量更改");
  ShowUseItems(1, OtherItemType::BIRTHDAY_PT);

  bool isChanged = false;
  while (co_await NextRequest() == Request::CHOSEN) {
    const Row<MItem::One> item = m_Items[m_Chosen];
    // Reads the live count at each call, because the steps in the dialog change UserData directly.
    const auto held = [&] { return user.HaveItemNum(item->item_id); };
    // One changed item is enough to send. The combined assignment still runs the dialog each time
    // and keeps an earlier true.
    isChanged |=
        co_await NumberDialogStep(Format("{0}(最大持有數:{1})", item->name, item->limit), held, [&](int by) {
          // Stepped gives the new count within 0 and the item's limit, and the difference is what
          // gets booked: going from 95 to 99 calls GetItem with 4. At a bound the difference is 0
          // and nothing is called.
          const int change = Stepped(held(), by, 0, item->limit) - held();
          if (change > 0) user.GetItem(item->item_id, change);
          if (change < 0) user.DropItem(item->item_id, -change, false);
        });
  }
  // Leaves without a call if nothing was changed. Otherwise the present holdings go out together
  // with zeros for what was held before and is gone.
  if (!isChanged || co_await Completes(connect.DebugSetItems(Completed(HeldItems(), heldBefore, 0))))
    co_return;
  // Reached only after a refusal. The edits are already in UserData, so the server's list has to
  // replace them.
  if (co_await Completes(connect.GetItemList())) user.LoadItemListDB(connect.m_ResponseJson);
}

Step DebugMenu::SkillItemEditStep() {
  UserData& user = *UserData::Get();
  DBConnect& connect = *DBConnect::Get();
  const Ids heldBefore = IdsOf(user.m_HaveSkillItem);
  auto skills = OrEmpty(MasterData::Get()->mPassiveSkill).Rows();
  // Sorted once before the list is shown. Row numbers and m_Chosen both refer to this order, so it
  // must not change later.
  std::ranges::sort(skills, {}, [](const auto& skill) { return skill->id; });

  OpenPanel("ItemEdit", "装備技能更改");
  const auto take = [this, skills](EditRow& row, int index) {
    LoadAddressableSkillIconID(OwnLoader(), row.picture, skills[index]->icon);
    row.id->SetText(std::to_string(skills[index]->id));
    row.name->SetText(skills[index]->name);
  };
  ShowList(EditRow::TEMPLATE, skills.size(), take,
           [&](int index) { return std::to_string(user.HaveSkillItemNum(skills[index]->id)); });

  bool isChanged = false;
  while (co_await NextRequest() == Request::CHOSEN) {
    const int id = skills[m_Chosen]->id;
    const auto held = [&] { return user.HaveSkillItemNum(id); };
    // A step down takes at most what is there: with 3 held, a step of -10 drops 3.
    isChanged |= co_await NumberDialogStep(skills[m_Chosen]->name, held, [&](int by) {
      by > 0 ? user.GetSkillItem(id, by) : void(user.DropSkillItem(id, std::min(-by, held()), false));
    });
  }
  if (!isChanged) co_return;
  DebugItems items;
  for (const auto& [id, holding] : user.m_HaveSkillItem) items.push_back({id, holding->num});
  // Works as in the item editor: zeros for skills that are gone, and a reload of the server's list
  // if the change is refused.
  if (co_await Completes(connect.DebugSetSkillItems(Completed(std::move(items), heldBefore, 0)))) co_return;
  if (co_await Completes(connect.GetSkillItemList())) user.LoadSkillItemListDB(connect.m_ResponseJson);
}

// --- All at once ---

Step DebugMenu::UseItemAllStep() {
  constexpr int MANY = 9'999, MUCH_MONEY = 99'999'999;
  // The boxes are bound to the fields of this object, which lives until the step ends.
  Wishes wishes;
  OpenPanel("ItemMaxGet");
  for (int i = 0; i < Wishes::KINDS; ++i)
    BindCheck(Format("Window/{0}", Wishes::KIND_BUTTONS[i]), wishes.kinds[i]);
  BindCheck("Window/BirthTradeBtn", wishes.birthdayItems);
  BindCheck("Window/BirthPtBtn", wishes.birthdayPoints);
  BindCheck("Window/EventTicketBtn", wishes.eventTickets);
  BindCheck("Window/HappinessPtBtn", wishes.eventPoints);
  BindCheck("Window/FreeGemBtn", wishes.freeJewels);
  BindCheck("Window/PayGemBtn", wishes.paidJewels);
  BindCheck("Window/MoneyBtn", wishes.money);
  BindRequest("Window/GetBtn", Request::OK);
  if (co_await NextRequest() == Request::BACK) co_return;

  // Turns an unticked box into an empty value, which SetPurse takes as leave alone; a 0 would
  // empty the purse instead.
  const auto wished = [](bool isWished, int amount) {
    return isWished ? std::optional(amount) : std::nullopt;
  };
  co_await Checked(Connecting(DBConnect::Get()->DebugSetItems(wishes.RaisedTo(MANY))));
  // The request has not touched the local items, so they are fetched before the message appears.
  co_await GetItemList();
  co_await SetPurse(wished(wishes.money, MUCH_MONEY), wished(wishes.paidJewels, MANY),
                    wished(wishes.freeJewels, MANY));
  co_await Tell("確認", {"入手処理が完了しました"});
}

Step DebugMenu::UseItemDiscardStep() {
  DebugItems items = HeldItems();
  // The entries stay in the list with a count of 0, as an empty request would name nothing to
  // remove.
  for (auto& item : items) item.itemQty = 0;
  co_await Checked(Connecting(DBConnect::Get()->DebugSetItems(std::move(items))));
  co_await GetItemList();
  // Three zeros, not empty values, so money and both kinds of jewels are cleared as well.
  co_await SetPurse(0, 0, 0);
  co_await Tell("確認", {"所持個数の初期化が完了しました"});
}

// The amounts are new totals, not additions, and an empty one skips its call. Each of the three is
// sent by itself, and the local value is set after its own call, so the two sides move together
// step by step.
Step DebugMenu::SetPurse(std::optional<int> money, std::optional<int> paidJewels,
                         std::optional<int> freeJewels) {
  UserData& user = *UserData::Get();
  DBConnect& connect = *DBConnect::Get();
  if (money) {
    co_await Checked(Connecting(connect.DebugSetMoney(*money)));
    user.SetMoney(*money);
  }
  if (paidJewels) {
    co_await Checked(Connecting(connect.DebugSetPaidGem(*paidJewels)));
    user.SetPayment(*paidJewels);
  }
  if (freeJewels) {
    co_await Checked(Connecting(connect.DebugSetFreeGem(*freeJewels)));
    user.SetMc(*freeJewels);
  }
}

}  // namespace game
