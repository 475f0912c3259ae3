// The words and the sign of a button or tab. Each of its faces has its own labels and icon; this writes into
// all of them, so that a press never changes what stands there.
#pragma once

#include <string>
#include <vector>

#include "engine/render/Texture.h"
#include "engine/scene/Component.h"

namespace game {

class Caption : public engine::Component {
 public:
  static void Describe(engine::Description& description);

  const std::string& Text() const { return m_Text; }
  void SetText(const std::string& text);
  const std::string& Note() const { return m_Note; }  // a second, smaller line; hidden while it is empty
  void SetNote(const std::string& note);
  const engine::PicturePtr& Icon() const { return m_Icon; }  // hidden without a picture
  void SetIcon(engine::PicturePtr icon);
  float FontSize() const { return m_FontSize; }  // of the text; 0 as drawn
  void SetFontSize(float size);

  void OnCreated() override;

 private:
  template <class Part, class Change>
  void ForEach(const char* name, Change change) const;

  std::vector<engine::Ref<engine::Node>> m_Faces;  // with parts called "Label", "Note" and "Icon"
  std::string m_Text, m_Note;
  engine::PicturePtr m_Icon;
  float m_FontSize = 0;
};

}  // namespace game
