// What players may write: how long, and what stands there as long as they have written nothing.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

// The limit and the placeholder for one kind of text, keyed by a word instead of a number.
struct MMessageTypeOne {
  std::string message_type;
  std::string situation;
  int max_length = 0;
  std::string default_message;

  static void Columns(ColumnList<MMessageTypeOne>& columns) {
    columns("message_type", &MMessageTypeOne::message_type)("situation", &MMessageTypeOne::situation);
    columns("max_length", &MMessageTypeOne::max_length);
    columns("default_message", &MMessageTypeOne::default_message);
  }
};

class MMessageType : public KeyedTable<MMessageType, MMessageTypeOne, &MMessageTypeOne::message_type> {
 public:
  using One = MMessageTypeOne;

  // These getters find their row by the literal alone, so each word has to match a message_type
  // cell of the table. A Row can be empty, so test the result before reading max_length or
  // default_message from it.
  Row<One> GetUserName() const { return Get("user_name"); }
  Row<One> GetHeroineName() const { return Get("heroine_name"); }
  Row<One> GetProfile() const { return Get("profile"); }
  Row<One> GetDeckName() const { return Get("deck_name"); }
  Row<One> GetIssuePassword() const { return Get("issue_pw"); }
};

}  // namespace game
