/*
 * Turns cleared quests of an event into tickets and points, and points into presents.
 * PayEventQuest adds the deck's bonus, hands both to Gains and credits the points to the running
 * season. PayPointRewards then asks Gains which events' points were touched and has PayReached pay
 * what they have reached, so it must run after the points are given. The player's EventRecord
 * keeps the chosen card, the season points and the rewards already paid, which is what stops a
 * second payment.
 */
#include "sample/server/rules/EventPoints.h"

#include "game/card/data/MCard.h"
#include "game/event/data/EventPrize.h"
#include "game/event/data/MEventBonusCard.h"
#include "game/event/data/MEventConcertBlooming.h"
#include "game/event/data/MEventList.h"
#include "game/event/data/MEventRankingSp.h"
#include "game/event/data/MEventSelectedReward.h"
#include "game/player/QuestReward.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/quest/data/ScoreRank.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Cards.h"
#include "sample/server/rules/Collections.h"
#include "sample/server/rules/Critics.h"
#include "sample/server/rules/Gains.h"

namespace sample {

using game::Row;
using Quest = game::MMainQuestArea::One;
namespace Kind = game::ItemType;

namespace {

constexpr int SEASONS = 3;

// Per cent, as the client's editor shows it: in battles the event's cards count, also the guest's, in
// concerts its characters and their blooms.
int BonusOfDeck(const Turn& turn, int event, bool is_concert) {
  // The result is a plain sum over the slots: cards worth 20, 15 and 0 and a guest worth 10 make
  // 45 per cent in a battle. A concert starts from 0 and never looks at the guest.
  const game::MEventBonusCard& bonuses = *turn.tables.event_bonuses;
  const Performance& performance = turn.me.performance;
  int rate = is_concert ? 0 : bonuses.GetCardBonusValue(event, performance.guest, performance.guest_blooms);
  for (const int slot : performance.cards) {
    const Card& card = CardIn(turn, slot);
    if (!is_concert) {
      rate += bonuses.GetCardBonusValue(event, card.id, card.blooms);
      continue;
    }
    const Row<game::MCard::One> row = turn.tables.cards->Get(card.id);
    rate +=
        bonuses.GetCharaBonusValue(event, row->chara_id) +
        turn.tables.event_blooms->GetBloomBonusValue(row->chara_id, row->rarity, card.blooms, event, bonuses);
  }
  return rate;
}

int PointsFor(const Quest& quest, int rank) {
  const int points[] = {quest.get_happiness, quest.get_happiness_A, quest.get_happiness_S,
                        quest.get_happiness_SS, quest.get_happiness_SSS};
  // The clamp keeps the index within the five entries: a rank below B pays as B, one above SSS as
  // SSS.
  return points[std::clamp(rank, game::ScoreRank::B, game::ScoreRank::SSS) - game::ScoreRank::B];
}

void CountForSeason(const Turn& turn, int event, int points) {
  EventRecord& record = turn.me.events[event];
  record.has_played = true;
  // The running season is the first whose end is still to come; at the very moment of an end the
  // next one already counts. If all have ended, or the event has none, only has_played is kept.
  for (int season = 1; season <= SEASONS; ++season) {
    const std::optional<game::Date> end = EndOfSeason(turn.tables, event, season);
    if (!end || *end <= game::Date(turn.now + CALENDAR_SECONDS)) continue;
    record.season_points[season] += points;
    return;
  }
}

// 0 while the player has not chosen: such a reward waits.
int ChosenCard(const Turn& turn, const game::MEventPointReward::One& reward) {
  const game::MEventSelectedReward& choices = *turn.tables.event_choices;
  // The record holds one choice for the whole event. A reward that is not the selected one turns
  // it into the choice it stands for there, so that the cards the player did not choose can be
  // given by other rewards.
  int choice = turn.me.events[reward.event_id].choice;
  if (choice > 0 && !reward.IsSelectedReward())
    choice = choices.GetNotSelectedChoiceId(reward.event_id, reward.selected_reward_id, choice);
  const auto row = choices.Get(reward.event_id, reward.selected_reward_id, choice);
  return row ? row->card_id : 0;
}

// Everything that the points have reached, and which rewards those are.
std::vector<int> PayReached(const Turn& turn, Gains& gains, int event) {
  std::vector<int> paid;
  for (const auto& reward : turn.tables.point_rewards->GetList(event)) {
    // Stops at the first reward out of reach, which relies on the list being in rising order of
    // points.
    if (reward->point > EventPointsOf(turn, event)) break;
    game::EventReward given = *reward;
    // The test for a waiting card must come before the reward is marked as paid, or the card would
    // be lost to a player who chooses later. The id is written into a copy, as the table's row is
    // shared.
    if (reward->selected_reward_id > 0 && (given.card_id = ChosenCard(turn, *reward)) == 0) continue;
    // The insert both asks and marks: it fails for a reward already paid, so this can run after
    // every gain of points.
    if (!turn.me.events[event].point_rewards.insert(reward->reward_id).second) continue;
    PresentReward(turn, gains, given, reward->fp, engine::Format("活動點數{0}點的獎勵", reward->point));
    if (reward->story_id > 0) turn.me.stories.try_emplace(reward->story_id);
    paid.push_back(reward->reward_id);
  }
  return paid;
}

// The rewards stand in the client's own tables: there is nothing to add.
const bool REWARDS = AnswerCall(Prot::Event_GetEventPointRewardList, [](Call&) {});

const bool CHOICE = AnswerCall(Prot::Event_GetEventRewardChoice, [](Call& call) {
  // Uses find, so that asking does not create a record for an event the player has not touched.
  const auto record = call.Me().events.find(call.Number("openid"));
  call.reply["choiceid"] = record == call.Me().events.end() ? 0 : record->second.choice;
});

// The card may have been reached before it is chosen.
const bool CHOOSE = AnswerCall(Prot::Event_SetEventRewardChoice, [](Call& call) {
  const Turn turn = call.MyTurn();
  const int event = call.Number("openid"), choice = call.Number("choiceid");
  auto rewards = turn.tables.point_rewards->GetList(event);
  // Only rewards with a card to choose matter here. The first of them serves to check the choice,
  // and an event without any refuses every choice.
  std::erase_if(rewards, [](const auto& reward) { return reward->selected_reward_id < 1; });
  Require(
      !rewards.empty() && turn.tables.event_choices->Get(event, rewards.front()->selected_reward_id, choice),
      INVALID_INPUT, "no such card to choose");
  EventRecord& record = turn.me.events[event];
  // One card already given fixes the choice for good. Changing it afterwards would also change
  // which cards the remaining rewards stand for.
  for (const auto& reward : rewards)
    Require(!record.point_rewards.contains(reward->reward_id), CHOICE_IS_PAID, "the card has been given");
  record.choice = choice;
  Gains gains(turn);
  PayReached(turn, gains, event);
  gains.Tell(call.reply);
});

}  // namespace

std::optional<game::Date> EndOfSeason(const Tables& tables, int event_id, int season) {
  // Season 0 and those outside 1 to 3 give none, and callers build on that: the ranking takes the
  // end of season 0 as the start of season 1 and falls back to the start of the event.
  const auto ends = tables.event_seasons->Get(event_id);
  if (!ends || season < 1 || season > SEASONS) return std::nullopt;
  return std::array{ends->ranking1_end, ends->ranking2_end, ends->ranking3_end}[season - 1];
}

int EventPointsOf(const Turn& turn, int event_id) {
  const auto event = turn.tables.events->Get(event_id);
  const auto item = event ? turn.me.items.find(event->happiness_id) : turn.me.items.end();
  // Reads the count of all ever received, not what is held. An unknown event and an item never
  // received both give 0.
  return item == turn.me.items.end() ? 0 : item->second.ever;
}

void PayEventQuest(const Turn& turn, Gains& gains, const Quest& quest, int rank, int fans, int before,
                   Json& result) {
  // A quest without a stage, or whose stage belongs to no event, brings nothing and leaves the
  // result untouched.
  const auto stage = turn.tables.stages->Get(quest.stage_id);
  const auto event = stage ? turn.tables.events->Get(stage->event_id) : nullptr;
  if (!event) return;
  const auto pay = [&](int reason, int item, int count) {
    if (count < 1) return;
    // All points count for rewards and standings, also what a full purse cannot take.
    if (item == event->happiness_id) {
      gains.Give(Kind::ITEM, item, count);
    } else {
      gains.GiveOrKeep(Kind::ITEM, item, count, "演出當天裝不下的票券。");
    }
    result["bonuses"].push_back(
        {{"reason", reason}, {"items", Json::array({Json{{"id", item}, {"qty", count}}})}});
  };
  const bool is_concert = quest.area_type == game::AreaType::CONCERT;
  const int rate = BonusOfDeck(turn, event->event_id, is_concert);
  // Only the sum of a skip is rounded: what a run leaves over counts in the next.
  const auto tickets = [&](int runs) {
    // With 5 tickets, 30 fans and no bonus, one run makes 150 / 100 = 1 and two make 300 / 100 =
    // 3. The first run of a skip thus pays 1 and the second 2, where rounding each alone would pay
    // 1 twice.
    const int base = quest.get_event_ticket * fans * runs / 100;
    return base + base * rate / 100;
  };
  pay(game::QuestRewardReason::EVENT_TICKET, event->ticket_id, tickets(before + 1) - tickets(before));

  // The bonus and the critic's part are both worked out from the same base and do not raise each
  // other: 200 points at 45 per cent bring 90 more, whatever the critic adds.
  const int points = PointsFor(quest, rank) * (is_concert ? turn.me.performance.times : 1),
            more = points * rate / 100,
            heard = is_concert ? PointsFromCritic(turn, quest.stage_id, points) : 0;
  // Only the pages of a concert tell of points by themselves. A battle's stand below the drops where these
  // fill their row, or a page of their own would hide them.
  const int told = rank > game::ScoreRank::S ? game::QuestRewardReason::FIRST : game::QuestRewardReason::DROP;
  pay(is_concert ? game::QuestRewardReason::EVENT_POINT : told, event->happiness_id, points + more + heard);
  result["evtptup"] = {{"card", more}, {"boss", heard}};
  // The season gets the same sum as the purse, so that the ranking of the seasons and that of the
  // whole run count alike.
  CountForSeason(turn, event->event_id, points + more + heard);
}

void PayPointRewards(const Turn& turn, Gains& gains, Json& reply) {
  for (const auto& [event, row] : turn.tables.events->GetAll()) {
    // Skips events whose points did not change in this request, so their rewards are not walked
    // through each time.
    if (!gains.HasTouched(row->happiness_id)) continue;
    for (const int reward : PayReached(turn, gains, event)) reply["evtptrwdids"].push_back(reward);
  }
}

void PayWaitingCards(const Turn& turn, Gains& gains, int event_id) {
  // A reference into the record, because ChosenCard reads the choice from there. Once the first
  // row has set it, later rows change nothing, and a choice made by the player stays.
  int& choice = turn.me.events[event_id].choice;
  for (const auto& one : turn.tables.event_choices->Rows()) {
    if (choice == 0 && one->event_schedule_id == event_id) choice = one->choice_id;
  }
  PayReached(turn, gains, event_id);
}

void PresentReward(const Turn& turn, Gains& gains, const game::EventReward& reward, int friend_points,
                   const std::string& comment) {
  for (const int kind : {Kind::MONEY, Kind::DIA, Kind::ITEM, Kind::CARD, Kind::AVATAR, Kind::ACHIEVEMENT}) {
    const game::EventPrize prize = game::PrizeIn(reward, kind);
    const int id = static_cast<int>(prize.id);
    // PrizeIn answers with kind 0 where the reward holds nothing of the kind asked for, so one
    // reward can bring several presents.
    if (prize.kind == 0) continue;
    if (HasForGood(turn.me, kind, id)) {
      gains.AddJewelsInstead(comment);
    } else {
      gains.AddPresent(kind, id, prize.count, comment);
    }
  }
  if (friend_points > 0) gains.AddPresent(Kind::FRIEND_POINT, 0, friend_points, comment);
}

}  // namespace sample
