/*
 * Decides which home screen voices fit a character, a card and the present Japanese time. Limit()
 * turns the texts of a window into full dates of the current year, IsOpen() corrects windows that
 * cross midnight or New Year, and GetList() filters by the result. GetNextVoice() then follows a
 * group by its order without asking the time.
 */
#include "game/home/data/MMypageVoice.h"

#include "game/util/Clocks.h"

namespace game {
namespace {

// A missing day or time is that of now, and the second always is: so a window holds its last minute to the
// end.
Date Limit(const std::string& day, const std::string& time, const Date& now) {
  return Date(Format("{0:0000}-{1} {2}:{3:00}", now.Year(),
                     day.empty() ? Format("{0:00}-{1:00}", now.Month(), now.Day()) : day,
                     time.empty() ? Format("{0:00}:{1:00}", now.Hour(), now.Minute()) : time, now.Second()));
}

}  // namespace

void MMypageVoiceOne::Columns(ColumnList<MMypageVoiceOne>& columns) {
  using One = MMypageVoiceOne;
  columns("chara_id", &One::chara_id)("card_id", &One::card_id)("type", &One::type)("pattern", &One::pattern);
  columns("start_date", &One::start_date)("end_date", &One::end_date);
  columns("start_time", &One::start_time)("end_time", &One::end_time);
  columns("group_id", &One::group_id)("group_order_id", &One::group_order_id);
}

bool MMypageVoiceOne::IsOpen(const Date& now) const {
  Date start = Limit(start_date, start_time, now);
  Date end = Limit(end_date, end_time, now);
  // Both limits get the current year, so 12-25 to 01-05 has its end far before its start. It is
  // open from 25 December on or until 5 January. The margin of a day leaves plain overnight
  // windows to the branch below.
  const bool isOverNewYear = !start_date.empty() && !end_date.empty() && end + Date::DAY < start;
  if (isOverNewYear) return start <= now || now <= end;
  if (end < start) {  // over midnight: yesterday's window is still open, or today's already
    // For 22:00 to 02:00 without dates: at 23:00 the end moves to tomorrow, at 01:00 the start
    // moves to yesterday. At noon neither moves, and the window is closed.
    if (now.ToHourInt() >= start.ToHourInt()) {
      end.AddSec(Date::DAY);
    } else if (now.ToHourInt() <= end.ToHourInt()) {
      start.AddSec(-Date::DAY);
    }
  }
  return start <= now && now <= end;
}

std::vector<Row<MMypageVoiceOne>> MMypageVoice::GetList(int chara_id, int card_id) const {
  const Date now = Util::JapaneseDate();
  std::vector<Row<One>> voices;
  for (const Row<One>& voice : list) {
    if (voice->chara_id > 0 && voice->chara_id != chara_id) continue;
    if (voice->card_id > 0 && voice->card_id != card_id) continue;
    // Order 0 is a voice outside a conversation, 1 the beginning of one.
    if (voice->group_order_id <= 1 && voice->IsOpen(now)) voices.push_back(voice);
  }
  return voices;
}

Row<MMypageVoiceOne> MMypageVoice::GetNextVoice(const Row<One>& voice) const {
  if (!voice || voice->group_id < 1 || voice->group_order_id < 1) return nullptr;
  Row<One> next;
  for (const Row<One>& other : list) {
    // Compared with the previous row, not with the character on the screen: after a row for
    // anybody, only rows for anybody can follow.
    if (other->chara_id > 0 && other->chara_id != voice->chara_id) continue;
    if (other->card_id > 0 && other->card_id != voice->card_id) continue;
    if (other->group_id != voice->group_id || other->group_order_id <= voice->group_order_id) continue;
    // Looks for the smallest order above the present one, so gaps do no harm: with 1, 2 and 4, the
    // 2 leads to 4, and 4 leads to null.
    if (!next || other->group_order_id < next->group_order_id) next = other;
  }
  return next;
}

}  // namespace game
