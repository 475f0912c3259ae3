// Notices that the law asks for: headings, and headings with a text, in a window that scrolls. Without any it
// does not open at all.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/ui/DialogScene.h"

namespace game {

class SimpleScrollDialog : public DialogScene {
 public:
  enum class TitleDetailType { TITLE = 0, DETAIL = 1 };
  struct TitleDetailText {
    TitleDetailType Type = TitleDetailType::TITLE;
    std::string Title, Detail;  // "|" breaks the line
  };

  std::vector<TitleDetailText> m_TextList;

  void SetTitle(std::string_view title);
  void AddText(TitleDetailType type, std::string title, std::string detail);

  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  void CreateScroll();

  Ref<engine::Animator> m_Animator;
  bool m_IsClosed = false;
};

}  // namespace game
