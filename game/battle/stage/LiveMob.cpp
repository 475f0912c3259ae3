/*
 * Brings listeners and the critic to their places and keeps their motions at the stage's speed.
 * Update calls WalkIn for as long as the mode is APPER; each kind's WalkIn sets the mode to WAIT
 * on arrival and starts the standing motion. Both kinds take the figure's position at creation as
 * the goal, so it must be placed beforehand.
 */
#include "game/battle/stage/LiveMob.h"

#include "game/battle/data/MLiveMobSD.h"
#include "game/util/Maths.h"

namespace game {

using Util::RandFloat;

LiveMob::LiveMob(Node* figure, const Listener& numbers, Mode mode)
    : BattleBaseObject(figure),
      Listener(numbers),
      m_Mode(mode),
      m_Spine(figure->Need<SkeletonFigure>("Spine")) {}

void LiveMob::Update(float deltaTime, float speedScale, bool) {
  m_Spine->SetTimeScale(m_TimeScale * speedScale);
  if (m_Mode == Mode::APPER) WalkIn(deltaTime);
}

void LiveMob::SetCoverColor(float alpha) {
  // A cover of 0.3 leaves 0.7 of the light. The figure's own alpha is kept, so a critic who is
  // still fading in stays as faint as before.
  const float light = 1 - alpha;
  m_Spine->SetTint({light, light, light, m_Spine->Alpha()});
}

bool LiveMob::IsCat() const {
  return m_SDType == MLiveMobSD::Type::CAT;
}

Vec3 LiveMob::TextPosition(int height) const {
  return WorldPosition() + Vec3(0, static_cast<float>(height) * 0.5f + 1, 0);
}

Vec3 LiveMob::GaugePosition() const {
  const bool isSmall = IsCat() || m_SDType == MLiveMobSD::Type::CHILD;
  // The whole audience is smaller on a square screen.
  return WorldPosition() + Vec3(0, (isSmall ? 1.7f : 2.2f) * m_Obj->Parent()->LocalScale().y, 0);
}

// --- A listener ---

Phase1Mob::Phase1Mob(Node* figure, int index, const MEnemy::One& enemy, int lv, Mode mode, int targetStyle)
    : LiveMob(figure, Listener(index, enemy, lv, targetStyle), mode) {
  // Comes before the first motion, because SetAnimation goes by the type for its bones and for
  // cats.
  m_SDType = MasterData::Get()->mLiveMobSD->GetType(enemy.sd);
  Phase1Mob::SetAnimation(mode == Mode::APPER ? Motion::WALK : Motion::IDLE, true, false);
  if (mode == Mode::APPER) StartWalk();
}

// From beside the screen, or from below it.
void Phase1Mob::StartWalk() {
  constexpr float SCREEN_EDGE = 8;
  // Read before the node is moved away, or the goal would be lost.
  m_TargetPos = WorldPosition();
  const float x = m_TargetPos.x * RandFloat(1.5f, 3);
  // Those who start far out to the side may start nearer in depth: a goal at x = 4 times 2.5 gives
  // 10, past the edge, so z is between -8.5 and -6. Times 1.5 it gives 6, and z lies below -8.5.
  const Vec3 start(x, 0, std::abs(x) > SCREEN_EDGE ? -RandFloat(6, 8.5f) : -RandFloat(8.5f, 8.75f));
  m_Obj->SetPosition(start);
  m_MoveVec = glm::normalize(m_TargetPos - start) * RandFloat(6.5f, 7.5f);
}

void Phase1Mob::WalkIn(float deltaTime) {
  Vec3 place = WorldPosition() + m_MoveVec * deltaTime;
  // The start is on the goal's side but further out, so the sign of the goal's x tells from which
  // side it is passed. Each axis stops by itself, and a long frame can't overshoot.
  const bool isLevel = m_TargetPos.x > 0 ? place.x <= m_TargetPos.x : place.x >= m_TargetPos.x;
  const bool isNear = place.z >= m_TargetPos.z;
  if (isLevel) place.x = m_TargetPos.x;
  if (isNear) place.z = m_TargetPos.z;
  m_Obj->SetPosition(place);
  // Depth has to be reached in full; sideways, a thousandth is near enough.
  if (!isNear || (!isLevel && std::abs(place.x - m_TargetPos.x) > 0.001f)) return;
  SetAnimation(Motion::IDLE, true, false);
  m_Mode = Mode::WAIT;
}

void Phase1Mob::SetAnimation(std::string_view anim, bool loop, bool rand) {
  m_Spine->Set(0, anim, loop);
  // Cats that idle are put out of step even when `rand` is false.
  if (rand || (IsCat() && anim == Motion::IDLE)) m_Spine->Advance(RandFloat(0, 2));
  ResizeBones(*m_Spine, m_SDType);
}

void LiveMob::ResizeBones(Skeleton& skeleton, int sdType) {
  const auto resize = [&skeleton](const char* name, float scale) {
    const int bone = skeleton.FindBone(name);
    BonePose pose = skeleton.GetBone(bone);
    // Set outright, not multiplied, so repeated calls don't add up.
    pose.scale = Vec2(scale);
    skeleton.SetBone(bone, pose);
  };
  if (sdType == MLiveMobSD::Type::CHILD) resize(MLiveMobSD::ChildBone::BONE, MLiveMobSD::ChildBone::SCALE);
  if (sdType == MLiveMobSD::Type::CAT) resize(MLiveMobSD::CatBone::BONE, MLiveMobSD::CatBone::SCALE);
}

// --- The critic ---

Phase1Boss::Phase1Boss(Node* figure, int index, const MBossEnemy::One& critic)
    : LiveMob(figure, Listener(index, critic), Mode::APPER),
      m_StartX(WorldPosition().x - 10),
      m_TargetX(WorldPosition().x) {
  SetReviewerAnimation(Motion::WALK, 0.2f);
  // Puts the critic at the start of the walk, unseen, before the first frame; otherwise the figure
  // would show at its goal.
  Phase1Boss::WalkIn(0);
}

void Phase1Boss::SetReviewerAnimation(std::string_view anim, float mixDuration) {
  if (const SkeletonEntryPtr entry = m_Spine->Set(0, anim, true)) entry->SetMixSeconds(mixDuration);
}

void Phase1Boss::WalkIn(float deltaTime) {
  m_Timer += deltaTime;
  // Fade and walk share one timer: after 0.25 s the critic is half visible, and after 1.5 s
  // halfway there.
  m_Spine->SetAlpha(std::min(m_Timer / ALPHA_TIME, 1.f));
  m_Obj->SetX(std::lerp(m_StartX, m_TargetX, std::min(m_Timer / MOVE_TIME, 1.f)));
  if (m_Timer < MOVE_TIME) return;
  m_Mode = Mode::WAIT;
  SetReviewerAnimation(Motion::IDLE_BACK, 0.2f);
}

}  // namespace game
