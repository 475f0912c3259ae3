// Routines with which screens come and go. They end with what they move.
#pragma once

#include <vector>

#include "engine/base/Step.h"
#include "engine/scene/Node.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Canvas.h"
#include "game/util/Callbacks.h"

namespace game::Util {

using engine::Ref;
using engine::Step;

// A group and the figures before it, by their alpha.
using Figures = std::vector<Ref<engine::Skeleton>>;
Step UIFadeInAlpha(Ref<engine::CanvasGroup> canvasGroup, Figures anims, float time);
Step UIFadeOutAlpha(Ref<engine::CanvasGroup> canvasGroup, Figures anims, float time);

// Between 1.2 times its size and its own; a second at speed 1.
Step UIZoomIn(Ref<engine::Node> transform, float speed);
Step UIZoomOut(Ref<engine::Node> transform, float speed);

// Slides a part in from the left, or out to the right and back to its place, while groups fade.
inline constexpr float FADE_MAX_CNT = 0.3f;  // seconds
inline constexpr float FADE_MAX_ADD = 0.1f;  // of them in one frame
inline constexpr float FADE_MOVE_LENG = 50;
inline float UIFadePercent_ = 0;  // how far the running one is
using Groups = std::vector<Ref<engine::CanvasGroup>>;
Step UIFadeIn(Groups groups, Ref<engine::Node> obj);
Step UIFadeIn(Ref<engine::CanvasGroup> group, Ref<engine::Node> obj);
Step UIFadeOut(Groups groups, Ref<engine::Node> obj);
Step UIFadeOut(Ref<engine::CanvasGroup> group, Ref<engine::Node> obj);
float GetFadeDelta();  // the length of this frame, cut to FADE_MAX_ADD

Step WaitForSeconds(float sec, BoolFunc func);  // at most, while the function gives true

}  // namespace game::Util
