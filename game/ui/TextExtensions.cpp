#include "game/ui/TextExtensions.h"

namespace game::TextExtensions {

void SetScaledText(Label& label, std::string_view text) {
  label.SetText(text);
  const Ref<Node> node = label.GetNode();
  const float room = node->Width(), wanted = label.PreferredWidth();
  node->SetLocalScale({wanted > room ? room / wanted : 1, 1, 1});
}

}  // namespace game::TextExtensions
