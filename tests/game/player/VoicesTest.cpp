/*
 * Checks which voices of a character the player may hear, how the collected ones are saved and
 * loaded, and how the rewards of trust are listed. The fixture gives character 1 voices that ask
 * for trust levels 0 to 3 and one card at trust level 2, so the first three are within reach and
 * the fourth is not.
 */
#include "game/assets/data/MCharaVoice.h"
#include "game/assets/data/MCharaVoiceListCSV.h"
#include "tests/game/player/CardTest.h"

namespace game {
namespace {

class VoicesTest : public CardTest {
 protected:
  VoicesTest() {
    tables->mCard = MCard::Create("card_id,chara_id,trust_type,initial_trust_lv_max\n100,1,1,9\n");
    // The rows are not in order of voice_id, yet the save lists the voices that way.
    tables->mCharaVoice = MCharaVoice::Create(
        "id,chara_id,voice_id,lv\n1003,1,3,2\n1001,1,1,0\n1002,1,2,1\n1004,1,4,3\n2001,2,1,1\n");
    Own(R"({"slid":1,"cdid":100,"lv":1,"tlv":2})");
  }
  std::string Saved() const {
    JSON2Object json;
    user->SaveVoiceCollect(json);
    return json.ToString();
  }
};

TEST_F(VoicesTest, TrustBringsVoices) {
  EXPECT_TRUE(user->AddCharaVoiceCollect(1, 1, true, false));
  // Adding a voice again fails, and so does voice 99, which has no row.
  EXPECT_FALSE(user->AddCharaVoiceCollect(1, 1));
  EXPECT_FALSE(user->AddCharaVoiceCollect(1, 99));
  // Adds what trust has reached as new and unread, and leaves voice 1, already collected as read,
  // as it was.
  user->CheckOpendVoice();
  EXPECT_EQ(Saved(), R"({"voice_collect":[{"chara_id":1,"chara":[)"
                     R"({"voice_id":1,"master_id":1001,"new_":0,"read_":1},)"
                     R"({"voice_id":2,"master_id":1002,"new_":1,"read_":0},)"
                     R"({"voice_id":3,"master_id":1003,"new_":1,"read_":0}]}]})");
  EXPECT_TRUE(user->IsOpenVoice(1001));
  EXPECT_TRUE(user->IsOpenVoice(1003));
  EXPECT_FALSE(user->IsOpenVoice(2001));
  // Trust falls below the 2 that voice 1003 asks for. The lookup by master id goes by present
  // trust, the one by character and voice by what was collected.
  user->GetHave(1)->UpdateTrustExp(1, 0);
  EXPECT_FALSE(user->IsOpenVoice(1003)) << "trust is too low";
  EXPECT_TRUE(user->IsOpenVoice(1, 3)) << "but it was collected";
}

TEST_F(VoicesTest, TheDeviceKeepsThem) {
  // Character 5 comes without a list, voice 77 has no row and voice 1 lacks new_, which then reads
  // as false. Loading has to get through all three.
  user->LoadVoiceCollect(JSON2Object::loadJSON2Object(
      R"({"voice_collect":[{"chara_id":5},{"chara_id":1,"chara":[{"voice_id":77},{"voice_id":1,"read_":1}]}]})"));
  EXPECT_TRUE(user->getCharaVoiceCollect(1001)->read_);
  EXPECT_FALSE(user->getCharaVoiceCollect(1001)->new_);
  EXPECT_FALSE(user->IsOpenVoice(1, 77));
  EXPECT_TRUE(user->IsOpenVoice(1, 2)) << "reached since";
}

TEST_F(VoicesTest, ListsTheRewardsOfTrust) {
  tables->mCharaVoiceListCSV =
      MCharaVoiceListCSV::Create("id,chara_id,voice_id,param_a,title\n1,1,11,3,c\n2,1,12,1,a\n3,1,13,2,b\n");
  EXPECT_TRUE(user->CreateCharaVoiceRewardList());
  // Row 2 does hold voice 12, so title a is no longer new. Row 3 holds voice 13, so the second
  // call matches nothing and b stays new.
  user->SetVoiceNew(1, 2, 12, UserData::VoiceRewardList::RewardType::TRUST, false);
  user->SetVoiceNew(1, 3, 12, UserData::VoiceRewardList::RewardType::TRUST, false);
  std::string rewards;
  for (const auto& one : user->GetCharaVoiceReward(1)) rewards += one.Title + (one.isNew ? "! " : " ");
  EXPECT_EQ(rewards, "a b! c! ");
  EXPECT_FALSE(user->CharaVoiceRewardList.Contains(2));
  user->TrustItems[1] = {{4, true}};
  EXPECT_TRUE(user->GetTrustItem(1, 4)->isGet);
  EXPECT_FALSE(user->GetTrustItem(1, 5));
}

}  // namespace
}  // namespace game
