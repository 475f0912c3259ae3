// What the device remembers between runs and the server does not know: settings, marks, choices. Each file is
// one small JSON2 object, written and read whole. A missing file gives the defaults, and nobody hears of a
// save that fails.
//
// The keys of each file stand at the top of the source that writes it.
#pragma once

#include <set>
#include <string>

#include "engine/base/OrderedMap.h"
#include "game/player/data/SeenMarks.h"
#include "game/util/JSON2.h"

namespace game {
class AssistCardSortFilter;
class CardSortFilter;
class ProfSortFilter;
}  // namespace game

namespace game::LocalSave {

// --- LocalSave.cpp: cleaning up, and what all files share ---

void RemoveLocalUserData();    // a new account, or one taken over
void ClearAllLocalUserData();  // no account any more
JSON2Array ToJSON2Array(const std::set<int>& values);
std::set<int> ToIntHashSet(const JSON2Array& values);

// --- LocalSaveConfig.cpp: game_config.dat ---

int LoadConfig();  // 1 when there is no file
void SaveConfig();
void RemoveConfig();
void SaveCacheConfig();
void RemoveCacheConfig();

// --- LocalSaveHome.cpp: login.dat, game_news.dat, my_page.dat, lcbg.dat, local_userdata, local_btn_state ---

void SaveLogin();
bool LoadLogin();
void SaveNews();
void MyPageSave(int index);
int MyPageLoad();
void SaveLuckyBagBadgeFlag(bool flag);
void LoadLuckyBagBadgeFlag(bool& flag);  // unchanged without a file
void SaveLocalUserData(const JSON2Object& json);
JSON2Object LoadLocalUserData();  // none without a file
void SaveLocalBtnState(const JSON2Object& json);
JSON2Object LoadLocalBtnState();

// --- LocalSaveCharacters.cpp: story_scroll.dat, open_chara, ...trust_lv.dat, chara_voice_reward.dat,
//     memberlist_number.dat, trust_dlgstat.dat ---

void SaveScroll();
void LoadScroll();
void InitScrollSave();
void SaveOpenChara();
void LoadOpenChara();
void SaveTrustItem(int chara_id);
void LoadTrustItem(int chara_id);
int AddTrustItem(int chara_id, int item_id);  // 0 when it is there already, else 1
void InitTrustItem();
void SaveCharaVoiceReward();
void LoadCharaVoiceReward();
void SaveMemberListNumber();
void LoadMemberListNumber();
void SaveTrustDialogStatus(const engine::OrderedMap<int, int>& status);
engine::OrderedMap<int, int> LoadTrustDialogStatus();

// --- LocalSaveMarks.cpp: player_birthday_read.dat, bb_skip.dat, limitedtrade_open.dat,
//     campaign_link_skip.dat, gal_cdop.dat, shop_checkflg.dat, scout_checkflg.dat, event_..., bingo_event_...
//     ---

void SavePlayerBirthdayInfo();
void LoadPlayerBirthdayInfo();
void SaveBigBannerSkipInfo();
void LoadBigBannerSkipInfo();
void SaveLimitedTradeGoodsOpenInfo();
void LoadLimitedTradeGoodsOpenInfo();
void SaveCampaignLinkSkipInfo();
void LoadCampaignLinkSkipInfo();
void SaveGalleryCardOpenInfo();
void LoadGalleryCardOpenInfo();
void SaveShopCheckFlag(const std::set<records::ShopCheckFlag>& flags);
std::set<records::ShopCheckFlag> LoadShopCheckFlag();
void ResetShopCheckFlag();
void SaveScoutCheckFlag(const std::set<records::ScoutCheckFlag>& flags);
std::set<records::ScoutCheckFlag> LoadScoutCheckFlag();
void ResetScoutCheckFlag();
void SaveLocalEvent(int schedule_id, const JSON2Object& json);
JSON2Object LoadLocalEvent(int schedule_id);  // none without a file
std::string BINGO_EVENT_FILE_PATH(int event_id);

// --- LocalSaveSorts.cpp: card_sort.dat, ascard_sort.dat, prof_sort.dat ---

void SaveCardSort(const CardSortFilter& filter, bool order);
void LoadCardSort(CardSortFilter& filter, bool& order);
void SaveAssistCardSort(const AssistCardSortFilter& filter, bool order);
void LoadAssistCardSort(AssistCardSortFilter& filter, bool& order);
void SaveProfCardSort(const ProfSortFilter& filter, bool order);
void LoadProfCardSort(ProfSortFilter& filter, bool& order);

// --- LocalSaveAvatars.cpp: tmpchkavs.dat, tmpavdecks.dat, tmpavfpdecks.dat, avfccl.dat, fpavfccl.dat ---

void SaveTempAvatarCheckFlag(const std::set<records::TempAvatarCheckFlag>& flags);
std::set<records::TempAvatarCheckFlag> LoadTempAvatarCheckFlag();
void ResetTempAvatarCheckFlag();
void SaveTempAvatarDeckInfo();
void LoadTempAvatarDeckInfo();
void ResetTempAvatarDeckInfo();
void SaveTempAvatarFreePracticeDeckInfo();
void LoadTempAvatarFreePracticeDeckInfo();
void ResetTempAvatarFreePracticeDeckInfo();
void SaveAvatarForceCancelFlags();
void LoadAvatarForceCancelFlags();
void ResetAvatarForceCancelFlags();
void SaveAvatarForceCancelFlagsInFreePractice();
void LoadAvatarForceCancelFlagsInFreePractice();
void ResetAvatarForceCancelFlagsInFreePractice();

}  // namespace game::LocalSave
