// The settings, game_config.dat. Each version of the file has added keys, which kept their names: an older
// file leaves the newer settings as they are.
#include "game/player/LocalFiles.h"
#include "game/player/LocalSave.h"
#include "game/player/UserData.h"

namespace game::LocalSave {
namespace {

using Config = records::Config;

constexpr char FILE_NAME[] = "game_config.dat";
constexpr int VERSION = 11, CACHE_VERSION = 7;

struct Setting {
  const char* key;
  int since;
  int Config::* number;
  bool Config::* flag;
  bool is_cached = true;

  Setting(const char* key, int since, int Config::* number)
      : key(key), since(since), number(number), flag() {}
  Setting(const char* key, int since, bool Config::* flag, bool is_cached = true)
      : key(key), since(since), number(), flag(flag), is_cached(is_cached) {}
};

const Setting SETTINGS[] = {
    // in the order of the file
    {"skip_select", 2, &Config::skip_select},
    {"auto_speed", 2, &Config::auto_speed},
    {"is_story_auto", 4, &Config::is_story_auto},
    {"resolution", 3, &Config::resolution},
    {"text_speed", 1, &Config::text_speed},
    {"video_quality", 3, &Config::video_quality},
    {"bgm_volume", 3, &Config::bgm_volume},
    {"se_volume", 3, &Config::se_volume},
    {"voice_volume", 3, &Config::voice_volume},
    {"sound_quality", 3, &Config::sound_quality},
    {"voice_dl", 3, &Config::voice_dl},
    {"cutin", 3, &Config::cutin},
    {"auto_speed_inheriting", 3, &Config::auto_speed_inheriting},
    {"concert_skip", 3, &Config::concert_skip},
    {"enable_harmony_make", 5, &Config::enable_harmony_make},
    {"battle_auto", 6, &Config::battle_auto},
    {"battle_speed", 6, &Config::battle_speed},
    {"deck_recommend_event", 8, &Config::deck_recommend_event},
    {"guest_recommend_event", 9, &Config::guest_recommend_event, false},
    {"sddeck_heroine_display", 10, &Config::sddeck_heroine_display, false},
    {"cache_clear", 7, &Config::cache_clear},
    {"image_bloom", 11, &Config::image_bloom, false},
};

std::string Write(int version) {
  const Config& config = UserData::Get()->config;
  JSON2Object json = Versioned(version);
  json.putInt("bgm_vol", config.bgm_volume_scale());
  json.putInt("voice_vol", config.voice_volume_scale());
  json.putInt("se_vol", config.se_volume_scale());
  for (const Setting& setting : SETTINGS) {
    if (version == CACHE_VERSION && !setting.is_cached) continue;
    json.putInt(setting.key, setting.number ? config.*setting.number : config.*setting.flag);
  }
  if (config.last_cutin_date)
    json.putString("last_cutin_date", config.last_cutin_date->ToFormattedDayString());
  return json.ToString();
}

}  // namespace

int LoadConfig() {
  const std::optional<std::string> text = Util::LoadCacheToGameFile(FILE_NAME);
  if (!text) return 1;
  // The parser keeps whatever comes before a fault, be it half a number, and what comes after would read as
  // 0: a silent game. So a file that is cut short counts for nothing, and a lost key changes nothing.
  if (text->find('}') == std::string::npos) return 0;
  const JSON2Object json = JSON2Object::loadJSON2Object(*text);
  Config& config = UserData::Get()->config;
  const int version = json.getInt("version");
  for (const Setting& setting : SETTINGS) {
    if (version < setting.since || !json.has(setting.key)) continue;
    const int value = json.getInt(setting.key);
    if (setting.number) {
      config.*setting.number = value;
    } else {
      config.*setting.flag = value > 0;
    }
  }
  if (version >= 3) {
    const std::string day = json.getString("last_cutin_date");
    config.last_cutin_date = day.empty() ? std::nullopt : std::optional(Date(day));
  }
  return 0;
}

void SaveConfig() {
  Util::SaveGameFile(FILE_NAME, Write(VERSION));
}
void RemoveConfig() {
  Util::RemoveGameFile(FILE_NAME);
}
void SaveCacheConfig() {
  Util::SaveCacheFile(FILE_NAME, Write(CACHE_VERSION));
}
void RemoveCacheConfig() {
  Util::RemoveCacheFile(FILE_NAME);
}

}  // namespace game::LocalSave
