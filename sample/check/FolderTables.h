// Master tables straight from a folder, with the dates that they would have if a season began now.
#pragma once

#include <optional>
#include <string>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/device/Files.h"
#include "game/master/TableSource.h"
#include "sample/server/Days.h"
#include "sample/server/RelativeDays.h"

namespace sample {

class FolderTables : public game::TableSource {
 public:
  explicit FolderTables(std::string folder) : m_Folder(std::move(folder)) {}

  // Dates are shifted on each reading, by the day on which it happens. A file that cannot be read
  // gives nullopt, which Request turns into FAILED.
  std::optional<std::string> Read(const std::string& address) const {
    std::optional<std::string> text = engine::files::Read(m_Folder + "/" + address + ".csv");
    if (text) text = WithRealDates(*text, GameDay(engine::clock::UnixSeconds()));
    return text;
  }

  // The file is read at once, not when the answer is asked for. The answer owns its copy of the
  // text, so it can be asked repeatedly and does not need this object any more.
  Answer Request(const std::string& address) override {
    return [text = Read(address)](std::string& bytes) {
      if (!text) return engine::assets::AssetStatus::FAILED;
      bytes = *text;
      return engine::assets::AssetStatus::COMPLETE;
    };
  }
  engine::StepOf<bool> CheckDownload(std::vector<std::string>) override { co_return false; }
  engine::Step Download(std::vector<std::string>) override { co_return; }
  // Never finishes, so whoever awaits it goes no further.
  engine::Step ConnectErrorDialogStep() override { co_await engine::Forever(); }

 private:
  std::string m_Folder;
};

}  // namespace sample
