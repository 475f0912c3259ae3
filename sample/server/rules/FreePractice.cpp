// Free practice runs by the server's clock. LP are paid at its start and everything is won at its finish.
#include "game/master/data/MNonplayerAvatar.h"
#include "game/practice/data/MFreePracticeItem.h"
#include "game/practice/data/MFreePracticeLv.h"
#include "game/practice/data/MFreePracticeMenu.h"
#include "game/practice/data/MFreePracticeReward.h"
#include "game/practice/data/MPracticeInfo.h"
#include "game/quest/data/MMainQuestBgm.h"
#include "game/util/Kinds.h"
#include "sample/server/Calls.h"
#include "sample/server/Days.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Chance.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Missions.h"
#include "sample/server/rules/Purse.h"

namespace sample {
namespace {

using game::Row;
using Menu = game::MFreePracticeMenu::One;

// Runs one practice at a time for a player. Starting checks the menu and the active deck, takes LP
// and stores the menu, the members and the two times; the status is not stored but worked out from
// these whenever it is needed. Items can bring the end nearer, while cancelling and finishing both
// clear the run through the same helper. Finishing first draws for a great success, then grants,
// teaches and counts for missions, and collects what was won in one Gains that is told last.
constexpr int IDLE = 0, WORKING = 1, ENDED = 2;
constexpr int DECKS = 10, SEATS = 5;
constexpr int PERCENT = 100, PER_MILLE = 1000;
constexpr int SATURDAY = 6, WEEK = 7;
constexpr std::int64_t SECONDS_A_DAY = 86'400;

// --- The calendar ---

std::int64_t CalendarDay(const Turn& turn) {
  // The shift comes before the division, so that the day changes at the calendar's midnight and
  // not at that of the server's clock.
  return (turn.now + CALENDAR_SECONDS) / SECONDS_A_DAY;
}

// Monday 1 to Sunday 7. Days are counted from a Thursday.
int Weekday(const Turn& turn) {
  // Day 0 gives (0 + 3) % 7 + 1 = 4, a Thursday; day 2 gives 6, a Saturday, and day 4 wraps round
  // to 1.
  return static_cast<int>((CalendarDay(turn) + 3) % WEEK) + 1;
}

// At weekends a great success is twice as likely.
int LuckFactor(const Turn& turn) {
  return Weekday(turn) >= SATURDAY ? 2 : 1;
}

Json Campaigns(const Turn& turn) {
  constexpr int GREAT_SUCCESS_RATE_UP = 1;
  if (LuckFactor(turn) == 1) return Json::array();
  // The next Monday is 8 - weekday days ahead: 2 from a Saturday, 1 from a Sunday. Taking the
  // shift off again turns the calendar's midnight back into the server's time.
  const std::int64_t monday =
      (CalendarDay(turn) + WEEK + 1 - Weekday(turn)) * SECONDS_A_DAY - CALENDAR_SECONDS;
  return Json::array(
      {Json{{"type", GREAT_SUCCESS_RATE_UP}, {"enddt", monday}, {"rate", LuckFactor(turn) * PERCENT}}});
}

bool IsInTime(const Turn& turn, const Menu& menu) {
  return menu.IsOffered(game::Date(turn.now + CALENDAR_SECONDS));
}

// A premise is met once that menu has been finished a single time; 0 stands for no premise.
bool IsReached(const Turn& turn, const Menu& menu) {
  return menu.PremiseID == 0 || turn.me.practice.finished.contains(menu.PremiseID);
}

// --- What replies tell ---

int StatusOf(const Turn& turn) {
  const Practice& practice = turn.me.practice;
  // The menu must be looked at first, as the times mean nothing without one. At the very second of
  // the end the practice counts as ended.
  return practice.menu == 0 ? IDLE : turn.now < practice.end ? WORKING : ENDED;
}

void TellTimes(const Turn& turn, Json& reply) {
  const Practice& practice = turn.me.practice;
  reply.update({{"status", StatusOf(turn)},
                {"menuid", practice.menu},
                {"startdt", practice.start},
                {"enddt", practice.end}});
}

Json CharaData(const Turn& turn, int chara) {
  const auto& standings = turn.me.practice.standings;
  // Looked up without operator[], so that merely asking does not leave an empty standing behind
  // for somebody who has not practised.
  const Practice::Standing standing = standings.contains(chara) ? standings.at(chara) : Practice::Standing();
  return {{"id", chara},
          {"lv", standing.level},
          {"exp", standing.exp},
          {"maxlv", turn.tables.practice_levels->GetMaxLevel(chara)}};
}

const bool STATE = AnswerCall(Prot::FreePractice_GetFreePractice, [](Call& call) {
  const Turn turn = call.MyTurn();
  Json menus = Json::array(), charas = Json::array();
  for (const auto& [id, menu] : turn.tables.practice_menus->GetAll()) {
    if (IsInTime(turn, *menu) && IsReached(turn, *menu)) menus.push_back(id);
  }
  // Also those who have never practised: the result shows the last level that was told here.
  for (const auto& [id, level] : turn.tables.practice_levels->GetAll()) {
    // The table has rows for the levels of each character; keeping to level 1 names a character
    // once.
    if (level->Lv == 1) charas.push_back(CharaData(turn, level->CharaID));
  }
  // This assignment replaces the whole reply, so the times have to be added after it.
  call.reply = {{"practiceMenu", menus}, {"charaData", charas}, {"practiceCampaignList", Campaigns(turn)}};
  TellTimes(turn, call.reply);
});

const bool CAMPAIGNS = AnswerCall(Prot::Campaign_GetPracticeCampaignList, [](Call& call) {
  call.reply["practiceCampaignList"] = Campaigns(call.MyTurn());
});

// --- Decks ---

// Refused unless each outfit is the player's own, and each of another member.
std::vector<int> MembersOf(const Turn& turn, const std::vector<int>& deck) {
  std::vector<int> members;
  for (const int id : deck) {
    // 0 is an empty seat. It is left out, so the result can be shorter than the deck, and whoever
    // needs a full deck must compare the size.
    if (id == 0) continue;
    const auto outfit = turn.tables.avatars->Get(id);
    Require(outfit && turn.me.avatars.owned.contains(id), INVALID_INPUT, "not an outfit of the player's");
    // Characters are compared, not outfits: two different outfits of one character are refused as
    // well.
    Require(std::ranges::count(members, outfit->chara_id) == 0, INVALID_INPUT, "somebody sits twice");
    members.push_back(outfit->chara_id);
  }
  return members;
}

const bool DECK_LIST = AnswerCall(Prot::FreePractice_GetFreePracticeDeckList, [](Call& call) {
  const Practice& practice = call.Me().practice;
  Json decks = Json::array();
  for (const auto& [id, outfits] : practice.decks) decks.push_back({{"deckID", id}, {"avatarIDs", outfits}});
  call.reply = {{"acdkid", practice.active_deck}, {"decks", decks}};
});

const bool UPDATE_DECKS = AnswerCall(Prot::FreePractice_UpdateFreePracticeDecks, [](Call& call) {
  const Turn turn = call.MyTurn();
  const int active = call.Number("acdkid");
  Require(active >= 0 && active <= DECKS, INVALID_INPUT, "no such deck");
  // 0 passes the check above but leaves the active deck as it was.
  if (active > 0) turn.me.practice.active_deck = active;
  for (const Json& one : call.request.value("decks", Json::array())) {
    const int id = one.value("deckID", 0);
    const std::vector<int> outfits = one.value("avatarIDs", std::vector<int>());
    Require(id >= 1 && id <= DECKS && outfits.size() == SEATS, INVALID_INPUT, "no such deck");
    // Called for its checks alone. Decks with empty seats may be stored; they are refused when a
    // practice starts.
    MembersOf(turn, outfits);
    turn.me.practice.decks[id] = outfits;
  }
});

// --- From start to finish ---

const bool START = AnswerCall(Prot::FreePractice_StartFreePractice, [](Call& call) {
  const Turn turn = call.MyTurn();
  Practice& practice = turn.me.practice;
  const Row<Menu> menu = turn.tables.practice_menus->Get(call.Number("menuid"));
  Require(StatusOf(turn) == IDLE, INVALID_INPUT, "the last practice is not finished");
  Require(menu && IsReached(turn, *menu), INVALID_INPUT, "not on offer");
  Require(IsInTime(turn, *menu), NOT_ON_SALE, "its time is over");
  // The members are copied into the run, so changing the deck later does not change who is taught.
  // A deck that was not stored yet comes out empty here and fails the next check.
  practice.members = MembersOf(turn, practice.decks[practice.active_deck]);
  Require(practice.members.size() == SEATS, INVALID_INPUT, "a seat is empty");
  PayLp(turn, menu->Stamina);
  practice.menu = menu->ID;
  practice.start = turn.now;
  practice.end = turn.now + menu->RequiredTime;
  TellTimes(turn, call.reply);
});

const bool SHORTEN = AnswerCall(Prot::FreePractice_ReduceTimeFreePractice, [](Call& call) {
  const Turn turn = call.MyTurn();
  Practice& practice = turn.me.practice;
  // A run that has ended passes too; the reply then just tells its times, with no item taken.
  Require(StatusOf(turn) != IDLE, INVALID_INPUT, "nobody practises");
  Gains gains(turn);
  // Time may have run out while the request was on its way: then the items stay in the bag.
  if (StatusOf(turn) == WORKING) {
    for (const auto& [id, count] : call.Items("items")) {
      const auto item = turn.tables.practice_items->GetByItemID(id);
      Require(item && count > 0, INVALID_INPUT, "that saves no time");
      gains.TakeItem(id, count);
      // The end does not fall before now: with 1000 seconds left, two items of 600 would overshoot
      // by 200, so the run ends at once. The product is widened to 64 bits before it is
      // multiplied.
      practice.end = std::max(turn.now, practice.end - std::int64_t{item->SavingTime} * count);
    }
  }
  gains.Tell(call.reply);
  TellTimes(turn, call.reply);
});

// Menu 0 is what makes the status idle again. Decks, standings and finished menus outlive the run.
void Stop(Practice& practice) {
  practice.menu = 0;
  practice.start = practice.end = 0;
  practice.members.clear();
}

const bool CANCEL = AnswerCall(Prot::FreePractice_CancelFreePractice, [](Call& call) {
  // A run that has ended may be cancelled too, and then brings nothing. The LP paid at the start
  // are not given back.
  Require(StatusOf(call.MyTurn()) != IDLE, INVALID_INPUT, "nobody practises");
  Stop(call.Me().practice);
});

// What the bag cannot take waits among the presents.
void Grant(Gains& gains, int kind, int thing, int count) {
  gains.GiveOrKeep(kind, thing, count, "自主練習的成果");
}

// Probabilities are weights against their own sum, which need not be 100. With weights 50, 30 and
// 20, a lot of 60 falls to 10 and then to -20, so the second row wins. Each draw uses the full
// list, so one row can win repeatedly. An empty list has a total of 0 and yields nothing.
std::vector<int> DrawDrops(const Turn& turn, Gains& gains, const Menu& menu, int count) {
  const auto drops = turn.tables.practice_drops->GetRewardList(menu.RewardTable);
  int total = 0;
  for (const auto& drop : drops) total += drop->RewardProbability;
  std::vector<int> won;
  for (int i = 0; i < count && total > 0; ++i) {
    int lot = Chance(total);
    const auto& drop =
        *std::ranges::find_if(drops, [&](const auto& one) { return (lot -= one->RewardProbability) < 0; });
    Grant(gains, drop->RewardType, drop->RewardID, drop->RewardNum);
    won.push_back(drop->ID);
  }
  return won;
}

// Experience is kept within the current level. If levels 1 and 2 need 100 and 150, somebody at
// level 1 with 80 who earns 200 has 280, pays both and stands at level 3 with 30. At the top level
// the rest is dropped.
void Teach(const Turn& turn, Gains& gains, int chara, int exp) {
  const game::MFreePracticeLv& levels = *turn.tables.practice_levels;
  Practice::Standing& standing = turn.me.practice.standings[chara];
  // The old level must be noted before the loop raises it, since the rewards are looked up by the
  // span from old to new.
  const int before = standing.level, top = levels.GetMaxLevel(chara);
  standing.exp += exp;
  while (standing.level < top && standing.exp >= levels.GetNeedExp(chara, standing.level))
    standing.exp -= levels.GetNeedExp(chara, standing.level++);
  if (standing.level >= top) standing.exp = 0;
  for (const auto& reward : levels.GetLevelUpRewardList(chara, before, standing.level))
    Grant(gains, reward->RewardType, reward->RewardID, reward->RewardNum);
  CountForMissions(turn, Task::FreePractice_Lv, standing.level, chara);
}

// Returns the new total, not the gain: 90 known and 30 earned with a maximum of 100 give 100. An
// unknown piece gives 0 and stores nothing.
int LearnPiece(const Turn& turn, int id, int exp) {
  const auto piece = turn.tables.pieces->Get(id);
  if (!piece) return 0;
  int& known = turn.me.pieces[id];
  return known = std::min(known + exp, piece->max_exp);
}

// A great success brings more of everything.
const bool FINISH = AnswerCall(Prot::FreePractice_FinishFreePractice, [](Call& call) {
  const Turn turn = call.MyTurn();
  Practice& practice = turn.me.practice;
  const Row<Menu> menu = turn.tables.practice_menus->Get(practice.menu);
  Require(menu && StatusOf(turn) == ENDED, INVALID_INPUT, "no practice has ended");
  const auto luck = turn.tables.practice_info->GetTopOne();
  // The rate that she saw when she chose holds, too.
  const int factor = std::max(LuckFactor(turn), LuckFactor({turn.tables, turn.me, practice.start}));
  // The probability is in percent: 10 with factor 2 wins on 20 of 100 lots.
  const bool is_great = Chance(PERCENT) < luck->voluntary_probability1 * factor;
  const auto earned = [&](int amount) {
    // The magnification is per mille and fractions are dropped: 5 at 1500 becomes 7.
    return is_great ? amount * luck->voluntary_magnification1 / PER_MILLE : amount;
  };

  Gains gains(turn);
  Grant(gains, game::ItemType::MONEY, 0, earned(menu->Coin));
  AddPlayerExp(turn, earned(menu->PlayerExp));
  Json charas = Json::array();
  for (const int chara : practice.members) {
    Teach(turn, gains, chara, earned(menu->CharaExp));
    // Read after teaching, so that the reply holds the new level.
    charas.push_back(CharaData(turn, chara));
  }
  // Building this reply also draws the drops and teaches the piece, so the gains can be told only
  // afterwards.
  call.reply = {{"eft", is_great ? game::MPracticeInfo::GREAT_SUCCESS : game::MPracticeInfo::SUCCESS},
                {"addexp", earned(menu->PlayerExp)},
                {"rwdmny", earned(menu->Coin)},
                {"bonuses", DrawDrops(turn, gains, *menu, earned(menu->DropNum))},
                {"afbgmexp", LearnPiece(turn, menu->BgmID, earned(menu->BgmExp))},
                {"charaData", charas}};
  for (const int task : {Task::FreePractice_Clear_cnt, Task::FreePractice_Clear_cnt_sum})
    CountForMissions(turn, task, 1, menu->ID);
  // This opens the menus that have this one as their premise. Finishing it again changes nothing
  // in the set.
  practice.finished.insert(menu->ID);
  // Clears the members and the start, both of which were needed above.
  Stop(practice);
  gains.Tell(call.reply);
});

}  // namespace
}  // namespace sample
