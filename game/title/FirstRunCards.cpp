/*
 * Makes up for skipped draws by comparing the given step with two marks: up to GET_CARD_1 the
 * single card is pushed, up to GACHA_2 the ten fixed ones as well.
 */
#include "game/title/FirstRunCards.h"

#include "game/frame/ScreenParts.h"
#include "game/player/Tutorial.h"
#include "game/server/DBConnect.h"

namespace game {

Step PushFirstRunCards(int step) {
  using Tutorial::CHANNEL_MAIN;
  constexpr int GET_CARD = Tutorial::Step::GET_CARD_1, LEVEL = 1;
  static const std::vector<int> TEN_DRAWS = {11000, 21000, 31000, 41000, 51000,
                                             62000, 72000, 82000, 92000, 13000};
  DBConnect* connect = DBConnect::Get();
  // An earlier account is first moved to GET_CARD, the step from which the push below advances it.
  if (step < GET_CARD) co_await connect->SetTutorialStep(CHANNEL_MAIN, GET_CARD);
  if (step <= GET_CARD) {
    co_await Checked(
        connect->TutorialPushCard(Tutorial::GACHA_1_CARD, LEVEL, CHANNEL_MAIN, Tutorial::NextStep(GET_CARD)));
  }
  if (step <= Tutorial::Step::GACHA_2) co_await Checked(connect->DebugPushCards(TEN_DRAWS));
}

}  // namespace game
