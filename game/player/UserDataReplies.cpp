#include "game/assets/data/MCharaVoiceListCSV.h"
#include "game/card/data/MCharaTrustRewardCSV.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/data/MItem.h"
#include "game/player/BattleDeck.h"
#include "game/player/CharaStatus.h"
#include "game/player/ConcertDeck.h"
#include "game/player/HaveCard.h"
#include "game/player/HomeDecks.h"
#include "game/player/NowSubscriptionList.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/ReplyLists.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Clocks.h"
#include "game/util/ConstData.h"

namespace game {

// The rank comes before the LP that depend on it.
void UserData::LoadHomeInfoTutorialDB(const JSON2Object& json) {
  playerLv = json.getInt("rnk");
  playerExp = json.getInt("exp");
  SetMoney(json.getInt("mny"));
  SetFriendPoint(json.getInt("frpt"));
  SetPayment(json.getInt("pgem"));
  SetMc(json.getInt("fgem"));
  game_start_time = json.getLong("accrtdt");
  user_name = json.getString("username");
  heroine_surname = json.getString("hrofamname");
  heroine_name = json.getString("hrogvnname");
  birthday = ClampToInt(std::int64_t{json.getInt("hrobirmon")} * 100 + json.getInt("hrobirday"));
  m_ServerPlayerAvatar = json.getInt("avid");
}

void UserData::LoadHomeInfoDB(const JSON2Object& json) {
  LoadHomeInfoTutorialDB(json);
  LoadAchievementDB(json);
  if (!Tutorial::SealPoster()) {
    LoadPosterSettingDB(json);
    LoadNewPosterDB(json);
  }
  missionCount = json.getInt("missionCount");
  LoadMenuStatusDB(json);
  newAchievementCount = json.getInt("newacvnum");
  newsNotReadCount = json.getInt("newsNotReadCount");
  UpdateStamina(json);

  LoadCardPanelListDB(json);
  LoadAssistCardPanelListDB(json);
  LoadDeckListDB(json);
  LoadItemListDB(json);
  LoadGiftListDB(json);
  LoadCharaStatusListDB(json);
  LoadDistributedGachaPointDB(json);
  nowSubscriptionList->SetSubscript(json);
  m_FavoriteCardSlot = json.getInt("prfcdslid");
  m_RentalCardSlot = json.getInt("supcdslid");
  m_RentalAssistSlot = json.getInt("supascdslid");

  campaignLists.clear();
  for (const JSON2Object& campaign : ReadObjects(json, "campaignList"))
    campaignLists.push_back({campaign.getInt("cmpid"), campaign.getLong("dt")});
  LoadGeneralCampaignListDB(json);
  isHomeConnect = false;
  if (!Tutorial::SealTimeUnlockTrustItem()) LoadUnlocked(json);
}

// Told by the server, so without the levels before and after.
void UserData::LoadUnlocked(const JSON2Object& json) {
  using Type = CharaTrustRange::ITEM_TYPE;
  const MasterData* tables = MasterData::Get();
  for (const JSON2Object& unlocked : ReadObjects(json, "unlockedStories")) {
    const int type = unlocked.getInt("type"), id = unlocked.getInt("id");
    const auto story = tables->mStorySubEventData ? tables->mStorySubEventData->Get(type, id) : nullptr;
    if (story) AddReleaseElementCharaTrust(story->charaID_, 0, 0, Type::STORY, id, type);
  }
  LoadUnlockedByTrust(json);
}
void UserData::LoadUnlockedByTrust(const JSON2Object& json) {
  using Type = CharaTrustRange::ITEM_TYPE;
  for (const int id : ReadNumbers(json, "unlockedVoiceIDs")) {
    const auto voice = MasterData::Find(&MasterData::mCharaVoiceListCSV, id);
    if (voice) AddReleaseElementCharaTrust(voice->chara_id, 0, 0, Type::VOICE, id, 1);
  }
  for (const int id : ReadNumbers(json, "rcvcrtstrwdids")) {
    const auto reward = MasterData::Find(&MasterData::mCharaTrustRewardCSV, id);
    if (reward) AddReleaseElementCharaTrust(reward->chara_id, 0, 0, Type::ITEM, id, 1);
  }
}

void UserData::SetLoginDB(const JSON2Object& json) {
  ConstData::ServerVersion = json.getInt("svrver");
  UpdateShowID(json.getString("showID"));
  user_name = json.getString("username");
  LoadTutorialStepDB(json);
}

void UserData::LoadMenuStatusDB(const JSON2Object& json) {
  newFriendCount = json.getInt("newfr");
  newFriendOrder = json.getInt("newfrorder");
}

void UserData::LoadCardPanelListDB(const JSON2Object& json) {
  haveCard.Clear();
  for (const JSON2Object& record : ReadObjects(json, "cardList")) {
    const auto card = std::make_shared<HaveCard>(record);
    if (card->master) haveCard.Set(card->slot_, card);
  }
  if (json.getJSON2Array("cardList")) m_IsLoadCardList = true;
  RecalculationSkillItem();
  UpdateLinkSkillLv();
}

// The server's reply is older than what the player has changed since, and it will hear of that.
template <class List>
static void KeepUnsent(const List& before, List& now) {
  for (std::size_t i = 0; i < std::min(before.m_Deck.size(), now.m_Deck.size()); ++i) {
    if (before.m_Deck[i]->m_IsUnsent) now.m_Deck[i] = before.m_Deck[i];
  }
  if (!before.m_IsActiveUnsent) return;
  now.m_ActiveIndex = before.m_ActiveIndex;
  now.m_IsActiveUnsent = true;
}

void UserData::LoadDeckListDB(const JSON2Object& json) {
  const int count = MasterData::Texts().card_deck_max();
  const BattleDeckList battles = std::exchange(*m_BattleDecks, {});
  const ConcertDeckList concerts = std::exchange(*m_ConcertDecks, {});
  for (int i = 0; i < count; ++i) {
    m_BattleDecks->m_Deck.push_back(std::make_shared<BattleDeck>(i));
    m_ConcertDecks->m_Deck.push_back(std::make_shared<ConcertDeck>(i));
  }
  const auto active = [&](const char* key, int first_id) {
    const std::int64_t index = std::int64_t{json.getInt(key)} - first_id;
    return index >= 0 && index < count ? static_cast<int>(index) : 0;
  };
  m_BattleDecks->m_ActiveIndex = active("livacdkid", ConstData::DECK_ID_LIVE_MIN);
  m_ConcertDecks->m_ActiveIndex = active("cctacdkid", ConstData::DECK_ID_CONCERT_MIN);

  for (const JSON2Object& deck : ReadObjects(json, "decks")) {
    const int id = std::max(deck.getInt("dkid"), 0);
    const int battle = id - ConstData::DECK_ID_LIVE_MIN, concert = id - ConstData::DECK_ID_CONCERT_MIN;
    if (id == HomeDeck::DECK_ID) {
      m_HomeDeck->LoadDB(deck);
    } else if (id == SDDeck::DECK_ID) {
      m_SDDeck->LoadDB(deck);
    } else if (battle >= 0 && battle < count) {
      m_BattleDecks->m_Deck[battle]->LoadDB(deck);
    } else if (concert >= 0 && concert < count) {
      m_ConcertDecks->m_Deck[concert]->LoadDB(deck);
    }
  }
  KeepUnsent(battles, *m_BattleDecks);
  KeepUnsent(concerts, *m_ConcertDecks);
}

void UserData::LoadItemListDB(const JSON2Object& json) {
  haveItem.Clear();
  m_TotalItem.Clear();
  for (const JSON2Object& item : ReadObjects(json, "itemList")) {
    const int id = item.getInt("id");
    if (!MasterData::Find(&MasterData::mItem, id)) continue;
    std::optional<Date> limit;  // none: for good
    if (item.has("lmdt")) limit = Date(item.getLong("lmdt")) + Date::JAPANESE_TIMEZONE;
    haveItem.Set(id, std::make_shared<HaveItem>(id, item.getInt("qty"), limit));
  }
  for (const JSON2Object& item : ReadObjects(json, "itemaddups")) {
    const int id = item.getInt("id");
    if (!MasterData::Find(&MasterData::mItem, id)) continue;
    m_TotalItem.Set(id, std::make_shared<HaveItem>(id, item.getInt("addup")));
  }
  UpdateLuckyBagNum();
}

void UserData::LoadCharaStatusListDB(const JSON2Object& json) {
  for (const JSON2Object& one : ReadObjects(json, "commuList"))
    SetCharaComuPt(one.getInt("crid"), one.getInt("cmu"));
}

void UserData::LoadDistributedGachaPointDB(const JSON2Object& json) {
  for (const JSON2Object& one : ReadObjects(json, "addedCeilingPointList"))
    m_DistributedGachaPointList.push_back({one.getInt("gachaID"), one.getInt("point")});
}

}  // namespace game
