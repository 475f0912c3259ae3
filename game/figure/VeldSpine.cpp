/*
 * Plays the body motion of a small figure with eyes and mouth on tracks of their own, so that it
 * can blink and talk while it moves. OnUpdate counts down the waits for the next blink and mouth
 * shape, and starts the next queued motion when the present one ends. While blinking or talking is
 * on, a new face is only stored for that part, and it appears when the movement is switched off.
 * Init has to come first, since the other methods use the skeleton component it sets.
 */
#include "game/figure/VeldSpine.h"

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "game/assets/data/MSpineBodyMotion.h"
#include "game/figure/BodyFaces.h"
#include "game/master/MasterData.h"

namespace game {

ENGINE_COMPONENT(VeldSpine);

namespace {

constexpr float MIX = 0.2f;

constexpr std::string_view MOUTHS[] = {SpineMotion::Mouth::mouth_a, SpineMotion::Mouth::mouth_i,
                                       SpineMotion::Mouth::mouth_u, SpineMotion::Mouth::mouth_n};

}  // namespace

void VeldSpine::Init(int sd_id, BaseType type, std::string baseAddress) {
  m_SDID = sd_id;
  m_BaseType = type;
  m_BaseAddress = std::move(baseAddress);
  m_SkeletonAnimation = GetNode()->GetOrAdd<SkeletonFigure>();
  Play(SpineMotion::Body::idle, true, MIX);
  SetFace(SpineMotion::Face::f_default);
}

void VeldSpine::ResetAnimation() {
  bodyFaces::Forget();
}

void VeldSpine::OnUpdate() {
  if (!m_SkeletonAnimation) return;
  // The waits run in the figure's own time: at a time scale of 2, a wait of 3 seconds is over
  // after 1.5.
  const float seconds = clock::FrameSeconds() * m_TimeScale;
  // During a motion with its own face the mouth rests and its wait stands still, to go on
  // afterwards.
  if (m_MouthAnim && !HasOwnFace(m_PlayBodyMotionName)) {
    if (m_MouthAnimWait > 0) {
      m_MouthAnimWait -= seconds;
    } else {
      ChangeMouth();
    }
  }
  if (m_EyeAnim) {
    if (m_EyeAnimWait > 0) {
      m_EyeAnimWait -= seconds;
    } else {
      SetAnimation(MotionTrack::Eye, SpineMotion::Eye::mepachi, false);
      m_EyeAnimWait = random::Between(2.0f, 5.0f);
    }
  }
  if (!m_NextMotionSet.empty() && IsPlayEnd()) PlayNextMotion();
}

VeldSpine& VeldSpine::TimeScale(float timeScale) {
  m_TimeScale = timeScale;
  m_SkeletonAnimation->SetTimeScale(timeScale);
  return *this;
}

void VeldSpine::UpdateMotion() {
  // The order matters: Reset clears the pose, so the child's size and the hidden parts have to be
  // set again after it. Advance(0) then applies the tracks without moving them on in time.
  m_SkeletonAnimation->Reset();
  if (m_BaseType == BaseType::CHILD) {
    constexpr float CHILD_SIZE = 0.7f;
    const int whole = m_SkeletonAnimation->FindBone("00_ALL");
    BonePose pose = m_SkeletonAnimation->GetBone(whole);
    pose.scale = Vec2(CHILD_SIZE);
    m_SkeletonAnimation->SetBone(whole, pose);
  }
  HideParts();
  m_SkeletonAnimation->Advance(0);
}

// --- The face ---

bool VeldSpine::HasOwnFace(std::string_view motion) {
  const MasterData* tables = MasterData::Get();
  return tables && tables->mSpineBodyMotion && tables->mSpineBodyMotion->IsKeepFaceAnimMotion(motion);
}

// Shows the face that the present motion asks for, after it was taken out of the motion.
void VeldSpine::TakeFaceBack(std::string_view previousMotion) {
  const SkeletonEntryPtr body = m_SkeletonAnimation->Current(MotionTrack::Body);
  if (!body) return;
  if (HasOwnFace(previousMotion)) {
    // It still holds the whole body on these tracks.
    m_SkeletonAnimation->Clear(MotionTrack::Mouth);
    m_SkeletonAnimation->Clear(MotionTrack::Eye);
  }
  const std::string_view face = bodyFaces::Take(m_SkeletonAnimation->GetData(), body->Motion());
  SetEyeAnimation(face);
  SetMouthAnimation(face);
}

VeldSpine& VeldSpine::SetFace(std::string_view face) {
  // Here the face is not even stored, so it will not appear once the motion is over.
  if (m_BaseType == BaseType::CAT || HasOwnFace(m_PlayBodyMotionName)) return *this;
  SetEyeAnimation(face);
  SetMouthAnimation(face);
  UpdateMotion();
  return *this;
}

void VeldSpine::SetEyeAnimation(std::string_view face) {
  if (!m_EyeAnim) ShowPart(MotionTrack::Eye, face, "eye");
  m_BackupEyeAnim = face;
}

void VeldSpine::SetMouthAnimation(std::string_view face) {
  if (!m_MouthAnim) ShowPart(MotionTrack::Mouth, face, "mouth");
  m_BackupMouthAnim = face;
}

void VeldSpine::ShowPart(int track, std::string_view face, std::string_view part) {
  m_SkeletonAnimation->Clear(track);
  // Motion names are built from face and part, so an unknown face would ask for a motion that may
  // not exist; it becomes the default one.
  const std::string_view known = bodyFaces::IsFace(face) ? face : SpineMotion::Face::f_default;
  SetAnimation(track, Format("{0}_{1}", known, part), true);
}

VeldSpine& VeldSpine::SetEyeAnim(bool isActive, bool immediately) {
  if (m_EyeAnim == isActive) return *this;
  m_EyeAnim = isActive;
  if (isActive) {
    // With 0 the blink starts at the next OnUpdate.
    m_EyeAnimWait = immediately ? 0 : random::Between(2.0f, 5.0f);
  } else if (m_BaseType == BaseType::CAT) {
    m_SkeletonAnimation->Clear(MotionTrack::Eye);
    m_SkeletonAnimation->Reset();  // or a blink just begun would last
  } else {
    // The copy is needed because SetEyeAnimation writes to m_BackupEyeAnim while it still reads
    // the name it was given.
    SetEyeAnimation(std::string(m_BackupEyeAnim));
    UpdateMotion();
  }
  return *this;
}

VeldSpine& VeldSpine::SetMouthAnim(bool isActive, float speed) {
  if (m_BaseType == BaseType::CAT) {
    if (isActive) {
      SetAnimation(MotionTrack::Mouth, SpineMotion::Mouth::cat_mouth, true);
    } else {
      m_SkeletonAnimation->Clear(MotionTrack::Mouth);
      m_SkeletonAnimation->Reset();
    }
    return *this;
  }
  // Stored before the early return, so a call while the figure is already talking changes the pace
  // from the next shape on.
  m_MouthAnimSpeed = speed;
  if (m_MouthAnim == isActive) return *this;
  m_MouthAnim = isActive;
  // The switch is remembered, but the mouth is left to the motion; OnUpdate starts it once a
  // motion without its own face plays.
  if (HasOwnFace(m_PlayBodyMotionName)) return *this;
  if (isActive) {
    m_NextMuthAnimNo = random::Between(0, 3);
    ChangeMouth();
  } else {
    SetMouthAnimation(std::string(m_BackupMouthAnim));
    UpdateMotion();
  }
  return *this;
}

void VeldSpine::ChangeMouth() {
  m_SkeletonAnimation->Clear(MotionTrack::Mouth);
  SetAnimation(MotionTrack::Mouth, MOUTHS[m_NextMuthAnimNo], false);
  // Draws from the three other shapes by stepping over the present one: after shape 1, the draws
  // 0, 1 and 2 give shapes 0, 2 and 3.
  const int other = random::Between(0, 2);  // never the same shape twice in a row
  m_NextMuthAnimNo = other < m_NextMuthAnimNo ? other : other + 1;
  UpdateMotion();
  // The speed is really the wait between two shapes, so a larger value makes the mouth slower.
  m_MouthAnimWait = m_MouthAnimSpeed;
}

}  // namespace game
