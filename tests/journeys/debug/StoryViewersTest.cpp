/*
 * Drives the testers' story tools through their own buttons and lists: the player of stories, the
 * stage on which figures are placed by hand, and the viewer of small faces. Each test enters from
 * the debug menu and ends with WaitForMenu, so a tool that does not close properly fails its test.
 * The fixture's helpers turn a list and a row into a tap, by the row's text or by its number. What
 * a tool did is then read from labels, scene nodes, the user's data and the sample server's record
 * of requests.
 */
#include "engine/ui/Image.h"
#include "game/debug/kit/EditList.h"
#include "game/master/MasterData.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Kinds.h"
#include "tests/journeys/debug/TesterVisit.h"

namespace game {
namespace {

class StoryViewers : public TesterVisit {
 protected:
  // Counts the rows the list holds, not the nodes on the screen, which TapItem treats as fewer and
  // shared.
  static int CountOf(const std::string& list) { return scenes::FindAnywhere(list)->Get<EditList>()->Count(); }

  static void Choose(pilot::Journey& journey, const std::string& list, const std::string& text) {
    journey.Tap(ScrollToRow(journey, list, text));
    journey.Wait(0.5);
  }
  static void TapItem(pilot::Journey& journey, const std::string& list, int item) {
    const Ref<EditList> rows = journey.WaitForPart(list)->Get<EditList>();
    rows->ScrollTo(item);
    journey.Run(2);
    // The list reuses a ring of row nodes, so a row's node is its number modulo the count of
    // nodes: with 12 nodes, row 14 is shown by node 2. The list has to be scrolled there first, or
    // that node would still show another row.
    const std::vector<Ref<Node>> nodes = rows->Need("Scroll/Content")->Children();
    journey.Tap(list + "/Scroll/Content/" + nodes[item % nodes.size()]->Name());
    journey.Wait(0.4);  // or the next row, in the same place, would get half a double click
  }
};

TEST_F(StoryViewers, EveryStoryIsListedAndOnePlaysWithoutTheServer) {
  pilot::Journey journey("debug-story-play", StartAsTester("done"));
  GoToMenu(journey);
  OpenCommand(journey, "ストーリー再生");
  const std::string kinds = "DebugStoryPlay/UICanvas/CategoryLayer/",
                    list = "DebugStoryPlay/UICanvas/ScrollLayer",
                    close = "DebugStoryPlay/UICanvas/UI/CloseButton";
  journey.Tap(kinds + "ExtraStoryButton");
  for (const auto& [button, kind] :
       {std::pair("MainStoryButton", StoryType::MAIN), std::pair("CharaStoryButton", StoryType::CHARA),
        std::pair("CardStoryButton", StoryType::CARD), std::pair("EventStoryButton", StoryType::EVENT),
        std::pair("OtherCategoryLayer/CampaignButton", StoryType::CANPAIGN),
        std::pair("OtherCategoryLayer/WALKDateButton", StoryType::WALK)}) {
    journey.Tap(kinds + button);
    journey.Wait(0.5);
    journey.Shot("shelves");
    int listed = 0;
    // The number of shelves is read once, before the loop. Opening a shelf fills the same list
    // with its stories, and CountOf then gives the stories instead.
    for (int shelf = 0, shelves = CountOf(list); shelf < shelves; ++shelf) {
      TapItem(journey, list, shelf);
      listed += CountOf(list);
      if (shelf == 0) journey.Shot("stories");
      journey.Tap(close);
    }
    journey.Tap(close);
    // The table sets only the lower bound, so the tool may list more. Walk stories without a
    // character are left out of the count.
    EXPECT_GE(listed, std::ranges::count_if(MasterData::Get()->mStorySubEventData->GetAll(),
                                            [&](const auto& one) {
                                              return one.second->subEventType_ == kind &&
                                                     (kind != StoryType::WALK || one.second->charaID_ > 0);
                                            }))
        << button;
  }

  // The server's last answered request is noted before the story and compared after it. If it is
  // still the same, playing has sent nothing new.
  std::string lastCall;
  WithPlayer([&](sample::Player& me) { lastCall = me.answered.request; });
  journey.Tap(kinds + "CharaStoryButton");
  Choose(journey, list, "雷晴");
  const int stories = CountOf(list);
  Choose(journey, list, "20-9001");
  journey.WaitForPart("SubEvent/Camera/BaseCamera", 60);
  journey.Wait(3);
  journey.Shot("playing");
  // Agree deals with whatever the story asks, once a round, until its scene is gone; after 60
  // rounds the checks below run anyway.
  for (int tries = 0; tries < 60 && IsShown("StorySubEvent"); ++tries) {
    Agree(journey);
    journey.Wait(1);
  }
  journey.Wait(1);
  journey.Shot("played");
  EXPECT_EQ(CountOf(list), stories);
  // Played from the tool, the story must not count as read by the player.
  EXPECT_FALSE(UserData::Get()->IsReadStory(StoryType::CHARA, 9001));
  WithPlayer([&](sample::Player& me) { EXPECT_EQ(me.answered.request, lastCall); });
  for (int level = 0; level < 4; ++level) journey.Tap(close);
  WaitForMenu(journey);
}

TEST_F(StoryViewers, AStageIsSetByHand) {
  MayLack({"wu_000102011"});
  pilot::Journey journey("debug-story-stage", StartAsTester("done"));
  GoToMenu(journey);
  OpenCommand(journey, "故事角色測試");
  const std::string ui = "DebugStoryChara/UICanvas/RectMask/";
  int refused = 0;
  // Taps every row of a list and dismisses each refusal before the next tap, since an open dialog
  // would be in the way. The refusals add up over all the lists paged through.
  const auto pageThrough = [&](const std::string& list) {
    for (int item = 0; item < CountOf(ui + list); ++item) {
      TapItem(journey, ui + list, item);
      // RowWith answers with this very text when it finds nothing, so equality means that no row
      // is labelled as unknown.
      EXPECT_EQ(RowWith(ui + list + "/Scroll/Content", "不明"), "no row 不明") << "a place without a word";
      if (!IsShown(DIALOG)) continue;
      ++refused;
      journey.Wait(0.6);
      journey.Tap(DIALOG_OK);
      journey.Wait(0.6);
    }
  };
  journey.Tap(ui + "Default/BgButton");
  pageThrough("Bg/BgListScroll");
  Choose(journey, ui + "Bg/BgListScroll", "雲梯村夜晚");
  journey.Shot("place");

  journey.Tap(ui + "Default/MCButton");
  EXPECT_FALSE(IsShown(ui + "Bg"));
  // The same figure is chosen twice and must still stand there only once.
  for (const int id : {3, 3}) TapItem(journey, ui + "MC/MCListScroll", id);
  const Ref<Node> figures = scenes::FindAnywhere("MiniCharaCanvas/RectMask/MC");
  ASSERT_EQ(figures->ChildCount(), 1);
  const std::string ground = "DebugStoryChara/BgCanvas/RectMask/Bg/BgImage";
  journey.Drag(ground, {260, -100});
  EXPECT_NEAR(figures->Child(0)->LocalPosition().x, 260, 5);
  // The figure began in the middle, at (667, 375), so after the drag it is touched at (927, 275).
  // The touch has to bring up its emotion mark.
  journey.TapAt({667 + 260, 375 - 100});
  journey.Wait(0.6);
  EXPECT_TRUE(IsShown("StoryMiniChara_3/CharaBase/CharaEmocon/ef_mc_mark01_1"));
  journey.Shot("figure");

  // Who stands behind a list is left alone while it is scrolled.
  TapItem(journey, ui + "MC/MCListScroll", 4);
  journey.Drag(ground, {-495, 0});
  const Vec3 place = figures->Child(1)->LocalPosition();
  // An assertion, because the drag over the list proves nothing unless the figure really stands
  // behind it.
  ASSERT_NEAR(place.x, -495, 5);
  journey.Drag(ui + "MC/MCListScroll", {0, 60});
  EXPECT_EQ(figures->Child(1)->LocalPosition(), place);

  journey.Tap(ui + "Default/WUButton");
  pageThrough("WU/WUListScroll");
  EXPECT_EQ(refused, 5);  // the small faces
  Choose(journey, ui + "WU/WUListScroll", "丁亮・微笑");
  for (const char* button : {"Eye/OnOffBtn", "Eye/OnOffBtn", "Acce3/OnOffBtn", "Alpha/MinusButton1",
                             "Alpha/PlusButton10", "Alpha/MinusButton10", "Costume/NumTxt_1/PlusBtn"})
    journey.Tap(ui + "WU/" + button);
  // Shows that the value stops at 100: from 100, minus 1 gives 99, plus 10 gives 100 and minus 10
  // gives 90. Without the stop it would be 99.
  EXPECT_EQ(TextOf(ui + "WU/Alpha/AlphaVal"), "90");
  journey.Shot("waist-up");
  TapItem(journey, ui + "WU/CosListScroll", 1);
  journey.Tap(ui + "WU/LoadBtn");
  journey.WaitForPart(DIALOG_OK);
  journey.Wait(0.6);
  journey.Shot("missing");
  journey.Tap(DIALOG_OK);
  // A costume whose picture cannot be loaded leaves the name of the figure shown before.
  EXPECT_EQ(TextOf(ui + "WU/WUText"), "wu_000101011");
  Choose(journey, ui + "WU/WUListScroll", "柳金枝・平靜・第零套");
  EXPECT_EQ(TextOf(ui + "WU/WUText"), "wu_002001000");

  journey.Tap(ui + "Default/EffectButton");
  pageThrough("Effect/EffectListScroll");
  const Ref<Node> effects = scenes::FindAnywhere("EffectCanvas/RectMask/EffectParent");
  // Every row was tapped once, and each effect stays until the reset.
  EXPECT_EQ(effects->ChildCount(), CountOf(ui + "Effect/EffectListScroll"));
  journey.Shot("effects");
  journey.Tap(ui + "Effect/EffectResetButton");
  EXPECT_EQ(effects->ChildCount(), 0);
  journey.Tap(ui + "Default/HideButton");
  EXPECT_FALSE(IsShown(ui + "Default"));
  // A tap on the bare screen brings the hidden buttons back, without which BackButton could not be
  // reached.
  journey.TapAt({200, 600});
  journey.Tap(ui + "Default/BackButton");
  WaitForMenu(journey);
}

TEST_F(StoryViewers, TheSmallFacesGoRound) {
  pilot::Journey journey("debug-mini-faces", StartAsTester("done"));
  GoToMenu(journey);
  OpenCommand(journey, "ミニWU");
  const std::string ui = "DebugMiniWU/UICanvas/All/";
  const Ref<RawImage> picture = journey.WaitForPart("DebugMiniWU/UICanvas/MiniWUCanvas")->Get<RawImage>();
  std::set<TexturePtr> seen;
  // As many steps down as there are rows make a full round: with five, from 0 through 4, 3, 2 and
  // 1 back to 0. The set keeps each texture once, so five entries mean five different pictures.
  for (int step = 0; step < CountOf(ui + "WUListScroll"); ++step) {
    journey.Tap(ui + "Number/Minus");
    journey.Wait(0.3);
    seen.insert(picture->GetTexture());
  }
  EXPECT_EQ(seen.size(), 5u);
  EXPECT_EQ(TextOf(ui + "Number/Text"), "(0/4) 900001001");
  journey.Shot("black");
  Choose(journey, ui + "WUListScroll", "小路・驚訝・小窗");
  // Ten steps are two full rounds of five, so the name must still be that of the chosen face.
  journey.Tap(ui + "Number/Minus10");
  journey.Tap(ui + "BgColorButton");
  journey.Wait(0.3);
  EXPECT_EQ(TextOf(ui + "Number/Text_Name"), "小路・驚訝・小窗");
  journey.Shot("white");
  journey.Tap(ui + "HideButton");
  journey.TapAt({900, 500});
  journey.Tap(ui + "BackButton");
  WaitForMenu(journey);
}

}  // namespace
}  // namespace game
