// What the lists of music in the gallery and in the home screen's settings have in common.
#pragma once

#include <string>

#include "engine/ui/Label.h"
#include "engine/ui/ScrollArea.h"
#include "game/menu/data/MGalleryMusic.h"

namespace game {

bool IsMusicUnlocked(const MGalleryMusic::One& music);

// The title, or as much of it as a row has room for; the label measures it.
std::string FittingMusicTitle(engine::Label& label, const std::string& title);

// A Prefab/Home/MusicIntroduction. A piece with words names who wrote them; the others say more about
// themselves.
class MusicIntroduction {
 public:
  void Bind(engine::Node& panel);
  void Show(int music_id);  // hides the panel for one that is not in the table

 private:
  void Write(const MGalleryMusic::One& music);
  void WriteLine(const char* path, const std::string& text);

  engine::Ref<engine::Node> m_Panel, m_Lines;
  engine::Ref<engine::ScrollArea> m_Scroll;
};

}  // namespace game
