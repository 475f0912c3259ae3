/*
 * Gathers the supporters offered for a quest, lets one be chosen and ranks them for a
 * recommendation. SetQuestSupporters empties the dictionary, then either puts in the one guest of
 * a lesson or has ConnectSupporter ask the server and tops the list up with built-in guests.
 * Friends and guests alike go in through Store, which turns away cards that no table knows. The
 * choosing and recommending methods read that dictionary, so they find nobody until it has been
 * filled.
 */
#include "game/card/data/MCard.h"
#include "game/event/data/MEventBonusCard.h"
#include "game/friend/data/MTempSupportUser.h"
#include "game/master/ConstText.h"
#include "game/player/ScreenCalls.h"
#include "game/player/SupportUser.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/data/MCampaign.h"
#include "game/quest/data/MCampaignBonusCard.h"
#include "game/server/ReplyLists.h"
#include "game/util/Kinds.h"

namespace game {
namespace {

using RecommendType = records::RecommendType;

constexpr int OFFERED = 15;  // built-in guests fill what friends and others leave

// The first lessons are played with a guest of their own.
bool IsTutorialQuest(const UserData& user, int quest_id) {
  // Past the bound a repeat of the quest gets ordinary supporters: QUEST_1 has its own guest at
  // step 409, no longer at 410. QUEST_101 goes by the cleared stage instead.
  const int step = user.m_TutorialStep;
  switch (quest_id) {
    case Tutorial::QUEST_1:
      return step < 410;
    case Tutorial::QUEST_2:
      return step < 509;
    case Tutorial::QUEST_3:
      return step < 617;
    case Tutorial::QUEST_101:
      return !user.IsClearMap(quest_id);
    default:
      return false;
  }
}

void Store(TemporaryData& run, SupportUser user) {
  if (!user.m_CardOne) return LogWarning("No table knows the card {0} of a supporter", user.m_CardID);
  // Copied first, because the next line moves the user away while the key is still needed.
  const std::string show_id = user.m_ShowID;
  run.m_SupportUserDict.Set(show_id, std::make_shared<SupportUser>(std::move(user)));
}

// Rounds down: a buffRate of 50 makes 151 into 226, not 226.5.
int InShare(float buffRate, int value) {
  return FloorToInt((buffRate + 100) / 100 * static_cast<float>(value));
}

// The type is a set of bits, so Attr1 with Attr3 admits attr 1 and 3 but not 2; an attr outside 1
// to 3 passes only under All.
bool IsWanted(int type, int attr) {
  if (type == RecommendType::All) return true;
  return (attr == 1 && (type & RecommendType::Attr1)) || (attr == 2 && (type & RecommendType::Attr2)) ||
         (attr == 3 && (type & RecommendType::Attr3));
}

}  // namespace

void TemporaryData::ChoiceSupportUser(const std::string& show_id) {
  const auto user = m_SupportUserDict.Get(show_id);
  if (!user) return;
  m_SelectSupportUser = user;
  m_IsOrderableFriend = true;
}
void TemporaryData::ChoiceTempSupportUser(const std::string& show_id) {
  const auto user = m_SupportUserDict.Get(show_id);
  if (!user) return;
  m_TempSelectSupportUser = user;
  m_IsOrderableFriend = true;
}

void TemporaryData::ResetSupportUser() {
  ClearSupportUser();
  m_SelectSupportUser = nullptr;
  m_TempSelectSupportUser = nullptr;
}
// Whoever is chosen stays chosen: the shared pointers keep that supporter alive after the
// dictionary has let go.
void TemporaryData::ClearSupportUser() {
  m_SupportUserDict.Clear();
  m_SupportUpdateDate.reset();
}

Step TemporaryData::SetQuestSupporters(int quest_id, Handler completed) {
  if (!m_TempSupportUser) m_TempSupportUser = MasterData::Get()->mTempSupportUser;
  // Held by this coroutine so that the table outlives the wait for the server, whatever happens to
  // the member.
  const std::shared_ptr<MTempSupportUser> guests = m_TempSupportUser;
  ClearSupportUser();
  if (IsTutorialQuest(*UserData::Get(), quest_id)) {
    const auto own = OrEmpty(guests).GetTutorialNPC(quest_id);
    if (!own.empty()) Store(*this, SupportUser(*own.front()));
    completed();
    co_return;
  }
  co_await ConnectSupporter(completed, quest_id);
  // Counted after the reply, since Store may have refused some: 12 stored leave 3 to fill.
  const int missing = OFFERED - static_cast<int>(m_SupportUserDict.Count());
  for (const auto& guest : OrEmpty(guests).GetRandomList(missing)) Store(*this, SupportUser(*guest));
}

Step TemporaryData::ConnectSupporter(Handler completed, int quest_id) {
  DBConnect* connect = DBConnect::Get();
  ScreenCalls::Get().SetConnectingEffect(true);
  co_await connect->GetQuestSupporters(quest_id);
  ScreenCalls::Get().SetConnectingEffect(false);
  if (!connect->IsCompleted()) {
    co_await ScreenCalls::Get().TitleBackDialogStep(connect->CreateDialogText());
    co_return;
  }
  // Needed although SetQuestSupporters has cleared already: this method can be called on its own,
  // and a refresh must not mix old supporters with new ones.
  ClearSupportUser();
  for (const JSON2Object& one : ReadObjects(connect->m_ResponseJson, "supporters")) {
    Store(*this, SupportUser(one));
  }
  m_SupportUpdateDate = Date();
  completed();
}

TemporaryData::SupportUserList TemporaryData::RecommendSupportUserList(int type, int attr, float buffRate,
                                                                       int event_id, int questType,
                                                                       int stage_id, int campaign_id) const {
  const UserData& user = *UserData::Get();
  const MEventBonusCard& event_cards = OrEmpty(MasterData::Get()->mEventBonusCard);
  const MCampaignBonusCard& campaign_cards = OrEmpty(MasterData::Get()->mCampaignBonusCard);
  const MCampaign& campaigns = OrEmpty(MasterData::Get()->mCampaign);
  // With the setting off both ids become 0, which takes event and campaign bonuses out of the
  // ranking; drops and money still count.
  if (!user.config.guest_recommend_event) event_id = campaign_id = 0;
  const bool has_event_cards = event_id > 0 && !event_cards.GetCardList(event_id).empty();
  const auto more_drops = questType == QuestType::Local ? user.GetGeneralCampaignDropPlusDict(questType)
                                                        : UserData::Map<int, UserData::Map<int, int>>();
  const auto more_money = user.GetGeneralCampaignCoinUpRateDict(questType);

  // The smallest comes first; of equal ones the one that was offered first.
  using Place = std::tuple<int, int, int, int, bool, int>;
  const auto place_of = [&](const SupportUser& one) -> Place {
    const int card = one.m_CardID, bloomed = one.m_LimitOver;
    const int bonus =
        (event_id > 0 ? event_cards.GetCardBonusValue(event_id, card, bloomed) : 0) +
        (campaign_id > 0 ? campaign_cards.GetCardBonusValue(campaign_id, card, bloomed, campaigns) : 0);
    const auto drops = more_drops.Get(card), money = more_money.Get(card);
    const bool friends_first = has_event_cards || drops.Contains(stage_id) || money.Contains(stage_id);
    const int card_attr = one.m_CardOne ? one.m_CardOne->attr : 0;
    // Each value is cut on its own: 3, 3 and 3 with a buffRate of 50 give 4 + 4 + 4 = 12, not 13.
    const int strength = card_attr == attr
                             ? InShare(buffRate, one.m_Melody) + InShare(buffRate, one.m_Rhythm) +
                                   InShare(buffRate, one.m_Harmony)
                             : one.m_Total();
    // Compared from the top, a later entry deciding only between equals. Numbers are negated so
    // that the largest comes first: a bonus of 20 beats one of 0 whatever the strength. False
    // sorts before true, which puts wanted attributes ahead.
    return {-bonus,
            -drops.Get(stage_id),
            -money.Get(stage_id),
            friends_first ? -static_cast<int>(one.m_Type) : 0,
            !IsWanted(type, card_attr),
            -(strength + one.GetAssistTotalWithBonusCheck() + one.m_TotalPracticeBonus())};
  };
  std::vector<std::pair<Place, SupportUserList::value_type>> places;
  for (const auto& [show_id, one] : m_SupportUserDict) places.push_back({place_of(*one), {show_id, one}});
  std::ranges::stable_sort(places, {}, [](const auto& one) { return one.first; });

  SupportUserList list;
  for (auto& [place, one] : places) list.push_back(std::move(one));
  return list;
}

void TemporaryData::RecommendSupportUser(int type, int attr, float buffRate, int event_id, int questType,
                                         int stage_id, int campaign_id) {
  const SupportUserList list =
      RecommendSupportUserList(type, attr, buffRate, event_id, questType, stage_id, campaign_id);
  // An empty list leaves the earlier choice standing.
  if (!list.empty()) m_SelectSupportUser = list.front().second;
}

}  // namespace game
