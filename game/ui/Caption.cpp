/*
 * Keeps one text, note, icon and font size and copies each into the matching child of every face.
 * The setters store a changed value and let ForEach write it.
 */
#include "game/ui/Caption.h"

#include "engine/scene/Description.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace game {

ENGINE_COMPONENT(Caption);

void Caption::Describe(Description& description) {
  // The setters behind the later fields write through m_Faces; without faces they would only store
  // the value, and setting it again would return early.
  description.Field("faces", &Caption::m_Faces);
  description.Field("text", &Caption::Text, &Caption::SetText);
  description.Field("note", &Caption::Note, &Caption::SetNote);
  description.Field("icon", &Caption::Icon, &Caption::SetIcon);
  description.Field("fontSize", &Caption::FontSize, &Caption::SetFontSize);
}

template <class Part, class Change>
void Caption::ForEach(const char* name, Change change) const {
  for (const Ref<Node>& face : m_Faces) {
    // Empty faces and missing children are passed over, so a face may lack a note or an icon.
    const Ref<Node> node = face ? face->FindByName(name) : nullptr;
    if (const Ref<Part> part = node ? node->Get<Part>() : nullptr) change(*node, *part);
  }
}

// The labels' own fields are read after those of this part.
void Caption::OnCreated() {
  if (m_FontSize > 0) ForEach<Label>("Label", [&](Node&, Label& label) { label.SetFontSize(m_FontSize); });
}

void Caption::SetText(const std::string& text) {
  // m_Text starts empty, so an empty first text leaves the labels as the template has them.
  if (m_Text == text) return;
  m_Text = text;
  ForEach<Label>("Label", [&](Node& node, Label& label) {
    label.SetText(text);
    node.SetActive(!text.empty());  // or it would catch touches
  });
}

void Caption::SetNote(const std::string& note) {
  if (m_Note == note) return;
  m_Note = note;
  ForEach<Label>("Note", [&](Node& node, Label& label) {
    label.SetText(note);
    node.SetActive(!note.empty());
  });
}

void Caption::SetIcon(PicturePtr icon) {
  if (m_Icon == icon) return;
  // icon is moved from here, so the lambda must read m_Icon.
  m_Icon = std::move(icon);
  ForEach<Image>("Icon", [&](Node& node, Image& image) {
    image.SetPicture(m_Icon);
    node.SetActive(m_Icon != nullptr);
  });
}

void Caption::SetFontSize(float size) {
  if (m_FontSize == size) return;
  m_FontSize = size;
  ForEach<Label>("Label", [&](Node&, Label& label) { label.SetFontSize(size); });
}

}  // namespace game
