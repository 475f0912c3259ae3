// Commands that put text on the screen: lines, who says them, and the small windows.
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "game/assets/Sound.h"
#include "game/master/ConstText.h"
#include "game/story/StorySubEvent.h"
#include "game/story/cast/StoryCharacterManager.h"
#include "game/story/cast/StoryMiniCharaManager.h"
#include "game/story/script/MessageCommand.h"
#include "game/story/script/TimedCommand.h"
#include "game/story/stage/StoryBalloonWindowManager.h"
#include "game/story/stage/StoryBoxWindowManager.h"
#include "game/story/stage/StoryHelpWindowManager.h"
#include "game/story/stage/StoryTalkWindowManager.h"
#include "game/story/stage/TextMessage.h"

namespace game {
namespace {

// --- Lines ---

class Message : public MessageCommand {
 protected:
  explicit Message(Voices voices) : m_Voices(voices) {}

  // Runs before the message opens. It divides the text into pages, notes the message in the
  // story's state and reads the times at which it may go on by itself. False means that there is
  // nothing to show.
  bool Prepare(Interpreter& story) override {
    // A block may have no parent, so the pointer is tested before its name is.
    const SubEvent::child* block = story.Node().parentChild;
    m_IsNovel = block && block->Attribute_.name == "ノベル";
    m_IsGenericVoice = m_Voices == Voices::QUOTED && story.Has("汎用ボイス");
    if (!Divide(story, m_Voices)) return false;
    // Only the last page goes into the state. back() needs at least one page, so this has to stay
    // behind the test of Divide.
    story.State().SetMessage(m_Pages.back().text, m_Closes);
    // A missing or unreadable attribute gives 0, which IsTimed takes for no time at all.
    const auto seconds = [&](const char* key) { return engine::ReadFloat(story.Attribute(key)).value_or(0); };
    m_WaitTime = seconds("待機時間");
    m_BgmTime = seconds("BGM待ち");
    m_ConcertTime = seconds("コンサート時間待ち");
    story.Scene().talkWindowManager_->SetLineSec(seconds("表示時間"));
    return true;
  }

  // An ordinary message clears the window and sets its first page. A novel message either goes on
  // below what is there or begins a new sheet, depending on what the message before it left in
  // bNovelNext.
  void Open(Interpreter& story) override {
    auto& talk = *story.Scene().talkWindowManager_;

    if (!m_IsNovel) {
      talk.SetClearMessage();
      talk.SetActive();
      talk.SetTalkText(Page().text);
      return;
    }
    m_Mouths.Init();
    m_Mouths.Add({0}, {});
    // Both are needed: the last novel message must have left its sheet open, and the window must
    // still be showing it. Otherwise the text begins a new sheet.
    if (story.bNovelNext && talk.IsNovelOpen()) {
      story.Data().TagNovelNext(0, {Page().text});
    } else {
      talk.SetClearMessage();
      story.Data().TagNovelFirst(story.Node(), {Page().text});
    }
    // Left for the next novel message: after one that closes, the next begins a new sheet.
    story.bNovelNext = !m_Closes;
  }

  void ShowPage(Interpreter& story) override {
    if (m_IsNovel) return story.Data().TagNovelNext(0, {Page().text});
    story.Scene().talkWindowManager_->SetClearMessage();
    story.Scene().talkWindowManager_->SetTalkText(Page().text);
  }

  bool IsTimed() const { return m_WaitTime > 0 || m_BgmTime > 0 || m_ConcertTime > 0; }
  // A timed page takes no input, so GoesOn alone decides when it ends.
  bool TakesInput() const override { return !IsTimed(); }

  // Without a time the base class decides. With several times given only one counts: that of the
  // music first, then that of the concert, then the plain wait.
  bool GoesOn(Interpreter& story) override {
    if (!IsTimed()) return MessageCommand::GoesOn(story);
    // These keep in time with the music, which doesn't wait for the reader.
    if (m_BgmTime > 0) return m_Music.IsReached(story, m_BgmTime, MusicPlace::Of::ANY);
    if (m_ConcertTime > 0) return story.State().concertTime_ >= m_ConcertTime;
    // Nobody reads it while the windows are hidden, or while another one lies over them.
    const SubEvent& scene = story.Scene();
    const SubEvent::StoryTalkWindowManager& talk = *scene.talkWindowManager_;
    if ((talk.userFlag_ && !talk.activeFlag_) || scene.IsSkipDialog() || scene.IsDictionary()) {
      // SIZE_MAX is the number of no page, so the next call that gets past this test takes the
      // page for a new one and sets m_TypedAt again.
      m_TypedPage = SIZE_MAX;  // its time begins anew
      return false;
    }
    const float now = scene.sceneTime_;
    // The clock starts at the first call for a page. With a wait of 2.5, a page first seen here at
    // 12.0 goes on at 14.5, and the page after it starts from its own first call.
    if (m_TypedPage != m_Page) m_TypedPage = m_Page, m_TypedAt = now;
    return now - m_TypedAt >= m_WaitTime;
  }

 private:
  Voices m_Voices;
  float m_WaitTime = 0, m_BgmTime = 0, m_ConcertTime = 0;  // for a page that goes on at a time of its own
  MusicPlace m_Music;
  std::size_t m_TypedPage = SIZE_MAX;
  float m_TypedAt = 0;
};

struct SpokenMessage : Message {
  SpokenMessage() : Message(Voices::BY_TEXT) {}
};
struct QuotedMessage : Message {
  QuotedMessage() : Message(Voices::QUOTED) {}
};
STORY_COMMAND_CLASS("メッセージ", SpokenMessage);
STORY_COMMAND_CLASS("音声引用", QuotedMessage);

// The voice that a line had when it was recorded, for a message that says it in other words.
struct RecordedVoice : SpokenMessage {
  // Takes the place of the whole run of a message: no window opens, and Divide is used only to
  // find the voice. The id stays -1 when there are no pages.
  Turn Run(Interpreter& story) override {
    story.recorded_voice_id = -1;  // one that no message has taken is not for this text
    if (Divide(story, Voices::BY_TEXT)) story.recorded_voice_id = Page().voiceID;
    return Turn::NOW;
  }
};
STORY_COMMAND_CLASS("音声収録時", RecordedVoice);

STORY_COMMAND("音声修正", [](Interpreter& story) {
  // Text that is no number leaves the voice as it is.
  if (const auto voice = engine::ReadInt(story.ExchangedText())) story.State().voiceID_ = *voice;
  return Turn::NOW;
});

// Parts of the script in which lips follow the voices, or do not; and notes for those who record them.
Turn Nothing(Interpreter&) {
  return Turn::NOW;
}
STORY_COMMAND("台本出力", Nothing);
STORY_COMMAND("非台本出力", Nothing);

Turn ChangeCaption(Interpreter& story) {
  story.Scene().SetCaption(story.ExchangedText());
  return Turn::NOW;
}
STORY_COMMAND("見出し変更", ChangeCaption);

// --- Who talks ---

void SetTalkers(Interpreter& story, const std::vector<std::string>& ids, const std::string& name) {
  // Without ids the figures keep the talker they had, while the window still gets the name and the
  // empty list.
  if (!ids.empty()) {
    story.Scene().charaManager_->SetTalkChara(ids);
    story.Scene().miniCharaManager_->SetTalkChara(ids);
  }
  story.Scene().talkWindowManager_->SetTalkChara(ids, name);
}

STORY_COMMAND("話者", [](Interpreter& story) {
  const std::string& text = story.Text();
  const std::string id = story.ExchangedText();
  StorySubEvent::ConditionData& state = story.State();
  // The state keeps the name as the script wrote it, but the id comes from the exchanged text. An
  // id that is no number becomes 0.
  state.talkerName_ = text;
  state.NowTalkerID_ = engine::ReadInt(id).value_or(0);

  std::vector<std::string> ids{id};
  // If the exchange changed nothing, the text is itself the name to show. Otherwise the name is
  // looked up by number, and the id stands in for it when the lookup finds none.
  std::string name = id == text ? text : SubEvent::GetName_MANID_T(state.NowTalkerID_);
  if (name.empty()) name = id;
  // A special plate noted for this id overrides both. Its talkers count only if it has some, but
  // its name is taken in any case.
  if (const auto* plate = state.specialTalkerName_.Find(state.NowTalkerID_)) {
    if (!plate->talkerID_.empty()) ids = plate->talkerID_;
    name = plate->name_;
  }
  SetTalkers(story, ids, name);
  return Turn::NOW;
});

STORY_COMMAND("特別名札表示", [](Interpreter& story) {
  std::vector<std::string> ids;
  // Keys that are absent leave no gap: with only the first and the third given, the list has two
  // entries.
  for (const char* key : {"話者1", "話者2", "話者3", "話者4"}) {
    if (story.Has(key)) ids.push_back(story.Exchanged(key));
  }
  const std::string name = story.ExchangedText();
  // Kept under the present talker's id, so the talker must be set before this command. Talkers
  // whose id is no number share the entry for 0.
  story.State().specialTalkerName_[story.State().NowTalkerID_] = {ids, name};
  SetTalkers(story, ids, name);
  return story.Done();
});

STORY_COMMAND("特別名札表示終了", [](Interpreter& story) {
  // Forgets the plates of all talkers. The window isn't touched here; the next talker command
  // finds no plate and uses the ordinary name.
  story.State().specialTalkerName_.Clear();
  return Turn::NOW;
});

// --- Windows ---

class CloseWindows : public StoryCommand {
  Turn Run(Interpreter& story) override {
    SubEvent& scene = story.Scene();
    // exchange gives back the old value, so the windows are told to close in the first run only,
    // and later runs just wait.
    if (!std::exchange(m_IsClosing, true)) {
      scene.talkWindowManager_->SetNonActive(false);
      scene.boxWindowManager_->Close();
      scene.helpWindowManager_->Close();
    }
    // Asked in each run and after the closing, so the windows close for a reader who skips too,
    // and one who starts to skip meanwhile needn't wait any longer.
    if (scene.CheckSkip()) return Turn::NOW;
    // Only the talk window is waited for, not the box or the help window.
    return scene.talkWindowManager_->procFlag_ ? Turn::AGAIN : Turn::NEXT_FRAME;
  }
  bool m_IsClosing = false;
};
STORY_COMMAND_CLASS("ウィンドウ消去", CloseWindows);

// Pages that show at once and wait for a tap, or in auto mode for the time that it takes to read them.
class SmallWindow : public StoryCommand {
 public:
  Turn Run(Interpreter& story) override {
    SubEvent& scene = story.Scene();
    // No pages yet means that this is the first run. Text that yields none ends the command
    // without a window.
    if (m_Pages.empty()) {
      m_Pages = scene.DivisionMessage(story.Text(), m_Closes, false);
      if (m_Pages.empty()) return Turn::NEXT_FRAME;
      // Exchanged after the division, so what is put in can't split a page in two, and before
      // PassOver and Show, which both read these pages.
      for (SubEvent::MessagePage& page : m_Pages) page.text = scene.ExchangeMessage(story.Data(), page.text);
      if (scene.CheckSkip()) {
        PassOver(story);
        return Turn::NOW;
      }
      return ShowPage(story);
    }
    // The dialog has been answered by the time the command runs again. No window was opened, so
    // there is no tap to wait for and nothing to close.
    if (m_IsAnswered) return Turn::NEXT_FRAME;

    if (IsOperable()) scene.activeTagName_ = story.Node().Attribute_.name;
    scene.UpdateAutoTimer();
    // A reader who starts to skip while the window is open moves on as if by a tap, one page in
    // each run.
    if (!scene.CheckNextButton(false, SubEvent::AUTO_TIMER) && !scene.CheckSkip()) return Turn::AGAIN;
    ++m_Page;
    // HasMore sees the page number already raised. With three pages it is true at 1 and 2, and at
    // 3 the window closes.
    if (HasMore()) return ShowPage(story);
    // Cleared so that neither this tap nor the time already run carries over to the next command.
    scene.isPush_ = false;
    scene.autoTimer_ = 0;
    Close(story);
    return Turn::NEXT_FRAME;
  }

 protected:
  virtual void Show(Interpreter& story) = 0;
  virtual void Close(Interpreter& story) = 0;
  virtual void PassOver(Interpreter&) {}  // what a reader who skips finds among the lines already read
  // With this default only the first page is ever shown, as in Balloon and Box.
  virtual bool HasMore() const { return false; }
  virtual bool IsOperable() const { return false; }  // the reader may hide it, read back or skip

  static void Log(Interpreter& story, int talker, const std::string& text) {
    story.Host().PushBackLogElem(talker, SubEvent::NOBODY, text, "", false);
  }

  std::vector<SubEvent::MessagePage> m_Pages;
  std::size_t m_Page = 0;
  bool m_Closes = false;
  bool m_IsAnswered = false;  // by a dialog that stood in for the window

 private:
  // Clears the last tap and starts the timers anew before each page; otherwise the tap that turned
  // one page could turn the next as well.
  Turn ShowPage(Interpreter& story) {
    SubEvent& scene = story.Scene();
    scene.isPush_ = false;
    scene.autoTimer_ = scene.lowerTimer_ = 0;
    // Measured from this page's own text, so each page gets a reading time to suit its length.
    scene.lowerTime_ = static_cast<float>(TextMessage::CheckLine(m_Pages[m_Page].text));
    Show(story);
    return Turn::AGAIN;
  }
};

class Balloon : public SmallWindow {
  void Show(Interpreter& story) override {
    story.Scene().balloonWindowManager_->SetText(m_Pages[0].text, story.Exchanged("位置"),
                                                 story.Exchanged("全角列数"), story.Exchanged("行数"));
  }
  void Close(Interpreter& story) override { story.Scene().balloonWindowManager_->Close(); }
};
STORY_COMMAND_CLASS("吹き出し", Balloon);

class Box : public SmallWindow {
  void Show(Interpreter& story) override {
    // Run calls PassOver itself only when it shows nothing, so the text enters the log once either
    // way.
    PassOver(story);
    if (story.Exchanged("可否選択モード") == "ダイレクト") {
      story.WaitFor(Ask(&story));
      // Set before the answer is there. It is read only when the command runs again, after the
      // wait for Ask.
      m_IsAnswered = true;
    } else {
      story.Scene().boxWindowManager_->SetText(m_Pages[0].text);
    }
  }
  // A coroutine that goes on after Show has returned. It uses m_Pages, so this command must live
  // until it ends.
  engine::Step Ask(Interpreter* story) {
    // Lives in the coroutine's frame, so the reference in the callback stays good during the wait.
    // It stays false, and "0" is stored, unless the callback is called.
    bool is_yes = false;
    co_await story->Scene().YesNoDialogStep({"", engine::ReplaceAll(m_Pages[0].text, "\r\n", "|")},
                                            [&is_yes] { is_yes = true; });
    SubEvent::MethodData variable = story->Value(story->Exchanged("可否選択結果"));
    variable.argsStr1_ = is_yes ? "1" : "0";
    story->Scene().SetReferData(variable);
  }
  void Close(Interpreter& story) override { story.Scene().boxWindowManager_->Close(); }
  void PassOver(Interpreter& story) override { Log(story, 0, m_Pages[0].text); }
  bool IsOperable() const override { return true; }
};
STORY_COMMAND_CLASS("ボックス", Box);

class Help : public SmallWindow {
  void Show(Interpreter& story) override {
    const std::string& text = m_Pages[m_Page].text;
    story.Scene().helpWindowManager_->Set(story.Exchanged("タイトル"), text, story.Attribute("画像"));
    // Both commands share this class, but of the pages shown only those of the tutorial go into
    // the log.
    if (story.Node().Attribute_.name == "チュートリアル") Log(story, SubEvent::MANID_INVALID, text);
  }
  void Close(Interpreter& story) override {
    // Text that doesn't close leaves the window open for a later command, such as another help or
    // the one that closes all windows.
    if (m_Closes) story.Scene().helpWindowManager_->Close();
  }
  void PassOver(Interpreter& story) override {
    // Show isn't called for a reader who skips, so all pages are logged here at once.
    for (const SubEvent::MessagePage& page : m_Pages) Log(story, SubEvent::MANID_INVALID, page.text);
  }
  bool HasMore() const override { return m_Page < m_Pages.size(); }
};
STORY_COMMAND_CLASS("ヘルプ", Help);
STORY_COMMAND_CLASS("チュートリアル", Help);

}  // namespace
}  // namespace game
