/*
 * Checks what happens when gifts are taken out of the box. Box puts gifts into numbered slots, and
 * Receive applies the server's answer to the slots asked for. ReceivedGifts then sorts the slots
 * into received, blooming and refused, hands their contents to the player's collections, and lists
 * the reveals to be shown. Cards are the hard part, since one reply entry may stand for several
 * slots.
 */
#include "game/assets/data/MCharaVoice.h"
#include "game/home/data/MMypageBg.h"
#include "game/home/data/MPoster.h"
#include "game/master/data/MPlayerAvatar.h"
#include "game/menu/data/MGalleryMusic.h"
#include "game/player/GiftItem.h"
#include "game/player/ReceivedGifts.h"
#include "game/util/Kinds.h"
#include "tests/game/player/CardTest.h"

namespace game {
namespace {

using Slots = std::vector<int>;

class ReceivedGiftsTest : public CardTest {
 protected:
  ReceivedGiftsTest() {
    // Character 2 is a legend, and its new card gets a reveal of its own; a new card of character
    // 1 does not.
    tables->mChara = MChara::Create("id,legend\n1,0\n2,1\n");
    tables->mCard = MCard::Create("card_id,chara_id,limit_over_count\n100,1,4\n200,2,4\n300,1,4\n");
    // Card 300 is owned and already at its limit of 4, so a further copy cannot bloom.
    Own(R"({"slid":1,"cdid":300,"lmov":4})");
  }
  void Box(int slot, int type, int id) { user->SetNewGift(slot, type, id, 1, "", Date(), Date()); }
  void Receive(Slots slots, const char* reply) { Run(gifts.Apply(ReceiveGiftsList(Json(reply)), slots)); }
  std::string Reveals() const {
    std::string text;
    for (const auto& one : gifts.reveals)
      text += Format("{0}{1} {2}-{3}, ", one.card_id, one.is_new ? " new" : "", one.before, one.after);
    return text;
  }
  ReceivedGifts gifts;
};

TEST_F(ReceivedGiftsTest, CopiesOfACardLetItBloom) {
  for (const int slot : {11, 12, 13}) Box(slot, ItemType::CARD, 100);
  Box(14, ItemType::CARD, 200);
  Box(15, ItemType::CARD, 300);
  Box(17, ItemType::CARD, 200);
  Receive({11, 12, 13, 14, 15, 16, 17}, R"({"code":0,
    "limitOverList":[{"slid":5,"cdid":100,"bflmov":0,"aflmov":2,"new":1},{"slid":6,"cdid":200,"new":1}],
    "limitOverItemInfos":[{"cdid":300,"cnt":1,"items":[{"id":7,"qty":20}]}]})");
  // The first copy of a new card is the card itself, and the others bloom it: of 11 to 13, slot 11
  // is received and the rest go 0-1 and 1-2. Copies with no step left show 100-100. Slot 16 holds
  // nothing and is passed over.
  EXPECT_EQ(gifts.received, (Slots{11, 14}));
  EXPECT_EQ(gifts.blooming, (Slots{12, 13, 15, 17}));
  EXPECT_EQ(Reveals(), "100 0-1, 100 1-2, 200 new 0-0, 300 100-100, 200 100-100, ");
  EXPECT_EQ(user->GetHave(5)->limitOver, 2);
  EXPECT_EQ(user->GetHave(6)->card_id, 200);

  const auto& drawn = gifts.dialogDrawList.drawOnes;
  ASSERT_EQ(drawn.Count(), 2u);
  EXPECT_EQ(drawn.Get(100).before_blooming_val, 0);
  EXPECT_EQ(drawn.Get(100).blooming_val, 2);
  EXPECT_EQ(drawn.Get(300).blooming_val, 4);
  // The full card brings items instead of a step.
  EXPECT_EQ(drawn.Get(300).itemNum.Get(7), 20);
}

TEST_F(ReceivedGiftsTest, AnOwnedCardCountsOnFromItsBlooming) {
  // The card is already owned, so no copy counts as the first: both bloom it, from 1 to 3, in the
  // order in which the slots were asked for.
  user->GetHave(1)->SetLimitOver(1);
  for (const int slot : {11, 12}) Box(slot, ItemType::CARD, 300);
  Receive({12, 11}, R"({"code":0,"limitOverList":[{"slid":1,"cdid":300,"bflmov":1,"aflmov":3}]})");
  EXPECT_EQ(gifts.blooming, (Slots{12, 11}));
  EXPECT_EQ(Reveals(), "300 1-2, 300 2-3, ");
  EXPECT_EQ(user->GetHave(1)->limitOver, 3);
}

TEST_F(ReceivedGiftsTest, OthersGoToTheirCollections) {
  // The gift names the row; the player's collection is kept by character and voice, here 2 and 31.
  tables->mCharaVoice = MCharaVoice::Create("id,chara_id,voice_id\n5,2,31\n");
  tables->mPlayerAvatar = MPlayerAvatar::Create("id\n6\n");
  tables->mGalleryMusic = MGalleryMusic::Create("id\n7\n");
  tables->mMypageBg = MMypageBg::Create("id\n8\n");
  tables->mPoster = MPoster::Create("id\n9\n");
  Box(1, ItemType::VOICE, 5);
  Box(2, ItemType::AVATAR, 6);
  Box(3, ItemType::MUSIC, 7);
  Box(4, ItemType::BACKGROUND, 8);
  Box(5, ItemType::POSTER, 9);
  Receive({1, 2, 3, 4, 5}, R"({"code":0})");
  EXPECT_EQ(gifts.received, (Slots{1, 2, 3, 4, 5}));
  EXPECT_TRUE(user->IsOpenVoice(2, 31));
  EXPECT_TRUE(user->IsHaveAvatar(6));
  EXPECT_TRUE(user->m_OpenGalleryMusicDict.Contains(7));
  EXPECT_TRUE(user->m_OpenMypageBgDict.Contains(8));
  EXPECT_EQ(user->GetOpenPosterList(), Slots{9});
}

TEST_F(ReceivedGiftsTest, WhatCannotBeTakenStaysInTheBox) {
  int slot = 20;
  // The slots run from 21, as the number is raised before use. Only the 23 named by the server is
  // refused; 24 to 27 are not taken and appear in no list, and 99 is not in the box.
  for (const int type : {ItemType::MONEY, ItemType::ITEM, ItemType::DIA, ItemType::VOICE, ItemType::STAMINA,
                         ItemType::ASSIST_CARD, 77})
    Box(++slot, type, 1);
  user->missionCount = 3;
  Receive({21, 22, 23, 24, 25, 26, 27, 99},
          R"({"code":0,"mny":500,"fgem":30,"pgem":4,"frpt":5,"items":[{"id":1,"qty":8}],)"
          R"("unreceivedSlotIDs":[23]})");
  EXPECT_EQ(gifts.received, (Slots{21, 22}));
  EXPECT_EQ(gifts.blooming, Slots());
  EXPECT_EQ(gifts.refused, Slots{23});
  // The totals in the reply are set even though the slot with DIA was refused. The reply names no
  // missions, which sets their count to 0.
  EXPECT_EQ((std::vector{user->money, user->mc, user->payment, user->friendPoint, user->missionCount}),
            (std::vector{500, 30, 4, 5, 0}));
  EXPECT_EQ(user->HaveItemNum(1), 8);
}

}  // namespace
}  // namespace game
