/*
 * Checks CSV tables on disk with the game's own readers and against one another, and reports what
 * it finds by file and line. Columns hands the master data to those readers, and Draws and
 * EventDrinks look up cards and events in that same master data, so Columns has to come before
 * them. Most lookups of raw fields go through Table and IdsOf, which parse a file or gather a
 * column at the first request and keep it. References takes its rules from a list, one for each
 * line, and passes each matching column on to Check.
 */
#include "sample/check/Tables.h"

#include <algorithm>

#include "engine/assets/Resources.h"
#include "engine/base/Number.h"
#include "engine/device/Files.h"
#include "game/card/data/MCard.h"
#include "game/card/data/MSkillRoad.h"
#include "game/event/data/MEventList.h"
#include "game/event/data/MEventSchedule.h"
#include "game/master/MasterData.h"
#include "game/master/TableSteps.h"
#include "sample/check/FolderTables.h"

namespace sample {
namespace {

constexpr char FOLDER[] = "sample/tables";

std::string FileOf(const std::string& address) {
  return engine::Format("{0}/{1}.csv", FOLDER, address);
}

// "*" stands for anything, once.
bool Fits(std::string_view pattern, std::string_view text) {
  const std::size_t star = pattern.find('*');
  if (star == std::string_view::npos) return pattern == text;
  const std::string_view start = pattern.substr(0, star), end = pattern.substr(star + 1);
  // The sizes are added so that start and end cannot share characters: "aba" starts and ends as
  // "ab*ba" asks, but has 3 characters where 4 are needed.
  return text.size() >= start.size() + end.size() && text.starts_with(start) && text.ends_with(end);
}

// A pattern without a star comes back as it is, whether or not there is such a file. Otherwise the
// part up to the first slash is the folder to list, so the star has to come after it:
// "csv/skill_road_*" lists "csv/", and the file "skill_road_1.csv" becomes "csv/skill_road_1".
std::vector<std::string> AddressesLike(const std::string& pattern) {
  if (pattern.find('*') == std::string::npos) return {pattern};
  const std::string folder = pattern.substr(0, pattern.find('/') + 1);
  std::vector<std::string> addresses;
  for (const std::string& file : engine::files::FilesIn(engine::Format("{0}/{1}", FOLDER, folder), "*.csv")) {
    const std::string address = folder + file.substr(0, file.rfind('.'));
    if (Fits(pattern, address)) addresses.push_back(address);
  }
  return addresses;
}

// Written like 2024/05/10, so that the lesser text is the earlier date.
bool IsDate(std::string_view text) {
  // A time of day may follow. Month and day need two digits each for the order to hold; 2024/5/10
  // alone has 9 characters and is not taken for a date.
  return text.size() >= 10 && text[4] == '/';
}

bool NamesNothing(std::string_view id) {
  return id.empty() || id == "0" || id == "-1";
}

}  // namespace

// A missing table or a failed reading makes the result false, but the loop goes on, so that one
// run tells about all tables.
bool TableCheck::Columns() {
  bool areAllThere = true;
  const FolderTables tables(FOLDER);
  for (const game::TableStep& step : game::TableSteps()) {
    const bool isBuiltIn = step.batch == game::TableBatch::BUILT_IN;
    const std::string file =
        isBuiltIn ? engine::resources::FindFile(step.address, {"csv"}) : FileOf(step.address);
    const std::optional<std::string> text = isBuiltIn ? engine::files::Read(file) : tables.Read(step.address);
    if (!text) {
      m_Report.Add(isBuiltIn ? step.address : file, 0, "the table is missing");
      areAllThere = false;
      continue;
    }
    const auto reading = step.read(*game::MasterData::Get(), *text);
    // Read drives the reading to its end, so HasFailed is asked only afterwards.
    Read(file, *text, *reading);
    areAllThere = areAllThere && !reading->HasFailed();
  }
  return areAllThere;
}

// Lets the game's reader finish first and passes on its faults, then goes over the raw fields
// again for what needs two columns or the whole line to be seen.
template <class Reading>
void TableCheck::Read(const std::string& file, const std::string& text, Reading& reading) {
  constexpr std::pair<const char*, const char*> PAIRS[] = {
      {"start", "end"}, {"min", "max"}, {"event_end", "reward_end"}};
  const game::CsvLeader lines = game::CsvLeader::Create(text);
  int row = 0;
  do {
    // The place moves on before each step, so that the report already has the line when the reader
    // meets trouble in it.
    m_Report.SetPlace(file, lines.LineOf(row++));
  } while (!reading.Continue(1));
  for (const game::TableFault& fault : reading.Faults()) m_Report.Add(file, fault.line, "{0}", fault.text);
  for (row = 0; row < lines.Count(); ++row) {
    const int line = lines.LineOf(row), fields = lines.LineWi(row);
    // With a field too many or too few, values stand under the wrong keys, and the checks below
    // would only tell of things that follow from that.
    if (fields != std::ssize(lines.GetKeys())) {
      m_Report.Add(file, line, "{0} fields for {1} columns", fields, lines.GetKeys().size());
      continue;
    }
    // Spreadsheets leave commas where a line was. The game would read a row 0, on which all others may wait.
    if (std::ranges::none_of(lines.GetKeys(), [&](const auto& key) { return lines.IsExist(row, key); }))
      m_Report.Add(file, line, "the line has commas only");
    for (const std::string& key : lines.GetKeys()) {
      const std::string value = lines.GetString(row, key);
      for (const auto& [first, last] : PAIRS) {
        // "start_date" is held against "end_date": 2024/05/10 and 2024/05/09 are told. A key
        // without the first word is its own partner, and no value is less than itself.
        const std::string other = engine::ReplaceAll(key, first, last), end = lines.GetString(row, other);
        if (IsDate(value) && IsDate(end) && end < value)
          m_Report.Add(file, line, "{0} is before {1}", other, key);
      }
      for (const char* count : {"_num", "_qty"}) {
        // "item_id" asks for "item_num" and "item_qty", where these columns exist. A key without
        // "_id" is held against itself and can never be told, as one value cannot both name
        // something and name nothing.
        const std::string other = engine::ReplaceAll(key, "_id", count);
        if (lines.Contains(other) && !NamesNothing(value) && NamesNothing(lines.GetString(row, other)))
          m_Report.Add(file, line, "{0} {1}, but no {2}", key, value, other);
      }
    }
  }
}

// The references stay good while further tables are loaded, because a std::map does not move its
// entries; Check and SkillRoads rely on this. A file that cannot be read is kept as a table made
// from a lone line break, and is not reported here.
const game::CsvLeader& TableCheck::Table(const std::string& address) {
  const auto place = m_Tables.find(address);
  if (place != m_Tables.end()) return place->second;
  std::string text = engine::files::Read(FileOf(address)).value_or("\n");
  return m_Tables.emplace(address, game::CsvLeader::Create(std::move(text))).first->second;
}

// Ids are kept as text, so "07" and "7" are two different ids.
const TableCheck::Ids& TableCheck::IdsOf(const std::string& address, const std::string& column) {
  const auto [place, isNew] = m_Ids.try_emplace(address + "." + column);
  if (isNew) {
    const game::CsvLeader& table = Table(address);
    for (int row = 0; row < table.Count(); ++row) place->second.insert(table.GetString(row, column));
  }
  return place->second;
}

void TableCheck::References(const std::string& list) {
  const game::CsvLeader lines = game::CsvLeader::Create(engine::files::Read(list).value_or("\n"));
  for (int line = 0; line < lines.Count(); ++line) {
    m_Report.SetPlace(list, lines.LineOf(line));
    const std::string condition = lines.GetString(line, "when");
    // Without an equals sign the place becomes the size of the text: "type=3" gives "type" and
    // "3", "type" alone gives "type" and an empty value. The second std::min is needed because
    // substr throws when it starts beyond the end.
    const std::size_t equals = std::min(condition.find('='), condition.size());
    Reference reference{lines.GetString(line, "names"), lines.GetString(line, "by"),
                        condition.substr(0, equals), condition.substr(std::min(equals + 1, condition.size())),
                        lines.GetLong(line, "plus")};
    const std::string pattern = lines.GetString(line, "column");
    bool isUsed = false;
    for (const std::string& address : AddressesLike(lines.GetString(line, "table"))) {
      for (const std::string& column : Table(address).GetKeys()) {
        if (!Fits(pattern, column)) continue;
        // One table with both the column and the condition's column is enough. A rule that fits
        // nowhere is reported, as it would otherwise check nothing without a word.
        isUsed |= reference.condition.empty() || Table(address).Contains(reference.condition);
        Check(address, column, reference);
      }
    }
    if (!isUsed || (!reference.by.empty() && !Table(reference.names).Contains(reference.by)))
      m_Report.Add(list, lines.LineOf(line), "there are no such columns");
  }
}

void TableCheck::Check(const std::string& address, const std::string& column, const Reference& reference) {
  const game::CsvLeader& table = Table(address);
  for (int row = 0; row < table.Count(); ++row) {
    if (table.LineWi(row) != std::ssize(table.GetKeys())) continue;  // its fields have moved to other columns
    std::string id = table.GetString(row, column);
    if (NamesNothing(id)) continue;
    if (!reference.condition.empty()) {
      const std::string given = table.GetString(row, reference.condition);
      // With a value the field must equal it. Without one the field must name something, so "type"
      // alone passes over rows where it is 0.
      if (reference.value.empty() ? NamesNothing(given) : given != reference.value) continue;
    }
    // With a plus of 1000, the field 7 is looked up as "1007".
    if (reference.plus > 0) id = std::to_string(reference.plus + table.GetLong(row, column));
    // Without a column to search, `names` is a pattern for a file path: {0} is the id as written,
    // {1} its number, or 0 if it is none. Missing files are told for each row, missing ids once
    // for each table.
    if (reference.by.empty()) {
      const std::string file = engine::Format(reference.names, id, engine::ReadLong(id).value_or(0));
      if (engine::files::Size(file) < 0)
        m_Report.Add(FileOf(address), table.LineOf(row), "{0} {1}: there is no {2}", column, id, file);
    } else if (!IdsOf(reference.names, reference.by).contains(id) &&
               m_Missing.insert(reference.names + " " + id).second) {  // a hundred lines may name it
      m_Report.Add(FileOf(address), table.LineOf(row), "{0} {1} is not in {2}", column, id, reference.names);
    }
  }
}

void TableCheck::SkillRoads() {
  constexpr int MOST_LEVELS = 5;  // a higher number is the skill's own
  constexpr const char* LEVELS[] = {"lvup_passive_skill", "lvup_active_skill", "lvup_concert_skill"};
  constexpr const char* OTHERS[] = {"param1_plus",      "param2_plus",      "param3_plus",
                                    "level_limit_plus", "nexus_limit_plus", "item_skill_id",
                                    "open_chara_story", "change_image"};
  for (const std::string& address : AddressesLike("csv/skill_road_*")) {
    const game::CsvLeader& road = Table(address);
    // The file pattern can also match tables that hold no panels.
    if (!road.Contains("panel_id")) continue;
    const std::string text = FolderTables(FOLDER).Read(address).value_or("");
    game::MSkillRoad::Reading reading(text);
    Read(FileOf(address), text, reading);
    for (int row = 0; row < road.Count(); ++row) {
      const std::string parent = road.GetString(row, "parent");
      // "0" marks a panel without a parent. Any other parent may stand in any row of the same
      // file.
      if (parent != "0" && !IdsOf(address, "panel_id").contains(parent))
        m_Report.Add(FileOf(address), road.LineOf(row), "there is no panel {0} before this one", parent);
      const auto gives = [&](const char* column) { return road.GetLong(row, column) > 0; };
      for (const char* column : LEVELS) {
        // 5 levels pass, 6 are told.
        if (const std::int64_t levels = road.GetLong(row, column); levels > MOST_LEVELS)
          m_Report.Add(FileOf(address), road.LineOf(row), "{0} {1} is too many levels", column, levels);
      }
      // A panel is told only when none of the columns in both lists is above 0.
      if (std::ranges::none_of(LEVELS, gives) && std::ranges::none_of(OTHERS, gives))
        m_Report.Add(FileOf(address), road.LineOf(row), "the panel gives nothing");
    }
  }
}

void TableCheck::Draws() {
  const std::string address = "csv/gacha_drop";
  const game::CsvLeader& prizes = Table(address);
  for (int row = 0; row < prizes.Count(); ++row) {
    const auto card = game::MasterData::Find(&game::MasterData::mCard, prizes.GetInt(row, "card_id"));
    // Cards that the master data does not know are passed over here.
    if (card && card->rarity != prizes.GetInt(row, "rarity"))
      m_Report.Add(FileOf(address), prizes.LineOf(row), "the card's rarity is {0}", card->rarity);
  }
}

void TableCheck::EventDrinks() {
  constexpr int ROOM = 2;  // in the window that brings LP back
  const game::MEventSchedule& schedule = *game::MasterData::Get()->mEventSchedule;
  const std::string address = "csv/event_schedule";
  const game::CsvLeader& runs = Table(address);
  for (int row = 0; row < runs.Count(); ++row) {
    const auto run = schedule.Get(runs.GetInt(row, "id"));
    if (!run) continue;
    // The number of open events can grow only when one starts, so it is enough to count at the
    // start of each run.
    const auto drinks =
        std::ranges::count_if(schedule.GetOpendSchedule(run->event_start), [](const auto& open) {
          const auto event = game::MasterData::Find(&game::MasterData::mEventList, open->event_id);
          return event && event->lpitem_id > 0;
        });
    // Two drinks at once pass; a third is told at the line of the run whose start was looked at.
    if (drinks > ROOM)
      m_Report.Add(FileOf(address), runs.LineOf(row),
                   "{0} events have a drink that day, and there is room for {1}", drinks, ROOM);
  }
}

}  // namespace sample
