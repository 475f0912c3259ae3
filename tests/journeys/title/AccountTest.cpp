// Accounts are tied to sign-ins and move from one device to the next, against the sample world's server.
#include <gtest/gtest.h>

#include "engine/device/Services.h"
#include "engine/pilot/Journey.h"
#include "engine/scene/Scenes.h"
#include "game/Precompiled.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/SceneBase.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/Account.h"
#include "game/player/UserData.h"
#include "game/publisher/WebConfig.h"
#include "game/server/ClientKey.h"
#include "game/title/DataShiftWindow.h"
#include "game/title/PhoneConnect.h"
#include "game/title/TitleMenuWindow.h"
#include "game/ui/UIHelper.h"
#include "sample/server/Server.h"

namespace game {
namespace {

using Code = DBConnect::ResultCode;

// A bare scene with a camera and a canvas, in which the tests open account windows without the
// rest of the title. The using lines let the tests create and release screens from outside the
// scene.
class Counter : public SceneBase {
 public:
  using SceneBase::CreateSubScene;
  using SceneBase::ReleaseSubScene;
  void OnStart() override { StartRoutine(Root::Get()->FadeIn()); }
  // As in the home scene; the title has none.
  void ShowHeader(bool isShown) {
    m_CommonCamera = Need<Camera>("CommonCamera");
    // Passing false destroys the header, so a screen that uses it has to have ended first.
    // CloseLinks keeps to that order.
    m_Common = isShown ? std::make_unique<Common>(Need("CommonCanvas")) : nullptr;
  }
};
ENGINE_COMPONENT(Counter);

// The fixture joins a sample server, a journey that plays the game, and a Counter scene where
// windows are opened. BeginAnew makes a fresh player, Open starts a screen as a routine, and the
// tests then tap through it and compare the client's state with the server's.
class AccountTest : public testing::Test {
 protected:
  AccountTest()
      : journey(std::string("account-") + testing::UnitTest::GetInstance()->current_test_info()->name(),
                [] { scenes::Load("Root"); }) {
    // The template has to be known before Detour asks for the scene.
    ProvideTemplate("Scene/Counter", R"(
        <node name="Counter" layer="UI">
          <Counter/>
          <camera name="CommonCamera" depth="10" layers="UI"/><canvas name="CommonCanvas" camera="CommonCamera"/>
          <camera name="Camera" layers="UI" clear="#0F1B3D" main="true"/>
          <canvas name="Canvas" camera="Camera"><image size="1334 750" picture="art/scene/title-ground"/></canvas>
        </node>)");
    // From here on, whatever scene the game orders, Counter is loaded.
    Root::Get()->StartRoutine(Detour());
    MasterData::Get()->LoadResourceCsv();
    UIHelper::LoadEnebleCharArray();
    // The game's calls and the sign-in calls both go to the sample server, which is why the same
    // address is set again as AuthCenterUrl below.
    ConstData::SetServer(world.Address());
    ConstData::ServerVersion = 12600;
    auto site = std::make_shared<publisher::SiteContent>();
    site->WebConfig.AuthCenterUrl = world.Address();
    publisher::WebConfigSetting::Instance()->SetRuntimeConfig(site);
    // Loading takes some frames, so the scene is looked for until it exists. The other helpers
    // start their routines on it and need it set.
    journey.WaitFor("the counter", [this] {
      const auto counters = scenes::All<Counter>();
      if (!counters.empty()) counter = counters.front();
      return bool(counter);
    });
    journey.Wait(0.5);
  }
  ~AccountTest() override {
    // The services' answers and the web settings are global and outlive the fixture. They are put
    // back so that one test's sign-in answer or tester setting does not reach the next.
    services::Answers() = {};
    publisher::WebConfigSetting::Instance()->SetRuntimeConfig(std::make_shared<publisher::SiteContent>());
  }

  static Step Detour() {
    // Looks once a frame and does not end by itself. It also catches the way back to the title
    // after a lost call, which is how that test comes to a new Counter.
    for (;; co_await EndOfFrame()) {
      if (scenes::IsOrdered()) scenes::Load("Counter");
    }
  }

  // Plays on until the step is over, so the caller can read the reply or the result code straight
  // afterwards.
  void Run(Step step) {
    const Routine routine = counter->StartRoutine(std::move(step));
    journey.WaitFor("the call's end", [&] { return !routine.IsRunning(); });
  }

  // A new device, or one that a player comes back to.
  void BeginAnew() {
    const ClientKey key;
    DBConnect* connect = DBConnect::Get();
    // Only the public half of the key is sent. The common key is worked out from the server's
    // public key in the reply, and the account is then saved, so that LoadAccount can find it
    // later. Each call replaces the player in UserData; copy what is still needed of the old one
    // first.
    Run(connect->CreateUser(key.STR_PUB_KEY));
    const JSON2Object& reply = connect->m_ResponseJson;
    UserData::Get()->SetRegist(reply.getString("uuid"), key.CreateCommonKey(reply.getString("pub")),
                               reply.getString("showID"));
    ASSERT_TRUE(SaveAccount());
  }
  // Signs in with the given pair and not with what UserData holds, so a test can play the old
  // device and the new one in turn.
  int SignIn(std::string uuid, std::string key) {
    Run(DBConnect::Get()->Login(std::move(uuid), std::move(key)));
    return DBConnect::Get()->m_ResultCode;
  }

  // The Refs are taken by value because a coroutine copies its parameters into its own frame. They
  // stay valid after Open has returned. The screen is released only when its own Drive is done.
  static Step Drive(Ref<Counter> counter, Ref<SubScene> screen) {
    co_await screen->Drive();
    counter->ReleaseSubScene(screen);
  }
  template <class T>
  Routine Open() {
    // The new screen is also kept in opened, for tests that call its methods directly.
    return counter->StartRoutine(Drive(counter, opened = counter->CreateSubScene<T>()));
  }
  // The header is put up before the window opens, as this window belongs to the home scene.
  // TitleMenuWindow is opened without one.
  Routine OpenLinks() {
    counter->ShowHeader(true);
    const Routine routine = Open<DataShiftWindow>();
    journey.Wait(1);
    return routine;
  }
  void CloseLinks(const Routine& routine) {
    journey.Back();
    // The header may go only when the window's routine has ended.
    WaitForEnd(routine);
    counter->ShowHeader(false);
  }
  void WaitForEnd(const Routine& routine) {
    journey.WaitFor("the screen's end", [&] { return !routine.IsRunning(); });
  }

  // A part that does not exist counts as not shown. Unlike Read, this does not wait.
  static bool IsShown(const std::string& part) {
    const Ref<Node> node = scenes::FindAnywhere(part);
    return node && node->ActiveInTree();
  }
  // Waits for the label first, so it can be called right after a tap.
  std::string Read(const std::string& label) { return journey.WaitForPart(label)->Need<Label>("")->Text(); }
  void Agree() {  // to a dialog with two buttons
    journey.Tap("NormalDialog/UICanvas/dialog/Two_Btn/Btn_OK");
    journey.Wait(0.6);
  }
  void Close() {
    journey.Tap("NormalDialog/UICanvas/dialog/One_Btn/Btn_OK");
    journey.Wait(0.6);
  }
  // One window asks first for the number and then for the code. The number arrives as
  // +886900000000. A wrong code, 4321, leaves the window open for another try, and 1234 is the one
  // that is accepted. What follows differs, so the caller handles it.
  void SignInByPhone(const char* shot) {
    const std::string window = "PhoneNumberSignInInputWindow/UICanvas/dialog/";
    journey.Write(window + "InputField", "+886-900 000x000");  // what is no digit is not taken
    journey.Shot(std::string(shot) + "-number");
    journey.Tap(window + "Two_Btn/Btn_OK");
    journey.Wait(1);
    journey.Write(window + "InputField", "4321");
    journey.Tap(window + "Two_Btn/Btn_OK");
    journey.Wait(1);
    journey.Shot(std::string(shot) + "-wrong");
    journey.Write(window + "InputField", "1234");
    journey.Tap(window + "Two_Btn/Btn_OK");
    journey.Wait(1);
  }

  // Declared before the journey, so it is built first and destroyed last: the game has a server
  // for as long as it plays.
  sample::Server world;
  pilot::Journey journey;
  Ref<Counter> counter;
  // The screen that was opened last.
  Ref<SubScene> opened;
};

TEST_F(AccountTest, MovesByPhoneByOutsideAccountAndByCode) {
  BeginAnew();
  // A copy, because each BeginAnew below overwrites the one in UserData.
  const std::string uuid = UserData::Get()->m_UUID;
  // The names are set on the server. After a move they have to appear as family name, space, given
  // name, so that the player can tell whose account it is.
  world.WithWorld([&](sample::World& all) {
    sample::Player* player = all.AllPlayers().FindBy(&sample::Player::uuid, uuid);
    player->name = "末班車";
    player->family_name = "溫";
    player->given_name = "小路";
  });

  const Routine links = OpenLinks();
  journey.Shot("links");
  journey.Tap("SocialAccount/Google/Btn_link");
  journey.Wait(0.6);
  Agree();
  Agree();
  Close();
  // The list is scrolled to reach the row for the phone, and back again further down for the code.
  journey.Drag("SocialAccount/Google", {0, 260});
  journey.Tap("SocialAccount/PhoneNumber/Btn_link");
  journey.Wait(0.6);
  Agree();
  SignInByPhone("bind");
  Close();
  journey.Shot("bound");
  journey.Drag("SocialAccount/Google", {0, -300});
  journey.Tap("Composer/Btn_Input");
  journey.Wait(0.6);
  const auto choose = [this](const char* first, const char* second) {
    journey.Write("Pass_Setting/Password_1/InputField", first);
    journey.Write("Pass_Setting/Password_2/InputField", second);
    journey.Shot("password");
    journey.Tap("Pass_Setting/Btn_OK");
    journey.Wait(1);
  };
  const std::string notice = "NormalDialog/UICanvas/dialog/txt_Info";
  // Both entries agree, so it is the three letters themselves that are refused.
  choose("bus", "bus");
  EXPECT_EQ(Read(notice), STR_TABLE::DATASHFIT_CONTENT_PASSWORD00());
  Close();
  choose("bus", "lastbusattheharbour");  // cut to a length that is allowed
  EXPECT_EQ(Read(notice), STR_TABLE::DATASHFIT_CONTENT_PASSWORD01());
  journey.Shot("unlike");
  Close();
  choose("lastbus", "lastbus");
  journey.Shot("code");
  // The code has to be read before this page is closed, since the first of the moves below needs
  // it.
  const std::string code = Read("Pass_complete/Code/txt_Code");
  EXPECT_EQ(Read("Pass_complete/Password/txt_Password"), "lastbus");
  journey.Tap("Pass_complete/Btn_OK");
  journey.Wait(0.6);
  CloseLinks(links);

  // A wrong password comes first. It leads back to the list of ways, and the same code must still
  // work afterwards.
  const auto byCode = [&] {
    journey.Tap("DataShift_dialog/Btn_DataShift_1");
    journey.Wait(0.6);
    journey.Write("DataShift_Code/Code/InputField", code);
    journey.Write("DataShift_Code/Password/InputField", "wrong");
    journey.Tap("DataShift_Code/Btn_OK");
    journey.Wait(1);
    journey.Shot("wrong-code");
    journey.Tap("DataShift_Error/Btn_OK");
    journey.Wait(1);
    journey.Tap("DataShift_dialog/Btn_DataShift_1");
    journey.Wait(0.6);
    journey.Write("DataShift_Code/Code/InputField", code);
    journey.Write("DataShift_Code/Password/InputField", "lastbus");
    journey.Tap("DataShift_Code/Btn_OK");
  };
  const auto byPhone = [&] {
    journey.Tap("DataShift_dialog/Btn_Phone");
    journey.Wait(0.6);
    SignInByPhone("move");
  };
  const auto byGoogle = [&] { journey.Tap("DataShift_dialog/Btn_Google"); };

  // Each round starts as a new player and moves to the first account by another way. The account
  // gets a new key each time, so oldKey is the key from registration in the first round and the
  // key of the previous move in the later ones. It is read before BeginAnew replaces it.
  for (const std::function<void()>& move : {std::function<void()>(byCode), {byPhone}, {byGoogle}}) {
    const std::string oldKey = UserData::Get()->m_CommonKey;
    BeginAnew();
    ASSERT_NE(UserData::Get()->m_UUID, uuid);
    const Routine menu = Open<TitleMenuWindow>();
    journey.Wait(0.6);
    journey.Shot("menu");
    journey.Tap("TitleMenu/Btn_DataShift");
    journey.Wait(1);
    journey.Shot("ways");
    move();
    journey.Wait(1);
    EXPECT_EQ(Read("DataShift_Check/Heroine_Name/txt_Heroine_Name"), "溫 小路");
    journey.Shot("whose");
    // Until the player confirms, this device still holds the new account.
    EXPECT_NE(UserData::Get()->m_UUID, uuid);
    journey.Tap("DataShift_Check/Btn_OK");
    journey.Wait(1);
    journey.Tap("DataShift_Complete/Btn_OK");
    WaitForEnd(menu);

    // Memory is emptied and filled again from what was saved, which shows that the move would
    // outlast a restart.
    UserData::Get()->InitAccount();
    ASSERT_TRUE(LoadAccount());
    EXPECT_EQ(UserData::Get()->m_UUID, uuid);
    const std::string key = UserData::Get()->m_CommonKey;
    EXPECT_EQ(SignIn(uuid, key), Code::OK);
    // The old device is told once, then it has no account any more.
    EXPECT_EQ(SignIn(uuid, oldKey), Code::UserIsOldData);
    EXPECT_EQ(SignIn(uuid, oldKey), Code::UserIsNotFound);
    // The old device's two tries must not have harmed the new key.
    EXPECT_EQ(SignIn(uuid, key), Code::OK);
  }

  BeginAnew();
  const Routine others = OpenLinks();
  journey.Tap("SocialAccount/Google/Btn_link");
  journey.Wait(0.6);
  Agree();
  // The outside account still belongs to the first player, so a new player is refused after a
  // single agreement, where the first link asked for two.
  EXPECT_EQ(Read(notice), STR_TABLE::DATASHFIT_CONTENT_ACCOUNTALREADYBIND);
  Close();
  EXPECT_FALSE(IsShown("NormalDialog")) << "nothing more is asked";
  CloseLinks(others);
}

TEST_F(AccountTest, ACodeSentAShortTimeAgoStillSignsIn) {
  BeginAnew();
  OpenLinks();
  journey.Drag("SocialAccount/Google", {0, 260});
  const std::string window = "PhoneNumberSignInInputWindow/UICanvas/dialog/";
  // Waits before writing, as the window may still be opening or changing from the number to the
  // code.
  const auto enter = [&](const char* text) {
    journey.Wait(1);
    journey.Write(window + "InputField", text);
    journey.Tap(window + "Two_Btn/Btn_OK");
  };
  const auto begin = [&](const char* number) {
    journey.Tap("SocialAccount/PhoneNumber/Btn_link");
    journey.Wait(0.6);
    Agree();
    enter(number);
  };
  // Closes the dialog as well, which leaves the list of links ready for the next begin.
  const auto expectFailure = [&](const std::string& text) {
    journey.WaitForPart("NormalDialog/UICanvas/dialog/One_Btn/Btn_OK");
    EXPECT_EQ(Read("NormalDialog/UICanvas/dialog/txt_Info"), text);
    journey.Wait(0.6);
    Close();
  };

  begin("0900000000");
  expectFailure("錯誤的電話號碼，請以國際碼格式輸入");
  // A number without a country code is turned down on the device, and no call is made.
  EXPECT_EQ(world.RequestCount("api/AuthPhoneNumber"), 0);
  // Set before begin, because entering the number already makes this call. The faults for the code
  // are set after begin instead. Each fault is spent on one call, so the next begin gets through.
  world.Fail(sample::Fault::ERROR, "api/AuthPhoneNumber");
  begin("+886900000000");
  expectFailure("HTTP異常");
  begin("+886900000000");
  world.Fail(sample::Fault::CUT, "api/AuthSMSVerifyCode");
  enter("4321");
  expectFailure("HTTP異常");
  begin("+886900000000");
  world.Fail(sample::Fault::EMPTY, "api/AuthSMSVerifyCode");  // a yes without a token is none
  enter("4321");
  expectFailure("中控登入失敗");

  // The notice shows this time as minutes and seconds without padding: 125 is 2 * 60 + 5, so
  // "2:5".
  world.WithWorld([](sample::World& all) { all.auth.sms_cooldown = 125; });
  begin("+886900000000");
  journey.Wait(1);
  EXPECT_EQ(Read(window + "txt_Info"), "簡訊驗證碼發送後2:5秒內有效，若過期需重新申請。");
  journey.Shot("cooldown");
  enter("4321");
  journey.Wait(1);
  // A wrong code only changes the text of the window. The next code can be entered without asking
  // for a new one.
  EXPECT_EQ(Read(window + "txt_Info"), "簡訊驗證碼錯誤\n請重新輸入簡訊驗證碼");
  enter("1234");
  journey.WaitForPart("NormalDialog/UICanvas/dialog/One_Btn/Btn_OK");
  journey.Wait(0.6);
  Close();
  // The picture of the link button is gone once the number is bound.
  EXPECT_FALSE(IsShown("SocialAccount/PhoneNumber/Btn_link/button_076_normal"));
}

TEST_F(AccountTest, TheGameServiceOfThePhoneMovesFromAnotherAccount) {
  BeginAnew();
  const auto link = [this] {
    journey.Tap("SocialAccount/GameCenter_GooglePlay/Btn_link");
    journey.Wait(1);
  };
  const auto expectNotice = [this](const std::string& text) {
    journey.WaitForPart("NormalDialog/UICanvas/dialog/One_Btn/Btn_OK");
    EXPECT_EQ(Read("NormalDialog/UICanvas/dialog/txt_Info"), text);
    journey.Wait(0.6);
    Close();
  };
  // This picture belongs to the button that undoes the link, so it shows whether the account is
  // bound.
  const std::string bound = "SocialAccount/GameCenter_GooglePlay/Btn_linkCancel/button_077_normal";
  // Each visit opens the window anew, so what it shows at first comes from the state of the player
  // signed in at that time. The cast gives the tests the window's own methods.
  const auto visit = [this](auto what) {
    const Routine links = OpenLinks();
    what(Ref<DataShiftWindow>(dynamic_cast<DataShiftWindow*>(opened.Get())));
    CloseLinks(links);
  };

  visit([&](const Ref<DataShiftWindow>& window) {
    // An empty answer means that the sign-in did not work. The default answers are put back before
    // the second try, which has to succeed.
    services::Answers().signIn = [](const std::string&) { return std::string(); };
    link();
    expectNotice(STR_TABLE::DATASHFIT_CONTENT_AUTHENTICATE());
    services::Answers() = {};
    link();
    expectNotice(STR_TABLE::DATASHFIT_CONTENT_LINKDONE());
    EXPECT_TRUE(IsShown(bound));
    // Neither of the others is on this phone.
    for (const auto& other : {&DataShiftWindow::GameCenterLink, &DataShiftWindow::SignInWithAppleIFLink}) {
      // Started directly through member pointers. Each has to end in the notice for an unknown
      // service.
      window->StartRoutine((window.Get()->*other)());
      expectNotice(STR_TABLE::DATASHFIT_CONTENT_UNKNOWN());
    }
  });

  // Copied before the new player takes its place. The window has to name this ID as the present
  // owner of the link.
  const std::string first = UserData::Get()->m_ShowID;
  BeginAnew();
  visit([&](const Ref<DataShiftWindow>& window) {
    EXPECT_FALSE(IsShown(bound));
    link();
    EXPECT_EQ(Read("DataShift_Already/Player_Id/txt_Player_Id"), first);
    journey.Shot("taken");
    journey.Tap("DataShift_Already/Btn_Cancel");
    journey.Wait(1);
    // Refusing leaves the new player unbound. Only the second try, confirmed with OK, takes the
    // link over from the first.
    EXPECT_FALSE(IsShown(bound));
    link();
    journey.Tap("DataShift_Already/Btn_OK");
    expectNotice(STR_TABLE::DATASHFIT_CONTENT_LINKDONE());
    EXPECT_TRUE(IsShown(bound));

    // On an account that is already bound, the same step offers to undo the link and asks before
    // it does so.
    window->StartRoutine(window->StepLinkStore());
    journey.Wait(1);
    Agree();
    expectNotice(STR_TABLE::DATASHFIT_CONTENT_UNLINKSUCCEEDEDDLG());
    EXPECT_FALSE(IsShown(bound));
  });
}

TEST_F(AccountTest, ALostCallLeavesTheBindingsForTheTitle) {
  BeginAnew();
  const auto nothing = [] {};
  const auto bind = [this] {
    journey.Tap("SocialAccount/Google/Btn_link");
    journey.Wait(0.6);
    Agree();
  };
  const auto bindAndAgree = [&] {
    bind();
    Agree();
  };
  const auto choose = [this] {
    journey.Tap("Composer/Btn_Input");
    journey.Wait(0.6);
    for (const char* field : {"Password_1/InputField", "Password_2/InputField"})
      journey.Write(field, "lastbus");
    journey.Tap("Pass_Setting/Btn_OK");
  };
  const auto linkStore = [this] { journey.Tap("SocialAccount/GameCenter_GooglePlay/Btn_link"); };
  // Each call is paired with the taps that lead to it. The first needs none, because the window
  // asks for the links as it opens.
  const std::pair<int, std::function<void()>> cases[] = {
      {DBConnect::Prot::Link_GetLinkedStatus.m_Prot, nothing},
      {DBConnect::Prot::Link_GetInfo.m_Prot, bind},
      {DBConnect::Prot::Link_SetBindInfo.m_Prot, bindAndAgree},
      {DBConnect::Prot::Link_MigrationGenerateCode.m_Prot, choose},
      {DBConnect::Prot::Link_GetInfoPlayGame.m_Prot, linkStore}};
  for (const auto& [protocol, act] : cases) {
    SCOPED_TRACE(protocol);
    // Set before the window is opened, or the first case would miss its call. The fault applies
    // only to requests that carry this protocol number.
    world.Fail(sample::Fault::DROP, Format("prot={0}", protocol), 3);
    // Held to see the old scene go: the Ref turns empty when its Counter is destroyed, so the wait
    // below cannot mistake the old scene for the new one.
    const Ref<Counter> before = counter;
    OpenLinks();
    act();
    journey.WaitForPart("SimpleDialog/UICanvas/UIO_Dialog/dialog_base/basewin/Btn_OK");
    journey.Wait(0.6);
    journey.Tap("SimpleDialog/UICanvas/UIO_Dialog/dialog_base/basewin/Btn_OK");
    journey.WaitFor("the next scene", [&] { return !before && !scenes::All<Counter>().empty(); });
    // The old Ref is empty now. Without this the next round would open its window on a scene that
    // is gone.
    counter = scenes::All<Counter>().front();
    Root::Get()->TitleFadeActive(false);
    journey.Wait(0.5);
  }
  // Asked of the server: in none of the rounds has a binding been stored, not even where the
  // player had agreed.
  EXPECT_TRUE(world.WithWorld([](sample::World& all) {
    return all.AllPlayers().FindBy(&sample::Player::uuid, UserData::Get()->m_UUID)->links.empty();
  }));
}

TEST_F(AccountTest, TestersLetGoOfBindings) {
  auto site = std::make_shared<publisher::SiteContent>();
  site->WebConfig.AuthCenterUrl = world.Address();
  // This setting brings up the DebugUnbind button, so it has to be in place before the window
  // opens.
  site->WebConfig.UseReporter = true;
  publisher::WebConfigSetting::Instance()->SetRuntimeConfig(site);
  BeginAnew();
  const std::string uuid = UserData::Get()->m_UUID;
  world.WithWorld([&](sample::World& all) {
    // Put straight into the server's record, which saves signing in twice. The testers' button
    // then asks about each binding in turn: 6 is kept with Cancel and 31 is given up.
    all.AllPlayers().FindBy(&sample::Player::uuid, uuid)->links = {{6, "a"}, {31, "b"}};
  });
  OpenLinks();
  journey.Shot("testers");
  journey.Tap("DebugUnbind");
  journey.Wait(1);
  journey.Tap("NormalDialog/UICanvas/dialog/Two_Btn/Btn_Cancel");  // Google stays
  journey.Wait(1.2);
  Agree();
  journey.Wait(0.6);
  Close();
  const auto links = world.WithWorld(
      [&](sample::World& all) { return all.AllPlayers().FindBy(&sample::Player::uuid, uuid)->links; });
  EXPECT_EQ(links.size(), 1u);
  EXPECT_TRUE(links.contains(6));
}

TEST(PhoneConnect, TakesNumbersWithTheCodeOfTheirCountry) {
  // The country code has to be one of those taken, as +886, +86 and +852 are here and +1 is not.
  // Five digits after +86 are enough and three are too few. A space or a second plus spoils the
  // number.
  const std::pair<const char*, bool> numbers[] = {
      {"+886900000000", true}, {"+8612345", true},  {"+85212345", true},
      {"0900000000", false},   {"+86123", false},   {"+12025550100", false},
      {"+886 9000", false},    {"+8869+00", false}, {"", false}};
  for (const auto& [number, isSound] : numbers)
    EXPECT_EQ(PhoneConnect::CheckInternationalCode(number), isSound) << number;
}

TEST_F(AccountTest, ThePanelTriesEveryWay) {
  Instantiate(LoadTemplate("Scene/AuthUILogin"));
  journey.Wait(0.5);
  journey.Tap("Window/TestAccount");  // without a name
  for (const char* way : {"Window/Facebook", "Window/Apple", "Window/InstantPlay"}) journey.Tap(way);
  journey.Wait(0.5);
  // An empty name and these three ways must not reach the server at all.
  EXPECT_EQ(world.RequestCount("api/WebApiAuth"), 0);
  journey.Tap("Window/Google");
  journey.Wait(0.5);
  journey.Write("Window/Account", "驗票員");
  journey.Shot("panel");
  journey.Tap("Window/TestAccount");
  journey.Wait(0.5);
  // One call from Google and one from the test account, now that it has a name.
  EXPECT_EQ(world.RequestCount("api/WebApiAuth"), 2);
}

}  // namespace
}  // namespace game
