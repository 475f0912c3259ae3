/*
 * Parses a comma-separated list of keys. ReadKeys takes the time off the front of a piece and
 * checks that it rises, then ReadValue reads the rest according to the kind. The first piece that
 * does not fit ends the reading with a message that quotes it, and the keys before it stay in the
 * output.
 */
#include "engine/animation/Keys.h"

#include "engine/base/Format.h"
#include "engine/base/Markup.h"
#include "engine/base/Text.h"

namespace engine {
namespace {

std::string ReadValue(std::vector<std::string_view> words, KeyValue kind, std::size_t least, std::size_t most,
                      WrittenKey& key) {
  if (kind == KeyValue::TEXT) {
    if (words.size() > 1)
      return Format("\"{0}\" follows a finished key; keys are parted by commas", words[1]);
    if (!words.empty()) key.text = words[0];
    return {};
  }
  // The last word is tried as an ease only when another remains for the value: "0 out-back" leaves
  // "0", while a lone "out" is taken as the value.
  if (words.size() > 1) {
    key.ease = FindEase(words.back());
    if (key.ease) words.pop_back();
  }
  if (kind == KeyValue::COLOR) {
    Color color;
    if (words.size() != 1 || !Color::Parse(words[0], color)) return "expected #RRGGBB or #RRGGBBAA";
    key.value = {color.r, color.g, color.b, color.a};
    key.count = 4;
    return {};
  }
  if (words.size() < least || words.size() > most) {
    return Format("expected {0} after the time",
                  least == most ? Format("{0} numbers", least) : Format("{0} to {1} numbers", least, most));
  }
  for (std::string_view word : words) {
    // The count doubles as the index into a Vec4, so callers must not pass a `most` above 4.
    if (!ReadPlainNumber(word, key.value[static_cast<int>(key.count++)])) {
      return Format("{0} is neither a number nor a way to ease", word);
    }
  }
  return {};
}

}  // namespace

std::string ReadKeys(std::string_view text, KeyValue kind, std::size_t least, std::size_t most,
                     std::vector<WrittenKey>& keys) {
  keys.clear();
  for (const std::string& piece : Split(text, ",")) {
    std::vector<std::string_view> words = SplitBlanks(piece);
    WrittenKey key;
    if (words.empty() || !ReadPlainNumber(words[0], key.time) || key.time < 0) {
      return Format("\"{0}\": a key begins with its time", TrimBlanks(piece));
    }
    // Equal times are refused too, since ValueAt divides by the distance between two keys.
    if (!keys.empty() && key.time <= keys.back().time) {
      return Format("\"{0}\": a key must be later than the one before it", TrimBlanks(piece));
    }
    words.erase(words.begin());
    std::string fault = ReadValue(std::move(words), kind, least, most, key);
    if (!fault.empty()) return Format("\"{0}\": {1}", TrimBlanks(piece), fault);
    keys.push_back(std::move(key));
  }
  return {};
}

}  // namespace engine
