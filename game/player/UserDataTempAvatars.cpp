/*
 * Remembers how lent costumes are used: which ones the player has seen, who wears one in a deck or
 * a free practice deck, and who refuses one. Setters change only the members in memory, so the
 * matching Save method must follow for a change to last, while the resets and
 * UpdateTempAvatarCheckFlag save by themselves. Whether a costume is still lent is not stored with
 * the deck but asked from IsTempGettingAvatar at each reading, so an ended loan needs no tidying
 * up there.
 */
#include "game/master/MasterData.h"
#include "game/player/FreePracticeData.h"
#include "game/player/LocalSave.h"
#include "game/player/UserData.h"

namespace game {
namespace {

// Works for both kinds of deck: the member is a slot in normal decks and a character in free
// practice. Setting a flag twice changes nothing.
template <class Sets>
void SetFlag(Sets& decks, int deck_id, int member, bool flag) {
  if (flag) {
    decks[deck_id].insert(member);
  } else if (std::set<int>* members = decks.Find(deck_id)) {
    members->erase(member);
  }
}

template <class Sets>
bool IsFlagSet(const Sets& decks, int deck_id, int member) {
  const std::set<int>* members = decks.Find(deck_id);
  return members && members->contains(member);
}

}  // namespace

// False both for a costume that is not there and for one owned for good.
bool UserData::IsTempGettingAvatar(int avatar_id) const {
  const PlayerAvatar* avatar = FindAvatar(avatar_id);
  return avatar && avatar->m_IsTemp;
}

// --- Lent costumes that the player has seen ---

void UserData::LoadTempAvatarCheckFlag() {
  m_TempAvatarChectFlagSet = LocalSave::LoadTempAvatarCheckFlag();
}
void UserData::SaveTempAvatarCheckFlag() const {
  LocalSave::SaveTempAvatarCheckFlag(m_TempAvatarChectFlagSet);
}
void UserData::AddTempAvatarCheckFlag(const TempAvatarCheckFlag& flag) {
  m_TempAvatarChectFlagSet.insert(flag);
}
bool UserData::ContainsTempAvatarCheckFlag(const TempAvatarCheckFlag& flag) const {
  return m_TempAvatarChectFlagSet.contains(flag);
}
void UserData::UpdateTempAvatarCheckFlag() {
  const auto is_owned = [&](const TempAvatarCheckFlag& flag) {
    // A flag goes only once the costume is owned for good. One that is still lent, or not there at
    // all, keeps its flag.
    return IsHaveAvatar(flag.Id) && !IsTempGettingAvatar(flag.Id);
  };
  // Writes only if something was removed, so calling this often costs no needless saves.
  if (std::erase_if(m_TempAvatarChectFlagSet, is_owned) > 0) SaveTempAvatarCheckFlag();
}

// --- Who wears a lent costume ---

void UserData::SetTempAvatarInDeck(int deck_id, int slot_id, int avatar_id) {
  // An avatar_id of 0 or less takes the costume off the slot, without making an entry for a deck
  // that has none.
  if (avatar_id > 0) {
    m_TempAvatarDeckInfo[deck_id].Set(slot_id, avatar_id);
  } else if (Map<int, int>* avatars = m_TempAvatarDeckInfo.Find(deck_id)) {
    avatars->Remove(slot_id);
  }
}
int UserData::GetTempAvatarInDeck(int deck_id, int slot_id, bool includeExpired) const {
  const Map<int, int>* avatars = m_TempAvatarDeckInfo.Find(deck_id);
  const int avatar_id = avatars ? avatars->Get(slot_id) : 0;
  // The condition covers both sides of the "or". If slot 2 holds costume 501 and its loan has
  // ended, the answer is 501 with includeExpired and 0 without; the stored entry stays as it is.
  return includeExpired || IsTempGettingAvatar(avatar_id) ? avatar_id : 0;
}
void UserData::LoadTempAvatarDeckInfo() {
  LocalSave::LoadTempAvatarDeckInfo();
}
void UserData::SaveTempAvatarDeckInfo() const {
  LocalSave::SaveTempAvatarDeckInfo();
}

void UserData::SetTempAvatarsInFreePracticeDeck(int deck_id, const Map<int, int>& avatars) {
  // Replaces all costumes of the deck at once, whereas SetTempAvatarInDeck changes a single slot.
  m_TempAvatarFreePracticeDeckInfo.Set(deck_id, avatars);
}
UserData::Map<int, int> UserData::GetTempAvatarsInFreePracticeDeck(int deck_id, bool includeExpired) const {
  const std::vector<int> characters = FreePracticeData::Get()->GetDeckCharaByDeckID(deck_id);
  Map<int, int> worn;
  for (const auto& [chara_id, avatar_id] : m_TempAvatarFreePracticeDeckInfo.Get(deck_id)) {
    // The stored map is keyed by character and may name some who have since left the deck. They
    // are filtered out of the answer but stay stored, so a character who returns wears the costume
    // again while it is lent.
    const bool is_member = std::ranges::find(characters, chara_id) != characters.end();
    if (is_member && (includeExpired || IsTempGettingAvatar(avatar_id))) worn.Set(chara_id, avatar_id);
  }
  return worn;
}
void UserData::LoadTempAvatarFreePracticeDeckInfo() {
  LocalSave::LoadTempAvatarFreePracticeDeckInfo();
}
void UserData::SaveTempAvatarFreePracticeDeckInfo() const {
  LocalSave::SaveTempAvatarFreePracticeDeckInfo();
}

// --- Who does not want the costume of a campaign ---

void UserData::SetAvatarForceCancelFlagInDeck(int deck_id, int slot_id, bool flag) {
  // Kept by slot, so a refusal belongs to the place in the deck and not to the character standing
  // there.
  SetFlag(m_ForceCanceledNonplayerAvatars, deck_id, slot_id, flag);
}
bool UserData::GetIsAvatarForceCanceled(int deck_id, int slot_id) const {
  return IsFlagSet(m_ForceCanceledNonplayerAvatars, deck_id, slot_id);
}
void UserData::ResetAvatarForceCancelFlags() {
  m_ForceCanceledNonplayerAvatars.Clear();
  // The heroine's refusal is a single flag outside the map and has to be cleared separately.
  m_IsForceCanceledPlayerAvatar = false;
  SaveAvatarForceCancelFlags();
}
void UserData::LoadAvatarForceCancelFlags() {
  LocalSave::LoadAvatarForceCancelFlags();
}
void UserData::SaveAvatarForceCancelFlags() const {
  LocalSave::SaveAvatarForceCancelFlags();
}

void UserData::SetAvatarForceCancelFlagInFreePracticeDeck(int deck_id, int chara_id, bool flag) {
  // Kept by character here, so the refusal holds wherever the character stands in the deck.
  SetFlag(m_ForceCanceledNonplayerAvatarsInFreePractice, deck_id, chara_id, flag);
}
bool UserData::GetIsAvatarForceCanceledInFreePracticeDeck(int deck_id, int chara_id) const {
  return IsFlagSet(m_ForceCanceledNonplayerAvatarsInFreePractice, deck_id, chara_id);
}
void UserData::ResetAvatarForceCancelFlagsInFreePracticeDeck() {
  // Clears only the free practice flags; those of normal decks and m_IsForceCanceledPlayerAvatar
  // are untouched.
  m_ForceCanceledNonplayerAvatarsInFreePractice.Clear();
  SaveAvatarForceCancelFlagsInFreePracticeDeck();
}
void UserData::LoadAvatarForceCancelFlagsInFreePracticeDeck() {
  LocalSave::LoadAvatarForceCancelFlagsInFreePractice();
}
void UserData::SaveAvatarForceCancelFlagsInFreePracticeDeck() const {
  LocalSave::SaveAvatarForceCancelFlagsInFreePractice();
}

}  // namespace game
