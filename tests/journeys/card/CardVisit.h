// Journeys that open a card screen over the menu, as one of its callers would.
#pragma once

#include "engine/ui/Image.h"
#include "game/frame/SubScene.h"
#include "game/player/HaveCard.h"
#include "tests/journeys/GameVisit.h"

namespace game {

class CardVisit : public GameVisit {
 protected:
  // It does not wait for what is opened over it, so it must leave the back key alone.
  static void OpenMenu(pilot::Journey& journey) {
    journey.Tap("BottomMiddle/MenuButton");
    journey.WaitForPart("Btn_Profile");
    Menu().IsEnableBackButton = false;
    journey.Wait(1);
  }
  static void GoToMenu(pilot::Journey& journey) {
    GoHome(journey);
    OpenMenu(journey);
  }

  template <class Screen>
  static Ref<Screen> Open(pilot::Journey& journey, auto prepare) {
    const Ref<Screen> screen = (Menu().*&Opener::CreateSubScene<Screen>)();
    prepare(*screen);
    m_HasEnded = false;
    screen->StartRoutine(Run(screen));
    journey.Wait(1);
    return screen;
  }
  // Its results can be read until the next frame.
  static void WaitForEnd(pilot::Journey& journey) {
    journey.WaitFor("the screen's end", [] { return m_HasEnded; });
  }
  static void Touch(pilot::Journey& journey, const std::string& path) {
    journey.Tap(path);
    journey.Wait(0.7);
  }
  // The path of a list's first row. Which node stands for it changes with the number of rows.
  static std::string FirstRow(const std::string& window) {
    const std::string content = window + "ScrollV/ScrollV/Scroll/Content";
    const auto rows = scenes::FindAnywhere(content)->Children();
    for (const Ref<Node>& row : rows) row->SetName("Row");
    (*std::ranges::find_if(rows, [](const Ref<Node>& row) { return row->Active(); }))->SetName("First");
    return content + "/First/";
  }

  // A thousand cards in all states of growth, on the device alone.
  static void OwnThousandCards() {
    UserData& user = *UserData::Get();
    const auto kinds = user.haveCard;
    for (int slot = 100; user.haveCard.Count() < 1000;) {
      for (const auto& [first, card] : kinds) {
        if (user.haveCard.Count() == 1000) break;
        ++slot;
        user.haveCard.Set(slot, std::make_shared<HaveCard>(card->card_id, slot, 1 + slot * 7 % 30, slot % 8));
      }
    }
  }

  static inline bool m_HasEnded = false;

 private:
  struct Opener : SubScene {
    using SubScene::CreateSubScene, SubScene::ReleaseSubScene;
  };
  static SubScene& Menu() { return *scenes::FindAnywhere("MenuTop")->Get<SubScene>(); }

  static Step Run(Ref<SubScene> screen) {
    co_await screen->Drive();
    m_HasEnded = true;
    co_await NextFrame();
    co_await NextFrame();
    (Menu().*&Opener::ReleaseSubScene)(screen);
  }
};

}  // namespace game
