/*
 * Decides which campaigns run and what they change for a player: cheaper training, cheaper stages
 * and a gift of draw points. Each question goes through Running, which compares a campaign's dates
 * with the time of the turn. The effects are constants here and the dates come from the table. The
 * list for the client and the functions that work out costs read the same constants, so what is
 * announced is also what is charged.
 */
#include "sample/server/rules/Campaigns.h"

#include "game/card/data/MCard.h"
#include "game/quest/data/MCampaign.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/util/Kinds.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Stories.h"

namespace sample {

using game::Row;

namespace {

constexpr int LP_DOWN = 3, EVERY_TIME = 3;  // of the client's kinds

struct HalfPrice {
  int campaign, stage, per_cent;
};
// In both discounts per_cent is the share that is still paid, not the part taken off: 30 would
// charge 30 of 100.
constexpr HalfPrice HALF_PRICE = {.campaign = 1, .stage = 1, .per_cent = 50};

struct Discount {
  int campaign;
  game::records::TRAINING_TYPE kind;
  int chara, per_cent;
};
constexpr Discount DISCOUNT = {
    .campaign = 6, .kind = game::records::TRAINING_TYPE::PRACTICE, .chara = 1, .per_cent = 50};

struct PointGift {
  int campaign, gacha, points;
};
constexpr PointGift POINT_GIFT = {.campaign = 8, .gacha = 2000, .points = 10};

// Gives the row while the campaign runs, else null, so callers can test and use it in one step.
// Both dates belong to the campaign, and a row that lacks either never runs.
Row<game::MCampaign::One> Running(const Turn& turn, int id) {
  const Row<game::MCampaign::One> row = turn.tables.campaigns->Get(id);
  // The table's dates are calendar dates, so the turn's time is shifted before it is compared.
  const game::Date now(turn.now + CALENDAR_SECONDS);
  const bool runs =
      row && row->loginMinDate && row->loginMaxDate && *row->loginMinDate <= now && now <= *row->loginMaxDate;
  return runs ? row : nullptr;
}

const bool LIST = AnswerCall(Prot::Campaign_GetGeneralCampaignList, [](Call& call) {
  call.reply["generalCampaignList"] = CampaignList(call.MyTurn());
});

}  // namespace

Json CampaignList(const Turn& turn) {
  Json list = Json::array();
  if (const auto campaign = Running(turn, HALF_PRICE.campaign)) {
    list.push_back({{"type", LP_DOWN},
                    {"enddt", UnixOf(*campaign->loginMaxDate)},
                    {"rate", HALF_PRICE.per_cent},
                    {"param1", game::QuestType::Main},
                    {"param3", HALF_PRICE.stage},
                    {"param4", EVERY_TIME}});
  }
  if (const auto campaign = Running(turn, DISCOUNT.campaign)) {
    list.push_back({{"type", static_cast<int>(game::records::GENERALCAMPAIGN_TYPE::COINDOWN)},
                    {"enddt", UnixOf(*campaign->loginMaxDate)},
                    {"rate", DISCOUNT.per_cent},
                    {"param1", static_cast<int>(DISCOUNT.kind)},
                    {"param2", DISCOUNT.chara}});
  }
  return list;
}

std::int64_t TrainingCost(const Turn& turn, game::records::TRAINING_TYPE kind, const Card& card,
                          std::int64_t coins) {
  const Row<game::MCard::One> row = turn.tables.cards->Get(card.id);
  // The row is tested before its chara_id is read; a card without one pays in full. Division
  // rounds down: 75 coins become 37.
  const bool is_cheaper =
      kind == DISCOUNT.kind && row && row->chara_id == DISCOUNT.chara && Running(turn, DISCOUNT.campaign);
  return is_cheaper ? coins * DISCOUNT.per_cent / 100 : coins;
}

// Empty unless the campaign runs. Otherwise the later of its start and the account's creation, so
// a player who begins midway joins on that day and not before.
std::optional<std::int64_t> JoinedAt(const Turn& turn, int campaign_id) {
  const auto campaign = Running(turn, campaign_id);
  if (!campaign) return {};
  return std::max(UnixOf(*campaign->loginMinDate), turn.me.created);
}

Json JoinedCampaigns(const Turn& turn) {
  Json list = Json::array();
  // The key of a story is val1 * STORY_KIND + val2, the form in which the player's stories are
  // kept.
  for (const auto& [id, campaign] : turn.tables.campaigns->GetAll()) {
    // A story that is told at the sign-in waits until its people are known.
    const bool isTooEarly = campaign->type == game::MCampaign::CAMPAIGN_STORY &&
                            !turn.me.stories.contains(campaign->val1 * STORY_KIND + campaign->val2);
    const auto since = JoinedAt(turn, id);
    if (since && !isTooEarly) list.push_back({{"cmpid", id}, {"dt", *since}});
  }
  return list;
}

Json GiveDrawPoints(const Turn& turn) {
  const auto since = JoinedAt(turn, POINT_GIFT.campaign);
  // The stored time of joining marks the gift as given, so a second call returns an empty list. If
  // the campaign is held again with a later start, the time differs and the points are given once
  // more.
  if (!since || turn.me.given_points[POINT_GIFT.campaign] == *since) return Json::array();
  turn.me.given_points[POINT_GIFT.campaign] = *since;
  turn.me.draw_points[POINT_GIFT.gacha] += POINT_GIFT.points;
  return Json::array({{{"gachaID", POINT_GIFT.gacha}, {"point", POINT_GIFT.points}}});
}

// Halves the stamina for the campaign's stage and for its hard form, rounding down: 15 becomes 7.
int LpCost(const Turn& turn, const game::MMainQuestAreaOne& quest) {
  const Row<game::MMainQuest::One> stage = turn.tables.stages->Get(quest.stage_id);
  // A hard stage counts as its base, so one with hard_base_stage 1 is treated as stage 1. An
  // unknown stage gives 0, which matches no campaign, and costs the full stamina.
  const int base = !stage ? 0 : stage->hard_base_stage > 0 ? stage->hard_base_stage : stage->stage_id;
  const bool is_half = base == HALF_PRICE.stage && Running(turn, HALF_PRICE.campaign);
  return is_half ? quest.stamina * HALF_PRICE.per_cent / 100 : quest.stamina;
}

}  // namespace sample
