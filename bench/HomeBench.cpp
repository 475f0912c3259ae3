// The home scene of a player who owns everything, with a long list before it.
#include "game/Precompiled.h"

#include "bench/Bench.h"
#include "bench/LongList.h"
#include "engine/device/Device.h"
#include "engine/pilot/Journey.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/figure/SpineControl.h"
#include "game/frame/SceneBase.h"
#include "game/publisher/WebConfig.h"
#include "game/util/GameFiles.h"
#include "game/util/JSON2.h"
#include "sample/server/Server.h"
#include "tests/journeys/Questions.h"

namespace game {
namespace {

// A device that belongs to this player, and the game on it.
void Begin(sample::Server& world) {
  world.WithWorld([](sample::World& players) {
    players.Start("rich");
    const sample::Player& player = *players.AllPlayers().All().begin()->second;
    JSON2Object account;
    account.putString("show_id", player.show_id);
    account.putString("uuid", player.uuid);
    account.putString("key", player.key);
    Util::SavePersistentFile(account.ToString(JSON2Style::SERVER));
  });
  device::Facts().version = "1.0.0";
  publisher::WebConfigSetting::Instance()->WebConfigIndexFileUrl = world.Address() + "config/index.json";
  scenes::Load("Root");
}

struct Home {
  std::optional<sample::Server> world;  // made in the journey's time
  pilot::Journey journey{"bench", [this] { Begin(world.emplace()); }};

  Home() {
    journey.Tap("LogoCanvas/Button");
    journey.WaitForPart("Safe/Start", 60);
    journey.Tap("BgCanvas/Movie");
    journey.WaitForPart("NormalDialog/UICanvas/dialog/Two_Btn/Btn_OK");  // downloads everything
    Agree();
    journey.WaitForPart("Mypage", 60);
    Agree();
  }

  // Until nothing has been asked for a while.
  void Agree() {
    for (int quiet = 0; quiet < 3; ++quiet) {
      journey.Wait(1);
      if (const char* yes = ShownQuestion()) {
        journey.Tap(yes);
        quiet = -1;
      }
    }
  }
};

// What a tab shows: a place, three passengers and its music.
class TabLoad {
 public:
  TabLoad(pilot::Journey& journey, std::size_t tab) : m_Music(Format("BGM{0:000}", tab + 1)) {
    const std::string place = Format("bg_talk_{0:000000000}", (tab + 1) * 10000);
    m_Loader->RequestTexture(place);
    Sound::Get()->LoadBgm(m_Loader, m_Music);
    const Ref<Node> scene = SceneBase::m_CurrentScene->GetNode();
    for (const int passenger : {1, 2, 3}) {
      m_Figures.push_back(SpineControl::Create(scene, static_cast<int>(tab) * 3 + passenger));
      m_Figures.back()->m_Spine->Play(SpineMotion::Body::walk, true, 0.2f);
    }
    journey.WaitFor(place, [&] { return m_Loader->GetTexture(place) != nullptr; });
    journey.Wait(0.5);
  }
  ~TabLoad() {
    Sound::Get()->ReleaseBgm(m_Music);
    m_Loader->Release();
  }

 private:
  std::string m_Music;
  std::shared_ptr<SvrAssetManager> m_Loader = std::make_shared<SvrAssetManager>();
  std::vector<SpineControl::Pointer> m_Figures;
};

void VisitAllTabs(pilot::Journey& journey) {
  static constexpr const char* TABS[] = {"Story", "Card", "Gacha", "Quest", "Shop", "Menu", "Home"};
  for (std::size_t i = 0; i < std::size(TABS); ++i) {
    journey.Tap(std::string("BottomMiddle/") + TABS[i] + "Button");
    journey.Wait(1);
    const TabLoad load(journey, i);
  }
  journey.Wait(1);
}

}  // namespace

BENCH(home_frame, "ms", 1) {
  Home home;
  LongList list;
  return bench::Milliseconds([&list] {
    list.Scroll();
    frame::Run(bench::FRAME);
  });
}

// What ten rounds through all tabs leave behind. The first ones fill what is kept on purpose, and later the
// lists of the server in this process grow now and then: a leak shows in every ten.
BENCH(tab_rounds_memory, "KB", 16) {
  Home home;
  for (int i = 0; i < 13; ++i) VisitAllTabs(home.journey);
  double least = HUGE_VAL;
  for (int tens = 0; tens < 3; ++tens) {
    const auto before = static_cast<double>(bench::LiveBytes());
    for (int i = 0; i < 10; ++i) VisitAllTabs(home.journey);
    least = std::min(least, static_cast<double>(bench::LiveBytes()) - before);
  }
  return std::max(least, 0.0) / 1024;
}

}  // namespace game
