/*
 * Parses text to a JSON tree and words the failures, with Reason as the common wording for damaged
 * text and, through the header's FromJson, for unfitting records.
 */
#include "game/publisher/JsonHelper.h"

namespace game::publisher {

JsonHelper::Json JsonHelper::Parse(std::string_view text, std::string_view type) {
  try {
    return Json::parse(text);
  } catch (const Json::parse_error& failure) {
    // The library's own message is left out because it repeats the last token read.
    throw std::runtime_error(Reason(text, type, Format("a fault at byte {0}", failure.byte)));
  }
}

std::string JsonHelper::Reason(std::string_view text, std::string_view type, std::string_view reason) {
  return Format("Can't parse {0} bytes to {1} because of {2}.", text.size(), type, reason);
}

}  // namespace game::publisher
