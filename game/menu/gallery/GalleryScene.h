// What the player has collected: cards, stills, music and films, a tab each. It lies in front of the menu and
// of header and footer, and has no ground of its own, so both stay in sight.
//
// One class over several topics, with a source file for each, as the headings say.
#pragma once

#include <array>
#include <deque>
#include <optional>

#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/video/VideoPlayer.h"
#include "game/assets/Films.h"
#include "game/assets/MovieSurveillance.h"
#include "game/card/sort/GalleryCardSortFilter.h"
#include "game/frame/ScreenParts.h"
#include "game/frame/SubScene.h"
#include "game/menu/data/Album.h"
#include "game/menu/gallery/GalleryParts.h"
#include "game/player/AssistCardSortFilter.h"

namespace game {

class GalleryScene : public SubScene {
 public:
  using StillInfo = gallery::StillInfo;
  using MovieInfo = gallery::MovieInfo;

  Step Drive() override;
  void Release() override;
  bool IsFullScreen() const override { return false; }
  bool IsCommonHeaderActive() const override { return false; }

 protected:
  void SetUp() override;

 private:
  // --- GalleryScene.cpp: the tabs, and what they share ---

  enum TabID { CARD = 0, STILL = 1, MUSIC = 2, MOVIE = 3, COUNT = 4 };
  enum class MainExec { NONE = 0, TAB_CHANGE = 1, CLOSE = 6 };
  // Of the tabs of stills and of films.
  enum class PictureExec { NONE = 0, SHOW = 1, DIALOG_GET = 2, DIALOG_INP = 3, SORT_ORDER = 4, SORT = 5 };
  // Of whatever fills the screen.
  enum class ShowExec { NONE = 0, CHANGE = 1, OK = 2 };

  struct GalleryTab {
    TabID OldTab = CARD, nowTab = CARD;  // they differ from a tap until its window is shown
    Ref<engine::Animator> Anim;
    std::array<Ref<UIOCommonButton>, COUNT> Button;
  };

  static bool IsReadStory(std::int64_t key);
  static bool IsDetailOpenChara(int chara_id);
  static inline const gallery::AlbumProgress PROGRESS{IsReadStory, IsDetailOpenChara};

  void BindTabs();
  template <class Exec>
  static void BindListButtons(const gallery::GalleryObject& window, Exec& exec);
  void InitMain();
  Step MainStep();
  Step TabStep();
  Step ChangeTab();
  Step CloseStep();
  void SetObject(TabID tab);
  void InitTab(TabID tab);
  Step TabFade(const char* state);
  void SetDefaltBGM();
  Step LoadWait();
  ShowExec TakeShowExec();  // the back key counts as OK
  Step NoticeStep(gallery::NoticeDialog* dialog);
  Step UnreleaseDialogStep(std::string label, std::string info = {});
  Step UnimplementDialogStep() { return NoticeStep(&UnimplementDialog_); }

  MainExec m_MainExec = MainExec::NONE;
  ShowExec m_ShowExec = ShowExec::NONE;
  GalleryTab m_GalleryTab;
  gallery::GalleryCard m_GalleryCard;
  gallery::GallerySections m_GalleryStill, m_GalleryMovie;
  gallery::GalleryMusic m_GalleryMusic;
  std::array<gallery::GalleryObject*, COUNT> m_GalleryObject{&m_GalleryCard, &m_GalleryStill, &m_GalleryMusic,
                                                             &m_GalleryMovie};
  gallery::GalleryZoom m_Zoom;
  gallery::NoticeDialog NoGetCardDialog_, UnreleaseDialog_, UnimplementDialog_;
  Ref<engine::Blur> m_UIBlur, m_MediaBGBlur;
  Ref<engine::Node> m_ClearBack;
  std::string m_defaltBGM;  // what played when the gallery opened

  // --- GalleryCards.cpp: the list of cards ---

  enum class CardExec {
    NONE = 0,
    SHOW_STILL = 1,
    DIALOG = 2,
    SORT_ORDER = 3,
    SORT = 4,
    TAB_CHARA = 5,
    TAB_ASSIST = 6
  };
  struct CardList {
    std::vector<int> ids;  // as shown
    bool isAscending = true;
  };
  struct CardLook;

  void CreateCardDict();
  void InitCard();
  CardList& ShownCards() { return m_GalleryCard.IsAssist() ? m_AllAssistCardList : m_AllCardList; }
  void SetCardList();
  void SetAssistCardList();
  void CardRepaint();
  void ShowCardCell(gallery::NodeCardOne& cell, int card_id);
  CardLook LookOf(int card_id) const;
  void TapCard(int card_id);
  Step CardStep();
  Step CardSortStep();
  Step AssistCardSortStep();

  CardExec m_CardExec = CardExec::NONE;
  engine::OrderedMap<int, GCard> Card_Dict;
  GalleryCardSortFilter GCardFilter;
  AssistCardSortFilter m_AssistCardSortFilter;
  CardList m_AllCardList, m_AllAssistCardList;
  std::vector<gallery::Node_gallery_card> m_NodeCardList;
  engine::MaterialPtr m_Gray;
  int SelectedCardID = 0;

  // --- GalleryCardView.cpp: an owned card at full size, and where a missing one is found ---

  Step ShowCardStill();
  Step ShowCardStep();
  Step ShowCardImage(bool isChange);
  Step ShowCommonCard(int place, int image_no);
  void ShowCardLayers(const MCardOne& card, int image_no);
  Step ShowCardMovie();
  void ClearCardStill();
  void RecordCardViewed();
  engine::Canvas::Scaling ScreenMatchMode() const;
  Step NoCardDialogStep();

  bool m_isChangeImg = false;  // its second picture is still to come
  bool m_CardOpenInfoChanged = false;
  Ref<engine::Canvas> m_MediaCanvasScaler;

  // --- GalleryStills.cpp ---

  void InitStill();
  void CreateCharaSections(const std::vector<StillInfo>& stills);
  void CreateStillSection(const std::string& title, const std::vector<StillInfo>& stills);
  void SetStillThumb(const std::vector<StillInfo>& stills);
  void TapStill(int still_id);
  Step StillStep();
  Step ShowStill();

  PictureExec m_StillExec = PictureExec::NONE;
  std::vector<StillInfo> m_StillInfoList;
  StillInfo m_SelectedStill;
  std::deque<int> ShowDiffList;  // the variants that are still to come

  // --- GalleryMusic.cpp ---

  enum class MusicExec { NONE = 0, DIALOG = 1, SORT = 2 };
  using MusicState = gallery::Node_gallery_music::State;
  static constexpr int NO_MUSIC = -1;

  void InitMusic();
  bool IsExistAnyMusic();
  void SetMusicList();
  bool UpdateMusic();  // false, with everything as it was, when the filter leaves nothing
  MusicState SetMusicState(const MGalleryMusic::One& music) const;
  void TapMusic(const MGalleryMusic::One& music);
  Step MusicStep();
  Step MusicFilterDlg();

  MusicExec m_MusicExec = MusicExec::NONE;
  std::vector<Row<MGalleryMusic::One>> m_AllMusicList;  // that the player has heard of
  std::vector<gallery::Node_gallery_music> m_NodeMusicList;
  int m_nowPlayBGMID = NO_MUSIC;

  // --- GalleryMovies.cpp: the tab of films, and the player, which shows those of cards too ---

  void BindMovie();
  void InitMovie();
  void CreateMovieSection(const std::string& title, const std::vector<MovieInfo>& movies);
  void TapMovie(const MovieInfo& movie);
  Step MovieStep();
  Step ShowOpeningMovie();
  Step ShowMovie();
  engine::StepOf<bool> PrepareMovie(FilmFile film);  // when it cannot, it has told the player
  engine::StepOf<bool> SetBgMovie(FilmFile film);
  void PlayMovie();
  void ClearMovie();

  PictureExec m_MovieExec = PictureExec::NONE;
  std::int64_t SelectedMovieID = 0;
  AssetLoader m_MovieSvrAssetMgr;
  FilmFile m_Film;  // the last one that was asked for
  Ref<engine::Node> m_Movie, m_Movie_cover;
  Ref<engine::VideoPlayer> m_Movie_player;
  Ref<engine::RawImage> m_Movie_image;
  MovieSurveillance movieSurveillance;
  bool isMovieStart = false, isMovieError = false;
};

template <class Exec>
void GalleryScene::BindListButtons(const gallery::GalleryObject& window, Exec& exec) {
  const engine::Node* buttons = window.FilterButton->GetNode()->Parent();
  BindButton(buttons, "Btn_Filter", exec, Exec::SORT, Se::CATEGORY_OK);
  BindButton(buttons, "Btn_StoL", exec, Exec::SORT_ORDER, Se::CATEGORY_OK);
  BindButton(buttons, "Btn_LtoS", exec, Exec::SORT_ORDER, Se::CATEGORY_OK);
}

}  // namespace game
