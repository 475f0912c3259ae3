/*
 * Drives the debug tools for cards through their buttons and compares three views of the result:
 * the tool's own labels, the client's UserData and the sample server's player. CardToolsVisit
 * opens a tool and keeps its canvas path in m_Canvas, which its taps and label reads are relative
 * to, so a tool must be opened before anything in it is touched. Most commands go through Command,
 * which presses a button and hands back the message that ends the work. The tests run from the
 * main editor and its effect on ordinary screens, through its refusals and its picker, to the
 * older tools and the assist card editor.
 */
#include <gmock/gmock.h>

#include "game/card/data/MSkillRoadGroup.h"
#include "game/master/MasterData.h"
#include "game/player/FreePracticeData.h"
#include "game/player/HaveAssistCard.h"
#include "game/player/HaveCard.h"
#include "game/player/Tutorial.h"
#include "game/ui/ImageControl.h"
#include "sample/server/rules/Chance.h"
#include "tests/journeys/debug/TesterVisit.h"
#include "tests/journeys/people/HubVisit.h"
#include "tests/sample/server/AssistTables.h"

namespace game {
namespace {

using testing::HasSubstr;

// Makes HubVisit's helpers available to tests whose fixture derives from TesterVisit instead. It
// is used for its static members and never instantiated.
struct Hub : HubVisit {
  using HubVisit::Tap, HubVisit::TextOf, HubVisit::CARDS;

  // In the open list of cards, which must fit into view.
  static std::string CellOf(int card_id) {
    // Works out the cell by sorting the cards as the list does, reversed when cardSortOrder is
    // off. With five cells to a row, place 7 would be row 7 / 5 = 1 and cell 7 % 5 + 1 = 3. The
    // row is renamed to Wanted so that a path can address it, and it keeps that name afterwards.
    const UserData& user = *UserData::Get();
    std::vector<int> slots = HaveCard::GetSortHaveCard(*user.cardSortFilter, user.haveCard, {}, {}, {}, {});
    if (!user.cardSortOrder) std::ranges::reverse(slots);
    const int place = static_cast<int>(std::ranges::find(slots, user.GetCardSlot(card_id)) - slots.begin());
    scenes::FindAnywhere(CARDS)->Child(place / UiCardList::NODE_NUM)->SetName("Wanted");
    return Format("{0}/Wanted/Node_card_{1}/card_000_dummy", CARDS, place % UiCardList::NODE_NUM + 1);
  }
};

// Opens the card tools and works their controls. Paths given to Tap, Text, Command and WatchShow
// are relative to the tool opened last.
class CardToolsVisit : public TesterVisit {
 protected:
  // The lists have an entry in full bloom also for cards that keep their first picture.
  CardToolsVisit() {
    MayLack({"001_chara", "001_bg", "001_front", "001_effect", "card_middle_", "card_icon_"});
  }

  void OpenEditor(pilot::Journey& journey) {
    OpenCommand(journey, "カード入手・確認");
    m_Canvas = "DebugCardAll/UICanvas/";
    journey.Wait(0.5);
  }
  // One of those that the menu does not open.
  void OpenTool(pilot::Journey& journey, const std::string& name) {
    // Stands in for the menu: the tool is made from its template and driven by Run, which also
    // removes it when it ends. Close relies on that removal, as it waits for the tool's UI to
    // disappear.
    const Ref<SubScene> tool = Instantiate<SubScene>(LoadTemplate("Prefab/SubScene/" + name));
    tool->StartRoutine(Run(tool));
    m_Canvas = name + "/UICanvas/";
    journey.Wait(0.2);
  }
  void Close(pilot::Journey& journey) {
    Tap(journey, "UI/CloseButton");
    journey.WaitFor("the tool's end", [this] { return !IsShown(m_Canvas + "UI"); });
  }

  void Tap(pilot::Journey& journey, const std::string& path, int times = 1) {
    while (times-- > 0) {
      journey.Tap(m_Canvas + path);
      journey.Run(2);
    }
  }
  std::string Text(const std::string& path) const {
    return scenes::FindAnywhere(m_Canvas + path)->Get<Label>()->Text();
  }
  std::string Status() const { return Text("UI/Status/Text1") + " | " + Text("UI/Status/Text2"); }

  void StepTo(pilot::Journey& journey, int card_id) {
    // The label shows the card's id with a 0 after it, so 53000 is searched for as ") 530000 ".
    // The bracket and the space keep it from matching part of a longer number. It gives up
    // silently after 50 presses, and the checks that follow then fail on the wrong card.
    for (int steps = 0;
         steps < 50 && Text("UI/Number/Text").find(Format(") {0}0 ", card_id)) == std::string::npos; ++steps)
      Tap(journey, "UI/Number/Plus");
  }
  // What the message box says at the end of a command. Notices of what has opened are tapped away.
  std::string Answer(pilot::Journey& journey) {
    // Long commands send many requests, so this tries up to 400 times, about 80 seconds if no
    // notice comes. A notice that was agreed to gets a longer pause for the next one to appear.
    for (int tries = 0; tries < 400 && !IsShown(m_Canvas + "Dialog"); ++tries) {
      journey.Wait(Agree(journey) ? 1 : 0.2);
    }
    const std::string text = Text("Dialog/Window/Text");
    Tap(journey, "Dialog");
    journey.Wait(0.2);  // some commands read the cards again behind their message
    return text;
  }
  std::string Command(pilot::Journey& journey, const std::string& button) {
    Tap(journey, button);
    return Answer(journey);
  }
  void WatchShow(pilot::Journey& journey, const std::string& button) {
    Tap(journey, button);
    journey.Wait(2);
    // Without this check a show that never began would pass, since the loop below ends at once
    // when neither effect is there.
    EXPECT_TRUE(IsShown("GachaEffect") || IsShown("DrawGachaEffect")) << button;
    for (int tries = 0; tries < 100 && (IsShown("GachaEffect") || IsShown("DrawGachaEffect")); ++tries) {
      // The show waits for the player at several points. The screen with the explanation board
      // wants a swipe, the others a tap.
      IsShown("ExplanationBoard") ? journey.Drag("BusCanvas/ScreenButton", {400, 0})
                                  : journey.TapAt({667, 380});
      journey.Wait(1);
    }
  }

  sample::Card OnServer(int card_id) {
    // A card that the player does not have comes back as a default one with id 0, which the tests
    // use to check that it is gone.
    sample::Card found;
    WithPlayer([&](sample::Player& me) {
      for (const auto& [slot, card] : me.cards) found = card.id == card_id ? card : found;
    });
    return found;
  }

  std::string m_Canvas;
  // Picks the last of the choices, for example 3 out of 4, so that results do not vary from run to
  // run.
  sample::FixedChance m_NoLuck{[](int choices) { return choices - 1; }};

 private:
  static Step Run(Ref<SubScene> tool) {
    // The tool is removed after its own routine has returned, so it can finish its closing work
    // first.
    co_await tool->Drive();
    SubScene::RemoveSubScene(tool);
  }
};

constexpr char EDIT_BLOOM[] = "UI/GrowEditMenuWindow/EditBloomButton",
               EDIT_PANEL[] = "UI/GrowEditMenuWindow/EditPanelButton",
               EDIT_LEVEL[] = "UI/GrowEditMenuWindow/EditLevelButton",
               EDIT_TRUST[] = "UI/GrowEditMenuWindow/EditTrustButton";
// Relative to the tool's canvas, because the main editor and DebugCardStatus have the same panel
// dialog.
constexpr char ROAD[] = "EditPanelDialog/Window/SkillRoad/Scroll/Content/";

TEST_F(CardToolsVisit, TheEditorTakesACardUpAndDownAndKeepsTheRest) {
  pilot::Journey journey("debug-card-editor", StartAsTester("done"));
  GoToMenu(journey);
  OpenEditor(journey);
  StepTo(journey, 53000);
  EXPECT_EQ(Command(journey, "UI/ResetCardButton"), "未所持です");
  EXPECT_THAT(Command(journey, "UI/GetCardButton"), HasSubstr("を入手しました"));
  // Remembered to show that the edits leave the player's money as it was, although levels and
  // panels ordinarily cost some.
  const int money = UserData::Get()->money;
  Tap(journey, "UI/GrowEditButton");
  journey.Shot("editor");

  Tap(journey, EDIT_LEVEL);
  // A new card has level 1, so 99 steps up make 100. That is out of reach without blooms and
  // panels, and the status shows that the editor has added them: 7 blooms and 14 panels.
  StepPicker(journey, m_Canvas + "EditLevelDialog/Window/Level/Frame", 99);
  journey.Shot("level");
  EXPECT_THAT(Command(journey, "EditLevelDialog/Window/OKButton"), HasSubstr("のレベルを変更しました"));
  EXPECT_EQ(Status(), "7凸   -   レベル：100 / 100 | パネル：14 / 24   -   親密度：0 / 10");

  Tap(journey, EDIT_PANEL);
  Tap(journey, "EditPanelDialog/Window/MAXButton");
  // After MAX has opened all 24 panels, this tap closes one again, which leaves the 23 in the
  // status below.
  Tap(journey, std::string(ROAD) + "Node3/MiddlePanel");
  journey.Shot("panels");
  EXPECT_THAT(Command(journey, "EditPanelDialog/Window/OKButton"),
              HasSubstr("のパネル解放状態を変更しました"));

  Tap(journey, EDIT_TRUST);
  Tap(journey, "EditTrustDialog/Window/Trust/Plus", 2);
  journey.Shot("trust");
  EXPECT_THAT(Command(journey, "EditTrustDialog/Window/OKButton"), HasSubstr("の親密度を変更しました"));
  Tap(journey, EDIT_TRUST);
  Tap(journey, "EditTrustDialog/Window/Trust/Minus");
  EXPECT_THAT(Command(journey, "EditTrustDialog/Window/OKButton"), HasSubstr("の親密度を変更しました"));
  EXPECT_EQ(Status(), "7凸   -   レベル：100 / 105 | パネル：23 / 24   -   親密度：1 / 11");

  Tap(journey, EDIT_BLOOM);
  Tap(journey, "EditBloomDialog/Window/Stars/Minus", 5);
  journey.Shot("bloom");
  // Eight presses in total on a card with 7 blooms: the last one must stop at 0. The lower cap
  // then pulls the level from 100 to 60 and leaves 19 of the 23 panels open.
  Tap(journey, "EditBloomDialog/Window/Stars/Minus", 3);
  EXPECT_THAT(Command(journey, "EditBloomDialog/Window/OKButton"), HasSubstr("の覚醒段階を変更しました"));
  EXPECT_EQ(Status(), "0凸   -   レベル：60 / 62 | パネル：19 / 24   -   親密度：1 / 11");

  Tap(journey, EDIT_LEVEL);
  // From level 60, fifty steps down give level 10. Taking ten points of experience from there
  // crosses into the level below, so the server holds level 9 with 130 points. Panels that need a
  // higher level close again, and five remain.
  StepPicker(journey, m_Canvas + "EditLevelDialog/Window/Level/Frame", -50);
  StepPicker(journey, m_Canvas + "EditLevelDialog/Window/Exp/Frame", -10);
  EXPECT_THAT(Command(journey, "EditLevelDialog/Window/OKButton"), HasSubstr("のレベルを変更しました"));
  EXPECT_EQ(std::pair(OnServer(53000).level, OnServer(53000).exp), std::pair(9, 130));
  EXPECT_EQ(OnServer(53000).panels, (std::set{11, 12, 21, 22, 31}));
  EXPECT_EQ(UserData::Get()->money, money);

  Command(journey, "UI/GrowAllMaxButton");
  // Trust stays at 1: this command raises blooms, level and panels and leaves the trust alone.
  EXPECT_EQ(Status(), "7凸   -   レベル：105 / 105 | パネル：24 / 24   -   親密度：1 / 11");
  Tap(journey, EDIT_LEVEL);
  StepPicker(journey, m_Canvas + "EditLevelDialog/Window/Level/Frame", -2);
  EXPECT_THAT(Command(journey, "EditLevelDialog/Window/OKButton"), HasSubstr("のレベルを変更しました"));
  EXPECT_EQ(Status(), "7凸   -   レベル：103 / 105 | パネル：24 / 24   -   親密度：1 / 11");
  // Not done through Command, because that would tap the message away before the picture is taken.
  Tap(journey, "UI/ResetCardButton");
  journey.WaitForPart(m_Canvas + "Dialog");
  journey.Shot("message");
  Answer(journey);
  EXPECT_EQ(Status(), "0凸   -   レベル：1 / 60 | パネル：0 / 24   -   親密度：0 / 10");
  EXPECT_THAT(Command(journey, "UI/DropCardButton"), HasSubstr("を未所持に戻しました"));
  EXPECT_EQ(OnServer(53000).id, 0);
  Close(journey);
  WaitForMenu(journey);
}

// Each value comes down from a higher one, so that nothing remembered of that may show.
TEST_F(CardToolsVisit, TheOrdinaryScreensShowWhatTheEditorHasSet) {
  pilot::Journey journey("debug-card-afterwards", StartAsTester("done"));
  GoToMenu(journey);
  // Removes the item costs from the card's panels. It is applied to the client's table and to the
  // server's, so that both go on agreeing about what a panel needs. The tables hand out const
  // entries, hence the cast.
  const auto takeOnlyCoins = [](const MSkillRoadGroup& roads) {
    for (const auto& [id, panel] : roads.Get(53000)->GetAll())
      for (int MSkillRoadOne::* item : {&MSkillRoadOne::item1_id, &MSkillRoadOne::item2_id})
        const_cast<MSkillRoadOne&>(*panel).*item = 0;
  };
  takeOnlyCoins(*MasterData::Get()->mSkillRoad);
  m_World.WithWorld([&](sample::World& world) { takeOnlyCoins(*world.AllTables().roads); });
  // Counted before the edits. Card 33000 is taken and dropped again and 53000 is kept, so the
  // ordinary list must show one more than this.
  const std::size_t owned = UserData::Get()->haveCard.Count();
  OpenEditor(journey);
  StepTo(journey, 33000);
  Command(journey, "UI/GetCardButton");
  Command(journey, "UI/DropCardButton");
  StepTo(journey, 53000);
  Command(journey, "UI/GrowAllMaxButton");
  Tap(journey, "UI/GrowEditButton");
  // Trust goes up by 3 and is confirmed, then down by 1 and is confirmed again, so the 2 shown
  // later has come down from a saved 3.
  for (const auto& [button, times] : {std::pair("Plus", 3), std::pair("Minus", 1)}) {
    Tap(journey, EDIT_TRUST);
    Tap(journey, std::string("EditTrustDialog/Window/Trust/") + button, times);
    Command(journey, "EditTrustDialog/Window/OKButton");
  }
  Tap(journey, EDIT_PANEL);
  Tap(journey, std::string(ROAD) + "Node3/TopPanel");
  Tap(journey, std::string(ROAD) + "Node2/MiddlePanel");
  Command(journey, "EditPanelDialog/Window/OKButton");
  Tap(journey, EDIT_BLOOM);
  Tap(journey, "EditBloomDialog/Window/Stars/Minus", 4);
  Command(journey, "EditBloomDialog/Window/OKButton");
  Tap(journey, EDIT_LEVEL);
  // Lowering the blooms has already pulled the level down. The steps are therefore counted from
  // what the server holds now, to end at 37 whatever that was.
  StepPicker(journey, m_Canvas + "EditLevelDialog/Window/Level/Frame", 37 - OnServer(53000).level);
  Command(journey, "EditLevelDialog/Window/OKButton");
  EXPECT_EQ(Status(), "3凸   -   レベル：37 / 77 | パネル：3 / 24   -   親密度：2 / 10");
  Close(journey);
  LeaveMenu(journey);

  Hub::Tap(journey, "BottomMiddle/CardButton", 3);
  Hub::Tap(journey, "ButtonObj/CenterRight/Button1", 2.5);  // to the skill road
  journey.Shot("list");
  EXPECT_EQ(Hub::TextOf("CardList1/Safe/window_011/txt_Num"), std::to_string(owned + 1));
  // Holding a cell opens the card's details, while the plain tap further down goes to its skill
  // road.
  journey.Hold(Hub::CellOf(53000), 1.2);
  journey.Wait(1.5);
  journey.Shot("detail");
  const std::string detail = "CardDetail/UICanvas/Window/";
  EXPECT_EQ(Hub::TextOf(detail + "Title/Lv/Text"), R"(37/<size="18">77</size>)");
  EXPECT_EQ(Hub::TextOf(detail + "Title/Trust/Text"), R"(2/<size="18">10</size>)");
  // Picture 0 is the lit star, so counting these gives the number of blooms, 3 here.
  const auto isLit = [](const Ref<Node>& star) { return star->Get<ImageControl>()->m_Index == 0; };
  EXPECT_EQ(std::ranges::count_if(scenes::FindAnywhere(detail + "Card/Mask/Limitover")->Children(), isLit),
            3);
  Hub::Tap(journey, detail + "Btn_OK");

  journey.Tap(Hub::CellOf(53000));
  AgreeUntil(journey, "Group1/TopPanel/GetIcon");
  journey.Shot("road");
  for (const auto& [panel, isOpen] : {std::pair("Group1/MiddlePanel", true),
                                      {"Group2/TopPanel", true},
                                      {"Group2/MiddlePanel", false},
                                      {"Group3/TopPanel", false}}) {
    EXPECT_EQ(IsShown(std::string(panel) + "/GetIcon"), isOpen) << panel;
  }
}

TEST_F(CardToolsVisit, ACardStaysWhileThereIsAReason) {
  pilot::Journey journey("debug-card-kept", StartAsTester("done"));
  GoToMenu(journey);
  OpenEditor(journey);
  StepTo(journey, 53000);
  Command(journey, "UI/GetCardButton");
  UserData& user = *UserData::Get();
  const auto card = user.GetHaveCardId(53000);
  // Leaves the client with this one card, so that the rule about a minimum number of cards
  // applies. The server still has the others.
  user.haveCard.Clear();
  user.haveCard.Set(card->slot_, card);
  const FreePracticeData::Deck deck{MasterData::GetAvataID(53000), 0, 0, 0, 0};
  for (int index = 0; index < FreePracticeData::DeckCount; ++index) {
    // Puts the card's character into the second practice deck alone and empties the rest. The
    // message must therefore name deck 2, as it counts from 1 while the index counts from 0.
    const auto held = index == 1 ? deck : FreePracticeData::Deck(deck.size());
    FreePracticeData::Get()->SetDeckByIndex(index, held, held);
  }
  // One step short of the end, to check below that a refused drop does not touch the tutorial's
  // progress.
  user.m_TutorialStep = Tutorial::Step::END - 1;
  EXPECT_EQ(Command(journey, "UI/DropCardButton"),
            "自主練デッキ2に同キャラを設定中\n2枚以下にはできません\nなので未所持にできません");
  EXPECT_EQ(user.m_TutorialStep, Tutorial::Step::END - 1);
  EXPECT_EQ(OnServer(53000).id, 53000);
}

TEST_F(CardToolsVisit, TheEditorGivesUpOnWhatCannotBeReached) {
  pilot::Journey journey("debug-card-limits", StartAsTester("done"));
  GoToMenu(journey);
  OpenEditor(journey);
  EXPECT_THAT(Command(journey, "UI/DropCardButton"), testing::EndsWith("中\nなので未所持にできません"));

  // The trust table goes up to 10, the road of this card to 6.
  Tap(journey, "UI/GrowEditButton");
  Tap(journey, EDIT_TRUST);
  // Held down, the button repeats, which takes the dialog beyond the 6 that this card can reach.
  // The editor must then say that it could not do it.
  journey.Hold(m_Canvas + "EditTrustDialog/Window/Trust/Plus", 2.5);
  EXPECT_THAT(Command(journey, "EditTrustDialog/Window/OKButton"), HasSubstr("できませんでした"));
  EXPECT_THAT(Status(), testing::EndsWith(" / 6"));

  StepTo(journey, 82000);  // a legend never blooms
  Command(journey, "UI/GetCardButton");
  Tap(journey, EDIT_LEVEL);
  // Asks for far more than the card can have. The command reports failure, yet the card has gone
  // up to its cap of 50.
  StepPicker(journey, m_Canvas + "EditLevelDialog/Window/Level/Frame", 100);
  EXPECT_THAT(Command(journey, "EditLevelDialog/Window/OKButton"), HasSubstr("できませんでした"));
  EXPECT_EQ(OnServer(82000).level, 50);
}

TEST_F(CardToolsVisit, ThePickerFindsACardAndItsShowsEnd) {
  pilot::Journey journey("debug-card-picker", StartAsTester("done"));
  GoToMenu(journey);
  OpenEditor(journey);
  const std::string picker = "UI/CharaScrollWindow/", rows = picker + "ListScroll/Viewport/Content/";
  Tap(journey, "UI/CharaChoiceButton");
  journey.Wait(0.5);
  journey.Shot("characters");
  const Ref<ScrollArea> list = scenes::FindAnywhere(m_Canvas + picker + "ListScroll")->Get<ScrollArea>();
  // 0 is the bottom of the list and 1 the top. Row 999 is tapped at the bottom and the card list
  // left again, to see that the position is kept; row 3 needs the top.
  list->SetVerticalPosition(0);
  Tap(journey, rows + "999");
  Tap(journey, picker + "SearchBackButton");
  EXPECT_NEAR(list->VerticalPosition(), 0, 0.01) << "the list opens where it was left";
  list->SetVerticalPosition(1);
  Tap(journey, rows + "3");
  Tap(journey, picker + "RarityButtonContainer/RButton");
  // The R filter must take 31000 out of the list, while 33000 is still there to be tapped.
  EXPECT_FALSE(IsShown(m_Canvas + rows + "31000"));
  Tap(journey, rows + "33000");
  journey.Wait(0.5);
  journey.Shot("cards");
  Tap(journey, "UI/CharaChoiceButton");
  EXPECT_THAT(Text("UI/CharaChoiceButton/Text"), testing::EndsWith("卡片一覽"));
  const std::string place = Text("UI/Number/Text");
  // Another sort order changes the card's place in the list, but the tool must stay on the same
  // card.
  Tap(journey, "UI/Sort/Minus");
  EXPECT_NE(Text("UI/Number/Text"), place);
  EXPECT_THAT(Text("UI/Number/Text"), HasSubstr(") 330000 : 採一首春天 @ "));
  for (const char* show : {"UI/BusEffectButton", "UI/GetEffectButton", "UI/FirstGetEffectButton"})
    WatchShow(journey, show);
  Tap(journey, "UI/HideUIButton");
  journey.Shot("alone");
  // This lies on the canvas outside UI, which is hidden at that moment, and brings the controls
  // back for the next command.
  Tap(journey, "Back");
  EXPECT_THAT(Command(journey, "UI/GetCardAsGiftButton"), HasSubstr("をギフトに贈りました"));
  WithPlayer([](sample::Player& me) { EXPECT_EQ(me.presents[me.last_present].thing, 33000); });
}

TEST_F(CardToolsVisit, TheOlderToolsStillWork) {
  pilot::Journey journey("debug-card-older", StartAsTester("done"));
  GoToMenu(journey);

  OpenTool(journey, "DebugCard");
  StepTo(journey, 82000);
  Tap(journey, "UI/AutoLoadButton");
  EXPECT_EQ(Command(journey, "UI/GetButton"), "獲得末班車協奏\n。");
  journey.Shot("get");
  // The server has given the card, but the client's own list gets it when the tool closes, as the
  // check after Close shows.
  EXPECT_FALSE(UserData::Get()->GetHaveCardId(82000));
  Close(journey);
  EXPECT_TRUE(UserData::Get()->GetHaveCardId(82000));

  // A level that only a panel's higher cap allows is made up by a lesson.
  MasterData::Get()->mSkillRoad->Get(82000)->Get(21)->level = 52;
  OpenTool(journey, "DebugCardStatus");
  EXPECT_EQ(Text("UI/Sort/Text"), "排序：卡片編號");
  StepTo(journey, 82000);
  Tap(journey, "UI/LoadImageButton");
  Tap(journey, "UI/EditPanelButton");
  Tap(journey, std::string(ROAD) + "Node1/MiddlePanel");
  Tap(journey, std::string(ROAD) + "Node2/TopPanel");
  EXPECT_THAT(Command(journey, "EditPanelDialog/Window/OKButton"), HasSubstr("的天賦解放狀態已變更"));
  // Two taps open three panels, since the first panel of the road comes along with them. Level 52
  // lies above the 50 that this card reached as its cap in the limits test.
  EXPECT_THAT(Text("UI/Implementation/Text"), testing::ContainsRegex("0凸 天賦3/.* Lv.52"));
  journey.Shot("status");
  Close(journey);

  OpenTool(journey, "DebugCardTraining");
  EXPECT_EQ(Command(journey, "UI/AllMaxButton"), "全部已解放。");  // it ends below level 100
  EXPECT_EQ(std::pair(OnServer(10000).level, OnServer(10000).panels.size()), std::pair(67, std::size_t{8}));
  EXPECT_EQ(Command(journey, "UI/LevelMaxButton"), "已經為等級MAX。");
  StepTo(journey, 53000);
  Tap(journey, "UI/LoadButton");
  EXPECT_EQ(Command(journey, "UI/OpenPanellButton"), "尚未持有卡片。");
  // The card is not owned yet, as the answer before has just said, so this command also has to
  // obtain it before raising it.
  Command(journey, "UI/AllMaxButton");
  EXPECT_GE(OnServer(53000).level, 100);
  journey.Shot("training");
  StepTo(journey, 63000);  // not yet released
  EXPECT_EQ(Command(journey, "UI/GetButton"), "獲得滿潮\n。");
  m_World.WithWorld([](sample::World& world) { world.switches.testers = false; });
  EXPECT_EQ(Command(journey, "UI/GetButton"), "錯誤");
  Tap(journey, "UI/Sort/Plus");
  EXPECT_THAT(Text("UI/Number/Text"), testing::StartsWith("(1/"));
  // The text begins with "(1/", so the number of cards starts at the fourth character, and stoi
  // stops at the bracket after it.
  const int cards = std::stoi(Text("UI/Number/Text").substr(3));
  Tap(journey, "UI/Number/Minus50");  // round the list, perhaps more than once
  // Fifty back from the first place, wrapped. Adding cards * 50 keeps the dividend from going
  // negative: with 30 cards, (1500 - 50) % 30 + 1 = 11.
  EXPECT_THAT(Text("UI/Number/Text"), testing::StartsWith(Format("({0}/", (cards * 50 - 50) % cards + 1)));
  Close(journey);
}

// Assist cards are sealed: the game loads none of their tables, and forgets the player's at every reading.
TEST_F(CardToolsVisit, TheAssistCardEditorSendsWhatItIsAsked) {
  pilot::Journey journey("debug-card-assist", StartAsTester("done"));
  GoToMenu(journey);
  OpenTool(journey, "DebugAssistCard");
  // There is no assist card to show yet, so these presses check that the tool copes with an empty
  // list and can still be closed.
  for (const char* button : {"UI/Number/Plus", "UI/Sort/Plus", "UI/GetCardButton"}) Tap(journey, button);
  Close(journey);

  m_World.WithWorld([](sample::World& world) {
    sample::FillAssistTables(world.AllTables());
    // The client gets a copy of its own, made inside the callback where the world's tables are at
    // hand.
    MasterData::Get()->mAssistCard = std::make_shared<MAssistCard>(*world.AllTables().assist_cards);
  });
  OpenTool(journey, "DebugAssistCard");
  Tap(journey, "UI/AutoLoadButton");
  Tap(journey, "UI/Sort/Plus");
  EXPECT_EQ(Text("UI/Number/Text"), "(2/2) 1 : 夜裡的海螺");
  EXPECT_EQ(Command(journey, "UI/EditBloomButton"), "未持有");
  EXPECT_EQ(Command(journey, "UI/GetCardButton"), "已獲得卡片「夜裡的海螺」\n");
  journey.Shot("assist");

  WithPlayer([](sample::Player& me) { me.assist_cards[1].blooms = 3; });
  // Set by hand on the client to match the 3 blooms just given on the server. Without an owned
  // card here the editor would answer as it did above and not open its dialog.
  UserData::Get()->haveAssistCard.Set(1, std::make_shared<HaveAssistCard>(1, 1, 1, 3));
  Tap(journey, "UI/EditBloomButton");
  Tap(journey, "EditBloomDialog/Window/Stars/Minus");
  EXPECT_EQ(Command(journey, "EditBloomDialog/Window/OKButton"), "未實裝功能。");
  // The message speaks of a missing feature, so the request's effect is checked on the server: one
  // star less than 3 is 2.
  WithPlayer([](sample::Player& me) { EXPECT_EQ(me.assist_cards[1].blooms, 2); });
}

}  // namespace
}  // namespace game
