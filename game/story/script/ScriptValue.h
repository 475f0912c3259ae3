// How a word of a script is taken apart and answered, in stories and on walks alike.
#pragma once

#include "game/story/script/StoryTree.h"

namespace game::ScriptValue {

using Value = SubEvent::MethodData;

void SetAnswer(Value& value, std::string text);  // in each form that the text has
void SetNumber(Value& value, int number);

// name(argument,argument)
std::string_view CalledName(std::string_view text);  // empty without a bracket
void SplitCall(std::string_view text, Value& value);

// main[index].sub[index]
void SplitReference(const std::string& text, Value& value);
bool IsStoryFact(const Value& value);
// Whether a story has been opened or read. Only the number tells: the text is always "0".
void ReadStoryFact(Value& value);
void ReadHeroine(Value& value);

// What the caller of the running block has put in for one of its parameters.
std::string FillParameter(const SubEvent::StoryData& data, std::string text);

}  // namespace game::ScriptValue
