/*
 * Costumes are followed through ownership, lending, campaigns and decks, together with the music,
 * backgrounds and posters that stories bring. The fixture fills the master tables first, then
 * cards, avatars and decks from server answers, as the later loads look things up in the earlier
 * ones. Tests move the calendar to begin or end a campaign and compare what is worn with what the
 * server is told. Lent costumes and cancelled campaign costumes are kept in local files under a
 * home directory of the test's own.
 */
#include <filesystem>

#include "engine/device/Files.h"
#include "game/home/data/MMypageBg.h"
#include "game/home/data/MPoster.h"
#include "game/master/data/MNonplayerAvatar.h"
#include "game/master/data/MPlayerAvatar.h"
#include "game/menu/data/MGalleryMusic.h"
#include "game/player/BattleDeck.h"
#include "game/player/FreePracticeData.h"
#include "game/player/HomeDecks.h"
#include "game/player/StoryGains.h"
#include "game/player/Tutorial.h"
#include "game/quest/data/MCampaign.h"
#include "game/util/Kinds.h"
#include "tests/game/player/CardTest.h"

namespace game {
namespace {

using Ids = std::vector<int>;

// Characters 1 and 2 have the costumes 1001 and 1002 of their cards, 1011 and 1012 of series 20, 1021 and
// 1022 of series 30; the heroine has 1, 2 of series 20 and 3 of series 30. Series 20 is lent in March; series
// 30 is put on everybody on the tenth.
class AvatarsTest : public CardTest {
 protected:
  AvatarsTest() : m_Home("/tmp/avatars-" + std::to_string(getpid())) {
    files::SetHome(m_Home);
    Texts({{"card_deck_max", 2}});
    user->m_TutorialStep = Tutorial::Step::END;
    // Release n falls on the nth of January, so the expected order can be read off the ids; id 0
    // has no date.
    SetReleaseDates(
        [](int id) { return id > 0 ? std::optional(Date(Format("2024/01/{0:00}", id))) : std::nullopt; });
    tables->mCard =
        MCard::Create("card_id,chara_id,sd_id,implementation_id\n100,1,10,4\n101,1,10,3\n200,2,10,0\n");
    tables->mNonplayerAvatar = MNonplayerAvatar::Create(
        "id,chara_id,sd_id,implementation_id\n1001,1,10,\n1002,2,10,\n1011,1,20,2\n1012,2,20,2\n1021,1,30,1\n"
        "1022,2,30,\n");
    tables->mPlayerAvatar = MPlayerAvatar::Create("id,sd_id,implementation_id\n1,10,5\n2,20,4\n3,30,0\n");
    tables->mCampaign = MCampaign::Create(
        "id,type,val1,login_min_date,login_max_date\n1,4,20,2024/03/01 00:00:00,2024/03/31 00:00:00\n"
        "2,3,30,2024/03/10 00:00:00,2024/03/10 23:59:59\n");
    // Slot 11 holds card 100 and slot 12 card 200, that is, characters 1 and 2.
    for (const int slot : {11, 12}) Own(Format(R"({"slid":{0},"cdid":{1}})", slot, (slot - 10) * 100));
    // The numbers 99, 9999 and 77 have no row in the tables and must not turn up as costumes.
    user->LoadAvatarDB(
        Json(R"({"avatarList":[1,3,1001,1002,1021,99,9999],"avatarNewList":[1021,3,1012,77]})"));
    user->m_ServerPlayerAvatar = 1;
    // Deck 2 names a costume for its first member only; the second has to get one from its card.
    user->LoadDeckListDB(
        Json(R"({"decks":[{"dkid":2,"cdslids":[11,12],"avids":[1001]},{"dkid":102,"cdslids":[12]}]})"));
  }
  ~AvatarsTest() override {
    // The date lookup and the practice data are global and would otherwise reach the next test.
    SetReleaseDates(nullptr);
    *FreePracticeData::Get() = {};
    std::filesystem::remove_all(m_Home);
  }

  // Decks are counted from 0 here but their ids from 1, so this is deck 2 in the calls and files
  // below.
  BattleDeck::One& Member(int position) { return user->GetBattleDeck(1)->m_CardSlot[position]; }
  // Gains a costume; the calls that follow.
  std::vector<std::string> Gain(int avatar) {
    // Earlier requests stay in the list, so their number is noted and they are cut off at the end.
    const std::size_t before = Requests().size();
    // The replies are queued before the run; three are more than the two calls that the longest
    // case makes.
    for (int i = 0; i < 3; ++i) Reply(R"({"code":0})");
    Run(user->AddAvatarWithConnectCheck(avatar));
    std::vector<std::string> calls = Requests();
    calls.erase(calls.begin(), calls.begin() + before);
    return calls;
  }

  std::string m_Home;
};

TEST_F(AvatarsTest, ListsWhatIsOwnedAndWhatIsLent) {
  EXPECT_EQ(user->GetHaveAvatarID(0), (Ids{3, 2, 1})) << "those without a date first";
  // Costume 1001 has no release of its own and would lead the list, but it takes the date of card
  // 101, 3 January, and comes last. Costume 1002 does lead, as card 200 has no date either.
  EXPECT_EQ(user->GetHaveAvatarID(1), (Ids{1021, 1011, 1001}))
      << "a card's costume comes with its first card";
  EXPECT_EQ(user->GetHaveAvatarID(2), (Ids{1002, 1012}));
  // Costume 2 is not in the server's list of new ones; it counts as new because it is lent and has
  // not been looked at.
  EXPECT_TRUE(user->isNewPlayerAvatar(2) && user->isNewPlayerAvatar(3));
  EXPECT_FALSE(user->isNewPlayerAvatar(1) || user->IsTempGettingAvatar(1021) || user->IsHaveAvatar(9999));
  EXPECT_TRUE(user->IsTempGettingAvatar(2) && user->IsTempGettingAvatar(1012));

  user->AddTempAvatarCheckFlag({2});
  // A second call must add to the marks and not replace them: costume 2 is checked after the
  // reload.
  user->AddTempAvatarCheckFlag({1012});
  user->SaveTempAvatarCheckFlag();
  EXPECT_FALSE(user->m_IsNeedLoadAvatarDB());
  SetCalendar("2024/03/31 00:00:00");
  EXPECT_TRUE(user->m_IsNeedLoadAvatarDB());
  user->LoadAvatarDB(Json(R"({"avatarList":[1]})"));
  EXPECT_FALSE(user->isNewPlayerAvatar(2)) << "seen before";
  // The last date of the campaign is its last second, so one second later a list loaded at
  // midnight is out of date.
  SetCalendar("2024/03/31 00:00:01");
  EXPECT_TRUE(user->m_IsNeedLoadAvatarDB()) << "a second ago all was still lent";
  user->LoadAvatarDB(Json(R"({"avatarList":[1]})"));
  EXPECT_EQ(user->GetHaveAvatarID(0), Ids{1});
  EXPECT_TRUE(user->m_TempAvatarChectFlagSet.empty()) << "the marks end with the campaign";

  // A list loaded one second before the campaign has nothing lent in it and goes stale when
  // lending begins.
  SetCalendar("2024/02/29 23:59:59");
  user->LoadAvatarDB(Json(R"({"avatarList":[1]})"));
  SetCalendar("2024/03/01 00:00:00");
  EXPECT_TRUE(user->m_IsNeedLoadAvatarDB()) << "something is lent from now on";
  user->LoadAvatarDB(Json(R"({"avatarList":[1]})"));
  EXPECT_FALSE(user->m_IsNeedLoadAvatarDB());
  SetCalendar("2024/02/29 23:59:59");
  EXPECT_TRUE(user->m_IsNeedLoadAvatarDB()) << "the clock was set back";
}

TEST_F(AvatarsTest, MembersWearWhatLiesUppermost) {
  EXPECT_EQ(Member(1).GetServerAvatarID(), 1002) << "that of the card";
  EXPECT_EQ(Member(1).m_avatar_id, 1002);
  // Costume 1011 is lent, not owned: the member shows it while the id known to the server stays
  // 1001.
  Member(0).SetAvatarId(1011);
  EXPECT_EQ(Member(0).GetAvatarId(), 1011);
  EXPECT_EQ(Member(0).GetSDID(), 20);
  EXPECT_EQ(Member(0).GetServerAvatarID(), 1001);
  EXPECT_EQ(BattleDeck(1).m_CardSlot[0].GetAvatarId(), 0);

  SetCalendar("2024/03/10 12:00:00");
  // The campaign's costume lies above the lent one, but only for those who own it: 1021 is owned,
  // 1022 is not.
  EXPECT_EQ(Member(0).GetAvatarId(), 1021);
  EXPECT_EQ(Member(1).GetAvatarId(), 1002) << "without the costume of the campaign";
  const std::vector<BattleDeck::One> backup = user->GetBattleDeck(1)->Duplicate();
  EXPECT_EQ(user->GetTempAvatarInDeck(2, 11, false), 1011) << "a copy changes nothing";
  // Choosing an owned costume during the campaign does two things for this card: it cancels the
  // campaign's costume and removes the lent one.
  Member(0).SetAvatarId(1001);
  EXPECT_EQ(Member(0).GetAvatarId(), 1001);
  EXPECT_EQ(user->GetTempAvatarInDeck(2, 11, true), 0);

  // The choice belongs to the card in this deck.
  user->GetBattleDeck(1)->SetCardSlot(4, 11);
  EXPECT_EQ(Member(4).GetAvatarId(), 1001);
  // Deck 1 has no such cancellation, so the same card comes into it with the campaign's 1021.
  user->GetBattleDeck(0)->SetCardSlot(0, 11);
  EXPECT_EQ(user->GetBattleDeck(0)->m_CardSlot[0].GetServerAvatarID(), 1021);
  EXPECT_EQ(BattleDeck::One(11, 1, 1021).GetAvatarId(), 1021);

  user->SaveAvatarForceCancelFlags();
  // Memory is cleared between saving and loading, so the flag found afterwards must come from the
  // file.
  user->m_ForceCanceledNonplayerAvatars.Clear();
  user->LoadAvatarForceCancelFlags();
  EXPECT_TRUE(user->GetIsAvatarForceCanceled(2, 11));
  SetCalendar("2024/03/11 00:00:00");
  // Loading after the campaign drops the cancellations and writes the emptied file with the new
  // date, 11 March at midnight UTC.
  user->LoadAvatarDB(Json("{}"));
  EXPECT_FALSE(user->GetIsAvatarForceCanceled(2, 11));
  EXPECT_EQ(files::Read(m_Home + "/persistent/fc/avfccl.dat"), R"({"date":1710115200,"decks":[],"plav":0})");
}

TEST_F(AvatarsTest, TheHeroineDressesLikewise) {
  user->EquipPlayerAvatar(2);
  // As with members, a lent costume does not change what the server holds.
  EXPECT_EQ(user->m_ServerPlayerAvatar, 1);
  EXPECT_EQ(user->EquipPlayerAvatarSD(), 20);
  SetCalendar("2024/03/10 12:00:00");
  user->LoadAvatarDB(Json(R"({"avatarList":[1,3]})"));  // no member has the campaign's costume
  EXPECT_EQ(user->m_EquipPlayerAvatar(), 3);
  // Choosing another costume cancels that of the campaign until the flags are reset.
  user->EquipPlayerAvatar(1);
  EXPECT_EQ(user->m_EquipPlayerAvatar(), 1);
  user->ResetAvatarForceCancelFlags();
  EXPECT_EQ(user->m_EquipPlayerAvatar(), 3);
  SetCalendar("2024/04/01 00:00:00");
  // Whether a costume is lent is judged by the clock at this moment, since the list has not been
  // loaded again.
  user->EquipPlayerAvatar(2);
  EXPECT_EQ(user->m_EquipPlayerAvatar(), 1) << "lent no more, though the list is old";
}

TEST_F(AvatarsTest, LentCostumesStayInTheirFiles) {
  user->SetTempAvatarInDeck(2, 11, 1011);
  user->SetTempAvatarInDeck(2, 99, 1011);    // not in the deck any more
  user->SetTempAvatarInDeck(102, 11, 1011);  // neither
  user->SetTempAvatarInDeck(102, 12, 1012);
  // Deck 77 is not loaded, so its entry cannot be checked and is kept. In the decks that are
  // known, entries for cards no longer in them are dropped on saving.
  user->SetTempAvatarInDeck(77, 5, 1011);
  user->SetTempAvatarInDeck(1, 5, 0);
  user->EquipPlayerAvatar(2);
  user->SaveTempAvatarDeckInfo();
  EXPECT_EQ(
      files::Read(m_Home + "/persistent/fc/tmpavdecks.dat"),
      R"({"date":1709640000,"decks":[{"did":2,"slots":[{"sid":11,"avid":1011}]},)"
      R"({"did":102,"slots":[{"sid":12,"avid":1012}]},{"did":77,"slots":[{"sid":5,"avid":1011}]}],"plavid":2})");
  // Both values are wiped so that the load alone can bring them back.
  user->m_TempEquipPlayerAvatar = 0;
  user->m_TempAvatarDeckInfo.Clear();
  user->LoadTempAvatarDeckInfo();
  EXPECT_EQ(user->GetTempAvatarInDeck(102, 12, false), 1012);
  EXPECT_EQ(user->m_TempEquipPlayerAvatar, 2);
  // A number in place of a deck or slot and a deck without slots are passed over, and the values
  // in memory are still replaced, so the sum is 0.
  files::Write(m_Home + "/persistent/fc/tmpavdecks.dat", R"({"decks":[5,{"did":3},{"did":4,"slots":[6]}]})");
  user->LoadTempAvatarDeckInfo();
  EXPECT_EQ(user->GetTempAvatarInDeck(2, 11, true) + user->m_TempEquipPlayerAvatar, 0);
}

TEST_F(AvatarsTest, WhoWoreALentCostumeKeepsItWhenItIsGained) {
  // The terms of a sum may run in any order, which does no harm here: no costume, an unknown one,
  // one that nobody wears and one already owned all make no call.
  EXPECT_EQ(Gain(0).size() + Gain(9999).size() + Gain(1022).size() + Gain(1022).size(), 0u);
  EXPECT_EQ(user->GetHaveAvatarID(2).size(), 3u);

  FreePracticeData& practice = *FreePracticeData::Get();
  // Practice deck 4 shows 1011 where the server has 1001, so it too has to be sent once 1011 is
  // owned.
  practice.m_DeckDictInActual.Set(4, {1002, 1001, 0, 0, 0});
  practice.m_DeckDictInAppearance.Set(4, {1002, 1011, 0, 0, 0});
  practice.SetDeckByDeckID(4, {1002, 1011, 0, 0, 0}, {1002, 1001, 0, 0, 0});
  Member(0).SetAvatarId(1011);
  Member(1).SetAvatarId(1012);
  const std::vector<std::string> calls = Gain(1011);
  ASSERT_EQ(calls.size(), 2u);
  // Member 12 also wears a lent costume, 1012, but that one is not gained yet, so the server is
  // told 1002. Only the beginning of the request is compared.
  EXPECT_TRUE(
      calls[0].starts_with(R"({"decks":[{"deckID":2,"cardSlotIDs":[11,12,-1],"ascardSlotIDs":[0,0,0],)"
                           R"("avatarIDs":[1011,1002,0]}],"acdkid":0)"))
      << calls[0];
  EXPECT_TRUE(calls[1].starts_with(R"({"acdkid":0,"decks":[{"deckID":4,"avatarIDs":[1002,1011,0,0,0]}])"))
      << calls[1];
  EXPECT_TRUE(Gain(1011).empty());

  user->m_SDDeck->m_CardSlot[0].SetAvatarId(1012);
  // Takes the lent 1012 off deck 2, so that the one remaining call is for m_SDDeck.
  user->SetTempAvatarInDeck(2, 12, 0);
  ASSERT_EQ(Gain(1012).size(), 1u);
  EXPECT_EQ(user->m_SDDeck->m_CardSlot[0].m_avatar_id, 1012);

  user->EquipPlayerAvatar(2);
  const std::vector<std::string> equip = Gain(2);
  ASSERT_EQ(equip.size(), 1u);
  EXPECT_TRUE(equip[0].starts_with(R"({"avatarID":2,)")) << equip[0];
  EXPECT_EQ(user->m_EquipPlayerAvatar(), 2);
  // Once the server has the costume, the lent entry is cleared and the choice rests on the
  // server's value.
  EXPECT_EQ(user->m_TempEquipPlayerAvatar, 0);
}

TEST_F(AvatarsTest, AStoryOrACardMayBringOne) {
  // Empties the list of owned costumes, so 1001 has to come back with card 100.
  user->LoadAvatarDB(Json("{}"));
  StoryGains::Take(Json(R"({"avatarIDs":[2]})"), StoryType::MAIN, 1000);
  user->GetCard(13, 100);
  EXPECT_TRUE(user->IsHaveAvatar(2) && user->IsHaveAvatar(1001));
}

TEST_F(AvatarsTest, OpensMusicAndBackgrounds) {
  tables->mGalleryMusic = MGalleryMusic::Create("id\n1\n2\n");
  tables->mMypageBg = MMypageBg::Create("id,bg_id\n1,70\n2,80\n");
  // The answers are loaded twice to show that a reload does not pile up entries; the doubled 2
  // counts once and the unknown 9 not at all, which leaves two pieces of music with the added 1.
  for (int time = 0; time < 2; ++time) {
    user->LoadGalleryMusicDB(Json(R"({"musicList":[2,2,9]})"));
    user->LoadMypageBgDB(Json(R"({"bgList":[2,9]})"));
  }
  EXPECT_TRUE(user->AddGalleryMusic(1) && user->AddMypageBg(1));
  EXPECT_FALSE(user->AddGalleryMusic(1) || user->AddGalleryMusic(9) || user->AddMypageBg(9));
  EXPECT_EQ(user->m_OpenGalleryMusicDict.Count(), 2u);
  // Id 9 has no row, and what comes back for it is the background 70 of row 1.
  EXPECT_EQ(user->m_OpenMypageBgDict.Get(9)->bg_id, 70);

  // Both lists are emptied so that the entries checked below can only come from the story.
  user->LoadGalleryMusicDB(Json("{}"));
  user->LoadMypageBgDB(Json("{}"));
  tables->mPoster = MPoster::Create("id\n2\n");
  StoryGains::Take(Json(R"({"musicIDs":[2],"bgIDs":[2],"posterIDs":[2]})"), StoryType::MAIN, 1000);
  EXPECT_TRUE(user->m_OpenGalleryMusicDict.Contains(2) && user->m_OpenMypageBgDict.Contains(2));
  EXPECT_EQ(user->GetOpenPosterList(), std::vector{2});
}

}  // namespace
}  // namespace game
