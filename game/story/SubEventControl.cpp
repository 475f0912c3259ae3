// Turning pages, reading by itself, skipping, and the controls for all that.
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/assets/data/MSystemVoice.h"
#include "game/frame/Root.h"
#include "game/master/MasterData.h"
#include "game/player/LocalSave.h"
#include "game/player/UserData.h"
#include "game/story/ControlSound.h"
#include "game/story/StorySubEvent.h"
#include "game/story/SubEventParts.h"
#include "game/story/cast/StoryCharacterManager.h"
#include "game/story/cast/StoryMiniCharaManager.h"
#include "game/story/data/MStoryMCTalkBackGroundConstData.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"
#include "game/story/script/ConditionData.h"
#include "game/story/stage/StoryHowToWindowManager.h"
#include "game/story/stage/StorySelectWindowManager.h"
#include "game/story/stage/StoryTalkWindowManager.h"

namespace game {
namespace {

constexpr float SKIP_FADE_TIME = 0.3f;  // seconds
constexpr float VOICE_PATIENCE = 3;     // seconds in which a voice must be heard
constexpr const char* HOURS[] = {"白天", "傍晚", "夜晚"};

// While they wait, the reader may do other things than read on.
constexpr std::string_view OPERATIONABLE_TAG[] = {"メッセージ", "音声引用", "浮動",
                                                  "ボックス",   "ヘルプ",   "チュートリアル"};
constexpr std::string_view CHOICE_TAG = "選択肢実行";

std::string VoiceAddress(std::string_view voice_id) {
  const int number = engine::ReadInt(voice_id).value_or(0);
  const auto system_voices = MasterData::Get()->mSystemVoice;
  const bool is_system = system_voices && system_voices->IsSystemVoice(number);
  return is_system ? Address::SystemVoice(number) : Address::StoryVoice(voice_id);
}

// "燈塔街・夜晚"; empty for a background without a name.
std::string PlaceName(const StorySubEvent::ConditionData& state) {
  const int id = engine::ReadInt(state.nowBG_).value_or(-1);
  if (state.nowIsMCBG_) {
    const auto stages = MasterData::Get()->mStoryMCTalkBackGroundConstData;
    const auto stage = stages ? stages->getElem(id) : nullptr;
    return stage ? stage->placeName_ : "";
  }
  const auto places = MasterData::Get()->mStoryTalkBackGroundConstData;
  const auto place = places ? places->getElem(id) : nullptr;
  if (!place || place->placeName_.empty()) return {};
  return Format("{0}・{1}", place->placeName_, HOURS[std::clamp(place->timeZone_, 0, 2)]);
}

}  // namespace

// --- The controls ---

SubEvent::Menus::Menus(SubEvent& scene) {
  const Ref<Node> area = scene.Need("FrontCanvas/safe_area");
  nextButton = area->Need<UIOCommonButton>("MiddleMiddle/NextButton");
  nextButton->SetOnClick([&scene] { scene.isPush_ = true; });

  place = area->Need("TopLeft/Place");
  placeName = place->Need<engine::Label>("BaseImage/TextMessage");
  topMenu = area->Need("TopLeft/Menu");
  topMenu->Need<UIOCommonButton>("HideButton")->SetOnClick([&scene] { scene.HideWindows(); });

  bottomMenu = area->Need("BottomRight");
  autoButton = bottomMenu->Need("Menu/AutoButton");
  autoOn = autoButton->Need("button/On");
  backLogButton = bottomMenu->Need("Menu/BackLogOpenButton");
  autoButton->Need<UIOCommonButton>("button")->SetOnClick([&scene] { scene.SetAuto(true); });
  bottomMenu->Need<UIOCommonButton>("Menu/SkipButton/button")->SetOnClick([&scene] { scene.PressSkip(); });
  backLogButton->Need<UIOCommonButton>("button")->SetOnClick([&scene] { scene.OpenBackLog(); });
}

void SubEvent::Menus::Show(bool isTop, bool isBottom, bool isOnlySkip) {
  topMenu->SetActive(isTop);
  bottomMenu->SetActive(isBottom);
  autoButton->SetActive(!isOnlySkip);
  backLogButton->SetActive(!isOnlySkip);
}

void SubEvent::Menus::ShowPlace(const std::string& name) {
  place->SetActive(topMenu->Active() && !name.empty());
  if (!name.empty()) placeName->SetText(name);
}

void SubEvent::UpdateMenus() {
  const StorySubEvent::ConditionData& state = *parent_->conditionData_;
  if (talkWindowManager_->activeFlag_) hideFlag_ = false;  // a line that came by itself has shown them again
  const bool is_reading = !hideFlag_ && (talkWindowManager_->activeFlag_ || selectWindowManager_->procFlag_);
  m_Menus->Show(is_reading && !state.concertFlag_, is_reading || state.concertFlag_, state.concertFlag_);
  m_Menus->ShowPlace(PlaceName(state));
}

void SubEvent::HideWindows() {
  if (!CheckOperationable()) return;
  hideTalkWindowFlag_ = talkWindowManager_->activeFlag_;
  hideFlag_ = true;
  talkWindowManager_->SetNonActive(true);
  if (selectWindowManager_->procFlag_) selectWindowManager_->SetNonActive();
}

bool SubEvent::CheckOperationable() const {
  if (parent_->conditionData_->concertFlag_) return true;
  if (talkWindowManager_->procFlag_ || charaManager_->procFlag_ || miniCharaManager_->GetProc()) return false;
  if (activeTagName_ == CHOICE_TAG)
    return selectWindowManager_->procNo_ == StorySelectWindowManager::WAIT_SELECT;
  return std::ranges::find(OPERATIONABLE_TAG, activeTagName_) != std::end(OPERATIONABLE_TAG);
}

// --- Reading on ---

void SubEvent::SetButtonActive(bool isActive) {
  m_Menus->nextButton->GetNode()->SetActive(isActive);
}

bool SubEvent::CheckNextButton(bool is_other_auto, float timer) {
  if (isSkipFade_ || CheckSkip()) {
    isPush_ = false;
    return false;
  }
  if (!talkWindowManager_->activeFlag_ && talkWindowManager_->userFlag_) return false;
  if (isPush_) return true;
  const bool is_auto = is_other_auto || CheckAuto() || CheckHighSpeedAuto();
  return is_auto && autoTimer_ >= timer && !Sound::Get()->IsPlayingVoice();
}

void SubEvent::UpdateAutoTimer() {
  const float time = GetTime(1, true);
  lowerTimer_ += time;
  if (lowerTimer_ < lowerTime_) return;
  const bool is_busy = IsBackLog() || IsSkipDialog() || IsDictionary() ||
                       talkWindowManager_->CheckTalkText() || Sound::Get()->IsPlayingVoice();
  autoTimer_ = is_busy ? 0 : autoTimer_ + time;
}

bool SubEvent::CheckSkip() const {
  return parent_ && parent_->conditionData_->isSkipFlag_;
}
bool SubEvent::CheckHighSpeedAuto() const {
  return parent_ && parent_->conditionData_->isHighSpeedAutoFlag_;
}
bool SubEvent::CheckAuto() const {
  return parent_ && parent_->conditionData_->isAutoFlag_;
}

void SubEvent::SetAuto(bool update_config) {
  SetAuto(!CheckAuto(), update_config);
}

void SubEvent::SetAuto(bool f, bool update_config) {
  if (CheckAuto() != f) SetAutoLiteral(f, update_config, true);
  autoTimer_ = 0;
}

void SubEvent::SetAutoLiteral(bool f, bool update_config, bool is_se) {
  if (is_se) PlayControlSe(f ? Sound::Se::OPEN : Sound::Se::CLOSE);
  parent_->conditionData_->SetAuto(f, update_config);
  m_Menus->autoOn->SetActive(f);
  autoTimer_ = 0;
}

// --- Skipping ---

void SubEvent::SetSkip(bool f, bool df) {
  parent_->conditionData_->SetSkip(f, df);
}

void SubEvent::StartSkip() {
  if (isSkipFade_) return;
  Sound::Get()->StopVoice();
  charaManager_->StopVoice();
  miniCharaManager_->StopVoice();
  parent_->conditionData_->skipStackData_.Init();
  isSkipFade_ = true;
  nowSkipFadeTimer_ = 0;
  SetSkipFade(0);
}

bool SubEvent::IsAsking() const {
  return selectWindowManager_->procFlag_ || howToWindowManager_->procFlag_ || !m_IsCurrentSubScene();
}

// The script runs on behind the dark, up to the next point that needs the reader.
void SubEvent::UpdateSkipFade() {
  if (!isSkipFade_) return;
  nowSkipFadeTimer_ = std::min(nowSkipFadeTimer_ + GetTime(1, false), SKIP_FADE_TIME);
  SetSkipFade(nowSkipFadeTimer_ / SKIP_FADE_TIME);
  if (nowSkipFadeTimer_ < SKIP_FADE_TIME) return;
  isSkipFade_ = false;
  if (parent_->conditionData_->concertFlag_ && parent_->isLoadFromConcert) {
    SetSkip(true, true);
    isFin_ = true;
    return;
  }
  // A question that has come up meanwhile would wait for its answer in the dark.
  if (IsAsking()) return HideSkipFade();
  if (m_Debug && m_Debug->debugTempFlag2_) SetSkipFade(0);
  bool& skips_choices = UserData::Get()->config.skip_select;
  skips_choices = m_Dialogs->skipsChoices->On();
  LocalSave::SaveConfig();
  Root::Get()->FadeActive(true);
  SetSkip(true, skips_choices);
}

// --- Voices ---

bool SubEvent::MessageVoicePlay(const std::string& voice_id, bool is_echo) {
  if (voice_id.empty() || CheckSkip() || CheckHighSpeedAuto()) return false;
  if (voice_id != beforeVoiceID_ && !beforeVoiceID_.empty())
    Sound::Get()->ReleaseVoice(VoiceAddress(beforeVoiceID_));
  Sound::Get()->LoadAndPlayVoice(m_SoundSvrAssetMgr, VoiceAddress(voice_id), is_echo);
  beforeVoiceID_ = voice_id;
  return true;
}

engine::Step SubEvent::MessageVoicePlay(int voice_id, bool is_echo) {
  if (!MessageVoicePlay(MessageVoiceIDForString(voice_id), is_echo)) co_return;
  for (float waited = 0; waited <= VOICE_PATIENCE && !Sound::Get()->IsPlayingVoice(0);
       waited += GetTime(1, false))
    co_await NextFrame();
}

}  // namespace game
