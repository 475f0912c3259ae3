// What the sources of LocalSave share: small JSON2 objects as files, and lists of records in them.
#pragma once

#include "game/server/ReplyLists.h"
#include "game/util/Clocks.h"
#include "game/util/GameFiles.h"

namespace game::LocalSave {

enum class Folder { GAME, USER };  // what belongs to the application, and to one player

inline JSON2Object LoadObject(Folder folder, std::string_view name) {  // none without a file
  const std::optional<std::string> text =
      folder == Folder::GAME ? Util::LoadCacheToGameFile(name) : Util::LoadLocalUserFile(name);
  return text ? JSON2Object::loadJSON2Object(*text) : JSON2Object(nullptr);
}
inline void SaveObject(Folder folder, std::string_view name, const JSON2Object& json) {
  folder == Folder::GAME ? Util::SaveGameFile(name, json.ToString())
                         : Util::SaveLocalUserFile(name, json.ToString());
}

inline JSON2Object Versioned(int version) {
  JSON2Object json;
  json.putInt("version", version);
  return json;
}

inline JSON2Object Dated() {  // by the calendar clock
  JSON2Object json;
  json.putLong("date", Util::JapaneseDate().GetUnixTime());
  return json;
}
// Draws, goods and events come back under their old numbers and are new again: what the player has marked
// before does not count. A file without a date is taken for a new one.
inline bool IsBefore(const JSON2Object& file, const std::optional<Date>& start) {
  return start && file.has("date") && Date(file.getLong("date")) < *start;
}

using Fields = std::initializer_list<std::pair<std::string_view, int>>;
inline JSON2Object Record(Fields fields) {
  JSON2Object json;
  for (const auto& [key, value] : fields) json.putInt(key, value);
  return json;
}

template <class Range, class Make>
void PutRecords(JSON2Object& json, std::string_view list, const Range& range, Make make) {
  JSON2Array array;
  for (const auto& one : range) array.putJSON2Object(make(one));
  json.putJSON2Array(list, array);
}
// The objects of a list; whatever else stands in it is passed over.
inline std::vector<JSON2Object> Records(const JSON2Object& json, std::string_view list) {
  std::vector<JSON2Object> records = ReadObjects(json, list);
  std::erase_if(records, [](const JSON2Object& record) { return !record; });
  return records;
}

}  // namespace game::LocalSave
