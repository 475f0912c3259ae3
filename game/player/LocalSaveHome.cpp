// What the home screen remembers. Times are written out; the year 0000 stands for one that never came.
//
//   login.dat         "version", "login_arr": [{"login_id", "day", "get", "loop"} ...], "total", "time",
//                     "pre_chara_id", "pre_date", "last_bthday_year"
//   game_news.dat     "version", "pushFlag", "time"
//   my_page.dat       "idxMyPgImg"
//   lcbg.dat          "date", "flag"
#include "game/master/MasterData.h"
#include "game/mission/data/MLoginBonus.h"
#include "game/player/LocalFiles.h"
#include "game/player/LocalSave.h"
#include "game/player/UserData.h"

namespace game::LocalSave {
namespace {

// Saves and loads the login bonuses, the news mark, the chosen page picture and the lucky bag
// badge, and passes two JSON objects through as the callers made them. The login record takes the
// most care: SaveLogin also tidies the record in memory, and LoadLogin falls back on the table of
// bonuses when the file gives none. So the master data should be loaded before the login record.
constexpr char LOGIN[] = "login.dat", NEWS[] = "game/game_news.dat", MY_PAGE[] = "my_page.dat",
               LUCKY_BAG[] = "lcbg.dat", USER_DATA[] = "local_userdata", BUTTONS[] = "local_btn_state";
constexpr char NEVER[] = "0000/00/00 00:00:00";

// Gives each bonus of the table day 0 and a time that never came. Without the table the record
// stays as it is.
void AddAllBonuses(records::Login_& login) {
  if (const std::shared_ptr<MLoginBonus> bonuses = MasterData::Get()->mLoginBonus) {
    for (const auto& [id, bonus] : bonuses->GetAll()) login.Set(id, 0, NEVER, bonus->loop);
  }
}

}  // namespace

void SaveLogin() {
  records::Login_& login = UserData::Get()->login;
  // This changes the record in memory, not just the file. The flag itself is not stored: the key
  // "get" below holds the time, not this flag.
  login.dict.ForEach([](int, records::Login_::One& bonus) { bonus.get = false; });
  if (login.update_time.empty()) login.update_time = NEVER;
  JSON2Object json = Versioned(1);
  PutRecords(json, "login_arr", login.dict, [](const auto& bonus) {
    JSON2Object one = Record({{"login_id", bonus.first}, {"day", bonus.second.day}});
    one.putString("get", bonus.second.get_time);
    one.putInt("loop", bonus.second.loop);
    return one;
  });
  json.putInt("total", login.total);
  json.putString("time", login.update_time);
  json.putInt("pre_chara_id", login.pre_chara_id);
  // Here the placeholder goes into the file alone, while an empty update_time was replaced in
  // memory as well.
  json.putString("pre_date", login.pre_login_date.empty() ? NEVER : login.pre_login_date);
  json.putInt("last_bthday_year", login.last_bthday_year);
  SaveObject(Folder::USER, LOGIN, json);
}

bool LoadLogin() {
  records::Login_& login = UserData::Get()->login;
  const JSON2Object json = LoadObject(Folder::USER, LOGIN);
  // Without a file the total and the update time are left as they are; false tells the caller that
  // no saved bonuses were found.
  if (!json) {
    AddAllBonuses(login);
    login.pre_login_date = NEVER;
    login.last_bthday_year = 0;
    return false;
  }
  for (const JSON2Object& one : Records(json, "login_arr")) {
    login.Set(one.getInt("login_id"), one.getInt("day"), one.getString("get"), one.getInt("loop"));
  }
  login.total = json.getInt("total");
  // With a total of 0 no login has been counted, so a time in the file is not believed.
  login.update_time = login.total == 0 ? NEVER : json.getString("time");
  // Has to be worked out before the next line fills an empty record from the table; afterwards it
  // could no longer be seen that the file had given no bonuses.
  const bool is_known = json.getJSON2Array("login_arr").size() > 0 && !login.dict.IsEmpty();
  if (login.dict.IsEmpty()) AddAllBonuses(login);
  login.pre_chara_id = json.getInt("pre_chara_id");
  login.pre_login_date = json.getString("pre_date");
  if (login.pre_login_date.empty()) login.pre_login_date = NEVER;
  login.last_bthday_year = json.getInt("last_bthday_year");
  return is_known;
}

void SaveNews() {
  const records::NewsSave& news = UserData::Get()->NewsSave_;
  JSON2Object json = Versioned(1);
  json.putInt("pushFlag", news.pushFlag);
  json.putLong("time", news.time);
  SaveObject(Folder::GAME, NEWS, json);
}

void MyPageSave(int index) {
  SaveObject(Folder::GAME, MY_PAGE, Record({{"idxMyPgImg", index}}));
}
int MyPageLoad() {
  // Without a file this gives 0, which can't be told apart from a saved index of 0.
  return LoadObject(Folder::GAME, MY_PAGE).getInt("idxMyPgImg");
}

void SaveLuckyBagBadgeFlag(bool flag) {
  JSON2Object json = Dated();
  json.putInt("flag", flag);
  SaveObject(Folder::GAME, LUCKY_BAG, json);
}
void LoadLuckyBagBadgeFlag(bool& flag) {
  // Without a file the caller's value stays, so it must be set before the call.
  if (const JSON2Object json = LoadObject(Folder::GAME, LUCKY_BAG)) flag = json.getInt("flag") > 0;
}

void SaveLocalUserData(const JSON2Object& json) {
  // The object is written as given, with neither version nor date added, so its format is the
  // caller's concern.
  SaveObject(Folder::USER, USER_DATA, json);
}
JSON2Object LoadLocalUserData() {
  return LoadObject(Folder::USER, USER_DATA);
}
void SaveLocalBtnState(const JSON2Object& json) {
  SaveObject(Folder::USER, BUTTONS, json);
}
JSON2Object LoadLocalBtnState() {
  return LoadObject(Folder::USER, BUTTONS);
}

}  // namespace game::LocalSave
