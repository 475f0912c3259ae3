// Plays the states of an animation on the parts below its node.
//
//   m_Window->Play("In", 0);                        // the pose and the time are there on the next line
//   while (m_Window->Time() < 1) co_await NextFrame();
//
// No wait may hang on authoring: what is missing, hidden or empty counts as ended, with a time of ENDED.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/Animation.h"
#include "engine/animation/Target.h"
#include "engine/scene/Component.h"

namespace engine {

class Animator : public Component {
 public:
  static constexpr float ENDED = 10;

  static void Describe(Description& description);
  ~Animator() override;

  // Leaves the state alone when it is the current one, running or ended. On a hidden animator, or one that is
  // switched off, nothing is played, which is no error.
  void Play(std::string_view state);
  // From a normalised time: 0 the start, 1 the end pose without movement; on a looping state its fraction
  // counts. What must be seen again is played from 0.
  void Play(std::string_view state, float time);

  // The current state; empty after the object was shown, until the next step or play.
  const std::string& State() const { return m_State; }
  bool IsIn(std::string_view state) const { return m_State == state; }
  // Normalised: below 1 while a clip plays, 1 or more when it has ended, and growing on in either case.
  float Time() const;
  bool HasEnded() const { return Time() >= 1; }
  bool Has(std::string_view state) const { return m_Animation && m_Animation->Find(state); }

  float Speed() const { return m_Speed; }  // outlives a change of state; 0 holds the pose
  void SetSpeed(float speed) { m_Speed = speed; }
  // Hiding the object resets it: shown again it starts with its first state, unless this is set.
  bool KeepsState() const { return m_KeepsState; }
  void SetKeepsState(bool keeps) { m_KeepsState = keeps; }

  // For controls that switch their look: a flag that is set to true plays the state of its name, if there is
  // one.
  void SetFlag(std::string_view name, bool on);
  bool Flag(std::string_view name) const;

  const AnimationPtr& GetAnimation() const { return m_Animation; }
  void SetAnimation(AnimationPtr animation);  // begins with its first state

  void OnActivated() override;
  void OnDeactivated() override;

 private:
  friend struct AnimatorFrame;

  void Step(float seconds);
  void StartFirst();
  void Enter(std::string_view state, float time);
  void Pose();
  bool IsHidden() const;

  AnimationPtr m_Animation;
  std::string m_State;
  const AnimationState* m_Clip = nullptr;  // none for a state that is missing or has nothing to play
  std::vector<AnimationTarget> m_Targets;  // one for each track of the clip
  double m_Time = 0;
  std::int64_t m_EnteredIn = -1;  // the frame: its first pose is seen before it moves
  std::uint32_t m_Entries = 0;
  float m_Speed = 1;
  bool m_KeepsState = false;
  bool m_Waiting = true;             // the first state is still to start
  bool m_AtRest = false;             // the end pose has been written
  std::vector<std::string> m_Flags;  // those that are on
};

}  // namespace engine
