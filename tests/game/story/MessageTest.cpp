// Texts of stories: how they are divided, drawn, typed, and read page by page.
#include "engine/base/Clock.h"
#include "engine/scene/Template.h"
#include "game/master/MasterData.h"
#include "game/player/UserData.h"
#include "game/story/StorySubEvent.h"
#include "game/story/data/MStoryVoiceCharaData.h"
#include "game/story/data/MStoryVoicesnData.h"
#include "game/story/script/ConditionData.h"
#include "game/story/script/Interpreter.h"
#include "game/story/stage/StoryTalkWindowManager.h"
#include "game/story/stage/TextMessage.h"
#include "game/util/Texts.h"
#include "tests/engine/ui/Stage.h"
#include "tests/game/frame/Screens.h"

namespace game {
namespace {

// --- Dividing ---

class PagesTest : public testing::Test {
 protected:
  // The scene finds the value of 次 through its parent, so the host needs its ConditionData and the
  // scene its parent before any text is exchanged.
  PagesTest() {
    MasterData::CreateInstance();
    UserData::CreateInstance();
    m_Host.conditionData_ = std::make_unique<StorySubEvent::ConditionData>();
    m_Host.conditionData_->SetTempDict("次", "書塔口");
    m_Scene.SetParent(&m_Host);
    m_Data.scene_ = &m_Scene;
  }

  StorySubEvent m_Host;
  SubEvent m_Scene;
  SubEvent::StoryData m_Data;
};

TEST_F(PagesTest, MarksEndPages) {
  struct Case {
    const char* text;
    const char* pages;  // each in brackets, with a + when it goes on by itself
    bool closes;
  };
  // ▼ and ■ wait for the reader, ▽ and □ go on by themselves, and ■ and □ also close the window.
  // Text after the last mark makes no page. A line break at the very start is dropped unless (改行)
  // stands before it.
  for (const Case& one :
       {Case{"早安。▼晚安。■", "[早安。][晚安。]", true}, Case{"早安。▽晚安。▼", "[早安。]+[晚安。]", false},
        Case{"早安。□", "[早安。]+", true}, Case{"早安。", "", false},
        Case{"早安。▼晚安。", "[早安。]", false}, Case{"\r\n早\r\n安▼", "[早|安]", false},
        Case{"(改行)\r\n早\r\n\r\n安▼", "[|早||安]", false}}) {
    bool closes = false;
    std::string pages;
    for (const SubEvent::MessagePage& page : m_Scene.DivisionMessage(one.text, closes, false))
      pages += "[" + engine::ReplaceAll(page.text, "\r\n", "|") + (page.autoNext ? "]+" : "]");
    EXPECT_EQ(pages, one.pages) << one.text;
    EXPECT_EQ(closes, one.closes) << one.text;
  }
}

TEST_F(PagesTest, MarkupBecomesWhatWindowsDraw) {
  const std::array<const char*, 3> cases[] = {
      // as written, for the window, for the voice
      {"到[値]次[/値]。", "到書塔口。", "到書塔口。"},
      {"[強調][値]次[/値][/強調]", "[強調]書塔口[/強調]", "[強調][値]次[/値][/強調]"},
      {"好[目パチ][/目パチ]。", "好。", "好[目パチ][/目パチ]。"},
      {"[ルビ]99[/ルビ]好[記号]△[/記号][記號]?[/記號]", "好[外字]19[/外字][記號]?[/記號]",
       "[ルビ]99[/ルビ]好[記号]△[/記号][記號]?[/記號]"},
      {"[文字色 色=\"#2E8C97\"]海[/文字色][文字色]風[/文字色]", "[文字色 #2E8C97]海[/文字色]風",
       "[文字色 #2E8C97]海[/文字色]風"},
      {"[[縮小]a[/縮]b[", "[[縮小]a[/縮]b[", "[[縮小]a[/縮]b["},
  };
  // For the voice, emphasis, readings and signs stay as written, with the value inside the
  // emphasis unresolved. In both forms the eye cue vanishes, a colour tag without a colour is
  // dropped, and brackets that form no known pair are kept as letters.
  for (const auto& [written, shown, spoken] : cases) {
    SubEvent::CuePlaces cues;
    EXPECT_EQ(m_Scene.ExchangeMessage(m_Data, written), shown);
    EXPECT_EQ(m_Scene.ExchangeMessage(m_Data, written, cues, true), spoken);
  }

  SubEvent::CuePlaces cues;
  m_Scene.ExchangeMessage(m_Data, "一[目閉じ][/目閉じ]二[縮小]三[口パク][/口パク]四[/縮小][目開き][/目開き]",
                          cues, false);
  // Places count the letters of the finished text, with the markup that stays in it but without
  // the cues. 一二[縮小]三 is 2 + 4 + 1 = 7 letters, and 四[/縮小] adds 6 more to make 13.
  EXPECT_EQ(cues.closeEye, std::vector{1});
  EXPECT_EQ(cues.openMouth, std::vector{7});
  EXPECT_EQ(cues.openEye, std::vector{13});

  // The bracket and the bar, which would start a tag or a new line, turn into their wide forms.
  UserData::Get()->heroine_name = "[路|";  // a name is no markup
  EXPECT_EQ(m_Scene.ExchangeMessage(m_Data, "[値]主人公名()[/値]。"), "［路｜。");
  EXPECT_EQ(SubEvent::GetName_MANID_T(0), "［路｜") << "on her plate";
}

// --- Drawing ---

class StoryTextTest : public StageTest {
 protected:
  void SetUp() override {
    StageTest::SetUp();
    text = Instantiate<TextMessage>(LoadTemplate("Widget/Story/Text"), canvas);
  }

  // What a line shows, from the left: small pieces in brackets, coloured ones with a star.
  std::string Shown(const std::string& written) {
    text->SetText(written, false);
    std::map<float, std::string> pieces;
    const Color plain = Color{43 / 255.0f, 36 / 255.0f, 64 / 255.0f};
    for (const Ref<Label>& label : text->Need("LineMask1")->GetAllBelow<Label>()) {
      // Labels smaller than 20 are left out, so the readings above words do not mix with the line.
      if (label->Text().empty() || label->FontSize() < 20) continue;
      const std::string piece = label->FontSize() < 26 ? "(" + label->Text() + ")" : label->Text();
      // Sorting by x puts the pieces into reading order, whatever the order of the labels below
      // the mask.
      pieces[label->GetNode()->AnchoredPosition().x] = piece + (label->GetColor() == plain ? "" : "*");
    }
    std::string line;
    for (const auto& [x, piece] : pieces) line += piece;
    return line;
  }

  Ref<TextMessage> text;
};

TEST_F(StoryTextTest, StylesHoldInsideOneAnother) {
  const std::pair<const char*, const char*> cases[] = {
      {"早[強調]安[/強調]。", "早安*。"},
      {"[縮小]下一站，[強調]驚喜[/強調]。[/縮小]！", "(下一站，)(驚喜)*(。)！"},
      {"[文字色 #2E8C97]海[/文字色][文字色 紅]風[/文字色]", "海*風"},
      {"早[強調]安", "早"},
      {"早[強調", "早"},
      {"[不可視]早[/不可視]安", "安"},
      {"[ルビ]小路/ㄌㄨˋ[/ルビ][ルビ]安[/ルビ]", "小路安"},
      {"[用語]終章[/用語]", "終章*"},
  };
  // A tag that is never closed hides the text from there on, and a colour that cannot be read
  // leaves its text plain.
  for (const auto& [written, shown] : cases) EXPECT_EQ(Shown(written), shown) << written;
}

TEST_F(StoryTextTest, AReadingStandsOverItsWord) {
  text->SetText("到[ルビ]小路/ㄌㄨˋ[/ルビ]家", false);
  const auto middle = [&](std::string_view shown) {
    for (const Ref<Label>& label : text->Need("LineMask1")->GetAllBelow<Label>()) {
      const Ref<Node> node = label->GetNode();
      if (label->Text() == shown) return node->AnchoredPosition().x + node->Width() / 2;
    }
    // Found by no label: the check against 30 catches this, since two missing labels would
    // otherwise agree at -1.
    return -1.0f;
  };
  EXPECT_GT(middle("小路"), 30);
  EXPECT_NEAR(middle("ㄌㄨˋ"), middle("小路"), 0.1);
}

TEST_F(StoryTextTest, LinesAreTypedOneAfterTheOther) {
  text->SetText("山坡上的窗|亮了", false);
  EXPECT_TRUE(text->IsOpen());
  const float first = text->GetWidth(0), all = first + text->GetWidth(1);
  const auto width = [&](const char* line) {
    const Ref<Node> mask = text->Need(line);
    return mask->ActiveInTree() ? mask->Width() : 0;
  };
  // The two seconds are for the whole text, not for each line. After one second half of the total
  // width is open, and that still lies within the longer first line.
  text->SetLineSec(2);
  text->SetMask(0);
  EXPECT_EQ(width("LineMask1"), 0);
  EXPECT_TRUE(text->UpdateMask(1));
  EXPECT_NEAR(width("LineMask1"), all / 2, 0.01);
  EXPECT_EQ(width("LineMask2"), 0);
  // The call that reaches the end still returns true; only the next one, with nothing left to
  // open, returns false.
  EXPECT_TRUE(text->UpdateMask(1.01f));
  EXPECT_EQ(width("LineMask2"), all - first);
  EXPECT_FALSE(text->UpdateMask(1));

  // AddText returns the place from which the mask has to go on: the older lines stay open and the
  // new one starts at zero.
  text->SetMask(text->AddText("又一扇", false));
  EXPECT_EQ(width("LineMask2"), all - first);
  EXPECT_EQ(width("LineMask3"), 0);
}

// --- Reading ---

class MessageTest : public ScreensTest {
 protected:
  MessageTest() {
    host = stage->Open<StorySubEvent>();
    scene = stage->Open<SubEvent>();
    // The scene takes the reading flags from its parent. With the automatic mode off, a page
    // ending in ▼ waits for a tap.
    scene->SetParent(host);
    host->conditionData_->isAutoFlag_ = false;
  }

  // The script is wrapped in an event called test, and that name later becomes part of the key by
  // which voices are found.
  Routine Start(const std::string& script) {
    auto data = std::make_shared<SubEvent::StoryData>();
    data->eventName_ = "test";
    data->scene_ = scene;
    ParseStory(*data, "<サブイベント 名前=\"test\">" + script + "</サブイベント>");
    scene->mainStoryData_ = data;
    return scene->StartRoutine(Interpreter::Proc(data));
  }
  // The virtual seconds until a script has ended.
  double Play(const std::string& script) {
    const double start = clock::GameSeconds();
    const Routine routine = Start(script);
    journey.WaitFor("the end of the script", [&] { return !routine.IsRunning(); });
    return clock::GameSeconds() - start;
  }
  // Empties the log as it reads it, so that each check sees only the lines added since the one
  // before.
  std::string TakeLog() {
    std::string log;
    for (const StorySubEvent::BackLogElem& line : host->backLogElems_)
      log += line.talkCharaName_ + "：" + line.message_ + " ";
    host->backLogElems_.clear();
    return log;
  }

  Ref<StorySubEvent> host;
  Ref<SubEvent> scene;
};

TEST_F(MessageTest, ATapTypesToTheEndAndAnotherGoesOn) {
  const Routine routine = Start("<話者>貓</話者><メッセージ>魚還沒來，貓先來了。▼牠說牠會等。■</メッセージ>");
  const auto& talk = *scene->talkWindowManager_;
  journey.WaitFor("the first letters", [&] { return talk.GetViewIdx() > 1; });
  const auto tap = [&] {
    // A tap is only a flag, so a moment has to pass for the running script to notice it.
    scene->isPush_ = true;
    journey.Wait(0.1);
  };
  tap();
  EXPECT_FALSE(talk.CheckTalkText());
  EXPECT_EQ(TakeLog(), "貓：魚還沒來，貓先來了。 ");
  journey.Wait(3);
  EXPECT_EQ(TakeLog(), "") << "nobody has turned the page";
  tap();
  EXPECT_EQ(TakeLog(), "貓：牠說牠會等。 ");
  // The second page was logged as soon as it was turned to. One tap types it to its end, the other
  // closes the window.
  tap();
  tap();
  journey.WaitFor("the end of the script", [&] { return !routine.IsRunning(); });
  EXPECT_FALSE(talk.activeFlag_);
}

TEST_F(MessageTest, ANarratorHasNoNamePlate) {
  const Ref<Node> plate = scene->Need("FrontCanvas/safe_area/BottomMiddle/MessageWindow/NamePanel");
  for (const auto& [who, hasPlate] : {std::pair("貓", true), std::pair("-1", false)}) {
    const Routine routine = Start(Format("<話者>{0}</話者><メッセージ>天黑了。▽</メッセージ>", who));
    // The speaker -1 stands for nobody. One second is enough for the window to appear while the
    // line is still up.
    journey.Wait(1);
    EXPECT_EQ(plate->ActiveInTree(), hasPlate) << who;
    journey.WaitFor("the end of the script", [&] { return !routine.IsRunning(); });
  }
}

TEST_F(MessageTest, SomePagesTurnByThemselves) {
  const double typed = Play("<メッセージ 表示時間=\"1\">四十五。▽四十六。□</メッセージ>");
  // With a waiting time given, even ▼ and ■ turn without a tap: two pages of 1 + 2 seconds and
  // half a second around them make 6.5. Without it, ▽ and □ wait for AUTO_TIMER and a second.
  EXPECT_NEAR(Play("<メッセージ 表示時間=\"1\" 待機時間=\"2\">四十五。▼四十六。■</メッセージ>"),
              2 * (1 + 2) + 0.5, 0.6);
  EXPECT_NEAR(typed, 2 * (1 + 1 + SubEvent::AUTO_TIMER) + 0.5, 0.6);
}

TEST_F(MessageTest, ASkippedTextIsFoundAmongTheLinesAlreadyRead) {
  host->conditionData_->isSkipFlag_ = true;
  // Skipping takes almost no time but still fills the log. The speech bubble is missing from it,
  // and the box and the help do not take over the cat's name.
  EXPECT_LT(Play("<話者>貓</話者><メッセージ>一。▼二。▼三。■</メッセージ><ボックス>有魚▼</ボックス>"
                 "<吹き出し>喵！▼</吹き出し><ヘルプ>等▼待▼</ヘルプ>"),
            0.2);
  host->conditionData_->isSkipFlag_ = false;
  EXPECT_EQ(TakeLog(), "貓：一。 貓：二。 貓：三。 ＊　＊　＊：有魚 ＊　＊　＊：等 ＊　＊　＊：待 ");
}

TEST_F(MessageTest, LinesAreKeptUnderTheNameOfTheirOwnWindow) {
  // The floating text between two speakers must not be logged under the cat's name, whether the
  // lines are typed or skipped.
  for (const bool skips : {false, true}) {
    host->conditionData_->isSkipFlag_ = skips;
    Play(
        "<話者>貓</話者><メッセージ>魚。▽</メッセージ><浮動>風。▽雨。▽</浮動><話者>狗</"
        "話者><メッセージ>骨。□</メッセージ>");
    EXPECT_EQ(TakeLog(), "貓：魚。 ＊　＊　＊：風。 ＊　＊　＊：雨。 狗：骨。 ") << skips;
  }
}

TEST_F(MessageTest, AMarkThatNamesASignEndsNoPage) {
  bool closes = false;
  // Taken as a mark, □ would end the page after 一 and close the window.
  const auto pages = scene->DivisionMessage("一[記号]□[/記号]二▼", closes, false);
  ASSERT_EQ(pages.size(), 1u);
  EXPECT_EQ(pages[0].text, "一[記号]□[/記号]二");
  EXPECT_FALSE(closes);
}

TEST_F(MessageTest, LinesFindTheirVoices) {
  // The key of a voice is the hash of event name, speaker id and text: test, 1 and 魚。 give voice
  // 10.
  const auto voices = std::make_shared<MStoryVoicesnData>();
  voices->Put(
      std::make_shared<MStoryVoicesnDataOne>(MStoryVoicesnDataOne{10, Util::GetMD5HashString("test1魚。")}));
  voices->Put(
      std::make_shared<MStoryVoicesnDataOne>(MStoryVoicesnDataOne{20, Util::GetMD5HashString("test17。")}));
  MasterData::Get()->mStoryVoicesnData = voices;
  MasterData::Get()->mStoryVoiceCharaData = MStoryVoiceCharaData::Create("id,name\n1,貓\n");
  // Recorded text set before a message replaces it in the search, and a quoted number needs no
  // table. Without the download an ordinary line gets voice 0, but the ＣＯＮ lines keep their
  // numbers.
  const struct {
    const char* script;
    bool isDownloaded;
    int voice;
  } cases[] = {
      {"<メッセージ>魚。■</メッセージ>", true, 10},
      {"<メッセージ>蝦。■</メッセージ>", true, 0},
      {"<メッセージ>[値]7[/値]。■</メッセージ>", true, 21},  // the heroine has another name
      {"<音声収録時>魚。■</音声収録時><メッセージ>蝦。■</メッセージ>", true, 10},
      {"<音声引用 音声番号=\"33\">魚。■</音声引用>", true, 33},
      {"<メッセージ>魚。■</メッセージ>", false, 0},
      {"<ＣＯＮセリフ表示>魚。■</ＣＯＮセリフ表示>", false, 10},
      {"<ＣＯＮ音声引用 音声番号=\"33\">魚。■</ＣＯＮ音声引用>", false, 33},
  };
  host->conditionData_->isSkipFlag_ = true;
  for (const auto& one : cases) {
    host->conditionData_->isVoiceDownloaded_ = one.isDownloaded;
    Play(std::string("<話者>1</話者>") + one.script);
    // The log is not emptied between the cases, so the last line is the one just played.
    EXPECT_EQ(host->backLogElems_.back().voiceID_, SubEvent::MessageVoiceIDForString(one.voice))
        << one.script;
  }
}

}  // namespace
}  // namespace game
