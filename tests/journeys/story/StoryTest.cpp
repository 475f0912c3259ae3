// What readers can do in a story: answer, leave a part out, let it run, and read back.
#include "engine/audio/SoundOutput.h"
#include "engine/device/Files.h"
#include "game/assets/Sound.h"
#include "game/frame/Common.h"
#include "game/frame/SceneBase.h"
#include "game/frame/SubScene.h"
#include "game/master/MasterData.h"
#include "game/player/LocalSave.h"
#include "game/player/UserData.h"
#include "game/story/StoryMaterials.h"
#include "game/story/StorySubEvent.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/story/script/ConditionData.h"
#include "game/util/Kinds.h"
#include "tests/journeys/StoryReading.h"

namespace game {
namespace {

// Paths of nodes in the scene tree, as the journey's taps and waits take them. AUTO is also a
// stem: with "/On" added it names the mark that shows auto reading is on.
constexpr char AUTO[] = "Menu/AutoButton/button", SKIP[] = "Menu/SkipButton/button",
               LOG[] = "Menu/BackLogOpenButton/button";
constexpr char SKIP_YES[] = "SkipDialog/Window/OK", SKIP_CHOICES[] = "SkipDialog/Window/SelectCheckBox";
constexpr char REWARD[] =
    "StoryRewardDialog/UICanvas/Safe/SingleGet_Reward1/window_001/Btn_OK/button_036_normal";
constexpr char TALK[] = "SubEvent/FrontCanvas/safe_area/BottomMiddle/MessageWindow";

// The home scene's header, for a screen that a test puts there.
struct HomeScene : SceneBase {
  // Naming m_Common through HomeScene gives a derived class access to a protected member, and the
  // resulting member pointer then works on whatever scene is current. A scene must be there
  // already, since m_CurrentScene is followed unchecked. The pointer is borrowed; the scene goes
  // on owning its header.
  static Common* Header() { return ((*m_CurrentScene).*&HomeScene::m_Common).get(); }
};

// Plays stories as any screen does.
class Bookshelf : public SubScene {
 public:
  // The shelf has nothing of its own to play. The tests start Read as a routine instead.
  Step Drive() override { co_return; }
  // isReading spans the whole story, so a test can tell that the story has handed control back. It
  // stays true for as long as StoryStep has not finished.
  Step Read(int id) {
    isReading = true;
    co_await StoryStep(StoryType::MAIN, id);
    isReading = false;
  }
  bool isReading = false;
};
ENGINE_COMPONENT(Bookshelf);

// Begin starts a story on the shelf and leaves it running, the test then taps its way through, and
// ReturnHome waits for the reading to end. What was stored is checked on the sample world's side
// through Choices.
class StoryTest : public StoryReading {
 protected:
  // The order matters: the home scene has to be up before its "Main" node can hold the shelf and
  // before its header can be passed on.
  StoryTest() : journey(testing::UnitTest::GetInstance()->current_test_info()->name(), Start("done")) {
    GoHome(journey);
    shelf = scenes::FindAnywhere("Main")->Add<Bookshelf>();
    shelf->SetCommon(HomeScene::Header());
  }
  // Returns while the story is still running, as soon as its message window is there. By then the
  // home scene's footer has to be hidden.
  void Begin(int id) {
    shelf->StartRoutine(shelf->Read(id));
    journey.WaitForPart(TALK, 60);
    EXPECT_FALSE(IsShown("Common/Footer"));
  }
  void Skip(bool toNextQuestion = false) {
    journey.WaitForPart(SKIP);
    journey.Wait(1);
    journey.Tap(SKIP);
    journey.WaitForPart(SKIP_YES);
    journey.Wait(0.5);
    // The box is tapped only on request; otherwise the dialog is confirmed just as it opened.
    if (toNextQuestion) journey.Tap(SKIP_CHOICES);
    journey.Shot("skip");
    journey.Tap(SKIP_YES);
  }
  // Closes what the story has brought.
  void ReturnHome() {
    // Looks up to 20 times, half a unit of waiting apart, and taps away a reward each time one is
    // shown. m_Rewards adds up over all the readings of a test, so a second reading that brings
    // nothing leaves it unchanged.
    for (int i = 0; i < 20 && shelf->isReading; ++i) {
      journey.Wait(0.5);
      if (IsShown(REWARD)) journey.Tap(REWARD), ++m_Rewards;
    }
    ASSERT_FALSE(shelf->isReading);
    journey.Wait(0.5);
    EXPECT_TRUE(IsShown("Common/Footer"));
  }
  // The loudest sample of the quietest frame in the last second.
  static float Quietest(const std::vector<float>& heard) {
    // A thirtieth of a second, times two for the two channels. At a rate of 48000 that would be
    // 1600 * 2 = 3200 samples.
    constexpr std::size_t FRAME = SOUND_RATE / 30 * 2;
    float quietest = 1;
    // Steps back from the end over at most 30 whole frames and stops when less than one is left,
    // so the range cannot start before the data. A recording shorter than a frame gives 1, which
    // fails a check for silence instead of passing it.
    for (std::size_t end = heard.size(); end >= FRAME && end + 30 * FRAME > heard.size(); end -= FRAME) {
      const auto [low, high] = std::minmax_element(heard.data() + end - FRAME, heard.data() + end);
      // Sound swings to both sides of zero, so the peak is the larger of the two distances: -0.2
      // and 0.1 give 0.2.
      quietest = std::min(quietest, std::max(-*low, *high));
    }
    return quietest;
  }
  std::vector<sample::StoryChoice> Choices(int id) {
    // Reads the server's record, not the client's. It takes the first player, so one must exist,
    // and story 8000 is kept there under 1000008000.
    return m_World.WithWorld([&](sample::World& world) {
      return world.AllPlayers().All().begin()->second->stories.at(1'000'000'000 + id).choices;
    });
  }

  pilot::Journey journey;
  Ref<Bookshelf> shelf;
  // Starts from zero in each test, as the fixture is built anew.
  int m_Rewards = 0;
};

TEST_F(StoryTest, FindsAllThatTheirListsName) {
  const auto lists = MStoryMaterialData::CreateAll(
      files::Read("build/media/sample/assets/story_csv_material_all.csv").value_or(""));
  // Without this, an empty or unread list would pass, because the loop would have nothing to
  // check.
  ASSERT_GT(lists->GetAll().Count(), 100u);
  for (const auto& [line, material] : lists->GetAll()) {
    const std::string label = StoryMaterialLabel(*material);
    // A material with no label has no file to look for. For the others it matters only that there
    // is an answer, not how many bytes it gives.
    EXPECT_TRUE(label.empty() || assets::MissingBytes(label).has_value()) << label;
  }
}

TEST_F(StoryTest, GoesWhereTheReaderWants) {
  const std::string second = std::string(CHOICE) + "2/button";
  Begin(8000);
  Skip(true);
  journey.WaitForPart(second, 60);
  journey.Wait(1);
  journey.Shot("question");
  journey.Tap(second);
  // Waits for the exact line that the second answer leads to, which shows that the tap chose the
  // way and did not merely close the question.
  journey.WaitFor("the place that was chosen", [] {
    return std::ranges::any_of(scenes::FindAnywhere(TALK)->GetAllBelow<Label>(),
                               [](const Ref<Label>& label) { return label->Text() == "三百二十一階。"; });
  });
  // Recording starts before the detour and is taken before ReturnHome, so the reward's own sound
  // is not in it.
  sound::Record();
  journey.Tap(AUTO);
  ReadOn(journey, "the detour", 2, 20);
  EXPECT_LT(Quietest(sound::TakeRecording()), 0.003) << "its sounds have faded before the reward is heard";
  ReturnHome();
  // A reference to the live setting. It is cleared in memory and then loaded again, so it can be
  // true only if the tap on AUTO was saved.
  bool& isAuto = UserData::Get()->config.is_story_auto;
  isAuto = false;
  LocalSave::LoadConfig();
  EXPECT_TRUE(isAuto) << "after a restart too";
  const auto choices = Choices(8000);
  ASSERT_EQ(choices.size(), 1u);
  EXPECT_EQ(m_Rewards, 1) << "a cake";

  Begin(8000);  // once more: the answer that was taken is marked, and not told again
  // The setting has outlived the first reading, so auto is on without a tap. The tap that follows
  // turns it off.
  journey.WaitForPart(std::string(AUTO) + "/On");
  journey.Tap(AUTO);
  // The box is left alone this time, and the question still has to appear.
  Skip();
  journey.WaitForPart(second, 60);
  journey.Wait(1);
  journey.Shot("question-again");
  // Gives the text colour of one option. The inner sum comes first because it makes a std::string,
  // to which the stem can then be joined.
  const auto ink = [](const char* option) {
    const std::string text = "/button/Button/Normal/TextMessage/LineMask1/Text1";
    return scenes::FindAnywhere(CHOICE + (option + text))->Get<Label>()->GetColor();
  };
  EXPECT_FALSE(ink("1") == ink("2")) << "one has been taken before";
  journey.Tap(second);
  journey.Wait(2);
  Skip();
  ReturnHome();
  EXPECT_EQ(Choices(8000).size(), 1u);
  EXPECT_EQ(m_Rewards, 1) << "nothing is found twice";
}

TEST_F(StoryTest, RunsByItselfAndCanBeReadAgain) {
  Begin(0);
  journey.Tap(AUTO);
  // Nothing is tapped during this wait, so the lines that the log shows later were turned by auto
  // reading.
  journey.Wait(30);
  journey.Shot("auto");
  journey.WaitForPart(TALK);
  journey.WaitForPart(LOG);
  // Auto is turned off first, so that the story does not run on behind the log.
  journey.Tap(AUTO);
  journey.Wait(1);
  journey.Tap(LOG);
  // Asked right after the tap, while the opening sound can still be in the list; the waits come
  // later.
  EXPECT_NE(Sound::Get()->PlayingSoundList().find(Sound::Se::OPEN), std::string::npos);
  journey.WaitForPart("BackLogCanvas/Window/Content/List");
  journey.Wait(1);
  journey.Shot("log");
  EXPECT_GT(scenes::FindAnywhere("BackLogCanvas/Window/Content/List")->GetAllBelow<Label>().size(), 5u);
  journey.Tap("BackLogCanvas/Window/Content/CloseButton");
  journey.Wait(1);
  EXPECT_FALSE(IsShown("BackLogCanvas/Window/Content/List"));
  Skip();
  ReturnHome();
}

// As a concert does: everything is there before it begins, and it may go at any time.
TEST_F(StoryTest, ServesConcerts) {
  const Ref<StorySubEvent> host = SubScene::Create<StorySubEvent>();
  host->SetStory(StoryType::CONCERT, 1, SubEvent::Arguments{"0", "0", "0", "0", "0"}, {.isStopBgm = false});
  int performances = 0;
  host->SetConcertFunc({}, {}, [&] { ++performances; }, {}, {}, true);
  // Preparation and performance are two routines. This one only gets the story ready, and nothing
  // may be playing until Drive is started below.
  const Routine preparation = host->StartRoutine(host->BeforeConnect(true, false));
  journey.WaitFor("the script", [&] { return host->isBeforeConnected; });
  EXPECT_TRUE(host->conditionData_->isVoiceDownloaded_) << "or nobody is heard";
  EXPECT_FALSE(IsPlaying());
  Sound::Get()->PlayBgm("CON001", false);
  host->StartRoutine(host->Drive());
  journey.Wait(12);
  EXPECT_TRUE(IsPlaying());
  // The third callback has to have come exactly once by now.
  EXPECT_EQ(performances, 1);
  journey.Shot("concert");
  // The story is let go in the middle of its performance, then its screen is removed. After that
  // nothing of it may still play.
  host->Releasesubevent();
  SubScene::RemoveSubScene(host);
  journey.Wait(1);
  EXPECT_FALSE(IsPlaying());

  // The comment that no script was written for ends at once.
  const Ref<StorySubEvent> comment = SubScene::Create<StorySubEvent>();
  comment->SetStory(StoryType::CONCERT, 901, SubEvent::Arguments{}, {.isConnect = false});
  const Routine talk = comment->StartRoutine(comment->DriveConcertResultMessage());
  journey.WaitFor("the comment's end", [&] { return !talk.IsRunning(); });
  SubScene::RemoveSubScene(comment);
}

TEST_F(StoryTest, ThatNothingTellsIsNotRead) {
  MayLack({"\"lost\""});
  constexpr int STORY = 2000;
  const auto story = MasterData::Get()->mStorySubEventData->Get(StoryType::MAIN, STORY);
  // This changes the loaded master data itself, so it must happen before Read looks the story up.
  const_cast<MStorySubEventDataOne&>(*story).subEventName_ = "lost";  // no such block in its script
  shelf->StartRoutine(shelf->Read(STORY));
  journey.WaitForPart(DIALOG_OK, 60);
  journey.Wait(1);
  journey.Shot("lost");
  // Read is still held at its co_await while the dialog is open, so the flag has not been cleared.
  EXPECT_TRUE(shelf->isReading);
  journey.Tap(DIALOG_OK);
  // The Ref turns empty when the shelf goes away with its scene. That is why this test does not
  // end with ReturnHome, which would look at the shelf.
  journey.WaitFor("the way to the title", [this] { return !shelf; });
}

}  // namespace
}  // namespace game
