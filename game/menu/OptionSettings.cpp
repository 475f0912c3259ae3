/*
 * Moves the edited settings between the player's config, the device's file and the server.
 */
#include "game/menu/OptionSettings.h"

#include "game/frame/ScreenParts.h"
#include "game/player/LocalSave.h"
#include "game/player/UserData.h"
#include "game/server/calls/NotifyCalls.h"

namespace game {

Step OptionSettings::LoadOption() {
  pages = UserData::Get()->config;
  const JSON2Object reply = co_await Checked(DBConnect::Get()->SendNotifyStatus());
  // Without a setting in the reply the four flags stay as they were, false on a fresh object.
  if (const auto data = DBConnect::GetNotifySetting(reply)) SetNotifyStatus(*data);
}

void OptionSettings::SetNotifyStatus(const DBConnect::NotifyData& data) {
  m_LPData = data.stamina > 0;
  m_GachaData = data.gacha > 0;
  m_PracticeData = data.practice > 0;
  m_NightData = data.night > 0;
}

void OptionSettings::KeepOnDevice() {
  using records::Config;
  Config& config = UserData::Get()->config;
  // Copied field by field, so whatever else is in the config keeps its present value. A new
  // setting must be added here or it is lost on saving; numbers and flags need separate lists, as
  // one list holds a single type of member pointer.
  for (const auto number :
       {&Config::text_speed, &Config::video_quality, &Config::bgm_volume, &Config::se_volume,
        &Config::voice_volume, &Config::sound_quality, &Config::cutin})
    config.*number = pages.*number;
  for (const auto flag :
       {&Config::cache_clear, &Config::image_bloom, &Config::voice_dl, &Config::auto_speed_inheriting,
        &Config::concert_skip, &Config::enable_harmony_make})
    config.*flag = pages.*flag;
  LocalSave::SaveConfig();
}

Step OptionSettings::SaveOption() {
  KeepOnDevice();
  co_await Checked(DBConnect::Get()->ChangeNotifySetting(m_LPData, m_GachaData, m_PracticeData, m_NightData));
}

}  // namespace game
