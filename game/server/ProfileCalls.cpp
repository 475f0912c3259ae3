/*
 * Sends the names and card slots that the player has chosen, and reads the player's progress from
 * a reply. The setters put their arguments straight into small bodies. GetPlayingProgressReceive
 * makes a MyProfileData only when the call has completed.
 */
#include "game/server/calls/ProfileCalls.h"

#include "game/server/ReplyLists.h"
#include "game/server/RequestBodies.h"

namespace game {

Step DBConnect::SendPlayerName(std::string Name) {
  return Call(Prot::Account_SetUserName, Texts{{"name", Name}});
}
Step DBConnect::SendHeroineName(std::string FamilyName, std::string FirstName) {
  return Call(Prot::Account_SetHeroineName, Texts{{"familyName", FamilyName}, {"givenName", FirstName}});
}

// --- The cards that others see ---

Step DBConnect::SendFavoriteCardSlotID(int SlotID) {
  return Call(Prot::Account_SetProfileCard, Numbers{{"slid", SlotID}});
}
Step DBConnect::SendSupportCardSlotID(int SlotID) {
  return Call(Prot::Account_SetSupportCard, Numbers{{"slid", SlotID}});
}
// The key here is aslid, while the two calls above send their slot as slid.
Step DBConnect::SendSupportAssistCardSlotID(int SlotID) {
  return Call(Prot::Account_SetSupportAssistCard, Numbers{{"aslid", SlotID}});
}

// --- How far the player has come ---

Step DBConnect::PickPlayingProgress() {
  return Call(Prot::Account_GetPlayingProgress);
}
// Stories maps the id of each charaStories entry to its opncnt. If an id comes twice, the later
// entry replaces the earlier one.
DBConnect::MyProfileData::MyProfileData(const JSON2Object& json)
    : nmlquclcnt(json.getInt("nmlquclcnt")),
      hrdquclcnt(json.getInt("hrdquclcnt")),
      Stories(ReadMap(json, "charaStories", "id", "opncnt")),
      prfcdslid(json.getInt("prfcdslid")),
      supcdslid(json.getInt("supcdslid")),
      supascdslid(json.getInt("supascdslid")),
      acvid(json.getInt("acvid")) {}
auto DBConnect::GetPlayingProgressReceive(const JSON2Object& json) -> std::optional<MyProfileData> {
  return ReadCompleted<MyProfileData>(json);
}

}  // namespace game
