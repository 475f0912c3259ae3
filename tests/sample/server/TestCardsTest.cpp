/*
 * Tests what testers' debug calls do to cards and assist cards, and what an assist card's growth
 * costs, with the testers' switch on and the assist tables filled for each test. Requests go
 * through Ask, CodeOf or Code, and the checks then read the player's state straight from Me().
 * Within a test the calls build on each other, so their order is part of what is tested.
 */
#include "game/util/Kinds.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Cards.h"
#include "sample/server/rules/Chance.h"
#include "tests/sample/server/AssistTables.h"
#include "tests/sample/server/RulesTest.h"

namespace sample {
namespace {

class TestCardsTest : public RulesTest {
 protected:
  TestCardsTest() {
    Begin("rich");
    m_World->switches.testers = true;
    FillAssistTables(m_World->AllTables());
  }
  // Cards are kept by slot and the requests want that slot, not the card's id. The card must be
  // owned, since the search result is used unchecked; with several copies the first slot wins.
  int SlotOf(int card_id) {
    return std::ranges::find(Me().cards, card_id, [](const auto& one) { return one.second.id; })->first;
  }
  int Code(int protocol, const char* request) { return CodeOf(protocol, Json::parse(request)); }
};

TEST_F(TestCardsTest, AResetTakesBackAllThatTheMaximumGave) {
  // Taken before the first call, as the mark for both the gain of two and the return to the start.
  const int slot = SlotOf(13000), skills = FreeSkillItems(Me(), 201);
  Ask(Prot::Debug_SetCardParamsMax, {{"slotIDs", {slot}}});
  // The second call finds everything at its maximum and must add nothing, or the free skill items
  // would rise by more than two.
  Ask(Prot::Debug_SetCardParamsMax, {{"slotIDs", {slot}}});
  EXPECT_EQ(std::tuple(Me().cards[slot].level, Me().cards[slot].blooms, Me().cards[slot].pictures),
            std::tuple(105, 7, 2));
  EXPECT_EQ(FreeSkillItems(Me(), 201), skills + 2) << "two panels give one";

  // Set by hand so that the reset has some trust to take back. Trust is kept by card id, while the
  // reset names the slot.
  Me().trust[13000] = 500;
  Ask(Prot::Debug_ResetCardParams, {{"slotIDs", {slot}}});
  EXPECT_EQ(std::tuple(Me().cards[slot].level, Me().cards[slot].blooms, Me().cards[slot].picture),
            std::tuple(1, 0, 1));
  EXPECT_TRUE(Me().cards[slot].panels.empty());
  EXPECT_EQ(Me().trust[13000], 0);
  EXPECT_EQ(FreeSkillItems(Me(), 201), skills);

  // The first round already reaches level 60, the cap of a card without blooms, against 105 with
  // seven. Surplus exp is dropped, so the second round leaves 0 as well.
  for (int i = 0; i < 2; ++i) Ask(Prot::Debug_AddCardExp, {{"slotID", slot}, {"addExp", 999'999}});
  EXPECT_EQ(std::pair(Me().cards[slot].level, Me().cards[slot].exp), std::pair(60, 0));
}

TEST_F(TestCardsTest, ACardInUseCannotBeDropped) {
  EXPECT_EQ(CodeOf(Prot::Debug_DropCard, {{"slotID", Me().decks[1].cards.front()}}), INVALID_INPUT);
  // Counted after the refused drop, so exactly one more card must come from the push.
  const std::size_t owned = Me().cards.size();
  Ask(Prot::Debug_PushCards, {{"cardIDs", {63000}}});  // testers get it before its release
  ASSERT_EQ(Me().cards.size(), owned + 1);
  const int slot = SlotOf(63000);
  // The new card is in no deck, which is all that sets it apart from the one refused above.
  EXPECT_EQ(CodeOf(Prot::Debug_DropCard, {{"slotID", slot}}), OK);
  EXPECT_FALSE(Me().cards.contains(slot));
}

TEST_F(TestCardsTest, CopiesOfAnAssistCardBloomItAndThenTurnIntoItems) {
  const int stickers = Me().items[2001].count;
  // Parentheses make six ones; braces would make a list of 6 and 1. The first copy gives the card,
  // the next four its blooms, and the sixth becomes three of item 2001.
  Ask(Prot::Debug_PushAssistCards, {{"ascardIDs", std::vector(6, 1)}});
  EXPECT_EQ(Me().assist_cards[1].blooms, 4);
  EXPECT_EQ(Me().items[2001].count, stickers + 3);
  EXPECT_EQ(Code(Prot::Card_OpenMaestroRoadForAssistCard, R"({"slid":1})"), OK);
  EXPECT_TRUE(Me().assist_cards[1].maestro);
  Ask(Prot::Debug_ResetAssistCardParams, {{"aslotIDs", {1}}});
  EXPECT_EQ(std::pair(Me().assist_cards[1].blooms, Me().assist_cards[1].maestro), std::pair(0, false));

  Code(Prot::Debug_PushGifts, R"({"gifts":[{"type":4,"itemID":2,"itemQty":1}]})");
  // The gift waits as a present until it is received, and last_present is read after the push, so
  // it names this one.
  Ask(Prot::Receive_Gifts, {{"slotIDs", {Me().last_present}}});
  EXPECT_EQ(Me().assist_cards[2].id, 2);
}

TEST_F(TestCardsTest, AnAssistCardGrowsForItsPrice) {
  // A draw among n choices gives n - 1, so no lucky result can change the levels checked below.
  const FixedChance noLuck([](int choices) { return choices - 1; });
  Ask(Prot::Debug_PushAssistCards, {{"ascardIDs", {1}}});
  Me().money = 1000;
  const char* const LESSON = R"({"slid":1,"mny":300,"exp":300,"items":[{"id":2002,"qty":1}]})";
  const char* const PANELS = R"({"slid":1,"mny":12,"pnids":[11,21],"items":[{"id":3201,"qty":1}]})";
  // Each row relies on those before it: a lesson must come before the panels open, and the panels
  // before a second lesson is taken. Two of item 3201 are too few for lmov 2, three are right. The
  // maestro road stays shut at two blooms, though it opens at four in the test above.
  const struct {
    int protocol;
    const char* request;
    int code;
  } CALLS[] = {
      {Prot::Card_OpenAssistCardPanels, PANELS, INVALID_INPUT},  // before level 3
      {Prot::Card_GrowAssistCard, LESSON, OK},
      {Prot::Card_GrowAssistCard, LESSON, INVALID_INPUT},  // at its cap
      {Prot::Card_OpenAssistCardPanels, PANELS, OK},
      {Prot::Card_GrowAssistCard, LESSON, OK},
      {Prot::Card_LimitOverAssistCardByUsingItem,
       R"({"slid":1,"lmov":2,"mny":30,"items":[{"id":3201,"qty":2}]})", WRONG_SUM},
      {Prot::Card_LimitOverAssistCardByUsingItem,
       R"({"slid":1,"lmov":2,"mny":30,"items":[{"id":3201,"qty":3}]})", OK},
      {Prot::Card_OpenMaestroRoadForAssistCard, R"({"slid":1})", INVALID_INPUT},
      {Prot::Account_SetSupportAssistCard, R"({"aslid":1})", OK},
      {Prot::Account_SetSupportAssistCard, R"({"aslid":2})", INVALID_INPUT},
  };
  for (const auto& call : CALLS) EXPECT_EQ(Code(call.protocol, call.request), call.code) << call.request;
  EXPECT_EQ(std::pair(Me().assist_cards[1].level, Me().assist_cards[1].blooms), std::pair(4, 2));
  // Refused calls cost nothing: two lessons, one opening of panels and one limit over leave 358.
  EXPECT_EQ(Me().money, 1000 - 300 - 12 - 300 - 30);
  EXPECT_EQ(Me().support_assist_card, 1);
}

}  // namespace
}  // namespace sample
