#include "sample/server/Publisher.h"

#include <unistd.h>

#include <filesystem>
#include <set>

#include "engine/assets/BundleHash.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/device/Files.h"
#include "sample/server/Json.h"
#include "sample/server/RelativeDays.h"

namespace sample {

using namespace engine;
namespace fs = std::filesystem;

namespace {

constexpr char DATED_TABLES[] = "build/tables";

// Labels may hold slashes, folders and addresses of files may not.
std::string BundleName(const std::string& label) {
  return ReplaceAll(label, "/", "+");
}

std::string BundleFile(const std::string& label, const std::string& hash) {
  return BundleName(label) + "-" + hash.substr(0, 16) + ".bundle";
}

}  // namespace

Publisher::Publisher(std::vector<std::string> folders, const std::string& label_table)
    : m_Folders(std::move(folders)) {
  ReadTable(label_table);
}

void Publisher::ReadTable(const std::string& name) {
  const std::vector<std::string> lines = Split(files::Read(name).value_or(""), "\n");
  for (std::size_t i = 0; i < lines.size(); ++i) {
    std::vector<std::string> words;
    for (std::string& word : Split(lines[i], " ")) {
      if (!word.empty()) words.push_back(std::move(word));
    }
    if (words.empty() || words[0][0] == '#') continue;
    if (words.size() > 1 && words[1] == "=") {
      m_Groups[words[0]] = {words.begin() + 2, words.end()};
      continue;
    }
    try {
      if (words.size() != 2) throw std::runtime_error("expected a label and a pattern");
      std::string start = words[1].substr(0, words[1].find_first_of("\\^$.*+?()[]{}|"));
      // What stands before a sign of repetition may be missing.
      if (start.size() < words[1].size() && std::strchr("*?{", words[1][start.size()]) && !start.empty())
        start.pop_back();
      if (words[1].find('|') != std::string::npos) start.clear();
      m_Rules.push_back({words[0], std::move(start), std::regex(words[1], std::regex::optimize)});
    } catch (const std::exception& error) {
      LogError("{0}:{1}: {2}", name, i + 1, error.what());
    }
  }
}

std::string Publisher::LabelOf(const std::string& address) const {
  for (const Rule& rule : m_Rules) {
    std::smatch match;
    if (!address.starts_with(rule.start) || !std::regex_match(address, match, rule.pattern)) continue;
    std::vector<std::string> texts;
    for (std::size_t i = 1; i < match.size(); ++i) texts.push_back(match[i].str());
    std::vector<FormatArgument> caught;
    for (const std::string& text : texts) {
      const std::optional<std::int64_t> number = ReadLong(text);
      caught.push_back(number ? FormatArgument(*number) : FormatArgument(text));
    }
    return FormatList(rule.label, caught);
  }
  return address;
}

Publisher::Part Publisher::WithDates(const Part& table, std::int64_t season) {
  const std::string text = WithRealDates(files::Read(table.file).value_or(""), season);
  const std::string file = Format("{0}/{1}/{2}", DATED_TABLES, season, table.file);
  // Tests run side by side, and on a new day all of them write this file at once.
  const std::string own = Format("{0}.{1}", file, getpid());
  std::error_code error;
  if (files::Read(file) != text && files::Write(own, text)) fs::rename(own, file, error);
  if (error) LogError("The table {0} cannot be published: {1}", file, error.message());
  return {file, static_cast<std::int64_t>(text.size())};
}

std::map<std::string, std::vector<Publisher::Asset>> Publisher::Collect(std::int64_t season) const {
  std::map<std::string, std::vector<Asset>> labels;
  std::set<std::string> known;  // an earlier folder wins
  for (const std::string& folder : m_Folders) {
    std::error_code error;
    for (fs::recursive_directory_iterator place(folder, error), end; !error && place != end;
         place.increment(error)) {
      std::error_code failed;
      const std::string name = place->path().lexically_relative(folder).generic_string();
      if (!place->is_regular_file(failed) || place->path().filename().string()[0] == '.') continue;
      if (!known.insert(name).second) continue;
      Asset asset;
      const std::size_t dot = name.find('.', name.rfind('/') + 1);
      asset.address = name.substr(0, dot);
      if (dot != std::string::npos) asset.ending = LowerAscii(std::string_view(name).substr(dot + 1));
      asset.part = {place->path().string(), static_cast<std::int64_t>(place->file_size(failed))};
      asset.changed = place->last_write_time(failed).time_since_epoch().count();
      if (asset.ending == "csv") asset.part = WithDates(asset.part, season);
      if (!failed) labels[LabelOf(asset.address)].push_back(std::move(asset));
    }
  }
  for (auto& [label, assets] : labels) {
    std::sort(assets.begin(), assets.end(), [](const Asset& a, const Asset& b) {
      return std::tie(a.address, a.ending) < std::tie(b.address, b.ending);
    });
  }
  return labels;
}

std::string Publisher::Catalog(std::int64_t season) {
  Json bundles = Json::array();
  Json labels = Json::object();
  std::map<std::string, Bundle> published;
  for (auto& [label, assets] : Collect(season)) {
    Bundle& bundle = published[label];
    Json list = Json::array();
    std::int64_t size = 0;
    for (const Asset& asset : assets) {
      bundle.state += Format("{0} {1} {2}\n", asset.part.file, asset.part.size, asset.changed);
      list.push_back({asset.address, asset.ending, size, asset.part.size});
      size += asset.part.size;
    }
    auto before = m_Bundles.find(label);
    if (before != m_Bundles.end() && before->second.state == bundle.state) {
      bundle.hash = before->second.hash;
    } else {
      engine::assets::BundleHash hash;
      for (const Asset& asset : assets) hash.AddFile(asset.part.file);
      bundle.hash = hash.Finish();
    }
    bundle.assets = std::move(assets);
    bundles.push_back({{"name", BundleName(label)},
                       {"file", BundleFile(label, bundle.hash)},
                       {"size", size},
                       {"hash", bundle.hash},
                       {"assets", std::move(list)}});
    labels[label] = {BundleName(label)};
  }
  for (const auto& [label, parts] : m_Groups) {
    Json names = Json::array();
    for (const std::string& part : parts) {
      if (published.contains(part)) names.push_back(BundleName(part));
    }
    labels[label] = std::move(names);
  }
  // The game may ask for a label before anything lies under it.
  for (const Rule& rule : m_Rules) {
    const bool is_fixed = rule.label.find('{') == std::string::npos;
    if (is_fixed && !labels.contains(rule.label)) labels[rule.label] = Json::array();
  }
  m_Bundles = std::move(published);
  return Json{{"bundles", std::move(bundles)}, {"labels", std::move(labels)}}.dump();
}

std::optional<std::vector<Publisher::Part>> Publisher::FindBundle(std::string_view file) const {
  for (const auto& [label, bundle] : m_Bundles) {
    if (BundleFile(label, bundle.hash) != file) continue;
    std::vector<Part> parts;
    for (const Asset& asset : bundle.assets) parts.push_back(asset.part);
    return parts;
  }
  return std::nullopt;
}

}  // namespace sample
