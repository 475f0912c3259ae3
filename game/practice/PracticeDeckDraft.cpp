/*
 * Edits a copy of the stored practice decks and writes it back on Save. Filling a slot goes
 * through Put, which writes both forms at once: the shown deck gets the chosen costume, the actual
 * one an owned costume if the chosen one is only lent. The editing methods touch the active deck
 * alone, while Save compares all stored decks with the copy and returns what has changed. The
 * flags against campaign costumes are the exception: they are set in UserData as soon as a slot is
 * filled.
 */
#include "game/practice/PracticeDeckDraft.h"

#include "game/master/MUtility.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MNonplayerAvatar.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/quest/data/MCampaign.h"
#include "game/util/Maths.h"

namespace game {
namespace {

constexpr int SLOTS = FreePracticeData::SlotCount;

// Lent costumes are passed over: with 301 lent and 302 and 305 owned, the result is 302. It is 0
// if the character has no costume of their own.
int LowestOwnAvatar(int chara_id) {
  int lowest = 0;
  for (const auto& avatar : UserData::Get()->m_NonplayerAvatar.Get(chara_id)) {
    if (!avatar.m_IsTemp && (lowest == 0 || avatar.m_AvatarID < lowest)) lowest = avatar.m_AvatarID;
  }
  return lowest;
}

// Lent costumes may be drawn as well; Put then keeps an owned one for the actual deck.
int AnyAvatar(int chara_id) {
  const auto avatars = UserData::Get()->m_NonplayerAvatar.Get(chara_id);
  return avatars.empty() ? 0 : avatars[Util::RandInt(0, static_cast<int>(avatars.size()) - 1)].m_AvatarID;
}

std::vector<int> CandidatesByLot() {
  constexpr int LOTS = 1'000'000;
  struct Candidate {
    int chara_id;
    std::pair<bool, int> rank;  // has nothing left to learn; the lot
  };
  std::vector<Candidate> all;
  for (const auto& chara : OrEmpty(MasterData::Get()->mChara).GetSortIDList()) {
    const int id = chara->chara_id;
    if (!chara->IsDetailImplementation() || id > MasterData::Texts().main_chara_id_limit() ||
        !UserData::Get()->IsHaveCard_CharaID(id))
      continue;
    int level = 0, exp = 0, maxLevel = 0;
    FreePracticeData::Get()->GetCharaStatus(id, level, exp, maxLevel);
    // Pairs compare the flag first and false sorts before true: a member at level 3 of 5 with lot
    // 900000 comes before one at 5 of 5 with lot 10. The lot only decides within each group.
    all.push_back({id, {level >= maxLevel, Util::RandInt(0, LOTS)}});
  }
  std::ranges::stable_sort(all, {}, &Candidate::rank);
  std::vector<int> ids;
  for (const Candidate& one : all) ids.push_back(one.chara_id);
  return ids;
}

}  // namespace

PracticeDeckDraft::PracticeDeckDraft()
    : ActiveDeckID(FreePracticeData::Get()->ActiveDeckID),
      m_InAppearance(FreePracticeData::Get()->GetDeckDict()),
      m_InActual(FreePracticeData::Get()->GetDeckDictInActual()) {}

int PracticeDeckDraft::CharaOf(int avatar_id) {
  const auto avatar = MasterData::Find(&MasterData::mNonplayerAvatar, avatar_id);
  return avatar ? avatar->chara_id : 0;
}

int PracticeDeckDraft::CampaignAvatarOf(int chara_id) {
  const int sd_id = OrEmpty(MasterData::Get()->mCampaign).GetForceChangeAvatarSDId();
  const int avatar_id = OrEmpty(MasterData::Get()->mNonplayerAvatar).GetAvataID(chara_id, sd_id);
  // A costume that the player does not have counts as none, so callers need only test for more
  // than 0.
  return avatar_id > 0 && UserData::Get()->IsHaveAvatar(avatar_id) ? avatar_id : 0;
}

PracticeDeckDraft::Deck PracticeDeckDraft::Shown(int deckID) const {
  Deck deck = m_InAppearance.Get(deckID);
  deck.resize(SLOTS);
  return deck;
}

bool PracticeDeckDraft::IsComplete() const {
  // An empty place is 0, so the smallest entry tells whether all five are filled.
  return std::ranges::min(Shown(ActiveDeckID)) >= 1;
}

void PracticeDeckDraft::Put(int slot, int avatar_id, int inPlaceOfLent) {
  UserData* user = UserData::Get();
  // What the player has chosen is not to be replaced by the campaign's costume.
  const int chara_id = CharaOf(avatar_id);
  if (CampaignAvatarOf(chara_id) > 0)
    user->SetAvatarForceCancelFlagInFreePracticeDeck(ActiveDeckID, chara_id, true);
  // Both forms are brought to full length first, so that the slot exists even in a deck that was
  // empty or unknown.
  for (Decks* form : {&m_InAppearance, &m_InActual}) (*form)[ActiveDeckID].resize(SLOTS);
  m_InAppearance[ActiveDeckID][slot] = avatar_id;
  m_InActual[ActiveDeckID][slot] = user->IsTempGettingAvatar(avatar_id) ? inPlaceOfLent : avatar_id;
}

void PracticeDeckDraft::SetAvatarID(int slot, int avatar_id) {
  const int chara_id = CharaOf(avatar_id);
  int inPlaceOfLent = LowestOwnAvatar(chara_id);
  Deck &shown = m_InAppearance[ActiveDeckID], &actual = m_InActual[ActiveDeckID];
  // The search goes by character and not by costume, so that no member can sit in the deck twice.
  const auto before = std::ranges::find(shown, chara_id, CharaOf) - shown.begin();
  if (before < std::ssize(shown)) {
    // Read before the lines below overwrite it: a member who moves takes along the owned costume
    // they had. With members A and B in slots 0 and 1, putting B into slot 0 moves A to slot 1. If
    // B already sits in the slot, the exchange changes nothing and only the costume is new.
    inPlaceOfLent = actual[before];
    shown[before] = shown[slot];
    actual[before] = actual[slot];
  }
  Put(slot, avatar_id, inPlaceOfLent);
}

void PracticeDeckDraft::SetRandomAvatarID() {
  const std::vector<int> candidates = CandidatesByLot();
  for (int slot = 0; slot < SLOTS; ++slot) {
    // With fewer candidates than places the rest is emptied, so nobody from the old deck stays
    // behind.
    if (slot >= std::ssize(candidates)) {
      Put(slot, 0, 0);
      continue;
    }
    const int chara_id = candidates[slot], campaigns = CampaignAvatarOf(chara_id);
    // A campaign costume goes before the random one. Each candidate is used once, so no character
    // appears twice.
    Put(slot, campaigns > 0 ? campaigns : AnyAvatar(chara_id), LowestOwnAvatar(chara_id));
  }
}

PracticeDeckDraft::Changes PracticeDeckDraft::Save() const {
  FreePracticeData* practice = FreePracticeData::Get();
  // Has to be worked out before the next line stores the id, after which the two would always be
  // equal.
  Changes changes{.activeDeckID = ActiveDeckID == practice->ActiveDeckID ? 0 : ActiveDeckID};
  practice->SetActiveDeckID(ActiveDeckID);
  for (const auto& [id, stored] : practice->GetDeckDict()) {
    if (m_InAppearance.Get(id) == stored) continue;
    const Deck shown = m_InAppearance.Get(id);
    // A copy, so the corrections below go to the stored deck and to the changes, but not into this
    // draft.
    Deck actual = m_InActual.Get(id);
    for (std::size_t slot = 0; slot < std::min(shown.size(), actual.size()); ++slot) {
      // A lent costume may have been bought meanwhile.
      if (UserData::Get()->IsHaveAvatar(shown[slot]) && !UserData::Get()->IsTempGettingAvatar(shown[slot]))
        actual[slot] = shown[slot];
    }
    practice->SetDeckByDeckID(id, shown, actual);
    // Only the actual form is reported, so no lent costume that is still lent goes out with the
    // changes.
    changes.decks.Set(id, actual);
  }
  if (!changes.decks.IsEmpty()) UserData::Get()->SaveTempAvatarFreePracticeDeckInfo();
  UserData::Get()->SaveAvatarForceCancelFlagsInFreePracticeDeck();  // also when the deck itself is as before
  return changes;
}

}  // namespace game
