// How far the player is in the events that run.
#pragma once

#include "engine/base/OrderedMap.h"
#include "game/util/Date.h"
#include "game/util/JSON2.h"

namespace game::records {

// Which of an event's announcements have been shown, a file for each schedule.
struct NoticeEvent {
  bool m_NoticeStart = false, m_EventStart = false, m_EventEnd = false;

  static NoticeEvent Read(const JSON2Object& file);  // nothing has been shown when there is no file
  JSON2Object ToJson() const;
};

// A critic visits a stage for a while.
struct EventServiceTime {
  int evid = 0;  // the event's schedule
  int stageid = 0;
  int rate = 0;
  Date servicedt;  // the end of the visit, by the calendar clock
  Date cooldt;
  bool navigation = false;  // the map should point to it

  explicit EventServiceTime(const JSON2Object& json);
};

struct BingoSheetState {
  int prize = 0;
  int cnt = 0;
};
struct BingoEventState {
  int sheetchannel = 0;
  int sheetnum = 1;
  engine::OrderedMap<int, BingoSheetState> sheetstate;  // by prize

  void Reset();  // the channel stays
  void LoadDB(const JSON2Object& json);
  int GetCount(int prize) const { return sheetstate.Get(prize).cnt; }
  int GetAllCount() const;
};

struct BoxGachaSheetItem {
  int id = 0;
  int itqty = 0;  // what is left
};
struct BoxGachaEventState {
  int sheetnum = 1;
  int Remain_total = 0;
  engine::OrderedMap<int, BoxGachaSheetItem> sheetstate;

  void Reset() { *this = {}; }
  void LoadDB(const JSON2Object& json);
  int RemainCount(int id) const { return sheetstate.Get(id).itqty; }
};

struct RankingEventReward {
  int openid = 0;
  int plc = 0;
  int pt = 0;
};

}  // namespace game::records
