/*
 * Builds the requests for event rankings, bingo sheets and prize boxes, and reads the ranking
 * reply into typed records. A request method pairs an entry of Prot with the numbers for the body,
 * passes them to Call and returns the resulting Step. The ranking JSON is read apart from the
 * request, by GetEventRankingListOne, which builds a One for each entry of rankingList. No state
 * is kept here between calls.
 */
#include "game/server/calls/EventCalls.h"

#include "game/server/ReplyLists.h"
#include "game/server/RequestBodies.h"

namespace game {
namespace {

// Both bingo requests that name a sheet go through here, so a spin and the move to the next sheet
// agree on the channel for the same flag.
int SheetChannel(bool is_rare) {
  return is_rare ? DBConnect::BingoSheetChannel::RARE : DBConnect::BingoSheetChannel::NORMAL;
}

}  // namespace

// --- Rankings ---

Step DBConnect::GetEventPointRewardList() {
  return Call(Prot::Event_GetEventPointRewardList);
}
Step DBConnect::GetEventRankingList(int openid, int pivot, int plc, int ssn) {
  return Call(Prot::Event_GetEventRankingList,
              Numbers{{"openid", openid}, {"pivot", pivot}, {"plc", plc}, {"ssn", ssn}});
}
Step DBConnect::CheckEventRankingReward() {
  return Call(Prot::Event_CheckEventRankingReward);
}
Step DBConnect::GetEventMyRanking(int open_id) {
  return Call(Prot::Event_GetEventMyRanking, Numbers{{"openid", open_id}});
}
Step DBConnect::GetEventMySeasonPoint(int open_id) {
  return Call(Prot::Event_GetEventMySeasonPoint, Numbers{{"openid", open_id}});
}
Step DBConnect::GetEventTotalPoint(int open_id) {
  return Call(Prot::Event_GetEventTotalPoint, Numbers{{"openid", open_id}});
}
Step DBConnect::GetEventRewardChoice(int open_id) {
  return Call(Prot::Event_GetEventRewardChoice, Numbers{{"openid", open_id}});
}
Step DBConnect::SetEventRewardChoice(int open_id, int choice_id) {
  return Call(Prot::Event_SetEventRewardChoice, Numbers{{"openid", open_id}, {"choiceid", choice_id}});
}

// Only an exact 1 marks the entry as self, whereas exist and fix in the enclosing record accept
// any positive number: a 2 is false here and true there.
DBConnect::GetEventRankingListOne::One::One(const JSON2Object& one)
    : plc(one.getInt("plc")),
      pt(one.getInt("pt")),
      name(one.getString("name")),
      rnk(one.getInt("rnk")),
      cdid(one.getInt("cdid")),
      cdthmnum(one.getInt("cdthmnum")),
      self(one.getInt("self") == 1) {}

// The time zone offset is added while dt is built, so a user of dt must not add it again.
DBConnect::GetEventRankingListOne::GetEventRankingListOne(const JSON2Object& json)
    : exist(json.getInt("exist") > 0),
      fix(json.getInt("fix") > 0),
      dt(Date(json.getLong("dt")) + Date::JAPANESE_TIMEZONE),
      rankingList(ReadList<One>(json, "rankingList")) {}

// --- Bingo. What has been spun is never asked for twice ---

Step DBConnect::GetBingoSheetState(int open_id) {
  return Call(Prot::Event_GetBingoSheetState, Numbers{{"openid", open_id}});
}
// Two independent flags become two channel numbers: isRare picks the sheet and isAutoMode the
// mode. As in GoToNextBingoSheet, Call gets a further argument of 1, which the other requests here
// leave out.
Step DBConnect::SpinRoulette(int open_id, bool isRare, bool isAutoMode) {
  const int mode = isAutoMode ? BingoModeChannel::AUTO : BingoModeChannel::NORMAL;
  return Call(Prot::Event_SpinRoulette,
              Numbers{{"openid", open_id}, {"sheetchannel", SheetChannel(isRare)}, {"mode", mode}}, 1);
}
Step DBConnect::GoToNextBingoSheet(int open_id, bool isRare) {
  return Call(Prot::Event_GoToNextBingoSheet,
              Numbers{{"openid", open_id}, {"sheetchannel", SheetChannel(isRare)}}, 1);
}

// --- Boxes of prizes ---

Step DBConnect::BoxGacha(int open_id, int runCount) {
  return Call(Prot::Event_BoxGacha, Numbers{{"openid", open_id}, {"runcount", runCount}});
}
Step DBConnect::GetBoxGachaSheetItem(int open_id) {
  return Call(Prot::Event_GetBoxGachaSheetItem, Numbers{{"openid", open_id}});
}
Step DBConnect::GoToNextBoxGachaSheetItem(int open_id) {
  return Call(Prot::Event_GoToNextBoxGachaSheetItem, Numbers{{"openid", open_id}});
}

}  // namespace game
