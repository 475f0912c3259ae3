/*
 * Checks how a draft of the practice decks shows its changes and what Save hands over for the
 * server: just the decks that differ, with lent costumes replaced by owned ones. A draft starts
 * from the decks in FreePracticeData, which is shared by the whole process, so the fixture loads
 * it and resets it afterwards.
 */
#include "game/practice/PracticeDeckDraft.h"

#include "game/master/data/MNonplayerAvatar.h"
#include "game/player/Tutorial.h"
#include "game/quest/data/MCampaign.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

using Deck = PracticeDeckDraft::Deck;

// Character 1 owns 1001 and 1002 and is lent 1011; character 2 owns 2001.
class PracticeDeckDraftTest : public PlayerTest {
 protected:
  PracticeDeckDraftTest() {
    MasterData::Get()->mNonplayerAvatar =
        MNonplayerAvatar::Create("id,chara_id,sd_id\n1001,1,10\n1002,1,11\n1011,1,20\n2001,2,10\n");
    // The campaign lends costumes by sd_id: its val1 of 20 matches 1011, which is missing from the
    // avatarList below.
    MasterData::Get()->mCampaign = MCampaign::Create(
        "id,type,val1,login_min_date,login_max_date\n1,4,20,2024/03/01 00:00:00,2024/03/31 00:00:00\n");
    user->m_TutorialStep = Tutorial::Step::END;
    user->LoadAvatarDB(Json(R"({"avatarList":[1001,1002,2001]})"));
    FreePracticeData::Get()->LoadFreePracticeDeckDB(
        Json(R"({"acdkid":1,"decks":[{"deckID":1,"avatarIDs":[2001,0,0,1002,0]}]})"));
  }
  ~PracticeDeckDraftTest() override { FreePracticeData::Get()->Reset(); }
};

TEST_F(PracticeDeckDraftTest, TheServerNeverHearsOfALentCostume) {
  PracticeDeckDraft draft;
  // Character 1 already stands in slot 3 as 1002 and cannot stand in a deck twice. The two slots
  // change places, so 2001 moves from slot 0 to slot 3.
  draft.SetAvatarID(0, 1011);
  EXPECT_EQ(draft.Shown(1), (Deck{1011, 0, 0, 2001, 0}));
  draft.ActiveDeckID = 3;
  draft.SetAvatarID(4, 1011);
  const PracticeDeckDraft::Changes changes = draft.Save();
  EXPECT_EQ(changes.activeDeckID, 3);
  EXPECT_EQ(changes.decks.Get(1), (Deck{1002, 0, 0, 2001, 0})) << "what was worn in this deck";
  EXPECT_EQ(changes.decks.Get(3), (Deck{0, 0, 0, 0, 1001})) << "the lowest that is owned";
  EXPECT_TRUE(PracticeDeckDraft().Save().IsEmpty());

  // It is bought while the decks are changed.
  draft = PracticeDeckDraft();
  // The draft already exists when 1011 becomes owned, yet it must save 1011 itself and no
  // substitute. Moving 2001 to slot 1 empties slot 3.
  user->AddAvatar(1011);
  FreePracticeData::Get()->SetDeckByDeckID(1, draft.Shown(1), {1011, 0, 0, 2001, 0});
  draft.ActiveDeckID = 1;
  draft.SetAvatarID(1, 2001);
  EXPECT_EQ(draft.Save().decks.Get(1), (Deck{1011, 2001, 0, 0, 0}));
}

TEST_F(PracticeDeckDraftTest, ACampaignsCostumeThatWasTakenOffStaysOff) {
  // This campaign puts sd_id 10 on, so character 1 shows 1001 while the deck still holds 1002.
  // Choosing 1002 changes nothing for the server, and the refusal has to be kept apart from the
  // decks.
  MasterData::Get()->mCampaign = MCampaign::Create("id,type,val1\n1,3,10\n");
  PracticeDeckDraft draft;
  draft.SetAvatarID(3, 1002);  // what the deck holds, under the campaign's 1001
  EXPECT_TRUE(draft.Save().IsEmpty());
  user->LoadAvatarForceCancelFlagsInFreePracticeDeck();  // as the next start does
  EXPECT_TRUE(user->GetIsAvatarForceCanceledInFreePracticeDeck(1, 1));
}

}  // namespace
}  // namespace game
