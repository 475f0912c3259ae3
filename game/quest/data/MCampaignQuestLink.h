// A word after a good performance on certain stages, with a link.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MCampaignQuestLinkOne {
  int id = 0;
  std::optional<Date> start_time, end_time;
  int stage_id = 0;
  std::string url;
  std::string title;
  std::string txt1, txt2, txt3;  // {0} of txt2 is the end; "|" breaks the lines of txt2 and txt3
  std::string link;              // on the button

  bool IsValid() const;  // now; both ends count

  static void Columns(ColumnList<MCampaignQuestLinkOne>& columns) {
    using One = MCampaignQuestLinkOne;
    columns("id", &One::id)("start_time", &One::start_time)("end_time", &One::end_time);
    columns("stage_id", &One::stage_id)("url", &One::url)("title", &One::title)("txt1", &One::txt1);
    columns("txt2", &One::txt2)("txt3", &One::txt3)("link", &One::link);
  }
};

class MCampaignQuestLink
    : public KeyedTable<MCampaignQuestLink, MCampaignQuestLinkOne, &MCampaignQuestLinkOne::id> {
 public:
  using One = MCampaignQuestLinkOne;

  Row<One> GetCampaign(int id_) const { return Get(id_); }
  Row<One> GetFromStageID(int stage_id_) const;
};

}  // namespace game
