// Cards and characters that count for more while a campaign runs.
#pragma once

#include "game/util/Table.h"
#include "game/util/TableParts.h"

namespace game {

// Ties the shared bonus row to a campaign and groups the rows by campaign id. The campaign table
// is passed into each query, since the rows hold only the id and not the dates.
class MCampaign;

struct MCampaignBonusCardOne : BonusCardOne {
  int campaign_id = 0;

  bool IsValid(const MCampaign& campaigns) const;

  static void Columns(ColumnList<MCampaignBonusCardOne>& columns) {
    // This Columns hides the one of the base, so the base's columns are added by an explicit call.
    BonusCardOne::Columns(columns);
    columns("campaign_id", &MCampaignBonusCardOne::campaign_id);
  }
};

class MCampaignBonusCard
    : public GroupedTable<MCampaignBonusCard, MCampaignBonusCardOne, &MCampaignBonusCardOne::campaign_id> {
 public:
  using One = MCampaignBonusCardOne;

  std::vector<Row<One>> GetCardList(int campaign_id, const MCampaign& campaigns) const;
  std::vector<Row<One>> GetCharaList(int campaign_id, const MCampaign& campaigns) const;
  std::vector<int> GetCardIDList(int campaign_id, const MCampaign& campaigns) const;
  int GetCardBonusValue(int campaign_id, int card_id, int limitover, const MCampaign& campaigns) const;
  int GetCharaBonusValue(int campaign_id, int chara_id, const MCampaign& campaigns) const;
};

}  // namespace game
