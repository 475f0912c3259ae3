/*
 * Reads the word pairs of one type from the exchange table and shows such pairs as two-line rows,
 * through one callback that fills a row and one that tints it, each with its own copies of what it
 * uses.
 */
#include "game/debug/viewers/WordList.h"

#include "game/player/Tables.h"
#include "game/story/data/MStoryExchangeData.h"
#include "game/ui/TextExtensions.h"

namespace game {

std::vector<ScriptWord> ScriptWord::OfType(std::string_view type) {
  std::vector<ScriptWord> words;
  // A type that the table lacks gives an empty list.
  if (const auto* found = OrEmpty(MasterData::Get()->mStoryExchangeData).GetTypes().Find(type)) {
    for (const auto& [def, conv] : *found) words.push_back({def, conv});
  }
  return words;
}

void ShowWords(EditList& list, std::vector<ScriptWord> lines, std::function<void(int)> choose,
               std::function<Color(int)> tint) {
  struct WordRow {
    explicit WordRow(Node& row) : node(&row) {}
    Ref<Node> node;
  };
  const auto take = [lines, choose](WordRow& row, int item) {
    TextExtensions::SetScaledText(*row.node->Need<Label>("Lines/Text1"), lines[item].def);
    TextExtensions::SetScaledText(*row.node->Need<Label>("Lines/Text2"), lines[item].conv);
    row.node->Need("Lines/Text2")->SetActive(!lines[item].conv.empty());
    row.node->Get<UIOCommonButton>()->SetOnClick([choose, item] { choose(item); });
  };
  const auto refresh = [tint](WordRow& row, int item) {
    // `tint` is empty by default, and calling an empty std::function throws.
    if (tint) row.node->Need<Image>("Ground")->SetColor(tint(item));
  };
  list.Show<WordRow>("Prefab/Debug/WordRow", lines.size(), take, refresh);
}

}  // namespace game
