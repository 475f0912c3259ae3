/*
 * Moves animations along with the frame. One hook in ADVANCE steps the active animators, and one
 * in LAYOUT starts the first state of those still waiting for it. Playing goes through Enter,
 * which picks the state, binds its tracks to nodes and writes the pose at once; later steps add to
 * a normalised time and pose again. m_Clip and the targets point into m_Animation, so they must
 * not outlive it.
 */
#include "engine/animation/Animator.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/ActiveList.h"
#include "engine/scene/Description.h"
#include "engine/scene/Frame.h"
#include "engine/scene/SceneAccess.h"

namespace engine {

struct AnimatorFrame {
  static ActiveList<Animator>& Active() {
    static auto& list = *new ActiveList<Animator>;  // outlives the scenes at the end of the process
    return list;
  }

  static void Step() {
    Active().ForEach([](Animator& animator) {
      SceneAccess::Guard(animator, "its step", [&] { animator.Step(clock::FrameSeconds()); });
    });
  }

  // What was shown after the animators' turn must not be drawn as it stands in the template.
  static void StartShown() {
    Active().ForEach([](Animator& animator) {
      if (animator.m_Waiting) SceneAccess::Guard(animator, "its first state", [&] { animator.StartFirst(); });
    });
  }
};

namespace {
const bool REGISTERED = RegisterFieldReader<AnimationPtr>("an animation", LoadAnimation);

void StepAnimators() {
  AnimatorFrame::Step();
}
void StartShownAnimators() {
  AnimatorFrame::StartShown();
}
ENGINE_IN_FRAME(ADVANCE, 0, StepAnimators);
ENGINE_IN_FRAME(LAYOUT, -10, StartShownAnimators);
}  // namespace

ENGINE_COMPONENT(Animator);

void Animator::Describe(Description& description) {
  description.Field("animation", &Animator::GetAnimation, &Animator::SetAnimation);
  description.Field("speed", &Animator::m_Speed);
  description.Field("keepsState", &Animator::m_KeepsState);
}

Animator::~Animator() {
  AnimatorFrame::Active().Remove(this);
}

void Animator::Play(std::string_view state) {
  if (m_State != state || m_Waiting) Enter(state, 0);
}

void Animator::Play(std::string_view state, float time) {
  Enter(state, time);
}

// A waiting animator already reports 0 when its first state has a length, so a caller that waits
// for the end does not take it for finished before it starts.
float Animator::Time() const {
  if (IsHidden()) return ENDED;
  if (m_Waiting) return m_Animation && m_Animation->First().seconds > 0 ? 0 : ENDED;
  return m_Clip ? static_cast<float>(m_Time) : ENDED;
}

void Animator::SetFlag(std::string_view name, bool on) {
  if (!on) {
    std::erase(m_Flags, name);
    return;
  }
  if (!Flag(name)) m_Flags.emplace_back(name);
  if (Has(name)) Play(name);
}

bool Animator::Flag(std::string_view name) const {
  return std::find(m_Flags.begin(), m_Flags.end(), name) != m_Flags.end();
}

void Animator::SetAnimation(AnimationPtr animation) {
  if (animation == m_Animation) return;
  // The targets refer to tracks, and m_Clip to a state, inside the old animation, so they go
  // before the pointer that may free it.
  m_Targets.clear();
  m_Clip = nullptr;
  m_State.clear();
  m_Waiting = true;
  m_Animation = std::move(animation);
}

void Animator::OnActivated() {
  AnimatorFrame::Active().Add(this);
}

void Animator::OnDeactivated() {
  AnimatorFrame::Active().Remove(this);
  // Merely switched off it keeps its pose and time.
  if (!IsHidden() || m_KeepsState) return;
  m_State.clear();
  m_Clip = nullptr;
  m_Waiting = true;
}

bool Animator::IsHidden() const {
  Ref<Node> node = GetNode();
  return node && !node->ActiveInTree();
}

void Animator::Step(float seconds) {
  if (m_Waiting) return StartFirst();
  if (!m_Clip || m_EnteredIn == clock::FrameNumber()) return;
  // Time counts in lengths of the clip: 0.1 seconds of a clip of 0.5 add 0.2 when both speeds are
  // 1. A negative speed runs back and stops at 0.
  m_Time = std::max(0.0, m_Time + static_cast<double>(seconds) * m_Speed * m_Clip->speed / m_Clip->seconds);
  if (!m_AtRest) Pose();
}

void Animator::StartFirst() {
  m_Waiting = false;
  if (m_Animation) Enter(m_Animation->First().name, 0);
}

void Animator::Enter(std::string_view state, float time) {
  if (!IsOn()) return;
  const AnimationState* found = m_Animation ? m_Animation->Find(state) : nullptr;
  if (!found) LogOnce(LogLevel::WARNING, Format("{0} has no state {1}", GetNode()->Path(), state));
  if (m_State != state) m_State = state;
  m_Waiting = false;
  m_AtRest = false;
  m_EnteredIn = clock::FrameNumber();
  // Lets a Pose further up the call stack notice that another state was entered and stop writing.
  ++m_Entries;
  // A clip of one picture is posed and over.
  bool moves = found && found->seconds > 0;
  m_Time = time > 0 ? time : 0;
  if (moves && found->loops) m_Time -= std::floor(m_Time);
  if (!found) {
    m_Clip = nullptr;
    return;
  }
  // Playing the same clip again keeps its targets and the nodes they found.
  if (m_Clip != found) {
    m_Clip = found;
    m_Targets.clear();
    for (const AnimationTrack& track : found->tracks) m_Targets.emplace_back(track, *GetNode());
  }
  Pose();
  // A callback inside Pose may have entered another state, whose clip must stay.
  if (!moves && m_Clip == found) m_Clip = nullptr;
}

void Animator::Pose() {
  // A clip that does not loop holds its end while m_Time grows on: 1.3 poses at 1, but in a loop
  // at 0.3.
  double part = m_Clip->loops ? m_Time - std::floor(m_Time) : std::min(m_Time, 1.0);
  float seconds = static_cast<float>(part * m_Clip->seconds);
  m_AtRest = !m_Clip->loops && m_Time >= 1;
  // Showing and hiding parts runs callbacks, which may play another state or destroy this object.
  std::uint32_t entry = m_Entries;
  for (std::size_t i = 0; i < m_Targets.size(); ++i) {
    m_Targets[i].Write(*GetNode(), seconds);
    if (entry != m_Entries || IsGone() || !m_Clip) return;
  }
}

}  // namespace engine
