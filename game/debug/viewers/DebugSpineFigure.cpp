// The viewer's figure: making it, playing it, and the fingers on it.
#include "engine/host/Screen.h"
#include "engine/render/Collider.h"
#include "engine/ui/Pointer.h"
#include "game/assets/data/Address.h"
#include "game/battle/stage/LiveMob.h"
#include "game/debug/viewers/DebugSpine.h"
#include "game/player/Tables.h"
#include "game/util/ConstData.h"
#include "game/util/Objects.h"

namespace game {
namespace {

// A motion is offered when its name starts with one of these, so "012_a" would be listed and
// "a_012" would not.
constexpr std::string_view BODY_MOTIONS[] = {"012", "013", "022", "032", "099"};  // how their names begin
constexpr float MIX_SECONDS = 0.2f;
constexpr float STEP = 0.05f, GROWTH = 0.002f;  // for a finger that moves by a design unit
constexpr float SMALLEST = 0.1f, LARGEST = 5;
// The layer's units are so small that a figure follows the finger, and the figure makes up for that.
// Listeners bring a size of their own.
constexpr float FIGURE_SIZE = 3.4f, LISTENER_SIZE = FIGURE_SIZE / 2.1f;

}  // namespace

// --- Making it ---

Step DebugSpine::LoadSpine() {
  // The old figure goes even when the list is empty. It also has to go first because
  // ListAnimations() appends to a list that only this call empties.
  ReleaseSpine();
  if (m_SpineList.empty()) co_return;
  const MiniCharaSet one = m_SpineList[m_SpineIndex];
  const Ref<Node> layer = Need("Chara");
  m_SpineCharaObj = Node::Create("", layer);
  const Ref<Node> place = Node::Create("Size", m_SpineCharaObj);
  // The basic size sits on a node of its own, because SetScale() overwrites the scale of
  // m_SpineCharaObj. Pinching therefore multiplies this size and never replaces it.
  place->SetLocalScale(one.m_Type == Type::LiveMob ? LISTENER_SIZE : FIGURE_SIZE);
  switch (one.m_Type) {
    case Type::LiveMob:
      m_SpineCharaObj->SetName(Format("LiveMob_{0}", one.m_Chara));
      // The skeleton arrives in a callback, so the wait has to end before the motions can be
      // listed below.
      co_await LoadLiveMob(one.m_Chara, place);
      break;
    case Type::StoryMob:
      m_SpineCharaObj->SetName(Format("StoryMob_{0}", one.m_Chara));
      m_SpineCtrl = SpineControl::Create(place, one.m_Chara);
      break;
    case Type::MiniChara:
      m_SpineCharaObj->SetName(Format("MiniChara_{0}_{1}", one.m_Chara, one.m_Costume));
      m_SpineCtrl = SpineControl::CreateCostume(place, one.m_Chara, one.m_Costume);
      break;
  }
  Util::SetLayer(*m_SpineCharaObj, layer->Layer());
  if (m_SpineCtrl) m_SpineSkeleton = m_SpineCtrl->m_Spine->m_SkeletonAnimation;
  // SpinePlay() picks from the names gathered here, at index 0 after the release above.
  ListAnimations();
  SpinePlay();
  if (m_SpineCtrl)
    m_SpineCtrl->m_Spine->SetFace(FACES[m_FaceIndex])
        .SetMouthAnim(m_MouthAnimation)
        .SetEyeAnim(m_EyeAnimation, false);
  // Set only once everything above has run, so while a listener is still loading it keeps its
  // earlier value.
  m_LoadSpineIndex = m_SpineIndex;
}

// Reserves the listener's template and waits frame by frame until nothing is reserved any more. If
// the template has no "Spine", m_SpineSkeleton stays null, no motions are listed, and SpinePlay()
// returns before it would use the skeleton.
Step DebugSpine::LoadLiveMob(int id, Ref<Node> place) {
  m_Reserve.Add(OwnLoader()->ReserveLoadGameObject(
      Address::SpineLiveMob(id), [this, id, place](const TemplatePtr& base) {
        m_SpineSkeleton = Instantiate(base, place)->Find<SkeletonFigure>("Spine");
        if (!m_SpineSkeleton) return;
        // Has to be known before AdjustBones(), which hands it on to ResizeBones().
        m_LiveMobType = OrEmpty(MasterData::Get()->mLiveMobSD).GetType(id);
        m_SpineSkeleton->Reset();
        AdjustBones();
        m_SpineSkeleton->Advance(0);
      }));
  while (m_Reserve.Any()) co_await NextFrame();
}

void DebugSpine::ListAnimations() {
  if (!m_SpineSkeleton || !m_SpineSkeleton->GetData()) return;
  for (const SkeletonMotion& motion : m_SpineSkeleton->GetData()->motions) {
    if (std::ranges::any_of(BODY_MOTIONS,
                            [&](std::string_view start) { return motion.name.starts_with(start); }))
      m_SpineAnimationNames.push_back(motion.name);
  }
}

// Puts the playing state back to that of a fresh figure: first motion, not paused, size 1. An
// m_PlayAnimationIndex of -1 means that no motion has been started. The chosen face, mouth, eyes
// and looping are left alone, so LoadSpine() can give them to the next figure.
void DebugSpine::ReleaseSpine() {
  m_SpineCtrl = nullptr;
  Destroy(m_SpineCharaObj);
  m_SpineSkeleton = nullptr;
  m_LiveMobType = 0;
  m_SpineAnimationNames.clear();
  m_AnimationPause = false;
  m_AnimationIndex = 0;
  m_PlayAnimationIndex = -1;
  m_SpineScale = 1;
}

// --- Playing it ---

bool DebugSpine::IsLiveMobSelected() const {
  return !m_SpineList.empty() && m_SpineList[m_SpineIndex].m_Type == Type::LiveMob;
}

// Null for a listener, which has a bare skeleton and no SpineControl. Callers then turn to
// m_SpineSkeleton.
VeldSpine* DebugSpine::SelectedFigure() const {
  return m_SpineCtrl && !IsLiveMobSelected() ? m_SpineCtrl->m_Spine.Get() : nullptr;
}

void DebugSpine::Play() {
  // Cleared first, since SpinePlay() ends by setting the speed from this flag and would start the
  // motion frozen.
  m_AnimationPause = false;
  SpinePlay();
}

void DebugSpine::SpinePlay() {
  if (m_SpineAnimationNames.empty()) return;
  const std::string& motion = m_SpineAnimationNames[m_AnimationIndex];
  if (VeldSpine* figure = SelectedFigure()) {
    figure->Play(motion, m_AnimationLoop, MIX_SECONDS);
  } else if (IsLiveMobSelected()) {
    m_SpineSkeleton->Set(0, motion, m_AnimationLoop);
    // A listener's bones are sized again after each motion that is set, not just once at loading.
    AdjustBones();
  } else {
    return;
  }
  SpineSpeed();
  // Reached only when a motion was really started, so the index never names one that was merely
  // selected.
  m_PlayAnimationIndex = m_AnimationIndex;
}

// Pausing is a time scale of 0, which leaves the motion where it is and lets it go on from there
// at 1.
void DebugSpine::SpineSpeed() {
  const float speed = m_AnimationPause ? 0 : 1;
  if (VeldSpine* figure = SelectedFigure()) {
    figure->TimeScale(speed);
  } else if (m_SpineSkeleton) {
    m_SpineSkeleton->SetTimeScale(speed);
  }
}

void DebugSpine::AdjustBones() {
  LiveMob::ResizeBones(*m_SpineSkeleton, m_LiveMobType);
}

// --- Moving it ---

void DebugSpine::ResetPosition() {
  if (!m_SpineCharaObj) return;
  SetScale(1);
  m_SpineCharaObj->SetLocalPosition(Vec3(0));
}

// Needs a figure, as m_SpineCharaObj is used unchecked; ResetPosition() and OnUpdate() test it
// before they call. The size is kept within limits, so 4.9 + 0.3 becomes 5.
void DebugSpine::SetScale(float scale) {
  m_SpineScale = std::clamp(scale, SMALLEST, LARGEST);
  m_SpineCharaObj->SetLocalScale(m_SpineScale);
  UpdateScale();
}

bool DebugSpine::IsOnBackground(Vec2 screen) const {
  constexpr float REACH = 100;
  const std::vector<pointer::Hit> hits = pointer::HitsAt(screen);
  // A control that lies in front takes the touch, even with the background behind it.
  if (!hits.empty() && hits.front().node->IsBelow(m_Controls)) return false;
  const Ref<Collider> hit = FindCollider(*m_BgCamera, screen, REACH, layers::Bit(ConstData::Layer_UI()));
  return hit && hit->GetNode()->Name() == "Bg";
}

void DebugSpine::OnUpdate() {
  const float unit = screen::DesignScale();
  const std::vector<pointer::Touch>& touches = pointer::Touches();
  // Holds the number of fingers of the frame before, except that a refused finger is noted as 0. A
  // drag or pinch needs the same count twice running, because the first frame only supplies the
  // position or distance to measure from.
  const std::size_t before = std::exchange(m_TouchCount, touches.size());
  if (touches.size() == 1) {
    const Vec2 position = touches[0].position;
    const Vec2 way = position - std::exchange(m_TouchStartPos, position);
    if (before != 1) {
      // A finger that was counted as 0 but did not begin just now was refused earlier, for
      // instance because it went down on a button. Writing 0 again keeps it refused until it is
      // lifted, even if it slides onto the background. After a pinch the count before is 2, so the
      // remaining finger only has to be on the background.
      const bool hasLeftControl = before == 0 && touches[0].phase != pointer::Phase::BEGAN;
      if (hasLeftControl || !IsOnBackground(position)) m_TouchCount = 0;
    } else if (m_SpineCharaObj) {
      m_SpineCharaObj->SetLocalPosition(m_SpineCharaObj->LocalPosition() + Vec3(way / unit * STEP, 0));
    }
  } else if (touches.size() == 2) {
    const float distance = glm::distance(touches[0].position, touches[1].position);
    const float spread = distance - std::exchange(m_PinchStartDist, distance);
    // The spread is added to the size, not multiplied with it, so the same pinch changes a small
    // figure by as much as a large one.
    if (before == 2 && m_SpineCharaObj) SetScale(m_SpineScale + spread / unit * GROWTH);
  }
}

}  // namespace game
