// The sound test's lists, and playing what they name.
#include "game/assets/AssetTableSource.h"
#include "game/assets/Sound.h"
#include "game/assets/data/Address.h"
#include "game/debug/viewers/DebugSound.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/player/Tables.h"

namespace game {

// --- The lists ---

Step DebugSound::LoadVoiceLists() {
  MasterData& tables = *MasterData::Get();
  Root::Get()->SetConnectingEffect(true);
  // When opened from the title the catalog may not be there yet, and the loads below come after
  // it.
  if (!assets::HasCatalog()) co_await OwnLoader()->CheckCatalog();
  // With check false, no dialog appears when there is nothing to download.
  co_await LoadAddressable({Address::Label::StoryCsv, Address::Label::DataTable}, false);
  co_await tables.DebugLoadSoundCsv(std::make_shared<AssetTableSource>());
  Root::Get()->SetConnectingEffect(false);
  // Made before the voice table is tried, so the effects tab has its list even if a load below
  // fails.
  m_SystemSeList =
      SoundLists::CreateSystemSeList(OrEmpty(tables.mStorySeConstData), OrEmpty(tables.mStoryExchangeData));

  // On failure the optionals stay empty: the tab shows no entries, and the next opening of a voice
  // tab tries again.
  if (!m_BaseVoiceList) {
    const std::optional<std::string> texts = co_await LoadTable("story_csv_voicesn");
    if (!texts) co_return;
    m_BaseVoiceList = SoundLists::CreateBaseVoiceList(*texts, OrEmpty(tables.mStoryVoicesnData));
    m_ScenarioVoiceList = SoundLists::CreateScenarioVoiceList(*m_BaseVoiceList, OrEmpty(tables.mSystemVoice));
  }
  // Made on the first visit to the system tab. It builds on the base list, which is certain to
  // exist by this point.
  if (m_Mode == Mode::SystemVoice && !m_SystemVoiceList) {
    const std::optional<std::string> types = co_await LoadTable("csv/system_voice");
    if (!types) co_return;
    m_SystemVoiceType = SoundLists::SystemVoiceType::Create(*types);
    m_SystemVoiceList = SoundLists::CreateSystemVoiceList(*m_BaseVoiceList, OrEmpty(tables.mSystemVoice),
                                                          OrEmpty(tables.mChara));
  }
}

StepOf<std::optional<std::string>> DebugSound::LoadTable(std::string address) {
  std::optional<std::string> table;
  // The callback writes to a local of this coroutine, so the wait below must finish before it
  // returns. If the callback never runs, the result is nullopt.
  m_Reserve.Add(
      OwnLoader()->ReserveLoadBinary(address, [&table](const std::string& bytes) { table = bytes; }));
  while (m_Reserve.Any()) co_await NextFrame();
  co_return table;
}

Step DebugSound::LoadAddressable(Lines labels, bool check) {
  // The status read on the next line is that of this check, so the two must stay in this order.
  co_await OwnLoader()->CheckDownload(labels);
  if (OwnLoader()->m_RequestStatus() == ServerAssetManager::RequestStatus::UPDATE) {
    co_await DownloadAsset(labels, {}, check);
  } else if (check) {
    co_await SimpleDialogStep(DialogText("確認", "データは最新です。"));
  }
}

const SoundLists::VoiceList& DebugSound::Voices() const {
  // Static, so that the returned reference stays valid when the list has not been made.
  static const VoiceList NONE;
  const std::optional<VoiceList>& list =
      m_Mode == Mode::ScenarioVoice ? m_ScenarioVoiceList : m_SystemVoiceList;
  return list ? *list : NONE;
}

int DebugSound::MaxList() const {
  return static_cast<int>(m_Mode == Mode::SystemSe ? m_SystemSeList.size() : Voices().m_List.size());
}

bool DebugSound::IsThere(const VoiceList::One& voice) const {
  // One entry carries both flags, because the story and system lists come from the same base list.
  return m_Mode == Mode::ScenarioVoice ? voice.m_Exist : voice.m_SystemExist;
}

// --- Playing ---

Step DebugSound::PlayStep() {
  if (MaxList() == 0) co_return;
  if (m_Mode == Mode::SystemSe) {
    Sound::Get()->LoadAndPlaySe(OwnLoader(), m_SystemSeList[m_Index].Address, false);
    co_return;
  }
  // Taken before the wait, since a step button can move m_Index meanwhile. The entry marked below
  // is then the one that was tried.
  const Row<VoiceList::One> voice = Voices().m_List[m_Index];
  // A voice already marked missing is not requested again and goes straight to the cancel sound.
  if (IsThere(*voice) && co_await PlayVoice(voice->m_Id)) co_return;
  PlaySe(Se::CANCEL);
  m_Mode == Mode::ScenarioVoice ? voice->NotExist() : voice->NotSystemExist();
  UpdateMessage();
}

StepOf<bool> DebugSound::PlayVoice(int voice_id) {
  const bool isScenario = m_Mode == Mode::ScenarioVoice;
  const std::string address = isScenario ? Address::StoryVoice(voice_id) : Address::SystemVoice(voice_id);
  // m_SystemVoiceType is filled just before the system list, and PlayStep has already left if that
  // list is empty, so it can be read here.
  if (!isScenario && m_SystemVoiceType->IsBuiltIn(voice_id)) co_return PlayBuiltInVoice(address);
  // The callback does nothing because the clip is asked of the loader afterwards, where null tells
  // that the load failed.
  m_Reserve.Add(OwnLoader()->ReserveLoadAudio(address, [](const SoundClipPtr&) {}));
  while (m_Reserve.Any()) co_await NextFrame();
  if (!OwnLoader()->GetAudio(address)) co_return false;
  Sound::Get()->LoadAndPlayVoice(OwnLoader(), address, isScenario && m_EchoOnOffToggle->On());
  co_return true;
}

bool DebugSound::PlayBuiltInVoice(const std::string& address) {
  // Loads an address once and notes it after success, so Release gives back exactly the voices
  // that were loaded here.
  if (std::ranges::count(m_LoadResVoice, address) == 0) {
    if (!Sound::Get()->LoadVoiceRes(address)) return false;
    m_LoadResVoice.push_back(address);
  }
  Sound::Get()->PlayVoice(address);
  return true;
}

}  // namespace game
