// Whoever reads the log or looks into the player's files finds nothing to sign in with.
#include <gmock/gmock.h>

#include <filesystem>

#include "engine/base/Digest.h"
#include "engine/base/Log.h"
#include "engine/device/Files.h"
#include "engine/device/Services.h"
#include "game/server/DBConnect.h"
#include "game/server/LoginWay.h"
#include "tests/journeys/GameVisit.h"

namespace game {
namespace {

// Records each log line while one journey uses the ways of moving an account, and then looks for
// secrets in that record and in the files on the device. The secrets are known beforehand or
// gathered on the way, since keys and session values change with sign-in and move. The log
// listener has to be in place before the journey starts and is taken away in the destructor,
// because it writes into a member of this object.
class SecretsTest : public GameVisit {
 protected:
  SecretsTest() {
    ListenToLog([this](LogLevel, std::string_view line) { m_Log.append(line) += '\n'; });
  }
  ~SecretsTest() override {
    ListenToLog(nullptr);
    services::Answers() = {};
  }

  static void Press(pilot::Journey& journey, const std::string& part) {
    journey.Tap(part);
    journey.Wait(0.8);
  }

  std::string m_Log;
};

TEST_F(SecretsTest, StayOutOfTheLogAndTheFiles) {
  constexpr char CODE[] = "0123456789ab", PASSWORD[] = "lastbus", PHONE[] = "+886900000000";
  services::Answers().pushToken = "token-for-messages";
  services::Answers().signIn = [](const std::string& provider) { return "token-of-" + provider; };
  // PHONE + 4 skips "+886" and leaves "900000000", so the number is found with or without its
  // country code. "token-of-" is the common beginning of the sign-in tokens and matches whichever
  // provider was asked.
  std::vector<std::string> secrets = {CODE, PASSWORD, PHONE + 4, "token-for-messages", "token-of-"};
  m_World.WithWorld([&](sample::World& world) {
    world.Start("done");
    sample::Player& player = *world.AllPlayers().All().begin()->second;
    player.links = {{static_cast<int>(LoginWay::Google), ToHex(Sha256("6:token-of-Google"))},
                    {sample::AuthCenter::PHONE, ToHex(Sha256("103:" + std::string(PHONE)))}};
    player.move_code = CODE;
    player.move_password = ToHex(HmacSha256(CODE, PASSWORD));
    secrets.push_back(player.key);
  });
  const auto remember = [&] {
    for (const std::string& secret :
         {UserData::Get()->m_CommonKey, DBConnect::Get()->m_Sid, DBConnect::Get()->AuthCenterToken}) {
      // An empty string is found at position 0 of any text, so keeping one would make every
      // comparison below fail.
      if (!secret.empty()) secrets.push_back(secret);
    }
  };

  pilot::Journey journey("secrets", [&, start = Start()] {
    start();
    publisher::WebConfigSetting::Instance()->WebConfigIndexFileUrl =
        m_World.Address() + "config/testers.json";
  });
  GoToTitle(journey);
  journey.Shot("testers");
  remember();
  Press(journey, "MenuButton");
  Press(journey, "TitleMenu/Btn_DataShift");
  Press(journey, "DataShift_dialog/Btn_Google");
  remember();
  Press(journey, "DataShift_Check/Btn_Cancel");
  Press(journey, "DataShift_dialog/Btn_Phone");
  // "4321" is the wrong code and "1234" the right one, so the refusal is logged as well.
  for (const char* text : {PHONE, "4321", "1234"}) {
    journey.Write("PhoneNumberSignInInputWindow/UICanvas/dialog/InputField", text);
    Press(journey, "PhoneNumberSignInInputWindow/UICanvas/dialog/Two_Btn/Btn_OK");
  }
  remember();
  Press(journey, "DataShift_Check/Btn_Cancel");
  Press(journey, "DataShift_dialog/Btn_DataShift_1");
  journey.Write("DataShift_Code/Code/InputField", CODE);
  journey.Write("DataShift_Code/Password/InputField", PASSWORD);
  Press(journey, "DataShift_Code/Btn_OK");
  Press(journey, "DataShift_Check/Btn_OK");
  journey.Tap("DataShift_Complete/Btn_OK");
  journey.WaitForPart("Safe/Start", 30);
  journey.Wait(0.5);
  remember();
  journey.Tap(TITLE);
  AgreeUntilHome(journey);
  remember();

  // An empty log would hold no secrets either; this line proves that the sign-in was really
  // recorded.
  EXPECT_THAT(m_Log, testing::HasSubstr("AuthResult : Success")) << "the log is on";
  std::map<std::string, std::string> written = {{"the log", m_Log}};
  for (const auto& place : std::filesystem::recursive_directory_iterator(files::Home())) {
    if (place.is_regular_file()) written[place.path().string()] = *files::Read(place.path().string());
  }
  for (const auto& [name, text] : written) {
    for (const std::string& secret : secrets)
      EXPECT_EQ(text.find(secret), std::string::npos) << name << " holds " << secret;
  }
}

}  // namespace
}  // namespace game
