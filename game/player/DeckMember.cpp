/*
 * Decides what the figure of a deck member wears and whose figure it is. GetAvatarId asks for the
 * forced costume, then the lent one, then the stored one, and the first two count only above 0.
 * GetCharaID and GetSDID start from that answer and turn to the card when the avatar has no row.
 */
#include "game/player/DeckMember.h"

#include "game/master/MasterData.h"
#include "game/master/data/MNonplayerAvatar.h"
#include "game/player/HaveCard.h"
#include "game/player/UserData.h"
#include "game/quest/data/MCampaign.h"

namespace game {

int DeckMember::ForcedAvatar(int deck_id, int slot_id) {
  const MasterData& tables = *MasterData::Get();
  const UserData& user = *UserData::Get();
  const std::shared_ptr<HaveCard> card = user.GetHave(slot_id);
  const int costume = tables.mCampaign ? tables.mCampaign->GetForceChangeAvatarSDId() : 0;
  if (!card || costume < 1 || !tables.mNonplayerAvatar) return 0;
  const int avatar = tables.mNonplayerAvatar->GetAvataID(card->chara_id(), costume);
  return user.IsHaveAvatar(avatar) && !user.GetIsAvatarForceCanceled(deck_id, slot_id) ? avatar : 0;
}

int DeckMember::GetAvatarId() const {
  if (const int forced = ForcedAvatar(m_DeckID, m_SlotID); forced > 0) return forced;
  const int lent = UserData::Get()->GetTempAvatarInDeck(m_DeckID, m_SlotID, false);
  return lent > 0 ? lent : GetServerAvatarID();
}

void DeckMember::SetAvatarId(int avatar_id) {
  UserData& user = *UserData::Get();
  const int forced = ForcedAvatar(m_DeckID, m_SlotID);
  // GetAvatarId asks for the forced costume first, so without this flag it would go on hiding the
  // player's choice.
  if (forced > 0 && forced != avatar_id) user.SetAvatarForceCancelFlagInDeck(m_DeckID, m_SlotID, true);
  const bool is_lent = user.IsTempGettingAvatar(avatar_id);
  // A lent costume leaves the stored one untouched, to be shown again once the loan is gone.
  // Choosing one that is not lent clears the loan with 0.
  if (!is_lent) m_avatar_id = avatar_id;
  user.SetTempAvatarInDeck(m_DeckID, m_SlotID, is_lent ? avatar_id : 0);
}

int DeckMember::GetServerAvatarID() const {
  // Here 0 means not derived yet. If the card is not found it stays 0, and the next call tries
  // again.
  if (m_SlotID < 1 || m_avatar_id != 0) return m_avatar_id;
  if (const auto card = UserData::Get()->GetHave(m_SlotID))
    m_avatar_id = MasterData::GetAvataID(card->card_id);
  return m_avatar_id;
}

int DeckMember::GetCharaID() const {
  if (const auto row = MasterData::Find(&MasterData::mNonplayerAvatar, GetAvatarId())) return row->chara_id;
  const std::shared_ptr<HaveCard> card = UserData::Get()->GetHave(m_SlotID);
  return card ? card->chara_id() : 0;
}

int DeckMember::GetSDID() const {
  if (const auto row = MasterData::Find(&MasterData::mNonplayerAvatar, GetAvatarId())) return row->sd_id;
  const std::shared_ptr<HaveCard> card = UserData::Get()->GetHave(m_SlotID);
  return card ? card->master->sd_id : 0;
}

}  // namespace game
