// Tables come from outside: whatever has happened to them on the way, the game reads on. Worth most with the
// sanitizers (./check --asan).
#include "engine/base/Random.h"
#include "game/master/MasterData.h"
#include "game/util/ConstData.h"
#include "sample/check/FolderTables.h"

namespace game {
namespace {

// Applies several random wounds one after another, each to the text that the last one left behind.
std::string Damaged(std::string text) {
  // Measures the text anew at each call. A place is never beyond its end, where insert, erase and
  // substr would throw.
  const auto place = [&] { return random::Between(0, static_cast<int>(text.size())); };
  for (int wounds = random::Between(1, 6); wounds > 0; --wounds) {
    const int from = place(), length = random::Between(1, 40);
    switch (random::Between(0, 5)) {
      case 0:
        text.insert(from, 1, static_cast<char>(random::Between(0, 255)));
        break;
      case 1:
        text.erase(from, length);
        break;
      case 2:
        text.insert(from, text.substr(place(), length));
        break;
      case 3:
        text.insert(from, random::Between(0, 1) ? "," : "\n");
        break;
      case 4:
        // The smallest 32-bit int, or a number too large even for 64 bits.
        text.insert(from, random::Between(0, 1) ? "-2147483648" : "99999999999999999999");
        break;
      default:
        // A cut loses all that follows, so it needs a second roll to happen.
        if (random::Between(0, 9) == 0) text.resize(from);
    }
  }
  return text;
}

class DamagedTables : public sample::FolderTables {
 public:
  DamagedTables() : FolderTables("sample/tables") {}
  Answer Request(const std::string& address) override {
    // The undamaged text is kept from the first request on, so damage does not add up over the
    // loads. Map entries stay in place, which lets the answer below hold a reference.
    const std::optional<std::string>& text = m_Texts.try_emplace(address, Read(address)).first->second;
    if (!text) return [](std::string&) { return assets::AssetStatus::FAILED; };
    return [&text](std::string& bytes) {
      bytes = random::Between(0, 3) == 0 ? Damaged(*text) : *text;
      return assets::AssetStatus::COMPLETE;
    };
  }
  // Returns at once, so that a load with a broken required table comes to its end and can be
  // counted.
  Step ConnectErrorDialogStep() override {
    ++failures;
    co_return;
  }

  int failures = 0;

 private:
  std::map<std::string, std::optional<std::string>> m_Texts;
};

TEST(DamagedTablesTest, NeverStopTheGame) {
  constexpr int LOADS = 100;  // of some forty damaged tables each
  // A fixed seed repeats the same damage in every run, so a failure can be found again.
  random::Seed(20230522);
  Util::SetLogger([](LogLevel, std::string_view) {});
  ConstData::ServerVersion = ConstData::ClientVersion;
  const auto source = std::make_shared<DamagedTables>();
  int complete = 0;
  for (int i = 0; i < LOADS; ++i) {
    // A new instance for each load, or tables from the load before could hide a failure.
    MasterData::CreateInstance();
    MasterData& tables = *MasterData::Get();
    HandRoutine routine(tables.LoadAssetCsv(source));
    while (routine.Next()) continue;
    if (!tables.LoadComplete) continue;
    ++complete;
    // Any count will do here; what matters is that the tables can be walked through without harm.
    EXPECT_GE(tables.OpenedNormalQuestCount() + tables.OpenedHardQuestCount(), 0);
  }
  // Each load either completes or shows exactly one error dialog.
  EXPECT_EQ(complete + source->failures, LOADS);
  EXPECT_GT(complete, 0);
  ConstData::ServerVersion = 0;
  Util::SetLogger(nullptr);
}

}  // namespace
}  // namespace game
