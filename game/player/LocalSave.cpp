#include "game/player/LocalSave.h"

#include "engine/base/Random.h"
#include "game/player/AssistCardSortFilter.h"
#include "game/player/CardSortFilter.h"
#include "game/player/CardStatus.h"
#include "game/player/CharaStatus.h"
#include "game/player/HomeDecks.h"
#include "game/player/NowSubscriptionList.h"
#include "game/player/UserData.h"
#include "game/util/Clocks.h"
#include "game/util/ConstData.h"
#include "game/util/GameFiles.h"

namespace game::LocalSave {
namespace {

// What was read from the player's files, or is about to be written there: the next player's must not begin
// with it.
void ForgetPlayer() {
  UserData* user = UserData::Get();
  if (!user) return;
  user->cardStatus.Clear();
  user->charaStatus.Clear();
  user->player_bd = {};
  user->bigbanner_info = {};
  user->campaignlink_info = {};
  user->tradegoodsopen_info = {};
  user->m_NewOpenPosters.clear();
  user->mCharaVoiceCollect.Clear();
  user->login = {};
  user->member_index.clear();
  user->member_school_id.clear();
  user->isErasedLuckyBagBadge = false;
  user->m_ShopCheckFlagSet.clear();
  user->m_ScoutCheckFlagSet.clear();
  user->m_TempAvatarChectFlagSet.clear();
  user->m_TempEquipPlayerAvatar = 0;
  user->m_TempAvatarDeckInfo.Clear();
  user->m_TempAvatarFreePracticeDeckInfo.Clear();
  user->m_IsForceCanceledPlayerAvatar = false;
  user->m_ForceCanceledNonplayerAvatars.Clear();
  user->m_ForceCanceledNonplayerAvatarsInFreePractice.Clear();

  // Replies leave out what a new player has none of, and only add to some of this.
  user->haveCard.Clear();
  user->haveAssistCard.Clear();
  *user->m_HomeDeck = {};
  *user->m_SDDeck = {};
  user->giftItem.Clear();
  user->nowSubscriptionList->Init();
  user->m_SubscrLastUpdateDate.reset();
  user->m_RankUpTime.Clear();
  user->m_DistributedGachaPointList.clear();
  user->enableGachaGoods_.Clear();
  user->m_OpenPosterList.clear();
  user->ItemShop_.Clear();
  user->DiaShop_.Clear();
  user->CardShop_.Clear();
  user->m_OneTimeReviewerStep = user->m_OneTimeEventReviewerStep = user->m_OneTimeQuestLoseStep = 0;
}

// Lists that show only some cards could hide all that the next player owns.
void ShowAllCards() {
  UserData* user = UserData::Get();
  if (!user) return;
  const auto clear = [](auto& filter) {
    filter.filterState_.ForEach([](auto, std::set<int>& values) { values.clear(); });
  };
  user->LoadCardSort();
  clear(*user->cardSortFilter);
  user->SaveCardSort();
  user->LoadAssistCardSort();
  clear(*user->assistCardSortFilter);
  user->SaveAssistCardSort();
}

}  // namespace

// Settings and the order of lists stay: they belong to the device.
void RemoveLocalUserData() {
  Util::RemoveDirectory(ConstData::CACHE_PATH());
  Util::RemoveAllLocalUserFiles();
  Util::RemoveDirectory(Util::GameFilePath("game"));
  for (const char* name : {"lcbg.dat", "my_page.dat", "trust_dlgstat.dat"}) Util::RemoveGameFile(name);
  ResetShopCheckFlag();
  ResetScoutCheckFlag();
  ResetTempAvatarCheckFlag();
  ResetTempAvatarDeckInfo();
  ResetTempAvatarFreePracticeDeckInfo();
  ResetAvatarForceCancelFlags();
  ResetAvatarForceCancelFlagsInFreePractice();
  ShowAllCards();
  ForgetPlayer();
}

void ClearAllLocalUserData() {
  const bool is_marked = Util::IsExistFile(Util::GameFilePath(Util::CURRENT_BUILD_MARK));
  Util::RemoveDirectory(ConstData::CACHE_PATH());
  Util::RemoveDirectory(ConstData::PERSISTENT_PATH());
  // Without its mark the downloaded assets would be taken for those of an earlier build.
  if (is_marked) Util::SaveGameFile(Util::CURRENT_BUILD_MARK, engine::random::SecureBytes(16));
  ForgetPlayer();
  Util::ResetLocalTime();
}

JSON2Array ToJSON2Array(const std::set<int>& values) {
  JSON2Array array;
  for (const int value : values) array.putInt(value);
  return array;
}
std::set<int> ToIntHashSet(const JSON2Array& values) {
  std::set<int> set;
  for (int i = 0; i < values.size(); ++i) set.insert(values.getInt(i));
  return set;
}

}  // namespace game::LocalSave
