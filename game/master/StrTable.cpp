/*
 * Looks up the texts anew on each call and turns their marks into label text: "a|b" becomes two
 * lines, a full-width comma a plain one.
 */
#include "game/master/StrTable.h"

#include "game/master/MasterData.h"
#include "game/util/ConstData.h"

namespace game {

const MUtility& STR_TABLE::Table() {
  return MasterData::Texts();
}

std::string STR_TABLE::Lines(std::string text) {
  return ReplaceAll(std::move(text), "|", "\n");
}

std::string STR_TABLE::Commas(std::string text) {
  return ReplaceAll(std::move(text), "，", ",");
}

std::string STR_TABLE::PublisherPage(const std::string& name) {
  return ConstData::webServer + "web/" + name;
}

}  // namespace game
