// What the client knows of its player: filled from the server's replies, changed a little in between, and
// read by nearly every screen.
//
//   UserData* user = UserData::Get();
//   user->LoadHomeInfoDB(DBConnect::Get()->m_ResponseJson);
//   if (user->money < cost) ...
//
// Operations named Load..., Update... and ...DB read a reply. They never fail: a missing number reads 0, a
// missing text is empty, and what the tables do not know is passed over. Records in shared pointers may be
// kept by screens while a reply replaces them.
//
// One class over many topics, with a source file for each (UserDataMoney.cpp, ...), as the headings say.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Callable.h"
#include "engine/base/Living.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Step.h"
#include "game/player/HaveBattleBgm.h"
#include "game/player/HaveItem.h"
#include "game/player/data/Avatars.h"
#include "game/player/data/Campaigns.h"
#include "game/player/data/Config.h"
#include "game/player/data/Events.h"
#include "game/player/data/Logins.h"
#include "game/player/data/Quests.h"
#include "game/player/data/Releases.h"
#include "game/player/data/ScrollSave.h"
#include "game/player/data/SeenMarks.h"
#include "game/player/data/Shops.h"
#include "game/player/data/Voices.h"
#include "game/util/Table.h"

namespace engine {
class Label;
class Node;
}  // namespace engine

namespace game {

// Rows of tables
struct MGachaGoodsOne;
struct MGalleryMusicOne;
struct MMainQuestAreaOne;
struct MMypageBgOne;
struct MPaymentItemOne;
struct MWalkConditionOne;

// Records with rules of their own
class AssistCardSortFilter;
class BattleDeck;
class BattleDeckList;
class CardSortFilter;
class CardStatus;
class CharaStatus;
class ClearMapInfo;
class ConcertDeck;
class ConcertDeckList;
class GachaCaseInfo;
class GachaInfo;
class GiftItem;
class HaveAssistCard;
class HaveCard;
class HaveSkillItem;
class HomeDeck;
class JSON2Object;
class NowSubscriptionList;
class OpendStory;
class ProfSortFilter;
class SDDeck;
class TradeItemList;
struct ClearMapInfoOne;
struct GachaConvs;
struct GachaPurse;
struct ShopPlayer;

namespace Tutorial {
struct Story;
}

class UserData : public engine::Living {
 public:
  template <class Key, class Value>
  using Map = engine::OrderedMap<Key, Value>;

  using AutoSave = records::AutoSave;
  using BigBannerSkipInfo = records::BigBannerSkipInfo;
  using BingoEventState = records::BingoEventState;
  using BingoSheetState = records::BingoSheetState;
  using BoxGachaEventState = records::BoxGachaEventState;
  using BoxGachaSheetItem = records::BoxGachaSheetItem;
  using CAMPAIGN_STORY_TYPE = records::CAMPAIGN_STORY_TYPE;
  using CampaignLinkSkipInfo = records::CampaignLinkSkipInfo;
  using CampaignList = records::CampaignList;
  using CharaTrustRange = records::CharaTrustRange;
  using Config = records::Config;
  using DROPITEM_TYPE = records::DROPITEM_TYPE;
  using DistributedGachaPoint = records::DistributedGachaPoint;
  using EXP_TYPE = records::EXP_TYPE;
  using EventServiceTime = records::EventServiceTime;
  using GENERALCAMPAIGN_TYPE = records::GENERALCAMPAIGN_TYPE;
  using GalleryCardOpenInfo = records::GalleryCardOpenInfo;
  using GeneralCampaignList = records::GeneralCampaignList;
  using GeneralCampaignQuestList = records::GeneralCampaignQuestList;
  using LimitedTradeGoodsOpenInfo = records::LimitedTradeGoodsOpenInfo;
  using LoginBonus = records::LoginBonus;
  using Login_ = records::Login_;
  using MyPageBannerMove = records::MyPageBannerMove;
  using MyPageSave = records::MyPageSave;
  using NewsSave = records::NewsSave;
  using NonPlayerAvatar = records::NonPlayerAvatar;
  using NoticeEvent = records::NoticeEvent;
  using PaymentType = records::PaymentType;
  using PlayerAvatar = records::PlayerAvatar;
  using PlayerBirthdayInfo = records::PlayerBirthdayInfo;
  using RankingEventReward = records::RankingEventReward;
  using RecommendType = records::RecommendType;
  using ReleaseCategory = records::ReleaseCategory;
  using ReviewerInfo = records::ReviewerInfo;
  using ScoutCheckFlag = records::ScoutCheckFlag;
  using ShopBuyInfo = records::ShopBuyInfo;
  using ShopCardInfo = records::ShopCardInfo;
  using ShopCheckFlag = records::ShopCheckFlag;
  using StoreReviewInfo = records::StoreReviewInfo;
  using TRAINING_TYPE = records::TRAINING_TYPE;
  using TempAvatarCheckFlag = records::TempAvatarCheckFlag;
  using TrustItem = records::TrustItem;
  using UnlockData = records::UnlockData;
  using VoiceRewardList = records::VoiceRewardList;

  static void CreateInstance();
  static UserData* Get();  // null before that

  UserData();
  ~UserData() override;

  // --- UserData.cpp: the account, the profile, what begins anew ---

  // Of an account that the server holds to be suspicious.
  static constexpr int SUSPICION_LV_CANNOT_ENTER = 2;  // no login without an unlock code
  static constexpr int SUSPICION_LV_ACCOUNT_SUSPEND = 4;

  bool isGoToTitle_ = false;          // the title comes after a game, not after the start
  bool isHomeConnect = true;          // until the home screen's data have come
  bool isEndBigBanner = false;        // the big banners have been shown since the title
  bool isEndLoginOutConnect = false;  // the server knows that the home screen was reached

  std::string m_UUID;
  std::string m_ShowID;     // the code that other players see
  std::string m_CommonKey;  // signs the login; never shown or logged
  int m_SuspicionLevel = 0;

  std::string user_name;
  std::string heroine_surname, heroine_name;
  int birthday = 101;                // of the heroine: month × 100 + day
  int bir_year = 0, bir_mont = 0;    // of the player, 0 before they were asked for
  std::int64_t game_start_time = 0;  // unix seconds
  std::string profile_;

  int m_SelectStage = 0, m_SelectArea = 0, m_SelectQuest = 0;  // what is being played

  void SetRegist(std::string uuid, std::string common_key, std::string show_id);
  void UpdateShowID(std::string show_id);
  void InitAccount();
  void SetSuspicionLevel(int level);
  void InitUser();                 // profile and amounts as they are on the first day
  std::string profile() const;     // a standard one as long as the player has written none
  bool m_IsLoadSubscInfo() const;  // the passes were fetched on this day of the game

  void Reset();  // at the title
  void ResetLoginBonus();
  void ResetCard();
  void ResetItem();
  void ResetQuest();
  void ResetEvent();
  void InitReadStory();
  void ResetCampaign();
  void ResetLinkSkillLv();
  void ResetGacha();
  void ResetPoster();

  // --- UserDataReplies.cpp: the large replies ---

  int missionCount = 0;
  int newFriendCount = 0;
  int newFriendOrder = 0;  // requests that wait
  int newsNotReadCount = 0;
  std::shared_ptr<NowSubscriptionList> nowSubscriptionList;
  std::optional<Date> m_SubscrLastUpdateDate;  // by the calendar clock

  void LoadHomeInfoDB(const JSON2Object& json);
  void LoadHomeInfoTutorialDB(const JSON2Object& json);  // during the first run
  void SetLoginDB(const JSON2Object& json);
  void LoadMenuStatusDB(const JSON2Object& json);
  void LoadCardPanelListDB(const JSON2Object& json);
  void LoadDeckListDB(const JSON2Object& json);
  void LoadItemListDB(const JSON2Object& json);
  void LoadCharaStatusListDB(const JSON2Object& json);
  void LoadDistributedGachaPointDB(const JSON2Object& json);

  // --- UserDataMoney.cpp: money, jewels, points, LP, rank ---

  int money = 0;
  int mc = 0;       // free jewels
  int payment = 0;  // paid jewels
  int friendPoint = 0;
  int stamina = 0;         // LP
  int staminaMax = 0;      // up to which time brings LP
  Date staminaLastUpdate;  // when the last whole one came, by the server clock
  int playerLv = 0;
  int playerExp = 0;  // since the last rank

  int coin() const;  // all jewels
  void SetMoney(int value);
  void SetMc(int value);
  void SetPayment(int value);
  void SetFriendPoint(int value);
  int AddMoney(int n);
  int SubMoney(int n);
  void AddMc(int n);
  void SubMc(int n);  // takes paid jewels for what is missing
  void AddPayment(int n);
  void SubPayment(int n);
  int AddCoin(int n);
  int SubCoin(int n);
  void AddFriendPoint(int n);
  void SubFriendPoint(int n);

  void UpdateStamina(const JSON2Object& json);  // the rank must be set before
  void StaminaPastTime();
  void AddStamina(int n);
  void SubStamina(int n);
  std::int64_t NextUpdateStaminaSec() const;
  void UpdateRecoverStaminaDB(const JSON2Object& json, int benefit_id, int goods_id);
  void SetItem(int item_id, int num, const std::optional<Date>& limit = {});

  int PlayerNextFullExp() const;
  int PlayerNextExp() const;
  int AddPlayerExp(int n);
  void DebugSetPlayerLv(int lv);
  void DebugSetPlayerExp(int exp);

  // --- UserDataCharacters.cpp: characters, what was unlocked, presents ---

  Map<int, std::shared_ptr<CharaStatus>> charaStatus;
  Map<ReleaseCategory, std::vector<int>> releaseElement;
  Map<int, std::vector<CharaTrustRange>> releaseElementCharaTrust;  // by character
  Map<int, std::vector<TrustItem>> TrustItems;                      // by character
  Map<int, std::shared_ptr<GiftItem>> giftItem;                     // by their place in the present box

  void AddCharaStatus(int chara_id, bool get);
  std::shared_ptr<CharaStatus> GetCharaStartus(int chara_id) const;
  void SetCharaComuPt(int chara_id, int points);
  int GetCharaStartusTrustLv(int chara_id) const;

  void AddReleaseElement(ReleaseCategory category, int element);
  std::vector<int> GetReleaseElement(ReleaseCategory category) const;
  void ClearReleaseElement(ReleaseCategory category);
  void ClearReleaseElement(ReleaseCategory category, int element);
  void ClearAllReleaseElement();
  void AddReleaseElementCharaTrust(int chara_id, int min, int max, CharaTrustRange::ITEM_TYPE type, int id,
                                   int cnt);
  std::vector<CharaTrustRange> GetReleaseElementCharaTrust(int chara_id) const;

  void LoadGiftListDB(const JSON2Array& gifts);
  void LoadGiftListDB(const JSON2Object& json);
  void LoadAddGiftsDB(const JSON2Object& json);
  void SetNewGift(int slot_id, int type, int item_id, int num, std::string comment, const Date& limit,
                  const Date& get_time);
  void RemoveGift(int slot_id);

  // --- UserDataLogin.cpp: login bonuses, ranks reached, what has been seen ---

  std::vector<LoginBonus> loginBonus;  // wait to be shown, the first one first
  bool loginBonusCheckFlag_ = false;
  bool appInfoCheckFlag_ = false;
  int totalLoginDays = 0;
  Map<int, std::int64_t> m_RankUpTime;  // unix seconds, by rank
  MyPageBannerMove mMyPageBannerMove;
  PlayerBirthdayInfo player_bd;
  BigBannerSkipInfo bigbanner_info;
  CampaignLinkSkipInfo campaignlink_info;
  LimitedTradeGoodsOpenInfo tradegoodsopen_info;
  GalleryCardOpenInfo galley_cardopen_info;

  void AddLoginBonus(int loginbonus_id, int day, bool is_new);
  bool IsExistLoginBonus() const;
  bool IsExistLoginBonus(int& loginbonus_id, int& day, bool& is_new) const;  // the first, which stays
  void RemoveLoginBonus();
  void LoginBonusCheck();
  void SetTotalLoginDays(int days);
  void UpdateLoginBonusDB(const JSON2Object& json);
  void LoadRankUpTimeDB(const JSON2Object& json);
  std::int64_t GetRankUpTime(int rank) const;  // 0 asks about the present one

  // --- UserDataEvents.cpp ---

  Map<int, NoticeEvent> m_NoticeEvent;            // by schedule
  Map<int, EventServiceTime> m_EventServiceTime;  // by stage
  BingoEventState m_BingoEventState;
  BoxGachaEventState m_BoxGachaEventState;
  Map<int, std::set<int>> ReadEventStories;  // by event
  Map<int, int> SelectedEventRewardChoices;  // by event

  bool IsNoticeEvent_NoticeStart(int schedule_id);
  bool IsNoticeEvent_EventStart(int schedule_id);
  bool IsNoticeEvent_EventEnd(int schedule_id);
  void NoticeEvent_NoticeStart(int schedule_id);
  void NoticeEvent_EventStart(int schedule_id);
  void NoticeEvent_EventEnd(int schedule_id);
  void LoadLocalEventData(int schedule_id);
  void SaveLocalEventData(int schedule_id);

  void LoadEventServiceTimeDB(const JSON2Object& json);
  void LoadEventServiceTimeArrayDB(const JSON2Object& json);
  bool IsNavigationEventServiceTime(int stage_id);  // true once for each visit
  void EventServiceTimeNavigationOff();
  // Shows the icon with the time left, or hides it. Stage 0 stands for all.
  void SetEventServiceTimeObj(int stage_id, engine::Node* icon, engine::Label* text);
  void ResetEventServiceTime();

  void LoadBingoEventDB(const JSON2Object& json);
  void LoadBoxGachaEventDB(const JSON2Object& json);
  void LoadBoxGachaEventDB_NotItem(const JSON2Object& json);
  std::vector<RankingEventReward> CheckEventRewardDB(const JSON2Object& json);

  bool IsReadEventStory(int event_id, int story_id) const;
  void AddReadEventStory(int event_id, int story_id);
  void ResetReadEventStory();
  void LoadSelectedEventRewardChoice(int event_id, const JSON2Object& json);
  void SetSelectedEventRewardChoice(int event_id, int choice_id);
  int GetSelectedEventRewardChoice(int event_id) const;  // -1 for none
  void ResetSelectedEventRewardChoice();

  // --- UserDataCampaigns.cpp. A question of 0 stands for any; rates are per cent ---

  std::vector<CampaignList> campaignLists;
  std::vector<GeneralCampaignList> generalCampaignLists;  // the first that fits counts
  std::vector<GeneralCampaignQuestList> generalCampaignQuestLists;
  std::optional<Date> m_GeneralCampaignLastUpdateDate;  // by the calendar clock

  void LoadGeneralCampaignListDB(const JSON2Object& json);
  void LoadGeneralCampaignQuestDB(const JSON2Object& json);
  bool m_NeedUpdateGeneralCampaign() const;
  std::int64_t CheckCampaign(int campaign_id) const;  // its dt, or -1
  Date GetStartTimePlus_N_Day(int n) const;
  bool IsMatchQuestTypeAndStageID(const GeneralCampaignList& campaign, int questType, int stageID) const;
  int CheckGeneralCampaignGrowBonusRate() const;
  int CheckGeneralCampaignCoinUpRate(int questType, int cardID, int stageID) const;
  bool CheckGeneralCampaignCoinUpRate(int questType, int stageID) const;
  Map<int, Map<int, int>> GetGeneralCampaignCoinUpRateDict(int questType) const;  // card, then stage
  std::optional<GeneralCampaignList> CheckGeneralCampaignLpDown(int questType, int stageID) const;
  int CheckGeneralCampaignLpDownRate(int questType, int stageID, int questID) const;
  int CheckGeneralCampaignLpDownCount(int questID) const;
  bool CheckGeneralCampaignLpDownFirstClear(int questID) const;
  int CheckGeneralCampaignDropUpRate(int questType, DROPITEM_TYPE dropItemType, int stageID) const;
  int CheckGeneralCampaignDropPlus(int questType, int cardID, int stageID) const;
  bool CheckGeneralCampaignDropPlus(int questType, int stageID) const;
  Map<int, Map<int, int>> GetGeneralCampaignDropPlusDict(int questType) const;
  int CheckGeneralCampaignExpUpRate(int questType, EXP_TYPE expType, int stageID) const;
  int CheckGeneralCampaignCoinDownRate(TRAINING_TYPE trainingType, int charaID, int cardID) const;
  bool CheckGeneralCampaign(GENERALCAMPAIGN_TYPE type, int param1) const;

  // --- UserDataStoryCampaigns.cpp ---

  std::vector<int> GetGeneralCampaignStoryOpenChapters(int storyType) const;
  bool IsMatchCampaignStory(const GeneralCampaignList& campaign, int storyType, int storyID,
                            bool isCheckParent) const;
  std::optional<GeneralCampaignList> GetStoryOpenGeneralCampaign(int storyType, int storyID) const;
  bool CheckGeneralCampaignStoryOpen(int storyType, int storyID) const;
  void UpdateOpenStoryByGeneralCampaign();
  void UpdateOpenStoryByGeneralCampaign(int kind);

  // --- UserDataStories.cpp ---

  Map<int, std::shared_ptr<OpendStory>> openStory;  // by kind
  bool isReadEventStory = false;
  std::vector<int> dictionaryWordID;

  void LoadStoryDB(const JSON2Object& json);
  void AddStory(int kind, int story_id);
  void OpenStory(int kind, int story_id, bool isNew);
  void ReadStory(int kind, int story_id);
  void ResetReadStory();
  bool IsOpenStory(int kind, int story_id) const;
  bool IsOpenStory(int kind, int chapter_id, int story_id) const;
  bool IsReadStory(int kind, int story_id) const;
  bool IsReadStory(const Tutorial::Story& story) const;
  bool IsReadStory(std::int64_t key) const;                  // kind × 100,000,000 + id
  std::shared_ptr<OpendStory> GetOpenStory(int kind) const;  // an empty one when there is none
  int getOpenCardStory(int card_id, int story_id) const;
  int GetUnread(int kind) const;
  int GetEventUnread(engine::Callable<bool(int event_type)> eventTypeFilter = {}) const;
  int GetNewReadAllStory() const;
  int GetMovieOpenId(int kind) const;
  std::vector<int> CheckOpendMainStory() const;
  void GetReadEventStory(const JSON2Object& json);
  void SetIsReadEventStory(bool isRead);
  std::vector<int> dictionaryWordAdd(const std::vector<int>& word_ids);  // those that were new
  void InitDictionaryWord();
  void ResetDictionaryWord();

  // --- UserDataVoices.cpp ---

  Map<int, Map<int, CharaVoiceCollect>> mCharaVoiceCollect;     // by character, then by voice
  Map<int, std::vector<VoiceRewardList>> CharaVoiceRewardList;  // by character

  bool AddCharaVoiceCollect(int chara_id, int voice_id, bool read = false, bool new_ = true);
  std::optional<CharaVoiceCollect> getCharaVoiceCollect(int id) const;
  bool IsOpenVoice(int voice_id) const;
  bool IsOpenVoice(int chara_id, int voice_id) const;
  void CheckOpenVoice(int chara_id);
  void CheckOpendVoice();
  void InitReadVoice();
  void SaveVoiceCollect(JSON2Object& json) const;
  void LoadVoiceCollect(const JSON2Object& json);
  bool CreateCharaVoiceRewardList();
  void AddVoiceRewards(const std::vector<VoiceRewardList>& list, int CharaId);
  void SetVoiceNew(int chara_id, int id, int voice_id, VoiceRewardList::RewardType type, bool isNew);
  std::vector<VoiceRewardList> GetCharaVoiceReward(int CharaId) const;
  std::optional<TrustItem> GetTrustItem(int chara_id, int id) const;

  // --- UserDataGacha.cpp ---

  Map<int, int> enableGachaGoods_;  // goods on offer and how often they were bought
  Map<int, std::shared_ptr<GachaInfo>> gachaInfo;
  Map<int, std::shared_ptr<GachaCaseInfo>> gachaCaseInfo;
  std::shared_ptr<const GachaConvs> gachaConvs;
  Map<int, int> gachaOmakeSteps;
  std::vector<DistributedGachaPoint> m_DistributedGachaPointList;

  void UpdateEnableGachaGoods(int select_id);
  void AddGachaInfo(int id);
  std::shared_ptr<GachaInfo> GetGachaInfo(int id) const;
  void GachaResetCnt();
  bool checkGachaInfo(int id) const;
  bool CheckLimitGachaInfo(int id) const;
  void SetInfoCeilpts(int ceilpts, int gacha_id);
  std::shared_ptr<GachaCaseInfo> GetInfoCeilpts(int gacha_id) const;
  void SetGachaConvs(const JSON2Object& json);
  void AddGachaOmakeStepItem(int id, int step);
  int GetGachaOmakeStep(int gachaGoodsId) const;
  void InitGachaInfo();
  GachaPurse Purse() const;  // for the prices of draws

  // --- UserDataPosters.cpp: titles, posters, badges ---

  std::vector<int> AchievementIDs;  // worn, by place
  int newAchievementCount = 0;
  int PosterId = 0;
  std::vector<int> m_OpenPosterList;
  std::set<int> m_NewOpenPosters;
  int newPosterCount = 0;
  bool m_IsLoadOpenPosterList = false;
  int luckyBagNum = 0;
  bool isErasedLuckyBagBadge = false;
  int border = 0;

  static int ACHIEVEMENT_SET_NUM();  // how many titles can be worn
  void LoadAchievementDB(const JSON2Object& json);
  void LoadPosterSettingDB(const JSON2Object& json);
  void LoadNewPosterDB(const JSON2Object& json);
  void LoadOpenPosterDB(const JSON2Object& json);
  void SetAchievementID(std::vector<int> ids);
  void SetNewAchievementCount(int value);
  void SumNewAchievementCount(int a);
  bool isNewAchievement() const;
  void SetPosterId(int value);
  void AddPoster(int id);
  void AddPosters(const std::vector<int>& ids);
  std::vector<int> GetOpenPosterList() const;
  bool IsNewOpenedPoster(int poster_id) const;
  void ClearAllNewPosterFlags();
  void SetNewPosterCount(int value);
  void CountUpNewPoster();
  bool isExistNewPoster() const;
  bool isNewFriend() const;
  void SubtractNewsUnreadCount(int readCount);
  int GetLuckyBagNum() const;
  void UpdateLuckyBagNum();
  bool isDisplayLuckyBagBadge() const;
  void SetLuckyBagBadgeErasedFlag(bool flag);
  void LoadLuckyBagBadgeErasedFlag();
  int SetBorderPage(int nPage);

  // --- UserDataItems.cpp ---

  Map<int, std::shared_ptr<HaveItem>> haveItem;
  Map<int, std::shared_ptr<HaveItem>> m_TotalItem;  // ever received
  Map<int, std::shared_ptr<HaveSkillItem>> m_HaveSkillItem;
  HaveBattleBgm m_HaveBattleBgm;
  bool m_IsLoadBgmList = false;

  std::shared_ptr<HaveItem> GetHaveItem(int item_id) const;  // none when it has expired
  int HaveItemNum(int item_id) const;                        // 0 when it has expired
  int HaveItemNum_NoExpireCheck(int item_id) const;
  std::vector<std::shared_ptr<HaveItem>> GetHaveItems() const;
  std::vector<std::shared_ptr<HaveItem>> GetHaveItemsSort() const;
  void GetItem(int item_id, int num);  // more of it
  // All or nothing. With `isCheck` nothing is taken.
  bool DropItem(const std::vector<ItemPair>& drop, bool isCheck);
  bool DropItem(int item_id, int num, bool isCheck);
  bool UseItem(int item_id, int num, int slot_id);
  int GetSkipTicketNum() const;
  bool UseSkipTicket(int num);
  int TotalItemNum(int item_id) const;
  void SetTotalItem(int item_id, int num);
  void AddTotalItem(int item_id, int num);

  void LoadSkillItemListDB(const JSON2Object& json);
  void SetSkillItemNum(int item_id, int num);
  int HaveSkillItemNum(int item_id) const;
  int HaveSkillItemAllNum(int item_id) const;
  void GetSkillItem(int item_id, int num);  // more of it
  bool DropSkillItem(int item_id, int num, bool isCheck);
  void EquipSkillItem(int card_slot, int item_id);
  void UnEquipSkillItem(int item_id, int num);

  void LoadBattleBgmDB(const JSON2Object& json);
  std::shared_ptr<HaveBattleBgm::One> GetBattleBgm(int bgm_id);
  std::vector<std::shared_ptr<HaveBattleBgm::One>> GetBattleBgmList() const;

  // --- UserDataShops.cpp ---

  Map<int, std::shared_ptr<ShopBuyInfo>> ItemShop_, DiaShop_;
  Map<int, std::shared_ptr<ShopCardInfo>> CardShop_;
  bool isGetDiaShopRead = false;  // spares the list of packs its call
  int paidTotal = 0;              // real money, ever
  std::set<ShopCheckFlag> m_ShopCheckFlagSet;
  std::shared_ptr<TradeItemList> m_TradeItemList;
  std::optional<Date> m_LastUpdateTradeDate;  // by the calendar clock

  bool IsShopOpened() const;
  ShopPlayer Customer() const;  // for the periods and limits of goods
  void InitItemShop();
  void SetItemShop_(int id, int cnt, int m_cnt, int d_cnt, bool isActive);
  void SetItemShopFlag_(int id, bool isActive);
  std::shared_ptr<ShopBuyInfo> GetItemShop(int id) const;
  int GetItemShopLimit(int id, bool isMon, bool isDay) const;
  void AddItemShop(int id, int add);
  void InitDiaShop();
  void SetDiaShop_(int id, int cnt, int m_cnt, int d_cnt, bool isActive);
  void SetDiaShopFlag_(int id, bool isActive);
  std::shared_ptr<ShopBuyInfo> GetDiaShop(int id) const;
  std::shared_ptr<ShopCardInfo> GetCardShop(int id) const;
  void LoadShopCheckFlag();
  void SaveShopCheckFlag() const;
  std::set<ShopCheckFlag> GetShopCheckFlagSet() const;
  void AddShopCheckFlag(const ShopCheckFlag& flag);
  void AddShopCheckFlag(const std::vector<ShopCheckFlag>& flags);
  bool AnyNewShopGoods(const ShopCheckFlag& flag) const;
  bool AnyNewShopGoods(const std::vector<ShopCheckFlag>& flags) const;
  bool AnyNewShopGoods() const;  // in the whole item shop
  bool AnyNewShopGoods(const std::vector<Row<MPaymentItemOne>>& goods) const;

  void LoadTradeItemDB(const JSON2Object& json);
  bool m_IsLoadTradeItem() const;
  int TradeCount(int goods_id, int reset_type) const;
  void AddTradeCount(int goods_id, int count, int reset_type);
  engine::Step UpdateTradeDB(JSON2Object json);

  // --- UserDataReview.cpp: reviews, new draws, who walks about ---

  StoreReviewInfo m_StoreReviewInfo;
  std::set<ScoutCheckFlag> m_ScoutCheckFlagSet;

  void LoadStoreReviewInfoDB(const JSON2Object& json);
  bool IsCallableStoreReviewType(Util::StoreReviewType type) const;
  bool IsCalledStoreReviewType(Util::StoreReviewType type) const;
  bool AddCalledStoreReviewType(Util::StoreReviewType type);
  std::optional<Date> GetStoreReviewLastCalledDate() const;
  void LoadScoutCheckFlag();
  void SaveScoutCheckFlag() const;
  void AddScoutCheckFlag(const ScoutCheckFlag& flag);
  bool AnyNewScouts() const;  // among all that are on offer
  bool AnyNewScouts(const std::vector<Row<MGachaGoodsOne>>& ScoutList) const;
  std::vector<Row<MWalkConditionOne>> GetWalkCondition(int stage_id) const;
  bool CheckWalkCondition(int stage_id, int spine_id) const;

  // --- UserDataCards.cpp ---

  Map<int, std::shared_ptr<HaveCard>> haveCard;  // by slot, in the order in which they came
  Map<int, std::shared_ptr<CardStatus>> cardStatus;
  Map<int, std::shared_ptr<HaveAssistCard>> haveAssistCard;
  Map<int, int> m_LinkSkillLv;
  int m_FavoriteCardSlot = 1;  // on the profile
  int m_RentalCardSlot = 1;    // lent to others
  int m_RentalAssistSlot = 0;
  bool m_IsLoadCardList = false;
  int card_top_select_slot = -1;

  void LoadCardListDB(const JSON2Object& json);
  void LoadAssistCardPanelListDB(const JSON2Object& json);
  void UpdateCardStatus(const HaveCard& card);
  void AddCardStatus(int card_id, bool get);
  void AddDeckCardExp(int exp);             // for each of the player's own cards in the battle deck
  int BloomCard(int slot_id, int add_cnt);  // what was too much; -1 in full bloom, or without such a card
  int GetCard(int slot_id, int card_id);    // a new one; 1 when the slot is taken
  int GetAssistCard(int slot_id, int assist_card_id);  // likewise
  void RecalculationSkillItem();
  Map<int, int> UpdateLinkSkillLv();  // the levels gained, by skill
  void OpenCardStatusTrustLvUpSkillRoad(int card_id, int panel_id);

  std::shared_ptr<HaveCard> GetHave(int slot_id) const;
  std::shared_ptr<HaveCard> GetHaveCard_Slot(int slot_id) const;
  std::shared_ptr<HaveCard> GetHaveCardId(int card_id) const;
  std::shared_ptr<HaveCard> GetHaveCard_id(int card_id) const;
  bool GetHaveCard_id_check(int card_id) const;
  int GetCardSlot(int card_id) const;    // 0 for none
  int GetHaveSlotId(int card_id) const;  // -1 for none
  std::vector<std::shared_ptr<HaveCard>> GetHaveCard_CharaID(int chara_id) const;
  bool IsHaveCard_CharaID(int chara_id) const;
  bool IsHaveCard_LevelMax(int slot_id) const;
  bool getCardCheck(int card_id) const;
  std::shared_ptr<CardStatus> GetCardStatus(int card_id) const;
  int GetCardStatusTrustLv(int card_id) const;
  int GetCardStatusTrustLv(int card_id, int trust) const;
  int GetCardStatusMaxTrustLv(int card_id) const;
  int GetCardStatusMaxTrust(int card_id) const;
  int GetCardStatusTrust(int card_id) const;
  int GetCardStatusTrustThisLevel(int card_id) const;
  int GetCardStatusNextTrust(int card_id, int trust_lv) const;
  int GetCardStatusNextVal(int card_id, int lv) const;
  int GetLinkSkillLv(int link_skill_id) const;
  std::shared_ptr<HaveAssistCard> GetHaveAssistCardFromSlotId(int slot_id) const;
  std::shared_ptr<HaveAssistCard> GetHaveAssistCardFromCardId(int assist_card_id) const;
  int GetAssistSlotIdFromCardId(int assist_card_id) const;
  bool IsHaveAssistCard(int assist_card_id) const;

  // --- UserDataDecks.cpp ---

  std::shared_ptr<HomeDeck> m_HomeDeck;
  std::shared_ptr<SDDeck> m_SDDeck;
  std::shared_ptr<BattleDeckList> m_BattleDecks;
  std::shared_ptr<ConcertDeckList> m_ConcertDecks;

  std::shared_ptr<BattleDeck> GetBattleDeck() const;
  std::shared_ptr<BattleDeck> GetBattleDeck(int index) const;
  void SetBattleDeckIndex(int index);
  void PrevBattleDeck();
  void NextBattleDeck();
  std::shared_ptr<ConcertDeck> GetConcertDeck() const;
  std::shared_ptr<ConcertDeck> GetConcertDeck(int index) const;
  void SetConcertDeckIndex(int index);
  void PrevConcertDeck();
  void NextConcertDeck();
  bool CheckJoinDeck(const HaveCard& card) const;
  void SetRecommendBattleDeck(int type, int event_id, int campaign_id);
  void SetRecommendBattleDeck(int deckIndex, int type, int event_id, int campaign_id);
  void SetRecommendBattleDeckAttrBuff(int type, int attr, float buffRate, int event_id, int campaign_id);
  void SetRecommendBattleDeckAttrBuff(int deckIndex, int type, int attr, float buffRate, int event_id,
                                      int campaign_id);
  void SetRecommendConcertDeck(int concert_member, int type, int attr, float buffRate, int event_id,
                               int campaign_id);
  void SetRecommendConcertDeck(int deckIndex, int type, int concert_member, int attr, float buffRate,
                               int event_id, int campaign_id);

  // --- UserDataQuests.cpp: what has been played ---

  int m_LastStage = 0, m_LastArea = 0;  // where the map opens
  int m_LastEventStage = 0, m_LastEventArea = 0;
  std::shared_ptr<ClearMapInfo> m_ClearMapInfo;
  std::vector<int> m_ClearLocalQuest;   // today
  std::vector<int> m_PickupStageID;     // today's
  std::vector<int> m_PickupRemissions;  // whose free play of the day is over
  Map<int, int> m_DailyQuestCount;      // plays today, by quest
  Map<int, bool> m_Walk_ItemGetId;
  std::optional<Date> m_QuestLastUpdateDate;  // by the calendar clock
  Map<int, ReviewerInfo> m_ReviewerInfo;      // by critic

  void LoadQuestListDB(const JSON2Object& json);
  void LoadReviewerInfoDB(const JSON2Object& json);
  void ResetReviewerInfo();
  void FinishQuestDB(int quest_id, const JSON2Object& json);
  void SkipQuestDB(int quest_id, const JSON2Object& json);
  bool m_IsLoadQuestList() const;
  void ClearMap(int quest_id, int missions, int rank, int fans = 0, bool cleared = true);
  void UpdateFan(int quest_id, int fans);
  void UpdateClearMission(int quest_id, int missions);
  std::shared_ptr<ClearMapInfoOne> GetClearMapInfo(int quest_id) const;
  int GetClearMapRank(int stage_id, int area_id) const;
  int GetClearMapMission(int quest_id) const;
  int BestQuestClearRank(int quest_id) const;
  bool IsClearMapToday(int quest_id) const;
  bool IsPlayedPickupToday(int quest_id) const;
  void PlayPickup(int quest_id);
  int QuestPlayCount(int quest_id) const;
  bool IsPickupStage() const;  // the selected one
  bool IsPickupStage(int stage_id) const;
  float GetQuestFanCompleteRate(const Row<MMainQuestAreaOne>& area) const;
  float GetQuestFanCompleteRate(int quest_id) const;
  float GetStageFanCompleteRate(int stage_id) const;
  int GetAllFan(int fan_area) const;
  void AddWalkItemGet(int walk_chara_id);
  bool ChackWalkItemGet(int walk_chara_id) const;
  void UpdateBossLv(int boss_id, int lv);
  int GetBossLv(int boss_id) const;

  // --- UserDataQuestRules.cpp: what is open, what it costs ---

  bool IsClearMap(int stage_id, int area_id) const;
  bool IsClearMap(int quest_id) const;
  bool IsClearStage(int stage_id) const;
  bool IsOpenedQuest(int quest_id) const;
  bool IsStageOpened(int stage_id) const;
  bool IsAreaOpened(int stage_id, int area_id) const;
  bool IsOpenHardStage(int stage_id) const;
  int GetProgressStage() const;
  // Whether at least one play is affordable. Then: how many LP the affordable ones cost, and the tickets.
  bool CalcLPCostAndSkipTicketNum(const Row<MMainQuestAreaOne>& area, int tries, int& lpCost,
                                  int& actual) const;

  // --- UserDataConcertRanks.cpp: how a concert will go ---

  int ConcertDeckRank(int quest_id);
  int ConcertDeckRank(int quest_id, int total) const;
  float ConcertMusicExpRate(int quest_id);
  int ConcertMusicRank(int quest_id);
  int ConcertFanRank(int quest_id) const;
  int ConcertTotalRank(int quest_id);
  int ConcertTotalRank(int quest_id, int total);
  static int ConcertRankToScore(int rank);

  // --- UserDataTutorial.cpp: guides, each 0 or 10000 once it was shown ---

  int m_TutorialStep = 0;  // of the first run, a Tutorial::Step
  int m_Map2ClearStep = 0;
  int m_OneTimeMemberStepStep = 0;
  int m_OneTimeBloomingStepStep = 0;
  int m_OneTimePracticeStepStep = 0;
  int m_OneTimeMemberListStep = 0;
  int m_OneTimeMenuStepStep = 0;
  int m_OneTimeFreePracticeStepStep = 0;
  int m_OneTimeStoryTopStepStep = 0;
  int m_OneTimeStoryMainStepStep = 0;
  int m_OneTimeStoryCardStepStep = 0;
  int m_OneTimeStoryCharaStepStep = 0;
  int m_OneTimeSettingStepStep = 0;
  int m_OneTimeAutoBloomingGachaStep = 0;
  int m_OneTimeShopTopStep = 0;
  int m_OneTimeShopMonthly = 0;
  int m_OneTimeTradeShopStep = 0;
  int m_OneTimePlayerProfileStep = 0;
  int m_OneTimeFriendStep = 0;
  int m_OneTimeSelectGachaStep = 0;
  int m_OneTimeQuestSelectStep = 0;
  int m_OneTimeReviewerStep = 0;
  int m_OneTimeEventReviewerStep = 0;
  int m_OneTimeQuestLoseStep = 0;
  int m_OneTimeTrailerStep = 0;
  int m_OneTimeStoryBranchStep = 0;
  int m_OneTimeReviewGuideStep = 0;
  int m_OneTimeAchievementStep = 0;
  int m_OneTimeBingoEventTopStep = 0;
  int m_OneTimeBingoRouletteStep = 0;
  int m_OneTimeMovedBDAchievement = 0;
  int m_OneTimeItemGachaStep = 0;
  int m_OneTimeDuetEventStep = 0;
  Map<int, int> m_OneTimeOtherSteps;  // by channel

  void LoadTutorialStepDB(const JSON2Object& json);
  void SetTutorial(int step);
  void LoadTutorialMainStepDB(const JSON2Object& json);
  int CheckTutorialNext() const;
  void TutorialNext();
  static int CheckOneTimeTutorialNext(int& step);  // moves it on
  int GetOtherOneTimeSteps(int channel) const;
  void SetOtherOneTimeSteps(int channel, int step);
  int StepOtherOneTimeTutorialNext(int channel);
  void ResetTutorialStep();

  // --- UserDataLabels.cpp ---

  std::vector<std::string> DownloadLabels() const;  // the assets that the player needs now

  // --- UserDataAvatars.cpp: costumes. Those below 1000 are the heroine's ---

  int m_ServerPlayerAvatar = 0;
  Map<int, PlayerAvatar> m_PlayerAvatar;
  Map<int, std::vector<NonPlayerAvatar>> m_NonplayerAvatar;  // by character
  std::optional<Date> m_LastLoadAvatarDBDate;                // by the calendar clock

  void LoadAvatarDB(const JSON2Object& json);
  bool m_IsNeedLoadAvatarDB() const;
  void AddAvatar(int avatar_id);
  engine::Step AddAvatarWithConnectCheck(int avatar_id);
  engine::Step GetPlayerAvatarWithConnectCheck(int avatar_id);
  int m_EquipPlayerAvatar() const;  // the one to show
  void EquipPlayerAvatar(int avatar_id);
  int EquipPlayerAvatarSD() const;
  bool IsHaveAvatar(int avatar_id) const;
  bool isNewPlayerAvatar(int avatar_id) const;
  void TryingOnPlayerAvatar(int avatar_id);
  std::vector<int> GetHaveAvatarID(int chara_id) const;

  // --- UserDataGallery.cpp: music and backgrounds for the home screen ---

  Map<int, Row<MGalleryMusicOne>> m_OpenGalleryMusicDict;
  Map<int, Row<MMypageBgOne>> m_OpenMypageBgDict;

  void LoadGalleryMusicDB(const JSON2Object& json);
  bool AddGalleryMusic(int music_id);
  void LoadMypageBgDB(const JSON2Object& json);
  bool AddMypageBg(int bg_id);

  // --- UserDataTempAvatars.cpp: lent costumes by deck, and where the costume of a campaign is not wanted ---

  std::set<TempAvatarCheckFlag> m_TempAvatarChectFlagSet;
  int m_TempEquipPlayerAvatar = 0;
  Map<int, Map<int, int>> m_TempAvatarDeckInfo;              // by deck, then by card slot
  Map<int, Map<int, int>> m_TempAvatarFreePracticeDeckInfo;  // by deck, then by character
  bool m_IsForceCanceledPlayerAvatar = false;
  Map<int, std::set<int>> m_ForceCanceledNonplayerAvatars;                // card slots
  Map<int, std::set<int>> m_ForceCanceledNonplayerAvatarsInFreePractice;  // characters

  void LoadTempAvatarCheckFlag();
  void SaveTempAvatarCheckFlag() const;
  void AddTempAvatarCheckFlag(const TempAvatarCheckFlag& flag);
  bool ContainsTempAvatarCheckFlag(const TempAvatarCheckFlag& flag) const;
  void UpdateTempAvatarCheckFlag();
  void SetTempAvatarInDeck(int deck_id, int slot_id, int avatar_id);
  int GetTempAvatarInDeck(int deck_id, int slot_id, bool includeExpired) const;
  bool IsTempGettingAvatar(int avatar_id) const;
  void LoadTempAvatarDeckInfo();
  void SaveTempAvatarDeckInfo() const;
  void SetTempAvatarsInFreePracticeDeck(int deck_id, const Map<int, int>& avatars);
  Map<int, int> GetTempAvatarsInFreePracticeDeck(int deck_id, bool includeExpired) const;
  void LoadTempAvatarFreePracticeDeckInfo();
  void SaveTempAvatarFreePracticeDeckInfo() const;
  void SetAvatarForceCancelFlagInDeck(int deck_id, int slot_id, bool flag);
  bool GetIsAvatarForceCanceled(int deck_id, int slot_id) const;
  void ResetAvatarForceCancelFlags();
  void LoadAvatarForceCancelFlags();
  void SaveAvatarForceCancelFlags() const;
  void SetAvatarForceCancelFlagInFreePracticeDeck(int deck_id, int chara_id, bool flag);
  bool GetIsAvatarForceCanceledInFreePracticeDeck(int deck_id, int chara_id) const;
  void ResetAvatarForceCancelFlagsInFreePracticeDeck();
  void LoadAvatarForceCancelFlagsInFreePracticeDeck();
  void SaveAvatarForceCancelFlagsInFreePracticeDeck() const;

  // --- UserDataPractice.cpp ---

  void LoadStartFreePracticeResponse(const JSON2Object& json);
  void LoadFinishFreePracticeResponse(const JSON2Object& json);
  void LoadReduceTimeFreePracticeResponse(const JSON2Object& json);

  // --- UserDataLocal.cpp: what the device remembers ---

  Config config;
  Login_ login;
  NewsSave NewsSave_;
  MyPageSave MyPageSave_;
  ScrollSave ScrollSave_;
  std::shared_ptr<CardSortFilter> cardSortFilter;
  bool cardSortOrder = false;
  std::shared_ptr<AssistCardSortFilter> assistCardSortFilter;
  bool assistCardSortOrder = false;
  std::shared_ptr<ProfSortFilter> profSortFilter;
  bool profSortOrder = false;
  std::vector<int> member_index, member_school_id;  // of the member list, a place for each school
  int mypageBackImageIdx = 0;
  int mypageBgmIdx = 0;
  bool mypageBtnOpen_ = false;
  std::vector<int> dailyQuestAreaOpenedIndices;
  int dailyQuestAreaLastOpenedDay = 0;

  void SaveLocalUserData();
  void LoadLocalUserData();
  void ResetUserData();
  void SaveMypageSetting(JSON2Object& json) const;
  void LoadMypageSetting(const JSON2Object& json);
  void InitMypageSetting();
  void InitDailyQuestArea();
  void SaveDailyQuestArea(JSON2Object& json) const;
  void LoadDailyQuestArea(const JSON2Object& json);
  void LoadCardSort();
  void LoadAssistCardSort();
  void LoadProfCardSort();
  void SaveCardSort() const;
  void SaveAssistCardSort() const;
  void SaveProfCardSort() const;
  void LoadBtnState();
  void SaveBtnState() const;
  void InitBtnState();

 private:
  int MaxStamina() const;                               // of the present rank
  const PlayerAvatar* FindAvatar(int avatar_id) const;  // anybody's; null when it is neither owned nor lent
  PlayerAvatar* FindAvatar(int avatar_id);
  void PutAvatar(int avatar_id, bool is_new, bool is_temp);
  void AddLentAvatars();
  void SetItems(const JSON2Object& json);      // the new counts below "items"
  void ReplaceItems(const JSON2Object& json);  // likewise, by new records
  void LoadUnlocked(const JSON2Object& json);
  void LoadUnlockedByTrust(const JSON2Object& json);  // voices and rewards
  void TakeQuestResult(int quest_id, const JSON2Object& json, const std::vector<JSON2Object>& runs);
  void TakeBonus(const JSON2Object& bonus);
  void TakeUnlockedStory(int kind, int story_id);
  void MarkNotice(int schedule_id, bool NoticeEvent::* mark);
  void TakeEventServiceTime(EventServiceTime visit);
};

}  // namespace game
