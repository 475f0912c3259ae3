/*
 * Requests missions, their rewards and the player's titles, and reads the replies. Requests go out
 * through Call; the JSON is later given to a Receive method, which refills the caller's list or
 * returns an optional MissionReceive. The seals in Tutorial change both directions: one decides in
 * which form chosen titles are sent, another whether event point rewards are read. CountCleared
 * works apart from this, on the mission updates that a CommonConnect already holds.
 */
#include "game/server/calls/MissionCalls.h"

#include "game/player/Tutorial.h"
#include "game/server/ReplyLists.h"
#include "game/server/RequestBodies.h"

namespace game {
namespace {

// An empty list stands for all when the flag is set.
auto ClearNewList(std::vector<int> titles, int is_all) {
  return [=](JSON2Object& body) {
    body.putJSON2Array("achievementClearNewList", WriteNumbers(titles));
    body.putInt("isAll", is_all);
  };
}

}  // namespace

// --- Missions ---

Step DBConnect::PickMissionList(int type) {
  return Call(Prot::Mission_MissionList, Numbers{{"type", type}});
}
// The ids are sent whether or not isAll is set; the flag itself goes out as 1 or 0.
Step DBConnect::SendMissionRewards(List<int> Rewardlist, bool isAll) {
  return Call(Prot::Mission_ReceiveRewards, [=](JSON2Object& body) {
    body.putJSON2Array("missionIDs", WriteNumbers(Rewardlist));
    Numbers{{"isAll", isAll}, {"noReceivedFlag", 0}}(body);
  });
}

DBConnect::Mission::Mission(const JSON2Object& one)
    : miid(one.getInt("miid")),
      type(one.getInt("type")),
      prg(one.getInt("prg")),
      stat(one.getInt("stat")),
      rest(one.getInt("rest")) {}
// The list is emptied even when there is no reply, so missions from an earlier call do not linger
// in it.
void DBConnect::GetMissionListReceive(const JSON2Object& json, List<Mission>& list) {
  list.clear();
  if (Get()->HasReply(json)) list = ReadList<Mission>(json, "missionList");
}

DBConnect::MissionReceive::MissionReceive(const JSON2Object& json)
    : Received(ReadNumbers(json, "receivedMissionIDs")),
      Unreceive(ReadNumbers(json, "unreceivedMissionIDs")),
      mny(json.getInt("mny")),
      fgem(json.getInt("fgem")),
      frpt(json.getInt("frpt")),
      stsc(json.getInt("stsc")),
      stscu(json.getLong("stscu")),
      Gifts(ReadList<Gift>(json, "gifts")),
      Items(ReadPairs<Item>(json, "items", "id", "qty")),
      TotalList(ReadList<TotalItem>(json, "itemaddups")),
      AchievementIDs(ReadNumbers(json, "achievementIDs")),
      musicIDs(ReadNumbers(json, "musicIDs")),
      Storys(ReadPairs<std::pair<int, int>>(json, "unlockedStories", "type", "id")),
      missionList(ReadList<Mission>(json, "missionList")),
      missionCount(json.getInt("missionCount")),
      avatarIDs(ReadNumbers(json, "avatarIDs")) {
  // While the bingo event is sealed the field is not read, and EvtPtRwdIds keeps its default
  // value.
  if (!Tutorial::SealBingoEvent()) EvtPtRwdIds = ReadNumbers(json, "evtptrwdids");
}
auto DBConnect::GetMissionRewardsReceive(const JSON2Object& json) -> std::optional<MissionReceive> {
  return ReadCompleted<MissionReceive>(json);
}

// Only a stat of exactly 1 counts: missions with stat 1, 0, 2 and 1 give 2.
int DBConnect::CommonConnect::CountCleared() const {
  const auto is_cleared = [](const MissionUpdates& mission) { return mission.stat == 1; };
  return static_cast<int>(std::ranges::count_if(m_Missions, is_cleared));
}

// --- Titles ---

Step DBConnect::GetAchievementList() {
  return Call(Prot::Achievement_List);
}
Step DBConnect::SetAchievement(List<int> achievementIDs, List<int> clearNew) {
  return Call(Prot::Achievement_Set, [=](JSON2Object& body) {
    // The seal switches between two body forms. Sealed, only the first title is sent, under
    // "achievementID", and 0 stands for none. Otherwise the keys are numbered from 1: titles 7 and
    // 9 become achievementID1 = 7 and achievementID2 = 9, and an empty list writes no title key.
    if (Tutorial::SealMultipleAchievement()) {
      body.putInt("achievementID", achievementIDs.empty() ? 0 : achievementIDs[0]);
    } else {
      int place = 0;
      for (const int id : achievementIDs) body.putInt(Format("achievementID{0}", ++place), id);
    }
    body.putJSON2Array("achievementClearNewList", WriteNumbers(clearNew));
  });
}
Step DBConnect::ClearAchievementNewFlag(List<int> clearNew) {
  return Call(Prot::Achievement_ClearNewFlag, ClearNewList(std::move(clearNew), 0));
}
Step DBConnect::ClearAllAchievementNewFlag() {
  return Call(Prot::Achievement_ClearNewFlag, ClearNewList({}, 1));
}

DBConnect::AchievementData::AchievementData(const JSON2Object& one)
    : acvid(one.getInt("acvid")),
      isGet(one.getInt("isGet") > 0),
      isNew(one.getInt("isNew") > 0),
      progress(one.getInt("progress")) {}
// Returns the number of titles flagged as new, not the size of the list: isNew values of 1, 0 and
// 1 give 2. Without a reply the list ends up empty and the result is 0.
int DBConnect::GetAchievementListReceive(const JSON2Object& json, List<AchievementData>& list) {
  list.clear();
  if (Get()->HasReply(json)) list = ReadList<AchievementData>(json, "achievementList");
  return static_cast<int>(std::ranges::count(list, true, &AchievementData::isNew));
}

}  // namespace game
