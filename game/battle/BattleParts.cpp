/*
 * Connects the battle to its node tree. Describe registers the templates and the cutin material
 * under the names by which they are filled in; SetUp looks up cameras, layers, gauges, cards and
 * buttons by path and keeps references, so that the other methods needn't search again. Button
 * presses are wired here too: some write a value into a member such as m_Phase1Exec, which
 * OrderLoop picks up, while card taps and the auto and speed buttons run their callbacks directly.
 * The paths must match the node names exactly.
 */
#include "game/battle/Battle.h"

namespace game {

ENGINE_COMPONENT(Battle);

void Battle::Describe(Description& description) {
  // Pointers to members let one loop register fields of the same type; a further field of type
  // Template needs only a row here.
  static constexpr std::pair<const char*, Template Battle::*> TEMPLATES[] = {
      {"text", &Battle::r_TextBaseObj},
      {"skillFactorText", &Battle::r_SkillFactorTextBaseObj},
      {"bossBalloon", &Battle::r_BossBalloonBaseObj},
      {"number", &Battle::r_NumberBaseObj},
      {"hpBar", &Battle::r_HpBarBase},
      {"selectStyleField", &Battle::r_SelectStyleFieldBase},
      {"spotLight", &Battle::r_SpotLightBase},
      {"startTurn", &Battle::r_StartTurnObj},
      {"excite", &Battle::r_ExciteEmoObj},
      {"fanTicket", &Battle::r_MoveGetFanBaseObj},
      {"feverClear", &Battle::r_FeverClearObj},
      {"melodyBonus", &Battle::r_MelodyBonusObj},
      {"rhythmBonus", &Battle::r_RhythmBonusObj},
      {"harmonyBonus", &Battle::r_HarmonyBonusObj},
      {"soloBonus", &Battle::r_SoloBonusObj},
      {"styleBonusCutin", &Battle::r_StyleBonusCutinObj},
      {"melodyEffect", &Battle::r_MelodyEffectObj},
      {"rhythmEffect", &Battle::r_RhythmEffectObj},
      {"harmonyEffect", &Battle::r_HarmonyEffectObj},
      {"buff", &Battle::r_BuffBaseObj},
      {"buffMelody", &Battle::r_BuffMelodyBaseObj},
      {"buffRhythm", &Battle::r_BuffRhythmBaseObj},
      {"buffHarmony", &Battle::r_BuffHarmonyBaseObj},
      {"attack", &Battle::r_AttackBaseObj},
      {"attackAttr", &Battle::r_AttackAttrBaseObj},
      {"finale", &Battle::r_FinaleObj},
      {"linkSkillSpine", &Battle::r_LinkSkillSpineBaseObj},
      {"questFailed", &Battle::r_QuestFailedBaseObj},
      {"questSuccess", &Battle::r_QuestSuccessBaseObj},
      {"questSuccessMax", &Battle::r_QuestSuccessMaxBaseObj},
  };
  for (const auto& [name, field] : TEMPLATES) description.Field(name, field);
  // Registered apart from the table, whose rows take members of type Template only; r_AttrBuffObj,
  // for one, is a list.
  description.Field("attrBuffs", &Battle::r_AttrBuffObj);
  description.Field("finaleAttacks", &Battle::r_FinaleAttackBaseObj);
  description.Field("fullFinaleAttacks", &Battle::r_SpFinaleAttackBaseObj);
  description.Field("linkSkillLists", &Battle::r_LinkSkillListBaseObj);
  description.Field("styleBonusCutinMaterial", &Battle::r_StyleBonusCutinMaterial);
}

// What is hidden or transparent at first, the template says.
void Battle::SetUp() {
  RaiseCameras();
  BindStage();
  BindGauges();
  BindCommandOrder();
  BindFinale();
}

void Battle::BindStage() {
  m_3DCamera = Need<Camera>("Camera/3DCamera");
  m_UICamera = Need<Camera>("Camera/UICamera");
  m_FrontCamera = Need<Camera>("Camera/FrontCamera");
  // Blur sits on the same node as m_FrontCamera; the two members are two components of it.
  m_FrontCameraBlur = Need<Blur>("Camera/FrontCamera");
  m_EffectBgCamera = Need<Camera>("Camera/EffectBgCamera");
  m_Effect3DCamera = Need<Camera>("Camera/Effect3DCamera");
  m_PerspectiveEffectCamera = Need<Camera>("Camera/PerspectiveEffectCamera");
  m_PerspectiveEffectCamera2 = Need<Camera>("Camera/PerspectiveEffectCamera2");
  m_SeparateBg.emplace(Need("SeparateBg"));
  m_CoverCanvas = Need<Canvas>("CoverCanvas");
  m_CharaLayer = Need("Chara");
  m_MobLayer = Need("Mob");
  m_Effect3DLayer = Need("Effect3D");
  m_UIEffectLayer = Need("UIEffect");
  m_StyleCutinLayer = Need("UIEffect/StyleCutin");

  m_UICanvasRect = Need("UICanvas");
  m_UICanvasGroup = Need<CanvasGroup>("UICanvas/All");
  m_HpRect = Need("UICanvas/All/Hp");
  m_HpCanvasGroup = Need<CanvasGroup>("UICanvas/All/Hp");
  m_BalloonRect = Need("UICanvas/All/Balloon");
  m_SkillFactorRect = Need("UICanvas/All/SkillFactor");
  // A press sets m_CutinSkip to true. The button's node is kept, not the button itself.
  m_CutinSkipButton = BindButton(GetNode(), "UICanvas/All/CutinSkipButton", m_CutinSkip, true)->GetNode();

  m_FrontCanvasRect = Need("FrontCanvas");
  m_FrontCanvasGroup = Need<CanvasGroup>("FrontCanvas");
  m_DamageRect = Need("FrontCanvas/Damage");
  m_DropRect = Need("FrontCanvas/Drop");
  m_StepEffectRect = Need("FrontCanvas/StepEffect");
  m_DebugObj = Need("FrontCanvas/Debug");
  m_DebugAttractObj = Need("FrontCanvas/Debug/Attract");
}

void Battle::BindGauges() {
  // The paths below are relative to SafeArea; moving that node means changing this path and the
  // one in BindCommandOrder.
  const Ref<Node> safe = Need("UICanvas/All/SafeArea");
  m_ParameterCanvasGroup = safe->Need<CanvasGroup>("Parameter");
  m_RotationRoadRect = safe->Need("Parameter/Mask/Road");
  m_RotationBusRect = safe->Need("Parameter/Mask/Bus");
  m_GetFanGauge1 = safe->Need<Image>("Parameter/Frame/FanGauge1");
  m_GetFanGauge3 = safe->Need<Image>("Parameter/Frame/FanGauge3");

  m_FanCanvasGroup = safe->Need<CanvasGroup>("Fan");
  m_FanAnim = safe->Need<Animator>("Fan");
  m_GetFanRateText = safe->Need<Label>("Fan/Frame/FanRateText");
  m_GetFanRateMaxText = safe->Need<Label>("Fan/Frame/FanRateMaxText");

  m_FinaleObj = safe->Need("FinaleObj");
  const Ref<Node> finale = m_FinaleObj->Need("MFGauge");
  m_MFCanvasGroup = finale->Get<CanvasGroup>();
  // The spelling Fianle, here and in the next line, has to agree with the node names; changed only
  // here, the lookup would no longer find them.
  m_MFFinaleImageCtrl = finale->Need<ImageControl>("Fianle");
  m_MFSPFinaleImageCtrl = finale->Need<ImageControl>("SPFianle");
  m_MFText = finale->Need<Label>("Text");
  m_MFGaugeImage = finale->Need<Image>("Gauge");
  m_MFPreGaugeImage = finale->Need<Image>("Prediction");
  m_MFAddImage = finale->Need<Image>("Add");
  m_MFConfirmAnim = finale->Need<Animator>("Confirm");

  m_CommandFeverGaugeObj = safe->Need("CommandOrder/FeverGauge");
  const Ref<Node> fever = m_CommandFeverGaugeObj->Need("GaugeFrame");
  m_CommandFeverGaugeRect = fever->Need("Gauge");
  m_CommandFeverMAXGaugeRect = fever->Need("MaxGauge");
  m_CommandFeverTargetRect = fever->Need("Target");
  m_CommandFeverClearSpine = fever->Need<SkeletonGraphic>("Target/Clear/Spine");
  // Read at binding, while the gauge still has the width its template gives it.
  m_CommandFeverGaugeDefaultWidth = m_CommandFeverGaugeRect->Width();
  m_DebugFeverObj = m_CommandFeverGaugeObj->Need("Debug");
}

void Battle::BindCommandOrder() {
  const Ref<Node> order = m_UIPhase1Obj = Need("UICanvas/All/SafeArea/CommandOrder");
  m_CommandOrderAnim = order->Get<Animator>();
  m_CommandOrderCanvasGroup = order->Get<CanvasGroup>();
  m_CommandOrderCoverAnim = Need<Animator>("CoverCanvas/Cover");
  m_CommandOrderCoverCanvasGroup = Need<CanvasGroup>("CoverCanvas/Cover");
  m_CommandOrderCoverImg = Need<Image>("CoverCanvas/Cover");
  m_SpotLightBaseRect = Need("CoverCanvas/SpotLightBase");
  m_CommandUICanvasGroup = Need<CanvasGroup>("FrontCanvas/CommandUI");
  m_CommandUIDoubleTripleSpine = Need<SkeletonGraphic>("FrontCanvas/CommandUI/DoubleTriple");
  m_TurnNumberImgCtrl = order->Need<ImageControl>("TurnNumber/TurnNum");
  m_CommandOrderSelectMemberText = order->Need<Label>("UnderFrame/Select/Text");
  // Two labels, so at most two bonuses can be shown at once; ShowBonusLabels indexes this list
  // with at().
  m_CommandRoleSkillPlan = {order->Need("RoleSkillPlan/RollSkill_1"),
                            order->Need("RoleSkillPlan/RollSkill_2")};
  m_NextStyleObj = order->Need("NextStyle");
  m_NavigationCardAreaObj = order->Need("NavigationCardArea");
  m_NavigationAttrAreaObj = order->Need("NavigationAttrArea");

  for (int position = 0; position < HAND; ++position) {
    const auto showDetail = [this, position] {
      // The member is looked up at the moment of the tap, as the card in this position changes
      // during the battle. What is stored is the member's index, not the hand position, and
      // ServeOrderRequest passes it on to CardDetailStep.
      m_DetailCardIndex = m_SkillCardList[position].m_Command.m_CharaIndex;
      m_Phase1Exec = Phase1Exec::CARD_DETAIL;
    };
    // Nodes are numbered from 1, so position 0 belongs to SkillCard1. position is captured by
    // value, because the callbacks outlive the loop. emplace_back adds to the list, so a second
    // SetUp would double the hand.
    m_SkillCardList.emplace_back(
        *order->Need(Format("SkillCard{0}", position + 1)), [this, position] { OnTapCard(position); },
        showDetail);
  }
  // Order slots and previews share the number SLOTS. m_NextStyleObj has to be bound by now, as the
  // previews are looked up below it.
  for (int number = 1; number <= StyleOrder::SLOTS; ++number) {
    m_SelectSkillCard.emplace_back(*order->Need(Format("Select/SelectSkill{0}", number)));
    m_NextStyles.emplace_back(*m_NextStyleObj->Need(Format("SkillCardNext{0}", number)));
  }

  // A press only stores the request. OrderLoop serves it in its next pass and then resets
  // m_Phase1Exec to NONE; of two presses before that pass the later one stays.
  m_CommandOrderStartButton = BindButton(order, "StartButton", m_Phase1Exec, Phase1Exec::START);
  m_CommandOrderRecommendButton =
      BindButton(order, "UnderFrame/RecommendButton", m_Phase1Exec, Phase1Exec::RECOMMEND);
  m_CommandOrderCardShuffleButton =
      BindButton(order, "UnderFrame/ShuffleButton", m_Phase1Exec, Phase1Exec::CARD_SHUFFLE);
  m_MenuButton = BindButton(order, "UnderFrame/MenuButton", m_Phase1Exec, Phase1Exec::MENU);

  // These two buttons act through callbacks and not through m_Phase1Exec, so they don't depend on
  // OrderLoop running and can also work while the order is being played.
  const Ref<Node> controls = order->Need("UnderFrame/AutoSkip");
  m_AutoSkipCanvasGroup = controls->Get<CanvasGroup>();
  m_AutoButtonControl = controls->Need<ImageControl>("AutoButton/Button/Normal");
  m_SkipButtonControl = controls->Need<ImageControl>("SkipButton/Button/Normal");
  m_AutoButton = controls->Need<UIOCommonButton>("AutoButton");
  m_AutoButton->SetOnClick([this] {
    PlaySe(Se::TAB);
    SetAutoButton(!m_AutoMode);
  });
  m_SkipButton = controls->Need<UIOCommonButton>("SkipButton");
  m_SkipButton->SetOnClick([this] { ToggleSpeed(); });
}

void Battle::BindFinale() {
  m_FinaleCamera2 = Need<Camera>("Camera/FinaleCamera2");
  m_FinaleCutinTf = Need("Finale");
  m_MFSkillMovie = SkillMovie(*Need("MovieCanvas/SkillMovie/Movie"));
  // The nodes from here on lie under FinaleCanvas, the menu and option dialogs included, so
  // renaming that canvas affects the menu as well as the finale.
  m_Cover2DObj = Need("FinaleCanvas/Cover2DRect");
  m_RawImageObj = Need<RawImage>("FinaleCanvas/RawImage");
  m_FinaleCoverObj = Need("FinaleCanvas/Cover");
  m_FinaleWipeAnim = Need<Animator>("FinaleCanvas/Wipe");
  m_DialogMenuObj = Need("FinaleCanvas/Dialog/Quest_menu");
  m_DialogOptionObj = Need("FinaleCanvas/Dialog/Option_Quest");
}

}  // namespace game
