/*
 * Finds a text in a fixed list and turns it into a tag that carries the cell. The text has to
 * match whole and in full width: "Ｌ" gives "[外字]0[/外字]", "L" gives an empty string.
 */
#include "game/story/data/MStoryEmojiData.h"

namespace game {
namespace {

constexpr MStoryEmojiDataOne SIGNS[] = {
    {1, "Ｌ", "fo_smbl", 0}, {2, "Ｒ", "fo_smbl", 1}, {3, "△", "fo_smbl", 19}, {4, "□", "fo_smbl", 20}};

}  // namespace

const MStoryEmojiDataOne* MStoryEmojiData::Get(std::string_view trigger) {
  for (const One& sign : SIGNS) {
    if (sign.triggerText_ == trigger) return &sign;
  }
  return nullptr;
}

std::string MStoryEmojiData::GetExChangeString(std::string_view trigger) {
  const One* sign = Get(trigger);
  return sign ? Format("[外字]{0}[/外字]", sign->indexID_) : "";
}

}  // namespace game
