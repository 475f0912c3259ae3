/*
 * Brings the master tables into MasterData, either from the application's own resources or from a
 * TableSource. A full load first repeats the download until nothing is missing, then goes through
 * the batches in order, each with a TableQueue of its own, and links the tables at the end.
 * LoadComplete becomes true only after that; a required table that fails ends the load at the
 * error dialog instead. The two debug loads read a few tables through the same queue and leave
 * LoadComplete alone.
 */
#include "engine/assets/Resources.h"
#include "game/assets/data/Address.h"
#include "game/master/MasterData.h"
#include "game/master/TableQueue.h"
#include "game/master/TableSteps.h"

namespace game {
namespace {

constexpr int SILENT_ATTEMPTS = 2;

void Add(TableQueue& queue, MasterData& tables, const TableStep& step) {
  if (step.is_open && !step.is_open()) return;
  // The reader keeps references to the step and the tables. Steps stand in a constant array that
  // lasts as long as the program; the MasterData must outlive the queue.
  queue.Add(step.address, step.required,
            [&tables, &step](std::string bytes) { return step.read(tables, std::move(bytes)); });
}

}  // namespace

void MasterData::LoadResourceCsv() {
  for (const TableStep& step : TableSteps()) {
    // Some are replaced by downloaded ones, which stay when the title begins anew.
    if (step.batch != TableBatch::BUILT_IN || step.is_there(*this)) continue;
    const std::shared_ptr<Bytes> bytes = resources::Load<Bytes>(step.address);
    if (!bytes) LogError("{0}: the application lacks this table", step.address);
    // A missing resource is read as empty text, so its reader runs all the same.
    const std::unique_ptr<TableReading> reading = step.read(*this, bytes ? *bytes : "");
    while (!reading->Continue(1 << 30)) continue;
  }
}

Step MasterData::DownloadMasterData(std::shared_ptr<TableSource> source, Callable<Step()> on_failure) {
  const std::vector<std::string> labels = {Address::Label::DataTable, Address::Label::StoryCsv,
                                           Address::Label::StoryCsvMat};
  bool is_missing = co_await source->CheckDownload(labels);
  for (int attempts = 0; is_missing;) {
    co_await source->Download(labels);
    is_missing = co_await source->CheckDownload(labels);
    if (!is_missing) break;
    if (++attempts > SILENT_ATTEMPTS) co_await on_failure();
    co_await NextFrame();
  }
  co_await LoadAssetCsv(source);
}

Step MasterData::LoadAssetCsv(std::shared_ptr<TableSource> source) {
  for (const TableBatch batch :
       {TableBatch::A, TableBatch::Q1, TableBatch::Q2, TableBatch::B, TableBatch::C, TableBatch::E}) {
    // Add starts the fetches of a batch together, and none of them before the former batch has
    // been read.
    TableQueue queue(source);
    if (batch == TableBatch::C) AddSkillRoads(queue);
    for (const TableStep& step : TableSteps()) {
      if (step.batch == batch) Add(queue, *this, step);
    }
    co_await queue.Finish();
    if (queue.HasFailed()) {
      co_await source->ConnectErrorDialogStep();
      co_return;
    }
  }
  co_await LinkTables();
  LoadComplete = true;
}

Step MasterData::DebugLoadSpineCsv(std::shared_ptr<TableSource> source) {
  static constexpr std::string_view ADDRESSES[] = {
      "csv/implementation",    "csv/chara",       "csv/mini_chara_list",      "csv/mini_chara_list_main",
      "csv/mini_chara_number", "csv/live_mob_sd", "csv/mini_chara_background"};
  TableQueue queue(source);
  // The outer loop runs over the addresses, so tables are read in the order of that list, not in
  // that of TableSteps.
  for (const std::string_view address : ADDRESSES) {
    for (const TableStep& step : TableSteps()) {
      if (step.address == address) Add(queue, *this, step);
    }
  }
  co_await queue.Finish();
}

Step MasterData::DebugLoadSoundCsv(std::shared_ptr<TableSource> source) {
  static constexpr std::string_view ADDRESSES[] = {"csv/implementation",       "csv/chara",
                                                   "csv/system_voice",         "story_csv_story_chara_data",
                                                   "story_csv_voicesn_custom", "story_csv_script_define",
                                                   "story_csv_sound_effect"};
  TableQueue queue(source);
  for (const TableStep& step : TableSteps()) {
    if (std::ranges::count(ADDRESSES, step.address) > 0 && !step.is_there(*this)) Add(queue, *this, step);
  }
  co_await queue.Finish();
  CopyProfiles();
}

}  // namespace game
