/*
 * Keeps the mark at the first child whose OnButton look is active. A new tab starts a glide of
 * GLIDE_FRAMES frames; with no tab lit the mark hides and forgets its tab, so it next appears
 * without gliding.
 */
#include "game/frame/FooterMark.h"

#include "engine/animation/Ease.h"
#include "engine/scene/Description.h"

namespace game {

constexpr int GLIDE_FRAMES = 8;

void FooterMark::Describe(Description& description) {
  description.Field("mark", &FooterMark::m_Mark);
}

Ref<Node> FooterMark::LitTab() const {
  for (const auto& child : GetNode()->OwnedChildren()) {
    const Ref<Node> look = child->Find("Button/Normal/OnButton");
    if (look && look->Active()) return child.get();
  }
  return nullptr;
}

void FooterMark::OnAfterFrame() {
  const Ref<Node> tab = LitTab();
  m_Mark->SetActive(tab != nullptr);
  if (!tab) {
    m_Tab = nullptr;
    return;
  }
  if (tab != m_Tab) {
    m_Frame = m_Tab ? 0 : GLIDE_FRAMES;  // the first one is there at once
    // Starts from where the mark is now, so a change in mid-glide does not make it jump.
    m_From = m_Mark->LocalPosition().x;
    m_Tab = tab;
  }
  const float left = tab->LocalPosition().x + tab->Area().x;
  m_Frame = std::min(m_Frame + 1, GLIDE_FRAMES);
  const float share = Eased(Ease::OUT, static_cast<float>(m_Frame) / GLIDE_FRAMES);
  m_Mark->SetLocalX(m_From + (left - m_From) * share);
  m_Mark->SetWidth(tab->Width());
}

ENGINE_COMPONENT(FooterMark);

}  // namespace game
