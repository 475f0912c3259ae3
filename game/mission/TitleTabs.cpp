/*
 * Sorts the player's titles into tabs, counts the new ones and works out the next title of a
 * series. Fill joins the server's data with the title table, orders the result and gives each
 * title to at most one tab. MarkOpened then keeps the new marks and the counts in step as titles
 * are opened. WearTitle stands apart and works on a plain list of worn ids.
 */
#include "game/mission/TitleTabs.h"

#include <numeric>
#include <tuple>

#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"

namespace game {
namespace {

using Task = MAchievement::Task;
using Rank = MAchievement::Rank;

constexpr int MOVED_ACHIEVEMENTS[] = {4012, 4010, 4017};

std::string TextOf(const Row<MAchievement::One>& title) {
  return title ? ReplaceAll(title->text, "|", "\n") : "";
}

// Compared from left to right: release time, then sort_id, then id. A title without a release date
// counts as tick 0.
auto OrderOf(const std::shared_ptr<ItemAchievement>& title) {
  const MAchievement::One& row = *title->MData;
  return std::tuple(row.implementation ? row.implementation->Tick() : 0, row.sort_id, row.id);
}

// For the first four tasks the target is a character's id, and the title is listed, earned or not,
// once that character's details are out. TASK14 must be earned, TASK15 is always listed, and other
// tasks are not.
bool IsListedWithCharacters(const ItemAchievement& title) {
  switch (title.MData->task) {
    case Task::TASK08:
    case Task::TASK09:
    case Task::TASK10:
    case Task::TASK17: {
      const Row<MChara::One> chara =
          MasterData::Find(&MasterData::mChara, static_cast<int>(title.MData->target));
      return chara && chara->IsDetailImplementation();
    }
    case Task::TASK14:
      return !title.IsHide();
    default:
      return title.MData->task == Task::TASK15;
  }
}

}  // namespace

// --- One title ---

std::string ItemAchievement::NowAchvText() const {
  return TextOf(MData);
}

// A title not yet earned is itself the next goal, as is one without ranks. Otherwise the rank goes
// up by one within the group and stops at the top: RANK01 (2) leads to 3, while RANK03 (4) stays
// at 4.
Row<MAchievement::One> ItemAchievement::GetAchvNew() const {
  if (IsHide() || MData->rank_id == Rank::NONE) return MData;
  return MasterData::Get()->mAchievement->Get(MData->group_id, std::min(Rank::RANK03, MData->rank_id + 1));
}
int ItemAchievement::NewAchvID() const {
  return GetAchvNew() ? GetAchvNew()->id : 0;
}
int ItemAchievement::NewRankID() const {
  return GetAchvNew() ? GetAchvNew()->rank_id : Rank::NONE;
}
std::string ItemAchievement::NewAchvText() const {
  return TextOf(GetAchvNew());
}
int ItemAchievement::NewCountMax() const {
  return GetAchvNew() ? GetAchvNew()->count : 1;
}

// --- All of them ---

void TitleTabs::Fill(const std::vector<DBConnect::AchievementData>& titles, const std::vector<int>& worn) {
  *this = {};
  List all;
  for (const DBConnect::AchievementData& title : titles) {
    const Row<MAchievement::One> row = MasterData::Find(&MasterData::mAchievement, title.acvid);
    if (!row) LogWarning("No table knows title {0}", title.acvid);
    if (row && row->IsImplementation())
      all.push_back(std::make_shared<ItemAchievement>(title, row, title.isNew));
  }
  std::ranges::stable_sort(all, {}, OrderOf);

  for (const auto& title : all) {
    // The table counts tabs from 1, the arrays from 0.
    const int tab = title->MData->tab_id - 1;
    if (tab < 0 || tab >= TabID::NUM) continue;
    const bool isWorn = std::ranges::count(worn, title->NowAchvID()) > 0;
    const bool counts = tab == TabID::MAIN ||
                        (tab == TabID::CHARA ? IsListedWithCharacters(*title) : isWorn || !title->IsHide());
    // A worn title is listed even where the rule of its tab would leave it out, but then it does
    // not add to the count of new ones.
    if (counts || isWorn) Lists[tab].push_back(title);
    if (counts && title->bNew) ++TabNewsCount[tab];
  }
}

void TitleTabs::MarkOpened(ItemAchievement& title) {
  if (!std::exchange(title.bNew, false)) return;
  NewIconHide.push_back(title.NowAchvID());
  int& count = TabNewsCount.at(title.MData->tab_id - 1);
  // Stops at zero because Fill may list a worn title without counting it.
  count = std::max(0, count - 1);
}

int TitleTabs::NewTotal() const {
  return std::accumulate(TabNewsCount.begin(), TabNewsCount.end(), 0);
}

std::string TitleTabs::MovedNotice() const {
  List moved = Lists[TabID::CHARA];
  std::erase_if(moved, [](const auto& title) {
    return std::ranges::count(MOVED_ACHIEVEMENTS, title->NowAchvID()) == 0;
  });
  // Also true for an empty list, so the notice needs at least one moved title that is no longer
  // new. It then names the new ones among them as well.
  if (std::ranges::all_of(moved, &ItemAchievement::bNew)) return "";
  std::ranges::stable_sort(moved, {}, [](const auto& title) { return title->MData->sort_id; });
  const MUtility& texts = MasterData::Texts();
  const auto name = [&](int i) { return moved[i]->MData->name; };
  if (moved.size() == 1) return Format(texts.moveBD_content_1(), name(0));
  if (moved.size() == 2) return Format(texts.moveBD_content_2(), name(0), name(1));
  return moved.size() == 3 ? Format(texts.moveBD_content_3(), name(0), name(1), name(2)) : "";
}

void WearTitle(std::vector<int>& slots, int slot, int id) {
  const int old = slots.at(slot);
  // With slots {5, 7, 0}, putting 5 into slot 2 first turns the old 5 into 0 and ends as {0, 7,
  // 5}. Id 0 must skip this, or every empty slot would receive the title being taken off.
  if (id > 0) std::ranges::replace(slots, id, old);
  slots[slot] = id;
}

}  // namespace game
