/*
 * Checks the trust of cards: points within a level, the total behind them, previews of presents
 * and the sum for a character. A card keeps its level and the points above it, and the tests
 * compare this with what the player's CardStatus derives from the same numbers. The highest level
 * depends on the card, its panels and the length of the level table. What was reached lives in the
 * status and outlasts the card itself.
 */
#include "game/card/data/MCharaTrustLvCsv.h"
#include "tests/game/player/CardTest.h"

namespace game {
namespace {

// Levels need 50, 150, 300, 500 and 750 in all.
class TrustTest : public CardTest {
 protected:
  TrustTest() {
    tables->mCard = MCard::Create(
        "card_id,chara_id,trust_type,initial_trust_lv_max\n100,1,1,3\n101,1,1,9\n102,1,1,1\n200,2,1,3\n");
    tables->mCardTrustExp =
        MCardTrustExp::Create("type,lv,next\n1,1,50\n1,2,100\n1,3,150\n1,4,200\n1,5,250\n");
    tables->mCharaTrustLvCsv = MCharaTrustLvCsv::Create("id,next\n1,200\n2,200\n3,400\n");
  }
  HaveCard* Trusted(int card_id, int lv, int trust) {
    return Own(Format(R"({"slid":{0},"cdid":{0},"lv":1,"tlv":{1},"texp":{2}})", card_id, lv, trust));
  }
};

TEST_F(TrustTest, ShowsTheSameNumbersEverywhereAtEachLevel) {
  struct Case {
    int lv, trust;
    int next, total, missing;
  };
  // Card 100 ends at level 3, which is 300 points in all. At level 2 with 149 the total is 150 +
  // 149 = 299, so 1 is missing; at the highest level the next step is 0.
  for (const Case& one :
       {Case{0, 20, 50, 20, 280}, {1, 0, 100, 50, 250}, {2, 149, 150, 299, 1}, {3, 0, 0, 300, 0}}) {
    const HaveCard* card = Trusted(100, one.lv, one.trust);
    const CardStatus* status = user->GetCardStatus(100).get();
    EXPECT_EQ(card->TrustThisLevel(), one.trust);
    EXPECT_EQ(card->NextTrust(-1), one.next);
    EXPECT_EQ(status->GetTrustTotalExp(), one.total);
    EXPECT_EQ(status->TrustThisPt(), one.missing);
    EXPECT_EQ(card->GetTrustLv(one.total), one.lv);
  }
}

TEST_F(TrustTest, PreviewsWhatPresentsBring) {
  struct Case {
    int lv, trust, add;
    int after, left, next;
  };
  // The third case has 50 + 40 + 200 = 290 points, which is level 2 with 140 left. The largest int
  // must stop at level 3 without overflowing, and points beyond the highest level are not shown as
  // left over.
  const Case cases[] = {{0, 20, 29, 0, 49, 50}, {0, 20, 30, 1, 0, 100},         {1, 40, 200, 2, 140, 150},
                        {2, 140, 10, 3, 0, 0},  {0, 0, 2'147'483'647, 3, 0, 0}, {3, 0, 50, 3, 0, 0}};
  for (const Case& one : cases) {
    const HaveCard* card = Trusted(100, one.lv, one.trust);
    int before = -1, after = -1, next = -1;
    EXPECT_EQ(card->FakeAddTrustExp(one.add, before, after, next, 0, 0), one.left)
        << one.lv << " + " << one.add;
    EXPECT_EQ(before, one.lv);
    EXPECT_EQ(after, one.after);
    EXPECT_EQ(next, one.next);
    // A preview must not change the card.
    EXPECT_EQ(card->TrustExp(), one.trust);
  }
}

TEST_F(TrustTest, StaysBelowTheHighestLevelThatPanelsRaise) {
  HaveCard* card = Trusted(100, 1, 10);
  card->AddTrustExp(1000);
  // The 50 of level 1 and these 250 make the 300 of level 3, where the gain is cut off. The level
  // itself does not move with the points.
  EXPECT_EQ(card->TrustExp(), 250);
  EXPECT_EQ(card->TrustLv(), 1);

  // Panel 1 raises the limit from 3 to 4. Panel 2 would make it 11, but the table ends at level 5.
  Road(100, "panel_id,sheet_id,nexus_limit_plus\n1,1,1\n2,1,7\n");
  for (const auto& [panel, highest] : {std::pair{1, 4}, {2, 5}}) {
    card->AddUnLockSkillRoad(panel);
    card->UpdateSkillRoadStatus();
    EXPECT_EQ(card->MaxTrustLevel(), highest);
  }
  EXPECT_EQ(user->GetCardStatus(100)->m_SkillRoadPanel, (std::vector{1, 2}));
  // A card made for a preview leaves the player's own alone.
  const HaveCard preview(100, 0, 80, 4);
  EXPECT_EQ(card->MaxTrustLevel(), 5);

  EXPECT_EQ(user->GetCardStatusMaxTrustLv(200), 3) << "never held";
  EXPECT_EQ(user->GetCardStatusMaxTrustLv(999), 1) << "no such card";
}

TEST_F(TrustTest, AddsUpOverTheCardsOfACharacter) {
  Trusted(100, 2, 30);
  Trusted(101, 1, 20);
  Trusted(102, 0, 10);
  Trusted(200, 3, 0);
  user->haveCard.Clear();  // what was reached remains
  user->AddCardStatus(999, true);
  const auto status = user->GetCharaStartus(1);
  // Levels 2, 1 and 0 add up; card 200 belongs to another character, and 999 has no row.
  EXPECT_EQ(status->m_TrustLv(), 3);
  // Card 101 starts with a limit of 9, which counts as 5, the last level there is.
  EXPECT_EQ(status->GetMaxTrustLv(), 3 + 5 + 1);
  // Each card gives its whole total: 150 + 30, 50 + 20 and 10.
  EXPECT_EQ(status->getTrustExp(), 180 + 70 + 10);
  EXPECT_EQ(status->GetRemainingExp(), 60);
  EXPECT_EQ(user->GetCharaStartusTrustLv(1), 3);
}

}  // namespace
}  // namespace game
