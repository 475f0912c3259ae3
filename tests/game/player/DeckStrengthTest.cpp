/*
 * Checks the strength of battle and concert decks, in which passive skills, a guest, campaigns,
 * music and assist cards change the three values of each card. The fixture gives all cards the
 * same values, so that every difference in a result comes from a skill or a bonus. The battle test
 * changes one deck step by step, and each expectation builds on the steps before it. Fractions are
 * cut off, which the expected numbers are chosen to show.
 */
#include "game/card/data/MAssistSkill.h"
#include "game/card/data/MCardPowerup.h"
#include "game/card/data/MInstruments.h"
#include "game/player/BattleDeck.h"
#include "game/player/ConcertDeck.h"
#include "game/player/HaveAssistCard.h"
#include "game/player/SupportUser.h"
#include "game/util/Kinds.h"
#include "tests/game/player/CardTest.h"

namespace game {
namespace {

// Cards 1 to 7 have the slots of their ids and the values 995, 50 and 10. Skill 1 works on its holder, 2 on
// everybody in a deck of attribute 1, 3 too but asks the guest as well, 4 when its holder has attribute 1, 5
// when its holder is of school 6. Skill 6 lies on an assist card.
class DeckStrengthTest : public CardTest {
 protected:
  DeckStrengthTest() {
    Texts({{"instruments_type_bonus", 20}});
    tables->mCard = MCard::Create(
        "card_id,chara_id,attr,passive_skill,melody,rhythm,harmony\n1,1,1,1,995,50,10\n2,1,1,2,995,50,10\n"
        "3,1,1,3,995,50,10\n4,1,1,4,995,50,10\n5,1,1,5,995,50,10\n6,1,1,0,995,50,10\n7,1,2,4,995,50,10\n");
    // Skills 3 and 5 share one factor, but the characters here are of school 5, so skill 5 never
    // adds its 50.
    Skills(
        "id,skill_factor,target,target_type,attr\n1,1,0,0,0\n2,2,1,0,11\n3,3,1,0,1\n4,4,2,1,0\n5,3,3,6,0\n",
        "id,melody_rate,melody_fix,rhythm_rate,harmony_rate,harmony_fix\n1,10,7,0,0,0\n2,0,0,20,0,0\n"
        "3,0,0,0,0,50\n4,0,0,0,15,0\n6,0,-3,0,0,0\n");
    for (int id = 1; id <= 7; ++id) Own(Format(R"({"slid":{0},"cdid":{0},"lv":1})", id));
    tables->mAssistCard = MAssistCard::Create("assist_card_id,instruments_type,melody,rhythm\n8,2,100,1\n");
    tables->mAssistSkill =
        MAssistSkill::Create("id,assist_card_id,order,skill_factor,target\n1,8,1,6,1\n2,8,2,3,1\n");
    tables->mAssistSkill->Link(*MSkillFactor::Create("id,melody_fix,harmony_fix\n6,-3,0\n3,0,50\n"));
    tables->mInstruments = MInstruments::Create("id,type\n5,2\n");
    tables->mChara->Get(1)->instruments = 5;
    user->haveAssistCard.Set(8, std::make_shared<HaveAssistCard>(8, 8, 1, 0));
  }
  // Measures a set of effects on card 6, which has no skill of its own, so the numbers show
  // nothing but the effects passed in.
  static std::array<int, 3> Values(const PassiveSkillParam& passive) {
    return {User()->GetHave(6)->GetPassiveCalcMelody(passive),
            User()->GetHave(6)->GetPassiveCalcRhythm(passive),
            User()->GetHave(6)->GetPassiveCalcHarmony(passive)};
  }
  static UserData* User() { return UserData::Get(); }
};

TEST_F(DeckStrengthTest, MembersOfABattleHelpEachOther) {
  BattleDeck deck(0);
  for (int position = 0; position < 5; ++position) deck.m_CardSlot[position].m_SlotID = position + 1;
  using Three = std::array<int, 3>;
  // 995 × 1.1 + 7 for the first alone, 50 × 1.2, 10 × 1.15.
  EXPECT_EQ(Values(deck.GetPassiveSkill(0)), (Three{1101, 60, 11}));
  EXPECT_EQ(Values(deck.GetPassiveSkill(4)), (Three{995, 60, 11}));
  // The 106 is what skill 1 adds for its holder alone, 1101 - 995.
  EXPECT_EQ(deck.GetTotal(false), 5 * (995 + 60 + 11) + 106);
  EXPECT_EQ(deck.GetTotal(true), deck.GetTotal(false)) << "no guest";
  deck.m_CardSlot[1].m_AssistSlotID = 8;
  // The open skill takes 3 melody from each of the five members. The assist card's own 100 melody
  // does not enter the total of a battle.
  EXPECT_EQ(deck.GetTotal(false), 5 * (992 + 60 + 11) + 106)
      << "the second skill of the assist card is closed";
  deck.m_CardSlot[1].m_AssistSlotID = 0;

  // The guest's card is asked by skill 3.
  const auto guest = std::make_shared<SupportUser>();
  TemporaryData::Get()->m_SelectSupportUser = guest;
  guest->m_CardOne = tables->mCard->Get(6);
  // The guest's card has attribute 1, so skill 3 now works and adds 50 to the harmony of 11.
  EXPECT_EQ(Values(deck.GetPassiveSkill(4)), (Three{995, 60, 61}));
  guest->m_MelodyBase = 205;
  EXPECT_EQ(deck.GetTotal(false), 5 * (995 + 60 + 61) + 106);
  EXPECT_EQ(deck.GetTotal(true), 5 * (995 + 60 + 61) + 106 + 205 + 50);  // skill 3 helps the guest, too
  guest->m_CardOne = tables->mCard->Get(2);
  guest->m_PassiveSkillParam = User()->GetHave(2)->m_PassiveSkillParam;
  // The guest brings skill 2 a second time, and the rates are added before they are applied: 50 ×
  // 1.4 = 70.
  EXPECT_EQ(Values(deck.GetPassiveSkill(4)), (Three{995, 70, 61})) << "the guest helps everybody";
  guest->m_CardOne = tables->mCard->Get(7);
  EXPECT_EQ(Values(deck.GetPassiveSkill(4)), (Three{995, 60, 11}));

  // A member of another attribute, or one fewer, and only what asks nothing is left.
  for (const int slot : {7, 0, 999}) {
    // Card 7 has skill 4 as well, but with attribute 2 it brings nothing, so harmony stays at 11
    // instead of reaching 13. Slot 0 is empty and 999 is not owned.
    deck.m_CardSlot[4].m_SlotID = slot;
    EXPECT_EQ(Values(deck.GetPassiveSkill(3)), (Three{995, 50, 11})) << slot;
  }
}

TEST_F(DeckStrengthTest, SkillsAskForAttributes) {
  struct Case {
    int attr;
    std::vector<int> members;
    int guest;
    bool battle, concert;
  };
  const std::vector<int> ones(5, 1), mixed{1, 1, 2, 2, 1}, four(4, 1), none{1, 1, 0, 1, 1};
  // In battles 1 and 4 also ask the guest, while 11 and 14 pass whatever the guest is. Concerts
  // have no guest, so there 1 and 4 depend on the members alone. Four members, or five places with
  // one empty, fail even where the attributes would fit.
  const Case cases[] = {
      {0, {}, 0, true, true},       {1, ones, 1, true, true},     {1, ones, 0, false, true},
      {1, ones, 2, false, true},    {11, ones, 2, true, true},    {2, ones, 1, false, false},
      {4, mixed, 2, true, true},    {4, mixed, 3, false, true},   {14, mixed, 0, true, true},
      {15, mixed, 1, false, false}, {16, mixed, 1, false, false}, {11, four, 0, false, false},
      {20, mixed, 0, true, true},   {20, none, 0, false, false}};
  for (const Case& one : cases) {
    const auto skill = std::make_shared<MPassiveSkill::One>();
    skill->attr = one.attr;
    EXPECT_EQ(BattleDeck::CheckPassiveSkillAttr(one.members, one.guest, skill), one.battle) << one.attr;
    EXPECT_EQ(ConcertDeck::CheckPassiveSkillAttr(one.members, 0, skill, 5), one.concert) << one.attr;
  }
}

TEST_F(DeckStrengthTest, ConcertsAddCampaignsMusicAndAssistCards) {
  ConcertDeck deck(0);
  deck.m_Slots[0] = {6, 0};
  const auto total = [&](int attr, float buff, int count) {
    return deck.GetTotal(QuestType::Main, attr, buff, count);
  };
  EXPECT_EQ(total(0, 0, 15), 995 + 50 + 10);
  EXPECT_EQ(total(1, 20, 15), 1194 + 60 + 12);
  EXPECT_EQ(total(2, 20, 15), 995 + 50 + 10);
  // The second row is for event quests only, and its 90 percent must not show in a main quest.
  tables->mCardPowerup = MCardPowerup::Create(
      "card_id,melody_rate,rhythm_rate,main_quest,event_quest\n6,10,3,1,0\n6,90,90,0,1\n");
  EXPECT_EQ(total(2, 20, 15), 1094 + 51 + 10);  // 99.5 and 1.5 more
  // The campaign comes first and is cut off before the music's 20 percent: 1094 × 1.2 gives 1312,
  // where 1094.5 × 1.2 would give 1313.
  EXPECT_EQ(total(1, 20, 15), 1312 + 61 + 12);
  deck.m_Slots[0].m_AssistSlotID =
      8;  // a fifth more for the same kind of instrument, and 3 less by its skill
  // Melody is 1094.5 - 3, cut to 1091. The assist card's own 100 and 1 become 120 and 1.2, the
  // latter cut to 1.
  EXPECT_EQ(total(2, 20, 15), 1091 + 51 + 10 + 120 + 1);

  // Members behind the counted ones still bring their skills.
  deck.m_Slots[0].m_AssistSlotID = 0;
  deck.m_Slots[6] = {4, 0};
  // Only the first card is counted, yet skill 4 from the seventh place lifts its harmony from 10
  // to 11.
  EXPECT_EQ(total(2, 20, 1), 1094 + 51 + 11);
  EXPECT_EQ(total(2, 20, 0), 0);
}

}  // namespace
}  // namespace game
