/*
 * Runs the controls of the sound test: three tabs for story voices, system voices and effects,
 * with one index into the list of the current tab. MainStep loads the first tab, silences the
 * music and then hands over to ServeCommands, which runs MainStepLoop for the commands that the
 * buttons put in m_MainExec. The step buttons, the slider and the echo controls bypass that loop
 * and act from their own callbacks. m_Mode decides which list, volume and title are in use, so it
 * has to be set before anything is refreshed. Release puts back the player's own volumes and the
 * default echo.
 */
#include "game/debug/viewers/DebugSound.h"

#include "engine/ui/Label.h"
#include "game/assets/Sound.h"
#include "game/assets/data/Address.h"
#include "game/debug/kit/Stepper.h"
#include "game/frame/ScreenParts.h"
#include "game/player/UserData.h"

namespace game {
namespace {

constexpr int LONGEST_DELAY = 5000, WHOLE = 100;
// Indexed by the value of Mode, so a new mode needs its title at the same place here.
constexpr const char* TITLES[] = {"確認劇情語音", "確認系統語音", "ＳＥ確認"};  // by mode

// The cast comes before the division, as two ints would give 0 for anything below 100: 30 becomes
// 0.3.
float Ratio(int hundredths) {
  return static_cast<float>(hundredths) / WHOLE;
}

}  // namespace

ENGINE_COMPONENT(DebugSound);

void DebugSound::SetUp() {
  DebugTool::SetUp();
  m_SafeArea = m_Canvas->Need("SafeArea");
  m_Window = m_SafeArea->Need("Window");
  m_VolumeSlider = m_Window->Need<Slider>("VolumeSlider");
  m_EchoWindowTf = m_SafeArea->Need("EchoWindow");
  m_EchoOnOffToggle = m_EchoWindowTf->Need<Toggle>("OnOffToggle");
  UpdateEcho();
}

// The slider changes Sound directly and leaves the config alone, so the config still holds the
// values to go back to.
void DebugSound::Release() {
  Sound& sound = *Sound::Get();
  const auto& config = UserData::Get()->config;
  sound.SetVolumeBgm(static_cast<float>(config.bgm_volume));
  sound.SetVolumeSe(static_cast<float>(config.se_volume));
  sound.SetVolumeVoice(static_cast<float>(config.voice_volume));
  const Echo own;  // that of the stories
  sound.SetVoiceEcho(own.delay, own.decay, own.wet, own.dry);
  sound.OffVoiceEcho();
  // The exchange empties the member before the loop runs, so a second Release would not free the
  // same voices again.
  for (const std::string& address : std::exchange(m_LoadResVoice, {})) sound.ReleaseVoice(address);
  DebugTool::Release();
}

Step DebugSound::MainStep() {
  // Working copies: the slider writes to these, not to the player's config.
  m_SeVolume = UserData::Get()->config.se_volume;
  m_VoiceVolume = UserData::Get()->config.voice_volume;
  InitMain();
  // The tab is filled before the window is shown and takes input, so its buttons do not act on a
  // list still being loaded.
  co_await InitTab(Mode::ScenarioVoice);
  Sound& sound = *Sound::Get();
  // The name has to be read before StopBgm. An empty one means that nothing was playing and
  // nothing is resumed at the end.
  const std::string music = sound.GetPlayBgm();
  sound.StopBgm();
  m_Window->Get<CanvasGroup>()->SetAlpha(1);
  m_Window->Get<CanvasGroup>()->SetTakesInput(true);

  co_await ServeCommands(m_MainExec, [this] { return MainStepLoop(); });
  sound.OffSeEcho();
  sound.OffVoiceEcho();
  if (!music.empty()) sound.PlayBgm(music);
}

void DebugSound::InitMain() {
  for (const int step : {1, 10, 100, 1000}) {
    BindStep(m_Window, Format("PlusButton{0}", step), [this, step] { AddNumber(step); });
    BindStep(m_Window, Format("MinusButton{0}", step), [this, step] { AddNumber(-step); });
  }
  BindButton(m_Window, "LoadButton", m_MainExec, MainExec::LOAD);
  BindButton(m_Window, "PlayButton", m_MainExec, MainExec::PLAY);
  BindButton(m_Window, "StopButton", m_MainExec, MainExec::STOP);
  BindButton(m_SafeArea, "BackButton", m_MainExec, MainExec::CLOSE);
  // The order must be that of Mode, because SelectTab compares the place in this list with the
  // mode's value.
  m_ModeButtons = {BindButton(m_SafeArea, "ScenarioVoiceButton", m_MainExec, MainExec::TAB_SCENARIO_VOICE),
                   BindButton(m_SafeArea, "SystemVoiceButton", m_MainExec, MainExec::TAB_SYSTEM_VOICE),
                   BindButton(m_SafeArea, "SystemSeButton", m_MainExec, MainExec::TAB_SYSTEM_SE)};
  m_VolumeSlider->SetOnChange([this](float value) { SetVolume(static_cast<int>(value)); });
  m_EchoOnOffToggle->SetOnChange([this](bool) { UpdateEcho(); });
  BindEcho("Delay", m_EchoDelay, LONGEST_DELAY);
  BindEcho("DecayRatio", m_EchoDecayRatio, WHOLE);
  BindEcho("WetMix", m_EchoWetMix, WHOLE);
  BindEcho("DryMix", m_EchoDryMix, WHOLE);
}

// Binds four buttons to one echo setting. The handlers keep a reference to the member itself, so
// they must not outlive this object. The result stays within 0 and the limit: a delay of 4995 plus
// 10 becomes 5000.
void DebugSound::BindEcho(std::string_view name, int& value, int most) {
  for (const int step : {-1, -10, 1, 10}) {
    // The sign picks the word and abs drops it from the number: Delay with -10 gives
    // "Delay/Minus10Button".
    const std::string path = Format("{0}/{1}{2}Button", name, step < 0 ? "Minus" : "Plus", std::abs(step));
    m_EchoWindowTf->Need<UIOCommonButton>(path)->SetOnClick([this, &value, most, step] {
      value = std::clamp(value + step, 0, most);
      UpdateEcho();
    });
  }
}

Step DebugSound::MainStepLoop() {
  switch (m_MainExec) {
    case MainExec::LOAD:
      // Effects have no label to download here, and InitTab hides the button on their tab.
      if (m_Mode == Mode::SystemSe) break;
      co_await LoadAddressable(
          {m_Mode == Mode::ScenarioVoice ? Address::Label::Voice : Address::Label::SystemVoice}, true);
      break;
    case MainExec::PLAY:
      co_await PlayStep();
      break;
    case MainExec::STOP:
      Sound::Get()->Stop();
      break;
    case MainExec::TAB_SCENARIO_VOICE:
      co_await InitTab(Mode::ScenarioVoice);
      break;
    case MainExec::TAB_SYSTEM_VOICE:
      co_await InitTab(Mode::SystemVoice);
      break;
    case MainExec::TAB_SYSTEM_SE:
      co_await InitTab(Mode::SystemSe);
      break;
    default:
      break;
  }
}

// The mode is set first, since Volume, MaxList and LoadVoiceLists read it, and the index goes back
// to 0 because the lists differ in length.
Step DebugSound::InitTab(Mode mode) {
  m_Mode = mode;
  m_Index = 0;
  SelectTab();
  const bool isVoice = mode != Mode::SystemSe;
  m_Window->Need("LoadButton")->SetActive(isVoice);
  m_EchoWindowTf->SetActive(isVoice);
  SetText("Title/Text", TITLES[static_cast<int>(mode)]);
  // The effects tab loads nothing: its list was made by LoadVoiceLists when MainStep opened the
  // story voices.
  if (isVoice) co_await LoadVoiceLists();
  m_VolumeSlider->SetValueSilently(static_cast<float>(Volume()));
  UpdateVolume();
  UpdateMessage();
}

void DebugSound::SelectTab() {
  for (int tab = 0; tab < std::ssize(m_ModeButtons); ++tab) {
    const bool isCurrent = tab == static_cast<int>(m_Mode);
    // The current tab's button takes no press, so a tab cannot be reloaded by pressing it again.
    m_ModeButtons[tab]->SetDisable(isCurrent);
    m_ModeButtons[tab]->SetInteractable(!isCurrent);
  }
}

void DebugSound::AddNumber(int step) {
  // The upper bound never falls below 0, so an empty list keeps the index at 0. With 250 entries
  // it may run from 0 to 249.
  m_Index = Util::Range(m_Index + step, 0, std::max(0, MaxList() - 1));
  UpdateMessage();
}

void DebugSound::SetVolume(int volume) {
  // Volume() returns a reference, so this writes to the effect volume or to the one that both
  // voice tabs share.
  Volume() = volume;
  if (m_Mode == Mode::SystemSe) {
    Sound::Get()->SetVolumeSe(static_cast<float>(volume));
  } else {
    Sound::Get()->SetVolumeVoice(static_cast<float>(volume));
  }
  UpdateVolume();
}

void DebugSound::UpdateVolume() {
  SetText("VolumeSlider/VolumeText", std::to_string(Volume()));
}

void DebugSound::UpdateMessage() {
  std::string number, situation, message;
  // This test must come first, as the branches below index the list without checking.
  if (MaxList() == 0) {
    message = "沒有紀錄";
  } else if (m_Mode == Mode::SystemSe) {
    number = m_SystemSeList[m_Index].Address;
    situation = m_SystemSeList[m_Index].Name;
  } else {
    const VoiceList::One& voice = *Voices().m_List[m_Index];
    number = Format("{0:00000000}", voice.m_Id);
    // Red marks a voice that is known to be missing for the current tab.
    situation = IsThere(voice) ? voice.m_Group : InRed(voice.m_Group);
    message = IsThere(voice) ? voice.m_Message : InRed(voice.m_Message);
  }
  // Counts from 1 for the reader: index 4 shows 5. With an empty list the minimum gives 0 instead
  // of 1.
  SetText("Count/CountText", std::to_string(std::min(m_Index + 1, MaxList())));
  SetText("Count/MaxText", Format("/{0}", MaxList()));
  SetText("NumberWindow/Text", number);
  SetText("Situation/Text", situation);
  SetText("TextWindow/Text", message);
}

void DebugSound::UpdateEcho() {
  if (m_EchoOnOffToggle->On()) {
    Sound::Get()->SetVoiceEcho(m_EchoDelay, Ratio(m_EchoDecayRatio), Ratio(m_EchoWetMix),
                               Ratio(m_EchoDryMix));
  } else {
    Sound::Get()->OffVoiceEcho();
  }
  // The labels are written whether the echo is on or off, so it can be adjusted before it is
  // turned on.
  m_EchoWindowTf->Need<Label>("Delay/Text")->SetText(std::to_string(m_EchoDelay));
  for (const auto& [path, value] :
       {std::pair("DecayRatio/Text", m_EchoDecayRatio), std::pair("WetMix/Text", m_EchoWetMix),
        std::pair("DryMix/Text", m_EchoDryMix)}) {
    m_EchoWindowTf->Need<Label>(path)->SetText(Format("{0}", Ratio(value)));
  }
}

void DebugSound::SetText(std::string_view path, std::string text) {
  m_Window->Need<Label>(path)->SetText(std::move(text));
}

}  // namespace game
