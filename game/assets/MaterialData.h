// Pictures that ship inside the application and that several screens show. Each user asks once for a key and
// gives it back when it is done; in between all share one copy.
#pragma once

#include <memory>
#include <string>
#include <unordered_map>

#include "engine/assets/Resources.h"
#include "engine/render/Texture.h"
#include "engine/video/VideoClip.h"

namespace game {

// Something that is shared, and how many use it.
template <class T>
struct CountData {
  T data;
  int count = 0;
};

template <class T>
class MaterialCache {
 public:
  // None when the application lacks it. The ending of the file name does not count.
  std::shared_ptr<T> Get(int key, const std::string& fileName) {
    if (const auto place = m_Entries.find(key); place != m_Entries.end()) {
      ++place->second.count;
      return place->second.data;
    }
    std::shared_ptr<T> data = engine::resources::Load<T>(fileName.substr(0, fileName.find('.')));
    if (data) m_Entries[key] = {data, 1};
    return data;
  }
  void Release(int key, int count) {
    const auto place = m_Entries.find(key);
    if (place != m_Entries.end() && (place->second.count -= count) < 1) m_Entries.erase(place);
  }
  void ReleaseAll() { m_Entries.clear(); }

 private:
  std::unordered_map<int, CountData<std::shared_ptr<T>>> m_Entries;
};

class MaterialData {
 public:
  using PicturePtr = engine::PicturePtr;
  using TexturePtr = engine::TexturePtr;

  static MaterialData* Get();
  void AllRelease() { m_StoryThumbnail.ReleaseAll(); }  // what no screen gives back

  // --- Films, in a cache of the caller's ---

  using VideoCache = MaterialCache<engine::VideoClipPtr::element_type>;
  static engine::VideoClipPtr GetVideoClip(VideoCache& cache, int key, const std::string& fileName) {
    return cache.Get(key, "var/" + fileName);
  }
  static void ReleaseAssetVideoClip(VideoCache& cache, int key, int count = 1) { cache.Release(key, count); }
  static void ReleaseAllAssetVideoClip(VideoCache& cache) { cache.ReleaseAll(); }

  // --- The card-get effect ---

  PicturePtr GetGachaRarityBg(int attr);
  PicturePtr GetGachaRarityIcon(int rarity);
  PicturePtr GetGachaRarityBase(int rarity);
  PicturePtr GetGachaN_SR_BG(int rarity);
  PicturePtr GetGachaCardName(int chara_id);
  PicturePtr GetGachaAttr(int attr);
  PicturePtr GetGachaStar(int star);
  void ReleaseGachaRarityBg(int attr, int count = 1) { GachaRarityBg_.Release(attr, count); }
  void ReleaseGachaRarityIcon(int rarity, int count = 1) { GachaRarityIcon_.Release(rarity, count); }
  void ReleaseGachaRarityBase(int rarity, int count = 1) { GachaRarityBase_.Release(rarity, count); }
  void ReleaseGachaN_SR_BG(int rarity, int count = 1) { GachaN_SR_BG_.Release(rarity, count); }
  void ReleaseGachaCardName(int chara_id, int count = 1) { GachaCardName_.Release(chara_id, count); }
  void ReleaseGachaAttr(int attr, int count = 1) { GachaAttr_.Release(attr, count); }
  void ReleaseGachaStar(int star, int count = 1) { GachaStar_.Release(star, count); }

  // --- Icons, stories and notices ---

  PicturePtr GetNexusItemIcon(int icon_id);
  TexturePtr GetSkillRoadIcon(int icon_id);
  TexturePtr GetSkillRoadStampIcon(int icon_id);
  TexturePtr GetStoryListBack(int storylist_back_id);
  TexturePtr GetStoryThumbnail(int thumbnail_id);
  TexturePtr GetWebDummy(int kind);  // 0 to 7: what a notice shows until its own picture is there
  void ReleaseNexusItemIcon(int icon_id, int count = 1) { nexusItemIcon_.Release(icon_id, count); }
  void ReleaseSkillRoadIcon(int icon_id, int count = 1) { skillRoadIcon_.Release(icon_id, count); }
  void ReleaseSkillRoadStampIcon(int icon_id, int count = 1) { skillRoadStampIcon_.Release(icon_id, count); }
  void ReleaseStoryListBack(int id, int count = 1) { StoryListBackImage_.Release(id, count); }
  void ReleaseStoryThumbnail(int thumbnail_id, int count = 1) {
    m_StoryThumbnail.Release(thumbnail_id, count);
  }
  void ReleaseWebDummy(int kind, int count = 1) { m_WebDummy.Release(kind, count); }

  // --- The loading screen ---

  TexturePtr GetLoadingBackImage(int bg_id);
  TexturePtr GetLoadingBackSkyImage(int bg_id);
  TexturePtr GetLoadingBackCloudImage(int time_zone, int season, int cloud_id);
  static int CloudKey(int time_zone, int season, int cloud_id) {
    return time_zone * 10000 + season * 100 + cloud_id;
  }
  void ReleaseLoadingBackImage(int bg_id, int count = 1) { m_LoadingBackImage.Release(bg_id, count); }
  void ReleaseLoadingSkyImage(int bg_id, int count = 1) { m_LoadingBackSkyImage.Release(bg_id, count); }
  void ReleaseLoadingCloudImage(int cloudKey, int count = 1) {
    m_LoadingBackCloudImage.Release(cloudKey, count);
  }

 private:
  MaterialCache<const engine::Picture> GachaRarityBg_, GachaRarityIcon_, GachaRarityBase_, GachaN_SR_BG_,
      GachaCardName_, GachaAttr_, GachaStar_, nexusItemIcon_;
  MaterialCache<engine::Texture> skillRoadIcon_, skillRoadStampIcon_, StoryListBackImage_, m_StoryThumbnail,
      m_WebDummy, m_LoadingBackImage, m_LoadingBackSkyImage, m_LoadingBackCloudImage;
};

}  // namespace game
