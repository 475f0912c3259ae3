// Loading the master tables of a game that has run for years: the sample world's, grown to 250,000 rows.
#include "game/Precompiled.h"

#include <map>

#include "bench/Bench.h"
#include "engine/host/LargeBlocks.h"
#include "game/master/MasterData.h"
#include "game/util/ConstData.h"
#include "game/util/CsvLeader.h"
#include "sample/check/FolderTables.h"

namespace {

constexpr int ROWS = 250'000;  // twelve megabytes
constexpr char FOLDER[] = "sample/tables";

using Texts = std::map<std::string, std::string>;

// Every line again and again, each time with another id.
std::string Grow(const std::string& table, int times) {
  // The header is kept once, with its line break. Without any break, npos + 1 is 0: the header is
  // empty and the whole text counts as rows.
  const std::size_t header = table.find('\n') + 1;
  std::string grown = table.substr(0, header);
  for (int i = 0; i < times; ++i) {
    for (const std::string& line : engine::Split(std::string_view(table).substr(header), "\n")) {
      if (line.empty() || line.starts_with("//")) continue;
      // A line without a comma is all id, with nothing after it.
      const std::size_t comma = std::min(line.find(','), line.size());
      const std::optional<std::int64_t> id = engine::ReadLong(line.substr(0, comma));
      // The first copy keeps its ids; in the third, where i is 2, id 12 becomes 2,000,018. An id
      // that is not a number stays the same in every copy.
      grown += id ? std::to_string(*id + i * 1'000'003) : line.substr(0, comma);
      grown += line.substr(comma) + '\n';
    }
  }
  return grown;
}

Texts FullSizeTables() {
  Texts texts;
  int rows = 0;
  const sample::FolderTables folder(FOLDER);
  for (const std::string start : {"", "csv/"}) {
    for (const std::string& file : engine::files::FilesIn(std::string(FOLDER) + "/" + start, "*.csv")) {
      // The address is the path below FOLDER without its ending: a.csv in csv/ becomes csv/a.
      const std::string address = start + file.substr(0, file.rfind('.'));
      texts[address] = folder.Read(address).value_or("");
      rows += game::CsvLeader::Create(texts[address]).Count();
    }
  }
  // All tables grow by one factor, rounded down: 3,000 rows would give 83 copies and 249,000 rows.
  // At least one row must have been counted.
  for (auto& [address, text] : texts) text = Grow(text, ROWS / rows);
  return texts;
}

// Hands its texts over instead of copying them.
class MemoryTables : public sample::FolderTables {
 public:
  explicit MemoryTables(Texts texts) : FolderTables(FOLDER), m_Texts(std::move(texts)) {}
  Answer Request(const std::string& address) override {
    const auto text = m_Texts.find(address);
    if (text == m_Texts.end()) return [](std::string&) { return engine::assets::AssetStatus::FAILED; };
    // The answer refers to the entry in m_Texts, so this object must outlive it. It moves the text
    // out, so each table can be had only once.
    return [&bytes = text->second](std::string& taken) {
      taken = std::move(bytes);
      return engine::assets::AssetStatus::COMPLETE;
    };
  }

 private:
  Texts m_Texts;
};

// Drives the routine to its end in one go, without frames in between.
void Load(const std::shared_ptr<MemoryTables>& tables) {
  engine::HandRoutine routine(game::MasterData::Get()->LoadAssetCsv(tables));
  while (routine.Next()) continue;
}

}  // namespace

BENCH(tables_full_size, "s", 0.15) {
  game::ConstData::ServerVersion = game::ConstData::ClientVersion;
  const Texts texts = FullSizeTables();
  std::shared_ptr<MemoryTables> tables;
  // Each run needs a new instance to fill and a new copy of the texts, because Load() uses the old
  // ones up.
  const auto prepare = [&] {
    game::MasterData::CreateInstance();
    tables = std::make_shared<MemoryTables>(texts);
  };
  prepare();
  const double time = bench::Milliseconds([&] { Load(tables); }, prepare, 20) / 1000;
  return time;
}

BENCH(tables_memory, "MB", 64) {
  game::ConstData::ServerVersion = game::ConstData::ClientVersion;
  game::MasterData::CreateInstance();
  const auto used = [] { return static_cast<double>(engine::AllocatedBytes()) / (1 << 20); };
  const double before = used();
  // The tables are a temporary, so this function no longer holds them when it measures.
  Load(std::make_shared<MemoryTables>(FullSizeTables()));
  return used() - before;
}
