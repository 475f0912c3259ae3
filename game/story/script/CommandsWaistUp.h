// How tags name a face and a move; concerts have commands of their own for both.
#pragma once

#include <string>

#include "game/story/cast/StoryCharacterManager.h"
#include "game/story/script/Interpreter.h"

namespace game {

// The face that the tag's text names, in the costume that its character wears now.
std::string FaceOf(Interpreter& story);
std::optional<int> WhoMoves(Interpreter& story);  // whoever came first, unless the tag names somebody
SubEvent::StoryCharacterManager::Move MoveOf(Interpreter& story);

// Warns of a face that has not come. The stage then stays as it is.
bool CheckFaceLoaded(Interpreter& story, const std::string& face);

}  // namespace game
