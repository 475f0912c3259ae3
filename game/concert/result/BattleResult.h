// The three pages that tell what a battle has brought. They lie over the battle, which calls in this order:
//
//   result->SetInit(quest, m_Score, m_Reward);   // before the server's reply changes the player
//   result->SetMVP(card);                        // after it
//   result->LoadWU();
//   co_await result->Drive();                    // then read m_CommonStatus and m_Result
//
// One class over many topics, with a source file for each, as the headings say.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/concert/data/LevelCounter.h"
#include "game/concert/result/ResultScreen.h"
#include "game/concert/result/RewardPages.h"
#include "game/ui/Gauge.h"
#include "game/ui/ImageControl.h"
#include "game/ui/SlideArea.h"

namespace game {

struct MCampaignQuestLinkOne;

class BattleResult : public ResultScreen {
 public:
  enum class Result { NORMAL, RETRY };

  // --- BattleResult.cpp: what it is given, and the order of its pages ---

  static void Describe(engine::Description& description);

  // Both records are read later and must outlive Drive.
  void SetInit(int questID, QuestScore& score, QuestReward& reward);
  void SetMVP(std::shared_ptr<HaveCard> MVPCard);
  void SetForceNext() { m_ForceNext = true; }
  Step Drive() override;
  void Release() override;
  void OnAfterFrame() override;

  Result m_Result = Result::NORMAL;
  bool m_DebugLoopMode = false;     // each page plays again and again
  bool m_DebugAllLoopMode = false;  // all three do

 protected:
  void SetUp() override;

 private:
  using Standing = LevelCounter::Standing;
  static constexpr int OWN_GAUGE = 100;  // in m_AddExpIndex, beside the places of the cards
  static constexpr int LVUP_CHANNEL = 1;

  // A card of the deck as it was before the battle.
  struct PartyStatus {
    std::shared_ptr<HaveCard> m_Card;
    Standing m_Exp, m_Trust;
  };

  void Init();
  Voice MissionVoice() const;
  bool HasMVPGainedTrust() const;
  // Calls `show` each frame of a second with the share of `added` that is due; the gauges sound meanwhile.
  Step CountStep(int gauge, bool isRising, std::function<void(float share)> show);
  static void ShowBoostIcon(engine::Node& icon, int amount, int boost, float left);

  QuestScore* m_Score = nullptr;  // the caller's
  bool m_ForceNext = false;
  Standing m_Player;  // before the battle, like the next two
  int m_MusicExp = 0;
  std::vector<PartyStatus> m_PartyStatus;
  Voice m_Page2Voice, m_Page3Voice;
  std::vector<int> m_AddExpIndex;  // the gauges that are filling
  bool m_IsAddExp = false;         // their sound plays

  // --- BattleResultScore.cpp: the first page ---

  enum class Page1Exec {
    NONE,
    NEXT,
    REPORT,
    REWARD_PAGE_L_BUTTON,
    REWARD_PAGE_L_SWIPE,
    REWARD_PAGE_R_BUTTON,
    REWARD_PAGE_R_SWIPE,
  };

  void InitPage1();
  static int ShownFever(int fever);  // in the measure of the quest's target
  Step Page1Step();
  Step RevealStep();
  Step EventTicketGetStep(QuestRewardItem ticket, bool isCampaign);
  Step LoseGuideStep();
  Step ServePage1();
  Step DebugRankStep();

  Page1Exec m_Page1Exec = Page1Exec::NONE;

  // --- BattleResultRewards.cpp: the rack of rewards ---

  struct RewardItem {
    explicit RewardItem(engine::Node& obj);

    Ref<engine::Node> m_Obj;
    Ref<ImageControl> m_ImageCtrl;
    Ref<engine::RawImage> m_Icon;
    Ref<engine::Label> m_NumText;
    bool m_Exist = false;  // holds something on this page
  };
  using RewardItems = std::vector<RewardItem>;

  void BindRewards();
  void ResetRewards();
  void UpdateRewardPage(RewardItems& list, int pageIndex, bool isActive);
  void UpdateReward(RewardItem& item, const std::optional<RewardSlot>& slot, bool isActive);
  void ShowArrows();
  int RewardPageMax() const { return static_cast<int>(m_RewardPages.size()); }
  Step UpdateItem();
  engine::StepOf<float> RevealRewardPage();  // gives how long the page should rest
  void SetRewardAreaScroll();
  Step TurnRewardPage(int way, const char* sound);

  std::vector<RewardPage> m_RewardPages;
  int m_RewardPageIndex = 0;
  RewardItems m_RewardItem1;       // the page on show
  RewardItems m_RewardItem2;       // its neighbour, while they slide
  RewardItems m_RewardItemEffect;  // golden twins of the drops that a high rank adds
  Ref<engine::Animator> m_RewardListAnim;
  Ref<engine::Node> m_RewardArrowLObj, m_RewardArrowRObj;
  SlideArea m_SlideArea;
  Routine m_Reveal;
  ObjectList m_Page1RewardEffect;
  Template r_Drop_Effect;

  // --- BattleResultReport.cpp: who played how well ---

  void InitReport();
  void InitReportCards(engine::Node& window);
  void InitReportBonuses(engine::Node& list);
  Step ReportStep();

  Template r_NodeReportFinaleObj;

  // --- BattleResultEarnings.cpp: the second page ---

  void InitPage2();
  void ResetPage2();
  Step Page2Step();
  int MusicMax() const;
  void ShowMusicExp(float value);
  Step UpdateMusic();

  Ref<engine::Animator> m_Page2Anim, m_MusicLvupAnim;

  // --- BattleResultGrowth.cpp: the third page ---

  // From where to where a gauge counts.
  struct Growth {
    LevelCounter counter;
    Standing after;
    int added = 0;
    bool isRising = false;
  };

  struct CardExp {
    explicit CardExp(engine::Node& obj);
    void ShowExp(const LevelCounter& exp) const;
    void ShowTrust(const LevelCounter& trust) const;

    Ref<engine::Node> m_Obj;
    Ref<engine::Label> m_LvText, m_LvNextText, m_HeartLvText;
    Ref<Gauge> m_ExpGauge, m_HeartGauge;
  };

  static Growth GrowthOf(Standing before, Standing after, int added, int firstLevel, int maxLevel,
                         const LevelCounter::NeedOf& needOf);
  Growth PlayerGrowth() const;
  Growth CardGrowth(int index) const;
  Growth TrustGrowth(int index) const;
  void InitPage3();
  void ResetPage3();
  void ShowPlayer(const LevelCounter& exp);
  void PlayerLvupEffect();
  void CardLvupEffect(int index);
  void GaugeLvupEffect(int index, std::string_view gauge);
  Step AnimEffect(Template baseObj, Ref<engine::Node> parent);
  Step UpdatePlayer();
  Step UpdateCard();
  Step CardStepOne(int index);

  Ref<engine::Animator> m_Page3Anim;
  std::vector<CardExp> m_CardExp;
  ObjectList m_Page3Effect;
  Template r_CardLvupSpine, r_CardLvupObj, r_CardLvup_Effect;

  // --- BattleResultOffers.cpp: what follows the third page's counting, and the way out ---

  enum class Page3Exec { NONE, NEXT, RETRY };

  void FindCampaignLink();
  engine::StepOf<bool> Page3Step();  // false when the player has chosen to go elsewhere
  Step RankupStep();
  Step ShopGuideToShopStep();
  Step CampaignLinkStep();
  Step ServePage3();

  Page3Exec m_Page3Exec = Page3Exec::NONE;
  Row<MCampaignQuestLinkOne> m_CampaignQuestLink;

  // --- BattleResultGuide.cpp: the lessons after the first battles ---

  static bool IsGuided();  // the guide leads through all three pages
  Step Page1Guide();
  Step Page2Guide();
  Step Tutorial_Navigation_1_1();
  Step Tutorial_Navigation_2_1();
  Step Tutorial_Navigation_3_1();
  Step Tutorial_Navigation_1_2();
  Step Tutorial_Navigation_2_2();
  Step Tutorial_Navigation_3_2();
  Step Tutorial_Navigation_Page3();
  Step Tutorial_Navigation_4_3();
  Step ExplainBlock(int pattern_id, Ref<engine::Node> block);
  Step ExplainEncore();
  Step ExplainTrust();
  Step Tutorial_NextNavigation(Ref<engine::Node> baseObj, bool existMask);
};

}  // namespace game
