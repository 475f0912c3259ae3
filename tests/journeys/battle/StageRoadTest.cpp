// Performances on the player's own road: from the map to the stage, through the result, and back.
#include "game/assets/Sound.h"
#include "game/battle/Battle.h"
#include "game/event/data/MEventSchedule.h"
#include "tests/journeys/WideScreen.h"
#include "tests/journeys/quest/DetailVisit.h"
#include "tests/journeys/quest/QuestRoad.h"

namespace game {
namespace {

// Takes a performance from the quest's page to its last result page and back to the map. The
// helpers find the battle by name in the scene, since the game itself starts it here and no host
// hands over a reference.
class StageRoad : public QuestRoad {
 public:
  static constexpr char ENCORE[] = "BattleResult/UICanvas/Page3/EncoreButton";

  static void PlayByItself(pilot::Journey& journey) {
    journey.WaitForPart("AutoSkip/AutoButton", 60);
    const Ref<Battle> battle = scenes::FindAnywhere("Battle")->Get<Battle>();
    // Tapping the button again would switch the automatic play off, and the battle would wait for
    // cards for ever.
    if (UserData::Get()->config.battle_auto) return;  // kept from the battle before
    // Dialogs may stand before the first hand, so each round also tries to agree to one. More than
    // 60 rounds, about 42 seconds, count as a failure.
    for (int tries = 0; !battle->m_StartTurn; ++tries) {
      if (tries > 60) journey.Fail("no hand is dealt");
      journey.Wait(0.7);
      Agree(journey);
    }
    journey.Tap("AutoSkip/SkipButton");
    journey.Tap("AutoSkip/AutoButton");
  }
  static void GoToLastPage(pilot::Journey& journey) {
    journey.WaitForPart("BattleResult/Camera", 120);
    for (const int page : {1, 2}) {
      // The first page counts up its rewards and needs more time than the second before it is
      // pictured and left.
      journey.Wait(page == 1 ? 10 : 4);
      journey.Shot("result");
      if (page == 1)
        EXPECT_TRUE(IsShown("BattleResult/UICanvas2/Page1/Reward/Window/DropPage1/Item1")) << "its rewards";
      journey.Tap(Format("BattleResult/UICanvas/Page{0}/NextButton", page));
    }
    journey.Wait(4);
    journey.Shot("result");
    // These windows open only on some occasions, so each is closed just when it is shown. The
    // pause gives the next one time to appear.
    for (const char* offer : {"RankUP_Dialog", "QuestAfterFriendOrder", "RankUpResult_Shop"}) {
      if (IsShown(offer)) journey.Back();
      journey.Wait(1.5);
    }
    Settle(journey);
  }
  static void ExpectMapAgain(pilot::Journey& journey) {
    Settle(journey, 4);
    journey.Shot("map");
    EXPECT_FALSE(scenes::FindAnywhere("QuestDetail"));
    EXPECT_FALSE(Root::Get()->IsFade());
    EXPECT_TRUE(Sound::Get()->IsPlayingBgm());
    // The music is turned down during a performance, so playing alone is not enough: it must be
    // back at the volume of the settings.
    EXPECT_EQ(Sound::Get()->bgmVolume, UserData::Get()->config.bgm_volume);
  }
  static int NumberIn(const std::string& label) {
    return std::stoi(scenes::FindAnywhere(label)->Get<Label>()->Text());
  }
  // Counts the clears of the current day. A quest without a record gets an empty one through the
  // index and gives 0.
  int Clears(int quest_id) {
    int clears = 0;
    WithPlayer([&](sample::Player& me) { clears = me.quests[quest_id].clears.At(clock::UnixSeconds()).day; });
    return clears;
  }
};

TEST_F(StageRoad, ABattleItsEncoreAndTheWayBack) {
  constexpr int HARBOUR = 8;
  const WideScreen phone;
  pilot::Journey journey("stage-road-battle", Start("rich"));
  GoHome(journey);
  journey.Shot("home");
  OpenNode(journey, 1, HARBOUR);
  const int clears = Clears(HARBOUR);
  // The encore leads back to the start of the same quest and the second round leaves for the map,
  // so two clears are expected in the end.
  for (const char* way : {ENCORE, "BattleResult/UICanvas/Page3/NextButton"}) {
    DetailRoad::StartBattle(journey);
    PlayByItself(journey);
    journey.Wait(3);
    journey.Shot("battle");
    GoToLastPage(journey);
    journey.Tap(way);
    // The old result must be gone before the next start, or the waits of the second round would
    // find its parts.
    journey.WaitFor("the stage to go", [] { return !scenes::FindAnywhere("BattleResult"); });
    journey.Wait(2);
  }
  ExpectMapAgain(journey);
  EXPECT_EQ(Clears(HARBOUR), clears + 2);
  EXPECT_TRUE(TemporaryData::Get()->m_IsOrderableFriend) << "the server knows who has helped";
  WithPlayer([](sample::Player& me) { EXPECT_EQ(me.money, UserData::Get()->money); });
  journey.Tap("BottomMiddle/HomeButton");
  journey.WaitForPart(HOME);
}

TEST_F(StageRoad, AConcertAndTheWayBack) {
  constexpr int HALL = 16;
  const WideScreen phone;
  pilot::Journey journey("stage-road-concert", Start("rich"));
  GoHome(journey);
  OpenNode(journey, 1, HALL);
  const int clears = Clears(HALL);
  DetailRoad::StartConcert(journey);
  // Read from the ticket before the stage takes its place. The result's melody may exceed this
  // number but not fall below it.
  const int promised = NumberIn(DetailRoad::Ticket("Title/TargetStatus/TotalText"));
  journey.WaitForPart("Concert/FrontCanvas/SafeArea/BottomRight/SkipButton");
  journey.Wait(4);
  journey.Shot("concert");
  DetailRoad::TapWhenIn(journey, "Concert/FrontCanvas/SafeArea/BottomRight/SkipButton");
  journey.WaitForPart("ConcertResult/Camera");
  journey.Wait(8);
  journey.Shot("result");
  EXPECT_GE(NumberIn("ConcertResult/UICanvas/Page1/Score/Melody/Text/StatusText"), promised);
  if (IsShown("RankUP_Dialog")) journey.Back(), journey.Wait(1);
  journey.Tap("ConcertResult/UICanvas/Page1/NextButton");
  journey.Wait(2);
  ExpectMapAgain(journey);
  EXPECT_EQ(Clears(HALL), clears + 1);
}

class ClosingEvent : public DetailVisit, public testing::WithParamInterface<int> {};

TEST_P(ClosingEvent, EndsItsPerformanceWithoutAResult) {
  const int quest_id = GetParam();
  // The last two digits tell the kinds apart: 200103 gives 3 and is a concert, 200101 gives 1 and
  // is a battle.
  const bool isConcert = quest_id % 100 == 3;
  pilot::Journey journey(Format("stage-road-closing-{0}", quest_id), Start("rich"));
  WithPlayer([&](sample::Player& me) { me.quests[quest_id].cleared = true; });
  GoHome(journey);
  TemporaryData::Get()->m_SelectEventSchedule = 1;
  OpenDetail(journey, quest_id);
  isConcert ? DetailRoad::StartConcert(journey) : DetailRoad::StartBattle(journey);
  // The event is closed only after the performance has begun, so the start succeeds and the end
  // finds the event over.
  m_World.WithWorld([](sample::World& world) {
    const auto run = world.AllTables().event_runs->Get(1);
    run->event_end = run->event_start;
  });
  sample::Player before;
  // Taken after the start, so what the start has cost is already in it. The end may then neither
  // pay money nor take any lp.
  WithPlayer([&](sample::Player& me) { before = me; });

  if (isConcert) {
    DetailRoad::TapWhenIn(journey, "Concert/FrontCanvas/SafeArea/BottomRight/SkipButton");
  } else {
    StageRoad::PlayByItself(journey);
  }
  for (int tries = 0; tries < 120 && !m_Outcome; ++tries) {
    journey.Wait(1);
    // Looked at in every round, since a result page that opened only briefly would also be wrong.
    EXPECT_FALSE(IsShown("BattleResult/Camera") || IsShown("ConcertResult/Camera"));
    Agree(journey);
  }
  EXPECT_EQ(WaitForEnd(journey).result, QuestDetail::QuestResult::EVENT_END);
  WithPlayer([&](sample::Player& me) {
    EXPECT_EQ(me.money, before.money);
    EXPECT_GE(me.lp, before.lp);
  });
}

INSTANTIATE_TEST_SUITE_P(BattleAndConcert, ClosingEvent, testing::Values(200101, 200103));

}  // namespace
}  // namespace game
