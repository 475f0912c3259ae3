/*
 * Starts a server on a local port and talks to it over HTTP, to check its replies, the files it
 * keeps and the ways it can be made to fail. Three calls and one start are registered for these
 * tests before any of them runs. The fixture gives each test an empty home folder, a virtual clock
 * and a fresh server; a test posts a request, waits for the transfer and reads the JSON in its
 * body. Restart replaces the server but leaves the folder, so whatever survives it must have been
 * saved. The clock and the device's home are shared by the whole process, so SetUp sets them anew
 * each time.
 */
#include "sample/server/Server.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <httplib.h>

#include <filesystem>
#include <fstream>

#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/device/Files.h"
#include "engine/net/Http.h"
#include "sample/server/Protocols.h"
#include "tests/engine/net/Await.h"

namespace sample {
namespace {

using namespace engine;
using engine::assets::AssetStatus;

// Calls that no feature uses.
constexpr int SIGN_IN = 990001, COUNT = 990002, FAIL = 990003;

// The constants exist for their initialisers, which enter the calls before main runs. The chain
// stops at the first AnswerCall that returns false. Signing in is open to anybody because the
// caller has no session yet.
const bool CALLS_ENTERED = AnswerCall(
                               SIGN_IN,
                               [](Call& call) {
                                 Players& players = call.world.AllPlayers();
                                 // The same name leads to the same player, also after a restart,
                                 // which lets a test find her again.
                                 Player* player = players.FindBy(&Player::name, call.Text("name"));
                                 if (!player) player = &players.Create();
                                 player->name = call.Text("name");
                                 call.reply["sid"] = call.world.OpenSession(*player);
                               },
                               Access::ANYBODY) &&
                           AnswerCall(COUNT,
                                      [](Call& call) {
                                        // Adds before it checks, on purpose for the tests: a
                                        // refused call has already changed the player, so the
                                        // count stays right only if the server takes that change
                                        // back.
                                        call.reply["count"] = call.Me().home_music += call.Number("add");
                                        Require(call.Number("add") >= 0, INVALID_INPUT, "it only counts up");
                                      }) &&
                           AnswerCall(FAIL, [](Call& call) {
                             // A value no test reaches by counting, so it would stand out if the
                             // change of a failed call were kept.
                             call.Me().home_music = 1000;
                             throw std::runtime_error("a fault in a call");
                           });
const bool START_OFFERED = OfferStart("counted", [](World&, Player& player) {
  player.name = "乘客甲";
  player.home_music = 40;
});

class ServerTest : public testing::Test {
 protected:
  void SetUp() override {
    m_Home = (std::filesystem::temp_directory_path() / ("server-" + std::to_string(getpid()))).string();
    files::SetHome(m_Home + "/device");
    clock::UseVirtual(1'700'000'000);
    Restart("");
  }
  void TearDown() override {
    // The folder goes last, after the server that keeps its players in it.
    worker::Stop();
    m_Server = nullptr;
    std::filesystem::remove_all(m_Home);
  }

  void Restart(const std::string& start) {
    // The old server has to be gone before the next one opens the same folder; a direct assignment
    // would build the new one first.
    m_Server = nullptr;
    m_Server = std::make_unique<Server>(ServerOptions{.players = m_Home + "/players",
                                                      .start = start,
                                                      .assets = {m_Home + "/made", m_Home + "/tables"},
                                                      .labels = m_Home + "/labels.txt",
                                                      .web = m_Home + "/web"});
    // A fatal failure leaves only this function. From SetUp it also skips the test, but a test
    // that calls Restart itself would carry on.
    ASSERT_TRUE(m_Server->IsRunning());
  }
  void Write(const std::string& name, const std::string& text) { files::Write(m_Home + "/" + name, text); }

  http::Transfer Post(int protocol, const Json& body) {
    return http::Post(nullptr, m_Server->Address() + "php/start.php?prot=" + std::to_string(protocol),
                      body.dump());
  }
  http::Reply Finish(const http::Transfer& transfer) {
    EXPECT_TRUE(Await([&] { return transfer.IsDone(); }));
    return transfer.Result();
  }
  Json Ask(int protocol, const Json& body) {
    // With exceptions turned off, a body that is not JSON gives a discarded value instead of
    // throwing here.
    return Json::parse(Finish(Post(protocol, body)).body, nullptr, false);
  }
  std::string SignIn(const std::string& name) { return Ask(SIGN_IN, {{"name", name}}).value("sid", ""); }

  std::string m_Home;
  std::unique_ptr<Server> m_Server;
};

TEST_F(ServerTest, KeepsPlayersAndAnswersARepeatedRequestOnce) {
  EXPECT_EQ(Ask(COUNT, {{"add", 1}})["code"], INVALID_SESSION);
  EXPECT_EQ(Ask(123456, Json::object())["code"], NOT_IMPLEMENTED);
  const std::string session = SignIn("小路");
  const Json first = Ask(COUNT, {{"sid", session}, {"cid", "1"}, {"add", 2}});
  EXPECT_EQ(first["count"], 2);
  EXPECT_EQ(first["code"], OK);
  EXPECT_EQ(first["svrtm"], 1'700'000'000) << "the test's clock holds for the server";
  // The same cid brings back the first reply, and the 4 after it shows that the repeat added
  // nothing: 2 + 2, not 2 + 2 + 2.
  EXPECT_EQ(Ask(COUNT, {{"sid", session}, {"cid", "1"}, {"add", 2}}), first);
  EXPECT_EQ(Ask(COUNT, {{"sid", session}, {"cid", "2"}, {"add", 2}})["count"], 4);
  EXPECT_EQ(Finish(Post(FAIL, {{"sid", session}})).status, 500);
  EXPECT_EQ(Ask(COUNT, {{"sid", session}, {"cid", "3"}, {"add", -4}})["code"], INVALID_INPUT);

  Restart("");
  // Adding 0 reads the saved count. It is still 4, so neither the 1000 of the failed call nor the
  // -4 of the refused one was kept.
  EXPECT_EQ(Ask(COUNT, {{"sid", SignIn("小路")}, {"add", 0}})["count"], 4);
  Restart("counted");
  // The start replaces the players in the folder, so this name signs in as a new player, while the
  // one it brings begins at 40.
  EXPECT_EQ(Ask(COUNT, {{"sid", SignIn("小路")}, {"add", 0}})["count"], 0);
  EXPECT_EQ(Ask(COUNT, {{"sid", SignIn("乘客甲")}, {"add", 2}})["count"], 42);
}

TEST_F(ServerTest, RefusesWhatWouldCrushIt) {
  // A request cut off right after "add":, so that the text of the value can be put in by hand.
  const std::string session = R"({"sid":")" + SignIn("小路") + R"(","add":)";
  const std::string address = m_Server->Address() + "php/start.php?prot=" + std::to_string(COUNT);
  // Brackets nested 100'000 deep, which a parser or destructor that calls itself for each level
  // could pay for with its whole stack. The two numbers beside it are too large for an int, and
  // the second is the largest unsigned 64-bit value.
  const std::string deep = std::string(100'000, '[') + std::string(100'000, ']');
  for (const std::string& add : {deep, std::string("1e30"), std::string("18446744073709551615")}) {
    const http::Reply reply = Finish(http::Post(nullptr, address, session + add + "}"));
    EXPECT_EQ(Json::parse(reply.body)["code"], INVALID_INPUT) << add.substr(0, 20);
  }
  EXPECT_EQ(
      Finish(http::Post(nullptr, m_Server->Address() + "api/WebApiAuth", R"({"a":)" + deep + "}")).status,
      400);

  httplib::Client packer("127.0.0.1", m_Server->Port());
  packer.set_compress(true);
  // Four million spaces pack into a few kilobytes, so the 413 has to come from the unpacked size.
  const httplib::Result bomb =
      packer.Post("/php/start.php?prot=1", std::string(4'000'000, ' '), "text/plain");
  ASSERT_TRUE(bomb);
  EXPECT_EQ(bomb->status, 413);
}

TEST_F(ServerTest, ADamagedPlayerIsSetAsideAndKeepsItsId) {
  Write("players/1001.json", R"({"name":"小)");
  Restart("");
  // The second start finds only the file set aside, and the id 1001 must still count as taken: the
  // new player gets 1002.
  Restart("");
  Ask(COUNT, {{"sid", SignIn("乘客乙")}, {"add", 1}});
  EXPECT_EQ(files::Read(m_Home + "/players/1001.json.damaged"), R"({"name":"小)");
  EXPECT_THAT(files::FilesIn(m_Home + "/players", "*.json"), testing::ElementsAre("1002.json"));
}

TEST_F(ServerTest, NobodyIsToldOfWhatCannotBeSaved) {
  const std::string session = SignIn("小路");
  Ask(COUNT, {{"sid", session}, {"cid", "1"}, {"add", 2}});
  // A directory with the name of the file that the server writes first makes every save of this
  // player fail.
  const std::string inTheWay = m_Home + "/players/.1001.json.new";
  std::filesystem::create_directory(inTheWay);
  std::filesystem::remove(m_Home + "/players/1001.json");
  for (int repeated = 0; repeated < 2; ++repeated)
    EXPECT_EQ(Finish(Post(COUNT, {{"sid", session}, {"cid", "2"}, {"add", 5}})).status, 500);
  std::filesystem::remove(inTheWay);
  // 2 + 5 = 7: neither failed try was added, and their cid does not count as answered, so the same
  // request can still succeed.
  EXPECT_EQ(Ask(COUNT, {{"sid", session}, {"cid", "2"}, {"add", 5}})["count"], 7);
}

TEST_F(ServerTest, WhoeverCannotBeRemovedStays) {
  const std::string session = SignIn("小路"), file = m_Home + "/players/1001.json";
  std::filesystem::remove(file);
  // Turns the player's file into a folder with something in it, which a plain remove cannot
  // delete.
  Write("players/1001.json/in-the-way", "");
  EXPECT_EQ(Finish(Post(Prot::Account_DeleteUserData, {{"sid", session}})).status, 500);
  std::filesystem::remove_all(file);
  // The session still works after the failed removal, and the folder is out of the way so that
  // this call can be saved.
  EXPECT_EQ(Ask(COUNT, {{"sid", session}, {"add", 1}})["count"], 1);
}

TEST_F(ServerTest, TwoDoNotShareAPort) {
  EXPECT_FALSE(Server({.port = m_Server->Port()}).IsRunning());
}

TEST_F(ServerTest, DoesNotRunFromAStartThatItLacks) {
  const Server server({.start = "step-3"});
  EXPECT_FALSE(server.IsRunning());
}

TEST_F(ServerTest, FailsAsItIsTold) {
  const std::string session = SignIn("小路");
  int number = 0;
  // A new cid each time, or the server would take the next request for a repeat and return the old
  // reply.
  const auto add = [&] { return Post(COUNT, {{"sid", session}, {"cid", ++number}, {"add", 1}}); };
  const std::string part = "prot=" + std::to_string(COUNT);

  m_Server->Fail(Fault::DROP, part, 2);
  EXPECT_EQ(Finish(add()).status, 0);
  EXPECT_EQ(Finish(add()).status, 0);
  EXPECT_EQ(Json::parse(Finish(add()).body)["count"], 1) << "what was dropped was not carried out";
  m_Server->Fail(Fault::ERROR, part);
  EXPECT_EQ(Finish(add()).status, 500);
  m_Server->Fail(Fault::CUT, part);
  EXPECT_EQ(Finish(add()).status, 0);
  // The count was 1, the request answered with 500 added nothing, the cut one made it 2 and this
  // one makes it 3.
  EXPECT_EQ(Json::parse(Finish(add()).body)["count"], 3) << "only the answer was lost";

  m_Server->Fail(Fault::LATE, part, 1, 5);
  const http::Transfer late = add();
  // Six requests came before, the dropped ones included. Waiting for the seventh makes sure that
  // the late fault has been used up before the next one is set.
  EXPECT_TRUE(Await([&] { return m_Server->RequestCount(part) == 7; }));
  m_Server->Fail(Fault::HOLD, part);
  const http::Transfer held = add();
  EXPECT_TRUE(Await([&] { return m_Server->HeldCount() == 1; }));
  EXPECT_FALSE(late.IsDone() || held.IsDone());
  // Five seconds on the virtual clock let the late reply go; the held one waits for Release,
  // whatever the time.
  clock::AdvanceVirtual(5);
  EXPECT_TRUE(Finish(late).IsSuccess());
  EXPECT_FALSE(held.IsDone());
  m_Server->Release();
  EXPECT_TRUE(Finish(held).IsSuccess());
  EXPECT_EQ(m_Server->RequestCount(part), 8);
}

TEST_F(ServerTest, PublishesFoldersUnderTheirLabels) {
  // A line holds either a label with a pattern for file names, or a name, an equals sign and the
  // labels it gathers. wu_000101011_body.png gives the six digits 000101 and so belongs to
  // story_wu_000101.
  Write("labels.txt",
        "# comment\n"
        "story_wu_{0:000000}  wu_(\\d{6})\\d{3}.*\n"
        "item                 item_.*\n"
        "world_map            world_map\n"
        "everything = item story_wu_000101\n"
        "nothing =\n");
  Write("made/item_1001.png", "bottle");
  Write("made/item_1002.png", "card");
  Write("made/wu_000101011_body.png", "body");
  Write("made/banner/sc_ban_0001.png", "banner");
  Write("tables/item_1001.png", "hidden by the first folder");
  Write("tables/csv/chara.csv", "id,name");
  // Started again so that the server sees the labels and files just written.
  Restart("");

  assets::SetServer(m_Server->Address() + "assets/");
  const assets::Task check = assets::CheckForUpdates();
  EXPECT_TRUE(Await([&] { return check.IsDone(); }));
  const assets::Task update = assets::Update();
  EXPECT_TRUE(Await([&] { return update.IsDone(); }));
  // The bytes of the texts above: bottle and card make 10, body makes it 14. The banner matches no
  // label and goes by its path without the extension.
  EXPECT_EQ(assets::MissingBytes("item"), 10);
  EXPECT_EQ(assets::MissingBytes("everything"), 14);
  EXPECT_EQ(assets::MissingBytes("nothing"), 0);
  EXPECT_EQ(assets::MissingBytes("world_map"), 0);
  EXPECT_EQ(assets::MissingBytes("banner/sc_ban_0001"), 6);

  m_Server->Fail(Fault::CUT, "/assets/item");
  assets::Task download = assets::Download("everything");
  EXPECT_TRUE(Await([&] { return download.IsDone(); }));
  // The cut transfer leaves all 10 bytes of item missing, while the 4 of the story have arrived;
  // the next download only has to fetch the rest.
  EXPECT_EQ(assets::MissingBytes("everything"), 10);
  download = assets::Download("everything");
  EXPECT_TRUE(Await([&] { return download.IsDone(); }));
  EXPECT_EQ(download.Status(), AssetStatus::COMPLETE);
  EXPECT_EQ(assets::MissingBytes("everything"), 0);

  const auto load = [&](const char* address) {
    const assets::Asset<Bytes> asset = assets::Load<Bytes>(address);
    EXPECT_TRUE(Await([&] { return asset.Status() != AssetStatus::REQUESTED; }));
    return asset.Get() ? *asset.Get() : "";
  };
  EXPECT_EQ(load("item_1002"), "card");
  EXPECT_EQ(load("csv/chara"), "id,name");
  EXPECT_EQ(load("item_1001"), "bottle");
}

TEST_F(ServerTest, ServesPagesFromItsFolderOnly) {
  Write("web/config/index.json", "{}");
  Write("secret.txt", "secret");
  EXPECT_EQ(Finish(http::Get(nullptr, m_Server->Address() + "config/index.json")).body, "{}");
  // %2e is a dot and %2f a slash, so the first two paths lead out of the web folder to secret.txt
  // once decoded. The last two name folders, which get no listing.
  for (const char* path : {"%2e%2e/secret.txt", "config/..%2f..%2fsecret.txt", "", "config"}) {
    EXPECT_EQ(Finish(http::Get(nullptr, m_Server->Address() + path)).status, 404) << path;
  }
}

}  // namespace
}  // namespace sample
