/*
 * Parses the keys of number and colour curves from text and reads their value at a given time; a
 * curve without keys is 1 throughout, which for a colour means 1 in all four channels.
 */
#include "engine/particles/LifeCurve.h"

#include "engine/animation/Keys.h"

namespace engine {
namespace {

bool ParseKeys(std::string_view text, KeyValue kind, std::vector<LifeKey>& keys) {
  keys.clear();
  if (text.empty()) return true;
  std::vector<WrittenKey> written;
  // Any text returned counts as failure; the keys were cleared before, so a failed parse leaves an
  // empty curve and not the old one.
  if (!ReadKeys(text, kind, 1, 1, written).empty()) return false;
  for (const WrittenKey& key : written)
    keys.push_back({key.time, key.value, key.ease.value_or(Ease::LINEAR)});
  return true;
}

}  // namespace

float LifeCurve::At(float time) const {
  return keys.empty() ? 1 : ValueAt(keys, time).x;
}

bool LifeCurve::Parse(std::string_view text, LifeCurve& curve) {
  return ParseKeys(text, KeyValue::NUMBERS, curve.keys);
}

Color ColorCurve::At(float time) const {
  Vec4 value = keys.empty() ? Vec4(1) : ValueAt(keys, time);
  return {value.x, value.y, value.z, value.w};
}

bool ColorCurve::Parse(std::string_view text, ColorCurve& curve) {
  return ParseKeys(text, KeyValue::COLOR, curve.keys);
}

}  // namespace engine
