// The reader of server replies beside the one for ordinary JSON: every call of the game waits for it.
#include "game/Precompiled.h"

#include <nlohmann/json.hpp>

#include "bench/Bench.h"
#include "game/util/JSON2.h"

// What a player with many cards gets at the sign-in, about three megabytes.
static std::string LargeReply() {
  nlohmann::json reply = {{"result", 0}, {"svrtm", 1'715'313'600}, {"svrver", 12600}};
  for (int i = 0; i < 12'000; ++i) {
    reply["cardList"].push_back({{"slotID", i + 1},
                                 {"cardID", 10'000 + i},
                                 {"lv", i % 60},
                                 {"exp", i * 37},
                                 {"limitOver", i % 8},
                                 {"imageNo", 1 + i % 2},
                                 {"skillRoad", {11, 12, 21, 22, 31}},
                                 {"getDate", "2024/05/10 12:00:00"}});
  }
  for (int i = 0; i < 8'000; ++i) {
    reply["friendList"].push_back({{"uid", 100'000'000 + i},
                                   {"name", "乘客\"" + std::to_string(i) + "\"號"},
                                   {"profile", "下一站見。\\n我會帶傘。"},
                                   {"rank", i % 200},
                                   {"rate", 0.25 * i},
                                   {"isFriend", i % 2 == 0}});
  }
  return reply.dump();
}

BENCH(json2_reader, "x ordinary", 0.2) {
  const std::string text = LargeReply();
  int cards = 0;
  const double own = bench::Milliseconds(
      [&] {
        const game::JSON2Object reply = game::JSON2Parser::parseObject(text, game::JSON2Style::SERVER);
        cards += reply.getJSON2Array("cardList").size();
      },
      50);
  const double ordinary = bench::Milliseconds(
      [&] { cards -= static_cast<int>(nlohmann::json::parse(text)["cardList"].size()); }, 50);
  return cards == 0 ? own / ordinary : 1;
}
