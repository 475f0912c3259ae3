// Stories name their parts by a block and an id inside it: an answer that was chosen, a reward that was
// found.
#pragma once

#include "game/server/calls/GiftCalls.h"

namespace game {

struct DBConnect::SendReceiveChoice {
  std::string subevt;
  int swtid = 0;  // the question
  int casid = 0;  // the answer
};
struct DBConnect::SendRewardItem {
  std::string subevt;
  int rwdid = 0;
  List<SendReceiveItem> items;
};
struct DBConnect::SendRewardCmu {
  std::string subevt;
  int rwdid = 0;
  List<SendReceiveCmus> cmus;
};

// What a story has brought: new totals, and what is new.
struct DBConnect::ReceiveReadStory {
  explicit ReceiveReadStory(const JSON2Object& json);

  int fgem = 0;
  List<SendReceiveItem> items;
  List<SendReceiveCmus> cmus;
  List<SendReceiveGifts> gifts;
  List<int> avatarIDs, musicIDs, bgIDs, posterIDs;
};

struct DBConnect::ReceiveStory {
  explicit ReceiveStory(const JSON2Object& one);

  int type = 0;  // a StoryType
  List<int> read_storys;
  List<int> notReads;  // open, but not read yet
};
struct DBConnect::ReceiveStories {
  explicit ReceiveStories(const JSON2Object& json);

  List<ReceiveStory> sendReceiveStorys;
};

// What the server remembers of a story from the last time.
struct DBConnect::ReceiveGetStoryChoiceReward {
  explicit ReceiveGetStoryChoiceReward(const JSON2Object& json);

  int read = 0;
  List<SendReceiveChoice> choice;
  List<ReceiveProcessed> item, cmus;
};

struct DBConnect::StoryReceive {
  struct Item {
    int id = 0;
    int qty = 0;  // left
  };
  explicit StoryReceive(const JSON2Object& json);

  List<Item> Items;
};

}  // namespace game
