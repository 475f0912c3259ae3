/*
 * Hands out shared pictures. Each getter here builds a file name from its number and asks a cache
 * of its own, which loads the picture for the first user and counts the later ones. The cache
 * compares only the number, so a Release must give the same number as the Get. A failed load gives
 * null and leaves no entry, so the next call tries again.
 */
#include "game/assets/MaterialData.h"

#include "game/assets/FileName.h"

namespace game {

MaterialData* MaterialData::Get() {
  static MaterialData materials;
  return &materials;
}

// clang-format off
PicturePtr MaterialData::GetGachaRarityBg(int attr) { return GachaRarityBg_.Get(attr, FileName::RarityBg(attr)); }
PicturePtr MaterialData::GetGachaRarityIcon(int rarity) { return GachaRarityIcon_.Get(rarity, FileName::RarityIcon(rarity)); }
PicturePtr MaterialData::GetGachaRarityBase(int rarity) { return GachaRarityBase_.Get(rarity, FileName::RarityBase(rarity)); }
PicturePtr MaterialData::GetGachaN_SR_BG(int rarity) { return GachaN_SR_BG_.Get(rarity, FileName::RarityN_SR_BG(rarity)); }
PicturePtr MaterialData::GetGachaCardName(int chara_id) { return GachaCardName_.Get(chara_id, FileName::RarityCardName(chara_id)); }
PicturePtr MaterialData::GetGachaAttr(int attr) { return GachaAttr_.Get(attr, FileName::RarityAttrName(attr)); }
PicturePtr MaterialData::GetGachaStar(int star) { return GachaStar_.Get(star, FileName::GachaKakuseiStarName(star)); }

// This group puts "var/" before the name. The cache cuts at the first dot, so number 7 is loaded
// as "var/nexus_item_icon/nexus_item_7".
PicturePtr MaterialData::GetNexusItemIcon(int icon_id) { return nexusItemIcon_.Get(icon_id, "var/" + FileName::NexusItemIcon(icon_id)); }
TexturePtr MaterialData::GetSkillRoadIcon(int icon_id) { return skillRoadIcon_.Get(icon_id, "var/" + FileName::SkillRoadPanelIcon(icon_id)); }
TexturePtr MaterialData::GetSkillRoadStampIcon(int icon_id) { return skillRoadStampIcon_.Get(icon_id, "var/" + FileName::SkillRoadPanelStampIcon(icon_id)); }
TexturePtr MaterialData::GetStoryListBack(int storylist_back_id) { return StoryListBackImage_.Get(storylist_back_id, "var/" + FileName::StoryListBack(storylist_back_id)); }
TexturePtr MaterialData::GetStoryThumbnail(int thumbnail_id) { return m_StoryThumbnail.Get(thumbnail_id, "var/" + FileName::StoryThumbnail(thumbnail_id)); }

TexturePtr MaterialData::GetLoadingBackImage(int bg_id) { return m_LoadingBackImage.Get(bg_id, FileName::LoadingResource(bg_id)); }
TexturePtr MaterialData::GetLoadingBackSkyImage(int bg_id) { return m_LoadingBackSkyImage.Get(bg_id, FileName::LoadingSkyResource(bg_id)); }
// clang-format on

TexturePtr MaterialData::GetLoadingBackCloudImage(int time_zone, int season, int cloud_id) {
  // Time 2, season 1 and cloud 3 make the key 20103. Season and cloud must stay between 0 and 99,
  // or different pictures could share a key. ReleaseLoadingCloudImage wants this key, not the
  // three numbers.
  return m_LoadingBackCloudImage.Get(CloudKey(time_zone, season, cloud_id),
                                     FileName::LoadingCloudResource(time_zone, season, cloud_id));
}

TexturePtr MaterialData::GetWebDummy(int kind) {
  static constexpr const char* NAMES[] = {"notice_dummy_1",           "notice_dummy_2",
                                          "notice_dummy_3",           "scout_detail_dummy",
                                          "scout_detail_dummy_jewel", "scout_detail_dummy_normal",
                                          "scout_provide_dummy",      "velirapass_detail_dummy"};
  // Any other number gets null before the array is read, and the cache is left alone.
  if (kind < 0 || kind >= static_cast<int>(std::size(NAMES))) return nullptr;
  return m_WebDummy.Get(kind, "var/" + FileName::WebDummy(NAMES[kind]));
}

}  // namespace game
