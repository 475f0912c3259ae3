// The gallery's four tabs, with what is open and what is locked.
#include <filesystem>
#include <fstream>

#include "engine/device/Files.h"
#include "engine/net/Http.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollArea.h"
#include "engine/video/VideoPlayer.h"
#include "game/assets/Sound.h"
#include "game/frame/Root.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/menu/data/MGalleryMusic.h"
#include "game/player/HaveCard.h"
#include "game/player/LocalSave.h"
#include "game/ui/UIOCommonButton.h"
#include "tests/journeys/Controls.h"
#include "tests/journeys/GameVisit.h"

namespace game {
namespace {

using pilot::Journey;

// Walks through the cards, stills, music and films of the gallery and checks what each shows,
// plays, refuses and leaves behind. Each test begins at home, enters with Open and then works with
// paths: Cell and Piece turn a position or a title into a path, Part and Text read what lies
// there. Sound, user data and master data are reached through the game's own singletons, so a test
// can change them under the running game. The film tests also work on the temporary file and the
// download cache, where the order of leaving, damaging and coming back matters.
class GalleryTest : public GameVisit {
 protected:
  // Paths that end in a slash are prefixes to be continued; ZOOM and FILM name a node themselves,
  // so what follows them needs its own slash.
  static inline const std::string CARDS = "gallery_card/window_011/", MUSIC = "gallery_music/Window/",
                                  ZOOM = "MediaCanvas/Zoom", FILM = "MovieObj/Movie",
                                  LOCKED = "gallery_unrelease/window_029/",
                                  MISSING = "gallery_noget_card/window_029/";
  // The temporary file behind the film in cell 1. Cell 0 is the opening film, which plays in
  // MoviePlay instead.
  static constexpr char FIRST_FILM[] = "mv_ev_0100000000.mp4";

  static void Tap(Journey& journey, const std::string& path) {
    journey.Tap(path);
    journey.Wait(0.8);
  }
  static void Back(Journey& journey) {
    journey.Back();
    journey.Wait(1);
  }
  // Must be called where the footer can be reached. Without a tab the gallery stays on the one it
  // opens with, which the tests take to be the cards.
  static void Open(Journey& journey, const std::string& tab = "") {
    Tap(journey, "BottomMiddle/MenuButton");
    journey.Wait(1);
    Tap(journey, "menutop/Btn_Gallery");
    journey.Wait(0.5);
    if (!tab.empty()) Tap(journey, "tab_window/Bar/" + tab);
  }
  template <class T>
  static Ref<T> Part(const std::string& path) {
    const Ref<Node> node = scenes::FindAnywhere(path);
    // An exception with the path in it ends the test with a readable reason, where a null node
    // would crash the whole run.
    if (!node) throw std::runtime_error("there is no " + path);
    return node->Get<T>();
  }
  static std::string Text(const std::string& path) { return Part<Label>(path)->Text(); }
  static std::string Content(const std::string& window) { return window + "ScrollV/ScrollV/Scroll/Content"; }

  // The path of a cell, counted from the top of a list through all its rows.
  static std::string Cell(const std::string& window, int index) {
    std::vector<Ref<Node>> rows = scenes::FindAnywhere(Content(window))->Children();
    // The order of the children need not be the order on the screen, so rows are sorted by height,
    // the highest first. Rows of equal height keep their order.
    std::ranges::stable_sort(rows, std::greater(), [](const Ref<Node>& row) { return row->Position().y; });
    for (const Ref<Node>& row : rows) {
      for (const Ref<Node>& cell : row->Children()) {
        // Only visible gallery cells count the index down, as the other conditions are asked
        // first. With index 2 the first two such cells are passed over and the third is taken,
        // even if it lies in the next row.
        if (!cell->Name().starts_with("Node_gallery") || !cell->ActiveInTree() || index-- > 0) continue;
        static int named = 0;
        // A fresh name makes the path fit this row alone. It also means that a path from an
        // earlier call no longer fits once its row is named again, so call Cell anew rather than
        // keep its result.
        row->SetName(Format("Row{0}", ++named));
        return row->Name() + "/" + cell->Name();
      }
    }
    // Handed on as a path, this makes Part throw with these words in its message.
    return "no such cell";
  }
  static std::string Still(int index) { return Cell("gallery_still/window_011/", index); }
  static std::string Film(int index) { return Cell("gallery_movie/window_011/", index); }
  // Pieces are found by the words in their row, so a filter that changes the list does not matter
  // as long as the piece is still in it.
  static std::string Piece(const std::string& title) { return RowWith(Content(MUSIC + "Right/"), title); }
  static void ChooseMusic(Journey& journey, const std::vector<std::string>& switches) {
    Tap(journey, MUSIC + "Right/Buttons/Btn_Filter");
    // Resetting first keeps the switches of an earlier call from adding to these.
    journey.Tap("GalleryMusicFilter/window_001/Btn_Reset_1");
    for (const std::string& path : switches) Tap(journey, path);
    journey.Shot("filter");
    Tap(journey, "GalleryMusicFilter/window_001/Btn_OK");
  }
  // Overwrites the downloaded films' tables of contents. Their sizes stay, so they still count as complete.
  static void DamageCachedFilms() {
    for (const auto& file : std::filesystem::recursive_directory_iterator(assets::CacheFolder())) {
      if (!file.is_regular_file()) continue;
      // A file that cannot be read counts as empty and is passed over by the next check.
      const std::string bytes = engine::files::Read(file.path().string()).value_or("");
      // These bytes open an MP4 file of the common isom brand, so pictures, sounds and tables stay
      // untouched.
      if (bytes.find("ftypisom") == std::string::npos) continue;
      // Both words have four letters, which keeps the size. The bytes were read in full before,
      // because opening the stream empties the file.
      std::ofstream(file.path(), std::ios::binary) << ReplaceAll(bytes, "moov", "xxxx");
    }
  }
  static void WaitForFilm(Journey& journey) {
    // More than 60 frames prove that the film really runs and is not just on the screen. Part is
    // asked only once the film is shown, since it would throw before.
    journey.WaitFor("the film", [] { return IsShown(FILM) && Part<VideoPlayer>(FILM)->FrameNumber() > 60; });
  }
};

TEST_F(GalleryTest, CardsAreShownOrSayWhereTheyAreFound) {
  Journey journey("gallery-cards", Start("done"));
  GoHome(journey);
  Open(journey);
  journey.Shot("list");
  // Kept for the end, where the same count shows that no filter has outlived the visit.
  const std::string all = Text(CARDS + "cardNum/txt_cardNum");

  // Looking at a card takes its mark away, also on the device.
  const std::string first = Cell(CARDS, 0);
  ASSERT_TRUE(IsShown(first + "/icon_new"));
  journey.Hold(first + "/icon_chara", 1.2);
  journey.Wait(1);
  journey.Shot("common");
  Tap(journey, ZOOM + "/Button");
  EXPECT_FALSE(IsShown(ZOOM));
  // The cell is looked up again, because the list may have been rebuilt and the row gets a new
  // name.
  EXPECT_FALSE(IsShown(Cell(CARDS, 0) + "/icon_new"));
  Tap(journey, "tab_window/Bar/Btn_Still");
  UserData& user = *UserData::Get();
  // Memory is emptied before loading, so the one slot found afterwards must come from the local
  // save. One card was looked at, hence one.
  user.galley_cardopen_info.Reset();
  LocalSave::LoadGalleryCardOpenInfo();
  EXPECT_EQ(user.galley_cardopen_info.openedCardSlots.size(), 1u);
  Tap(journey, "tab_window/Bar/Btn_Card");

  Tap(journey, CARDS + "Buttons/Btn_Filter");
  Tap(journey, "GetStatus_CheckBox/noGet");
  Tap(journey, "GalleryCardFilter/window_001/btn_OK");
  // Under this filter no card is owned, so the first number has to be zero whatever the second is.
  EXPECT_TRUE(Text(CARDS + "cardNum/txt_cardNum").starts_with("0/"));
  Tap(journey, CARDS + "Buttons/Btn_StoL");
  EXPECT_LT(Part<RawImage>(Cell(CARDS, 0) + "/icon_chara")->GetColor().r, 1) << "it lies in the dark";
  Tap(journey, Cell(CARDS, 0) + "/icon_chara");
  journey.Shot("missing");
  EXPECT_EQ(Text(MISSING + "Information/card_name/txt_card_name"), "雨傘下的鋼琴");
  EXPECT_NE(Text(MISSING + "Information/card_get_place/txt_card_get_place"), STR_TABLE::GALL_TXT_CAMPAIGN());
  Tap(journey, MISSING + "Btn_OK");

  // The footer leads out, and the next visit begins afresh.
  Tap(journey, "BottomMiddle/HomeButton");
  AgreeUntilHome(journey);
  Open(journey);
  EXPECT_EQ(Text(CARDS + "cardNum/txt_cardNum"), all);
}

TEST_F(GalleryTest, ACardsSecondPictureMayBeAFilm) {
  Journey journey("gallery-card-film", Start("rich"));
  GoHome(journey);
  // Changed on the device alone and before the gallery opens, which gives this card a second
  // picture to turn to.
  UserData::Get()->GetHaveCardId(13000)->imageCnt = 2;
  Open(journey);
  Tap(journey, CARDS + "Buttons/Btn_Filter");
  Tap(journey, "Rarity_CheckBox/SSR");
  Tap(journey, "GalleryCardFilter/window_001/btn_OK");
  journey.Shot("best");

  Tap(journey, Cell(CARDS, 0) + "/icon_chara");
  const TexturePtr before = Part<RawImage>(ZOOM + "/Card")->GetTexture();
  Tap(journey, ZOOM + "/Button");
  journey.Shot("second");
  // The first touch on the zoomed card turns to its other picture, and the next one closes the
  // view.
  EXPECT_NE(Part<RawImage>(ZOOM + "/Card")->GetTexture(), before);
  Tap(journey, ZOOM + "/Button");

  Tap(journey, Cell(CARDS, 2) + "/icon_chara");
  journey.Shot("layers");
  EXPECT_TRUE(Part<RawImage>(ZOOM + "/Effect")->GetTexture());
  Back(journey);

  Tap(journey, Cell(CARDS, 1) + "/icon_chara");
  journey.Tap(ZOOM + "/Button");
  WaitForFilm(journey);
  journey.Shot("film");
  // A card's film leaves the background music running, unlike the films of the movie tab.
  EXPECT_TRUE(Sound::Get()->IsPlayingBgm());
  journey.WaitFor("its end", [] { return !IsShown(ZOOM); });
  EXPECT_FALSE(IsShown(FILM));
}

TEST_F(GalleryTest, AStillGoesThroughItsVariants) {
  Journey journey("gallery-stills", Start("done"));
  GoHome(journey);
  Open(journey, "Btn_Still");
  journey.Shot("list");
  Tap(journey, Still(0));
  std::set<TexturePtr> pictures;
  // The limit of nine ends the loop should the zoom never close. A picture that comes twice fails
  // at the insertion, so the count below is one of different variants.
  while (IsShown(ZOOM) && pictures.size() < 9) {
    journey.Shot("still");
    ASSERT_TRUE(pictures.insert(Part<RawImage>("MediaBGCanvas/Zoom/Bg")->GetTexture()).second);
    Tap(journey, ZOOM + "/Button");
  }
  EXPECT_EQ(pictures.size(), 3u);
  Tap(journey, Still(0));
  Back(journey);
  EXPECT_FALSE(IsShown(ZOOM)) << "the back key skips the variants";

  // The last one is an event's, and names its story.
  const Ref<ScrollArea> list = Part<ScrollArea>("gallery_still/window_011/ScrollV/ScrollV/Scroll");
  // Position 0 is the bottom of the list and 1 its top. The check further down expects 1, as
  // coming back to the tab scrolls up again.
  list->SetVerticalPosition(0);
  journey.Wait(0.2);
  journey.Shot("end");
  // Renamed so that the path below can mean no other row.
  list->Need("Content")->Children().back()->SetName("Last");
  Tap(journey, "Last/Node_gallery_still_1");
  journey.Shot("locked");
  EXPECT_NE(Text(LOCKED + "txt_Info").find("誰請妳算的"), std::string::npos);
  Tap(journey, LOCKED + "Btn_OK");
  Tap(journey, "tab_window/Bar/Btn_Movie");
  Tap(journey, "tab_window/Bar/Btn_Still");
  EXPECT_NEAR(list->VerticalPosition(), 1, 0.001);

  // A tab and the back key in one frame.
  Part<UIOCommonButton>("tab_window/Bar/Btn_Music/tab_003_inactive")->OnClick();
  // The click above is made directly, because Tap would let time pass between the two.
  Back(journey);
  EXPECT_FALSE(IsShown("GalleryScene"));
}

TEST_F(GalleryTest, MusicIsPlayedAndFilteredAndEndsWithTheTab) {
  Journey journey("gallery-music", Start("done"));
  GoHome(journey);
  const std::string home = Sound::Get()->GetPlayBgm();
  Open(journey, "Btn_Music");
  const std::string menu = Sound::Get()->GetPlayBgm(), count = MUSIC + "Right/MusicNum/txt_MusicNum";
  journey.Shot("list");
  // The count reads heard/all. From "12/30" come heard "12" and all 30, which leaves 18 locked.
  const std::string heard = Text(count).substr(0, Text(count).find('/'));
  const int all = std::stoi(Text(count).substr(heard.size() + 1)), locked = all - std::stoi(heard);
  // Both kinds must exist, or the filters below would have nothing to tell apart.
  EXPECT_TRUE(0 < locked && locked < all) << Text(count);
  Tap(journey, Piece("末班車夜曲"));
  journey.Shot("playing");
  EXPECT_EQ(Sound::Get()->GetPlayBgm(), "HMS003");
  // A second touch on the playing piece stops it, brings the menu's music back and closes the
  // panel on the left.
  Tap(journey, Piece("末班車夜曲"));
  EXPECT_EQ(Sound::Get()->GetPlayBgm(), menu);
  EXPECT_FALSE(IsShown(MUSIC + "Left"));

  ChooseMusic(journey, {"GetStatus_CheckBox/noGet"});
  EXPECT_EQ(Text(count), Format("0/{0}", locked));
  journey.Shot("locked");
  // Locked pieces bear this text in place of a title, so the row found is one of them.
  Tap(journey, Piece(STR_TABLE::SYS_TXT_MIKAIHOU()));
  EXPECT_EQ(Text(LOCKED + "txt_Info"), MasterData::Texts().still_story());
  Back(journey);
  ChooseMusic(journey, {"btn_Composer", "GetStatus_CheckBox/Get", "StillMovie_CheckBox/Chara"});
  // The window tells that nothing is left, and the count then still shows the filter chosen
  // before.
  Tap(journey, DIALOG_OK);
  EXPECT_EQ(Text(count), Format("0/{0}", locked)) << "a choice that leaves nothing is taken back";

  ChooseMusic(journey, {"GetStatus_CheckBox/Get"});
  Part<ScrollArea>(MUSIC + "Right/ScrollV/ScrollV/Scroll")->SetVerticalPosition(0);
  journey.Wait(0.2);
  Tap(journey, Piece("晚安環線"));
  journey.Shot("song");
  EXPECT_TRUE(IsShown(MUSIC + "Left/ScrollV/ScrollV/Scroll/Content/Node_MusicyInfo/Lyricist"));
  Tap(journey, "tab_window/Bar/Btn_Card");
  EXPECT_EQ(Sound::Get()->GetPlayBgm(), menu);
  Tap(journey, "tab_window/Bar/Btn_Music");
  // The filter for heard pieces has survived the change of tab, so both numbers are the same.
  EXPECT_EQ(Text(count), heard + "/" + heard);
  Tap(journey, Piece("末班車夜曲"));
  Back(journey);
  EXPECT_EQ(Sound::Get()->GetPlayBgm(), menu);
  // The back key led to the menu, so the gallery is entered from there and not with Open, which
  // starts at the footer.
  Tap(journey, "menutop/Btn_Gallery");
  Tap(journey, "tab_window/Bar/Btn_Music");
  Tap(journey, Piece("末班車夜曲"));
  Tap(journey, "BottomMiddle/HomeButton");
  AgreeUntilHome(journey);
  // Leaving by the footer must bring back the home screen's music, not the menu's.
  EXPECT_EQ(Sound::Get()->GetPlayBgm(), home);
}

TEST_F(GalleryTest, WithoutMusicItsTabIsRefused) {
  Journey journey("gallery-no-music", Start("done"));
  GoHome(journey);
  // The table is replaced before the gallery opens, and none of the usual pieces are left in it.
  MasterData::Get()->mGalleryMusic = MGalleryMusic::Create("id\n99\n");
  Open(journey, "Btn_Movie");
  Tap(journey, "tab_window/Bar/Btn_Music");
  Tap(journey, DIALOG_OK);
  // A refused tab leaves the one before it in place.
  EXPECT_TRUE(IsShown("gallery_movie/window_011"));
  EXPECT_FALSE(IsShown("gallery_music/Window"));
}

TEST_F(GalleryTest, AFilmIsWatchedAndLeft) {
  Journey journey("gallery-films", Start("done"));
  GoHome(journey);
  Open(journey, "Btn_Movie");
  journey.Shot("list");
  const std::string menu = Sound::Get()->GetPlayBgm();
  journey.Tap(Film(1));
  WaitForFilm(journey);
  journey.Shot("film");
  EXPECT_FALSE(Sound::Get()->IsPlayingBgm());
  Tap(journey, ZOOM + "/Button");
  EXPECT_FALSE(IsShown(FILM));
  EXPECT_EQ(Sound::Get()->GetPlayBgm(), menu);

  journey.Tap(Film(2));
  WaitForFilm(journey);
  journey.WaitFor("its end", [] { return !IsShown(ZOOM); });

  // Held back before the touch, so that the waiting lasts long enough to be looked at.
  http::HoldBack("catalog.json", 2);
  Tap(journey, Film(0));
  journey.Shot("waiting");
  EXPECT_TRUE(IsShown("LoadEffectConnect"));
  // While the game waits, the footer must not take touches, or the player could leave in the
  // middle of loading.
  EXPECT_FALSE(ReachablePlace(*scenes::FindAnywhere("BottomMiddle/ShopButton")));
  journey.WaitForPart("MoviePlay");
  http::StopHoldingBack();
  journey.Wait(3);
  Back(journey);
  EXPECT_FALSE(IsShown("MoviePlay") || Root::Get()->IsFade());
  EXPECT_EQ(Sound::Get()->GetPlayBgm(), menu);

  Tap(journey, Film(4));
  EXPECT_EQ(Text(LOCKED + "label/txt_Title"), STR_TABLE::GALL_HEADING_UNRL_MOVIE());
  Back(journey);
  EXPECT_TRUE(Util::IsExistTempFile(FIRST_FILM));
  // The first Back closed the window of the locked film, and this one leaves the gallery, which
  // clears the temporary film away.
  Back(journey);
  EXPECT_FALSE(Util::IsExistTempFile(FIRST_FILM));
}

TEST_F(GalleryTest, ADamagedFilmIsFetchedAgainAndCoversNothing) {
  Journey journey("gallery-damaged-film", Start("done"));
  GoHome(journey);
  Open(journey, "Btn_Movie");
  // Something that is no film lies under the film's name. Only if it is replaced can the wait
  // below see 60 frames.
  Util::SaveTempFile(FIRST_FILM, "cut short");
  journey.Tap(Film(1));
  WaitForFilm(journey);
  Back(journey);

  // This time no new one can be stored.
  Util::SaveTempFile(FIRST_FILM, "cut short");
  Root::Get()->m_AllDLMovieErrorFlag = true;
  journey.Tap(Film(1));
  journey.WaitForPart(DIALOG);
  journey.Wait(0.5);
  journey.Shot("no-room");
  Tap(journey, DIALOG_OK);
  EXPECT_FALSE(IsShown(ZOOM) || IsShown(FILM) || Util::IsExistTempFile(FIRST_FILM));
  // Turned off again before the next try, since the flag belongs to the game's shared Root and
  // would spoil that one too.
  Root::Get()->m_AllDLMovieErrorFlag = false;
  journey.Tap(Film(1));
  WaitForFilm(journey);
  Back(journey);

  // The fault may lie in the download itself, also in the opening film's, which has another player.
  const auto watchOpening = [&] {
    journey.Tap(Film(0));
    const Ref<VideoPlayer> player = journey.WaitForPart("MoviePlay")->GetBelow<VideoPlayer>();
    // Should there be no player below the part, this waits in vain and fails instead of using
    // null.
    journey.WaitFor("the opening", [&] { return player && player->FrameNumber() > 30; });
    Back(journey);
  };
  // Watched once intact, so that the opening film lies in the cache when the files are damaged.
  watchOpening();
  Back(journey);
  // Done outside the gallery: leaving it has removed the temporary film, so the next showing has
  // to start from the damaged cache.
  DamageCachedFilms();
  Tap(journey, "menutop/Btn_Gallery");
  journey.Wait(0.5);
  Tap(journey, "tab_window/Bar/Btn_Movie");
  watchOpening();
  journey.Tap(Film(1));
  WaitForFilm(journey);
}

}  // namespace
}  // namespace game
