/*
 * Holds what the music lists share: the test for an unlocked piece, the shortening of titles and
 * the panel that introduces a piece. Bind has to come before Show, as it looks up the nodes that
 * Show writes to. Show finds the row, has Write choose the lines that suit the piece, and then
 * sets how the panel scrolls.
 */
#include "game/menu/gallery/MusicParts.h"

#include "engine/base/Text.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"

namespace game {
namespace {

constexpr float TITLE_WIDTH = 385;

std::string WithLines(const std::string& text) {
  return ReplaceAll(text, "|", "\n");
}

}  // namespace

bool IsMusicUnlocked(const MGalleryMusic::One& music) {
  const UserData& user = *UserData::Get();
  return Tutorial::SealMusicPurchase() ? user.IsReadStory(music.story_id)
                                       : user.m_OpenGalleryMusicDict.Contains(music.id);
}

// The label is used for measuring and is left with the last text tried, so the caller has to set
// the returned one. If 17 of 20 units fit, the result is 16 units and the sign; if none fit, the
// sign alone.
std::string FittingMusicTitle(Label& label, const std::string& title) {
  label.SetText(title);
  if (label.PreferredWidth() <= TITLE_WIDTH) return title;
  std::size_t length = UnitCount(title);
  while (length > 0 && label.PreferredWidth() > TITLE_WIDTH) label.SetText(UnitSubstring(title, 0, --length));
  // One more goes for the sign that tells of the rest.
  return UnitSubstring(title, 0, length > 0 ? length - 1 : 0) + STR_TABLE::SYS_TXT_3POINT_READER();
}

void MusicIntroduction::Bind(Node& panel) {
  m_Panel = &panel;
  m_Scroll = panel.Need<ScrollArea>("ScrollV/ScrollV/Scroll");
  m_Lines = m_Scroll->Need("Content/Node_MusicyInfo");
}

void MusicIntroduction::Show(int music_id) {
  const Row<MGalleryMusic::One> music = MasterData::Find(&MasterData::mGalleryMusic, music_id);
  m_Panel->SetActive(music != nullptr);
  // For an unknown id an empty row is written, which clears the texts of the piece shown before.
  Write(music ? *music : MGalleryMusic::One());
  // Compared after Write, because the lines it hides take up no room. Content that fits gets
  // clamped movement.
  const bool fits = m_Scroll->Viewport()->Height() >= m_Lines->Parent()->Height();
  m_Scroll->SetMovement(fits ? ScrollArea::Movement::CLAMPED : ScrollArea::Movement::ELASTIC);
}

// A lyricist makes the piece a song, with the composer on the second composer line and the
// arranger below. Without one, the composer takes the first line, followed by the overview or, if
// info is empty, by the arranger.
void MusicIntroduction::Write(const MGalleryMusic::One& music) {
  const bool isSong = !music.lyricist.empty();
  const bool hasOverview = !isSong && !music.info.empty();
  WriteLine("MelodyTitle/txt_MelodyTitleinfo", WithLines(music.name));
  WriteLine("Composer/txt_ComposerInfo", isSong ? "" : music.composer);
  WriteLine("Overview/txt_OverviewInfo", hasOverview ? WithLines(music.info) : "");
  WriteLine("Lyricist/txt_LyricistInfo", music.lyricist);
  WriteLine("Composer_1/txt_ComposerInfo", isSong ? music.composer : "");
  WriteLine("Arranger/txt_ArrangerInfo", hasOverview ? "" : WithLines(music.arranger));
}

// An empty line goes with its heading, and the others close up.
void MusicIntroduction::WriteLine(const char* path, const std::string& text) {
  const Ref<Label> label = m_Lines->Need<Label>(path);
  label->SetText(text);
  label->GetNode()->Parent()->SetActive(!text.empty());
}

}  // namespace game
