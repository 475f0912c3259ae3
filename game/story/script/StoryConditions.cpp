// Which node of a script has work to do. Conditions, switches and choices are decided when the search first
// comes by, with the values of that moment, and stay decided.
#include <algorithm>
#include <array>

#include "game/story/StorySubEvent.h"
#include "game/story/script/ConditionData.h"
#include "game/story/script/StoryTree.h"

namespace game {
namespace {

using Node = SubEvent::child;
using Value = SubEvent::MethodData;

constexpr std::string_view IF = "条件実行", ELSE = "他条件実行", CONDITION = "条件";

bool IsConditional(const Node& node) {
  return node.Attribute_.name == IF || node.Attribute_.name == ELSE;
}

bool IsChoice(const Node& node) {
  return node.Attribute_.name == "選択肢実行" || node.Attribute_.name == "スキップ不可選択肢実行";
}

Value Evaluate(const Node& node, std::string text) {
  Value value;
  SubEvent::StoryData* data = node.storyData_;
  if (data && data->scene_)
    data->scene_->CheckTextFilter(*data, std::move(text), value);
  else if (data && data->walk_scene_)
    data->walk_scene_->CheckTextFilter(*data, std::move(text), value);
  return value;
}

// As the owner of its tree decides.
bool Holds(Node& node, bool isChainTaken) {
  const SubEvent::StoryData* data = node.storyData_;
  if (data && data->scene_) return SubEvent::CheckConditionAction(isChainTaken, node);
  return data && data->walk_scene_ && data->walk_scene_->CheckConditionAction(isChainTaken, node);
}

bool IsEqual(const Value& left, const Value& right) {
  if (left.ansFloat1Flag_ && right.ansFloat1Flag_) return left.ansFloat1_ == right.ansFloat1_;
  if (left.ansInt1Flag_ && right.ansInt1Flag_) return left.ansInt1_ == right.ansInt1_;
  return left.ansStr1_ == right.ansStr1_;
}

// The lesser first; none when they cannot be put in order.
std::optional<int> Compare(const Value& left, const Value& right) {
  const auto order = [](auto a, auto b) { return a < b ? -1 : a > b ? 1 : 0; };
  if (left.ansFloat1Flag_ && right.ansFloat1Flag_) return order(left.ansFloat1_, right.ansFloat1_);
  if (left.ansInt1Flag_ && right.ansInt1Flag_) return order(left.ansInt1_, right.ansInt1_);
  return std::nullopt;
}

// "name >= value". The first operator of this list that the text holds is meant.
bool Examine(const Node& node) {
  constexpr std::array<std::string_view, 6> OPERATORS = {"==", "!=", ">=", "<=", ">", "<"};
  const std::string& text = node.Attribute_.text;
  for (std::size_t index = 0; index < OPERATORS.size(); ++index) {
    const std::size_t place = text.find(OPERATORS[index]);
    if (place == std::string::npos) continue;
    const auto side = [&](std::string part) {
      std::erase(part, ' ');
      return Evaluate(node, std::move(part));
    };
    const Value left = side(text.substr(0, place));
    const Value right = side(text.substr(place + OPERATORS[index].size()));
    if (index < 2) return IsEqual(left, right) == (index == 0);
    const std::optional<int> order = Compare(left, right);
    if (!order) return false;
    return index == 2 ? *order >= 0 : index == 3 ? *order <= 0 : index == 4 ? *order > 0 : *order < 0;
  }
  return false;
}

// The first fitting case, or the default one when it comes before it.
int DecideSwitch(const Node& node) {
  const std::string* written = node.Attribute_.Find("値");
  const Value value = Evaluate(node, written ? *written : "");
  for (std::size_t index = 0; index < node.childlen.size(); ++index) {
    const Node& option = *node.childlen[index];
    if (option.Attribute_.name == "場合外") return static_cast<int>(index);
    const std::string* match = option.Attribute_.name == "場合" ? option.Attribute_.Find("値") : nullptr;
    if (match && IsEqual(value, Evaluate(option, *match))) return static_cast<int>(index);
  }
  return -1;
}

// Blocks that exist only in some ways of reading.
bool IsLeftOut(const Node& node) {
  const std::string& name = node.Attribute_.name;
  const SubEvent::StoryData* data = node.storyData_;
  if (!data) return false;
  if (name == "デバッグ時") return !data->isDebugFlag_;
  if (name == "非デバッグ") return data->isDebugFlag_;
  if (name == "単体テスト時") return !data->isSimpleTestFlag_;
  if (name == "非単体テスト時") return data->isSimpleTestFlag_;
  if (name == "イベント回想時") {
    const StorySubEvent* host = data->scene_ ? data->scene_->parent_ : nullptr;
    return !host || !host->conditionData_->isRecollectionFlag_;
  }
  return false;
}

}  // namespace

bool SubEvent::CheckConditionAction(bool is_condition_proced, child& c) {
  if (is_condition_proced) return false;
  const auto isCondition = [](const auto& node) { return node->Attribute_.name == CONDITION; };
  const auto first = c.childlen.begin(), end = c.childlen.end();
  if (c.Attribute_.name == ELSE && std::none_of(first, end, isCondition)) return true;
  const auto last = std::find_if_not(first, end, isCondition);
  return first != last && std::all_of(first, last, [](const auto& node) { return node->CheckResearch(); });
}

int SubEvent::child::CaseIndex(int number) const {
  for (std::size_t index = 0; index < childlen.size() && number >= 0; ++index)
    if (childlen[index]->Attribute_.name == "場合" && number-- == 0) return static_cast<int>(index);
  return -1;
}

bool SubEvent::child::CheckResearch() {
  const std::string& name = Attribute_.name;
  if (name == "調査") return resultFlag_ = Examine(*this);
  const bool isAny = name == "論理和";
  if (!isAny && name != CONDITION && name != "論理積") return resultFlag_ = false;
  std::size_t held = 0;
  for (const std::unique_ptr<child>& node : childlen) held += node->CheckResearch();
  return resultFlag_ = isAny ? held > 0 : held == childlen.size();
}

void SubEvent::child::DecideChain(std::vector<std::unique_ptr<child>>& siblings, std::size_t first) {
  bool isTaken = false;
  for (std::size_t index = first; index < siblings.size() && IsConditional(*siblings[index]); ++index) {
    child& node = *siblings[index];
    if (node.Attribute_.name == IF) isTaken = false;  // a chain of its own
    const bool isHeld = Holds(node, isTaken);
    isTaken = isTaken || isHeld;
    node.selectID_ = isHeld;
    node.isWorkEnd_ = true;
  }
}

SubEvent::child* SubEvent::child::SearchSiblings(std::vector<std::unique_ptr<child>>& siblings,
                                                 std::size_t& from) {
  for (; from < siblings.size(); ++from) {
    child& node = *siblings[from];
    if (node.Attribute_.name == IF && !node.isWorkEnd_) DecideChain(siblings, from);
    if (IsConditional(node) && node.selectID_ == 0) continue;
    if (child* active = node.SearchActiveChild()) return active;
  }
  return nullptr;
}

SubEvent::child* SubEvent::child::SearchActiveChild() {
  if (IsConditional(*this)) return selectID_ == 1 ? SearchSiblings(childlen, searchedTo_) : nullptr;
  if (Attribute_.name == "ハウツー") return isWorkEnd_ ? nullptr : this;

  const bool isSwitch = Attribute_.name == "場合別実行";
  if (isSwitch || IsChoice(*this)) {
    if (!isWorkEnd_) {
      if (!isSwitch) return this;  // shown before its cases
      selectID_ = DecideSwitch(*this);
      isWorkEnd_ = true;
    }
    const bool isDecided = selectID_ >= 0 && selectID_ < static_cast<int>(childlen.size());
    return isDecided ? childlen[selectID_]->SearchActiveChild() : nullptr;
  }

  if (isWorkEnd_ || IsLeftOut(*this)) return nullptr;
  child* active = SearchSiblings(childlen, searchedTo_);
  return active ? active : this;
}

}  // namespace game
