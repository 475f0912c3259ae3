// Addresses of downloaded assets, made from the ids of tables and replies, and the labels under which they
// are fetched. No screen spells one itself. Address::CardBg(7) is "bg_card_000000007".
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Format.h"

namespace game {
// Declared without its header, since CardStillPattern takes it by reference.
struct MCardOne;
}

namespace game::Address {

using engine::Format;

// A builder that only puts its ids into the places of a pattern.
template <class... Ids>
struct Pattern {
  // Not owned. The builders below are constexpr and point at string literals, which live as long
  // as the program.
  const char* pattern;
  // Arguments are converted to the declared types before Format sees them, so a 64-bit id passed
  // to a Pattern<int> would be narrowed. Ids that may be that large need a Pattern<std::int64_t>.
  std::string operator()(Ids... ids) const { return Format(pattern, ids...); }
};

// Pictures of a card are numbered from 1; a card with a film has one for all.
int CardImageNo(int card_id, int image_no);

// The patterns given to it have one place of seven digits although callers pass two numbers, so
// the image number never appears as a field of its own in the name.
struct CardPicture {
  const char* pattern;
  std::string operator()(int card_id, int image_no) const;
};

// Places have text ids of one part or two, "3" or "3_2".
struct OneOrTwoParts {
  // For an id without an underscore; it may use {0} alone, as no second number is passed.
  const char* one;
  // For an id with an underscore: {0} takes the first part and {1} the second, so ConcertBg("3_2")
  // is "bg_con_03_02".
  const char* two;
  std::string operator()(std::string_view asset_id) const;
};
// Drops everything from the first underscore on, so places that differ only after it share an
// asset: "3_1" and "3_2" both count as 3.
struct FirstPart {
  const char* pattern;
  std::string operator()(std::string_view asset_id) const;
};
struct PlaceName {  // "7" gives 07, "7_b" 07_b, and "12_3" stays as it is
  // A plain beginning, not a pattern: it is handed to Format as an argument, so places written in
  // it would not be filled.
  const char* start;
  std::string operator()(std::string_view asset_id) const;
};

// clang-format off

inline constexpr char OP_Movie[] = "tutorial/op";

// --- People and cards ---

inline constexpr Pattern<int> CharaListOnTrust{"bana_mem_{0:00}_on"};
// The 02 is part of the name and not a second id: character 3 gives "bana_mem_03_02_on".
inline constexpr Pattern<int> CharaListOnFreePractice{"bana_mem_{0:00}_02_on"};
inline constexpr Pattern<int> CharaListOff{"bana_mem_{0:00}_off"};
inline constexpr Pattern<int> MiniCharaIcon{"icon_st_charaface_{0:00}"};
inline constexpr CardPicture CardIcon{"card_icon_{0:0000000}"};
inline constexpr CardPicture CardMiddle{"card_middle_{0:0000000}"};
// This and the next three differ in the last word alone, so the same card and image number must go
// to each of them to get pictures that belong together.
inline constexpr CardPicture CardStillBg{"card_{0:0000000}_bg"};
inline constexpr CardPicture CardStillChara{"card_{0:0000000}_chara"};
inline constexpr CardPicture CardStillFront{"card_{0:0000000}_front"};
inline constexpr CardPicture CardStillEffect{"card_{0:0000000}_effect"};
inline constexpr CardPicture CardKakudai{"card_{0:0000000}_zoom"};
// A function and not a Pattern, because an object cannot share its name with the overload below
// that takes a card. The rarity is not padded: 4 gives "card_waku_4".
inline std::string CardStillPattern(int rarity) { return Format("card_waku_{0}", rarity); }
std::string CardStillPattern(const MCardOne& card, int image_no);  // the card's own frame, if it has one
inline constexpr char CardStillPatternMypage[] = "parts_home_shitaji";
// Nine digits, where the card pictures above have seven; the two widths cannot be exchanged.
inline constexpr Pattern<int> CardBg{"bg_card_{0:000000000}"};
// Takes no image number, since a film belongs to the whole card. Card 1001 gives
// "card_0001001_long", while its label, Label::CardMovie, is "card_1001_movie" without padding.
inline constexpr Pattern<int> CardMovie{"card_{0:0000000}_long"};
inline constexpr Pattern<int> CardMovieLoop{"card_{0:0000000}_LP"};
inline constexpr Pattern<int> AssistCardIcon{"assist_icon_{0:000000}"};
inline constexpr Pattern<int> AssistCardMiddle{"assist_middle_{0:000000}"};
inline constexpr Pattern<int> AssistCardStill{"assist_{0:000000}"};
std::string CardStoryIcon(int card_id, int image_no);  // also for cards with a film

// --- Lists, draws, notices and icons ---

inline constexpr Pattern<int> StoryListThumbnail{"ms_story_{0:000}"};
inline constexpr Pattern<int> StoryEventListThumbnail{"ms_story_eve_{0:000}"};
inline constexpr Pattern<int> GachaCaseBg{"sc_bg_{0:000}"};
inline constexpr Pattern<int> GachaCaseMov{"parts_mov_{0:000}"};
// Text ids go in as they are, so any zeros in front must already be in the id.
inline constexpr Pattern<std::string_view> ItemGachaBg{"parts_item_gacha_bg_{0}"};
inline constexpr Pattern<std::string_view> ItemGachaRouletteBase{"parts_item_gacha_roulette_{0}"};
inline constexpr Pattern<std::string_view> ItemGachaRouletteBase2{"parts_item_gacha_roulette_{0}_02"};
inline constexpr Pattern<int> BannerName{"banner_{0:0000}"};
// The folder is part of the address here and in the logo's, but not in BannerName.
inline constexpr Pattern<int> BannerSc{"banner/sc_ban_{0:0000}"};
inline constexpr Pattern<int> BannerScLogo{"banner/sc_logo_{0:0000}"};
inline constexpr Pattern<int> CommonIcon{"common_{0}"};
std::string ItemIcon(int item_id);
// Writes the number it is given, with no lookup of an item: 12 gives "item_12".
inline constexpr Pattern<int> ItemIconID{"item_{0}"};
inline constexpr Pattern<int> SkillIconID{"icon_active_skill_{0:00}"};
inline constexpr Pattern<int> TradeThumb{"trade_thumb_{0}"};
inline constexpr Pattern<int> ShopIcon{"shop_item_icon_{0}"};
inline constexpr Pattern<int> DiaIcon{"dia_icon_{0}"};
inline constexpr Pattern<int> AvatarIcon{"closet_icon_{0}"};
std::string AvatarToIcon(int avatar_id);
std::string AchievementIcon(int rank_id);
std::string AchievementToIcon(int achievement_id);
std::string AchievementPlate(int group_id, int rank_id);
std::string AchievementToPlate(int achievement_id, bool bHide);
// This plate and the blank one are also what AchievementPlate gives for group 0 with ranks 3 and
// 4, so a real group must not be numbered 0.
inline constexpr char AchievementRemovePlate[] = "shogo_00000000_02";
inline constexpr char AchievementBlankPlate[] = "shogo_00000000_03";
// The name is that of StoryBG with "ms_" in front, so the same id gives a background and its small
// picture.
inline constexpr Pattern<int> MypageBgThumb{"ms_bg_talk_{0:000000000}"};
inline constexpr Pattern<int> HowToPlay{"how_to_play_{0:000000}"};
inline constexpr Pattern<int> LoginBonusTitle{"parts_stamp_title{0:00}"};
inline constexpr Pattern<int> LoginBonusTitle_b{"parts_stamp_title{0:00}_b"};

// --- Places; season and time are the small numbers of the calling screen ---

std::string LiveBgSky(int sky_id, int season, int time);
// The number is not padded, unlike in most place names: "3_2" gives "3_quest_bg".
inline constexpr FirstPart MainQuestBg{"{0}_quest_bg"};
// The 01 is fixed text and does not come from the id: "3_2" gives "3_01_quest_bg".
inline constexpr FirstPart MainQuestHardBg{"{0}_01_quest_bg"};
// A time below 1 leaves out the last field: place "4_1" with top 2 gives "parts_point_map_04_002",
// and time 3 adds "_03".
std::string MainQuestPointIcon(std::string_view asset_id, int top, int time);
inline constexpr PlaceName MainQuestConcertPointIcon{"parts_point_map_con_"};
inline constexpr Pattern<int> MFMovie{"mf_movie_{0}"};
// The overload for text ids ends here after cutting the id, so both share this one pattern.
// LiveBgTop(1, 2, 3, 4) is "livebg_top_01_002_03_04".
inline std::string LiveBgTop(int asset_id, int top_id, int season, int time) { return Format("livebg_top_{0:00}_{1:000}_{2:00}_{3:00}", asset_id, top_id, season, time); }
std::string LiveBgTop(std::string_view asset_id, int top_id, int season, int time);
// Depends on neither the place nor the season, unlike LiveBgTop.
inline constexpr Pattern<int, int> LiveBgBot{"livebg_bot_{0:000}_{1:00}"};  // bot_id, time of day
std::string WalkBgTop(int asset_id, int top_id, int time, int side);  // every hour has the same picture
inline constexpr PlaceName ConcertDetailBg{"con_shousai_bg_"};
// The address has a fixed 99 that the label of the same name lacks: 5 gives "HMS005_99_all" here
// and "HMS005_all" there.
inline constexpr Pattern<int> HarmonyMakeAll{"HMS{0:000}_99_all"};
inline constexpr char MainQuestMap[] = "world_map";
inline constexpr Pattern<int> MainQuestMapBanner{"ms_que_map_{0:000}"};
inline constexpr char LocalQuestMap[] = "local_quest/local_quest_map";
inline constexpr char LocalQuestSphere[] = "local_quest/local_quest_sphere";
inline constexpr Pattern<int> LocalQuestButtonImg{"local_quest/parts_quest_gotouchi_{0:00}"};
std::string EventQuestSphere(std::string_view asset_id);
// All four ids are ints, so the compiler does not notice when two are swapped; the season comes
// before the time.
inline constexpr Pattern<int, int, int, int> HomeBgTop{"homebg_top_{0:00}_{1:000}_{2:00}_{3:00}"};  // asset_id, top_id, season, time of day
inline constexpr Pattern<int, int, int, int> HomeBgBot{"homebg_bot_{0:00}_{1:000}_{2:00}_{3:00}"};  // asset_id, bot_id, season, time of day
inline constexpr OneOrTwoParts ConcertBg{"bg_con_{0:00}", "bg_con_{0:00}_{1:00}"};
// No underscore stands before the first number, and it has three digits: "3_2" gives
// "img_con_cutin003_02".
inline constexpr OneOrTwoParts ConcertBgEffect{"img_con_cutin{0:000}", "img_con_cutin{0:000}_{1:00}"};
// The size of the audience stands between the two parts of the id: "3_2" gives
// "bg_con_audie_03_030_02". The three below follow the same order.
inline constexpr OneOrTwoParts ConcertAudience30{"bg_con_audie_{0:00}_030", "bg_con_audie_{0:00}_030_{1:00}"};
inline constexpr OneOrTwoParts ConcertAudience60{"bg_con_audie_{0:00}_060", "bg_con_audie_{0:00}_060_{1:00}"};
inline constexpr OneOrTwoParts ConcertAudience80{"bg_con_audie_{0:00}_080", "bg_con_audie_{0:00}_080_{1:00}"};
inline constexpr OneOrTwoParts ConcertAudience100{"bg_con_audie_{0:00}_100", "bg_con_audie_{0:00}_100_{1:00}"};
// Ignores the second part, which ConcertBgEffect keeps: "3_2" gives "ef_con_cutin003".
inline constexpr FirstPart ConcertEffect{"ef_con_cutin{0:000}"};
inline constexpr Pattern<int> GachaLotMovie{"sc_mov_{0:000}"};
// The same pattern as GachaCaseMov, so one id gives the same address through either; a change to
// one must be made to both.
inline constexpr Pattern<int> GachaPartsMov{"parts_mov_{0:000}"};

// --- Stories and voices ---

inline constexpr Pattern<std::string_view> StoryCsv{"story_csv_{0}"};
inline constexpr Pattern<int> StoryCsvMaterial{"story_csv_material_{0:00000}"};
inline constexpr Pattern<int> StoryBG{"bg_talk_{0:000000000}"};
inline constexpr Pattern<int> StoryBGSky{"bg_talk_{0:000000000}_sky"};
inline constexpr Pattern<std::string_view> StoryBGCloud{"story_{0}"};
// The id is already the whole address and passes through unchanged.
inline constexpr Pattern<std::string_view> StoryBGEffect{"{0}"};
inline constexpr Pattern<int> StoryStill{"bg_ev_{0:000000000}"};
// The number is filled into a name here, 12 giving "ms_ev_cutin_012", while the text overload
// below expects that whole name. Label::StoryMs turns such a name into its label.
inline std::string StoryMiniStill(int mini_still_id) { return Format("ms_ev_cutin_{0:000}", mini_still_id); }
inline std::string StoryMiniStill(std::string_view mini_still) { return Format("{0}", mini_still); }
inline constexpr Pattern<int> StoryHelp{"ms_help_{0:000000}"};
// Text is not padded but a number is, to eight digits: "12" gives "story_voice_12" and 12 gives
// "story_voice_00000012". Text must therefore carry its own zeros.
inline std::string StoryVoice(std::string_view voice_id) { return Format("story_voice_{0}", voice_id); }
inline std::string StoryVoice(int voice_id) { return Format("story_voice_{0:00000000}", voice_id); }
inline constexpr Pattern<int> StoryBalloonFace{"sb_wu_{0:000000000}"};
// The id of a waist-up figure: its kind, character, costume and face, and how flushed it is.
inline constexpr Pattern<int, int, int, int, int> WuID{"{0:0}{1:000}{2:00}{3:00}{4:0}"};

// --- Skill roads ---

inline std::string SkillRoadPanelOff(int type) { return Format("skill_road_icon_skill_{0:00}_off", type); }
// The character goes between the type and the state: type 5 with character 12 gives
// "skill_road_icon_skill_05_12_off".
inline std::string SkillRoadPanelOff(int type, int chara_id) { return Format("skill_road_icon_skill_{0:00}_{1:00}_off", type, chara_id); }
inline std::string SkillRoadPanelOn(int type) { return Format("skill_road_icon_skill_{0:00}_on", type); }
inline std::string SkillRoadPanelOn(int type, int chara_id) { return Format("skill_road_icon_skill_{0:00}_{1:00}_on", type, chara_id); }
inline constexpr Pattern<int> SkillRoadPanelSelect{"skill_road_icon_skill_sentaku_{0:00}"};
inline std::string SkillRoadPanelOn2(int type) { return Format("skill_road_icon_skill_{0:00}_on2", type); }
inline std::string SkillRoadPanelOn2(int type, int chara_id) { return Format("skill_road_icon_skill_{0:00}_{1:00}_on2", type, chara_id); }

// --- Figures ---

inline constexpr char SpineMiniCharaBase[] = "mini_chara/0/SpineBase";
inline constexpr char SpineMiniCharaBase9[] = "mini_chara/9/SpineBase";
inline constexpr char SpineMiniCharaBase17[] = "mini_chara/17/SpineBase";
inline constexpr char SpineMiniCharaBaseCat[] = "mini_chara/cat/SpineBase";
// With 0, 9 or 17 this gives the same address as the constants above. The cat has a word in place
// of the number and cannot be reached through it.
inline constexpr Pattern<int> SpineMiniCharaBaseStandAlone{"mini_chara/{0}/SpineBase"};
// The two numbers stand side by side, told apart by their widths alone: 2 and 15 give
// "minichara_0020015/item3". Changing a width would move the border between them.
inline constexpr Pattern<int, int> SpineMiniCharaTex3{"minichara_{0:000}{1:0000}/item3"};  // sd_id, costume
inline constexpr Pattern<int, int> SpineMiniCharaTex4{"minichara_{0:000}{1:0000}/item4"};  // sd_id, costume
// The M keeps these numbers apart from the sd_id of the patterns above; they are not padded.
inline constexpr Pattern<int> SpineMiniCharaMobTex{"minichara_M{0}/item"};
inline constexpr Pattern<int> SpineMiniCharaMobTex3{"minichara_M{0}/item3"};
inline constexpr Pattern<int> SpineMiniCharaMobTex4{"minichara_M{0}/item4"};
inline constexpr Pattern<int> SpineLiveMob{"live_mob/Mob_{0}"};
inline constexpr Pattern<int> SpineLiveReviewer{"live_mob/Reviewer_{0}"};
inline constexpr Pattern<int> SpineConductor{"mini_chara/Conductor_{0}"};
inline constexpr Pattern<int> SpineFinaleCutin{"spine_finale/live_cutin_{0}"};
inline constexpr Pattern<int> SpineConcertCutin{"spine_concert/concert_cutin_{0}"};
// Has a word where SpineConcertCutin has its number, so no id can collide with it.
inline constexpr char SpineConcertCutinLine[] = "spine_concert/concert_cutin_line";

// --- Films, voices and thumbnails ---

inline constexpr Pattern<int> ProgressMovie{"progress_movie_{0}"};
inline constexpr Pattern<int> SystemVoice{"sys_voice/{0:00000000}"};
inline constexpr Pattern<int> StoryStillThumb{"ms_bg_ev_{0:000000000}"};
// An int ends at 2147483647, so larger ids of ten digits need the 64-bit type.
inline constexpr Pattern<std::int64_t> StoryMovie{"mv_ev_{0:0000000000}"};
inline constexpr Pattern<std::int64_t> StoryMovieThumb{"ms_mv_ev_{0:0000000000}"};

// --- Labels ---

namespace Label {

// Many names in Label also exist outside it, such as CardMovie and StoryVoice. Without the
// qualifier a caller gets an address instead of a label, and since both are text the compiler does
// not notice.
inline constexpr char All[] = "all";
inline constexpr char Init[] = "init";
inline constexpr char DataTable[] = "data_table";
inline constexpr char Item[] = "item";
inline constexpr char Card[] = "card";
inline constexpr char CharaCommon[] = "chara_common";
inline constexpr char Assist[] = "assist";
inline constexpr char WorldMap[] = "world_map";
inline constexpr char LocalQuest[] = "local_quest";
inline constexpr char Mypage[] = "mypage";
inline constexpr char StoryList[] = "story_list";
inline constexpr char QuestCommonBg[] = "quest_common_bg";
inline constexpr char HomeBg[] = "home_bg";
// Also the beginning of the addresses that EventQuestSphere makes, but without a number it is a
// label.
inline constexpr char QuestSphereImg[] = "parts_quest_circle";
inline constexpr char DuetEventButtonImg[] = "btn_quest_topmenu";
inline constexpr char Gacha[] = "gacha";
inline constexpr char Banner[] = "banner";
inline constexpr char Bgm[] = "bgm";
inline constexpr char Bgm_ENS[] = "bgm_ens";
inline constexpr char Bgm_HMS[] = "bgm_hms";
inline constexpr char Se[] = "se";
inline constexpr char Voice[] = "voice";
inline constexpr char SystemVoice[] = "system_voice";
inline constexpr char StoryCsv[] = "story_csv";
inline constexpr char StoryCsvMat[] = "story_csv_material";
inline constexpr char StoryBgCloud[] = "story_bg_cloud";
inline constexpr char StoryConWuAll[] = "story_conwu_all";
inline constexpr char SkillRoad[] = "skill_road";
inline constexpr char ItemGacha[] = "item_gacha";
inline constexpr char HowToPlay[] = "how_to_play";
inline constexpr char SpineMiniCharaBase[] = "spine_minichara_base";
inline constexpr char SpineMiniChara[] = "spine_minichara";
inline constexpr char SpineMiniCharaTex[] = "spine_minichara_tex";
inline constexpr char SpineFinaleCutin[] = "spine_finale_cutin";
inline constexpr char SpineConcertCutin[] = "spine_concert_cutin";
inline constexpr char Tutorial[] = "tutorial";
inline constexpr char TutorialStory[] = "tutorial_story";
inline constexpr char TutorialMiniChara[] = "tutorial_minichara";
inline constexpr char OpMovie[] = "op_movie";
inline constexpr char Gallery[] = "gallery";
inline constexpr char Avatar[] = "avatar";
inline constexpr char LoginBonus[] = "loginbonus";
inline constexpr char Achievement[] = "achievement";

inline constexpr Pattern<int> Chara{"chara_{0}"};
inline constexpr Pattern<int> CardMovie{"card_{0}_movie"};
// The id goes in whole, so "3_1" and "3_2" have labels of their own although MainQuestBg gives
// them one picture.
inline constexpr Pattern<std::string_view> MainQuest{"main_quest_{0}"};
inline constexpr Pattern<std::string_view> Concert{"concert_{0}"};
inline constexpr Pattern<std::string_view> QuestSphere{"quest_sphere_{0}"};
inline constexpr Pattern<std::string_view> EventTop{"event_top_{0}"};
// Adds two digits to the text of DuetEventButtonImg: 3 gives "btn_quest_topmenu03".
inline constexpr Pattern<int> DuetButton{"btn_quest_topmenu{0:00}"};
// Neither overload pads, so 5 and "5" give the same label, but "005" gives another.
inline std::string HarmonyMake(int bgm_id) { return Format("hms_{0}", bgm_id); }
inline std::string HarmonyMake(std::string_view bgm_id) { return Format("hms_{0}", bgm_id); }
inline constexpr Pattern<int> HarmonyMakeAll{"HMS{0:000}_all"};
inline constexpr Pattern<std::string_view> StoryBgEffect{"{0}"};
inline constexpr Pattern<std::string_view> StoryBasicEffect{"{0}"};
inline constexpr Pattern<std::int64_t> StoryBalloonFace{"story_sb_wu_{0:0000}"};
inline constexpr Pattern<std::int64_t> StorySubEvent{"story_text_{0:00000}"};
// One digit narrower than the address: 7 gives "story_bg_00000007" here and "bg_talk_000000007"
// from StoryBG.
inline constexpr Pattern<std::int64_t> StoryBg{"story_bg_{0:00000000}"};
inline constexpr Pattern<std::int64_t> StoryBgEv{"story_bg_ev_{0:0000000}"};
std::string StoryMs(std::string_view asset_id);  // "ms_ev_cutin_012" has the label "story_ms_ev_012"
// Not padded, so 12 gives "story_ms_ev_12", while StoryMs keeps the zeros of its name and gives
// "story_ms_ev_012".
inline constexpr Pattern<std::int64_t> StoryMsEv{"story_ms_ev_{0}"};
inline constexpr Pattern<std::int64_t> StoryMsHelp{"story_ms_help_{0}"};
inline constexpr Pattern<std::int64_t> StoryMsWu{"story_ms_wu_{0:0000}"};
inline constexpr Pattern<std::int64_t> StoryMsEvItem{"story_ms_ev_item_{0:00}"};
// OfWuID reads its digits as a number, which loses zeros in front; the six places put them back,
// so "000203" ends as "story_wu_000203".
inline constexpr Pattern<std::int64_t> StoryWu{"story_wu_{0:000000}"};
std::string OfWuID(std::string_view wu_id);  // also of "wu_" and an id; empty when there is no number
inline std::string StoryConWu(std::string_view asset_id) { return Format("story_conwu_{0}", asset_id); }
// Padded to three digits, so 12 meets the text id "012" and not "12".
inline std::string StoryConWu(std::int64_t asset_id) { return Format("story_conwu_{0:000}", asset_id); }
// Ten digits, where the address made from a number has eight, so one text cannot serve as both.
inline constexpr Pattern<std::int64_t> StoryVoice{"story_voice_{0:0000000000}"};
inline constexpr Pattern<std::int64_t> StoryMovie{"story_movie_{0:0000000000}"};
inline constexpr Pattern<std::int64_t> StoryBgm{"story_bgm_{0:00}"};
inline constexpr Pattern<std::int64_t> StorySe{"story_se_{0:00}"};
// Address and label are the same text here, as they are for MFMovie and ProgressMovie below.
inline constexpr Pattern<int> GachaLotMovie{"sc_mov_{0:000}"};
inline constexpr Pattern<int> MFMovie{"mf_movie_{0}"};
inline constexpr Pattern<int> ProgressMovie{"progress_movie_{0}"};

}  // namespace Label

// clang-format on

}  // namespace game::Address
