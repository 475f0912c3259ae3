// A concert: the active concert deck plays the selected node, or a concert is played again by its id.
//
//   Ref<Concert> concert = CreateSubScene<Concert>();
//   co_await concert->Drive();   // from under the cover, which it leaves down again
//   Use(concert->m_Result);
//
// Its rating is settled before the first note (ConcertRules.h). The screen frames the show with bows, skills
// and the music; while the music plays, the concert's script directs it through five callbacks.
//
// One class over many topics, with a source file for each, as the headings say.
#pragma once

#include <functional>
#include <list>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/render/Renderable.h"
#include "engine/ui/Label.h"
#include "game/battle/stage/SpineUnit.h"
#include "game/concert/CardCutin.h"
#include "game/concert/ConcertRules.h"
#include "game/concert/data/MConcertMainChara.h"
#include "game/frame/SubScene.h"
#include "game/player/QuestReward.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

class StorySubEvent;

// A performer who is no card.
class ConcertChara : public SpineUnit {
 public:
  static constexpr int CONDUCTOR = 13;  // in place of an instrument

  ConcertChara(SpineControl::Pointer figure, int chara_id, int instruments);

  int m_CharaID;
  int m_Instruments;  // from 0
};

class Concert : public SubScene {
 public:
  enum class Result { CONTINUE, WIN, LOSE, EVENT_END };

  // --- Concert.cpp: which concert, the stage, the clock ---

  static void Describe(engine::Description& description);

  // Only to be watched. `resultSkipCancel` keeps the last bow and the comments after a skip; `isDebugMode`
  // lets the script be skipped although its node was never cleared.
  void SetTargetConcert(int concert_id, bool resultSkipCancel, bool isDebugMode);
  Step Drive() override;
  void Release() override;
  void OnAfterFrame() override;

  bool IsCommonTitleActive() const override { return false; }
  bool IsCommonTitleLabelActive() const override { return false; }
  bool IsCommonHeaderActive() const override { return false; }
  bool IsCommonFooterActive() const override { return false; }

  bool IsEventComp() const;  // this concert's points have reached the event's last reward
  void PlayMotionGrapAll();  // the cut-ins of all chosen cards, one after the other
  Step QuestFinishEffect(engine::TemplatePtr baseObj);

  Result m_Result = Result::CONTINUE;  // stays so when the concert is not rated

 protected:
  void SetUp() override;

 private:
  using UpdateFuncs = std::list<std::function<void()>>;
  static constexpr int MODE_EVENT = 1, MODE_PERFORMANCE = 2;

  void ChooseConcert();
  bool m_IsEvent() const;
  bool m_EnableSkip() const;  // it plays without its script
  bool IsPerformanceOnly() const { return m_ConcertMain->mode == MODE_PERFORMANCE; }
  bool IsRated() const { return !m_IsTargetMode && !IsPerformanceOnly(); }
  bool HasBowCast() const { return !m_IsEvent() && !IsPerformanceOnly(); }
  int EventPoints() const;
  void SetIPadScale();
  void LoadBg();
  void LoadSound();
  Step WaitLoads();

  float DeltaTime(bool stopTime) const;
  Step WaitForSeconds(float sec, bool stopTime) { return WaitForSeconds(sec, {}, stopTime); }
  Step WaitForSeconds(float sec, BoolFunc func, bool stopTime);  // as long as `func` holds
  Step WaitUnlessSkipped(float sec, bool stopTime);

  bool m_IsTargetMode = false, m_IsResultSkipCancel = false, m_IsDebugMode = false;
  int m_TargetConcertID = 0;
  int m_SelectQuest = 0;
  Row<MConcertMainChara::One> m_ConcertMain;
  Row<MMainQuestAreaOne> m_MainQuestArea;  // both are empty rows for a concert that no node names
  Row<MMainQuestOne> m_MainQuest;
  int m_FanRate = 0;  // per cent of the stage's fans
  bool m_IsClearQuest = false;
  int m_PreEventPoint = 0;
  bool m_IsIPad = false;  // a narrow screen
  float m_SpeedScale = 1;
  bool m_StopTime = false;
  UpdateFuncs m_UpdateFuncs;  // at the end of each frame
  Ref<engine::Node> m_CharaLayer, m_EffectLayer, m_MotionGraphicLayer, m_Cover2DObj;
  Ref<engine::Sprite> m_BgEfSpriteRenderer;

  // --- ConcertShow.cpp: from the script's preparation to the last bow ---

  Step ConcertStep();
  Step PrepareScript();
  int ScriptStage() const;
  Step LoadStage();
  Step OpenStage();
  Step TakeUpInstruments();
  Step StartMusic();
  Step RunScript();
  Step WaitMusicEnd();
  void Skip();
  Step SkipButtonCoroutine();
  void OfferTap(SimpleFunc onTap);

  bool m_Skip = false;
  Ref<StorySubEvent> StorySubEventScript;
  Ref<UIOCommonButton> m_SkipButton, m_SkipBackButton;
  engine::Routine m_BackKeyWatcher;
  double m_MusicStart = 0;  // of sound::Now()

  // --- ConcertCast.cpp: who stands on the stage, and what they do ---

  SpineControl::Pointer PlaceFigure(int chara_id, int costume, float x, float y);
  SpineControl::Pointer PlaceForBow(int chara_id, int costume, int position);
  void AddDeckChara(SpineControl::Pointer figure, int slot);
  int CostumeOf(int chara_id, const HaveCard* card) const;
  void CreateBowChara();
  void CreateConcertChara();
  void CreatePerformer(const MConcertMainChara::Pos& pos, int slot);
  void CreateUnseenCards();
  void CreateConductor();
  void ShowConductor(bool isConducting);
  void ReleaseAllChara();
  std::vector<SpineUnit*> Figures() const;
  void SetAllCharaIdle();
  void SetInstrumentMotion(bool isPlaying);
  void HoldInstrument(SpineUnit& figure, int instrument, int place, bool isPlaying) const;
  void PlayMotion();
  void Conduct();
  float MusicMotion() const;
  void StopMotion();
  Step MiniCharaChange();
  Step AllCharaBow(bool clapFadeOut);
  Step Clap(bool clapFadeOut);

  std::unique_ptr<SpinePlayer> m_PlayerObj;
  std::vector<std::unique_ptr<SpineChara>> m_DeckCharaObj;
  std::vector<std::unique_ptr<ConcertChara>> m_ConcertCharaObj;
  std::unique_ptr<SpineConductor> m_Conductor;  // beats time
  std::unique_ptr<ConcertChara> m_Conductor2;   // the same person, who bows with the others
  float m_CharaScale = 13;

  // --- ConcertSkills.cpp: the rating, and the skills on show ---

  ConcertRules::Cards StageCards() const;
  void PreConcertSkill();
  void CheckResult();
  Step ConcertSkillStep();
  void LoadSkillCutin(std::string_view address, std::string anchor, const char* motion);
  void CreateBuffEffect(const engine::TemplatePtr& baseObj, const SpineChara& chara);

  ConcertScore m_Score;
  QuestReward m_Reward;
  std::vector<Ref<engine::SkeletonGraphic>> m_SkillCutins;
  std::vector<std::unique_ptr<BattleBaseObject>> m_Effect;
  engine::TemplatePtr r_BuffBaseObj;

  // --- ConcertCutins.cpp: cards that fill the screen, and the maestro field ---

  using Skeletons = CardCutin::Frames;

  // Holds the picture's bone above where its motion puts it.
  struct SkeletonBoneSet {
    void Update() const;

    Ref<engine::SkeletonFigure> m_Skeleton;
    Ref<engine::SkeletonBone> m_Bone;
    float m_AddY = 0;
  };

  void SetMotionGrapCard();
  void LoadMotionGrap();
  void PlayMotionGrap(int card_id);
  Step PlayMotionGrap_(std::vector<int> card_ids);
  const char* DressCutin(const HaveCard& card);  // gives the motion to play
  void LiftPicture(engine::SkeletonFigure& skeleton, float addY);
  void DropLift();
  void StopMotionGrap();
  void ReleaseMotionGrap();

  void StartMF();
  void EndMF();
  void StopMF();
  Step MFStep(bool isRising);

  std::vector<int> m_MotionGrapCardIDs;
  int m_MotionGrapSide = 0;  // from which the next small cut-in comes
  std::array<Skeletons, CardCutin::KINDS> m_MotionGrap;
  engine::Routine m_MotionGrapCoroutine, m_MFCoroutine;
  Ref<engine::SkeletonBone> m_LiftedBone;
  std::optional<UpdateFuncs::iterator> m_LiftFunc;
  Ref<engine::Node> m_MFParticle;

  // --- ConcertFinish.cpp: the audience's comments, the report and the result ---

  class Comment {
   public:
    explicit Comment(engine::Node& obj);
    void Play(const std::string& text) const;
    void End() const { m_Anim->Play("End", 0); }

   private:
    Ref<engine::Animator> m_Anim;
    Ref<engine::Label> m_Text;
  };

  int DrawCommentedMember() const;
  Step GetComment();
  std::string CriticComment() const;
  Step CommentStep();
  Step ResultStep();
  engine::StepOf<bool> FinishQuest(int scoreRank, int mission);  // false when the event is over

  std::vector<Comment> m_Comment;
  std::vector<std::string> m_CommentTexts;  // on rating, fans, a member, practice and the music
  bool m_IsCommentDismissed = false;
};

}  // namespace game
