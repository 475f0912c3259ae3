// All that the server knows of a player. Its file holds the same, as JSON.
#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "sample/server/Days.h"
#include "sample/server/Record.h"
#include "sample/server/records/Bingo.h"
#include "sample/server/records/Box.h"
#include "sample/server/records/Critics.h"
#include "sample/server/records/Draws.h"
#include "sample/server/records/Events.h"
#include "sample/server/records/Friends.h"
#include "sample/server/records/Missions.h"
#include "sample/server/records/Practice.h"
#include "sample/server/records/Purchases.h"

namespace sample {

struct Card {
  int id = 0;
  int level = 1, exp = 0;
  int blooms = 0;
  int picture = 1, pictures = 1;  // 2: the one in full bloom
  int skill = 0;                  // of the skill item that it wears
  std::set<int> panels;           // opened on its skill road
  bool maestro = false;
  std::int64_t since = 0;

  void Fields(auto field) {
    field("id", id);
    field("level", level);
    field("exp", exp);
    field("blooms", blooms);
    field("picture", picture);
    field("pictures", pictures);
    field("skill", skill);
    field("panels", panels);
    field("maestro", maestro);
    field("since", since);
  }
};

// The places of a deck are filled without gaps, but for the one that the figures at home stand on.
struct Deck {
  std::string name;
  std::vector<int> cards, assist_cards, avatars;

  void Fields(auto field) {
    field("name", name);
    field("cards", cards);
    field("assist_cards", assist_cards);
    field("avatars", avatars);
  }
};

struct Item {
  int count = 0;
  int ever = 0;            // counted for items that add up
  std::int64_t until = 0;  // 0: for good

  void Fields(auto field) {
    field("count", count);
    field("ever", ever);
    field("until", until);
  }
};

struct QuestRecord {
  bool cleared = false;
  int stars = 0;  // bits
  int rank = 0;   // the best
  int fans = 0;
  Count plays, clears;

  void Fields(auto field) {
    field("cleared", cleared);
    field("stars", stars);
    field("rank", rank);
    field("fans", fans);
    field("plays", plays);
    field("clears", clears);
  }
};

// The performance that goes on.
struct Performance {
  int quest = 0;
  int key = 0;  // the client shows it at the end
  std::vector<int> cards;
  int times = 1;
  int lp = 0;                       // paid at the end: giving up costs nothing
  bool is_alone = false;            // a tester's trial, which leaves no record
  int guest = 0, guest_blooms = 0;  // the card that somebody lends, told at the end

  void Fields(auto field) {
    field("quest", quest);
    field("key", key);
    field("cards", cards);
    field("times", times);
    field("lp", lp);
    field("is_alone", is_alone);
    field("guest", guest);
    field("guest_blooms", guest_blooms);
  }
};

struct StoryChoice {
  std::string scene;
  int point = 0, answer = 0;

  bool operator==(const StoryChoice&) const = default;
  void Fields(auto field) {
    field("scene", scene);
    field("point", point);
    field("answer", answer);
  }
};

struct StoryRecord {
  bool read = false;
  std::vector<StoryChoice> choices;
  std::vector<StoryChoice> rewards;  // found in it and paid; `point` is the reward
  std::map<int, int> found;          // how many of each item that were

  void Fields(auto field) {
    field("read", read);
    field("choices", choices);
    field("rewards", rewards);
    field("found", found);
  }
};

struct Present {
  int kind = 0, thing = 0, count = 0;
  std::string comment;
  std::int64_t until = 0;
  std::int64_t received = 0;

  void Fields(auto field) {
    field("kind", kind);
    field("thing", thing);
    field("count", count);
    field("comment", comment);
    field("until", until);
    field("received", received);
  }
};

// Things to own without a number: outfits, pieces, backgrounds, posters, titles.
struct Collection {
  std::set<int> owned, fresh;  // the fresh ones have not been looked at

  bool Add(int id) {
    if (!owned.insert(id).second) return false;
    fresh.insert(id);
    return true;
  }
  void Fields(auto field) {
    field("owned", owned);
    field("fresh", fresh);
  }
};

// What answers a request that comes a second time.
struct Answered {
  std::string request;  // its digest
  std::string reply;

  void Fields(auto field) {
    field("request", request);
    field("reply", reply);
  }
};

// A new field also needs its line in Fields below, or it is gone when the server stops.
struct Player {
  int id = 0;

  // --- Who it is ---
  std::string uuid, show_id;
  std::string key;                   // signs the sign-ins
  std::string new_key;               // of the device to which the account moves, until that signs in
  std::string old_key;               // of the device that the account has left, until it has been told
  std::map<int, std::string> links;  // who the player is at outside services, by kind of sign-in
  int link_key = 0;
  std::string move_code, move_password;  // to another device; of the password a digest
  std::int64_t created = 0, seen = 0;
  std::int64_t season = 0;  // the first day of the one to which its events belong
  std::string name, family_name, given_name;
  int birthday = 101;         // month × 100 + day
  std::map<int, int> guides;  // how far each has come, by channel
  Answered answered;

  // --- Purse ---
  int money = 0, jewels = 0, paid_jewels = 0, friend_points = 0;
  int lp = 0;                // in seconds of recovery
  std::int64_t lp_time = 0;  // when it was so much
  int rank = 1, exp = 0;
  std::map<int, std::int64_t> rank_times;  // when each rank was reached

  // --- Cards ---
  std::map<int, Card> cards;         // by slot
  std::map<int, Card> assist_cards;  // by slot; the world gives none
  std::map<int, int> trust;          // by card id
  std::map<int, int> trust_paid;     // by character: the level up to which it has been rewarded
  std::map<int, int> cakes;          // ever given, by item
  std::map<int, Deck> decks;
  int battle_deck = 1, concert_deck = 51;
  int profile_card = 0, support_card = 0, support_assist_card = 0;

  // --- Things ---
  std::map<int, Item> items;
  std::map<int, int> skill_items;
  std::map<int, Box> boxes;  // by event
  Collection avatars, music, backgrounds, posters, titles;
  int avatar = 0, poster = 0;
  std::vector<int> worn_titles;
  int home_background = 0, home_music = 0;
  std::map<int, Present> presents;  // by slot
  int last_present = 0;
  std::vector<Present> received;

  // --- What it did ---
  std::map<int, QuestRecord> quests;
  Performance performance;
  Critics critics;
  Friends friends;
  std::map<int, BingoSheet> bingo;              // by the run of the event
  std::map<int, int> pieces;                    // how well it knows the pieces of battles
  std::map<std::int64_t, StoryRecord> stories;  // the open ones: kind × 100,000,000 + id
  std::set<std::int64_t> event_stories;
  std::map<int, EventRecord> events;
  std::map<int, Count> logins;  // by login bonus
  Count visits;                 // days on which the player came
  std::map<int, MissionRecord> missions;
  std::map<int, Count> draws;  // by gacha goods
  std::map<int, int> draw_points;
  std::map<int, std::int64_t> given_points;  // in the run that began then, by campaign
  std::vector<PastDraw> draw_history;        // the latest first
  std::set<int> walk_gifts;
  Practice practice;
  std::set<int> news;
  std::map<int, int> surveys;  // what it answered
  std::set<int> reviews;       // kinds of the question for a review
  std::int64_t last_review = 0;
  std::map<int, bool> passes;      // bought by the month, by goods: whether the store goes on with it
  std::map<int, Count> pass_uses;  // by benefit
  Purchases purchases;

  // --- Settings ---
  bool notify_lp = true, notify_draws = true, notify_practice = true, notify_at_night = false;
  bool has_own_clock = false;    // a tester's, which runs
  std::int64_t clock_ahead = 0;  // so many seconds ahead of the server's

  void Fields(auto field);
};

void Player::Fields(auto field) {
  field("uuid", uuid);
  field("show_id", show_id);
  field("key", key);
  field("new_key", new_key);
  field("old_key", old_key);
  field("links", links);
  field("link_key", link_key);
  field("move_code", move_code);
  field("move_password", move_password);
  field("created", created);
  field("seen", seen);
  field("season", season);
  field("name", name);
  field("family_name", family_name);
  field("given_name", given_name);
  field("birthday", birthday);
  field("guides", guides);
  field("answered", answered);

  field("money", money);
  field("jewels", jewels);
  field("paid_jewels", paid_jewels);
  field("friend_points", friend_points);
  field("lp", lp);
  field("lp_time", lp_time);
  field("rank", rank);
  field("exp", exp);
  field("rank_times", rank_times);

  field("cards", cards);
  field("assist_cards", assist_cards);
  field("trust", trust);
  field("trust_paid", trust_paid);
  field("cakes", cakes);
  field("decks", decks);
  field("battle_deck", battle_deck);
  field("concert_deck", concert_deck);
  field("profile_card", profile_card);
  field("support_card", support_card);
  field("support_assist_card", support_assist_card);

  field("items", items);
  field("skill_items", skill_items);
  field("boxes", boxes);
  field("avatars", avatars);
  field("music", music);
  field("backgrounds", backgrounds);
  field("posters", posters);
  field("titles", titles);
  field("avatar", avatar);
  field("poster", poster);
  field("worn_titles", worn_titles);
  field("home_background", home_background);
  field("home_music", home_music);
  field("presents", presents);
  field("last_present", last_present);
  field("received", received);

  field("quests", quests);
  field("performance", performance);
  field("critics", critics);
  field("friends", friends);
  field("bingo", bingo);
  field("pieces", pieces);
  field("stories", stories);
  field("event_stories", event_stories);
  field("events", events);
  field("logins", logins);
  field("visits", visits);
  field("missions", missions);
  field("draws", draws);
  field("draw_points", draw_points);
  field("given_points", given_points);
  field("draw_history", draw_history);
  field("walk_gifts", walk_gifts);
  field("practice", practice);
  field("news", news);
  field("surveys", surveys);
  field("reviews", reviews);
  field("last_review", last_review);
  field("passes", passes);
  field("pass_uses", pass_uses);
  field("purchases", purchases);

  field("notify_lp", notify_lp);
  field("notify_draws", notify_draws);
  field("notify_practice", notify_practice);
  field("notify_at_night", notify_at_night);
  field("has_own_clock", has_own_clock);
  field("clock_ahead", clock_ahead);
}

}  // namespace sample
