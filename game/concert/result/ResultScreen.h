// What the results of battles and of concerts share: the opening, the best player who stands beside the pages
// and speaks, the ranks, and the stamps of the missions.
//
// A page's animation runs beside its counters, which hold it for as long as they need. A tap ends every wait.
#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/skeleton/SkeletonFigure.h"
#include "engine/ui/Canvas.h"
#include "game/frame/SubScene.h"
#include "game/player/QuestReward.h"
#include "game/player/QuestScore.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/Table.h"

namespace game {

class EventRewardDialog;
class StoryCharacter;
struct MMainQuestAreaOne;
struct MSystemVoiceOne;

class ResultScreen : public SubScene {
 public:
  enum class Mode { WIN, LOSE };

  ResultScreen();
  ~ResultScreen() override;
  static void Describe(engine::Description& description);

  void LoadWU();  // begins to fetch the best player's picture; Drive does it otherwise
  void SetLoseMode() { m_Mode = Mode::LOSE; }

  bool IsFullScreen() const override { return false; }
  void Release() override;
  void OnAfterFrame() override;

 protected:
  using Voice = Row<MSystemVoiceOne>;
  using Template = engine::TemplatePtr;
  static constexpr int MISSIONS = 3, STYLES = 3;
  static constexpr const char* STYLE_BLOCKS[STYLES] = {"Melody", "Rhythm", "Harmony"};
  static constexpr float EXIT_TIME = 0.3f;  // for the last particles of a page

  // Effects that are stopped and removed together.
  class ObjectList {
   public:
    void Add(Ref<engine::Node> obj) { m_List.push_back(std::move(obj)); }
    void Play() const;
    void Stop() const;
    void Release();

   private:
    std::vector<Ref<engine::Node>> m_List;
  };

  // --- ResultScreen.cpp: the opening, the best player, waits ---

  void SetUp() override;
  void SetQuest(int questID, QuestReward& reward, int rank, std::array<int, STYLES> styleRanks);
  int MVPCharaID() const;
  Step LoadWUAsync(Voice voice);
  Step WaitForWU();
  void InitOpening(engine::Node* backButton);
  void LoadVoice(const Voice& voice);
  void ShowTalk(const Voice& voice);
  void Speak(const Voice& voice);
  Step InitStep();  // once all is loaded

  Step WaitUnlessSkipped(float sec);
  Step PlayThrough(std::vector<Ref<engine::Animator>> anims);  // until the first has ended
  Step EventDialogStep(std::function<void(EventRewardDialog&)> prepare);
  Step EventPointRewardStep();
  static int SelectedEvent();
  static bool IsResultCheck();

  Mode m_Mode = Mode::WIN;
  int m_QuestID = 0;
  Row<MMainQuestAreaOne> m_MainQuestArea;
  QuestReward* m_Reward = nullptr;  // the caller's
  std::shared_ptr<HaveCard> m_MVPCard;
  Voice m_Page1Voice;
  bool m_ResultSkip = false;
  Ref<engine::Camera> m_UICamera, m_EffectCamera2;

  // --- ResultRanks.cpp: the first page, its ranks, and the stamps ---

  void StartPage1();
  Step UpdateRank();
  void HoldPage1(bool isHeld);
  Step ExitPage1();
  Ref<engine::Node> CreateEffect(const Template& baseObj, engine::Vec3 position);
  void ShowDebugPanel(bool isShown);

  void InitMissions(engine::Node& missions);
  void ResetStamps();
  Step UpdateMission(float delay, Ref<engine::Animator> page);

  int m_ResultRank = ScoreRank::SSS;
  std::array<int, STYLES> m_StyleRanks{ScoreRank::S, ScoreRank::S, ScoreRank::S};
  int m_PrevMission = 0, m_ClearMission = 0;  // stars as bits: held before, and new
  int m_DebugRank = 0;                        // with which the debug panel wants the page again
  engine::Vec3 m_RankEffectPos{0};
  Ref<engine::Animator> m_Page1Anim, m_Page1Anim2;
  Ref<engine::Node> m_ScoreObj;  // holds the blocks of the styles
  Ref<engine::Node> m_RankSpineParentObj;
  Ref<UIOCommonButton> m_Page1NextButton;
  ObjectList m_Page1Effect;

 private:
  Step UpdateBack();
  const char* RankSound() const;
  Ref<engine::Node> CreateRankObj(const Template& baseObj, engine::Node* parent);
  Step ShowRank();
  Step ShowTopRank();
  Step FadeOutRank();
  Step MissionStamp(Ref<engine::SkeletonGraphic> spine);

  std::vector<Template> r_RankSpine;  // C first
  Template r_RankSSSLoopSpine, r_StyleRankSpine;
  Template r_Rank_B_Effect, r_Rank_S_Effect, r_Rank_SSS_Effect;

  std::unique_ptr<StoryCharacter> m_CharaWU;
  int m_LastFaceID = -1;
  bool m_IsLoadEndWU = false;
  std::vector<Ref<engine::Animator>> m_InitAnims;
  Ref<engine::Node> m_EffectParent;
  Ref<engine::SkeletonGraphic> m_RankSpine;
  ObjectList m_RankSpineObj;
  std::array<Ref<engine::SkeletonGraphic>, MISSIONS> m_MissionSpine;
};

}  // namespace game
