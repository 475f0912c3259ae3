// The game server's client. Every call is a step routine; one runs at a time, and its result stays until the
// next begins.
//
//   DBConnect* connect = DBConnect::Get();
//   co_await connect->GetHomeInfo();
//   if (!connect->IsCompleted()) co_await ConnectErrorDialogStep(connect);   // ends in the title
//   UserData::Get()->LoadHomeInfoDB(connect->m_ResponseJson);
//
// A call whose reply tells of maintenance never returns: the player reads about it and is back at the title.
// So is one whose reply cannot be understood.
//
// The calls lie in one source file a family, with the records that they take and give in a header of the same
// name below calls/.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Living.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Step.h"
#include "game/server/CallState.h"
#include "game/util/JSON2.h"

namespace game {

// Names are enough for the decks and the supporter, because the calls take them through
// shared_ptr. Code that makes or opens one needs its full definition.
class BattleDeck;
class ConcertDeck;
class HomeDeck;
class SDDeck;
class SupportUser;
struct GachaConvs;
// Can be passed by value before its values are known, because the underlying type is fixed here.
// Its definition has to use the same type.
enum class LoginWay : std::uint8_t;
namespace ConstText {
struct DialogText;
}

// The calls share one result: m_Status, m_ResultCode, m_ResponseJson and m_Error. Starting a
// second call while one runs would overwrite what the first is waiting for, so await each and take
// its data before the next. The session (m_Cid, m_Sid, m_Tid) outlives single calls and goes into
// each request.
class DBConnect : public engine::Living, public CallState {
 public:
  using Step = engine::Step;
  template <class T>
  using List = std::vector<T>;

  // One kind of call. m_Prot goes into the URL, m_Name into the text of an error, and m_Brings is
  // what LoseEmptyReply looks for in a reply that says OK.
  struct ProtCode {
    int m_Prot;
    const char* m_Name;
    const char* m_Brings;  // a key of every good reply; null for none
    bool operator==(const ProtCode& other) const { return m_Prot == other.m_Prot; }
  };
  // Filled from a table: each PROT line there becomes a constant here. The values after the
  // entry's name initialise m_Prot, m_Name and m_Brings in that order, so a line without the last
  // one leaves m_Brings null.
  struct Prot {
#define PROT(entry, ...) static constexpr ProtCode entry{__VA_ARGS__};
#include "game/server/Protocols.inc"
#undef PROT
  };

  // Plain ints rather than an enum class, so m_ResultCode can hold a server code that is not
  // listed and still be compared without a cast. Some steer the client itself: Connect can end the
  // session on Maintenance, and CreateDialogText picks its text by Maintenance or InvalidSession.
  struct ResultCode {
    static constexpr int OK = 0, InvalidSession = 1, Maintenance = 2, IncludeNgWord = 21,
                         UserIsOldData = 12001, UserIsNotFound = 12002, NotFoundAccount = 13000,
                         InvalidSubscriptionVersionBenefit = 13056, InvalidInputParameter = 30000,
                         NotEqualWithInputParameter = 30001, NotEnoughMoney = 30002, NotImplemented = 30003,
                         NotEnoughStamina = 30010, UnderStamina = 30011, MaxMoney = 30020, MaxItem = 30302,
                         ExpiredItem = 30305, NotFoundGift = 30400, MaxGiftRecord = 30401,
                         NotMatchSellTimeCondition = 30507, NotMatchRequireGachaGoodsCondition = 30509,
                         UpdateRequired = 30519, SubscErrGacha = 30516, SubscErrLP = 30906,
                         NotMatchPickup = 30917, NotMatchCampaignTimeCondition = 30923,
                         NotMatchTradeTimeCondition = 31903, EventEnd = 32102, AuthTokenExpire = 31920,
                         AlreadyGetChoiceReward = 32601;
  };

  // SUCCESSED says that a transfer came through, not that the server agreed; IsCompleted tests
  // both. CONNECT lasts through the retries and the pauses between them.
  enum class Status { NONE = 0, CANCEL = 1, CONNECT = 2, SUCCESSED = 3, FAILED = 4 };

  static constexpr int PLATFORM_UNKNOWN = 0, PLATFORM_WIN = 1, PLATFORM_IOS = 2, PLATFORM_ANDROID = 3,
                       PLATFORM_TOTAL = 15;
  // Goes out as "pl" in each request. It is a compile-time constant, so a build for another
  // platform has to change it here.
  static constexpr int PLATFORM = PLATFORM_ANDROID;

  // An item and how many of it.
  struct ConnectItem {
    int id = 0;
    int qty = 0;
  };

  // What any reply may carry beside its own data: the missions that the call has moved on.
  class CommonConnect {
   public:
    // SetCommonData fills these fields by position, so a change of their order has to be made
    // there too.
    struct MissionUpdates {
      int miid = 0;
      int prg = 0;
      int stat = 0;  // 1: just cleared
    };
    // Connect runs this before each request, so a failed transfer leaves an empty list and not the
    // missions of the call before.
    void Init() { m_Missions.clear(); }
    // Also reports each mission with stat 1 to ScreenCalls at once, so feeding it the same reply
    // twice would report them twice.
    void SetCommonData(const JSON2Object& json);
    const List<MissionUpdates>& GetMissionUpdates() const { return m_Missions; }
    int CountCleared() const;  // by which UserData::missionCount rises

   private:
    List<MissionUpdates> m_Missions;
  };

  // A second call destroys the earlier client together with its session, so pointers taken from
  // Get() before it are no longer valid.
  static void Create();
  static DBConnect* Get();  // null before that

  // --- DBConnect.cpp: one call from its request to its reply ---

  Status m_Status = Status::NONE;
  int m_ResultCode = ResultCode::OK;     // of the last reply; a failed transfer leaves it at OK
  // Reset drops it when the next call begins, and LoseEmptyReply when a good reply lacks its
  // expected key. Take what is needed before the next call.
  JSON2Object m_ResponseJson = nullptr;  // none without a reply
  std::string m_Error;                   // of the transfer, or the server's message
  // Set by CreateCommonURL, after Reset has cleared it. The choice of error text and the check for
  // a missing key both go by it.
  std::optional<ProtCode> m_LastProtCode;
  // Rises by one for each reply that has a "code", refusals included; failed transfers leave it
  // alone. Login goes out with 0, its reply makes that 1, and the next call sends 1.
  int m_Cid = 0;  // counts the calls of a session
  std::string m_Sid;
  // Taken from each understood reply and sent back with the next request. Logout leaves it
  // standing.
  std::string m_Tid;
  CommonConnect commonConnect;
  std::string AuthCenterToken;  // of the last sign-in with an outside account; a secret

  // Clears the result of the last call and keeps the session: m_Cid, m_Sid and m_Tid stay.
  void Reset();
  // Forgets the session on this side and sends nothing; LoginOut is the call that tells the
  // server. CreateUser and Login run it first so that their request does not carry the old m_Sid.
  void Logout();
  bool IsCompleted() const;  // a reply came, and it says OK
  // The player waits for a reply.
  bool IsWaiting() const { return m_Status == Status::CONNECT && !m_Waiter.expired(); }
  // Whether a reader may look into the reply: there is one, and it says OK.
  bool HasReply(const JSON2Object& json) const { return json && m_ResultCode == ResultCode::OK; }
  std::string CreateCommonURL(const ProtCode& entry);
  std::string CreateLoginURL(const ProtCode& entry);
  // Knows three texts: maintenance, a lost session, and a connection error for the rest. After
  // Call, a failed transfer ends in the third, because Reset has put m_ResultCode back to OK.
  ConstText::DialogText CreateDialogText() const;
  CommonConnect& GetCommonConnectData() { return commonConnect; }
  const List<CommonConnect::MissionUpdates>* GetCommonMission() const;  // null when there are none

  // --- AccountCalls.cpp ---

  class Result_GetServiceInfo;

  // Like the other calls, this takes its arguments by value: the routine still uses them after the
  // caller's own statement and its temporaries are gone.
  Step CreateUser(std::string public_key);
  Step Login(std::string uuid, std::string key);
  // Sends the request and nothing more; the session stays on this side until Logout is run.
  Step LoginOut();
  // Returns under maintenance too, where an ordinary call would end in the title, so the caller
  // has to look at m_ResultCode. If the transfer fails, the code and reply of the call before
  // still stand, and m_Status tells the difference.
  Step GetServiceInfo();
  // This and DeleteUserData just send their request: m_Sid stays, and whatever the client holds of
  // the user is for the caller to clear.
  Step ResetUserData();
  Step DeleteUserData();
  Step GetSuspicionLevel();
  Step SendSuspicionAuthCode(std::string code);

  // --- LinkCalls.cpp: moving an account to another device, and accounts from outside ---

  struct AccountData;
  // These records are just named here. A caller that fills a Send record or opens an optional
  // result needs the family's header below calls/.
  struct MigrationData;
  struct LinkData;
  struct GenerateLinkKeySend;
  struct GenerateLinkKeyReceive;
  struct SetLinkFacebookSend;
  struct SetLinkTwitterSend;
  struct SetLinkPlayGameSend;
  struct SetLinkGameCenterSend;
  struct SetLinkSignInAppleSend;

  Step SendMigrationGenerateCode(std::string password);
  Step SendInfoMigrationCode(std::string code, std::string password);
  Step SendMigrationExecute(std::string code, std::string password, std::string public_key);
  Step GenerateLinkKey(GenerateLinkKeySend send);
  Step SendLinkStatus();
  // The Get...Receive functions start no call. They work on the reply handed to them, so they
  // belong after the co_await of the matching call and before the next one.
  static std::string GetMigrationGenerateCodeReceive(const JSON2Object& json);
  static std::optional<AccountData> GetInfoMigrationCodeReceive(const JSON2Object& json);
  static std::optional<MigrationData> GetMigrationExecuteReceive(const JSON2Object& json);
  static std::optional<LinkData> GetLinkStatusReceive(const JSON2Object& json);

  // The five outside accounts, from here to Facebook, have the same set: link, cancel, restore,
  // info and three readers. They differ in what they take: a validation for Play Games, tokens for
  // Twitter and Facebook, and a UserID alone for the info calls of the other two.
  Step SetLinkPlayGame(SetLinkPlayGameSend send);
  Step SendCancelLinkPlayGame();
  Step SendRestoreLinkPlayGame(std::string public_key, std::string UserID, std::string Validation);
  Step SendInfoPlayGame(std::string UserID, std::string Validation);
  static int GetCancelLinkPlayGameReceive(const JSON2Object& json);
  static std::optional<MigrationData> GetRestoreLinkPlayGameReceive(const JSON2Object& json);
  static std::optional<AccountData> GetInfoPlayGameReceive(const JSON2Object& json);

  Step SetLinkGameCenter(SetLinkGameCenterSend send);
  Step SendCancelLinkGameCenter();
  Step SendRestoreLinkGameCenter(std::string public_key, std::string UserID);
  Step SendInfoGameCenter(std::string UserID);
  static int GetCancelLinkGameCenterReceive(const JSON2Object& json);
  static std::optional<MigrationData> GetRestoreLinkGameCenterReceive(const JSON2Object& json);
  static std::optional<AccountData> GetInfoGameCenterReceive(const JSON2Object& json);

  Step SetLinkSignInApple(SetLinkSignInAppleSend send);
  Step SendCancelLinkSignInApple();
  Step SendRestoreLinkSignInApple(std::string public_key, std::string UserID);
  Step SendInfoSignInApple(std::string UserID);
  static int GetCancelLinkSignInAppleReceive(const JSON2Object& json);
  static std::optional<MigrationData> GetRestoreLinkSignInAppleReceive(const JSON2Object& json);
  static std::optional<AccountData> GetInfoSignInAppleReceive(const JSON2Object& json);

  Step SetLinkTwitter(SetLinkTwitterSend send);
  Step SendCancelLinkTwitter();
  // Four strings in a row: the compiler accepts them in any order, so check key, user, token and
  // secret at the call.
  Step SendRestoreLinkTwitter(std::string public_key, std::string UserID, std::string AuthToken,
                              std::string AuthTokenSecret);
  Step SendInfoTwitter(std::string UserID, std::string AuthToken, std::string AuthTokenSecret);
  static int GetCancelLinkTwitterReceive(const JSON2Object& json);
  static std::optional<MigrationData> GetRestoreLinkTwitterReceive(const JSON2Object& json);
  static std::optional<AccountData> GetInfoTwitterReceive(const JSON2Object& json);

  Step SetLinkFacebook(SetLinkFacebookSend send);
  Step SendCancelLinkFacebook();
  Step SendRestoreLinkFacebook(std::string public_key, std::string UserID, std::string AccessToken);
  Step SendInfoFacebook(std::string UserID, std::string AccessToken);
  static int GetCancelLinkFacebookReceive(const JSON2Object& json);
  static std::optional<MigrationData> GetRestoreLinkFacebookReceive(const JSON2Object& json);
  static std::optional<AccountData> GetInfoFacebookReceive(const JSON2Object& json);

  Step GetBindInfo();
  Step SetBindInfo();
  Step SetUnBindInfo(LoginWay loginWay);
  Step RestoreUser();
  static bool GetBindAndUnBindResult(const JSON2Object& json);

  // --- NotifyCalls.cpp ---

  struct SetNotifyTokenSend;
  struct NotifyData;

  Step SetNotifyToken(SetNotifyTokenSend send);
  Step ChangeNotifySetting(int stamina, int gacha, int practice, int night);
  Step SendNotifyStatus();
  static std::optional<NotifyData> GetNotifySetting(const JSON2Object& json);

  // --- CardCalls.cpp: growth and trust ---

  struct GrowCardsSend;
  // Cards and assist cards use the same three Send records, and the calls of the first run take
  // two of them as well.
  struct LimitOverCardSend;
  struct OpenCardPanelsSend;
  struct LimitOverCardReceive;
  struct CardUseTrustUpItemData;
  struct TrustRewardData;
  struct GiveCakeReceive;

  Step GetCardList();
  Step GrowCard(GrowCardsSend growCards, int DBG_);
  Step GrowDBGCard(GrowCardsSend growCards);
  Step LimitOverCard(LimitOverCardSend limitOverCardSend);
  Step GetCardAlbum();
  Step EquipSkill(int slotID, int skillID);
  Step GetCardPanelList();
  Step ChangeThumbnail(int slot_id, int image_no);
  Step SendOpenMaestroRoad(int SlotID);
  Step OpenCardPanels(OpenCardPanelsSend openCardPanelSend);
  Step GetAssistCardList();
  Step OpenAssistCardPanels(OpenCardPanelsSend openCardPanelSend);
  Step GrowAssistCard(GrowCardsSend growCards, int DBG_);
  Step LimitOverAssistCard(LimitOverCardSend limitOverCardSend);
  Step OpenMaestroRoadForAssistCard(int SlotID);
  Step CardUseTrustUpItem(int slot_id, int item_id, int item_num);
  Step Card_DebugAddTrustExpCards(List<int> slot_ids, int trustExp);
  Step SendCharaTrustRewardList(int CharaID);
  Step GiveCake(ConnectItem item);
  static std::optional<TrustRewardData> GetCharaTrustRewardListReceive(const JSON2Object& json);
  static std::optional<GiveCakeReceive> GetGiveCakeReceive(const JSON2Object& json);

  // --- DeckCalls.cpp ---

  using BattleDecks = List<std::shared_ptr<BattleDeck>>;
  using ConcertDecks = List<std::shared_ptr<ConcertDeck>>;

  // The list is copied, but its decks are shared with the caller, so the call sees those very
  // objects and not a snapshot.
  Step UpdateDecks_Battle(BattleDecks battleDecks, int activeDeck);
  Step UpdateDecks_Concert(ConcertDecks concertDecks, int activeDeck);
  Step UpdateDecksMemberTop(std::shared_ptr<SDDeck> SD_deck, int poster_id);
  Step UpdateDecks_Home(std::shared_ptr<HomeDeck> home_deck, std::shared_ptr<SDDeck> SD_deck, int hmbgid,
                        int hmmscid);
  Step UpdateDeckName(int deck_id, std::string deck_name);

  // --- QuestCalls.cpp ---

  Step GetQuestList();
  Step StartQuest(int quest_id, BattleDecks battleDecks, int activeDeck, bool forceBoss, bool aloneMode);
  Step StartConcert(int quest_id, ConcertDecks concertDecks, int activeDeck, int cctcnt, bool aloneMode);
  Step FinishQuest(int quest_id, int key, bool isClear, int star, int fan, int finale, bool bossDead,
                   int scrrnk, std::shared_ptr<SupportUser> supportUser);
  // Takes what FinishQuest takes, in the same order, and then the place in the first run. A change
  // to one list of arguments concerns the other.
  Step TutorialFinishQuest(int quest_id, int key, bool isClear, int star, int fan, int finale, bool bossDead,
                           int scrrnk, std::shared_ptr<SupportUser> supportUser, int tutchn, int tutstep);
  Step GetQuestSupporters(int quid);
  Step RecoverStaminaWithDia();
  Step RecoverStaminaWithItem(int type, int item_id, int item_qty, int gdsid, int bnfid);
  Step Quest_SkipQuest(int quest_id, int skipCount, BattleDecks battleDecks, int activeDeck,
                       std::shared_ptr<SupportUser> supportUser);
  Step Quest_GetQuestBgmList();
  Step Quest_ReceiveWalkReward(int wlkcrid, int force);

  // --- TutorialCalls.cpp: each moves the first run on ---

  struct PushMultiCardsOne;
  struct TutorialPushGiftOne;
  struct TutorialRunGachaList;

  Step SetTutorialStep(int tutchn, int tutstep);
  // Here tutstep stands before tutchn, the reverse of the other calls that take both. Both are
  // ints, so a mix-up compiles.
  Step TutorialRunGacha(int gachaGoodsID, List<int> CardId, int tutstep, int tutchn);
  Step TutorialSetUserHeroineName(std::string name, std::string familyName, std::string givenName, int mon,
                                  int day, int tutchn, int tutstep);
  Step Tutorial_AddFreeGem(GrowCardsSend growCards, int tutchn, int tutstep);
  Step Tutorial_AddMoneyItems(List<ConnectItem> items, int mny, int tutchn, int tutstep);
  Step TutorialPushCard(int cdid, int cdlv, int tutchn, int tutstep);
  Step Tutorial_PushMultiCards(List<PushMultiCardsOne> list, int tutchn, int tutstep);
  Step TutorialReceiveGifts(List<int> slot, int tutchn, int tutstep);
  Step TutorialOpenCardPanels(OpenCardPanelsSend openCardPanelSend, int tutchn, int tutstep);
  Step Tutorial_PushGifts(List<TutorialPushGiftOne> gifts, int tutchn, int tutstep);
  Step SkipTutorial(int type);

  // --- Rewards.cpp: parts that several replies share ---

  struct Items;
  struct DropList;
  // Mind the first letter: LimitOverList and limitOverList are different types, and so are
  // LimitOverItems and limitOverItems.
  struct LimitOverList;
  struct LimitOverItems;
  struct limitOverItemInfos;
  struct TotalItem;
  struct Drops;
  struct limitOverItems;
  struct limitOverList;

  // --- HomeCalls.cpp: the home screen and the lists of the start ---

  struct NewsList;
  struct BannerList;
  struct NewsListData;
  struct BigBannerData;

  Step GetHomeInfo();
  Step GetItemList();
  Step GetSkillItemList();
  Step GetAvatarList();
  Step SetAvatar(int avatarID, List<int> avatarClearNewList);
  Step ClearAvatarNewFlag(List<int> avatarClearNewList);
  Step GetBgList();
  Step GetGeneralCampaignList();
  Step GetMusicList();
  Step GetPosterList();
  Step ClearAllPosterNewFlags();
  Step GetMenuStatus();
  Step CheckLoginBonus(int forceStepDays);
  Step GetNewsList();
  Step ReadNews(List<int> id);
  Step BigBannerCounter(List<BigBannerData> banners);

  // --- GachaCalls.cpp ---

  struct GachaHistorys;
  struct Ceilpts;
  using Convs = GachaConvs;
  // Test it before use. The element type is incomplete here, so reading the entries takes its full
  // definition.
  std::shared_ptr<List<GachaHistorys>> gachaHistorys;  // none before the first history came

  // When a reply cannot be understood, the protocols in GACHA_CALLS of DBConnect.cpp get an error
  // text of their own. A new gacha call has to be listed there to share it.
  Step GetGachaGoodsList(int conv);
  Step RunGacha(int gachaGoodsID, std::int64_t SvrUnixTime, int sbscgdsid, int bnfid, int cnt);
  Step UseCeilingPoint(int gachaID, int gachaDropID);
  // The time comes last here and second in RunGacha. Integers convert into each other, so a call
  // in the wrong order can still compile.
  Step RunSelectGacha(int gachaGoodsID, int gachaDropIDs, std::int64_t SvrUnixTime);
  Step RunItemGacha(int id, int cnt);
  Step GetGachaHistorys();
  void ReceiveGachaHistory(const JSON2Object& json);

  // --- GiftCalls.cpp: the present box ---

  struct SendReceiveGifts;
  struct SendReceiveItem;
  struct SendReceiveCmus;
  struct ReceiveProcessed;

  Step GetGiftList();
  Step ReceiveGifts(List<int> slot);
  Step GetReceivedGiftList();

  // --- ShopCalls.cpp: shop, passes, trades ---

  struct GetGemGoodsListReceive;
  struct GetGemLineUpReceive;
  struct Gdscnts;
  struct BuyGemGoodsRecevie;
  struct SubscriptionList;
  struct CheckSubscriptionLoginBenefitList;
  struct CheckSubscriptionStaminaBenefitList;
  struct SubscriptionStatusList;

  Step GetGemGoodsList();
  Step BuyGemGoods(int gdsid, int cnt);
  Step GetGemLineUp();
  Step GetSubscriptionList();
  Step CheckSubscriptionLoginBenefit(int goodsID);
  Step CheckSubscriptionStaminaBenefit();
  Step CheckCardLoginBenefit();
  Step GetSubscriptionStatus();
  Step GetTradeGoodsList();
  Step TradeGoods(int goods_id, int count);

  // --- EventCalls.cpp ---

  enum class GetEventRankingListPivot { RANKER = 10, MYSELF = 20 };
  enum class GetEventRankingListSsn { ALL = 0, SSN1 = 1, SSN2 = 2, SSN3 = 3 };
  struct BingoSheetChannel {
    static constexpr int NORMAL = 10, RARE = 20;
  };
  struct BingoModeChannel {
    static constexpr int NORMAL = 10, AUTO = 20;
  };
  struct GetEventRankingListOne;

  Step GetEventPointRewardList();
  // pivot and ssn are plain ints, so the scoped enums above need a cast: RANKER goes in as 10,
  // SSN1 as 1.
  Step GetEventRankingList(int openid, int pivot, int plc, int ssn);
  Step CheckEventRankingReward();
  Step GetEventMyRanking(int open_id);
  Step GetEventMySeasonPoint(int open_id);
  Step GetEventTotalPoint(int open_id);
  Step GetEventRewardChoice(int open_id);
  Step SetEventRewardChoice(int open_id, int choice_id);
  // The flags are bools, not channels: BingoSheetChannel::NORMAL is 10 and would convert to true,
  // the same as RARE.
  Step SpinRoulette(int open_id, bool isRare, bool isAutoMode);
  Step GetBingoSheetState(int open_id);
  Step GoToNextBingoSheet(int open_id, bool isRare);
  Step BoxGacha(int open_id, int runCount);
  Step GetBoxGachaSheetItem(int open_id);
  Step GoToNextBoxGachaSheetItem(int open_id);

  // --- ReviewCalls.cpp: reviews and surveys ---

  struct Surveys;
  std::shared_ptr<List<Surveys>> surveys;  // none before the first list came

  Step GetReviewInfo();
  Step SendReviewInfo(std::int64_t svrUnixTime, int type);
  Step GetSurveyList();
  Step StartSurvey(int id);
  void ReceiveSurvey(const JSON2Object& json);
  // Gives its text at once; this is no step routine and needs no co_await.
  static std::string GetSurveyURL(int id);

  // --- StoryCalls.cpp ---

  struct SendReceiveChoice;
  struct SendRewardItem;
  struct SendRewardCmu;
  struct ReceiveReadStory;
  struct ReceiveStory;
  struct ReceiveStories;
  struct ReceiveGetStoryChoiceReward;
  struct StoryReceive;

  Step GetStoryList();
  Step ReadStory(int type, int id, int read, List<SendReceiveChoice> choices, List<SendRewardItem> items,
                 List<SendRewardCmu> cmus);
  Step TutorialReadStory(int type, int id, int read, List<SendReceiveChoice> choices,
                         List<SendRewardItem> items, List<SendRewardCmu> cmus, int tutchn, int tutstep);
  Step GetStoryChoiceReward(int type, int id);
  Step GetIsReadEventStory(int openid, int storyid);
  Step UpdateIsReadEventStory(int openid, int storyid);
  Step SendsOpenStory(int itemID, int qty, int type, int storyID);
  // Shares its name with the call above but is no step routine. The JSON2Object in front tells the
  // two apart.
  static void ReadStory(JSON2Object& json, int type, int id, int read, const List<SendReceiveChoice>& choices,
                        const List<SendRewardItem>& items, const List<SendRewardCmu>& cmus);
  static std::optional<StoryReceive> GetOpenStory(const JSON2Object& json);

  // --- MissionCalls.cpp: missions and titles ---

  enum class MISSION_TYPE {
    ALL = 0,
    NORMAL = 10,
    DAILY = 20,
    LIMITED = 40,
    BEGINNER = 50,
    MAIN = 60,
    CHARA = 70,
  };
  enum class MISSION_STATE {
    UNACHIEVED = 0,
    ACHIEVED = 1,
    RECEIVED_REWARD = 2,
    UNACHIEVED_EXPIRED = 3,
    UNRECEIVED_REWARD = 4,
    // The number of states above, which run from 0 to 4 without a gap. A new state goes before it
    // and raises it.
    MISSION_STATE_NUM = 5,
  };
  enum class MISSION_RESULT {
    NORMAL_TERMINATION = 0,
    INVALID_MISSION_MASTER = 30600,
    MISSION_MODEL_CACHE = 30601,
    CONFIRM_MISSION_UPDATES = 30602,
  };
  struct Mission;
  struct MissionReceive;
  struct AchievementData;

  // type is an int, so a MISSION_TYPE needs a cast: DAILY goes in as 20.
  Step PickMissionList(int type);
  Step SendMissionRewards(List<int> Rewardlist, bool isAll);
  Step GetAchievementList();
  Step SetAchievement(List<int> achievementIDs, List<int> clearNew = {});
  Step ClearAchievementNewFlag(List<int> clearNew);
  Step ClearAllAchievementNewFlag();
  // Works on a list that the caller owns instead of returning one, like the friend list readers
  // below.
  static void GetMissionListReceive(const JSON2Object& json, List<Mission>& list);
  static std::optional<MissionReceive> GetMissionRewardsReceive(const JSON2Object& json);
  static int GetAchievementListReceive(const JSON2Object& json, List<AchievementData>& list);  // how many new

  // --- FriendCalls.cpp ---

  struct FRIEND_RESULT {
    static constexpr int NORMAL_TERMINATION = 0, ARGUMENT_ERROR = -1, ALREADY_FRIEND = 16002,
                         ALREADY_ORDERING_FRIEND = 16003, OWN_FRIEND_COUNT_OVER = 16004,
                         TARGET_FRIEND_COUNT_OVER = 16005, NOT_FOUND_ORDERING_FRIEND = 16006,
                         NOT_FOUND_ORDERED_FRIEND = 16007, NOT_FOUND_REMOVE_FRIEND = 16008,
                         ORDER_FRIENDT_OOWN = 16009;
  };
  struct FRIENDINCENTIVE_RESULT {
    static constexpr int NORMAL_TERMINATION = 0;
  };
  struct FriendData;
  struct FriendDetail;
  struct FriendRewardData;

  Step PickFriendList();
  Step SendOrderFriends(std::string showIDs);
  Step SendCancelOrderFriends(std::string showIDs);
  // Takes a list, the overload below a single ID. A braced literal such as {"a"} fits both and is
  // ambiguous, so name the type.
  Step SendAcceptFriends(List<std::string> showIDs);
  Step SendAcceptFriends(std::string showID);
  Step SendRejectFriends(List<std::string> showIDs);
  Step SendRejectFriends(std::string showID);
  Step PickOrderingFriendList();
  Step SendRemoveFriends(std::string showIDs);
  Step PickOrderedFriendList();
  Step PickSearchFriendList(std::string showIDs);
  Step PickRecommendedList();
  Step SendFriendPlayingProgress(std::string showID);
  Step SendCheckFriendIncentive();
  static int GetFriendListReceive(const JSON2Object& json, List<FriendData>& list);  // how many new
  static void GetOrderingFriendListReceive(const JSON2Object& json, List<FriendData>& list);
  static void GetOrderedFriendListReceive(const JSON2Object& json, List<FriendData>& list);
  static void GetSearchFriendListReceive(const JSON2Object& json, List<FriendData>& list);
  static void GetRecommendedListReceive(const JSON2Object& json, List<FriendData>& list);
  // These give a FRIEND_RESULT or another code of the server.
  static int GetOrderFriendsReceive(const JSON2Object& json);
  static int GetCancelOrderFriendsReceive(const JSON2Object& json);
  // accepted is for callers that want the list too; left null, the returned code is all they get.
  static int GetAcceptFriendsReceive(const JSON2Object& json, List<std::string>* accepted = nullptr);
  static int GetRejectFriendsReceive(const JSON2Object& json);
  static int GetRemoveFriendsReceive(const JSON2Object& json);
  static std::optional<FriendDetail> GetFriendPlayingProgressReceive(const JSON2Object& json);
  static std::optional<FriendRewardData> GetCheckFriendIncentiveReceive(const JSON2Object& json);

  // --- ProfileCalls.cpp ---

  struct MyProfileData;

  Step SendPlayerName(std::string Name);
  Step SendHeroineName(std::string FamilyName, std::string FirstName);
  Step SendFavoriteCardSlotID(int SlotID);
  Step SendSupportCardSlotID(int SlotID);
  Step SendSupportAssistCardSlotID(int SlotID);
  Step PickPlayingProgress();
  static std::optional<MyProfileData> GetPlayingProgressReceive(const JSON2Object& json);

  // --- PracticeCalls.cpp: free practice and duets ---

  Step GetFreePractice();
  Step GetFreePracticeDeckList();
  Step UpdateFreePracticeDecks(int activeDeckID, engine::OrderedMap<int, List<int>> deckDict);
  Step StartFreePractice(int menuID);
  Step FinishFreePractice();
  Step ReduceTimeFreePractice(engine::OrderedMap<int, int> itemDict);
  Step CancelFreePractice();
  Step GetPracticeCampaignList();
  Step GetDuetCharaList(int openid);
  Step UseDuetItem(int open_id, int charaid, int itemid);

  // --- DebugCalls.cpp: for testers. They set amounts, never differences, and apply nothing themselves ---

  struct DebugItem;
  struct DebugGifts;
  struct DebugAddTrustLevelData;
  using Amounts = engine::OrderedMap<int, int>;

  Step DebugGetMoney();
  Step DebugSetMoney(int money);
  Step DebugSetFreeGem(int freeGem);
  Step DebugSetPaidGem(int paidGem);
  Step DebugSetFriendPoint(int friendPoint);
  Step DebugSetStamina(int stamina);
  Step DebugSetPlayerRankExp(int rank, int exp);
  Step DebugSetCeilingPt(int gacha_caseID, int setPt);
  Step DebugSetEventPt(int event_id, int season_id, int setPt);
  Step DebugSetItems(List<DebugItem> items);
  Step DebugSetSkillItems(List<DebugItem> items);
  Step DebugPushAvatars(List<int> avatarIDs);
  Step DebugPushGifts(List<DebugGifts> gifts);
  Step DebugEditBgmExp(Amounts setBgmExpList);
  Step DebugPushCards(List<int> card_id);
  Step DebugDropCard(int slot_id);
  Step DebugAddCardExp(int slot_id, int setExp);
  Step DebugResetCardParams(List<int> slotIDs);
  Step DebugSetCardParamsMax(List<int> slotIDs);
  Step DebugPushAssistCards(List<int> card_id);
  Step DebugResetAssistCardParams(List<int> slotIDs);
  Step DebugAddTrustLevel(Amounts trustLvs);
  Step DebugResetTrustLevel(List<int> slotIDs);
  // Two maps of the same type, levels first and then experience; swapped ones would compile.
  Step DebugAddFreePracticeCharaLevel(Amounts charaLevelDict, Amounts charaExpDict);
  Step DebugResetFreePracticeLevel(List<int> charaIDList);
  Step DebugCountUpFreePractice(Amounts menuCountDict);
  Step DebugResetLoginBonus();
  Step DebugResetDailyGacha();
  Step DebugResetQuest();
  Step DebugResetTradedGoodsCount();
  Step DebugResetShopGoodsCount();
  Step DebugChangeBingoSheet(int openid, bool isRare, int sheetnum);
  Step DebugChangePrevSupportInfo(int friendSupportCount, int nonFriendSupportCount, int supportCountUpdated,
                                  int lastIncentiveReceived);
  Step DebugSetLocalTime(std::int64_t localUnixTime);
  Step DebugResetLocalTime();
  Step DebugProtocolTest(JSON2Object json, int ProtID);  // any number, known or not

 private:
  // Writes the keys of a request in the order in which the server reads them.
  using Body = std::function<void(JSON2Object& body)>;

  // A whole call. The body is made when the routine begins; `tries` counts transfers, since an answer is
  // never asked for twice. Calls without a body send a placeholder.
  Step Call(ProtCode entry, Body body = {}, int tries = 3, bool autoMaintenance = true);
  // Expects m_LastProtCode to be set, which building the URL does. It adds cid, pl, sid and tid
  // behind the body's own keys; a null body gets a placeholder first.
  Step Connect(std::string url, JSON2Object body, int tries, bool autoMaintenance);
  static void PutOSVer(JSON2Object& body);
  void ReadReply(std::string bytes);
  // Run just for replies with a "code". arrival is the device's clock when the bytes came, which
  // the server's time is set against.
  void TakeCommonKeys(double arrival);
  // Comes last, once the result code is final, since it judges only replies that say OK.
  void LoseEmptyReply();

  std::weak_ptr<char> m_Waiter;  // gone when the last call's routine has ended or was stopped
};

}  // namespace game
