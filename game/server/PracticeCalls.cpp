/*
 * Builds the requests for free practice, its campaigns and duets. Each method passes a Prot value
 * to Call, with a body writer where the request carries data. Replies are not read here, so a
 * caller gets only the Step.
 */
#include "game/server/DBConnect.h"
#include "game/server/RequestBodies.h"

namespace game {

// --- Free practice ---

Step DBConnect::GetFreePractice() {
  return Call(Prot::FreePractice_GetFreePractice);
}
Step DBConnect::GetFreePracticeDeckList() {
  return Call(Prot::FreePractice_GetFreePracticeDeckList);
}
Step DBConnect::UpdateFreePracticeDecks(int activeDeckID, engine::OrderedMap<int, List<int>> deckDict) {
  // The writer captures copies of the ID and the decks, so it does not lean on the arguments of
  // this call.
  return Call(Prot::FreePractice_UpdateFreePracticeDecks, [=](JSON2Object& body) {
    body.putInt("acdkid", activeDeckID);
    body.putJSON2Array("decks", WriteList(deckDict, [](JSON2Object& one, const auto& deck) {
                         // Each map entry becomes one object: {1: {10, 11}} is written as deckID 1
                         // with avatarIDs [10, 11].
                         one.putInt("deckID", deck.first);
                         one.putJSON2Array("avatarIDs", WriteNumbers(deck.second));
                       }));
  });
}
Step DBConnect::StartFreePractice(int menuID) {
  return Call(Prot::FreePractice_StartFreePractice, Numbers{{"menuid", menuID}});
}
Step DBConnect::FinishFreePractice() {
  return Call(Prot::FreePractice_FinishFreePractice);
}
Step DBConnect::ReduceTimeFreePractice(engine::OrderedMap<int, int> itemDict) {
  // The map's pairs serve as items, so {5: 2} becomes one object with id 5 and qty 2.
  return Call(Prot::FreePractice_ReduceTimeFreePractice,
              [=](JSON2Object& body) { body.putJSON2Array("items", WriteItems(itemDict)); });
}
Step DBConnect::CancelFreePractice() {
  return Call(Prot::FreePractice_CancelFreePractice);
}
Step DBConnect::GetPracticeCampaignList() {
  return Call(Prot::Campaign_GetPracticeCampaignList);
}

// --- Duets ---

Step DBConnect::GetDuetCharaList(int openid) {
  return Call(Prot::Event_GetDuetCharaList, Numbers{{"openid", openid}});
}
Step DBConnect::UseDuetItem(int open_id, int charaid, int itemid) {
  return Call(Prot::Event_UseDuetItem,
              Numbers{{"openid", open_id}, {"charaid", charaid}, {"itemid", itemid}});
}

}  // namespace game
