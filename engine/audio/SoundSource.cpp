/*
 * Lets scene descriptions set up and play a channel of the main mixer. Clip, volume and loop live
 * in the channel itself, while the echo is kept here and handed over whole by ApplyEcho after each
 * change.
 */
#include "engine/audio/SoundSource.h"

#include "engine/scene/Description.h"

namespace engine {

[[maybe_unused]] static const bool IN_FIELDS = RegisterFieldReader<SoundClipPtr>("a sound", LoadSound);
ENGINE_COMPONENT(SoundSource);

// One setter for each member of Echo. While the echo is off the channel still gets none, but the
// value is kept, so echoDelay may come before echo.
template <class Value, Value Echo::* FIELD>
void SoundSource::SetEchoValue(Value value) {
  m_Echo.*FIELD = value;
  ApplyEcho();
}

void SoundSource::Describe(Description& description) {
  using Source = SoundSource;
  description.Field("clip", &Source::Clip, &Source::SetClip);
  description.Field("volume", &Source::Volume, &Source::SetVolume);
  description.Field("loop", &Source::Loops, &Source::SetLoops);
  description.Field("echoDelay", &Source::EchoValue<int, &Echo::delay>,
                    &Source::SetEchoValue<int, &Echo::delay>);
  description.Field("echoDecay", &Source::EchoValue<float, &Echo::decay>,
                    &Source::SetEchoValue<float, &Echo::decay>);
  description.Field("echoWet", &Source::EchoValue<float, &Echo::wet>,
                    &Source::SetEchoValue<float, &Echo::wet>);
  description.Field("echoDry", &Source::EchoValue<float, &Echo::dry>,
                    &Source::SetEchoValue<float, &Echo::dry>);
  description.Field("echo", &Source::HasEcho, &Source::SetHasEcho);
  description.Method("Play", &Source::Play);
  description.Method("Stop", &Source::Stop);
}

void SoundSource::Play() {
  // A source that is not on ignores the call; nothing is remembered for later.
  if (IsOn()) m_Channel.Play();
}

void SoundSource::PlayAt(double time) {
  if (IsOn()) m_Channel.PlayAt(time);
}

void SoundSource::SetHasEcho(bool hasEcho) {
  m_HasEcho = hasEcho;
  ApplyEcho();
}

void SoundSource::SetEcho(const Echo& echo) {
  m_Echo = echo;
  ApplyEcho();
}

}  // namespace engine
