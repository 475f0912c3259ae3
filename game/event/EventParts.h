// Small things that several screens of events show alike.
#pragma once

#include <memory>
#include <string>

#include "engine/scene/Node.h"
#include "game/event/data/EventPrize.h"
#include "game/event/data/MEventList.h"
#include "game/util/Date.h"

namespace game {

class SvrAssetManager;
class UIOScrollViewWrapper;

// The first prize of these kinds, or else the card that the player's choice makes of the reward.
EventPrize PointPrize(const MEventPointRewardOne& reward, std::initializer_list<int> kinds);
std::string PrizeName(const EventPrize& prize);  // empty for what no table knows
std::string TimesText(int count);                // "×1,000"; empty below 1
// On a Widget/RewardIcon, without a count.
void ShowPrize(engine::Node& icon, const std::shared_ptr<SvrAssetManager>& loader, const EventPrize& prize);

std::string PlaceText(int place);  // a dash for none
// When the server has counted; it says 1970 when it has not yet.
std::string CountTimeText(const std::optional<Date>& time, const std::string& never);

bool HasCardToChoose(int event_id);
// Asks the server for the player's choice, unless it is known or there is none to make.
engine::Step FetchCardChoice(int event_id);

// Goods that came to the event's counter later and have not been looked at.
bool HasNewTradeGoods(const MEventListOne& event);

// A list may stretch only when it is longer than its view.
void FitMovement(const UIOScrollViewWrapper& list);

}  // namespace game
