/*
 * Plays a piece either as separate instrument parts, one source each, or as a single full mix when
 * m_EnableHarmonyMake is off. Load must finish before Play, Volume and the selecting and fading
 * calls have an effect. With separate parts, the selecting calls touch the sources of the parts
 * named. With the mix they note a wish for each part in m_PlayTracks, and the loudest wish sets
 * the level of the whole.
 */
#include "game/battle/HarmonyMake.h"

#include "engine/audio/SoundOutput.h"
#include "engine/base/Clock.h"
#include "game/assets/data/Address.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MNonplayerAvatar.h"
#include "game/player/BattleDeck.h"
#include "game/player/FreePracticeData.h"
#include "game/player/HaveCard.h"
#include "game/player/SupportUser.h"
#include "game/player/TemporaryData.h"
#include "game/util/Objects.h"

namespace game {

namespace {

constexpr char RIG[] = "Prefab/Battle/Sound/HarmonyMake";
constexpr int HEROINE = 0;

// By part. The files are numbered as in a score, the instruments are not.
constexpr const char* STEMS[] = {"00_Vn1", "01_Vn2", "02_Vla", "03_Vc", "04_Cb", "09_Tp",  "11_Tb",
                                 "10_Hr",  "12_Tu",  "05_Fl",  "07_Cl", "06_Ob", "08_Bsn", "13_Pf"};

// The piece that was played last stays loaded.
struct LastPiece {
  int hms_id = 0;
  std::shared_ptr<SvrAssetManager> loader;
};
LastPiece& Cache() {
  static LastPiece& piece = *new LastPiece;  // outlives the services that a loader talks to when it goes
  return piece;
}

std::shared_ptr<SvrAssetManager> LoaderOf(int hms_id) {
  // Reset empties the loader but leaves the id, so both are tested. Another piece lets go of the
  // old loader before a new one is made.
  if (!Cache().loader || Cache().hms_id != hms_id) {
    HarmonyMake::Reset();
    Cache() = {hms_id, std::make_shared<SvrAssetManager>()};
  }
  return Cache().loader;
}

Row<MCard::One> CardIn(const BattleDeck::One& slot) {
  if (slot.IsSupporter()) {
    const std::shared_ptr<SupportUser>& guest = TemporaryData::Get()->m_SelectSupportUser;
    return guest ? guest->m_CardOne : nullptr;
  }
  const std::shared_ptr<HaveCard> card = UserData::Get()->GetHaveCard_Slot(slot.m_SlotID);
  return card ? card->master : nullptr;
}

float Capped(float volume) {
  return std::min(volume, 1.f);
}

Step Fade(Ref<SoundSource> source, float from, float to, float sec) {
  // The source is tested each frame because it can vanish with its rig. Time stops at sec, so the
  // last step lands on the target: from 0 to 0.8 in 2 seconds gives 0.2 after half a second. With
  // sec at 0 the target is set at once.
  for (float time = 0; time < sec && source;) {
    time = std::min(time + clock::FrameSeconds(), sec);
    source->SetVolume(from + (to - from) * time / sec);
    co_await NextFrame();
  }
  if (source) source->SetVolume(to);
}

void StopAll(std::vector<Routine>& fades) {
  for (Routine& fade : std::exchange(fades, {})) fade.Stop();
}

}  // namespace

// --- Loading ---

std::string HarmonyMake::StemAddress(int hms_id, int part) {
  // Part 5 of piece 7 is HMS007_09_Tp. A part out of range gives an empty address, which Load
  // skips.
  return part >= 0 && part < std::ssize(STEMS) ? Format("HMS{0:000}_{1}", hms_id, STEMS[part]) : "";
}

Step HarmonyMake::LoadBattle(int hms_id, SimpleFunc endFunc) {
  Parts instruments;
  for (const BattleDeck::One& slot : UserData::Get()->GetBattleDeck()->m_CardSlot) {
    if (const Row<MCard::One> card = CardIn(slot)) instruments.push_back(card->instruments);
  }
  co_await Load(hms_id, std::move(instruments), false, RIG);
  endFunc();
}

Step HarmonyMake::LoadFreePractice(int hmsID) {
  Parts instruments;
  for (const int avatar_id : FreePracticeData::Get()->GetActiveDeck()) {
    const auto avatar = MasterData::Find(&MasterData::mNonplayerAvatar, avatar_id);
    const auto chara = avatar ? MasterData::Find(&MasterData::mChara, avatar->chara_id) : nullptr;
    if (chara) instruments.push_back(chara->instruments);
  }
  return Load(hmsID, std::move(instruments), true, RIG);
}

Step HarmonyMake::Load(int hms_id, Parts instruments, bool withHeroine, std::string rig) {
  const UserData::Config& config = UserData::Get()->config;
  Release();
  m_IsLoaded = false;
  m_EnableHarmonyMake = config.enable_harmony_make;
  m_Volume = Capped(config.bgm_volume_rate());
  Parts parts = withHeroine ? Parts{HEROINE} : Parts{};
  for (const int part : instruments) {
    // Two cards with one instrument share a part: 3, 5, 3 with the heroine gives parts 0, 3, 5.
    // When she is put in first she gets no entry in m_PlayTracks, so she has no say in the mix
    // level.
    if (std::ranges::count(parts, part) > 0) continue;
    parts.push_back(part);
    m_PlayTracks.Set(part, m_Volume);
  }

  m_HarmonyMakeObj = Util::InstantiateGameObject(rig);
  const std::shared_ptr<SvrAssetManager> loader = LoaderOf(hms_id);
  ReserveFuncGroup loads;
  const auto request = [&](std::string_view name, int part, const std::string& address) {
    const Ref<SoundSource> source = m_HarmonyMakeObj->Need<SoundSource>(name);
    if (!source || address.empty()) return;
    m_CharaAudioSource.Set(part, source);
    source->SetVolume(m_Volume);
    loads.Add(loader->ReserveLoadAudio(address, [source](const SoundClipPtr& clip) {
      // The rig may be gone by the time the clip arrives.
      if (source) source->SetClip(clip);
    }));
  };
  // With the mix, this one source plays everything and the loop below does not run.
  request("Player", HEROINE,
          m_EnableHarmonyMake ? StemAddress(hms_id, HEROINE) : Address::HarmonyMakeAll(hms_id));
  for (int index = 0; m_EnableHarmonyMake && index < std::ssize(parts); ++index)
    request(Format("Chara{0}", index + 1), parts[index], StemAddress(hms_id, parts[index]));

  while (loads.Any()) {
    loads.Check();
    co_await NextFrame();
  }
  // Set last, so that Play cannot start a piece while its clips are still loading.
  m_IsLoaded = true;
}

// The cached loader is left alone, so the next Load of the same piece can use it again; Reset is
// what releases it.
void HarmonyMake::Release() {
  m_CharaAudioSource.Clear();
  m_PlayTracks.Clear();
  Util::DestroyGameObject(m_HarmonyMakeObj);
}

void HarmonyMake::Reset() {
  if (const std::shared_ptr<SvrAssetManager> loader = std::exchange(Cache().loader, nullptr))
    loader->Release();
}

// --- Playing ---

HarmonyMake::Sources HarmonyMake::AllSources() const {
  Sources sources;
  for (const auto& [part, source] : m_CharaAudioSource) {
    if (source) sources.push_back(source);
  }
  return sources;
}

HarmonyMake::Sources HarmonyMake::SourcesOf(const Parts& partList) const {
  Sources sources;
  for (const auto& [part, source] : m_CharaAudioSource) {
    if (source && std::ranges::count(partList, part) > 0) sources.push_back(source);
  }
  return sources;
}

// Parts without a track are ignored. With 3 and 5 both at 0.8, asking 0 for 3 still returns 0.8;
// the answer falls to 0 when 5 asks for 0 too.
float HarmonyMake::Request(const Parts& partList, float volume) {
  for (const int part : partList) {
    if (float* requested = m_PlayTracks.Find(part)) *requested = volume;
  }
  float loudest = 0;
  for (const auto& [part, requested] : m_PlayTracks) loudest = std::max(loudest, requested);
  return loudest;
}

void HarmonyMake::Play(float delay) {
  if (!m_IsLoaded) return;
  // One start time for all keeps the parts in step; started one by one they could drift apart.
  const double start = sound::Now() + delay;
  for (const Ref<SoundSource>& source : AllSources()) {
    source->SetLoops(true);
    source->PlayAt(start);
  }
}

void HarmonyMake::Stop() {
  for (const Ref<SoundSource>& source : AllSources()) source->Stop();
}

float HarmonyMake::Position() const {
  const Sources sources = AllSources();
  // Play starts all sources together, so the first stands for the rest.
  return sources.empty() ? 0 : sources.front()->Position();
}

void HarmonyMake::Volume(float volume) {
  if (!m_IsLoaded) return;
  m_Volume = Capped(volume);
  for (const Ref<SoundSource>& source : AllSources()) source->SetVolume(m_Volume);
  for (const auto& [part, requested] : m_PlayTracks) *m_PlayTracks.Find(part) = m_Volume;
}

void HarmonyMake::VolumeSelect(Owner*, const Parts& partList, float volume) {
  if (!m_IsLoaded) return;
  // A fade still running would overwrite the new volume in the next frame.
  StopAllFadeIn();
  StopAllFadeOut();
  const float level = m_EnableHarmonyMake ? Capped(volume) : Request(partList, Capped(volume));
  for (const Ref<SoundSource>& source : m_EnableHarmonyMake ? SourcesOf(partList) : AllSources())
    source->SetVolume(level);
}

// --- Fades ---

void HarmonyMake::FadeInSelect(Owner* owner, const Parts& partList, float volume, float sec) {
  if (!m_IsLoaded) return;
  const float level = m_EnableHarmonyMake ? Capped(volume) : Request(partList, Capped(volume));
  if (!m_EnableHarmonyMake && level <= 0) return;
  for (const Ref<SoundSource>& source : m_EnableHarmonyMake ? SourcesOf(partList) : AllSources())
    m_FadeIns.push_back(owner->StartRoutine(Fade(source, 0, level, sec)));
}

void HarmonyMake::FadeOut(Owner* owner, float sec) {
  if (!m_IsLoaded) return;
  // Old wishes are cleared, so that a later FadeInSelect at 0.5 rises to 0.5 and not to a louder
  // level asked for before.
  for (const auto& [part, requested] : m_PlayTracks) *m_PlayTracks.Find(part) = 0;
  StartFadeOut(owner, AllSources(), sec);
}

void HarmonyMake::FadeOutSelect(Owner* owner, const Parts& partList, float sec) {
  if (!m_IsLoaded) return;
  if (m_EnableHarmonyMake) return StartFadeOut(owner, SourcesOf(partList), sec);
  // The mix fades when the last part lets go; until then it plays on unchanged.
  if (Request(partList, 0) <= 0) StartFadeOut(owner, AllSources(), sec);
}

void HarmonyMake::StartFadeOut(Owner* owner, const Sources& sources, float sec) {
  StopAllFadeIn();
  StopAllFadeOut();
  // A fade starts from the volume its source has now, so cutting short a fade-in causes no jump.
  for (const Ref<SoundSource>& source : sources)
    m_FadeOuts.push_back(owner->StartRoutine(Fade(source, source->Volume(), 0, sec)));
}

void HarmonyMake::StopAllFadeIn() {
  StopAll(m_FadeIns);
}

void HarmonyMake::StopAllFadeOut() {
  StopAll(m_FadeOuts);
}

}  // namespace game
