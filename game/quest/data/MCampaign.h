// Campaigns: stories told for a while, costumes lent or put on, tickets, and the stages tied to them. What
// they cost and pay comes from the server.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MCampaignOne {
  int id = 0;
  int type = 0;      // a kind of MCampaign
  int val1 = 0;      // a story's kind, or a costume
  int val2 = 0;      // a story's id
  int group_id = 0;  // campaigns of one group are one chapter in the list of stories
  std::string name;
  int ticket_id = 0;
  std::optional<Date> start_date;  // from when its chapter is listed; without it, never
  std::optional<Date> registMinDate, registMaxDate;
  std::optional<Date> loginMinDate, loginMaxDate;  // while it runs

  // Now, unless a date is given. Both ends count.
  bool IsNowWithinLoginDate(std::optional<Date> date = {}) const;
  bool IsNowWithinRegistDate() const;

  static void Columns(ColumnList<MCampaignOne>& columns);
};

class MCampaign : public KeyedTable<MCampaign, MCampaignOne, &MCampaignOne::id> {
 public:
  using One = MCampaignOne;
  static constexpr int CAMPAIGN_NORMAL = 0, CAMPAIGN_STORY = 1, CAMPAIGN_AVATAR_CHANGE = 3,
                       CAMPAIGN_AVATAR_GET = 4;

  Row<One> GetCampaign(int id_) const { return Get(id_); }
  std::vector<Row<One>> GetCampaignType(int type_) const;
  std::vector<Row<One>> GetCampaignTime(int id_) const;  // those listed by now; -1 for all
  std::vector<Row<One>> GetNowDropTicketCampaign(const std::optional<Date>& date) const;
  std::vector<int> GetTempAvailableAvatarSDIds() const;  // costumes lent to everybody
  int GetForceChangeAvatarSDId()
      const;  // what everybody wears now, -1 for their own; the latest campaign wins
};

}  // namespace game
