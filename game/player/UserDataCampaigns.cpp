/*
 * Keeps the campaigns told by the server and answers what they give at this moment for coins,
 * drops, experience, LP and training. A question first narrows the list to one kind that has not
 * ended, then matches quest type, stage, card or character. Coin and drop bonuses add up, while
 * the other rates come from the first match in the server's order. Without a match the answer is
 * neutral: 0 for a bonus, 100 for a price or growth rate.
 */
#include "game/card/data/MCard.h"
#include "game/master/MUtility.h"
#include "game/master/data/MChara.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/server/ReplyLists.h"
#include "game/util/Clocks.h"
#include "game/util/Kinds.h"

namespace game {
namespace {

using Campaign = records::GeneralCampaignList;
using Kind = records::GENERALCAMPAIGN_TYPE;
using Stage = MMainQuest::One;

// Those of a kind that run at this moment, in the order in which the server has told them.
std::vector<Campaign> Running(const UserData& user, Kind kind) {
  const Date now = Util::SvrDate();
  std::vector<Campaign> running;
  for (const Campaign& campaign : user.generalCampaignLists) {
    // The second of the end no longer counts here. There is no test for a start, so a campaign
    // runs from the moment it is in the list.
    if (campaign.Is(kind) && now < Date(campaign.enddt)) running.push_back(campaign);
  }
  return running;
}

// The pointer leads into the given list, so callers that read the campaign keep that list in a
// local variable first.
template <class Test>
const Campaign* First(const std::vector<Campaign>& campaigns, Test test) {
  const auto found = std::ranges::find_if(campaigns, test);
  return found == campaigns.end() ? nullptr : &*found;
}

// A wanted value of 0 in a campaign means no restriction.
bool IsAnyOr(int wanted, int value) {
  return wanted == 0 || wanted == value;
}

// A hard stage and its normal twin share every campaign.
int BaseOf(const Stage& stage) {
  // If hard stage 205 names 105 as its base, both give 105 and so compare as equal.
  return stage.hard_base_stage > 0 ? stage.hard_base_stage : stage.stage_id;
}
Row<Stage> StageOf(const Campaign& campaign) {
  // For event campaigns param3 is looked up as an event, otherwise as a stage id.
  return campaign.param1 == QuestType::Event ? Stages().GetFromEvent(campaign.param3)
                                             : Stages().Get(campaign.param3);
}

// What the campaigns of a kind give to single cards, by card and stage. Stage 0 holds the most of any stage.
UserData::Map<int, UserData::Map<int, int>> CardBonuses(const UserData& user, Kind kind, int questType,
                                                        int (*bonus)(const Campaign&)) {
  UserData::Map<int, UserData::Map<int, int>> cards;
  for (const Campaign& campaign : Running(user, kind)) {
    const Row<Stage> own = campaign.param3 == 0 ? nullptr : StageOf(campaign);
    // A campaign that names an unknown stage is dropped here. Otherwise its null row would pass
    // below for a campaign on the whole quest type.
    if ((questType > 0 && questType != campaign.param1) || (campaign.param3 != 0 && !own)) continue;
    if (!MasterData::Find(&MasterData::mCard, campaign.param2)) continue;
    UserData::Map<int, int>& stages = cards[campaign.param2];
    for (const auto& [id, stage] : Stages().GetAll()) {
      // With a stage of its own the campaign reaches that stage and its twin, without one every
      // stage of its quest type. Several campaigns add up: 20 on the type and 30 on stage 12 give
      // 20 for stage 11 and 50 for stage 12.
      if (own ? BaseOf(*stage) == BaseOf(*own) : stage->type == campaign.param1)
        stages[id] += bonus(campaign);
    }
  }
  cards.ForEach([](int, UserData::Map<int, int>& stages) {
    // Starting empty instead of at 0 keeps a negative most as it is: -20 and -10 give -10. A card
    // without stages gets 0. The entry for stage 0 is set after the loop, so it takes no part in
    // the comparison.
    std::optional<int> most;
    for (const auto& [id, value] : stages) most = std::max(most.value_or(value), value);
    stages.Set(0, most.value_or(0));
  });
  return cards;
}

bool IsMatchTraining(const Campaign& campaign, int charaID, int cardID) {
  // Without a character the question is a general one and matches as long as no card is named
  // either.
  if (charaID == 0) return cardID == 0;
  if (!MasterData::Find(&MasterData::mChara, charaID)) return false;
  // A campaign for all characters matches before the card is looked at; param3 counts just for a
  // campaign bound to one character.
  if (campaign.param2 == 0) return true;
  if (campaign.param2 != charaID) return false;
  if (cardID == 0) return true;
  const Row<MCard::One> card = MasterData::Find(&MasterData::mCard, cardID);
  // The card must belong to the character asked about, even when the campaign covers all of that
  // character's cards.
  return card && card->chara_id == charaID && IsAnyOr(campaign.param3, cardID);
}

// The quests that a question about LP concerns. Concerts and closed stages have no part in it.
std::vector<Row<MMainQuestArea::One>> QuestsAsked(const UserData& user, int questType, int stageID,
                                                  int questID) {
  std::vector<Row<MMainQuestArea::One>> asked;
  // The narrowest id given wins: a quest before a stage, a stage before the whole quest type.
  if (questID > 0) {
    asked.push_back(Nodes().Get(questID));
  } else if (stageID > 0) {
    asked = Nodes().GetStageAreaList(stageID, false);
  } else {
    for (const auto& [id, stage] : Stages().GetAll()) {
      if (stage->type != questType) continue;
      for (auto& node : Nodes().GetStageAreaList(id, false)) asked.push_back(std::move(node));
    }
  }
  std::erase_if(asked, [&](const auto& node) {
    // An unknown quest id has put a null row into the list, so that test must come first.
    return !node || node->concert_id > 0 || !user.IsStageOpened(Stages().ConvertNormalStage(node->stage_id));
  });
  return asked;
}

}  // namespace

// --- What the server tells ---

void UserData::LoadGeneralCampaignListDB(const JSON2Object& json) {
  generalCampaignLists = ReadList(json, "generalCampaignList", [](const JSON2Object& one) {
    return Campaign{one.getInt("type"),   one.getLong("enddt"), one.getInt("rate"),   one.getInt("param1"),
                    one.getInt("param2"), one.getInt("param3"), one.getInt("param4"), one.getInt("param5")};
  });
  // The time is noted just when the reply carries the list. A reply without it does not put off
  // the next update.
  if (json.getJSON2Array("generalCampaignList")) m_GeneralCampaignLastUpdateDate = Util::JapaneseDate();
  LoadGeneralCampaignQuestDB(json);
  UpdateOpenStoryByGeneralCampaign();
}

void UserData::LoadGeneralCampaignQuestDB(const JSON2Object& json) {
  generalCampaignQuestLists =
      ReadPairs<GeneralCampaignQuestList>(json, "generalCampaignQuestList", "questID", "count");
  if (json.getJSON2Array("generalCampaignQuestList")) m_GeneralCampaignLastUpdateDate = Util::JapaneseDate();
}

bool UserData::m_NeedUpdateGeneralCampaign() const {
  // True before the first load, and again once the span has passed. With a span of 600 seconds and
  // a load at 12:00:00, it turns true at 12:10:00.
  return !m_GeneralCampaignLastUpdateDate ||
         Util::JapaneseDate().SubSecond(*m_GeneralCampaignLastUpdateDate) >=
             MasterData::Texts().update_campaign_span();
}

std::int64_t UserData::CheckCampaign(int campaign_id) const {
  const auto found = std::ranges::find(campaignLists, campaign_id, &CampaignList::cmpid);
  // -1 stands for a campaign that is not in the list.
  return found == campaignLists.end() ? -1 : found->dt;
}

Date UserData::GetStartTimePlus_N_Day(int n) const {
  // n is widened before the multiplication, so a large number of days is not worked out in int.
  // With n = 0 the result is the start itself, moved to Japanese time.
  return Date(game_start_time + Date::JAPANESE_TIMEZONE + std::int64_t{n} * Date::DAY);
}

// --- Quests ---

bool UserData::IsMatchQuestTypeAndStageID(const GeneralCampaignList& campaign, int questType,
                                          int stageID) const {
  // A quest type of 0 or less leaves the type open. Stage 0 then matches on the type alone, even
  // for a campaign bound to one stage.
  if (questType > 0 && questType != campaign.param1) return false;
  if (stageID == 0) return true;
  const Row<Stage> stage = Stages().Get(stageID);
  // An unknown stage does not match, while a campaign without a stage of its own accepts any known
  // one.
  if (!stage || campaign.param3 == 0) return stage != nullptr;
  const Row<Stage> own = StageOf(campaign);
  return own && BaseOf(*own) == BaseOf(*stage);
}

int UserData::CheckGeneralCampaignCoinUpRate(int questType, int cardID, int stageID) const {
  int more = 0;
  for (const Campaign& campaign : Running(*this, Kind::COINUP)) {
    if (IsMatchQuestTypeAndStageID(campaign, questType, stageID) && IsAnyOr(campaign.param2, cardID)) {
      // Rates are percentages with 100 as normal, so just the surplus is added: 150 and 120
      // together give 70. Card 0 matches only campaigns that name no card.
      more += campaign.rate - 100;
    }
  }
  return more;
}
bool UserData::CheckGeneralCampaignCoinUpRate(int questType, int stageID) const {
  // Cards are ignored here, so a campaign for a single card is enough for a yes.
  return First(Running(*this, Kind::COINUP), [&](const Campaign& campaign) {
    return IsMatchQuestTypeAndStageID(campaign, questType, stageID);
  });
}
UserData::Map<int, UserData::Map<int, int>> UserData::GetGeneralCampaignCoinUpRateDict(int questType) const {
  // The bonus is measured as in CheckGeneralCampaignCoinUpRate, but campaigns that name no known
  // card are left out.
  return CardBonuses(*this, Kind::COINUP, questType, [](const Campaign& one) { return one.rate - 100; });
}

int UserData::CheckGeneralCampaignDropPlus(int questType, int cardID, int stageID) const {
  int more = 0;
  for (const Campaign& campaign : Running(*this, Kind::DROPPLUS)) {
    if (IsMatchQuestTypeAndStageID(campaign, questType, stageID) && IsAnyOr(campaign.param2, cardID)) {
      // param5 is added as it stands, without taking off 100 as the coin rates do.
      more += campaign.param5;
    }
  }
  return more;
}
bool UserData::CheckGeneralCampaignDropPlus(int questType, int stageID) const {
  return First(Running(*this, Kind::DROPPLUS), [&](const Campaign& campaign) {
    return IsMatchQuestTypeAndStageID(campaign, questType, stageID);
  });
}
UserData::Map<int, UserData::Map<int, int>> UserData::GetGeneralCampaignDropPlusDict(int questType) const {
  return CardBonuses(*this, Kind::DROPPLUS, questType, [](const Campaign& one) { return one.param5; });
}

int UserData::CheckGeneralCampaignDropUpRate(int questType, DROPITEM_TYPE dropItemType, int stageID) const {
  const auto running = Running(*this, Kind::DROPUP);
  const Campaign* campaign = First(running, [&](const Campaign& one) {
    // For this kind param2 holds the type of dropped item, not a card. The first match decides and
    // its full rate is returned, so 0 means no campaign.
    return IsMatchQuestTypeAndStageID(one, questType, stageID) &&
           IsAnyOr(static_cast<int>(dropItemType), one.param2);
  });
  return campaign ? campaign->rate : 0;
}
int UserData::CheckGeneralCampaignExpUpRate(int questType, EXP_TYPE expType, int stageID) const {
  const auto running = Running(*this, Kind::EXPUP);
  const Campaign* campaign = First(running, [&](const Campaign& one) {
    // Here param2 holds the type of experience; as with drops, rates of several campaigns are not
    // added.
    return IsMatchQuestTypeAndStageID(one, questType, stageID) &&
           IsAnyOr(static_cast<int>(expType), one.param2);
  });
  return campaign ? campaign->rate : 0;
}

// --- LP ---

std::optional<UserData::GeneralCampaignList> UserData::CheckGeneralCampaignLpDown(int questType,
                                                                                  int stageID) const {
  const auto running = Running(*this, Kind::LPDOWN);
  const Campaign* campaign = First(
      running, [&](const Campaign& one) { return IsMatchQuestTypeAndStageID(one, questType, stageID); });
  // Returned as a copy because the local list ends with this call. Clears and remaining counts
  // play no part here, unlike in CheckGeneralCampaignLpDownRate.
  return campaign ? std::optional(*campaign) : std::nullopt;
}

int UserData::CheckGeneralCampaignLpDownRate(int questType, int stageID, int questID) const {
  std::vector<Campaign> running = Running(*this, Kind::LPDOWN);
  // A rate of 100 or more lowers nothing, and left in the list it could be found before a real
  // reduction.
  std::erase_if(running, [](const Campaign& one) { return one.rate >= 100; });
  if (running.empty()) return 100;
  for (const auto& node : QuestsAsked(*this, questType, stageID, questID)) {
    const int id = node->quest_id;
    const Campaign* campaign = First(running, [&](const Campaign& one) {
      // Besides type and stage, the reduction must still be open for this quest: without limit,
      // before its first clear, or with a count left.
      return IsMatchQuestTypeAndStageID(one, questType, node->stage_id) &&
             (one.IsUnlimitCountLPDown() ||
              (one.IsFirstLPDown() && !CheckGeneralCampaignLpDownFirstClear(id)) ||
              (one.IsLimitCountLPDown() && CheckGeneralCampaignLpDownCount(id) > 0));
    });
    // The first quest with a matching campaign decides for the whole question, so the result need
    // not be the lowest rate among the quests.
    if (campaign) return campaign->rate;
  }
  return 100;
}
int UserData::CheckGeneralCampaignLpDownCount(int questID) const {
  const auto found =
      std::ranges::find(generalCampaignQuestLists, questID, &GeneralCampaignQuestList::questID);
  // A quest the server gave no count for has 0 left, which rules out campaigns with a limited
  // count.
  return found == generalCampaignQuestLists.end() ? 0 : found->count;
}
bool UserData::CheckGeneralCampaignLpDownFirstClear(int questID) const {
  // True means the quest is already cleared, so a reduction for the first clear no longer applies.
  return IsClearMap(questID);
}

// --- Training ---

int UserData::CheckGeneralCampaignGrowBonusRate() const {
  const auto running = Running(*this, Kind::GROWBONUS);
  // The first running campaign decides, and 100 leaves growth unchanged.
  return running.empty() ? 100 : running.front().rate;
}

int UserData::CheckGeneralCampaignCoinDownRate(TRAINING_TYPE trainingType, int charaID, int cardID) const {
  const auto running = Running(*this, Kind::COINDOWN);
  const Campaign* campaign = First(running, [&](const Campaign& one) {
    // param1 holds the kind of training here, not a quest type; character and card are left to
    // IsMatchTraining.
    return one.param1 == static_cast<int>(trainingType) && IsMatchTraining(one, charaID, cardID);
  });
  return campaign ? campaign->rate : 100;
}

// Here the last second of a campaign still counts.
bool UserData::CheckGeneralCampaign(GENERALCAMPAIGN_TYPE type, int param1) const {
  const Date now = Util::SvrDate();
  return First(generalCampaignLists, [&](const Campaign& one) {
    // With an end at 18:00:00 this still says yes in that second, when Running has already dropped
    // the campaign. param1 is compared for coin campaigns and ignored for other kinds.
    return one.Is(type) && now <= Date(one.enddt) && (type != Kind::COINUP || one.param1 == param1);
  });
}

}  // namespace game
