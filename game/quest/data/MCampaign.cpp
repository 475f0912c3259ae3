/*
 * Answers which campaigns count at a given moment. The queries filter the table by type, id or
 * ticket and compare its dates with the Japanese clock or a date passed in. The costume queries
 * build on GetCampaignType and the login period.
 */
#include "game/quest/data/MCampaign.h"

#include "game/util/Clocks.h"

namespace game {
namespace {

// A missing bound leaves its side open, so a row without both dates is always within.
bool IsWithin(const Date& date, const std::optional<Date>& first, const std::optional<Date>& last) {
  return (!first || *first <= date) && (!last || date <= *last);
}

}  // namespace

void MCampaignOne::Columns(ColumnList<MCampaignOne>& columns) {
  using One = MCampaignOne;
  columns("id", &One::id)("type", &One::type)("val1", &One::val1)("val2", &One::val2)("group_id",
                                                                                      &One::group_id);
  columns("name", &One::name)("ticket_id", &One::ticket_id)("start_date", &One::start_date);
  columns("regist_min_date", &One::registMinDate)("regist_max_date", &One::registMaxDate);
  columns("login_min_date", &One::loginMinDate)("login_max_date", &One::loginMaxDate);
}

bool MCampaignOne::IsNowWithinLoginDate(std::optional<Date> date) const {
  return IsWithin(date ? *date : Util::JapaneseDate(), loginMinDate, loginMaxDate);
}

bool MCampaignOne::IsNowWithinRegistDate() const {
  return IsWithin(Util::JapaneseDate(), registMinDate, registMaxDate);
}

std::vector<Row<MCampaignOne>> MCampaign::GetCampaignType(int type_) const {
  return Where([=](const One& campaign) { return campaign.type == type_; });
}

// A row without a start date is dropped even when its id is asked for.
std::vector<Row<MCampaignOne>> MCampaign::GetCampaignTime(int id_) const {
  const Date now = Util::JapaneseDate();
  return Where([&](const One& campaign) {
    return campaign.start_date && *campaign.start_date <= now && (id_ == -1 || campaign.id == id_);
  });
}

// An empty date is handed on and stands for now.
std::vector<Row<MCampaignOne>> MCampaign::GetNowDropTicketCampaign(const std::optional<Date>& date) const {
  return Where(
      [&](const One& campaign) { return campaign.ticket_id > 0 && campaign.IsNowWithinLoginDate(date); });
}

std::vector<int> MCampaign::GetTempAvailableAvatarSDIds() const {
  std::vector<int> costumes;
  for (const Row<One>& campaign : GetCampaignType(CAMPAIGN_AVATAR_GET)) {
    // Two running campaigns can lend the same costume; it is listed once, at its first place.
    if (campaign->IsNowWithinLoginDate() && std::ranges::find(costumes, campaign->val1) == costumes.end())
      costumes.push_back(campaign->val1);
  }
  return costumes;
}

int MCampaign::GetForceChangeAvatarSDId() const {
  Row<One> latest;
  for (const Row<One>& campaign : GetCampaignType(CAMPAIGN_AVATAR_CHANGE)) {
    // An empty optional compares as less than any date, so a campaign without a login start gives
    // way to one that has it. On equal starts the earlier row stays.
    if (campaign->IsNowWithinLoginDate() && (!latest || latest->loginMinDate < campaign->loginMinDate))
      latest = campaign;
  }
  return latest ? latest->val1 : -1;
}

}  // namespace game
