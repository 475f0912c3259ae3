// Commands of concerts keep time with the performance: they begin at a time of the concert's clock, else at
// one of the music, else at once. They do so even while the reader skips, since the music does not.
//
//   struct StartPlaying : TimedCommand {
//     Turn Act(Interpreter& story) override;  // when the time has come
//   };
#pragma once

#include "game/story/script/Interpreter.h"

namespace game {

// Whether the music has come to a place, in seconds. Nobody waits for a place that it cannot come to:
// when it neither plays nor loads, or is shorter.
class MusicPlace {
 public:
  enum class Of { STORY, ANY };  // the piece that the script has started; whatever plays

  bool IsReached(Interpreter& story, float seconds, Of music);

 private:
  int m_SilentFrames = 0;
  float m_Loading = 0;  // seconds
  float m_Place = 0;    // when it was last asked
};

class StartTime {
 public:
  StartTime() = default;
  StartTime(float clock, float music) : m_Clock(clock), m_Music(music) {}
  static StartTime Of(Interpreter& story);  // as its command says

  bool HasCome(Interpreter& story, MusicPlace::Of music);
  bool IsSet() const { return m_Clock > 0 || m_Music > 0; }

 private:
  float m_Clock = 0, m_Music = 0;
  MusicPlace m_Place;
};

class TimedCommand : public StoryCommand {
 public:
  Turn Run(Interpreter& story) override;

 protected:
  explicit TimedCommand(MusicPlace::Of music = MusicPlace::Of::STORY) : m_Of(music) {}

  // Frames that pass around the wait, unless the reader skips. The cues of scripts are written with them.
  struct Lag {
    int beforeWait = 0, beforeAct = 0;
  };
  virtual Lag FramesLost() const { return {}; }
  bool HasStartTime() const { return m_Start.IsSet(); }

  virtual void Prepare(Interpreter&) {}                  // asks for what it shows
  virtual bool IsReady(Interpreter&) { return true; }    // it is there
  virtual Turn Act(Interpreter& story) = 0;              // goes on as long as it says so
  virtual bool KeepsTime(Interpreter&) { return true; }  // or begins at once

 private:
  enum class Phase { PREPARE, LOAD, WAIT, ACT };
  Phase m_Phase = Phase::PREPARE;
  MusicPlace::Of m_Of;
  StartTime m_Start;
  Lag m_Lag;
};

// Two numbers with a space between them; 0 for any other text.
engine::Vec2 PositionOf(std::string_view text);

// The command that another tag names, at its time in the concert.
class TimedPlainCommand : public TimedCommand {
 protected:
  explicit TimedPlainCommand(const char* name) : m_Name(name) {}

 private:
  Turn Act(Interpreter& story) override {
    if (!m_Command) m_Command = (*detail::FindCommand(m_Name))();
    return m_Command->Run(story);
  }

  const char* m_Name;
  std::unique_ptr<StoryCommand> m_Command;
};

}  // namespace game
