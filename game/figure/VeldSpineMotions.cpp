// What a small figure does with its body.
#include <algorithm>
#include <cmath>

#include "game/figure/Rounds.h"
#include "game/util/Texts.h"

namespace game {

namespace {

namespace Body = SpineMotion::Body;

// Played by these characters on an instrument of their own.
struct OwnInstrument {
  int sd_id;
  std::string_view left, right, ownLeft, ownRight;
};
constexpr OwnInstrument OWN_INSTRUMENTS[] = {
    {5, Body::trumpet_L, Body::trumpet_R, Body::trumpet_gold_L, Body::trumpet_gold_R},
    {305, Body::trumpet_L, Body::trumpet_R, Body::trumpet_gold_L, Body::trumpet_gold_R},
    {23, Body::cello_L, Body::cello_R, Body::cello_gold_L, Body::cello_gold_R},
    {308, Body::violin_L, Body::violin_R, Body::silentviolin_red_L, Body::silentviolin_red_R},
    {309, Body::violin_L, Body::violin_R, Body::silentviolin_blue_L, Body::silentviolin_blue_R},
};

// Poses too far apart to pass into each other; an empty side is any motion.
constexpr std::pair<std::string_view, std::string_view> HARD_CUTS[] = {
    {Body::unique_013, Body::walk}, {Body::unique_009, ""}, {"", Body::unique_009}};

constexpr float BREATH = 0.7f;  // seconds by which neighbours in the cast stand differently

// "032_common_violin_R" for it and for "032_common_violin_R_idle"; empty when no instrument is played.
std::string_view InstrumentOf(std::string_view motion) {
  // Compares whole names, not beginnings: a motion counts only if it equals a listed one or that
  // one's idle form.
  for (const auto& sides : Body::InstrumentsList) {
    for (const std::string_view one : sides) {
      if (motion == one || motion == Body::InstrumentsIdle(one)) return one;
    }
  }
  return "";
}

}  // namespace

VeldSpine& VeldSpine::Play(std::string_view motion, bool loop, float mixDuration) {
  // Only a call from outside drops the queue. PlayNextMotion goes straight to Play_, so the
  // motions behind the one it starts stay queued.
  ClearNextMotion();
  Play_(motion, loop, mixDuration);
  return *this;
}

void VeldSpine::Play_(std::string_view motion, bool loop, float mixDuration) {
  if (m_BaseType == BaseType::CAT) return PlayAnimal(motion, loop, mixDuration);
  // While a range is going round, the motion is queued behind it instead of replacing it. LoopEnd
  // also clears the flag, so the next call takes the direct way below. The face, angle and idle
  // handling that follows is skipped in this case.
  if (isMotionLoop) {
    LoopEnd(motion, loop, mixDuration);
    return;
  }
  // Copied before SetAnimation overwrites the member; the choice of a cut and TakeFaceBack both
  // need the motion that was playing.
  const std::string previous = m_PlayBodyMotionName;
  const bool hasOwnFace = HasOwnFace(motion);
  if (const SkeletonEntryPtr entry = SetAnimation(MotionTrack::Body, motion, loop)) {
    // A cut means no mixing time at all, whatever the caller asked for. Going from violin_R to
    // idle is one, since only the first is an instrument motion; so is leaving a motion with its
    // own face for one without.
    const bool isCut = (!hasOwnFace && HasOwnFace(previous)) || !IsEnableMixDuration(previous, motion);
    entry->SetMixSeconds(isCut ? 0 : mixDuration);
    // The shift grows with the id: 2.1 seconds for id 3, 2.8 for id 4. Without it, figures that
    // begin to idle together would move in step.
    if (motion == Body::idle && loop) Wind(entry, BREATH * static_cast<float>(m_SDID));
  }
  if (hasOwnFace) {
    // A motion with its own face must also hold the mouth and eye tracks, or shapes left there by
    // speaking and blinking would lie over it.
    for (const int track : {MotionTrack::Mouth, MotionTrack::Eye}) {
      if (const SkeletonEntryPtr entry = SetAnimation(track, motion, loop)) entry->SetMixSeconds(0);
    }
  } else {
    TakeFaceBack(previous);
  }
  CheckAnimationAngle(motion);
  UpdateMotion();
  if (motion == Body::idle) SetFace(SpineMotion::Face::f_default);
}

// Animals know few motions: whatever is not sit or walk becomes cat_tail. Face, angle and range
// handling are passed over.
void VeldSpine::PlayAnimal(std::string_view motion, bool loop, float mixDuration) {
  const bool isKnown = motion == Body::sit || motion == Body::walk;
  const SkeletonEntryPtr entry = SetAnimation(MotionTrack::Body, isKnown ? motion : Body::cat_tail, loop);
  if (entry) entry->SetMixSeconds(mixDuration);
}

void VeldSpine::PlayNextMotion() {
  // The queue must not be empty here. The entry is taken out before it is played, and its face is
  // set after Play_, because Play_ itself puts on the default face for idle.
  const MotionSet next = std::move(m_NextMotionSet.front());
  m_NextMotionSet.erase(m_NextMotionSet.begin());
  Play_(next.m_Body, next.m_IsLoop, next.m_MixDuration);
  SetFace(next.m_Face).SetEyeAnim(next.m_IsEyeAnim, false).SetMouthAnim(next.m_IsMouthAnim);
}

bool VeldSpine::IsPlayEnd() const {
  const SkeletonEntryPtr entry = m_SkeletonAnimation->Current(MotionTrack::Body);
  // A track with nothing on it counts as ended, so nobody waits for a motion that never began.
  return !entry || entry->HasEnded();
}

// --- Between two events ---

VeldSpine& VeldSpine::PlayRange(std::string_view motion) {
  const std::string previous = m_PlayBodyMotionName;
  if (const SkeletonEntryPtr entry = SetAnimation(MotionTrack::Body, motion, true)) {
    entry->SetOnEvent([figure = Ref<VeldSpine>(this)](SkeletonEntry& playing, const SkeletonEvent& event) {
      if (figure) figure->EventTalk(playing, event);
    });
    // Forgets the start of an earlier range, so that the first loop_start of this motion is noted.
    // Both flags change only if the skeleton has the motion.
    isSetLoop = false;
    isMotionLoop = true;
  }
  m_EyeAnim = false;
  if (m_BaseType != BaseType::CAT) {
    TakeFaceBack(previous);
    CheckAnimationAngle(motion);
  }
  UpdateMotion();
  return *this;
}

// With loop_start at 1.2 seconds and loop_end at 3.0, the first pass plays from 0, then each
// loop_end jumps back to 1.2. The start is noted once, so passing the event again does not move
// it. Once LoopEnd has cleared isMotionLoop, loop_end is ignored and the motion runs on to its
// end.
void VeldSpine::EventTalk(SkeletonEntry& entry, const SkeletonEvent& event) {
  if (event.name == "loop_start" && !isSetLoop) {
    isSetLoop = true;
    animationStart = entry.Time();
  } else if (event.name == "loop_end" && isMotionLoop && animationStart < entry.Time()) {
    entry.JumpTo(animationStart);
  }
}

VeldSpine& VeldSpine::LoopEnd(std::string_view motion, bool loop, float mixDuration) {
  // AddAnimation notes the new name at once, so m_PlayBodyMotionName already names the queued
  // motion while the range is still running out.
  AddAnimation(MotionTrack::Body, motion, loop, 0, mixDuration);
  isMotionLoop = false;
  return *this;
}

// --- Tracks ---

SkeletonEntryPtr VeldSpine::SetAnimation(int track, std::string_view motion, bool loop) {
  const std::string own = ConvertCharaMoition(motion);
  SkeletonEntryPtr entry = m_SkeletonAnimation->Set(track, own, loop);
  if (!entry && own != motion) entry = m_SkeletonAnimation->Set(track, motion, loop);
  if (entry && track == MotionTrack::Body) m_PlayBodyMotionName = motion;
  if (entry && track == MotionTrack::Face) m_PlayFaceMotionName = motion;
  return entry;
}

SkeletonEntryPtr VeldSpine::AddAnimation(int track, std::string_view motion, bool loop, float delay,
                                         float mixDuration) {
  const std::string own = ConvertCharaMoition(motion);
  SkeletonEntryPtr entry = m_SkeletonAnimation->Queue(track, own, loop, delay);
  if (!entry && own != motion) entry = m_SkeletonAnimation->Queue(track, motion, loop, delay);
  if (!entry) return nullptr;
  entry->SetMixSeconds(mixDuration);
  if (track == MotionTrack::Body) m_PlayBodyMotionName = motion;
  if (track == MotionTrack::Face) m_PlayFaceMotionName = motion;
  return entry;
}

// Also inside the names of the motions that only hold an instrument.
std::string VeldSpine::ConvertCharaMoition(std::string_view motion) const {
  // For id 308 the violin_R part of a name becomes silentviolin_red_R, and an ending such as
  // "_idle" stays. Ids without an entry get the name back unchanged, which spares the callers a
  // second try.
  std::string converted(motion);
  for (const OwnInstrument& own : OWN_INSTRUMENTS) {
    if (own.sd_id != m_SDID) continue;
    converted = ReplaceAll(std::move(converted), own.left, own.ownLeft);
    converted = ReplaceAll(std::move(converted), own.right, own.ownRight);
  }
  return converted;
}

bool VeldSpine::IsInstrumentMotion(std::string_view motion) {
  return !InstrumentOf(motion).empty();
}

bool VeldSpine::IsEnableMixDuration(std::string_view before, std::string_view after) {
  // Must come first: unique_009 after itself would otherwise match a hard cut with an open side.
  if (before == after) return true;
  for (const auto& [from, to] : HARD_CUTS) {
    if ((from.empty() || from == before) && (to.empty() || to == after)) return false;
  }
  return IsInstrumentMotion(before) == IsInstrumentMotion(after);
}

// Whoever plays an instrument on a stage that is turned round still shows the hand that the motion names.
void VeldSpine::CheckAnimationAngle(std::string_view motion) {
  const Ref<Node> node = GetNode();
  if (!IsInstrumentMotion(motion)) {
    // Undoes the half turn that an instrument motion may have left on the node.
    node->SetLocalAngles(Vec3(0));
    return;
  }
  const Ref<Node> parent = node->Parent();
  // One degree of tolerance: a parent at 179.5 still counts as turned round. The node's own 180
  // then adds up with the parent's to a full turn, so the figure is seen as on an unturned stage.
  // With no parent or another angle, the node keeps its angles.
  if (!parent || std::abs(parent->Angles().y - 180) > 1) return;
  const Vec3 angles = node->LocalAngles();
  node->SetLocalAngles({angles.x, 180, angles.z});
}

}  // namespace game
