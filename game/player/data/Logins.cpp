/*
 * Keeps login bonuses by id, where the setters create an entry that is lacking and write only
 * their own fields.
 */
#include "game/player/data/Logins.h"

namespace game::records {

void Login_::Clear() {
  total = 0;
  update_time.clear();
  dict.Clear();
}
void Login_::SetReceived(int id, int day, bool get) {
  One& one = dict[id];
  one.day = day;
  one.get = get;
}
void Login_::SetHour(int id, int day, int hour) {
  One& one = dict[id];
  one.day = day;
  one.hour = hour;
}
void Login_::Set(int id, int day, std::string get_time, int loop) {
  One& one = dict[id];
  one.day = day;
  one.get_time = std::move(get_time);
  one.loop = loop;
}
// Looks the id up with Find, since dict[id] would add an entry for an unknown bonus.
void Login_::setGetFlag(int id, bool get) {
  if (One* one = dict.Find(id)) one->get = get;
}

}  // namespace game::records
