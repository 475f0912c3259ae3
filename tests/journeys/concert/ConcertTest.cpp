// The four concerts of the sample world: watched, skipped in each way, and with things missing.
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/master/data/MItem.h"
#include "game/player/HaveCard.h"
#include "game/player/Tutorial.h"
#include "game/story/data/MStorySubEventData.h"
#include "sample/server/Protocols.h"
#include "tests/journeys/concert/StageVisit.h"

namespace game {
namespace {

// Plays concerts against the sample server and compares what the client holds in UserData with
// what the server holds in sample::Player. Most journeys set up the player, go home, start with
// BeginConcert, wait for the stage or for a point in the music, and then skip or listen to the
// end. WaitForResult and LeaveResult take them through the result page, and LeaveResult expects a
// win, so a lost concert has to be left by hand. Replay builds its concert without BeginConcert.
// FinishCalls shows how often the client has reported a concert to the server.
class ConcertTest : public StageVisit {
 protected:
  static constexpr char SKIP[] = "Concert/FrontCanvas/SafeArea/BottomRight/SkipButton";
  static constexpr int FESTIVAL_TICKET = 11011;
  static constexpr char TAP[] = "Concert/FrontCanvas/SkipBackButton";

  static bool IsMusicOn() { return Sound::Get()->IsPlayingBgm("CON001"); }
  // Waits by the position in the track, not by elapsed time, so pictures fall on the same point of
  // the music however long loading took. It returns at once if that point has passed.
  static void WaitForMusic(pilot::Journey& journey, float second) {
    journey.WaitFor(
        "the music", [=] { return IsMusicOn() && Sound::Get()->GetPlayTimeBgm("CON001") >= second; }, 90);
  }
  static void WaitForStage(pilot::Journey& journey) {
    journey.WaitFor("the stage", [] { return !Root::Get()->IsFade(); });
  }
  // Balloons stay in the tree while idle, so only those whose animator is in "Play" are counted.
  static int Comments() {
    return static_cast<int>(std::ranges::count_if(
        scenes::FindAnywhere("Concert/UICanvas/Comment")->Children(),
        [](const Ref<Node>& balloon) { return balloon->Get<Animator>()->IsIn("Play"); }));
  }
  static void WaitForComments(pilot::Journey& journey) {
    journey.WaitFor("the comments", [] { return Comments() > 0; }, 120);
    journey.Wait(1);
    journey.Shot("comments");
    // The size is in bytes and a Chinese character takes three in UTF-8, so more than 3 asks for
    // more than one such character.
    EXPECT_GT(TextOf("Comment_1/Window/Text").size(), 3u);
  }
  // Gives whether the audience had its say before.
  static bool WaitForResult(pilot::Journey& journey, double seconds) {
    bool hasSpoken = false;
    // The comma makes each poll look for comments before it looks for the result, and |= keeps a
    // sighting after the balloons have gone. Asking only once the result is up could miss them.
    journey.WaitFor(
        "the result", [&] { return hasSpoken |= Comments() > 0, IsShown("ConcertResult/Camera"); }, seconds);
    return hasSpoken;
  }
  // What a first success or a new star has brought stands in a window of its own.
  static void TakeReward(pilot::Journey& journey, const std::string& name) {
    const std::string window = "StoryRewardDialog/UICanvas/Safe/SingleGet_Reward1/window_001/";
    journey.WaitForPart(window + "Btn_OK");
    journey.Wait(0.6);
    journey.Shot("reward");
    EXPECT_TRUE(TextOf(window + "txt_Info").starts_with(name)) << name;
    journey.Tap(window + "Btn_OK");
    journey.Wait(1);
  }
  void LeaveResult(pilot::Journey& journey, const Ref<Concert>& concert) {
    // A rise in rank is told over the result page and depends on the player's experience, so the
    // dialog is closed only if it came. Left open, it would lie over the next button.
    if (IsShown("RankUP_Dialog")) journey.Back(), journey.Wait(1);
    journey.Tap("ConcertResult/UICanvas/Page1/NextButton");
    journey.Wait(0.3);
    // The next button may already have ended the concert. The back key is pressed only if it has
    // not, so that it does not reach the screen below.
    if (!m_HasEnded) journey.Back();
    WaitForEnd(journey);
    EXPECT_EQ(Sound::Get()->bgmVolume, UserData::Get()->config.bgm_volume)
        << "other music is as loud as before";
    EXPECT_EQ(concert->m_Result, Concert::Result::WIN);
    Release(journey, concert);
  }
  Ref<Concert> Replay(pilot::Journey& journey, int concert_id) {
    // The fade comes first, so the change of scene is hidden as the stage is created.
    Await(journey, Root::Get()->FadeOut());
    const Ref<Concert> concert = Create<Concert>();
    concert->SetTargetConcert(concert_id, false, false);
    Drive(concert);
    return concert;
  }
  // Counts requests, not successes: one that is sent again after a lost reply counts twice.
  int FinishCalls() { return m_World.RequestCount(std::to_string(sample::Prot::Quest_FinishQuest)); }
};

TEST_F(ConcertTest, TheHallIsWatchedAndPaysOnceThoughTheReplyIsLost) {
  pilot::Journey journey("concert-hall", Start("done"));
  // An empty record makes this a first concert, which has no skip button and pays the first
  // reward. It is written before GoHome.
  WithPlayer([](sample::Player& me) { me.quests[HALL] = {}; });
  GoHome(journey);
  const int money = UserData::Get()->money;
  const Ref<Concert> concert = BeginConcert(journey, HALL);
  WaitForStage(journey);
  EXPECT_FALSE(IsShown(SKIP));
  journey.Back();  // a first concert cannot be left
  journey.Wait(2.2);
  journey.Shot("bow");
  journey.WaitForPart("Concert/FrontCanvas/Cover2DRect");
  journey.Wait(1.2);
  journey.Shot("skills");
  EXPECT_EQ(scenes::FindAnywhere("UICanvas/SkillCutin")->GetAllBelow<Graphic>().front()->Alpha(), 1);
  journey.Wait(2);
  journey.Shot("buffs");
  journey.Wait(3);
  EXPECT_TRUE(Sound::Get()->IsPlayingSe()) << "people talk until the music begins";
  // The marks must rise, since WaitForMusic waits for "at least" this second and would not wait
  // for an earlier one.
  for (const float second : {5.0f, 21.8f, 31.0f, 56.0f}) {
    WaitForMusic(journey, second);
    journey.Shot("music");
  }
  const Ref<Node> stage = scenes::FindAnywhere("Concert");
  EXPECT_TRUE(stage->Need<Sprite>("Bg/Bg")->GetPicture());
  const auto cast = stage->Need("CharaCanvas/Base")->GetAllBelow<SkeletonFigure>();
  // Figures out of sight remain in the tree with an alpha of 0, so only visible ones are counted.
  EXPECT_GT(std::ranges::count_if(cast, [](const auto& one) { return one->Alpha() > 0; }), 1);

  constexpr int FIVE_NODES = 1011;
  // The title is taken away while the music plays, so that finishing the concert earns it afresh
  // and the toaster on the result page can name it.
  WithPlayer([&](sample::Player& me) { me.titles.owned.erase(FIVE_NODES); });
  // Must be set before the music ends, as the finish is reported then. The reply is cut, the
  // client asks again, and FinishCalls gives 2, while clears.ever below stays at 1: the repeat is
  // answered but not counted.
  m_World.Fail(sample::Fault::CUT, std::to_string(sample::Prot::Quest_FinishQuest));
  journey.WaitForPart("LoadEffectConnect", 90);
  WaitForComments(journey);
  EXPECT_EQ(FinishCalls(), 2);
  EXPECT_EQ(Comments(), 3);
  journey.Wait(2);
  EXPECT_TRUE(Sound::Get()->IsPlayingSe()) << "and when it is over";
  journey.Tap(TAP);
  WaitForResult(journey, 2);
  TakeReward(journey, "寶石");
  journey.Shot("result");
  EXPECT_NE(TextOf("Toaster/parts_var9_banabase/Text").find("沿線的熟面孔"), std::string::npos);
  EXPECT_EQ(TextOf("ConcertResult/UICanvas/Page1/Money/Text"), "600");
  LeaveResult(journey, concert);
  EXPECT_TRUE(UserData::Get()->IsClearMap(HALL));
  WithPlayer([&](sample::Player& me) {
    EXPECT_EQ(me.quests[HALL].clears.ever, 1);
    // Client and server must agree exactly. The sum itself is only bounded from below, at the 600
    // shown on the page, which leaves room for money from other rewards.
    EXPECT_EQ(me.money, UserData::Get()->money);
    EXPECT_GE(me.money, money + 600);
  });
}

TEST_F(ConcertTest, ItIsSkippedInEachWay) {
  pilot::Journey journey("concert-skips", Start("rich"));
  GoHome(journey);
  // Runs one whole concert per way of skipping; `act` is the only part that differs. Each must
  // lead to a result within 5 seconds.
  const auto skip = [&](const char* way, const std::function<void()>& act) {
    SCOPED_TRACE(way);
    // Filled up before each concert, so that the cost of one cannot keep the next from starting.
    WithPlayer([](sample::Player& me) { me.lp = 100'000; });
    const Ref<Concert> concert = BeginConcert(journey, HALL);
    WaitForStage(journey);
    act();
    // After a skip the audience says nothing, so the result must come without a single balloon.
    EXPECT_FALSE(WaitForResult(journey, 5));
    journey.Wait(6.5);
    EXPECT_TRUE(IsMusicOn());
    // Music that simply went on would fail here: skipped at 30 seconds, it would stand beyond 36
    // after the wait of 6.5.
    EXPECT_LT(Sound::Get()->GetPlayTimeBgm("CON001"), 7) << "it begins anew under the result";
    EXPECT_FALSE(scenes::FindAnywhere("Concert/Effect/Field"));
    LeaveResult(journey, concert);
  };
  skip("the button, and the back key after it", [&] {
    journey.Shot("button");
    journey.Tap(SKIP);
    // The concert is already being skipped, so this key must change nothing. A second report would
    // show in the count of four at the end.
    journey.Back();
  });
  skip("the back key", [&] { journey.Back(); });
  skip("the script's own", [&] {
    WaitForMusic(journey, 30);
    EXPECT_TRUE(IsShown("Concert/Effect/Field"));
    journey.Tap("SkipButton/button");
  });
  // Stays on from here, so this way comes last: the ways before it need the script and its button.
  UserData::Get()->config.concert_skip = true;
  skip("a tap, without the script", [&] {
    WaitForMusic(journey, 30);
    EXPECT_FALSE(scenes::FindAnywhere("StorySubEvent"));
    journey.Tap(TAP);
  });
  // Four ways, one report each.
  EXPECT_EQ(FinishCalls(), 4);
}

TEST_F(ConcertTest, AnEventShowsTheCardsOfTheDeck) {
  pilot::Journey journey("concert-festival", Start("rich"));
  GoHome(journey);
  // Three cards are chosen, so one of each kind comes; the others fill the stage.
  const auto deck = UserData::Get()->GetConcertDeck();
  // Empties all slots first, so that only the three cards set below are the player's choice.
  deck->m_Slots.assign(ConcertDeck::SLOT_MAX, {});
  int position = 0;
  for (const int card_id : {13000, 62000, 41000})
    deck->SetCardSlot(position++, UserData::Get()->GetCardSlot(card_id));
  UserData::Get()->GetHaveCard_id(62000)->master->card_motion_grap_pos = 0.2f;
  const int tickets = UserData::Get()->HaveItemNum(FESTIVAL_TICKET);
  constexpr int FLOWERS = 5;
  UserData::Get()->m_ServerPlayerAvatar = FLOWERS;
  const Ref<Concert> concert = BeginConcert(journey, FESTIVAL);
  for (const float second : {4.0f, 10.0f, 31.0f, 43.0f}) {
    WaitForMusic(journey, second);
    journey.Shot("music");
    const auto skeletons = scenes::FindAnywhere("Concert/MotionGraphic")->GetAllBelow<SkeletonFigure>();
    // At 4 seconds no figure of the motion graphic may be visible; at 10, 31 and 43 there must be
    // two.
    EXPECT_EQ(std::ranges::count_if(skeletons, [](const auto& one) { return one->Alpha() > 0; }),
              second < 6 ? 0 : 2);
  }
  EXPECT_TRUE(std::ranges::any_of(scenes::All<VeldSpine>(), [](const Ref<VeldSpine>& one) {
    return one->m_PlayBodyMotionName == SpineMotion::Body::trumpet_R;
  })) << "each plays her own instrument";
  EXPECT_EQ(Root::Get()->m_SpineSvrAssetMgr->GetTextureStatus(Address::SpineMiniCharaTex3(0, 5000)),
            SeverAsset::Status::COMPLETE)
      << "the heroine wears what she has chosen";
  journey.Tap("SkipButton/button");
  WaitForResult(journey, 5);
  // The skip comes in mid-song, and the figures must be gone from the tree, not just faded.
  EXPECT_EQ(scenes::FindAnywhere("Concert/MotionGraphic")->ChildCount(), 0);
  // Compared with the plain total of the deck, over all slots. The score must be strictly higher.
  EXPECT_GT(std::stoi(TextOf("ConcertResult/UICanvas/Page1/Score/Melody/Text/StatusText")),
            deck->GetTotal(0, 0, 0, ConcertDeck::SLOT_MAX))
      << "skills and music raise the cards";
  journey.Wait(6.5);
  // How many pages and pop-ups lie before the end is left open: the back key is pressed up to five
  // times, a second apart, and stops as soon as the concert has ended.
  for (int tries = 0; tries < 5 && !m_HasEnded; ++tries) journey.Back(), journey.Wait(1);
  EXPECT_TRUE(m_HasEnded);
  EXPECT_EQ(UserData::Get()->HaveItemNum(FESTIVAL_TICKET), tickets - 1);
  // One ticket is paid, and client and server must both have counted it.
  WithPlayer([&](sample::Player& me) { EXPECT_EQ(me.items[FESTIVAL_TICKET].count, tickets - 1); });
}

TEST_F(ConcertTest, AWeakDeckLosesButKeepsItsStarAndTheServerTakesNoOtherWord) {
  constexpr int HALF_THE_LISTENERS = 0b100, REWARD = 5001;
  pilot::Journey journey("concert-lost", Start("done"));
  WithPlayer([](sample::Player& me) {
    for (int node = 1; node < HALL; ++node) me.quests[node].fans = 33;  // of 60
    // Without a record of the hall this is a first hearing, and neither success nor stars can come
    // from an earlier one.
    me.quests[HALL] = {};
  });
  GoHome(journey);
  const int rewards = UserData::Get()->HaveItemNum(REWARD);
  UserData::Get()->GetConcertDeck()->TruncationSlot(1);
  const Ref<Concert> concert = BeginConcert(journey, HALL);
  WaitForMusic(journey, 4);
  // Each round sends the server a finish with the key of the running performance and one claim too
  // many, "cl" or "star2". Both must be refused, and the performance must survive it, as the real
  // finish follows below.
  for (const char* boast : {"cl", "star2"}) {
    EXPECT_THROW(m_World.WithWorld([&](sample::World& world) {
      sample::Player& me = *world.AllPlayers().All().begin()->second;
      world.Play(me, sample::Prot::Quest_FinishQuest,
                 {{"quid", HALL}, {"key", me.performance.key}, {"scrrnk", 1}, {boast, 1}});
    }),
                 sample::Refusal)
        << boast;
  }
  journey.Tap("SkipButton/button");  // on a first hearing it asks
  journey.Tap(DIALOG_OK);
  WaitForResult(journey, 5);
  TakeReward(journey, MasterData::Get()->mItem->Get(REWARD)->name);
  // LeaveResult would expect a win, so the page is closed by hand.
  journey.Back();
  WaitForEnd(journey);
  EXPECT_EQ(concert->m_Result, Concert::Result::LOSE);
  EXPECT_FALSE(UserData::Get()->IsClearMap(HALL));
  // The third bit alone is set: one star is kept although the concert does not count as cleared.
  // The server's record is held to the same mask.
  EXPECT_EQ(UserData::Get()->GetClearMapMission(HALL), HALF_THE_LISTENERS);
  EXPECT_EQ(UserData::Get()->HaveItemNum(REWARD), rewards + 1);
  WithPlayer([&](sample::Player& me) {
    EXPECT_FALSE(me.quests[HALL].cleared);
    EXPECT_EQ(me.quests[HALL].stars, HALF_THE_LISTENERS);
    EXPECT_EQ(me.items[REWARD].count, rewards + 1);
  });
}

TEST_F(ConcertTest, ReplaysEndWithCommentsAndAreNotReported) {
  pilot::Journey journey("concert-replays", Start("rich"));
  GoHome(journey);
  int position = 0;
  // Fills the deck with the first cards owned, up to SLOT_MAX, in the order of the collection.
  for (const auto& [slot, card] : UserData::Get()->haveCard) {
    if (position < ConcertDeck::SLOT_MAX) UserData::Get()->GetConcertDeck()->SetCardSlot(position++, slot);
  }
  // Pairs of a concert and the number of balloons at its end: 2 and 3 bring two, 4 brings five.
  for (const auto& [concert_id, comments] : {std::pair(2, 2), {3, 2}, {4, 5}}) {
    const Ref<Concert> concert = Replay(journey, concert_id);
    WaitForMusic(journey, 4);
    journey.Shot("music");
    WaitForComments(journey);
    EXPECT_EQ(Comments(), comments) << concert_id;
    // Nothing is tapped: a replay ends by itself and has no result page to leave.
    WaitForEnd(journey);
    EXPECT_FALSE(Sound::Get()->IsPlayingSe()) << "the applause would break off with the stage";
    EXPECT_EQ(concert->m_Result, Concert::Result::CONTINUE);
    Release(journey, concert);
  }
  EXPECT_EQ(FinishCalls(), 0);
}

TEST_F(ConcertTest, WhatDoesNotLoadIsLeftOut) {
  MayLack({"77"});
  pilot::Journey journey("concert-bare", Start("rich"));
  GoHome(journey);
  // A reference, so the changes reach the master data itself. They must be made before
  // BeginConcert, so that the concert starts from them.
  MConcertMainCharaOne& row = *MasterData::Get()->mConcertMainChara->Get(1);
  row.asset = "77";
  row.bgm = "CON077";
  row.exist_conductor = 77;
  row.result_script = 77;
  MasterData::Get()->mStorySubEventData->Get(row.script_type, row.script)->fileName_ = "concert-77";
  const Ref<Concert> concert = BeginConcert(journey, HALL);
  // No tap helps here. The concert has to reach its result alone, within 60 seconds, though its
  // music, script and figures cannot be found.
  WaitForResult(journey, 60);
  journey.Wait(6.5);
  LeaveResult(journey, concert);
  EXPECT_EQ(FinishCalls(), 1);
}

TEST_F(ConcertTest, WhatTheServerRefusesIsNoSuccess) {
  pilot::Journey journey("concert-refused", Start("rich"));
  GoHome(journey);
  BeginConcert(journey, HALL);
  // Cleared only after BeginConcert, which needs a performance to start. The client still believes
  // in its concert, but the server no longer knows of it and refuses the finish.
  WithPlayer([](sample::Player& me) { me.performance = {}; });
  WaitForStage(journey);
  journey.Tap(SKIP);
  journey.WaitForPart(DIALOG_OK);
  journey.Shot("told");
  EXPECT_FALSE(IsShown("ConcertResult/Camera"));
}

TEST_F(ConcertTest, TheFirstConcertMovesTheGuideOn) {
  pilot::Journey journey("concert-first", Start("done"));
  GoHome(journey);
  const Ref<Concert> concert = BeginConcert(journey, HALL);
  // The step is set on both sides once the concert has begun, so that client and server stand at
  // the same place in the guide when it ends.
  UserData::Get()->m_TutorialStep = Tutorial::Step::BATTLE_11_END;
  WithPlayer([](sample::Player& me) { me.guides[Tutorial::CHANNEL_MAIN] = Tutorial::Step::BATTLE_11_END; });
  // Asked before the skip, because finishing moves the step on and the answer would then be for a
  // later one.
  const int next = UserData::Get()->CheckTutorialNext();
  journey.Tap(SKIP);
  WaitForResult(journey, 5);
  EXPECT_EQ(UserData::Get()->m_TutorialStep, next);
  // During the guide the finish goes out as a request of the tutorial's own, and exactly once.
  EXPECT_EQ(m_World.RequestCount(std::to_string(sample::Prot::Tutorial_FinishQuest)), 1);
}

}  // namespace
}  // namespace game
