// The monthly pass changes with its version: its texts, its pictures and the pages that explain it. A version
// below 1 stands for the one in force; one that nobody knows has none of these.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "game/util/Table.h"

namespace game {

struct MHelpContensOne;
struct MHowToPlayDataOne;

class MonthlyPassUtils {
 public:
  using Benefits = std::array<std::string, 6>;

  static int GetValidVerisonID();  // 0 when none is in force
  static void CheckVersionID(int& versionID);

  static std::optional<Benefits> GetMonthlyPassTitle(int versionID = 0);
  static std::optional<Benefits> GetMonthlyPassInfo(int versionID = 0);
  static std::optional<Benefits> GetMonthlyPassImagePartsAddress(int versionID = 0);
  static std::optional<std::string> GetMonthlyPassImageRecommendAddress(int versionID = 0);

  // Take out what explains the other version.
  static void FixHelpContentList(std::vector<Row<MHelpContensOne>>& list, int versionID = 0);
  static void FixHowToPlayList(std::vector<Row<MHowToPlayDataOne>>& list, int versionID = 0);
};

}  // namespace game
