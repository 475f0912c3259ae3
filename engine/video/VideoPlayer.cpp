/*
 * Moves a place, counted in pictures, through a film and puts the matching picture into a texture.
 * In each frame Step opens the source in the background if needed, raises events and advances the
 * place; before drawing, ShowPicture fetches the picture. On the real clock pictures and sound
 * come from a FilmFeed, which is replaced when it is stale; on the virtual clock a PictureReader
 * reads by number. Stop returns to the closed state and raises m_Opening, which exposes late
 * answers and tells Raise that a handler stopped the film.
 */
#include "engine/video/VideoPlayer.h"

#include "engine/audio/SoundOutput.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Worker.h"
#include "engine/render/Renderer.h"
#include "engine/render/TextureContent.h"
#include "engine/scene/ActiveList.h"
#include "engine/scene/Description.h"
#include "engine/scene/Frame.h"
#include "engine/video/FilmFeed.h"

namespace engine {

struct VideoFrame {
  static inline ActiveList<VideoPlayer> shown;
  static void Step() {
    shown.ForEach([](VideoPlayer& player) { player.Step(clock::FrameSeconds()); });
  }
  // True when an update changed whether a target is opaque or what part of it is painted. The pair
  // copies the old values, so that they can be compared after ShowPicture.
  static bool Show() {
    bool hasOtherShape = false;
    shown.ForEach([&](VideoPlayer& player) {
      if (!player.m_Target) return;
      const auto& content = TextureAccess::Of(*player.m_Target);
      const std::pair shape(content.isOpaque, content.painted);
      player.ShowPicture();
      hasOtherShape = hasOtherShape || shape != std::pair(content.isOpaque, content.painted);
    });
    return hasOtherShape;
  }
};

namespace {

constexpr double SOUND_SLACK = 0.15;  // seconds between picture and sound that nobody minds
constexpr float RENEWAL_PAUSE =
    1;  // seconds: a machine too slow for the film must not do nothing but start it anew

void StepFilms() {
  VideoFrame::Step();
}
ENGINE_IN_FRAME(ADVANCE, 30, StepFilms);
[[maybe_unused]] const bool SHOWN = (renderer::CallBeforeDrawing(&VideoFrame::Show), true);

}  // namespace

ENGINE_COMPONENT(VideoPlayer);

void VideoPlayer::Describe(Description& description) {
  using Player = VideoPlayer;
  description.Field("clip", &Player::Clip, &Player::SetClip);
  description.Field("target", &Player::Target, &Player::SetTarget);
  description.Field("volume", &Player::Volume, &Player::SetVolume);
  description.Field("loop", &Player::m_Loops);
  description.Field("speed", &Player::Speed, &Player::SetSpeed);
  description.Method("Play", &Player::Play);
  description.Method("Pause", &Player::Pause);
  description.Method("Stop", &Player::Stop);
}

VideoPlayer::VideoPlayer() : m_Channel(sound::MainMixer()) {}
VideoPlayer::~VideoPlayer() = default;

// --- Source ---

bool VideoPlayer::HasSource() const {
  return m_Source == Source::FILE ? !m_File.empty() : m_Clip != nullptr;
}

FilmSource VideoPlayer::PresentSource() const {
  if (m_Source == Source::FILE) return {nullptr, m_File};
  return {m_Clip, {}};
}

// While a file is in force the clip is only remembered, and the running film goes on.
void VideoPlayer::SetClip(VideoClipPtr clip) {
  if (clip == m_Clip) return;
  if (m_Source == Source::CLIP) Stop();
  m_Clip = std::move(clip);
}

// Stops even when the path is the same, so the file is opened afresh at the next Play or Prepare.
void VideoPlayer::SetFile(std::string path) {
  Stop();
  m_File = std::move(path);
  m_Source = Source::FILE;
}

void VideoPlayer::SetTarget(TexturePtr target) {
  if (target == m_Target) return;
  m_Target = std::move(target);
  // Makes ShowPicture fill the new texture with the picture at hand, even if the film has not
  // moved on.
  m_IsTargetNew = true;
  if (m_Target) m_Target->Update({m_Target->Width(), m_Target->Height(), {}});
}

// --- Orders ---

void VideoPlayer::Prepare() {
  if (HasSource()) ++m_AwaitedPrepares;
}

void VideoPlayer::Play() {
  if (m_IsPlaying || !IsOn() || !HasSource()) return;
  if (m_State == State::CLOSED && m_AwaitedPrepares == 0) m_AwaitedPrepares = 1;
  // A film that ran to its end begins at the front and raises "started" again. SetFrameNumber
  // clears the mark, so after it Play goes on from the chosen picture.
  if (std::exchange(m_HasEnded, false)) {
    m_Place = 0;
    m_HasStarted = false;
    m_IsFeedStale = true;
  }
  m_IsPlaying = true;
  m_IsPaused = false;
}

void VideoPlayer::Pause() {
  if (m_HasEnded || (m_State == State::CLOSED && !m_IsPlaying)) return;
  m_IsPlaying = false;
  m_IsPaused = true;
  m_Channel.Pause();
}

// The new number makes Open's pending answer void. The channel lets go of the stream before stream
// and feed are released.
void VideoPlayer::Stop() {
  ++m_Opening;
  m_State = State::CLOSED;
  m_AwaitedPrepares = 0;
  m_Facts.reset();
  m_IsPlaying = m_IsPaused = m_HasStarted = m_HasEnded = false;
  m_Place = 0;
  m_Channel.SetStream(nullptr);
  m_Stream.reset();
  m_Feed.reset();
  m_Reader.reset();
  m_Picture = {};
  m_ShownNumber = -1;
}

std::int64_t VideoPlayer::FrameNumber() const {
  return m_HasStarted ? static_cast<std::int64_t>(m_Place) : -1;
}
std::int64_t VideoPlayer::FrameCount() const {
  return m_Facts ? m_Facts->pictureCount : 0;
}
double VideoPlayer::Seconds() const {
  return m_Facts ? static_cast<double>(m_Facts->pictureCount) / m_Facts->picturesPerSecond : 0;
}

// Before the film is open its length is unknown and only the lower bound holds; Open calls this
// again to apply the upper one. Number 500 in a film of 300 pictures then becomes 299.
void VideoPlayer::SetFrameNumber(std::int64_t number) {
  number = std::max<std::int64_t>(number, 0);
  if (m_Facts) number = std::min(number, m_Facts->pictureCount - 1);
  m_Place = static_cast<double>(number);
  m_HasEnded = false;
  m_IsFeedStale = true;
}

// --- The frame ---

void VideoPlayer::OnActivated() {
  VideoFrame::shown.Add(this);
}

// Stop also resets the place, so a film whose node was hidden starts from the front.
void VideoPlayer::OnDeactivated() {
  VideoFrame::shown.Remove(this);
  Stop();
}

// Callers must return at once on false: after a Stop in the handler, m_Facts and the feed are
// gone.
bool VideoPlayer::Raise(const Handler& handler) {
  const Handler kept = handler;  // it may replace itself
  const int opening = m_Opening;
  frame::Guard("Film event", [&] { kept(); });
  return opening == m_Opening && IsOn();
}

// The background task gets its own copy of the source and does not touch the player. If this
// attempt is number 5 and Stop makes it 6, the answer for 5 is dropped.
void VideoPlayer::Open() {
  m_State = State::OPENING;
  RunInBackground(
      *this, [source = PresentSource()] { return ReadFilmFacts(source); },
      [this, opening = ++m_Opening](FilmFacts facts) {
        if (opening != m_Opening) return;
        if (!facts.error.empty() || facts.pictureCount < 1) return Fail(facts.error);
        m_Facts = std::make_unique<FilmFacts>(std::move(facts));
        m_State = State::READY;
        SetFrameNumber(static_cast<std::int64_t>(m_Place));
      });
}

void VideoPlayer::Fail(const std::string& message) {
  const std::string name = m_Source == Source::FILE ? m_File : m_Clip ? m_Clip->name : "";
  LogWarning("cannot show the film {0}: {1}", name, message);
  // Stopping comes before the handler, so that a new film started there is not stopped again. The
  // name is taken earlier for the log.
  Stop();
  const auto handler = m_OnError;
  frame::Guard("Film event", [&] { handler(message); });
}

void VideoPlayer::Step(float seconds) {
  if (m_State == State::CLOSED && (m_AwaitedPrepares > 0 || m_IsPlaying)) Open();
  if (m_State != State::READY) return;
  while (m_AwaitedPrepares > 0) {
    // Lowered before the call, so a Prepare made in the handler counts as a new one and is
    // answered in this loop.
    --m_AwaitedPrepares;
    if (!Raise(m_OnPrepared)) return;
  }
  if (!m_IsPlaying && !m_IsPaused) return;
  if (!clock::IsVirtual()) NeedFeed();
  // The step that raises "started" does not advance, so the film begins with its first picture.
  if (m_HasStarted) {
    if (m_IsPlaying) Advance(seconds);
  } else if (!m_Feed || m_Feed->HasFirst()) {  // time waits for the first picture
    m_HasStarted = true;
    if (!Raise(m_OnStarted)) return;
  }
  // Asked anew, because the end handler called from Advance may have stopped the film.
  if (m_Feed) KeepSound(seconds);
}

// At 30 pictures a second and speed 2, a step of 0.05 seconds moves on by 3. When looping, m_Place
// wraps, from 302.5 to 2.5 in a film of 300, while m_Run keeps growing with the feed.
void VideoPlayer::Advance(float seconds) {
  const double pictures = static_cast<double>(seconds) * m_Speed * m_Facts->picturesPerSecond;
  const auto count = static_cast<double>(m_Facts->pictureCount);
  m_Place += pictures;
  m_Run += pictures;
  if (m_Place < count) return;
  if (m_Loops) {
    m_Place = std::fmod(m_Place, count);
    if (m_Feed && !m_Feed->Loops()) m_IsFeedStale = true;
  } else {
    m_Place = count - 1;
    m_IsPlaying = false;
    m_HasEnded = true;
    m_Channel.Stop();
  }
  Raise(m_OnEnd);
}

void VideoPlayer::NeedFeed() {
  if (m_HasEnded || (m_Feed && !m_IsFeedStale)) return;
  m_IsFeedStale = false;
  m_SinceRenewal = 0;
  const auto start = static_cast<std::int64_t>(m_Place);
  // The feed starts at a whole picture and the fraction is kept: place 12.4 gives start 12 and run
  // 0.4.
  m_Run = m_Place - static_cast<double>(start);
  const bool isFixed = dynamic_cast<const RenderTexture*>(m_Target.get()) != nullptr;
  m_Feed.reset();  // first, so that never two of them hold the file
  m_Feed = std::make_unique<FilmFeed>(FilmFeed::Order{
      .source = PresentSource(),
      .start = start,
      .loops = m_Loops,
      .withSound = m_Facts->hasSound,
      .width = isFixed ? m_Target->Width() : 0,
      .height = isFixed ? m_Target->Height() : 0,
  });
}

// Sound follows the pictures: they keep to the frame's clock, whatever the machine can do.
void VideoPlayer::KeepSound(float seconds) {
  m_SinceRenewal += seconds;
  if (!m_IsPlaying || m_Speed != 1 || m_IsCovered || !m_Feed->HasFirst()) return m_Channel.Pause();
  // A renewed feed brings another stream. It is attached only once the first picture is there, so
  // sound does not run ahead.
  if (m_Stream != m_Feed->Sound()) {
    m_Stream = m_Feed->Sound();
    m_Channel.SetStream(m_Stream);
    m_Channel.Play();
  }
  m_Channel.Resume();
  if (!m_Stream || !m_Channel.IsPlaying() || m_SinceRenewal < RENEWAL_PAUSE) return;
  const double heard = static_cast<double>(m_Stream->Taken()) / SOUND_RATE;
  // After 90 pictures at 30 a second, 3 seconds should have been heard. With 2.8 the gap of 0.2
  // exceeds the slack, and the next step renews the feed at the present place.
  if (std::abs(heard - m_Run / m_Facts->picturesPerSecond) > SOUND_SLACK) m_IsFeedStale = true;
}

void VideoPlayer::ShowPicture() {
  if (!m_Target || !m_HasStarted) return;
  // A feed from which nobody takes anything stops decoding, and begins anew when it is wanted. What can be
  // heard must go on.
  const bool isHeard = m_Facts->hasSound && Volume() > 0;
  const bool wasCovered = std::exchange(m_IsCovered, TextureAccess::Of(*m_Target).IsCovered() && !isHeard);
  if (m_IsCovered) return;
  if (wasCovered && m_Feed) {
    m_IsFeedStale = true;
    NeedFeed();
  }
  bool isNew = false;
  if (m_Feed) {
    isNew = m_Feed->Take(static_cast<std::int64_t>(m_Run), m_Picture);
  } else if (FrameNumber() != m_ShownNumber) {
    std::string error;
    if (!m_Reader) m_Reader = PictureReader::Open(PresentSource(), error);
    const bool isFixed = dynamic_cast<const RenderTexture*>(m_Target.get()) != nullptr;
    isNew = m_Reader && m_Reader->Read(FrameNumber(), m_Picture, isFixed ? m_Target->Width() : 0,
                                       isFixed ? m_Target->Height() : 0);
    // Noted even when reading failed, so the same picture is not tried again at every drawing.
    m_ShownNumber = FrameNumber();
  }
  if (m_Picture.bytes.empty() || !(isNew || m_IsTargetNew)) return;
  m_IsTargetNew = false;
  m_Target->Update(m_Picture);
}

}  // namespace engine
