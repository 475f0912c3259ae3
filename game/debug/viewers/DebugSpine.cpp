/*
 * Drives the figure viewer: choosing a figure, motion, face and ground, and keeping the labels in
 * step. MainStep loads the tables, binds the buttons and lets ServeCommands run MainStepLoop,
 * which handles one command and then refreshes the labels. The selected and the loaded figure have
 * separate indices, so one can browse without loading; the same holds for the selected and the
 * playing motion. With auto load on, moving the selection also loads the figure or plays the
 * motion.
 */
#include "game/debug/viewers/DebugSpine.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/assets/data/Address.h"
#include "game/debug/kit/Stepper.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/frame/WebPages.h"
#include "game/player/Tables.h"

namespace game {

ENGINE_COMPONENT(DebugSpine);

void DebugSpine::SetUp() {
  DebugTool::SetUp();
  m_Controls = m_Canvas->Need("RectMask");
  m_BgCamera = Need<Camera>("Camera/BgCamera");
  m_SpineCamera = Need<Camera>("Camera/SpineCamera");
  m_UICamera = Need<Camera>("Camera/UICamera");
  m_SpineCamera->SetView(Util::ScreenViewPort());
  // Built here and not with the object, as it needs a node of the screen that can be looked up
  // once set-up runs.
  m_SeparateBg.emplace(Need("SeparateBg"));
}

void DebugSpine::Release() {
  // MainStep turned multi-touch on for scaling with two fingers, so it has to be turned off again
  // on leaving.
  Util::SetMultiTouch(false);
  ReleaseSpine();
  DebugTool::Release();
}

Step DebugSpine::MainStep() {
  Util::SetMultiTouch(true);
  // Must finish before InitMain, which reads the stages from the master data and names the first
  // figure of m_SpineList.
  co_await InitLoad();
  InitMain();
  co_await ServeCommands(m_MainExec, [this] { return MainStepLoop(); }, BackKey::IGNORED, MainExec::BACK);
}

Step DebugSpine::InitLoad() {
  co_await LoadFigureTables();
  const MasterData& tables = *MasterData::Get();
  m_SpineList = MiniCharaSet::ListAll(OrEmpty(tables.mMiniCharaListMain), OrEmpty(tables.mMiniCharaNumber),
                                      OrEmpty(tables.mMiniCharaList), OrEmpty(tables.mLiveMobSD));
  co_await SpineControl::InitLoad();
}

void DebugSpine::InitMain() {
  using enum MainExec;
  // Pairs the path of a button with its command. A new command needs a row here or in STEPS, and a
  // case in MainStepLoop.
  static constexpr std::pair<const char*, MainExec> BUTTONS[] = {{"BackButton", BACK},
                                                                 {"ResetButton", RESET},
                                                                 {"LayerButton", LAYER_ORDER},
                                                                 {"PauseButton", PAUSE},
                                                                 {"LoadButton", LOAD},
                                                                 {"AutoLoadButton", AUTO_LOAD},
                                                                 {"PlayButton", PLAY},
                                                                 {"LoopButton", LOOP},
                                                                 {"MouthButton", MOUTH},
                                                                 {"EyeButton", EYE},
                                                                 {"BackGroundButton", BACKGROUND}};
  static constexpr std::pair<const char*, MainExec> STEPS[] = {{"Spine/PrevButton", SPINE_PREV},
                                                               {"Spine/Prev10Button", SPINE_PREV_10},
                                                               {"Spine/NextButton", SPINE_NEXT},
                                                               {"Spine/Next10Button", SPINE_NEXT_10},
                                                               {"Animation/PrevButton", ANIM_PREV},
                                                               {"Animation/NextButton", ANIM_NEXT},
                                                               {"Face/PrevButton", FACE_PREV},
                                                               {"Face/NextButton", FACE_NEXT},
                                                               {"BackGround/PrevButton", BACK_PREV},
                                                               {"BackGround/NextButton", BACK_NEXT},
                                                               {"BackNumber/Plus", PLUS},
                                                               {"BackNumber/Plus10", PLUS10},
                                                               {"BackNumber/Minus", MINUS},
                                                               {"BackNumber/Minus10", MINUS10}};
  for (const auto& [path, exec] : BUTTONS) BindButton(m_Controls, path, m_MainExec, exec);
  for (const auto& [path, exec] : STEPS) BindStep(m_Controls, path, m_MainExec, exec);
  m_Stages = StageList::OfMasterData();
  // A step of 0 keeps the first stage but writes its caption and shows it.
  MoveStage(0);
  UpdateLabels();
}

// --- Commands ---

Step DebugSpine::MainStepLoop() {
  switch (m_MainExec) {
    case MainExec::RESET:
      ResetPosition();
      break;
    case MainExec::LAYER_ORDER:
      // Mirrors the figure's depth about that of the controls, so it changes between behind and in
      // front without a flag. With the controls at 10, a figure at 8 goes to 12, and the next
      // press brings it back to 8.
      m_SpineCamera->SetDepth(2 * m_UICamera->Depth() - m_SpineCamera->Depth());
      break;
    case MainExec::LOAD:
      co_await LoadSpine();
      break;
    case MainExec::AUTO_LOAD:
      co_await ToggleAutoLoad();
      break;
    case MainExec::PLAY:
      Play();
      break;
    case MainExec::LOOP:
      m_AnimationLoop = !m_AnimationLoop;
      break;
    case MainExec::MOUTH:
      m_MouthAnimation = !m_MouthAnimation;
      // The flag changes even when SelectedFigure gives none; the figure is then simply left out.
      if (VeldSpine* figure = SelectedFigure()) figure->SetMouthAnim(m_MouthAnimation);
      break;
    case MainExec::EYE:
      m_EyeAnimation = !m_EyeAnimation;
      if (VeldSpine* figure = SelectedFigure()) figure->SetEyeAnim(m_EyeAnimation, false);
      // Written here because UpdateLabels leaves this label out.
      SetSwitchText("EyeButton", "目パチ", m_EyeAnimation);
      break;
    case MainExec::PAUSE:
      // Leaves before the flag changes, so without a control the button cannot say "paused" while
      // nothing is held.
      if (!m_SpineCtrl) break;
      m_AnimationPause = !m_AnimationPause;
      SpineSpeed();
      break;
    case MainExec::SPINE_PREV:
      co_await MoveSpine(-1);
      break;
    case MainExec::SPINE_PREV_10:
      co_await MoveSpine(-10);
      break;
    case MainExec::SPINE_NEXT:
      co_await MoveSpine(1);
      break;
    case MainExec::SPINE_NEXT_10:
      co_await MoveSpine(10);
      break;
    case MainExec::ANIM_PREV:
      MoveAnimation(-1);
      break;
    case MainExec::ANIM_NEXT:
      MoveAnimation(1);
      break;
    case MainExec::FACE_PREV:
      MoveFace(-1);
      break;
    case MainExec::FACE_NEXT:
      MoveFace(1);
      break;
    case MainExec::BACK_PREV:
    // With just two colours, both arrows come to the same switch.
    case MainExec::BACK_NEXT:
      SwitchBackdrop();
      break;
    case MainExec::PLUS:
      MoveStage(1);
      break;
    case MainExec::PLUS10:
      MoveStage(10);
      break;
    case MainExec::MINUS:
      MoveStage(-1);
      break;
    case MainExec::MINUS10:
      MoveStage(-10);
      break;
    case MainExec::BACKGROUND:
      SwitchBackGround();
      break;
    default:
      break;
  }
  // Runs after every command, so the handlers need not refresh the labels that UpdateLabels
  // covers.
  UpdateLabels();
}

// Turning it on catches up with the selection: the figure is loaded if it is not the current one,
// otherwise the selected motion is played. Turning it off leaves everything as it is.
Step DebugSpine::ToggleAutoLoad() {
  m_AutoLoad = !m_AutoLoad;
  m_Controls->Need("AutoLoadButton/CheckBox/Check")->SetActive(m_AutoLoad);
  if (!m_AutoLoad) co_return;
  // The loaded index starts at -1, so before the first load this goes to LoadSpine.
  if (m_SpineIndex == m_LoadSpineIndex) {
    Play();
  } else {
    co_await LoadSpine();
  }
}

Step DebugSpine::MoveSpine(int step) {
  m_SpineIndex = WrappedIndex(m_SpineIndex, step, m_SpineList.size());
  // Written before the load, so the new name is already visible while the load is awaited.
  UpdateSpineName();
  if (m_AutoLoad) co_await LoadSpine();
}

void DebugSpine::MoveAnimation(int step) {
  // There are no motions until a figure has been loaded, and an index into an empty list would
  // have no valid value.
  if (m_SpineAnimationNames.empty()) return;
  m_AnimationIndex = WrappedIndex(m_AnimationIndex, step, m_SpineAnimationNames.size());
  if (m_AutoLoad) Play();
}

void DebugSpine::MoveFace(int step) {
  m_FaceIndex = WrappedIndex(m_FaceIndex, step, std::size(FACES));
  // The index moves even without a control, so the label can show a face that no figure wears yet.
  if (m_SpineCtrl) m_SpineCtrl->m_Spine->SetFace(FACES[m_FaceIndex]);
}

void DebugSpine::MoveStage(int step) {
  if (m_Stages.IsEmpty()) return;
  m_Stages.Move(step);
  SetText("BackNumber/Text", m_Stages.Caption());
  // This method cannot wait, so loads reserved through m_Reserve may still be running when it
  // returns.
  m_Stages.Show(*m_SeparateBg, OwnLoader(), m_Reserve);
}

// Picks the colour of the plain ground, white or black. Whether that ground or the stage is seen
// is up to SwitchBackGround.
void DebugSpine::SwitchBackdrop() {
  m_IsWhite = !m_IsWhite;
  Need<Image>("BgCanvas/Bg")->SetColor(m_IsWhite ? Color{1, 1, 1, 1} : Color{0, 0, 0, 1});
}

// Changes between the plain ground and the stage. The ground's camera and its colour controls go
// on and off together, as the colour matters only while the plain ground is shown. UpdateLabels
// does not cover the button's text, so it is set here.
void DebugSpine::SwitchBackGround() {
  m_BackGroundBW = !m_BackGroundBW;
  m_BgCamera->SetEnabled(m_BackGroundBW);
  m_Controls->Need("BackGround")->SetActive(m_BackGroundBW);
  SetText("BackGroundButton/Text", m_BackGroundBW ? "背景:白黒" : "背景:画像");
}

// --- Labels ---

void DebugSpine::SetText(std::string_view path, std::string text) {
  m_Controls->Need<Label>(path)->SetText(std::move(text));
}

// Expects a child named Text under the button: "EyeButton" with true gives "目パチ:ON" at
// "EyeButton/Text".
void DebugSpine::SetSwitchText(std::string_view button, std::string_view name, bool isOn) {
  SetText(Format("{0}/Text", button), Format("{0}:{1}", name, isOn ? "ON" : "OFF"));
}

void DebugSpine::UpdateLabels() {
  UpdateSpineName();
  UpdateAnimationName();
  UpdateScale();
  // Indices start at 0 but are shown from 1, so the first of the ten faces reads 01/10.
  SetText("Face/Name", Format("{0:00}/{1:00} : {2}", m_FaceIndex + 1, std::size(FACES), FACES[m_FaceIndex]));
  // Unlike the other labels this counts from 0: black is 00 and white is 01.
  SetText("BackGround/Name", m_IsWhite ? "01/01 : BackGround_White" : "00/01 : BackGround_Black");
  // Names what the next press will do, while the switches below name their present state.
  SetText("PauseButton/Text", m_AnimationPause ? "再開" : "一時停止");
  SetSwitchText("LoopButton", "ループ", m_AnimationLoop);
  SetSwitchText("MouthButton", "口パク", m_MouthAnimation);
}

void DebugSpine::UpdateSpineName() {
  constexpr int COSTUMES = 10000;
  // An empty list leaves the label untouched and keeps the index below from reading past the end.
  if (m_SpineList.empty()) return;
  const MiniCharaSet& one = m_SpineList[m_SpineIndex];
  const std::string file =
      one.m_Type == Type::MiniChara ? Format("[{0:0000000}]", one.m_Chara * COSTUMES + one.m_Costume) : "";
  const std::string text =
      Format("{0:000}/{1:000} : {2}{3}", m_SpineIndex + 1, m_SpineList.size(), file, one.m_Name);
  // Red marks the loaded figure. The loaded index is -1 at first, so nothing is red until a load.
  SetText("Spine/Name", m_SpineIndex == m_LoadSpineIndex ? InRed(text) : text);
}

void DebugSpine::UpdateAnimationName() {
  // Shows a placeholder, "Spine motion name", while there is no list to index.
  if (m_SpineAnimationNames.empty()) return SetText("Animation/Name", "Spineアニメーション名");
  const std::string text = Format("{0:00}/{1:00} : {2}", m_AnimationIndex + 1, m_SpineAnimationNames.size(),
                                  m_SpineAnimationNames[m_AnimationIndex]);
  // Red marks the motion last played, which can differ from the selected one when auto load is
  // off.
  SetText("Animation/Name", m_AnimationIndex == m_PlayAnimationIndex ? InRed(text) : text);
}

void DebugSpine::UpdateScale() {
  // Two decimals, so a scale of 1 reads x1.00.
  SetText("Scale/Text", Format("x{0:F2}", m_SpineScale));
}

}  // namespace game
