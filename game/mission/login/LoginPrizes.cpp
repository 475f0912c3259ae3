/*
 * Works out what the login bonus shows without touching the screen: which prizes a day holds,
 * which bonuses can be shown and in what order, what depends on the hour, and where the card of
 * stamps stands. LoginData::Find joins the rows of a campaign and its day, and SortForShowing then
 * puts the results in order. The clock and the card's places are computed from their own fields
 * and the arguments alone.
 */
#include "game/mission/login/LoginPrizes.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"

namespace game {
namespace {

using Type = LoginBonusInfo::Type;
using Prize = MLoginBonusPrize;

// Also the list of types that can be shown at all: Find turns away a campaign whose type is not in
// it.
constexpr int SHOWING_ORDER[] = {Prize::TYPE_ANIV,     Prize::TYPE_RELEASE, Prize::TYPE_STARTDASH,
                                 Prize::TYPE_BIRTHDAY, Prize::TYPE_EVENT,   Prize::TYPE_COMEBACK,
                                 Prize::TYPE_DAILY};

constexpr int DAYS_BEFORE_TODAY = 2;
constexpr float AUTOSCROLL_SPEED = 0.1f;  // seconds a day

float EndMargin(int days) {
  return 1 / (20.0f * static_cast<float>(days));
}

}  // namespace

// --- Prizes ---

LoginBonusInfo CreateLBInfo(int day, const Prize::One& prize) {
  // The first kind that is filled wins: a prize with both money and a card stands as money. If
  // none is, the type stays MONEY.
  if (prize.money > 0) return {day, prize.money, 0, Type::MONEY};
  if (prize.dia > 0) return {day, prize.dia, 0, Type::DIA};
  if (prize.item_id > 0) return {day, prize.item_num, prize.item_id, Type::ITEM};
  if (prize.card_id > 0) return {day, 1, prize.card_id, Type::CARD};
  if (prize.avatar_id > 0) return {day, 1, prize.avatar_id, Type::AVATAR};
  return {day, prize.item_num};
}

std::vector<LoginBonusInfo> CreateLBInfoList(int day, const Prize::One& prize) {
  std::vector<LoginBonusInfo> list = {
      {day, prize.money, 0, Type::MONEY},
      {day, prize.dia, 0, Type::DIA},
      {day, prize.item_num, prize.item_id, Type::ITEM},
      {day, prize.item_num2, prize.item_id2, Type::ITEM},
      {day, prize.item_num3, prize.item_id3, Type::ITEM},
      {day, 1, prize.card_id, Type::CARD},
      {day, 1, prize.avatar_id, Type::AVATAR},
  };
  std::erase_if(list, [](const LoginBonusInfo& one) {
    // Cards and avatars are listed with number 1 even when there are none, so only their id tells.
    // The comparison needs ITEM, CARD and AVATAR to stay behind MONEY and DIA in the enum.
    return one.num < 1 || (one.type >= Type::ITEM && one.item_id < 1);
  });
  return list;
}

// --- Bonuses ---

std::optional<LoginData> LoginData::Find(const MLoginBonus& campaigns, const Prize& prizes, int id, int day) {
  const Row<MLoginBonus::One> campaign = campaigns.Get(id);
  // Brings the day into the present round: with a loop of 7, day 7 stays 7 and day 8 becomes 1.
  // Days below 1 are left alone and find no prize.
  if (campaign && campaign->loop > 0 && day > 0) day = (day - 1) % campaign->loop + 1;
  const Row<Prize::One> prize = day > 0 ? prizes.ItemOne(id, day) : nullptr;
  if (campaign && prize && std::ranges::count(SHOWING_ORDER, campaign->type) > 0)
    return LoginData{campaign, prize, day};
  LogWarning("The tables cannot show day {0} of login bonus {1}", day, id);
  return std::nullopt;
}

void SortForShowing(std::vector<LoginData>& bonuses) {
  // The key is the place in SHOWING_ORDER; bonuses of one type keep the order they came in.
  std::ranges::stable_sort(
      bonuses, {}, [](const LoginData& one) { return std::ranges::find(SHOWING_ORDER, one.campaign->type); });
}

// --- The clock ---

int LoginClock::GetVoiceTimeType(int voice_type) const {
  if (voice_type != 0) return voice_type;
  // Hour 4 is still NIGHT, 5 begins MORNING, 11 NOON and 18 NIGHT.
  if (now.Hour() < HOUR_MORNING || now.Hour() >= HOUR_NIGHT) return NIGHT;
  return now.Hour() < HOUR_NOON ? MORNING : NOON;
}

// A number that ends in 0 names a place at any hour.
std::pair<int, int> LoginClock::StoryBgImages(int id) const {
  constexpr int BY_NIGHT = 20;
  if (id % 10 != 0) return {id, id + BY_NIGHT};
  // Drops the last two digits: 1020 becomes 1000, giving 1020 and 1000 at night or 1000 and 1020
  // by day. A number such as 1015 skips this and comes first at any hour, with 1035 as its
  // substitute.
  const int byDay = id / 100 * 100;
  return GetVoiceTimeType(0) == NIGHT ? std::pair(byDay + BY_NIGHT, byDay)
                                      : std::pair(byDay, byDay + BY_NIGHT);
}

bool LoginClock::GoesOnTomorrow(const std::optional<Date>& end) const {
  // Shifted so that the calendar day matches the game's day; the end of that day is then shifted
  // back to compare it with the real end date.
  Date shifted = now + Date::PASS_TIMEZONE;
  return !end || *end > shifted.EndDay() - Date::PASS_TIMEZONE;
}

// --- The card of stamps ---

float StampCardPlaces::Of(int today) const {
  if (!Scrolls()) return 1;
  // Of 10 days 3 are out of view, so on day 3 the card stands at 1/3, on day 5 at 1, and on day 1
  // it is held at 0.
  return std::clamp(static_cast<float>(today - DAYS_BEFORE_TODAY) / static_cast<float>(days - SHOWITEMNUM),
                    0.0f, 1.0f);
}

float StampCardPlaces::SecondsFromEnd(int today) const {
  const int hidden = std::max(0, days - SHOWITEMNUM);
  // For 10 days and day 3, 2 of the 3 hidden days have to pass, which takes 0.2 seconds.
  return static_cast<float>(hidden - std::clamp(today - DAYS_BEFORE_TODAY, 0, hidden)) * AUTOSCROLL_SPEED;
}

float StampCardPlaces::Moved(float position, int step) const {
  constexpr float DECIMALS = 10000;
  if (Scrolls()) position += static_cast<float>(step) / static_cast<float>(days - SHOWITEMNUM);
  position = std::trunc(std::clamp(position, 0.0f, 1.0f) * DECIMALS) / DECIMALS;
  // With 30 days a step is about 0.0434 and the catch reaches 0.0333, so one step away from an end
  // is not pulled back.
  const float near = 1 / static_cast<float>(days);
  return position < near ? 0 : position > 1 - near ? 1 : position;
}

bool StampCardPlaces::IsAtStart(float position) const {
  return position <= EndMargin(days);
}
bool StampCardPlaces::IsAtEnd(float position) const {
  return position >= 1 - EndMargin(days);
}

}  // namespace game
