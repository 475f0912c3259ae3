/*
 * Sends requests about friends and reads their replies. A Pick or Send method builds the request
 * and returns a Step; the JSON that comes back goes to the matching Receive method, which fills a
 * list, returns a result code or yields an optional record. The lists share ReadPlayers and the
 * friend actions share ReadResult. Both look at the DBConnect singleton as well as the JSON, so a
 * reply should be read while that object still holds the state of the same request.
 */
#include "game/server/calls/FriendCalls.h"

#include "game/player/SupportUser.h"
#include "game/player/Tutorial.h"
#include "game/server/ReplyLists.h"
#include "game/server/RequestBodies.h"
#include "game/server/SupporterStrength.h"

namespace game {
namespace {

// The ids are copied into the lambda, so the body can be filled after the caller's list is gone.
// Methods for a single player use this too and send an array of one id.
auto ShowIDs(std::vector<std::string> ids) {
  return [=](JSON2Object& body) { body.putJSON2Array("showIDs", WriteTexts(ids)); };
}

// Clearing comes first, so without a reply the caller sees an empty list and not the players of an
// earlier one. date_key names the field whose time goes into cusdt; an empty key leaves cusdt at
// 0.
void ReadPlayers(const JSON2Object& json, std::string_view key, std::string_view date_key,
                 std::vector<DBConnect::FriendData>& list) {
  list.clear();
  if (!DBConnect::Get()->HasReply(json)) return;
  list = ReadList(json, key, [&](const JSON2Object& one) { return DBConnect::FriendData(one, date_key); });
}

// A request that never arrived has no code of the server, and must not pass for a success.
int ReadResult(const JSON2Object& json) {
  const DBConnect& connect = *DBConnect::Get();
  // Either sign of failure is enough. The stored code is then ignored and ARGUMENT_ERROR returned,
  // so that value also covers a lost request.
  const bool failed = !json || connect.m_Status == DBConnect::Status::FAILED;
  return failed ? DBConnect::FRIEND_RESULT::ARGUMENT_ERROR : connect.m_ResultCode;
}

}  // namespace

// --- Lists of players ---

Step DBConnect::PickFriendList() {
  return Call(Prot::Friend_FriendList);
}
Step DBConnect::PickOrderingFriendList() {
  return Call(Prot::Friend_GetOrderingFriendList);
}
Step DBConnect::PickOrderedFriendList() {
  return Call(Prot::Friend_GetOrderedFriendList);
}
Step DBConnect::PickSearchFriendList(std::string showIDs) {
  return Call(Prot::Friend_SearchFriendPickList, ShowIDs({showIDs}));
}
Step DBConnect::PickRecommendedList() {
  return Call(Prot::Friend_GetRecommendFriendPickList);
}

// Returns how many players are marked new, not how many were read: entries with "new" at 1, 0 and
// 2 fill a list of three and return 2. Without a reply the list is empty and the result 0.
int DBConnect::GetFriendListReceive(const JSON2Object& json, List<FriendData>& list) {
  ReadPlayers(json, "friendList", "registdt", list);
  return static_cast<int>(
      std::ranges::count_if(list, [](const FriendData& player) { return player.nwfrapp > 0; }));
}
void DBConnect::GetOrderingFriendListReceive(const JSON2Object& json, List<FriendData>& list) {
  ReadPlayers(json, "orderingList", "orderingdt", list);
}
void DBConnect::GetOrderedFriendListReceive(const JSON2Object& json, List<FriendData>& list) {
  ReadPlayers(json, "orderedList", "ordereddt", list);
}
void DBConnect::GetSearchFriendListReceive(const JSON2Object& json, List<FriendData>& list) {
  ReadPlayers(json, "pickList", "", list);
}
void DBConnect::GetRecommendedListReceive(const JSON2Object& json, List<FriendData>& list) {
  ReadPlayers(json, "pickList", "", list);
}

// The date that differs between lists is chosen by key: the friend list passes "registdt", so
// cusdt holds that field, while search and recommendation pass an empty key and get 0. supPerf is
// worked out from the same entry, but stays 0 while Tutorial::SealFriendSupportPerf holds.
DBConnect::FriendData::FriendData(const JSON2Object& one, std::string_view date_key)
    : showID(one.getString("showID")),
      name(one.getString("name")),
      rnk(one.getInt("rnk")),
      acvids(ReadTitles(one)),
      cdid(one.getInt("cdid")),
      cdlv(one.getInt("cdlv")),
      cdthmnum(one.getInt("cdthmnum")),
      supcdid(one.getInt("supcdid")),
      supcdlv(one.getInt("supcdlv")),
      supcdthmnum(one.getInt("supcdthmnum")),
      supascdid(one.getInt("supascdid")),
      supascdlv(one.getInt("supascdlv")),
      supPerf(Tutorial::SealFriendSupportPerf() ? 0 : SupporterStrength(one)),
      dt(one.getLong("dt")),
      cusdt(date_key.empty() ? 0 : one.getLong(date_key)),
      nwfrapp(one.getInt("new")) {}

// --- Becoming friends and parting ---

Step DBConnect::SendOrderFriends(std::string showIDs) {
  return Call(Prot::Friend_OrderFriends, ShowIDs({showIDs}));
}
Step DBConnect::SendCancelOrderFriends(std::string showIDs) {
  return Call(Prot::Friend_CancelOrderFriends, ShowIDs({showIDs}));
}
Step DBConnect::SendAcceptFriends(List<std::string> showIDs) {
  return Call(Prot::Friend_AcceptFriends, ShowIDs(std::move(showIDs)));
}
Step DBConnect::SendAcceptFriends(std::string showID) {
  return SendAcceptFriends(List<std::string>{showID});
}
Step DBConnect::SendRejectFriends(List<std::string> showIDs) {
  return Call(Prot::Friend_RejectFriends, ShowIDs(std::move(showIDs)));
}
Step DBConnect::SendRejectFriends(std::string showID) {
  return SendRejectFriends(List<std::string>{showID});
}
Step DBConnect::SendRemoveFriends(std::string showIDs) {
  return Call(Prot::Friend_RemoveFriends, ShowIDs({showIDs}));
}

int DBConnect::GetOrderFriendsReceive(const JSON2Object& json) {
  return ReadResult(json);
}
int DBConnect::GetCancelOrderFriendsReceive(const JSON2Object& json) {
  return ReadResult(json);
}
// accepted may be null when the caller needs only the result code. Ids are appended, so what the
// vector already holds is kept.
int DBConnect::GetAcceptFriendsReceive(const JSON2Object& json, List<std::string>* accepted) {
  const JSON2Array ids = json.getJSON2Array("showIDs");
  for (int i = 0; accepted && i < ids.size(); ++i) accepted->push_back(ids.getString(i));
  return ReadResult(json);
}
int DBConnect::GetRejectFriendsReceive(const JSON2Object& json) {
  return ReadResult(json);
}
int DBConnect::GetRemoveFriendsReceive(const JSON2Object& json) {
  return ReadResult(json);
}

// --- One player ---

Step DBConnect::SendFriendPlayingProgress(std::string showID) {
  return Call(Prot::Friend_GetFriendPlayingProgress, Texts{{"showID", showID}});
}
DBConnect::FriendDetail::FriendDetail(const JSON2Object& json)
    : nmlquclcnt(json.getInt("nmlquclcnt")),
      hrdquclcnt(json.getInt("hrdquclcnt")),
      CharaProgress(ReadPairs<CharaStories>(json, "charaStories", "id", "opncnt")),
      prfcdid(json.getInt("prfcdid")),
      prfcdlv(json.getInt("prfcdlv")),
      prfcdthmnum(json.getInt("prfcdthmnum")),
      supcdid(json.getInt("supcdid")),
      supcdlv(json.getInt("supcdlv")),
      supcdthmnum(json.getInt("supcdthmnum")),
      supascdid(json.getInt("supascdid")),
      supascdlv(json.getInt("supascdlv")),
      avid(json.getInt("avid")) {}
auto DBConnect::GetFriendPlayingProgressReceive(const JSON2Object& json) -> std::optional<FriendDetail> {
  return ReadCompleted<FriendDetail>(json);
}

// --- Thanks for having helped ---

Step DBConnect::SendCheckFriendIncentive() {
  return Call(Prot::FriendIncentive_CheckFriendIncentive, Numbers{{"forceReceive", 0}});
}
DBConnect::FriendRewardData::FriendRewardData(const JSON2Object& json)
    : first(json.getInt("first")),
      supcnt(json.getInt("supcnt")),
      rnk(json.getInt("rnk")),
      frpt(json.getInt("frpt")),
      affrpt(json.getInt("affrpt")),
      gifts(ReadList<GiftData>(json, "gifts")) {}
// Two checks stand before the record: "result" has to be 0, and then ReadCompleted decides. A
// result of 1 gives an empty optional even if the rest of the JSON is filled.
auto DBConnect::GetCheckFriendIncentiveReceive(const JSON2Object& json) -> std::optional<FriendRewardData> {
  if (json.getInt("result") != 0) return {};
  return ReadCompleted<FriendRewardData>(json);
}

}  // namespace game
