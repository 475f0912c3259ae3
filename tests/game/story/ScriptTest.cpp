/*
 * Follows story scripts from raw text to the order in which their nodes run, without a screen. The
 * first test looks only at the passes that prepare the text. The fixture then joins a host, a
 * scene and the story data; Read parses a script into tags_, and Play asks for one node after
 * another, marks it done and writes down what came. Conditions, switches and variables take their
 * values from the story data and from conditionData_ of the host, so a test sets these before it
 * plays. The last test puts another owner in place of the scene.
 */
#include "game/master/MasterData.h"
#include "game/player/UserData.h"
#include "game/story/StorySubEvent.h"
#include "game/story/script/ConditionData.h"
#include "game/story/script/StoryTree.h"

namespace game {
namespace {

using Node = SubEvent::child;

std::string Prepared(const std::string& text) {
  // The calls run from the inside out. Comments go first, so the later passes never meet a tag
  // that stands inside one.
  return SubEvent::ChangeExtra(SubEvent::ToDoExchange(SubEvent::ExchangeVal(SubEvent::RemoveComment(text))));
}

TEST(StoryText, PreparesMarksAndTags) {
  // A comment ends at the first "-->", so comments do not nest and the rest " -->" stays as text.
  // A comment without an end turns the whole text into an error, but a 値 without one is left as it
  // was. A short 目パチ gets square brackets without attributes and keeps angle ones with them.
  const std::pair<std::string, std::string> cases[] = {
      {"a<!-- b <!-- c -->d --><!-- -->e", "ad -->e"},
      {"a<!-- b", "ERR:"},
      {"<話者><値 型=\"1\">主人公名()</値></話者>", "<話者>[値 型=\"1\"]主人公名()[/値]</話者>"},
      {"<値>1", "<値>1"},
      {"<目パチ/>好。<目パチ 人物=\"1\"/>", "[目パチ][/目パチ]好。<目パチ 人物=\"1\"></目パチ>"},
      {"<文字色 色=\"紅\">火</文字色>[文字色]<a>", "[文字色 色=\"紅\"]火[/文字色][文字色]<a>"},
      {"(/>_<)<曲停止 秒=\"8\"/><曲停止 秒=\"8\"/>",
       "(/>_<)<曲停止 秒=\"8\"></曲停止><曲停止 秒=\"8\"></曲停止>"},
  };
  for (const auto& [written, prepared] : cases) EXPECT_EQ(Prepared(written), prepared);

  std::string comments;
  // 9999 comments are still removed; one more gives the error instead of the text.
  for (int i = 0; i < 9999; ++i) comments += "<!---->";
  EXPECT_EQ(SubEvent::RemoveComment(comments + "a"), "a");
  EXPECT_EQ(SubEvent::RemoveComment(comments + "<!---->"), "ERR:Many comments");
}

// A player without a stage, with the variables of a story.
class ScriptTest : public testing::Test {
 protected:
  // The story data points to the scene, and the scene finds the variables through its parent, so
  // conditionData_ must be there before anything is played. eventName_ picks the block to play,
  // the one that Read writes.
  ScriptTest() {
    MasterData::CreateInstance();
    UserData::CreateInstance();
    m_Host.conditionData_ = std::make_unique<StorySubEvent::ConditionData>();
    m_Scene.SetParent(&m_Host);
    m_Data.scene_ = &m_Scene;
    m_Data.eventName_ = "a";
  }

  // Wraps the content in the block "a" and calls its first argument 客人, whose value a test puts
  // into argsment_[0]. Old tags are cleared because Play takes the first one, and line ends become
  // "\r\n" as Play expects.
  void Read(const std::string& content) {
    m_Data.tags_.clear();
    ParseStory(m_Data, "<サブイベント 名前=\"a\" 引数1=\"客人\">" +
                           engine::ReplaceAll(content, "\n", "\r\n") + "</サブイベント>");
  }

  // The nodes in the order in which they have work, as "name:text" without line ends; containers by name.
  std::string Play() {
    std::string played;
    SubEvent::Tag& tag = *m_Data.tags_.at(0);
    // searchedTo_ keeps the place between calls. A container comes up after its children, so
    // "<a><b>1</b></a>" gives "b:1 a ".
    while (Node* node = Node::SearchSiblings(tag.child_, tag.searchedTo_)) {
      const std::string& name = node->Attribute_.name;
      if (name != "条件" && name != "調査") {
        played += name;
        if (node->childlen.empty()) played += ":" + engine::ReplaceAll(node->Attribute_.text, "\r\n", "|");
        played += " ";
      }
      // Without this mark the search would not get past the node, and the loop would not end.
      node->isWorkEnd_ = true;
      // A choice comes up before its branches, because the answer decides which of them plays.
      // Index 1 counts from zero and only among the cases: with a 質問 and two 場合 it is the second
      // 場合.
      if (name == "選択肢実行") node->selectID_ = node->CaseIndex(1);
    }
    return played;
  }
  std::string Play(const std::string& content) {
    Read(content);
    return Play();
  }

  // Destroyed from the last to the first, so the data goes before the scene it points to, and the
  // scene before its host.
  StorySubEvent m_Host;
  SubEvent m_Scene;
  SubEvent::StoryData m_Data;
};

TEST_F(ScriptTest, LinesBetweenTagsAreMessages) {
  // Text becomes a message only if it has a line end and more than blanks. So "same line" is
  // dropped, while "好" with a line end behind it is kept, even though it starts right after a tag.
  EXPECT_EQ(Play("\n<話者>1</話者>\n早安。▼\n晚安。▼\n<a></a> \n\t\n<b></b>same line<c></c>好\n的▼\n"),
            "話者:1 メッセージ:早安。▼|晚安。▼| a: b: c: メッセージ:好|的▼| ");
}

TEST_F(ScriptTest, AScriptMayLackTheBlock) {
  // The last case has the wanted block behind another one, so the search must not stop at the
  // first block.
  const std::pair<const char*, bool> cases[] = {
      {"", false},
      {"ERR:", false},
      {"<サブイベント 名前=\"b\"><x></x></サブイベント>", false},
      {"<サブイベント 名前=\"b\"></サブイベント><サブイベント 名前=\"a\"><x></x></サブイベント>", true},
  };
  for (const auto& [text, hasBlock] : cases) {
    m_Data.tags_.clear();
    ParseStory(m_Data, text);
    EXPECT_EQ(m_Data.HasBlock(), hasBlock) << text;
  }
}

TEST_F(ScriptTest, TagsOfOneNameNest) {
  // An end belongs to the innermost open tag of its name. Taking the first "</a>" for the outer
  // tag would move a:2 and what follows out of it.
  EXPECT_EQ(Play("<a><a><b>1</b></a><a>2</a></a><b>3</b>"), "b:1 a a:2 a b:3 ");
  EXPECT_EQ(Play("<a x=\"1\" y = '2'>3</a>"), "a:3 ");
  const SubEvent::Attribute& attribute = m_Data.tags_[0]->child_[0]->Attribute_;
  EXPECT_EQ(*attribute.Find("x"), "1");
  EXPECT_EQ(attribute.argment_.Count(), 2u);
}

TEST_F(ScriptTest, TheServerKnowsChoicesAndTrustByTheirNumbers) {
  // Numbers follow the order of the text, also into containers, and each kind counts for itself.
  // So the choice inside x is 2, and the trust after it starts at 1 again.
  Read("<選択肢実行></選択肢実行><x><選択肢実行></選択肢実行></x><親密度上昇 SE=\"2\">1</親密度上昇>");
  const auto& nodes = m_Data.tags_[0]->child_;
  EXPECT_EQ(nodes[0]->blockID_, 1);
  EXPECT_EQ(nodes[1]->childlen[0]->blockID_, 2);
  EXPECT_EQ(nodes[2]->blockID_, 1);
}

// What stands behind a mistake still plays.
TEST_F(ScriptTest, AMissingEndCostsOneTag) {
  // A tag without an end becomes an empty node, and what would have been inside follows as its
  // siblings. In the next line the lone "<" gives a node without a name and the stray end one
  // called "/c".
  EXPECT_EQ(Play("<a x=\"1\">\n好。▼\n<b>1</b>"), "a: メッセージ:好。▼| b:1 ");
  EXPECT_EQ(Play("3 < 5\n<b>1</b></c><d>2</d>"), ": メッセージ: 5| b:1 /c: d:2 ");
  m_Data.tags_.clear();
  // The opening of the next block also ends a block that lacks its end, so y is not played.
  ParseStory(m_Data,
             "<サブイベント 名前=\"a\"><x></x><サブイベント呼び出し>b</サブイベント呼び出し>"
             "<サブイベント 名前=\"b\"><y></y></サブイベント>");
  EXPECT_EQ(Play(), "x: サブイベント呼び出し:b ");
}

TEST_F(ScriptTest, AnyTextEndsSoon) {
  // Whole tags, halves of them and a single byte that begins a longer character. Nothing is
  // compared in this test: it passes if each text is parsed and copied to the end.
  const std::string pieces[] = {
      "<",    ">",   "</",  "/>",    "<a>",     "</a>", "<a ",  "=\"", "\r\n", "<サブイベント 名前=\"a\">",
      "<!--", "-->", "<値", "</値>", "<文字色", "字",   "\xE5", "<b>", "</b>"};
  const auto read = [&](const std::string& text) {
    m_Data.tags_.clear();
    ParseStory(m_Data, Prepared(engine::CleanText(text)));
    const SubEvent::StoryData copy(m_Data);
  };
  const auto repeat = [](const std::string& piece, int count) {
    std::string text = "<サブイベント 名前=\"a\">";
    for (int i = 0; i < count; ++i) text += piece;
    return text;
  };
  for (const std::string& first : pieces) {
    read(repeat(first, 50000) + ">");  // would take minutes if every tag looked through all of the text
    for (const std::string& second : pieces) read(repeat(first + second, 200) + "</サブイベント>");
  }
  // A fixed seed gives the same 300 texts in each run. The division drops the low bits, which
  // repeat quickly in a generator of this kind.
  unsigned seed = 1;
  for (int round = 0; round < 300; ++round) {
    std::string text;
    for (int i = 0; i < 200; ++i)
      text += pieces[(seed = seed * 1664525 + 1013904223) / 65536 % std::size(pieces)];
    read(text);
  }
}

// --- Decisions ---

TEST_F(ScriptTest, TheFirstConditionThatHoldsIsTaken) {
  // Gives 客人, the argument named in Read, the value 5. Read clears only the tags, so this stays
  // for all cases.
  m_Data.argsment_[0] = "5";
  m_Host.conditionData_->SetTempDict("次", "2");
  // An empty condition leaves 条件 out altogether, which makes the block a plain "otherwise".
  const auto block = [](const std::string& tag, const std::string& condition, const std::string& text) {
    const std::string asked = condition.empty() ? "" : "<条件><調査>" + condition + "</調査></条件>";
    return "<" + tag + ">" + asked + "<b>" + text + "</b></" + tag + ">";
  };
  // 次 is 2. Values that are numbers are compared as such, so "02.0" fits. A name without a value
  // is equal to itself but not greater than 1, a name without a comparison does not hold, and an
  // unread story counts as 0.
  const std::pair<const char*, bool> cases[] = {
      {"次==2", true},
      {"次==02.0", true},
      {"次!=2", false},
      {"次 >= 2", true},
      {"次>2", false},
      {"次<3", true},
      {"客人==5", true},
      {"未定==未定", true},
      {"未定>1", false},
      {"次", false},
      {"シナリオ読了[1]==0", true},
      {"次<=1", false},
  };
  for (const auto& [condition, holds] : cases) {
    // If the first block fails, the second holds and the third is passed over. The next 条件実行
    // starts a new chain, so 5 plays in both cases.
    EXPECT_EQ(
        Play(block("条件実行", condition, "1") + block("他条件実行", "次==2", "2") +
             block("他条件実行", "", "3") + block("条件実行", "次==9", "4") + block("他条件実行", "", "5")),
        holds ? "b:1 b:5 " : "b:2 b:5 ")
        << condition;
  }
  // One part of 論理和 is enough, but all 条件 of a block must hold. 次==2 satisfies the first and 次==3
  // fails the second, so c plays.
  EXPECT_EQ(Play("<条件実行><条件><論理和><調査>次==1</調査><調査>次==2</調査></論理和></条件>"
                 "<条件><調査>次==3</調査></条件><b></b></条件実行><他条件実行><c></c></他条件実行>"),
            "c: ");
}

TEST_F(ScriptTest, ASwitchTakesTheFirstCaseThatFits) {
  m_Host.conditionData_->SetTempDict("次", "2");
  const std::string cases = "<場合 値=\"1\"><b>1</b></場合><場合 値=\"2.0\"><b>2</b></場合>";
  const std::string other = "<場合外><b>3</b></場合外>";
  // "2.0" fits the value 2. 場合外 fits anything, so when it stands first it hides the cases behind
  // it; without it, a value that fits nowhere plays nothing.
  EXPECT_EQ(Play("<場合別実行 値=\"次\">" + cases + other + "</場合別実行><c></c>"), "b:2 場合 c: ");
  EXPECT_EQ(Play("<場合別実行 値=\"次\">" + other + cases + "</場合別実行>"), "b:3 場合外 ");
  EXPECT_EQ(Play("<場合別実行 値=\"9\">" + cases + "</場合別実行>"), "");
  EXPECT_EQ(Play("<選択肢実行><質問>?</質問>" + cases + "</選択肢実行>"), "選択肢実行 b:2 場合 ");
}

TEST_F(ScriptTest, SomeBlocksBelongToSomeWaysOfReading) {
  const std::string blocks =
      "<デバッグ時><a></a></デバッグ時><非デバッグ><b></b></非デバッグ>"
      "<イベント回想時><c></c></イベント回想時>";
  EXPECT_EQ(Play(blocks), "b: 非デバッグ ");
  // Being in debug is kept in the story data, looking back in the conditions of the host; Read
  // changes neither.
  m_Data.isDebugFlag_ = true;
  m_Host.conditionData_->isRecollectionFlag_ = true;
  EXPECT_EQ(Play(blocks), "a: デバッグ時 c: イベント回想時 ");
}

// --- Values ---

TEST_F(ScriptTest, VariablesKeepWhatIsStored) {
  SubEvent::MethodData value;
  // A name without a value comes back as its own text and is not marked as a number.
  m_Scene.CheckTextFilter(m_Data, "進行.前座[2]", value);
  EXPECT_EQ(value.ansStr1_, "進行.前座[2]");
  EXPECT_FALSE(value.ansInt1Flag_);
  // SetReferData gets no name of its own; it writes to the one that value still carries from the
  // call above.
  value.argsStr1_ = "-7";
  m_Scene.SetReferData(value);
  m_Scene.CheckTextFilter(m_Data, "進行.前座[2]", value);
  EXPECT_EQ(value.ansInt1_, -7);
  EXPECT_EQ(value.ansFloat1_, -7);

  for (int i = 0; i < 50; ++i) {
    m_Scene.CheckTextFilter(m_Data, "乱数(1,3)", value);
    EXPECT_TRUE(value.ansInt1Flag_ && value.ansInt1_ >= 1 && value.ansInt1_ <= 3);
  }
  // Nothing is expected of these but that the call returns with brackets missing or turned round.
  for (const char* broken : {"乱数()", "乱数(", "乱数)(", "[", "].[", "主人公[.名", "."})
    m_Scene.CheckTextFilter(m_Data, broken, value);
}

TEST_F(ScriptTest, AnySignMayPartAttributes) {
  Read("<a x=\"1\",y=\"2\"></a>");
  EXPECT_NE(m_Data.tags_[0]->child_[0]->Attribute_.Find("y"), nullptr);
}

TEST_F(ScriptTest, AuthorsAreToldOfMissingEnds) {
  m_Data.fileName_ = "lamp.txt";
  for (const char* mistake : {"<b>", "<b x=\"1></b>", "<b></b><c "}) {
    // Writes a line of its own first, so the last line of the log cannot be the warning about the
    // mistake before.
    engine::LogInfo("nothing yet");
    Read(mistake);
    EXPECT_NE(engine::LastLogLines(1).at(0).find("lamp.txt"), std::string::npos) << mistake;
  }
}

TEST_F(ScriptTest, AWalkDecidesForItsOwnTree) {
  // Knows one variable and gives any other text back as it is, so "天氣==雨" holds. The story data
  // must ask this owner, since scene_ is null below.
  struct Walk final : WalkScriptOwner {
    void CheckTextFilter(SubEvent::StoryData&, std::string text, SubEvent::MethodData& value) override {
      value.ansStr1_ = text == "天氣" ? "雨" : text;
    }
    bool CheckConditionAction(bool isTaken, Node& node) override {
      return SubEvent::CheckConditionAction(isTaken, node);
    }
    bool CheckFin() const override { return isOver; }
    bool isOver = false;
  } walk;
  m_Data.scene_ = nullptr;
  m_Data.walk_scene_ = &walk;
  Read("");
  const std::string first =
      "<條><条件実行><条件><調査>天氣==雨</調査></条件><傘></傘></条件実行><他条件実行><帽></帽></"
      "他条件実行></條>";
  Node& node = *m_Data.tags_[0]->child_.emplace_back(std::make_unique<Node>());
  // The node was added by hand, so it must be told its story data, through which it reaches the
  // owner.
  node.storyData_ = &m_Data;
  std::size_t end = 0;
  BlockCounts counts;
  // Parses a single tag and leaves end right behind it, so "<b></b>" is not touched.
  node.tag_segment(first + "<b></b>", end, counts);
  EXPECT_EQ(end, first.size());
  EXPECT_EQ(Play(), "傘: 條 ");
  EXPECT_FALSE(m_Data.CheckFin());
  walk.isOver = true;
  EXPECT_TRUE(m_Data.CheckFin());

  std::string name, text;
  engine::OrderedMap<std::string, std::string> attributes;
  SubEvent::DivisionTagText("[文字色 色=\"紅\"]火[/文字色]", name, attributes, text, "[", "]");
  EXPECT_EQ(name + attributes["色"] + text, "文字色紅火");
}

}  // namespace
}  // namespace game
