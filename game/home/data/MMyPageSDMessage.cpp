/*
 * Picks what a figure may say at the present moment and links the messages of one exchange.
 * Finish() fills pair_dict from the loaded rows, so GetPairList() finds nothing before it has run.
 * The other two lookups read the Japanese time at each call, so their results change with the
 * clock.
 */
#include "game/home/data/MMyPageSDMessage.h"

#include "game/util/Clocks.h"

namespace game {

void MMyPageSDMessageOne::Columns(ColumnList<MMyPageSDMessageOne>& columns) {
  using One = MMyPageSDMessageOne;
  columns("id", &One::id)("chara_id", &One::chara_id)("card_id", &One::card_id);
  columns("start_date", &One::start_date)("end_date", &One::end_date);
  columns("condition_type", &One::condition_type)("condition_val", &One::condition_val);
  columns("pair_id", &One::pair_id)("pair_order", &One::pair_order)("message", &One::message);
  columns("view_time", &One::view_time)("wait_time", &One::wait_time);
  columns("face_id", &One::face_id)("motion_id", &One::motion_id)("avatar_id", &One::avatar_id);
}

void MMyPageSDMessage::Finish() {
  for (const auto& [id, message] : dict) {
    // Messages keep the order of dict within a pair; pair_order is not looked at here. A second
    // run would append each of them again.
    if (message->pair_id > 0) pair_dict[message->pair_id].push_back(message);
  }
}

std::vector<Row<MMyPageSDMessageOne>> MMyPageSDMessage::GetList(int chara_id, int card_id,
                                                                int poster_id) const {
  const Date now = Util::JapaneseDate();
  return Where([&](const One& message) {
    if (!message.IsOpen(now)) return false;
    // The general messages are chosen by their zero ids alone, whatever their condition_type.
    if (chara_id == 0 && card_id == 0) return message.chara_id == 0 && message.card_id == 0;
    switch (message.condition_type) {
      case CHARA:
        return message.chara_id == chara_id;
      case CARD:
        return message.card_id == card_id;
      case POSTER:
        // The test above 0 keeps a row without a poster from matching a player who has put up
        // none.
        return message.chara_id == chara_id && message.condition_val > 0 &&
               message.condition_val == poster_id;
      // Birthday messages end here too; they come only from GetBirthdayMessage().
      default:
        return false;
    }
  });
}

Row<MMyPageSDMessageOne> MMyPageSDMessage::GetBirthdayMessage(int chara_id, int cake_num) const {
  const Date now = Util::JapaneseDate();
  Row<One> best;
  for (const auto& [id, message] : dict) {
    if (message->condition_type != BIRTHDAY_CAKE || message->chara_id != chara_id || !message->IsOpen(now))
      continue;
    if (message->condition_val > cake_num) continue;
    // With rows for 1, 3 and 5 cakes and cake_num 4, the 5 is passed over and the 3 wins. Among
    // equals the first stays, and a row for 0 cakes is never taken.
    if (message->condition_val > (best ? best->condition_val : 0)) best = message;
  }
  return best;
}

}  // namespace game
