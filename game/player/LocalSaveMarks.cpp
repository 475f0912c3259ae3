// What the player has seen or put away.
//
//   player_birthday_read.dat   "version", "isReadList": [{"chara_id", "isRead"} ...]
//   bb_skip.dat                "version", "isSkipList": [{"banner_id", "isSkip"} ...]
//   campaign_link_skip.dat     "version", "isSkipList": [{"id", "isSkip"} ...]
//   limitedtrade_open.dat      "date", "isOpenList": [{"goods_id", "isOpen"} ...]
//   gal_cdop.dat               "version", "OpCdList": [card slot ...], "OpAsCdList": [assist card slot ...];
//                              of version 1: "isOpList": [{"slid", "isOp"} ...]
//   shop_checkflg.dat          "date", "data": [{"type", "id"} ...]
//   scout_checkflg.dat         "date", "data": [{"id"} ...]
//   event_7                    of event schedule 7, as the player's state writes it
#include "game/gacha/data/MGachaGoods.h"
#include "game/home/data/MypageBanner.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/player/LocalFiles.h"
#include "game/player/LocalSave.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/data/MCampaignQuestLink.h"
#include "game/shop/data/MPayment.h"
#include "game/shop/data/MPaymentItem.h"
#include "game/shop/data/MTradeGoods.h"

namespace game::LocalSave {
namespace {

// Remembers what the player has seen or dismissed, so that badges and banners do not return
// without need. Four lists of marks share MarkFile; the gallery has its own format in two
// versions, and the shop and scout badges are sets that lose outdated flags on loading. In the
// dated files the date of the last save is the yardstick: what started after it counts as new
// again. The checks ask the master tables, so these must be loaded first; what the tables don't
// know is kept.
constexpr char GALLERY[] = "gal_cdop.dat", SHOP[] = "shop_checkflg.dat", SCOUT[] = "scout_checkflg.dat";

// Describes one file by its names, so that Save and Load can't disagree about the keys. It holds
// no marks itself; they are passed in, which lets the descriptions be constants.
struct MarkFile {
  const char *name, *list, *id, *mark;
  std::optional<Date> (*start)(int id) = nullptr;  // of what comes back: such a file is dated, not versioned

  void Save(const records::MarkList& marks) const {
    JSON2Object json = start ? Dated() : Versioned(1);
    PutRecords(json, list, marks.list, [this](const records::MarkList::One& one) {
      // Entries that are not marked are written as well, with 0.
      return Record({{id, one.id}, {mark, one.mark}});
    });
    SaveObject(Folder::USER, name, json);
  }
  void Load(records::MarkList& marks) const {
    const JSON2Object json = LoadObject(Folder::USER, name);
    // Checked before the list is cleared, so a file that can't be used leaves the marks in memory
    // alone.
    if (!json || (!start && json.getInt("version") <= 0)) return;
    marks.list.clear();
    for (const JSON2Object& one : Records(json, list)) {
      const int marked = one.getInt(id);
      // A mark from before the start belongs to an earlier sale and is dropped. With a file of 5
      // May, goods that start on 10 May lose their mark, and those that started on 1 May keep it.
      if (!start || !IsBefore(json, start(marked))) marks.Add(marked, one.getInt(mark) > 0);
    }
  }
};

std::optional<Date> StartOfGoods(int id) {
  // Unknown goods and goods without a start date give the same answer: no date.
  const auto goods = MasterData::Find(&MasterData::mTradeGoods, id);
  return goods ? goods->start_date : std::nullopt;
}

constexpr MarkFile BIRTHDAYS{"player_birthday_read.dat", "isReadList", "chara_id", "isRead"};
// What the player never wants to see again stays away, also when it comes back.
constexpr MarkFile BANNERS{"bb_skip.dat", "isSkipList", "banner_id", "isSkip"};
constexpr MarkFile LINKS{"campaign_link_skip.dat", "isSkipList", "id", "isSkip"};
// The only one of the four with a start function, and so the only one that is dated and whose
// marks can lapse.
constexpr MarkFile GOODS{"limitedtrade_open.dat", "isOpenList", "goods_id", "isOpen", StartOfGoods};

// Goods that begin anew each month are new in another one; those that are over need no mark.
bool IsOutdated(const records::ShopCheckFlag& flag, const JSON2Object& file, const Date& now) {
  const MasterData& tables = *MasterData::Get();
  // The moment of the last save, not of the single flag: the file has one date for all its flags.
  const Date last(file.getLong("date"));
  const auto check = [&](const auto& goods) {
    // Goods that are missing from the table are not outdated, so their flag stays.
    if (!goods) return false;
    if (IsBefore(file, goods->start_date)) return true;
    // The calendar month counts, not the time passed: a file saved on 31 January is outdated on 1
    // February. The year is compared too, as otherwise March of one year would pass for March of
    // the next.
    if (goods->reset_month && (last.Month() != now.Month() || last.Year() != now.Year())) return true;
    // The end can depend on the customer, so UserData must be there. Goods without an end don't go
    // out of date by this rule.
    const std::optional<Date> end = goods->EndDate(UserData::Get()->Customer());
    return end && *end < now;
  };
  // The two kinds have tables of their own with different keys: payment 12 is looked up as the
  // text "12", an item by the number. Flags of other types, or whose table is absent, are kept.
  if (flag.Type == records::PaymentType::DIA)
    return tables.mPayment && check(tables.mPayment->Get(std::to_string(flag.Id)));
  return flag.Type == records::PaymentType::ITEM && tables.mPaymentItem &&
         check(tables.mPaymentItem->Get(flag.Id));
}

}  // namespace

void SavePlayerBirthdayInfo() {
  BIRTHDAYS.Save(UserData::Get()->player_bd);
}
void LoadPlayerBirthdayInfo() {
  BIRTHDAYS.Load(UserData::Get()->player_bd);
  // Comes after Load, which clears the list and would throw away whatever was set up from the
  // table. The other three loaders keep the same order.
  if (const auto table = MasterData::Get()->mChara) UserData::Get()->player_bd.CreateInfo(*table);
}
void SaveBigBannerSkipInfo() {
  BANNERS.Save(UserData::Get()->bigbanner_info);
}
void LoadBigBannerSkipInfo() {
  BANNERS.Load(UserData::Get()->bigbanner_info);
  if (const auto table = MasterData::Get()->mMypageBanner) UserData::Get()->bigbanner_info.CreateInfo(*table);
}
void SaveCampaignLinkSkipInfo() {
  LINKS.Save(UserData::Get()->campaignlink_info);
}
void LoadCampaignLinkSkipInfo() {
  LINKS.Load(UserData::Get()->campaignlink_info);
  if (const auto table = MasterData::Get()->mCampaignQuestLink)
    UserData::Get()->campaignlink_info.CreateInfo(*table);
}
void SaveLimitedTradeGoodsOpenInfo() {
  GOODS.Save(UserData::Get()->tradegoodsopen_info);
}
void LoadLimitedTradeGoodsOpenInfo() {
  GOODS.Load(UserData::Get()->tradegoodsopen_info);
  if (const auto table = MasterData::Get()->mTradeGoods)
    UserData::Get()->tradegoodsopen_info.CreateInfo(*table, Util::JapaneseDate());
}

void SaveGalleryCardOpenInfo() {
  const records::GalleryCardOpenInfo& seen = UserData::Get()->galley_cardopen_info;
  const auto in_order = [](const std::vector<int>& slots) {
    return ToJSON2Array({slots.begin(), slots.end()});
  };
  JSON2Object json = Versioned(2);
  json.putJSON2Array("OpCdList", in_order(seen.openedCardSlots));
  // While assist cards are sealed the key is left out, and loading such a file finds no opened
  // assist cards.
  if (!Tutorial::SealAssistCard()) json.putJSON2Array("OpAsCdList", in_order(seen.openedAssistSlots));
  SaveObject(Folder::USER, GALLERY, json);
}
void LoadGalleryCardOpenInfo() {
  const JSON2Object json = LoadObject(Folder::USER, GALLERY);
  const int version = json.getInt("version");
  // A file that exists but has no version is ignored and the memory stays as it is. A missing file
  // goes on, and the reset below then leaves nothing opened.
  if (json && version < 1) return;
  const UserData& user = *UserData::Get();
  records::GalleryCardOpenInfo& seen = UserData::Get()->galley_cardopen_info;
  seen.Reset();
  for (const JSON2Object& one : Records(json, version == 1 ? "isOpList" : "")) {
    // Version 1 lists a slot together with a flag, so slots with 0 have to be skipped. These slots
    // are not compared with the cards the player has.
    if (one.getInt("isOp") > 0) seen.AddCard(one.getInt("slid"));
  }
  if (version == 1) return;
  for (const int slot : ReadNumbers(json, "OpCdList")) {
    // Slots of cards the player no longer has are dropped, so haveCard and haveAssistCard must be
    // filled before this is loaded; with empty ones nothing would count as opened.
    if (user.haveCard.Contains(slot)) seen.AddCard(slot);
  }
  for (const int slot : ReadNumbers(json, "OpAsCdList")) {
    if (user.haveAssistCard.Contains(slot)) seen.AddAssistCard(slot);
  }
}

// --- Badges of the shops ---

void SaveShopCheckFlag(const std::set<records::ShopCheckFlag>& flags) {
  JSON2Object json = Dated();
  PutRecords(json, "data", flags, [](const records::ShopCheckFlag& flag) {
    return Record({{"type", static_cast<int>(flag.Type)}, {"id", flag.Id}});
  });
  SaveObject(Folder::GAME, SHOP, json);
}
std::set<records::ShopCheckFlag> LoadShopCheckFlag() {
  const JSON2Object json = LoadObject(Folder::GAME, SHOP);
  std::set<records::ShopCheckFlag> flags;
  for (const JSON2Object& one : Records(json, "data")) {
    // The type is stored as its number, so the values of PaymentType are part of the file format.
    flags.insert({static_cast<records::PaymentType>(one.getInt("type")), one.getInt("id")});
  }
  const Date now = Util::JapaneseDate();
  // The flags are judged by the date of the file as it was read. Saving gives the file a new date,
  // from which the remaining flags are measured next time, so it must wait until the outdated ones
  // are gone.
  if (std::erase_if(flags, [&](const auto& flag) { return IsOutdated(flag, json, now); }) > 0)
    SaveShopCheckFlag(flags);
  return flags;
}
void ResetShopCheckFlag() {
  Util::RemoveGameFile(SHOP);
}

void SaveScoutCheckFlag(const std::set<records::ScoutCheckFlag>& flags) {
  JSON2Object json = Dated();
  PutRecords(json, "data", flags,
             [](const records::ScoutCheckFlag& flag) { return Record({{"id", flag.Id}}); });
  SaveObject(Folder::GAME, SCOUT, json);
}
std::set<records::ScoutCheckFlag> LoadScoutCheckFlag() {
  const JSON2Object json = LoadObject(Folder::GAME, SCOUT);
  std::set<records::ScoutCheckFlag> flags;
  for (const JSON2Object& one : Records(json, "data")) flags.insert({one.getInt("id")});
  const Date now = Util::JapaneseDate();
  const auto is_over = [&](const records::ScoutCheckFlag& flag) {
    const auto goods = MasterData::Find(&MasterData::mGachaGoods, flag.Id);
    // Two reasons to drop a flag: the goods have ended, or they started after the file was saved
    // and are new again. Goods without an end fall under the second alone.
    return goods && ((goods->end_date && *goods->end_date < now) || IsBefore(json, goods->start_date));
  };
  if (std::erase_if(flags, is_over) > 0) SaveScoutCheckFlag(flags);
  return flags;
}
void ResetScoutCheckFlag() {
  Util::RemoveGameFile(SCOUT);
}

// --- Events ---

void SaveLocalEvent(int schedule_id, const JSON2Object& json) {
  // A file for each schedule, so saving one event leaves the others alone. LoadLocalEvent must
  // build the same name.
  SaveObject(Folder::USER, "event_" + std::to_string(schedule_id), json);
}
JSON2Object LoadLocalEvent(int schedule_id) {
  return LoadObject(Folder::USER, "event_" + std::to_string(schedule_id));
}
std::string BINGO_EVENT_FILE_PATH(int event_id) {
  // Only builds the path; reading and writing are left to the caller.
  return "game/bingo_event_" + std::to_string(event_id);
}

}  // namespace game::LocalSave
