// The title's menu, and the lock that can come after the tap to start.
#include <gmock/gmock.h>

#include "engine/assets/Assets.h"
#include "engine/base/Digest.h"
#include "engine/base/Format.h"
#include "engine/device/Files.h"
#include "engine/device/Services.h"
#include "engine/ui/Label.h"
#include "engine/video/VideoPlayer.h"
#include "game/player/UserData.h"
#include "game/server/LinkChecks.h"
#include "game/server/LoginWay.h"
#include "sample/server/Protocols.h"
#include "tests/journeys/GameVisit.h"

namespace game {
namespace {

// Plays through the title's menu and the lock behind the tap to start, with screen and server
// checked side by side. A test prepares accounts in the sample world through ChangePlayer, starts
// a journey on a device, opens the menu and presses its buttons, then compares UserData, the saved
// account file and the server's players. World changes have to come before the screen that asks
// for them. Sign-in answers and the pretended free space are shared by the whole process, so the
// fixture resets them after each test.
constexpr int GOOGLE = static_cast<int>(LoginWay::Google);

class TitleMenuTest : public GameVisit {
 protected:
  ~TitleMenuTest() override {
    services::Answers() = {};
    files::PretendFreeBytes({});
  }

  // Needs the title to be ready. The pause after the button has appeared gives the menu time to
  // come to rest before the next tap.
  static void OpenMenu(pilot::Journey& journey) {
    journey.Tap("MenuButton");
    journey.WaitForPart("TitleMenu/Btn_OK");
    journey.Wait(0.6);
  }
  // For taps whose result shows within a moment. Where a tap starts something longer, the tests
  // use Tap and wait for a certain part instead.
  static void Press(pilot::Journey& journey, const std::string& part) {
    journey.Tap(part);
    journey.Wait(0.8);
  }
  // Starts from the open DataShift_dialog. An empty code or password leaves its field untouched,
  // which is how an incomplete form is sent. It does not wait for the outcome: the caller has to
  // expect either DataShift_Check or DataShift_Error.
  static void EnterCode(pilot::Journey& journey, const char* code, const char* password) {
    Press(journey, "DataShift_dialog/Btn_DataShift_1");
    if (*code) journey.Write("DataShift_Code/Code/InputField", code);
    if (*password) journey.Write("DataShift_Code/Password/InputField", password);
    journey.Shot("code");
    Press(journey, "DataShift_Code/Btn_OK");
  }
  // Looks for the window to be gone first and for the start button second, so that a title still
  // covered by the menu does not pass as the end.
  static void WaitForMenuToEnd(pilot::Journey& journey) {
    journey.WaitFor("the menu's end", [] { return !scenes::FindAnywhere("TitleMenuWindow"); }, 60);
    journey.WaitForPart("Safe/Start");
  }

  // The one player of a named start, before any device has a new one.
  template <class Change>
  void ChangePlayer(Change change) {
    // Takes the first entry of the players. The test of moving calls this again when new devices
    // have brought their own accounts, and counts on the first entry still being the same player.
    // With no players at all there is no entry to take, so a start must come before.
    m_World.WithWorld([&](sample::World& world) {
      sample::Player& player = *world.AllPlayers().All().begin()->second;
      change(player);
      // Hands the changed player back to the store, so that callers only have to set fields.
      world.AllPlayers().Save(player);
    });
  }
  std::size_t CountPlayers() {
    return m_World.WithWorld([](sample::World& world) { return world.AllPlayers().All().size(); });
  }

  static constexpr char QUESTION_OK[] = "SimpleDialog/UICanvas/UIO_Dialog/dialog_base/basewin/Btn_OK";
  static constexpr char QUESTION_NO[] = "SimpleDialog/UICanvas/UIO_Dialog/dialog_base/basewin/Btn_Cancel";
  // The notice with a single button comes at the end of a download or of clearing, so waiting for
  // it means waiting for the work to be over.
  static constexpr char NOTICE_OK[] = "NormalDialog/UICanvas/dialog/One_Btn/Btn_OK";
};

// --- Moving an account ---

TEST_F(TitleMenuTest, AnAccountMovesFromDeviceToDevice) {
  constexpr char CODE[] = "0123456789ab", PASSWORD[] = "lastbus", PHONE[] = "+886900000000";
  std::string id, uuid, oldKey;
  // The account exists on the server only. The journeys below use Start() without a name, so each
  // device begins with an account of its own.
  m_World.WithWorld([](sample::World& world) { world.Start("done"); });
  ChangePlayer([&](sample::Player& player) {
    id = player.show_id;
    uuid = player.uuid;
    player.name = "末班車";
    player.family_name = "溫";
    player.given_name = "小路";
    // Google and phone are stored as digests of a prefix and the identity, while PLAY_GAME holds
    // the identity itself. The sign-in below answers "someone" to every provider, so Google and
    // PLAY_GAME both lead to this one player.
    player.links = {{GOOGLE, ToHex(Sha256("6:someone"))},
                    {sample::AuthCenter::PHONE, ToHex(Sha256("103:" + std::string(PHONE)))},
                    {LinkChecks::PLAY_GAME, "someone"}};
  });
  services::SignOut("PlayGames");
  services::Answers().signIn = [](const std::string&) { return std::string("someone"); };

  const auto byCode = [&](pilot::Journey& journey) { EnterCode(journey, CODE, PASSWORD); };
  const auto byPhone = [&](pilot::Journey& journey) {
    Press(journey, "DataShift_dialog/Btn_Phone");
    for (const char* text : {PHONE, "1234"}) {
      journey.Write("PhoneNumberSignInInputWindow/UICanvas/dialog/InputField", text);
      Press(journey, "PhoneNumberSignInInputWindow/UICanvas/dialog/Two_Btn/Btn_OK");
    }
  };
  // Makes a step out of a button's name, so that ways with a single tap fit into the same table as
  // those with a form.
  const auto by = [](const char* button) {
    return [button](pilot::Journey& journey) { Press(journey, button); };
  };
  const std::pair<const char*, std::function<void(pilot::Journey&)>> ways[] = {
      {"code", byCode},
      {"phone", byPhone},
      {"google", by("DataShift_dialog/Btn_Google")},
      {"store", by("DataShift_dialog/Btn_DataShift_2_android")}};
  // Each way moves the same account to another fresh device. The ways differ only up to
  // DataShift_Check; from there on the expectations are the same.
  for (const auto& [name, move] : ways) {
    ChangePlayer([&](sample::Player& player) {
      // Read anew in each round, before the move. After the loop it holds the key that was valid
      // before the last move, which the device left behind still has.
      oldKey = player.key;
      // Set in every round, also for the ways without a code, because a move uses the code up.
      player.move_code = CODE;
      player.move_password = ToHex(HmacSha256(CODE, PASSWORD));
    });
    pilot::Journey journey(std::string("menu-move-") + name, Start());
    GoToTitle(journey);
    const std::string ownId = UserData::Get()->m_ShowID;
    // If the device already had the account, everything below would pass without a move.
    ASSERT_NE(ownId, id);
    OpenMenu(journey);
    Press(journey, "TitleMenu/Btn_DataShift");
    journey.Shot("ways");
    move(journey);
    journey.WaitForPart("DataShift_Check");
    journey.Wait(0.5);
    journey.Shot("whose");
    EXPECT_EQ(scenes::FindAnywhere("Heroine_Name/txt_Heroine_Name")->Get<Label>()->Text(), "溫 小路");
    EXPECT_FALSE(IsShown("DataShift_Check/Loss")) << "nobody has played here yet";
    // Until the player agrees nothing changes.
    Press(journey, "DataShift_Check/Btn_Cancel");
    EXPECT_EQ(UserData::Get()->m_ShowID, ownId);
    // The file is looked at too: a new account written before the answer would only show at the
    // next start.
    EXPECT_THAT(*Util::LoadPersistentFile(), testing::HasSubstr(ownId));
    // With a name the device's own player counts as someone who has played, and the second visit
    // to the question must warn of the loss.
    UserData::Get()->user_name = "早班車";
    // A file of the old player, planted to see whether the move clears it away.
    Util::SaveGameFile("my_page.dat", "hers");
    // The same way works a second time, so cancelling has not used up the code or the link.
    move(journey);
    journey.WaitForPart("DataShift_Check");
    journey.Wait(0.5);
    journey.Shot("loss");
    EXPECT_TRUE(IsShown("DataShift_Check/Loss"));
    Press(journey, "DataShift_Check/Btn_OK");
    journey.WaitForPart("DataShift_Complete");
    journey.Wait(0.5);
    journey.Shot("complete");
    journey.Tap("DataShift_Complete/Btn_OK");
    WaitForMenuToEnd(journey);
    journey.Wait(1);
    journey.Shot("arrived");
    EXPECT_EQ(UserData::Get()->m_ShowID, id);
    EXPECT_FALSE(Util::LoadGameFile("my_page.dat")) << "nothing of the other player is left";
    // The saved file must name the account that has moved here, or the next start would go back to
    // the other one.
    const JSON2Object account = JSON2Object::loadJSON2Object(*Util::LoadPersistentFile(), JSON2Style::SERVER);
    EXPECT_EQ(account.getString("uuid"), uuid);
    journey.Tap(TITLE);
    journey.WaitFor("the next scene", [] { return scenes::Current() == "MainLoad"; });
    ChangePlayer([](sample::Player& player) { EXPECT_EQ(player.move_code, "") << "good for one move"; });
  }

  // The device that the account has left says so at its next start, and begins with a new one.
  const std::size_t players = CountPlayers();
  // Writes the account with its outdated key into the device's file and only then starts the game,
  // which finds it there like any saved account.
  const auto start = [&] {
    JSON2Object account;
    account.putString("show_id", id);
    account.putString("uuid", uuid);
    account.putString("key", oldKey);
    ASSERT_TRUE(Util::SavePersistentFile(account.ToString(JSON2Style::SERVER)));
    Start()();
  };
  pilot::Journey journey("menu-left", start);
  journey.Tap("LogoCanvas/Button");
  journey.WaitForPart(DIALOG, 30);
  journey.Wait(0.5);
  journey.Shot("told");
  journey.Tap(DIALOG_OK);
  journey.WaitForPart("Safe/Start", 90);
  EXPECT_NE(UserData::Get()->m_ShowID, id);
  // Exactly one player more: the device has got a new account, and the one that moved was neither
  // taken back nor deleted.
  EXPECT_EQ(CountPlayers(), players + 1);
}

// The server has carried out the move, and no device knows the new key.
TEST_F(TitleMenuTest, AnAccountCanMoveAgainWhenTheAnswerGetsLost) {
  constexpr char CODE[] = "0123456789ab", PASSWORD[] = "lastbus";
  m_World.WithWorld([](sample::World& world) { world.Start("done"); });
  std::string id;
  ChangePlayer([&](sample::Player& player) {
    id = player.show_id;
    player.move_code = CODE;
    player.move_password = ToHex(HmacSha256(CODE, PASSWORD));
  });
  pilot::Journey journey("menu-move-lost", Start());
  // Goes the whole way from the title, because the dialog after the lost answer leaves the menu.
  // The second call enters the same code again.
  const auto move = [&] {
    GoToTitle(journey);
    OpenMenu(journey);
    Press(journey, "TitleMenu/Btn_DataShift");
    EnterCode(journey, CODE, PASSWORD);
    journey.Tap("DataShift_Check/Btn_OK");
  };
  // Three cut answers last for the first move() and its repeated calls. There is no Mend: the
  // second move() succeeds because the fault is used up by then.
  m_World.Fail(sample::Fault::CUT, Format("prot={0}", sample::Prot::Link_MigrationExecute), 3);
  move();
  journey.WaitForPart(DIALOG, 60);
  journey.Wait(0.5);
  journey.Tap(DIALOG_OK);
  move();
  journey.WaitForPart("DataShift_Complete");
  journey.Wait(0.5);
  journey.Tap("DataShift_Complete/Btn_OK");
  WaitForMenuToEnd(journey);
  EXPECT_EQ(UserData::Get()->m_ShowID, id);
}

// The server has let go of the other device by then.
TEST_F(TitleMenuTest, AnAccountIsKeptEvenWhenItsFileCannotBeWrittenAtOnce) {
  m_World.WithWorld([](sample::World& world) { world.Start("done"); });
  std::string id;
  ChangePlayer([&](sample::Player& player) {
    id = player.show_id;
    // No sign-in answer is set in this test, so the link has to match what the desktop service
    // gives for Google by itself.
    player.links[GOOGLE] = ToHex(Sha256("6:desktop-Google"));
  });
  pilot::Journey journey("menu-no-room", Start());
  GoToTitle(journey);
  OpenMenu(journey);
  Press(journey, "TitleMenu/Btn_DataShift");
  Press(journey, "DataShift_dialog/Btn_Google");
  const std::string inTheWay = files::PersistentFolder() + Util::USER_REGIST_FILE;
  // The order matters: as long as the account file exists, no folder of the same name can be made
  // in its place.
  Util::RemovePersistentFile();
  // Writing a file below that path turns the path into a folder, so saving the account there
  // fails.
  files::Write(inTheWay + "/folder", "x");
  journey.Tap("DataShift_Check/Btn_OK");
  journey.WaitForPart(DIALOG);
  journey.Wait(0.5);
  journey.Shot("no-room");
  // The move must not be called complete while the account is nowhere on the device.
  EXPECT_FALSE(IsShown("DataShift_Complete"));
  // The way is cleared before the dialog is answered, because its button makes the game try the
  // writing again.
  files::Remove(inTheWay);
  journey.Tap(DIALOG_OK);
  journey.WaitForPart("DataShift_Complete");
  journey.Wait(0.5);
  journey.Tap("DataShift_Complete/Btn_OK");
  WaitForMenuToEnd(journey);
  EXPECT_THAT(Util::LoadPersistentFile().value_or(""), testing::HasSubstr(id));
}

TEST_F(TitleMenuTest, AnAccountStaysWhenTheWayToAnotherFails) {
  pilot::Journey journey("menu-stay", Start("done"));
  GoToTitle(journey);
  const std::string uuid = UserData::Get()->m_UUID;
  const std::string file = *Util::LoadPersistentFile();
  OpenMenu(journey);
  Press(journey, "TitleMenu/Btn_DataShift");
  // The number at the end of the part's name tells the reasons apart: 1 for an incomplete form, 2
  // for a code that nobody has, 3 for a sign-in that did not come about, 4 for an identity without
  // an account.
  const auto read = [&](int line) {
    journey.WaitForPart("DataShift_Error/Info/txt_Info_" + std::to_string(line));
    journey.Wait(0.5);
    journey.Shot("failed");
    Press(journey, "DataShift_Error/Btn_OK");
  };
  // Taps without a pause of its own, since read() waits for the message however long the service
  // takes. Closing the message leads back to DataShift_dialog, where the next attempt starts.
  const auto fail = [&](const char* way, int line) {
    journey.Tap(std::string("DataShift_dialog/") + way);
    read(line);
  };
  EnterCode(journey, "", "lastbus");
  read(1);
  EnterCode(journey, "0123456789ab", "lastbus");  // nobody's
  read(2);
  fail("Btn_Google", 4);               // nobody is bound to it
  fail("Btn_DataShift_2_android", 4);  // nor to that
  services::Answers().signIn = [](const std::string&) { return std::string(); };
  fail("Btn_Line", 3);  // the player closes the service's window
  services::Answers() = {};
  // Both an answer with an error and one that is cut off have to end in the same message.
  for (const sample::Fault fault : {sample::Fault::ERROR, sample::Fault::CUT}) {
    m_World.Fail(fault, "api/WebApiAuth");
    fail("Btn_Google", 3);
  }
  Press(journey, "DataShift_dialog/Btn_DataShift_5_delete");
  journey.Wait(1);
  journey.Shot("deletion");
  Press(journey, "SimpleWebDialog/UICanvas/dialog_base/basewin/Btn_OK");
  journey.WaitForPart("DataShift_dialog/Btn_OK");
  journey.Wait(0.5);
  journey.Back();
  journey.WaitForPart("TitleMenu/Btn_OK");
  journey.Wait(0.5);
  journey.Back();
  WaitForMenuToEnd(journey);

  // Calls that get lost, and an answer that hands over nothing, lead back to the title.
  m_World.WithWorld([](sample::World& world) {
    // Only now is there an account behind the Google button. Made any earlier, it would spoil the
    // attempts above that expect nobody to be bound.
    sample::Player& other = world.CreatePlayer(pilot::Journey::START);
    other.links[GOOGLE] = ToHex(Sha256("6:desktop-Google"));
    // Without a uuid the server finds the player but has nothing to hand over.
    other.uuid.clear();
  });
  // The 0 stands for the round in which no call is lost and the empty uuid alone makes the move
  // fail.
  for (const int lost : {sample::Prot::Link_GetInfo, sample::Prot::Restore_UserInfo, 0}) {
    if (lost) m_World.Fail(sample::Fault::DROP, Format("prot={0}", lost), 3);
    OpenMenu(journey);
    Press(journey, "TitleMenu/Btn_DataShift");
    Press(journey, "DataShift_dialog/Btn_Google");
    // When Link_GetInfo is lost the question is never reached, so there is nothing to agree to.
    if (lost != sample::Prot::Link_GetInfo) journey.Tap("DataShift_Check/Btn_OK");
    journey.WaitForPart(DIALOG, 60);
    journey.Wait(0.5);
    journey.Shot("lost");
    journey.Tap(DIALOG_OK);
    GoToTitle(journey);
  }
  EXPECT_EQ(UserData::Get()->m_UUID, uuid);
  // The whole file is compared, so even a partly written account would be noticed.
  EXPECT_EQ(*Util::LoadPersistentFile(), file);
}

// --- Ending an account ---

class AccountDataTest : public TitleMenuTest {
 protected:
  // The entry is closed to players.
  static void OpenAccountData(pilot::Journey& journey) {
    OpenMenu(journey);
    const Ref<Node> entry = scenes::FindAnywhere("TitleMenu")->Need("Btn_AccountDelete");
    // Fails as soon as the entry is shown to players; then switching it on by hand is no longer
    // needed.
    EXPECT_FALSE(entry->Active());
    entry->SetActive(true);
    Press(journey, "TitleMenu/Btn_AccountDelete");
  }
};

TEST_F(AccountDataTest, IsDeletedOnceNothingRenewsAnyMore) {
  pilot::Journey journey("menu-delete", Start("done"));
  // One pass of two still renews, and that is enough to refuse the deletion.
  ChangePlayer([](sample::Player& player) { player.passes = {{1, false}, {2, true}}; });
  GoToTitle(journey);
  const std::string uuid = UserData::Get()->m_UUID;
  OpenAccountData(journey);
  journey.Shot("account");
  Press(journey, "AccountDelete_Dialog/Btn_Convention");
  journey.Shot("renews");
  // The refusal leads out of the menu and back to the title, so the test has to open it again
  // afterwards.
  journey.Tap(QUESTION_OK);
  WaitForMenuToEnd(journey);
  EXPECT_EQ(UserData::Get()->m_UUID, uuid);

  ChangePlayer([](sample::Player& player) { player.passes[2] = false; });
  OpenAccountData(journey);
  Press(journey, "AccountDelete_Dialog/Btn_Convention");
  journey.Shot("sure");
  Press(journey, QUESTION_NO);
  Press(journey, "AccountDelete_Dialog/Btn_Convention");
  Press(journey, QUESTION_OK);
  // With the box unticked this button explains itself and deletes nothing. The same button is
  // pressed again below, with the box ticked.
  Press(journey, "window_001/Btn_OK_1");  // before the box is ticked
  journey.Shot("why");
  Press(journey, QUESTION_OK);
  Press(journey, "CheckBox/txt_Check/Btn_Check");
  journey.Shot("really");
  // Checked right before the last button: up to here the account must have survived every
  // question.
  EXPECT_EQ(CountPlayers(), 1);
  Press(journey, "window_001/Btn_OK_1");
  journey.WaitForPart(DIALOG);
  journey.Wait(0.5);
  journey.Shot("gone");
  EXPECT_EQ(CountPlayers(), 0);
  // The file goes together with the account. If it stayed, the next start would sign in with a
  // player that the server no longer has.
  EXPECT_FALSE(Util::LoadPersistentFile());
  journey.Tap(QUESTION_OK);
  WaitForMenuToEnd(journey);
  // The title makes the new account on its own, a moment after the start button is back, so the
  // test waits for the uuid instead of reading it at once.
  journey.WaitFor("a new account", [&] { return !UserData::Get()->m_UUID.empty(); });
  EXPECT_NE(UserData::Get()->m_UUID, uuid);
  EXPECT_TRUE(Util::LoadPersistentFile());
  journey.Wait(0.5);
  journey.Tap(TITLE);
  // The terms are asked for again, as for anybody who starts for the first time.
  journey.WaitForPart("ConventionCheck_Dialog");
}

TEST_F(AccountDataTest, BeginsAnewWithTheSameAccount) {
  constexpr int WITHOUT_DELETION = 11600;
  // With this data version the server has deletion closed, and the dialog leaves only the way of
  // beginning anew.
  m_World.WithWorld([](sample::World& world) { world.switches.data_version = WITHOUT_DELETION; });
  pilot::Journey journey("menu-reset", Start("done"));
  GoToTitle(journey);
  const std::string uuid = UserData::Get()->m_UUID, file = *Util::LoadPersistentFile();
  OpenAccountData(journey);
  journey.Shot("account");
  Press(journey, "AccountDelete_Dialog/Btn_Convention");
  journey.Shot("closed");
  Press(journey, QUESTION_OK);
  Press(journey, "AccountDelete_Dialog/Btn_Right");
  journey.Shot("sure");
  Press(journey, QUESTION_OK);
  journey.Shot("really");
  // Declines at the second question, then goes through both again: one yes alone must not reset
  // anything.
  Press(journey, QUESTION_NO);
  Press(journey, "AccountDelete_Dialog/Btn_Right");
  Press(journey, QUESTION_OK);
  Press(journey, QUESTION_OK);
  journey.WaitForPart(DIALOG);
  journey.Wait(0.5);
  journey.Shot("ready");
  journey.Tap(QUESTION_OK);
  WaitForMenuToEnd(journey);
  journey.Wait(0.5);
  EXPECT_EQ(UserData::Get()->m_UUID, uuid);
  // Unlike deletion, the reset leaves the account file as it was, byte for byte.
  EXPECT_EQ(*Util::LoadPersistentFile(), file);
  // The server has ended the session with the old progress.
  journey.Tap(TITLE);
  journey.WaitForPart(DIALOG);
  journey.Wait(0.5);
  journey.Shot("session");
  journey.Tap(DIALOG_OK);
  journey.WaitForPart("Safe/Start", 60);
  journey.Wait(0.5);
  journey.Tap(TITLE);
  journey.WaitForPart("ConventionCheck_Dialog");
  // The player has begun anew without a second account appearing on the server.
  EXPECT_EQ(CountPlayers(), 1);
}

// --- Films and files ---

TEST_F(TitleMenuTest, TheOpeningFilmWaitsForThePlayerToReachIt) {
  // Counts the film as running once more than 30 frames have been shown, so that a player which
  // exists but stands still does not pass.
  const auto film = [] {
    const std::vector<Ref<VideoPlayer>> players = scenes::All<VideoPlayer>();
    return std::any_of(players.begin(), players.end(), [](const Ref<VideoPlayer>& player) {
      return player->GetNode()->Name() == "RawImage" && player->FrameNumber() > 30;
    });
  };
  {
    // The block ends this journey before the next one starts with another player.
    pilot::Journey journey("menu-film-early", Start("step-100"));
    GoToTitle(journey);
    OpenMenu(journey);
    journey.Shot("menu");
    Press(journey, "TitleMenu/Btn_Opening");
    journey.Shot("not-yet");
    Press(journey, "Opening_error/Btn_OK");
    EXPECT_TRUE(IsShown("TitleMenu/Btn_Opening"));
    journey.Back();
    WaitForMenuToEnd(journey);
  }
  pilot::Journey journey("menu-film", Start("step-310"));
  GoToTitle(journey);
  OpenMenu(journey);
  Press(journey, "TitleMenu/Btn_Opening");
  journey.Shot("asks");
  // Declining leads back to the menu, where the same button asks again.
  Press(journey, "Opening_DLoff/Btn_Cancel");
  Press(journey, "TitleMenu/Btn_Opening");
  journey.Tap("Opening_DLoff/Btn_OK");
  journey.WaitFor("the film", film, 60);
  journey.Shot("film");
  // A tap on the running film brings up a question, and agreeing to it ends the film.
  journey.Tap("MoviePlay/Canvas/RectMask/RawImage");
  journey.WaitForPart(DIALOG);
  journey.Wait(0.5);
  journey.Tap(QUESTION_OK);
  journey.Wait(2);
  journey.Shot("back");
  Press(journey, "TitleMenu/Btn_OK");
  WaitForMenuToEnd(journey);
}

TEST_F(TitleMenuTest, DownloadsComeAllAtOnceAndGoAgain) {
  pilot::Journey journey("menu-downloads", Start("done"));
  // A bundle the game does not know, so that the download has something left over to clear first.
  files::Write(assets::CacheFolder() + "of-an-older-build/1/data", "x");
  GoToTitle(journey);
  OpenMenu(journey);
  journey.Tap("TitleMenu/Btn_DownloadAll");
  journey.WaitForPart(DIALOG);
  journey.Wait(0.5);
  journey.Shot("older-build");
  journey.Tap(QUESTION_OK);
  journey.Wait(1);
  // The question about the size uses the same dialog as the one before. Btn_Cancel is waited for
  // so that the dialog just answered is not taken for the new one.
  journey.WaitForPart("SimpleDialog/UICanvas/UIO_Dialog/dialog_base/basewin/Btn_Cancel");
  journey.Wait(0.5);
  journey.Shot("size");
  // The test for an empty list must come first, as front() needs at least one element.
  EXPECT_TRUE(assets::CachedBundles().empty() || assets::CachedBundles().front() != "of-an-older-build");
  journey.Tap(QUESTION_OK);
  journey.Wait(1);
  journey.Shot("downloading");
  journey.WaitForPart(NOTICE_OK, 120);
  journey.Wait(0.5);
  journey.Shot("complete");
  // Asks for each label the next start would check, so a label forgotten by the download shows
  // here by its name.
  for (const std::string& label : UserData::Get()->DownloadLabels())
    EXPECT_EQ(assets::MissingBytes(label), 0) << "the next start would ask for " << label;
  EXPECT_THAT(assets::CachedBundles(), testing::Contains(testing::StartsWith("story_text_")));
  Press(journey, NOTICE_OK);
  journey.Tap("TitleMenu/Btn_DownloadAll");
  // No question about the size comes in between: with nothing missing, the notice follows
  // directly.
  journey.WaitForPart(NOTICE_OK, 60);
  journey.Wait(0.5);
  journey.Shot("nothing");
  Press(journey, NOTICE_OK);

  Press(journey, "TitleMenu/Btn_DataRepair");
  journey.Shot("clear");
  journey.Tap("DataRepair/Btn_OK");
  journey.WaitForPart(NOTICE_OK, 60);
  journey.Wait(0.5);
  journey.Shot("cleared");
  EXPECT_TRUE(assets::CachedBundles().empty());
  journey.Tap(NOTICE_OK);
  // After files were really cleared the title begins anew, so the menu has to be opened again.
  WaitForMenuToEnd(journey);
  OpenMenu(journey);
  Press(journey, "TitleMenu/Btn_DataRepair");
  journey.Tap("DataRepair/Btn_OK");
  journey.WaitForPart(NOTICE_OK);
  journey.Wait(0.5);
  journey.Shot("clean");
  // Nothing was cleared this time, and the menu stays open for the next press.
  Press(journey, NOTICE_OK);
  const std::string stays = assets::CacheFolder() + "a\\b";  // a name that is never deleted
  files::Write(stays + "/data", "x");
  Press(journey, "TitleMenu/Btn_DataRepair");
  journey.Tap("DataRepair/Btn_OK");
  // The notice also comes when something could not be deleted; only its text, checked below, tells
  // the difference.
  journey.WaitForPart(NOTICE_OK, 60);
  EXPECT_THAT(scenes::FindAnywhere("NormalDialog/UICanvas/dialog/txt_Info")->Get<Label>()->Text(),
              testing::StartsWith("有些資料整理不掉"));
  files::Remove(stays);
  journey.Tap(NOTICE_OK);
  WaitForMenuToEnd(journey);

  // What the game needs is fetched again.
  journey.Tap(TITLE);
  AgreeUntil(journey, "CommonCanvas/Rect/Common/Footer");
  EXPECT_FALSE(assets::CachedBundles().empty());
  journey.Shot("home");
}

TEST_F(TitleMenuTest, AFullDeviceOffersToClearWhatIsThere) {
  pilot::Journey journey("menu-full", Start("done"));
  // Marks the files as belonging to this build. Without the mark the title would first offer to
  // clear what an older build has left, and the full device would not be reached in this state.
  Util::SaveGameFile(Util::CURRENT_BUILD_MARK, "x");
  files::Write(assets::CacheFolder() + "old/1/data", "x");
  GoToTitle(journey);
  // Three visits: the offer is declined, then accepted with files there, then accepted with
  // nothing left to clear.
  for (const bool clears : {false, true, true}) {
    // Set before the tap, because the room is checked on the way from the title to the download.
    files::PretendFreeBytes(1000);
    journey.Tap(TITLE);
    AgreeUntil(journey, "CacheClear/Btn_OK");
    journey.Shot("full");
    // Read before the button is tapped, since clearing empties the list. It is true in the second
    // visit and false in the third, which gives the pictures different names.
    const bool hasFiles = !assets::CachedBundles().empty();
    journey.Tap(clears ? "CacheClear/Btn_OK" : "CacheClear/Btn_Cancel");
    if (clears) {
      journey.WaitForPart(NOTICE_OK, 60);
      journey.Wait(0.5);
      journey.Shot(hasFiles ? "cleared" : "clean");
      EXPECT_TRUE(assets::CachedBundles().empty());
      journey.Tap(NOTICE_OK);
    }
    // Gives the device its real room back, so that each visit sets up the shortage for itself.
    files::PretendFreeBytes({});
    journey.WaitForPart("Safe/Start", 60);
    journey.Wait(0.5);
  }
}

TEST_F(TitleMenuTest, TermsRightsAndQuestionsCanBeRead) {
  pilot::Journey journey("menu-pages", Start());
  GoToTitle(journey);
  OpenMenu(journey);
  // Tapped without a pause, so that the next press meets the menu while it is on its way out. It
  // must not close what has just been opened.
  journey.Tap("TitleMenu/Btn_Rule");
  Press(journey, "TitleMenu/Btn_OK");  // too late: the menu is leaving
  journey.Shot("rules");
  Press(journey, "Convention_and_Right_Dialog/Btn_Convention");
  journey.Wait(1);
  journey.Shot("terms");
  Press(journey, "SimpleWebDialog/UICanvas/dialog_base/basewin/Btn_OK");
  Press(journey, "Convention_and_Right_Dialog/Btn_Right");
  journey.Shot("rights");
  const std::vector<Ref<Node>> rows =
      scenes::FindAnywhere("rights_notation/ScrollV/ScrollV/Scroll/Content")->Children();
  // An assertion that ends the test, because rows[4] is read below and must exist.
  ASSERT_EQ(rows.size(), 5);
  // The dividing line belongs between the entries: the first row has none above it, the last one
  // does.
  EXPECT_FALSE(rows[0]->Need("line")->Active());
  EXPECT_TRUE(rows[4]->Need("line")->Active());
  Press(journey, "rights_notation/Btn_OK");
  journey.Back();
  journey.WaitForPart("TitleMenu/Btn_QuestionDesk");
  journey.Wait(0.6);
  Press(journey, "TitleMenu/Btn_QuestionDesk");
  journey.Wait(0.5);
  journey.Shot("desk");
  journey.Back();
  journey.WaitForPart("TitleMenu/Btn_OK");
  journey.Wait(0.6);
  journey.Back();
  WaitForMenuToEnd(journey);
}

// --- The lock ---

TEST_F(TitleMenuTest, SuspectedPlayersTypeANumber) {
  for (const int level : {2, 3}) {
    m_World.WithWorld([&](sample::World& world) { world.switches.suspicion = level; });
    pilot::Journey journey(Format("lock-{0}", level), Start("done"));
    GoToTitle(journey);
    // Leads from the title to the form and gives back the number shown there, which has to be
    // typed. Each visit reads it anew, since it need not be the same as before.
    const auto open = [&] {
      journey.Tap(TITLE);
      journey.WaitForPart("EntryFormDialog/window");
      journey.Wait(0.5);
      return scenes::FindAnywhere("EntryFormDialog/window/txt_Num")->Get<Label>()->Text();
    };
    // Expects a dialog after sending, whether the number was right, wrong or lost on the way. What
    // follows the dialog is for the caller to check.
    const auto answer = [&](const std::string& typed) {
      journey.Write("EntryForm/label_033_normal", typed);
      journey.Wait(0.2);
      journey.Shot("code");
      journey.Tap("EntryForm/Btn_Send");
      journey.WaitForPart(DIALOG);
      journey.Wait(0.5);
      journey.Shot("answer");
      journey.Tap(DIALOG_OK);
    };
    std::string code = open();
    // The number is right here, but the three calls that should report it get no answer, so the
    // lock stays and the title comes back.
    m_World.Fail(sample::Fault::DROP, Format("prot={0}", sample::Prot::Suspicious_SetSuspicionLevel), 3);
    answer(code);
    journey.WaitForPart("Safe/Start", 60);
    journey.Wait(0.5);

    code = open();
    journey.Write("EntryForm/label_033_normal", "wrong");
    Press(journey, "EntryForm/Btn_Send");
    EXPECT_FALSE(IsShown(DIALOG)) << "letters are no number";
    // Takes a number that is wrong for certain: "4321" if the code happens to be "1234", otherwise
    // "1234".
    answer(code == "1234" ? "4321" : "1234");
    journey.WaitForPart("Safe/Start");
    journey.Wait(0.5);
    // A wrong number has not lowered the level, so the next tap on the title meets the lock again.
    EXPECT_EQ(UserData::Get()->m_SuspicionLevel, level);
    // For a code of "1234" this types "12345"; the fifth digit is dropped and the number is
    // accepted.
    answer(open() + "5");  // only four digits count
    journey.WaitFor("the next scene", [] { return scenes::Current() != "Title"; });
  }
}

TEST_F(TitleMenuTest, SuspendedPlayersOnlyReachSupport) {
  m_World.WithWorld([](sample::World& world) { world.switches.suspicion = 4; });
  pilot::Journey journey("lock-4", Start("done"));
  GoToTitle(journey);
  journey.Tap(TITLE);
  journey.WaitForPart("SimpleVariableDialog/window");
  journey.Wait(0.5);
  journey.Shot("suspended");
  journey.Tap("Btn_Center/button_103_normal");
  // The button opens an address outside the game, and the recorded address is the sign that it was
  // reached.
  journey.WaitFor("the support form", [this] { return !m_Addresses.empty(); });
  journey.Back();
  journey.Wait(1);
  // Neither the visit to support nor the way back opens a road past the dialog.
  EXPECT_TRUE(IsShown("SimpleVariableDialog/window"));
}

}  // namespace
}  // namespace game
