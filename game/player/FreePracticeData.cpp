/*
 * Holds the state of one practice, the practice levels of the characters and the running
 * campaigns, all filled from replies. LoadFreePracticeDB sets the whole state, Start and
 * ReduceTime change the running practice, and Finish ends it. The questions about time compare the
 * stored dates with the clock at each call, so a practice turns from working to ended without a
 * write.
 */
#include "game/player/FreePracticeData.h"

#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/Tutorial.h"
#include "game/practice/data/MFreePracticeLv.h"
#include "game/server/ReplyLists.h"
#include "game/util/Clocks.h"

namespace game {
namespace {

// Shifted by the time zone so that it can be compared with Util::JapaneseDate(). The result always
// holds a value, which LoadFreePracticeCampaignDB relies on when it dereferences it.
std::optional<Date> ReadDate(const JSON2Object& reply, std::string_view key) {
  return Date(reply.getLong(key)) + Date::JAPANESE_TIMEZONE;
}

}  // namespace

FreePracticeData* FreePracticeData::Get() {
  static FreePracticeData instance;
  return &instance;
}

// Together with IsEnded this splits the time without overlap: at the exact moment of EndDate the
// practice has ended. A working status without an EndDate is neither, and IsIdle covers it.
bool FreePracticeData::IsWorking() const {
  return Status == WORKING && EndDate && *EndDate > Util::JapaneseDate();
}
bool FreePracticeData::IsEnded() const {
  return Status == ENDED || (Status == WORKING && EndDate && *EndDate <= Util::JapaneseDate());
}

int FreePracticeData::LeftTime() const {
  return EndDate ? ClampToInt(EndDate->TickSecond() - Util::JapaneseDate().TickSecond()) : 0;
}
int FreePracticeData::ElapsedTime() const {
  return StartDate ? ClampToInt(Util::JapaneseDate().TickSecond() - StartDate->TickSecond()) : 0;
}
int FreePracticeData::ActualTime() const {
  return StartDate && EndDate ? ClampToInt(EndDate->TickSecond() - StartDate->TickSecond()) : 0;
}

std::string FreePracticeData::GetMenuSortTypeName(MenuSortType type) {
  const MUtility& texts = MasterData::Texts();
  return type == MenuSortType::MenuGroup      ? texts.free_practice29()
         : type == MenuSortType::RequiredTime ? texts.free_practice30()
                                              : texts.sort();
}

// --- Replies ---

void FreePracticeData::LoadFreePracticeDB(const JSON2Object& reply) {
  // An idle reply skips the branch below, so without this the menu and dates of the previous
  // practice would stay.
  InitStatus();
  Status = reply.getInt("status");
  if (Status > IDLE) {
    MenuID = reply.getInt("menuid");
    StartDate = ReadDate(reply, "startdt");
    EndDate = ReadDate(reply, "enddt");
  }
  const std::vector<int> menus = ReadNumbers(reply, "practiceMenu");
  m_AvailableMenuIDSet = {menus.begin(), menus.end()};
  // The reply replaces the records as a whole: a character it does not name counts as one who has
  // not practised.
  m_CharaStatus.Clear();
  for (const JSON2Object& one : ReadObjects(reply, "charaData")) {
    if (one) m_CharaStatus.Set(one.getInt("id"), CharaStatusRecord(one));
  }
  // While the tutorial seals campaigns, neither the list nor the date of its last update changes.
  if (!Tutorial::SealFreePracticeCampaign()) LoadFreePracticeCampaignDB(reply);
}

void FreePracticeData::LoadFreePracticeCampaignDB(const JSON2Object& reply) {
  m_CampaignList.clear();
  for (const JSON2Object& one : ReadObjects(reply, "practiceCampaignList")) {
    m_CampaignList.push_back(
        {static_cast<CampaignType>(one.getInt("type")), *ReadDate(one, "enddt"), {one.getInt("rate")}});
  }
  // IsNeededUpdateCampaignList counts from here, even when the list came back empty.
  m_LastCampaignUpdateDate = Util::JapaneseDate();
}

void FreePracticeData::Start(int menuID, const JSON2Object& reply) {
  Status = WORKING;
  MenuID = menuID;
  StartDate = ReadDate(reply, "startdt");
  EndDate = ReadDate(reply, "enddt");
}
void FreePracticeData::ReduceTime(const JSON2Object& reply) {
  // The menu is the same as before, so only the status and dates are taken from the reply.
  Status = reply.getInt("status");
  StartDate = ReadDate(reply, "startdt");
  EndDate = ReadDate(reply, "enddt");
}

FreePracticeData::Snapshot FreePracticeData::Finish(const JSON2Object& reply) {
  // Has to come first: it takes the menu and the levels from before the reply, and the loop below
  // overwrites those levels. Characters outside the snapshot keep their records.
  Snapshot snapshot(reply, MenuID, m_CharaStatus);
  Status = IDLE;
  StartDate.reset();
  EndDate.reset();
  for (const auto& [id, status] : snapshot.m_AfterCharaStatus) m_CharaStatus.Set(id, status);
  return snapshot;
}

void FreePracticeData::InitStatus() {
  Status = IDLE;
  MenuID = 0;
  StartDate.reset();
  EndDate.reset();
}

void FreePracticeData::Reset() {
  InitStatus();
  m_AvailableMenuIDSet.clear();
  m_CharaStatus.Clear();
  m_DeckDictInActual.Clear();
  m_DeckDictInAppearance.Clear();
  ActiveDeckID = 1;
}

bool FreePracticeData::GetCharaStatus(int charaID, int& level, int& exp, int& maxLevel) const {
  const CharaStatusRecord* record = m_CharaStatus.Find(charaID);
  const CharaStatusRecord shown = record ? *record : CharaStatusRecord{};
  level = shown.Level;
  exp = shown.Exp;
  maxLevel = shown.MaxLevel;
  const auto& levels = MasterData::Get()->mFreePracticeLv;
  // A character without a record gets the highest level from the master table instead of the
  // default one. While the tutorial seals free practice, or without the table, the default stays.
  // The three outputs are filled even when the result is false.
  if (!record && !Tutorial::SealFreePractice() && levels) maxLevel = levels->GetMaxLevel(charaID);
  return record != nullptr;
}

void FreePracticeData::DebugEditCharaLevel(const OrderedMap<int, int>& levels,
                                           const OrderedMap<int, int>& exps) {
  for (const auto& [charaID, level] : levels) {
    CharaStatusRecord before;
    // Read only for the highest level, which the new record has to carry on. Characters missing
    // from levels are not touched.
    GetCharaStatus(charaID, before.Level, before.Exp, before.MaxLevel);
    m_CharaStatus.Set(charaID, {level, exps.Get(charaID), before.MaxLevel});
  }
}

void FreePracticeData::DebugResetCharaLevel(const std::vector<int>& charaIDs) {
  OrderedMap<int, int> levels;
  for (const int charaID : charaIDs) levels.Set(charaID, 1);
  DebugEditCharaLevel(levels, {});
}

// --- Campaigns ---

bool FreePracticeData::IsNeededUpdateCampaignList() const {
  // True before the first load, and again as soon as the full span has passed.
  return !m_LastCampaignUpdateDate || Util::JapaneseDate().SubSecond(*m_LastCampaignUpdateDate) >=
                                          MasterData::Texts().update_campaign_span();
}

engine::OrderedMap<FreePracticeData::CampaignType, bool> FreePracticeData::GetCampaignStatus() const {
  const Date now = Util::JapaneseDate();
  engine::OrderedMap<CampaignType, bool> status;
  // Each type gets an entry, false when nothing runs. One campaign whose end is still ahead is
  // enough; at the moment of its end it no longer counts.
  for (const CampaignType type : {CampaignType::GreatSuccessRateUp}) {
    status.Set(type, std::ranges::any_of(m_CampaignList, [&](const Campaign& campaign) {
                 return campaign.Type == type && campaign.EndDate > now;
               }));
  }
  return status;
}

}  // namespace game
