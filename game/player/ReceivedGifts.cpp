/*
 * Applies the server's answer on collected gifts to the player's data and notes what to show for
 * it. ReceiveGiftsList parses the reply; Apply then walks the asked slots and files them under
 * received or blooming, with cards going through TakeCard or TakeAssistCard and on to Bloom.
 * DrawItems follows once the cards are done. Apply adds to received, blooming and reveals without
 * clearing them, so a second call on the same object continues the lists.
 */
#include "game/player/ReceivedGifts.h"

#include <algorithm>

#include "game/assets/data/MCharaVoice.h"
#include "game/master/MasterData.h"
#include "game/player/GiftItem.h"
#include "game/player/HaveAssistCard.h"
#include "game/player/HaveCard.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/ReplyLists.h"
#include "game/story/data/MStorySubEventData.h"

namespace game {
namespace {

using Entry = DBConnect::limitOverList;

std::vector<Entry> ReadEntries(const JSON2Object& json, std::string_view key) {
  return ReadList(json, key, [](const JSON2Object& one) {
    // The values fill Entry by position, so their order must match its fields.
    return Entry{one.getInt("slid"), one.getInt("cdid"), one.getInt("bflmov"), one.getInt("aflmov"),
                 one.getInt("new")};
  });
}

// Points into the given vector, so it holds only as long as the reply does.
const Entry* FindEntry(const std::vector<Entry>& entries, int card_id) {
  const auto entry = std::ranges::find(entries, card_id, &Entry::cardID);
  return entry == entries.end() ? nullptr : &*entry;
}

// A story that brings the card has shown it already.
bool IsPlayedCardGetEffect(int card_id) {
  const std::shared_ptr<MStorySubEventData> stories = MasterData::Get()->mStorySubEventData;
  // Without the table no story counts as played, and the effect is shown.
  return stories && std::ranges::any_of(stories->GetRewardSubEvent(card_id), [](const auto& story) {
           return UserData::Get()->IsReadStory(story->subEventType_, story->subEventID_);
         });
}

}  // namespace

ReceiveGiftsList::ReceiveGiftsList(const JSON2Object& json)
    : limitOverLists_(ReadEntries(json, "limitOverList")),
      assistCardLimitOverLists_(ReadEntries(json, "assistCardLimitOverList")),
      limitOverItems_(ReadPairs<DBConnect::limitOverItems>(json, "limitOverItems", "id", "qty")),
      assistCardLimitOverItems_(
          ReadPairs<DBConnect::limitOverItems>(json, "assistCardLimitOverItems", "id", "qty")),
      limitOverItemInfos(json, false),
      assistCardLimitOverItemInfos(json, true),
      mny(json.getInt("mny")),
      fgem(json.getInt("fgem")),
      pgem(json.getInt("pgem")),
      frpt(json.getInt("frpt")),
      stsc(json.getInt("stsc")),
      stscu(json.getLong("stscu")),
      missionCount(json.getInt("missionCount")),
      items(json),
      unreceivedId(ReadNumbers(json, "unreceivedSlotIDs")) {}

// Both arguments are taken by value because the step can pause at co_await, when a caller's
// temporaries may be gone.
engine::Step ReceivedGifts::Apply(ReceiveGiftsList reply, std::vector<int> slots) {
  UserData* user = UserData::Get();
  refused = reply.unreceivedId;
  for (const int slot : slots) {
    const std::shared_ptr<GiftItem> gift = user->giftItem.Get(slot);
    // Slots that the player no longer has or that the server refused change nothing and are not
    // listed as received.
    if (!gift || std::ranges::count(refused, slot) > 0) continue;
    const int id = gift->item_id;
    switch (gift->type) {
      case ItemType::MONEY:
      case ItemType::DIA:
      case ItemType::PAIDDIA:
      case ItemType::ITEM:
      case ItemType::ACHIEVEMENT:
      case ItemType::FRIEND_POINT:
        break;  // the reply holds the new amounts
      case ItemType::CARD:
        TakeCard(slot, id, reply);
        // TakeCard files the slot itself; a break would add it to received a second time.
        continue;
      case ItemType::ASSIST_CARD:
        TakeAssistCard(slot, id, reply);
        continue;
      case ItemType::VOICE: {
        const Row<MCharaVoice::One> voice = MasterData::Find(&MasterData::mCharaVoice, id);
        // An unknown voice, like an unknown type below, leaves the slot out of received.
        if (!voice) continue;
        user->AddCharaVoiceCollect(voice->chara_id, voice->voice_id);
        break;
      }
      case ItemType::AVATAR:
        co_await user->AddAvatarWithConnectCheck(id);
        break;
      case ItemType::MUSIC:
        user->AddGalleryMusic(id);
        break;
      case ItemType::BACKGROUND:
        user->AddMypageBg(id);
        break;
      case ItemType::POSTER:
        user->AddPoster(id);
        break;
      default:
        continue;
    }
    received.push_back(slot);
  }
  // Must come after the loop, as it reads the bloomings that Bloom has set and keeps the records
  // it has made.
  DrawItems(reply.limitOverItemInfos, false);
  DrawItems(reply.assistCardLimitOverItemInfos, true);

  user->SetMoney(reply.mny);
  user->SetMc(reply.fgem);
  user->SetPayment(reply.pgem);
  user->SetFriendPoint(reply.frpt);
  user->missionCount = reply.missionCount;
  // The two lists run in parallel, so qty must be at least as long as id.
  for (std::size_t i = 0; i < reply.items.id.size(); ++i)
    user->SetItem(reply.items.id[i], reply.items.qty[i]);
  linkSkillLevels = user->UpdateLinkSkillLv();
}

// The first copy already brings the card to its final blooming, so the later ones count up from the tally.
void ReceivedGifts::TakeCard(int slot, int card_id, const ReceiveGiftsList& reply) {
  UserData* user = UserData::Get();
  const Entry* entry = FindEntry(reply.limitOverLists_, card_id);
  // The reply tells of no blooming for this card: the copy is shown as one beyond full bloom and
  // the card stays as it is.
  if (!entry) {
    reveals.push_back({card_id, false, Reveal::FULL_BLOOM, Reveal::FULL_BLOOM});
    blooming.push_back(slot);
    return;
  }
  // PutIfAbsent tests and marks in one step, so just the first copy of a new card comes in here;
  // the next finds the tally at 0 and takes the other branch.
  if (entry->isNew == 1 && m_Tally.PutIfAbsent(card_id, 0)) {
    received.push_back(slot);
    user->GetCard(entry->slotID, card_id);
    const std::shared_ptr<HaveCard> card = user->GetHaveCardId(card_id);
    if (card && card->Legend() && !IsPlayedCardGetEffect(card_id)) reveals.push_back({card_id, true, 0, 0});
  } else {
    const std::shared_ptr<HaveCard> card = user->GetHaveCardId(card_id);
    // For a card held before, the tally starts at its old blooming. This has to be read before
    // Bloom sets the final one.
    m_Tally.PutIfAbsent(card_id, card ? card->limitOver : 0);
    // Held at 2 with afterLimitOver 4, three copies show 2 to 3, 3 to 4, and then full bloom.
    const int before = m_Tally[card_id]++;
    if (before < entry->afterLimitOver) {
      reveals.push_back({card_id, false, before, before + 1});
    } else {
      reveals.push_back({card_id, false, Reveal::FULL_BLOOM, Reveal::FULL_BLOOM});
    }
    blooming.push_back(slot);
  }
  Bloom(user->GetHaveCardId(card_id).get(), *entry, false);
}

void ReceivedGifts::TakeAssistCard(int slot, int card_id, const ReceiveGiftsList& reply) {
  // While sealed, the slot is neither applied nor filed.
  if (Tutorial::SealAssistCard()) return;
  UserData* user = UserData::Get();
  const Entry* entry = FindEntry(reply.assistCardLimitOverLists_, card_id);
  // The insert succeeds once per card, so later copies of a new card go to blooming, as does a
  // copy without an entry.
  const bool isFirst = entry && entry->isNew == 1 && m_NewAssistCards.insert(card_id).second;
  (isFirst ? received : blooming).push_back(slot);
  if (!entry) return;
  // The card must be stored first, or the lookup by slot below would not find it.
  if (isFirst) user->GetAssistCard(entry->slotID, card_id);
  Bloom(user->GetHaveAssistCardFromSlotId(entry->slotID).get(), *entry, true);
}

void ReceivedGifts::Bloom(TrainingElemBase* card, const Entry& entry, bool isAssist) {
  if (!card) return;
  if (entry.afterLimitOver > 0) {
    // The first record stays. For a card going from 1 to 3 it holds 1 and 3; a second copy would
    // read 3 as the value before, since the card is already raised.
    dialogDrawList.drawOnes.PutIfAbsent(entry.cardID, {.card_id = entry.cardID,
                                                       .before_blooming_val = card->limitOver,
                                                       .blooming_val = entry.afterLimitOver,
                                                       .isAssist = isAssist});
  }
  card->SetLimitOver(entry.afterLimitOver);
}

void ReceivedGifts::DrawItems(const DBConnect::limitOverItemInfos& infos, bool isAssist) {
  const UserData* user = UserData::Get();
  // A card that the player does not hold counts as 0.
  const auto bloomings = [&](int card_id) {
    const std::shared_ptr<TrainingElemBase> card =
        isAssist ? std::shared_ptr<TrainingElemBase>(user->GetHaveAssistCardFromCardId(card_id))
                 : user->GetHaveCardId(card_id);
    return card ? card->limitOver : 0;
  };
  for (std::size_t i = 0; i < infos.cdid.size(); ++i) {
    const int id = infos.cdid[i];
    // A card that Bloom has recorded keeps that record and just gains the items below.
    dialogDrawList.drawOnes.PutIfAbsent(
        id, {.card_id = id, .num = infos.cnt[i], .blooming_val = bloomings(id), .isAssist = isAssist});
    // cdid, cnt and items describe the same card at the same index, so they must be equally long.
    const DBConnect::Items& items = infos.items[i];
    for (std::size_t k = 0; k < items.id.size(); ++k)
      dialogDrawList.drawOnes[id].itemNum.Set(items.id[k], items.qty[k]);
  }
}

}  // namespace game
