/*
 * Compares the bodies of the quest calls letter by letter, with a supporter, without one, and
 * under two server versions that differ in what is sent.
 */
#include "game/card/data/MCard.h"
#include "game/player/SupportUser.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

using QuestCallsTest = PlayerTest;

TEST_F(QuestCallsTest, FinishWithAndWithoutAFriend) {
  const auto friendly = std::make_shared<SupportUser>();
  friendly->m_ShowID = "A1";
  friendly->m_CardID = 101;
  friendly->m_LimitOver = 2;
  // The supporter itself holds just the level of the passive skill; the 9 sent as psvskid comes
  // from this row of the card table.
  friendly->m_CardOne = MCard::Create("card_id,passive_skill\n101,9\n")->Get(101);
  friendly->m_PassiveSkillLv = 3;
  friendly->m_EquipSkill = 8;
  const std::string result = R"("quid":30,"key":77,"cl":1,"star1":1,"star2":0,"star3":1,"fancnt":50,)"
                             R"("finale":6,"clboss":0,"scrrnk":4,)";
  // The argument 5 is a set of bits: 1 + 4 sends star1 and star3 as 1 and star2 as 0.
  EXPECT_EQ(Send(connect->FinishQuest(30, 77, true, 5, 50, 6, false, 4, friendly)),
            "20802 {" + result +
                R"("showID":"A1","cdid":101,"cdlmov":2,"psvskid":9,"psvsklv":3,"equpsvskid1":8,)"
                R"("equpsvskid2":0,"equpsvskid3":0})");
  // A null supporter drops no key: each supporter field is still sent, as an empty string or 0.
  EXPECT_EQ(Send(connect->FinishQuest(30, 77, true, 5, 50, 6, false, 4, nullptr)),
            "20802 {" + result +
                R"("showID":"","cdid":0,"cdlmov":0,"psvskid":0,"psvsklv":0,"equpsvskid1":0,)"
                R"("equpsvskid2":0,"equpsvskid3":0})");

  // At 11000 the tutorial's body stops at cdlmov, without the skill fields, and then adds its own
  // two.
  ConstData::ServerVersion = 11000;
  EXPECT_EQ(Send(connect->TutorialFinishQuest(30, 77, true, 5, 50, 6, false, 4, nullptr, 1, 410)),
            "21907 {" + result + R"("showID":"","cdid":0,"cdlmov":0,"tutchn":1,"tutstep":410})");
  EXPECT_EQ(Send(connect->GetQuestSupporters(30)), R"(20803 {"quid":30,"dummy":0})");
  ConstData::ServerVersion = 11300;
  EXPECT_EQ(Send(connect->GetQuestSupporters(30)), R"(20803 {"quid":30})");
}

}  // namespace
}  // namespace game
