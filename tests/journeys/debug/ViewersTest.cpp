// The testers' viewers, each through all that the sample world has.
#include <gmock/gmock.h>

#include "engine/skeleton/SkeletonFigure.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Image.h"
#include "engine/video/VideoPlayer.h"
#include "game/assets/Sound.h"
#include "game/assets/data/MSystemVoice.h"
#include "game/frame/SceneBase.h"
#include "game/master/MasterData.h"
#include "game/story/data/MStoryMCTalkBackGroundConstData.h"
#include "game/story/data/MStoryStillConstData.h"
#include "tests/journeys/debug/TesterVisit.h"

namespace game {
namespace {

using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

// The tag that opens a text the viewers show in red. Tests look for it at the start of a label, or
// skip its length to reach the text behind it.
constexpr char RED[] = "<color=#FF0000FF>";

class Viewers : public TesterVisit {
 protected:
  template <class T>
  static Ref<T> Part(const std::string& path) {
    const Ref<Node> node = scenes::FindAnywhere(path);
    // Throwing puts the missing path into the test's failure, where a null node would only crash
    // at the next call.
    if (!node) throw std::runtime_error("no part " + path);
    return node->Get<T>();
  }
  static std::string Text(const std::string& path) { return Part<Label>(path)->Text(); }
  static int NumberAfterSlash(const std::string& path) {
    // From "(0/25) name" it takes "25) name", and stoi stops at the bracket, giving 25. Without a
    // slash, npos + 1 wraps to 0 and the whole text is parsed.
    return std::stoi(Text(path).substr(Text(path).find('/') + 1));
  }

  static void Press(pilot::Journey& journey, const std::string& path, int times = 1) {
    for (int i = 0; i < times; ++i) {
      journey.Tap(path);
      // Lets the tool react before the next step, so that a label can be read straight after a
      // press.
      journey.Run(3);
    }
  }
  static void Open(pilot::Journey& journey, const std::string& command, const std::string& part) {
    OpenCommand(journey, command);
    journey.WaitForPart(part);
    journey.Wait(1);
  }
  static void Close(pilot::Journey& journey, const std::string& button) {
    journey.Tap(button);
    WaitForMenu(journey);
  }
  static void WaitForSprite(pilot::Journey& journey, const std::string& path, const std::string& what) {
    // The part is looked up again at each poll, so it may be replaced while its picture loads.
    // `what` serves only the message of a wait that fails.
    journey.WaitFor(path + " of " + what, [&] { return Part<Sprite>(path)->GetPicture() != nullptr; });
  }
};

TEST_F(Viewers, StagesAndSmallPictures) {
  pilot::Journey journey("viewer-pictures", StartAsTester("done"));
  GoToMenu(journey);

  const std::string stages = "DebugMiniCharaBg/UICanvas/All/";
  Open(journey, "迷你角色BG", stages + "Number");
  journey.Shot("stage");
  const int stageCount =
      static_cast<int>(MasterData::Get()->mStoryMCTalkBackGroundConstData->GetAll().Count());
  // One press per stage, each checked by its number, so the loop ends where it began, at 0.
  for (int i = 0; i < stageCount; ++i) {
    ASSERT_THAT(Text(stages + "Number/Text"), StartsWith(Format("({0}/{1})", i, stageCount)));
    for (const auto& [label, sprite] : {std::pair("Sky", "Sky/1"), {"Top", "Top"}, {"Bot", "Bot/1"}}) {
      const std::string address = Text(stages + label + "/Text");
      // A stage without this layer has an empty address, and waiting for its picture would never
      // end well.
      if (!address.empty())
        WaitForSprite(journey, Format("DebugMiniCharaBg/SeparateBg/Bg/{0}", sprite), address);
    }
    Press(journey, stages + "Number/Plus");
  }
  Press(journey, stages + "Number/Minus10");
  // Ten back from 0 goes round the end: with 25 stages it gives 15.
  EXPECT_THAT(Text(stages + "Number/Text"), StartsWith(Format("({0}/", stageCount - 10)));
  Press(journey, stages + "HideButton");
  EXPECT_FALSE(IsShown(stages + "Number"));
  // The background brings the hidden buttons back, which Close needs.
  Press(journey, "DebugMiniCharaBg/UICanvas/Bg");
  Close(journey, stages + "BackButton");

  const std::string cutins = "DebugCutinTest/UICanvas/All/";
  Open(journey, "cut in test", cutins + "Number");
  journey.Shot("small-picture");
  const int last = NumberAfterSlash(cutins + "Number/Text");
  ASSERT_GT(last, 10);
  // Here the number after the slash is the last index, not the count, hence `<=`. With last = 12
  // there are 13 presses, and the final one goes round to 0.
  for (int i = 0; i <= last; ++i) {
    WaitForSprite(journey, "DebugCutinTest/CutinBg/Bg/Cutin", Text(cutins + "Number/Text"));
    Press(journey, cutins + "Number/Plus");
  }
  EXPECT_THAT(Text(cutins + "Number/Text"), StartsWith("(0/"));
  Press(journey, cutins + "MsWuButton");
  Press(journey, cutins + "MsEvItemButton");  // the sample world has none
  // Choosing a set with no pictures must leave the one shown before, so the name still comes from
  // the previous button.
  EXPECT_THAT(Text(cutins + "Number/Text"), EndsWith("ms_wu_cutin_000"));
  Press(journey, cutins + "BgColorButton");
  journey.Shot("on-white");
  Close(journey, cutins + "BackButton");
}

TEST_F(Viewers, Stills) {
  pilot::Journey journey("viewer-stills", StartAsTester("done"));
  GoToMenu(journey);
  const std::string ui = "DebugStill/UICanvas/UI/", entry = "DebugStill/UICanvas/InputID/Window/";
  const auto waitForStill = [&] {
    journey.WaitFor(Text(ui + "Number/Text"), [] {
      // Besides a missing texture, the width rules out a small picture standing in until the full
      // one has come.
      const TexturePtr still = Part<RawImage>("DebugStill/StillCanvas/Still")->GetTexture();
      return still && still->Width() > 1000;
    });
  };
  Open(journey, "still test", ui + "Number");
  // From here each step loads its still by itself; the loop below never presses the load button.
  Press(journey, ui + "AutoLoadButton");
  const MStoryStillConstData& stills = *MasterData::Get()->mStoryStillConstData;
  for (const Row<MStoryStillConstData::One>& still : stills.Rows()) {
    // A still belongs to a group in two ways: another row names it as its original, or it names
    // one itself. If B has A's imageId_ as org_id_, both A and B must show the buttons for
    // variants.
    const bool hasVariant =
        stills.First([&](const auto& one) { return one.org_id_ == still->imageId_; }) != nullptr;
    EXPECT_EQ(IsShown(ui + "Name/DiffPlus"), hasVariant || still->org_id_ != 0) << still->name_;
    ASSERT_EQ(Text(ui + "Name/Text"), still->name_);
    waitForStill();
    journey.Wait(0.3);
    EXPECT_THAT(Text(ui + "Thumb/Message"), Not(HasSubstr(RED))) << still->name_;
    Press(journey, ui + "Number/Plus");
  }
  // The loop has gone round to the first still, and from there one step back among its variants
  // leads to the one expected.
  Press(journey, ui + "Name/DiffMinus");
  EXPECT_THAT(Text(ui + "Number/Text"), EndsWith("bg_ev_000000102"));
  waitForStill();
  journey.Shot("variant");

  Press(journey, ui + "InputIDButton");
  StepPicker(journey, entry + "ID", -100);  // stops at 0
  Press(journey, entry + "StartButton");
  EXPECT_EQ(Text(entry + "StillName/StillNameText"), "該当スチルなし(リスト上は)");
  // One tap on the ones and one on the hundreds, starting from the 0 reached above, make 101.
  StepPicker(journey, entry + "ID", 101);
  journey.Shot("by-id");
  Press(journey, entry + "StartButton");
  EXPECT_EQ(Text(ui + "Name/Text"), "屋頂上的瓦瓦");

  Press(journey, ui + "InputFilenameButton");
  StepPicker(journey, "DebugStill/UICanvas/InputFilename/Window/Filename", -10000);
  journey.Shot("by-picture");
  // The back key closes the entry window and drops the number dialled in it, so the still stays.
  // The second one leaves the tool.
  journey.Back();
  journey.Run(3);
  EXPECT_EQ(Text(ui + "Name/Text"), "屋頂上的瓦瓦");
  journey.Back();
  WaitForMenu(journey);

  // A still that nobody has drawn yet, although the gallery is to show it.
  MayLack({"bg_ev_000000777"});
  auto undrawn = std::make_shared<MStoryStillConstData::One>();
  undrawn->id_ = undrawn->imageId_ = 777;
  undrawn->gallery_ = true;
  // The row is put in while the tool is closed, and the tool is then opened anew to list it.
  MasterData::Get()->mStoryStillConstData->Put(undrawn);
  Open(journey, "still test", ui + "Number");
  // One step back from the first still goes round to the last, the row just added. Loading is
  // asked for by hand, since the tool has been opened afresh.
  for (const char* button : {"Number/Minus", "LoadButton"}) Press(journey, ui + button);
  journey.WaitFor("the red verdict", [&] { return Text(ui + "Thumb/Message").starts_with(RED); });
  journey.Shot("undrawn");
  Close(journey, ui + "CloseButton");
}

TEST_F(Viewers, Films) {
  pilot::Journey journey("viewer-films", StartAsTester("done"));
  GoToMenu(journey);
  const std::string list = "DebugMovie/UICanvas/UI/Dialog/", entry = "DebugMovie/UICanvas/InputID/Window/";
  const std::string overlay = "DebugMovie/MovieCanvas/Overlay";
  Open(journey, "ムービー", list + "PlayButton");
  journey.Shot("list");
  // Noted before a film silences it, to check that the same music returns.
  const std::string music = Sound::Get()->GetPlayBgm();
  const Ref<VideoPlayer> player = scenes::FindAnywhere("DebugMovie")->GetBelow<VideoPlayer>();
  const auto play = [&] {
    journey.Tap(list + "PlayButton");
    // The label is read once, to name the film in a failure; what is waited for is the player
    // itself, which serves all the films.
    journey.WaitFor(Text(list + "FileNameText/Text"), [&] { return player->IsPlaying(); });
    journey.Wait(1.5);
  };

  play();
  EXPECT_EQ(Sound::Get()->GetPlayBgm(), "");
  Press(journey, "DebugMovie/MovieCanvas/PauseButton");
  Press(journey, overlay + "/Slider");
  // A tap on the slider lands in its middle and so seeks to half the film, give or take two
  // frames.
  EXPECT_NEAR(player->FrameNumber(), player->FrameCount() / 2, 2);
  journey.Shot("paused");
  journey.Back();
  journey.WaitForPart(list + "PlayButton");
  // Going back to the list must also let go of the film, not merely hide it.
  EXPECT_FALSE(player->IsPrepared() || IsShown(overlay));
  journey.WaitFor("the music", [&] { return Sound::Get()->GetPlayBgm() == music; });

  // The first film was played above, so one fewer is left: with three films the loop runs twice.
  // Nobody stops these; the list has to return by itself when each one ends.
  for (int left = NumberAfterSlash(list + "IDText/Text") - 1; left > 0; --left) {
    Press(journey, list + "Plus1Button");
    play();
    journey.WaitForPart(list + "PlayButton", 60);
  }

  Press(journey, list + "IDText/Button");
  Press(journey, entry + "OKButton");
  EXPECT_EQ(Text(entry + "NameText/Text"), "不存在此ID的影片");
  // The picker stood at 0, which matches no film; one step makes it 1.
  StepPicker(journey, entry + "NumberPicker", 1);
  Press(journey, entry + "OKButton");
  EXPECT_THAT(Text(list + "FileNameText/Text"), EndsWith("mv_ev_0000000001"));
  Press(journey, list + "FileNameText/Button");
  journey.Shot("by-file");
  Press(journey, "DebugMovie/UICanvas/InputFileName/Window/CancelButton");

  // A damaged file is reported and fetched anew.
  ASSERT_TRUE(Util::SaveTempFile("story_movie_0000000001.mp4", "no film"));
  // Tapped directly, because `play` would wait for a film that cannot start. Once the report is
  // dismissed the file is fetched again, and then `play` has to succeed.
  journey.Tap(list + "PlayButton");
  journey.Wait(0.5);
  journey.Tap(DIALOG_OK);
  journey.Wait(1);
  play();
  Press(journey, "DebugMovie/MovieCanvas/PauseButton");
  Press(journey, overlay + "/StopButton");
  Close(journey, list + "CloseButton");
}

TEST_F(Viewers, ConcertCutins) {
  pilot::Journey journey("viewer-cutins", StartAsTester("done"));
  GoToMenu(journey);
  const std::string menu = "DebugCutin/UICanvas/Window/Scroll/Content";
  Open(journey, "音樂會技能", menu);
  journey.Shot("menu");
  const Ref<Node> screen = scenes::FindAnywhere("DebugCutin");
  const auto panels = [&] { return screen->Need("UICanvas/Spine")->GetAllBelow<SkeletonGraphic>(); };
  // Counts only the frames that are fully opaque; one that is hidden or still fading does not
  // count.
  const auto frames = [&] {
    return std::ranges::count(screen->Need("MotionGrap")->GetAllBelow<SkeletonFigure>(), 1.0f,
                              [](const Ref<SkeletonFigure>& frame) { return frame->Alpha(); });
  };
  const auto show = [&](const std::string& text, double seconds) {
    // The menu is out of sight while something plays, and a tap on the screen calls it back.
    // `seconds` decides which moment of the display the caller then looks at.
    if (!IsShown(menu)) journey.Tap("DebugCutin/UICanvas/ScreenButton");
    journey.Wait(0.5);
    journey.Tap(RowWith(menu, text));
    journey.Wait(seconds);
  };

  for (const char* form : {"SSR", "SR左", "SR右", "R左", "R右", "SSR One"}) {
    show(Format("動態圖：{0}", form), 4);
    EXPECT_EQ(frames(), 2) << form;
    journey.Shot("card");
  }
  show("演奏會技能：丁亮", 1.2);
  // Starting a skill must clear the card's frames, so the two kinds of display never overlap.
  EXPECT_EQ(frames(), 0);
  EXPECT_EQ(panels().size(), 5u);
  show("演奏會技能：全員隨機", 1.2);
  journey.Shot("everybody");
  std::set<SkeletonDataPtr> faces;
  // Inserting fails for data already in the set, so this demands that no two panels show the same
  // character.
  for (const Ref<SkeletonGraphic>& panel : panels()) EXPECT_TRUE(faces.insert(panel->GetData()).second);
  EXPECT_GE(faces.size(), 4u) << "only one character has no cut-in";
  // Long enough for the card to run out. Neither number can be negative, so a sum of 0 means that
  // both kinds are gone.
  show("動態圖：SSR", 11);
  EXPECT_EQ(frames() + std::ssize(panels()), 0);
  show("結束", 0);
  WaitForMenu(journey);
}

constexpr char FIGURES[] = "DebugSpine/UICanvas/RectMask/";

TEST_F(Viewers, Figures) {
  pilot::Journey journey("viewer-figures", StartAsTester("done"));
  GoToMenu(journey);
  const std::string ui = FIGURES;
  Open(journey, "Spine Test", ui + "Spine");
  EXPECT_EQ(Text(ui + "Animation/Name"), "Spineアニメーション名");
  Press(journey, ui + "AutoLoadButton");
  const Ref<Node> layer = scenes::FindAnywhere("DebugSpine/Chara");
  // The label reads like "001/025" behind the red tag. Skipping the tag and "001/" leaves the
  // total, here 25.
  const int count = std::stoi(Text(ui + "Spine/Name").substr(std::strlen(RED) + std::strlen("001/")));
  for (int i = 0; i < count; ++i) {
    journey.WaitFor(Text(ui + "Spine/Name"), [&] {
      // The figure is looked up at each poll, because every step puts another in its place. It
      // counts as ready when fully faded in and its animation's name is red.
      const Ref<SkeletonFigure> figure = layer->GetBelow<SkeletonFigure>();
      return figure && figure->Alpha() == 1 && Text(ui + "Animation/Name").starts_with(RED);
    });
    if (i == count - 1) journey.Shot("listener");
    Press(journey, ui + "Spine/NextButton");
  }
  Press(journey, ui + "Animation/NextButton", 2);
  Press(journey, ui + "Face/NextButton");
  Press(journey, ui + "BackGround/PrevButton");
  journey.Wait(0.5);
  journey.Shot("on-white");
  Press(journey, ui + "PauseButton");
  EXPECT_EQ(layer->GetBelow<SkeletonFigure>()->TimeScale(), 0);
  Press(journey, ui + "PlayButton");
  EXPECT_EQ(layer->GetBelow<SkeletonFigure>()->TimeScale(), 1);

  // It follows a finger that began on the ground, and two fingers scale it.
  Press(journey, ui + "BackGroundButton");
  // Moving and scaling act on this holder, not on the figure below it, so it can be watched
  // throughout.
  const Ref<Node> holder = layer->Child(0);
  // A drag that begins on the buttons must not move the figure.
  journey.Drag(ui + "Face", {0, 200});
  EXPECT_EQ(holder->LocalPosition(), Vec3(0));
  journey.Drag("DebugSpine/UICanvas/Back", {-200, 0});
  // The drag is 200 pixels and the position is in world units, at 100 pixels to the unit.
  EXPECT_NEAR(holder->Position().x, -2, 0.1);
  pointer::FeedDown(0, {600, 400});
  pointer::FeedDown(1, {700, 400});
  journey.Run(2);
  // The fingers part from 100 to 200 pixels. That adds 0.20 to the scale and does not double it.
  pointer::FeedMove(1, {800, 400});
  journey.Run(2);
  pointer::FeedUp(0, {600, 400});
  pointer::FeedUp(1, {800, 400});
  journey.Run(2);
  EXPECT_EQ(Text(ui + "Scale/Text"), "x1.20");
  journey.Shot("on-stage");
  Press(journey, ui + "ResetButton");
  EXPECT_EQ(holder->LocalPosition(), Vec3(0));
  Close(journey, ui + "BackButton");
  // Touching with several fingers is a setting of the whole game, so the tool has to switch it off
  // again when it closes.
  EXPECT_FALSE(pointer::MultiTouch());
}

constexpr char SOUNDS[] = "DebugSound/UICanvas/SafeArea/";

TEST_F(Viewers, Sounds) {
  pilot::Journey journey("viewer-sounds", StartAsTester("done"));
  GoToMenu(journey);
  Sound& sound = *Sound::Get();
  // Music and volumes belong to the whole game. They are noted before the tool opens, to compare
  // them while it is used and after it has closed.
  const std::string music = sound.GetPlayBgm(), ui = SOUNDS, window = ui + "Window/";
  const float seVolume = sound.seVolume, voiceVolume = sound.voiceVolume;
  Open(journey, "聲音測試", window + "PlayButton");
  EXPECT_EQ(sound.GetPlayBgm(), "");
  const auto playAll = [&](bool isVoice) {
    const int count = NumberAfterSlash(window + "Count/MaxText");
    // Leaves only this lambda, not the test, when the list is empty.
    ASSERT_GT(count, 0);
    for (int i = 0; i < count; ++i) {
      // Stopped first, or the sound before it could still be playing and pass for this one.
      Press(journey, window + "StopButton");
      journey.Tap(window + "PlayButton");
      journey.WaitFor(Text(window + "NumberWindow/Text"),
                      [&] { return isVoice ? sound.IsPlayingVoice() : sound.IsPlayingSe(); });
      Press(journey, window + "PlusButton1");
    }
    // After as many steps as there are sounds, the counter has to show the last number.
    EXPECT_EQ(Text(window + "Count/CountText"), std::to_string(count));
  };

  playAll(true);
  Press(journey, ui + "EchoWindow/OnOffToggle");
  Press(journey, ui + "EchoWindow/DecayRatio/Minus10Button", 2);
  Press(journey, ui + "EchoWindow/DecayRatio/Plus1Button", 7);
  // Two big steps down reach 0, and seven small ones of 0.01 make 0.07. The other echo value has
  // not been touched.
  EXPECT_EQ(Text(ui + "EchoWindow/DecayRatio/Text"), "0.07");
  EXPECT_EQ(Text(ui + "EchoWindow/WetMix/Text"), "0.3");
  Press(journey, window + "VolumeSlider");
  journey.Shot("scenario");

  Press(journey, ui + "SystemVoiceButton");
  journey.Wait(1);
  Press(journey, window + "LoadButton");
  journey.Tap(DIALOG_OK);
  journey.Wait(3);
  playAll(true);
  journey.Shot("system");

  Press(journey, ui + "SystemSeButton");
  // The tap on the slider, halfway along, set the volume of the voices. It has to survive the
  // change of list and leave the effects' volume alone.
  EXPECT_EQ(sound.voiceVolume, 50);
  EXPECT_EQ(sound.seVolume, seVolume);
  playAll(false);
  journey.Shot("effects");
  Close(journey, ui + "BackButton");
  EXPECT_EQ(sound.voiceVolume, voiceVolume);
  // Closing undoes the echo set by hand: the filter holds the values of a default Echo again.
  EXPECT_EQ(sound.GetVoiceEchoFilter().front()->GetEcho(), Echo()) << "that of the stories";
  journey.WaitFor("the music", [&] { return sound.GetPlayBgm() == music; });
}

// The name is taken by value because the coroutine may go on after the caller's string is gone.
// The tool is removed only once its own routine has ended, which its back button brings about.
Step Drive(std::string name) {
  const Ref<SubScene> tool = Instantiate<SubScene>(LoadTemplate("Prefab/SubScene/" + name));
  co_await tool->Drive();
  SubScene::RemoveSubScene(tool);
}

// Before any table has been read.
TEST_F(Viewers, FromTheTitle) {
  pilot::Journey journey("viewer-title", StartAsTester("done"));
  MayLack({"00000777"});
  GoToTitle(journey);
  // The point of this test: if the tables were already read, the tools would not have to manage
  // without them.
  ASSERT_FALSE(MasterData::Get()->mChara);
  const auto open = [&](const std::string& tool, const std::string& part) {
    // Runs on the title's own scene, as there is no debug menu here to start the tool or to wait
    // for its end.
    SceneBase::m_CurrentScene->StartRoutine(Drive(tool));
    journey.WaitForPart(part);
    journey.Wait(5);
  };

  const std::string figures = FIGURES;
  open("DebugSpine", figures + "Spine");
  Press(journey, figures + "LoadButton");
  Press(journey, figures + "BackGroundButton");
  journey.Wait(1);
  EXPECT_THAT(Text(figures + "Animation/Name"), StartsWith(RED));
  journey.Shot("figure");
  Press(journey, figures + "BackButton");

  const std::string sounds = SOUNDS, window = sounds + "Window/";
  open("DebugSound", window + "PlayButton");
  EXPECT_EQ(Text(window + "NumberWindow/Text"), "00000267");
  // The only voice row made by hand: a known character, a type without a name and a voice whose
  // file may be lacking. The label thus shows the name followed by the words for an unknown one.
  MasterData::Get()->mSystemVoice->Put(
      std::make_shared<MSystemVoiceOne>(MSystemVoiceOne{.chara_id = 1, .type = 9, .voice_id = 777}));
  Press(journey, sounds + "SystemVoiceButton");
  journey.Wait(1);
  // A step of 1000 reaches the added row, whatever the number of voices before it.
  Press(journey, window + "PlusButton1000");
  EXPECT_EQ(Text(window + "Situation/Text"), "丁亮・名稱不明");
  Press(journey, window + "PlayButton");
  journey.WaitFor("the lost voice to turn red",
                  [&] { return Text(window + "Situation/Text").starts_with(RED); });
  journey.Shot("lost-voice");
  Press(journey, sounds + "SystemSeButton");
  EXPECT_GT(NumberAfterSlash(window + "Count/MaxText"), 73);
  Press(journey, sounds + "BackButton");

  // After both tools the title must still lead into the game as usual.
  journey.Tap(TITLE);
  AgreeUntilHome(journey);
}

}  // namespace
}  // namespace game
