#include "game/ui/TextExtensions.h"

namespace game::TextExtensions {

namespace {

// A text that is wider than its node reaches out of it on one side, unless it is centred. The other edge has
// to stay where it is.
void NarrowFromItsEdge(Node& node, Align align) {
  const float edge = static_cast<float>(align) / 2;
  const Vec2 pivot = node.Pivot();
  if (pivot.x == edge) return;
  node.SetAnchoredX(node.AnchoredPosition().x + (edge - pivot.x) * node.SizeDelta().x);
  node.SetPivot({edge, pivot.y});
}

}  // namespace

void SetScaledText(Label& label, std::string_view text) {
  label.SetText(text);
  const Ref<Node> node = label.GetNode();
  NarrowFromItsEdge(*node, label.AlignX());
  const float room = node->Width(), wanted = label.PreferredWidth();
  node->SetLocalScale({wanted > room ? room / wanted : 1, 1, 1});
}

}  // namespace game::TextExtensions
