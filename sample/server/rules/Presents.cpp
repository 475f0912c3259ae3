// The box where presents wait, for a while or for good.
#include <ranges>

#include "engine/base/Text.h"
#include "game/master/data/MItem.h"
#include "game/util/Kinds.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Guides.h"
#include "sample/server/rules/Items.h"

namespace sample {

namespace {

// Counts the newest ones, since received presents go in at the front and the list is cut at its
// end.
constexpr std::size_t HISTORY = 50;

// Older saves may hold items that no table has now: without a name or picture, and never to be taken.
bool HasLeftTables(const Turn& turn, const Present& present) {
  // Kinds other than items are not looked up here and so never count as gone.
  return present.kind == game::ItemType::ITEM && !turn.tables.items->Get(present.thing);
}

// Handles slot by slot: a slot that is unknown or does not fit is told back, and the rest are
// still given. A slot sent twice is refused the second time, as its present has been erased by
// then.
void Receive(Call& call) {
  Player& me = call.Me();
  RemoveOldPresents(call.MyTurn());
  Gains gains(call.MyTurn());
  std::vector<int> refused;
  bool found = false;
  for (const int slot : call.Numbers("slotIDs")) {
    const auto place = me.presents.find(slot);
    if (place == me.presents.end()) {
      refused.push_back(slot);
      continue;
    }
    found = true;
    // A copy, because the erase below destroys the original before it goes into the history.
    Present present = place->second;
    // Asked anew for each present, after the earlier ones have been given.
    if (!gains.Fits(present.kind, present.thing, present.count)) {
      refused.push_back(slot);
      continue;
    }
    gains.Give(present.kind, present.thing, present.count);
    me.presents.erase(place);
    present.received = call.time;
    me.received.insert(me.received.begin(), std::move(present));
  }
  // Presents that were found but do not fit pass here and are only listed as unreceived.
  Require(found, NOT_FOUND_GIFT, "none of these presents is there");
  if (me.received.size() > HISTORY) me.received.resize(HISTORY);
  MoveGuide(call);
  gains.Tell(call.reply);
  call.reply["unreceivedSlotIDs"] = refused;
}

const bool LIST = AnswerCall(Prot::Gift_GetGiftList, [](Call& call) {
  RemoveOldPresents(call.MyTurn());
  call.reply["giftList"] = PresentList(call.Me());
});

const bool RECEIVE =
    AnswerCall(Prot::Receive_Gifts, Receive) && AnswerCall(Prot::Tutorial_ReceiveGifts, Receive);

const bool RECEIVED = AnswerCall(Prot::Get_ReceivedGiftList, [](Call& call) {
  const Turn turn = call.MyTurn();
  Json& list = call.reply["receivedList"] = Json::array();
  for (const Present& present :
       std::views::reverse(turn.me.received)) {  // the client takes the last for the newest
    if (HasLeftTables(turn, present)) continue;
    list.push_back({{"type", present.kind},
                    {"itid", present.thing},
                    {"itqty", present.count},
                    {"cmt", present.comment},
                    {"lmdt", present.until},
                    {"rcvdt", present.received}});
  }
});

}  // namespace

bool IsOver(const Present& present, std::int64_t now) {
  // The last second still counts: with an end of 100, the present is there at 100 and gone at 101.
  return present.until < now && present.until != FOR_GOOD;
}

// Runs before the box is listed or emptied, so neither meets a present whose time is over.
void RemoveOldPresents(const Turn& turn) {
  std::erase_if(turn.me.presents, [&](const auto& one) {
    return IsOver(one.second, turn.now) || HasLeftTables(turn, one.second);
  });
}

}  // namespace sample
