// Small routines that screens all over the game use: fades of a canvas group, waits for an animation, drags
// handed on to a list, and which signs a player may type.
#pragma once

#include <string>

#include "engine/animation/Animator.h"
#include "engine/base/Step.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollArea.h"

namespace game::UIHelper {

using engine::Ref;
using engine::Step;

inline constexpr float FADE_ALPHA = 0.6f;
inline constexpr engine::Color INIT_COLOR{0, 0, 0, 0}, WHITE_COLOR{1, 1, 1, 1},
    BACKGROUND_COLOR{0, 0, 0, FADE_ALPHA};

// What the alpha changes by in this frame.
using D_DeltaTime = engine::Callable<float()>;

Step CanvasGroupFadeIn(Ref<engine::CanvasGroup> canvasGroup, float timeScale);  // takes 1 / timeScale seconds
Step CanvasGroupFadeIn(Ref<engine::CanvasGroup> canvasGroup, D_DeltaTime DeltaTime);
Step CanvasGroupFadeOut(Ref<engine::CanvasGroup> canvasGroup, float timeScale);
Step CanvasGroupFadeOut(Ref<engine::CanvasGroup> canvasGroup, D_DeltaTime DeltaTime);

Step WaitAnimation(Ref<engine::Animator> anim);  // the state that was just begun, to its end
Step WaitAnimation(Ref<engine::Animator> anim, std::string animName);  // plays it from its start
// Keeps a picture behind it invisible meanwhile, whatever the animation writes.
Step WaitAnimation(Ref<engine::Animator> anim, Ref<engine::Image> background);

// The part's trigger without any handlers; one is added, with an invisible picture to catch the touches.
Ref<engine::EventTrigger> CreateEventTrigger(engine::Node* obj);
// Something that lies over a list lets the list scroll when a drag begins on it.
void EventTriggerToScrollRect(engine::ScrollArea* parent, engine::EventTrigger* trigger);
void EventTriggerToScrollRect_OnBeginDrag(engine::ScrollArea* parent, engine::EventTrigger* trigger);
void EventTriggerToScrollRect_OnEndDragp(engine::ScrollArea* parent, engine::EventTrigger* trigger);
void EventTriggerToScrollRect_OnDrag(engine::ScrollArea* parent, engine::EventTrigger* trigger);

void LoadEnebleCharArray();  // once, at the title
// What remains of a typed text: signs that the game can show, at most `limit` 16-bit units when that is above
// 0, and never half a sign.
std::string InputField_OnEndEdit(const std::string& text, int limit, bool enebleEmoji);

}  // namespace game::UIHelper
