// Plays a film into a texture.
//
//   <VideoPlayer clip="Movie/harbour" loop="true" volume="0.5"/>
//
// Everything can be set in any state, also before there is a source. No event is raised inside a call: they
// come with the frame's step for films. Hiding the node stops picture, sound and events.
#pragma once

#include <memory>
#include <string>

#include "engine/audio/SoundChannel.h"
#include "engine/base/Callable.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"
#include "engine/video/VideoClip.h"

namespace engine {

class FilmFeed;
class PictureReader;
struct FilmFacts;
struct FilmSource;

class VideoPlayer : public Component {
 public:
  enum class Source { CLIP, FILE };

  static void Describe(Description& description);
  VideoPlayer();
  ~VideoPlayer() override;

  // A file comes into force when it is named, and stays so when a clip is assigned. A change of what is in
  // force stops the film.
  const VideoClipPtr& Clip() const { return m_Clip; }
  void SetClip(VideoClipPtr clip);
  const std::string& File() const { return m_File; }
  void SetFile(std::string path);
  Source GetSource() const { return m_Source; }
  bool HasSource() const;

  // A render texture gets the film in its own size, another texture takes that of the film. A new one starts
  // transparent; without one nothing is drawn.
  const TexturePtr& Target() const { return m_Target; }
  void SetTarget(TexturePtr target);

  float Volume() const { return m_Channel.Volume(); }
  void SetVolume(float volume) { m_Channel.SetVolume(volume); }  // 0 to 1
  bool Loops() const { return m_Loops; }
  void SetLoops(bool loops) { m_Loops = loops; }
  // Sound is heard at speed 1 only; 0 holds the picture of a playing film.
  float Speed() const { return m_Speed; }
  void SetSpeed(float speed) { m_Speed = speed > 0 ? speed : 0; }

  void Prepare();  // raises "prepared" once for each call; without a source it does nothing
  void Play();     // prepares by itself; harmless on a hidden node or without a source
  void Pause();    // the present picture stands, the first one if none has been shown
  void Stop();     // back to the front, no longer prepared; the file is closed on return

  bool IsPrepared() const { return m_State == State::READY; }
  bool IsPlaying() const {
    return m_IsPlaying;
  }  // from the call of Play to the end of a film that does not loop
  bool IsPaused() const { return m_IsPaused; }

  // The number of the present picture, below 0 before the first. Writable; a paused film shows the new one.
  std::int64_t FrameNumber() const;
  void SetFrameNumber(std::int64_t number);
  std::int64_t FrameCount() const;  // 0 until prepared
  double Seconds() const;           // its length; 0 until prepared

  // Handlers may replace themselves, stop the film or destroy the player.
  void SetOnPrepared(Handler handler) { m_OnPrepared = std::move(handler); }
  void SetOnStarted(Handler handler) { m_OnStarted = std::move(handler); }  // comes with the first picture
  void SetOnEnd(Handler handler) { m_OnEnd = std::move(handler); }  // at every end, of looping films too
  void SetOnError(Callable<void(const std::string& message)> handler) { m_OnError = std::move(handler); }

  void OnActivated() override;
  void OnDeactivated() override;

 private:
  friend struct VideoFrame;
  enum class State { CLOSED, OPENING, READY };

  FilmSource PresentSource() const;
  void Open();
  void Fail(const std::string& message);
  void Step(float seconds);
  void Advance(float seconds);
  void NeedFeed();
  void KeepSound(float seconds);
  void ShowPicture();
  bool Raise(const Handler& handler);  // false when the film no longer runs afterwards

  VideoClipPtr m_Clip;
  std::string m_File;
  Source m_Source = Source::CLIP;
  TexturePtr m_Target;
  bool m_Loops = false;
  float m_Speed = 1;
  Handler m_OnPrepared, m_OnStarted, m_OnEnd;
  Callable<void(const std::string&)> m_OnError;

  State m_State = State::CLOSED;
  int m_Opening = 0;  // numbers the attempts, so that a late answer is known
  int m_AwaitedPrepares = 0;
  std::unique_ptr<FilmFacts> m_Facts;
  bool m_IsPlaying = false, m_IsPaused = false;
  bool m_HasStarted = false, m_HasEnded = false;
  double m_Place = 0;  // in pictures

  // On the virtual clock pictures are read one by one, when somebody looks; otherwise they are decoded ahead.
  std::unique_ptr<PictureReader> m_Reader;
  std::unique_ptr<FilmFeed> m_Feed;
  bool m_IsFeedStale = false;
  double m_Run = 0;  // pictures since the feed's start
  Pixels m_Picture;
  std::int64_t m_ShownNumber = -1;
  bool m_IsTargetNew = false;
  bool m_IsCovered = false;  // by something opaque, when it was last drawn, and not heard either
  SoundChannel m_Channel;
  std::shared_ptr<SoundStream> m_Stream;
  float m_SinceRenewal = 0;
};

}  // namespace engine
