// The pieces that the player has heard of. One that is played here ends with the tab.
#include <algorithm>

#include "game/assets/Sound.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/menu/gallery/GalleryScene.h"
#include "game/menu/gallery/MusicFilterDialog.h"
#include "game/player/UserData.h"

namespace game {

// --- The list ---

void GalleryScene::InitMusic() {
  // ChangeTab has put the menu's own music back before this runs, so no piece counts as playing.
  // The full list has to be built before UpdateMusic, which filters a copy of it.
  m_MusicExec = MusicExec::NONE;
  m_nowPlayBGMID = NO_MUSIC;
  SetMusicList();
  UpdateMusic();
  BindButton(m_GalleryMusic.Tf, "Right/Buttons/Btn_Filter", m_MusicExec, MusicExec::SORT, Se::CATEGORY_OK);
}

bool GalleryScene::IsExistAnyMusic() {
  // ChangeTab asks this before InitMusic has run, so the list is built here on demand. InitMusic
  // builds it anew in any case.
  if (m_AllMusicList.empty()) SetMusicList();
  return !m_AllMusicList.empty();
}

void GalleryScene::SetMusicList() {
  m_AllMusicList = MasterData::Get()->mGalleryMusic->Where([](const MGalleryMusic::One& music) {
    // Either is enough: the piece is in the player's own record, or the story it belongs to has
    // been read. Being listed is not the same as being unlocked, which IsMusicUnlocked decides for
    // each row.
    return UserData::Get()->m_OpenGalleryMusicDict.Contains(music.id) || IsReadStory(music.frame_id);
  });
}

bool GalleryScene::UpdateMusic() {
  gallery::GalleryMusic& window = m_GalleryMusic;
  std::vector<Row<MGalleryMusic::One>> listed = m_AllMusicList;
  std::erase_if(listed, [&](const auto& music) {
    return !MusicChoice::Admits(window.Filter, *music, IsMusicUnlocked(*music));
  });
  // Leaves before the window is touched. MusicFilterDlg relies on this: the old rows and numbers
  // stay valid when it takes its settings back.
  if (listed.empty()) return false;
  window.Items = MusicChoice::Sorted(std::move(listed), window.Sort);

  // Counted over the filtered pieces, not over the full list: 12 left by the filter with 9 of them
  // unlocked gives 9 and 12.
  const auto unlocked =
      std::ranges::count_if(window.Items, [](const auto& music) { return IsMusicUnlocked(*music); });
  window.Num->SetText(Format(STR_TABLE::SYS_FMT_RATE(), unlocked, window.Items.size()));
  // Items must be filled by now, because the rows look up their piece by index whenever they are
  // drawn.
  window.Scroll.Show(window.ScrollObj, m_NodeMusicList, window.Items.size(),
                     [this](gallery::Node_gallery_music& row, int item) {
                       const Row<MGalleryMusic::One> music = m_GalleryMusic.Items[item];
                       row.SetInfo(music->Name1Line(), SetMusicState(*music));
                       row.Button->SetOnClick([this, music] { TapMusic(*music); });
                     });
  window.FilterName->SetText(MusicFilterDialog::SortName(window.Sort));
  window.Introduction.Show(m_nowPlayBGMID);
  return true;
}

GalleryScene::MusicState GalleryScene::SetMusicState(const MGalleryMusic::One& music) const {
  // Tested first, so the playing piece is shown as such and a tap on it means stop.
  if (music.id == m_nowPlayBGMID) return MusicState::PLAY;
  return IsMusicUnlocked(music) ? MusicState::OPEN : MusicState::LOCK;
}

// --- Commands ---

void GalleryScene::TapMusic(const MGalleryMusic::One& music) {
  if (m_MainExec == MainExec::CLOSE) return;  // the menu has its music back already
  Sound& sound = *Sound::Get();
  switch (SetMusicState(music)) {
    case MusicState::LOCK:
      // Until MusicStep has dealt with the first tap, further taps on locked pieces neither sound
      // nor open another dialog.
      if (std::exchange(m_MusicExec, MusicExec::DIALOG) != MusicExec::DIALOG) PlaySe(Se::DISABLE);
      return;
    case MusicState::PLAY:
      PlaySe(Se::CANCEL);
      // A tap on the playing piece ends it and goes back to the music from before the gallery.
      SetDefaltBGM();
      m_nowPlayBGMID = NO_MUSIC;
      break;
    case MusicState::OPEN:
      PlaySe(Se::START);
      sound.StopBgm();
      // The earlier piece may still be loading, so its load is stopped as well as the sound before
      // the new one is asked for.
      sound.StopLoad();
      sound.LoadAndPlayBgm(OwnLoader(), music.file_name, true);
      m_nowPlayBGMID = music.id;
      break;
  }
  // Both follow the change of m_nowPlayBGMID, since the rows take their state from it.
  m_GalleryMusic.Introduction.Show(m_nowPlayBGMID);
  m_GalleryMusic.Scroll.Repaint();
}

Step GalleryScene::MusicStep() {
  if (m_MusicExec == MusicExec::DIALOG) co_await UnreleaseDialogStep(STR_TABLE::GALL_HEADING_UNRL_MUSIC());
  if (m_MusicExec == MusicExec::SORT) co_await MusicFilterDlg();
  m_MusicExec = MusicExec::NONE;
}

Step GalleryScene::MusicFilterDlg() {
  const Ref<MusicFilterDialog> dialog = CreateSubScene<MusicFilterDialog>();
  dialog->SetData(m_GalleryMusic.Sort, m_GalleryMusic.Filter);
  co_await dialog->Drive();
  // UpdateMusic reads the settings from the window, so the new ones are put in first and the old
  // ones kept aside. They are taken from the dialog before it is released.
  const int sort = std::exchange(m_GalleryMusic.Sort, dialog->Sort);
  const int filter = std::exchange(m_GalleryMusic.Filter, dialog->Filter);
  ReleaseSubScene(dialog);
  if (UpdateMusic()) co_return;
  // Nothing matched. The old settings return, so that they agree with the list still on the
  // screen, and only then is the player told.
  m_GalleryMusic.Sort = sort;
  m_GalleryMusic.Filter = filter;
  const MUtility& texts = MasterData::Texts();
  co_await SimpleDialogStep(DialogText(texts.common_confirmation(), texts.not_exist_sort_bgm()));
}

}  // namespace game
