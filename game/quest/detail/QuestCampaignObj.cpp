#include "game/quest/detail/QuestCampaignObj.h"

#include "engine/ui/Label.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/TemporaryData.h"

namespace game {
namespace {

using Campaign = records::GENERALCAMPAIGN_TYPE;
using Drop = records::DROPITEM_TYPE;

struct Kind {
  const char* part;
  Campaign type;
  Drop drop;
  std::string (*text)(const MUtility& texts);
};

// clang-format off
constexpr Kind KINDS[] = {
    {"LpCamp",            Campaign::LPDOWN,   Drop::NONE,      [](const MUtility& t) { return t.campaign_lp_half(); }},
    {"DropCamp",          Campaign::DROPUP,   Drop::BOTH,      [](const MUtility& t) { return t.campaign_drop_up(); }},
    {"DropPracticeCamp",  Campaign::DROPUP,   Drop::PRACTICE,  [](const MUtility& t) { return t.campaign_drop_up_practice(); }},
    {"DropSkillRoadCamp", Campaign::DROPUP,   Drop::SKILLROAD, [](const MUtility& t) { return t.campaign_drop_up_skillroad(); }},
    {"DropPlusCamp",      Campaign::DROPPLUS, Drop::NONE,      [](const MUtility& t) { return t.campaign_drop_plus(); }},
    {"CoinCamp",          Campaign::COINUP,   Drop::NONE,      [](const MUtility& t) { return t.campaign_coin_up(); }},
    {"ExpCamp",           Campaign::EXPUP,    Drop::NONE,      [](const MUtility& t) { return t.campaign_exp_up(); }},
};
// clang-format on

}  // namespace

QuestCampaignObj::QuestCampaignObj(Node* panel) {
  for (const Kind& kind : KINDS) {
    const Ref<Node> badge = panel->Need(kind.part);
    m_Badges.push_back({badge, badge->Need<Label>("Text")});
  }
  panel->SetActive(true);
}

bool QuestCampaignObj::IsLive(int questType, int stageID, int type, int dropItemType, int expType) {
  const TemporaryData& run = *TemporaryData::Get();
  switch (static_cast<Campaign>(type)) {
    case Campaign::COINUP:
      return run.IsLiveCoinCampaignRate(questType, stageID);
    case Campaign::LPDOWN:
      return run.IsLiveLpCampaignRate(questType, stageID);
    case Campaign::DROPUP:
      return run.IsLiveDropCampaignRate(questType, Drop{dropItemType}, stageID);
    case Campaign::DROPPLUS:
      return run.IsLiveDropCampaignPlus(questType, stageID);
    case Campaign::EXPUP:
      return run.IsLiveExpCampaignRate(questType, records::EXP_TYPE{expType}, stageID);
    default:
      return false;
  }
}

void QuestCampaignObj::Update(int questType, int stageID) {
  Update([=](int type, int drop, int exp) { return IsLive(questType, stageID, type, drop, exp); });
}

void QuestCampaignObj::Update(const CheckUpdate& checkUpdate) {
  for (std::size_t i = 0; i < m_Badges.size(); ++i) {
    const Kind& kind = KINDS[i];
    m_Badges[i].rect->SetActive(checkUpdate &&
                                checkUpdate(static_cast<int>(kind.type), static_cast<int>(kind.drop), 0));
    m_Badges[i].text->SetText(kind.text(MasterData::Texts()));
  }
}

}  // namespace game
