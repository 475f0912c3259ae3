// Journeys through the whole game: a device and a server of its own for each, and the way to the title.
#pragma once

#include <gtest/gtest.h>

#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/device/Device.h"
#include "engine/pilot/Journey.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Label.h"
#include "game/frame/SubScene.h"
#include "game/player/UserData.h"
#include "game/publisher/WebConfig.h"
#include "game/util/GameFiles.h"
#include "game/util/JSON2.h"
#include "sample/server/Launch.h"
#include "sample/server/Server.h"
#include "sample/server/rules/Chance.h"
#include "tests/journeys/Gaps.h"
#include "tests/journeys/Questions.h"

namespace game {

using namespace engine;

class GameVisit : public testing::Test {
 protected:
  static constexpr char TITLE[] = "BgCanvas/Movie";  // a tap anywhere on it starts the game
  static constexpr char HOME[] = "Mypage/UICanvas/safe_area/home/TopLeft/rank_base";
  static constexpr char DIALOG[] = "SimpleDialog/UICanvas/UIO_Dialog/dialog_base";
  static constexpr char DIALOG_OK[] = "SimpleDialog/UICanvas/UIO_Dialog/dialog_base/basewin/Btn_OK";

  GameVisit() {
    device::Facts().version = "1.0.0";
    random::Seed(1);  // a journey that fails does so every time
    sample::SeedChance(1);
    m_Agreed.clear();
    TakeLoggedErrors();
    TakeLoggedWarnings();
    device::TakeAddresses([this](const std::string& address) {
      m_Addresses.push_back(address);
      return true;
    });
  }
  // The game goes on after an exception, and without a part, picture, sound or text. A journey must not.
  ~GameVisit() override {
    device::TakeAddresses(nullptr);
    for (const std::string& line : LoggedGaps(m_Spared)) ADD_FAILURE() << line;
  }

  // For a journey that takes things away on purpose: words of the lines that this will log.
  void MayLack(std::initializer_list<std::string> names) { m_Spared.insert(m_Spared.end(), names); }

  // For a journey to begin with: a device without an account, or that of a player of the named start.
  std::function<void()> Start(const std::string& start = "") {
    return [this, start] {
      if (!start.empty()) Become(start);
      publisher::WebConfigSetting::Instance()->WebConfigIndexFileUrl =
          m_World.Address() + "config/index.json";
      scenes::Load("Root");
    };
  }

  static bool IsShown(const std::string& path) {
    const Ref<Node> node = scenes::FindAnywhere(path);
    return node && node->ActiveInTree();
  }

  static std::string TextOf(const std::string& path) {
    const Ref<Node> node = scenes::FindAnywhere(path);
    if (!node) ADD_FAILURE() << "no part " << path;
    return node ? node->Get<Label>()->Text() : "";
  }

  // The path of the row in a list that shows this text. Rows bear one name until then.
  static std::string RowWith(const std::string& list, const std::string& text) {
    const Ref<Node> rows = scenes::FindAnywhere(list);
    for (const Ref<Node>& row : rows ? rows->Children() : std::vector<Ref<Node>>()) {
      for (const Ref<Label>& label : row->GetAllBelow<Label>()) {
        if (label->Text() != text || !label->GetNode()->ActiveInTree()) continue;
        row->SetName(text);
        return list + "/" + text;
      }
    }
    return "no row " + text;
  }

  // Past the logos, until a tap starts the game.
  static void GoToTitle(pilot::Journey& journey) {
    journey.Tap("LogoCanvas/Button");
    journey.WaitForPart("Safe/Start", 60);
    journey.Wait(0.5);
  }

  // Says yes to whatever the game asks on the way.
  static void AgreeUntil(pilot::Journey& journey, const std::string& part) {
    for (int tries = 0; tries < 180 && !IsShown(part); ++tries) {  // two films may be on the way
      journey.Wait(1);
      Agree(journey);
    }
    journey.WaitForPart(part);
    journey.Wait(1);
  }
  static bool Agree(pilot::Journey& journey) {
    const char* yes = ShownQuestion();
    if (!yes) return false;
    journey.Wait(0.5);
    journey.Tap(yes);
    m_Agreed.emplace_back(yes);
    return true;
  }

  // Past what the day brings, until the home screen waits for the player.
  static void AgreeUntilHome(pilot::Journey& journey) {
    AgreeUntil(journey, HOME);
    for (int quiet = 0; quiet < 2; ++quiet) {
      if (Agree(journey)) quiet = -1;
      journey.Wait(0.7);
    }
  }

  // From the logos to a home screen that waits for the player.
  static void GoHome(pilot::Journey& journey) {
    GoToTitle(journey);
    journey.Tap(TITLE);
    AgreeUntilHome(journey);
  }

  static Ref<SubScene> Home() { return scenes::FindAnywhere("Mypage")->Get<SubScene>(); }

  // The server's record of the player: to look into, or to change before the game starts.
  template <class Use>
  void WithPlayer(Use use) {
    m_World.WithWorld([&](sample::World& world) { use(*world.AllPlayers().All().begin()->second); });
  }

  // All that the player's progress asks for can be had.
  static void ExpectKnownLabels() {
    for (const std::string& label : UserData::Get()->DownloadLabels())
      EXPECT_TRUE(assets::MissingBytes(label).has_value()) << label;
  }

  void Become(const std::string& start) {
    ASSERT_TRUE(m_World.WithWorld([&](sample::World& world) { return sample::Become(world, start); }));
  }

  // A journey that does not say when it begins visits a world in its second week.
  static constexpr std::int64_t FIRST_DAY = pilot::Journey::START - 7 * Date::DAY;
  struct FirstDay {
    FirstDay() { clock::UseVirtual(FIRST_DAY); }
  } m_FirstDay;
  sample::Server m_World;
  static inline std::vector<std::string> m_Agreed;  // what has been tapped to go on
  std::vector<std::string> m_Addresses;             // that the player's browser would have opened
  std::vector<std::string> m_Spared;
};

}  // namespace game
