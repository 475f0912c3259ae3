// Where the master tables come from, and who tells the player when they do not.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/base/Callable.h"
#include "engine/base/Step.h"

namespace game {

class TableSource {
 public:
  virtual ~TableSource() = default;

  // Whether it has the table at all; only those that a world may leave out are asked for.
  virtual bool Has(const std::string&) { return true; }

  // Begins to fetch a table. Its answer is asked until it is COMPLETE, which hands the bytes over, or FAILED.
  using Answer = engine::Callable<engine::assets::AssetStatus(std::string& bytes)>;
  virtual Answer Request(const std::string& address) = 0;

  virtual engine::StepOf<bool> CheckDownload(
      std::vector<std::string> labels) = 0;  // whether some are missing
  virtual engine::Step Download(std::vector<std::string> labels) = 0;

  // Takes the player back to the title. It never ends.
  virtual engine::Step ConnectErrorDialogStep() = 0;
};

}  // namespace game
