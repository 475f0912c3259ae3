/*
 * Holds the music and home backgrounds the player has opened, each id paired with its master row.
 * A load empties the dictionary and refills it through the same Add method that opens single
 * entries.
 */
#include "game/home/data/MMypageBg.h"
#include "game/master/MasterData.h"
#include "game/menu/data/MGalleryMusic.h"
#include "game/player/UserData.h"
#include "game/server/ReplyLists.h"

namespace game {

void UserData::LoadGalleryMusicDB(const JSON2Object& json) {
  m_OpenGalleryMusicDict.Clear();
  for (const int id : ReadNumbers(json, "musicList")) AddGalleryMusic(id);
}
bool UserData::AddGalleryMusic(int music_id) {
  // Ids without a row are refused, so the dictionary holds no null rows.
  const Row<MGalleryMusic::One> music = MasterData::Find(&MasterData::mGalleryMusic, music_id);
  return music && m_OpenGalleryMusicDict.PutIfAbsent(music_id, music);
}

void UserData::LoadMypageBgDB(const JSON2Object& json) {
  m_OpenMypageBgDict.Clear();
  for (const int id : ReadNumbers(json, "bgList")) AddMypageBg(id);
}
// One that the table does not know looks like the first.
bool UserData::AddMypageBg(int bg_id) {
  const Row<MMypageBg::One> background = MasterData::Find(&MasterData::mMypageBg, bg_id);
  return background && m_OpenMypageBgDict.PutIfAbsent(bg_id, background);
}

}  // namespace game
