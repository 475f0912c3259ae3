/*
 * Asks which stories are open or read, opens stories, reports what happened while one was read,
 * and reads the replies. The plain and the tutorial report share one ReadStory overload that
 * writes the common body, so both stay alike. PutReward and ReadProcessed handle the subevt and
 * rwdid pair that names a reward, the first on its way out and the second on its way back. The
 * order of the keys is part of each body.
 */
#include "game/server/calls/StoryCalls.h"

#include "game/server/ReplyLists.h"
#include "game/server/RequestBodies.h"

namespace game {
namespace {

// Reward is any record with subevt and rwdid, which lets item rewards and cmu rewards share these
// two keys. The caller adds its own list after them.
template <class Reward>
void PutReward(JSON2Object& one, const Reward& reward) {
  one.putString("subevt", reward.subevt);
  one.putInt("rwdid", reward.rwdid);
}

// Gives only the pair that names each reward, without what the reward held.
std::vector<DBConnect::ReceiveProcessed> ReadProcessed(const JSON2Object& json, std::string_view list) {
  return ReadList(json, list, [](const JSON2Object& one) {
    return DBConnect::ReceiveProcessed{one.getString("subevt"), one.getInt("rwdid")};
  });
}

}  // namespace

// --- Which are open, and which were read ---

Step DBConnect::GetStoryList() {
  return Call(Prot::GetStoryList);
}
Step DBConnect::GetIsReadEventStory(int openid, int storyid) {
  return Call(Prot::GetIsReadEventStory, Numbers{{"openid", openid}, {"storyid", storyid}});
}
Step DBConnect::UpdateIsReadEventStory(int openid, int storyid) {
  return Call(Prot::UpdateIsReadEventStory, Numbers{{"openid", openid}, {"storyid", storyid}});
}

// One entry of the stories list: for its type, it holds the IDs that were read and those that were
// not.
DBConnect::ReceiveStory::ReceiveStory(const JSON2Object& one)
    : type(one.getInt("type")),
      read_storys(ReadNumbers(one, "read")),
      notReads(ReadNumbers(one, "notRead")) {}
DBConnect::ReceiveStories::ReceiveStories(const JSON2Object& json)
    : sendReceiveStorys(ReadList<ReceiveStory>(json, "stories")) {}

Step DBConnect::SendsOpenStory(int itemID, int qty, int type, int storyID) {
  return Call(Prot::StoryOpenStory, [=](JSON2Object& body) {
    Numbers{{"type", type}, {"id", storyID}}(body);
    // The request takes a list, though only one item is ever spent here. With itemID 5 and qty 2
    // the list is one object with id 5 and qty 2.
    body.putJSON2Array("items", WriteItems(List<ConnectItem>{{itemID, qty}}));
  });
}
DBConnect::StoryReceive::StoryReceive(const JSON2Object& json)
    : Items(ReadPairs<Item>(json, "items", "id", "qty")) {}
auto DBConnect::GetOpenStory(const JSON2Object& json) -> std::optional<StoryReceive> {
  // No record comes back until the call has completed, so callers must check the optional before
  // they use Items.
  return ReadCompleted<StoryReceive>(json);
}

// --- Reading one ---

void DBConnect::ReadStory(JSON2Object& json, int type, int id, int read,
                          const List<SendReceiveChoice>& choices, const List<SendRewardItem>& items,
                          const List<SendRewardCmu>& cmus) {
  // This overload sends nothing; it only adds keys to the body it is given. The three lists are
  // written even when empty, as empty arrays.
  Numbers{{"type", type}, {"id", id}, {"read", read}}(json);
  json.putJSON2Array("choices", WriteList(choices, [](JSON2Object& one, const SendReceiveChoice& choice) {
                       one.putString("subevt", choice.subevt);
                       Numbers{{"swtid", choice.swtid}, {"casid", choice.casid}}(one);
                     }));
  // Rewards are nested: each object names its reward first and then lists the items it gave. One
  // reward with two items gives one object whose items array has two entries.
  json.putJSON2Array("rwditems", WriteList(items, [](JSON2Object& one, const SendRewardItem& reward) {
                       PutReward(one, reward);
                       one.putJSON2Array("items", WriteItems(reward.items));
                     }));
  json.putJSON2Array("rwdcmus", WriteList(cmus, [](JSON2Object& one, const SendRewardCmu& reward) {
                       PutReward(one, reward);
                       one.putJSON2Array("cmus",
                                         WriteList(reward.cmus, [](JSON2Object& gain, const auto& cmu) {
                                           Numbers{{"crid", cmu.crid}, {"cmu", cmu.cmu}}(gain);
                                         }));
                     }));
}

Step DBConnect::ReadStory(int type, int id, int read, List<SendReceiveChoice> choices,
                          List<SendRewardItem> items, List<SendRewardCmu> cmus) {
  return Call(Prot::ReadStory,
              [=](JSON2Object& body) { ReadStory(body, type, id, read, choices, items, cmus); });
}
Step DBConnect::TutorialReadStory(int type, int id, int read, List<SendReceiveChoice> choices,
                                  List<SendRewardItem> items, List<SendRewardCmu> cmus, int tutchn,
                                  int tutstep) {
  return Call(Prot::TutorialReadStory, [=](JSON2Object& body) {
    // The common body comes first and the two tutorial keys after it. A key added to the shared
    // overload therefore reaches both requests.
    ReadStory(body, type, id, read, choices, items, cmus);
    Numbers{{"tutchn", tutchn}, {"tutstep", tutstep}}(body);
  });
}

// Items and cmus are both read as pairs of numbers, while a gift is built from its whole object.
// The four ID lists are plain arrays of numbers.
DBConnect::ReceiveReadStory::ReceiveReadStory(const JSON2Object& json)
    : fgem(json.getInt("fgem")),
      items(ReadPairs<SendReceiveItem>(json, "items", "id", "qty")),
      cmus(ReadPairs<SendReceiveCmus>(json, "cmus", "crid", "cmu")),
      gifts(ReadList<SendReceiveGifts>(json, "gifts")),
      avatarIDs(ReadNumbers(json, "avatarIDs")),
      musicIDs(ReadNumbers(json, "musicIDs")),
      bgIDs(ReadNumbers(json, "bgIDs")),
      posterIDs(ReadNumbers(json, "posterIDs")) {}

// --- What was chosen and found in it before ---

Step DBConnect::GetStoryChoiceReward(int type, int id) {
  return Call(Prot::GetStoryChoiceReward, Numbers{{"type", type}, {"id", id}});
}
// Choices come back with the same three keys that ReadStory sent. For rewards only subevt and
// rwdid are kept.
DBConnect::ReceiveGetStoryChoiceReward::ReceiveGetStoryChoiceReward(const JSON2Object& json)
    : read(json.getInt("read")),
      choice(ReadList(json, "choices",
                      [](const JSON2Object& one) {
                        return SendReceiveChoice{one.getString("subevt"), one.getInt("swtid"),
                                                 one.getInt("casid")};
                      })),
      item(ReadProcessed(json, "rwditems")),
      cmus(ReadProcessed(json, "rwdcmus")) {}

}  // namespace game
