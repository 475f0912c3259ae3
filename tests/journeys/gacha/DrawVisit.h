// Journeys on the draw screen.
#pragma once

#include "engine/host/Screen.h"
#include "game/player/HaveCard.h"
#include "game/ui/UIOCommonButton.h"
#include "sample/server/rules/Chance.h"
#include "tests/journeys/GameVisit.h"

namespace game {

// Carries a test from the home screen through a draw and back, and compares the device's cards
// with the server's. Draw strings the helpers together: it touches a draw button, confirms by the
// words on the window's button, skips the show and leaves the result. It expects the draw screen
// to be open already, so GoToDraws or OpenDraws comes first. The lots step on by 37 from zero, so
// with 100 choices they give 37, 74, 11 and 48.
class DrawVisit : public GameVisit {
 protected:
  static constexpr char TICKET[] = "Btn_Gacha_1/Btn_Gacha/button_050_normal",
                        TEN[] = "Btn_Gacha_2/Btn_Gacha/button_050_normal",
                        ONE[] = "Btn_Gacha_3/Btn_Gacha/button_050_normal",
                        DAILY[] = "Btn_Gacha_4/Btn_Gacha/button_050_normal";
  static constexpr char WINDOWS[] = "Gacha3/DialogCanvas", RESULT[] = "GachaResultDialog";

  // The player of a named start, changed on the server before the game begins.
  std::function<void()> StartAs(const std::string& start, std::function<void(sample::Player&)> change) {
    // Name and change are captured by copy, since the caller's arguments may be gone when the
    // journey runs this. The change follows Become so that it falls on the named start's player.
    return [=, this] {
      Become(start);
      WithPlayer(change);
      Start()();
    };
  }

  static void OpenDraws(pilot::Journey& journey) {
    journey.Tap("BottomMiddle/GachaButton");
    journey.WaitForPart("Gacha3/UICanvas");
    journey.Wait(1.5);
  }
  static void GoToDraws(pilot::Journey& journey) {
    GoHome(journey);
    OpenDraws(journey);
  }
  static void Touch(pilot::Journey& journey, const std::string& path) {
    journey.Tap(path);
    journey.Wait(1);
  }
  static void ChooseCase(pilot::Journey& journey, int gacha_id) {
    Touch(journey, Format("Case_{0}/Node/button_050_normal", gacha_id));
  }

  static Ref<Label> ShownText(const std::string& below, const std::string& text) {
    const Ref<Node> root = scenes::FindAnywhere(below);
    // If nothing is found under that path, the list is empty and the answer is null.
    for (const Ref<Label>& label : root ? root->GetAllBelow<Label>(false) : std::vector<Ref<Label>>()) {
      if (label->Text().find(text) != std::string::npos) return label;
    }
    return nullptr;
  }
  static bool Shows(const std::string& below, const std::string& text) {
    return ShownText(below, text) != nullptr;
  }

  // The button that bears these words.
  static void Press(pilot::Journey& journey, const std::string& below, const std::string& words) {
    Ref<UIOCommonButton> button;
    journey.WaitFor("the button " + words, [&] {
      const Ref<Node> root = scenes::FindAnywhere(below);
      for (const auto& one :
           root ? root->GetAllBelow<UIOCommonButton>(false) : std::vector<Ref<UIOCommonButton>>()) {
        // The label's whole text must equal the words, whereas ShownText is content with a part of
        // it. Of several matches the last one is taken.
        if (std::ranges::count(one->GetNode()->GetAllBelow<Label>(false), words, &Label::Text) > 0)
          button = one;
      }
      return button != nullptr;
    });
    Touch(journey, button->GetNode()->Path());
  }

  // Through the bus and the cards, until the result stands still.
  static void SkipToResult(pilot::Journey& journey) {
    // Gives up after 200 rounds, at least 100 seconds of waiting; the wait below then reports the
    // missing result.
    for (int tries = 0; tries < 200 && !IsShown(RESULT); ++tries) {
      if (IsShown("ExplanationBoard")) journey.Drag("BusCanvas/ScreenButton", {440, 0});
      if (!Agree(journey)) journey.TapAt(screen::Size() * Vec2(0.5f, 0.3f));
      if (m_IsWatched) journey.Picture();
      journey.Wait(0.5);
    }
    journey.WaitForPart(RESULT);
    // Agreeing sets the count to 0 and the loop's step makes it 1, so five more quiet rounds must
    // follow the last window.
    for (int quiet = 0; quiet < 6; ++quiet) {
      if (Agree(journey)) quiet = 0;
      if (m_IsWatched) journey.Picture();
      journey.Wait(1);
    }
  }
  static void LeaveResult(pilot::Journey& journey) {
    for (int tries = 0; tries < 20 && IsShown(RESULT); ++tries) {
      if (!Agree(journey)) journey.Back();
      journey.Wait(1);
    }
    while (Agree(journey)) journey.Wait(1);
    EXPECT_FALSE(IsShown(RESULT));
  }
  static void Draw(pilot::Journey& journey, const char* button) {
    Touch(journey, button);
    Press(journey, WINDOWS, "招募");
    SkipToResult(journey);
    LeaveResult(journey);
  }

  // Every card of the device is the server's, and has bloomed as far.
  void ExpectSameCardsAsServer() {
    WithPlayer([](sample::Player& me) {
      EXPECT_EQ(UserData::Get()->haveCard.Count(), me.cards.size());
      for (const auto& [slot, card] : me.cards) {
        const auto mine = UserData::Get()->GetHave(slot);
        // A missing card ends the lambda here, before its null entry would be used below.
        ASSERT_TRUE(mine) << slot;
        EXPECT_EQ(std::pair(mine->master->card_id, mine->limitOver), std::pair(card.id, card.blooms));
        EXPECT_EQ(mine->Melody(), mine->GetMelodyCalc(mine->Level, mine->limitOver))
            << "as strong as it blooms";
      }
    });
  }

  // Static because the static helpers read it; a test that turns it on leaves it on for later ones
  // in the same process.
  static inline bool m_IsWatched = false;  // frames of the show are drawn

  // Lots come up in turn, so that draws are varied and always the same.
  sample::FixedChance m_Chance{[turn = 0](int choices) mutable { return (turn += 37) % choices; }};
};

}  // namespace game
