/*
 * Shakes two nodes by a strength that play raises from 0 and stop lowers again from wherever it
 * stands. The commands only set direction and time; each Update changes the strength, then gives
 * both nodes the same random offset and a matching scale, so they stay together.
 */
#include "game/story/stage/StoryQuakeManager.h"

#include "engine/ui/Canvas.h"
#include "game/story/stage/PictureEffect.h"
#include "game/util/Maths.h"

namespace game {

SubEvent::StoryQuakeManager::StoryQuakeManager(SubEvent& scene)
    : scene_(scene),
      targetRectTransforms_{scene.Need("BackCanvas/RectMask"), scene.Need("CharaCanvas/QuakeTarget")} {}

void SubEvent::StoryQuakeManager::CommandQuakePlay(int toMaxTimeOnScript) {
  if (toMaxTimeOnScript < 0) return;
  isQuakeEnable_ = true;
  currentQuakeScale_ = 0;
  quakeDirection_ = 1;
  targetTime_ = static_cast<float>(toMaxTimeOnScript) / 10;
}

void SubEvent::StoryQuakeManager::CommandQuakeStop(int toStopTimeOnScript) {
  if (toStopTimeOnScript < 0) return;
  quakeDirection_ = -1;
  targetTime_ = static_cast<float>(toStopTimeOnScript) / 10;
}

void SubEvent::StoryQuakeManager::Update() {
  if (!isQuakeEnable_) return;
  const float frame = scene_.GetTime(1, true);
  if (quakeDirection_ > 0 && RaiseAlpha(currentQuakeScale_, frame, targetTime_)) quakeDirection_ = 0;
  if (quakeDirection_ < 0 && LowerAlpha(currentQuakeScale_, frame, targetTime_)) {
    quakeDirection_ = 0;
    // There is no return here: the rest of this pass, at strength 0, puts the nodes back to offset
    // 0 and scale 1.
    isQuakeEnable_ = false;
  }

  const float most = currentQuakeScale_ * MAX_QUAKE_COORD;
  const auto jump = [most] {
    // At full strength each axis jumps 4.8 to 6 units to either side, never less, so the shaking
    // does not rest near the middle.
    const float way = Util::RandFloat(0.8f * most, most);
    return Util::RandInt(0, 1) == 0 ? way : -way;
  };
  const float x = jump(), y = jump();
  // Grown by as much as it jumps, so that no edge shows.
  const float scale = (most * 2 + Canvas::DESIGN_HEIGHT) / Canvas::DESIGN_HEIGHT;
  for (const Ref<Node>& target : targetRectTransforms_) {
    target->SetLocalPosition({x, y, 0});
    target->SetLocalScale({scale, scale, 1});
  }
}

}  // namespace game
