// The tables of the sample world as the server reads them: those that the client gets, with the dates of one
// season, and without what is not released when it begins.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

namespace game {
class CardInfo;
class MAchievement;
class MAssistCard;
class MAssistCardBloomingTables;
class MAssistCardExp;
class MAssistSkillRoad;
class MBingorouletteGroup;
class MBingorouletteSheets;
class MRouletteDrop;
class MBingoDrop;
class MCampaign;
class MCard;
class MCardBloomingItemList;
class MCardBloomingTables;
class MPracticeInfo;
class MCardLimitOverParam;
class MCardTrustExp;
class MChara;
class MCharaTrustRewardCSV;
class MCharaVoiceListCSV;
class MEventDuet;
class MEventDuetStory;
class MEventList;
class MEventSchedule;
class MEventBonusCard;
class MEventConcertBlooming;
class MEventPointReward;
class MEventRankingReward;
class MEventRankingSp;
class MEventSelectedReward;
class MEventSumpointReward;
class MExp;
class MGachaCase;
class MFriendIncentive;
class MFriendIncentiveRate;
class MGachaDrop;
class MGachaGoods;
class MGachaOmake;
class MGachaTables;
class MGalleryMusic;
class MInit;
class MItem;
class MItemGachaDrop;
class MItemGachaGroup;
class MLoginBonus;
class MLoginBonusPrize;
class MMainQuest;
class MMainQuestArea;
class MMainQuestBgm;
class MMainQuestDrop;
class MBossEnemy;
class MBoxGachaDrop;
class MBoxGachaGroup;
class MBossEnemyEncount;
class MMainQuestFirstReward;
class MMainQuestMission;
class MMainQuestPickup;
class MMission;
class MMissionReward;
class MMypageBg;
class MNonplayerAvatar;
class MPayment;
class MPaymentCard;
class MPaymentItem;
class MPaymentItemSet;
class MPaymentRecommended;
class MPaymentSubscriptionBenefit;
class MPlayerAvatar;
class MPoster;
class MSkillRoadGroup;
class MStoryCharaData;
class MStoryGetItemData;
class MStorySubEventData;
class MTradeGoods;
class MTradeGroup;
class MUtility;
class MWalkCharaSet;
class MFreePracticeItem;
class MFreePracticeLv;
class MFreePracticeMenu;
class MFreePracticeReward;
}  // namespace game

namespace sample {

// One object carries all the tables, and a Turn passes it to the rules by const reference. That
// const covers only the pointers, not the tables behind them, so the rules themselves must take
// care to read and not to change. A copy of the struct would share the same tables.
struct Tables {
  // `season` is its first day, the D of the tables' dates.
  Tables(const std::string& folder, const std::string& texts, std::int64_t season);

  // Holds limits that belong to no single row, such as assist_card_blooming_max(), which bounds
  // blooming, panels and the maestro road of assist cards.
  std::shared_ptr<game::MUtility> constants;
  std::shared_ptr<game::MInit> start;
  std::shared_ptr<game::MExp> ranks;

  std::shared_ptr<game::MChara> characters;
  std::shared_ptr<game::MStoryCharaData> persons;
  std::shared_ptr<game::MCard> cards;  // also those to come, which only testers get
  // For a card that a player already holds, look in `cards` instead, as TrainingCost does to find
  // its character; a card that is missing here may still have its row there.
  std::shared_ptr<game::MCard> released_cards;
  std::shared_ptr<game::CardInfo> card_levels;
  std::shared_ptr<game::MCardLimitOverParam> blooms;
  std::shared_ptr<game::MCardBloomingTables> bloom_prices;
  std::shared_ptr<game::MPracticeInfo> practice_info;
  std::shared_ptr<game::MCardBloomingItemList> bloom_leftovers;
  std::shared_ptr<game::MCardTrustExp> trust;
  std::shared_ptr<game::MCharaTrustRewardCSV> trust_rewards;
  std::shared_ptr<game::MCharaVoiceListCSV> voices;
  std::shared_ptr<game::MSkillRoadGroup> roads;

  // Read by card id. The row gives the rarity, and the tables of levels, blooms, prices and roads
  // below are then read by that rarity, not by the card.
  std::shared_ptr<game::MAssistCard> assist_cards;
  // Read by rarity and level while AddExp raises an assist card.
  std::shared_ptr<game::MAssistCardExp> assist_levels;
  // Has the same type as `blooms`, so the compiler does not notice when the two are mixed up. This
  // one is read by rarity and number of blooms, and its max_lv is the highest level before opened
  // panels add to it.
  std::shared_ptr<game::MCardLimitOverParam> assist_blooms;
  // A row holds the price of reaching one bloom, not the sum up to it: going from 1 to 3 blooms
  // adds up rows 2 and 3.
  std::shared_ptr<game::MAssistCardBloomingTables> assist_bloom_prices;
  std::shared_ptr<game::MCardBloomingItemList> assist_bloom_leftovers;
  // GetTypeDict gives the whole road of a rarity, from which the raised level limit is worked out;
  // Get gives a single panel of it.
  std::shared_ptr<game::MAssistSkillRoad> assist_roads;

  std::shared_ptr<game::MItem> items;
  std::shared_ptr<game::MBoxGachaGroup> boxes;
  std::shared_ptr<game::MBoxGachaDrop> box_prizes;
  std::shared_ptr<game::MItemGachaGroup> bags;
  std::shared_ptr<game::MItemGachaDrop> bag_prizes;
  std::shared_ptr<game::MPlayerAvatar> player_avatars;
  std::shared_ptr<game::MNonplayerAvatar> avatars;
  std::shared_ptr<game::MGalleryMusic> music;
  std::shared_ptr<game::MMypageBg> backgrounds;
  std::shared_ptr<game::MPoster> posters;
  std::shared_ptr<game::MPaymentSubscriptionBenefit> pass_benefits;
  std::shared_ptr<game::MAchievement> titles;
  std::shared_ptr<game::MFriendIncentive> friend_bonus_gifts;
  std::shared_ptr<game::MFriendIncentiveRate> friend_bonus_rates;

  std::shared_ptr<game::MPayment> packs;
  std::shared_ptr<game::MPaymentCard> day_passes;
  std::shared_ptr<game::MPaymentItem> goods;
  std::shared_ptr<game::MPaymentItemSet> goods_contents;
  std::shared_ptr<game::MPaymentRecommended> recommended;
  std::shared_ptr<game::MTradeGoods> trades;
  std::shared_ptr<game::MTradeGroup> trade_groups;

  // A row whose hard_base_stage is above 0 is the hard form of that stage, and LpCost lets it
  // share the campaign of its base.
  std::shared_ptr<game::MMainQuest> stages;
  std::shared_ptr<game::MMainQuestArea> quests;
  std::shared_ptr<game::MMainQuestBgm> pieces;
  std::shared_ptr<game::MMainQuestDrop> drops;
  std::shared_ptr<game::MBossEnemy> critics;
  std::shared_ptr<game::MBossEnemyEncount> critic_visits;
  std::shared_ptr<game::MMainQuestFirstReward> first_rewards;
  std::shared_ptr<game::MMainQuestPickup> pickups;
  std::shared_ptr<game::MMainQuestMission> stars;
  std::shared_ptr<game::MWalkCharaSet> walks;
  std::shared_ptr<game::MFreePracticeItem> practice_items;
  std::shared_ptr<game::MFreePracticeLv> practice_levels;
  std::shared_ptr<game::MFreePracticeMenu> practice_menus;
  std::shared_ptr<game::MFreePracticeReward> practice_drops;
  std::shared_ptr<game::MStorySubEventData> stories;
  std::shared_ptr<game::MStoryGetItemData> story_items;
  std::shared_ptr<game::MEventList> events;
  // A run has its own schedule_id and names its event by event_id. A player's bingo sheet is kept
  // by run, while its prizes are looked up by event.
  std::shared_ptr<game::MEventSchedule> event_runs;
  // The wheel reads this table and the three after it together, by event and number of the sheet.
  // If they do not yield a complete set of rows, the call is refused.
  std::shared_ptr<game::MBingorouletteGroup> bingos;
  std::shared_ptr<game::MBingorouletteSheets> bingo_sheets;
  std::shared_ptr<game::MRouletteDrop> bingo_prizes;
  std::shared_ptr<game::MBingoDrop> bingo_lines;
  std::shared_ptr<game::MEventBonusCard> event_bonuses;
  std::shared_ptr<game::MEventConcertBlooming> event_blooms;
  std::shared_ptr<game::MEventPointReward> point_rewards;
  std::shared_ptr<game::MEventRankingReward> ranking_rewards;
  std::shared_ptr<game::MEventRankingSp> event_seasons;
  std::shared_ptr<game::MEventSelectedReward> event_choices;
  std::shared_ptr<game::MEventSumpointReward> total_rewards;
  std::shared_ptr<game::MEventDuet> duets;
  std::shared_ptr<game::MEventDuetStory> duet_stories;

  std::shared_ptr<game::MMission> missions;
  std::shared_ptr<game::MMissionReward> mission_rewards;
  std::shared_ptr<game::MLoginBonus> login_bonuses;
  std::shared_ptr<game::MLoginBonusPrize> login_prizes;
  // Some rules name campaigns by fixed ids (1, 6 and 8 in Campaigns.cpp). If such a row is absent,
  // or lacks one of its two login dates, that campaign simply does not run.
  std::shared_ptr<game::MCampaign> campaigns;
  std::shared_ptr<game::MGachaGoods> draws;
  std::shared_ptr<game::MGachaDrop> draw_prizes;
  std::shared_ptr<game::MGachaCase> draw_cases;
  std::shared_ptr<game::MGachaTables> draw_rarities;
  std::shared_ptr<game::MGachaOmake> draw_bonuses;
};

}  // namespace sample
