/*
 * Sends the calls that grow cards, raise their limits, open their panels and build trust, and
 * reads the records that come back. Cards and assist cards share the body writers Lesson,
 * LimitOver and OpenPanels, and the paired methods differ in the protocol they name. A call leaves
 * its reply in m_ResponseJson; the reading constructors and Get...Receive functions work on a
 * reply handed to them.
 */
#include "game/server/calls/CardCalls.h"

#include "game/server/ReplyLists.h"
#include "game/server/RequestBodies.h"

namespace game {
namespace {

// The lambda holds its own copy of the record, because the body is written only when the routine
// begins, after this function has returned. Without a force_effect the key is left out of the body
// altogether.
auto Lesson(DBConnect::GrowCardsSend lesson, std::optional<int> force_effect) {
  return [=](JSON2Object& body) {
    Numbers{{"slid", lesson.baseSlotID}, {"mny", lesson.spendMoney}, {"exp", lesson.gainExp}}(body);
    if (force_effect) body.putInt("forceEffect", *force_effect);
    body.putJSON2Array("items", WriteItems(lesson.spendItems));
  };
}

// Keys as in a lesson, with "lmov" in place of "exp" and no "forceEffect"; assist cards use it
// too.
auto LimitOver(DBConnect::LimitOverCardSend send) {
  return [=](JSON2Object& body) {
    Numbers{{"slid", send.baseSlotID}, {"lmov", send.limitOver}, {"mny", send.spendMoney}}(body);
    body.putJSON2Array("items", WriteItems(send.spendItems));
  };
}

auto OpenPanels(DBConnect::OpenCardPanelsSend send) {
  return [=](JSON2Object& body) { send.Write(body); };
}

// The records about trust have an answer of their own beside the common one.
template <class Record>
std::optional<Record> ReadResult(const JSON2Object& json) {
  // A refusal by "result" gives an empty optional before any key of the record is read.
  if (json.getInt("result") != 0) return {};
  return ReadCompleted<Record>(json);
}

}  // namespace

// --- Cards ---

Step DBConnect::GetCardList() {
  return Call(Prot::Card_GetCardList);
}
Step DBConnect::GetCardAlbum() {
  return Call(Prot::Card_GetCardAlbum);
}
Step DBConnect::GetCardPanelList() {
  return Call(Prot::Card_GetCardPanelList);
}

// DBG_ becomes the optional force_effect, so "forceEffect" is sent for every value, 0 included.
// GrowDBGCard uses the same protocol and leaves the key out.
Step DBConnect::GrowCard(GrowCardsSend growCards, int DBG_) {
  return Call(Prot::Card_GrowCard, Lesson(std::move(growCards), DBG_));
}
Step DBConnect::GrowDBGCard(GrowCardsSend growCards) {
  return Call(Prot::Card_GrowCard, Lesson(std::move(growCards), {}));
}
Step DBConnect::LimitOverCard(LimitOverCardSend limitOverCardSend) {
  return Call(Prot::Card_LimitOverByUsingItem, LimitOver(std::move(limitOverCardSend)));
}
Step DBConnect::OpenCardPanels(OpenCardPanelsSend openCardPanelSend) {
  // The 1 allows a single transfer instead of the usual three. After a lost reply the client
  // cannot tell whether the panels were opened, so a failure here does not prove that nothing was
  // spent.
  return Call(Prot::Card_OpenCardPanels, OpenPanels(std::move(openCardPanelSend)), 1);
}
void DBConnect::OpenCardPanelsSend::Write(JSON2Object& body) const {
  Numbers{{"slid", cardSlot}, {"mny", useMoney}}(body);
  body.putJSON2Array("pnids", WriteNumbers(panelIDs));
  body.putJSON2Array("items", WriteItems(useItems));
}
Step DBConnect::SendOpenMaestroRoad(int SlotID) {
  return Call(Prot::Card_OpenMaestroRoad, Numbers{{"slid", SlotID}});
}

Step DBConnect::EquipSkill(int slotID, int skillID) {
  // The socket is fixed at 1; a caller chooses the slot and the skill.
  return Call(Prot::Card_EquipSkill, Numbers{{"slotID", slotID}, {"socketID", 1}, {"skillID", skillID}});
}
Step DBConnect::ChangeThumbnail(int slot_id, int image_no) {
  return Call(Prot::Card_ChangeThumbnail, Numbers{{"slid", slot_id}, {"thmnum", image_no}});
}

DBConnect::LimitOverCardReceive::LimitOverCardReceive(const JSON2Object& json)
    : Bp(json.getInt("mny")),
      bflmov(json.getInt("bflmov")),
      aflmov(json.getInt("aflmov")),
      spendItems(ReadPairs<ConnectItem>(json, "items", "id", "qty")) {}

// --- Assist cards ---

Step DBConnect::GetAssistCardList() {
  return Call(Prot::Card_GetAssistCardPanelList);
}
Step DBConnect::GrowAssistCard(GrowCardsSend growCards, int DBG_) {
  return Call(Prot::Card_GrowAssistCard, Lesson(std::move(growCards), DBG_));
}
Step DBConnect::LimitOverAssistCard(LimitOverCardSend limitOverCardSend) {
  return Call(Prot::Card_LimitOverAssistCardByUsingItem, LimitOver(std::move(limitOverCardSend)));
}
Step DBConnect::OpenAssistCardPanels(OpenCardPanelsSend openCardPanelSend) {
  return Call(Prot::Card_OpenAssistCardPanels, OpenPanels(std::move(openCardPanelSend)), 1);
}
Step DBConnect::OpenMaestroRoadForAssistCard(int SlotID) {
  return Call(Prot::Card_OpenMaestroRoadForAssistCard, Numbers{{"slid", SlotID}});
}

// --- Trust ---

Step DBConnect::CardUseTrustUpItem(int slot_id, int item_id, int item_num) {
  // Like opening panels, this gets one transfer, while GiveCake below keeps three.
  return Call(Prot::CardUseTrustUpItem, Numbers{{"slid", slot_id}, {"itid", item_id}, {"itqty", item_num}},
              1);
}
Step DBConnect::Card_DebugAddTrustExpCards(List<int> slot_ids, int trustExp) {
  const auto write = [=](JSON2Object& body) {
    Numbers{{"trustExp", trustExp}}(body);
    body.putJSON2Array("slotIDs", WriteNumbers(slot_ids));
  };
  return Call(Prot::Card_DebugAddTrustExpCards, write, 1);
}
Step DBConnect::SendCharaTrustRewardList(int CharaID) {
  return Call(Prot::Chara_GetCharaTrustRewardList, Numbers{{"crid", CharaID}});
}
Step DBConnect::GiveCake(ConnectItem item) {
  return Call(Prot::Chara_GiveCake, Numbers{{"itid", item.id}, {"itqty", item.qty}});
}

// Items and unlocked stories are taken apart into one list a key, so the id of an item and its
// amount stand in separate lists.
DBConnect::CardUseTrustUpItemData::CardUseTrustUpItemData(const JSON2Object& json)
    : tlv(json.getInt("tlv")),
      texp(json.getInt("texp")),
      fgem(json.getInt("fgem")),
      item_id(ReadColumn(json, "items", "id")),
      item_qty(ReadColumn(json, "items", "qty")),
      unlockedStories_type(ReadColumn(json, "unlockedStories", "type")),
      unlockedStories_id(ReadColumn(json, "unlockedStories", "id")),
      unlockedVoiceIDs(ReadNumbers(json, "unlockedVoiceIDs")),
      rcvcrtstrwdids(ReadNumbers(json, "rcvcrtstrwdids")) {}

// Each list becomes a map from "id" to "opn".
DBConnect::TrustRewardData::TrustRewardData(const JSON2Object& json)
    : storyList(ReadMap(json, "storyList", "id", "opn")),
      voiceList(ReadMap(json, "voiceList", "id", "opn")),
      rewardList(ReadMap(json, "rewardList", "id", "opn")) {}
auto DBConnect::GetCharaTrustRewardListReceive(const JSON2Object& json) -> std::optional<TrustRewardData> {
  return ReadResult<TrustRewardData>(json);
}

DBConnect::GiveCakeReceive::GiveCakeReceive(const JSON2Object& json)
    : givenCakes(ReadMap(json, "gvncnts", "id", "cnt")), afterItems(ReadMap(json, "items", "id", "qty")) {}
auto DBConnect::GetGiveCakeReceive(const JSON2Object& json) -> std::optional<GiveCakeReceive> {
  return ReadResult<GiveCakeReceive>(json);
}

}  // namespace game
