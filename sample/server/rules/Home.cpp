// The large reply from which the home screen is built, and the small ones around it.
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Campaigns.h"
#include "sample/server/rules/Cards.h"
#include "sample/server/rules/Collections.h"
#include "sample/server/rules/Decks.h"
#include "sample/server/rules/Friendships.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Items.h"
#include "sample/server/rules/News.h"
#include "sample/server/rules/Passes.h"

namespace sample {

namespace {

const bool HOME = AnswerCall(Prot::Get_HomeInfo, [](Call& call) {
  const Turn turn = call.MyTurn();
  const Player& me = call.Me();
  // Comes before the reply is put together, so that PresentList no longer meets the presents that
  // are removed here.
  RemoveOldPresents(turn);
  // The entries are worked out from top to bottom, so CardList, ItemList and PresentList have been
  // read before GiveDrawPoints runs; moving an entry can change what it sees. The birthday is held
  // as month * 100 + day: 1231 gives 12 and 31.
  call.reply = {
      {"accrtdt", me.created},
      {"username", me.name},
      {"hrofamname", me.family_name},
      {"hrogvnname", me.given_name},
      {"hrobirmon", me.birthday / 100},
      {"hrobirday", me.birthday % 100},
      {"avid", me.avatar},
      {"setposterid", me.poster},
      {"newposternum", me.posters.fresh.size()},
      {"newacvnum", me.titles.fresh.size()},
      {"newsNotReadCount", UnreadNews(call)},
      {"cardList", CardList(turn)},
      {"assistCardList", AssistCardList(me)},
      {"itemList", ItemList(turn)},
      {"itemaddups", ItemTotals(me)},
      {"giftList", PresentList(me)},
      {"commuList", Json::array()},
      {"addedCeilingPointList", GiveDrawPoints(turn)},
      {"subscriptionList", PassList(turn)},
      {"prfcdslid", me.profile_card},
      {"supcdslid", me.support_card},
      {"supascdslid", me.support_assist_card},
      {"campaignList", JoinedCampaigns(turn)},
      {"generalCampaignList", CampaignList(turn)},
      {"unlockedStories", Json::array()},
      {"unlockedVoiceIDs", Json::array()},
      {"rcvcrtstrwdids", Json::array()},
  };
  // These three come as objects of their own and are merged in after the assignment above, which
  // replaces the whole reply. Where a key is there already, the later value wins.
  call.reply.update(WornTitles(me));
  call.reply.update(FriendMarks(call));
  call.reply.update(DeckList(me));
});

// Takes the marks from the same function as the home reply, so both screens count alike.
const bool MENU = AnswerCall(Prot::Menu_GetMenuStatus, [](Call& call) { call.reply = FriendMarks(call); });

}  // namespace

}  // namespace sample
