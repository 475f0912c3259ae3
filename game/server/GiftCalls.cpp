/*
 * Sends the requests that list and receive gifts, and reads a gift entry into SendReceiveGifts.
 */
#include "game/server/calls/GiftCalls.h"

#include "game/server/RequestBodies.h"

namespace game {

Step DBConnect::GetGiftList() {
  return Call(Prot::Gift_GetGiftList);
}
// The lambda keeps its own copy of the slots, and all of them go out in one request as an array.
Step DBConnect::ReceiveGifts(List<int> slot) {
  return Call(Prot::Receive_Gifts,
              [=](JSON2Object& body) { body.putJSON2Array("slotIDs", WriteNumbers(slot)); });
}
Step DBConnect::GetReceivedGiftList() {
  return Call(Prot::Get_ReceivedGiftList);
}

DBConnect::SendReceiveGifts::SendReceiveGifts(const JSON2Object& one)
    : slid(one.getInt("slid")),
      type(one.getInt("type")),
      itid(one.getInt("itid")),
      itqty(one.getInt("itqty")),
      cmt(one.getString("cmt")),
      lmdt(one.getLong("lmdt")) {}

}  // namespace game
