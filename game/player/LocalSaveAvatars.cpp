// The files of lent costumes. All begin with "date".
//
//   tmpchkavs.dat      "data": [avatar ...]
//   tmpavdecks.dat     "decks": [{"did", "slots": [{"sid", "avid"} ...]} ...], "plavid"
//   tmpavfpdecks.dat   "decks": [{"did", "avids": [{"cid", "avid"} ...]} ...]
//   avfccl.dat         "decks": [{"did", "slots": [card slot ...]} ...], "plav"
//   fpavfccl.dat       "decks": [{"did", "cids": [character ...]} ...]
#include <map>

#include "game/master/MasterData.h"
#include "game/master/data/MNonplayerAvatar.h"
#include "game/master/data/MPlayerAvatar.h"
#include "game/player/BattleDeck.h"
#include "game/player/FreePracticeData.h"
#include "game/player/HomeDecks.h"
#include "game/player/LocalFiles.h"
#include "game/player/LocalSave.h"
#include "game/player/UserData.h"
#include "game/quest/data/MCampaign.h"
#include "game/server/ReplyLists.h"
#include "game/util/Clocks.h"

namespace game::LocalSave {
namespace {

// Moves the costume choices and refusals of UserData, and the set of seen costumes, between memory
// and five JSON files. Tables by deck go through WriteDecks and ReadDecks, which handle the
// nesting, while small callbacks decide which members stay and how one member is written or read.
// Saving filters what goes into the file and leaves the maps in memory whole; loading replaces
// those maps without filtering again. The filters look at the decks as they are at that moment, so
// the decks must be filled before a save. A reset removes the file and does not touch UserData.
constexpr char CHECKED[] = "tmpchkavs.dat", LENT[] = "tmpavdecks.dat",
               LENT_IN_PRACTICE[] = "tmpavfpdecks.dat", CANCELED[] = "avfccl.dat",
               CANCELED_IN_PRACTICE[] = "fpavfccl.dat";

using Choices = UserData::Map<int, int>;  // costumes by card slot or character
using Flags = std::set<int>;

// Without the members that `keeps` refuses, and without decks that are then empty.
template <class Members, class Keeps, class Put>
JSON2Array WriteDecks(const UserData::Map<int, Members>& decks, const char* list, Keeps keeps, Put put) {
  // With decks 1: {10, 11} and 2: {12}, and 12 refused, the result holds one object: did 1 with
  // two members.
  JSON2Array array;
  for (const auto& [id, members] : decks) {
    JSON2Array kept;
    for (const auto& member : members) {
      // The deck id goes along because the filters need to know in which deck to look the member
      // up.
      if (keeps(id, member)) put(kept, member);
    }
    if (kept.size() == 0) continue;
    JSON2Object deck;
    deck.putInt("did", id);
    deck.putJSON2Array(list, kept);
    array.putJSON2Object(deck);
  }
  return array;
}

// The callback gets the whole array and a place in it, not an element, because the lists hold
// objects in some files and plain numbers in others.
template <class Members, class Add>
UserData::Map<int, Members> ReadDecks(const JSON2Object& json, const char* list, Add add) {
  UserData::Map<int, Members> decks;
  for (const JSON2Object& deck : ReadObjects(json, "decks")) {
    const JSON2Array members = deck.getJSON2Array(list);
    // The deck is looked up once for each member. A record with an empty list therefore adds no
    // deck, and two records with the same did fill one deck together.
    for (int k = 0; k < members.size(); ++k) add(decks[deck.getInt("did")], members, k);
  }
  return decks;
}

// The returned function keeps just the pointer, so the key has to outlive it; the callers here
// pass literals. The same holds for AddChoice.
auto PutChoice(const char* key) {
  return [=](JSON2Array& array, const std::pair<int, int>& choice) {
    JSON2Object one;
    one.putInt(key, choice.first);
    one.putInt("avid", choice.second);
    array.putJSON2Object(one);
  };
}
auto AddChoice(const char* key) {
  return [=](Choices& choices, const JSON2Array& array, int place) {
    // An element that yields no object is skipped; otherwise it would be stored as a choice with
    // made-up ids.
    if (const JSON2Object one = array.getJSON2Object(place)) choices.Set(one.getInt(key), one.getInt("avid"));
  };
}
void PutFlag(JSON2Array& array, int member) {
  array.putInt(member);
}
void AddFlag(Flags& flags, const JSON2Array& array, int place) {
  // The flags are a set, so a member that is listed twice in the file counts once.
  flags.insert(array.getInt(place));
}

template <class Slots>
bool Holds(const Slots& slots, int slot_id) {
  // The projection is a pointer to a data member, which works for lists of deck members as well as
  // for lists of pointers to them.
  return std::ranges::find(slots, slot_id, &DeckMember::m_SlotID) != slots.end();
}
bool IsFigure(int slot_id) {
  // Reads the figure deck as it is now, so UserData and its m_SDDeck must exist by the time a save
  // calls this.
  return Holds(UserData::Get()->m_SDDeck->m_CardSlot, slot_id);
}

int CostumeOf(int avatar_id) {
  // The player's table is asked first, so an id found in both tables counts as the player's. An id
  // found in neither gives 0, which IsOver takes as unknown.
  if (const auto row = MasterData::Find(&MasterData::mPlayerAvatar, avatar_id)) return row->sd_id;
  const auto row = MasterData::Find(&MasterData::mNonplayerAvatar, avatar_id);
  return row ? row->sd_id : 0;
}

// Whether the last campaign that lent the costume has ended.
bool IsOver(const records::TempAvatarCheckFlag& flag) {
  const std::shared_ptr<MCampaign>& table = MasterData::Get()->mCampaign;
  const int costume = CostumeOf(flag.Id);
  // Without the table or a known costume nothing can be said about an end, so the flag is kept.
  if (!table || costume < 1) return false;
  const Date now = Util::JapaneseDate();
  bool was_lent = false;
  for (const auto& campaign : table->GetCampaignType(MCampaign::CAMPAIGN_AVATAR_GET)) {
    if (campaign->val1 != costume) continue;
    // One campaign that is open-ended or still running settles it, and its last moment still
    // counts as running. If campaigns for costume 5 end on 1 and on 20 March, the answer on 10
    // March is false because of the second; on 21 March both are past and it is true.
    if (!campaign->loginMaxDate || now <= *campaign->loginMaxDate) return false;
    was_lent = true;
  }
  // Still false when no campaign in the table lends this costume, so a flag without a campaign
  // stays.
  return was_lent;
}

}  // namespace

// --- Lent costumes that the player has seen ---

void SaveTempAvatarCheckFlag(const std::set<records::TempAvatarCheckFlag>& flags) {
  JSON2Array ids;
  for (const records::TempAvatarCheckFlag& flag : flags) ids.putInt(flag.Id);
  JSON2Object json = Dated();
  json.putJSON2Array("data", ids);
  SaveObject(Folder::GAME, CHECKED, json);
}
std::set<records::TempAvatarCheckFlag> LoadTempAvatarCheckFlag() {
  std::set<records::TempAvatarCheckFlag> flags;
  const JSON2Array ids = LoadObject(Folder::GAME, CHECKED).getJSON2Array("data");
  for (int i = 0; i < ids.size(); ++i) flags.insert({ids.getInt(i)});
  // The file is written again only when a flag was dropped, which spares a write on the other
  // loads. The campaign table has to be loaded by then: without it IsOver drops nothing.
  if (std::erase_if(flags, IsOver) > 0) SaveTempAvatarCheckFlag(flags);
  return flags;
}
void ResetTempAvatarCheckFlag() {
  Util::RemoveGameFile(CHECKED);
}

// --- Who wears a lent costume ---

void SaveTempAvatarDeckInfo() {
  const UserData& user = *UserData::Get();
  const auto keeps = [&](int deck_id, const std::pair<int, int>& choice) {
    // The figure deck has an id of its own and is not among the battle decks, so it must be sorted
    // out before the id is turned into an index.
    if (deck_id == SDDeck::DECK_ID) return IsFigure(choice.first);
    // Deck ids count from 1 here, the argument of GetBattleDeck from 0: deck 3 is asked for as 2.
    const std::shared_ptr<BattleDeck> deck = user.GetBattleDeck(deck_id - 1);
    // A deck that is not found keeps its choices, as there is nothing to check them against. In
    // one that is found, the choice for a card that has left the deck is not written.
    return !deck || Holds(deck->m_CardSlot, choice.first);
  };
  JSON2Object json = Dated();
  json.putJSON2Array("decks", WriteDecks(user.m_TempAvatarDeckInfo, "slots", keeps, PutChoice("sid")));
  json.putInt("plavid", user.m_TempEquipPlayerAvatar);
  SaveObject(Folder::GAME, LENT, json);
}
void LoadTempAvatarDeckInfo() {
  const JSON2Object json = LoadObject(Folder::GAME, LENT);
  UserData::Get()->m_TempAvatarDeckInfo = ReadDecks<Choices>(json, "slots", AddChoice("sid"));
  UserData::Get()->m_TempEquipPlayerAvatar = json.getInt("plavid");
}
void ResetTempAvatarDeckInfo() {
  Util::RemoveGameFile(LENT);
}

void SaveTempAvatarFreePracticeDeckInfo() {
  // The copy into a std::map puts the characters in rising order, whatever order Choices has.
  UserData::Map<int, std::map<int, int>> decks;  // by rising character
  for (const auto& [id, choices] : UserData::Get()->m_TempAvatarFreePracticeDeckInfo)
    decks.Set(id, std::map<int, int>(choices.begin(), choices.end()));
  // Nothing is refused here, so WriteDecks drops just the empty decks. The second parameter is
  // generic because a std::map hands out pairs with a constant key.
  const auto keeps = [](int, const auto&) { return true; };
  JSON2Object json = Dated();
  json.putJSON2Array("decks", WriteDecks(decks, "avids", keeps, PutChoice("cid")));
  SaveObject(Folder::GAME, LENT_IN_PRACTICE, json);
}
void LoadTempAvatarFreePracticeDeckInfo() {
  UserData::Get()->m_TempAvatarFreePracticeDeckInfo =
      ReadDecks<Choices>(LoadObject(Folder::GAME, LENT_IN_PRACTICE), "avids", AddChoice("cid"));
}
void ResetTempAvatarFreePracticeDeckInfo() {
  Util::RemoveGameFile(LENT_IN_PRACTICE);
}

// --- Who does not want the costume of a campaign ---

void SaveAvatarForceCancelFlags() {
  const UserData& user = *UserData::Get();
  // Only the figure deck is checked against its slots. In a battle deck a refusal is written even
  // when the card is no longer in it, unlike the choices in SaveTempAvatarDeckInfo.
  const auto keeps = [](int deck_id, int slot_id) { return deck_id != SDDeck::DECK_ID || IsFigure(slot_id); };
  JSON2Object json = Dated();
  json.putJSON2Array("decks", WriteDecks(user.m_ForceCanceledNonplayerAvatars, "slots", keeps, PutFlag));
  json.putInt("plav", user.m_IsForceCanceledPlayerAvatar);
  SaveObject(Folder::GAME, CANCELED, json);
}
void LoadAvatarForceCancelFlags() {
  const JSON2Object json = LoadObject(Folder::GAME, CANCELED);
  UserData::Get()->m_ForceCanceledNonplayerAvatars = ReadDecks<Flags>(json, "slots", AddFlag);
  // The flag was written as 1 or 0, so a file without the key leaves the costume not refused.
  UserData::Get()->m_IsForceCanceledPlayerAvatar = json.getInt("plav") > 0;
}
void ResetAvatarForceCancelFlags() {
  Util::RemoveGameFile(CANCELED);
}

void SaveAvatarForceCancelFlagsInFreePractice() {
  const auto keeps = [](int deck_id, int chara_id) {
    // The practice decks decide what is written, so FreePracticeData must be filled before this
    // save. A deck for which it gives no characters loses its refusals in the file. The list is
    // kept in a local variable so that the search and the end it is compared with belong to the
    // same vector.
    const std::vector<int> characters = FreePracticeData::Get()->GetDeckCharaByDeckID(deck_id);
    return std::ranges::find(characters, chara_id) != characters.end();
  };
  JSON2Object json = Dated();
  json.putJSON2Array("decks", WriteDecks(UserData::Get()->m_ForceCanceledNonplayerAvatarsInFreePractice,
                                         "cids", keeps, PutFlag));
  SaveObject(Folder::GAME, CANCELED_IN_PRACTICE, json);
}
void LoadAvatarForceCancelFlagsInFreePractice() {
  UserData::Get()->m_ForceCanceledNonplayerAvatarsInFreePractice =
      ReadDecks<Flags>(LoadObject(Folder::GAME, CANCELED_IN_PRACTICE), "cids", AddFlag);
}
void ResetAvatarForceCancelFlagsInFreePractice() {
  Util::RemoveGameFile(CANCELED_IN_PRACTICE);
}

}  // namespace game::LocalSave
