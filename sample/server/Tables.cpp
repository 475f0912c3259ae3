/*
 * Loads the server's tables for one season from CSV files into typed, shared tables. A helper
 * first learns which releases are still to come; then it reads each file, adapts its dates to the
 * season, as a rule drops the rows of those releases, and parses what is left. The constructor
 * fills one member after the other with it. Order counts towards the end: linking needs the draws,
 * the draw cases and the items filled, and the skill roads are looked up card by card.
 */
#include "sample/server/Tables.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/device/Files.h"
#include "game/assets/data/MCharaVoiceListCSV.h"
#include "game/battle/data/MBossEnemy.h"
#include "game/battle/data/MBossEnemyEncount.h"
#include "game/card/data/CardInfo.h"
#include "game/card/data/MAssistCard.h"
#include "game/card/data/MAssistCardBloomingTables.h"
#include "game/card/data/MAssistCardExp.h"
#include "game/card/data/MAssistSkillRoad.h"
#include "game/card/data/MCard.h"
#include "game/card/data/MCardBloomingItemList.h"
#include "game/card/data/MCardBloomingTables.h"
#include "game/card/data/MCardLimitOverParam.h"
#include "game/card/data/MCardTrustExp.h"
#include "game/card/data/MCharaTrustRewardCSV.h"
#include "game/card/data/MExp.h"
#include "game/card/data/MSkillRoadGroup.h"
#include "game/event/data/MBingoDrop.h"
#include "game/event/data/MBingorouletteGroup.h"
#include "game/event/data/MBingorouletteSheets.h"
#include "game/event/data/MEventBonusCard.h"
#include "game/event/data/MEventConcertBlooming.h"
#include "game/event/data/MEventDuet.h"
#include "game/event/data/MEventDuetStory.h"
#include "game/event/data/MEventList.h"
#include "game/event/data/MEventPointReward.h"
#include "game/event/data/MEventRankingReward.h"
#include "game/event/data/MEventRankingSp.h"
#include "game/event/data/MEventSchedule.h"
#include "game/event/data/MEventSelectedReward.h"
#include "game/event/data/MEventSumpointReward.h"
#include "game/event/data/MRouletteDrop.h"
#include "game/friend/data/MFriendIncentive.h"
#include "game/friend/data/MFriendIncentiveRate.h"
#include "game/gacha/data/MBoxGachaDrop.h"
#include "game/gacha/data/MBoxGachaGroup.h"
#include "game/gacha/data/MGachaCase.h"
#include "game/gacha/data/MGachaDrop.h"
#include "game/gacha/data/MGachaGoods.h"
#include "game/gacha/data/MGachaOmake.h"
#include "game/gacha/data/MGachaTables.h"
#include "game/gacha/data/MItemGachaDrop.h"
#include "game/gacha/data/MItemGachaGroup.h"
#include "game/home/data/MMypageBg.h"
#include "game/home/data/MPoster.h"
#include "game/master/MUtility.h"
#include "game/master/TableReading.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MInit.h"
#include "game/master/data/MItem.h"
#include "game/master/data/MNonplayerAvatar.h"
#include "game/master/data/MPlayerAvatar.h"
#include "game/menu/data/MGalleryMusic.h"
#include "game/mission/data/MAchievement.h"
#include "game/mission/data/MLoginBonus.h"
#include "game/mission/data/MLoginBonusPrize.h"
#include "game/mission/data/MMission.h"
#include "game/mission/data/MMissionReward.h"
#include "game/practice/data/MFreePracticeItem.h"
#include "game/practice/data/MFreePracticeLv.h"
#include "game/practice/data/MFreePracticeMenu.h"
#include "game/practice/data/MFreePracticeReward.h"
#include "game/practice/data/MPracticeInfo.h"
#include "game/quest/data/MCampaign.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/quest/data/MMainQuestBgm.h"
#include "game/quest/data/MMainQuestDrop.h"
#include "game/quest/data/MMainQuestFirstReward.h"
#include "game/quest/data/MMainQuestMission.h"
#include "game/quest/data/MMainQuestPickup.h"
#include "game/shop/data/MPayment.h"
#include "game/shop/data/MPaymentCard.h"
#include "game/shop/data/MPaymentItem.h"
#include "game/shop/data/MPaymentItemSet.h"
#include "game/shop/data/MPaymentRecommended.h"
#include "game/shop/data/MPaymentSubscriptionBenefit.h"
#include "game/shop/data/MTradeGoods.h"
#include "game/shop/data/MTradeGroup.h"
#include "game/story/data/MStoryCharaData.h"
#include "game/story/data/MStoryGetItemData.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/walk/data/MWalkCharaSet.h"
#include "sample/server/Days.h"
#include "sample/server/RelativeDays.h"

namespace sample {

using namespace engine;

namespace {

constexpr std::string_view RELEASE = "implementation_id";

// A function object, so that the constructor's lines need only a member and a file: the table's
// type follows from the member. Nothing in it changes after construction.
class Reader {
 public:
  // The body can call Read already, since folder and season are set by then. The list of releases
  // itself is read unfiltered, as m_Unreleased is only being filled here.
  Reader(std::string folder, std::int64_t season) : m_Folder(std::move(folder)), m_Season(season) {
    const game::CsvLeader releases = game::CsvLeader::Create(Read("csv/implementation"));
    for (int row = 0; row < releases.Count(); ++row) {
      // The season is a day number, so season 100 has its border DAY_BEGINS seconds into day 100.
      // The comparison is strict: a release dated exactly at the border has come already.
      if (game::Date(releases.GetString(row, "date")) >
          game::Date(m_Season * DateTime::DAY_SECONDS + DAY_BEGINS))
        m_Unreleased.insert(releases.GetString(row, "id"));
    }
  }

  std::string Read(const std::string& name) const {
    const std::string file = Format("{0}/{1}.csv", m_Folder, name);
    const std::optional<std::string> text = files::Read(file);
    // A missing file does not stop the server. It is logged, and the empty text goes on to the
    // parser like any other.
    if (!text) LogError("The server lacks the table {0}", file);
    return WithRealDates(text.value_or(""), m_Season);
  }

  template <class Table>
  void operator()(std::shared_ptr<Table>& table, const std::string& name) const {
    Parse(table, Released(Read(name)));
  }
  // Keeps the rows of releases still to come, for a table that must know these as well.
  template <class Table>
  void Whole(std::shared_ptr<Table>& table, const std::string& name) const {
    Parse(table, Read(name));
  }

 private:
  template <class Table>
  static void Parse(std::shared_ptr<Table>& table, std::string text) {
    // The reading is carried out in portions. Continue is called until it reports the end, so the
    // table is complete when Parse returns.
    const std::unique_ptr<game::TableReading> reading = game::ReadInto(table, std::move(text));
    while (!reading->Continue(1 << 30)) continue;
    // Where the reading has left the pointer null, an empty table takes its place, so that members
    // can be dereferenced without a test, as the links in the constructor do.
    if (!table) table = std::make_shared<Table>();
  }

  // Without the rows that name a release which has not come yet.
  std::string Released(std::string text) const {
    // The header ends at the first \r or \n, so that a carriage return does not stick to the last
    // column's name. Text without a line end, even an empty one, is taken as a header as a whole.
    const std::vector<std::string> columns = Split(text.substr(0, text.find_first_of("\r\n")), ",");
    const auto column = std::ranges::find(columns, RELEASE);
    if (column == columns.end()) return text;
    std::vector<std::string> lines = Split(text, "\n");
    // The place is the column's position: with the header "id,implementation_id,name" it is 1, and
    // the row "7,12,x" goes if 12 is unreleased. Rows too short to have the field stay, such as
    // the empty one after a last line end.
    std::erase_if(lines, [&, place = static_cast<std::size_t>(column - columns.begin())](const auto& line) {
      const std::vector<std::string> fields = Split(line, ",");
      return place < fields.size() && m_Unreleased.contains(fields[place]);
    });
    return Join(lines, "\n");
  }

  std::string m_Folder;
  std::int64_t m_Season;
  // The ids are compared as text, so "07" and "7" would be two releases.
  std::set<std::string> m_Unreleased;
};

}  // namespace

Tables::Tables(const std::string& folder, const std::string& texts, std::int64_t season) {
  // The line end after each file keeps its last row from running into the first row of the next.
  // These texts bypass the Reader, so neither the season nor the releases touch them.
  std::string words;
  for (const std::string& file : files::FilesIn(texts, "*.csv"))
    words += files::Read(texts + "/" + file).value_or("") + "\n";
  constants = game::MUtility::Create(std::move(words));

  const Reader read(folder, season);
  // The reads from here down to the links do not depend on each other. Each name goes into the
  // path as it stands, with ".csv" added, and must match the file's spelling.
  read(start, "csv/init");
  read(ranks, "csv/exp");
  read(characters, "csv/chara");
  // The files whose names begin with "story_csv_" lie in the folder itself and not in "csv/".
  read(persons, "story_csv_story_chara_data");
  read(released_cards, "csv/card");
  // The same file a second time, now with all rows: released_cards tells what can be given out,
  // while cards finds a card by its id whether it is out or not.
  read.Whole(cards, "csv/card");
  read(card_levels, "csv/card_exp");
  read(blooms, "csv/card_limitover_param");
  read(bloom_prices, "csv/blooming_tables");
  read(practice_info, "csv/practice_info");
  read(bloom_leftovers, "csv/card_blooming_get_item");
  read(trust, "csv/card_trust_exp");
  read(trust_rewards, "csv/chara_trust_reward");
  read(voices, "csv/chara_voice_list");
  read(assist_cards, "csv/assist_card");
  read(assist_levels, "csv/assist_card_exp");
  read(assist_blooms, "csv/assist_card_limitover_param");
  read(assist_bloom_prices, "csv/assist_card_blooming_tables");
  read(assist_bloom_leftovers, "csv/assist_card_blooming_get_item");
  read(assist_roads, "csv/assist_skill_road");
  read(items, "csv/item");
  read(boxes, "csv/box_group");
  read(box_prizes, "csv/box_drop");
  read(bags, "csv/item_gacha_group");
  read(bag_prizes, "csv/item_gacha_drop");
  read(player_avatars, "csv/player_avatar");
  read(avatars, "csv/nonplayer_avatar");
  read(music, "csv/gallery_music");
  read(backgrounds, "csv/mypage_bg");
  read(packs, "csv/payment");
  read(day_passes, "csv/payment_card");
  read(goods, "csv/payment_item");
  read(goods_contents, "csv/payment_item_set");
  read(recommended, "csv/payment_recommended");
  read(trades, "csv/trade_goods");
  read(trade_groups, "csv/trade_group");
  read(pass_benefits, "csv/payment_subscription_benefit");
  read(posters, "csv/poster");
  read(titles, "csv/achievement");
  read(friend_bonus_gifts, "csv/friend_incentive_bonus");
  read(friend_bonus_rates, "csv/friend_incentive_rate");
  read(stages, "csv/main_quest");
  read(quests, "csv/main_quest_area");
  read(pieces, "csv/main_quest_bgm");
  read(drops, "csv/main_quest_drop");
  read(critics, "csv/boss_enemy");
  read(critic_visits, "csv/boss_enemy_encount");
  read(first_rewards, "csv/main_quest_first_reward");
  read(pickups, "csv/main_quest_pickup");
  read(stars, "csv/main_quest_mission");
  read(walks, "csv/walk_chara_set");
  read(practice_items, "csv/free_practice_item");
  read(practice_levels, "csv/free_practice_lv");
  read(practice_menus, "csv/free_parctice_menu");
  read(practice_drops, "csv/free_practice_reward");
  read(stories, "story_csv_story_sub_event_data");
  read(story_items, "story_csv_story_get_item");
  read(events, "csv/event_list");
  read(event_runs, "csv/event_schedule");
  read(bingos, "csv/bingoroulette_group");
  read(bingo_sheets, "csv/bingoroulette_sheets");
  // Mind the names: the prizes come from the roulette file, and the file with bingo in its name
  // fills the lines.
  read(bingo_prizes, "csv/roulette_drop");
  read(bingo_lines, "csv/bingo_drop");
  read(event_bonuses, "csv/event_bonus_card");
  read(event_blooms, "csv/event_concert_blooming");
  read(point_rewards, "csv/event_point_reward");
  read(ranking_rewards, "csv/event_ranking_reward");
  read(event_seasons, "csv/event_ranking_sp");
  read(event_choices, "csv/event_selected_reward");
  read(total_rewards, "csv/event_sumpoint_reward");
  read(duets, "csv/event_duet");
  read(duet_stories, "csv/event_duet_story");
  read(missions, "csv/mission");
  read(mission_rewards, "csv/mission_reward");
  read(login_bonuses, "csv/loginbonus");
  read(login_prizes, "csv/loginbonus_prize");
  read(campaigns, "csv/campaign");
  read(draws, "csv/gacha_goods");
  read(draw_prizes, "csv/gacha_drop");
  read(draw_cases, "csv/gacha_case");
  read(draw_rarities, "csv/gacha_tables");
  read(draw_bonuses, "csv/gacha_omake");
  // Needs draws and items from above. The limits serve only this link, so they are read without
  // the filter and get no member of their own; the same goes for the trades below.
  draws->Link(game::MGachaMax::Create(read.Read("csv/gacha_max")), *items);
  draw_cases->Link(*game::MGachaTrade::Create(read.Read("csv/gacha_trade")));

  roads = std::make_shared<game::MSkillRoadGroup>();
  for (const auto& [id, card] : cards->GetAll()) {
    const std::string road = Format("csv/skill_road_{0}", id);
    // Asks for the file first, because Read would log an error for each card without a road. An
    // empty file has size 0 and is still loaded. The loop runs over all cards, so those still to
    // come get their roads too.
    if (files::Size(Format("{0}/{1}.csv", folder, road)) >= 0) roads->Load(*card, read.Read(road));
  }
}

}  // namespace sample
