#pragma once

namespace game {

class CardSelectScene;

// Has the picker show on each card what it brings in the events and campaigns that run now. A kind of bonus
// that no card has stays out of its list.
void MarkRunningBonuses(CardSelectScene& picker);

}  // namespace game
