/*
 * Takes a ticket through three steps: it pops up, flies to a scattered point near the target, and
 * lands. The first and last steps end with their animation, the flight by its own clock. The
 * callback runs once, on landing, and the ticket releases itself after that.
 */
#include "game/battle/stage/MoveTicket.h"

#include "game/util/Maths.h"

namespace game {

namespace {
constexpr float SCATTER = 10;
}

MoveTicket::MoveTicket(Node* obj, Vec2 target, SimpleFunc onArrival)
    : BattleBaseObject(obj),
      m_Anim(obj->Get<Animator>()),
      m_StartPos(obj->AnchoredPosition()),
      m_TargetPos(target + Vec2(Util::RandFloat(-SCATTER, SCATTER), Util::RandFloat(-SCATTER, SCATTER))),
      m_EffectFunc(std::move(onArrival)),
      m_MoveSec(Util::RandFloat(0.25f, 0.5f)) {
  Enter(State::GET, "Get");
}

void MoveTicket::Enter(State state, const char* animation) {
  m_Step = state;
  m_Anim->Play(animation, 0);
}

void MoveTicket::Update(float deltaTime, float speedScale, bool updateAnim) {
  m_Anim->SetSpeed(AnimationSpeed(speedScale, updateAnim));
  if (!updateAnim) return;
  // Asked before HasEnded, as the length of the flight doesn't depend on the animation's.
  if (m_Step == State::MOVE) return Fly(deltaTime);
  if (!m_Anim->HasEnded()) return;
  if (m_Step == State::ADD) return Release();
  Enter(State::MOVE, "Move");
}

void MoveTicket::Fly(float deltaTime) {
  m_PastTime += deltaTime;
  // A flight of 0.4 s is a quarter done after 0.1 s; the limit of 1 keeps a late frame on the
  // target.
  m_Obj->SetAnchoredPosition(glm::mix(m_StartPos, m_TargetPos, std::min(m_PastTime / m_MoveSec, 1.f)));
  if (m_PastTime < m_MoveSec) return;
  Enter(State::ADD, "Add");
  m_EffectFunc();
}

}  // namespace game
