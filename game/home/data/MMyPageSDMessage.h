// What the small figures of the members' screen say.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MMyPageSDMessageOne {
  int id = 0;
  int chara_id = 0;
  int card_id = 0;
  std::optional<Date> start_date, end_date;
  int condition_type = 0;  // a ConditionType
  int condition_val = 0;   // a poster, or how many cakes
  int pair_id = 0;         // messages of one exchange
  int pair_order = 0;
  std::string message;
  float view_time = 0;
  float wait_time = 0;
  std::string face_id;
  std::string motion_id;
  int avatar_id = 0;

  bool IsOpen(const Date& now) const {  // both ends count
    return (!start_date || *start_date <= now) && (!end_date || now <= *end_date);
  }

  static void Columns(ColumnList<MMyPageSDMessageOne>& columns);
};

class MMyPageSDMessage : public KeyedTable<MMyPageSDMessage, MMyPageSDMessageOne, &MMyPageSDMessageOne::id> {
 public:
  using One = MMyPageSDMessageOne;
  enum ConditionType { CHARA = 1, CARD = 2, BIRTHDAY_CAKE = 3, POSTER = 4 };

  void Finish();

  // Those that may appear now; without a character and a card the general ones. `poster_id`: the one put up.
  std::vector<Row<One>> GetList(int chara_id, int card_id, int poster_id) const;
  Row<One> GetBirthdayMessage(int chara_id, int cake_num) const;  // for the most cakes that are there
  std::vector<Row<One>> GetPairList(int pair_id) const { return pair_dict.Get(pair_id); }

 private:
  OrderedMap<int, std::vector<Row<One>>> pair_dict;
};

}  // namespace game
