// Columns that several master tables share. A row derives from the part and lists it with its own columns:
//
//   static void Columns(ColumnList<MMainQuestDropOne>& columns) {
//     RewardBase::Columns(columns);
//     columns("quest_id", &MMainQuestDropOne::quest_id);
//   }
#pragma once

namespace game {

struct RewardBase {
  int money = 0;
  int dia = 0;
  int item_id = 0;
  int item_num = 0;
  int card_id = 0;

  static void Columns(auto& columns) {
    columns("money", &RewardBase::money)("dia", &RewardBase::dia)("item_id", &RewardBase::item_id);
    columns("item_num", &RewardBase::item_num)("card_id", &RewardBase::card_id);
  }
};

// A card's bonus is bonus_rate + how often it has bloomed × bonus_limitover_rate.
struct BonusCardOne {
  int chara_id = 0;
  int card_id = 0;
  int bonus_rate = 0;
  int bonus_limitover_rate = 0;

  static void Columns(auto& columns) {
    columns("chara_id", &BonusCardOne::chara_id)("card_id", &BonusCardOne::card_id);
    columns("bonus_rate", &BonusCardOne::bonus_rate);
    columns("bonus_limitover_rate", &BonusCardOne::bonus_limitover_rate);
  }
};

}  // namespace game
