// The sound test: every voice and effect with its line or name, the echo, and the volumes. It also opens from
// the title, before any table has been read.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/ui/Controls.h"
#include "game/debug/kit/DebugTool.h"
#include "game/debug/viewers/data/SoundLists.h"

namespace game {

class UIOCommonButton;

class DebugSound : public DebugTool {
 public:
  void Release() override;

 private:
  enum class Mode { ScenarioVoice, SystemVoice, SystemSe };
  enum class MainExec { NONE, CLOSE, LOAD, PLAY, STOP, TAB_SCENARIO_VOICE, TAB_SYSTEM_VOICE, TAB_SYSTEM_SE };
  using VoiceList = SoundLists::VoiceList;

  // --- DebugSound.cpp: the controls ---

  void SetUp() override;
  Step MainStep() override;
  void InitMain();
  void BindEcho(std::string_view name, int& value, int most);
  Step MainStepLoop();
  Step InitTab(Mode mode);
  void SelectTab();
  void AddNumber(int step);
  void SetVolume(int volume);
  int& Volume() { return m_Mode == Mode::SystemSe ? m_SeVolume : m_VoiceVolume; }
  void UpdateVolume();
  void UpdateMessage();
  void UpdateEcho();
  void SetText(std::string_view path, std::string text);

  Ref<engine::Node> m_SafeArea, m_Window, m_EchoWindowTf;
  std::vector<Ref<UIOCommonButton>> m_ModeButtons;
  Ref<engine::Slider> m_VolumeSlider;
  Ref<engine::Toggle> m_EchoOnOffToggle;

  MainExec m_MainExec = MainExec::NONE;
  Mode m_Mode = Mode::ScenarioVoice;
  int m_Index = 0;
  int m_SeVolume = 100, m_VoiceVolume = 100;
  int m_EchoDelay = 200;                                             // milliseconds
  int m_EchoDecayRatio = 10, m_EchoWetMix = 30, m_EchoDryMix = 100;  // hundredths

  // --- DebugSoundClips.cpp: the lists, and what they name ---

  Step LoadVoiceLists();
  engine::StepOf<std::optional<std::string>> LoadTable(std::string address);
  Step LoadAddressable(Lines labels, bool check);
  int MaxList() const;
  const VoiceList& Voices() const;  // of a voice tab
  bool IsThere(const VoiceList::One& voice) const;
  Step PlayStep();
  engine::StepOf<bool> PlayVoice(int voice_id);  // false when it cannot be had
  bool PlayBuiltInVoice(const std::string& address);

  // Each is made once, as soon as its tables can be had.
  std::optional<VoiceList> m_BaseVoiceList, m_ScenarioVoiceList, m_SystemVoiceList;
  std::optional<SoundLists::SystemVoiceType> m_SystemVoiceType;
  std::vector<SoundLists::SystemSe> m_SystemSeList;
  std::vector<std::string> m_LoadResVoice;
};

}  // namespace game
