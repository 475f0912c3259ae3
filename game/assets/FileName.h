// Paths of what ships inside the application, and where the downloaded assets are published.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "game/assets/data/Address.h"

namespace game::FileName {

using Address::Pattern;

// clang-format off

// --- The card-get effect ---

inline constexpr Pattern<int> RarityBg{"uioTool/GachaEffect/parts_chara_zokubg/parts_chara_zokubg_{0:00}.png"};  // by the card's attribute
inline constexpr Pattern<int> RarityIcon{"uioTool/GachaEffect/parts_gacha_rea/parts_gacha_rea_{0}.png"};
inline constexpr Pattern<int> RarityBase{"uioTool/GachaEffect/parts_gacha_rea_ptn/parts_gacha_rea_ptn_{0}.png"};
inline constexpr Pattern<int> RarityN_SR_BG{"uioTool/GachaEffect/bg/bg_{0}.png"};
inline constexpr Pattern<int> RarityCardName{"uioTool/GachaEffect/txt_chara_name/txt_chara_name_{0:00}.png"};
inline constexpr Pattern<int> RarityAttrName{"uioTool/GachaEffect/icon_zoku/icon_zoku_{0:00}.png"};
inline constexpr Pattern<int> GachaKakuseiStarName{"uioTool/GachaEffect/star_img/parts_chara_star_{0}.png"};

// --- Icons, lists and notices ---

inline std::string AchievementIcon(int achievement_icon_id) { return Address::Format("achievement_icon/TrophyThum_{0:000}.png", achievement_icon_id - 1); }
inline constexpr Pattern<int> AchievementIconFrame{"achievement_icon/TrophyFrame_{0}.png"};
inline constexpr Pattern<int> InfoBannerName{"infoBanner/infoBanner{0}.png"};
inline constexpr Pattern<int> NexusItemIcon{"nexus_item_icon/nexus_item_{0}.png"};
inline constexpr Pattern<int> SkillRoadPanelIcon{"skill_road_icon/panel_{0}.png"};
inline constexpr Pattern<int> SkillRoadPanelStampIcon{"skill_road_icon/panel_{0}_stamp.png"};
inline constexpr Pattern<int> StoryListBack{"story_select/bg/bg_{0:000}_story.png"};
inline constexpr Pattern<int> StoryThumbnail{"story_thumbnail/story_thumbnail_{0}.png"};
inline constexpr Pattern<std::string_view> WebDummy{"web_dummy/{0}.png"};

// --- Sounds ---

inline constexpr Pattern<std::string_view> ResourceBgm{"Sound/Bgm/{0}"};
inline constexpr Pattern<std::string_view> ResourceSe{"Sound/Se/{0}"};
inline constexpr Pattern<std::string_view> ResourceSystemVoice{"Sound/{0}"};
inline constexpr Pattern<std::string_view> VoiceResource{"Sound/Voice/{0}"};
inline std::string StoryVoiceAssetContent(int chara_id, int voice_id) {
  return chara_id < 1 || voice_id < 1 ? "" : Address::Format("{0:000}_{1:0000}", chara_id, voice_id);
}

// --- The film of the first start ---

inline constexpr std::int64_t MovieInResourceLabel = 100000000;
inline constexpr char MovieInResource[] = "mv_ev_0100000000";
inline constexpr char MovieInResourcePath[] = "Movie/Tutorial/mv_ev_0100000000";

// --- Places behind the loading screen, in layers ---

inline constexpr Pattern<int> LoadingResource{"loading/bg/bg_talk_{0:000000000}.png"};
inline constexpr Pattern<int> LoadingSkyResource{"loading/bg_sky/bg_talk_{0:000000000}_sky.png"};
std::string CloudName(int time_zone, int season);  // of the evening 1 and the night 2, of summer 1 and winter 2
inline std::string LoadingCloudResource(int time_zone, int season, int cloud_id) { return Address::Format("loading/bg_cloud/{0}_{1:00}.png", CloudName(time_zone, season), cloud_id); }

// clang-format on

}  // namespace game::FileName

namespace game::AssetPath {

inline constexpr char BuildTarget[] = "Android";

// Below it lie the catalog and the bundles. The title takes it from the web configuration.
inline std::string _baseURL = "http://127.0.0.1/assets";
inline void SetBaseURL(std::string url) {
  _baseURL = std::move(url);
}
inline std::string CDNStoragePath() {
  return _baseURL + "/" + BuildTarget;
}
inline std::string LocalCatalogPath() {
  return CDNStoragePath();
}
inline std::string LocalCachePath() {
  return CDNStoragePath();
}

}  // namespace game::AssetPath
