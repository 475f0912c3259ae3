// The heroine and somebody who greets her, on the turning globe of the local line and of the bingo night.
#pragma once

#include "game/figure/SpineControl.h"
#include "game/quest/data/MMainQuestDailyTalk.h"

namespace game::globe {

inline constexpr engine::Vec3 TURNED_ROUND{0, 180, 0};
inline constexpr float MIX = 0.2f;

void Drift(engine::Node* strip, float speed, float width);  // to the left, round and round
engine::Step Turn(engine::Ref<engine::Node> ground, float degreesASecond);

SpineControl::Pointer HiddenFigure(engine::Node* ground, int chara_id, int costume, engine::Vec3 place);
void Enter(const SpineControl::Pointer& heroine, const SpineControl::Pointer& speaker);
bool IsAtRest(const SpineControl::Pointer& figure);  // or not there
// Writes the line into the balloon ("Plate/Name", "Text"), and lets the two play it.
void Greet(const MMainQuestDailyTalk::One& talk, engine::Node& balloon, SpineControl& heroine,
           SpineControl& speaker);

}  // namespace game::globe
