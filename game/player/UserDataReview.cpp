#include "game/gacha/data/MGachaGoods.h"
#include "game/player/LocalSave.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/server/ReplyLists.h"
#include "game/util/Kinds.h"
#include "game/walk/data/MWalkCondition.h"

namespace game {

using Util::StoreReviewType;

// --- Store review ---

void UserData::LoadStoreReviewInfoDB(const JSON2Object& json) {
  const auto read = [&](std::string_view list) {
    std::set<StoreReviewType> types;
    for (const int type : ReadNumbers(json, list)) {
      const bool is_known = type >= 0 && type <= static_cast<int>(StoreReviewType::AFTER_BATTLE);
      if (is_known) types.insert(StoreReviewType{type});
    }
    return types;
  };
  m_StoreReviewInfo.Reset();
  if (const std::int64_t time = json.getLong("lastcalltm"); time > 0) {
    m_StoreReviewInfo.LastCalled = Date(time) + Date::JAPANESE_TIMEZONE;
  }
  m_StoreReviewInfo.CallableTypes = read("callableTypes");
  m_StoreReviewInfo.CalledTypes = read("calledTypes");
}

bool UserData::IsCallableStoreReviewType(StoreReviewType type) const {
  return m_StoreReviewInfo.CallableTypes.contains(type);
}
bool UserData::IsCalledStoreReviewType(StoreReviewType type) const {
  return m_StoreReviewInfo.CalledTypes.contains(type);
}
bool UserData::AddCalledStoreReviewType(StoreReviewType type) {
  return m_StoreReviewInfo.CalledTypes.insert(type).second;
}
std::optional<Date> UserData::GetStoreReviewLastCalledDate() const {
  return m_StoreReviewInfo.LastCalled;
}

// --- New draws ---

void UserData::LoadScoutCheckFlag() {
  m_ScoutCheckFlagSet = LocalSave::LoadScoutCheckFlag();
}
void UserData::SaveScoutCheckFlag() const {
  LocalSave::SaveScoutCheckFlag(m_ScoutCheckFlagSet);
}
void UserData::AddScoutCheckFlag(const ScoutCheckFlag& flag) {
  m_ScoutCheckFlagSet.insert(flag);
}

bool UserData::AnyNewScouts() const {
  return AnyNewScouts(OrEmpty(MasterData::Get()->mGachaGoods).Where([](const MGachaGoods::One& goods) {
    return goods.IsValid();
  }));
}
bool UserData::AnyNewScouts(const std::vector<Row<MGachaGoodsOne>>& ScoutList) const {
  return std::ranges::any_of(
      ScoutList, [&](const auto& goods) { return !m_ScoutCheckFlagSet.contains({goods->goods_id}); });
}

// --- Who walks about ---

std::vector<Row<MWalkConditionOne>> UserData::GetWalkCondition(int stage_id) const {
  return OrEmpty(MasterData::Get()->mWalkCondition).Where([=](const MWalkCondition::One& one) {
    return one.stage_id == stage_id;
  });
}
bool UserData::CheckWalkCondition(int stage_id, int spine_id) const {
  return OrEmpty(MasterData::Get()->mWalkCondition)
      .Check(
          stage_id, spine_id, [this](int story_id) { return IsReadStory(StoryType::MAIN, story_id); },
          [this](int quest_id) { return IsClearMap(quest_id); });
}

}  // namespace game
