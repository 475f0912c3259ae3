// What the login bonus shows, and when: prizes, the order of the bonuses, and what goes by the clock.
#pragma once

#include <optional>
#include <vector>

#include "game/mission/data/MLoginBonus.h"
#include "game/mission/data/MLoginBonusPrize.h"

namespace game {

struct LoginBonusInfo {
  enum class Type { MONEY = 0, DIA = 1, ITEM = 2, CARD = 3, AVATAR = 4 };
  int day = 0;
  int num = 0;
  int item_id = 0;  // of an item, a card or a costume
  Type type = Type::MONEY;
  bool operator==(const LoginBonusInfo&) const = default;
};

LoginBonusInfo CreateLBInfo(int day, const MLoginBonusPrize::One& prize);  // the one that stands for the day
std::vector<LoginBonusInfo> CreateLBInfoList(int day, const MLoginBonusPrize::One& prize);  // all of them

// A bonus that waits to be shown.
struct LoginData {
  Row<MLoginBonus::One> campaign;
  Row<MLoginBonusPrize::One> prize;  // of the day
  int day = 0;                       // from 1, within the present round

  // None when the tables cannot show it.
  static std::optional<LoginData> Find(const MLoginBonus& campaigns, const MLoginBonusPrize& prizes, int id,
                                       int day);
};

void SortForShowing(std::vector<LoginData>& bonuses);

struct LoginClock {
  enum VoiceType { MORNING = 5, NOON = 6, NIGHT = 7, SP = 8, BIRTHDAY = 34, ANIV1 = 79, ANIV2 = 80 };
  static constexpr int HOUR_MORNING = 5, HOUR_NOON = 11, HOUR_NIGHT = 18;

  Date now;  // by the calendar clock

  int GetVoiceTimeType(int voice_type) const;                 // 0 asks for that of the hour
  std::pair<int, int> StoryBgImages(int id) const;            // that of the hour, and the other one
  bool GoesOnTomorrow(const std::optional<Date>& end) const;  // the game's day begins at five
};

// Where a card of stamps stands, from 0 (its first day on the left) to 1 (its last day on the right).
struct StampCardPlaces {
  static constexpr int SHOWITEMNUM = 7;  // days in view

  int days = 0;

  bool Scrolls() const { return days > SHOWITEMNUM; }
  bool HidesAtItsEnd(int today) const { return Scrolls() && today < days - (SHOWITEMNUM - 2); }
  float Of(int today) const;                    // with a few days before it in view
  float SecondsFromEnd(int today) const;        // that the card takes to get there
  float Moved(float position, int step) const;  // by so many days; near an end it goes all the way
  bool IsAtStart(float position) const;
  bool IsAtEnd(float position) const;
};

}  // namespace game
