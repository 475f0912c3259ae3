/*
 * Holds the passes from the server's replies and answers questions about one of them, the one with
 * the latest opndt. SetSubscript fills the list, from a reply in hand or from the one that Connect
 * fetches. Every check picks the pass anew, tests its span in Japanese time and, for benefits,
 * compares the used counts with the master data. AddItem raises those counts locally, so later
 * checks see the use without a new reply.
 */
#include "game/player/NowSubscriptionList.h"

#include <algorithm>

#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/player/ScreenCalls.h"
#include "game/player/UserData.h"
#include "game/server/ReplyLists.h"
#include "game/server/calls/ShopCalls.h"
#include "game/shop/data/MPaymentSubscriptionBenefit.h"
#include "game/util/Clocks.h"

namespace game {
namespace {

using Pass = DBConnect::SubscriptionList;

Date Calendar(std::int64_t unix_seconds) {
  return Date(unix_seconds) + Date::JAPANESE_TIMEZONE;
}

// The one opened last; of equal ones the first.
std::shared_ptr<Pass> Current(const std::vector<std::shared_ptr<Pass>>& passes) {
  // An empty list gives null, which callers must test before they use the pass.
  const auto last = std::ranges::max_element(passes, {}, &Pass::opndt);
  return last == passes.end() ? nullptr : *last;
}

// The start counts, the end does not. The later of nextmonbnfdt and the given end decides: with
// the 10th and the 5th, the pass still counts on the 7th.
bool IsActive(const Pass& pass, std::int64_t end) {
  const Date now = Util::JapaneseDate();
  return Calendar(pass.opndt) <= now &&
         now < NowSubscriptionList::CompDate(Calendar(pass.nextmonbnfdt), Calendar(end));
}

// None unless it is of this type and in force.
Row<MPaymentSubscriptionBenefit::One> FindBenefit(int id, int type) {
  const auto benefit = MasterData::Find(&MasterData::mPaymentSubscriptionBenefit, id);
  const bool counts =
      benefit && benefit->type == type && benefit->IsValid(MasterData::Get()->mPaymentSubscriptionVersion);
  return counts ? benefit : nullptr;
}

}  // namespace

void NowSubscriptionList::SetSubscript(const JSON2Object& json) {
  // Without the key the old passes stay; a list that is there but empty clears them.
  if (!json.has("subscriptionList")) return;
  Init();
  for (Pass& pass : ReadList<Pass>(json, "subscriptionList"))
    subscriptionList.push_back(std::make_shared<Pass>(std::move(pass)));
  UserData::Get()->m_SubscrLastUpdateDate = Util::JapaneseDate();
}

engine::Step NowSubscriptionList::Connect() {
  Init();
  DBConnect* connect = DBConnect::Get();
  co_await connect->GetSubscriptionList();
  if (!connect->IsCompleted()) co_await ScreenCalls::Get().TitleBackDialogStep(connect->CreateDialogText());
  SetSubscript(connect->m_ResponseJson);
  // Set here as well, because SetSubscript leaves early when the reply has no list.
  UserData::Get()->m_SubscrLastUpdateDate = Util::JapaneseDate();
}

bool NowSubscriptionList::CheckSubscription(CheckSubscriptionType type) const {
  constexpr int MEMBERSHIP = 1;
  const std::shared_ptr<Pass> pass = Current(subscriptionList);
  if (!pass) return false;
  // Time for benefits is asked of a pass with any gdsid and runs to usinglmdt; membership needs
  // the one gdsid and runs to lmdt.
  if (type == CheckSubscriptionType::BEN) return IsActive(*pass, pass->usinglmdt);
  return pass->gdsid == MEMBERSHIP && IsActive(*pass, pass->lmdt);
}

bool NowSubscriptionList::CheckBenefits(int type) const {
  const std::shared_ptr<Pass> pass = Current(subscriptionList);
  if (!pass || !IsActive(*pass, pass->usinglmdt)) return false;
  std::int64_t used = 0, granted = 0;
  for (const Pass::bnf& record : pass->bnfs) {
    const auto benefit = FindBenefit(record.id, type);
    if (!benefit) continue;
    used += record.cnt;
    granted += benefit->count;
  }
  // Summed over all matching records: 2 of 3 and 1 of 1 used gives 3 < 4, so something is left.
  // With no match it is 0 < 0, false.
  return used < granted;
}

int NowSubscriptionList::GetBenefitId(int type, int& gdsid) const {
  gdsid = 0;
  const std::shared_ptr<Pass> pass = Current(subscriptionList);
  if (!pass || !IsActive(*pass, pass->usinglmdt)) return -1;
  for (const Pass::bnf& record : pass->bnfs) {
    const auto benefit = FindBenefit(record.id, type);
    // A record that is used up is passed over, so a later one of the same type can still serve.
    if (!benefit || record.cnt >= benefit->count) continue;
    gdsid = pass->gdsid;
    return benefit->id;
  }
  return -1;
}

void NowSubscriptionList::AddItem(int gdsid, int benefit_id, int count) {
  for (const std::shared_ptr<Pass>& pass : subscriptionList) {
    if (pass->gdsid != gdsid) continue;
    for (Pass::bnf& record : pass->bnfs) {
      if (record.id == benefit_id) record.AddCnt(count);
    }
  }
}

Date NowSubscriptionList::CompDate(const std::optional<Date>& time1, const std::optional<Date>& time2) {
  // Stands in for a missing date so that a real later one wins; with both missing, IsActive finds
  // the end long past.
  const Date LONG_PAST(std::int64_t{Date::JAPANESE_TIMEZONE});
  return std::max(InvalidTimeCheck(time1) ? LONG_PAST : *time1, InvalidTimeCheck(time2) ? LONG_PAST : *time2);
}
bool NowSubscriptionList::InvalidTimeCheck(const std::optional<Date>& date) {
  return !date || Util::IsPermanentMeanDate(date);
}

}  // namespace game
