// Plays the states of an animation on the parts below its node.
//
//   m_Window->Play("In", 0);                        // the pose and the time are there on the next line
//   while (m_Window->Time() < 1) co_await NextFrame();
//
// No wait may hang on authoring: what is missing, hidden or empty counts as ended, with a time of ENDED.
#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/animation/Animation.h"
#include "engine/scene/Component.h"

namespace engine {

class Animator : public Component {
 public:
  static constexpr float ENDED = 10;

  static void Describe(Description& description);

  // Leaves the state alone when it is the current one, running or ended.
  void Play(std::string_view state);
  // From a normalised time: 0 the start, 1 the end pose without movement. On a looping state the fraction
  // counts. What must be seen again is played from 0.
  void Play(std::string_view state, float time);
  // On a hidden animator nothing is played, and on one that is switched off neither; that is no error.

  // The current state; empty after the object was shown, until the next step or play.
  const std::string& State() const { return m_State; }
  bool IsIn(std::string_view state) const { return m_State == state; }
  // Normalised: below 1 while a clip plays, 1 or more when it has ended, growing on in either case.
  float Time() const;
  bool HasEnded() const { return Time() >= 1; }
  bool Has(std::string_view state) const { return m_Animation && m_Animation->Find(state); }

  float Speed() const { return m_Speed; }  // outlives a change of state; 0 holds the pose
  void SetSpeed(float speed) { m_Speed = speed; }
  // Hiding the object resets it to its first state, which starts when it is shown again, unless this is set.
  bool KeepsState() const { return m_KeepsState; }
  void SetKeepsState(bool keeps) { m_KeepsState = keeps; }

  // Named flags, for controls that switch their look: one set to true plays the state of its name, if there
  // is one.
  void SetFlag(std::string_view name, bool on);
  bool Flag(std::string_view name) const;

  const AnimationPtr& GetAnimation() const { return m_Animation; }
  void SetAnimation(AnimationPtr animation);

  void Advance(float seconds);  // by the frame; takes the speed into account

  void OnActivated() override;
  void OnDeactivated() override;

 private:
  struct Target;
  void Enter(std::string_view state, float time);
  void Pose();
  void StartDefault();
  bool IsHidden() const;

  AnimationPtr m_Animation;
  std::string m_State;
  const AnimationState* m_Playing = nullptr;  // of m_Animation; none for a state that it lacks
  double m_Time = 0;                          // normalised
  std::int64_t m_EnteredIn = -1;              // the frame; its first pose is drawn before it moves
  float m_Speed = 1;
  bool m_KeepsState = false;
  bool m_Settled = false;  // the end pose has been written
  bool m_Waiting = false;  // shown, and the first state is still to start
  bool m_WasHidden = false;
  std::vector<std::shared_ptr<Target>> m_Targets;  // of the playing state's tracks
  std::vector<std::string> m_Flags;                // those that are on
};

}  // namespace engine
