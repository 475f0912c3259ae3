/*
 * Builds debug requests that read or change an account's currency, rank, items, cards, practice
 * levels, resets and clock. Each call pairs a protocol entry with a writer that fills the JSON
 * body, hands both to Call and returns its Step; a request with nothing to send passes the
 * protocol alone. Plain integers go through Numbers, while ID lists and two-column tables share
 * Ids and Pairs. Lambdas are written out only where a body needs text, a 64-bit value, a second
 * table or a ready-made object.
 */
#include "game/server/calls/DebugCalls.h"

#include "game/server/ReplyLists.h"
#include "game/server/RequestBodies.h"

namespace game {
namespace {

// Captures by value because the writer outlives this function and its parameters. For list only
// the pointer is copied, not the text, so pass a string literal as the callers here do.
auto Ids(const char* list, std::vector<int> ids) {
  return [=](JSON2Object& body) { body.putJSON2Array(list, WriteNumbers(ids)); };
}

// From a map, or from records of two numbers.
template <class Records>
auto Pairs(const char* list, const char* first, const char* second, Records records) {
  return [=](JSON2Object& body) {
    body.putJSON2Array(list, WriteList(records, [=](JSON2Object& one, const auto& record) {
                         // The binding takes map entries and two-field structs alike, by position
                         // and not by name. A map entry of 7 and 3 with the names itemID and
                         // itemQty becomes {"itemID": 7, "itemQty": 3}, so reordering the fields
                         // of a record type would swap the numbers sent.
                         const auto& [key, value] = record;
                         Numbers{{first, key}, {second, value}}(one);
                       }));
  };
}

}  // namespace

// --- Purse and rank ---

Step DBConnect::DebugGetMoney() {
  return Call(Prot::Debug_GetMoney);
}
Step DBConnect::DebugSetMoney(int money) {
  return Call(Prot::Debug_SetMoney, Numbers{{"money", money}});
}
Step DBConnect::DebugSetFreeGem(int freeGem) {
  return Call(Prot::Debug_SetFreeGem, Numbers{{"freeGem", freeGem}});
}
Step DBConnect::DebugSetPaidGem(int paidGem) {
  return Call(Prot::Debug_SetPaidGem, Numbers{{"paidGem", paidGem}});
}
Step DBConnect::DebugSetFriendPoint(int friendPoint) {
  return Call(Prot::Debug_SetFriendPoint, Numbers{{"friendPoint", friendPoint}});
}
Step DBConnect::DebugSetStamina(int stamina) {
  return Call(Prot::Debug_SetStamina, Numbers{{"stamina", stamina}});
}
Step DBConnect::DebugSetPlayerRankExp(int rank, int exp) {
  return Call(Prot::Debug_SetPlayerRankExp, Numbers{{"rank", rank}, {"exp", exp}});
}
Step DBConnect::DebugSetCeilingPt(int gacha_caseID, int setPt) {
  return Call(Prot::Debug_SetCeilingPt, Numbers{{"gchid", gacha_caseID}, {"setpt", setPt}});
}
Step DBConnect::DebugSetEventPt(int event_id, int season_id, int setPt) {
  return Call(Prot::Debug_SetEventPt, Numbers{{"evtid", event_id}, {"ssnid", season_id}, {"setpt", setPt}});
}

// --- Things ---

Step DBConnect::DebugSetItems(List<DebugItem> items) {
  return Call(Prot::Debug_SetItems, Pairs("items", "itemID", "itemQty", std::move(items)));
}
Step DBConnect::DebugSetSkillItems(List<DebugItem> items) {
  return Call(Prot::Debug_SetSkillItems,
              Pairs("skillItems", "skillItemID", "skillItemQty", std::move(items)));
}
Step DBConnect::DebugPushAvatars(List<int> avatarIDs) {
  return Call(Prot::Debug_PushAvatars, Ids("avatarIDs", std::move(avatarIDs)));
}
Step DBConnect::DebugPushGifts(List<DebugGifts> gifts) {
  // Gifts need their own writer because the comment is text: Numbers fills the three integers,
  // then putString adds the comment to the same object.
  return Call(Prot::Debug_PushGifts, [=](JSON2Object& body) {
    body.putJSON2Array("gifts", WriteList(gifts, [](JSON2Object& one, const DebugGifts& gift) {
                         Numbers{
                             {"type", gift.type}, {"itemID", gift.itemID}, {"itemQty", gift.itemQty}}(one);
                         one.putString("comment", gift.comment);
                       }));
  });
}
Step DBConnect::DebugEditBgmExp(Amounts setBgmExpList) {
  return Call(Prot::Debug_SetBgmExp, Pairs("bgmExpList", "id", "exp", std::move(setBgmExpList)));
}

// --- Cards ---

Step DBConnect::DebugPushCards(List<int> card_id) {
  return Call(Prot::Debug_PushCards, Ids("cardIDs", std::move(card_id)));
}
// Cards are added by card ID, but this call and the later ones that alter cards name them by slot
// ID, so the two kinds of number must not be mixed.
Step DBConnect::DebugDropCard(int slot_id) {
  return Call(Prot::Debug_DropCard, Numbers{{"slotID", slot_id}});
}
Step DBConnect::DebugAddCardExp(int slot_id, int setExp) {
  // The amount goes out as addExp, so treat it as experience to add and not as a new total,
  // whatever the parameter name suggests.
  return Call(Prot::Debug_AddCardExp, Numbers{{"slotID", slot_id}, {"addExp", setExp}});
}
Step DBConnect::DebugResetCardParams(List<int> slotIDs) {
  return Call(Prot::Debug_ResetCardParams, Ids("slotIDs", std::move(slotIDs)));
}
Step DBConnect::DebugSetCardParamsMax(List<int> slotIDs) {
  return Call(Prot::Debug_SetCardParamsMax, Ids("slotIDs", std::move(slotIDs)));
}
Step DBConnect::DebugPushAssistCards(List<int> card_id) {
  return Call(Prot::Debug_PushAssistCards, Ids("ascardIDs", std::move(card_id)));
}
Step DBConnect::DebugResetAssistCardParams(List<int> slotIDs) {
  return Call(Prot::Debug_ResetAssistCardParams, Ids("aslotIDs", std::move(slotIDs)));
}
Step DBConnect::DebugAddTrustLevel(Amounts trustLvs) {
  return Call(Prot::Debug_AddTrustLevel, Pairs("cardTrustLevels", "slotID", "tlv", std::move(trustLvs)));
}
Step DBConnect::DebugResetTrustLevel(List<int> slotIDs) {
  return Call(Prot::Debug_ResetCardTrustLevel, Ids("slotIDs", std::move(slotIDs)));
}

// Reads one afterTrustLevels array twice, both times keyed by slotID, so tlvs and texps share
// their keys: {"slotID": 4, "tlv": 2, "texp": 30} gives 2 and 30 under key 4. Unlocked stories are
// likewise split into a type column and an ID column of one array.
DBConnect::DebugAddTrustLevelData::DebugAddTrustLevelData(const JSON2Object& json)
    : tlvs(ReadMap(json, "afterTrustLevels", "slotID", "tlv")),
      texps(ReadMap(json, "afterTrustLevels", "slotID", "texp")),
      fgem(json.getInt("fgem")),
      items(ReadMap(json, "items", "id", "qty")),
      unlockedStoriesType(ReadColumn(json, "unlockedStories", "type")),
      unlockedStoriesID(ReadColumn(json, "unlockedStories", "id")),
      unlockedVoiceIDs(ReadNumbers(json, "unlockedVoiceIDs")),
      rcvcrtstrwdids(ReadNumbers(json, "rcvcrtstrwdids")) {}

// --- Free practice ---

Step DBConnect::DebugAddFreePracticeCharaLevel(Amounts charaLevelDict, Amounts charaExpDict) {
  return Call(Prot::FreePractice_DebugAddFreePracticeCharaLevel, [=](JSON2Object& body) {
    // The level table decides who is sent, and the experience table is only looked up. With levels
    // {3: 10} and experience {3: 250, 4: 90}, one entry goes out, for character 3 with lv 10 and
    // exp 250. Capturing by reference works because the outer lambda, which owns both tables, is
    // still running while the array is built.
    body.putJSON2Array("charaLevels", WriteList(charaLevelDict, [&](JSON2Object& one, const auto& entry) {
                         const auto& [chara, level] = entry;
                         const int exp = charaExpDict.Get(chara);
                         Numbers{{"charaID", chara}, {"lv", level}, {"exp", exp}}(one);
                       }));
  });
}
Step DBConnect::DebugResetFreePracticeLevel(List<int> charaIDList) {
  return Call(Prot::FreePractice_DebugResetFreePracticeLevel, Ids("charaIDs", std::move(charaIDList)));
}
Step DBConnect::DebugCountUpFreePractice(Amounts menuCountDict) {
  return Call(Prot::FreePractice_DebugCountUpFreePractice,
              Pairs("practiceMenus", "menuID", "count", std::move(menuCountDict)));
}

// --- To try something again ---

Step DBConnect::DebugResetLoginBonus() {
  return Call(Prot::Debug_ResetLoginBonus);
}
Step DBConnect::DebugResetDailyGacha() {
  return Call(Prot::Debug_ResetDailyGacha);
}
Step DBConnect::DebugResetQuest() {
  return Call(Prot::Debug_ResetQuest);
}
Step DBConnect::DebugResetTradedGoodsCount() {
  return Call(Prot::Debug_ResetTradedGoodsCount);
}
Step DBConnect::DebugResetShopGoodsCount() {
  return Call(Prot::Debug_ResetShopGoodsCount);
}
Step DBConnect::DebugChangeBingoSheet(int openid, bool isRare, int sheetnum) {
  // The request takes a channel number and not a flag, so isRare picks one of two constants.
  const int channel = isRare ? BingoSheetChannel::RARE : BingoSheetChannel::NORMAL;
  return Call(Prot::Debug_ChangeBingoSheet,
              Numbers{{"openid", openid}, {"sheetchannel", channel}, {"sheetnum", sheetnum}});
}
Step DBConnect::DebugChangePrevSupportInfo(int friendSupportCount, int nonFriendSupportCount,
                                           int supportCountUpdated, int lastIncentiveReceived) {
  return Call(Prot::Debug_ChangePrevSupportInfo, Numbers{{"frsupcnt", friendSupportCount},
                                                         {"nonfrsupcnt", nonFriendSupportCount},
                                                         {"updated", supportCountUpdated},
                                                         {"lastrcv", lastIncentiveReceived}});
}

// --- The account's own clock ---

Step DBConnect::DebugSetLocalTime(std::int64_t localUnixTime) {
  // putLong keeps all 64 bits; a time above 2147483647 would not fit a 32-bit int.
  return Call(Prot::Debug_DebugSetLocalTime, [=](JSON2Object& body) { body.putLong("dt", localUnixTime); });
}
Step DBConnect::DebugResetLocalTime() {
  return Call(Prot::Debug_DebugResetLocalTime);
}

Step DBConnect::DebugProtocolTest(JSON2Object json, int ProtID) {
  // The protocol entry is made on the spot from the caller's number, so an ID without a Prot
  // constant can be tried. The assignment replaces the whole body instead of merging json into it.
  return Call({ProtID, "Debug_ProtocolTest"}, [json](JSON2Object& body) { body = json; });
}

}  // namespace game
