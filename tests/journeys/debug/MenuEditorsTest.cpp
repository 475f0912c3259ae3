// The debug menu's own commands: what a tester sets is what game and server hold afterwards.
#include "engine/assets/Assets.h"
#include "game/master/MasterData.h"
#include "game/player/HaveCard.h"
#include "game/player/Tables.h"
#include "game/player/data/GachaInfo.h"
#include "game/quest/data/ScoreRank.h"
#include "tests/journeys/debug/TesterVisit.h"
#include "tests/journeys/quest/DetailVisit.h"

namespace game {
namespace {

// Helpers for the commands that edit the player. User is the client's side and OnServer the sample
// server's. Most tests compare the two, because an editor shows a value before the server has
// taken it.
class DebugEditorsJourney : public TesterVisit {
 protected:
  static constexpr int DRINK = 1001, POINT_ITEM = 11012;

  static UserData& User() { return *UserData::Get(); }
  // A snapshot: call it again after every action that should have changed something. Indexing the
  // result with brackets touches the copy and leaves the server's player alone.
  sample::Player OnServer() {
    sample::Player copy;
    WithPlayer([&](sample::Player& me) { copy = me; });
    return copy;
  }

  // Waits for a dialog with these words, and agrees.
  static void Confirm(pilot::Journey& journey, const std::string& words) {
    // The words may be part of a longer text, and any label in the dialog will do. Waiting for
    // words and not just for a dialog keeps two dialogs in a row apart.
    journey.WaitFor(words, [&] {
      const Ref<Node> dialog = scenes::FindAnywhere(DIALOG);
      return dialog && std::ranges::any_of(dialog->GetAllBelow<Label>(false), [&](const Ref<Label>& label) {
               return label->Text().find(words) != std::string::npos;
             });
    });
    // Held before the tap, so that the last wait follows this very dialog. A search by name could
    // find its successor instead and wait on.
    const Ref<Node> dialog = scenes::FindAnywhere(DIALOG);
    journey.Wait(0.5);
    journey.Tap(DIALOG_OK);
    journey.WaitFor("the dialog to go", [&] { return !dialog; });
  }

  // Opens the row's dialog, turns its picker and closes the dialog with Back. The panel stays
  // open, so the caller needs another Back to leave it.
  static void EditRowOf(pilot::Journey& journey, const std::string& panel, const std::string& text,
                        int amount) {
    journey.Tap(ScrollToRow(journey, panel + "/Window", text));
    StepPicker(journey, panel + "/Dialog/Window/Picker", amount);
    journey.Shot("digits");
    Back(journey, panel);
  }
  static void Back(pilot::Journey& journey, const std::string& panel) {
    journey.Tap(panel + "/BackButton");
    journey.Run(2);
  }
};

// Sets the amounts while the server allows it, tries again while it refuses, and expects the first
// values to stand on both sides.
TEST_F(DebugEditorsJourney, TheWalletIsWhatHomeShowsUnlessTheServerRefuses) {
  pilot::Journey journey("debug-wallet", StartAsTester("done"));
  GoToMenu(journey);
  // Pairs the client's field with the server's for each label, so the same loops can set and check
  // all four.
  const struct {
    const char* label;
    int UserData::* shown;
    int sample::Player::* kept;
  } amounts[] = {{"金幣更改", &UserData::money, &sample::Player::money},
                 {"無償石", &UserData::mc, &sample::Player::jewels},
                 {"有償石", &UserData::payment, &sample::Player::paid_jewels},
                 {"友情點", &UserData::friendPoint, &sample::Player::friend_points}};
  const auto setTo = [&](const char* label, int value) {
    OpenCommand(journey, label);
    // Runs the amount down to its lowest first, so that the value added next is the final one
    // whatever the player held.
    StepPicker(journey, "MoneyEdit/Window/Money", -1'000'000'000);
    StepPicker(journey, "MoneyEdit/Window/Money", value);
    Back(journey, "MoneyEdit");
    WaitForMenu(journey);
  };
  for (const auto& amount : amounts) setTo(amount.label, 1203);
  setTo("體力更改", 201);

  OpenCommand(journey, "帳號經驗值");
  const int rank = User().playerLv + 10;
  StepPicker(journey, "ExpEdit/Window/Lv/Lv", 10);
  // More than the rank can hold: the experience stops one short of the next rank, as the last
  // check of this test expects.
  StepPicker(journey, "ExpEdit/Window/Exp/Exp", 100'000);
  journey.Shot("rank");
  Back(journey, "ExpEdit");
  WaitForMenu(journey);

  // From here on the server turns the testers' commands down, while the menu itself is still open.
  m_World.WithWorld([](sample::World& world) { world.switches.testers = false; });
  // Tries the last three amounts again with 1. Money is left out of this attempt but is still
  // compared with 1203.
  for (const auto& amount : std::span(amounts).subspan(1)) setTo(amount.label, 1);
  for (const auto& amount : amounts) EXPECT_EQ(User().*amount.shown, 1203) << amount.label;
  OpenCommand(journey, "重置登入獎勵");
  Confirm(journey, "無法重置登入獎勵。");

  LeaveMenu(journey);
  // Compared once more after the menu is left, now on the server too, so a refused value that
  // reached either side late would be found.
  for (const auto& amount : amounts) {
    EXPECT_EQ(OnServer().*amount.kept, 1203) << amount.label;
    EXPECT_EQ(User().*amount.shown, 1203) << amount.label;
  }
  EXPECT_EQ(User().stamina, 201);
  EXPECT_EQ(OnServer().rank, rank);
  EXPECT_EQ(OnServer().exp, User().PlayerNextFullExp() - 1);
}

// The steps build on each other: filling everything gives the 9999 that later edits count from,
// and emptying it gives the next ones a start at zero.
TEST_F(DebugEditorsJourney, ListsOfItemsPointsAndPieces) {
  pilot::Journey journey("debug-lists", StartAsTester("done"));
  GoToMenu(journey);

  OpenCommand(journey, "全物品數量最大化");
  // Tapped before the grant, which then brings the free jewels to 9999 and leaves the paid ones at
  // 0.
  journey.Tap("ItemMaxGet/Window/PayGemBtn");
  journey.Shot("all-items");
  journey.Tap("ItemMaxGet/Window/GetBtn");
  Confirm(journey, "入手処理が完了しました");
  EXPECT_EQ(User().HaveItemNum(DRINK), 9999);
  EXPECT_EQ(OnServer().jewels, 9999);
  EXPECT_EQ(OnServer().paid_jewels, 0);

  OpenCommand(journey, "道具數量");
  // More than the 9999 held, so the count has to stop at 0 and not go below.
  EditRowOf(journey, "ItemEdit", std::to_string(DRINK), -10'000);
  // The item wanted next is listed under this tab, so the tab has to be changed before the row is
  // sought. Its 9999 less 10 makes the 9989 checked below.
  journey.Tap("TabContainer/GrowCardTab");
  EditRowOf(journey, "ItemEdit", "2001", -10);
  journey.Tap("TabContainer/OtherItemTab");
  journey.Tap("OtherTabContainer/EventItemTab");
  journey.Wait(0.3);
  journey.Shot("event-items");
  Back(journey, "ItemEdit");
  WaitForMenu(journey);
  EXPECT_EQ(OnServer().items[DRINK].count, 0);
  EXPECT_EQ(OnServer().items[2001].count, 9989);

  OpenCommand(journey, "全物品數量初期化");
  Confirm(journey, "初期化が完了しました");
  // The count itself serves as the test, and any number but zero counts as true. Entries may
  // therefore remain in the list as long as they hold nothing.
  EXPECT_TRUE(std::ranges::none_of(User().GetHaveItems(), &HaveItem::num));
  EXPECT_EQ(OnServer().money, 0);

  OpenCommand(journey, "装備技能");
  // Taken from the first row on show, so the test does not depend on a certain id being in the
  // table.
  const int skill = std::stoi(TextOf("ItemEdit/Window/Scroll/Content/0/ID"));
  EditRowOf(journey, "ItemEdit", std::to_string(skill), 12);
  Back(journey, "ItemEdit");
  WaitForMenu(journey);
  EXPECT_EQ(OnServer().skill_items[skill], 12);

  OpenCommand(journey, "ガチャ天井");
  journey.Wait(0.3);
  journey.Shot("cases");
  journey.Tap(ScrollToRow(journey, "CeilingPtGet/Window", "2000"));
  // Choosing this card accounts for 100 points, and the two steps of the picker make it 102. The
  // test of refusals makes the same two steps without a card and is asked about 2.
  journey.Tap("CardListScroll/Scroll/Content/0");
  StepPicker(journey, "CeilingPtGet/Dialog/Window/Picker", 2);
  journey.Shot("draw-points");
  // Closing the dialog brings the question and then the answer. The Back after them leaves the
  // panel.
  Back(journey, "CeilingPtGet");
  Confirm(journey, "102Ptにしますか");
  Confirm(journey, "102Ptになりました");
  Back(journey, "CeilingPtGet");
  EXPECT_EQ(User().GetInfoCeilpts(2000)->ceilpts, 102);
  EXPECT_EQ(OnServer().draw_points[2000], 102);

  OpenCommand(journey, "曲完成度");
  // Far more than the piece needs, so that its progress ends at exactly full, a rate of 1.
  EditRowOf(journey, "ItemEdit", "2", 10'000);
  journey.Shot("pieces");
  Back(journey, "ItemEdit");
  Confirm(journey, "反映します");
  Confirm(journey, "反映しました");
  EXPECT_EQ(User().GetBattleBgm(2)->ExpRate(), 1);

  OpenCommand(journey, "イベ累計");
  // The total counts what was ever received, so emptying the items did not lower it: 9999 and 300
  // make the 10299 in the dialog.
  EditRowOf(journey, "ItemEdit", "1", 300);
  Confirm(journey, "保存しますか");
  Confirm(journey, "通期 : 10299 (+300)");
  journey.Shot("events");
  journey.Tap("EventTabContainer/SeasonEventTab");
  // Under this tab the event's row opens a list of its seasons, and the edit is made in there.
  // That is why two Backs are needed at the end.
  journey.Tap(ScrollToRow(journey, "ItemEdit/Window", "1"));
  journey.Wait(0.5);
  EditRowOf(journey, "ItemEdit", "千瓦祭 シーズン2", 20);
  Confirm(journey, "保存しますか");
  journey.Wait(1);
  journey.Shot("saved");
  Confirm(journey, "シーズン2 : 20 (+20)");
  Back(journey, "ItemEdit");
  Back(journey, "ItemEdit");
  WaitForMenu(journey);
  // The 20 points given to the season also count towards the whole event, beside the 300 given to
  // it directly.
  EXPECT_EQ(User().TotalItemNum(POINT_ITEM), 9999 + 320);
}

TEST_F(DebugEditorsJourney, QuestsAreClearedWithoutPlaying) {
  constexpr int TARGET = 228;
  pilot::Journey journey("debug-quests", StartAsTester("done"));
  GoToMenu(journey);

  OpenCommand(journey, "推進到指定關卡");
  // Goes by the number on show and not by a count of taps, so gaps between the quests' numbers do
  // no harm.
  while (TextOf("QuestEdit/Window/Num/Text") != std::to_string(TARGET))
    journey.Tap("QuestEdit/Window/Num/Plus");
  journey.Shot("main");
  journey.Tap("QuestEdit/Window/ClearButton100");
  Confirm(journey, "已通關至指定關卡。");
  Confirm(journey, "設為已讀？");
  Confirm(journey, "已將未讀的主線劇情設為已讀。");
  Back(journey, "QuestEdit");
  EXPECT_TRUE(User().IsClearMap(TARGET));
  EXPECT_TRUE(User().CheckOpendMainStory().empty());
  // Looks at the first quest and not at the target, which shows that the quests on the way were
  // cleared too, with their full number of fans.
  EXPECT_EQ(OnServer().quests[1].fans, Nodes().Get(1)->max_fan);

  // The editor begins at the first event that has not ended.
  OpenCommand(journey, "指定イベントクエスト");
  journey.Tap("EventQuestEdit/Window/Quest/Minus");
  journey.Tap("EventQuestEdit/Window/SRankButton");
  // Read from the editor, because which event it begins at depends on which has not ended yet.
  const int last = std::stoi(TextOf("EventQuestEdit/Window/Quest/Text"));
  journey.Tap("EventQuestEdit/Window/ClearButton50");
  Confirm(journey, "指定のクエストまでクリアしました。");
  EXPECT_TRUE(OnServer().quests[last].cleared);
  // The first quest of the same stage must have the chosen rank as well, although the editor was
  // set to a later one.
  const int first = Nodes().GetStageArea(Nodes().Get(last)->stage_id, 1, false)->quest_id;
  EXPECT_EQ(OnServer().quests[first].rank, ScoreRank::S);
  journey.Shot("event");
  // Walks back to an event outside its period, where clearing has to be refused with a message.
  while (TextOf("EventQuestEdit/Window/Num/Text") != "失物大招領")
    journey.Tap("EventQuestEdit/Window/Num/Minus");
  journey.Tap("EventQuestEdit/Window/ClearButton0");
  Confirm(journey, "イベント開催期間外のため開始不可");
  Back(journey, "EventQuestEdit");

  OpenCommand(journey, "連續進行關卡");
  journey.Tap("QuestCountEdit/Window/LocalButton");
  journey.Tap("QuestCountEdit/Window/LocalButton");
  StepPicker(journey, "QuestCountEdit/Window/QuestCount", 3);
  StepPicker(journey, "QuestCountEdit/Window/QuestCount", -10);
  journey.Shot("count");
  // The player may have played this quest before, so the runs are measured as a difference.
  const int plays = OnServer().quests[1].plays.ever;
  journey.Tap("QuestCountEdit/Window/PlayButton");
  Confirm(journey, "已將指定關卡通關3次");
  EXPECT_EQ(OnServer().quests[1].plays.ever, plays + 3);

  // The back key ends a run that would take hours.
  StepPicker(journey, "QuestCountEdit/Window/QuestCount", 100'000);
  journey.Tap("QuestCountEdit/Window/PlayButton");
  journey.Wait(1);
  journey.Back();
  journey.WaitForPart(DIALOG);
  // Read once the dialog is up, when the run has ended and the number stands still. The three
  // plays from before are taken off, and the dialog must name exactly the rest.
  const int done = OnServer().quests[1].plays.ever - plays - 3;
  EXPECT_GT(done, 0);
  Confirm(journey, Format("已將指定關卡通關{0}次", done));
  journey.Shot("ended");
  EXPECT_TRUE(IsShown("QuestCountEdit"));
}

TEST_F(DebugEditorsJourney, AllCardsAtOnceAndTheResets) {
  pilot::Journey journey("debug-resets", StartAsTester("done"));
  GoToMenu(journey);
  const std::size_t cards = User().haveCard.Count();
  // Opens a command and agrees to its dialogs in the order given. An unexpected dialog in between
  // would leave the wait for the next words unanswered.
  const auto run = [&](const char* label, std::initializer_list<const char*> dialogs) {
    OpenCommand(journey, label);
    for (const char* words : dialogs) Confirm(journey, words);
  };
  // True for a player without cards too, which is why the count of cards is checked before it is
  // relied on.
  const auto allLevels = [](auto test) {
    return std::ranges::all_of(User().haveCard, [&](const auto& card) { return test(card.second->Level); });
  };
  run("全カード入手", {"入手しますか", "入手完了しました"});
  EXPECT_GT(User().haveCard.Count(), cards);
  run("全所持カードステータスMAX", {"MAXにしますか", "MAXになりました"});
  EXPECT_TRUE(allLevels([](int level) { return level > 1; }));
  run("全所持カードステータスリセット", {"リセットしますか", "リセットしました"});
  EXPECT_TRUE(allLevels([](int level) { return level == 1; }));

  // Gives the server a draw made today, a trade and a purchase, so that the three resets have
  // something to clear.
  WithPlayer([](sample::Player& me) {
    me.draws[1].Add(1, clock::UnixSeconds());
    me.purchases.trades[1].ever = me.purchases.goods[1].ever = 1;
  });
  run("1日1回抽卡", {"已重置1日1次的轉蛋。"});
  run("交換所商品", {"已重置交換所的商品數。"});
  run("商店商品数", {"已重置商店的商品數。"});
  sample::Player me = OnServer();
  // Only the count for the day goes back to 0, while the draw still counts among all those ever
  // made.
  EXPECT_EQ(std::pair(me.draws[1].day, me.draws[1].ever), std::pair(0, 1));
  EXPECT_TRUE(me.purchases.trades.empty() && me.purchases.goods.empty());
  run("GooglePlayGame綁定", {"登錄取消或錯誤"});
  run("GameCenter", {"登錄取消或錯誤"});

  OpenCommand(journey, "獲取友情點數");
  StepPicker(journey, "FriendIncentiveTest/Window/Friend", 10);
  StepPicker(journey, "FriendIncentiveTest/Window/Friend", -1);  // 19: no digit borrows
  EXPECT_EQ(TextOf("BonusRank/Text"), "ボーナスランク : 3");
  journey.Shot("friends");
  journey.Tap("FriendIncentiveTest/Window/OKButton");
  Confirm(journey, "申請成功。");
  // Emptied just before leaving, so that what is found afterwards was agreed to on the way out and
  // not earlier in the test.
  m_Agreed.clear();
  LeaveMenu(journey);
  EXPECT_TRUE(
      std::ranges::any_of(m_Agreed, [](const auto& path) { return path.starts_with("FriendBonus"); }));

  OpenMenu(journey);
  run("付款測試", {"已成功刪除"});
  EXPECT_TRUE(assets::CachedBundles().empty());
  // The first run deleted the cached bundles, so the second finds none and has to say so.
  run("付款測試", {"找不到指定檔案。"});
}

// Opens screens straight from the menu that a player reaches by other ways, and checks that each
// one comes back to the editor that started it.
TEST_F(DebugEditorsJourney, ScreensOpenOutOfTheirOrder) {
  pilot::Journey journey("debug-launchers", StartAsTester("done"));
  GoToMenu(journey);

  OpenCommand(journey, "Story Test");
  EXPECT_EQ(TextOf("StoryName/Text"), "main_0");
  journey.Shot("story-number");
  journey.Tap("StoryTest/Window/StartButton");
  AgreeUntil(journey, "SubEvent");
  AgreeUntil(journey, "StoryTest");
  Back(journey, "StoryTest");

  OpenCommand(journey, "Walk");
  // No stage is chosen yet, so OK ends in an error. The editor is then opened afresh for the
  // proper attempt.
  journey.Tap("WalkEdit/OkButton");
  Confirm(journey, "無stage_id。");
  OpenCommand(journey, "Walk");
  StepPicker(journey, "WalkEdit/Window/Stage", 1);
  journey.Shot("walk-stage");
  journey.Tap("WalkEdit/Window/NextButton");
  // The second SelectButton takes the neighbouring character. The third repeats it without moving,
  // which brings the message about one already registered.
  for (const char* button : {"SelectButton", "CharacterList/Minus", "SelectButton", "SelectButton"})
    journey.Tap(Format("WalkEdit/Window2/{0}", button));
  EXPECT_EQ(TextOf("Window2/ErrorMessage"), "Error:Already registered");
  journey.Shot("walkers");
  journey.Tap("WalkEdit/OkButton");
  AgreeUntil(journey, "WalkScene");
  // Dialogs may come up at any moment while the walk begins, so one is looked for each second,
  // four times over.
  for (int i = 0; i < 4; ++i) journey.Wait(1), Agree(journey);
  journey.Shot("walk");
  journey.Back();
  AgreeUntil(journey, "WalkEdit");
  Back(journey, "WalkEdit");

  OpenCommand(journey, "章節內的音樂會");
  journey.Shot("concerts");
  journey.Tap("ConcertEdit/Window/PlayButton");
  AgreeUntil(journey, "Concert");
  journey.Wait(8);
  journey.Shot("concert");
  AgreeUntil(journey, "ConcertEdit");
  Back(journey, "ConcertEdit");

  OpenCommand(journey, "推進到指定關卡");
  journey.Tap("QuestEdit/Window/Num/Plus10");
  journey.Tap("QuestEdit/Window/PlayButton");
  AgreeUntil(journey, "QuestDetail");
  // The flag belongs to the quest started from this editor. It must be gone once the editor is
  // left, as the second check below makes sure.
  EXPECT_TRUE(DebugFlag::Value(DebugFlag::Type::QUEST_ALONE_MODE));
  journey.Wait(1);
  journey.Shot("alone");
  journey.Back();
  journey.Wait(1);
  Back(journey, "QuestEdit");
  EXPECT_FALSE(DebugFlag::Value(DebugFlag::Type::QUEST_ALONE_MODE));

  OpenCommand(journey, "賓果畫面");
  journey.Tap("BingoEdit/Window/Sheet/Plus");
  journey.Tap("BingoEdit/Window/PlayButton");
  Confirm(journey, "已重新設定賓果卡。");
  EXPECT_EQ(OnServer().bingo[2].number, 2);
  journey.Tap("BingoEdit/Window/RareMode");
  journey.Shot("sheet");
  journey.Tap("BingoEdit/Window/PlayButton");
  Confirm(journey, "result=30000");
  Back(journey, "BingoEdit");
}

TEST_F(DebugEditorsJourney, WhatTheServerRefusesIsToldAndChangesNothing) {
  pilot::Journey journey("debug-refusals", StartAsTester("done"));
  GoToMenu(journey);
  // Switched off after the menu is open, so that the way in succeeds and the requests sent from
  // the editors are what gets refused.
  m_World.WithWorld([](sample::World& world) { world.switches.testers = false; });

  OpenCommand(journey, "ガチャ天井");
  EditRowOf(journey, "CeilingPtGet", "2000", 2);
  // The question comes before the server is asked, so it appears as usual, and the refusal follows
  // in a second dialog.
  Confirm(journey, "2Ptにしますか");
  Confirm(journey, "操作できませんでした");
  Back(journey, "CeilingPtGet");
  EXPECT_EQ(OnServer().draw_points[2000], 0);

  const int points = User().TotalItemNum(POINT_ITEM);
  OpenCommand(journey, "イベ累計");
  EditRowOf(journey, "ItemEdit", "1", 3);
  Confirm(journey, "保存しますか");
  Confirm(journey, "操作できませんでした");
  Back(journey, "ItemEdit");
  EXPECT_EQ(User().TotalItemNum(POINT_ITEM), points);

  const int drinks = User().HaveItemNum(DRINK);
  OpenCommand(journey, "道具數量");
  EditRowOf(journey, "ItemEdit", std::to_string(DRINK), 10);
  Back(journey, "ItemEdit");
  WaitForMenu(journey);
  // The editor had already shown ten more, but the count the game holds must be the one from
  // before.
  EXPECT_EQ(User().HaveItemNum(DRINK), drinks);

  // Refused all together, by character and one by one, each card is named.
  OpenCommand(journey, "全所持カードステータスMAX");
  Confirm(journey, "MAXにしますか");
  journey.Wait(3);
  journey.Shot("cards");
  Confirm(journey, Format("cardID:{0} ", User().GetHaveCard_Slot(2)->card_id));
  Confirm(journey, "以外の全所持カード");

  // A long run ends with its first refusal.
  User().SubStamina(User().stamina);
  OpenCommand(journey, "連續進行關卡");
  // A number no test could sit through: the dialog can only come in time if the run stops at the
  // refusal.
  StepPicker(journey, "QuestCountEdit/Window/QuestCount", 10'000'000);
  journey.Tap("QuestCountEdit/Window/PlayButton");
  Confirm(journey, "體力不足。");
  Confirm(journey, "設為已讀？");
  Confirm(journey, "已將未讀的主線劇情設為已讀。");
  Back(journey, "QuestCountEdit");
  WaitForMenu(journey);
}

// Playing a closed quest from the editor must not mark it as cleared, while the editor's clear
// button must.
TEST_F(DebugEditorsJourney, AClosedNodeIsPlayedAloneAndThenClearedWithItsPremise) {
  constexpr int HARD_NODE = 5001;
  pilot::Journey journey("debug-alone", StartAsTester("done"));
  GoToMenu(journey);
  OpenCommand(journey, "推進到指定關卡");
  // Steps upward until the wanted number shows, so it relies on the editor reaching 5001 from
  // where it begins.
  while (TextOf("QuestEdit/Window/Num/Text") != std::to_string(HARD_NODE))
    journey.Tap("QuestEdit/Window/Num/Plus");
  journey.Tap("QuestEdit/Window/PlayButton");
  AgreeUntil(journey, "QuestDetail");
  DetailRoad::StartBattle(journey);
  AgreeUntil(journey, "AutoSkip/AutoButton");
  journey.Tap("AutoSkip/AutoButton");
  AgreeUntil(journey, "BattleResult");
  // Works through whatever follows the battle, one round at a time and sixty at most, until the
  // editor is back.
  for (int tries = 0; tries < 60 && !IsShown("QuestEdit"); ++tries) {
    journey.Wait(0.7);
    // The editor is looked for again after the wait, since it may have come up meanwhile. Without
    // this check the Back below could close it.
    if (Agree(journey) || IsShown("QuestEdit")) continue;
    journey.TapAt({200, 500});  // hurries a page
    journey.Back();
  }
  journey.Wait(1);
  journey.Shot("after");
  // The battle was played to its result, yet neither the client nor the server may count the quest
  // as cleared.
  EXPECT_FALSE(User().IsClearMap(HARD_NODE));
  EXPECT_FALSE(OnServer().quests[HARD_NODE].cleared);

  journey.Tap("QuestEdit/Window/ClearButton0");
  // The quest has another as its premise, so this dialog comes first and the usual report follows
  // it.
  Confirm(journey, "以HARD為前提");
  Confirm(journey, "已通關至指定關卡。");
  EXPECT_TRUE(OnServer().quests[HARD_NODE].cleared);
}

// Leaves the bingo hub by its quest button instead of going back, and expects to end at home with
// the debug menu gone.
TEST_F(DebugEditorsJourney, AJumpFromTheBingoHubEndsTheMenu) {
  constexpr char REWARD_OK[] = "SingleGet_Reward1/window_001/Btn_OK";
  pilot::Journey journey("debug-bingo", StartAsTester("done"));
  GoToMenu(journey);
  OpenCommand(journey, "賓果活動");
  AgreeUntil(journey, REWARD_OK);  // of the event's first story
  journey.Tap(REWARD_OK);
  // Gives the hub eight seconds to bring up its dialogs and agrees to each, so that none covers
  // the button tapped next.
  for (int i = 0; i < 8; ++i) journey.Wait(1), Agree(journey);
  journey.Shot("hub");
  journey.Tap("BottomMiddle/QuestButton");
  AgreeUntilHome(journey);
  journey.Shot("home");
  // Searches all scenes, so a menu left behind under the home screen would be found as well.
  EXPECT_FALSE(scenes::FindAnywhere("DebugMenu"));
}

}  // namespace
}  // namespace game
