// A battle: the active deck plays the selected node, which the server has started before.
//
//   const Ref<Battle> battle = CreateSubScene<Battle>();
//   co_await battle->Drive();          // ends behind the loading cover
//   ... battle->m_Result, m_EndStatus, m_Status ...
//   ReleaseSubScene(battle);
//
// Three turns, in each of which the player orders three cards; then perhaps the finale; then the report and
// the result. The numbers and their rules are BattleState's. A battle second passes three times as fast when
// the player wishes.
//
// One class over many topics, with a source file for each, as the headings say.
#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/ui/Canvas.h"
#include "game/assets/data/MSystemVoice.h"
#include "game/battle/AnimationTimerObj.h"
#include "game/battle/HarmonyMake.h"
#include "game/battle/OrderCards.h"
#include "game/battle/rules/BattleState.h"
#include "game/battle/rules/MobPositionSlot.h"
#include "game/battle/stage/AttackObject.h"
#include "game/battle/stage/Cutins.h"
#include "game/battle/stage/HpBar.h"
#include "game/battle/stage/LiveMob.h"
#include "game/battle/stage/MoveTicket.h"
#include "game/battle/stage/ParadeParticle.h"
#include "game/battle/stage/SpineUnit.h"
#include "game/frame/ScreenParts.h"
#include "game/frame/SubScene.h"
#include "game/player/QuestReward.h"
#include "game/ui/AnimationObject.h"
#include "game/ui/SeparateBg.h"
#include "game/ui/UIOCommonButton.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class BattleResult;

class Battle : public SubScene, public BattleState {
 public:
  enum class Result { CONTINUE, WIN, LOSE, RETIRE, EVENT_END };
  enum class EndStatus { NORMAL, RETRY };

  int m_Status = 0;  // above 0: the Common::Status to which the player wants to go
  Result m_Result = Result::CONTINUE;
  EndStatus m_EndStatus = EndStatus::NORMAL;

  int m_Phase = 0;           // 1 the turns, 2 the finale
  bool m_StartTurn = false;  // the hand takes taps
  HarmonyMake m_HarmonyMake;
  std::vector<OrderSkillCard> m_SkillCardList;  // the hand

  static void Describe(engine::Description& description);
  Step Drive() override;
  void Release() override;
  void OnAfterFrame() override;
  bool IsCommonUpdateDepth() const override { return false; }
  bool IsCommonTitleActive() const override { return false; }
  bool IsCommonTitleLabelActive() const override { return false; }
  bool IsCommonHeaderActive() const override { return false; }
  bool IsCommonFooterActive() const override { return false; }

 private:
  using Node = engine::Node;
  using Vec2 = engine::Vec2;
  using Vec3 = engine::Vec3;
  using Template = engine::TemplatePtr;
  using Voice = Row<MSystemVoice::One>;
  template <class T>
  using List = std::vector<std::shared_ptr<T>>;

  // --- BattleParts.cpp: what the template holds ---

  void SetUp() override;
  void BindStage();
  void BindGauges();
  void BindCommandOrder();
  void BindFinale();

  Template r_TextBaseObj, r_SkillFactorTextBaseObj, r_BossBalloonBaseObj, r_NumberBaseObj, r_HpBarBase;
  Template r_SelectStyleFieldBase, r_SpotLightBase, r_StartTurnObj, r_ExciteEmoObj, r_MoveGetFanBaseObj,
      r_FeverClearObj;
  Template r_MelodyBonusObj, r_RhythmBonusObj, r_HarmonyBonusObj, r_SoloBonusObj, r_StyleBonusCutinObj;
  Template r_MelodyEffectObj, r_RhythmEffectObj, r_HarmonyEffectObj;
  Template r_BuffBaseObj, r_BuffMelodyBaseObj, r_BuffRhythmBaseObj, r_BuffHarmonyBaseObj;
  Template r_AttackBaseObj, r_AttackAttrBaseObj, r_FinaleObj, r_LinkSkillSpineBaseObj;
  Template r_QuestFailedBaseObj, r_QuestSuccessBaseObj, r_QuestSuccessMaxBaseObj;
  std::vector<Template> r_AttrBuffObj, r_FinaleAttackBaseObj,
      r_SpFinaleAttackBaseObj;                   // attribute 1 comes first
  std::vector<Template> r_LinkSkillListBaseObj;  // for one, two, three
  engine::MaterialPtr r_StyleBonusCutinMaterial;

  Ref<engine::Camera> m_3DCamera, m_UICamera, m_FrontCamera, m_EffectBgCamera, m_Effect3DCamera;
  Ref<engine::Camera> m_PerspectiveEffectCamera, m_PerspectiveEffectCamera2, m_FinaleCamera2;
  Ref<engine::Blur> m_FrontCameraBlur;
  std::optional<SeparateBg> m_SeparateBg;
  Ref<Node> m_CharaLayer, m_MobLayer, m_Effect3DLayer, m_UIEffectLayer, m_StyleCutinLayer;
  Ref<Node> m_UICanvasRect, m_FrontCanvasRect, m_HpRect, m_BalloonRect, m_SkillFactorRect;
  Ref<Node> m_DamageRect, m_DropRect, m_StepEffectRect, m_Cover2DObj;
  Ref<engine::Canvas> m_CoverCanvas;
  Ref<engine::CanvasGroup> m_UICanvasGroup, m_FrontCanvasGroup, m_HpCanvasGroup, m_AutoSkipCanvasGroup;
  Ref<Node> m_CutinSkipButton;

  // --- Battle.cpp: from beginning to end, and the clock ---

  void UpdateStage();
  void ReleaseStage();
  Step BossLastWord();

  float DeltaTime(bool stopTime) const;  // of this frame, in battle seconds
  Step WaitForSeconds(float sec,
                      bool stopTime = false);  // with `stopTime` it stands still while the stage does
  Step WaitForSeconds(float sec, BoolFunc func, bool stopTime = false);  // while the function gives true
  Step WaitOrSkip(float sec);
  Step WaitLoads();
  Step WaitMotion(engine::SkeletonEntryPtr entry, bool skippable = false);
  void SetSkipButton(bool isSkip);  // the speed
  void SetAutoButton(bool isAuto);
  void ToggleSpeed();
  bool m_IsSkipEnabled() const;
  void OfferCutinSkip(bool isOffered);
  Step WatchPressEscape();

  float m_SpeedScale = 1;
  bool m_StopTime = true;  // the stage stands still
  bool m_AutoMode = false;
  bool m_IsSkipButtonVisible = false;  // the back key changes the speed
  bool m_CutinSkip = false;
  bool m_IsStageUpdate = false;
  std::vector<BoolFunc> m_UpdateFuncs;  // at the end of each frame, until they give false

  // --- BattleSetUp.cpp: the place and the performers ---

  bool InitBattle();  // false without a node or a card to play
  void SetIPadScale();
  void InitBg();
  void InitPlayer();
  void InitChara();
  void InitSlot(int position);
  void LoadCutinPictures(const StageCard& chara);
  void Preload(const std::string& address);
  void ReserveTurnPictures();
  void LoadSe();
  void Place(Node& figure, Vec3 position, bool facesRight);  // upright before the camera

  static constexpr Vec3 OFF_STAGE{30, 0, 0};
  bool m_IsIPad = false;
  std::unique_ptr<SpinePlayer> m_PlayerObj;
  List<SpineChara> m_CharaObj;                                   // the same as m_Cards
  using Pictures = engine::OrderedMap<int, engine::PicturePtr>;  // by stage card
  Pictures m_BonusCutinCharaBg, m_BonusCutinChara, m_BonusCutinCharaFront;

  // --- BattleTurns.cpp ---

  Step Phase1Step();
  void InitPhase1();
  Step Phase1Start();
  Step WaitTickets();
  void AddTp(int points, bool playSe);

  // --- BattleAudience.cpp: listeners, fans and the critic ---

  void CreatePhase1MobFisrt();
  void CreatePhase1MobAtract();
  void CreatePhase1MobSkill(bool playSe);
  void CreatePhase1Mob(const MMainQuestArea::Enemy& entry, LiveMob::Mode mode);
  float AudienceSpread() const;
  Ref<Node> CreateFigure(const Template& figure, std::string name, Vec3 position);
  void AddMob(std::shared_ptr<LiveMob> mob);
  void SetAudienceIdle();
  Step WaitAppearMob();
  void UpdateMob(float deltaTime, float speed, bool updateAnim);
  void MobDamage(LiveMob& mob, int damage, bool critical, int style);
  void CreateGetFanEffect(const LiveMob& mob, int fans);
  void AddFan(int fans);

  void BossEncountCheck();
  void CreatePhase1Boss();
  Step BossArrival();
  Step BossGuide();
  Step BossWonOver();
  bool IsBossToBeTold() const { return m_BossObj && !m_BossDead; }
  Step BossBalloonStep(std::string name, std::string text);
  Step SetBandText(std::string text, float wait);

  MobPositionSlot m_MobPositionSlot;
  List<LiveMob> m_MobObj;           // the same as m_Listeners
  std::vector<HpBar> m_EnemyHpBar;  // in the same order
  List<MoveTicket> m_MoveTicketObj;
  List<CharaAttackObject> m_CharaAttack;
  Vec2 m_GetFanTargetPos{0};
  std::shared_ptr<Phase1Boss> m_BossObj;
  int m_BossLv = 1;
  bool m_BossDead = false;  // won over

  // --- BattleGauges.cpp ---

  void InitFeverGauge();
  void UpdateParameterUI();
  void UpdateFeverGauge();
  void UpdatePassMark();
  void UpdateFinaleGauge();
  void UpdateFanGauge();

  Ref<Node> m_CommandFeverGaugeObj, m_CommandFeverGaugeRect, m_CommandFeverMAXGaugeRect,
      m_CommandFeverTargetRect;
  Ref<engine::SkeletonGraphic> m_CommandFeverClearSpine;
  float m_CommandFeverGaugeDefaultWidth = 0;
  Ref<Node> m_FinaleObj, m_RotationRoadRect, m_RotationBusRect;
  Ref<engine::CanvasGroup> m_ParameterCanvasGroup, m_FanCanvasGroup, m_MFCanvasGroup;
  Ref<ImageControl> m_MFFinaleImageCtrl, m_MFSPFinaleImageCtrl;
  Ref<engine::Image> m_MFGaugeImage, m_MFPreGaugeImage, m_MFAddImage, m_GetFanGauge1, m_GetFanGauge3;
  Ref<engine::Label> m_MFText, m_GetFanRateText, m_GetFanRateMaxText;
  Ref<engine::Animator> m_MFConfirmAnim, m_FanAnim;
  // What is shown follows what is true.
  int m_GetFeverBack = 0;
  float m_MFGaugeBack = 0, m_AttractRateBack = 0, m_FanRateBack = 0;

  // --- BattleEffects.cpp: numbers, words and lights ---

  Vec2 ToCanvas(Vec3 world) const;
  Ref<Node> CreateMark(const Template& mark, Node* layer, Vec3 world);
  void CreateNumber(Vec3 world, int value, bool critical);
  void CreateText(Vec3 world, const std::string& text, const engine::Color& color);
  void CreateExciteEffect(const LiveMob& mob);
  Ref<Node> CreateEffect(const Template& effect, Vec3 position, Node* parent, float seconds = 0);
  Ref<Node> CreateEffectAt(const Template& effect, const SpineChara& chara);
  void CreateAttackEffect(const Template& effect, const SpineChara& chara, int style);
  // In front of everything, and as fast as the battle runs.
  Ref<Node> CreateOverlay(const Template& overlay, Node* layer);
  Ref<Node> CreateFittedOverlay(const Template& overlay);
  static engine::SkeletonEntryPtr PlayFromStart(engine::Skeleton& skeleton, std::string_view motion);

  List<AnimationTimerObj> m_DamageObj;
  List<ParadeParticle> m_Effect;
  bool m_HoldsOverlays = false;

  // --- BattleOrder.cpp: the hand and the order ---

  enum class Phase1Exec {
    NONE,
    MENU,
    START,
    RECOMMEND,
    CARD_SHUFFLE,
    CARD_DETAIL,
    DEBUG_CARD_SHUFFLE,
    DEBUG_MELODY,
    DEBUG_RHYTHM,
    DEBUG_HARMONY,
    DEBUG_SOLO,
    DEBUG_FAILED,
    DEBUG_SUCCESS,
    DEBUG_SUCCESS_MAX,
    DEBUG_FINALE,
    DEBUG_FINALE_CUTIN,
    DEBUG_LINK_SKILL,
  };

  Step CommandOrderStep();
  Step DealStep();
  Step OrderLoop();  // until the turn starts, or the player gives up
  Step ServeOrderRequest();
  Step StartOrder();
  void DealCard(int position);
  Step CardShuffle();
  void SetPlayerSkillButton();

  void OnTapCard(int position);
  bool SelectCommandOrderSkill(int position, bool playSe);  // true when it was added
  bool CancelCommandOrderSkill(int slot);
  void ClearOrder();
  void RecommendCommandOrder();
  void SetSelectCommandPosition();  // after each change of the slots
  std::vector<CommandSkillSet> OrderedCommands() const;
  std::vector<int> OrderedMembers() const;  // each once
  bool IsOrderFull() const { return m_CommandOrderSkillCount >= StyleOrder::SLOTS; }

  Phase1Exec m_Phase1Exec = Phase1Exec::NONE;
  std::vector<SelectSkillCard> m_SelectSkillCard;
  std::vector<NextOrderCard> m_NextStyles;
  int m_CommandOrderSkillCount = 0;
  int m_PlayerSkillCount = 1;  // exchanges that are left
  int m_DetailCardIndex = 0;

  // --- BattleOrderLooks.cpp: how an order shows ---

  Step CommandOrderApper(bool dealsIn);
  Step CommandOrderUIFadeOut();
  template <class Card>
  Step TurnUp(Card* card);
  void LoadCardFace(SkillCardFace& face, const CommandSkillSet& card, bool withSkills);
  void UpdateSelectMember();
  void StageOrder();
  void ShowBonusLabels();
  void ShowNextCards();
  void ShowCardStatus();
  void ReleaseMarksExcept(const std::vector<int>& members);
  void CreateAttrParticle(const SpineChara& chara);
  void UpdateAttrParticle();
  void PlayDoubleTriple(int count, float spotX);
  void StopDoubleTriple();

  Ref<Node> m_UIPhase1Obj, m_SpotLightBaseRect, m_NextStyleObj, m_NavigationCardAreaObj,
      m_NavigationAttrAreaObj;
  Ref<engine::Animator> m_CommandOrderAnim, m_CommandOrderCoverAnim;
  Ref<engine::CanvasGroup> m_CommandOrderCanvasGroup, m_CommandOrderCoverCanvasGroup, m_CommandUICanvasGroup;
  Ref<engine::Image> m_CommandOrderCoverImg;
  Ref<ImageControl> m_TurnNumberImgCtrl, m_AutoButtonControl, m_SkipButtonControl;
  Ref<engine::Label> m_CommandOrderSelectMemberText;
  std::array<Ref<Node>, 2> m_CommandRoleSkillPlan;
  Ref<UIOCommonButton> m_CommandOrderStartButton, m_CommandOrderRecommendButton,
      m_CommandOrderCardShuffleButton;
  Ref<UIOCommonButton> m_MenuButton, m_AutoButton, m_SkipButton;
  Ref<engine::SkeletonGraphic> m_CommandUIDoubleTripleSpine;
  engine::OrderedMap<int, SelectStyleEffect> m_SelectStyleEffects;  // by stage card
  engine::OrderedMap<int, AttrParticle> m_AttrParticles;

  // --- BattleSkills.cpp: how skills show ---

  void ActivatePassiveSkill();
  void TakeSkillGains(SkillGains gains, bool playSe);
  Step LinkSkillStep();
  Step LinkSkillEffect(LinkSkills skills);
  void SetLinkSkillMember(const Node& panel, const MLinkSkill::One& skill);
  Step ActiveSkillStep();
  void CreateSkillFactorText(int index, const std::string& text);
  void CreateSkillFactorText(const SpineChara& chara, const std::string& text);
  void CreateSkillFactorText(const std::string& text);
  void CreateSkillFactorTextAt(Vec3 world, const std::string& text);
  Step SkillFactorPlay(std::vector<std::string> texts);
  void RequestActiveSkillIcon(int skill_id, engine::RawImage* image);

  // --- BattleAttacks.cpp: an order is played ---

  struct BonusShow {
    Template cutin, effect;
    Voice voice;
    int band;  // the picture under the cards
  };
  BonusShow ShowOf(int bonus, int chara_id) const;  // of one StyleBonus

  Step SingleSkillStep();
  Step RoleSkillStep();
  Step TurnGains();
  Step PerformStep(std::vector<StyleOrder::One> styles, int reaction);  // together, as one hit
  Step CommandRoleEffect(BonusShow show, std::vector<int> members);     // then their cards, if there are any
  Step StyleBonusCutin(std::vector<int> members, int band);
  Ref<Node> CreateCutinPanel(int place);  // an empty window
  void DressCutinPanel(Node& panel, const StageCard& chara);
  void SetSpineTexture(engine::Skeleton& skeleton, std::string_view slotName, engine::PicturePtr sprite);
  static std::string_view PlayingMotion(const StageCard& chara);

  // --- BattleFinale.cpp ---

  Step Phase2Step();
  void InitPhase2();
  void Phase2SetCharaPosition();
  Step SceneChangeFadeOut();
  Step SceneChangeFadeIn();
  Step Phase2Start();
  Step Phase2CharaAttack();
  void SetCutinSkip();
  Step Phase2Cutin();
  void LoadFinaleCutin(int chara_id);
  void CreateFinaleCutin(const Template& figure);
  Step PlayFinaleCutin();
  Step FadeOutFinaleCutin();
  void SetTransparentMaterial();
  void ReleaseFinaleCutin();  // with its texture

  bool m_OnceDayCutinActive = true;
  Ref<Node> m_CutinObj, m_FinaleCutinTf, m_FinaleCoverObj;
  Ref<engine::SkeletonFigure> m_CutinSkeleton1, m_CutinSkeleton2;  // the lead-in, and the cut-in itself
  Ref<engine::RawImage> m_RawImageObj;
  Ref<engine::Animator> m_FinaleWipeAnim;
  SkillMovie m_MFSkillMovie;

  // --- BattleOutcome.cpp: the report and the result ---

  static constexpr float SUCCESS_DELAY_TIME = 0.7f, SUCCESS_MAX_DELAY_TIME = 0.35f, FAILED_DELAY_TIME = 0.65f;

  Step ResultStep();
  int JudgeOutcome();                              // gives the missions achieved
  engine::StepOf<bool> FinishQuest(int missions);  // false when the event has ended meanwhile
  void TakeFinishReply(const JSON2Object& reply);
  std::vector<int> TrustLevels() const;
  std::shared_ptr<HaveCard> MostValuableCard(const std::vector<int>& trustBefore) const;
  Step ShowOutcome(int missions);
  Step QuestEffect(Template baseObj, float delayTime);

  QuestReward m_Reward;

  // --- BattleMenu.cpp ---

  enum class MenuExec { NONE, CANCEL, SETTING, RETIRE };

  Step MenuStep(SimpleFunc RetireFunc);
  void InitMenu();
  Step OptionStep();
  void InitOption();
  Step CardDetailStep(int index);

  MenuExec m_MenuExec = MenuExec::NONE;
  bool m_IsOptionDone = false;
  Ref<Node> m_DialogMenuObj, m_DialogOptionObj;

  // --- BattleMusic.cpp: the piece and the voices ---

  Step PlayMarmonyMake();  // the instruments of the order join, the others fall silent
  Step HarmonyMakeQuiet(float volumeRate, float sec);
  float Pace() const;                            // of all motions, by the music's tempo
  void PlayAlong(SpineUnit& figure, int place);  // on the beat
  void PlayVoice(int type);                      // of the leader
  void PlayVoice(int chara_id, int type);
  void PlayVoice(const Voice& voice);

  HarmonyMake::Parts m_BackupInstList;  // that sound now

  // --- BattleGuidance.cpp: what lessons are made of ---

  // Which cards of the hand may be chosen, and what the choice must come to.
  struct CardLesson {
    int pattern_id = 0;  // of the guide's words meanwhile
    int card_count = StyleOrder::SLOTS;
    bool changeCard = false;
    int style = 0;     // that all three must have; 0 for any
    int reminder = 0;  // said when three others are chosen
    bool framed = false;
  };
  enum class Side { LEFT, RIGHT, BELOW };

  Step Say(int pattern_id);
  Step Highlight(int pattern_id, Parts parts, NaviFunc decorate = {});
  Step HighlightNextCards(int pattern_id);
  Step PointAtButton(int pattern_id, Ref<UIOCommonButton> button, bool existMask);
  void PointAt(const Node& copy, Side side);
  Step Tutorial_CardNavigation(CardLesson lesson);
  void OnGuidedTap(int position, bool changeCard);
  Step Tutorial_StartNavigation(bool existMask, int pattern_id = 0);

  std::vector<OrderSkillCard> m_GuideCards;  // copies of the hand, above the mask

  // --- BattleLessons.cpp ---

  Step Tutorial_Navigation();
  Step Tutorial_Navigation_1_1();
  Step Tutorial_Navigation_1_2();
  Step Tutorial_Navigation_1_3();
  Step Tutorial_Navigation_2_1();
  Step Tutorial_Navigation_2_2();
  Step Tutorial_Navigation_2_3();
  Step Tutorial_Navigation_3_1();
  Step Tutorial_Navigation_3_2();
  Step Tutorial_Navigation_3_3();
  Step Tutorial_Navigation_4_1();
  Step Tutorial_Navigation_5_1();
  Step Tutorial_Navigation_6_1();
  Step Tutorial_Navigation_6_2();
  Step Tutorial_Navigation_7_1();
  Step Tutorial_Navigation_101_1();
  Step Tutorial_Navigation_101_2();

  // --- BattleDebug.cpp: the testers' panel ---

  struct DebugAction {
    std::string m_Text;
    Phase1Exec m_Exec;
    int m_Number = 0;  // a character, or so many link skills
  };
  struct DebugNode {
    explicit DebugNode(Node& row);
    Ref<engine::Label> m_Text;
    Ref<UIOCommonButton> m_Button;
  };

  void InitDebug();
  void HideForPictures(bool isHidden);
  void ToggleDebugParam();
  void UpdateDebugTexts();
  void CreateEffectTest();
  Step DebugEffectStep(Phase1Exec command);
  Step DebugEffect(Phase1Exec command);
  Step DebugCommandRoleEffect(int bonus);
  Step DebugFinaleCutin();
  Step DebugLinkSkillEffect(int skillNum);

  static inline bool m_DebugParam = false;  // hidden numbers show, also in the next battle
  Ref<Node> m_DebugObj, m_DebugFeverObj, m_DebugAttractObj;
  std::vector<DebugAction> m_DebugActions;
  std::vector<DebugNode> m_DebugNodes;
  UIOScrollViewWrapper m_DebugList;
  int m_DebugNumber = 0;  // of the action that was chosen
};

// A card rises into its window.
template <class Card>
engine::Step Battle::TurnUp(Card* card) {
  constexpr float SECONDS = 0.075f;
  card->ChangeUp();
  PlaySe(Se::SELECT_STYLE);
  co_await WaitForSeconds(SECONDS);
}

}  // namespace game
