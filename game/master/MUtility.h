// The texts and constants of the application, by key. They ship inside it (content/text/, one file a feature,
// joined by the build) and never change while it runs. Each key has an accessor of its own name; a missing
// text reads empty, a missing number 0.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/OrderedMap.h"
#include "game/util/Date.h"

namespace game {

class MUtility {
 public:
  // The second column of a line is the key, the third the value; lines that begin with "//" or have an empty
  // first column are notes. In a text "ξ" stands for a comma and "|" for a line break, which the reader turns
  // into what it needs.
  static std::shared_ptr<MUtility> Create(std::string bytes);

  std::string GetString(std::string_view key, std::string_view missing = {}) const;
  int GetInt(std::string_view key, int missing = 0) const;
  float GetFloat(std::string_view key, float missing = 0) const;
  std::int64_t GetLong(std::string_view key, std::int64_t missing = 0) const;
  // An address; one without a host lies on the game's web server.
  std::string Page(std::string_view key) const;
  bool Contains(std::string_view key) const { return values_.Contains(key); }

#include "game/master/MUtilityAccessors.inc"

  std::string Account_ban(int n) const;  // the texts of the account lock, by number

  // Accessors with a value of last resort, or without a key of their own.
  int card_deck_max() const {  // decks are counted round and round
    return AtLeastOne("card_deck_max", 10);
  }
  int banner_move() const { return AtLeastOne("banner_move", 10); }
  int tutorial_card_select_voice() const { return AtLeastOne("tutorial_card_select_voice", 13); }
  int practice_voice() const { return AtLeastOne("practice_voice", 9); }
  int blooming_voice1() const { return AtLeastOne("blooming_voice1", 10); }
  int blooming_voice2() const { return AtLeastOne("blooming_voice2", 11); }
  int default_bgm_vol() const { return Volume("default_bgm_vol"); }
  int default_se_vol() const { return Volume("default_se_vol"); }
  int default_voice_vol() const { return Volume("default_voice_vol"); }
  std::string story_common_se_title() const { return TextOr("story_common_se_title", "1000"); }
  std::string story_common_se_finish1() const { return TextOr("story_common_se_finish1", "1001"); }
  std::string story_common_se_finish2() const { return TextOr("story_common_se_finish2", "1002"); }
  std::string story_se_time() const { return TextOr("stroy_se_time", "1007"); }
  std::string story_se_recollection() const { return TextOr("story_se_recollection", "1008"); }
  static constexpr float text_speed_rate1 = 1.5f, text_speed_rate2 = 1, text_speed_rate3 = 0.5f,
                         text_speed_rate4 = 0;
  static constexpr int normal_text_speed = 1;
  float concert_music_rate_rank_A() const {
    return (concert_music_rate_rank_B() + concert_music_rate_rank_S()) * 0.5f;
  }
  float concert_fan_rate_rank_A() const {
    return (concert_fan_rate_rank_B() + concert_fan_rate_rank_S()) * 0.5f;
  }
  int concert_ticket_max_count() const { return GetInt("concert_ticket_max_count", 99); }
  int update_campaign_span() const { return GetInt("update_campaign_span", 1800); }
  Date trailer_end_time() const { return Date(GetString("trailer_end_time")); }

 private:
  int AtLeastOne(std::string_view key, int otherwise) const;
  int Volume(std::string_view key) const;
  std::string TextOr(std::string_view key, std::string_view otherwise) const;

  engine::OrderedMap<std::string, std::string> values_;
};

}  // namespace game
