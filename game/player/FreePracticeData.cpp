#include "game/player/FreePracticeData.h"

#include "game/master/MasterData.h"
#include "game/master/data/MNonplayerAvatar.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/practice/data/MFreePracticeLv.h"
#include "game/util/Clocks.h"

namespace game {

FreePracticeData* FreePracticeData::Get() {
  static FreePracticeData instance;
  return &instance;
}

bool FreePracticeData::IsWorking() const {
  return Status == 1 && EndDate && *EndDate > Util::JapaneseDate();
}

bool FreePracticeData::IsEnded() const {
  return Status == 2 || (Status == 1 && EndDate && *EndDate <= Util::JapaneseDate());
}

int FreePracticeData::LeftTime() const {
  return EndDate ? EndDate->SubSecond(Util::JapaneseDate()) : 0;
}

bool FreePracticeData::GetCharaStatus(int charaID, int& level, int& exp, int& maxLevel) const {
  const CharaStatusRecord* record = m_CharaStatus.Find(charaID);
  const CharaStatusRecord shown = record ? *record : CharaStatusRecord{};
  level = shown.Level;
  exp = shown.Exp;
  maxLevel = shown.MaxLevel;
  const auto& levels = MasterData::Get()->mFreePracticeLv;
  if (!record && !Tutorial::SealFreePractice() && levels) maxLevel = levels->GetMaxLevel(charaID);
  return record != nullptr;
}

engine::OrderedMap<int, FreePracticeData::Deck> FreePracticeData::GetDeckDict() const {
  engine::OrderedMap<int, Deck> decks;
  for (int id = 1; id <= DeckCount; ++id) decks.Set(id, GetDeckByDeckID(id));
  return decks;
}

std::vector<int> FreePracticeData::GetDeckCharaByDeckID(int deckID) const {
  std::vector<int> characters;
  for (const int avatar : GetDeckByDeckID(deckID)) {
    const Row<MNonplayerAvatar::One> row = MasterData::Find(&MasterData::mNonplayerAvatar, avatar);
    if (row && std::ranges::find(characters, row->chara_id) == characters.end())
      characters.push_back(row->chara_id);
  }
  return characters;
}

void FreePracticeData::SetDeckByDeckID(int deckID, const Deck& inAppearance, const Deck& inActual) {
  const auto set = [=](engine::OrderedMap<int, Deck>& decks, Deck deck) {
    deck.resize(SlotCount);
    if (decks.Contains(deckID)) decks.Set(deckID, std::move(deck));
  };
  if (m_DeckDictInAppearance.Contains(deckID)) {
    UserData& user = *UserData::Get();
    engine::OrderedMap<int, int> lent;
    for (const int avatar : inAppearance) {
      const Row<MNonplayerAvatar::One> row = MasterData::Find(&MasterData::mNonplayerAvatar, avatar);
      if (row && user.IsTempGettingAvatar(avatar)) lent.Set(row->chara_id, avatar);
    }
    user.SetTempAvatarsInFreePracticeDeck(deckID, lent);
  }
  set(m_DeckDictInAppearance, inAppearance);
  set(m_DeckDictInActual, inActual);
}

}  // namespace game
