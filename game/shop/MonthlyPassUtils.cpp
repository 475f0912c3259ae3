/*
 * Picks the texts, pictures and help pages that belong to a version of the pass. Every public
 * getter and filter goes through Find, which settles the version and gives null for one without an
 * entry. The getters then return nullopt, and the filters leave their list as it is. The contents
 * are fixed in a table here, while the version in force comes from the master data.
 */
#include "game/shop/MonthlyPassUtils.h"

#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/data/MHowToPlayData.h"
#include "game/menu/data/MHelpContens.h"
#include "game/shop/data/MPaymentSubscriptionVersion.h"

namespace game {
namespace {

// The six titles, infos and pictures belong together by index. Titles and infos are text keys,
// pictures are bare names that Icon completes.
struct Version {
  std::array<const char*, 6> titles, infos, pictures;
  const char* recommended;
  std::array<int, 2> foreign_help;  // of the other version
  int foreign_page;
};

// The position is the version less 1, so the order must not change. A further version needs an
// entry here and a wider range in Find, and the foreign pages must then cover more than one other
// version.
constexpr Version VERSIONS[] = {
    {{"LirraPass_title_01", "LirraPass_title_02", "LirraPass_title_03", "LirraPass_title_04",
      "LirraPass_title_05", "LirraPass_title_06"},
     {"LirraPass_info_01", "LirraPass_info_02", "LirraPass_info_03", "LirraPass_info_04", "LirraPass_info_05",
      "LirraPass_info_06"},
     {"icon_000_parts_lirra_pass", "icon_001_parts_lirra_pass", "icon_002_parts_lirra_pass",
      "icon_003_parts_lirra_pass", "icon_004_parts_lirra_pass", "icon_005_parts_lirra_pass"},
     "shop_item_icon_3200",
     {9013, 3006},
     620006},
    {{"LirraPass_title_01_new", "LirraPass_title_02_new", "LirraPass_title_03_new", "LirraPass_title_04_new",
      "LirraPass_title_05_new", "LirraPass_title_06_new"},
     {"LirraPass_info_01_new", "LirraPass_info_02_new", "LirraPass_info_03", "LirraPass_info_04_new",
      "LirraPass_info_05_new", "LirraPass_info_06_new"},
     {"parts_lirra_pass_01_new", "parts_lirra_pass_02_new", "parts_lirra_pass_03_new",
      "parts_lirra_pass_04_new", "parts_lirra_pass_05_new", "parts_lirra_pass_06_new"},
     "shop_item_icon_3200_new",
     {9002, 3005},
     620005},
};

const Version* Find(int versionID) {
  // Works on the copy, so the caller's number stays. 0 becomes the version in force; if none is,
  // it stays 0 and the result is null.
  MonthlyPassUtils::CheckVersionID(versionID);
  return versionID == 1 || versionID == 2 ? &VERSIONS[versionID - 1] : nullptr;
}

std::string Icon(const char* name) {
  return Format("uioTool/CommonUI/icon/{0}", name);
}

// The member pointer chooses which six names are read, and make turns each into its final string.
// Both arrays hold six, so every place is filled and the index keeps its meaning.
template <class Make>
std::optional<MonthlyPassUtils::Benefits> ForEach(int versionID, std::array<const char*, 6> Version::* names,
                                                  Make make) {
  const Version* version = Find(versionID);
  if (!version) return std::nullopt;
  MonthlyPassUtils::Benefits benefits;
  std::ranges::transform(version->*names, benefits.begin(), make);
  return benefits;
}

std::string Text(const char* key) {
  return MasterData::Texts().GetString(key);
}

}  // namespace

int MonthlyPassUtils::GetValidVerisonID() {
  const auto& versions = MasterData::Get()->mPaymentSubscriptionVersion;
  // Without the table version 1 is assumed; with a table but no valid row the answer is 0, which
  // has no contents.
  if (!versions) return 1;
  const auto version = versions->First([](const auto& one) { return one.IsValid(); });
  return version ? version->id : 0;
}

void MonthlyPassUtils::CheckVersionID(int& versionID) {
  if (versionID < 1) versionID = GetValidVerisonID();
}

std::optional<MonthlyPassUtils::Benefits> MonthlyPassUtils::GetMonthlyPassTitle(int versionID) {
  return ForEach(versionID, &Version::titles, Text);
}
std::optional<MonthlyPassUtils::Benefits> MonthlyPassUtils::GetMonthlyPassInfo(int versionID) {
  return ForEach(versionID, &Version::infos, Text);
}
std::optional<MonthlyPassUtils::Benefits> MonthlyPassUtils::GetMonthlyPassImagePartsAddress(int versionID) {
  return ForEach(versionID, &Version::pictures, Icon);
}
std::optional<std::string> MonthlyPassUtils::GetMonthlyPassImageRecommendAddress(int versionID) {
  const Version* version = Find(versionID);
  return version ? std::optional(Icon(version->recommended)) : std::nullopt;
}

void MonthlyPassUtils::FixHelpContentList(std::vector<Row<MHelpContensOne>>& list, int versionID) {
  const Version* version = Find(versionID);
  if (!version) return;
  // For version 1 this removes the entries 9013 and 3006 and keeps all others, among them 9002 and
  // 3005.
  std::erase_if(list, [=](const Row<MHelpContensOne>& one) {
    return std::ranges::find(version->foreign_help, one->id) != version->foreign_help.end();
  });
}

void MonthlyPassUtils::FixHowToPlayList(std::vector<Row<MHowToPlayDataOne>>& list, int versionID) {
  const Version* version = Find(versionID);
  if (!version) return;
  // One page only: version 2 loses 620005 and keeps 620006.
  std::erase_if(list, [=](const Row<MHowToPlayDataOne>& one) { return one->id_ == version->foreign_page; });
}

}  // namespace game
