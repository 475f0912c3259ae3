// Puts small pictures into a label: Ψ and three signs stand for one, as the table csv_local/emoji says.
#pragma once

#include <string>
#include <vector>

#include "engine/ui/Label.h"

namespace game {

class EmojiText : public engine::Component {
 public:
  static void Describe(engine::Description& description);

  const std::string& text() const { return m_Text; }  // as it was set
  void SetText(const std::string& text);

  void OnAfterFrame() override;

 private:
  struct EmojiStruct {
    std::size_t posIndex;  // of its place in the label's text
    engine::PicturePtr sprite;
  };
  std::string m_Text;
  std::vector<EmojiStruct> emojis;
  std::vector<engine::Ref<engine::Node>> m_Pictures;
  engine::Vec2 m_Size{0};  // of the label, when they were placed
  bool m_IsPlaced = true;
};

}  // namespace game
