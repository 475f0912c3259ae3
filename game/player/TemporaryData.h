// The state of one run, never saved: the quest that is being started, its support players, short forms of the
// campaigns' rates.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Callable.h"
#include "engine/base/Living.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Step.h"
#include "game/player/data/Campaigns.h"
#include "game/util/Date.h"
#include "game/util/Table.h"

namespace game {

class MTempSupportUser;
struct MEventScheduleOne;
class QuestSkipReward;
class SupportUser;

class TemporaryData : public engine::Living {
 public:
  static constexpr int CAMPAIGN_BASE_RATE = 100;  // per cent: nothing changes

  using SupportUserList = std::vector<std::pair<std::string, std::shared_ptr<SupportUser>>>;

  static void CreateInstance();  // once
  static TemporaryData* Get();   // null before that

  TemporaryData();
  ~TemporaryData() override;

  // --- TemporaryData.cpp ---

  int m_QuestStartKey = 0;  // handed back when the quest is finished
  int m_SelectQuestBgm = 0;
  int m_UseSkipTicket = 0;
  int m_QuestStartLpRate = 0;  // per cent
  std::shared_ptr<QuestSkipReward> m_QuestSkipReward;
  int m_FrinedCnt = 0, m_FrinedMax = 0;
  int m_SelectEventSchedule = 0;
  int m_EncountBossID = 0, m_EncountBossLv = 0;
  bool m_IsSubGemMaintenance = false;    // no jewels can be spent for now
  bool m_IsPurchaseMaintenance = false;  // none can be bought
  Date m_DeckEditDate;                   // when the formation editor was last opened

  Row<MEventScheduleOne> SelectedEventRun() const;  // null when there is none
  void Reset();
  void ResetBoss();
  void UpdateDeckEditDate();

  // --- TemporarySupportUsers.cpp: who may help in the chosen quest ---

  engine::OrderedMap<std::string, std::shared_ptr<SupportUser>> m_SupportUserDict;  // by friend code
  std::optional<Date> m_SupportUpdateDate;
  std::shared_ptr<SupportUser> m_SelectSupportUser;
  std::shared_ptr<SupportUser> m_TempSelectSupportUser;  // whose card is being looked at
  std::shared_ptr<MTempSupportUser> m_TempSupportUser;   // the built-in ones
  bool m_IsOrderableFriend = true;

  void ChoiceSupportUser(const std::string& show_id);
  void ChoiceTempSupportUser(const std::string& show_id);
  void ResetSupportUser();
  void ClearSupportUser();
  engine::Step SetQuestSupporters(int quest_id, engine::Handler completed);
  engine::Step ConnectSupporter(engine::Handler completed, int quest_id);
  SupportUserList RecommendSupportUserList(int type, int attr, float buffRate, int event_id, int questType,
                                           int stage_id, int campaign_id) const;
  void RecommendSupportUser(int type, int attr, float buffRate, int event_id, int questType, int stage_id,
                            int campaign_id);

  // --- TemporaryCampaigns.cpp: rates in per cent ---

  int m_CardPracticeCampaignRate() const;
  bool IsCardPracticeCampaign() const;
  int m_TrainingCoinDownRate(records::TRAINING_TYPE type, int chara_id, int card_id) const;
  bool IsTrainingCoinDownRate(records::TRAINING_TYPE type, int chara_id, int card_id) const;
  int m_LiveCoinCampaignRate(int questType, int card_id, int stage_id) const;
  bool IsLiveCoinCampaignRate(int questType, int stage_id) const;
  int m_LiveDropCampaignRate(int questType, records::DROPITEM_TYPE type, int stage_id) const;
  bool IsLiveDropCampaignRate(int questType, records::DROPITEM_TYPE type, int stage_id) const;
  int m_LiveLpCampaignRate(int questType, int stage_id, int quest_id) const;
  bool IsLiveLpCampaignRate(int questType, int stage_id) const;
  int m_LiveDropCampaignPlus(int questType, int card_id, int stage_id) const;
  bool IsLiveDropCampaignPlus(int questType, int stage_id) const;
  int m_LiveExpCampaignRate(int questType, records::EXP_TYPE type, int stage_id) const;
  bool IsLiveExpCampaignRate(int questType, records::EXP_TYPE type, int stage_id) const;
  bool IsQuestCampaign(int questType, int stage_id) const;
};

}  // namespace game
