/*
 * Swaps picture keys in a label's text for wide spaces and lays pictures over those spaces.
 * SetText parses the text and records which unit each picture belongs to. The places come from the
 * label's marks, which OnAfterFrame reads later, once after a new text and again when the node's
 * size changes. Picture nodes are kept and used again for later texts.
 */
#include "game/ui/EmojiText.h"

#include <unordered_map>

#include "engine/assets/Resources.h"
#include "engine/scene/Description.h"
#include "engine/ui/Image.h"
#include "game/util/CsvLeader.h"

namespace game {
namespace {

constexpr char16_t MARK = u'Ψ';
constexpr std::size_t KEY_LENGTH = 4;
constexpr char16_t EM_SPACE = 0x2001;  // as wide as a picture

using EmojiData = std::unordered_map<std::u16string, std::string>;  // picture by key

// Built at the first call and then kept, so a missing resource leaves the table empty for good. Of
// two rows with the same key, emplace keeps the first.
const EmojiData& Table() {
  static const EmojiData table = [] {
    EmojiData pictures;
    const std::shared_ptr<Bytes> bytes = resources::Load<Bytes>("csv_local/emoji");
    if (!bytes) {
      LogError("csv_local/emoji is missing");
      return pictures;
    }
    const CsvLeader file = CsvLeader::Create(*bytes);
    for (int row = 0; row < file.Count(); ++row)
      pictures.emplace(ToUnits(file.GetString(row, "key")), file.GetString(row, "picture"));
    return pictures;
  }();
  return table;
}

}  // namespace

ENGINE_COMPONENT(EmojiText);

void EmojiText::Describe(Description& description) {
  description.Field("text", &EmojiText::text, &EmojiText::SetText);
}

void EmojiText::SetText(const std::string& text) {
  if (m_Text == text) return;
  m_Text = text;
  emojis.clear();
  m_IsPlaced = false;
  const std::u16string units = ToUnits(text);
  std::u16string shown;
  // If the table has Ψ001, AΨ001B is shown as A, a wide space and B, with posIndex 1. A Ψ whose
  // key is not in the table stays as text.
  for (std::size_t i = 0; i < units.size(); ++i) {
    const auto entry = units[i] == MARK ? Table().find(units.substr(i, KEY_LENGTH)) : Table().end();
    if (entry == Table().end()) {
      shown += units[i];
      continue;
    }
    emojis.push_back({shown.size(), LoadPicture(entry->second)});
    shown += EM_SPACE;
    // The loop's own ++i steps over the fourth unit.
    i += KEY_LENGTH - 1;
  }
  if (const Ref<Label> label = Get<Label>()) label->SetText(FromUnits(shown));
}

void EmojiText::OnAfterFrame() {
  const Ref<Label> label = Get<Label>();
  if (!label || (m_IsPlaced && (emojis.empty() || m_Size == GetNode()->Area().Size()))) return;
  m_IsPlaced = true;
  m_Size = GetNode()->Area().Size();
  const std::vector<Label::Mark> marks = label->Marks();
  // Runs to the larger count, so that pictures left over from a text with more of them are hidden:
  // with three nodes and one emoji, nodes 1 and 2 go inactive.
  for (std::size_t i = 0; i < std::max(emojis.size(), m_Pictures.size()); ++i) {
    if (i == m_Pictures.size()) {
      const Ref<Node> picture = Node::CreateWithRect("emoji", GetNode());
      picture->SetLayer(GetNode()->Layer());
      picture->SetPivot({0, 0});
      picture->Add<Image>()->SetCatchesTouches(false);
      m_Pictures.push_back(picture);
    }
    const Ref<Node>& picture = m_Pictures[i];
    // A picture whose unit has no mark has no place to go.
    const bool isShown = i < emojis.size() && emojis[i].posIndex < marks.size();
    picture->SetActive(isShown);
    if (!isShown) continue;
    const Label::Mark& mark = marks[emojis[i].posIndex];
    const float size = label->FontSize();
    picture->SetSizeDelta({size, size});
    picture->SetLocalPosition({mark.left, mark.baseline - size * 0.12f, 0});
    picture->Get<Image>()->SetPicture(emojis[i].sprite);
  }
}

}  // namespace game
