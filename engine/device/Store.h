// A few small values that outlive the player's files: the id of the device, marks of the first launch.
// Changes count at once and lie on the disk after Save. For the main thread only.
#pragma once

#include <string>
#include <string_view>

namespace engine::store {

bool Has(std::string_view key);
// A value of the other type reads as missing.
std::string Text(std::string_view key, std::string_view missing = "");
int Number(std::string_view key, int missing = 0);
void SetText(std::string_view key, std::string_view value);
void SetNumber(std::string_view key, int value);
void Remove(std::string_view key);

bool Save();     // only this writes the file
void Restore();  // drops what was not saved, as a new start would

}  // namespace engine::store
