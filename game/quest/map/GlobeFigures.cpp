/*
 * Places, moves and animates the figures on the globe. A figure is made invisible by HiddenFigure,
 * revealed by Enter, and can be sent into its talk by Greet once IsAtRest says that the entrance
 * is over. Drift moves its strip by one frame per call, while Turn is a coroutine that loops
 * without end.
 */
#include "game/quest/map/GlobeFigures.h"

#include "engine/base/Clock.h"
#include "game/master/data/MChara.h"
#include "game/player/Tables.h"

namespace game::globe {
namespace {

namespace Body = SpineMotion::Body;
constexpr std::string_view CALM = SpineMotion::Face::f_default;

MotionSet Idle(bool isLoop, bool speaks) {
  return {std::string(Body::idle), std::string(CALM), isLoop, true, speaks, MIX};
}

}  // namespace

void Drift(Node* strip, float speed, float width) {
  // The remainder keeps its sign: with a width of 100, -101 becomes -1. The strip jumps by one
  // width, which goes unseen only if its picture repeats at that distance.
  if (strip)
    strip->SetAnchoredX(std::fmod(strip->AnchoredPosition().x - speed * clock::FrameSeconds(), width));
}

Step Turn(Ref<Node> ground, float degreesASecond) {
  for (;; co_await NextFrame()) {
    const float angle = ground->LocalAngles().z + degreesASecond * clock::FrameSeconds();
    // The remainder keeps the angle within one turn, so it does not grow and lose precision over
    // time.
    ground->SetLocalAngles({0, 0, std::fmod(angle, 360.0f)});
  }
}

SpineControl::Pointer HiddenFigure(Node* ground, int chara_id, int costume, Vec3 place) {
  constexpr float SIZE = 18;
  const SpineControl::Pointer figure = SpineControl::CreateCostume(ground, chara_id, costume);
  figure->m_Transform->SetLocalPosition(place);
  figure->m_Transform->SetLocalScale(Vec3(-SIZE, SIZE, SIZE));  // the ground that carries them is mirrored
  figure->m_Spine->SetAlpha(0);
  return figure;
}

void Enter(const SpineControl::Pointer& heroine, const SpineControl::Pointer& speaker) {
  for (const SpineControl::Pointer& figure : {heroine, speaker}) {
    if (figure)
      figure->m_Spine->SetAlpha(1).Play(Body::start, false, 0).SetFace(CALM).SetEyeAnim(false, true);
  }
  if (heroine) heroine->m_Transform->SetLocalAngles(TURNED_ROUND);
}

bool IsAtRest(const SpineControl::Pointer& figure) {
  // A figure that was not created counts as finished, so a wait for both cannot hang on it.
  return !figure || figure->m_Spine->IsPlayEnd();
}

// Both figures are references and must exist here, unlike in Enter, which skips a missing one.
void Greet(const MMainQuestDailyTalk::One& talk, Node& balloon, SpineControl& heroine,
           SpineControl& speaker) {
  const Row<MChara::One> partner = MasterData::Find(&MasterData::mChara, talk.chara_id);
  balloon.Need<Label>("Plate/Name")->SetText(partner ? partner->name : "");
  balloon.Need<Label>("Text")->SetText(ReplaceAll(talk.text, "|", "\n"));

  heroine.m_Transform->SetLocalAngles(TURNED_ROUND);
  heroine.m_Spine->Play(Body::idle, true, MIX).SetFace(CALM).SetEyeAnim(true, false).SetMouthAnim(false);
  const bool hasHandsFull = talk.chara_id == VeldSpine::CRUTCH_CHARA;
  // For this one character the idle motion takes the place of the talk gesture; the mouth moves
  // all the same.
  speaker.m_Spine->Play(hasHandsFull ? Body::idle : Body::talk, false, MIX)
      .SetFace(CALM)
      .SetEyeAnim(true, false)
      .SetMouthAnim(true);
  // After the first motion the speaker idles once with the mouth still moving, then loops in
  // silence.
  speaker.m_Spine->AddNextMotion(Idle(false, true));
  speaker.m_Spine->AddNextMotion(Idle(true, false));
}

}  // namespace game::globe
