// The options and the help, as a player reaches them from the menu.
#include <cmath>

#include "engine/audio/SoundOutput.h"
#include "engine/net/Http.h"
#include "engine/scene/Frame.h"
#include "game/assets/Sound.h"
#include "game/master/StrTable.h"
#include "game/ui/UIOCommonButton.h"
#include "tests/journeys/Controls.h"
#include "tests/journeys/GameVisit.h"

namespace game {
namespace {

class OptionsTest : public GameVisit {
 protected:
  static constexpr char HUB[] = "MenuTop/UICanvas/SafeArea/Window/menutop/";
  static constexpr char NOTICE_OK[] = "NormalDialog/UICanvas/dialog/One_Btn/Btn_OK";
  static constexpr char DIALOG_NO[] = "SimpleDialog/UICanvas/UIO_Dialog/dialog_base/basewin/Btn_Cancel";

  // The half second before the tap lets a part that has just appeared settle, and the 0.8 after it
  // let the screen answer, so calls can follow one another directly. place is a fraction of the
  // part's size, so the default 0.5 is its middle.
  static void Press(pilot::Journey& journey, const std::string& part, Vec2 place = Vec2(0.5f)) {
    journey.WaitForPart(part, 120);
    journey.Wait(0.5);
    journey.Tap(part, place);
    journey.Wait(0.8);
  }
  static void Open(pilot::Journey& journey, const char* button) {
    Press(journey, "BottomMiddle/MenuButton");
    Press(journey, HUB + std::string(button));
    journey.Wait(0.5);
  }
  // On("Sound", "tab_1/Btn_Quest") gives Option_Sound/window_011/tab_1/Btn_Quest; the pages differ
  // in their first name and share the window below it.
  static std::string On(const std::string& page, const std::string& part) {
    return "Option_" + page + "/window_011/" + part;
  }
  // The choice in force is the button that is disabled, so the flag doubles as the mark of
  // selection. The part has to be in the scene already.
  static bool IsChosen(const std::string& choice) {
    return scenes::FindAnywhere(choice)->GetBelow<UIOCommonButton>()->m_IsDisable;
  }
  // Of the next seconds, which may begin with a tap.
  static float Loudest(pilot::Journey& journey, double seconds, const std::string& tapped = "",
                       float place = 0) {
    // Recording begins before the tap, so that the first moment of the sample is caught as well.
    sound::Record();
    if (!tapped.empty()) journey.Tap(tapped, {place, 0.5f});
    journey.Wait(seconds);
    float loudest = 0;
    // The peak, not the average: one short sound in a long stretch still counts. An empty
    // recording gives 0 and so passes for silence.
    for (const float sample : sound::TakeRecording()) loudest = std::max(loudest, std::abs(sample));
    return loudest;
  }
  static void GoHomeFromTitle(pilot::Journey& journey) {
    journey.WaitForPart("Safe/Start", 60);
    Press(journey, TITLE);
    AgreeUntilHome(journey);
  }
  // With nothing in memory of what the device has stored.
  static void StartAgain(pilot::Journey& journey) {
    // Wiped before the title loads, so that values other than the defaults found later must have
    // been read from storage.
    UserData::Get()->config = {};
    scenes::Load("Title");
    journey.Wait(1);
    // The logo is not sure to be up at this moment, so it is skipped just when it shows.
    if (IsShown("LogoCanvas/Button")) journey.Tap("LogoCanvas/Button");
    journey.WaitForPart("Safe/Start", 60);
    journey.Wait(0.5);
  }
};

TEST_F(OptionsTest, VolumesAreHeardAtOnceAndAfterANewStart) {
  pilot::Journey journey("options-volume", Start("done"));
  GoHome(journey);
  Open(journey, "Btn_Option");
  Press(journey, On("System", "tab_1/Btn_Sound"));
  const float SILENCE = 0.0001f;
  EXPECT_GT(Loudest(journey, 2), 0.01f);
  // One hundredth from the left end still lies on the gauge, and has to be stored as exactly 0,
  // which the check after the new start asks for.
  journey.Tap(On("Sound", "BGM/gauge_BGM"), {0.01f, 0.5f});
  journey.Wait(0.5);
  EXPECT_LT(Loudest(journey, 2), SILENCE);

  // With the music off, what is heard is the sample of each slider.
  for (const std::string row : {"SE", "voice"}) {
    // The wait of 4 seconds lets the sample of the tap before die away, or it would be measured
    // along with the new one.
    const auto sampleAt = [&](float place) {
      journey.Wait(4);
      return Loudest(journey, 0.5, On("Sound", row + "/gauge_" + row), place);
    };
    // The loud one is measured first on purpose: the slider then stays at half, which is the 50
    // expected after the new start.
    const float loud = sampleAt(0.99f), soft = sampleAt(0.5f);
    EXPECT_GT(soft, SILENCE) << row;
    // Dividing cancels out how loud the sample itself is. Places 0.99 and 0.5 should give about
    // 0.505, well within the tolerance.
    EXPECT_NEAR(soft / loud, 0.5f, 0.1f) << row;
  }
  journey.Shot("sound");
  // This tap starts one more sample, and leaving the page right after it has to cut the voice off.
  // It also leaves the voice slider at half.
  journey.Tap(On("Sound", "voice/gauge_voice"));
  journey.Tap(On("Sound", "tab_1/Btn_Quest"));
  journey.Run(2);
  EXPECT_FALSE(Sound::Get()->IsPlayingVoice());

  Press(journey, "BottomMiddle/HomeButton");
  journey.WaitForPart(HOME);
  // Without this Sound would still hold the chosen volumes, and the checks below would pass even
  // if nothing were loaded.
  Sound::Get()->SetVolumeBgm(100);  // as loud as a new program
  Sound::Get()->SetVolumeSe(100);
  Sound::Get()->SetVolumeVoice(100);
  StartAgain(journey);
  EXPECT_EQ(UserData::Get()->config.bgm_volume, 0);
  EXPECT_NEAR(UserData::Get()->config.voice_volume, 50, 1);
  EXPECT_NEAR(Sound::Get()->seVolume, 50, 1);
  EXPECT_NEAR(Sound::Get()->voiceVolume, 50, 1);
  // The music gets time to begin; silence measured too early would prove nothing.
  journey.Wait(5);
  EXPECT_LT(Loudest(journey, 2), SILENCE);
}

TEST_F(OptionsTest, ChoicesGoToTheDeviceAndSwitchesToTheServer) {
  struct Page {
    const char *name, *next;
    std::vector<const char*> choices;
  };
  // The next buttons form a ring: System, Quest, notification and back to System, where the
  // question about deleting is tried afterwards.
  const Page pages[] = {
      {"System",
       "Btn_Quest",
       {"textspeed/tab_3/Btn_FastSpeed", "video_quality/tab_4/Btn_NormalQuality",
        "blooming/tab_4/Btn_NotReflect"}},
      {"Quest",
       "Btn_Notification",
       {"cut_in/tab_2/Btn_cutinOnetime", "auto_speed/tab_3/Btn_Disinherit", "concert/tab_4/Btn_concertOff",
        "HMS/tab_5/Btn_HMSOn"}},
      {"notification",
       "Btn_System",
       {"LPNotification/tab/Btn_Off", "PracticeNotification/tab/Btn_Off", "NightNotification/tab/Btn_On"}}};
  pilot::Journey journey("options-choices", Start("done"));
  GoHome(journey);
  Open(journey, "Btn_Option");
  for (const Page& page : pages) {
    for (const char* choice : page.choices) {
      // A choice already in force would let the later checks pass without any tap having worked.
      EXPECT_FALSE(IsChosen(On(page.name, choice))) << choice;
      Press(journey, On(page.name, choice));
    }
    journey.Shot(page.name);
    Press(journey, On(page.name, std::string("tab_1/") + page.next));
  }

  // Deleting at every start has to be confirmed.
  const std::string deletes = On("System", "localclear/tab_4/Btn_Clear");
  Press(journey, deletes);
  journey.Shot("delete");
  // Backing out of the question counts as a no, so the choice must not be taken.
  journey.Back();
  journey.Wait(1);
  EXPECT_FALSE(IsChosen(deletes));
  Press(journey, deletes);
  Press(journey, DIALOG_OK);
  // Turning it off asks as well, and a no to that leaves deleting switched on.
  Press(journey, On("System", "localclear/tab_4/Btn_Disclear"));
  Press(journey, DIALOG_NO);
  EXPECT_TRUE(IsChosen(deletes));
  // The tap on Btn_FastSpeed has not reached config yet: 1 is the old value, and 2 is expected
  // after the new start.
  EXPECT_EQ(UserData::Get()->config.text_speed, 1);  // until the screen closes
  // Changed behind the open screen. What is saved on closing has to carry it along, not put an
  // older copy of the whole config in its place; battle_auto is checked again below.
  UserData::Get()->config.battle_auto = true;        // not the pages' business
  journey.Back();
  journey.Wait(2);
  WithPlayer([](sample::Player& me) {
    // No tap above touches notify_draws, so its true shows that the other switches are sent
    // without disturbing it.
    EXPECT_EQ(std::tuple(me.notify_lp, me.notify_draws, me.notify_practice, me.notify_at_night),
              std::tuple(false, true, false, true));
  });

  StartAgain(journey);
  const records::Config& config = UserData::Get()->config;
  EXPECT_EQ(std::tuple(config.text_speed, config.video_quality, config.cutin), std::tuple(2, 0, 2));
  // Btn_concertOff sets concert_skip to true, the opposite of the word on the button.
  EXPECT_TRUE(config.cache_clear && config.concert_skip && config.enable_harmony_make && config.battle_auto);
  EXPECT_FALSE(config.image_bloom || config.auto_speed_inheriting);
  GoHomeFromTitle(journey);
  Open(journey, "Btn_Option");
  // The second lap takes the same ring. Choices that had to be unchosen on the first must now be
  // drawn as chosen.
  for (const Page& page : pages) {
    for (const char* choice : page.choices) EXPECT_TRUE(IsChosen(On(page.name, choice))) << choice;
    Press(journey, On(page.name, std::string("tab_1/") + page.next));
  }
}

TEST_F(OptionsTest, TheGameClosedAtAQuestionKeepsAllButItsAnswer) {
  pilot::Journey journey("options-closed", Start("done"));
  GoHome(journey);
  Open(journey, "Btn_Option");
  Press(journey, On("System", "textspeed/tab_3/Btn_FastSpeed"));
  Press(journey, On("System", "localclear/tab_4/Btn_Clear"));
  EXPECT_TRUE(IsShown(DIALOG));
  // The program ends with the question still open and no Back to close the screen, so quitting
  // itself has to store the choices made so far. ForgetQuit lets the same process go on to a new
  // start.
  frame::Quit();
  frame::ForgetQuit();
  StartAgain(journey);
  EXPECT_EQ(UserData::Get()->config.text_speed, 2);
  EXPECT_FALSE(UserData::Get()->config.cache_clear);
}

TEST_F(OptionsTest, EverythingIsDownloadedAndClearedAgain) {
  const std::string download = On("System", "batch/Btn_DlStart"),
                    clear = On("System", "cacheclear/Btn_ClearStart");
  pilot::Journey journey("options-downloads", Start("done"));
  GoHome(journey);
  Open(journey, "Btn_Option");
  const std::size_t before = assets::CachedBundles().size();

  // Asked once, also when the page is left in the same frame.
  scenes::FindAnywhere(download)->GetBelow<UIOCommonButton>()->OnClick();
  // Both clicks go straight to the buttons with no wait between them; two calls of Press would lie
  // more than a second apart.
  scenes::FindAnywhere(On("System", "tab_1/Btn_Sound"))->GetBelow<UIOCommonButton>()->OnClick();
  Press(journey, DIALOG_NO);
  Press(journey, On("Sound", "tab_1/Btn_System"));
  EXPECT_FALSE(IsShown(DIALOG));

  Press(journey, download);
  Press(journey, DIALOG_OK);
  // The question and the message at the end share this path. The wait inside Press keeps the
  // question's own button from being found here.
  journey.WaitForPart(DIALOG_OK, 120);
  journey.Wait(0.6);
  journey.Shot("complete");
  Press(journey, DIALOG_OK);
  EXPECT_GT(assets::CachedBundles().size(), before);
  GoHomeFromTitle(journey);
  Open(journey, "Btn_Option");
  Press(journey, download);
  // With everything there already, a notice with a single button comes in place of the question.
  Press(journey, NOTICE_OK);

  Press(journey, clear);
  journey.Shot("clear");
  journey.Back();
  journey.Wait(1);
  EXPECT_GT(assets::CachedBundles().size(), before);
  // The literal means one folder named a\b with a file in it. It survives the clearing, so it must
  // be the one entry left and the message has to admit it.
  files::Write(assets::CacheFolder() + "a\\b/data", "x");  // a name that is never deleted
  Press(journey, clear);

  // A tap that nobody would ask about any more is none, and soon nothing can be tapped.
  http::HoldBack("prot=22201", 4);
  // A bare Tap, because the checks that follow need the first moments after the question is
  // answered, which Press would sleep through.
  journey.Tap("DataRepair/Btn_OK");
  const std::string deletes = On("System", "localclear/tab_4/Btn_Clear");
  // Gives a point where a finger would really reach the button, or nothing while something covers
  // it. It is asked anew each time, since the cover comes and goes.
  const auto place = [&] { return ReachablePlace(*scenes::FindAnywhere(deletes)); };
  journey.WaitFor("the page", [&] { return place().has_value(); });
  journey.TapAt(*place());
  EXPECT_FALSE(IsChosen(deletes));
  journey.Wait(0.6);
  // The answer held back for 4 keeps the game saving long enough for the cover to be seen.
  EXPECT_FALSE(place());
  journey.Shot("saving");
  journey.WaitForPart(NOTICE_OK, 60);
  journey.Wait(0.6);
  journey.Shot("cleared");
  EXPECT_EQ(assets::CachedBundles(), std::vector<std::string>{"a\\b"});
  EXPECT_TRUE(scenes::FindAnywhere("NormalDialog/UICanvas/dialog/txt_Info")
                  ->Get<Label>()
                  ->Text()
                  .starts_with("有些資料整理不掉"));
  Press(journey, NOTICE_OK);
  GoHomeFromTitle(journey);

  // What a broken connection brings does not pass for everything.
  Open(journey, "Btn_Option");
  Press(journey, download);
  // Serves for the question and for the error after it, since both come in the same dialog. The
  // long limit leaves time for the download between them.
  const auto says = [&] {
    return journey.WaitForPart(DIALOG, 400)->Need<Label>("basewin/thissentence")->Text();
  };
  EXPECT_NE(says().find(" MB的追加資料"), std::string::npos) << says();
  // Set after the question has been read, so that the fault meets the bundles fetched on
  // confirming.
  m_World.Fail(sample::Fault::CUT, ".bundle", 1'000'000);
  Press(journey, DIALOG_OK);
  // The table writes a line break as |, while the label holds real ones.
  EXPECT_EQ(says(), ReplaceAll(STR_TABLE::CONNECT_ERROR_TIMEOUT(), "|", "\n"));
}

TEST_F(OptionsTest, HelpUnfoldsAnswersAndOpensTheGuide) {
  const std::string questions = "HelpWindow/UICanvas/Help/Left/ScrollV/ScrollV/Scroll/Content";
  const std::string topics = "HelpWindow/UICanvas/Help/Right/ScrollV/ScrollV/Scroll/Content";
  pilot::Journey journey("help", Start("done"));
  GoHome(journey);
  Open(journey, "Btn_Help");
  const std::string row = RowWith(questions, "LP是什麼？");
  Press(journey, row);
  EXPECT_TRUE(IsShown(row + "/Open/HelpDetail"));
  journey.Shot("answer");
  // An unfolded row has its header below Open, so it is closed by another part than the one that
  // opened it.
  Press(journey, row + "/Open/Header");
  EXPECT_FALSE(IsShown(row + "/Open"));

  Press(journey, RowWith(topics, "瓦瓦的牌子"));
  journey.Shot("guide");
  // Looked up after the topic was tapped, because the topic on the right decides which questions
  // stand on the left.
  const std::string practice = RowWith(questions, "自主練習");
  // This question opens the paged guide and does not unfold, which is why its Open part must still
  // be hidden after the guide is skipped.
  Press(journey, practice);
  EXPECT_EQ(journey.WaitForPart("HowToPlay2/UICanvas/SafeArea/Window/Title/PageText")->Get<Label>()->Text(),
            "1/3");
  journey.Shot("pages");
  Press(journey, "HowToPlay2/UICanvas/SafeArea/Window/SkipButton");
  EXPECT_FALSE(IsShown(practice + "/Open"));

  // Of the two versions of the pass only one is explained.
  journey.Drag("Help/Right/ScrollV/ScrollV/Scroll", {0, 200});
  Press(journey, RowWith(topics, "里拉定期票"));
  // Labels are counted by their text, so a second version of the pass would make it 2.
  EXPECT_EQ(std::ranges::count_if(scenes::FindAnywhere(questions)->GetAllBelow<Label>(),
                                  [](const auto& label) { return label->Text() == "定期票有哪些好處？"; }),
            1);
  journey.Shot("pass");
  Press(journey, "Help/Right/Btn_Rule");
  journey.WaitForPart("SimpleWebDialog");
  journey.Shot("terms");
  journey.Back();
  journey.Wait(1);
  Press(journey, "BottomMiddle/HomeButton");
  journey.WaitForPart(HOME);
}

}  // namespace
}  // namespace game
