/*
 * Holds the costumes the player owns or has on loan, and decides which one the heroine wears. A
 * load empties both stores, fills them from the server's lists and then adds what campaigns lend,
 * marked as temporary. Her own costumes are stored by avatar id; those of other characters are
 * lists under the character id, so reaching one goes through its master row. Two fields share the
 * heroine's choice, one for a lent costume and one for what the server knows. When a lent costume
 * becomes the player's own, the coroutines at the end write it into the places where it was worn
 * and send those.
 */
#include <limits>
#include <set>

#include "game/card/data/MCard.h"
#include "game/master/MasterData.h"
#include "game/master/data/MNonplayerAvatar.h"
#include "game/master/data/MPlayerAvatar.h"
#include "game/player/BattleDeck.h"
#include "game/player/FreePracticeData.h"
#include "game/player/HomeDecks.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/data/MCampaign.h"
#include "game/server/ReplyLists.h"
#include "game/util/Clocks.h"

namespace game {
namespace {

using NonPlayerAvatar = UserData::NonPlayerAvatar;
using PlayerAvatar = UserData::PlayerAvatar;

bool Contains(const std::vector<int>& list, int value) {
  return std::ranges::find(list, value) != list.end();
}

std::int64_t SecondOf(const std::optional<Date>& date) {
  return date ? date->TickSecond() : 0;
}

// A costume without a date of its own comes with the first card that shows it.
std::int64_t ReleaseOf(const MNonplayerAvatar::One& costume) {
  if (costume.implementation) return costume.implementation->TickSecond();
  // With no matching card the maximum stays, which sorts the costume behind the dated ones. A
  // matching card without a date counts as 0 and pulls it to the front instead.
  std::int64_t first = std::numeric_limits<std::int64_t>::max();
  const std::shared_ptr<MCard>& cards = MasterData::Get()->mCard;
  if (!cards) return first;
  for (const auto& card : cards->GetCardIdDictList(costume.chara_id)) {
    if (card->sd_id == costume.sd_id) first = std::min(first, SecondOf(card->implementation));
  }
  return first;
}

// Works for const and mutable lists alike. The pointer leads into the list's own storage, so
// adding a costume for the same character may leave it dangling.
template <class Avatars>
auto FindCostume(Avatars* avatars, int avatar_id) -> decltype(avatars->data()) {
  if (!avatars) return nullptr;
  const auto one = std::ranges::find(*avatars, avatar_id, &NonPlayerAvatar::m_AvatarID);
  return one == avatars->end() ? nullptr : &*one;
}

std::vector<Row<MCampaign::One>> Campaigns(int type) {
  const std::shared_ptr<MCampaign>& table = MasterData::Get()->mCampaign;
  return table ? table->GetCampaignType(type) : std::vector<Row<MCampaign::One>>();
}

// What a campaign puts on everybody, 0 for nothing.
int ForcedCostume() {
  const std::shared_ptr<MCampaign>& table = MasterData::Get()->mCampaign;
  return table ? std::max(table->GetForceChangeAvatarSDId(), 0) : 0;
}

// The decks whose members wore the lent costume, as the server now gets them.
OrderedMap<int, std::vector<int>> KeepInPracticeDecks(int avatar_id) {
  // An avatar without a master row becomes -1, so it is not mistaken for a member with a real
  // character id.
  const auto character_of = [](int avatar) {
    const Row<MNonplayerAvatar::One> row = MasterData::Find(&MasterData::mNonplayerAvatar, avatar);
    return row ? row->chara_id : -1;
  };
  FreePracticeData& practice = *FreePracticeData::Get();
  const int chara_id = character_of(avatar_id);
  OrderedMap<int, std::vector<int>> changed;
  for (const auto& [id, shown] : practice.GetDeckDict()) {
    const int lent = UserData::Get()->GetTempAvatarsInFreePracticeDeck(id, true).Get(chara_id);
    std::vector<int> actual = practice.GetDeckByDeckIDInActual(id);
    // A deck is left alone if nothing is lent for this character, if the shown deck lacks the
    // costume, or if the server's deck already has the lent one.
    if (lent < 1 || !Contains(shown, avatar_id) || Contains(actual, lent)) continue;
    // The member is found by character, not by costume, and replaced in its own place. If 701 is
    // lent for the character of 700, the deck {301, 700, 902} becomes {301, 701, 902}.
    const auto place = std::ranges::find(actual, chara_id, character_of);
    if (place == actual.end()) continue;
    *place = lent;
    practice.SetDeckByDeckID(id, shown, actual);
    changed.Set(id, actual);
  }
  return changed;
}

template <class Table>
int FirstOfCostume(const std::shared_ptr<Table>& table, int sd_id) {
  if (!table || sd_id < 1) return 0;
  const auto rows = table->GetListFromSDId(sd_id);
  return rows.empty() ? 0 : rows.front()->avatar_id;
}

}  // namespace

// --- The collection ---

void UserData::LoadAvatarDB(const JSON2Object& json) {
  m_PlayerAvatar.Clear();
  m_NonplayerAvatar.Clear();
  for (const int id : ReadNumbers(json, "avatarList")) {
    // The check for an existing entry matters because PutAvatar appends costumes of other
    // characters: an id sent twice would be listed twice.
    if (MasterData::IsValidAvatarID(id) && !FindAvatar(id)) PutAvatar(id, false, false);
  }
  // This needs the finished collection from the loop above; ids that were not taken in there are
  // skipped.
  for (const int id : ReadNumbers(json, "avatarNewList")) {
    if (PlayerAvatar* avatar = FindAvatar(id)) avatar->TryingOff();
  }
  m_LastLoadAvatarDBDate.reset();  // nothing is lent to newcomers yet: the first closet after that asks again
  if (Tutorial::SealTransition()) return;
  // m_IsNeedLoadAvatarDB measures campaign changes from this moment, so it is set just when the
  // loans are brought up to date as well.
  m_LastLoadAvatarDBDate = Util::JapaneseDate();
  AddLentAvatars();
}

void UserData::AddLentAvatars() {
  LoadTempAvatarCheckFlag();
  const MasterData& tables = *MasterData::Get();
  const auto lend = [&](const auto& table, int sd_id) {
    if (!table) return;
    for (const auto& row : table->GetListFromSDId(sd_id)) {
      // A costume already in the collection is left untouched, so a loan cannot turn an owned one
      // into a temporary one.
      if (!FindAvatar(row->avatar_id))
        PutAvatar(row->avatar_id, !ContainsTempAvatarCheckFlag({row->avatar_id}), true);
    }
  };
  if (tables.mCampaign) {
    for (const int sd_id : tables.mCampaign->GetTempAvailableAvatarSDIds()) {
      lend(tables.mNonplayerAvatar, sd_id);
      lend(tables.mPlayerAvatar, sd_id);
    }
  }
  // While a campaign forces a costume, the player's refusals of it must stay. Once none does, they
  // are reset.
  if (ForcedCostume() > 0) return;
  ResetAvatarForceCancelFlags();
  ResetAvatarForceCancelFlagsInFreePracticeDeck();
}

bool UserData::m_IsNeedLoadAvatarDB() const {
  if (!m_LastLoadAvatarDBDate) return !Tutorial::SealTransition();
  const Date now = Util::JapaneseDate(), last = *m_LastLoadAvatarDBDate;
  const Date early = std::min(last, now), late = std::max(last, now);  // a clock can also be set back
  const auto has_changed = [&](const Row<MCampaign::One>& campaign) {
    const std::optional<Date>&start = campaign->loginMinDate, &end = campaign->loginMaxDate;
    // The second of its end still belongs to it.
    return (start && early < *start && *start <= late) || (end && early <= *end && *end < late);
  };
  return std::ranges::any_of(Campaigns(MCampaign::CAMPAIGN_AVATAR_GET), has_changed) ||
         std::ranges::any_of(Campaigns(MCampaign::CAMPAIGN_AVATAR_CHANGE), has_changed);
}

const PlayerAvatar* UserData::FindAvatar(int avatar_id) const {
  // The heroine's costumes need no master row here. For the others a missing row means not found,
  // as the character id comes from it.
  if (MasterData::IsPlayerAvatarID(avatar_id)) return m_PlayerAvatar.Find(avatar_id);
  const Row<MNonplayerAvatar::One> row = MasterData::Find(&MasterData::mNonplayerAvatar, avatar_id);
  return row ? FindCostume(m_NonplayerAvatar.Find(row->chara_id), avatar_id) : nullptr;
}
PlayerAvatar* UserData::FindAvatar(int avatar_id) {
  return const_cast<PlayerAvatar*>(std::as_const(*this).FindAvatar(avatar_id));
}

// Callers look for the costume first, because the second branch appends without checking for
// duplicates. An id that fits neither branch is dropped silently. The release time is worked out
// once here and kept for sorting.
void UserData::PutAvatar(int avatar_id, bool is_new, bool is_temp) {
  if (MasterData::IsPlayerAvatarID(avatar_id)) {
    m_PlayerAvatar.Set(avatar_id, {is_new, is_temp});
  } else if (const auto row = MasterData::Find(&MasterData::mNonplayerAvatar, avatar_id)) {
    m_NonplayerAvatar[row->chara_id].emplace_back(avatar_id, is_new, is_temp, ReleaseOf(*row));
  }
}

void UserData::AddAvatar(int avatar_id) {
  if (avatar_id == 0) return;
  PlayerAvatar* avatar = FindAvatar(avatar_id);
  if (!avatar) {
    PutAvatar(avatar_id, true, false);
  } else if (avatar->m_IsTemp) {
    avatar->SetTemp(false);
    if (m_EquipPlayerAvatar() == avatar_id) EquipPlayerAvatar(avatar_id);
  }
}

bool UserData::IsHaveAvatar(int avatar_id) const {
  return FindAvatar(avatar_id) != nullptr;
}
bool UserData::isNewPlayerAvatar(int avatar_id) const {
  const PlayerAvatar* avatar = m_PlayerAvatar.Find(avatar_id);
  return avatar && avatar->m_IsNew;
}
void UserData::TryingOnPlayerAvatar(int avatar_id) {
  if (PlayerAvatar* avatar = m_PlayerAvatar.Find(avatar_id)) avatar->TryingOn();
}

std::vector<int> UserData::GetHaveAvatarID(int chara_id) const {
  // Pairs sort by release and then by id, so (500, 9), (0, 12) and (500, 3) come out as 12, 3, 9.
  // A character id below 1 asks for the heroine's own costumes.
  std::set<std::pair<std::int64_t, int>> avatars;  // by release
  const MasterData& tables = *MasterData::Get();
  if (chara_id < 1 && tables.mPlayerAvatar) {
    for (const auto& [id, avatar] : m_PlayerAvatar) {
      const Row<MPlayerAvatar::One> row = tables.mPlayerAvatar->Get(id);
      avatars.emplace(row ? SecondOf(row->implementation) : 0, id);
    }
  } else if (chara_id > 0 && tables.mNonplayerAvatar) {
    for (const NonPlayerAvatar& avatar : m_NonplayerAvatar.Get(chara_id))
      avatars.emplace(avatar.m_Implementation, avatar.m_AvatarID);
  }
  std::vector<int> ids;
  for (const auto& [release, id] : avatars) ids.push_back(id);
  return ids;
}

// --- What the heroine wears ---

int UserData::m_EquipPlayerAvatar() const {
  // A forced costume comes first if she has it and has not refused it, then a lent one, then the
  // one the server knows.
  const int forced = FirstOfCostume(MasterData::Get()->mPlayerAvatar, ForcedCostume());
  if (IsHaveAvatar(forced) && !m_IsForceCanceledPlayerAvatar) return forced;
  if (!IsTempGettingAvatar(m_TempEquipPlayerAvatar)) return m_ServerPlayerAvatar;
  const auto row = MasterData::Find(&MasterData::mPlayerAvatar, m_TempEquipPlayerAvatar);
  // The loan is checked against the campaigns of this moment, so a lent costume gives way when its
  // campaign ends, even without a new load.
  const bool is_lent =
      row && std::ranges::any_of(Campaigns(MCampaign::CAMPAIGN_AVATAR_GET), [&](const auto& campaign) {
        return campaign->val1 == row->sd_id && campaign->IsNowWithinLoginDate();
      });
  return is_lent ? m_TempEquipPlayerAvatar : m_ServerPlayerAvatar;
}

void UserData::EquipPlayerAvatar(int avatar_id) {
  const int forced = FirstOfCostume(MasterData::Get()->mPlayerAvatar, ForcedCostume());
  // This must come before the fields below change, since it compares the choice with what she
  // wears now. Picking something else while a costume is forced counts as refusing it.
  if (IsHaveAvatar(forced) && avatar_id != m_EquipPlayerAvatar()) m_IsForceCanceledPlayerAvatar = true;
  const bool is_lent = IsTempGettingAvatar(avatar_id);
  // A lent costume leaves m_ServerPlayerAvatar as it is, so the last owned choice is there to
  // return to after the loan. Choosing an owned one clears the loan field.
  m_TempEquipPlayerAvatar = is_lent ? avatar_id : 0;
  if (!is_lent) m_ServerPlayerAvatar = avatar_id;
}

int UserData::EquipPlayerAvatarSD() const {
  const auto row = MasterData::Find(&MasterData::mPlayerAvatar, m_EquipPlayerAvatar());
  return row ? row->sd_id : 0;
}

// --- Gaining a costume that may have been worn while it was lent: the server learns where ---

engine::Step UserData::AddAvatarWithConnectCheck(int avatar_id) {
  if (MasterData::IsPlayerAvatarID(avatar_id)) {
    if (avatar_id != 0) co_await GetPlayerAvatarWithConnectCheck(avatar_id);
    co_return;
  }
  PlayerAvatar* avatar = FindAvatar(avatar_id);
  // A costume that was not on loan cannot have been worn yet, so no deck has to be searched.
  if (!avatar || !avatar->m_IsTemp) {
    AddAvatar(avatar_id);
    co_return;
  }
  avatar->SetTemp(false);

  const auto keep_in = [&](auto& members) {
    bool is_changed = false;
    for (DeckMember& member : members) {
      const int lent = GetTempAvatarInDeck(member.m_DeckID, member.m_SlotID, true);
      // Members are changed where the lent costume is the one in their slot and the server does
      // not have it yet. The result tells whether the deck has to be sent.
      if (lent != avatar_id || member.GetServerAvatarID() == avatar_id) continue;
      member.SetAvatarId(avatar_id);
      is_changed = true;
    }
    return is_changed;
  };
  std::vector<std::shared_ptr<BattleDeck>> battle_decks;
  for (const std::shared_ptr<BattleDeck>& deck : m_BattleDecks->m_Deck) {
    if (keep_in(deck->m_CardSlot)) battle_decks.push_back(deck);
  }
  const bool are_figures_changed = keep_in(m_SDDeck->m_CardSlot);
  const Map<int, std::vector<int>> practice_decks = KeepInPracticeDecks(avatar_id);

  DBConnect* connect = DBConnect::Get();
  // The requests run one after another, and a kind of deck without changes sends nothing. The
  // local state below is saved in either case.
  if (!battle_decks.empty()) co_await connect->UpdateDecks_Battle(battle_decks, 0);
  if (are_figures_changed) co_await connect->UpdateDecksMemberTop(m_SDDeck, -1);
  if (!practice_decks.IsEmpty()) co_await connect->UpdateFreePracticeDecks(0, practice_decks);
  SaveTempAvatarDeckInfo();
  SaveAvatarForceCancelFlags();
  SaveTempAvatarFreePracticeDeckInfo();
  SaveAvatarForceCancelFlagsInFreePracticeDeck();
}

engine::Step UserData::GetPlayerAvatarWithConnectCheck(int avatar_id) {
  PlayerAvatar* avatar = m_PlayerAvatar.Find(avatar_id);
  if (!avatar) PutAvatar(avatar_id, true, false);
  // The pointer is still null for a costume just put in, so a new one ends here: it was not worn
  // before and the server needs no word of it.
  if (!avatar || !avatar->m_IsTemp) co_return;
  // Read before the loan mark is cleared, because what she wears depends on whether a costume is
  // on loan.
  const int shown = m_EquipPlayerAvatar();
  avatar->SetTemp(false);
  // If the costume is on her because a campaign forces it, that is not her own choice and is not
  // sent as one.
  if (shown != avatar_id || (ForcedCostume() > 0 && !m_IsForceCanceledPlayerAvatar)) co_return;
  EquipPlayerAvatar(avatar_id);
  DBConnect* connect = DBConnect::Get();
  // EquipPlayerAvatar has to run first, as it fills the field sent here. If the request does not
  // complete, the local state is not saved.
  co_await connect->SetAvatar(m_ServerPlayerAvatar, {});
  if (!connect->IsCompleted()) co_return;
  SaveTempAvatarDeckInfo();
  SaveAvatarForceCancelFlags();
}

}  // namespace game
