/*
 * Finds the bonus cards and characters of events and the rates they add. Every public lookup goes
 * through ValidWith, so rows outside their dates drop out before a list or a rate is made. The
 * versions that take a schedule join the lists of all open runs first.
 */
#include "game/event/data/MEventBonusCard.h"

#include "game/event/data/MEventSchedule.h"
#include "game/util/Clocks.h"

namespace game {
namespace {

using Rows = std::vector<Row<MEventBonusCardOne>>;

// The member pointer chooses the column that must be filled, so one filter serves both characters
// and cards.
Rows ValidWith(const Rows& rows, int BonusCardOne::* id) {
  Rows valid;
  for (const Row<MEventBonusCardOne>& row : rows) {
    if ((*row).*id > 0 && row->IsValid()) valid.push_back(row);
  }
  return valid;
}

std::vector<int> CardsOf(const Rows& rows) {
  std::vector<int> cards;
  for (const Row<MEventBonusCardOne>& row : rows) cards.push_back(row->card_id);
  return cards;
}

int BonusOf(const Rows& rows, int card_id, int limitover) {
  for (const Row<MEventBonusCardOne>& row : rows) {
    // The first matching row decides, without adding up later ones. A rate of 20 with 5 for each
    // limitover gives 35 at limitover 3.
    if (row->card_id == card_id) return row->bonus_rate + limitover * row->bonus_limitover_rate;
  }
  return 0;
}

}  // namespace

bool MEventBonusCardOne::IsValid() const {
  // A row without an end date never runs out.
  return IsReleased(start_date) && !(end_date && *end_date < Util::JapaneseDate());
}

Rows MEventBonusCard::GetCharaList(int event_id) const {
  return ValidWith(GetList(event_id), &BonusCardOne::chara_id);
}

Rows MEventBonusCard::GetCardList(int event_id) const {
  return ValidWith(GetList(event_id), &BonusCardOne::card_id);
}

std::vector<int> MEventBonusCard::GetCardIDList(int event_id) const {
  return CardsOf(GetCardList(event_id));
}

int MEventBonusCard::GetCharaBonusValue(int event_id, int chara_id) const {
  for (const Row<One>& row : GetCharaList(event_id)) {
    if (row->chara_id == chara_id) return row->bonus_rate;
  }
  return 0;
}

int MEventBonusCard::GetCardBonusValue(int event_id, int card_id, int limitover) const {
  return BonusOf(GetCardList(event_id), card_id, limitover);
}

Rows MEventBonusCard::GetCardList(const MEventSchedule& runs) const {
  Rows all;
  for (const Row<MEventSchedule::One>& run : runs.GetOpendSchedule(Util::JapaneseDate())) {
    // Rows keep the order of the runs, which decides the rate when a card has a bonus in two open
    // events.
    for (Row<One>& row : GetCardList(run->event_id)) all.push_back(std::move(row));
  }
  return all;
}

std::vector<int> MEventBonusCard::GetCardIDList(const MEventSchedule& runs) const {
  return CardsOf(GetCardList(runs));
}

int MEventBonusCard::GetCardBonusValue(int card_id, int limitover, const MEventSchedule& runs) const {
  return BonusOf(GetCardList(runs), card_id, limitover);
}

}  // namespace game
