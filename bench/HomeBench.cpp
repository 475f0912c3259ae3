// The home scene: what its frames cost, and what it keeps in memory.
#include "bench/Visits.h"

#include "bench/LongList.h"
#include "engine/scene/Frame.h"
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/figure/SpineControl.h"
#include "game/frame/SceneBase.h"

namespace game {
namespace {

constexpr double NONE = bench::FrameGoals::NONE;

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

FRAME_COST(home, GameVisit, "done", .cpu = 1.6, .screens = NONE) {
  GoHome(journey);
  journey.Tap("BottomMiddle/MenuButton");
  journey.Wait(2);
  bench::WayIn(journey);
  journey.Tap("BottomMiddle/HomeButton");
  AgreeUntilHome(journey);
}

FRAME_COST(news, GameVisit, "done", .screens = NONE, .longest = NONE) {
  GoHome(journey);
  bench::WayIn(journey);
  journey.Tap("btn_news");
  journey.WaitForPart("Notice/tab_1");
  journey.Wait(1);
}

// All of a frame but its drawing, for a player who owns everything, with a long list before the screen.
VISIT_BENCH(home_logic, "ms a frame", 0.15, GameVisit, "rich") {
  GoHome(journey);
  LongList list;
  return bench::Milliseconds([&list] {
    list.Scroll();
    frame::Run(bench::FRAME);
  });
}

// With the sample server and a graphics driver that keeps its pictures in the same memory.
[[maybe_unused]] const bool IS_FIRST = bench::RunFirst("home_memory");
VISIT_BENCH(home_memory, "MB", 330, GameVisit, "done") {
  GoHome(journey);
  for (int i = 0; i < clock::FRAMES_PER_SECOND; ++i) {
    journey.Run();
    journey.Picture();
  }
  return bench::ResidentMegabytes();
}

VISIT_BENCH(tab_rounds_memory, "KB", 16, GameVisit, "rich") {
  GoHome(journey);
  return bench::KilobytesLeftByRounds([&] { VisitAllTabs(journey); });
}

}  // namespace game
