#include "game/master/data/MItem.h"
#include "game/player/ClearMapInfo.h"
#include "game/player/HaveCard.h"
#include "game/player/QuestReward.h"
#include "game/player/ScreenCalls.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/data/MMainQuestPickup.h"
#include "game/server/ReplyLists.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Clocks.h"
#include "game/util/Kinds.h"
#include "game/util/Today.h"

namespace game {
namespace {

void AddOnce(std::vector<int>& list, int id) {
  if (std::ranges::count(list, id) == 0) list.push_back(id);
}

// The nodes of a list whose number in it passes the test.
template <class Test>
std::vector<int> NodesWith(const JSON2Object& json, std::string_view list, std::string_view flag, Test test) {
  std::vector<int> nodes;
  for (const auto& [id, value] : ReadPairs<std::pair<int, int>>(json, list, "quid", flag)) {
    if (test(value)) nodes.push_back(id);
  }
  return nodes;
}

float Share(std::int64_t fans, std::int64_t most) {
  return most <= 0 ? 0 : std::min(1.0f, static_cast<float>(fans) / static_cast<float>(most));
}

}  // namespace

// --- The list of quests ---

void UserData::LoadQuestListDB(const JSON2Object& json) {
  m_ClearMapInfo->LoadDB(json.getJSON2Array("questList"));
  const auto latest = Nodes().Get(m_ClearMapInfo->LatestQuest());
  m_LastStage = latest ? latest->stage_id : 1;
  m_LastArea = latest ? latest->area_id : 1;

  m_ClearLocalQuest.clear();
  for (const int id : NodesWith(json, "dailyQuestRewards", "cl", [](int cleared) { return cleared == 1; })) {
    AddOnce(m_ClearLocalQuest, id);
  }
  m_PickupStageID = OrEmpty(MasterData::Get()->mMainQuestPickup).Get(json.getInt("dailyQuestPickupID"));
  m_Walk_ItemGetId.Clear();
  for (const int id : ReadNumbers(json, "wlkcrids")) AddWalkItemGet(id);
  m_PickupRemissions =
      NodesWith(json, "pickupQuestRemissions", "remission", [](int played) { return played != 0; });
  m_DailyQuestCount = ReadMap(json, "dailyCountList", "quid", "cnt");
  LoadEventServiceTimeArrayDB(json);
  EventServiceTimeNavigationOff();
  LoadReviewerInfoDB(json);
  m_QuestLastUpdateDate = Util::JapaneseDate();
}

bool UserData::m_IsLoadQuestList() const {
  return m_QuestLastUpdateDate && Util::IsOfToday(*m_QuestLastUpdateDate);
}

void UserData::LoadReviewerInfoDB(const JSON2Object& json) {
  ResetReviewerInfo();
  if (Tutorial::SealBossLv()) return;
  for (const ReviewerInfo& critic : ReadList<ReviewerInfo>(json, "bosslv")) {
    m_ReviewerInfo.Set(critic.m_BossID, critic);
  }
}
void UserData::ResetReviewerInfo() {
  m_ReviewerInfo.Clear();
}
void UserData::UpdateBossLv(int boss_id, int lv) {
  m_ReviewerInfo.Set(boss_id, {boss_id, lv});
}
int UserData::GetBossLv(int boss_id) const {
  return m_ReviewerInfo.Get(boss_id).m_CompleteLv;
}

// --- The end of a quest ---

void UserData::FinishQuestDB(int quest_id, const JSON2Object& json) {
  TakeQuestResult(quest_id, json, {json});
}
void UserData::SkipQuestDB(int quest_id, const JSON2Object& json) {
  TakeQuestResult(quest_id, json, ReadObjects(json, "skips"));
}

// Amounts are new totals. Bonuses are added all the same, and the totals of the items correct them.
void UserData::TakeQuestResult(int quest_id, const JSON2Object& json, const std::vector<JSON2Object>& runs) {
  TemporaryData* temporary = TemporaryData::Get();
  playerLv = json.getInt("rnk");
  playerExp = json.getInt("exp");
  for (const JSON2Object& one : ReadObjects(json, "cards")) {
    if (const auto card = GetHave(one.getInt("slid"))) card->UpdateFinishQuest(one);
  }
  SetMoney(json.getInt("mny"));
  SetMc(json.getInt("fgem"));
  SetFriendPoint(json.getInt("frpt"));
  m_ClearMapInfo->SetFan(quest_id, json.getInt("fancnt"));
  ScreenCalls::Get().LocalQuest(m_SelectStage);
  if (const auto node = Nodes().Get(quest_id)) m_HaveBattleBgm.Update(node->bgm, json.getInt("afbgmexp"));
  UpdateStamina(json);
  if (json.has("afdailycnt")) m_DailyQuestCount.Set(quest_id, json.getInt("afdailycnt"));

  for (const JSON2Object& run : runs) {
    for (const JSON2Object& bonus : ReadObjects(run, "bonuses")) TakeBonus(bonus);
  }
  for (const JSON2Object& story : ReadObjects(json, "unlockedStories")) {
    TakeUnlockedStory(story.getInt("type"), story.getInt("id"));
  }
  LoadUnlockedByTrust(json);
  for (const auto& [id, num] : ReadMap(json, "items", "id", "qty")) {
    const int held = HaveItemNum(id);
    if (held == num) continue;
    Util::Err(Format("■No Match Item : {0} x {1} => {2}", id, held, num));
    SetItem(id, num);
  }
  LoadEventServiceTimeDB(json);
  LoadGeneralCampaignQuestDB(json);
  temporary->m_FrinedCnt = json.getInt("frcnt");
  temporary->m_FrinedMax = json.getInt("frmxcnt");
}

void UserData::TakeBonus(const JSON2Object& bonus) {
  const bool is_point = bonus.getInt("reason") == QuestRewardReason::EVENT_POINT;
  for (const JSON2Object& item : ReadObjects(bonus, "items")) {
    const int id = item.getInt("id"), num = item.getInt("qty");
    GetItem(id, num);
    const auto row = MasterData::Find(&MasterData::mItem, id);
    if (is_point || (row && row->add_up)) AddTotalItem(id, num);
  }
}

void UserData::TakeUnlockedStory(int kind, int story_id) {
  OpenStory(kind, story_id, false);
  if (kind == StoryType::MAIN) return;
  if (kind != StoryType::CHARA) return AddReleaseElement(ReleaseCategory{kind}, story_id);
  const int chara_id = OrEmpty(MasterData::Get()->mStorySubEventData).GetCharaId(kind, story_id);
  if (chara_id > 0) {
    AddReleaseElementCharaTrust(chara_id, 0, 0, CharaTrustRange::ITEM_TYPE::STORY, story_id, kind);
  }
}

// --- What has been reached at a node ---

void UserData::ClearMap(int quest_id, int missions, int rank, int fans, bool cleared) {
  const auto node = Nodes().Get(quest_id);
  const auto twin = Nodes().GetNoPickup(quest_id);
  if (!twin) return;
  m_ClearMapInfo->UpdateClearMission(twin->quest_id, missions, rank, fans, cleared);
  if (node->is_pickup) AddOnce(m_ClearLocalQuest, quest_id);
}
void UserData::UpdateFan(int quest_id, int fans) {
  m_ClearMapInfo->UpdateFan(quest_id, fans);
}
void UserData::UpdateClearMission(int quest_id, int missions) {
  if (Nodes().Get(quest_id)) m_ClearMapInfo->UpdateClearMission(quest_id, missions, 0, 0, false);
}

std::shared_ptr<ClearMapInfoOne> UserData::GetClearMapInfo(int quest_id) const {
  return m_ClearMapInfo->m_ClearMap.Get(quest_id);
}
int UserData::GetClearMapRank(int stage_id, int area_id) const {
  const auto node = Nodes().GetStageArea(stage_id, area_id, false);
  return node ? m_ClearMapInfo->GetClearMission(node->quest_id) : 0;
}
int UserData::GetClearMapMission(int quest_id) const {
  const auto node = Nodes().Get(quest_id);
  return node ? GetClearMapRank(node->stage_id, node->area_id) : 0;
}
int UserData::BestQuestClearRank(int quest_id) const {
  const auto node = Nodes().GetNoPickup(quest_id);
  const auto record = node ? GetClearMapInfo(node->quest_id) : nullptr;
  return record ? record->m_BestRank : 0;
}

float UserData::GetQuestFanCompleteRate(const Row<MMainQuestAreaOne>& area) const {
  return area ? Share(m_ClearMapInfo->AllFan(area->quest_id), area->max_fan) : 0;
}
float UserData::GetQuestFanCompleteRate(int quest_id) const {
  return GetQuestFanCompleteRate(Nodes().GetNoPickup(quest_id));
}
float UserData::GetStageFanCompleteRate(int stage_id) const {
  std::int64_t fans = 0, most = 0;
  for (const auto& node : Nodes().GetStageAreaList(stage_id, false)) {
    if (node->area_type == AreaType::CONCERT) continue;
    fans += m_ClearMapInfo->AllFan(node->quest_id);
    most += node->max_fan;
  }
  return Share(fans, most);
}
int UserData::GetAllFan(int fan_area) const {
  std::int64_t fans = 0;
  for (const auto& [id, node] : Nodes().GetAll()) {
    if (node->fan_area == fan_area) fans += m_ClearMapInfo->AllFan(id);
  }
  return ClampToInt(fans);
}

// --- Today ---

bool UserData::IsClearMapToday(int quest_id) const {
  const auto node = Nodes().Get(quest_id);
  if (!node) return false;
  return node->is_pickup ? std::ranges::count(m_ClearLocalQuest, quest_id) > 0
                         : m_ClearMapInfo->IsClear(quest_id);
}
bool UserData::IsPlayedPickupToday(int quest_id) const {
  return std::ranges::count(m_PickupRemissions, quest_id) > 0;
}
void UserData::PlayPickup(int quest_id) {
  AddOnce(m_PickupRemissions, quest_id);
}
int UserData::QuestPlayCount(int quest_id) const {
  return m_DailyQuestCount.Get(quest_id);
}
bool UserData::IsPickupStage() const {
  return IsPickupStage(m_SelectStage);
}
bool UserData::IsPickupStage(int stage_id) const {
  return std::ranges::count(m_PickupStageID, stage_id) > 0;
}
void UserData::AddWalkItemGet(int walk_chara_id) {
  m_Walk_ItemGetId.PutIfAbsent(walk_chara_id, true);
}
bool UserData::ChackWalkItemGet(int walk_chara_id) const {
  return m_Walk_ItemGetId.Get(walk_chara_id);
}

}  // namespace game
