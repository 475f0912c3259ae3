// The reader of server replies beside the one for ordinary JSON: every call of the game waits for it.
#include "game/Precompiled.h"

#include <nlohmann/json.hpp>

#include "bench/Bench.h"
#include "game/util/JSON2.h"

// What a player with many cards gets at the sign-in, about three megabytes.
static std::string LargeReply() {
  // The same on every call, so both readers get equal work.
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

// Shared by both sums, so that they ask for the same fields.
constexpr const char* CARD_NUMBERS[] = {"slotID", "cardID", "lv", "exp", "limitOver", "imageNo"};

// Both read the values as the game does with a reply: its own reader only makes them when they are asked for.
static std::int64_t SumOfOwn(const game::JSON2Object& reply) {
  // Needs 64 bits: the uids alone add up to more than 800,000,000,000 in one pass.
  std::int64_t sum = 0;
  const game::JSON2Array cards = reply.getJSON2Array("cardList"), friends = reply.getJSON2Array("friendList");
  for (int i = 0; i < cards.size(); ++i) {
    const game::JSON2Object card = cards.getJSON2Object(i);
    for (const char* key : CARD_NUMBERS) sum += card.getInt(key);
    const game::JSON2Array road = card.getJSON2Array("skillRoad");
    for (int panel = 0; panel < road.size(); ++panel) sum += road.getInt(panel);
    sum += std::ssize(card.getString("getDate"));
  }
  for (int i = 0; i < friends.size(); ++i) {
    const game::JSON2Object one = friends.getJSON2Object(i);
    sum += one.getInt("uid") + one.getInt("rank") + std::ssize(one.getString("name"));
  }
  return sum;
}

// Must read exactly what SumOfOwn reads, or the check in the benchmark fails. Neither touches
// rate, profile or isFriend.
static std::int64_t SumOfOrdinary(const nlohmann::json& reply) {
  std::int64_t sum = 0;
  // On a const object operator[] needs the key to exist; LargeReply writes all those used here.
  for (const nlohmann::json& card : reply["cardList"]) {
    for (const char* key : CARD_NUMBERS) sum += card[key].get<int>();
    for (const nlohmann::json& panel : card["skillRoad"]) sum += panel.get<int>();
    sum += std::ssize(card["getDate"].get<std::string>());
  }
  for (const nlohmann::json& one : reply["friendList"])
    sum += one["uid"].get<int>() + one["rank"].get<int>() + std::ssize(one["name"].get<std::string>());
  return sum;
}

BENCH(json2_reader, "x ordinary", 1) {
  const std::string text = LargeReply();
  std::int64_t sum = 0;
  // Parsing belongs inside the measured work together with the reading, since a reader that puts
  // off making its values would otherwise look too quick.
  const double own = bench::Milliseconds(
      [&] {
        const game::JSON2Object reply = game::JSON2Parser::parseObject(text, game::JSON2Style::SERVER);
        sum += SumOfOwn(reply);
      },
      50);
  // Takes away what the other reader added, so the number of runs must be the same in both: 50
  // sums added and 50 subtracted leave 0.
  const double ordinary = bench::Milliseconds([&] { sum -= SumOfOrdinary(nlohmann::json::parse(text)); }, 50);
  // Run in Main.cpp catches this and prints the benchmark as failed.
  if (sum != 0) throw std::runtime_error("the two readers differ");
  // With 12 ms against 20 the figure is 0.6; above 1 the game's reader is the slower one.
  return own / ordinary;
}
