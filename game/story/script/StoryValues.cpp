// What scripts write as values: functions, parameters, words, facts about the player, variables, and
// literals.
#include <algorithm>
#include <array>

#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/CharaStatus.h"
#include "game/player/ConcertDeck.h"
#include "game/player/HaveCard.h"
#include "game/player/UserData.h"
#include "game/story/StorySubEvent.h"
#include "game/story/cast/StoryCharacterManager.h"
#include "game/story/data/MStoryCharaData.h"
#include "game/story/data/MStoryConstData.h"
#include "game/story/data/MStoryExchangeData.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/story/script/ConditionData.h"
#include "game/story/script/ScriptValue.h"
#include "game/util/Maths.h"
#include "game/util/Texts.h"

namespace game {
namespace {

using namespace ScriptValue;

// --- Functions ---

struct Call {
  SubEvent& scene;
  Value& value;
  bool isDefault;  // with the names that the heroine has when nobody changes them

  // A missing argument reads as empty text, so a function may ask for any index, however few
  // arguments the script wrote.
  std::string Argument(std::size_t index) const {
    return index < value.argsment_.size() ? value.argsment_[index] : "";
  }
  std::string Surname() const {
    return isDefault ? MStoryConstData::DEFAULT_HEROINE_FAMIRY_NAME()
                     : Util::PlainName(User().heroine_surname);
  }
  std::string Name() const {
    return isDefault ? MStoryConstData::DEFAULT_HEROINE_NAME() : Util::PlainName(User().heroine_name);
  }
  // The pointer is dereferenced here, so functions that ask about the player need the user data
  // loaded first.
  static const UserData& User() { return *UserData::Get(); }
};

// The first bound alone decides the kind of number: "0.5,2" draws a float because of the point,
// while "1,6" draws a whole number. A bound that cannot be read counts as 0.
void Randum(const Call& call) {
  const std::string low = call.Argument(0), high = call.Argument(1);
  if (low.find('.') != std::string::npos) {
    const float drawn = Util::RandFloat(ReadFloat(low).value_or(0), ReadFloat(high).value_or(0));
    SetAnswer(call.value, Format("{0}", drawn));
    // The float keeps the exact draw, while SetNumber gets it cut to a whole number by ToInt.
    call.value.ansFloat1Flag_ = true;
    call.value.ansFloat1_ = drawn;
    SetNumber(call.value, ToInt(drawn));
  } else {
    const int drawn = Util::RandInt(ReadInt(low).value_or(0), ReadInt(high).value_or(0));
    call.value.ansStr1_ = std::to_string(drawn);
    SetNumber(call.value, drawn);
  }
}

// Only the first of the current talkers counts; when nobody talks, MANID_NOT_APPLICABLE is looked
// up instead. Without the character table the answer stays empty, as CheckMethodName has cleared
// it.
void CallHeroineName(const Call& call) {
  const auto& people = MasterData::Get()->mStoryCharaData;
  const std::vector<int>& talkers = call.scene.charaManager_->talkCharaID_;
  const int talker = talkers.empty() ? SubEvent::MANID_NOT_APPLICABLE : talkers.front();
  if (people) call.value.ansStr1_ = people->GetCallHeroine(talker, call.Name(), call.Surname());
}

void HeroineFullName(const Call& call) {
  call.value.ansStr1_ = call.Surname() + call.Name();
}
void HeroineFamilyName(const Call& call) {
  call.value.ansStr1_ = call.Surname();
}
void HeroineName(const Call& call) {
  call.value.ansStr1_ = call.Name();
}

// Whether a card stands in the front row of the concert ensemble.
void ConcertMainCardCheck(const Call& call) {
  constexpr std::size_t FRONT = 5;
  // An id that cannot be read, or a missing deck, gives "0" just like a card that is not there.
  const std::optional<int> card_id = ReadInt(call.Argument(0));
  const std::shared_ptr<ConcertDeck> deck = Call::User().GetConcertDeck();
  bool isThere = false;
  if (deck && card_id) {
    const std::vector<int> slots = deck->m_CardSlot();
    // The smaller of the two limits keeps a short deck in range: with three slots, only places 0
    // to 2 are looked at. A slot for which no card is found is no match.
    for (std::size_t place = 0; place < std::min(FRONT, slots.size()); ++place) {
      const std::shared_ptr<HaveCard> card = Call::User().GetHaveCard_Slot(slots[place]);
      isThere = isThere || (card && card->card_id == *card_id);
    }
  }
  call.value.ansStr1_ = isThere ? "1" : "0";
  SetNumber(call.value, isThere);
}

struct Function {
  std::string_view name;
  void (*run)(const Call&);
};
constexpr std::array FUNCTIONS = {
    Function{"乱数", Randum},
    Function{"主人公呼び名", CallHeroineName},
    Function{"主人公姓名", HeroineFullName},
    Function{"主人公姓", HeroineFamilyName},
    Function{"主人公名", HeroineName},
    Function{"メインカード検索", ConcertMainCardCheck},
};

// The name must match exactly. The pointer leads into the constant table, so it stays valid, and
// null means that the script wrote no function.
const Function* FindFunction(std::string_view name) {
  const auto place = std::find_if(FUNCTIONS.begin(), FUNCTIONS.end(),
                                  [&](const Function& function) { return function.name == name; });
  return place == FUNCTIONS.end() ? nullptr : &*place;
}

// name(argument,argument)
bool CheckMethodName(SubEvent& scene, const std::string& text, Value& value, bool is_default) {
  // The value is cleared even when the text turns out to be no call, so the checks that follow in
  // CheckTextFilter do not meet an old answer.
  value.Clear();
  const Function* function = FindFunction(CalledName(text));
  if (!function) return false;
  // The arguments must be split before the function runs, because it reads them from the same
  // value into which it writes its answer.
  SplitCall(text, value);
  function->run(Call{scene, value, is_default});
  return true;
}

// --- References: main[index].sub[index] ---

void ReadCharacter(const StorySubEvent::ConditionData* state, Value& value) {
  // Without a status for this character nothing is looked up, not even the script's own variables
  // about them. The trust level comes from the player's data, every other name from what
  // SetReferData has stored for the character.
  const int chara_id = ClampToInt(value.mainSideNo_);
  const UserData* user = UserData::Get();
  const std::shared_ptr<CharaStatus> status = user ? user->GetCharaStartus(chara_id) : nullptr;
  if (!status) return;
  if (value.subName_ == "親密度") {
    SetNumber(value, status->getTrustLv());
    return;
  }
  const auto* variables = state ? state->tempCharaDict_.Find(chara_id) : nullptr;
  const std::string* text = variables ? variables->Find(value.subName_) : nullptr;
  if (text) SetAnswer(value, *text);
}

// False for what is no fact of the game but a variable or a literal.
bool CheckReferData(const StorySubEvent::ConditionData* state, const std::string& text, Value& value) {
  // The split comes first, since each test below looks at the parts that it fills in.
  SplitReference(text, value);
  if (IsStoryFact(value)) {
    ReadStoryFact(value);
  } else if (value.mainName_ == "主人公") {
    ReadHeroine(value);
  } else if (value.mainName_ == "主要キャラ") {
    ReadCharacter(state, value);
  } else if (value.mainName_ != "想い出") {
    // Variables are found by the whole reference, the same key under which SetReferData stores
    // them. One that is found still gives false, so CheckTextFilter marks it as text and not as a
    // reference.
    const std::string* variable = state ? state->tempDict_.Find(value.fullName_) : nullptr;
    if (variable) SetAnswer(value, *variable);
    return false;
  }
  return true;
}

}  // namespace

std::string MStoryConstData::DEFAULT_HEROINE_FAMIRY_NAME() {
  return STR_TABLE::NAMEENT_DEF_HRN_LAST();
}

std::string MStoryConstData::DEFAULT_HEROINE_NAME() {
  return STR_TABLE::NAMEENT_DEF_HRN_FIRST();
}

// Both names must equal the defaults as they are stored, without going through PlainName. Without
// user data the answer is false.
bool MStoryConstData::CheckDefaultName() {
  const UserData* user = UserData::Get();
  return user && user->heroine_name == DEFAULT_HEROINE_NAME() &&
         user->heroine_surname == DEFAULT_HEROINE_FAMIRY_NAME();
}

bool IsStoryFunction(std::string_view name) {
  return FindFunction(name) != nullptr;
}

// Empties the call and its answers only. The type and the parts of a reference stay, so a value
// that is used again keeps them until they are set anew.
void SubEvent::MethodData::Clear() {
  methodName_.clear();
  argsment_.clear();
  argsStr1_.clear();
  ansStr1_.clear();
  ansInt1Flag_ = ansFloat1Flag_ = false;
  ansInt1_ = 0;
  ansFloat1_ = 0;
}

// Without the exchange table a word stands for itself.
std::string SubEvent::Exchange(std::string_view word) {
  const MasterData* tables = MasterData::Get();
  return tables && tables->mStoryExchangeData ? tables->mStoryExchangeData->Exchange(word)
                                              : std::string(word);
}

void SubEvent::CheckTextFilter(StoryData& storyData, std::string text_str, MethodData& data,
                               bool is_default) {
  // A function is looked for in the text as it was written. Only when there is none are parameters
  // filled in and words exchanged, and the text may be moved from then, as it is not needed again.
  if (CheckMethodName(*this, text_str, data, is_default)) {
    data.type_ = MethodData::Type::FUNCTION;
    return;
  }
  const std::string text = Exchange(FillParameter(storyData, std::move(text_str)));
  // The text is its own answer until something better is found. If a variable has that name, its
  // value replaces it; a word that names nothing stays a literal.
  SetAnswer(data, text);
  const bool isFact = CheckReferData(parent_ ? parent_->conditionData_.get() : nullptr, text, data);
  data.type_ = isFact ? MethodData::Type::REFERENCE : MethodData::Type::TEXT;
}

// The writing side of CheckReferData: it stores argsStr1_ under the reference already split into
// this value. Without a parent or a full name nothing happens; otherwise the parent must have its
// condition data. Story facts are not written but read again.
void SubEvent::SetReferData(MethodData& data) {
  if (!parent_ || data.fullName_.empty()) return;
  StorySubEvent::ConditionData& state = *parent_->conditionData_;
  if (IsStoryFact(data)) {
    ReadStoryFact(data);
  } else if (data.mainName_ == "主要キャラ") {
    // The trust level belongs to the player's data, so a script cannot overwrite it with a
    // variable of that name.
    if (data.subName_ != "親密度")
      state.SetTempCharaDict(ClampToInt(data.mainSideNo_), data.subName_, data.argsStr1_);
  } else if (data.mainName_ == "会話人数") {
    // This number goes straight to the character manager instead of the variables; text that is no
    // number sets it to 0.
    if (charaManager_) charaManager_->max_chara_num_now = ReadInt(data.argsStr1_).value_or(0);
  } else if (data.mainName_ != "想い出") {
    state.SetTempDict(data.fullName_, data.argsStr1_);
  }
}

}  // namespace game
