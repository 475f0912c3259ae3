/*
 * Reads the mission table and answers questions about it. Columns turns the cells of a row into
 * fields, with words for type and task looked up as numbers, and Finish then settles what needs
 * several cells or a correction. Link comes later, as it puts names from the table of draws into
 * the texts, so that table has to be filled first.
 */
#include "game/mission/data/MMission.h"

#include "game/gacha/data/MGachaGoods.h"

namespace game {
namespace {

void ReadType(int& value, std::string_view text) {
  using Type = MMission::Type;
  constexpr std::pair<std::string_view, int> TYPES[] = {{"DAILY", Type::DAILY},
                                                        {"WEEKLY", Type::WEEKLY},
                                                        {"ACHIEVEMENT", Type::ACHIEVEMENT},
                                                        {"ROOKIE", Type::ROOKIE},
                                                        {"LIMIT", Type::LIMIT}};
  const auto type = std::ranges::find(TYPES, text, &std::pair<std::string_view, int>::first);
  if (type == std::end(TYPES) && !text.empty()) Util::Warning(Format("there is no type {0}", text));
  // An empty cell means PERMANENT without a word. An unknown one ends up the same, but is warned
  // about above.
  value = type == std::end(TYPES) ? Type::PERMANENT : type->second;
}

void ReadTask(int& value, std::string_view text) {
  // Built from the same list that declares the constants of MMission::Task, so a new task is added
  // there and both follow.
  constexpr std::pair<std::string_view, int> TASKS[] = {
#define TASK(name, number, text) {text, number},
#include "game/mission/data/MissionTasks.inc"
#undef TASK
  };
  const auto task = std::ranges::find(TASKS, text, &std::pair<std::string_view, int>::first);
  if (task == std::end(TASKS) && !text.empty()) Util::Warning(Format("there is no task {0}", text));
  // 0 stands for a task that was left empty or is not in the list.
  value = task == std::end(TASKS) ? 0 : task->second;
}

}  // namespace

void MMissionOne::Columns(ColumnList<MMissionOne>& columns) {
  using One = MMissionOne;
  columns("id", &One::mission_id)("name", &One::name)("text", &One::text)("transition", &One::transition);
  columns("trnstn_val", &One::trnstn_val)("sort_id", &One::sort_id);
  columns.Add("type", &One::type, [](int& value, std::string_view text) { ReadType(value, text); });
  columns("event_start_date", &One::event_start_date)("event_end_date", &One::event_end_date);
  columns("reward_end_date", &One::reward_end_date)("show_end_date", &One::show_end_date);
  columns("count", &One::count)("target_etc", &One::target_etc);
  columns("start_date", &One::start_date)("end_date", &One::end_date)("parent", &One::parent);
  columns.Add("task", &One::task, [](int& value, std::string_view text) { ReadTask(value, text); });
  // This column fills only the first place of the list. Finish reads the others, whose columns are
  // numbered.
  columns.Add("target", &One::target_list,
              [](auto& targets, std::string_view text) { targets[0] = Util::ParseInt(text); });
}

void MMissionOne::Finish(const CsvLeader& file, int row) {
  // An empty or zero count would be a goal reached before anything was done, so it becomes 1.
  count = std::max(count, 1);
  // The columns count from 1 and the list from 0: "target_2" goes to index 1, "target_20" to index
  // 19.
  for (int place = 2; place <= static_cast<int>(target_list.size()); ++place)
    target_list[place - 1] = file.GetInt(row, Format("target_{0}", place));
  // An end that is not after its start is taken to lie on the following day: 22:00 to 02:00 of the
  // same date ends at 02:00 a day later.
  if (start_date && end_date && *end_date <= *start_date) *end_date = *end_date + Date::DAY;
}

void MMissionOne::text_(int count, std::string_view name) {
  // "/name" has to go first, because it begins with "/n": the other way round, a count of 3 would
  // turn it into "3ame".
  text = ReplaceAll(ReplaceAll(text, "/name", name), "/n", std::to_string(count));
}

void MMission::Link(const MGachaGoods& goods) {
  for (const auto& [id, one] : dict) {
    // A draw mission without a positive target means no particular gacha, so there is no name to
    // fill in and its text stays as it was read.
    if (one->task != Task::Gacha_lot || one->target() <= 0) continue;
    if (const Row<MGachaGoods::One> drawn = goods.GetOne(one->target())) one->text_(one->count, drawn->name);
  }
}

int MMission::GetParent(int mission_id) const {
  const Row<One> one = Get(mission_id);
  return one ? one->parent : 0;
}

bool MMission::MyParentCheck(int mission_id) const {
  // Ask only with a real id: 0 is the parent of missions that have none, so it would match the
  // first of those.
  return First([=](const One& one) { return one.parent == mission_id; }) != nullptr;
}

std::vector<Row<MMissionOne>> MMission::MissionTypeOne(int types) const {
  // A mission matches if it shares a bit with the question: DAILY | WEEKLY is 5 and finds types 1
  // and 4, while NONE finds nothing.
  return Where([=](const One& one) { return (one.type & types) != 0 && one.task != Task::All_day; });
}

std::vector<int> MMission::MissionTypeId(int task) const {
  return KeysWhere([=](const One& one) { return one.task == task; });
}

}  // namespace game
