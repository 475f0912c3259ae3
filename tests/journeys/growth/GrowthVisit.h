// The way to one card in the card scene.
#pragma once

#include <gmock/gmock.h>

#include "game/card/growth/CardScene.h"
#include "game/player/HaveCard.h"
#include "sample/server/rules/Gains.h"
#include "tests/journeys/people/HubVisit.h"

namespace game {

// Prepares a player who owns one chosen card, leads a journey to that card's scene and compares
// what the client shows and holds with what the server knows. StartWith only returns the function
// that starts a journey; m_Slot gets its value when that function runs, so card picking, Card and
// ExpectOneCardEverywhere have to come after it.
class GrowthVisit : public HubVisit {
 protected:
  static constexpr char SKILL_ROAD[] = "ButtonObj/CenterRight/Button1",
                        BLOOMING[] = "ButtonObj/CenterRight/Button3";
  static constexpr char OK[] = "/Btn_OK/button_036_normal";

  // A player who has finished the first run, with this card and enough of everything.
  std::function<void()> StartWith(int card_id,
                                  std::function<void(sample::Player&, sample::Card&)> change = {}) {
    // Captured by value, because this runs after StartWith has returned and its arguments are
    // gone.
    return [=, this] {
      Start("done")();
      m_World.WithWorld([&](sample::World& world) {
        sample::Player& player = *world.AllPlayers().All().begin()->second;
        // Looks for the kind of card, while m_Slot is the key it is owned under. The first match
        // is used, and a card is given only when there is none.
        const auto owned =
            std::ranges::find(player.cards, card_id, [](const auto& one) { return one.second.id; });
        m_Slot = owned != player.cards.end()
                     ? owned->first
                     : sample::Gains({world.AllTables(), player, player.lp_time}).GiveCard(card_id);
        player.money = 200'000;
        for (const int item : {2001, 2002, 2003, 2004, 3201, 3202, 3204, 9000, 9001, 9002, 9005})
          player.items[item].count = 60;
        if (change) change(player, player.cards.at(m_Slot));
      });
    };
  }

  // By a button of the members' hub and the choice of a card.
  void GoToCard(pilot::Journey& journey, const char* mode) {
    GoToHub(journey);
    Tap(journey, mode, 2.5);
    PickCard(journey);
  }
  void PickCard(pilot::Journey& journey) const {
    const UserData& user = *UserData::Get();
    std::vector<int> slots = HaveCard::GetSortHaveCard(*user.cardSortFilter, user.haveCard, {}, {}, {}, {});
    // The position must match the list on the screen. With slots {7, 9, 4} and m_Slot 4, the
    // turned list {4, 9, 7} makes it place 1 instead of 3, as TapCard gets the index plus one.
    if (!user.cardSortOrder) std::ranges::reverse(slots);
    TapCard(journey, static_cast<int>(std::ranges::find(slots, m_Slot) - slots.begin()) + 1);
    journey.WaitForPart("CardScene");
    for (int quiet = 0; quiet < 3; ++quiet) {
      // The loop's increment turns -1 into 0, so three rounds in a row must pass with nothing to
      // agree to.
      if (Agree(journey)) quiet = -1;  // the pages that explain a mode
      journey.Wait(0.6);
    }
  }

  std::shared_ptr<HaveCard> Card() const { return UserData::Get()->GetHave(m_Slot); }

  void ExpectOneCardEverywhere() {
    const std::shared_ptr<HaveCard> card = Card();
    WithPlayer([&](const sample::Player& player) {
      const sample::Card& known = player.cards.at(m_Slot);
      EXPECT_EQ(std::tuple(card->Level, card->Exp, card->limitOver, card->imageNo),
                std::tuple(known.level, known.exp, known.blooms, known.picture));
      EXPECT_THAT(card->unLockSkillRoad, testing::UnorderedElementsAreArray(known.panels));
      EXPECT_EQ(UserData::Get()->money, player.money);
      // Goes by the server's items, so one that only the client holds is not noticed.
      for (const auto& [id, item] : player.items)
        EXPECT_EQ(UserData::Get()->HaveItemNum(id), item.count) << id;
    });
    EXPECT_EQ(TextOf("Status/Lv/txt_Lv"), Format("<size=24>{0}</size>/{1}", card->Level, card->MaxLevel()));
    EXPECT_EQ(TextOf("Status/status/Melody/txt_Num"), Format("{0:#,0}", card->Melody()));
  }

  int m_Slot = 0;
};

}  // namespace game
