/*
 * Plays battles through simulated taps and compares what is on screen with the Battle object, the
 * client's UserData and the server's player record. Tests prepare the server's world, go to the
 * home screen, set cards, config or master rows, and then open the stage through BattleVisit. From
 * there the waits follow the order in which the battle shows its parts, and Finish goes through
 * the result pages. Whatever is compared later is copied beforehand, because the battle is
 * released at its end and the player's record goes on changing. One test leaves the stage out and
 * drives HarmonyMake by itself.
 */
#include "engine/scene/Frame.h"
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/mission/data/MAchievement.h"
#include "game/player/HaveCard.h"
#include "game/player/LocalSave.h"
#include "game/player/Tutorial.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Chance.h"
#include "tests/journeys/battle/BattleVisit.h"

namespace game {
namespace {

using Result = Battle::Result;

class BattleJourney : public BattleVisit {
 protected:
  static inline const std::vector<int> STARS = {13000, 41000, 33000, 62000, 22000};
  static constexpr int HARD_QUEST = 101;  // of the second chapter, where the critic lives

  // Lists the card slots from left to right, not in the order of tapping. A 0 stands for a card
  // that is not chosen, so {2, 3, 0, 1, 0} says that card 4 was tapped first, then card 1, then
  // card 2.
  std::vector<int> OrderNumbers() const {
    std::vector<int> numbers;
    for (const OrderSkillCard& card : m_Battle->m_SkillCardList) numbers.push_back(card.m_OrderIndex);
    return numbers;
  }
  std::vector<CommandSkillSet> Hand() const {
    std::vector<CommandSkillSet> hand;
    for (const OrderSkillCard& card : m_Battle->m_SkillCardList) hand.push_back(card.m_Command);
    return hand;
  }
  // Copies the player inside WithPlayer, so that one moment can be held against a later one.
  // Changes to the copy do not reach the server, and later changes on the server need a new call
  // to be seen.
  sample::Player Record() {
    sample::Player copy;
    WithPlayer([&](sample::Player& player) { copy = player; });
    return copy;
  }
  // One late frame after each hit of the last turn.
  void Stutter(pilot::Journey& journey) {
    journey.WaitFor("the last turn", [this] { return m_Battle->m_Turn == m_Battle->m_MaxTurn; }, 180);
    for (bool wasHit = false; m_Battle->m_Result == Result::CONTINUE;) {
      journey.Run();
      const bool isHit = IsShown("Damage/Number");
      // The number stays up for more than one frame, so only the change from hidden to shown
      // counts as a hit. Without wasHit a long frame would follow each frame that shows the
      // number.
      if (isHit && !wasHit) frame::Run(0.7f);
      wasHit = isHit;
    }
  }
  // Pictures an effect some time after it has appeared, when it has unfolded. The call blocks
  // until the part is shown, so calls in a row must name the parts in the order in which the
  // battle brings them.
  void Shoot(pilot::Journey& journey, const std::string& part, double after, const std::string& name) {
    journey.WaitForPart(part, 90);
    journey.Wait(after);
    journey.Shot(name);
  }
};

TEST_F(BattleJourney, IsPlayedByTapsToItsLastPage) {
  pilot::Journey journey("battle-taps", Start("done"));
  GoHome(journey);
  const sample::Player before = Record();
  Open(journey, {.quest = 6});
  WaitForHand(journey);
  journey.Shot("hand");
  for (const char* layer : {"Sky/1", "Top", "Bot/1"})
    EXPECT_TRUE(scenes::FindAnywhere(Format("SeparateBg/Bg/{0}", layer))->Get<Sprite>()->GetPicture())
        << layer;
  for (const OrderSkillCard& card : m_Battle->m_SkillCardList) EXPECT_TRUE(card.m_CardImage->GetTexture());

  for (const int card : {4, 1, 2, 5}) journey.Tap(Card(card));
  EXPECT_EQ(OrderNumbers(), (std::vector{2, 3, 0, 1, 0})) << "a fourth card is refused";
  const int feverOfThree = m_Battle->m_AddFever;
  // Tapping a chosen card takes it back and the later ones move up: card 4 was first, so cards 1
  // and 2 go from places 2 and 3 to 1 and 2. The predicted fever must fall with it.
  journey.Tap(Card(4));
  EXPECT_EQ(OrderNumbers(), (std::vector{1, 2, 0, 0, 0}));
  EXPECT_LT(m_Battle->m_AddFever, feverOfThree);
  journey.Tap(START);
  journey.Wait(0.5);
  EXPECT_TRUE(m_Battle->m_StartTurn) << "two cards start nothing";

  const std::vector<CommandSkillSet> pile = m_Battle->m_StyleCardDeck, dealt = Hand();
  journey.Tap("UnderFrame/ShuffleButton");
  // This tap must not count. If it did, the later tap on card 5 would take the card back, only
  // cards 1 and 2 would stay chosen, and START would begin nothing.
  journey.Tap(Card(5));  // which is leaving
  journey.Wait(1.5);
  // Cards 1 and 2 are still chosen and keep their slots. Slots 3 to 5 are refilled from the front
  // of the pile, in order.
  const std::vector<CommandSkillSet> exchanged = {dealt[0], dealt[1], pile[0], pile[1], pile[2]};
  EXPECT_EQ(Hand(), exchanged);
  journey.Tap("UnderFrame/ShuffleButton");
  journey.Wait(1.5);
  EXPECT_EQ(Hand(), exchanged) << "once a battle";

  journey.Hold(Card(3), 1.2);
  Shoot(journey, "CardDetail", 1, "detail");
  journey.Back();
  journey.Wait(1);
  journey.Tap(Card(5));
  journey.Wait(2);
  journey.Shot("order");
  // The forecast is read before START and held against m_GetFever, which the turn has filled by
  // the time its numbers are shown.
  const int predicted = m_Battle->m_AddFever;
  journey.Tap(START);
  Shoot(journey, "Effect3D/Buff", 0.5, "skills");
  Shoot(journey, "Damage/Number", 0.4, "numbers");
  EXPECT_EQ(m_Battle->m_GetFever, predicted);

  WaitForHand(journey);
  // Cards 1, 2 and 5 were played, so their slots take pile[3], pile[4] and pile[5]. Slots 3 and 4
  // keep pile[0] and pile[1] from the exchange.
  EXPECT_EQ(Hand(), (std::vector{pile[3], pile[4], pile[0], pile[1], pile[5]}))
      << "what was not played stays";
  PlayRecommended(journey);
  PlayRecommended(journey);
  const Outcome outcome = Finish(journey);

  EXPECT_EQ(outcome.result, Result::WIN);
  const sample::Player after = Record();
  // Ranks above A add one fan per step to those won on stage: two steps above A add 2, while A
  // itself and lower ranks add 0 and never subtract.
  const int rankFans = std::max(0, outcome.score.m_TotalRank - ScoreRank::A);
  EXPECT_EQ(after.quests.at(6).fans, before.quests.at(6).fans + outcome.score.m_FanCount + rankFans);
  EXPECT_EQ(after.quests.at(6).stars, UserData::Get()->GetClearMapMission(6));
  EXPECT_EQ(after.money, UserData::Get()->money);
  EXPECT_GE(after.money, before.money + 600);
}

TEST_F(BattleJourney, WinsTheCriticOverAndEndsInAFinale) {
  pilot::Journey journey("battle-critic", Start("rich"));
  // With the reviewer's guide back at 0, its page opens during the battle. The last check of this
  // test expects the server to have it at END.
  WithPlayer([](sample::Player& player) { player.guides[Tutorial::REVIEWER] = 0; });
  GoHome(journey);
  const int items = UserData::Get()->HaveItemNum(3204);
  UserData::Get()->config.cutin = UserData::Config::Cutin::ONCE_A_DAY;
  Open(journey, {.quest = 4, .cards = STARS, .critic = true});
  Shoot(journey, "StepEffect/LinkList1", 1, "link");
  EXPECT_TRUE(scenes::FindAnywhere("LinkSkillList1/Icon1")->Get<RawImage>()->GetTexture()) << "who is linked";
  // Counted while the link effect is shown and before the turn starts, because the critic and the
  // called listener raise the number after that.
  const int listeners = m_Battle->m_MobCount;
  Shoot(journey, "UIEffect/TurnStart", 1.5, "turn");
  Shoot(journey, "All/Balloon/Balloon", 1, "critic");
  EXPECT_EQ(m_Battle->m_MobCount, listeners + 2) << "he, and whom the link has called";
  EXPECT_EQ(TextOf("All/Balloon/Balloon/Text"), "我只是路過。\n順便帶了筆。");
  Shoot(journey, "HowToPlay2", 1, "guide");
  journey.Back();
  WaitForHand(journey);
  EXPECT_EQ(UserData::Get()->config.battle_speed, 0) << "the key was meant for the guide's page";
  journey.Tap(AUTO);
  journey.WaitForPart("All/CutinSkipButton", 60);
  journey.Tap("All/CutinSkipButton");
  journey.WaitForPart("StyleCutin/CardWindow", 1);
  Shoot(journey, "StyleCutin/CardWindow", 0.7, "bonus");
  Shoot(journey, "Effect3D/AttackAttr", 1.3, "attack");
  EXPECT_GT(scenes::FindAnywhere("Effect3D/AttackAttr")->GetAllBelow<Sprite>(false).size(), 1u) << "notes";
  Shoot(journey, "Drop/FanTicket", 0.4, "fans");
  Shoot(journey, "UIEffect/FinaleOpening", 1.4, "opening");
  Shoot(journey, "FinaleCanvas/RawImage", 1, "cutin");
  EXPECT_TRUE(Sound::Get()->IsPlayingVoice());
  Shoot(journey, "Effect3D/Finale", 1.6, "finale");
  EXPECT_GT(m_Battle->m_HarmonyMake.Position(), 0) << "nothing is heard";
  Shoot(journey, "UIEffect/Bravo", 1, "bravo");
  const Outcome outcome = Finish(journey);

  EXPECT_GE(outcome.score.m_TotalRank, ScoreRank::SS);
  EXPECT_EQ(outcome.score.m_FanCount, 12) << "the critic's fan arrives with the finale";
  EXPECT_FALSE(UserData::Get()->config.IsCutinActive()) << "not again today";
  EXPECT_EQ(UserData::Get()->GetBossLv(201), 1);
  EXPECT_EQ(UserData::Get()->HaveItemNum(3204), items + 1);
  EXPECT_EQ(Record().guides[Tutorial::REVIEWER], Tutorial::OneTimeStep::END);
}

TEST_F(BattleJourney, TheFinaleWinsTheCriticOverToo) {
  pilot::Journey journey("battle-late-critic", Start("rich"));
  GoHome(journey);
  // Reads the listeners of m_Battle at the moment of the call, so it can be used only after the
  // stage is open, and it does not reach a listener who joins later.
  const auto setResistance = [this](int hp) {
    for (const auto& listener : m_Battle->m_Listeners) listener->m_Hp = hp;
  };
  Open(journey, {.quest = 4, .cards = STARS, .critic = true});
  WaitForHand(journey);
  // So much resistance keeps the listeners from being won over during the turns. It is set once
  // the hand is dealt, when the critic has already made his entrance.
  setResistance(1'000'000);
  journey.Tap(SPEED);
  journey.Tap(AUTO);
  journey.WaitFor("the finale", [this] { return m_Battle->m_Phase == 2; }, 180);
  // In phase 2 the turns are over, so only the finale can take this last point. The critic's level
  // of 1 must therefore come from the finale.
  setResistance(1);
  Finish(journey);
  EXPECT_EQ(UserData::Get()->GetBossLv(201), 1);
}

TEST_F(BattleJourney, IsLostWithTooLittleFever) {
  pilot::Journey journey("battle-lost", Start("done"));
  GoHome(journey);
  const sample::Player before = Record();
  // Answers a draw with its last choice, for example 3 when there are 4 choices. It has to stand
  // before Open, since the server's reply to StartQuest already names the critic to be met.
  const sample::FixedChance noCritic([](int choices) { return choices - 1; });
  Open(journey, {.quest = HARD_QUEST});
  WaitForHand(journey);
  // Both goals are put out of this deck's reach, so the battle is lost whatever the cards bring.
  // They belong to the Battle object and can be set only once the stage is open.
  m_Battle->m_ClearFever = m_Battle->m_GreatFever = 50'000;
  journey.Tap(SPEED);
  journey.Tap(AUTO);
  Shoot(journey, "UIEffect/Failure", 1.6, "failure");
  const Outcome outcome = Finish(journey);

  EXPECT_EQ(outcome.result, Result::LOSE);
  EXPECT_EQ(outcome.score.m_FanCount, 0);
  const sample::QuestRecord record = Record().quests[HARD_QUEST];
  EXPECT_FALSE(record.cleared || record.fans > 0 || record.stars > 0);
  EXPECT_EQ(Record().money, before.money);
}

TEST_F(BattleJourney, IsGivenUpFromItsMenuAtNoCost) {
  pilot::Journey journey("battle-retire", Start("done"));
  GoHome(journey);
  const sample::Player before = Record();
  constexpr int BEACH_CAPE = 6;
  // Collects the costume expected for each figure, starting with figure 0 in the cape. Seats
  // without a card are skipped, and the seats are dressed before Open so that the stage loads
  // these clothes.
  std::map<int, int> clothes = {{0, 6000}};  // by figure
  UserData::Get()->EquipPlayerAvatar(BEACH_CAPE);
  for (BattleDeck::One& seat : UserData::Get()->GetBattleDeck()->m_CardSlot) {
    const auto card = UserData::Get()->GetHaveCard_Slot(seat.m_SlotID);
    if (!card) continue;
    seat.SetServerAvatarID(card->chara_id() * 1000 + 2);  // for the stage
    clothes[card->chara_id()] = 3000;
  }
  Open(journey, {});
  WaitForHand(journey);
  // Looks at the sheets the asset manager holds while the stage is up, so a costume that was
  // chosen but not loaded shows here by name.
  for (const auto& [figure, costume] : clothes) {
    const std::string sheet = Address::SpineMiniCharaTex3(figure, costume);
    EXPECT_TRUE(Root::Get()->m_SpineSvrAssetMgr->GetTexture(sheet)) << sheet;
  }
  journey.Shot("clothes");
  journey.Back();
  Shoot(journey, "Quest_menu", 0.6, "menu");
  journey.Tap("Quest_menu/Btn_Setting");
  journey.Tap("Option_Quest/cut_in/tab_2/Btn_cutinOnetime");
  // The present value decides which button is tapped, so the setting changes whatever it was: if
  // it is true, Btn_Disinherit is tapped and the check at the end expects false.
  const bool keepsModes = UserData::Get()->config.auto_speed_inheriting;
  journey.Tap(Format("Option_Quest/auto_speed/tab_3/{0}", keepsModes ? "Btn_Disinherit" : "Btn_Inherit"));
  journey.Wait(0.4);
  journey.Shot("options");
  journey.Tap("Option_Quest/Btn_OK");
  journey.WaitForPart("Quest_menu");
  journey.Wait(0.6);
  journey.Tap("Quest_menu/Btn_Retire");
  journey.WaitForPart(DIALOG);
  Agree(journey);
  // Giving up is not followed through Finish, so the test waits for the outcome that the host
  // stores when the battle's routine returns.
  journey.WaitFor("the end", [this] { return m_Outcome.has_value(); });

  EXPECT_EQ(m_Outcome->result, Result::RETIRE);
  EXPECT_EQ(UserData::Get()->config.cutin, UserData::Config::Cutin::ONCE_A_DAY);
  EXPECT_NE(UserData::Get()->config.auto_speed_inheriting, keepsModes);
  EXPECT_GE(Record().lp, before.lp);
  // Quest 4 is the default of Setting. The start has been reported by now, yet a battle given up
  // must not count as a play.
  EXPECT_EQ(Record().quests[4].plays.ever, before.quests.at(4).plays.ever);
}

TEST_F(BattleJourney, PaysOnceWhenTheReplyToItsReportIsLost) {
  pilot::Journey journey("battle-lost-reply", Start("done"));
  // The title, the rank and the experience are changed before GoHome, so that the client gets them
  // with its first data.
  m_World.WithWorld([](sample::World& world) {
    MAchievement::One& title = *world.AllTables().titles->Get(1002);
    std::tie(title.task, title.count) = std::pair(1, 5);  // for rank 5
  });
  // One win is enough to lift her from rank 4 to 5, which also completes the title changed above.
  WithPlayer([](sample::Player& player) { player.rank = 4, player.exp = 49; });
  GoHome(journey);
  const sample::Player before = Record();
  // Cuts the connection on the report of the finished quest. The battle must still end in a win,
  // and the checks below allow one more clear, not two, and the same money on both sides.
  m_World.Fail(sample::Fault::CUT, Format("prot={0}", sample::Prot::Quest_FinishQuest));
  UserData::Get()->config.battle_auto = true;
  const int titles = UserData::Get()->newAchievementCount;
  Open(journey, {});
  EXPECT_EQ(Finish(journey).result, Result::WIN);
  EXPECT_EQ(Record().quests[4].clears.ever, before.quests.at(4).clears.ever + 1);
  EXPECT_EQ(UserData::Get()->money, Record().money);
  EXPECT_TRUE(m_IsRankUpTold) << "the result counts from what she had before";
  EXPECT_EQ(UserData::Get()->newAchievementCount, titles + 1) << "one for her new rank";
  // The config in memory is wiped first. Otherwise battle_auto would still be true from the line
  // that set it, and the check would say nothing about what was saved.
  UserData::Get()->config = {};
  LocalSave::LoadConfig();
  EXPECT_TRUE(UserData::Get()->config.battle_auto) << "after a restart too";
}

TEST_F(BattleJourney, EndsAlikeAtBothSpeeds) {
  pilot::Journey journey("battle-speeds", Start("done"));
  GoHome(journey);
  // Nothing that one battle teaches may help in the next, and only some listeners are won over.
  const auto node =
      std::const_pointer_cast<MMainQuestArea::One>(MasterData::Find(&MasterData::mMainQuestArea, 15));
  // The higher level leaves some resistance at the end. If everybody were won over at both speeds,
  // the comparison would hide differences in the damage done.
  for (MMainQuestArea::Enemy& listeners : node->enemy) listeners.lv = 40;
  std::vector<std::array<int, 5>> ends;
  std::vector<double> lengths;
  for (const int speed : {0, 1}) {
    UserData& user = *UserData::Get();
    // Cards and music go back to the same level before each round, because the first battle would
    // otherwise make the second one stronger.
    for (const auto& card : user.GetBattleDeck()->ToHaveCardList()) card->SetLevel(1, 0);
    user.m_HaveBattleBgm.Update(node->bgm, 0);
    user.config.battle_speed = speed;
    user.config.cutin = speed == 1 ? UserData::Config::Cutin::OFF : UserData::Config::Cutin::ON;
    user.config.battle_auto = true;
    const double start = clock::GameSeconds();
    Open(journey, {.quest = 15, .luck = 5});
    // Only the fast round gets the late frames, so equal ends show that neither speed nor frame
    // length changes what is counted.
    if (speed == 1) Stutter(journey);
    WaitForVerdict(journey);
    lengths.push_back(clock::GameSeconds() - start);
    // Summed before Finish, which lets the host release the battle together with its listeners.
    int resistance = 0;
    for (const auto& listener : m_Battle->m_Listeners) resistance += listener->m_Hp;
    const QuestScore score = Finish(journey).score;
    // Index 1 holds the fans and index 4 the remaining resistance. Both must be above 0 below,
    // which proves that some listeners were won over and some were not.
    ends.push_back({score.m_Fever.m_Total, score.m_FanCount, score.m_FinaleGauge.m_Total, score.m_TotalRank,
                    resistance});
  }
  EXPECT_EQ(ends[0], ends[1]);
  EXPECT_GT(ends[0][1], 0);
  EXPECT_GT(ends[0][4], 0);
  EXPECT_LT(lengths[1], lengths[0] / 2);
}

TEST_F(BattleJourney, StemsStartOnOneSampleAndJoinWithTheirInstruments) {
  pilot::Journey journey("battle-stems", Start("rich"));
  GoHome(journey);
  UserData::Get()->config.enable_harmony_make = true;
  Open(journey, {.cards = STARS});
  for (int turn = 1; turn <= 2; ++turn) {
    PlayRecommended(journey);
    // Part 0 sounds in any case, and the instruments of the characters played this turn join it. A
    // set is used because two of them may share one instrument.
    std::set<int> playing = {0};
    for (const StyleOrder::One& style : m_Battle->m_StyleOrder.m_Styles)
      playing.insert(style.m_Chara->m_Instruments);
    journey.WaitForPart("Damage/Number", 60);
    EXPECT_FALSE(Sound::Get()->IsPlayingBgm()) << "the home screen's music goes on";

    const auto& stems = m_Battle->m_HarmonyMake.m_CharaAudioSource;
    EXPECT_EQ(stems.Count(), 6u);
    for (const auto& [part, source] : stems) {
      EXPECT_GT(source->Position(), 1) << part;
      // Silent stems run along with the others at volume 0, so an instrument can join in a later
      // turn without being out of step. Positions are therefore compared exactly, not within a
      // tolerance.
      EXPECT_EQ(source->Position(), stems.Get(0)->Position()) << part;
      EXPECT_FLOAT_EQ(source->Volume(), playing.contains(part) ? 0.8f : 0)
          << "part " << part << " in turn " << turn;
    }
  }
}

TEST_F(BattleJourney, WithoutStemsOneTrackFollowsTheLoudestPart) {
  constexpr int TRUMPET = 5, TROMBONE = 6;
  pilot::Journey journey("battle-mixed-track", Start("done"));
  GoHome(journey);
  SetDeck({10000, 40000});
  TemporaryData::Get()->m_SelectSupportUser = nullptr;
  const Ref<SubScene> owner = Home();
  HarmonyMake music;
  owner->StartRoutine(music.LoadBattle(1));
  journey.WaitFor("the piece", [&] { return music.m_IsLoaded; });
  ASSERT_EQ(music.m_CharaAudioSource.Count(), 1u);
  const auto volumeAfter = [&](double seconds) {
    journey.Wait(seconds);
    return music.m_CharaAudioSource.Get(0)->Volume();
  };
  // Only one source is loaded, so it takes the volume of the loudest part: the trumpet drops to
  // 0.2 while the trombone stays at 0.8, and 0.8 is heard.
  music.VolumeSelect(owner, {TRUMPET}, 0.2f);
  EXPECT_FLOAT_EQ(volumeAfter(0), 0.8f);
  music.FadeOutSelect(owner, {TRUMPET}, 1);
  EXPECT_FLOAT_EQ(volumeAfter(1.2), 0.8f);
  // Now the last loud part fades over one second: after 0.5 seconds 0.8 has come down to about
  // 0.4, and after 1.2 seconds in all it is 0.
  music.FadeOutSelect(owner, {TROMBONE}, 1);
  EXPECT_NEAR(volumeAfter(0.5), 0.4f, 0.05f);
  EXPECT_EQ(volumeAfter(0.7), 0);
  music.FadeInSelect(owner, {TRUMPET}, 3, 1);
  EXPECT_EQ(volumeAfter(1.2), 1);
}

TEST_F(BattleJourney, GoesOnWithoutFiguresThatDoNotLoad) {
  MayLack({"Reviewer_999", "Mob_999", "live_cutin_17"});
  pilot::Journey journey("battle-missing", Start("rich"));
  GoHome(journey);
  const MasterData& tables = *MasterData::Get();
  // The rows are changed in the loaded tables before Open, since the battle builds its figures
  // from them. Number 999 leads to the figures that MayLack allows to be absent.
  std::const_pointer_cast<MBossEnemy::One>(tables.mBossEnemy->Get(201, 1))->sd = 999;
  std::const_pointer_cast<MEnemy::One>(tables.mEnemy->Get(102))->sd = 999;
  // This listener does have a figure. The high value keeps such listeners unconquered through the
  // turns, until the loop below leaves them 1 point for the finale.
  std::const_pointer_cast<MEnemy::One>(tables.mEnemy->Get(101))->hp = 1'000'000;
  std::const_pointer_cast<MMainQuestArea::One>(tables.mMainQuestArea->Get(4))->clear_rank_S = 0;
  std::const_pointer_cast<MCard::One>(tables.mCard->Get(STARS[0]))->chara_id = 17;  // who has no cut-in
  UserData::Get()->config.cutin = UserData::Config::Cutin::OFF;
  UserData::Get()->config.battle_auto = true;
  Open(journey, {.cards = STARS, .critic = true});
  journey.WaitFor("the finale", [this] { return m_Battle->m_Phase == 2; }, 180);
  for (const auto& listener : m_Battle->m_Listeners) listener->m_Hp = 1;  // left for the finale
  WaitForVerdict(journey);
  // Read before Finish releases the battle. Those without a figure are not in the list, so it
  // stays below 12, and the critic's level stays at 0.
  const auto listeners = std::ssize(m_Battle->m_Listeners);
  const Outcome outcome = Finish(journey);
  EXPECT_EQ(outcome.result, Result::WIN);
  EXPECT_EQ(outcome.score.m_FanCount, listeners);
  EXPECT_LT(listeners, 12);
  EXPECT_EQ(UserData::Get()->GetBossLv(201), 0);
}

TEST_F(BattleJourney, TestersPlayEveryEffectFromThePanel) {
  pilot::Journey journey("battle-debug", Start("done"));
  GoHome(journey);
  // This static outlives the test, so it is switched on before the stage is built and off again at
  // the end.
  Util::UseReporter = true;
  Open(journey, {});
  WaitForHand(journey);
  journey.Tap("FrontCanvas/Debug/HideButton");
  for (int taps = 0; taps < 3; ++taps) journey.Tap("Debug/All/MFFullButton");
  journey.Tap("Debug/All/FeverButton");
  journey.Tap("Debug/All/ParamButton");
  journey.Wait(1.5);
  journey.Shot("numbers");
  EXPECT_EQ(m_Battle->m_FinaleGauge, 200);
  EXPECT_EQ(TextOf("FeverGauge/Debug/FeverText"), "4500/3000");
  journey.Tap("SkillCard1/All/Card");
  EXPECT_TRUE(m_Battle->m_SkillCardList[0].m_Select) << "under its numbers";
  journey.Tap("Debug/All/ParamButton");

  journey.Tap("Debug/All/EffectButton");
  journey.Wait(0.3);
  journey.Shot("effects");
  const std::pair<const char*, const char*> effects[] = {
      {"Style Bonus：節奏", "StyleCutin/CardWindow"},
      {"街頭表演成功", "UIEffect/Success"},
      {"最終樂章開始", "UIEffect/FinaleOpening"},
      {"最終樂章cut in？ : 主角", "FinaleCanvas/RawImage"}};
  for (const auto& [entry, part] : effects) {
    journey.Tap(RowWith("EffectTest/ListWindow/ScrollV/Scroll/Content", entry));
    Shoot(journey, part, 1.1, "effect");
    // Lets the effect pass before the next row is tapped, so that two effects do not run into each
    // other.
    journey.Wait(3);
  }
  journey.Tap("EffectTest/BackButton");
  // A normal turn must still be possible after the effects have been played outside their usual
  // order.
  PlayRecommended(journey);
  Util::UseReporter = false;
}

}  // namespace
}  // namespace game
