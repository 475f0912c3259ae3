// The player's settings, the file game_config.dat. A new one also needs its line in LocalSaveConfig.cpp, and
// one of the options its name in OptionSettings::KeepOnDevice, or it is gone when the page closes.
#pragma once

#include <optional>

#include "game/util/Date.h"

namespace game::records {

struct Config {
  struct Cutin {
    static constexpr int OFF = 0, ON = 1, ONCE_A_DAY = 2;
  };

  int bgm_volume = 80, se_volume = 80, voice_volume = 80;  // 0 to 100
  bool skip_select = true;                                 // skipping passes over choices
  int auto_speed = 2;                                      // of stories: 1 slow, 3 fast, else normal
  bool is_story_auto = false;
  int resolution = 2;
  int text_speed = 1;
  int video_quality = 1;
  int sound_quality = 1;
  bool voice_dl = true;
  int cutin = Cutin::ON;
  bool auto_speed_inheriting = true;  // a battle begins as fast as the last one ended
  bool concert_skip = false;          // of concerts that are cleared
  bool enable_harmony_make = false;   // stems of the pieces instead of whole recordings
  bool battle_auto = false;
  int battle_speed = 0;  // 1 and above: fast
  bool deck_recommend_event = false;
  bool guest_recommend_event = false;
  bool sddeck_heroine_display = false;
  bool cache_clear = false;
  bool image_bloom = true;              // cards show their bloomed picture
  std::optional<Date> last_cutin_date;  // from when on a cut-in of once a day may play again

  float bgm_volume_rate() const { return static_cast<float>(bgm_volume) / 100.0f; }
  float se_volume_rate() const { return static_cast<float>(se_volume) / 100.0f; }
  float voice_volume_rate() const { return static_cast<float>(voice_volume) / 100.0f; }
  int bgm_volume_scale() const { return bgm_volume / 10; }
  int se_volume_scale() const { return se_volume / 10; }
  int voice_volume_scale() const { return voice_volume / 10; }

  bool IsCutinActive() const;
  void UpdateCutinDate();  // not before tomorrow
};

}  // namespace game::records
