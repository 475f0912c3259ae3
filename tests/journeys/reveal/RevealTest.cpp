/*
 * Drives what is shown after a draw: the bus ride, the cards one by one, their films, the page of
 * results and the list of bloomed presents. The dialogs get hand-made lists in place of a real
 * draw, so each test picks just the cards whose handling it checks. Taps and drags then move the
 * show along, while waits with short limits check its pace and m_HasEnded tells whether it is
 * over. Faults, sounds and temporary files outlast a single dialog, so tests that touch them also
 * check or undo them afterwards.
 */
#include <gmock/gmock.h>

#include "engine/net/Http.h"
#include "game/assets/Sound.h"
#include "game/assets/data/Address.h"
#include "game/gacha/effect/BloomingDialog.h"
#include "game/gacha/effect/GachaMovie.h"
#include "game/gacha/effect/GachaResultDialog.h"
#include "game/master/MUtility.h"
#include "game/player/Tutorial.h"
#include "game/util/GameFiles.h"
#include "tests/journeys/WideScreen.h"
#include "tests/journeys/reveal/ShowVisit.h"

namespace game {
namespace {

using Mode = DrawGachaEffect::EBusMode;

class RevealTest : public ShowVisit {
 protected:
  // With no name given, any card name on screen will do. With one, the wait goes on past the names
  // of other cards until this one is shown.
  static void WaitForName(pilot::Journey& journey, const std::string& name = "") {
    journey.WaitFor("the name " + name,
                    [&] { return IsShown(CARD_NAME) && (name.empty() || Words(CARD_NAME) == name); });
  }
  // Two of the cards differ from the rest: index 2 has a blooming of 3, against a start of 1 set
  // for SR_CARD, and index 3 has the full 100. The cells on screen count from 1, so these are
  // cells 3 and 4.
  Ref<GachaResultDialog> ShowResults(int count) {
    return Open<GachaResultDialog>([count](GachaResultDialog& dialog) {
      dialog.start_blooming.Set(SR_CARD, 1);
      dialog.InitResult(count, true);
      const std::vector<int> cards = Crowd(count);
      for (int i = 0; i < count; ++i) {
        const int blooming = i == 2 ? 3 : i == 3 ? 100 : 0;
        dialog.SetThumbnailInfo(i, 1, false, i < 2, cards[i], false, 0, 0, LoadTexture("art/draw/coat-2"), 0,
                                blooming);
      }
    });
  }
};

TEST_F(RevealTest, CardsGoOnByThemselvesButTheBestWaitsForATap) {
  // Declared before the journey and so destroyed after it: the wide screen holds for the journey's
  // whole life.
  const WideScreen phone;
  pilot::Journey journey("reveal-cards", Start("rich"));
  GoHome(journey);
  // Stands for a film that belongs to another screen. The reveal plays films from temporary files
  // too and must leave this one alone, which the last line checks.
  Util::SaveTempFile("below.mp4", "the film of the screen below");
  Reveal({{R_CARD, false, true, 0, 0},
          {999, false, true, 0, 0},
          {SR_CARD, false, false, 2, 4},
          {R_CARD, false, false, 99, 100},
          {LEGEND, false, false, 99, 100},
          {LAYERED_CARD, true, true, 0, 0}});
  WaitForName(journey);
  journey.Wait(1);
  journey.Shot("new");

  journey.WaitForPart("kakuseiStar/star4");
  journey.Wait(0.7);
  EXPECT_TRUE(IsShown("kakuseiStar/star3"));
  // Going from 2 to 4 lights the stars gained, 3 and 4, and no others. Items are not due yet, as
  // this card is not full.
  EXPECT_FALSE(IsShown("kakuseiStar/star2") || IsShown("kakuseiStar/star5") || IsShown("isGetItem"));
  journey.Shot("copy");

  // This copy reaches 100, the full value, so items are given and their number is shown with a ×.
  journey.WaitForPart("isGetItem");
  journey.Wait(1);
  EXPECT_THAT(Words("GachaItem/txt_ItemNum"), testing::StartsWith("×"));
  journey.Shot("items");
  WaitForName(journey, "末班車協奏");
  journey.Wait(1);
  journey.Shot("legend");
  const auto stars = scenes::FindAnywhere("kakuseiStar/star1_off")->Get<SkeletonFigure>();
  EXPECT_EQ(stars->Current(0)->Motion(), "spi_loop") << "none is lit";

  journey.WaitForPart("CardBg/chara");
  journey.Wait(2.5);
  EXPECT_EQ(Words("CommentText"), "今晚指針停著，\n大家都不算遲到。");
  EXPECT_TRUE(Sound::Get()->IsPlayingVoice());
  journey.Shot("sentence");
  journey.WaitForPart("GachaSSRSpine");
  journey.Wait(0.85);
  journey.Shot("light");
  // Ten seconds is far longer than the earlier cards needed to go on by themselves; only the tap
  // below may end this one.
  journey.Wait(10);
  journey.Shot("best");
  EXPECT_FALSE(m_HasEnded);
  journey.Tap(REVEAL);
  Close(journey, 0.2);
  EXPECT_TRUE(Util::IsExistTempFile("below.mp4"));
}

TEST_F(RevealTest, ATapSkipsToTheBestCardAndHurriesThat) {
  pilot::Journey journey("reveal-skips", Start("rich"));
  GoHome(journey);
  Reveal({{R_CARD, false, true, 0, 0},
          {SR_CARD, false, true, 0, 0},
          {FLAT_CARD, true, true, 0, 0},
          {R_CARD, false, true, 0, 0}});
  journey.WaitForPart("GachaNSpine");
  journey.Tap(REVEAL);
  // The first tap passes over the second card and goes straight to the best one. The next tap
  // hurries the best card's own entrance, so its name has to show within 0.3 seconds.
  journey.WaitForPart("CardBg/bg", 1.5);
  journey.Tap(REVEAL);
  journey.WaitForPart(CARD_NAME, 0.3);
  EXPECT_TRUE(IsShown("GachaOneSSRSpine") && IsShown("GachaRareSpine"));
  journey.Wait(1);
  journey.Shot("one-layer");
  constexpr int ROW = 250, LEFT = 300, RIGHT = 800;  // above the name
  const Pixels picture = journey.Picture();
  std::set<int> shades;
  // Reads the first byte of each four-byte pixel along one row, at 4 * (250 * width + x). An empty
  // frame would give only a few different values; a drawn card gives more than 40 among these 500
  // pixels.
  for (int x = LEFT; x < RIGHT; ++x) shades.insert(picture.bytes[4 * (ROW * picture.width + x)]);
  EXPECT_GT(shades.size(), 40u) << "the frame is empty";
  journey.Tap(REVEAL);
  Close(journey, 0.2);
}

TEST_F(RevealTest, TheFirstCardSpeaksAndCannotBeSkipped) {
  pilot::Journey journey("reveal-first", Start("rich"));
  GoHome(journey);
  // Silences what the home screen may be saying, so that a voice heard later must come from the
  // reveal.
  Sound::Get()->StopVoice();
  UserData::Get()->m_TutorialStep = Tutorial::Step::GET_CARD_2;
  // Opened directly, since isTutorial has to be set on the dialog along with its one card.
  Open<GachaEffect>([](GachaEffect& reveal) {
    reveal.isTutorial = true;
    reveal.gachaEffecLists.emplace_back(Tutorial::GACHA_1_CARD, false, true, -1, 0);
  });
  journey.WaitForPart("GachaNSpine");
  journey.Run();
  EXPECT_TRUE(Sound::Get()->IsPlayingVoice());
  journey.Tap(REVEAL);
  WaitForName(journey);
  journey.Wait(1);
  EXPECT_FALSE(m_HasEnded);
  Close(journey);
}

TEST_F(RevealTest, AFilmPlaysOnceAndOneThatCannotBeHadIsPassedOver) {
  // Film 902 is meant to be missing in the preview at the end, so its absence is allowed for here.
  MayLack({"sc_mov_902"});
  constexpr char LABEL[] = "card_33000_movie";
  const std::string file = Address::CardMovie(FILM_CARD) + ".mp4";
  pilot::Journey journey("reveal-film", Start("rich"));
  GoHome(journey);
  // The film is first refused, then never answered. The same card comes twice: the first may take
  // long to give up on its film, but the second has to follow within 8 seconds.
  for (const bool isSilent : {false, true}) {
    m_World.Fail(isSilent ? sample::Fault::HOLD : sample::Fault::ERROR, LABEL, 1000);
    if (isSilent) http::HoldBack(LABEL, 1000);  // or the pilot would wait for it
    Reveal({{FILM_CARD, true, true, 0, 0}, {FILM_CARD, true, true, 0, 0}});
    journey.Wait(10);
    journey.Shot(isSilent ? "silence" : "refused");
    journey.WaitForPart("GachaSSRSpine", 30);
    journey.Wait(3);
    journey.Tap(REVEAL);
    // Both cards use the same part, so it has to vanish first. Otherwise the next wait would be
    // met by the card already on screen.
    journey.WaitFor("the next card", [] { return !IsShown("GachaSSRSpine"); });
    journey.WaitForPart("GachaSSRSpine", 8);  // nobody waits as long for its film
    // The faults are set for 1000 calls and would otherwise spoil the next round, and the films
    // after it.
    http::StopHoldingBack();
    m_World.Mend();
    m_World.Release();
    journey.Wait(3);
    journey.Tap(REVEAL);
    Close(journey);
  }
  // The damaged file has to come first: the reveal deletes it, which lets the second round fetch
  // the film anew.
  for (const bool isDamaged : {true, false}) {
    if (isDamaged) Util::SaveTempFile(file, "no film");
    Reveal({{FILM_CARD, true, true, 0, 0}});
    if (!isDamaged) {
      journey.WaitForPart("CommentGlassObj");
      journey.Wait(3);
      journey.Shot("sentence");
      const Ref<VideoPlayer> film = scenes::FindAnywhere("GachaAnim/Movie")->Get<VideoPlayer>();
      // The film is held near its first frame while the sentence is read, and only then runs on.
      EXPECT_LT(film->FrameNumber(), 6);
      journey.WaitFor("the film", [&] { return film->FrameNumber() > 60; });
      journey.Shot("film");
    }
    journey.WaitForPart("GachaSSRSpine", 6);
    // A good film is still on disk while its card is shown and is gone once the reveal has closed;
    // a bad one is gone already.
    EXPECT_EQ(Util::IsExistTempFile(file), !isDamaged);
    journey.Wait(3);
    journey.Tap(REVEAL);
    Close(journey);
  }
  EXPECT_FALSE(Util::IsExistTempFile(file));

  // One preview film is damaged and the other missing. The preview has to close with no tap at
  // all.
  Util::SaveTempFile(Address::GachaLotMovie(901) + ".mp4", "no film");
  Open<GachaMovie>([](GachaMovie& preview) { preview.movie_ids = {901, 902}; });
  Close(journey);
}

TEST_F(RevealTest, TheBusHasToBePulledAllTheWay) {
  pilot::Journey journey("bus-drive", Start("rich"));
  GoHome(journey);
  // A pull of 340 falls short and one of 360 is enough, so the limit lies between them. After the
  // short pull the bus must return to Idle, or the second drag would not start afresh.
  const Ref<DrawGachaEffect> bus = CallBus(journey, Crowd(10));
  const auto waitFor = [&](Mode mode, double later, const char* picture) {
    journey.WaitFor(picture, [&] { return bus->Mode() == mode; });
    journey.Wait(later);
    journey.Shot(picture);
  };
  journey.Shot("waiting");
  journey.Drag(BUS, {340, 0});
  EXPECT_EQ(Words("ExplanationBoard/PartsText"), MasterData::Texts().bus_pull_further());
  journey.Shot("too-short");
  journey.Wait(0.5);
  EXPECT_EQ(bus->Mode(), Mode::Idle);
  EXPECT_FALSE(IsShown("ChargeEffect"));
  journey.Drag(BUS, {360, 0});
  journey.Wait(0.9);
  EXPECT_THAT(Sound::Get()->PlayingSoundList(), testing::HasSubstr(Sound::Se::BUS_START));
  waitFor(Mode::Start, 0.8, "towns");
  waitFor(Mode::Stop, 0.9, "stop");
  // At the stop a tap changes nothing; the door opens in its own time.
  journey.Tap(BUS);
  EXPECT_EQ(bus->Mode(), Mode::Stop);
  waitFor(Mode::Open, 0.3, "door");
  waitFor(Mode::GetOff, 1.4, "passengers");
  const Ref<Node> ticket = journey.WaitForPart("WipeCanvas/Wipe/WipeSpine");
  EXPECT_EQ(ticket->Layer(), ticket->Parent()->Layer()) << "its camera shows no other";
  journey.Wait(0.35);
  journey.Shot("wipe");
  Close(journey);
  // Leaves time for the last sounds to fade. One that still plays after this was never stopped.
  journey.Wait(4);
  EXPECT_FALSE(Sound::Get()->IsPlayingSe());
}

TEST_F(RevealTest, ATapOnTheWayOpensTheDoor) {
  pilot::Journey journey("bus-skip", Start("rich"));
  GoHome(journey);
  for (const int passengers : {1, 30}) {
    const Ref<DrawGachaEffect> bus = CallBus(journey, Crowd(passengers));
    if (passengers == 1) {
      journey.Drag(BUS, {400, 0});
    } else {  // a late frame brings the press and the way at once
      // Press, move and release are all fed before a frame runs. The 400 to the right is more than
      // the 360 that is known to be enough.
      const Vec2 place = screen::Size() * 0.3f, end = place + Vec2(400, 0);
      pointer::FeedDown(0, place);
      pointer::FeedMove(0, end);
      pointer::FeedUp(0, end);
      journey.Run(2);
    }
    journey.Wait(passengers == 1 ? 0.1 : 1);
    journey.Tap(BUS);
    journey.WaitFor("the door", [&] { return bus->Mode() == Mode::GetOff; }, 1.2);
    // Thirty passengers need longer to get off than one. The highest number must then be there and
    // the next one not: MiniChara_30 but no MiniChara_31.
    journey.Wait(passengers == 1 ? 1 : 2.1);
    journey.Shot("passengers");
    EXPECT_TRUE(IsShown(Format("MiniChara_{0}", passengers)));
    EXPECT_FALSE(IsShown(Format("MiniChara_{0}", passengers + 1)));
    Close(journey);
  }
  journey.Wait(4);
  EXPECT_FALSE(Sound::Get()->IsPlayingSe());
}

TEST_F(RevealTest, ResultsComeAloneInTensAndInPages) {
  using Result = GachaResultDialog::Result;
  pilot::Journey journey("draw-results", Start("rich"));
  GoHome(journey);
  Ref<GachaResultDialog> dialog = ShowResults(10);
  journey.WaitForPart("GachaResult/window_011/Btn_Again/button_037_normal");
  journey.Shot("ten");
  const std::string cell =
      "GachaResult/window_011/GachaRsultIList/GachaResultIcon_{0}/Card/icon_002_charathum/{1}";
  // Cell 3 went from 1 to 3 and shows the gain, ＋2. Cell 4 is full, so it has no star but a number
  // of items.
  EXPECT_EQ(Words(Format(cell, 3, "StarNum/txt_ItemNum_5")), "＋2");
  EXPECT_FALSE(IsShown(Format(cell, 4, "AwakeningStar")));
  EXPECT_NE(Words(Format(cell, 4, "icon_004_Blooming/ItemNum/txt_ItemNum_5")), "");
  journey.Tap(Format(cell, 2, "IconButton"));
  journey.WaitForPart("CardDetail");
  journey.Wait(1);
  journey.Back();
  journey.Wait(1);
  journey.Tap("GachaResult/window_011/Btn_Again/button_037_normal");
  journey.Wait(0.5);
  EXPECT_EQ(dialog->result, Result::OK);
  Close(journey);

  // A page holds ten cards, so the eleventh needs a second one.
  dialog = ShowResults(11);
  journey.Tap("FullScreenButton2", {0.02f, 0.5f});
  journey.WaitForPart("Btn_Next_1/button_036_normal", 0.5);
  journey.Tap("Btn_Next_1/button_036_normal");
  EXPECT_EQ(Words("label/txt_Count"), "2／2");
  journey.Shot("last-page");
  journey.Tap("GachaResult_Count/window_011/Btn_OK/button_036_normal");
  Close(journey);

  dialog = ShowResults(1);
  journey.Wait(1);
  journey.Shot("one");
  journey.Back();
  journey.Wait(0.5);
  // Leaving with Back gives NONE where a button gave OK, so the caller can tell the two apart.
  EXPECT_EQ(dialog->result, Result::NONE);
  Close(journey);
}

TEST_F(RevealTest, PresentsThatBloomedAreListed) {
  pilot::Journey journey("bloomed-presents", Start("rich"));
  GoHome(journey);
  DialogDrawList list;
  // A full card with items only, so the first round expects the text about the limit. SR_CARD,
  // added at the end of that round with a rise from 2 to 5, brings the other text in the second.
  DialogDrawList::DrawOne full{.card_id = R_CARD, .num = 1};
  full.itemNum.Set(9000, 3);
  list.drawOnes.Set(R_CARD, full);
  for (const char* text : {"ResultText/txt_Infolimit", "ResultText/Text"}) {
    Open<BloomingDialog>([&](BloomingDialog& dialog) { dialog.SetBloomingList(list); });
    journey.Wait(1);
    EXPECT_TRUE(IsShown(text));
    EXPECT_EQ(Words("bloomingitem/itemNum"), "×3");
    journey.Shot("list");
    // The drag begins on a card's icon. It must count as scrolling and not as a tap, which would
    // open the card's details.
    journey.Drag("BloomingRow/base/GachaResultIcon", {0, 30});
    journey.Wait(0.5);
    EXPECT_FALSE(scenes::FindAnywhere("CardDetail")) << "the list was only moved";
    journey.Tap("win_var9_004/Btn_OK/button_036_normal");
    Close(journey);
    list.drawOnes.Set(SR_CARD, {.card_id = SR_CARD, .before_blooming_val = 2, .blooming_val = 5});
  }
}

}  // namespace
}  // namespace game
