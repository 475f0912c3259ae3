#include "game/story/script/ScriptValue.h"

#include "game/master/MasterData.h"
#include "game/player/UserData.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Texts.h"

namespace game::ScriptValue {
namespace {

// Takes the index off a part and gives it as written.
std::string TakeIndex(std::string& part) {
  const std::size_t start = part.find('[');
  if (start == std::string::npos) return "";
  const std::size_t end = part.find(']', start);
  std::string index = end == std::string::npos ? "" : part.substr(start + 1, end - start - 1);
  part.resize(start);
  return index;
}

}  // namespace

void SetAnswer(Value& value, std::string text) {
  const std::optional<int> whole = ReadInt(text);
  const std::optional<float> decimal = ReadFloat(text);
  value.ansInt1Flag_ = whole.has_value();
  value.ansInt1_ = whole.value_or(0);
  value.ansFloat1Flag_ = decimal.has_value();
  value.ansFloat1_ = decimal.value_or(0);
  value.ansStr1_ = std::move(text);
}

void SetNumber(Value& value, int number) {
  value.ansInt1Flag_ = true;
  value.ansInt1_ = number;
}

std::string_view CalledName(std::string_view text) {
  const std::size_t start = text.find('(');
  return start == std::string_view::npos ? "" : text.substr(0, start);
}

void SplitCall(std::string_view text, Value& value) {
  value.methodName_ = CalledName(text);
  const std::size_t first = value.methodName_.size() + 1, end = text.find(')');
  if (end == std::string_view::npos || end <= first) return;
  value.argsment_ = engine::Split(text.substr(first, end - first), ",");
  if (value.argsment_.back().empty()) value.argsment_.pop_back();
}

void SplitReference(const std::string& text, Value& value) {
  value.fullName_ = text;
  const std::size_t point = std::min(text.find('.'), text.size());
  value.mainName_ = text.substr(0, point);
  value.subName_ = text.substr(std::min(point + 1, text.size()));
  const std::string index = SubEvent::Exchange(TakeIndex(value.mainName_));
  value.subSideNo_ = ReadLong(SubEvent::Exchange(TakeIndex(value.subName_))).value_or(0);
  const std::optional<std::int64_t> number = ReadLong(index);
  value.mainSideNo_ = number.value_or(0);
  if (number || index.empty() || !MasterData::IsCreate()) return;
  const auto& stories = MasterData::Get()->mStorySubEventData;
  const Row<MStorySubEventData::One> story = stories ? stories->Get(index) : nullptr;
  if (story) value.mainSideNo_ = story->idLong_;
}

bool IsStoryFact(const Value& value) {
  return value.mainName_ == "シナリオ入手" || value.mainName_ == "シナリオ読了";
}

void ReadStoryFact(Value& value) {
  const UserData* user = UserData::Get();
  const int kind = ClampToInt(value.mainSideNo_ / MStorySubEventData::DIGITS);
  const int story = static_cast<int>(value.mainSideNo_ % MStorySubEventData::DIGITS);
  const bool isOpened = value.mainName_ == "シナリオ入手";
  const bool isTrue = user && (isOpened ? user->IsOpenStory(kind, story) : user->IsReadStory(kind, story));
  SetNumber(value, isTrue);
  value.ansFloat1Flag_ = false;
  value.ansStr1_ = "0";
}

void ReadHeroine(Value& value) {
  const UserData* user = UserData::Get();
  if (!user) return;
  const std::string surname = Util::PlainName(user->heroine_surname);
  const std::string name = Util::PlainName(user->heroine_name);
  if (value.subName_ == "姓") value.ansStr1_ = surname;
  if (value.subName_ == "名") value.ansStr1_ = name;
  if (value.subName_ == "姓名") value.ansStr1_ = surname + name;
}

std::string FillParameter(const SubEvent::StoryData& data, std::string text) {
  static const std::array<std::string, 5> KEYS = {"引数1", "引数2", "引数3", "引数4", "引数5"};
  if (data.tagIdx_ < 0 || data.tagIdx_ >= static_cast<int>(data.tags_.size())) return text;
  const SubEvent::Attribute& block = data.tags_[data.tagIdx_]->Attribute_;
  for (std::size_t number = 0; number < KEYS.size(); ++number) {
    const std::string* parameter = block.Find(KEYS[number]);
    if (parameter && *parameter == text) return data.argsment_[number];
  }
  return text;
}

}  // namespace game::ScriptValue
