// Journeys that open one of the screens around a draw over the home screen, with cards of their own choice.
#pragma once

#include "engine/scene/Template.h"
#include "game/frame/Main.h"
#include "game/gacha/effect/DrawGachaEffect.h"
#include "game/gacha/effect/GachaEffect.h"
#include "tests/journeys/GameVisit.h"

namespace game {

// Runs one screen at a time as a sub scene of the home screen and lets a journey act on it in
// between. Open prepares the screen first and then starts a routine around its Drive; Run raises
// m_HasEnded once Drive has come back. Close waits for that flag before it releases the sub scene.
// Since m_Screen and m_HasEnded hold a single screen, an Open needs its Close before the next
// Open.
class ShowVisit : public GameVisit {
 protected:
  static constexpr int R_CARD = 11000, SR_CARD = 62000, LAYERED_CARD = 53000, FILM_CARD = 33000,
                       FLAT_CARD = 3093000, LEGEND = 82000;
  static constexpr char REVEAL[] = "GachaEffect/SpineCanvas/ScreenButton", BUS[] = "BusCanvas/ScreenButton";
  static constexpr char CARD_NAME[] = "Words/CardNameText";

  // It stays when it has ended, until Close.
  template <class Screen, class Prepare>
  Ref<Screen> Open(Prepare prepare) {
    // The home screen would go on listening to the back key.
    scenes::All<Main>().front()->StopRoutines();
    // Opener makes the call legal here: access is checked against Opener, while the pointer keeps
    // the type of SubScene's own member and so fits the home screen.
    const Ref<Screen> screen = (*Home().*&Opener::CreateSubScene<Screen>)();
    prepare(*screen);
    m_Screen = screen;
    m_HasEnded = false;
    screen->StartRoutine(Run());
    return screen;
  }
  void Close(pilot::Journey& journey, double seconds = pilot::Journey::PATIENCE) {
    journey.WaitFor("the end of the screen", [this] { return m_HasEnded; }, seconds);
    (*Home().*&Opener::ReleaseSubScene)(m_Screen);
    journey.Run();
  }

  void Reveal(std::vector<GachaEffect::GachaEffecList> cards) {
    // The capture by reference holds because Open calls prepare before it returns.
    Open<GachaEffect>([&](GachaEffect& reveal) {
      reveal.SetSelfWipeSpine();
      reveal.gachaEffecLists = cards;
    });
  }
  Ref<DrawGachaEffect> CallBus(pilot::Journey& journey, const std::vector<int>& cards) {
    using Seats = DrawGachaEffect::GACHAS;
    const Ref<DrawGachaEffect> bus = Open<DrawGachaEffect>([&](DrawGachaEffect& screen) {
      screen.SetWipeSpine(Instantiate<SkeletonFigure>(LoadTemplate("Prefab/Gacha/WipeSpine")));
      // Eleven cards already take GACHA30; ten or fewer take GACHA10.
      screen.SetGachaType(cards.size() > 10 ? Seats::GACHA30 : Seats::GACHA10);
      for (const int card : cards) screen.AddGachaCards(card, 0);
    });
    journey.WaitForPart("ExplanationBoard");
    journey.Wait(0.5);
    return bus;
  }
  static std::vector<int> Crowd(int count) {
    std::vector<int> cards;
    // The first test that fits wins: 6 gives SR_CARD, as 6 % 4 is 2, so 10000 first comes at 13.
    for (int i = 0; i < count; ++i)
      cards.push_back(i % 10 == 1 ? LAYERED_CARD : i % 4 == 2 ? SR_CARD : i % 7 == 6 ? 10000 : R_CARD);
    return cards;
  }
  static std::string Words(const std::string& path) {
    return IsShown(path) ? scenes::FindAnywhere(path)->Get<Label>()->Text() : "";
  }

  bool m_HasEnded = false;

 private:
  struct Opener : SubScene {
    using SubScene::CreateSubScene;
    using SubScene::ReleaseSubScene;
  };

  Step Run() {
    co_await m_Screen->Drive();
    m_HasEnded = true;
  }

  Ref<SubScene> m_Screen;
};

}  // namespace game
