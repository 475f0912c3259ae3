// The pages after a battle, with their lessons and pop-ups, and those of an event after a concert.
#include <gmock/gmock.h>

#include "game/concert/result/BattleResult.h"
#include "game/concert/result/ConcertResult.h"
#include "game/master/data/MItem.h"
#include "game/player/BattleDeck.h"
#include "game/player/HaveCard.h"
#include "game/player/Tutorial.h"
#include "game/player/data/JumpStatus.h"
#include "tests/journeys/concert/StageVisit.h"

namespace game {
namespace {

// Shows the result pages without playing anything: the tests make up a score and a reward and hand
// them to the screen. Show does this for a battle, filling m_Score anew, while m_Reward belongs to
// the test and must be filled before the call. The player is changed between SetInit and Drive, as
// a server's answer would do it, so that the pages have an old and a new state to tell. Next and
// Listen then lead from page to page. The event test builds its ConcertResult itself.
class ResultTest : public StageVisit {
 protected:
  static constexpr int NODE = 4;
  static inline const std::string PAGE = "BattleResult/UICanvas/Page",
                                  RACK = "BattleResult/UICanvas2/Page1/Reward/";
  static inline const std::string EVENT = "EventRewardDialog/UICanvas/";

  // Goes from the position in the deck to the slot and from there to the owned card. The pointer
  // is shared with UserData, so a change of level made through it is the player's.
  static std::shared_ptr<HaveCard> Card(int position) {
    return UserData::Get()->GetHave(UserData::Get()->GetBattleDeck()->m_CardSlot[position].m_SlotID);
  }
  // `reply` changes the player as the server's answer would.
  Ref<BattleResult> Show(int rank, int drops, const std::function<void()>& reply = [] {}) {
    Select(NODE);
    m_Score = {.m_FanCount = 11,
               .m_Fever = {4, 5920},
               .m_FanRate = {4, 92},
               .m_FinaleGauge = {3, 129},
               .m_StyleFactor = {10, 1, 13},
               .m_TotalRank = rank};
    if (rank == ScoreRank::C) m_Score.m_Fever = {1, 20};
    for (int position = 0; position < 4; ++position) {
      const auto history = std::make_shared<DamageHistory>(Card(position));
      // The cards earn 2200, 1700, 1200 and 700, so the first is the strongest, in keeping with
      // SetMVP(Card(0)) below.
      history->AddMelody(1, 2200 - 500 * position);
      m_Score.m_DamageHistory.Set(Card(position)->slot_, history);
    }
    // Only the drops are renewed. Other rewards stay as the test, or an earlier showing in it, has
    // left them.
    m_Reward.m_Drop.clear();
    // The amount tells the drops apart: the first is ×1 of item 2001, the fifth ×5 of item 2001
    // again, the eighth ×8 of item 2004.
    for (int i = 0; i < drops; ++i)
      m_Reward.m_Drop.push_back(QuestRewardItem::CreateItem(2001 + i % 4, i + 1));
    const Ref<BattleResult> result = Create<BattleResult>();
    result->SetInit(NODE, m_Score, m_Reward);
    // After SetInit and before Drive, so the screen is set up with the old player and runs with
    // the new one.
    reply();
    result->SetMVP(Card(0));
    Drive(result);
    return result;
  }
  static void Next(pilot::Journey& journey, int page) {
    journey.Tap(PAGE + std::to_string(page) + "/NextButton");
  }
  // Taps through what the guide says, until it points at a button or has no more to say.
  static void Listen(pilot::Journey& journey, double seconds) {
    journey.Wait(seconds);
    // The arrow means that the guide now wants a button pressed. Twelve rounds are the limit, so a
    // guide that never stops talking cannot hold up the test.
    for (int pages = 0; pages < 12 && !IsShown("Navigation/Canvas/Arrow"); ++pages) {
      if (IsShown("FacialMessage")) {
        journey.Shot("lesson");
        journey.TapAt({667, 375});
      } else if (!Agree(journey)) {
        // Neither a message nor a dialog is left to answer, so the guide has finished without
        // pointing anywhere.
        break;
      }
      journey.Wait(1);
    }
  }

  QuestScore m_Score;
  QuestReward m_Reward;
};

TEST_F(ResultTest, ThreePagesTellAllAndOfferAnEncore) {
  pilot::Journey journey("result-pages", Start("done"));
  GoHome(journey);
  UserData& user = *UserData::Get();
  user.playerLv = 4, user.playerExp = 40;
  user.AddReleaseElement(UserData::ReleaseCategory::CARD_STORY, 13001);
  user.GetBattleBgm(2)->m_Exp = 990;
  Card(0)->SetLevel(1, 0);
  // Replaces the whole reward, so the single fields have to follow it.
  m_Reward = {.m_PrevMission = 1,
              .m_ClearMission = 2,
              .m_Fan = 11,
              .m_AddFan = 2,
              .m_PlayerExp = 25,
              .m_Money = 9660,
              .m_InfPlayerExp = 5,
              .m_InfMoney = 60};
  // Enough for levels 1 and 2 and 5 more, which is just what the reply sets below: level 3 with 5.
  m_Reward.m_CardExp = Card(0)->GetNextExp(1) + Card(0)->GetNextExp(2) + 5;
  m_Reward.m_BgmExp = 20;
  m_Reward.m_InfCardExp = 1;
  m_Reward.m_FirstReward = {QuestRewardItem::CreateDia(20), QuestRewardItem::CreateMoney(500)};
  m_Reward.m_BossReward = {QuestRewardItem::CreateItem(1001, 1)};
  const Ref<BattleResult> result = Show(ScoreRank::SS, 6, [&] {
    // These numbers have to fit the reward by hand, as no server works them out: the music, for
    // one, had 990, and `reply` makes it 1000.
    user.playerLv = 5, user.playerExp = 15;
    user.GetBattleBgm(2)->m_Exp = 1000;
    Card(0)->SetLevel(3, 5);
    Card(0)->UpdateTrustExp(1, 50);
  });
  journey.WaitFor("the best player's word", [] { return Sound::Get()->IsPlayingVoice(); });
  journey.Wait(7.5);
  journey.Shot("score");
  EXPECT_GT(scenes::FindAnywhere("UICanvas2/Page1/Score/SpineParent")->ChildCount(), 0) << "the rank";
  const auto pictures = scenes::FindAnywhere("CharaCanvas/Init/NewStoryChara")->GetAllBelow<RawImage>();
  EXPECT_TRUE(std::ranges::any_of(pictures, [](const auto& one) { return one->GetTexture() != nullptr; }));
  EXPECT_EQ(TextOf(PAGE + "1/Score/Window/Melody/Text/StatusText"), "11840");
  EXPECT_EQ(TextOf(RACK + "Window/DropPage1/Item8/NumFrame/NumText"), "500");
  journey.Tap(PAGE + "1/Score/Window/ReportButton");
  journey.Wait(1);
  journey.Shot("report");
  EXPECT_EQ(TextOf("window_029/txt_performance_num"), "11840/6000") << "as the page and the quest have it";
  EXPECT_FALSE(IsShown("window_029/Guest")) << "nobody has come to help";
  const auto bonuses = scenes::FindAnywhere("window_029/scroll/ScrollV/ScrollV/Scroll/Content")->Children();
  // An ASSERT, because the third row is read next and must exist.
  ASSERT_EQ(bonuses.size(), 3u);
  EXPECT_EQ(bonuses[2]->Find<Label>("txt_PercentNum")->Text(), "54％");  // 129 - 45 - 30
  journey.Back();
  journey.Wait(0.6);
  Next(journey, 1);

  journey.Wait(4);
  journey.Shot("earnings");
  // The missions are bits: 1 was reached before and 2 is new, so the second star lights up.
  EXPECT_EQ(scenes::FindAnywhere(PAGE + "2/Mission/Mission2/Get")->Get<Graphic>()->Alpha(), 1) << "a star";
  EXPECT_EQ(TextOf(PAGE + "2/Music/Window/ExpText"), "1000");
  Next(journey, 2);
  journey.Wait(1.8);
  journey.Shot("growth");
  journey.WaitForPart("RankUP_Dialog");
  journey.Wait(0.7);
  journey.Shot("rank-up");
  EXPECT_EQ(TextOf("RankUP_Dialog/Friend/txt_Num_2"), "22");
  journey.Tap("RankUP_Dialog/Btn_OK");
  journey.WaitForPart("RankUpResult_Shop");
  journey.Wait(0.7);
  journey.Shot("offer");
  EXPECT_EQ(TextOf("RankUpResult_Shop/txt_Title2"), "48小時限定");
  journey.Back();
  journey.Wait(2);
  // Forgets the dialogs answered so far, so that the story's unlocking must be among those that
  // come now. It stems from the card story released at the start.
  m_Agreed.clear();
  while (Agree(journey)) journey.Wait(1);
  EXPECT_THAT(m_Agreed, testing::Contains(testing::StartsWith("StoryUnlock"))) << "what has opened is told";
  journey.Shot("grown");
  EXPECT_EQ(TextOf(PAGE + "3/Player/PlayerLv/NextText"), "25%");
  EXPECT_EQ(TextOf(PAGE + "3/Card1/LvText"), Format("Lv 3/{0}", Card(0)->MaxLevel()));
  EXPECT_LT(scenes::FindAnywhere(PAGE + "3/Card1/HeartGauge/Bar")->Get<Gauge>()->Value(), 1)
      << "not yet full";
  journey.Tap(PAGE + "3/EncoreButton");
  WaitForEnd(journey);
  EXPECT_EQ(result->m_Result, BattleResult::Result::RETRY);
  // An encore asks for a retry and for no jump to another screen.
  EXPECT_EQ(result->m_CommonStatus, 0);
}

TEST_F(ResultTest, TapsHurryManyRewardsAndTheOfferLeadsToTheShop) {
  pilot::Journey journey("result-hurry", Start("done"));
  GoHome(journey);
  UserData::Get()->playerLv = 4;
  TemporaryData::Get()->m_SelectEventSchedule = 1;
  m_Reward.m_DropCampaign = {QuestRewardItem::CreateItem(1001, 77)};
  m_Reward.m_EventTicket = {QuestRewardItem::CreateItem(11011, 3)};
  m_Reward.m_CampaignTicket = {QuestRewardItem::CreateItem(11011, 5)};
  m_Reward.m_EventReward = {101};
  const Ref<BattleResult> result = Show(ScoreRank::SSS, 8, [] { UserData::Get()->playerLv = 6; });
  journey.Wait(1.8);
  journey.Tap(RACK + "Window");  // while the rewards appear
  // The limit of one second shows that the tap has cut the rewards' appearance short.
  journey.WaitForPart(EVENT + "Ticket", 1);
  journey.Wait(0.7);
  journey.Shot("ticket");
  journey.Tap(EVENT + "Ticket/Btn_OK");
  for (const char* next : {"Ticket", "Coin"}) {
    // The event's tickets and the campaign's use the same window, "Ticket". Without this pause the
    // one just closed could be taken for the next.
    journey.Wait(1);
    journey.WaitForPart(EVENT + next);
    journey.Wait(0.7);
    journey.Shot(next);
    journey.Tap(EVENT + next + "/Btn_OK");
  }
  journey.Wait(1);
  journey.Shot("last-page");
  const std::string first = RACK + "Window/DropPage1/Item1/NumFrame/NumText";
  // The rack stands on its last page, so there is no arrow to the right. Going left, the first
  // item reads ×7 and then ×1, and there the left arrow goes too.
  EXPECT_EQ(TextOf(first), "×77");
  EXPECT_FALSE(IsShown(RACK + "ArrowR"));
  journey.Tap(RACK + "ArrowL");
  journey.Wait(0.6);
  EXPECT_EQ(TextOf(first), "×7");
  journey.Drag(RACK + "ArrowL", {200, 0});
  journey.Wait(0.6);
  EXPECT_EQ(TextOf(first), "×1");
  EXPECT_FALSE(IsShown(RACK + "ArrowL"));
  // Dragging to the left turns forward again, from ×1 to ×7.
  journey.Drag(RACK + "Window", {-200, 0});
  journey.Wait(0.6);
  EXPECT_EQ(TextOf(first), "×7");

  for (int page = 1; page <= 2; ++page) {
    journey.Back();
    journey.Wait(0.7);
    // A tap beside the buttons hurries the page that the back key has just opened. The short wait
    // for the rank-up below relies on this.
    journey.TapAt({200, 500});
    journey.Wait(0.2);
  }
  journey.WaitForPart("RankUP_Dialog", 0.5);
  journey.Wait(0.5);
  journey.Back();
  journey.WaitForPart("RankUpResult_Shop");
  journey.Tap("RankUpResult_Shop/Btn_OK");
  WaitForEnd(journey);
  EXPECT_EQ(result->m_CommonStatus, JumpStatus::JUMP_SHOPTOP);
}

TEST_F(ResultTest, TheFirstLossIsExplained) {
  pilot::Journey journey("result-loss", Start("done"));
  GoHome(journey);
  // Marks the lesson on losing as not yet given, so that this loss brings it up.
  UserData::Get()->m_OneTimeQuestLoseStep = 0;
  Show(ScoreRank::C, 0);
  journey.WaitForPart("HowToPlay2");
  EXPECT_TRUE(Agree(journey));
  journey.Wait(1.5);
  journey.Shot("lost");
  EXPECT_FALSE(IsShown(PAGE + "1/Score/Window/Harmony"));
  // The server has to know as well, or the lesson would not be remembered beyond this client.
  WithPlayer([](sample::Player& me) { EXPECT_GT(me.guides[Tutorial::QUEST_LOSE], 0); });
}

TEST_F(ResultTest, TheGuideLeadsThroughTheFirstFour) {
  pilot::Journey journey("result-lessons", Start("done"));
  GoHome(journey);
  WithPlayer([](sample::Player& me) { me.guides[Tutorial::CHANNEL_MAIN] = 0; });
  // Each pair holds the guide's step before the pages and the one expected after them, such as 700
  // and then 710.
  for (const auto& [step, next] : {std::pair(500, 501), {600, 601}, {700, 710}, {1060, 1100}}) {
    UserData::Get()->m_TutorialStep = step;
    const Ref<BattleResult> result = Show(ScoreRank::A, 4);
    for (int page = 1; page <= 3; ++page) {
      // The first page gets twice the time before the guide is expected to speak.
      Listen(journey, page == 1 ? 8 : 4);
      if (step == 500) journey.Shot("next");
      // In the first three steps the guide covers the page and shows a copy of the button, which
      // is the one to tap. At 1060 the page's own button is used.
      step == 1060 ? Next(journey, page) : journey.Tap("Navigation/Canvas/Copy/NextButton");
    }
    WaitForEnd(journey);
    EXPECT_EQ(UserData::Get()->m_TutorialStep, next);
    // Released before the next round creates its own result, so that paths find only one.
    Release(journey, result);
  }
}

TEST_F(ResultTest, AnEventTellsItsPointsAndRewards) {
  pilot::Journey journey("result-event", Start("done"));
  GoHome(journey);
  UserData::Get()->playerLv = 4;
  TemporaryData::Get()->m_SelectEventSchedule = 1;
  // Deals with one window of the event: waits until it has opened, checks a single text in it and
  // closes it, which lets the next one come.
  const auto close = [&](const std::string& window, const std::string& part, const std::string& text) {
    journey.WaitForPart(EVENT + window);
    journey.Wait(0.7);
    journey.Shot(window);
    EXPECT_EQ(TextOf(EVENT + window + "/" + part), text);
    journey.Tap(EVENT + window + "/Btn_OK");
  };
  const auto show = [&] {
    const Ref<ConcertResult> result = Create<ConcertResult>();
    result->SetInit(FESTIVAL, {{4, 12800}, {3, 60}, {4, 85}, ScoreRank::S}, m_Reward, Card(1));
    // Set after SetInit, so the first showing sees a rise from 4 to 5. In the second the level is
    // already 5 and nothing rises.
    UserData::Get()->playerLv = 5;  // as the server's answer says
    Drive(result);
    return result;
  };
  m_Reward = {.m_PrevMission = 2,
              .m_ClearMission = 5,
              .m_Fan = 120,
              .m_Money = 600,
              .m_EventPoint = {QuestRewardItem::CreateItem(11012, 1250)}};
  // Three ids, but only two windows are closed for them below, Coin and Card.
  m_Reward.m_EventReward = {101, 999, 108};
  m_Reward.m_EvtPtUpCard = 50;
  const Ref<ConcertResult> result = show();
  close("Point", "CardBonus/Text", "+50");
  journey.WaitForPart(EVENT + "Coin");
  EXPECT_EQ(TextOf(EVENT + "Coin/label/txt_Title"), "彩繪瓦累計獎勵");
  close("Coin", "txt_Num", "3,000");
  close("Card", "txt_Notice", "已經送到禮物盒。");
  journey.WaitForPart("RankUP_Dialog");
  journey.Wait(0.7);
  journey.Shot("rank-up");
  // Old and new rank joined: "4" and "5".
  EXPECT_EQ(TextOf("RankUP_Dialog/PlayerRank/txt_Num_1") + TextOf("RankUP_Dialog/PlayerRank/txt_Num_2"),
            "45");
  journey.Tap("RankUP_Dialog/Btn_OK");
  journey.Wait(1);
  journey.Shot("result");
  journey.Back();
  WaitForEnd(journey);
  Release(journey, result);

  // The fields are set one by one, so money, points and the card's bonus remain from the first
  // showing. With six rewards a single list is expected in place of a window for each.
  m_Reward.m_EventReward = {101, 102, 301, 302, 106, 109};
  m_Reward.m_EvtPtUpBoss = 200;
  m_Reward.m_FirstReward = {QuestRewardItem::CreateDia(20)};
  m_Reward.m_Rank1Reward = {QuestRewardItem::CreateItem(2002, 1)};
  m_Reward.m_Rank2Reward = {QuestRewardItem::CreateItem(2003, 1)};
  m_Reward.m_Rank3Reward = {QuestRewardItem::CreateItem(2002, 2)};
  show();
  const std::string rewards = "StoryRewardDialog/UICanvas/Safe/";
  journey.WaitForPart(rewards + "AllGet_Reward1");
  journey.Wait(0.7);
  journey.Shot("stars");
  // Item 2002 comes once for the first star and twice for the third, and the window must join them
  // in one row: 1 + 2 = 3.
  EXPECT_EQ(TextOf(RowWith(rewards + "AllGet_Reward1/window_001/ScrollV/ScrollV/Scroll/Content",
                           MasterData::Get()->mItem->Get(2002)->name) +
                   "/txt_ItemNum"),
            "3");
  journey.Tap(rewards + "AllGet_Reward1/window_001/Btn_OK");
  journey.WaitForPart(rewards + "SingleGet_Reward1");
  journey.Wait(0.7);
  journey.Tap(rewards + "SingleGet_Reward1/window_001/Btn_OK");
  close("BossPoint", "BossBonus/Text", "+200");
  journey.WaitForPart(EVENT + "List");
  // Gold is joined in one row too. Reward 101 alone brought 3,000 above, so 6,000 holds more than
  // that one.
  EXPECT_EQ(scenes::FindAnywhere(RowWith(EVENT + "List/ScrollV/ScrollV/Scroll/Content", "金幣"))
                ->Find<Label>("txt_ItemNum")
                ->Text(),
            "×6,000");
  // The list has been checked by its row, so the title is compared with itself and the call serves
  // to take the picture and close the window.
  close("List", "label/txt_Title", TextOf(EVENT + "List/label/txt_Title"));
  journey.WaitForPart(DIALOG);
}

}  // namespace
}  // namespace game
