/*
 * Builds the requests of the tutorial and reads the reply to its first draw. All of them but
 * SkipTutorial carry tutchn and tutstep, so the same request that does something also tells how
 * far the tutorial has come. Bodies with lists or mixed types are put together in a lambda, piece
 * by piece, because the order of the writes is the order of the keys.
 */
#include "game/server/calls/TutorialCalls.h"

#include "game/server/ReplyLists.h"
#include "game/server/RequestBodies.h"
#include "game/server/calls/CardCalls.h"

namespace game {

Step DBConnect::SetTutorialStep(int tutchn, int tutstep) {
  return Call(Prot::Tutorial_SetTutorialStep, Numbers{{"tutchn", tutchn}, {"tutstep", tutstep}});
}
Step DBConnect::SkipTutorial(int type) {
  return Call(Prot::Tutorial_SkipTutorial, Numbers{{"type", type}});
}

Step DBConnect::TutorialSetUserHeroineName(std::string name, std::string familyName, std::string givenName,
                                           int mon, int day, int tutchn, int tutstep) {
  return Call(Prot::Tutorial_SetUserHeroineName, [=](JSON2Object& body) {
    // Texts and Numbers each hold one type of value, so a mixed body takes both, run one after the
    // other on the same object.
    Texts{{"name", name}, {"familyName", familyName}, {"givenName", givenName}}(body);
    Numbers{{"mon", mon}, {"day", day}, {"tutchn", tutchn}, {"tutstep", tutstep}}(body);
  });
}

// --- The first draw, which the player may repeat before it counts ---

Step DBConnect::TutorialRunGacha(int gachaGoodsID, List<int> CardId, int tutstep, int tutchn) {
  return Call(Prot::Tutorial_RunGacha, [=](JSON2Object& body) {
    // Here tutstep stands before tutchn, and both come before the list. The parameters have that
    // order too, unlike in the other calls; as both are ints, swapped arguments would compile
    // without a word.
    Numbers{{"gachaGoodsID", gachaGoodsID}, {"tutstep", tutstep}, {"tutchn", tutchn}}(body);
    body.putJSON2Array("gachaDropIDs", WriteNumbers(CardId));
  });
}

// Drops and limit-overs are kept as one record per object, where DropList and LimitOverList hold a
// column per key. The values fill each record by position, so their order must match its fields.
DBConnect::TutorialRunGachaList::TutorialRunGachaList(const JSON2Object& json)
    : pgem(json.getInt("pgem")),
      fgem(json.getInt("fgem")),
      frpt(json.getInt("frpt")),
      items(ReadPairs<TutoLimitOverItems>(json, "items", "id", "qty")),
      tutoDropList(ReadList(json, "dropList",
                            [](const JSON2Object& one) {
                              return TutoDropList{one.getInt("cdid"), one.getInt("newcd"), one.getInt("itid"),
                                                  one.getInt("itqty")};
                            })),
      tutoLimitOverList(ReadList(json, "limitOverList", [](const JSON2Object& one) {
        return TutoLimitOverList{one.getInt("slid"), one.getInt("cdid"), one.getInt("bflmov"),
                                 one.getInt("aflmov"), one.getInt("new")};
      })) {}

// --- What the player does under guidance, and is given for it ---

Step DBConnect::Tutorial_AddFreeGem(GrowCardsSend growCards, int tutchn, int tutstep) {
  return Call(Prot::Tutorial_AddFreeGem, [=](JSON2Object& body) {
    // Unlike most bodies here, this one starts with its list: the items spent, then the slot,
    // money and experience, and the tutorial keys last.
    body.putJSON2Array("items", WriteItems(growCards.spendItems));
    Numbers{{"slid", growCards.baseSlotID}, {"mny", growCards.spendMoney}, {"exp", growCards.gainExp}}(body);
    Numbers{{"tutchn", tutchn}, {"tutstep", tutstep}}(body);
  });
}

Step DBConnect::Tutorial_AddMoneyItems(List<ConnectItem> items, int mny, int tutchn, int tutstep) {
  return Call(
      Prot::Tutorial_AddMoneyItems,
      [=](JSON2Object& body) {
        body.putJSON2Array("items", WriteItems(items));
        // The amount goes out as money here, while Tutorial_AddFreeGem uses the key mny.
        Numbers{{"money", mny}, {"tutchn", tutchn}, {"tutstep", tutstep}}(body);
      },
      1);
}

Step DBConnect::TutorialOpenCardPanels(OpenCardPanelsSend openCardPanelSend, int tutchn, int tutstep) {
  return Call(
      Prot::Tutorial_OpenCardPanels,
      [=](JSON2Object& body) {
        // Write puts the keys of the panels themselves, and the tutorial keys are added behind
        // them.
        openCardPanelSend.Write(body);
        Numbers{{"tutchn", tutchn}, {"tutstep", tutstep}}(body);
      },
      1);
}

// A single card goes flat into the body, without the cards list that Tutorial_PushMultiCards
// writes.
Step DBConnect::TutorialPushCard(int cdid, int cdlv, int tutchn, int tutstep) {
  return Call(Prot::Tutorial_PushCard,
              Numbers{{"cdid", cdid}, {"cdlv", cdlv}, {"tutchn", tutchn}, {"tutstep", tutstep}});
}
Step DBConnect::Tutorial_PushMultiCards(List<PushMultiCardsOne> list, int tutchn, int tutstep) {
  return Call(Prot::Tutorial_PushMultiCards, [=](JSON2Object& body) {
    // Each card becomes an object of its own: card 12 at level 3 is written as cdid 12, cdlv 3. An
    // empty list still sends an empty cards array.
    body.putJSON2Array("cards", WriteList(list, [](JSON2Object& one, const PushMultiCardsOne& card) {
                         Numbers{{"cdid", card.m_cdid}, {"cdlv", card.m_cdlv}}(one);
                       }));
    Numbers{{"tutchn", tutchn}, {"tutstep", tutstep}}(body);
  });
}

Step DBConnect::Tutorial_PushGifts(List<TutorialPushGiftOne> gifts, int tutchn, int tutstep) {
  return Call(
      Prot::Tutorial_PushGifts,
      [=](JSON2Object& body) {
        body.putJSON2Array(
            "gifts", WriteList(gifts, [](JSON2Object& one, const TutorialPushGiftOne& gift) {
              // The three numbers come before the comment in each gift. Numbers takes only ints,
              // so the text needs a write of its own.
              Numbers{{"type", gift.type}, {"itemID", gift.itemID}, {"itemQty", gift.itemQty}}(one);
              one.putString("comment", gift.comment);
            }));
        Numbers{{"tutchn", tutchn}, {"tutstep", tutstep}}(body);
      },
      1);
}
Step DBConnect::TutorialReceiveGifts(List<int> slot, int tutchn, int tutstep) {
  return Call(Prot::Tutorial_ReceiveGifts, [=](JSON2Object& body) {
    // The slots go out as a bare array of numbers, not as objects: {4, 7} is written as [4, 7].
    body.putJSON2Array("slotIDs", WriteNumbers(slot));
    Numbers{{"tutchn", tutchn}, {"tutstep", tutstep}}(body);
  });
}

}  // namespace game
