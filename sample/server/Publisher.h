// Makes the asset catalog and its bundles out of folders of plain files. An asset's address is its place in
// the folder without the ending; a table says under which label it is published.
//
//   LABEL  PATTERN            assets whose whole address fits the regular expression; {0}, {1} … in the
//                             label are what its brackets caught, written in the client's formats ({0:000})
//   LABEL = LABEL LABEL …     a label that brings others; none for one that is empty
//
// Tables are published with the real dates of the season that runs (RelativeDays.h).
//
// The first pattern that fits counts. An asset that none fits has a label of its own, spelled like its
// address.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <regex>
#include <string>
#include <string_view>
#include <vector>

namespace sample {

class Publisher {
 public:
  Publisher(std::vector<std::string> folders, const std::string& label_table);

  // Looks at the folders again, so that authors see their changes without starting anew. `season` is its
  // first day.
  std::string Catalog(std::int64_t season);

  // One file below the catalog's address, to be read in pieces.
  struct Part {
    std::string file;
    std::int64_t size = 0;
  };
  std::optional<std::vector<Part>> FindBundle(std::string_view file) const;

 private:
  struct Asset {
    std::string address;
    std::string ending;
    Part part;
    std::int64_t changed = 0;
  };
  struct Bundle {
    std::vector<Asset> assets;
    std::string state;  // names, sizes and times: the hash holds as long as this does not change
    std::string hash;
  };
  struct Rule {
    std::string label;
    std::string start;  // the pattern's plain beginning, which rules most addresses out quickly
    std::regex pattern;
  };

  void ReadTable(const std::string& name);
  static Part WithDates(const Part& table, std::int64_t season);
  std::string LabelOf(const std::string& address) const;
  std::map<std::string, std::vector<Asset>> Collect(std::int64_t season) const;

  std::vector<std::string> m_Folders;
  std::vector<Rule> m_Rules;
  std::map<std::string, std::vector<std::string>> m_Groups;
  std::map<std::string, Bundle> m_Bundles;  // by label
};

}  // namespace sample
