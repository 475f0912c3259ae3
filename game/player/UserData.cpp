/*
 * Creates the one UserData object, sets its account and first-day values, and empties it again
 * topic by topic. CreateInstance has to run first, since Get returns null until then. Reset runs
 * the topic resets in turn and leaves the account, the names and the amounts of money alone; those
 * belong to InitAccount and InitUser. The constructor allocates the shared records once, and the
 * resets here empty them in place, so a pointer that a screen holds still leads to the current
 * record.
 */
#include "game/player/UserData.h"

#include "game/master/MasterData.h"
#include "game/master/data/MInit.h"
#include "game/master/data/MMessageType.h"
#include "game/player/AssistCardSortFilter.h"
#include "game/player/BattleDeck.h"
#include "game/player/CardSortFilter.h"
#include "game/player/ClearMapInfo.h"
#include "game/player/ConcertDeck.h"
#include "game/player/HomeDecks.h"
#include "game/player/NowSubscriptionList.h"
#include "game/player/ProfSortFilter.h"
#include "game/player/Tutorial.h"
#include "game/player/data/GachaInfo.h"
#include "game/player/data/TradeItemList.h"
#include "game/util/Clocks.h"
#include "game/util/ConstData.h"

namespace game {
namespace {

std::unique_ptr<UserData> instance;

constexpr int BEFORE_FIVE = 5 * ConstData::HOUR_S;
constexpr int FIRST_OF_JANUARY = 101;

}  // namespace

void UserData::CreateInstance() {
  instance = std::make_unique<UserData>();
  // Both callbacks look up instance on each call instead of capturing a pointer, so they need it
  // to exist whenever they run.
  Tutorial::SetPlayer([] { return instance->m_TutorialStep; },
                      [](int stage_id) { return instance->IsClearStage(stage_id); });
}
UserData* UserData::Get() {
  return instance.get();
}

UserData::UserData()
    : user_name("乘客"),
      heroine_surname("溫"),
      heroine_name("小路"),
      nowSubscriptionList(std::make_shared<NowSubscriptionList>()),
      m_TradeItemList(std::make_shared<TradeItemList>()),
      m_HomeDeck(std::make_shared<HomeDeck>()),
      m_SDDeck(std::make_shared<SDDeck>()),
      m_BattleDecks(std::make_shared<BattleDeckList>()),
      m_ConcertDecks(std::make_shared<ConcertDeckList>()),
      m_ClearMapInfo(std::make_shared<ClearMapInfo>()),
      cardSortFilter(std::make_shared<CardSortFilter>()),
      assistCardSortFilter(std::make_shared<AssistCardSortFilter>()),
      profSortFilter(std::make_shared<ProfSortFilter>()) {}
UserData::~UserData() = default;

void UserData::SetRegist(std::string uuid, std::string common_key, std::string show_id) {
  m_UUID = std::move(uuid);
  m_CommonKey = std::move(common_key);
  m_ShowID = std::move(show_id);
}
void UserData::UpdateShowID(std::string show_id) {
  m_ShowID = std::move(show_id);
}
// Empties the three account texts only; m_SuspicionLevel keeps its value.
void UserData::InitAccount() {
  SetRegist("", "", "");
}
void UserData::SetSuspicionLevel(int level) {
  m_SuspicionLevel = level;
}

void UserData::InitUser() {
  static const MInit NOTHING;
  const std::shared_ptr<MInit> table = MasterData::Get()->mInit;
  // Without the table the amounts come from a default MInit. The local shared pointer keeps the
  // row alive while start refers to it.
  const MInit& start = table ? *table : NOTHING;
  birthday = FIRST_OF_JANUARY;
  user_name.clear();
  heroine_name.clear();
  profile_.clear();
  money = start.money;
  mc = start.coin;
  payment = 0;
  friendPoint = start.fp;
  playerLv = start.lv;
  playerExp = start.exp;
  // Has to follow playerLv, because MaxStamina goes by the present rank.
  staminaMax = stamina = MaxStamina();
  staminaLastUpdate = Date();
  game_start_time = Util::DateTimeSecond();
}

// The standard text is looked up on each call and not stored, so an empty profile_ goes on meaning
// that the player has written nothing.
std::string UserData::profile() const {
  if (!profile_.empty()) return profile_;
  const std::shared_ptr<MMessageType> kinds = MasterData::Get()->mMessageType;
  const Row<MMessageType::One> kind = kinds ? kinds->GetProfile() : nullptr;
  return kind ? kind->default_message : "";
}

// Moving both times back five hours makes the day change at 05:00. Fetched at 04:30 and asked at
// 05:30, they become 23:30 of the day before and 00:30, so the answer is false. It is also false
// when nothing was fetched yet.
bool UserData::m_IsLoadSubscInfo() const {
  return m_SubscrLastUpdateDate &&
         (*m_SubscrLastUpdateDate - BEFORE_FIVE).Day() == (Util::JapaneseDate() - BEFORE_FIVE).Day();
}

void UserData::Reset() {
  ResetLoginBonus();
  ResetCard();
  ResetItem();
  ResetQuest();
  ResetEvent();
  ResetReadStory();
  ResetCampaign();
  ResetLinkSkillLv();
  ResetGacha();
  ResetPoster();
  mMyPageBannerMove.Init();
  player_bd.SetNewIconMode(false);
  isHomeConnect = true;
  isEndBigBanner = false;
  isEndLoginOutConnect = false;
}

void UserData::ResetLoginBonus() {
  loginBonus.clear();
}
// haveCard keeps its entries; only the loaded flag drops.
void UserData::ResetCard() {
  m_IsLoadCardList = false;
  // Whoever plays next has no changes that wait.
  *m_BattleDecks = {};
  *m_ConcertDecks = {};
}

void UserData::ResetItem() {
  m_IsLoadBgmList = false;
  m_LastUpdateTradeDate.reset();
  m_TradeItemList->Reset();
  haveItem.Clear();
  m_TotalItem.Clear();
  m_PlayerAvatar.Clear();
  m_NonplayerAvatar.Clear();
  // Comes after both avatar maps were cleared, so costume 1 is put on with no earlier costumes
  // left in them.
  EquipPlayerAvatar(1);
}

void UserData::ResetQuest() {
  m_ClearMapInfo->Reset();
  m_QuestLastUpdateDate.reset();
  // The main map goes back to stage 1, area 1, while the event pair goes back to 0, its initial
  // value.
  m_LastStage = m_LastArea = 1;
  m_LastEventStage = m_LastEventArea = 0;
  ResetReviewerInfo();
}

void UserData::ResetEvent() {
  m_NoticeEvent.Clear();
  ResetEventServiceTime();
  m_BingoEventState.Reset();
  ResetReadEventStory();
  ResetSelectedEventRewardChoice();
}

void UserData::InitReadStory() {
  ResetReadStory();
}
void UserData::ResetCampaign() {
  generalCampaignLists.clear();
  generalCampaignQuestLists.clear();
}
void UserData::ResetLinkSkillLv() {
  m_LinkSkillLv.Clear();
}
void UserData::ResetGacha() {
  gachaInfo.Clear();
  gachaCaseInfo.Clear();
  gachaOmakeSteps.Clear();
}
// Drops the flag only; m_OpenPosterList keeps its entries.
void UserData::ResetPoster() {
  m_IsLoadOpenPosterList = false;
}

}  // namespace game
