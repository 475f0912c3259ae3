/*
 * Converts between JSON and the records of events: notice flags go both ways, while service times,
 * bingo sheets and box gacha are read only. Both LoadDB methods reset their state first, so no row
 * of an earlier sheet survives a load.
 */
#include "game/player/data/Events.h"

namespace game::records {

NoticeEvent NoticeEvent::Read(const JSON2Object& file) {
  NoticeEvent notice;
  notice.m_NoticeStart = file.getInt("notice_start") > 0;
  notice.m_EventStart = file.getInt("event_start") > 0;
  notice.m_EventEnd = file.getInt("event_end") > 0;
  return notice;
}

JSON2Object NoticeEvent::ToJson() const {
  JSON2Object file;
  file.putInt("notice_start", m_NoticeStart);
  file.putInt("event_start", m_EventStart);
  file.putInt("event_end", m_EventEnd);
  return file;
}

// Both times get the Japanese offset added, so they must be compared with the calendar clock, not
// with the device's.
EventServiceTime::EventServiceTime(const JSON2Object& json)
    : evid(json.getInt("evid")),
      stageid(json.getInt("stageid")),
      rate(json.getInt("rate")),
      servicedt(Date(json.getLong("servicedt")) + Date::JAPANESE_TIMEZONE),
      cooldt(Date(json.getLong("cooldt")) + Date::JAPANESE_TIMEZONE) {}

void BingoEventState::Reset() {
  sheetnum = 1;
  sheetstate.Clear();
}

void BingoEventState::LoadDB(const JSON2Object& json) {
  Reset();
  sheetchannel = json.getInt("sheetchannel");
  sheetnum = json.getInt("sheetnum");
  const JSON2Array prizes = json.getJSON2Array("sheetstate");
  for (int i = 0; i < prizes.size(); ++i) {
    const JSON2Object one = prizes.getJSON2Object(i);
    sheetstate.Set(one.getInt("prize"), {one.getInt("prize"), one.getInt("cnt")});
  }
}

int BingoEventState::GetAllCount() const {
  // Summed in 64 bits, as two counts of 2,000,000,000 make 4,000,000,000, which an int cannot
  // hold.
  std::int64_t count = 0;
  for (const auto& [prize, state] : sheetstate) count += state.cnt;
  return ClampToInt(count);
}

void BoxGachaEventState::LoadDB(const JSON2Object& json) {
  Reset();
  sheetnum = json.getInt("sheetnum");
  std::int64_t remaining = 0;
  const JSON2Array prizes = json.getJSON2Array("sheetstate");
  for (int i = 0; i < prizes.size(); ++i) {
    const JSON2Object one = prizes.getJSON2Object(i);
    sheetstate.Set(one.getInt("id"), {one.getInt("id"), one.getInt("itqty")});
    // Rows with 3 and 4 left give a Remain_total of 7; later changes to sheetstate do not alter
    // it.
    remaining += one.getInt("itqty");
  }
  Remain_total = ClampToInt(remaining);
}

}  // namespace game::records
