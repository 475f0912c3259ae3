// What cards and assist cards have in common when they grow.
#pragma once

#include <cstdint>
#include <map>

#include "sample/server/Calls.h"
#include "sample/server/rules/Gains.h"

namespace game {
struct MSkillRoadOneBase;
}

namespace sample {

struct Price {
  std::int64_t money = 0;
  std::map<int, int> items;
};
// Takes what the request wants to spend if it is the price, but for the items that are spared.
void Pay(const Call& call, const Turn& turn, Gains& gains, Price price,
         const std::map<int, int>& spared = {});

struct Lesson {
  Price price;
  int exp;  // with what luck has added
  int effect;
};
Lesson LessonIn(const Call& call, const Turn& turn);
void TellLesson(Json& reply, const Card& card, const Lesson& lesson);

void AddPanelPrice(const game::MSkillRoadOneBase& panel, Price& price);
// Opens a panel and adds it to the price. Refused for none, and for one that the card cannot take yet.
void WalkTo(const game::MSkillRoadOneBase* panel, const Turn& turn, Card& card, int max_blooms, Price& price);

}  // namespace sample
