// A word of a walk's script is tried as a call, a parameter, a word of the table and a reference, in this
// order.
#include "game/card/data/MCharaTrustCap.h"
#include "game/player/Tables.h"
#include "game/story/data/MStoryCharaData.h"
#include "game/story/data/MStoryEmojiData.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/story/script/ScriptValue.h"
#include "game/util/Maths.h"
#include "game/util/Texts.h"
#include "game/walk/script/TrggerDrive.h"

namespace game {
namespace {

using namespace ScriptValue;

// CheckReferData and SetReferData both compare with these words, so they must match the spelling
// in the scripts letter for letter.
constexpr std::string_view CHARACTER = "主要キャラ", TRUST = "親密度", GIFT = "獲得道具", PROGRESS = "進度",
                           MEMORY = "想い出";

// An argument that was not written reads as empty text.
std::string Argument(const Value& call, std::size_t index) {
  return index < call.argsment_.size() ? call.argsment_[index] : "";
}

// 乱数(1,6) draws by RandInt(1, 6). A bound that is missing or cannot be read counts as 0. The
// result is stored as a float as well as an int.
void DrawNumber(Value& call) {
  const auto bound = [&](std::size_t index) { return ToInt(ReadFloat(Argument(call, index)).value_or(0)); };
  SetNumber(call, Util::RandInt(bound(0), bound(1)));
  call.ansFloat1Flag_ = true;
  call.ansFloat1_ = static_cast<float>(call.ansInt1_);
}

// A variable that is not set, or a character without variables, leaves the value untouched. What
// the caller put there before then stands.
void ReadVariable(const WalkScene::Variables* variables, const std::string& name, Value& value) {
  if (const std::string* text = variables ? variables->Find(name) : nullptr) SetAnswer(value, *text);
}

}  // namespace

// The call is tried on the raw text, before parameters are filled in. Otherwise the text becomes
// its own answer first, and CheckReferData overwrites it if it knows better: "abc" without such a
// variable stays "abc". Variables count as TEXT even when they are found, because CheckReferData
// returns false for them.
void WalkScene::TrggerDrive::CheckTextFilter(StoryData& storyData, std::string text_str, MethodData& data) {
  if (CheckMethodName(text_str, data)) {
    data.type_ = MethodData::Type::FUNCTION;
    return;
  }
  const std::string text = SubEvent::Exchange(FillParameter(storyData, std::move(text_str)));
  SetAnswer(data, text);
  data.type_ = CheckReferData(text, data) ? MethodData::Type::REFERENCE : MethodData::Type::TEXT;
}

// Clears the data at the start, so the caller may use one object again. A call with an unknown
// name clears it once more, so that nothing from SplitCall is left when the text is tried as
// something else.
bool WalkScene::TrggerDrive::CheckMethodName(const std::string& text, MethodData& data) const {
  data.Clear();
  const std::string_view name = CalledName(text);
  if (name.empty()) return false;
  SplitCall(text, data);
  const std::string surname = Util::PlainName(UserData::Get()->heroine_surname);
  const std::string givenName = Util::PlainName(UserData::Get()->heroine_name);
  if (name == "乱数") {
    DrawNumber(data);
  } else if (name == "主人公呼び名") {
    // No talker, or one that cannot be read, gives 0, and everything below 1 asks for the form of
    // address under MANID_NOT_APPLICABLE.
    const int talker = ReadInt(Parent.talk_chara_id).value_or(0);
    data.ansStr1_ =
        OrEmpty(MasterData::Get()->mStoryCharaData)
            .GetCallHeroine(talker < 1 ? SubEvent::MANID_NOT_APPLICABLE : talker, givenName, surname);
  } else if (name == "主人公姓名") {
    data.ansStr1_ = surname + givenName;
  } else if (name == "主人公姓") {
    data.ansStr1_ = surname;
  } else if (name == "主人公名") {
    data.ansStr1_ = givenName;
  } else if (name == "親密度LVcap") {
    SetNumber(data, OrEmpty(MasterData::Get()->mCharaTrustCap)
                        .getCap(ReadInt(SubEvent::Exchange(Argument(data, 0))).value_or(0)));
  } else {
    data.Clear();
    return false;
  }
  return true;
}

// False for a variable; one that was never set reads as its own name.
bool WalkScene::TrggerDrive::CheckReferData(const std::string& text, MethodData& data) const {
  // Fills the names and the number that all branches below compare. The order matters: the trust
  // of a character has to come before the variables of characters, or it would be sought among
  // them.
  SplitReference(text, data);
  const int number = ClampToInt(data.mainSideNo_);
  if (IsStoryFact(data)) {
    ReadStoryFact(data);
  } else if (data.mainName_ == "主人公") {
    ReadHeroine(data);
  } else if (data.mainName_ == CHARACTER && data.subName_ == TRUST) {
    SetNumber(data, UserData::Get()->GetCharaStartusTrustLv(number));
  } else if (data.mainName_ == CHARACTER) {
    ReadVariable(Parent.tempCharaDict_.Find(number), data.subName_, data);
  } else if (data.mainName_ == PROGRESS) {
    // Progress reads as 0 on a walk, whatever the script asks for.
    SetNumber(data, 0);
  } else if (data.mainName_ == GIFT) {
    SetNumber(data, UserData::Get()->ChackWalkItemGet(number));
    data.ansStr1_ = std::to_string(data.ansInt1_);
  } else if (data.mainName_ != MEMORY) {
    // The last branch looks under the full name, the key by which SetReferData stores. MEMORY
    // falls past it: its answer stays the text itself, yet it counts as a reference.
    ReadVariable(&Parent.tempDict_, data.fullName_, data);
    return false;
  }
  return true;
}

// Story facts, gifts, memories, progress and the trust of a character can only be read, so setting
// them does nothing. 會話人數 in its script spelling goes to the scene's own number, with 0 for what
// cannot be read. The rest lands in the variables of the scene, which outlive this drive.
void WalkScene::TrggerDrive::SetReferData(const MethodData& data) {
  const std::string& name = data.mainName_;
  if (IsStoryFact(data) || name == GIFT || name == MEMORY || name == PROGRESS) return;
  if (name == "会話人数") {
    Parent.max_chara_num_now = ReadInt(data.argsStr1_).value_or(0);
  } else if (name != CHARACTER) {
    Parent.SetTempDict(data.fullName_, data.argsStr1_);
  } else if (data.subName_ != TRUST) {
    Parent.SetTempCharaDict(ClampToInt(data.mainSideNo_), data.subName_, data.argsStr1_);
  }
}

// --- [name attributes]content[/name] inside a page ---

std::string WalkScene::TrggerDrive::ExchangeMessage(StoryData& storyData, std::string_view text) {
  // The view shrinks from the front while the page grows, so each round takes one mark with all
  // that it holds. "早[値]主人公名()[/値]!" gives "早", the name and "!". A mark ends at the first closing
  // mark of its name, so marks of one name cannot stand inside each other.
  std::string page;
  for (std::size_t open; (open = text.find('[')) != std::string_view::npos;) {
    page += text.substr(0, open);
    text.remove_prefix(open);
    std::string name, content;
    OrderedMap<std::string, std::string> attributes;
    SubEvent::DivisionTagText(text, name, attributes, content, "[", "]");
    const std::string close = "[/" + name + "]";
    const std::size_t end = text.find(close);
    // The unfinished mark and everything behind it are still in the view, and the last line
    // appends them unchanged.
    if (end == std::string_view::npos) {
      storyData.Warn("a mark in a line has no end: " + std::string(text));
      break;
    }
    const std::string_view whole = text.substr(0, end + close.size());
    page += ExchangeMark(storyData, name, content).value_or(std::string(whole));
    text.remove_prefix(whole.size());
  }
  return page += text;
}

// None for a mark that stays as it is.
std::optional<std::string> WalkScene::TrggerDrive::ExchangeMark(StoryData& storyData, const std::string& name,
                                                                const std::string& content) {
  // Empty text removes a mark, while nullopt makes ExchangeMessage copy it whole, content
  // included. The content of 値 goes through the same steps as any other word of a script.
  if (name == "ルビ") return SubEvent::RubyWord(content);
  if (name == "記号") return MStoryEmojiData::GetExChangeString(content);
  if (name == "目閉じ" || name == "目開き") return "";
  if (name != "値") return std::nullopt;
  MethodData value;
  CheckTextFilter(storyData, content, value);
  return value.ansStr1_;
}

// --- Going on with another block ---

void WalkScene::TrggerDrive::CallSubEvent(StoryData& storyData, const Command& c) {
  // The arguments are worked out here, with the data of the calling block, because the called
  // block gets a StoryData of its own. One that was not written becomes empty text.
  const auto argument = [&](const char* key) {
    MethodData value;
    if (const std::string* written = c.Attribute_.Find(key)) CheckTextFilter(storyData, *written, value);
    return value.ansStr1_;
  };
  const std::string& block = c.Attribute_.text;
  const Row<MStorySubEventData::One> story = OrEmpty(MasterData::Get()->mStorySubEventData).Get(block);
  // A block that the table does not list keeps its name but gets no file name. The three flags
  // pass on, so a test or debug run stays one across the call.
  storyData.callStoryData_ = std::make_shared<StoryData>(
      story ? story->fileName_ : "", block, SubEvent::Arguments{argument("引数1"), argument("引数2")},
      storyData.isDebugFlag_, storyData.isSimpleTestFlag_, storyData.isBlackBaseFlag_);
  storyData.callStoryData_->walk_scene_ = this;
}

}  // namespace game
