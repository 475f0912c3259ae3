/*
 * Keeps one tab of a row lit and a mark under it. Choose and Show both go through Light, which
 * stores the index and switches the looks; after that Choose leaves the mark to OnAfterFrame,
 * which moves it over eight frames, while Show places it at once. Tabs are gathered anew at each
 * call, so an index counts the active button children of that moment.
 */
#include "game/ui/TabRow.h"

#include "engine/animation/Ease.h"
#include "engine/scene/Description.h"
#include "engine/ui/Controls.h"

namespace game {

ENGINE_COMPONENT(TabRow);

namespace {
constexpr int GLIDE_FRAMES = 8;
}

void TabRow::Describe(Description& description) {
  description.Field("mark", &TabRow::m_Mark);
  description.Field("chosen", &TabRow::m_Chosen);
}

std::vector<Ref<Node>> TabRow::Tabs() const {
  std::vector<Ref<Node>> tabs;
  const Ref<Node> node = GetNode();
  if (!node) return tabs;
  for (const Ref<Node>& child : node->Children()) {
    if (child->Active() && child->Get<Button>()) tabs.push_back(child);
  }
  return tabs;
}

void TabRow::OnCreated() {
  const std::vector<Ref<Node>> tabs = Tabs();
  for (int tab = 0; tab < static_cast<int>(tabs.size()); ++tab) {
    const Ref<TabRow> row(this);
    tabs[static_cast<std::size_t>(tab)]->Get<Button>()->AddOnClick([row, tab] {
      if (row) row->Choose(tab);
    });
  }
  Show(m_Chosen);
}

void TabRow::Choose(int tab) {
  if (tab < 0 || tab >= Count()) return;
  // Starts where the mark is now, so a new tab chosen in mid-glide causes no jump.
  if (m_Mark) m_From = {m_Mark->AnchoredPosition().x, m_Mark->Width()};
  // Has to come before Light, which overwrites m_Chosen. The tab that is lit already gets no
  // glide.
  m_Frame = tab == m_Chosen ? GLIDE_FRAMES : 0;
  Light(tab);
  // Runs a copy, since the handler may call SetOnChoose.
  const Callable<void(int)> handler = m_OnChoose;
  handler(tab);
}

void TabRow::Show(int tab) {
  Light(tab);
  m_Frame = GLIDE_FRAMES;
  PlaceMark(1);
}

void TabRow::Light(int chosen) {
  m_Chosen = chosen;
  const std::vector<Ref<Node>> tabs = Tabs();
  for (int tab = 0; tab < static_cast<int>(tabs.size()); ++tab) {
    const Node& node = *tabs[static_cast<std::size_t>(tab)];
    if (const Ref<Node> on = node.Find("On")) on->SetActive(tab == chosen);
    if (const Ref<Node> off = node.Find("Off")) off->SetActive(tab != chosen);
  }
}

void TabRow::PlaceMark(float part) {
  const std::vector<Ref<Node>> tabs = Tabs();
  if (!m_Mark || m_Chosen < 0 || m_Chosen >= static_cast<int>(tabs.size())) return;
  const Node& tab = *tabs[static_cast<std::size_t>(m_Chosen)];
  const Rect row = GetNode()->Area(), place = tab.Area();
  // From the left edge of the row, which the mark's own anchor is.
  const float left = tab.LocalPosition().x + place.x - row.x;
  // From 0 to a tab at 200 that is 100 wide, with pivot 0.5, the target is 250 and half the way is
  // 125. A part of 1 gives the target whatever m_From holds, so Show needs no start.
  m_Mark->SetAnchoredX(m_From.x + (left + m_Mark->Pivot().x * place.width - m_From.x) * part);
  m_Mark->SetWidth(m_From.y + (place.width - m_From.y) * part);
}

void TabRow::OnAfterFrame() {
  if (m_Frame >= GLIDE_FRAMES) {
    PlaceMark(1);  // the row may have been laid out anew
    return;
  }
  ++m_Frame;
  PlaceMark(Eased(Ease::OUT, static_cast<float>(m_Frame) / GLIDE_FRAMES));
}

}  // namespace game
