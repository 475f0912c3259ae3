/*
 * Starts an intro and its loop back to back on two sound sources. Play notes the wanted piece and
 * leaves the work to OnUpdate, which waits for the catalog, requests both clips and schedules them
 * once neither is still on its way. Stop empties both sources and drops the clips, so that the
 * next Play starts from nothing.
 */
#include "game/showroom/Jukebox.h"

#include "engine/audio/SoundOutput.h"
#include "engine/scene/Scenes.h"

namespace game {

using assets::AssetStatus;

ENGINE_COMPONENT(Jukebox);

Ref<Jukebox> Jukebox::Current() {
  const std::vector<Ref<Jukebox>> all = scenes::All<Jukebox>();
  return all.empty() ? nullptr : all.front();
}

void Jukebox::OnCreated() {
  m_Intro = GetNode()->Add<SoundSource>();
  m_Loop = GetNode()->Add<SoundSource>();
  m_Loop->SetLoops(true);
  SetVolume(m_Volume);
}

void Jukebox::SetVolume(float volume) {
  m_Volume = volume;
  if (m_Intro) m_Intro->SetVolume(volume);
  if (m_Loop) m_Loop->SetVolume(volume);
}

void Jukebox::Play(std::string piece) {
  if (m_Piece == piece) return;
  Stop();
  m_Piece = std::move(piece);
  m_Waiting = true;
}

void Jukebox::Stop() {
  if (m_Intro) m_Intro->SetClip(nullptr);
  if (m_Loop) m_Loop->SetClip(nullptr);
  m_IntroClip.Release();
  m_LoopClip.Release();
  m_Piece.clear();
  m_Waiting = false;
}

void Jukebox::OnUpdate() {
  if (!m_Waiting || !assets::HasCatalog()) return;
  if (m_IntroClip.Status() == AssetStatus::NONE || m_IntroClip.Status() == AssetStatus::RELEASED) {
    m_IntroClip = assets::Load<SoundClip>(m_Piece);
    m_LoopClip = assets::Load<SoundClip>(m_Piece + "-loop");
  }
  if (m_IntroClip.Status() == AssetStatus::REQUESTED || m_LoopClip.Status() == AssetStatus::REQUESTED) return;
  m_Waiting = false;
  // Without both clips nothing plays, and as m_Waiting is already false the load is not tried
  // again each frame.
  if (!m_IntroClip.Get() || !m_LoopClip.Get()) return;
  // Both starts lie on the audio clock, so the seam doesn't depend on frames: at 100 s with an
  // intro of 12 s, the intro starts at 100.05 and the loop at 112.05.
  const double start = sound::Now() + 0.05;
  m_LoopStart = start + m_IntroClip.Get()->Seconds();
  m_Intro->SetClip(m_IntroClip.Get());
  m_Intro->PlayAt(start);
  m_Loop->SetClip(m_LoopClip.Get());
  m_Loop->PlayAt(m_LoopStart);
}

bool Jukebox::IsInLoop() const {
  return m_Loop && m_Loop->Clip() && sound::Now() >= m_LoopStart;
}

float Jukebox::Position() const {
  const Ref<SoundSource>& source = IsInLoop() ? m_Loop : m_Intro;
  if (!source || !source->Clip()) return 0;
  return source->Position() / static_cast<float>(source->Clip()->Seconds());
}

}  // namespace game
