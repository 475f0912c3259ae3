// Login bonuses, and what the home screen remembers from one login to the next.
#pragma once

#include <cstdint>
#include <string>

#include "engine/base/OrderedMap.h"

namespace game::records {

// One that waits to be shown.
struct LoginBonus {
  int loginbonus_id = 0;
  int day = 0;
  bool isNew = false;  // granted by this login
};

// The file login.dat.
struct Login_ {
  struct One {
    int day = 0;
    int hour = 0;
    bool get = false;
    std::string get_time;
    int loop = 0;
  };

  int total = 0;
  std::string update_time;
  int pre_chara_id = 0;
  std::string pre_login_date;
  bool is_disp_monthly_recom = false;
  int last_bthday_year = 0;
  engine::OrderedMap<int, One> dict;  // by login bonus

  void Clear();  // the total, the time and the bonuses
  void set(int id, int day) { SetReceived(id, day, false); }
  void SetReceived(int id, int day, bool get);
  void SetHour(int id, int day, int hour);
  void Set(int id, int day, std::string get_time, int loop);
  void setGetFlag(int id, bool get);  // of a bonus that is there
};

struct NewsSave {
  std::int64_t time = 0;
  bool pushFlag = false;
  void Init() { *this = {}; }
};
struct MyPageSave {
  int ArbeitOpen = 0;
  void Init() { *this = {}; }
};
struct AutoSave {
  int isAuto = 0;
  void Init() { *this = {}; }
};

// The banner of the home screen that was tapped, for the screen that it opens.
struct MyPageBannerMove {
  int type = 0;
  int MypageBannerId = -1;
  bool isBigBanner = false;
  void Init() { *this = {}; }
};

}  // namespace game::records
