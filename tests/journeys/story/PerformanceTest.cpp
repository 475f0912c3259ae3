// What surrounds the lines of a story: music, sounds, effects, floating text, titles and concerts. The
// pictures in build/shots/performance-... are there to be looked at.
#include "engine/base/Clock.h"
#include "engine/base/Worker.h"
#include "engine/host/Screen.h"
#include "engine/scene/Frame.h"
#include "engine/video/VideoPlayer.h"
#include "game/assets/data/Address.h"
#include "game/story/StorySubEvent.h"
#include "game/story/data/MStoryMemorialBgmConstData.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"
#include "game/story/script/ConditionData.h"
#include "game/story/script/Interpreter.h"
#include "game/story/stage/StoryBg.h"
#include "game/story/stage/StoryScreenFilterManager.h"
#include "game/story/stage/StorySelectWindowManager.h"
#include "game/story/stage/StorySoundManager.h"
#include "game/util/GameFiles.h"
#include "game/util/Kinds.h"
#include "tests/journeys/WorldStage.h"

namespace game {
namespace {

// Runs short story scripts on a SubEvent that stands under a StorySubEvent, and checks the sounds,
// nodes and values they leave behind. Perform returns when the script has ended. Begin returns at
// once, for tests that look, tap or skip while the script still runs. Both go through the parser
// and Interpreter::Proc, keep the running script in performance and put the parsed data in
// player->mainStoryData_. Script state such as skipping lives in host->conditionData_ and outlasts
// a single script, so steps of one test depend on those before them.
constexpr int FIRST_LOOP = 0, SECOND_LOOP = 1, FIRST_SHOT = 2;  // channels

// Holds one host and one player for a test. The player draws and runs the script, while the host
// keeps what outlives it: the backlog, gained items, choices and reading conditions.
class PerformanceTest : public WorldStage {
 protected:
  PerformanceTest() : WorldStage("performance") {
    host = SubScene::Create<StorySubEvent>();
    player = SubScene::Create<SubEvent>();
    // The scripts write to the host through the player, so the player has to hang below it before
    // the first one starts.
    player->SetParent(host);
    sound = Sound::Get();
    // Sound is one object for the whole process. A piece left playing by an earlier test would
    // answer for the music of this one.
    sound->Stop();
  }

  // Wraps the commands in an event named "test", parses them and starts them without waiting. The
  // name matters later: items, points and choices are filed under "test", and warnings in the log
  // carry it.
  void Begin(const std::string& script) {
    const auto data = std::make_shared<SubEvent::StoryData>();
    data->scene_ = player;
    data->eventName_ = "test";
    ParseStory(*data, SubEvent::ChangeExtra("<サブイベント 名前=\"test\">" + script + "</サブイベント>"));
    // The data is replaced with each script, so a reference to the old data must not be kept
    // across a call of Begin or Perform.
    player->mainStoryData_ = data;
    performance = player->StartRoutine(Interpreter::Proc(data));
  }
  // The seconds that it takes.
  double Perform(const std::string& script) {
    // Taken before Begin, so the result covers parsing as well as running. That is why the
    // expected durations have a tolerance.
    const double start = clock::GameSeconds();
    Begin(script);
    // The script text is also the name of the wait, so that a script that hangs can be recognised.
    journey.WaitFor(script, [this] { return !performance.IsRunning(); });
    return clock::GameSeconds() - start;
  }
  // Turns the fraction held by a sound source into the units of the player's setting. The
  // channel's node must exist, as the result of the search is used unchecked.
  float Volume(const char* channel) {
    return scenes::FindAnywhere(channel)->Get<SoundSource>()->Volume() * Sound::MAX_VOLUME;
  }

  Ref<StorySubEvent> host;
  Ref<SubEvent> player;
  Sound* sound;
  Routine performance;
};

TEST_F(PerformanceTest, MusicFadesPausesAndGivesWay) {
  // The player's setting and the volume in the script are multiplied: 80 with a script volume of
  // 50 gives 40, and with 100 it gives 80.
  sound->bgmVolume = 80;
  Perform("<曲再生 音量=\"50\">打瞌睡</曲再生>");
  journey.WaitFor("the music", [this] { return sound->IsPlayingBgm("story-comic"); });
  journey.Wait(1.1);
  EXPECT_NEAR(Volume("Bgm1"), 40, 0.5);
  // For a change of volume the fade time counts in seconds, so 2 keeps the script busy for two
  // seconds.
  EXPECT_NEAR(Perform("<曲音量変更 音量=\"100\" フェード時間=\"2\"/>"), 2, 0.1) << "the script waits";
  EXPECT_NEAR(Volume("Bgm1"), 80, 0.5);

  // The script's volume is capped at full, which leaves the player's 80 as the upper limit.
  Perform("<曲音量変更 音量=\"99999999\" フェード時間=\"1\"/>");
  EXPECT_NEAR(Volume("Bgm1"), 80, 0.5) << "nothing is louder than full";

  // The place is noted before a pause of two seconds. Music that ran on silently would come back
  // about two seconds further, outside the tolerance of 0.5.
  const float place = sound->GetPlayTimeBgm();
  Perform("<曲中断/>");
  journey.Wait(2);
  EXPECT_FALSE(sound->IsPlayingBgm());
  Perform("<曲再開/>");
  journey.Wait(0.1);
  EXPECT_TRUE(sound->IsPlayingBgm("story-comic"));
  EXPECT_NEAR(sound->GetPlayTimeBgm(), place, 0.5);
  EXPECT_NEAR(Volume("Bgm1"), 80, 0.5);

  // For a stop the fade time counts in tenths of a second: 20 means two seconds. The script does
  // not wait for it, so both pieces sound together.
  Perform("<曲停止 フェード時間=\"20\"/><曲再生>一張瓦</曲再生>");
  journey.Wait(1);
  EXPECT_TRUE(sound->IsPlayingBgm("story-comic")) << "the old piece still fades";
  EXPECT_TRUE(sound->IsPlayingBgm("story-tender"));
  // With the second before, 2.2 seconds have passed, just beyond the fade of two.
  journey.Wait(1.2);
  EXPECT_FALSE(sound->IsPlayingBgm("story-comic"));

  // A fade of three seconds is still under way when the next piece is asked for half a second
  // later, so three pieces compete and the newest has to win.
  Perform("<曲停止 フェード時間=\"30\"/><曲再生>颱風警報</曲再生>");
  journey.Wait(0.5);
  Perform("<曲再生>打瞌睡</曲再生>");
  journey.Wait(0.5);
  EXPECT_TRUE(sound->IsPlayingBgm("story-comic")) << "however fast the reader is, the last piece plays";

  // Together with the half second above this gives the piece 1.1 seconds, so that it leaves from
  // full volume in the next step.
  journey.Wait(0.6);
  Perform("<曲停止 フェード時間=\"20\"/><曲再生>打瞌睡</曲再生>");
  journey.Wait(1);
  // After one of two seconds the leaving copy is at half of 80 and the new one at 80, which makes
  // 120. The sum is compared because it does not matter which channel holds which copy.
  EXPECT_NEAR(Volume("Bgm1") + Volume("Bgm2"), 120, 5) << "the same piece leaves and comes";
  // The change of volume comes right before a stop without a fade. Its effect must not raise the
  // piece again once the stop has begun.
  Perform("<曲音量変更 音量=\"50\"/><曲停止 フェード時間=\"0\"/>");
  journey.Wait(1.2);
  EXPECT_FALSE(sound->IsPlayingBgm()) << "what leaves does not come back";

  // Nobody waits for a piece that has fallen silent.
  Perform("<曲再生>打瞌睡</曲再生><曲音量変更 音量=\"0\"/><曲音量変更 音量=\"50\"/>");
}

// Covers pauses that are cut short, repeated, changed from within or ended by a new piece. Each
// part starts from the state that the part before it has left.
TEST_F(PerformanceTest, MusicComesBackFromAnyPause) {
  sound->bgmVolume = 80;
  Perform("<曲再生>打瞌睡</曲再生>");
  journey.WaitFor("the music", [this] { return sound->IsPlayingBgm("story-comic"); });
  // Moves the piece well away from its beginning, so that a restart would be seen at once in its
  // position.
  journey.Wait(8);
  const float place = sound->GetPlayTimeBgm();
  // The fade takes two seconds and the music is resumed after one, while it can still be heard. It
  // therefore has to be one second further on, not back at the place of the pause.
  Perform("<曲中断 フェード時間=\"20\"/>");
  journey.Wait(1);
  Perform("<曲再開/>");
  journey.Wait(0.1);
  EXPECT_NEAR(sound->GetPlayTimeBgm(), place + 1, 0.5) << "it has never stopped";
  EXPECT_NEAR(Volume("Bgm1"), 80, 0.5);

  Perform("<曲中断/>");
  journey.Wait(0.5);
  // If the second pause noted the current volume as the one to return to, it would note silence,
  // and resuming would bring back 0 instead of 80.
  Perform("<曲中断/><曲再開/>");
  journey.Wait(0.2);
  EXPECT_NEAR(Volume("Bgm1"), 80, 0.5) << "who pauses twice has not asked for silence";

  Perform("<曲中断/>");
  journey.Wait(0.5);
  // The new volume is stored while nothing sounds and applied on resuming: half of 80 is 40.
  Perform("<曲音量変更 音量=\"50\"/><曲再開/>");
  journey.Wait(0.2);
  EXPECT_NEAR(Volume("Bgm1"), 40, 0.5) << "a change during the pause holds when the music goes on";

  Perform("<曲中断/>");
  journey.Wait(0.5);
  // A new piece ends the pause without a resume. It also starts at full script volume again, 80,
  // and does not inherit the 50 set above.
  Perform("<曲再生>打瞌睡</曲再生>");
  journey.Wait(2);
  EXPECT_TRUE(sound->IsPlayingBgm("story-comic"));
  EXPECT_NEAR(Volume("Bgm1"), 80, 0.5);
}

// While skipping, commands have no time to play out, yet the stage and the sound must end up as if
// they had.
TEST_F(PerformanceTest, ASkipEndsWithAllThatTheScriptHasReached) {
  Perform("<曲再生>打瞌睡</曲再生>");
  journey.Wait(1.1);
  host->conditionData_->SetSkip(true, false);
  Perform("<曲再生>一張瓦</曲再生><曲音量変更 音量=\"40\"/><ハウツー/>");  // which ends the skip
  // Leaves time for the change of pieces after the skip has ended: the new one must be heard and
  // the old one gone.
  journey.Wait(1.3);
  EXPECT_TRUE(sound->IsPlayingBgm("story-tender"));
  EXPECT_FALSE(sound->IsPlayingBgm("story-comic"));

  Perform("<曲中断/>");
  journey.Wait(0.5);
  // The music is paused when this skip begins, so the resume and the change of volume are both
  // passed over within it and must still take effect together.
  host->conditionData_->SetSkip(true, false);
  Perform(
      "<背景>10</背景><曲再開/><曲音量変更 音量=\"30\"/><ループ音再生>海浪</ループ音再生><全画面ブラーＯＮ/>"
      "<スチル表示>1</スチル表示><ハウツー/>");
  journey.Wait(0.5);
  EXPECT_TRUE(sound->IsPlayingSeChannel(FIRST_LOOP));
  EXPECT_TRUE(sound->IsPlayingBgm("story-tender")) << "a change of its volume has not kept it silent";
  EXPECT_TRUE(player->screenFilterManager_->IsFrontBlurOn());
  // Picture, blur and still are looked up separately, because each is left by a different command
  // of the skipped script.
  EXPECT_TRUE(player->Need<StoryBg>("BackCanvas/RectMask/BG1/BG")->HasPicture());
  EXPECT_TRUE(player->Need("StillCanvas/RectMask/Still_Back")->Active());
}

TEST_F(PerformanceTest, MusicPlaysOnceWhenAsked) {
  Perform("<曲再生 ループ=\"0\">關燈前的一首</曲再生>");
  journey.Wait(5);
  EXPECT_TRUE(sound->IsPlayingBgm("CON001"));
  // Five seconds have passed already, so waiting for the full length ends about five seconds after
  // the last note.
  journey.Wait(sound->GetLengthBgm("CON001"));
  EXPECT_FALSE(sound->IsPlayingBgm());
  // A wait for second 90 could never be met by silent music, and the script would hang.
  EXPECT_LT(Perform("<BGM待ち>90</BGM待ち>"), 0.3) << "nobody waits for music that has ended";
  Perform("<曲再生>關燈前的一首</曲再生>");
  // The same moment as before, five seconds after the end of one round, but without the loop
  // attribute the piece has begun again.
  journey.Wait(sound->GetLengthBgm("CON001") + 5);
  EXPECT_TRUE(sound->IsPlayingBgm()) << "and otherwise it goes on";
}

// Loading takes time, so a stop or a pause can arrive before the sound itself. The order must be
// remembered and applied when the data comes.
TEST_F(PerformanceTest, MusicThatIsStoppedOnItsWayNeverPlays) {
  Perform(
      "<曲再生>颱風警報</曲再生><曲停止 フェード時間=\"0\"/><ループ音再生>海浪</ループ音再生>"
      "<ループ音停止 フェード時間=\"0\"/>");
  // Long enough for a late arrival to give itself away by starting to play.
  journey.Wait(3);
  EXPECT_FALSE(sound->IsPlayingBgm());
  EXPECT_FALSE(sound->IsPlayingSe());

  // The last piece is requested twice in a row, so two requests may be open for it. One stop has
  // to end both.
  Perform("<曲再生>打瞌睡</曲再生><曲再生>一張瓦</曲再生><曲再生>一張瓦</曲再生>");
  journey.Wait(1);
  Perform("<曲停止 フェード時間=\"0\"/>");
  journey.Wait(0.5);
  EXPECT_FALSE(sound->IsPlayingBgm()) << "a piece asked for twice ends, too";
  // The pause comes before the piece has loaded, and so there is nothing to pause yet. It must not
  // start on arrival.
  Perform("<曲再生>颱風警報</曲再生><曲中断/>");
  journey.Wait(2);
  EXPECT_FALSE(sound->IsPlayingBgm()) << "nor during a pause";
}

TEST_F(PerformanceTest, SoundsLastOrPass) {
  // The sound of footsteps is chosen by the ground of the background, so the background has to be
  // there first.
  Perform("<背景 効果=\"なし\">10</背景>");
  Perform(R"(<ループ音再生 識別ID="1" 音量="50">腳步聲</ループ音再生><ループ音再生>海浪</ループ音再生>)");
  journey.Wait(2);
  EXPECT_TRUE(sound->PlayingSoundList().find("SESY1911") != std::string::npos) << "bricks sound like stone";
  // Identifiers count from 0 and channel nodes from 1: ID 1 plays on Se2_1, and the loop without
  // an ID on Se1_1.
  EXPECT_NEAR(Volume("Se2_1"), 50, 0.5);
  // Two seconds after the start the position has to be beyond 1. A loop that is started again in
  // each frame would stay close to 0.
  const float place = scenes::FindAnywhere("Se1_1")->Get<SoundSource>()->Position();
  EXPECT_GT(place, 1) << "the loop begins again in every frame";

  EXPECT_GT(Perform("<単発音再生>打呼</単発音再生>"), 1.6) << "the script waits for it";
  // The same sound without waiting: the script ends at once while the snoring goes on in the
  // channel checked next.
  EXPECT_LT(Perform("<単発音再生 待ち=\"なし\">打呼</単発音再生>"), 0.2);
  EXPECT_TRUE(sound->IsPlayingSeChannel(FIRST_SHOT));
  // An unknown sound may hold up the script for 5.2 seconds at most. The comparison with 0 serves
  // as an upper limit.
  EXPECT_NEAR(Perform("<単発音再生>沒有這個聲音</単発音再生>"), 0, 5.2) << "nobody waits for ever";
  // The loop below hands over finished background work without running a frame. The sound is thus
  // loaded before the single long frame that follows.
  Begin("<単発音再生>喀嗒</単発音再生>");
  while (!worker::IsIdle()) worker::WaitForResults(0.05), worker::HandOver();
  // One frame of 0.2 seconds swallows the whole click. A script that waits to see the sound
  // playing would never see it.
  frame::Run(0.2f);
  journey.Wait(0.1);
  EXPECT_FALSE(performance.IsRunning()) << "it began and ended within one slow frame";
  Begin("<単発音再生>打呼</単発音再生>");
  journey.Wait(0.3);
  // The skip is set from outside while the script already waits for the sound, so the wait itself
  // has to notice it.
  host->conditionData_->SetSkip(true, false);
  journey.Wait(0.1);
  EXPECT_FALSE(performance.IsRunning()) << "nor does a reader who skips meanwhile";
  // The condition belongs to the host and would otherwise make the following scripts run as
  // skipped.
  host->conditionData_->SetSkip(false, false);

  // Now both loop channels play the waves: this one under ID 1 and the older one without an ID.
  Perform("<ループ音再生 識別ID=\"1\">海浪</ループ音再生>");
  journey.Wait(2);
  Perform("<ループ音停止 フェード時間=\"0\"/>");
  journey.Wait(0.5);
  // The stop named no ID, so it ends the first channel. Looking for the sound by its name instead
  // would have silenced this one too.
  EXPECT_GT(scenes::FindAnywhere("Se2_1")->Get<SoundSource>()->Position(), 1) << "the same sound goes on";

  Perform("<ループ音全停止/>");
  // A stop of all loops without a fade time still fades, hence the wait before the channels are
  // checked.
  journey.Wait(1.2);
  EXPECT_FALSE(sound->IsPlayingSeChannel(FIRST_LOOP));
  EXPECT_FALSE(sound->IsPlayingSeChannel(SECOND_LOOP));
}

// Places two people on the stage, then photographs effects in the middle of their flight and the
// window that announces growing trust.
TEST_F(PerformanceTest, EffectsFlyWhereTheyBelong) {
  Perform(
      R"(<背景 効果="なし">10</背景><顔表示 位置="21">丁亮・平靜</顔表示><顔表示 位置="22">小路・驚訝</顔表示>)");
  journey.Wait(1);
  for (const char* effect : {"飛瓦", "濺水", "碎冰"}) {
    // The first effect flies across the stage without a target, the other two belong to a person.
    // The std::string makes this a comparison of text and not of pointers.
    const std::string target = effect == std::string("飛瓦") ? "" : "対象=\"丁亮\"";
    Perform(Format(R"(<単発エフェクト表示 {0} 位置="0 0 -1" 待ち="なし">{1}</単発エフェクト表示>)", target,
                   effect));
    // The effects don't hold up the script, so the picture is taken while they fly. The three
    // seconds afterwards clear the stage for the next one.
    journey.Wait(0.35);
    journey.Shot("effect");
    journey.Wait(3);
  }
  Begin("<親密度上昇 変数=\"8100\" 固定アイテム=\"2001\" コミュPt=\"5\">小路</親密度上昇>");
  journey.Wait(1.2);
  journey.Shot("trust");
  journey.WaitFor("its end", [this] { return !performance.IsRunning(); });
  // The sizes are asserted first, because the lines below index into both lists.
  ASSERT_EQ(host->getItems_["test"].size(), 2u);
  ASSERT_EQ(host->getCmuPoint_["test"].size(), 1u);
  // The item of a person is the given base plus the person's number, 8100 + n. The fixed item 2001
  // follows as a second entry.
  EXPECT_EQ(host->getItems_["test"][0].itemID_, 8100 + Interpreter::Number("小路"));
  EXPECT_EQ(host->getItems_["test"][1].itemID_, 2001);
  EXPECT_EQ(host->getCmuPoint_["test"][0].point_, 5);
}

TEST_F(PerformanceTest, TextFloatsOverTheDark) {
  Perform(R"(<背景 効果="なし">10</背景><顔表示>小路・平靜</顔表示>)");
  Begin("<浮動開始/><浮動 位置=\"中央\">山坡上，亮了一扇窗。▼\r\n又一扇。■</浮動><浮動終了/>");
  journey.Wait(2.5);
  journey.Shot("first");
  // Twenty taps are the limit, so that a text that never ends fails in the check below instead of
  // holding up the run.
  for (int taps = 0; performance.IsRunning() && taps < 20; ++taps) {
    journey.TapAt({667, 300});
    journey.Wait(0.7);
  }
  EXPECT_FALSE(performance.IsRunning());
  journey.Wait(0.5);
  journey.Shot("after");
  // The sign ▼ ends the first page and ■ the second, and each page becomes an entry in the
  // backlog, here without a speaker.
  ASSERT_EQ(host->backLogElems_.size(), 2u);
  EXPECT_EQ(host->backLogElems_[0].talkCharaId_, SubEvent::MANID_INVALID);
}

// Sends a text through message window, box, floating text and how-to page, and looks for the last
// page of each.
TEST_F(PerformanceTest, EveryWindowSaysWhatIsWritten) {
  Perform("<ＭＣ背景 効果=\"なし\">141</ＭＣ背景>");
  EXPECT_TRUE(player->Need<Image>("BackCanvas/RectMask/BG1/MCBG/Top")->GetPicture());
  const std::pair<const char*, const char*> cases[] = {
      {"<メッセージ>一張瓦。▼\r\n飛走了。■</メッセージ>", "飛走了。"},
      {"<ボックス>沒有人看見。■</ボックス>", "沒有人看見。"},
      {"<浮動 位置=\"中央\">除了風。■</浮動>", "除了風。"},
      {"<ハウツー><ページ>輕輕放下。</ページ></ハウツー>", "輕輕放下。"}};
  for (const auto& [script, words] : cases) {
    Begin(script);
    const auto isSaid = [&, words = words] {
      // Several windows share the canvas and may keep old text, so a label counts only while it is
      // active and holds exactly these words.
      return std::ranges::any_of(player->Need("FrontCanvas")->GetAllBelow<Label>(), [&](const auto& label) {
        return label->GetNode()->ActiveInTree() && label->Text() == words;
      });
    };
    // The text is looked for before each tap, because a tap after the last page has appeared would
    // close it.
    for (int pages = 0; pages < 4 && !isSaid(); ++pages) journey.TapAt({667, 300}), journey.Wait(0.7);
    EXPECT_TRUE(isSaid()) << words;
    // The script still waits for a tap on its last page and is ended here, before the next one
    // begins.
    performance.Stop();
  }
}

// Lines with a waiting time turn by themselves after one second. Whatever covers or hides the text
// has to stop that clock until the reader is back.
TEST_F(PerformanceTest, LinesThatGoOnByThemselvesWaitUntilTheyAreSeen) {
  const std::string line = "<メッセージ 待機時間=\"1\">[用語]詞・琶音[/用語]飛走了。□</メッセージ>";
  Perform("<背景 効果=\"なし\">10</背景>");
  // Four ways to lose sight of a line: the explanation of a word in it, hidden windows, the
  // backlog and the question about skipping.
  for (const char* button : {"MessageWindow/MessagePanel/TextMessage/LineMask1/Text1",
                             "TopLeft/Menu/HideButton", "BackLogOpenButton/button", "SkipButton/button"}) {
    // The host keeps its backlog from round to round, and the counts below are meant for this
    // round alone.
    host->backLogElems_.clear();
    Begin(line + line);
    journey.Wait(0.7);
    journey.Tap(button);
    // Four times the waiting time of the line. Without the hold the second line would have started
    // and added its entry.
    journey.Wait(4);
    journey.Shot("waits");
    EXPECT_EQ(host->backLogElems_.size(), 1u) << button;
    journey.Back();
    journey.Wait(0.5);
    journey.TapAt({667, 300});  // brings hidden windows back
    journey.WaitFor("its end", [this] { return !performance.IsRunning(); });
    EXPECT_EQ(host->backLogElems_.size(), 2u) << button;
  }

  // This line waits for a moment of the concert, three seconds from now, and not for a time after
  // its own appearance.
  const float end = host->conditionData_->concertTime_ + 3;
  Begin(Format("<メッセージ コンサート時間待ち=\"{0}\">副歌。□</メッセージ>", end));
  journey.Wait(0.7);
  journey.Tap("SkipButton/button");
  journey.WaitFor("its end", [this] { return !performance.IsRunning(); });
  // The dialog is still open when the script ends. Holding the line, as above, would let the text
  // fall behind the music.
  EXPECT_TRUE(player->IsSkipDialog()) << "the music doesn't wait";
}

// Reads the same text with other settings and compares the durations, so no fixed reading time is
// written down here.
TEST_F(PerformanceTest, ReadersSetThePace) {
  auto& config = UserData::Get()->config;
  const auto read = [&](int texts, int pages) {
    config.text_speed = texts;
    config.auto_speed = pages;
    host->conditionData_->SetAuto(true, false);
    return Perform("<メッセージ>一張瓦飛走了。它沒有說要去哪裡，也沒有說什麼時候回來。■</メッセージ>");
  };
  Perform("<背景 効果=\"なし\">10</背景>");
  read(1, 2);  // later ones wait until the window before has closed
  const double usual = read(1, 2);
  // Speed 0 is the slower one for the text and 1 the shorter pause for the pages. Both must differ
  // from the usual time by more than half a second.
  EXPECT_GT(read(0, 2), usual + 0.5);
  EXPECT_LT(read(1, 1), usual - 0.5);

  Begin("<メッセージ>[用語]詞・琶音[/用語]。■</メッセージ>");
  // Automatic reading is still on from the calls above, so the page would turn without the tap.
  // The open explanation keeps it for five seconds and more.
  journey.Tap("MessageWindow/MessagePanel/TextMessage/LineMask1/Text1");
  journey.Wait(5);
  EXPECT_TRUE(performance.IsRunning()) << "a word is explained";
  journey.Back();
  journey.WaitFor("the next page", [this] { return !performance.IsRunning(); });
}

// The skip begins in the first novel and ends at the how-to in between. The second novel must open
// its window although the first was left in the middle.
TEST_F(PerformanceTest, ANovelShowsAfterASkipHasEndedAnother) {
  Perform("<背景 効果=\"なし\">10</背景>");
  Begin("<ノベル>\r\n一。▼\r\n二。▼\r\n</ノベル><ハウツー/><ノベル>\r\n三。▼\r\n</ノベル>");
  journey.Wait(1);
  host->conditionData_->SetSkip(true, false);
  journey.Wait(2);
  journey.Shot("novel");
  EXPECT_FALSE(player->CheckSkip());
  EXPECT_TRUE(player->Need("FrontCanvas/RectMask/FloatingWindow/MessagePanel/TextMessage")->ActiveInTree());
}

TEST_F(PerformanceTest, TitlesAndTransitions) {
  Perform("<背景 効果=\"なし\">12</背景><スチル表示>1</スチル表示>");
  const Ref<Node> still = player->Need("StillCanvas/RectMask/Still_Back");
  EXPECT_TRUE(still->Active());
  Perform("<スチル消去/>");
  // The still lies in front of the background, so clearing the picture is not enough: its node has
  // to be inactive.
  EXPECT_FALSE(still->Active()) << "it covers the stage";
  Begin("<初登場演出>丁亮</初登場演出>");
  journey.Wait(2.6);
  journey.Shot("appearance");
  journey.WaitFor("its end", [this] { return !performance.IsRunning(); });
  // The place name has no text and must let the script go on to the chapter title.
  Begin("<場所名演出/><章タイトル>1</章タイトル>");
  journey.Wait(1);
  journey.Shot("chapter");
  journey.WaitFor("its end", [this] { return !performance.IsRunning(); });
  Begin("<画面遷移 効果=\"ブラックアウト\"/>");
  journey.WaitFor("its end", [this] { return !performance.IsRunning(); });
  journey.Run(2);
  journey.Shot("black");
  Perform("<画面遷移 効果=\"ブラックイン\"/>");
  journey.Run(2);
  // The dark is a filter over the stage. After fading in it has to be switched off.
  EXPECT_FALSE(player->Need("FilterCanvas/RectMask/ScreenFilter")->Active());
}

// The film is in the player's hands: a tap asks, and the answer counts.
TEST_F(PerformanceTest, FilmsCanBeLeft) {
  // The window of the question. Its path is extended for the two buttons, Cancel and OK.
  constexpr char QUESTION[] = "SubEvent/DialogCanvas/dialog/MiddleMiddle/MovieSkipDialog/Window";
  Perform("<背景 効果=\"なし\">10</背景>");
  sound->bgmVolume = 40;
  Begin("<ムービー再生>八站的燈</ムービー再生>");
  journey.Wait(3);
  journey.Shot("film");
  // A film follows the player's setting for music: 40 becomes 0.4.
  EXPECT_FLOAT_EQ(player->Need<VideoPlayer>("MovieCanvas/RectMask/Movie")->Volume(), 0.4f);
  // One size is taller in proportion, 1334 to 1000, and the other wider, 1624 to 750, so the film
  // leaves bars in different places.
  for (const Vec2 size : {Vec2(1334, 1000), Vec2(1624, 750)}) {  // the film has another shape
    screen::SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
    journey.Wait(0.1);
    journey.Shot("film");
    const Pixels picture = journey.Picture();
    // The first three bytes are one pixel in a corner. Their sum is 0 only if it is black.
    EXPECT_EQ(picture.bytes[0] + picture.bytes[1] + picture.bytes[2], 0) << "the stage shows beside it";
  }
  // The taps below are given in coordinates of the design size, and the screen is shared with the
  // tests that follow.
  screen::SetSize(screen::DESIGN_WIDTH, screen::DESIGN_HEIGHT);
  journey.Wait(0.1);
  journey.TapAt({667, 300});
  journey.WaitForPart(QUESTION);
  journey.Wait(0.5);
  journey.Shot("question");
  journey.Tap(std::string(QUESTION) + "/Cancel");
  journey.Wait(1);
  // A full second after the refusal the film must still run, as neither the tap nor the question
  // ends it.
  EXPECT_TRUE(performance.IsRunning());
  journey.TapAt({667, 300});
  journey.WaitForPart(QUESTION);
  journey.Wait(0.5);
  journey.Tap(std::string(QUESTION) + "/OK");
  journey.Wait(1);
  EXPECT_FALSE(performance.IsRunning());
  journey.Shot("after");
}

// Its screen is called when the music has come so far.
TEST_F(PerformanceTest, ConcertsKeepTime) {
  std::vector<std::string> calls;
  // Makes a callback that writes down its name and the place of the music in whole seconds, such
  // as "play 3". The name is captured by value because the parameter is gone when the callback
  // runs.
  const auto note = [&](std::string name) {
    return [&calls, this, name] { calls.push_back(Format("{0} {1:0}", name, sound->GetPlayTimeBgm())); };
  };
  host->SetConcertFunc(
      note("field"), note("field ends"), note("play"), note("playing ends"),
      [&](int card) { calls.push_back(Format("card {0}", card)); }, true);
  // The test starts the music itself, before the script is loaded, because the script takes its
  // time from the piece.
  sound->LoadAndPlayBgm(player->m_SoundSvrAssetMgr, "CON001", false);
  journey.WaitFor("the music", [this] { return sound->IsPlayingBgm(); });
  const auto data = std::make_shared<SubEvent::StoryData>("concert-1", "concert_1", SubEvent::Arguments(),
                                                          false, false, false);
  player->SetStory(0, data);
  // The text is loaded by one routine and performed by the next. Proc needs the finished data, so
  // the first has to end before it starts.
  performance = player->StartRoutine(player->LoadText(data));
  journey.WaitFor("the script", [this] { return !performance.IsRunning(); });
  performance = player->StartRoutine(Interpreter::Proc(data));
  // The last call is expected at second 59, and the loop gives up after about 70.
  for (int seconds = 0; seconds < 70 && performance.IsRunning(); seconds += 4) {
    journey.Wait(4);
    journey.Shot("concert");
  }
  EXPECT_FALSE(performance.IsRunning());
  // Compares order and time at once. A call for a card would add an entry and fail here too.
  EXPECT_EQ(calls, (std::vector<std::string>{"play 3", "field 26", "field ends 42", "playing ends 59"}));
}

// Gathers waits whose condition cannot be met, such as a place beyond the piece, foreign music or
// a missing file. Each must return instead of blocking the story.
TEST_F(PerformanceTest, NobodyWaitsForWhatCannotCome) {
  EXPECT_LT(Perform("<ＭＣ仮想消去/><演奏開始 開始BGM時間=\"9\"/>"), 0.3);
  // The wait begins before the piece has loaded. Taking the silence for an ended piece would
  // return at once, at a position near 0 instead of 2.
  Perform("<曲再生>打瞌睡</曲再生><BGM待ち>2</BGM待ち>");
  EXPECT_NEAR(sound->GetPlayTimeBgm(), 2, 0.2) << "a piece that still loads is waited for";
  EXPECT_LT(Perform("<BGM待ち>9999</BGM待ち>"), 0.3);
  Perform("<曲中断/>");
  journey.Wait(0.5);
  // Played past the script while the story's own piece is paused. Its progress says nothing about
  // the piece the script waits for.
  sound->PlayBgm("story-tender");
  journey.WaitFor("other music", [this] { return sound->IsPlayingBgm(); });
  EXPECT_LT(Perform("<BGM待ち>5</BGM待ち>"), 0.3);

  const auto lost =
      MasterData::Find(&MasterData::mStoryMemorialBgmConstData, Interpreter::Number("颱風警報"));
  // The row is changed in place, so the script finds the piece in the table as usual but then asks
  // for a file that does not exist.
  const_cast<std::string&>(lost->filename_) = "lost";
  EXPECT_LT(Perform("<曲再生>颱風警報</曲再生><BGM待ち>5</BGM待ち>"), 1) << "it never arrives";
}

TEST_F(PerformanceTest, AConcertFetchesAndMovesItsPlace) {
  Perform("<ＣＯＮ背景切替 効果=\"なし\">10</ＣＯＮ背景切替>");
  const auto place = MasterData::Find(&MasterData::mStoryTalkBackGroundConstData, 10);
  EXPECT_TRUE(host->svrAssetManager_->GetSprite(Address::StoryBG(place->imageId_)));
  // The script goes on while the picture moves, so the way can be measured: after one of two
  // seconds it has covered 30 of 60.
  Perform("<ＣＯＮ背景移動 位置=\"0 -60\" 移動時間=\"2\"/>");
  const Ref<Node> picture = player->Need("BackCanvas/RectMask/BG1");
  journey.Wait(1);
  EXPECT_NEAR(picture->LocalPosition().y, -30, 3) << "it moves slowly";
  journey.Wait(1.2);
  // Compared without a tolerance, because the movement has to end on its target and not merely
  // near it.
  EXPECT_EQ(picture->LocalPosition().y, -60);
}

TEST_F(PerformanceTest, AFilmsNameIsNoPath) {
  // The file really exists, so that a name read as a path would find it. The error window then
  // shows that it was not read as one.
  ASSERT_TRUE(Util::SaveTempFile("other.mp4", "x"));
  Begin("<ムービー再生>../temp/other</ムービー再生>");
  journey.WaitForPart("dialog_base/basewin/Btn_OK");
  EXPECT_TRUE(Util::IsExistTempFile("other.mp4"));
}

// For a reader who skips all that he may.
TEST_F(PerformanceTest, ScriptsCountEndAndChoose) {
  // Builds a question with two answers that add 1 or 2. The command is inserted in both tags, so
  // that the same question can be asked with or without the right to skip it.
  const auto choice = [](const char* command) {
    return Format(
        "<{0}><質問>幾個？</質問><場合><選択肢>第[値]1[/値]個</選択肢><加算 変数名=\"前座\">1</加算></場合>"
        "<場合><選択肢>二</選択肢><加算 変数名=\"前座\">2</加算></場合></{0}>",
        command);
  };
  // Each sum starts from 10. The first goes 10 + 5 - 2 and gains nothing from a word that is no
  // number, which makes 13. After an end or a jump the addition is not reached, and the question
  // adds 1 for its first answer.
  const std::pair<std::string, int> cases[] = {
      {"<加算 変数名=\"前座\">5</加算><減算 変数名=\"前座\">2</減算><加算 変数名=\"前座\">字</加算>", 13},
      {"<サブイベント終了/><加算 変数名=\"前座\">5</加算>", 10},
      {"<サブイベントジャンプ>別處</サブイベントジャンプ><加算 変数名=\"前座\">5</加算>", 10},
      {choice("選択肢実行"), 11},
  };
  host->conditionData_->SetSkip(true, true);
  for (const auto& [script, sum] : cases) {
    Perform("<代入 変数名=\"前座\">10</代入>" + script);
    // Fetched after Perform, which has just put new data in its place.
    SubEvent::StoryData& data = *player->mainStoryData_;
    SubEvent::MethodData value;
    player->CheckTextFilter(data, "前座", value);
    EXPECT_EQ(value.ansInt1_, sum) << script;
    // Only the jump names a following story. For the others the pointer is null and counts as an
    // empty name.
    EXPECT_EQ(data.callStoryData_ ? data.callStoryData_->eventName_ : "",
              script.find("別處") == std::string::npos ? "" : "別處");
  }
  EXPECT_EQ(host->selectOption_["test"].size(), 1u);
  // The backlog shows the answer as it was read, with the value filled in and its tags gone.
  EXPECT_EQ(host->backLogElems_.back().selections_.at(0), "第1個");

  // Skipping is still switched on. This kind of question suspends it and waits for a real answer.
  Begin(choice("スキップ不可選択肢実行"));
  journey.WaitFor("the question", [this] { return player->selectWindowManager_->procFlag_; });
  EXPECT_FALSE(player->CheckSkip());
  performance.Stop();

  // In this mode the box asks yes or no and files the answer under the given name. OK is stored as
  // the text "1".
  Begin("<ボックス 可否選択モード=\"ダイレクト\" 可否選択結果=\"回答\">走嗎？■</ボックス>");
  journey.Tap("SimpleDialog/UICanvas/UIO_Dialog/dialog_base/basewin/Btn_OK");
  journey.WaitFor("the answer", [this] { return !performance.IsRunning(); });
  EXPECT_EQ(host->conditionData_->tempDict_.Get("回答"), "1");
}

TEST_F(PerformanceTest, EveryChapterTitleIsSeen) {
  // The second round meets what the first has left behind, for instance an effect that has already
  // faded out.
  for (int title = 0; title < 2; ++title) {
    Begin("<章タイトル>1</章タイトル>");
    journey.WaitForPart("EffectSpine/StartSpine");
    journey.Wait(2);
    EXPECT_EQ(player->Need<CanvasGroup>("FrontCanvas/EffectSpine/StartSpine")->Alpha(), 1);
    journey.WaitFor("its end", [this] { return !performance.IsRunning(); });
  }
}

TEST_F(PerformanceTest, HelpDoesWithoutAMissingPicture) {
  Perform("<背景 効果=\"なし\">10</背景>");
  // The order matters: the second window opens after one with a picture, so the image has to be
  // switched off and not just left alone.
  for (const auto& [picture, isThere] : {std::pair("300001", true), std::pair("7", false)}) {
    Begin(Format("<ヘルプ タイトル=\"選三張\" 画像=\"{0}\">手上五張牌，選三張。□</ヘルプ>", picture));
    journey.Wait(0.5);
    journey.Shot("help");
    EXPECT_EQ(player->Need("FrontCanvas/RectMask/HelpWindow/HelpImage")->Active(), isThere);
    journey.TapAt({667, 300});
    journey.WaitFor("its end", [this] { return !performance.IsRunning(); });
  }
}

// Each script has one mistake, and the log must name it together with the event in which it
// stands.
TEST_F(PerformanceTest, AuthorsAreToldOfTheirMistakes) {
  const std::string option = "<場合><選択肢>好</選択肢></場合>";
  // The second case offers the same answer five times, one more than the four that are allowed.
  const std::pair<std::string, const char*> cases[] = {
      {"<メッセージ>半句[ルビ 話。□</メッセージ>", "has no end"},
      {"<選択肢実行>" + option + option + option + option + option + "</選択肢実行>", "only 4"},
      {"<ハウツー><ページ 画像=\"圖\">看</ページ></ハウツー>", "no number"},
      {"<顔表示>丁亮・平靜</顔表示><漫符表示 パターン=\"18\">丁亮</漫符表示>", "no sign 18"},
      {"<顔表示>098700000</顔表示>", "cannot be loaded"}};
  for (const auto& [script, warning] : cases) {
    Begin(script);
    // Some mistakes come out only after loading, so the log is searched repeatedly. Its last five
    // lines are enough, as the warning may be followed by others.
    journey.WaitFor(warning, [warning] {
      return std::ranges::any_of(engine::LastLogLines(5), [warning](const std::string& line) {
        return line.find(", test: ") != std::string::npos && line.find(warning) != std::string::npos;
      });
    });
    // A script with a mistake may go on and wait for a reader, so it is ended before the next
    // begins.
    performance.Stop();
  }
}

TEST_F(PerformanceTest, ADamagedFilmLeavesTheMusicAlone) {
  Perform("<曲再生>打瞌睡</曲再生>");
  // The file exists and is found, but its content is no film, so the failure comes on opening it
  // and not on looking for it.
  ASSERT_TRUE(Util::SaveTempFile("damaged.mp4", "no film"));
  ServerAssetManager::Get()->SaveMovie("damaged.mp4");
  Perform("<ムービー再生>damaged</ムービー再生>");
  journey.Wait(2);
  EXPECT_TRUE(sound->IsPlayingBgm("story-comic"));
}

TEST_F(PerformanceTest, NoStoryBeginsWithoutItsListOfMaterials) {
  host->SetStory(StoryType::MAIN, 2000, "", "");
  // No list of materials exists for this number, so the preparation has to end in an error window.
  host->divisionID_ = 99999;
  host->StartRoutine(host->BeforeConnect(false, true));
  journey.WaitForPart("dialog_base/basewin/Btn_OK", 30);
  // The flag marks a story as prepared. After the failure it must stay off.
  EXPECT_FALSE(host->isBeforeConnected);
}

}  // namespace
}  // namespace game
